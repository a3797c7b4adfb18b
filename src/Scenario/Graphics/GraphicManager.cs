using Vortan.Engine;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Scenario.Graphics;

/// <summary>What belongs together: one background, people, and pictures before them.</summary>
public enum GraphicGroup
{
    Bg,
    Character,
    Sprite,
}

/// <summary>
/// All pictures of a scene, on the layers of the layer sheet. Its rows have the columns "LayerName", "LayerType" (a <see cref="GraphicGroup"/>),
/// "X" and "Y" from the middle of the screen, "Scale", and "Order".
/// </summary>
public sealed class GraphicManager : Component
{
    private const int BeforePeople = 190;

    private readonly List<GraphicLayer> layers = [];
    private ScenarioEngine engine = null!;

    /// <summary>Makes the program's own kinds of graphics, by the "FileType" of a picture's row.</summary>
    public required Func<string, GraphicObject> Create { get; init; }

    public IReadOnlyList<GraphicLayer> Layers => layers;

    /// <summary>A picture of an event takes the screen.</summary>
    public event Action? EventBegins;

    /// <summary>The background lies before the people.</summary>
    public bool IsEventMode
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            foreach (var layer in layers.Where(static layer => layer.Group == GraphicGroup.Bg))
                layer.Order = layer.Setting.Int("Order", 0) + (value ? BeforePeople : 0);
            if (value)
                EventBegins?.Invoke();
        }
    }
    public IEnumerable<GraphicObject> All => layers.SelectMany(static layer => layer.Graphics);

    public IEnumerable<GraphicObject> In(GraphicGroup group) =>
        layers.Where(layer => layer.Group == group).SelectMany(static layer => layer.Graphics);

    public GraphicObject? Find(string name) => All.FirstOrDefault(graphic => graphic.Owner.Name == name);

    public GraphicLayer? Layer(string name) => layers.Find(layer => layer.Owner.Name == name);

    internal void Boot(ScenarioEngine engine)
    {
        this.engine = engine;
        foreach (var row in engine.Settings.Layers)
        {
            if (Layer(row["LayerName"]) != null)
                continue;
            var node = new SceneObject(row["LayerName"], Owner, new RectTransform());
            node.Rect.Stretch();
            node.Rect.AnchoredPosition = new(row.Float("X", 0), row.Float("Y", 0));
            node.Rect.LocalScale = new(row.Float("Scale", 1));
            layers.Add(node.Add(new GraphicLayer(row)));
        }
        Sort();
    }

    /// <summary>
    /// Shows a picture under a name, or gives the one of that name its new look. Without a layer it stays where it is, and a new one
    /// goes to the first layer of its group.
    /// </summary>
    public GraphicObject? Draw(GraphicGroup group, string layer, string name, ScenarioRow graphic, ScenarioRow command, float fadeTime)
    {
        var shown = Find(name);
        var place = layer != "" ? Layer(layer) : shown?.Layer ?? layers.Find(l => l.Group == group);
        if (place == null)
        {
            Log.Warning($"{command.Place}: there is no layer {layer}.");
            return null;
        }
        if (shown == null)
        {
            shown = Create(graphic["FileType"]);
            new SceneObject(name, place.Owner, new RectTransform()).Add(shown);
            shown.Begin(engine);
        }
        else if (shown.Layer != place)
            shown.MoveTo(place);
        shown.Draw(graphic, command, fadeTime);
        return shown;
    }

    /// <summary>Layers of a higher order lie over others.</summary>
    internal void Sort()
    {
        foreach (var (i, layer) in layers.OrderBy(static layer => layer.Order).ToArray().Index())
            if (layer.Owner.SiblingIndex != i)
                layer.Owner.SiblingIndex = i;
    }
}

/// <summary>A place on the screen where pictures of one group stand.</summary>
public sealed class GraphicLayer(ScenarioRow setting) : Component
{
    public ScenarioRow Setting => setting;
    public GraphicGroup Group { get; } = Enum.Parse<GraphicGroup>(setting.Text("LayerType"));

    public int Order
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Owner.GetInParents<GraphicManager>()?.Sort();
        }
    } = setting.Int("Order", 0);

    public IEnumerable<GraphicObject> Graphics =>
        Owner
            .Children.Select(static child => child.Get<GraphicObject>())
            .OfType<GraphicObject>()
            .Where(static graphic => !graphic.IsLeaving);

    /// <summary>The one who came first.</summary>
    public GraphicObject? Default => Graphics.FirstOrDefault();

    public void FadeOutAll(float seconds)
    {
        foreach (var graphic in Graphics.ToArray())
            graphic.FadeOut(seconds);
    }
}
