/*
 * Works out the level, rank, boards and bonuses that count where a battle overrides a fighter's
 * own growth. Cups take their values from the tournament set and fall back to the casual settings
 * when there is none; rating battles go through Limit, and stories read their own master row.
 * GetSyncedBoost builds the boards wherever fighters are set to the same. Nothing is kept between
 * calls, so a change of season, cup or setting shows at the next read.
 */
using Vortan.Data.Player;
using Vortan.Data.Rules;
using Vortan.Data.Save;
using Vortan.Rules.Master;
using BoostInfo = Vortan.Data.Player.UserData.UserUnit.UnitInfo.BoostInfo;

namespace Vortan.Data.Characters;

// Some battles put limits to the growth of fighters, or set all of them to the same.
public static partial class OriginalMasterCharacter
{
    public enum SynchronizationType
    {
        Rating,
        Dop,
        Casual,
        LevelLimit,
        None,
        Tournament,
    }

    /// <summary>
    /// The numeric values are compared with mode_id in pvp_status_bonus, so the order of the
    /// members is part of the data format.
    /// </summary>
    public enum PvpModeType
    {
        Rating,
        Casual,
        Friend,
        Tournament,
    }

    /// <summary>
    /// Null when the player's current set id has no row; the members below then use the casual
    /// settings.
    /// </summary>
    private static tournament_set_master.Data? TournamentSet =>
        Here.Master.tournament_set_master.GetData(Here.Player.Rating.TournametSetId);

    /// <summary>
    /// The fallback is for a missing set only. A set that holds -1 passes it on, and IsCupDifferent
    /// reads that as no change.
    /// </summary>
    public static int TornamentRank => TournamentSet?.sync_rank ?? CasualSyncRank;
    public static int TornamentLevel => TournamentSet?.sync_level ?? CasualSyncLevel;
    /// <summary>
    /// A set decides by its class, where -1 means that boards are left alone; the casual settings
    /// have a flag of their own.
    /// </summary>
    public static bool isSyncTournamentBoost => TournamentSet is { } set ? set.sync_class != -1 : isCasualSyncEnable;

    /// <summary>A cup is on in which fighters have other numbers than elsewhere.</summary>
    public static bool IsCupDifferent =>
        Here.Player.Rating.isTounamentPlaying && (TornamentRank != -1 || TornamentLevel != -1 || isSyncTournamentBoost);

    public static int CasualSyncRank => Setting("casual_sync_rank");
    public static int CasualSyncLevel => Setting("casual_sync_level");
    public static bool isCasualSyncEnable => Setting("casual_sync_flag") == 1;

    /// <summary>
    /// Uses the awakening rank of the player's own fighter.
    /// </summary>
    public static List<BoostInfo> GetTornamentBoost(int id) =>
        GetTornamentBoost(id, UserDataRoot.Instance.characterParameter.GetPlentyRank(id));

    /// <summary>
    /// Both branches end in GetSyncedBoost and differ only in where the class comes from.
    /// </summary>
    public static List<BoostInfo> GetTornamentBoost(int id, int plentyRank) =>
        TournamentSet is { } set ? GetSyncedBoost(id, set.sync_class, plentyRank) : GetCasualSyncBoost(id, plentyRank);

    /// <summary>How many panels a cup opens for each player.</summary>
    public static int GetTornamentBoostReleaseCount(int id) =>
        GetTornamentBoost(id).Sum(static board => Here.Master.boost_panel_master.GetData(board.boardId)?.table.Count ?? 0);

    public static List<BoostInfo> GetCasualSyncBoost(int id, int unitPlentyRank) =>
        GetSyncedBoost(id, Setting("casual_sync_class"), unitPlentyRank);

    /// <summary>The first boards of a character with all their panels; those of the awakening only as far as it has come.</summary>
    public static List<BoostInfo> GetSyncedBoost(int id, int syncClass, int unitPlentyRank)
    {
        // Classes are tried from 1 upwards and the first gap ends the list: with syncClass 4 and
        // rows for 1, 2 and 4, only the boards of 1 and 2 come back. A syncClass of 0 or less
        // gives an empty list.
        var classes = Levels.BoardsOf(Here.Master, id);
        // Awakening panels open board by board: at unitPlentyRank 1 the board of class 1 is full,
        // and that of class 2 has its basic panels only.
        return
        [
            .. Enumerable
                .Range(1, Math.Max(syncClass, 0))
                .Select(classId => classes.Find(row => row.character_class_id == classId))
                .TakeWhile(static row => row != null)
                .Select(row => new BoostInfo(
                    row!.boost_panel_master_id,
                    id,
                    basicBoostMax: true,
                    allBoostMax: unitPlentyRank >= row.character_class_id
                )),
        ];
    }

