/*
 * Runs the climb of a stair, landing by landing, from the lists through play and result to the
 * restart. What a player has done on a stair is kept in a Climb: points, tired fighters, hurt
 * opponents and won landings last until the restart, while best points, landings ever cleared and
 * points already rewarded outlive it. Playing is allowed only on the landing that NextOf finds,
 * and stores one open battle for the whole Tower. The result uses that battle up, then either
 * keeps the opponents' wounds or marks the landing as won, scores it and pays.
 */
using System.Security.Cryptography;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;

namespace Vortan.Backend.Rules;

/// <summary>The Tower: stairs of landings, climbed without recovery. Fighters and beaten opponents rest until the stair is restarted.</summary>
internal static class TowerRules
{
    /// <summary>
    /// Stands for an empty place among the opponents, and for a stair without landings.
    /// </summary>
    private const int Nobody = -1;

    /// <summary>
    /// The numbers go to the client as NextReleaseKbn, so the order of the names matters.
    /// </summary>
    private enum Opened
    {
        Nothing,
        NextLayer,
        NextLevel,
    }

    /// <summary>
    /// Shows the landing to be won next, or the last one when all are won. Two flags look alike but
    /// differ: the first asks whether each landing was ever cleared, the second whether the present
    /// climb is finished, which a restart undoes.
    /// </summary>
    private static void Answer(GetTotalBattleLevelListRequest request, GetTotalBattleLevelListResponse answer, Turn turn)
    {
        foreach (var stair in turn.Master.total_battle_level.data.Where(row => row.total_battle_id == request.TotalBattleId))
        {
            var (climb, layers) = (turn.ClimbOf(stair), turn.LayersOf(stair.total_battle_level_id));
            answer.LevelInfoList.Add(
                new TotalBattleLevelInfo(
                    stair.total_battle_level_id,
                    (turn.NextOf(stair) ?? layers.LastOrDefault())?.total_battle_layer_id ?? Nobody,
                    climb.Best,
                    layers.TrueForAll(layer => climb.EverCleared.Contains(layer.total_battle_layer_id)) ? 1 : 0,
                    turn.NextOf(stair) == null ? 1 : 0,
                    turn.IsReleased(stair) ? 1 : 0
                )
            );
        }
    }

    private static void Answer(GetTotalBattleLevelInfoRequest request, GetTotalBattleLevelInfoResponse answer, Turn turn)
    {
        var climb = turn.ClimbOf(turn.Stair(request.TotalBattleLevelId));
        (answer.Point, answer.BestPoint) = (climb.Points, climb.Best);
        foreach (var layer in turn.LayersOf(request.TotalBattleLevelId))
        {
            answer.LayerInfoList.Add(
                new TotalBattleLayerInfo
                {
                    TotalBattleLayerId = layer.total_battle_layer_id,
                    ChallengesCleared = StoryRules.FlagsOf(climb.Challenges.GetValueOrDefault(layer.total_battle_layer_id)),
                }
            );
        }
    }

    /// <summary>
    /// Points and challenges of the present climb are 0 for a landing that wasn't won in it, while
    /// the best points stay from earlier climbs.
    /// </summary>
    private static void Answer(GetTotalBattleLayerInfoRequest request, GetTotalBattleLayerInfoResponse answer, Turn turn)
    {
        var stair = turn.Stair(request.TotalBattleLevelId);
        var layer =
            turn.LayersOf(request.TotalBattleLevelId).Find(layer => layer.total_battle_layer_id == request.TotalBattleLayerId)
            ?? throw new Refusal(Status.NotFound);
        var (climb, isNext) = (turn.ClimbOf(stair), turn.NextOf(stair) == layer);
        answer.Point = climb.PointsOfLandings.GetValueOrDefault(request.TotalBattleLayerId);
        answer.BestPoint = climb.BestOfLandings.GetValueOrDefault(request.TotalBattleLayerId);
        answer.UsedCharacterIdList = [.. climb.Tired];
        answer.ChallengesCleared = StoryRules.FlagsOf(climb.Challenges.GetValueOrDefault(request.TotalBattleLayerId));
        answer.EnemyPartyInfo.EnemyCharactersId = turn.TeamOf(layer);
        // Wounds are stored without their landing and belong to the next one only. For the others
        // an empty Climb is passed, which shows the opponents at full health.
        answer.EnemyPartyInfo.EnemyCharactersHealth = [.. turn.HealthOf(layer, isNext ? climb : new Climb())];
    }

