using System.Text.Json;

namespace Vortan.Core.Dom;

/// <summary>The top of a stored document. Values that many records share, or that only the asset system can provide, lie in its side table.</summary>
public abstract class Root
{
    public int version;

    [NonSerialized]
    public ReferenceHolder referenceHolder = new();

    /// <summary>Called before the document is written, and after it was read.</summary>
    public virtual void OnSerialize() { }

    public virtual void OnDeserialize() { }
}

/// <summary>A record of a document.</summary>
public abstract class Base<T>
    where T : Root
{
    public virtual void OnSerializeReference(T root) { }

    public virtual void OnDeserializeReference(T root) { }
}

/// <summary>A record that others refer to.</summary>
public abstract class ReferableBase<T> : Base<T>
    where T : Root
{
    public string guid = Guid.NewGuid().ToString();
}

/// <summary>Names a <see cref="ReferableBase{T}"/>.</summary>
public record struct SGuidObject(string value)
{
    public static implicit operator string(SGuidObject guid) => guid.value;

    public static implicit operator SGuidObject(string value) => new(value);
}

/// <summary>Refers to an asset in the side table.</summary>
public class ObjectReference<T>
    where T : class
{
    public int resourceIndex = -1;

    [NonSerialized]
    public T? reference;

    public void OnDeserializeReference(Root root, int index)
    {
        resourceIndex = index;
        if (index != -1)
            reference = root.referenceHolder.DeserializeResourceReferences(index) as T;
    }

    public void OnDeserializeReference(Root root, string guid)
    {
        if (guid != "")
            reference = root.referenceHolder.DeserializeResourceReferences(guid) as T;
    }

    public override string ToString() => $"{resourceIndex}";
}

/// <summary>A document as text.</summary>
public sealed class JsonDom<T>(string jsonDocument = "")
    where T : Root
{
    public string jsonDocument { get; private set; } = jsonDocument;

    /// <summary>The document with its side table, or nothing for an empty text.</summary>
    /// <exception cref="JsonException"/>
    public T? GetRootObject(ReferenceHolder referenceHolder) =>
        jsonDocument == "" ? null : Bind(StoredFields.FromJson<T>(jsonDocument), referenceHolder);

    /// <returns>The side table that belongs to the text.</returns>
    public ReferenceHolder LoadFromRootObject(T root)
    {
        root.referenceHolder = new ReferenceHolder();
        root.OnSerialize();
        jsonDocument = StoredFields.ToJson(root, isIndented: true);
        return root.referenceHolder;
    }

    internal static T Bind(T root, ReferenceHolder referenceHolder)
    {
        root.referenceHolder = referenceHolder;
        root.OnDeserialize();
        return root;
    }
}
