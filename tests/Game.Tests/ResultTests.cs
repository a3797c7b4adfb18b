/*
 * Opens the result pages in a running game with made-up outcomes and checks that the player can
 * leave them, then checks the sums behind shortcuts, rewards and friendship on plain data. The
 * page test goes through Leave, which opens a page, presses Continue and waits for the next
 * screen, while Answer clears dialogs at each poll. Pages get their input from a setup, often with
 * a BattleReport built by Report, or from a match that Make registers in the world. The helpers
 * share SceneRoot.Instance and World.Current, so a game must have been entered before they are
 * called.
 */
using System.Reflection;
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Battle.Btl;
using Vortan.Data.Master;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Game.Battle;
using Vortan.Game.Results;
using Vortan.Game.Shell;
using Vortan.Game.Stories;
using Vortan.Game.Tandem;
using Vortan.Game.Tower;
using Vortan.Game.Versus;
using Vortan.Matches;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;

namespace Vortan.Tests;

/// <summary>Whatever the servers do with a result, the player sees its page and finds a way out.</summary>
public sealed class ResultTests
{
    /// <summary>
    /// How the fake sending in Report behaves: Refused calls the refusal handler once, Silent calls
    /// no handler, and Repeated calls the success handler twice.
    /// </summary>
    public enum Fault
    {
        Refused,
        Silent,
        /// <summary>
        /// Also the only case in which a result is accepted, so it is the one that must not end at
        /// home.
        /// </summary>
        Repeated,
    }

    [Fact]
    public async Task EveryResultHasAnExit()
    {
        var folder = Directory.CreateTempSubdirectory("results").FullName;
        // The block closes game and servers before the folder they work in is deleted below.
        await using (var servers = RunningGame.Open(folder))
        using (var game = new RunningGame(servers, folder))
        {
            game.Enter();
            var stage = DataBaseRoot.Original.story_master.GetData(DataBaseRoot.Original.story_main.data[0].story_master_normal_id)!;
            var landing = DataBaseRoot.Original.total_battle_layer.data[0];
            foreach (var fault in Enum.GetValues<Fault>())
            {
                foreach (var how in new[] { Result.Win, Result.Lose, Result.Draw })
                {
                    var outcome = new BattleOutcome(how, IsAborted: false, 30, null!);
                    Leave<BattleResultStory>(
                        page => page.Setting(stage, outcome, Report<GetResultStoryBattleResponse>(fault), static _ => OpenList()),
                        static page => page.IsOffered
                    );
                    // Leave returns only once the next screen is enabled, so the active scene is
                    // already the place where the player ended up.
                    AssertPlace(fault);
                    Leave<TotalBattleResult>(
                        page => page.Setting(landing, outcome, Report<GetResultTotalBattleResponse>(fault), [], 0),
                        static page => page.IsOffered
                    );
                    AssertPlace(fault);
                }
            }
            // A fight whose end the servers refuse, or never answer.
            foreach (var state in new[] { OnlineMatch.MatchState.Failed, OnlineMatch.MatchState.Reporting })
            {
                // Both pages below have empty setups, so the match registered here is all they are
                // given. It must exist before they open.
                Fight(state);
                Leave<BattleResultOnline>(static _ => { }, static page => page.IsOffered, isDisturbed: true);
                Leave<BattleResultTournament>(static _ => { }, static page => page.IsOffered);
            }
            var together = Unheard();
            Leave<DopBattleResult>(page => page.Setting(together), static page => page.IsOffered);
            // The stage's tasks are open, so the servers refuse every shortcut.
            Leave<SkipTicketResult>(
                page => page.Setting(new SkipRun(stage, 3, goesOnWhenFull: false)),
                static page => ResultShow.IsOffered(page.answers)
            );

            // A fight of which the servers have not heard waits at home.
            static void AssertPlace(Fault fault) =>
                Assert.Equal(fault != Fault.Repeated, SceneRoot.Instance.activeScene!.sceneTag == "Home");

            // A dialog may open in the moment of the press.
            void Leave<T>(Action<T> setup, Func<T, bool> isReady, bool isDisturbed = false)
                where T : SceneBase
            {
                SceneRoot.Instance.Open(setup);
                game.Wait(static () => SceneRoot.Instance.activeScene is T, typeof(T).Name);
                game.Wait(
                    () =>
                    {
                        // Dialogs go first, because an open one can stand between the player and
                        // the page.
                        Answer();
                        if (SceneRoot.Instance.activeScene is not T page)
                            return true;
                        // Pressing waits until the page is enabled and says it is ready. Until
                        // then each poll only answers dialogs.
                        if (!page.isSceneEnable || !isReady(page))
                            return false;
                        Finger.Find("Continue").OnPointerClick(new());
                        // The notice starts right after the press, so it competes with the page's
                        // own way out.
                        if (isDisturbed)
                            SceneRoot.Instance.Run(SceneRoot.Instance.Notice("Wait!"));
                        // The assignment clears the flag, so only the first press is disturbed,
                        // and it also yields false. A press alone never ends the wait: a later
                        // poll must find another scene, and may press again until it does.
                        return isDisturbed = false;
                    },
                    $"a way out of {typeof(T).Name}"
                );
                // The old page being gone is not enough. The change must be over and the new scene
                // enabled, or the next Open would fall into a running change.
                game.Wait(
                    static () =>
                    {
                        Answer();
                        return SceneRoot.Instance is { isChange: false, activeScene.isSceneEnable: true };
                    },
                    "the next screen"
                );
            }
        }
        Directory.Delete(folder, true);
    }

