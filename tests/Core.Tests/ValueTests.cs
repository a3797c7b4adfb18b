/*
 * Checks that rates are cut off toward zero, as 999.9 gives 999 and -7.5 gives -7, and stop at
 * int.MaxValue instead of overflowing.
 */
using Vortan.Core;

namespace Vortan.Tests;

public class ValueTests
{
    [Fact]
    public void RatesAreCutOffNeverRounded()
    {
        Assert.Equal(2900, new SPermyriad(0.29f).permyriad);
        Assert.Equal(999, (new SPermyriad(3333) * 0.3f).permyriad);
        Assert.Equal(-7, (new SPermyriad(-15) / 2).permyriad);
        Assert.Equal(int.MaxValue, (new SPermyriad(1) * 1e20f).permyriad);
        Assert.Equal(0, (new SPermyriad(0) / 0f).permyriad);
        Assert.Equal(25.5f, new SPermyriad(2550).percent);
    }
}
