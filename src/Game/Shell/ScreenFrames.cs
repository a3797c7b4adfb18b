using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Shell;

/// <summary>The frames that screens share.</summary>
public static class ScreenFrames
{
    /// <summary>A full screen: its parts fill one canvas. It stands still while the slats of the change hide and show it.</summary>
    public static SceneObject Screen(this UiKit ui, Func<AnimationContller, SceneBase> create, params ReadOnlySpan<Element> children)
    {
        var content = ui.Node("content", 0, 0, children);
        content.Rect.Stretch();
        content.Add(new CanvasGroup());
        var canvas = ui.Node("canvas", 0, 0, content).Add(new Canvas());
        var animation = ui.States(
            content,
            ("in", Move.Hold(0)),
            ("out", Move.Hold(0)),
            ("slide_in", Move.Fade(0, 1, .18f).With(Move.Slide(new(-110, 0), default, .22f, Eases.OutCubic))),
            ("slide_out", Move.Fade(1, 0, .14f).With(Move.Slide(default, new(-110, 0), .16f, Eases.InCubic)))
        );
        return Attach(ui, canvas, create(animation));
    }

    /// <summary>Puts the screen's component on the root object. Its canvases lie below.</summary>
    public static SceneObject Attach(UiKit ui, Component canvas, SceneBase screen)
    {
        var root = ui.Node(screen.GetType().Name, 0, 0, canvas);
        root.Add(screen);
        return root;
    }

    /// <summary>A paper box with a title band. Its parts lie in it as they are anchored; the height may change.</summary>
    public static (SceneObject Box, Text Title) DialogBox(this UiKit ui, float width, float height, params ReadOnlySpan<Element> children)
    {
        var title = ui.Label("", Style.Dialog, Tint.White, width - 180);
        var ticks = ui.Picture(
            Surfaces.Paint("dialog ticks", 44, 44, default, 2, (p, box) => p.Ticks(box.Left, box.MidY, 40, 2, Tint.Lime, .46f, .28f))
        );
        var sheen = ui.Picture(
            Surfaces.Paint(
                "title band sheen",
                200,
                126,
                default,
                0,
                static (p, box) =>
                {
                    foreach (var (x, breadth) in new[] { (0, 108), (130, 56) })
                    {
                        using var slat = Shapes.Slat(Shapes.Area(box.Left + x, box.Top, breadth, box.Height), 0);
                        p.Fill(slat, Tint.White, .1f, .04f);
                    }
                }
            )
        );
        var band = ui.Surface(
            Surfaces.TitleBand(),
            width,
            132,
            UiKit.At(sheen, 1, .5f, -150, 3),
            UiKit.At(ticks, 0, .5f, 72),
            UiKit.At(title, .5f, .5f, 36)
        );
        UiKit.At(band, .5f, 1, 0, -66);
        var box = ui.Surface(Surfaces.Paper(56), width, height, children).Owner;
        band.Owner.SetParent(box);
        // Touches beside the buttons must not reach what lies below.
        box.Get<Image>()!.IsTouchTarget = true;
        return (box, title);
    }

    /// <summary>
    /// For what the player has just won: no box, but light behind it and a great word above. The parts lie on the night, so their
    /// words are white. The light begins when the dialog has come.
    /// </summary>
    public static (SceneObject Stage, Text Title, SunFlash Light) PrizeStage(
        this UiKit ui,
        float width,
        float height,
        params ReadOnlySpan<Element> children
    )
    {
        const int LightSize = 1700,
            WordHeight = 60,
            Air = 30;
        var (light, title) = (ui.SunFlash(LightSize), ui.BigWord("", UiKit.WordLook.Gold, width - 2 * Air, 124));
        var stage = ui.Node("stage", width, height, [UiKit.At(light, .5f, .5f), .. children, UiKit.At(title, .5f, 1, 0, -WordHeight)]);
        // Touches beside the buttons must not reach what lies below.
        stage.Add(new Image { Color = Color.Clear, IsTouchTarget = true });
        return (stage, title, light);
    }

    /// <summary>How every dialog comes and goes, and what else its box can do.</summary>
    public static AnimationContller DialogStates(this UiKit ui, SceneObject box, params (string Name, Clip Clip)[] more) =>
        ui.States(
            box,
            [
                ("in", Move.Fade(0, 1, .2f).With(Move.Scale(.92f, 1, .2f, Eases.OutBack))),
                ("out", Move.Fade(1, 0, .14f, Eases.InCubic).With(Move.Scale(1, .96f, .14f, Eases.InCubic))),
                .. more,
            ]
        );

    public static SceneObject Dialog(this UiKit ui, SceneObject box, DialogBase dialog)
    {
        var beside = ui.Node("beside").Add(new TouchArea());
        beside.Owner.Rect.Stretch();
        return Attach(ui, ui.Node("canvas", 0, 0, beside, box).Add(new Canvas()), dialog);
    }

    public static ButtonExpansion CloseButton(this UiKit ui) => ui.Button(Texts.Com.Close, ButtonLook.Night);

    public static Image Backdrop(this UiKit ui, Sprite sprite)
    {
        var image = ui.Broad(sprite, 0);
        image.Owner.Rect.Stretch();
        return image;
    }

    /// <summary>A strip of a ground: as wide as the page, and in a wide window as that.</summary>
    public static Image Broad(this UiKit ui, Sprite ground, float height)
    {
        var image = ui.Picture(ground, 1080, height);
        image.CoversArea = true;
        return image;
    }
}
