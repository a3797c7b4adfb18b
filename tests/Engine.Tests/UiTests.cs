/*
 * Checks the UI of the engine by building small scenes and comparing what comes out with numbers
 * worked out by hand. xUnit makes a new instance for each test case, so each one starts with its
 * own World and Canvas, and Dispose ends that World. A test hangs elements on the canvas through
 * Child, then Canvas.Prepare turns them into the DrawList whose batches, vertices and indices are
 * asserted. Line starts and preferred sizes can be read from a Text without Prepare. To see a mesh
 * between the element and the draw list, Corners is added as an effect and records the corners
 * while Prepare runs.
 */
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Engine.Text;
using Vortan.Engine.UI;

namespace Vortan.Tests;

public sealed class UiTests : IDisposable
{
    private readonly World world = new();
    private readonly Canvas canvas;

    /// <summary>
    /// The initializer of world runs before this body, so a World exists by the time the first
    /// SceneObject is made. That object has no parent and is the root which Child falls back to.
    /// </summary>
    public UiTests() => canvas = new SceneObject("canvas", null, new RectTransform()).Add(new Canvas());

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Makes an element of a fixed size below the given parent, or directly below the canvas if
    /// none is given. The place counts from the centre: a child at 0 with a width of 200 reaches
    /// from -100 to 100, which the expected numbers in other tests rely on.
    /// </summary>
    private SceneObject Child(float x, float y, float width, float height, SceneObject? parent = null)
    {
        var child = new SceneObject("child", parent ?? canvas.Owner, new RectTransform());
        child.Rect.AnchoredPosition = new(x, y);
        child.Rect.SizeDelta = new(width, height);
        return child;
    }

    /// <summary>
    /// Pictures and texts alternate on purpose. Drawn in that order, they would need a new batch at
    /// each change of texture, up to 40 here, so a single batch means that letters and sprites are
    /// read from one texture.
    /// </summary>
    [Fact]
    public void PicturesAndTextsShareOneDrawCall()
    {
        var sprite = new Sprite("dot", new Texture("dot", 8, 8));
        for (var i = 0; i < 20; i++)
        {
            Child(0, i * 40, 30, 30).Add(new Image { Sprite = sprite });
            Child(100, i * 40, 400, 40).Add(new Text { Style = new(30), Content = $"Line {i}" });
        }
        canvas.Prepare(new(1080, 1920));
        Assert.Single(canvas.DrawList.Batches);
    }

    /// <summary>
    /// The page is 1080 wide. The first picture fills it, so its edges go from 540 to 540 * 3 =
    /// 1620 with a spread of 3. The second is 1000 wide, falls short of the page and keeps its
    /// edges at 500.
    /// </summary>
    [Fact]
    public void InAWideWindowOnlyWhatFillsThePageGoesOnBesideIt()
    {
        Child(0, 0, 1080, 100).Add(new Image());
        Child(0, 100, 1000, 100).Add(new Image());
        canvas.Prepare(new(1080, 1920), spread: 3);
        // The vertex array can be longer than what is in use, hence the cut at VertexCount. Taking
        // the absolute value makes left and right edges equal, so the order of the corners within
        // a picture doesn't matter.
        var places = canvas.DrawList.Vertices.Take(canvas.DrawList.VertexCount).Select(static vertex => MathF.Abs(vertex.Position.X));
        Assert.Equal([1620, 1620, 1620, 1620, 500, 500, 500, 500], places);
    }

    [Fact]
    public void AnUnchangedCanvasIsNotBuiltAgain()
    {
        var image = Child(0, 0, 100, 100).Add(new Image());
        canvas.Prepare(new(1080, 1920));
        var version = canvas.DrawList.Version;
        canvas.Prepare(new(1080, 1920));
        Assert.Equal(version, canvas.DrawList.Version);
        // The second half guards against the opposite mistake: a canvas that never builds again
        // would pass the first check, but must get a new version once something has moved.
        image.Owner.Rect.AnchoredPosition = new(5, 5);
        canvas.Prepare(new(1080, 1920));
        Assert.NotEqual(version, canvas.DrawList.Version);
    }

