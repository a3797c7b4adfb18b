using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.StartUp;

internal static class StartPictures
{
    public static Image Sky(UiKit ui) => ui.Backdrop(Grounds.Night);

    /// <summary>A kite flies under the game's name: something is going on.</summary>
    public static SceneObject Loading(UiKit ui)
    {
        var sky = Named(ui);
        UiKit.At(ui.FlyingKite(), .5f, .5f).SetParent(sky, keepWorld: false);
        return sky;
    }

    /// <summary>The night sky with the game's name.</summary>
    public static SceneObject Named(UiKit ui)
    {
        var sky = Sky(ui);
        var logo = ui.Picture(Surfaces.Paint("logo", 1080, 330, default, 0, (p, _) => p.GameName(540, 180, 186)));
        UiKit.At(logo, .5f, .5f, 0, 420).Owner.SetParent(sky.Owner, keepWorld: false);
        return sky.Owner;
    }

    /// <summary>Breathing words that ask for a touch anywhere.</summary>
    public static Image Prompt(UiKit ui, int wordsId)
    {
        var prompt = ui.Surface(
            Tiles.StartField,
            580,
            108,
            ui.Label(LanguageMasterData.Kind.TIT, wordsId, new TextStyle(50, 800), width: 540, align: Align.Center)
        );
        var pulse = prompt.Owner.Add(new Animator());
        pulse.AddState("wait", Move.Fade(1, .8f, 1.1f, Eases.InOutSine).Then(Move.Fade(.8f, 1, 1.1f, Eases.InOutSine)).Repeat());
        pulse.Play("wait");
        return prompt;
    }
}
