using System.Globalization;

namespace Vortan.Game.Shell;

/// <summary>
/// Says that the game is connecting, loading or downloading, and keeps touches away. Callers count: it goes when the last
/// one is done, and a little later, so that one request after another does not flicker.
/// </summary>
public sealed class UILoading : UIPanel
{
    public enum ViewType
    {
        Load,
        Download,
        Connect,
    }

    /// <summary>A group that is wholly gone would let touches through.</summary>
    private const float Unseen = .001f;

    private const float ConnectEndWait = .1f;

    /// <summary>
    /// Nearly every change of pages waits for the servers for a few frames. A sign for that would flash, so it comes late; touches are kept
    /// away from the beginning.
    /// </summary>
    private const float Patience = .4f,
        FadeTime = .15f;

    private int referringCount,
        silences,
        forcedEnds;
    private float waited;
    private Routine? disableWaitProc;

    public required CanvasGroup group { get; init; }
    public required SceneObject loadTop { get; init; }
    public required SceneObject connectTop { get; init; }
    public required SceneObject downloadTop { get; init; }
    public required Image gage { get; init; }
    public required Text progressText { get; init; }

    public ViewType viewType { get; private set; }
    public bool isDownload { get; private set; }
    public bool isRferring => referringCount > 0;

    /// <summary>Others who say that something takes its time leave it to this one.</summary>
    public bool IsSeen => panelObject is { Active: true } && group.Alpha > Unseen;
    public float GageValue { get; private set; }

    public void Active(bool isConnect = false)
    {
        referringCount++;
        if (isConnect)
            SetView(ViewType.Connect);
        else if (!isDownload)
            SetView(ViewType.Load);
        Show();
    }

    public void Disable(bool isForce = false)
    {
        if (isForce)
        {
            referringCount = 0;
            forcedEnds++;
            End();
            return;
        }
        if (referringCount == 0 || --referringCount > 0)
            return;
        Stop(disableWaitProc);
        if (!IsActiveAndEnabled)
        {
            End();
            return;
        }
        disableWaitProc = Run(Steps());

        IEnumerator Steps()
        {
            yield return Wait.RealSeconds(ConnectEndWait);
            if (referringCount == 0)
                End();
        }
    }

    /// <summary>A hold that ends with its scope, also when the routine around it is stopped.</summary>
    public IDisposable Hold(bool isConnect = false)
    {
        Active(isConnect);
        var before = forcedEnds;
        // After a forced end the overlay belongs to others.
        return new Scope(() =>
        {
            if (before == forcedEnds)
                Disable();
        });
    }

    /// <summary>Hides this overlay while a screen shows its own loading display. It still counts holds meanwhile.</summary>
    public IDisposable Silence()
    {
        silences++;
        Show();
        return new Scope(() =>
        {
            silences--;
            Show();
        });
    }

    private sealed class Scope(Action end) : IDisposable
    {
        private bool isOver;

        public void Dispose()
        {
            if (!isOver)
                end();
            isOver = true;
        }
    }

    public void GageActive()
    {
        if (!isDownload)
            SetView(ViewType.Download);
        isDownload = true;
    }

    public void GageInitialize() => UpdateGageView(0);

    public void UpdateGageView(float rate)
    {
        GageValue = rate;
        progressText.Content = rate.ToString("0.0%", CultureInfo.InvariantCulture);
        gage.FillAmount = rate;
    }

    /// <summary>The download is over; other work may still hold the overlay.</summary>
    public void LoadEnd()
    {
        isDownload = false;
        GageInitialize();
        SetView(ViewType.Load);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        LoadEnd();
        Show();
    }

    protected override void OnUpdate()
    {
        waited = panelObject is { Active: true } ? waited + World.Clock.UnscaledDelta : 0;
        group.Alpha = (SceneRoot.IsExist ? SceneRoot.Instance.currentScene : null) switch
        {
            // A question can be answered while the download goes on.
            CommonDialog { isSceneEnable: true } when isDownload => 0,
            IGreat { IsGreatNow: true } => Unseen,
            _ => Math.Clamp((waited - Patience) / FadeTime, Unseen, 1),
        };
    }

    private void End()
    {
        disableWaitProc = null;
        LoadEnd();
        Show();
    }

    private void Show()
    {
        if (panelObject != null)
            panelObject.Active = silences == 0 && (isRferring || disableWaitProc is { IsDone: false });
    }

    private void SetView(ViewType type)
    {
        viewType = type;
        (loadTop.Active, connectTop.Active, downloadTop.Active) = (
            type == ViewType.Load,
            type == ViewType.Connect,
            type == ViewType.Download
        );
    }
}
