using Vortan.Engine.Animation;

namespace Vortan.Battle.Actions;

/// <summary>How a fighter's ghost moves for a while. Each curve runs from 0 to 1; what has none stays as it is.</summary>
public sealed class GhostAnimationData
{
    /// <summary>Seconds.</summary>
    public float time = 1;

    /// <summary>How well dark and bright parts of the ghost are seen.</summary>
    public Curve? colorAlpha0,
        colorAlpha1;
    public Curve? posOffsetX,
        posOffsetY,
        scale,
        luminanceRef,
        distortionIntensity,
        distortionUVRepeatCountX,
        distortionUVRepeatCountY,
        distortionUVScrollX,
        distortionUVScrollY;
}

/// <summary>The ghost around a revived fighter moves with the fighter's action.</summary>
public sealed class PlayGhostAnimation : KelvoScriptBase
{
    public GhostAnimationData animationData = new();

    protected override void OnStart(KelvoEngine engine) => engine.driver.PlayGhostAnimation(animationData);
}
