/*
 * Cuts the usable messages into tabs, shows a few tab buttons at a time and keeps one message
 * chosen, whose voice is played when it is pressed. Show rebuilds everything from the current
 * messages and must come before the other steps, which work on the contents it leaves. Turning the
 * tab buttons changes only which numbers are visible; opening a tab changes the chosen message
 * too.
 */
using Vortan.Engine.Animation;
using Content = Vortan.Rules.Master.message_content.Data;

namespace Vortan.Game.Versus;

/// <summary>
/// The messages that the player may send, on numbered tabs. One is always chosen: the one that was sent last, or what was chosen before.
/// <code>
/// var messages = PvPMessageList.Make(ui, 108);   // its Elements are parts of the dialog
/// messages.Show();                               // ScrollToSelected() when the dialog has its height, Release() at its end
/// </code>
/// </summary>
public sealed class PvPMessageList
{
    /// <summary>
    /// With 230 messages there are 12 tabs, the last holding 10, and three pages of tab buttons
    /// with 5, 5 and 2 in use.
    /// </summary>
    private const int MessagesPerTab = 20,
        TabsPerPage = 5;

    private readonly PraiseVoice voice = new();
    private List<Content[]> contents = [];
    /// <summary>
    /// Both count from 0, but selectedTab runs through all tabs and tabPage through groups of five:
    /// tab 7 is at place 2 on page 1.
    /// </summary>
    private int selectedTab,
        tabPage;

    public required SceneObject TabRow { get; init; }
    public required TabButtonGroup Tabs { get; init; }
    public required ButtonExpansion TabBack { get; init; }
    public required ButtonExpansion TabNext { get; init; }
    public required ThingList<Content> Messages { get; init; }

    public Content? Selected { get; private set; }
    public Element[] Elements => [TabRow, Messages];

    public static PvPMessageList Make(UiKit ui, float rowHeight)
    {
        const int Height = 84;
        PvPMessageList list = null!;
        // The labels start blank, because ShowTabs writes the numbers anew for each page.
        var tabs = ui.TabGroup(BoxDialogs.Inner - 2 * (Height + 14), Height, [.. Enumerable.Repeat<Phrase>("", TabsPerPage)]);
        var (back, next) = (ui.IconButton("back", size: Height), ui.IconButton("next", size: Height));
        var messages = ui.Rows<Content>(
            (message, row) => list.Fill(message, row),
            message => list.Select(message),
            height: rowHeight,
            width: BoxDialogs.Inner - 56
        );
        tabs.SetOnTabChangeEvent(place => list.OpenTab(list.tabPage * TabsPerPage + place));
        back.onClick += () => list.TurnTabs(-1);
        next.onClick += () => list.TurnTabs(1);
        return list = new()
        {
            TabRow = ui.Row(14, back, tabs, next),
            Tabs = tabs,
            TabBack = back,
            TabNext = next,
            Messages = messages,
        };
    }

    /// <summary>Shows what the player may say now.</summary>
    public void Show()
    {
        contents = PvPMessageFunction.GetMessageContentDataList(PvPMessageFunction.GetUsableMessageContents(), MessagesPerTab);
        var last = Saved.pvpMessageCash.MessageIdCash;
        // Prefers the message in the saved cash if it is still usable, then the one chosen before.
        // It may be null or no longer among the tabs; FindIndex then gives -1, which becomes tab
        // 0, and the first message there is chosen. Without any messages, Selected ends up null.
        var wanted = contents.SelectMany(static tab => tab).FirstOrDefault(message => message.message_content_id == last) ?? Selected;
        selectedTab = Math.Max(0, contents.FindIndex(tab => tab.Contains(wanted)));
        var shown = contents.ElementAtOrDefault(selectedTab) ?? [];
        Selected = shown.Contains(wanted) ? wanted : shown.FirstOrDefault();
        tabPage = selectedTab / TabsPerPage;
        ShowTabs();
        Messages.Show(shown);
    }

    public void ScrollToSelected()
    {
        if (Selected is { } message)
            Messages.ScrollTo(message);
    }

    public void Release() => voice.Stop();

    private void ShowTabs()
    {
        var first = tabPage * TabsPerPage;
        TabRow.Active = contents.Count > 1;
        TabBack.Owner.Active = TabNext.Owner.Active = contents.Count > TabsPerPage;
        TabBack.Enable(tabPage > 0);
        TabNext.Enable(first + TabsPerPage < contents.Count);
        foreach (var (place, tab) in Tabs.tabButtons.Index())
            tab.words.Content = $"{first + place + 1}";
        // Only places with a tab behind them are active: of 12 tabs, page 2 starts at 10 and uses
        // places 0 and 1.
        Tabs.SetupActiveTabButton([.. Enumerable.Range(0, Math.Clamp(contents.Count - first, 0, TabsPerPage))]);
        // The place is counted from this page's first tab, so it lies outside 0 to 4 while the
        // open tab is on another page: tab 7 gives -3 on page 2.
        Tabs.Setup(selectedTab - first);
    }

    /// <summary>
    /// Checks no limits itself; it relies on ShowTabs enabling each arrow only if there is a page
    /// in that direction.
    /// </summary>
    private void TurnTabs(int pages)
    {
        tabPage += pages;
        ShowTabs();
    }

    /// <summary>
    /// Chooses the tab's first message, without its voice. There is always one, since chunks are
    /// never empty, but the tab must exist.
    /// </summary>
    private void OpenTab(int tab)
    {
        (selectedTab, Selected) = (tab, contents[tab][0]);
        Messages.Show(contents[tab]);
    }

    private void Select(Content message)
    {
        // Pressing the chosen message again neither repeats its voice nor moves its picture.
        if (Selected == message)
            return;
        // Must be set before the refresh, because Fill compares each message with it to pick the
        // look of the row.
        Selected = message;
        voice.Play(message.message_content_id);
        Messages.Refresh();
        // The speaker's face springs.
        if (Messages.CellOf(message) is RowCell { icon: var face })
            Tween.Between(face, .75f, 1, .35f, scale => face.Transform.LocalScale = new(scale, scale, 1), Eases.OutBack);
    }

    private void Fill(Content message, RowCell row) =>
        row.ShowMessage(message.message_content_id, look: message == Selected ? Surfaces.Cell.Selected : Surfaces.Cell.Normal);
}
