using Vortan.Data.Characters;
using Vortan.Data.Master;

namespace Vortan.Content.World;

/// <summary>Tasks that depend on who comes along, as automatic teams read them.</summary>
internal static class TeamTasks
{
    private const short Anybody = -1,
        ByTag = 1,
        ByPerson = 2,
        ByArt = 3,
        FromTask = -1;
    private const int FirstBring = 14,
        FirstHit = 21;

    /// <summary>In the order in which tasks name them.</summary>
    private static readonly Wind[] winds = [Wind.Ember, Wind.Spark, Wind.Swirl, Wind.Leaf, Wind.Tide, Wind.Dawn, Wind.Dusk];

    /// <summary>The task to bring fighters of the wind that is strong against this one.</summary>
    public static int Bring(Wind opponent) =>
        FirstBring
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

    public static void AddTo(OriginalMasterData master)
    {
        const short atLeast = 0,
            atMost = 1,
            exactly = 2,
            one = 1;
        foreach (var (i, wind) in winds.Index())
        {
            Add(FirstBring + i, ByTag, CharacterInfo.FirstWind + (int)wind, atLeast, FromTask);
            Add(FirstHit + i, ByTag, CharacterInfo.FirstWind + (int)wind, atLeast, one);
        }
        Add(7, ByArt, FromTask, atLeast, one);
        Add(29, Anybody, FromTask, atMost, FromTask);
        Add(30, Anybody, FromTask, atLeast, FromTask);
        foreach (var about in new[] { 28, 35, 36, 37 })
            Add(about, ByPerson, FromTask, atLeast, one);
        Add(38, ByTag, FromTask, atLeast, FromTask);
        Add(39, ByTag, FromTask, atLeast, one);
        Add(40, ByTag, FromTask, exactly, FromTask);

        void Add(int task, short check, int element, short count, short fighters)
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
}