    [Fact]
    public void AScreenNeedsNoMemoryFromFrameToFrame()
    {
        for (var i = 0; i < 50; i++)
            Child(0, i * 30, 400, 40).Add(new Text { Style = new(30), Content = $"Line {i}" });
        new SceneObject("input").Add(new PointerInput());
        var moving = Child(0, 0, 50, 50);
        moving.Add(new Image());
        var input = InputQueue.Of(world);
        void Frame()
        {
            input.NextFrame();
            world.Step(1 / 60f);
            // Moving one element in each frame makes the canvas build again. Without it, Prepare
            // could skip its work and the test would measure nothing.
            moving.Rect.AnchoredPosition += Vector2.One;
            canvas.Prepare(new(1080, 1920));
        }
        void Frames()
        {
            for (var i = 0; i < 100; i++)
                Frame();
        }
        // A first run of 100 frames lets buffers, caches and the atlas reach their size. What they
        // allocate then is not counted, and the second run, which Garbage.Of measures, has to
        // allocate nothing.
        Frames();
        Assert.Equal(0, Garbage.Of(Frames));
    }

    /// <summary>Lines of one texel, black and white: read with gaps they would be all black or all white.</summary>
    [Theory, InlineData(64), InlineData(61)]
    public void APictureShownSmallKeepsTheShadeOfItsLines(int size)
    {
        var lines = new Texture(
            "lines",
            size,
            size,
            [.. Enumerable.Range(0, size * size).SelectMany(i => Enumerable.Repeat((byte)(i % size % 2 * 255), 4))]
        );
        var place = AtlasSet.Of(world).Place(lines, shrink: 4);
        // Although a shrink of 4 is asked for, the picture is kept at half its size: 64 becomes 32
        // and 61 becomes 30.5. The odd size covers the case where the last column has no partner.
        Assert.Equal(size / 2f, place.Uv.Width * place.Texture.Width, 3);
        var (x, y) = ((int)MathF.Round(place.Uv.X * place.Texture.Width), (int)MathF.Round(place.Uv.Y * place.Texture.Height));
        // Walks down the diagonal, so that each step looks at another row and another column. A
        // black and a white line averaged give 127.5, stored as 128; picking single texels would
        // give 0 or 255. For 61 the integer division stops at 30 and leaves out the half texel at
        // the end.
        for (var i = 0; i < size / 2; i++)
            Assert.Equal(128, place.Texture.Pixels[((y + i) * place.Texture.Width + x + i) * 4]);
    }

    /// <summary>
    /// Each picture has a texture of its own, so 60 times 640 by 640 texels ask for room. However
    /// they are placed, two triangles for each must remain, which makes 60 * 6 = 360 indices in
    /// each frame.
    /// </summary>
    [Fact]
    public void MorePicturesThanTheAtlasHoldsAreStillDrawn()
    {
        for (var i = 0; i < 60; i++)
            Child(0, 0, 50, 50).Add(new Image { Sprite = new Sprite("large", new Texture("large", 640, 640)) });
        for (var frame = 0; frame < 5; frame++)
        {
            // Swapping the first two children changes the drawing order, so that the later frames
            // have something to build as well, with the atlas already full.
            canvas.Owner.Children[0].SiblingIndex = 1;
            canvas.Prepare(new(1080, 1920));
            Assert.Equal(60 * 6, canvas.DrawList.IndexCount);
        }
    }

    [Theory]
    [InlineData(FillMethod.Horizontal)]
    [InlineData(FillMethod.Vertical)]
    [InlineData(FillMethod.Radial360)]
    public void AFilledPictureGrowsToItsWholeArea(FillMethod method)
    {
        var image = Child(0, 0, 100, 100).Add(new Image { Type = ImageType.Filled, FillMethod = method });
        foreach (var isBackwards in new[] { false, true })
        {
            image.FillsBackwards = isBackwards;
            // The amount is set and the area measured in the same step, because the three
            // measurements share one image. The picture has 100 * 100 = 10000 units, so half of it
            // must cover 5000 whatever the method or direction; rounding takes away the float
            // error.
            var areas = new[] { 0, .5f, 1 }
                .Select(amount =>
                {
                    image.FillAmount = amount;
                    return Area();
                })
                .ToArray();
            Assert.Equal([0, 5000, 10000], areas.Select(a => (int)MathF.Round(a)));
        }

        float Area()
        {
            canvas.Prepare(new(1080, 1920));
            var (list, area) = (canvas.DrawList, 0f);
            for (var i = 0; i < list.IndexCount; i += 3)
            {
                var (a, b, c) = (
                    list.Vertices[list.Indices[i]].Position,
                    list.Vertices[list.Indices[i + 1]].Position,
                    list.Vertices[list.Indices[i + 2]].Position
                );
                // Half the cross product of two edges is the area with a sign. The corners (0,0),
                // (10,0), (0,10) give 50, and with two of them swapped -50. A triangle wound the
                // wrong way therefore lowers the sum instead of going unnoticed.
                area += ((b.X - a.X) * (c.Y - a.Y) - (c.X - a.X) * (b.Y - a.Y)) / 2;
            }
            return area;
        }
    }

