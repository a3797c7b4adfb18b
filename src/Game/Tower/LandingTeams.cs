/*
 * Turns a landing into the wishes that automatic teaming works with: which fighters are free,
 * which winds the opponents have, and which tasks are still open. Of wraps this together with the
 * switches for the player, and For does the filling whenever a wish is passed to it. OpenTasks and
 * StrongWinds derive their answers from the same landing data and can be used on their own.
 */
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Game.Party;
using static Vortan.Rules.AutoTeamingChallengeInfo;

namespace Vortan.Game.Tower;

/// <summary>What a landing asks of an automatic team.</summary>
public static class LandingTeams
{
    /// <param name="tired">Fighters who have already fought on this stair.</param>
    public static AutoTeaming Of(total_battle_layer.Data landing, IReadOnlyCollection<int> tired) =>
        new(
            Saved.totalBattleAutoTeamingSetting,
            [
                TeamSwitch.DeCombatPower,
                TeamSwitch.FeautureTag,
                TeamSwitch.AdantageAttribute,
                TeamSwitch.Challenge,
                TeamSwitch.EditSupportMember,
                TeamSwitch.DeAbilityBonus,
            ],
            wish => wish.For(landing, tired)
        )
        {
            HasTag = true,
            HasLevel = true,
        };

    /// <summary>
    /// Returns a changed copy and leaves the given wish as it is. IsFree keeps hold of the tired
    /// collection and asks it at each check, so later changes to that collection count. Only
    /// opponents with health left matter: ids 7, 8, 9 with health 0, 400, 900 leave 8 and 9.
    /// </summary>
    public static TeamWish For(this TeamWish wish, total_battle_layer.Data landing, IReadOnlyCollection<int> tired) =>
        wish with
        {
            Dressed = 0,
            HasFixedRing = true,
            IsFree = unit => !tired.Contains(unit.id),
            Opponents = WindsOf(
                TotalBattleFunction
                    .EnemiesOf(landing)
                    .Zip(TotalBattleFunction.HealthOf(landing))
                    .Where(static enemy => enemy.Second > 0)
                    .Select(static enemy => enemy.First)
            ),
            Favour = StageTeams.FavourOf(StageFavour.OfTower(landing.id)),
            Tasks = new(Master, eBattleContentsMode.TotalBattle, OpenTasks(landing)),
        };

    /// <summary>
    /// The index i counts only tasks whose kind is not negative, so TasksOf must list its results
    /// in that same order. With the kinds 3, -1, 5, the last task is checked against done[1].
    /// </summary>
    public static IEnumerable<(int Kind, int Target, int About)> OpenTasks(total_battle_layer.Data landing)
    {
        var done = TotalBattleFunction.TasksOf(World.Current, landing);
        return TotalBattleFunction
            .ChallengesOf(landing)
            .Where(static task => task.Kind >= 0)
            .Where((_, i) => !done[i].IsDone)
            .Select(static task => (task.Kind, task.Target, task.About));
    }

    /// <summary>The winds that do more to the opponents of a landing.</summary>
    public static IEnumerable<int> StrongWinds(total_battle_layer.Data landing) =>
        StoryFunction.Mine.WindsAgainst(WindsOf(TotalBattleFunction.EnemiesOf(landing)));

    /// <summary>
    /// Ids without an opponent are dropped by OfType, and a wind that several opponents share stays
    /// in the list several times.
    /// </summary>
    private static int[] WindsOf(IEnumerable<int> opponents) =>
        [.. opponents.Select(TotalBattleFunction.FoeOf).OfType<total_battle_character.Data>().Select(static foe => (int)foe.attribute_id)];
}
