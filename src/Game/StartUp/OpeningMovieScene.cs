using Vortan.Engine.Input;
using Vortan.Game.Tutorial;

namespace Vortan.Game.StartUp;

/// <summary>Tells a new player how it all began. A touch leads to the next sentence.</summary>
public sealed class OpeningMovieScene : SceneBase, IGreat
{
    private bool isSkip,
        isAsking;

    public required OpeningFilm film { get; init; }
    public required ButtonExpansion skipButton { get; init; }

    [Screen("OpeningMovieScene")]
    private static SceneObject View(UiKit ui)
    {
        var (film, skip) = (OpeningFilm.Build(ui), ui.Button(Texts.Tit.Skip, ButtonLook.Night, 260, 88, "fast"));
        return ui.Screen(
            animation => new OpeningMovieScene
            {
                sceneType = SceneType.Loading,
                bgmState = (int)MenuSounds.BgmState.Skip,
                animationContller = animation,
                film = film,
                skipButton = skip,
            },
            film,
            UiKit.At(skip, 1, 1, -170, -92)
        );
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            while (!film.Show(0))
                yield return null;
            yield return film.LoadMusic();
            base.BeforeLoad(loadEvent);
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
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
        film.view.IsWindow = true;
    }

    /// <summary>The back key asks the same as the button.</summary>
    public override void SceneUpdate()
    {
        if (!isAsking && Root.currentScene == this && InputQueue.Of(World).WasPressed(Key.Back))
            Run(TapSkipButton());
    }

    private IEnumerator Playback()
    {
        var playBefore = film.PlayMusic();
        for (var time = 0f; time < film.Duration && !isSkip; )
        {
            yield return null;
            if (!isAsking && !isSkip && film.Play(time))
                time = IsTouched ? film.Next(time) : time + World.Clock.Delta;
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
        var question = Root.Confirm(Texts.Com.SkipFilmQuestion);
        yield return question;
        isSkip |= question.IsYes;
        isAsking = false;
    }

    private bool IsTouched => InputQueue.Of(World).Touches.Any(static touch => touch.Phase == TouchPhase.Ended);
}
