/*
 * Drives scrolling lists and swiped pages with simulated touches, keys and counted frames, then
 * compares what they show with worked-out numbers. The list tests go through Show, which builds a
 * list whose cells report into cells, pressed and held, fills it and lets it settle before the
 * test moves it. The page tests build a pager of their own and check which page ends up in the
 * middle. xUnit makes a new instance for each case, so the shared lists start empty and Dispose
 * ends that case's stage.
 */
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;

namespace Vortan.Tests;

public sealed class ListTests : IDisposable
{
    /// <summary>
    /// Counts how often the list binds it to an item, so a test can tell reused cells from needless
    /// rebinding.
    /// </summary>
    private sealed class Cell : IconSelectableBase
    {
        public int Item => m_count;
        public int Bindings;

        public override void UpdateItem(int count)
        {
            base.UpdateItem(count);
            Bindings++;
        }
    }

    private readonly Stage stage = new();
    private readonly List<Cell> cells = [];
    private readonly List<int> pressed = [],
        held = [];

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// Each line takes 200, a cell of 180 and a gap of 20, so five lines fill the window of 1000.
    /// The tests' offsets and heights rest on these numbers. The 40 frames give the lines time to
    /// come in.
    /// </summary>
    private (ScrollView View, IconScrollList List) Show(int count, int columns = 1)
    {
        var (view, list) = stage.Ui.List(
            1000,
            1000,
            () =>
            {
                // The division is a whole one: one column gives a width of 960, three give 326 -
                // 20 = 306.
                var cell = stage.Ui.Cell(new Cell(), 980 / columns - 20, 180);
                cell.SetOnButtonPressEvent(pressed.Add);
                cell.SetOnLongPressEvent(held.Add);
                cells.Add(cell);
                return cell;
            },
            columns,
            gap: 20,
            margin: 0
        );
        stage.Show(view);
        list.Fill(count);
        stage.Frames(40);
        return (view, list);
    }

    /// <summary>None stands there while others before it are still coming in.</summary>
    [Theory, InlineData(1), InlineData(3)]
    public void LinesComeInFromTheFirstToTheLast(int columns)
    {
        var (_, list) = Show(100, columns);
        // Filling again starts the entrance anew, and after eight frames it must still be under
        // way for the alphas to differ.
        list.Fill(100);
        stage.Frames(8);
        float[] seen =
        [
            .. cells.Where(static cell => cell.display).OrderBy(static cell => cell.Item).Select(static cell => cell.group!.Alpha),
        ];
        // Cells of one line may share an alpha, so equal neighbours are allowed here. The strict
        // check after it rules out that the whole list is equally visible, as it would be once
        // everything has come in.
        Assert.Equal(seen.OrderDescending(), seen);
        Assert.True(seen[0] > seen[^1]);
    }

    [Theory, InlineData(1), InlineData(3)]
    public void FiveThousandItemsNeedOnlyTheCellsInSight(int columns)
    {
        var (view, list) = Show(5000, columns);
        var made = cells.Count;
        // Five lines are in sight; up to four more may exist as a reserve, whatever the number of
        // items.
        Assert.InRange(made, 5 * columns, 9 * columns);

        // To the end in one jump: the thousands between aren't drawn.
        var before = cells.Sum(c => c.Bindings);
        view.NormalizedPosition = new(0, 1);
        stage.Frames(2);
        // At most one binding for each existing cell: a list that scrolled through the lines
        // between would bind far more often.
        Assert.InRange(cells.Sum(c => c.Bindings) - before, 1, made);
        Assert.Equal(4999, cells.Where(c => c.display).Max(c => c.Item));
        // A started line counts as a full one, and the last has no gap below it: three columns
        // need 5002 / 3 = 1667 lines, so 1667 * 200 - 20 = 333380.
        Assert.Equal((5000 + columns - 1) / columns * 200 - 20, list.Owner.Rect.Height);

        // Cells that are no longer needed must be hidden but kept, so the number of cells made
        // stays the same.
        list.Fill(2);
        stage.Frames(2);
        Assert.Equal([0, 1], cells.Where(c => c.display).Select(c => c.Item).Order());
        Assert.Equal(made, cells.Count);
    }

