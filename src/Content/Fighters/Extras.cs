/*
 * Holds six fighters as data: every private factory fills a FighterDesign with colours, optional
 * proportions and face settings, and a Dress delegate. The factories run once, when All is
 * initialised, but a Dress body runs only when it is invoked with a FighterBuilder, and adds the
 * head or helmet, the clothes and the props to it. Inside Dress, bare names such as Cloth or
 * Accent are the Palette's numbers, which Drape and Loft take as int, and not the hex values set
 * in Colors. Sizes given in world space are multiplied by the builder's Height or HeadScale, so
 * that they grow with the figure.
 */
using Vortan.Content.Geometry;
using Vortan.Content.Motions;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>The six fighters of the first prototype, rebuilt from the same parts. Names are working titles.</summary>
public static class Extras
{
    /// <summary>
    /// The six designs are made once and shared by all who read the array, so a change to one of
    /// them is seen everywhere. Their order is that of this list; put a new fighter at the end if
    /// the places of the others must stay.
    /// </summary>
    public static readonly FighterDesign[] All = [Runner(), Mason(), Lamplighter(), Duellist(), Diver(), Sentinel()];

    /// <summary>
    /// Sets no Proportions, Head or Temper, so FighterDesign's own defaults hold for the build.
    /// That makes it the plainest one to compare the others with.
    /// </summary>
    private static FighterDesign Runner() => new()
    {
        Name = "Runner", Attribute = "GRN",
        Colors = new FighterColors
        {
            Skin = 0xF2C6A0, Hair = 0x5B3563, HairTip = 0x7FD6C2, Cloth = 0x1F8E93, Cloth2 = 0xF3E9D6, Accent = 0xF2704E, Metal = 0xF0C65A,
            Trousers = 0x3E4577, Under = 0x18364A, Boots = 0x2C2F4E,
        },
        Face = new FaceStyle { Iris = 0x2FA79B, EyeHeight = 4.9f, BrowThickness = 1.2f },
        Dress = builder =>
        {
            builder.AddHead();
            builder.WindSwept();
            builder.Vest(.5f);
            builder.AddScarf(Accent, Cloth2);
        },
    };

    /// <summary>
    /// Only the proportions named here differ from the defaults; what is left out keeps the value
    /// that Proportions gives it.
    /// </summary>
    private static FighterDesign Mason() => new()
    {
        Name = "Mason", Attribute = "YEL",
        Colors = new FighterColors
        {
            Skin = 0xA86B46, Hair = 0x7A4A34, HairTip = 0xA87048, Cloth = 0x8A5A34, Cloth2 = 0xA9B0B5, Accent = 0xE2A63B, Metal = 0x8E949C,
            Trousers = 0x4E6B4A, Under = 0xE9D8B4, Boots = 0x5A3B2C,
        },
        Proportions = new Proportions
        {
            Height = 1.12f, Head = 1.05f, Neck = .8f, Leg = .92f, ShoulderWidth = 1.30f, Chest = 1.34f, Waist = 1.38f, Depth = 1.26f,
            HipWidth = 1.1f, Arm = 1.08f, UpperArm = 1.48f, Forearm = 1.62f, Thigh = 1.26f, Calf = 1.32f, Hand = 1.5f, Foot = 1.3f,
            Belly = .5f,
        },
        Head = new HeadShape { Jaw = 1.12f, Chin = 1.4f, Nose = 1.5f },
        Face = new FaceStyle { Iris = 0xC98A2B, EyeWidth = 5, EyeHeight = 3.8f, Lashes = .4f, BrowThickness = 2 },
        Temper = Temper.Heavy,
        Dress = builder =>
        {
            builder.AddHead();
            builder.HairCap(.124f, 8);
            builder.Beard();
            builder.Vest(.7f);
            // Armour on one side only: the call names Side.Left instead of going through Side.Both
            // as the Diver's bands do.
            builder.AddShoulderPlates(Side.Left, Cloth2, Metal, Accent, 1.25f);
        },
    };

