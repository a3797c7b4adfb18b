/*
 * Drives a running game against its own servers to check when the worn title changes. The
 * constructor brings the game to the character page. The test then goes through the title page and
 * its dialog, and compares the title in the user data before and after the deciding button.
 */
using Vortan.Backend;
using Vortan.Data.Player;
using Vortan.Game.Profile;
using Vortan.Game.Shell;

namespace Vortan.Tests;

/// <summary>The title that the player wears.</summary>
public sealed class TitleTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("titles");
    private readonly Servers servers;
    private readonly RunningGame game;

    public TitleTests()
    {
        servers = RunningGame.Open(folder.FullName);
        game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), open: "CharacterTop");
        game.Reach("CharacterTop");
    }

    public void Dispose()
    {
        // The game goes first, as it talks to the servers, and the folder last, as both were
        // opened on paths within it.
        game.Dispose();
        servers.DisposeAsync().AsTask().GetAwaiter().GetResult();
        folder.Delete(recursive: true);
    }

    private static int Worn => UserDataRoot.Instance.UserData.common.titleItemId;

    /// <summary>A touch only selects a title. Leaving then asks, and the button wears it.</summary>
    [Fact]
    public void ATitleIsWornOnceItIsConfirmed()
    {
        SceneRoot.Instance.Open<TitlePlateSetup>();
        game.Reach("TitlePlateSetup");
        var page = (TitlePlateSetup)SceneRoot.Instance.currentScene!;
        // The wanted title must differ from the worn one, or the last assertion would hold without
        // any change.
        var (before, wanted) = (Worn, page.titles.Model.Shown.First(static title => title.title_id != Worn));
        game.Press<TitlePlateSetup>(_ => ((TitlePlateItem)page.titles.CellOf(wanted)).button!);
        SceneRoot.Instance.CloseScene();
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(static dialog => dialog.Center.Button);
        game.Reach("TitlePlateSetup");
        Assert.Equal(before, Worn);
        game.Press<TitlePlateSetup>(static page => page.decideTitleButton);
        game.Reach("CharacterTop");
        Assert.Equal(wanted.title_id, Worn);
    }
}
