/*
 * Holds the dialogs around opening panels: a question before chosen panels are bought, the moment
 * shown afterwards, and a purchase over several boards at once. Each has a View that builds its
 * parts and a Setting that must give it its data before it is used. The two that ask don't buy
 * anything themselves, but call the action that Setting received. The one for several boards keeps
 * a BoardTour, worked out anew whenever the payment or the last board changes, and everything it
 * shows and hands over comes from that tour.
 */
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Fighters;
using Vortan.Game.Items;
using Unit = Vortan.Data.Player.UserData.UserUnit.UnitInfo;

namespace Vortan.Game.Growth;

/// <summary>Asks before the chosen panels are bought: what they give and what they cost.</summary>
public sealed class BoostConfirmationDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Does nothing until Setting puts the caller's action here.
    /// </summary>
    private Action decide = static () => { };

    public required StatRise rises { get; init; }
    public required SkillColumn skills { get; init; }
    public required PriceRow price { get; init; }
    public required Text held { get; init; }
    public required Text decideWords { get; init; }

    [Screen("BoostConfirmationDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The click handler below captures this variable, which is filled only when the box is
        // created. Nothing may press the button before that.
        BoostConfirmationDialog dialog = null!;
        var (rises, skills, price) = (
            StatRise.Make(ui, BoxDialogs.Inner, Rise.Most),
            SkillColumn.Make(ui, BoxDialogs.Inner),
            PriceRow.Make(ui, 130)
        );
        var held = ui.Paragraph("", BoxDialogs.Inner, color: Tint.Soft, align: Align.Center);
        var (no, yes) = (ui.CancelButton(), ui.Button("", out var decideWords, width: 400, height: 112, icon: "up"));
        yes.SetPaying();
        yes.seType = (ButtonExpansion.SeType)SystemCue.sys_soulboost_soulboostbutton;
        // The field is read at the press, so the action of the latest Setting is the one that
        // runs.
        yes.onClick += () => dialog.decide();
        return ui.Box(
            Texts.Slb.ConfirmPanels,
            frame =>
                dialog = new(frame)
                {
                    rises = rises,
                    skills = skills,
                    price = price,
                    held = held,
                    decideWords = decideWords,
                    buttons = [no, yes],
                },
            rises,
            skills,
            price,
            held,
            ui.Answers(no, yes)
        );
    }

    /// <summary>
    /// The values and skills shown are the differences between the two proxies, while price and
    /// coins are worked out from the board and the panel ids. The caller must pass panels that
    /// match what changed from before to after.
    /// </summary>
    public void Setting(
        CharacterMasterProxy before,
        CharacterMasterProxy after,
        BoardPlan board,
        IReadOnlyList<int> panels,
        bool isPlenty,
        Action decide
    )
    {
        this.decide = decide;
        Title = Words.Of(World, isPlenty ? Texts.Slb.ConfirmAwakeningPanels : Texts.Slb.ConfirmPanels);
        decideWords.Content = Words.Of(World, isPlenty ? Texts.Slb.Awaken : Texts.Slb.OpenNow);
        rises.Show(Rise.Between(before, after));
        // The awakening core gets a line of its own, ahead of the skills that differ between the
        // two states.
        skills.Show([
            .. panels.Contains(BoardPlan.AwakeningCore)
                ? [new SkillWords(Words.Of(World, Texts.Slb.AwakeningCoreOpened), "", "")]
                : Array.Empty<SkillWords>(),
            .. SkillWords.Between(World, before, after),
        ]);
        price.Show(board, panels, before.character_id);
        // Coins the player pays, and coins that are given for these panels.
        var (own, gift) = (board.PriceOf(panels).Coins, board.GiftFor(panels).Coins);
        // Without coins on either side there is nothing to tell, and the line disappears.
        held.Owner.Active = own + gift > 0;
        // A gift takes the place of the player's own price in the text, but the rest is always
        // what is held less the own price. With 2000 held and 500 to pay, the numbers are 500 and
        // 1500; with a gift of 300 and nothing to pay, 300 and 2000.
        held.Content = Words.Of(
            World,
            gift > 0 ? Texts.Slb.GuidePaysCoins : Texts.Slb.CoinsLeft,
            Numbers.Grouped(gift > 0 ? gift : own),
            Numbers.Grouped(Player.Item.quib - own)
        );
    }
}

