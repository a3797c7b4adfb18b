namespace Vortan.Game.Stories;

/// <summary>Tells before a battle that the stage limits the levels of fighters. Before a rematch the player can switch it off.</summary>
public sealed class UILevelLimitView : Component
{
    public required CheckBoxExpansion checkBox { get; init; }

    /// <summary>Stands in the place of the check box.</summary>
    public required Text syncText { get; init; }
    public required Text syncDetailText { get; init; }

    public static UILevelLimitView Make(UiKit ui)
    {
        var box = ui.Check(Texts.Str.SameLevel, color: Tint.Text);
        var caption = ui.Label(Texts.Str.SameLevel, Style.Cell, Tint.Text, BoxDialogs.Inner, Align.Center);
        var detail = ui.Label("", Style.Caption, Tint.Soft, BoxDialogs.Inner, Align.Center);
        var choice = ui.Node("choice", BoxDialogs.Inner, box.Owner.Rect.Height, UiKit.At(box, .5f, .5f), UiKit.At(caption, .5f, .5f));
        return ui.Column(8, choice, detail)
            .Add(
                new UILevelLimitView
                {
                    checkBox = box,
                    syncText = caption,
                    syncDetailText = detail,
                }
            );
    }

    /// <param name="useCheckBox">The player can change it.</param>
    /// <param name="check">The level holds now.</param>
    public void Setting(story_master.Data stage, bool useCheckBox, bool check)
    {
        Owner.Active = check && StoryFunction.Mine.IsLevelLimit(stage);
        checkBox.Owner.Active = useCheckBox;
        checkBox.SetupCheckBox(check);
        syncText.Owner.Active = !useCheckBox;
        string[] limits =
        [
            stage.sync_level > 0 ? Words.Of(World, Texts.Str.Level, Numbers.Grouped(stage.sync_level)) : "",
            stage.sync_class > 0 ? Words.Of(World, Texts.Str.Class, StoryFunction.Mine.GetClassName(stage.sync_class)) : "",
        ];
        syncDetailText.Content = string.Join('\n', limits.Where(static limit => limit != ""));
    }

    public bool GetChecked() => Owner.Active && checkBox.Checked;
}
