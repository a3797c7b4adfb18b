/*
 * Forms the base of reward dialogs that show up to five things in a row and, for great occasions,
 * a big moving word in place of the title. A derived class builds its page with Build and fills it
 * with Setting, which must come before FadeinStart because it decides whether the word is active.
 * FadeinStart and FadeoutStart then move the word only if it is.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Items;

/// <summary>Something good, and the things that it brings.</summary>
public abstract class GiftsDialog(CommonRewardDialog.Band band, GiftsDialog.Gifts gifts) : CommonRewardDialog(band)
{
    /// <param name="Word">In place of the title where there is something to celebrate.</param>
    public sealed record Gifts(FrameIcon[] Icons, Text Word, AnimationContller Movement);

    private const int Most = 5;

    /// <summary>
    /// Holds the running entrance so that FadeoutStart can stop it; it stays null when no big word
    /// was shown.
    /// </summary>
    private Routine? coming;

    /// <param name="detailAt">How far the words lie above the middle.</param>
    protected static SceneObject Build(
        UiKit ui,
        Func<Band, Gifts, GiftsDialog> create,
        float detailAt = 70,
        params ReadOnlySpan<Element> parts
    )
    {
        FrameIcon[] icons = [.. Enumerable.Range(0, Most).Select(_ => ui.FrameIcon(150))];
        var word = UiKit.At(ui.BigWord("", UiKit.WordLook.Gold, size: 130), .5f, 1, 0, -110);
        // The names are the ones that the fade methods play. "in" ends at scale 1, where "loop"
        // begins and ends, so the word passes into the loop and repeats without a jump.
        var movement = ui.States(
            word.Owner,
            ("in", Move.Scale(1.6f, 1, .25f, Eases.OutBack).With(Move.Fade(0, 1, .12f))),
            ("loop", Move.Scale(1, 1.03f, .8f, Eases.InOutSine).Then(Move.Scale(1.03f, 1, .8f, Eases.InOutSine)).Repeat()),
            ("out", Move.Scale(1, 1.3f, .15f).With(Move.Fade(1, 0, .15f)))
        );
        var band = BandOf(
            ui,
            detailAt,
            [word, UiKit.At(ui.Row(16, [.. icons.Select(static icon => (Element)icon)]), .5f, .5f, 0, -130), .. parts]
        );
        return ui.Dialog(band.Page, create(band, new(icons, word, movement)));
    }

    /// <param name="isGreat">The title is a big word that moves.</param>
    protected void Setting(string title, string detail, IEnumerable<ItemParamData> things, bool isGreat = false)
    {
        // The title goes either to the band or to the big word, never to both.
        Setting(isGreat ? "" : title, detail);
        (gifts.Word.Content, gifts.Word.Owner.Active) = (title, isGreat);
        var shown = things.Take(Most).ToArray();
        foreach (var (i, icon) in gifts.Icons.Index())
        {
            // Each icon is set either way, so icons left from an earlier filling vanish. Three
            // things light icons 0 to 2; of seven things only the first five appear.
            icon.Owner.Active = i < shown.Length;
            if (i < shown.Length)
                icon.ShowItem(shown[i]);
        }
    }

    public override void FadeinStart()
    {
        base.FadeinStart();
        if (gifts.Word.Owner.Active)
            coming = Run(Steps());

        IEnumerator Steps()
        {
            yield return gifts.Movement.PlayToEnd("in");
            gifts.Movement.Play("loop", isLoop: true);
        }
    }

    public override void FadeoutStart()
    {
        base.FadeoutStart();
        // If the dialog closes while "in" still plays, the routine would otherwise go on to start
        // "loop" over the "out" movement.
        coming?.Stop();
        if (gifts.Word.Owner.Active)
            gifts.Movement.Play("out");
    }
}
