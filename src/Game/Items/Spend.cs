using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>What a question for a price says and allows besides the price.</summary>
public sealed record PriceTerms
{
    /// <summary>What the player gets.</summary>
    public ItemParamData? Gain { get; init; }

    /// <summary>For example how often it can still be done today.</summary>
    public string Rest { get; init; } = "";

    /// <summary>False where the player can't leave for the shop: missing prisms are only told.</summary>
    public bool IsShopOffered { get; init; } = true;

    /// <summary>Prisms may pay for missing coins: <see cref="Spend.PrismFlag"/> belongs into the command.</summary>
    public bool CoversCoins { get; init; }
}

/// <summary>
/// The one way to ask for a price. It is shown beside what the player has. If something is missing, the dialog leads to more and asks
/// again. The server takes the price when the thing itself is done.
/// </summary>
public sealed class Spend : IWait
{
    public bool IsDone { get; private set; }
    public bool IsYes { get; private set; }

    /// <summary>What commands want to know that take prisms for missing coins.</summary>
    public int PrismFlag { get; private set; }

    /// <summary>Coins and prisms are asked for by a flow of their own, which lies over the screen until the player has answered.</summary>
    internal void Begin(SceneRoot root, IEnumerator question, IReadOnlyList<ItemParamData> price)
    {
        if (price.Any(static cost => cost.ItemType == Category.QUIB))
            root.Over<QuibUseFlow>(flow => flow.Setting(question), onFinish: End);
        else if (price.Any(static cost => cost.ItemType == Category.STONE))
            root.Over<StoneUseFlow>(flow => flow.Setting(question), onFinish: End);
        else
            root.Run(Steps());

        void End() => IsDone = true;

        IEnumerator Steps()
        {
            yield return question;
            End();
        }
    }

    internal IEnumerator Ask<T>(SceneRoot root, PriceTerms terms, string question, IReadOnlyList<ItemParamData> price)
        where T : ItemConfirmationDialog
    {
        while (true)
        {
            var (isWilling, words, costs) = (false, question, price);
            PrismFlag = 0;
            if (
                terms.CoversCoins
                && price.FirstOrDefault(static cost => cost.ItemType == Category.QUIB) is { } coins
                && Purse.IsShort(coins)
            )
            {
                var cover = CoinCover.Of(Master, coins.Count, Player.Item.quib);
                costs =
                [
                    .. price.Except([coins]),
                    .. cover.Coins > 0 ? [new(Category.QUIB, 0, (int)cover.Coins)] : Array.Empty<ItemParamData>(),
                    new(Category.STONE, 0, cover.Prisms),
                ];
                words = Words.Of(root.World, Texts.Com.PrismsForCoins, Numbers.Grouped(Player.Item.quib), Numbers.Grouped(cover.Prisms));
                PrismFlag = 1;
            }
            yield return root.Ask<T>(dialog => dialog.Setting(words, costs, terms.Gain, terms.Rest), dialog => isWilling = dialog.IsYes);
            if (!isWilling)
                break;
            if (costs.FirstOrDefault(Purse.IsShort) is not { } missing)
            {
                IsYes = true;
                break;
            }
            if (missing.ItemType == Category.STONE && !terms.IsShopOffered)
                yield return root.Ask<CommonDialog>(dialog =>
                {
                    dialog.SetupNotice(Words.Of(root.World, Texts.Str.TooFewPrisms));
                    dialog.SetWarining();
                });
            else if (missing.ItemType == Category.STONE)
            {
                var way = root.Warn(Texts.Com.GetPrisms, Texts.Com.Close, Texts.Com.Shop);
                yield return way;
                if (way.IsYes)
                    yield return root.Over<Shop.Shop>();
            }
            else
                yield return root.OpenCosts(costs);
            // Coming back without enough means no.
            if (Purse.IsShort(missing))
                break;
        }
    }
}

/// <summary>Asks whether the player pays prisms, and leads who has too few to the shop.</summary>
public sealed class StoneUseFlow : PayFlow
{
    [Screen("StoneUseFlow")]
    private static SceneObject View(UiKit ui) => Build(ui, new StoneUseFlow());
}

/// <summary>Asks whether to pay coins, or prisms for missing coins.</summary>
public sealed class QuibUseFlow : PayFlow
{
    [Screen("QuibUseFlow")]
    private static SceneObject View(UiKit ui) => Build(ui, new QuibUseFlow());
}

public abstract class PayFlow : FlowScene
{
    private IEnumerator? question;

    public void Setting(IEnumerator question) => this.question = question;

    protected override IEnumerator Steps()
    {
        yield return question;
    }
}
