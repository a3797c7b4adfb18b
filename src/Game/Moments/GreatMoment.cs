using Vortan.Assets;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Items;

namespace Vortan.Game.Moments;

/// <summary>Somebody who celebrates, and what stands at his feet.</summary>
public readonly record struct Celebrant(int Fighter, string Words = "");

/// <summary>
/// Something that the player has waited for: a face, then the light breaks out, and his fighters stand there whole and cheer. It takes
/// some four seconds. A hasty tap only brings the light at once, the next one goes on; when there are gifts to look at, it stays until
/// the player has seen them.
/// <code>yield return Root.Open&lt;GreatMoment&gt;(moment => moment.Setting(word, title, fighters: [new(id, level)]));</code>
/// </summary>
public class GreatMoment : SceneBase, IPiled, IGreat
{
    public sealed record Parts(
        AnimationContller Screen,
        AnimationContller Movements,
        FigureView Figures,
        MomentStage Stage,
        Image Ground,
        SunFlash Rays,
        Confetti Confetti,
        Text Word,
        Text Title,
        Text Detail,
        Text[] Names,
        FrameIcon[] Things,
        FrameIcon[] Faces,
        ButtonExpansion Close
    );

    private const int MostThings = 5,
        MostFaces = 7,
        DetailHeight = 110,
        NameOfOne = 1000,
        NameOfMany = 268;
    private const float Strikes = .15f,
        Lasts = 2.1f,
        LastsForEach = .35f;

    /// <summary>Seconds that belong to the face alone, and in which the camera then goes back.</summary>
    private const float Waits = .65f,
        Opens = .55f,
        Lives = 6;

    /// <summary>Seconds for which nothing ends it once the light has broken out: whoever taps fast has seen it, too.</summary>
    private const float Stays = 1.1f;

    /// <summary>In the movement of whoever has won.</summary>
    private const float ArmsRise = .55f;

    /// <summary>The part of the way back that it goes meanwhile.</summary>
    private const float Nearer = .06f;

    /// <summary>Metres. The camera comes closer to whoever is smaller and stands alone.</summary>
    private const float Tall = 2.15f;
    private const float FieldOfView = 42.7f;

    /// <summary>Metres.</summary>
    private const float TeamLower = .32f;

    /// <summary>Faces are looked at from so many times further away, through a longer lens: from near, a head is all nose and has no neck.</summary>
    private const float Further = 1.5f,
        LongLens = 29.2f;

    /// <summary>Metres of ground for somebody alone, and for a team.</summary>
    internal const float GroundOfOne = 2.1f;
    private const float GroundOfAll = 3;

    private readonly Parts parts;
    private readonly List<Animator> cheering = [];
    private IReadOnlyList<Celebrant> fighters = [];
    private bool hasMore;
    private float lasts;
    private MomentPlace place = MomentPlace.Meadow;

    /// <summary>Where the camera begins and ends, and what it looks at.</summary>
    private (Vector3 From, Vector3 At) first,
        whole;

    protected GreatMoment(Parts parts) => (this.parts, sceneType, animationContller) = (parts, SceneType.Etc, parts.Screen);

    public ButtonExpansion closeButton => parts.Close;

    /// <summary>Where it happens, unless somebody names another place.</summary>
    protected virtual MomentPlace Place => MomentPlace.Meadow;

    /// <summary>What is heard when the light breaks out.</summary>
    protected virtual int Fanfare => place.Fanfare;

    [Screen("GreatMoment")]
    private static SceneObject View(UiKit ui) => Build(ui, static parts => new GreatMoment(parts));

