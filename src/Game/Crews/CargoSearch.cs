/*
 * Lets a player look for a crew through suggestions, by its code, or through the request that is
 * still open. Load chooses the first tab and fetches its crews, Show draws the list that belongs
 * to the tab, and DoneStart tells news and moves a player who has a crew on to CargoTop. A press
 * on a row leads to Ask or TakeBack. Both go through Cancel, because an open request must be gone
 * before another is sent, and so does Create. GoOn then brings the page level with the server: it
 * refreshes Home, tells an answer from a captain, and either leaves for CargoTop or reloads and
 * redraws.
 */
using Vortan.Api;

namespace Vortan.Game.Crews;

/// <summary>Crews to join: some suggestions, one by its code, and the open request.</summary>
public sealed class CargoSearch(PageFrame frame) : CrewPage(frame)
{
    /// <summary>
    /// The order must match the three labels given to TabGroup in View, since Shown casts the tab
    /// index straight to this type.
    /// </summary>
    private enum Tab
    {
        Recommend,
        Search,
        Entry,
    }

    /// <summary>
    /// A code is looked up only at exactly CodeLength letters. Any goes where the crew's id would
    /// stand when the search is by code.
    /// </summary>
    private const int CodeLength = 8,
        Any = -1;
    private const byte AnyEntry = 255;

    /// <summary>
    /// One list for each tab. They are replaced whole and not added to, so an empty answer also
    /// clears what stood there.
    /// </summary>
    private List<GuildBasicInfo> recommended = [],
        found = [],
        asked = [];
    /// <summary>
    /// Policy is sent one lower than it is kept: 0 goes out as -1 and 3 as 2. Load resets Join but
    /// leaves Policy as the player set it.
    /// </summary>
    private (int Policy, int Join) filter = (0, CargoPolicySelectDialog.OpenOnly);
    /// <summary>
    /// Set in Load and read in DoneStart. If true, Load skips its refresh and DoneStart neither
    /// tells the news again nor sends the player home for a lost crew.
    /// </summary>
    private bool hasHeardNews;

    public required TabButtonGroup tabs { get; init; }
    public required SceneObject recommendMenu { get; init; }
    public required SceneObject searchBar { get; init; }
    public required InputField codeField { get; init; }
    public required ButtonExpansion searchButton { get; init; }
    public required ThingList<GuildBasicInfo> list { get; init; }

    /// <summary>Works once in each visit.</summary>
    public required ButtonExpansion reloadButton { get; init; }

    private static UserData.CargoData.CargoHomeData Home => CargoFunction.Home;
    /// <summary>
    /// A negative index, as when no tab is chosen, counts as Recommend.
    /// </summary>
    private Tab Shown => (Tab)Math.Max(0, tabs.currentIndex);

