/*
 * Lets the player browse a fighter's boards, choose panels and buy them. Setting comes first, then
 * Load replaces a fighter the player doesn't own, and Show turns to a board. Turn empties the
 * choice and calls Refresh, which rebuilds the plan and all that follows from it; ShowChoice
 * redraws only what depends on the choice and the panel looked at. A purchase runs as a coroutine
 * through a dialog, a server request and Celebrate, which turns the page again. Previews are
 * computed on new board objects from BoardsWith, so the player's data stays as it is.
 */
using Vortan.Api;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Fighters;
using Vortan.Game.Items;
using BoostInfo = Vortan.Data.Player.UserData.UserUnit.UnitInfo.BoostInfo;
using Unit = Vortan.Data.Player.UserData.UserUnit.UnitInfo;

namespace Vortan.Game.Growth;

/// <summary>A fighter's boards: the player chooses panels, sees at once what they give and take, and opens them.</summary>
public sealed partial class SoulBoostBoardScene(PageFrame frame) : MenuPage(frame)
{
    private const int ShownRises = 4,
        SignSize = 44;

    /// <summary>
    /// The boost_id of each panel picked but not yet bought. The ids belong to the board being
    /// shown, so Turn empties the list.
    /// </summary>
    private readonly List<int> chosen = [];
    /// <summary>
    /// boardClass counts from 1, while the fighter's boost list is indexed from 0. A 0 lasts only
    /// until Show replaces it with the newest board.
    /// </summary>
    private int fighterId = CharacterID.Invalid,
        boardClass;

    /// <summary>The panel that was touched last, which the page tells about.</summary>
    private int looked = -1;
    /// <summary>
    /// Null until the first Refresh, which makes a new plan each time; don't hold on to it across a
    /// turn of the page.
    /// </summary>
    private BoardPlan board = null!;

    /// <summary>What each panel adds that raises a number.</summary>
    private Dictionary<int, int> gains = [];

    /// <summary>What panels say: so much, or the ability that an awakened fighter learns.</summary>
    private Dictionary<int, string> panelWords = [];

    public required BoardTabs tabs { get; init; }
    public required BoostBoard view { get; init; }

    /// <summary>The fighter. A touch opens the details.</summary>
    public required FrameIcon icon { get; init; }
    public required Text infoTitle { get; init; }

    /// <summary>That of the panel, before its name.</summary>
    public required Image infoSign { get; init; }
    public required Text infoText { get; init; }
    public required StatRise rises { get; init; }
    public required PriceRow price { get; init; }

    /// <summary>Explains an effect that needs more than a line.</summary>
    public required ButtonExpansion detailButton { get; init; }

    /// <summary>Runs over the boards of an awakened fighter.</summary>
    public required AnnounceTextComponent news { get; init; }
    public required ButtonExpansion entrustButton { get; init; }
    public required ButtonExpansion bunchButton { get; init; }
    public required ButtonExpansion boostButton { get; init; }
    public required Text boostWords { get; init; }

    /// <summary>
    /// Looked up anew at each use, so after a purchase it gives the present data. The
    /// null-forgiving mark relies on Load having replaced a fighter that isn't owned.
    /// </summary>
    private Unit Fighter => Player.unit.GetUnit(fighterId)!;

    /// <summary>These boards, as a full screen to return to.</summary>
    public BackSceneInfo BackHere
    {
        get
        {
            // Locals fix the fighter and board at this moment; the lambda would otherwise read the
            // fields later, after the page may have turned. The tutorial flag isn't carried along
            // and is false on return.
            var (fighter, number) = (fighterId, boardClass);
            return BackSceneInfo.To<SoulBoostBoardScene>(boards => boards.Setting(fighter, number));
        }
    }

    protected override BackSceneInfo Behind => BackSceneInfo.To<SoulBoostCharacterSelect>();

