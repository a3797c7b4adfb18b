using Vortan.Assets;
using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;
using Vortan.Game.Items;

namespace Vortan.Game.Draws.Production;

/// <summary>The entrance of a drawn fighter: light, a landing, a name and a voice.</summary>
public sealed class FighterEntrance : Component
{
    /// <summary>By how much the arrival of one rarity is greater than that of another.</summary>
    /// <param name="Sky">The light of the place.</param>
    /// <param name="Pillar">Half the width of the light that the fighter comes down in.</param>
    /// <param name="Glitter">How much glitter stays in the air.</param>
    private readonly record struct Greatness(uint Sky, float Wind, float Shine, float Pillar, int Glitter);

    private const int Gold = 1,
        Best = 2;

    private static readonly Greatness[] ranks =
    [
        new(0xFFFFFF, .2f, 0, 0, 0),
        // The sky is an evening sky for the rarest fighters.
        new(0xFFDCA4, .3f, .3f, .24f, 14),
        new(0xFFFFFF, .5f, 0, .34f, 34),
    ];

    /// <summary>Length of the pose that the ultimate art begins with.</summary>
    private const float Gathers = 1.1f,
        Landing = .55f,
        GreetsAfter = 1.9f,
        // The rarest fighters are shown from close up first.
        FaceLasts = 1.1f,
        FaceLeaves = .7f,
        // All others too, but only until a tap would lead on.
        GlanceLasts = .55f,
        // The camera's way to the face, as a share.
        LowestEye = -.1f,
        HighestEye = .7f,
        HatHeight = .42f,
        // From the neck up, when the face fills the picture.
        HatInFace = .40f,
        HandLength = .2f,
        Fitting = 1.74f,
        // To both sides, in metres.
        HalfWidth = .66f;

    /// <summary>The places from which fighters come, by the number of their home.</summary>
    private static readonly int[] stages = [3, 1, 4, 2, 5, 6, 7];

    /// <summary>Camera angles for the landing, which take turns: from below, from the side, and from above.</summary>
    private static readonly (Vector3 Eye, Vector3 At, float Aside)[] ways =
    [
        (new(.2f, .55f, 3.1f), new(0, 2.6f, -1), -.35f),
        (new(2.4f, .5f, 2.3f), new(0, 1.7f, -.4f), .75f),
        (new(-1.7f, 3.1f, 3.4f), new(0, .7f, 0), -.9f),
    ];

    private static readonly string[] hands = ["h_L_Middle1", "h_R_Middle1"];

    private NightLook arrived;
    private Routine? hasty,
        speaking,
        signs;
    private int spoken = -1;
    private float lived,
        greets,
        faceLasts,
        fit = 1,
        middle;

    public required NightPier pier { get; init; }
    public required CanvasGroup words { get; init; }
    public required AnimationContller animation { get; init; }
    public required EntranceWords plain { get; init; }

    /// <summary>For the best: the name as wide as the picture.</summary>
    public required EntranceWords grand { get; init; }
    public required ArtView portrait { get; init; }
    public required Image portraitFrame { get; init; }

    /// <summary>On the card and beside the great name, which comes without the card.</summary>
    public required AnimationContller[] newTags { get; init; }
    public required Confetti confetti { get; init; }

    /// <summary>Whitens the whole picture for a moment.</summary>
    public event Action? lightBreaksOut;

