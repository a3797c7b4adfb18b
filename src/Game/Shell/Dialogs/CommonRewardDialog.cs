/*
 * Shows a reward on a band and closes by itself once Tell has ended. Setting stores a cue and a
 * voice; BeforeLoad plays the voice, FadeinStart the cue, and DoneStart starts the confetti, the
 * fanfare and the wait for a tap. Dispose forgets the cue and the voice. A derived dialog can lay
 * more parts on the band through BandOf, and override Fanfare or Tell.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Shell;

/// <summary>Something good that has its own moment: a band across the screen, a fanfare, and a tap goes on.</summary>
public class CommonRewardDialog : DialogBase
{
    /// <summary>What lies on the band.</summary>
    public sealed record Band(SceneObject Page, Text Title, Text Detail, SceneObject Tap, Confetti Effect, AnimationContller Animation);

    private const int Height = 700,
        None = -1;

    private readonly Band band;
    private SystemCue? subSe;
    /// <summary>
    /// None means silence. The test is against -1 alone, so 0 counts as a voice.
    /// </summary>
    private int openVoice = None;

    protected virtual SystemCue Fanfare => SystemCue.sys_Other_RatingMuch_SeasonStart;

    protected CommonRewardDialog(Band band)
    {
        this.band = band;
        (animationContller, dialogTitle, dialogText) = (band.Animation, band.Title, band.Detail);
    }

    [Screen("CommonRewardDialog")]
    private static SceneObject View(UiKit ui)
    {
        var band = BandOf(ui);
        return ui.Dialog(band.Page, new CommonRewardDialog(band));
    }

    /// <param name="parts">Lie on the band as they are anchored.</param>
    /// <param name="detailAt">How far the words lie above the middle.</param>
    protected static Band BandOf(UiKit ui, float detailAt = 20, params ReadOnlySpan<Element> parts)
    {
        var title = ui.Label("", Style.Name, Tint.LimeHigh, 1000, Align.Center);
        title.Overflow = Overflow.Fit;
        var detail = ui.Label("", new TextStyle(40, 800), Tint.White, 940, Align.Center, 260);
        detail.Overflow = Overflow.Wrap;
        var tap = ui.Label(Texts.Com.TapToGoOn, Style.TapOn, Tint.White, 700, Align.Center).Owner;
        var effect = ui.Confetti();
        var ground = ui.Band(Height, (Tint.Night700, Tint.Night900));
        var page = ui.Node(
            "page",
            1080,
            Height,
            UiKit.At(ground, .5f, .5f),
            UiKit.At(title, .5f, 1, 0, -120),
            UiKit.At(detail, .5f, .5f, 0, detailAt),
            UiKit.At(tap, .5f, 0, 0, 76)
        );
        foreach (var part in parts)
            part.Object.SetParent(page);
        UiKit.At(effect, .5f, .5f).Owner.SetParent(page);
        var pulse = tap.Add(new Animator());
        // Fades from 1 to .4 and back, .9 each way. The second half ends at the value where the
        // first begins, so the repeat shows no jump.
        pulse.AddState("wait", Move.Fade(1, .4f, .9f, Eases.InOutSine).Then(Move.Fade(.4f, 1, .9f, Eases.InOutSine)).Repeat());
        pulse.Play("wait");
        return new(page, title, detail, tap, effect, ui.DialogStates(page));
    }

    /// <param name="subSe">Heard as the dialog comes.</param>
    /// <param name="openVoice">One of the system's voices.</param>
    public void Setting(string title, string detail, SystemCue subSe, int openVoice)
    {
        Setting(title, detail);
        (this.subSe, this.openVoice) = (subSe, openVoice);
    }

    public override void BeforeLoad(Action loadEvent)
    {
        if (openVoice != None)
            General.Sounds.PlaySystemVoice(openVoice);
        // Stays hidden until DoneStart, because a tap is not waited for while the dialog is still
        // coming in.
        band.Tap.Active = false;
        base.BeforeLoad(loadEvent);
    }

    public override void FadeinStart()
    {
        // Null when the texts were set without a cue; then the dialog comes in without this sound.
        if (subSe is { } cue)
            World.Play(cue);
        base.FadeinStart();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        band.Tap.Active = true;
        band.Effect.Burst();
        World.Play(Fanfare);
        Run(Steps());

        IEnumerator Steps()
        {
            // The dialog stays open as long as this runs. An override that ends at once closes it
            // at once, with the fanfare just begun.
            yield return Tell();
            Root.CloseScene(closeTargetScene: this);
        }
    }

    /// <summary>What happens before the dialog closes by itself.</summary>
    protected virtual IEnumerator Tell() => this.WaitForTap(cue: SystemCue.sys_tap_xs);

    /// <summary>
    /// Without this reset, opening the same object again with only a title and a detail would
    /// repeat the former cue and voice.
    /// </summary>
    public override void Dispose()
    {
        (subSe, openVoice) = (null, None);
        base.Dispose();
    }
}
