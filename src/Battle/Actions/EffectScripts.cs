using Vortan.Battle.Actors;
using Vortan.Battle.Models;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Battle.Actions;

// Commands for effects that a plain effect key cannot express. None of them changes the battle.

/// <summary>Shows an effect at one of the body's joints, chosen while the action plays.</summary>
public abstract class EffectScript : KelvoScriptBase
{
    public CharacterNode.Id launcherNode,
        positionParentNode,
        rotationParentNode;
    public Vector3 offsetPosition,
        offsetRotation;

    /// <summary>Bodies know by its key what they have shown.</summary>
    [NonSerialized]
    private readonly Dictionary<string, Keys.Effect> keys = [];

    protected Keys.Effect KeyOf(string template, bool stopImmediately = false, bool attachToCamera = false)
    {
        if (keys.TryGetValue(template, out var key))
            return key;
        key = keys[template] = new()
        {
            offsetPosition = offsetPosition,
            offsetRotation = offsetRotation,
            stopImmediately = stopImmediately,
            attachToCamera = attachToCamera,
        };
        key.template.reference = template;
        (key.launcherNode.nodeId, key.positionParentNode.nodeId, key.rotationParentNode.nodeId) = (
            launcherNode,
            positionParentNode,
            rotationParentNode
        );
        return key;
    }

    protected void Stop(KelvoEngine engine)
    {
        foreach (var (_, shown) in keys)
            engine.driver.StopEffect(shown);
    }
}

/// <summary>The body's side has no effects in the air any more; later ones are seen.</summary>
public sealed class HideParticleSystemAll : KelvoScriptBase
{
    protected override void OnStart(KelvoEngine engine) => engine.driver.SetEffectsVisible(false);
}

/// <summary>The effects that one side has in the air are not seen while the key lasts.</summary>
public sealed class TemporarilyHideParticleSystem : KelvoScriptBase
{
    public enum TeamSide
    {
        OWNER,
        OPPONENT,
    }

    public TeamSide targetSide;

    public override void OnInvoke(in ScriptCall call)
    {
        if (call.team is { } team && (call.IsEnter || call.IsSkip || call.IsEnd))
            call.engine.driver.HideEffectsOf(targetSide == TeamSide.OWNER ? team : team.OpponentTeam, this, !call.IsEnd);
    }
}

/// <summary>One of several effects, which becomes its counterpart on the way.</summary>
public sealed class ChangeParticleInstance : EffectScript
{
    /// <summary>The frame of the action at which it changes.</summary>
    public int changeFrame;
    public string[] beforParticleList = [],
        afterParticleList = [];

    public override void OnInvoke(in ScriptCall call)
    {
        var driver = call.engine.driver;
        if (beforParticleList.Length == 0)
            return;
        // Below 0 the change has been made.
        ref var chosen = ref call.temporaryValue;
        if (call.IsEnter)
        {
            chosen = driver.Choose(beforParticleList.Length);
            driver.GenerateEffect(KeyOf(beforParticleList[chosen], stopImmediately: true), 0);
        }
        else if (call.IsEnd)
            Stop(call.engine);
        else if (call.IsBody && chosen >= 0 && call.frame >= changeFrame)
        {
            if (chosen < afterParticleList.Length)
            {
                Stop(call.engine);
                driver.GenerateEffect(KeyOf(afterParticleList[chosen], stopImmediately: true), 0);
            }
            chosen = ~chosen;
        }
    }
}

/// <summary>Leaves after-images of the fighter while the key lasts.</summary>
public sealed class GenerateAfterImage : HeldScript
{
    public int count = 4,
        freqencyFrame = 2;
    public bool destroyAllOnTerminate = true;

    protected override void Set(KelvoEngine engine, bool isOn)
    {
        if (isOn)
            engine.driver.StartGeneratingAfterImage(count, freqencyFrame);
        else
            engine.driver.EndGeneratingAfterImage(destroyAllOnTerminate);
    }
}

/// <summary>While the key lasts, the opponent has other colours and a bright outline.</summary>
public sealed class ShowOpponentOutline : KelvoScriptBase
{
    public enum InlineMode
    {
        Disable = 6,
        Enable = 8,
    }

