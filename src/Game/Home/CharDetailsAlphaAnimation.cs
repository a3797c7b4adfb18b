using SelectFormOnHomeType = Vortan.Data.Save.LocalSaveData.Common.Other.SelectFormOnHomeType;

namespace Vortan.Game.Home;

/// <summary>The wind of the hero's form at home: always, never or every few seconds, by the player's option.</summary>
public sealed class CharDetailsAlphaAnimation : Component
{
    private const float Hold = 3,
        Fade = 1;

    private SelectFormOnHomeType wanted;
    private float time;

    public required CanvasGroup group { get; init; }

    public static CharDetailsAlphaAnimation Make(UiKit ui, float width, float height)
    {
        var root = ui.Node(
            "form",
            width,
            height,
            ui.WindStreaks("far", width, height, 21, 9, 16, .8f, 1.6f),
            ui.WindStreaks("near", width, height, 22, 6, 30, .9f, 1.1f)
        );
        return root.Add(new CharDetailsAlphaAnimation { group = root.Add(new CanvasGroup { Alpha = 0 }) });
    }

    public void ChangeMainImage(SelectFormOnHomeType wanted)
    {
        if (this.wanted != wanted)
            time = 0;
        this.wanted = wanted;
        Show();
    }

    protected override void OnUpdate()
    {
        time += World.Clock.Delta;
        Show();
    }

    private void Show()
    {
        // Herself, the change, the form, and the way back.
        var (half, phase) = (Hold + Fade, time % (2 * (Hold + Fade)));
        group.Alpha = wanted switch
        {
            SelectFormOnHomeType.BEFORE_FORM_CHANGED => 0,
            SelectFormOnHomeType.AFTER_FORM_CHANGED => 1,
            _ => phase < half ? Math.Max(0, (phase - Hold) / Fade) : Math.Min(1, (2 * half - phase) / Fade),
        };
    }
}
