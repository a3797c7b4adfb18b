using Category = Vortan.Data.Master.ItemCategory.Type;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Equipment;

/// <summary>Everything that the player can wear. A touch chooses a piece for sale, and holding it tells all about it.</summary>
public sealed class EquipListAndSale(PageFrame frame) : MenuPage(frame)
{
    public required EquipListWindow equipment { get; init; }
    public required Text hint { get; init; }
    public required ButtonExpansion SaleButton { get; init; }

    [Screen("EquipListAndSale", Header = Header.Type.FullCoin)]
    private static SceneObject View(UiKit ui)
    {
        EquipListAndSale screen = null!;
        var hint = ui.Label("", Style.Body, Tint.Mist, 1000);
        hint.Overflow = Overflow.Fit;
        var equipment = ui.Equipment(
            new()
            {
                MostChosen = EquipPowerup.MostSold,
                Refuses = static piece => piece.Item.favorite,
                Refused = _ => screen.Run(screen.Root.Notice(Words.Of(screen.World, Kind.CHA, 4605))),
            }
        );
        equipment.Model.ChosenChanged += () => screen.ShowChosen();
        var archive = ui.IconButton("book", size: 104);
        var (workshop, powerUp, sell) = (
            ui.Button(Texts.Cha.Workshop, ButtonLook.Light, 286, 104),
            ui.Button(Texts.Cha.PowerUp, ButtonLook.Light, 324, 104),
            ui.Button(Texts.Cha.Sell, width: 250, height: 104)
        );
        ui.ShutUntil(workshop, Unlock.EQUIP_SYNTHETIC);
        ui.ShutUntil(powerUp, Unlock.EQUIP_POWER_UP);
        ui.ShutUntil(archive, Unlock.EQUIP_ARCHIVE);
        workshop.onClick += () => screen.Run(screen.Root.VisitWorkshop());
        archive.onClick += () => screen.Run(screen.Root.VisitEquipArchive());
        powerUp.onClick += () => screen.Run(screen.Root.VisitEquipment());
        sell.onClick += () => screen.Run(screen.Root.Sell(equipment.Model.Chosen, screen.OnSold));
        return ui.Page(
            PageKind.Actions,
            ui.Of(Kind.CHA, 4800),
            frame =>
                screen = new EquipListAndSale(frame)
                {
                    equipment = equipment,
                    hint = hint,
                    SaleButton = sell,
                },
            hint,
            equipment,
            ui.Row(20, archive, workshop, powerUp, sell)
        );
    }

    protected override void Show()
    {
        equipment.Refresh();
        equipment.Model.Choose([]);
    }

    private void OnSold()
    {
        General.UIHeader.Refresh();
        Show();
    }

    private void ShowChosen()
    {
        var chosen = equipment.Model.Chosen;
        Count = $"{equipment.Model.All.Count} / {UserDataRoot.Instance.ItemParameter.GetItemCountLimit(Category.EQUIPMENT, -1)}";
        hint.Content =
            chosen.Count == 0
                ? Words.Of(World, Texts.Cha.HintSell)
                : Words.Of(World, Texts.Cha.ChosenWorth, chosen.Count, Numbers.Grouped(EquipPiece.WorthOf(chosen)));
        SaleButton.Enable(chosen.Count > 0);
    }
}
