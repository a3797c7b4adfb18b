/*
 * Fills the shared dialog for favoured fighters with the data of one tower landing. SetLayerID
 * picks the landing, and the two overrides look up its favours and its hint by that id.
 */
using Vortan.Battle.Setting;
using Vortan.Game.Stories;

namespace Vortan.Game.Tower;

/// <summary>Fighters that are stronger on a landing, and what to expect there.</summary>
public sealed class TotalBattleSpecialFeatureDialog(BoxFrame frame) : SpecialFeautureTagDialogBase(frame)
{
    private int layerID;

    /// <summary>
    /// Has to be set before the data is asked for. TotalBattleTop passes -1 when the stair has no
    /// next landing.
    /// </summary>
    public void SetLayerID(int layerID) => this.layerID = layerID;

    [Screen("TotalBattleSpecialFeatureDialog")]
    private static SceneObject View(UiKit ui)
    {
        var (hint, tags, close) = Parts(ui);
        return ui.Box(
            Texts.Str.StrongerHere,
            frame => new TotalBattleSpecialFeatureDialog(frame)
            {
                hintMessage = hint,
                tagScrollList = tags,
                buttons = [close],
            },
            hint,
            tags,
            close
        );
    }

    protected override IReadOnlyList<StageFavour> GetBoostData() => StageFavour.OfTower(layerID);

    /// <summary>
    /// An unknown landing or a negative text id gives an empty hint; 0 is a valid text id.
    /// </summary>
    protected override string GetHintText() =>
        Master.total_battle_layer.GetData(layerID) is { total_battle_text_id: >= 0 and var text }
            ? Words.Of(World, Kind.TOTAL_BATTLE, text)
            : "";
}
