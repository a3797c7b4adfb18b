using Vortan.Data.Characters;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Rules;
using Limits = Vortan.Data.Characters.OriginalMasterCharacter.SynchronizationType;

namespace Vortan.Battle.Setting;

/// <summary>The rules of a battle for its teams, and the player's own settings.</summary>
/// <param name="Seed">The seed of the team's luck.</param>
/// <param name="Limits">Limits to level, rank and boards.</param>
/// <param name="StoryId">The stage whose limits count, with <see cref="OriginalMasterCharacter.SynchronizationType.LevelLimit"/>.</param>
/// <param name="Against">The kind of battle against another player, if it is one.</param>
/// <param name="Favours">The abilities that the stage lends to suitable fighters.</param>
public readonly record struct TeamTerms(
    int Seed,
    Limits Limits = Limits.None,
    int StoryId = -1,
    OnlineBattleType? Against = null,
    IReadOnlyList<StageFavour>? Favours = null
);

/// <summary>
/// Makes the team of a battle from a party, of the player or of others. Three fight unless others were chosen; the rest only lend their abilities.
/// <code>playerTeam = TeamBuilder.Own(party.ToDraft().Members, new TeamTerms(seed))</code>
/// </summary>
public static class TeamBuilder
{
    /// <summary>A party of the player: stored, a preset, or one that is still being edited.</summary>
    /// <param name="fighting">The fighters who go into the ring, in their order. Null: the first of the party.</param>
    public static TeamInfo Own(
        IEnumerable<PartyMember> party,
        TeamTerms terms,
        IEnumerable<int>? fighting = null,
        int most = PartyDraft.InRing
    )
    {
        var userData = UserDataRoot.Instance.UserData;
        var members = party.Where(member => userData.unit.GetUnit(member.Fighter) != null).ToArray();
        var places = fighting?.Select(id => Array.FindIndex(members, member => member.Fighter == id)).Where(static place => place >= 0);
        CharacterMasterProxy[] fighters =
        [
            .. members.Select(member => PartyFighters.Own(member.Fighter, PiecesOf(member, terms), terms.Against, terms.StoryId)),
        ];
        return Of(
            fighters,
            terms,
            places ?? Enumerable.Range(0, Math.Min(most, fighters.Length)),
            userData.common.name,
            userData.unit.avatarInfo.Choice
        );
    }

    /// <summary>What lies in a slot that the stage's limits close does nothing there.</summary>
    private static IEnumerable<long> PiecesOf(PartyMember member, TeamTerms terms) =>
        terms.Limits == Limits.LevelLimit ? member.Pieces.Take(PartyFighters.SlotsAt(member.Fighter, terms.StoryId)) : member.Pieces;

    /// <summary>Fighters with complete data, for example from another player's message.</summary>
    /// <param name="places">The places of the fighters in the ring, in their order.</param>
    public static TeamInfo Of(
        IReadOnlyList<CharacterMasterProxy> members,
        TeamTerms terms,
        IEnumerable<int> places,
        string name = "",
        AvatarChoice avatar = default,
        SLinkBonusRisePermyriad link = default,
        int sleeve = -1
    )
    {
        foreach (var member in members)
            member.ApplyLimitedBattle(terms.Limits, terms.StoryId);
        int[] ring = [.. places];
        Favour(ring.Select(place => members[place]), terms);
        return new TeamInfo
        {
            name = name,
            randomSeed = terms.Seed,
            linkBonusRisePermyriad = link,
            artsCardSleeveID = sleeve,
            avatarPartsIds = [.. avatar.PartsIds ?? []],
            battleCharacters = [.. ring.Select(place => members[place].ToSheet(avatar.FormId, avatar.InheritedArtsId, avatar.Clothes))],
            backupCharacters = [.. members.Where((_, place) => !ring.Contains(place)).Select(member => member.ToSheet(avatar.FormId))],
        };
    }

    /// <summary>Opponents of a stage, and the guest fighters of the player.</summary>
    public static TeamInfo Npc(NpcTable table, IEnumerable<(int Id, int FormId)> members, TeamTerms terms)
    {
        CharacterMasterProxy[] ring = [.. members.Select(member => new CharacterMasterProxy(table, member.Id, member.FormId))];
        Favour(ring, terms);
        return new() { randomSeed = terms.Seed, battleCharacters = [.. ring.Select(static member => member.ToSheet())] };
    }

    private static void Favour(IEnumerable<CharacterMasterProxy> ring, TeamTerms terms)
    {
        foreach (var member in ring)
            member.bonusBuffAbilities.AddRange(
                (terms.Favours ?? [])
                    .Where(favour => favour.Suits(member.character_id, member.elementIds))
                    .Select(static favour => favour.Ability)
            );
    }
}
