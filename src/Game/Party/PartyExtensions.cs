using Vortan.Game.Home;

namespace Vortan.Game.Party;

/// <summary>The way into the parties from everywhere.</summary>
public static class PartyExtensions
{
    extension(SceneRoot root)
    {
        /// <summary>Opens what all parties wear.</summary>
        /// <param name="index">The party that the player has looked at.</param>
        public IEnumerator VisitWornEquipment(int index) =>
            root.Enter<EquipChange>(screen =>
            {
                screen.Setting(index);
                screen.ReturnToOpener();
            });

        /// <summary>Lets the members of a party change what they wear.</summary>
        /// <param name="fighter">The fighter shown first, if in the party.</param>
        public IEnumerator DressParty(int index, int fighter = PartyMember.Nobody) =>
            root.Enter<EquipChangeSelect>(screen =>
            {
                screen.Setting(index, fighter);
                screen.ReturnToOpener();
            });

        /// <summary>Opens the choice of a party member.</summary>
        public void FillParty(int index)
        {
            Player.party.UpdateActivePartyIndex(index);
            root.Open<CharacterSelect>(static party => party.ReturnToOpener());
        }
    }
}