    [Fact]
    public void LineStartsCountTagsSoThatCallersCanCutTheText()
    {
        const string Words = "<color=#FF0000>red</color> one\n<b>two</b>";
        var label = Child(0, 0, 800, 200)
            .Add(
                new Text
                {
                    Style = new(40),
                    Content = Words,
                    Overflow = Overflow.Wrap,
                }
            );
        // The second line starts at 31 in the content, counting 15 characters of the opening tag,
        // 3 of the word, 8 of the closing tag, 4 of the next word with its space and the line
        // break. Counted without tags it would be 8, and the cut would fall inside the first tag.
        Assert.Equal(["<color=#FF0000>red</color> one\n", "<b>two</b>"], [Words[..label.LineStarts[1]], Words[label.LineStarts[1]..]]);
    }

    [Fact]
    public void AWordLongerThanItsLineIsBroken()
    {
        var label = Child(0, 0, 200, 900)
            .Add(
                new Text
                {
                    Style = new(40),
                    Content = new string('w', 30),
                    Overflow = Overflow.Wrap,
                }
            );
        // The range leaves room for the width of the letter in the font: 4 to 8 lines mean roughly
        // 4 to 8 letters on each.
        Assert.InRange(label.LineStarts.Count, 4, 8);
        // Y is compared with itself, so this checks X: the first letter stands at the left edge of
        // a box 200 wide.
        Assert.Equal(new Vector2(-100, label.PlaceOf(0).Y), label.PlaceOf(0));
    }

    [Fact]
    public void AnOutlineKeepsItsColourAndEffectsSeeSixCornersALetter()
    {
        var text = Child(0, 0, 800, 100)
            .Add(
                new Text
                {
                    Style = new(40) { Outline = 3, OutlineColor = Color.White },
                    Content = "ab",
                    Color = Color.Black,
                }
            );
        var effect = new Corners();
        text.AddEffect(effect);
        canvas.Prepare(new(1080, 1920));
        // Two letters of six corners make 12 in a layer, and the outline adds a second layer, so
        // 24. The outline comes first, as what is drawn earlier lies below, and keeps its white
        // though the text is black.
        Assert.Equal((24, 2), (effect.Colors.Count, effect.Layers));
        Assert.All(effect.Colors.Take(12), c => Assert.Equal(Color.White.Packed, c));
        Assert.All(effect.Colors.Skip(12), c => Assert.Equal(Color.Black.Packed, c));
    }

    [Fact]
    public void CopiesLieBelowAnElement()
    {
        var color = Color.Black;
        Vector2 way = new(4, -2);
        string Block(float resolution, bool fades = false) =>
            Copies(
                new FillingShadow
                {
                    effectColor = color,
                    effectDistance = way,
                    effectResolution = resolution,
                    alphaGradation = fades,
                }
            );
        // Each copy reads as x, y and opacity. The way (4,-2) is walked in four steps of (1,-0.5),
        // with a copy at both ends.
        Assert.Equal("0,0,255 1,-0.5,255 2,-1,255 3,-1.5,255 4,-2,255", Block(1));
        // Opacity falls by a quarter with each step: 255, 191.25, 127.5 and 63.75, rounded. The
        // fifth copy would be at 0 and is left out.
        Assert.Equal("0,0,255 1,-0.5,191 2,-1,128 3,-1.5,64", Block(1, fades: true));
        Assert.Equal("", Block(.4f));

        SurroundDrawOutline Line(float width, float step) => new() { effectColor = color, effectDistance = new(width, step) };
        var around = Copies(Line(2, 1)).Split(' ');
        // With a width of 2 and a step of 1 the copies match the rim of a 5 by 5 grid: 25 places
        // less the inner 9 are 16.
        Assert.Equal((16, 16), (around.Length, around.Distinct().Count()));
        // Cuts off ",255" first, since the 2 of the opacity would otherwise satisfy the check for
        // every copy.
        Assert.All(around, static copy => Assert.Contains('2', copy[..^4]));
        foreach (var (given, used) in new[] { (new Vector2(-1, 0), new Vector2(0, 1)), (new(2, .3f), new(2, .5f)) })
        {
            var line = Line(given.X, given.Y);
            // Called for the Prepare inside it, and its text is dropped. The distance is read
            // after that, when values out of range have been replaced: a width of -1 becomes 0,
            // and a step of .3 becomes .5.
            Copies(line);
            Assert.Equal(used, line.effectDistance);
        }
    }

