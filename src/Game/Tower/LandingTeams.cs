using Vortan.Battle.Setting;
using Vortan.Data.Rules;
using Vortan.Game.Party;
using static Vortan.Data.Rules.AutoTeamingChallengeInfo;

namespace Vortan.Game.Tower;

/// <summary>What a landing asks of an automatic team.</summary>
public static class LandingTeams
{
    private static OriginalMasterData Master => DataBaseRoot.Original;

    /// <param name="tired">Who has fought on this stair already.</param>
    public static AutoTeaming Of(int tower, total_battle_layer.Data landing, IReadOnlyCollection<int> tired) =>
        new(
            UserDataRoot.Instance.localSaveData.totalBattleAutoTeamingSetting,
            [
                TeamSwitch.DeCombatPower,
                TeamSwitch.FeautureTag,
                TeamSwitch.AdantageAttribute,
                TeamSwitch.Challenge,
                TeamSwitch.EditSupportMember,
                TeamSwitch.DeAbilityBonus,
            ],
            wish => wish.For(tower, landing, tired)
        )
        {
            HasTag = true,
            HasLevel = true,
        };

    public static TeamWish For(this TeamWish wish, int tower, total_battle_layer.Data landing, IReadOnlyCollection<int> tired)
    {
        var health = TotalBattleFunction.HealthOf(tower, landing);
        var done = TotalBattleFunction.TasksOf(World.Current, landing);
        return wish with
        {
            // Nobody is dressed for the Tower.
            WithEquipment = false,
            IsFree = unit => !tired.Contains(unit.id) && unit is { isDispatch: false, isTraining: false },
            Opponents =
            [
                .. TotalBattleFunction
                    .EnemiesOf(landing)
                    .Zip(health)
                    .Where(static enemy => enemy.First >= 0 && enemy.Second > 0)
                    .Select(static enemy =>
                        Master
                            .character_property_master.GetData(
                                Master.total_battle_character.Rows(enemy.First).FirstOrDefault()?.base_character_id ?? -1
                            )
                            ?.character_attribute_id
                        ?? -1
                    ),
            ],
            Favour = StageTeams.FavourOf(StageFavour.OfTower(landing.id)),
            Tasks = new(
                Master,
                eBattleContentsMode.TotalBattle,
                TotalBattleFunction
                    .ChallengesOf(landing)
                    .Where(static task => task.Kind >= 0)
                    .Where((_, i) => !done[i].IsDone)
                    .Select(static task => (task.Kind, task.Target, task.About))
            ),
        };
    }
}
