using Vortan.Api;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;

namespace Vortan.Game.Tower;

/// <summary>The Tower as tables and the last answers of the server tell it: stairs, their landings, and who waits there.</summary>
public static class TotalBattleFunction
{
    private const int NumberedLanding = 1;

    /// <summary>What the servers last told of a stair in the list of its tower.</summary>
    public static TotalBattleLevelInfo? LevelOf(int stair) => Player.Total.GetLevelListInfo(TowerOf(stair), stair);

    public static List<total_battle_level.Data> GetAllRushInfo(int tower) =>
        Master.total_battle_level.data.FindAll(stair => stair.total_battle_id == tower);

    public static total_battle_level.Data? GetRushInfo(int stair) =>
        Master.total_battle_level.data.Find(row => row.total_battle_level_id == stair);

    public static int TowerOf(int stair) => GetRushInfo(stair)?.total_battle_id ?? -1;

    public static List<total_battle_layer.Data> GetAllLayerInfo(int stair) =>
        Master.total_battle_layer.data.FindAll(landing => landing.total_battle_level_id == stair);

    public static total_battle_layer.Data? GetLayerInfo(int stair, int landing) =>
        GetAllLayerInfo(stair).Find(row => row.total_battle_layer_id == landing);

    /// <summary>The place of the stair on which the player goes on, or -1.</summary>
    public static int NextStair(int tower) =>
        GetAllRushInfo(tower)
            .FindIndex(static stair => LevelOf(stair.total_battle_level_id) is { IsReleased: not 0, IsAllLayerCleared: 0 });

    /// <summary>The landing that waits on a stair; null where none does.</summary>
    public static total_battle_layer.Data? NextLanding(int stair) =>
        LevelOf(stair) is { IsReleased: not 0, IsAllLayerCleared: 0 } level ? GetLayerInfo(stair, level.TargetTotalBattleLayerId) : null;

    /// <summary>What opens a stair that is closed.</summary>
    public static string GetRushReleaseName(World world, int stair)
    {
        var stairs = GetAllRushInfo(TowerOf(stair));
        if (stairs.FindIndex(row => row.total_battle_level_id == stair) is not (> 0 and var place))
            return Words.Of(world, Texts.Total.Closed);
        var below = stairs[place - 1];
        return GetAllLayerInfo(below.total_battle_level_id) is [.., { total_battle_layer_name_id: NumberedLanding } last]
            ? Words.Of(world, Texts.Total.ClearLandingOf, below.total_battle_level, last.total_battle_layer_id)
            : Words.Of(world, Texts.Total.ClearStaircase, below.total_battle_level);
    }

    /// <summary>What points bring on a stair, the highest first.</summary>
    public static IEnumerable<total_battle_point_reward.Data> GetPointRewardList(int stair) =>
        Master
            .total_battle_point_reward.data.Where(row => row.total_battle_level_id == stair)
            .OrderByDescending(static row => row.total_battle_point);

    /// <summary>The badge that comes with a reward, 0 for none.</summary>
    public static int RankOf(total_battle_point_reward.Data reward) =>
        int.TryParse(reward.total_battle_point_Asset, out var rank) ? rank : 0;

    /// <summary>The highest badge that so many points have earned, 0 for none.</summary>
    public static int RankOf(int stair, int points) =>
        GetPointRewardList(stair).Where(row => row.total_battle_point <= points).Select(RankOf).FirstOrDefault(static rank => rank > 0);

    /// <summary>With what the player has to know of it at a glance.</summary>
    public static string GetRushName(World world, total_battle_level.Data stair) =>
        Words.Of(
            world,
            LevelOf(stair.total_battle_level_id) is { IsCleared: not 0 } ? Texts.Total.StairDone : Texts.Total.Stair,
            stair.total_battle_level
        );

    /// <summary>The points of this climb, and of the best one.</summary>
    public static string GetPointName(World world, int stair) =>
        Words.Of(world, Texts.Total.Points, Numbers.Grouped(PointsOf(stair)), Numbers.Grouped(BestOf(stair)));

    public static int PointsOf(int stair) => Player.Total.GetLevelInfoResponse(TowerOf(stair), stair)?.Point ?? 0;

    public static int BestOf(int stair) =>
        Math.Max(Player.Total.GetLevelInfoResponse(TowerOf(stair), stair)?.BestPoint ?? 0, LevelOf(stair)?.BestPoint ?? 0);

    /// <summary>Points of the landing that waits on a stair: in this climb, and in the best one.</summary>
    public static (int Now, int Best) PointsOfNext(int stair) =>
        Player.Total.GetLayerInfoResponse(TowerOf(stair), stair) is { } told ? (told.Point, told.BestPoint) : default;

    public static string GetLayerName(World world, total_battle_layer.Data landing) =>
        landing.total_battle_layer_name_id == NumberedLanding
            ? Words.Of(world, Kind.TOTAL_BATTLE, landing.total_battle_layer_name_id, landing.total_battle_layer_id)
            : Words.Of(world, Kind.TOTAL_BATTLE, landing.total_battle_layer_name_id);

    /// <summary>The landing with its stair.</summary>
    public static string GetRushTitleName(World world, total_battle_layer.Data landing) =>
        GetRushInfo(landing.total_battle_level_id) is { } stair
            ? $"{Words.Of(world, Texts.Total.Stair, stair.total_battle_level)} {GetLayerName(world, landing)}"
            : GetLayerName(world, landing);

