/*
 * Describes another wicker giant, found and created by Person.All without an entry in any list.
 * The overrides give its card, voice, plan and deeds, while Giant combines the proportions,
 * colours and letter motif below with the common wicker body. The clothes are added by the
 * callback at the end, after the head.
 */
using Vortan.Content.Battle;
using Vortan.Content.World;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Fighters.Palette;

namespace Vortan.Content.Fighters.People;

/// <summary>A cap with a peak, two bags of letters, and a scarf that the wind has already opened.</summary>
internal sealed class WickerPostman : WickerGiant
{
    public override CastMember Card =>
        new(9101, "WickerPostman", Wind.Spark, 0, Style.Guard, Build.Tall, Home.Meadow, Calling.Courier) { IsDrawn = false };
    public override Gender Gender => Gender.Unknown;
    public override string Voice => "mask";
    public override string Plan => "Novice";
    public override Deed Reserve => HealingUp.By(1);
    public override AbilityDesign Button => Good("Second Delivery", "再配達", Heal.By(1));

    /// <summary>
    /// Measures left out keep the defaults of Proportions, so the chest stays at 1 and the forearm
    /// at 1.05.
    /// </summary>
    public override FighterDesign Design =>
        Giant(
            new Proportions
            {
                Height = 1.02f,
                Head = 1.2f,
                Leg = 1.08f,
                ShoulderWidth = .98f,
                Waist = .95f,
                UpperArm = .95f,
                Hand = 1.35f,
                Foot = 1.35f,
            },
            cloth: 0x2E6FB0,
            cloth2: 0xF6E3B0,
            accent: 0xFFB02E,
            headroom: .06f,
            Motifs.Letter,
            static builder =>
            {
                builder.WindSwept();
                builder.AddPeakedCap(Cloth, Accent, Cloth2);
                builder.Coat(.5f);
                builder.AddScarf(Accent, Cloth2);
                // The two bags differ only in the sign of their turn, so they hang as mirror
                // images; change both values together to keep them even.
                foreach (var turn in (float[])[.20f, -.20f])
                    builder.AddPouch(2.55f, turn, Boots, Metal, 1.7f);
                builder.AddChestStrap(Side.Left, Boots);
            }
        );
}
