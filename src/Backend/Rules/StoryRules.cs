using System.Security.Cryptography;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Data.Master;

namespace Vortan.Backend.Rules;

static class StoryRules
{
    const int Cleared = 2, Touched = 1, Challenges = 7;
    const byte Open = 1, Hidden = 2, Locked = 3;

    static void Answer(GetStoryModeStatusVersionRequest request, GetStoryModeStatusVersionResponse answer, Turn turn) =>
        (answer.Version, answer.CacheEnableFlg) = (turn.Player.Stories.Version, 1);

    static void Answer(GetStoryModeStatusRequest request, GetStoryModeStatusResponse answer, Turn turn) =>
        answer.StoryModeStatusList = [.. turn.Player.Stories.Records.Select(record => turn.StatusOf(record.Key, record.Value, record.Value.Challenges))];

    static void Answer(GetStoryClearCountDayRequest request, GetStoryClearCountDayResponse answer, Turn turn)
    {
        foreach (var (stage, record) in turn.Player.Stories.Records)
            if (turn.ClearsToday(record) is > 0 and var clears && turn.Game.Stories.Find(stage) is var (episode, difficulty))
                answer.StoryClearCountDayList.Add(new StoryClearCountDay((int)episode.Type, episode.Part, episode.Chapter, episode.Group, episode.Number,
                    difficulty, stage, clears));
    }

    static void Answer(GetStoryTopInfoRequest request, GetStoryTopInfoResponse answer, Turn turn)
    {
        var main = turn.Game.Stories.All.Where(episode => episode.Type == StoryType.Main && turn.IsOpen(episode, 0)).ToList();
        // Where the player stands: the first stage still to be cleared, or the very last one.
        var latest = main.Find(episode => !turn.IsCleared(episode.Stages[0])) ?? main.LastOrDefault();
        if (latest != null) answer.LatestMainStoryInfo = StoryPlaces.Describe(latest, Open);
        byte Exists(StoryType type) => (byte)(turn.Game.Stories.All.Any(episode => episode.Type == type && turn.IsOpen(episode, 0)) ? 1 : 0);
        answer.ArchivedStoryInfoExists = (byte)(main.Exists(episode => turn.IsCleared(episode.Stages[0])) ? 1 : 0);
        (answer.ReleasedSubStoryInfoExists, answer.ReleasedEventStoryInfoExists) = (Exists(StoryType.Sub), Exists(StoryType.Event));
    }

    static void Answer(GetStoryInfoRequest request, GetStoryInfoResponse answer, Turn turn) =>
        answer.StoryInfoList = [.. turn.Game.Stories.All.Where(episode => (byte)episode.Type == request.StoryType && turn.IsOpen(episode, 0))
            .Select(episode => StoryPlaces.Describe(episode, turn.UnlockOf(episode)))];

    static void Answer(VerifyStoryBattleRequest request, VerifyStoryBattleResponse answer, Turn turn)
    {
        foreach (var fighter in turn.PartyOf(request.PartyId).Select(id => turn.Player.Fighters.Find(id)).OfType<CharacterInfo>())
            answer.PartyCharacterInfoList.Add(new PartyCharacterInfo(fighter.CharacterId, fighter.TrainingFlag, fighter.DispatchFlag, (byte)(IsFree(fighter) ? 1 : 0)));
    }

    static void Answer(CheckBattleSessionRequest request, CheckBattleSessionResponse answer, Turn turn)
    {
        const int tower = 13;
        var key = request.BattleType == tower ? turn.Player.Tower.BattleKey : turn.Player.Stories.Battle?.Key;
        answer.CheckResult = (byte)(key is { Length: > 0 } && key == request.SessionInfo.SessionKey.ToString() ? 1 : 0);
    }

