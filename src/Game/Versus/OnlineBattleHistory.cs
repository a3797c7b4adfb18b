/*
 * Lists the player's past fights against others, and opens one of them in a dialog. The page loads
 * the fights once in Load, and Show filters them by the current tab, so changing tabs needs no new
 * request. A press on a row hands its fight to the dialog through Setting, before the dialog shows
 * it. From there the player can hear the opponent's message, praise, ask to be friends or report.
 * The dialog uses the page's static helpers, so both word types, results and messages alike.
 */
using Vortan.Data.Save;
using Vortan.Game.Friends;
using Vortan.Game.Party;
using Vortan.Game.Profile;
using Vortan.Game.Stories;
using Fought = Vortan.Api.OnlineBattleHistory;

namespace Vortan.Game.Versus;

/// <summary>The player's last fights against others.</summary>
public sealed class OnlineBattleHistory(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// Show casts the tab's index to this, so the order must match the tabs made in View.
    /// </summary>
    private enum Type
    {
        All,
        Online,
        Friend,
    }

    /// <summary>
    /// Values of BattleMessageId and BattleResult as the fights carry them.
    /// </summary>
    private const int NoMessage = -1,
        Won = 1;

    /// <summary>
    /// Empty until Load has run; Show then reads it for whichever tab is chosen.
    /// </summary>
    private List<Fought> battles = [];

    public required TabButtonGroup tabGroup { get; init; }
    public required ThingList<Fought> list { get; init; }

    protected override BackSceneInfo Behind => BackSceneInfo.To<OnlineBattleTop>();

    [Screen("OnlineBattleHistory")]
    private static SceneObject View(UiKit ui)
    {
        // The callbacks below capture this variable, not its value. It is filled when ui.Page runs
        // the factory, so none of them may run before that.
        OnlineBattleHistory page = null!;
        var tabs = ui.TabGroup(1024, 88, Texts.Com.All, Texts.Onl.AgainstAnybody, Texts.Onl.Friendly);
        var list = ui.Rows<Fought>(
            (battle, row) => page.Fill(battle, row),
            battle => page.Root.Open<OnlineBattleHistoryInfoDialog>(dialog => dialog.Setting(battle)),
            height: 190
        );
        var record = ui.Button(Texts.Onl.YourRecord, ButtonLook.Night, 640, 100, "trophy");
        record.onClick += () => page.Root.Open<PlayHistoryDialog>();
        // The tab itself is ignored here, since Show reads currentIndex.
        tabs.SetOnTabChangeEvent(_ => page.Show());
        return ui.Page(
            Texts.Onl.PastBattles,
            frame => page = new OnlineBattleHistory(frame) { tabGroup = tabs, list = list },
            tabs,
            list,
            record
        );
    }

    protected override IEnumerator Load()
    {
        // The answer isn't used directly: the fights are read from Player.Rating once the request
        // is over.
        yield return Server.GetOnlineBattleHistory();
        battles = Player.Rating.BattleHistories;
    }

    protected override void Show()
    {
        Count = TimeFunction.Zone;
        // Online takes in whatever isn't a friendly fight, so ranked and cup fights stand there
        // beside the open ones. An index without a case of its own shows the whole list.
        list.Show(
            battles.Where(battle =>
                (Type)tabGroup.currentIndex switch
                {
                    Type.Online => !IsFriendly(battle),
                    Type.Friend => IsFriendly(battle),
                    _ => true,
                }
            ),
            Texts.Onl.NoBattles
        );
    }

    internal static bool IsFriendly(Fought battle) => battle.BattleType == (short)OnlineBattleType.Friend;

    /// <summary>
    /// Null means that there is nothing to show. The row then leaves out its second line, and the
    /// dialog shows its label for silence.
    /// </summary>
    internal static string? MessageOf(World world, Fought battle) =>
        battle.BattleMessageId == NoMessage ? null : PvPMessageFunction.TextOf(world, battle.BattleMessageId);

    /// <summary>The cup has no ranks.</summary>
    private void Fill(Fought battle, RowCell row)
    {
        // A rank below 1 is shown as 1, so an opponent with rank 0 doesn't appear as rank 0.
        var rank =
            battle.BattleType == (short)OnlineBattleType.Tournament
                ? ""
                : Words.Of(World, Texts.Onl.RankN, Math.Max((short)1, battle.EnemyPlayerRank));
        var about = StoryWords.Line(Words.Of(World, TypeOf(battle)), rank);
        row.Show($"{battle.EnemyPlayerName}", MessageOf(World, battle) is { } words ? $"{about}\n{words}" : about)
            .Portrait(battle.EnemyCharacterId)
            .Band(ColorOf(battle))
            .ShowTitle(battle.EnemyTitleItemId)
            .Tag(Words.Of(World, ResultOf(battle)), isGood: battle.BattleResult == Won)
            .Note(TimeFunction.GetShortString(battle.BattleStartDate))
            .CountGain(battle.RpDelta, isNamed: true);
    }

    /// <summary>
    /// Types without a case, Casual among them, count as the open ring. ColorOf splits the types
    /// the same way; a new type needs a case in both.
    /// </summary>
    internal static TextId TypeOf(Fought battle) =>
        (OnlineBattleType)battle.BattleType switch
        {
            OnlineBattleType.Rating => Texts.Onl.Ranked,
            OnlineBattleType.Tournament => Texts.Onl.Cup,
            OnlineBattleType.Friend => Texts.Onl.Friendly,
            _ => Texts.Onl.OpenRing,
        };

    private static uint ColorOf(Fought battle) =>
        (OnlineBattleType)battle.BattleType switch
        {
            OnlineBattleType.Rating => 0xD24000,
            OnlineBattleType.Tournament => 0xD8A300,
            OnlineBattleType.Friend => 0x00C0C7,
            _ => 0x77D200,
        };

    /// <summary>
    /// 1 is a win and 2 a draw; any other number reads as a loss. The result is the player's own,
    /// and the dialog turns it round for the opponent.
    /// </summary>
    internal static TextId ResultOf(Fought battle) =>
        battle.BattleResult switch
        {
            Won => Texts.Onl.Win,
            2 => Texts.Onl.Draw,
            _ => Texts.Onl.Lose,
        };
}

