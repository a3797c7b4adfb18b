/*
 * Runs the workbench page, on which one list of equipment serves three kinds of work. Setting
 * stores how to start, Show passes it to Change, and Change sets limits and visible parts before
 * ChooseAgain rebuilds the choice. When the choice changes, ShowChosen redraws hint, price, slots
 * and button and recomputes funds, on which the list's callbacks Refuses, Explain and LabelsOf
 * rely. Decide starts the chosen work as a routine, after which the list is refreshed and the
 * choice rebuilt. The choice lives in equipment.Model, and the rest follows from it and from work.
 */
using Vortan.Api;
using Vortan.Assets.Holders;
using Vortan.Data.Rules;
using Vortan.Game.Home;
using Vortan.Game.Items;
using Vortan.Game.Menus;
using Vortan.Game.Party;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Game.Equipment;

/// <summary>What can be done at the workbench, in the order of its tabs.</summary>
public enum EquipWork
{
    /// <summary>
    /// The values are cast to and from tab indices and compared to find the direction of a turn, so
    /// their order must match the tabs built in View.
    /// </summary>
    PowerUp,
    Remove,
    Sell,
}

/// <summary>The workbench: opens slots of up to ten pieces at once, takes abilities out, and sells up to 20 pieces.</summary>
public sealed class EquipPowerup(PageFrame frame) : MenuPage(frame)
{
    private const int FRAGMENT_INFORMATION_ID = 11;
    private const float HintWidth = 820,
        CountWidth = 256;

    /// <summary>
    /// Slots count from 0, so -1 can't be a real one.
    /// </summary>
    private const int NoSlot = -1;
    private static readonly TextId OpenSlot = Texts.Cha.OpenThisSlot;

    private EquipWork work;
    /// <summary>
    /// Negative means none. Show uses it once and resets it, so a page that is shown again keeps
    /// the player's own choice.
    /// </summary>
    private long preselected = -1;

    /// <summary>A slot of the preselected piece whose ability shall be taken out at once.</summary>
    private int removedSlot = NoSlot;

    /// <summary>A piece with which nothing can be done behind this tab. It is chosen again behind the other one.</summary>
    private EquipPiece? carried;

    /// <summary>After everything that is chosen.</summary>
    private SlotFunds funds = new([]);

    public required TabButtonGroup tabs { get; init; }
    public required EquipListWindow equipment { get; init; }
    public required Text hint { get; init; }

    /// <summary>Shown where several can be chosen.</summary>
    public required ChosenPieces chosen { get; init; }

    /// <summary>The second and the third slot of the piece from which an ability shall be taken out.</summary>
    public required AbilitySlot[] slots { get; init; }
    public required SceneObject slotRow { get; init; }

    /// <summary>Of all slots that would be opened.</summary>
    public required PriceRow price { get; init; }
    public required Text decideWords { get; init; }
    public required ButtonExpansion archiveButton { get; init; }
    public required ButtonExpansion informationButton { get; init; }
    public required ButtonExpansion decideButton { get; init; }

    private IReadOnlyList<EquipPiece> Chosen => equipment.Model.Chosen;

    protected override BackSceneInfo Behind => BackSceneInfo.To<CharacterTop>();

