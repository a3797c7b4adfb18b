/*
 * Shows in one dialog which values and abilities differ between two states of a fighter. Build
 * lays out the box and leaves the choice of class to the factory it is given, so a subclass can
 * reuse the layout under its own title. Setting has to run before Show, which works only from the
 * two states stored there.
 */
using Vortan.Data.Characters;
using Vortan.Game.Fighters;

namespace Vortan.Game.Growth;

/// <summary>Everything that differs between a fighter before and after a rise: values, arts and abilities.</summary>
public class RankUpStatusUpDetailDialog(BoxFrame frame, StatRise rises, SkillColumn abilities) : BoxDialog(frame)
{
    private CharacterMasterProxy? before,
        after;

    [Screen("RankUpStatusUpDetailDialog")]
    private static SceneObject View(UiKit ui) =>
        Build(ui, Texts.Slb.WhatChanged, static (frame, rises, abilities, close) => new(frame, rises, abilities) { buttons = [close] });

    protected static SceneObject Build(
        UiKit ui,
        TextId title,
        Func<BoxFrame, StatRise, SkillColumn, ButtonExpansion, RankUpStatusUpDetailDialog> create
    )
    {
        var (rises, abilities) = (StatRise.Make(ui, BoxDialogs.Inner, Rise.Most), SkillColumn.Make(ui, BoxDialogs.Inner));
        var close = ui.Button(Texts.Com.Close, width: 420, height: 112);
        return ui.Box(title, frame => create(frame, rises, abilities, close), rises, abilities, close);
    }

    public void Setting(CharacterMasterProxy before, CharacterMasterProxy after) => (this.before, this.after) = (before, after);

    protected override void Show()
    {
        // Without both states the two lists are empty, so the values are hidden and the column
        // gets nothing to show.
        var changed = before == null || after == null ? [] : Rise.Between(before, after);
        rises.Owner.Active = changed.Length > 0;
        rises.Show(changed);
        abilities.Show(before == null || after == null ? [] : SkillWords.Between(World, before, after));
    }
}
