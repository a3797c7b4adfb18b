using Vortan.Assets.Holders;
using Vortan.Engine.Drawing;
using Vortan.Game.Menus;

namespace Vortan.Game.StartUp;

/// <summary>How it all began, in a few pictures with a line each.</summary>
public sealed class OpeningFilm : Film
{
    private const float PictureSeconds = 5.5f, FadeSeconds = .7f, Growth = .1f;
    private const int FirstLine = 3100, MostPeople = 2;

    /// <summary>A place, and who stands in it.</summary>
    private sealed record Picture(Action<Painter> Paint, params int[] People);

    private static readonly Picture[] pictures =
    [
        new(p => { p.Day(21); p.Island(300, 760, 460, 3); p.Island(820, 1080, 340, 5); p.Island(210, 1290, 220, 8, .4f); }),
        new(p => { p.Day(4); p.Wind(80, 640, 900, 26, .5f); p.Wind(-40, 860, 1000, 18, .4f); p.Wind(200, 1080, 800, 22, .45f); p.Kite(700, 560, 130, Tint.Lime, Tint.Coral, 14); p.Kite(320, 880, 90, Tint.Gold, Tint.Aqua, -18); }),
        new(p => { p.Dawn(); p.Kite(260, 520, 110, Tint.Gold, Tint.Coral, 10); p.Kite(800, 660, 80, Tint.Lime, Tint.Aqua, -12); Confetti(p, 90, 11, drift: 30); }, CharacterID.TavrinZeth1_03_9003, CharacterID.DessimZeth1_01_9005),
        new(p => { p.Night(); Confetti(p, 130, 5, drift: 0); }),
        new(p => { p.Day(9); p.Island(240, 620, 300, 12, .3f); p.Island(900, 480, 220, 4, .4f); }, CharacterID.Ondri_01_9000),
    ];

    private readonly Task<Sprite>?[] paintings = new Task<Sprite>?[pictures.Length];
    private int told = -1;

    public required Image picture { get; init; }
    public required Image next { get; init; }
    public required ArtView[] people { get; init; }
    /// <summary>Fades what belongs to one picture.</summary>
    public required CanvasGroup content { get; init; }
    public required Text line { get; init; }

    public override float Duration => pictures.Length * PictureSeconds;

    public static OpeningFilm Build(UiKit ui)
    {
        Image Ground(string name) { var image = ui.Node(name).Add(new Image { CoversArea = true }); image.Owner.Rect.Stretch(); return image; }
        var (picture, next) = (Ground("picture"), Ground("next"));
        var line = ui.Label("", new TextStyle(46, 800) { Outline = 6 }, width: 800, align: Align.Center, height: 260);
        line.Overflow = Overflow.Wrap;
        var people = Enumerable.Range(0, MostPeople).Select(_ => ui.Art(936, 1300)).ToArray();
        var content = ui.Node("content", 0, 0, [.. people.Select(person => (Element)UiKit.At(person, .5f, 0, 0, 900)), UiKit.At(ui.Surface(Tiles.ShadeFromBelow, 2400, 840), .5f, 0, 0, 420), UiKit.At(line, .5f, 0, 0, 300)]);
        var film = ui.Node("film", 0, 0, picture, next, content);
        foreach (var part in new[] { content, film }) part.Rect.Stretch();
        return film.Add(new OpeningFilm { picture = picture, next = next, people = people, content = content.Add(new CanvasGroup()), line = line });
    }

    /// <summary>One picture grows slowly, and the next one comes through it.</summary>
    public override bool Show(float time)
    {
        var number = Math.Min((int)(time / PictureSeconds), pictures.Length - 1);
        var (age, isLast) = (time - number * PictureSeconds, number == pictures.Length - 1);
        var coming = isLast ? 0 : Math.Clamp(1 - (PictureSeconds - age) / FadeSeconds, 0, 1);
        var (now, later) = (Painting(number), isLast ? null : Painting(number + 1));
        if (!now.IsCompletedSuccessfully || coming > 0 && later is not { IsCompletedSuccessfully: true }) return false;
        (picture.Sprite, picture.Owner.Transform.LocalScale) = (now.Result, new(1 + Growth * age / PictureSeconds));
        next.Enabled = coming > 0;
        if (coming > 0) (next.Sprite, next.Color) = (later!.Result, Color.White.WithAlpha(coming));
        content.Alpha = Math.Abs(1 - 2 * coming);
        Tell(coming > .5f ? number + 1 : number);
        return true;
    }

    /// <summary>The moment at which the next picture begins to come, or the end.</summary>
    public float Next(float time)
    {
        var end = MathF.Floor(time / PictureSeconds + 1) * PictureSeconds;
        return end >= Duration ? Duration : Math.Max(time, end - FadeSeconds);
    }

    private void Tell(int number)
    {
        if (told == number) return;
        told = number;
        line.Content = Words.Of(World, Kind.TIT, FirstLine + number);
        var ids = pictures[number].People;
        foreach (var (i, person) in people.Index())
        {
            person.Owner.Active = i < ids.Length;
            if (i >= ids.Length) continue;
            person.Owner.Rect.AnchoredPosition = person.Owner.Rect.AnchoredPosition with { X = ids.Length == 1 ? 0 : i * 520 - 260 };
            person.Show(CharacterDetailedHolder.GetFigure(ids[i]));
        }
    }

    /// <summary>Large pictures are painted beside the game.</summary>
    private Task<Sprite> Painting(int number) => paintings[number] ??= Task.Run(() => Surfaces.Paint($"opening {number}", 1080, 1920, default, 0, (p, _) => pictures[number].Paint(p)));

    /// <summary>Little papers in the air: on their way, or straight down.</summary>
    private static void Confetti(Painter p, int count, int seed, float drift)
    {
        var random = new Random(seed);
        uint[] colors = [Tint.Lime, Tint.Coral, Tint.Gold, Tint.Aqua, Tint.White];
        for (var i = 0; i < count; i++)
        {
            var (x, y, size) = (random.NextSingle() * 1080, 200 + random.NextSingle() * 1300, 8 + random.NextSingle() * 12);
            using var paper = Shapes.Polygon(1, new(x, y), new(x + size + drift * .3f, y + drift * .2f), new(x + size, y + size * 1.6f), new(x - drift * .2f, y + size * 1.5f));
            p.Fill(paper, colors[i % colors.Length], .9f);
        }
    }
}