    [Screen("SoulBoostBoardScene", Header = Header.Type.FullCoin)]
    private static SceneObject View(UiKit ui)
    {
        // The parts are made before the page, so their handlers capture this variable instead. It
        // is assigned when ui.Page runs the factory below, and no handler may run before that.
        SoulBoostBoardScene screen = null!;
        var tabs = BoardTabs.Make(ui, 1024);
        var view = BoostBoard.Make(ui, panel => screen.Tap(panel));
        var icon = ui.FrameIcon(132);
        icon.button!.onClick += () => screen.OpenFighter();
        var (left, right) = (ui.IconButton("back", size: 84), ui.IconButton("next", size: 84));
        // GoOn adds the maximum before taking the remainder, because C# would otherwise give -1
        // here. With a maximum of 5, going back from board 1 gives (1 - 1 - 1 + 5) % 5 + 1 = 5.
        left.onClick += () => screen.GoOn(-1);
        right.onClick += () => screen.GoOn(1);
        // The icon and arrows lie on the board itself, so they are not passed to ui.Page with the
        // other parts.
        foreach (var part in new Element[] { UiKit.TopLeft(icon, 22, 22), UiKit.TopLeft(left, 22, 870), UiKit.TopLeft(right, 918, 870) })
            part.Object.SetParent(view.Owner);
        var (title, text) = (ui.Label("", Style.Cell, Tint.Text, 800), ui.Label("", Style.Caption, Tint.Soft, 850));
        var sign = ui.Node("sign", SignSize, SignSize).Add(new Image());
        foreach (var words in new[] { title, text })
            words.Overflow = Overflow.Fit;
        var (rises, price) = (StatRise.Make(ui, 500, ShownRises), PriceRow.Make(ui, 96, isCentred: false, inLine: 4));
        var detail = ui.IconButton("info", size: 84);
        detail.onClick += () => screen.OpenDetail();
        var info = ui.Surface(
            Surfaces.Paper(),
            1024,
            340,
            UiKit.TopLeft(detail, 914, 20),
            UiKit.TopLeft(sign, 42, 24),
            UiKit.TopLeft(title, 42, 22),
            UiKit.TopLeft(text, 42, 72),
            UiKit.TopLeft(rises, 42, 120),
            UiKit.TopLeft(price, 574, 122)
        );
        var news = ui.News(1024);
        var entrust = ui.Button(Texts.Slb.ChooseForMe, ButtonLook.Night, 276, 112);
        var bunch = ui.Button(Texts.Slb.AllBoards, ButtonLook.Night, 276, 112);
        var boost = ui.Button(ui.Of(Texts.Slb.OpenFor, "22,500"), out var boostWords, width: 428, height: 112, icon: "up");
        boostWords.Overflow = Overflow.Fit;
        boost.SetPaying();
        return ui.Page(
            PageKind.Actions,
            Texts.Slb.RiseBoard,
            frame =>
                screen = new SoulBoostBoardScene(frame)
                {
                    tabs = tabs,
                    view = view,
                    icon = icon,
                    infoTitle = title,
                    infoSign = sign,
                    infoText = text,
                    rises = rises,
                    price = price,
                    detailButton = detail,
                    news = news,
                    entrustButton = entrust,
                    bunchButton = bunch,
                    boostButton = boost,
                    boostWords = boostWords,
                },
            tabs,
            news,
            view,
            info,
            ui.Row(22, entrust, bunch, boost)
        );
    }

    /// <param name="boardClass">The newest board when 0.</param>
    /// <param name="isPlentyTutorial">The player comes from the introduction of awakening.</param>
    public void Setting(int fighterId, int boardClass = 0, bool isPlentyTutorial = false) =>
        (this.fighterId, this.boardClass, this.isPlentyTutorial) = (fighterId, boardClass, isPlentyTutorial);

    protected override void OnCreate()
    {
        base.OnCreate();
        // Tabs count from 0 and boards from 1.
        tabs.group.SetOnTabChangeEvent(index => Turn(index + 1));
        entrustButton.onClick += () => Run(Entrust());
        bunchButton.onClick += () => Run(OpenMany());
        boostButton.onClick += () => Run(Open());
    }

