/*
 * Builds a finale on a chest of drawers that rises from the ground under the fighter and shoots
 * its drawers at the opponent, two small hits first and the stuck top drawer last. Chest and
 * drawers are separate props that move together because Play gives them matching keys, and High,
 * Front, FirstDrawer and EachDrawer are shared by the builders and by Play so that they fit. Body
 * lifts the fighter to onTop in its own steps, which have to agree with the frames of the rise.
 * Play returns end, the frame when the top drawer hits.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>A giant chest of drawers: the top drawer sticks, and shoots out when the fighter kicks it.</summary>
public sealed class TopDrawer : Finale
{
    /// <summary>Metres: how high it stands, and where its front is.</summary>
    private const float High = 2.16f,
        Front = 1.15f,
        FirstDrawer = .46f,
        EachDrawer = .64f;

    /// <summary>Where the fighter stands on the chest, in leg lengths.</summary>
    private static readonly Vector3 onTop = Vec(0, High, 0);

    private static readonly Pose points = Explain with { Expression = Expression.Serious };

    /// <summary>It does not open for a kind word.</summary>
    private static readonly Pose lifts = Stand with
    {
        Hips = Vec(-.04f, 0, -.04f),
        Pelvis = Vec(-8, 0, 6),
        Spine = Vec(4, 0, -8),
        Head = Vec(14, 0, 0),
        Expression = Expression.Grit,
        LeftArm = new(Vec(.62f, .10f, .10f), Vec(.4f, -1, -.3f), down, .4f),
        RightArm = new(Vec(.66f, .04f, .06f), Vec(.4f, -1, -.3f), down, .4f),
        LeftLeg = new(Vec(.10f, .52f, .36f), Vec(.2f, .6f, 1), 0, -10),
        RightLeg = new(Vec(.08f, 0, 0), Vec(.3f, 0, 1), 16),
    };

    private static readonly Pose stamps = Planted with
    {
        Hips = Vec(0, -.10f, .04f),
        Spine = Vec(10, 0, 0),
        Head = Vec(12, 0, 0),
        Expression = Expression.Triumph,
    };

    /// <summary>
    /// Kept in a field because Films lists the camera and Ending needs its name.
    /// </summary>
    private static readonly (string Name, CameraKey[] Keys) away = AwayOver("DrawerAwayCamera", Vec(2.3f, 2.8f, 1.3f), Vec(0, 1.4f, 4.4f));

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "DrawerCamera",
            // From where the drawers open to.
            [
                Metres(0, Vec(2.3f, 1.1f, 8.8f), Vec(0, 1.5f, 1.8f), 46, 3),
                Metres(.35f, Vec(2.4f, 1.0f, 9.0f), Vec(0, 2.1f, 1.7f), 48),
                Metres(.9f, Vec(2.5f, 1.0f, 8.7f), Vec(0, 2.1f, 1.7f), 47, -2),
                Metres(.5f, Vec(2.7f, 1.0f, 9.1f), Vec(0, 2.1f, 1.8f), 48, 2),
            ]
        ),
        away,
    ];

    /// <summary>
    /// Play's single film part runs to end + 6, and this one starts there. Move both together.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => (away.Name, end + 6);

    /// <summary>
    /// The yard is borrowed from HotIron, so a change to it shows here as well. The three drawers
    /// share one builder and differ in their colours and in whether they are heaped full.
    /// </summary>
    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("DrawerYard", HotIron.Yard),
        ("DrawerChest", Chest),
        ("DrawerSocks", static prop => Drawer(prop, 0x6AB0E0, 0xF0806A, isFull: false)),
        ("DrawerShirts", static prop => Drawer(prop, 0xFFFFFF, 0xFFD070, isFull: false)),
        ("DrawerTop", static prop => Drawer(prop, 0xF0806A, 0xB08AD0, isFull: true)),
        ("DrawerSock", Sock),
    ];

    internal override (string Thing, float Metres) Keepsake => ("DrawerSock", .38f);

    /// <summary>
    /// The steps of .15 and .12 go with the chest's keys at + 9 and at + 16: the fighter waits and
    /// is then carried up by High. If either side is retimed alone, the feet leave the chest or
    /// sink into it.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            points,
            (.15f, points, Ease.Linear),
            (.12f, points.Moved(onTop), Ease.Sine),
            (.68f, points.Moved(onTop), Ease.Linear),
            (.30f, lifts.Moved(onTop), Ease.Sine),
            (.20f, lifts.Moved(onTop), Ease.Linear),
            (.10f, stamps.Moved(onTop), Ease.Strike),
            (.14f, stamps.Moved(onTop), Ease.Linear),
            // Down again before the picture is back in the ring.
            (.24f, temper.Guard, Ease.Sine),
            (.32f, temper.Guard, Ease.Linear)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // As far as the opponent.
        const float Reach = Apart - Front - .42f;
        // The drawer needs 3 frames after blow to arrive, so the hit, the sound and the returned
        // frame are tied to end and not to blow.
        var (rises, end) = (at + 16, blow + 3);
        // Frames when the drawers are fully out, from the bottom one to the top one. The order has
        // to match the names in drawers and the heights counted up by i.
        int[] opens = [at + 34, at + 54, end];
        // The chest starts a full High below the ground, waits until at + 9 and stands at rises.
        // Its squash at blow + 3 falls on the frame when the top drawer is out.
        action
            .Thing("DrawerYard", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "DrawerChest",
                end + LooksRound,
                [
                    new(at, 0, -High, Front),
                    new(at + 9, 0, -High, Front),
                    new(rises, 0, 0, Front),
                    new(blow, 0, 0, Front),
                    new(blow + 3, 0, 0, Front) { Stretch = Vec(1.05f, .95f, 1) },
                    new(blow + 10, 0, 0, Front),
                    new(end + LooksRound, 0, 0, Front),
                ]
            );
        string[] drawers = ["DrawerSocks", "DrawerShirts", "DrawerTop"];
        foreach (var (i, open) in opens.Index())
        {
            // Heights come out as .46, 1.10 and 1.74, the same sums that place the dark openings
            // in Chest.
            var (high, isTop) = (FirstDrawer + EachDrawer * i, i == 2);
            // These three keys copy the chest's rise with the drawer's own height added, so the
            // drawer stays in its opening on the way up.
            var way = new List<Waypoint> { new(at, 0, high - High, Front), new(at + 9, 0, high - High, Front), new(rises, 0, high, Front) };
            // Four keys, 7 frames apart from blow - 34, move the stuck drawer between shut and .14
            // open. It is open at blow - 27 and blow - 13, where the two Lever sounds are set
            // below. The keys stay in order as long as blow - 34 is not earlier than rises.
            if (isTop)
                for (var shake = 0; shake < 4; shake++)
                    way.Add(new(blow - 34 + shake * 7, 0, high, Front + (shake % 2 == 0 ? 0 : .14f)));
            // A shut key 4 frames before opening keeps the drawer still until then and makes the
            // shot short. It stops .42 before the opponent and springs back by .1.
            way.Add(new(open - 4, 0, high, Front));
            way.Add(new(open, 0, high, Front + Reach, Ease: Ease.Strike));
            way.Add(new(open + 8, 0, high, Front + Reach - .1f));
            // The top drawer stays out. The lower two slide back within 18 frames to .9 and .6, so
            // that they stand like steps, the lowest farthest out.
            way.Add(new(isTop ? end + LooksRound : open + 18, 0, high, Front + (isTop ? Reach - .1f : .9f - .3f * i)));
            if (!isTop)
                way.Add(new(end + LooksRound, 0, high, Front + .9f - .3f * i));
            // Shaking grows with the drawer: 12, 22 and 32 frames, at strengths of .9, 1.6 and
            // 2.3.
            action
                .Thing(drawers[i], end + LooksRound, [.. way])
                .Thud(open, isTop ? ArtCues.Stamp : ArtCues.Knock)
                .Shake(open, 12 + 10 * i, .9f + .7f * i);
            // Two lower drawers share power * Before by halves. The top one is left out here, as
            // its blow with power * Last is added after the loop.
            if (!isTop)
                action.Blow(open, "DamageHF", power * Before / 2, "Hit_Light", CommonCues.HitMedium, Calls.Hurt);
        }
        // Next to the flying opponent.
        for (var i = 0; i < 4; i++)
        {
            // The socks begin .5 behind the opened front and .35 farther back one after another,
            // and i % 3 varies their size between .5 and .7.
            var (far, small) = (Front + Reach - .5f - .35f * i, .5f + .1f * (i % 3));
            action.Thing(
                "DrawerSock",
                end + 30,
                [
                    new(end, -.3f, 1.9f, far, small) { Turn = Vec(0, 70 * i, 0) },
                    new(end + 12, -1.2f - .3f * i, 2.8f + .3f * (i % 3), far, small, Ease.Strike) { Turn = Vec(0, 70 * i, 160) },
                    new(end + 30, -2.2f - .4f * i, .1f, far, small, Ease.Fall) { Turn = Vec(0, 70 * i, 400) },
                ]
            );
        }
        // The chest is heard as it comes to rest at rises.
        action
            .Thud(rises, ArtCues.Stone)
            .Thud(blow - 27, ArtCues.Lever)
            .Thud(blow - 13, ArtCues.Lever)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Film(at, new FilmPart("DrawerCamera", end + 6));
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "DrawerSocks", blow, .7f, rests: 1.9f);

    private static readonly Paint wood = new(0xC8784A),
        front = new(0xE8A468),
        dark = new(0x6A3A3A),
        knob = new(0xFFE08A, Gloss: .7f);

    /// <summary>It opens towards the opponent.</summary>
    private static void Chest(Prop prop)
    {
        // Half the depth. The model has its front at z = 0 and reaches back to about -1.96, so
        // that placing it at Front leaves the fighter, at z = 0, above the top board. That board
        // ends exactly at High, the height used in onTop.
        const float Deep = .98f;
        prop.Box(Vec(0, High / 2, -Deep), Vec(.98f, High / 2 - .06f, Deep - .02f), wood)
            .Box(Vec(0, High - .07f, -Deep + .04f), Vec(1.10f, .07f, Deep + .06f), front)
            .Box(Vec(0, .07f, -Deep + .04f), Vec(1.06f, .08f, Deep + .04f), front);
        // Dark panels stand in for the openings: a shut drawer hides its panel, and an opened one
        // uncovers it.
        for (var i = 0; i < 3; i++)
            prop.Box(Vec(0, FirstDrawer + EachDrawer * i, -.02f), Vec(.86f, .27f, .02f), dark, line: 0);
        // A vase that has to hold on.
        prop.Turned(new(0x5A9AD8), Vec(.78f, High, -.35f), Quaternion.Identity, [(.10f, 0), (.18f, .13f), (.08f, .30f), (.12f, .36f)], 16)
            .Ball(Vec(.78f, High + .50f, -.35f), new Vector3(.14f), new(0xF0607A), columns: 12);
    }

    private static void Drawer(Prop prop, uint cloth, uint other, bool isFull)
    {
        const float Deep = .95f;
        // The face sits at the origin, so a drawer placed at Front is shut. The box behind it is
        // lower than the face, which lets the clothes show above its sides.
        prop.Box(Vec(0, 0, .05f), Vec(.89f, .29f, .06f), front).Box(Vec(0, -.12f, -Deep), Vec(.80f, .14f, Deep), wood);
        foreach (var side in (float[])[-1, 1])
            prop.Ball(Vec(side * .42f, .02f, .16f), new Vector3(.075f), knob, columns: 12);
        // Nine bundles lie in three columns by i % 3 and three rows by i / 3. In a full drawer
        // they are thicker, and the odd ones lie .10 higher, which makes an untidy heap.
        for (var i = 0; i < 9; i++)
            prop.Ball(
                Vec((i % 3 - 1) * .50f, .08f + (isFull ? .10f * (i % 2) : 0), -.26f - .52f * (i / 3)),
                Vec(.24f, isFull ? .18f : .10f, .25f),
                i % 2 == 0 ? cloth : other,
                roundness: .5f,
                columns: 12
            );
    }

    private static void Sock(Prop prop) =>
        prop.Ball(Vec(0, .28f, 0), Vec(.085f, .20f, .07f), 0x6AB0E0, columns: 10, roundness: .4f)
            .Ball(Vec(.08f, .08f, 0), Vec(.16f, .08f, .075f), 0x6AB0E0, columns: 10, roundness: .6f)
            .Ball(Vec(0, .45f, 0), Vec(.095f, .04f, .08f), 0xFFFFFF, columns: 10, roundness: .4f);
}
