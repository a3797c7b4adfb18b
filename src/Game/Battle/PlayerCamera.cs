using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Engine.Animation;

namespace Vortan.Game.Battle;

/// <summary>
/// The usual view of a fight: from behind the player's fighter and beside him, past him at the opponent. It keeps its side
/// whatever they do. Whoever is down looks after his partner.
/// </summary>
public sealed class PlayerCamera(BattleManager battle)
{
    public const float cameraLimitX = 1.15f;
    private const float FieldOfView = 40,
        RollMax = 1.5f,
        LookHeight = .95f,
        LookAheadRate = .68f;

    /// <summary>A stream of energy is seen more from the side, so that it crosses the picture.</summary>
    private const float WideFactor = 1.5f;

    /// <summary>
    /// So are fighters who stand close together, or the nearer one would hide the other: metres further aside, and to the front.
    /// </summary>
    private const float CloseAside = 2.1f,
        CloseAhead = 1.2f;

    /// <summary>
    /// However broad somebody is, and whatever he carries: the camera goes around him until it sees his opponent beside him. Metres of the
    /// opponent that have to be free to each side, room for the own arms, by how much nearer a blow brings the two, and how near at most.
    /// </summary>
    private const float Free = .34f,
        Elbow = .16f,
        Lunge = .8f,
        Nearest = .6f;

    /// <summary>Radians, and how quickly it goes: a long way takes longer, or it would make dizzy.</summary>
    private const float FurthestAround = .9f,
        FurthestAhead = .4f,
        AroundStep = .05f,
        AroundHaste = 6;

    /// <summary>
    /// To see the opponent is worth more than to keep him on his side, that more than a short way, and a short way is worth no more than the
    /// usual place. As long as he is hidden all the same, the camera looks over the player's fighter: metres for each radian that is missing.
    /// </summary>
    private const float WorthOfSight = 6,
        WorthOfSide = 3,
        WorthOfRest = .1f,
        WorthOfPlace = .15f,
        Over = 5,
        OverHaste = 5;

    /// <summary>The wind blows hair and scarves to a fighter's left: from there the camera looks past them from further aside.</summary>
    private const float PastHair = .2f;

    /// <summary>On its way from one side to the other the camera keeps off his back, and looks over his head.</summary>
    private const float PastBack = 1.1f,
        PastUp = 1.1f;

    /// <summary>Who has been thrown down is looked at from near the ground, and from further back.</summary>
    private const float DownBack = 1.5f,
        DownLow = .75f,
        HipsUp = .7f;

    /// <summary>Up at a giant one looks from lower and further back: metres for each time that he is larger than others.</summary>
    private const float GiantBack = .8f,
        GiantLow = .45f,
        GiantLook = .5f;

    /// <summary>A giant who has turned to the partner is seen from the side to which he looks, and from further back.</summary>
    private const float TurnedAway = .4f,
        TurnedBack = 1.6f;

    /// <summary>Blows throw people about; the picture follows more softly.</summary>
    private const float Softness = 9,
        ThrownHaste = 18,
        Bending = 5;

    /// <summary>
    /// Who steps around the other one at arm's length would whirl the whole ring around: the picture turns after them at leisure, and never
    /// faster than half of the one times the other. Radians.
    /// </summary>
    private const float TurnAhead = .45f,
        TurnHaste = 5;

    /// <summary>Nearer than this it means nothing where somebody stands, unless he stands behind the other one.</summary>
    private const float Near = 1,
        VeryNear = .4f;

    /// <summary>
    /// Nobody has to search for his own fighter: whatever steps and blows do, he stays on his side of the picture. Where that has to change, it
    /// does so slowly, and not again for so many seconds.
    /// </summary>
    private const float SideHaste = 2.5f,
        LeastStay = 6;

    /// <summary>Metres in one frame that nobody runs or flies.</summary>
    private const float Jump = 1;

    /// <summary>Nobody holds a camera quite still.</summary>
    private const float Sway = .05f;

    /// <summary>Behind two who have felled their opponent together, above them, and so far between them that no back hides him.</summary>
    private const float PairBack = 3,
        PairUp = 2.1f,
        PairAside = 2.5f;

