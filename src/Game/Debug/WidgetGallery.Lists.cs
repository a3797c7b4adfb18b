/*
 * Shows long lists in Lists and turning pages in PagedViews. Both hand the kit a function that
 * makes a cell, and the cell is dressed from its index alone, so that no item data is stored. In
 * Lists the chosen index is a captured local that the cells read when they are shown, and the
 * buttons below refill both lists together. PagedViews takes its pages from Banner, whose PageCell
 * turns the index into title and picture.
 */
using Vortan.Assets.Holders;

namespace Vortan.Game.Debug;

public sealed partial class WidgetGallery
{
    /// <summary>
    /// Both headings spell out 5,000 in words of their own and must be changed along with this.
    /// </summary>
    private const int ManyItems = 5000;
    /// <summary>
    /// Indexed with i % 7, so it needs at least seven entries.
    /// </summary>
    private static readonly string[] winds = ["RED", "YEL", "PUR", "GRN", "BLU", "LGT", "DRK"];

    private static void Lists(UiKit ui, SceneObject page)
    {
        // An index from zero: the cell with the title "Wind letter 2" is selected at first.
        var chosen = 1;
        // Declared ahead because the press handler below captures it, while the list itself comes
        // out of the same call that receives the handler. It is set by the time a cell can be
        // pressed.
        IconScrollList list = null!;
        var told = ui.Label("Press or hold a cell", Style.Caption, Tint.Mist, 700);
        Put(page, 28, 118, ui.Heading("5,000 cells in one column", 1024));
        Put(page, 28, 166, told);
        (var view, list) = ui.List(
            1052,
            880,
            () =>
            {
                // Every seventh cell is locked, from index 5 on. Index 5 shows "Wind letter 6" and
                // asks for letter 5, since i without the + 1 is the number of the letter before.
                // The chosen index is tested first and would win over the lock.
                var cell = ui.ListCell(
                    1000,
                    136,
                    (i, cell) =>
                        cell.Show(
                            $"Wind letter {i + 1:N0}",
                            i % 7 == 5 ? $"Read letter {i:N0} first" : "Tap to open, hold to learn more",
                            Surfaces.AttributeSign(winds[i % 7], 92),
                            i == chosen ? Surfaces.Cell.Selected
                                : i % 7 == 5 ? Surfaces.Cell.Locked
                                : Surfaces.Cell.Normal
                        )
                );
                // A press on a locked cell only tells what is missing and returns before chosen is
                // changed.
                cell.SetOnButtonPressEvent(i =>
                {
                    told.Content = cell.look == Surfaces.Cell.Locked ? $"Read letter {i:N0} first" : $"Letter {i + 1:N0} is open";
                    if (cell.look == Surfaces.Cell.Locked)
                        return;
                    chosen = i;
                    // Cells read chosen only while they are being shown. They must be set up
                    // again, or the old cell would keep its selected look.
                    list.ItemSetup(false);
                });
                // Holding reports the letter, locked or not, and leaves the choice alone.
                cell.SetOnLongPressEvent(i => told.Content = $"Letter {i + 1:N0} was held");
                return cell;
            }
        );
        Put(page, 14, 206, view);
        list.Fill(ManyItems);

        Put(page, 28, 1110, ui.Heading("5,000 cells in five columns", 1024));
        var (grid, cells) = ui.List(
            1052,
            640,
            () =>
                ui.FrameIcon(
                    190,
                    (i, icon) =>
                    {
                        // The remainders keep the three numbers within 2 to 24, 1 to 100 and 1 to
                        // 7 for any index. Index 23 starts again with fighter 2.
                        icon.ShowFighter(2 + i % 23, 1 + i % 100, 1 + i % 7);
                        // Selected is tested before Locked: index 113 meets both conditions and is
                        // shown as selected.
                        icon.look =
                            i % 11 == 3 ? Surfaces.Cell.Selected
                            : i % 13 == 9 ? Surfaces.Cell.Locked
                            : Surfaces.Cell.Normal;
                    }
                ),
            columns: 5,
            gap: 16
        );
        Put(page, 14, 1150, grid);
        cells.Fill(ManyItems);

        Put(page, 28, 1810, ui.Button("To the end", ButtonLook.Light, 320, 80));
        // The button is found by its caption, so the text here must match the one above, and the
        // search has to follow Put, which brings the button into the page.
        page.Find("To the end")!
            .Get<ButtonExpansion>()!
            .AddOnClickEvent(() =>
            {
                cells.CorrectPageSetting(ManyItems, false);
                list.CorrectPageSetting(ManyItems, false);
            });
        Put(page, 368, 1810, ui.Button("One item", ButtonLook.Light, 320, 80));
        page.Find("One item")!
            .Get<ButtonExpansion>()!
            .AddOnClickEvent(() =>
            {
                // Both lists are refilled by the same click, and Fill again brings them back to
                // ManyItems.
                cells.Fill(1);
                list.Fill(1);
            });
        Put(page, 708, 1810, ui.Button("Fill again", ButtonLook.Primary, 344, 80));
        page.Find("Fill again")!
            .Get<ButtonExpansion>()!
            .AddOnClickEvent(() =>
            {
                cells.Fill(ManyItems);
                list.Fill(ManyItems);
            });
    }