    /// <summary>Matches come about between two machines; here only their end matters.</summary>
    private static T Make<T>(params object[] values)
        where T : Component
    {
        // Only non-public constructors are searched, so the values must fit one of them in number,
        // order and type.
        var match = (T)Activator.CreateInstance(typeof(T), BindingFlags.Instance | BindingFlags.NonPublic, null, values, null)!;
        new SceneObject("match").Add(match);
        World.Current.AddService(match);
        return match;
    }

    /// <summary>
    /// The state is set directly, so no fight has to be played to reach its end.
    /// </summary>
    private static void Fight(OnlineMatch.MatchState state) =>
        Set(Make<OnlineMatch>(OnlineBattleType.Rating), nameof(OnlineMatch.State), state);

    private static TandemResult Unheard()
    {
        var match = Make<TandemMatch>(DopType.Normal, true, DataBaseRoot.Original.coop_level.data[0].id);
        match.UpdateTeam();
        // No second machine takes part, so the player's own side is also the partner.
        Set(match, nameof(TandemMatch.Partner), match.Own);
        var result = new TandemResult(SceneRoot.Instance, match);
        Set(result, nameof(TandemResult.IsReported), true);
        Set(result, nameof(TandemResult.Outcome), new BattleOutcome(Result.Win, IsAborted: false, 30, null!));
        return result;
    }

    /// <summary>
    /// A private setter inherited from a base class can't be reached through the derived type. The
    /// property is therefore looked up again on the type that declares it. The name must be that of
    /// a public property.
    /// </summary>
    private static void Set(object of, string name, object? value) =>
        of.GetType().GetProperty(name)!.DeclaringType!.GetProperty(name)!.SetValue(of, value);

    /// <summary>Whatever a dialog says, the player agrees.</summary>
    private static void Answer()
    {
        // Each call takes at most one step. A held Enter is released before anything else, so a
        // key press spans two calls. Reward dialogs get Enter, other dialogs a click on their last
        // button, and one without buttons is left alone.
        var input = InputQueue.Of(World.Current);
        if (input.IsHeld(Key.Enter))
            input.ReleaseKey(Key.Enter);
        else if (SceneRoot.Instance.piledScene is CommonRewardDialog { isSceneEnable: true })
            input.PressKey(Key.Enter);
        else if (SceneRoot.Instance.piledScene is DialogBase { isSceneEnable: true, buttons: [.., var last] })
            last.OnPointerClick(new());
    }

    internal static BattleReport<T> Report<T>(Fault fault)
        where T : Response, new()
    {
        var report = new BattleReport<T>
        {
            Ask = static answer => Never(answer),
            Send = (_, taken, refused) =>
            {
                if (fault == Fault.Refused)
                    refused(new T());
                // Runs twice for Repeated and not at all for the other faults, so a page must cope
                // with the same success arriving again.
                for (var i = 0; fault == Fault.Repeated && i < 2; i++)
                    taken(new T());
                // Handlers have already been called by now, so the wait is over at once. For
                // Silent it ends without any answer.
                return new Ended();
            },
        };
        // The report is already running when the page receives it.
        SceneRoot.Instance.Run(report.Run());
        return report;
    }

    private static System.Collections.IEnumerator OpenList()
    {
        yield return SceneRoot.Instance.Open<StoryList>();
    }

    private static System.Collections.IEnumerator Never(Action<bool> answer)
    {
        // Declines at once. The iterator has no pause, so the answer arrives in its first step.
        answer(false);
        yield break;
    }

    private sealed class Ended : IWait
    {
        public bool IsDone => true;
    }

