using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Stages.Scenery;

namespace Vortan.Content.Stages;

/// <summary>Those who came to watch, and what they stand on, lean on and buy from.</summary>
public static class Townsfolk
{
    private static readonly uint[] skins = [0xF6D3B8, 0xE0AC86, 0xB87C58, 0x8A5A40, 0xF2C8A4],
        hairs = [0x4A3038, 0x9A5A3A, 0xE8B45A, 0xC8553A, 0xDAD6E6, 0x3A3E66];

    /// <summary>A round floor with a hole: wooden decks and stone steps around the ring.</summary>
    public static void Stand(this StageBuilder stage, float from, float to, float height, uint[] tops, uint side, int parts = 36)
    {
        for (var i = 0; i < parts; i++)
        {
            Vector3 At(int step, float distance, float y) => Around((i + step) / (float)parts, distance, y);
            stage.Face(tops[i % tops.Length], At(0, from, height), At(0, to, height), At(1, to, height), At(1, from, height));
            stage.Face(side, At(0, from, height - .55f), At(0, from, height), At(1, from, height), At(1, from, height - .55f));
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
    /// <param name="isFree">Whether somebody may stand at these turns.</param>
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
                1.12f + .34f * random.NextSingle(),
                .5f * random.NextSingle(),
                random.NextSingle() * 40,
                random.Next(1 << 20)
            );
            if (i % 9 == 8 || isFree?.Invoke(turns) == false)
                continue;
            Person(
                stage,
                Around(turns, distance + back, ground),
                size,
                phase,
                clothes[look % clothes.Length],
                clothes[(look / 7 + 1) % clothes.Length],
                look
            );
        }
    }

    /// <summary>Somebody small and round, seen from across the ring. His arms go up when he cheers.</summary>
    public static void Person(this StageBuilder stage, Vector3 foot, float size, float phase, uint cloth, uint second, int look)
    {
        const float Shoulder = .80f,
            Arm = .36f;
        var turn = Engine.Turn.Towards(-Vector3.Normalize(foot with { Y = 0 }));
        var (skin, hair) = (skins[look % skins.Length], hairs[look / 5 % hairs.Length]);
        Vector3 At(float x, float y, float z) => foot + Vector3.Transform(Vec(x, y, z) * size, turn);
        var jump = Vec(0, .24f, 0) * size;
        stage.Alive(
            phase,
            _ => jump,
            () =>
            {
                stage.Prism(foot, .17f * size, .84f * size, cloth, cloth, 7, 1.5f, bevel: .05f);
                stage.Prism(At(0, .76f, 0), .19f * size, .11f * size, second, second, 7, bevel: .03f);
                stage.Ball(At(0, 1.05f, 0), new Vector3(.225f * size), skin, 10);
                stage.Ball(At(0, 1.12f, -.055f), Vec(.240f, .215f, .225f) * size, hair, 9);
                if (look % 4 == 0)
                    stage.Prism(At(0, 1.22f, -.02f), .36f * size, .05f * size, second, second, 9, bevel: .02f);
                if (look % 4 == 0)
                    stage.Prism(At(0, 1.25f, -.02f), .20f * size, .15f * size, second, second, 8, bevel: .04f);
                Face(stage, At, skin, hair, look);
            }
        );
        foreach (var side in (float[])[-1, 1])
            stage.Alive(
                phase,
                at => jump + Raised(at, side),
                () =>
                {
                    stage.Box(At(side * .25f, Shoulder - Arm * .45f, .03f), Vec(.10f, Arm * .9f, .11f) * size, cloth, turn);
                    stage.Box(At(side * .25f, Shoulder - Arm, .03f), Vec(.11f, .10f, .12f) * size, skin, turn);
                }
            );

        // The hand describes the way from the hip to above the head.
        Vector3 Raised(Vector3 at, float side)
        {
            var share = Math.Clamp((Shoulder * size + foot.Y - at.Y) / (Arm * size), 0, 1);
            return Vector3.Transform(Vec(side * .16f * share, 2.3f * Arm * share, .05f * share) * size, turn);
        }
    }

    /// <summary>Eyes with a light in them, brows, and one of three mouths: who stands at the rail is seen from close by.</summary>
    private static void Face(StageBuilder stage, Func<float, float, float, Vector3> at, uint skin, uint hair, int look)
    {
        const float Radius = .229f,
            Middle = 1.05f;
        const uint Ink = 0x2A1E3C;
        Vector3 On(float x, float y, float above = 0) =>
            at(x, y, MathF.Sqrt(Radius * Radius - x * x - (y - Middle) * (y - Middle)) + above);
        void Patch(uint color, float x, float y, float width, float height, float above = 0) =>
            stage.Face(
                color,
                On(x - width, y - height, above),
                On(x + width, y - height, above),
                On(x + width, y + height, above),
                On(x - width, y + height, above)
            );

        foreach (var x in (float[])[-.080f, .080f])
        {
            // Six corners are round enough for somebody across the ring.
            stage.Face(
                Ink,
                On(x - .027f, 1.026f),
                On(x - .015f, .986f),
                On(x + .015f, .986f),
                On(x + .027f, 1.026f),
                On(x + .015f, 1.066f),
                On(x - .015f, 1.066f)
            );
            Patch(0xFFFFFF, x - .008f, 1.042f, .007f, .009f, .004f);
            Patch(MixHex(hair, Ink, .45f), x * 1.08f, 1.098f, .034f, .008f);
        }
        // Lips from corner to corner: a smile, a small o, or a cheer.
        var (width, drop, depth) = (look / 3 % 3) switch
        {
            0 => (.062f, .030f, .013f),
            1 => (.026f, .008f, .034f),
            _ => (.060f, .014f, .046f),
        };
        var mouth = MixHex(skin, 0x6A1830, .78f);
        const int Steps = 3;
        Vector3 Lip(int step, float thick)
        {
            var x = step * 2f / Steps - 1;
            var bow = 1.06f - x * x;
            return On(x * width, .945f - bow * (drop + thick));
        }
        for (var step = 0; step < Steps; step++)
            stage.Face(mouth, Lip(step, depth), Lip(step + 1, depth), Lip(step + 1, 0), Lip(step, 0));
    }

    /// <summary>A counter under a striped awning, somebody behind it, and what he sells.</summary>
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
        // Without wind it lies where its string ends.
        stage.Flying(
            place.X + place.Z,
            _ => Vec(0, -place.Y, 0),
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
