/*
 * Lets the player look through the card sleeves and wear one of them. View builds the widgets and
 * hands them to the page; Load copies the worn sleeve's id into selected, and Show then fills the
 * list and the preview from it. A touch on a row runs Select, which changes only selected and
 * redraws. Nothing is stored until OnDecide writes the id to Saved.plentyCash, so
 * ChangeSceneCheckProc compares selected with the worn sleeve before the player leaves.
 */
using Vortan.Data.Rules;
using SleeveData = Vortan.Data.Rules.ArtsCardSleeveFunction.SleeveData;

namespace Vortan.Game.Growth;

/// <summary>Which faces should the player's cards have? Awakened fighters lend theirs.</summary>
public sealed class PlentySleeveSelect(PageFrame frame) : OverPage(frame)
{
    private int selected = ArtsCardSleeveFunction.DefaultSleeveID;

    public required CardHand preview { get; init; }
    public required Text sleeveNameText { get; init; }
    public required ThingList<SleeveData> list { get; init; }
    public required DecideButton decideButton { get; init; }

    [Screen("PlentySleeveSelect")]
    private static SceneObject View(UiKit ui)
    {
        // The row callbacks capture this variable and not its value, so they find the page once
        // the factory below has assigned it. They must not run before that.
        PlentySleeveSelect page = null!;
        var preview = CardHand.Make(ui, 940);
        var name = ui.Label("", Style.Cell, Tint.Text, 940, Align.Center);
        name.Overflow = Overflow.Fit;
        var shown = ui.Surface(Surfaces.Paper(), 1024, 360, UiKit.At(preview, .5f, 1, 0, -142), UiKit.At(name, .5f, 0, 0, 44));
        var list = ui.Rows<SleeveData>((sleeve, row) => page.Fill(sleeve, row), sleeve => page.Select(sleeve), height: 136);
        var decide = ui.DecideButton(Texts.Com.Choose);
        return ui.Page(
            PageKind.Over,
            Texts.Cha.CardFaces,
            frame =>
                page = new PlentySleeveSelect(frame)
                {
                    preview = preview,
                    sleeveNameText = name,
                    list = list,
                    decideButton = decide,
                },
            shown,
            list,
            decide
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        decideButton.button.onClick += OnDecide;
    }

    protected override IEnumerator Load()
    {
        selected = ArtsCardSleeveFunction.Chosen;
        yield break;
    }

    protected override void Show()
    {
        list.Show(ArtsCardSleeveFunction.CreateUserSleeveList());
        ShowChoice();
    }

    /// <summary>Asks before leaving with another sleeve in view than the chosen one.</summary>
    public override IEnumerator ChangeSceneCheckProc()
    {
        // A sleeve that isn't owned can be looked at but not stored, so leaving with one in view
        // loses nothing and asks nothing. The same goes for an id without data.
        if (selected == ArtsCardSleeveFunction.Chosen || ArtsCardSleeveFunction.CreateSleeveDataList(selected) is not { isOwnerShip: true })
            yield break;
        var leaves = Root.WarnLoss(Texts.Cha.LeaveFacesUnsaved);
        yield return leaves;
        isChangeSceneEnable = leaves.IsYes;
    }

    private void Fill(SleeveData sleeve, RowCell row)
    {
        row.Show(sleeve.name.Replace('\n', ' '), "", sleeve.sleeve_id == selected ? Surfaces.Cell.Selected : Surfaces.Cell.Normal);
        // Id 0 counts as a character here; only negative ids fall through to the item picture. A
        // sleeve with neither gets no picture from this method.
        if (sleeve.character_id >= 0)
            row.Picture(icon => icon.ShowFace(sleeve.character_id));
        else if (sleeve.condition == ArtsCardSleeveFunction.SleeveMasterCondition.Item)
            row.Picture(icon => icon.ShowThing(sleeve.item_type, sleeve.item_id));
        row.icon.Pale(!sleeve.isOwnerShip);
        if (sleeve.sleeve_id == ArtsCardSleeveFunction.Chosen)
            row.Tag(Words.Of(World, Texts.Com.Worn));
    }

    private void Select(SleeveData sleeve)
    {
        if (sleeve.sleeve_id == selected)
            return;
        // Fill marks the row whose id equals selected, so the id must change before the list is
        // refreshed.
        selected = sleeve.sleeve_id;
        list.Refresh();
        ShowChoice();
    }

    private void ShowChoice()
    {
        // An id without data gives null: the preview is pale, the name is blank and the button is
        // disabled.
        var sleeve = ArtsCardSleeveFunction.CreateSleeveDataList(selected);
        var isOwned = sleeve is { isOwnerShip: true };
        preview.Show(sleeve, isPale: !isOwned);
        sleeveNameText.Content = sleeve?.name.Replace('\n', ' ') ?? "";
        if (isOwned)
            decideButton.Active();
        else
            decideButton.Disable();
    }

    private void OnDecide()
    {
        // Ownership is looked up again before storing. The page closes either way.
        if (ArtsCardSleeveFunction.CreateSleeveDataList(selected) is { isOwnerShip: true })
            Saved.plentyCash.SetSelectedSleeveId(selected);
        SceneCloseAction();
    }
}
