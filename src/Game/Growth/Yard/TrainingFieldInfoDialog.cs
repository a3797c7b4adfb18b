/*
 * Shows the terms of one training spot in a box, from the picture down to the price. Setting
 * stores the id and must run before Show, which reads the spot's master row and fills the texts
 * built empty in View. The price has a cell of its own, which Show redraws through UpdateItem and
 * which calls back into Fill. Time and condition are worded by TrainingFieldSelect, so they read
 * the same on the page where fighters are chosen.
 */
using Vortan.Assets.Holders;
using Vortan.Game.Items;

namespace Vortan.Game.Growth;

/// <summary>Details of one lesson: time, price, who may come, and who learns more there.</summary>
public sealed class TrainingFieldInfoDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const float Width = BoxDialogs.Inner,
        Line = 62;

    private int trainingId;

    public required ArtView picture { get; init; }
    public required Text fieldInfoText { get; init; }
    public required Text trainingTimeText { get; init; }
    public required Text partnerCountText { get; init; }
    public required Text conditionText { get; init; }
    public required Text bonusElementText { get; init; }
    public required RowCell cost { get; init; }

    /// <summary>Leads to where whistles come from.</summary>
    public required ButtonExpansion obtainButton { get; init; }

    /// <summary>
    /// Read anew at each use, also by the button handler and by Fill, so these follow the id given
    /// to Setting. An id without a master row shows the first one.
    /// </summary>
    private training_master.Data Spot => TrainingFieldSelect.RowOf(trainingId);

    [Screen("TrainingFieldInfoDialog")]
    private static SceneObject View(UiKit ui)
    {
        // Captured by the handlers below and assigned when the box is made. They must not run
        // earlier.
        TrainingFieldInfoDialog dialog = null!;
        var (picture, about) = (ui.Art(Width, 300, 40), ui.Paragraph("", Width));
        (Element Row, Text Value) Fact(Phrase name)
        {
            var value = ui.Label("", new TextStyle(32, 800), Tint.Text, Width - 300, Align.Right);
            value.Overflow = Overflow.Fit;
            // Parts are placed by their middle, so the offsets are half widths: 130 for a name 260
            // wide puts its left edge on the row's, and the value ends at the right edge in the
            // same way. The label is returned as well, because Show writes into it later.
            return (
                ui.Node(
                    "fact",
                    Width - 60,
                    Line,
                    UiKit.At(ui.Label(name, Style.Caption, Tint.Soft, 260), 0, .5f, 130),
                    UiKit.At(value, 1, .5f, -(Width - 300) / 2)
                ),
                value
            );
        }
        var (time, partners, condition) = (Fact(Texts.Tra.Duration), Fact(Texts.Tra.Helpers), Fact(Texts.Tra.WhoMayCome));
        // Three rows of 62 and 30 to spare make 216. The height doesn't follow the column, so
        // another fact needs a larger factor here.
        var facts = ui.Surface(Surfaces.Facts(), Width, 3 * Line + 30, ui.Column(0, time.Row, partners.Row, condition.Row));
        var bonus = ui.Paragraph("", Width, color: Tint.LimeText);
        var cost = ui.RowCell(Width, 150, (_, row) => dialog.Fill(row));
        var (close, obtain) = (ui.CancelButton(Texts.Com.Close), ui.Button(Texts.Com.WhereItComesFrom, ButtonLook.Light, 400, 112));
        close.Owner.Add(new FirstFocus());
        obtain.onClick += () => dialog.Root.OpenItem(ItemCategory.Type.TRAINING, dialog.Spot.training_cost_item_id, hasPlaces: true);
        return ui.Box(
            "",
            frame =>
                dialog = new TrainingFieldInfoDialog(frame)
                {
                    picture = picture,
                    fieldInfoText = about,
                    trainingTimeText = time.Value,
                    partnerCountText = partners.Value,
                    conditionText = condition.Value,
                    bonusElementText = bonus,
                    cost = cost,
                    obtainButton = obtain,
                    buttons = [close],
                },
            picture,
            about,
            facts,
            bonus,
            cost,
            ui.Row(36, close, obtain)
        );
    }

    /// <summary>
    /// Nothing is drawn yet. The parameter hides the field, so the field needs its this.
    /// </summary>
    public void Setting(int trainingId) => this.trainingId = trainingId;

    protected override void Show()
    {
        var spot = Spot;
        Title = Words.Of(World, Kind.TRAIN_SPOT_NAME, spot.training_spot_name_id);
        picture.Show(TrainingHolder.GetAsset(spot.training_group_id));
        // Name and description share one id and differ in the kind of words asked for.
        fieldInfoText.Content = Words.Of(World, Kind.TRAIN_SPOT_DETAIL, spot.training_spot_name_id);
        trainingTimeText.Content = TrainingFieldSelect.TimeOf(spot);
        partnerCountText.Content = $"{spot.training_max_partner_num}";
        conditionText.Content = TrainingFieldSelect.ConditionOf(World, spot);
        // One line for each favoured element. BonusWordsOf picks the sentence by the range of the
        // id, and the first range that fits wins: 11500 is past the first but under 12000 and gets
        // SexLearnsMore. Ids in a gap, such as 14500, get Anyone, so a new range needs its own
        // case.
        bonusElementText.Content = string.Join(
            '\n',
            TrainingFunction
                .GetBonusElementIds(spot)
                .Select(id => Words.Of(World, BonusWordsOf(id), Words.Of(World, Kind.ELEMENT_NAME, id)))
        );
        // A spot that favours nobody would leave an empty paragraph, so it is taken out of the
        // box. It is switched both ways, as the text is set anew each time.
        bonusElementText.Owner.Active = bonusElementText.Content != "";
        // A spot without a cost item has nothing to obtain. The handler would otherwise open an
        // item with a negative id.
        obtainButton.Owner.Active = spot.training_cost_item_id >= 0;
        // Comes after Setting has stored the id, as Fill reads the spot again by itself.
        cost.UpdateItem(0);
    }

    private void Fill(RowCell row)
    {
        // A negative item id means free here, whereas the page that starts the lesson goes by
        // training_cost. The id is tested before the name and the number owned are looked up with
        // it.
        var id = Spot.training_cost_item_id;
        if (id < 0)
            row.Show(Words.Of(World, Texts.Tra.ForFree));
        else
            row.Show(
                    Things.GetItemName(ItemCategory.Type.TRAINING, id),
                    Words.Of(World, Texts.Com.YouHaveCount, Numbers.Grouped(Things.GetItemNum(ItemCategory.Type.TRAINING, id)))
                )
                .Picture(icon => icon.ShowItem(ItemCategory.Type.TRAINING, id))
                .Count($"×{Spot.training_cost}");
    }

    /// <summary>Homes, winds, rarities and callings are spoken of in different ways.</summary>
    private static TextId BonusWordsOf(int element) =>
        element switch
        {
            < 10000 => Texts.Tra.TagLearnsMore,
            < 12000 => Texts.Tra.SexLearnsMore,
            < 13000 => Texts.Tra.RarityLearnsMore,
            < 14000 => Texts.Tra.CallingLearnsMore,
            >= 15000 and < 16000 => Texts.Tra.WindLearnsMore,
            >= 20000 and < 30000 => Texts.Tra.HomeLearnsMore,
            >= 50000 and < 60000 => Texts.Tra.FighterLearnsMore,
            _ => Texts.Tra.Anyone,
        };
}
