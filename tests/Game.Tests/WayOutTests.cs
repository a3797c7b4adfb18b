/*
 * Tests that a player always gets out when something fails: a closed or broken shop, a page
 * without content, server errors, missing files and an interrupted load. Each test enters the
 * game, causes one trouble, and waits until the game has reacted. Most then press a button of the
 * dialog and check which page or answer follows. The game and the Trouble hook come from
 * GameTests, and SceneRoot holds the pages and dialogs that the tests look at.
 */
using Vortan.Api;
using Vortan.Assets.Bundles;
using Vortan.Assets.Holders;
using Vortan.Backend.Rules;
using Vortan.Data.Master;
using Vortan.Game.Scenario;
using Vortan.Game.Shell;
using Vortan.Game.Shop;
using Vortan.Game.Ui;
using Vortan.Net;
using Vortan.Rules.Master;

namespace Vortan.Tests;

public sealed class WayOutTests : GameTests
{
    /// <summary>The page names itself before the shop opens. The shop clears that as soon as it has loaded, also while it is closed.</summary>
    [Fact]
    public void AClosedShopLeadsBackToThePageBefore()
    {
        game.Enter();
        var root = SceneRoot.Instance;
        root.SetReturnPageOnShopMaintenance("VipRewardReceive");
        root.OpenSceneMaintenanceError(ErrorCodes.ERROR_MAINTENANCE_SHOP);
        // Cleared before the dialog is reached and its button pressed. The way back therefore has
        // to be taken from the name when the error is opened, not when the button is pressed.
        root.SetReturnPageOnShopMaintenance("");
        game.Reach("CommonErrorDialog");
        game.Press<CommonErrorDialog>(static dialog => dialog.Center.Button);
        game.Reach("VipRewardReceive");
    }

    /// <summary>It opens over a page where prisms are missing, and shows no empty shelf.</summary>
    [Fact]
    public void AShopThatCannotLoadLeadsBackToThePageBelow()
    {
        game.Enter();
        var (root, isShelfSeen) = (SceneRoot.Instance, false);
        root.ChangeScene("PresentBoxScene");
        game.Reach("PresentBoxScene");
        // Set before the shop opens, and refuses only the list of its items. Other requests pass,
        // so the page below keeps working.
        Trouble = static request =>
        {
            if (request is GetShopItemListRequest)
                throw new Refusal(Status.InternalServerError);
        };
        var visit = root.Over<Shop>();
        game.Reach("CommonErrorDialog");
        game.Press<CommonErrorDialog>(static dialog => dialog.Center.Button);
        game.Wait(
            () =>
            {
                // Gathered over all rounds of the wait: a shelf that is seen in a single round
                // keeps this true, even if it is hidden again before the visit ends.
                isShelfSeen |= root.piledScene is Shop { list.Owner.ActiveInHierarchy: true, IsSeen: true };
                return visit.IsDone;
            },
            "the end of the visit"
        );
        Assert.False(isShelfSeen);
        game.Reach("PresentBoxScene");
    }

    /// <summary>Without any pass, the notice has nothing behind it.</summary>
    [Fact]
    public void APageWithoutPassesShowsOnlyItsNotice()
    {
        game.Enter();
        // Emptied after entering but before the page opens, so the page finds no pass when it
        // builds its list.
        DataBaseRoot.Original.vip_master.data.Clear();
        var (root, isShelfSeen) = (SceneRoot.Instance, false);
        root.ChangeScene("VipRewardReceive");
        game.Wait(
            () =>
            {
                isShelfSeen |= root.activeScene is VipRewardReceive { list.Owner.ActiveInHierarchy: true, IsSeen: true };
                return root.currentScene is DialogBase { isSceneEnable: true };
            },
            "the notice"
        );
        Assert.False(isShelfSeen);
        // Hidden buttons stay in the list, so the last active one is taken.
        game.Press<DialogBase>(static dialog => dialog.buttons.Last(static button => button.Owner.ActiveInHierarchy));
        game.Reach("Home");
    }

