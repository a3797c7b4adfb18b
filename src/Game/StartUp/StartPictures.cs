using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.StartUp;

internal static class StartPictures
{
    /// <summary>From the middle of the picture: where the next page asks for a touch.</summary>
    private const float DotsPlace = -660;

    public static Image Sky(UiKit ui) => ui.Backdrop(Grounds.Night);

    /// <summary>The picture before the title. Kites rise while the game loads.</summary>
    public static SceneObject Loading(UiKit ui)
    {
        var page = Named(ui, NineKites.Make(ui));
        var dots = WaitingDots.Make(ui);
        dots.SetParent(page);
        dots.Rect.AnchoredPosition = new(0, DotsPlace);
        return page;
    }

    /// <summary>The game's name over the clouds.</summary>
    /// <param name="behind">What is seen between them and the sky.</param>
    public static SceneObject Named(UiKit ui, SceneObject? behind = null)
    {
        var (sky, page) = (Sky(ui).Owner, ui.Node("page", 1080, 1920));
        behind?.SetParent(sky);
        Put(page, 0, Title.CloudTop, ui.Broad(Title.PaintClouds(Title.Night), Title.CloudHeight));
        Put(page, 0, 1920, Foot(ui));
        Put(page, 0, Title.NameTop, Name(ui));
        page.SetParent(sky);
        return sky;
    }

    /// <summary>In a high window, the dark below the clouds goes on.</summary>
    public static Element Foot(UiKit ui) => ui.Node("foot", 1080, 1920).Add(new Image { Color = Style.Color(Tint.Night900) });

    /// <summary>Its letters are Latin, so that Japanese players find above them how it is read.</summary>
    public static Element Name(UiKit ui)
    {
        var reading = ui.Label(Texts.Tit.NameReading, new TextStyle(44, 900) { Outline = 6 });
        return ui.Node("name", 1080, 330, ui.Picture(PaintedName), UiKit.TopLeft(reading, 170, 34));
    }

    private static Sprite PaintedName => Surfaces.Paint("logo", 1080, 330, default, 0, static (p, _) => PaintName(p));

    /// <summary>Light that runs over the name every few seconds.</summary>
    public static Element Gleam(UiKit ui)
    {
        const float Seconds = .9f,
            Pause = 4.5f;
        var material = new Material("UiGleam");
        var light = ui.Picture(PaintedName);
        light.Material = material;
        var animator = light.Owner.Add(new Animator());
        animator.AddState(
            "run",
            Move.Hold(Pause)
                .Then(
                    Move.Of(
                        Seconds,
                        Eases.InOutSine,
                        _ =>
                            share =>
                            {
                                material.Set("_Progress", share);
                                light.Enabled = share is > 0 and < 1;
                            }
                    )
                )
                .Repeat()
        );
        animator.Play("run");
        return light;
    }

    internal static void PaintName(Painter p) => p.GameName(540, 180, 186);

    public static void Put(SceneObject page, float x, float y, Element element)
    {
        UiKit.TopLeft(element, x, y);
        element.Object.SetParent(page);
    }

    /// <summary>Breathing words that ask for a touch anywhere.</summary>
    public static Image Prompt(UiKit ui, TextId words)
    {
        var prompt = ui.Surface(Tiles.StartField, 580, 108, ui.Label(words, new TextStyle(50, 800), width: 540, align: Align.Center));
        var pulse = prompt.Owner.Add(new Animator());
        pulse.AddState("wait", Move.Fade(1, .8f, 1.1f, Eases.InOutSine).Then(Move.Fade(.8f, 1, 1.1f, Eases.InOutSine)).Repeat());
        pulse.AddState("leave", Move.Fade(.9f, 0, .22f));
        pulse.Play("wait");
        return prompt;
    }
}