    // To the right of the fighter, above the ground, before him; when both stand close together and far apart.
    private Vector3 positionOffsetMin = new(cameraLimitX, 2.3f, -4.6f),
        positionOffsetMax = new(cameraLimitX, 2.7f, -5.2f);
    private Vector3 charaPosCache,
        targetPosCache,
        lookAt;

    /// <summary>From the player's fighter to the opponent, as long as they do not stand in one place.</summary>
    private Vector3 towards = Vector3.UnitZ;
    private float prevDistanceCache = battle.param.GetDistance(battle.param.resetDistanceState),
        width = 1,
        down,
        turned,
        stayed = LeastStay,
        time;
    private Glide heading,
        sideways,
        around,
        over;
    private bool isPlaced,
        isFighting;
    private (Vector3 Own, Vector3 Other) before;

    /// <summary>Both were set to other places for the next one who comes in: the picture does not wander there.</summary>
    public bool HasJumped { get; private set; }

    /// <summary>A film has the whole picture: meanwhile this view goes to where it will be needed, by the shortest way.</summary>
    public bool IsUnseen { get; set; }

    /// <summary>How far the player's fighter lies on the ground, 0 to 1.</summary>
    public float Lying => Math.Clamp(down * 1.5f, 0, 1);

    /// <summary>The side on which the camera stands: -1 left of the fighter, 1 right of him.</summary>
    public float cameraOffsetXRate { get; private set; } = 1;

    /// <summary>Where the opponent is seen beside the player's fighter.</summary>
    public Vector3 OpenSide => Vector3.Cross(towards, Vector3.UnitY) * MathF.Sign(cameraOffsetXRate);

    /// <summary>How far the player's fighter reaches there as he stands. Metres.</summary>
    public float OwnReach { get; set; }

    /// <summary>Sideways metres that an action asks for. 0 asks for nothing.</summary>
    public float externalGoalX { get; set; }

    /// <summary>Two players have brought their common opponent down: the picture shows all three.</summary>
    public bool IsPairShown =>
        battle
            is {
                playerSubTeam: not null,
                enemyTeam.IsActiveCharaOut: true,
                currentFlowRole: < FlowRole.Result,
                comboModeManager.isActive: false,
                mytharicFinishSection.isEnable: false
            };

    /// <summary>Between the fighters, on the ground.</summary>
    public Vector3 Middle => ((charaPosCache + targetPosCache) / 2) with { Y = 0 };

    /// <param name="seconds">The fight's own time in this frame.</param>
    /// <param name="isWide">A stream of energy lies between the fighters.</param>
    public CameraFrame CalcCameraParam(float seconds, bool isWide)
    {
        var chara = (CharacterBase)battle.worldOrgTeam.activeChara;
        var target = (CharacterBase)battle.enemyTeam.activeChara;
        Follow(chara, target, seconds);
        if (IsPairShown)
            return BehindPair(chara, (CharacterBase)chara.teamManager.SubTeam!.activeChara, target);
        var own = charaPosCache with { Y = 0 };
        var other = targetPosCache with { Y = 0 };
        var distance = Vector3.Distance(own, other);
        var isWrongWay = Vector3.Dot(other - own, towards) < 0;
        if (distance >= (isWrongWay ? VeryNear : Near))
            TurnTo(other - own, seconds);
        var right = Vector3.Cross(towards, Vector3.UnitY);

        ChooseSide(seconds);
        if (IsUnseen || HasJumped || time == 0)
            sideways.Jump(positionOffsetMin.X);
        else
            sideways.Follow(positionOffsetMin.X, SideHaste, seconds);
        cameraOffsetXRate = positionOffsetMin.X / cameraLimitX;
        var offset = Vector3.Lerp(
            positionOffsetMin,
            positionOffsetMax,
            Math.Clamp(distance / battle.param.GetDistance(Distance.State.Far), 0, 1)
        ) with
        {
            X = sideways.Value,
        };
        var greatness = target.size - 1;
        var side = greatness > 0 ? Vector3.Dot(Vector3.Transform(Vector3.UnitZ, target.rotation), right) : 0;
        turned = float.Lerp(turned, side, 1 - MathF.Exp(-Bending * seconds));
        width = float.Lerp(width, isWide ? WideFactor : 1, 1 - MathF.Exp(-4 * seconds));
        var closeness =
            1
            - Math.Clamp(
                (distance - battle.param.GetDistance(Distance.State.Close))
                    / (battle.param.GetDistance(Distance.State.Middle) - battle.param.GetDistance(Distance.State.Close)),
                0,
                1
            );
        var aside = offset.X * width + offset.X / cameraLimitX * CloseAside * closeness - PastHair * Math.Max(0, -offset.X / cameraLimitX);
        down = float.Lerp(
            down,
            1 - Math.Clamp(chara.GetNodePosition(CharacterNode.Id.b_C_Pelvis).Y / HipsUp, 0, 1),
            1 - MathF.Exp(-Bending * seconds)
        );
        time += seconds;
        var crossing = 1 - MathF.Abs(offset.X) / cameraLimitX;
        var eye =
            own
            + right * (aside + Sway * MathF.Sin(time * .8f))
            + Vector3.UnitY * (offset.Y + PastUp * crossing - GiantLow * greatness - DownLow * down + Sway * .5f * MathF.Sin(time * 1.3f))
            + towards
                * (
                    offset.Z
                    + CloseAhead * closeness
                    - GiantBack * greatness
                    - TurnedBack * MathF.Abs(turned)
                    - DownBack * down
                    - PastBack * crossing
                );
        lookAt = own + Vector3.UnitY * (LookHeight + GiantLook * greatness) + towards * (LookAheadRate * distance);
        return From(eye);
    }

