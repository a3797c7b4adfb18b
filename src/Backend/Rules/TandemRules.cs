/*
 * Answers the requests of battles fought in pairs, on ordinary stages and against giants. A play
 * request goes through Open, which checks the team and the partner and stores one open battle on
 * the player; the result request goes through Close, which takes that battle away again before
 * anything is given. Wins then pay first-clear, drop, limited and challenge rewards, defeats only
 * a consolation draw and, against giants, a share for the damage. A giant's health is not kept in
 * one place: each player stores their own last blow, and HealthOf works out the present health
 * from the latest of them whenever it is asked.
 */
using System.Security.Cryptography;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Rules;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;

namespace Vortan.Backend.Rules;

/// <summary>
/// Battles of two players against one opponent. Each of the two opens and reports their own, and gets their own reward. A giant's
/// health is shared by all players and residents.
/// </summary>
internal static class TandemRules
{
    private const int Won = 1,
        None = -1,
        CoinsPerLevel = 20,
        LeastCoins = 500,
        FreeSearch = 1;
    /// <summary>
    /// In the unit of turn.Now. Close refuses a win reported sooner, and a blow against a giant
    /// after a shorter battle counts as no damage.
    /// </summary>
    private const long ShortestBattle = 5_000;

    /// <summary>The two strongest fighters take all the health that a giant has in one battle in this time.</summary>
    private const long QuickestCatch = 9_000;

    /// <summary>In this time the people of the harbour take a hundredth of a giant. They leave the last tenth to players.</summary>
    private const long NeighboursTime = 7_200_000;
    /// <summary>
    /// A divisor, not a percentage: residents stop at full / 10.
    /// </summary>
    private const int LeftToPlayers = 10;

    /// <summary>Time between a catch and the next giant.</summary>
    private const long Rest = 3_600_000;

    /// <summary>
    /// Only stages with a record are listed, and the result of a battle creates one on the first
    /// win. Records are keyed by the row's id, so the level group has to be looked up again in the
    /// master data; a record whose row is gone is skipped.
    /// </summary>
    private static void Answer(GetCooperateBattleStageStatusRequest request, GetCooperateBattleStageStatusResponse answer, Turn turn)
    {
        answer.CooperateRewardTodayCountLeft = turn.RewardsLeft(request.CooperateLevelId);
        foreach (var (dop, record) in turn.Player.Tandem.Stages)
        {
            if (turn.Master.coop_level.GetData(dop) is not { } level || level.coop_level_id != request.CooperateLevelId)
                continue;
            var status = new CooperateBattleStageStatus
            {
                CooperateStageId = level.coop_stage_id,
                IsStageCleared = record.Clears > 0 ? 1 : 0,
                ChallengesCleared = StoryRules.FlagsOf(record.Challenges),
            };
            answer.List.Add(status);
        }
    }

    /// <summary>
    /// Open stores the battle on the player, so the later result request is matched by the session
    /// key alone and doesn't name the stage again.
    /// </summary>
    private static void Answer(PlayCooperateBattleRequest request, PlayCooperateBattleResponse answer, Turn turn)
    {
        var level = turn.Tandem().LevelOf(request.CooperateLevelId, request.CooperateStageId) ?? throw new Refusal(Status.NotFound);
        answer.SessionInfo = turn.Open(level, DopType.Normal, request.CooperateUid, request.MatchingMode);
        answer.SharedBattleId = VersusRules.SharedId(turn.Player.Uid, request.CooperateUid, request.BattleSeed);
    }

