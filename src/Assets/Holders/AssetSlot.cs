using System.Collections;
using System.Globalization;
using Vortan.Assets.Bundles;

namespace Vortan.Assets.Holders;

/// <summary>
/// One kind of asset that a holder keeps: where its bundles lie, and what was taken out of them. All callers are called
/// back exactly once: at once for what is held, otherwise when it is there or could not be had. Requests for the same thing join.
/// </summary>
/// <param name="format">Names the bundles; {0} is what a request is about.</param>
/// <param name="isLoading">Whether the player sees that something is loading. Downloads always show.</param>
public sealed class AssetSlot<T>(HolderBase holder, string format, bool isLoading = true)
    where T : class
{
    private readonly List<(int Id, LoadedAsset Asset)> held = [];
    private Dictionary<(int Id, string Bundle, string Asset), Action?> running = [];

    public string PathOf(object file) => string.Format(CultureInfo.InvariantCulture, format, file);

    /// <summary>An asset by number, from the bundle named after <paramref name="file"/>, or after the number.</summary>
    public void Load(int id, Action? onFinish = null, object? file = null, string asset = "")
    {
        if (Get(id) != null)
            onFinish?.Invoke();
        else
            Start(id, PathOf(file ?? id), asset, onFinish);
    }

    /// <summary>An asset by its own name.</summary>
    public void Load(string asset, Action? onFinish = null)
    {
        if (asset == "" || Get(asset) != null)
            onFinish?.Invoke();
        else
            Start(-1, PathOf(asset), asset, onFinish);
    }

    public T? Get(int id) => held.Find(entry => entry.Id == id).Asset?.Value as T;

    public T? Get(string asset) => held.Find(entry => entry.Asset.Name == asset).Asset?.Value as T;

    /// <summary>Assets still loading won't be kept, but their waiting callers are called.</summary>
    public void Clear()
    {
        held.Clear();
        running = [];
    }

    private void Start(int id, string bundle, string asset, Action? onFinish)
    {
        var (key, requests) = ((id, bundle, asset), running);
        if (requests.TryGetValue(key, out var others))
        {
            requests[key] = others + onFinish;
            return;
        }
        requests[key] = onFinish;
        var isAhead = holder.IsAhead;
        holder.Loader.Run(Steps());

        IEnumerator Steps()
        {
            var isOver = false;
            try
            {
                yield return holder.Loader.Loading(
                    bundle,
                    typeof(T),
                    asset,
                    holder.Name,
                    isLoading,
                    loaded =>
                    {
                        if (loaded != null && requests == running)
                            held.Add((id, loaded));
                    },
                    isAhead
                );
                isOver = true;
            }
            finally
            {
                requests.Remove(key, out var callers);
                if (isOver)
                    callers?.Invoke();
            }
        }
    }
}
