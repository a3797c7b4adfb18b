/*
 * Slides a band in when effectivenessRisePer takes a new value other than 0, and out once its time
 * is up or the value is 0 again. Build gives the band an entry and an exit for each direction;
 * OnUpdate compares the value with the last one seen and plays them. The field left is also the
 * state: above 0 the band stands, at 0 it has gone.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;

namespace Vortan.Game.Battle;

/// <summary>Announces colour advantage or disadvantage of the player's fighter whenever it changes.</summary>
public sealed class WindAnnounce : Component
{
    private const int Width = 400,
        Height = 64;

    /// <summary>Seconds for which it stays.</summary>
    private const float Stays = 1.6f;

    private readonly TeamManager team;
    private readonly Image icon;
    private readonly Animator moving;
    /// <summary>
    /// Kept from the last entry, because the value may already be 0 when the band leaves.
    /// </summary>
    private string way = "up";
    private int shown;
    private float left;

    /// <summary>The guide speaks about it: it is there until the page is turned.</summary>
    public bool IsHeld { get; set; }

    private WindAnnounce(TeamManager team, Image icon, Animator moving) => (this.team, this.icon, this.moving) = (team, icon, moving);

    public static SceneObject Build(UiKit ui, TeamManager team)
    {
        var icon = ui.Picture(BattleLooks.Wind(1), 46, 46);
        var words = ui.Label(
            Localization.GetLocText(Localization.Id.Btl_EffectivenessGood) ?? "",
            new TextStyle(34, 900) { Lean = .14f },
            width: Width - 110
        );
        words.Overflow = Overflow.Fit;
        var band = ui.Surface(
            Surfaces.Slat("wind announce", Height, (Tint.Night600, Tint.Night900), alpha: .88f, edge: .5f),
            Width,
            Height,
            UiKit.At(icon, 0, .5f, 46),
            UiKit.At(words, .5f, .5f, 32)
        ).Owner;
        band.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
        var moving = band.Add(new Animator { DeltaTime = () => CutIn.Delta(team.battle, band.World) });
        // An advantage comes from below and leaves upwards, a disadvantage the other way.
        foreach (var (name, way) in new[] { ("up", 70), ("down", -70) })
        {
            moving.AddState($"{name} in", Move.Fade(0, 1, .1f).With(Move.Slide(new(-200, -way), default, .2f, Eases.OutCubic)));
            moving.AddState($"{name} out", Move.Fade(1, 0, .2f).With(Move.Slide(default, new(0, way), .2f)));
        }
        var root = ui.Node("wind announce", Width, Height, UiKit.At(band, .5f, .5f));
        moving.Bind();
        return root.Add(new WindAnnounce(team, icon, moving)).Owner;
    }

    protected override void OnUpdate()
    {
        // Leaves left and shown as they are, so the countdown resumes later and a change made
        // meanwhile is still noticed.
        if (!team.IsWindShown())
            return;
        var rise = team.status.activeCharaVarStatusRef.effectivenessRisePer;
        // A step from 20 to 30 also plays the entry anew and refills left, with no exit between.
        // While held, a band that has gone returns even if the value is unchanged.
        if (rise != 0 && (rise != shown || IsHeld && left <= 0))
        {
            icon.Sprite = BattleLooks.Wind(rise);
            left = Stays;
            way = rise > 0 ? "up" : "down";
            moving.Play($"{way} in");
        }
        // Time is taken off only when not held and the value isn't 0. If it drops to 0 while held,
        // the exit waits for the release.
        var isOver = left > 0 && !IsHeld && (rise == 0 || (left -= CutIn.Delta(team.battle, World)) <= 0);
        shown = rise;
        if (!isOver)
            return;
        left = 0;
        moving.Play($"{way} out");
    }
}