/// <summary>One fight: both teams, the opponent's message, and the way to answer.</summary>
public sealed class OnlineBattleHistoryInfoDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Lives as long as the dialog. DoneEnd stops it, so that a message isn't heard after closing.
    /// </summary>
    private readonly PraiseVoice voice = new();
    /// <summary>
    /// Set by Setting before the dialog opens. Showing and speaking put up with null; the three
    /// button routines don't.
    /// </summary>
    private Fought? battle;

    public required Text battleIdText { get; init; }

    /// <summary>Each side's team, with its result.</summary>
    public required Text playerPartyText { get; init; }
    public required Text enemyPartyText { get; init; }
    /// <summary>
    /// Teams of the player and of the opponent, without their pieces.
    /// </summary>
    public required PartyBase own { get; init; }
    public required PartyBase other { get; init; }

    /// <summary>The opponent's message. A touch plays its voice again.</summary>
    public required RowCell messageOnParent { get; init; }
    public required Text messageOffParent { get; init; }
    public required ButtonExpansion messageButton { get; init; }
    public required ButtonExpansion requestButton { get; init; }
    public required ButtonExpansion alertButton { get; init; }

    [Screen("OnlineBattleHistoryInfoDialog")]
    private static SceneObject View(UiKit ui)
    {
        // Filled by the factory in ui.Box; the callbacks above it reach the dialog through this
        // variable.
        OnlineBattleHistoryInfoDialog dialog = null!;
        Text Heading()
        {
            var heading = ui.Label("", Style.Cell, Tint.LimeText, BoxDialogs.Inner);
            heading.Overflow = Overflow.Fit;
            return heading;
        }
        var (number, ownHeading, otherHeading) = (ui.Label("", Style.Caption, Tint.Soft, 800, Align.Center), Heading(), Heading());
        var (own, other) = (ui.TeamRow(width: BoxDialogs.Inner, hasPieces: false), ui.TeamRow(width: BoxDialogs.Inner, hasPieces: false));
        // FillMessage is the row's filler, and Show asks for it again with UpdateItem once the
        // fight is known.
        var message = ui.RowCell(BoxDialogs.Inner, 120, (_, row) => dialog.FillMessage(row));
        message.SetOnActionEvent(_ => dialog.Speak());
        var silence = ui.Label(Texts.Onl.NoMessage, Style.Caption, Tint.Soft, BoxDialogs.Inner, Align.Center);
        var (praise, befriend, report, close) = (
            ui.Button(Texts.Onl.Praise, width: 400, height: 108, icon: "heart"),
            ui.Button(Texts.Onl.BeFriends, ButtonLook.Light, 400, 108, "friends"),
            ui.Button(Texts.Onl.Report, ButtonLook.Danger, 400, 108),
            ui.CancelButton(Texts.Com.Close)
        );
        // These three wait for other dialogs or the server, so they run as routines of this
        // dialog.
        praise.onClick += () => dialog.Run(dialog.Praise());
        befriend.onClick += () => dialog.Run(dialog.Befriend());
        report.onClick += () => dialog.Run(dialog.Report());
        return ui.Box(
            "",
            frame =>
                dialog = new OnlineBattleHistoryInfoDialog(frame)
                {
                    battleIdText = number,
                    playerPartyText = ownHeading,
                    enemyPartyText = otherHeading,
                    own = own,
                    other = other,
                    messageOnParent = message,
                    messageOffParent = silence,
                    messageButton = praise,
                    requestButton = befriend,
                    alertButton = report,
                    buttons = [close],
                },
            number,
            ownHeading,
            own,
            otherHeading,
            other,
            message,
            silence,
            ui.Answers(befriend, praise),
            ui.Answers(close, report)
        );
    }

    /// <summary>
    /// Must come before Show, which leaves the dialog blank without a fight.
    /// </summary>
    public void Setting(Fought battle) => this.battle = battle;

    protected override void Show()
    {
        if (battle == null)
            return;
        Title = $"{battle.EnemyPlayerName}";
        var result = OnlineBattleHistory.ResultOf(battle);
        playerPartyText.Content = Side(Words.Of(World, Texts.Onl.YourTeam), result);
        // The opponent's result mirrors the player's: a win becomes a loss and a loss a win, while
        // a draw stays a draw.
        enemyPartyText.Content = Side(
            Words.Of(World, Texts.Onl.PartyOf, battle.EnemyPlayerName),
            result == Texts.Onl.Win ? Texts.Onl.Lose
                : result == Texts.Onl.Lose ? Texts.Onl.Win
                : result
        );
        battleIdText.Content = Words.Of(World, Texts.Onl.BattleNumber, battle.SharedBattleId);
        own.Show(battle.MyCharacterList);
        other.Show(battle.EnemyCharacterList, new AvatarChoice());
        // Exactly one of the two is visible: the row with the message, or the label that says
        // there is none.
        messageOnParent.Owner.Active = OnlineBattleHistory.MessageOf(World, battle) != null;
        messageOffParent.Owner.Active = !messageOnParent.Owner.Active;
        messageOnParent.UpdateItem(0);
        // The flag comes with the fight and is set to 1 by Praise, so a fight already praised
        // opens with the button off.
        messageButton.Enable(battle.BattleMessageSendFlg == 0);
        // Reporting and befriending have no such flag in the fight. Both buttons start active
        // whenever the dialog is shown, and go off after an answer.
        alertButton.Active(isForce: true);
        requestButton.Active(isForce: true);
    }

    private string Side(string team, TextId result) => StoryWords.Line(team, Words.Of(World, result));

    /// <summary>What the opponent has left is heard at once.</summary>
    public override void DoneStart()
    {
        base.DoneStart();
        // Comes after the base call, and not in Show, so the voice waits for the opening to be
        // done.
        Speak();
    }

    public override void DoneEnd()
    {
        voice.Stop();
        base.DoneEnd();
    }

    private void Speak()
    {
        // A touch during playback is ignored and doesn't start the voice over.
        if (battle is { } fought && !voice.IsPlaying)
            voice.Play(fought.BattleMessageId);
    }

    private void FillMessage(RowCell row)
    {
        // Without a message Show hides the row, so there is nothing to fill.
        if (battle == null || OnlineBattleHistory.MessageOf(World, battle) == null)
            return;
        row.ShowMessage(battle.BattleMessageId);
        // Null clears the press for a message that has no voice. The Listen sign below follows the
        // same test, so sign and press go together.
        row.SetOnButtonPressEvent(PraiseVoice.Has(battle.BattleMessageId) ? _ => Speak() : null);
        // An empty name means that no praise category came with the message, and the line for it
        // is left out.
        if (PvPMessageFunction.CategoryOf(World, battle.PraiseCategoryId) != "")
            row.Below(PlayerLine.Make).Show(title: 0, battle.PraiseCategoryId);
        if (PraiseVoice.Has(battle.BattleMessageId))
            row.Note("").Action(Words.Of(World, Texts.Onl.Listen));
    }

    private IEnumerator Praise()
    {
        // The callback runs only after a message was really sent; closing the other dialog without
        // sending leaves the button as it was.
        yield return OnlineBattleMessageDialog.OpenOnlineBattleMessageDialog(
            battle!.UserOnlineBattleId,
            OnlineBattleHistory.IsFriendly(battle),
            () =>
            {
                // This is the same object that the page's list holds. Opening the fight again
                // finds the flag set, even before the history is loaded anew.
                battle.BattleMessageSendFlg = 1;
                messageButton.Disable(isForce: true);
            }
        );
    }

    private IEnumerator Befriend()
    {
        // Stays null when no answer comes back, for instance because the player gave up; the
        // button then stays active.
        int? status = null;
        yield return Root.AskToBeFriends(battle!.EnemyUserId, answer => status = answer);
        // Only 0 is told as a request sent. Any other answer brings no notice here, but still
        // turns the button off below, so the same request isn't made twice from this view.
        if (status == 0)
            yield return Root.Notice(Texts.Frl.RequestSent);
        if (status != null)
            requestButton.Disable(isForce: true);
    }

    /// <summary>
    /// The shared routine asks for the reason and sends. It calls back only if the report counts as
    /// made, and the button goes off then.
    /// </summary>
    private IEnumerator Report() =>
        Root.Report($"{battle!.EnemyPlayerName}", battle.UserOnlineBattleId, () => alertButton.Disable(isForce: true));
}
