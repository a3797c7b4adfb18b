/*
 * Shows a running hit count in an upper row and, after the combo, its total damage in a lower one.
 * Build subscribes to the target team's status changes, which lead to UpdateComboValue for a hit
 * and to UpdateTotalDamageValue for the end. Both fill in the texts, have Arrange place them and
 * set the seconds left, which OnUpdate counts down and turns into the alpha of the rows.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>Counts the hits that a team takes in a combo, and shows their damage when it ends.</summary>
public sealed class HitCount : Component
{
    private const int Most = 99;

    /// <summary>Seconds that both stay after the combo.</summary>
    private const float Stays = 2,
        Leaves = 4;

    public const int Width = 400,
        Height = 150;
    private const float Gap = 12;

    private static readonly TextStyle plain = new(54, 900) { Lean = .2f, Outline = 7 },
        critical = plain with { Size = 64, Outline = 9, OutlineColor = Color.Hex(0x8A1C3A) };

    private readonly TeamManager target;
    private readonly Text count,
        word,
        total,
        caption;
    private readonly Image wind;
    private readonly CanvasGroup combo,
        sum;
    private readonly Animator pop,
        coming,
        summing;
    /// <summary>
    /// Kept from the latest hit, since the opponents may have another active fighter by the time
    /// the total appears.
    /// </summary>
    private int effectiveness;
    private float comboLeft,
        sumLeft;

    private HitCount(UiKit ui, SceneObject root, TeamManager target)
    {
        this.target = target;
        // The heights 84 and 66 add up to Height.
        SceneObject upper = ui.Node("combo", Width, 84),
            lower = ui.Node("total", Width, 66);
        UiKit.TopLeft(upper, 0, 0).SetParent(root);
        UiKit.TopLeft(lower, 0, 84).SetParent(root);
        var figure = new TextStyle(84, 900)
        {
            Lean = .2f,
            Spacing = -.03f,
            Outline = 8,
        };
        var (bright, pale) = target.isLocalTeam ? (Tint.Coral, 0xFFD8CCu) : (Tint.Lime, 0xF2FFC0u);
        count = Put(upper, ui.Label("", figure, width: Width, align: Align.Center));
        count.Owner.Add(
            new GradationMesh
            {
                gradationType = GradationMesh.GradationType.Sprite,
                topLeftColor = Color.Hex(pale),
                topRightColor = Color.Hex(pale),
                bottomLeftColor = Color.Hex(bright),
                bottomRightColor = Color.Hex(bright),
            }
        );
        word = Put(upper, ui.Label(Texts.Btl.Hit, new TextStyle(40, 900) { Lean = .2f, Outline = 6 }, bright, Width, Align.Center));
        wind = Put(lower, ui.Picture(BattleLooks.Wind(1), 46, 46));
        total = Put(lower, ui.Label("", plain, Tint.White, Width, Align.Center));
        (combo, sum) = (upper.Add(new CanvasGroup { Alpha = 0 }), lower.Add(new CanvasGroup { Alpha = 0 }));
        caption = Put(
            lower,
            ui.Label(Texts.Btl.Critical, new TextStyle(30, 900) { Lean = .2f, Outline = 6 }, Tint.Gold, Width, Align.Center)
        );
        pop = count.Owner.Add(new Animator());
        pop.AddState("hit", Move.Scale(1.28f, 1, .14f, Eases.OutCubic));
        // The row slides in from the side on which Arrange aligns it: from the right for the local
        // team, otherwise from the left.
        var aside = new Vector2(target.isLocalTeam ? 160 : -160, 0);
        (coming, summing) = (upper.Add(new Animator()), lower.Add(new Animator()));
        coming.AddState("in", Move.Slide(aside, default, .18f, Eases.OutCubic));
        summing.AddState("in", Move.Slide(new(0, -60), default, .22f, Eases.OutBack));

        static T Put<T>(SceneObject row, T element)
            where T : Graphic
        {
            element.Owner.SetParent(row);
            // Anchored at the left edge, from which Arrange counts its positions for both teams.
            return UiKit.At(element, 0, .5f);
        }
    }

    public static HitCount Build(UiKit ui, TeamManager target)
    {
        var root = ui.Node("hits", Width, Height);
        var shown = root.Add(new HitCount(ui, root, target));
        target.status.onChangeStatus += change =>
        {
            if (target.battle.isRestoring)
                return;
            if (change is { type: SChangeStatusEvent.Type.ComboCount, after: > 0 })
                shown.UpdateComboValue((int)change.after);
            // Damage that falls below 0 marks the end of a combo, so the total is the value
            // before: a change from 12500 to -1 shows 12500. A hit count that returns to 0 does
            // nothing here.
            if (change is { type: SChangeStatusEvent.Type.ComboDamage, before: >= 0, after: < 0 })
                shown.UpdateTotalDamageValue((int)change.before);
        };
        return shown;
    }

    private void UpdateComboValue(int hits)
    {
        // It stays for as long as the combo lasts.
        comboLeft = float.PositiveInfinity;
        effectiveness = target.OpponentTeam.status.activeCharaVarStatusRef.effectivenessRisePer;
        count.Content = Counts.Of(Math.Min(hits, Most));
        Arrange(count, word);
        pop.Play("hit");
        // Later hits just pop, as the row is already in its place.
        if (hits == 1)
            coming.Play("in");
    }

    private void UpdateTotalDamageValue(int damage)
    {
        // Set before the return below, or the count would stay at infinity and never leave after
        // the deciding blow.
        comboLeft = Stays;
        // The battle is decided, and the display leaves.
        if (target.battle.battleResult != Result.Undecided)
            return;
        // A combo without damage keeps the lower row invisible.
        sumLeft = damage < 1 ? 0 : Stays;
        wind.ShowWind(effectiveness);
        total.Content = Numbers.Grouped(damage);
        // Caption and style must be settled before Arrange, which measures the texts and gives a
        // disabled part no width.
        caption.Enabled = target.status.blows.comboCritical;
        (total.Style, total.Color) = caption.Enabled ? (critical, Color.Hex(Tint.Gold)) : (plain, Color.White);
        Arrange(wind, total, caption);
        summing.Play("in");
    }

    /// <summary>Side by side, from the edge of the picture on which they stand.</summary>
    private void Arrange(params ReadOnlySpan<Graphic> parts)
    {
        static float WidthOf(Graphic part) =>
            !part.Enabled ? 0
            : part is Text text ? text.PreferredSize.X + Gap
            : part.Owner.Rect.SizeDelta.X + Gap;
        var at = 0f;
        if (target.isLocalTeam)
        {
            // Starts so far left that the last part ends at Width. Parts 100 and 50 wide give 412
            // - 112 - 62 = 238: the first covers 238 to 338, the second 350 to 400. For the other
            // team they begin at 0 and 112.
            at = Width + Gap;
            foreach (var part in parts)
                at -= WidthOf(part);
        }
        foreach (var part in parts)
        {
            part.Owner.Rect.AnchoredPosition = new(at + (WidthOf(part) - Gap) / 2, 0);
            at += WidthOf(part);
        }
    }

    protected override void OnUpdate()
    {
        // Infinity less the frame's time is still infinity, so a running combo keeps its count
        // fully visible.
        comboLeft -= World.Clock.Delta;
        sumLeft -= World.Clock.Delta;
        // Fades in the last quarter of a second: .25 seconds left give 1, and .1 give .4. Values
        // below 0 stay at 0.
        combo.Alpha = Math.Clamp(comboLeft * Leaves, 0, 1);
        sum.Alpha = Math.Clamp(sumLeft * Leaves, 0, 1);
    }
}
