using Vortan.Game.Tutorial;

namespace Vortan.Game.StartUp;

/// <summary>
/// Tells a new player how it all began. The film stands in a strip with a button to skip it, or fills the screen; a touch switches
/// between the two. In a wide window it always fills the screen, and only the button comes and goes.
/// </summary>
public sealed class OpeningMovieScene : SceneBase, IGreat
{
    /// <summary>Seconds in which the film grows.</summary>
    private const float RotationTimeMax = .1f;

    private bool isSkip,
        isAsking,
        isFullScreen;
    private float rotationTime;
    private Routine? screenProc;

    public required OpeningFilm film { get; init; }
    public required ButtonExpansion screenButton { get; init; }
    public required ButtonExpansion skipButton { get; init; }

    [Screen("OpeningMovieScene")]
    private static SceneObject View(UiKit ui)
    {
        var (film, skip) = (OpeningFilm.Build(ui), ui.Button(Texts.Tit.Skip, ButtonLook.Night, 260, 88, "fast"));
        // The menu from which it was opened must not be seen around the strip.
        var ground = ui.Node("ground").Add(new Image { Color = Style.Color(Tint.Night900) });
        ground.Owner.Rect.Stretch();
        var touch = ui.TouchAnywhere();
        touch.seType = ButtonExpansion.SeType.None;
        skip.Owner.Add(new LastFocus());
        return ui.Screen(
            animation => new OpeningMovieScene
            {
                sceneType = SceneType.Loading,
                bgmState = (int)MenuSounds.BgmState.Skip,
                animationContller = animation,
                film = film,
                screenButton = touch,
                skipButton = skip,
            },
            ground,
            film,
            touch,
            UiKit.At(skip, 1, 1, -170, -92)
        );
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            SetLayout(false);
            // The first change comes at once, also the one after the question.
            rotationTime = 0;
            while (!film.Show(0))
                yield return null;
            yield return film.LoadMusic();
            base.BeforeLoad(loadEvent);
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        General.UITapEffect.display = false;
        // Closing the game during the film doesn't undo the first victory.
        if (piledSceneIndex < 0)
        {
            Root.Run(Root.UpdateTutorialGroupProc((int)UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE.OPENING_MOVIE));
            FirstTutorial.PrepareStory(UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE.DEMO1_1S);
        }
        Run(Playback());
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        skipButton.onClick += () => Run(TapSkipButton());
        screenButton.onClick += () => SetLayout(!isFullScreen);
    }

    /// <summary>The back key asks the same as the button.</summary>
    public override void SceneCloseAction(
        SceneRoot.SceneChangeProductionType type = SceneRoot.SceneChangeProductionType.None,
        Action? customAction = null
    ) => base.SceneCloseAction(type, () => Run(TapSkipButton()));

    public override void Dispose()
    {
        General.UITapEffect.display = true;
        base.Dispose();
    }

    private void SetLayout(bool isFull)
    {
        Stop(screenProc);
        skipButton.Owner.Active = !isFull;
        if (isFull && !isFullScreen && rotationTime > 0 && !film.IsWide)
            screenProc = Run(Grow());
        else
            film.SetLayout(isFull);
        (isFullScreen, rotationTime) = (isFull, RotationTimeMax);

        IEnumerator Grow()
        {
            yield return film.Grow(rotationTime);
            film.SetLayout(true);
        }
    }

    private IEnumerator Playback()
    {
        using var slow = General.HoldLowRate();
        var playBefore = film.PlayMusic();
        var wasWide = film.IsWide;
        for (var time = 0f; time < film.Duration && !isSkip; )
        {
            yield return null;
            if (isAsking || isSkip)
                continue;
            if (wasWide != film.IsWide)
                SetLayout(wasWide = film.IsWide);
            if (film.Play(time) && !World.IsInBackground)
                time += World.Clock.Delta;
        }
        ViewActive(false, isRayOnly: true);
        skipButton.Owner.Active = false;
        // Opened from a menu, it leads back there.
        if (piledSceneIndex >= 0)
        {
            playBefore();
            Root.CloseScene(closeTargetScene: this);
            yield break;
        }
        General.Sounds.PlayBgm(MenuSounds.BgmState.None);
        Root.Run(new FirstTutorial(Root).Finish(UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE.OPENING_MOVIE));
    }

    private IEnumerator TapSkipButton()
    {
        isAsking = true;
        General.Sounds.PauseBgm();
        SetLayout(false);
        var question = Root.Confirm(Texts.Com.SkipFilmQuestion);
        yield return question;
        isSkip |= question.IsYes;
        General.Sounds.ResumeBgm();
        (isAsking, rotationTime) = (false, 0);
        if (!isSkip)
            SetLayout(film.IsWide);
    }
}
