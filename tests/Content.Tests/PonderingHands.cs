using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Teams;

namespace Vortan.Tests;

/// <summary>
/// Somebody in his first hour who looks, thinks for three to four seconds, and does then what was right when he looked: a golden
/// card before a Finisher, that before an ability, and otherwise a card that the opponent's shield didn't stop. He is too slow to step aside.
/// </summary>
/// <param name="slowness">So many times as long he thinks.</param>
public sealed class PonderingHands(TeamManager team, int seed, double slowness = 1)
{
    private const double Least = 3,
        Most = 4;

    private readonly Random random = new(seed);
    private PlayerWishes wishes = null!;
    private Action? decided;
    private double now,
        actsAt;

    public void Step(double seconds)
    {
        wishes ??= new(team, () => now);
        now += seconds;
        wishes.Update();
        if (decided == null && Decide() is { } action)
            (decided, actsAt) = (action, now + slowness * (Least + random.NextDouble() * (Most - Least)));
        if (decided == null || now < actsAt)
            return;
        decided();
        decided = null;
    }

    private Action? Decide()
    {
        var (rush, clash) = (team.battle.comboModeManager, team.battle.dokabakiManager);
        if (rush.isInput)
            return () => rush.SelectCard(random.Next(rush.comboMaxCount));
        if (clash.isChallenge)
            return clash.StopGauge;
        if (wishes.IsIdle)
            return null;
        if (team.status.FindArtsCardInHand(ArtsType._Ultimate, onlyAvailable: true) is >= 0 and var golden)
            return () => wishes.PlayCard(golden);
        if (team.CanUseRisingRush() && !wishes.WantsFinisher)
            return wishes.Finish;
        if (team.status.CanUseMainAbility())
            return wishes.UseAbility;
        var guard = Threat.GuardOf(team.OpponentTeam);
        int[] hit =
        [
            .. Enumerable
                .Range(0, 4)
                .Where(slot => team.status.GetArtsCardHand(slot).type is var card && card != ArtsType._Invalid && card != guard),
        ];
        if (hit is [])
            return wishes.Tap;
        var slot = hit[random.Next(hit.Length)];
        return () => wishes.PlayCard(slot);
    }
}
