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

    private const float ConnectEndWait = .1f;

    /// <summary>
    /// Nearly every change of pages waits for the servers for a few frames. A sign for that would flash, so it comes late and fades; touches
    /// are kept away from the first to the last moment of the wait.
    /// </summary>
    private const float Patience = .4f,
        FadeTime = .15f;

    private int referringCount,
        silences,
        forcedEnds;
    private float waited;
    private Routine? disableWaitProc;

    /// <summary>Keeps touches away.</summary>
    public required Image touches { get; init; }

    /// <summary>The sign, which no touch notices.</summary>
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
    public bool IsSeen => group.Alpha > 0;
    public float GageValue { get; private set; }

    public void Active(bool isConnect = false)
    {
        referringCount++;
        if (isConnect)
            viewType = ViewType.Connect;
        else if (!isDownload)
            viewType = ViewType.Load;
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
            yield return Wait.Seconds(ConnectEndWait);
            if (referringCount == 0)
                End();
        }
    }

    /// <summary>A hold that ends with its scope, also when the routine around it is stopped.</summary>
    /// <param name="isAtOnce">For a wait that is long enough for the sign, but hardly longer than its delay.</param>
    public IDisposable Hold(bool isConnect = false, bool isAtOnce = false)
    {
        Active(isConnect);
        if (isAtOnce)
            waited = Patience;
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
            viewType = ViewType.Download;
        isDownload = true;
    }

    public void GageInitialize() => UpdateGageView(0);

    public void UpdateGageView(float rate) => GageValue = rate;

    /// <summary>The download is over; other work may still hold the overlay.</summary>
    public void LoadEnd()
    {
        isDownload = false;
        GageInitialize();
        viewType = ViewType.Load;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Show();
        group.Owner.Active = false;
    }

    protected override void OnUpdate()
    {
        var screen = SceneRoot.IsExist ? SceneRoot.Instance.currentScene : null;
        // A question can be answered while the download goes on.
        touches.IsTouchTarget = !(isDownload && screen is CommonDialog { isSceneEnable: true });
        waited = display ? waited + World.Clock.Delta : 0;
        var isDue = waited > Patience && touches.IsTouchTarget && screen is not IGreat { IsGreatNow: true };
        // While the sign fades out, it stays as it was.
        if (isDue)
            Fill();
        group.Fade((isDue ? 1 : -1) * World.Clock.Delta / FadeTime);
        group.Owner.Active = IsSeen;
    }

    private void End()
    {
        disableWaitProc = null;
        LoadEnd();
        Show();
    }

    private void Show() => display = silences == 0 && (isRferring || disableWaitProc is { IsDone: false });

    private void Fill()
    {
        (loadTop.Active, connectTop.Active, downloadTop.Active) = (
            viewType == ViewType.Load,
            viewType == ViewType.Connect,
            viewType == ViewType.Download
        );
        progressText.Content = GageValue.ToString("0.0%", CultureInfo.InvariantCulture);
        gage.FillAmount = GageValue;
    }
}
