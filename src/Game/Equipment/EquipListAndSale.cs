/*
 * Lets the player pick pieces to sell, up to a limit, and shows what they are worth. The equipment
 * window holds the choice, and this page keeps no copy of it. Each change raises ChosenChanged,
 * which leads to ShowChosen and renews the count, the hint and the sale button. A sale runs
 * through Root.Sell, which asks first and calls OnSold only once the server has answered.
 */
using Vortan.Game.Home;
using Vortan.Game.Party;

namespace Vortan.Game.Equipment;

/// <summary>All equipment of the player. A tap chooses a piece for sale, holding it opens its page.</summary>
public sealed class EquipListAndSale(PageFrame frame) : MenuPage(frame)
{
    public required EquipListWindow equipment { get; init; }
    public required Text hint { get; init; }
    public required ButtonExpansion SaleButton { get; init; }

    protected override BackSceneInfo Behind => BackSceneInfo.To<CharacterTop>();

    [Screen("EquipListAndSale", Header = Header.Type.FullCoin)]
    private static SceneObject View(UiKit ui)
    {
        EquipListAndSale screen = null!;
        var hint = ui.Label("", Style.Body, Tint.Mist, 1000);
        hint.Overflow = Overflow.Fit;
        // Locked pieces are refused with a notice. IsSale makes the page of a piece show its price
        // and hold back the lock while the piece is chosen.
        var equipment = ui.Equipment(
            new()
            {
                MostChosen = EquipmentCosts.MostSold,
                IsSale = static () => true,
                Refuses = static piece => piece.Item.favorite,
                Refused = _ => screen.Run(screen.Root.Notice(Texts.Cha.LockedCantBeSold)),
            }
        );
        equipment.Model.ChosenChanged += () => screen.ShowChosen();
        var archive = ui.IconButton("book", size: 104);
        var (clear, sell) = (
            ui.Button(Texts.Cha.ClearChoice, ButtonLook.Light, 420, 104),
            ui.Button(Texts.Cha.Sell, width: 440, height: 104)
        );
        ui.ShutUntilOpen<EquipArchive>(archive);
        archive.onClick += () => screen.Run(screen.Root.Enter<EquipArchive>(static archive => archive.ReturnToOpener()));
        clear.onClick += () => equipment.Model.Choose([]);
        // The choice is read at the press, so it is the one last shown in the hint.
        sell.onClick += () => screen.Run(screen.Root.Sell(equipment.Model.Chosen, screen.OnSold));
        return ui.Page(
            PageKind.Actions,
            Texts.Cha.Equipment,
            frame =>
                screen = new EquipListAndSale(frame)
                {
                    equipment = equipment,
                    hint = hint,
                    SaleButton = sell,
                },
            hint,
            equipment,
            ui.Row(20, archive, clear, sell)
        );
    }

    /// <summary>
    /// The list is renewed before the choice is emptied, since ShowChosen reads the number of held
    /// pieces from it. After a sale this also drops sold pieces from the choice.
    /// </summary>
    protected override void Show()
    {
        equipment.Refresh();
        equipment.Model.Choose([]);
    }

    private void OnSold()
    {
        // The header shows the coins, which the sale has just changed.
        General.UIHeader.Refresh();
        Show();
    }

    private void ShowChosen()
    {
        var chosen = equipment.Model.Chosen;
        Count = equipment.Held;
        hint.Content =
            chosen.Count == 0
                ? Words.Of(World, Texts.Cha.HintSell)
                : Words.Of(
                    World,
                    Texts.Cha.ChosenWorth,
                    chosen.Count,
                    Numbers.Grouped(EquipPiece.WorthOf(chosen)),
                    EquipmentCosts.MostSold
                );
        // With nothing chosen the sale can't be started, so Root.Sell isn't asked to sell an empty
        // list.
        SaleButton.Enable(chosen.Count > 0);
    }
}
