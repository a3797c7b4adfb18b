/*
 * Sets up a world with a temporary save folder, a player and a scene root, so that a test can open
 * dialogs and answer them. The constructor enters the world before it adds services, player data
 * and screens. Waiting moves the world on by a sixtieth of a second at a time.
 */
using Vortan.Data.Device;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Game;
using Vortan.Game.Shell;
using Vortan.Game.Ui;

namespace Vortan.Tests;

/// <summary>A player with own files, and dialogs. There are no servers.</summary>
internal sealed class DialogStage : IDisposable
{
    private readonly World.Scope scope;

    public DialogStage()
    {
        scope = World.Enter();
        World.AddService(new LocalSave(Folder, World));
        World.AddService(new CredentialStore(Path.Combine(Folder, "secrets")));
        new SceneObject("player").Add(new UserDataRoot());
        var ui = new UiKit(World);
        GeneralRoot.Build(ui);
        Root = new SceneObject("screens").Add(
            new SceneRoot
            {
                Screens = Screens.Of(typeof(GameStart).Assembly),
                Ui = ui,
                Host = new ScreenHost(),
            }
        );
    }

    public World World { get; } = new();
    public string Folder { get; } = Directory.CreateTempSubdirectory("dialogs").FullName;
    public SceneRoot Root { get; }

    /// <summary>Waits for a question and presses one of its buttons.</summary>
    public void Answer(Func<CommonDialog, CommonDialog.Choice> choice)
    {
        // The second wait ends only when no enabled CommonDialog is current, so the next Answer
        // can't press the one that is just closing.
        Wait(() => Root.currentScene is CommonDialog { isSceneEnable: true });
        choice((CommonDialog)Root.currentScene!).Button.OnPointerClick(new());
        Wait(() => Root.currentScene is not CommonDialog { isSceneEnable: true });
    }

    public void Wait(Func<bool> condition) =>
        Patience.Until(condition, () => $"It never happened. The screen is {Root.CurrentSceneTag}.", () => World.Step(1 / 60f));

    public void Dispose()
    {
        World.Dispose();
        scope.Dispose();
        // The folder goes last, because LocalSave and CredentialStore were given paths in it.
        Directory.Delete(Folder, recursive: true);
    }
}
