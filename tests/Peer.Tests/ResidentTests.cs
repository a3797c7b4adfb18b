using Vortan.Battle.Btl;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Matches;

namespace Vortan.Tests;

/// <summary>Who comes where no other player does.</summary>
public sealed class ResidentTests : MatchWorld
{
    /// <summary>A lone player fights a resident, without an error.</summary>
    [Theory]
    [InlineData(null, Result.Unjust)]
    [InlineData((byte)2, null)]
    [InlineData((byte)1, Result.Undecided)]
    [InlineData(null, Result.Unjust, true)]
    [InlineData(null, null, false, false)]
    [InlineData(null, Result.Unjust, false, true, false)]
    public void AResidentStandsInForAMissingPlayer(
        byte? reached,
        Result? told,
        bool isChoosing = false,
        bool knowsRules = true,
        bool isAnswered = true
    )
    {
        var machine = Enter();
        if (knowsRules)
            machine.In(() =>
            {
                UserDataRoot.Instance.UserData.Tutorial.UpdateStepId((int)UserData.TutorialData.TUTORIAL_STEP_TYPE.RATING1);
                return 0;
            });
        var matches = Find(OnlineBattleType.Rating);
        Until(() => matches[0].State == OnlineMatch.MatchState.Choosing, matches);
        Assert.True(matches[0] is { IsGhost: true, Opponent.Members.Count: >= 3 });
        if (!isChoosing)
        {
            matches[0].Choose([0, 1, 2]);
            Until(() => matches[0].State == OnlineMatch.MatchState.Waiting, matches);
            // As on the way to the title.
            if (!isAnswered)
                machine.Server.AbortAll();
            Until(() => matches[0].State == OnlineMatch.MatchState.Ready, matches);
        }
        Assert.Null(matches[0].Link);
        Assert.Empty(machine.Errors);

        // Closed before or in the middle of the battle: one loss, told once. Closed before the servers heard of its end: the result stands,
        // unless the servers refuse it.
        var unreported = machine.In(static () => UserDataRoot.Instance.localSaveData.onlineBattleCash);
        Assert.Equal(isChoosing || !isAnswered, unreported.isUnopened);
        if (reached is { } result)
            unreported.SetResult(result, isAborted: false, isShifted: false, [], []);
        var (endings, session) = (new List<Result?>(), unreported.sessionInfo!);
        for (var visit = 0; visit < 2; visit++)
            Recover();
        Assert.Equal([told, null], endings);
        Assert.False(unreported.isCash);
        if (told == Result.Undecided)
            return;
        // The servers have the result, but their answer got lost.
        unreported.SetCash(OnlineBattleType.Rating, session);
        Recover();
        Assert.Null(endings[^1]);

        void Recover() => machine.Finish(machine.In(() => machine.Network.Run(UnfinishedDuel.Settle(endings.Add))));
    }

    /// <summary>
    /// A beginner's first ranked battle waits for nobody, and its ghost is as strong as the server says. It is not one of the battles
    /// after which real opponents come.
    /// </summary>
    [Fact]
    public void TheLessonHasAGhostOfItsOwn()
    {
        var (first, _) = (Enter(), Enter());
        var match = first.In(static () => OnlineMatch.Find(OnlineBattleType.Rating, isLesson: true));
        Until(() => match.State == OnlineMatch.MatchState.Choosing, [match]);
        var room = first.In(static () => DataBaseRoot.Original.rating_matching_table.data.First(static row => row.matching_type == 2));
        Assert.Equal(room.ghost_id_min_2, $"{match.OpponentId}");
        Assert.All(match.Opponent!.Members, static member => Assert.InRange(member.level, 1, 20));
        match.Choose([0, 1, 2]);
        Until(() => match.State == OnlineMatch.MatchState.Ready, [match]);
        Assert.Equal(room.ai_asset_name, match.Setting!.enemyTeam.aiDataAssetName);
        var battles = first.In(() =>
        {
            match.Lose(isLocalCause: true, hasStopped: false);
            return UserDataRoot.Instance.UserData.Rating.PvpMatchCount;
        });
        Assert.False(match.IsCounted);
        Until(() => match.IsCounted, [match]);
        Assert.Equal(battles, first.In(static () => UserDataRoot.Instance.UserData.Rating.PvpMatchCount));
        first.Finish(first.In(() => first.Server.GetOnlineBattleHistory()!));
        var past = first.In(static () => UserDataRoot.Instance.UserData.Rating.BattleHistories.Single());
        Assert.NotEqual(0, past.EnemyTitleItemId);
        Assert.Equal(match.Opponent.TitleItemId, past.EnemyTitleItemId);
        Assert.Empty(first.Errors);
    }
}
