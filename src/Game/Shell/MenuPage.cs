using Vortan.Engine.Animation;

namespace Vortan.Game.Shell;

/// <summary>
/// A page with a title, a way back and its parts below each other. It says what it loads and what it shows; the frame does
/// the rest. <see cref="SceneBase.Behind"/> names the page to which the way back leads, if that isn't home.
/// </summary>
public abstract class MenuPage : SceneBase
{
    private const float WithHeader = 292,
        WithoutHeader = 184;
    internal const float AboveBar = 1690,
        AboveEdge = 1880;

    /// <summary>Above the way back, so that a line below it has room.</summary>
    internal const float TitleRise = 6;

    private readonly PageFrame frame;
    private readonly Vector2 titlePlace;

    protected MenuPage(PageFrame frame)
    {
        (this.frame, titlePlace) = (frame, frame.Title.Owner.Rect.AnchoredPosition);
        Count = "";
        animationContller = frame.Animation;
        sceneType = frame.Kind switch
        {
            PageKind.Menu => SceneType.Menu,
            PageKind.Actions => SceneType.Header,
            _ => SceneType.Info,
        };
    }

    public ButtonExpansion backButton => frame.Back;

    /// <summary>How often the player has come here. Pages and dialogs over this one don't count.</summary>
    public int Visits { get; private set; }

    /// <summary>The title, where it depends on what is shown.</summary>
    protected string Title
    {
        set => frame.Title.Content = value;
    }

    /// <summary>Puts something at the right end of the title's line.</summary>
    protected void EndTitleLine(Component part) => UiKit.At(part, 1, .5f, 130).Owner.SetParent(frame.Title.Owner);

    /// <summary>The title's letters come in, as when the page opens.</summary>
    protected void PlayTitle()
    {
        if (frame.Title.Owner.ActiveInHierarchy)
            frame.Title.Get<TypefaceAnimator>()?.Play();
    }

    /// <summary>A small line below the title: how many, how far.</summary>
    protected string Count
    {
        set
        {
            frame.Count.Content = value;
            // Alone, the title stands level with the way back.
            var room = value == "" ? frame.Back.Owner.Rect.Height / 2 + TitleRise - frame.Title.Owner.Rect.Height / 2 : 0;
            frame.Title.Owner.Rect.AnchoredPosition = titlePlace - new Vector2(0, room);
        }
    }

    /// <summary>Puts pictures in place of the small line below the title.</summary>
    protected void StandBelowTitle(SceneObject part)
    {
        Count = " ";
        UiKit.TopLeft(part, 0, -4).SetParent(frame.Count.Owner);
    }

    /// <summary>Asks for what the page needs, while it is still covered.</summary>
    protected virtual IEnumerator Load()
    {
        yield break;
    }

    /// <summary>Shows what was loaded. It can be called again whenever something has changed.</summary>
    protected virtual void Show() { }

    /// <summary>Also where the button is hidden, as behind a fighter's portrait.</summary>
    protected override void StepBack()
    {
        if (frame.Back.Owner.ActiveInHierarchy)
            base.StepBack();
        else
            GoBack();
    }

    /// <summary>Leads to an earlier view of the same page, while the player looks at a later one.</summary>
    protected virtual Action? ViewBefore => null;

    /// <summary>The player presses the way back. The page may ask first.</summary>
    protected virtual void GoBack()
    {
        if (ViewBefore is { } open)
            open();
        else if (piledSceneIndex >= 0)
            SceneCloseAction();
        else
            Root.Back();
    }

    /// <summary>Everything below the title.</summary>
    protected IEnumerable<SceneObject> Contents => frame.Parts;

    /// <summary>Shows or hides everything but the picture behind the page.</summary>
    protected void ShowContents(bool isShown) => frame.Back.Owner.Parent!.Active = isShown;

    /// <summary>Arranges the parts again after some were hidden or shown.</summary>
    protected void Arrange()
    {
        PartColumn.Arrange(frame.Parts, Top, Bottom);
        // It is not being built any more.
        if (sceneTag != "")
            ShowWayBack();
    }

