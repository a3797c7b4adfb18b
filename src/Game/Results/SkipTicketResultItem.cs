/*
 * Shows rewards in rows of up to six icons, with pages when there are more. SkipTicketRows builds
 * the rows and stacks them in a scroll view. A row is first named and empty, beats after Wait, and
 * gets its rewards through Reveal; FreePages then unlocks its page buttons. Show and Turn both end
 * in ShowPage, which draws icons and buttons anew from the rewards and the page number.
 */
using Vortan.Engine.Animation;
using Vortan.Game.Stories;

namespace Vortan.Game.Results;

/// <summary>The rewards of one block of shortcuts, or of all together, in pages.</summary>
public sealed class SkipTicketResultItem : Component
{
    /// <summary>
    /// Public because SkipTicketRows computes the place of each row and the height of its table
    /// from them.
    /// </summary>
    public const int Width = 1024,
        Height = 204;
    private const int PageSize = 6,
        IconSize = 132,
        Gap = 18;
    private const float EntranceTime = .25f;

    private IReadOnlyList<RewardIconParam> rewards = [];
    /// <summary>
    /// Counted from 0; the player sees it one higher.
    /// </summary>
    private int page;
    private bool isPageFree;
    /// <summary>
    /// Set in OnCreate. ShowPage uses it, so a row can't be filled before it has been added to its
    /// object.
    /// </summary>
    private RewardLabels labels = null!;

    public required Text nameText { get; init; }
    public required Text pageText { get; init; }
    public required ButtonExpansion leftButton { get; init; }
    public required ButtonExpansion rightButton { get; init; }
    public required FrameIcon[] icons { get; init; }

    /// <summary>The rewards come in.</summary>
    public required AnimationContller states { get; init; }

    /// <summary>Beats while the servers are asked.</summary>
    public required AnimationContller waiting { get; init; }

    /// <summary>
    /// Rounded up, and at least 1 so that an empty row still has a page to stand on: 0 and 6
    /// rewards give 1, 7 give 2.
    /// </summary>
    private int Pages => Math.Max(1, (rewards.Count + PageSize - 1) / PageSize);

    public static SkipTicketResultItem Build(UiKit ui)
    {
        // The arrows' handlers capture this variable; it is filled when the component is added at
        // the end.
        SkipTicketResultItem item = null!;
        var (name, pages) = (ui.Label("", Style.Cell, Tint.White, 600), ui.Label("", Style.Caption, Tint.Mist, 120, Align.Center));
        name.Overflow = Overflow.Fit;
        var (left, right) = (ui.IconButton("back", size: 52), ui.IconButton("next", size: 52));
        FrameIcon[] icons = [.. Enumerable.Range(0, PageSize).Select(_ => ui.FrameIcon(IconSize))];
        left.onClick += () => item.Turn(-1);
        right.onClick += () => item.Turn(1);
        // The icons stand 132 + 18 + 16 = 166 apart: the first begins at 28, the sixth at 858 and
        // ends at 990, inside the width of 1024. They share one node so that the entrance moves
        // them together.
        var things = ui.Node(
            "things",
            Width,
            IconSize,
            [.. icons.Select(static (icon, i) => (Element)UiKit.TopLeft(icon, 28 + i * (IconSize + Gap + 16), 0))]
        );
        return ui.Surface(
                Surfaces.Glass(),
                Width,
                Height,
                UiKit.TopLeft(name, 28, 6),
                UiKit.TopLeft(left, 752, 4),
                UiKit.TopLeft(pages, 812, 14),
                UiKit.TopLeft(right, 940, 4),
                UiKit.TopLeft(things, 0, 62)
            )
            .Owner.Add(
                item = new SkipTicketResultItem
                {
                    nameText = name,
                    pageText = pages,
                    leftButton = left,
                    rightButton = right,
                    icons = icons,
                    waiting = ui.States(
                        name.Owner,
                        ("loop", Move.Fade(1, .35f, .4f).Then(Move.Fade(.35f, 1, .4f)).Repeat()),
                        ("out", Move.Fade(1, 1, .01f))
                    ),
                    states = ui.States(things, ("in", Move.Fade(0, 1, .2f).With(Move.Scale(1.12f, 1, EntranceTime, Eases.OutBack)))),
                }
            );
    }

    public void Name(string words)
    {
        // Naming also empties the row and locks its pages, so it belongs before Reveal and not
        // after it.
        nameText.Content = words;
        Show([]);
    }

    /// <summary>This block is under way.</summary>
    public void Wait() => waiting.Play("loop", isLoop: true);

