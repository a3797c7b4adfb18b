using Vortan.Scenario.Graphics;

namespace Vortan.Game.Scenario;

/// <summary>
/// Everybody in a scene has his place beside the others, in the order of their layers, with as much room as he needs for himself and
/// what he carries. Whoever speaks is the largest, and nobody hides a face.
/// </summary>
public sealed class Company : Component
{
    private const float Width = 1080,
        Smallest = .47f,
        Listening = .93f,
        AloneShare = .4f,
        Nearby = 270,
        Softness = 10,
        // From the middle to where nobody is seen.
        Outside = 820,
        // Nearer to his place than this, somebody may speak.
        Arrived = 60,
        // Beside the first and the last, and between neighbours.
        Margin = 36,
        Apart = 8,
        // How much larger somebody is seen from nearby, how far above the middle his face then is, and how much of his way to the side is left.
        Close = 1.62f,
        NearScale = 1.45f,
        Up = 225,
        AsideShare = .2f,
        // How far from there he makes room for what he holds.
        MostAside = 160,
        // Nobody else's elbow comes into such a picture.
        Away = 2.5f;

    private AdvGraphicObjectCharacter[] people = [],
        settled = [];
    private (float X, float Scale)[] places = [];
    private AdvGraphicObjectCharacter? speaker;
    private bool hasNearSpoken;

    public required GraphicManager Graphics { get; init; }

    /// <summary>Whom we see from nearby while he speaks.</summary>
    public AdvGraphicObjectCharacter? Near { get; set; }

    /// <summary>How near we are by now: 1 is as usual.</summary>
    public float Closeness { get; private set; } = 1;

    protected override void OnUpdate()
    {
        people =
        [
            .. Graphics.In(GraphicGroup.Character).OfType<AdvGraphicObjectCharacter>().OrderBy(static person => Home(person.Layer).X),
        ];
        speaker = people.FirstOrDefault(static person => person.IsFocus) ?? (people.Contains(speaker) ? speaker : null);
        if (!people.Contains(Near) || (hasNearSpoken && !Near!.IsFocus))
            Near = null;
        hasNearSpoken = Near is { IsFocus: true };
        places = Places();
        var softly = 1 - MathF.Exp(-Softness * World.Clock.Delta);
        Closeness = float.Lerp(Closeness, Near == null ? 1 : Close, softly);
        foreach (var (i, person) in people.Index())
        {
            var (place, scale) = Seen(person, places[i]);
            if (settled.Contains(person))
                Lead(person.Layer, place, scale, softly);
            else
                Lead(person.Layer, ComesFrom(i, place), scale, 1);
            person.HasArrived |= person.Room != default && MathF.Abs(person.Layer.Owner.Rect.AnchoredPosition.X - place.X) < Arrived;
            var isListening = speaker is { IsFocus: true } && speaker != person;
            var interest = isListening
                ? places[Array.IndexOf(people, speaker)].X
                : places.Where((_, other) => other != i).Select(static place => place.X).DefaultIfEmpty().Average();
            person.Attend(Math.Clamp((interest - places[i].X) / Nearby, -1, 1), isListening, Lee(i));
        }
        settled = [.. people.Where(static person => person.Room != default)];
    }

    /// <summary>Whoever joins a row at its end walks in from there while the others make room; anybody else is at his place at once.</summary>
    private Vector2 ComesFrom(int person, Vector2 place) =>
        settled.Length == 0 ? place
        : person == 0 ? place with { X = -Outside }
        : person == people.Length - 1 ? place with { X = Outside }
        : place;

    private static Vector2 Home(GraphicLayer layer) => new(layer.Setting.Float("X", 0), layer.Setting.Float("Y", 0));

    /// <summary>Winds blow away from the neighbours, and behind whoever stands between two.</summary>
    private Vector3 Lee(int person)
    {
        var (isFirst, isLast) = (person == 0, person == people.Length - 1);
        return isFirst && isLast ? default : new((isLast ? 1 : 0) - (isFirst ? 1 : 0), 0, -.5f);
    }

    /// <summary>Whoever is alone stands near the middle, on the side of his layer. Several are as large as the width lets them be.</summary>
    private (float X, float Scale)[] Places()
    {
        if (people is [var single])
            return [(Home(single.Layer).X * AloneShare, 1)];
        if (people is [])
            return [];
        var sizes = people.Select(person => speaker == null || speaker == person ? 1 : Listening).ToArray();
        var rooms = people
            .Zip(sizes, static (person, size) => (Left: person.Room.Left * size + Apart, Right: person.Room.Right * size + Apart))
            .ToArray();
        rooms[0].Left += Margin;
        rooms[^1].Right += Margin;
        var needed = rooms.Sum(static room => room.Left + room.Right);
        var scale = Math.Clamp(Width / MathF.Max(needed, 1), Smallest, 1);
        var (gap, left) = ((Width - needed * scale) / people.Length, -Width / 2);
        var all = new (float, float)[people.Length];
        for (var i = 0; i < people.Length; i++)
        {
            all[i] = (left + gap / 2 + rooms[i].Left * scale, sizes[i] * scale);
            left += gap + (rooms[i].Left + rooms[i].Right) * scale;
        }
        return all;
    }

    /// <summary>From nearby, everybody grows around the face that we look at.</summary>
    private (Vector2 Place, float Scale) Seen(AdvGraphicObjectCharacter person, (float X, float Scale) place)
    {
        if (Near == null)
            return (new(place.X, Home(person.Layer).Y), place.Scale);
        var (x, scale) = places[Array.IndexOf(people, Near)];
        // Whoever has little room in a row is as near then as anybody else.
        var close = MathF.Max(Close, NearScale / scale);
        var aside = WithThing(WithRoom(x * AsideShare, Near.Room, scale * close), Near.Held, scale * close);
        return (new((place.X - x) * Away * close / Close + aside, Up - Near.FaceHeight * scale * close), place.Scale * close);
    }

    /// <summary>A letter or a gesture at one side is not cut off as long as there is room at the other one.</summary>
    private static float WithRoom(float place, (float Left, float Right) room, float scale)
    {
        var (left, right) = (place - room.Left * scale, place + room.Right * scale);
        var most = Math.Clamp(MathF.Max(right, -left) - Width / 2, 0, MostAside);
        return place - Math.Clamp((left + right) / 2, -most, most);
    }

    /// <summary>What he speaks of is seen whole, also where a tool on his back must be cut off for it.</summary>
    private static float WithThing(float place, (float Left, float Right) thing, float scale)
    {
        var (least, most) = (thing.Left * scale - Width / 2 + Margin, Width / 2 - Margin - thing.Right * scale);
        return least > most ? place : Math.Clamp(place, least, most);
    }

    private static void Lead(GraphicLayer layer, Vector2 place, float scale, float step)
    {
        layer.Owner.Rect.AnchoredPosition = Vector2.Lerp(layer.Owner.Rect.AnchoredPosition, place, step);
        layer.Transform.LocalScale = Vector3.Lerp(layer.Transform.LocalScale, new(scale), step);
    }
}
