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
        if (!TakesPrisms)
        {
            var send = root.Confirm(coins > 0 ? $"{Words.Of(root.World, Kind.ADV, 1511)}\n{Words.Of(root.World, Kind.ADV, 1506, Numbers.Grouped(coins))}" : Words.Of(root.World, Kind.ADV, 1511));
            yield return send;
            IsAgreed = send.IsYes;
            yield break;
        }
        var rate = Math.Max(1, DataBaseRoot.Original.common_setting.Number("quib_exchange_rate", 1));
        var prisms = (missing + rate - 1) / rate;
        if (prisms > Purse.Stones)
        {
            yield return root.Notice(Words.Of(root.World, Texts.Adv.TooPoor, Numbers.Grouped(missing)));
            yield break;
        }
        var pay = root.Confirm(Words.Of(root.World, Texts.Adv.MissingCoins, Numbers.Grouped(missing), Numbers.Grouped(prisms), Numbers.Grouped(Purse.Stones)));
        yield return pay;
        IsAgreed = pay.IsYes;
    }
}
