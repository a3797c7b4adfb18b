/*
 * Draws the letter, its kite, the wind's letters, shooting stars, the light of the answer and the
 * kites that come back. OnUpdate only advances two clocks, time and drift; Build computes every
 * shape anew from these clocks and the properties that others set, and keeps nothing for the next
 * call. Things that look random take their numbers from Chance.At by a fixed series and their
 * index, and hold their course only because equal arguments give equal numbers. Letter and Diamond
 * are the shared shapes, used by the own kite and by those who come home.
 */
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;
using Chance = Vortan.Engine.Drawing.Effects.Chance;

namespace Vortan.Game.Draws.Production;

/// <summary>What moves in the air over the pier: the letter, its kite, the wind with other letters, stars, and the light of an
/// answer.</summary>
public sealed class NightSky : FreeRenderer
{
    /// <summary>
    /// Letters is the count at full Wind and is never passed; Stars is the count at Falling 1.
    /// MostHome limits both how many of Home are drawn and how they are spaced, so entries after
    /// the twelfth are not shown.
    /// </summary>
    private const int Letters = 44,
        Stars = 16,
        Rays = 9,
        LineSteps = 14,
        MostHome = 12;
    /// <summary>
    /// Depth of the shooting stars and of the light; kites that come home start at .8 of it, which
    /// is -36.8.
    /// </summary>
    private const float Sea = -46,
        // The kite's height beside the sender; then it flies away from the camera.
        Pulled = 2.4f;

    private static readonly Color paper = Color.Hex(0xFFFDF9),
        fold = Color.Hex(0xCFC4E6),
        seal = Color.Hex(Tint.Coral),
        inkColor = Color.Hex(Tint.Night600);
    private static readonly Color kiteLight = Color.Hex(Tint.Lime),
        kiteDark = Color.Hex(Tint.Coral),
        lineColor = Color.Hex(0xEDE6FF, .85f);
    /// <summary>
    /// Read with i % aurora.Length, so any number of colours will do except none.
    /// </summary>
    private static readonly Color[] aurora = [.. Emblem.Rarities[2].Select(static color => Color.Hex(color))];

    /// <summary>
    /// drift is summed up frame by frame because its pace depends on Wind. Computed as time
    /// multiplied by a pace, each change of Wind would make all letters jump to other places.
    /// </summary>
    private float time,
        drift;

    /// <summary>The courier's hands, from which the line runs; null before the courier is there.</summary>
    public Transform? Hand { get; set; }
    /// <summary>
    /// May be null even when Hand is set; the letter then lies at Hand alone.
    /// </summary>
    public Transform? OtherHand { get; set; }

    /// <summary>How far the letter is folded, and how strongly the line is pulled; 0 to 1.</summary>
    public float Folded { get; set; }
    public float Pull { get; set; }

    /// <summary>Metres over the pier; without any the letter is still in hand.</summary>
    public float Kite { get; set; }
    /// <summary>
    /// Frees the line's lower end from the hand and puts out the glow there.
    /// </summary>
    public bool IsLetGo { get; set; }
    /// <summary>
    /// Sets how many letters fly, how fast, and how steeply they rise. Their number stops growing
    /// at 1, their speed doesn't.
    /// </summary>
    public float Wind { get; set; }
    /// <summary>
    /// Share of Stars in the sky; the count is rounded up, so the smallest value above 0 already
    /// shows one.
    /// </summary>
    public float Falling { get; set; }
    /// <summary>
    /// At .01 or less no light is drawn. Above 1 the rays still grow longer, but not more opaque.
    /// </summary>
    public float Shine { get; set; }
    public Color ShineColor { get; set; } = Color.White;
    public bool IsAurora { get; set; }

    /// <summary>Those who come back, by the colour of what they bring, and how near they are: 0 to 1.</summary>
    public IReadOnlyList<Color> Home { get; set; } = [];
    /// <summary>
    /// At 0 nobody in Home is drawn. NightPier also reads it, to turn the sender from the kite to
    /// the camera.
    /// </summary>
    public float Coming { get; set; }

    public override int Stage => Engine.Stage.Particles;

