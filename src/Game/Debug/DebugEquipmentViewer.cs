/*
 * Edits a list of equipment pieces: the upper list picks one, and the lower list offers kinds for
 * it or, on a slot's tab, abilities for that slot. The opener passes the pieces in through Setting
 * and reads the result from EquipList. Text in the level fields reaches the chosen piece only
 * through Read, which therefore runs before another piece is chosen, before a choice is put in and
 * before the page closes. Show refills the upper list and goes on to ShowPiece, which redraws the
 * rest.
 */
using System.Globalization;
using System.Text;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Equipment;
using Field = Vortan.Engine.UI.InputField;

namespace Vortan.Game.Debug;

/// <summary>A list of equipment with any abilities at any levels. Below it, the chosen piece is edited.</summary>
public sealed class DebugEquipmentViewer(PageFrame frame) : OverPage(frame)
{
    /// <summary>
    /// The number of level fields. ShowPiece reads Levels[0] to Levels[4] of a slot's ability, so
    /// those entries must exist.
    /// </summary>
    private const int Effects = 5;

    private readonly List<SEquipmentInfo> itemList = [];
    /// <summary>
    /// Index into itemList of the piece being edited. It is 0 for an empty list too, so check the
    /// count before using Piece.
    /// </summary>
    private int chosen;

    /// <summary>What the lower list offers: pieces, or abilities for one of the slots.</summary>
    public required TabButtonGroup parts { get; init; }
    public required Field[] levels { get; init; }

    /// <summary>Places in the list of equipment.</summary>
    public required ThingList<int> pieces { get; init; }
    /// <summary>
    /// Holds item_equipment.Data on the first tab and SEquipmentAbilityInfo on the others. Fill and
    /// Put tell them apart by type.
    /// </summary>
    public required ThingList<object> choices { get; init; }

    /// <summary>
    /// The live list, not a copy: later edits on this page show through it.
    /// </summary>
    public IReadOnlyList<SEquipmentInfo> EquipList => itemList;

    /// <summary>
    /// Tab 0 is the piece itself and the tabs after it are its slots, so the tab "Slot 2" has index
    /// 2 and gives Slot 1. On tab 0 Slot is -1, which is no valid index; check IsSlot first.
    /// </summary>
    private bool IsSlot => parts.currentIndex > 0;
    private int Slot => parts.currentIndex - 1;

    private SEquipmentInfo Piece
    {
        get => itemList[chosen];
        // With returns a changed piece, so an edit counts only once it is assigned back here.
        set => itemList[chosen] = value;
    }

    [Screen("DebugEquipmentViewer")]
    private static SceneObject View(UiKit ui)
    {
        DebugEquipmentViewer page = null!;
        var pieces = ui.Rows<int>(
            (place, row) => page.Fill(place, row),
            place => page.Choose(place),
            place => page.DeleteEquipItem(place),
            190
        );
        var add = ui.Button("Add", width: 350, height: 104, icon: "plus");
        add.onClick += () => page.AddEquipItem();
        var parts = ui.TabGroup(1024, 88, "Piece", "Slot 1", "Slot 2", "Slot 3");
        Field[] levels = [.. Enumerable.Range(1, Effects).Select(effect => ui.Field($"{effect}", 190, 110, mostCharacters: 4))];
        var choices = ui.Rows<object>(
            (choice, row) => page.Fill(choice, row),
            choice => page.Put(choice),
            choice =>
            {
                // Abilities pass through this handler as well, but only a kind has slot tables to
                // dump.
                if (choice is item_equipment.Data kind)
                    Log.Info(Dump(kind));
            }
        );
        return ui.Page(
            PageKind.Over,
            "Equipment",
            frame =>
                page = new DebugEquipmentViewer(frame)
                {
                    pieces = pieces,
                    parts = parts,
                    levels = levels,
                    choices = choices,
                },
            pieces,
            add,
            parts,
            ui.Row(18, [.. levels.Select(static field => (Element)field)]),
            choices
        );
    }

    /// <summary>
    /// Fills the page's own list, so adding and removing here leave the caller's list alone. A
    /// second call would append, not replace.
    /// </summary>
    public void Setting(IEnumerable<SEquipmentInfo> list) => itemList.AddRange(list);