    /// <summary>A house where the way back leads home, else an arrow.</summary>
    private void ShowWayBack()
    {
        var isHome = piledSceneIndex < 0 && ViewBefore == null && PlaceBehind.IsHome;
        var sign = frame.Back.Owner.Children[0].Get<Image>()!;
        sign.Sprite = Surfaces.Icon(isHome ? "home" : "back", (int)sign.Owner.Rect.Width, Tint.White, Tint.Lime);
    }

    /// <summary>What the page is too small for, now that everything has its words and things.</summary>
    protected float Excess => PartColumn.Missing(frame.Parts, Top, Bottom);

    private float Top => TopOf(frame.Kind);
    private float Bottom => frame.Kind == PageKind.Menu ? AboveBar : AboveEdge;

    internal static float TopOf(PageKind kind) => kind == PageKind.Over ? WithoutHeader : WithHeader;

    /// <summary>What lies behind the page, where that depends on what is shown.</summary>
    protected void LieBefore(PictureKey ground) => Owner.GetInChildren<PageGround>()?.Show(ground);

    /// <summary>The place of the page's feature again.</summary>
    protected void LieBeforeUsual() => Owner.GetInChildren<PageGround>()?.ShowUsual();

    protected override void OnCreate()
    {
        base.OnCreate();
        frame.Back.onClick += GoBack;
        Arrange();
    }

    /// <summary>Over another screen the page slides in. As a full screen it moves while it is uncovered.</summary>
    public override void SetUpScene()
    {
        base.SetUpScene();
        if (piledSceneIndex < 0)
            return;
        sceneAnimationInCommand = "slide_in";
        sceneAnimationOutCommand = "slide_out";
    }

    /// <summary>
    /// Everything but the way back comes from the right, or from the left when the player returns. It begins under the cover: the "in"
    /// animation of a screen comes too late to be seen, and holds touches until it has ended.
    /// </summary>
    public override void ComeToLight()
    {
        const float Way = 90,
            Time = .3f;
        if (piledSceneIndex >= 0)
            return;
        // Words of the usual size are drawn on whole pixels: they would tremble between pictures that move evenly.
        const float AlmostUsual = 1.0002f;
        var page = frame.Title.Owner.Parent!;
        page.Transform.LocalScale = new(AlmostUsual);
        Tween.Between(
            this,
            Root.Host.IsBack ? -Way : Way,
            0,
            Time,
            x => page.Rect.AnchoredPosition = page.Rect.AnchoredPosition with { X = x },
            static t => t * (2 - t),
            done: () => page.Transform.LocalScale = Vector3.One
        );
    }

    /// <summary>The letters of the title come in one after the other, as soon as they can be seen.</summary>
    public override void FadeinStart()
    {
        base.FadeinStart();
        PlayTitle();
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            yield return Load();
            // Lists stand where the player left them.
            (ScrollView View, Vector2 Place)[] left =
                Visits > 0 && Root.IsReturning
                    ? [.. Owner.AllInChildren<ScrollView>(inactive: true).Select(static view => (view, view.Offset))]
                    : [];
            Visits++;
            // The page comes to light without its title, whose letters then come in.
            if (frame.Title.Owner.ActiveInHierarchy && frame.Title.Get<TypefaceAnimator>() is { } letters)
                letters.progress = 0;
            Show();
            foreach (var (view, place) in left)
                view.Offset = Vector2.Clamp(place, new(-view.Room.X, 0), new(0, view.Room.Y));
            ShowWayBack();
            base.BeforeLoad(loadEvent);
        }
    }

    public override void LanguageChanged()
    {
        base.LanguageChanged();
        Show();
    }
}

/// <summary>A page that lies over the screen from which it was opened.</summary>
public abstract class OverPage(PageFrame frame) : MenuPage(frame), IPiled;

public static class MenuPages
{
    private static readonly Vector2 WayBackPlace = new(28, 44);