    private static void PagedViews(UiKit ui, SceneObject page)
    {
        Put(page, 28, 118, ui.Heading("Endless, turns by itself", 1024));
        var endless = ui.Pages(1024, 420, () => Banner(ui, 1024, 420), isLoop: true, autoTime: 4);
        Put(page, 28, 176, endless.Root);
        // The pager learns the number of pages only here, after its view is placed.
        endless.Pager.Setup(5);

        Put(page, 28, 700, ui.Heading("Five pages with two ends", 1024));
        var five = ui.Pages(1024, 420, () => Banner(ui, 1024, 420));
        Put(page, 28, 758, five.Root);
        five.Pager.Setup(5, 2);

        Put(page, 28, 1282, ui.Heading("Fighters of a team", 1024));
        // The place in the team sets everything else: the second numbers are 100, 96 and 92, the
        // third ones 6, 5 and 4, and the cards stand at x 28, 374 and 720. Only the first is the
        // main one.
        foreach (var (i, fighter) in new[] { 2, 6, 7 }.Index())
        {
            var card = ui.FighterCard();
            card.ShowFighter(
                fighter,
                100 - i * 4,
                6 - i,
                i == 0 ? "LEADER"
                    : i == 1 ? "BATTLE"
                    : "",
                isMain: i == 0
            );
            if (i == 2)
                card.look = Surfaces.Cell.Selected;
            Put(page, 28 + i * 346, 1350, card);
        }
    }

    /// <summary>
    /// One page of a pager. UpdateItem takes an index from zero, so that index 0 shows "Page 1"
    /// with banner 101, and index 4 shows "Page 5" with banner 105.
    /// </summary>
    private sealed class PageCell : IconBase
    {
        public required ArtView art { get; init; }
        public required Text title { get; init; }

        public override void UpdateItem(int count)
        {
            title.Content = $"Page {count + 1}";
            art.Show(GashaBannerHolder.GetAsset(101 + count));
        }
    }

    /// <summary>
    /// Lays glass, picture and title over each other, the first two 16 smaller than the page. The
    /// title stays empty until UpdateItem fills it. Add returns the PageCell, which is what the
    /// pager's factory has to deliver.
    /// </summary>
    private static PageCell Banner(UiKit ui, float width, float height)
    {
        var (art, title) = (ui.Art(width - 16, height - 16, 40), ui.Label("", Style.Name with { Outline = 5 }, width: 400));
        UiKit.At(title, 0, 0, 300, 70);
        return ui.Node("page", width, height, ui.Surface(Surfaces.Glass(40), width - 16, height - 16), art, title)
            .Add(new PageCell { art = art, title = title });
    }
}
