using Vortan.Engine;

namespace Vortan.Game.Battle;

/// <summary>Nobody who loses a battle falls like the one before him.</summary>
internal sealed class LastFall
{
    /// <summary>What the rules ask for. Its other ways take as long.</summary>
    public const string Plain = "FinishDie";

    private static readonly string[] ways = [Plain, Plain + "Feet", Plain + "Belly"];
    private int way;

    public static string Next(World world)
    {
        if (world.FindService<LastFall>() is not { } last)
            world.AddService(last = new LastFall { way = world.Random.Next(ways.Length) });
        last.way = (last.way + 1 + world.Random.Next(ways.Length - 1)) % ways.Length;
        return ways[last.way];
    }
}
