/*
 * Shows one result of a draw as a card, and plays how its fighter's ribbon gauge grows. Make
 * builds the nodes and the named animations. Show has to come next: it stores the result, fills
 * the card and works out the gauge before and after the draw. Come then plays the entrance and
 * Present fills the gauge, while AnimationEnd cuts both short and jumps to the final state. The
 * routines are kept in fields so that a skip, or another Show on the same card, can stop them.
 */
using Vortan.Assets.Holders;
using Vortan.Data.Rules;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Draws;

/// <summary>One result of a draw: a fighter with the ribbons that came, or a thing.</summary>
public sealed class DrawCard : Component
{
    public const float Width = 336,
        Height = 468;
    /// <summary>
    /// The art, ground, frame and flash share this corner, so their cut edges lie on each other.
    /// </summary>
    private const int Corner = 44,
        RankLeft = 62;
    private const float FillTime = .2f,
        Pause = .1f;

    /// <summary>
    /// Null until Show, and then HasGauge is false and Present does nothing.
    /// </summary>
    private Drawn? shown;
    private bool isLast,
        isFever;
    /// <summary>
    /// Set by Show only for cards with a gauge. Other cards keep whatever was there, so check
    /// HasGauge before reading them or HasRisen.
    /// </summary>
    private RibbonGauge before,
        after;
    /// <summary>
    /// Present and Come start these. Show and AnimationEnd stop them, or an old routine would go on
    /// writing to the card.
    /// </summary>
    private Routine? filling,
        coming;

    public required AnimationContller animation { get; init; }
    public required Image ground { get; init; }
    public required ArtView art { get; init; }
    public required ArtView thing { get; init; }
    public required Image frame { get; init; }
    public required Image sign { get; init; }
    public required Image ticks { get; init; }

    /// <summary>Names the rarity that the ticks show.</summary>
    public required Text rarityText { get; init; }
    public required SceneObject tickField { get; init; }
    public required Text nameText { get; init; }
    public required Text countText { get; init; }
    public required SceneObject newTag { get; init; }
    public required CommonGage gage { get; init; }
    public required Text rankText { get; init; }

    /// <summary>Progress to the next rank in numbers, or the pins that came instead. Replaces the gauge at the end.</summary>
    public required Text nextText { get; init; }
    public required AnimationContller limitBreakAnimation { get; init; }
    public required ButtonExpansion button { get; init; }

    /// <summary>0 for things.</summary>
    public int rarity { get; private set; }
    private bool HasRisen => before.Rank < after.Rank;
    /// <summary>
    /// Needs a fighter. One that is new with ordinary ribbons has no gauge, while gold ribbons have
    /// one even when the fighter is new.
    /// </summary>
    private bool HasGauge => shown is { Fighter: not 0 } and not { IsNew: true, IsGold: false };

