/*
 * Shows the condition for winning on a dialog and closes it at a tap. View builds the page,
 * Setting supplies the words and the auto button, BeforeLoad writes the words, and DoneStart
 * starts the wait for the tap. Setting has to come before the other two, since they use what it
 * stores.
 */
using Vortan.Battle.Models;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Input;

namespace Vortan.Game.Battle;

/// <summary>
/// Says before a story's fight what wins it. The battle rests, blurred, until a tap. Here the player can already choose who plays.
/// </summary>
public sealed class ClearCondition : DialogBase
{
    /// <summary>Seconds before a tap counts.</summary>
    private const float Shown = .5f;

    private string condition = "";
    /// <summary>
    /// Null until Setting has run; the steps in DoneStart read its Owner.
    /// </summary>
    private AutoButton auto = null!;

    public required Text clearConditionText { get; init; }
    public required Animator tapAnimator { get; init; }
    public required SceneObject autoModeObject { get; init; }

    [Screen("ClearCondition")]
    private static SceneObject View(UiKit ui)
    {
        var band = ui.Band(380, (Tint.Night600, Tint.Night900));
        var title = ui.Label(Texts.Btl.ClearCondition, Style.Caption, Tint.LimeHigh, 900, Align.Center);
        var text = ui.Label("", new TextStyle(56, 900) { Lean = .14f }, Tint.White, 980, Align.Center, 120);
        text.Overflow = Overflow.Fit;
        var tap = ui.Label(Texts.Com.TapToGoOn, Style.TapOn, Tint.White, 700, Align.Center).Owner;
        tap.Add(new CanvasGroup { Alpha = 0 });
        var tapAnimator = tap.Add(new Animator());
        // It blinks twice, and then stays.
        tapAnimator.AddState("in", Move.Fade(0, 1, .4f).Then(Move.Hold(.6f)).Raise("rest", .8f).Repeat());
        // The blinking repeats until something stops it. The event comes at .8 of a pass that
        // lasts one second, when the fade has been over since .4, so a stop at that moment leaves
        // the words fully visible.
        var rest = tap.Add(new AnimatorSetEnabled { iconAnimators = tapAnimator });
        tapAnimator.Event += _ => rest.AnimatorIsEnabled();
        var auto = ui.Node("auto", 190, 80);
        auto.Add(new LastFocus());
        // The band takes the upper 380 of the 510; the words about tapping stand below it, 50
        // above the lower end.
        var page = ui.Node(
            "page",
            1080,
            510,
            UiKit.At(band, .5f, 1, 0, -190),
            UiKit.At(title, .5f, 1, 0, -60),
            UiKit.At(text, .5f, 1, 0, -180),
            UiKit.At(auto, .5f, 1, 0, -310),
            UiKit.At(tap, .5f, 0, 0, 50)
        );
        return ui.Dialog(
            page,
            new ClearCondition
            {
                animationContller = ui.DialogStates(page),
                clearConditionText = text,
                tapAnimator = tapAnimator,
                autoModeObject = auto,
            }
        );
    }

    public void Setting(string text, TeamManager team)
    {
        condition = text;
        // The key counts only while this scene is enabled, so it can't switch the mode from behind
        // another one.
        auto = AutoButton.Build(Root.Ui, team, () => isSceneEnable && InputQueue.Of(World).WasPressed(BattleHands.Auto));
        UiKit.At(auto, .5f, .5f).Owner.SetParent(autoModeObject);
    }

    public override void BeforeLoad(Action loadEvent)
    {
        clearConditionText.Content = condition;
        base.BeforeLoad(loadEvent);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            // The pause keeps a tap meant for the screen before from closing this one. Taps on the
            // auto button are excepted below, so the player can switch it without starting the
            // fight.
            yield return Wait.Seconds(Shown);
            tapAnimator.Play("in");
            yield return this.WaitForTap(cue: SystemCue.sys_tap_xs, except: auto.Owner);
            Root.CloseScene(closeTargetScene: this);
        }
    }
}
