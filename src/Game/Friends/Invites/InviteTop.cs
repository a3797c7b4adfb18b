/*
 * Shows the invitation campaign: the player's own code, the number of players invited so far and
 * the ways to the missions. InviteFunction finds the running campaign and is shared with the
 * routine that accepts an invitation. InviteTop first loads from the server, then fills its view,
 * and goes back home if the campaign turns out to be over. InviteCodeConfirmDialog is the question
 * that a newcomer answers before accepting; its caller sets the host first and reads the answer
 * afterwards.
 */
using Vortan.Api;
using Vortan.Assets.Holders;
using Vortan.Game.Home;
using Vortan.Game.Menus;
using Vortan.Game.Missions;
using Vortan.Game.Profile;

namespace Vortan.Game.Friends;

public static class InviteFunction
{
    /// <summary>
    /// The begin belongs to the campaign and the end doesn't: one that ends at 12:00:00 is no
    /// longer found at 12:00:00. The first matching row wins, and null means that none is running.
    /// The clock is read anew on each call, so a later call can give another result.
    /// </summary>
    public static invite_event.Data? GetActiveInviteEventData() =>
        Master.invite_event.data.Find(static row =>
            TimeFunction.GetUnixDateDateTime(row.event_begin_date, isJSTString: true) <= TimeFunction.NowDateTime
            && TimeFunction.NowDateTime < TimeFunction.GetUnixDateDateTime(row.event_end_date, isJSTString: true)
        );

    private const int RECTANGEL_MODE_ID = 2;

    /// <summary>The large banner of the campaign.</summary>
    public static rectangle_banner_master.Data? GetRectangleData() =>
        Master.rectangle_banner_master.data.Find(static row => row.mode_id == RECTANGEL_MODE_ID && HomeBanners.IsForNow(row));

    /// <param name="callback">Learns whether the player wants to go on.</param>
    public static IEnumerator OpenRectangeProc(int bannerId, Action<bool> callback)
    {
        // Stays false unless the dialog reports otherwise, and the callback runs only after the
        // dialog has been answered.
        var isGo = false;
        yield return SceneRoot.Instance.Ask<RectangleBannerDialog>(dialog => dialog.Setting(bannerId), dialog => isGo = dialog.isGo);
        callback(isGo);
    }

    /// <summary>
    /// Looked up anew on each read, so the answer follows the current mission list.
    /// </summary>
    public static bool HasFirstMissions =>
        MissionManager.Instance.MissionInfoList.Any(static mission => mission.mission_type == MissionType.Beginner);

    /// <summary>The list opens at the missions of the campaign. A new player sees the first missions instead.</summary>
    public static void ShowMissions(MissionList list, bool isInvited)
    {
        // Null outside a campaign. A mission with a set number doesn't match then, and the list is
        // left without a setting, just as for a player with first missions.
        var set = GetActiveInviteEventData()?.special_mission_set_id;
        if (!HasFirstMissions && Master.mission_master.data.Find(mission => mission.mission_set_id == set) is { } first)
        {
            if (isInvited)
                list.SettingInvitation(first.banner_id);
            else
                list.Setting(MissionType.Event, first.banner_id);
        }
    }

    /// <summary>What the servers' refusal means; null for those that are told like any other.</summary>
    public static TextId? ReasonOf(int status) =>
        status switch
        {
            (short)Status.InviteOver => Texts.Hom.IsOver,
            (short)Status.InviteTooLate or (short)Status.InviteOneself => Texts.Inv.TooLateForIt,
            (short)Status.InvitedAlready => Texts.Inv.InvitedAlready,
            (short)Status.InviterUnknown or (short)Status.InviterTooNew => Texts.Inv.HostTooNew,
            (short)Status.InviterFull => Texts.Inv.HostIsFull,
            _ => null,
        };
}

/// <summary>The invitation in the player's own name, and how many have come with it.</summary>
public sealed class InviteTop(PageFrame frame) : MenuPage(frame)
{
    private const int Newcomer = 1,
        CampaignNotice = 10;

    /// <summary>
    /// Set by Load, then read by Show and DoneStart, which rely on Load having run before them.
    /// </summary>
    private bool isOver;

    public required ArtView bannerImage { get; init; }
    public required Text ownInviteText { get; init; }
    public required CommonGage share { get; init; }
    public required CodeView code { get; init; }
    public required SceneObject diableMessageObject { get; init; }
    public required SceneObject playerObject { get; init; }
    public required ButtonExpansion missionButton { get; init; }

    [Screen("InviteTop")]
    private static SceneObject View(UiKit ui)
    {
        // The click handlers below capture this variable, not its value. It is filled when ui.Page
        // calls the factory, so they must not run before that.
        InviteTop page = null!;
        var banner = ui.Art(1024, 326, 40);
        var (count, gauge) = (ui.Label("", Style.Name, Tint.White, 960, Align.Center), ui.GaugeBar(900, 34, (Tint.LimeHigh, Tint.Lime)));
        count.Overflow = Overflow.Fit;
        var (code, early) = (
            CodeView.Make(ui, 520),
            ui.Paragraph(Texts.Inv.FirstMissionsFirst, 900, color: Tint.White, align: Align.Center)
        );
        var share = ui.Button(Texts.Inv.Invite, width: 640, height: 124, icon: "friends");
        // Code and button share one column, so that Show can swap both for the newcomer's
        // paragraph with a single switch.
        var own = ui.Column(28, code, share);
        var (missions, about) = (
            ui.Button(Texts.Inv.ToMissions, ButtonLook.Light, 500, 112, "mission"),
            ui.Button(Texts.Com.Details, ButtonLook.Light, 500, 112, "info")
        );
        share.onClick += () => page.Root.Open<InviteQRCodeShareDialog>();
        about.onClick += () => page.Run(page.Root.OpenInformationDetail(CampaignNotice));
        missions.onClick += () => page.OpenMissions();
        ui.Pressable(banner.Image).onClick += () => page.OpenBanner();
        banner.Owner.Add(new LastFocus());
        return ui.Page(
            Texts.Inv.Invite,
            frame =>
                page = new InviteTop(frame)
                {
                    bannerImage = banner,
                    ownInviteText = count,
                    share = gauge,
                    code = code,
                    diableMessageObject = early.Owner,
                    playerObject = own,
                    missionButton = missions,
                },
            banner,
            ui.Note(Texts.Inv.HowItWorks),
            count,
            gauge,
            early,
            own,
            ui.Row(16, missions, about)
        );
    }

