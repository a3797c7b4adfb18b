/*
 * Gathers flicks in flickCount for inputDuration seconds and then plays them off. The first flick
 * starts Answer, which calls Burst once per counted flick; Burst puts a copy of the model at a
 * random place and angle, and Live fades it in and out and destroys it.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Widgets;

/// <summary>Counts flicks and answers them a little later with as many bursts around the element.</summary>
public sealed class FlickEffect : Component, IFlickHandler
{
    private int flickCount;

    /// <summary>The model of a burst. It stays hidden.</summary>
    public required Image effect { get; init; }
    public required SceneObject parent { get; init; }
    public float effectDuration { get; init; } = .1f;
    public float effectFadeTime_In { get; init; } = .05f;
    public float effectFadeTime_Out { get; init; } = .1f;
    public float inputDuration { get; init; } = 1;

    public void OnFlick(ExtraTouchEventData touch)
    {
        // A count above 1 means that Answer is already waiting or playing and will take this flick
        // too.
        if (++flickCount == 1)
            Run(Answer());
    }

    protected override void OnCreate() => effect.Owner.Active = false;

    // Whoever comes back to the screen begins to count anew.
    protected override void OnDisable() => flickCount = 0;

    private IEnumerator Answer()
    {
        yield return Wait.RealSeconds(inputDuration);
        // The count falls after the wait, so flicks during the bursts lengthen the row, and the
        // next series starts from zero.
        for (; flickCount > 0; flickCount--)
        {
            Burst();
            yield return Wait.RealSeconds(effectDuration);
        }
    }

    private void Burst()
    {
        var random = World.Random;
        var copy = effect.Owner.Clone(parent);
        copy.Rect.AnchoredPosition = new(random.Next(-100, 100), random.Next(-300, 300));
        copy.Transform.LocalRotation = Turn.Degrees(0, 0, random.Next(360));
        copy.Active = true;
        var image = copy.Get<Image>()!;
        image.Color = Color.Clear;
        image.Run(Live(image));
    }

    private IEnumerator Live(Image image)
    {
        // With the defaults a burst lives .05 + .1 + .1 = .25 seconds and the next begins after
        // .1, so neighbours overlap.
        yield return Tween.Run(image, effectFadeTime_In, share => image.Color = Color.White.WithAlpha(share), isReal: true);
        yield return Wait.RealSeconds(effectDuration);
        yield return Tween.Run(image, effectFadeTime_Out, share => image.Color = Color.White.WithAlpha(1 - share), isReal: true);
        image.Owner.Destroy();
    }
}
