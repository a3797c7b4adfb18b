using static Vortan.Content.Geometry.Maths;
using Cut = Vortan.Content.Stages.StageBuilder.Cut;

namespace Vortan.Content.Stages;

public enum Hair
{
    Short,
    Bob,
    Long,
    Bun,
    Braids,
    Curls,
    Bald,
}

public enum Hat
{
    None,
    Straw,
    Scarf,
    Cap,
    Bobble,
    Paper,
}

/// <summary>What somebody does with his hands, calm and when he cheers.</summary>
public enum Hands
{
    Up,
    Clap,
    Flag,
    Kite,
    Goose,
}

public enum Companion
{
    None,
    Child,
    Dog,
}

/// <summary>Somebody who came to watch, by his parts. Drawn as fighters are, with less of everything.</summary>
/// <param name="Tall">1 for a grown-up of usual height.</param>
/// <param name="Round">1 for a usual waist.</param>
public sealed record Onlooker(Hair Hair, Hat Hat, Hands Hands, float Tall = 1, float Round = 1)
{
    private const uint Ink = 0x2A1E3C,
        White = 0xFFFFFF;

    /// <summary>Half of a head's width, height and depth.</summary>
    private static readonly Vector3 head = Vec(.158f, .170f, .156f);

    private static readonly uint[] skins = [0xF6D3B8, 0xE0AC86, 0xB87C58, 0x8A5A40, 0xF2C8A4],
        hairs = [0x5A3A3C, 0xA8603A, 0xE8B45A, 0xC8553A, 0x3A3458, 0x7A4A6A];

    /// <summary>Neighbours in this list stand side by side: no two alike.</summary>
    public static readonly Onlooker[] Townsfolk =
    [
        new(Hair.Short, Hat.Cap, Hands.Up, 1.04f, 1.08f),
        new(Hair.Long, Hat.None, Hands.Clap, .97f) { HasDress = true },
        new(Hair.Curls, Hat.None, Hands.Flag, .74f, .95f),
        new(Hair.Bald, Hat.None, Hands.Clap, 1, 1.3f)
        {
            IsOld = true,
            HasBeard = true,
            HasApron = true,
        },
        new(Hair.Bun, Hat.None, Hands.Up, .92f, 1.15f)
        {
            IsOld = true,
            HasDress = true,
            HasApron = true,
        },
        new(Hair.Short, Hat.None, Hands.Up, 1.10f) { With = Companion.Child },
        new(Hair.Bob, Hat.Straw, Hands.Clap, .98f) { HasDress = true },
        new(Hair.Short, Hat.Paper, Hands.Kite, .72f, .95f),
        new(Hair.Curls, Hat.None, Hands.Clap, 1.06f, 1.2f) { HasBeard = true },
        new(Hair.Bob, Hat.Scarf, Hands.Goose, .90f, 1.2f) { IsOld = true, HasDress = true },
        new(Hair.Braids, Hat.None, Hands.Up, .78f) { HasDress = true },
        new(Hair.Short, Hat.Straw, Hands.Up, 1.02f, 1.1f) { With = Companion.Dog },
        new(Hair.Bun, Hat.None, Hands.Flag, 1.03f, .95f) { HasDress = true },
        new(Hair.Short, Hat.Bobble, Hands.Clap, .95f, 1.15f) { HasBeard = true, IsOld = true },
        new(Hair.Long, Hat.Scarf, Hands.Up, .99f) { HasDress = true, HasApron = true },
        new(Hair.Bob, Hat.None, Hands.Clap, .80f),
    ];

    public bool HasDress { get; init; }
    public bool HasApron { get; init; }
    public bool HasBeard { get; init; }
    public bool IsOld { get; init; }
    public Companion With { get; init; }

    /// <param name="phase">Where in his movement he is: nobody moves like his neighbour.</param>
    public void Stand(StageBuilder stage, Vector3 foot, float size, float phase, uint cloth, uint second, int look) =>
        new Drawing(
            this,
            stage,
            foot,
            Engine.Turn.Towards(-Vector3.Normalize(foot with { Y = 0 })),
            size,
            phase,
            cloth,
            second,
            look
        ).All();

