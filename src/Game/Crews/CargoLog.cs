/*
 * Lets a player read the crew's log page by page, open one entry with its replies, and answer it
 * with a fixed phrase. CargoLog loads entries through TurnedPages, and a press on a row opens
 * CargoLogThread, which is given the entry by Setting before it loads. Its Reply hands the entry's
 * id and the replies left to CargoMessageDialog through SetParam, and reads IsSent back when the
 * dialog is done. After a reply the thread loads itself again, and on return the log does the
 * same. Both pages word an entry through TextOf and FactsOf.
 */
using Vortan.Api;
using Vortan.Game.Versus;
using Vortan.Net;

namespace Vortan.Game.Crews;

/// <summary>What happened aboard. Each entry can be answered.</summary>
public sealed class CargoLog(PageFrame frame) : CrewPage(frame)
{
    /// <summary>
    /// Filled in OnCreate, so Load, Show and Next must not run before it.
    /// </summary>
    private TurnedPages<GuildLog> entries = null!;
    /// <summary>
    /// Comes with each answer and is only used for the words on the button for more. It is 0 until
    /// the first answer.
    /// </summary>
    private int pageSize;

    public required ThingList<GuildLog> list { get; init; }
    public required ButtonExpansion nextButton { get; init; }
    public required Text nextText { get; init; }

    protected override BackSceneInfo Behind => BackSceneInfo.To<CargoTop>();

    [Screen("CargoLog")]
    private static SceneObject View(UiKit ui)
    {
        // The callbacks below capture this variable and not its value. It is null until the frame
        // function has made the page, so nothing may call them while the elements are still being
        // built.
        CargoLog page = null!;
        var list = ui.Rows<GuildLog>(Fill, entry => page.Run(page.Open(entry)));
        var next = ui.Button("", out var nextWords, ButtonLook.Light, 620, 92);
        next.onClick += () => page.Run(page.Next());
        return ui.Page(
            Texts.Cargo.CrewLog,
            frame =>
                page = new CargoLog(frame)
                {
                    list = list,
                    nextButton = next,
                    nextText = nextWords,
                },
            list,
            next
        );
    }

    /// <summary>A member, the draw, and the fighter that it brought. Without one of them there is nothing to tell.</summary>
    public static string TextOf(World world, GuildLog entry) =>
        CategoryOf(entry) is { } category
        && Master.gasha_series.GetData(entry.MessageParam1) is { } series
        && Master.character_property_master.GetData(entry.MessageParam2) is { } fighter
            ? Words.Of(
                world,
                Kind.CARGO_LOG_TEXT,
                category.message_id,
                entry.PlayerName,
                Words.Of(world, Kind.GASHA_SERIES_NAME, series.gasha_series_name_id),
                Words.Of(world, Kind.CHARACTER_NAME, fighter.character_id),
                fighter.character_card_number
            )
            : "";

    /// <summary>
    /// Category, time and number of replies in one line. An unknown category still gives a line, as
    /// its own id then stands in for the name id, while TextOf gives an empty text for the same
    /// entry.
    /// </summary>
    internal static string FactsOf(World world, GuildLog entry) =>
        string.Join(
            "  ·  ",
            Words.Of(world, Kind.CARGO_LOG_CATEGORY, CategoryOf(entry)?.log_category_name_id ?? entry.CategoryId),
            TimeFunction.GetShortString(entry.SendDate),
            Words.Of(world, Texts.Cargo.RepliesN, entry.ThreadMessageCount)
        );

    /// <summary>
    /// Null when no master row has the entry's category, which both callers have to handle.
    /// </summary>
    private static guild_log_category.Data? CategoryOf(GuildLog entry) =>
        Master.guild_log_category.data.Find(row => row.log_category_id == entry.CategoryId);

    /// <summary>
    /// The face needs only a fighter id above 0, so it can appear even where TextOf found no words.
    /// </summary>
    private static void Fill(GuildLog entry, RowCell row)
    {
        row.Show(TextOf(row.World, entry), FactsOf(row.World, entry));
        if (entry.MessageParam2 > 0)
            row.Picture(icon => icon.ShowFace(entry.MessageParam2));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The first function fetches a page by its number and passes on its rows with whether
        // another page follows. The second names an entry by its LogId.
        entries = new(
            (page, take) =>
                CargoFunction.Ask(
                    Root,
                    new GetGuildLogRequest(0, page),
                    answer =>
                    {
                        pageSize = answer.PageSize;
                        take(answer.Logs, answer.ExistNextPage != 0);
                    }
                ),
            static entry => entry.LogId
        );
    }

