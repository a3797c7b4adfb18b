/*
 * Checks how health is split into bars, and how the tower keeps its battles, landings, stamps and
 * pages. Tests that need progress let Climb and Play report victories or a defeat straight to the
 * servers, so no battle has to be fought on screen. Ask and Wait block until a request or a
 * download is done, which keeps the steps in order. After that the tests read the result from
 * TotalBattleFunction, the user data or an opened scene.
 */
using System.Collections;
using System.Text;
using Vortan.Api;
using Vortan.Battle.Btl;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Game.Battle;
using Vortan.Game.Shell;
using Vortan.Game.StartUp;
using Vortan.Game.Tower;
using Vortan.Game.Widgets;
using Vortan.Net;
using Vortan.Rules.Master;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Tests;

public sealed class HealthBarsTests
{
    /// <summary>
    /// A bar holds 10,000. So 25,000 is two whole bars beneath one that is half full: share .5,
    /// left 2. Exactly 10,000 is one full bar with none left, not an empty bar above a full one. On
    /// the last bar the color follows the share: Second at 1, Medium at .49, Low at .2 and at 0.
    /// </summary>
    [Theory]
    [InlineData(25_000, .5f, 2, "First")]
    [InlineData(10_000, 1, 0, "Second")]
    [InlineData(4900, .49f, 0, "Medium")]
    [InlineData(2000, .2f, 0, "Low")]
    [InlineData(0, 0, 0, "Low")]
    public void HealthFillsOneBarAfterTheOther(int health, float share, int left, string color)
    {
        var bars = HealthBars.Of(health, further: 2);
        Assert.Equal(share, bars.Share, 4);
        // Attributes take only constants, so the color comes as a field name and is looked up
        // here. Further stays 2 however many bars are left.
        Assert.Equal((2, left, typeof(HealthBars).GetField(color)!.GetValue(null)), (bars.Further, bars.Left, (object)bars.Color));
    }
}

/// <summary>The Tower remembers, whatever becomes of the program.</summary>
public sealed class TowerTests : GameTests
{
    /// <summary>Its fighters rest from the beginning of a battle on, so that nothing is won by closing the program.</summary>
    [Fact]
    public void ABattleThatWasCutOffGoesOnOrCounts()
    {
        game.Enter();
        var landing = DataBaseRoot.Original.total_battle_layer.data[0];
        var fighter = UserDataRoot
            .Instance.UserData.unit.unitInfo.First(static unit => unit is { isDispatch: false, isTraining: false })
            .id;
        // The mark belongs to another landing than the one about to start, so the assertion below
        // shows that the start clears it.
        UserDataRoot.Instance.UserData.Total.PlayedCutins.Add(landing.id + 1);
        SceneRoot.Instance.Run(new TowerBattle(SceneRoot.Instance, landing).Start([fighter]));
        Fight();
        // Opponents of other landings show themselves again.
        Assert.Empty(UserDataRoot.Instance.UserData.Total.PlayedCutins);

        // The battle is cut off while it loads, before any result has been sent.
        Restart();
        game.Press<Title>(title => title.screenButton);
        game.Reach("CommonDialog");
        // The right button resumes the battle, and the order read below must be the same as before
        // the restart: mode, landing and fighter.
        game.Press<CommonDialog>(dialog => dialog.Right.Button);
        Fight();
        var setting = game.World.FindService<BattleOrder>()!.Setting;
        Assert.Equal(
            // Opponents are there even before the servers have told about them.
            (Mode.TotalBattle, landing.id, fighter, 3),
            (
                setting.mode,
                setting.spec.layerId,
                setting.playerTeam.battleCharacters.Single().character_id,
                setting.enemyTeam.battleCharacters.Count
            )
        );

        Restart();
        game.Press<Title>(title => title.screenButton);
        game.Reach("CommonDialog");
        // The left button gives the battle up. The lists may be downloaded only after the stored
        // battle is gone, or they could still tell of the time before it counted.
        game.Press<CommonDialog>(dialog => dialog.Left.Button);
        game.Wait(static () => !UserDataRoot.Instance.localSaveData.storyBattleCash.isCash, "the end of the old battle");
        var tower = TotalBattleFunction.TowerOf(landing.total_battle_level_id);
        Wait(SceneRoot.Instance.DownloadTotalBattleLevelList(tower), "the stairs");
        Wait(SceneRoot.Instance.DownloadTotalBattleLayerInfo(tower, landing.total_battle_level_id), "the landing");
        // The fighter is listed as used although the battle never reached a victory.
        Assert.Equal(
            [fighter],
            UserDataRoot.Instance.UserData.Total.GetLayerInfoResponse(tower, landing.total_battle_level_id)!.UsedCharacterIdList
        );

        void Fight() => game.Wait(static () => SceneRoot.Instance.activeScene is BeforeBattleLoad, "the battle");
    }

