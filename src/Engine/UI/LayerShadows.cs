using Vortan.Engine.Drawing;

namespace Vortan.Engine.UI;

/// <summary>Fills the way between an element and its shadow with copies, so that it looks like a solid block.</summary>
public sealed class FillingShadow : Component, IMeshEffect
{
    private const float FinestResolution = .5f;

    public required Color effectColor { get; init; }

    /// <summary>How far the block reaches, in the element's units: +y is up.</summary>
    public required Vector2 effectDistance { get; init; }

    /// <summary>From one copy to the next. Below .5 there is no block.</summary>
    public float effectResolution { get; init; } = 1;

    /// <summary>The block fades out with the distance.</summary>
    public bool alphaGradation { get; init; }

    protected internal override void OnCreate() => Get<Graphic>()?.AddEffect(this);

    protected internal override void OnEnable() => Get<Graphic>()?.MarkMesh();

    protected internal override void OnDisable() => Get<Graphic>()?.MarkMesh();

    void IMeshEffect.Modify(UiMesh mesh, Box area)
    {
        if (effectResolution < FinestResolution)
            return;
        var length = Math.Max(MathF.Abs(effectDistance.X), MathF.Abs(effectDistance.Y));
        List<(Vector2, Color)> copies = [];
        for (var way = 0f; way < length; way += effectResolution)
            copies.Add(
                (effectDistance * way / length, alphaGradation ? effectColor.WithAlpha(effectColor.A * (1 - way / length)) : effectColor)
            );
        if (!alphaGradation)
            copies.Add((effectDistance, effectColor));
        mesh.LayBelow(copies);
    }
}

/// <summary>Draws a thick line around an element, also around a picture, which gets an edge like a sticker.</summary>
public sealed class SurroundDrawOutline : Component, IMeshEffect
{
    private const float FinestStep = .5f;

    public required Color effectColor { get; init; }

    /// <summary>The line's width, and the way from one copy to the next.</summary>
    public required Vector2 effectDistance { get; set; }

    protected internal override void OnCreate()
    {
        var (width, step) = (effectDistance.X, effectDistance.Y);
        effectDistance = new(Math.Max(0, width), step <= 0 ? 1 : Math.Max(FinestStep, step));
        if (Get<Graphic>() is not { } graphic)
            return;
        graphic.Material ??= new Material("Silhouette");
        graphic.AddEffect(this);
    }

    protected internal override void OnEnable() => Get<Graphic>()?.MarkMesh();

    protected internal override void OnDisable() => Get<Graphic>()?.MarkMesh();

    void IMeshEffect.Modify(UiMesh mesh, Box area)
    {
        var (width, step) = (effectDistance.X, effectDistance.Y);
        List<(Vector2, Color)> copies = [];
        Row(width);
        for (var y = step - width; y < width; y += step)
        {
            Copy(-width, y);
            Copy(width, y);
        }
        Row(-width);
        mesh.LayBelow(copies);

        void Row(float y)
        {
            for (var x = -width; x < width; x += step)
                Copy(x, y);
            Copy(width, y);
        }

        void Copy(float x, float y) => copies.Add((new(x, y), effectColor));
    }
}