    [Screen("EquipPowerup", Header = Header.Type.FullCoin)]
    private static SceneObject View(UiKit ui)
    {
        // Set when ui.Page runs its frame function. The handlers and callbacks below capture the
        // variable, not its value, so they must not be called before that.
        EquipPowerup screen = null!;
        var tabs = ui.TabGroup(1024, 88, Texts.Cha.PowerUp, Texts.Cha.TakeOut, Texts.Cha.Sell);
        var hint = ui.Label("", Style.Body, Tint.Mist, HintWidth);
        hint.Overflow = Overflow.Fit;
        var price = PriceRow.Make(ui, 84, isCentred: false);
        var (archive, help) = (ui.IconButton("book", size: 84), ui.IconButton("info", size: 84));
        archive.onClick += () => screen.Run(screen.Root.Enter<EquipArchive>(static archive => archive.ReturnToOpener()));
        help.onClick += () => screen.OnInformationFragment();
        // The callbacks read work at each call, so one list follows the tab without being rebuilt.
        // MostChosen is only the starting limit; Change replaces it for each work.
        var equipment = ui.Equipment(
            new()
            {
                MostChosen = EquipmentCosts.MostOpened,
                Refuses = piece => screen.Refuses(piece),
                Refused = piece => screen.Explain(piece),
                Labels = piece => screen.LabelsOf(piece),
                WithTandem = () => screen.work != EquipWork.Remove,
                CanImprove = () => screen.work == EquipWork.Sell,
                IsSale = () => screen.work == EquipWork.Sell,
            }
        );
        equipment.Model.ChosenChanged += () => screen.ShowChosen();
        // Built for the largest limit, that of selling. Behind the power-up tab ShowChosen passes
        // a smaller number of places.
        var chosen = ui.ChosenPieces(equipment, EquipmentCosts.MostSold);
        // Slots 1 and 2 are the second and the third, as they count from 0. ShowChosen adds 1 to
        // the array index for the same reason.
        AbilitySlot[] slots = [.. Enumerable.Range(1, 2).Select(slot => AbilitySlot.Make(ui, () => screen.Press(slot)))];
        var slotRow = ui.Row(18, slots[0], slots[1]);
        var flick = ui.Node("flick", HintWidth, 84).Add(new TouchArea());
        flick.Owner.Add(new FlickTurn(step => screen.Flick(step)));
        var (workshop, clear) = (
            ui.Button(Texts.Cha.Workshop, ButtonLook.Light, 320, 104),
            ui.Button(Texts.Cha.ClearChoice, ButtonLook.Light, 300, 104)
        );
        var decide = ui.Button(Texts.Cha.PowerUp, out var decideWords, ButtonLook.Primary, 360, 104);
        ui.ShutUntilOpen<SyntheticEquipmentSelect>(workshop);
        ui.ShutUntilOpen<EquipArchive>(archive);
        workshop.onClick += () => screen.Run(screen.Root.Enter<SyntheticEquipmentSelect>());
        clear.onClick += () => screen.ChooseAgain();
        decide.onClick += () => screen.Run(screen.Decide());
        return ui.Page(
            PageKind.Actions,
            Texts.Cha.Workbench,
            frame =>
                screen = new EquipPowerup(frame)
                {
                    tabs = tabs,
                    equipment = equipment,
                    hint = hint,
                    chosen = chosen,
                    slots = slots,
                    slotRow = slotRow,
                    price = price,
                    decideWords = decideWords,
                    archiveButton = archive,
                    informationButton = help,
                    decideButton = decide,
                },
            tabs,
            ui.Row(18, ui.Node("choice", HintWidth, 84, flick, hint, UiKit.TopLeft(price, CountWidth, 0)), archive, help),
            chosen,
            slotRow,
            equipment,
            ui.Row(22, workshop, clear, decide)
        );
    }

    /// <param name="piece">A piece that is chosen from the start.</param>
    /// <param name="removedSlot">The slot whose ability shall be taken out at once.</param>
    public void Setting(EquipWork work, long piece = -1, int removedSlot = NoSlot) =>
        (this.work, preselected, this.removedSlot) = (work, piece, removedSlot);

    protected override void OnCreate()
    {
        base.OnCreate();
        tabs.SetOnTabChangeEvent(tab => Turn((EquipWork)tab));
    }

    protected override void Show()
    {
        tabs.Setup((int)work);
        Change(work);
        if (preselected < 0)
            return;
        // Finds one piece or none. With none, the choice is simply emptied.
        ChooseAgain([.. equipment.Model.All.Where(piece => piece.Id == preselected)]);
        preselected = -1;
        // If the page is already enabled, the removal starts here, otherwise in DoneStart. As
        // removedSlot is cleared on use, it can't start twice.
        if (isSceneEnable)
            RemoveAtOnce();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        RemoveAtOnce();
    }

