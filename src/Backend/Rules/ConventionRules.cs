/*
 * Answers two questions that one caller asks about another player, so both work on the account
 * named in the request and not on turn.Player. The first finds the account by player code and
 * returns its user id with the list of parties. The second takes a user id, a party id and a place
 * in that party, and returns the fighter there with its equipment.
 */
using Vortan.Api;

namespace Vortan.Backend.Rules;

/// <summary>What a stand at an event shows of a player who gives their player id: looks, parties, and one fighter at a time.</summary>
internal static class ConventionRules
{
    private static void Answer(GetConventionPartyListRequest request, GetConventionPartyListResponse answer, Turn turn)
    {
        var account = turn.Game.Accounts.FindByPlayerCode(request.PlayerId.ToString()) ?? throw new Refusal(Status.NotFound);
        var player = turn.Game.Find(account.Uid);
        answer.UserId = account.Uid;
        answer.PlayerName = player.Profile.Name;
        answer.AvatarStatus = player.Profile.Avatar;
        answer.PartyList = [.. player.Parties.All.Select(static party => new Party((byte)party.PartyId, party.PartyName))];
    }

    private static void Answer(GetConventionCharacterRequest request, GetConventionCharacterResponse answer, Turn turn)
    {
        Refusal.Unless(turn.Game.Accounts.Find(request.UserId) != null, Status.NotFound);
        var player = turn.Game.Find(request.UserId);
        var member = player
            .Parties.All.Find(party => party.PartyId == request.PartyId)
            ?.PartyCharacters.Find(member => member.PartyMemberId == request.PartyMemberId);
        (answer.PartyId, answer.PartyMemberId) = (request.PartyId, request.PartyMemberId);
        // A party or member that isn't found leaves id 0 to look up, and without a fighter the
        // request is refused.
        answer.CharacterInfo = player.Fighters.Find(member?.CharacterId ?? 0) ?? throw new Refusal(Status.NotFound);
        answer.Equipments = [.. member!.EquipmentInsIds.Select(player.Equipment.Find).OfType<EquipmentInfo>()];
    }
}