    /// <summary>The same view from where the player's fighter does not stand before the other one, wherever the ring leaves room for it.</summary>
    /// <param name="other">From the one to the other, as they are seen: blows bring them nearer than the rules do.</param>
    public Vector3 PastOwn(Vector3 eye, Vector3 other, float seconds)
    {
        var own = charaPosCache with { Y = 0 };
        other.Y = 0;
        var apart = MathF.Min(other.Length(), Vector3.Distance(own, targetPosCache with { Y = 0 }) - Lunge);
        other *= MathF.Max(Nearest, apart) / MathF.Max(other.Length(), .01f);
        var usual = DirectionOf(eye - own);
        var turn = Shorter(usual + Around(eye - own, other, around.Value - usual) - around.Value);
        var isCut = IsUnseen || HasJumped;
        if (isCut)
            around.Jump(around.Value + turn);
        else
            around.Follow(around.Value + Math.Clamp(turn, -FurthestAhead, FurthestAhead), AroundHaste, seconds);
        var from = Turned(eye - own, around.Value - usual);
        // Blows and steps change at once how much is hidden.
        var up = Over * MathF.Max(0, Hidden(from, other));
        if (isCut)
            over.Jump(up);
        else
            over.Follow(up, OverHaste, seconds);
        return own + from + Vector3.UnitY * over.Value;
    }

    /// <summary>The picture is taken from here although nobody stands before the player's fighter: from here the camera goes on.</summary>
    public void Stand(Vector3 eye) => around.Jump(DirectionOf(eye - charaPosCache));

    private static float DirectionOf(Vector3 way) => MathF.Atan2(way.X, way.Z);

    private static float Shorter(float turn) => MathF.IEEERemainder(turn, MathF.Tau);

