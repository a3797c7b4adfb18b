using System.Globalization;
using Vortan.Scenario.Commands;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>A character leaves, or all do: <c>Arg1</c> name or layer, <c>Arg6</c> seconds. The place of a character who left at once can be read from "chara_position".</summary>
public sealed class AdvCommandCharacterOff(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly string name = row["Arg1"];
    private readonly float time = row.Float("Arg6", .2f);

    public override void DoCommand(ScenarioEngine engine)
    {
        var layers = engine.Graphics.Layers.Where(static layer => layer.Group == GraphicGroup.Character);
        if (engine.Graphics.In(GraphicGroup.Character).FirstOrDefault(graphic => graphic.Owner.Name == name) is { } character)
        {
            var place = character.Owner.Rect.AnchoredPosition;
            engine.Params.Set(
                "chara_position",
                time == 0 ? string.Create(CultureInfo.InvariantCulture, $"{name}={place.X}={place.Y}") : ""
            );
            character.FadeOut(time);
        }
        else
            foreach (var layer in layers.Where(layer => name == "" || layer.Owner.Name == name))
                layer.FadeOutAll(time);
    }
}

/// <summary>Darkens all characters.</summary>
public sealed class CustomAdvCommandResetCharacterFocus(ScenarioRow row) : ScenarioCommand(row)
{
    public override void DoCommand(ScenarioEngine engine) => engine.Get<AdvExtraPageController>()?.ResetCharacterLayer();
}

/// <summary>Keeps characters lit, or lit and in front, during all speech: <c>Arg1</c> their names with commas between.</summary>
public sealed class CustomAdvCommandSetLightCharacter(ScenarioRow row, int flag, bool isClear) : ScenarioCommand(row)
{
    public const int Lit = 1,
        InFront = 2;

    public override void DoCommand(ScenarioEngine engine)
    {
        if (engine.Get<AdvExtraPageController>() is not { } pages)
            return;
        foreach (var (bit, names) in new[] { (InFront, pages.CharacterNoScalerCharacters), (Lit, pages.NoGrayoutCharacters) })
        {
            if ((flag & bit) == 0)
                continue;
            if (isClear)
                names.Clear();
            names.AddRange(Row.List("Arg1"));
        }
    }
}

/// <summary>Enlarges or moves a character: <c>Arg1</c> who, <c>Arg2</c> scale, <c>Arg3</c> offset from "x=0.5 y=0.5". It lasts until the character is drawn again.</summary>
public sealed class CustomAdvCommandSetCharacterScale(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly Vector2 targetScale = row.Vector2("Arg2", Vector2.One),
        targetOffset = row.Vector2("Arg3", new(.5f));

    public override void DoCommand(ScenarioEngine engine) =>
        engine.Production<AdvGraphicObjectCharacter>(Row.Text("Arg1"))?.SetCharaTextureScale(targetScale, targetOffset);
}

public sealed class CustomAdvCommandResetCharacterScale(ScenarioRow row) : ScenarioCommand(row)
{
    public override void DoCommand(ScenarioEngine engine) =>
        engine.Production<AdvGraphicObjectCharacter>(Row.Text("Arg1"))?.ResetCharaTextureScale();
}

/// <summary>Gives a character another window: <c>Arg1</c> who, <c>Arg2</c> its name.</summary>
public sealed class CustomAdvCommandSetCharacterFrame(ScenarioRow row) : ScenarioCommand(row)
{
    public override void DoCommand(ScenarioEngine engine) =>
        engine.Production<AdvGraphicObjectCharacter>(Row.Text("Arg1"))?.SetFrameTexture(Row.Text("Arg2"));
}

public sealed class CustomAdvCommandResetCharacterFrame(ScenarioRow row) : ScenarioCommand(row)
{
    public override void DoCommand(ScenarioEngine engine) =>
        engine.Production<AdvGraphicObjectCharacter>(Row.Text("Arg1"))?.ResetFrameTexture();
}

/// <summary>Moves something: <c>Arg1</c> its name, <c>Arg2</c> to <c>Arg5</c> as <see cref="ScenarioTween"/> reads them.</summary>
public abstract class TweenCommand(ScenarioRow row) : ScenarioCommand(row)
{
    protected ScenarioTween Data { get; } = new(row);
    protected abstract Engine.SceneObject? FindTarget(ScenarioEngine engine);
    protected virtual string WaitType => Row["WaitType"];

    public override IEnumerator Steps(ScenarioEngine engine)
    {
        if (FindTarget(engine) is not { } target)
        {
            Engine.Log.Warning($"{Row["Arg1"]} is not found");
            yield break;
        }
        var moving = engine.Run(Data.Play(target));
        switch (Data.IsStop ? "Add" : WaitType)
        {
            case CustomCommandManager.NoWait:
                break;
            // A later row waits for it.
            case "Add":
                engine.Added.Add(moving);
                break;
            // The next words come, but their page can't turn before.
            case "PageWait":
                engine.Get<AdvExtraPageController>()?.HoldPage(moving);
                break;
            case "InputWait":
                while (!moving.IsDone && !engine.Page.IsHurried)
                    yield return null;
                if (!moving.IsDone)
                    Data.Finish(target);
                break;
            // "ThisAndAdd", also where nothing is said.
            default:
                yield return moving;
                foreach (var added in engine.Added)
                    yield return added;
                engine.Added.Clear();
                break;
        }
    }
}

/// <summary>Moves a picture or a character, who becomes lit unless <c>Arg6</c> is false.</summary>
public sealed class CustomAdvCommandTweenCharacter(ScenarioRow row) : TweenCommand(row)
{
    private readonly bool isUpdateLayer = row.Flag("Arg6", true);

    protected override Engine.SceneObject? FindTarget(ScenarioEngine engine)
    {
        if (engine.Graphics.Find(Row["Arg1"]) is not { } target)
            return null;
        if (isUpdateLayer)
            engine.Get<AdvExtraPageController>()?.UpdateCharacterLayer(Row["Arg1"], isEmotion: true);
        return target.Owner;
    }
}

/// <summary>Moves a part of the screen.</summary>
public sealed class CustomAdvCommandTweenGui(ScenarioRow row) : TweenCommand(row)
{
    protected override string WaitType => base.WaitType is { Length: > 0 } wait ? wait : Row["Arg6"];

    protected override Engine.SceneObject? FindTarget(ScenarioEngine engine) => engine.Guis.GetValueOrDefault(Row["Arg1"]);
}