    private void RemoveAtOnce()
    {
        // Needs exactly one chosen piece. If the preselected one couldn't be chosen, the removal
        // is dropped, and the wish is cleared all the same so that it doesn't hit another piece
        // later.
        if (removedSlot != NoSlot && Chosen is [var piece])
            Run(Remove(piece, removedSlot));
        removedSlot = NoSlot;
    }

    /// <summary>Changes between power-up and removal.</summary>
    private void Flick(int step)
    {
        // A positive step leads to removal, any other to power-up. Selling is neither left nor
        // reached this way.
        var next = step > 0 ? EquipWork.Remove : EquipWork.PowerUp;
        if (work == EquipWork.Sell || work == next)
            return;
        tabs.Setup((int)next);
        Turn(next);
    }

    /// <summary>What lies below the tabs makes room for the next work.</summary>
    private void Turn(EquipWork next) =>
        Run(ListChange.Play(this, () => Contents.Skip(1).Where(static part => part.Active), () => Change(next), isBack: next < work));

    /// <summary>An ability is taken out, or an empty slot leads to where it is filled.</summary>
    private void Press(int slot)
    {
        // AbilitySlot takes touches only with a piece and a slot that is removable or has ability
        // -1, so Chosen[0] exists and the other branch means a slot without an ability. Flick(-1)
        // then turns to the power-up tab.
        if (Chosen[0].Item.ability[slot].ability_id != -1)
            Run(Remove(Chosen[0], slot));
        else
            Flick(-1);
    }

    /// <summary>A single piece stays chosen between power-up and removal. A page that is shown again keeps all.</summary>
    private void Change(EquipWork next)
    {
        // Entering or leaving the sale drops the choice, and so does a turn with several pieces:
        // three chosen for power-up are gone behind removal, a single one is kept. With the same
        // work as before, nothing is dropped.
        var isDropped = work != next && (work == EquipWork.Sell || next == EquipWork.Sell || Chosen.Count > 1);
        EquipPiece[] kept =
            isDropped ? []
            : carried != null ? [carried]
            : [.. Chosen];
        work = next;
        // The limit must be that of the new work before ChooseAgain puts pieces back.
        equipment.Model.MostChosen = work switch
        {
            EquipWork.PowerUp => EquipmentCosts.MostOpened,
            EquipWork.Sell => EquipmentCosts.MostSold,
            _ => 1,
        };
        chosen.Owner.Active = work != EquipWork.Remove;
        slotRow.Active = work == EquipWork.Remove;
        if (work == EquipWork.Remove)
            LieBefore(PageHolder.GetGround("MillMeadow"));
        else
            LieBeforeUsual();
        // Comes before ChooseAgain, which looks the kept pieces up in Model.All.
        equipment.Refresh();
        ChooseAgain(kept);
        Arrange();
    }

    /// <summary>Pieces stay chosen if there is more to do with them. A single one also shows what is missing for it.</summary>
    private void ChooseAgain(params EquipPiece[] pieces)
    {
        // The choice is emptied and refilled piece by piece. Where is lazy, so each piece is
        // tested only after the earlier ones were chosen and ShowChosen has updated funds. Of two
        // pieces that can be paid alone but not together, only the first returns. Testing them all
        // beforehand would let both through. A single piece is tested with IsUnfit only, so it
        // returns even if it can't be paid.
        equipment.Model.Choose([]);
        // Some may be gone, for example into a masterwork.
        foreach (
            var piece in pieces.Where(piece =>
                equipment.Model.All.Contains(piece) && (pieces.Length == 1 ? !IsUnfit(piece) : !Refuses(piece))
            )
        )
            equipment.Model.Choose(piece);
        // Remembers a single piece that couldn't be chosen, so that the next Change tries it
        // again. An empty call, as from the clear button, forgets it.
        carried = Chosen.Count == 0 && pieces is [var single] ? single : null;
    }

