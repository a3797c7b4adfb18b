using Vortan.Engine.Drawing;
using Vortan.Game.Tutorial;

namespace Vortan.Game.StartUp;

/// <summary>
/// Tells a new player how it all began. The film stands in a strip, or fills a wide window; a touch switches between the two.
/// </summary>
public sealed class OpeningMovieScene : SceneBase, IGreat
{
    /// <summary>Seconds in which the film grows.</summary>
    private const float RotationTimeMax = .1f;

    private bool isSkip,
        isAsking,
        isFullScreen,
        wasWide;
    private float rotationTime;
    private Routine? screenProc;

    public required OpeningFilm film { get; init; }
    public required ButtonExpansion screenButton { get; init; }
    public required ButtonExpansion skipButton { get; init; }

    [Screen("OpeningMovieScene")]
    private static SceneObject View(UiKit ui)
    {
        var (film, skip) = (OpeningFilm.Build(ui), ui.Button(Texts.Tit.Skip, ButtonLook.Night, 260, 88, "fast"));
        var touch = ui.TouchAnywhere();
        touch.seType = ButtonExpansion.SeType.None;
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
            wasWide = IsWide;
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

    /// <summary>The window is wider than high. In full layout the canvas doesn't spread, as the film itself is wide.</summary>
    private bool IsWide => SceneView.Of(World).IsWide || defalutCanvas is { Spread: > 16 / 9f };

    /// <summary>Only the strip leaves room for the button.</summary>
    private void SetLayout(bool isFull)
    {
        Stop(screenProc);
        skipButton.Owner.Active = !isFull;
        if (isFull && !isFullScreen && rotationTime > 0)
            screenProc = Run(Grow());
        else
            Settle();
        (isFullScreen, rotationTime) = (isFull, RotationTimeMax);

        IEnumerator Grow()
        {
            yield return film.Grow(rotationTime);
            Settle();
        }

        void Settle()
        {
            film.view.IsWindow = isFull;
            film.SetLayout(isFull);
        }
    }

    private IEnumerator Playback()
    {
        using var slow = General.HoldLowRate();
        var playBefore = film.PlayMusic();
        for (var time = 0f; time < film.Duration && !isSkip; )
        {
            yield return null;
            if (isAsking || isSkip)
                continue;
            if (wasWide != IsWide)
                SetLayout(wasWide = IsWide);
            if (film.Play(time) && !World.IsInBackground)
                time += World.Clock.Delta;
        }
        ViewActive(false, isRayOnly: true);
        skipButton.Owner.Active = false;
        // Who looks at it again from a menu goes back there.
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
            SetLayout(IsWide);
    }
}
