using Vortan.Engine;

namespace Vortan.Game.Battle;

/// <summary>The end of a battle never looks like the one before: movements that have several ways, each with a film of its own.</summary>
internal sealed class Variety
{
    /// <summary>Which of his sentences the winner says.</summary>
    public const string Saying = "Saying";
    private const string Film = "Camera";

    /// <summary>All ways of one movement take as long.</summary>
    private static readonly Dictionary<string, string[]> ways = new()
    {
        ["FinishDie"] = ["FinishDie", "FinishDieFeet", "FinishDieBelly"],
        ["DemoWin"] = ["DemoWin", "DemoWinAgain"],
        [Saying] = ["0", "1", "2"],
    };

    private readonly Dictionary<string, int> last = [];

    /// <returns>For each movement and its film the one to take, until the next battle.</returns>
    public static Dictionary<string, string> Next(World world)
    {
        if (world.FindService<Variety>() is not { } variety)
            world.AddService(variety = new Variety());
        var next = new Dictionary<string, string>();
        foreach (var (movement, all) in ways)
        {
            var before = variety.last.GetValueOrDefault(movement, world.Random.Next(all.Length));
            var way = all[variety.last[movement] = (before + 1 + world.Random.Next(all.Length - 1)) % all.Length];
            (next[movement], next[movement + Film]) = (way, way + Film);
        }
        return next;
    }
}
