/*
 * Translates a story stage into the terms of a TeamWish, which TeamMaker then follows.
 * AutoTeaming.ForStory passes the player's wishes through For, which adds the stage's conditions,
 * sizes, winds, favours and open tasks. AutoTeaming.Make may afterwards drop the favours, tasks or
 * reserves again where their switches are off.
 */
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Game.Stories;
using static Vortan.Rules.AutoTeamingChallengeInfo;

namespace Vortan.Game.Party;

/// <summary>What a stage of the story asks of an automatic team.</summary>
public static class StageTeams
{
    /// <summary>Places in the ring that the stage's own allies leave free.</summary>
    private static int PlacesOf(story_master.Data stage) =>
        Math.Max(
            0,
            Math.Min(
                Limited(PartyDraft.InRing, stage.battle_entry_person_limit),
                Limited(PartyDraft.Places, stage.party_entry_person_limit)
            ) - StoryBattle.AlliesOf(stage).Count()
        );

    /// <summary>Adds the stage's conditions, its size, its tasks and its opponents to the player's own wishes.</summary>
    public static TeamWish For(this TeamWish wish, story_master.Data stage)
    {
        var stories = StoryFunction.Mine;
        // Asked once with all fighters of the player. No result or no groups means no conditions,
        // and both checks below stay null, which TeamMaker takes as a yes.
        var everybody = Conditions(stories, stage, Player.unit.unitInfo.Select(static unit => unit.id));
        // If a stage allows 2 in the ring and 4 in the party and brings one ally, the ring gets 2
        // - 1 = 1 place and the reserve 4 - 1 = 3.
        var (party, ring) = (Limited(PartyDraft.Places, stage.party_entry_person_limit), PlacesOf(stage));
        return wish with
        {
            IsAdmitted = everybody is null or { GroupList.Count: 0 }
                ? null
                : unit =>
                    everybody.Admitted?.Contains(unit.id) != false && Conditions(stories, stage, [unit.id]) is not { BarsSomebody: true },
            InRing = ring,
            InReserve = party - ring,
            Opponents = [.. StoryBattle.OpponentsOf(stage).Select(static row => (int)row.attribute_id)],
            Favour = FavourOf(StageFavour.OfStory(stage.story_master_id)),
            Tasks = new(Master, eBattleContentsMode.Story, OpenTasks(stories.GetChallengeProgress(stage.story_master_id))),
            OneEachOf = everybody?.Needed ?? [],
            Allows = everybody is null or { GroupList.Count: 0 }
                ? null
                : team => Conditions(stories, stage, team) is not { IsClear: false },
        };
    }

    /// <summary>
    /// A negative limit means none: (3, -1) gives 3, (3, 2) gives 2. Zero is a real limit.
    /// </summary>
    private static int Limited(int usual, int most) => most < 0 ? usual : Math.Min(usual, most);

    /// <summary>How much the abilities that the place lends to a fighter do.</summary>
    public static Func<UserData.UserUnit.UnitInfo, int> FavourOf(IReadOnlyList<StageFavour> favours) =>
        unit => favours.Where(favour => favour.Suits(unit.id)).Sum(static favour => favour.Worth);

    /// <summary>
    /// Without any progress there are no tasks; cleared ones no longer influence the choice.
    /// </summary>
    public static IEnumerable<(int Kind, int Target, int About)> OpenTasks(StoryFunction.ChallengeProgress? progress) =>
        progress?.infoList.Where(static task => !task.isClear).Select(static task => (task.id, task.param1, task.param2)) ?? [];

    /// <summary>
    /// Serves the whole roster, a single fighter and a growing team alike. Ids for which the player
    /// has no unit drop out through OfType.
    /// </summary>
    private static StoryFunction.SortieData? Conditions(StoryFunction stories, story_master.Data stage, IEnumerable<int> fighters) =>
        stories.GetSortieData(
            stage.story_master_id,
            [.. fighters.Select(static id => Player.unit.GetUnit(id)).OfType<UserData.UserUnit.UnitInfo>().Select(OwnStories.Describe)],
            isStrict: true
        );
}
