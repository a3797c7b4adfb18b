using Vortan.Data.Rules;
using Vortan.Game.Party;

namespace Vortan.Game.Shell;

/// <summary>The way into the parties from everywhere.</summary>
public sealed partial class SceneRoot
{
    /// <summary>Opens what all parties wear.</summary>
    /// <param name="index">The party that the player has looked at.</param>
    public IEnumerator VisitWornEquipment(int index)
    {
        if (!Player.Tutorial.isGameModeUnlockClear(UserData.TutorialData.UNLOCK_TYPE.EQUIP_CHANGE))
            yield return OpenUnlockDialog(UserData.TutorialData.UNLOCK_TYPE.EQUIP_CHANGE);
        else
            Open<EquipChange>(screen => screen.Setting(index));
    }

    /// <summary>Lets the members of a party change what they wear.</summary>
    /// <param name="fighter">Who is shown first, if he stands in the party.</param>
    public IEnumerator DressParty(int index, int fighter = PartyMember.Nobody)
    {
        if (!Player.Tutorial.isGameModeUnlockClear(UserData.TutorialData.UNLOCK_TYPE.EQUIP_CHANGE))
            yield return OpenUnlockDialog(UserData.TutorialData.UNLOCK_TYPE.EQUIP_CHANGE);
        else
            Open<EquipChangeSelect>(screen => screen.Setting(index, fighter));
    }

    /// <summary>Lets somebody join a party.</summary>
    public IEnumerator FillParty(int index)
    {
        yield return PartySave.Choose(index);
        Open<CharacterSelect>();
    }

    /// <summary>Lets a fighter change what he wears, in the party that fights or in the first one in which he stands.</summary>
    public IEnumerator Dress(int fighter)
    {
        var index = Player.party.IndexWith(fighter);
        if (index < 0)
        {
            yield return this.Notice(Words.Of(World, Texts.Cha.JoinFirst));
            yield break;
        }
        Open<EquipChangeSelect>(screen => screen.Setting(index, fighter));
    }
}
