/*
 * Follows two things that appear over a scene and must vanish completely: a card of advice that an
 * event calls up, and words that fade in. Both tests enter the game's world first, then step
 * frames and look at what is left, by hit test for the card and by alpha for the words.
 */
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.UI;
using Vortan.Game.Home;
using Vortan.Game.Scenario;
using Vortan.Game.Shell;
using Vortan.Game.Widgets;

namespace Vortan.Tests;

/// <summary>What comes and goes by itself.</summary>
public sealed class MomentTests : GameTests
{
    /// <summary>Its cross can be touched, and nothing of it stays in the way.</summary>
    [Fact]
    public void AdviceGoesWhenItIsClosed()
    {
        game.Enter();
        game.HearsAdvice = true;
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
        // The old place is read before the assignment on the right replaces it, so this holds once
        // two passes in a row find the same free place. A press during the movement could miss the
        // cross.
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
        game.Reach("Title");
        using var _ = game.World.Enter();
        var words = StoryDemoScreenText.Make(SceneRoot.Instance.Ui);
        words.SetText("Old Quay");
        words.Play(to: 1, waitTime: 1, fadeTime: .4f);
        for (var frame = 0; frame < 6; frame++)
            game.Step();
        // This makes sure that Hide comes in the middle of the fade, where a fade that still runs
        // could raise the alpha again.
        Assert.InRange(words.canvasGroup.Alpha, .1f, .9f);
        words.Hide();
        for (var frame = 0; frame < 30; frame++)
            game.Step();
        Assert.Equal(0, words.canvasGroup.Alpha);
    }
}
