namespace Vortan.Engine.Animation;

/// <summary>Where all chains of a figure are, and where they are drawn to.</summary>
internal sealed class ClothState(HangingChain[] chains)
{
    // Arrays: the innermost loop would make an enumerator for each joint.
    public HangingChain[] Chains => chains;

    /// <summary>From the bind pose to now, for the bone on which each hangs.</summary>
    public Matrix4x4[] Parents { get; } = new Matrix4x4[chains.Length];
    public Vector3[][] Now { get; } = Joints(chains);
    public Vector3[][] Home { get; } = Joints(chains);

    /// <summary>Metres between the joints of neighbours in one cloth.</summary>
    public float[][] Gaps { get; } =
    [.. chains.Select((c, i) => c.JoinsNext ? [.. c.Rest.Zip(chains[i + 1].Rest, Vector3.Distance)] : (float[])[])];
    public (int Pair, float Share)[] FromMiddle { get; } = [.. PairsFromMiddle(chains)];

    /// <summary>How much of each strand trails behind a body that flies on its back, and lies on or around one that sits.</summary>
    public float[] Flying { get; } = new float[chains.Length];

    /// <inheritdoc cref="Flying"/>
    public float[] Seated { get; } = new float[chains.Length];
    public float Time { get; set; }

    public static Vector3[][] Joints(HangingChain[] chains) => [.. chains.Select(static c => new Vector3[c.Rest.Length])];

    /// <summary>Neighbours in each cloth, from its middle to both edges, and which of the two gives way: the outer one.</summary>
    private static IEnumerable<(int Pair, float Share)> PairsFromMiddle(IReadOnlyList<HangingChain> chains)
    {
        for (var first = 0; first < chains.Count; first++)
        {
            var last = first;
            while (chains[last].JoinsNext)
                last++;
            var middle = (first + last) / 2;
            for (var i = middle; i < last; i++)
                yield return (i, 0);
            for (var i = middle - 1; i >= first; i--)
                yield return (i, 1);
            first = last;
        }
    }
}
