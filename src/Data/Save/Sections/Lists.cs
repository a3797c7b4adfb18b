/*
 * Keeps the sort key, direction and filter of several lists, with each list's state in its own
 * nested section of LocalSaveData. Readers use the properties. Changes go through setters or
 * methods that hand the private field by reference to the inherited Set, or that alter an object
 * in place and then call SetDirty themselves. Sort keys are plain ints, so these sections do not
 * check them against any enum. The equipment and plan sections copy a filter before keeping it,
 * while Party passes on the very object it receives.
 */
using Vortan.Core;
using PartyInfo = Vortan.Data.Player.UserData.Party.PartyInfo;

namespace Vortan.Data.Save;

/// <summary>
/// Ascending is 0 and therefore the value of any field that was never assigned. Sections that
/// should start with Descending need a flag or an initializer for it.
/// </summary>
public enum SortingType
{
    Ascending,
    Descending,
}

/// <summary>A tag by which a list is narrowed.</summary>
public sealed record SettingOption
{
    /// <summary>0: none.</summary>
    public int selectType;
    /// <summary>
    /// Starts at -1 rather than 0, so 0 stays usable as a real number.
    /// </summary>
    public int elementId = -1;

    /// <summary>A character's attribute; 74 is none.</summary>
    public int attribute = 74;
}

// How the player left the big lists.
public sealed partial class LocalSaveData
{
    /// <summary>The characters, their arts, and presets of parties.</summary>
    public sealed class Party : LocalSaveBase
    {
        private int sortType_;
        private SortingType sortingType_;
        private CharacterSearchParam searchParam_ = new();
        private CharacterArtsSearchParam artsSearchParam_ = new();
        /// <summary>
        /// Positions matter here, because UpdatePreset addresses a preset by its index in this
        /// list.
        /// </summary>
        private List<PartyInfo> presets_ = [];

        public int sortType
        {
            get => sortType_;
            set => Set(ref sortType_, value);
        }
        public SortingType sortingType
        {
            get => sortingType_;
            set => Set(ref sortingType_, value);
        }

        /// <summary>Filters of the two lists. They change only as a whole.</summary>
        public CharacterSearchParam searchParam => searchParam_;
        public CharacterArtsSearchParam artsSearchParam => artsSearchParam_;
        public IReadOnlyList<PartyInfo> presets => presets_;

        public void UpdateSortType(int type) => sortType = type;

        public void UpdateSortingType(SortingType type) => sortingType = type;

        /// <summary>
        /// No copy is made here, unlike in the equipment section, so the caller should hand over an
        /// object that it will not edit afterwards.
        /// </summary>
        public void UpdateSearchParam(CharacterSearchParam param) => Set(ref searchParam_, param);

        public void UpdateArtsSearchParam(CharacterArtsSearchParam param) => Set(ref artsSearchParam_, param);

        /// <summary>
        /// Replaces the whole list and with it the range of indexes that UpdatePreset accepts.
        /// </summary>
        public void UpdatePresets(List<PartyInfo> list) => Set(ref presets_, list);

        /// <summary>
        /// Replaces one existing preset and never lengthens the list. With three presets, indexes 0
        /// to 2 are accepted; 3 or -1 is only logged, and nothing is changed or marked.
        /// </summary>
        public void UpdatePreset(PartyInfo info, int index)
        {
            if (index < 0 || index >= presets_.Count)
            {
                Engine.Log.Info("Preset Index Out Of Bounds");
                return;
            }
            // A new PartyInfo is built from the argument, so the list does not hold the caller's
            // own object.
            presets_[index] = new PartyInfo(info);
            // The list reference stays the same and only an element changes, so Set is not
            // involved and the change has to be marked here.
            SetDirty();
        }
    }

    /// <summary>
    /// Two independent sets of state, one for the equipment the player has and one, named
    /// masterData, for all kinds. Updating one leaves the other as it was.
    /// </summary>
    public sealed class Equip : LocalSaveBase
    {
        public enum SortingCondition
        {
            Acquisition,
            Rarity,
            Favorite,
            Ability,
            Rank,
        }

        /// <summary>
        /// Values follow from position, 0 for RARITY_IRON up to 11 for NEVER_GIVEN, so inserting an
        /// entry in the middle renumbers those after it.
        /// </summary>
        public enum Filter
        {
            RARITY_IRON,
            RARITY_BRONZE,
            RARITY_SILVER,
            RARITY_GOLD,
            RARITY_PLATINAM,
            ABILITY_ONE,
            ABILITY_TWO,
            ABILITY_THREE,
            POWERUP_ENABLE,
            POWERUP_DISABLE,
            EVER_GIVEN,
            NEVER_GIVEN,
        }

        private int sortType_,
            masterDataSortType_;
        /// <summary>
        /// Tells a chosen Ascending apart from a field that was never set, since both are 0.
        /// </summary>
        private bool isOrderInit_,
            isMasterDataOrderInit_;
        private SortingType orderType_,
            masterDataOrderType_;
        /// <summary>
        /// Null until the first update, so readers must be ready for a missing filter.
        /// </summary>
        private FilterParam? filterParams_;
        private MasterDataFilterParam? masterDataFilterParams_;

        /// <summary>What is left out of a list of equipment. In every set a bit that is on hides its choice.</summary>
        public abstract record FilterBase
        {
            public string regular = "";
            public byte rarity;
            public int mode,
                limit;
            public SettingOption? settingOption;

