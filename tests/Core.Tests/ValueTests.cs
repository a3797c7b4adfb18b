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
        Assert.Equal(1234, SPermyriad.FromPercent(12.34f).permyriad);
        Assert.Equal(int.MaxValue, (new SPermyriad(1) * 1e20f).permyriad);
        Assert.Equal(0, (new SPermyriad(0) / 0f).permyriad);
        Assert.Equal(25.5f, new SPermyriad(2550).percent);
    }

    [Fact]
    public void BitsKeepTheirPlacesInWords()
    {
        var small = new Flag32();
        small.Set(31, true);
        small.Set(32, true);
        Assert.Equal(int.MinValue, small.GetValue());
        Assert.False(small.IsOn(32) || small.IsOn(-1));

        Assert.Equal(2, new FlagBase(40).GetValueList().Count);
        foreach (var value in (long[])[4294967297, -1, long.MinValue, 0x80000000])
        {
            var large = new Flag64();
            large.SetValue(value);
            Assert.Equal(value, large.GetValue());
        }
        Assert.True(5u.HasFlag(0u));
        Assert.False(5u.HasAnyBit(0u));
        Assert.Equal([40], (1UL << 40).AnalyzeBit().Where(b => b.Value).Select(b => b.Key));
    }

    [Fact]
    public void AddingAgainMovesAValueToTheEnd()
    {
        var map = new LinkedListDictionary<char, string>
        {
            ['a'] = "a",
            ['b'] = "b",
            ['c'] = "c",
        };
        map['a'] = "a2";
        Assert.Equal(["b", "c", "a2"], map.Values);
        Assert.False(map.Remove('x'));
        Assert.Null(map['x']);
    }

    [Fact]
    public void InterpolationReachesItsEndOneFrameLate()
    {
        var value = new Interpolator(0, 10, 1, 0);
        Assert.Equal([0, 5, 10], new[] { value.Update(0.5f), value.Update(0.5f), value.Update(0.5f) });
        Assert.Equal(10, new Interpolator(0, 10, 0, 0).Update(0.5f));
        var late = new Interpolator(3, 4, 0, 1);
        Assert.Equal([3, 4], new[] { late.Update(1), late.Update(1) });
    }
}
