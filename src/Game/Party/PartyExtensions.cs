using Vortan.Data.Rules;

namespace Vortan.Game.Party;

/// <summary>The way into the parties from everywhere.</summary>
public static class PartyExtensions
{
    private static UserData Player => UserDataRoot.Instance.UserData;

    extension(SceneRoot root)
    {
        /// <summary>Opens what all parties wear.</summary>
        /// <param name="index">The party that the player has looked at.</param>
        public IEnumerator VisitWornEquipment(int index)
        {
            if (!Player.Tutorial.isGameModeUnlockClear(UserData.TutorialData.UNLOCK_TYPE.EQUIP_CHANGE))
                yield return root.OpenUnlockDialog(UserData.TutorialData.UNLOCK_TYPE.EQUIP_CHANGE);
            else
                root.Open<EquipChange>(screen => screen.Setting(index));
        }

        /// <summary>Lets the members of a party change what they wear.</summary>
        /// <param name="fighter">Who is shown first, if he stands in the party.</param>
        public IEnumerator DressParty(int index, int fighter = PartyMember.Nobody)
        {
            if (!Player.Tutorial.isGameModeUnlockClear(UserData.TutorialData.UNLOCK_TYPE.EQUIP_CHANGE))
                yield return root.OpenUnlockDialog(UserData.TutorialData.UNLOCK_TYPE.EQUIP_CHANGE);
            else
                root.Open<EquipChangeSelect>(screen => screen.Setting(index, fighter));
        }

        /// <summary>Lets somebody join a party.</summary>
        public IEnumerator FillParty(int index)
        {
            yield return PartySave.Choose(index);
            root.Open<CharacterSelect>();
        }

        /// <summary>Lets a fighter change what he wears, in the party that fights or in the first one in which he stands.</summary>
        public IEnumerator Dress(int fighter)
        {
            var index = Player.party.IndexWith(fighter);
            if (index < 0)
            {
                yield return root.Notice(Words.Of(root.World, Texts.Cha.JoinFirst));
                yield break;
            }
            root.Open<EquipChangeSelect>(screen => screen.Setting(index, fighter));
        }
    }
}