    /// <summary>
    /// Tries the given fighter, then the first of the active party if the player owns them, then
    /// the first unit owned. The last step needs the player to have at least one unit.
    /// </summary>
    protected override IEnumerator Load()
    {
        // Without a fighter, the first of the party is shown.
        if (Player.unit.GetUnit(fighterId) == null)
            fighterId =
                Player.party.partyInfo.ElementAtOrDefault(Player.party.activePartyIndex)?.characters.FirstOrDefault()?.characterId
                    is { } leader
                && Player.unit.GetUnit(leader) != null
                    ? leader
                    : Player.unit.unitInfo[0].id;
        yield break;
    }

    protected override void Show()
    {
        // A fighter's boost list has one entry for each board reached, so its count is the number
        // of the newest: with three entries, board 3 is shown.
        if (boardClass < 1 || boardClass > PlentyFunction.PLENTY_RANK_MAX)
            boardClass = Fighter.boost.Count;
        Title = Words.OfFighter(World, fighterId);
        news.SetText(Words.Of(World, Texts.Slb.AwakenedBoards));
        Turn(boardClass);
        // Turn resets the view only when the number changes, and here it was given the number
        // already stored.
        view.Reset();
    }

    /// <summary>After the last board comes the first.</summary>
    private void GoOn(int step) => Turn((boardClass - 1 + step + PlentyFunction.PLENTY_RANK_MAX) % PlentyFunction.PLENTY_RANK_MAX + 1);

    /// <summary>
    /// Used both to change boards and to redraw the same one after a purchase; in the second case
    /// the view keeps its position. The comparison has to come before the assignment, and the
    /// choice has to be empty before Refresh draws it.
    /// </summary>
    private void Turn(int number)
    {
        if (number != boardClass)
            view.Reset();
        boardClass = number;
        looked = -1;
        chosen.Clear();
        Refresh();
    }

    /// <summary>
    /// The order counts: IsLarge, KindOf and AbilitiesOf need the new board, panelWords starts from
    /// gains, and ShowChoice reads all of them.
    /// </summary>
    private void Refresh()
    {
        var (fighter, awakening) = (Fighter, UserDataRoot.Instance.characterParameter.GetPlentyRank(fighterId));
        // Boards not yet reached can be looked at, too. With two entries in boost, board 3 has no
        // entry to read, so its plan is made with 0 for the released panels.
        var isReached = boardClass <= fighter.boost.Count;
        board =
            BoardPlan.Of(
                Master,
                fighterId,
                boardClass,
                isReached ? fighter.boost[boardClass - 1].Released : 0,
                BoardTabs.IsAwakened(fighter),
                Player.Tutorial.IsGuidePaying(fighterId)
            ) ?? throw new InvalidDataException($"Fighter {fighterId} has no board {boardClass}.");
        // Holds only panels that add a plain number; cores, ability panels and panels without a
        // worth are missing, which is why readers use TryGetValue. ToDictionary throws on
        // duplicates, so a boost_id may occur once on a board.
        gains = board
            .Panels.Select(static panel => (int)panel.boost_id)
            .Where(panel =>
                panel is not BoardPlan.ClassUp and not BoardPlan.AwakeningCore && !IsLarge(panel) && board.WorthOf(panel) != null
            )
            .ToDictionary(static panel => panel, panel => Rise.GainOf(board.WorthOf(panel)!, fighter, boardClass));
        panelWords = gains.ToDictionary(static gain => gain.Key, static gain => $"+{Numbers.Grouped(gain.Value)}");
        // Ability panels past the awakening core have no gain, so they carry the name of their
        // first ability, or an empty text if the group has none to show.
        foreach (var panel in board.Panels.Select(static panel => (int)panel.boost_id))
            if (panel > BoardPlan.AwakeningCore && KindOf(panel) == BoostFunction.ParamType.UniqueAbility)
                panelWords[panel] = AbilitiesOf(World, fighterId, board.WorthOf(panel)!.boost_status1_param)
                    .Select(static ability => ability.Name)
                    .FirstOrDefault("");
        icon.ShowOwn(fighterId);
        var level = $"{Words.Of(World, Texts.Com.Lv, Numbers.Grouped(fighter.level))} / {Numbers.Grouped(Rise.Fighter(fighter).level_max)}";
        Count = $"{level}   {Words.Named(World, StoryFunction.Mine.GetClassName(boardClass), CountWords())}";
        tabs.Show(fighter, fighter.boost, boardClass, awakening);
        // The count of boards reached is also the index of the first locked tab. With two reached
        // and a maximum of 5, Range(2, 3) locks tabs 2, 3 and 4, which are boards 3 to 5. Math.Max
        // is there because Range throws on a negative count.
        tabs.group.SetLockTab(Enumerable.Range(fighter.boost.Count, Math.Max(0, PlentyFunction.PLENTY_RANK_MAX - fighter.boost.Count)));
        // Looks at every board, not just the one shown. A board without a plan counts as
        // unfinished.
        var hasMore = Enumerable
            .Range(1, PlentyFunction.PLENTY_RANK_MAX)
            .Select(number => BoardTabs.PlanOf(fighter, fighter.boost, number))
            .Any(static plan => plan == null || plan.OpenCount < plan.PanelCount);
        // What an awakening brings is chosen on one board at a time.
        bunchButton.Owner.Active = hasMore;
        // Needs hasMore to be false, so this button and the one for many boards are never shown
        // together.
        entrustButton.Owner.Active =
            !hasMore
            && awakening > 0
            && boardClass <= fighter.boost.Count
            && board.Panels.Any(static panel => panel.boost_id >= BoardPlan.AwakeningCore);
        news.Owner.Active = awakening > 0;
        Arrange();
        // There is nothing to choose yet, but much to look forward to.
        if (looked < 0 && IsCoreLeft && !board.CanRise(fighter.level))
            looked = BoardPlan.ClassUp;
        ShowChoice();
    }

