using Vortan.Battle.Actors;
using Vortan.Battle.Models;
using Vortan.Engine;
using Vortan.Engine.Drawing;

namespace Vortan.Battle.Actions;

// Commands that change how the body itself looks. None of them changes the battle.

/// <summary>Another form of the same body, until another command changes it. Keys that ask for a form know the new one.</summary>
public sealed class SwitchModelForm : KelvoScriptBase
{
    public int formIndex;

    protected override void OnStart(KelvoEngine engine)
    {
        if (engine.driver.Model is { } model && model.currentFormIndex != formIndex)
            model.SwitchForm(formIndex);
        if (engine.chara?.battleCharaData.formModelOrder is { } forms && formIndex >= 0 && formIndex < forms.Length)
            engine.customConditionFlag = forms[formIndex].Flag;
    }
}

/// <summary>Another model of one kind for as long as the key lasts: a weapon goes from the back into the hand.</summary>
public abstract class SecondaryModelScript : HeldScript
{
    public CharacterModelManager.Group group;

    protected sealed override void Set(KelvoEngine engine, bool isOn)
    {
        if (engine.driver.Model is not { } model)
            return;
        if (isOn)
            Switch(model);
        else
            model.SwitchSecondaryModelToDefault(group);
    }

    protected abstract void Switch(CharacterModelManager model);
}

public sealed class SwitchSecondaryModelByIndex : SecondaryModelScript
{
    public int index;

    protected override void Switch(CharacterModelManager model) => model.SwitchSecondaryModel(group, index);
}

public sealed class SwitchSecondaryModel : SecondaryModelScript
{
    public string modelName = "";

    protected override void Switch(CharacterModelManager model) => model.SwitchSecondaryModel(group, modelName);
}

/// <summary>Parts with this tag are not seen while the key lasts.</summary>
public sealed class HideSecondaryModelByTag : HeldScript
{
    public CharacterModelManager.Tag tag;

    protected override void Set(KelvoEngine engine, bool isOn) => engine.driver.Model?.SetVisibleByTag(tag, !isOn);
}

/// <summary>Part of the model is there or not, until another command changes it.</summary>
public sealed class SwitchNodeActivityByNodePath : KelvoScriptBase
{
    public string nodePath = "";
    public bool activity;

    protected override void OnStart(KelvoEngine engine) => engine.driver.Model?.FindNode(nodePath)?.Active = activity;
}

/// <summary>Part of the model is there, or not there, while the key lasts.</summary>
public sealed class SetNodeActivityByNodePath : HeldScript
{
    public string nodePath = "";
    public bool activity;

    protected override void Set(KelvoEngine engine, bool isOn) => engine.driver.Model?.FindNode(nodePath)?.Active = activity == isOn;
}

/// <summary>Holds part of the model in a pose against the motion.</summary>
public abstract class NodePoseScript : HeldScript
{
    public Vector3 localPosition;
    public Quaternion localRotation = Quaternion.Identity;
    public Vector3 localScale = Vector3.One;
    public bool position,
        rotation,
        scale;

    protected sealed override void Set(KelvoEngine engine, bool isOn)
    {
        if (engine.driver.Model is not { } model || Find(model) is not { } node)
            return;
        var setter = node.Get<NodePoseSetter>();
        if (isOn)
            (setter ??= node.Add(new NodePoseSetter())).Initialize(
                new(localPosition, localRotation, localScale),
                position,
                rotation,
                scale
            );
        else
            setter?.Finalize_();
        setter?.Enabled = isOn;
    }

    protected abstract SceneObject? Find(CharacterModelManager model);
}

public sealed class SetNodePose : NodePoseScript
{
    public CharacterNode.Id targetNode;

    protected override SceneObject? Find(CharacterModelManager model) => model.GetNodeTransform(targetNode)?.Owner;
}

public sealed class SetNodePoseByNodePath : NodePoseScript
{
    public string nodePath = "";

    protected override SceneObject? Find(CharacterModelManager model) => model.FindNode(nodePath);
}

/// <summary>Hides the fighter or the opponent while the key lasts.</summary>
public sealed class HideCharacter : KelvoScriptBase
{
    public bool isOpponent;

    public override void OnInvoke(in ScriptCall call)
    {
        // A key that is skipped has no end, which would show the fighter again.
        if (call.IsSkip)
            return;
        var target = isOpponent ? call.chara?.GetTargetChara() : call.chara;
        if (target != null)
            target.visible = call.IsEnd;
        else
            call.engine.driver.Model?.isVisible = call.IsEnd;
    }
}

/// <summary>Hides a carried thing while the fighter uses it.</summary>
public sealed class HideItemNodes : HeldScript
{
    protected override void Set(KelvoEngine engine, bool isOn)
    {
        if (engine is not { chara: { } chara, driver.Model: { } model })
            return;
        foreach (var path in chara.battleCharaData.itemNodePaths)
        {
            if (model.FindNode(path) is not { } node)
                continue;
            if (node.Get<Renderer>() is { } renderer)
                renderer.Enabled = !isOn;
            else
                node.Transform.LocalScale = isOn ? Vector3.Zero : Vector3.One;
        }
    }
}

public sealed class PlayAccessoryAnimation : KelvoScriptBase
{
    public string accesoryName = "";

    protected override void OnStart(KelvoEngine engine) => engine.driver.Model?.PlayAccesories(accesoryName);
}

/// <summary>One part of the model gets the surface of another one for good: later changes show on both.</summary>
public sealed class CopyBodyMaterialTo : KelvoScriptBase
{
    public string nodePathFrom = "",
        nodePathTo = "";

    protected override void OnStart(KelvoEngine engine)
    {
        if (
            engine.driver.Model is { } model
            && model.FindNode(nodePathFrom) is { } source
            && model.FindNode(nodePathTo)?.Get<Renderer>() is { } target
        )
            target.Materials = source.Get<Renderer>()?.Materials ?? [];
    }
}