    /// <summary>
    /// Close has to come first: it refuses a wrong key and removes the open battle, so a second
    /// report of the same battle finds nothing to be paid for.
    /// </summary>
    private static void Answer(GetResultCooperateBattleRequest request, GetResultCooperateBattleResponse answer, Turn turn)
    {
        var (battle, level) = turn.Close(request.SessionInfo, DopType.Normal, request.BattleResultKbn);
        if (request.BattleResultKbn == Won)
        {
            var stages = turn.Player.Tandem.Stages;
            if (!stages.TryGetValue(level.id, out var record))
                stages[level.id] = record = new StageRecord();
            // Compares the count before raising it, so only the win that takes Clears from 0 to 1
            // pays the first-clear reward.
            if (record.Clears++ == 0)
                answer.FirstClearRewards.Rewards = turn.GiveFirst(level);
            answer.DropClearRewards.Rewards = turn.GiveDrops(level, answer.RewardItemBonusInfo);
            // Only the drops are gathered for the crew, not the first-clear, limited or challenge
            // rewards.
            turn.GatherForCrew(answer.DropClearRewards.Rewards);
            (answer.CooperateRewards.Rewards, answer.CooperateBonusRewards.Rewards) = turn.GiveLimited(level, battle);
            (answer.ChallengeClearRewards.Rewards, answer.ChallengeCompleteRewards.Rewards) = turn.PayForChallenges(
                level.challenge_master_id,
                record,
                StoryRules.BitsOf(request.ChallengesCleared)
            );
            turn.Count(MissionCondition.StageCleared, 1, level.id);
            turn.Count(MissionCondition.TandemWon);
            turn.EarnBattlePoints(level.coop_guild_point);
        }
        else
            answer.DropClearRewards.Rewards = turn.Give(Drops.AfterDefeat(turn, level.coop_item_drop_table_lose_id, battle.Start));
        answer.CompletedMissionIdList = turn.CountUploaded(request.MissionUploadPageCnt);
        // Also called after a defeat, where it reports a gain of 0 coins.
        answer.QuibGainInfo = turn.GiveCoins(level, request.BattleResultKbn);
    }

    // Giants.

    private static void Answer(GetCoopRaidBossHealthRequest request, GetCoopRaidBossHealthResponse answer, Turn turn)
    {
        var level = turn.GiantAt(request.StoryMasterId);
        // A caught giant is an answer, not a refusal: helpers want to see it.
        (answer.RaidBossHealth, answer.CoopRaidBattleCooperateRewardTodayCountLeft) = (
            turn.HealthOf(level),
            turn.RewardsLeft(level.coop_level_id)
        );
    }

    private static void Answer(PlayCoopRaidBattleRequest request, PlayCoopRaidBattleResponse answer, Turn turn)
    {
        var level = turn.GiantAt(request.StoryMasterId);
        // HealthOf also gives 0 when the giant has no current run, so that case is refused here as
        // well.
        Refusal.Unless(turn.HealthOf(level) > 0, Status.GiantCaught);
        answer.SessionInfo = turn.Open(level, DopType.Raid, request.CooperateInfo.CooperateUid, request.CooperateInfo.MatchingMode);
    }

