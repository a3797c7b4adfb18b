using Vortan.Battle.Actors;
using Vortan.Battle.Models;
using Vortan.Engine.Drawing;

namespace Vortan.Battle.Actions;

// Commands that change how the fighter himself looks. The battle knows nothing of it.

/// <summary>Another model of one kind for as long as the key lasts: a weapon goes from the back into the hand.</summary>
public sealed class SwitchSecondaryModelByIndex : KelvoScriptBase
{
    public CharacterModelManager.Group group;
    public int index;

    public override void OnInvoke(
        KelvoEngine engine,
        float frame,
        int keyStartFrame,
        int keyEndFrame,
        KeyHandlingFlag handlingFlag,
        ref int temporaryValue
    )
    {
        if (IsEnter(handlingFlag))
            engine.chara?.driver.Model?.SwitchSecondaryModel(group, index);
        else if (IsEnd(handlingFlag))
            engine.chara?.driver.Model?.SwitchSecondaryModelToDefault(group);
    }
}

/// <summary>Holds a node in a pose against the motion.</summary>
public sealed class SetNodePose : KelvoScriptBase
{
    public CharacterNode.Id targetNode;
    public Vector3 localPosition;
    public Quaternion localRotation = Quaternion.Identity;
    public Vector3 localScale = Vector3.One;
    public bool position,
        rotation,
        scale;

    public override void OnInvoke(
        KelvoEngine engine,
        float frame,
        int keyStartFrame,
        int keyEndFrame,
        KeyHandlingFlag handlingFlag,
        ref int temporaryValue
    )
    {
        if (
            !IsEnter(handlingFlag) && !IsEnd(handlingFlag)
            || engine.chara?.driver.Model?.GetNodeTransform(targetNode)?.Owner is not { } node
        )
            return;
        var setter = node.Get<NodePoseSetter>();
        if (IsEnter(handlingFlag))
            (setter ??= node.Add(new NodePoseSetter())).Initialize(
                new(localPosition, localRotation, localScale),
                position,
                rotation,
                scale
            );
        else
            setter?.Finalize_();
        setter?.Enabled = IsEnter(handlingFlag);
    }
}

/// <summary>What the fighter carries is not there while he uses it.</summary>
public sealed class HideItemNodes : KelvoScriptBase
{
    public override void OnInvoke(
        KelvoEngine engine,
        float frame,
        int keyStartFrame,
        int keyEndFrame,
        KeyHandlingFlag handlingFlag,
        ref int temporaryValue
    )
    {
        if (!IsEnter(handlingFlag) && !IsEnd(handlingFlag) || engine.chara is not { driver.Model: { } model } chara)
            return;
        foreach (var path in chara.battleCharaData.itemNodePaths)
        {
            if (CharacterInitializer.Find(model.Owner, path) is not { } node)
                continue;
            if (node.Get<Renderer>() is { } renderer)
                renderer.Enabled = IsEnd(handlingFlag);
            else
                node.Transform.LocalScale = IsEnd(handlingFlag) ? Vector3.One : Vector3.Zero;
        }
    }
}

public sealed class PlayAccessoryAnimation : KelvoScriptBase
{
    public string accesoryName = "";

    protected override void OnStart(KelvoEngine engine) => engine.chara?.driver.Model?.PlayAccesories(accesoryName);
}
