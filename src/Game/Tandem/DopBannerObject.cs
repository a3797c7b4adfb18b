using Vortan.Assets.Holders;
using Vortan.Game.Stories;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Tandem;

/// <summary>Above other lists: the Tandem events of these days, which turn by themselves, and the way to them.</summary>
public sealed class DopBannerObject : Component
{
    private const int Width = 1024,
        Height = 150,
        DotsHeight = 40;

    /// <summary>Seconds for which one of several events is seen.</summary>
    private const float Stay = 6;

    private IReadOnlyList<story_event.Data> events = [];
    private FeedPager pager = null!;

    private static bool IsOpen => UserDataRoot.Instance.UserData.Tutorial.isGameModeUnlockClear(Unlock.DOP);

    public static DopBannerObject Make(UiKit ui)
    {
        var banner = new DopBannerObject();
        var pages = ui.Pages(Width, Height, () => banner.Page(ui), isLoop: true, Stay, hasArrows: false);
        banner.pager = pages.Pager;
        return ui.Node("tandem banner", Width, Height, UiKit.TopLeft(pages.Root, 0, 0)).Add(banner);
    }

    /// <summary>Nothing is left of it where no event is on.</summary>
    public IEnumerator Load()
    {
        events = DopUserData.Rounds.GetStoryEventList();
        if (IsOpen)
            yield return DopUserData.UpdatePlayStatus(events.Select(static row => row.story_event_group_id));
    }

    /// <param name="isWanted">The list below belongs to events.</param>
    public void Show(bool isWanted)
    {
        var isShown = Owner.Active;
        Owner.Active = isWanted && IsOpen && events.Count > 0;
        if (!Owner.Active)
            return;
        Owner.Rect.Height = Height + (events.Count > 1 ? DotsHeight : 0);
        // Another tab of the same list is no reason to begin anew.
        pager.Setup(events.Count, isShown ? pager.fixedScrollRect.nowPage : 0);
    }

    private TandemPage Page(UiKit ui)
    {
        var picture = ui.Art(Width, Height, 40);
        var title = ui.Label("", new TextStyle(42, 900) { Lean = .14f, Outline = 3 }, Tint.White, 760);
        var rest = ui.Label("", new TextStyle(28, 800) { Outline = 2 }, Tint.Gold, 760);
        foreach (var text in new[] { title, rest })
            text.Overflow = Overflow.Fit;
        var news = ui.Tag(Texts.Str.NewEpisodes, (Tint.Coral, Tint.CoralDeep), Tint.White);
        var sign = ui.Icon("lock", 64, Tint.Mist, Tint.Night800);
        var ground = ui.Surface(
            Surfaces.Side("tandem banner", (0x6C3FD8, 0x24124A)),
            Width,
            Height,
            picture,
            ui.Shade(Width, Height),
            UiKit.TopLeft(title, 36, 44),
            UiKit.TopLeft(rest, 36, 98),
            UiKit.TopLeft(news, Width - 24 - news.Owner.Rect.Width, 94),
            UiKit.At(sign, 1, .5f, -80, 0)
        );
        ui.Pressable(ground).AddOnClickEvent(Open);
        var info = UiKit.At(ui.IconButton("info", size: 72), 1, 1, -52, -48);
        info.onClick += Explain;
        info.Owner.SetParent(ground.Owner, keepWorld: false);
        return ground.Owner.Add(
            new TandemPage
            {
                bannerImage = picture,
                title = title,
                todayRestCountText = rest,
                newObject = news,
                lockSign = sign,
                banner = this,
            }
        );
    }

    private void Open()
    {
        var root = SceneRoot.Instance;
        if (!IsOpen)
            Run(root.OpenUnlockDialog(Unlock.DOP));
        else
            root.Open<DopHub>();
    }

    /// <summary>The notice of the event's first stage that has one.</summary>
    private void Explain()
    {
        if (events.ElementAtOrDefault(pager.fixedScrollRect.nowPage) is { } row)
            SceneRoot.Instance.ExplainTandem(
                DopUserData.Rounds.GetLevels(row.story_event_group_id).Find(static level => level.coop_info_id >= 0)?.coop_info_id ?? -1
            );
    }

    private sealed class TandemPage : IconBase
    {
        public required ArtView bannerImage { get; init; }
        public required Text title { get; init; }
        public required Text todayRestCountText { get; init; }
        public required Image newObject { get; init; }
        public required Image lockSign { get; init; }
        public required DopBannerObject banner { get; init; }

        public override void UpdateItem(int count)
        {
            base.UpdateItem(count);
            var row = banner.events[count];
            var levels = DopUserData.Rounds.GetLevels(row.story_event_group_id);
            bannerImage.Show(StoryHolder.GetListSpriteAsset(StoryHolder.Type.Event, row.creative_image_id));
            title.Content =
                $"{Words.Of(World, Texts.GameModeName.Tandem)}  {Words.Of(World, Kind.STORY_GROUP_NAME, row.story_event_group_name_id)}";
            todayRestCountText.Content =
                IsOpen && levels is [var first, ..]
                    ? StoryWords.Line(
                        DopUserData.RewardsLeft(World, first),
                        StoryFunction.Mine.GetEventEnd(row.story_event_group_id) is { } end ? StoryWords.RestOf(World, end) : ""
                    )
                    : "";
            newObject.Owner.Active = IsOpen && levels.Exists(DopUserData.IsNew);
            lockSign.Enabled = !IsOpen;
        }
    }
}
