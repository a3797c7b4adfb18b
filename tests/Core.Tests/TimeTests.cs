/*
 * Checks TimeFunction against a clock that the tests move by hand. The world's ServerClock reads
 * the device field through a delegate, so adding to that field lets time pass. xUnit builds a new
 * instance for each test, and Dispose leaves the world before ending it.
 */
using Vortan.Core;
using Vortan.Engine;

namespace Vortan.Tests;

public sealed class TimeTests : IDisposable
{
    private readonly World world = new();
    private readonly World.Scope scope;
    private DateTime device = new(2024, 3, 5, 12, 0, 0, DateTimeKind.Utc);

    public TimeTests()
    {
        scope = world.Enter();
        ServerClock.Current.DeviceNow = () => device;
    }

    public void Dispose()
    {
        scope.Dispose();
        world.Dispose();
    }

    [Fact]
    public void TimeFollowsTheServerAndThenTheDevice()
    {
        Assert.Equal(TimeFunction.ToUnixTime(device), TimeFunction.NowUnixTime);
        // Without a server time the device clock is used, and -1 stands for "not set".
        Assert.Equal(-1, TimeFunction.ServerTime);

        TimeFunction.SetServerTime(1_700_000_000_000);
        device += TimeSpan.FromSeconds(5.25);
        Assert.Equal(1_700_000_005_250, TimeFunction.NowUnixTime);

        // The shift of 86,400,000 ms moves both times, but ServerTime leaves out the 5,250 ms
        // passed since it was set.
        TimeFunction.SetShiftTime(TimeSpan.FromDays(1));
        Assert.Equal(1_700_086_405_250, TimeFunction.NowUnixTime);
        Assert.Equal(1_700_086_400_000, TimeFunction.ServerTime);
        Assert.Equal(6, TimeFunction.GetNewDayHour(isNextDay: true, isLocalTime: false));
    }

    [Fact]
    public void AddedHoursCountOnTheDeviceClock()
    {
        var date = TimeFunction.ToUnixTime(device);
        device += TimeSpan.FromHours(47.9);
        Assert.True(TimeFunction.IsInAddHours(date, 48));
        // This reaches exactly 48 hours, and the end itself no longer counts.
        device += TimeSpan.FromHours(0.1);
        Assert.False(TimeFunction.IsInAddHours(date, 48));
    }

    /// <summary>
    /// Japan is nine hours ahead of UTC, so 15:00 there is 06:00 UTC.
    /// </summary>
    [Theory]
    [InlineData("2024/03/05 15:00:00", true, "2024-03-05 06:00")]
    [InlineData("2024/03/05 15:00:00", false, "2024-03-05 15:00")]
    [InlineData("1900/1/1  0:00:00", true, "1899-12-31 15:00")]
    public void TableDatesAreJapanTime(string text, bool isJst, string utc) =>
        Assert.Equal(utc, $"{TimeFunction.GetUnixDateDateTime(text, isJst):yyyy-MM-dd HH:mm}");

    /// <summary>
    /// A positive rest is shown one second longer: 360,300 s is exactly 100:05:00 and reads
    /// 100:05:01, so 00:00:00 appears only at zero.
    /// </summary>
    [Theory]
    [InlineData(0, "00:00:00")]
    [InlineData(0.4, "00:00:01")]
    [InlineData(360_300, "100:05:01")]
    [InlineData(-5415, "-01:30:15")]
    [InlineData(-1815, "00:30:15")]
    public void RemainingTimeEndsAtZeroOnly(double seconds, string text) =>
        Assert.Equal(text, TimeFunction.GetTimeSpanString(TimeSpan.FromSeconds(seconds)));

    [Theory]
    [InlineData(LanguageKind.Japanese, "2024/03/05")]
    [InlineData(LanguageKind.English, "3/5/2024")]
    [InlineData(LanguageKind.French, "05/03/2024")]
    [InlineData(LanguageKind.Korean, "2024-03-05")]
    [InlineData(LanguageKind.Chinese, "2024/3/5")]
    [InlineData(LanguageKind.Deutschland, "05.03.2024")]
    [InlineData(LanguageKind.None, "03/05/2024")]
    public void DatesReadAsThePlayerExpects(LanguageKind language, string text)
    {
        ServerClock.Current.Language = () => language;
        // Noon is given as local time, so the expected 12:00 does not depend on the machine's
        // zone. What follows the parenthesis is not compared.
        var noon = new DateTime(2024, 3, 5, 12, 0, 0, DateTimeKind.Local);
        Assert.StartsWith(text + " 12:00(", TimeFunction.GetString(noon));
    }
}
