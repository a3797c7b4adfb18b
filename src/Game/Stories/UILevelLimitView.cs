namespace Vortan.Game.Stories;

/// <summary>Shows that a stage sets all fighters to one level. Before a rematch the player can switch it off.</summary>
public sealed class UILevelLimitView : Component
{
    private const int Level = 23,
        Class = 24;

    public required CheckBoxExpansion checkBox { get; init; }
    public required Text syncDetailText { get; init; }

    public static UILevelLimitView Make(UiKit ui)
    {
        var box = ui.Check(Texts.Str.SameLevel, color: Tint.Text);
        var detail = ui.Label("", Style.Caption, Tint.Soft, BoxDialogs.Inner, Align.Center);
        return ui.Column(8, box, detail).Add(new UILevelLimitView { checkBox = box, syncDetailText = detail });
    }

    public void Setting(story_master.Data stage, bool check)
    {
        checkBox.SetupCheckBox(check);
        syncDetailText.Content = StoryWords.Line(
            stage.sync_level > 0 ? Words.Of(World, Kind.STR, Level, Numbers.Grouped(stage.sync_level)) : "",
            stage.sync_class > 0 ? Words.Of(World, Kind.STR, Class, StoryFunction.Mine.GetClassName(stage.sync_class)) : ""
        );
    }

    public bool GetChecked() => checkBox.Checked;
}

/// <summary>Asks before a rematch at one level: with the same fighters, and at that level again?</summary>
public sealed class StoryRematchDialog(BoxFrame frame) : BoxDialog(frame)
{
    private string question = "";

    public required Text words { get; init; }
    public required UILevelLimitView levelLimit { get; init; }
    public bool IsYes { get; private set; }

    [Screen("StoryRematchDialog")]
    private static SceneObject View(UiKit ui)
    {
        StoryRematchDialog dialog = null!;
        var (words, limit) = (ui.Paragraph("", BoxDialogs.Inner, align: Align.Center), UILevelLimitView.Make(ui));
        var (no, yes) = (ui.CancelButton(ui.Of(Texts.Com.Close)), ui.Button(Texts.Str.FightAgain, width: 400, height: 112));
        yes.isPaying = true;
        yes.onClick += () =>
        {
            dialog.IsYes = true;
            dialog.Close();
        };
        return ui.Box(
            "",
            frame =>
                dialog = new StoryRematchDialog(frame)
                {
                    buttons = [no],
                    words = words,
                    levelLimit = limit,
                },
            words,
            limit,
            ui.Answers(no, yes)
        );
    }

    public void Setting(string question, story_master.Data stage)
    {
        (this.question, IsYes) = (question, false);
        levelLimit.Setting(stage, check: true);
    }

    protected override void Show() => words.Content = question;
}
