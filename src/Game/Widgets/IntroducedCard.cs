/*
 * Shows a fighter's card that swells once and then breathes in a loop, both more strongly the
 * rarer the fighter. Make builds the card and its animation states. Setup stores the rarity that
 * picks state and sound, so it comes before Play, PlaySound and Breathe. Play runs the swell,
 * waits for its end and hands over to Breathe.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Widgets;

/// <summary>The card of a fighter who is introduced. The rarer the fighter, the more it makes of itself.</summary>
public sealed class IntroducedCard : Component
{
    private const string Looping = "_loop";

    /// <summary>By the fighter's rarity.</summary>
    private static readonly string[] movements = ["hero", "exstream", "flarion"];

    /// <summary>
    /// Index into movements, 0 to 2, and 0 until Setup has run.
    /// </summary>
    private int rarity;

    public required SimpleDetailedCreate detailedCreator { get; init; }
    public required AnimationContller detailedAnimator { get; init; }

    public static IntroducedCard Make(UiKit ui)
    {
        const float Width = 760,
            Height = 1080;
        var card = ui.DetailedCard(Width, Height);
        var movements = ui.States(
            card.Owner,
            ("hero", Swells(1.04f, .34f)),
            ("exstream", Swells(1.08f, .42f)),
            ("flarion", Swells(1.14f, .55f)),
            ("hero" + Looping, Breathes(1.01f)),
            ("exstream" + Looping, Breathes(1.02f)),
            ("flarion" + Looping, Breathes(1.035f))
        );
        // In a holder, which others may move.
        return ui.Node("introduced card", Width, Height, card)
            .Add(new IntroducedCard { detailedCreator = card, detailedAnimator = movements });

        // Half the time up, half down: .34 seconds make .17 each way. It ends at scale 1, where
        // Breathes begins, so the loop joins without a jump.
        static Move Swells(float to, float seconds) =>
            Move.Scale(1, to, seconds / 2, Eases.OutCubic).Then(Move.Scale(to, 1, seconds / 2, Eases.InOutSine));

        static Move Breathes(float to) => Move.Scale(1, to, 1.2f, Eases.InOutSine).Then(Move.Scale(to, 1, 1.2f, Eases.InOutSine)).Repeat();
    }

    public void Setup(int fighter)
    {
        var row = Master.character_property_master.GetData(fighter);
        // A missing row counts as 0 and a rarity of 5 becomes 2, so the index fits movements.
        rarity = Math.Clamp((int)(row?.character_rarity ?? 0), 0, movements.Length - 1);
        detailedCreator.Setup(fighter);
        detailedCreator.isLimitedActive = row?.mythara_limited_flag == 1;
    }

    /// <summary>
    /// Relies on the cues following one another in SystemCue in the order of movements.
    /// </summary>
    public void PlaySound() => World.Play(SystemCue.sys_gasha_card_hero + rarity);

    public void Play()
    {
        Run(Steps());

        IEnumerator Steps()
        {
            detailedAnimator.Play(movements[rarity]);
            yield return Wait.Until(() => !detailedAnimator.animatorIsPlaying);
            Breathe();
        }
    }

    /// <summary>Goes on after a change of pages.</summary>
    public void Breathe() => detailedAnimator.Play(movements[rarity] + Looping, isLoop: true);
}