/// <summary>Panels have made the fighter stronger, or have opened a new board.</summary>
public sealed class BoostDoneDialog(GrowthMoment.Parts parts) : GrowthMoment(parts)
{
    private const int BoardVoice = 206,
        LastBoardVoice = 207;

    /// <summary>
    /// Zero means that only panels were opened. Together with the flags it decides words, sounds
    /// and timing.
    /// </summary>
    private int newBoard;
    private bool isPlenty,
        isCore,
        isLast;

    public required SkillColumn skills { get; init; }
    public required Text comment { get; init; }

    [Screen("BoostDoneDialog")]
    private static SceneObject View(UiKit ui)
    {
        var skills = SkillColumn.Make(ui, Inner);
        var comment = ui.Paragraph("", Inner, color: Tint.Soft, align: Align.Center);
        return Build(
            ui,
            (animation, parts) =>
                new BoostDoneDialog(parts)
                {
                    animationContller = animation,
                    skills = skills,
                    comment = comment,
                },
            comment,
            skills
        );
    }

    /// <param name="newBoard">0 when only panels were opened.</param>
    /// <param name="isPlenty">Awakening panels were opened.</param>
    /// <param name="isCore">The core of an awakening was opened.</param>
    /// <param name="isLast">The purchase went on to the last board, so no further one is open.</param>
    public void Setting(
        CharacterMasterProxy before,
        CharacterMasterProxy after,
        int newBoard,
        bool isPlenty = false,
        bool isCore = false,
        bool isLast = false
    ) => (Before, After, this.newBoard, this.isPlenty, this.isCore, this.isLast) = (before, after, newBoard, isPlenty, isCore, isLast);

    /// <summary>
    /// Asks for the fighter as the player owns it now, so the purchase must have been booked by
    /// then. The test of newBoard comes first, and After isn't touched when only panels were
    /// opened.
    /// </summary>
    private bool HasOpenedLast => newBoard > 0 && Player.unit.GetUnit(After!.character_id)?.HighestBoard?.Next == null;
    /// <summary>
    /// A new board or an awakening core gets the greater fanfare, the longer gathering, a voice and
    /// a comment.
    /// </summary>
    private bool IsGreat => newBoard > 0 || isCore;
    protected override SystemCue Fanfare => IsGreat ? SystemCue.sys_soulboost_class_up : SystemCue.sys_soulboost_complete;
    protected override float Gathering => IsGreat ? 1.1f : .4f;
    /// <summary>
    /// The order matters when several are true: a core goes before a new board, and a new board
    /// before awakening panels.
    /// </summary>
    protected override string Word =>
        isCore ? Words.Of(World, Texts.Slb.AwakeningCoreOpened)
        : newBoard > 0 ? Words.Of(World, Texts.Slb.BoardOpened, newBoard)
        : isPlenty ? Words.Of(World, Texts.Slb.AwakeningPanelsOpened)
        : Words.Of(World, Texts.Slb.PanelsOpened);

    protected override void ShowNews()
    {
        // Without both states there is nothing to compare, and the list is emptied.
        skills.Show(Before == null || After == null ? [] : SkillWords.Between(World, Before, After));
        // The comment speaks of what is open next, so it is hidden after ordinary panels and when
        // the caller says that the last board was reached.
        comment.Owner.Active = IsGreat && !isLast;
        comment.Content = IsGreat ? Words.Of(World, isCore ? Texts.Slb.AwakeningPanelsAreOpen : Texts.Slb.NextBoardIsOpen) : "";
    }

    public override void DoneStart()
    {
        if (IsGreat)
            General.Sounds.PlaySystemVoice(HasOpenedLast ? LastBoardVoice : BoardVoice);
        base.DoneStart();
    }
}