    /// <summary>
    /// Settles a giant battle in three steps: limit the reported damage, store a new blow while the
    /// giant still has health, then pay. The share for damage is paid even when the blow itself
    /// changes nothing, because the partner reported first or the giant is already caught.
    /// </summary>
    private static void Answer(GetResultCoopRaidBattleRequest request, GetResultCoopRaidBattleResponse answer, Turn turn)
    {
        var (battle, level) = turn.Close(request.SessionInfo, DopType.Raid, request.BattleResultKbn);
        var (rounds, stories) = (turn.Tandem(), turn.Player.Stories);
        var (run, most) = (rounds.RunOf(level.id), rounds.GetRaidBossBattleHp(level.id));
        // The stage can't be null here: the battle was opened through GiantAt, which insists on
        // one. The reported damage is cut to between 0 and the most that one battle can take.
        var (told, stage) = (Math.Clamp(request.EnemyDamage, 0, most), rounds.RaidStageOf(level.id)!.story_master_id);
        // Limits the damage by the time of the battle, also of a lost one.
        var lasted = turn.Now - battle.Start;
        // The limit grows evenly with time up to QuickestCatch. With most = 9,000 and a battle of
        // 6,000, at most 9,000 * 6,000 / 9,000 = 6,000 counts, so a report of 8,000 becomes 6,000.
        // The blow stored next starts from HealthOf, which already includes the residents' work,
        // and carries the present time, so that work isn't subtracted twice.
        var damage = lasted < ShortestBattle ? 0 : Math.Min(told, most * Math.Min(lasted, QuickestCatch) / QuickestCatch);
        // A player still fighting when the giant is caught, or its week ends, gets the reward, but strikes nothing.
        if (run is { } now && turn.HealthOf(level) is > 0 and var health)
            turn.Player.Tandem.Blows[level.id] = new(
                now.Begin,
                turn.Now,
                Math.Max(0, health - (turn.HasPartnerReported(battle) ? 0 : damage))
            );

        // Giants keep their record among the stories, keyed by the story stage, while ordinary
        // stages use Tandem.Stages, keyed by the level. A defeat creates the record, too, since
        // the status below needs it.
        if (!stories.Records.TryGetValue(stage, out var record))
            stories.Records[stage] = record = new StageRecord();
        // The challenges are read before PayForChallenges gets the record, so StatusOf can be
        // given the state from before this battle.
        var (before, rewards) = (record.Challenges, answer.Rewards);
        // Each entry is scaled by the share of the possible damage, rounded down but never below
        // 1. With 10 items, damage 2,500 and most 10,000 this gives 2; a single item stays 1.
        if (damage > 0 && turn.Master.coop_reward.GetData(level.coop_raid_reward_bonus_table_id) is { } forDamage)
            rewards.SuppressedReward.Rewards = turn.Give(
                forDamage.table.Select(entry => new Item(
                    entry.item_type,
                    entry.item_id,
                    (int)Math.Max(1, entry.item_num * damage / Math.Max(1, most))
                ))
            );
        // ClearsToday is worked out from the old Day before the tuple assigns the new one.
        // Splitting it and setting Day first would count yesterday's wins as today's.
        if (request.BattleResultKbn == Won)
        {
            (record.ClearsToday, record.Day) = (turn.ClearsToday(record) + 1, turn.Day);
            if (record.Clears++ == 0)
                rewards.FirstClearRewards.Rewards = turn.GiveFirst(level);
            rewards.DropClearRewards.Rewards = turn.GiveDrops(level, rewards.RewardItemBonusInfo);
            turn.GatherForCrew(rewards.DropClearRewards.Rewards);
            (rewards.CooperateRewards.Rewards, rewards.CooperateBonusRewards.Rewards) = turn.GiveLimited(level, battle);
            (rewards.ChallengeClearRewards.Rewards, rewards.ChallengeCompleteRewards.Rewards) = turn.PayForChallenges(
                level.challenge_master_id,
                record,
                // Here the last task comes first.
                StoryRules.BitsOf([.. request.ChallengeInfo.ChallengesCleared.Reverse()])
            );
            // Counts the story stage, not the level id that ordinary battles count.
            turn.Count(MissionCondition.StageCleared, 1, stage);
            turn.Count(MissionCondition.TandemWon);
            turn.Count(MissionCondition.GiantStopped);
            turn.EarnBattlePoints(level.coop_guild_point);
        }
        else
            rewards.DropClearRewards.Rewards = turn.Give(Drops.AfterDefeat(turn, level.coop_item_drop_table_lose_id, battle.Start));
        // Raised after defeats as well, and before the answer is built, so the status carries the
        // new number.
        stories.Version++;
        answer.StoryModeStatusInfo = new(
            turn.StatusOf(stage, record, before),
            stories.Version,
            None,
            turn.RewardsLeft(level.coop_level_id)
        );
        turn.CountUploaded(request.MissionUploadPageCnt);
        rewards.QuibGainInfo = turn.GiveCoins(level, request.BattleResultKbn);
    }

    /// <summary>Both players report the damage of both. It counts once.</summary>
    private static bool HasPartnerReported(this Turn turn, OpenTandem battle) =>
        battle.Partner > 0
        && turn.Game.Find(battle.Partner).Tandem is var partner
        && partner.LastPartner == turn.Player.Uid
        && partner.Blows.GetValueOrDefault(battle.Dop)?.Time >= battle.Start;

    private static DopFunction Tandem(this Turn turn) => new(turn.Stories());

    /// <summary>
    /// Goes from the story stage to its level and back again. The way back must end at the same
    /// stage, which refuses unknown ids, stages without a level and levels that aren't the giant's.
    /// A giant out of session gets a different status.
    /// </summary>
    private static coop_level.Data GiantAt(this Turn turn, int storyMasterId)
    {
        var (rounds, dop) = (turn.Tandem(), turn.Master.story_master.GetData(storyMasterId)?.coop_level_id ?? None);
        Refusal.Unless(rounds.RaidStageOf(dop)?.story_master_id == storyMasterId, Status.NotFound);
        Refusal.Unless(rounds.IsInSession(dop), Status.StoryClosed);
        return rounds.LevelOf(dop)!;
    }