    [Fact]
    public void WhatIsInSightIsWhatAPressMeans()
    {
        var (view, _) = Show(5000);
        // The offsets go forwards and backwards and stop within lines too: 450 gives (450 + 100) /
        // 200 = item 2, and 200 * 29.6 = 5920 gives 6020 / 200 = item 30. A cell that kept an old
        // item after reuse would report the wrong number.
        foreach (var offset in new[] { 0f, 450, 200 * 30, 200 * 29.6f, 200 * 12, 0 })
        {
            view.Offset = new(0, offset);
            // A touch means what its owner has seen.
            stage.Frames(30);
            // The window's top is at y = 500; a place 100 below it belongs to this item.
            var item = (int)((offset + 100) / 200);
            pressed.Clear();
            stage.Touch(new(0, 400));
            stage.Frames(20);
            Assert.Equal([item], pressed);
        }
        // The finger now rests long enough for a long press. The single entry in pressed is left
        // from the last round above, so a long press must not count as a press as well.
        stage.Touch(new(0, 400), restFrames: 40);
        Assert.Equal([0], held);
        Assert.Single(pressed);
    }

    [Fact]
    public void KeysWalkThroughItemsThatHadNoCellYet()
    {
        Show(5000);
        // The first Down only enters the list at item 0, so 40 presses end on item 39. The frames
        // between let the list scroll and bind the next cell before the following key.
        for (var i = 0; i < 40; i++)
        {
            stage.Press(Key.Down);
            stage.Frames(12);
        }
        stage.Press(Key.Enter);
        Assert.Equal([39], pressed);

        stage.Press(Key.End);
        stage.Frames(80);
        Assert.Equal(4999, cells.Where(c => c.display).Max(c => c.Item));
    }

    [Fact]
    public void KeysDoNotJumpOverAWideCell()
    {
        // Both buttons stand far left of the middle of the wide cells, one above the list and one
        // below it. Going by middles alone, Down from the upper button could choose the lower one,
        // which is straight below.
        var narrow = stage.Show(UiKit.At(stage.Ui.Button("Above", width: 200), .5f, .5f, -380, 700));
        stage.Show(UiKit.At(stage.Ui.Button("Below", width: 200), .5f, .5f, -380, -700));
        Show(3);
        stage.Pointer.Focus = narrow.Owner;
        stage.Press(Key.Down, Key.Enter);
        Assert.Equal([0], pressed);
    }

    [Fact]
    public void AConversationBeginsAtItsEnd()
    {
        var (view, list) = Show(100);
        list.VerticalReverseFlag = true;
        list.Fill(100);
        stage.Frames(2);
        Assert.Equal(1, view.NormalizedPosition.Y);
        // Y grows upwards, so the smallest Y is the lowest cell: item 0 stands at the bottom,
        // where the view begins.
        Assert.Equal(0, cells.Where(c => c.display).MinBy(c => c.Owner.Rect.AnchoredPosition.Y)!.Item);
    }

    [Fact]
    public void AListThatBecomesShorterStaysInsideItsEnds()
    {
        var (view, list) = Show(100);
        view.NormalizedPosition = new(0, 1);
        stage.Frames(2);
        // The position is kept, but ten lines are only 10 * 200 - 20 = 1980 high, so the old
        // offset has to shrink to 1980 - 1000 = 980. No frame runs in between: the setup itself
        // must do it.
        list.IconSetting(10);
        list.ItemSetup(isPositionReset: false);
        Assert.Equal(980, view.Offset.Y, 1f);
        Assert.Equal(9, cells.Where(c => c.display).Max(c => c.Item));
    }

    private sealed class Page : IconBase
    {
        public int Item;

        public override void UpdateItem(int count) => Item = count;
    }

    // A page is 1000 wide; the finger needs 30 % of it, or less when it is quick.
    [Theory]
    [
        InlineData(false, 0, -320, 20, 1),
        InlineData(false, 0, -200, 20, 0),
        InlineData(false, 0, -60, 3, 1),
        InlineData(false, 2, 320, 20, 1)
    ]
    [InlineData(false, 4, -600, 20, 4), InlineData(false, 0, 600, 20, 0), InlineData(true, 4, -320, 20, 0), InlineData(true, 0, 60, 3, 4)]
    public void ADragEndsOnAPage(bool isLoop, int from, float way, int frames, int to)
    {
        var shown = new List<Page>();
        var pages = stage.Ui.Pages(
            1000,
            400,
            () =>
            {
                var page = stage.Ui.Node("page", 1000, 400).Add(new Page());
                shown.Add(page);
                return page;
            },
            isLoop
        );
        stage.Show(pages.Root);
        pages.Pager.Setup(5, from);
        stage.Frames(2);
        // The finger moves evenly, so distance and frames set its speed: -60 in 3 frames is 20 a
        // frame and turns the page, while -200 in 20 frames is 10 a frame and falls back.
        stage.Touch(new(0, 100), 1, [.. Enumerable.Range(1, frames).Select(i => new Vector2(way * i / frames, 100))]);
        stage.Frames(90);
        Assert.Equal((to, to, false), (pages.List.page, pages.Dots.PageNumber, pages.View.isMoving));
        // The page in the middle must be bound to the right item too, not just be counted as
        // current; in a loop, page 4 swiped onwards shows item 0.
        Assert.Equal(to, shown.Single(p => p.display && MathF.Abs(p.Owner.Rect.TransformPoint(default).X) < 1).Item);
    }

