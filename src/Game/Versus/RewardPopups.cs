/*
 * Tells the player about rewards from ranked battles and has those of a season handed over. Three
 * dialogs share the layout and course of GiftsDialog; each has a Setting method that turns a
 * server answer into a title, a text and a list of things, and has to run before the dialog is
 * shown. OnlineBattleSeasonRewardFlow opens the dialog that fits its State, waits for it and then
 * runs the item process with the tag that belongs to the same reward. SettingFlow gives the flow
 * its answer and state, without which it ends at once.
 */
using Vortan.Api;
using Vortan.Game.Items;

namespace Vortan.Game.Versus;

/// <summary>A rank that the player has reached for the first time.</summary>
public sealed class OnlineBattleRankUpReward(CommonRewardDialog.Band band, GiftsDialog.Gifts gifts) : GiftsDialog(band, gifts)
{
    protected override SystemCue Fanfare => SystemCue.sys_result_pvp_rankup_reward;

    public required NumberSprite battleRankText { get; init; }

    [Screen("OnlineBattleRankUpReward")]
    private static SceneObject View(UiKit ui)
    {
        // Made before Build, so that the sprite placed in the layout is the same one the dialog
        // later writes to.
        var rank = RankDigits(ui);
        return Build(
            ui,
            (band, gifts) => new OnlineBattleRankUpReward(band, gifts) { battleRankText = rank },
            detailAt: -16,
            UiKit.At(rank, .5f, .5f, 0, 92)
        );
    }

    /// <summary>A rank in two large digits.</summary>
    internal static NumberSprite RankDigits(UiKit ui) =>
        ui.Digits(0, Style.Result with { Size = 140 }, Tint.Lime, state: NumberSprite.VariableNumberStatus.RisingRushTimer, slots: 2);

    public void Setting(FirstRankUpReward reward)
    {
        Setting(Words.Of(World, Texts.Onl.NewRank), Words.Of(World, Texts.Onl.RankReward), reward.Rewards.Things(), isGreat: true);
        battleRankText.value = reward.Rank;
    }
}

/// <summary>What the last season gives for its rank, or for the place in its ranking.</summary>
public sealed class OnlineBattleSeasonRewardDialog(CommonRewardDialog.Band band, GiftsDialog.Gifts gifts) : GiftsDialog(band, gifts)
{
    private const int NoVoice = -1;

    /// <summary>
    /// Only one of the two is set at a time, the other is 0. Fanfare and Voice tell from that which
    /// kind of reward this is.
    /// </summary>
    private int battleRank,
        ranking;

    protected override SystemCue Fanfare => ranking > 0 ? SystemCue.sys_Reward_Ranking_No1000 : SystemCue.sys_Complete_Fragment;

    /// <summary>
    /// First place has its own voice. Ranks from 20 on share one for every ten, up to 50: 20 gives
    /// 206 + 2 = 208, 35 gives 209, 50 and above give 211. Lower ranks and other places are silent.
    /// </summary>
    private int Voice =>
        ranking == 1 ? 204
        : battleRank >= 20 ? 206 + Math.Min(battleRank, 50) / 10
        : NoVoice;

    [Screen("OnlineBattleSeasonRewardDialog")]
    private static SceneObject View(UiKit ui) => Build(ui, static (band, gifts) => new OnlineBattleSeasonRewardDialog(band, gifts));

    public void SettingBattleRank(RatingTopInfoResponse response)
    {
        (battleRank, ranking) = (response.PrevRank, 0);
        Tell(Words.Of(World, Texts.Onl.RankN, battleRank), Texts.Onl.RankReward, response.PrevSeasonId, response.PrevSeasonReward);
    }

    /// <summary>
    /// The rank is set to 0 here, so that a place other than the first doesn't get a rank's voice.
    /// </summary>
    public void SettingRankIn(RatingTopInfoResponse response)
    {
        (battleRank, ranking) = (0, response.PrevSeasonRanking);
        Tell(Words.Of(World, Texts.Onl.PlaceN, ranking), Texts.Onl.PlaceReward, response.PrevSeasonId, response.PrevSeasonRankingReward);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (Voice != NoVoice)
            General.Sounds.PlaySystemVoice(Voice);
    }

    /// <summary>
    /// Common to both kinds of reward. The text gets the season's name and dates below the kind, if
    /// the season is known.
    /// </summary>
    private void Tell(string word, TextId kind, int season, IEnumerable<RewardResult> rewards)
    {
        var about = Words.Of(World, kind);
        // Without a row for the season the dialog still opens and lists the rewards, only name and
        // dates are left out.
        if (Master.rating_battle_season.GetData(season) is { } row)
        {
            var dates = VersusTimes.PeriodInLines(World, SeasonNews.Time(row.begin_date), SeasonNews.Time(row.end_date));
            about += $"\n{SeasonNews.NameOf(World, row)}\n{dates}";
        }
        Setting(word, about, rewards.Things());
    }
}

/// <summary>The rank at which a player begins the new season, who was good in the last one.</summary>
public sealed class OnlineBattleSeasonSpecialRisingDialog(CommonRewardDialog.Band band, GiftsDialog.Gifts gifts) : GiftsDialog(band, gifts)
{
    private const float CountTime = .5f;