    /// <summary>The way back stands in the same corner of every page, so that several touches lead back several pages.</summary>
    public static ButtonExpansion WayBack(this UiKit ui, string icon = "back")
    {
        var back = ui.IconButton(icon, size: 96);
        back.seType = ButtonExpansion.SeType.Back;
        UiKit.TopLeft(back, WayBackPlace.X, WayBackPlace.Y);
        back.Owner.Add(new LastFocus());
        return back;
    }

    /// <summary>In a window higher than a page, the way back stays in the place that the header leaves for it.</summary>
    public static SceneObject BelowHeader(this UiKit ui, ButtonExpansion back, params ReadOnlySpan<Element> page)
    {
        var whole = ui.Node("whole", 1080, 0, [back, .. page]);
        (whole.Rect.AnchorMin, whole.Rect.AnchorMax, whole.Rect.SizeDelta) = (new(.5f, 0), new(.5f, 1), new(1080, 0));
        return whole;
    }

    /// <summary>A page whose parts stand below each other in the given order; a list takes the room that is left.</summary>
    public static SceneObject Page(this UiKit ui, Phrase title, Func<PageFrame, MenuPage> create, params ReadOnlySpan<Element> parts) =>
        ui.Page(PageKind.Menu, title, create, parts);

    public static SceneObject Page(
        this UiKit ui,
        PageKind kind,
        Phrase title,
        Func<PageFrame, MenuPage> create,
        params ReadOnlySpan<Element> parts
    ) => ui.Page(PageGround.Make(ui, PageGround.PlaceOf(create)), kind, title, create, parts);

    /// <summary>Words that stand on no surface lie on houses and people. They need an edge, in which a pale colour would drown.</summary>
    private static void Edge(SceneObject part)
    {
        if (part.Get<Image>() != null)
            return;
        if (part.Get<Text>() is { Style.Outline: 0 } words)
        {
            words.Style = words.Style with { Outline = 4 };
            if (words.Color == Style.Color(Tint.Mist))
                words.Color = Style.Color(Tint.White);
        }
        foreach (var child in part.Children)
            Edge(child);
    }

    /// <param name="ground">What lies behind the page, in place of the usual one.</param>
    public static SceneObject Page(
        this UiKit ui,
        Element[] ground,
        PageKind kind,
        Phrase title,
        Func<PageFrame, MenuPage> create,
        params ReadOnlySpan<Element> parts
    )
    {
        var (back, isBeside) = (ui.WayBack(), kind == PageKind.Over);
        // Below the header a title needs no room for the way back.
        var (left, top) = isBeside ? (150, WayBackPlace.Y) : (28, 172);
        // Outlined, since a page may lie before a bright picture.
        var heading = ui.Label(title, Style.Screen with { Outline = 4 }, width: 760);
        heading.Overflow = Overflow.Fit;
        heading.Owner.Add(
            new TypefaceAnimator
            {
                playOnAwake = false,
                duration = .4f,
                alpha = new(0, 1),
                position = new(new(-44, 0), default),
            }
        );
        var count = ui.Label("", Style.Caption with { Outline = 4 }, Tint.White, 760);
        var help = ui.IconButton("info", size: 96);
        help.Owner.Add(new TutorialImagePopupOpener { btnObject = help });
        var places = new SceneObject[parts.Length];
        var page = ui.Node(
            "page",
            1080,
            1920,
            back,
            UiKit.TopLeft(heading, left, top - MenuPage.TitleRise),
            UiKit.TopLeft(count, left, top + 60),
            UiKit.TopLeft(help, 956, top)
        );
        for (var i = 0; i < parts.Length; i++)
        {
            places[i] = parts[i].Object;
            places[i].SetParent(page);
            Edge(places[i]);
        }
        if (!isBeside)
            page = ui.BelowHeader(back, page);
        return ui.Screen(animation => create(new PageFrame(kind, animation, back, heading, count, places)), [.. ground, page]);
    }
}
