using Vortan.Api;
using Vortan.Data.Rules;
using Vortan.Game.Fighters;
using Vortan.Game.Items;
using Vortan.Net;
using BoostInfo = Vortan.Data.Player.UserData.UserUnit.UnitInfo.BoostInfo;
using Unit = Vortan.Data.Player.UserData.UserUnit.UnitInfo;

namespace Vortan.Game.Growth;

/// <summary>A fighter's boards: the player chooses panels, sees at once what they give and take, and opens them.</summary>
public sealed partial class SoulBoostBoardScene(PageFrame frame) : MenuPage(frame)
{
    private const int ShownRises = 4,
        MostLarge = 4;

    private readonly List<int> chosen = [];
    private IReadOnlyList<int> chosenBefore = [];

    /// <summary>The fighter without and with what the page speaks of.</summary>
    private (Data.Characters.CharacterMasterProxy Before, Data.Characters.CharacterMasterProxy After)? change;
    private int fighterId = CharacterID.Invalid,
        boardClass,
        looked = -1;
    private BoardPlan board = null!;

    public required TabButtonGroup tabs { get; init; }

    /// <summary>On each tab: nothing is left to open there, or how much is open.</summary>
    public required IReadOnlyList<(Image Full, TextExpansion Share)> progress { get; init; }
    public required BoostBoard view { get; init; }

    /// <summary>The fighter. A touch opens the details.</summary>
    public required FrameIcon icon { get; init; }
    public required Text infoTitle { get; init; }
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

    private static UserData User => UserDataRoot.Instance.UserData;
    private Unit Fighter => User.unit.GetUnit(fighterId)!;

