/*
 * Puts a glass panel with the sent and the received damage into the parent and plays it once: it
 * fades in while growing, rests, and fades out, about three seconds in all.
 */
using Vortan.Battle.Btl;
using Vortan.Engine.Animation;

namespace Vortan.Game.Battle;

/// <summary>When time is up and the damage decides, both sums are shown for a moment.</summary>
public static class DamageJudgement
{
    /// <summary>
    /// Distance of each column from the middle. With labels 420 wide the columns reach from 12 to
    /// 432 on their side, inside the panel's half of 470.
    /// </summary>
    private const int Aside = 222;
    private const float Stays = 2.6f;

    /// <summary>Share of the picture's height that leaves “TIME UP” free.</summary>
    private const float BelowCall = .22f;

    public static void Play(UiKit ui, SceneObject parent, int sentDamage, int receivedDamage, Result result)
    {
        var panel = ui.Surface(Surfaces.Glass(46), 940, 200).Owner;
        // The bright colour follows the result and not a comparison of the sums, so with any
        // result but Win or Lose both stay white.
        Show(Localization.Id.SentDmgJudgement_SentDamage, sentDamage, result == Result.Win, -Aside);
        Show(Localization.Id.SentDmgJudgement_ReceivedDamage, receivedDamage, result == Result.Lose, Aside);
        panel.SetParent(parent);
        UiKit.At(panel, .5f, BelowCall);
        var move = Move.Fade(0, 1, .15f).With(Move.Scale(.9f, 1, .2f, Eases.OutBack)).Then(Move.Hold(Stays)).Then(Move.Fade(1, 0, .2f));
        ui.States(panel, ("in", move)).Play("in");

        void Show(Localization.Id caption, int damage, bool isMore, float x)
        {
            var words = ui.Label(Localization.GetLocText(caption) ?? "", Style.Kicker, Tint.Mist, 420, Align.Center);
            var sum = ui.Label(
                Numbers.Grouped(damage),
                new TextStyle(80, 900) { Lean = .2f },
                isMore ? Tint.LimeHigh : Tint.White,
                420,
                Align.Center
            );
            UiKit.At(words, .5f, .5f, x, 52).Owner.SetParent(panel);
            UiKit.At(sum, .5f, .5f, x, -24).Owner.SetParent(panel);
        }
    }
}
