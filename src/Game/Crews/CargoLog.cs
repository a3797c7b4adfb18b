using Vortan.Api;

namespace Vortan.Game.Crews;

/// <summary>What happened aboard. Each entry can be answered.</summary>
public sealed class CargoLog(PageFrame frame) : MenuPage(frame)
{
    private List<GuildLog> entries = [];

    public required ThingList<GuildLog> list { get; init; }

    [Screen("CargoLog")]
    private static SceneObject View(UiKit ui)
    {
        CargoLog page = null!;
        var list = ui.Rows<GuildLog>((entry, row) => page.Fill(entry, row), entry => page.Run(page.Open(entry)));
        return ui.Page(Texts.Cargo.LogTitle, frame => page = new CargoLog(frame) { list = list }, list);
    }

    public static string TextOf(World world, GuildLog entry) => Words.Of(world, Kind.CARGO_LOG_TEXT, entry.CategoryId, entry.PlayerName);

    protected override IEnumerator Load() => CargoFunction.Ask(Root, new GetGuildLogRequest(0, 1), answer => entries = answer.Logs);

    protected override void Show() => list.Update(entries);

    private void Fill(GuildLog entry, RowCell row) =>
        row.Show(TextOf(World, entry), TimeFunction.GetShortString(entry.SendDate)).Count(entry.ThreadMessageCount > 0 ? $"{entry.ThreadMessageCount}" : "");

    private IEnumerator Open(GuildLog entry)
    {
        yield return Root.Open<CargoLogThread>(thread => thread.Setting(entry));
        yield return Load();
        Show();
    }
}

/// <summary>One entry with everybody's answers.</summary>
public sealed class CargoLogThread(PageFrame frame) : OverPage(frame)
{
    private GuildLog log = new();
    private List<GuildLogThreadMessage> replies = [];

    public required ThingList<GuildLogThreadMessage> list { get; init; }

    public void Setting(GuildLog entry) => log = entry;

    [Screen("CargoLogThread")]
    private static SceneObject View(UiKit ui)
    {
        CargoLogThread page = null!;
        var list = ui.Rows<GuildLogThreadMessage>((reply, row) => row.Show(reply.PlayerName.ToString(), SignalOf(ui.World, reply.MessageContentId)).Note(TimeFunction.GetShortString(reply.SendDate)));
        var answer = ui.Button(Texts.Cargo.Reply, width: 620, height: 112);
        answer.onClick += () => page.Run(page.Reply());
        return ui.Page(PageKind.Over, Texts.Cargo.LogTitle, frame => page = new CargoLogThread(frame) { list = list }, list, answer);
    }

    protected override IEnumerator Load() => CargoFunction.Ask(Root, new GetGuildLogThreadMessageRequest(0, log.LogId), answer => replies = answer.ThreadMessageList);

    protected override void Show()
    {
        Title = CargoLog.TextOf(World, log);
        list.Show(replies, Texts.Cargo.NoReplies);
    }

    private static string SignalOf(World world, int id) => Words.Of(world, Kind.MESSAGE_CONTENT, DataBaseRoot.Original.message_content.GetData(id)?.message_content_name_id ?? -1);

    private IEnumerator Reply()
    {
        var signals = DataBaseRoot.Original.message_content.data;
        var pick = Root.Choose(Words.Of(World, Texts.Cargo.Reply), [.. signals.Select(signal => SignalOf(World, signal.message_content_id))]);
        yield return pick;
        if (pick.Index is not { } index) yield break;
        yield return CargoFunction.Ask(Root, new SendGuildLogThreadMessageRequest(0, log.LogId, signals[index].message_content_id, TimeFunction.NowUnixTime));
        yield return Load();
        Show();
    }
}
