/*
 * Lists the boosts of a stage by element under a line of advice. A derived dialog builds its
 * controls with Parts and supplies the content through GetBoostData and GetHintText, which each
 * Show calls anew.
 */
using Vortan.Battle.Setting;

namespace Vortan.Game.Stories;

/// <summary>Homes and trades whose people a stage makes stronger, and a word of advice about it.</summary>
public abstract class SpecialFeautureTagDialogBase(BoxFrame frame) : BoxDialog(frame)
{
    public required Text hintMessage { get; init; }
    public required ThingList<StageFavour> tagScrollList { get; init; }

    protected abstract IReadOnlyList<StageFavour> GetBoostData();
    /// <summary>
    /// An empty text means that there is no advice; Show then hides the line.
    /// </summary>
    protected abstract string GetHintText();

    /// <summary>
    /// Static, because the controls are made before the dialog that receives them.
    /// </summary>
    protected static (Text Hint, ThingList<StageFavour> Tags, ButtonExpansion Close) Parts(UiKit ui) =>
        (
            ui.Paragraph("", BoxDialogs.Inner, Style.Body),
            ui.Rows<StageFavour>(Fill, width: BoxDialogs.Inner),
            ui.Button(Texts.Com.Close, ButtonLook.Night, 400, 112)
        );

    protected override void Show()
    {
        var hint = GetHintText();
        hintMessage.Owner.Active = hint != "";
        hintMessage.Content = hint;
        tagScrollList.Show(GetBoostData(), Words.Of(World, Texts.Str.NoneStronger));
    }

    /// <summary>
    /// Takes the world from the row, as no dialog is at hand here. An element without data is
    /// looked up with the name id -1.
    /// </summary>
    private static void Fill(StageFavour favour, RowCell row) =>
        row.Show(
            Words.Of(row.World, Kind.ELEMENT_NAME, Master.character_element_master.GetData(favour.Tag)?.element_name_id ?? -1),
            FavourWords.Of(row.World, favour)
        );
}
