/*
 * The last look at what a masterwork will use up, with a question before it is made. The opener
 * calls SetParam with the plan and the picked pieces, Show fills the two lists, and the opener
 * reads IsYes once the page has finished. Nothing is paid or sent from here: a yes sets the flag
 * and closes the page, and SyntheticEquipmentEdit then does the making.
 */
using Vortan.Game.Items;
using Plan = Vortan.Rules.Master.super_equipment_blueprint.Data;

namespace Vortan.Game.Equipment;

/// <summary>Everything that one masterwork uses up, and the last question.</summary>
public sealed class SyntheticEquipmentConfirm(PageFrame frame) : OverPage(frame)
{
    /// <summary>
    /// The most height the pieces may take, so that the costs below keep their room. View also uses
    /// it as the first height of the shelf.
    /// </summary>
    private const float MostShelf = 440;

    private Plan? plan;
    private IReadOnlyList<EquipPiece> picked = [];
    /// <summary>
    /// Ids of the worn pieces, read anew on each Show and looked up when an icon is drawn.
    /// </summary>
    private HashSet<long> worn = [];

    public required ThingList<ItemParamData> costs { get; init; }
    public required ThingList<EquipPiece> pieces { get; init; }

    /// <summary>As high as the pieces need; the rest of the page belongs to what is paid.</summary>
    public required SceneObject shelf { get; init; }
    public required ButtonExpansion SyntheticButton { get; init; }

    /// <summary>
    /// Stays false when the page is left in any way other than a yes to the question.
    /// </summary>
    public bool IsYes { get; private set; }

    [Screen("SyntheticEquipmentConfirm", Header = Header.Type.FullCoin)]
    private static SceneObject View(UiKit ui)
    {
        SyntheticEquipmentConfirm page = null!;
        var costs = ui.Rows<ItemParamData>(
            (cost, row) =>
            {
                // The row shows the amount before and after: with 500 held and a cost of 120 it
                // reads 500 and 380. For the first plan the guide pays, so words take the place of
                // the numbers.
                var have = Purse.Holds(cost);
                row.Show(
                        Things.GetItemName(cost.ItemType, cost.ItemId),
                        page.plan!.item_id == Blueprints.FirstPlan
                            ? Words.Of(row.World, Texts.Cha.GuidePays)
                            : Words.Of(row.World, Texts.Com.FromTo, Numbers.Grouped(have), Numbers.Grouped(have - cost.Count))
                    )
                    .Picture(icon => icon.ShowItem(cost.ItemType, cost.ItemId))
                    .Count($"×{Numbers.Grouped(cost.Count)}");
            },
            cost =>
            {
                // A sheet opens the dialog of its plan, without a list, so it can be read but not
                // chosen there. Other costs, and a sheet whose plan is not in the master data,
                // open as plain items.
                if (cost.ItemType == ItemCategory.Type.BLUEPRINT && Master.super_equipment_blueprint.GetData(cost.ItemId) is { } sheet)
                    page.Root.Open<SyntheticEquipmentBluePrintDetailDialog>(dialog => dialog.Setting(sheet, isCounted: false));
                else
                    page.Root.OpenItem(cost.ItemType, cost.ItemId);
            },
            height: 136
        );
        var pieces = ui.Icons<EquipPiece>(
            (piece, icon) =>
            {
                icon.ShowPiece(piece.Item);
                if (page.worn.Contains(piece.Id))
                    icon.Label(Words.Of(icon.World, Texts.Cha.Worn), Tint.Aqua);
            },
            piece =>
            {
                // A piece lent by the guide carries this id and is not one of the player's own, so
                // it opens no details.
                if (piece.Id != EquipListWindow.LentPiece)
                    page.Root.Open<EquipDetailDialog>(dialog => dialog.Setting(piece.Item, page.picked));
            }
        );
        var make = ui.Button(Texts.Cha.Make, width: 640, height: 112, icon: "check");
        make.onClick += () => page.Run(page.SyntheticConfirmProc());
        var shelf = ui.Node("pieces", 1080, MostShelf, pieces);
        return ui.Page(
            PageKind.Over,
            Texts.Cha.Workshop,
            frame =>
                page = new SyntheticEquipmentConfirm(frame)
                {
                    costs = costs,
                    pieces = pieces,
                    shelf = shelf,
                    SyntheticButton = make,
                },
            ui.Heading(Texts.Cha.UsedUp, 1024),
            shelf,
            ui.Heading(Texts.Cha.AndAlso, 1024),
            costs,
            make
        );
    }

    /// <summary>
    /// Takes back the earlier answer, so that a yes from one visit cannot count for the next.
    /// </summary>
    public void SetParam(Plan plan, IReadOnlyList<EquipPiece> picked) => (this.plan, this.picked, IsYes) = (plan, picked, false);

    protected override void Show()
    {
        if (plan == null)
            return;
        Count = EquipWords.Name(World, plan.super_equipment_item_id);
        // Must come before the pieces are shown, because their icons look into this set for the
        // label.
        worn = EquipListWindow.WornPieces();
        pieces.Show(picked);
        // Pieces that want 300 get 300; those that want 700 get 440. List and shelf must have the
        // same height, and Arrange has to follow so that the rest of the page moves to fit.
        shelf.Rect.Height = Math.Min(MostShelf, pieces.Wanted);
        pieces.SetHeight(shelf.Rect.Height);
        UiKit.TopLeft(pieces, 0, 0);
        Arrange();
        costs.Show(Blueprints.CostsOf(Master, plan));
    }

    /// <summary>
    /// A no ends the routine and leaves the page open, so the player can look again or go back.
    /// </summary>
    private IEnumerator SyntheticConfirmProc()
    {
        var question = Root.ConfirmUse(Words.Of(World, Texts.Sye.ConfirmMake), Texts.Com.Cancel, Texts.Sye.MakeNow);
        yield return question;
        if (!question.IsYes)
            yield break;
        // Set before closing, because the opener reads it when the page finishes.
        IsYes = true;
        Root.CloseScene(closeTargetScene: this);
    }
}
