using Vortan.Battle;
using Vortan.Battle.Teams;
using Vortan.Data.Characters;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Game.Battle;
using Vortan.Game.Shell;
using Vortan.Game.Versus;
using Vortan.Matches;
using State = Vortan.Matches.OnlineMatch.MatchState;

namespace Vortan.Tour;

/// <summary>An evening in the ring: a ranked battle with all that follows, the change of season and the cup.</summary>
internal static class VersusStops
{
    public static IEnumerable<Stop> All =>
        [
            new(
                "versus-top",
                v =>
                {
                    OpenStops.Change(v, "OnlineBattleTop");
                    // A new cup and its entries are told one after the other.
                    for (var told = 0; told < 4; told++)
                    {
                        v.Wait(2);
                        v.CloseAll();
                    }
                }
            ),
            new("versus-choosing", v => Search(v, "Ranked battle")),
            new(
                "versus-loading",
                v =>
                {
                    Choose(v);
                    v.Until(
                        static () => SceneRoot.Instance.activeScene is BeforeBattleLoad { content.Children.Count: 6 },
                        "both teams",
                        60
                    );
                }
            ),
            new("versus-battle", StartStops.Fight),
            new(
                "versus-down",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    BattleStops.Fell(v, isOwn: true, ArtsType.Strike);
                }
            ),
            // While the points still run.
            new("versus-won", v => Win(v, "BattleResultOnline", frames: 10)),
            new(
                "versus-result",
                v =>
                {
                    v.CloseAll();
                    v.Wait(2);
                    v.CloseAll();
                    v.Wait(1);
                }
            ),
            new(
                "versus-praise",
                v =>
                {
                    OpenStops.Press(v, "Praise");
                    v.Reach("OnlineBattleMessageDialog");
                    OpenStops.Press(v, "Quick");
                }
            ),
            new(
                "versus-praised",
                v =>
                {
                    OpenStops.Press(v, "Send");
                    v.Wait(1);
                }
            ),
            new(
                "versus-free",
                v =>
                {
                    v.CloseAll();
                    v.Open("OnlineBattleTop");
                    Search(v, "Open Ring");
                    Choose(v);
                    StartStops.Fight(v);
                    Win(v, "BattleResultOnline");
                    v.CloseAll();
                    v.Wait(1);
                }
            ),
            // With points to count, the page is at its fullest.
            Lose("versus-lost", "Ranked battle"),
            Lose("versus-lost-free", "Open Ring"),
            new("versus-ranking", v => v.Open("OnlineRankingTop")),
            new("versus-ranking-around", v => OpenStops.Press(v, "Around you")),
            new("versus-ranking-earlier", v => OpenStops.Press(v, "Earlier seasons")),
            new(
                "versus-room",
                v =>
                {
                    v.Open("FriendBattleTop");
                    OpenStops.Press(v, "=HARBOUR2");
                    OpenStops.Press(v, "Enter a room");
                    v.Wait(6);
                }
            ),
            new(
                "versus-friend",
                v =>
                {
                    TandemStops.BeFriends(v);
                    v.Open("FriendBattleTop");
                    OpenStops.Press(v, "Open a room");
                    OpenStops.Press(v, "Invite friends");
                    v.Tap(.5f, .39f);
                    v.Frames(20);
                    OpenStops.Press(v, "Call them");
                    OpenStops.Press(v, "QR code");
                    // The picture goes when he comes.
                    v.Wait(8);
                }
            ),
            new("versus-history", v => v.Open("OnlineBattleHistory")),
            new(
                "versus-past",
                v =>
                {
                    v.Tap(.4f, .25f);
                    v.Reach("OnlineBattleHistoryInfoDialog");
                    v.Frames(30);
                }
            ),
            new(
                "versus-report",
                v =>
                {
                    OpenStops.Press(v, "Report");
                    v.Reach("OnlineBattleReportDialog");
                    v.Frames(20);
                }
            ),
            new(
                "versus-record",
                v =>
                {
                    v.CloseAll();
                    OpenStops.Press(v, "Your record");
                    v.Reach("PlayHistoryDialog");
                    v.Frames(30);
                }
            ),
            new(
                "versus-season",
                v =>
                {
                    Pass(TimeSpan.FromDays(28));
                    NewDay(v);
                    Show(v, "OnlineBattleTop");
                    v.Wait(1);
                }
            ),
            .. Enumerable
                .Range(1, 2)
                .Select(static step => new Stop(
                    $"versus-season-{step}",
                    static v =>
                    {
                        Next(v);
                        v.Wait(2);
                    }
                )),
            new(
                "versus-cup-begins",
                v =>
                {
                    Pass(UntilCup());
                    NewDay(v);
                    Show(v, "OnlineTournamentTop");
                    v.Reach("OnlineTournamentInfoDialog");
                    v.Wait(2);
                }
            ),
            new(
                "versus-cup",
                v =>
                {
                    v.CloseAll();
                    v.Wait(1);
                    v.CloseAll();
                    v.Frames(30);
                }
            ),
            new(
                "versus-cup-rules",
                v =>
                {
                    v.Tap(.5f, .52f);
                    v.Wait(1);
                }
            ),
            new(
                "versus-cup-rests",
                v =>
                {
                    v.CloseAll();
                    OpenStops.Press(v, "Enter the ring");
                }
            ),
            new(
                "versus-cup-price",
                v =>
                {
                    v.CloseAll();
                    LetRest(v);
                    OpenStops.Press(v, "Enter the ring");
                }
            ),
            new(
                "versus-cup-battle",
                v =>
                {
                    Search(v, "Pay");
                    Choose(v);
                    StartStops.Fight(v);
                }
            ),
            new(
                "versus-cup-result",
                v =>
                {
                    Win(v, "BattleResultTournament");
                    v.Wait(2);
                }
            ),
        ];

    /// <summary>Whoever rests during this cup leaves the party.</summary>
    private static void LetRest(Visitor v)
    {
        using var _ = v.Host.World.Enter();
        var data = UserDataRoot.Instance.UserData;
        var members = data.party.partyInfo[data.party.activePartyIndex].characters;
        var resting = data.Rating.TournamentTopInfo!.UnusableCharacterIdList;
        for (var place = 0; place < members.Count; place++)
            if (resting.Contains(members[place].characterId))
                members[place] = new(CharacterID.Invalid, place, []);
    }

    private static void Pass(TimeSpan time) => HomeStops.Clock.Ahead += time;

    /// <summary>The cup comes every second week and rests around noon.</summary>
    private static TimeSpan UntilCup()
    {
        const long Week = 7 * 86_400_000L;
        var now = HomeStops.Clock.GetUtcNow();
        var to = now.Date.AddDays(now.Hour >= 13 ? 1 : 0).AddHours(13.5);
        while (new DateTimeOffset(to, TimeSpan.Zero).ToUnixTimeMilliseconds() / Week % 2 != 0)
            to = to.AddDays(1);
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
        for (
            var touches = 0;
            touches < 40 && SceneRoot.Instance is not { isChange: false, CurrentSceneTag: "Home", currentScene.isSceneEnable: true };
            touches++
        )
        {
            v.Tap(.5f, .75f);
            v.Wait(1);
        }
    }

    private static void Next(Visitor v)
    {
        using var _ = v.Host.World.Enter();
        if (SceneRoot.Instance.piledScene is { isSceneEnable: true })
            SceneRoot.Instance.CloseScene();
    }

    private static Stop Lose(string name, string way) =>
        new(
            name,
            v =>
            {
                v.CloseAll();
                v.Open("OnlineBattleTop");
                Search(v, way);
                Choose(v);
                StartStops.Fight(v);
                End(v, "BattleResultOnline", isWon: false);
                v.CloseAll();
                v.Wait(1);
            }
        );

    /// <summary>From the first picture to the result.</summary>
    public static Stop Whole =>
        new(
            "versus-whole",
            v =>
            {
                OpenStops.Change(v, "OnlineBattleTop");
                // A cup may have begun.
                v.Wait(1);
                v.CloseAll();
                Search(v, "Ranked battle");
                Choose(v);
                BattleStops.PlayWhole(v, "versus-whole");
            }
        );

    private static void Search(Visitor v, string button)
    {
        using var _ = v.Host.World.Enter();
        // The middle one of several modes can be pressed.
        if (SceneRoot.Instance.activeScene is OnlineBattleTop top)
            for (
                var turns = 0;
                turns < 2 && top.modes.Selected != (button == "Open Ring" ? OnlineBattleType.Casual : OnlineBattleType.Rating);
                turns++
            )
            {
                top.modes.Turn(isNext: top.modes.Selected != OnlineBattleType.Casual);
                v.Wait(1);
            }
        OpenStops.Press(v, button);
        // What limits a season is told first.
        if (SceneRoot.Instance.piledScene is DialogBase)
            OpenStops.Press(v, "Fight!");
        // The servers look for people in real time.
        for (var seconds = 0; seconds < 40 && OnlineMatch.Current is not { State: State.Choosing }; seconds++)
            v.Wait(1);
        v.Frames(30);
    }

    private static void Choose(Visitor v)
    {
        // Five stand there in the cup, and six otherwise.
        foreach (var place in new[] { .13f, .29f, .45f })
            v.Tap(place, .85f);
        OpenStops.Press(v, "Fight!");
    }

    private static void Win(Visitor v, string result, int frames = 120) => End(v, result, isWon: true, frames);

    private static void End(Visitor v, string result, bool isWon, int frames = 120)
    {
        using var _ = v.Host.World.Enter();
        Pass(TimeSpan.FromMinutes(3));
        StartStops.End(v, isWon);
        v.Until(() => SceneRoot.Instance.activeScene?.sceneTag == result && OnlineMatch.Current is { IsCounted: true }, result, 40);
        v.Frames(frames);
    }
}
