using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Selection;
using Vortan.Game.Stories;
using static Vortan.Rules.AutoTeamingChallengeInfo;

namespace Vortan.Game.Party;

/// <summary>What a stage of the story asks of an automatic team.</summary>
public static class StageTeams
{
    private static UserData UserData => UserDataRoot.Instance.UserData;
    private static UserData.UserUnit Units => UserData.unit;
    private static OriginalMasterData Master => DataBaseRoot.Original;

    /// <summary>The party that does best at a stage.</summary>
    /// <param name="Ring">Those of it who fight.</param>
    /// <param name="Helpers">Whom it sends into the ring in place of somebody whom he clearly outdoes.</param>
    /// <param name="Gain">So much more the ring is worth there.</param>
    public readonly record struct BestTeam(IReadOnlyList<PartyMember> Party, int[] Ring, int[] Helpers, int Gain);

    /// <summary>Null where the stage takes nobody of the player's.</summary>
    /// <param name="isLevelLimit">Everybody sinks to the level of the stage.</param>
    /// <param name="fought">Who has fought there, when it is over; otherwise those who would go in now.</param>
    public static BestTeam? Best(story_master.Data stage, bool isLevelLimit = false, IReadOnlyCollection<int>? fought = null)
    {
        var now = UserData.party.partyInfo[UserData.party.activePartyIndex].ToDraft().Members;
        var teaming = AutoTeaming.ForStory(stage, now, isLevelLimit);
        var (outcome, team) = teaming.Make(teaming.Strongest());
        if (outcome != TeamOutcome.Done)
            return null;
        var matchup = Matchup.At(stage, isLevelLimit);
        PartyMember[] before = [.. fought == null ? RingOf(now, stage) : Members(fought)];
        PartyMember[] after = [.. team.Take(PlacesOf(stage)).Where(static member => !member.IsEmpty)];
        int[] ring = [.. after.Select(static member => member.Fighter)];
        return new(
            team,
            ring,
            [.. ring.Except(before.Select(static member => member.Fighter))],
            matchup.WorthOf(after) - matchup.WorthOf(before)
        );
    }

    /// <summary>Fighters of the player's with what they wear in the party in use.</summary>
    public static IEnumerable<PartyMember> Members(IEnumerable<int> fighters)
    {
        var party = UserData.party.partyInfo[UserData.party.activePartyIndex].ToDraft();
        return fighters
            .Where(static fighter => Units.GetUnit(fighter) != null)
            .Select(fighter => party.PlaceOf(fighter) is >= 0 and var place ? party.Members[place] : new PartyMember(fighter));
    }

    /// <summary>Those of a party who fight there unless the player chooses others.</summary>
    public static IEnumerable<PartyMember> RingOf(IReadOnlyList<PartyMember> party, story_master.Data stage)
    {
        PartyMember[] members =
        [
            .. party.Where(static member => !member.IsEmpty).Take(Limited(PartyDraft.Places, stage.party_entry_person_limit)),
        ];
        var conditions = Conditions(StoryFunction.Mine, stage, members.Select(static member => member.Fighter));
        return new RingChoice(members, PlacesOf(stage), conditions).First();
    }

    private static int PlacesOf(story_master.Data stage) =>
        Math.Min(Limited(PartyDraft.InRing, stage.battle_entry_person_limit), Limited(PartyDraft.Places, stage.party_entry_person_limit));

    /// <summary>Adds the stage's conditions, its size, its tasks and its opponents to the player's own wishes.</summary>
    /// <param name="isLevelLimit">Everybody sinks to the level of the stage.</param>
    public static TeamWish For(this TeamWish wish, story_master.Data stage, bool isLevelLimit = false)
    {
        var stories = StoryFunction.Mine;
        var everybody = Conditions(stories, stage, Units.unitInfo.Select(static unit => unit.id));
        var (party, ring) = (Limited(PartyDraft.Places, stage.party_entry_person_limit), PlacesOf(stage));
        var forced = everybody?.ForceCharaList ?? [];
        var matchup = Matchup.At(stage, isLevelLimit);
        var admitted = everybody is { IsOtherFree: false } ? forced.SelectMany(static choice => choice).ToHashSet() : [];
        return wish with
        {
            // Where others may not fight, one who may is not enough.
            Filter = admitted.Count == 0 ? wish.Filter : unit => admitted.Contains(unit.id) && wish.Filter?.Invoke(unit) != false,
            InRing = ring,
            InReserve = party - ring,
            IsForAnyPlace = false,
            // Whoever is away does not come back for it.
            IsFree = unit => unit is { isDispatch: false, isTraining: false } || wish.Present.Any(member => member.Fighter == unit.id),
            Matchup = matchup,
            InPlace = [.. RingOf(wish.Present, stage).Select(static member => member.Fighter)],
            Opponents = [.. matchup.Winds],
            Favour = FavourOf(StageFavour.OfStory(stage.story_master_id)),
            Tasks = new(Master, eBattleContentsMode.Story, OpenTasks(stories.GetChallengeProgress(stage.story_master_id))),
            OneEachOf = forced,
            Allows = everybody is null or { GroupList.Count: 0 }
                ? null
                : team => Conditions(stories, stage, team) is not { IsClear: false },
        };
    }

    private static int Limited(int usual, int most) => most < 0 ? usual : Math.Min(usual, most);

    /// <summary>Whom the place lends an ability, and how many.</summary>
    public static Func<UserData.UserUnit.UnitInfo, int> FavourOf(IReadOnlyList<StageFavour> favours) =>
        unit => favours.Count(favour => favour.Suits(unit.id, PartyFighters.ElementsOf(unit.id)));

    public static IEnumerable<(int Kind, int Target, int About)> OpenTasks(StoryFunction.ChallengeProgress? progress) =>
        progress?.infoList.Where(static task => !task.isClear).Select(static task => (task.id, task.param1, task.param2)) ?? [];

    private static StoryFunction.SortieData? Conditions(StoryFunction stories, story_master.Data stage, IEnumerable<int> fighters) =>
        stories.GetSortieData(
            stage.story_master_id,
            [.. fighters.Select(static id => Units.GetUnit(id)).OfType<UserData.UserUnit.UnitInfo>().Select(OwnStories.Describe)]
        );
}
