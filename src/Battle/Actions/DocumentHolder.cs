using System.Text.Json;
using Vortan.Battle.Actions.Keys;
using Vortan.Core;
using Vortan.Core.Dom;
using Vortan.Engine;

namespace Vortan.Battle.Actions;

/// <summary>A stored document: its compact form, and the side table that belongs to it.</summary>
public sealed class DocumentHolder
{
    public ReferenceHolder referenceHolder = new();
    public byte[] kelvoBinary = [];
    public long binaryTimeStamp;

    public static DocumentHolder Of(DocumentRoot document)
    {
        document.OnSerialize();
        return new DocumentHolder { kelvoBinary = document.ConvertToBinary(), referenceHolder = document.referenceHolder };
    }

    /// <exception cref="InvalidDataException">The stored document is damaged.</exception>
    public DocumentRoot Read()
    {
        foreach (var resource in referenceHolder.resources)
            resource.reference ??= ActionAssets.Find(resource.guid);
        var document = new DocumentRoot();
        document.ConvertFromBinary(kelvoBinary, referenceHolder);
        document.OnDeserialize();
        return document;
    }

    /// <summary>A body's documents as one: later ones extend or override earlier ones.</summary>
    /// <exception cref="InvalidDataException">One of them is damaged, or there is none.</exception>
    public static DocumentRoot Merge(IEnumerable<DocumentHolder> documents)
    {
        DocumentRoot? merged = null;
        foreach (var holder in documents)
        {
            var next = holder.Read();
            if (merged == null)
                merged = next;
            else
                merged.OverrideActions(next);
        }
        return merged ?? throw new InvalidDataException("A body needs at least one action document.");
    }
}

/// <summary>
/// Reads a body's documents on another thread. The wait ends also when one of them is damaged: then there is no document,
/// and the log says why.
/// </summary>
public sealed class KelvoBinaryLoader(IReadOnlyList<DocumentHolder> documents) : IWait
{
    private readonly Task<DocumentRoot?> reading = Task.Run(() => Read(documents));

    public bool isDone => reading.IsCompleted;
    bool IWait.IsDone => isDone;

    /// <summary>Waits for the document if it is needed earlier.</summary>
    public DocumentRoot? GetRootObject() => reading.GetAwaiter().GetResult();

    private static DocumentRoot? Read(IReadOnlyList<DocumentHolder> documents)
    {
        try
        {
            return DocumentHolder.Merge(documents);
        }
        catch (Exception error) when (error is InvalidDataException or JsonException or FormatException)
        {
            Log.Error($"An action document cannot be read: {error.Message}");
            return null;
        }
    }
}

/// <summary>Reads a document from its text form on another thread.</summary>
public sealed class KelvoDocumentLoader(DocumentHolder docHolder, string text) : IWait
{
    private readonly Task<DocumentRoot?> reading = Task.Run(() =>
    {
        foreach (var resource in docHolder.referenceHolder.resources)
            resource.reference ??= ActionAssets.Find(resource.guid);
        return new JsonDom<DocumentRoot>(text).GetRootObject(docHolder.referenceHolder);
    });

    public bool isDone => reading.IsCompleted;
    bool IWait.IsDone => isDone;

    /// <summary>Null for an empty text.</summary>
    /// <exception cref="JsonException">The text is no document.</exception>
    public DocumentRoot? GetRootObject() => reading.GetAwaiter().GetResult();
}

/// <summary>What documents refer to by name. Curves and commands are small enough to be their own names; the rest is for the picture's side.</summary>
internal static class ActionAssets
{
    private const string CurveMark = "Curve ",
        ScriptMark = "Script ";

    private static readonly Dictionary<string, Type> scripts = typeof(KelvoScriptBase)
        .Assembly.GetTypes()
        .Where(t => t.IsSubclassOf(typeof(KelvoScriptBase)))
        .ToDictionary(t => t.Name);

    public static string NameOf(KelvoCurve curve) => CurveMark + CurveSerializer.Serialize(curve.curve);

    public static string NameOf(KelvoScriptBase script) => $"{ScriptMark}{script.GetType().Name} {StoredFields.ToJson(script)}";

    public static object Find(string name)
    {
        if (name.StartsWith(CurveMark))
            return new KelvoCurve(CurveSerializer.Deserialize(name[CurveMark.Length..]));
        if (!name.StartsWith(ScriptMark))
            return name;
        var parts = name[ScriptMark.Length..].Split(' ', 2);
        return scripts.TryGetValue(parts[0], out var type)
            ? StoredFields.FromJson(parts[1], type)
            : throw new InvalidDataException($"There is no command {parts[0]}.");
    }
}
