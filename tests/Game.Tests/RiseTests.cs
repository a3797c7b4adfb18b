/*
 * Grants ribbons to a player in a running game and checks which scenes tell of them, in which
 * order, and that keys can work the page of a new strength. Each test starts at CharacterTop,
 * grants rewards under the name "test" and then runs ItemGetProc with the same name, so the grant
 * has to come first. While the news runs, Touch taps it forward every few polls.
 */
using Vortan.Api;
using Vortan.Data;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game.Growth;
using Vortan.Game.Items;
using Vortan.Game.Shell;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Tests;

/// <summary>New stars and awakenings from ribbons are shown one after the other, and then the player is back on the same page.</summary>
public sealed class RiseTests : IDisposable
{
    /// <summary>
    /// The player must already own this fighter, since the tests read its unit without a null
    /// check.
    /// </summary>
    private const int Ione = 3;

    /// <summary>
    /// xUnit creates a new instance for each test, so each one has its own folder.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("rise");

    [Fact]
    public async Task ARiseAndAnAwakeningAreToldInTurn()
    {
        await using var servers = RunningGame.Open(folder.FullName);
        using var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), "CharacterTop");
        game.Reach("CharacterTop");
        var user = UserDataRoot.Instance.UserData;
        // Read before the grant, because Ribbons needs the old count to state the new total.
        var held = user.unit.GetUnit(Ione)!.shardCount;
        Assert.Equal(
            ["RankupCutin", "RankUp", "RankUpCardProduction", "PlentyRewardDialog", "PlentyIconChangeDialog"],
            Told([Ribbons(Ione, Category.SHARD, held, 2000), Ribbons(Ione, Category.PLENTY_SHARD, 0, 250)])
        );
        game.Reach("CharacterTop");
        Assert.Equal(2, UserDataRoot.Instance.characterParameter.GetPlentyRank(Ione));

        // Pages that show what came leave new fighters to the flow.
        var stranger = Here.Master.character_property_master.data.First(row => user.unit.GetUnit(row.character_id) == null).character_id;
        // The fighter is one the player has no unit of, so the count before is 0.
        Assert.Equal(["CharacterGetProduction"], Told([Ribbons(stranger, Category.SHARD, 0, 100)], isShown: true));

        IEnumerable<string> Told(RewardResult[] rewards, bool isShown = false)
        {
            UserDataRoot.Instance.ItemParameter.Grant("test", rewards);
            var telling = SceneRoot.Instance.Run(SceneRoot.Instance.ItemGetProc("test", isShown: isShown));
            var (seen, frames) = (new List<string>(), 0);
            game.Wait(
                () =>
                {
                    // A tag is noted only when it differs from the last one, as a scene stays for
                    // many polls.
                    var tag = SceneRoot.Instance.CurrentSceneTag;
                    if (seen.LastOrDefault() != tag)
                        seen.Add(tag);
                    // Taps on the first poll and every eighth after it. Touch alternates between
                    // pressing and lifting, so a full tap takes two of these turns.
                    if (frames++ % 8 == 0)
                        Touch(game.World);
                    return telling.IsDone;
                },
                "the end of the news"
            );
            // Except also removes duplicates, so each scene is listed once, where it first
            // appeared.
            return seen.Except(["CharacterTop", "ItemGetFlow", "DialogItemAcquisitionDialog"]);
        }
    }

    /// <summary>Keys open the details beside a new strength. After them, one Enter goes on.</summary>
    [Fact]
    public async Task KeysReachTheDetailsOfARise()
    {
        await using var servers = RunningGame.Open(folder.FullName);
        using var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), "CharacterTop");
        game.Reach("CharacterTop");
        var held = UserDataRoot.Instance.UserData.unit.GetUnit(Ione)!.shardCount;
        UserDataRoot.Instance.ItemParameter.Grant("test", [Ribbons(Ione, Category.SHARD, held, 2000)]);
        SceneRoot.Instance.Run(SceneRoot.Instance.ItemGetProc("test"));
        var frames = 0;
        game.Wait(
            () =>
            {
                // Tapping stops as soon as the details button and the tap text are both there. A
                // further tap could leave the page before the keys are tried.
                var isThere =
                    SceneRoot.Instance.currentScene is RankUpCardProduction { statusButton.Owner.Active: true, tapText.Enabled: true };
                if (!isThere && frames++ % 8 == 0)
                    Touch(game.World);
                return isThere;
            },
            "the new strength"
        );
        // Right has to come first: it moves to the details button, which Enter then opens.
        game.Press(Key.Right);
        game.Press(Key.Enter);
        game.Reach("RankUpStatusUpDetailDialog");
        game.Press<DialogBase>(static dialog => dialog.buttons[0]);
        game.Reach("RankUpCardProduction");
        game.Press(Key.Enter);
        game.Wait(static () => SceneRoot.Instance.currentScene is not RankUpCardProduction, "the way on");
    }

    /// <summary>
    /// The item holds the amount gained, the instance the total afterwards. Reversing the bytes
    /// puts the highest first on a little-endian machine: 5 held and 2000 gained give 2005, or 00
    /// 00 07 D5.
    /// </summary>
    private static RewardResult Ribbons(int fighter, Category category, int before, int count) =>
        new(
            0,
            new Item((short)category, fighter, count),
            [new ItemIns(0, (short)category, fighter, [.. BitConverter.GetBytes(before + count).Reverse()], 0, count)]
        );

    private static void Touch(World world)
    {
        var input = InputQueue.Of(world);
        var place = input.ScreenSize * new Vector2(.5f, .06f);
        // Nothing is drawn here, so the test arranges the page.
        Finger.Arrange(world);
        // A touch that is down is lifted before the screen is looked at, so it ends even while a
        // scene is not enabled.
        if (input.Touches.Count > 0)
        {
            input.Touch(0, TouchPhase.Ended, place);
            return;
        }
        if (SceneRoot.Instance.piledScene is not { isSceneEnable: true } screen)
            return;
        // Dialogs are clicked on their last button directly. Other screens get a touch that the
        // next call lifts.
        if (screen is DialogBase { buttons: [.., var last] })
            last.OnPointerClick(new PointerEvent());
        else
            input.Touch(0, TouchPhase.Began, place);
    }

    /// <summary>
    /// Runs after the test body has closed game and servers, which use this folder.
    /// </summary>
    public void Dispose() => folder.Delete(recursive: true);
}