    /// <summary>
    /// Each entrance starts with this many seconds of invisibility, so cards given rising delays
    /// appear one after another even when Come is called on them together.
    /// </summary>
    public static DrawCard Make(UiKit ui, float delay)
    {
        var (ground, frame) = (ui.Picture(Ground(0)), ui.Picture(Frame(0)));
        var (art, thing) = (ui.Art(Width - 4, Height - 4, Corner), ui.Art(210, 210));
        var (sign, ticks) = (ui.Node("sign", 68, 68).Add(new Image { Enabled = false }), ui.Picture(UiKit.RarityTicks(0)));
        var rarity = ui.Label("", new TextStyle(34, 900) { Lean = .14f, Outline = 5 }, width: 170, align: Align.Center);
        var field = ui.Surface(
            Surfaces.Slat("draw rarity field", 50, Tint.Ink, .9f),
            130,
            50,
            ticks,
            UiKit.At(rarity, .5f, 0, -4, -20)
        ).Owner;
        var (name, count) = (
            ui.Label("", new TextStyle(48, 900) { Lean = .2f, Outline = 3 }, width: Width - 30, align: Align.Center),
            ui.Label("", new TextStyle(34, 900) { Outline = 4 }, Tint.LimeHigh, Width - 40, Align.Center)
        );
        name.Overflow = Overflow.Fit;
        count.Overflow = Overflow.Fit;
        // Gold ribbons of a good grade move more.
        static Move Live(int grade) =>
            Move.Fade(1, 1, 0)
                .With(Move.Scale(1, 1.012f + .012f * grade, 1.1f - .2f * grade, Eases.InOutSine))
                .With(Move.Fade(0, .05f + .07f * grade, 1.1f - .2f * grade, Eases.InOutSine).On("flash"))
                .Then(
                    Move.Scale(1.012f + .012f * grade, 1, 1.1f - .2f * grade, Eases.InOutSine)
                        .With(Move.Fade(.05f + .07f * grade, 0, 1.1f - .2f * grade, Eases.InOutSine).On("flash"))
                )
                .Repeat();
        var gage = ui.GaugeBar(Width - 150, 18, (Tint.GoldHigh, Tint.Gold), 0);
        var rank = ui.Label("", new TextStyle(34, 900) { Outline = 4 }, Tint.GoldHigh, Width - 40, Align.Center);
        rank.Overflow = Overflow.Fit;
        var next = ui.Label("", new TextStyle(30, 900) { Outline = 4 }, Tint.White, Width - 150, Align.Center);
        next.Overflow = Overflow.Fit;
        // Played on the rank text alone: "up" lets it shrink from 2.2 times its size whenever a
        // rank is gained.
        var limit = ui.States(rank.Owner, ("up", Move.Scale(2.2f, 1, .34f, Eases.OutBack)), ("none", Move.Scale(1, 1, 0)));
        var isNew = ui.Tag(Texts.Hom.New, (Tint.Coral, Tint.CoralDeep), Tint.White, 46);
        // The moves reach this node by its name, through On("flash"), so both have to change
        // together.
        var flash = ui.Node("flash", Width, Height)
            .Add(
                new Image
                {
                    Sprite = Surfaces.Paint(
                        "draw flash",
                        (int)Width,
                        (int)Height,
                        default,
                        2,
                        static (p, box) =>
                        {
                            // The same outline as in Ground and Frame, so the light ends at the
                            // card's edge.
                            using var shape = Shapes.Kite(box, Corner, 12);
                            p.Fill(shape, Tint.White);
                        }
                    ),
                }
            );
        var body = ui.Node(
            "body",
            Width,
            Height,
            ground,
            art,
            UiKit.At(thing, .5f, .5f, 0, 50),
            frame,
            UiKit.At(sign, 0, 1, 48, -48),
            UiKit.At(field, 1, 1, -74, -70),
            UiKit.At(name, .5f, 0, 0, 108),
            UiKit.At(count, .5f, 0, 0, 64),
            UiKit.At(gage, .5f, 0, 32, 24),
            UiKit.At(next, .5f, 0, 32, 26),
            UiKit.At(rank, 0, 0, 62, 26),
            UiKit.At(isNew, 1, 1, -56, -6),
            flash
        );
        // Better gold ribbons come from nearer, and their light stays longer.
        Move Come(float from, float light) =>
            Move.Fade(0, 0, delay)
                .With(Move.Fade(.8f, .8f, 0).On("flash"))
                .Then(Move.Fade(0, 1, .12f).With(Move.Scale(from, 1, .3f, Eases.OutBack)).With(Move.Fade(.8f, 0, light).On("flash")));
        var touch = ui.Node("touch", Width, Height, body).Add(new Image { Color = Color.Clear });
        // A press scales the inner object, so that the card keeps its size on the page.
        return ui.Node("card", Width, Height, touch)
            .Add(
                new DrawCard
                {
                    button = ui.Pressable(touch),
                    gage = gage,
                    rankText = rank,
                    nextText = next,
                    limitBreakAnimation = limit,
                    animation = ui.States(
                        body,
                        ("away", Move.Fade(0, 0, 0)),
                        ("come", Come(.5f, .3f)),
                        ("come gold 0", Come(.5f, .3f)),
                        ("come gold 1", Come(1.4f, .5f)),
                        ("come gold 2", Come(2, .8f)),
                        ("loop gold 0", Live(0)),
                        ("loop gold 1", Live(1)),
                        ("loop gold 2", Live(2)),
                        ("turned", Move.Fade(1, 1, 0).With(Move.Fade(.85f, 0, .2f).On("flash")))
                    ),
                    ground = ground,
                    art = art,
                    thing = thing,
                    frame = frame,
                    sign = sign,
                    ticks = ticks,
                    rarityText = rarity,
                    tickField = field,
                    nameText = name,
                    countText = count,
                    newTag = isNew.Owner,
                }
            );
    }

