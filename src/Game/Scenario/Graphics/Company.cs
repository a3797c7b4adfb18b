using Vortan.Scenario.Graphics;

namespace Vortan.Game.Scenario;

/// <summary>
/// Everybody in a scene has his place beside the others, in the order of their layers: whoever speaks stands whole and in front, those who
/// listen half a step behind, and nobody hides a face.
/// </summary>
public sealed class Company : Component
{
    private const float Room = 1080,
        SpeakerRoom = 400,
        WholeRoom = 470,
        Smallest = .6f,
        AloneShare = .4f,
        Nearby = 270,
        Softness = 7;

    private AdvGraphicObjectCharacter[] people = [];
    private AdvGraphicObjectCharacter? speaker;

    public required GraphicManager Graphics { get; init; }

    protected override void OnUpdate()
    {
        var before = people;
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
            Lead(person.Layer, places[i].X, places[i].Scale, before.Contains(person) ? softly : 1);
            var isListening = speaker is { IsFocus: true } && speaker != person;
            var interest = isListening
                ? places[Array.IndexOf(people, speaker)].X
                : places.Where((_, other) => other != i).Select(static place => place.X).DefaultIfEmpty().Average();
            person.Attend(Math.Clamp((interest - places[i].X) / Nearby, -1, 1), isListening);
        }
    }

    private static Vector2 Home(GraphicLayer layer) => new(layer.Setting.Float("X", 0), layer.Setting.Float("Y", 0));

    /// <summary>Whoever is alone stands near the middle, on the side of his layer; several share the width.</summary>
    private (float X, float Scale)[] Places()
    {
        if (people is [var single])
            return [(Home(single.Layer).X * AloneShare, 1)];
        var share = Room / Math.Max(1, people.Length);
        var most = speaker == null ? share : Math.Max(share, SpeakerRoom);
        var least = speaker == null ? share : (Room - most) / (people.Length - 1);
        var (places, left) = (new (float, float)[people.Length], -Room / 2);
        for (var i = 0; i < people.Length; i++)
        {
            var width = people[i] == speaker ? most : least;
            places[i] = (left + width / 2, Math.Clamp(width / WholeRoom, Smallest, 1));
            left += width;
        }
        return places;
    }

    private static void Lead(GraphicLayer layer, float x, float scale, float step)
    {
        layer.Owner.Rect.AnchoredPosition = Vector2.Lerp(layer.Owner.Rect.AnchoredPosition, new(x, Home(layer).Y), step);
        layer.Transform.LocalScale = Vector3.Lerp(layer.Transform.LocalScale, new(scale), step);
    }
}