    /// <summary>Where the kite stands, seen from the pier's middle.</summary>
    public Vector3 KitePlace =>
        new Vector3(.94f + Kite * .04f, 1.75f + Kite, .7f - Math.Max(0, Kite - Pulled) * .46f) + Sway(1.3f, .12f + .03f * Kite);

    protected override void OnUpdate()
    {
        time += World.Clock.Delta;
        // From 1.5 a second in still air to 10.5 at Wind 1.
        drift += World.Clock.Delta * (1.5f + 9 * Wind);
    }

    public override void Build(FreeMesh mesh, Camera camera)
    {
        var brush = new Brush(mesh, camera);
        Answer(brush);
        ShootingStars(brush);
        OtherLetters(mesh, brush);
        for (var i = 0; i < Math.Min(Home.Count, MostHome) && Coming > 0; i++)
            ComeHome(mesh, brush, i);
        // Sky, stars and other letters need no hand; only the own letter and kite wait for one.
        if (Hand == null)
            return;
        var hand = Hand.Position;
        // Exactly one of the two branches draws the letter: up to .05 it lies between the hands
        // and shrinks from .125 to .0875 as it is folded, above that OwnKite hangs it, closed,
        // under the kite.
        if (Kite <= .05f)
            Letter(
                mesh,
                brush,
                // Behind the fingers that hold it.
                (hand + (OtherHand?.Position ?? hand)) / 2
                    + new Vector3(0, .02f, -.03f),
                .125f * (1 - .3f * Folded),
                .1f * MathF.Sin(time * 2),
                brush.Right,
                Folded
            );
        else
            OwnKite(mesh, brush, hand);
    }

    /// <summary>
    /// Up and down runs 1.4 times as fast as sideways, so the path wanders instead of circling. It
    /// stays within width to the sides and .6 of width in height.
    /// </summary>
    private Vector3 Sway(float pace, float width) => new(width * MathF.Sin(time * pace), width * .6f * MathF.Cos(time * pace * 1.4f), 0);

    private void OwnKite(FreeMesh mesh, in Brush brush, Vector3 hand)
    {
        var place = Transform.Position + KitePlace;
        // Grows with the height, which makes up for some of the distance: .34 at the start, .69 at
        // Kite 10.
        var size = .34f + Kite * .035f;
        Diamond(mesh, brush, place, size, .35f + .2f * MathF.Sin(time * 2.1f), kiteLight, kiteDark, 1);
        // The letter's half height is .34 * .7, about .24 of size, so its upper edge hangs near
        // 1.26 sizes below the middle, clear of the diamond's foot at 1.15.
        var letter = place - brush.Up * size * 1.5f;
        Letter(mesh, brush, letter, size * .34f, .3f * MathF.Sin(time * 3), brush.Right, 1);
        // Let go, the line only trails behind; before that it is as straight as it is pulled.
        var end = IsLetGo ? place + new Vector3(-.9f, -size * 5, .5f) : hand;
        // One point more than steps, so that both ends are included: the first at the kite, the
        // last at the hand or the loose end.
        Span<BandPoint> way = stackalloc BandPoint[LineSteps + 1];
        for (var i = 0; i <= LineSteps; i++)
        {
            var t = i / (float)LineSteps;
            // While held, the sine is 0 at both ends, so the line stays fastened to kite and hand
            // and sags between them: by .5 in the middle at Pull 0, .25 at Pull .5, not at all at
            // 1. Let go, the swing grows with t, so only the kite's end is fixed.
            var slack = IsLetGo ? .5f * MathF.Sin(time * 5 + t * 7) * t : -(1 - Pull) * .5f * MathF.Sin(t * MathF.PI);
            way[i] = new(
                Vector3.Lerp(place, end, t) + new Vector3(IsLetGo ? slack : 0, IsLetGo ? 0 : slack, 0),
                .006f + Kite * .0006f,
                lineColor
            );
        }
        brush.Band(way);
        if (Pull > 0 && !IsLetGo)
            brush.Glow(hand, .25f + .5f * Pull, kiteLight.WithAlpha(.55f * Pull));
    }

