using Vortan.Api;
using Vortan.Battle;
using Vortan.Desktop;
using Vortan.Engine.Desktop;
using Vortan.Engine.Drawing;
using Vortan.Game.Shell;
using Vortan.Game.Versus;
using State = Vortan.Battle.OnlineMatch.MatchState;

namespace Vortan.Tour;

/// <summary>An evening in the ring: a ranked battle with all that follows, the change of season, the cup, and a friend in a second window.</summary>
internal static class VersusStops
{
    /// <summary>The first player's, in whose world the second one plays.</summary>
    public static string Profile { get; set; } = "";

    public static IEnumerable<Stop> All =>
    [
        new("versus-top", v => v.Open("OnlineBattleTop")),
        new("versus-choosing", v => Search(v, "Ranked battle")),
        new("versus-battle", v => { Choose(v); StartStops.Fight(v); }),
        new("versus-won", v => Win(v, "BattleResultOnline")),
        new("versus-result", v => { v.CloseAll(); v.Wait(2); v.CloseAll(); v.Wait(1); }),
        new("versus-praise", v => { OpenStops.Press(v, "Praise"); v.Reach("OnlineBattleMessageDialog"); OpenStops.Press(v, "Quick"); }),
        new("versus-praised", v => { OpenStops.Press(v, "Send"); v.Wait(1); }),
        new("versus-history", v => v.Open("OnlineBattleHistory")),
        new("versus-past", v => { v.Tap(.4f, .19f); v.Reach("OnlineBattleHistoryInfoDialog"); v.Frames(30); }),
        new("versus-report", v => { OpenStops.Press(v, "Report"); v.Reach("OnlineBattleReportDialog"); v.Frames(20); }),
        new("versus-record", v => { v.CloseAll(); OpenStops.Press(v, "Your record"); v.Reach("PlayHistoryDialog"); v.Frames(30); }),

        new("versus-season", v => { Pass(TimeSpan.FromDays(28)); NewDay(v); Show(v, "OnlineBattleTop"); v.Wait(1); }),
        .. Enumerable.Range(1, 4).Select(static step => new Stop($"versus-season-{step}", static v => { Next(v); v.Wait(2); })),

        new("versus-cup-begins", v => { Pass(UntilCup()); NewDay(v); Show(v, "OnlineTournamentTop"); v.Wait(1); }),
        new("versus-cup-tickets", v => { Next(v); v.Wait(1); }),
        new("versus-cup", v => { v.CloseAll(); v.Wait(1); v.CloseAll(); v.Frames(30); }),
        new("versus-cup-rules", v => { v.Tap(.1f, .32f); v.Wait(1); }),
        new("versus-cup-battle", v => { v.CloseAll(); Search(v, "Enter the ring"); Choose(v); StartStops.Fight(v); }),
        new("versus-cup-result", v => { Win(v, "BattleResultTournament"); v.Wait(2); }),

        new("versus-friend", TwoWindows),
    ];

    private static void Pass(TimeSpan time) => HomeStops.Clock.Ahead += time;

    /// <summary>The cup comes every second week and rests around noon.</summary>
    private static TimeSpan UntilCup()
    {
        const long Week = 7 * 86_400_000L;
        var now = HomeStops.Clock.GetUtcNow();
        var to = now.Date.AddDays(now.Hour >= 13 ? 1 : 0).AddHours(13.5);
        while (new DateTimeOffset(to, TimeSpan.Zero).ToUnixTimeMilliseconds() / Week % 2 != 0) to = to.AddDays(1);
        return new DateTimeOffset(to, TimeSpan.Zero) - now;
    }

    private static void Show(Visitor v, string sceneTag)
    {
        using var _ = v.Host.World.Enter();
        v.CloseAll();
        SceneRoot.Instance.ChangeScene(sceneTag);
        // What it has to tell comes over it at once.
        v.Until(() => SceneRoot.Instance is { isChange: false, activeScene: { } scene } && scene.sceneTag == sceneTag, sceneTag);
        v.Settle();
    }

