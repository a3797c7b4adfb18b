using Vortan.Engine.Drawing;

namespace Vortan.Game.Ui;

/// <summary>The text styles of the game. Sizes are reference pixels.</summary>
public static class Style
{
    public static readonly TextStyle Result = new(176, 900) { Lean = .2f, Spacing = -.01f };
    public static readonly TextStyle Name = new(72, 900) { Lean = .2f, Spacing = -.01f };
    public static readonly TextStyle Number = new(56, 900) { Lean = .2f, Spacing = -.01f };
    public static readonly TextStyle Screen = new(54, 900) { Lean = .2f, Spacing = -.01f };
    public static readonly TextStyle Dialog = new(46, 900) { Lean = .14f, Spacing = -.01f };
    public static readonly TextStyle Cell = new(38, 800);
    public static readonly TextStyle Body = new(34, 600);
    public static readonly TextStyle Caption = new(28, 700);
    public static readonly TextStyle Kicker = new(28, 800) { Spacing = .15f };

    /// <summary>Captions over pictures need a dark rim.</summary>
    public static readonly TextStyle OnPicture = new(28, 800) { Outline = 4 };

    /// <summary>What a picture across the page is called, and what is to be said of it.</summary>
    public static readonly TextStyle Banner = new(52, 900) { Lean = .2f, Outline = 3 };
    public static readonly TextStyle BannerNote = new(30, 800) { Outline = 2 };

    /// <summary>Over pictures that wait for a touch: must stay noticeable.</summary>
    public static readonly TextStyle TapOn = new(40, 900) { Outline = 6 };

    /// <summary>Smaller letters are unreadable on a phone.</summary>
    public const float Least = 22;

    public static TextStyle Button(float height) => new(height * .4f, 800);

    public static Color Color(uint tint, float alpha = 1) => Engine.Drawing.Color.Hex(tint, alpha);

    /// <summary>Some words of a text in a colour of their own.</summary>
    public static string Colored(string words, uint tint) => $"<color=#{tint:X6}>{words}</color>";
}
