namespace Vortan.Rules.Draws.Production;

/// <summary>What the player is asked to do.</summary>
public enum HudType
{
    None = -1,
    Hold,
    Swipe,
    Release,
}

/// <summary>
/// One stretch of a production. Everything moves from where the phase before left it to what this one names.
/// </summary>
public sealed record ProductionPhase
{
    public string name = "";
    public float seconds = 1.5f;

    /// <summary>It waits for the player's hand: holding and pulling move it, letting go begins it.</summary>
    public HudType prompt = HudType.None;

    /// <summary>Where the camera ends, at which place it looks, and its lens in degrees.</summary>
    public Vector3 eye,
        look;
    public float lens = 34;

    /// <summary>What the courier does.</summary>
    public string motion = "";

    /// <summary>Metres above the pier. The letter hangs at the kite, as soon as there is one.</summary>
    public float kite;

    /// <summary>Letters that the wind carries by, and shooting stars; 0 for none, 1 for many.</summary>
    public float wind,
        stars;

    /// <summary>The colour that the place takes on.</summary>
    public uint sky = 0xFFFFFF;

    /// <summary>How strongly the answer shines behind the islands, in the colour of the rarity that is shown.</summary>
    public float shine;

    /// <summary>It shines in all colours, whatever was shown before.</summary>
    public bool isAurora;

    /// <summary>Kites come back from there.</summary>
    public bool comeHome;

    /// <summary>A cue of the system's sheet, and a line of the draws' texts; 0 for none.</summary>
    public int sound,
        words;

    /// <summary>The section of the music: it grows with the night.</summary>
    public int block;
}

/// <summary>One production: where it plays, how its values are drawn, and its phases. They play in the order of their names.</summary>
public sealed class GachaProductionData
{
    public int stage;
    public int courier;
    public GachaGimicParamGenerator gimicParamGenerator = new();
    public ProductionPhase[] phases = [];

    public IEnumerable<ProductionPhase> PhasesOf(IReadOnlyList<GachaGimicParam> values)
    {
        var route = GachaProductionFunction.GetProdRoute(values).ToHashSet();
        return phases.Where(phase => route.Contains(phase.name)).OrderBy(static phase => phase.name, StringComparer.Ordinal);
    }
}
