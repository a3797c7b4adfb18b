/*
 * Builds the parts of named battle effects. GreatParts turns a name and two colours into a fresh
 * set of components, or null for a name it does not know, and small factory methods below it fill
 * in the particle systems and the crystal mesh. The nested effects draw themselves: Build puts
 * shapes into a mesh from the effect's clock and draws nothing while the effect is not playing.
 * Surge alone depends on other effects: each one joins the shared Struggle when enabled, its
 * update sets where its Beam ends, and its Build then draws the clash at that point.
 */
using System.Globalization;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;
using Vortan.Game.Widgets;
using Chance = Vortan.Engine.Drawing.Effects.Chance;

namespace Vortan.Game.Battle;

// Effects of great arts only: blasts that fill the picture, and the fighter's element around the body.
public sealed partial class BattleEffects
{
    /// <summary>Metres from the lens of a close-up to a face.</summary>
    private const float BeforeFace = 1.8f;

    /// <summary>Seconds between jumps of comic lines. Faster flicker can harm players who are sensitive to flashes.</summary>
    private const float LinesStay = .35f;

    /// <summary>
    /// Handed to each Surge that GreatParts makes, so two streams find each other only if they come
    /// from the same BattleEffects.
    /// </summary>
    private readonly Struggle struggle = new();

    /// <summary>
    /// Only alpha changes along it, so the hue stays that of StartColor. Many systems below share
    /// it, and a change here shows in all of them.
    /// </summary>
    private static readonly Gradient vanishes = new(Color.White, Color.White, Color.White.WithAlpha(0));
    /// <summary>
    /// From full size at birth to nothing at death. Systems with hard edges use it in place of
    /// fading, so their pieces stay opaque until they are gone.
    /// </summary>
    private static readonly Curve shrinking = Curve.Linear(0, 1, 1, 0);

    /// <summary>A ring over the floor, in metres.</summary>
    private static readonly Curve spreading = new(new(0, .5f, 14, 14), new(Air.Lasts, 5));

    /// <summary>Shards come up around a body within the first half of a second. The second after which they burst is that of ultimate arts.</summary>
    private static readonly Curve rising = new(new(0, .05f), new(.5f, 1), new(.9f, 1.08f)),
        bursting = new(new(0, .8f), new(.9f, 1), new(1, 2.4f, 20));

