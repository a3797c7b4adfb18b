using Vortan.Api;
using Vortan.Data.Device;
using Vortan.Net;

namespace Vortan.Game.Versus;

/// <summary>A kind word to somebody whom the player has fought, and for what he praises him.</summary>
public sealed class OnlineBattleMessageDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int UnselectMessageCategoryId = -1,
        FirstCategory = 1,
        MostCategories = 3;

    private long userOnlineBattleId;
    private bool isFriendBattle,
        isSent;
    private int selectedCategoryId = UnselectMessageCategoryId,
        messageId;
    private List<int> usable = [];

    public required CheckBoxExpansion[] messageCategoryList { get; init; }
    public required SceneObject categoryPanel { get; init; }
    public required Text categoryText { get; init; }
    public required ThingList<object> pvpMessageList { get; init; }
    public required ButtonExpansion sendButton { get; init; }

    [Screen("OnlineBattleMessageDialog")]
    private static SceneObject View(UiKit ui)
    {
        OnlineBattleMessageDialog dialog = null!;
        var categories = Enumerable
            .Range(FirstCategory, MostCategories)
            .Select(id => ui.Chip(ui.Of(Kind.MESSAGE_CATEGORY, id), false, 260, 84))
            .ToArray();
        var panel = ui.Row(20, [.. categories.Select(static chip => (Element)chip)]);
        var chosen = ui.Label(Texts.Onl.PraiseHint, Style.Cell, Tint.Text, BoxDialogs.Inner, Align.Center);
        chosen.Overflow = Overflow.Fit;
        var list = ui.Rows<object>(
            (id, row) => dialog.Fill((int)id, row),
            id => dialog.Choose((int)id),
            height: 108,
            width: BoxDialogs.Inner - 56
        );
        var (close, send) = (ui.CancelButton(Texts.Com.Close), ui.Button(Texts.Onl.SendSignal, width: 400, height: 112, icon: "heart"));
        foreach (var (place, chip) in categories.Index())
            chip.CheckBoxChanged += isOn => dialog.onCategoryTabChanged(place + 1, isOn);
        send.onClick += () => dialog.Run(dialog.SendBattleMessage());
        return ui.Box(
            Texts.Onl.Praise,
            frame =>
                dialog = new OnlineBattleMessageDialog(frame)
                {
                    messageCategoryList = categories,
                    categoryPanel = panel,
                    categoryText = chosen,
                    pvpMessageList = list,
                    sendButton = send,
                    buttons = [close],
                },
            panel,
            chosen,
            list,
            ui.Answers(close, send)
        );
    }

    /// <param name="sentCallback">Runs when the word is on its way: nobody is praised twice for one fight.</param>
    public static IEnumerator OpenOnlineBattleMessageDialog(long userOnlineBattleId, bool isFriendBattle, Action sentCallback)
    {
        var (root, isSent) = (SceneRoot.Instance, false);
        yield return root.Ask<OnlineBattleMessageDialog>(
            dialog => (dialog.userOnlineBattleId, dialog.isFriendBattle) = (userOnlineBattleId, isFriendBattle),
            dialog => isSent = dialog.isSent
        );
        if (!isSent)
            yield break;
        sentCallback();
        GeneralRoot.Instance.Reminder.Say(Words.Of(root.World, Texts.Onl.SignalFlown));
    }

    /// <summary>Words that wait for the player: strips at the upper edge, the latest first.</summary>
    public static IEnumerator TellReceived(World world)
    {
        List<BattleMessage> messages = [];
        yield return ClientRequest.Instance.GetBattleMessage(
            new GetBattleMessageRequest(0, 1),
            answer => messages = answer.BattleMessageList,
            static _ => false
        );
        var wishes = UserDataRoot.Instance.localSaveData.common;
        if (messages.Count == 0 || !wishes.other.isPvpMessageNotice_)
            yield break;
        foreach (var message in messages.AsEnumerable().Reverse())
            GeneralRoot.Instance.Reminder.Say(
                Words.Of(world, Texts.Onl.PraiseFrom, message.EnemyPlayerName),
                $"{PvPMessageFunction.TextOf(world, message.MessageId)}  {PvPMessageFunction.CategoryOf(world, message.PraiseCategoryId)}".Trim()
            );
        // One voice speaks for all of them.
        if (wishes.sound.playPvpMessageVoice_)
            PvPMessageFunction.Speak(messages[^1].MessageId);
    }

    /// <summary>Words and reason are chosen already: whoever means no other ones only sends them. Friends give each other no points.</summary>
    protected override IEnumerator Load()
    {
        (isSent, selectedCategoryId) = (false, isFriendBattle ? UnselectMessageCategoryId : FirstCategory);
        if (userOnlineBattleId == 0)
            yield break;
        yield return ClientRequest.Instance.GetUserBattleMessage();
        usable = [.. PvPMessageFunction.GetUsableMessageContents().Select(static words => words.message_content_id)];
        messageId = PvPMessageFunction.LastOf(usable);
    }

    protected override void Show()
    {
        categoryPanel.Active = categoryText.Owner.Active = !isFriendBattle;
        foreach (var (place, chip) in messageCategoryList.Index())
            chip.SetupCheckBox(selectedCategoryId == place + 1);
        categoryText.Content =
            selectedCategoryId == UnselectMessageCategoryId
                ? Words.Of(World, Texts.Onl.PraiseHint)
                : $"{Words.Of(World, Kind.MESSAGE_CATEGORY, selectedCategoryId)} {Words.Of(World, Texts.Onl.PlusN, 1)}";
        pvpMessageList.Show(usable.Select(static id => (object)id), "");
        if (messageId != 0 && (isFriendBattle || selectedCategoryId != UnselectMessageCategoryId))
            sendButton.Active(isForce: true);
        else
            sendButton.Disable(isForce: true);
    }

    /// <summary>A second touch takes the choice back.</summary>
    private void onCategoryTabChanged(int id, bool isOn)
    {
        selectedCategoryId = isOn ? id : UnselectMessageCategoryId;
        pvpMessageList.Stay();
        Show();
    }

    private void Fill(int id, RowCell row) => row.ShowMessage(id, look: id == messageId ? Surfaces.Cell.Selected : Surfaces.Cell.Normal);

    private void Choose(int id)
    {
        if (messageId == id)
            return;
        messageId = id;
        PvPMessageFunction.Speak(id);
        pvpMessageList.Refresh();
    }

    private IEnumerator SendBattleMessage()
    {
        yield return ClientRequest.Instance.SendBattleMessage(
            new SendBattleMessageRequest(0, userOnlineBattleId, messageId, selectedCategoryId, TimeFunction.NowUnixTime),
            _ => isSent = true
        );
        if (!isSent)
            yield break;
        UserDataRoot.Instance.localSaveData.pvpMessageCash.SetMessageIdCash(messageId);
        yield return UserDataRoot.Instance.localSaveData.pvpMessageCash.SaveProc();
        Close();
    }
}
