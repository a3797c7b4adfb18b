/*
 * Hosts the demo pages on one stage, with a tab for each entry of pages. View builds the frame and
 * the scene, SetUpScene opens the first page, and clicks on the tabs go through Open. A page left
 * behind is hidden, not destroyed, so its widgets are still there on return.
 */
namespace Vortan.Game.Debug;

/// <summary>Widgets and filters that no screen uses yet, to be touched and looked at. Each page is built when it is first chosen.</summary>
public sealed partial class WidgetGallery : SceneBase
{
    /// <summary>
    /// The position in this table is the page number for the tabs, for Open and for built.
    /// </summary>
    private static readonly (string Name, Action<UiKit, SceneObject> Build)[] pages = [("Gestures", Gestures), ("Effects", Effects)];

    private readonly Dictionary<int, SceneObject> built = [];

    public required UiKit Ui { get; init; }
    public required SceneObject Place { get; init; }

    public static int PageCount => pages.Length;

    [Screen("WidgetGallery", "ScreenTest")]
    private static SceneObject View(UiKit ui)
    {
        var back = ui.Backdrop(Grounds.Indoors);
        var stage = ui.Node("stage", 1080, 1920);
        // Filled by the function given to ui.Screen below. The click handlers capture the
        // variable, not its value at this point.
        WidgetGallery gallery = null!;
        var (tabs, buttons, choose) = ui.Tabs(1024, 60, [.. pages.Select(p => p.Name)]);
        for (var i = 0; i < pages.Length; i++)
        {
            // Each handler needs its own copy. They would all share i, which equals pages.Length
            // after the loop and is no valid page.
            var page = i;
            buttons[i].onClick += () =>
            {
                choose(page);
                gallery.Open(page);
            };
        }
        stage.Rect.Pin(new(.5f, 1), default, new(1080, 1920));
        UiKit.At(tabs, .5f, 1, 0, -60);
        return ui.Screen(
            animation =>
                gallery = new WidgetGallery
                {
                    sceneType = SceneType.Etc,
                    animationContller = animation,
                    Ui = ui,
                    Place = stage,
                },
            back,
            stage,
            tabs
        );
    }

    public override void SetUpScene()
    {
        base.SetUpScene();
        Open(0);
    }

    /// <summary>
    /// Expects a number from 0 to PageCount - 1. All built pages are hidden first, so that just the
    /// chosen one remains visible.
    /// </summary>
    public void Open(int page)
    {
        foreach (var other in built.Values)
            other.Active = false;
        if (built.TryGetValue(page, out var known))
        {
            known.Active = true;
            return;
        }
        var root = built[page] = Ui.Node(pages[page].Name, 1080, 1920);
        // Must come before Build, because ColorMap looks for the canvas among the page's parents.
        root.SetParent(Place);
        pages[page].Build(Ui, root);
    }

    /// <summary>In reference pixels from the top left.</summary>
    private static void Put(SceneObject page, float x, float y, Element element)
    {
        UiKit.TopLeft(element, x, y);
        element.Object.SetParent(page);
    }
}