    /// <summary>
    /// Exact names are tried first, then the air of a place, then the prefixes that carry a colour,
    /// so a new exact name wins over a prefix it happens to match. Components are new on each call;
    /// only the struggle, the curves and the gradient are shared. Some arms ignore one or both
    /// colours and bring their own, as "Wave" and "Element_DRK" do.
    /// </summary>
    private Component[]? GreatParts(string name, Color color, Color light) =>
        name switch
        {
            "Blast" =>
            [
                new Explosion
                {
                    // The sparks outlive the blast. They start within .05 seconds and live up to
                    // .9, so the last are gone after about .95 seconds, while the explosion ends
                    // at .6. An object removed with the explosion would cut them off.
                    Color = color,
                    Size = 2.1f,
                    Duration = .6f,
                },
                Flying(36, 9, .10f, light),
            ],
            "BlastHuge" =>
            [
                new Explosion
                {
                    // The smoke lasts longest here: up to 1.3 seconds after a burst of .05,
                    // against .75 for the explosion. Smoke gets no tint and so takes the dust
                    // colour, whatever colour was asked for.
                    Color = color,
                    Size = 3.2f,
                    Duration = .75f,
                },
                Flying(60, 13, .13f, light),
                Smoke(8, 6, .8f),
                Outwards(),
            ],
            "Spike" =>
            [
                new Pillar
                {
                    Color = color,
                    Height = 1.5f,
                    HalfWidth = .30f,
                },
                Flying(8, 4, .06f, light),
            ],
            "Pillar" =>
            [
                new Pillar
                {
                    Color = color,
                    Height = 8,
                    HalfWidth = .85f,
                    Duration = .9f,
                },
                Flying(30, 8, .10f, light),
                Smoke(12, 3.5f, .8f),
            ],
            "Surge" => [new Beam { Color = color, HalfWidth = .15f }, new Surge(struggle)],
            "Ball" => [new Orb { Color = color, Size = .3f }],
            // A circle of one metre, to be drawn as wide as it has to reach.
            "Wave" => [Flat(Rising(260, Color.Hex(0xFF6A2A), .9f, 3, isDark: true)), Flat(Rising(120, Color.Hex(0xFFE27A), .4f, 5))],
            "Shine" => [new Shine { Color = color, Duration = .75f }],
            "Breaker" => [new Breaker { Color = color, Duration = .6f }],
            "TrailLong" =>
            [
                new Trail
                {
                    // The trail is made with emitting off, so it has to be switched on once the
                    // object is where the trail should begin; otherwise the way there would be
                    // drawn too.
                    Time = .35f,
                    Width = .24f,
                    Colors = new Gradient(Color.White.WithAlpha(.45f), light.WithAlpha(.3f), color.WithAlpha(0)),
                    IsEmitting = false,
                },
                new TrailSupport { life_time = 1.6f, life_fade_time = .6f },
            ],
            "Slash" => [new Slash { Color = color }],
            "SlashHuge" =>
            [
                new Slash
                {
                    Color = color,
                    Size = 3,
                    Duration = .45f,
                },
            ],
            "Crater" =>
            [
                new Explosion
                {
                    // Only the explosion takes the colour that was asked for. The smoke falls back
                    // to dust and the stones have a fixed tint.
                    Color = color,
                    Size = .9f,
                    Duration = .45f,
                },
                Smoke(26, 6, .9f),
                Stones(22),
                Outwards(),
            ],
            "Air" =>
            [
                new Air(),
                new ObjectExpander
                {
                    Clock = clock,
                    xScaleCurve = spreading,
                    yScaleCurve = Curve.Constant(1),
                    zScaleCurve = spreading,
                },
            ],
            "Thread" => [new Thread()],
            "PaperRain" => [Paper(0xFFD25A), Paper(0xFF7A9A), Paper(0x7AD8F0)],
            "PassingBubbles" =>
            [
                new PassingBy
                {
                    // Pace counts passes a second. At .55 a bubble needs about 1.8 seconds from
                    // below the picture to above it, a fifth more or less by its own draw.
                    Color = Color.Hex(0xC8FFF6),
                    Size = .10f,
                    Pace = .55f,
                    IsRound = true,
                },
            ],
            "PassingPetals" =>
            [
                new PassingBy
                {
                    // A negative pace makes them fall. IsRound stays false, which selects the
                    // turning flat shape in Build in place of the ring with its highlight.
                    Color = Color.Hex(0xFFB4D4),
                    Size = .12f,
                    Pace = -.8f,
                },
            ],
            "SpeedLines" =>
            [
                new IntensiveLine
                {
                    // The lines are redrawn after .35 seconds and the stretch ends at .45, so
                    // within one stretch they jump once. Both times have to be looked at together
                    // when either changes.
                    _color = Color.White.WithAlpha(.28f),
                    _data = new()
                    {
                        _isSpeedLine = true,
                        _rot = 90,
                        _lineNum = 7,
                        _span = .09f,
                        _spanRand = .13f,
                        _lineAngle = .12f,
                        _lineAngleRand = .3f,
                        _radiusRand = 2,
                        _rebuildTime = LinesStay,
                    },
                },
                // They glide along their way.
                new ObjectExpander
                {
                    Clock = clock,
                    xScaleCurve = Curve.Linear(0, 2, .45f, 3.4f),
                    yScaleCurve = Curve.Constant(1),
                    zScaleCurve = Curve.Constant(1),
                },
            ],
            "FocusLines" =>
            [
                new IntensiveLine
                {
                    // Width and height grow by the same curve, from 1 to 1.3 in .7 seconds, so the
                    // ring of lines stays round. A different curve for one of them would turn it
                    // into an ellipse.
                    _color = Color.White.WithAlpha(.28f),
                    _data = new()
                    {
                        _lineNum = 44,
                        _lineAngle = .5f,
                        _lineAngleRand = 1.3f,
                        _radius = .6f,
                        _radiusRand = .45f,
                        _spanRand = 5,
                        _rebuildTime = LinesStay,
                    },
                },
                new ObjectExpander
                {
                    Clock = clock,
                    xScaleCurve = Curve.Linear(0, 1, .7f, 1.3f),
                    yScaleCurve = Curve.Linear(0, 1, .7f, 1.3f),
                    zScaleCurve = Curve.Constant(1),
                },
            ],
            "Shards" =>
            [
                Shards(color),
                new ObjectExpander
                {
                    Clock = clock,
                    xScaleCurve = bursting,
                    yScaleCurve = rising,
                    zScaleCurve = bursting,
                },
            ],
            "Element_RED" => [Rising(34, color, .24f, 7), Rising(30, light, .11f, 9), new Lit { Color = color }],
            "Element_YEL" =>
            [
                new Lightning
                {
                    Color = color,
                    Radius = .95f,
                    Bolts = 6,
                },
                Rising(24, light, .05f, 8),
                new Lit { Color = color },
            ],
            "Element_PUR" =>
            [
                Circling(80, color, .07f),
                new ParticleField
                {
                    vortex_enable = true,
                    vortex_magnitude = 4.5f,
                    moving_direction_enable = true,
                },
                new IgnoreParentRotate(),
                new Lit { Color = color },
            ],
            "Element_GRN" =>
            [
                Leaves(color),
                new ParticleField
                {
                    vortex_enable = true,
                    vortex_magnitude = 3.2f,
                    noise_enable = true,
                    noise_magnitude = 1.5f,
                    fix_rotation_axis_enable = true,
                },
                new IgnoreParentRotate(),
                new Lit { Color = color },
            ],
            "Element_BLU" => [Drops(color, light), Rising(30, light, .06f, 3), new Lit { Color = color }],
            "Element_LGT" => [new Lit { Color = color, Rays = 14 }, Rising(44, light, .07f, 2.5f)],
            "Element_DRK" =>
            [
                Rising(60, Color.Hex(0x3A2A6E), .46f, 4, isDark: true),
                Rising(30, Color.Hex(0xA98CFF), .05f, 6),
                new Lit { Color = Color.Hex(0x8A6CF0) },
            ],
            "Letters" => [Scraps(20, 11, .14f)],
            "Bubbles" => [Bubbles(60)],
            "Steam" => [Steam()],
            _ when AirOf(name) is { } air => [air],
            // The name ends with the colour.
            _ when TintOf(name, "Burst_") is { } tint => [Chips(44, 7, tint)],
            _ when TintOf(name, "Puff_") is { } tint => [Smoke(18, 6, 1, tint)],
            _ => null,
        };

