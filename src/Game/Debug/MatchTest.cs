using Vortan.Data.Save;
using Vortan.Game.Battle;
using Vortan.Matches;

namespace Vortan.Game.Debug;

/// <summary>
/// Tests the connection between two programs: starts a battle against another machine that has this screen open, or against the
/// computer, and shows the result.
/// </summary>
public sealed class MatchTest : SceneBase
{
    public required Text State { get; init; }

    private OnlineMatch? match;
    private bool isLeaving;

    [Screen("MatchTest", "BattleCheck")]
    private static SceneObject View(UiKit ui)
    {
        MatchTest screen = null!;
        var state = ui.Label("", Style.Screen, width: 1000);
        var (free, ranked, cup) = (
            ui.Button("Free", ButtonLook.Night, 320),
            ui.Button("Ranked", ButtonLook.Night, 320),
            ui.Button("Cup", ButtonLook.Night, 320)
        );
        free.onClick += () => screen.Begin(OnlineBattleType.Casual);
        ranked.onClick += () => screen.Begin(OnlineBattleType.Rating);
        cup.onClick += () => screen.Begin(OnlineBattleType.Tournament);
        var page = ui.Node(
            "page",
            1080,
            1920,
            UiKit.TopLeft(state, 40, 300),
            UiKit.TopLeft(free, 40, 60),
            UiKit.TopLeft(ranked, 380, 60),
            UiKit.TopLeft(cup, 720, 60)
        );
        return ui.Screen(
            animation =>
                screen = new MatchTest
                {
                    sceneType = SceneType.Etc,
                    animationContller = animation,
                    State = state.Get<Text>()!,
                },
            ui.Backdrop(Grounds.Indoors),
            page
        );
    }

    public override void SetUpScene()
    {
        base.SetUpScene();
        match = OnlineMatch.Current;
        if (match == null)
            Begin(OnlineBattleType.Casual);
    }

    public override void SceneUpdate()
    {
        if (match == null || isLeaving)
            return;
        State.Content =
            $"{match.Type}: {match.State} {match.Opponent?.Name} {(match.IsGhost ? "(resident)" : $"({match.OpponentId})")} {match.Failure}"
            + (match.RatingReward is { } reward ? $"\n{reward.TotalGainPoint:+0;-0} points, rank {reward.AfterRank}" : "");
        if (match.State == OnlineMatch.MatchState.Choosing)
            match.Choose([0, 1, 2]);
        if (match.State != OnlineMatch.MatchState.Ready)
            return;
        isLeaving = true;
        BattleStart.Run(OnlineBattle.Order(match) with { Next = BackSceneInfo.To<MatchTest>() });
    }

    public override void Dispose()
    {
        if (!isLeaving && match is { State: < OnlineMatch.MatchState.Fighting })
            match.Cancel();
        base.Dispose();
    }

    private void Begin(OnlineBattleType type)
    {
        match?.Cancel();
        match = OnlineMatch.Find(type);
    }
}
