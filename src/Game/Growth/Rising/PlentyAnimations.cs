/*
 * Builds and plays the effect for an awakening out of three parts: the word, an ink blot and a
 * golden light. Make creates them with their animation states and leaves them switched off. The
 * public Play runs as a coroutine and leads the parts through their states. It relies on its
 * private namesake, which switches a part on, starts one state and waits for its end.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Growth;

/// <summary>
/// The word of an awakening over a fighter's card. The first time, ink and then gold cover the card, and the new one is there when they go.
/// </summary>
public sealed class PlentyAnimations : Component
{
    /// <summary>
    /// Both delays count from the moment the word has come in. Gold follows ink by .9 - .35 = .55
    /// seconds, just as long as the ink takes to spread.
    /// </summary>
    private const float logoToInkDelay = .35f,
        logoToGoldDelay = .9f;

    public required AnimationContller logo { get; init; }
    public required AnimationContller ink { get; init; }
    public required AnimationContller gold { get; init; }

    public static PlentyAnimations Make(UiKit ui, float width, float height)
    {
        var word = ui.BigWord(Texts.Com.Awakened, UiKit.WordLook.Gold, width * 1.5f, 170);
        // Both are squares, the ink as wide as the card and the light as high as it. For a card of
        // 400 by 600 the ink grows to 1.5 * 400 = 600 and the gold to 1.6 * 600 = 960, enough to
        // cover it.
        var (splash, shine) = (ui.Picture(Splash((int)width)), ui.Picture(Shine((int)height)));
        var logo = ui.States(
            word.Owner,
            ("in", Move.Fade(0, 1, .2f).With(Move.Scale(2.2f, 1, .4f, Eases.OutBack))),
            ("stay", Move.Scale(1, 1.05f, .6f).Then(Move.Scale(1.05f, 1, .6f)).Repeat()),
            ("out", Move.Fade(1, 0, .3f).With(Move.Scale(1, 1.4f, .3f, Eases.InCubic)))
        );
        var ink = ui.States(splash.Owner, ("in", Move.Fade(0, 1, .12f).With(Move.Scale(.1f, 1.5f, .55f, Eases.OutCubic))));
        var gold = ui.States(
            shine.Owner,
            ("in", Move.Fade(0, 1, .3f).With(Move.Scale(.2f, 1.6f, .6f, Eases.OutCubic))),
            ("out", Move.Fade(1, 0, .6f).With(Move.Scale(1.6f, 2.2f, .6f)))
        );
        var all = ui.Node("awakening", width, height, UiKit.At(splash, .5f, .5f), UiKit.At(shine, .5f, .5f), UiKit.At(word, .5f, .5f));
        foreach (var part in new[] { word.Owner, splash.Owner, shine.Owner })
            part.Active = false;
        return all.Add(
            new PlentyAnimations
            {
                logo = logo,
                ink = ink,
                gold = gold,
            }
        );
    }

    /// <param name="swap">Puts the new card in place of the old one. Only the first awakening calls it.</param>
    public IEnumerator Play(int oldPlentyRank, Action swap)
    {
        yield return Play(logo, "in");
        // From rank 1 on, the word comes and goes alone and swap is not called. Only rank 0 goes
        // on to ink and gold.
        if (oldPlentyRank >= 1)
        {
            yield return Play(logo, "out");
            logo.Owner.Active = false;
            yield break;
        }
        logo.Play("stay", isLoop: true);
        yield return Wait.Seconds(logoToInkDelay);
        // Runs beside the waits below, so that gold can start on time. The later wait for it makes
        // sure that the ink has ended before it is switched off.
        var splash = Run(Play(ink, "in"));
        yield return Wait.Seconds(logoToGoldDelay - logoToInkDelay);
        yield return Play(gold, "in");
        yield return splash;
        // The card changes while the gold stands at its full size and strength. An earlier swap
        // would be seen, a later one would let the old card show through the fading gold.
        logo.Owner.Active = ink.Owner.Active = false;
        swap();
        yield return Play(gold, "out");
        gold.Owner.Active = false;
    }

    /// <summary>
    /// Only for states that come to an end. The repeating "stay" is started without this wait.
    /// </summary>
    private static IEnumerator Play(AnimationContller part, string state)
    {
        part.Owner.Active = true;
        part.Play(state);
        yield return null;
        while (part.animatorIsPlaying)
            yield return null;
    }

    private static Sprite Splash(int size) =>
        Surfaces.Paint(
            $"awakening ink {size}",
            size,
            size,
            default,
            0,
            (p, box) =>
            {
                const int Drops = 13;
                // A fixed seed gives the same blot at each painting.
                var random = new Random(5);
                p.Orb(box.MidX, box.MidY, size * .34f, Tint.Night900, 1);
                for (var i = 0; i < Drops; i++)
                {
                    var (sin, cos) = MathF.SinCos(i * MathF.Tau / Drops);
                    var far = size * float.Lerp(.22f, .4f, random.NextSingle());
                    p.Orb(box.MidX + sin * far, box.MidY + cos * far, size * float.Lerp(.05f, .12f, random.NextSingle()), Tint.Night900, 1);
                }
            }
        );

    private static Sprite Shine(int size) =>
        Surfaces.Paint(
            $"awakening gold {size}",
            size,
            size,
            default,
            0,
            (p, box) =>
            {
                // From the largest to the smallest, as a later orb covers the middle of the one
                // before.
                p.Orb(box.MidX, box.MidY, size * .5f, Tint.Gold, 1);
                p.Orb(box.MidX, box.MidY, size * .36f, Tint.GoldHigh, 1);
                p.Orb(box.MidX, box.MidY, size * .22f, Tint.White, 1);
            }
        );
}
