namespace Vortan.Game.Couriers;

/// <summary>Asks whether a delivery may cost what it costs. Missing coins can be paid with prisms.</summary>
public sealed class DeliveryPayment(int coins)
{
    public bool IsAgreed { get; private set; }
    public bool TakesPrisms { get; private set; }

    private static UserData.OwnItemInfo Purse => UserDataRoot.Instance.UserData.Item;

    public IEnumerator Ask(SceneRoot root)
    {
        var missing = coins - Purse.quib;
        TakesPrisms = missing > 0;
        if (coins <= 0)
        {
            var send = root.Confirm(Words.Of(root.World, Kind.ADV, 1511));
            yield return send;
            IsAgreed = send.IsYes;
            yield break;
        }
        var rate = Math.Max(1, DataBaseRoot.Original.common_setting.Number("quib_exchange_rate", 1));
        var price = TakesPrisms
            ? root.Spend(Words.Of(root.World, Texts.Adv.MissingCoins, Numbers.Grouped(missing)), new ItemParamData(ItemCategory.Type.STONE, 0, (int)((missing + rate - 1) / rate)))
            : root.Spend(Words.Of(root.World, Kind.ADV, 1511), new ItemParamData(ItemCategory.Type.QUIB, 0, coins));
        yield return price;
        IsAgreed = price.IsYes;
    }
}