    /// <summary>After the first climb the next stair is announced, and the guide tells that this one can be restarted.</summary>
    [Fact]
    public void AClimbedStairTeachesToBeginAnew()
    {
        game.Enter();
        var lessons = UserDataRoot.Instance.UserData.Tutorial;
        // Each character is the flag of the step with that index. All are set to done but
        // TOTAL_RUSH_CLEAR, so no other lesson gets in the way, and the wait for this one further
        // down can't be over at once.
        var flags = new StringBuilder(new string('1', UserData.TutorialData.KVS_ALLOW_LENGTH)) { [(int)Step.TOTAL_RUSH_CLEAR] = '0' };
        lessons.UpdateTutorialAndGameModeUnlockKVSList([new KvsEntry(UserData.TutorialData.TUTORIAL_END_KEY, flags.ToString())]);
        var stair = DataBaseRoot.Original.total_battle_layer.data[0].total_battle_level_id;
        Climb(stair, landings: 5);
        // Climb leaves no scene behind, so the result page is opened by hand with the last landing
        // of the stair.
        SceneRoot.Instance.Open<TotalBattleResult>(page =>
            page.Setting(
                TotalBattleFunction.GetAllLayerInfo(stair)[^1],
                new(Result.Win, IsAborted: false, 30, null!),
                ResultTests.Report<GetResultTotalBattleResponse>(ResultTests.Fault.Repeated),
                [],
                bestBefore: 0
            )
        );
        game.Wait(static () => SceneRoot.Instance.activeScene is TotalBattleResult { IsOffered: true }, "the result");
        // The stamp falls even if the player closes the game here.
        Assert.Equal(stair, TowerMarks.GetClearId(TotalBattleFunction.TowerOf(stair)));
        // The condition also acts: at each check it presses Continue while the page is enabled and
        // offers it, until the stairs are the active scene.
        game.Wait(
            static () =>
            {
                if (SceneRoot.Instance.activeScene is TotalBattleResult { isSceneEnable: true, IsOffered: true })
                    Finger.Find("Continue").OnPointerClick(new());
                return SceneRoot.Instance.activeScene is TotalBattleListDetail;
            },
            "the stairs"
        );
        LessonTests.FollowUntil(game, () => lessons.isStepClear(Step.TOTAL_RUSH_CLEAR), "the end of the lesson");
        // The guide speaks about this stair first.
        game.Reach("CommonRewardDialog");
        SceneRoot.Instance.CloseScene();
        // The victory was said to open nothing.
        Assert.False(TowerMarks.HasNewStair(TotalBattleFunction.TowerOf(stair)));
    }

    /// <summary>The boss of a stair makes an entrance, and begins with all health bars.</summary>
    [Fact]
    public void ABossBeginsWhole()
    {
        game.Enter();
        var stair = DataBaseRoot.Original.total_battle_layer.data[0].total_battle_level_id;
        // Four victories leave the fifth landing, the one of the boss, as the next.
        Climb(stair, landings: 4);
        var tower = TotalBattleFunction.TowerOf(stair);
        // Climb spoke to the servers directly, so the download is forced rather than relying on
        // lists that may already be there.
        Wait(SceneRoot.Instance.DownloadTotalBattleLevelList(tower, isForce: true), "the stairs");
        Wait(SceneRoot.Instance.DownloadTotalBattleLayerInfo(tower, stair, isForce: true), "the landing");
        // Climb takes fighters from the front of Rested, so the last one has not fought yet as
        // long as more than four are rested.
        SceneRoot.Instance.Run(new TowerBattle(SceneRoot.Instance, TotalBattleFunction.NextLanding(stair)!).Start([Rested[^1]]));
        game.Wait(static () => SceneRoot.Instance.activeScene is BeforeBattleLoad, "the battle");
        var setting = game.World.FindService<BattleOrder>()!.Setting;
        // The boss stands last with 20,000, which is two bars of 10,000, while the other two begin
        // with one.
        Assert.Equal([10_000, 10_000, 20_000], setting.enemyTeam.battleCharacters.Select(static foe => foe.initialHealthRate));
        Assert.True(setting.spec.directionFlag.HasFlag(DirectionFlag.Play_BossIntroAction));
    }