    /// <summary>Where the right arm is.</summary>
    private readonly record struct Pose(Vector3 Elbow, Vector3 Hand);

    private sealed class Drawing(
        Onlooker who,
        StageBuilder stage,
        Vector3 foot,
        Quaternion turn,
        float size,
        float phase,
        uint cloth,
        uint second,
        int look,
        bool isSeated = false
    )
    {
        private const float Waist = .60f,
            Shoulder = .865f;

        // Never as bright as the faces of those who fight.
        private readonly uint skin = MixHex(skins[look % skins.Length], 0x9A80B8, .16f),
            hair = who.IsOld ? (look % 2 == 0 ? 0xE6E0EEu : 0xBDB4CC) : hairs[look / 5 % hairs.Length],
            trousers = MixHex(second, 0x4A3E78, .62f),
            shoes = 0x5A3E4C;

        /// <summary>Those behind the others are seen from further away: they are made of less.</summary>
        private readonly bool isNear = new Vector2(foot.X, foot.Z).Length() < 10.7f;

        private readonly Vector3 right = Vector3.Transform(Vector3.UnitX, turn);

        /// <summary>Children are smaller, not their heads.</summary>
        private readonly float headSize = who.Tall < .85f ? 1.16f : 1;

        private float Scale => size * who.Tall;
        private Vector3 Crown => Vec(0, 1.005f + head.Y * headSize * .62f, .012f);

        private Vector3 At(Vector3 place) => foot + Vector3.Transform(place * Scale, turn);

        private Vector3 OnHead(Vector3 place) => At(Crown + place * headSize);

        public void All()
        {
            var jump = Vec(0, .22f, 0) * size;
            stage.Alive(
                phase,
                _ => jump,
                () =>
                {
                    if (!isSeated)
                        Legs();
                    Clothes();
                    Head();
                    Arms();
                    if (who.With == Companion.Child)
                        Child();
                }
            );
            if (who.With == Companion.Dog)
                Dog(At(Vec(.36f, 0, .20f)));
        }

        private Cut Around(Vector3 middle, float wide, float deep, uint color) => new(At(middle), wide * Scale, deep * Scale, color);

        private Cut Around(float x, float y, float z, float radius, uint color) => Around(Vec(x, y, z), radius, radius, color);

        private void Round(int columns, params Cut[] cuts) => stage.Rounded(right, Columns(columns), cuts);

        private int Columns(int near) => isNear ? near : Math.Max(4, near - 2);

        private void Ball(Vector3 middle, Vector3 radii, uint color, int columns = 6, bool hasLine = true)
        {
            Cut Row(float height) =>
                Around(
                    middle + Vec(0, radii.Y * height, 0),
                    radii.X * MathF.Sqrt(1 - height * height),
                    radii.Z * MathF.Sqrt(1 - height * height),
                    color
                );
            // What is no larger than a bun needs no more.
            Cut[] rows = columns < 8 ? [Row(-1), Row(-.45f), Row(.55f), Row(1)] : [Row(-.8f), Row(0), Row(.72f), Row(1)];
            stage.Rounded(right, Columns(columns), rows, hasLine: hasLine);
        }

        private void Legs()
        {
            foreach (var x in (float[])[-.068f, .068f])
            {
                if (who.HasDress)
                {
                    Round(4, Around(x, 0, .03f, .05f, shoes), Around(x, .20f, 0, .040f, shoes));
                    continue;
                }
                Round(
                    4,
                    Around(Vec(x, 0, .035f), .056f, .085f, shoes),
                    Around(Vec(x, .085f, .01f), .052f, .060f, shoes),
                    Around(x, .085f, .01f, .060f, trousers),
                    Around(x, .48f, 0, .085f, trousers)
                );
            }
        }

        private void Clothes()
        {
            var round = who.Round;
            var light = MixHex(second, White, .25f);
            Cut[] top =
            [
                Around(Vec(0, Waist, 0), .122f * round, .100f * round, cloth),
                Around(Vec(0, .76f, .008f), .152f * Mix(1, round, .6f), .112f * Mix(1, round, .7f), cloth),
                Around(Vec(0, .870f, 0), .150f, .092f, cloth),
                Around(Vec(0, .905f, .004f), .105f, .090f, cloth),
                // A collar or scarf.
                Around(Vec(0, .905f, .004f), .105f, .090f, second),
                Around(Vec(0, .955f, .006f), .078f, .078f, light),
            ];
            if (isSeated)
                Round(7, top);
            else if (who.HasDress)
                Round(
                    7,
                    [
                        Around(Vec(0, .13f, 0), .250f * round, .205f * round, second),
                        Around(Vec(0, .19f, 0), .243f * round, .198f * round, second),
                        Around(Vec(0, .19f, 0), .243f * round, .198f * round, cloth),
                        Around(Vec(0, .44f, 0), .190f * round, .150f * round, cloth),
                        .. top,
                    ]
                );
            else
                Round(
                    7,
                    [
                        Around(Vec(0, .37f, 0), .176f * round, .140f * round, cloth),
                        Around(Vec(0, .56f, 0), .138f * round, .114f * round, cloth),
                        Around(Vec(0, .56f, 0), .140f * round, .116f * round, shoes),
                        .. top[..1].Select(cut => cut with { Color = shoes }),
                        .. top,
                    ]
                );
            if (!who.HasApron)
                return;
            // In front of what is worn, as wide as a third of it.
            var linen = MixHex(second, 0xFFF8EC, .72f);
            Vector3 Hem(float x, float y, float depth) => At(Vec(x, y, depth * round + .014f - x * x * 2.2f));
            var low = who.HasDress ? (Y: .25f, Depth: .190f) : (Y: .30f, Depth: .145f);
            foreach (var side in (float[])[-1, 1])
            {
                Vector3 outer = Hem(side * .125f, low.Y, low.Depth),
                    inner = Hem(0, low.Y, low.Depth),
                    waist = Hem(side * .085f, Waist, .102f),
                    middle = Hem(0, Waist, .102f),
                    bib = Hem(side * .070f, .80f, .112f),
                    chest = Hem(0, .80f, .112f);
                stage.Cloth(linen, outer, inner, middle, waist);
                stage.Cloth(linen, waist, middle, chest, bib);
            }
        }

        private void Head()
        {
            Cut Row(float height, float wide, float deep) =>
                new(OnHead(Vec(0, height * head.Y, 0)), wide * head.X * headSize * Scale, deep * head.Z * headSize * Scale, skin);
            stage.Lit(() =>
            {
                // Round cheeks above a small chin. Under hair there is nothing.
                Cut[] face = [Row(-1, 0, 0), Row(-.86f, .56f, .56f), Row(-.50f, .88f, .88f), Row(.05f, 1, 1), Row(.70f, .70f, .70f)];
                Round(8, who.Hair == Hair.Bald ? [.. face, Row(1, 0, 0)] : face);
                if (who.Hair is Hair.Short or Hair.Bald or Hair.Bun)
                    foreach (var side in (float[])[-1, 1])
                        HeadBall(Vec(side * .158f, -.022f, -.005f), Vec(.026f, .036f, .024f), skin, 4, hasLine: false);
                Face();
            });
            Beard();
            HairDo();
            HatOn();
        }

        private void HeadBall(Vector3 middle, Vector3 radii, uint color, int columns = 6, bool hasLine = true) =>
            Ball(Crown + middle * headSize, radii * headSize, color, columns, hasLine);

        /// <summary>A place on the face, as far before it as lines need to be seen.</summary>
        private Vector3 On(float x, float y, float above = .004f)
        {
            var (across, up) = (x / head.X, y / head.Y);
            return OnHead(Vec(x, y, head.Z * MathF.Sqrt(MathF.Max(0, 1 - across * across - up * up)) + above));
        }

        private void Oval(uint color, float x, float y, float wide, float high, float above = .004f, int corners = 8) =>
            stage.Face(
                color,
                [
                    .. Enumerable
                        .Range(0, corners)
                        .Select(i => (i + .5f) * Turn / corners)
                        .Select(angle => On(x + wide * MathF.Cos(angle), y + high * MathF.Sin(angle), above)),
                ]
            );

        private void Face()
        {
            var brow = MixHex(hair, Ink, who.IsOld ? .25f : .5f);
            var iris = (look / 7 % 4) switch
            {
                0 => 0x4A7AA8u,
                1 => 0x4A8A5Au,
                _ => 0x6A4030u,
            };
            foreach (var side in (float[])[-1, 1])
            {
                var x = side * .061f;
                if (isNear)
                    Oval(MixHex(skin, 0xF0604E, .30f), side * .094f, -.062f, .022f, .014f, corners: 5);
                Oval(0xEAE2F2, x, -.006f, .030f, .037f, .005f, 6);
                Oval(MixHex(iris, Ink, .45f), x - side * .003f, -.008f, .022f, .035f, .007f, 6);
                Oval(White, x + .006f, .006f, .007f, .009f, .010f, 4);
                // The upper lid is the strongest line of a face.
                stage.Face(
                    Ink,
                    On(x - .034f, .016f, .009f),
                    On(x + .034f, .016f, .009f),
                    On(x + .020f, .036f, .009f),
                    On(x - .020f, .036f, .009f)
                );
                // Raised in the middle: they like what they see.
                stage.Face(brow, On(x + .030f, .060f), On(x + .010f, .080f), On(x - .010f, .080f), On(x - .030f, .060f), On(x, .071f));
            }
            Oval(MixHex(skin, 0xA0483C, .42f), 0, -.040f, .012f, .008f, .010f, 3);
            Mouth();
        }

        /// <summary>Lips from corner to corner: a smile, a small o, or a cheer.</summary>
        private void Mouth()
        {
            var (width, drop, depth) = (look / 3 % 3) switch
            {
                0 => (.046f, .018f, .011f),
                1 => (.020f, .004f, .030f),
                _ => (.046f, .008f, .040f),
            };
            const int Steps = 4;
            Vector3 Lip(int step, float thick)
            {
                var x = step * 2f / Steps - 1;
                return On(x * width, -.066f - (1 - x * x) * (drop + thick), .006f);
            }
            var inside = MixHex(skin, 0x6A1830, .78f);
            for (var step = 0; step < Steps; step++)
                stage.Face(inside, Lip(step, depth), Lip(step + 1, depth), Lip(step + 1, 0), Lip(step, 0));
        }

        private void Beard()
        {
            if (!who.HasBeard)
                return;
            HeadBall(Vec(0, -.150f, .070f), Vec(.098f, .066f, .070f), hair, 8);
            foreach (var side in (float[])[-1, 1])
                stage.Face(
                    hair,
                    side > 0
                        ? [On(0, -.070f, .016f), On(.062f, -.080f, .010f), On(.030f, -.048f, .016f), On(0, -.052f, .018f)]
                        : [On(0, -.052f, .018f), On(-.030f, -.048f, .016f), On(-.062f, -.080f, .010f), On(0, -.070f, .016f)]
                );
        }

        private void HairDo()
        {
            if (who.Hair == Hair.Bald)
            {
                foreach (var side in (float[])[-1, 1])
                    HeadBall(Vec(side * .138f, .010f, -.050f), Vec(.042f, .066f, .085f), hair);
                return;
            }
            Fringe();
            if (who.Hat == Hat.Scarf)
                return;
            // It covers the back of the head and ends above the brows.
            HeadBall(Vec(0, .050f, -.040f), Vec(.176f, .160f, .162f), hair, 8);
            switch (who.Hair)
            {
                case Hair.Bob:
                    Behind(-.150f, .176f);
                    break;
                case Hair.Long:
                    Behind(-.300f, .180f);
                    break;
                case Hair.Bun:
                    HeadBall(Vec(0, .215f, -.060f), Vec(.075f, .066f, .075f), hair);
                    break;
                case Hair.Braids:
                    foreach (var side in (float[])[-1, 1])
                    {
                        HeadBall(Vec(side * .185f, -.060f, -.010f), Vec(.046f, .060f, .046f), hair, 6);
                        HeadBall(Vec(side * .205f, -.165f, .005f), Vec(.038f, .066f, .038f), hair, 6);
                    }
                    break;
                case Hair.Curls when who.Hat == Hat.None:
                    for (var i = 0; i < 5; i++)
                    {
                        var (sin, cos) = MathF.SinCos((i - 2) * .70f);
                        HeadBall(Vec(sin * .160f, .030f + cos * .140f, .020f + i % 2 * .020f), new(.068f), hair, 5);
                    }
                    break;
            }
        }

        /// <summary>Locks over the forehead, drawn rather than built.</summary>
        private void Fringe()
        {
            const int Locks = 5;
            var parting = look % 3 - 1;
            for (var i = 0; i < Locks; i++)
            {
                var x = (i - (Locks - 1) / 2f) * .050f;
                var lean = (x - parting * .04f) * .35f;
                stage.Face(
                    i % 2 == 0 ? hair : MixHex(hair, White, .08f),
                    On(x - .036f, .118f, .012f),
                    On(x + lean, .066f + MathF.Abs(x) * -.20f, .010f),
                    On(x + .036f, .118f, .012f)
                );
            }
        }

        /// <summary>Hair or cloth that falls behind the face.</summary>
        private void Behind(float end, float wide, uint? color = null)
        {
            Cut Row(float y, float share) =>
                new(OnHead(Vec(0, y, -.058f)), wide * share * headSize * Scale, .120f * share * headSize * Scale, color ?? hair);
            Round(7, Row(end, .55f), Row(end + .035f, .92f), Row(end * .4f, 1.02f), Row(.06f, .98f));
        }

        private void HatOn()
        {
            Cut Row(float y, float radius, uint color, float z = -.020f) =>
                new(OnHead(Vec(0, y, z)), radius * headSize * Scale, radius * headSize * Scale, color);
            var band = MixHex(cloth, Ink, .15f);
            switch (who.Hat)
            {
                case Hat.Straw:
                    const uint Straw = 0xF2CE86;
                    Round(
                        9,
                        Row(.088f, .16f, Straw),
                        Row(.080f, .300f, Straw),
                        Row(.096f, .300f, Straw),
                        Row(.112f, .178f, Straw),
                        Row(.112f, .178f, band),
                        Row(.150f, .172f, band),
                        Row(.150f, .172f, Straw),
                        Row(.225f, .145f, Straw),
                        Row(.242f, .01f, Straw)
                    );
                    break;
                case Hat.Scarf:
                    HeadBall(Vec(0, .050f, -.030f), Vec(.188f, .170f, .174f), second, 8);
                    Behind(-.150f, .186f, second);
                    foreach (var side in (float[])[-1, 1])
                        HeadBall(Vec(side * .030f, -.190f, .105f), Vec(.036f, .024f, .018f), second, 5);
                    break;
                case Hat.Cap:
                    HeadBall(Vec(0, .110f, -.020f), Vec(.196f, .078f, .190f), second, 8);
                    HeadBall(Vec(0, .084f, .135f), Vec(.110f, .018f, .070f), MixHex(second, Ink, .25f), 8);
                    break;
                case Hat.Bobble:
                    Round(
                        10,
                        Row(.050f, .176f, White),
                        Row(.058f, .188f, White),
                        Row(.104f, .182f, White),
                        Row(.104f, .182f, second),
                        Row(.180f, .130f, second),
                        Row(.226f, .04f, second)
                    );
                    HeadBall(Vec(0, .240f, -.020f), new(.050f), White, 6);
                    break;
                case Hat.Paper:
                    Round(
                        8,
                        Row(.110f, .120f, second),
                        Row(.150f, .100f, second),
                        Row(.150f, .100f, White),
                        Row(.190f, .080f, White),
                        Row(.190f, .080f, second),
                        Row(.330f, .008f, second)
                    );
                    break;
            }
        }

        private void Arms()
        {
            foreach (var side in (float[])[-1, 1])
            {
                var (rest, cheer) = who.Hands switch
                {
                    Hands.Clap => (
                        new Pose(Vec(.215f, .685f, .03f), Vec(.120f, .690f, .200f)),
                        new Pose(Vec(.205f, .730f, .08f), Vec(.012f, .820f, .240f))
                    ),
                    Hands.Flag or Hands.Kite when side > 0 => (
                        new Pose(Vec(.235f, .720f, .05f), Vec(.270f, .880f, .150f)),
                        new Pose(Vec(.270f, .930f, .05f), Vec(.260f, 1.130f, .080f))
                    ),
                    Hands.Goose => (
                        new Pose(Vec(.215f, .680f, .04f), Vec(.070f, .630f, .210f)),
                        new Pose(Vec(.220f, .700f, .04f), Vec(.070f, .680f, .210f))
                    ),
                    // His hands are folded, or half up as if it were he who fights.
                    _ when look / 2 % 2 == 0 => (
                        new Pose(Vec(.222f, .690f, .00f), Vec(.065f, .640f, .180f)),
                        new Pose(Vec(.285f, .930f, .02f), Vec(.275f, 1.135f, .050f))
                    ),
                    _ => (
                        new Pose(Vec(.220f, .690f, .01f), Vec(.180f, .740f, .180f)),
                        new Pose(Vec(.285f, .940f, .02f), Vec(.250f, 1.150f, .060f))
                    ),
                };
                Arm(side, rest, cheer);
                if (side > 0 && who.Hands is (Hands.Flag or Hands.Kite))
                    Waved(rest.Hand, cheer.Hand);
            }
            if (who.Hands == Hands.Goose)
                Goose(Vec(0, .66f, .185f));
        }

        private void Arm(float side, Pose rest, Pose cheer)
        {
            // Two pieces, each of which turns by less than a half on its way: more would fold it.
            Vector3 Mirrored(Vector3 place) => place with { X = place.X * side };
            Cut Of(Vector3 place, float radius, uint color) => Around(place, radius, radius, color);
            Cut[] Upper(Pose pose)
            {
                var (shoulder, elbow) = (Vec(side * .140f, Shoulder, 0), Mirrored(pose.Elbow));
                return [Of(shoulder, .052f, cloth), Of(elbow + Vector3.Normalize(elbow - shoulder) * .020f, .046f, cloth)];
            }
            Cut[] Lower(Pose pose)
            {
                var (elbow, hand) = (Mirrored(pose.Elbow), Mirrored(pose.Hand));
                var (way, cuff) = (Vector3.Normalize(hand - elbow), Vector3.Lerp(elbow, hand, .72f));
                return
                [
                    Of(elbow - way * .022f, .044f, cloth),
                    Of(cuff, .052f, cloth),
                    Of(cuff, .036f, skin),
                    Of(hand, .048f, skin),
                    Of(hand + way * .042f, 0, skin),
                ];
            }
            stage.Rounded(right, 4, Upper(rest), Upper(cheer));
            stage.Rounded(right, 4, Lower(rest), Lower(cheer));
        }

        /// <summary>A paper flag or a small kite on a stick.</summary>
        private void Waved(Vector3 rest, Vector3 cheer)
        {
            var jump = Vec(0, .22f, 0) * size;
            var (hand, way) = (At(rest), At(cheer) - At(rest));
            Vector3 Up(float x, float y) => hand + Vector3.Transform(Vec(x, y, .02f) * Scale, turn);
            // The higher above the hand, the wider it swings.
            Vector3 Swing(Vector3 at) => jump + way - right * MathF.Max(0, at.Y - hand.Y) * .55f;
            var color = MixHex(cloth, 0xFF5068, .5f);
            stage.Alive(
                phase,
                Swing,
                () =>
                {
                    stage.Cloth(0xF0DCC0, Up(-.010f, -.06f), Up(.010f, -.06f), Up(.010f, .46f), Up(-.010f, .46f));
                    if (who.Hands == Hands.Kite)
                    {
                        stage.Cloth(color, Up(0, .40f), Up(.13f, .58f), Up(0, .74f));
                        stage.Cloth(0xFFC83D, Up(0, .40f), Up(0, .74f), Up(-.13f, .58f));
                        return;
                    }
                    stage.Cloth(color, Up(.010f, .26f), Up(.27f, .28f), Up(.27f, .37f), Up(.010f, .36f));
                    stage.Cloth(White, Up(.010f, .36f), Up(.27f, .37f), Up(.27f, .46f), Up(.010f, .46f));
                }
            );
        }

        /// <summary>In its lady's arms, from where it sees everything.</summary>
        private void Goose(Vector3 place)
        {
            const uint Down = 0xFBF7F4;
            Ball(place, Vec(.130f, .085f, .090f), Down, 8);
            Round(
                6,
                Around(place + Vec(.080f, .030f, .02f), .040f, .040f, Down),
                Around(place + Vec(.135f, .120f, .03f), .028f, .028f, Down),
                Around(place + Vec(.130f, .210f, .04f), .026f, .026f, Down)
            );
            Ball(place + Vec(.135f, .235f, .05f), Vec(.042f, .038f, .044f), Down, 6);
            Ball(place + Vec(.140f, .226f, .100f), Vec(.020f, .014f, .034f), 0xF59A32, 4, hasLine: false);
            foreach (var side in (float[])[-1, 1])
                Ball(place + Vec(.135f + side * .030f, .248f, .074f), new(.008f), Ink, 4, hasLine: false);
        }

        /// <summary>On his father's shoulders.</summary>
        private void Child()
        {
            var child = new Onlooker(look % 2 == 0 ? Hair.Braids : Hair.Short, Hat.None, Hands.Up, .62f, .9f);
            var seat = At(Vec(0, .70f, -.125f));
            new Drawing(child, stage, seat, turn, size, phase + .7f, second, MixHex(cloth, White, .4f), look / 2 + 3, isSeated: true).All();
        }

        private void Dog(Vector3 place)
        {
            var fur = (look % 3) switch
            {
                0 => 0xC88A52u,
                1 => 0xF0E4D4u,
                _ => 0x7A5A58u,
            };
            var dark = MixHex(fur, Ink, .35f);
            Vector3 Here(float x, float y, float z) => Vector3.Transform(place - foot, Quaternion.Inverse(turn)) / Scale + Vec(x, y, z);
            stage.Alive(
                phase + 1.3f,
                _ => Vec(0, .34f, 0) * size,
                () =>
                {
                    // It sits.
                    Ball(Here(0, .16f, -.03f), Vec(.105f, .165f, .120f), fur, 8);
                    foreach (var side in (float[])[-1, 1])
                        Round(
                            5,
                            Around(Here(side * .05f, 0, .09f), .034f, .046f, fur),
                            Around(Here(side * .05f, .20f, .05f), .036f, .036f, fur)
                        );
                    Ball(Here(0, .37f, .04f), Vec(.098f, .090f, .096f), fur, 8);
                    Ball(Here(0, .345f, .125f), Vec(.050f, .040f, .052f), MixHex(fur, White, .5f), 6);
                    Ball(Here(0, .365f, .175f), Vec(.018f, .014f, .012f), Ink, 4, hasLine: false);
                    foreach (var side in (float[])[-1, 1])
                    {
                        Ball(Here(side * .098f, .365f, .02f), Vec(.028f, .070f, .040f), dark, 5);
                        Ball(Here(side * .042f, .395f, .122f), Vec(.012f, .016f, .010f), Ink, 4, hasLine: false);
                    }
                }
            );
        }
    }
}
