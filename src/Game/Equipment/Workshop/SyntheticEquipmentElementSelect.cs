/*
 * The page for choosing the pieces of one place of a plan. Setting hands in the selector of the
 * edit page and the number of the place; Show marks in the list what is already picked there. From
 * then on the choice lives in the model of the list, and BackToEditScene alone writes it to the
 * selector. Leaving in another way keeps the old choice, after a question if the two differ.
 * Refusal holds the rules for a piece, and the list uses it for blocking, notices and grouping.
 */
namespace Vortan.Game.Equipment;

/// <summary>Chooses the pieces for one place of a plan. The choice counts when the player confirms it.</summary>
public sealed partial class SyntheticEquipmentElementSelect(PageFrame frame) : OverPage(frame)
{
    /// <summary>
    /// Without places until Setting is called. Other methods take an empty list of places as the
    /// sign that there is nothing to show yet.
    /// </summary>
    private SyntheticEquipmentElementSelector selector = new([]);
    private int place;
    private IReadOnlyList<EquipPiece>? lent;

    public required Text NeedText { get; init; }
    public required Text SelectNumText { get; init; }
    public required EquipListWindow equipment { get; init; }
    public required ButtonExpansion DecideButton { get; init; }

    private BlueprintPlace Wanted => selector.Places[place];
    /// <summary>
    /// The ids marked in the list now, which may differ from those the selector holds.
    /// </summary>
    private long[] Chosen => [.. equipment.Model.Chosen.Select(static piece => piece.Id)];

    [Screen("SyntheticEquipmentElementSelect", Header = Header.Type.FullCoin)]
    private static SceneObject View(UiKit ui)
    {
        SyntheticEquipmentElementSelect page = null!;
        var need = ui.Label("", Style.Cell, Tint.White, 760);
        need.Overflow = Overflow.Fit;
        var count = ui.Label("", Style.Number, Tint.LimeHigh, 220, Align.Right);
        var band = ui.Surface(Surfaces.Glass(), 1024, 104, UiKit.At(need, 0, .5f, 410), UiKit.At(count, 1, .5f, -140));
        // Accepts leaves out pieces without a kind, so Refusal can rely on one. MostChosen is
        // replaced in Show by the number the place wants. In Group, 0 is chosen here, 1 fits, 2
        // lies in another place and 3 is refused. The test for another place must come before
        // Refusal, which refuses those pieces too and would put them into 3.
        var equipment = ui.Equipment(
            new()
            {
                MostChosen = 1,
                CanLock = false,
                CanImprove = static () => false,
                Lent = () => page.lent,
                Accepts = static piece => piece.Kind != null,
                Refuses = piece => page.Refusal(piece) != null,
                Refused = piece => page.Run(page.Root.Notice(page.Refusal(piece)!.Value)),
                Labels = piece =>
                    page.selector.IsElsewhere(page.place, piece.Id) ? [(Words.Of(page.World, Texts.Sye.InOtherSpot), Tint.Gold)] : [],
                Group = piece =>
                    page.selector.IsElsewhere(page.place, piece.Id) ? 2
                    : page.Refusal(piece) != null ? 3
                    : page.equipment.Model.IsChosen(piece) || page.selector.At(page.place).Contains(piece.Id) ? 0
                    : 1,
            }
        );
        equipment.Model.ReplacesChosen = false;
        // Keeps the count at the top in step with each touch in the list.
        equipment.Model.ChosenChanged += () => page.SyncSelectNum();
        var (reset, decide) = (
            ui.Button(Texts.Cha.ClearChoice, ButtonLook.Light, 480, 104),
            ui.Button(Texts.Com.Choose, width: 480, height: 104, icon: "check")
        );
        reset.onClick += () => page.OnResetButton();
        decide.onClick += () => page.BackToEditScene();
        return ui.Page(
            PageKind.Over,
            Texts.Cha.Workshop,
            frame =>
                page = new SyntheticEquipmentElementSelect(frame)
                {
                    NeedText = need,
                    SelectNumText = count,
                    equipment = equipment,
                    DecideButton = decide,
                },
            band,
            equipment,
            ui.Row(24, reset, decide)
        );
    }

    /// <param name="lent">What the guide has brought, in place of the player's own pieces.</param>
    public void Setting(SyntheticEquipmentElementSelector selector, int place, IReadOnlyList<EquipPiece>? lent = null) =>
        (this.selector, this.place, this.lent) = (selector, place, lent);

    /// <summary>Asks before another choice is lost.</summary>
    public override void SceneCloseAction(
        SceneRoot.SceneChangeProductionType type = SceneRoot.SceneChangeProductionType.None,
        Action? customAction = null
    )
    {
        // Compared as sets, so the order of choosing does not matter: 5, 9 equals 9, 5. When they
        // differ, the question is handed to the base class as the action to run.
        if (selector.Places.Count == 0 || Chosen.ToHashSet().SetEquals(selector.At(place)))
            base.SceneCloseAction(type, customAction);
        else
            base.SceneCloseAction(type, () => Run(Ask()));

        IEnumerator Ask()
        {
            var question = Root.Confirm(Texts.Sye.GoBackWithout);
            yield return question;
            // Closes without touching the selector, so the earlier picks of this place remain.
            if (question.IsYes)
                Root.CloseScene(closeTargetScene: this);
        }
    }

    protected override void Show()
    {
        if (selector.Places.Count == 0)
            return;
        NeedText.Content = $"{PlaceWords.What(World, Wanted)}  {PlaceWords.Quality(World, Wanted)}".Trim();
        // The limit has to be raised before the earlier picks are chosen below, as the list starts
        // with a limit of 1. Refresh comes before Model.All is read, so that the picks are sought
        // among the present pieces.
        equipment.Model.MostChosen = Wanted.Count;
        equipment.Refresh();
        Count = equipment.Held;
        equipment.Model.Choose(equipment.Model.All.Where(piece => selector.At(place).Contains(piece.Id)));
        SyncSelectNum();
    }

    /// <summary>Why a piece cannot lie here, null when it can.</summary>
    private TextId? Refusal(EquipPiece piece) =>
        selector.Places.Count == 0 || !Wanted.Accepts(piece.Kind!, piece.Item.rank) ? Texts.Sye.DoesNotGoHere
        : selector.IsElsewhere(place, piece.Id) ? Texts.Sye.IsInAnotherSpot
        : piece.Item.favorite ? Texts.Sye.LockedPiecesStay
        : null;

    /// <summary>
    /// Lime needs the exact number: 2 / 3 stays coral, and 3 / 3 turns lime.
    /// </summary>
    private void SyncSelectNum()
    {
        SelectNumText.Content = $"{Chosen.Length} / {Wanted.Count}";
        SelectNumText.Color = Style.Color(Chosen.Length == Wanted.Count ? Tint.LimeHigh : Tint.Coral);
    }

    private void OnResetButton()
    {
        // Empties the list alone. The selector keeps its picks until the player confirms, so going
        // back now still asks if there were any.
        equipment.Model.Choose([]);
        SyncSelectNum();
    }

    private void BackToEditScene()
    {
        // Replaces what the place held, and comes before closing because the edit page redraws
        // from the selector when this page finishes. The number is not checked, so a place may be
        // left partly filled or empty.
        selector.Set(place, Chosen);
        Root.CloseScene(closeTargetScene: this);
    }
}
