using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Rules;
using Vortan.Game.Items;

namespace Vortan.Game.Versus;

/// <summary>The parts of a dialog that tells of a rank or a place, and of what it brings.</summary>
public sealed record PopupParts(
    Text Occasion,
    TextCountUp Number,
    Text Words,
    SceneObject Row,
    FrameIcon[] Icons,
    Text Nothing,
    ButtonExpansion Close
);

/// <summary>Good news with a number that runs up, and its reward.</summary>
public abstract class RewardPopup(BoxFrame frame) : BoxDialog(frame)
{
    private const int MostItems = 5;

    private IReadOnlyList<Item> items = [];
    private string occasion = "",
        words = "";
    private int number;

    public required PopupParts parts { get; init; }

    protected abstract int Cue { get; }

    protected static SceneObject Build(UiKit ui, Phrase title, Func<BoxFrame, PopupParts, RewardPopup> create)
    {
        var (occasion, words) = (
            ui.Label("", Style.Caption, Tint.Soft, BoxDialogs.Inner, Align.Center),
            ui.Label("", Style.Cell, Tint.Text, BoxDialogs.Inner, Align.Center)
        );
        occasion.Overflow = words.Overflow = Overflow.Fit;
        var number = ui.CountUp(0, Style.Result, Tint.LimeText, BoxDialogs.Inner, Align.Center);
        var icons = Enumerable.Range(0, MostItems).Select(_ => ui.FrameIcon(150)).ToArray();
        var row = ui.Row(16, [.. icons.Select(static icon => (Element)icon)]);
        var nothing = ui.Label(Texts.Onl.NoRewardThisTime, Style.Body, Tint.Soft, BoxDialogs.Inner, Align.Center);
        var parts = new PopupParts(occasion, number, words, row, icons, nothing, ui.CloseButton());
        return ui.Box(title, frame => create(frame, parts), occasion, number, words, row, nothing, parts.Close);
    }

    protected void Tell(string occasion, int number, string words, IEnumerable<RewardResult> rewards) =>
        (this.occasion, this.number, this.words, items) = (occasion, number, words, [.. rewards.Select(static reward => reward.Item)]);

    protected override void Show()
    {
        parts.Occasion.Owner.Active = occasion != "";
        parts.Words.Owner.Active = words != "";
        (parts.Occasion.Content, parts.Words.Content) = (occasion, words);
        parts.Number.Setting(number);
        parts.Nothing.Owner.Active = items.Count == 0;
        parts.Row.Active = items.Count > 0;
        foreach (var (place, icon) in parts.Icons.Index())
        {
            icon.Owner.Active = place < items.Count;
            if (icon.Owner.Active)
                icon.ShowItem(new ItemParamData((ItemCategory.Type)items[place].CategoryId, items[place].ItemId, items[place].ItemCount));
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        General.Sounds.Play(Cue);
        if (number > 1)
            parts.Number.Play(1, number);
    }
}

/// <summary>A rank that the player has reached for the first time.</summary>
public sealed class OnlineBattleRankUpReward(BoxFrame frame) : RewardPopup(frame)
{
    protected override int Cue => 506;

    [Screen("OnlineBattleRankUpReward")]
    private static SceneObject View(UiKit ui) =>
        Build(
            ui,
            Texts.Onl.RankReward,
            static (frame, parts) => new OnlineBattleRankUpReward(frame) { parts = parts, buttons = [parts.Close] }
        );

    public void Setting(FirstRankUpReward reward) =>
        Tell("", reward.Rank, Words.Of(World, Texts.Onl.RankReached, reward.Rank), reward.Rewards);
}

/// <summary>What the last season gives for its rank, or for the place in its ranking.</summary>
public sealed class OnlineBattleSeasonRewardDialog(BoxFrame frame) : RewardPopup(frame)
{
    /// <summary>From this rank on somebody cheers, and for the first place.</summary>
    private const int HighRank = 20;

    private bool isPlace,
        isCheered;

    protected override int Cue => isPlace ? 1202 : 1103;

    [Screen("OnlineBattleSeasonRewardDialog")]
    private static SceneObject View(UiKit ui) =>
        Build(
            ui,
            Texts.Onl.SeasonRewards,
            static (frame, parts) => new OnlineBattleSeasonRewardDialog(frame) { parts = parts, buttons = [parts.Close] }
        );

