/*
 * Draws one picture and one number for each of four card kinds. Make builds the row; both Show
 * overloads end in the one that puts the common cards before the fighters' own and counts them by
 * kind.
 */
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Data.Characters;
using Vortan.Game.Battle;

namespace Vortan.Game.Party;

/// <summary>How many cards of each kind some fighters have in a battle, including the common ones.</summary>
public sealed class DeckRow : Component
{
    private const int Kinds = 4,
        KindWidth = 256,
        CardWidth = 50,
        Height = 62;

    public required Text[] counts { get; init; }

    public static DeckRow Make(UiKit ui)
    {
        Text[] counts = [.. Enumerable.Range(0, Kinds).Select(_ => ui.Label("", Style.Cell, Tint.White, 120))];
        Element Card(int kind) => ui.Picture(BattleLooks.Card(BattleLooks.CardKinds[kind], CardWidth, Height), CardWidth, Height);
        // Each kind has a column of 256: for kind 1 the picture starts at 312 and its number at
        // 376.
        return ui.Node(
                "deck",
                Kinds * KindWidth,
                Height,
                [
                    .. counts.Select(static (count, i) => (Element)UiKit.TopLeft(count, i * KindWidth + 120, 8)),
                    .. counts.Select((_, i) => (Element)UiKit.TopLeft(Card(i), i * KindWidth + 56, 0)),
                ]
            )
            .Add(new DeckRow { counts = counts });
    }

    public void Show(IEnumerable<CharacterMasterProxy> fighters) =>
        Show(fighters.SelectMany(static fighter => fighter.ToSheet().artsCards.Select(static card => card.type)));

    public void Show(IEnumerable<ArtsType> own)
    {
        // The position of a label is cast to ArtsType, so values 0 to 3 have to match the order of
        // BattleLooks.CardKinds. Without own cards, the common ones alone are counted.
        ArtsType[] deck = [.. TeamManager.CommonCards, .. own];
        foreach (var (kind, text) in counts.Index())
            text.Content = $"×{deck.Count(card => card == (ArtsType)kind)}";
    }
}
