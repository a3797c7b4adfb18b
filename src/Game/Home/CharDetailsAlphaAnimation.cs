using SelectFormOnHomeType = Vortan.Data.Save.LocalSaveData.Common.Other.SelectFormOnHomeType;

namespace Vortan.Game.Home;

/// <summary>
/// The hero as the player wishes to see her: as herself, in her form, or as both in turn. At home the wind of the form blows with it.
/// </summary>
public sealed class CharDetailsAlphaAnimation : Component
{
    private const float Hold = 3,
        Fade = 1,
        Half = Hold + Fade;

    private SelectFormOnHomeType wanted;
    private float time,
        seen = 1;
    private bool isForm;

    /// <summary>Both bodies are there.</summary>
    private bool canChange;

    public required FigureView figure { get; init; }

    /// <summary>The wind behind the figure, and a gust in front of it that hides the change.</summary>
    public CanvasGroup? wind { get; init; }
    public CanvasGroup? gust { get; init; }

    public static CharDetailsAlphaAnimation Make(UiKit ui, FigureView figure, float width, float height)
    {
        var root = ui.Node(
            "form",
            width,
            height,
            ui.WindStreaks("far", width, height, 21, 9, 16, .8f, 1.6f),
            ui.WindStreaks("near", width, height, 22, 6, 30, .9f, 1.1f)
        );
        var front = ui.Node("gust", width, height, ui.WindStreaks("gust", width, height, 23, 12, 60, .9f, .5f));
        return root.Add(
            new CharDetailsAlphaAnimation
            {
                figure = figure,
                wind = root.Add(new CanvasGroup { Alpha = 0 }),
                gust = front.Add(new CanvasGroup { Alpha = 0 }),
            }
        );
    }

    public void ChangeMainImage(SelectFormOnHomeType wanted)
    {
        if (this.wanted != wanted)
            time = 0;
        this.wanted = wanted;
        Show();
    }

    /// <summary>Brings a fighter in. For both shapes of the hero it brings two bodies, so that no change waits for one.</summary>
    /// <param name="isCarried">The wind winds around her in this form.</param>
    public IEnumerator Bring(int fighter, int form, bool isBoth, bool isCarried = false, float turn = 0)
    {
        const string State = "HomeIdle";
        // A change may have been under way when the player left.
        canChange = false;
        Show();
        (figure.Form, figure.IsCarried) = isBoth ? (0, false) : (form, isCarried);
        yield return figure.Show(fighter, State, turn);
        if (isBoth)
        {
            (figure.Form, figure.IsCarried) = (form, isCarried);
            yield return figure.Add(fighter, default, turn, State, isSpare: true);
        }
        (time, isForm, canChange) = (0, false, figure.Spare != null);
    }

    protected override void OnUpdate()
    {
        // While she speaks or waves, no change begins, and one that has begun goes back.
        var phase = time % Half;
        if (!figure.IsActing || !canChange || phase > Hold + Fade / 2)
            time += World.Clock.Delta;
        else if (phase > Hold)
            time -= Math.Min(World.Clock.Delta, phase - Hold);
        Show();
    }

    private void Show()
    {
        // Herself, the change, the form, and the way back.
        var phase = time % (2 * Half);
        wind?.Alpha = wanted switch
        {
            SelectFormOnHomeType.BEFORE_FORM_CHANGED => 0,
            SelectFormOnHomeType.AFTER_FORM_CHANGED => 1,
            _ => phase < Half ? Math.Max(0, (phase - Hold) / Fade) : Math.Min(1, (2 * Half - phase) / Fade),
        };
        // Seconds from the middle of a change, in which the bodies are exchanged.
        var away = canChange ? MathF.Abs(phase % Half - Hold - Fade / 2) : Fade;
        gust?.Alpha = Math.Clamp(2 - 4 * away / Fade, 0, 1);
        if (Math.Min(1, away * 6 / Fade) is var alpha && alpha != seen)
            figure.Picture.Alpha = seen = alpha;
        if (canChange && isForm != phase is >= Hold + Fade / 2 and < Half + Hold + Fade / 2)
        {
            isForm = !isForm;
            figure.ChangeBody();
        }
    }
}
