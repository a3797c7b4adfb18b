namespace Vortan.Data.Player;

public sealed partial class UserData
{
    /// <summary>The player's parties. A party is addressed by its place in the list.</summary>
    public sealed class Party
    {
        private List<PartyInfo> partyInfo_ = [];
        private int activePartyIndex_,
            keptPartyIndex;

        public IReadOnlyList<PartyInfo> partyInfo => partyInfo_;
        public int activePartyIndex => activePartyIndex_;

        public void UpdateParty(IEnumerable<Api.PartyInfo> parties) => partyInfo_ = [.. parties.Select(record => new PartyInfo(record))];

        /// <summary>The party in use.</summary>
        public PartyInfo Active => partyInfo_[activePartyIndex_];

        public void UpdateActivePartyIndex(int index) => activePartyIndex_ = index;

        /// <summary>Takes the next party (1) or the one before (-1). After the last comes the first. Leaving a page tells the servers.</summary>
        public void Turn(int step) => UpdateActivePartyIndex((activePartyIndex_ + step + partyInfo_.Count) % partyInfo_.Count);

        /// <summary>The player has selected another party than the one saved on the server.</summary>
        public bool IsChoiceUnsaved => activePartyIndex_ != keptPartyIndex;

        public void Update(Api.GetPartyResponse response)
        {
            UpdateParty(response.PartyInfos);
            UpdateActivePartyIndex(keptPartyIndex = response.MainPartyId);
        }

        /// <summary>The servers have taken the player's choice over.</summary>
        public void Keep(int partyId) => UpdateActivePartyIndex(keptPartyIndex = partyInfo_.FindIndex(party => party.id == partyId));

        public PartyInfo? Find(int partyId) => partyInfo_.Find(party => party.id == partyId);

        /// <summary>Who is in the party in use, the leader first.</summary>
        public IEnumerable<int> Fighters =>
            partyInfo_.Count == 0
                ? []
                : partyInfo_[Math.Clamp(activePartyIndex_, 0, partyInfo_.Count - 1)]
                    .characters.Select(static member => (int)member.characterId)
                    .Where(static id => id != CharacterID.Invalid);

        /// <summary>Null without any.</summary>
        public int? LeaderId => Fighters.Select(static id => (int?)id).FirstOrDefault();

        public bool isPartyUnit(int id) => partyInfo_.Exists(party => party.Has(id));

        public bool isPartyUnit(int id, int partyIndex) => partyInfo_[partyIndex].Has(id);

        /// <summary>A party has a slot for each member, empty or not, so that members keep their places.</summary>
        public sealed class PartyInfo
        {
            private const int MemberCount = 6;

            private int id_;
            private string partyName_ = "";
            private List<PartyCharacter> characters_ = [];

            public PartyInfo() { }

            public PartyInfo(Api.PartyInfo record)
            {
                (id_, partyName_) = (record.PartyId, record.PartyName.ToString());
                characters_ = [.. record.PartyCharacters.Take(MemberCount).Select(member => new PartyCharacter(member))];
                while (characters_.Count < MemberCount)
                    characters_.Add(new PartyCharacter(CharacterID.Invalid, characters_.Count, []));
            }

            public PartyInfo(PartyInfo other)
            {
                (id_, partyName_) = (other.id_, other.partyName_);
                characters_ = [.. other.characters_.Select(member => new PartyCharacter(member))];
            }

            public int id => id_;
            public string partyName => partyName_;
            public List<PartyCharacter> characters => characters_;

            public void Update(Api.PartyInfo record)
            {
                partyName_ = record.PartyName.ToString();
                Update(record.PartyCharacters);
            }

            /// <summary>Members that are not named stay as they are.</summary>
            public void Update(IEnumerable<Api.PartyCharacterEquipmentInfo> members)
            {
                foreach (var member in members.Select(static record => new PartyCharacter(record)))
                    characters_[member.number] = member;
            }

            public bool Has(int characterId) => characters_.Exists(member => member.characterId == characterId);

            public int GetTotalPower(bool isTournament) =>
                UserDataRoot.Instance.characterParameter.GetPartyPower([.. Units.Select(static unit => unit.id)], isTournament);

            private IEnumerable<UserUnit.UnitInfo> Units =>
                characters_.Select(static member => Here.Player.unit.GetUnit(member.characterId)).OfType<UserUnit.UnitInfo>();
        }

        public sealed class PartyCharacter
        {
            private const int EquipCount = 3;

            private int characterId_ = CharacterID.Invalid;
            private int number_;
            private List<long> equips_ = [];

            public PartyCharacter() { }

            // Messages count members from 1.
            public PartyCharacter(Api.PartyCharacterEquipmentInfo record)
                : this(record.CharacterId, record.PartyMemberId - 1, record.EquipmentInsIds) { }

            public PartyCharacter(int characterId, int number, IEnumerable<long> EquipmentInsIds)
            {
                (characterId_, number_) = (characterId, number);
                equips_ = [.. EquipmentInsIds.Concat(Enumerable.Repeat(-1L, EquipCount)).Take(EquipCount)];
            }

            public PartyCharacter(PartyCharacter other) =>
                (characterId_, number_, equips_) = (other.characterId_, other.number_, [.. other.equips_]);

            /// <summary>-1: the slot is empty.</summary>
            public int characterId => characterId_;
            public int number => number_;

            /// <summary>Equipment by slot, -1 for none.</summary>
            public List<long> equips => equips_;

            public void UpdateEquip(List<long> list) => equips_ = list;
        }
    }
}
