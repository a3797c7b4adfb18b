namespace Vortan.Game.Widgets;

/// <summary>Light behind something splendid: it bursts in, then lives until it is sent away.</summary>
public sealed class SunFlash : UIPanel
{
    public void PlayStart() => PlayFadeIn();

    public void PlayEnd() => PlayFadeOut();

    public override void DoneStart()
    {
        base.DoneStart();
        animationContller?.Play("update", isLoop: true);
    }
}
