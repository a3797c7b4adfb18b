using Vortan.Engine.UI;
using Vortan.Game.Shell;

namespace Vortan.Tests;

public sealed class DialogTests : GameTests
{
    /// <summary>Otherwise a double click would pay.</summary>
    [Fact]
    public void APayingButtonCountsOnlyAfterItHasBeenSeen()
    {
        const int twoFrames = 2,
            aSecond = 60;
        game.Enter();
        var price = SceneRoot.Instance.ConfirmUse("Use it?");
        game.Reach("CommonDialog");
        var pay = ((CommonDialog)SceneRoot.Instance.piledScene!).Right.Button;
        Press(twoFrames);
        Assert.False(price.IsDone);
        for (var frame = 0; frame < aSecond; frame++)
            game.Step();
        Press(twoFrames);
        game.Wait(() => price.IsDone, "the answer");
        Assert.True(price.IsYes);

        void Press(int frames)
        {
            var pointer = new PointerEvent(0);
            pay.OnPointerDown(pointer);
            for (var frame = 0; frame < frames; frame++)
                game.Step();
            pay.OnPointerUp(pointer);
            pay.OnPointerClick(pointer);
        }
    }
}