    /// <summary>When it is drawn, only with the override.</summary>
    public int renderQueueIndex = 2000;
    public bool renderQueueIndexOverride;
    public Color statusColor = new(.5f, .5f, .5f, 1),
        outlineColor = Color.Black;
    public float outlineWidth = .002f,
        outlineBias = 1;
    public InlineMode inlineMode = InlineMode.Disable;
    public bool inlineModeOverride;

    public override void OnInvoke(in ScriptCall call)
    {
        if (call.team?.OpponentTeam is not { } opponents || !(call.IsEnter || call.IsEnd))
            return;
        // Another one may stand there when the key ends.
        if (call.IsEnter)
            call.temporaryValue = opponents.activeCharaIndex;
        if (opponents.GetCharacter(call.temporaryValue) is CharacterBase { driver.Model: { } model })
            model.SetColorMaterialShaderParam(
                call.IsEnter,
                statusColor,
                outlineColor,
                outlineWidth,
                outlineBias,
                (int)inlineMode,
                inlineModeOverride,
                renderQueueIndexOverride ? renderQueueIndex : null
            );
    }
}

/// <summary>Shows that a hit has cancelled the fighter's action.</summary>
public sealed class RecvDamageEffect : EffectScript
{
    public string effect = "";

    public override void OnInvoke(in ScriptCall call)
    {
        if (call.chara is not { } chara || chara.GetTargetChara() is not { } target)
            return;
        var now = call.engine.currentAction?.id ?? -1;
        if (!call.IsEnd)
            call.temporaryValue = now;
        else if (now != call.temporaryValue && target.hitResult == HitResult.Type.Hit)
            chara.driver.GenerateEffect(KeyOf(effect), 0);
    }
}

/// <summary>An effect on the ground that reaches from the fighter to the opponent at every distance.</summary>
public sealed class GenerateAreaEffect : EffectScript
{
    public string effect = "";

    /// <summary>Shares of the distance between both, by how far apart they fight.</summary>
    public float scaleRateClose = 1,
        scaleRateMiddel = 1,
        scaleRateFar = 1;

    public override void OnInvoke(in ScriptCall call)
    {
        if (call is not { chara: { } chara, team: { } team })
            return;
        var key = KeyOf(effect, stopImmediately: true);
        if (call.IsEnter)
            chara.driver.GenerateEffect(key, 0);
        if (call.IsEnd)
        {
            chara.driver.StopEffect(key);
            return;
        }
        var reach =
            chara.targetDistance
            * team.distanceState switch
            {
                Distance.State.Close => scaleRateClose,
                Distance.State.Middle => scaleRateMiddel,
                Distance.State.Far => scaleRateFar,
                _ => 1,
            };
        chara.driver.ScaleEffect(key, new(reach, 1, reach));
    }
}

/// <summary>The opponent's own energy in the fighter's hands.</summary>
public sealed class GenerateOpponentShotEffect : EffectScript
{
    public enum EffectType
    {
        Shot,
        ShotFinish,
    }

    public EffectType targetEffect;
    public Keys.Effect.TemplateType templateType;
    public float startingFrame;
    public bool attachToCamera,
        stopImmediately;

    public override void OnInvoke(in ScriptCall call)
    {
        if (call.IsEnd)
            Stop(call.engine);
        if (!call.IsEnter || call.chara?.GetTargetChara()?.battleCharaData is not { } opponent)
            return;
        var key = KeyOf(targetEffect == EffectType.Shot ? opponent.shotEffect : opponent.explosionEffect, stopImmediately, attachToCamera);
        key.templateType = templateType;
        call.engine.driver.GenerateEffect(key, call.Seconds + startingFrame / KelvoEngine.FramesPerSecond, inColorsOfOpponent: true);
    }
}

/// <summary>A solid thing with surfaces like those of a fighter, whose light and colours change while the key lasts.</summary>
public sealed class CreateCharacterModelEffect : EffectScript
{
    public string effect = "";

    /// <summary>Their curves run over the key.</summary>
    public MaterialControlData[] materialControlList = [];