    protected override IEnumerator Load() => entries.Load();

    protected override void Show()
    {
        // The button is there only while another page exists, so Show has to run after each load
        // to bring it up to date.
        nextButton.Owner.Active = entries.HasNext;
        nextText.Content = Words.Of(World, Texts.Com.ShowMore, pageSize);
        Arrange();
        list.Empty.Content = Words.Of(World, Texts.Cargo.NoDrawsYet);
        list.Update(entries.All);
    }

    private IEnumerator Next()
    {
        yield return entries.LoadNext();
        Show();
    }

    /// <summary>
    /// Waits for the thread, then loads anew. FactsOf reads the number of replies from the entry
    /// itself, so a reply sent in the thread shows only once fresh entries have come.
    /// </summary>
    private IEnumerator Open(GuildLog entry)
    {
        yield return Root.Open<CargoLogThread>(thread => thread.Setting(entry));
        // The log is shown from its top again.
        entries.Forget();
        yield return entries.Load();
        Show();
        // An empty log has no first entry to scroll to.
        if (entries.All is [var first, ..])
            list.ScrollTo(first);
    }
}

/// <summary>One entry with all replies.</summary>
public sealed class CargoLogThread(PageFrame frame) : OverPage(frame)
{
    /// <summary>
    /// A blank entry until Setting gives the real one. Load sends nothing while LogId is not above
    /// 0.
    /// </summary>
    private GuildLog log = new();
    private List<GuildLogThreadMessage> replies = [];
    /// <summary>
    /// Null means not fetched yet, 0 that none are left today, and more than 0 how many can still
    /// be sent. Null and 0 must stay apart, as Reply loads again for the first and refuses for the
    /// second.
    /// </summary>
    private int? restSendNum;
    private readonly PraiseVoice voice = new();

    public required ThingList<GuildLogThreadMessage> list { get; init; }
    public required Text mostText { get; init; }
    public required ButtonExpansion replyButton { get; init; }

    public void Setting(GuildLog entry) => log = entry;

    [Screen("CargoLogThread")]
    private static SceneObject View(UiKit ui)
    {
        CargoLogThread page = null!;
        var list = ui.Rows<GuildLogThreadMessage>(
            (reply, row) => page.Fill(reply, row),
            reply =>
            {
                // Not all phrases have a voice, so a press on a reply without one does nothing.
                if (PraiseVoice.Has(reply.MessageContentId))
                    page.voice.Play(reply.MessageContentId);
            }
        );
        var most = ui.Label("", Style.Caption, Tint.Mist, 900, Align.Center);
        var answer = ui.Button(Texts.Cargo.Reply, width: 620, height: 112);
        answer.onClick += () => page.Run(page.Reply());
        return ui.Page(
            PageKind.Over,
            Texts.Cargo.CrewLog,
            frame =>
                page = new CargoLogThread(frame)
                {
                    list = list,
                    mostText = most,
                    replyButton = answer,
                },
            list,
            most,
            answer
        );
    }

    /// <summary>
    /// One answer replaces the entry, its replies and the replies left together, so the title, the
    /// facts and the list match. If no answer comes, all three keep their old values.
    /// </summary>
    protected override IEnumerator Load()
    {
        if (log.LogId > 0)
            yield return CargoFunction.Ask(
                Root,
                new GetGuildLogThreadMessageRequest(0, log.LogId),
                answer => (log, replies, restSendNum) = (answer.Log, answer.ThreadMessageList, answer.SendTodayCountLeft)
            );
    }

    /// <summary>
    /// A comparison of null with 1 is false, so an unknown number leaves the button active and lets
    /// Reply fetch it. With null or 3 the button is active, with 0 it is disabled.
    /// </summary>
    protected override void Show()
    {
        Title = CargoLog.TextOf(World, log);
        Count = CargoLog.FactsOf(World, log);
        mostText.Content = Words.Of(World, Texts.Cargo.LastMessagesKept, CargoFunction.Setting("log_message_max_num"));
        list.Show(replies, Texts.Cargo.NoReplies);
        // Without replies left it still answers, and says why.
        if (restSendNum < 1)
            replyButton.Disable(isForce: true, isRayActive: true);
        else
            replyButton.Active(isForce: true);
    }