    /// <summary>On the fourth landing, four wait. After a defeat, the healthiest steps in. At the top waits the player's own hero.</summary>
    [Fact]
    public void TheHealthiestOfFourFight()
    {
        game.Enter();
        var stair = DataBaseRoot.Original.total_battle_layer.data[0].total_battle_level_id;
        Climb(stair, landings: 3);
        // A defeat on the fourth landing, index 3. The first opponent is beaten, three keep 6000,
        // 9000 and 10,000, and -1 fills the two places without an opponent.
        Play(TotalBattleFunction.GetAllLayerInfo(stair)[3], Rested[^1], [0, 6000, 9000, 10_000, -1, -1]);
        var tower = TotalBattleFunction.TowerOf(stair);
        Wait(SceneRoot.Instance.DownloadTotalBattleLevelList(tower, isForce: true), "the stairs");
        Wait(SceneRoot.Instance.DownloadTotalBattleLayerInfo(tower, stair, isForce: true), "the landing");
        // A defeat doesn't climb, so the next landing is still the fourth.
        var landing = TotalBattleFunction.NextLanding(stair)!;
        // Three of the four fight, the healthiest first. The one at 0 drops out and the fourth,
        // still whole, moves to the front.
        Assert.Equal(
            [10_000, 9000, 6000],
            TotalBattleFunction
                .EnemyTeam(landing, TotalBattleFunction.HealthOf(landing), 1)
                .battleCharacters.Select(static foe => foe.initialHealthRate)
        );

        var avatar = UserDataRoot.Instance.UserData.unit.avatarInfo;
        // This is the last row of the whole table, not of the stair above. Its last opponent wears
        // the parts of the player's avatar.
        var top = DataBaseRoot.Original.total_battle_layer.data[^1];
        var last = TotalBattleFunction.EnemyTeam(top, TotalBattleFunction.HealthOf(top), 1);
        Assert.Equal(
            (CharacterID.Ondri_01_9000, 20_000),
            (last.battleCharacters[^1].character_id, last.battleCharacters[^1].initialHealthRate)
        );
        Assert.Equal(avatar.AvatarPartsIds, last.avatarPartsIds);
    }

    /// <summary>Each time that a landing is opened, and nothing is lost by opening it again.</summary>
    [Fact]
    public void StampsDropOntoWhatIsDone()
    {
        using var stage = new Stage();
        var rows = stage.Show(LandingTasks.Make(stage.Ui, 900).Get<LandingTasks>()!);
        TotalBattleResult.LandingTask[] tasks = [new("Done", 50, IsDone: true), new("Not yet", 20, IsDone: false)];
        // The same rows are shown three times, so the stamp has to start large and settle again at
        // each opening.
        for (var opening = 0; opening < 3; opening++)
        {
            rows.Show(tasks);
            var tick = rows.challengeItemList[0].next.Owner;
            stage.Frames(2);
            Assert.True(tick.Transform.LocalScale.X > 1.1f);
            stage.Frames(40);
            // The scale must end at exactly 1, not merely near it, 42 frames after the rows were
            // shown.
            Assert.Equal((true, 1), (tick.Active, tick.Transform.LocalScale.X));
            Assert.False(rows.challengeItemList[1].next.Owner.Active);
        }
    }

