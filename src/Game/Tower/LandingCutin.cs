/*
 * Introduces one opponent of the next landing on a coloured band, with a moving figure beside the
 * layer name, the fighter's name and his title. View builds the scene once, and Setting has to
 * name the landing and the fighter before loading, because BeforeLoad reads both. BeforeLoad fills
 * the texts and waits for the figure before it lets loading go on, then DoneStart plays sound,
 * slide and gesture and starts the timer. Meanwhile SceneUpdate moves the camera after the
 * figure's neck. A tap and the end of the timer both lead to Leave, which closes the scene once.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Tower;

/// <summary>One of those who wait on the next landing steps forward, before the player chooses whom to send.</summary>
public sealed class LandingCutin : DialogBase
{
    private const int Appears = 2300,
        BossAppears = 2210,
        Height = 800;
    /// <summary>
    /// Lasts is in seconds. Below is taken from the figure's top to find the height the camera
    /// looks at. Follows is a rate per second: at 60 frames a second the camera covers 1 -
    /// e^(-9/60), about 14 percent of the remaining way in each frame.
    /// </summary>
    private const float Lasts = 2.2f,
        Below = .62f,
        Follows = 9;

    /// <summary>
    /// Null until Setting is called. BeforeLoad then fills nothing and SceneUpdate leaves the
    /// camera alone.
    /// </summary>
    private total_battle_layer.Data? landing;
    private int target;
    private bool isOver;

    /// <summary>How high the neck is in the picture's usual place, and where the picture is now.</summary>
    private float standing,
        middle;

    public required FigureView figure { get; init; }
    public required AnimationContller movements { get; init; }
    public required Text nameText { get; init; }
    public required Text titleText { get; init; }

    [Screen("TotalBattleCutin")]
    private static SceneObject View(UiKit ui)
    {
        const int Words = 560;
        var band = ui.Picture(
            Surfaces.Paint(
                "landing band",
                1080,
                Height,
                default,
                0,
                static (p, box) =>
                {
                    p.Box(box.Left, box.Top, box.Width, box.Height, (0xD92E5C, 0x3A0F4A));
                    p.Rays(box.Width * .72f, box.Height * .45f, 1100, 14, .16f, Tint.White, soft: 8);
                    foreach (var y in new[] { box.Top, box.Bottom - 10 })
                        p.Box(box.Left, y, box.Width, 10, Tint.Gold);
                }
            )
        );
        // At 780 in the middle of a band of 800, the figure leaves 10 free above and below, which
        // is the height of the golden edges.
        var figure = ui.Figure(1080, Height - 20);
        var kicker = ui.Label("", Style.Number with { Outline = 4 }, Tint.GoldHigh, Words);
        var name = ui.Label("", Style.Name with { Size = 116, Outline = 6 }, width: Words);
        var title = ui.Label("", Style.Cell with { Outline = 4 }, Tint.White, Words, height: 140);
        (kicker.Overflow, name.Overflow, title.Overflow) = (Overflow.Fit, Overflow.Fit, Overflow.Wrap);
        var words = ui.Node("words", Words, 420, UiKit.TopLeft(kicker, 0, 0), UiKit.TopLeft(name, 0, 70), UiKit.TopLeft(title, 0, 220));
        var page = ui.Node("page", 1080, Height, UiKit.At(band, .5f, .5f), UiKit.At(figure, .5f, .5f), UiKit.TopLeft(words, 56, 260));
        // Only the words slide in, from 700 to the left. Band and figure stay outside this node
        // and so keep still.
        var movements = ui.States(words, ("in", Move.Slide(new(-700, 0), default, .35f)));
        return ui.Dialog(
            page,
            new LandingCutin
            {
                animationContller = ui.DialogStates(page),
                dialogTitle = kicker,
                figure = figure,
                movements = movements,
                nameText = name,
                titleText = title,
            }
        );
    }

    /// <param name="target">The fighter who is seen.</param>
    public void Setting(total_battle_layer.Data landing, int target) => (this.landing, this.target, isOver) = (landing, target, false);

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            // Without a landing the texts and the figure are skipped, but the base call below
            // still runs, so loading does not hang.
            if (landing != null)
            {
                dialogTitle!.Content = TotalBattleFunction.GetLayerName(World, landing);
                nameText.Content = Words.Of(World, Kind.CHARACTER_NAME, target);
                titleText.Content = Words.Of(World, Kind.CHARACTER_STATNAME, target);
                // Neck and Top are read only after this wait, since they measure the figure that
                // has just been shown in its idle pose.
                yield return figure.Show(target, "HomeIdle", -14);
                (standing, middle) = (figure.Neck, figure.Top - Below);
                Frame();
            }
            // Called last, and from within the coroutine, so that the load event is handed on only
            // when the figure stands and the camera is set.
            base.BeforeLoad(loadEvent);
        }
    }

    /// <summary>He stands beside the words, however tall he is, and stays in the picture when he bends or crouches.</summary>
    private void Frame() => figure.Look(new(-.46f, middle + .08f, 2.8f), new(-.46f, middle, 0), 27);

    public override void SceneUpdate()
    {
        base.SceneUpdate();
        if (landing == null)
            return;
        // The resting chest height, shifted by as much as the neck has moved. With a top of 1.8
        // and a neck that sinks from 1.5 to 1.2, it goes from 1.18 to .88.
        var chest = figure.Top - Below + figure.Neck - standing;
        // The exponential makes the pace independent of the frame rate: two steps of half the time
        // leave the same distance as one whole step.
        middle += (chest - middle) * (1 - MathF.Exp(-Follows * World.Clock.Delta));
        Frame();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        // The tap and the timer run side by side, so Leave can be reached twice. The isOver check
        // there lets only the first one close the scene.
        Run(this.WaitForTap(Leave));
        Run(Steps());

        IEnumerator Steps()
        {
            movements.Play("in");
            // Without a sound service the scene stays silent but goes on. A missing landing gets
            // the ordinary sound, because the pattern does not match null.
            World.FindService<ISystemSound>()?.Play(landing is { total_battle_boss_type: 1 } ? BossAppears : Appears);
            figure.Play("Provocation", thenLoop: "HomeIdle");
            figure.Say(FigureCall.Dash);
            yield return Wait.Seconds(Lasts);
            Leave();
        }
    }

    private void Leave()
    {
        if (isOver)
            return;
        // Set before closing, so that a second call finds it already true. Setting turns it back
        // to false for the next showing.
        isOver = true;
        Root.CloseScene(closeTargetScene: this);
    }
}
