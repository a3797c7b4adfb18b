using Vortan.Scenario.Graphics;

namespace Vortan.Game.Scenario;

/// <summary>
/// Everybody in a scene has his place beside the others, in the order of their layers, with as much room as he needs for himself and
/// what he carries. Whoever speaks is the largest, and nobody hides a face.
/// </summary>
public sealed class Company : Component
{
    private const float Width = 1080,
        Smallest = .62f,
        Listening = .93f,
        AloneShare = .4f,
        Nearby = 270,
        Softness = 7,
        // Beside the first and the last.
        Margin = 36;

    private AdvGraphicObjectCharacter[] people = [],
        settled = [];
    private AdvGraphicObjectCharacter? speaker;

    public required GraphicManager Graphics { get; init; }

    protected override void OnUpdate()
    {
        people =
        [
            .. Graphics.In(GraphicGroup.Character).OfType<AdvGraphicObjectCharacter>().OrderBy(static person => Home(person.Layer).X),
        ];
        speaker = people.FirstOrDefault(static person => person.IsFocus) ?? (people.Contains(speaker) ? speaker : null);
        var places = Places();
        var softly = 1 - MathF.Exp(-Softness * World.Clock.Delta);
        foreach (var (i, person) in people.Index())
        {
            // Whoever comes in is at his place at once.
            Lead(person.Layer, places[i].X, places[i].Scale, settled.Contains(person) ? softly : 1);
            var isListening = speaker is { IsFocus: true } && speaker != person;
            var interest = isListening
                ? places[Array.IndexOf(people, speaker)].X
                : places.Where((_, other) => other != i).Select(static place => place.X).DefaultIfEmpty().Average();
            person.Attend(Math.Clamp((interest - places[i].X) / Nearby, -1, 1), isListening, Lee(i));
        }
        settled = [.. people.Where(static person => person.Room != default)];
    }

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
        var rooms = people.Zip(sizes, static (person, size) => (Left: person.Room.Left * size, Right: person.Room.Right * size)).ToArray();
        rooms[0].Left += Margin;
        rooms[^1].Right += Margin;
        var needed = rooms.Sum(static room => room.Left + room.Right);
        var scale = Math.Clamp(Width / MathF.Max(needed, 1), Smallest, 1);
        var (gap, left) = ((Width - needed * scale) / people.Length, -Width / 2);
        var places = new (float, float)[people.Length];
        for (var i = 0; i < people.Length; i++)
        {
            places[i] = (left + gap / 2 + rooms[i].Left * scale, sizes[i] * scale);
            left += gap + (rooms[i].Left + rooms[i].Right) * scale;
        }
        return places;
    }

    private static void Lead(GraphicLayer layer, float x, float scale, float step)
    {
        layer.Owner.Rect.AnchoredPosition = Vector2.Lerp(layer.Owner.Rect.AnchoredPosition, new(x, Home(layer).Y), step);
        layer.Transform.LocalScale = Vector3.Lerp(layer.Transform.LocalScale, new(scale), step);
    }
}
