using Vortan.Battle.Actors;
using Vortan.Engine;
using Vortan.Engine.Drawing;

namespace Vortan.Battle.Models;

/// <summary>What a fighter is made of: the parts of each form that the same body can take.</summary>
public sealed record ModelOrderData(params FormModelOrder[] formModelOrder)
{
    /// <summary>A stored figure as it is, with all that belongs to it.</summary>
    public static ModelOrderData Of(FigureModel figure, int formCondition = 0, ModelListData? auraModelList = null)
    {
        ModelListData Part(FigurePart part) => new(new ModelPart(new FigureTemplate(figure, part)));
        return new(new FormModelOrder
        {
            bodyModelList = Part(FigurePart.Body), faceModelList = Part(FigurePart.Face), hairModelList = Part(FigurePart.Hair), accesory1ModelList = Part(FigurePart.Accessory),
            auraModelList = auraModelList, colorTableList = new(figure.Palettes), formCondition = formCondition,
        });
    }
}

/// <summary>One form. Each list holds the models of one kind, of which one is shown at a time.</summary>
public sealed record FormModelOrder
{
    public required ModelListData bodyModelList { get; init; }
    public ModelListData? faceModelList { get; init; }
    public ModelListData? hairModelList { get; init; }
    public ModelListData? auraModelList { get; init; }
    public ModelListData? accesory1ModelList { get; init; }
    public ModelListData? accesory2ModelList { get; init; }
    /// <summary>For all bodies of the form. Without it each body brings its own.</summary>
    public ColorTableListData? colorTableList { get; init; }
    /// <summary>The number of the form's bit, by which actions know it.</summary>
    public int formCondition { get; init; }
}

/// <summary>Colours by side of the battle: so equal fighters can be told apart.</summary>
public sealed record ColorTableListData(IReadOnlyList<Texture> colorTables);

public sealed record ModelListData(params ModelPart[] parts)
{
    public int length => parts.Length;
    public ModelPart? this[int index] => index >= 0 && index < parts.Length ? parts[index] : null;
}

/// <summary>A model, and where it sits on the body.</summary>
public sealed record ModelPart(ModelTemplate template, CharacterNode.Id attachNode = CharacterNode.Id.Null, CharacterModelManager.Tag tag = CharacterModelManager.Tag.None)
{
    public ColorTableListData? colorTables { get; init; }
}

/// <summary>Something that can be worn. Every wearer gets a copy of his own.</summary>
public abstract record ModelTemplate
{
    /// <param name="body">Whose bones the part follows; for a body itself the fighter's own object.</param>
    internal abstract SceneObject? Generate(SceneObject body);
    /// <summary>The wearer has another body now.</summary>
    internal virtual void Rebind(SceneObject part, SceneObject body) { }
}

/// <summary>A surface that bends with the bones: body, face, hair, clothes of a stored figure.</summary>
public sealed record FigureTemplate(FigureModel figure, FigurePart part) : ModelTemplate
{
    internal override SceneObject? Generate(SceneObject body) => part == FigurePart.Body ? figure.BuildBody(body, figure.Palettes[0]) : figure.BuildPart(part, body, figure.Palettes[0]);

    internal override void Rebind(SceneObject part, SceneObject body)
    {
        foreach (var surface in part.AllInChildren<SkinnedMeshRenderer>(inactive: true)) surface.Bones = figure.FindBones(body);
    }
}

/// <summary>An object that hangs on one node as it is: a light, a flag, an aura.</summary>
public sealed record ObjectTemplate(SceneObject template) : ModelTemplate
{
    internal override SceneObject Generate(SceneObject body)
    {
        var copy = template.Clone(body);
        copy.Active = true;
        return copy;
    }
}