    /// <param name="isFever">More ribbons than usual came, and the card doesn't count them.</param>
    /// <param name="isLast">No later card of the same draw brings the fighter more.</param>
    public void Show(Drawn drawn, bool isFever = false, bool isLast = true)
    {
        // The card may still be playing an earlier result.
        Stop(filling);
        Stop(coming);
        (shown, this.isFever, this.isLast) = (drawn, isFever, isLast);
        // Cleared before the early return below, so a card without a gauge shows no leftover
        // progress. ShowEnd writes it again.
        nextText.Content = "";
        var (item, isFighter) = (drawn.Item, drawn.Fighter != 0);
        var (category, row) = (
            (ItemCategory.Type)item.CategoryId,
            isFighter ? Master.character_property_master.GetData(drawn.Fighter) : null
        );
        rarity = drawn.Rarity;
        // Things have no row and use attribute 0. Their sign is switched off below, so wind is
        // used only with a row.
        var (wind, isPlus) = Emblem.Attribute(row?.character_attribute_id ?? 0);
        (ground.Sprite, frame.Sprite) = (Ground(rarity, drawn.IsGold), Frame(drawn.IsGold ? 1 : rarity));
        (sign.Sprite, sign.Enabled) = (row == null ? null : Surfaces.AttributeSign(wind!, 68, isPlus), row != null);
        (ticks.Sprite, tickField.Active) = (UiKit.RarityTicks(rarity), isFighter && !drawn.IsGold);
        (rarityText.Content, rarityText.Color) = (
            Fighters.FighterWords.Rarity(World, rarity),
            Production.GachaProductionManager.ColorOf(rarity)
        );
        nameText.Content = isFighter ? Words.Of(World, Kind.CHARACTER_NAME, drawn.Fighter) : Things.GetItemName(category, item.ItemId);
        countText.Content = Describe(drawn);
        (newTag.Active, art.Owner.Active, thing.Owner.Active) = (drawn.IsNew, isFighter, !isFighter);
        if (isFighter)
            art.Show(CharacterDetailedHolder.GetCard(drawn.Fighter));
        else
            thing.Show(PictureBundles.Icon(category, item.ItemId));
        (gage.Owner.Active, rankText.Enabled) = (HasGauge, HasGauge);
        // From here on everything concerns the gauge. Before and after stay untouched for other
        // cards.
        if (!HasGauge)
            return;
        // Awakenings have longer words, which take the place of the rarity.
        UiKit.At(rankText.Owner, drawn.IsGold ? .5f : 0, 0, drawn.IsGold ? 0 : RankLeft, drawn.IsGold ? 150 : 26);
        // Undoes the shift and the narrower width that ShowEnd gives this text after a rise, in
        // case the card is used again.
        UiKit.At(nextText.Owner, .5f, 0, 32, 26);
        nextText.Owner.Rect.Width = Width - 150;
        (before, after) = (GaugeAt(drawn.Before), GaugeAt(drawn.After));
        // Starts from the state before the draw. The growth is left to Present or AnimationEnd.
        ShowRank(before);

        RibbonGauge GaugeAt(int ribbons) => RibbonGauge.Of(Master, drawn.Fighter, drawn.IsGold, ribbons);
    }

    /// <summary>
    /// Gold cards go on from their entrance into an endless loop, which takes a routine. Others
    /// play a single animation.
    /// </summary>
    public void Come()
    {
        if (shown is { IsGold: true })
            coming = Run(ComeAndLive());
        else
            animation.Play("come");

        IEnumerator ComeAndLive()
        {
            // Make defines gold states for 0, 1 and 2 only, so a gold card's rarity has to lie in
            // that range.
            yield return animation.PlayToEnd($"come gold {rarity}");
            Live();
        }
    }

    /// <summary>
    /// The pulse grows and quickens with rarity: at 0 the card swells to 1.012 in 1.1 seconds, at 2
    /// to 1.036 in .7.
    /// </summary>
    private void Live() => animation.Play($"loop gold {rarity}", isLoop: true);

    /// <summary>
    /// The order matters. Gold is tested first, since gold cards have a fighter too, and things
    /// come before the fever case, so only a fighter's ordinary ribbons lose their count.
    /// </summary>
    private string Describe(Drawn drawn) =>
        drawn switch
        {
            { IsGold: true } => Words.Of(World, Texts.Gas.GoldRibbonsCount, drawn.Item.ItemCount),
            { Fighter: 0 } => $"×{Numbers.Grouped(drawn.Item.ItemCount)}",
            _ when isFever => "",
            _ => Words.Of(World, Texts.Gas.FeaturedRibbons, drawn.Item.ItemCount),
        };

    /// <summary>Fills the gauge, rank by rank.</summary>
    public Routine? Present() => filling = HasGauge ? Run(Steps()) : null;

    /// <summary>Shows the final state at once.</summary>
    public void AnimationEnd()
    {
        // Works at any moment of the presentation, because ShowEnd sets texts and gauge from the
        // after state, and not from how far the filling got.
        Stop(filling);
        Stop(coming);
        // The loop normally follows the entrance, and that routine has just been stopped.
        if (shown is { IsGold: true })
            Live();
        // Also guards HasRisen below, which would otherwise compare gauges of an earlier result.
        if (!HasGauge)
            return;
        ShowEnd();
        if (HasRisen)
            limitBreakAnimation.Play("up");
    }