    /// <summary>The last board has no core to open.</summary>
    private string CountWords()
    {
        // The open count takes in awakening panels as well, while the total names them apart: 31
        // with the core and 8 from awakening read as 31+8.
        var (open, awakening) = (
            board.Panels.Count(panel => board.IsOpen(panel.boost_id)),
            board.Panels.Count(static panel => panel.boost_id >= BoardPlan.AwakeningCore)
        );
        return Words.Of(
            World,
            Texts.Slb.PanelCount,
            open,
            awakening > 0 ? $"{board.CountWithCore}<color=#ff1663>+{awakening}</color>" : $"{board.CountWithCore}"
        );
    }

    /// <summary>All ordinary panels are open.</summary>
    private bool IsFull => board.OpenCount == board.PanelCount;

    /// <summary>All panels are open, and the way to the next board is not.</summary>
    private bool IsCoreLeft => IsFull && board.Next != null && !IsOpen(BoardPlan.ClassUp);

    /// <summary>
    /// Draws from looked, chosen and the results of Refresh without changing them. Call it after
    /// each change to looked or chosen, or the texts, price and button go stale.
    /// </summary>
    private void ShowChoice()
    {
        var fighter = Fighter;
        var isReached = boardClass <= fighter.boost.Count;
        view.Show(
            fighterId,
            board,
            panelWords,
            chosen,
            looked,
            isReached,
            board.CanRise(fighter.level),
            isPassed: boardClass < fighter.boost.Count
        );
        var isLooked = looked >= 0;
        // The panel looked at comes before the number of chosen ones, and that before the name of
        // the board.
        infoTitle.Content =
            isLooked ? NameOf(looked)
            : chosen.Count > 0 ? Words.Of(World, Texts.Slb.ChosenPanels, chosen.Count)
            : Words.Of(World, Texts.Slb.OpenBoard, boardClass);
        infoSign.Enabled = isLooked && looked is not BoardPlan.ClassUp and not BoardPlan.AwakeningCore;
        if (infoSign.Enabled)
            infoSign.Sprite = SoulBoostPanel.SignOf(KindOf(looked), SignSize);
        // The title moves aside for the sign: 42 + 44 + 10 = 96 with it, 42 without.
        UiKit.TopLeft(infoTitle, infoSign.Enabled ? 42 + SignSize + 10 : 42, 22);
        // The core is skipped when asking whether all is open, because on the last board it can't
        // be opened. On the other boards IsCoreLeft has already kept this text away.
        infoText.Content =
            isLooked ? About(looked)
            : isReached && !IsCoreLeft && board.Panels.All(panel => panel.boost_id == BoardPlan.ClassUp || IsOpen(panel.boost_id))
                ? Words.Of(World, Texts.Slb.PanelsOpened)
            : isReached ? Words.Of(World, Texts.Slb.ChoosePanels)
            : Words.Of(World, Texts.Slb.BoardShut, boardClass);
        rises.Owner.Active = price.Owner.Active = isLooked && !IsOpen(looked);
        detailButton.Owner.Active = isLooked && IsLarge(looked);
        if (price.Owner.Active)
        {
            rises.Show(Rises(looked));
            // The looked panel is taken out of the other chosen ones, so it isn't passed twice
            // when it is chosen itself.
            price.Show(board, [looked], fighterId, [.. chosen.Where(panel => panel != looked)]);
        }
        // The button names the coins for the whole choice, while the price row is about the panel
        // looked at.
        var coins = board.PriceOf(chosen).Coins;
        boostWords.Content = coins > 0 ? Words.Of(World, Texts.Slb.OpenFor, Numbers.Grouped(coins)) : Words.Of(World, Texts.Slb.OpenPanels);
        boostButton.Enable(chosen.Count > 0);
    }

