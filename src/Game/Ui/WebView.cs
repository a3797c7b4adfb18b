/*
 * Turns the HTML of a page into a column of the kit's own elements. LoadURL and LoadHTML both go
 * through Restart, which clears the old page and runs the steps that end in Show; Show reads the
 * page into blocks and has Make build an element for each. Pressed links and buttons come back
 * through Follow or Send, which tell the game something, load the next page or post the form. The
 * current address decides how relative links resolve and which server counts as the page's own.
 * UiKit.WebView puts the view together and clears it once before handing it out.
 */
using Vortan.Assets.Holders;
using Vortan.Data.Files;

namespace Vortan.Game.Ui;

/// <summary>
/// Shows texts, pictures, links and a form of a page; scripts of its author are left out, and so are styles of pages from the web. Links lead on inside the view as
/// long as they stay on the page's server, else to the player's browser. A link to "bridge:…" hands the rest of it to the game.
/// </summary>
public sealed class WebView : Component
{
    /// <summary>
    /// Matched without regard to case, and the rest is unescaped before the game gets it:
    /// "bridge:a%20b" says "a b".
    /// </summary>
    private const string Bridge = "bridge:";

    /// <summary>
    /// Addresses that were left, the latest on top. Pages given as HTML have none and never get in
    /// here.
    /// </summary>
    private readonly Stack<Uri> before = [];
    /// <summary>
    /// Functions instead of values, so that a form sends what stands in its fields at that moment.
    /// A later field of the same name replaces an earlier one.
    /// </summary>
    private readonly Dictionary<string, Func<string>> fields = [];
    private IReadOnlyDictionary<string, PageLook> looks = new Dictionary<string, PageLook>();
    /// <summary>
    /// Null while a page given as HTML is shown. Otherwise set as soon as a page is asked for, not
    /// when it arrives, so that a page that failed can be asked for again.
    /// </summary>
    private Uri? address;
    private Routine? loading;
    /// <summary>
    /// Goes up and down in Picture. Clearing the page does not reset it; pictures of a page that
    /// was left count until their request ends.
    /// </summary>
    private int picturesComing;

    public required UiKit Ui { get; init; }
    public required ScrollView Scroll { get; init; }
    public required SceneObject LoadingSign { get; init; }

    /// <summary>Says that the page did not come, and offers to ask again.</summary>
    public required SceneObject Problem { get; init; }

    /// <summary>Outside the page; shows its main heading, which then does not stand in the page as well.</summary>
    public Text? Title { get; set; }

    public event Action? Loaded;
    public event Action<string>? Failed;

    /// <summary>Asked before each page. With true, the game takes the address, and the page is not loaded.</summary>
    public Func<string, bool>? Takes { get; set; }

    /// <summary>
    /// The sign itself holds this state, so switching it from elsewhere would change the answer.
    /// </summary>
    public bool IsLoading => LoadingSign.Active;

    /// <summary>What the page tells the game.</summary>
    public event Action<string>? Message;

    /// <summary>Buttons that would tell the game this aren't shown.</summary>
    public Func<string, bool>? Hides { get; set; }

    /// <summary>The page has another height now.</summary>
    public event Action? Resized;

    /// <summary>Pictures are still on their way.</summary>
    public bool isPictureComing => picturesComing > 0;

    /// <summary>Of what is shown, with its margins. Pictures that are still on their way are not counted.</summary>
    public float ContentHeight =>
        Scroll.Content.Owner.Children.Sum(static block => block.Rect.Height + UiKit.PageSpacing) + 2 * UiKit.PageMargin;

    /// <summary>
    /// The view and its scrolling window are separate objects and have to change together.
    /// </summary>
    public void SetHeight(float height) => Owner.Rect.Height = Scroll.Owner.Rect.Height = height;

    /// <summary>
    /// The margin goes off on both sides: a view of 1000 leaves 952 for the blocks.
    /// </summary>
    private float Width => Scroll.Owner.Rect.Width - 2 * UiKit.PageMargin;

