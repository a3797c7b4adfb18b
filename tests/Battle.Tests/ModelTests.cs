/*
 * Checks how a fighter's model is put together and changed: nodes, forms, bodies, colours, auras,
 * and objects that react to tilt or distance. Each test enters a fresh World and builds its scene
 * objects inside it. Most add a CharacterModelManager, pass it an order of parts through
 * Initialize, and then read the renderers, materials and transforms below its owner. Lookups
 * therefore come after Initialize.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Models;
using Vortan.Content.Fighters;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Battle.Tests;

public class ModelTests
{
    /// <summary>
    /// Built once and shared; the palette check compares by reference with wren.Palettes, so the
    /// parts must come from this same build.
    /// </summary>
    private static readonly FigureModel wren = Roster.Get("Wren").Build().Model,
        kesh = Roster.Get("Kesh").Build().Model;

    [Fact]
    public void EveryNodeIsFoundOnEveryBody()
    {
        using var _ = new World().Enter();
        var manager = new SceneObject("fighter").Add(new CharacterModelManager());
        manager.Initialize(ModelOrderData.Of(kesh));
        // Node.None is the one value that must give null; a node added to the enumeration without
        // a transform on this body fails here.
        foreach (var node in Enum.GetValues<Node>())
            Assert.Equal(node == Node.None, manager.GetNodeTransform(node) == null);
        Assert.Equal(
            "b_C_Base/b_C_Pelvis/b_C_Spine1/b_C_Spine2/b_C_Chest/b_R_Shoulder/b_R_Arm1/b_R_Arm2/b_R_Hand/g_ShotGUN",
            CharacterNode.GetNodePath(Node.G_SHOTGUN)
        );
    }

    /// <summary>Another form has another body and other hair; a lamp that hangs on the hand comes along.</summary>
    [Fact]
    public void FormsAndBodiesChangeWithAllThatIsWorn()
    {
        using var _ = new World().Enter();
        var lamp = new SceneObject("lamp");
        lamp.Add(new MeshRenderer());
        ModelListData Part(FigureModel of, FigurePart part) => new(new ModelPart(new FigureTemplate(of, part)));
        // The second form has two bodies to choose from, no face, and the lamp fixed to the right
        // hand. Its formCondition of 10 shows up later as the flag 1 << 10.
        var other = new FormModelOrder
        {
            bodyModelList = new(
                new ModelPart(new FigureTemplate(kesh, FigurePart.Body)),
                new ModelPart(new FigureTemplate(wren, FigurePart.Body)) { colorTables = new(wren.Palettes) }
            ),
            hairModelList = Part(wren, FigurePart.Hair),
            accesory2ModelList = new(new ModelPart(new ObjectTemplate(lamp), Node.b_R_Hand)),
            formCondition = 10,
        };
        var manager = new SceneObject("fighter").Add(new CharacterModelManager());
        var flags = new List<int>();
        // Subscribed before Initialize because the first form is reported too.
        manager.onSwitchForm += (_, flag) => flags.Add(flag);
        manager.Initialize(new ModelOrderData([.. ModelOrderData.Of(wren).formModelOrder, other]), sideColorIndex: 1);
        // Walks the enabled renderers at the time of the call. Rigid parts also give their
        // parent's name, which shows where the lamp hangs; sorting makes the result independent of
        // the order in the tree.
        string[] Seen() =>
            [
                .. manager
                    .Owner.AllInChildren<MeshRenderer>()
                    .Where(r => r.Enabled)
                    .Select(r => r is SkinnedMeshRenderer ? r.Owner.Name : $"{r.Owner.Name} on {r.Owner.Parent!.Name}")
                    .Order(),
            ];

        Assert.Equal(["Accessory", "Body", "Face", "Hair"], Seen());
        Assert.All(
            manager.Owner.AllInChildren<SkinnedMeshRenderer>().Where(r => r.Enabled),
            r => Assert.Same(wren.Palettes[1], r.Materials[0].Texture(Toon.Palette))
        );

        manager.SwitchForm(1);
        Assert.Equal(["Body", "Hair", "lamp on b_R_Hand"], Seen());
        var hair = manager.Owner.AllInChildren<SkinnedMeshRenderer>().Single(r => r is { Enabled: true, Owner.Name: "Hair" });
        // Being visible is not enough: the hair must be bound to the joints now in use, or it
        // would not follow the head.
        Assert.Contains(manager.GetNodeTransform(Node.b_C_Head)!, hair.Bones);

        var before = manager.GetNodeTransform(Node.b_R_Hand)!;
        // The second body brings joints of its own, so the hand found before is no longer the one
        // returned, and the same hair renderer must now be bound to the new head.
        manager.SwitchBodyModel(1, andRemove: true);
        Assert.Equal(["Body", "Hair", "lamp on b_R_Hand"], Seen());
        Assert.NotSame(before, manager.GetNodeTransform(Node.b_R_Hand));
        Assert.Contains(manager.GetNodeTransform(Node.b_C_Head)!, hair.Bones);

        // Switching while hidden must show nothing, yet it still reports the form. The flags are 1
        // from Initialize, 1 << 10 from form 1 and 1 from form 0; the change of body adds none.
        manager.isVisible = false;
        manager.SwitchForm(0);
        Assert.Empty(Seen());
        Assert.Equal([1, 1 << 10, 1], flags);
    }

    [Fact]
    public void SurfacesAreWhatTheyWereWhenAnActionHasChangedThem()
    {
        using var _ = new World().Enter();
        var manager = new SceneObject("fighter").Add(new CharacterModelManager());
        manager.Initialize(ModelOrderData.Of(wren));
        var face = manager.Owner.AllInChildren<SkinnedMeshRenderer>().Single(r => r.Owner.Name == "Face").Materials[0];
        // Taken before the first change, as the last assertion measures against it.
        var before = face.Clone().Values.ToDictionary();
        // The requested inline mode counts only with inlineModeOverlide: this call asks for
        // InlineOff and gets InlineOn, the next one gets InlineOff.
        manager.SetColorMaterialShaderParam(true, Color.White, Color.Black, 3, 1, Toon.InlineOff);
        Assert.Equal(Toon.InlineOn, face.Float(Toon.EnableInline));
        manager.SetColorMaterialShaderParam(true, Color.White, Color.Black, 3, 1, Toon.InlineOff, inlineModeOverlide: true);
        Assert.Equal(Toon.InlineOff, face.Float(Toon.EnableInline));
        manager.SetMaterialShaderParams(true, Color.Black, .5f, .5f, default, default);
        Assert.Equal(Vector4.Zero, face.Vector("_LitDir"));
        // A half turn about Y reverses the X of the world's light, whereas the zero turn above
        // gives a zero direction.
        manager.SetMaterialShaderParams(true, Color.Black, .5f, .5f, new(0, 180, 0), default);
        manager.SetAuraMaterialShaderParam(true, true, Color.White, Color.White, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1);
        Assert.Equal(-Lighting.Of(World.Current).Direction.X, face.Vector("_LitDir").X, .001f);
        // The width of 3 was set by the colour call, so it has outlasted the light and aura calls
        // that followed.
        Assert.Equal((3f, 1f), (face.Float(Toon.OutlineWidth), face.Float("_AuraFlag")));
        manager.SetColorMaterialShaderParam(false, default, default, 0, 0);
        manager.SetMaterialShaderParams(false, default, 0, 0, default, default);
        manager.SetAuraMaterialShaderParam(false, false, default, default, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0);
        Assert.Equal(before, face.Values.ToDictionary());
    }

    /// <summary>Every kind of ghost has an aura of its own, and one kind keeps its colours.</summary>
    [Theory]
    [InlineData(-1, "own", false)]
    [InlineData(1, "GhostAura", true)]
    [InlineData(2, "GhostAura2", true)]
    [InlineData(3, "GhostAura3", false)]
    public void GhostsWearTheAuraOfTheirKind(int miasmaType, string aura, bool isShaded)
    {
        using var _ = new World().Enter();
        ModelListData Named(string name) => new(new ModelPart(new ObjectTemplate(new SceneObject(name)), Node.b_C_Pelvis));
        // The source of common models is set before Initialize, so an aura asked for by name
        // becomes an empty object that can be found under the pelvis.
        var manager = new SceneObject("fighter").Add(new CharacterModelManager { commonModelList = Named });
        manager.Initialize(new(ModelOrderData.FormOf(wren) with { auraModelList = Named("own") }), 0, miasmaType);
        var pelvis = manager.GetNodeTransform(Node.b_C_Pelvis)!.Owner;
        var worn = pelvis.Children.Single(child => child.Name.StartsWith(aura, StringComparison.Ordinal));
        Assert.Equal((miasmaType > 0 ? GhostLook.Layer : 0, 0), (pelvis.Layer, worn.Layer));
        // False here means that at least one skinned part lacks the texture.
        Assert.Equal(isShaded, manager.Owner.AllInChildren<SkinnedMeshRenderer>().All(part => part.Materials[0].Has("_ShadingTex")));
    }

    /// <summary>Half of the way back, and never more than it may; not while the fighter acts.</summary>
    [Theory]
    [InlineData(30, false, -15)]
    [InlineData(60, false, -22.5f)]
    [InlineData(30, true, 0)]
    public void AurasLeanAgainstTheirJoint(float tilt, bool isActing, float expected)
    {
        var world = new World();
        using var _ = world.Enter();
        var fighter = new SceneObject("fighter");
        fighter.Add(new CharacterModelManager { onIsCharaActionInProgress = () => isActing });
        var joint = new SceneObject("joint", fighter);
        joint.Transform.LocalRotation = Turn.Degrees(tilt, 0, 0);
        var aura = new SceneObject("aura", joint).Add(new Aura());
        world.Step(1 / 60f);
        // Compares where both turns send the up vector, because two quaternions of opposite sign
        // stand for the same turn.
        Assert.Equal(
            0,
            Vector3.Distance(
                Vector3.Transform(Vector3.UnitY, Turn.Degrees(expected, 0, 0)),
                Vector3.Transform(Vector3.UnitY, aura.Transform.LocalRotation)
            ),
            .001f
        );
    }

    /// <summary>
    /// Between the two distances the scale grows evenly: at 5 it is (5 - 3) / (7 - 3) = 0.5 of the
    /// way from 1 to 2, hence 1.5. At 2 it stays 1, and at 20 it stops at 2.
    /// </summary>
    [Theory]
    [InlineData(2, 1)]
    [InlineData(5, 1.5f)]
    [InlineData(20, 2)]
    public void ThingsGrowWithTheirDistance(float distance, float expected)
    {
        var world = new World();
        using var _ = world.Enter();
        new SceneObject("camera").Add(new Camera());
        var thing = new SceneObject("thing");
        thing.Transform.Position = new(0, 0, distance);
        thing.Add(
            new ScaleChangerByDistance
            {
                distanceMin = 3,
                distanceMax = 7,
                maxScale = new(2),
            }
        );
        world.Step(1 / 60f);
        Assert.Equal(expected, thing.Transform.LocalScale.Y, .001f);
    }
}