    protected static SceneObject Build(UiKit ui, Func<Parts, GreatMoment> create)
    {
        var (figures, rays, confetti) = (ui.Figure(1080, 1920), ui.SunFlash(1900), ui.Confetti(90));
        var ground = ui.Picture(Ground());
        var (word, title, detail) = (
            ui.BigWord("", UiKit.WordLook.Gold, 940, 160),
            ui.Label("", Style.Name with { Size = 60, Outline = 6 }, width: 1000, align: Align.Center),
            ui.Label("", Style.Cell with { Outline = 5 }, width: 980, align: Align.Center, height: DetailHeight)
        );
        title.Overflow = detail.Overflow = Overflow.Fit;
        // One line or two, the first stands at the same place.
        detail.VerticalAlign = 0;
        var names = Enumerable
            .Range(0, FigureView.Most)
            .Select(_ => ui.Label("", Style.Number with { Outline = 6 }, width: NameOfOne, align: Align.Center))
            .ToArray();
        foreach (var name in names)
            name.Overflow = Overflow.Fit;
        var things = Enumerable.Range(0, MostThings).Select(_ => ui.FrameIcon(164)).ToArray();
        var faces = Enumerable.Range(0, MostFaces).Select(_ => ui.FrameIcon(132)).ToArray();
        var close = ui.Button(Texts.Com.Close, width: 480, height: 120);
        close.seType = ButtonExpansion.SeType.Close;
        var flash = ui.Node("flash").Add(new Image());
        flash.Owner.Rect.Stretch();
        var gains = ui.Node(
            "gains",
            1080,
            1920,
            [
                .. names.Select(static name => UiKit.At(name, .5f, 1, 0, -1640)),
                UiKit.At(ui.Row(18, [.. things.Select(static thing => (Element)thing)]), .5f, 0, 0, 300),
                UiKit.At(ui.Row(14, [.. faces.Select(static face => (Element)face)]), .5f, 0, 0, 274),
            ]
        );
        var leave = ui.Node("leave", 1080, 1920, UiKit.At(close, .5f, 0, 0, 120));
        var page = ui.Node(
            "page",
            1080,
            1920,
            [
                UiKit.At(rays, .5f, 1, 0, -860),
                UiKit.At(ground, .5f, .5f),
                UiKit.TopLeft(figures, 0, 0),
                Named("word", word, 1, 230, 200),
                Named("title", title, 1, 350, 90),
                Named("detail", detail, 1, 400 + DetailHeight / 2, DetailHeight),
                UiKit.At(confetti, .5f, .5f),
                UiKit.At(gains, .5f, .5f),
                UiKit.At(leave, .5f, .5f),
            ]
        );
        flash.Owner.SetParent(page, keepWorld: false);
        var stage = page.Add(new MomentStage { Figures = figures, Painted = [ground, rays] });
        // Nothing is white and nothing is told before the light breaks out.
        foreach (var part in (string[])["flash", "word", "title", "detail", "gains", "leave"])
            page.FindDeep(part)!.Add(new CanvasGroup { Alpha = 0 });
        GreatMoment moment = null!;
        var movements = ui.States(page, ("come", Come()));
        var screen = ui.Screen(
            animation =>
                moment = create(
                    new(animation, movements, figures, stage, ground, rays, confetti, word, title, detail, names, things, faces, close)
                ),
            ui.Backdrop(Grounds.Dawn),
            page
        );
        close.onClick += () => moment.Root.CloseScene(closeTargetScene: moment);
        return screen;

        SceneObject Named(string name, Text text, float anchor, float down, float height) =>
            UiKit.At(ui.Node(name, 1000, height, UiKit.At(text, .5f, .5f)), .5f, anchor, 0, -down);
    }

    /// <summary>The word strikes with the light; whatever it is about follows with the wind.</summary>
    private static Move Come()
    {
        return Move.Fade(.5f, 0, .35f)
            .On("flash")
            .With(Late("word", Strikes, Move.Scale(2.8f, 1, .3f, Eases.OutBack).With(Move.Fade(0, 1, .1f))))
            .With(Late("title", Strikes + .25f, Move.Slide(new(-40, 0), default, .25f, Eases.OutCubic).With(Move.Fade(0, 1, .15f))))
            .With(Late("detail", Strikes + .35f, Move.Slide(new(-40, 0), default, .25f, Eases.OutCubic).With(Move.Fade(0, 1, .15f))))
            .With(Late("gains", Opens, Move.Fade(0, 1, .2f)))
            .With(Late("leave", Stays, Move.Fade(0, 1, .2f)));

        static Move Late(string name, float start, Move move) => Move.Fade(0, 0, .01f).With(move.After(start)).On(name);
    }