    /// <summary>A block never costs more stamina than a full gauge holds, and always settles something.</summary>
    [Theory]
    [InlineData(7, 3, "1-3 4-6 7-7")]
    [InlineData(7, 0, "1-7")]
    [InlineData(2, 10, "1-1 2-2")]
    [InlineData(2, 25, "1-1 2-2")]
    public void ShortcutsGoInBlocks(int tickets, int cost, string blocks) =>
        Assert.Equal(blocks, string.Join(' ', SkipRun.BlocksOf(tickets, cost).Select(static block => $"{block.From}-{block.Until}")));

    /// <summary>Each reason has a row of its own, and things with a reason come first. The sum of several runs adds them up.</summary>
    [Fact]
    public void RewardsKeepTheirReason()
    {
        // Without pieces the count is 1 and the list of instances is empty. With pieces 20 and 21
        // the count is 2 and each piece gets its own instance.
        static RewardResult Won(ItemCategory.Type type, int id, params long[] pieces) =>
            new(
                0,
                new((short)type, id, Math.Max(1, pieces.Length)),
                [.. pieces.Select(piece => new ItemIns(piece, (short)type, id, new(), 1, 1))]
            );
        var answer = new GetResultStoryBattleResponse { QuibGainInfo = new(0, 0, 80, 100, 0) };
        answer.StoryBattleBasicReward.Rewards = [Won(ItemCategory.Type.SOUL, 1), Won(ItemCategory.Type.EQUIPMENT, 7, 20, 21)];
        answer.StoryBattleBasicExReward.Rewards = [Won(ItemCategory.Type.SOUL, 1)];
        answer.StoryBattleFirstReward.Rewards = [Won(ItemCategory.Type.SOUL, 1)];
        // A bonus of 2 for equipment 7, of which two pieces were won. The rows below expect 1 on
        // each piece.
        answer.RewardItemBonusInfo = [new(0, (int)ItemCategory.Type.EQUIPMENT, 7, 0, 2, 0)];
        var gains = Gains.Of(answer);
        Assert.Equal(
            [RewardItemType.First, RewardItemType.LimitedTime, RewardItemType.Normal, RewardItemType.Normal, RewardItemType.Normal],
            gains.Things.Select(static thing => thing.rewardItemType)
        );
        Assert.Equal([0, 0, 1, 1, 0], gains.Things.Select(static thing => thing.itemParam.BonusCount));
        var sum = Gains.Sum([gains, gains]);
        // Two runs of 100 coins make 200, and twice the gap between 80 and 100 makes 40.
        Assert.Equal((200, 40), (sum.AllCoins, sum.BonusCoins));
        // The sum no longer separates reasons: three souls in each of two runs make 6. The two
        // pieces of equipment keep their own rows with 2 each.
        Assert.Equal([6, 2, 2], sum.Things.Select(static thing => thing.itemParam.Count));
    }

    /// <summary>Points start at 0 in each lap, and after the last one it goes on as in it.</summary>
    [Theory]
    [InlineData(1, 15, 10, "1.1")]
    [InlineData(1, 5, 5, "")]
    [InlineData(2, 25, 45, "1.9 1.10 2.1 2.2")]
    [InlineData(5, 15, 20, "4.10 5.1")]
    public void FriendshipReachesLevels(short lap, int point, int gain, string reached)
    {
        // A small table of three laps with levels 0 to 10, ten points apart, so a lap is full at
        // 100 points.
        var master = new OriginalMasterData();
        master.character_property_master.data.Add(new() { character_id = 2, friendship_table_id = 1 });
        master.friendship_point_master.data.Add(
            new()
            {
                friendship_table_id = 1,
                table =
                [
                    .. from laps in Enumerable.Range(1, 3)
                    from level in Enumerable.Range(0, 11)
                    select new friendship_point_master.Table
                    {
                        friendship_laps_num = laps,
                        friendship_level = (short)level,
                        friendship_point = level * 10,
                    },
                ],
            }
        );
        // The start is found by taking the gain back from the end. Lap 2 with 25 points after a
        // gain of 45 began at 80 in lap 1, so it passes 1.9, 1.10, 2.1 and 2.2. Level 0 of a new
        // lap is no step. Lap 5 lies beyond the table and still counts ten points a level.
        var steps = Friendship.Between(master, 2, Friendship.Before(master, new(2, lap, 0, point, gain, 0, [])), new(lap, point));
        Assert.Equal(reached, string.Join(' ', steps.Select(static step => $"{step.Lap}.{step.Level}")));
    }
}
