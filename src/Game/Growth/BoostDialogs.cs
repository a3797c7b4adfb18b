using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Items;
using Unit = Vortan.Data.Player.UserData.UserUnit.UnitInfo;

namespace Vortan.Game.Growth;

/// <summary>What the chosen panels give and take, before they are opened.</summary>
public sealed class BoostConfirmationDialog(BoxFrame frame) : BoxDialog(frame)
{
    private Action decide = static () => { };

    public required StatRise rises { get; init; }

    /// <summary>What he learns.</summary>
    public required SkillColumn skills { get; init; }
    public required PriceRow price { get; init; }

    [Screen("BoostConfirmationDialog")]
    private static SceneObject View(UiKit ui)
    {
        BoostConfirmationDialog dialog = null!;
        var (rises, skills, price) = (
            StatRise.Make(ui, BoxDialogs.Inner, 14),
            SkillColumn.Make(ui, BoxDialogs.Inner, 2),
            PriceRow.Make(ui)
        );
        var (no, yes) = (ui.CancelButton(), ui.Button(Texts.Slb.OpenPanels, width: 400, height: 112, icon: "up"));
        yes.isPaying = true;
        yes.onClick += () => dialog.decide();
        return ui.Box(
            ui.Of(Kind.SLB, 1001),
            frame =>
                dialog = new(frame)
                {
                    rises = rises,
                    skills = skills,
                    price = price,
                    buttons = [no, yes],
                },
            rises,
            skills,
            price,
            ui.Answers(no, yes)
        );
    }

    public void Setting(CharacterMasterProxy before, CharacterMasterProxy after, BoardPrice cost, bool isPlenty, Action decide)
    {
        this.decide = decide;
        Title = Words.Of(World, Kind.SLB, isPlenty ? 1016 : 1001);
        Rise strength = new(Texts.Com.Power, before.combat_power, after.combat_power);
        rises.Show([.. strength.Before == strength.After ? [] : new[] { strength }, .. Rise.Between(before, after)]);
        skills.Show(SkillWords.Between(World, before, after));
        price.Show(cost, before.character_id);
    }
}

/// <summary>Panels have made the fighter stronger, or a new board has opened for him.</summary>
public sealed class BoostDoneDialog(GrowthMoment.Parts parts) : GrowthMoment(parts)
{
    internal const int PanelFanfare = 703,
        BoardFanfare = 704;

    private int newBoard;
    private bool isPlenty;

    public required SkillColumn skills { get; init; }

    [Screen("BoostDoneDialog")]
    private static SceneObject View(UiKit ui)
    {
        var skills = SkillColumn.Make(ui, Inner, BoostBunchConfirmationDialog.MostAbilities);
        return Build(ui, (animation, parts) => new BoostDoneDialog(parts) { animationContller = animation, skills = skills }, skills);
    }

    /// <param name="newBoard">0 when only panels were opened.</param>
    /// <param name="isPlenty">The panels of an awakening.</param>
    public void Setting(CharacterMasterProxy before, CharacterMasterProxy after, int newBoard, bool isPlenty = false) =>
        (Before, After, this.newBoard, this.isPlenty) = (before, after, newBoard, isPlenty);

    protected override int Fanfare => newBoard > 0 ? BoardFanfare : PanelFanfare;
    protected override float Gathering => newBoard > 0 ? 1.1f : .4f;
    protected override string Word =>
        newBoard > 0 ? Words.Of(World, Texts.Slb.BoardOpened, newBoard)
        : isPlenty ? Words.Of(World, Kind.SLB, 1018)
        : Words.Of(World, Texts.Slb.PanelsOpened);

    protected override void ShowNews() => skills.Show(Before == null || After == null ? [] : SkillWords.Between(World, Before, After));
}

