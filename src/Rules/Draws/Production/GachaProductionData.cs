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

    /// <summary>
    /// What the last prompt can show. The drawn value of this name chooses; without a name or a sign for it, the first one comes, and
    /// without any the usual one.
    /// </summary>
    public ProductionSign[] signs = [];
    public string signValue = "";

    public ProductionSign? SignOf(IReadOnlyList<GachaGimicParam> values) =>
        signs.ElementAtOrDefault(signValue == "" ? 0 : GachaProductionFunction.ValueOf(values, signValue)) ?? signs.FirstOrDefault();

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

/// <summary>An icon that tells the hand what to do.</summary>
public sealed record ProductionSign
{
    public string icon = "";
    public uint color = 0xFFFFFF;

    /// <summary>For the usual size.</summary>
    public float scale = 1;
}

/// <summary>A place where a production can play.</summary>
public sealed record StageSetting
{
    public int id;

    /// <summary>Its other side is seen.</summary>
    public bool isReverse;
}

/// <summary>Who stands beside the courier on some nights.</summary>
public sealed record ProductionCharacter
{
    public int id;

    /// <summary>The outcomes that the fighter joins; none for all.</summary>
    public ProductionResult[] joinScene = [];

    /// <summary>Drawn values that are needed. A negative number means: not this value.</summary>
    public GachaGimicParam[] joinCondition = [];

    public Vector3 place;
    public float turn;

    /// <summary>How the fighter comes.</summary>
    public string motion = "";

    public bool Joins(IReadOnlyList<GachaGimicParam> values) =>
        (joinScene.Length == 0 || joinScene.Contains(GachaProductionFunction.GetProdResult(values)))
        && joinCondition.All(wanted =>
            GachaProductionFunction.ValueOf(values, wanted.name) is var value && wanted.value < 0
                ? value != -wanted.value
                : value == wanted.value
        );
}

/// <summary>One production: where it plays, how its values are drawn, and its phases. They play in the order of their names.</summary>
public sealed class GachaProductionData
{
    /// <summary>The drawn value "Stage" chooses one.</summary>
    public StageSetting[] stages = [];
    public int courier;

    /// <summary>What the hero looks like on nights of the third form: the first of these forms that she doesn't have anyway.</summary>
    public int[] forms = [];
    public ProductionCharacter[] guests = [];
    public GachaGimicParamGenerator gimicParamGenerator = new();
    public ProductionPhase[] phases = [];

    public StageSetting? StageOf(IReadOnlyList<GachaGimicParam> values) =>
        stages.ElementAtOrDefault(GachaProductionFunction.ValueOf(values, "Stage"));

    public IEnumerable<ProductionPhase> PhasesOf(IReadOnlyList<GachaGimicParam> values)
    {
        var route = GachaProductionFunction.GetProdRoute(values).ToHashSet();
        return phases.Where(phase => route.Contains(phase.name)).OrderBy(static phase => phase.name, StringComparer.Ordinal);
    }
}
