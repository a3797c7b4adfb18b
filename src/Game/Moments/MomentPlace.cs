namespace Vortan.Game.Moments;

/// <summary>How the camera comes to those who celebrate. It begins with a face or with the place.</summary>
public enum MomentWay
{
    /// <summary>From the first one's face straight back.</summary>
    FromFace,

    /// <summary>From below his chin, with the sky behind him, as he grows.</summary>
    FromBelow,

    /// <summary>From the first one's face around them, as an audience goes around its winners.</summary>
    FromSide,

    /// <summary>Down from above the place, where somebody has just arrived.</summary>
    FromSky,
}

/// <summary>Each kind of great moment has its own place, light, movement and sound.</summary>
/// <param name="Fanfare">What is heard when the light breaks out.</param>
public sealed record MomentPlace(string Name, MomentWay Way, int Fanfare)
{
    public string Asset => $"Stage/Data/Stage_{Name}";

    /// <summary>Before the light breaks out, the place lies in this one.</summary>
    public uint Dim { get; init; } = 0x8C78CC;

    /// <summary>In degrees, where something else than the best of the place shall lie behind them.</summary>
    public float? Turn { get; init; }

    /// <summary>The wind winds around whoever has grown.</summary>
    public bool IsWindy { get; init; }

    /// <summary>Paper flies where others celebrate, too.</summary>
    public bool HasPaper { get; init; } = true;

    /// <summary>The whole sky is theirs.</summary>
    public static readonly MomentPlace Islands = new("FortyIslands", MomentWay.FromBelow, 1002) { IsWindy = true };

    /// <summary>The audience has seen it.</summary>
    public static readonly MomentPlace Ring = new("FestivalRing", MomentWay.FromSide, 506);

    public static readonly MomentPlace Season = new("FestivalRing", MomentWay.FromSky, 1004);

    /// <summary>Where boats and friends arrive.</summary>
    public static readonly MomentPlace Quay = new("OldQuay", MomentWay.FromSky, 1102);

    /// <summary>Stars are won under the stars, over the open water.</summary>
    public static readonly MomentPlace Pier = new("LanternPier", MomentWay.FromFace, 704) { Dim = 0x6A5CB0, Turn = 90 };

    public static readonly MomentPlace Gate = new("GaleGate", MomentWay.FromBelow, 1500) { IsWindy = true, HasPaper = false };
    public static readonly MomentPlace Meadow = new("MillMeadow", MomentWay.FromSide, 1100);
}
