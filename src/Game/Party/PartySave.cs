using Vortan.Api;
using Vortan.Game.StartUp;

namespace Vortan.Game.Party;

/// <summary>Saves a party on the server. The player's data change only with its answer.</summary>
public static class PartySave
{
    /// <param name="name">The new name; the party's own when empty.</param>
    public static IEnumerator Save(SceneRoot root, int index, IReadOnlyList<PartyMember> members, string name, Action onSaved)
    {
        var party = Player.party.partyInfo[index];
        var wanted = name == "" ? party.partyName : name;
        var (isSaved, refusal) = (false, 0);
        yield return Server.UpdatePartyInfo(
            new UpdatePartyInfoRequest(0, new PartyInfo((byte)party.id, new String10(wanted), ToMessage(members))),
            _ => isSaved = true,
            answer =>
            {
                refusal = NameInputDialog.INPUT_ERROR_CODE_LIST.Contains(answer.ResultStatus) ? answer.ResultStatus : 0;
                return refusal == 0;
            }
        );
        if (refusal != 0)
            yield return root.Notice(Words.Of(root.World, Kind.ERR, refusal));
        if (isSaved)
            onSaved();
    }

    /// <summary>The same members in other equipment.</summary>
    public static IEnumerator SaveEquipment(int index, IReadOnlyList<PartyMember> members, Action onSaved)
    {
        var isSaved = false;
        yield return Server.ChangeEquipment(
            new ChangeEquipmentRequest(0, Player.party.partyInfo[index].id, ToMessage(members)),
            _ => isSaved = true
        );
        if (isSaved)
            onSaved();
    }

    /// <summary>Stores which party is in use, also if nothing else has changed. Each change of pages calls it.</summary>
    public static IEnumerator KeepChoice()
    {
        if (Player.party.IsChoiceUnsaved)
            yield return Server.Request(
                new UpdateMainPartyRequest(0, Player.party.partyInfo[Player.party.activePartyIndex].id),
                null,
                static _ => false,
                isSilent: true
            );
    }

    private static List<PartyCharacterEquipmentInfo> ToMessage(IEnumerable<PartyMember> members) =>
        [
            .. members.Select(
                static (member, place) => new PartyCharacterEquipmentInfo((short)member.Fighter, (byte)(place + 1), [.. member.Pieces])
            ),
        ];
}
