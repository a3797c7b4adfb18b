namespace Vortan.Content.Stages;

public enum Hair
{
    Short,
    Bob,
    Long,
    Bun,
    Braids,
    Curls,
    Bald,
}

public enum Hat
{
    None,
    Straw,
    Scarf,
    Cap,
    Bobble,
    Paper,
}

public enum Wear
{
    Jacket,
    Vest,
    Coat,
    Dungarees,
    Dress,
}

/// <summary>An onlooker's hands while nothing happens.</summary>
public enum Hands
{
    Folded,
    Clap,
    Fists,
    Crossed,
    Hips,
    Chin,
    Behind,
    Flag,
    Kite,
    Goose,

    /// <summary>The feet of a child on the shoulders.</summary>
    Feet,
}

public enum Companion
{
    None,
    Child,
    Dog,
}

/// <summary>An onlooker, by parts. Drawn like a fighter, but simpler.</summary>
/// <param name="Tall">1 for an adult of usual height.</param>
/// <param name="Round">1 for a usual waist.</param>
public sealed record Onlooker(Hair Hair, Hat Hat, Wear Wear, Hands Hands, float Tall = 1, float Round = 1)
{
    /// <summary>Neighbours in this list stand side by side: no two alike.</summary>
    public static readonly Onlooker[] Townsfolk =
    [
        new(Hair.Short, Hat.Cap, Wear.Jacket, Hands.Fists, 1.04f, 1.08f),
        new(Hair.Long, Hat.None, Wear.Dress, Hands.Clap, .97f),
        new(Hair.Curls, Hat.None, Wear.Dungarees, Hands.Flag, .74f, .95f),
        new(Hair.Bald, Hat.None, Wear.Vest, Hands.Hips, 1, 1.3f)
        {
            IsOld = true,
            HasBeard = true,
            HasApron = true,
        },
        new(Hair.Bun, Hat.None, Wear.Dress, Hands.Folded, .92f, 1.15f) { IsOld = true, HasApron = true },
        new(Hair.Short, Hat.None, Wear.Vest, Hands.Feet, 1.10f) { With = Companion.Child },
        new(Hair.Bob, Hat.Straw, Wear.Dress, Hands.Clap, .98f),
        new(Hair.Short, Hat.Paper, Wear.Jacket, Hands.Kite, .72f, .95f),
        new(Hair.Curls, Hat.None, Wear.Vest, Hands.Crossed, 1.06f, 1.2f) { HasBeard = true },
        new(Hair.Bob, Hat.Scarf, Wear.Dress, Hands.Goose, .90f, 1.2f) { IsOld = true },
        new(Hair.Braids, Hat.None, Wear.Dress, Hands.Fists, .78f),
        new(Hair.Short, Hat.Straw, Wear.Jacket, Hands.Hips, 1.02f, 1.1f) { With = Companion.Dog },
        new(Hair.Bun, Hat.None, Wear.Dress, Hands.Flag, 1.03f, .95f),
        new(Hair.Short, Hat.Bobble, Wear.Coat, Hands.Behind, .95f, 1.15f) { HasBeard = true, IsOld = true },
        new(Hair.Long, Hat.Scarf, Wear.Dress, Hands.Chin, .99f) { HasApron = true },
        new(Hair.Bob, Hat.None, Wear.Dungarees, Hands.Clap, .80f),
    ];

    public bool HasApron { get; init; }
    public bool HasBeard { get; init; }
    public bool IsOld { get; init; }
    public Companion With { get; init; }

    /// <param name="phase">Of the movement, so that neighbours move differently.</param>
    public void Stand(StageBuilder stage, Vector3 foot, float size, float phase, uint cloth, uint second, int look) =>
        new OnlookerFigure(
            this,
            stage,
            foot,
            Engine.Turn.Towards(-Vector3.Normalize(foot with { Y = 0 })),
            size,
            phase,
            cloth,
            second,
            look
        ).Stand();
}
