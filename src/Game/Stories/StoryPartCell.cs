using Vortan.Assets.Holders;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Stories;

/// <summary>A part of the main story or an event, as a wide picture with its name.</summary>
public sealed class StoryPartCell : IconSelectableBase
{
    private const float Width = 1024,
        Height = 326;

    private PictureKey shownCreative;

    public required ArtView picture { get; init; }
    public required Text title { get; init; }
    public required Text detail { get; init; }
    public required Text rest { get; init; }
    public required Image tag { get; init; }
    public required Text tagWords { get; init; }
    public required Image veil { get; init; }

    /// <summary>What is left of the giant whom all fight together.</summary>
    public required SceneObject dopRaidStatus { get; init; }
    public required CommonGage raidBossHealthGauge { get; init; }
    public required Text raidBossHealthNumber { get; init; }
    public required Text raidBossEntry { get; init; }

    /// <summary>What the event gives only now, one thing after the other.</summary>
    public required FrameIcon limitedItemIcon { get; init; }
    public required PictureTurn limitedItemTurn { get; init; }
    public required Image lockSign { get; init; }

    /// <summary>Around events that are not there every week.</summary>
    public required Image specialEdge { get; init; }
    public required StoryPartEffect panelEffect { get; init; }
    public required Func<int, StoryListPart> PartAt { get; init; }

    public static StoryPartCell Build(UiKit ui, Func<int, StoryListPart> partAt)
    {
        var picture = ui.Art(Width, Height, 40);
        var shade = ui.Picture(Tiles.PictureShade((int)Width, (int)Height));
        var title = ui.Label("", new TextStyle(44, 900) { Lean = .14f, Outline = 3 }, Tint.White, 900);
        title.Overflow = Overflow.Fit;
        var detail = ui.Label("", new TextStyle(28, 800) { Outline = 2 }, Tint.White, 640);
        detail.Overflow = Overflow.Fit;
        var rest = ui.Label("", new TextStyle(28, 800) { Outline = 2 }, Tint.Gold, 320, Align.Right);
        var tagWords = ui.Label("", new TextStyle(24, 900), Tint.White, 150, Align.Center);
        var tag = ui.Surface(Surfaces.Slat("story part tag", 44, (Tint.Coral, Tint.CoralDeep)), 180, 44, tagWords);
        var veil = ui.Picture(
            Surfaces.Paint(
                "story part veil",
                (int)Width,
                (int)Height,
                default,
                0,
                static (p, box) =>
                {
                    using var kite = Shapes.Kite(box, 40);
                    p.Fill(kite, Tint.Night800, .72f);
                }
            )
        );
        var health = ui.GaugeBar(400, 26, (Tint.Coral, Tint.CoralDeep), parts: 10);
        var (raid, number) = (
            ui.Label(Texts.Str.Giants, new TextStyle(24, 900) { Outline = 2 }, Tint.Gold, 180),
            ui.Label("", new TextStyle(26, 900) { Outline = 2 }, Tint.White, 220, Align.Right)
        );
        var giant = ui.Node(
            "raid boss status",
            400,
            64,
            UiKit.TopLeft(raid, 0, 0),
            UiKit.TopLeft(number, 180, 0),
            UiKit.TopLeft(health, 0, 36)
        );
        var gift = ui.FrameIcon(116);
        gift.button!.raycastField!.IsTouchTarget = false;
        var effect = StoryPartEffect.Build(ui, Width, Height);
        var edge = ui.Picture(
            Surfaces.Paint(
                "story part edge",
                (int)Width,
                (int)Height,
                default,
                0,
                static (p, box) =>
                {
                    using var kite = Shapes.Kite(box, 40);
                    p.Edge(kite, 8, (Tint.GoldHigh, Tint.GoldLow));
                }
            )
        );
        var sign = UiKit.At(ui.Icon("lock", 72, Tint.Mist, Tint.Night800), 1, .5f, -80, 20);
        var ground = ui.Surface(
            Surfaces.Paint(
                "story part ground",
                (int)Width,
                (int)Height,
                default,
                0,
                static (p, box) =>
                {
                    using var kite = Shapes.Kite(box, 40);
                    p.Fill(kite, (Tint.Night500, Tint.Night800));
                }
            ),
            Width,
            Height,
            picture,
            veil,
            shade,
            UiKit.At(effect, .5f, .5f),
            edge,
            UiKit.TopLeft(title, 36, 204),
            UiKit.TopLeft(detail, 36, 264),
            UiKit.TopLeft(rest, 668, 264),
            UiKit.TopLeft(tag, 24, 20),
            UiKit.TopLeft(giant, 224, 20),
            UiKit.TopLeft(gift, 24, 76),
            sign
        );
        var cell = ground.Owner.Add(
            new StoryPartCell
            {
                picture = picture,
                title = title,
                detail = detail,
                rest = rest,
                tag = tag,
                tagWords = tagWords,
                veil = veil,
                dopRaidStatus = giant,
                raidBossHealthGauge = health,
                raidBossHealthNumber = number,
                raidBossEntry = raid,
                limitedItemIcon = gift,
                limitedItemTurn = gift.Owner.Add(new PictureTurn { Fading = gift.Owner.Add(new CanvasGroup()) }),
                lockSign = sign,
                specialEdge = edge,
                panelEffect = effect,
                PartAt = partAt,
            }
        );
        cell.Bind(ui.Pressable(ground));
        return cell;
    }