    /// <summary>A new piece has the last ability of each slot at its highest levels.</summary>
    private static SEquipmentInfo CreateEquip(item_equipment.Data kind)
    {
        var piece = new SEquipmentInfo(kind.item_id, default, default, default, 0);
        // Each turn builds on the piece from the turn before. A slot whose table offers nothing
        // gets SEquipmentAbilityInfo.None.
        for (var slot = 0; slot < PartyMember.Slots; slot++)
            piece = piece.With(slot, Choices(kind, slot).LastOrDefault(SEquipmentAbilityInfo.None));
        return piece;
    }

    /// <summary>All that a new piece can have: for each slot its abilities, with the lowest and highest value of their effects.</summary>
    private static string Dump(item_equipment.Data kind)
    {
        var text = new StringBuilder($"Dump EquipAbilityMasterInfo\nEquip id: {kind.item_id}\n");
        foreach (var (slot, table) in kind.slots_ability_table_id.Index())
        {
            text.Append($"[Slot {slot + 1}]\n");
            foreach (
                var ability in (Master.equipment_ability_table.GetData(table)?.table ?? [])
                    .Where(static row => row.equipment_ability_id >= 0)
                    .GroupBy(static row => row.equipment_ability_id)
            )
            {
                // A table can have several rows for one ability, hence the grouping: rows with
                // maxima 10 and 20 and minima 1 and 5 print Max 20, Min 1.
                text.Append($"Ability Id: {ability.Key}\n");
                // The position i links an effect to its values in the rows' arrays. It must count
                // missing effects too, so they are skipped inside the loop and not filtered out
                // before it.
                foreach (var (i, effect) in (Master.ability_master.GetData(ability.Key)?.ability_effects_id ?? []).Index())
                    if (effect >= 0)
                        text.Append(
                            $"Effect Id: {effect}, Max: {ability.Max(row => row.equipment_effects_param_max[i])}, Min:{ability.Min(row => row.equipment_effects_param_min[i])}\n"
                        );
            }
        }
        return text.ToString();
    }

    /// <summary>A line for each effect; empty for an empty slot.</summary>
    private static string Tell(SEquipmentAbilityInfo ability) =>
        EquipFunction.GetAbilityEffectListText(ability.abilityId, ability.Levels, enableColoring: true);

    protected override void OnCreate()
    {
        base.OnCreate();
        // IsSlot and Slot follow the current tab, so the fields and the lower list have to be
        // redrawn with it.
        parts.SetOnTabChangeEvent(_ => ShowPiece());
        foreach (var field in levels)
            field.Left += _ => Read();
    }

    protected override void Show()
    {
        if (!DataBaseRoot.IsExist)
            return;
        // The rows are places and not pieces, so a press tells two equal pieces apart.
        pieces.Update(Enumerable.Range(0, itemList.Count));
        ShowPiece();
    }

    private void ShowPiece()
    {
        // Null when the list is empty or the master table lacks the piece. Both cases hide the
        // level fields and empty the lower list.
        var kind = itemList.Count > 0 ? Master.item_equipment.GetData(Piece.equipmentId) : null;
        // Effects that the ability doesn't have are at -1.
        foreach (var (effect, field) in levels.Index())
        {
            // The test of kind comes first and keeps Piece from being read on an empty list.
            // Levels of 10, 5, -1, -1, -1 leave two fields visible.
            var level = kind != null && IsSlot ? Piece.Abilities[Slot].Levels[effect] : -1;
            field.Owner.Active = level >= 0;
            field.Text = $"{level}";
        }
        // Several rows of a slot's table can name the same ability; the first one stands for them
        // all.
        choices.Show(
            kind == null ? []
            : IsSlot ? Choices(kind, Slot).DistinctBy(static ability => ability.abilityId).Cast<object>()
            : Master.item_equipment.data
        );
        // The upper rows list the abilities and mark the chosen piece, so they change along with
        // it.
        pieces.Refresh();
    }

    private void AddEquipItem()
    {
        // Starts from the first kind in the master table, which must have one. The new piece is
        // chosen at once, ready for the lower list to change its kind.
        itemList.Add(CreateEquip(Master.item_equipment.data[0]));
        chosen = itemList.Count - 1;
        Show();
    }

    private void DeleteEquipItem(int place)
    {
        itemList.RemoveAt(place);
        // Keeps the same piece chosen when an earlier one goes: with 2 chosen, removing 0 gives 1.
        // Removing the chosen last of three leaves 2, which is clamped to 1. The inner Max covers
        // an emptied list, where an upper bound of -1 would make Clamp throw.
        chosen = Math.Clamp(chosen > place ? chosen - 1 : chosen, 0, Math.Max(0, itemList.Count - 1));
        Show();
    }

