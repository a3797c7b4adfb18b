using Category = Vortan.Data.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>
/// The one way to ask for a price. The player sees it beside what he has, and says yes or no. Who has too little is led to
/// more and asked again; whoever asked continues where he was. The server takes the price when the thing itself is done.
/// </summary>
public sealed class Spend : IWait
{
    public bool IsDone { get; private set; }
    public bool IsYes { get; private set; }

    internal IEnumerator Ask<T>(SceneRoot root, string question, IReadOnlyList<ItemParamData> costs) where T : ItemConfirmationDialog
    {
        while (true)
        {
            var isWilling = false;
            yield return root.Ask<T>(dialog => dialog.Setting(question, costs), dialog => isWilling = dialog.IsYes);
            if (!isWilling) break;
            if (costs.FirstOrDefault(Purse.IsShort) is not { } missing)
            {
                IsYes = true;
                break;
            }
            if (missing.ItemType == Category.STONE) yield return root.Over<Shop.Shop>();
            else yield return root.OpenItem(missing.ItemType, missing.ItemId);
            // Who came back with empty hands has answered.
            if (Purse.IsShort(missing)) break;
        }
        IsDone = true;
    }
}