    /// <param name="fighters">Three stand there, the first in the middle, and further ones show their faces; the player's party when nobody is named.</param>
    /// <param name="place">The usual one of this kind of moment when null.</param>
    public void Setting(
        string word,
        string title = "",
        string detail = "",
        IEnumerable<ItemParamData>? things = null,
        IReadOnlyList<Celebrant>? fighters = null,
        MomentPlace? place = null
    )
    {
        this.place = place ?? Place;
        (parts.Word.Content, parts.Title.Content, parts.Detail.Content) = (word, title, detail);
        // Without a title there is room above.
        parts.Detail.Owner.Rect.AnchoredPosition = new(0, title == "" ? 60 : 0);
        this.fighters = [.. (fighters is { Count: > 0 } ? fighters : Party()).Take(FigureView.Most)];
        var others = fighters?.Skip(FigureView.Most).Take(MostFaces).ToArray() ?? [];
        var shown = things?.Take(MostThings).ToArray() ?? [];
        hasMore = shown.Length + others.Length > 0;
        // A few are seen as large as there is room for.
        parts.Faces[0].Owner.Parent!.Transform.LocalScale = new(others.Length <= 5 ? 1.25f : 1);
        foreach (var (i, icon) in parts.Faces.Index())
        {
            icon.Owner.Active = i < others.Length;
            if (icon.Owner.Active)
                ShowFace(icon, others[i].Fighter);
        }
        foreach (var (i, icon) in parts.Things.Index())
        {
            icon.Owner.Active = i < shown.Length;
            if (icon.Owner.Active)
                icon.ShowItem(shown[i]);
        }
        // Gifts wait until they have been looked at; friends only cheer a little longer.
        lasts = shown.Length > 0 ? float.PositiveInfinity : Lasts + LastsForEach * others.Length;
        parts.Close.Owner.Active = shown.Length > 0;
    }

    /// <summary>With his name, as those of the large ones stand close above.</summary>
    private void ShowFace(FrameIcon icon, int fighter)
    {
        var parameter = UserDataRoot.Instance.characterParameter;
        icon.ShowOwn(fighter, parameter.GetLevel(fighter), parameter.GetRank(fighter))
            .Label(Words.Of(World, Kind.CHARACTER_NAME, fighter), Tint.White);
    }

    /// <summary>Brings what a moment needs while the player still reads what comes before it, so that it then comes at once.</summary>
    /// <param name="fighters">The player's party when nobody is named.</param>
    public static void Prepare(World world, MomentPlace place, IEnumerable<int>? fighters = null)
    {
        var reserve = AssetReserve.Begin(world);
        reserve.Bring<StageModel>(place.Asset);
        foreach (var fighter in (fighters ?? Party().Select(static one => one.Fighter)).Take(FigureView.Most))
            reserve.BringFighter(fighter);
    }

