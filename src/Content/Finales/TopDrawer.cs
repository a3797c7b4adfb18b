using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.AttackPoses;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>Socks below, shirts in the middle. The top drawer has always stuck a little.</summary>
public sealed class TopDrawer : Finale
{
    private static readonly Pose points = Explain with { Expression = Expression.Serious };

    private static readonly Pose loses = Stand with
    {
        Hips = Vec(0, -.06f, 0),
        Pelvis = Vec(0, -20, 0),
        Spine = Vec(4, -10, 0),
        Expression = Expression.Grit,
        LeftArm = new(Vec(.20f, -.30f, .70f), Vec(.8f, -1, 0), inwards, 1),
        RightArm = new(Vec(.40f, -.50f, .20f), Vec(1, -.2f, -.6f), inwards, 1),
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "DrawerCamera",
            [
                Metres(0, Vec(4.6f, 1.5f, 1.4f), Vec(0, 1.6f, 2.2f), 62, -3),
                Metres(.9f, Vec(4.4f, 1.4f, 1.6f), Vec(0, 1.6f, 2.5f), 62, 2),
                Metres(.9f, Vec(4.3f, 1.4f, 1.8f), Vec(0, 1.6f, 2.8f), 60, -2),
                Metres(.9f, Vec(4.3f, 1.4f, 2.2f), Vec(0, 1.7f, 4.2f), 64),
            ]
        ),
    ];

    internal override (string Film, int From) Ending(int end) => ("DrawerCamera", end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("DrawerYard", HotIron.Yard),
        ("DrawerChest", Chest),
        ("DrawerSocks", static prop => Drawer(prop, 0x6AB0E0, 0xF0806A, isFull: false)),
        ("DrawerShirts", static prop => Drawer(prop, 0xFFFFFF, 0xFFD070, isFull: false)),
        ("DrawerTop", static prop => Drawer(prop, 0xF0806A, 0xB08AD0, isFull: true)),
    ];

    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            points,
            (.95f, points, Ease.Linear),
            (.30f, loses, Ease.Sine),
            (.20f, loses, Ease.Linear),
            (.10f, Hook, Ease.Strike),
            (.80f, Hook, Ease.Linear),
            (.24f, Planted, Ease.Sine),
            (.30f, Planted, Ease.Linear),
            (.30f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        const float Stands = 2.15f,
            Reach = .95f;
        var (rises, end) = (at + 16, blow + 4);
        int[] opens = [at + 34, at + 50, end];
        action
            .Thing("DrawerYard", end + 38, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "DrawerChest",
                end + 38,
                [
                    new(at, 0, -3.4f, Stands),
                    new(rises, 0, .05f, Stands, Ease: Ease.Strike),
                    new(blow - 30, 0, .05f, Stands),
                    new(blow - 22, 0, .05f, Stands) { Turn = Vec(3, 0, 2) },
                    new(blow - 14, 0, .05f, Stands) { Turn = Vec(-3, 0, -2) },
                    new(blow - 4, 0, .05f, Stands),
                    new(end + 4, 0, .05f, Stands - .2f) { Turn = Vec(-8, 0, 0) },
                    new(end + 16, 0, .05f, Stands),
                    new(end + 38, 0, .05f, Stands),
                ]
            );
        string[] drawers = ["DrawerSocks", "DrawerShirts", "DrawerTop"];
        foreach (var (i, open) in opens.Index())
        {
            var (high, isTop) = (.50f + .80f * i, i == 2);
            var way = new List<Waypoint> { new(at, 0, -3.4f + high, Stands), new(rises, 0, .05f + high, Stands, Ease: Ease.Strike) };
            if (isTop)
                for (var shake = 0; shake < 4; shake++)
                    way.Add(new(blow - 32 + shake * 7, 0, .05f + high, Stands + (shake % 2 == 0 ? 0 : .16f)));
            way.Add(new(open - 4, 0, .05f + high, Stands));
            way.Add(new(open, 0, .05f + high, Stands + Reach + (isTop ? .25f : 0), Ease: Ease.Strike));
            way.Add(new(open + 8, 0, .05f + high, Stands + Reach - .1f));
            way.Add(new(isTop ? end + 38 : open + 18, 0, .05f + high, Stands + (isTop ? Reach - .1f : .25f * (i + 1))));
            if (!isTop)
                way.Add(new(end + 38, 0, .05f + high, Stands + .25f * (i + 1)));
            action
                .Thing(drawers[i], end + 38, [.. way])
                .Thud(open, isTop ? ArtCues.Stamp : ArtCues.Knock)
                .Shake(open, 12 + 10 * i, .9f + .7f * i);
            if (!isTop)
                action.Blow(open, "DamageHF", power * Before / 2, "Hit_Light", 11, Calls.Hurt);
        }
        action
            .Thud(rises, ArtCues.Stone)
            .Thud(blow - 25, ArtCues.Lever)
            .Thud(blow - 11, ArtCues.Lever)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", 12, Calls.Fall)
            .Film(at, new FilmPart("DrawerCamera", end + 2));
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "DrawerSocks", blow, .7f, rests: 1.9f);

    private static readonly Paint wood = new(0xC8784A),
        front = new(0xE8A468),
        dark = new(0x6A3A3A),
        knob = new(0xFFE08A, Gloss: .7f);

    /// <summary>It opens towards whoever stands ahead.</summary>
    private static void Chest(Prop prop)
    {
        prop.Box(Vec(0, 1.32f, -.66f), Vec(1.02f, 1.26f, .64f), wood)
            .Box(Vec(0, 2.64f, -.64f), Vec(1.14f, .09f, .74f), front)
            .Box(Vec(0, .10f, -.64f), Vec(1.10f, .12f, .72f), front);
        for (var i = 0; i < 3; i++)
            prop.Box(Vec(0, .52f + .80f * i, -.02f), Vec(.90f, .34f, .02f), dark, line: 0);
        // A vase that has to hold on.
        prop.Turned(new(0x5A9AD8), Vec(.5f, 2.72f, -.5f), Quaternion.Identity, [(.12f, 0), (.22f, .16f), (.10f, .36f), (.14f, .44f)], 16)
            .Ball(Vec(.5f, 3.36f, -.5f), new Vector3(.17f), new(0xF0607A), columns: 12);
    }

    private static void Drawer(Prop prop, uint cloth, uint other, bool isFull)
    {
        prop.Box(Vec(0, 0, .05f), Vec(.93f, .37f, .07f), front).Box(Vec(0, -.12f, -.58f), Vec(.84f, .20f, .58f), wood);
        foreach (var side in (float[])[-1, 1])
            prop.Ball(Vec(side * .42f, .02f, .17f), new Vector3(.085f), knob, columns: 12);
        for (var i = 0; i < 6; i++)
            prop.Ball(
                Vec((i % 3 - 1) * .52f, .16f + (isFull ? .12f * (i % 2) : 0), -.24f - .48f * (i / 3)),
                Vec(.25f, isFull ? .20f : .12f, .24f),
                i % 2 == 0 ? cloth : other,
                roundness: .5f,
                columns: 12
            );
    }
}