    /// <summary>
    /// All checks come before the first change, so a refused request tires nobody and leaves a
    /// battle that is still open as it was.
    /// </summary>
    private static void Answer(PlayTotalBattleRequest request, PlayTotalBattleResponse answer, Turn turn)
    {
        var (stair, tower) = (turn.Stair(request.TotalBattleLevelId), turn.Player.Tower);
        var next = turn.NextOf(stair);
        var climb = turn.ClimbOf(stair);
        Refusal.Unless(
            StoryTables
                .Of(turn.Master)
                .Runs.Any(run => run.Row.story_event_group_id == stair.total_battle_id && run.Shown.Contains(turn.Now)),
            Status.StoryClosed
        );
        // Only the next landing may be played. When the whole stair is won, next is null and the
        // comparison fails, so next can be used without a check further down.
        Refusal.Unless(turn.IsReleased(stair) && next?.total_battle_layer_id == request.TotalBattleLayerId);
        // Fighters in training or on a delivery may climb, too.
        var team = request.SallyCharactersId.Where(static id => id > 0).ToList();
        // The team must consist of different fighters the player owns. Those who really fight must
        // be part of it and not yet tired in this climb; the rest of the team isn't checked for
        // tiredness.
        Refusal.Unless(
            team.Distinct().Count() == team.Count
                && team.TrueForAll(id => turn.Player.Fighters.Find(id) != null)
                && request.BattleCharacterIdList.Count > 0
                && request.BattleCharacterIdList.TrueForAll(id => team.Contains(id) && !climb.Tired.Contains(id))
        );
        // From now on, so that closing the program before a defeat doesn't keep the fighters rested.
        climb.Tired.AddRange(request.BattleCharacterIdList);
        // On a first try ClimbOf has returned a new Climb that isn't stored anywhere. Without this
        // line the tired fighters, and later the result, would be lost.
        tower.Climbs[stair.total_battle_level_id] = climb;
        (tower.BattleKey, tower.BattleLayer, tower.BattleStart) = (RandomNumberGenerator.GetHexString(30, true), next!.id, turn.Now);
        answer.SessionInfo = new SessionInfo(tower.BattleKey);
    }

    /// <summary>
    /// The request doesn't decide which landing is settled: that comes from the battle stored on
    /// the player.
    /// </summary>
    private static void Answer(GetResultTotalBattleRequest request, GetResultTotalBattleResponse answer, Turn turn)
    {
        var tower = turn.Player.Tower;
        Refusal.Unless(tower.BattleKey != "" && tower.BattleKey == request.SessionInfo.SessionKey.ToString(), Status.NotFound);
        // BattleLayer holds the row's id, as GetData needs it, not the total_battle_layer_id by
        // which the Climb keeps its entries.
        var layer = turn.Master.total_battle_layer.GetData(tower.BattleLayer) ?? throw new Refusal(Status.NotFound);
        var stair = turn.Stair(layer.total_battle_level_id);
        var climb = turn.ClimbOf(stair);
        // Ends the battle before anything is paid, so the same key can't bring a second result.
        tower.BattleKey = "";

        if (request.BattleResultKbn != 1)
        {
            // The landing gets no entry in Challenges, so it remains the next one, and the
            // following try meets the opponents as hurt as they are now.
            climb.EnemyHealth = Wounded(turn.HealthOf(layer, climb), request.EnemyPartyInfo.EnemyCharactersHealth);
            answer.DropRewards.Rewards = turn.Give(Drops.AfterDefeat(turn, layer.total_battle_item_drop_table_lose_id, tower.BattleStart));
        }
        else
        {
            // The entry in Challenges is what marks a landing as won, so it is written even when
            // no challenge was met and the value is 0. The wounds are emptied with it, since they
            // would otherwise be applied to the opponents of the next landing.
            var met = StoryRules.BitsOf(request.ChallengesCleared);
            (climb.Challenges[layer.total_battle_layer_id], climb.EnemyHealth) = (met, []);
            Score(turn, answer, stair, layer, climb, met);
            // Must run after the landing is marked as won, so that NextOf looks past it, and
            // before it joins EverCleared, because the next stair is announced only when this last
            // landing is won for the first time. Finishing the top stair is counted in each climb.
            if (turn.NextOf(stair) != null)
                answer.NextReleaseKbn = (int)Opened.NextLayer;
            else if (!turn.HasStairAbove(stair))
                turn.Count(MissionCondition.TowerClimbed);
            else if (!climb.EverCleared.Contains(layer.total_battle_layer_id))
                answer.NextReleaseKbn = (int)Opened.NextLevel;

            if (!climb.EverCleared.Contains(layer.total_battle_layer_id))
            {
                climb.EverCleared.Add(layer.total_battle_layer_id);
                if (turn.Master.story_first_drop.GetData(layer.total_battle_first_drop_table_id) is { } first)
                    answer.FirstClearRewards.Rewards = turn.Give(StoryRules.FirstRewards(first));
                // Being inside the first-clear branch, the stair's reward is paid once, with the
                // landing that completes it. GiveTo adds to the list, so it has to follow the
                // assignment above, which would replace it.
                if (turn.LayersOf(stair.total_battle_level_id).TrueForAll(won => climb.EverCleared.Contains(won.total_battle_layer_id)))
                    turn.GiveTo(answer.FirstClearRewards, stair.total_battle_reward_id);
            }
            answer.DropRewards.Rewards = turn.Give(Drops.Draw(turn, layer.total_battle_item_drop_table_win_id));
            turn.GatherForCrew(answer.DropRewards.Rewards);
            answer.ChallengesCleared = StoryRules.FlagsOf(met);
        }
        (answer.Point, answer.BestPoint) = (climb.Points, climb.Best);
        answer.CompletedMissionIdList = turn.CountUploaded(request.MissionUploadPageCnt);
    }