    private IEnumerator Steps()
    {
        // One pass for each rank touched. From rank 2 at .6 to rank 4 at .25 the gauge fills from
        // .6 to 1, then the whole of rank 3, then rank 4 up to .25. Without a rise there is a
        // single pass.
        for (var rank = before.Rank; rank <= after.Rank; rank++)
        {
            // Ranks that are passed fill completely, and only the last one stops at its share.
            var target = rank < after.Rank ? 1 : after.Share;
            // Skips sound and waiting when there is nothing to fill, such as a last rank reached
            // with no progress in it, or a gauge that is full already.
            if (gage.GageValue < target)
            {
                World.Play(SystemCue.sys_GashaResult_Exp);
                yield return gage.UpdateGage(target, FillTime);
            }
            // The last rank has been filled and not passed, so it gets no rise effect.
            if (rank == after.Rank)
                break;
            World.Play(SystemCue.sys_GashaResult_Effect);
            // At the highest rank the gauge stays full.
            ShowRank(after with { Rank = rank + 1, Gained = after.Share < 1 ? 0 : after.Gained });
            limitBreakAnimation.Play("up");
            yield return Wait.Seconds(Pause);
        }
        ShowEnd();
    }

    /// <summary>
    /// The one place that sets the final look, reached both when the filling ends and when it is
    /// skipped. Needs before and after, so callers make sure of HasGauge.
    /// </summary>
    private void ShowEnd()
    {
        ShowRank(after);
        // The numbers take the gauge's place. Show turns it on again for the next result.
        gage.Owner.Active = false;
        if (HasRisen)
        {
            // Names both ends of the rise, however many ranks lie between.
            rankText.Content = $"{RankOf(before)} → {RankOf(after)}";
            if (shown is { IsGold: false })
            {
                // The longer words push the progress aside.
                UiKit.At(rankText.Owner, 0, 0, 96, 26);
                UiKit.At(nextText.Owner, .5f, 0, 72, 26);
                nextText.Owner.Rect.Width = 140;
            }
        }
        // Pins win over progress. Otherwise the numbers appear only on the fighter's last card,
        // and earlier cards leave the text empty, since more ribbons are still to come.
        nextText.Content =
            shown is { Pins: > 0 and var pins } ? Words.Of(World, Texts.Gas.PinsInstead, Numbers.Grouped(pins))
            : isLast ? Words.Of(World, Texts.Gas.HaveOfNeeded, Numbers.Grouped(after.Gained), Numbers.Grouped(after.Needed))
            : "";
    }

    private void ShowRank(RibbonGauge gauge)
    {
        // Sets the gauge without animation, and this is the value from which Steps fills on.
        gage.Setup(gauge.Share);
        rankText.Content = RankOf(gauge);
    }

    /// <summary>
    /// Ordinary ribbons show a star and the rank. Gold ones have words: rank 0 has its own, and
    /// higher ranks count on from text 5070, so rank 3 reads text 5073.
    /// </summary>
    private string RankOf(RibbonGauge gauge) =>
        shown is not { IsGold: true } ? $"★{PlentyFunction.GetRankString(gauge.Rank)}"
        : gauge.Rank == 0 ? Words.Of(World, Texts.Gas.NotAwakened)
        : Words.Of(World, Kind.GAS, 5070 + gauge.Rank);

    /// <summary>The card's background. The highest rarity glows, and so do gold ribbons, the more the better they are.</summary>
    private static Sprite Ground(int rarity, bool isGold = false) =>
        Surfaces.Paint(
            $"draw ground {rarity} {isGold}",
            (int)Width,
            (int)Height,
            default,
            48,
            (p, box) =>
            {
                // Gold is tested first, so a gold card of rarity 2 glows gold and not violet. Its
                // glow is 6, 14 or 22 wide for rarity 0, 1 or 2.
                using var shape = Shapes.Kite(box, Corner, 12);
                if (isGold)
                    p.Glow(shape, 6 + 8 * rarity, Tint.Gold);
                else if (rarity == 2)
                    p.Glow(shape, 18, Tint.Violet);
                else
                    p.Shadow(shape, 8, 12, .4f);
                p.Fill(shape, (Tint.Night500, Tint.Night800));
            }
        );

    /// <summary>
    /// Show passes 1 for gold cards whatever their rarity, so they share one edge. The number picks
    /// the edge from Emblem.Rarities and has to be a valid index there.
    /// </summary>
    private static Sprite Frame(int rarity) =>
        Surfaces.Paint(
            $"draw frame {rarity}",
            (int)Width,
            (int)Height,
            default,
            4,
            (p, box) =>
            {
                using var shape = Shapes.Kite(box, Corner, 12);
                // Darkens the lower 44% of the card, about 206 of 468, and is clipped to the
                // outline so that it doesn't stick out at the cut corners.
                p.Inside(shape, () => p.Box(box.Left, box.Top + Height * .56f, Width, Height * .44f, Tint.Night900, 0, .92f));
                p.EdgeAcross(shape, 9, Emblem.Rarities[rarity]);
            }
        );
}
