/*
 * Draws one row of the story list, either a part of the main story or an event. Build lays out the
 * picture, texts, tags, gauge and icons once and makes the whole ground pressable. UpdateItem then
 * takes an index, asks PartAt for the part and fills the row from it, with ShowConditionIcon and
 * Waits explaining a locked part. One row can show different parts in turn, so each update also
 * clears or hides what the new part lacks. Only the picture and the glint effect are skipped when
 * they stay the same.
 */
using Vortan.Assets.Holders;
using Vortan.Game.Items;

namespace Vortan.Game.Stories;

/// <summary>A part of the main story or an event, as a wide picture with its name.</summary>
public sealed class StoryPartCell : IconSelectableBase
{
    private const float Width = 1024,
        Height = 326,
        Left = 36,
        TagsLeft = 24,
        RestWidth = 320,
        Gap = 12;
    /// <summary>
    /// Sizes the condition icon in Build and also reserves its room beside the detail text in
    /// UpdateItem, so both follow this one number.
    /// </summary>
    private const int ConditionSize = 60;

    /// <summary>
    /// Key of the picture last handed to the art view. UpdateItem compares against it, so
    /// refreshing a row with the same picture doesn't replace it.
    /// </summary>
    private PictureKey shownCreative;

    public required ArtView picture { get; init; }
    public required Text title { get; init; }
    /// <summary>
    /// Shares the bottom strip with the challenge counter or the condition icon on its left and the
    /// remaining time on its right. UpdateItem sets its position and width again for each part.
    /// </summary>
    public required Text detail { get; init; }
    public required Text rest { get; init; }
    public required Image newObject { get; init; }
    public required Image allClearImage { get; init; }

    /// <summary>Episodes were added since the event began.</summary>
    public required Image newEpisodesObject { get; init; }

    /// <summary>The Tower has a staircase that the player has never tried.</summary>
    public required Image attentionObject { get; init; }
    public required UIStoryPanelChallenge challenge { get; init; }

    /// <summary>The fighter or thing that opens the event.</summary>
    public required FrameIcon specialConditionIcon { get; init; }
    public required Image veil { get; init; }

    /// <summary>Remaining health of the common giant.</summary>
    public required SceneObject dopRaidStatus { get; init; }
    public required CommonGage raidBossHealthGauge { get; init; }
    public required Text raidBossHealthNumber { get; init; }

    /// <summary>What the event gives only now, one thing after the other.</summary>
    public required FrameIcon limitedItemIcon { get; init; }
    public required PictureTurn limitedItemTurn { get; init; }
    public required Image lockSign { get; init; }

    /// <summary>Around events that are not there every week.</summary>
    public required Image specialEdge { get; init; }
    public required StoryPartEffect panelEffect { get; init; }
    /// <summary>
    /// Looks up the part for an index. It is asked again on every update, so the row keeps no part
    /// of its own that could grow stale.
    /// </summary>
    public required Func<int, StoryListPart> PartAt { get; init; }

