/*
 * Shows one event's banner: picture, name, remaining time, pins and buttons. Build lays the parts
 * out once, OnCreate ties the buttons to the screens they open, and Setting fills everything for
 * one event and may run again for another. The handlers read first, notice, stall and missions
 * only at the press, so Setting must have found its event before then. Inside Setting, ShowMedals
 * decides whether the stall's button is active, and Place has to come last because it lays out
 * active parts alone.
 */
using Vortan.Assets.Holders;
using Vortan.Game.Menus;
using Vortan.Game.Missions;
using Vortan.Game.Shop;

namespace Vortan.Game.Stories;

/// <summary>What an event is called, how long it lasts, and the way to the stall that takes its pins.</summary>
public sealed class EventHeader : Component
{
    private const float Width = 1024,
        Height = 300;
    /// <summary>
    /// A story_event_info_id of -1 stands for no notice. Row is the size of the icon buttons, Step
    /// the distance from one icon's left edge to the next one's.
    /// </summary>
    private const int NoNotice = -1,
        Row = 84,
        Step = 150;

    /// <summary>
    /// Episode 1 of the event on NORMAL; null until Setting has found an event, and the dialog of
    /// popular fighters needs it.
    /// </summary>
    private StoryFunction.Number? first;
    private int notice = NoNotice;
    /// <summary>
    /// What ExchangeShop is opened with. Null hides stallButton, and the button's handler relies on
    /// that when it unwraps the value.
    /// </summary>
    private int? stall;
    /// <summary>
    /// Holds the event's creative_image_id, not its group id; the same number picks the picture.
    /// </summary>
    private int missions;

    public required ArtView picture { get; init; }
    public required Text title { get; init; }
    public required Text rest { get; init; }
    public required UIMedalGroup medalGroup { get; init; }
    public required ButtonExpansion stallButton { get; init; }

    /// <summary>Popular fighters of the event.</summary>
    public required ButtonExpansion specialFeatureButton { get; init; }
    public required ButtonExpansion missionButton { get; init; }
    public required ButtonExpansion infomationButton { get; init; }
    public required BuffController buffController { get; init; }

    /// <summary>
    /// Texts start empty. The medals, the stall's button and the three icon buttons get no position
    /// here, since Place gives them one at each Setting.
    /// </summary>
    public static EventHeader Build(UiKit ui)
    {
        var picture = ui.Art(Width, Height, 40);
        var title = ui.Label("", Style.Banner, Tint.White, 600);
        title.Overflow = Overflow.Fit;
        var rest = ui.Label("", Style.BannerNote, Tint.Gold, 600);
        var medals = UIMedalGroup.Build(ui);
        var stall = ui.Button(Texts.Str.ToTheStall, ButtonLook.Light, 266, Row, "bag");
        var (popular, missions, news) = (
            ui.IconButton("star", Texts.Str.Popular, size: Row),
            ui.IconButton("mission", Texts.Hom.Missions, size: Row),
            ui.IconButton("info", Texts.Str.AboutEvent, size: Row)
        );
        var bonuses = ui.Ticker(420, 48);
        return ui.Node(
                "event header",
                Width,
                Height,
                picture,
                ui.Shade(Width, Height),
                UiKit.TopLeft(title, 36, 176),
                UiKit.TopLeft(rest, 36, 240),
                medals,
                stall,
                popular,
                missions,
                news,
                UiKit.TopLeft(bonuses, 320, 238)
            )
            .Add(
                new EventHeader
                {
                    picture = picture,
                    title = title,
                    rest = rest,
                    medalGroup = medals,
                    stallButton = stall,
                    specialFeatureButton = popular,
                    missionButton = missions,
                    infomationButton = news,
                    buffController = bonuses,
                }
            );
    }

    /// <param name="usage">How often the event may still be played.</param>
    /// <param name="listed">The stages that the page shows: their pins stand here.</param>
    public void Setting(StoryFunction stories, int group, UsageLimit usage, IEnumerable<int> listed)
    {
        // For an unknown event everything stays as the last call left it, the fields behind the
        // buttons included.
        if (stories.GetEventStoryData(group) is not { } tale)
            return;
        title.Content = Words.Of(World, Kind.STORY_GROUP_NAME, tale.story_event_group_name_id);
        // An event without an end passes an empty text for the time, so the line has only the
        // limits to tell.
        rest.Content = StoryWords.Line(
            stories.GetEventEnd(group) is { } end ? StoryWords.RestOf(World, end) : "",
            StoryWords.LimitsOf(World, usage)
        );
        first = StoryFunction.Number.CreateEvent(group, 1, DifficultyType.NORMAL);
        notice = tale.story_event_info_id;
        infomationButton.Owner.Active = notice != NoNotice;
        missions = tale.creative_image_id;
        // TowerGroups holds only runs that are shown now, so a Tower group outside its time is
        // treated here like any other event. An open Tower has no popular fighters, missions or
        // bonuses in its banner.
        var isTower = StoryFunction.TowerGroups.Contains(group);
        specialFeatureButton.Owner.Active = missionButton.Owner.Active = !isTower;
        buffController.Setup(isTower ? [] : BuffFunction.GetBuffNameList(World, BuffFunction.GameMode.EventStory));
        picture.Show(StoryHolder.GetTopSpriteAsset(StoryHolder.Type.Event, tale.creative_image_id));
        ShowMedals(stories, tale, listed);
        Place();
    }

