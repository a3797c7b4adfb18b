/*
 * Shows the outcome of a Tandem battle line by line and then leads back to the list of stages.
 * Setting must hand over the result before the page runs, because the overrides and Tell read it
 * from the shared field. Tell drives the page: it refreshes the friends, fills the lines, plays
 * their entrance, then tells rewards and tasks. EnterLines animates that entrance and ShowLines
 * replaces it with the finished state at once. A result with a giant adds a damage line and uses
 * other texts and reward tags. ShowOffered and AskPartner both end in ShowFriendRequest, which
 * alone decides whether the friend button can be pressed.
 */
using Vortan.Engine.Animation;
using Vortan.Game.Battle;
using Vortan.Game.Friends;
using Vortan.Game.Results;
using Vortan.Game.Stories;

namespace Vortan.Game.Tandem;

/// <summary>The result of a Tandem battle, with a button to ask the partner to be friends.</summary>
public sealed class DopBattleResult(PageFrame frame) : GainsResult(frame)
{
    private TandemResult? result;
    /// <summary>
    /// Set by the callback of AskToBeFriends and cleared by Setting, so one battle's partner can't
    /// be asked twice from here.
    /// </summary>
    private bool isAsked;
    /// <summary>
    /// Kept so that ShowLines can stop the entrance while it is still waiting between lines.
    /// </summary>
    private Routine? entering;

    protected override BattleOutcome? Outcome => result?.Outcome;
    /// <summary>
    /// False only when a result is there and says so; without a result this is true.
    /// </summary>
    protected override bool IsReported => result is not { IsReported: false };
    protected override Gains? Gains => result?.Gains;
    /// <summary>
    /// Takes the first member of each team, own team first, so both teams need at least one member
    /// and Setting must have run.
    /// </summary>
    protected override IEnumerable<int> Fighters =>
        new[] { result!.OwnTeam, result.PartnerTeam }.Select(static team => (int)team.Members[0].character_id);
    protected override AvatarChoice? Partner => result?.PartnerTeam.Avatar;

    public required SceneObject damageGroup { get; init; }
    public required Text dealtDamageText { get; init; }
    public required SceneObject cargoPointParent { get; init; }
    public required Text winPointText { get; init; }
    public required Text cargoPointNoneText { get; init; }
    public required ButtonExpansion friendRequestButton { get; init; }

