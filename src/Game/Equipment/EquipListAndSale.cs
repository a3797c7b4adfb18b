using Category = Vortan.Data.Master.ItemCategory.Type;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Equipment;

/// <summary>Everything that the player can wear. A touch tells all about a piece.</summary>
public sealed class EquipListAndSale(PageFrame frame) : MenuPage(frame)
{
    public required EquipListWindow equipment { get; init; }

    [Screen("EquipListAndSale", Header = Header.Type.FullCoin)]
    private static SceneObject View(UiKit ui)
    {
        EquipListAndSale screen = null!;
        var equipment = ui.Equipment(new());
        var archive = ui.IconButton("book", size: 104);
        var (workshop, sell, powerUp) = (
            ui.Button(Texts.Cha.Workshop, ButtonLook.Light, 286, 104),
            ui.Button(Texts.Cha.Sell, ButtonLook.Light, 250, 104),
            ui.Button(Texts.Cha.PowerUp, width: 324, height: 104)
        );
        ui.ShutUntil(workshop, Unlock.EQUIP_SYNTHETIC);
        ui.ShutUntil(powerUp, Unlock.EQUIP_POWER_UP);
        ui.ShutUntil(archive, Unlock.EQUIP_ARCHIVE);
        workshop.onClick += () => screen.Run(screen.Root.VisitWorkshop());
        archive.onClick += () => screen.Run(screen.Root.VisitEquipArchive());
        powerUp.onClick += () => screen.Run(screen.Root.VisitEquipment());
        sell.onClick += () => screen.Run(screen.Root.VisitEquipment(work: EquipWork.Sell));
        return ui.Page(
            PageKind.Actions,
            ui.Of(Kind.CHA, 4800),
            frame => screen = new EquipListAndSale(frame) { equipment = equipment },
            equipment,
            ui.Row(20, archive, workshop, sell, powerUp)
        );
    }

    protected override void Show()
    {
        equipment.Refresh();
        Count = $"{equipment.Model.All.Count} / {UserDataRoot.Instance.ItemParameter.GetItemCountLimit(Category.EQUIPMENT, -1)}";
    }
}
