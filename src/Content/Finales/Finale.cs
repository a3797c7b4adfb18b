using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Finales;

/// <summary>
/// How a fighter's special arts end: movements, flying things, and cameras. It begins after the opening, with the opponent in front
/// of the fighter.
/// </summary>
public abstract class Finale
{
    /// <summary>Metres at which its cameras and things expect the opponent.</summary>
    internal const float Apart = 3.8f;

    /// <summary>
    /// Frames after the last hit at which the fighter turns away from it and looks at the camera: by then nothing stands behind the fighter
    /// that would be before the camera, or hide who is falling.
    /// </summary>
    internal const int LooksRound = 18;

    /// <summary>Frames after the last hit up to which its things stay. They are then kept for as long as the fighter is looked at.</summary>
    internal const int Over = 38;

    /// <summary>Shares of the damage: what leads up to the last hit, and that one.</summary>
    protected const float Before = .6f,
        Last = .4f;

    /// <summary>Films of its own, in heights of the fighter.</summary>
    internal abstract IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; }

    /// <summary>Things it brings into the ring, under names that no other finale uses.</summary>
    internal virtual IReadOnlyList<(string Name, Action<Prop> Build)> Things => [];

    /// <summary>The body's part, called "Finale". The last blow of the movement is the one that counts.</summary>
    internal abstract Motion Body(Temper temper);

    /// <param name="at">The frame of its beginning.</param>
    /// <param name="blow">The frame of the body's last blow.</param>
    /// <param name="power">Share of the art's damage that it brings.</param>
    /// <param name="isGreatest">The ultimate art: the same, but larger.</param>
    /// <returns>The frame of its last hit.</returns>
    internal abstract int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest);

    /// <summary>
    /// Metres behind the place of its things to which the first blows may throw the opponent: only if the opponent would end inside a
    /// stone, because both just have room in the picture.
    /// </summary>
    internal virtual float Drift => 0;

    /// <summary>The film after the last hit: the opponent, until the usual view is back.</summary>
    internal virtual (string Film, int From) Ending(int end) => ("ImpactCamera", end + 2);

    /// <summary>One of its things that stays on the beaten opponent's head, and its size there.</summary>
    internal virtual (string Thing, float Metres) Keepsake => default;

    /// <summary>The thing to which the fighter bows when this has ended a fight. Null for the usual triumph.</summary>
    internal virtual string? Audience => null;

    internal void Leave(ActionBuilder action, int end)
    {
        if (Keepsake is not ({ } thing, var metres))
            return;
        var (size, low) = SizeOf(thing, metres, metres);
        action.Thing(thing, end + 1, [new(end - 1, 0, -low * size, 0, size)], ofOpponent: true, keepsake: ArtCues.Pop);
    }

    /// <summary>A small thing falls on the attacker's head, clear of the face.</summary>
    protected void Drop(ActionBuilder action, string thing, int blow)
    {
        const float Head = 1.5f;
        var (size, low) = SizeOf(thing, widest: .8f, tallest: 1);
        Drop(action, thing, blow, size, rests: Head - low * size);
    }

    /// <returns>The factor with which it is no wider and taller than this, and where it ends below without that.</returns>
    private (float Size, float Low) SizeOf(string thing, float widest, float tallest)
    {
        var model = Prop.ToModel(thing, Things.First(one => one.Name == thing).Build);
        var places = model.Parts.SelectMany(static part => part.Positions).ToArray();
        var (low, wide) = (places.Min(static at => at.Y), places.Max(static at => MathF.Max(MathF.Abs(at.X), MathF.Abs(at.Z))));
        return (MathF.Min(widest / 2 / wide, tallest / (model.Top - low)), low);
    }

    /// <summary>The same above or around the attacker: a counter has no time for more.</summary>
    protected static void Drop(ActionBuilder action, string thing, int blow, float size, float rests = 0, float high = 5) =>
        action.Thing(
            thing,
            blow + 24,
            [new(Math.Max(0, blow - 10), 0, high, 0, size), new(blow, 0, rests, 0, size, Ease.Fall), new(blow + 24, 0, rests, 0, size)],
            ofOpponent: true
        );

    /// <summary>The same in the time of one blow, when an attack is turned against its sender.</summary>
    internal virtual void Answer(ActionBuilder action, int blow) => action.EffectOnOpponent(blow, blow + 1, "SlashHuge", Node.b_C_Chest);
}