    public static FighterEntrance Make(UiKit ui, NightPier pier)
    {
        const int PortraitWidth = 250,
            PortraitHeight = 348,
            Corner = 34;
        var (plain, grand) = (EntranceWords.Make(ui, "plain", 720, 128), EntranceWords.Make(ui, "grand", 1000, 300));
        var (portrait, frame) = (
            ui.Art(PortraitWidth, PortraitHeight, Corner),
            ui.Picture(Frame(0, PortraitWidth, PortraitHeight, Corner))
        );
        SceneObject New() => ui.Tag(Texts.Hom.New, (Tint.Coral, Tint.CoralDeep), Tint.White, 60).Owner;
        var (newCard, newName) = (UiKit.At(New(), 1, 1, -50, -2), UiKit.TopLeft(New(), 500, 18));
        var card = ui.Node("portrait", PortraitWidth, PortraitHeight, portrait, frame, newCard);
        newName.SetParent(grand.Owner);
        AnimationContller Follow(SceneObject tag) =>
            ui.States(tag, ("new", Move.Fade(0, 1, .1f).With(Move.Scale(2.4f, 1, .3f, Eases.OutBack))));
        var confetti = ui.Confetti(60);
        var body = ui.Node(
            "entrance",
            1080,
            1920,
            UiKit.TopLeft(ui.ShadeBelow(720), 0, 1200),
            UiKit.TopLeft(card, 40, 1380),
            UiKit.TopLeft(plain, 318, 1370),
            UiKit.TopLeft(grand, 40, 1210),
            UiKit.At(confetti, .5f, .55f)
        );
        // With the wind: the name after the card.
        var come = Move.Fade(0, 0, 0)
            .On("plain")
            .With(Move.Fade(0, 0, 0).On("portrait"))
            .With(Move.Fade(0, 0, 0).On("grand"))
            .Then(
                Move.Fade(0, 1, .16f)
                    .On("portrait")
                    .With(Move.Slide(new(-260, 0), default, .32f, Eases.OutBack).On("portrait"))
                    .With(Move.Fade(0, 1, .16f).On("plain").After(.14f))
                    .With(Move.Slide(new(-160, 0), default, .34f, Eases.OutCubic).On("plain").After(.14f))
            );
        // A great name falls onto the picture.
        var comeGrandly = Move.Fade(0, 0, 0)
            .On("plain")
            .With(Move.Fade(0, 0, 0).On("portrait"))
            .With(Move.Fade(0, 1, .1f).On("grand"))
            .With(Move.Scale(1.9f, 1, .26f, Eases.OutCubic).On("grand"));
        return body.Add(
            new FighterEntrance
            {
                pier = pier,
                words = body.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false }),
                animation = ui.States(body, ("come", come), ("comeGrandly", comeGrandly)),
                plain = plain,
                grand = grand,
                portrait = portrait,
                portraitFrame = frame,
                newTags = [Follow(newCard), Follow(newName)],
                confetti = confetti,
            }
        );
    }

    /// <summary>The fighter's home; null if the tables don't say it.</summary>
    public static string? HomeOf(int fighter)
    {
        var home = Master.character_property_master.GetData(fighter)?.character_tribe1_id ?? 0;
        var stage = home >= 0 && home < stages.Length ? stages[home] : stages[0];
        return Master.stage_master.data.Find(row => row.battle_stage_id == stage) is { } row
            ? $"Stage/Data/{row.battle_stage_asset_name}"
            : null;
    }

    /// <summary>The place of the entrance: the fighter's home, and for the rarest the home of their wind.</summary>
    public static string? PlaceOf(Drawn drawn) =>
        drawn.Rarity == Best && Winds.Of(drawn.Fighter) is { } wind ? $"Stage/Data/Stage_Realm{wind}" : HomeOf(drawn.Fighter);

    /// <summary>Ends when the player has seen enough to go on.</summary>
    public IEnumerator Enter(Drawn drawn)
    {
        var (rank, isBest) = (ranks[drawn.Rarity], drawn.Rarity == Best);
        words.Alpha = 0;
        (isBest ? grand : plain).Show(drawn);
        portraitFrame.Sprite = Frame(drawn.Rarity, 250, 348, 34);
        foreach (var tag in newTags)
            tag.Owner.Active = false;
        portrait.Replace(
            CharacterDetailedHolder.GetCard(
                drawn.Fighter,
                UserDataRoot.IsExist && UserDataRoot.Instance.characterParameter.GetPlentyRank(drawn.Fighter) > 0
            )
        );
        var color = isBest
            ? Color.Hex(Emblem.Attributes[Winds.Of(drawn.Fighter) ?? "GRN"].Top)
            : GachaProductionManager.ColorOf(drawn.Rarity);

        if (PlaceOf(drawn) is { } bundle)
        {
            var loading = AssetLoader.Take<StageModel>(bundle);
            yield return loading;
            if (loading.Result is { } place)
                pier.Visit(place);
        }
        if (pier.Sky is { } sky)
            (sky.Hand, sky.ShineColor) = (null, color);
        if (isBest)
            yield return Gather(drawn.Fighter, color);
        var way = ways[isBest ? 0 : drawn.Fighter % ways.Length];
        pier.Show(
            pier.Look with
            {
                Eye = way.Eye,
                At = way.At,
                Lens = 46,
                Wind = rank.Wind,
                Shine = rank.Shine,
                Stars = 0,
                Sky = Color.Hex(rank.Sky),
            }
        );
        if (!isBest)
        {
            pier.figure.Clear();
            World.Play(SystemCue.sys_gasha_card_hero + drawn.Rarity);
            yield return pier.figure.Show(drawn.Fighter, "DemoStart");
            // The face comes first.
            Life?.Blinks = false;
        }
        // The fighter comes down inside the light, not after it.
        Burst(color, rank);
        pier.Act("DemoStart", changeOver: 0);
        speaking = Run(Speak(spoken = drawn.Fighter));
        // The name comes at the same time, because a touch may go on after the landing.
        if (!isBest)
            ShowWords(plain, "come", drawn);
        (fit, middle) = (1, 0);
        var landing = pier.Look;
        var to = landing with { Eye = new(way.Aside, isBest ? .8f : 1.15f, 4.3f), At = new(0, isBest ? .66f : .78f, 0), Lens = 33 };
        for (var time = 0f; time < Landing; time += World.Clock.Delta)
        {
            pier.Show(NightLook.Lerp(landing, to, Eases.OutCubic(time / Landing)));
            yield return null;
        }
        if (isBest)
        {
            yield return LookAtHim(to);
            lightBreaksOut?.Invoke();
            World.Play(SystemCue.sys_gasha_great_name);
            ShowWords(grand, "comeGrandly", drawn);
        }
        (arrived, lived, greets) = (to, 0, GreetsAfter);
        faceLasts = drawn.Rarity switch
        {
            Gold => FaceLasts,
            Best => -FaceLeaves,
            _ => GlanceLasts,
        };
        pier.Show(FaceFirst(Whole(to, isBest ? 1 : 0)));
        if (drawn.Rarity > 0)
            confetti.Salute();
    }

    private void ShowWords(EntranceWords who, string movement, Drawn drawn)
    {
        words.Alpha = 1;
        animation.Play(movement);
        pier.figure.Speak(who.greeting.Content);
        signs = Run(Signs());

        // Nothing waits for them: a tap leads on at any moment.
        IEnumerator Signs()
        {
            yield return who.ShowRarity(drawn.Rarity);
            foreach (var tag in newTags)
            {
                tag.Owner.Active = drawn.IsNew;
                tag.Play("new");
            }
        }
    }

    /// <summary>
    /// The rarest fighters gather wind first, as before their ultimate art. The picture grows dark except for the face, then the light
    /// breaks out. A tap brings it at once.
    /// </summary>
    private IEnumerator Gather(int fighter, Color color)
    {
        const float Dim = .55f;
        pier.figure.Clear();
        pier.figure.IsCarried = true;
        yield return pier.figure.Show(fighter, "UltimateOpening");
        pier.figure.IsCarried = false;
        if (Life == null)
            yield break;
        pier.Act("UltimateOpening", changeOver: 0);
        Life?.Blinks = false;
        // Silence and a gust, then the light while the wind gathers.
        World.Play(SystemCue.sys_gasha_card_hero + Best);
        var (day, dark) = (pier.Look, Color.Lerp(color, Color.Hex(Tint.Night500), Dim));
        // From the direction of the eyes, or a raised face would show only the chin.
        var facing = Facing;
        yield return Film(
            Gathers,
            share =>
            {
                // A friendly face at the end.
                if (Life?.Figure is { Expression: Expression.Serious or Expression.Fierce } face)
                    face.Expression = Expression.Calm;
                var eyes = Eyes;
                facing = Vector3.Lerp(facing, Facing, Soon(World.Clock.Delta));
                return day with
                {
                    Eye = eyes + facing * (3.2f - .8f * share) + new Vector3(.54f - .4f * share, 0, 0),
                    At = eyes - new Vector3(0, .06f, 0),
                    Lens = 22.6f,
                    Wind = .7f,
                    Stars = .6f,
                    Shine = 0,
                    Sky = Color.Lerp(day.Sky, dark, Math.Min(1, share * 4)),
                };
            }
        );
        pier.Show(day);
        lightBreaksOut?.Invoke();
    }

    /// <summary>First the whole fighter from below, then the face, which begins to smile. A tap goes on.</summary>
    private IEnumerator LookAtHim(NightLook to)
    {
        const float Rises = 1.3f,
            Face = 1.7f;
        if (Life == null)
            yield break;
        var isHasty = false;
        yield return Film(
            Rises,
            share =>
                Whole(
                    to with
                    {
                        Eye = new(1.25f - .5f * share, .3f + .25f * share, 3.3f),
                        At = new(0, .7f + .25f * share, 0),
                        Lens = 40,
                    },
                    Soon(World.Clock.Delta)
                ),
            () => isHasty = true
        );
        if (!isHasty)
            yield return Film(
                Face,
                share =>
                {
                    // Even stern fighters smile at the end.
                    if (share > .3f && Life?.Figure is { Expression: Expression.Serious or Expression.Calm } face)
                        face.Expression = Expression.Smile;
                    OpenEyes();
                    return to with
                    {
                        Eye = Eyes + new Vector3(-.85f + .42f * share, -.16f, 2.6f - .33f * share),
                        At = Eyes - new Vector3(0, .05f, 0),
                        Lens = 19.5f,
                    };
                }
            );
        Life?.Blinks = true;
    }

    private FigureLife? Life => pier.figure.Animator is { } body && body.Exists() ? body.Get<FigureLife>() : null;

    private Vector3 Eyes => pier.figure.HeadOf(pier.figure.Animator!) + new Vector3(0, .08f, 0);

    private Vector3 Facing
    {
        get
        {
            var way = FigureView.FacingOf(pier.figure.Animator!);
            return Vector3.Normalize(way with { Y = Math.Clamp(way.Y, LowestEye, HighestEye) });
        }
    }

    private IEnumerator Film(float seconds, Func<float, NightLook> look, Action? tapped = null)
    {
        var isTapped = false;
        hasty = Run(SceneRoot.Instance.activeScene!.WaitForTap(() => isTapped = true));
        for (var time = 0f; time < seconds && !isTapped; time += World.Clock.Delta)
        {
            pier.Show(look(time / seconds));
            Rest();
            yield return null;
        }
        Stop(hasty);
        if (isTapped)
            tapped?.Invoke();
    }

    public void Leave()
    {
        Stop(hasty);
        Stop(speaking);
        Stop(signs);
        words.Alpha = 0;
        // The last fighter is gone before the next light.
        pier.figure.Clear();
        pier.Return();
        CardVoice.Release(spoken);
    }

    /// <summary>The picture goes on moving while the player looks.</summary>
    public void Live(float seconds)
    {
        lived += seconds;
        // Each fighter has a pose of their own.
        if (lived > greets && pier.figure.Animator is { } body && body.Exists() && body.StateName() == "Arrived")
        {
            greets = lived + 3 * GreetsAfter;
            pier.figure.Play("HomeGreet", "Arrived");
        }
        var sway = new Vector3(.3f * MathF.Sin(lived * .35f), .06f * MathF.Sin(lived * .5f), 0);
        pier.Show(FaceFirst(Whole(arrived with { Eye = arrived.Eye + sway }, Soon(seconds))));
        Rest();
    }

    /// <summary>The camera moves back from the face to the whole fighter. A touch doesn't wait for it.</summary>
    private NightLook FaceFirst(NightLook whole)
    {
        var back = Math.Clamp((lived - faceLasts) / FaceLeaves, 0, 1);
        if (back >= 1 || pier.figure.Animator is not { } body || !body.Exists())
        {
            Life?.Blinks = true;
            return whole;
        }
        OpenEyes();
        var away = Math.Clamp(pier.figure.Crown / HatInFace, 1, 1.4f);
        var face = whole with
        {
            // So near that only the shoulders are seen. In a wider picture, stretched arms would be cut off.
            // From far enough, and a little from below: seen from near and above, a bowed head is huge and hides its neck.
            Eye = Eyes + new Vector3(MathF.Sign(arrived.Eye.X) * .56f, -.30f, 3.0f - .2f * lived) * away,
            // The name stands below.
            At = Eyes - new Vector3(0, .14f * away, 0),
            Lens = 21,
        };
        return NightLook.Lerp(face, whole, Eases.InOutSine(back));
    }

    /// <summary>
    /// Fighters land crouched and then stand up. The camera goes back far enough to show the whole fighter with hands and weapon.
    /// </summary>
    private NightLook Whole(NightLook look, float share)
    {
        if (pier.figure is { Animator: { } body, Reach: var (left, right) } && body.Exists())
        {
            var wanted = MathF.Max(Top(body) / Fitting, (left + right) / 2 / HalfWidth);
            fit += Math.Max(0, Math.Clamp(wanted, 1, 1.6f) - fit) * share;
            middle += ((right - left) / 2 - middle) * share;
        }
        var aside = new Vector3(middle, 0, 0);
        return look with { Eye = look.Eye * fit + aside, At = look.At * fit + aside };
    }

    /// <summary>Eyes stay open in close-up: no winks, and no laughing with closed eyes.</summary>
    private void OpenEyes()
    {
        if (Life?.Figure is { Expression: Expression.Wink } or { Expression: Expression.Joy, LaughsWithOpenEyes: false })
            Life.Figure.Expression = Expression.Smile;
    }

    private static float Soon(float seconds) => 1 - MathF.Exp(-9 * seconds);

    /// <summary>Height of the hat, or of a raised hand.</summary>
    private float Top(Animator body) =>
        hands
            .Select(hand => body.Owner.FindDeep(hand)!.Transform.Position.Y - body.Owner.Transform.Position.Y + HandLength)
            .Append(pier.figure.HeadOf(body).Y + HatHeight)
            .Max();

    /// <summary>The pose stays until the player goes on.</summary>
    private void Rest()
    {
        if (
            pier.figure.Animator is { } animator
            && animator.Exists()
            && animator.StateName() == "DemoStart"
            && animator.NormalizedTime() > .72f
        )
            pier.Act("Arrived");
    }

    private void Burst(Color color, Greatness rank)
    {
        if (pier.Sky is not { } sky || rank.Pillar == 0)
            return;
        var light = new SceneObject("arrival", sky.Owner);
        var shining = Color.Lerp(color, Color.White, .3f);
        light.Add(
            new Pillar
            {
                Color = color,
                Height = 7,
                HalfWidth = rank.Pillar,
                Duration = Landing,
            }
        );
        light.Add(
            new ParticleSystem
            {
                Burst = 80,
                MostParticles = 90,
                Duration = .1f,
                Radius = .5f,
                StartSpeed = new(1.5f, 5.5f),
                StartSize = new(.05f, .14f),
                StartColor = shining,
                Life = new(.6f, 1.6f),
                Gravity = new(0, -3, 0),
                Drag = .8f,
            }
        );
        light.Add(
            new ParticleSystem
            {
                Rate = rank.Glitter,
                MostParticles = 4 * rank.Glitter,
                Loops = true,
                Radius = 2.6f,
                StartSpeed = new(.05f, .3f),
                StartSize = new(.02f, .07f),
                StartColor = shining,
                Life = new(1.5f, 3.5f),
                Gravity = new(0, .12f, 0),
                Clear = 2,
            }
        );
        Run(Fade());

        // While the picture lasts.
        IEnumerator Fade()
        {
            var body = pier.figure.Animator;
            while (body != null && body.Exists())
                yield return null;
            if (light.Exists())
                light.Destroy();
        }
    }

    private static IEnumerator Speak(int fighter)
    {
        yield return CardVoice.Load(fighter);
        CardVoice.Play(fighter);
    }

    private static Sprite Frame(int rarity, int width, int height, int corner) =>
        Surfaces.Paint(
            $"portrait frame {rarity} {width}",
            width,
            height,
            default,
            4,
            (p, box) =>
            {
                using var shape = Shapes.Kite(box, corner, 10);
                p.EdgeAcross(shape, 9, Emblem.Rarities[rarity]);
            }
        );
}
