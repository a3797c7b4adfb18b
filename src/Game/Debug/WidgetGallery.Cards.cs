using Vortan.Assets.Holders;
using Vortan.Data.Master;
using Vortan.Engine;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Look;
using Kind = Vortan.Data.Master.LanguageMasterData.Kind;

namespace Vortan.Game.Debug;

public sealed partial class WidgetGallery
{
    private static void Cards(UiKit ui, SceneObject page)
    {
        Put(page, 28, 118, ui.Heading("A card that turns by flicks and arrows", 1024));
        var picture = ui.Art(420, 560);
        var name = ui.Label("", Style.Name, width: 480);
        var touch = ui.Node("touch", 1024, 580).Add(new TouchArea());
        var flick = touch.Owner.Add(new FlickInput { raycastField = touch });
        var card = touch.Owner.Add(new CardTop { cardImage = picture.Image, flickInput = flick });
        UiKit.At(picture, .5f, .5f).Owner.SetParent(touch.Owner, keepWorld: false);
        Put(page, 28, 170, touch);
        Put(page, 40, 740, name);
        int[] fighters = [1, 2, 3, 5, 8];
        void Show(int id)
        {
            name.Content = Words.Of(ui.World, Kind.CHARACTER_NAME, id);
            picture.Show(CharacterDetailedHolder.GetCard(id));
        }
        card.Setup(fighters, Show);
        Show(fighters[0]);

        Put(page, 28, 880, ui.Heading("Bursts after flicks", 500));
        var kite = ui.FlyingKite();
        var burst = ui.Picture(Surfaces.Icon("burst", 120));
        var field = ui.Surface(Surfaces.Glass(), 500, 620, kite, burst);
        field.IsTouchTarget = true;
        field.Owner.Add(new FlickEffect { effect = burst, parent = field.Owner });
        Put(page, 28, 932, field);

        Put(page, 552, 880, ui.Heading("Backgrounds by date", 500));
        Put(page, 552, 932, Sky(ui, years: 20));
        Put(page, 552, 1252, Sky(ui, years: 0));

        var rankUp = ui.Button("Rank up", ButtonLook.Primary, 420, 108);
        rankUp.onClick += () => SceneRoot.Instance.OpenScene("RankupCutin");
        Put(page, 330, 1640, rankUp);
    }

    private static SceneObject Sky(UiKit ui, int years)
    {
        SceneObject Background(string name, Action<Painter> paint) => ui.Picture(Surfaces.Paint(name, 500, 300, default, 0, (p, _) => paint(p))).Owner;
        var (day, night) = (Background("small day", p => p.Day()), Background("small night", p => p.Night()));
        var sky = ui.Node("sky", 500, 300, day, night);
        sky.Add(new DateBGChanger { BG_A = day, BG_B = night, BaseDate = DateTime.Now.AddYears(-1), years = years });
        return sky;
    }
}
