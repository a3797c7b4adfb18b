/*
 * Shows the running cup and leads from it to the rules, the barred characters, the equal terms and
 * the battle. Load asks the server and leaves an answer in cup and, if the page can't be used, a
 * reason in closed. Show draws from these two, and DoneStart either tells the cup's news or gives
 * the reason and goes back to OnlineBattleTop. The button handlers use the master row without a
 * null check, relying on Show to hide the buttons that need it.
 */
using Vortan.Api;
using Vortan.Data.Save;
using Vortan.Game.Menus;
using Vortan.Game.Party;

namespace Vortan.Game.Versus;

/// <summary>The cup: when it is open, who goes, and what a battle costs.</summary>
public sealed class OnlineTournamentTop(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// None stands for a missing id, in the server's answer as well as in the master row's info_id.
    /// MostCounted and MostPoints cap only the text: 1,200 battles are shown as 999, while the
    /// answer keeps its own count.
    /// </summary>
    private const int None = -1,
        MostCounted = 999,
        MostPoints = 99_999,
        MostTimes = 3;

    /// <summary>
    /// Stays as it was when Load leaves early, so it can be null even while closed is empty.
    /// </summary>
    private GetTournamentTopInfoResponse? cup;

    /// <summary>Why the page can't be used; empty if it can.</summary>
    private string closed = "";

    public required Text titleText { get; init; }
    public required Text timeText { get; init; }
    public required Text nowTimeNum { get; init; }
    public required Text otherTimeSchedules { get; init; }
    public required Text battleNum { get; init; }
    public required Text costNumText { get; init; }
    public required FrameIcon costItemImage { get; init; }
    public required PartyPages partyDetail { get; init; }
    public required ButtonExpansion ruleButton { get; init; }
    public required ButtonExpansion unusableCharacterButton { get; init; }
    public required ButtonExpansion setupButton { get; init; }
    public required ButtonExpansion battleDecideButton { get; init; }

    /// <summary>
    /// Looked up anew at each use, so it follows cup. Without a cup it asks for None.
    /// </summary>
    private tournament_set_master.Data? Row => Master.tournament_set_master.GetData(cup?.TournamentSetId ?? None);

    protected override BackSceneInfo Behind => BackSceneInfo.To<OnlineBattleTop>();

    [Screen("OnlineTournamentTop")]
    private static SceneObject View(UiKit ui)
    {
        // The handlers below capture this variable, not its present value. It is null until the
        // factory passed to ui.Page assigns it, so none of them may run while the view is still
        // being built.
        OnlineTournamentTop page = null!;
        var (title, time) = (ui.Label("", Style.Name, Tint.White, 960), ui.Label("", Style.Caption, Tint.Mist, 960));
        var (now, later) = (ui.Label("", Style.Cell, Tint.Lime, 960), ui.Label("", Style.Caption, Tint.Mist, 960, height: 90));
        var (record, cost) = (ui.Label("", Style.Cell, Tint.Gold, 960), ui.Label("", Style.Cell, Tint.White, 800));
        // These five must fit on one line each. The list of later times is left out, because it
        // takes up to two lines and has a height of its own.
        foreach (var text in new[] { title, time, now, record, cost })
            text.Overflow = Overflow.Fit;
        var item = ui.FrameIcon(110);
        var status = ui.Surface(
            Surfaces.Glass(),
            1024,
            360,
            UiKit.TopLeft(title, 32, 2),
            UiKit.TopLeft(time, 32, 98),
            UiKit.TopLeft(now, 32, 148),
            UiKit.TopLeft(later, 32, 200),
            UiKit.TopLeft(record, 32, 300)
        );
        var parties = ui.PartyPages(_ => page.Root.Open<CharacterSelect>(static party => party.ReturnToOpener()), hasPower: false);
        ButtonExpansion Door(TextId words, string icon, Action open)
        {
            var button = ui.Button(words, ButtonLook.Night, 1024, 96, icon);
            button.onClick += open;
            return button;
        }
        // The rules handler needs a Row with an info_id. Show keeps that button active only if
        // there is one, so the two conditions must change together.
        var (rules, barred, terms) = (
            Door(Texts.Onl.Rules, "book", () => page.Run(page.Root.OpenInformationDetail(page.Row!.info_id))),
            Door(Texts.Onl.WhoMayNotCome, "fist", () => page.ShowBarred()),
            Door(Texts.Onl.EqualTermsTitle, "info", () => page.ShowTerms())
        );
        var fight = ui.Button(Texts.Onl.CupFight, width: 640, height: 116, icon: "trophy");
        fight.SetStarting();
        fight.onClick += () => page.Run(page.Root.EnterRing(OnlineBattleType.Tournament));
        return ui.Page(
            Texts.Onl.Cup,
            frame =>
                page = new OnlineTournamentTop(frame)
                {
                    titleText = title,
                    timeText = time,
                    nowTimeNum = now,
                    otherTimeSchedules = later,
                    battleNum = record,
                    costNumText = cost,
                    costItemImage = item,
                    partyDetail = parties,
                    ruleButton = rules,
                    unusableCharacterButton = barred,
                    setupButton = terms,
                    battleDecideButton = fight,
                },
            status,
            parties,
            rules,
            barred,
            terms,
            ui.Row(24, item, cost),
            fight
        );
    }

    protected override IEnumerator Load()
    {
        closed = "";
        if (Player.isUpdateRequestTime<GetTournamentTopInfoRequest>())
            yield return Server.RescanVersion();
        // Leaving here sends no request: closed stays empty and cup keeps its former value.
        if (Player.IsDataDue)
            yield break;
        // Read before the request, because the new answer is taken from the same place afterwards
        // and the two ids are compared below.
        var before = Player.Rating.TournamentTopInfo?.TournamentSetId ?? None;
        // The callback turns a refusal into its words and keeps them in closed. It returns true
        // only if there are no words, so a status without a text counts as no refusal here.
        yield return Server.GetTournamentTopInfo(status => (closed = Words.OfRefusal(World, status) ?? "") == "", isForCup: true);
        cup = Player.Rating.TournamentTopInfo;
        if (closed != "")
            yield break;
        if (OnlineTournamentInfoDialog.HasNews)
            isCheckReturnTitle = false;
        // A cup that is gone is checked first, then one that was exchanged. If the player knew cup
        // 12 and the answer names 13, closed gets the OtherCup words; if no cup was known before,
        // 13 is simply accepted.
        if (cup is not { TournamentSetId: not None })
            closed = Words.Of(World, Texts.Onl.CupHasEnded);
        else if (before != None && before != cup.TournamentSetId)
            closed = Words.Of(World, Texts.Onl.OtherCup);
    }

    protected override void Show()
    {
        ShowContents(closed == "");
        partyDetail.Show(BattleMode.Tournament, isTournament: true);
        // The party is drawn even without a cup, but everything below reads the answer and has to
        // be skipped.
        if (cup is not { TournamentSetId: not None })
            return;
        titleText.Content = Row is { } row ? Words.Of(World, Kind.TOURNAMENT_NAME, row.name_id) : "";
        timeText.Content = VersusTimes.Period(World, cup.StartDate, cup.EndDate);
        // Cut to three before the dates are put into words. The first goes to the main line and at
        // most two are left for the smaller text, one per line. With no times left, the main line
        // says that the cup has ended and the other text is empty.
        var times = VersusTimes.Left(cup).Take(MostTimes).Select(time => VersusTimes.DatesOf(World, time)).ToArray();
        var isOpen = VersusTimes.IsOpen(cup);
        nowTimeNum.Content =
            times.Length == 0
                ? Words.Of(World, Texts.Onl.CupHasEnded)
                : $"{Words.Of(World, isOpen ? Texts.Onl.OpenNow : Texts.Onl.NextTime)} {times[0]}";
        otherTimeSchedules.Content = string.Join('\n', times.Skip(1));
        battleNum.Content = Words.Of(
            World,
            Texts.Onl.CupRecord,
            Numbers.Grouped(Math.Min(cup.TotalBattleCount, MostCounted)),
            Numbers.Grouped(Math.Min(cup.TotalWinCount, MostCounted)),
            Numbers.Grouped(Math.Min(cup.TotalTp, MostPoints))
        );
        costItemImage.ShowThing((ItemCategory.Type)cup.CostItemType, cup.CostItemId);
        costNumText.Content = Words.Of(World, Texts.Onl.CupCost, Numbers.Grouped(cup.CostItemNum), Numbers.Grouped(cup.CurrentCostItemNum));
        ruleButton.Owner.Active = Row is { info_id: not None };
        unusableCharacterButton.Owner.Active = cup.UnusableCharacterIdList.Count > 0;
        // A level or rank of 0 means no such term, but a class of 0 is a real one, hence the
        // different comparison. A missing Row matches none of the three, which ShowTerms relies
        // on.
        setupButton.Owner.Active = Row is { sync_level: > 0 } or { sync_rank: > 0 } or { sync_class: >= 0 };
        // Both conditions must hold, and an exact amount is enough: with a cost of 3, holding 3
        // enables the button and holding 2 does not.
        battleDecideButton.Enable(isOpen && cup.CurrentCostItemNum >= cup.CostItemNum);
        Arrange();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        // DoneStart can't yield itself, so the dialogs that must wait for each other run in a
        // coroutine of their own.
        Run(Steps());

        IEnumerator Steps()
        {
            if (closed == "")
            {
                yield return OnlineTournamentInfoDialog.Tell(Root);
                yield break;
            }
            // The player reads the reason before the page changes. The RatingTopInfoRequest is
            // removed before OnlineBattleTop opens, so that page starts without the earlier one.
            yield return Root.Notice(closed);
            Player.RemoveApiRequest<RatingTopInfoRequest>();
            Root.Open<OnlineBattleTop>();
        }
    }

    /// <summary>
    /// Reads Row without a null check: it is called only from setupButton, which Show activates
    /// only when Row exists and has at least one term.
    /// </summary>
    private void ShowTerms() =>
        Root.Open<OnlineTournamentRuleDialog>(dialog =>
            dialog.SettingCustom(
                Words.Of(World, Texts.Onl.EqualTermsTitle),
                CustomSettingData.CreateSync(World, Row!.sync_level, Row.sync_class, Row.sync_rank, Words.Of(World, Texts.Onl.EqualTerms))
            )
        );

    private void ShowBarred() =>
        Root.Open<OnlineTournamentRuleDialog>(dialog =>
            dialog.SettingCharacterList(Words.Of(World, Texts.Onl.WhoMayNotCome), cup?.UnusableCharacterIdList ?? [])
        );
}
