/*
 * Runs the game and looks at the hero where the player meets her: on the model viewer, as a body
 * that changes form or is thrown round by a finger, and in the list of outfits. Each test enters
 * the game, opens its page and waits for it before it reads anything, because pages and bodies
 * arrive over several frames. The figure tests drive the page by coroutines or raw touches, then
 * step frames and compare what the figure shows.
 */
using Vortan.Data.Characters;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine.Input;
using Vortan.Game.Avatar;
using Vortan.Game.Fighters;
using Vortan.Game.Home;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Rules.Master;

namespace Vortan.Tests;

/// <summary>How the player sees the hero on her pages and at home.</summary>
public sealed class HeroTests : GameTests
{
    /// <summary>
    /// Looked up anew at each use, because it belongs to whichever page is current.
    /// </summary>
    private FigureView Figure => SceneRoot.Instance.currentScene!.Owner.GetInChildren<FigureView>()!;

    private void Frames(int count)
    {
        for (var frame = 0; frame < count; frame++)
            game.Step();
    }

    /// <summary>Whenever new bodies come, also in the middle of a change, she begins as herself, and nothing stays half done.</summary>
    [Fact]
    public void NewBodiesEndAChangeOfForm()
    {
        game.Enter();
        SceneRoot.Instance.Open<CharacterModelViewer>(static page => page.Setting(CharacterID.Ondri_01_9000));
        game.Reach("CharacterModelViewer");
        var (page, figure) = (SceneRoot.Instance.currentScene!, Figure);
        var form = CharDetailsAlphaAnimation.Make(new UiKit(game.World), figure, 100, 100);
        form.Owner.SetParent(figure.Owner);
        form.ChangeMainImage(LocalSaveData.Common.Other.SelectFormOnHomeType.BOTH_FORM);
        Bring(isBoth: true);
        // With both forms chosen she changes in time by herself, which shows in the order of the
        // two bodies.
        game.Wait(() => !IsHerself(), "her form");
        Frames(60);
        // New bodies arrive while the other form is in front, and her own must be in front again.
        Bring(isBoth: true);
        Assert.True(IsHerself());

        // Past half its strength the gust is surely in the middle of a change, which the next
        // bodies then interrupt.
        game.Wait(() => form.gust!.Alpha > .5f, "a change");
        // Home switches it off for most other leaders.
        form.Owner.Active = false;
        Bring(isBoth: false);
        // The gust must be gone and the picture opaque, though the form's own object was inactive
        // when the bodies came.
        Assert.Equal((0, 1), (form.gust!.Alpha, figure.Picture.Alpha));

        // Her own body comes first.
        bool IsHerself()
        {
            // Both bodies share a parent, so their places among its children tell which one leads.
            var bodies = figure.Animator!.Owner.Parent!.Children.ToList();
            return bodies.IndexOf(figure.Animator.Owner) < bodies.IndexOf(figure.Spare!.Owner);
        }

        void Bring(bool isBoth)
        {
            // Tests have only her own body, which serves as both.
            var coming = page.Run(form.Bring(CharacterID.Ondri_01_9000, form: 0, isBoth));
            // The coroutine must end before the order is read, and the frames after it let the new
            // bodies settle.
            game.Wait(() => coming.IsDone, "her bodies");
            Frames(10);
        }
    }

    /// <summary>A finger that rests before it lifts throws nothing, and a touch on the turning figure only stops it.</summary>
    [Fact]
    public void AThrownFigureTurnsOnUntilItIsTouched()
    {
        game.Enter();
        SceneRoot.Instance.Open<CharacterModelViewer>(static page => page.Setting(CharacterID.Ondri_01_9000));
        game.Reach("CharacterModelViewer");
        game.Wait(() => Figure.Animator != null, "the figure");
        var (hand, input) = (Figure.Get<FigureHand>()!, InputQueue.Of(game.World));
        var middle = input.ScreenSize / 2;
        Finger.Arrange(game.World);
        // Sixty still frames before the finger lifts use up the speed of the swipe.
        Swipe(restFrames: 60);
        Assert.Equal(0, TurnsIn(10));
        Swipe(restFrames: 0);
        // Lifted at once, the figure goes on by at least 5 in ten frames, but not by more than
        // 360.
        Assert.InRange(TurnsIn(10), 5, 360);
        // A touch that doesn't move must stop the turning, and must not count as a press that
        // leaves the page.
        Swipe(restFrames: 0, way: 0);
        Assert.Equal((0, "CharacterModelViewer"), (TurnsIn(10), SceneRoot.Instance.currentScene!.sceneTag));

        void Swipe(int restFrames, float way = 20)
        {
            input.Touch(0, TouchPhase.Began, middle);
            game.Step();
            // With a way of 20 the finger goes from 20 to 160 in eight steps and lifts at 160, so
            // the lifting itself adds no movement. With 0 the loop is skipped.
            for (var step = 1; step <= 8 && way > 0; step++)
            {
                input.Touch(0, TouchPhase.Moved, middle + new Vector2(step * way, 0));
                game.Step();
            }
            Frames(restFrames);
            input.Touch(0, TouchPhase.Ended, middle + new Vector2(8 * way, 0));
            game.Step();
        }

        float TurnsIn(int frames)
        {
            // Only the difference counts, since earlier swipes have already turned the figure.
            var before = hand.Turned;
            Frames(frames);
            return hand.Turned - before;
        }
    }

    /// <summary>Developers try on everything, and players find only their own clothes there afterwards.</summary>
    [Fact]
    public void TheDebugMenuListsEveryOutfitForOneVisit()
    {
        game.Enter();
        int Listed()
        {
            game.Reach("AvatorCustomize");
            return ((AvatorCustomize)SceneRoot.Instance.currentScene!).choices.Model.Shown.Count;
        }
        // Without clothes of her own beyond what the page lists anyway, the debug list is sure to
        // be longer.
        UserDataRoot
            .Instance.UserData.Item.otherItem.First(static group => group.type == ItemCategory.Type.AVATAR_COSTUME)
            .paramList.Clear();
        SceneRoot.Instance.ChangeScene("AvatorCustomize");
        var own = Listed();
        SceneRoot.Instance.ChangeScene("Home");
        game.Reach("Home");
        // The debug setting is given to this one opening. The last visit goes through a plain
        // change of scene and must list as many as the first.
        SceneRoot.Instance.Open<AvatorCustomize>(static page => page.Setting(isDebug: true));
        Assert.InRange(Listed(), own + 1, int.MaxValue);
        SceneRoot.Instance.ChangeScene("Home");
        game.Reach("Home");
        SceneRoot.Instance.ChangeScene("AvatorCustomize");
        Assert.Equal(own, Listed());
    }
}