    /// <summary>
    /// The one design here that sets Glow, since the lantern on its pole is painted with that
    /// colour.
    /// </summary>
    private static FighterDesign Lamplighter() => new()
    {
        Name = "Lamplighter", Attribute = "LGT",
        Colors = new FighterColors
        {
            Skin = 0xE8AE84, Hair = 0x8A4A34, HairTip = 0xD8834E, Cloth = 0xF2B632, Cloth2 = 0xFFF3D9, Accent = 0x7B2E54, Metal = 0xD9E2E8,
            Trousers = 0x7B2E54, Under = 0xFFF3D9, Boots = 0x4A3B78, Glow = 0xFFE98A,
        },
        Proportions = new Proportions
        {
            Height = .80f, Head = 1.50f, Leg = .88f, ShoulderWidth = .86f, Chest = .92f, Hand = 1.45f, Foot = 1.5f, Muscle = .3f,
        },
        Head = new HeadShape { Length = .92f, Jaw = 1.05f, Nose = .7f },
        Face = new FaceStyle
        {
            Iris = 0xB8405E, EyeWidth = 6.4f, EyeHeight = 6.2f, EyeDistance = 5.1f, Blush = .8f,
            Rest = new FaceMotion(.98f, -.2f, .3f, 1.05f, Mouth.Grin),
        },
        Temper = Temper.Lively,
        Dress = builder =>
        {
            builder.AddHead();
            builder.Puffs(Accent);
            builder.Coat(0, .9f);
            builder.AddNeckRoll(Cloth2, 1.1f);
            // Cape and pole take the same bone, so that they move together with the upper body.
            // Drape would otherwise hang from the pelvis.
            var chest = Rig.Chest;
            // Turn 0 is the front, so .06 to .94 leaves a gap of .12 turn there, and with .88 of a
            // turn the cape is not closed: its two front edges get outlines of their own. Twelve
            // chains stand .88 / 11 = .08 turn apart and use 12 × 3 = 36 bones. Lean .75 makes a
            // 3-4-5 slope: of the length .34 it falls .272 and stands out .204, in shares of
            // Height. Trim colours the last of 3 × 2 = 6 rows.
            builder.Hang(new Drape
            {
                Row = 7.2f, FromTurn = .06f, ToTurn = .94f, Chains = 12, Segments = 3, Length = .34f, Color = Cloth, Trim = Accent,
                Lining = Cloth2, Bone = chest, Lean = .75f, Thickness = .04f, Stiffness = .12f,
            });
            AddLanternPole(builder, chest);
        },
    };

    /// <summary>
    /// A stiff prop: its parts hang on one bone and have no Chain, so nothing here swings.
    /// </summary>
    private static void AddLanternPole(FighterBuilder builder, int bone)
    {
        // Both ends are measured from joints, but later follow the single bone passed in, so the
        // pole stays straight when the spine bends. In x it runs from .20 on one side to -.34 on
        // the other, seen from its two joints.
        var foot = builder.Joint(Rig.Spine1) + Vec(.20f, -.10f, -.22f) * builder.Height;
        var top = builder.Joint(Rig.Neck) + Vec(-.34f, .26f, -.24f) * builder.Height;
        builder.Add(new Loft
        {
            Path = [foot, Vector3.Lerp(foot, top, .5f), top],
            Up = Vector3.UnitZ,
            Bone = bone,
            Color = Boots,
            CapStart = true,
            CapEnd = true,
            Rows = 3,
            Section = (_, turns) => Loft.Oval(turns, .014f * builder.Height, .014f * builder.Height),
        });
        // The light sits on the very end of the pole. It reaches .062 up while the cap's centre is
        // only .05 up, so the two overlap without a gap, and the cap juts out by .068 - .055 =
        // .013 all around.
        builder.Add(new Blob { Centre = top, Radii = Vec(.055f, .062f, .055f) * builder.Height, Color = Glow, Bone = bone, Roundness = .75f });
        builder.Add(new Blob
        {
            Centre = top + Vec(0, .05f, 0) * builder.Height, Radii = Vec(.068f, .040f, .068f) * builder.Height, From = 0,
            Color = Metal, Rim = Metal, Bone = bone,
        });
    }

    private static FighterDesign Duellist() => new()
    {
        Name = "Duellist", Attribute = "PUR",
        Colors = new FighterColors
        {
            Skin = 0xF5D3BE, Hair = 0xA9BEDC, HairTip = 0x5E78C4, Cloth = 0xF4F1F7, Cloth2 = 0xC9B6F0, Accent = 0x5B3C94, Metal = 0xE8C77A,
            Trousers = 0x2F2A4A, Under = 0x3B2C66, Boots = 0x5B3C94,
        },
        Proportions = new Proportions
        {
            Height = 1.07f, Head = 1.04f, Leg = 1.12f, ShoulderWidth = .90f, Chest = .88f, Waist = .76f, UpperArm = .86f,
            Forearm = .88f, Hand = 1.1f, Foot = 1.05f, Bust = .8f, Muscle = .4f,
        },
        Head = new HeadShape { Jaw = .92f, Chin = .85f, Nose = .8f },
        Face = new FaceStyle
        {
            Iris = 0x8A5BD0, EyeHeight = 4.7f, Tilt = .7f, Lashes = 1.1f, Rest = new FaceMotion(.80f, .3f, .1f, 1, Mouth.Soft),
        },
        Temper = Temper.Elegant,
        Dress = builder =>
        {
            builder.AddHead();
            builder.Braid(.80f);
            builder.Coat(.80f, 0);
            builder.AddNeckRoll(Cloth2, 1.02f, .022f);
        },
    };

