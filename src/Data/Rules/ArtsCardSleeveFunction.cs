using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Data.Rules;

/// <summary>The faces that the player's cards can have.</summary>
public static class ArtsCardSleeveFunction
{
    public const int DefaultSleeveID = -1;

    /// <summary>Open to all, given by an awakened fighter, or by an item.</summary>
    public enum SleeveMasterCondition
    {
        Default,
        Plenty,
        Item,
    }

    public sealed record SleeveData(cardsleeve_corellation.Data master_data, bool isOwnerShip, string name)
    {
        public int sleeve_id => master_data.id;
        public SleeveMasterCondition condition => (SleeveMasterCondition)master_data.get_condition;
        public int character_id => condition == SleeveMasterCondition.Plenty ? master_data.get_param_1 : CharacterID.Invalid;
        public Category item_type => (Category)master_data.get_param_1;
        public int item_id => master_data.get_param_2;

        /// <summary>Shown also to players who do not have it yet.</summary>
        public bool isNotHaveVisible => master_data.not_have_visible != 0;

        /// <summary>What lies behind the signs, for each of <see cref="PictureBundles.CardKinds"/>. Plain cards have none.</summary>
        public IEnumerable<PictureKey> Pictures =>
            sleeve_id == DefaultSleeveID
                ? []
                : PictureBundles.CardKinds.Select((_, kind) => PictureBundles.CardFace(kind, master_data.card_asset_name));
    }

    public static SleeveData? CreateSleeveDataList(int sleeve_id) =>
        Here.Master.cardsleeve_corellation.GetData(sleeve_id) is { } row ? Of(row) : null;

    /// <summary>All card faces to list: the player's own first, in the order of the table.</summary>
    public static List<SleeveData> CreateUserSleeveList() =>
        [
            .. Here
                .Master.cardsleeve_corellation.data.OrderBy(static row => row.sort_num)
                .Select(Of)
                .Where(static sleeve => sleeve.isOwnerShip || sleeve.isNotHaveVisible)
                .OrderByDescending(static sleeve => sleeve.isOwnerShip),
        ];

    /// <summary>The card face in use. One that is no longer available is replaced by the usual one.</summary>
    public static int Chosen
    {
        get
        {
            var saved = Here.Saved.plentyCash;
            return saved.IsSettingSleeve && CreateSleeveDataList(saved.SelectedSleeveId) is { isOwnerShip: true } sleeve
                ? sleeve.sleeve_id
                : DefaultSleeveID;
        }
    }

    private static SleeveData Of(cardsleeve_corellation.Data row) =>
        (SleeveMasterCondition)row.get_condition switch
        {
            SleeveMasterCondition.Default => new(
                row,
                true,
                PlentyFunction.GetSleeveName(row.id == PlentyFunction.ONDRI_DEFFAULT_SLEEVE_ID ? row.id : DefaultSleeveID, isShort: false)
            ),
            SleeveMasterCondition.Plenty => new(
                row,
                PlentyFunction.IsSleeveActivePlentyRank(row.get_param_1),
                PlentyFunction.GetSleeveName(row.get_param_1, isShort: false)
            ),
            SleeveMasterCondition.Item => new(
                row,
                Items.GetItemNum((Category)row.get_param_1, row.get_param_2) > 0,
                Items.GetItemName((Category)row.get_param_1, row.get_param_2)
            ),
            _ => new(row, false, ""),
        };

    private static ItemParameter Items => Here.Things;
}
