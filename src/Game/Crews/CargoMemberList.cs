/*
 * Shows a crew's members in a chosen order and, to a captain whose crew takes requests, the users
 * who ask to join. Load fetches the crew's entry setting, restores the saved order and then
 * fetches both lists. Cheer, Manage and Decide each ask the player first, send a request and
 * usually end in Again, which fetches the lists anew and shows them. The number of cheers used is
 * shared through CargoFunction.Home.response, so a cheer has to write it back there. One dialog
 * returns the captain's choice about a member, and another tells the player about cheers received.
 */
using Vortan.Api;
using Vortan.Game.Profile;
using Vortan.Game.Stories;

namespace Vortan.Game.Crews;

/// <summary>Members and requests. The captain manages them, all members can cheer.</summary>
public sealed class CargoMemberList(PageFrame frame) : CrewPage(frame)
{
    /// <summary>
    /// Asking is the place of the requests tab, and OnRequest the entry setting that makes the tabs
    /// appear. They are equal by chance and must not be used for each other.
    /// </summary>
    private const int Asking = 1,
        OnRequest = 1;

    private List<GuildMember> members = [];
    private List<UserInfo> asking = [];
    private int entrySetting;
    /// <summary>
    /// The own name and title as last drawn. SceneUpdate compares them with the current ones to see
    /// whether the rows need filling again.
    /// </summary>
    private (string Name, int Title) shownSelf;

    public required TabButtonGroup tabs { get; init; }
    public required SceneObject tools { get; init; }
    public required ThingList<GuildMember> memberList { get; init; }
    public required ThingList<UserInfo> applyList { get; init; }
    /// <summary>
    /// Positions matter here. The index is what the save data keeps, and from the second order on,
    /// the index less one is the kind of points in PointsOf. An order put in between would change
    /// the meaning of saved orders and show the wrong points.
    /// </summary>
    public required ListOrder<GuildMember>[] orders { get; init; }

    private static int Most => CargoFunction.Setting("guild_member_max_num");
    private static int MostCheers => CargoFunction.Setting("support_max_num");

    /// <summary>What the stamina tank can hold, where cheers go.</summary>
    internal static long MostStamina => Master.common_setting.Number("st_tank_limit", 0);
    /// <summary>
    /// SupportCount is what has been used: with 5 allowed and 2 used, 3 are left. Without a home
    /// response none count as used, and the result does not fall below 0.
    /// </summary>
    private static int CheersLeft => Math.Max(0, MostCheers - (CargoFunction.Home.response?.SupportCount ?? 0));

    /// <summary>The list is newer than what was known of the player's crew.</summary>
    private bool IsCaptain => members.Find(IsOneself) is { } self ? self.MemberAttribute == 1 : CargoFunction.IsCaptain;

    /// <summary>Requests that can be accepted. A full crew has none.</summary>
    private List<UserInfo> Open => members.Count < Most ? asking : [];

    protected override BackSceneInfo Behind => BackSceneInfo.To<CargoTop>();