    /// <summary>
    /// Creates the pieces first, then places them on the ground, then hands them to the cell. Texts
    /// and states that depend on a part stay empty here until UpdateItem runs.
    /// </summary>
    public static StoryPartCell Build(UiKit ui, Func<int, StoryListPart> partAt)
    {
        var picture = ui.Art(Width, Height, 40);
        var shade = ui.Picture(Tiles.PictureShade((int)Width, (int)Height));
        var title = ui.Label("", new TextStyle(44, 900) { Lean = .14f, Outline = 3 }, Tint.White, 900);
        title.Overflow = Overflow.Fit;
        var detail = ui.Label("", new TextStyle(28, 800) { Outline = 2 }, Tint.White, 640);
        detail.Overflow = Overflow.Fit;
        var rest = ui.Label("", new TextStyle(28, 800) { Outline = 2 }, Tint.Gold, RestWidth, Align.Right);
        Image Tag(TextId words) => ui.Tag(words, (Tint.Coral, Tint.CoralDeep), Tint.White, 44);
        var (news, episodes, attention) = (Tag(Texts.Str.New), Tag(Texts.Str.NewEpisodes), Tag(Texts.Str.TryIt));
        var allClear = ui.Tag(Texts.Str.Done, (Tint.GoldHigh, Tint.Gold), height: 44);
        var challenge = UIStoryPanelChallenge.Make(ui);
        var condition = ui.FrameIcon(ConditionSize);
        // The icon must not catch the touch itself, because a press anywhere on the row is meant
        // for the pressable ground. The gift icon below is treated the same way.
        condition.button!.raycastField!.IsTouchTarget = false;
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
        // The two labels fill the width exactly, 180 + 220 = 400, and the gauge below them ends at
        // 36 + 26 = 62 of the 64 in height. A change to one size has to be matched in the others.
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
        // The challenge counter, condition icon and detail all start at Left here, and UpdateItem
        // later moves the detail to the right of whichever is in use. The two tags without a
        // position, for episodes and attention, also get theirs in UpdateItem, since it depends on
        // the New tag. The Done tag is placed from its own width so that it ends 32 before the
        // right edge.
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
            UiKit.TopLeft(title, Left, 204),
            UiKit.TopLeft(challenge, Left, 262),
            UiKit.TopLeft(condition, Left, 254),
            UiKit.TopLeft(detail, Left, 264),
            UiKit.TopLeft(rest, Width - Left - RestWidth, 264),
            UiKit.TopLeft(news, TagsLeft, 20),
            UiKit.TopLeft(allClear, Width - 32 - allClear.Owner.Rect.Width, 20),
            episodes,
            attention,
            UiKit.TopLeft(giant, 224, 76),
            UiKit.TopLeft(gift, 24, 76),
            sign
        );
        // The gift icon's object receives a CanvasGroup and the PictureTurn that fades through it,
        // so the fading covers the whole icon and not the rest of the row.
        var cell = ground.Owner.Add(
            new StoryPartCell
            {
                picture = picture,
                title = title,
                detail = detail,
                rest = rest,
                newObject = news,
                allClearImage = allClear,
                newEpisodesObject = episodes,
                attentionObject = attention,
                challenge = challenge,
                specialConditionIcon = condition,
                veil = veil,
                dopRaidStatus = giant,
                raidBossHealthGauge = health,
                raidBossHealthNumber = number,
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

    /// <summary>
    /// The argument is used as an index into the list, not as an amount. The order matters: the
    /// condition icon is decided before the detail is measured, and the picture comes last because
    /// of its early return.
    /// </summary>
    public override void UpdateItem(int count)
    {
        base.UpdateItem(count);
        var part = PartAt(count);
        var isMain = part.number.storyType == StoryType.Main;
        // Events get their mode text in front of the name. If that text is empty, Trim removes the
        // space that would otherwise lead the title.
        title.Content = isMain ? part.titleName : $"{StoryFunction.Mine.GetEventModeText(part.number.partId)} {part.titleName}".Trim();
        // A locked part passes a maximum of 0, whatever challengeMax holds.
        challenge.Setup(part.challengeClearCount, part.isLock ? 0 : part.challengeMax, part.isViewChallengeCount);
        ShowConditionIcon(part);
        detail.Content = StoryWords.Line(Waits(part), part.note, StoryWords.LimitsOf(World, part.usageLimit));
        // Room taken to the left of the detail. With the condition icon it is 60 + 12 = 72, so the
        // detail starts at 36 + 72 = 108 and is 1024 - 72 - 320 - 12 - 72 = 548 wide. It then ends
        // at 656, one gap before the remaining time at 668. Without the icon, the counter's width
        // takes the place of the 72.
        var before = specialConditionIcon.Owner.Active ? ConditionSize + Gap : challenge.Width;
        detail.Owner.Rect.Width = Width - 2 * Left - RestWidth - Gap - before;
        UiKit.TopLeft(detail, Left + before, 264);
        // A part without an end gets an empty text, which also wipes the time of the part shown
        // before.
        rest.Content = part.limitTime is { } end ? StoryWords.RestOf(World, end) : "";
        newObject.Owner.Active = part.isNew;
        allClearImage.Owner.Active = part.isAllClear;
        // Attention wins over new episodes. Both tags use the same spot, so at most one of them
        // may be visible.
        newEpisodesObject.Owner.Active = part.existsNewStory && !part.showAttention;
        attentionObject.Owner.Active = part.showAttention;
        // The spot starts at 24, or after the New tag when that is shown: a New tag 100 wide would
        // put it at 24 + 100 + 12 = 136.
        foreach (var tag in new[] { newEpisodesObject, attentionObject })
            UiKit.TopLeft(tag, TagsLeft + (part.isNew ? newObject.Owner.Rect.Width + Gap : 0), 20);
        veil.Enabled = part.isLock;
        lockSign.Enabled = part.isLock;
        specialEdge.Enabled = part.isSpecialItem;
        panelEffect.Show(part.effect);
        dopRaidStatus.Active = part.raidData.IsAlive;
        // The gauge and number are left as they were when no giant is alive, because their node is
        // hidden then.
        if (part.raidData.IsAlive)
        {
            // Dividing as double keeps the fraction, so 250 of 1000 gives 0.25, and the lower
            // bound of 1 prevents a division by zero.
            raidBossHealthGauge.Setup((float)((double)part.raidData.health / Math.Max(1, part.raidData.healthMax)));
            raidBossHealthNumber.Content = Numbers.Grouped(part.raidData.health);
        }
        limitedItemIcon.Owner.Active = !part.isLock && part.limitedItemList.Count > 0;
        // Reads the Active state set just above. Each reward becomes one step that shows it in the
        // icon, and a hidden icon gets an empty list so that the rewards of an earlier part don't
        // go on turning.
        limitedItemTurn.Setup(
            limitedItemIcon.Owner.Active
                ? [.. part.limitedItemList.Select(reward => (Action)(() => limitedItemIcon.ShowReward(reward)))]
                : []
        );
        // A living giant's picture replaces the part's own, so the key can change for the same
        // part once the giant is beaten.
        var creative = part.raidData.IsAlive
            ? StoryHolder.GetStoryListRaidBossSpriteAsset(part.raidData.storyMasterId)
            : StoryHolder.GetTopSpriteAsset(isMain ? StoryHolder.Type.Main : StoryHolder.Type.Event, part.creativeId);
        // Leaves the method when the picture is unchanged. Anything that must happen on every
        // update has to stand above this.
        if (creative == shownCreative)
            return;
        shownCreative = creative;
        picture.Replace(creative);
    }

    /// <summary>
    /// Only a locked event can have a trigger. Otherwise the trigger and its kind are null, which
    /// matches neither case and hides the icon. For a fighter the first parameter selects the face,
    /// while for an item the first is the category and the second goes with it.
    /// </summary>
    private void ShowConditionIcon(StoryListPart part)
    {
        var trigger = part.isLock && part.number.storyType == StoryType.Event ? StoryFunction.Mine.TriggerOf(part.number.partId) : null;
        var kind = (EventOpening?)trigger?.condition_id;
        specialConditionIcon.Owner.Active = kind is EventOpening.Fighter or EventOpening.Item;
        if (kind == EventOpening.Fighter)
            specialConditionIcon.ShowFace(trigger!.condition_param1);
        else if (kind == EventOpening.Item)
            specialConditionIcon.ShowItem((ItemCategory.Type)trigger!.condition_param1, trigger.condition_param2);
    }

    /// <summary>
    /// Says what a locked part is waiting for, and is empty for an open one. An event's special
    /// condition comes first. A main part, or an event without such words, falls back to the
    /// playable condition of its story.
    /// </summary>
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
        // The words go into a single line with other notes, so inner line breaks become spaces.
        // Trimming first keeps a break at either end from leaving a space.
        return words.Trim().Replace('\n', ' ');
    }
}
