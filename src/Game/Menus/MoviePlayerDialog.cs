namespace Vortan.Game.Menus;

/// <summary>Plays a film. The tables say whether the player can pause and wind it. It closes at its end.</summary>
public sealed class MoviePlayerDialog : DialogBase
{
    private enum PlayerMode
    {
        Landscape,
        Portrait,
    }

    /// <summary>Seconds after which a film counts as missing.</summary>
    private const float Patience = 10;

    private readonly UiKit ui;
    private movie_content_master.Data? row;
    private Film? film;
    private Routine? music,
        showing;
    private Action? playBefore;
    private float currentMovieTime;
    private PlayerMode currentPlayerMode;
    private bool isPlaying = true,
        isHome,
        isTouchedThumb,
        isShowingTime,
        isLive,
        canClose;

    public required SceneObject stage { get; init; }
    public required ButtonExpansion screenButton { get; init; }
    public required ButtonExpansion playButton { get; init; }
    public required Image playSign { get; init; }
    public required Slider seekBar { get; init; }

    /// <summary>The play button, the seek bar and the time.</summary>
    public required SceneObject controls { get; init; }

    /// <summary>Switches between landscape and portrait.</summary>
    public required ButtonExpansion expandButton { get; init; }
    public required Text timeText { get; init; }
    public required ButtonExpansion closeButton { get; init; }
    public required CheckBoxExpansion checkBox { get; init; }
    public required Text liveAttention { get; init; }

    /// <summary>Lies over the first picture until the player wants to see the film that home advertises.</summary>
    public required ButtonExpansion thumbnailButton { get; init; }
    public required Text recomendWifiText { get; init; }

    /// <summary>There is nothing to show. The opener says so.</summary>
    public bool isError { get; private set; }

    /// <summary>The player does not want to be shown this film again.</summary>
    public bool isEnableCheckBox => checkBox.Owner.Active && checkBox.Checked;

    private MoviePlayerDialog(UiKit ui) => this.ui = ui;

    [Screen("MoviePlayerDialog")]
    private static SceneObject View(UiKit ui)
    {
        var (ground, stage, screen) = (ui.Node("ground"), ui.Node("stage"), ui.Node("screen"));
        foreach (var part in new[] { ground, stage, screen })
            part.Rect.Stretch();
        ground.Add(new Image { Color = Style.Color(Tint.Night900) });
        var touch = ui.Pressable(screen.Add(new Image { Color = Engine.Drawing.Color.Clear, IsTouchTarget = true }));
        touch.seType = ButtonExpansion.SeType.None;
        var (play, close) = (ui.IconButton("pause", size: 96), ui.IconButton("close", size: 96));
        close.seType = ButtonExpansion.SeType.Close;
        var (line, slider, _, _) = ui.Slider(700);
        var time = ui.Label("", Style.OnPicture, width: 200, align: Align.Center);
        var check = ui.Check(Texts.Com.DoNotShowAgain);
        var live = ui.Label(Texts.Com.LiveFilm, Style.OnPicture, width: 900, align: Align.Center);
        var thumbnail = ui.Pressable(
            ui.Node(
                    "thumbnail",
                    1080,
                    608,
                    UiKit.At(ui.Icon("play", 200), .5f, .5f, 0, 40),
                    UiKit.At(ui.Label(Texts.Com.TouchToPlay, Style.OnPicture, width: 900, align: Align.Center), .5f, .5f, 0, -120)
                )
                .Add(new Image { Color = Engine.Drawing.Color.Clear, IsTouchTarget = true })
        );
        var wifi = ui.Label(Texts.Com.WifiForFilms, Style.OnPicture, width: 900, align: Align.Center);
        var (controls, expand) = (ui.Row(12, play, line, time), ui.IconButton("swap", size: 96));
        return ui.Screen(
            animation => new MoviePlayerDialog(ui)
            {
                animationContller = animation,
                isFadePanelEnable = false,
                buttons = [close],
                stage = stage,
                screenButton = touch,
                playButton = play,
                playSign = play.Owner.Children[0].Get<Image>()!,
                seekBar = slider,
                controls = controls,
                expandButton = expand,
                timeText = time,
                closeButton = close,
                checkBox = check,
                liveAttention = live,
                thumbnailButton = thumbnail,
                recomendWifiText = wifi,
            },
            ground,
            stage,
            screen,
            UiKit.At(close, 1, 1, -84, -92),
            UiKit.TopLeft(check, 40, 62),
            UiKit.At(expand, 1, 1, -84, -204),
            UiKit.At(controls, .5f, 0, 0, 104),
            // The film's own words stand at the foot.
            UiKit.At(wifi, .5f, 1, 0, -170),
            UiKit.At(live, .5f, 1, 0, -230),
            UiKit.At(thumbnail, .5f, .5f)
        );
    }

