namespace Vortan.Game.Stories;

/// <summary>Shows that a stage sets all fighters to one level. Before a rematch the player can switch it off.</summary>
public sealed class UILevelLimitView : Component
{
    public required CheckBoxExpansion checkBox { get; init; }
    public required Text syncDetailText { get; init; }

    public static UILevelLimitView Make(UiKit ui)
    {
        var box = ui.Check(Texts.Str.SameLevel, color: Tint.Text);
        var detail = ui.Label("", Style.Caption, Tint.Soft, BoxDialogs.Inner, Align.Center);
        return ui.Column(8, box, detail).Add(new UILevelLimitView { checkBox = box, syncDetailText = detail });
    }

    /// <param name="useCheckBox">The player can change it.</param>
    public void Setting(story_master.Data stage, bool useCheckBox, bool check)
    {
        Owner.Active = StoryFunction.Mine.IsLevelLimit(stage) && (useCheckBox || check);
        checkBox.Owner.Active = useCheckBox;
        checkBox.SetupCheckBox(check);
        syncDetailText.Content = StoryFunction.Mine.GetLevelLimitText(stage);
    }

    public bool GetChecked() => Owner.Active && checkBox.Checked;
}