    /// <summary>In a row at the left: the picture's fighter stands at the right.</summary>
    private void Place()
    {
        // Stands after the medal group, whose width varies; icon buttons are followed by Step -
        // Row instead.
        const int Gap = 12;
        var x = 36f;
        foreach (var part in new Component[] { specialFeatureButton, missionButton, infomationButton, medalGroup, stallButton })
            if (part.Owner.Active)
            {
                // Hidden parts take no room. With all three icons active, each 84 wide, they stand
                // at 36, 186 and 336, and the medals begin at 486; without a notice the medals
                // move up to 336.
                UiKit.TopLeft(part, x, 24);
                x += part.Owner.Rect.Width + (part is ButtonExpansion && part != stallButton ? Step - Row : Gap);
            }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        var root = SceneRoot.Instance;
        stallButton.onClick += () => root.Open<ExchangeShop>(shop => shop.Setting(stall!.Value));
        specialFeatureButton.onClick += () =>
            root.Open<SpecialFeatureDialog>(dialog => dialog.Setting(SpecialFeatureDialog.Category.Triend, first!));
        missionButton.onClick += () => root.Open<MissionList>(list => list.Setting(MissionType.Event, missions));
        infomationButton.onClick += () => Run(root.OpenInformationDetail(notice));
    }

    /// <summary>The Tower has landings in place of episodes, and its stairs give the pins.</summary>
    private static IEnumerable<int> TowerMedals =>
        Master
            .total_battle_reward.data.SelectMany(static row => row.table)
            .Where(static reward => reward.item_type == (int)ItemCategory.Type.EXCHANGE)
            .Select(static reward => reward.item_id);

    /// <summary>Only what every victory can bring counts.</summary>
    private static IEnumerable<int> MedalsOf(StoryFunction stories, IEnumerable<int> stages) =>
        stages
            .Select(Master.story_master.GetData)
            .SelectMany(stage => stories.GetRewardItemInitializeParamsByStoryItemDrop(stage?.story_item_drop_table_win_id ?? -1) ?? [])
            .Where(static reward => reward.itemParam.ItemType == ItemCategory.Type.EXCHANGE)
            .Select(static reward => reward.itemParam.ItemId);

    /// <summary>
    /// Works with two sets of stages: the medals count the listed ones, while the stall is sought
    /// through all stages of the group, so that its button does not depend on what the page lists.
    /// </summary>
    private void ShowMedals(StoryFunction stories, story_event.Data tale, IEnumerable<int> listed)
    {
        var group = tale.story_event_group_id;
        // Pins are counted for challenge events and selection stories; other events hand the medal
        // group an empty list.
        var isCounted =
            tale.story_event_tab_group_id == (int)EventCategory.Challenge || stories.GetIsSelectionStory(group, DifficultyType.NORMAL);
        medalGroup.Setup(isCounted ? MedalsOf(stories, listed) : []);
        // The event's own stall, or else the one that takes its pins, also of stages that are still closed.
        var pins = StoryFunction.TowerGroups.Contains(group)
            ? TowerMedals
            : MedalsOf(stories, stories.Tables.OfGroup(group).SelectMany(static episode => episode.Stages));
        // The cases go in order: an exchange id other than 1 means no stall; a medal group row of
        // the event itself that is valid now gives the event's own group; otherwise the first pin
        // decides. If the own row has run out, for example, the stall of the first pin is taken.
        // The pins are a lazy query, so no drops are read unless this last case is reached.
        stall =
            tale.story_event_exchange_id != 1 ? null
            : Master.medal_group_master.GetData(group) is { } own && TimeFunction.IsNow(own.start_date, own.end_date) ? group
            : pins.Select(static pin => ExchangeOffer.StallOf(pin)).FirstOrDefault();
        stallButton.Owner.Active = stall != null;
    }
}