    public void LoadURL(string url)
    {
        // Relative addresses are refused here; Follow resolves them first. A refused address takes
        // the shown page away, but leaves the address and the way back as they were.
        if (!Uri.TryCreate(url, UriKind.Absolute, out var target) || target.Scheme is not ("http" or "https"))
        {
            Fail($"'{url}' is no address of a page.");
            return;
        }
        // Asked before anything changes, so that the page on show stays when the game takes the
        // address.
        if (Takes?.Invoke(target.AbsoluteUri) == true)
            return;
        // Asking for the same address again, as Reload does, adds nothing to the way back.
        if (address != target)
            Remember();
        address = target;
        Load(World.Service<IDownloads>().Get(target.AbsoluteUri));
    }

    private void Remember()
    {
        // The same address is not put on top of itself. After a form was sent, the address is
        // still the form's and already lies on top; following a link in the answer therefore does
        // not store it twice.
        if (address != null && (!before.TryPeek(out var last) || last != address))
            before.Push(address);
    }

    /// <summary>False on the first page.</summary>
    public bool GoBack()
    {
        if (!before.TryPop(out var last))
            return false;
        // Without an address, LoadURL has nothing to remember. Otherwise the page being left would
        // go onto the stack, and the next step back would return to it.
        address = null;
        LoadURL(last.AbsoluteUri);
        return true;
    }

    private void Load(Download download)
    {
        // Restart stops an earlier load first, so that its late answer cannot replace the page
        // asked for last.
        Restart(Steps());

        IEnumerator Steps()
        {
            yield return download;
            // Pages from the web get no styles, so looks left by an earlier LoadHTML must not
            // reach them.
            looks = PageLook.Read("");
            // Fail goes through Clear, which stops this very routine. A step put after it could
            // not count on being run.
            if (download.Error is { } error)
                Fail(error);
            else
                Show(download.Text);
        }
    }

    /// <param name="css">How its classes look.</param>
    public void LoadHTML(string html, string css = "")
    {
        (address, looks) = (null, PageLook.Read(css));
        // With the address gone, relative links and pictures do not resolve, Reload does nothing
        // and forms are not sent. The page shown until now is not added to the way back.
        Restart(Steps());

        IEnumerator Steps()
        {
            Show(html);
            yield break;
        }
    }

    public void Reload()
    {
        if (address != null)
            LoadURL(address.AbsoluteUri);
    }

    /// <summary>Ends what is being loaded and shows nothing.</summary>
    public void Clear()
    {
        // Stops the page's own routine but not those of its pictures, which check for themselves
        // whether their place still exists.
        Stop(loading);
        // Goes through a copy, since destroying a block can change the list of children on the
        // way.
        foreach (var block in Scroll.Content.Owner.Children.ToArray())
            block.Destroy();
        // The functions in here read from input fields that were just destroyed.
        fields.Clear();
        LoadingSign.Active = Problem.Active = false;
    }

    /// <summary>
    /// The sign goes on before the steps run. Show switches it off, and the other order could undo
    /// that if a step runs at once.
    /// </summary>
    private void Restart(IEnumerator steps)
    {
        Clear();
        LoadingSign.Active = true;
        loading = Run(steps);
    }

    /// <summary>
    /// Clears first, because Clear also hides the problem sign. Address and way back stay, so both
    /// trying again and going back still work.
    /// </summary>
    private void Fail(string error)
    {
        Clear();
        Problem.Active = true;
        World.BeginPage();
        Log.Warning($"A page was not shown: {error}");
        Failed?.Invoke(error);
    }

    private void Show(string html)
    {
        LoadingSign.Active = false;
        var blocks = Page.Read(html);
        // Applies just when the title is the very first block. It is taken out of the list, so
        // that Make does not build it again.
        if (Title != null && blocks is [{ Kind: Page.BlockKind.Title } first, ..])
        {
            Title.Content = first.Words;
            blocks.RemoveAt(0);
        }
        // Hidden fields go in before the visible ones are made, so a visible field of the same
        // name wins.
        foreach (var hidden in blocks.Where(static block => block.Kind == Page.BlockKind.Hidden))
            fields[hidden.Address] = () => hidden.Words;
        foreach (var block in blocks.Where(block => block.Kind != Page.BlockKind.Hidden && !IsHidden(block)))
            Make(block).Object.SetParent(Scroll.Content.Owner);
        Scroll.NormalizedPosition = default;
        // Raised when the blocks stand in their place, so listeners can already measure them.
        Loaded?.Invoke();
        Resized?.Invoke();
        World.BeginPage();
        // Comes last, because following the address can clear the very page that was just built.
        if (Page.Onwards(html) is { } next)
            Follow(next);
    }

