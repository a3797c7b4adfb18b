/*
 * Celebrates a stair that has been climbed: the last team cheers at the top while a bell falls
 * into place, swings and brings in the words. Setting must be called first with the texts and the
 * fighters. BeforeLoad then gathers the figures and enters the stage before loading goes on, and
 * DoneStart plays the movement and times sound, light and confetti to the bell's stroke. The scene
 * ends by a tap or after its full time, both through Leave, and Dispose leaves the stage again.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Moments;

namespace Vortan.Game.Tower;

/// <summary>The last landing of a stair is won: those who fought there stand at the top, and the forbidden bell rings.</summary>
public sealed class StairClimbed : SceneBase, IPiled
{
    private const int Fanfare = 1700,
        BellSize = 470,
        BeamHeight = 62;

    /// <summary>From up there one looks over all islands.</summary>
    private const string top = "Stage/Data/Stage_FortyIslands";

    /// <summary>When the bell is struck, and how long all of it lasts unless somebody taps.</summary>
    private const float Strikes = .45f,
        Lasts = 4;

    /// <summary>
    /// Filled by BeforeLoad as the figures come and read by DoneStart, which makes each of them
    /// cheer.
    /// </summary>
    private readonly List<Animator> climbers = [];
    private IReadOnlyList<int> fighters = [];
    private bool isOver;

    public required FigureView figures { get; init; }
    public required MomentStage stage { get; init; }
    public required SunFlash rays { get; init; }
    public required Confetti confetti { get; init; }
    public required AnimationContller movements { get; init; }
    public required Text stairText { get; init; }
    public required Text pointText { get; init; }

    [Screen("TotalBattleClimbed")]
    private static SceneObject View(UiKit ui)
    {
        var (figures, rays, confetti) = (ui.Figure(1080, 1920), ui.SunFlash(1700), ui.Confetti(90));
        // Offset by half its size, the picture hangs with its upper edge on that of its node,
        // which is the point it turns around.
        var bell = Named("bell", UiKit.At(ui.Picture(Bell()), .5f, 1, 0, -BellSize / 2f), BellSize, BellSize);
        // It hangs from its upper edge.
        bell.Rect.Pivot = new(.5f, 1);
        // Wrapped in a node of its own because Climb finds its parts by these names. A name
        // changed here must be changed there too.
        var wave = Named("wave", UiKit.At(ui.Picture(Wave()), .5f, .5f), 700, 700);
        var stair = ui.Label("", Style.Name with { Outline = 5 }, width: 1000, align: Align.Center);
        var word = Named("word", UiKit.At(ui.BigWord(Texts.Total.Climbed, UiKit.WordLook.Gold, 1000, 190), .5f, .5f), 1000, 230);
        var points = ui.Label("", Style.Number with { Outline = 4 }, Tint.GoldHigh, 1000, Align.Center);
        foreach (var line in new[] { stair, points })
            line.Overflow = Overflow.Fit;
        var flash = ui.Node("flash").Add(new Image { Color = Color.White.WithAlpha(0) });
        flash.Owner.Rect.Stretch();
        var (title, total) = (Named("stair", UiKit.At(stair, .5f, .5f), 1000, 90), Named("points", UiKit.At(points, .5f, .5f), 1000, 70));
        var page = ui.Node(
            "page",
            1080,
            1920,
            UiKit.At(rays, .5f, 1, 0, -420),
            UiKit.TopLeft(figures, 0, 0),
            UiKit.At(ui.Surface(Tiles.ShadeFromBelow, 1080, 840), .5f, 0, 0, 420),
            UiKit.At(wave, .5f, 1, 0, -420),
            UiKit.At(bell, .5f, 1, 0, -36),
            UiKit.At(ui.Surface(Beam(), 1080, BeamHeight), .5f, 1, 0, -BeamHeight / 2f),
            UiKit.At(ui.Surface(Yoke(), 120, BeamHeight), .5f, 1, 0, -BeamHeight / 2f),
            UiKit.At(word, .5f, 0, 0, 250),
            UiKit.At(title, .5f, 0, 0, 378),
            UiKit.At(total, .5f, 0, 0, 110),
            UiKit.At(confetti, .5f, .55f)
        );
        var movements = ui.States(page, ("climb", Climb()));
        return ui.Screen(
            animation => new StairClimbed
            {
                sceneType = SceneType.Etc,
                animationContller = animation,
                figures = figures,
                stage = page.Add(new MomentStage { Figures = figures, Painted = [rays] }),
                rays = rays,
                confetti = confetti,
                movements = movements,
                stairText = stair,
                pointText = points,
            },
            ui.Backdrop(Grounds.Dawn),
            page,
            flash
        );

        SceneObject Named(string name, Element part, float width, float height) => ui.Node(name, width, height, part);
    }

    /// <summary>The bell falls into its place and swings; with its first stroke the words come.</summary>
    private static Move Climb()
    {
        // The time from one side to the other. The first move covers only half of that way, from
        // the middle to 16 degrees, and so takes half the time.
        const float Swing = .42f;
        var swings = Move.Turn(0, 16, Swing / 2, Eases.OutCubic);
        float[] reaches = [16, -14, 12, -10, 7, -5, 3, 0];
        // Each swing starts at the angle where the last one ended, so there is no jump. Half a
        // swing and seven whole ones take .21 + 2.94 = 3.15 seconds. Begun at .35, they end at
        // 3.5, before the scene closes at 4.
        for (var i = 1; i < reaches.Length; i++)
            swings = swings.Then(Move.Turn(reaches[i - 1], reaches[i], Swing, Eases.InOutSine));
        // The swinging starts a tenth of a second before the fall ends, so the bell does not come
        // to a stop in between.
        return Move.Slide(new(0, 700), default, Strikes, Eases.OutBack)
            .On("bell")
            .With(swings.On("bell").After(Strikes - .1f))
            .With(Late("wave", Strikes, Move.Scale(.3f, 2.6f, .7f).With(Move.Fade(.9f, 0, .7f))))
            .With(Late("word", Strikes, Move.Scale(2.8f, 1, .3f, Eases.OutBack).With(Move.Fade(0, 1, .1f))))
            .With(Late("stair", Strikes + .2f, Move.Slide(new(-300, 0), default, .25f).With(Move.Fade(0, 1, .15f))))
            .With(Late("points", Strikes + .5f, Move.Slide(new(300, 0), default, .25f).With(Move.Fade(0, 1, .15f))));

        // The short fade from 0 to 0 hides the part from the very start. Without it the words
        // would stand there in full until their own move begins.
        static Move Late(string name, float start, Move move) => Move.Fade(0, 0, .01f).With(move.After(start)).On(name);
    }

    /// <param name="fighters">Who stood on the last landing, the first ahead.</param>
    public void Setting(string stair, string points, IReadOnlyList<int> fighters)
    {
        (this.fighters, isOver) = (fighters, false);
        stairText.Content = stair;
        pointText.Content = points;
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            // Emptied first, so that loading again does not leave climbers from an earlier time in
            // the list.
            climbers.Clear();
            figures.Look(new(0, 1.05f, 8.4f), new(0, 1.27f, 0), 31);
            // The wait makes sure that all climbers are in the list before the scene opens,
            // because DoneStart goes through it only once.
            yield return figures.Gather(fighters, ["HomeIdle"], come: climbers.Add);
            yield return stage.Enter(top, 0x6A5CB0);
            // Called after both waits, so that the scene does not open before the figures and the
            // stage are there.
            base.BeforeLoad(loadEvent);
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        // A tap is accepted from the start, beside the timed steps. If it comes first, Leave
        // ignores the later call from the timer.
        Run(this.WaitForTap(Leave));
        Run(Steps());

        IEnumerator Steps()
        {
            movements.Play("climb");
            rays.PlayStart();
            // The movement is already running, and this wait lasts as long as the bell's fall.
            // Sound, light, confetti and cheering therefore meet the stroke. All of them hang on
            // Strikes, as does the movement, so they shift together if it changes.
            yield return Wait.Seconds(Strikes);
            World.FindService<ISystemSound>()?.Play(Fanfare);
            stage.Brighten();
            confetti.Salute();
            foreach (var climber in climbers)
                climber.CrossFade("DemoWin", .12f);
            figures.Say(FigureCall.Cheer);
            // The time before the stroke is taken off: .45 + 3.55 seconds make the 4 of Lasts.
            yield return Wait.Seconds(Lasts - Strikes);
            Leave();
        }
    }

    public override void Dispose()
    {
        // Done here and not in Leave, so that the stage is also left when the scene is disposed of
        // in another way.
        stage.Leave();
        base.Dispose();
    }

    private void Leave()
    {
        if (isOver)
            return;
        // Set before closing, so that only the first of tap and timer closes the scene.
        isOver = true;
        Root.CloseScene(closeTargetScene: this);
    }

    // Painted parts

    private static Sprite Bell() =>
        Surfaces.Paint("tower bell", BellSize, BellSize, default, 20, static (p, box) => TowerBell.Paint(p, box));

    /// <summary>From which the bell hangs.</summary>
    private static Sprite Beam() =>
        Surfaces.Paint(
            "tower beam",
            8,
            BeamHeight,
            default,
            0,
            static (p, box) =>
            {
                // Painted only 8 wide because the picture is the same all along its length. View
                // spreads it over the 1080 of the page.
                p.Box(box.Left, box.Top, box.Width, BeamHeight, (0xB07A6A, 0x6E3F5C));
                // A dark edge along the lowest 6 of the beam's height.
                p.Box(box.Left, box.Top + BeamHeight - 6, box.Width, 6, 0x3A1638);
            }
        );

    /// <summary>
    /// The golden piece in the middle of the beam, above the bell. It has the beam's height and is
    /// spread to 120 in View.
    /// </summary>
    private static Sprite Yoke() =>
        Surfaces.Paint(
            "tower yoke",
            8,
            BeamHeight,
            default,
            0,
            static (p, box) => p.Box(box.Left, box.Top, box.Width, BeamHeight, (Tint.GoldHigh, Tint.Gold))
        );

    private static Sprite Wave() =>
        Surfaces.Paint(
            "tower wave",
            700,
            700,
            default,
            0,
            static (p, box) =>
            {
                // A soft wide ring with a thin white one on the same line. Climb widens them to
                // 2.6 times their size, a radius of about 780, which carries them past the sides
                // of the 1080 wide page while they fade.
                p.Ring(box.MidX, box.MidY, 300, 34, Tint.GoldHigh, .5f);
                p.Ring(box.MidX, box.MidY, 300, 12, Tint.White);
            }
        );
}
