/*
 * Feeds PaceKeeper with frame rates and takes the quality it returns into the next call, as a
 * closed loop. One test checks that quality falls under load and recovers, the other that it
 * doesn't swing without end.
 */
using Vortan.Data.Save;
using Vortan.Game.Battle;

namespace Vortan.Tests;

public sealed class PaceKeeperTests
{
    /// <summary>Pictures in a second, in each quality, on a machine that does nothing else.</summary>
    private static float RateOf(ScreenQuarity quality) =>
        quality switch
        {
            ScreenQuarity.High => 40,
            ScreenQuarity.Middle => 44,
            _ => 48,
        };

    [Fact]
    public void FinePicturesComeBackWhenTheMachineIsNoLongerBusy()
    {
        var (keeper, quality) = (new PaceKeeper(), ScreenQuarity.High);
        // One call stands for one second. The rate follows the quality just chosen: at a share of
        // .3, High gives 12 and Low 14.4 pictures.
        void Fight(int seconds, float share)
        {
            for (var i = 0; i < seconds; i++)
                quality = keeper.Judge(RateOf(quality) * share, quality, ScreenQuarity.High, 60);
        }
        Fight(3, share: .3f);
        Assert.Equal(ScreenQuarity.Low, quality);
        Fight(30, share: 1);
        Assert.Equal(ScreenQuarity.High, quality);
    }

    [Fact]
    public void PicturesDoNotGoToAndFroOnAMachineThatIsTooSlowForFineOnes()
    {
        var (keeper, quality, changes) = (new PaceKeeper(), ScreenQuarity.Middle, 0);
        for (var i = 0; i < 180; i++)
        {
            // Fast enough for coarse pictures, too slow for all others.
            var next = keeper.Judge(quality == ScreenQuarity.Low ? 45 : 20, quality, ScreenQuarity.High, 60);
            changes += next == quality ? 0 : 1;
            quality = next;
        }
        // At least one change proves that the keeper reacts. Seven leave room for one drop and
        // three vain tries upwards of two changes each.
        Assert.InRange(changes, 1, 7);
    }
}
