using Vortan.Engine;

namespace Vortan.Assets.Holders;

/// <summary>Waits for several requests to holders: each gets a callback from <see cref="Add"/>.</summary>
public sealed class PendingLoads : IWait
{
    private int asked,
        done;

    public bool IsDone => done >= asked;
    public float Progress => asked == 0 ? 1 : (float)done / asked;

    public Action Add()
    {
        asked++;
        return () => done++;
    }
}
