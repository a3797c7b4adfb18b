/*
 * Builds and fills the block of words that introduces a drawn fighter: attribute sign, rarity,
 * second name, name and greeting. Make lays the parts out around the size of the name and prepares
 * the movements of the rarity sign. For each fighter, Show has to set the words and pictures
 * first. ShowRarity is then run as a routine and only moves the sign. FighterEntrance keeps two of
 * these blocks, a plain one and a grand one, and also reads the greeting from here for the figure
 * to speak.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Draws.Production;

/// <summary>The new fighter's sign, rarity, name and first words.</summary>
public sealed class EntranceWords : Component
{
    private const int Row = 96,
        SignWidth = 500;

    /// <summary>How the sign of each rarity comes, and how it moves until the player goes on.</summary>
    private static readonly string[] rarityAnimations = ["hero", "exstream", "flarion"],
        rarityLoops = ["hero_loop", "exstream_loop", "flarion_loop"];

    public required Text nickNameText { get; init; }
    public required Text nameText { get; init; }
    public required Text greeting { get; init; }
    public required Image sign { get; init; }
    public required Image ticks { get; init; }

    /// <summary>Names the rarity that the ticks show.</summary>
    public required Text rarityText { get; init; }
    public required AnimationContller rarityAnimation { get; init; }

    /// <param name="size">Of the name; everything else stands around it.</param>
    public static EntranceWords Make(UiKit ui, string name, int width, float size)
    {
        var (second, who) = (
            ui.Label("", Style.Kicker with { Size = 34, Outline = 4 }, Tint.LimeHigh, width - 20),
            ui.Label("", Style.Name with { Size = size, Outline = 5 + size / 60 }, width: width)
        );
        who.Overflow = Overflow.Fit;
        var greeting = ui.Label("", Style.Cell with { Outline = 4 }, Tint.White, width, height: 110);
        greeting.Overflow = Overflow.Wrap;
        // Show replaces both pictures for each fighter.
        var (sign, ticks) = (ui.Picture(Surfaces.AttributeSign("GRN", Row)), ui.Picture(UiKit.RarityTicks(0)));
        var rarity = ui.Label("", Style.Cell with { Outline = 4 }, Tint.GoldHigh, 420);
        var rarityField = ui.Surface(Surfaces.Slat("rarity field", 64, Tint.Ink, .9f), 150, 64, ticks);
        // Ticks and rarity word share one node, so that the animation moves them together. The
        // attribute sign stands outside it and keeps still.
        var raritySign = ui.Node("rarity", SignWidth, 64, UiKit.TopLeft(rarityField, 0, 0), UiKit.TopLeft(rarity, 170, 10));
        // Top of the greeting, under a strip for the name that is 1.2 times its size. Size 128
        // gives 299.6, and size 300 gives 506. The whole node is 110 higher, which is the height
        // of the greeting.
        var below = 146 + size * 1.2f;
        return ui.Node(
                name,
                width + 20,
                below + 110,
                UiKit.TopLeft(sign, 0, 0),
                UiKit.TopLeft(raritySign, 116, 16),
                UiKit.TopLeft(second, 4, 112),
                UiKit.TopLeft(who, 0, 146 + (size * 1.2f - who.Owner.Rect.Height) / 2),
                UiKit.TopLeft(greeting, 4, below)
            )
            .Add(
                new EntranceWords
                {
                    nickNameText = second,
                    nameText = who,
                    greeting = greeting,
                    sign = sign,
                    ticks = ticks,
                    rarityText = rarity,
                    rarityAnimation = ui.States(raritySign, [.. Signs()]),
                }
            );
    }

    /// <summary>
    /// One arrival and one loop for each rarity, under the names in the two arrays. ShowRarity
    /// plays them by these names, so a new rarity needs an entry in both arrays and two clips here.
    /// </summary>
    private static IEnumerable<(string, Clip)> Signs()
    {
        // After the name, which slides in below.
        var hidden = Move.Fade(0, 0, .24f);
        // Slides in from the side and ends after .24 + .26 = .5 seconds. The scale without
        // duration puts the sign at full size, since the loops change the scale of the same node.
        yield return (
            rarityAnimations[0],
            hidden.Then(Move.Fade(0, 1, .12f).With(Move.Slide(new(90, 0), default, .26f, Eases.OutCubic)).With(Move.Scale(1, 1, 0)))
        );
        // Shrinks from 1.7 times its size and ends after .54 seconds.
        yield return (rarityAnimations[1], hidden.Then(Move.Fade(0, 1, .1f).With(Move.Scale(1.7f, 1, .3f, Eases.OutBack))));
        // Falls from a greater size and turns upright on the way, ending after .58 seconds.
        yield return (
            rarityAnimations[2],
            hidden.Then(Move.Fade(0, 1, .08f).With(Move.Scale(2.6f, 1, .34f, Eases.OutBack)).With(Move.Turn(-9, 0, .34f, Eases.OutBack)))
        );
        yield return (rarityLoops[0], Beat(1.02f, 1.1f).Repeat());
        yield return (rarityLoops[1], Beat(1.035f, .8f).Repeat());
        // Both halves of the turn take .6 seconds, like those of the beat, so scale and turn start
        // each round of 1.2 seconds together.
        yield return (
            rarityLoops[2],
            Beat(1.06f, .6f).With(Move.Turn(0, 1.4f, .6f, Eases.InOutSine).Then(Move.Turn(1.4f, 0, .6f, Eases.InOutSine))).Repeat()
        );

        // Begins and ends at scale 1, where the arrivals end too, so neither the start of the loop
        // nor its repeats make a jump. A round takes twice the given seconds.
        static Move Beat(float scale, float seconds) =>
            Move.Scale(1, scale, seconds, Eases.InOutSine).Then(Move.Scale(scale, 1, seconds, Eases.InOutSine));
    }

    /// <summary>The sign of the rarity comes, and goes on moving after this ends.</summary>
    public IEnumerator ShowRarity(int rarity)
    {
        // The rarity is the index into both arrays, so it must be 0, 1 or 2. The loop starts only
        // when the arrival has ended, or it would cut it off.
        yield return rarityAnimation.PlayToEnd(rarityAnimations[rarity]);
        rarityAnimation.Play(rarityLoops[rarity], isLoop: true);
    }

    public void Show(Drawn drawn)
    {
        var row = Master.character_property_master.GetData(drawn.Fighter);
        // A fighter without a row is looked up with attribute 0. If that yields no name, the sign
        // is drawn as GRN.
        var (wind, isPlus) = Emblem.Attribute(row?.character_attribute_id ?? 0);
        (sign.Sprite, ticks.Sprite) = (Surfaces.AttributeSign(wind ?? "GRN", Row, isPlus), UiKit.RarityTicks(drawn.Rarity));
        (rarityText.Content, rarityText.Color) = (
            Fighters.FighterWords.Rarity(World, drawn.Rarity),
            GachaProductionManager.ColorOf(drawn.Rarity)
        );
        // The invariant form gives the same capitals whatever language the device is set to.
        nickNameText.Content = Words.Of(World, Kind.CHARACTER_STATNAME, drawn.Fighter).ToUpperInvariant();
        nameText.Content = Words.Of(World, Kind.CHARACTER_NAME, drawn.Fighter);
        // FighterEntrance passes this text to the figure when the words appear, so it must be set
        // before then.
        greeting.Content = Fighters.FighterWords.Greeting(World, drawn.Fighter);
    }
}