    public void SettingBattleRank(RatingTopInfoResponse response)
    {
        (isPlace, isCheered, Title) = (false, response.PrevRank >= HighRank, Words.Of(World, Texts.Onl.RankReward));
        Tell(SeasonOf(response.PrevSeasonId), response.PrevRank, Words.Of(World, Texts.Com.Rank), response.PrevSeasonReward);
    }

    public void SettingRankIn(RatingTopInfoResponse response)
    {
        (isPlace, isCheered, Title) = (true, response.PrevSeasonRanking == 1, Words.Of(World, Texts.Onl.PlaceReward));
        Tell(
            SeasonOf(response.PrevSeasonId),
            response.PrevSeasonRanking,
            Words.Of(World, Texts.Onl.Place),
            response.PrevSeasonRankingReward
        );
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (isCheered)
            General.Sounds.PlaySystemVoice((int)FigureCall.Cheer);
    }

    private string SeasonOf(int season)
    {
        if (DataBaseRoot.Original.rating_battle_season.GetData(season) is not { } row)
            return "";
        var dates = Words.Of(
            World,
            Texts.Onl.SeasonDates,
            TimeFunction.GetDateString(row.begin_date, true),
            TimeFunction.GetDateString(row.end_date, true)
        );
        return $"{Words.Of(World, Kind.SEASON_NAME, row.season_name_id)}   {dates}";
    }
}

/// <summary>Who was good last season does not begin the new one at the bottom.</summary>
public sealed class OnlineBattleSeasonSpecialRisingDialog(BoxFrame frame) : RewardPopup(frame)
{
    protected override int Cue => 1204;

    [Screen("OnlineBattleSeasonSpecialRisingDialog")]
    private static SceneObject View(UiKit ui) =>
        Build(
            ui,
            Texts.Onl.RankRise,
            static (frame, parts) => new OnlineBattleSeasonSpecialRisingDialog(frame) { parts = parts, buttons = [parts.Close] }
        );

    public void Setting(RatingTopInfoResponse response) =>
        Tell(
            Words.Of(World, Texts.Onl.PointsN, Numbers.Grouped(response.Rp)),
            response.Rank,
            Words.Of(World, Texts.Onl.RankRiseWords, response.Rank),
            response.ExRankUpReward
        );
}

/// <summary>One reward of a season: first it is told, then it is handed over.</summary>
public sealed class OnlineBattleSeasonRewardFlow : SceneBase
{
    public enum State
    {
        BATTLE_RANK_REWARD_CONFIRMATION,
        RANK_IN_REWARD_CONFIRMATION,
        SPECIAL_RISING_REWARD_CONFIRMATION,
    }

    private RatingTopInfoResponse? response;
    private State state;

    [Screen("OnlineBattleSeasonRewardFlow")]
    private static SceneObject View(UiKit ui) =>
        ScreenFrames.Attach(
            ui,
            ui.Node("canvas").Add(new Engine.UI.Canvas()),
            new OnlineBattleSeasonRewardFlow { sceneType = SceneType.Flow }
        );

    public static SceneRequest SettingFlow(RatingTopInfoResponse response, State state) =>
        SceneRoot.Instance.Over<OnlineBattleSeasonRewardFlow>(flow => (flow.response, flow.state) = (response, state));

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());
    }

    private IEnumerator Steps()
    {
        if (response is { } news)
        {
            yield return state switch
            {
                State.BATTLE_RANK_REWARD_CONFIRMATION => Root.Ask<OnlineBattleSeasonRewardDialog>(dialog => dialog.SettingBattleRank(news)),
                State.RANK_IN_REWARD_CONFIRMATION => Root.Ask<OnlineBattleSeasonRewardDialog>(dialog => dialog.SettingRankIn(news)),
                _ => Root.Ask<OnlineBattleSeasonSpecialRisingDialog>(dialog => dialog.Setting(news)),
            };
            yield return Root.ItemGetProc(
                state switch
                {
                    State.BATTLE_RANK_REWARD_CONFIRMATION => ItemParameter.TAG_SEASON_REWARD,
                    State.RANK_IN_REWARD_CONFIRMATION => ItemParameter.TAG_RANKING_REWARD,
                    _ => ItemParameter.TAG_EX_RANKUP_REWARD,
                },
                isShown: true
            );
        }
        Root.CloseScene(closeTargetScene: this);
    }
}
