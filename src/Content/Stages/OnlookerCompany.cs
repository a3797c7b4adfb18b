/*
 * Adds what an onlooker has along: a goose in the arms, a child on the shoulders or a dog at the
 * feet. Goose and Dog are made of the figure's own rounded parts and so grow with their owner.
 * Child draws the hanging legs itself and leaves the rest to a second OnlookerFigure, which Sit
 * builds without shadow or legs. Child and dog have shifted phases, so that they don't move in
 * step with their owner.
 */
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Stages;

/// <summary>Companions of an onlooker.</summary>
internal sealed partial class OnlookerFigure
{
    /// <summary>In its lady's arms, from where it sees everything.</summary>
    private void Goose(Vector3 place)
    {
        const uint Down = 0xFBF7F4;
        Ball(place, Vec(.125f, .075f, .080f), Down, 9);
        // The neck starts inside the body and rises on one side, towards the place of the head.
        Round(
            7,
            Knot(place + Vec(.070f, .020f, .02f), .044f, Down),
            Knot(place + Vec(.120f, .085f, .03f), .029f, Down),
            Knot(place + Vec(.128f, .160f, .04f), .025f, Down)
        );
        Ball(place + Vec(.132f, .190f, .048f), Vec(.036f, .034f, .040f), Down, 7);
        Ball(place + Vec(.136f, .182f, .094f), Vec(.018f, .012f, .030f), 0xF59A32, 5, hasLine: false);
        foreach (var side in (float[])[-1, 1])
            Ball(place + Vec(.132f + side * .026f, .202f, .074f), new(.007f), Ink, 5, hasLine: false);
    }

    /// <summary>A child on the shoulders, with hanging legs.</summary>
    private void Child()
    {
        // The height of .62 makes IsChild true for this figure, which brings the slimmer chest and
        // arms.
        var child = new Onlooker(look % 2 == 0 ? Hair.Braids : Hair.Short, Hat.None, Wear.Dungarees, Hands.Fists, .62f, .9f);
        // At turns the seat into a place on the stage, as the second figure takes it for its foot
        // and applies its own turn and scale from there.
        var seat = At(Vec(0, .82f, -.085f));
        foreach (var side in (float[])[-1, 1])
        {
            Round(
                6,
                Knot(Vec(side * .092f, .865f, .125f), .026f, linen),
                Knot(Vec(side * .088f, .980f, .085f), .032f, cloth),
                Knot(Vec(side * .075f, 1.030f, .010f), .036f, cloth)
            );
            Ball(Vec(side * .094f, .842f, .140f), Vec(.030f, .026f, .044f), shoes, 7);
        }
        // The size is passed on unchanged, since Tall already makes the child small. The two
        // colours change places, so the child stands out from its bearer.
        new OnlookerFigure(child, stage, seat, turn, size, phase + .7f, second, cloth, look / 2 + 3).Sit();
    }

    /// <summary>
    /// Repeats Stand without what touches the ground. The seat is no ground to cast a shadow on,
    /// and the bearer has drawn the legs.
    /// </summary>
    private void Sit()
    {
        Alive(() =>
        {
            Clothes();
            Arms();
        });
        Head();
    }

    private void Dog(Vector3 place)
    {
        var fur = (look % 3) switch
        {
            0 => 0xC88A52u,
            1 => 0xF0E4D4u,
            _ => 0x7A5A58u,
        };
        var dark = MixHex(fur, Ink, .35f);
        Vector3 Here(float x, float y, float z) => place + Vec(x, y, z);
        // Goes to the stage directly, because the figure's own Alive would add the onlooker's jump
        // of .19. The dog jumps .30, and all its points move alike, whatever their place.
        stage.Alive(
            phase + 1.3f,
            _ => Vec(0, .30f, 0) * size,
            () =>
            {
                // It sits.
                Round(
                    10,
                    new(Here(0, .0f, -.03f), .085f, .100f, fur),
                    new(Here(0, .06f, -.03f), .108f, .120f, fur),
                    new(Here(0, .18f, .00f), .088f, .092f, fur),
                    new(Here(0, .30f, .03f), .062f, .062f, fur)
                );
                foreach (var side in (float[])[-1, 1])
                {
                    Round(
                        6,
                        new(Here(side * .05f, 0, .10f), .032f, .046f, fur),
                        Knot(Here(side * .05f, .03f, .085f), .028f, fur),
                        Knot(Here(side * .05f, .22f, .05f), .036f, fur)
                    );
                    Ball(Here(side * .088f, .345f, .02f), Vec(.026f, .066f, .038f), dark, 7);
                    Ball(Here(side * .040f, .395f, .122f), Vec(.012f, .015f, .010f), Ink, 5, hasLine: false);
                }
                Ball(Here(0, .37f, .04f), Vec(.092f, .086f, .092f), fur, 10);
                Ball(Here(0, .345f, .120f), Vec(.048f, .038f, .052f), MixHex(fur, White, .5f), 8);
                Ball(Here(0, .365f, .172f), Vec(.017f, .013f, .012f), Ink, 5, hasLine: false);
            }
        );
    }
}
