/*
 * Lists upgraded pieces, each with its last ability and its change of rank. Setting must come
 * before Show, which plays the sound and hands the pieces to the list; the list then calls Fill
 * for a row.
 */
using Vortan.Data.Rules;
using EquipItem = Vortan.Data.Player.UserData.OwnItemInfo.EquipItem;

namespace Vortan.Game.Equipment;

/// <summary>What a power-up has brought, piece by piece.</summary>
public sealed class EquipPowerupDoneDialog(BoxFrame frame) : BoxDialog(frame)
{
    private IReadOnlyList<EquipItem> pieces = [];
    /// <summary>
    /// Ranks by piece id, as they were before the upgrade. They must be gathered beforehand,
    /// because the pieces here already carry the new rank.
    /// </summary>
    private IReadOnlyDictionary<long, int> ranksBefore = new Dictionary<long, int>();

    public required ThingList<EquipItem> list { get; init; }

    [Screen("EquipPowerupDoneDialog")]
    private static SceneObject View(UiKit ui)
    {
        EquipPowerupDoneDialog dialog = null!;
        var list = ui.Rows<EquipItem>((piece, row) => dialog.Fill(piece, row), height: 200, width: BoxDialogs.Inner - 56);
        var close = ui.CloseButton();
        return ui.Box(Texts.Cha.PoweredUp, frame => dialog = new EquipPowerupDoneDialog(frame) { buttons = [close], list = list }, list, close);
    }

    public void Setting(IReadOnlyList<EquipItem> pieces, IReadOnlyDictionary<long, int> ranksBefore)
    {
        this.pieces = pieces;
        this.ranksBefore = ranksBefore;
    }

    protected override void Show()
    {
        World.FindService<ISystemSound>()?.Play(SystemSound.sys_result_pve_exp);
        list.Show(pieces);
    }

    private void Fill(EquipItem piece, RowCell row)
    {
        // The filled ability in the highest slot stands for the newest one. Without effect
        // parameters the words stay empty.
        var newest = piece.ability.FindLast(static ability => ability.ability_id != -1);
        var words = newest.ability_effect_param == null ? "" : EquipFunction.GetAbilityEffectListText(newest.ability_id, newest.ability_effect_param, enableColoring: true);
        row.Show(EquipWords.Name(World, piece.equipId), words).Picture(icon => icon.ShowPiece(piece));
        // A piece without a stored rank counts as unchanged and shows its present rank alone. One
        // that went from rank 2 to 4 shows both, joined by " > ".
        var before = ranksBefore.GetValueOrDefault(piece.id, piece.rank);
        row.Count(before == piece.rank ? EquipWords.Rank(World, piece.rank) : $"{EquipWords.Rank(World, before)} > {EquipWords.Rank(World, piece.rank)}");
    }
}