    /// <summary>Two colours, a cross of spars, and a tail with bows.</summary>
    private void Diamond(FreeMesh mesh, in Brush brush, Vector3 place, float size, float lean, Color light, Color dark, float alpha)
    {
        // Up and side are turned together by lean, so they stay at right angles and the kite keeps
        // its shape.
        var (sin, cos) = MathF.SinCos(lean);
        Vector3 up = brush.Up * cos + brush.Right * sin,
            side = brush.Right * cos - brush.Up * sin;
        Vector3 top = place + up * size,
            right = place + side * size * .68f + up * size * .22f,
            left = place - side * size * .68f + up * size * .22f,
            foot = place - up * size * 1.15f;
        light = light.WithAlpha(alpha);
        dark = dark.WithAlpha(alpha);
        var (lighter, darker) = (
            Color.Lerp(light, Color.White, .35f).WithAlpha(alpha),
            Color.Lerp(dark, Color.Black, .18f).WithAlpha(alpha)
        );
        // As high as the left and right corners, .22 of size above place: here the spars cross and
        // all four triangles meet.
        var middle = place + up * size * .22f;
        mesh.Triangle(new(top, default, lighter), new(left, default, lighter), new(middle, default, lighter));
        mesh.Triangle(new(top, default, dark), new(middle, default, dark), new(right, default, dark));
        mesh.Triangle(new(left, default, light), new(foot, default, light), new(middle, default, light));
        mesh.Triangle(new(middle, default, darker), new(foot, default, darker), new(right, default, darker));
        Span<BandPoint> tail = stackalloc BandPoint[9];
        for (var i = 0; i < tail.Length; i++)
        {
            var t = i / (tail.Length - 1f);
            // Both sideways terms are multiplied by t, so the tail begins exactly at the foot and
            // swings most at its end.
            tail[i] = new(
                foot - up * size * 1.5f * t - side * size * (.28f * MathF.Sin(time * 6 - t * 6) * t + .5f * t * t),
                size * .035f,
                dark
            );
        }
        brush.Band(tail);
        // Bows sit at points 2, 5 and 8, the last one on the tail's tip; the middle one takes the
        // light colour.
        for (var bow = 2; bow < tail.Length; bow += 3)
            brush.Star(tail[bow].Position, size * .15f, 4, bow == 5 ? light : dark, bow);
    }

    /// <summary>
    /// Size is half the letter's width, and its half height is .7 of that. Closed runs from 0, open
    /// with writing, to 1, shut and sealed.
    /// </summary>
    private void Letter(FreeMesh mesh, in Brush brush, Vector3 center, float size, float turn, Vector3 side, float closed)
    {
        var (sin, cos) = MathF.SinCos(turn);
        Vector3 x = side * cos * size + brush.Up * sin * size,
            y = (brush.Up * cos - side * sin) * size * .7f;
        if (closed > 0)
            brush.Glow(center, size * 3.4f, paper.WithAlpha(.3f * closed));
        mesh.Quad(
            new(center - x - y, default, paper),
            new(center + x - y, default, paper),
            new(center + x + y, default, paper),
            new(center - x + y, default, paper)
        );
        // A name, some words, and then the flap comes down over them. They are on the reader's side and shine through the paper.
        for (var line = 0; line < 3 && closed < .7f; line++)
        {
            // Rows lie at .45, .03 and -.39 of the half height. The ink fades as the letter
            // closes, from .3 to about .09 at .7, where the loop stops drawing it, so the words
            // don't vanish with a jerk.
            var (row, ink) = (center + y * (.45f - .42f * line), inkColor.WithAlpha(.3f * (1 - closed)));
            // Each row starts at .68 on the same side. The first, the name, ends at .05 before the
            // middle; the others run past it, to -.46 and -.26.
            brush.Band([new(row + x * .68f, size * .035f, ink), new(row - x * (line == 0 ? -.05f : .66f - .2f * line), size * .035f, ink)]);
        }
        // At closed 0 the tip lies on the upper edge and the flap has no area; at 1 it is .15 of
        // the half height below the centre.
        var tip = center + y * (1 - 1.15f * closed);
        mesh.Triangle(new(center - x + y, default, fold), new(center + x + y, default, fold), new(tip, default, fold));
        if (closed > .85f)
            brush.Star(tip, size * .2f, 5, seal, 3, .8f);
    }

