using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;

namespace Vortan.Content.Battle;

/// <summary>The form that the hero finds in the story: her button then carries her into it for a while.</summary>
public static class Windborne
{
    public const int Seconds = 15,
        Harder = 30;

    public static readonly AbilityDesign Button = new(
        "Windborne",
        "風をまとう",
        Pressed.Do(RideWind.By(Harder).For(Seconds), RefillDodge.By(100))
    );
}