/// <summary>Everything that the player can pay for, over as many boards as he wants.</summary>
public sealed class BoostBunchConfirmationDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>So many do all boards of a fighter teach.</summary>
    internal const int MostAbilities = 3;

    private Unit? named;
    private Action<BoardTour> decide = static _ => { };
    private BoardTour tour = null!;
    private int last;
    private BoardTour.Mode mode;

    public required TabButtonGroup payment { get; init; }
    public required Text upTo { get; init; }
    public required ButtonExpansion less { get; init; }
    public required ButtonExpansion more { get; init; }
    public required CombatUpWindow power { get; init; }
    public required StatRise rises { get; init; }

    /// <summary>What he learns.</summary>
    public required SkillColumn skills { get; init; }
    public required PriceRow price { get; init; }
    public required Text nothing { get; init; }
    public required ButtonExpansion yes { get; init; }

    [Screen("BoostBunchConfirmationDialog")]
    private static SceneObject View(UiKit ui)
    {
        BoostBunchConfirmationDialog dialog = null!;
        var payment = ui.TabGroup(BoxDialogs.Inner, 76, Texts.Slb.WithJars, Texts.Slb.WithBoth, Texts.Slb.WithPrisms);
        payment.SetOnTabChangeEvent(tab => dialog.Pay((BoardTour.Mode)tab));
        var (less, more) = (ui.IconButton("minus", size: 84), ui.IconButton("plus", size: 84));
        var upTo = ui.Label("", Style.Cell, Tint.Text, 560, Align.Center);
        var (power, rises, price) = (
            ui.PowerUp(BoxDialogs.Inner),
            StatRise.Make(ui, BoxDialogs.Inner, 16, rowHeight: 42),
            PriceRow.Make(ui)
        );
        var skills = SkillColumn.Make(ui, BoxDialogs.Inner, MostAbilities);
        var nothing = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        var (no, yes) = (ui.CancelButton(), ui.Button(Texts.Slb.OpenPanels, width: 400, height: 112, icon: "up"));
        less.onClick += () => dialog.Choose(dialog.last - 1);
        more.onClick += () => dialog.Choose(dialog.last + 1);
        yes.isPaying = true;
        yes.onClick += () => dialog.decide(dialog.tour);
        return ui.Box(
            Texts.Slb.AllBoards,
            frame =>
                dialog = new(frame)
                {
                    payment = payment,
                    upTo = upTo,
                    less = less,
                    more = more,
                    power = power,
                    rises = rises,
                    skills = skills,
                    price = price,
                    nothing = nothing,
                    yes = yes,
                    buttons = [no, yes],
                },
            payment,
            ui.Row(40, less, upTo, more),
            nothing,
            power,
            rises,
            skills,
            price,
            ui.Answers(no, yes)
        );
    }

    /// <param name="decide">Hears what is to be opened.</param>
    public void Setting(Unit fighter, Action<BoardTour> decide) =>
        (named, this.decide, last, mode) = (fighter, decide, PlentyFunction.PLENTY_RANK_MAX, BoardTour.Mode.Soul);

    private Unit fighter => named ?? UserDataRoot.Instance.UserData.unit.unitInfo[0];

    /// <summary>What one panel costs in prisms.</summary>
    private static int CrystalCost => Math.Max(1, DataBaseRoot.Original.common_setting.Number("crystal_cost", 1));

    private void Pay(BoardTour.Mode wanted)
    {
        mode = wanted;
        Show();
        Fit();
    }

    protected override void Show()
    {
        payment.Setup((int)mode);
        // Guests of an event take no prisms.
        payment.Owner.Active = DataBaseRoot.Original.character_property_master.GetData(fighter.id) is not { event_character_flag: 1 };
        tour = TourUpTo(PlentyFunction.PLENTY_RANK_MAX);
        last = tour.Boards.Select(static part => part.Board.Class).DefaultIfEmpty(fighter.boost.Count).Max();
        ShowTour();
    }

    private void Choose(int number)
    {
        var wanted = TourUpTo(number);
        if (wanted.Boards.Count == 0 || number > last && wanted.Boards.All(part => part.Board.Class < number))
            return;
        (tour, last) = (wanted, number);
        ShowTour();
        Fit();
    }

    private BoardTour TourUpTo(int number) =>
        BoardTour.Of(
            DataBaseRoot.Original,
            fighter.id,
            fighter.level,
            [.. fighter.boost.Select(static board => board.Released)],
            number,
            price => BoardCosts.IsPayable(price, fighter.id),
            mode,
            UserDataRoot.Instance.UserData.Item.Stones / CrystalCost
        );

    /// <summary>The purse is too small, the next board waits for a higher level, or nothing is left.</summary>
    private void ShowWhyNothing()
    {
        BoardPlan[] boards =
        [
            .. fighter.boost.Select((held, i) => BoardPlan.Of(DataBaseRoot.Original, fighter.id, i + 1, held.Released, isAwakened: false)!),
        ];
        var board = boards[^1];
        // Half a board opens the next one, so much may be left on those before it.
        var missing =
            boards.Reverse().Select(BoardCosts.CheapestNext).FirstOrDefault(static price => price != null)
            ?? (board.Next != null && board.CanRise(fighter.level) ? board.PriceOf([BoardPlan.ClassUp]) : null);
        price.Owner.Active = missing != null;
        if (missing != null && mode == BoardTour.Mode.Crystal)
            price.Show(BoardPrice.Of([]), fighter.id, CrystalCost);
        else if (missing != null)
            price.Show(missing, fighter.id);
        nothing.Content =
            missing != null ? Words.Of(World, Kind.SLB, 1035)
            : board.Next == null ? Words.Of(World, Kind.SLB, 1036)
            : $"{Words.Of(World, Texts.Slb.OpenBoard, board.Class + 1)}: {Words.Of(World, Kind.SLB, 1009, board.NeededLevel)}";
    }

    private void ShowTour()
    {
        var hasSome = tour.Boards.Count > 0;
        upTo.Content = Words.Of(World, Texts.Slb.UpToBoard, last);
        nothing.Owner.Active = !hasSome;
        power.Owner.Active = rises.Owner.Active = skills.Owner.Active = price.Owner.Active = hasSome;
        if (hasSome)
            yes.Active(isForce: true);
        else
            yes.Disable(isForce: true);
        if (!hasSome)
        {
            ShowWhyNothing();
            return;
        }
        var (before, after) = (
            Rise.Fighter(fighter),
            Rise.Fighter(
                fighter,
                SoulBoostBoardScene.BoardsWith(fighter, tour.Boards.Select(static part => (part.Board.Class, part.Panels)))
            )
        );
        power.Setup(before.combat_power, after.combat_power);
        power.addNumGroup.Alpha = 1;
        rises.Show(Rise.Between(before, after));
        skills.Show(SkillWords.Between(World, before, after));
        price.Show(tour.Price, fighter.id, tour.PanelsForPrisms * CrystalCost);
    }
}
