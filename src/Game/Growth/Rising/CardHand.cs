using Vortan.Assets;
using Vortan.Data.Rules;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;

namespace Vortan.Game.Growth;

/// <summary>One card of each kind, with the faces that the player can give them.</summary>
public sealed class CardHand : Component
{
    private const int Gap = 10;
    private const float Patience = .2f;

    private int generation;

    public required Image[] cards { get; init; }

    public static CardHand Make(UiKit ui, float width)
    {
        var size = (width + Gap) / BattleLooks.CardKinds.Length - Gap;
        var cards = BattleLooks
            .CardKinds.Select(kind => ui.Picture(BattleLooks.Card(kind), size, size * ArtsCard.Height / ArtsCard.Width))
            .ToArray();
        return ui.Row(Gap, [.. cards.Select(static card => (Element)card)]).Add(new CardHand { cards = cards });
    }

    /// <param name="isPale">The player does not have these yet.</param>
    public void Show(ArtsCardSleeveFunction.SleeveData? sleeve, bool isPale = false)
    {
        Run(Steps(++generation));

        IEnumerator Steps(int wanted)
        {
            var loading = Task.WhenAll((sleeve?.Pictures ?? []).Select(AssetLoader.Take<Sprite>));
            yield return Wait.ForOthers(() => loading.IsCompleted, Patience);
            // Faces are painted when they are first asked for. Until then, the ones before stand back.
            if (wanted == generation && !loading.IsCompleted)
                Array.ForEach(cards, static card => card.Alpha = .3f);
            yield return loading;
            // Meanwhile the player may have looked at others.
            if (wanted != generation)
                yield break;
            foreach (var (kind, card) in cards.Index())
                (card.Sprite, card.Color) = (
                    BattleLooks.Card(BattleLooks.CardKinds[kind], ground: loading.Result.ElementAtOrDefault(kind)),
                    Style.Color(isPale ? 0x808080 : Tint.White)
                );
        }
    }
}
