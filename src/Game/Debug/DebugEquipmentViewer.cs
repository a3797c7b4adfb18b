using System.Globalization;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Equipment;
using Field = Vortan.Engine.UI.InputField;

namespace Vortan.Game.Debug;

/// <summary>Edits the abilities of a piece of equipment and their levels.</summary>
public sealed class DebugEquipmentViewer(PageFrame frame) : OverPage(frame)
{
    private const int Effects = 5;

    public required TabButtonGroup slots { get; init; }
    public required Field[] levels { get; init; }
    public required ThingList<object> abilities { get; init; }

    public SEquipmentInfo Piece { get; private set; }

    private int Slot => Math.Max(0, slots.currentIndex);

    [Screen("DebugEquipmentViewer")]
    private static SceneObject View(UiKit ui)
    {
        DebugEquipmentViewer page = null!;
        var slots = ui.TabGroup(1024, 88, "Slot 1", "Slot 2", "Slot 3");
        Field[] levels = [.. Enumerable.Range(1, Effects).Select(effect => ui.Field($"{effect}", 190, 110, mostCharacters: 4))];
        var abilities = ui.Rows<object>(
            (ability, row) => page.Fill((SEquipmentAbilityInfo)ability, row),
            ability => page.Put(((SEquipmentAbilityInfo)ability).abilityId)
        );
        return ui.Page(
            PageKind.Over,
            "Equipment",
            frame =>
                page = new DebugEquipmentViewer(frame)
                {
                    slots = slots,
                    levels = levels,
                    abilities = abilities,
                },
            slots,
            ui.Row(18, [.. levels.Select(static field => (Element)field)]),
            abilities
        );
    }

    public void Setting(SEquipmentInfo piece) => Piece = piece;

    /// <summary>A new piece has the last ability of each slot at its highest levels.</summary>
    public static SEquipmentInfo CreateEquip(item_equipment.Data kind)
    {
        var piece = new SEquipmentInfo(kind.item_id, default, default, default, 0);
        for (var slot = 0; slot < PartyMember.Slots; slot++)
            piece = piece.With(slot, Choices(kind, slot).LastOrDefault(SEquipmentAbilityInfo.None));
        return piece;
    }

    /// <summary>A line for each effect; empty for an empty slot.</summary>
    public static string Tell(SEquipmentAbilityInfo ability) =>
        EquipFunction.GetAbilityEffectListText(ability.abilityId, ability.Levels, enableColoring: true);

    protected override void OnCreate()
    {
        base.OnCreate();
        slots.SetOnTabChangeEvent(_ => Show());
        foreach (var field in levels)
            field.Left += _ => Read();
    }

    protected override void Show()
    {
        if (!DataBaseRoot.IsExist)
            return;
        // Opened by itself, the page begins with the first piece of the table.
        if (Master.item_equipment.GetData(Piece.equipmentId) is not { } kind)
            Piece = CreateEquip(kind = Master.item_equipment.data[0]);
        Title = EquipWords.Name(World, kind.item_id);
        foreach (var (field, level) in levels.Zip(Piece.Abilities[Slot].Levels))
        {
            // Effects that the ability doesn't have are at -1.
            field.Owner.Active = level >= 0;
            field.Text = $"{level}";
        }
        abilities.Show(Choices(kind, Slot).DistinctBy(static ability => ability.abilityId).Cast<object>());
    }

    protected override void GoBack()
    {
        Read();
        base.GoBack();
    }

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

    private void Fill(SEquipmentAbilityInfo ability, RowCell row) =>
        row.Show(
                Words.Of(World, Kind.ABILITY_NAME, Master.ability_master.GetData(ability.abilityId)?.ability_name_id ?? -1),
                Tell(ability),
                ability.abilityId == Piece.Abilities[Slot].abilityId ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
            )
            .Note($"{ability.abilityId}");

    /// <summary>The levels stay as they are.</summary>
    private void Put(int ability)
    {
        Piece = Piece.With(Slot, Piece.Abilities[Slot] with { abilityId = ability });
        Show();
    }

    /// <summary>Takes the levels from the fields. Texts that aren't numbers are ignored.</summary>
    private void Read()
    {
        var ability = Piece.Abilities[Slot];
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
        Show();
    }
}
