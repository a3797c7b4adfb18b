/*
 * Describes a straw captain as a variant of WickerGiant. Design passes proportions, colours and a
 * dressing callback to the inherited Giant method, which returns the finished design. The callback
 * adds what sets the captain apart, and AddBoatHat builds the hat from five blobs that share one
 * centre and one tilt.
 */
using Vortan.Content.Battle;
using Vortan.Content.World;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters.People;

/// <summary>A hat like an upturned boat, a beard of straw, plates on the shoulders and a cape behind.</summary>
internal sealed class WickerCaptain : WickerGiant
{
    public override CastMember Card =>
        new(9103, "WickerCaptain", Wind.Tide, 0, Style.Guard, Build.Tall, Home.Meadow, Calling.Warden) { IsDrawn = false };
    public override Gender Gender => Gender.Unknown;
    public override string Voice => "oak";
    public override string Plan => "Novice";
    public override Deed Reserve => HealingUp.By(1);
    public override AbilityDesign Button => Good("All Hands", "総員配置", Heal.By(1));

    /// <summary>
    /// Motifs.Wave follows named arguments without a name of its own. C# allows this only while the
    /// named ones stand in their declared positions, so reordering them would not compile.
    /// </summary>
    public override FighterDesign Design =>
        Giant(
            new Proportions
            {
                Height = 1.05f,
                Head = 1.08f,
                ShoulderWidth = 1.24f,
                Chest = 1.2f,
                Waist = 1.05f,
                Depth = 1.1f,
                UpperArm = 1.2f,
                Forearm = 1.25f,
                Hand = 1.4f,
                Foot = 1.3f,
            },
            cloth: 0x27407A,
            cloth2: 0xF3EBD8,
            accent: 0xE0483E,
            headroom: .12f,
            Motifs.Wave,
            static builder =>
            {
                builder.HairCap(.124f);
                builder.Beard();
                AddBoatHat(builder);
                builder.Armour(.3f);
                builder.AddCape(Accent, Metal, Lining, .90f);
            }
        );

    /// <summary>Two brims turned up to a ridge, broad from the front.</summary>
    private static void AddBoatHat(FighterBuilder builder)
    {
        // The angles are in degrees: the hat leans by 6 about one axis and 4 about another.
        var (scale, tilt) = (builder.HeadScale, Euler(-6, 0, 4));
        var centre = builder.OnHead(0, .120f, -.008f);
        // The offset is turned by the same tilt as the blob itself, so the parts lean as one hat
        // and do not drift apart. It is then scaled to the head. There is no x argument, which
        // keeps each part on the middle line.
        void Part(float y, float z, Vector3 radii, int color) =>
            builder.Add(
                new Blob
                {
                    Centre = centre + Vector3.Transform(Vec(0, y, z), tilt) * scale,
                    Radii = radii * scale,
                    Turn = tilt,
                    Color = color,
                    Bone = builder.HeadBone,
                    Columns = 18,
                }
            );
        Part(.020f, 0, Vec(.150f, .090f, .150f), Cloth);
        // The two brims mirror each other at z .085 and -.085.
        Part(.030f, .085f, Vec(.270f, .105f, .050f), Cloth);
        Part(.030f, -.085f, Vec(.270f, .105f, .050f), Cloth);
        // The trim reaches z .150 where the brim ends at .135, so it shows in front of it.
        Part(.012f, .098f, Vec(.276f, .026f, .052f), Metal);
        Part(.070f, .132f, Vec(.040f, .040f, .016f), Accent);
    }
}
