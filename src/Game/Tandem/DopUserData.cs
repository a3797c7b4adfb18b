using Vortan.Api;
using Vortan.Data.Characters;

namespace Vortan.Game.Tandem;

/// <summary>The player's Tandem parties and progress.</summary>
public static class DopUserData
{
    private const int Challenges = 7;

    /// <summary>Depends on the time: do not keep it.</summary>
    public static DopFunction Rounds => new(StoryFunction.Mine);

    public static DopPlayerInfo GetDopPlayerInfo(DopType type) => Player.Dop.GetDopPlayerInfo(type) ?? DopPlayerInfo.First();

    /// <summary>
    /// Loads the party once, and saves it again when equipment has gone. Without a party, the leader of the usual one becomes the
    /// first fighter.
    /// </summary>
    public static IEnumerator UpdateOwnPlayerInfo(DopType type)
    {
        var isKnown = Player.Dop.GetDopPlayerInfo(type) != null;
        if (!isKnown)
            yield return type == DopType.Raid
                ? Server.Request(new GetCoopRaidPartyInfoRequest(0), _ => isKnown = true)
                : Server.Request(new GetCooperatePartyInfoRequest(0), _ => isKnown = true);
        if (!isKnown)
            yield break;
        var party = GetDopPlayerInfo(type).WithoutLostPieces();
        if (party != Player.Dop.GetDopPlayerInfo(type))
            yield return SavePlayerInfo(type, party);
    }

    /// <summary>After a refusal the old party stays.</summary>
    public static IEnumerator SavePlayerInfo(DopType type, DopPlayerInfo party, Action? onSaved = null)
    {
        var isSaved = false;
        if (type == DopType.Raid)
            yield return Server.Request(party.ToRaidRequest(), _ => isSaved = true);
        else
            yield return Server.Request(party.ToRequest(), _ => isSaved = true);
        if (isSaved)
            onSaved?.Invoke();
    }

    /// <summary>Asks again in every new hour, and after <see cref="ClearPlayStatus"/>.</summary>
    public static IEnumerator UpdatePlayStatus(IEnumerable<int> groups)
    {
        foreach (var group in groups.Distinct().ToArray())
            if (!Player.Dop.Groups.TryGetValue(group, out var known) || HourOf(known.Time) != HourOf(TimeFunction.NowUnixTime))
                yield return Server.Request(new GetCooperateBattleStageStatusRequest(0, group));

        static long HourOf(long time) => time / 3_600_000;
    }

    /// <summary>Loads the health of a giant, or why it cannot be fought any more. Does nothing for other opponents.</summary>
    public static IEnumerator AskForGiant(World world, int dopId, Action<long, string> told)
    {
        var (health, reason) = (0L, "");
        if (Rounds.RaidStageOf(dopId) is { } giant)
            yield return Server.Request(
                new GetCoopRaidBossHealthRequest(0, giant.story_master_id),
                answer => (health, reason) = (answer.RaidBossHealth, answer.RaidBossHealth > 0 ? "" : Words.Of(world, Texts.Dop.GiantGone)),
                refusal =>
                {
                    if (!RoomWays.IsOver(refusal.ResultStatus))
                        return true;
                    reason = RoomWays.ReasonOf(world, refusal.ResultStatus, DopType.Raid, Texts.Dop.Over);
                    return false;
                }
            );
        told(health, reason);
    }

    /// <summary>What is known stays until the server has answered.</summary>
    public static void ClearPlayStatus()
    {
        foreach (var group in Player.Dop.Groups.Keys.ToArray())
            Player.Dop.Groups[group] = Player.Dop.Groups[group] with { Time = 0 };
    }

    public static CooperateBattleStageStatus? GetPlayStatus(coop_level.Data level) =>
        Player.Dop.Groups.TryGetValue(level.coop_level_id, out var known)
            ? known.Status.List.Find(status => status.CooperateStageId == level.coop_stage_id)
            : null;

    /// <summary>The tasks of a stage; those of giants are kept with the stories.</summary>
    public static StoryFunction.ChallengeProgress? GetChallengeProgress(coop_level.Data level)
    {
        if (Rounds.RaidStageOf(level.id) is { } giant)
            return StoryFunction.Mine.GetChallengeProgress(giant.story_master_id);
        if (Master.story_challenge_master.GetData(level.challenge_master_id) is not { } row)
            return null;
        var signs = GetPlayStatus(level) is { } status ? string.Concat(status.ChallengesCleared.Take(Challenges).Reverse()) : "";
        return new(row, signs);
    }

    /// <summary>The conditions of a stage, and whether these fighters meet them.</summary>
    public static StoryFunction.SortieData? ConditionsOf(int stage, IEnumerable<int> fighters, bool isStrict = false) =>
        StoryFunction.Mine.GetDopSortieData(
            stage,
            [.. fighters.Select(static id => Player.unit.GetUnit(id)).OfType<UserData.UserUnit.UnitInfo>().Select(OwnStories.Describe)],
            isStrict
        );

    /// <summary>The same for the team that the player has saved.</summary>
    public static StoryFunction.SortieData? ConditionsOf(int stage, DopType type) =>
        ConditionsOf(stage, GetDopPlayerInfo(type).Members.Select(static member => member.Fighter));

    public static bool IsCleared(coop_level.Data level) =>
        Rounds.RaidStageOf(level.id) is { } giant
            ? StoryFunction.Mine.IsCleared(giant.story_master_id)
            : GetPlayStatus(level) is { IsStageCleared: 1 };

    /// <summary>The player has not fought there yet.</summary>
    public static bool IsNew(coop_level.Data level) => !Saved.newParam.storyIds.Contains(level.id) && !IsCleared(level);

    /// <summary>-1 until the server has told it.</summary>
    public static int GetTodayLimitedRewardRestCount(coop_level.Data level) =>
        Rounds.RaidStageOf(level.id) is { } giant
            ? Player.common.GetRaidRewardCountLeft(giant.story_master_id)
            : RewardsLeftIn(level.coop_level_id);

    private static int RewardsLeftIn(int group) =>
        Player.Dop.Groups.TryGetValue(group, out var known) ? known.Status.CooperateRewardTodayCountLeft : -1;

    /// <summary>How many rewards an event still has today.</summary>
    public static string RewardsLeftOf(World world, story_event.Data row) => RewardsLeft(world, RewardsLeftIn(row.story_event_group_id));

    public static string RewardsLeft(World world, int count) =>
        count < 0 ? Words.Of(world, Texts.Dop.RewardsUnknown) : Words.Of(world, Texts.Dop.RewardsLeft, count);

    public static string RewardsLeft(World world, coop_level.Data level) =>
        Rounds.HasAnyLimitedReward(level)
            ? RewardsLeft(world, GetTodayLimitedRewardRestCount(level))
            : Words.Of(world, Texts.Dop.NoRewards);

    public static string TitleOf(World world, coop_level.Data level) => Words.Of(world, Kind.DOP_EPISODE_NAME, level.coop_stage_name_id);

    /// <summary>With the name of the mode; giants need none.</summary>
    public static string FullTitleOf(World world, coop_level.Data level) =>
        Rounds.RaidStageOf(level.id) != null
            ? TitleOf(world, level)
            : $"{Words.Of(world, Texts.GameModeName.Tandem)} {TitleOf(world, level)}";

    /// <summary>The opponent of a stage.</summary>
    public static coop_character.Data? OpponentOf(coop_level.Data level) => Rounds.OpponentOf(level.id);
}
