/*
 * Plays a fresh player through the story stages and the Tower on the test servers, and collects
 * what goes wrong in faults, which the test reports together at its end. StagesKeepTheirPromises
 * moves the clock on in rounds and hands each stage that opens to Win, then lets Climb do the
 * staircases. Both judge the tasks with CanDo, send a play request and its result through Ask, and
 * let Compare hold the rewards against the master data. The world, its clock and the nonce are
 * shared, so order matters: one win can open or close other stages.
 */
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Backend.Rules;
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Content;
using Vortan.Content.World;
using Vortan.Data.Characters;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;
using Vortan.Tests.Player;
using Category = Vortan.Rules.Master.ItemCategory.Type;
using Task = Vortan.Rules.Stories.StoryFunction.ChallengeProgress.Info;

namespace Vortan.Tests;

/// <summary>
/// Wins every stage once on the servers' rules. Fails by name for a task that no admitted fighter can do, and for a promised prize
/// that the player doesn't get.
/// </summary>
public sealed class PromiseTests : IDisposable
{
    private const byte Won = 1;
    /// <summary>
    /// Begin gives the fighters the experience for this level and the sheets are built with it, so
    /// CanDo judges fighters of the level that the player really has.
    /// </summary>
    private const int Level = 300,
        TandemParty = 11;
    private const long Resident = -10;

    private readonly OwnWorld world = new(seed: 5);
    private readonly PlayerWorld client;
    private readonly LanguageMasterData words = ContentPack.Texts(Core.LanguageKind.English);
    /// <summary>
    /// Keyed by character id, with the members of Cast.Playable only. CanDo looks up fighters,
    /// guests and named opponents here, and an id from elsewhere throws.
    /// </summary>
    private readonly Dictionary<int, FighterSheet> sheets;
    private readonly List<string> faults = [];
    /// <summary>
    /// Raised before each use, so no two requests carry the same number.
    /// </summary>
    private long nonce;

    public PromiseTests()
    {
        // Made here and not in a field initializer, because Master reads the world of this
        // instance, which an initializer can't reach.
        client = new PlayerWorld(master: Master);
        sheets = Cast.Playable.ToDictionary(
            static member => member.Id,
            static member => new CharacterMasterProxy(member.Id, Level, 0, 0, []).ToSheet()
        );
    }

    private OriginalMasterData Master => world.Game.Content.Master;

    public void Dispose()
    {
        client.Dispose();
        world.Dispose();
    }