    private void Choose(int place)
    {
        // Must come before chosen changes. Read writes to the chosen piece, so the other order
        // would put the old piece's levels into the new one.
        Read();
        chosen = place;
        ShowPiece();
    }

    protected override void GoBack()
    {
        // Takes in a level that is still being typed, so that EquipList has it when the page
        // closes.
        Read();
        base.GoBack();
    }

    /// <summary>
    /// Gives an entry for each used row of the slot's table, with the row's highest values as
    /// levels and -1 where the ability has no effect. Maxima 30, 20, 10 with effects 101, -1, 102
    /// give 30, -1, 10. A missing table gives no choices, and an ability unknown to the master
    /// table gets an empty set of levels.
    /// </summary>
    private static IEnumerable<SEquipmentAbilityInfo> Choices(item_equipment.Data kind, int slot)
    {
        return (Master.equipment_ability_table.GetData(kind.slots_ability_table_id[slot])?.table ?? [])
            .Where(static row => row.equipment_ability_id >= 0)
            .Select(static row =>
                SEquipmentAbilityInfo.Of(
                    row.equipment_ability_id,
                    [
                        .. row.equipment_effects_param_max.Zip(
                            Master.ability_master.GetData(row.equipment_ability_id) is { } known ? known.ability_effects_id : [],
                            static (most, effect) => effect < 0 ? -1 : most
                        ),
                    ]
                )
            );
    }

    private void Fill(int place, RowCell row)
    {
        var piece = itemList[place];
        row.Show(
                EquipWords.Name(World, piece.equipmentId),
                string.Join('\n', piece.Abilities.Select(Tell).Where(static line => line != "")),
                place == chosen ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
            )
            .Action("Remove");
        // A piece of unknown kind keeps its row and can still be removed; it only lacks a picture.
        if (Master.item_equipment.GetData(piece.equipmentId) is { } kind)
            row.Picture(icon => icon.ShowKind(kind));
    }

    private void Fill(object choice, RowCell row)
    {
        // Abilities are listed only on a slot's tab, so Slot is a valid index in the second
        // branch.
        if (choice is item_equipment.Data kind)
            row.Show(EquipWords.Name(World, kind.item_id), look: LookOf(kind.item_id == Piece.equipmentId))
                .Picture(icon => icon.ShowKind(kind))
                .Note($"{kind.item_id}");
        else if (choice is SEquipmentAbilityInfo ability)
            row.Show(
                    Words.Of(World, Kind.ABILITY_NAME, Master.ability_master.GetData(ability.abilityId)?.ability_name_id ?? -1),
                    Tell(ability),
                    LookOf(ability.abilityId == Piece.Abilities[Slot].abilityId)
                )
                .Note($"{ability.abilityId}");

        static Surfaces.Cell LookOf(bool isChosen) => isChosen ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
    }

    /// <summary>Another piece resets the levels; another ability keeps them.</summary>
    private void Put(object choice)
    {
        // The ability branch below carries the slot's levels over, so typed ones must be in the
        // piece first.
        Read();
        Piece = choice switch
        {
            item_equipment.Data kind => CreateEquip(kind),
            SEquipmentAbilityInfo { abilityId: var id } => Piece.With(Slot, Piece.Abilities[Slot] with { abilityId = id }),
            _ => Piece,
        };
        choices.Stay();
        ShowPiece();
    }

    /// <summary>Takes the levels from the fields. Texts that aren't numbers are ignored.</summary>
    private void Read()
    {
        // On the first tab the fields belong to no slot and are hidden, so there is nothing to
        // take.
        if (itemList.Count == 0 || !IsSlot)
            return;
        var ability = Piece.Abilities[Slot];
        // NumberStyles.None accepts digits only, so a sign, a space, an empty text or a number too
        // large for an int keeps the old level. An effect at -1 stays there whatever its field
        // says: levels 10, -1 with texts "7" and "4" become 7, -1.
        Piece = Piece.With(
            Slot,
            SEquipmentAbilityInfo.Of(
                ability.abilityId,
                [
                    .. ability.Levels.Zip(
                        levels,
                        static (before, field) =>
                            before >= 0 && int.TryParse(field.Text, NumberStyles.None, CultureInfo.InvariantCulture, out var wanted)
                                ? wanted
                                : before
                    ),
                ]
            )
        );
        pieces.Refresh();
    }
}
