namespace Vortan.Game.Widgets;

/// <summary>Elements of which now many and now few are needed. They are made once and then lent.</summary>
public sealed class UIObjectPool<T>(SceneObject parent, Func<T> template)
    where T : Component
{
    private readonly List<T> m_cache = [],
        lent = [];

    public IReadOnlyList<T> objectList => lent;

    /// <summary>Lends this many, in the order of the list.</summary>
    public IReadOnlyList<T> Create(int count)
    {
        for (var i = 0; i < count; i++)
            Create();
        return lent;
    }

    public T Create()
    {
        T made;
        if (m_cache.Count > 0)
        {
            made = m_cache[^1];
            m_cache.RemoveAt(m_cache.Count - 1);
        }
        else
            (made = template()).Owner.SetParent(parent, keepWorld: false);
        made.Owner.SiblingIndex = int.MaxValue;
        made.Owner.Active = true;
        lent.Add(made);
        return made;
    }

    public void Release(T element)
    {
        if (!lent.Remove(element))
            return;
        element.Owner.Active = false;
        m_cache.Add(element);
    }

    public void ReleaseAll()
    {
        while (lent.Count > 0)
            Release(lent[^1]);
    }

    public void Dispose()
    {
        foreach (var element in lent.Concat(m_cache))
            element.Owner.Destroy();
        lent.Clear();
        m_cache.Clear();
    }
}
