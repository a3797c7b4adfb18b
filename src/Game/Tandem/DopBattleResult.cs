using Vortan.Game.Friends;
using Vortan.Game.Items;
using Vortan.Game.Results;
using Vortan.Game.Stories;
using Vortan.Game.Versus;

namespace Vortan.Game.Tandem;

/// <summary>
/// What a battle of two brought: to the giant, to the crew, and to the player. From here the partner can become a friend.
/// </summary>
public sealed class DopBattleResult(PageFrame frame) : MenuPage(frame), IToldOnce
{
    private const int PodiumHeight = 370;

    /// <summary>Battles side by side have no number of their own.</summary>
    private const long LastBattle = -1;

    private TandemResult? result;
    private bool hasBegun,
        isAsked;

    public required SceneObject waiting { get; init; }
    public required DopRaidEnemyView opponent { get; init; }

    /// <summary>The two themselves. Beside a giant there is no room for them.</summary>
    public required Podium? podium { get; init; }
    public required SceneObject? sky { get; init; }
    public required TogetherView together { get; init; }
    public required SceneObject cargoPointParent { get; init; }
    public required Text winPointText { get; init; }
    public required Text cargoPointNoneText { get; init; }
    public required TextCountUp quibText { get; init; }
    public required ThingList<RewardIconParam> rewardItemScrollList { get; init; }
    public required TaskLine challengeItems { get; init; }
    public required SceneObject answers { get; init; }
    public required ButtonExpansion friendRequestButton { get; init; }
    public required ButtonExpansion alertButton { get; init; }

    [Screen("DopBattleResult")]
    private static SceneObject View(UiKit ui) => Build(ui, Podium.Build(ui, PodiumHeight, isWhole: false));

    /// <summary>The same for a giant, whose wounds stay.</summary>
    [Screen("BattleResultRaid")]
    private static SceneObject RaidView(UiKit ui) => Build(ui, podium: null);

    private static SceneObject Build(UiKit ui, Podium? podium)
    {
        DopBattleResult page = null!;
        var waiting = ui.WaitingKite(() => page.isSceneEnable);
        var (opponent, together) = (DopRaidEnemyView.Make(ui), TogetherView.Make(ui, hasFaces: podium == null));
        var (points, noPoints) = (
            ui.Label("", new TextStyle(46, 900) { Lean = .16f }, Tint.LimeHigh, 560, Align.Right),
            ui.Label("", Style.Caption, Tint.Mist, 940)
        );
        points.Overflow = Overflow.Fit;
        noPoints.Overflow = Overflow.Fit;
        var crew = ui.ResultLine(Texts.Dop.CrewPoints, points, 100);
        var coins = ui.CountUp(0, new TextStyle(56, 900) { Lean = .16f }, Tint.Gold, 560, Align.Right, "+{0:N0}");
        var purse = ui.ResultLine(Texts.Btl.CoinsGained, coins, 100);
        var rewards = ui.Icons<RewardIconParam>(static (reward, icon) => icon.ShowReward(reward), areNamed: true);
        var tasks = TaskLine.Build(ui);
        var report = ui.IconButton("warn", Texts.Onl.Report, size: 84);
        var friend = ui.Button(Texts.Dop.AskPartner, ButtonLook.Light, 480, 116, "friends");
        var next = ui.Button(Texts.Btl.Continue, ButtonLook.Primary, 508, 116, "next");
        report.onClick += () => page.Run(page.Report());
        friend.onClick += () => page.Run(page.AskPartner());
        next.onClick += () => page.GoBack();
        var answers = ui.Answers(friend, next);
        var sky = podium == null ? null : Podium.Sky(ui, PodiumHeight);
        var root = ui.Page(
            sky == null ? [ui.Backdrop(Grounds.Indoors)] : [ui.Backdrop(Grounds.Indoors), sky],
            PageKind.Actions,
            Texts.GameModeName.Tandem,
            frame =>
                page = new DopBattleResult(frame)
                {
                    bgmState = (int)MenuSounds.BgmState.Skip,
                    waiting = waiting,
                    opponent = opponent,
                    podium = podium,
                    sky = sky,
                    together = together,
                    cargoPointParent = crew.Owner,
                    winPointText = points,
                    cargoPointNoneText = noPoints,
                    quibText = coins,
                    rewardItemScrollList = rewards,
                    challengeItems = tasks,
                    answers = answers,
                    friendRequestButton = friend,
                    alertButton = report,
                    isCheckReturnTitle = false,
                },
            [waiting, opponent, .. podium == null ? [] : new Element[] { podium }, together, crew, noPoints, purse, rewards, tasks, answers]
        );
        UiKit.TopLeft(report, 956, 172).SetParent(answers.Parent!, keepWorld: false);
        return root;
    }

    public void Setting(TandemResult result)
    {
        (this.result, hasBegun, isAsked) = (result, false, false);
    }

    /// <summary>They come while the page is still covered.</summary>
    protected override IEnumerator Load()
    {
        if (podium != null && result != null)
            yield return podium.Come(
                new[] { result.OwnTeam, result.PartnerTeam }.Select(static team => (int)team.Members[0].character_id),
                result.Battle.IsWon
            );
    }

