/*
 * Shows the points and rank that an online match brought, once the match has left its fighting and
 * reporting states or the wait for that has run out. Load takes the current match, Show switches
 * between the waiting picture and the result, and ShowReward fills in whichever reward the match
 * carries. DoneStart starts a coroutine that watches the state, calls Show a second time and then
 * hands out rating rewards. These steps share the match field, in which null means that there is
 * no result to show.
 */
using Vortan.Battle;
using Vortan.Data.Save;
using State = Vortan.Battle.OnlineMatch.MatchState;

namespace Vortan.Game.Versus;

/// <summary>What a fight against another player was worth: points, one by one, and the rank that follows.</summary>
public sealed class BattleResultOnline(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// Limit for the unscaled frame times that Steps adds up, so a changed game speed does not
    /// stretch or shorten the wait.
    /// </summary>
    private const float Longest = 40;

    /// <summary>
    /// Private to the page, so the public list can't name it as its type: the list holds objects,
    /// and the row builder in View casts them back.
    /// </summary>
    private sealed record Line(string Words, int Points);

    public required SceneObject waiting { get; init; }
    public required TextCountUp total { get; init; }
    public required Text rankText { get; init; }
    public required ThingList<object> lines { get; init; }
    public required SceneObject answers { get; init; }

    private OnlineMatch? match;

    [Screen("BattleResultOnline", WithoutHeader = true)]
    private static SceneObject View(UiKit ui)
    {
        BattleResultOnline page = null!;
        var waiting = ui.Node("waiting", 1024, 360, UiKit.At(ui.FlyingKite(), .5f, .5f), UiKit.At(ui.Label(Texts.Onl.Counting, Style.Cell, Tint.White, 900, Align.Center), .5f, 0, 0, 20));
        var total = ui.CountUp(0, new TextStyle(150, 900) { Lean = .2f }, Tint.LimeHigh, 1000, Align.Center, "{0:+#,0;-#,0;0}");
        var rank = ui.Label("", Style.Name, Tint.Gold, 1000, Align.Center);
        // The format has parts for positive, negative and zero: 25 becomes +25, -8 stays -8 and 0
        // stays 0.
        var lines = ui.Rows<object>(static (line, row) => row.Show(((Line)line).Words).Count($"{((Line)line).Points:+#,0;-#,0;0}"), height: 116);
        var top = ui.CancelButton(Texts.Com.Close);
        var next = ui.Button(Texts.Onl.NextBattle, width: 520, height: 112, icon: "duel");
        top.onClick += () => page.GoBack();
        next.onClick += () => page.Again();
        var answers = ui.Answers(top, next);
        return ui.Page(PageKind.Over, Texts.Onl.ResultTitle, frame => page = new BattleResultOnline(frame)
        {
            waiting = waiting, total = total, rankText = rank, lines = lines, answers = answers,
        }, waiting, total, rank, lines, answers);
    }

    protected override IEnumerator Load()
    {
        match = OnlineMatch.Current;
        yield break;
    }

    protected override void Show()
    {
        // A missing match counts as finished, because the inner pattern fails on null. The answers
        // then appear instead of an endless wait.
        var isCounted = match is not { State: State.Fighting or State.Reporting };
        waiting.Active = !isCounted;
        total.Owner.Active = rankText.Owner.Active = lines.Owner.Active = answers.Active = isCounted;
        // Has to follow the switches above, since ShowReward turns the total off again when there
        // is no reward.
        if (isCounted) ShowReward();
        Arrange();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            // Opened without a battle there is nothing to wait for.
            if (match == null) yield break;
            for (var waited = 0f; match is { State: State.Fighting or State.Reporting } && waited < Longest; waited += World.Clock.UnscaledDelta) yield return null;
            // Dropping the match makes Show take the finished branch, and it leads to the notice
            // below.
            if (match is { State: State.Fighting or State.Reporting }) match = null;
            Show();
            if (match == null || match.State == State.Failed) yield return Root.Notice(Words.Of(World, Texts.Onl.NotCounted));
            // A cup match ends here. Its points are on the page already, and the items below come
            // from a rating reward.
            if (match?.RatingReward is not { } reward) yield break;
            total.Play(0, reward.TotalGainPoint);
            // Gifts for new ranks come before the basic ones, and all are entered under the tag
            // with which ItemGetProc is then called.
            foreach (var given in reward.FirstRankUpRewardList.SelectMany(static rank => rank.Rewards).Concat(reward.RatingBattleBasicReward))
                UserDataRoot.Instance.ItemParameter.UpdateItemInsList(ItemParameter.TAG_RATING_BATTLE_REWARD, given);
            yield return Root.ItemGetProc(ItemParameter.TAG_RATING_BATTLE_REWARD);
        }
    }

    protected override void GoBack() => Root.ChangeScene(match?.Type switch
    {
        OnlineBattleType.Friend => "FriendBattleTop",
        OnlineBattleType.Tournament => "OnlineTournamentTop",
        _ => "OnlineBattleTop",
    });

    private void Again()
    {
        var type = match?.Type ?? OnlineBattleType.Casual;
        // A friendly match leads back to its own page. Other types search again with the same
        // type, or with Casual if no match is left.
        if (type == OnlineBattleType.Friend) GoBack(); else Root.Open<MatchingCutin>(page => page.Setting(type));
    }

    private void ShowReward()
    {
        rankText.Content = "";
        if (match?.RatingReward is { } rating)
        {
            // The earlier rank is worked out: AfterRank 12 with RankDelta 2 gives 10, and with
            // RankDelta -1 it gives 13.
            var before = rating.AfterRank - rating.RankDelta;
            rankText.Content = rating.RankDelta != 0 ? Words.Of(World, Texts.Onl.RankUp, before, rating.AfterRank) : Words.Of(World, Texts.Onl.RankN, rating.AfterRank);
            total.Setting(rating.TotalGainPoint);
            Fill((Texts.Onl.BasePoints, rating.BaseResultPoint), (Texts.Onl.StreakPoints, rating.StreakBonusPoint), (Texts.Onl.TrendPoints, rating.TrendBonusPoint),
                (Texts.Onl.BoostPoints, rating.BoostBonusPoint), (Texts.Onl.TotalPoints, rating.AfterRate));
        }
        else if (match?.CupReward is { } cup)
        {
            rankText.Content = Words.Of(World, Texts.Onl.WinsInARow, cup.StreakCount);
            total.Setting(cup.BasePoint + cup.StreakBonus + cup.OpponentBonus);
            Fill((Texts.Onl.BasePoints, cup.BasePoint), (Texts.Onl.StreakPoints, cup.StreakBonus), (Texts.Onl.OpponentPoints, cup.OpponentBonus), (Texts.Onl.TotalPoints, cup.TotalTp));
        }
        else
        {
            total.Owner.Active = false;
            lines.Show([], "");
        }
    }

    /// <summary>Only what brought something is named; the sum always is.</summary>
    private void Fill(params (TextId Words, int Points)[] rows) =>
        lines.Show(rows.Where(static row => row.Points != 0 || row.Words == Texts.Onl.TotalPoints).Select(row => new Line(Words.Of(World, row.Words), row.Points)));
}
