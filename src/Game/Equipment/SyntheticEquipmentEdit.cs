/*
 * Lets the player gather pieces for one plan and has the server make the masterwork. Setting must
 * come first: it works out the places from which Show takes the number of pieces needed. The list
 * then asks Fits what to show and Refuses what to shut, and a choice leads to ShowChosen, which
 * opens or shuts the button. Make asks for the price, sends the pieces slot by slot and shows the
 * page afresh.
 */
using Vortan.Api;
using Vortan.Data.Rules;
using Vortan.Net;
using Category = Vortan.Data.Master.ItemCategory.Type;
using Plan = Vortan.Data.Master.super_equipment_blueprint.Data;

namespace Vortan.Game.Equipment;

/// <summary>One masterwork: the player picks the pieces that go into it, or lets the game pick the poorest that fit.</summary>
public sealed class SyntheticEquipmentEdit(PageFrame frame) : MenuPage(frame)
{
    private Plan plan = new();
    /// <summary>
    /// The results of Blueprints.Assign are read by index in step with this list, so its order must
    /// not change between the two.
    /// </summary>
    private List<BlueprintPlace> places = [];

    public required RowCell goal { get; init; }
    public required Text hint { get; init; }
    public required EquipListWindow equipment { get; init; }
    public required ButtonExpansion decideButton { get; init; }

    private int Needed => places.Sum(static place => place.Count);
    private IReadOnlyList<EquipPiece> Chosen => equipment.Model.Chosen;

    [Screen("SyntheticEquipmentEdit")]
    private static SceneObject View(UiKit ui)
    {
        // The callbacks capture this variable before the page exists, so none of them may run
        // until the page has been built.
        SyntheticEquipmentEdit screen = null!;
        var goal = ui.RowCell(1024, 180, (_, row) => screen.ShowGoal(row));
        var hint = ui.Label("", Style.Body, Tint.Mist, 1000, Align.Center);
        hint.Overflow = Overflow.Fit;
        // A number above zero makes a touch choose instead of opening the piece's page; Show sets
        // the real limit on the model.
        var equipment = ui.Equipment(new() { MostChosen = 1, Press = _ => screen.ShowChosen(), Accepts = piece => screen.Fits(piece), Refuses = piece => screen.Refuses(piece) });
        var (auto, decide) = (ui.Button(Texts.Cha.PickForMe, ButtonLook.Light, 480, 104), ui.Button(Texts.Cha.Make, width: 480, height: 104, icon: "check"));
        auto.onClick += () => screen.PickUp();
        decide.onClick += () => screen.Run(screen.Make());
        return ui.Page(PageKind.Actions, Texts.Cha.Workshop, frame => screen = new SyntheticEquipmentEdit(frame)
        {
            goal = goal, hint = hint, equipment = equipment, decideButton = decide,
        }, goal, hint, equipment, ui.Row(24, auto, decide));
    }

    public void Setting(Plan plan)
    {
        this.plan = plan;
        places = Blueprints.PlacesOf(plan);
    }

    protected override void Show()
    {
        goal.UpdateItem(0);
        equipment.Model.MostChosen = Needed;
        equipment.Refresh();
        ShowChosen();
    }

    private void ShowGoal(RowCell row) => row.Show(EquipWords.Name(World, plan.super_equipment_item_id), string.Join('\n', places.Select(Describe)))
        .Picture(icon => icon.ShowThing(Category.EQUIPMENT, plan.super_equipment_item_id, rarity: 2));

    private string Describe(BlueprintPlace place)
    {
        // A place without a kind of its own, with a negative ItemId, is named by rarity: rarity 3
        // gives text 7303, and a negative rarity counts as 0.
        var what = place.ItemId >= 0 ? EquipWords.Name(World, place.ItemId) : Words.Of(World, Texts.Cha.AnyPieceOf, Words.Of(World, Kind.CHA, 7300 + Math.Max(0, place.Rarity)));
        return place.Rank > 0 ? $"{place.Count} × {what}, {Words.Of(World, Texts.Cha.Quality)} {EquipWords.Rank(World, place.Rank)}" : $"{place.Count} × {what}";
    }

