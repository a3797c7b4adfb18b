/*
 * The page on which a masterwork is put together. Setting builds a selector from the places of the
 * plan, and Show lists those places and the costs beside what is picked and held. The selector is
 * shared with SyntheticEquipmentElementSelect, which writes its choice into it, and ShowPicked
 * redraws afterwards. DecideProc asks through SyntheticEquipmentConfirm, sends the picked ids to
 * the server, shows the piece and leaves. The first plan takes another way throughout: the guide
 * lends the pieces, the costs count as met, and a lesson follows instead of the way back.
 */
using Vortan.Api;
using Vortan.Data.Rules;
using Vortan.Game.Items;
using Vortan.Game.Tutorial;
using Category = Vortan.Rules.Master.ItemCategory.Type;
using Plan = Vortan.Rules.Master.super_equipment_blueprint.Data;

namespace Vortan.Game.Equipment;

/// <summary>One masterwork: what its plan asks for, beside what the player has and has picked.</summary>
public sealed partial class SyntheticEquipmentEdit(PageFrame frame) : MenuPage(frame)
{
    /// <summary>A line of the plan: pieces that are picked for a place, or something that is simply paid.</summary>
    private sealed record Need(int Place, ItemParamData? Cost = null);

    private Plan? plan;
    /// <summary>
    /// Holds the ids picked for each place. It starts without places, so it can be read before
    /// Setting, and it is replaced when another plan comes.
    /// </summary>
    private SyntheticEquipmentElementSelector selector = new([]);

    /// <summary>What the guide has brought for the first masterwork.</summary>
    private EquipPiece[] lent = [];

    /// <summary>The first masterwork was made on this visit.</summary>
    private bool hasMade;

    public required RowCell goal { get; init; }
    /// <summary>
    /// A list of object because Need is private, and a public property may not expose a private
    /// type. The callbacks in View cast each entry back.
    /// </summary>
    public required ThingList<object> needs { get; init; }
    public required ButtonExpansion AutoButton { get; init; }
    public required ButtonExpansion DecideButton { get; init; }

    /// <summary>The player has everything besides the pieces.</summary>
    private bool CanPay => IsFirst || !Blueprints.CostsOf(Master, plan!).Exists(Purse.IsShort);
    private bool CanMake => selector.IsComplete && CanPay;
    /// <summary>
    /// False without a plan, since null does not equal the number.
    /// </summary>
    private bool IsFirst => plan?.item_id == Blueprints.FirstPlan;
    /// <summary>
    /// Turns the picked ids back into pieces for the confirm page, and looks among the lent ones
    /// for the first plan.
    /// </summary>
    private EquipPiece[] Picked => [.. (IsFirst ? lent : EquipPiece.All).Where(piece => selector.All.Contains(piece.Id))];

    protected override BackSceneInfo Behind => BackSceneInfo.To<SyntheticEquipmentSelect>();

    [Screen("SyntheticEquipmentEdit", Header = Header.Type.FullCoin)]
    private static SceneObject View(UiKit ui)
    {
        SyntheticEquipmentEdit screen = null!;
        var goal = ui.RowCell(1024, 190, (_, row) => screen.ShowGoal(row));
        goal.onPress = true;
        goal.SetOnButtonPressEvent(_ => screen.OpenBlueprintInfo());
        var needs = ui.Rows<object>((need, row) => screen.Show((Need)need, row), need => screen.Open((Need)need));
        var (clear, auto, decide) = (
            ui.Button(Texts.Cha.ClearChoice, ButtonLook.Light, 280, 104),
            ui.Button(Texts.Cha.PickForMe, ButtonLook.Light, 350, 104),
            ui.Button(Texts.Cha.Make, width: 350, height: 104, icon: "check")
        );
        clear.onClick += () => screen.OnResetAllSelect();
        auto.onClick += () => screen.PickForMe();
        decide.onClick += () => screen.Run(screen.DecideProc());
        return ui.Page(
            PageKind.Actions,
            Texts.Cha.Workshop,
            frame =>
                screen = new SyntheticEquipmentEdit(frame)
                {
                    goal = goal,
                    needs = needs,
                    AutoButton = auto,
                    DecideButton = decide,
                },
            goal,
            needs,
            ui.Row(22, clear, auto, decide)
        );
    }

