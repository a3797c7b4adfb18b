/*
 * Holds shared values in one list per kind, where records name them by index.
 * SerializeResourceReference enters a guid and returns its index; the Deserialize methods lead
 * from an index, or for resources also a guid, back to the value. Index look-ups go through At, so
 * -1 gives the fallback.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Core.Dom;

/// <summary>The side table of a document. Reading outside a list gives a neutral value.</summary>
public sealed class ReferenceHolder
{
    /// <summary>An asset, stored by name. The loader of the document fills in <see cref="reference"/>.</summary>
    public sealed class Resource
    {
        public string guid = "";

        [NonSerialized]
        public object? reference;
    }

    public List<Resource> resources = [];
    public List<Vector3> vectors = [];
    public List<Color> colors = [];
    public List<Gradient> gradients = [];
    public List<Curve> curves = [];
    public List<string> strings = [];

    /// <summary>
    /// Reuses the entry of a known guid, so entering a, b, a gives 0, 1, 0. An index is a place in
    /// the list: removing an entry would shift those after it.
    /// </summary>
    public int SerializeResourceReference(string guid)
    {
        var known = resources.FindIndex(r => r.guid == guid);
        return known >= 0 ? known : Add(resources, new Resource { guid = guid });
    }

    public object? DeserializeResourceReferences(int resourceIndex) => At(resources, resourceIndex, null)?.reference;

    public object? DeserializeResourceReferences(string guid) => resources.Find(r => r.guid == guid)?.reference;

    public Vector3 DeserializeVector(int vectorIndex) => At(vectors, vectorIndex, default);

    public Color DeserializeColor(int colorIndex) => At(colors, colorIndex, Color.White);

    /// <summary>
    /// A null entry inside the list falls back too, to a new gradient on each call.
    /// </summary>
    public Gradient DeserializeGradient(int gradientIndex) => At(gradients, gradientIndex, null) ?? new Gradient(Color.White);

    public Curve DeserializeCurve(int curveIndex) => At(curves, curveIndex, null) ?? new Curve();

    public string DeserializeString(int strIndex) => At(strings, strIndex, "")!;

    private static int Add<T>(List<T> list, T value)
    {
        list.Add(value);
        return list.Count - 1;
    }

    private static T? At<T>(List<T> list, int index, T? missing) => index >= 0 && index < list.Count ? list[index] : missing;
}
