using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Sequence;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Battle.Tests.Plain;
using Vortan.Content;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.World;
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Tests.Player;

namespace Vortan.Tests;

public sealed class RealTwinTests
{
    /// <summary>
    /// Everybody with what he can do in play, each side played by a plan of its own, over a line that delays and loses: after every
    /// phase both machines must stand alike.
    /// </summary>
    [Theory, InlineData(500, false, 30), InlineData(200, true, 1)]
    public void TwoMachinesAgreeAboutTalentsAndPlans(int battles, bool isSideBySide, int leastPhases)
    {
        var content = new ContentPack();
        using var world = new PlayerWorld(master: content.Master);
        var rules = MasterContent.Create(content.Master, FighterSequences.Tuning, AbilityBook.AllAssets) with { plans = Plans.All };
        var bodies = Cast.All.ToDictionary(static member => member.Id, static member => Roster.Get(member.Name).ToBattle());
        var plans = Plans.All.plans.Values.ToArray();
        var sheets = Cast
            .Playable.Select(static member =>
                new CharacterMasterProxy(member.Id, 500, 7, 0, OriginalMasterCharacter.GetSyncedBoost(member.Id, 7, 0)).ToSheet()
            )
            .ToArray();

        var giants = DataBaseRoot
            .Original.coop_character.data.Select(static row =>
                TeamBuilder.Npc(NpcTable.Dop, [(row.coop_character_id, 0)], new TeamTerms(1)).battleCharacters
            )
            .ToArray();

        var results = Enumerable
            .Range(1, battles)
            .AsParallel()
            .Select(seed =>
            {
                var random = new Random(seed);
                TeamInfo Team() =>
                    new()
                    {
                        randomSeed = random.Next(),
                        battleCharacters =
                        [
                            .. random.GetItems(sheets, 12).DistinctBy(static sheet => sheet.character_id).Take(isSideBySide ? 1 : 3),
                        ],
                    };
                var twins = new Twins(
                    Team(),
                    Team(),
                    seed,
                    [1 / 60f, seed % 2 == 0 ? 1 / 30f : 0],
                    longestDelay: 20,
                    lossPercent: 15,
                    () => new BattleField(sheet => bodies[sheet.character_id]),
                    rules,
                    bots: [new Planner(plans[random.Next(plans.Length)]), new Planner(plans[random.Next(plans.Length)])],
                    giant: isSideBySide ? new() { randomSeed = random.Next(), battleCharacters = giants[random.Next(giants.Length)] } : null
                );
                twins.Run();
                return (
                    seed,
                    twins.Difference,
                    twins.ComparedPhases,
                    IsOver: Array.TrueForAll(
                        twins.Machines,
                        machine =>
                            machine is { HasEnded: true, Manager.isAborted: false }
                            && machine.Result == twins.Machines[isSideBySide ? 0 : Array.IndexOf(twins.Machines, machine)].Result
                    )
                );
            })
            .ToArray();

        Assert.Equal(
            "",
            string.Join(
                "\n",
                results
                    .Where(static battle => battle.Difference != null || !battle.IsOver)
                    .Select(static battle => $"battle {battle.seed}: {battle.Difference ?? "has no end"}")
                    .Take(5)
            )
        );
        Assert.All(
            results,
            battle => Assert.True(battle.ComparedPhases > leastPhases, $"battle {battle.seed} compared only {battle.ComparedPhases} phases")
        );
    }

    /// <summary>Plays whichever team asks first by a plan.</summary>
    private sealed class Planner(AiData plan) : IPhaseInputSource
    {
        private AIControllerBase? mind;

        public bool TryGet(TeamManager team, int phase, out PhaseInput input) => MindOf(team).TryGet(team, phase, out input);

        public int ChooseCard(TeamManager team) => MindOf(team).ChooseCard(team);

        private AIControllerBase MindOf(TeamManager team) => mind ??= new AIControllerBase(team, plan);
    }
}
