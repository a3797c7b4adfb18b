using System.Diagnostics.CodeAnalysis;

namespace Vortan.Core;

/// <summary>A map that keeps its values in the order in which they were last added.</summary>
public sealed class LinkedListDictionary<K, V>
    where K : notnull
{
    private readonly Dictionary<K, LinkedListNode<V>> dictionary = [];
    private readonly LinkedList<V> list = [];

    /// <summary>Reads as the default value when the key is missing.</summary>
    [MaybeNull]
    public V this[K k]
    {
        get => GetValue(k);
        set => Add(k, value!);
    }
    public LinkedList<V> Values => list;
    public int Count => list.Count;

    public void Add(K k, V v)
    {
        Remove(k);
        dictionary.Add(k, list.AddLast(v));
    }

    public V? GetValue(K k) => dictionary.TryGetValue(k, out var node) ? node.Value : default;

    public bool ContainsKey(K k) => dictionary.ContainsKey(k);

    public bool Remove(K k)
    {
        if (!dictionary.Remove(k, out var node))
            return false;
        list.Remove(node);
        return true;
    }

    public void Clear()
    {
        dictionary.Clear();
        list.Clear();
    }
}
