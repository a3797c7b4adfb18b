namespace Vortan.Engine.Drawing;

/// <summary>How a filter's colour joins the picture. Scenes and scripts store the numbers.</summary>
public enum BlendMode
{
    NORMAL,
    ADD,
    MUL,
    SUB,
    REVERSE_SUB,
    HIGH_LIGHT,
    SCREEN,
}

public static class BlendModes
{
    /// <summary>Factors for the new colour and for the picture, and the operation between them.</summary>
    public static (int Source, int Target, int Operation) Codes(this BlendMode mode) =>
        mode switch
        {
            BlendMode.ADD => (5, 1, 0),
            BlendMode.MUL => (2, 0, 0),
            BlendMode.SUB => (5, 1, 1),
            BlendMode.REVERSE_SUB => (5, 1, 2),
            BlendMode.HIGH_LIGHT => (2, 1, 0),
            BlendMode.SCREEN => (4, 1, 0),
            _ => (5, 10, 0),
        };

    public static Material Set(this Material material, BlendMode mode)
    {
        var (source, target, operation) = mode.Codes();
        return material.Set("_SrcMode", source).Set("_DstMode", target).Set("_BlendOp", operation);
    }
}
