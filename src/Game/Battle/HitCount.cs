/*
 * Shows the running hit count against one team and, once the combo is over, its total damage.
 * Build subscribes to the team's status: a changed combo count updates and pops the figure, and
 * the reset of the combo damage marks the end. Two timers, one for each row, are set by these
 * events and run down in OnUpdate, which turns them into alpha. The rows stand at the right edge
 * for the local team and at the left edge otherwise.
 */
using System.Globalization;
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
        total;
    private readonly Image wind;
    private readonly CanvasGroup combo,
        sum;
    private readonly Animator pop;
    private int effectiveness;
    /// <summary>
    /// Both start at zero, so nothing is seen before the first hit.
    /// </summary>
    private float comboLeft,
        sumLeft;

    private HitCount(UiKit ui, SceneObject root, TeamManager target)
    {
        this.target = target;
        SceneObject upper = ui.Node("combo", Width, 84),
            lower = ui.Node("total", Width, 66);
        UiKit.TopLeft(upper, 0, 0).SetParent(root, keepWorld: false);
        UiKit.TopLeft(lower, 0, 84).SetParent(root, keepWorld: false);
        var figure = new TextStyle(84, 900)
        {
            Lean = .2f,
            Spacing = -.03f,
            Outline = 8,
        };
        var (bright, pale) = target.isLocalTeam ? (Tint.Coral, 0xFFD8CCu) : (Tint.Lime, 0xF2FFC0u);
        count = Put(upper, ui.Label("", figure, pale, Width, Align.Center));
        word = Put(upper, ui.Label(Texts.Btl.Hit, new TextStyle(40, 900) { Lean = .2f, Outline = 6 }, bright, Width, Align.Center));
        wind = Put(lower, ui.Picture(BattleLooks.Wind(1), 46, 46));
        total = Put(lower, ui.Label("", plain, Tint.White, Width, Align.Center));
        (combo, sum) = (upper.Add(new CanvasGroup { Alpha = 0 }), lower.Add(new CanvasGroup { Alpha = 0 }));
        pop = count.Owner.Add(new Animator());
        pop.AddState("hit", Move.Scale(1.28f, 1, .14f, Eases.OutCubic));

        static T Put<T>(SceneObject row, T element)
            where T : Graphic
        {
            element.Owner.SetParent(row, keepWorld: false);
            return UiKit.At(element, 0, .5f);
        }
    }

    public static HitCount Build(UiKit ui, TeamManager target)
    {
        var root = ui.Node("hits", Width, Height);
        var shown = root.Add(new HitCount(ui, root, target));
        target.status.onChangeStatus += change =>
        {
            // Changes replayed while a battle is restored are no new hits.
            if (target.battle.isRestoring)
                return;
            if (change is { type: SChangeStatusEvent.Type.ComboCount, after: > 0 })
                shown.UpdateComboValue((int)change.after);
            // A negative value means that no combo damage is running, so the total is the value
            // before the change.
            if (change is { type: SChangeStatusEvent.Type.ComboDamage, before: >= 0, after: < 0 })
                shown.UpdateTotalDamageValue((int)change.before);
        };
        return shown;
    }

    private void UpdateComboValue(int hits)
    {
        // It stays for as long as the combo lasts.
        comboLeft = float.PositiveInfinity;
        // Noted with each hit and shown only with the total, so it is the state at the last hit
        // even if the opponent's fighter changes in between.
        effectiveness = target.OpponentTeam.status.activeCharaVarStatusRef.effectivenessRisePer;
        count.Content = Counts.Of(Math.Min(hits, Most));
        Arrange(count, word);
        pop.Play("hit");
    }

    private void UpdateTotalDamageValue(int damage)
    {
        comboLeft = Stays;
        // A combo without damage still lets its count fade, but shows no total.
        sumLeft = damage < 1 ? 0 : Stays;
        wind.ShowWind(effectiveness);
        total.Content = damage.ToString("N0", CultureInfo.InvariantCulture);
        (total.Style, total.Color) = target.status.blows.comboCritical ? (critical, Color.Hex(Tint.Gold)) : (plain, Color.White);
        // Comes after the sign, text and style are set, since the widths depend on them.
        Arrange(wind, total);
    }

    /// <summary>Side by side, from the edge of the picture on which they stand.</summary>
    private void Arrange(Graphic first, Graphic second)
    {
        // A hidden sign counts as minus one gap, which cancels the gap added below, so the total
        // stands alone at the edge.
        static float WidthOf(Graphic part) =>
            part is Text text ? text.PreferredSize.X
            : part.Enabled ? part.Owner.Rect.SizeDelta.X
            : -Gap;
        var all = WidthOf(first) + Gap + WidthOf(second);
        // Widths of 60 and 100 make 172 with the gap. For the local team the row then starts at
        // 228, with the centres at 258 and 350.
        var at = target.isLocalTeam ? Width - all : 0;
        first.Owner.Rect.AnchoredPosition = new(at + WidthOf(first) / 2, 0);
        second.Owner.Rect.AnchoredPosition = new(at + all - WidthOf(second) / 2, 0);
    }

    protected override void OnUpdate()
    {
        comboLeft -= World.Clock.Delta;
        sumLeft -= World.Clock.Delta;
        // Full until a quarter of a second is left, then fading: .1 seconds give .4. Below zero
        // the clamp keeps it hidden.
        combo.Alpha = Math.Clamp(comboLeft * Leaves, 0, 1);
        sum.Alpha = Math.Clamp(sumLeft * Leaves, 0, 1);
    }
}
