namespace Vortan.Data.Save;

/// <summary>What the player looks for among fighters. A flag that is set hides its choice; at first none is.</summary>
public abstract record FighterSearch
{
    public RegularText regularText = new();
    public Acquisition acquisition = new();
    public Rarity rarity = new();
    public Attribute attribute = new();
    public BattleStyle battleStyle = new();

    /// <summary>A tag and a home go by their numbers, so that another language finds the same fighters.</summary>
    public sealed record RegularText
    {
        public string text = "";
        public int elementId = -1,
            storyId = -1;
    }

    public sealed record Acquisition
    {
        public bool exclusionAcquiredChara,
            exclusionUnacquiredChara;
    }

    public sealed record Rarity
    {
        public bool exclusionHero,
            exclusionExtreme,
            exclusionFlarion;
    }

    public sealed record Attribute
    {
        public bool exclusionRed,
            exclusionYel,
            exclusionPur,
            exclusionGrn,
            exclusionBlu;
    }

    public sealed record BattleStyle
    {
        public bool exclusionSpirit,
            exclusionGuts,
            exclusionAssault,
            exclusionBurst;
    }
}

/// <summary>The search of all lists of fighters.</summary>
public sealed record CharacterSearchParam : FighterSearch
{
    public PlentyDone plentyDone = new();
    public Plenty plenty = new();
    public MytharaLimited mytharaLimited = new();

    public bool isListDefault => this == new CharacterSearchParam();

    /// <summary>The same for lists that only show the player's own fighters.</summary>
    public bool isEtcDefault => this with { acquisition = new() } == new CharacterSearchParam();

    public sealed record PlentyDone
    {
        public bool done,
            notDone;
    }

    public sealed record Plenty
    {
        public bool support,
            notSupport;
    }

    public sealed record MytharaLimited
    {
        public bool support,
            notSupport;
    }
}

/// <summary>The search among those whose great art the hero can borrow.</summary>
public sealed record CharacterArtsSearchParam : FighterSearch
{
    public SpecialArtsAttribute specialArtsAttribute = new();

    public bool isDefault => this == new CharacterArtsSearchParam();

    public sealed record SpecialArtsAttribute
    {
        public bool exclusionImpact,
            exclusionExplode,
            exclusionSlice,
            exclusionPierce;
    }
}
