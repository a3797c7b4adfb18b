using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Engine.Text;
using Vortan.Engine.UI;

namespace Vortan.Tests;

public sealed class UiTests : IDisposable
{
    private readonly World world = new();
    private readonly Canvas canvas;

    public UiTests() => canvas = new SceneObject("canvas", null, new RectTransform()).Add(new Canvas());
    public void Dispose() => world.Dispose();

    private SceneObject Child(float x, float y, float width, float height, SceneObject? parent = null)
    {
        var child = new SceneObject("child", parent ?? canvas.Owner, new RectTransform());
        child.Rect.AnchoredPosition = new(x, y);
        child.Rect.SizeDelta = new(width, height);
        return child;
    }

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

    [Fact]
    public void AnUnchangedCanvasIsNotBuiltAgain()
    {
        var image = Child(0, 0, 100, 100).Add(new Image());
        canvas.Prepare(new(1080, 1920));
        var version = canvas.DrawList.Version;
        canvas.Prepare(new(1080, 1920));
        Assert.Equal(version, canvas.DrawList.Version);
        image.Owner.Rect.AnchoredPosition = new(5, 5);
        canvas.Prepare(new(1080, 1920));
        Assert.NotEqual(version, canvas.DrawList.Version);
    }

    [Theory]
    [InlineData("The line went quiet. Try again?", 300, 3)]
    [InlineData("戦闘開始の前に、装備を確認してください。", 200, 4)]
    [InlineData("one\ntwo", 1000, 2)]
    public void TextsBreakAtTheRightPlaces(string text, float width, int lines)
    {
        var label = Child(0, 0, width, 900).Add(new Text { Style = new(40), Content = text, Overflow = Overflow.Wrap });
        canvas.Prepare(new(1080, 1920));
        Assert.Equal(lines, label.LineStarts.Count);
        Assert.All(label.LineStarts.Skip(1), start => Assert.DoesNotContain(text[start], "、。 ,."));
    }

    [Fact]
    public void LayoutGroupsPlaceChildrenSideBySide()
    {
        var row = Child(0, 0, 500, 100);
        row.Add(new LayoutGroup { Direction = Direction.Horizontal, Spacing = 10 });
        var (a, b) = (Child(0, 0, 100, 50, row), Child(0, 0, 200, 50, row));
        canvas.Prepare(new(1080, 1920));
        Assert.Equal(-105, a.Rect.Position.X, 2);
        Assert.Equal(55, b.Rect.Position.X, 2);
    }

    [Fact]
    public void ASampleIsReadable()
    {
        Child(0, 700, 1000, 100).Add(new Text { Style = new(64, 900) { Lean = .2f, Spacing = -.01f }, Content = "Tide Reader Ione" });
        Child(0, 560, 1000, 100).Add(new Text { Style = new(30, 500), Content = "Use <color=#CBF52F>50 prisms</color> to refill your <b>stamina</b> to full?", Align = Align.Center });
        Child(0, 460, 1000, 100).Add(new Text { Style = new(40, 800) { Outline = 4 }, Content = "戦闘開始  物語 1,284,609", Align = Align.Right });
        UiPicture.Save(canvas, 540, 960, Path.Combine(AppContext.BaseDirectory, "ui-sample.png"));
        Assert.True(canvas.DrawList.Batches.Count <= 2);
    }
}
