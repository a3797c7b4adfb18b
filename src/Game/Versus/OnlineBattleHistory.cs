using Vortan.Api;
using Vortan.Data.Save;
using Vortan.Game.Friends;
using Vortan.Game.Party;
using Vortan.Game.Profile;
using Vortan.Game.Stories;
using Vortan.Net;
using Fought = Vortan.Api.OnlineBattleHistory;

namespace Vortan.Game.Versus;

/// <summary>The player's last fights against others.</summary>
public sealed class OnlineBattleHistory(PageFrame frame) : MenuPage(frame)
{
    private enum Type
    {
        All,
        Online,
        Friend,
    }

    private const int NoMessage = -1,
        Won = 1;

    private List<Fought> battles = [];

    public required TabButtonGroup tabGroup { get; init; }
    public required ThingList<Fought> list { get; init; }

    [Screen("OnlineBattleHistory")]
    private static SceneObject View(UiKit ui)
    {
        OnlineBattleHistory page = null!;
        var tabs = ui.TabGroup(1024, 88, Texts.Com.All, Texts.Onl.AgainstAnybody, Texts.Onl.Friendly);
        var list = ui.Rows<Fought>(
            (battle, row) => page.Fill(battle, row),
            battle => page.Root.Open<OnlineBattleHistoryInfoDialog>(dialog => dialog.Setting(battle)),
            height: 150
        );
        var record = ui.Button(Texts.Onl.YourRecord, ButtonLook.Night, 640, 100, "trophy");
        record.onClick += () => page.Root.Open<PlayHistoryDialog>();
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
        yield return ClientRequest.Instance.GetOnlineBattleHistory();
        battles = UserDataRoot.Instance.UserData.Rating.BattleHistories;
    }

    protected override void Show() =>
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

    internal static bool IsFriendly(Fought battle) => battle.BattleType == (short)OnlineBattleType.Friend;

    internal static string? MessageOf(World world, Fought battle) =>
        battle.BattleMessageId == NoMessage ? null : PvPMessageFunction.TextOf(world, battle.BattleMessageId);

    private void Fill(Fought battle, RowCell row)
    {
        row.Show(
                $"{battle.EnemyPlayerName}",
                StoryWords.Line(
                    Words.Of(World, TypeOf(battle)),
                    MessageOf(World, battle)
                        ?? StoryWords.Line(
                            Words.Of(World, Texts.Onl.RankN, Math.Max((short)1, battle.EnemyPlayerRank)),
                            TitleWords.NameOf(battle.EnemyTitleItemId)
                        )
                )
            )
            .Portrait(battle.EnemyCharacterId)
            .Tag(Words.Of(World, ResultOf(battle)), isGood: battle.BattleResult == Won)
            .Note(TimeFunction.GetShortString(battle.BattleStartDate));
        if (battle.RpDelta != 0)
            row.Count($"{battle.RpDelta:+#,0;-#,0}");
    }

    internal static TextId TypeOf(Fought battle) =>
        (OnlineBattleType)battle.BattleType switch
        {
            OnlineBattleType.Rating => Texts.Onl.Ranked,
            OnlineBattleType.Tournament => Texts.Onl.Cup,
            OnlineBattleType.Friend => Texts.Onl.Friendly,
            _ => Texts.Onl.OpenRing,
        };

    internal static TextId ResultOf(Fought battle) =>
        battle.BattleResult switch
        {
            Won => Texts.Onl.Win,
            2 => Texts.Onl.Draw,
            _ => Texts.Onl.Lose,
        };
}

/// <summary>One fight: both teams, what the opponent said, and a word to him.</summary>
public sealed class OnlineBattleHistoryInfoDialog(BoxFrame frame) : BoxDialog(frame)
{
    private Fought? battle;

    public required Text resultText { get; init; }
    public required Text battleIdText { get; init; }
    public required PartyBase own { get; init; }
    public required PartyBase other { get; init; }

    /// <summary>The opponent's words. A touch lets him say them again.</summary>
    public required RowCell messageOnParent { get; init; }
    public required ButtonExpansion messageButton { get; init; }
    public required ButtonExpansion requestButton { get; init; }
    public required ButtonExpansion alertButton { get; init; }

    [Screen("OnlineBattleHistoryInfoDialog")]
    private static SceneObject View(UiKit ui)
    {
        OnlineBattleHistoryInfoDialog dialog = null!;
        var (result, number) = (
            ui.Label("", Style.Number, Tint.Text, 800, Align.Center),
            ui.Label("", Style.Caption, Tint.Soft, 800, Align.Center)
        );
        var (own, other) = (ui.TeamRow(width: BoxDialogs.Inner), ui.TeamRow(width: BoxDialogs.Inner));
        var message = ui.RowCell(BoxDialogs.Inner, 120, (_, row) => dialog.FillMessage(row));
        message.SetOnActionEvent(_ => PvPMessageFunction.Speak(dialog.battle?.BattleMessageId ?? 0));
        var (praise, befriend, report, close) = (
            ui.Button(Texts.Onl.Praise, width: 400, height: 108, icon: "heart"),
            ui.Button(Texts.Onl.BeFriends, ButtonLook.Light, 400, 108, "friends"),
            ui.Button(Texts.Onl.Report, ButtonLook.Danger, 400, 108),
            ui.CancelButton(Texts.Com.Close)
        );
        praise.onClick += () => dialog.Run(dialog.Praise());
        befriend.onClick += () => dialog.Run(dialog.Befriend());
        report.onClick += () => dialog.Run(dialog.Report());
        return ui.Box(
            "",
            frame =>
                dialog = new OnlineBattleHistoryInfoDialog(frame)
                {
                    resultText = result,
                    battleIdText = number,
                    own = own,
                    other = other,
                    messageOnParent = message,
                    messageButton = praise,
                    requestButton = befriend,
                    alertButton = report,
                    buttons = [close],
                },
            result,
            number,
            ui.Heading(Texts.Onl.YourTeam, BoxDialogs.Inner, Tint.Text, Tint.LimeText),
            own,
            ui.Heading(Texts.Onl.TheirTeam, BoxDialogs.Inner, Tint.Text, Tint.LimeText),
            other,
            message,
            ui.Answers(befriend, praise),
            ui.Answers(close, report)
        );
    }

