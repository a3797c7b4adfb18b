using Vortan.Data.Characters;
using Vortan.Game.Fighters;

namespace Vortan.Game.Growth;

/// <summary>Everything that differs between a fighter before and after a rise: values, arts and abilities.</summary>
public sealed class RankUpStatusUpDetailDialog(BoxFrame frame) : BoxDialog(frame)
{
    private CharacterMasterProxy? before,
        after;

    public required StatRise rises { get; init; }
    public required SkillColumn abilities { get; init; }

    [Screen("RankUpStatusUpDetailDialog")]
    private static SceneObject View(UiKit ui)
    {
        var (rises, abilities) = (StatRise.Make(ui, BoxDialogs.Inner, Rise.Most), SkillColumn.Make(ui, BoxDialogs.Inner));
        var close = ui.Button(Texts.Com.Close, width: 420, height: 112);
        return ui.Box(
            Texts.Slb.WhatChanged,
            frame => new RankUpStatusUpDetailDialog(frame)
            {
                rises = rises,
                abilities = abilities,
                buttons = [close],
            },
            rises,
            abilities,
            close
        );
    }

    public void Setting(CharacterMasterProxy before, CharacterMasterProxy after) => (this.before, this.after) = (before, after);

    protected override void Show()
    {
        if (before == null || after == null)
            return;
        var changed = Rise.Between(before, after);
        rises.Owner.Active = changed.Length > 0;
        rises.Show(changed);
        abilities.Show(SkillWords.Between(World, before, after));
    }
}