    [Fact]
    public void StagesKeepTheirPromises()
    {
        // Some events come in turn, and some episodes follow within two years.
        const int Weeks = 5,
            Seasons = 8,
            Season = 13;
        var uid = Begin();
        HashSet<int> left = [.. Master.story_master.data.Select(static stage => stage.story_master_id)];
        // The step runs after round++ and so tests the new number: rounds 1 to 5 come 7 days
        // apart, the later ones 91. The last stages are tried around day 35 + 7 × 91 = 672, and
        // Climb starts after one more step, around day 763. Ask adds ten seconds for each request.
        for (var round = 0; round < Weeks + Seasons; round++, world.Clock.Now += TimeSpan.FromDays(round > Weeks ? 7 * Season : 7))
        {
            // Where ways fork, the player forgets the first one and takes the other.
            foreach (
                var closed in left.Where(stage => Now(uid).Stories().GetStartType(stage) == StoryFunction.StartType.OtherBranch).ToList()
            )
                Now(uid).Player.Stories.Records.Remove(Master.story_master.GetData(closed)!.story_playable1_param1);
            // A win can open further stages, so the list is made anew until none is open, and it
            // is a copy because the body takes stages out of left. The inner Where asks again just
            // before each stage, as an earlier win in the same pass may have closed it.
            while (left.Where(IsOpen(uid)).ToList() is { Count: > 0 } open)
                foreach (var stage in open.Where(stage => IsOpen(uid)(stage)))
                {
                    Win(uid, stage);
                    left.Remove(stage);
                }
        }
        Climb(uid);
        // Whatever is still in left was not open in any round, so its prizes can't be reached.
        faults.AddRange(left.Select(stage => $"{NameOf(stage)}: never opens"));
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>A player with all fighters and keys.</summary>
    private long Begin()
    {
        var uid = world.Create(StartProfile.New);
        var turn = Now(uid);
        turn.Player.Holdings[Category.ENERGY_TANK, 0] = 10_000;
        foreach (var key in Master.item_open_trigger.data)
            turn.Give(Category.CONTENTS_TRIGGER_KEY, key.item_id, 1);
        foreach (var member in Cast.Playable)
        {
            turn.Give(Category.CREATE_UNIT, member.Id, 1);
            // The unit has to be given first, or Find has no fighter whose experience could be
            // set.
            turn.Player.Fighters.Find(member.Id)!.CharaExp = turn.ExperienceFor(member.Id, Level);
        }
        return uid;
    }

    /// <summary>
    /// A new Turn for each look takes the game's time at that moment, so that moves of the clock
    /// count.
    /// </summary>
    private Turn Now(long uid) => new(world.Game.Find(uid), world.Game, world.Game.Now);

    /// <summary>
    /// Null marks a stage outside Tandem, and IsOpen and Win choose their rules by it.
    /// </summary>
    private coop_level.Data? TandemOf(int stage) => Master.coop_level.data.Find(level => level.id == stage);

    /// <summary>Stages of Tandem open all at once.</summary>
    private Func<int, bool> IsOpen(long uid)
    {
        // Tandem stages of the normal type go by their session; all others, Tandem stages of
        // another type included, go by the start type. The predicate holds on to these two
        // objects, so callers ask for a new one after a win.
        var stories = Now(uid).Stories();
        var rounds = new DopFunction(stories);
        return stage =>
            TandemOf(stage) != null && rounds.GetDopTypeByDopId(stage) == DopType.Normal
                ? rounds.IsInSession(stage)
                : stories.GetStartType(stage) == StoryFunction.StartType.Open;
    }

    private void Win(long uid, int id)
    {
        var (turn, stage, level) = (Now(uid), Master.story_master.GetData(id)!, TandemOf(id));
        var stories = turn.Stories();
        // Partners fight in a team of their own.
        var inRing =
            level == null && StoryFunction.GetSpecialBattleType(stage) == StoryFunction.SpecialBattleType.Normal
                ? stage.battle_entry_person_limit
                : 1;
        // Tandem has its own rules of entry. A null result sets no limits, and the lines below
        // read it so.
        StoryFunction.SortieData? Judge(params StoryFighter[] party) =>
            level == null ? stories.GetSortieData(id, party) : stories.GetDopSortieData(id, party);
        // Judged one at a time, so that BarsSomebody can only mean this fighter.
        StoryFighter[] own =
        [
            .. turn.Player.Fighters.All.Select(turn.Describe).Where(fighter => Judge(fighter) is not { BarsSomebody: true }),
        ];
        var sortie = Judge(own);
        // Admitted narrows the choice only where it is present: without it Contains yields null,
        // and null != false lets the fighter in.
        int[] able = [.. own.Select(static fighter => fighter.CharacterId).Where(fighter => sortie?.Admitted?.Contains(fighter) != false)];

        // Without a row in the table the stage has no tasks, and only its first drop is compared.
        var tasks = Master.story_challenge_master.GetData(level?.challenge_master_id ?? stage.story_challenge_master_id) is { } row
            ? new StoryFunction.ChallengeProgress(row, "").infoList
            : [];
        // Stands if there are no tasks. Otherwise each task replaces it, and the requests below
        // send the party of the last one.
        int[] party = able;
        foreach (var task in tasks.Where(static task => task.id >= 0))
        {
            var isToTheEnd = level != null || (StageGoal)stage.story_clear1_id is StageGoal.BeatEveryOpponent or StageGoal.FightToTheEnd;
            // True sorts first and the sort is stable, so those who can do the task alone with
            // param1 at 1 lead, and the rest keep their order. If only 5 of 3, 5 and 8 can, best
            // is 5, 3, 8.
            int[] best = [.. able.OrderByDescending(fighter => CanDo(task with { param1 = 1 }, [fighter], isToTheEnd))];
            // From each group in Needed comes the one who stands first in best. With best 5, 3, 8
            // and the groups {3, 8} and {5} these are 3 and 5. A ring for two then holds 3 and 5,
            // while a Tandem party is 5, 3, 8 with 5 in the ring.
            var needed = sortie?.Needed.SelectMany(some => best.Where(some.Contains).Take(1)) ?? [];
            // In Tandem those who stay at home can be the ones that are needed.
            party =
                level == null
                    ? [.. needed.Concat(best).Distinct().Take(inRing)]
                    : [.. best.Take(1).Concat(needed).Concat(best).Distinct().Take(TandemParty)];
            // Where nobody may enter the ring, the stage's own guests fight.
            int[] ring = inRing > 0 ? [.. party.Take(inRing)] : GuestsOf(stage);
            if (!CanDo(task, ring, isToTheEnd))
                faults.Add($"{NameOf(id)}: nobody can \"{NameOf(task)}\"");
        }

        // Arguments are evaluated in order, so the fight takes place inside this call, after the
        // first drop has been looked up. Tasks with a negative id hand in their reward too, and
        // Compare drops it if its item type isn't above 0.
        Compare(
            NameOf(id),
            stories
                .GetRewardItemInitializeParamsByStoryFirstDrop(level?.coop_first_drop_table_id ?? stage.story_first_drop_table_id)!
                .Select(static reward => reward.itemParam)
                .Concat(tasks.Select(static task => task.rewardItem)),
            level == null ? Fight()
                : new DopFunction(stories).GetDopTypeByDopId(id) == DopType.Normal ? FightTogether()
                : Catch()
        );

        List<RewardResult> Fight()
        {
            // An empty place is sent as -1: a party of one goes out as its id, -1, -1.
            int Member(int place) => party.Length > place ? party[place] : -1;
            var play = Ask(uid, new PlayStoryBattleRequest(0, id, 0, Member(0), Member(1), Member(2), -1, -1, -1, 0, 0, ++nonce), id);
            // SessionInfo ties the result to the fight that was just begun, so the play request
            // has to be answered first.
            var won = Ask(uid, new GetResultStoryBattleRequest(0, Won, 1111111, play.SessionInfo, 0, ++nonce), id);
            return [.. won.StoryBattleFirstReward.Rewards, .. won.ChallengeClearReward.Rewards, .. won.ChallengeCompleteReward.Rewards];
        }

        List<RewardResult> FightTogether()
        {
            // The request names no fighters, so the team has to be with the player before it is
            // sent.
            turn.Player.Parties.Tandem = Team();
            var play = Ask(uid, new PlayCooperateBattleRequest(0, level.coop_level_id, level.coop_stage_id, Resident, 5, 1, ++nonce), id);
            var won = Ask(uid, new GetResultCooperateBattleRequest(0, play.SessionInfo, Won, 1, 1, 1, 1, 1, 1, 1, 0, ++nonce), id);
            return [.. won.FirstClearRewards.Rewards, .. won.ChallengeClearRewards.Rewards, .. won.ChallengeCompleteRewards.Rewards];
        }

        List<RewardResult> Catch()
        {
            // Here too the team is stored beforehand. The stage goes by its own id, whereas
            // FightTogether sends coop_level_id and coop_stage_id.
            turn.Player.Parties.Raid = Team();
            var play = Ask(uid, new PlayCoopRaidBattleRequest(0, id, new CooperateInfo(Resident, 5, 1), ++nonce), id);
            var result = new GetResultCoopRaidBattleRequest(0, play.SessionInfo, Won, new(1, 1, 1, 1, 1, 1, 1), 1, 0, ++nonce);
            var won = Ask(uid, result, id).Rewards;
            return [.. won.FirstClearRewards.Rewards, .. won.ChallengeClearRewards.Rewards, .. won.ChallengeCompleteRewards.Rewards];
        }

        // The first of the party is the one whom Win put in the ring for the task, and the others
        // only support, so the order counts. The party needs at least one fighter.
        CoopTeam Team() => new() { Fighter = (short)party[0], Support = [.. party.Skip(1).Select(static fighter => (short)fighter)] };
    }

    /// <summary>The Tower once, with three rested fighters on each landing, who do all its tasks at once.</summary>
    private void Climb(long uid)
    {
        foreach (var stair in Master.total_battle_level.data)
        {
            // Both lists run over the whole staircase, because the rewards for points belong to it
            // and not to a single landing.
            var (name, promised, given) = (
                $"Tower, staircase {stair.total_battle_level}",
                new List<ItemParamData>(),
                new List<RewardResult>()
            );
            // Promises add up: an item that stands in two tables is owed twice.
            void Promise(int table) =>
                promised.AddRange(
                    Master
                        .total_battle_reward.GetData(table)!
                        .table.Select(static item => new ItemParamData((Category)item.item_type, item.item_id, item.item_num))
                );
            Promise(stair.total_battle_reward_id);
            foreach (
                var step in Master.total_battle_point_reward.Rows(static row => row.total_battle_level_id, stair.total_battle_level_id)
            )
                Promise(step.total_battle_reward_id);
            // Filled anew for each staircase, so nobody fights twice within one. Dequeue throws if
            // the landings want more fighters than there are.
            var rested = new Queue<int>(sheets.Keys);
            foreach (var landing in Master.total_battle_layer.Rows(static row => row.total_battle_level_id, stair.total_battle_level_id))
            {
                // Has to be a list: a lazy sequence would take other fighters from the queue each
                // time it is read. The play request reads three places, so the limit must be at
                // least 3.
                List<int> ring = [.. Enumerable.Range(0, landing.battle_entry_person_limit).Select(_ => rested.Dequeue())];
                var row = Master.total_battle_challenge.GetData(landing.challenge_master_id)!;
                foreach (var (kind, about) in row.challenges_id.Zip(row.challenges_params))
                    if (kind >= 0 && new Task(kind, about[0], about[1], null!, false) is var task && !CanDo(task, ring, isToTheEnd: true))
                        faults.Add($"{name}, landing {landing.total_battle_layer_id}: nobody can \"{NameOf(task)}\"");
                promised.AddRange(
                    StoryFunction.GetRewardItemParamsByStoryFirstDrop(
                        Master.story_first_drop.GetData(landing.total_battle_first_drop_table_id)!
                    )
                );
                var play = Ask(
                    uid,
                    new PlayTotalBattleRequest(
                        0,
                        stair.total_battle_level_id,
                        landing.total_battle_layer_id,
                        ring[0],
                        ring[1],
                        ring[2],
                        -1,
                        -1,
                        -1,
                        ring,
                        ++nonce
                    ),
                    landing.id
                );
                var won = Ask(
                    uid,
                    new GetResultTotalBattleRequest(0, play.SessionInfo, Won, 1, 1, 1, 1, 1, 1, 1, new(), 0, ++nonce),
                    landing.id
                );
                given.AddRange([.. won.FirstClearRewards.Rewards, .. won.ReachedPointRewards.Rewards]);
            }
            Compare(name, promised, given);
        }
    }

    /// <summary>
    /// A refused request ends the test at once instead of joining faults, as all that follows would
    /// build on it. The clock moves on after each answer, so a fight's result comes ten seconds
    /// after its start.
    /// </summary>
    private T Ask<T>(long uid, IRequest<T> request, int stage)
        where T : Response
    {
        var answer = world.Ask(uid, request);
        Assert.True(answer.ResultStatus == 0, $"{NameOf(stage)}: {request.GetType().Name} {answer.ResultStatus}");
        world.Clock.Now += TimeSpan.FromSeconds(10);
        return answer;
    }

    /// <summary>Things that the player has already are no prize: pins come in their place.</summary>
    private void Compare(string name, IEnumerable<ItemParamData> promised, IEnumerable<RewardResult> given)
    {
        // Replaced rewards don't count, and a key that is missing from the lookup sums to 0, so an
        // item promised once but replaced reads as 1 against 0, a fault. Both sides are summed by
        // item, so a prize may come in portions.
        var came = given
            .Where(static reward => reward.ResultCode != ThingResult.ReplaceItem)
            .ToLookup(static reward => ((Category)reward.Item.CategoryId, reward.Item.ItemId), static reward => reward.Item.ItemCount);
        // Coins of a stage come in one sum with those of its opponents.
        foreach (
            var prize in promised
                .Where(static item => item.ItemType is > 0 and not Category.QUIB)
                .GroupBy(static item => (item.ItemType, item.ItemId))
        )
            if (came[prize.Key].Sum() != prize.Sum(static item => item.Count))
                faults.Add($"{name}: promises {prize.Key} × {prize.Sum(static item => item.Count)}, but {came[prize.Key].Sum()} come");
    }

    /// <summary>
    /// Ids of 0 or less are passed over as empty places. A guest is turned into his base character,
    /// because that is the id under which CanDo seeks a sheet.
    /// </summary>
    private int[] GuestsOf(story_master.Data stage) =>
        [
            .. Master
                .story_party.GetData(stage.ally_story_party_id)!
                .story_party_story_characters_id.Where(static id => id > 0)
                .Select(id => (int)Master.story_character_master.GetData(id)!.base_character_id),
        ];

    /// <summary>Whether the task is done when these fighters have a perfect fight.</summary>
    /// <param name="isToTheEnd">All opponents have to be beaten. Other fights end earlier.</param>
    private bool CanDo(Task task, IReadOnlyList<int> ring, bool isToTheEnd)
    {
        // Each fighter's phase logs nine of every counter that isn't unlucky, and the tasks are
        // measured against that. A higher number would let harder tasks pass as possible.
        const int Often = 9;
        // What a perfect fight leaves at zero, so that tasks which forbid these things can hold. A
        // lone fighter has nobody to change with, so for him the two changes are left out as well.
        Counter[] unlucky =
        [
            Counter.ProgressedTimeCount,
            Counter.Down,
            Counter.ReceivedDamage,
            Counter.ReceivedCharacterAilment,
            Counter.ReceivedTeamAilment,
            Counter.RisingRushStart,
            .. ring.Count > 1 ? Array.Empty<Counter>() : [Counter.CharaChange, Counter.CoverChange],
        ];
        var (own, others) = (new Manager(), new Manager());
        for (var fighter = 0; fighter < ring.Count; fighter++)
        {
            // One phase for each fighter: clear, fill, confirm, so that nothing carries over from
            // the fighter before.
            own.ClearPhaseLog();
            foreach (var situation in Enum.GetValues<Situation>().Where(static situation => situation < Situation.OwnTeamCharaForm0))
                own.AddPhaseSituationFlag(situation);
            // The situations before this one all hold in each phase, but of the form flags just
            // one is set, by the place in the ring: the third fighter, with index 2, gets
            // OwnTeamCharaForm0 + 2.
            own.AddPhaseSituationFlag(Situation.OwnTeamCharaForm0 + fighter);
            foreach (var counter in Enumerable.Range(0, (int)Counter._Num).Select(static number => (Counter)number).Except(unlucky))
                own.AddPhaseLog(counter, Often);
            own.ConfirmPhaseLog();
        }
        others.AddPhaseSituationFlag(Situation.OwnTeamCharaForm0);
        // In a fight that ends earlier nobody is sure to go down, so no beaten opponent is logged
        // there.
        others.AddPhaseLog(Counter.Down, isToTheEnd ? 1 : 0);
        others.ConfirmPhaseLog();
        TeamInfo Team(IEnumerable<int> fighters) => new() { battleCharacters = [.. fighters.Select(fighter => sheets[fighter])] };
        // BeatPerson names its opponent in param2. For other tasks the first of the ring also
        // stands on the other side, so ring may not be empty.
        var opponent = (TaskKind)task.id == TaskKind.BeatPerson ? task.param2 : ring[0];
        return BattleChallengeManager.ChallengeCheck(task.id, task.param1, task.param2, own, others, Team(ring), Team([opponent]));
    }

    private string NameOf(Task task) => Stories.GetChallengeName(task.id, task.param1, task.param2);

    private string NameOf(int stage) => Stories.GetNumber(stage)?.name ?? $"{stage}";

    /// <summary>
    /// Built when the first name is asked for, then kept. It serves for names only; what the player
    /// may do is judged by the stories of a Turn.
    /// </summary>
    private StoryFunction Stories => field ??= new(StoryTables.Of(Master), null!, 0) { Dictionary = words };
}
