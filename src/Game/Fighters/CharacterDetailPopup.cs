using Vortan.Data.Characters;

namespace Vortan.Game.Fighters;

/// <summary>Anybody's fighter, as he stands in a team: a friend's, an opponent's, or one from a draw.</summary>
public sealed class CharacterDetailPopup(BoxFrame frame) : BoxDialog(frame)
{
    public required FrameIcon icon { get; init; }
    public required Text levelText { get; init; }
    public required Text styleText { get; init; }
    public required Text powerText { get; init; }
    public required FighterSheet sheet { get; init; }

    [Screen("CharacterDetailPopup")]
    private static SceneObject View(UiKit ui)
    {
        const float FactsWidth = BoxDialogs.Inner - 220;
        var (icon, sheet) = (ui.FrameIcon(180), FighterSheet.Make(ui, BoxDialogs.Inner));
        var (level, style) = (ui.Label("", Style.Cell, Tint.Text, FactsWidth), ui.Label("", Style.Caption, Tint.Soft, FactsWidth));
        var power = ui.Label("", Style.Cell, Tint.Text, FactsWidth);
        var close = ui.Button(Texts.Com.Close, width: 420, height: 112);
        return ui.Box(
            "",
            frame => new CharacterDetailPopup(frame)
            {
                icon = icon,
                levelText = level,
                styleText = style,
                powerText = power,
                sheet = sheet,
                buttons = [close],
            },
            ui.Row(40, icon, ui.Column(8, level, style, power)),
            sheet.tabs,
            sheet,
            close
        );
    }

    public void Setting(CharacterMasterProxy fighter)
    {
        Title = Words.Of(World, Kind.CHARACTER_NAME, fighter.character_standard_name_id);
        icon.ShowFighter(fighter.character_id, fighter.level, Math.Max(0, fighter.rank), fighter.character_attribute_id);
        levelText.Content = $"{Words.Of(World, Texts.Com.Lv, fighter.level)}   {FighterCard.Stars(Math.Max(0, fighter.rank))}";
        styleText.Content = CharacterParameterGenerator.GetBattleStyle(fighter.character_battlestyle);
        powerText.Content = $"{Words.Of(World, Texts.Com.Power)}  {Numbers.Grouped(fighter.combat_power)}";
        sheet.tabs.Choose(0);
        sheet.Show(fighter, null);
    }
}
