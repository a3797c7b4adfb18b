using System.Collections;
using Vortan.Assets.Bundles;
using Vortan.Assets.Holders;
using Vortan.Engine;
using Vortan.Engine.Drawing;

namespace Vortan.Assets;

/// <summary>Assets for a screen that comes later. They stay ready until it lets them go.</summary>
public sealed class AssetReserve : IDisposable
{
    private readonly List<IAssetBundle> open = [];
    private readonly List<Task> coming = [];
    private readonly List<object> held = [];

    /// <summary>For the next screen of this world. Releases what the last screen left.</summary>
    public static AssetReserve Begin(World world)
    {
        Release(world);
        var reserve = new AssetReserve();
        world.AddService(reserve);
        return reserve;
    }

    public static void Release(World world) => world.FindService<AssetReserve>()?.Dispose();

    public void BringFighter(int fighter)
    {
        var bundle = FighterBundles.Shown(fighter);
        Bring<FigureModel>(bundle);
        Bring<MotionSet>(bundle);
    }

    public void Bring<T>(string bundle)
        where T : class
    {
        if (!AssetBundleManager.IsExist || AssetBundleManagerVortan.Instance.LoadAssetBundle(bundle) is not { } handle)
            return;
        open.Add(handle);
        coming.Add(Hold());

        async Task Hold()
        {
            if (await AssetLoader.Take<T>(bundle) is { } asset)
                held.Add(asset);
        }
    }

    /// <summary>Ends when all have come, or cannot.</summary>
    public IEnumerator Complete()
    {
        yield return Task.WhenAll(coming);
    }

    public void Dispose()
    {
        foreach (var bundle in open)
            bundle.Dispose();
        open.Clear();
        held.Clear();
    }
}