/// <summary>Buys everything that the player can pay for, over several boards.</summary>
public sealed class BoostBunchConfirmationDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Null until Setting has run. The fighter property then falls back on the first unit of the
    /// player.
    /// </summary>
    private Unit? named;
    private Action<BoardTour> decide = static _ => { };
    /// <summary>
    /// Set by ShowTour. Decide, Grown and OnDetail read it and need ShowTour to have run.
    /// </summary>
    private BoardTour tour = null!;
    private BoardTour.Mode mode;

    /// <summary>Panels are opened up to this board; 0 when there is nothing to open.</summary>
    private int last;

    /// <summary>The last board as the player left a payment, for those that were seen before.</summary>
    private int kept;
    /// <summary>
    /// Payments shown since the last Setting. A payment that isn't in here yet starts at its
    /// furthest board.
    /// </summary>
    private readonly HashSet<BoardTour.Mode> seen = [];

    /// <summary>Boards on which the payment opens something.</summary>
    private int[] reached = [];

    public required TabButtonGroup payment { get; init; }
    public required Text upTo { get; init; }
    public required BoardTabs boards { get; init; }
    public required ButtonExpansion less { get; init; }
    public required ButtonExpansion more { get; init; }
    public required CombatUpWindow power { get; init; }
    public required ButtonExpansion detail { get; init; }
    public required PriceRow price { get; init; }
    public required Text nothing { get; init; }
    public required ButtonExpansion yes { get; init; }

    [Screen("BoostBunchConfirmationDialog")]
    private static SceneObject View(UiKit ui)
    {
        BoostBunchConfirmationDialog dialog = null!;
        var payment = ui.TabGroup(BoxDialogs.Inner, 76, Texts.Slb.WithJars, Texts.Slb.WithBoth, Texts.Slb.WithPrisms);
        // The index of a tab is cast to the mode, and Setup casts it back, so the tabs must stand
        // in the order of the enum's values.
        payment.SetOnTabChangeEvent(tab => dialog.Pay((BoardTour.Mode)tab));
        var (less, more) = (ui.IconButton("minus", size: 84), ui.IconButton("plus", size: 84));
        var (upTo, boards) = (ui.Label("", Style.Cell, Tint.Text, 560, Align.Center), BoardTabs.Make(ui, BoxDialogs.Inner - 192));
        // Tabs count from 0 and boards from 1: the third tab, 2, chooses board 3.
        boards.group.SetOnTabChangeEvent(tab => dialog.Choose(tab + 1));
        var (power, price) = (ui.PowerUp(BoxDialogs.Inner), PriceRow.Make(ui, 130));
        var detail = ui.Button(Texts.Slb.WhatChanged, ButtonLook.Light, BoxDialogs.Inner, 92);
        detail.onClick += () => dialog.OnDetail();
        var nothing = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        var (no, yes) = (ui.CancelButton(), ui.Button(Texts.Slb.OpenPanels, width: 400, height: 112, icon: "up"));
        // Steps through the boards that the payment reaches and skips the others: with 2, 3 and 5
        // reached, minus goes from 5 to 3. Last and First throw when nothing matches, so ShowTour
        // must switch the buttons off at either end.
        less.onClick += () => dialog.Choose(dialog.reached.Last(board => board < dialog.last));
        more.onClick += () => dialog.Choose(dialog.reached.First(board => board > dialog.last));
        yes.SetPaying();
        yes.seType = (ButtonExpansion.SeType)SystemCue.sys_soulboost_soulboostbutton;
        yes.onClick += () => dialog.Run(dialog.Decide());
        var law = ui.Button(Texts.Com.AboutShop, ButtonLook.Light, BoxDialogs.Inner, 80);
        law.onClick += static () => WebViewPopup.OpenCommercialTransaction();
        return ui.Box(
            Texts.Slb.AllBoards,
            frame =>
                dialog = new(frame)
                {
                    payment = payment,
                    upTo = upTo,
                    boards = boards,
                    less = less,
                    more = more,
                    power = power,
                    detail = detail,
                    price = price,
                    nothing = nothing,
                    yes = yes,
                    buttons = [no],
                },
            payment,
            upTo,
            ui.Row(12, less, boards, more),
            nothing,
            power,
            detail,
            price,
            law,
            ui.Answers(no, yes)
        );
    }

    /// <param name="decide">Hears what is to be opened.</param>
    public void Setting(Unit fighter, Action<BoardTour> decide)
    {
        (named, this.decide, mode) = (fighter, decide, BoardTour.Mode.Soul);
        // Each payment starts afresh for the new fighter. The value in kept may stay, because it
        // isn't used at the first showing of a payment.
        seen.Clear();
    }

    private Unit fighter => named ?? Player.unit.unitInfo[0];

    /// <summary>Asks before prisms are spent. After a no the choice stays.</summary>
    private IEnumerator Decide()
    {
        // A tour that spends no prisms goes through without a question.
        if (tour.PanelsForPrisms > 0)
        {
            var sure = Root.Warn(Texts.Slb.ConfirmWithPrisms, no: Texts.Com.No, yes: Texts.Com.OpenAnyway);
            // The answer can be read only after the warning has closed.
            yield return sure;
            if (!sure.IsYes)
                yield break;
        }
        // Reached without a warning or after a yes. The tour is handed over as it was last shown,
        // and then the dialog closes.
        decide(tour);
        Root.CloseScene(closeTargetScene: this);
    }

    /// <summary>What one panel costs in prisms.</summary>
    private static int CrystalCost => Math.Max(1, Master.common_setting.Number("crystal_cost", 1));

    /// <summary>Guests of an event take jars and coins only.</summary>
    private bool IsGuest => Master.character_property_master.GetData(fighter.id) is { event_character_flag: 1 };

    /// <summary>
    /// Changes the payment. The last board is stored before Show replaces it, and the mode is set
    /// before Show because the tours are worked out with it.
    /// </summary>
    private void Pay(BoardTour.Mode wanted)
    {
        if (wanted != BoardTour.Mode.Soul && IsGuest)
        {
            // The touch has already moved the tab, so it is put back to the payment that still
            // holds.
            payment.Setup((int)mode);
            Run(Root.Notice(Texts.Slb.NoPrismsForFighter));
            return;
        }
        // Back from the mixed payment, the board counts that was chosen before it.
        if ((mode, wanted) != (BoardTour.Mode.Soul_Crystal, BoardTour.Mode.Soul))
            kept = last;
        mode = wanted;
        Show();
        Fit();
    }

    /// <summary>
    /// Works out for the current payment which tabs are locked, which boards can be reached and
    /// where the choice starts, then leaves the rest to ShowTour.
    /// </summary>
    protected override void Show()
    {
        payment.Setup((int)mode);
        // A payment is locked when even a tour up to the highest board opens nothing. Jars aren't
        // tested, so that tab never gets into this list.
        payment.SetLockTab(
            new[] { BoardTour.Mode.Soul_Crystal, BoardTour.Mode.Crystal }
                .Where(other => TourUpTo(PlentyFunction.PLENTY_RANK_MAX, other).Boards.Count == 0)
                .Select(static other => (int)other)
        );
        // What can buy nothing takes no touch. For guests of an event the tab tells why.
        if (!IsGuest)
            foreach (var tab in payment.tabButtons)
                tab.IsOff |= tab.lockSign.Enabled;
        // Less and more take the last smaller and the first greater entry, so they rely on the
        // tour listing its boards in rising order.
        reached = [.. TourUpTo(PlentyFunction.PLENTY_RANK_MAX).Boards.Select(static part => part.Board.Class)];
        // Zero when nothing can be opened, since the array is then empty.
        var most = reached.LastOrDefault();
        // Add runs first and is false for a payment seen before, so each payment is recorded
        // whatever the other tests say. Leaving jars at board 3 stores 3; coming back from the
        // mixed payment gives 3 again if jars still reach it, otherwise the furthest board. The
        // mixed payment itself always starts at its furthest.
        var isKept = !seen.Add(mode) && mode != BoardTour.Mode.Soul_Crystal && kept > 0 && kept <= most;
        last = isKept ? kept : most;
        ShowTour();
    }

    private void Choose(int board)
    {
        last = board;
        ShowTour();
        // ShowTour switches rows on and off, so the box is fitted after it.
        Fit();
    }

    private bool IsPayable(BoardPrice price) => BoardCosts.IsPayable(price, fighter.id);

    /// <summary>
    /// Works out a tour and changes nothing in the dialog, so Show can also use it to test other
    /// payments. What isn't given is taken from the current mode and the real purse. Prisms count
    /// as whole panels: 25 stones at 10 a panel pay for 2. The cost is at least 1, so the division
    /// can't fail.
    /// </summary>
    private BoardTour TourUpTo(int number, BoardTour.Mode? with = null, Func<BoardPrice, bool>? isPayable = null) =>
        BoardTour.Of(
            Master,
            fighter.id,
            fighter.level,
            [.. fighter.boost.Select(static board => board.Released)],
            number,
            isPayable ?? IsPayable,
            with ?? mode,
            Player.Item.Stones / CrystalCost
        );

    /// <summary>Shows the price of the next panel when only coins are missing.</summary>
    private void ShowWhyNothing()
    {
        // Filled from inside the test below. The tour itself is thrown away; it is run only to
        // learn which prices it asks about.
        BoardPrice? missing = null;
        TourUpTo(
            PlentyFunction.PLENTY_RANK_MAX,
            isPayable: price =>
            {
                // Keeps the first price that needs more coins than the player holds; later ones
                // don't replace it.
                if (price.Coins > Player.Item.quib)
                    missing ??= price;
                return IsPayable(price);
            }
        );
        // The price is asked again without its coins. If it can be paid then, coins were all that
        // was missing. This is done for jars only.
        var isCoins = mode == BoardTour.Mode.Soul && missing != null && IsPayable(missing with { Coins = 0 });
        // ShowTour has just hidden the price and shown the text. Here one of the two is chosen.
        price.Owner.Active = isCoins;
        nothing.Owner.Active = !isCoins;
        if (isCoins)
            price.Show(missing!, fighter.id);
        nothing.Content = Words.Of(World, Texts.Slb.NothingMoreToOpen);
    }

    /// <summary>
    /// The fighter as it would be with the panels of the tour opened. It is worked out at each
    /// reading, so ShowTour keeps the result instead of reading it twice.
    /// </summary>
    private CharacterMasterProxy Grown =>
        Rise.Fighter(fighter, SoulBoostBoardScene.BoardsWith(fighter, tour.Boards.Select(static part => (part.Board.Class, part.Panels))));

    private void OnDetail()
    {
        // A core has no values of its own to list.
        if (tour.Boards.All(static part => part.Panels is [BoardPlan.ClassUp]))
            Run(Root.Notice(Texts.Slb.CoreAlone));
        else
            Root.Open<RankUpStatusUpDetailDialog>(dialog => dialog.Setting(Rise.Fighter(fighter), Grown));
    }

    /// <summary>
    /// Brings all rows in line with last, and must run after each change of it or of the mode.
    /// </summary>
    private void ShowTour()
    {
        tour = TourUpTo(last);
        // Grown reads the tour, so the tour must be replaced first.
        var (hasSome, grown) = (tour.Boards.Count > 0, Grown);
        upTo.Owner.Active = hasSome;
        upTo.Content = Words.Of(World, Texts.Slb.UpToBoard, last);
        boards.Show(fighter, grown.boostSkills, last, choices: reached);
        // Off when no reached board lies below or above, which is what keeps the searches behind
        // the two buttons from failing.
        less.Enable(Array.Exists(reached, board => board < last));
        more.Enable(Array.Exists(reached, board => board > last));
        nothing.Owner.Active = !hasSome;
        power.Owner.Active = detail.Owner.Active = price.Owner.Active = hasSome;
        yes.Enable(hasSome);
        if (!hasSome)
        {
            // Must come after the rows are hidden, because it may show the price again.
            ShowWhyNothing();
            return;
        }
        power.Setup(Rise.Fighter(fighter).combat_power, grown.combat_power);
        power.addNumGroup.Alpha = 1;
        // The tour counts panels, the row wants prisms: 3 panels at 5 each make 15.
        price.Show(tour.Price, fighter.id, tour.PanelsForPrisms * CrystalCost);
    }
}