    [Screen("CargoSearch")]
    private static SceneObject View(UiKit ui)
    {
        // The handlers below capture this variable, not its value. It is filled when the frame's
        // factory runs, and they read it only once they are called.
        CargoSearch page = null!;
        var tabs = ui.TabGroup(1024, 88, Texts.Cargo.TabFind, Texts.Cargo.TabCode, Texts.Cargo.TabAsked);
        var (sieve, again, help) = (
            ui.Button(Texts.Cargo.FilterTitle, ButtonLook.Light, 792, 84, "filter"),
            ui.IconButton("swap", size: 84),
            ui.IconButton("info", size: 84)
        );
        sieve.onClick += () => page.Run(page.Filter());
        again.onClick += () => page.Run(page.Reload());
        help.onClick += () => page.Root.Open<CargoNotesDialog>();
        var menu = ui.Row(16, sieve, again, help);
        var (code, find) = (
            ui.Field(Texts.Cargo.CodeHint, 740, icon: "search", mostCharacters: CodeLength),
            ui.Button(Texts.Cha.SearchNow, ButtonLook.Light, 268, 84)
        );
        // The text is read here, before Find starts, because the first thing Find does is empty
        // the field.
        find.onClick += () => page.Run(page.Find(code.Text.ToUpperInvariant()));
        code.Accepts = char.IsAsciiLetterOrDigit;
        code.Changed += text => find.Enable(text.Length == CodeLength);
        var search = ui.Row(16, code, find);
        var list = ui.Rows<GuildBasicInfo>(
            (crew, row) => page.Fill(crew, row),
            crew => page.Root.Open<CargoDetailDialog>(dialog => dialog.Setting(crew.GuildId, CargoFunction.CurrentSeason)),
            crew => page.Run(page.Press(crew)),
            232
        );
        var create = ui.Button(Texts.Cargo.Found, width: 620, height: 112, icon: "guild");
        create.onClick += () => page.Run(page.Create());
        return ui.Page(
            Texts.Cargo.FindCrew,
            frame =>
                page = new CargoSearch(frame)
                {
                    tabs = tabs,
                    recommendMenu = menu,
                    searchBar = search,
                    codeField = code,
                    searchButton = find,
                    list = list,
                    reloadButton = again,
                },
            tabs,
            menu,
            search,
            list,
            create
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        tabs.SetOnTabChangeEvent(_ => Run(Again()));
    }

    /// <summary>
    /// The refresh comes before the test of isJoined, which reads what it brings. A player with a
    /// crew gets no list, since DoneStart leaves the page at once.
    /// </summary>
    protected override IEnumerator Load()
    {
        filter.Join = CargoPolicySelectDialog.OpenOnly;
        tabs.Setup((int)Tab.Recommend);
        reloadButton.Enable(true);
        hasHeardNews = Root.TakeCrewNews();
        if (!hasHeardNews)
            yield return CargoFunction.Refresh(Root);
        if (!Home.isJoined)
            yield return LoadTab();
    }

    /// <summary>
    /// The Search tab asks the server nothing: it is only emptied. GoOn comes here too, so a crew
    /// found by code disappears from that tab after a request is taken back.
    /// </summary>
    private IEnumerator LoadTab()
    {
        if (Shown == Tab.Recommend)
            yield return Search();
        else if (Shown == Tab.Entry)
            yield return LoadAsked();
        else
            ClearSearch();
    }

    protected override void Show()
    {
        (recommendMenu.Active, searchBar.Active) = (Shown == Tab.Recommend, Shown == Tab.Search);
        // ClearSearch empties the field from code, so the button is set from the present length
        // here as well as while the player types.
        searchButton.Enable(codeField.Text.Length == CodeLength);
        Arrange();
        // The sort below has only the keys 0 and 1 and OrderBy is stable, so the other crews keep
        // the order in which they came.
        var (crews, words) = Shown switch
        {
            Tab.Recommend => (recommended, Texts.Cargo.NoCrews),
            Tab.Search => (found, Texts.Cargo.NoCode),
            _ => (asked, Texts.Cargo.NothingAsked),
        };
        // The crew that has been asked stands ahead.
        list.Show(crews.OrderBy(crew => CargoFunction.IsAsked(crew) ? 0 : 1), words);
    }

    /// <summary>
    /// The order matters: news is told and waited for first, then the player is moved on. A player
    /// with a crew goes to CargoTop even if the news was heard before; races are told only to one
    /// who stays.
    /// </summary>
    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            if (!hasHeardNews && CargoFunction.NewsOf(World) is { } news)
                yield return Root.Alert(news);
            if (Home.isJoined)
                Root.Open<CargoTop>();
            else if (!hasHeardNews && CargoFunction.HasLostCrew)
                Root.ForceHomeBack();
            else
                yield return CargoFunction.TellRaces(Root);
        }
    }

    // Finding

    private IEnumerator Search()
    {
        // Stays empty if nothing is asked or no answer arrives, and the suggestions are then
        // emptied too instead of keeping crews from an older filter.
        List<GuildBasicInfo> crews = [];
        // 1 leaves out open crews, 2 those that ask their captain.
        var entry = filter.Join switch
        {
            0 => AnyEntry,
            1 => (byte)1,
            _ => (byte)0,
        };
        // The two exclusions add up, so 3 leaves out both kinds of crew and no request is needed.
        // With 1 the entry sent is 1, with 2 it is 0.
        if (filter.Join < 3)
            yield return CargoFunction.AskAll(
                Root,
                page => new SearchGuildRequest(0, filter.Policy - 1, entry, page),
                static answer => (answer.LastPage, answer.GuildBasicInfoList),
                all => crews = all
            );
        // Full crews are dropped from the suggestions: 29 of 30 stays, 30 of 30 goes. The other
        // two tabs keep them, and Fill then marks them as full.
        recommended = [.. crews.Where(static crew => crew.MemberCount < crew.MemberMax)];
    }

    /// <summary>
    /// The crews are fetched again only if the dialog reports a change; otherwise the filter is
    /// kept and the list left alone.
    /// </summary>
    private IEnumerator Filter()
    {
        var isChanged = false;
        yield return Root.Ask<CargoPolicySelectDialog>(
            dialog => dialog.Setting(filter),
            dialog => (filter, isChanged) = dialog.IsChanged ? (dialog.Filter, true) : (filter, false)
        );
        if (isChanged)
            yield return Again();
    }

    private void ClearSearch()
    {
        found = [];
        codeField.Text = "";
    }

    /// <summary>
    /// The old result is cleared first, so a failed search cannot leave another crew on show. The
    /// list is redrawn empty before the notice about an unknown code appears over it.
    /// </summary>
    private IEnumerator Find(string code)
    {
        ClearSearch();
        var isUnknown = false;
        yield return CargoFunction.Ask(
            Root,
            new GetGuildInfoRequest(0, Any, code, CargoFunction.CurrentSeason),
            answer => found = [answer.GuildBasicInfo],
            untold: CargoFunction.CrewGone,
            onMissing: _ => isUnknown = true
        );
        Show();
        if (isUnknown)
            yield return Root.Notice(Texts.Cargo.NoSuchCode);
    }

    /// <summary>
    /// The refresh must come first, because isEntryWait and the crew's id are read from Home. If
    /// the request has ended since, the list stays empty; otherwise it holds one crew.
    /// </summary>
    private IEnumerator LoadAsked()
    {
        yield return CargoFunction.Refresh(Root);
        asked = [];
        if (Home.isEntryWait)
            yield return CargoFunction.Ask(
                Root,
                new GetGuildInfoRequest(0, Home.response!.GuildId, "", CargoFunction.CurrentSeason),
                answer => asked = [answer.GuildBasicInfo]
            );
    }

    // Joining

    private void Fill(GuildBasicInfo crew, RowCell row)
    {
        // A count above the limit is full as well. A crew that was asked keeps a working button
        // even when full, so the request can still be taken back.
        var (isAsked, isFull) = (CargoFunction.IsAsked(crew), crew.MemberCount >= crew.MemberMax);
        // The button says who can join.
        var facts = $"{CargoFunction.PolicyOf(World, crew.PolicyId)}  ·  {CargoFunction.MembersOf(World, crew)}";
        // The text comes from players, so marks in it must not be read as formatting.
        row.detail.IsRich = false;
        // If the crew wrote nothing, the line break would leave a blank first line. Trim removes
        // it and the facts move up.
        row.Show(crew.GuildName.ToString(), $"{InTwoLines($"{crew.DetailText}")}\n{facts}".Trim())
            .Picture(icon => icon.ShowEmblem(CargoIcon.Info.Of(crew)))
            .Note(CargoFunction.RankOf(World, crew.AverageRank))
            .Action(
                isAsked
                    ? Words.Of(World, Texts.Cargo.CancelRequest)
                    : Words.Of(
                        World,
                        isFull ? Texts.Cargo.FullCrew
                            : crew.EntrySetting == 0 ? Texts.Cargo.Join
                            : Texts.Cargo.Ask
                    ),
                isAsked || !isFull
            );
        row.Tag(isAsked ? Words.Of(World, Texts.Cargo.Requested) : "");
    }

    /// <summary>What a crew says of itself, cut so that it fits into its row. Japanese characters are twice as wide as others.</summary>
    private static string InTwoLines(string text)
    {
        const int FirstWide = 0x1100;
        // Width counts columns and end counts UTF-16 units that fit. Were the limit 4, "ab漢字"
        // would reach widths 1, 2, 4 and 6; the last is too wide, end is 3, and "ab漢……" is
        // returned. A text that exactly fills the limit is not cut.
        var (line, width, end) = (text.ReplaceLineEndings(" "), 0, 0);
        foreach (var letter in line.EnumerateRunes())
        {
            width += letter.Value < FirstWide ? 1 : 2;
            if (width > TextAbbreviation.MAX_STRING)
                return line[..end] + "……";
            // A rune can take two UTF-16 units. Adding its real length keeps the cut from
            // splitting such a pair.
            end += letter.Utf16SequenceLength;
        }
        return line;
    }

    private IEnumerator Press(GuildBasicInfo crew) => CargoFunction.IsAsked(crew) ? TakeBack() : Ask(crew);

    /// <summary>
    /// If isDone stays false, Cancel has already gone through GoOn itself, so there is nothing left
    /// to redraw here.
    /// </summary>
    private IEnumerator TakeBack()
    {
        var question = Root.Confirm(Texts.Cargo.ConfirmCancelRequest);
        yield return question;
        if (!question.IsYes)
            yield break;
        var isDone = false;
        yield return Cancel(() => isDone = true);
        if (!isDone)
            yield break;
        yield return Root.Notice(Texts.Cargo.RequestCancelled);
        yield return GoOn();
    }

    private IEnumerator Ask(GuildBasicInfo crew)
    {
        // Tells whether this would replace another request, and so picks both the words and the
        // stronger Warn. A crew with entry 1 and a request open elsewhere gives
        // ConfirmRequestInstead.
        var isOtherAsked = Home.isEntryWait;
        var text = (crew.EntrySetting == 0, isOtherAsked) switch
        {
            (true, false) => Texts.Cargo.ConfirmJoin,
            (true, true) => Texts.Cargo.ConfirmJoinInstead,
            (false, false) => Texts.Cargo.ConfirmRequest,
            (false, true) => Texts.Cargo.ConfirmRequestInstead,
        };
        var (words, name) = (Words.Of(World, text), crew.GuildName.ToString());
        var question = isOtherAsked ? Root.Warn(words, name) : Root.Confirm(words, name);
        yield return question;
        if (!question.IsYes)
            yield break;
        var isFree = false;
        yield return Cancel(() => isFree = true);
        if (!isFree)
            yield break;

        // The captain may have changed the rule since.
        var entry = crew.EntrySetting;
        // Entry begins as the rule from the list, so if this check brings no answer the request
        // goes on under that rule.
        yield return CargoFunction.Ask(
            Root,
            new GetGuildInfoRequest(0, crew.GuildId, "", CargoFunction.CurrentSeason),
            answer => entry = answer.GuildBasicInfo.EntrySetting
        );
        // Only the turn from open to on request needs a new consent. After a No the page must
        // still go through GoOn, since the earlier request may be cancelled by now.
        if (crew.EntrySetting == 0 && entry != 0)
        {
            var change = Root.Warn(Texts.Cargo.NowNeedsRequest);
            yield return change;
            if (!change.IsYes)
            {
                yield return GoOn();
                yield break;
            }
        }
        // Null means that no answer came, 0 that the player is in at once, and more than 0 that
        // the request waits for the captain.
        byte? result = null;
        yield return CargoFunction.Ask(
            Root,
            new RequestGuildEntryRequest(0, crew.GuildId, TimeFunction.NowUnixTime),
            answer => result = answer.RequestResult
        );
        // The player knows the rule from the list or from the question above.
        var isOpen = crew.EntrySetting == 0 && entry == 0;
        // Speaks only if the outcome differs from what the player was told. Listed as on request
        // but answered with 0 gives JoinedAtOnce; open in both checks but answered with 1 gives
        // RequestedInstead.
        if (result != null && isOpen != (result == 0))
            yield return Root.Alert(Words.Of(World, result == 0 ? Texts.Cargo.JoinedAtOnce : Texts.Cargo.RequestedInstead));
        // The tab is changed before GoOn, so that its LoadTab fetches the new request and not the
        // old tab's crews.
        if (result is > 0)
            tabs.Setup((int)Tab.Entry);
        yield return GoOn();
    }

    /// <summary>After leaving a crew, a player must wait before founding one. An open request is cancelled first.</summary>
    private IEnumerator Create()
    {
        if (Home.response is { SetupIntervalEndTime: > 0 } home && home.SetupIntervalEndTime > TimeFunction.NowUnixTime)
        {
            yield return Root.Notice(CargoFunction.Rest(World, 9008, home.SetupIntervalEndTime));
            yield break;
        }
        if (Home.isEntryWait)
        {
            var question = Root.Warn(Texts.Cargo.CancelsOpenRequest);
            yield return question;
            if (!question.IsYes)
                yield break;
        }
        // The founding page opens from the callback, so it is not reached if the captain accepted
        // the player meanwhile. Without an open request the callback runs with no call to the
        // server.
        yield return Cancel(() => Root.Open<CargoSetting>(static setting => setting.ReturnToOpener()));
    }

    /// <summary>Cancels the open request, if there is one. The captain may have answered first.</summary>
    /// <param name="onFree">Also called if the captain has declined. An accepted player goes to the crew instead.</param>
    private IEnumerator Cancel(Action onFree)
    {
        var isFree = !Home.isEntryWait;
        if (!isFree)
        {
            yield return CargoFunction.Ask(
                Root,
                new CancelGuildEntryRequest(0, TimeFunction.NowUnixTime),
                _ => isFree = true,
                untold: CargoFunction.RequestGone
            );
            // Status still holds the state from before the cancelling. Without this refresh the
            // test below could not see that the captain had answered.
            yield return CargoFunction.Refresh(Root);
        }
        if (isFree || CargoFunction.Status == JOIN_STATUS.ENTRY_DENY)
            onFree();
        else
            yield return GoOn(isFresh: true);
    }

    private IEnumerator Reload()
    {
        reloadButton.Enable(false);
        yield return Search();
        Show();
    }

    /// <summary>
    /// GoOn is told what is already done: the crews are loaded, and on the Entry tab LoadAsked has
    /// refreshed Home as well, so neither is fetched twice.
    /// </summary>
    private IEnumerator Again()
    {
        yield return LoadTab();
        yield return GoOn(isFresh: Shown == Tab.Entry, isLoaded: true);
    }

    /// <summary>The request may have been accepted or declined since.</summary>
    private IEnumerator GoOn(bool isFresh = false, bool isLoaded = false)
    {
        if (!isFresh)
            yield return CargoFunction.Refresh(Root);
        // The pattern's "or" binds before "&&", so news is needed for both states.
        if (CargoFunction.Status is JOIN_STATUS.ENTRY_APPLY or JOIN_STATUS.ENTRY_DENY && CargoFunction.NewsOf(World) is { } news)
            yield return Root.Alert(news);
        if (Home.isJoined)
        {
            Root.Open<CargoTop>();
            yield break;
        }
        if (!isLoaded)
            yield return LoadTab();
        Show();
    }
}
