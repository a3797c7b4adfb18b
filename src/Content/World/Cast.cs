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

/// <summary>One line of the cast. The name is that of the design, which also names all assets of the fighter.</summary>
public sealed record CastMember(int Id, string Name, Wind Wind, int Rarity, Style Style, Build Build, Home Home, Calling Calling)
{
    public string Asset => $"Fighter_{Name}";
    public bool IsAvatar => Id == Cast.Avatar;
    public bool IsDrawn { get; init; } = true;
}

public static class Cast
{
    /// <summary>The player's own fighter.</summary>
    public const int Avatar = 9000;

    /// <summary>Stands in for a fighter that is not there.</summary>
    public const int Dummy = 9999;

    public static readonly CastMember[] All =
    [
        new(Avatar, "Wren", Wind.Leaf, 2, Style.Balance, Build.Hero, Home.Harbour, Calling.Courier) { IsDrawn = false },
        new(2, "Bram", Wind.Ember, 2, Style.Guard, Build.Heavy, Home.Quarry, Calling.Warden),
        new(3, "Ione", Wind.Tide, 2, Style.Shot, Build.Hero, Home.Harbour, Calling.Scholar),
        new(4, "Tovi", Wind.Spark, 1, Style.Strike, Build.Small, Home.Harbour, Calling.Courier),
        new(5, "Kesh", Wind.Swirl, 2, Style.Strike, Build.Tall, Home.Lantern, Calling.Duellist),
        new(6, "Maro", Wind.Dawn, 2, Style.Balance, Build.Tall, Home.Lantern, Calling.Duellist),
        new(7, "Sela", Wind.Leaf, 1, Style.Strike, Build.Hero, Home.Meadow, Calling.Wanderer),
        new(8, "Okka", Wind.Dusk, 1, Style.Shot, Build.Hero, Home.Lantern, Calling.Wanderer),
        new(9, "Dax", Wind.Ember, 0, Style.Strike, Build.Hero, Home.Quarry, Calling.Duellist),
        new(10, "Neri", Wind.Tide, 0, Style.Shot, Build.Hero, Home.Frost, Calling.Scholar),
        new(11, "Rook", Wind.Swirl, 0, Style.Guard, Build.Heavy, Home.Gate, Calling.Warden),
        new(12, "Pim", Wind.Spark, 0, Style.Balance, Build.Small, Home.Harbour, Calling.Maker),
        new(13, "Joss", Wind.Leaf, 1, Style.Shot, Build.Hero, Home.Harbour, Calling.Courier),
        new(14, "Gorse", Wind.Spark, 2, Style.Guard, Build.Heavy, Home.Quarry, Calling.Maker),
        new(15, "Tansy", Wind.Dawn, 1, Style.Balance, Build.Small, Home.Lantern, Calling.Keeper),
        new(16, "Sabeth", Wind.Swirl, 1, Style.Strike, Build.Tall, Home.Frost, Calling.Duellist),
        new(17, "Brill", Wind.Tide, 1, Style.Strike, Build.Hero, Home.Harbour, Calling.Wanderer),
        new(18, "Toll", Wind.Dusk, 2, Style.Guard, Build.Tall, Home.Gate, Calling.Warden),
        new(19, "Hester", Wind.Tide, 2, Style.Guard, Build.Heavy, Home.Meadow, Calling.Maker),
        new(20, "Cob", Wind.Ember, 1, Style.Balance, Build.Heavy, Home.Harbour, Calling.Maker),
        new(21, "Sumac", Wind.Ember, 2, Style.Shot, Build.Hero, Home.Gate, Calling.Keeper),
        new(22, "Alder", Wind.Leaf, 0, Style.Guard, Build.Tall, Home.Meadow, Calling.Maker),
        new(23, "Vane", Wind.Spark, 1, Style.Shot, Build.Hero, Home.Frost, Calling.Scholar),
        new(24, "Lull", Wind.Swirl, 0, Style.Balance, Build.Tall, Home.Meadow, Calling.Keeper),
        new(25, "Skep", Wind.Dawn, 0, Style.Shot, Build.Hero, Home.Quarry, Calling.Keeper),
        new(26, "Gloam", Wind.Dusk, 0, Style.Strike, Build.Small, Home.Frost, Calling.Wanderer),
        new(27, "Wherry", Wind.Leaf, 2, Style.Strike, Build.Heavy, Home.Gate, Calling.Courier),
        new(28, "Nettle", Wind.Tide, 1, Style.Balance, Build.Small, Home.Lantern, Calling.Keeper),
        new(29, "Dulcie", Wind.Swirl, 1, Style.Shot, Build.Small, Home.Quarry, Calling.Wanderer),
        new(30, "Cicely", Wind.Dawn, 2, Style.Strike, Build.Tall, Home.Frost, Calling.Wanderer),
        new(31, "Starch", Wind.Ember, 0, Style.Guard, Build.Tall, Home.Gate, Calling.Keeper),
        new(32, "Hark", Wind.Dusk, 1, Style.Balance, Build.Hero, Home.Meadow, Calling.Scholar),
        // The finalists as the prologue shows them, and a sack on a pole to practise on.
        new(9003, "Maro", Wind.Dawn, 2, Style.Balance, Build.Tall, Home.Lantern, Calling.Duellist) { IsDrawn = false },
        new(9005, "Kesh", Wind.Swirl, 2, Style.Strike, Build.Tall, Home.Lantern, Calling.Duellist) { IsDrawn = false },
        new(Dummy, "StrawSam", Wind.Leaf, 0, Style.Guard, Build.Tall, Home.Meadow, Calling.Keeper) { IsDrawn = false },
        // The giants of the parade, whom players can't get.
        new(9101, "WickerPostman", Wind.Spark, 0, Style.Guard, Build.Tall, Home.Meadow, Calling.Courier) { IsDrawn = false },
        new(9102, "WickerCook", Wind.Ember, 0, Style.Guard, Build.Tall, Home.Meadow, Calling.Maker) { IsDrawn = false },
        new(9103, "WickerCaptain", Wind.Tide, 0, Style.Guard, Build.Tall, Home.Meadow, Calling.Warden) { IsDrawn = false },
    ];

    /// <summary>Fighters that a player can get, in order of their cards.</summary>
    public static readonly CastMember[] Playable = [.. All.Where(member => member.IsDrawn || member.IsAvatar)];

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

    public static CastMember Get(string name) => All.First(member => member.Name == name);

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
