/*
 * Presents a team of opponents for a short while and then closes itself. Setting has to come
 * before loading: BeforeLoad fills words and icons from the team, waits for the figure and aims
 * the camera before it lets loading go on. FadeinStart slides the words in, and DoneStart plays
 * the gesture while a tap and a timer compete to call Leave. SceneUpdate meanwhile keeps the
 * camera on the figure's chest, using the heights that BeforeLoad measured.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Selection;

/// <summary>Shows the opponents of a stage or a landing before the player chooses fighters: one of them steps forward.</summary>
public sealed class OpponentCutin : DialogBase
{
    /// <summary>
    /// Most is the number of icons that are built, so members after the sixth are not shown.
    /// </summary>
    private const int Height = 860,
        Most = 6;
    /// <summary>
    /// Lasts is in seconds. Below is how far under the figure's top the camera aims, and Follows is
    /// the rate per second at which it catches up.
    /// </summary>
    private const float Lasts = 2.2f,
        Below = .62f,
        Follows = 9;

    /// <param name="Power">The recommended strength; below 1 when there is no number for it.</param>
    public sealed record Team(string Place, int Power, IReadOnlyList<(int Fighter, int Level, int Stars)> Members);

    /// <summary>
    /// Null until Setting is called; loading then skips all the contents and SceneUpdate leaves the
    /// camera alone.
    /// </summary>
    private Team? team;
    private int target;
    /// <summary>
    /// Set by the first Leave and cleared by Setting, so that one showing closes once.
    /// </summary>
    private bool isOver;

    /// <summary>How high the neck is in the picture's usual place, and where the picture is now.</summary>
    private float standing,
        middle;

    public required FigureView figure { get; init; }
    public required AnimationContller movements { get; init; }
    public required Text nameText { get; init; }
    public required Text titleText { get; init; }
    public required Text partyPowerText { get; init; }
    public required FrameIcon[] charaIcons { get; init; }

    [Screen("OpponentCutin")]
    private static SceneObject View(UiKit ui)
    {
        // The rays are painted at 3600 / 4 by 860 / 4, that is 900 by 215, and stretched to full
        // size.
        const int Words = 560,
            Widest = 3600,
            Coarse = 4;
        // Light so soft needs few pixels.
        var rays = ui.Picture(
            Surfaces.Paint(
                "landing rays",
                Widest / Coarse,
                Height / Coarse,
                default,
                0,
                static (p, box) => p.Rays(box.Width * .566f, box.Height * .45f, box.Width, 14, .16f, Tint.White, soft: 2)
            ),
            Widest,
            Height
        );
        var figure = ui.Figure(1080, Height - 20);
        var kicker = ui.Label("", Style.Number with { Outline = 4 }, Tint.GoldHigh, Words);
        var name = ui.Label("", Style.Name with { Size = 116, Outline = 6 }, width: Words);
        var title = ui.Label("", Style.Cell with { Outline = 4 }, Tint.White, Words, height: 140);
        (kicker.Overflow, name.Overflow, title.Overflow) = (Overflow.Fit, Overflow.Fit, Overflow.Wrap);
        var words = ui.Node("words", Words, 420, UiKit.TopLeft(kicker, 0, 0), UiKit.TopLeft(name, 0, 70), UiKit.TopLeft(title, 0, 220));
        var power = ui.Label("", Style.Name with { Outline = 4 }, Tint.White, Words);
        FrameIcon[] icons = [.. Enumerable.Range(0, Most).Select(_ => ui.FrameIcon(140))];
        // Beside the fighter, also when there are few.
        var faces = ui.Row(16, [.. icons.Select(static icon => (Element)icon)]);
        faces.Get<LayoutGroup>()!.Align = new(0, .5f);
        var page = ui.Node(
            "page",
            1080,
            Height,
            UiKit.At(ui.Band(Height, (0xD92E5C, 0x3A0F4A), Tint.Gold), .5f, .5f),
            UiKit.At(rays, .5f, .5f),
            UiKit.At(figure, .5f, .5f),
            UiKit.TopLeft(words, 56, 150),
            UiKit.TopLeft(power, 56, 590),
            UiKit.TopLeft(faces, 56, 690)
        );
        // The slide starts 700 to the left and takes .35 seconds. It moves only the node of words;
        // strength and icons are placed on the page itself.
        var movements = ui.States(words, ("in", Move.Slide(new(-700, 0), default, .35f)));
        return ui.Dialog(
            page,
            new OpponentCutin
            {
                animationContller = ui.DialogStates(page),
                dialogTitle = kicker,
                figure = figure,
                movements = movements,
                nameText = name,
                titleText = title,
                partyPowerText = power,
                charaIcons = icons,
            }
        );
    }

    /// <param name="target">The fighter who is seen.</param>
    public void Setting(Team team, int target) => (this.team, this.target, isOver) = (team, target, false);

    public override void BeforeLoad(Action loadEvent)
    {
        // The steps run as a coroutine because the figure takes time to appear; the base gets
        // loadEvent only at their end.
        Run(Steps());

        IEnumerator Steps()
        {
            if (team != null)
            {
                dialogTitle!.Content = team.Place;
                // A strength of 0 or less is put into the same sentence as words instead of a
                // number.
                partyPowerText.Content = Words.Of(
                    World,
                    Texts.Btl.PowerInRing,
                    team.Power < 1 ? Words.Of(World, Texts.Str.NoStrength) : Numbers.Grouped(team.Power)
                );
                foreach (var (i, icon) in charaIcons.Index())
                {
                    // Icons without a member are switched off: a team of two leaves four hidden.
                    icon.Owner.Active = i < team.Members.Count;
                    if (i < team.Members.Count)
                        icon.ShowFighter(team.Members[i].Fighter, team.Members[i].Level, team.Members[i].Stars);
                }
                nameText.Content = Words.Of(World, Kind.CHARACTER_NAME, target);
                titleText.Content = Words.Of(World, Kind.CHARACTER_STATNAME, target);
                // Neck and Top are read after this wait, since they are measured on the figure
                // shown here.
                yield return figure.Show(target, "HomeIdle", -14);
                (standing, middle) = (figure.Neck, figure.Top - Below);
                // Aimed once already, so that the camera does not start from somewhere else.
                Frame();
            }
            base.BeforeLoad(loadEvent);
        }
    }

    /// <summary>The fighter stands beside the words and stays in the picture when bending down.</summary>
    private void Frame() => figure.Look(new(-.46f, middle + .08f, 2.8f), new(-.46f, middle, 0), 27);

    public override void SceneUpdate()
    {
        base.SceneUpdate();
        if (team == null)
            return;
        // At the usual height Neck equals standing and this is just Top - Below. If the neck sinks
        // by .3, the aim sinks by .3 as well.
        var chest = figure.Top - Below + figure.Neck - standing;
        // Closes a share of the gap that depends on the time passed, not on the number of frames:
        // at 1/60 second it is 1 - e^-.15, about 14 %.
        middle += (chest - middle) * (1 - MathF.Exp(-Follows * World.Clock.Delta));
        Frame();
    }

    public override void FadeinStart()
    {
        base.FadeinStart();
        movements.Play("in");
    }

    public override void DoneStart()
    {
        base.DoneStart();
        // Tap and timer run side by side, and whichever comes first closes the scene.
        Run(this.WaitForTap(Leave));
        Run(Steps());

        IEnumerator Steps()
        {
            World.Play(SystemCue.sys_matching_met);
            figure.Play("Provocation", thenLoop: "HomeIdle");
            figure.Say(FigureCall.Dash);
            yield return Wait.Seconds(Lasts);
            Leave();
        }
    }

    private void Leave()
    {
        // The slower of the two arrives here after the scene is already closing and must not close
        // it again.
        if (isOver)
            return;
        isOver = true;
        Root.CloseScene(closeTargetScene: this);
    }
}
