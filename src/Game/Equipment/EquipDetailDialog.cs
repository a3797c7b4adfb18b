/*
 * Shows one owned piece with its slots, conditions and lock, and leads on to the workbench. One of
 * the Setting overloads names the piece and where its neighbours come from, either a live list
 * window or a fixed series; then Show fills every control from the fields. Turn, Choose and Lock
 * change the state and call Show again, so Show must be able to run many times on the same dialog.
 * Upgrading and taking out are not done here: both close the dialog and open the workbench with
 * the id of the piece.
 */
using Vortan.Api;
using Vortan.Data.Rules;
using EquipItem = Vortan.Data.Player.UserData.OwnItemInfo.EquipItem;

namespace Vortan.Game.Equipment;

/// <summary>A piece of the player: abilities, conditions, and the lock that keeps it from being sold.</summary>
public sealed class EquipDetailDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// The object itself is kept, and Lock writes the new favorite flag into it. Turn replaces it
    /// with a neighbour.
    /// </summary>
    private EquipItem piece = new();
    /// <summary>
    /// The two Setting overloads fill at most one of among and others and clear the other, so a
    /// dialog that is used again keeps no neighbours from its last use. If both are null, there is
    /// nothing to page through.
    /// </summary>
    private EquipListWindow? among;
    private IReadOnlyList<EquipPiece>? others;
    /// <summary>
    /// isWorn counts only when no list says whether the piece can be improved. isAlone empties
    /// Neighbours, but leaves the choosing in the list as it is.
    /// </summary>
    private bool isWorn,
        isAlone;

    public required FrameIcon icon { get; init; }
    public required Text kindText { get; init; }
    public required Text wearText { get; init; }
    public required Text[] slotTexts { get; init; }

    /// <summary>Around the slot that an upgrade opens next. A press leads there.</summary>
    public required Image[] slotLights { get; init; }
    public required CheckBoxExpansion lockBox { get; init; }
    public required ButtonExpansion takeOutButton { get; init; }
    public required ButtonExpansion powerUpButton { get; init; }

    /// <summary>The way to the pieces beside this one, with the button that chooses it.</summary>
    public required SceneObject pager { get; init; }
    public required ButtonExpansion backButton { get; init; }
    public required ButtonExpansion nextButton { get; init; }
    public required ButtonExpansion chooseButton { get; init; }
    public required Text chooseWords { get; init; }

    [Screen("EquipDetailDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The handlers below capture this variable before it has a value. The frame callback of
        // ui.Box assigns it, so no handler may run while the view is still being built.
        EquipDetailDialog dialog = null!;
        var icon = ui.FrameIcon(190);
        var kind = ui.Label("", Style.Cell, Tint.Text, 610);
        var lockBox = ui.Check(Texts.Cha.LockedPieces, color: Tint.Text);
        var facts = ui.Node("facts", 610, 190, UiKit.TopLeft(kind, 0, 34), UiKit.TopLeft(lockBox, 0, 124));
        // The layout below names slots[0] to slots[2], so PartyMember.Slots must be at least 3.
        Text[] slots = [.. Enumerable.Range(0, PartyMember.Slots).Select(_ => (Text)ui.Paragraph("", BoxDialogs.Inner))];
        Image[] lights = [.. slots.Select(_ => SlotLight.Make(ui, air: 12))];
        // Each light becomes a child of its slot text, so it goes away with the text when Show
        // hides an empty slot.
        foreach (var (slot, light) in slots.Zip(lights))
        {
            light.Owner.SetParent(slot.Owner);
            ui.Pressable(light).onClick += () => dialog.PowerUp();
        }
        var wear = ui.Paragraph("", BoxDialogs.Inner, Style.Caption, Tint.Soft);
        var (back, next) = (ui.IconButton("back", size: 84), ui.IconButton("next", size: 84));
        var choose = ui.Button(Texts.Com.Choose, out var chooseWords, ButtonLook.Light, 600, 92);
        back.onClick += () => dialog.Turn(-1);
        next.onClick += () => dialog.Turn(1);
        choose.onClick += () => dialog.Choose();
        var pager = ui.Row(32, back, choose, next);
        var (chances, takeOut) = (
            ui.Button(Texts.Cha.Chances, ButtonLook.Light, 408, 84),
            ui.Button(Texts.Cha.TakeOut, ButtonLook.Light, 408, 84)
        );
        chances.onClick += () => dialog.ShowChances();
        takeOut.onClick += () => dialog.Run(dialog.TakeOut());
        var (close, powerUp) = (ui.CancelButton(Texts.Com.Close), ui.Button(Texts.Cha.PowerUp, width: 400, height: 112));
        powerUp.onClick += () => dialog.PowerUp();
        lockBox.Owner.Add(new LastFocus());
        lockBox.CheckBoxChanged += isOn => dialog.Run(dialog.Lock(isOn));
        return ui.Box(
            "",
            frame =>
                dialog = new EquipDetailDialog(frame)
                {
                    buttons = [close],
                    icon = icon,
                    kindText = kind,
                    wearText = wear,
                    slotTexts = slots,
                    slotLights = lights,
                    lockBox = lockBox,
                    takeOutButton = takeOut,
                    powerUpButton = powerUp,
                    pager = pager,
                    backButton = back,
                    nextButton = next,
                    chooseButton = choose,
                    chooseWords = chooseWords,
                },
            ui.Row(40, icon, facts),
            pager,
            slots[0],
            slots[1],
            slots[2],
            ui.Row(24, chances, takeOut),
            wear,
            ui.Answers(close, powerUp)
        );
    }

    /// <param name="among">The list that shows the piece: there it can be chosen, and the ones beside it are a touch away.</param>
    /// <param name="isWorn">The player looks at what a fighter wears, and can improve it.</param>
    /// <param name="isAlone">It can be chosen in the list, but the ones beside it can't be reached.</param>
    public void Setting(EquipItem piece, EquipListWindow? among = null, bool isWorn = false, bool isAlone = false) =>
        (this.piece, this.among, others, this.isWorn, this.isAlone) = (piece, among, null, isWorn, isAlone);

    /// <param name="others">Pieces that can only be looked at, one after the other.</param>
    public void Setting(EquipItem piece, IReadOnlyList<EquipPiece> others) =>
        (this.piece, among, this.others, isWorn, isAlone) = (piece, null, others, false, false);

    /// <summary>
    /// Runs again after each turn, choice and lock. Whatever depends on the piece has to be set
    /// here in both directions, on and off, or it would linger from the piece before.
    /// </summary>
    protected override void Show()
    {
        // Looking at the page is what ends the "new" state, also for pieces that are reached by
        // turning.
        Player.Item.newEquipoItemIds.Remove(piece.id);
        var kind = Master.item_equipment.GetData(piece.equipId);
        Title = EquipWords.Name(World, piece.equipId);
        icon.ShowPiece(piece);
        // The list may have its own idea of what is worn. Without a list, or without such a test
        // in it, the worn pieces of the player decide.
        if (among?.Use.IsWorn?.Invoke(new(piece)) ?? EquipListWindow.WornPieces().Contains(piece.id))
            icon.Label(Words.Of(World, Texts.Com.InUse), Tint.Aqua);
        kindText.Content = EquipWords.Rarity(World, kind?.rarity ?? 0);
        lockBox.SetupCheckBox(piece.favorite);
        // Without a list, `among?.Use.CanLock` is null, which is not false, so the lock is shown.
        // It is hidden for a fixed series of pieces and for lists that forbid locking.
        lockBox.Owner.Active = others == null && among?.Use.CanLock != false;
        for (var slot = 0; slot < slotTexts.Length; slot++)
            slotTexts[slot].Content = SlotWords(kind, slot);
        // SlotWords gives "" for a slot that the kind doesn't have, and such a slot takes no room.
        foreach (var text in slotTexts)
            text.Owner.Active = text.Content != "";
        // A list decides whether its pieces can be improved; isWorn answers only in its absence.
        // Both buttons appear together, but each is enabled by its own test below.
        takeOutButton.Owner.Active = powerUpButton.Owner.Active = among?.Use.CanImprove() ?? isWorn;
        takeOutButton.Enable(EquipPowerup.RemovableSlots(new(piece)).Length > 0);
        var nextSlot = new EquipPiece(piece).NextSlot;
        powerUpButton.Enable(nextSlot != EquipmentCosts.NoSlot);
        // Reads the state of the power-up button set above, so it must come after it. At most one
        // slot is lit, and none where upgrading isn't offered.
        foreach (var (slot, light) in slotLights.Index())
            light.Owner.Active = slot == nextSlot && powerUpButton.Owner.Active;
        wearText.Content = string.Join('\n', EquipFacts().Where(static line => line != ""));
        ShowChoice();
    }

    /// <summary>
    /// Without a list there is no sale, so the price stays hidden and the lock is not held back.
    /// </summary>
    private bool IsSale => among?.Use.IsSale() == true;

    /// <summary>The pieces that lie beside this one.</summary>
    private IReadOnlyList<EquipPiece> Neighbours => isAlone ? [] : among?.Model.Shown ?? others ?? [];

    /// <summary>
    /// The visit is handed to Close as a callback, not started beside the open dialog.
    /// </summary>
    private void PowerUp() => Close(() => Root.Run(Root.VisitEquipment(piece.id)));

    private IEnumerator TakeOut()
    {
        // Null means that the player left without a choice. It can't be a number such as 0,
        // because 0 is the first slot.
        int? slot = null;
        yield return EquipPowerup.ChooseSlot(Root, new(piece), chosen => slot = chosen);
        if (slot is { } removed)
            Close(() => Root.Run(Root.VisitEquipment(piece.id, EquipWork.Remove, removed)));
    }

    /// <summary>Lists the abilities that a slot can get.</summary>
    private void ShowChances()
    {
        var kind = Master.item_equipment.GetData(piece.equipId);
        if (kind != null)
            Run(
                Root.Notice(
                    string.Join("\n\n", EquipConditions.SlotsOf(World, kind).Select(static slot => $"{slot.Slot}\n{slot.Abilities}"))
                )
            );
    }

    private void ShowChoice()
    {
        // The piece itself is normally among its neighbours, so there is somewhere to turn only
        // from two on.
        var hasOthers = Neighbours.Count > 1;
        var current = new EquipPiece(piece);
        var canChoose = among is { CanChoose: true, Use.ChoosesOnPage: true };
        pager.Active = hasOthers || canChoose;
        backButton.Owner.Active = nextButton.Owner.Active = hasOthers;
        chooseButton.Owner.Active = canChoose;
        if (among == null || !canChoose)
            return;
        var words = Words.Of(World, among.IsTaken(current) ? Texts.Cha.PutBack : Texts.Com.Choose);
        chooseWords.Content = among.Model.IsCounted ? $"{words}  {among.Model.Chosen.Count} / {among.Model.MostChosen}" : words;
        // A full choice blocks only pieces that are not in it. At 10 / 10 a chosen piece can still
        // be put back, while another one can't be added.
        var isFull = among.Model is { IsCounted: true } model && model.Chosen.Count >= model.MostChosen && !among.IsTaken(current);
        // Refuses and IsShut are optional. A missing test gives null, and `!= true` counts that as
        // no objection.
        chooseButton.Enable(!isFull && among.Use.Refuses?.Invoke(current) != true && among.Use.IsShut?.Invoke(current) != true);
        // A piece that is about to be sold can't be locked.
        lockBox.Enable(!IsSale || !among.Model.IsChosen(current));
    }

    /// <summary>After the last piece comes the first.</summary>
    private void Turn(int step)
    {
        var all = Neighbours;
        if (all.Count < 2)
            return;
        // Gives -1 if the piece is not in the list now.
        var place = all.ToList().FindIndex(other => other.Id == piece.id);
        // A filter may hide the piece itself. Then the list begins at one of its ends.
        if (place < 0 && step < 0)
            place = 0;
        // Adding the count keeps the number from going below zero, since % in C# keeps the sign.
        // Of 5 pieces, back from place 0 is (0 - 1 + 5) % 5 = 4, and on from 4 is 10 % 5 = 0. A
        // hidden piece has place -1 going forward, which leads to 0, and place 0 going back, which
        // leads to the last.
        piece = all[(place + step + all.Count) % all.Count].Item;
        Show();
        Fit();
    }

    private void Choose()
    {
        // The choose button is active only if ShowChoice has found a list, hence the `!`. Show
        // then renews the words and the count on the button.
        among!.Press(new EquipPiece(piece));
        Show();
    }

    /// <summary>
    /// An ability id of -1 means an empty slot. It is called closed if the kind has such a slot,
    /// and gives "" if its state is -1 or the kind is unknown. The abilities are indexed directly,
    /// so the piece needs an entry for every slot text, empty ones included.
    /// </summary>
    private string SlotWords(item_equipment.Data? kind, int slot)
    {
        var ability = piece.ability[slot];
        var title = EquipWords.Slot(World, slot, ability.ability_high_quality);
        if (ability.ability_id != -1)
            return $"{title}\n{EquipFunction.GetAbilityEffectListText(ability.ability_id, ability.ability_effect_param, enableColoring: true)}";
        return kind == null || EquipFunction.SlotStates(kind)[slot] == -1 ? "" : $"{title}\n{Words.Of(World, Texts.Cha.SlotStillClosed)}";
    }

    private IEnumerable<string> EquipFacts()
    {
        var kind = Master.item_equipment.GetData(piece.equipId);
        if (kind != null)
            yield return EquipConditions.Of(World, kind);
        yield return EquipConditions.ModesOf(World, piece.equipId);
        if (IsSale && kind?.exchange_quib > 0)
            yield return Words.Of(World, Texts.Cha.SellsFor, Numbers.Grouped(kind.exchange_quib));
    }

    private IEnumerator Lock(bool isOn)
    {
        // Stops a change that only repeats the stored state, so no request is sent for it.
        if (isOn == piece.favorite)
            yield break;
        yield return Server.SetEquipmentLockFlag(
            new SetEquipmentLockFlagRequest(0, piece.id, (byte)(isOn ? 1 : 0)),
            _ => piece.favorite = isOn
        );
        // A changed lock can make the list refuse the piece, as the sale does with locked ones, so
        // the list looks through its choice again. Show then sets the box from piece.favorite; if
        // the callback didn't run, the tick returns to the old state.
        among?.DropRefused();
        Show();
    }
}
