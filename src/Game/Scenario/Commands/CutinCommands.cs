using System.Globalization;
using Vortan.Scenario.Commands;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>Puts one more face into a cut-in: <c>Arg1</c> the cut-in, <c>Arg2</c> the texture, <c>Arg3</c> its place, <c>Arg4</c> how many stand beside each other.</summary>
public sealed class CustomAdvCommandAddCutin(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly int index = row.Int("Arg3", 0),
        columns = row.Int("Arg4", 0);

    public override void DoCommand(ScenarioEngine engine)
    {
        if (
            engine.Production<AdvGraphicObjectCutin>(Row.Text("Arg1")) is not { } cutin
            || engine.Settings.Texture(Row.Text("Arg2")) is not { } texture
        )
            return;
        cutin.SetImage(index, texture);
        if (columns > 0)
            cutin.Columns = columns;
    }
}

/// <summary>Another picture in the first cell of a cut-in: <c>Arg1</c> the cut-in, <c>Arg2</c> the texture, <c>Arg3</c> its scale, if not the texture's own.</summary>
public sealed class CustomAdvCommandSetCutinTexture(ScenarioRow row) : ScenarioCommand(row)
{
    public override void DoCommand(ScenarioEngine engine)
    {
        if (
            engine.Production<AdvGraphicObjectCutin>(Row.Text("Arg1")) is { } cutin
            && engine.Settings.Texture(Row.Text("Arg2")) is { } texture
        )
            cutin.SetTexture(
                0,
                texture,
                Row.IsEmpty("Arg3") ? texture.Vector2("LocalScale", Vector2.One) : Row.Vector2("Arg3", Vector2.One)
            );
    }
}

/// <summary>How the faces of a cut-in share the room: <c>Arg1</c> the cut-in, <c>Arg2</c> what, <c>Arg4</c> the value.</summary>
public sealed class CustomAdvCommandSetCutinParam(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly string name = row.Text("Arg2"),
        value = row.Text("Arg4");

    public override void DoCommand(ScenarioEngine engine)
    {
        if (engine.Production<AdvGraphicObjectCutin>(Row.Text("Arg1")) is not { } cutin)
            return;
        var text = cutin.Measured(value);
        switch (name)
        {
            case "CellSize":
                cutin.CellSize = Cells.Vector2(text, default);
                break;
            case "Spacing":
                cutin.Spacing = Cells.Vector2(text, default);
                break;
            case "Overlay":
                cutin.Spacing = -cutin.CellSize;
                break;
            case "2Join":
                cutin.Join(Cells.Vector2(text, default));
                break;
            case "Anchor" when bool.TryParse(text, out var isStaggered):
                cutin.IsStaggered = isStaggered;
                break;
            case "Priority" when int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var order):
                cutin.Owner.SiblingIndex = Math.Clamp(order, 0, cutin.Owner.Parent!.Children.Count - 1);
                break;
        }
    }
}

/// <summary>A part of an event's notice: <c>Arg1</c> the object, <c>Arg2</c> its movements with commas between, <c>Arg3</c> the picture, <c>Text</c> the name, <c>Arg5</c> whether it starts again.</summary>
public sealed class CustomAdvCommandEventNoticeParts(ScenarioRow row, string usual) : ScenarioCommand(row)
{
    private readonly int spriteId = row.Int("Arg3", -1);
    private readonly bool isInit = row.Flag("Arg5", true);

    public override IEnumerator Steps(ScenarioEngine engine)
    {
        if (engine.Production<StoryDemoEventNoticeParts>(Row.Text("Arg1", usual)) is not { } part)
            yield break;
        if (isInit)
            part.Init(
                Vortan.Assets.Holders.AssetHolderRoot.Instance.StoryDemoHolder.GetAssetEventNoticeSprite(spriteId),
                engine.Words.Plain(Row["Text"])
            );
        var playing = engine.Run(part.Play(Row.List("Arg2")));
        if (this.Holds())
            yield return playing;
    }
}
