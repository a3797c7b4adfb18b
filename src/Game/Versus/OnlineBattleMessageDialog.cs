/*
 * Lets the player send an opponent one ready-made message, with a category of praise unless the
 * fight was friendly. OpenOnlineBattleMessageDialog is the way in: it hands over the fight, waits
 * for the dialog to close, and calls back if something was sent. Load clears the last choice
 * before Show fills messages and chips. Each touch on a chip goes through onCategoryTabChanged to
 * ShowCategory, which redraws the chips from selectedCategoryId. Send checks the choice once more
 * and leaves the request to SendBattleMessage.
 */
using Vortan.Api;

namespace Vortan.Game.Versus;

/// <summary>A message to an opponent, and what the praise is for.</summary>
public sealed class OnlineBattleMessageDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// -1 means no category chosen. MostCategories is the number of chips built; categories beyond
    /// the third get none.
    /// </summary>
    private const int UnselectMessageCategoryId = -1,
        MostCategories = 3,
        SignSize = 52;

    private long userOnlineBattleId;
    /// <summary>
    /// isSent is set by the server's answer and read by the opener after the dialog has closed.
    /// </summary>
    private bool isFriendBattle,
        isSent;
    private int selectedCategoryId = UnselectMessageCategoryId;

    /// <summary>
    /// Chips, signs and the rows of Master.message_category belong together by index.
    /// </summary>
    public required CheckBoxExpansion[] messageCategoryList { get; init; }

    /// <summary>On the chips: the signs that stand next to points of praise.</summary>
    public required ArtView[] categorySigns { get; init; }
    public required SceneObject categoryPanel { get; init; }
    public required Text categoryText { get; init; }
    public required PvPMessageList pvpMessageList { get; init; }
    public required ButtonExpansion sendButton { get; init; }

    [Screen("OnlineBattleMessageDialog")]
    private static SceneObject View(UiKit ui)
    {
        OnlineBattleMessageDialog dialog = null!;
        var categories = Enumerable.Range(0, MostCategories).Select(_ => ui.Chip("", false, 260, 84)).ToArray();
        var signs = categories.Select(chip => AddSign(ui, chip)).ToArray();
        var panel = ui.Row(20, [.. categories.Select(static chip => (Element)chip)]);
        var chosen = ui.Label(Texts.Onl.PraiseHint, Style.Cell, Tint.Text, BoxDialogs.Inner, Align.Center);
        chosen.Overflow = Overflow.Fit;
        var list = PvPMessageList.Make(ui, rowHeight: 108);
        var (close, send) = (ui.CancelButton(Texts.Com.Close), ui.Button(Texts.Onl.SendSignal, width: 400, height: 112, icon: "heart"));
        // The category is looked up at the touch, by the chip's place. That is within the table,
        // because ShowCategory hides chips without a row.
        foreach (var (place, chip) in categories.Index())
            chip.CheckBoxChanged += isOn => dialog.onCategoryTabChanged(Master.message_category.data[place].message_category_id, isOn);
        send.SetStarting();
        send.onClick += () => dialog.Send();
        return ui.Box(
            Texts.Onl.Praise,
            frame =>
                dialog = new OnlineBattleMessageDialog(frame)
                {
                    messageCategoryList = categories,
                    categorySigns = signs,
                    categoryPanel = panel,
                    categoryText = chosen,
                    pvpMessageList = list,
                    sendButton = send,
                    buttons = [close],
                },
            [panel, chosen, .. list.Elements, ui.Answers(close, send)]
        );
    }

    /// <summary>The words make room for it.</summary>
    private static ArtView AddSign(UiKit ui, CheckBoxExpansion chip)
    {
        const float Left = 24;
        // 52 + 24 = 76 comes off the width, and the words move right by half of it, 38. Their
        // right edge stays put, and the left one makes room.
        foreach (var words in chip.Owner.AllInChildren<Text>())
        {
            words.Owner.Rect.Width -= SignSize + Left;
            words.Owner.Rect.AnchoredPosition += new Vector2((SignSize + Left) / 2, 0);
        }
        var sign = ui.Art(SignSize, SignSize);
        // The middle of the sign is 24 + 26 = 50 from the chip's left edge, so it fills 24 to 76,
        // just up to the words.
        UiKit.At(sign, 0, .5f, Left + SignSize / 2).Owner.SetParent(chip.Owner);
        return sign;
    }

    /// <param name="sentCallback">Runs when the message is sent, so that the page doesn't offer a second one.</param>
    public static IEnumerator OpenOnlineBattleMessageDialog(long userOnlineBattleId, bool isFriendBattle, Action sentCallback)
    {
        var (root, isSent) = (SceneRoot.Instance, false);
        yield return root.Ask<OnlineBattleMessageDialog>(
            dialog => (dialog.userOnlineBattleId, dialog.isFriendBattle) = (userOnlineBattleId, isFriendBattle),
            dialog => isSent = dialog.isSent
        );
        // Closed without sending: no callback and no notice, so praise can still be given later.
        if (!isSent)
            yield break;
        sentCallback();
        yield return root.Notice(Texts.Onl.SignalFlown);
        // The history fetched before is out of date now, as it still lists this fight without the
        // sent message.
        Player.RemoveApiRequest<GetOnlineBattleHistoryRequest>();
    }

    protected override IEnumerator Load()
    {
        (isSent, selectedCategoryId) = (false, UnselectMessageCategoryId);
        // With the number 0 there is no fight to answer, so messages are neither fetched here nor
        // listed in Show.
        if (userOnlineBattleId != 0)
            yield return Server.GetUserBattleMessage();
    }

    protected override void Show()
    {
        if (userOnlineBattleId != 0)
            pvpMessageList.Show();
        // Zip ends with the shortest. If the table has two rows, the third chip isn't filled here,
        // and ShowCategory hides it.
        foreach (var (chip, sign, row) in messageCategoryList.Zip(categorySigns, Master.message_category.data))
        {
            foreach (var words in chip.Owner.AllInChildren<Text>())
                words.Content = PvPMessageFunction.CategoryOf(World, row.message_category_id);
            sign.Show(new PictureKey(PictureBundles.Cheers, row.message_category_icon));
        }
        ShowCategory();
    }

    public override void FadeinStart()
    {
        base.FadeinStart();
        pvpMessageList.ScrollToSelected();
    }

    public override void Dispose()
    {
        pvpMessageList.Release();
        base.Dispose();
    }

    /// <summary>Friends give each other no points.</summary>
    private void ShowCategory()
    {
        // Hidden for friends, so selectedCategoryId stays at -1 there and goes out like that.
        categoryPanel.Active = categoryText.Owner.Active = !isFriendBattle;
        foreach (var (place, chip) in messageCategoryList.Index())
        {
            var row = Master.message_category.data.ElementAtOrDefault(place);
            chip.Owner.Active = row != null;
            if (row == null)
                continue;
            // All chips are set from the one id, so choosing a second one unticks the first.
            var isChosen = selectedCategoryId == row.message_category_id;
            chip.SetupCheckBox(isChosen);
            categorySigns[place].Tone = isChosen ? Style.Color(Tint.Coral) : Style.Color(Tint.Mist, .5f);
        }
        categoryText.Content =
            selectedCategoryId == UnselectMessageCategoryId
                ? Words.Of(World, Texts.Onl.PraiseHint)
                : $"{PvPMessageFunction.CategoryOf(World, selectedCategoryId)} {Words.Of(World, Texts.Onl.PlusN, 1)}";
        // Without a choice it still answers, and says what is missing.
        if (CanSend)
            sendButton.Active(isForce: true);
        else
            sendButton.Disable(isForce: true, isRayActive: true);
    }

    /// <summary>
    /// A message is always needed, a category only outside friendly fights.
    /// </summary>
    private bool CanSend => pvpMessageList.Selected != null && (isFriendBattle || selectedCategoryId != UnselectMessageCategoryId);

    /// <summary>
    /// Checks at the moment of the touch, whatever look the button was given last. If something is
    /// missing, a notice says so.
    /// </summary>
    private void Send() => Run(CanSend ? SendBattleMessage() : Root.Notice(Texts.Onl.ChoosePraise));

    /// <summary>A second touch takes the choice back.</summary>
    private void onCategoryTabChanged(int id, bool isOn)
    {
        // Ticking the chip with id 2 makes the choice 2; unticking it brings back -1.
        selectedCategoryId = isOn ? id : UnselectMessageCategoryId;
        ShowCategory();
    }

    private IEnumerator SendBattleMessage()
    {
        // Never null here, as Send starts this only when CanSend holds.
        var messageId = pvpMessageList.Selected!.message_content_id;
        yield return Server.SendBattleMessage(
            new SendBattleMessageRequest(0, userOnlineBattleId, messageId, selectedCategoryId, TimeFunction.NowUnixTime),
            _ => isSent = true
        );
        // Without a good answer the dialog stays open with its choice, and the player can try
        // again.
        if (!isSent)
            yield break;
        Saved.pvpMessageCash.SetMessageIdCash(messageId);
        // Saving runs on Root and not on this dialog, which closes on the next line.
        Root.Run(Saved.pvpMessageCash.SaveProc());
        Close();
    }
}