    static void Answer(PlayStoryBattleRequest request, PlayStoryBattleResponse answer, Turn turn)
    {
        var stage = turn.Master.story_master.GetData(request.StoryId) ?? throw new Refusal(Status.NotFound);
        var record = turn.Player.Stories.Records.GetValueOrDefault(request.StoryId) ?? new StageRecord();
        Refusal.Unless(turn.Game.Stories.Find(request.StoryId) is not var (episode, difficulty) || turn.IsOpen(episode, difficulty), Status.StoryClosed);
        Refusal.Unless(turn.IsUnlocked(stage));

        var runs = Math.Max(1, request.UseSkipTicket);
        bool Has(int limit, int used) => limit <= 0 || used + runs <= limit;
        Refusal.Unless(Has(stage.clear_count_max_day, turn.ClearsToday(record)) && Has(stage.clear_count_max_total, record.Clears));
        if (request.UseSkipTicket > 0)
        {
            Refusal.Unless(record.Clears > 0 && stage.skip_ticket_use_enable != 0);
            turn.Pay(Category.SKIP_TICKET, 0, request.UseSkipTicket);
        }
        turn.SpendStamina(stage.consumption_stamina * runs);
        turn.Count(MissionCondition.StaminaSpent, stage.consumption_stamina * runs);

        var chosen = Numbered.Column(request, "SallyCharacter#Id").Where(id => id >= 0).Select(id => (short)id).ToList();
        if (chosen.Count == 0) chosen = turn.PartyOf(request.PartyId);
        // The tutorial lends its fighters.
        var own = chosen.Select(id => turn.Player.Fighters.Find(id)).ToList();
        Refusal.Unless(stage.ally_story_party_id > 0 || own.TrueForAll(fighter => fighter != null && IsFree(fighter)));
        turn.Player.Stories.Battle = new OpenBattle { Key = RandomNumberGenerator.GetHexString(30, true), Stage = request.StoryId, Runs = runs, Fighters = chosen };

        answer.SessionInfo = new SessionInfo(turn.Player.Stories.Battle.Key);
        answer.SallyEnableCharacterIdList = [.. own.OfType<CharacterInfo>().Select(fighter => fighter.CharacterId)];
        (answer.AfterSkipTicketCount, answer.AfterStaminaCount, answer.StaminaFullDatetime) = turn.LeftAfterBattle();
    }

    static void Answer(GetResultStoryBattleRequest request, GetResultStoryBattleResponse answer, Turn turn)
    {
        var stories = turn.Player.Stories;
        Refusal.Unless(stories.Battle is { } open && open.Key == request.SessionInfo.SessionKey.ToString(), Status.NotFound);
        var (battle, isWin) = (stories.Battle!, request.BattleResultKbn == 1);
        stories.Battle = null;
        var stage = turn.Master.story_master.GetData(battle.Stage) ?? throw new Refusal(Status.NotFound);
        if (!stories.Records.TryGetValue(battle.Stage, out var record)) stories.Records[battle.Stage] = record = new StageRecord();
        var (isFirst, before) = (isWin && record.Clears == 0, record.Challenges);

        if (isWin)
        {
            (record.ClearsToday, record.Day) = (turn.ClearsToday(record) + battle.Runs, turn.Day);
            record.Clears += battle.Runs;
            turn.PayForEnemies(answer, stage, battle);
            if (isFirst && turn.Master.story_first_drop.GetData(stage.story_first_drop_table_id) is { } first)
                answer.StoryBattleFirstReward.Rewards = turn.Give(FirstRewards(first));
            turn.PayForChallenges(answer, stage, record, request.ChallengeDetailIdField);
            turn.Count(MissionCondition.StageCleared, battle.Runs, battle.Stage);
        }
        var table = request.BattleResultKbn switch
        {
            1 => stage.story_item_drop_table_win_id, 0 => stage.story_item_drop_table_lose_id, _ => stage.story_item_drop_table_draw_id,
        };
        for (var run = 0; run < battle.Runs; run++) answer.StoryBattleBasicReward.Rewards.AddRange(turn.Give(Drops.Draw(turn, table)));

        stories.Version++;
        answer.CompletedMissionIdList = turn.CountUploaded(request.MissionUploadPageCnt);
        (answer.StoryModeStatus, answer.Version) = (turn.StatusOf(battle.Stage, record, before), stories.Version);
        (answer.AfterSkipTicketCount, answer.AfterStaminaCount, answer.StaminaFullDatetime) = turn.LeftAfterBattle();
        // Last, as rewards may hold coins too.
        answer.QuibGainInfo.Quib = turn.Player.Holdings.Coins;
    }

    public static List<Item> FirstRewards(story_first_drop.Data table) =>
        Numbered.Items(table, "story_first_drop_item#_item_category", "story_first_drop_item#_id", "story_first_drop_item#_item_num");

    static void PayForEnemies(this Turn turn, GetResultStoryBattleResponse answer, story_master.Data stage, OpenBattle battle)
    {
        var party = turn.Master.story_party.GetData(stage.enemy_story_party_id);
        var enemies = party == null ? [] : Numbered.Column(party, "story_party_story_character#_id").Where(id => id > 0)
            .Select(id => turn.Master.story_character_master.GetData((int)id)).OfType<story_character_master.Data>().ToList();
        var (experience, coins, friendship) = (enemies.Sum(enemy => enemy.exp) * battle.Runs, enemies.Sum(enemy => enemy.quib) * battle.Runs,
            enemies.Sum(enemy => enemy.friendship_point) * battle.Runs);
        turn.Give(Category.QUIB, 0, coins);
        answer.QuibGainInfo = new QuibGainInfo(0, 0, coins, coins, 0);
        answer.FriendshipPointGainInfo = new FriendshipPointGainInfo(friendship, friendship);
        foreach (var fighter in battle.Fighters.Select(id => turn.Player.Fighters.Find(id)).OfType<CharacterInfo>())
        {
            answer.StoryBattleBasicReward.ExperienceInfoList.Add(turn.Train(fighter, experience));
            if (friendship > 0) answer.FriendshipPoint.Add(turn.Befriend(fighter, friendship));
        }
    }