    private void ShowChosen()
    {
        // A piece whose slot can't be paid makes room for another one.
        if (work == EquipWork.PowerUp && Chosen is [var first, var second] && SlotFunds.CostsOf([first]).Exists(Purse.IsShort))
        {
            // This changes the choice, which calls ShowChosen again with one piece. The pattern no
            // longer matches then, and that call does the drawing, so this one ends here.
            equipment.Model.Choose([second]);
            return;
        }
        if (Chosen.Count > 0)
            carried = null;
        Count = equipment.Held;
        var removers = Numbers.Grouped(Things.GetItemNum(Category.GENERAL, ItemParameter.Remover));
        hint.Content =
            Chosen.Count == 0
                ? Words.Of(
                    World,
                    work switch
                    {
                        EquipWork.PowerUp => Texts.Cha.HintPowerUp,
                        EquipWork.Sell => Texts.Cha.HintSell,
                        _ => Texts.Cha.HintTakeOut,
                    },
                    removers
                )
            : work == EquipWork.Sell
                ? Words.Of(World, Texts.Cha.ChosenWorth, Chosen.Count, Numbers.Grouped(EquipPiece.WorthOf(Chosen)), EquipmentCosts.MostSold)
            : work == EquipWork.Remove ? Words.Of(World, Texts.Cha.RemoverCount, removers)
            : Words.Of(World, Texts.Cha.ChosenCount, Chosen.Count, equipment.Model.MostChosen);
        // Empty for the other works, so the check for missing funds at the button below can't shut
        // it there.
        var costs = work == EquipWork.PowerUp ? SlotFunds.CostsOf(Chosen) : [];
        // The price takes the room behind the count.
        price.Owner.Active = work == EquipWork.PowerUp && Chosen.Count > 0;
        // With a price the hint is 256 - 16 = 240 wide and the price starts at 256; without one
        // the hint takes all 820. The next line centres it in the row's height of 84.
        hint.Owner.Rect.Width = price.Owner.Active ? CountWidth - 16 : HintWidth;
        UiKit.TopLeft(hint, 0, (84 - hint.Owner.Rect.Height) / 2);
        if (price.Owner.Active)
            price.Show(costs, title: OpenSlot);
        if (chosen.Owner.Active)
            chosen.Show(equipment.Model.MostChosen);
        // Removal allows one piece at most, so the first is the one meant. With none chosen, the
        // slots get null and show no ability.
        foreach (var (i, slot) in slots.Index())
            slot.Show(Chosen.FirstOrDefault(), i + 1);
        decideWords.Content = Words.Of(
            World,
            work switch
            {
                EquipWork.PowerUp => Texts.Cha.PowerUp,
                EquipWork.Sell => Texts.Cha.Sell,
                _ => Texts.Cha.TakeOut,
            }
        );
        // The count is checked first, as Chosen[0] needs a piece. Power-up also needs every price
        // to be payable, removal at least one ability that can be taken out; a sale needs only a
        // choice.
        decideButton.Enable(
            Chosen.Count > 0 && !costs.Exists(Purse.IsShort) && (work != EquipWork.Remove || RemovableSlots(Chosen[0]).Length > 0)
        );
        // Funds are renewed before the list is redrawn, because its labels and refusals are worked
        // out from them. A choice that can't be paid counts as nothing spent, so another piece can
        // still be tapped to replace it.
        funds = new([.. Paid]);
        equipment.Things.Refresh();
    }

    /// <summary>The chosen pieces whose price counts against the others: none if it can't be paid.</summary>
    private IReadOnlyList<EquipPiece> Paid => SlotFunds.CostsOf(Chosen).Exists(Purse.IsShort) ? [] : Chosen;

    /// <summary>Names what the player lacks to upgrade a piece.</summary>
    private IEnumerable<(string, uint)> LabelsOf(EquipPiece piece) =>
        work == EquipWork.PowerUp && !IsUnfit(piece) && !Chosen.Contains(piece) && funds.MissingFor(piece) is { } missing
            ? [(Words.Of(World, missing.ItemType == Category.QUIB ? Texts.Cha.NeedsCoins : Texts.Cha.NeedsJars), Tint.Mist)]
            : [];