    public void Setting(Plan plan)
    {
        // Opening the same plan again keeps the pieces that were picked for it.
        if (this.plan == plan)
            return;
        (this.plan, hasMade) = (plan, false);
        // The order matters: IsFirst reads the plan set just before, and the lent pieces are made
        // from the places of this new selector.
        selector = new(Blueprints.PlacesOf(plan));
        lent = IsFirst
            ?
            [
                .. selector.Places.Select(static place => new EquipPiece(
                    new(EquipListWindow.LentPiece, KindFor(place), false, [], 0, (int)EquipRank.RANK_C, false)
                )),
            ]
            : [];
    }

    /// <summary>
    /// A place with an ItemId of 0 or more wants just that kind. Otherwise the first kind in the
    /// order of the master data that is rare enough is taken, not the closest: for rarity 3 among
    /// 1, 2, 4, 3 it is the 4. First throws when no kind is rare enough.
    /// </summary>
    private static int KindFor(BlueprintPlace place) =>
        place.ItemId >= 0 ? place.ItemId : Master.item_equipment.data.First(kind => kind.rarity >= place.Rarity).item_id;

    /// <summary>Asks before the chosen pieces are forgotten.</summary>
    public override IEnumerator ChangeSceneCheckProc()
    {
        // With nothing picked there is nothing to lose, so the page changes without a question.
        if (!selector.All.Any())
            yield break;
        var question = Root.Confirm(Texts.Sye.LeaveWorkshop);
        yield return question;
        // A no keeps the player here with the picks untouched. A yes also empties the selector, so
        // they are not waiting on the next visit.
        isChangeSceneEnable = question.IsYes;
        if (question.IsYes)
            selector.Clear();
    }

    protected override void Show()
    {
        if (plan == null)
            return;
        // Drops picked pieces that the player no longer has or has locked in the meantime. The
        // first plan is left out, because its lent pieces are not among the player's items and
        // would be dropped too.
        if (!IsFirst)
            selector.Keep(static id => Player.Item.equipItems.Exists(piece => piece.id == id && !piece.favorite));
        goal.UpdateItem(0);
        var costs = Blueprints.CostsOf(Master, plan);
        // Places come first, each with its index, then the costs with -1. That -1 never reaches
        // the selector, because Show and Open look at Cost before they use Place.
        needs.Show([.. selector.Places.Select(static (_, place) => new Need(place)), .. costs.Select(static cost => new Need(-1, cost))]);
        DecideButton.Enable(CanMake);
    }

    private void ShowGoal(RowCell row) =>
        row.Show(
                EquipWords.Name(World, plan!.super_equipment_item_id),
                Words.Of(World, Texts.Cha.PlanSheets, SyntheticEquipmentSelect.HeldOf(plan), plan.consume_blueprint)
            )
            .Picture(icon => icon.ShowThing(Category.EQUIPMENT, plan.super_equipment_item_id));

    private void Show(Need need, RowCell row)
    {
        if (need.Cost is { } cost)
        {
            // For the first plan the amount held is set equal to the cost, so the line always
            // counts as met.
            var have = IsFirst ? cost.Count : Purse.Holds(cost);
            row.Show(
                    Things.GetItemName(cost.ItemType, cost.ItemId),
                    IsFirst ? Words.Of(World, Texts.Cha.GuidePays) : Words.Of(World, Texts.Com.YouHaveCount, Numbered(have))
                )
                .Picture(icon => icon.ShowItem(cost.ItemType, cost.ItemId));
            Count($"×{Numbered(cost.Count)}", have >= cost.Count);
            return;
        }
        // Picks may be fewer than the place asks for: 1 of 3 reads 1 / 3 in the warning colour,
        // and 3 of 3 gets its tick.
        var (place, picked) = (selector.Places[need.Place], selector.At(need.Place));
        row.Show(PlaceWords.What(World, place), PlaceWords.Quality(World, place)).Picture(icon => PlaceWords.Show(icon, place, picked));
        Count($"{picked.Count} / {place.Count}", picked.Count >= place.Count);
        if (picked.Count >= place.Count)
            row.Done();

        void Count(string words, bool isEnough)
        {
            row.Count(words, isEnough ? Tint.White : Tint.CoralDeep);
            // White needs an edge on paper.
            row.count.Style = row.count.Style with
            {
                Outline = isEnough ? 5 : 0,
            };
        }

        static string Numbered(long number) => Numbers.Grouped(number);
    }