    static void PayForChallenges(this Turn turn, GetResultStoryBattleResponse answer, story_master.Data stage, StageRecord record, int digits)
    {
        if (turn.Master.story_challenge_master.GetData(stage.story_challenge_master_id) is not { } challenges) return;
        var (kinds, rewards) = (Numbered.Column(challenges, "challenge#_id"), new List<Item>());
        var (categories, ids, counts) = (Numbered.Column(challenges, "challenge#_item_category_id"), Numbered.Column(challenges, "challenge#_item_id"),
            Numbered.Column(challenges, "challenge#_item_num"));
        var all = kinds.Index().Where(kind => kind.Item >= 0).Sum(kind => 1 << kind.Index);
        // One decimal digit for each challenge, the first one last.
        for (var i = 0; i < Challenges; i++, digits /= 10)
        {
            if (digits % 10 == 0 || (all >> i & 1) == 0 || (record.Challenges >> i & 1) == 1) continue;
            record.Challenges |= 1 << i;
            if (categories[i] > 0) rewards.Add(new Item((short)categories[i], (int)ids[i], (int)counts[i]));
            if (record.Challenges == all && challenges.challenge_complete_item_category_id > 0)
                answer.ChallengeCompleteReward.Rewards.Add(turn.Give((Category)challenges.challenge_complete_item_category_id,
                    challenges.challenge_complete_item_id, challenges.challenge_complete_item_num));
        }
        answer.ChallengeClearReward.Rewards = turn.Give(rewards);
    }

    static StoryModeStatus StatusOf(this Turn turn, int stage, StageRecord record, int challengesBefore)
    {
        var (episode, difficulty) = turn.Game.Stories.Find(stage) ?? (new Episode(StoryType.Main, 0, 0, 0, 0, [], [], ""), 0);
        static string Digits(int challenges) => Convert.ToString(challenges, 2).PadLeft(Challenges, '0');
        return new StoryModeStatus
        {
            StoryType = (int)episode.Type, PartId = episode.Part, ChapterId = episode.Chapter, GroupId = episode.Group, EpisodeId = episode.Number,
            DifficultyType = difficulty, StoryMasterId = stage, CurrentStoryProgressStatus = record.Clears > 0 ? Cleared : Touched,
            CurrentChallengeId = turn.Master.story_master.GetData(stage)?.story_challenge_master_id ?? 0,
            CurrentChallengeDetailIdList = Digits(record.Challenges), BeforeChallengeDetailIdList = Digits(challengesBefore),
            ClearCountDay = turn.ClearsToday(record), ClearCountTotal = record.Clears,
        };
    }

    static (int, short, long) LeftAfterBattle(this Turn turn) => ((int)turn.Held(Category.SKIP_TICKET, 0), (short)turn.Stamina(), turn.Player.Profile.StaminaFullAt);

    static List<short> PartyOf(this Turn turn, byte party) =>
        [.. turn.Player.Parties.All.Find(known => known.PartyId == party)?.PartyCharacters.Select(member => member.CharacterId).Where(id => id > 0) ?? []];

    static bool IsFree(CharacterInfo fighter) => fighter.TrainingFlag == 0 && fighter.DispatchFlag == 0;
    static int ClearsToday(this Turn turn, StageRecord record) => record.Day == turn.Day ? record.ClearsToday : 0;
    static bool IsCleared(this Turn turn, int stage) => turn.Player.Stories.Records.TryGetValue(stage, out var record) && record.Clears > 0;
    static bool IsOpen(this Turn turn, Episode episode, int difficulty) => turn.IsNow(episode.Begins[difficulty], episode.End);

    static bool IsUnlocked(this Turn turn, story_master.Data stage)
    {
        const int needsAll = 0, needsOne = 4;
        var needed = new[] { stage.story_unlock_param1, stage.story_unlock_param2 }.Where(id => id > 0);
        return stage.story_unlock_id switch { needsAll => needed.All(turn.IsCleared), needsOne => needed.Any(turn.IsCleared), _ => true };
    }

    static byte UnlockOf(this Turn turn, Episode episode)
    {
        const int items = 1;
        if (episode.Type != StoryType.Event || turn.Master.story_event.data.Find(tale => tale.story_event_group_id == episode.Group) is not { } tale) return Open;
        if (turn.Master.story_event_open_trigger.data.Find(row => row.story_event_id == tale.story_event_id) is not { } key) return Open;
        var (category, id, needed) = key.condition_id == items
            ? ((Category)key.condition_param1, key.condition_param2, key.condition_param3) : (Category.SHARD, key.condition_param1, key.condition_param2);
        return turn.Held(category, id) >= Math.Max(1, needed) ? Open : key.lock_show_flag == 1 ? Locked : Hidden;
    }
}