    /// <summary>Nothing can be done with the piece here, whatever the player has.</summary>
    private bool IsUnfit(EquipPiece piece) =>
        work switch
        {
            EquipWork.PowerUp => piece.NextSlot == EquipmentCosts.NoSlot,
            EquipWork.Sell => piece.Item.favorite,
            _ => piece.Slots < 2,
        };

    /// <summary>
    /// A chosen piece is not refused for its price, which funds already contains; testing it again
    /// would count it twice.
    /// </summary>
    private bool Refuses(EquipPiece piece) =>
        IsUnfit(piece) || work == EquipWork.PowerUp && !Chosen.Contains(piece) && funds.MissingFor(piece) != null;

    private void Explain(EquipPiece piece)
    {
        // Only power-up refuses a piece that is fit, so here it is the price that can't be met and
        // the costs are shown.
        if (!IsUnfit(piece))
        {
            // Coins come first, then the jars that are missing beside those for the chosen pieces.
            var spent = SlotFunds.CostsOf(Paid);
            // Coins sort as 0, a jar that falls short as 1 and one that suffices as 2: with 5
            // needed, 3 left gives 1 and 8 left gives 2. Equal ones go by item id.
            Root.OpenCosts(
                [
                    .. SlotFunds
                        .CostsOf([piece])
                        .OrderBy(cost =>
                            cost.ItemType == Category.QUIB ? 0
                            : Purse.Left(cost, spent) < cost.Count ? 1
                            : 2
                        )
                        .ThenBy(static cost => cost.ItemId),
                ],
                OpenSlot,
                spent
            );
        }
        else
            Run(
                Root.Notice(
                    work switch
                    {
                        EquipWork.PowerUp => Texts.Cha.AllSlotsOpen,
                        EquipWork.Sell => Texts.Cha.LockedCantBeSold,
                        _ => Texts.Cha.NothingToTakeOut,
                    }
                )
            );
    }

    private void OnInformationFragment() => Run(Root.OpenInformationDetail(FRAGMENT_INFORMATION_ID));

    /// <summary>
    /// Gives the indices, in rising order, of slots that hold an ability and whose kind of piece
    /// allows removal there. A piece without a kind has none. The slot cells, the decide button and
    /// ChooseSlot share this rule.
    /// </summary>
    internal static int[] RemovableSlots(EquipPiece piece) =>
        piece.Kind is not { } kind
            ? []
            :
            [
                .. Enumerable
                    .Range(0, piece.Item.ability.Count)
                    .Where(slot => piece.Item.ability[slot].ability_id != -1 && EquipmentCosts.CheckSlotRemove(kind, slot)),
            ];

    /// <summary>
    /// The button is open only with a piece chosen, so Chosen[0] exists. NoSlot makes Remove ask
    /// for the slot. After a sale the choice starts empty.
    /// </summary>
    private IEnumerator Decide() =>
        work switch
        {
            EquipWork.PowerUp => PowerUp(),
            EquipWork.Sell => Root.Sell(
                Chosen,
                () =>
                {
                    General.UIHeader.Refresh();
                    equipment.Refresh();
                    ChooseAgain();
                }
            ),
            _ => Remove(Chosen[0], NoSlot),
        };

