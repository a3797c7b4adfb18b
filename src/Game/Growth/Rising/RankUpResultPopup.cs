/*
 * Compares five battle values of an owned fighter at two star ranks. Setting stores the fighter
 * and the ranks, and Show computes both sets of values from the same unit, so that only the rank
 * differs between them.
 */
namespace Vortan.Game.Growth;

/// <summary>A fighter's values with two numbers of stars.</summary>
public sealed class RankUpResultPopup(BoxFrame frame) : BoxDialog(frame)
{
    private int characterId = CharacterID.Ondri_01_9000,
        beforeRank,
        afterRank = 1;

    public required FrameIcon[] icons { get; init; }
    public required StatRise rises { get; init; }

    [Screen("RankUpResultPopup")]
    private static SceneObject View(UiKit ui)
    {
        FrameIcon[] icons = [ui.FrameIcon(220), ui.FrameIcon(220)];
        // The 5 matches the five rises that Show passes, so change both together.
        var rises = StatRise.Make(ui, BoxDialogs.Inner, 5, rowHeight: 62);
        var close = ui.CancelButton(Texts.Com.Close);
        return ui.Box(
            Texts.Cha.WithNextStar,
            frame => new RankUpResultPopup(frame)
            {
                icons = icons,
                rises = rises,
                buttons = [close],
            },
            ui.Row(46, icons[0], ui.Icon("next", 64, Tint.Soft, Tint.Soft), icons[1]),
            rises,
            close
        );
    }

    public void Setting(int characterId, int beforeRank, int afterRank) =>
        (this.characterId, this.beforeRank, this.afterRank) = (characterId, beforeRank, afterRank);

    protected override void Show()
    {
        // For a fighter the player doesn't own, Show leaves the icons and values as they were
        // built.
        if (Player.unit.GetUnit(characterId) is not { } unit)
            return;
        // Zip pairs the first icon with the rank before and the second with the rank after; both
        // show the unit's present level.
        foreach (var (icon, rank) in icons.Zip([beforeRank, afterRank]))
            icon.ShowOwn(characterId, unit.level, rank, attribute: unit.Wind);
        var (before, after) = (Rise.Fighter(unit, rank: beforeRank), Rise.Fighter(unit, rank: afterRank));
        rises.Show([
            new(Texts.Slb.RiseHealth, before.health, after.health),
            new(Texts.Slb.RiseStrikeAtk, before.strike_atk, after.strike_atk),
            new(Texts.Slb.RiseShotAtk, before.shot_atk, after.shot_atk),
            new(Texts.Slb.RiseStrikeDef, before.strike_def, after.strike_def),
            new(Texts.Slb.RiseShotDef, before.shot_def, after.shot_def),
        ]);
    }
}
