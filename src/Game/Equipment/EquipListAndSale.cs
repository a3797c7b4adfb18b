using Category = Vortan.Data.Master.ItemCategory.Type;

namespace Vortan.Game.Equipment;

/// <summary>Everything that the player can wear. A touch tells all about a piece.</summary>
public sealed class EquipListAndSale(PageFrame frame) : MenuPage(frame)
{
    public required EquipListWindow equipment { get; init; }

    [Screen("EquipListAndSale")]
    private static SceneObject View(UiKit ui)
    {
        EquipListAndSale screen = null!;
        var equipment = ui.Equipment(new());
        var (archive, sell, powerUp) = (
            ui.Button(Texts.Cha.Archive, ButtonLook.Light, 325, 104),
            ui.Button(Texts.Cha.Sell, ButtonLook.Light, 325, 104),
            ui.Button(Texts.Cha.PowerUp, width: 325, height: 104)
        );
        archive.onClick += () => screen.Run(screen.Root.VisitEquipArchive());
        powerUp.onClick += () => screen.Run(screen.Root.VisitEquipment());
        sell.onClick += () => screen.Run(screen.Root.VisitEquipment(work: EquipWork.Sell));
        return ui.Page(
            PageKind.Actions,
            ui.Of(Kind.CHA, 4800),
            frame => screen = new EquipListAndSale(frame) { equipment = equipment },
            equipment,
            ui.Row(24, archive, sell, powerUp)
        );
    }

    protected override void Show()
    {
        equipment.Refresh();
        Count = $"{equipment.Model.All.Count} / {UserDataRoot.Instance.ItemParameter.GetItemCountLimit(Category.EQUIPMENT, -1)}";
    }
}
