using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game.Shell;
using Vortan.Game.Tutorial;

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
            var place = input.ScreenSize * new Vector2(.5f, height);
            input.Touch(0, TouchPhase.Began, place);
            for (var frame = 0; frame < 5; frame++)
                game.Step();
            input.Touch(0, TouchPhase.Ended, place);
            for (var frame = 0; frame < 30; frame++)
                game.Step();
        }
    }

    /// <summary>A question that nobody has asked for may come under a finger. That touch answers nothing; whoever has called it need not wait.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AQuestionThatComesByItselfIsAnsweredOnlyWhenItHasBeenSeen(bool isCalled)
    {
        const int twoSeconds = 120,
            aGlance = 27;
        game.Enter();
        var input = InputQueue.Of(game.World);
        for (var frame = 0; frame < twoSeconds; frame++)
            game.Step();
        if (isCalled)
            Touch(Vector2.Zero);
        var question = SceneRoot.Instance.Confirm("Go on?");
        game.Reach("CommonDialog");
        // What something else lay under a moment ago is not touched yet, whoever has called.
        for (var frame = 0; frame < aGlance; frame++)
            game.Step();
        var yes = ((CommonDialog)SceneRoot.Instance.piledScene!).Right.Button;
        Assert.Equal(isCalled, !yes.isResting);
        game.Press<CommonDialog>(static dialog => dialog.Right.Button);
        game.Wait(() => question.IsDone, "the answer");
        Assert.True(question.IsYes);

        void Touch(Vector2 place)
        {
            input.Touch(0, TouchPhase.Began, place);
            game.Step();
            input.Touch(0, TouchPhase.Ended, place);
            game.Step();
        }
    }

    /// <summary>Who taps through a scene goes on for a while. News that comes then is still there when he looks up.</summary>
    [Fact]
    public void TapsOfAReaderAnswerNoNews()
    {
        const int threeSeconds = 180,
            betweenTaps = 30;
        game.Enter();
        SceneRoot.Instance.Open<NewPlaceDialog>(static dialog => dialog.Setting(mode: 24, nameId: 24));
        game.Reach("NewPlaceDialog");
        var dialog = (NewPlaceDialog)SceneRoot.Instance.piledScene!;
        var (input, rect) = (InputQueue.Of(game.World), dialog.buttons[0].Owner.Rect);
        for (var frame = 0; frame < threeSeconds; frame++, game.Step())
        {
            var middle = rect.TransformPoint(new(rect.Box.Center, 0));
            var place = dialog.Owner.GetInChildren<Canvas>()!.ToScreen(new(middle.X, middle.Y), input.ScreenSize);
            if (frame % betweenTaps < 2)
                input.Touch(0, frame % betweenTaps == 0 ? TouchPhase.Began : TouchPhase.Ended, place);
        }
        Assert.True(dialog.isSceneEnable);
        game.Press<NewPlaceDialog>(static news => news.buttons[0]);
        game.ArriveHome();
    }
}