    [Screen("CargoMemberList")]
    private static SceneObject View(UiKit ui)
    {
        CargoMemberList page = null!;
        var tabs = ui.TabGroup(1024, 88, Texts.Cargo.Members, Texts.Cargo.Requests);
        // The three functions fill a row, answer a press on it and answer its button. The press
        // goes to Manage, which also serves members who are not captains.
        var members = ui.Rows<GuildMember>(
            (member, row) => page.Fill(member, row),
            member => page.Run(page.Manage(member)),
            member => page.Run(page.Cheer(member)),
            224
        );
        // Both buttons lead to Decide and differ only in isWanted.
        var asking = ui.Rows<UserInfo>(
            (user, row) =>
                row.Show(user)
                    .Action(Words.Of(row.World, Texts.Cargo.Accept))
                    .Other(Words.Of(row.World, Texts.Cargo.Decline), () => page.Run(page.Decide(user, isWanted: false))),
            action: user => page.Run(page.Decide(user, isWanted: true)),
            height: 244
        );
        // Equal members stand in the order of their numbers, which turns round with the rest.
        ListOrder<GuildMember>[] orders =
        [
            new(Texts.Com.LastVisit, static member => (member.LastLoginDate, -member.UserId)),
            new(Texts.Cargo.PointsTitle, static member => (member.PointOverall, member.UserId), IsFalling: false),
            new(Texts.Cargo.BattlePoints, static member => (member.PointBattle, member.UserId), IsFalling: false),
            new(Texts.Cargo.ActivityPoints, static member => (member.PointActive, member.UserId), IsFalling: false),
            new(Texts.Cargo.CollectionPoints, static member => (member.PointCollector, member.UserId), IsFalling: false),
        ];
        var tools = ui.ListTools(members, orders, keep: () => page.KeepOrder());
        return ui.Page(
            Texts.Cargo.MembersTitle,
            frame =>
                page = new CargoMemberList(frame)
                {
                    tabs = tabs,
                    tools = tools,
                    memberList = members,
                    applyList = asking,
                    orders = orders,
                },
            tabs,
            tools,
            members,
            asking
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // A change of tab starts both lists from the top, so neither keeps the place where it was
        // left.
        tabs.SetOnTabChangeEvent(_ => ShowFromTop());
    }

    protected override IEnumerator Load()
    {
        yield return CargoFunction.AskOwnInfo(Root, answer => entrySetting = answer.GuildBasicInfo.EntrySetting);
        // A saved index outside the orders is brought to the nearest one: with five orders, 7
        // becomes 4. It is set before the members arrive, so their first showing already has the
        // right order.
        memberList.Model.Sort(orders[Math.Clamp(Saved.cargoSaveData.sortId, 0, orders.Length - 1)], Saved.cargoSaveData.sortType != 0);
        yield return LoadLists();
    }

    /// <summary>
    /// Members come first, since IsCaptain looks for the player among them and decides whether
    /// requests are fetched at all. The old requests are dropped before that, so a player who is no
    /// longer captain keeps none.
    /// </summary>
    private IEnumerator LoadLists()
    {
        yield return CargoFunction.AskMembers(Root, CargoFunction.OwnId, all => members = all);
        asking = [];
        if (IsCaptain)
            yield return CargoFunction.AskApplicants(Root, all => asking = all);
    }

    protected override void Show()
    {
        tabs.Owner.Active = IsCaptain && entrySetting == OnRequest;
        // Hidden tabs can still have the requests tab selected. Testing that they are active
        // brings such a player back to the members.
        var isAsking = tabs.Owner.Active && tabs.currentIndex == Asking;
        (memberList.Owner.Active, tools.Active, applyList.Owner.Active) = (!isAsking, !isAsking, isAsking);
        // Counts Open and not asking, so a full crew shows no number although requests may be
        // waiting.
        tabs.tabButtons[Asking].words.Content = Words.Of(World, Texts.Cargo.Requests) + (Open.Count > 0 ? $" ({Open.Count})" : "");
        // With 28 of 30 members and 3 requests it tells 3 requests and 2 places. With 30 members
        // both are 0, as Open is empty then.
        Count = isAsking
            ? Words.Of(World, Texts.Cargo.RequestsAndRoom, Open.Count, Math.Max(0, Most - members.Count))
            : StoryWords.Line(
                Words.Of(World, Texts.Cargo.MembersOf, members.Count, Most),
                Words.Of(World, Texts.Cargo.CheersLeft, CheersLeft, MostCheers)
            );
        Arrange();
        // Open is also empty when the crew is full, so the empty list has to say which of the two
        // reasons holds.
        applyList.Empty.Content = Words.Of(World, members.Count >= Most ? Texts.Cargo.CrewIsFull : Texts.Cargo.NoRequests);
        if (isAsking)
            applyList.Update(Open);
        else
            memberList.Update(members);
    }

    /// <summary>
    /// For a change of tab or order, where the old scroll place means nothing. Again calls Show
    /// alone, without restarting the lists.
    /// </summary>
    private void ShowFromTop()
    {
        memberList.Restart();
        applyList.Restart();
        Show();
    }

    /// <summary>The player can change name and title in the menu, which lies over this page.</summary>
    public override void SceneUpdate()
    {
        // Rows are filled again only when one of the two has changed. The first call normally
        // counts as a change, because shownSelf starts out empty.
        var self = (Player.common.name, Player.common.titleItemId);
        if (shownSelf == self)
            return;
        shownSelf = self;
        memberList.Refresh();
    }

    private void KeepOrder()
    {
        // The counterpart of the sorting in Load: direction first, then the index. An order that
        // is not in the array gives -1 and is saved as 0, the order by visits.
        Saved.cargoSaveData.SetData(memberList.Model.IsTurnedRound ? 1 : 0, Math.Max(0, Array.IndexOf(orders, memberList.Model.Order)));
        Run(Saved.cargoSaveData.SaveProc());
        ShowFromTop();
    }

    private static bool IsOneself(GuildMember member) => member.UserId == Saved.userData.uid;

    /// <summary>
    /// The order picks the points a row shows. By visits the index is 0, less one gives -1, and all
    /// points appear. By battle points it is 2, which gives 1, the second kind in PointsOf.
    /// </summary>
    private void Fill(GuildMember member, RowCell row)
    {
        // The categories stand behind the order by visits.
        Show(row, member, Array.IndexOf(orders, memberList.Model.Order) - 1);
        // The player's own row cannot be pressed. Others can be pressed by a captain at any time,
        // and by a member only while a cheer is possible, since that is all the press would do.
        row.OnlyRead(IsOneself(member) || !IsCaptain && !CanCheer(member));
        // The words depend on whether this member was cheered, but the button also needs cheers
        // left. With none left it still says cheer and cannot be used.
        if (!IsOneself(member))
            row.Action(Words.Of(World, member.Supported != 0 ? Texts.Cargo.Cheered : Texts.Cargo.Cheer), CanCheer(member));
        // A press beside the button opens what captains can do.
        if (IsCaptain && !IsOneself(member))
            row.icon.Label(Words.Of(World, Texts.Cargo.Manage));
    }

    /// <param name="category">The only points to show; all of them when negative.</param>
    internal static void Show(RowCell row, GuildMember member, int category)
    {
        // The list may be older than a new name or title of the player.
        var (world, player, isOwn) = (row.World, Player, IsOneself(member));
        row.Show(
                isOwn ? player.common.name : member.UserName.ToString(),
                $"{PointsOf(world, member, category)}",
                isOwn ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
            )
            .Picture(icon =>
                icon.ShowFighter(member.CharacterId, member.CharacterLevel, member.CharacterRank)
                    .Awakened((sbyte)member.CharacterAwakenRank)
            )
            .Note(GeneralFunction.LastLoginStr(world, TimeFunction.NowDateTime - TimeFunction.FromUnixTime(member.LastLoginDate)))
            .ShowTitle(isOwn ? player.common.titleItemId : member.TitleItemId);
        if (member.MemberAttribute == 1)
            row.Tag(Words.Of(world, Texts.Cargo.Captain));
    }

    /// <summary>
    /// Points belong to a season. If none is found for the current id, or for -1 when there is no
    /// home response, the row says that no race is on.
    /// </summary>
    private static string PointsOf(World world, GuildMember member, int category)
    {
        if (CargoFunction.SeasonData(CargoFunction.Home.response?.CurrentSeasonId ?? -1) == null)
            return Words.Of(world, Texts.Cargo.NoRaceNow);
        // The order must match both the names counted from FirstPoints and the orders of the page.
        // Kinds are numbered before the filter runs. Filtering first would number the one that
        // remains as 0 and give it the wrong name.
        long[] points = [member.PointOverall, member.PointBattle, member.PointActive, member.PointCollector];
        return Words.Terms(
            points
                .Select((number, kind) => $"{Words.Of(world, Kind.CARGO, CargoFunction.FirstPoints + kind)} {Numbers.Grouped(number)}")
                .Where((_, kind) => category < 0 || kind == category)
        );
    }

    /// <summary>
    /// Cheer does not test this itself, so whoever starts it has to: Fill through the state of the
    /// button, Manage through its first test.
    /// </summary>
    private static bool CanCheer(GuildMember member) => !IsOneself(member) && member.Supported == 0 && CheersLeft > 0;

    private IEnumerator Cheer(GuildMember member)
    {
        var question = Root.Confirm(
            Words.Of(World, Texts.Cargo.ConfirmCheer, CheersLeft, MostCheers, Numbers.Grouped(MostStamina)),
            member.UserName.ToString()
        );
        yield return question;
        if (!question.IsYes)
            yield break;
        // Stays null when no answer comes. Then nothing is counted or announced, and the lists are
        // only fetched again.
        SupportGuildMemberResponse? done = null;
        yield return CargoFunction.Ask(
            Root,
            new SupportGuildMemberRequest(0, member.UserId, TimeFunction.NowUnixTime),
            answer => done = answer
        );
        if (done != null)
        {
            // CheersLeft is worked out from this number, so it has to be written before Again
            // shows the page. Without a home response nothing is written.
            CargoFunction.Home.response?.SupportCount = done.SupportCount;
            General.UIHeader.Refresh();
            yield return Root.Notice(Texts.Cargo.CheeredFor, member.UserName);
            if (done.EnergyPresentFlg != 0)
                yield return Root.Notice(Texts.Str.RestIsGift);
        }
        yield return Again();
    }

    /// <summary>What a captain can do with a member. Others can cheer.</summary>
    private IEnumerator Manage(GuildMember member)
    {
        // For a member who is not captain, a press anywhere on the row is a cheer. The test below
        // then keeps the captain's dialog from opening.
        if (!IsCaptain && CanCheer(member))
            yield return Cheer(member);
        if (!IsCaptain || IsOneself(member))
            yield break;
        // Stays None when the dialog is closed without a choice, which ends the method. The dialog
        // itself changes nothing, as the request goes out only after the player has confirmed.
        var choice = CargoMemberManageDialog.ClickState.None;
        yield return Root.Ask<CargoMemberManageDialog>(
            dialog => dialog.Setting(member.UserName.ToString()),
            dialog => choice = dialog.Choice
        );
        if (choice == CargoMemberManageDialog.ClickState.None)
            yield break;
        // None was ruled out above, so whatever is not a transfer is a removal.
        var isTransfer = choice == CargoMemberManageDialog.ClickState.Transfer;
        var question = Root.ConfirmLoss(
            Words.Of(World, isTransfer ? Texts.Cargo.ConfirmNewCaptain : Texts.Cargo.ConfirmRemoval),
            member.UserName.ToString()
        );
        yield return question;
        if (!question.IsYes)
            yield break;
        // Only a transfer that was answered sets this. A removal, or a transfer without an answer,
        // goes on to Again.
        var isDone = false;
        if (isTransfer)
            yield return CargoFunction.Ask(
                Root,
                new ChangeGuildMasterRequest(0, TimeFunction.NowUnixTime, member.UserId),
                _ => isDone = true
            );
        else
            yield return CargoFunction.Ask(Root, new ExpelGuildMemberRequest(0, member.UserId, TimeFunction.NowUnixTime));
        // After a transfer the player is no longer captain, so the page is left for home instead
        // of being loaded again.
        if (isDone)
        {
            yield return Root.Notice(Texts.Cargo.CaptainChanged);
            Root.GoHome();
            yield break;
        }
        yield return Again();
    }

    /// <summary>Accepts or declines a request.</summary>
    private IEnumerator Decide(UserInfo user, bool isWanted)
    {
        var question = Root.Confirm(
            isWanted ? Words.Of(World, Texts.Cargo.ConfirmAccept, members.Count, Most) : Words.Of(World, Texts.Cargo.ConfirmDecline),
            user.PlayerName.ToString()
        );
        yield return question;
        if (!question.IsYes)
            yield break;
        // Accepting and declining are one request that differs in its flag, 1 or 0.
        yield return CargoFunction.Ask(
            Root,
            new ApproveGuildEntryRequest(0, new GuildApproveInfo(user.UserId, (byte)(isWanted ? 1 : 0)), TimeFunction.NowUnixTime)
        );
        // An accepted user moves from one list to the other, so both are fetched again.
        yield return Again();
    }

    private IEnumerator Again()
    {
        yield return LoadLists();
        Show();
    }
}

/// <summary>The captain's choice about a member.</summary>
public sealed class CargoMemberManageDialog(BoxFrame frame) : BoxDialog(frame)
{
    public enum ClickState
    {
        None,
        Expulsion,
        Transfer,
    }

