using Vortan.Battle.Actors;
using Vortan.Engine.Drawing;

namespace Vortan.Battle.Actions;

// Commands that add to the picture what simple effects cannot. The battle knows nothing of them.

/// <summary>A new scene begins, and the air is clear.</summary>
public sealed class HideParticleSystemAll : KelvoScriptBase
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
        if (IsStart(handlingFlag))
            engine.chara?.driver.HideEffectsSoFar();
    }
}

/// <summary>The opponent is seen in other colours, with a bright line around him, while the key lasts.</summary>
public sealed class ShowOpponentOutline : KelvoScriptBase
{
    public Color statusColor = new(.5f, .5f, .5f, 1),
        outlineColor = Color.Black;
    public float outlineWidth = .002f,
        outlineBias = 1;

    public override void OnInvoke(
        KelvoEngine engine,
        float frame,
        int keyStartFrame,
        int keyEndFrame,
        KeyHandlingFlag handlingFlag,
        ref int temporaryValue
    )
    {
        if (!IsEnter(handlingFlag) && !IsEnd(handlingFlag) || engine.chara is not { } chara)
            return;
        // Whoever was coloured gets his own colours back, also when another one has taken his place meanwhile.
        if (IsEnter(handlingFlag))
            temporaryValue = chara.GetTargetChara()?.charaIndex ?? -1;
        if (temporaryValue >= 0 && chara.teamManager.OpponentTeam.GetCharacter(temporaryValue) is CharacterBase target)
            target.driver.Model?.SetColorMaterialShaderParam(!IsEnd(handlingFlag), statusColor, outlineColor, outlineWidth, outlineBias);
    }
}

/// <summary>Whoever is struck out of his action is seen to lose what he was about to do.</summary>
public sealed class RecvDamageEffect : KelvoScriptBase
{
    public string effect = "";
    public CharacterNode.Id launcherNode,
        positionParentNode;
    public Vector3 offsetPosition,
        offsetRotation;

    public override void OnInvoke(
        KelvoEngine engine,
        float frame,
        int keyStartFrame,
        int keyEndFrame,
        KeyHandlingFlag handlingFlag,
        ref int temporaryValue
    )
    {
        if (engine.chara is not { } chara || chara.GetTargetChara() is not { } target)
            return;
        var now = engine.currentAction?.id ?? -1;
        if (!IsEnd(handlingFlag))
        {
            temporaryValue = now;
            return;
        }
        if (now == temporaryValue || target.hitResult != HitResult.Type.Hit)
            return;
        var key = new Keys.Effect { offsetPosition = offsetPosition, offsetRotation = offsetRotation };
        key.template.reference = effect;
        (key.launcherNode.nodeId, key.positionParentNode.nodeId) = (launcherNode, positionParentNode);
        chara.driver.GenerateEffect(key, 0);
    }
}