    /// <summary>Place and opacity of the copies that an effect lays below a picture.</summary>
    private string Copies(Component effect)
    {
        var picture = Child(0, 0, 100, 100).Add(new Image());
        picture.Owner.Add(effect);
        var seen = new Corners();
        // The recorder has to come after the effect under test, so that it sees the mesh with the
        // copies already in it.
        picture.AddEffect(seen);
        canvas.Prepare(new(1080, 1920));
        // Layers is overwritten by each pass while Places grows, so this holds only if the
        // recorder ran once and each layer is a single picture of six corners.
        Assert.Equal(seen.Layers, seen.Places.Count / 6);
        // The picture itself is the last layer, on top of its copies. Its first corner is the
        // origin that the copies are measured from, and the range below leaves that layer out.
        var own = seen.Places[^6];
        return string.Join(
            ' ',
            Enumerable
                .Range(0, seen.Layers - 1)
                .Select(i =>
                    string.Create(
                        System.Globalization.CultureInfo.InvariantCulture,
                        $"{seen.Places[i * 6].X - own.X},{seen.Places[i * 6].Y - own.Y},{seen.Colors[i * 6] >> 24}"
                    )
                )
        );
    }

    /// <summary>
    /// Records corners without changing them. Colors and Places are filled from the same corners in
    /// the same order, so one index fits both. They are not cleared between passes, so a test
    /// should use a new instance and prepare once.
    /// </summary>
    private sealed class Corners : IMeshEffect
    {
        public List<uint> Colors = [];
        public List<Vector2> Places = [];
        public int Layers;
        public bool Enabled => true;

        public void Modify(UiMesh mesh, Box area)
        {
            Layers = mesh.Layers;
            mesh.ChangeTriangles(corners =>
            {
                Colors.AddRange(corners.Select(c => c.Color));
                Places.AddRange(corners.Select(c => c.Position));
            });
        }
    }

    [Theory]
    [InlineData("The line went quiet. Try again?", 300, 3)]
    [InlineData("戦闘開始の前に、装備を確認してください。", 200, 4)]
    [InlineData("one\ntwo", 1000, 2)]
    public void TextsBreakAtTheRightPlaces(string text, float width, int lines)
    {
        var label = Child(0, 0, width, 900)
            .Add(
                new Text
                {
                    Style = new(40),
                    Content = text,
                    Overflow = Overflow.Wrap,
                }
            );
        canvas.Prepare(new(1080, 1920));
        Assert.Equal(lines, label.LineStarts.Count);
        // The first line is skipped because its start is not a break. A later line must not open
        // with a space or with punctuation that belongs to the line before.
        Assert.All(label.LineStarts.Skip(1), start => Assert.DoesNotContain(text[start], "、。 ,."));
    }

    /// <summary>A word that is cut in two is hard to read, and Japanese has no spaces to end a line at.</summary>
    [Theory]
    [InlineData(Align.Left, 380, "潮読みイオネが|港ガチャに登場")]
    [InlineData(Align.Left, 330, "小さな港の|ショップで|買えます")]
    [InlineData(Align.Center, 290, "配達人たちが|来た")]
    [InlineData(Align.Left, 240, "あとで|もう一度")]
    [InlineData(Align.Left, 240, "データを|引き継ぐ")]
    [InlineData(Align.Left, 300, "忘れもの|預かり所")]
    [InlineData(Align.Left, 240, "それより|所持数")]
    public void JapaneseLinesEndWithAPhrase(Align align, float width, string lines)
    {
        // The bars mark the expected line ends and are taken out before the text is laid out. At
        // size 40 a width of 240 holds about six full-width letters, yet the break is expected
        // after four where the phrase ends there.
        var words = lines.Replace("|", "");
        var label = Child(0, 0, width, 900)
            .Add(
                new Text
                {
                    Style = new(40),
                    Content = words,
                    Overflow = Overflow.Wrap,
                    Align = align,
                }
            );
        // The length is added as the end of the last line, so that each start pairs with the next
        // one. Starts of 0 and 4 in a text of 8 give the ranges 0 to 4 and 4 to 8.
        int[] starts = [.. label.LineStarts, words.Length];
        Assert.Equal(lines, string.Join('|', starts.Zip(starts.Skip(1), (from, to) => words[from..to])));
    }

