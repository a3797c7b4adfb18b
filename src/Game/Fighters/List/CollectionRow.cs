/*
 * Shows four tiles side by side, each with a sign, a name and a count such as 12/40, and a press
 * on one changes to the scene that its goal names. The table of goals drives it all: Make builds a
 * tile and an empty number label for each goal, and Show later runs each goal's count and writes
 * the result into the label at the same index. Numbers stay blank until Show is called, and change
 * only when it is called again.
 */
using Vortan.Data.Rules;
using Vortan.Game.Avatar;
using Vortan.Game.Home;
using Vortan.Rules;
using Fighter = Vortan.Game.Fighters.CharacterSelectList.UnitInfo;

namespace Vortan.Game.Fighters;

/// <summary>What there is to win besides people, and how much of it the player has. Each leads to where more comes from.</summary>
public sealed class CollectionRow : Component
{
    private const int Width = 1024,
        Height = 118,
        Gap = 14;

    /// <param name="Count">How many of how many, among all fighters there are.</param>
    private sealed record Goal(string Sign, TextId Name, string Place, Func<IReadOnlyCollection<Fighter>, (int Have, int All)> Count);

    /// <summary>
    /// Their order is that of the tiles. The width of a tile is reckoned for exactly four.
    /// </summary>
    private static readonly Goal[] goals =
    [
        new("star", Texts.Com.SortStars, "SoulBoostCharacterSelect", Stars),
        new("book", Texts.Com.SortClass, "SoulBoostCharacterSelect", Boards),
        new("heart", Texts.Com.LentArts, "AvatorCustomizeTop", BorrowedCards),
        new("cloak", Texts.Com.Outfits, "AvatorCustomizeTop", Looks),
    ];

    public required Text[] numbers { get; init; }

    public static CollectionRow Make(UiKit ui)
    {
        // Whole-number division: (1024 - 3 * 14) / 4 gives 245, so the row is 1022 wide.
        const int Tile = (Width - 3 * Gap) / 4;
        Text[] numbers = [.. goals.Select(_ => ui.Label("", new TextStyle(34, 900) { Lean = .2f }, Tint.White, Tile - 76))];
        // The buttons capture this variable, which is set only by the return below, before anyone
        // can press.
        CollectionRow row = null!;
        var tiles = goals.Select(
            (goal, i) =>
            {
                numbers[i].Overflow = Overflow.Fit;
                var name = ui.Label(goal.Name, new TextStyle(26, 700), Tint.Mist, Tile - 76);
                name.Overflow = Overflow.Fit;
                var tile = ui.Surface(
                    Surfaces.Glass(24),
                    Tile,
                    Height,
                    UiKit.At(ui.Icon(goal.Sign, 46), 0, .5f, 36),
                    UiKit.TopLeft(numbers[i], 66, 18),
                    UiKit.TopLeft(name, 66, 64)
                );
                var button = ui.Pressable(tile);
                button.onClick += () => row.Run(SceneRoot.Instance.EventActionProc(SceneRoot.ActionType.ChangeScene, goal.Place));
                return (Element)button;
            }
        );
        // The tiles are built here, as the spread runs the lazy Select; running it twice would
        // build them twice.
        return row = ui.Row(Gap, [.. tiles]).Add(new CollectionRow { numbers = numbers });
    }

    public void Show(IReadOnlyCollection<Fighter> everybody)
    {
        foreach (var (i, goal) in goals.Index())
        {
            var (have, all) = goal.Count(everybody);
            numbers[i].Content = $"{Numbers.Grouped(have)}/{Numbers.Grouped(all)}";
        }
    }

    /// <summary>
    /// A missing fighter has rank 0 but still raises the total.
    /// </summary>
    private static (int, int) Stars(IReadOnlyCollection<Fighter> everybody) =>
        (everybody.Sum(static fighter => fighter.Rank), everybody.Count * PlentyFunction.Z_RANK_MAX);

    private static (int, int) Boards(IReadOnlyCollection<Fighter> everybody) =>
        (
            everybody.Sum(static fighter => fighter.Owned?.boost.Count ?? 0),
            everybody.Sum(static fighter => Levels.BoardsOf(DataBaseRoot.Original, fighter.Id).Count)
        );

    /// <summary>Whoever is a good friend lends the hero his special card.</summary>
    private static (int, int) BorrowedCards(IReadOnlyCollection<Fighter> everybody)
    {
        // The hero's own art always counts as lent, so he would add one to both numbers.
        var friends = everybody.Where(static fighter => fighter.Id != CharacterID.Ondri_01_9000).ToArray();
        return (friends.Count(static friend => friend.LendsArts), friends.Length);
    }

    /// <summary>
    /// Counts clothes, not fighters; the parameter is only there to fit Goal.Count.
    /// </summary>
    private static (int, int) Looks(IReadOnlyCollection<Fighter> everybody)
    {
        var all = HeroClothes.Shelves.SelectMany(HeroClothes.All, static (shelf, id) => (Shelf: shelf, Id: id)).ToArray();
        return (all.Count(static look => HeroClothes.IsHeld(look.Shelf, look.Id)), all.Length);
    }
}