    private string name = "";

    public ClickState Choice { get; private set; }
    public required Text userName { get; init; }

    /// <summary>
    /// Clears the choice as well, so that an earlier one cannot be read back for another member.
    /// </summary>
    public void Setting(string member) => (name, Choice) = (member, ClickState.None);

    [Screen("CargoMemberManageDialog")]
    private static SceneObject View(UiKit ui)
    {
        CargoMemberManageDialog dialog = null!;
        var words = ui.Paragraph("", BoxDialogs.Inner, Style.Cell, Tint.Text, Align.Center);
        var (transfer, expel, close) = (
            ui.Button(Texts.Cargo.MakeCaptain, ButtonLook.Light, 620, 112, "crown"),
            ui.Button(Texts.Cargo.LetGo, ButtonLook.Danger, 620, 112),
            ui.CloseButton()
        );
        // The handlers only note the choice. The close button notes nothing, which leaves None for
        // Manage to stop at.
        transfer.onClick += () => dialog.Choice = ClickState.Transfer;
        expel.onClick += () => dialog.Choice = ClickState.Expulsion;
        return ui.Box(
            Texts.Cargo.Member,
            frame => dialog = new CargoMemberManageDialog(frame) { userName = words, buttons = [transfer, expel, close] },
            words,
            transfer,
            expel,
            close
        );
    }