    /// <summary>
    /// Concerns buttons that carry a message for the game. Without a Hides function the comparison
    /// with true fails, and they are all shown.
    /// </summary>
    private bool IsHidden(Page.Block block) =>
        block.Kind is Page.BlockKind.Button or Page.BlockKind.QuietButton
        && MessageOf(block.Address) is { } message
        && Hides?.Invoke(message) == true;

    /// <summary>
    /// Kinds not named here are laid out as plain text. A submit button looks like a primary one;
    /// the difference lies in what its press does.
    /// </summary>
    private Element Make(Page.Block block) =>
        block.Kind switch
        {
            Page.BlockKind.Title => Words(block, new TextStyle(46, 900), Tint.Text),
            Page.BlockKind.Heading => Heading(block),
            Page.BlockKind.Point => Point(block),
            Page.BlockKind.Picture => Picture(block.Address),
            Page.BlockKind.Button => Button(block, ButtonLook.Primary),
            Page.BlockKind.QuietButton => Button(block, ButtonLook.Light),
            Page.BlockKind.Field or Page.BlockKind.SecretField => Field(block),
            Page.BlockKind.Submit => Button(block, ButtonLook.Primary),
            _ => Plain(block),
        };

    private SceneObject Plain(Page.Block block)
    {
        // Splits the words where the last cell starts: "Price 100" with start 6 becomes "Price"
        // and "100". Both halves are built by this same method, with Cell set to null so that it
        // ends there. The second half drops its links, since their positions count from the start
        // of the whole line.
        if (block.Cell is { } cell && looks.ContainsKey(cell.Class) && cell.Start < block.Words.Length)
        {
            // A line of a table: the last cell stands at its end.
            var (start, end) = (
                Plain(block with { Words = block.Words[..cell.Start].TrimEnd(), Cell = null }),
                Plain(block with { Words = block.Words[cell.Start..], Class = cell.Class, Cell = null, Links = [] })
            );
            // Both halves have the full width and lie over each other; the alignment in the cell's
            // look is what sends it to the other end. The higher half sets the height.
            return Ui.Node(
                "line",
                Width,
                Math.Max(start.Rect.Height, end.Rect.Height),
                UiKit.TopLeft(start, 0, 0),
                UiKit.TopLeft(end, 0, 0)
            );
        }
        // On a coloured ground the text is 44 narrower than the box, but the box is just 22 higher
        // than the text, 11 above and 11 below.
        const float Air = 22;
        // Null for a class without a look; size, weight, colour and alignment then fall back to
        // those of body text, each by itself.
        var look = looks.GetValueOrDefault(block.Class);
        var text = Words(
            block,
            new TextStyle(look?.Size ?? Style.Body.Size, look?.Weight ?? Style.Body.Weight),
            look?.Color ?? Tint.Text,
            look?.Ground == null ? 0 : 2 * Air,
            look?.Align ?? Align.Left
        );
        if (look?.Ground is not { } ground)
            return text;
        // The name carries the colour, so that boxes on different grounds do not share one.
        var box = Ui.Surface(Surfaces.Slat($"page box {ground:X6}", 60, ground), Width, text.Rect.Height + Air, UiKit.At(text, .5f, .5f));
        return box.Owner;
    }

    private SceneObject Words(Page.Block block, TextStyle style, uint color, float narrower = 0, Align align = Align.Left)
    {
        var text = Ui.Paragraph(block.Words, Width - narrower, style, color, align);
        // Text without links takes no touches.
        if (block.Links.Count > 0)
        {
            text.IsTouchTarget = true;
            text.Owner.Add(
                new LinkedText
                {
                    Text = text,
                    All = block.Links,
                    Chosen = Follow,
                }
            );
        }
        return text.Owner;
    }

