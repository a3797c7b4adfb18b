using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game.Shell;

namespace Vortan.Tests;

public sealed class DialogTests : GameTests
{
    /// <summary>A touch beside takes the way out of what only informs, and answers no question.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ATouchBesideClosesOnlyWhatInforms(bool isQuestion)
    {
        game.Enter();
        var root = SceneRoot.Instance;
        root.Open<CommonDialog>(dialog =>
        {
            if (isQuestion)
                dialog.SetupYesNo("Really?", static () => { });
            else
                dialog.SetupNotice("It rains.");
        });
        game.Reach("CommonDialog");
        Touch(.5f);
        Touch(.04f);
        if (isQuestion)
            Assert.IsType<CommonDialog>(root.piledScene);
        else
            game.Wait(() => root.piledScene == null, "the end of the notice");

        void Touch(float height)
        {
            for (var frame = 0; frame < 60; frame++, game.Step())
                foreach (var canvas in CanvasList.Of(game.World).InOrder.ToArray())
                    canvas.Prepare(InputQueue.Of(game.World).ScreenSize);
            Assert.NotNull(root.piledScene);
            var input = InputQueue.Of(game.World);
            var place = input.ScreenSize * new System.Numerics.Vector2(.5f, height);
            input.Touch(0, TouchPhase.Began, place);
            for (var frame = 0; frame < 5; frame++)
                game.Step();
            input.Touch(0, TouchPhase.Ended, place);
            for (var frame = 0; frame < 30; frame++)
                game.Step();
        }
    }
}
