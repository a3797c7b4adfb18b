/*
 * Drives character models in a small World, without a battle, and checks what hits, shouts, wind,
 * hiding and stored data do to hats, bodies, faces, nodes and cloth. Most tests enter a world, let
 * Dress build a model from an order, act on one of its components, and step the world frame by
 * frame before they read transforms, flags or effects. Effects are observed by putting a recording
 * lambda into PlayEffect. The two figures are built once and shared, so a test varies the order or
 * the scene and leaves the figure as it is.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Models;
using Vortan.Battle.Sequence;
using Vortan.Content.Fighters;
using Vortan.Core;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Battle.Tests;

/// <summary>What a fight does to a model: hats fly, clothes tear, jaws fall.</summary>
public class ClothesTests
{
    /// <summary>
    /// The tests rely on what the two wear: joss has exactly one accessory, the hat, and a ribbon
    /// among its chains, while rook has a second body to change into.
    /// </summary>
    private static readonly FigureModel rook = Roster.Get("Rook").Build().Model,
        joss = Roster.Get("Joss").Build().Model;

    /// <summary>
    /// The fighter hangs below a "ring" object, so that a hat which leaves its fighter has a place
    /// to go that a test can recognise by name. One frame is run before the model is returned, so
    /// effects of that first frame are over before a caller can set PlayEffect.
    /// </summary>
    private static CharacterModelManager Dress(World world, FormModelOrder order)
    {
        var body = new SceneObject("fighter", new SceneObject("ring"));
        body.Add(new Animator());
        var model = body.Add(new CharacterModelManager());
        model.Initialize(new(order));
        world.Step(1 / 60f);
        return model;
    }

    /// <summary>The first real hit takes the hat, it falls next to the fighter, and never comes back, with any body.</summary>
    [Fact]
    public void HatIsKnockedOffOnce()
    {
        using var world = new World();
        using var _ = world.Enter();
        var model = Dress(world, ModelOrderData.FormOf(joss, new AccesoryFunction()));
        var cap = model.accesories.Single();
        // None of these results may start the fall, nor use it up: the real hit afterwards must
        // still work.
        foreach (var other in new[] { HitResult.Type.Guard, HitResult.Type.Miss, HitResult.Type.Separate })
            cap.OnReceiveDamage(other);
        Assert.False(cap.isPlaying);

        cap.OnReceiveDamage(HitResult.Type.Hit);
        // After 140 frames, about 2.3 seconds, the hat lies on the floor but is still shown. The
        // 40 frames further down bring it to 3 seconds, by which time it must be gone.
        for (var i = 0; i < 140; i++)
            world.Step(1 / 60f);
        Assert.True(cap is { isPlaying: true, Owner.Active: true });
        Assert.Equal("ring", cap.Owner.Parent!.Name);
        // Measures a point .2 up the hat's own axis and not its origin, so the way it has turned
        // counts as well as its height.
        Assert.InRange(cap.Transform.TransformPoint(new(0, .2f, 0)).Y, -.05f, .05f);
        for (var i = 0; i < 40; i++)
            world.Step(1 / 60f);
        Assert.True(cap is { isPlayed: true, isPlaying: false, Owner.Active: false });
        cap.OnReceiveDamage(HitResult.Type.Hit);
        Assert.False(cap.isPlaying);
    }

    /// <summary>
    /// With the Kelvo trigger a hit does nothing, and only a call of PlayAccesories sets the hat
    /// off. If the fighter is hidden at that moment, the hat skips its fall and counts as played at
    /// once, so it can't appear in the air without its owner.
    /// </summary>
    [Fact]
    public void AHatIsHiddenWithItsFighter()
    {
        using var world = new World();
        using var _ = world.Enter();
        var model = Dress(world, ModelOrderData.FormOf(joss, new AccesoryFunction { trigger = AccesoryFunction.Trigger.Kelvo }));
        var cap = model.accesories.Single();
        cap.OnReceiveDamage(HitResult.Type.Hit);
        Assert.False(cap.isPlaying);
        model.Owner.Active = false;
        model.PlayAccesories("Acc");
        Assert.True(cap is { isPlayed: true, isPlaying: false, Owner.Active: false });
    }

    /// <summary>
    /// The body's targetCategory holds special arts and rising rush, so of these three attacks only
    /// ArtsSpecial may tear it.
    /// </summary>
    [Theory]
    [InlineData(Condition.ArtsSpecial, true)]
    [InlineData(Condition.ArtsUltimate, false)]
    [InlineData(Condition.NormalAttackStrike3, false)]
    public void OnlySomeAttacksBreakABody(Condition attack, bool breaks)
    {
        using var world = new World();
        using var _ = world.Enter();
        var model = Dress(world, ModelOrderData.FormOf(rook));
        // The hand is looked up before the hit because a torn model has bones of its own: the same
        // node id must then lead to another transform.
        var (seen, hand) = (new List<string>(), model.GetNodeTransform(Node.b_R_Hand));
        model.PlayEffect = (effect, _, _) => seen.Add(effect);
        var body = model.Owner.Add(
            new FunctionableBody(
                new BodyFunction
                {
                    effectTemplate_1P = "Torn",
                    targetCategory = AttackInfo.CategoryFlag.SpecialArts | AttackInfo.CategoryFlag.RisingRush,
                }
            )
        );
        // Two equal hits, yet "Torn" is expected once: a body that is already broken doesn't break
        // again.
        for (var i = 0; i < 2; i++)
            body.OnReceiveDamage(ConditionFlag.Bit(attack));
        Assert.Equal(breaks ? ["Torn"] : [], seen);
        Assert.Equal(breaks, !model.IsDefaultModel(CharacterModelManager.Group.Body));
        Assert.Equal(breaks, hand != model.GetNodeTransform(Node.b_R_Hand));
    }

    /// <summary>
    /// The mode bit is set in both rows. In the first it is the only one, since a bit combined with
    /// itself changes nothing, so the mode alone must not break a body. The finishing bonus on top
    /// of it must.
    /// </summary>
    [Theory]
    [InlineData(Condition.RisingRushMode, false)]
    [InlineData(Condition.RisingRushFinishBonusAttack, true)]
    public void RisingRushBreaksWithItsLastBlowAlone(Condition attack, bool breaks) =>
        Assert.Equal(
            breaks,
            new BodyFunction { targetCategory = AttackInfo.CategoryFlag.RisingRush }.isHitBreakCategory(
                ConditionFlag.Bit(attack) | ConditionFlag.Bit(Condition.RisingRushMode)
            )
        );

    /// <summary>
    /// Two equal models stand in one world and only one of them shouts; the other is the measure.
    /// If the shout reached both faces, their chins would be level and the difference 0.
    /// </summary>
    [Fact]
    public void JawFallsWithAShoutAndOnlyOnTheFaceThatShouts()
    {
        using var world = new World();
        using var _ = world.Enter();
        var (model, other) = (Dress(world, ModelOrderData.FormOf(joss)), Dress(world, ModelOrderData.FormOf(joss)));
        var animator = model.Get<Animator>()!;
        // The event sits at time 0 of a clip that moves nothing, so any change in the face comes
        // from the expression alone.
        animator.AddState("Shout", new Silence { Events = [new ClipEvent(0, Figure.ExpressionEvent, Expression.Shout)] });
        animator.Play("Shout");
        for (var i = 0; i < 20; i++)
            world.Step(1 / 60f);
        // The height of the lowest vertex on the front of the face, where Z is positive.
        // SkinMatrices is called first, so that the positions are read after the bones have been
        // taken into account.
        float Chin(CharacterModelManager of)
        {
            var face = of.Owner.AllInChildren<SkinnedMeshRenderer>().Single(r => r.Owner.Name == "Face");
            face.SkinMatrices();
            return face.Mesh!.Positions.Where(p => p.Z > 0).Min(p => p.Y);
        }
        Assert.InRange(Chin(other) - Chin(model), .01f, .05f);
    }

    /// <summary>
    /// A clip of one second without any motion. It only carries events, and its bound form has
    /// nothing to apply.
    /// </summary>
    private sealed class Silence : Clip
    {
        public override float Duration => 1;

        public override IBoundClip Bind(SceneObject root) => new Nothing();

        private sealed class Nothing : IBoundClip
        {
            public void Apply(float time, float weight) { }
        }
    }

    /// <summary>
    /// Sends the data through JSON and back before using it, so each kind of initializer has to
    /// keep its own type and values. The order then takes them from the restored copy, not from the
    /// objects written here.
    /// </summary>
    [Fact]
    public void InitialisersSurviveStoringAndChangeTheirNodes()
    {
        // Nowhere names a node that doesn't exist, and Node.None is used in the same way below.
        // Such entries must be passed over without stopping the ones after them.
        const string Hand = "b_C_Base/b_C_Pelvis",
            Nowhere = "b_C_Base/nowhere";
        NodePose pose = new(new(1, 2, 3), Turn.Degrees(0, 90, 0), new(2));
        var stored = StoredFields.FromJson<BattleCharacterData>(
            StoredFields.ToJson(
                new BattleCharacterData(new(), [])
                {
                    initializers =
                    [
                        new SetNodeInitialPose(Node.b_L_Hand, pose),
                        new SetNodeInitialPose(Node.None, pose),
                        new SetNodeInitialPoseByNodePath($"{Hand}/b_L_Leg1", pose),
                        new SetNodeInitialPoseByNodePath(Nowhere, pose),
                        new SetNodeInitialActivityByNodePath($"{Hand}/b_R_Leg1", false),
                        new SetNodeAppearanceEffectByNodePath($"{Hand}/g_C_Pelvis", Hand, "come", "go"),
                    ],
                    accesory = new()
                    {
                        onceOnly = false,
                        play = new() { turns = 5 },
                    },
                    body = new() { uniqueSoundID = 3 },
                }
            )
        );
        Assert.Equal((false, 5, 3), (stored.accesory!.onceOnly, stored.accesory.play.turns, stored.body!.uniqueSoundID));

        using var world = new World();
        using var _ = world.Enter();
        var seen = new List<string>();
        var model = Dress(world, ModelOrderData.FormOf(rook) with { initializers = stored.initializers });
        model.PlayEffect = (effect, at, carrier) => seen.Add($"{effect} at {at.Owner.Name}, carried by {carrier?.Owner.Name}");
        // Each body has its own nodes, so the poses and the hidden leg have to be right after a
        // change to either of them.
        foreach (var body in new[] { 0, FunctionableBody.BrokenModel })
        {
            model.SwitchBodyModel(body);
            Assert.Equal(pose, NodePose.Of(model.GetNodeTransform(Node.b_L_Hand)!));
            Assert.Equal(pose, NodePose.Of(model.GetNodeTransform(Node.b_L_Leg1)!));
            Assert.False(model.GetNodeTransform(Node.b_R_Leg1)!.Owner.Active);
        }
        // Scale 0 makes a node vanish and scale 1 brings it back. The second 0 is there to show
        // that an effect belongs to the change and not to the state: "go" comes once for two
        // frames at zero.
        foreach (var scale in new[] { Vector3.Zero, Vector3.Zero, Vector3.One })
        {
            model.GetNodeTransform(Node.g_C_Pelvis)!.LocalScale = scale;
            world.Step(1 / 60f);
        }
        Assert.Equal(["go at g_C_Pelvis, carried by b_C_Pelvis", "come at g_C_Pelvis, carried by b_C_Pelvis"], seen);
    }

    /// <summary>Clothes that can tear are a second body with a second hip. A lamp in the hand is there once, and goes over to it.</summary>
    [Fact]
    public void WhatAppearsDoesSoOnceWithAnyNumberOfBodies()
    {
        const string Hip = "b_C_Base/b_C_Pelvis";
        using var world = new World();
        using var _ = world.Enter();
        var (seen, lamp) = (new List<string>(), $"{CharacterNode.GetNodePath(Node.b_R_Hand)}/lamp");
        // PlayEffect is set before Initialize, as the effects wanted here are those of the first
        // appearance.
        var model = new SceneObject("fighter").Add(new CharacterModelManager { PlayEffect = (effect, _, _) => seen.Add(effect) });
        model.Initialize(
            new(
                ModelOrderData.FormOf(rook) with
                {
                    accesory2ModelList = new(new ModelPart(new ObjectTemplate(new SceneObject("lamp")), Node.b_R_Hand)),
                    initializers =
                    [
                        new SetNodeAppearanceEffectByNodePath(lamp, Hip, "lamp", ""),
                        new SetNodeAppearanceEffectByNodePath(Hip, Hip, "hip", ""),
                    ],
                }
            )
        );
        world.Step(1 / 60f);
        // Sorted, because the order in which the two nodes appear is no part of the rule.
        Assert.Equal(["hip", "lamp"], seen.Order());
        Assert.Single(model.FindNode(lamp)!.AllInChildren<AppearanceEffectGenerator>());
        model.SwitchBodyModel(FunctionableBody.BrokenModel);
        world.Step(1 / 60f);
        // Still two: neither the second hip nor the lamp that has moved over may announce itself
        // again.
        Assert.Equal(2, seen.Count);
        Assert.Single(model.FindNode(lamp)!.AllInChildren<AppearanceEffectGenerator>());
    }

    /// <summary>In addition to the weather.</summary>
    [Theory]
    [InlineData(SWindSetting.WindType.Linear, 3, 3, 0)]
    [InlineData(SWindSetting.WindType.Linear, -3, 0, 0)]
    [InlineData(SWindSetting.WindType.Circular, 3, 0, -6)]
    public void WindBlowsInItsWayOrFromItsPlace(SWindSetting.WindType type, float power, float x, float z)
    {
        using var world = new World();
        using var _ = world.Enter();
        var model = Dress(world, ModelOrderData.FormOf(joss));
        var cloth = model.Owner.AllInChildren<ClothMotion>().First();
        // Takes away the model's own wind first, so what is left on the cloth is the weather,
        // which is then subtracted from the result.
        model.wind.Reset();
        var weather = cloth.Wind;
        model.wind.Set(new(type, power, Vector3.UnitX, new(0, 0, 2)));
        // A linear wind of 3 along X adds (3, 0, 0), and one of -3 adds nothing. The circular wind
        // starts at (0, 0, 2); from there to the origin it is (0, 0, -2), and 3 times that is the
        // expected -6.
        Assert.Equal(new(x, 0, z), cloth.Wind - weather);
    }

    /// <summary>The pinwheel is a thing with a bone of its own. Anything else that is worn has no animator.</summary>
    [Fact]
    public void APinwheelTurnsInARunAndInTheWindAlone()
    {
        const int Pinwheel = 5;
        using var world = new World();
        using var _ = world.Enter();
        var model = Dress(world, ModelOrderData.FormOf(rook).Wearing(Trinkets.Build(Pinwheel)));
        var wheel = model.Owner.FindDeep(WheelClip.Bone)!.Transform;
        // Moves the model by the same step for 120 frames, so that the wheel reaches a steady
        // speed or comes to rest, and then returns how far the tip of its up axis travels in one
        // more frame. That is a chord on a unit circle: .05 is about 3 degrees a frame, .2 about
        // 11.
        float Turned(Vector3 way)
        {
            for (var i = 0; i < 120; i++)
            {
                model.Transform.LocalPosition += way;
                world.Step(1 / 60f);
            }
            var before = wheel.Up;
            model.Transform.LocalPosition += way;
            world.Step(1 / 60f);
            return Vector3.Distance(before, wheel.Up);
        }

        Assert.Equal(0, Turned(default), .001f);
        // A step of .05 a frame is a run of 3 units a second.
        var run = Turned(new(0, 0, .05f));
        Assert.InRange(run, .05f, .2f);
        // A wind that isn't felt must leave the wheel alone. This call also gives it two seconds
        // to come to rest after the run.
        model.wind.Set(new(SWindSetting.WindType.Linear, 20, Vector3.UnitX), isFelt: false);
        Assert.Equal(0, Turned(default), .001f);
        model.wind.Set(new(SWindSetting.WindType.Linear, 20, Vector3.UnitX));
        Assert.InRange(Turned(default), run, .3f);
    }

    /// <summary>Copies of all parts in the colours of their fighter, or one thing that all of them share.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void QuickFightersLeaveThemselvesOrAThingBehind(bool isThing)
    {
        using var world = new World();
        using var _ = world.Enter();
        // With afterImage set, the images show that figure; with null they are copies of the
        // fighter.
        var model = new SceneObject("fighter").Add(new CharacterModelManager { afterImage = isThing ? joss : null });
        model.Initialize(new(ModelOrderData.FormOf(rook)), sideColorIndex: 1);
        model.StartGeneratingAfterImage(2, 1);
        for (var i = 0; i < 3; i++)
        {
            model.Transform.LocalPosition += Vector3.UnitX;
            world.Step(1 / 60f);
        }
        var images = SceneView
            .Of(world)
            .Renderers.OfType<MeshRenderer>()
            .Where(static r => r.Materials[0].Shader == "AfterImage")
            .ToArray();
        // The fighter was initialised with side colour 1, so its copies need palette 1 of rook.
        // The shared thing keeps its own first palette whatever the side.
        Assert.All(images, r => Assert.Same(isThing ? joss.Palettes[0] : rook.Palettes[1], r.Materials[0].Texture(Toon.Palette)));
        Assert.Equal(isThing, images.Any(static r => r.Mesh == joss.Parts[0]));
        // The fighter stands at 1, 2 and 3 in turn, and after the last frame things are left at 2
        // and 3 only.
        if (isThing)
            Assert.Equal([2, 3], images.Select(static r => r.Transform.Position.X).Order());
    }

    /// <summary>A dodging fighter vanishes, and appears a step away and turned. The scarf must not fly after.</summary>
    [Fact]
    public void ClothIsAtRestWhenItsFighterAppears()
    {
        using var world = new World();
        using var _ = world.Enter();
        var model = Dress(world, ModelOrderData.FormOf(joss));
        var (bones, scarf) = (joss.FindBones(model.Owner), joss.Chains.First(static chain => chain.IsRibbon));
        // The last bone of the ribbon, the one that swings furthest when the cloth is pulled
        // along.
        Vector3 End() => bones[scarf.FirstBone + scarf.Segments - 1].Position;
        for (var i = 0; i < 60; i++)
            world.Step(1 / 60f);
        // Place and turn change while the model is hidden, and a frame passes before it is shown
        // again. The cloth can therefore not follow the move step by step.
        model.Owner.Active = false;
        (model.Transform.LocalPosition, model.Transform.LocalRotation) = (Vector3.UnitX, Turn.Degrees(0, 35, 0));
        world.Step(1 / 60f);
        model.Owner.Active = true;
        world.Step(1 / 60f);
        var end = End();
        world.Step(1 / 60f);
        // The fighter went a whole unit. Cloth that was still catching up would cover far more
        // than .1 in a frame.
        Assert.InRange(Vector3.Distance(end, End()), 0, .1f);
    }

    /// <summary>At 30 frames a second, a scarf flies no further after a quick step than at 60.</summary>
    [Fact]
    public void ClothMovesAlikeAtAllFrameRates()
    {
        Assert.InRange(Vector3.Distance(AfterStep(30), AfterStep(60)), 0, .05f);

        // One second at rest, then a fifth of a second in motion. The whole way is the same at
        // both rates, .6 units and 60 degrees: 6 frames of .1 and 10 degrees at 30, or 12 frames
        // of .05 and 5 degrees at 60. A rate has to be divisible by 5 for this to come out even.
        static Vector3 AfterStep(int rate)
        {
            using var world = new World();
            using var _ = world.Enter();
            var model = Dress(world, ModelOrderData.FormOf(joss));
            for (var i = 0; i < rate; i++)
                world.Step(1f / rate);
            for (var i = 0; i < rate / 5; i++)
            {
                model.Transform.LocalPosition += new Vector3(0, 0, 3f / rate);
                model.Transform.LocalRotation *= Turn.Degrees(0, 300f / rate, 0);
                world.Step(1f / rate);
            }
            var scarf = joss.Chains.First(static chain => chain.IsRibbon);
            return joss.FindBones(model.Owner)[scarf.FirstBone + scarf.Segments - 1].Position;
        }
    }

    /// <summary>
    /// The setter remembers the pose it finds when it is initialised, here UnitX, and holds the
    /// position at UnitY from then on.
    /// </summary>
    [Fact]
    public void HeldNodeComesBackToWhereItWas()
    {
        using var world = new World();
        using var _ = world.Enter();
        var node = new SceneObject("node");
        node.Transform.LocalPosition = Vector3.UnitX;
        var setter = node.Add(new NodePoseSetter());
        setter.Initialize(new(Vector3.UnitY, Quaternion.Identity, new(3)), position: true, rotation: false, scale: false);
        // Something else moves the node while it is held; the next frame must overrule it.
        node.Transform.LocalPosition = Vector3.UnitZ;
        world.Step(1 / 60f);
        // The scale stays 1 although the pose says 3, since only the position was asked for.
        Assert.Equal((Vector3.UnitY, Vector3.One), (node.Transform.LocalPosition, node.Transform.LocalScale));
        // Goes back to the place from before Initialize, not to UnitZ, which was written in
        // between.
        setter.Finalize_();
        Assert.Equal(Vector3.UnitX, node.Transform.LocalPosition);
    }
}
