/*
 * Answers the commands that read and change a player's parties, including the Tandem and raid
 * teams. The data lives in turn.Player.Parties, and the changing commands turn down a bad request
 * through Refusal.Unless. Ordinary parties are checked by CheckMembers, the two cooperative teams
 * by Read, and both ways end in CanWear, which asks WearCondition whether the fighter may wear the
 * pieces. TakeOff is for other rules: it clears a piece from these teams when the player no longer
 * has it.
 */
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Rules;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

internal static class PartyRules
{
    public const int Places = 6;
    /// <summary>
    /// Slots are counted per member. None marks an empty slot or place, so it has to be filtered
    /// out before ids are compared or looked up.
    /// </summary>
    private const int EquipmentSlots = 3,
        None = -1;

    private static void Answer(GetPartyRequest request, GetPartyResponse answer, Turn turn) =>
        (answer.MainPartyId, answer.PartyInfos) = (turn.Player.Parties.Main, turn.Player.Parties.All);

    /// <summary>
    /// Replaces a whole party, found by its id. The stored entry is overwritten last, after name
    /// and members have passed.
    /// </summary>
    private static void Answer(UpdatePartyInfoRequest request, UpdatePartyInfoResponse answer, Turn turn)
    {
        var (parties, changed) = (turn.Player.Parties.All, request.PartyInfo);
        var place = parties.FindIndex(party => party.PartyId == changed.PartyId);
        Refusal.Unless(place >= 0, Status.NotFound);
        var name = changed.PartyName.ToString();
        // A name that stays the same is not tested again, so a change of members alone can't fail
        // because of the stored name.
        Refusal.Unless(name == parties[place].PartyName.ToString() || Names.IsFit(name), Status.NameUnusable);
        CheckMembers(turn, changed.PartyCharacters);
        parties[place] = changed;
    }

    private static void Answer(UpdateMainPartyRequest request, UpdateMainPartyResponse answer, Turn turn)
    {
        Refusal.Unless(turn.Player.Parties.All.Exists(party => party.PartyId == request.PartyId), Status.NotFound);
        turn.Player.Parties.Main = (byte)request.PartyId;
    }

    private static void Answer(ChangeEquipmentRequest request, ChangeEquipmentResponse answer, Turn turn)
    {
        var party = turn.Player.Parties.All.Find(party => party.PartyId == request.PartyId);
        Refusal.Unless(party != null, Status.NotFound);
        foreach (var changed in request.PartyCharacterEquipments)
        {
            // Place and fighter both have to match, so a request based on another line-up is
            // refused instead of dressing whoever stands there now.
            var member = party!.PartyCharacters.Find(member =>
                member.PartyMemberId == changed.PartyMemberId && member.CharacterId == changed.CharacterId
            );
            Refusal.Unless(member != null, Status.NotFound);
            member!.EquipmentInsIds = changed.EquipmentInsIds;
        }
        // The check needs the party as it will be, since one request may move a piece from one
        // member to another. The new pieces are already written by then, so this relies on a
        // refused command leaving nothing behind.
        CheckMembers(turn, party!.PartyCharacters);
        turn.Count(MissionCondition.EquipmentPutOn);
    }

    private static void Answer(GetCooperatePartyInfoRequest request, GetCooperatePartyInfoResponse answer, Turn turn) =>
        Show(turn.Player.Parties.Tandem, answer);

    private static void Answer(GetCoopRaidPartyInfoRequest request, GetCoopRaidPartyInfoResponse answer, Turn turn) =>
        Show(turn.Player.Parties.Raid, answer);

    private static void Answer(UpdateCooperatePartyInfoRequest request, UpdateCooperatePartyInfoResponse answer, Turn turn) =>
        turn.Player.Parties.Tandem = Read(turn, request);

    private static void Answer(UpdateCoopRaidPartyInfoRequest request, UpdateCoopRaidPartyInfoResponse answer, Turn turn) =>
        turn.Player.Parties.Raid = Read(turn, request);

    /// <summary>Empties the slots in which a piece lies that was sold or used up.</summary>
    public static void TakeOff(this Turn turn, long piece)
    {
        var parties = turn.Player.Parties;
        // Writing into these lists changes the stored teams directly. The slot is emptied, not
        // removed, so the other pieces keep their positions.
        foreach (
            var slots in parties
                .All.SelectMany(static party => party.PartyCharacters)
                .Select(static member => member.EquipmentInsIds)
                .Append(parties.Tandem.Equipment)
                .Append(parties.Raid.Equipment)
        )
            for (var slot = 0; slot < slots.Count; slot++)
                if (slots[slot] == piece)
                    slots[slot] = None;
    }

