/*
 * Builds the answers to returned deliveries: sending them again at a price, or leaving. The
 * buttons sit in an inner node that stays inactive until Offer, while the outer node keeps their
 * place in the layout. Show decides whether sending again is there at all, and ShowPrice whether
 * it can be pressed.
 */
using Vortan.Game.Items;
using Vortan.Game.Results;

namespace Vortan.Game.Couriers;

/// <summary>What can follow when deliveries are back. Its place is free until all has been told, so that nothing moves then.</summary>
public sealed class DeliveryAnswers : Component
{
    /// <summary>
    /// Two rows of 112 and a gap of 24 make 248.
    /// </summary>
    private const int ButtonHeight = 112,
        WithPrice = 2 * ButtonHeight + 24;

    public required SceneObject buttons { get; init; }
    public required PriceRow price { get; init; }
    public required ButtonExpansion again { get; init; }
    public required Text againWords { get; init; }
    public required ButtonExpansion done { get; init; }

    public bool IsOffered => ResultShow.IsOffered(buttons);

    public static DeliveryAnswers Make(UiKit ui, Action sendAgain, Action leave)
    {
        var price = PriceRow.Make(ui, ButtonHeight);
        var again = ui.Button(Texts.Adv.SendAgain, out var words, ButtonLook.Light, 500, ButtonHeight, "swap");
        var done = ui.Button(Texts.Com.Ok, width: 500, height: ButtonHeight, icon: "check");
        again.onClick += sendAgain;
        done.onClick += leave;
        var buttons = ui.Node(
            "buttons",
            1024,
            WithPrice,
            // Above the button that asks for it.
            UiKit.At(price, 0, 1, 250, -ButtonHeight / 2),
            UiKit.At(ui.Row(24, again, done), .5f, 0, 0, ButtonHeight / 2)
        );
        ResultShow.Buttons(ui, buttons).Active = false;
        return ui.Node("answers", 1024, WithPrice, UiKit.At(buttons, .5f, 0, 0, WithPrice / 2))
            .Add(
                new DeliveryAnswers
                {
                    buttons = buttons,
                    price = price,
                    again = again,
                    againWords = words,
                    done = done,
                }
            );
    }

    public void Show(bool canGoAgain)
    {
        // Price and button come and go together. The buttons hang from the lower edge, so OK keeps
        // its place there when the height shrinks from 248 to 112.
        again.Owner.Active = price.Owner.Active = canGoAgain;
        Owner.Rect.Height = canGoAgain ? WithPrice : ButtonHeight;
    }

    /// <summary>What it costs to send these again.</summary>
    public void ShowPrice(IReadOnlyCollection<Delivered> chosen)
    {
        var cost = Delivered.PriceOf(chosen);
        price.Show([cost]);
        // An empty choice costs 0, so the purse alone would not rule it out and the count is
        // tested too.
        again.Enable(chosen.Count > 0 && !Purse.IsShort(cost));
    }

    public IEnumerator Offer()
    {
        // This is no iterator, so the buttons become active at the call itself, before the
        // returned steps are run.
        buttons.Active = true;
        return ResultShow.Offer(buttons);
    }
}
