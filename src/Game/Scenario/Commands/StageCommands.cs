using Vortan.Assets.Holders;
using Vortan.Engine.Drawing;
using Vortan.Scenario.Commands;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>
/// The scene goes on in another place: <c>Arg1</c> its name, <c>Arg2</c> layer, <c>Arg3</c> where the camera looks. The last picture stays
/// while it is built.
/// </summary>
public sealed class CustomAdvCommandSetStage(ScenarioRow row) : ScenarioCommand(row)
{
    /// <summary>The parameter that is true when the scene plays in a place that the player sees already.</summary>
    internal const string AlreadyStage = "already_stage";

    /// <summary>The parameter with the name of the picture by which the next place appears.</summary>
    private const string Rule = "rule";
    private const string Picture = "3Dイメージ";
    private const int FramesToDraw = 2;

    private readonly string stageName = row.Text("Arg1");
    private readonly Vector3 cameraRotate = row.Vector3("Arg3", default);

    public override IEnumerator Steps(ScenarioEngine engine)
    {
        if (engine.Params.Get<bool>(AlreadyStage))
            yield break;
        // The last words would be seen through the next ones.
        var words = engine.Production<CanvasGroup>("MessageWindow");
        while (!engine.Ui.IsMessageWindowShown && words is { Alpha: > 0 })
            yield return null;
        var curtain = engine.Production<SceneCurtain>("Curtain");
        curtain?.Close();
        engine.Graphics.IsEventMode = false;
        engine.Graphics.Find(BgCommand.Background)?.FadeOut(0);
        Build(engine, Row, stageName, Row["Arg2"], cameraRotate);
        curtain?.Lift();
        // The first frame of a place takes long, so it is drawn while covered.
        for (var i = 0; i < FramesToDraw; i++)
            yield return null;
        var rule = engine.Params.Get<string>(Rule);
        engine.Params.Remove(Rule);
        curtain?.Open(engine.RuleTextures.FirstOrDefault(picture => picture.Name == rule));
    }

    internal static void Build(ScenarioEngine engine, ScenarioRow row, string stageName, string layer, Vector3 cameraRotate)
    {
        if (engine.Production<StoryDemoStageCamera>("StageCamera") is not { } camera)
            return;
        if (
            engine.Settings.Texture(Picture) is { } texture
            && engine.Graphics.Draw(GraphicGroup.Bg, layer, Picture, texture, row, 0) is AdvGraphicObjectRenderImage image
        )
            camera.Init(image);
        camera.SetAngle(cameraRotate);
        var holder = AssetHolderRoot.Instance.StoryDemoHolder;
        var stage = holder.GetStageData(stageName);
        camera.SetStage(
            holder.GetAssetStage(stage?.asset ?? stageName),
            stage?.pieces.Select(holder.GetAssetStage).OfType<StageModel>(),
            stage?.without ?? ""
        );
        engine.Params.Set("enable_stage", true);
    }

    /// <summary>The background is seen again, if there is one.</summary>
    internal static void TakeAway(ScenarioEngine engine)
    {
        engine.Production<StoryDemoStageCamera>("StageCamera")?.SetStage(null);
        engine.Graphics.Find(Picture)?.FadeOut(0);
    }
}

/// <summary>Takes the place away. People, and a picture behind them, stay.</summary>
public sealed class CustomAdvCommandStageOff(ScenarioRow row) : ScenarioCommand(row)
{
    public override void DoCommand(ScenarioEngine engine) => CustomAdvCommandSetStage.TakeAway(engine);
}