    private void Fill(GuildLogThreadMessage reply, RowCell row) => row.ShowMessage(reply.MessageContentId, reply.PlayerName.ToString());

    private IEnumerator Reply()
    {
        // What could not be fetched is asked for again, and tells its reason.
        if (restSendNum == null)
        {
            yield return Load();
            Show();
        }
        // Still null after the second try: there is no number to hand to the dialog, so it ends
        // here.
        if (restSendNum is not { } rest)
            yield break;
        if (rest <= 0)
        {
            yield return Root.Notice(Texts.Cargo.NoMoreMessagesToday);
            // Brings the button in line with the number that may just have been fetched.
            Show();
            yield break;
        }
        // Stays false when the dialog is closed without sending, and then nothing is loaded again.
        var isSent = false;
        // Some words have to be won before they can be said.
        yield return Server.GetUserBattleMessage();
        yield return Root.Ask<CargoMessageDialog>(dialog => dialog.SetParam(log.LogId, rest), dialog => isSent = dialog.IsSent);
        if (!isSent)
            yield break;
        // The new reply and the replies left both come from the server. Nothing is counted down
        // here.
        yield return Load();
        Show();
    }
}

/// <summary>Answers an entry with one of the fixed phrases.</summary>
public sealed class CargoMessageDialog(BoxFrame frame) : BoxDialog(frame)
{
    private long logId;
    private int left;
    /// <summary>
    /// Set while a reply is on its way. It stops a second press in Send and keeps the dialog open
    /// through CanClose.
    /// </summary>
    private bool isSending;

    public bool IsSent { get; private set; }
    public required Text restSendNum { get; init; }
    public required PvPMessageList list { get; init; }
    public required ButtonExpansion sendButton { get; init; }

    public void SetParam(long log, int rest) => (logId, left) = (log, rest);

    [Screen("CargoMessageDialog")]
    private static SceneObject View(UiKit ui)
    {
        CargoMessageDialog dialog = null!;
        var rest = ui.Paragraph("", BoxDialogs.Inner, Style.Body, Tint.Soft, Align.Center);
        var list = PvPMessageList.Make(ui, rowHeight: 130);
        var (cancel, send) = (ui.CancelButton(Texts.Com.Close), ui.Button(Texts.Cargo.Say, width: 400, height: 112));
        cancel.onClick += () => dialog.SceneCloseAction();
        send.SetStarting();
        send.onClick += () => dialog.Run(dialog.Send());
        return ui.Box(
            Texts.Cargo.Reply,
            frame =>
                dialog = new CargoMessageDialog(frame)
                {
                    restSendNum = rest,
                    list = list,
                    sendButton = send,
                },
            [rest, .. list.Elements, ui.Answers(cancel, send)]
        );
    }

    protected override void Show()
    {
        restSendNum.Content = Words.Of(World, Texts.Cargo.RepliesLeft, left);
        // The phrases are listed only when the user data exists. The number of replies left is
        // shown in either case.
        if (UserDataRoot.IsExist)
            list.Show();
    }

    public override void FadeinStart()
    {
        base.FadeinStart();
        list.ScrollToSelected();
    }

    public override void Dispose()
    {
        // The list is released while the dialog still stands, before the base takes it down.
        list.Release();
        base.Dispose();
    }

    /// <summary>Words on their way cannot be called back.</summary>
    protected override bool CanClose => !isSending;

    /// <summary>
    /// Does nothing without a chosen phrase or while one is being sent. IsSent turns true only in
    /// the answer's callback. Without an answer the dialog closes too, but the thread sees false
    /// and does not load again.
    /// </summary>
    private IEnumerator Send()
    {
        if (isSending || list.Selected is not { } words)
            yield break;
        isSending = true;
        yield return CargoFunction.Ask(
            Root,
            new SendGuildLogThreadMessageRequest(0, logId, words.message_content_id, TimeFunction.NowUnixTime),
            _ => IsSent = true
        );
        // Has to come before Close, because CanClose is false while isSending is set.
        isSending = false;
        Close();
    }
}