    protected override void Show() => userName.Content = $"{Words.Of(World, Texts.Cargo.WhatToDo)}\n{name}";
}

/// <summary>Others have cheered the player, whose stamina has risen.</summary>
public sealed class CargoCheerInformationDialog(BoxFrame frame) : BoxDialog(frame)
{
    private int cheerNum,
        addEnergyNum;

    public required Text messageText { get; init; }
    public required Text energyText { get; init; }

    /// <summary>
    /// Has to run before Show, which would otherwise tell of 0 cheers.
    /// </summary>
    public void Setting(int cheers, int energy) => (cheerNum, addEnergyNum) = (cheers, energy);

    [Screen("CargoCheerInformationDialog")]
    private static SceneObject View(UiKit ui)
    {
        var message = ui.Paragraph("", BoxDialogs.Inner, Style.Cell, Tint.Text, Align.Center);
        var energy = ui.Paragraph("", BoxDialogs.Inner, Style.Body, Tint.Soft, Align.Center);
        var close = ui.Button(Texts.Com.Ok, width: 400, height: 112);
        return ui.Box(
            Texts.Cargo.Cheer,
            frame => new CargoCheerInformationDialog(frame)
            {
                messageText = message,
                energyText = energy,
                buttons = [close],
            },
            ui.Icon("heart", 150, Tint.Coral, Tint.Coral),
            message,
            energy,
            close
        );
    }

    /// <summary>
    /// The cheers and the stamina gained are those given to Setting, while the tank is read from
    /// the player at the moment of showing.
    /// </summary>
    protected override void Show()
    {
        messageText.Content = Words.Of(World, Texts.Cargo.GotCheers, Numbers.Grouped(cheerNum), Numbers.Grouped(addEnergyNum));
        energyText.Content = Words.Of(
            World,
            Texts.Cargo.Energy,
            Numbers.Grouped(Player.common.stamina.tankValue),
            Numbers.Grouped(CargoMemberList.MostStamina)
        );
    }
}
