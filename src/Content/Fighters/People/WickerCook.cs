/*
 * Describes one wicker giant through overrides that the tables read. Person.All finds the class by
 * reflection and creates it, so that list needs no entry for it, only a constructor without
 * parameters. Its look goes through WickerGiant.Giant, which supplies the straw body and face and
 * passes the builder on to the dressing callback given here.
 */
using Vortan.Content.Battle;
using Vortan.Content.World;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Fighters.Palette;

namespace Vortan.Content.Fighters.People;

/// <summary>As round as a pot, with a puffed hat and a baker's shovel.</summary>
internal sealed class WickerCook : WickerGiant
{
    public override CastMember Card =>
        new(9102, "WickerCook", Wind.Ember, 0, Style.Guard, Build.Tall, Home.Meadow, Calling.Maker) { IsDrawn = false };
    public override Gender Gender => Gender.Unknown;
    public override string Voice => "oak";
    public override string Plan => "Novice";
    public override Deed Reserve => HealingUp.By(1);
    /// <summary>
    /// Good adds a golden card to the heal, so the button grants more than the deed named here.
    /// </summary>
    public override AbilityDesign Button => Good("Seconds", "おかわり", Heal.By(1));

    /// <summary>
    /// The waist at 1.5 exceeds the chest at 1.32, which makes the pot shape; torso, arm length and
    /// muscle keep the defaults of Proportions.
    /// </summary>
    public override FighterDesign Design =>
        Giant(
            new Proportions
            {
                Height = .98f,
                Head = 1.12f,
                Neck = .8f,
                Leg = .86f,
                ShoulderWidth = 1.2f,
                Chest = 1.32f,
                Waist = 1.5f,
                Depth = 1.32f,
                HipWidth = 1.2f,
                UpperArm = 1.3f,
                Forearm = 1.4f,
                Thigh = 1.25f,
                Calf = 1.25f,
                Hand = 1.5f,
                Foot = 1.3f,
                Belly = .9f,
            },
            cloth: 0xFFF4E4,
            cloth2: 0xC8452F,
            accent: 0xF5B83D,
            headroom: .17f,
            Motifs.Petal,
            static builder =>
            {
                builder.Curls();
                builder.AddToque(Cloth, Cloth2);
                builder.Vest(.6f);
                builder.AddNeckRoll(Cloth2, 1.1f);
                builder.AddApron(Cloth, Cloth2, .58f);
                builder.AddPeel();
            }
        );
}
