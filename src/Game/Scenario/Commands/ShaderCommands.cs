using Vortan.Scenario.Commands;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>Changes a character's picture: <c>Arg1</c> who, <c>Arg2</c> how, <c>Arg3</c> seconds, <c>Arg4</c> values, <c>Arg5</c> easing, <c>Arg6</c> repetition.</summary>
public sealed class CustomAdvCommandPlayCharacterShader(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly string target = row.Text("Arg1"),
        playName = row.Text("Arg2");
    private readonly float playTime = row.Float("Arg3", .2f);
    private CharacterShader? shader;

    public override void DoCommand(ScenarioEngine engine)
    {
        shader = engine.Production<AdvGraphicObjectCharacter>(target)?.Shader;
        shader?.Play(playName, playTime, Row["Arg4"], Row.Ease("Arg5"), Row.Loop("Arg6"), id => engine.SoundSystem?.StopSound(id));
    }

    public override bool Wait(ScenarioEngine engine) => this.Holds() && shader is { Count: > 0 } && shader.Exists();
}

/// <summary>Waits until a value of a character's picture is reached: <c>Arg1</c> who, <c>Arg2</c> "float", <c>Arg3</c> its name, <c>Arg4</c> the value, <c>Arg6</c> the longest wait.</summary>
public sealed class CustomAdvCommandWaitCharacterShader(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly string target = row.Text("Arg1"),
        type = row.Text("Arg2"),
        property = row.Text("Arg3");
    private readonly float value = row.Float("Arg4"),
        longest = row.Float("Arg6", 10);

    public override IEnumerator Steps(ScenarioEngine engine)
    {
        if (type != "float" || engine.Production<AdvGraphicObjectCharacter>(target)?.Shader is not { } shader)
            yield break;
        for (var time = 0f; time < longest && shader.Exists() && shader[property] != value; time += engine.World.Clock.Delta)
            yield return null;
    }
}

/// <summary>Builds a fighter in full size: <c>Arg1</c> the production, <c>Arg2</c> the place that is seen behind while they play, <c>Arg3</c> the fighter's position, <c>Arg4</c> the rotation.</summary>
public sealed class CustomAdvCommandSet3DCharacter(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly int productionId = row.Int("Arg1");
    private readonly Vector3 position = row.Vector3("Arg3", default),
        rotation = row.Vector3("Arg4", default);

    public override IEnumerator Steps(ScenarioEngine engine)
    {
        if (engine.Production<StoryDemoModelViewer>("ModelViewer") is not { } viewer)
            yield break;
        viewer.StageName = Row["Arg2"];
        yield return viewer.Create(productionId, position, rotation, engine.SoundSystem?.SoundPlayer);
    }
}

/// <summary>
/// Plays a character's action: <c>Arg1</c> the production, <c>Arg2</c> the action, <c>Arg3</c> whether the character leaves afterwards, <c>Arg4</c> how the picture in
/// <c>Arg5</c> opens, if there is one, <c>Arg6</c> seconds, or until the action ends.
/// </summary>
public sealed class CustomAdvCommandPlay3DCharacter(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly int productionId = row.Int("Arg1", 0),
        motion = row.Int("Arg2", 0);
    private readonly StoryDemoProductionImage.ProductionType type = (StoryDemoProductionImage.ProductionType)row.Int("Arg4", 0);
    private readonly bool isFinish = row.Flag("Arg3", true);
    private readonly float time = row.Float("Arg6", -1);

    public override IEnumerator Steps(ScenarioEngine engine)
    {
        if (engine.Production<StoryDemoModelViewer>("ModelViewer") is not { } viewer)
            yield break;
        var playing = engine.Run(Play());
        if (this.Holds())
            yield return playing;

        IEnumerator Play()
        {
            var image = Row.IsEmpty("Arg5") ? null : engine.Production<StoryDemoProductionImage>(Row["Arg5"]);
            image?.Play(type);
            if (viewer.StageName != "")
                CustomAdvCommandSetStage.Build(engine, Row, viewer.StageName, "", default);
            if (image == null)
                engine.Production<SceneCurtain>("Curtain")?.Dissolve();
            viewer.Play(productionId, motion, image);
            for (var gone = 0f; time >= 0 ? gone < time : viewer.IsPlaying(productionId); gone += engine.World.Clock.Delta)
                yield return null;
            if (isFinish)
                CustomAdvCommandStop3DCharacter.Stop(engine, viewer, productionId);
        }
    }
}

public sealed class CustomAdvCommandStop3DCharacter(ScenarioRow row) : ScenarioCommand(row)
{
    public override void DoCommand(ScenarioEngine engine)
    {
        if (engine.Production<StoryDemoModelViewer>("ModelViewer") is { } viewer)
            Stop(engine, viewer, Row.Int("Arg1", 0));
    }

    internal static void Stop(ScenarioEngine engine, StoryDemoModelViewer viewer, int productionId)
    {
        engine.Production<SceneCurtain>("Curtain")?.Dissolve();
        viewer.Stop(productionId);
        if (viewer.StageName != "")
            CustomAdvCommandSetStage.TakeAway(engine);
    }
}

/// <summary>A character's card: <c>Arg1</c> the object, <c>Arg2</c> its movement, <c>Arg3</c> whose, <c>Arg4</c> whether awakened.</summary>
public sealed class CustomAdvCommandCharacterDetail(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly int cardId = row.Int("Arg3");
    private readonly bool isPlenty = row.Flag("Arg4", false);

    public override IEnumerator Steps(ScenarioEngine engine)
    {
        if (engine.Production<StoryDemoCharacterDetail>(Row.Text("Arg1", "CharacterDetail")) is not { } detail)
            yield break;
        var playing = engine.Run(detail.PlayAnimation(Row.Text("Arg2", "Story"), cardId, isPlenty));
        if (this.Holds())
            yield return playing;
    }
}

/// <summary>Turns a part of the screen: <c>Arg1</c> its name, <c>Arg2</c> to <c>Arg4</c> degrees about the axes; an empty one stays as it is.</summary>
public sealed class CustomAdvCommandRotate(ScenarioRow row) : ScenarioCommand(row)
{
    public override void DoCommand(ScenarioEngine engine)
    {
        if (engine.Guis.GetValueOrDefault(Row.Text("Arg1")) is not { } part)
            return;
        var now = Turn.Angles(part.Transform.LocalRotation);
        part.Transform.LocalRotation = Turn.Degrees(Row.Float("Arg2", now.X), Row.Float("Arg3", now.Y), Row.Float("Arg4", now.Z));
    }
}
