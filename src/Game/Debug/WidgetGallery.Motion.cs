/*
 * Builds a sheet with a map to drag and zoom, a wheel that keeps turning and a light that a prize
 * switches on and off. Map and Wheel each put together a small tree of objects and return its root
 * for Motion to place. The movement itself comes from components on these objects, so that no code
 * here runs per frame.
 */
namespace Vortan.Game.Debug;

public sealed partial class WidgetGallery
{
    private static void Motion(UiKit ui, SceneObject page)
    {
        Put(page, 28, 118, ui.Heading("A map for two fingers, or Control and the wheel", 1024));
        Put(page, 28, 170, Map(ui, 1024, 500));

        Put(page, 28, 706, ui.Heading("Turns all the time", 1024));
        Put(page, 340, 756, Wheel(ui));

        Put(page, 28, 1186, ui.Heading("Light behind a prize", 1024));
        var light = ui.SunFlash(400);
        var prize = ui.Pressable(ui.Picture(Surfaces.Icon("trophy", 150, Tint.GoldHigh, Tint.Gold)));
        // Asks the light for its state at each click instead of keeping a flag. As the light is
        // started below, the first click puts it out.
        prize.onClick += () =>
        {
            if (light.display)
                light.PlayEnd();
            else
                light.PlayStart();
        };
        Put(page, 340, 1238, ui.Node("prize", 400, 400, light, prize));
        light.PlayStart();
    }

    /// <summary>
    /// The content is 1.4 times the window, here 1433.6 by 700 in 1024 by 500, which leaves 409.6
    /// and 200 to scroll.
    /// </summary>
    private static SceneObject Map(UiKit ui, float width, float height)
    {
        var picture = ui.Art(Data.Master.PictureBundles.Large("place_OldQuay"), width * 1.4f, height * 1.4f);
        var content = ui.Node("map", width * 1.4f, height * 1.4f, picture);
        // Places are given as fractions of the map, not in pixels. The signs are children of the
        // content, so they move and grow with it.
        foreach (var (x, y, wind) in new[] { (.2f, .6f, "GRN"), (.42f, .34f, "YEL"), (.66f, .62f, "BLU"), (.84f, .3f, "RED") })
        {
            var place = ui.Pressable(ui.Picture(Surfaces.AttributeSign(wind, 92)));
            UiKit.At(place, x, y).Owner.SetParent(content, keepWorld: false);
        }
        // Fixes the content at the corner (0, 1) without an offset, and keeps the size it was made
        // with.
        content.Rect.Pin(new(0, 1), default, content.Rect.Size);
        var window = ui.Node("window", width, height, content);
        window.Add(new TouchArea());
        window.Add(new RectMask());
        var view = window.Add(new ScrollView { Content = content.Rect, Horizontal = true });
        // Scrolling and pinching move the same rectangle, and so the pinch also gets the scroll
        // view. At the lowest zoom of .75 the map still measures 1075.2 by 525 and covers the
        // window. Below 1 / 1.4, about .714, bare edges would show.
        window.Add(
            new PinchControll
            {
                target = content.Rect,
                Scroll = view,
                zoomRate = .004f,
                zoomMin = .75f,
                zoomMax = 2.5f,
            }
        );
        return window;
    }

    private static SceneObject Wheel(UiKit ui)
    {
        // Sets the number of painted spokes and of signs alike, so that each sign has its spoke.
        const int Gondolas = 6;
        var wheel = ui.Picture(
            Surfaces.Paint(
                "gallery wheel",
                400,
                400,
                default,
                0,
                (p, _) =>
                {
                    p.Ring(200, 200, 150, 10, Tint.White, .8f);
                    for (var i = 0; i < Gondolas; i++)
                    {
                        // Steps of 60 degrees with six spokes. The corners lie 4 to either side of
                        // the line from the centre to the ring, which makes a spoke 8 wide and 150
                        // long.
                        var (sin, cos) = MathF.SinCos(i * MathF.Tau / Gondolas);
                        using var spoke = Shapes.Polygon(
                            0,
                            new(200 - cos * 4, 200 + sin * 4),
                            new(200 + cos * 4, 200 - sin * 4),
                            new(200 + sin * 150 + cos * 4, 200 + cos * 150 - sin * 4),
                            new(200 + sin * 150 - cos * 4, 200 + cos * 150 + sin * 4)
                        );
                        p.Fill(spoke, Tint.White, .5f);
                    }
                    p.Disc(200, 200, 22, Tint.Lime);
                }
            )
        ).Owner;
        // The signs become children of this object and are carried round with the painted spokes.
        wheel.Add(new Rotate { rotate = new(0, 0, -24) });
        foreach (var (i, (wind, _)) in Emblem.Attributes.Take(Gondolas).Index())
        {
            // Uses the same angles and radius as the spokes. With an even count the pattern is its
            // own mirror image, so the signs meet the spoke ends whichever way y runs in the
            // painting.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Gondolas);
            var gondola = ui.Picture(Surfaces.AttributeSign(wind, 76)).Owner;
            gondola.Rect.AnchoredPosition = new(sin * 150, cos * 150);
            gondola.SetParent(wheel, keepWorld: false);
        }
        // The outer node stands still, so that placing the wheel on the sheet does not touch the
        // object that turns.
        return ui.Node("wheel", 400, 400, wheel);
    }
}