    /// <summary>The health after the last battle, minus what residents have done since.</summary>
    public static long HealthOf(this Turn turn, coop_level.Data level)
    {
        // Nothing is written here. The residents' damage and the return of a giant after its rest
        // are worked out on each call, and become lasting only when the next blow is stored.
        var rounds = turn.Tandem();
        var (full, run) = (rounds.GetRaidBossMaxHp(level.id), rounds.RunOf(level.id));
        if (run is not { } now)
            return 0;
        // The last blow counts only if it belongs to the current run. Otherwise, or when nobody
        // has struck yet, the giant is taken as full since the run began, so blows of an earlier
        // run need no clearing.
        var last =
            turn.Game.LastToStrike(level.id, now.Begin) is { } striker
            && turn.Game.Find(striker).Tandem.Blows.GetValueOrDefault(level.id) is { } blow
            && blow.Run == now.Begin
                ? blow
                : new(now.Begin, now.Begin, full);
        // All players together catch a giant within hours: another one breaks loose.
        if (last.HealthLeft == 0 && turn.Now >= last.Time + Rest)
            last = new(now.Begin, last.Time + Rest, full);
        // Whole steps only, because the division by time comes first: after 15,000,000 a giant of
        // 1,000,000 has lost 2 steps, that is 20,000.
        var neighbours = (turn.Now - last.Time) / NeighboursTime * full / 100;
        // Residents stop at a tenth, but never heal a giant that players brought lower. With full
        // = 1,000,000 and 150,000 left, 20 steps would take 200,000, yet 100,000 remain. With
        // 40,000 left it stays at 40,000, and a caught giant stays at 0.
        return Math.Max(last.HealthLeft - neighbours, Math.Min(last.HealthLeft, full / LeftToPlayers));
    }

    /// <summary>
    /// Everything that can refuse comes before the first change to the player. Storing the new
    /// battle replaces one that is still open, whose key then no longer fits.
    /// </summary>
    private static SessionInfo Open(this Turn turn, coop_level.Data level, DopType type, long partner, int matchingMode)
    {
        var rounds = turn.Tandem();
        Refusal.Unless(rounds.GetDopTypeByDopId(level.id) == type && level.coop_room_id != None, Status.NotFound);
        Refusal.Unless(rounds.IsInSession(level.id), Status.StoryClosed);
        var team = type == DopType.Raid ? turn.Player.Parties.Raid : turn.Player.Parties.Tandem;
        // The main fighter comes first, then the supports. Ids the player has no fighter for are
        // dropped by OfType.
        var members = team
            .Support.Prepend(team.Fighter)
            .Select(id => turn.Player.Fighters.Find(id))
            .OfType<CharacterInfo>()
            .Select(turn.Describe);
        // Only an explicit IsClear of false refuses; no sortie data at all lets the team through.
        Refusal.Unless(turn.Stories().GetDopSortieData(level.id, [.. members]) is not { IsClear: false });
        // Negative ids are residents, who only have to exist. Another player must have been
        // matched with this one.
        Refusal.Unless(
            partner < 0 ? Residents.Exists(turn, partner) : turn.Game.Matches.AreOpponents(turn.Player.Uid, partner),
            Status.NotFound
        );
        // Two strangers have each opened a room and closed it again to search.
        var isHost =
            turn.Game.Matches.TokenOf(turn.Player.Uid) != null || matchingMode == FreeSearch && turn.Game.Matches.TokenOf(partner) == null;
        if (partner < 0)
            turn.Player.Friends.Met[partner] = turn.Now;
        // Who is host is settled now and kept in the battle, because GiveLimited pays the host's
        // bonus only at the result.
        var battle = new OpenTandem(RandomNumberGenerator.GetHexString(30, true), level.id, partner, turn.Now, isHost);
        turn.Player.Tandem.Battle = battle;
        return new SessionInfo(battle.Key);
    }

