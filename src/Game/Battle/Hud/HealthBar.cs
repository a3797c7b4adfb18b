using Vortan.Battle.Actors;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>The health of the fighter in the ring. What a combo takes away drains once the combo is over.</summary>
public sealed class HealthBar : Component
{
    public const float Drains = .25f;
    private const float HpWarningRate = .5f,
        HpDangerRate = .25f;

    /// <summary>White, so that the fill takes the colour of the health.</summary>
    public static readonly Blend2 Fill = (0xFFFFFF, 0xC4C4C4);

    private readonly TeamManager team;
    private readonly Image fill,
        lost,
        under;
    private readonly Text count;
    private readonly Animator moving;
    private Interpolator drain;
    private float shownRate = 1,
        lostRate = 1;
    private int shownBelow,
        shownForm = -1;

    private HealthBar(TeamManager team, Image fill, Image lost, Image under, Text count, Animator moving) =>
        (this.team, this.fill, this.lost, this.under, this.count, this.moving) = (team, fill, lost, under, count, moving);

    /// <param name="isMirrored">It runs out towards the left.</param>
    public static SceneObject Build(UiKit ui, TeamManager team, float width, int height, bool isMirrored)
    {
        var (bar, fill, lost) = ui.Gauge(width, height, Fill);
        var under = ui.GaugePart("under", width, height, Fill);
        under.Owner.SetParent(bar);
        under.Owner.SiblingIndex = 0;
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
        UiKit.At(count, isMirrored ? 1 : 0, .5f, isMirrored ? -66 : 66).Owner.SetParent(root);
        var moving = root.Add(new Animator());
        moving.AddState("hit", Move.Scale(1.03f, 1, .12f, Eases.OutCubic));
        moving.AddState("break", Move.Scale(1.12f, 1, .3f, Eases.OutCubic));
        // Poison and bleeding take health, too, but don't strike.
        foreach (var chara in team.charaList)
            chara.onReceivedDamage += result =>
            {
                if (result != HitResult.Type.Separate && chara == team.activeChara && !team.battle.isRestoring)
                    moving.Play("hit");
            };
        return root.Add(new HealthBar(team, fill, lost, under, count, moving)).Owner;
    }

    /// <summary>By how much of the whole health is left. A fighter with health stocks has a colour of its own.</summary>
    public static Color ColorOf(VarCharaStatus status) =>
        Color.Hex(
            status.healthStockLeft > 0 ? 0xC700FFu
            : status.healthRate <= HpDangerRate ? 0xFFA000u
            : status.healthRate <= HpWarningRate ? 0xFFFF00u
            : 0x00FF00u
        );

    protected override void OnUpdate()
    {
        var status = team.status.activeCharaVarStatusRef;
        var rate = Math.Clamp(status.healthRate, 0, 1);
        var parts = team == team.battle.enemyTeam ? team.status.FormOf(team.activeCharaIndex).formHealthGaugeNum : 1;
        var section = HealthSection.Of(rate, parts);
        // Another fighter with less health has not been hit.
        if (shownForm != team.activeCharaFormIndex)
            (shownForm, shownRate, lostRate, drain) = (team.activeCharaFormIndex, rate, rate, new(rate, rate));
        if (rate != shownRate)
            Change(rate, section, parts);
        shownBelow = section.Below;
        if (team.status.blows.comboCount <= 0)
            lostRate = drain.Update(CutIn.Delta(team.battle, World));

        fill.FillAmount = section.Share;
        lost.FillAmount = section.ShareOf(lostRate, parts);
        var color = ColorOf(status);
        // In the last section the bar warns, more urgently towards the end.
        var beat =
            section.Below > 0 || section.Share > HpWarningRate ? 0
            : section.Share > HpDangerRate ? 4
            : 9;
        fill.Color = color.WithAlpha(beat == 0 ? 1 : .8f + .2f * MathF.Cos((float)(World.Clock.Time % 100) * beat));
        if (under.Enabled = section.Below > 0)
            under.Color = Color.Lerp(color, Color.Black, .45f);
        count.Enabled = parts > 1;
        if (count.Enabled)
            count.Content = Counts.Of(section.Below);
    }

    private void Change(float rate, HealthSection section, int parts)
    {
        if (rate < shownRate && section.Below < shownBelow)
            moving.Play("break");
        // In a new section the lost part begins at its upper edge.
        lostRate = Math.Min(lostRate, (section.Below + 1f) / Math.Max(1, parts));
        drain = rate >= lostRate ? new(lostRate = rate, rate) : new(lostRate, rate, Drains);
        shownRate = rate;
    }
}