    /// <param name="without">Whoever has just been beaten does not celebrate it.</param>
    public static IReadOnlyList<Celebrant> Party(int without = -1) =>
        [.. UserDataRoot.Instance.UserData.party.Fighters.Where(id => id != without).Select(static id => new Celebrant(id))];

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            cheering.Clear();
            var standing = FigureView.Places(fighters.Count);
            parts.Figures.IsCarried = place.IsWindy;
            yield return parts.Figures.Gather([.. fighters.Select(static one => one.Fighter)], ["TalkHappy"], come: Await);
            // Also a tall one with his arms in the air stays below the words.
            whole = (new(0, 1.4f, 5.1f + .6f * standing.Count), new(0, 1.1f + .025f * standing.Count, 0));
            if (standing.Count == 1)
            {
                var near = Math.Clamp(parts.Figures.Top / Tall, .7f, 1);
                whole = hasMore ? (new(0, 1.4f, 5.55f), new(0, 1.12f, 0)) : (new(0, 1.4f, 4.8f), new(0, 1.187f, 0));
                whole = (whole.From * near, whole.At * near);
            }
            else if (!hasMore)
                // Nothing else is shown below them.
                whole.At.Y += TeamLower;
            parts.Figures.StandOn(parts.Ground, standing.Count == 1 ? GroundOfOne : GroundOfAll);
            yield return parts.Stage.Enter(place.Asset, place.Dim, place.Turn);
            AssetReserve.Release(World);
            Look(1);
            foreach (var (i, name) in parts.Names.Index())
            {
                name.Content = fighters.ElementAtOrDefault(i).Words ?? "";
                // Whoever stands alone has room for news in large letters.
                name.Transform.LocalScale = new(standing.Count == 1 ? 1.7f : 1);
                name.Owner.Rect.SizeDelta = name.Owner.Rect.SizeDelta with { X = standing.Count == 1 ? NameOfOne : NameOfMany };
                if (i < standing.Count)
                    name.Owner.Rect.AnchoredPosition = new(
                        parts.Figures.Aside(standing[i].Place),
                        parts.Faces[0].Owner.Active ? -1462
                            : standing.Count == 1 ? -1780
                            : -1640
                    );
            }
            // Only now he stands as he does when the picture begins.
            yield return null;
            first = Begin();
            Look(0);
            base.BeforeLoad(loadEvent);
        }
    }

    /// <summary>Eyes that wait for something are open: laughing comes with the light.</summary>
    private void Await(Animator body)
    {
        cheering.Add(body);
        body.Get<Figure>()?.Mood = Expression.Smile;
        body.Get<FigureLife>()?.Blinks = false;
    }

    public override void Dispose()
    {
        parts.Stage.Leave();
        base.Dispose();
    }

    private bool BeginsAtFace => cheering.Count > 0 && place.Way != MomentWay.FromSky;

    private (Vector3 From, Vector3 At) Begin()
    {
        if (cheering is not [var body, ..])
            return whole;
        if (place.Way == MomentWay.FromSky)
            return (new(-2.2f, 3.9f, 6.6f), new(0, .9f, -2));
        var eyes = parts.Figures.HeadOf(body) + new Vector3(0, .12f, 0);
        var way = place.Way switch
        {
            MomentWay.FromBelow => new Vector3(.4f, -.45f, 1.5f),
            MomentWay.FromSide => new Vector3(1.15f, -.1f, 1.35f),
            _ => new Vector3(.34f, -.06f, 1.3f),
        };
        return (eyes + Further * way, eyes);
    }

    /// <summary>Around those who stand there, until all of them are seen.</summary>
    private void Look(float way)
    {
        var (from, to) = (Around(first.From), Around(whole.From));
        var (sin, cos) = MathF.SinCos(float.Lerp(from.X, to.X, way));
        var distance = float.Lerp(from.Z, to.Z, way);
        parts.Figures.Look(
            new(sin * distance, float.Lerp(from.Y, to.Y, way), cos * distance),
            Vector3.Lerp(first.At, whole.At, way),
            float.Lerp(BeginsAtFace ? LongLens : FieldOfView, FieldOfView, way)
        );

        static Vector3 Around(Vector3 eye) => new(MathF.Atan2(eye.X, eye.Z), eye.Y, new Vector2(eye.X, eye.Z).Length());
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            // Who has been tapping on all the way here taps anywhere.
            var nearing = Tween.Between(this, 0, Nearer, Waits, Look, Eases.Linear);
            yield return this.WaitForTap(Waits, cueId: -1);
            Stop(nearing);
            yield return Show();
            yield return this.WaitForTap(lasts, (int)ButtonExpansion.SeType.Tap);
            Root.CloseScene(closeTargetScene: this);
        }
    }

    private IEnumerator Show()
    {
        World.FindService<ISystemSound>()?.Play(Fanfare);
        parts.Movements.Play("come");
        parts.Rays.PlayStart();
        foreach (var animator in cheering)
        {
            animator.Get<Figure>()?.Mood = null;
            animator.Get<FigureLife>()?.Blinks = true;
            // Arms fly up at once, whatever else he would do after a fight.
            animator.CrossFade("DemoWinAgain", .12f, startSeconds: ArmsRise);
        }
        parts.Figures.Say(FigureCall.Cheer);
        Tween.Between(this, Nearer, 1, Opens, Look);
        parts.Stage.Brighten();
        yield return Wait.Seconds(Strikes);
        if (place.HasPaper)
            parts.Confetti.Salute();
        yield return Wait.Seconds(Opens);
        // Nothing stands quite still while they cheer.
        Tween.Between(this, 1, 1 - Nearer, Lives, Look, Eases.Linear);
        yield return Wait.Seconds(Stays - Strikes - Opens);
    }

    /// <summary>The festival's ring, on which they stand.</summary>
    internal static Sprite Ground() =>
        Surfaces.Paint(
            "moment ground",
            1080,
            330,
            default,
            0,
            static (p, box) =>
            {
                void Disc(float y, float width, float height, uint color, float alpha = 1)
                {
                    using var disc = Shapes.Build(path => path.AddOval(Shapes.Area(box.MidX - width / 2, y - height / 2, width, height)));
                    p.Fill(disc, color, alpha);
                }
                Disc(190, 1060, 270, 0x3A1F66);
                Disc(150, 1060, 270, 0x6249A0);
                Disc(150, 1000, 246, Tint.Lime);
                Disc(150, 968, 234, 0x7E62C4);
                Disc(150, 560, 124, Tint.White, .12f);
            }
        );
}
