using Vortan.Engine.Animation;

namespace Vortan.Game.Widgets;

/// <summary>Shows several things in one place, each for three seconds.</summary>
public sealed class PictureTurn : Component
{
    private const float Change = .5f;

    private IReadOnlyList<Action> pictures = [];
    private int shown;
    private float rest;

    /// <summary>Seconds between two changes.</summary>
    public float Stay { get; init; } = 2;

    /// <summary>Goes out and comes in with each change; null for things that change at once.</summary>
    public CanvasGroup? Fading { get; init; }

    /// <summary>How opaque it is between the changes.</summary>
    public float Alpha { get; set; } = 1;

    public void Setup(params IReadOnlyList<Action> pictures)
    {
        (this.pictures, shown) = (pictures, 0);
        if (pictures.Count > 0)
            pictures[0]();
        Turn();
    }

    /// <summary>Ends the wait for the next picture.</summary>
    public void Next() => rest = 0;

    protected override void OnEnable() => Turn();

    private void Turn()
    {
        StopAll();
        Fade(1);
        if (pictures.Count > 1 && IsActiveAndEnabled)
            Run(Steps());
    }

    private IEnumerator Steps()
    {
        while (true)
        {
            for (rest = Stay; rest > 0; rest -= World.Clock.Delta)
                yield return null;
            yield return Tween.Between(this, 1, 0, Change, Fade);
            shown = (shown + 1) % pictures.Count;
            pictures[shown]();
            yield return Tween.Between(this, 0, 1, Change, Fade);
        }
    }

    private void Fade(float share) => Fading?.Alpha = share * Alpha;
}