    /// <summary>Open panels have nothing left to change, so the name tells what they have given.</summary>
    private string NameOf(int panel)
    {
        if (panel == BoardPlan.ClassUp)
            return Words.Of(World, Texts.Slb.OpenBoard, boardClass + 1);
        var name = Words.Of(World, BoostFunction.GetParamName(KindOf(panel)));
        return IsOpen(panel) && gains.TryGetValue(panel, out var gain) ? $"{name}   +{Numbers.Grouped(gain)}" : name;
    }

    /// <summary>What one panel changes, also on boards that the fighter doesn't have yet.</summary>
    private Rise[] Rises(int panel)
    {
        // A core can change several values, so two whole fighters are compared. Any other panel
        // has one stored gain, or an empty list if it raises no number.
        if (panel == BoardPlan.ClassUp)
            return Rise.Between(With([]), With([panel]));
        return gains.TryGetValue(panel, out var gain) ? [Rise.Of(board.WorthOf(panel)!, Rise.Fighter(Fighter), gain)] : [];
    }

    /// <summary>The fighter with more open panels on this board. Later boards don't count, so the core of an earlier one has its effect, too.</summary>
    private CharacterMasterProxy With(List<int> panels)
    {
        // Take drops later boards, and also the empty one that BoardsWith may add for a core. The
        // next lines put that one back in either case: for the core of board 2 of a fighter with
        // four boards, boards 1 and 2 are kept and an empty board 3 is added.
        List<BoostInfo> boards = [.. BoardsWith(Fighter, [(boardClass, panels)]).Take(boardClass)];
        if (panels.Contains(BoardPlan.ClassUp))
            boards.Add(new(boardClass + 1, fighterId, 0, 0));
        return Rise.Fighter(Fighter, boards);
    }

    /// <summary>
    /// The form is read from the avatar data for one fighter; the others are opened with form 0.
    /// </summary>
    private void OpenFighter() =>
        Root.OpenFighter(
            PartyFighters.Own(fighterId),
            fighterId == CharacterID.Ondri_01_9000 ? Player.unit.avatarInfo.FormId : 0,
            own: Fighter
        );

    /// <summary>
    /// The core is read from the number of boards, not from the plan: with three boards reached,
    /// the core of board 2 is open because 2 &lt; 3.
    /// </summary>
    private bool IsOpen(int panel) => panel == BoardPlan.ClassUp ? boardClass < Fighter.boost.Count : board.IsOpen(panel);

