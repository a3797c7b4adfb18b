/*
 * Builds three overlays, one per kind of glint, each with its own endless movement, and shows one
 * at a time. Names tie it together: the enum member's name is also the name of the overlay node
 * and of the movement state. Build leaves the whole effect inactive, and Show then switches it on,
 * picks the overlay and starts its movement.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Stories;

/// <summary>What plays over the picture of an event: light that crosses it, stars that twinkle, or lightning.</summary>
public sealed class StoryPartEffect : Component
{
    /// <summary>
    /// These must equal the text of the enum value, which Show uses to find both the node and the
    /// movement.
    /// </summary>
    private const string Shine = nameof(StoryPartGlint.Shine),
        Sparkle = nameof(StoryPartGlint.Sparkle),
        Thunder = nameof(StoryPartGlint.Thunder);

    /// <summary>
    /// Glint now on display, kept so that a repeated Show doesn't restart the loop.
    /// </summary>
    private StoryPartGlint shown;

    public required AnimationContller Movements { get; init; }

    public static StoryPartEffect Build(UiKit ui, float width, float height)
    {
        var light = ui.Surface(Surfaces.Slat("story part shine", (int)height, Tint.White, .34f), height * .9f, height);
        // Offsets from the centre as shares of width and height: .45 of 1024 is 460.8. Each entry
        // yields one star and one Twinkle with the same index, so adding an entry extends both.
        var places = new Vector2[] { new(-.2f, .34f), new(.02f, .3f), new(.16f, .22f), new(.45f, -.1f), new(.42f, .32f) };
        SceneObject[] stars =
        [
            .. places.Select(
                (place, i) =>
                {
                    var star = ui.Icon("star", i % 2 == 0 ? 44 : 30, Tint.GoldHigh, Tint.White);
                    // Twinkle finds its star by this name, so the two patterns must stay alike.
                    star.Owner.Name = $"star {i}";
                    return UiKit.At(star, .5f, .5f, place.X * width, place.Y * height).Owner;
                }
            ),
        ];
        var bolts = ui.Node(
            "bolts",
            width,
            height,
            UiKit.At(ui.Icon("bolt", 150, Tint.White, Tint.Aqua), .5f, .5f, width * .1f, 14),
            UiKit.At(ui.Icon("bolt", 104, Tint.White, Tint.Aqua), .5f, .5f, width * .3f, 34)
        );
        light.Owner.Name = "light";
        var parts = new[]
        {
            ui.Node(Shine, width, height, UiKit.At(light, .5f, .5f)),
            ui.Node(Sparkle, width, height, [.. stars.Select(static star => (Element)star)]),
            ui.Node(Thunder, width, height, UiKit.At(bolts, .5f, .5f)),
        };
        var whole = ui.Node("effect", width, height, [.. parts.Select(static part => (Element)UiKit.At(part, .5f, .5f))]);
        // Clips the light while it waits outside. At 1024 by 326 it travels between -675 and 675
        // and is 293.4 wide, so its nearer edge rests at 528.3, beyond the half width of 512.
        whole.Add(new RectMask());
        whole.Active = false;
        var far = (width + height) / 2;
        // One round of light takes .9 + 2.6 = 3.5, and one of lightning .25 + .75 + 2.8 = 3.8.
        // Stars start .5 apart but glow for .9, so neighbours overlap.
        return whole.Add(
            new StoryPartEffect
            {
                Movements = ui.States(
                    whole,
                    (Shine, Move.Slide(new(-far, 0), new(far, 0), .9f, Eases.Linear).On("light").Then(Move.Hold(2.6f)).Repeat()),
                    (Sparkle, places.Select(static (_, i) => Twinkle(i)).Aggregate(static (all, one) => all.With(one)).Repeat()),
                    (Thunder, Flash(.1f).Then(Flash(.6f)).On("bolts").Then(Move.Hold(2.8f)).Repeat())
                ),
            }
        );
    }

    /// <summary>One after the other; each is dark until its turn.</summary>
    private static Move Twinkle(int place) =>
        Move.Fade(0, 0, .01f)
            .With(
                Move.Fade(0, 1, .3f)
                    .With(Move.Scale(.3f, 1, .3f))
                    .Then(Move.Fade(1, 0, .6f).With(Move.Scale(1, .4f, .6f)))
                    .After(.01f + place * .5f)
            )
            .On($"star {place}");

    private static Move Flash(float fades) => Move.Fade(0, 1, .05f).Then(Move.Hold(.1f)).Then(Move.Fade(1, 0, fades));

    /// <summary>Cells are used for one event after the other.</summary>
    public void Show(StoryPartGlint glint)
    {
        if (shown == glint)
            return;
        shown = glint;
        Owner.Active = glint != StoryPartGlint.None;
        // Nothing is played for None. Since it is remembered as shown, the next glint starts
        // afresh.
        if (!Owner.Active)
            return;
        foreach (var part in Owner.Children)
            part.Active = part.Name == $"{glint}";
        Movements.Play($"{glint}", isLoop: true);
    }
}