    /// <summary>Nearer to what it belongs to than to what stands above it.</summary>
    private SceneObject Heading(Page.Block block)
    {
        // The text stands at the bottom of its line and the 24 left over lie above it: a text of
        // 50 gives a line of 74. Moving it up by half its height brings its lower edge to the
        // line's.
        var text = Words(block, new TextStyle(38, 900), Tint.LimeText);
        return Ui.Node("heading", Width, text.Rect.Height + 24, UiKit.At(text, .5f, 0, 0, text.Rect.Height / 2));
    }

    private SceneObject Point(Page.Block block)
    {
        // Narrows the text and shifts it by the same amount, so that its right edge stays at the
        // page's: of 952 there remain 908.
        const float Indent = 44;
        var text = Words(block, Style.Body, Tint.Text, Indent);
        var mark = Ui.Surface(Surfaces.Slat("page point", 20, (Tint.LimeHigh, Tint.LimeLip)), 26, 20);
        var line = Ui.Node("point", Width, text.Rect.Height, UiKit.TopLeft(mark, 0, 12), UiKit.TopLeft(text, Indent, 0));
        return line;
    }

    private SceneObject Field(Page.Block block)
    {
        var field = Ui.Field(block.Words, Width, 100, isSecret: block.Kind == Page.BlockKind.SecretField);
        field.Owner.Add(new FirstFocus());
        // Reads the input when called, not now, when it has only just been made.
        fields[block.Address] = () => field.Text;
        return field.Owner;
    }

    private void Send(string action)
    {
        // A form may only go to the host and port its page came from. A page without an address
        // therefore sends nothing, even to a complete address.
        if (!TryResolve(action, out var target) || address == null || target.Authority != address.Authority)
            Log.Warning($"A form leads to '{action}', to which nothing is sent.");
        else
        {
            // The way back from the answer leads to the form.
            Remember();
            // The values are gathered before Load begins, and they must be, because Load clears
            // the fields. The address remains that of the form, so relative links in the answer
            // resolve against it, and Reload fetches the form again.
            Load(
                World
                    .Service<IDownloads>()
                    .Post(target.AbsoluteUri, fields.ToDictionary(static field => field.Key, static field => field.Value()))
            );
        }
    }

    private SceneObject Button(Page.Block block, ButtonLook look)
    {
        // At most 560 wide, and less on a narrow page. The line of 148 leaves 40 more than the
        // button's own 108.
        var button = Ui.Button(block.Words, look, width: Math.Min(Width, 560));
        button.onClick += () =>
        {
            if (block.Kind == Page.BlockKind.Submit)
                Send(block.Address);
            else
                Follow(block.Address);
        };
        return Ui.Node("button line", Width, 148, button);
    }

    private SceneObject Picture(string source)
    {
        // Holds the picture's place among the blocks with no height, so text can be read at once
        // and moves down when the picture arrives. An address that does not resolve leaves the
        // empty place.
        var place = Ui.Node("picture", Width, 0);
        if (!TryResolve(source, out var target))
            return place;
        place.Add(new Image { Enabled = false });
        Run(Coming());
        return place;

        IEnumerator Coming()
        {
            // The count wraps the whole request, and "finally" lowers it also when the steps end
            // early, without a picture or without a place to show it.
            picturesComing++;
            try
            {
                yield return Steps();
            }
            finally
            {
                picturesComing--;
            }
        }

        IEnumerator Steps()
        {
            var loading = WWWTextureHolder.Of(World).RequestSprite(target.AbsoluteUri);
            yield return loading;
            // Meanwhile the player may have gone on to another page.
            if (loading.Result is not { } picture || !place.Exists() || place.Get<Image>() is not { } image)
                yield break;
            // Fills the width and keeps the proportions: 400 × 300 on a width of 952 gets a height
            // of 714. The height must be set first, as the material on the next line is made for
            // it.
            place.Rect.Height = Width * picture.Size.Y / picture.Size.X;
            (image.Sprite, image.Material, image.Enabled) = (picture, ArtViews.Kite(Width, place.Rect.Height, 32), true);
            Resized?.Invoke();
        }
    }

