using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Rules.Stories;

namespace Vortan.Data.Player;

public sealed partial class UserData
{
    public sealed partial class UserUnit
    {
        /// <summary>The player's own fighter: its clothes, its form, and whose arts it uses.</summary>
        public sealed class AvatarInfo
        {
            public enum CustomizeType
            {
                Hair,
                Costume,
                Accessary1,
                Accessar2,
            }

            private readonly int[] avatarPartsIds = new int[4];
            private int inheritCharacterId,
                formId;
            private List<short> formIds = [];

            [NonSerialized]
            private int beforeFormId = -1;

            public IReadOnlyList<int> AvatarPartsIds => avatarPartsIds;
            public int costumeId => avatarPartsIds[(int)CustomizeType.Costume];
            public int accessoryId => avatarPartsIds[(int)CustomizeType.Accessar2];
            public int InheritCharacterId => inheritCharacterId == -1 ? CharacterID.Ondri_01_9000 : inheritCharacterId;
            public int FormId => formId == -1 ? 0 : formId;

            /// <summary>Forms that were given to the player.</summary>
            public IReadOnlyList<short> FormIds => formIds;

            /// <summary>The borrowed art, 0 for the hero's own.</summary>
            public int InheritedArtsId => PlentyFunction.GetInheritArtsId(InheritCharacterId);

            public AvatarChoice Choice => new(FormId, InheritedArtsId, AvatarPartsIds);

            /// <summary>Forms that are open to all, or through a story the player has cleared.</summary>
            public List<int> GetFormIds() =>
                [.. Here.Master.avatar_form_change.data.Where(StoryFunction.Mine.IsOpen).Select(static row => row.ID)];

            public void UpdateStyle(Api.AvatarStatus status)
            {
                UpdateStyle(status.CostumeId, status.Accessory2Id);
                UpdateInheritCharacterId(status.ArtsCharacterId);
                UpdateFormId(status.SynchroCharacterId);
            }

            public void UpdateStyle(int costumeId, int accessory2Id) =>
                (avatarPartsIds[(int)CustomizeType.Costume], avatarPartsIds[(int)CustomizeType.Accessar2]) = (costumeId, accessory2Id);

            public void UpdateInheritCharacterId(int id) => inheritCharacterId = id;

            public void UpdateFormId(int formId) => (beforeFormId, this.formId) = (this.formId, formId);

            /// <summary>Back to the form before the last change, for example after a story with a form of its own.</summary>
            public void RevertFormId() => formId = beforeFormId == -1 ? 0 : beforeFormId;

            public void UpdateFormIds(List<short> list) => formIds = list;

            public void AddFormId(int id)
            {
                if (!formIds.Contains((short)id))
                    formIds.Add((short)id);
            }
        }
    }
}
