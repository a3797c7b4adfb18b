/*
 * Checks how the interface looks and how it is reached, on whole screens built in code rather than
 * on single widgets. Some tests only need a World that is entered and stepped by hand; those with
 * focus, keys or several scenes use a Stage. The gallery screen serves twice: once its pages are
 * drawn to pictures, once its widgets are searched with the arrow keys. Another test finds the
 * game's screens by reflection, so a new screen is covered without being listed here.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Debug;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Look;

namespace Vortan.Tests;

public sealed class LookTests
{
    /// <summary>A small sign in a list must not take the place of the card in a fight.</summary>
    [Fact]
    public void APictureIsPaintedForEachSize()
    {
        static Sprite Card(int size) => Surfaces.Paint("card of two sizes", size, size, default, 0, static (_, _) => { });
        // The same name is asked for in two sizes and then in the first again, so a store that
        // went by name alone would return 10 for the second or 30 for the third.
        Assert.Equal((10, 30, 10), (Card(10).Size.X, Card(30).Size.X, Card(10).Size.X));
    }

    [Fact]
    public void APageStaysWhenADialogCloses()
    {
        using var stage = new Stage();
        var scenes = stage.World.Scenes;
        var page = scenes.Active;
        // The dialog's scene is active while the figure is made. The figure's own stage must
        // nevertheless belong to the page's scene, or unloading the dialog would take it away.
        var dialog = scenes.Active = scenes.Create("dialog");
        stage.Show(stage.Ui.Figure(100, 100));
        scenes.Unload(dialog);
        Assert.Contains(page.Roots, static root => root.Name == "figure stage");
    }

    [Fact]
    public void ScreensTakeTheirWordsFromTheTables()
    {
        // One world serves all the screens built below and has to be entered before the first of
        // them.
        using var world = new World();
        using var _ = world.Enter();
        var own = new List<string>();
        foreach (
            var type in typeof(SceneBase)
                .Assembly.GetTypes()
                .Where(static type =>
                    type.Namespace is { } room
                    && !room.EndsWith(".Battle", StringComparison.Ordinal)
                    && !room.EndsWith(".Debug", StringComparison.Ordinal)
                )
        )
        foreach (
            var build in type.GetMethods(BindingFlags.Static | BindingFlags.NonPublic | BindingFlags.Public | BindingFlags.DeclaredOnly)
                .Where(static method => method.IsDefined(typeof(ScreenAttribute)))
        )
        {
            // Without tables every text of theirs reads as its kind and number.
            var screen = (SceneObject)build.Invoke(null, [new UiKit(world)])!;
            // Hidden texts count too. A text is reported if it has two Latin letters in a row and
            // isn't a kind and number: "Menu:12" passes, "12" passes, "Close" is listed with its
            // type's name.
            own.AddRange(
                screen
                    .AllInChildren<Text>(inactive: true)
                    .Select(static text => text.Content)
                    .Where(static words => Regex.IsMatch(words, "[A-Za-z]{2}") && !Regex.IsMatch(words, @"^\w+:\d+$"))
                    .Select(words => $"{type.Name}: {words}")
            );
        }
        Assert.Empty(own);
    }

    [Fact]
    public void EveryGalleryPageCanBeDrawn()
    {
        using var world = new World();
        using var _ = world.Enter();
        // Built once and reused, so each page is also opened over what the one before it left
        // behind.
        var root = Screens.Of(typeof(WidgetGallery).Assembly).Build("WidgetGallery", new UiKit(world));
        for (var page = 0; page < WidgetGallery.PageCount; page++)
        {
            root.Get<WidgetGallery>()!.Open(page);
            // One second passes before the picture is taken, so that the page has time to settle.
            for (var i = 0; i < 60; i++)
                world.Step(1 / 60f);
            var canvas = root.GetInChildren<Canvas>()!;
            UiPicture.Save(canvas, 1080, 1920, Path.Combine(AppContext.BaseDirectory, $"gallery-{page}.png"));
            // No batch would mean an empty page; more than 20 would mean that the page's widgets
            // can't be drawn together well enough.
            Assert.InRange(canvas.DrawList.Batches.Count, 1, 20);
        }
    }

    /// <summary>The arrow keys reach everything: from any widget of a page the arrows lead to every other one.</summary>
    [Fact]
    public void ArrowsLeadToEveryWidget()
    {
        using var stage = new Stage();
        var root = Screens.Of(typeof(WidgetGallery).Assembly).Build("WidgetGallery", stage.Ui);
        var canvas = root.GetInChildren<Canvas>()!;
        var lost = new List<string>();
        for (var page = 0; page < WidgetGallery.PageCount; page++)
        {
            root.Get<WidgetGallery>()!.Open(page);
            Frames(60);
            // A search in breadth: open holds widgets still to be tried, reached those already
            // taken out. A widget can be queued twice before its turn, which is why it is checked
            // again when taken.
            var (reached, open) = (new HashSet<SceneObject>(), new Queue<SceneObject>());
            stage.Pointer.Focus = null;
            // With nothing focused, Down picks the widget from which the search begins.
            Press(Key.Down);
            open.Enqueue(stage.Pointer.Focus!);
            while (open.TryDequeue(out var from))
            {
                if (!reached.Add(from))
                    continue;
                foreach (var key in new[] { Key.Left, Key.Right, Key.Up, Key.Down })
                {
                    // The last key may have moved the focus, so it is set back before each
                    // direction is tried.
                    stage.Pointer.Focus = from;
                    Press(key);
                    if (stage.Pointer.Focus is { } next && !reached.Contains(next))
                        open.Enqueue(next);
                }
            }
            // Widgets in scroll views are left out, and so are covered ones; whatever else takes a
            // press but wasn't reached is listed with its page.
            lost.AddRange(
                root.AllInChildren<IPressHandler>()
                    .Cast<Component>()
                    .Where(widget =>
                        widget.Owner.GetInParents<ScrollView>() == null && IsSeen(widget.Owner) && !reached.Contains(widget.Owner)
                    )
                    .Select(widget => $"{page}: {widget}")
            );
        }
        Assert.True(lost.Count == 0, string.Join('\n', lost));

        void Press(Key key)
        {
            stage.Input.PressKey(key);
            Frames(1);
            stage.Input.ReleaseKey(key);
            Frames(12);
        }
        void Frames(int count)
        {
            for (var i = 0; i < count; i++)
            {
                // Prepared for the same screen size that IsSeen uses to turn a widget's middle
                // into a screen place.
                canvas.Prepare(stage.Input.ScreenSize);
                stage.Frames(1);
            }
        }
        // Seen means that the topmost hit at the widget's middle leads to this widget; a label on
        // top of a button still counts for the button.
        bool IsSeen(SceneObject widget)
        {
            var hits = new List<SceneObject>();
            var place = widget.Rect.TransformPoint(new(widget.Rect.Box.Center, 0));
            stage.Pointer.HitAll(canvas.ToScreen(new(place.X, place.Y), stage.Input.ScreenSize), hits);
            return hits.Count > 0 && PointerInput.HandlerOf<IPressHandler>(hits[0]) == widget;
        }
    }
}
