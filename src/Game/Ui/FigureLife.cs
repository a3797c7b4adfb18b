using Vortan.Engine.Drawing;

namespace Vortan.Game.Ui;

/// <summary>Small movements: the eyes blink, lips move with words, and the head turns to the viewer.</summary>
public sealed class FigureLife : Component
{
    private const float BlinkTime = .11f,
        MostTurn = 24,
        MostNod = 14,
        Ease = 5,
        LettersPerSecond = 16;

    /// <summary>Lips that followed every letter would flutter.</summary>
    private const int LettersTogether = 2;

    private float untilBlink = 1,
        untilGlance;
    private Vector2 wanted,
        turn;
    private Quaternion posed,
        turned;
    private Expression open;
    private bool isClosed;
    private float spoken;

    public required Figure Figure { get; init; }
    public required Transform Head { get; init; }

    /// <summary>What the figure looks at: usually the camera.</summary>
    public required Transform Viewer { get; set; }

    /// <summary>Not in a moment so short that closed eyes would be what is remembered of it.</summary>
    public bool Blinks { get; set; } = true;

    /// <summary>The current words. A text that continues the last one only speaks the new part.</summary>
    public string Words
    {
        get;
        set
        {
            if (field == value)
                return;
            spoken = value.StartsWith(field, StringComparison.Ordinal) ? Math.Min(spoken, field.Length) : 0;
            field = value;
        }
    } = "";

    // Hair and scarves follow the head, so it turns first.
    public override int Stage => Engine.Stage.Default - 1;

    protected override void OnLateUpdate()
    {
        var seconds = World.Clock.Delta;
        if (Blinks)
            Blink(seconds);
        Speak(seconds);
        if ((untilGlance -= seconds) < 0)
        {
            // Mostly at the player, sometimes at something that the wind carries by.
            var isAway = World.Random.NextSingle() < .3f;
            untilGlance = isAway ? .9f + World.Random.NextSingle() : 3 + 4 * World.Random.NextSingle();
            wanted = isAway ? new(MostTurn * (World.Random.NextSingle() * 2 - 1), -6 * World.Random.NextSingle()) : default;
        }
        // A movement that is over leaves the head as it is here: turned further each time, it would go round.
        if (Head.LocalRotation != turned)
            posed = Head.LocalRotation;
        Head.LocalRotation = posed;
        var towards = Angles(Viewer.Position - Head.Position) - Angles(Head.Forward);
        towards = Vector2.Clamp(
            new(MathF.IEEERemainder(towards.X, 360) + wanted.X, towards.Y + wanted.Y),
            new(-MostTurn, -MostNod),
            new(MostTurn, MostNod)
        );
        turn = Vector2.Lerp(turn, towards, 1 - MathF.Exp(-Ease * seconds));
        Head.Rotation = Quaternion.Normalize(
            Turn.Degrees(0, turn.X, 0) * Quaternion.CreateFromAxisAngle(Head.Side, float.DegreesToRadians(turn.Y)) * Head.Rotation
        );
        turned = Head.LocalRotation;
    }

    private void Speak(float seconds)
    {
        if (spoken < Words.Length)
            spoken += LettersPerSecond * seconds;
        Figure.Mouth =
            spoken < Words.Length ? LipsOf(Words[(int)spoken / LettersTogether * LettersTogether])
            // Eyes that close for a moment leave a smile where it is.
            : isClosed ? open
            : null;
    }

    /// <summary>Sounds spoken with closed lips use the face's own.</summary>
    private Expression LipsOf(char letter) =>
        char.ToLowerInvariant(letter) switch
        {
            'o' or 'u' or 'w' or 'q' => Expression.Surprise,
            'm' or 'b' or 'p' or 'f' or 'v' or <= '?' => isClosed ? open : Figure.Expression,
            // Signs of other scripts are syllables: they end as they like.
            > '\u2E80' when letter % 3 > 0 => letter % 3 == 1 ? Expression.Surprise : Figure.Expression,
            _ => Expression.Speak,
        };

    /// <summary>Degrees to the side and downwards.</summary>
    private static Vector2 Angles(Vector3 direction) =>
        new(
            float.RadiansToDegrees(MathF.Atan2(direction.X, direction.Z)),
            -float.RadiansToDegrees(MathF.Atan2(direction.Y, new Vector2(direction.X, direction.Z).Length()))
        );

    private void Blink(float seconds)
    {
        if ((untilBlink -= seconds) > 0)
            return;
        if (isClosed)
        {
            // The clip may have changed the face.
            if (Figure.Expression == Expression.Closed)
                Figure.Expression = open;
            untilBlink = World.Random.NextSingle() < .2f ? .16f : 1.8f + 3.6f * World.Random.NextSingle();
        }
        else
        {
            open = Figure.Expression;
            if (open != Expression.Closed)
                Figure.Expression = Expression.Closed;
            untilBlink = BlinkTime;
        }
        isClosed = !isClosed;
    }
}