    /// <summary>
    /// Best points, landings ever cleared and points already rewarded are left alone, so a restart
    /// neither closes the next stair nor pays old steps again. If the stair was never played, the
    /// Climb is a fresh one, and nothing needs storing.
    /// </summary>
    private static void Answer(ResetTotalBattleRequest request, ResetTotalBattleResponse answer, Turn turn)
    {
        var (climb, tower) = (turn.ClimbOf(turn.Stair(request.TotalBattleLevelId)), turn.Player.Tower);
        (climb.Points, climb.PointsOfLandings, climb.Challenges, climb.Tired, climb.EnemyHealth) = (0, [], [], [], []);
        // A battle that is still open there belongs to the climb before.
        if (turn.Master.total_battle_layer.GetData(tower.BattleLayer)?.total_battle_level_id == request.TotalBattleLevelId)
            tower.BattleKey = "";
        answer.BestPoint = climb.Best;
    }

    /// <summary>
    /// Expects the points of the climb without this landing. As a landing can be won only once in a
    /// climb, its points are simply added.
    /// </summary>
    private static void Score(
        Turn turn,
        GetResultTotalBattleResponse answer,
        total_battle_level.Data stair,
        total_battle_layer.Data layer,
        Climb climb,
        int met
    )
    {
        if (turn.Master.total_battle_challenge.GetData(layer.challenge_master_id) is { } challenges)
        {
            // Builds a mask of the places that hold a challenge; negative ids are empty. For ids
            // 5, 7, -1 it is 1 + 2 = 3. If met is 5 (the first and third bit), 5 & 3 leaves 1, so
            // only the first challenge's points count and the completion bonus isn't paid.
            var all = challenges.challenges_id.Index().Where(kind => kind.Item >= 0).Sum(kind => 1 << kind.Index);
            answer.ClearChallengePoint = challenges
                .challenges_point.Index()
                .Where(point => ((met & all) >> point.Index & 1) == 1)
                .Sum(point => point.Item);
            // Without the test for 0, a landing with no challenges would count as complete.
            if (all != 0 && (met & all) == all)
                answer.ClearChallengePoint += challenges.challenge_complete_point;
        }
        // The rate is a percentage and at least 1. The division comes last to keep the precision:
        // 150 points at a rate of 120 give 18,000 / 100 = 180.
        answer.ClearPoint = layer.total_battle_point * Math.Max(1, stair.total_battle_point_rate) / 100;
        var (landing, points) = (layer.total_battle_layer_id, answer.ClearPoint + answer.ClearChallengePoint);
        climb.PointsOfLandings[landing] = points;
        climb.BestOfLandings[landing] = Math.Max(climb.BestOfLandings.GetValueOrDefault(landing), points);
        climb.Points += points;
        // Has to be compared before Best is raised in the next line, or no score would ever be a
        // new best. An equal score isn't one.
        answer.IsHighScore = climb.Points > climb.Best ? 1 : 0;
        climb.Best = Math.Max(climb.Best, climb.Points);
        // Pays the steps passed since the highest total rewarded so far. With 1,000 rewarded and
        // 1,500 reached, steps at 1,200 and 1,500 are paid, the one at 1,000 isn't. A later climb
        // to 1,400 pays none of them again.
        foreach (
            var step in turn.Master.total_battle_point_reward.data.Where(step =>
                step.total_battle_level_id == stair.total_battle_level_id
                && step.total_battle_point > climb.PointsRewarded
                && step.total_battle_point <= climb.Points
            )
        )
            turn.GiveTo(answer.ReachedPointRewards, step.total_battle_reward_id);
        // Only after the loop, whose filter reads this value as it goes. The larger one is kept,
        // because after a restart Points begins at 0 again.
        climb.PointsRewarded = Math.Max(climb.PointsRewarded, climb.Points);
    }