    private void Open(Need need)
    {
        // A cost of the first plan opens as a single item, and any other cost opens the list of
        // what the plan needs. A place opens the page for choosing, which gets this very selector,
        // so its result is already here when ShowPicked runs.
        if (need.Cost is { } cost && IsFirst)
            Root.OpenItem(cost.ItemType, cost.ItemId);
        else if (need.Cost != null)
            Root.OpenCosts(Blueprints.ListOf(Master, plan!), Texts.Sye.WhatPlanNeeds);
        else
            Root.Over<SyntheticEquipmentElementSelect>(
                page => page.Setting(selector, need.Place, IsFirst ? lent : null),
                onFinish: ShowPicked
            );
    }

    private void OpenBlueprintInfo() => Root.Open<SyntheticEquipmentBluePrintDetailDialog>(dialog => dialog.Setting(plan!));

    private void OnResetAllSelect()
    {
        selector.Clear();
        ShowPicked();
    }

    /// <summary>The list stays where it is, and met needs get their ticks.</summary>
    private void ShowPicked()
    {
        // Comes before Show, which fills the list again and would otherwise have no word that the
        // position should be kept.
        needs.Stay();
        Show();
    }

    private void PickForMe()
    {
        // The player's own pieces are at stake, so a question comes first. Lent pieces are picked
        // at once.
        if (!IsFirst)
        {
            Run(AutoSelectConfirmProc());
            return;
        }
        Pick(lent);
        ShowPicked();
    }

    /// <summary>
    /// The kind must be known. The automatic choice filters out pieces without one, and lent pieces
    /// are made from kinds in the master data.
    /// </summary>
    private void Pick(IEnumerable<EquipPiece> pieces) =>
        selector.Pick(pieces.Select(static piece => (piece.Id, piece.Kind!, piece.Item.rank)));

    private IEnumerator AutoSelectConfirmProc()
    {
        var question = Root.Confirm(Texts.Sye.ConfirmAutomatic);
        yield return question;
        if (!question.IsYes)
            yield break;
        // Worn pieces are kept out of the automatic choice, as are locked ones, though the player
        // may still pick a worn piece by hand.
        var worn = EquipListWindow.WornPieces();
        // The least valuable pieces stand first: by rarity, then by rank, then by id so that equal
        // ones lie together. Rarity 2 with rank 5 comes before rarity 3 with rank 1.
        Pick(
            EquipPiece
                .All.Where(piece => piece is { Kind: not null, Item.favorite: false } && !worn.Contains(piece.Id))
                .OrderBy(static piece => piece.Rarity)
                .ThenBy(static piece => piece.Item.rank)
                .ThenBy(static piece => piece.Item.equipId)
        );
        yield return Root.Notice(selector.IsComplete ? Texts.Sye.AllPiecesChosen : Texts.Sye.NotEnoughPieces);
        // The button follows the new picks at once, while the list waits a moment for its ticks.
        DecideButton.Enable(CanMake);
        // The notice fades, and the player sees the ticks come.
        yield return Wait.Seconds(.2f);
        ShowPicked();
    }