    /// <summary>
    /// The face's Mark repeats the hex value of Accent by hand. Change both if they are to go on
    /// matching.
    /// </summary>
    private static FighterDesign Diver() => new()
    {
        Name = "Diver", Attribute = "BLU",
        Colors = new FighterColors
        {
            Skin = 0x8D5A3F, Hair = 0x1FA6A8, HairTip = 0x8FE6C8, Cloth = 0x16425B, Cloth2 = 0xE9F1EE, Accent = 0xF4D96B, Metal = 0x28C2B8,
            Trousers = 0x1B4F6C, Under = 0x0F2A3D, Boots = 0xDDE8E6,
        },
        Proportions = new Proportions
        {
            Height = .97f, Head = 1.18f, Leg = 1.03f, ShoulderWidth = .95f, Chest = .93f, Waist = .82f, Forearm = 1.05f, Hand = 1.3f,
            Bust = .7f,
        },
        Face = new FaceStyle { Iris = 0xE0902E, EyeHeight = 5.2f, Mark = 0xF4D96B, Rest = new FaceMotion(.88f, .4f, 0, 1, Mouth.Smirk) },
        Temper = Temper.Sly,
        Dress = builder =>
        {
            builder.AddHead();
            builder.SlantingBob();
            builder.Vest(0);
            foreach (var side in Side.Both)
            {
                // The two bands differ only in their place, 4.15 and 4.65; keep their other values
                // alike, or they no longer look like a pair.
                builder.AddBand(side, false, 4.15f, .20f, .046f, Metal);
                builder.AddBand(side, false, 4.65f, .20f, .046f, Metal);
            }
        },
    };

    /// <summary>
    /// Wears a helmet in place of AddHead, and no hair is added: the Hair colour goes to the cape
    /// instead.
    /// </summary>
    private static FighterDesign Sentinel() => new()
    {
        Name = "Sentinel", Attribute = "DRK",
        Colors = new FighterColors
        {
            Skin = 0x2E2B3A, Hair = 0xE0587E, Cloth = 0x59618A, Cloth2 = 0xE9DFCB, Accent = 0xC98F4E, Metal = 0xE9DFCB,
            Trousers = 0x4A2A44, Under = 0x6B3350, Boots = 0x3A4064,
        },
        Proportions = new Proportions
        {
            Height = 1.08f, Head = 1.08f, ShoulderWidth = 1.18f, Chest = 1.14f, UpperArm = 1.2f, Forearm = 1.3f, Hand = 1.35f,
        },
        Face = new FaceStyle { VisorGlow = 0xFFD08A },
        Dress = builder =>
        {
            builder.AddHelmet(Metal, Accent, Cloth2);
            // The profile runs outwards from .140 to .200 while it drops, then turns back
            // underneath to .15. That return gives the brim a thickness; without it the rim would
            // end in a bare edge.
            builder.AddTurned(
                builder.OnHead(0, -.045f, .004f), Quaternion.Identity,
                [(.140f, .02f), (.155f, -.03f), (.185f, -.07f), (.200f, -.078f), (.196f, -.088f), (.15f, -.06f)], Metal,
                builder.HeadBone, builder.HeadScale);
            // Scaled by HeadScale and not by Height, like the brim, so that the knob keeps its fit
            // when only the size of the head changes.
            builder.Add(new Blob
            {
                Centre = builder.OnHead(0, .180f, -.006f), Radii = Vec(.022f, .032f, .022f) * builder.HeadScale, Color = Accent,
                Bone = builder.HeadBone,
            });
            builder.Armour(.2f);
            // Covers .44 of a turn around the back. Of seven chains the fourth lands on .28 + .44
            // / 2 = .5, straight behind. With 7 × 6 = 42 bones it bends more finely than the
            // Lamplighter's short cape, and the trim takes the last of 12 rows. Stiffness, gravity
            // and wind stay at Drape's defaults.
            builder.Hang(new Drape
            {
                Row = 7.0f, FromTurn = .28f, ToTurn = .72f, Chains = 7, Segments = 6, Length = .95f, Color = Hair, Trim = Accent,
                Lining = Under, Bone = Rig.Chest, Lean = .28f, Thickness = .06f,
            });
        },
    };
}
