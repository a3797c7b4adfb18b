/*
 * Carries ten animated weights over to the blend shapes of the renderer on the same object. The
 * properties only store numbers; OnStart finds which shape belongs to each slot by the end of its
 * name, and OnLateUpdate hands on the weights that have changed. All the arrays share one slot
 * order.
 */
using Vortan.Engine;
using Vortan.Engine.Drawing;

namespace Vortan.Battle.Models;

/// <summary>Ten weights that a part's clip moves, for those other shapes of its surface whose names end in <c>.N</c>, <c>.F1</c> and so on.</summary>
public sealed class SecondaryBlendShapeProxy : Component
{
    /// <summary>
    /// The place in this list is the slot number that the properties below use as a fixed index, so
    /// the two must be reordered together.
    /// </summary>
    private static readonly string[] suffixes = [".N", ".N1", ".F", ".F1", ".B", ".B1", ".L", ".L1", ".R", ".R1"];

    private readonly float[] weights = new float[suffixes.Length],
        applied = new float[suffixes.Length];
    /// <summary>
    /// Index of the mesh's shape for each slot; -1 where no shape has that ending.
    /// </summary>
    private readonly int[] shapeOf = [.. suffixes.Select(static _ => -1)];
    private SkinnedMeshRenderer? _renderer;

    public float N
    {
        get => weights[0];
        set => weights[0] = value;
    }
    public float N1
    {
        get => weights[1];
        set => weights[1] = value;
    }
    public float F
    {
        get => weights[2];
        set => weights[2] = value;
    }
    public float F1
    {
        get => weights[3];
        set => weights[3] = value;
    }
    public float B
    {
        get => weights[4];
        set => weights[4] = value;
    }
    public float B1
    {
        get => weights[5];
        set => weights[5] = value;
    }
    public float L
    {
        get => weights[6];
        set => weights[6] = value;
    }
    public float L1
    {
        get => weights[7];
        set => weights[7] = value;
    }
    public float R
    {
        get => weights[8];
        set => weights[8] = value;
    }
    public float R1
    {
        get => weights[9];
        set => weights[9] = value;
    }

    protected override void OnStart()
    {
        _renderer = Get<SkinnedMeshRenderer>();
        var shapes = _renderer?.Mesh?.Shapes ?? [];
        if (shapes.Length == 0)
        {
            Log.Warning($"[SecondaryBlendShapeProxy] this model \"{Owner.Name}\" has no blend shapes.");
            Destroy();
            return;
        }
        // The whole ending has to match, so "Smile.N1" goes to slot 1 and not to slot 0. When
        // several shapes share an ending, the last one gets the slot.
        for (var shape = 0; shape < shapes.Length; shape++)
            if (Array.FindIndex(suffixes, suffix => shapes[shape].Name.EndsWith(suffix, StringComparison.Ordinal)) is >= 0 and var weight)
                shapeOf[weight] = shape;
    }

    protected override void OnLateUpdate()
    {
        for (var i = 0; i < weights.Length; i++)
        {
            // Both arrays start at zero, so a shape keeps the weight it has until its slot first
            // differs from 0.
            if (weights[i] == applied[i] || shapeOf[i] < 0)
                continue;
            applied[i] = weights[i];
            _renderer!.SetBlendShapeWeight(shapeOf[i], weights[i]);
        }
    }
}
