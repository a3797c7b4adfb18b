using Vortan.Engine.Text;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;

namespace Vortan.Game.StartUp;

/// <summary>The first thing that a player sees of the game.</summary>
public sealed partial class Title : SceneBase
{
    public required FigureView figures { get; init; }
    public required Text idText { get; init; }
    public required Text versionText { get; init; }
    public required ButtonExpansion screenButton { get; init; }
    public required ButtonExpansion optionButton { get; init; }

    public override void SetUpScene()
    {
        base.SetUpScene();
        figures.Clear();
        figures.Look(new(-.25f, 1.13f, 3.9f), new(.02f, 1.14f, 0), 25);
        figures.Add(3, new(-.50f, .12f, -1), 18, "HomeIdle");
        figures.Add(5, new(.55f, .1f, -1), -10);
        figures.Add(1, default, 10, "HomeCheer");
        versionText.Content = "Ver 1.0.0";
    }
}
