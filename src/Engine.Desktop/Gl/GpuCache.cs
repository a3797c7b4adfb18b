using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Vortan.Engine.Desktop.Gl;

/// <summary>
/// GPU twins of engine objects, made when first drawn. What was not drawn for a while is freed: the game never has to
/// say when it is done with a picture or a mesh.
/// </summary>
internal sealed class GpuCache<TKey, TTwin>(Func<TKey, TTwin> make)
    where TKey : class
    where TTwin : IDisposable
{
    private const int KeptFrames = 300;

    private readonly Dictionary<TKey, (TTwin Twin, int LastFrame)> twins = new(ReferenceEqualityComparer.Instance);
    private readonly List<TKey> old = [];
    private int frame;

    public TTwin Of(TKey key)
    {
        ref var known = ref CollectionsMarshal.GetValueRefOrNullRef(twins, key);
        if (!Unsafe.IsNullRef(ref known))
        {
            known.LastFrame = frame;
            return known.Twin;
        }
        var twin = make(key);
        twins.Add(key, (twin, frame));
        return twin;
    }

    public void EndFrame()
    {
        if (++frame % 60 != 0)
            return;
        foreach (var (key, (_, last)) in twins)
            if (frame - last > KeptFrames)
                old.Add(key);
        foreach (var key in old)
        {
            twins.Remove(key, out var entry);
            entry.Twin.Dispose();
        }
        old.Clear();
    }
}