    public void Setting(Fought battle) => this.battle = battle;

    protected override void Show()
    {
        if (battle == null)
            return;
        Title = $"{battle.EnemyPlayerName}";
        resultText.Content = Words.Of(World, OnlineBattleHistory.ResultOf(battle));
        battleIdText.Content = Words.Of(World, Texts.Onl.BattleNumber, battle.SharedBattleId);
        own.Show(battle.MyCharacterList);
        other.Show(battle.EnemyCharacterList);
        messageOnParent.Owner.Active = OnlineBattleHistory.MessageOf(World, battle) != null;
        messageOnParent.UpdateItem(0);
        Allow(messageButton, battle.BattleMessageSendFlg == 0);
        Allow(alertButton, battle.Alerted == 0);
        Allow(requestButton, !UserDataRoot.Instance.UserData.friend.IsFrined(battle.EnemyUserId));
    }

    /// <summary>What the opponent has left is heard at once.</summary>
    public override void DoneStart()
    {
        base.DoneStart();
        if (battle is { } fought && OnlineBattleHistory.MessageOf(World, fought) != null)
            PvPMessageFunction.Speak(fought.BattleMessageId);
    }

    private static void Allow(ButtonExpansion button, bool isAllowed)
    {
        if (isAllowed)
            button.Active(isForce: true);
        else
            button.Disable(isForce: true);
    }

    private void FillMessage(RowCell row)
    {
        if (battle is { } fought && OnlineBattleHistory.MessageOf(World, fought) != null)
            row.ShowMessage(fought.BattleMessageId, PvPMessageFunction.CategoryOf(World, fought.PraiseCategoryId))
                .Action(Words.Of(World, Texts.Onl.Listen));
    }

    private IEnumerator Praise()
    {
        yield return OnlineBattleMessageDialog.OpenOnlineBattleMessageDialog(
            battle!.UserOnlineBattleId,
            OnlineBattleHistory.IsFriendly(battle),
            () => battle.BattleMessageSendFlg = 1
        );
        Show();
    }

    private IEnumerator Befriend()
    {
        yield return Root.AskToBeFriends(
            new UserInfo(
                battle!.EnemyUserId,
                battle.EnemyPlayerName,
                battle.EnemyPlayerRank,
                battle.EnemyTitleItemId,
                0,
                battle.EnemyCharacterId,
                battle.EnemyCharacterList.FirstOrDefault()?.CharaLevel ?? 1,
                0,
                0,
                battle.BattleStartDate,
                []
            ),
            () => requestButton.Disable(isForce: true)
        );
    }

    private IEnumerator Report() =>
        Root.Report(
            $"{battle!.EnemyPlayerName}",
            battle.UserOnlineBattleId,
            () =>
            {
                battle.Alerted = 1;
                Show();
            }
        );
}

/// <summary>How fights against others go, and the limits of this season.</summary>
public sealed class OnlineBattleNotesDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>When the season begins and ends.</summary>
    public required Text dateText { get; init; }
    public required Text limitText { get; init; }

    [Screen("OnlineBattleNotesDialog")]
    private static SceneObject View(UiKit ui)
    {
        var close = ui.CloseButton();
        var (limits, dates) = (ui.Paragraph("", BoxDialogs.Inner - 40), ui.Label("", Style.Caption, Tint.Soft, BoxDialogs.Inner - 40));
        dates.Overflow = Overflow.Fit;
        return ui.Box(
            Texts.Onl.Rules,
            frame => new OnlineBattleNotesDialog(frame)
            {
                dateText = dates,
                limitText = limits,
                buttons = [close],
            },
            dates,
            ui.Paragraph(Texts.Onl.MatchRules, BoxDialogs.Inner - 40),
            limits,
            close
        );
    }

    protected override void Show()
    {
        var rating = UserDataRoot.Instance.UserData.Rating;
        var limits = rating.SyncParam.battleLimits;
        dateText.Owner.Active = rating.RatingInfo is { SeasonEnableFlag: not 0 };
        dateText.Content = rating.RatingInfo is { } season ? VersusTimes.Period(World, season.BeginDate, season.EndDate) : "";
        limitText.Owner.Active = limits.Count > 0;
        limitText.Content = string.Join("\n\n", limits.Select(limit => CustomSettingData.Describe(World, limit)));
    }
}
