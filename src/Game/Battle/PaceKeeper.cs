using Vortan.Data.Save;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>
/// Finds the picture quality that this machine draws fluently at the moment, fight by fight, until the player chooses one himself.
/// What was slow may only have been busy: finer pictures come back as soon as there is time for them.
/// </summary>
public sealed class PaceKeeper : Component
{
    private const float Span = 1,
        LeastRate = 28,
        FarTooSlow = 18,
        // Finer pictures take a tenth to a third of the rate: there must be that much to spare, or they would not stay.
        RateToSpare = 37;
    private const int SlowSpans = 2,
        FirstPatience = 4;

    private float seconds;
    private int frames,
        slow,
        fluent,
        patience = FirstPatience;

    private static LocalSaveData.Common Saved => UserDataRoot.Instance.localSaveData.common;

    public static bool IsWanted => UserDataRoot.IsExist && GeneralRoot.IsExist && !Saved.screen.isDrawQualityChosen_;

    /// <summary>What a machine begins with.</summary>
    public static ScreenQuarity Finest(World world) => SceneView.Of(world).IsSlow ? ScreenQuarity.Middle : ScreenQuarity.High;

    protected override void OnUpdate()
    {
        seconds += World.Clock.UnscaledDelta;
        frames++;
        if (seconds < Span)
            return;
        var rate = frames / seconds;
        (seconds, frames) = (0, 0);
        // He may do so in the middle of a fight.
        if (!IsWanted)
            return;
        var now = Saved.screen.drawQuarity_;
        var next = Judge(rate, now, Finest(World), World.Clock.TargetFrameRate);
        if (next == now)
            return;
        Saved.UpdateDrawQuality(next);
        GeneralRoot.Instance.SetupOption();
    }

    /// <summary>Hears once a second how many pictures were drawn in it.</summary>
    /// <param name="most">Pictures in a second that the clock asks for; more are never drawn.</param>
    public ScreenQuarity Judge(float rate, ScreenQuarity quality, ScreenQuarity finest, float most)
    {
        // A single slow moment may be a file that is being read.
        slow = rate < LeastRate ? slow + 1 : 0;
        fluent = rate > MathF.Min(RateToSpare, most * .95f) ? fluent + 1 : 0;
        if (slow >= SlowSpans && quality < ScreenQuarity.Low)
        {
            // Pictures that go to and fro are worse than coarse ones.
            patience *= 3;
            (slow, fluent) = (0, 0);
            return rate < FarTooSlow || quality >= ScreenQuarity.Middle ? ScreenQuarity.Low : quality + 1;
        }
        if (fluent < patience || quality <= finest)
            return quality;
        fluent = 0;
        return quality - 1;
    }
}
