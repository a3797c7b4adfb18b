using Vortan.Battle.Teams;
using Vortan.Battle.Tests.Plain;
using Vortan.Matches;

namespace Vortan.Tests;

/// <summary>A line that loses, doubles, delays and reorders what it carries.</summary>
public sealed class BadLineTests : MatchWorld
{
    /// <summary>
    /// Over a line that loses, doubles, delays and reorders what it carries, both machines play one battle, phase by phase.
    /// </summary>
    [Theory, InlineData(1, false), InlineData(2, false), InlineData(3, true)]
    public void ABadLineChangesNothing(int seed, bool isSideBySide)
    {
        var matches = Meet(seed);
        Load(matches);
        Fight(
            new Twins(
                PlainFighters.Team(seed),
                PlainFighters.Team(seed + 100),
                seed,
                [1 / 60f, 1 / 30f],
                links: [matches[0].Link!, matches[1].Link!],
                giant: isSideBySide ? PlainFighters.Team(seed + 200) : null
            )
        );
    }

    /// <summary>
    /// One machine hangs for four seconds just before a clash or a Finisher: its last input is on the way, so the other one begins alone.
    /// </summary>
    [Fact]
    public void AMachineThatStandsStillEndsNoBattle()
    {
        const int Battles = 8,
            Seconds = 30,
            Standstill = 4 * 60,
            Breath = 60;
        // All that has come meanwhile is read at once.
        var matches = Meet(badLine: 5, longestDelay: 0);
        Load(matches);
        var (clashes, rushes) = (0, 0);
        for (var seed = 1; seed <= Battles; seed++)
        {
            // What is still under way belongs to the battle before.
            for (var tick = 0; tick < Breath; tick++)
                machines.ForEach(static machine => machine.Step(1 / 60f));
            PeerBattleLink[] links = [.. machines.Select(static machine => new PeerBattleLink(machine.Network))];
            var isDuel = seed % 2 == 0;
            var twins = new Twins(
                PlainFighters.Team(seed),
                PlainFighters.Team(seed + 100),
                seed,
                [1 / 60f, 1 / 60f],
                bots: isDuel ? [new PlainDuelist(ArtsType.Strike, stopsAt: .3f), new PlainDuelist(ArtsType.Strike, stopsAt: .4f)] : null,
                timeLimit: Seconds,
                links: links
            );
            twins.Machines[0].Manager.dokabakiManager.onBeginDokabaki += _ => clashes++;
            twins.Machines[0].Manager.comboModeManager.onActivateComboMode += _ => rushes++;
            var (still, rest) = (seed / 2 % 2, Breath);
            Fight(
                twins,
                sessions =>
                {
                    var battle = sessions[still].Manager;
                    var isNear = isDuel
                        ? battle.sequenceManager.phaseCounter % PlainDuelist.Beat == 2
                        : battle.playerTeam.CanUseRisingRush();
                    if (--rest < 0 && isNear && battle.sequenceManager.phaseTimer is > 0 and < .05f)
                        (rest, twins.Standstills[still]) = (Standstill + Breath, Standstill);
                }
            );
            Assert.All(twins.Machines, static machine => Assert.False(machine.Manager.isAborted));
            foreach (var link in links)
                link.Dispose();
        }
        Assert.True(clashes > 0 && rushes > 0, $"{clashes} clashes, {rushes} Finishers");
    }
}