    /// <summary>Called by the opener before anything is shown.</summary>
    /// <param name="isTopMenu">Home advertises it.</param>
    public void InitPlayer(int movieId, bool isTopMenu = false, float startTime = 0)
    {
        (isHome, currentMovieTime) = (isTopMenu, Math.Max(0, startTime));
        row = Master.movie_content_master.GetData(movieId);
        checkBox.Owner.Active = isHome && row?.display_type == MovieList.UntilTicked;
        recomendWifiText.Owner.Active = isHome;
        thumbnailButton.Owner.Active = controls.Active = expandButton.Owner.Active = screenButton.raycastField!.IsTouchTarget = false;
        canClose = row?.end_flag != 1;
        isLive = row?.live_flag == 1;
        liveAttention.Owner.Active = isLive;
        // With the buttons at its ends.
        seekBar.Owner.Parent!.Active = timeText.Owner.Active = !isLive;
        film = row == null ? null : Film.Create(ui, row.movie_url);
        isError = film == null;
        film?.Owner.SetParent(stage);
        ShowMode(isHome || row?.rect_type == 0 ? PlayerMode.Landscape : PlayerMode.Portrait);
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            var isHere = false;
            if (film != null)
                using (General.UILoading.Hold())
                    yield return Wait.ForOthers(() => isHere = film.Show(currentMovieTime), Patience);
            isError = !isHere;
            // Its making takes seconds, in which the player can read what this page says.
            if (film != null && !isError)
                music = Run(film.LoadMusic());
            if (film != null)
                seekBar.Max = film.Duration;
            ShowTime();
            base.BeforeLoad(loadEvent);
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (isError)
            Root.CloseScene(closeTargetScene: this);
        else if (film != null)
            showing = Run(Begin(film));
    }

    /// <summary>The film that home advertises waits for a touch.</summary>
    private IEnumerator Begin(Film film)
    {
        thumbnailButton.Owner.Active = isHome;
        while (isHome && !isTouchedThumb)
            yield return null;
        thumbnailButton.Owner.Active = false;
        yield return music;
        yield return Playback(film);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var button in new[] { screenButton, playButton })
            button.onClick += Turn;
        thumbnailButton.onClick += () => isTouchedThumb = true;
        expandButton.onClick += () => ShowMode(currentPlayerMode == PlayerMode.Portrait ? PlayerMode.Landscape : PlayerMode.Portrait);
        seekBar.Changed += time =>
        {
            if (!isShowingTime)
                currentMovieTime = time;
        };
    }

    public override void FadeoutStart()
    {
        base.FadeoutStart();
        // Otherwise music that is ready only now would play over the page below.
        Stop(showing);
        playBefore?.Invoke();
        playBefore = null;
    }

    private IEnumerator Playback(Film film)
    {
        // Without either flag the film can only be watched.
        controls.Active = screenButton.raycastField!.IsTouchTarget = row is null or { control_flag: 0 } or { player_flag: 1 };
        expandButton.Owner.Active = isHome && row?.rect_type == 1;
        playBefore = film.PlayMusic();
        // The film ends a moment before its last picture, by the tables' tenths of a second.
        var end = film.Duration - (isLive ? 0 : Master.common_setting.Number("movie_end_time") * .1f);
        var isHeld = false;
        while (currentMovieTime < end || !isPlaying)
        {
            yield return null;
            // A finger on the bar pauses the film, and plays it when it lets go.
            if (isHeld != seekBar.IsHeld)
            {
                isHeld = seekBar.IsHeld;
                if (isHeld == isPlaying)
                    Turn();
            }
            if (film.Play(Math.Min(currentMovieTime, film.Duration)) && isPlaying && !World.IsInBackground)
                currentMovieTime += World.Clock.Delta;
            ShowTime();
        }
        Root.CloseScene(closeTargetScene: this);
    }

    private void ShowMode(PlayerMode mode)
    {
        currentPlayerMode = mode;
        // In portrait, the film of home is left by its end or by the way through landscape.
        closeButton.Owner.Active = canClose && !(isHome && mode == PlayerMode.Portrait);
        film?.SetLayout(isFull: mode == PlayerMode.Portrait);
    }

    private void Turn()
    {
        isPlaying = !isPlaying;
        if (isPlaying)
            General.Sounds.ResumeBgm();
        else
            General.Sounds.PauseBgm();
        playSign.Sprite = Surfaces.Icon(isPlaying ? "pause" : "play", (int)playSign.Owner.Rect.Width, Tint.White, Tint.Lime);
    }

    private void ShowTime()
    {
        isShowingTime = true;
        seekBar.Value = currentMovieTime;
        isShowingTime = false;
        timeText.Content = $"{Clock(currentMovieTime)} / {Clock(seekBar.Max)}";

        static string Clock(float seconds) => $"{(int)seconds / 60}:{(int)seconds % 60:00}";
    }
}
