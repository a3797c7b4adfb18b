namespace Vortan.Assets.Holders;

/// <summary>
/// Keeps what one family of screens loads, across screen changes, until a screen releases it. Assets are found by number or by their
/// own name.
/// </summary>
public abstract class HolderBase(AssetLoader loader)
{
    private Action? clear;

    public AssetLoader Loader => loader;

    /// <summary>What is asked for now will be needed later. The player goes on meanwhile, so no sign is shown.</summary>
    public bool IsAhead { get; set; }

    /// <summary>Names the holder's pool of open bundles.</summary>
    public string Name => GetType().Name;

    /// <param name="isAssetBundleClear">Closes the holder's bundles too.</param>
    public virtual void DisposeAll(bool isAssetBundleClear)
    {
        clear?.Invoke();
        if (isAssetBundleClear)
            DisposeAssetBundle();
    }

    public void DisposeAssetBundle() => loader.DisposePool(Name);

    protected AssetSlot<T> Slot<T>(string format, bool isLoading = true)
        where T : class
    {
        var slot = new AssetSlot<T>(this, format, isLoading);
        clear += slot.Clear;
        return slot;
    }

    /// <summary>Counts several requests down to one call.</summary>
    protected static Action After(int count, Action? onFinish) =>
        () =>
        {
            if (--count == 0)
                onFinish?.Invoke();
        };
}