    /// <summary>A battle has one result.</summary>
    private static (OpenTandem, coop_level.Data) Close(this Turn turn, SessionInfo session, DopType type, int result)
    {
        var tandem = turn.Player.Tandem;
        // The kind is checked along with the key, so an ordinary result can't close a giant
        // battle, or the other way round. A refusal leaves the battle open.
        Refusal.Unless(
            tandem.Battle is { } open && open.Key == session.SessionKey.ToString() && turn.Tandem().GetDopTypeByDopId(open.Dop) == type,
            Status.NotFound
        );
        var battle = tandem.Battle!;
        // Checked before the battle is cleared, so a win reported too soon leaves it open. Defeats
        // may come at any time.
        Refusal.Unless(result != Won || turn.Now - battle.Start >= ShortestBattle, Status.InvalidParameter);
        (tandem.Battle, tandem.LastPartner) = (null, battle.Partner);
        // LastPartner was kept just before, because HasPartnerReported looks at it from the other
        // player's side once this battle is gone.
        return (battle, turn.Master.coop_level.GetData(battle.Dop) ?? throw new Refusal(Status.NotFound));
    }

    /// <summary>
    /// The group is the coop_level_id, so all stages of a level share one allowance. Counts of
    /// another day are ignored, and a new day starts with the full number without any reset.
    /// </summary>
    private static int RewardsLeft(this Turn turn, int group)
    {
        var tandem = turn.Player.Tandem;
        return DopFunction.MostRewardsToday - (tandem.RewardDay == turn.Day ? tandem.Rewards.GetValueOrDefault(group) : 0);
    }

    /// <summary>Rewards limited to a few times a day, for playing together, and more for the host.</summary>
    private static (List<RewardResult> Both, List<RewardResult> Host) GiveLimited(this Turn turn, coop_level.Data level, OpenTandem battle)
    {
        // Leaves before counting, so a level without limited rewards doesn't use up one of
        // today's.
        if (turn.RewardsLeft(level.coop_level_id) <= 0 || !turn.Tandem().HasAnyLimitedReward(level))
            return ([], []);
        var tandem = turn.Player.Tandem;
        // Old counts must go before the new one is added, or yesterday's would be carried into
        // today.
        if (tandem.RewardDay != turn.Day)
            (tandem.RewardDay, tandem.Rewards) = (turn.Day, []);
        tandem.Rewards[level.coop_level_id] = tandem.Rewards.GetValueOrDefault(level.coop_level_id) + 1;
        List<RewardResult> Give(int table) =>
            turn.Master.coop_reward.GetData(table) is not { } row
                ? []
                : turn.Give(row.table.Select(static entry => new Item(entry.item_type, entry.item_id, entry.item_num)));
        return (Give(level.coop_reward_table_id), battle.IsHost ? Give(level.coop_reward_bonus_table_id) : []);
    }

    /// <summary>The bonus of event stories counts here, too. As there, coins have none.</summary>
    private static List<RewardResult> GiveDrops(this Turn turn, coop_level.Data level, List<RewardItemBonusInfo> told)
    {
        var rate = EventBuffs.RateOf(turn.Master, (int)StoryType.Event, EventBuffs.EffectType.ITEM, turn.IsNow);
        return turn.Give(
            Drops
                .Draw(turn, level.coop_item_drop_table_win_id)
                .Select(item => item.CategoryId == (short)ItemCategory.Type.QUIB ? item : Drops.AddBonus(item, rate, told))
        );
    }

    /// <summary>
    /// Whether this is the first win is for the caller to check; a level without a first-drop row
    /// gives nothing.
    /// </summary>
    private static List<RewardResult> GiveFirst(this Turn turn, coop_level.Data level) =>
        turn.Master.story_first_drop.GetData(level.coop_first_drop_table_id) is { } first ? turn.Give(StoryRules.FirstRewards(first)) : [];

    private static QuibGainInfo GiveCoins(this Turn turn, coop_level.Data level, int result)
    {
        var opponent = turn.Master.coop_party.GetData(level.enemy_coop_party_id)?.coop_party_character1_id ?? None;
        // A win against a leader of level 30 brings 500 + 20 * 30 = 1,100 coins. Only the first
        // character of the opposing party counts, and if it isn't found the win still brings 500.
        var coins =
            result == Won ? LeastCoins + CoinsPerLevel * (turn.Master.coop_character.GetData(opponent)?.coop_character_level ?? 0) : 0;
        var code = turn.GiveCoins(coins);
        return new QuibGainInfo(code, turn.Player.Holdings.Coins, coins, coins, 0);
    }
}