    /// <summary>
    /// Adds to what the answer already holds, so several rewards can share one list. An unknown
    /// reward gives nothing.
    /// </summary>
    private static void GiveTo(this Turn turn, RewardInfo told, int reward)
    {
        foreach (var item in turn.Master.total_battle_reward.GetData(reward)?.table ?? [])
            told.Rewards.Add(turn.Give((Category)item.item_type, item.item_id, item.item_num));
    }

    /// <summary>
    /// The order of the ids matters: HealthOf and the stored wounds refer to opponents by their
    /// place in this array.
    /// </summary>
    private static int[] TeamOf(this Turn turn, total_battle_layer.Data layer) =>
        turn.Master.total_battle_party.GetData(layer.enemy_total_battle_party_id)?.total_battle_party_characters_id ?? [];

    /// <summary>Who joined a landing after the player's last try there is unhurt.</summary>
    private static List<int> HealthOf(this Turn turn, total_battle_layer.Data layer, Climb climb) =>
        [
            .. turn.TeamOf(layer)
                .Select(
                    (id, place) =>
                        id < 0 ? Nobody
                        : place < climb.EnemyHealth.Count && climb.EnemyHealth[place] is >= 0 and var left ? left
                        : TowerHealth.FullOf(turn.Master, id)
                ),
        ];

    /// <summary>Opponents never get better by fighting, and who has won has one of them standing.</summary>
    private static List<int> Wounded(List<int> before, int[] after)
    {
        // Each place is held between 0 and its health before the battle. Before 300, -1, 200 and
        // reported 350, 0, 50 become 300, -1, 50.
        List<int> left = [.. before.Select((health, i) => health < 0 ? Nobody : Math.Clamp(after[i], 0, health))];
        // If nobody is left after a defeat, the first opponent who had health before gets 1: from
        // 300, 200 and a report of 0, 0 comes 1, 0. If none had any, the list stays as it is.
        if (left.TrueForAll(health => health <= 0) && before.FindIndex(health => health > 0) is >= 0 and var last)
            left[last] = 1;
        return left;
    }

    /// <summary>
    /// Turns the id from a request into a row, and refuses an id that no stair has.
    /// </summary>
    private static total_battle_level.Data Stair(this Turn turn, int id) =>
        turn.Master.total_battle_level.data.Find(row => row.total_battle_level_id == id) ?? throw new Refusal(Status.NotFound);

    /// <summary>
    /// A stair never played gets a new Climb that is not stored. Reading it is fine, but whoever
    /// changes it must put it into Climbs, as starting a battle does.
    /// </summary>
    private static Climb ClimbOf(this Turn turn, total_battle_level.Data stair) =>
        turn.Player.Tower.Climbs.GetValueOrDefault(stair.total_battle_level_id) ?? new Climb();

    /// <summary>
    /// The order by id is the order of climbing: NextOf takes the first landing not yet won, and
    /// the level list the last one.
    /// </summary>
    private static List<total_battle_layer.Data> LayersOf(this Turn turn, int stair) =>
        [.. turn.Master.total_battle_layer.Rows(layer => layer.total_battle_level_id, stair).OrderBy(layer => layer.total_battle_layer_id)];

    /// <summary>The first landing that was not won in this climb.</summary>
    private static total_battle_layer.Data? NextOf(this Turn turn, total_battle_level.Data stair) =>
        turn.LayersOf(stair.total_battle_level_id).Find(layer => !turn.ClimbOf(stair).Challenges.ContainsKey(layer.total_battle_layer_id));

    /// <summary>
    /// Stairs are neighbours when they share the total_battle_id and their level numbers differ by
    /// one.
    /// </summary>
    private static bool HasStairAbove(this Turn turn, total_battle_level.Data stair) =>
        turn.Master.total_battle_level.data.Exists(row =>
            row.total_battle_id == stair.total_battle_id && row.total_battle_level == stair.total_battle_level + 1
        );

    /// <summary>The next stair opens when the one below was climbed once.</summary>
    private static bool IsReleased(this Turn turn, total_battle_level.Data stair)
    {
        // The lowest stair has none below and is open from the start. For the others EverCleared
        // is asked, not the present climb, so restarting the stair below doesn't close this one.
        var below = turn.Master.total_battle_level.data.Find(row =>
            row.total_battle_id == stair.total_battle_id && row.total_battle_level == stair.total_battle_level - 1
        );
        return below == null
            || turn.LayersOf(below.total_battle_level_id)
                .TrueForAll(layer => turn.ClimbOf(below).EverCleared.Contains(layer.total_battle_layer_id));
    }
}