    /// <summary>Also while others keep touches away until they have what failed.</summary>
    [Fact]
    public void ANewErrorTakesThePlaceOfTheOneThatIsRead()
    {
        game.Enter();
        var root = SceneRoot.Instance;
        root.Run(root.Ask<CommonErrorDialog>(static dialog => dialog.SetupNotice("The first")));
        game.Reach("CommonErrorDialog");
        // Held until the test ends, so both later errors must be answerable while the loading
        // display keeps touches away.
        using var waiting = GeneralRoot.Instance.UILoading.Hold();
        ErrorChoice? choice = null;
        root.Run(
            game.World.Service<ServerDialogs>().ShowError(new RequestError("NC001234", null, IsRetryable: true), answer => choice = answer)
        );
        // Both errors use the same kind of dialog, so reaching that page would already be true for
        // the first. The right button, which is set up for a retry, tells the second one apart.
        game.Wait(() => root.currentScene is CommonErrorDialog { isSceneEnable: true, Right.IsSetUp: true }, "the second error");
        game.Press<CommonErrorDialog>(static dialog => dialog.Right.Button);
        game.Wait(() => choice == ErrorChoice.Retry, "the answer");

        // Without this, the Retry from the error before would end the last wait at once.
        choice = null;
        // Also marked as retryable, but this code gets a dialog that is answered with the center
        // button. The answer is still Retry.
        root.Run(
            game.World.Service<ServerDialogs>()
                .ShowError(
                    new RequestError(ErrorCodes.Text(ErrorCodes.ApiVersionUnmatched), null, IsRetryable: true),
                    answer => choice = answer
                )
        );
        game.Reach("CommonErrorDialog");
        game.Press<CommonErrorDialog>(static dialog => dialog.Center.Button);
        game.Wait(() => choice == ErrorChoice.Retry, "the store's page");
    }

    /// <summary>Servers that have been updated have other folders. Trying again would not help.</summary>
    [Fact]
    public void APictureThatUpdatedServersLackLeadsToTheTitle()
    {
        game.Enter();
        var bundles = AssetBundleManagerVortan.Instance;
        // A cached copy would be used without asking the servers, so the cache goes first. The
        // address changes only after entering, as the game needs its real folders until then.
        bundles.CleanCache();
        bundles.baseURL += "older/";
        bundles.LoadAssetBundle("character/data/modelorder/fighter_bram");
        game.Reach("CommonErrorDialog");
        // The text is checked while the button is being chosen, since the dialog is gone after the
        // press.
        game.Press<CommonErrorDialog>(dialog =>
        {
            Assert.Equal(Words.Of(game.World, Texts.Com.ServersHaveNewData), dialog.dialogText!.Content);
            return dialog.Center.Button;
        });
        game.Reach("Title");
    }

    /// <summary>The way home stops what is loading. The scene would be waited for in vain otherwise, as would all later ones.</summary>
    [Fact]
    public void ASceneThatWasLoadingOnTheWayHomeComesLater()
    {
        game.Enter();
        // A negative number means that the stage has no scene before it.
        var scene = DataBaseRoot.Original.story_master.data.First(static stage => stage.before_story_demo_id >= 0).before_story_demo_id;
        var scenes = AssetHolderRoot.Instance.StoryDemoLoader;
        scenes.Prepare(scene);
        // Makes sure that the load is still under way. If it had already finished, going home
        // would interrupt nothing and the test would prove nothing.
        Assert.False(scenes.IsLoadedStoryDemo(scene));
        var home = SceneRoot.Instance.ForceHomeBack();
        game.Wait(() => home.IsDone, "the way home");
        // Asked for again, the scene must start loading anew. If the loader still counted it as
        // under way, this wait would never be fulfilled.
        scenes.Prepare(scene);
        game.Wait(() => scenes.IsLoadedStoryDemo(scene), "the scene");
    }
}
