/*
 * Remembers the conditions of the automatic team builder, with a separate class for each mode.
 * Three modes share the fields and the copying of CommonAutoTeamSetting, while the tower dialog
 * has a class with its own set of conditions. In both designs SetConditionData takes all
 * conditions at once and then raises the saved flag through Set.
 */
namespace Vortan.Data.Save;

// What the player told the automatic team builder, for each game mode.
public sealed partial class LocalSaveData
{
    public abstract class CommonAutoTeamSetting : LocalSaveBase
    {
        private int _flag,
            _prioritizeBonus,
            _tagSelectType,
            _tagElementID,
            _attributeID,
            _minLevel;
        /// <summary>
        /// Starts false and is raised only by SetConditionData; nothing in this class lowers it
        /// again.
        /// </summary>
        private bool _saved;

        /// <summary>The builder's switches, one bit each.</summary>
        public int flag
        {
            get => _flag;
            // Like the other setters here, writes just the field: neither Set nor _saved is
            // involved. That suits an object being filled in before it goes to SetConditionData.
            set => _flag = value;
        }
        public int prioritizeBonus
        {
            get => _prioritizeBonus;
            set => _prioritizeBonus = value;
        }
        public int tagSelectType
        {
            get => _tagSelectType;
            set => _tagSelectType = value;
        }
        public int tagElementID
        {
            get => _tagElementID;
            set => _tagElementID = value;
        }
        public int attributeID
        {
            get => _attributeID;
            set => _attributeID = value;
        }
        public int minLevel
        {
            get => _minLevel;
            set => _minLevel = value;
        }

        /// <summary>Until the player has confirmed conditions, the builder starts with its own.</summary>
        public bool saved => _saved;

        /// <summary>
        /// Copies the six values rather than keeping the object, so later changes to data don't
        /// reach this one. The flag data._saved is not copied. Any subclass will do as the source,
        /// even that of another mode.
        /// </summary>
        public void SetConditionData(CommonAutoTeamSetting data)
        {
            (_flag, _prioritizeBonus, _tagSelectType) = (data._flag, data._prioritizeBonus, data._tagSelectType);
            (_tagElementID, _attributeID, _minLevel) = (data._tagElementID, data._attributeID, data._minLevel);
            // Comes last, so that the six values are in place when Set runs.
            Set(ref _saved, true);
        }
    }

    /// <summary>
    /// Adds nothing to its base, which is abstract; a type of its own lets this mode's conditions
    /// be told apart from those of the others.
    /// </summary>
    public sealed class StoryAutoTeamSettings : CommonAutoTeamSetting;

    public sealed class TotalBattleAutoTeamSettings : CommonAutoTeamSetting;

    public sealed class DopAutoTeamSettings : CommonAutoTeamSetting;

    /// <summary>The dialog of the tower mode has conditions of its own.</summary>
    public sealed class TotalBattleAutoTeamSetting : LocalSaveBase
    {
        private int conditionType,
            elementID,
            minLv,
            power;
        private bool support;
        private int zAbility;
        private bool saved;

        public int ConditionType => conditionType;
        public int ElementID => elementID;
        public int MinLv => minLv;
        public int Power => power;
        public bool Support => support;
        public int ZAbility => zAbility;
        public bool Saved => saved;

        /// <summary>
        /// Replaces all six conditions, so a caller must pass the unchanged ones again. The
        /// parameters share the fields' names: without "this." they would be assigned to
        /// themselves.
        /// </summary>
        public void SetConditionData(int conditionType, int elementID, int minLv, int power, bool support, int zAbility)
        {
            (this.conditionType, this.elementID, this.minLv, this.power, this.support, this.zAbility) = (
                conditionType,
                elementID,
                minLv,
                power,
                support,
                zAbility
            );
            Set(ref saved, true);
        }
    }
}