    /// <summary>A new day begins at the title.</summary>
    private static void NewDay(Visitor v)
    {
        using var _ = v.Host.World.Enter();
        v.CloseAll();
        SceneRoot.Instance.ForceTitleBack();
        v.Until(static () => SceneRoot.Instance is { isChange: false, CurrentSceneTag: "Title" }, "the title", 40);
        // Its post and its news are touched away.
        for (var touches = 0; touches < 40 && SceneRoot.Instance is not { isChange: false, CurrentSceneTag: "Home", currentScene.isSceneEnable: true }; touches++)
        {
            v.Tap(.5f, .75f);
            v.Wait(1);
        }
    }

    private static void Next(Visitor v)
    {
        using var _ = v.Host.World.Enter();
        if (SceneRoot.Instance.piledScene is { isSceneEnable: true }) SceneRoot.Instance.CloseScene();
    }

    private static void Search(Visitor v, string button)
    {
        using var _ = v.Host.World.Enter();
        OpenStops.Press(v, button);
        // The servers look for people in real time.
        for (var seconds = 0; seconds < 40 && OnlineMatch.Current is not { State: State.Choosing }; seconds++) v.Wait(1);
        v.Frames(30);
    }

    private static void Choose(Visitor v)
    {
        foreach (var place in new[] { .1f, .26f, .42f }) v.Tap(place, .6f);
        OpenStops.Press(v, "Fight!");
    }

    private static void Win(Visitor v, string result)
    {
        using var _ = v.Host.World.Enter();
        Pass(TimeSpan.FromMinutes(3));
        StartStops.Win(v);
        OpenStops.Press(v, "Continue");
        v.Until(() => SceneRoot.Instance.activeScene?.sceneTag == result && OnlineMatch.Current is { IsCounted: true }, result, 40);
        v.Wait(2);
    }

    /// <summary>The second player has a window of his own in the same program, and comes into the first one's room.</summary>
    private static void TwoWindows(Visitor v)
    {
        using var friend = new GameHost(new Options(), isHidden: true);
        friend.Start(new Options { Profile = "friend", With = Profile, Open = "Home", Start = "ready" });
        var other = new Visitor(friend);
        using (friend.World.Enter()) Both(() => SceneRoot.IsExist && SceneRoot.Instance.CurrentSceneTag == "Home", 60);
        v.Open("FriendBattleLobby");
        var room = In(v, static () => FriendRoom.Current!);
        In(other, () => SceneRoot.Instance.Open<FriendBattleLobby>(lobby => lobby.Setting(room.Code)));
        Both(() => room.State == FriendRoom.RoomState.Met, 40);
        for (var i = 0; i < 60; i++) Both(static () => true, 1);
        SideBySide(v, friend, "versus-friend-room.png");
        foreach (var visitor in new[] { v, other }) In(visitor, static () => { FriendRoom.Current!.SetReady(); return 0; });
        Both(() => In(v, static () => OnlineMatch.Current is { State: State.Choosing }) && In(other, static () => OnlineMatch.Current is { State: State.Choosing }), 40);
        for (var i = 0; i < 60; i++) Both(static () => true, 1);
        SideBySide(v, friend, "versus-friend-choosing.png");
        foreach (var visitor in new[] { v, other }) In(visitor, static () => { OnlineMatch.Current!.Choose([0, 1, 2]); return 0; });
        Both(() => In(v, static () => SceneRoot.Instance.CurrentSceneTag == "Battle") && In(other, static () => SceneRoot.Instance.CurrentSceneTag == "Battle"), 60);
        for (var i = 0; i < 900; i++) Both(static () => true, 1);
        SideBySide(v, friend, "versus-friend-battle.png");

        T In<T>(Visitor visitor, Func<T> what)
        {
            using var _ = visitor.Host.World.Enter();
            return what();
        }

        void Both(Func<bool> condition, int mostSeconds)
        {
            var clock = System.Diagnostics.Stopwatch.StartNew();
            do
            {
                v.Host.World.Step(1 / 60f);
                friend.World.Step(1 / 60f);
                Thread.Sleep(2);
                if (clock.Elapsed.TotalSeconds > mostSeconds) throw new TimeoutException("The two did not come together.");
            }
            while (!condition());
        }
    }

    private static void SideBySide(Visitor v, GameHost friend, string file)
    {
        foreach (var (host, name) in new[] { (v.Host, "one-"), (friend, "two-") })
        {
            host.Frame(0);
            host.TakePicture().SavePng(Path.Combine(Path.GetTempPath(), name + file));
        }
    }
}
