/*
 * Builds the panel shown after a lost fight and fills it from the finished battle. Make lays out
 * two rows of three places, one for each side, with a line of advice beneath. Show then writes the
 * opponent's name, both teams and the advice, so it needs a panel from Make and a battle whose
 * teams and counters can still be read. HasBegun lets a caller ask first whether the fight lasted
 * long enough.
 */
using Vortan.Battle;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;

namespace Vortan.Game.Versus;

/// <summary>How close a lost fight was: who still stood, with how much health, and what would have helped in this very fight.</summary>
public sealed class LastStand : Component
{
    public const int Height = 350;

    /// <summary>Seconds: whoever gives up before has shown nothing that he could learn from.</summary>
    private const int Beginning = 15;

    /// <summary>
    /// Right puts the last icon of the right row 32 from the edge: 1024 - 32 - 456 + 152 - 132 =
    /// 556, and the third icon at 556 + 2 * 152 = 860 ends at 992.
    /// </summary>
    private const int Width = 1024,
        Places = 3,
        Icon = 132,
        Step = 152,
        Right = Width - 32 - Step * Places + Step - Icon;

    /// <summary>
    /// Health is the fill inside the gauge, not the gauge itself, which is reached as its parent.
    /// </summary>
    private sealed record Place(FrameIcon Face, Image Health);

    private Place[] own = [],
        others = [];

    public required Text ownName { get; init; }
    public required Text otherName { get; init; }
    public required Text advice { get; init; }

    public static LastStand Make(UiKit ui)
    {
        var panel = ui.Surface(Surfaces.Glass(), Width, Height);
        // Builds one row from its left edge. The gauge is exactly as wide as the icon, so both
        // share the same x.
        Place[] Row(int left) =>
            [
                .. Enumerable
                    .Range(0, Places)
                    .Select(i =>
                    {
                        var face = ui.FrameIcon(Icon);
                        var (bar, fill, lost) = ui.Gauge(Icon, 20, (0xA8FF9A, 0x18B860));
                        lost.Enabled = false;
                        Put(face, left + i * Step, 62);
                        Put(bar, left + i * Step, 206);
                        return new Place(face, fill);
                    }),
            ];
        var (ownName, otherName, advice) = (
            ui.Label(Texts.Onl.YourSide, Style.Caption, Tint.Mist, 440),
            ui.Label("", Style.Caption, Tint.Mist, 440, Align.Right),
            ui.Label("", Style.Caption, Tint.LimeHigh, Width - 64, Align.Center, height: 80)
        );
        (otherName.Overflow, advice.Overflow) = (Overflow.Fit, Overflow.Wrap);
        Put(ownName, 32, 16);
        Put(otherName, Width - 472, 16);
        Put(advice, 32, 248);
        return panel.Owner.Add(
            new LastStand
            {
                own = Row(32),
                others = Row(Right),
                ownName = ownName,
                otherName = otherName,
                advice = advice,
            }
        );

        void Put(Element part, float x, float y) => UiKit.TopLeft(part, x, y).SetParent(panel.Owner, keepWorld: false);
    }

    /// <summary>
    /// The limit itself counts: 14.9 seconds give false, 15 give true.
    /// </summary>
    public static bool HasBegun(BattleManager battle) => battle.elapsedBattleTime >= Beginning;

    public void Show(BattleManager battle, string opponent)
    {
        otherName.Content = opponent;
        Show(own, battle.playerTeam);
        Show(others, battle.enemyTeam);
        // The checks run in a fixed order and the first that fits wins: with no dodge and no
        // change of fighter, only the dodge is mentioned.
        advice.Content = Words.Of(World, AdviceFor(battle.playerTeam, battle.playerTeam.statsMgr));
    }

    /// <summary>
    /// A team may have fewer than three fighters. With two, the third place hides both face and
    /// gauge, and the loop goes on before it reads an index that the team does not fill.
    /// </summary>
    private static void Show(Place[] places, TeamManager team)
    {
        foreach (var (i, (face, health)) in places.Index())
        {
            face.Owner.Active = health.Owner.Parent!.Active = i < team.charaCount;
            if (i >= team.charaCount)
                continue;
            var status = team.status.varCharaStatus[i];
            face.ShowFace(team.teamInfo.battleCharacters[i].character_id);
            face.Pale(status.isDead);
            // Death overrides the rate, so a fallen fighter's gauge is empty whatever healthRate
            // holds.
            health.FillAmount = status.isDead ? 0 : status.healthRate;
        }
    }

    /// <summary>The first thing that a player needs and did not do.</summary>
    private static TextId AdviceFor(TeamManager team, Manager own) =>
        own.GetCount(Counter.DodgeSucceeded) == 0 ? Texts.Onl.LostWithoutDodge
        : own.GetCount(Counter.RisingRushStart) == 0
            ? team.status.varTeamStatus.risingRushBallFlag == VarTeamStatus.AllRisingRushBalls ? Texts.Onl.LostWithFinisher
                : Texts.Onl.LostWithoutFinisher
        : own.switches == 0 ? Texts.Onl.LostWithoutChange
        : own.GetCount(Counter.MainAbility) == 0 ? Texts.Onl.LostWithoutAbility
        : Texts.Onl.LostAllTheSame;
}
