using Vortan.Game.Stories;
using Vortan.Rules.Stories;

namespace Vortan.Game.Party;

/// <summary>What a stage of the story asks of an automatic team.</summary>
public static class StageTeams
{
    private static UserData.UserUnit Units => UserDataRoot.Instance.UserData.unit;

    /// <summary>Adds the stage's conditions, its size and its opponents to the player's own wishes.</summary>
    public static TeamWish For(this TeamWish wish, story_master.Data stage)
    {
        var stories = StoryFunction.Mine;
        var everybody = Conditions(stories, stage, Units.unitInfo.Select(static unit => unit.id));
        return wish with
        {
            InRing = Math.Min(wish.InRing, stage.battle_entry_person_limit),
            InReserve = Math.Max(0, stage.party_entry_person_limit - Math.Min(wish.InRing, stage.battle_entry_person_limit)),
            Opponents = !wish.PrefersAdvantage ? [] : [.. StoryBattle.OpponentsOf(stage).Select(static row => DataBaseRoot.Original.character_property_master.GetData(row.base_character_id)?.character_attribute_id ?? -1)],
            OneEachOf = everybody?.ForceCharaList ?? [],
            Allows = everybody is null or { GroupList.Count: 0 } ? null : team => Conditions(stories, stage, team) is not { IsClear: false },
        };
    }

    private static StoryFunction.SortieData? Conditions(StoryFunction stories, story_master.Data stage, IEnumerable<int> fighters) =>
        stories.GetSortieData(stage.story_master_id, [.. fighters.Select(static id => Units.GetUnit(id)).OfType<UserData.UserUnit.UnitInfo>().Select(OwnStories.Describe)]);
}