    public override void OnInvoke(in ScriptCall call)
    {
        var (driver, key) = (call.engine.driver, KeyOf(effect, stopImmediately: true));
        if (call.IsEnd)
        {
            driver.StopEffect(key);
            return;
        }
        if (call.IsEnter)
            driver.GenerateEffect(key, call.Seconds);
        if (call.IsBody)
            foreach (var control in materialControlList)
                driver.SetEffectMaterial(key, control, (call.frame - call.key.start) / Math.Max(call.key.length, 1));
    }
}

public sealed class MaterialControlData
{
    public enum MaterialType
    {
        Normal,
        Color,
    }

    public enum EnableInline
    {
        DISABLE = 6,
        ENABLE = 8,
    }

    public Color lightToonColor = Color.White;
    public Curve addBlendRateOffset = new(),
        mulBlendRateOffset = new();

    /// <summary>Degrees.</summary>
    public Curve lightRotOffsetX = new(),
        lightRotOffsetY = new(),
        lightRotOffsetZ = new(),
        lightToonRotOffsetX = new(),
        lightToonRotOffsetY = new(),
        lightToonRotOffsetZ = new();
    public MaterialType type;
    public Color statusColor,
        outlineColor;
    public Curve outlineWidth = new(),
        outlineBias = new();
    public EnableInline isEnableInline = EnableInline.DISABLE;
    public bool inlineModeOverride;

    public void Apply(World world, SurfaceMaterial surface, float progress)
    {
        float At(Curve curve) => curve.Keys.Count == 0 ? 0 : curve.Evaluate(progress);
        if (type == MaterialType.Color)
            surface.SetColor(statusColor, outlineColor, At(outlineWidth), At(outlineBias), inlineModeOverride ? (int)isEnableInline : null);
        else
            surface.SetLight(
                world,
                lightToonColor,
                At(addBlendRateOffset),
                At(mulBlendRateOffset),
                new(At(lightRotOffsetX), At(lightRotOffsetY), At(lightRotOffsetZ)),
                new(At(lightToonRotOffsetX), At(lightToonRotOffsetY), At(lightToonRotOffsetZ))
            );
    }
}

/// <summary>Something solid that is there while the key lasts: a bell that falls, a curtain, another sky.</summary>
public sealed class ShowThing : KelvoScriptBase
{
    public string thing = "";

    /// <summary>It belongs to the opponent's place instead of the fighter's. Both see its front where they see the fighter's.</summary>
    public bool fromOpponent;

    /// <summary>The thing surrounds both fighters and hides the stage.</summary>
    public bool isSky;

    /// <summary>With this sound it lands on the head of a knocked-out target who sits there, and stays. -1: it doesn't.</summary>
    public int keepsakeCueId = -1;

    /// <summary>The joint that it follows; without one it stays where the fighter stood at its start.</summary>
    public CharacterNode.Id node;

    /// <summary>Its way by the seconds since it came: metres to the fighter's left, up and front, degrees around these, and its size.</summary>
    public Curve left = new(),
        up = new(),
        front = new(),
        pitch = new(),
        turn = new(),
        roll = new(),
        width = new(),
        height = new(),
        depth = new();

    public Vector3 PlaceAt(float seconds) => new(left.Evaluate(seconds), up.Evaluate(seconds), front.Evaluate(seconds));

    public Quaternion TurnAt(float seconds) => Engine.Turn.Degrees(pitch.Evaluate(seconds), turn.Evaluate(seconds), roll.Evaluate(seconds));

    public Vector3 SizeAt(float seconds) => new(width.Evaluate(seconds), height.Evaluate(seconds), depth.Evaluate(seconds));

    public override void OnInvoke(in ScriptCall call)
    {
        if (call.IsSkip)
            return;
        // Many that move alike are one command: its keys tell them apart.
        if (call.IsEnter)
            call.temporaryValue = call.engine.driver.BringThing(this);
        if (call.IsEnd)
            call.engine.driver.RemoveThing(this, call.temporaryValue);
        else
            call.engine.driver.MoveThing(this, call.temporaryValue, call.Seconds);
    }
}
