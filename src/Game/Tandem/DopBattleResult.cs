using Vortan.Game.Battle;
using Vortan.Game.Friends;
using Vortan.Game.Results;

namespace Vortan.Game.Tandem;

/// <summary>What a battle of two brought to the crew and to the player. From here the partner can become a friend.</summary>
public sealed class DopBattleResult(PageFrame frame) : ResultPage(frame)
{
    private TandemResult? result;
    private bool isAsked;

    protected override BattleOutcome? Outcome => result?.Outcome;
    protected override bool IsReported => result is not { IsReported: false };
    protected override Gains? Gains => result?.Gains;
    protected override IEnumerable<int> Fighters =>
        new[] { result!.OwnTeam, result.PartnerTeam }.Select(static team => (int)team.Members[0].character_id);

    public required DopRaidEnemyView opponent { get; init; }
    public required TogetherView together { get; init; }
    public required SceneObject cargoPointParent { get; init; }
    public required Text winPointText { get; init; }
    public required Text cargoPointNoneText { get; init; }
    public required ButtonExpansion friendRequestButton { get; init; }

    [Screen("DopBattleResult", "BattleResultRaid")]
    private static SceneObject View(UiKit ui)
    {
        DopBattleResult page = null!;
        var (opponent, together) = (DopRaidEnemyView.Make(ui), TogetherView.Make(ui));
        var (points, noPoints) = (
            ui.Label("", new TextStyle(46, 900) { Lean = .16f }, Tint.LimeHigh, 560, Align.Right),
            ui.Label("", Style.Caption, Tint.Mist, 940)
        );
        points.Overflow = noPoints.Overflow = Overflow.Fit;
        var crew = ui.ResultLine(Texts.Dop.CrewPoints, points, 88);
        var friend = ui.Button(Texts.Dop.AskPartner, ButtonLook.Night, 1024, 92, "friends");
        friend.onClick += () => page.Run(page.AskPartner());
        return Build(
            ui,
            Texts.GameModeName.Tandem,
            (frame, parts) =>
                page = new DopBattleResult(frame)
                {
                    parts = parts,
                    isCheckReturnTitle = false,
                    bgmState = (int)MenuSounds.BgmState.Skip,
                    opponent = opponent,
                    together = together,
                    cargoPointParent = crew.Owner,
                    winPointText = points,
                    cargoPointNoneText = noPoints,
                    friendRequestButton = friend,
                },
            parts => [opponent, parts.Podium, together, crew, noPoints, parts.Coins, parts.Things, parts.Tasks, friend]
        );
    }

    public void Setting(TandemResult result) => (this.result, isAsked) = (result, false);

    protected override IEnumerator Tell(Gains gains)
    {
        var tandem = result!;
        PlayerEvents.Current.Raise(new OnlineBattleEnded(IsTandem: true, tandem.Battle.IsWon, tandem.Level.id));
        yield return Root.GetFrindList();
        // A battle against a giant helps all players, however it ended.
        Title = Words.Of(
            World,
            tandem.Giant != null ? Texts.Dop.GiantWeaker
                : tandem.Battle.IsWon ? Texts.Dop.Victory
                : Texts.Dop.Defeat
        );
        Count = $"{DopUserData.TitleOf(World, tandem.Level)}   {Words.Of(World, Texts.Btl.Seconds, tandem.Battle.Seconds)}";
        if (tandem.Giant != null)
            opponent.Show(tandem.Level, tandem.GiantLeft, tandem.GiantBefore);
        together.Show(tandem);
        ShowCrew(tandem);
        parts.Coins.Show(gains);
        View(
            tandem.Giant != null ? opponent.Owner : parts.Podium.Owner,
            together.Owner,
            tandem.CrewPoints != null ? cargoPointParent : cargoPointNoneText.Owner,
            parts.Coins.Owner,
            parts.Things.Owner,
            friendRequestButton.Owner
        );
        friendRequestButton.Enable(tandem.Lesson == null && !UserDataRoot.Instance.UserData.friend.IsFrined(tandem.Partner.UserId));
        parts.Things.Show(gains.Things, Words.Of(World, Texts.Btl.NothingFound));
        yield return Play(parts.Things.Step(), parts.Coins.Step());
        if (tandem.PartnerRewards.Count > 0)
            yield return Root.Open<DopRewardDialog>(dialog =>
                dialog.Setting(tandem.PartnerRewards, DopUserData.GetTodayLimitedRewardRestCount(tandem.Level))
            );
        yield return Root.TellItems(
            gains,
            tandem.Giant == null ? ItemParameter.TAG_DOP_BATTLE_REWARD : ItemParameter.TAG_RAID_BATTLE_REWARD
        );
        yield return WaitForNext();
        if (!tandem.Battle.IsWon || tandem.TasksAfter == null || tandem.TasksBefore is { isAllClear: true })
            yield break;
        yield return TellTasks(
            TaskNews.Between(World, tandem.TasksBefore, tandem.TasksAfter),
            tandem.Giant == null ? ItemParameter.TAG_DOP_BATTLE_CHALLENGE_REWARD : ItemParameter.TAG_RAID_BATTLE_CHALLENGE_REWARD
        );
        yield return WaitForNext();
    }

    /// <summary>To the list of stages. A first flight ends where it began.</summary>
    protected override IEnumerator Leave()
    {
        if (result!.Lesson is { } lesson)
            yield return Root.Open<DopBattleDetail>(stage => stage.Setting(result.Level.id, lesson));
        else
            Root.OpenDopTop(result.Level.id);
    }

    private IEnumerator AskPartner()
    {
        if (!isAsked)
            yield return Root.AskToBeFriends(result!.Partner, () => isAsked = true);
        if (isAsked || UserDataRoot.Instance.UserData.friend.IsFrined(result!.Partner.UserId))
            friendRequestButton.Disable(isForce: true);
    }

    private void ShowCrew(TandemResult tandem)
    {
        cargoPointNoneText.Content = Words.Of(World, tandem.WhyNoCrewPoints);
        if (tandem.CrewPoints is var (win, bonus))
            winPointText.Content = Words.Of(
                World,
                Texts.Dop.CrewPointsInAll,
                bonus > 0 ? $"+{Numbers.Grouped(win)}  +{Numbers.Grouped(bonus)}" : $"+{Numbers.Grouped(win)}",
                Numbers.Grouped(tandem.CrewTotal)
            );
    }
}