    /// <summary>The rewards have come.</summary>
    public void Reveal(string words, IReadOnlyList<RewardIconParam> rewards)
    {
        // The icons must be filled before their labels are hidden: ShowPage clears the labels, and
        // would bring back any that were hidden earlier.
        nameText.Content = words;
        Show(rewards);
        // Takes the place of the beating and leaves the name fully visible, at whatever strength
        // the beat had left it.
        waiting.Play("out");
        states.Play("in");
        // Zip ends with the shorter list, so at most the six rewards of the first page have their
        // labels popped. Later pages show theirs at once.
        foreach (var (icon, reward) in icons.Zip(rewards))
            labels.Hide(icon, reward);
        // The labels wait until the icons have landed, as both use the same time.
        labels.Pop(isTogether: true, EntranceTime);
    }

    /// <summary>
    /// Made here and not in a field initializer, because the labels need this component to run
    /// their routine on.
    /// </summary>
    protected override void OnCreate() => labels = new(this);

    /// <summary>Pages are turned when all shortcuts are done.</summary>
    public void FreePages()
    {
        // Drawn again because the buttons take their state from this flag only in ShowPage.
        isPageFree = true;
        ShowPage();
    }

    /// <summary>
    /// New rewards start on the first page with locked buttons, until FreePages is called.
    /// </summary>
    private void Show(IReadOnlyList<RewardIconParam> rewards)
    {
        (this.rewards, page, isPageFree) = (rewards, 0, false);
        ShowPage();
    }

    private void Turn(int by) =>
        Run(
            ListChange.Play(
                SceneRoot.Instance.activeScene!,
                () => states.Owner,
                () =>
                {
                    // Computed when the change takes place and kept in range, so a second quick
                    // press can't leave the pages: with two pages, index 1 plus 1 stays 1.
                    page = Math.Clamp(page + by, 0, Pages - 1);
                    ShowPage();
                },
                isBack: by < 0
            )
        );

    private void ShowPage()
    {
        // First of all, as a pop that is still running would go on scaling icons that are about to
        // show other rewards.
        labels.Clear();
        foreach (var (i, icon) in icons.Index())
        {
            // On the second page icon 2 shows reward 6 + 2 = 8. With 8 rewards the last index is
            // 7, so that icon is switched off.
            var place = page * PageSize + i;
            icon.Owner.Active = place < rewards.Count;
            if (place < rewards.Count)
                icon.ShowReward(rewards[place]);
        }
        // A single page needs neither number nor arrows.
        pageText.Owner.Active = leftButton.Owner.Active = rightButton.Owner.Active = Pages > 1;
        pageText.Content = $"{page + 1}/{Pages}";
        leftButton.Enable(isPageFree && page > 0);
        rightButton.Enable(isPageFree && page < Pages - 1);
    }
}

/// <summary>A row for each block, and the sum of all below them.</summary>
public sealed class SkipTicketRows : Component, IFillsRoom
{
    private const int Gap = 12;

    public required UiKit Ui { get; init; }
    public required ScrollView View { get; init; }
    public required SceneObject Table { get; init; }
    public List<SkipTicketResultItem> Items { get; } = [];

    public static SkipTicketRows Build(UiKit ui)
    {
        var table = ui.Node("table", SkipTicketResultItem.Width, 100);
        var view = ui.Scroll(1080, 100, 0, table);
        // SkipTicketResult fetches this group from the view to switch touches off and on, and
        // relies on its being there.
        view.Owner.Add(new CanvasGroup());
        return ui.Node("rows", 1080, 100, view)
            .Add(
                new SkipTicketRows
                {
                    Ui = ui,
                    View = view,
                    Table = table,
                }
            );
    }

    /// <summary>
    /// Changes the window and not the table, which keeps the height from Fill and scrolls behind
    /// it.
    /// </summary>
    public void SetHeight(float height) => Owner.Rect.Height = View.Owner.Rect.Height = height;

    /// <summary>
    /// Replaces all rows, so rows taken from Items earlier must not be used afterwards. With 0 the
    /// table is empty.
    /// </summary>
    public void Fill(int count)
    {
        foreach (var old in Items)
            old.Owner.Destroy();
        Items.Clear();
        // Each row counts 204 + 12 = 216, the gap below the last one included: four rows make 864.
        Table.Rect.Height = count * (SkipTicketResultItem.Height + Gap);
        for (var i = 0; i < count; i++)
        {
            var item = SkipTicketResultItem.Build(Ui);
            item.Owner.SetParent(Table);
            UiKit.TopLeft(item, 0, i * (SkipTicketResultItem.Height + Gap));
            Items.Add(item);
        }
    }

    /// <summary>
    /// The index must be one of the rows that Fill has built; anything else throws.
    /// </summary>
    public void ScrollTo(int row) => View.Reveal(Items[row].Owner.Rect);
}