            /// <summary>
            /// A tag counts only when its selectType is not 0; an option with selectType 0 and
            /// elementId 12 still leaves the filter at its default. Derived filters add their own
            /// fields to this test, and a new field has to be added here or there to count.
            /// </summary>
            public virtual bool isDefault =>
                regular == "" && rarity == 0 && mode == 0 && limit == 0 && settingOption is null or { selectType: 0 };

            /// <summary>
            /// Clears the text alone. Rarity, mode, limit and tag stay, so isDefault can still be
            /// false afterwards.
            /// </summary>
            public void ResetRegular() => regular = "";
        }

        /// <summary>Filters of the equipment that the player has.</summary>
        public sealed record FilterParam : FilterBase
        {
            public byte ability,
                powerup;
            public int rank;

            /// <summary>
            /// The base test must hold too: rank 1 with everything else at zero gives false, and so
            /// does a search text with rank 0.
            /// </summary>
            public override bool isDefault => base.isDefault && ability == 0 && powerup == 0 && rank == 0;
        }

        /// <summary>Filters of all kinds of equipment.</summary>
        public sealed record MasterDataFilterParam : FilterBase
        {
            public byte given;

            public override bool isDefault => base.isDefault && given == 0;
        }

        public int sortType => sortType_;
        public int masterDataSortType => masterDataSortType_;

        // Until the player chooses an order, the best come first.
        public SortingType orderType => isOrderInit_ ? orderType_ : SortingType.Descending;
        public SortingType masterDataOrderType => isMasterDataOrderInit_ ? masterDataOrderType_ : SortingType.Descending;
        public FilterParam? filterParams => filterParams_;
        public MasterDataFilterParam? masterDataFilterParams => masterDataFilterParams_;

        public void UpdateSortType(int type) => Set(ref sortType_, type);

        public void UpdateMasterDataSortType(int type) => Set(ref masterDataSortType_, type);

        /// <summary>
        /// From this call on, orderType returns the stored value. Without the flag a chosen
        /// Ascending would still be read as Descending.
        /// </summary>
        public void UpdateOrderType(SortingType type)
        {
            isOrderInit_ = true;
            Set(ref orderType_, type);
        }

        public void UpdateMasterDataOrderType(SortingType type)
        {
            isMasterDataOrderInit_ = true;
            Set(ref masterDataOrderType_, type);
        }

        /// <summary>
        /// FilterParam can hold a SettingOption, which is itself mutable. A plain record copy would
        /// share that object with the caller, hence the deep clone.
        /// </summary>
        public void UpdateFilterParam(FilterParam param) => Set(ref filterParams_, CloneHelper.CloneDeep(param));

        public void UpdateMasterDataFilterParam(MasterDataFilterParam param) =>
            Set(ref masterDataFilterParams_, CloneHelper.CloneDeep(param));
    }

    /// <summary>Plans from which equipment is made.</summary>
    public sealed class BluePrint : LocalSaveBase
    {
        public enum SortingCondition
        {
            Story,
            NumberOwned,
        }

        private int sortType_;
        private bool isOrderInit_;
        private SortingType orderType_;
        private FilterParam? filterParams_;

        public sealed record FilterParam
        {
            public string search = "";
            public byte numberOwned;
        }

        public int sortType => sortType_;
        public SortingType orderType => isOrderInit_ ? orderType_ : SortingType.Descending;
        public FilterParam? filterParams => filterParams_;

        public void UpdateSortType(int type) => Set(ref sortType_, type);

        public void UpdateOrderType(SortingType type)
        {
            isOrderInit_ = true;
            Set(ref orderType_, type);
        }

        /// <summary>
        /// A shallow copy is enough, because this filter holds just a string and a byte and has no
        /// nested object to share.
        /// </summary>
        public void UpdateFilterParam(FilterParam param) => Set(ref filterParams_, param with { });
    }

    /// <summary>
    /// Has no flag for a first choice, so its direction starts as Ascending.
    /// </summary>
    public sealed class Dispatch : LocalSaveBase
    {
        private int sortCondition;
        private SortingType sortType;

        public int SortCondition => sortCondition;
        public SortingType SortType => sortType;

        public void SetupSortCondition(int condition) => Set(ref sortCondition, condition);

        public void SetupSortType(SortingType type) => Set(ref sortType, type);
    }

    public sealed class MultiZPower : LocalSaveBase
    {
        private int sortType_;
        /// <summary>
        /// The initializer gives the starting direction, so no separate flag is needed as in Equip
        /// and BluePrint.
        /// </summary>
        private SortingType sortingType_ = SortingType.Descending;
        private OpenRecord multiZPowerSearchPopupParam = new();

        public int sortType
        {
            get => sortType_;
            set => Set(ref sortType_, value);
        }
        public SortingType sortingType
        {
            get => sortingType_;
            set => Set(ref sortingType_, value);
        }

        /// <summary>The list's filter.</summary>
        public OpenRecord MultiZPowerSearchPopupParam => multiZPowerSearchPopupParam;

        public void UpdateSortType(int type) => sortType = type;

        public void UpdateSortingType(SortingType type) => sortingType = type;

        /// <summary>
        /// Refills the existing OpenRecord instead of replacing it. The field's reference does not
        /// change, so SetDirty is called directly.
        /// </summary>
        public void SetMultiZPowerSearchPopupParam(object param)
        {
            multiZPowerSearchPopupParam.SetCopy(param);
            SetDirty();
        }
    }
}
