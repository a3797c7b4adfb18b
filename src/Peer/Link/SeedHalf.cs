using Vortan.Core;

namespace Vortan.Peer.Link;

/// <summary>What each of two machines adds to the random seed on which both come without a server.</summary>
internal readonly record struct SeedHalf(int BootDate, long Time)
{
    private const int MostBootDate = 2_000_000_000;

    /// <summary>Never with 0, because the seed is divided by it.</summary>
    public static SeedHalf New()
    {
        var bootDate = 0;
        while (bootDate == 0)
            bootDate = Random.Shared.Next(-MostBootDate, MostBootDate);
        return new(bootDate, TimeFunction.NowUnixTime);
    }

    public long With(SeedHalf other, long uid, long otherUid) =>
        unchecked(uid / BootDate + otherUid / other.BootDate + (uid < otherUid ? Time : other.Time));
}
