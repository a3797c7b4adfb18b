using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>Prisms can stand in for coins that are missing.</summary>
/// <param name="Coins">What is still paid in coins. It is below zero when a whole prism brings more than the price.</param>
public readonly record struct CoinCover(int Prisms, long Coins)
{
    public static CoinCover Of(OriginalMasterData master, long price, long held)
    {
        var (missing, rate) = (price - held, Math.Max(1, master.common_setting.Number("quib_exchange_rate", 1)));
        if (missing <= 0)
            return new(0, price);
        var prisms = (missing + rate - 1) / rate;
        return new((int)prisms, price - prisms * rate);
    }
}
