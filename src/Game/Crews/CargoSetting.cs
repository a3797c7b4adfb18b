/*
 * Serves as one page for founding a crew, changing it, reading its terms, and leaving or ending
 * it; IsJoined and IsCaptain decide which parts appear. Two cards carry the state: stored is what
 * the server last confirmed, and card is what the player has edited. Load fills both, the editing
 * steps replace card through Change, and Show draws the page from it and compares the two to
 * switch the save button. Found and Store send the card and make it the stored one only after an
 * answer. Part sends the request that leaves or ends the crew and then goes home.
 */
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Game.Items;
using Vortan.Game.StartUp;

namespace Vortan.Game.Crews;

/// <summary>The crew's card: to found a crew, to change it as its captain, and to leave or end it.</summary>
public sealed class CargoSetting(PageFrame frame) : CrewPage(frame)
{
    /// <summary>
    /// Tell CheckGuildTextRequest which of the two texts it has to check.
    /// </summary>
    private const byte OfName = 0,
        OfText = 1;

    /// <summary>What the player edits.</summary>
    private sealed record Card(string Name, CargoIcon.Info Emblem, int Policy, string Text, int Entry)
    {
        /// <summary>
        /// Decides whether there is something to save or to lose. A new field of the card must be
        /// compared here too, or a change to it would neither switch on the button nor raise the
        /// question on leaving. Without the entry, a card that differs only in who may join counts
        /// as the same.
        /// </summary>
        public bool IsSame(Card other, bool withEntry = true) =>
            (Name, Policy, Text) == (other.Name, other.Policy, other.Text)
            && Emblem.IsSame(other.Emblem)
            && (!withEntry || Entry == other.Entry);
    }

    /// <summary>
    /// Stored changes only with the server, card with each edit. The difference between them is
    /// what counts as unsaved.
    /// </summary>
    private Card stored = new("", CargoIcon.Plain, 0, "", 0),
        card = new("", CargoIcon.Plain, 0, "", 0);

    public required FrameIcon emblem { get; init; }
    public required Text nameText { get; init; }
    public required ButtonExpansion nameButton { get; init; }
    public required Text detailText { get; init; }

    /// <summary>What can be changed. Others read the same in <see cref="factsText"/>.</summary>
    public required SceneObject terms { get; init; }
    public required Text factsText { get; init; }
    public required SceneObject factsNote { get; init; }
    public required TabButtonGroup policyTab { get; init; }
    public required TabButtonGroup joinTab { get; init; }
    public required Text joinText { get; init; }
    public required TextCopyComponent codeText { get; init; }
    public required PriceRow price { get; init; }
    public required ButtonExpansion saveButton { get; init; }
    public required Text saveText { get; init; }
    public required ButtonExpansion leaveButton { get; init; }
    public required Text leaveText { get; init; }
    public required Text leaveTitle { get; init; }

    private static bool IsJoined => CargoFunction.Home.isJoined;
    /// <summary>
    /// True for a founder, who has no crew yet, and for a captain. Other members can only read.
    /// </summary>
    private static bool CanChange => !IsJoined || CargoFunction.IsCaptain;
    /// <summary>
    /// Read from the settings on each use. A count of 0 makes founding free: the price row is
    /// hidden and Found asks a plain question instead of Spend.
    /// </summary>
    private static ItemParamData Cost =>
        new((ItemCategory.Type)CargoFunction.Setting("item_type"), CargoFunction.Setting("item_id"), CargoFunction.Setting("item_num"));

    private static string NameOfCost => Things.GetItemName(Cost.ItemType, Cost.ItemId);

    protected override BackSceneInfo Behind => BackSceneInfo.To<CargoTop>();