    private string About(int panel)
    {
        if (IsOpen(panel))
            return Words.Of(World, panel >= BoardPlan.AwakeningCore ? Texts.Slb.AwakeningPanelOpen : Texts.Slb.PanelOpen);
        // Missing adds the panel to the choice when it asks for the price, so a panel already
        // chosen would be in there twice; it is left out here.
        if (!chosen.Contains(panel) && Missing(panel) is { Length: > 0 } missing)
            return missing;
        // Union keeps a chosen panel from being counted twice. The words name the price of this
        // panel, but what is left after the whole choice: with 1,000 coins, a panel for 100 and a
        // choice for 400 in all, they say 100 and 600.
        var (coins, all) = (board.PriceOf([panel]).Coins, board.PriceOf(chosen.Union([panel])).Coins);
        string[] words =
        [
            .. panel == BoardPlan.AwakeningCore ? [Words.Of(World, Texts.Slb.OpensOthers)] : Array.Empty<string>(),
            .. coins > 0
                ? [Words.Of(World, Texts.Slb.CoinsLeft, Numbers.Grouped(coins), Numbers.Grouped(Player.Item.quib - all))]
                : Array.Empty<string>(),
        ];
        return string.Join("  ·  ", words);
    }

    /// <summary>What stands between the player and a panel.</summary>
    private string Missing(int panel)
    {
        // Reasons are gathered in order and joined. The last two, price and order, are added only
        // if nothing was found before them.
        var words = new List<string>();
        if (panel != BoardPlan.ClassUp && board.MissingNeeds(panel) is > 0 and var missing)
            words.Add(Words.Of(World, Texts.Slb.OpenMoreLinkedFirst, missing));
        // The subtraction is done before the last ??, so a panel without a worth gives null and
        // then 0. A cost of 5 with 2 shards held leaves 3.
        var gold = board.WorthOf(panel)?.awaken_cost - (Player.Item.GetPlentyShard(fighterId)?.count ?? 0) ?? 0;
        if (gold > 0)
            words.Add(Words.Of(World, Texts.Slb.MoreGoldRibbons, gold));
        if (boardClass > Fighter.boost.Count)
            words.Add(Words.Of(World, Texts.Slb.OpenFirst, StoryFunction.Mine.GetClassName(boardClass - 1)));
        if (panel == BoardPlan.ClassUp && board.MissingPanels > 0)
            words.Add(Words.Of(World, Texts.Slb.OpenMorePanelsFirst, board.MissingPanels));
        // CanRise has the final word on whether the level will do; NeededLevel alone doesn't bring
        // up this message.
        if (panel == BoardPlan.ClassUp && Fighter.level < board.NeededLevel && !board.CanRise(Fighter.level))
            words.Add(Words.Of(World, Texts.Slb.LevelNeeded, board.NeededLevel));
        // The choice is paid for in one go, so the panel is priced together with everything
        // already chosen.
        var cost = board.PriceOf([.. chosen, panel]);
        if (words.Count == 0 && !BoardCosts.IsPayable(cost, fighterId))
            words.Add(Words.Of(World, Texts.Cha.YouNeedMore, BoardCosts.Missing(cost, fighterId)));
        if (words.Count == 0 && panel != BoardPlan.ClassUp && !board.With(chosen).CanOpen(panel))
            words.Add(Words.Of(World, Texts.Slb.OpenPanelsBefore));
        return string.Join("  ·  ", words);
    }

    /// <summary>
    /// Adds a panel to the choice or takes it out again. The panel is looked at in either case, so
    /// the page can say why one can't be chosen.
    /// </summary>
    private void Tap(int panel)
    {
        looked = panel;
        // A core is bought alone.
        if (!chosen.Contains(panel) && chosen.Append(panel).Any(static other => other is BoardPlan.ClassUp or BoardPlan.AwakeningCore))
            chosen.Clear();
        // Other chosen panels may have been reached through this one, so Keep has to run after a
        // removal, too.
        if (chosen.Remove(panel))
            Keep();
        else if (CanChoose(panel))
        {
            chosen.Add(panel);
            Keep();
            // A panel that makes the choice too dear is taken out again. Keep isn't needed a
            // second time, because nothing was chosen after it that could depend on it.
            if (!BoardCosts.IsPayable(board.PriceOf(chosen), fighterId))
                chosen.Remove(panel);
        }
        ShowChoice();
    }