    /// <summary>A long stair is told in pages of thirty landings, each from its highest one down.</summary>
    [Fact]
    public void LongStairsHavePages()
    {
        game.Enter();
        var landings = DataBaseRoot.Original.total_battle_layer.data;
        var first = landings[0];
        // Two stairs that the tables don't have.
        const int Long = 98,
            Short = 99;
        // The counts lie on both sides of the page limit: 31 needs a second page, 30 just fits
        // one. Ids can't meet, as 98 gives 9801 to 9831 and 99 gives 9901 to 9930. Names, parties
        // and challenges are borrowed from a real landing.
        foreach (var (stair, count) in new[] { (Long, 31), (Short, 30) })
            for (var i = 1; i <= count; i++)
                landings.Add(
                    new()
                    {
                        id = stair * 100 + i,
                        total_battle_level_id = stair,
                        total_battle_layer_id = i,
                        total_battle_layer_name_id = first.total_battle_layer_name_id,
                        enemy_total_battle_party_id = first.enemy_total_battle_party_id,
                        challenge_master_id = first.challenge_master_id,
                    }
                );
        SceneRoot.Instance.Open<TotalBattleDetail>(static page => page.Setting(Long));
        game.Reach("TotalBattleDetail");
        var book = ((TotalBattleDetail)SceneRoot.Instance.currentScene!).book;
        var world = game.World;
        // The first page holds landings 30 to 1, so 31 is alone on the second.
        Assert.Equal((2, "Landing 30"), (Buttons(), Top()));
        book.underTabButton.Choose(1);
        Assert.Equal("Landing 31", Top());
        // Each tab keeps its own page: this one begins at 0, while the first tab, chosen again
        // below, is back on the page with landing 31.
        book.tabs.Choose(1);
        Assert.Equal(0, book.underTabButton.currentIndex);
        book.tabs.Choose(2);
        book.tabs.Choose(0);
        Assert.Equal("Landing 31", Top());
        // Another stair starts from its first page, and a single page needs no buttons.
        book.Show(world, Short);
        Assert.Equal((0, "Landing 30"), (Buttons(), Top()));

        // Buttons that aren't needed stay in the list but are hidden, so only visible ones count.
        int Buttons() => book.underTabButton.tabButtons.Count(static button => button.Owner.ActiveInHierarchy);
        // Finds the top row by its position, as Y grows upwards, and not by the order of the
        // children.
        string Top() =>
            SceneRoot
                .Instance.currentScene!.Owner.AllInChildren<RowCell>()
                .Where(static row => row.Owner.ActiveInHierarchy)
                .MaxBy(static row => row.Owner.Rect.AnchoredPosition.Y)!
                .title.Content;
    }

    /// <summary>
    /// Fighters that are neither dispatched nor training, in the order of the user data, read anew
    /// at each use. Those already used in the tower are not left out.
    /// </summary>
    private static int[] Rested =>
        [
            .. UserDataRoot
                .Instance.UserData.unit.unitInfo.Where(static unit => unit is { isDispatch: false, isTraining: false })
                .Select(static unit => unit.id),
        ];

    /// <summary>Wins the first landings with a fighter for each.</summary>
    private void Climb(int stair, int landings)
    {
        // Zip stops at the shorter side, so there must be at least as many rested fighters as
        // landings to climb.
        foreach (var (landing, fighter) in TotalBattleFunction.GetAllLayerInfo(stair).Take(landings).Zip(Rested))
            Play(landing, fighter);
    }

    /// <param name="left">The health that opponents keep after a defeat; null after a victory.</param>
    private void Play(total_battle_layer.Data landing, int fighter, int[]? left = null)
    {
        // The battle has to be announced before its result, because the result request names
        // neither the landing nor the fighter.
        Ask(
            ClientRequest.Instance.PlayTotalBattle(
                new(
                    0,
                    landing.total_battle_level_id,
                    landing.total_battle_layer_id,
                    fighter,
                    -1,
                    -1,
                    -1,
                    -1,
                    -1,
                    [fighter],
                    TimeFunction.NowUnixTime
                )
            )
        );
        var result = new GetResultTotalBattleRequest
        {
            SessionInfo = UserDataRoot.Instance.sessionInfo,
            BattleResultKbn = (byte)(left == null ? 1 : 0),
            Nonce = TimeFunction.NowUnixTime,
        };
        // Both arrays run in parallel: each health belongs to the opponent at the same index.
        // After a victory no opponents are reported.
        if (left != null)
            result.EnemyPartyInfo = new() { EnemyCharactersId = TotalBattleFunction.EnemiesOf(landing), EnemyCharactersHealth = left };
        Ask(ClientRequest.Instance.GetResultTotalBattle(result));

        // The command is already under way when it gets here; this only keeps the game running
        // until it is done, so that the next request can't overtake it.
        void Ask(IWait command) => game.Wait(() => command.IsDone, "the servers");
    }

    private void Wait(IEnumerator steps, string what)
    {
        // The steps advance only while the game runs, so the routine is started first and then
        // waited for.
        var routine = SceneRoot.Instance.Run(steps);
        game.Wait(() => routine.IsDone, what);
    }
}
