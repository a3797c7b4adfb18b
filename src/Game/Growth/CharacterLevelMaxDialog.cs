/*
 * Tells that a fighter is at its highest level and offers a way to the boards. Setting must run
 * before the dialog is shown, as it fills icon and message and resets the answer. The button for
 * the boards only sets IsJump and doesn't change the scene, so whoever opened the dialog has to
 * read it.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Growth;

/// <summary>A fighter cannot rise further, and why; the boards are one touch away.</summary>
public sealed class CharacterLevelMaxDialog(BoxFrame frame) : BoxDialog(frame)
{
    public required FrameIcon icon { get; init; }
    public required Text message { get; init; }
    public required AnimationContller word { get; init; }
    public required Confetti confetti { get; init; }
    /// <summary>
    /// True after the button for the boards was pressed. Setting clears it, so that an earlier
    /// answer doesn't carry over.
    /// </summary>
    public bool IsJump { get; private set; }

    [Screen("CharacterLevelMaxDialog")]
    private static SceneObject View(UiKit ui)
    {
        CharacterLevelMaxDialog dialog = null!;
        var (icon, message) = (ui.FrameIcon(300), ui.Paragraph("", BoxDialogs.Inner, align: Align.Center));
        var (word, confetti) = (ui.BigWord(Texts.Tra.LevelMax, UiKit.WordLook.Gold, BoxDialogs.Inner, 120), ui.Confetti());
        var moves = ui.States(
            word.Owner,
            ("loop", Move.Scale(1, 1.06f, .7f, Eases.InOutSine).Then(Move.Scale(1.06f, 1, .7f, Eases.InOutSine)).Repeat())
        );
        // As a child of the icon, the confetti bursts from its middle.
        UiKit.At(confetti, .5f, .5f).Owner.SetParent(icon.Owner);
        var (close, boost) = (ui.CancelButton(Texts.Com.Close), ui.Button(Texts.Slb.SeeBoards, width: 400, height: 112, icon: "up"));
        boost.onClick += () => dialog.IsJump = true;
        return ui.Box(
            Texts.Tra.LimitReached,
            frame =>
                dialog = new(frame)
                {
                    icon = icon,
                    message = message,
                    word = moves,
                    confetti = confetti,
                    buttons = [close, boost],
                },
            word,
            icon,
            message,
            ui.Answers(close, boost)
        );
    }

    public void Setting(int characterId)
    {
        // The player must own the fighter, or the next line fails on null.
        var unit = Player.unit.GetUnit(characterId)!;
        // A fighter without any board counts as having no next one, and gets the message that the
        // level is the highest.
        var hasNext = unit.HighestBoard?.Next != null;
        IsJump = false;
        icon.ShowOwn(characterId);
        message.Content = Words.Of(World, hasNext ? Texts.Com.NextBoardRaisesLevel : Texts.Com.LevelIsHighest);
    }

    public override void FadeinStart()
    {
        word.Play("loop", isLoop: true);
        World.Play(SystemCue.sys_Complete_Fragment);
        base.FadeinStart();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        confetti.Burst();
    }

    public override void FadeoutStart()
    {
        // Hidden before the fade starts, so no confetti is left over the closing box.
        confetti.Owner.Active = false;
        base.FadeoutStart();
    }
}