    [Screen("SoulBoostBoardScene", Header = Header.Type.FullCoin)]
    private static SceneObject View(UiKit ui)
    {
        SoulBoostBoardScene screen = null!;
        var tabs = ui.TabGroup(
            1024,
            96,
            [.. Enumerable.Range(1, PlentyFunction.PLENTY_RANK_MAX).Select(static board => (Phrase)$"{board}")]
        );
        var progress = tabs
            .tabButtons.Select(tab =>
            {
                UiKit.At(tab.words, .5f, .5f, 0, 16);
                UiKit.At(tab.lockSign, 0, .5f, 34);
                var share = UiKit.At(ui.Label("", new TextStyle(23, 800), width: 130, align: Align.Center), .5f, .5f, 0, -27);
                var sign = UiKit.At(ui.Icon("check", 30, Tint.White), 1, .5f, -30, 14);
                foreach (var mark in new SceneObject[] { share.Owner, sign.Owner })
                    mark.SetParent(tab.Owner, keepWorld: false);
                return (sign, share);
            })
            .ToArray();
        var view = BoostBoard.Make(ui, panel => screen.Tap(panel));
        var icon = ui.FrameIcon(132);
        icon.button!.onClick += () => screen.Root.OpenFighter(Rise.Fighter(screen.Fighter));
        var (left, right) = (ui.IconButton("back", size: 84), ui.IconButton("next", size: 84));
        left.onClick += () => screen.GoOn(-1);
        right.onClick += () => screen.GoOn(1);
        foreach (var part in new Element[] { UiKit.TopLeft(icon, 22, 22), UiKit.TopLeft(left, 22, 870), UiKit.TopLeft(right, 918, 870) })
            part.Object.SetParent(view.Owner, keepWorld: false);
        var (title, text) = (ui.Label("", Style.Cell, Tint.Text, 850), ui.Label("", Style.Caption, Tint.Soft, 850));
        foreach (var words in new[] { title, text })
            words.Overflow = Overflow.Fit;
        var (rises, price) = (StatRise.Make(ui, 500, ShownRises), PriceRow.Make(ui, 104, isCentred: false));
        price.Owner.Rect.Pivot = new(0, 1);
        var detail = ui.IconButton("info", size: 84);
        detail.onClick += () => screen.OpenDetail();
        var info = ui.Surface(
            Surfaces.Paper(),
            1024,
            340,
            UiKit.TopLeft(detail, 914, 20),
            UiKit.TopLeft(title, 42, 22),
            UiKit.TopLeft(text, 42, 72),
            UiKit.TopLeft(rises, 42, 120),
            UiKit.TopLeft(price, 566, 130)
        );
        var news = ui.News(1024);
        var entrust = ui.Button(Texts.Slb.ChooseForMe, ButtonLook.Night, 276, 112);
        var bunch = ui.Button(Texts.Slb.AllBoards, ButtonLook.Night, 276, 112);
        var boost = ui.Button(ui.Of(Texts.Slb.OpenFor, "22,500"), out var boostWords, width: 428, height: 112, icon: "up");
        boostWords.Overflow = Overflow.Fit;
        boost.isPaying = true;
        return ui.Page(
            PageKind.Actions,
            Texts.Slb.RiseBoard,
            frame =>
                screen = new SoulBoostBoardScene(frame)
                {
                    tabs = tabs,
                    progress = progress,
                    view = view,
                    icon = icon,
                    infoTitle = title,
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
    /// <param name="panels">The panels that were chosen when the player left.</param>
    /// <param name="isPlentyTutorial">The player comes from the introduction of awakening.</param>
    public void Setting(int fighterId, int boardClass = 0, IReadOnlyList<int>? panels = null, bool isPlentyTutorial = false) =>
        (this.fighterId, this.boardClass, chosenBefore, this.isPlentyTutorial) = (fighterId, boardClass, panels ?? [], isPlentyTutorial);

    protected override void OnCreate()
    {
        base.OnCreate();
        tabs.SetOnTabChangeEvent(index => Turn(index + 1));
        entrustButton.onClick += () => Run(Entrust());
        bunchButton.onClick += () => Run(OpenMany());
        boostButton.onClick += () => Run(Open());
    }

    protected override IEnumerator Load()
    {
        // Without a fighter, the first of the party is shown.
        if (User.unit.GetUnit(fighterId) == null)
            fighterId =
                User.party.partyInfo.ElementAtOrDefault(User.party.activePartyIndex)?.characters.FirstOrDefault()?.characterId is { } leader
                && User.unit.GetUnit(leader) != null
                    ? leader
                    : User.unit.unitInfo[0].id;
        yield break;
    }

    protected override void Show()
    {
        if (boardClass < 1 || boardClass > PlentyFunction.PLENTY_RANK_MAX)
            boardClass = Fighter.boost.Count;
        Title = Words.OfFighter(World, fighterId);
        news.SetText(Words.Of(World, Texts.Slb.AwakenedBoards));
        Turn(boardClass);
        // What they cost or need may have changed meanwhile.
        foreach (var panel in chosenBefore)
            if (CanChoose(panel))
                chosen.Add(panel);
        chosenBefore = [];
        if (chosen.Count > 0)
            ShowChoice();
        view.Centre();
    }

    /// <summary>After the last board comes the first.</summary>
    private void GoOn(int step) => Turn((boardClass - 1 + step + PlentyFunction.PLENTY_RANK_MAX) % PlentyFunction.PLENTY_RANK_MAX + 1);

    private void Turn(int number)
    {
        boardClass = number;
        tabs.Setup(number - 1);
        looked = -1;
        chosen.Clear();
        Refresh();
    }

    private void Refresh()
    {
        var fighter = Fighter;
        var isReached = boardClass <= fighter.boost.Count;
        board =
            BoardPlan.Of(
                DataBaseRoot.Original,
                fighterId,
                boardClass,
                isReached ? fighter.boost[boardClass - 1].Released : 0,
                IsAwakened(fighter),
                User.Tutorial.IsGuidePaying(fighterId)
            ) ?? throw new InvalidDataException($"Fighter {fighterId} has no board {boardClass}.");
        icon.ShowOwn(fighterId, fighter.level, UserDataRoot.Instance.characterParameter.GetRank(fighterId))
            .Awakened(UserDataRoot.Instance.characterParameter.GetPlentyRank(fighterId));
        var level = $"{Words.Of(World, Texts.Com.Lv, fighter.level)} / {Rise.Fighter(fighter).level_max}";
        Count = $"{level}   {StoryFunction.Mine.GetClassName(boardClass)}: {CountWords()}";
        tabs.SetLockTab(Enumerable.Range(fighter.boost.Count, Math.Max(0, PlentyFunction.PLENTY_RANK_MAX - fighter.boost.Count)));
        var hasMore = false;
        foreach (var (i, (full, share)) in progress.Index())
        {
            var plan = PlanOf(fighter, i + 1);
            hasMore |= plan == null || plan.OpenCount < plan.PanelCount;
            var (isFull, isPlentyFull) = (plan != null && IsFull(fighter, plan), plan != null && IsPlentyFull(fighter, plan));
            full.Enabled = isFull || isPlentyFull;
            share.Content = plan == null ? "" : $"{ProgressOf(fighter, i + 1)}%";
            share.Color = Style.Color(i == boardClass - 1 ? Tint.Ink : Tint.Lime);
            full.Color = isFull && isPlentyFull ? Style.Color(Tint.Gold) : share.Color;
        }
        // What an awakening brings is chosen on one board at a time.
        bunchButton.Owner.Active = hasMore;
        entrustButton.Owner.Active =
            !hasMore
            && UserDataRoot.Instance.characterParameter.GetPlentyRank(fighterId) > 0
            && boardClass <= fighter.boost.Count
            && board.Panels.Any(static panel => panel.boost_id >= BoardPlan.AwakeningCore);
        news.Owner.Active = UserDataRoot.Instance.characterParameter.GetPlentyRank(fighterId) > 0;
        Arrange();
        // There is nothing to choose yet, but much to look forward to.
        if (looked < 0 && IsCoreLeft && !board.CanRise(fighter.level))
            looked = BoardPlan.ClassUp;
        ShowChoice();
    }

    /// <summary>The last board has no core to open.</summary>
    private string CountWords()
    {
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

    /// <summary>All panels are open, and the way to the next board is not.</summary>
    private bool IsCoreLeft => board.OpenCount == board.PanelCount && board.Next != null && !IsOpen(BoardPlan.ClassUp);

    /// <summary>Null for a board that the fighter doesn't have yet.</summary>
    private static BoardPlan? PlanOf(Unit fighter, int number) =>
        number <= fighter.boost.Count
            ? BoardPlan.Of(DataBaseRoot.Original, fighter.id, number, fighter.boost[number - 1].Released, IsAwakened(fighter))
            : null;

    internal static int ProgressOf(Unit fighter, int number) => PlanOf(fighter, number)?.Progress(number < fighter.boost.Count) ?? 0;

    /// <summary>All panels but those of the awakening are open.</summary>
    private static bool IsFull(Unit fighter, BoardPlan plan) =>
        plan.OpenCount == plan.PanelCount && (plan.Next == null || plan.Class < fighter.boost.Count);

    private static bool IsPlentyFull(Unit fighter, BoardPlan plan) =>
        IsAwakened(fighter) && plan.Panels.All(panel => panel.boost_id < BoardPlan.AwakeningCore || plan.IsOpen(panel.boost_id));

    internal static bool IsAwakened(Unit fighter) =>
        PlentyFunction.IsPlentySettingChara(fighter.id) && PlentyFunction.IsAvailablePlentyRank(fighter);

    private void ShowChoice()
    {
        var (id, number, panels) = (fighterId, boardClass, chosen.ToArray());
        Root.RememberSetup(this, screen => screen.Setting(id, number, panels));
        var fighter = Fighter;
        var isReached = boardClass <= fighter.boost.Count;
        view.Show(fighterId, board, chosen, looked, isReached, isPassed: boardClass < fighter.boost.Count);
        List<int> shown =
            chosen.Count > 0 ? chosen
            : looked >= 0 ? [looked]
            : [];
        infoTitle.Content = shown.Count switch
        {
            0 => Words.Of(World, Texts.Slb.OpenBoard, boardClass),
            1 => NameOf(shown[0]),
            _ => Words.Of(World, Texts.Slb.ChosenPanels, shown.Count),
        };
        infoText.Content = shown.Count == 0 ? Hint(isReached) : Missing(shown[0]);
        rises.Owner.Active = price.Owner.Active = shown.Count > 0;
        change = null;
        detailButton.Owner.Active = shown.Count == 1 && IsLarge(shown[0]);
        if (shown.Count > 0)
        {
            rises.Show(RisesTo(Rise.Fighter(fighter), Rise.Fighter(fighter, BoardsWith(fighter, [(boardClass, shown)]))));
            price.Show(board, [.. shown.Where(panel => !IsOpen(panel))], fighterId);
            price.Transform.LocalScale = new(price.Count > MostLarge ? .64f : .96f);
        }
        var coins = chosen.Count > 0 ? board.PriceOf(chosen).Coins : 0;
        boostWords.Content = coins > 0 ? Words.Of(World, Texts.Slb.OpenFor, Numbers.Grouped(coins)) : Words.Of(World, Texts.Slb.OpenPanels);
        if (coins > 0 && coins <= User.Item.quib)
            infoText.Content = Words.Of(World, Texts.Slb.CoinsLeft, Numbers.Grouped(coins), Numbers.Grouped(User.Item.quib - coins));
        if (chosen.Count > 0)
            boostButton.Active(isForce: true);
        else
            boostButton.Disable(isForce: true);
    }

    /// <summary>Power first. What finds no room on the page stands behind the button beside it.</summary>
    private Rise[] RisesTo(Data.Characters.CharacterMasterProxy before, Data.Characters.CharacterMasterProxy after)
    {
        Rise power = new(Texts.Com.Power, before.combat_power, after.combat_power);
        Rise[] all = [.. power.Before == power.After ? [] : new[] { power }, .. Rise.Between(before, after)];
        if (all.Length > ShownRises && !detailButton.Owner.Active)
        {
            change = (before, after);
            detailButton.Owner.Active = true;
        }
        return all;
    }

    private string Hint(bool isReached) =>
        isReached ? Words.Of(World, Texts.Slb.ChoosePanels) : Words.Of(World, Texts.Slb.BoardShut, boardClass);

    private string NameOf(int panel) =>
        panel == BoardPlan.ClassUp
            ? Words.Of(World, Texts.Slb.OpenBoard, boardClass + 1)
            : Words.Of(World, BoostFunction.GetParamName((BoostFunction.ParamType)(board.WorthOf(panel)?.boost_status1_id ?? 0)));

    private bool IsOpen(int panel) => panel == BoardPlan.ClassUp ? boardClass < Fighter.boost.Count : board.IsOpen(panel);

    /// <summary>What stands between the player and a panel.</summary>
    private string Missing(int panel)
    {
        if (IsOpen(panel))
            return Words.Of(World, Kind.SLB, panel >= BoardPlan.AwakeningCore ? 411 : 406);
        var words = new List<string>();
        if (boardClass > Fighter.boost.Count)
            words.Add(Words.Of(World, Kind.SLB, 1010, StoryFunction.Mine.GetClassName(boardClass - 1)));
        if (panel == BoardPlan.ClassUp)
        {
            if (board.Next == null)
                return "";
            if (board.MissingPanels > 0)
                words.Add(Words.Of(World, Kind.SLB, 1008, board.MissingPanels));
            if (Fighter.level < board.NeededLevel && !board.CanRise(Fighter.level))
                words.Add(Words.Of(World, Kind.SLB, 1009, board.NeededLevel));
        }
        else if (board.MissingNeeds(panel) is > 0 and var missing)
            words.Add(Words.Of(World, Kind.SLB, 1026, missing));
        var gold = board.WorthOf(panel)?.awaken_cost - (User.Item.GetPlentyShard(fighterId)?.count ?? 0) ?? 0;
        if (gold > 0)
            words.Add(Words.Of(World, Kind.SLB, 1011, gold));
        var cost = board.PriceOf([.. chosen, panel]);
        if (words.Count == 0 && !chosen.Contains(panel) && !BoardCosts.IsPayable(cost, fighterId))
            words.Add(Words.Of(World, Texts.Cha.YouNeedMore, BoardCosts.Missing(cost, fighterId)));
        if (words.Count == 0 && panel == BoardPlan.AwakeningCore)
            words.Add(Words.Of(World, Texts.Slb.OpensOthers));
        return string.Join("  ·  ", words);
    }

    private void Tap(int panel)
    {
        // The core of the last board opens nothing.
        if (panel == BoardPlan.ClassUp && board.Next == null)
            return;
        looked = panel;
        // A core is bought alone.
        if (!chosen.Contains(panel) && chosen.Append(panel).Any(static other => other is BoardPlan.ClassUp or BoardPlan.AwakeningCore))
            chosen.Clear();
        if (chosen.Remove(panel))
            Keep();
        else if (CanChoose(panel))
        {
            chosen.Add(panel);
            Keep();
            if (!BoardCosts.IsPayable(board.PriceOf(chosen), fighterId))
                chosen.Remove(panel);
        }
        ShowChoice();
        // Explain the panel that was tapped, even when it can't be chosen.
        if (chosen.Contains(panel) || IsOpen(panel) || chosen.Count == 0)
            return;
        infoText.Content = $"{NameOf(panel)}: {Missing(panel)}";
    }

    private bool CanChoose(int panel) =>
        !IsOpen(panel)
        && boardClass <= Fighter.boost.Count
        && (panel == BoardPlan.ClassUp ? board.CanRise(Fighter.level) : board.With(chosen).CanOpen(panel));

    /// <summary>Panels that nothing holds any longer leave the choice.</summary>
    private void Keep()
    {
        var order = board.Order(chosen);
        chosen.Clear();
        chosen.AddRange(order);
    }

    private IEnumerator Entrust()
    {
        var question = Root.Confirm(Words.Of(World, Kind.SLB, 409));
        yield return question;
        if (!question.IsYes)
            yield break;
        chosen.Clear();
        chosen.AddRange(board.Route(price => BoardCosts.IsPayable(price, fighterId)));
        ShowChoice();
    }

    private IEnumerator Open()
    {
        var (fighter, panels) = (Fighter, chosen.ToList());
        var before = Rise.Fighter(fighter);
        var after = Rise.Fighter(fighter, BoardsWith(fighter, [(boardClass, panels)]));
        var (isYes, isPlenty) = (false, panels.Exists(static panel => panel >= BoardPlan.AwakeningCore));
        yield return Root.Open<BoostConfirmationDialog>(dialog =>
            dialog.Setting(before, after, board, panels, isPlenty, () => isYes = true)
        );
        if (!isYes || !BoardCosts.IsPayable(board.PriceOf(panels), fighterId))
            yield break;

        var (isDone, rises) = (false, panels.Contains(BoardPlan.ClassUp));
        if (rises)
            yield return ClientRequest.Instance.UnlockBoostBoard(
                new UnlockBoostBoardRequest(0, fighterId, boardClass + 1, 0, TimeFunction.NowUnixTime),
                _ => isDone = true
            );
        else
            yield return ClientRequest.Instance.UnlockBoostPanel(
                new UnlockBoostPanelRequest(0, fighterId, boardClass, panels, 0, TimeFunction.NowUnixTime),
                _ => isDone = true
            );
        if (isDone)
            yield return Celebrate(before, rises, isPlenty, panels.Contains(BoardPlan.AwakeningCore));
    }

    private IEnumerator OpenMany()
    {
        BoardTour? tour = null;
        yield return Root.Open<BoostBunchConfirmationDialog>(dialog => dialog.Setting(Fighter, wanted => tour = wanted));
        if (tour == null)
            yield break;
        var (before, isDone) = (Rise.Fighter(Fighter), false);
        List<BoardData> boards =
        [
            .. tour.Boards.Select(static part => new BoardData(
                (byte)part.Board.Class,
                [.. part.Panels.Select(panel => new PanelData((short)panel, (byte)(part.ForPrisms.Contains(panel) ? 1 : 0)))]
            )),
        ];
        yield return ClientRequest.Instance.UnlockBoostBoardBulk(
            new UnlockBoostBoardBulkRequest(0, (short)fighterId, boards, TimeFunction.NowUnixTime),
            _ => isDone = true
        );
        if (isDone)
            yield return Celebrate(before, tour.Boards.Any(static part => part.Panels.Contains(BoardPlan.ClassUp)), isPlenty: false);
    }

    private IEnumerator Celebrate(Data.Characters.CharacterMasterProxy before, bool isNewBoard, bool isPlenty, bool isCore = false)
    {
        General.UIHeader.Refresh();
        var (after, wasFull) = (Rise.Fighter(Fighter), board.MissingPanels == 0);
        Turn(boardClass);
        yield return Root.Open<BoostDoneDialog>(dialog =>
            dialog.Setting(before, after, isNewBoard ? Fighter.boost.Count : 0, isPlenty, isCore)
        );
        Turn(isNewBoard ? Fighter.boost.Count : boardClass);
        // The core can be opened now.
        if (!wasFull && board.MissingPanels == 0)
            view.Centre();
        if (Fighter.isBoostMax && Fighter.level >= after.level_max)
            PlayerEvents.Current.Raise(new CharacterGrown(fighterId));
    }

    /// <summary>The fighter's boards as they would be after a purchase.</summary>
    internal static List<BoostInfo> BoardsWith(Unit fighter, IEnumerable<(int Class, List<int> Panels)> more)
    {
        List<BoostInfo> boards = [.. fighter.boost.Select(static held => new BoostInfo(held))];
        foreach (var (number, panels) in more)
        {
            while (boards.Count < number)
                boards.Add(new(boards.Count + 1, fighter.id, 0, 0));
            boards[number - 1].AddReleaseFlag(panels);
            if (panels.Contains(BoardPlan.ClassUp) && boards.Count == number && number < PlentyFunction.PLENTY_RANK_MAX)
                boards.Add(new(number + 1, fighter.id, 0, 0));
        }
        return boards;
    }
}
