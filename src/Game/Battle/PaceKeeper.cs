using Vortan.Data.Save;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>
/// Finds the picture quality that this machine draws fluently, in a new player's first battles. Each begins with fine pictures again:
/// the first ones may have been slow because the world was still being painted. Afterwards the options are the player's own.
/// </summary>
internal sealed class PaceKeeper : Component
{
    private const float Span = 1,
        LeastRate = 28,
        FarTooSlow = 18;
    private const int SlowSpans = 2;

    private float seconds;
    private int frames,
        slow;

    private static LocalSaveData.Common Saved => UserDataRoot.Instance.localSaveData.common;

    public static bool IsWanted =>
        UserDataRoot.IsExist && GeneralRoot.IsExist && !UserDataRoot.Instance.UserData.Tutorial.isEndFirstTutorial;

    /// <summary>What a machine begins with.</summary>
    public static ScreenQuarity Finest(World world) => SceneView.Of(world).IsSlow ? ScreenQuarity.Middle : ScreenQuarity.High;

    protected override void OnCreate()
    {
        base.OnCreate();
        Choose(Finest(World));
    }

    protected override void OnUpdate()
    {
        seconds += World.Clock.UnscaledDelta;
        frames++;
        if (seconds < Span)
            return;
        // A single slow moment may be a file that is being read.
        var rate = frames / seconds;
        slow = rate < LeastRate ? slow + 1 : 0;
        (seconds, frames) = (0, 0);
        if (slow < SlowSpans || Saved.screen.drawQuarity_ >= ScreenQuarity.Low)
            return;
        slow = 0;
        Choose(Coarser(Saved.screen.drawQuarity_, rate));
    }

    /// <summary>One step, or at once the last one where one would not do.</summary>
    private static ScreenQuarity Coarser(ScreenQuarity quality, float rate) =>
        rate < FarTooSlow || quality >= ScreenQuarity.Middle ? ScreenQuarity.Low : quality + 1;

    private static void Choose(ScreenQuarity quality)
    {
        Saved.UpdateDrawQuality(quality);
        GeneralRoot.Instance.SetupOption();
    }
}
