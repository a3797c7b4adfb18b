using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game.Home;
using Vortan.Game.Moments;
using Vortan.Game.Scenario;
using Vortan.Game.Shell;
using Vortan.Game.Widgets;

namespace Vortan.Tests;

/// <summary>What comes and goes by itself.</summary>
public sealed class MomentTests : GameTests
{
    /// <summary>Nobody has to close what he only looks at, and nobody is hurried away from what he has won.</summary>
    [Fact]
    public void AGreatMomentPassesByItselfUnlessThereAreThingsToSee()
    {
        game.Enter();
        Assert.InRange(Lasts(static () => { }), 2, 4);

        var frames = 0;
        // Whoever taps fast on his way here has seen it all the same.
        Assert.InRange(Lasts(() => Touch(frames++ % 2 == 0 ? TouchPhase.Began : TouchPhase.Ended)), 1, 2);

        var reward = Open(new ItemParamData(ItemCategory.Type.STONE, 0, 30));
        for (var frame = 0; frame < 60 * 6; frame++)
            game.Step();
        Assert.False(reward.IsDone);
        foreach (var phase in new[] { TouchPhase.Ended, TouchPhase.Began, TouchPhase.Ended })
        {
            Touch(phase);
            game.Step();
        }
        game.Wait(() => reward.IsDone, "the end of the reward");
    }

    /// <summary>Its cross can be touched, and nothing of it stays in the way.</summary>
    [Fact]
    public void AdviceGoesWhenItIsClosed()
    {
        game.Enter();
        using var world = game.World.Enter();
        PlayerEvents.Current.Raise(new CharacterRankUpped(RunningGame.Wren, 3));
        RecommendPopViewer? advice = null;
        game.Wait(
            () => (advice = SceneRoot.Instance.activeScene!.Owner.AllInChildren<RecommendPopViewer>().FirstOrDefault()) != null,
            "the advice"
        );
        var card = advice!.Owner;
        var close = card.FindDeep("close")!.Get<ButtonExpansion>()!;
        Vector2? place = null;
        game.Wait(() => place == (place = Finger.FreePlace(close, out _)) && place != null, "its cross to stand still");
        Finger.Press(close, game.Step);
        game.Step();
        game.Wait(() => !card.Exists(), "the end of the advice");
        var hits = new List<SceneObject>();
        game.World.Service<PointerInput>().HitAll(place!.Value, hits);
        Assert.DoesNotContain(card, hits);
    }

    /// <summary>A scene that is skipped while words fade in leaves none of them on the screen.</summary>
    [Fact]
    public void WordsOfAPlaceGoWithTheirScene()
    {
        game.Reach("LanguageSelect");
        using var _ = game.World.Enter();
        var words = StoryDemoScreenText.Make(SceneRoot.Instance.Ui);
        words.SetText("Old Quay");
        words.Play(to: 1, waitTime: 1, fadeTime: .4f);
        for (var frame = 0; frame < 6; frame++)
            game.Step();
        Assert.InRange(words.canvasGroup.Alpha, .1f, .9f);
        words.Hide();
        for (var frame = 0; frame < 30; frame++)
            game.Step();
        Assert.Equal(0, words.canvasGroup.Alpha);
    }

    private SceneRequest Open(params ItemParamData[] things)
    {
        using var _ = game.World.Enter();
        var request = SceneRoot.Instance.Open<GreatMoment>(moment => moment.Setting("Level up!", things: things));
        game.Wait(static () => SceneRoot.Instance.currentScene is GreatMoment { isSceneEnable: true }, "the moment");
        return request;
    }

    /// <summary>In seconds of the game's own clock, which no busy machine slows down.</summary>
    private float Lasts(Action eachFrame)
    {
        var (request, begun) = (Open(), game.World.Clock.Time);
        game.Wait(
            () =>
            {
                eachFrame();
                return SceneRoot.Instance.currentScene is not GreatMoment;
            },
            "the end of the moment"
        );
        var lasted = game.World.Clock.Time - begun;
        game.Wait(() => request.IsDone, "the screen below");
        return (float)lasted;
    }

    private void Touch(TouchPhase phase)
    {
        var input = InputQueue.Of(game.World);
        input.Touch(0, phase, input.ScreenSize * new Vector2(.5f, .03f));
    }
}