    /// <summary>Drives what flies away from the middle.</summary>
    private static ParticleField Outwards() => new() { drag_enable = true, drag_magnitude = 6 };

    /// <summary>A dozen crystals beside and behind a body, drawn like the fighters. None stands before the face.</summary>
    private static MeshRenderer Shards(Color color)
    {
        // The spacing below divides by Count - 1, so that both ends of the arc get a crystal, and
        // the test for the back counts three from each end. Count must therefore stay above 1, and
        // above 6 for any to stand behind.
        const int Count = 12;
        // Filled in step by Face, one entry in each list for a vertex. The mesh relies on equal
        // lengths.
        var (positions, normals, outlines) = (new List<Vector3>(), new List<Vector3>(), new List<Vector3>());
        for (var i = 0; i < Count; i++)
        {
            // From one shoulder around the back to the other.
            var turn = float.DegreesToRadians(45 + i * 270f / (Count - 1));
            // Crystals 3 to 8 stand behind, at about 119 to 241 degrees. They may stand higher,
            // with middles from .8 metres up, while the three on either side start at .35 and stay
            // low.
            var isBehind = i is > 2 and < Count - 3;
            // Zero degrees points along Z. With the arc from 45 to 315 degrees, the quarter around
            // Z stays free.
            var (sin, cos) = MathF.SinCos(turn);
            var away = new Vector3(sin, 0, cos);
            // Chance is asked by the crystal's number and not at random, so the same arrangement
            // comes out each time. A draw of 0 puts the middle .75 metres away from the body's
            // axis, a draw of 1 puts it at 1.05.
            var middle =
                away * (.75f + .3f * Chance.At(1, i))
                + Vector3.UnitY * ((isBehind ? .8f + .9f * Chance.At(2, i) : .35f + .6f * Chance.At(2, i)));
            // Leans each crystal outwards by about 19 degrees, the angle whose tangent is .35.
            var up = Vector3.Normalize(Vector3.UnitY + away * .35f);
            // Side and other, with up, form a frame of three unit vectors at right angles. The
            // second cross product needs side, hence the placeholder of zero here. Up is never
            // parallel to away, so the first one has a length to normalize.
            var (side, other) = (Vector3.Normalize(Vector3.Cross(up, away)), Vector3.Zero);
            other = Vector3.Cross(side, up);
            // Half is the length from the middle to the upper tip, .17 to .31 metres; wide is the
            // distance of the four corners from the axis, .07 to .10.
            var (half, wide) = (.17f + .14f * Chance.At(3, i), .07f + .03f * Chance.At(4, i));
            for (var corner = 0; corner < 4; corner++)
            {
                // Corner 4 is a full turn and falls on corner 0, which closes the crystal without
                // a modulo.
                var (one, next) = (Corner(corner), Corner(corner + 1));
                // Two faces for each side of the square, one to the upper tip and one to the
                // lower. That makes 8 triangles a crystal and 12 * 8 * 3 = 288 vertices in all.
                Face(up * half, one, next);
                // The lower tip is 1.4 times as far out as the upper. The corners are swapped
                // because the tip lies on the other side: in the first order the normal would
                // point into the crystal.
                Face(up * -half * 1.4f, next, one);
            }

            Vector3 Corner(int number)
            {
                // Quarter turns in the plane across the axis: number 0 lies along other, number 1
                // along side.
                var (s, c) = MathF.SinCos(number * MathF.PI / 2);
                return (side * s + other * c) * wide;
            }

            void Face(Vector3 a, Vector3 b, Vector3 c)
            {
                // The order of the corners decides the direction of the normal, which has to point
                // outwards. One normal serves the whole triangle, so each facet is shaded flat.
                var normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));
                foreach (var place in (ReadOnlySpan<Vector3>)[a, b, c])
                {
                    // The corners arrive relative to the crystal's middle and are moved only here.
                    // The normal and the outline are taken from the unmoved places.
                    positions.Add(middle + place);
                    normals.Add(normal);
                    // Points from the crystal's middle and not along the facet's normal. Triangles
                    // that meet at a corner thus push their outline the same way, and the line
                    // does not tear open at the edges.
                    outlines.Add(Vector3.Normalize(place));
                }
            }
        }
        // Three rows of PaletteSize texels with four bytes each. Only the first texel of a row is
        // written, the rest stay zero, which is enough because each vertex has the texture
        // coordinate zero.
        var palette = new byte[Toon.PaletteSize * 3 * 4];
        // Row 0 is the colour halfway to white, row 1 a darker, bluer one, row 2 the colour
        // itself. Only row 0 gets an alpha above zero, so the order of this list matters.
        foreach (
            var (row, tone) in ((ReadOnlySpan<Color>)[Color.Lerp(color, Color.White, .5f), color * new Color(.6f, .55f, .8f), color])
                .ToArray()
                .Index()
        )
            BitConverter.TryWriteBytes(palette.AsSpan(row * Toon.PaletteSize * 4), tone.WithAlpha(row == 0 ? .7f : 0).Packed);
        // No vertex is shared between triangles, so the indices simply count up from 0. Merging
        // equal places would lose the flat normals.
        return new()
        {
            CastsShadow = false,
            Mesh = new()
            {
                Name = "shards",
                Positions = [.. positions],
                Normals = [.. normals],
                Outlines = [.. outlines],
                Uvs = new Vector2[positions.Count],
                // Light reaches them, and they have a line around them.
                Colors = [.. positions.Select(static _ => new Color(1, 0, 1, 0).Packed)],
                Indices = [.. Enumerable.Range(0, positions.Count)],
            },
            Materials =
            [
                new Material(Toon.Shader) { Blend = Blend.Opaque, WritesDepth = true }
                    .Set(Toon.Palette, FigureModel.PaletteTexture("shards", palette))
                    .Set(Toon.StatusColor, Color.Clear)
                    .Set(Toon.OutlineWidth, 1)
                    .Set(Toon.OutlineBias, .08f),
            ],
        };
    }

    /// <summary>It comes down slowly.</summary>
    private static ParticleSystem Paper(uint color) =>
        new()
        {
            Rate = 9,
            MostParticles = 24,
            Duration = 3,
            Loops = true,
            Life = new(2, 2.8f),
            StartSpeed = new(.1f, .5f),
            Radius = 2.4f,
            StartSize = new(.05f, .09f),
            StartRotation = new(0, 3),
            Spin = new(-6, 6),
            Drag = 1.4f,
            Gravity = new(.3f, -2.2f, 0),
            Light = 0,
            Edge = Edge.Hard,
            StartColor = Color.Hex(color),
            ColorOverLife = vanishes,
        };

    /// <summary>Paper out of a hand.</summary>
    private static ParticleSystem Scraps(int rate, float speed, float size) =>
        new()
        {
            Rate = rate * 2,
            MostParticles = rate,
            Duration = 3,
            Loops = true,
            Life = new(.5f, 1.1f),
            StartSpeed = new(speed * .4f, speed),
            Spread = .3f,
            StartSize = new(size * .6f, size),
            StartRotation = new(0, 3),
            Spin = new(-9, 9),
            Light = 0,
            Edge = Edge.Hard,
            StartColor = Color.Hex(0xFFFDF6),
        };

    /// <summary>
    /// The cap is twice the rate because a bubble lives up to 1.8 seconds: at 60 a second about 108
    /// are there at once, below the 120 allowed.
    /// </summary>
    private static ParticleSystem Bubbles(int rate) =>
        new()
        {
            Clear = BeforeFace,
            Rate = rate,
            MostParticles = rate * 2,
            Duration = 3,
            Loops = true,
            Life = new(.8f, 1.8f),
            StartSpeed = new(.1f, .6f),
            Radius = 2.2f,
            StartSize = new(.05f, .22f),
            Gravity = new(0, 3.4f, 0),
            Light = .45f,
            StartColor = Color.Hex(0xC8FFF6).WithAlpha(.8f),
        };

    /// <summary>
    /// All come out in one burst, so the cap equals the count. Speeds run from .4 of the given one
    /// up to all of it, such as 3.6 to 9 for "Blast", which fills the ball and not just its rim.
    /// </summary>
    private static ParticleSystem Flying(int count, float speed, float size, Color tint) =>
        new()
        {
            Burst = count,
            MostParticles = count,
            Duration = .05f,
            Life = new(.35f, .9f),
            StartSpeed = new(speed * .4f, speed),
            StartSize = new(size * .5f, size),
            Stretch = .05f,
            Drag = 2.2f,
            Gravity = new(0, -5, 0),
            StartColor = tint,
            ColorOverLife = vanishes,
        };

    /// <summary>
    /// Changes the system it is given and hands the same one back. The radius of 1 replaces the one
    /// from Rising, and local space lets the object's scale widen the circle.
    /// </summary>
    private static ParticleSystem Flat(ParticleSystem particles)
    {
        (particles.Space, particles.Radius) = (Space.Local, 1);
        return particles;
    }

    /// <summary>
    /// Null if the prefix differs or the rest is no hexadecimal number, which includes an empty
    /// rest and more digits than fit in 32 bits. "Burst_FF8800" gives the colour 0xFF8800; a
    /// leading "0x" or "#" is refused.
    /// </summary>
    private static Color? TintOf(string name, string kind) =>
        name.StartsWith(kind, StringComparison.Ordinal)
        && uint.TryParse(name.AsSpan(kind.Length), NumberStyles.HexNumber, null, out var color)
            ? Color.Hex(color)
            : null;

    /// <summary>
    /// Like Flying, but flat pieces that spin and shrink. Drag and gravity pull the fall towards 5
    /// / 1.8, about 2.8 metres a second, so they flutter down and do not drop.
    /// </summary>
    private static ParticleSystem Chips(int count, float speed, Color tint) =>
        new()
        {
            Burst = count,
            MostParticles = count,
            Duration = .05f,
            Life = new(.6f, 1.3f),
            StartSpeed = new(speed * .35f, speed),
            StartSize = new(.05f, .13f),
            StartRotation = new(0, 3),
            Spin = new(-9, 9),
            Drag = 1.8f,
            Gravity = new(0, -5, 0),
            Radius = .3f,
            Light = 0,
            Edge = Edge.Hard,
            StartColor = tint,
            SizeOverLife = shrinking,
        };

    /// <summary>
    /// A given tint has its alpha replaced by .7, while dust keeps its own. The strong drag ends
    /// the burst early and leaves a slow climb towards .9 / 3.5, about .26 metres a second. Each
    /// puff grows as it fades: one of .8 metres starts at .4 and ends at 1.36.
    /// </summary>
    private static ParticleSystem Smoke(int count, float speed, float size, Color? tint = null) =>
        new()
        {
            Burst = count,
            MostParticles = count,
            Duration = .05f,
            Life = new(.6f, 1.3f),
            StartSpeed = new(speed * .3f, speed),
            StartSize = new(size * .5f, size),
            Drag = 3.5f,
            Gravity = new(0, .9f, 0),
            Radius = .5f,
            Light = 0,
            StartColor = tint?.WithAlpha(.7f) ?? dust,
            ColorOverLife = vanishes,
            SizeOverLife = new Curve(new CurveKey(0, .5f, 2, 2), new CurveKey(1, 1.7f)),
            Spin = new(-1, 1),
        };

    /// <summary>
    /// Nearly all of it starts from one point, and it widens from half to 2.2 times its size as it
    /// climbs. At 26 a second and at most .9 seconds of life about 23 are there at once, so the cap
    /// of 30 does not hold any back.
    /// </summary>
    private static ParticleSystem Steam() =>
        new()
        {
            Rate = 26,
            MostParticles = 30,
            Duration = 3,
            Loops = true,
            Life = new(.5f, .9f),
            StartSpeed = new(.1f, .3f),
            StartSize = new(.07f, .12f),
            Gravity = new(0, 2.2f, 0),
            Radius = .02f,
            Light = 0,
            StartColor = Color.White.WithAlpha(.8f),
            ColorOverLife = vanishes,
            SizeOverLife = new Curve(new CurveKey(0, .5f, 2, 2), new CurveKey(1, 2.2f)),
        };

    /// <summary>
    /// Unlike the other bursts its speed is fixed, and only the count can be chosen. No drag is
    /// set, and the pull of 11 is more than twice that of the chips, which makes them look heavy.
    /// </summary>
    private static ParticleSystem Stones(int count) =>
        new()
        {
            Burst = count,
            MostParticles = count,
            Duration = .05f,
            Life = new(.6f, 1.1f),
            StartSpeed = new(3, 8),
            StartSize = new(.06f, .18f),
            StartRotation = new(0, 3),
            Spin = new(-8, 8),
            Gravity = new(0, -11, 0),
            Light = 0,
            Edge = Edge.Hard,
            StartColor = Color.Hex(0x7A68A8),
            SizeOverLife = shrinking,
        };

    /// <summary>
    /// The cap leaves room above what can live at once: a rate of 34 with .9 seconds gives about
    /// 31, against a cap of 50. Sizes below .15 are stretched into streaks, larger ones stay round.
    /// The tint's own alpha is lost, as .55 or .7 replaces it.
    /// </summary>
    private static ParticleSystem Rising(int rate, Color tint, float size, float lift, bool isDark = false) =>
        new()
        {
            Clear = BeforeFace,
            Rate = rate,
            MostParticles = rate + 16,
            Duration = 3,
            Loops = true,
            Life = new(.4f, .9f),
            StartSpeed = new(.2f, .9f),
            Radius = .7f,
            StartSize = new(size * .5f, size),
            Gravity = new(0, lift, 0),
            Light = isDark ? 0 : 1,
            Stretch = size < .15f ? .05f : 0,
            StartColor = tint.WithAlpha(isDark ? .55f : .7f),
            ColorOverLife = vanishes,
            SizeOverLife = shrinking,
        };

    /// <summary>
    /// The cap can equal the rate only because no particle lives longer than a second. With a
    /// longer life it would begin to hold new ones back. The circling itself comes from the
    /// ParticleField that stands beside it in GreatParts.
    /// </summary>
    private static ParticleSystem Circling(int rate, Color tint, float size) =>
        new()
        {
            Clear = BeforeFace,
            Rate = rate,
            MostParticles = rate,
            Duration = 3,
            Loops = true,
            Life = new(.6f, 1),
            StartSpeed = new(.5f, 1.5f),
            Radius = 1,
            StartSize = new(size * .5f, size),
            Gravity = new(0, 1.5f, 0),
            Stretch = .07f,
            StartColor = tint,
            ColorOverLife = vanishes,
        };

    /// <summary>
    /// Half of the colour is a fixed yellow green, so a tint passed in comes out only half as
    /// strong. The ParticleField beside it adds the whirl and the unsteady way.
    /// </summary>
    private static ParticleSystem Leaves(Color tint) =>
        new()
        {
            Clear = BeforeFace,
            Rate = 34,
            MostParticles = 48,
            Duration = 3,
            Loops = true,
            Life = new(.7f, 1.2f),
            StartSpeed = new(.3f, .9f),
            Radius = .9f,
            StartSize = new(.03f, .065f),
            StartRotation = new(0, 3),
            Spin = new(-7, 7),
            Gravity = new(0, 2, 0),
            Light = .2f,
            Edge = Edge.Hard,
            StartColor = Color.Lerp(tint, Color.Hex(0xCBF52F), .5f),
            SizeOverLife = shrinking,
        };

    /// <summary>
    /// Thrown out at 2 to 4.5 metres a second and pulled down, so they fly in arcs. The colour lies
    /// halfway between the two given.
    /// </summary>
    private static ParticleSystem Drops(Color tint, Color light) =>
        new()
        {
            Clear = BeforeFace,
            Rate = 64,
            MostParticles = 80,
            Duration = 3,
            Loops = true,
            Life = new(.5f, .9f),
            StartSpeed = new(2, 4.5f),
            Radius = .5f,
            StartSize = new(.05f, .12f),
            Gravity = new(0, -7, 0),
            Stretch = .045f,
            Light = .5f,
            StartColor = Color.Lerp(tint, light, .5f),
            ColorOverLife = vanishes,
        };

    /// <summary>Light behind a figure that gathers energy, with rays for fighters of the sun.</summary>
    private sealed class Lit : Effect
    {
        /// <summary>
        /// A gathering pose has no fixed length, so it loops until it is stopped.
        /// </summary>
        public Lit() => (Loops, Duration) = (true, 4);

        public Color Color { get; init; }
        /// <summary>
        /// Zero unless set, which leaves just the glow. An even number keeps long and short rays in
        /// turn; with an odd one two long rays would stand side by side.
        /// </summary>
        public int Rays { get; init; }

        public override void Build(FreeMesh mesh, Camera camera)
        {
            if (!IsPlaying)
                return;
            var brush = new Brush(mesh, camera);
            // Moved .6 metres away from the eye along the line of sight, so the body stands before
            // the light from whichever side it is seen.
            var place = Transform.Position + Vector3.Normalize(Transform.Position - brush.Eye) * .6f;
            brush.Glow(place, 1.2f + .1f * MathF.Sin(Time * 11), Color.WithAlpha(.34f));
            for (var i = 0; i < Rays; i++)
            {
                // Fourteen rays stand about 26 degrees apart, and the whole wheel turns by .35
                // radians, or 20 degrees, a second. It lies in the plane of the picture, because
                // it is built from the camera's right and up.
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / Rays + Time * .35f);
                var way = brush.Right * cos + brush.Up * sin;
                brush.Band(
                    [
                        new(place + way * .5f, .03f, Color.WithAlpha(.8f)),
                        new(place + way * (i % 2 == 0 ? 3.2f : 2.2f), .20f, Color.WithAlpha(0)),
                    ],
                    .8f
                );
            }
        }
    }

    /// <summary>A string that leads up from a joint.</summary>
    private sealed class Thread : Effect
    {
        private const float Up = 7;

        public Thread() => (Loops, Duration) = (true, 10);

        public override void Build(FreeMesh mesh, Camera camera)
        {
            if (!IsPlaying)
                return;
            // The lower end falls from the full 7 metres to the joint in a quarter of a second:
            // 3.5 metres are left after .125 seconds. The upper end stays above the joint and
            // moves with it.
            var place = Transform.Position;
            // It comes down to the joint first.
            var reached = Up * (1 - MathF.Min(1, Age * 4));
            new Brush(mesh, camera).Band([
                new(place + Vector3.UnitY * reached, .008f, Color.White.WithAlpha(.9f)),
                new(place + Vector3.UnitY * Up, .008f, Color.White.WithAlpha(.1f)),
            ]);
        }
    }

    /// <summary>A few large, soft things right before the lens, at both edges of the picture. They hang on the camera.</summary>
    private sealed class PassingBy : Effect
    {
        /// <summary>
        /// Even numbers go to the left edge and odd ones to the right, so each edge gets three.
        /// </summary>
        private const int Count = 6;

        /// <summary>Metres before the lens.</summary>
        private const float Near = .9f;

        public PassingBy() => (Loops, Duration) = (true, 10);

        public Color Color { get; init; }
        public float Size { get; init; }

        /// <summary>Pictures a second, upwards.</summary>
        public float Pace { get; init; }
        public bool IsRound { get; init; }

        public override void Build(FreeMesh mesh, Camera camera)
        {
            if (!IsPlaying)
                return;
            var brush = new Brush(mesh, camera);
            // A wide window is drawn by several cameras, which must agree on the places.
            var high = Near * MathF.Tan(float.DegreesToRadians(camera.FieldOfView) / 2);
            // Half the width of the whole picture, taken from a fixed aspect. The aspect of the
            // single camera would put the edges in the wrong place when several share one window.
            var wide = high * (SceneView.Of(World).IsWide ? 16 / 9f : 9 / 16f);
            for (var i = 0; i < Count; i++)
            {
                // The whole part counts passes and the fraction is the place within one; i / 6
                // spreads the things over the height. The cast below cuts towards zero, so this
                // has to stay positive, hence the start at 7. Petals at their fastest lose .8 *
                // 1.2 = .96 a second, which leaves them about 7.3 seconds.
                var way = Age * Pace * (.8f + .4f * Chance.At(3, i)) + 7 + i / (float)Count;
                var round = (int)way;
                // Drawn by the pass, so distance from the edge and size hold for a whole way and
                // change only between two, when the thing is outside the picture.
                var (aside, size) = (.13f * Chance.At(round, i), Size * (.6f + .6f * Chance.At(round, i + 20)));
                // Height runs from -1.3 to 1.3 half pictures, so things enter and leave unseen.
                // With a pace of .55 and a middling draw, the first is at 7.55 after a second,
                // which is 2.6 * .55 - 1.3 = .13 above the middle. Sideways it stays within the
                // outer 26 percent of the half width.
                var place =
                    brush.Eye
                    + camera.Transform.Forward * Near
                    + brush.Right * ((1 - 2 * aside) * (i % 2 == 0 ? -wide : wide))
                    + brush.Up * ((2.6f * (way - round) - 1.3f) * high);
                if (IsRound)
                {
                    brush.Ring(place, brush.Right, brush.Up, size * .5f, size * .05f, Color.WithAlpha(.45f), .4f);
                    brush.Glow(place, size * .8f, Color.WithAlpha(.25f), .4f);
                    // A small highlight up and to the left of the middle, which makes the ring
                    // look like a ball.
                    brush.Glow(place + (brush.Up - brush.Right) * size * .2f, size * .16f, Color.White.WithAlpha(.8f));
                    continue;
                }
                // Turns with the way and not with time alone, so faster ones also spin faster;
                // adding i keeps them from turning in step.
                var (sin, cos) = MathF.SinCos(way * 5 + i);
                brush.Square(
                    place,
                    (brush.Right * cos + brush.Up * sin) * size,
                    (brush.Up * cos - brush.Right * sin) * size * .55f,
                    Color.WithAlpha(.8f),
                    0,
                    Edge.Disc
                );
            }
        }
    }

    /// <summary>A flat ring of air over the floor, as wide as its object.</summary>
    private sealed class Air : Effect
    {
        /// <summary>
        /// Also the last key of the spreading curve, so the ring reaches its full width just as it
        /// fades out.
        /// </summary>
        public const float Lasts = .5f;

        public Air() => Duration = Lasts;

        /// <summary>
        /// The radius comes from the object's scale through TransformVector, which the
        /// ObjectExpander beside it drives from .5 to 5. Height is fixed just above the floor,
        /// whatever the object's own height.
        /// </summary>
        public override void Build(FreeMesh mesh, Camera camera)
        {
            if (IsPlaying)
                new Brush(mesh, camera).Ring(
                    Transform.Position with
                    {
                        Y = .07f,
                    },
                    Transform.TransformVector(Vector3.UnitX),
                    Transform.TransformVector(Vector3.UnitZ),
                    1,
                    .3f * (1 - Share),
                    Color.White.WithAlpha(.5f * (1 - Share)),
                    .3f
                );
        }
    }

    /// <summary>Lamplight on the ground that swells and fades once. Its radius is the object's scale.</summary>
    private sealed class Shine : Effect
    {
        public Color Color { get; init; }

        public override void Build(FreeMesh mesh, Camera camera)
        {
            if (!IsPlaying)
                return;
            var brush = new Brush(mesh, camera);
            // Strength rises from 0 to 1 at half time and returns to 0, so light neither appears
            // nor ends with a jump.
            var (place, strength) = (Transform.Position with { Y = .05f }, MathF.Sin(Share * MathF.PI));
            foreach (var (wide, alpha) in ((float, float)[])[(1.7f, .5f), (1, .35f)])
            {
                // Starts at .4 of its width and is widest at half time. There the inner disc
                // reaches the object's scale exactly and the fainter rim 1.7 times as far.
                var radius = Transform.LocalScale.X * wide * (.4f + .6f * strength);
                brush.Square(place, Vector3.UnitX * radius, Vector3.UnitZ * radius, Color.WithAlpha(alpha * strength), .4f, Edge.Disc);
            }
        }
    }

    /// <summary>A ring of water that spreads over the ground. Its last radius is the object's scale.</summary>
    private sealed class Breaker : Effect
    {
        /// <summary>
        /// Must be at least 2, since the height of a layer is its number divided by Layers - 1.
        /// </summary>
        private const int Layers = 6;
        private const float Height = .75f;

        public Color Color { get; init; }

        public override void Build(FreeMesh mesh, Camera camera)
        {
            if (!IsPlaying)
                return;
            var brush = new Brush(mesh, camera) { IsAboveGround = true };
            // The radius starts fast and slows down, while the height swells and sinks. At half
            // time with a scale of 2, the foot is at 2 * 1.2 * .75 = 1.8 metres, and the crest .3
            // further out at its full height.
            var (open, strength) = (1 - (1 - Share) * (1 - Share), MathF.Sin(Share * MathF.PI));
            for (var i = 0; i < Layers; i++)
            {
                // The crest is white and runs ahead of its foot.
                var up = i / (Layers - 1f);
                brush.Ring(
                    Transform.Position with
                    {
                        Y = .06f + Height * strength * up,
                    },
                    Vector3.UnitX,
                    Vector3.UnitZ,
                    Transform.LocalScale.X * 1.2f * open + .3f * up * up,
                    .11f,
                    Color.Lerp(Color, Color.White, .75f * up * up).WithAlpha(.85f * strength),
                    .1f
                );
            }
        }
    }

    /// <summary>Streams that push against each other. All copies of an effect know the same.</summary>
    private sealed class Struggle
    {
        /// <summary>
        /// Kept in the order in which the streams were enabled. Both sides rely on it to agree on
        /// who is first, since only the first draws the clash.
        /// </summary>
        private readonly List<Surge> streams = [];

        public void Join(Surge stream) => streams.Add(stream);

        public void Leave(Surge stream) => streams.Remove(stream);

        /// <summary>Both in the same order, whichever of them asks.</summary>
        public (Surge First, Surge Second)? Both =>
            streams.FindAll(static stream => stream.IsPlaying) is [var first, var second, ..] ? (first, second) : null;
    }

    /// <summary>A stream that ends where another one meets it, and the light of their meeting.</summary>
    private sealed class Surge : Effect
    {
        /// <summary>Metres that it reaches before the other one comes.</summary>
        private const float Alone = 1.45f;

        /// <summary>
        /// Even ones fly back towards the first stream and odd ones towards the second, seven each.
        /// </summary>
        private const int Splashes = 14;
        private readonly Struggle struggle;

        public Surge(Struggle struggle) => (this.struggle, Loops) = (struggle, true);

        /// <summary>
        /// Needs a Beam on the same object, which GreatParts puts beside each Surge. Without one,
        /// the first update fails.
        /// </summary>
        private Beam Stream => Owner.Get<Beam>()!;

        protected override void OnEnable()
        {
            base.OnEnable();
            struggle.Join(this);
        }

        /// <summary>
        /// A disabled stream must leave the list, or the other one would go on holding a place
        /// there for an effect that is gone.
        /// </summary>
        protected override void OnDisable()
        {
            struggle.Leave(this);
            base.OnDisable();
        }

        /// <summary>
        /// Runs for both streams, and both work out the point from the same ordered pair, so their
        /// beams end at one place. Alone, a stream points along its object's own forward direction.
        /// </summary>
        protected override void OnUpdate() =>
            Stream.To = struggle.Both is { } both
                ? Meeting(both.First, both.Second)
                : Transform.Position + Vector3.Transform(Vector3.UnitZ, Transform.Rotation) * Alone;

        /// <summary>Neither gives way: it sways between them.</summary>
        private static Vector3 Meeting(Surge first, Surge second)
        {
            // Takes the age of the first for both, or the two ends would drift apart. The slow
            // sway and the quick tremble add up to at most .095, so the point stays between 40.5
            // and 59.5 percent of the way.
            var sway = .07f * MathF.Sin(first.Age * 2.3f) + .025f * MathF.Sin(first.Age * 11);
            return Vector3.Lerp(first.Transform.Position, second.Transform.Position, .5f + sway);
        }

        public override void Build(FreeMesh mesh, Camera camera)
        {
            // Both streams get here, but only the first goes on; otherwise the light of the
            // meeting would be drawn twice.
            if (struggle.Both is not { } both || both.First != this)
                return;
            var brush = new Brush(mesh, camera) { IsAboveGround = true };
            var place = Stream.To;
            // Flicker changes 24 times a second and serves as the seed for the sparks. Within one
            // step their shape holds still, also when several cameras draw it.
            var (flicker, pulse) = ((int)(Age * 24), 1 + .12f * MathF.Sin(Age * 31));
            var (one, other) = (Stream.Color, both.Second.Stream.Color);
            brush.Glow(place, 1.1f * pulse, Color.Lerp(one, other, .5f).WithAlpha(.8f));
            // What cannot go on flies off sideways, each colour back to where it came from.
            var along = Vector3.Normalize(both.Second.Transform.Position - Transform.Position);
            for (var i = 0; i < Splashes; i++)
            {
                var isBack = i % 2 == 0;
                // Each spark gets its own slice of about 26 degrees and a chance place within it,
                // so they look irregular but never bunch on one side.
                var (sin, cos) = MathF.SinCos((i + Chance.At(flicker, i)) * MathF.Tau / Splashes);
                var way = Vector3.Normalize(brush.Right * cos + brush.Up * sin + along * (isBack ? -.5f : .5f));
                var tint = Color.Lerp(isBack ? one : other, Color.White, .35f);
                brush.Band([
                    new(place, .05f, Color.White),
                    new(place + way * (.28f + .2f * Chance.At(flicker, i + 40)), .03f, tint),
                    new(place + way * (.45f + .5f * Chance.At(flicker, i + 80)), 0, tint),
                ]);
            }
            // From the widest star to the narrowest: the second stream's colour outside, the first
            // one's within and white at the heart. The added 3 and 5 keep their shapes from being
            // alike at the same moment.
            brush.Star(place, .46f * pulse, 11, other, flicker, .5f);
            brush.Star(place, .38f * pulse, 9, one, flicker + 3, .5f);
            brush.Star(place, .27f * pulse, 9, Color.White, flicker + 5, .55f);
        }
    }

    /// <summary>A shot that still grows before it flies.</summary>
    private sealed class Orb : Effect
    {
        private const float Growing = .6f;

        public Orb() => (Loops, Duration) = (true, 10);

        public Color Color { get; init; }
        public float Size { get; init; }

        public override void Build(FreeMesh mesh, Camera camera)
        {
            if (!IsPlaying)
                return;
            var brush = new Brush(mesh, camera);
            var place = Transform.Position;
            // Grows quickly at first and then settles: half of the time gives 1 - .5 * .5 = 75
            // percent, and from .6 seconds on it is full.
            var grown = 1 - MathF.Pow(1 - MathF.Min(1, Time / Growing), 2);
            // Trembles by 6 percent around its size, between .282 and .318 metres for a full ball
            // of .3. The glows take their width from the same radius and so tremble with it.
            var radius = Size * grown * (1 + .06f * MathF.Sin(Time * 40));
            brush.Glow(place, radius * 3, Color.WithAlpha(.7f));
            brush.Ball(place, radius, Color.Lerp(Color, Color.White, .9f), Color, (int)(Time * 16));
            brush.Glow(place, radius * .95f, Color.White.WithAlpha(.6f));
        }
    }
}
