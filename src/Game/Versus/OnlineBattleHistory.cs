using Vortan.Api;
using Vortan.Data.Save;
using Vortan.Game.Party;
using Vortan.Net;
using Fought = Vortan.Api.OnlineBattleHistory;

namespace Vortan.Game.Versus;

/// <summary>The player's last fights against others.</summary>
public sealed class OnlineBattleHistory(PageFrame frame) : MenuPage(frame)
{
    private List<Fought> battles = [];

    public required ThingList<Fought> list { get; init; }

    [Screen("OnlineBattleHistory")]
    private static SceneObject View(UiKit ui)
    {
        OnlineBattleHistory page = null!;
        var list = ui.Rows<Fought>(
            (battle, row) => page.Fill(battle, row),
            battle => page.Root.Open<OnlineBattleHistoryInfoDialog>(dialog => dialog.Setting(battle)),
            height: 150
        );
        var record = ui.Button(Texts.Onl.YourRecord, ButtonLook.Night, 640, 100, "trophy");
        record.onClick += () => page.Root.Open<PlayHistoryDialog>();
        return ui.Page(Texts.Onl.PastBattles, frame => page = new OnlineBattleHistory(frame) { list = list }, list, record);
    }

    protected override IEnumerator Load()
    {
        yield return ClientRequest.Instance.GetOnlineBattleHistory(answer => battles = answer.OnlineBattleHistoryList);
    }

    protected override void Show() => list.Show(battles, Texts.Onl.NoBattles);

    private void Fill(Fought battle, RowCell row)
    {
        row.Show(
                $"{battle.EnemyPlayerName}",
                $"{Words.Of(World, TypeOf(battle))}   {Words.Of(World, Texts.Onl.RankN, battle.EnemyPlayerRank)}"
            )
            .Picture(icon => icon.ShowFace(battle.EnemyCharacterId))
            .Tag(Words.Of(World, ResultOf(battle)))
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
            1 => Texts.Onl.Win,
            2 => Texts.Onl.Draw,
            _ => Texts.Onl.Lose,
        };
}

/// <summary>One fight: both teams, and a word to the opponent.</summary>
public sealed class OnlineBattleHistoryInfoDialog(BoxFrame frame) : BoxDialog(frame)
{
    private Fought? battle;

    public required Text resultText { get; init; }
    public required PartyBase own { get; init; }
    public required PartyBase other { get; init; }
    public required ButtonExpansion praiseButton { get; init; }

    [Screen("OnlineBattleHistoryInfoDialog")]
    private static SceneObject View(UiKit ui)
    {
        OnlineBattleHistoryInfoDialog dialog = null!;
        var result = ui.Label("", Style.Number, Tint.Text, 800, Align.Center);
        var (own, other) = (ui.TeamRow(width: BoxDialogs.Inner), ui.TeamRow(width: BoxDialogs.Inner));
        var (praise, report, close) = (
            ui.Button(Texts.Onl.Praise, width: 400, height: 112, icon: "heart"),
            ui.Button(Texts.Onl.Report, ButtonLook.Danger, 400, 112),
            ui.CloseButton()
        );
        praise.onClick += () => dialog.Run(dialog.Praise());
        report.onClick += () => dialog.Run(dialog.Report());
        return ui.Box(
            "",
            frame =>
                dialog = new OnlineBattleHistoryInfoDialog(frame)
                {
                    resultText = result,
                    own = own,
                    other = other,
                    praiseButton = praise,
                    buttons = [close],
                },
            result,
            ui.Heading(Texts.Onl.YourTeam, BoxDialogs.Inner, Tint.Text, Tint.LimeText),
            own,
            ui.Heading(Texts.Onl.TheirTeam, BoxDialogs.Inner, Tint.Text, Tint.LimeText),
            other,
            ui.Answers(report, praise),
            close
        );
    }

    public void Setting(Fought battle) => this.battle = battle;

    protected override void Show()
    {
        if (battle == null)
            return;
        Title = $"{battle.EnemyPlayerName}";
        resultText.Content = Words.Of(World, OnlineBattleHistory.ResultOf(battle));
        own.Show(battle.MyCharacterList);
        other.Show(battle.EnemyCharacterList);
        praiseButton.Owner.Active = battle.BattleMessageSendFlg == 0;
    }

    private IEnumerator Praise()
    {
        var isFriend = battle!.BattleType == (short)OnlineBattleType.Friend;
        yield return OnlineBattleMessageDialog.OpenOnlineBattleMessageDialog(
            battle.UserOnlineBattleId,
            isFriend,
            () => battle.BattleMessageSendFlg = 1
        );
        Show();
        Fit();
    }

    private IEnumerator Report()
    {
        var (isYes, reasons) = (false, new List<int>());
        yield return Root.Ask<OnlineBattleReportDialog>(
            dialog => dialog.SetTitleText($"{battle!.EnemyPlayerName}"),
            dialog => dialog.GetReportResult(out isYes, out reasons)
        );
        if (!isYes || reasons.Count == 0)
            yield break;
        var isTaken = false;
        yield return ClientRequest.Instance.AlertUser(
            new AlertUserRequest(0, battle!.UserOnlineBattleId, reasons, TimeFunction.NowUnixTime),
            _ => isTaken = true
        );
        if (isTaken)
            yield return Root.Notice(Words.Of(World, Texts.Onl.Reported));
    }
}

/// <summary>How fights against others go, and the limits of this season.</summary>
public sealed class OnlineBattleNotesDialog(BoxFrame frame) : BoxDialog(frame)
{
    public required Text limitText { get; init; }

    [Screen("OnlineBattleNotesDialog")]
    private static SceneObject View(UiKit ui)
    {
        var close = ui.CloseButton();
        var limits = ui.Paragraph("", BoxDialogs.Inner - 40);
        return ui.Box(
            Texts.Onl.Rules,
            frame => new OnlineBattleNotesDialog(frame) { limitText = limits, buttons = [close] },
            ui.Paragraph(Texts.Onl.MatchRules, BoxDialogs.Inner - 40),
            limits,
            close
        );
    }

    protected override void Show()
    {
        var limits = UserDataRoot.Instance.UserData.Rating.SyncParam.battleLimits;
        limitText.Owner.Active = limits.Count > 0;
        limitText.Content = string.Join("\n\n", limits.Select(limit => CustomSettingData.Describe(World, limit)));
    }
}
