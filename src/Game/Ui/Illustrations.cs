/*
 * Builds living portraits of fighters for the interface by stacking a turning sky, wind or flow, a
 * 3D figure and, for awakened fighters, golden light. Illustration picks the colours, lets the
 * helpers paint and animate each layer, starts loading the figure and hands the stack to a
 * CharDetailsAnimation, which ties the layers to gyro, swipe, flick, hold and shake. Enliven lays
 * such a picture, without touch, over a card. The figure arrives later through the routine Pose,
 * which has to wait for it before it can place the camera. Sparks and WindStreaks can also be used
 * apart from a portrait.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Layer = Vortan.Game.Widgets.CharDetailsAnimation.ChangeAnimatorNum;

namespace Vortan.Game.Ui;

/// <summary>
/// The endless loops run on nodes inside a layer, under the state name "Loop00". The outer node of
/// the layer is what CharDetailsAnimation receives, so that its shifts and the loops don't write to
/// the same node.
/// </summary>
public static class Illustrations
{
    /// <summary>
    /// Added on both sides: a picture 300 wide gets a figure view 396 wide, while the layer around
    /// it stays 300.
    /// </summary>
    private const float FigureSway = 48;

    /// <summary>A fighter in the colours of their wind, which blows behind and in front.</summary>
    /// <param name="isAwakened">In gold.</param>
    /// <param name="heroForm">The hero's form; the worn one if it is left out.</param>
    /// <param name="hero">How another player has dressed her; null for what she wears here.</param>
    /// <param name="isTouched">False for a picture that only lives by itself: it comes with its figure, and touches reach what lies below.</param>
    public static CharDetailsAnimation Illustration(
        this UiKit ui,
        int characterId,
        float width,
        float height,
        bool isAwakened = false,
        int? heroForm = null,
        AvatarChoice? hero = null,
        bool isTouched = true
    )
    {
        // Without a database, or without a row for this fighter, attribute 0 is used. The name is
        // also the key into Emblem.Attributes below, so it must exist there.
        var wind = Emblem
            .Attribute(DataBaseRoot.IsExist ? Master.character_property_master.GetData(characterId)?.character_attribute_id ?? 0 : 0)
            .Name!;
        // A form passed by the caller wins over the one in the other player's look.
        heroForm ??= hero?.FormId;
        // Only the hero has a form that colours the sky; for other fighters this is 0, and their
        // attribute decides. Gold for an awakened fighter comes before both.
        var worn = characterId == CharacterID.Ondri_01_9000 ? heroForm ?? HeroLook.Now.Form : 0;
        var (light, deep) =
            isAwakened ? (Tint.GoldHigh, Tint.GoldLow)
            : worn > 0 ? Emblem.SkyOf(worn)
            : Emblem.Attributes[wind];
        // The rays turn, so that their picture must reach beyond the corners in every position.
        var reach = (int)MathF.Ceiling(MathF.Sqrt(width * width + height * height)) + 40;
        // The picture turns inside a node of the illustration's size, which serves as the layer.
        SceneObject Living(string name, Element picture, Move loop)
        {
            picture.Object.Add(new Animator()).AddState("Loop00", loop.Repeat());
            return ui.Node(name, width, height, picture);
        }
        var rays = ui.Picture(
            Surfaces.Paint(
                $"illustration sky {light:X6} {reach}",
                reach,
                reach,
                default,
                0,
                (p, box) =>
                {
                    // The plain ground comes first and fills the whole square; the glow and the
                    // rays are painted over it.
                    p.Box(0, 0, reach, reach, Tint.Mix(light, deep, .45f));
                    p.Orb(reach / 2f, reach / 2f, reach * .5f, light, 1);
                    p.Rays(reach / 2f, reach / 2f, reach * .7f, 14, .5f);
                }
            )
        );
        rays.Material = new Material("UiTurning");
        // The side of the square is the diagonal plus 40. At 300 by 400 that is 540, so it reaches
        // at least 270 from its middle in every position, and the corners of the illustration are
        // only 250 away.
        var sky = Living("BG", rays, Move.Turn(0, -360, 60));
        SceneObject Wind(string name, int seed, int count, float thickness, float alpha, float seconds) =>
            ui.WindStreaks(name, width, height, seed, count, thickness, alpha, seconds);
        // A drag can push the figure aside: its picture reaches beyond the edges.
        var figure = ui.Figure(width + 2 * FigureSway, height + 2 * FigureSway);
        // Dress sets the form too, even to null, so the chosen form must be written after it. Both
        // must stand before Pose starts, because loading reads them to pick the figure's bundle.
        figure.Dress(hero);
        (figure.ComesAtOnce, figure.Form) = (true, heroForm);
        // Not waited for: the illustration is returned while the figure is still loading.
        figure.Run(Pose(figure, characterId));
        var person = ui.Node("Char", width, height, figure);
        // Chosen by the fighter's own attribute, not by the hero's form or by gold. Each branch
        // gives a node named "Extra_Back".
        var behind = wind switch
        {
            "DRK" => ui.Flow(width, height, height * .8f, 0xD8CCFF, .7f, new(2, 2, 0, 2), cutoff: .2f, rise: .4f),
            "BLU" => ui.Flow(width, height, height * .45f, 0xD0F4FF, .85f, new(1, 4, 2, 0), cutoff: .2f, rise: .55f),
            _ => Wind("Extra_Back", 4, 5, 14, .5f, 3.4f),
        };
        // From back to front. The wind in front has fewer but thicker and stronger streaks and
        // crosses in 2.2 seconds instead of 3.4, which makes it look nearer.
        SceneObject[] layers = [sky, behind, person, Wind("Extra_Front", 9, 3, 26, .7f, 2.2f)];
        if (isAwakened)
            layers = [.. layers, Gleam(ui, width, height)];

        var root = ui.Node("illustration", width, height, [.. layers.Select(layer => (Element)layer)]);
        if (isTouched)
            root.Add(new TouchArea());
        // Hides the corners of the background, which turns.
        root.Add(new RectMask { KeepsWidth = true });
        // The gyro numbers give depth: the layer behind the figure goes the opposite way, and the
        // one in front goes further than the figure. The entry for Layer.Light exists only
        // together with the fifth layer.
        return root.Add(
            new CharDetailsAnimation
            {
                layers = layers,
                Awaited = isTouched ? null : figure,
                mChangeAnimationStruct =
                [
                    new(InputType.Gyro, InputAction.GyroMove, Layer.BG) { turnNum = 40 },
                    new(InputType.Gyro, InputAction.GyroMove, Layer.Extra_Back) { moveNum = new(-30, -20) },
                    new(InputType.Gyro, InputAction.GyroMove, Layer.Char) { moveNum = new(40, 24) },
                    new(InputType.Gyro, InputAction.GyroMove, Layer.Extra_Front) { moveNum = new(110, 60) },
                    .. isAwakened
                        ? [new(InputType.Gyro, InputAction.GyroMove, Layer.Light) { moveNum = new(-width * .5f, -height * .2f) }]
                        : Array.Empty<ChangeAnimationStruct>(),
                    new(InputType.Swipe, InputAction.ChangeAnimationSpeed, Layer.Extra_Back) { reversePlaybackFlag = true },
                    new(InputType.Swipe, InputAction.ChangeAnimationSpeed, Layer.Extra_Front) { reversePlaybackFlag = true },
                    new(InputType.Flick, InputAction.ChangeAnimationSpeed, Layer.BG) { animationSpeedMax = 14, acceleratorRate = .25f },
                    new(InputType.Hold, InputAction.ChangeAnimationSpeed, Layer.Extra_Back) { holdToInput = true },
                    new(InputType.Hold, InputAction.ChangeAnimationSpeed, Layer.Extra_Front),
                    new(InputType.Flick, InputAction.ChangeAnimationSpeed, Layer.Extra_Front) { flickStopPositionFlag = true },
                    new(InputType.Shake, InputAction.ChangeAnimationSpeed, Layer.Extra_Front),
                ],
            }
        );
    }

    /// <summary>Lays a living picture over a painted card, which is seen until the figure has come.</summary>
    /// <param name="corner">Of the card. The picture has none, and ends where the card's edge hides that.</param>
    public static void Enliven(this UiKit ui, ArtView card, int characterId, bool isAwakened = false, float corner = 0)
    {
        // Makes repeated calls replace the picture instead of piling up. It removes every child of
        // the card, so nothing else may be kept there. The copy allows destroying while looping.
        foreach (var earlier in card.Owner.Children.ToArray())
            earlier.Destroy();
        // The inset at which a square corner just touches the arc of a round one. A corner of 20
        // gives 5.86, rounded up to 6, so a card 200 wide gets a picture 188 wide.
        var margin = MathF.Ceiling(corner * (1 - MathF.Sqrt(.5f)));
        var size = card.Owner.Rect.Size - new Vector2(2 * margin);
        UiKit.At(ui.Illustration(characterId, size.X, size.Y, isAwakened, isTouched: false), .5f, .5f).Owner.SetParent(card.Owner);
    }

    /// <summary>Takes the pose of the fighter's picture.</summary>
    private static IEnumerator Pose(FigureView figure, int characterId)
    {
        // Neck is 0 and there is nothing to measure until the figure stands on its stage.
        yield return figure.Show(characterId, "Portrait");
        // Hides the legs up to 42% of the neck's height: with the neck at 1.4 metres, the lowest
        // .59. This also aims the camera for the first time, and only then does the view show its
        // picture. If no figure came, FrameNear returns early and the picture stays off.
        figure.FrameNear(figure.Neck * .42f, "Portrait");
    }

    /// <summary>Golden light that the hand moves, and sparks that rise through it without end.</summary>
    private static SceneObject Gleam(UiKit ui, float width, float height)
    {
        var light = ui.Picture(
            Surfaces.Paint(
                $"illustration light {width}",
                (int)width,
                (int)width,
                default,
                0,
                (p, box) => p.Orb(box.MidX, box.MidY, width * .5f, Tint.White, .2f)
            )
        );
        // The sparks lie in the same layer as the light, so they shift along with it.
        return ui.Node("Light", width, height, light, ui.Sparks(width, height, 26));
    }

    /// <summary>Golden sparks that rise without end.</summary>
    public static SceneObject Sparks(this UiKit ui, float width, float height, int count)
    {
        const float Seconds = 9,
            // They are soft, so that half as many pixels show the same.
            Share = .5f;
        var sparks = Surfaces.Paint(
            $"sparks {width} {height} {count}",
            (int)(width * Share),
            (int)(height * Share),
            default,
            0,
            (p, _) =>
            {
                // The fixed seed gives the same field for the same count.
                var random = new Random(count);
                // Each spark has a band of its own, so that they spread evenly over the height.
                // With 26 sparks on 520 units a band is 20 high, and spark 3 lies between 60 and
                // 80, which Share halves to 30 and 40 in the painting.
                for (var i = 0; i < count; i++)
                    p.Orb(
                        random.NextSingle() * width * Share,
                        (i + random.NextSingle()) * height / count * Share,
                        (10 + 16 * random.NextSingle()) * Share,
                        i % 3 == 0 ? Tint.White : Tint.GoldHigh,
                        .9f
                    );
            }
        );
        // One field of sparks follows the other.
        var rising = ui.Node(
            "sparks",
            width,
            height,
            UiKit.At(ui.Picture(sparks, width, height), .5f, .5f),
            UiKit.At(ui.Picture(sparks, width, height), .5f, .5f, 0, -height)
        );
        // After one height the lower field stands exactly where the upper one began, so the jump
        // back can't be seen. That needs two equal pictures and an even speed.
        rising.Add(new Animator()).AddState("Loop00", Move.Slide(default, new(0, height), Seconds, Eases.Linear).Repeat());
        return rising;
    }

    /// <summary>Smoke that rises and whose edge eats itself away, or water that flows, at the lower edge of a picture.</summary>
    private static SceneObject Flow(
        this UiKit ui,
        float width,
        float height,
        float top,
        uint color,
        float alpha,
        Vector4 way,
        float cutoff,
        float rise
    )
    {
        const float Seconds = 12;
        // Each flow needs its own material, because its loop writes the progress into it. The
        // clouds are made once and shared.
        var material = new Material("Flow").Set("_NoiseTex", noise.Value).Set("_Way", way).Set("_Cutoff", cutoff).Set("_Rise", rise);
        // A fifth wider than the picture, so that its ends stay outside when the layer shifts
        // sideways: at 300 it reaches 30 beyond each edge.
        var flow = ui.Node("flow", width * 1.2f, top).Add(new Image { Material = material, Color = Style.Color(color).WithAlpha(alpha) });
        flow.Owner.Add(new Animator())
            .AddState("Loop00", Move.Of(Seconds, Eases.Linear, _ => share => material.Set("_Progress", share)).Repeat());
        // Raised by half its height from the lower edge, so that it stands on that edge.
        return ui.Node("Extra_Back", width, height, UiKit.At(flow, .5f, 0, 0, top / 2));
    }

    /// <summary>Soft clouds that go on at their edges.</summary>
    private static readonly Lazy<Texture> noise = new(static () =>
    {
        // Four grids of 4, 8, 16 and 32 cells are added with weights of .5, .25, .125 and .0625.
        // The sum stays below .9375, and so the brightest byte is at most 239.
        const int Size = 128;
        var (pixels, random) = (new byte[Size * Size * 4], new Random(3));
        var thickness = new float[Size * Size];
        for (var cells = 4; cells <= 32; cells *= 2)
        {
            float[] corners = [.. Enumerable.Range(0, cells * cells).Select(_ => random.NextSingle())];
            // Wraps around, so that the last cell blends into the first and the texture can repeat
            // without a seam.
            float Corner(int x, int y) => corners[y % cells * cells + x % cells];
            for (var y = 0; y < Size; y++)
            for (var x = 0; x < Size; x++)
            {
                var (u, v) = (x * cells / (float)Size, y * cells / (float)Size);
                // The cell and the eased way through it. With 4 cells, pixel 40 is at 1.25: a
                // quarter into cell 1, before easing.
                var (left, top, across, down) = ((int)u, (int)v, Eases.InOutSine(u % 1), Eases.InOutSine(v % 1));
                thickness[y * Size + x] +=
                    float.Lerp(
                        float.Lerp(Corner(left, top), Corner(left + 1, top), across),
                        float.Lerp(Corner(left, top + 1), Corner(left + 1, top + 1), across),
                        down
                    )
                    * 2
                    / cells;
            }
        }
        // The same value goes into all four channels, alpha included.
        for (var i = 0; i < thickness.Length; i++)
            pixels.AsSpan(i * 4, 4).Fill((byte)(255 * Math.Min(1, thickness[i])));
        return new Texture("clouds", Size, Size, pixels) { Repeat = true, IsStill = true };
    });

    /// <summary>Wind that blows through a picture without end.</summary>
    public static SceneObject WindStreaks(
        this UiKit ui,
        string name,
        float width,
        float height,
        int seed,
        int count,
        float thickness,
        float alpha,
        float seconds
    )
    {
        var streaks = ui.Picture(
            Surfaces.Paint(
                $"illustration wind {seed} {width} {height}",
                (int)width,
                (int)height,
                default,
                0,
                (p, _) =>
                {
                    // Streaks start in the left 40% and are 30 to 60% of the width long, so they
                    // end at the right edge at the latest. Each has its own band of the height.
                    var random = new Random(seed);
                    for (var i = 0; i < count; i++)
                        p.Wind(
                            random.NextSingle() * width * .4f,
                            (i + random.NextSingle()) * height / count,
                            width * (.3f + .3f * random.NextSingle()),
                            thickness,
                            alpha
                        );
                }
            )
        );
        // Starts and ends a full width aside, where the streaks are out of the picture, so the
        // restart isn't seen.
        var blowing = Move.Slide(new(-width, 0), new(width, 0), seconds, Eases.Linear);
        // The second movement is a gust that turns back.
        var gust = Move.Slide(new(-width, 0), new(width, 0), seconds / 3, Eases.InCubic)
            .Then(Move.Slide(new(width, 0), new(-width, 0), seconds / 2, Eases.OutCubic));
        // The gust takes a third of the time to cross and half of it to return: with 3.4 seconds,
        // about 1.1 and 1.7.
        streaks.Owner.Add(new Animator()).AddState("Loop00", blowing.Repeat()).AddState("Loop01", gust.Repeat());
        return ui.Node(name, width, height, streaks);
    }
}
