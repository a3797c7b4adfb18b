/*
 * Draws a fighter's health as a gauge that can hold several sections, one over the other, with a
 * trailing part for what was just lost. OnUpdate reads the team's status on each frame, finds the
 * section and the warning level, and calls Paint only when one of these has changed. The trailing
 * part waits for the combo to end and then falls to the real rate. Forget belongs to a change of
 * fighter, so that the trail doesn't run down from another one's health.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>The health of whoever is in the ring. What a row of blows takes goes as one, when the row is over.</summary>
public sealed class HealthBar : Component
{
    private const float LostStays = .35f,
        LostFalls = 1.25f,
        Warning = .5f,
        Danger = .25f;

    /// <summary>By how little is left of a gauge of one section.</summary>
    private static readonly Blend2[] levels = [(0xA8FF9A, 0x18B860), (0xFFF08A, 0xE8A818), (0xFFB08A, 0xF0522E)];

    /// <summary>By how many sections still lie below.</summary>
    private static readonly Blend2[] sections = [levels[0], (0x9AF4FF, 0x1890D8), (0xD8A8FF, 0x8030E0), (0xFFE08A, 0xE08A18)];

    private readonly TeamManager team;
    private readonly Image fill,
        lost,
        under;
    private readonly Text count;
    private readonly Animator break_;
    private float lostRate = 1,
        hurtTime;
    /// <summary>
    /// No real state equals this, so the first update paints. As no section count is below -1, that
    /// first paint plays no break.
    /// </summary>
    private (int Below, int Level) shown = (-1, -1);

    private HealthBar(TeamManager team, Image fill, Image lost, Image under, Text count, Animator break_) =>
        (this.team, this.fill, this.lost, this.under, this.count, this.break_) = (team, fill, lost, under, count, break_);

    /// <param name="isMirrored">It runs out towards the left.</param>
    public static SceneObject Build(UiKit ui, TeamManager team, float width, int height, bool isMirrored)
    {
        var (bar, fill, lost) = ui.Gauge(width, height, levels[0]);
        // Painted now, so that no fight waits for its colours.
        foreach (var color in levels.Concat(sections))
            UiKit.GaugeSprite("fill", color, (int)fill.Owner.Rect.Height);
        var under = ui.GaugePart("under", width, height, levels[0]);
        under.Owner.SetParent(bar, keepWorld: false);
        // As the first child it lies behind the fill, and shows through where the top section is
        // already empty.
        under.Owner.SiblingIndex = 0;
        // Only the bar is flipped. The count hangs from the root, so its text stays readable.
        if (isMirrored)
            bar.Transform.LocalScale = new(-1, 1, 1);
        var root = ui.Node("health", width, height, UiKit.At(bar, .5f, .5f));
        var count = ui.Label(
            "",
            new TextStyle(34, 900) { Lean = .14f, Outline = 6 },
            Tint.GoldHigh,
            90,
            isMirrored ? Align.Right : Align.Left
        );
        UiKit.At(count, isMirrored ? 1 : 0, .5f, isMirrored ? -66 : 66).Owner.SetParent(root, keepWorld: false);
        var break_ = root.Add(new Animator());
        break_.AddState("break", Move.Scale(1.12f, 1, .3f, Eases.OutCubic));
        return root.Add(new HealthBar(team, fill, lost, under, count, break_)).Owner;
    }

    /// <summary>Somebody else is in the ring: nothing of what his predecessor lost is to be seen.</summary>
    public void Forget() => lostRate = team.status.activeCharaVarStatusRef.healthRate;

    protected override void OnUpdate()
    {
        var rate = Math.Clamp(team.status.activeCharaVarStatusRef.healthRate, 0, 1);
        // Only an enemy's health is split into sections; the local team has one.
        var parts = team.side == Vortan.Battle.Btl.TeamSide.Enemy ? team.status.FormOf(team.activeCharaIndex).formHealthGaugeNum : 1;
        var section = HealthSection.Of(rate, parts);
        // Warning colours are for the last section alone. They go by the rate of the whole health,
        // not by the section's share: .3 gives level 1, .25 gives level 2.
        var level =
            section.Below > 0 ? 0
            : rate <= Danger ? 2
            : rate <= Warning ? 1
            : 0;
        if (shown != (section.Below, level))
            Paint(section.Below, level);
        // A running combo holds this at zero, so the lost part stays whole until .35 seconds after
        // the last count. It then falls by 1.25 a second: a loss of a quarter is gone in .2
        // seconds.
        hurtTime = team.status.comboCount > 0 ? 0 : hurtTime + World.Clock.Delta;
        // Healing lifts the trail at once, so it isn't left below the fill.
        if (lostRate < rate)
            lostRate = rate;
        else if (hurtTime > LostStays)
            lostRate = MathF.Max(rate, lostRate - World.Clock.Delta * LostFalls);
        fill.FillAmount = section.Share;
        lost.FillAmount = section.ShareOf(lostRate, parts);
        // In danger the fill pulses between .6 and 1. The remainder is taken before the cast,
        // which keeps the float small enough for a smooth cosine.
        fill.Alpha = level < 2 ? 1 : .8f + .2f * MathF.Cos((float)(World.Clock.Time % 100) * 9);
    }

    private void Paint(int below, int level)
    {
        // Fewer sections below means that one was emptied. A rise, as with a healthier fighter,
        // plays nothing.
        if (below < shown.Below)
            break_.Play("break");
        shown = (below, level);
        fill.Sprite = UiKit.GaugeSprite("fill", below > 0 ? Of(below) : levels[level], (int)fill.Owner.Rect.Height);
        under.Enabled = below > 0;
        if (below > 0)
            under.Sprite = UiKit.GaugeSprite("fill", Of(below - 1), (int)fill.Owner.Rect.Height);
        count.Content = below > 0 ? $"×{below + 1}" : "";

        // Colour 0 is kept for the lowest section and the others repeat: 1, 2, 3 give themselves,
        // 4 gives 1 again.
        static Blend2 Of(int section) => sections[section == 0 ? 0 : 1 + (section - 1) % (sections.Length - 1)];
    }
}
