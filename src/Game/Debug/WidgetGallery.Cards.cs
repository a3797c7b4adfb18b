namespace Vortan.Game.Debug;

public sealed partial class WidgetGallery
{
    private static void Cards(UiKit ui, SceneObject page)
    {
        Put(page, 28, 118, ui.Heading("A card that turns by flicks and arrows, and opens when held", 1024));
        var card = ui.DetailedCard(640, 900);
        var touch = ui.Node("touch", 1024, 920).Add(new TouchArea());
        var flick = touch.Owner.Add(new FlickInput { raycastField = touch });
        card.Owner.SetParent(touch.Owner, keepWorld: false);
        var top = touch.Owner.Add(new CardTop { card = card.Owner, flickInput = flick });
        Put(page, 28, 176, touch);
        int[] fighters = [2, 3, 5, 6, 8];
        void Show(int id)
        {
            card.Setup(id);
            card.isLimitedActive = id == fighters[1];
        }
        top.Setup(fighters, Show);
        Show(fighters[0]);

        Put(page, 28, 1140, ui.Heading("Backgrounds by date", 1024));
        Put(page, 28, 1196, Sky(ui, years: 20));
        Put(page, 552, 1196, Sky(ui, years: 0));

        Put(page, 28, 1536, ui.Heading("What one alone can do", 500));
        var ability = ui.AbilityInfo(430);
        ability.Setup("Own ability", "Harbour light", "Whoever stands beside her loses a tenth less health.");
        Put(page, 28, 1592, ui.Surface(Surfaces.Paper(), 500, 270, ability));

        Put(page, 552, 1536, ui.Heading("A word for a moment", 500));
        var rankUp = ui.Button("Rank up", ButtonLook.Primary, 420, 108);
        rankUp.onClick += () => SceneRoot.Instance.Over<RankupCutin>();
        Put(page, 592, 1673, rankUp);
    }

    private static SceneObject Sky(UiKit ui, int years)
    {
        SceneObject Background(string name, Action<Painter> paint) =>
            ui.Picture(Surfaces.Paint(name, 500, 300, default, 0, (p, _) => paint(p))).Owner;
        var (day, night) = (
            Background(
                "small day",
                p =>
                {
                    p.Backdrop((0, 0x3F74E4), (1, 0xFFE3D0));
                    p.Cloud(130, 270, 330, 3, (Tint.White, 0xB9C8F4), 0x8FA2E0);
                    p.Kite(360, 110, 56, Tint.Lime, Tint.Coral);
                }
            ),
            Background("small night", p => p.Night())
        );
        var sky = ui.Node("sky", 500, 300, day, night);
        sky.Add(
            new DateBGChanger
            {
                BG_A = day,
                BG_B = night,
                BaseDate = DateTime.Now.AddYears(-1),
                years = years,
            }
        );
        return sky;
    }
}
