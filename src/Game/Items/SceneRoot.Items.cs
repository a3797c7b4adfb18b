using Vortan.Api;
using Vortan.Data.Characters;
using Vortan.Game.Couriers;
using Vortan.Game.Equipment;
using Vortan.Game.Growth;
using Vortan.Game.Items;
using Vortan.Game.Profile;

namespace Vortan.Game.Shell;

/// <summary>What the player gets and pays, from everywhere.</summary>
public sealed partial class SceneRoot
{
    /// <summary>Tells the player everything that was recorded under a tag. The screen below waits meanwhile.</summary>
    /// <param name="isShown">The screen has shown the things themselves, and only what follows from them is left to tell.</param>
    public IEnumerator ItemGetProc(
        string tag,
        string customDialogMessage = "",
        DialogItemAcquisitionDialog.OverrideEnTankViewParameter? overrideEnTankViewParameter = null,
        bool isShown = false
    )
    {
        if (isShown && !ItemGetFlow.HasMoreThanShown(tag))
            UserDataRoot.Instance.ItemParameter.ResetItemInsList(tag);
        else if (UserDataRoot.Instance.ItemParameter.GetItemInsAdd(tag) != null)
            using (General.SubCast.ActiveScope())
                yield return Over<ItemGetFlow>(flow => flow.Setting(tag, customDialogMessage, overrideEnTankViewParameter, isShown));
        General.UIHeader.Refresh();
    }

    /// <summary>
    /// Asks for a price of any kind and helps who has too little:
    /// <c>var price = Root.Spend(words, new ItemParamData(ItemCategory.Type.STONE, 0, 30)); yield return price; if (!price.IsYes) yield break;</c>
    /// </summary>
    public Spend Spend(string question, params IReadOnlyList<ItemParamData> costs) => Spend<ItemConfirmationDialog>(question, costs);

    /// <summary>The same with a dialog of a feature's own.</summary>
    public Spend Spend<T>(string question, params IReadOnlyList<ItemParamData> costs)
        where T : ItemConfirmationDialog
    {
        var spend = new Spend();
        spend.Begin(this, spend.Ask<T>(this, question, costs), costs);
        return spend;
    }

    /// <summary>The same where prisms may pay for missing coins: <see cref="Items.Spend.PrismFlag"/> belongs into the command.</summary>
    public Spend SpendOrCover<T>(string question, params IReadOnlyList<ItemParamData> costs)
        where T : ItemConfirmationDialog
    {
        var spend = new Spend();
        spend.Begin(this, spend.Ask<T>(this, question, costs, coversCoins: true), costs);
        return spend;
    }

    /// <summary>For a price in coins that the player has agreed to: asks only whether prisms may pay for missing ones.</summary>
    public Spend CoverCoins(long coins) =>
        Player.Item.quib >= coins
            ? Items.Spend.Agreed()
            : SpendOrCover<ItemConfirmationDialog>("", new ItemParamData(ItemCategory.Type.QUIB, 0, (int)coins));

    /// <summary>Makes sure of enough stamina before something is begun: <c>var stamina = Root.NeedStamina(5); yield return stamina; if (!stamina.IsYes) yield break;</c></summary>
    public Question NeedStamina(int amount)
    {
        var answer = new Question();
        Recover(before: -1);
        return answer;

        // One snack may not be enough; whoever takes none does not want to.
        void Recover(int before)
        {
            var held = StaminaRecoveryFlow.Held;
            if (held < amount && held > before)
                Over<StaminaRecoveryFlow>(static flow => flow.Setting(isBattle: true), onFinish: () => Recover(held));
            else
                (answer.IsYes, answer.IsDone) = (held >= amount, true);
        }
    }

    /// <summary>Lists everything that something costs, what of it is missing, and where it comes from.</summary>
    public SceneRequest OpenCosts(IReadOnlyList<ItemParamData> costs) => Open<ItemCostDialog>(dialog => dialog.Setting(costs));

    /// <summary>Says what a thing is, how many the player has, and where more come from.</summary>
    public SceneRequest OpenItem(ItemCategory.Type type, int id) =>
        type switch
        {
            ItemCategory.Type.SOUL => Open<SoulDetailDialog>(dialog => dialog.Setting(id)),
            ItemCategory.Type.BLUEPRINT when DataBaseRoot.Original.super_equipment_blueprint.GetData(id) is { } plan =>
                Open<SyntheticEquipmentBluePrintDetailDialog>(dialog => dialog.Setting(plan)),
            ItemCategory.Type.DISPATCH => Open<DispatchRequestInfoDialog>(dialog => dialog.Setting(id, dispatchItemExpirationTime: 0)),
            ItemCategory.Type.MULTI_SHARD => Open<MultiZPowerDetailDialog>(dialog => dialog.Setup(id)),
            ItemCategory.Type.EQUIPMENT when DataBaseRoot.Original.item_equipment.GetData(id) is { } kind => Open<EquipArchiveDetailDialog>(
                dialog => dialog.Setting(kind)
            ),
            ItemCategory.Type.TITLE when DataBaseRoot.Original.item_title_param.GetData(id) is { item_invisible_flag: 0 } =>
                Open<TitlePlateDetail>(dialog => dialog.Setup(id)),
            _ => Open<ItemDetailDialog>(dialog => dialog.Setting(type, id)),
        };

    /// <summary>The same, but of the player's own piece of equipment what this one can do.</summary>
    public SceneRequest OpenItem(ItemParamData item) =>
        item.Count == 1 && PartyFighters.PieceOf(item.InstanseId) is { } piece
            ? Open<EquipDetailDialog>(dialog => dialog.Setting(piece, canWork: false))
            : OpenItem(item.ItemType, item.ItemId);
}