    private IEnumerator PowerUp()
    {
        // A copy, as it is needed for the request and again after the loop, where ChooseAgain
        // empties the choice before refilling it.
        EquipPiece[] pieces = [.. Chosen];
        var question =
            pieces.Length == 1
                ? Words.Of(World, Texts.Cha.AskPowerUpOne, EquipWords.Name(World, pieces[0].Item.equipId))
                : Words.Of(World, Texts.Cha.AskPowerUp, pieces.Length);
        // Only a single piece can come round again, after its new ability was taken out and the
        // slot can be opened once more. Every other way leaves the loop and reaches the refresh
        // below.
        while (true)
        {
            var price = Root.Spend<EquipPowerupConfirmationDialog>(new(), question, SlotFunds.CostsOf(pieces));
            yield return price;
            if (!price.IsYes)
                break;

            // Taken before the request, because NextSlot and rank must be those from before the
            // opening. The dialogs compare this rank with the one the piece has when they are
            // shown.
            PowerupDoneEquipData[] done =
            [
                .. pieces.Select(static piece => new PowerupDoneEquipData(piece.Item, piece.NextSlot, piece.Item.rank)),
            ];
            // Set only by the answer's callback. If that doesn't run, no result is shown, but
            // header and list are still refreshed.
            var isDone = false;
            yield return Server.UnlockEquipment(
                new UnlockEquipmentRequest(0, [.. pieces.Select(static piece => piece.Id)], 0, TimeFunction.NowUnixTime),
                _ => isDone = true
            );
            General.UIHeader.Refresh();
            if (!isDone)
                break;
            if (done.Length > 1)
            {
                yield return Root.Open<EquipMultiplePowerupDoneDialog>(dialog => dialog.Setting(done));
                break;
            }
            // Used twice: first for the wish to remove the ability, then, after the reset, for the
            // removal really being done. Only the second leads to another round.
            var isRemoved = false;
            yield return Root.Ask<EquipPowerupDoneDialog>(dialog => dialog.Setting(done[0]), dialog => isRemoved = dialog.IsRemoveWanted);
            if (isRemoved)
            {
                isRemoved = false;
                yield return SlotRemoveConfirmDialog.Ask(Root, done[0].Piece, done[0].Slot, () => isRemoved = true);
            }
            if (!isRemoved)
                break;
            // The opening has just been paid for, so the price of another try is checked anew
            // before the question is asked.
            if (SlotFunds.CostsOf(pieces).Exists(Purse.IsShort))
            {
                yield return Root.Notice(Texts.Cha.SlotFreeButPoor);
                break;
            }
            question = Words.Of(World, Texts.Cha.AskPowerUpAgain);
        }
        // Also runs after a refusal. Pieces that have no slot left to open or can no longer be
        // paid together drop out here, except that a single one may stay without funds.
        equipment.Refresh();
        ChooseAgain(pieces);
        // If three were powered up and one has no further slot, two stay chosen and the notice
        // explains the missing one. For a single piece there is no notice.
        if (Chosen.Count < pieces.Length && pieces.Length > 1)
            yield return Root.Notice(Texts.Cha.UpgradedDeselected);
    }

    /// <summary>Asks which ability shall be taken out, if there are several.</summary>
    internal static IEnumerator ChooseSlot(SceneRoot root, EquipPiece piece, Action<int> onChosen)
    {
        // With one removable slot there is nothing to ask, so it is reported at once.
        var slots = RemovableSlots(piece);
        if (slots is [var only])
        {
            onChosen(only);
            yield break;
        }
        var pick = root.Choose(
            Words.Of(root.World, Texts.Cha.AskWhichAbility),
            [
                .. slots.Select(slot =>
                    EquipFunction.GetAbilityEffectListText(
                        piece.Item.ability[slot].ability_id,
                        piece.Item.ability[slot].ability_effect_param,
                        enableColoring: false
                    )
                ),
            ]
        );
        yield return pick;
        // The answer is a position in the list offered, not a slot: with slots 1 and 2 on offer,
        // answer 0 means slot 1. If nothing was picked, onChosen isn't called.
        if (pick.Index is { } index)
            onChosen(slots[index]);
    }

    private IEnumerator Remove(EquipPiece piece, int slot)
    {
        // The callback writes into the parameter itself. If it is still NoSlot afterwards, no slot
        // was picked and the routine ends without a change.
        if (slot == NoSlot)
            yield return ChooseSlot(Root, piece, chosen => slot = chosen);
        if (slot == NoSlot)
            yield break;
        // The callback is empty because list and choice are renewed whether or not the removal
        // took place.
        yield return SlotRemoveConfirmDialog.Ask(Root, piece.Item, slot, static () => { });
        equipment.Refresh();
        // As a single piece it stays chosen while it has two slots or more, so another ability can
        // be taken out right away.
        ChooseAgain(piece);
    }
}