    /// <summary>The ninth wind is not seen, but what it carries is.</summary>
    private void OtherLetters(FreeMesh mesh, in Brush brush)
    {
        const float width = 34;
        // Wind .5 gives 22 letters. New ones are added at the end of the numbering, so those
        // already flying stay where they are.
        var count = (int)(Letters * Math.Min(1, Wind));
        for (var i = 0; i < count; i++)
        {
            // The remainder brings a letter that leaves at +17 back in at -17. Each has its own
            // pace, .6 to 1.4 times drift, so they don't travel as a block.
            var (x, y, z) = (
                (Chance.At(5, i) * width + drift * (.6f + .8f * Chance.At(6, i))) % width - width / 2,
                .6f + 15 * Chance.At(7, i),
                -2.5f - 20 * Chance.At(8, i)
            );
            // The wind lifts letters more the further they have come: nothing at the left edge,
            // about 4 at the right edge at Wind 1.
            var place = Transform.Position + new Vector3(x, y + .5f * MathF.Sin(drift * .35f + i) + Wind * .12f * (x + width / 2), z);
            var flutter = drift * (.5f + Chance.At(9, i)) + i;
            var (sin, cos) = MathF.SinCos(flutter);
            var size = .13f + .1f * Chance.At(10, i);
            // Looks like tumbling without a real turn in space: the height follows the cosine, and
            // at 0 both vectors are parallel, so the letter is seen edge-on.
            Vector3 side = brush.Right * size,
                up = (brush.Up * cos + brush.Right * sin * .4f) * size * .72f;
            var color = Color.Lerp(fold, paper, .5f + .5f * cos).WithAlpha(.92f);
            mesh.Quad(
                new(place - side - up, default, color),
                new(place + side - up, default, color),
                new(place + side + up, default, color),
                new(place - side + up, default, color)
            );
        }
        // Reserved once outside the loop, because stackalloc memory is given back only when the
        // method returns.
        Span<BandPoint> streak = stackalloc BandPoint[3];
        for (var i = 0; i < count / 2; i++)
        {
            var x = (Chance.At(15, i) * width + drift * 1.7f) % width - width / 2;
            var place = Transform.Position + new Vector3(x, 1 + 13 * Chance.At(17, i), -4 - 14 * Chance.At(18, i));
            // Streaks become longer and clearer with Wind; in still air there are none, as count
            // is 0.
            var (length, color) = (1.2f + 2.4f * Wind, Color.White.WithAlpha(.22f * Wind));
            (streak[0], streak[1], streak[2]) = (
                new(place, 0, color),
                new(place + new Vector3(length * .7f, .1f * length, 0), .018f, color),
                new(place + new Vector3(length, .18f * length, 0), 0, color)
            );
            brush.Band(streak, 1, Edge.Band);
        }
    }

    private void ShootingStars(in Brush brush)
    {
        var count = (int)MathF.Ceiling(Stars * Falling);
        Span<BandPoint> tail = stackalloc BandPoint[3];
        for (var i = 0; i < count; i++)
        {
            // The whole part counts a star's falls, the rest is how far the present one has come:
            // 3.25 is a quarter of the way through fall 3.
            var turn = time * (.55f + .3f * Chance.At(31, i)) + Chance.At(32, i);
            var (round, share) = ((int)turn, turn % 1);
            // The round is part of the series number, so each fall starts elsewhere but keeps its
            // start until it is over.
            var start = new Vector3(-34 + 68 * Chance.At(33 + round, i), 27 + 22 * Chance.At(34 + round, i), Sea);
            var way = new Vector3(16, -11, 0);
            // 0 at both ends of a fall, which hides the leap to the next start.
            var fade = MathF.Sin(share * MathF.PI);
            var (head, color) = (
                Transform.Position + start + way * share,
                Color.Lerp(Color.White, aurora[i % aurora.Length], IsAurora ? .5f : .15f).WithAlpha(fade)
            );
            (tail[0], tail[1], tail[2]) = (
                new(head - way * .34f * fade, 0, color.WithAlpha(0)),
                new(head - way * .05f, .13f, color),
                new(head, 0, color)
            );
            brush.Band(tail, 1, Edge.Band);
            brush.Glow(head, .9f * fade, color.WithAlpha(.8f * fade));
        }
    }

