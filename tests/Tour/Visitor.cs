using System.Diagnostics;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Desktop;
using Vortan.Engine.Input;
using Vortan.Game.Home;
using Vortan.Game.Menus;
using Vortan.Game.Missions;
using Vortan.Game.Scenario;
using Vortan.Game.Shell;
using Vortan.Game.Tutorial;
using Vortan.Tests;

namespace Vortan.Tour;

/// <summary>Goes through the game as a player does: through real input, and waiting for what it answers.</summary>
internal sealed class Visitor(GameHost host, Pictures pictures)
{
    private bool isInside;

    public GameHost Host => host;

    /// <summary>Where the program begins by itself.</summary>
    public string FirstPage { get; init; } = "";
    public bool IsJapanese { get; init; }

    /// <summary>Otherwise the scenes of stories are skipped.</summary>
    public bool ReadsScenes { get; set; }

    /// <summary>Saves a picture beside that of the stop.</summary>
    public void Save(string name) => pictures.Save(host, Path.Combine(pictures.Folder, $"{name}.png"));

    public void Frames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            host.Frame(1 / 60f);
            pictures.Frames?.Add(isDrawn: true);
        }
    }

    /// <summary>A frame that isn't drawn, unless all are wanted. Voices end as they do in a game without a sound device.</summary>
    public void Pass(float othersSeconds = 1 / 60f)
    {
        host.World.Step(1 / 60f, othersSeconds);
        host.Mixer.Skip(1 / 60f);
        pictures.Frames?.Add(isDrawn: false);
    }

    /// <summary>Waits without drawing; fails the stop if the condition doesn't come true in time.</summary>
    public void Until(Func<bool> condition, string what, int mostSeconds = 60)
    {
        var (clock, seen, unseen) = (Stopwatch.StartNew(), TimeSpan.Zero, 0f);
        for (; !condition(); Thread.Sleep(1))
        {
            // Both clocks: on a busy machine the game is slower than the wall.
            if (clock.Elapsed.TotalSeconds > mostSeconds && unseen > mostSeconds)
                throw new TimeoutException(
                    $"never reached: {what}; the screen is {SceneRoot.Instance.CurrentSceneTag} {(SceneRoot.Instance.currentScene as DialogBase)?.dialogText?.Content}"
                );
            SkipStories();
            // These frames pass faster than the servers work, whose answers have their limit in real time.
            var now = clock.Elapsed;
            Pass((float)(now - seen).TotalSeconds);
            (seen, unseen) = (now, unseen + 1 / 60f);
        }
    }

    /// <summary>The player's own files have been read. What is marked earlier would replace them.</summary>
    private static bool IsKnown =>
        UserDataRoot.IsExist && DataBaseRoot.IsExist && UserDataRoot.Instance.UserData.Tutorial.isEndFirstTutorial;

    private void SkipStories()
    {
        if (ReadsScenes || !SceneRoot.IsExist)
            return;
        if (SceneRoot.Instance.currentScene is StoryDemo { isSceneEnable: true } scene)
            scene.OnSkip();
        // Introductions of new fighters.
        if (IsKnown && SceneRoot.NextIntroduction is { } guest)
            UserDataRoot.Instance.localSaveData.eventNotice.AddBattlePreviewOrderIds(guest.battleprevieworder_master_id);
    }

    /// <summary>By both clocks: pictures are made on other threads, and on a busy machine the game is slower than the wall.</summary>
    public void Wait(int seconds)
    {
        var clock = Stopwatch.StartNew();
        for (var frames = 0; frames < seconds * 60 || clock.Elapsed.TotalSeconds < seconds; frames++, Thread.Sleep(15))
            Pass();
    }

    /// <summary>Gives figures and pictures, which are made on other threads, the time to appear.</summary>
    public void Settle()
    {
        for (var i = 0; i < 10; i++)
        {
            Thread.Sleep(100);
            Pass();
            Pass();
            Frames(1);
        }
    }

    /// <summary>Opens a page, past everything that greets the player there.</summary>
    public void Open(string tag)
    {
        using var _ = host.World.Enter();
        if (!isInside)
            Arrive();
        if (SceneRoot.Instance is not { piledScene: null, activeScene: { isSceneEnable: true } scene } || scene.sceneTag != tag)
        {
            CloseAll();
            SceneRoot.Instance.ChangeScene(tag);
            Until(() => IsOpen(tag), tag);
        }
        if (SceneRoot.Instance.currentScene is MissingScreen)
            throw new ArgumentException($"There is no page {tag}.");
        Settle();
    }

    private void Arrive()
    {
        Until(() => IsOpen(FirstPage), FirstPage);
        isInside = true;
        if (!IsJapanese)
            return;
        UserDataRoot.Instance.localSaveData.common.UpdateViewLanguage(LanguageKind.Japanese);
        GeneralRoot.Instance.SetLanguage(LanguageKind.Japanese);
    }

    /// <summary>Closes everything that lies over the full screen.</summary>
    private void CloseAll() =>
        Until(
            static () =>
            {
                if (SceneRoot.Instance.piledScene is { isSceneEnable: true })
                    SceneRoot.Instance.CloseScene();
                return SceneRoot.Instance is { isCloseSceneNow: false, activeScene.isSceneEnable: true };
            },
            "a page to leave"
        );

    /// <summary>Closes what explains or announces something on a new page, as a player does.</summary>
    private static bool IsOpen(string tag)
    {
        if (!SceneRoot.IsExist || SceneRoot.Instance.currentScene is not { isSceneEnable: true } scene)
            return false;
        if (scene.sceneTag == tag)
            return true;
        if (
            scene
            is TutorialImagePopupDialog
                or TutorialPopupDialog
                or CommonRewardDialog
                or InformationList
                or MoviePlayerDialog
                or RectangleBannerDialog
                or MissionPlanSelectDialog
        )
            SceneRoot.Instance.CloseScene();
        return false;
    }

    /// <summary>Waits until the player can use this page.</summary>
    public void Reach(string tag)
    {
        using var _ = host.World.Enter();
        Until(() => SceneRoot.Instance.currentScene is { isSceneEnable: true } scene && scene.sceneTag == tag, tag);
        Settle();
    }

    /// <summary>Presses a button by its words or its name.</summary>
    public void Press(string button)
    {
        using var _ = host.World.Enter();
        Finger.Press(Finger.Find(button), () => Frames(2));
    }

    /// <summary>Touches a place of the picture, 0..1 from the top left.</summary>
    public void Tap(float x, float y) => Drag(new(x, y), new(x, y), 4);

    /// <summary>Moves a finger from place to place, 0..1 from the top left.</summary>
    public void Drag(Vector2 from, Vector2 to, int frames)
    {
        Vector2 At(float share) => (new Vector2(0, 1) + Vector2.Lerp(from, to, share) * new Vector2(1, -1)) * host.Input.ScreenSize;
        host.Input.Touch(0, TouchPhase.Began, At(0));
        for (var i = 1; i <= frames; i++)
        {
            if (from != to)
                host.Input.Touch(0, TouchPhase.Moved, At((float)i / frames));
            Frames(1);
        }
        host.Input.Touch(0, TouchPhase.Ended, At(1));
        Frames(4);
    }
}