    protected override void Show()
    {
        if (!hasBegun)
            ShowParts();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            while (result is { IsDone: false })
                yield return null;
            hasBegun = true;
            var tasks = result is { Battle.IsWon: true } ? TaskNews.Between(World, result.TasksBefore, result.TasksAfter) : [];
            challengeItems.Show(tasks);
            ShowParts();
            if (result != null)
            {
                yield return Root.GetFrindList();
                yield return Tell(result, tasks);
            }
            // Only who has seen it all goes on.
            answers.Active = true;
            // Who teaches is no player, and whoever lives here behaves.
            alertButton.Owner.Active = result is { Lesson: null, Partner.UserId: > 0 };
            if (
                result?.Lesson != null
                || UserDataRoot.Instance.UserData.friend.friendList.Exists(friend => friend.UserId == result?.Partner.UserId)
            )
                friendRequestButton.Disable(isForce: true);
            Arrange();
        }
    }

    private IEnumerator Tell(TandemResult result, IReadOnlyList<TaskNews> tasks)
    {
        PlayerEvents.Current.Raise(new OnlineBattleEnded(IsTandem: true, result.Battle.IsWon, result.Level.id));
        // Whoever strikes a giant has done something for everybody, however it ends.
        Title =
            result.Giant != null ? Words.Of(World, Texts.Dop.GiantWeaker)
            : !result.Battle.IsWon ? Words.Of(World, Texts.Dop.Defeat)
            : result.Battle.Own > 0 ? Words.Of(World, Texts.Dop.Victory)
            : Words.Of(World, Texts.Dop.PartnersVictory, result.PartnerTeam.Name);
        Count = $"{DopUserData.TitleOf(World, result.Level)}   {Words.Of(World, Texts.Btl.Seconds, result.Battle.Seconds)}";
        if (!result.IsTaken)
        {
            yield return Root.Notice(Words.Of(World, Texts.Btl.NotHeard));
            yield break;
        }
        if (result.Giant != null)
            opponent.Show(result.Level, result.GiantLeft, result.GiantBefore);
        together.Show(result);
        if (result.Battle.IsWon)
            podium?.Cheer();
        ShowCrew(result.CrewPoints);
        quibText.Play(0, result.Coins);
        rewardItemScrollList.Show(
            result.Rewards,
            Words.Of(World, result.Battle.IsWon || result.Giant != null ? Texts.Btl.NothingFound : Texts.Dop.Lost)
        );
        yield return new ResultShow(this).Run(challengeItems.Step());
        if (tasks is [.., { IsNew: true, Reward: { } prize }])
            yield return Root.Open<BattleResultChallengeComplete>(dialog => dialog.Setting(prize, isFirstReward: false));
        if (result.PartnerRewards.Count > 0)
            yield return Root.Open<DopRewardDialog>(dialog =>
                dialog.Setting(result.PartnerRewards, DopUserData.GetTodayLimitedRewardRestCount(result.Level))
            );
        yield return Root.ItemGetProc(
            result.Giant == null ? ItemParameter.TAG_DOP_BATTLE_REWARD : ItemParameter.TAG_RAID_BATTLE_REWARD,
            isShown: true
        );
        yield return Root.ItemGetProc(
            result.Giant == null ? ItemParameter.TAG_DOP_BATTLE_CHALLENGE_REWARD : ItemParameter.TAG_RAID_BATTLE_CHALLENGE_REWARD,
            isShown: true
        );
    }

    /// <summary>On to the next round. A first flight ends where it began.</summary>
    protected override void GoBack()
    {
        if (!answers.Active)
            return;
        if (result is { Lesson: { } lesson } first)
            Root.Open<DopBattleDetail>(stage => stage.Setting(first.Level.id, lesson));
        else if (result is { } fought)
            Root.OpenDopTop(fought.Level.id);
        else
            Root.Back();
    }

    private IEnumerator AskPartner()
    {
        if (result == null || isAsked)
            yield break;
        yield return Root.AskToBeFriends(result.Partner, () => isAsked = true);
        if (isAsked || UserDataRoot.Instance.UserData.friend.IsFrined(result.Partner.UserId))
            friendRequestButton.Disable(isForce: true);
    }

    private IEnumerator Report() => Root.Report(result!.PartnerTeam.Name, LastBattle, () => alertButton.Disable(isForce: true));

    private void ShowCrew((int Win, int Bonus)? points)
    {
        cargoPointParent.Active = points != null;
        cargoPointNoneText.Owner.Active = points == null;
        cargoPointNoneText.Content = Words.Of(World, result!.WhyNoCrewPoints);
        if (points is var (win, bonus))
            winPointText.Content = Words.Of(
                World,
                Texts.Dop.CrewPointsInAll,
                bonus > 0 ? $"+{Numbers.Grouped(win)}  +{Numbers.Grouped(bonus)}" : $"+{Numbers.Grouped(win)}",
                Numbers.Grouped(result!.CrewTotal)
            );
        Arrange();
    }

    private void ShowParts()
    {
        var isShown = hasBegun && result is { IsTaken: true };
        waiting.Active = !hasBegun;
        opponent.Owner.Active = isShown && result!.Giant != null;
        podium?.Owner.Active = result != null && (isShown || !hasBegun);
        sky?.Active = podium!.Owner.Active && result!.Battle.IsWon;
        cargoPointParent.Active = cargoPointNoneText.Owner.Active = false;
        together.Owner.Active = quibText.Owner.Parent!.Active = rewardItemScrollList.Owner.Active = isShown;
        challengeItems.Owner.Active &= isShown;
        answers.Active = alertButton.Owner.Active = false;
        Arrange();
    }
}
