namespace Vortan.Game.Growth;

/// <summary>
/// Where the panels of a board stand: each chain of panels is an arm that winds inwards to the core, as if the wind had turned it.
/// The awakening has a column of its own beside them.
/// </summary>
public sealed class BoardShape
{
    public const float Width = 1200,
        Height = 1000;
    public const int Arms = 4;
    private const float Innermost = 172,
        Step = 70,
        Twist = 17,
        ColumnX = 516,
        ColumnStep = 132,
        ColumnFoot = -264;

    public Dictionary<int, Vector2> Places { get; } = [];

    /// <summary>Panels that are joined by a line, the earlier one first.</summary>
    public List<(int From, int To)> Lines { get; } = [];

    public BoardShape(IReadOnlyList<boost_panel_master.Table> panels)
    {
        Places[BoardPlan.ClassUp] = default;
        var arms = Chains(panels.Where(static panel => BoardPlan.IsNormal(panel.boost_id)));
        foreach (var (number, arm) in arms.Index())
        {
            foreach (var (i, panel) in arm.Index())
            {
                var fromCore = arm.Count - 1 - i;
                Places[panel] = OnArm(number, arms.Count, fromCore);
            }
            Join(arm);
            Lines.Add((arm[^1], BoardPlan.ClassUp));
        }
        // A panel that can also be reached from another arm.
        foreach (var panel in panels)
        foreach (var other in BoardPlan.Needs(panel).Skip(1))
            Lines.Add((other, panel.boost_id));
        foreach (var column in Chains(panels.Where(static panel => panel.boost_id >= BoardPlan.AwakeningCore)))
        {
            foreach (var (i, panel) in column.Index())
                // The core stands above the arrow to the next board.
                Places[panel] = new(ColumnX, ColumnFoot + i * ColumnStep);
            Join(column);
        }
    }

    /// <param name="fromCore">How many panels lie between it and the core.</param>
    public static Vector2 OnArm(int arm, int arms, float fromCore)
    {
        var (sin, cos) = MathF.SinCos((45 + 360f * arm / arms + fromCore * Twist) * MathF.PI / 180);
        return new Vector2(cos, sin) * (Innermost + fromCore * Step);
    }

    private void Join(List<int> chain) => Lines.AddRange(chain.Zip(chain.Skip(1)));

    /// <summary>Panels one behind the other, each hanging on the one before it. The first need of a panel decides about its place.</summary>
    private static List<List<int>> Chains(IEnumerable<boost_panel_master.Table> panels)
    {
        var chains = new List<List<int>>();
        foreach (var panel in panels)
        {
            var before = BoardPlan.Needs(panel).FirstOrDefault(-1);
            if (chains.Find(chain => chain[^1] == before) is { } chain)
                chain.Add(panel.boost_id);
            else
                chains.Add([panel.boost_id]);
        }
        return chains;
    }
}
