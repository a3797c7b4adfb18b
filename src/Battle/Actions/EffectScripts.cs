using Vortan.Battle.Actors;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Battle.Actions;

// Commands that add to the picture what simple effects cannot. The battle knows nothing of them.

/// <summary>A new scene begins, and the air is clear.</summary>
public sealed class HideParticleSystemAll : KelvoScriptBase
{
    protected override void OnStart(KelvoEngine engine) => engine.chara?.driver.HideEffectsSoFar();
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
        if (engine.chara is not { } chara)
            return;
        // Each blow that he takes gives him his own colours back, and so does the end, also when another one has taken his place meanwhile.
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

/// <summary>Something on the ground around the fighter that always reaches his opponent, however far he stands.</summary>
public sealed class GenerateAreaEffect : KelvoScriptBase
{
    public string effect = "";

    /// <summary>Shares of the distance between both, by how far apart they fight.</summary>
    public float scaleRateClose = 1,
        scaleRateMiddel = 1,
        scaleRateFar = 1;

    /// <summary>Each body knows by it what he has shown.</summary>
    [NonSerialized]
    private readonly Keys.Effect key = new() { stopImmediately = true };

    public override void OnInvoke(
        KelvoEngine engine,
        float frame,
        int keyStartFrame,
        int keyEndFrame,
        KeyHandlingFlag handlingFlag,
        ref int temporaryValue
    )
    {
        if (engine is not { chara: { } chara, team: { } team })
            return;
        if (IsEnter(handlingFlag))
        {
            key.template.reference = effect;
            chara.driver.GenerateEffect(key, 0);
        }
        if (IsEnd(handlingFlag))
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
public sealed class GenerateOpponentShotEffect : KelvoScriptBase
{
    public enum EffectType
    {
        Shot,
        ShotFinish,
    }

    public EffectType targetEffect;
    public CharacterNode.Id launcherNode,
        positionParentNode;
    public Vector3 offsetPosition;
    public bool stopImmediately;

    [NonSerialized]
    private readonly Dictionary<string, Keys.Effect> keys = [];

    public override void OnInvoke(
        KelvoEngine engine,
        float frame,
        int keyStartFrame,
        int keyEndFrame,
        KeyHandlingFlag handlingFlag,
        ref int temporaryValue
    )
    {
        if (engine.chara is not { } chara || chara.GetTargetChara() is not { } opponent)
            return;
        if (IsEnd(handlingFlag))
            foreach (var (_, shown) in keys)
                chara.driver.StopEffect(shown);
        else if (IsEnter(handlingFlag))
            chara.driver.GenerateEffect(KeyOf(opponent.battleCharaData), 0, inColorsOfOpponent: true);
    }

    private Keys.Effect KeyOf(BattleCharacterData opponent)
    {
        var template = targetEffect == EffectType.Shot ? opponent.shotEffect : opponent.explosionEffect;
        if (keys.TryGetValue(template, out var key))
            return key;
        key = keys[template] = new() { offsetPosition = offsetPosition, stopImmediately = stopImmediately };
        key.template.reference = template;
        (key.launcherNode.nodeId, key.positionParentNode.nodeId) = (launcherNode, positionParentNode);
        return key;
    }
}

/// <summary>Something solid that is there while the key lasts: a bell that falls, a curtain, another sky.</summary>
public sealed class ShowThing : KelvoScriptBase
{
    public string thing = "";

    /// <summary>It belongs to the opponent's place instead of the fighter's. Both see its front where they see the fighter's.</summary>
    public bool fromOpponent;

    /// <summary>Everybody stands in it: the place is not to be seen.</summary>
    public bool isSky;

    /// <summary>With this sound it comes down on the head of whom the art fells, once he sits there, and stays on it; -1 for all else.</summary>
    public int keepsakeCueId = -1;

    /// <summary>The joint that it goes with; without one it keeps to where somebody stood when it came.</summary>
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

    public override void OnInvoke(
        KelvoEngine engine,
        float frame,
        int keyStartFrame,
        int keyEndFrame,
        KeyHandlingFlag handlingFlag,
        ref int temporaryValue
    )
    {
        if (engine.chara is not { } chara || (handlingFlag & KeyHandlingFlag.OnSkip) != 0)
            return;
        // Many that move alike are one command: its keys tell them apart.
        if (IsEnter(handlingFlag))
            temporaryValue = chara.driver.BringThing(this);
        if (IsEnd(handlingFlag))
            chara.driver.RemoveThing(this, temporaryValue);
        else
            chara.driver.MoveThing(this, temporaryValue, (frame - keyStartFrame) / KelvoEngine.FramesPerSecond);
    }
}

/// <summary>Whoever flies away for good does so where there is most to see, and comes down in the ring.</summary>
public sealed class StartRisingKo : KelvoScriptBase
{
    /// <summary>Metres before the ring's middle: half of the flight.</summary>
    private const float Start = 1.5f;

    protected override void OnStart(KelvoEngine engine)
    {
        if (engine.chara is not { } chara)
            return;
        // Two partners look after him from where they stand, and into his face.
        if (chara.field.battle.playerSubTeam != null)
            return;
        if (chara.driver.ChooseSight() is { } degrees)
            chara.rotation = Engine.Turn.Degrees(0, degrees, 0);
        chara.position = Vector3.Transform(Vector3.UnitZ * Start, chara.rotation) with { Y = chara.position.Y };
    }
}

/// <summary>
/// However far a blow has thrown somebody, he comes down in the ring. A cut of the camera hides the way. Whoever has felled him may stand there
/// by now, and is taken back as far as they were apart.
/// </summary>
public sealed class FallInRing : KelvoScriptBase
{
    /// <summary>Metres from the ring's middle.</summary>
    private const float Furthest = 2.5f;

    protected override void OnStart(KelvoEngine engine)
    {
        if (engine.chara is not { } chara)
            return;
        var from = chara.position with { Y = 0 };
        if (from.Length() <= Furthest)
            return;
        var place = from * (Furthest / from.Length());
        chara.position = place with { Y = chara.position.Y };
        if (chara.GetTargetChara() is CharacterBase other)
            KeepApart(other, from, place, chara.field.battle.param.GetDistance(Distance.State.Middle));
    }

    private static void KeepApart(CharacterBase other, Vector3 from, Vector3 place, float most)
    {
        var way = from - other.position with { Y = 0 };
        var apart = way.Length();
        if (apart < .01f)
            return;
        way /= apart;
        apart = MathF.Min(apart, most);
        if (Vector3.Dot(place - other.position, way) < apart)
            other.position = (place - way * apart) with { Y = other.position.Y };
    }
}
