using Vortan.Assets.Holders;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Shell;

/// <summary>Somebody who is at home on a page.</summary>
/// <param name="Place">What lies behind him, as stages are called.</param>
/// <param name="Lines">What he has to say there. A touch brings the next one.</param>
public sealed record Host(string Place, int Fighter, params TextId[] Lines)
{
    private const int Tovi = 4,
        Okka = 8,
        Pim = 12,
        Joss = 13,
        Cob = 20,
        Vane = 23;

    public static Host OfMissions { get; } = new("OldQuay", Pim, Texts.Hom.PimList, Texts.Hom.PimTicks, Texts.Hom.PimGlue);
    public static Host OfRing { get; } = new("FestivalRing", Joss, Texts.Hom.JossBet, Texts.Hom.JossFree, Texts.Hom.JossPractice);
    public static Host OfGifts { get; } = new("MillMeadow", Tovi, Texts.Hom.ToviShook, Texts.Hom.ToviDoors, Texts.Hom.ToviFirst);
    public static Host OfNews { get; } = new("FrostStairs", Vane, Texts.Hom.VaneToday, Texts.Hom.VaneTrue, Texts.Hom.VaneNorth);
    public static Host OfFriends { get; } = new("FestivalRing", Cob, Texts.Hom.CobFriends, Texts.Hom.CobCode, Texts.Hom.CobThirteen);
    public static Host OfThings { get; } = new("LanternPier", Okka, Texts.Hom.OkkaBack, Texts.Hom.OkkaShelf, Texts.Hom.OkkaCounted);
}

/// <summary>He looks over the upper edge of what the page shows, and says something.</summary>
public sealed class PageHost : Component
{
    // Up to the page's edge, with room for what somebody carries over his shoulder.
    private const float FigureWidth = 560,
        TouchWidth = 276,
        FigureHeight = 296,
        FigureMiddle = 800,
        BubbleWidth = 560,
        BubbleHeight = 100;

    /// <summary>He ends behind the page's first part.</summary>
    private const float Behind = 36;

    /// <summary>So much lower do the page's parts begin.</summary>
    internal const float Room = 116;

    private float home;

    public required Host host { get; init; }
    public required FigureView figure { get; init; }
    public required Talk talk { get; init; }
    public required ButtonExpansion touch { get; init; }

    /// <param name="edge">Where the page's parts begin, from the top.</param>
    public static SceneObject Make(UiKit ui, Host host, float edge)
    {
        var figure = ui.Figure(FigureWidth, FigureHeight, fadesBelow: Behind);
        var words = ui.Paragraph("", BubbleWidth - 56, new TextStyle(30, 800));
        words.Owner.Rect.Height = BubbleHeight - 12;
        words.Overflow = Overflow.Fit;
        words.VerticalAlign = .5f;
        var touch = ui.Node("touch", TouchWidth, FigureHeight - Behind).Add(new Image { Color = Color.Clear });
        return ui.Node(
                "host",
                1080,
                edge + Behind,
                UiKit.TopLeft(figure, FigureMiddle - FigureWidth / 2, edge + Behind - FigureHeight),
                UiKit.TopLeft(ui.Surface(Surfaces.Paper(30), BubbleWidth, BubbleHeight, words), 28, edge - BubbleHeight - 18),
                UiKit.TopLeft(touch, FigureMiddle - TouchWidth / 2, edge + Behind - FigureHeight)
            )
            .Add(
                new PageHost
                {
                    host = host,
                    figure = figure,
                    talk = new Talk(figure, words),
                    touch = ui.Pressable(touch),
                }
            )
            .Owner;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        touch.onClick += talk.SayMore;
        home = figure.Owner.Rect.AnchoredPosition.Y;
    }

    /// <summary>One of his own lines.</summary>
    public void SpeakFreely() => talk.Begin(host.Lines);

    /// <summary>Pages that are kept ready are made long before somebody comes.</summary>
    protected override void OnEnable()
    {
        if (DataBaseRoot.IsExist)
            Run(Come());
    }

