/*
 * Turns each task into rows that tell automatic teams which fighters to look for and how many.
 * AddTo walks through all task kinds, asks RuleOf for a rule and writes it to the two organization
 * tables; a task without a rule leaves no row. Bring goes the other way, from an opponent's wind
 * to a task. Both depend on the winds array standing in the same order as the wind tasks in
 * TaskKind.
 */
using Vortan.Data.Characters;
using Vortan.Rules.Master;

namespace Vortan.Content.World;

/// <summary>Tasks that depend on who comes along, as automatic teams read them.</summary>
internal static class TeamTasks
{
    /// <summary>
    /// Two names share -1: Anybody stands in the check column, FromTask in the element and fighter
    /// columns.
    /// </summary>
    private const short Anybody = -1,
        ByTag = 1,
        ByPerson = 2,
        ByArt = 3,
        FromTask = -1;

    /// <summary>In the order in which tasks name them.</summary>
    private static readonly Wind[] winds = [Wind.Ember, Wind.Spark, Wind.Swirl, Wind.Leaf, Wind.Tide, Wind.Dawn, Wind.Dusk];

    /// <summary>The task to bring fighters of the wind that is strong against this one.</summary>
    public static TaskKind Bring(Wind opponent) =>
        TaskKind.BringEmber
        + Array.IndexOf(
            winds,
            opponent switch
            {
                Wind.Leaf => Wind.Ember,
                Wind.Spark => Wind.Leaf,
                Wind.Swirl => Wind.Spark,
                Wind.Tide => Wind.Swirl,
                Wind.Ember => Wind.Tide,
                Wind.Dusk => Wind.Dawn,
                _ => Wind.Dusk,
            }
        );

    /// <summary>
    /// Rows are only appended, so a second call would double them.
    /// </summary>
    public static void AddTo(OriginalMasterData master)
    {
        // The pattern fails on null, so it skips tasks without a rule as well as unpacking the
        // others.
        foreach (var task in Enum.GetValues<TaskKind>())
            if (RuleOf(task) is var (check, element, count, fighters))
            {
                // Story, Tower, Tandem and its giants read the same.
                for (short mode = 0; mode < 4; mode++)
                    master.battle_auto_organization.data.Add(
                        new()
                        {
                            challenge_id = (short)task,
                            mode = mode,
                            check_type = check,
                            element_id = element,
                            count_type = count,
                            character_count = fighters,
                        }
                    );
                // This table has no mode column, so one row per task is enough; BringAtMost thus
                // gets five rows in all.
                master.total_battle_auto_organization_check.data.Add(
                    new()
                    {
                        challenge_id = (short)task,
                        check_type = check,
                        element_id = element,
                        count_type = count,
                        character_count = fighters,
                    }
                );
            }
    }

    /// <summary>Which fighters a task asks for, and how many; null if any team can do it.</summary>
    private static (short Check, int Element, short Count, short Fighters)? RuleOf(TaskKind task)
    {
        // The first three are kinds of comparison; one is a number of fighters, though it equals
        // atMost.
        const short atLeast = 0,
            atMost = 1,
            exactly = 2,
            one = 1;
#pragma warning disable CS8524 // Without a default, the build asks for each new task.
        // The ranges follow the numeric order of TaskKind. A new task placed inside a range
        // silently takes that range's rule, and a value that no arm covers throws.
        return task switch
        {
            >= TaskKind.BringEmber and <= TaskKind.BringDusk => (ByTag, TagOf(task - TaskKind.BringEmber), atLeast, FromTask),
            >= TaskKind.HitWithEmber and <= TaskKind.HitWithDusk => (ByTag, TagOf(task - TaskKind.HitWithEmber), atLeast, one),
            TaskKind.HitWithUltimates => (ByArt, FromTask, atLeast, one),
            TaskKind.BringAtMost => (Anybody, FromTask, atMost, FromTask),
            TaskKind.BringAtLeast => (Anybody, FromTask, atLeast, FromTask),
            TaskKind.BringPerson or TaskKind.UseAbilityOf or TaskKind.HitWithSpecialsOf or TaskKind.UseExtrasOf => (
                ByPerson,
                FromTask,
                atLeast,
                one
            ),
            TaskKind.BringTagged => (ByTag, FromTask, atLeast, FromTask),
            TaskKind.HitWithTagged => (ByTag, FromTask, atLeast, one),
            TaskKind.BringOnlyTagged => (ByTag, FromTask, exactly, FromTask),
            <= TaskKind.UseExtras
            or (>= TaskKind.UseAbilities and <= TaskKind.BeatWithFinisher)
            or (>= TaskKind.SufferNoAilment and <= TaskKind.LimitDamage)
            or (>= TaskKind.Cover and <= TaskKind.WinClashesTogether) => null,
        };
#pragma warning restore CS8524

        // Takes the distance from the first task of its range: 0 gives winds[0], Ember. The tag
        // then adds the Wind's own value, not its place in the array.
        static int TagOf(int wind) => CharacterInfo.FirstWind + (int)winds[wind];
    }
}