    [Screen("DopBattleResult", "BattleResultRaid")]
    private static SceneObject View(UiKit ui)
    {
        // Handlers capture this variable, not its value. The factory passed to Build assigns it,
        // so it must not be used before that has run.
        DopBattleResult page = null!;
        var number = new TextStyle(46, 900) { Lean = .16f };
        var (damage, points, noPoints) = (
            ui.Label("", number, Tint.GoldHigh, 560, Align.Right),
            ui.Label("", number, Tint.LimeHigh, 560, Align.Right),
            ui.Label("", Style.Caption, Tint.Mist, 940)
        );
        damage.Overflow = points.Overflow = noPoints.Overflow = Overflow.Fit;
        var (dealt, crew) = (ui.ResultLine(Texts.Dop.DamageDone, damage, 88), ui.ResultLine(Texts.Dop.CrewPoints, points, 88));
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
                    damageGroup = dealt.Owner,
                    dealtDamageText = damage,
                    cargoPointParent = crew.Owner,
                    winPointText = points,
                    cargoPointNoneText = noPoints,
                    friendRequestButton = friend,
                },
            parts => [parts.Podium, dealt, crew, noPoints, parts.Coins, parts.Things, parts.Tasks, friend]
        );
    }

    /// <summary>The damage to a giant counts after a defeat as well.</summary>
    protected override bool IsSuccess => result?.Giant != null || base.IsSuccess;

    protected override bool IsKept => false;

    /// <summary>
    /// Clearing isAsked together with the new result lets the next partner be asked even if the
    /// page object is used again.
    /// </summary>
    public void Setting(TandemResult result) => (this.result, isAsked) = (result, false);

    protected override IEnumerator Tell(Gains gains)
    {
        var tandem = result!;
        // Battles against a giant don't raise this event; the others raise it for defeats as well
        // as victories.
        if (tandem.Giant == null)
            PlayerEvents.Current.Raise(new OnlineBattleEnded(IsTandem: true, tandem.Battle.IsWon, tandem.Level.id));
        // Comes before the lines are shown, so that the later IsFrined check in ShowFriendRequest
        // works on the refreshed list.
        yield return Root.GetFrindList(isForce: true);
        Title = Words.Of(
            World,
            tandem.Giant != null ? Texts.Dop.GiantWeaker
                : tandem.Battle.IsWon ? Texts.Dop.Victory
                : Texts.Dop.Defeat
        );
        Count = NameOf(tandem);
        // Starts the count at zero, so the line doesn't flash the full damage before EnterLines
        // counts it up. Without a giant the call returns at once.
        ShowDamage(tandem, share: 0);
        ShowCrew(tandem);
        parts.Coins.Show(gains);
        // The order of this list is the order of the lines. The damage line is there only for a
        // giant, and CrewLine gives one of two objects: the points, or the reason why there are
        // none.
        View([
            parts.Podium.Owner,
            .. tandem.Giant != null ? [damageGroup] : Array.Empty<SceneObject>(),
            CrewLine(tandem),
            parts.Coins.Owner,
            parts.Things.Owner,
            friendRequestButton.Owner,
        ]);
        // Stays disabled during the whole entrance; ShowFriendRequest decides about it when the
        // page offers its buttons.
        friendRequestButton.Disable(isForce: true);
        parts.Things.Show(gains.Things, Words.Of(World, Texts.Btl.NothingFound));
        // The step gets two ways to the same end: the first runs the timed entrance and reports
        // through done, the second shows the finished lines at once.
        yield return Play(new ResultShow.Step(done => entering = Run(EnterLines(tandem, done)), () => ShowLines(tandem)));
        if (tandem.PartnerRewards.Count > 0)
            yield return Root.Open<DopRewardDialog>(dialog =>
                dialog.Setting(tandem.PartnerRewards, DopUserData.GetTodayLimitedRewardRestCount(tandem.Level))
            );
        yield return Root.TellItems(
            gains,
            tandem.Giant == null ? ItemParameter.TAG_DOP_BATTLE_REWARD : ItemParameter.TAG_RAID_BATTLE_REWARD
        );
        yield return WaitForNext();
        // Tasks are told only after a victory that brought new progress data, and not if they were
        // all clear before. A missing TasksBefore passes this test, so TaskNews.Between can
        // receive null for it.
        if (!tandem.Battle.IsWon || tandem.TasksAfter == null || tandem.TasksBefore is { isAllClear: true })
            yield break;
        yield return TellTasks(
            TaskNews.Between(World, tandem.TasksBefore, tandem.TasksAfter),
            tandem.Giant == null ? ItemParameter.TAG_DOP_BATTLE_CHALLENGE_REWARD : ItemParameter.TAG_RAID_BATTLE_CHALLENGE_REWARD
        );
        yield return WaitForNext();
    }

    /// <summary>
    /// Holds both crew lines although a battle shows only one, so ShowLines can reset them without
    /// asking which it was.
    /// </summary>
    protected override IReadOnlyList<SceneObject> Late => [damageGroup, cargoPointParent, cargoPointNoneText.Owner, parts.Coins.Owner];

    private SceneObject CrewLine(TandemResult tandem) => tandem.CrewPoints != null ? cargoPointParent : cargoPointNoneText.Owner;

    /// <summary>
    /// The damage counts up first, then the crew's points come, then coins and things. Coins are counted while things come in, so this takes
    /// as long as both after each other.
    /// </summary>
    private IEnumerator EnterLines(TandemResult tandem, Action onDone)
    {
        // The shorter of the two times, so lead plus the longer one equals their sum. With 1
        // second for coins and 3 for things, lead is 1 and the whole takes 1 + 3 = 4 seconds. With
        // a giant, the damage and crew lines share lead in halves of 0.5.
        var lead = Math.Min(CoinLine.CountTime, parts.Things.Seconds);
        if (tandem.Giant != null)
        {
            Enter(damageGroup);
            // Counts for the full CountTime while the routine waits only half of lead, so the
            // damage may still be counting when the crew line enters.
            Tween.Between(this, 0, 1, CoinLine.CountTime, share => ShowDamage(tandem, share));
            yield return Wait.Seconds(lead / 2);
        }
        Enter(CrewLine(tandem));
        yield return Wait.Seconds(tandem.Giant != null ? lead / 2 : lead);
        Enter(parts.Coins.Owner);
        // Set before either step starts, so that a step that finishes at once is counted too. Each
        // step calls Finish, and the loop checks every frame until both have; only then does
        // onDone report the entrance as complete.
        var left = 2;
        parts.Things.Step().Play(Finish);
        parts.Coins.Step().Play(Finish);
        while (left > 0)
            yield return null;
        onDone();

        void Finish() => left--;
    }

    /// <summary>Everything at once.</summary>
    private void ShowLines(TandemResult tandem)
    {
        // The routine goes first, as it could otherwise bring in another line after the final
        // state is set. Alpha and scale are then forced to 1 because a stopped tween may leave a
        // line half faded or half grown.
        Stop(entering);
        Tween.Stop(Owner);
        foreach (var line in Late)
            (line.Get<CanvasGroup>()!.Alpha, line.Transform.LocalScale) = (1, Vector3.One);
        ShowDamage(tandem);
        parts.Things.Step().Skip();
        parts.Coins.Step().Skip();
    }

    /// <summary>To the list of stages, which depends on the lessons that the player has finished.</summary>
    protected override IEnumerator GoOn()
    {
        // A lesson that is still running holds the player here, frame by frame. Without a lesson
        // the loop ends at once.
        while (result!.Lesson is { IsDone: false })
            yield return null;
        Root.OpenDopTop(result.Level.id);
    }

    protected override void ShowOffered()
    {
        base.ShowOffered();
        ShowFriendRequest();
    }

    /// <summary>
    /// Needs a result without a lesson, a partner not yet asked, and one who isn't a friend
    /// already. It must be called again whenever one of these changes.
    /// </summary>
    private void ShowFriendRequest() =>
        friendRequestButton.Enable(result is { Lesson: null } && !isAsked && !Player.friend.IsFrined(result.Partner.UserId));

    private IEnumerator AskPartner()
    {
        // If the callback doesn't run, isAsked stays false and the check below can leave the
        // button enabled for another try.
        if (!isAsked)
            yield return Root.AskToBeFriends(result!.Partner, () => isAsked = true);
        ShowFriendRequest();
    }

    /// <summary>The stage; a giant's also with its place in the event.</summary>
    private string NameOf(TandemResult tandem) =>
        StoryWords.Line(
            tandem.Giant is { } giant && StoryFunction.Mine.GetNumber(giant.story_master_id) is { } number
                ?
                [
                    DopUserData.TitleOf(World, tandem.Level),
                    StoryFunction.Mine.GetEpisodeNumberName(number),
                    StoryFunction.Mine.GetDifficultyName(number.difficulty),
                ]
                : [DopUserData.FullTitleOf(World, tandem.Level)]
        );

    /// <summary>What both took from a giant, and the most that one battle can take.</summary>
    /// <param name="share">So much of it has been counted.</param>
    private void ShowDamage(TandemResult tandem, float share = 1)
    {
        if (tandem.Giant == null)
            return;
        var most = DopUserData.Rounds.GetRaidBossBattleHp(tandem.Level.id);
        var done = tandem.Battle.Damage;
        // Multiplied as double because float keeps only about seven digits, which would distort
        // large damage. A damage of 1000 at a share of 0.25 shows 250, with any fraction cut off.
        dealtDamageText.Content = $"{Numbers.Grouped((long)(done * (double)share))} / {Numbers.Grouped(most)}";
        // The note waits for a share of exactly 1, so it doesn't appear while the number is still
        // counting.
        if (done >= most && share == 1)
            dealtDamageText.Content += $"   {Words.Of(World, Texts.Dop.MostDamage)}";
    }

    private void ShowCrew(TandemResult tandem)
    {
        cargoPointNoneText.Content = tandem.WhyNoCrewPoints is { } reason ? Words.Of(World, reason) : "";
        // Matches only when there are points. With win 30 and bonus 20 the text has "+50 (30 +
        // 20)", with 30 and 0 it has "+30", and with 0 and 0 a plain "0". Otherwise winPointText
        // is left alone, since CrewLine picks the other line.
        if (tandem.CrewPoints is var (win, bonus))
            winPointText.Content = Words.Of(
                World,
                Texts.Dop.CrewPointsInAll,
                bonus > 0 ? $"+{Numbers.Grouped(win + bonus)} ({Numbers.Grouped(win)} + {Numbers.Grouped(bonus)})"
                    : win > 0 ? $"+{Numbers.Grouped(win)}"
                    : "0",
                Numbers.Grouped(tandem.CrewTotal)
            );
    }
}