    private static Vector3 Turned(Vector3 way, float angle) => Vector3.Transform(way, Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle));

    /// <summary>How far the camera has to go around the player's fighter until he no longer stands before the other one.</summary>
    /// <param name="eye">From the player's fighter, as is the other one.</param>
    /// <param name="now">Where it is.</param>
    private float Around(Vector3 eye, Vector3 other, float now)
    {
        var (best, least, side) = (0f, float.MaxValue, cameraOffsetXRate < 0);
        for (var angle = -FurthestAround; angle <= FurthestAround; angle += AroundStep)
        {
            var from = Turned(eye, angle);
            var cost =
                WorthOfSight * MathF.Max(0, Hidden(from, other))
                + (SideOf(from, other) == side ? 0 : WorthOfSide)
                + WorthOfRest * MathF.Abs(Shorter(angle - now))
                + WorthOfPlace * MathF.Abs(angle);
            if (cost < least)
                (best, least) = (angle, cost);
        }
        return best;
    }

    /// <summary>Whether the other one is seen at the left or at the right of the player's fighter.</summary>
    private static bool SideOf(Vector3 eye, Vector3 other) => eye.X * other.Z > eye.Z * other.X;

    /// <summary>Radians by which the two are seen too near each other.</summary>
    private float Hidden(Vector3 eye, Vector3 other)
    {
        eye.Y = 0;
        float near = eye.Length(),
            far = Vector3.Distance(eye, other);
        return (OwnReach + Elbow) / near + Free / far - MathF.Acos(Math.Clamp(Vector3.Dot(-eye, other - eye) / (near * far), -1, 1));
    }

    /// <summary>Past both of them at whom they have felled: the nearer one on one side, his partner on the other.</summary>
    private CameraFrame BehindPair(CharacterBase chara, CharacterBase partner, CharacterBase felled)
    {
        var (own, right) = (charaPosCache with { Y = 0 }, Vector3.Cross(towards, Vector3.UnitY));
        var side = MathF.CopySign(PairAside, Vector3.Dot(partner.position - own, right));
        lookAt = ((own + felled.GetNodePosition(CharacterNode.Id.b_C_Pelvis)) / 2) with { Y = LookHeight };
        return From(own + right * side - towards * PairBack + Vector3.UnitY * PairUp);
    }

    private void TurnTo(Vector3 way, float seconds)
    {
        var turn = Shorter(DirectionOf(way) - heading.Value);
        if (IsUnseen || HasJumped || time == 0)
            heading.Jump(heading.Value + turn);
        else
            heading.Follow(heading.Value + Math.Clamp(turn, -TurnAhead, TurnAhead), TurnHaste, seconds);
        var (x, z) = MathF.SinCos(heading.Value);
        towards = new(x, 0, z);
    }

    /// <summary>The same view from another place.</summary>
    public CameraFrame From(Vector3 eye) =>
        new(eye, Turn.Towards(lookAt - eye) * Turn.Degrees(0, 0, sideways.Value / cameraLimitX * RollMax), FieldOfView);

    /// <summary>Who lies on the ground stays where he was last seen standing, and the picture with him.</summary>
    private void Follow(CharacterBase chara, CharacterBase target, float seconds)
    {
        bool isCharaUp = !chara.IsDead() && !chara.IsFakeDead(),
            isTargetUp = !target.IsDead() && !target.IsFakeDead();
        // Nobody's own turn counts here: who is blown away tumbles, and who did it looks after him.
        var own =
            isCharaUp ? chara.position
            : isTargetUp ? target.position - towards * prevDistanceCache
            : charaPosCache;
        var other =
            isTargetUp ? target.position
            : isCharaUp ? chara.position + towards * prevDistanceCache
            : targetPosCache;
        var places = (Own: chara.position with { Y = 0 }, Other: target.position with { Y = 0 });
        HasJumped = !isFighting && (Vector3.Distance(places.Own, before.Own) > Jump || Vector3.Distance(places.Other, before.Other) > Jump);
        (before, isFighting) = (places, battle.currentFlowRole == FlowRole.Round);
        var ease = isPlaced && !HasJumped && !IsUnseen ? 1 - MathF.Exp(-Softness * seconds) : 1;
        (charaPosCache, targetPosCache, isPlaced) = (
            Vector3.Lerp(charaPosCache, own, ease),
            Vector3.Lerp(targetPosCache, other, ease),
            true
        );
        // Whoever is thrown at the camera takes it along, or his back would fill the picture.
        charaPosCache -= towards * (MathF.Max(0, Vector3.Dot(charaPosCache - own, towards)) * (1 - MathF.Exp(-ThrownHaste * seconds)));
        prevDistanceCache = battle.param.GetDistance(battle.worldOrgTeam.distanceState);
    }

    private void ChooseSide(float seconds)
    {
        var wanted =
            externalGoalX != 0 ? externalGoalX
            : MathF.Abs(turned) > TurnedAway ? turned
            : positionOffsetMin.X;
        externalGoalX = 0;
        stayed += seconds;
        if (wanted * positionOffsetMin.X > 0 || !(IsUnseen || HasJumped || stayed > LeastStay))
            return;
        stayed = 0;
        positionOffsetMin.X = positionOffsetMax.X = MathF.CopySign(cameraLimitX, wanted);
    }
}
