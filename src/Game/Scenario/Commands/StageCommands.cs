using Vortan.Assets.Holders;
using Vortan.Scenario.Commands;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>
/// The scene goes on in another place: <c>Arg1</c> its asset, <c>Arg2</c> layer, <c>Arg3</c> where the camera looks, <c>Arg4</c> a piece that
/// stands there. The last picture stays while it is built.
/// </summary>
public sealed class CustomAdvCommandSetStage(ScenarioRow row) : ScenarioCommand(row)
{
    /// <summary>The scene plays in the place that the player sees already.</summary>
    internal const string IsHere = "is_here";

    private const string Picture = "3Dイメージ";
    private const int FramesToDraw = 2;

    private readonly string stageName = row.Text("Arg1");
    private readonly Vector3 cameraRotate = row.Vector3("Arg3", default);

    public override IEnumerator Steps(ScenarioEngine engine)
    {
        if (engine.Params.Get<bool>(IsHere))
            yield break;
        var curtain = engine.Production<SceneCurtain>("Curtain");
        curtain?.Close();
        Build(engine, Row, stageName, Row["Arg2"], cameraRotate);
        if (Row["Arg4"] is not "" and var piece)
            engine
                .Production<StoryDemoStageCamera>("StageCamera")
                ?.Bring(AssetHolderRoot.Instance.StoryDemoHolder.GetAssetStage(piece), default, 0);
        curtain?.Lift();
        // Drawn for the first time, a place takes its time, which nobody shall see.
        for (var i = 0; i < FramesToDraw; i++)
            yield return null;
        curtain?.Open();
    }

    internal static void Build(ScenarioEngine engine, ScenarioRow row, string stageName, string layer, Vector3 cameraRotate)
    {
        if (engine.Production<StoryDemoStageCamera>("StageCamera") is not { } camera)
            return;
        engine.Graphics.Find(CustomAdvCommandSetBg.Background)?.FadeOut(0);
        if (
            engine.Settings.Texture(Picture) is { } texture
            && engine.Graphics.Draw(GraphicGroup.Bg, layer, Picture, texture, row, 0) is AdvGraphicObjectRenderImage image
        )
            camera.Init(image);
        camera.SetStage(AssetHolderRoot.Instance.StoryDemoHolder.GetAssetStage(stageName));
        camera.SetAngle(cameraRotate);
        engine.Params.Set("enable_stage", true);
    }
}

/// <summary>Parts of the place fall, one after the other: <c>Arg1</c> how their names begin, <c>Arg6</c> the seconds between them.</summary>
public sealed class CustomAdvCommandStageFall(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly string parts = row.Text("Arg1");
    private readonly float seconds = row.Float("Arg6", 0);

    public override void DoCommand(ScenarioEngine engine) =>
        engine.Production<StoryDemoStageCamera>("StageCamera")?.LetFall(parts, seconds);
}

/// <summary>
/// A piece comes into the place: <c>Arg1</c> its asset, <c>Arg3</c> from where, <c>Arg6</c> in how many seconds. With <c>Arg2</c> "Send" it
/// leaves to there.
/// </summary>
public sealed class CustomAdvCommandStagePiece(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly string piece = row.Text("Arg1");
    private readonly Vector3 way = row.Vector3("Arg3", default);
    private readonly float seconds = row.Float("Arg6", 0);

    public override void DoCommand(ScenarioEngine engine)
    {
        var camera = engine.Production<StoryDemoStageCamera>("StageCamera");
        if (Row["Arg2"] == "Send")
            camera?.Send(piece, way, seconds);
        else
            camera?.Bring(AssetHolderRoot.Instance.StoryDemoHolder.GetAssetStage(piece), way, seconds);
    }
}

/// <summary>Takes the place away. It is night until there is another one.</summary>
public sealed class CustomAdvCommandStageOff(ScenarioRow row) : ScenarioCommand(row)
{
    public override void DoCommand(ScenarioEngine engine)
    {
        engine.Production<SceneCurtain>("Curtain")?.Darken();
        engine.Production<StoryDemoStageCamera>("StageCamera")?.SetStage(null);
    }
}
