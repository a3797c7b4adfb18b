/*
 * Lays out the buttons of a draw series and runs the draw behind each. Make builds every set in
 * advance and hides it; Setting picks the set that fits the number of packs and fills it. Buttons
 * and packs are matched by position alone, so the index given by a button's event leads straight
 * into infoList. A press goes to the override if there is one, and otherwise to PlayGasha, which
 * fills the buttons again after the draw.
 */
using Vortan.Api;

namespace Vortan.Game.Draws;

/// <summary>The buttons of one draw. A press asks for confirmation, draws and shows the result.</summary>
public sealed class GachaContext : Component
{
    private const float Width = 1036,
        Gap = 18;

    /// <summary>
    /// Replaced together with shown in Setting, since position i in one belongs to position i in
    /// the other.
    /// </summary>
    private IReadOnlyList<GashaInfo> infoList = [];
    private GachaButton[] shown = [];

    /// <summary>From the question for the price to the end of the draw.</summary>
    public bool isDrawing { get; private set; }

    /// <summary>Sets of one, two and three buttons, and a golden pair for gold ribbons.</summary>
    public required GachaButton[][] sets { get; init; }

    /// <summary>Replaces the draw on a locked page, which explains the lock.</summary>
    public Action? overrideClickEvent { get; set; }

    /// <summary>The draw that the guide leads through.</summary>
    public bool isTutorial { get; set; }

    public IReadOnlyList<GachaButton> gachaButtonList => shown;

    public static GachaContext Make(UiKit ui)
    {
        // Setting relies on this order: a set of n buttons is at n - 1, and the golden pair is
        // last.
        var sets = new[] { Set(1, isGold: false), Set(2, isGold: false), Set(3, isGold: false), Set(2, isGold: true) };
        var context = ui.Node(
                "draw buttons",
                Width,
                GachaButton.Height,
                [.. sets.SelectMany(static set => set).Select(static button => (Element)button)]
            )
            .Add(new GachaContext { sets = sets });
        foreach (var set in sets)
        foreach (var (index, button) in set.Index())
        {
            // The index counts within its own set, not over all buttons, so it fits infoList
            // whichever set is shown.
            button.Pressed += () => context.OnGashaButtonPressed(index);
            button.GiftPressed += () => context.OpenGachaBonusDialog(index);
            button.Owner.Active = false;
        }
        return context;

        GachaButton[] Set(int count, bool isGold)
        {
            // Two buttons share the width as (1036 - 18) / 2 = 509 and sit at -263.5 and 263.5. A
            // single one is 640 wide, not the full width.
            var width = count == 1 ? 640 : (Width - Gap * (count - 1)) / count;
            return
            [
                .. Enumerable
                    .Range(0, count)
                    .Select(i =>
                        UiKit.At(
                            GachaButton.Make(
                                ui,
                                i < count - 1 ? ButtonLook.Light
                                    : isGold ? ButtonLook.Gold
                                    : ButtonLook.Primary,
                                width
                            ),
                            .5f,
                            .5f,
                            (i - (count - 1) / 2f) * (width + Gap)
                        )
                    ),
            ];
        }
    }

    public void Setting(GachaSeries? series, bool isLocked = false)
    {
        // Has to run before shown is replaced, or the buttons of the old set would stay visible
        // beside the new ones.
        foreach (var button in shown)
            button.Owner.Active = false;
        infoList = series?.Infos ?? [];
        // Two packs of a gold ribbon series take the golden pair; any other number takes the plain
        // set of its size. MostPacks caps the size, and Zip below drops the packs beyond it.
        shown =
            infoList.Count == 0
                ? []
                : sets[series!.IsPlenty && infoList.Count == 2 ? ^1 : Math.Min(infoList.Count, GachaSeries.MostPacks) - 1];
        foreach (var (button, info) in shown.Zip(infoList))
        {
            button.Owner.Active = true;
            button.Setup(info);
            button.SetLock(isLocked);
        }
    }

    public void OnGashaButtonPressed(int index)
    {
        // The override comes first, so it answers a press even while a draw runs.
        if (overrideClickEvent != null)
            overrideClickEvent();
        else if (!isDrawing && index < infoList.Count)
            Run(PlayGasha(infoList[index]));
    }

    public void OpenGachaBonusDialog(int index)
    {
        if (index >= infoList.Count)
            return;
        // An unknown pack opens the dialog with an empty list.
        var gifts = Master.gasha_pack.GetData(infoList[index].GashaPackId) is { } pack ? DrawGifts.Of(pack) : [];
        SceneRoot.Instance.Open<GachaBonusDialog>(dialog =>
            dialog.Setting([.. DrawGifts.ItemsOf(gifts)], GiftWords(World, gifts), Words.Of(World, Texts.Gas.Extras))
        );
    }

    /// <summary>Says whether all of the extras come, or one of each group.</summary>
    public static string GiftWords(World world, IReadOnlyList<gasha_reward.Data> rows) =>
        DrawGifts.IsFixed(rows)
            ? Words.Of(world, Texts.Gas.AllOfThese)
            : Words.Of(world, Texts.Gas.OneOf, rows.DistinctBy(static row => row.reward_group_id).Count());

    private IEnumerator PlayGasha(GashaInfo info)
    {
        isDrawing = true;
        try
        {
            // Waits until the draw has ended, also if the player said no. The packs are the same
            // as before; Setup reads the stock again, so prices and badges fit what is left.
            yield return GachaFunction.Draw(SceneRoot.Instance, info);
            // The player may have bought prisms instead.
            foreach (var (button, shownInfo) in shown.Zip(infoList))
                button.Setup(shownInfo);
        }
        finally
        {
            // In a finally block so that it also runs if the coroutine is disposed early; a flag
            // left set would block all later draws from these buttons.
            isDrawing = false;
        }
    }
}
