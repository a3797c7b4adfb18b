using Vortan.Data.Rules;
using Vortan.Game.Items;
using EquipKind = Vortan.Data.Master.item_equipment.Data;

namespace Vortan.Game.Equipment;

/// <summary>A kind of equipment, also one that the player never had: the abilities that it can get, who can wear it, and where it comes from.</summary>
public sealed class EquipArchiveDetailDialog(BoxFrame frame) : BoxDialog(frame)
{
    private EquipKind? kind;

    public required RowCell thing { get; init; }
    public required Text about { get; init; }
    public required Text abilities { get; init; }
    public required Text wearer { get; init; }
    public required PlaceList places { get; init; }

    [Screen("EquipArchiveDetailDialog")]
    private static SceneObject View(UiKit ui)
    {
        EquipArchiveDetailDialog dialog = null!;
        var thing = ui.RowCell(BoxDialogs.Inner, 190, (_, row) => dialog.Fill(row));
        var (about, abilities, wearer) = (
            ui.Paragraph("", BoxDialogs.Inner),
            ui.Paragraph("", BoxDialogs.Inner),
            ui.Paragraph("", BoxDialogs.Inner, Style.Caption, Tint.Soft)
        );
        var places = PlaceList.Make(ui);
        var close = ui.CancelButton(Texts.Com.Close);
        return ui.Box(
            "",
            frame =>
                dialog = new EquipArchiveDetailDialog(frame)
                {
                    buttons = [close],
                    thing = thing,
                    about = about,
                    abilities = abilities,
                    wearer = wearer,
                    places = places,
                },
            thing,
            about,
            abilities,
            wearer,
            places,
            close
        );
    }

    public void Setting(EquipKind kind) => this.kind = kind;

    protected override IEnumerator Load()
    {
        yield return ItemPlace.Load(Root);
        yield return EquipArchive.LoadKnown();
    }

    protected override void Show()
    {
        if (kind == null)
            return;
        Title = EquipWords.Name(World, kind.item_id);
        thing.UpdateItem(0);
        about.Content = UserDataRoot.Instance.ItemParameter.GetItemInfo(ItemCategory.Type.EQUIPMENT, kind.item_id);
        abilities.Content = EquipConditions.AbilitiesOf(World, kind);
        wearer.Content = $"{EquipConditions.Of(World, kind)}\n{EquipConditions.ModesOf(World, kind.item_id)}".TrimEnd();
        places.Show(ItemCategory.Type.EQUIPMENT, kind.item_id);
    }

    private void Fill(RowCell row)
    {
        if (kind == null)
            return;
        row.Show(EquipArchive.CategoryName(World, kind), EquipWords.Rarity(World, kind.rarity))
            .Picture(icon => icon.ShowKind(kind))
            .Note(
                EquipArchive.IsKnown(kind)
                    ? Words.Of(World, Texts.Com.YouHaveCount, EquipArchive.HeldOf(kind))
                    : Words.Of(World, Texts.Com.NeverHad)
            );
    }
}
