using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Stages.Scenery;

namespace Vortan.Content.Stages;

/// <summary>Those who came to watch, and what they stand on, lean on and buy from.</summary>
public static class Townsfolk
{
    /// <summary>A round floor with a hole: wooden decks and stone steps around the ring.</summary>
    public static void Stand(
        this StageBuilder stage,
        float from,
        float to,
        float height,
        uint[] tops,
        uint side,
        int parts = 36,
        float deep = .55f
    )
    {
        for (var i = 0; i < parts; i++)
        {
            Vector3 At(int step, float distance, float y) => Around((i + step) / (float)parts, distance, y);
            stage.Face(tops[i % tops.Length], At(0, from, height), At(0, to, height), At(1, to, height), At(1, from, height));
            stage.Face(side, At(0, from, height - deep), At(0, from, height), At(1, from, height), At(1, from, height - deep));
        }
    }

    /// <summary>A rail on posts that keeps people out of the ring.</summary>
    public static void Rail(this StageBuilder stage, float distance, float ground, uint post, uint rail, int parts = 30)
    {
        for (var i = 0; i < parts; i++)
        {
            var (turn, middle) = (Euler(0, (i + .5f) * 360 / parts, 0), Around((i + .5f) / parts, distance, ground));
            stage.Prism(Around(i / (float)parts, distance, ground), .07f, .78f, post, post, 6, bevel: .01f);
            stage.Box(middle + Vec(0, .66f, 0), Vec(distance * Turn / parts, .11f, .08f), rail, turn);
        }
    }

    /// <summary>People in a row around the ring, in twos and threes with a gap here and there.</summary>
    /// <remarks>Call this last: people only stand where there is nothing yet.</remarks>
    /// <param name="isFree">Whether people can stand at these turns: gates and views stay open.</param>
    public static void Crowd(
        this StageBuilder stage,
        int seed,
        float distance,
        float ground,
        uint[] clothes,
        int count = 40,
        Func<float, bool>? isFree = null
    )
    {
        var random = new Random(seed);
        for (var i = 0; i < count; i++)
        {
            var turns = (i + .5f * random.NextSingle()) / count;
            var (size, back, phase, look) = (
                1.28f + .14f * random.NextSingle(),
                .5f * random.NextSingle(),
                random.NextSingle() * 40,
                random.Next(1 << 20)
            );
            // Rows behind each other have following seeds: they begin at opposite ends of the list.
            var who = Onlooker.Townsfolk[(i + seed * 8) % Onlooker.Townsfolk.Length];
            var (foot, reach) = (Around(turns, distance + back, ground), who.With == Companion.Dog ? .6f : .25f);
            if (
                i % 9 == 8
                || isFree?.Invoke(turns) == false
                || stage.Touches(foot + Vec(-reach, .6f, -reach), foot + Vec(reach, 1.6f, reach))
            )
                continue;
            who.Stand(stage, foot, size, phase, clothes[look % clothes.Length], clothes[(look / 7 + 1) % clothes.Length], look);
        }
    }

    /// <summary>One of the townsfolk; the same look is always the same person.</summary>
    public static void Person(this StageBuilder stage, Vector3 foot, float size, float phase, uint cloth, uint second, int look) =>
        Onlooker.Townsfolk[look % Onlooker.Townsfolk.Length].Stand(stage, foot, size, phase, cloth, second, look);

    /// <summary>A counter under a striped awning, with a seller and goods.</summary>
    public static void Stall(this StageBuilder stage, Vector3 foot, uint cloth, uint goods, int look, uint wood = 0xB8865C)
    {
        const int Stripes = 7;
        const float Half = 1.35f;
        var turn = Engine.Turn.Towards(-Vector3.Normalize(foot with { Y = 0 }));
        Vector3 At(float x, float y, float z) => foot + Vector3.Transform(Vec(x, y, z), turn);
        stage.Box(At(0, .48f, .55f), Vec(Half * 1.9f, .96f, .55f), wood, turn);
        stage.Box(At(0, .99f, .55f), Vec(Half * 2.05f, .09f, .75f), MixHex(wood, 0xFFFFFF, .35f), turn);
        foreach (var x in (float[])[-Half, Half])
        foreach (var z in (float[])[-.75f, .85f])
            stage.Prism(At(x, 0, z), .055f, 2.5f - z * .25f, MixHex(wood, 0xFFFFFF, .2f), wood, 5, bevel: .01f);
        for (var i = 0; i < Stripes; i++)
        {
            var (left, right) = (Mix(-Half - .15f, Half + .15f, i / (float)Stripes), Mix(-Half - .15f, Half + .15f, (i + 1f) / Stripes));
            var color = i % 2 == 0 ? cloth : 0xFFF6EA;
            stage.Cloth(color, At(left, 2.20f, 1.15f), At(right, 2.20f, 1.15f), At(right, 2.80f, -.85f), At(left, 2.80f, -.85f));
            stage.Flying(
                i,
                at => at.Y < foot.Y + 2.1f ? Vector3.Transform(Vec(0, 0, -.14f), turn) : default,
                () =>
                    stage.Cloth(
                        MixHex(color, 0x5A3A80, .12f),
                        At(left, 2.20f, 1.15f),
                        At(left, 1.98f, 1.31f),
                        At((left + right) / 2, 1.88f, 1.31f),
                        At(right, 1.98f, 1.31f),
                        At(right, 2.20f, 1.15f)
                    )
            );
        }
        for (var i = 0; i < 6; i++)
            stage.Ball(
                At((i - 2.5f) * .40f, 1.13f, .5f + i % 2 * .16f),
                new Vector3(.135f),
                i % 3 == 0 ? MixHex(goods, 0xFFFFFF, .4f) : goods,
                6
            );
        stage.Person(At(.2f, .05f, -.15f), 1.35f, look, cloth, 0xFFF6EA, look);
    }

    /// <summary>A kite on its string, with a tail of bows.</summary>
    public static void Kite(this StageBuilder stage, Vector3 place, float size, uint color, uint second, float lean = .35f)
    {
        var turn = Engine.Turn.Towards(-Vector3.Normalize(place with { Y = 0 })) * Euler(0, 0, lean * 60);
        Vector3 At(float x, float y, float z = 0) => place + Vector3.Transform(Vec(x, y, z) * size, turn);
        // Kites need wind: without it they stay out of sight, below.
        stage.Flying(
            place.X + place.Z,
            _ => Vec(0, -place.Y - 7, 0),
            () =>
            {
                Vector3 top = At(0, 1.1f),
                    left = At(-.72f, .25f),
                    right = At(.72f, .25f),
                    foot = At(0, -1.2f),
                    middle = At(0, .25f, .12f);
                stage.Cloth(color, top, left, middle);
                stage.Cloth(second, top, middle, right);
                stage.Cloth(second, left, foot, middle);
                stage.Cloth(color, middle, foot, right);
                stage.Cloth(0xF0E8FF, At(-.012f, -1.2f), At(.012f, -1.2f), At(.012f, -3.0f), At(-.012f, -3.0f));
                for (var bow = 0; bow < 4; bow++)
                {
                    var y = -1.55f - bow * .42f;
                    var x = .16f * MathF.Sin(bow * 1.9f);
                    stage.Cloth(
                        bow % 2 == 0 ? second : color,
                        At(x - .20f, y + .10f),
                        At(x - .20f, y - .10f),
                        At(x + .20f, y + .10f),
                        At(x + .20f, y - .10f)
                    );
                }
            }
        );
    }
}