    /// <summary>
    /// Checks the rules but not the price, which Tap looks at afterwards. Ordinary panels are
    /// tested on the board as if the choice were already bought, so a chain can be chosen before
    /// any of it is paid; a core depends on CanRise instead.
    /// </summary>
    private bool CanChoose(int panel) =>
        !IsOpen(panel)
        && boardClass <= Fighter.boost.Count
        && (panel == BoardPlan.ClassUp ? board.CanRise(Fighter.level) : board.With(chosen).CanOpen(panel));

    /// <summary>Panels that nothing holds any longer leave the choice.</summary>
    private void Keep()
    {
        // Order has to return a finished collection: a lazy one would read chosen only after it
        // has been cleared.
        var order = board.Order(chosen);
        chosen.Clear();
        chosen.AddRange(order);
    }

    private IEnumerator Entrust()
    {
        var question = Root.Warn(Texts.Slb.ConfirmAutomatic);
        yield return question;
        if (!question.IsYes)
            yield break;
        chosen.Clear();
        // The route replaces the earlier choice, and the test passed in ties it to what the player
        // can pay. Nothing is bought yet.
        chosen.AddRange(board.Route(price => BoardCosts.IsPayable(price, fighterId)));
        // With nothing to choose, the page says what is missing.
        if (chosen.Count == 0)
            looked =
                board.Panels.FirstOrDefault(panel => panel.boost_id >= BoardPlan.AwakeningCore && board.CanOpen(panel.boost_id))?.boost_id
                ?? BoardPlan.AwakeningCore;
        ShowChoice();
    }

    private IEnumerator Open()
    {
        // The choice is copied so that the dialog, the request and the celebration all speak of
        // the same panels, even though Turn empties chosen at the end.
        var (fighter, panels) = (Fighter, chosen.ToList());
        // Has to be computed before the request, since afterwards the fighter's data may already
        // hold the new panels.
        var before = Rise.Fighter(fighter);
        var after = Rise.Fighter(fighter, BoardsWith(fighter, [(boardClass, panels)]));
        var (isYes, isPlenty) = (false, panels.Exists(static panel => panel >= BoardPlan.AwakeningCore));
        yield return Root.Open<BoostConfirmationDialog>(dialog =>
            dialog.Setting(before, after, board, panels, isPlenty, () => isYes = true)
        );
        // Closing the dialog in any way but yes leaves isYes false. The price is checked again
        // with what the player holds now.
        if (!isYes || !BoardCosts.IsPayable(board.PriceOf(panels), fighterId))
            yield break;

        var (isDone, rises) = (false, panels.Contains(BoardPlan.ClassUp));
        // A core has its own request, which names the board to be opened and no panels. Tap
        // chooses a core alone, so nothing else is dropped here.
        if (rises)
            yield return Server.UnlockBoostBoard(
                new UnlockBoostBoardRequest(0, fighterId, boardClass + 1, 0, TimeFunction.NowUnixTime),
                _ => isDone = true
            );
        else
            yield return Server.UnlockBoostPanel(
                new UnlockBoostPanelRequest(0, fighterId, boardClass, panels, 0, TimeFunction.NowUnixTime),
                _ => isDone = true
            );
        // Only the callback sets isDone. Without it the coroutine ends here, and page and choice
        // stay as they were.
        if (!isDone)
            yield break;
        var next = rises ? boardClass + 1 : boardClass;
        yield return Celebrate(
            next,
            dialog => dialog.Setting(before, Rise.Fighter(Fighter), rises ? next : 0, isPlenty, panels.Contains(BoardPlan.AwakeningCore))
        );
    }

