using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Data.Rules;
using Vortan.Game.StartUp;
using Vortan.Net;

namespace Vortan.Game.Party;

/// <summary>Keeps a party on the server, and only then in the player's data: whoever is refused loses nothing.</summary>
public static class PartySave
{
    private static UserData.Party Parties => UserDataRoot.Instance.UserData.party;

    /// <param name="name">The new name; the party's own when empty.</param>
    public static IEnumerator Save(SceneRoot root, int index, IReadOnlyList<PartyMember> members, string name, Action onSaved)
    {
        var party = Parties.partyInfo[index];
        var wanted = name == "" ? party.partyName : name;
        var (isSaved, refusal) = (false, 0);
        var sent = ToMessage(members);
        yield return ClientRequest.Instance.UpdatePartyInfo(
            new UpdatePartyInfoRequest(0, new PartyInfo((byte)party.id, new String10(wanted), sent)),
            _ => isSaved = true,
            answer =>
            {
                refusal = NameInputDialog.INPUT_ERROR_CODE_LIST.Contains(answer.ResultStatus) ? answer.ResultStatus : 0;
                return refusal == 0;
            }
        );
        if (refusal != 0)
            yield return root.Notice(Words.Of(root.World, Kind.ERR, refusal));
        if (!isSaved)
            yield break;

        for (var i = 0; i < members.Count; i++)
        {
            party.characters[i].UpdateCharacterId(members[i].Fighter);
            party.characters[i].UpdateEquip([.. members[i].Pieces]);
            // Whoever fights with the player is no longer new to him.
            UserDataRoot.Instance.UserData.Item.newParam.RemoveUnitId(members[i].Fighter);
        }
        party.UpdatePartyName(wanted);
        onSaved();
    }

    /// <summary>The same members in other equipment.</summary>
    public static IEnumerator SaveEquipment(int index, IReadOnlyList<PartyMember> members, Action onSaved)
    {
        var party = Parties.partyInfo[index];
        var sent = ToMessage(members);
        var isSaved = false;
        yield return ClientRequest.Instance.ChangeEquipment(new ChangeEquipmentRequest(0, party.id, sent), _ => isSaved = true);
        if (!isSaved)
            yield break;
        for (var i = 0; i < members.Count; i++)
            party.characters[i].UpdateEquip([.. members[i].Pieces]);
        onSaved();
    }

    /// <summary>From now on this party goes into battle.</summary>
    public static IEnumerator Choose(int index)
    {
        if (index == Parties.activePartyIndex)
            yield break;
        yield return ClientRequest.Instance.UpdateMainParty(new UpdateMainPartyRequest(0, Parties.partyInfo[index].id));
    }

    /// <summary>A party to which the player only turned before a fight is still his choice the next time.</summary>
    public static IEnumerator KeepChoice()
    {
        if (Parties.IsChoiceUnsaved)
            yield return ClientRequest.Instance.Request(
                new UpdateMainPartyRequest(0, Parties.partyInfo[Parties.activePartyIndex].id),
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