    private IEnumerator Come()
    {
        const float Distance = 5,
            Seen = .62f,
            AboveNeck = .09f,
            Rises = .32f;
        SpeakFreely();
        // What lies below this object is switched on after it.
        yield return null;
        if (figure.Animator == null)
            yield return figure.Show(host.Fighter, "HomeIdle", -8);
        var middle = figure.Neck + AboveNeck;
        figure.Frame(
            new(-.3f, middle + .04f, Distance),
            new(0, middle, 0),
            2 * MathF.Atan(Seen / 2 / Distance) * 180 / MathF.PI,
            isWhole: false,
            "HomeIdle",
            "HomeTalk"
        );
        figure.Play("HomeTalk", thenLoop: "HomeIdle");
        Tween.Between(
            this,
            FigureHeight,
            0,
            Rises,
            below => figure.Owner.Rect.AnchoredPosition = figure.Owner.Rect.AnchoredPosition with { Y = home - below },
            Eases.OutCubic
        );
    }
}

/// <summary>Somebody has several things to say, one at each touch.</summary>
public sealed class Talk(FigureView figure, Text words)
{
    private IReadOnlyList<TextId> lines = [];
    private int said;

    /// <param name="isFirst">The first line is for those who are here for the first time.</param>
    public void Begin(IReadOnlyList<TextId> lines, bool isFirst = false)
    {
        (this.lines, said) = (lines, isFirst ? 0 : words.World.Random.Next(lines.Count));
        Speak();
    }

    private void Speak() => Say(Words.Of(words.World, lines[said]));

    /// <summary>Something that is to be said just now.</summary>
    public void Say(string line)
    {
        words.Content = line;
        figure.Speak(line);
    }

    public void SayMore()
    {
        if (lines.Count == 0)
            return;
        said = (said + 1) % lines.Count;
        Speak();
        figure.Play("HomeTalk", thenLoop: "HomeIdle");
        figure.Say(FigureCall.Breath);
    }
}

/// <summary>A place of the world lies behind a page that has no picture of its own. All pages of a feature share one.</summary>
public sealed class PageGround : Component
{
    private const string Usual = "LanternPier";

    /// <summary>By the folders of screens: where the player is, he sees before he reads it.</summary>
    private static readonly Dictionary<string, string> places = new()
    {
        ["Couriers"] = "MillMeadow",
        ["Crews"] = "OldQuay",
        ["Equipment"] = "SunkenMill",
        ["Friends"] = "FestivalRing",
        ["Growth"] = "SingingQuarry",
        ["Profile"] = "OldQuay",
        ["Tandem"] = "GaleGate",
        ["Tower"] = "FrostStairs",
        ["Versus"] = "FestivalRing",
    };

    public required ArtView picture { get; init; }

    /// <summary>What is seen until the place has come.</summary>
    public required Image sky { get; init; }
    public required string place { get; init; }

    /// <param name="place">As stages are called.</param>
    public static Element[] Make(UiKit ui, string place = Usual)
    {
        var (picture, sky) = (ui.Art(1080, 1920), ui.Backdrop(Grounds.Indoors));
        picture.Owner.Rect.Stretch();
        picture.Owner.Add(
            new PageGround
            {
                picture = picture,
                sky = sky,
                place = place,
            }
        );
        return [sky, picture];
    }

    /// <summary>Behind a whole picture it would cost as much as that.</summary>
    protected override void OnUpdate() => sky.Enabled = picture.Image is not { Sprite: not null, Enabled: true, Alpha: 1 };

    protected override void OnEnable()
    {
        if (picture.Image.Sprite == null)
            Show(PageHolder.GetGround(place));
    }

    /// <param name="create">The function in which a page is made lies in the page's folder.</param>
    internal static string PlaceOf(Delegate create) =>
        create.Method.DeclaringType?.Namespace is { } folder
            ? places.GetValueOrDefault(folder[(folder.LastIndexOf('.') + 1)..], Usual)
            : Usual;

    public void Show(PictureKey ground) => picture.Show(ground);
}