    /// <summary>No fighter or piece twice, and only the player's own.</summary>
    private static void CheckMembers(Turn turn, List<PartyCharacterEquipmentInfo> members)
    {
        // Without these filters two empty places or slots would count as a duplicate.
        var fighters = members.Where(member => member.CharacterId != None).Select(member => member.CharacterId).ToList();
        var pieces = members.SelectMany(member => member.EquipmentInsIds).Where(id => id != None).ToList();
        Refusal.Unless(
            members.Count <= Places && members.TrueForAll(member => member.EquipmentInsIds.Count <= EquipmentSlots),
            Status.InvalidParameter
        );
        // Fighters 5, 8 and 5 make two distinct ids out of three, so such a party is refused.
        Refusal.Unless(fighters.Distinct().Count() == fighters.Count && pieces.Distinct().Count() == pieces.Count, Status.InvalidParameter);
        Refusal.Unless(
            fighters.TrueForAll(id => turn.Player.Fighters.Find(id) != null)
                && pieces.TrueForAll(id => turn.Player.Equipment.Find(id) != null),
            Status.NotFound
        );
        // Has to follow the ownership check, because CanWear lets a member pass whose fighter
        // isn't found.
        Refusal.Unless(members.TrueForAll(member => CanWear(turn, member)), Status.InvalidParameter);
    }

    /// <summary>What equipment asks about one of the player's fighters.</summary>
    public static Wearer WearerOf(this Turn turn, CharacterInfo fighter) =>
        new(
            WearCondition.SlotsOf(turn.Master, fighter.CharacterId, fighter.BoostList.Count),
            fighter.CharaLevel,
            fighter.CharaRank,
            turn.Master.character_element_correlation_master.Rows(static row => row.character_id, fighter.CharacterId)
                .Where(static row => row.form_id == 0)
                .Select(static row => row.element_id)
                .ToHashSet()
        );

    private static bool CanWear(Turn turn, PartyCharacterEquipmentInfo member)
    {
        // An empty place has no wearer whose conditions could be broken.
        if (turn.Player.Fighters.Find(member.CharacterId) is not { } fighter)
            return true;
        var pieces = member.EquipmentInsIds.ConvertAll(turn.Player.Equipment.Find);
        // Fitting has to return the same pieces in the same order. If three go in and only two
        // come out, the sequences differ and the member is turned down.
        return WearCondition
            .Fitting(pieces, piece => turn.Master.item_equipment.GetData(piece.EquipmentId), turn.WearerOf(fighter))
            .SequenceEqual(pieces);
    }

    /// <summary>The two kinds of team have messages of their own with the same fields.</summary>
    private static void Show(CoopTeam team, ITandemTeam answer)
    {
        // Fighter 0 means that no team is set. The answer then holds -1 as the fighter, three
        // empty slots and ten empty supporters.
        var isSet = team.Fighter != 0;
        answer.BattleCharacterId = isSet ? team.Fighter : (short)None;
        answer.BattleCharacterEquipmentsInsId = isSet ? [.. team.Equipment] : [None, None, None];
        answer.SubCharactersId = [.. isSet ? team.Support.Select(id => (int)id) : Enumerable.Repeat((int)None, 10)];
    }

    /// <summary>
    /// The team is returned only after the checks, so when one refuses, the caller assigns nothing
    /// and the old team stays.
    /// </summary>
    private static CoopTeam Read(Turn turn, ITandemTeam request)
    {
        var team = new CoopTeam
        {
            Fighter = request.BattleCharacterId,
            Equipment = [.. request.BattleCharacterEquipmentsInsId],
            Support = [.. request.SubCharactersId.Select(id => (short)id)],
        };
        // The fighter is put in front of the supporters so that one check covers them all; empty
        // places are skipped.
        Refusal.Unless(
            team.Support.Prepend(team.Fighter).Where(id => id != None).All(id => turn.Player.Fighters.Find(id) != null),
            Status.NotFound
        );
        Refusal.Unless(team.Equipment.Where(id => id != None).All(id => turn.Player.Equipment.Find(id) != null), Status.NotFound);
        // The fighter is wrapped as a party member to reuse the check for ordinary parties.
        Refusal.Unless(CanWear(turn, new PartyCharacterEquipmentInfo(team.Fighter, 1, team.Equipment)), Status.InvalidParameter);
        return team;
    }
}