    [Screen("CargoSetting", Header = Header.Type.FullCoin)]
    private static SceneObject View(UiKit ui)
    {
        CargoSetting page = null!;
        var emblem = ui.FrameIcon(240);
        var name = ui.Button("", out var nameWords, ButtonLook.Light, 1000, 100);
        var detail = ui.Button("", out var detailWords, ButtonLook.Light, 1000, 180);
        (detailWords.Style, detailWords.Owner.Rect.Height) = (new TextStyle(38, 800), 150);
        // The tabs stand in the order of the policies, starting from FirstPolicy, so a tab's index
        // can be kept and sent as the policy itself.
        var policy = ui.TabGroup(
            1000,
            84,
            [.. Enumerable.Range(0, CargoFunction.Policies).Select(index => ui.Of(Kind.CARGO, CargoFunction.FirstPolicy + index))]
        );
        // The index is the entry rule that is sent: 0 lets everyone in, 1 needs the captain.
        // Changing the order of the labels would turn the rule round.
        var join = ui.TabGroup(1000, 84, Texts.Cargo.Everyone, Texts.Cargo.OnRequest);
        var joinWords = ui.Label("", Style.Caption, Tint.Mist, 1000, Align.Center);
        var terms = ui.Column(
            16,
            ui.Label(Texts.Cargo.TellsOthers, Style.Caption, Tint.Mist, 1000),
            detail,
            ui.Label(Texts.Cargo.FilterPolicy, Style.Caption, Tint.Mist, 1000),
            policy,
            ui.Label(Texts.Cargo.FilterEntry, Style.Caption, Tint.Mist, 1000),
            join,
            joinWords
        );
        var facts = ui.Note("", lines: 4);
        var factsWords = facts.Owner.GetInChildren<Text>()!;
        // What players write has no tags.
        detailWords.IsRich = factsWords.IsRich = false;
        var code = ui.CopyText("", 1000, 100, Texts.Cargo.CrewCode);
        var price = PriceRow.Make(ui);
        var save = ui.Button("", out var saveWords, ButtonLook.Primary, 1000, 112);
        var leave = ui.Button("", out var leaveWords, ButtonLook.Danger, 1000, 100);
        var leaveTitle = ui.Label("", Style.Caption, Tint.Mist, 1000);
        emblem.button!.onClick += () => page.Run(page.ChooseEmblem());
        name.onClick += () => page.Run(page.WriteName());
        detail.onClick += () => page.Run(page.WriteText());
        // Which routine runs is decided at the click and not while the page is built, because the
        // same page serves players with and without a crew.
        save.onClick += () => page.Run(IsJoined ? page.Save() : page.Found());
        leave.onClick += () => page.Run(CargoFunction.IsCaptain ? page.End() : page.Leave());
        return ui.Page(
            Texts.Cargo.NewCrew,
            frame =>
                page = new CargoSetting(frame)
                {
                    emblem = emblem,
                    nameText = nameWords,
                    nameButton = name,
                    detailText = detailWords,
                    terms = terms,
                    factsNote = facts.Owner,
                    factsText = factsWords,
                    policyTab = policy,
                    joinTab = join,
                    joinText = joinWords,
                    codeText = code,
                    price = price,
                    saveButton = save,
                    saveText = saveWords,
                    leaveButton = leave,
                    leaveText = leaveWords,
                    leaveTitle = leaveTitle,
                },
            emblem,
            name,
            terms,
            facts,
            code,
            price,
            save,
            leaveTitle,
            leave
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        policyTab.SetOnTabChangeEvent(index => Change(card with { Policy = index }));
        joinTab.SetOnTabChangeEvent(index => Change(card with { Entry = index }));
    }

    protected override IEnumerator Load()
    {
        // A founder starts with no name and a ready greeting. For a member the answer below
        // replaces the whole card.
        stored = new("", CargoIcon.Plain, 0, Words.Of(World, Texts.Cargo.ComeAboard), 0);
        if (IsJoined)
            yield return CargoFunction.AskOwnInfo(
                Root,
                answer =>
                {
                    var crew = answer.GuildBasicInfo;
                    stored = new(
                        crew.GuildName.ToString(),
                        CargoIcon.Info.Of(crew),
                        crew.PolicyId,
                        crew.DetailText.ToString(),
                        crew.EntrySetting
                    );
                    codeText.Setting(crew.GuildCode.ToString());
                }
            );
        // Both now hold the same object. An edit makes a new card with "with" and does not alter
        // this one, so stored keeps its values.
        card = stored;
    }

    /// <summary>
    /// Draws everything from card and the player's standing and keeps nothing from the last
    /// drawing, so it can run after any change.
    /// </summary>
    protected override void Show()
    {
        Title = Words.Of(World, IsJoined ? Texts.Cargo.CardTitle : Texts.Cargo.NewCrew);
        Count = IsJoined ? card.Name : "";
        emblem.ShowEmblem(card.Emblem);
        emblem.Label(CanChange ? Words.Of(World, Texts.Cargo.Change) : "").button!.raycastField!.IsTouchTarget = CanChange;
        nameText.Content = card.Name == "" ? Words.Of(World, Texts.Cargo.NameMissing) : card.Name;
        detailText.Content = card.Text;
        policyTab.Setup(card.Policy);
        joinTab.Setup(card.Entry);
        joinText.Content = Words.Of(World, card.Entry == 0 ? Texts.Cargo.EveryoneJoins : Texts.Cargo.CaptainApproves);
        // The name can be chosen only while founding; UpdateGuildRequest does not carry one.
        nameButton.Owner.Active = !IsJoined;
        (terms.Active, factsNote.Active) = (CanChange, !CanChange);
        // Written for captains too, though only members who cannot change the terms see it.
        factsText.Content = string.Join(
            "\n",
            card.Text,
            Words.Named(World, Texts.Cargo.FilterPolicy, CargoFunction.PolicyOf(World, card.Policy)),
            Words.Named(World, Texts.Cargo.FilterEntry, CargoFunction.EntryOf(World, card.Entry))
        );
        codeText.Owner.Active = leaveTitle.Owner.Active = leaveButton.Owner.Active = IsJoined;
        saveButton.Owner.Active = CanChange;
        price.Owner.Active = !IsJoined && Cost.Count > 0;
        if (price.Owner.Active)
            price.Show([Cost]);
        saveText.Content = Words.Of(World, IsJoined ? Texts.Cargo.Unsaved : Texts.Cargo.Found);
        leaveTitle.Content = Words.Of(World, CargoFunction.IsCaptain ? Texts.Cargo.EndCrew : Texts.Cargo.LeaveCrew);
        leaveText.Content = Words.Of(World, CargoFunction.IsCaptain ? Texts.Cargo.EndIt : Texts.Cargo.LeaveIt);
        // A member's button needs a difference from the stored card. A founder's needs a name and
        // enough of the price, so with a name but too little to pay it stays off.
        saveButton.Enable(IsJoined ? !card.IsSame(stored) : card.Name != "" && !Purse.IsShort(Cost));
        Arrange();
    }

    private void Change(Card next)
    {
        if (CanChange)
            card = next;
        // Runs even if the change was refused, so that the tabs go back to what the card holds.
        Show();
    }

    /// <summary>A captain who has changed something is asked before it is lost.</summary>
    public override IEnumerator ChangeSceneCheckProc()
    {
        // Only a captain is asked; a founder may leave the page without a question. Found and Part
        // make both cards equal before they move on, so that this question does not come up then.
        if (!CargoFunction.IsCaptain || card.IsSame(stored))
            yield break;
        var question = Root.WarnLoss(Texts.Cargo.LeaveUnsaved);
        yield return question;
        isChangeSceneEnable = question.IsYes;
    }

    // Editing

    private IEnumerator ChooseEmblem()
    {
        // Stays null if the dialog ends without a choice, and the card is then left alone.
        CargoIcon.Info? chosen = null;
        yield return Root.Ask<CargoIconSettingDialog>(dialog => dialog.Setting(card.Emblem), dialog => chosen = dialog.Decided);
        // The tier is not the player's to choose, so it is taken from the stored emblem whatever
        // the dialog returns.
        if (chosen != null)
            Change(card with { Emblem = chosen with { tier = stored.Emblem.tier } });
    }

    private IEnumerator WriteName()
    {
        // A No to the name opens the input again, while an empty name or a cancelled dialog ends
        // the loop.
        while (true)
        {
            // Reset in each round, or a cancel after a refused name would still find that name
            // here.
            var name = "";
            yield return Root.Ask<NameInputDialog>(dialog =>
            {
                dialog.SetupTopMessage(Texts.Cargo.NameTitle);
                dialog.SetupBottomMessage(Texts.Cargo.NameRule);
                dialog.SetupInputText("", Names.MostLetters);
                dialog.SetupCancelButton(Texts.Com.Cancel);
                dialog.SetupDecideButton(Texts.Com.Ok, text => name = text);
            });
            // The answer comes once the dialog has gone.
            yield return null;
            if (name == "")
                yield break;
            var question = Root.Confirm(Texts.Cargo.ConfirmName, name);
            yield return question;
            if (!question.IsYes)
                continue;
            // The name enters the card only if the server answers the check. Otherwise the card
            // stays as it was, and the player has to press again.
            yield return CargoFunction.Ask(Root, new CheckGuildTextRequest(0, OfName, name), _ => Change(card with { Name = name }));
            yield break;
        }
    }

    private IEnumerator WriteText()
    {
        while (true)
        {
            // Null means that nothing was decided, so an empty text still counts as a choice and
            // goes on to the question. After a No the dialog begins again with the card's text,
            // not with the one just refused.
            string? text = null;
            yield return Root.Ask<CargoDetailSettingDialog>(dialog => dialog.Setting(card.Text), dialog => text = dialog.Decided);
            if (text == null)
                yield break;
            var question = Root.Confirm(Texts.Cargo.ConfirmWords, text);
            yield return question;
            if (!question.IsYes)
                continue;
            yield return CargoFunction.Ask(Root, new CheckGuildTextRequest(0, OfText, text), _ => Change(card with { Text = text }));
            yield break;
        }
    }

    // What becomes of the crew

    private IEnumerator Found()
    {
        var isSure = false;
        // A price needs the Spend question, which also names the item; both ways end in the same
        // isSure.
        if (Cost.Count > 0)
        {
            var price = Root.Spend(
                CargoFunction.WaitForCaptain(World, Texts.Cargo.StartForPriceDays, Texts.Cargo.StartForPriceHours, NameOfCost),
                Cost
            );
            yield return price;
            isSure = price.IsYes;
        }
        else
        {
            var question = Root.Confirm(CargoFunction.WaitForCaptain(World, Texts.Cargo.StartDays, Texts.Cargo.StartHours));
            yield return question;
            isSure = question.IsYes;
        }
        if (!isSure)
            yield break;
        var isDone = false;
        yield return CargoFunction.Ask(
            Root,
            new SetupGuildRequest(
                0,
                card.Name,
                card.Emblem.Wire,
                card.Emblem.id,
                card.Policy,
                card.Text,
                (byte)card.Entry,
                TimeFunction.NowUnixTime
            ),
            answer =>
            {
                // The new count is taken from the answer and not reckoned here. It must be stored
                // before the header is refreshed, or the header would show the old amount.
                Things.UpdateItem(Cost.ItemType, Cost.ItemId, answer.ItemNum);
                isDone = true;
            }
        );
        if (!isDone)
            yield break;
        General.UIHeader.Refresh();
        // The player may count as captain from now on. With equal cards, the way to CargoTop
        // brings no question about unsaved changes.
        stored = card;
        yield return Root.Open<CommonRewardDialog>(dialog =>
            dialog.Setting(Words.Of(World, Texts.Cargo.Founded), $"{card.Name}\n{Words.Of(World, Texts.Cargo.IsFounded)}")
        );
        Root.Open<CargoTop>();
    }

    private IEnumerator Save()
    {
        var question = Root.Confirm(Texts.Cargo.ConfirmChanges);
        yield return question;
        if (!question.IsYes)
            yield break;
        // Applicants matter only when the crew goes from on request to open. In all other cases
        // the count stays 0 and the second question is skipped.
        var waiting = 0;
        if (stored.Entry != 0 && card.Entry == 0)
            yield return CargoFunction.AskApplicants(Root, all => waiting = all.Count);
        if (waiting == 0)
        {
            yield return Store(card, Texts.Cargo.ChangesAreSaved);
            yield break;
        }
        // A No refuses only the opening. If policy went from 1 to 2 and entry from 1 to 0, policy
        // 2 is still saved with entry 1. If entry was the only change, nothing is sent and the
        // card goes back.
        var opening = Root.Confirm(Texts.Cargo.ConfirmOpenToAll);
        yield return opening;
        if (opening.IsYes)
            yield return Store(card, Texts.Cargo.ChangesAreSaved);
        else if (!card.IsSame(stored, withEntry: false))
            yield return Store(card with { Entry = stored.Entry }, Texts.Cargo.ChangesButEntryAreSaved);
        else
        {
            Change(stored);
            yield return Root.Notice(Texts.Cargo.NothingChanged);
        }
    }

    private IEnumerator Store(Card next, TextId words)
    {
        var isDone = false;
        yield return CargoFunction.Ask(
            Root,
            new UpdateGuildRequest(0, next.Emblem.Wire, next.Emblem.id, next.Policy, next.Text, (byte)next.Entry),
            _ => isDone = true
        );
        if (!isDone)
            yield break;
        // Stored is set before Change, because Show compares the two and switches the save button
        // off. If no answer came, the card keeps the edits and they can be saved again.
        stored = next;
        Change(next);
        yield return Root.Notice(words);
    }

    /// <summary>
    /// Ending a crew takes two consents: the warning about the waiting time, then a dialog of its
    /// own. The request is sent only after both.
    /// </summary>
    private IEnumerator End()
    {
        var question = Root.ConfirmLoss(CargoFunction.WaitOf(World, 5009));
        yield return question;
        if (!question.IsYes)
            yield break;
        var isSure = false;
        yield return Root.Ask<CargoDissolutionReconfirmDialog>(null, dialog => isSure = dialog.IsSure);
        if (isSure)
            yield return Part(new BreakupGuildRequest(0, TimeFunction.NowUnixTime), Texts.Cargo.CrewIsDissolved);
    }

    private IEnumerator Leave()
    {
        var question = Root.ConfirmLoss(CargoFunction.WaitOf(World, 5015));
        yield return question;
        if (question.IsYes)
            yield return Part(new OptoutGuildRequest(0, TimeFunction.NowUnixTime), Texts.Cargo.CrewIsLeft);
    }

    /// <summary>
    /// Shared by leaving and ending, whose requests have different answers; hence the type
    /// parameter. Only the fact that an answer came is used.
    /// </summary>
    private IEnumerator Part<T>(IRequest<T> request, TextId words)
        where T : Response
    {
        var isDone = false;
        yield return CargoFunction.Ask(Root, request, _ => isDone = true);
        if (!isDone)
            yield break;
        // Drops unsaved edits, so that ChangeSceneCheckProc does not ask about a crew the player
        // no longer has.
        card = stored;
        // Cleared only after the server has answered, so a failed request leaves the player's crew
        // data in place.
        CargoFunction.Home.Clear();
        yield return Root.Notice(words);
        Root.GoHome();
    }
}
