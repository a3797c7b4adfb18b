/*
 * Lays out won rewards as a centred grid in a scroll view, in the largest look that fits the
 * height, and brings them in one by one. Show needs the height from SetHeight first; it rebuilds
 * the table and fills the list of animators, one per cell. Step hands Play and Skip to the result
 * show, which starts the one and calls the other to cut it short, and both work on that same list.
 */
using Vortan.Engine.Animation;
using Vortan.Game.Stories;

namespace Vortan.Game.Results;

/// <summary>What was won lies in the middle, a few things large, many in a grid. They come in one after the other.</summary>
public sealed class LootSpread : Component, IFillsRoom
{
    private const int Width = 1044,
        UnderLabel = 26,
        Gap = 20;
    private const int Small = 200;
    private const float Longest = .8f,
        Pause = .12f;
    private static readonly int[] sizes = [340, 256, 212, 180, 148, 124];

    private readonly List<Animator> coming = [];
    private RewardLabels labels = null!;
    private Routine? running;

    public required UiKit Ui { get; init; }
    public required ScrollView View { get; init; }
    public required SceneObject Table { get; init; }
    public required Text Empty { get; init; }

    public static LootSpread Build(UiKit ui)
    {
        var table = ui.Node("table", Width, 100);
        var view = ui.Scroll(1080, 100, 0, table);
        var empty = ui.Paragraph("", 800, Style.Body, Tint.White, Align.Center);
        return ui.Node("loot", 1080, 100, view, empty)
            .Add(
                new LootSpread
                {
                    Ui = ui,
                    View = view,
                    Table = table,
                    Empty = empty,
                }
            );
    }

    protected override void OnCreate() => labels = new(this);

    /// <summary>Tells why the things were won.</summary>
    public void PopLabels() => labels.Pop(isTogether: false);

    /// <summary>
    /// Show reads this height once to choose the size, so a later change does not lay the things
    /// out anew.
    /// </summary>
    public void SetHeight(float height) => Owner.Rect.Height = View.Owner.Rect.Height = height;

    /// <summary>Lays the things out. They are hidden until they are played.</summary>
    public void Show(IReadOnlyList<RewardIconParam> things, string wordsWhenEmpty)
    {
        // Comes before the list is cleared: a routine still walking through it would throw at its
        // next step.
        Stop(running);
        coming.Clear();
        labels.Clear();
        foreach (var old in Table.Children.ToArray())
            old.Destroy();
        Empty.Content = things.Count == 0 ? wordsWhenEmpty : "";
        // Without things there are zero rows, and the division for the columns below would fail.
        if (things.Count == 0)
            return;

        var room = Owner.Rect.Height;
        // Where names have no room, pictures say more than half a word; a press tells the rest.
        (int Size, bool IsNamed)[] looks = [.. sizes.Select(static size => (size, true)), .. sizes.Select(static size => (size, false))];
        // Sizes fall, named looks first, so even 124 with names wins over 340 without. If nothing
        // fits, the smallest nameless look is taken and the table grows beyond the view.
        var (size, isNamed) = looks.FirstOrDefault(look => HeightOf(look.Size, look.IsNamed) <= room, looks[^1]);
        var words = WordsOf(size, isNamed);
        // Six things at size 180, five to a row, need two rows; they then lie 3 and 3 instead of 5
        // and 1.
        var rows = RowsOf(size);
        // Rows of equal length, as far as it goes.
        var columns = (things.Count + rows - 1) / rows;
        Table.Rect.Height = Math.Max(room, HeightOf(size, isNamed));
        var top = (Table.Rect.Height - HeightOf(size, isNamed)) / 2;
        for (var i = 0; i < things.Count; i++)
        {
            var (row, column) = (i / columns, i % columns);
            // The last row may be shorter and is centred by its own count: two things stand half a
            // step left and right of the middle.
            var here = Math.Min(columns, things.Count - row * columns);
            var cell = Cell(things[i], size, isNamed);
            cell.SetParent(Table);
            UiKit.At(cell, .5f, 1, (column - (here - 1) / 2f) * (size + Gap), -top - row * (size + words + Gap) - (size + words) / 2f);
        }

        int RowsOf(int size) => (things.Count + MostIn(size) - 1) / MostIn(size);
        float HeightOf(int size, bool isNamed) => RowsOf(size) * (size + WordsOf(size, isNamed) + Gap) - Gap;
        // One gap fewer than pictures is needed, so a gap is added to the width: 1064 / 360 gives
        // 2 at size 340.
        static int MostIn(int size) => (Width + Gap) / (size + Gap);
    }

    /// <summary>Below small pictures a name takes two lines.</summary>
    private static int WordsOf(int size, bool isNamed) =>
        UnderLabel
        + (
            !isNamed ? 0
            : size < Small ? 68
            : 46
        );

    public ResultShow.Step Step() => new(Play, Skip);

    /// <summary>Until all things lie there.</summary>
    public float Seconds => coming.Count * Interval;

    /// <summary>
    /// Up to six things keep the full pause; twenty come every .04 seconds, so the total stays
    /// within .8.
    /// </summary>
    private float Interval => Math.Min(Pause, Longest / Math.Max(1, coming.Count));

    private SceneObject Cell(RewardIconParam thing, int size, bool isNamed)
    {
        var icon = Ui.FrameIcon(size);
        var height = WordsOf(size, isNamed) - UnderLabel;
        icon.Name = Ui.Label(
            "",
            Style.OnPicture with
            {
                Size = size < Small ? 27 : Math.Clamp(size * .12f, 28, 34),
            },
            Tint.White,
            size + Gap,
            Align.Center,
            height
        );
        (icon.Name.Overflow, icon.Name.VerticalAlign) = (size < Small ? Overflow.Wrap : Overflow.Fit, 0);
        icon.Name.Owner.Active = isNamed;
        icon.ShowReward(thing);
        labels.Hide(icon, thing);
        // Checked only after the reward is shown, because the label starts empty.
        if (icon.Name.BreaksWord)
            icon.Name.Overflow = Overflow.Fit;
        var cell = Ui.Node(
            "won",
            size,
            size + WordsOf(size, isNamed),
            UiKit.At(icon, .5f, 1, 0, -size / 2f),
            UiKit.At(icon.Name, .5f, 0, 0, height / 2f)
        );
        // Invisible until "come" fades it in; the cell already takes its place.
        cell.Add(new CanvasGroup { Alpha = 0 });
        var animator = cell.Add(new Animator());
        animator.AddState("come", Move.Fade(0, 1, .1f).With(Move.Scale(1.7f, 1, .26f, Eases.OutBack)));
        coming.Add(animator);
        return cell;
    }

    private void Play(Action onFinish)
    {
        running = Run(Steps());

        IEnumerator Steps()
        {
            foreach (var thing in coming)
            {
                thing.Play("come");
                World.Play(SystemCue.sys_result_pve_get);
                yield return Wait.Seconds(Interval);
            }
            onFinish();
        }
    }

    private void Skip()
    {
        // Ends the remaining sounds and the finish call too; the result show goes on by itself
        // after a skip.
        Stop(running);
        foreach (var thing in coming)
            thing.Play("come", normalizedTime: 1);
    }
}
