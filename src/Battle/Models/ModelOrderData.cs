using Vortan.Battle.Actors;
using Vortan.Engine;
using Vortan.Engine.Drawing;

namespace Vortan.Battle.Models;

/// <summary>What a fighter is made of: the parts of each form that the same body can take.</summary>
public sealed record ModelOrderData(params FormModelOrder[] formModelOrder)
{
    /// <summary>A stored figure as it is, with all that belongs to it.</summary>
    public static ModelOrderData Of(FigureModel figure) => new(FormOf(figure));

    /// <param name="accesory">What becomes of a hat in a fight; it only sits there when null.</param>
    /// <param name="thing">What the accessory names in place of a hat. It takes the place of a weapon.</param>
    public static FormModelOrder FormOf(FigureModel figure, AccesoryFunction? accesory = null, FigureModel? thing = null)
    {
        ModelPart Part(FigurePart part) => new(new FigureTemplate(figure, part));
        ModelPart Loose(FigurePart part, CharacterNode.Id node) => new(new LooseFigureTemplate(figure, part), node);
        return new FormModelOrder
        {
            bodyModelList =
                figure.BrokenBody == null
                    ? new(Part(FigurePart.Body))
                    : new(Part(FigurePart.Body), new(new FigureTemplate(figure, FigurePart.Body, IsBroken: true))),
            faceModelList = new(Part(FigurePart.Face)),
            hairModelList = new(Part(FigurePart.Hair)),
            accesory1ModelList = new(
                accesory is not { thing: "" }
                    ? Part(FigurePart.Accessory)
                    : Loose(FigurePart.Accessory, CharacterNode.Id.b_C_Head) with
                    {
                        function = accesory,
                    }
            ),
            accesory2ModelList =
                thing != null
                    ? new(
                        new ModelPart(new LooseFigureTemplate(thing, thing.Place), CharacterNode.Id.b_C_Head)
                        {
                            colorTables = new(thing.Palettes),
                            function = accesory,
                        }
                    )
                    : new(
                        Loose(FigurePart.Weapon, CharacterNode.Id.A_X_SWORD1),
                        Loose(FigurePart.Weapon, CharacterNode.Id.G_R_HANDGUN) with
                        {
                            place = figure.Grip,
                        }
                    ),
            colorTableList = new(figure.Palettes),
        };
    }
}

/// <summary>What a battle knows of a form of a body without seeing it.</summary>
/// <param name="formCondition">The number of the form's bit, by which keys know it.</param>
public sealed record FormModelOrderValues(int formCondition = 0)
{
    private FormModelOrderValues()
        : this(0) { }

    public int Flag => 1 << (formCondition & 31);

    /// <summary>The same figure in the colours of the other side, with flames around it.</summary>
    public bool isShade { get; init; }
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

    /// <summary>Run once when the form has been built, on all of its bodies.</summary>
    public CharacterInitializer[] initializers { get; init; } = [];

    /// <summary>With metal that mirrors a picture.</summary>
    /// <param name="cast">
    /// A figure whose accessory is there a second time, in bronze and unseen, so that actions can copy its surface onto the whole body.
    /// </param>
    public FormModelOrder Polished(FigureModel? cast) =>
        this with
        {
            colorTableList = colorTableList! with { reflectionTexture = MetalLook.Reflection },
            accesory2ModelList =
                cast == null
                    ? accesory2ModelList
                    : new([
                        .. accesory2ModelList!.parts,
                        new ModelPart(new LooseFigureTemplate(cast, FigurePart.Accessory), CharacterNode.Id.b_C_Head)
                        {
                            colorTables = new(cast.Palettes) { shadingTexture = MetalLook.Bronze },
                        },
                    ]),
        };

    /// <summary>With a thing that has its own colours, in place of what the figure has there.</summary>
    public FormModelOrder Wearing(FigureModel thing)
    {
        var worn = new ModelListData(new ModelPart(new FigureTemplate(thing, thing.Place)) { colorTables = new(thing.Palettes) });
        return thing.Place == FigurePart.Weapon ? this with { accesory2ModelList = worn } : this with { accesory1ModelList = worn };
    }
}

/// <summary>Colours by side of the battle: so equal fighters can be told apart.</summary>
public sealed record ColorTableListData(IReadOnlyList<Texture> colorTables)
{
    /// <summary>Other colours for a surface, see the shader "Toon". Null for its own ones.</summary>
    public Texture? shadingTexture { get; init; }

    /// <summary>What polished metal mirrors; null for one spot of light.</summary>
    public Texture? reflectionTexture { get; init; }
}

public sealed record ModelListData(params ModelPart[] parts)
{
    public int length => parts.Length;
    public ModelPart? this[int index] => index >= 0 && index < parts.Length ? parts[index] : null;
}

/// <summary>A model, and where it sits on the body.</summary>
public sealed record ModelPart(
    ModelTemplate template,
    CharacterNode.Id attachNode = CharacterNode.Id.Null,
    CharacterModelManager.Tag tag = CharacterModelManager.Tag.None
)
{
    public ColorTableListData? colorTables { get; init; }

    /// <summary>How it lies at its node.</summary>
    public FigureGrip place { get; init; } = new(default, Quaternion.Identity);
    public AccesoryFunction? function { get; init; }
}

/// <summary>An accessory. Each wearer gets a copy.</summary>
public abstract record ModelTemplate
{
    /// <param name="body">Whose bones the part follows; for a body itself the fighter's own object.</param>
    internal abstract SceneObject? Generate(SceneObject body);

    /// <summary>The wearer has another body now.</summary>
    internal virtual void Rebind(SceneObject part, SceneObject body) { }
}

/// <summary>A surface that bends with the bones: body, face, hair, clothes of a stored figure.</summary>
public sealed record FigureTemplate(FigureModel figure, FigurePart part, bool IsBroken = false) : ModelTemplate
{
    internal override SceneObject? Generate(SceneObject body)
    {
        if (part == FigurePart.Body)
            return figure.BuildBody(body, figure.Palettes[0], IsBroken);
        var built = figure.BuildPart(part, body, figure.Palettes[0]);
        if (built != null)
            WheelClip.PutOn(figure, built, body);
        return built;
    }

    internal override void Rebind(SceneObject part, SceneObject body)
    {
        foreach (var surface in part.AllInChildren<SkinnedMeshRenderer>(inactive: true))
            surface.Bones = figure.FindBones(body);
    }
}

/// <summary>A part of a figure that belongs to one bone alone. It moves as a whole, so it can be taken off or into a hand.</summary>
public sealed record LooseFigureTemplate(FigureModel figure, FigurePart part) : ModelTemplate
{
    internal override SceneObject? Generate(SceneObject node)
    {
        if (figure.BuildPart(part, node, figure.Palettes[0]) is not { } built)
            return null;
        var surface = built.Get<SkinnedMeshRenderer>()!;
        surface.Bones = [.. surface.Bones.Select(_ => built.Transform)];
        return built;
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
