using Vortan.Assets.Holders;
using Vortan.Data.Items;

namespace Vortan.Game.Stories;

/// <summary>What an event is called, how long it lasts, and the way to the stall that takes its pins.</summary>
public sealed class EventHeader : Component
{
    private const float Width = 1024,
        Height = 300;

    public required ArtView picture { get; init; }
    public required Text title { get; init; }
    public required Text rest { get; init; }
    public required FrameIcon pin { get; init; }
    public required ButtonExpansion stallButton { get; init; }

    public static EventHeader Build(UiKit ui)
    {
        var picture = ui.Art(Width, Height, 40);
        var shade = ui.Picture(
            Surfaces.Paint(
                "event header shade",
                (int)Width,
                (int)Height,
                default,
                0,
                static (p, box) =>
                {
                    using var kite = Shapes.Kite(box, 40);
                    p.Inside(kite, () => p.Box(0, box.Height * .3f, box.Width, box.Height * .7f, Tint.Night900, 0, .85f));
                    p.Edge(kite, 4, Tint.White);
                }
            )
        );
        var title = ui.Label("", new TextStyle(52, 900) { Lean = .2f, Outline = 3 }, Tint.White, 600);
        title.Overflow = Overflow.Fit;
        var rest = ui.Label("", new TextStyle(30, 800) { Outline = 2 }, Tint.Gold, 600);
        var pin = ui.FrameIcon(120);
        var stall = ui.Button(Texts.Str.ToTheStall, ButtonLook.Light, 290, 88, "bag");
        return ui.Node(
                "event header",
                Width,
                Height,
                picture,
                shade,
                UiKit.TopLeft(title, 36, 176),
                UiKit.TopLeft(rest, 36, 240),
                UiKit.TopLeft(pin, 876, 24),
                UiKit.TopLeft(stall, 706, 184)
            )
            .Add(
                new EventHeader
                {
                    picture = picture,
                    title = title,
                    rest = rest,
                    pin = pin,
                    stallButton = stall,
                }
            );
    }

    public void Setting(StoryFunction stories, int group)
    {
        if (stories.GetEventStoryData(group) is not { } tale)
            return;
        title.Content = Words.Of(World, Kind.STORY_GROUP_NAME, tale.story_event_group_name_id);
        rest.Content = Rules.Period.Moment(tale.event_display_end_date) is { } end ? StoryWords.RestOf(World, end) : "";
        picture.Show(StoryHolder.GetTopSpriteAsset(StoryHolder.Type.Event, tale.creative_image_id));
        ShowPins(stories, group);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        stallButton.onClick += () => Run(SceneRoot.Instance.Visit("ExchangeShop"));
    }

    /// <summary>The pins that this event's stages give, and how many the player has.</summary>
    private void ShowPins(StoryFunction stories, int group)
    {
        var given = stories
            .Tables.OfGroup(group)
            .SelectMany(StoryFunction.NumbersOf)
            .SelectMany(number => stories.GetRewards(stories.GetStoryMasterId(number)));
        var medal = given.FirstOrDefault(static reward => reward.itemParam.ItemType == ItemCategory.Type.EXCHANGE)?.itemParam;
        pin.Owner.Active = medal != null;
        stallButton.Owner.Active = medal != null;
        if (medal != null)
            pin.ShowThing(
                medal.ItemType,
                medal.ItemId,
                0,
                $"×{Numbers.Grouped(UserDataRoot.Instance.ItemParameter.GetItemNum(medal.ItemType, medal.ItemId))}"
            );
    }
}