    public static string StrengthOf(World world, total_battle_layer.Data landing) =>
        landing.display_difficulty_type < 1 ? Words.Of(world, Texts.Str.NoStrength) : Numbers.Grouped(landing.display_difficulty_type);

    public static total_battle_party.Data? PartyOf(total_battle_layer.Data landing) =>
        Master.total_battle_party.GetData(landing.enemy_total_battle_party_id);

    public static int[] EnemiesOf(total_battle_layer.Data landing) => PartyOf(landing)?.total_battle_party_characters_id ?? [];

    /// <summary>The opponent's fighter; none for an empty place.</summary>
    public static total_battle_character.Data? FoeOf(int id) => id < 0 ? null : Master.total_battle_character.Rows(id).FirstOrDefault();

    /// <summary>Health left of each opponent, by place. Unknown values count as full.</summary>
    public static int[] HealthOf(total_battle_layer.Data landing)
    {
        var known =
            Player
                .Total.GetLayerInfoResponse(TowerOf(landing.total_battle_level_id), landing.total_battle_level_id)
                ?.EnemyPartyInfo.EnemyCharactersHealth
            ?? [];
        var enemies = EnemiesOf(landing);
        return
        [
            .. enemies.Select(
                (id, i) =>
                    id < 0 ? -1
                    : i < known.Length && known[i] >= 0 ? known[i]
                    : TowerHealth.FullOf(Master, id)
            ),
        ];
    }

    public static (int Kind, int Target, int About, int Points)[] ChallengesOf(total_battle_layer.Data landing)
    {
        if (Master.total_battle_challenge.GetData(landing.challenge_master_id) is not { } row)
            return [];
        var (about, points) = (row.challenges_params, row.challenges_point);
        return [.. row.challenges_id.Select((kind, i) => (kind, about[i][0], about[i][1], points[i]))];
    }

    /// <summary>The tasks of a landing as the player reads them, the one for all of them last.</summary>
    /// <param name="isReached">Whether the battle that has just ended did it; what the server knows otherwise.</param>
    public static List<TotalBattleResult.LandingTask> TasksOf(
        World world,
        total_battle_layer.Data landing,
        Func<(int Kind, int Target, int About, int Points), bool>? isReached = null
    )
    {
        var done = Player
            .Total.GetLevelInfoResponse(TowerOf(landing.total_battle_level_id), landing.total_battle_level_id)
            ?.LayerInfoList.Find(info => info.TotalBattleLayerId == landing.total_battle_layer_id)
            ?.ChallengesCleared;
        List<TotalBattleResult.LandingTask> tasks = [];
        foreach (var (i, task) in ChallengesOf(landing).Index())
            if (task.Kind >= 0)
                tasks.Add(
                    new(
                        StoryFunction.Mine.GetChallengeName(task.Kind, task.Target, task.About),
                        task.Points,
                        isReached?.Invoke(task) ?? done?[i] is > 0
                    )
                );
        if (tasks.Count > 0)
            tasks.Add(
                new(
                    Words.Of(world, Texts.Str.AllTasks),
                    Master.total_battle_challenge.GetData(landing.challenge_master_id)!.challenge_complete_point,
                    tasks.TrueForAll(static task => task.IsDone)
                )
            );
        return tasks;
    }

    /// <summary>
    /// Opponents by their places: three who fight, and the others on the bench. Of more than three, the healthiest fight, and luck
    /// decides between equals. Defeated ones never do.
    /// </summary>
    /// <param name="health">By place; -1 for an empty one.</param>
    /// <param name="seed">Gives the same order again when a battle is resumed.</param>
    public static (int[] Fighting, int[] Bench) LineUp(int[] health, int seed)
    {
        var places = Enumerable.Range(0, health.Length).Where(place => health[place] >= 0);
        if (places.Count() > PartyDraft.InRing)
        {
            var luck = new Random(seed);
            places = places.OrderByDescending(place => health[place]).ThenBy(_ => luck.Next()).ToArray();
        }
        int[] fighting = [.. places.Where(place => health[place] > 0).Take(PartyDraft.InRing)];
        return (fighting, [.. places.Except(fighting)]);
    }

    public static TeamInfo EnemyTeam(total_battle_layer.Data landing, int[] health, int seed)
    {
        var (ids, (fighting, bench)) = (EnemiesOf(landing), LineUp(health, seed));
        return new TeamInfo
        {
            randomSeed = seed,
            aiDataAssetName = PartyOf(landing)?.total_battle_party_ai_asset_name ?? "",
            // At the top waits the player's own hero.
            avatarPartsIds = [.. Player.unit.avatarInfo.AvatarPartsIds],
            battleCharacters = Sheets(fighting),
            backupCharacters = Sheets(bench),
        };

        List<FighterSheet> Sheets(int[] places) =>
            [
                .. TeamBuilder
                    .Npc(NpcTable.TotalBattle, places.Select(place => (ids[place], 0)), new TeamTerms(seed))
                    .battleCharacters.Zip(places, (sheet, place) => sheet with { initialHealthRate = health[place] }),
            ];
    }
}