    public override void UpdateItem(int count)
    {
        base.UpdateItem(count);
        var part = PartAt(count);
        var isMain = part.number.storyType == StoryType.Main;
        title.Content = isMain ? part.titleName : $"{StoryFunction.Mine.GetEventModeText(part.number.partId)} {part.titleName}".Trim();
        detail.Content =
            Waits(part) is { Length: > 0 } waits ? waits
            : part.note != "" ? part.note
            : string.Join(
                "   ",
                new[]
                {
                    part.isViewChallengeCount && part.challengeMax > 0
                        ? Words.Of(World, Texts.Str.TasksDone, part.challengeClearCount, part.challengeMax)
                        : "",
                    StoryWords.LimitsOf(World, part.usageLimit),
                }.Where(static words => words != "")
            );
        rest.Content = part.limitTime is { } end ? StoryWords.RestOf(World, end) : "";
        var word =
            part.usageLimit.IsOver ? Words.Of(World, Texts.Str.UsedUp)
            : part.isAllClear ? Words.Of(World, Texts.Str.Done)
            : part.isNew || part.existsNewStory ? Words.Of(World, Texts.Str.New)
            : "";
        tag.Owner.Active = word != "";
        tagWords.Content = word;
        veil.Enabled = part.isLock;
        lockSign.Enabled = part.isLock;
        specialEdge.Enabled = part.isSpecialItem;
        panelEffect.Show(part.isLock ? StoryPartGlint.None : part.effect);
        dopRaidStatus.Active = part.raidData.IsAlive;
        if (part.raidData.IsAlive)
        {
            raidBossHealthGauge.Setup((float)((double)part.raidData.health / Math.Max(1, part.raidData.healthMax)));
            raidBossHealthNumber.Content = Numbers.Grouped(part.raidData.health);
        }
        limitedItemIcon.Owner.Active = !part.isLock && part.limitedItemList.Count > 0;
        limitedItemTurn.Setup(
            limitedItemIcon.Owner.Active
                ? [.. part.limitedItemList.Select(reward => (Action)(() => limitedItemIcon.ShowReward(reward)))]
                : []
        );
        var creative = part.raidData.IsAlive
            ? StoryHolder.GetStoryListRaidBossSpriteAsset(part.raidData.storyMasterId)
            : StoryHolder.GetTopSpriteAsset(isMain ? StoryHolder.Type.Main : StoryHolder.Type.Event, part.creativeId);
        if (creative == shownCreative)
            return;
        shownCreative = creative;
        picture.Show(creative);
    }

    private string Waits(StoryListPart part)
    {
        if (!part.isLock)
            return "";
        var (stories, id) = (StoryFunction.Mine, part.number.partId);
        var trigger = part.number.storyType == StoryType.Event ? StorySpecialConditionsNotAchieved.Waits(World, stories, id) : "";
        var words =
            trigger != ""
                ? trigger
                : new StoryPlayableConditionFunction(stories).GetPlayableConditionName(stories.GetStoryMasterId(part.number));
        return words.Trim().Replace('\n', ' ');
    }
}
