namespace Vortan.Game.Battle;

/// <summary>Varies falls and victories: the one that was shown longest ago comes next.</summary>
internal sealed class Variety(Random random)
{
    private readonly List<(string, string)> seen = [];

    public static Variety Of(World world)
    {
        if (world.FindService<Variety>() is not { } variety)
            world.AddService(variety = new Variety(world.Random));
        return variety;
    }

    /// <returns>One of the ways to do this; never the last one, as long as there are others.</returns>
    public string Next(string what, IEnumerable<string> ways)
    {
        var all = ways.OrderBy(way => seen.IndexOf((what, way))).ThenBy(_ => random.Next()).ToArray();
        var next = all[random.Next((all.Length + 1) / 2)];
        seen.Remove((what, next));
        seen.Add((what, next));
        return next;
    }
}