    private void OpenMissions() => Root.Open<MissionList>(static list => InviteFunction.ShowMissions(list, isInvited: false));

    private void OpenBanner()
    {
        // The banner is looked up at the press. If none is valid now, the press does nothing.
        if (InviteFunction.GetRectangleData() is { banner_id: var banner })
            Run(
                InviteFunction.OpenRectangeProc(
                    banner,
                    isGo =>
                    {
                        if (isGo)
                            OpenMissions();
                    }
                )
            );
    }

    protected override IEnumerator Load()
    {
        // A campaign that is over by the local clock needs no request to the server.
        isOver = InviteFunction.GetActiveInviteEventData() == null;
        if (isOver)
            yield break;
        yield return InviteStatus.Load();
        // Assigns and answers in one step: for InviteOver, isOver becomes true and the callback
        // returns false, since DoneStart tells the player. Any other status leaves isOver false
        // and returns true.
        yield return Server.GetInviteTopInfo(null, answer => !(isOver = answer.ResultStatus == (short)Status.InviteOver));
    }

    protected override void Show()
    {
        ShowContents(!isOver);
        if (isOver || !UserDataRoot.IsExist)
            return;
        var (top, most) = (Player.Invite.topResponse, Master.common_setting.Number("max_invite_player_num", 10));
        // Without a response the count is 0 and the player isn't taken for a newcomer, so the own
        // code is shown.
        var (invited, isNewcomer) = (top?.InvitedCount ?? 0, top?.IsInviteEnable == Newcomer);
        if (InviteFunction.GetActiveInviteEventData() is { } campaign)
            bannerImage.Show(InviteHolder.GetTopBanner(campaign.creative_image_id));
        ownInviteText.Content = Words.Of(World, Texts.Inv.InvitedSoFar, invited, most);
        // The cast keeps the fraction: 3 of 10 gives 0.3, where whole numbers would give 0. A
        // maximum of 0 gives an empty gauge instead of a division by zero.
        share.Setup(most == 0 ? 0 : (float)invited / most);
        var own = CommonQRCodeShareDialog.FriendCode;
        code.Show(QRCodeAnalyzer.CreateQRCodeStr(QRCodeAnalyzer.ContentTypeID.Invite, own));
        // Exactly one of the two is active: a newcomer sees the paragraph, everyone else the code
        // and the button to share it.
        diableMessageObject.Active = isNewcomer;
        playerObject.Active = !isNewcomer;
        Arrange();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        // Leaving waits for the notice, so the player reads why before the home screen comes.
        if (isOver)
            Run(Leave());

        IEnumerator Leave()
        {
            yield return Root.Notice(Texts.Hom.IsOver);
            Root.GoHome();
        }
    }
}

/// <summary>Whose invitation it is, before the newcomer takes it.</summary>
public sealed class InviteCodeConfirmDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Must be set through Setting before the row is drawn, because the row's callback in View
    /// reads it without a check.
    /// </summary>
    private UserInfo? host;

    public required RowCell friendItem { get; init; }
    public required CheckBoxExpansion checkBox { get; init; }

    /// <summary>
    /// Only Decide makes it true. Closing the dialog in another way leaves the false that Show has
    /// set.
    /// </summary>
    public bool isOk { get; private set; }

    /// <summary>A friend request goes with it.</summary>
    public bool isAsking => checkBox.Checked;

    [Screen("InviteCodeConfirmDialog")]
    private static SceneObject View(UiKit ui)
    {
        InviteCodeConfirmDialog dialog = null!;
        var (card, check) = (
            ui.RowCell(BoxDialogs.Inner, 180, (_, row) => row.Show(dialog.host!).OnlyRead(true)),
            ui.Check(Texts.Inv.AndBeFriends, isOn: true, color: Tint.Text)
        );
        var (no, yes) = (ui.CancelButton(), ui.Button(Texts.Inv.Accept, width: 400, height: 112, icon: "check"));
        yes.SetStarting();
        yes.onClick += () => dialog.Decide();
        return ui.Box(
            Texts.Inv.Invitation,
            frame =>
                dialog = new InviteCodeConfirmDialog(frame)
                {
                    friendItem = card,
                    checkBox = check,
                    buttons = [no],
                },
            ui.Paragraph(Texts.Inv.ComesFrom, BoxDialogs.Inner),
            card,
            check,
            ui.Answers(no, yes)
        );
    }

    public void Setting(UserInfo host) => this.host = host;

    protected override void Show()
    {
        // Answer and check box go back to their defaults here, so an earlier use doesn't carry
        // over.
        isOk = false;
        checkBox.SetupCheckBox(true);
        // Redraws the card's only row through the callback in View, which ignores the index and
        // takes the host from the dialog.
        if (host != null)
            friendItem.UpdateItem(0);
    }

    private void Decide()
    {
        // Set before closing, because AcceptInvitation reads the answer once the dialog is done.
        isOk = true;
        Close();
    }
}
