using Vortan.Data.Characters;
using Vortan.Game.Fighters;

namespace Vortan.Game.Tower;

/// <summary>Who waits on a landing, and how much health is left to each.</summary>
public sealed class LandingFoes : Component
{
    private const int Most = 6;

    private readonly FrameIcon[] icons;

    private LandingFoes(FrameIcon[] icons) => this.icons = icons;

    public static LandingFoes Make(UiKit ui, int size = 150)
    {
        FrameIcon[] icons = [.. Enumerable.Range(0, Most).Select(_ => ui.FrameIcon(size))];
        return ui.Surface(Surfaces.Glass(), 1024, size + 36, ui.Row(16, [.. icons.Select(static icon => (Element)icon)]))
            .Owner.Add(new LandingFoes(icons));
    }

    public void Show(total_battle_layer.Data? landing)
    {
        var (ids, health) =
            landing == null
                ? ([], [])
                : (TotalBattleFunction.EnemiesOf(landing), TotalBattleFunction.HealthOf(TotalBattleFunction.OpenTower, landing));
        foreach (var (i, icon) in icons.Index())
        {
            var foe = i < ids.Length ? TotalBattleFunction.FoeOf(ids[i]) : null;
            icon.Owner.Active = foe != null;
            if (foe == null)
                continue;
            icon.ShowFighter(foe.base_character_id, foe.total_battle_character_level, 0)
                .Explains(NpcTable.TotalBattle, ids[i], foe.form_id);
            icon.Label($"{(health[i] + 99) / 100} %", health[i] > TotalBattleFunction.FullHealth / 4 ? Tint.Lime : Tint.Coral)
                .Pale(health[i] <= 0);
        }
    }
}
