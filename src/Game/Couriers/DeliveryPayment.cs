using Vortan.Game.Items;

namespace Vortan.Game.Couriers;

/// <summary>Asks whether a delivery may cost what it costs. Missing coins can be paid with prisms.</summary>
public sealed class DeliveryPayment(int coins)
{
    public bool IsAgreed { get; private set; }
    public int PrismFlag { get; private set; }

    public IEnumerator Ask(SceneRoot root)
    {
        var question = Words.Of(root.World, Kind.ADV, 1511);
        if (coins <= 0)
        {
            var send = root.Confirm(question);
            yield return send;
            IsAgreed = send.IsYes;
            yield break;
        }
        var price = root.SpendOrCover<ItemConfirmationDialog>(question, new ItemParamData(ItemCategory.Type.QUIB, 0, coins));
        yield return price;
        (IsAgreed, PrismFlag) = (price.IsYes, price.PrismFlag);
    }
}