    private IEnumerator OpenMany()
    {
        // Stays null unless the dialog hands over a tour, so closing it buys nothing.
        BoardTour? tour = null;
        yield return Root.Open<BoostBunchConfirmationDialog>(dialog => dialog.Setting(Fighter, wanted => tour = wanted));
        if (tour == null)
            yield break;
        var (before, isDone) = (Rise.Fighter(Fighter), false);
        // Numbers are narrowed to byte and short for the request, so classes and panel ids have to
        // fit. The second value of a panel is 1 if it is listed in ForPrisms, otherwise 0.
        List<BoardData> boards =
        [
            .. tour.Boards.Select(static part => new BoardData(
                (byte)part.Board.Class,
                [.. part.Panels.Select(panel => new PanelData((short)panel, (byte)(part.ForPrisms.Contains(panel) ? 1 : 0)))]
            )),
        ];
        yield return Server.UnlockBoostBoardBulk(
            new UnlockBoostBoardBulkRequest(0, (short)fighterId, boards, TimeFunction.NowUnixTime),
            _ => isDone = true
        );
        if (!isDone)
            yield break;
        // Relies on a tour with at least one board, in the order they are gone through, because
        // the last one decides which board is shown next.
        var last = tour.Boards[^1];
        // If the core of the last board was bought, the page goes on to the board behind it. The
        // dialog gets the newest board if any core was bought, otherwise 0.
        yield return Celebrate(
            last.Panels.Contains(BoardPlan.ClassUp) ? last.Board.Class + 1 : last.Board.Class,
            dialog =>
                dialog.Setting(
                    before,
                    Rise.Fighter(Fighter),
                    tour.Boards.Any(static part => part.Panels.Contains(BoardPlan.ClassUp)) ? Fighter.boost.Count : 0,
                    isLast: last.Board.Next == null
                )
        );
        // Turn has reset the view only if the board changed; after a tour it starts afresh in
        // either case.
        view.Reset();
    }

    /// <param name="next">The board that the player sees afterwards.</param>
    private IEnumerator Celebrate(int next, Action<BoostDoneDialog> set)
    {
        General.UIHeader.Refresh();
        // Read before Turn, which replaces the board that IsFull asks about. The view is centred
        // only if this purchase filled the board.
        var wasFull = IsFull;
        // Keeps the same choice from being bought again while the dialog is open. Turn then runs
        // ShowChoice, which sets the button by the empty choice.
        boostButton.Disable(isForce: true);
        // The page changes when the player sees it again.
        yield return Root.Open(set);
        Turn(next);
        if (!wasFull && IsFull)
            view.Centre();
        // Raised only when the boards are complete and the level has reached its limit, judged by
        // the data after the purchase.
        if (Fighter.isBoostMax && Fighter.level >= Rise.Fighter(Fighter).level_max)
            PlayerEvents.Current.Raise(new CharacterGrown(fighterId));
    }

    /// <summary>The fighter's boards as they would be after a purchase.</summary>
    internal static List<BoostInfo> BoardsWith(Unit fighter, IEnumerable<(int Class, List<int> Panels)> more)
    {
        // New objects, so that AddReleaseFlag below marks panels on these and not on the ones the
        // fighter holds.
        List<BoostInfo> boards = [.. fighter.boost.Select(static held => new BoostInfo(held))];
        foreach (var (number, panels) in more)
        {
            // Fills the gap up to the wanted board, so the index below exists: with one board held
            // and board 3 wanted, empty boards 2 and 3 are added first.
            while (boards.Count < number)
                boards.Add(new(boards.Count + 1, fighter.id, 0, 0));
            boards[number - 1].AddReleaseFlag(panels);
            // A core on the newest board brings the next one, still empty. If later boards are
            // there already, or this is the last, nothing is added.
            if (panels.Contains(BoardPlan.ClassUp) && boards.Count == number && number < PlentyFunction.PLENTY_RANK_MAX)
                boards.Add(new(number + 1, fighter.id, 0, 0));
        }
        return boards;
    }
}
