namespace Vortan.Game.StartUp;

/// <summary>What letters and confetti do.</summary>
public enum PaperWay
{
    None,
    Wind,

    /// <summary>The wind dies down: they come to rest in the air.</summary>
    Stop,
    Fall,
}

/// <summary>Letters and confetti in the air: with the wind, or straight down once it has stopped. Where they are follows from the time.</summary>
public sealed class PaperFlight : Component
{
    private const int Letters = 46,
        Confetti = 300;
    private const float WindSpeed = 2.6f,
        FallSpeed = .85f,
        SecondsToStop = 1.1f;
    private static readonly Vector3 room = new(14, 7, 9),
        sway = new(0, .09f, .05f);

    /// <summary>Two rooms full of paper each.</summary>
    private SceneObject[] blown = [],
        falling = [];
    private SceneObject fallen = null!;

    protected override void OnCreate()
    {
        blown = Rooms(Sheets(Letters, Confetti));
        // All that was in the air comes down at once.
        falling = Rooms(Sheets(Letters * 2, Confetti * 3));
        fallen = Sheets(Letters * 4, Confetti * 3, isLying: true).ToObject("fallen", Owner);
    }

    private SceneObject[] Rooms(PaperMesh sheets) => [sheets.ToObject("sheets", Owner), sheets.ToObject("sheets", Owner)];

    /// <summary>Two equal rooms full of paper follow each other, so that it never ends.</summary>
    public void Show(PaperWay way, float time, Vector3 place)
    {
        foreach (var sheets in blown)
            sheets.Active = way is PaperWay.Wind or PaperWay.Stop;
        foreach (var sheets in falling)
            sheets.Active = way == PaperWay.Fall;
        fallen.Active = way == PaperWay.Fall;
        fallen.Transform.LocalPosition = place with { Y = .03f };
        var (step, speed) =
            way == PaperWay.Fall ? (new Vector3(0, -room.Y, 0), FallSpeed / room.Y) : (new Vector3(room.X, .8f, 0), WindSpeed / room.X);
        if (way == PaperWay.Stop)
            time = Math.Min(time, SecondsToStop) * (1 - Math.Min(time, SecondsToStop) / SecondsToStop / 2);
        var share = time * speed % 1;
        foreach (var (behind, sheets) in (way == PaperWay.Fall ? falling : blown).Index())
            sheets.Transform.LocalPosition = place + step * (share - behind);
    }

    private static PaperMesh Sheets(int letters, int confetti, bool isLying = false)
    {
        var (mesh, random) = (new PaperMesh(), new Random(9));
        uint[] bright = [Tint.Lime, Tint.Coral, Tint.Gold, Tint.Aqua, Tint.White];
        for (var i = 0; i < letters + confetti; i++)
        {
            var place = (new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) - new Vector3(.5f)) * room;
            var turn = Turn.Degrees(random.Next(-50, 50), random.Next(360), random.Next(-35, 35));
            var phase = random.NextSingle() * 6;
            if (isLying)
                (place.Y, turn) = (.001f * (i % 9), Turn.Degrees(90, random.Next(360), 0));
            if (i < letters)
                mesh.Letter(place, turn, phase, isLying ? default : sway);
            else
                mesh.Sheet(place, turn, new(.048f, .030f), bright[i % bright.Length], phase, isLying ? default : sway);
        }
        return mesh;
    }
}
