using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;

namespace Vortan.Content.Battle;

/// <summary>A form that the hero finds in the story: her button then carries her into it for a while.</summary>
/// <param name="Harder">In percent.</param>
public sealed record Windborne(string Name, string Japanese, int Seconds, int Harder)
{
    /// <summary>The first one is there from the start; the others come later in the story.</summary>
    public static readonly IReadOnlyList<Windborne> Forms =
    [
        new("Windborne", "風をまとう", Seconds: 15, Harder: 30),
        new("Stormborne", "嵐をまとう", Seconds: 8, Harder: 60),
    ];

    /// <summary>Her body and her way of fighting in this form.</summary>
    public string Asset => $"Fighter_{Name}";

    /// <summary>Deals the awakening card. The first form keeps the ultimate card, so that beginners meet only one great card.</summary>
    public bool IsAwakened => this != Forms[0];

    /// <summary>The first form grows on her, the second one is a storm from the beginning.</summary>
    public AbilityDesign Button =>
        new(
            Name,
            Japanese,
            [
                Pressed.Do(RideWind.By(Harder).For(Seconds), RefillDodge.By(100)),
                // Each change of form takes such a card away, so it comes in the other form, and only there.
                .. IsAwakened
                    ?
                    [
                        BeforeReturn(Seconds)
                            .Do(AwakeningCard.By(0).Once)
                            .Says("Then also draws an awakening card.", "変身すると覚醒カードも来る。"),
                        LeavesForm.Do(Cure.By(0)),
                        TakesForm.Do(Charge.By(20)),
                    ]
                    : new[]
                    {
                        BeforeReturn(Seconds)
                            .Do(GoldenCard.By(0).Once)
                            .Says("Then also draws an ultimate card.", "変身すると究極カードも来る。"),
                        HasTakenForm.Do(Charge.By(10)),
                        InForm(5).Do(Heal.By(3).On(Whom.OwnForm).Once),
                    },
            ]
        );
}