    /// <summary>Light behind the islands: a glow and rays; in all colours it becomes a curtain over the whole sky.</summary>
    private void Answer(in Brush brush)
    {
        if (Shine <= .01f)
            return;
        var foot = Transform.Position + new Vector3(0, 1, Sea);
        brush.Glow(foot, 15 + 15 * Shine, ShineColor.WithAlpha(Math.Min(.6f, .5f * Shine)));
        brush.Glow(foot, 3 + 5 * Shine, Color.Lerp(ShineColor, Color.White, .6f).WithAlpha(Math.Min(.9f, Shine)));
        Span<BandPoint> ray = stackalloc BandPoint[6];
        for (var i = 0; i < Rays; i++)
        {
            // Spread runs from -4 to 4 over the nine rays, and strength flickers between 0 and 1,
            // shifted for each ray.
            var (spread, strength) = (i - (Rays - 1) / 2f, .5f + .5f * MathF.Sin(time * 1.3f + i * 2.1f));
            var tint = IsAurora ? aurora[i % aurora.Length] : ShineColor;
            for (var k = 0; k < ray.Length; k++)
            {
                var t = k / (ray.Length - 1f);
                var wave = IsAurora ? 2.2f * MathF.Sin(t * 3 + time * .9f + i) : 0;
                // Rays fan out from 1.2 apart at the foot to 5.4 at the top, or 7.7 as a curtain.
                // They fade to nothing at the tip, so no upper edge shows.
                ray[k] = new(
                    foot + new Vector3(spread * (1.2f + (IsAurora ? 6.5f : 4.2f) * t) + wave, (IsAurora ? 40 : 26) * Shine * t, 0),
                    (.5f + (IsAurora ? 3.4f : 1.5f) * t) * (.6f + .4f * strength),
                    tint.WithAlpha(.42f * Math.Min(1, Shine) * (.35f + .65f * strength) * (1 - t))
                );
            }
            brush.Band(ray, 1, Edge.Band);
        }
    }

    private void ComeHome(FreeMesh mesh, in Brush brush, int i)
    {
        // Not all at once: each has its own start, and all are there at the end.
        var start = .45f * Chance.At(51, i);
        // With start .3 and Coming .6 the way is .3 / .7, about .43. At Coming 1 it is 1 for every
        // start.
        var way = Math.Clamp((Coming - start) / (1 - start), 0, 1);
        if (way <= 0)
            return;
        // Slow at both ends: a quarter of the way gives about .16, half gives .5.
        var near = way * way * (3 - 2 * way);
        // Spreads the kites evenly and in balance around 0: four stand at -.75, -.25, .25 and .75,
        // a single one in the middle.
        var side = (i + .5f) / Math.Min(Home.Count, MostHome) * 2 - 1;
        var from = new Vector3(side * 5, 3, Sea * .8f);
        // They end in an arch, highest in the middle; every second one is .35 higher, and three
        // depths in turn keep neighbours from overlapping so much.
        var to = new Vector3(side * 2.7f, 3.1f + 1.25f * MathF.Cos(side * 2.2f) + .35f * (i % 2), -1.4f - .6f * (i % 3));
        // The weaving and the high arc both reach 0 on arrival, so each kite ends at its own place
        // with only the small sway left.
        var place =
            Transform.Position
            + Vector3.Lerp(from, to, near)
            + new Vector3(MathF.Sin(way * 9 + i) * (1 - near) * 3, MathF.Sin(way * MathF.PI) * 5, 0)
            + Sway(1.6f + .1f * i, .08f);
        brush.Glow(place, .8f, Home[i].WithAlpha(.38f));
        Diamond(mesh, brush, place, .34f, .3f * MathF.Sin(time * 2 + i), Color.Lerp(Home[i], Color.White, .3f), Home[i], 1);
    }
}