    /// <summary>What a link tells the game; null if it leads to a page.</summary>
    private static string? MessageOf(string link) =>
        link.StartsWith(Bridge, StringComparison.OrdinalIgnoreCase) ? Uri.UnescapeDataString(link[Bridge.Length..]) : null;

    private void Follow(string link)
    {
        // Messages are sorted out first, since as addresses they would be turned down. Without a
        // current address any server's page opens inside the view; with one, host and port must
        // match, and the rest goes to the browser.
        if (MessageOf(link) is { } message)
            Message?.Invoke(message);
        else if (!TryResolve(link, out var target))
            Log.Warning($"The page leads to '{link}', which cannot be shown.");
        else if (address == null || target.Authority == address.Authority)
            LoadURL(target.AbsoluteUri);
        else
            Links.OpenOutside(World, target.AbsoluteUri);
    }

    private bool TryResolve(string link, out Uri target)
    {
        // Relative links need the current address to start from; without it just complete ones are
        // found.
        var isFound = address == null ? Uri.TryCreate(link, UriKind.Absolute, out var found) : Uri.TryCreate(address, link, out found);
        target = found!;
        // The "or" belongs to the pattern, so a link that was not found is never asked for its
        // scheme. Mail links and the like give false. The target may be null then, so callers use
        // it only after true.
        return isFound && found!.Scheme is "http" or "https";
    }

    /// <summary>Words of a text that can be pressed.</summary>
    private sealed class LinkedText : Component, IPressHandler
    {
        public required Text Text { get; init; }
        public required IReadOnlyList<Page.Link> All { get; init; }
        public required Action<string> Chosen { get; init; }

        public void OnPointerClick(PointerEvent pointer)
        {
            // The pointer's position is brought into the text's own coordinates before asking
            // which character lies there.
            var place = Text.Owner.Rect.InversePoint(new(pointer.Position, 0));
            var index = Text.IndexAt(new(place.X, place.Y));
            // A text with a single link is pressed as a whole: words are small for fingers.
            if (All.Count == 1)
            {
                Chosen(All[0].Address);
                return;
            }
            // Both ends count: a link from 5 to 9 answers to characters 5 and 9 as well. The first
            // match wins, and a press beside the links does nothing.
            foreach (var link in All)
                if (index >= link.Start && index <= link.End)
                {
                    Chosen(link.Address);
                    return;
                }
        }
    }
}

// A window onto the web.
public sealed partial class UiKit
{
    /// <summary>
    /// Used for the layout below and again for Width and ContentHeight, so that blocks are measured
    /// by the same numbers they are laid out with.
    /// </summary>
    internal const float PageMargin = 24,
        PageSpacing = 20;

    public WebView WebView(float width, float height)
    {
        // Starts without height and grows with its blocks, hanging from the top middle so that the
        // page begins at the window's upper edge.
        var content = Node("page", width, 0);
        content.Rect.Pin(new(.5f, 1), default, new(width, 0));
        content.Add(
            new LayoutGroup
            {
                Direction = Direction.Vertical,
                Spacing = PageSpacing,
                FitsContent = true,
                Padding = new(PageMargin),
            }
        );
        // Attached to the window and not to the page, so that it stays in place while the page
        // moves. It stands 8 in from the right edge.
        var bar = At(ScrollBar(height - 40, Tint.Soft), 1, .5f, -8);
        var window = Window(content, width, height);
        bar.Owner.SetParent(window);
        var scroll = window.Add(new ScrollView { Content = content.Rect, VerticalBar = bar });

        var again = Button(this.Of(Texts.Com.Retry), ButtonLook.Night);
        var problem = Column(40, Paragraph(this.Of(Texts.Err.NoAnswer), width - 80, align: Align.Center), again);
        var sign = At(FlyingKite(), .5f, .5f);
        var view = Node("web", width, height, window, sign, problem)
            .Add(
                new WebView
                {
                    Ui = this,
                    Scroll = scroll,
                    LoadingSign = sign,
                    Problem = problem,
                }
            );
        // Connected here because the button is made before the view it acts on. Reload asks for
        // the address that failed.
        again.onClick += view.Reload;
        // Hides the loading sign and the problem, so that a new view is empty and does not count
        // as loading.
        view.Clear();
        return view;
    }
}