    [Fact]
    public void LayoutGroupsPlaceChildrenSideBySide()
    {
        var row = Child(0, 0, 500, 100);
        row.Add(new LayoutGroup { Direction = Direction.Horizontal, Spacing = 10 });
        var (a, b) = (Child(0, 0, 100, 50, row), Child(0, 0, 200, 50, row));
        canvas.Prepare(new(1080, 1920));
        // The children and the gap take 100 + 10 + 200 = 310 and are centred in the row, so they
        // begin at -155. The centre of the first is -155 + 50 = -105, that of the second -155 +
        // 110 + 100 = 55.
        Assert.Equal(-105, a.Rect.Position.X, 2);
        Assert.Equal(55, b.Rect.Position.X, 2);
    }

    /// <summary>Players write tags, too. Letters as large as a house took all memory.</summary>
    [Theory, InlineData("1e30"), InlineData("9000"), InlineData("1000000%"), InlineData("NaN")]
    public void LettersHaveALargestSize(string size)
    {
        // The percentage would make 400000 out of 40. NaN needs its own case because each ordered
        // comparison with it is false, so a plain test for "too large" lets it through.
        Child(0, 0, 1000, 100).Add(new Text { Style = new(40, 500), Content = $"<size={size}>Join us!" });
        // Save also builds the draw list: nothing else here prepares the canvas before its batches
        // are counted.
        UiPicture.Save(canvas, 270, 480, Path.Combine(AppContext.BaseDirectory, "ui-size.png"));
        Assert.InRange(canvas.DrawList.Batches.Count, 1, 2);
    }

    [Fact]
    public void ASampleIsReadable()
    {
        Child(0, 700, 1000, 100)
            .Add(
                new Text
                {
                    Style = new(64, 900) { Lean = .2f, Spacing = -.01f },
                    Content = "Tide Reader Ione",
                }
            );
        Child(0, 560, 1000, 100)
            .Add(
                new Text
                {
                    Style = new(30, 500),
                    Content = "Use <color=#CBF52F>50 prisms</color> to refill your <b>stamina</b> to full?",
                    Align = Align.Center,
                }
            );
        Child(0, 460, 1000, 100)
            .Add(
                new Text
                {
                    Style = new(40, 800) { Outline = 4 },
                    Content = "戦闘開始  物語 1,284,609",
                    Align = Align.Right,
                }
            );
        Child(0, 360, 1000, 100)
            .Add(
                new Text
                {
                    Style = new(44, 900) { Shadow = new(4, 6), Lean = .14f },
                    Content = "★ 전투 시작 <size=70>99</size> 戰鬥",
                }
            );
        Child(0, 200, 400, 160)
            .Add(
                new Text
                {
                    Style = new(36, 500),
                    Content = "「戦闘開始」の前に、装備をすべて確認してください。",
                    Overflow = Overflow.Wrap,
                }
            );
        // The picture is written next to the test binaries to be looked at. The assertion covers
        // the cost: several scripts, weights, sizes, an outline and a shadow together may take two
        // batches at most.
        UiPicture.Save(canvas, 540, 960, Path.Combine(AppContext.BaseDirectory, "ui-sample.png"));
        Assert.True(canvas.DrawList.Batches.Count <= 2);
    }

    [Fact]
    public void APictureAmongWordsTakesTheRoomOfALetter()
    {
        // This local hides the field of the same name. Its world is entered for the length of the
        // test, and being declared first it is disposed last, after that scope has been left.
        using var world = new World();
        using var _ = world.Enter();
        var duck = new Sprite("duck", new Texture("duck", 4, 4));
        float Width(string words, bool hasPictures = true) =>
            new SceneObject("words", null, new RectTransform())
                .Add(
                    new Text
                    {
                        Content = words,
                        Style = new(40) { Emoji = hasPictures ? name => name == "duck" ? duck : null : null },
                    }
                )
                .PreferredSize.X;
        // The picture is as wide as the letter size, 40. A name for which the function returns
        // null takes no room at all, and with no function set the text gets wider than with the
        // picture, as it would if the tag's 12 characters were shown as letters.
        Assert.Equal(Width("It is a") + 40, Width("It is a<emoji=duck>"), .01f);
        Assert.Equal(Width("It is a"), Width("It is a<emoji=horse>"));
        Assert.True(Width("It is a<emoji=duck>", hasPictures: false) > Width("It is a<emoji=duck>"));
    }
}