    /// <summary>
    /// From the last question to the finished piece. Each early exit leaves the picks as they are,
    /// so the player can try again.
    /// </summary>
    private IEnumerator DecideProc()
    {
        var isYes = false;
        yield return Root.Over<SyntheticEquipmentConfirm>(page => page.SetParam(plan!, Picked), page => isYes = page.IsYes);
        if (!isYes)
            yield break;

        ComposeEquipmentResponse? answer = null;
        // The request has ten lists, one for each slot from 0 to 9. They are empty for the first
        // plan, since lent pieces have no place among the player's items.
        List<long> At(int slot) => IsFirst ? [] : selector.OfSlot(slot);
        yield return Server.ComposeEquipment(
            new ComposeEquipmentRequest(0, plan!.item_id, At(0), At(1), At(2), At(3), At(4), At(5), At(6), At(7), At(8), At(9)),
            taken => answer = taken
        );
        // Refreshed before the answer is checked, so the header is brought up to date after a
        // failure too.
        General.UIHeader.Refresh();
        // After a failure the chosen pieces stay.
        if (answer == null)
            yield break;
        // Must happen before Root.Back, or ChangeSceneCheckProc would find the used pieces still
        // picked and ask about losing them.
        selector.Clear();
        // The first id among the rewards is taken as the new piece. Without any reward this gives
        // 0.
        yield return ShowResult(
            answer.ComposedItemList.SelectMany(static reward => reward.ItemInsList).Select(static item => item.InsId).FirstOrDefault()
        );
        if (IsFirst)
        {
            hasMade = true;
            // Before the page can be touched again.
            yield return Lessons.Teach(this);
        }
        else
            Root.Back();
    }

    /// <summary>
    /// The piece is looked up among the player's items, and if it is not found its dialog is
    /// skipped. Clearing the list of added items keeps the piece from being announced again by
    /// ItemGetProc, which still runs for the rest.
    /// </summary>
    private IEnumerator ShowResult(long id)
    {
        if (Player.Item.equipItems.Find(piece => piece.id == id) is { } made)
            yield return Root.Open<SyntheticEquipmentBluePrintResultDialog>(dialog => dialog.SetEquipItem(made));
        // What else came of it, such as coins for a piece that had no room.
        Things.GetItemInsAdd(ItemParameter.TAG_COMPOSE_EQUIPMENT)?.addItemList.Clear();
        yield return Root.ItemGetProc(ItemParameter.TAG_COMPOSE_EQUIPMENT);
    }
}

/// <summary>What a place of a plan asks for, in words and as a picture.</summary>
public static class PlaceWords
{
    /// <summary>
    /// An ItemId below 0 means that any piece of the rarity will do, and a rarity below 0 is read
    /// as 0.
    /// </summary>
    public static string What(World world, BlueprintPlace place) =>
        place.ItemId >= 0
            ? EquipWords.Name(world, place.ItemId)
            : Words.Of(world, Texts.Cha.AnyPieceOf, EquipWords.Rarity(world, Math.Max(0, place.Rarity)));

    /// <summary>
    /// Empty for a rank of 0 or less, where quality does not matter.
    /// </summary>
    public static string Quality(World world, BlueprintPlace place) =>
        place.Rank > 0 ? Words.Of(world, Texts.Cha.QualityOrBetter, EquipWords.Rank(world, place.Rank)) : "";

    /// <summary>The first piece that is picked, or what could be.</summary>
    public static void Show(FrameIcon icon, BlueprintPlace place, IReadOnlyList<long> picked)
    {
        // The search runs in the order of the player's items, not of the picks: with 9 and 5
        // picked, whichever the player's list holds first is shown. Lent pieces are not found
        // there and fall through to the picture of the kind, which is pale until something is
        // picked.
        if (Player.Item.equipItems.Find(piece => picked.Contains(piece.id)) is { } first)
            icon.ShowPiece(first);
        else if (place.ItemId >= 0 && Master.item_equipment.GetData(place.ItemId) is { } kind)
            icon.ShowKind(kind).Pale(picked.Count == 0);
        else
            icon.ShowEmpty();
    }
}
