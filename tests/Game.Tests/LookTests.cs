using System.Reflection;
using System.Text.RegularExpressions;
using Vortan.Engine;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Debug;
using Vortan.Game.Shell;
using Vortan.Game.Ui;

namespace Vortan.Tests;

public sealed class LookTests
{
    [Fact]
    public void TheComponentSheetIsAHandfulOfDrawCalls()
    {
        using var world = new World();
        var canvas = Screens.Of(typeof(ComponentSheet).Assembly).Build("ComponentSheet", new UiKit(world)).GetInChildren<Canvas>()!;
        for (var i = 0; i < 30; i++) world.Step(1 / 60f);
        UiPicture.Save(canvas, 1080, 1920, Path.Combine(AppContext.BaseDirectory, "component-sheet.png"));
        Assert.InRange(canvas.DrawList.Batches.Count, 1, 8);
    }

    [Fact]
    public void ScreensTakeTheirWordsFromTheTables()
    {
        using var world = new World();
        using var _ = world.Enter();
        var own = new List<string>();
        foreach (var type in typeof(SceneBase).Assembly.GetTypes().Where(static type => type.Namespace is { } room && !room.EndsWith(".Battle", StringComparison.Ordinal) && !room.EndsWith(".Debug", StringComparison.Ordinal)))
            foreach (var build in type.GetMethods(BindingFlags.Static | BindingFlags.NonPublic | BindingFlags.Public | BindingFlags.DeclaredOnly).Where(static method => method.IsDefined(typeof(ScreenAttribute))))
            {
                // Without tables every text of theirs reads as its kind and number.
                var screen = (SceneObject)build.Invoke(null, [new UiKit(world)])!;
                own.AddRange(screen.AllInChildren<Text>(inactive: true).Select(static text => text.Content).Where(static words => Regex.IsMatch(words, "[A-Za-z]{2}") && !Regex.IsMatch(words, @"^\w+:\d+$"))
                    .Select(words => $"{type.Name}: {words}"));
            }
        Assert.Empty(own);
    }

    [Fact]
    public void EveryGalleryPageCanBeDrawn()
    {
        using var world = new World();
        using var _ = world.Enter();
        var root = Screens.Of(typeof(WidgetGallery).Assembly).Build("WidgetGallery", new UiKit(world));
        for (var page = 0; page < WidgetGallery.PageCount; page++)
        {
            root.Get<WidgetGallery>()!.Open(page);
            for (var i = 0; i < 60; i++) world.Step(1 / 60f);
            var canvas = root.GetInChildren<Canvas>()!;
            UiPicture.Save(canvas, 1080, 1920, Path.Combine(AppContext.BaseDirectory, $"gallery-{page}.png"));
            Assert.InRange(canvas.DrawList.Batches.Count, 1, 20);
        }
    }
}