    /// <summary>Levels above the limit sink to it; where all are set to the same, those below rise.</summary>
    public static int GetTmpLevel(int unitLevel, bool isRating) =>
        Limit(isRating) is { Level_limit: > 0 } limit && (limit.Level_limit < unitLevel || limit.Sync_flag != 0)
            ? limit.Level_limit
            : unitLevel;

    /// <summary>
    /// Works like GetTmpLevel, except that 0 is a real limit here and only a negative value means
    /// none. With a limit of 5, rank 7 becomes 5, while rank 3 stays unless Sync_flag is set, which
    /// lifts it to 5.
    /// </summary>
    public static int GetTmpRank(int unitRank, bool isRating) =>
        Limit(isRating) is { Breakthrough_sync: >= 0 } limit && (limit.Breakthrough_sync < unitRank || limit.Sync_flag != 0)
            ? limit.Breakthrough_sync
            : unitRank;

    /// <summary>
    /// With Sync_flag the player's boards are replaced by full ones; otherwise the list is cut to
    /// its first entries, so its order decides which boards remain. A limit of 0 leaves none.
    /// </summary>
    public static IReadOnlyList<BoostInfo> GetTmpBoost(int id, IReadOnlyList<BoostInfo> unitBoost, bool isRating, int plentyRank) =>
        Limit(isRating) switch
        {
            null or { Boost_board_limit: < 0 } => unitBoost,
            { Sync_flag: not 0 } limit => GetSyncedBoost(id, limit.Boost_board_limit, plentyRank),
            var limit => [.. unitBoost.Take(limit.Boost_board_limit)],
        };

    /// <summary>
    /// A story can only lower a level: with sync_level 50, level 80 becomes 50 and level 30 stays.
    /// </summary>
    public static int GetTmpLevelLimitLevel(int unitLevel, int storyId) =>
        Here.Master.story_master.GetData(storyId) is { sync_level: > 0 } story ? Math.Min(story.sync_level, unitLevel) : unitLevel;

    /// <summary>
    /// Here 0 is a valid class and takes all boards away, whereas a sync_level of 0 sets no limit.
    /// Without a limit the caller's own list comes back, not a copy.
    /// </summary>
    public static IReadOnlyList<BoostInfo> GetTmpLevelLimitBoost(IReadOnlyList<BoostInfo> unitBoost, int storyId) =>
        Here.Master.story_master.GetData(storyId) is { sync_class: >= 0 } story ? [.. unitBoost.Take(story.sync_class)] : unitBoost;

    /// <summary>Titles that make the player's fighters stronger. Nothing when the player has switched them off.</summary>
    public static IReadOnlyList<int>? ValidTitleItemsByUserData =>
        IsTitleBonusOn ? [.. TitlePlateUtility.GetValidTitleItemsByUserData().Select(static title => title.title_id)] : null;

    /// <summary>The title that the player wears, unless its time is over.</summary>
    public static int EquipTitleId =>
        IsTitleBonusOn
        && Here.Master.item_title_param.GetData(Here.Player.common.titleItemId) is { } worn
        && TitlePlateUtility.IsValid(worn)
            ? worn.title_id
            : -1;

    /// <summary>Extra strength of a character against other players, in ten-thousandths.</summary>
    public static int GetPvpBonusParam(int charaId, OnlineBattleType type)
    {
        (PvpModeType Mode, int Param)? wanted = type switch
        {
            OnlineBattleType.Casual => (PvpModeType.Casual, -1),
            OnlineBattleType.Rating => (PvpModeType.Rating, Here.Player.Rating.RatingInfo?.SeasonId ?? -1),
            OnlineBattleType.Friend => (PvpModeType.Friend, -1),
            OnlineBattleType.Tournament => (PvpModeType.Tournament, Here.Player.Rating.TournametSetId),
            _ => null,
        };
        // Find takes the first row that fits, and a row with mode_param -1 fits any season or cup
        // of its mode. When a specific and a general row both exist, their order in the table
        // decides. Other battle types and characters without a row get 0.
        return wanted is not { } battle
            ? 0
            : Here.Master.pvp_status_bonus.data.Find(row =>
                row.mode_id == (int)battle.Mode && (row.mode_param == battle.Param || row.mode_param == -1) && row.chara_id == charaId
            )?.status_param
                ?? 0;
    }

    /// <summary>
    /// The player's own switch for both title members: when off, one gives null and the other -1.
    /// </summary>
    private static bool IsTitleBonusOn => Here.Saved.common.other.enabledTitleBonus_;

    /// <summary>
    /// Null outside rating battles and while the season's sync is missing or disabled, which makes
    /// the GetTmp methods that ask it return the fighter's own values.
    /// </summary>
    private static Api.BattleLimit? Limit(bool isRating) =>
        isRating && Here.Player.Rating.SyncParam is { enable: true } sync ? sync.battleLimit : null;

    private static int Setting(string keyname) => Here.Master.common_setting.Number(keyname);
}