    /// <summary>
    /// Kept from Setting, because the numbers are counted up only later, in Tell.
    /// </summary>
    private RatingTopInfoResponse? response;

    public required CountUp battleRankCountUp { get; init; }
    public required CountUp ratingPointCountUp { get; init; }

    protected override SystemCue Fanfare => SystemCue.sys_Reward_Ranking_Special;

    [Screen("OnlineBattleSeasonSpecialRisingDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The same digits as in the dialog for a new rank, here driven by a CountUp on their
        // object.
        var rank = OnlineBattleRankUpReward.RankDigits(ui);
        var points = ui.Digits(0, Style.Number, width: 400, state: NumberSprite.VariableNumberStatus.BattleCharaHP);
        return Build(
            ui,
            (band, gifts) =>
                new OnlineBattleSeasonSpecialRisingDialog(band, gifts)
                {
                    battleRankCountUp = rank.Owner.Add(new CountUp { countTime = CountTime }),
                    ratingPointCountUp = points.Owner.Add(new CountUp { countTime = CountTime }),
                },
            detailAt: -100,
            UiKit.At(Name(Texts.Com.Rank), .5f, .5f, -250, 92),
            UiKit.At(rank, .5f, .5f, 0, 92),
            UiKit.At(Name(Texts.Onl.TotalPoints), .5f, .5f, -250, -10),
            UiKit.At(points, .5f, .5f, 0, -10)
        );

        Text Name(TextId words) => ui.Label(words, Style.Kicker, Tint.Mist, 200, Align.Right);
    }

    public void Setting(RatingTopInfoResponse response)
    {
        this.response = response;
        // Made an array, since its length decides on the text before the things are passed on. An
        // empty one gets a sentence in place of a bare list.
        var things = response.ExRankUpReward.Things().ToArray();
        Setting(Words.Of(World, Texts.Onl.RankRise), things.Length == 0 ? Words.Of(World, Texts.Btl.NothingFound) : "", things);
    }

    /// <summary>Rank and points count up. The first tap ends that, the next one closes.</summary>
    protected override IEnumerator Tell()
    {
        // Without an answer both numbers count to 0.
        var (rank, points) = (response?.Rank ?? 0, response?.Rp ?? 0);
        // Runs beside the counting, so that a tap can end it early.
        var tap = Run(this.WaitForTap());
        battleRankCountUp.Play(0, rank);
        ratingPointCountUp.Play(0, points);
        // Goes on until the slower of the two counters is done, unless a tap comes first.
        while (!tap.IsDone && (battleRankCountUp.IsPlaying || ratingPointCountUp.IsPlaying))
            yield return null;
        // From the final value to the final value: after an early tap the full numbers stand there
        // at once.
        battleRankCountUp.Play(rank, rank);
        ratingPointCountUp.Play(points, points);
        // Not needed after a count that ran to its end. Left running, it would still wait for a
        // tap while the base class tells the rest.
        tap.Stop();
        yield return base.Tell();
    }
}

/// <summary>One reward of a season: first it is told, then it is handed over.</summary>
public sealed class OnlineBattleSeasonRewardFlow : FlowScene
{
    /// <summary>
    /// Picks both the dialog and the item tag in Steps, so the two can't get mixed up. A new value
    /// would fall into the last arm there, that of the special rise.
    /// </summary>
    public enum State
    {
        BATTLE_RANK_REWARD_CONFIRMATION,
        RANK_IN_REWARD_CONFIRMATION,
        SPECIAL_RISING_REWARD_CONFIRMATION,
    }

    private RatingTopInfoResponse? response;
    private State state;

    [Screen("OnlineBattleSeasonRewardFlow")]
    private static SceneObject View(UiKit ui) => Build(ui, new OnlineBattleSeasonRewardFlow());

    public static SceneRequest SettingFlow(RatingTopInfoResponse response, State state) =>
        SceneRoot.Instance.Over<OnlineBattleSeasonRewardFlow>(flow => (flow.response, flow.state) = (response, state));

    protected override IEnumerator Steps()
    {
        // Opened without SettingFlow there is nothing to tell, and no item process is run.
        if (response is not { } news)
            yield break;
        // Only the arm that matches is evaluated, so just one dialog is opened.
        var (dialog, tag) = state switch
        {
            State.BATTLE_RANK_REWARD_CONFIRMATION => (
                Root.Open<OnlineBattleSeasonRewardDialog>(dialog => dialog.SettingBattleRank(news)),
                ItemParameter.TAG_SEASON_REWARD
            ),
            State.RANK_IN_REWARD_CONFIRMATION => (
                Root.Open<OnlineBattleSeasonRewardDialog>(dialog => dialog.SettingRankIn(news)),
                ItemParameter.TAG_RANKING_REWARD
            ),
            _ => (Root.Open<OnlineBattleSeasonSpecialRisingDialog>(dialog => dialog.Setting(news)), ItemParameter.TAG_EX_RANKUP_REWARD),
        };
        yield return dialog;
        // Comes after the wait for the dialog, with the tag of the reward that was just told.
        yield return Root.ItemGetProc(tag, isShown: true);
    }
}