    /// <summary>While a finger drags, no page is turned, and a view that is closed then shows the page that was told last.</summary>
    [Fact]
    public void APageIsTurnedWhenTheFingerLetsGo()
    {
        var pages = stage.Ui.Pages(1000, 400, () => stage.Ui.Node("page", 1000, 400).Add(new Page()), isLoop: true);
        stage.Show(pages.Root);
        pages.Pager.Setup(5, 1);
        stage.Frames(2);
        var turned = 0;
        pages.Pager.PageChanged += _ => turned++;
        // The finger goes out and comes back: step 20 lies at 35 * -20 = -700, step 40 at 0 again.
        // Well past the threshold on the way, it must still turn nothing.
        stage.Touch(new(0, 100), 1, [.. Enumerable.Range(1, 40).Select(static i => new Vector2(35 * (Math.Abs(i - 20) - 20), 100))]);
        stage.Frames(90);
        Assert.Equal((1, 0), (pages.List.page, turned));

        // This touch never ends, so the view is closed in the middle of a drag. It must then rest
        // at -1000, the place of page 1.
        stage.Input.Touch(0, TouchPhase.Began, stage.Input.ScreenSize / 2);
        stage.Frames(1);
        stage.Input.Touch(0, TouchPhase.Moved, stage.Input.ScreenSize / 2 - new Vector2(700, 0));
        stage.Frames(2);
        Assert.True(pages.View.isDrag);
        pages.Root.Active = false;
        Assert.Equal((1, -1000f), (pages.List.page, pages.View.AnchoredPosition));
    }

    [Fact]
    public void AListThatOnlyCodeMovesStaysUnderAFinger()
    {
        var pages = stage.Ui.Pages(1000, 400, () => stage.Ui.Node("page", 1000, 400).Add(new Page()), isLoop: true);
        stage.Show(pages.Root);
        pages.Pager.Setup(1);
        pages.List.invalidScroll = true;
        stage.Touch(new(0, 100), 1, [.. Enumerable.Range(1, 20).Select(static i => new Vector2(-30 * i, 100))]);
        stage.Frames(90);
        Assert.Equal(0, pages.View.AnchoredPosition);
    }

    [Fact]
    public void ArrowsStopAtTheEndsAndAnEndlessViewTurnsByItself()
    {
        var pages = stage.Ui.Pages(
            1000,
            400,
            () => stage.Ui.Pressable(stage.Ui.Node("page", 1000, 400).Add(new Image())).Owner.Add(new Page()),
            isLoop: true,
            autoTime: 2
        );
        stage.Show(pages.Root);
        stage.Show(UiKit.At(stage.Ui.Button("Above"), .5f, .5f, 0, 700));
        // Starts on the last of three pages. Two and a half seconds allow one turn of its own,
        // which wraps from 2 to 0.
        pages.Pager.Setup(3, 2);
        stage.Frames(60 * 2 + 30);
        Assert.Equal(0, pages.List.page);
        // But not away from under the keys, which turn it to both sides, and only there.
        stage.Press(Key.Down, Key.Down, Key.Down);
        stage.Frames(60 * 5);
        Assert.Equal(0, pages.List.page);
        foreach (var (key, page) in new[] { (Key.Left, 2), (Key.Left, 1), (Key.Left, 0), (Key.Right, 1), (Key.Right, 2), (Key.Right, 0) })
        {
            // A second press comes too early.
            stage.Press(key, key);
            stage.Frames(60);
            Assert.Equal(page, pages.List.page);
            // The focus has to move along with the turn, onto the page that now stands in the
            // middle.
            Assert.InRange(stage.Pointer.Focus!.Transform.Position.X, -1, 1);
        }

        var ends = stage.Ui.Pages(1000, 400, () => stage.Ui.Node("page", 1000, 400).Add(new Page()));
        stage.Show(ends.Root);
        // Without a loop the first page has no way back, and after one step the second of two has
        // none forward.
        ends.Pager.Setup(2);
        Assert.Equal((false, true), (ends.Pager.backButton!.Owner.Active, ends.Pager.forwardButton!.Owner.Active));
        ends.View.ForceNext();
        stage.Frames(30);
        Assert.Equal((true, false), (ends.Pager.backButton.Owner.Active, ends.Pager.forwardButton.Owner.Active));
    }
}
