using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Game.Battle;
using Vortan.Game.Draws;
using Vortan.Game.Missions;
using Vortan.Game.Tandem;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Home;

// Facts about the player and the world, against which the tables hold their parameters.
public sealed partial class RecommendPopRoot
{
    /// <summary>Conditions after a new fighter or a new rank: an event, a stage, a stair, a giant or missions are open.</summary>
    private static Func<int, bool>[] Playable =>
        [IsEventPlayable, IsStagePlayable, IsStairPlayable, IsGiantPlayable, IsBannerAchievable, IsMissionAchievable];

    /// <summary>Conditions on arrival at home: missions, a draw, an event or a stage are open.</summary>
    private static Func<int, bool>[] StartOfPlay =>
        [IsBannerAchievable, IsMissionAchievable, IsSeriesOpen, IsPackOpen, IsEventPlayable, IsStagePlayable];

    /// <summary>Neither stamina nor anything that would bring it back. Each time on a day costs more than the one before.</summary>
    private static bool IsOutOfBreath =>
        Player.common.stamina is { tankValue: < 1 } stamina
        && stamina.GetCurrentStaminaValue() < 1
        && Player.Item.Stones < (Master.stamina_recover.GetData(stamina.recoveryCountToday)?.healing_cost ?? int.MaxValue)
        && !Things.ItemsOf(ItemCategory.Type.ENERGY_TICKET).Any(static item => item.Count > 0);

    private static Func<int, bool> Is(int value) => wanted => wanted == value;

    private static Func<int, bool> AtLeast(int value) => wanted => value >= wanted;

    private static Func<int, bool> AtMost(int value) => wanted => value <= wanted;

    /// <summary>Events that come again have a number for each time, and one for all.</summary>
    private static Func<int, bool> IsEvent(int group) =>
        wanted => wanted == group || StoryFunction.Mine.GetEventStoryData(group)?.story_event_id == wanted;

    /// <summary>
    /// The player's own fighters in the last battle were so weak on average: their level, panels, equipment and rank. Guests don't count.
    /// </summary>
    private IEnumerable<Func<int, bool>> Weakness()
    {
        List<(FighterSheet Sheet, UserData.UserUnit.UnitInfo Unit)> own = [];
        foreach (var fighter in World.FindService<BattleOrder>()?.Setting.playerTeam.battleCharacters ?? [])
            if (Player.unit.GetUnit(fighter.character_id) is { } unit)
                own.Add((fighter, unit));
        Func<int, bool> Average(Func<(FighterSheet Sheet, UserData.UserUnit.UnitInfo Unit), int> valueOf) =>
            wanted => own.Count > 0 && own.Average(valueOf) <= wanted;
        return
        [
            Average(static one => one.Unit.level),
            Average(static one => one.Unit.boost.Sum(static board => board.GetReleaseFlagCount())),
            Average(static one => one.Sheet.equipments.Length),
            Average(static one => CharacterParameterGenerator.GetRank(one.Unit)),
        ];
    }

    /// <summary>1 asks for a first ability above the ordinary, 2 for the best.</summary>
    private static bool IsGood(UserData.OwnItemInfo.EquipItem piece, int wanted) =>
        piece.ability is [var first, ..]
        && wanted switch
        {
            1 => first.ability_high_quality >= EquipmentScore.FineLamp,
            2 => first.ability_high_quality == EquipmentScore.BestLamp,
            _ => false,
        };

    private static bool IsStagePlayable(int stage) => IsUnlocked(stage, enableDateCheck: true);

    private static bool IsEventPlayable(int tale) => StagesOf(tale).Any(static stage => IsUnlocked(stage, enableDateCheck: false));

    private static bool IsUnlocked(int stage, bool enableDateCheck) =>
        StoryFunction.Mine is var stories && stories.GetNumber(stage) is { } number && stories.GetIsUnlock(number, enableDateCheck);

    /// <summary>All stages of an event, on each difficulty.</summary>
    private static IEnumerable<int> StagesOf(int tale) =>
        Master
            .story_event_group.data.Where(group => group.story_event_group_id == Master.story_event.GetData(tale)?.story_event_group_id)
            .SelectMany(static group =>
                new[]
                {
                    group.story_event_story_master_normal_id,
                    group.story_event_story_master_hard_id,
                    group.story_event_story_master_vortan_id,
                    group.story_event_story_master_despair_id,
                }
            )
            .Where(static stage => stage > 0);

    private static bool IsStairPlayable(int level) =>
        Player.Tutorial.isGameModeUnlockClear(Unlock.TOTAL_BATTLE)
        && Master.total_battle_level.GetData(level) is { } stair
        && Master.story_event.data.Exists(tale =>
            tale.story_event_group_id == stair.total_battle_id
            && TimeFunction.IsNow(tale.event_display_begin_date, tale.event_display_end_date)
        );

    private static bool IsGiantPlayable(int level) =>
        DopUserData.Rounds.RaidStageOf(level) is { } panel
            ? IsStagePlayable(panel.story_master_id)
            : Player.Tutorial.isGameModeUnlockClear(Unlock.DOP) && DopUserData.Rounds.IsInSession(level);

    private static bool IsSeriesOpen(int series) =>
        Master.gasha_series.GetData(series) is { } draws
        && (!GachaFunction.IsPlentyGasha(series) || GachaFunction.CanView(series))
        && GachaFunction.IsInSessionSeries(draws);

    private static bool IsPackOpen(int pack) =>
        Master.gasha_pack.GetData(pack) is { } draw && TimeFunction.IsNow(draw.begin_date, draw.end_date);

    private static bool IsMissionAchievable(int mission) => IsAchievable(one => one.MissionId == mission);

    private static bool IsBannerAchievable(int banner) => IsAchievable(one => one.Mission.banner_id == banner);

    private static bool IsAchievable(Predicate<MissionInfoData> isMeant) =>
        MissionManager.Instance.MissionInfoList.Any(mission => mission is { is_complete: false, IsLocked: false } && isMeant(mission));
}
