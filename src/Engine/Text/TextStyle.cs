using Vortan.Engine.Drawing;

namespace Vortan.Engine.Text;

/// <summary>How letters look. Sizes are units of the canvas.</summary>
public sealed record TextStyle(float Size, int Weight = 700)
{
    /// <summary>Slant to the right as a share of the height.</summary>
    public float Lean { get; init; }

    /// <summary>Added after each letter, as a share of the size.</summary>
    public float Spacing { get; init; }
    public float LineHeight { get; init; } = 1.4f;

    /// <summary>Width of a line around the letters.</summary>
    public float Outline { get; init; }
    public Color OutlineColor { get; init; } = Color.Hex(0x150D28);

    /// <summary>How far to the right and down a copy in the shadow's colour lies below the letters; none when zero.</summary>
    public Vector2 Shadow { get; init; }
    public Color ShadowColor { get; init; } = Color.Hex(0x150D28, .4f);

    /// <summary>Pictures that stand among the letters, by the names in &lt;emoji=NAME&gt;. Without them that mark is text.</summary>
    public Func<string, Sprite?>? Emoji { get; init; }
}

public enum Align
{
    Left,
    Center,
    Right,
}

public enum Overflow
{
    /// <summary>Breaks lines at the rectangle's width.</summary>
    Wrap,

    /// <summary>One line that may leave the rectangle.</summary>
    Free,

    /// <summary>Shrinks to 80 %, then breaks lines, then shrinks further until all fits.</summary>
    Fit,
}
