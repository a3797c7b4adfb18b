using Vortan.Content.Fighters;

namespace Vortan.Content.World;

/// <summary>The winds that have a colour; the numbers are those of the battle rules.</summary>
public enum Wind
{
    Ember = 0,
    Spark = 1,
    Swirl = 2,
    Leaf = 3,
    Tide = 4,
    Dawn = 70,
    Dusk = 72,
}

public enum Style
{
    Balance,
    Guard,
    Strike,
    Shot,
}

public enum Home
{
    Harbour = 1,
    Quarry,
    Meadow,
    Lantern,
    Frost,
    Gate,
}

public enum Calling
{
    Courier = 1,
    Warden,
    Scholar,
    Duellist,
    Wanderer,
    Maker,
    Keeper,
}

public enum Build
{
    Small = 1,
    Hero,
    Tall,
    Heavy,
}

/// <summary>The card of a fighter, from which most tables follow. The name is that of the design, which also names all assets of the fighter.</summary>
public sealed record CastMember(int Id, string Name, Wind Wind, int Rarity, Style Style, Build Build, Home Home, Calling Calling)
{
    public string Asset => $"Fighter_{Name}";
    public bool IsAvatar => Id == Cast.Avatar;

    /// <summary>Counts as much as the first one, except for voices and entrances.</summary>
    public Home? SecondHome { get; init; }
    public bool IsDrawn { get; init; } = true;

    /// <summary>Only comes from draws that feature the fighter.</summary>
    public bool IsLimited { get; init; }

    /// <summary>Whether players can have the fighter at all.</summary>
    public bool IsPlayable => IsDrawn || IsAvatar;
}

public static class Cast
{
    /// <summary>The player's own fighter.</summary>
    public const int Avatar = Rules.Progress.Hero;

    /// <summary>Stands in for a fighter that is not there.</summary>
    public const int Dummy = 9999;

    /// <summary>The finalists stand there a second time, as the prologue shows them.</summary>
    public static readonly CastMember[] All =
    [
        .. Person.All.Select(static person => person.Card).Where(static card => card.IsPlayable),
        Person.Get("Maro").Card with
        {
            Id = 9003,
            IsDrawn = false,
        },
        Person.Get("Kesh").Card with
        {
            Id = 9005,
            IsDrawn = false,
        },
        .. Person.All.Select(static person => person.Card).Where(static card => !card.IsPlayable).OrderBy(static card => card.Id != Dummy),
    ];

    /// <summary>Fighters that a player can get, in order of their cards.</summary>
    public static readonly CastMember[] Playable = [.. All.Where(static member => member.IsPlayable)];

    /// <summary>The wind that each wind beats.</summary>
    public static readonly IReadOnlyDictionary<Wind, Wind> Beaten = new Dictionary<Wind, Wind>
    {
        [Wind.Ember] = Wind.Leaf,
        [Wind.Leaf] = Wind.Spark,
        [Wind.Spark] = Wind.Swirl,
        [Wind.Swirl] = Wind.Tide,
        [Wind.Tide] = Wind.Ember,
        [Wind.Dawn] = Wind.Dusk,
        [Wind.Dusk] = Wind.Dawn,
    };

    public static CastMember Get(string name) =>
        All.FirstOrDefault(member => member.Name == name) ?? throw new FormatException($"Nobody is called {name}.");

    /// <summary>The letters under which other tables and the kit know a wind.</summary>
    public static string Code(Wind wind) =>
        wind switch
        {
            Wind.Ember => "RED",
            Wind.Spark => "YEL",
            Wind.Swirl => "PUR",
            Wind.Leaf => "GRN",
            Wind.Tide => "BLU",
            Wind.Dawn => "LGT",
            _ => "DRK",
        };
}