    private static bool Accepts(BlueprintPlace place, EquipPiece piece) => piece.Kind != null && place.Accepts(piece.Kind, piece.Item.rank);
    private bool Fits(EquipPiece piece) => places.Exists(place => Accepts(place, piece));

    /// <summary>What the player locked or somebody wears is no material.</summary>
    private static bool IsKept(EquipPiece piece) => piece.Item.favorite || EquipListWindow.WornPieces.Contains(piece.Id);

    /// <summary>
    /// A chosen piece that isn't kept stays open to touch, so that it can be taken back. Any other
    /// is tried together with the choice and refused if no more pieces find a place than are chosen
    /// already. With one place for kind A, one for kind B and an A chosen, a second A still places
    /// 1 piece and is refused, while a B places 2.
    /// </summary>
    private bool Refuses(EquipPiece piece) =>
        IsKept(piece) || !equipment.Model.IsChosen(piece) && Blueprints.Assign(places, Chosen.Append(piece), Accepts).Sum(static taken => taken.Count) <= Chosen.Count;

    private void ShowChosen()
    {
        hint.Content = Words.Of(World, Texts.Cha.ChosenCount, Chosen.Count, Needed);
        if (Chosen.Count == Needed) decideButton.Active(isForce: true); else decideButton.Disable(isForce: true);
        // A changed choice changes what is refused, so the other icons must be drawn again, too.
        equipment.Things.Refresh();
    }

    private void PickUp()
    {
        // Rarity weighs more than score: a piece of rarity 1 with score 900 comes before one of
        // rarity 2 with score 10.
        var poorestFirst = equipment.Model.All.Where(static piece => !IsKept(piece)).OrderBy(static piece => piece.Rarity).ThenBy(static piece => piece.Item.score).ThenBy(static piece => piece.Item.equipId);
        EquipPiece[] picked = [.. Blueprints.Assign(places, poorestFirst, Accepts).SelectMany(static taken => taken)];
        equipment.Model.Choose(picked);
        ShowChosen();
        // Too small a pick stays chosen, and the button stays shut until the player fills the
        // rest.
        if (picked.Length < Needed) Run(Root.Notice(Words.Of(World, Texts.Cha.TooFewPieces)));
    }

    private IEnumerator Make()
    {
        var materials = DataBaseRoot.Original.super_equipment_material.GetData(plan.material_id) is { } row
            ? Numbered.Items(row, "material_category_id_#", "material_item_id_#", "material_num_#") : [];
        var price = Root.Spend(Words.Of(World, Texts.Cha.AskMake, Needed, EquipWords.Name(World, plan.super_equipment_item_id)),
        [
            new(Category.BLUEPRINT, plan.item_id, plan.consume_blueprint), new(Category.QUIB, 0, plan.consume_quib),
            .. materials.Select(static item => new ItemParamData((Category)item.CategoryId, item.ItemId, item.ItemCount)),
        ]);
        yield return price;
        if (!price.IsYes) yield break;

        // The choice is one flat list, so the pieces are shared out among the places again for the
        // request.
        var taken = Blueprints.Assign(places, Chosen, Accepts);
        // Looks for the slot's number, not its position: with places for slots 0 and 2, At(2)
        // reads taken[1], and At(1) gives an empty list.
        List<long> At(int slot) => places.FindIndex(place => place.Slot == slot) is >= 0 and var place ? [.. taken[place].Select(static piece => piece.Id)] : [];
        var isMade = false;
        yield return ClientRequest.Instance.ComposeEquipment(new ComposeEquipmentRequest(0, plan.item_id, At(0), At(1), At(2), At(3), At(4), At(5), At(6), At(7), At(8), At(9)), _ => isMade = true);
        // Only the request's callback sets isMade; without it the page and the choice stay as they
        // are.
        if (!isMade) yield break;
        yield return Root.ItemGetProc(ItemParameter.TAG_COMPOSE_EQUIPMENT);
        Show();
    }
}
