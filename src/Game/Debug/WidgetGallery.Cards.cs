/*
 * Builds a sheet with a detailed card, an ability panel and a button for the rank-up cut-in, each
 * made by the kit and placed by Put.
 */
namespace Vortan.Game.Debug;

public sealed partial class WidgetGallery
{
    private static void Cards(UiKit ui, SceneObject page)
    {
        Put(page, 28, 118, ui.Heading("A card", 1024));
        var card = ui.DetailedCard(640, 900);
        Put(page, 220, 176, card);
        card.Setup(3);
        card.isLimitedActive = true;

        Put(page, 28, 1140, ui.Heading("What one alone can do", 500));
        var ability = ui.AbilityInfo(430);
        ability.Setup("Own ability", "Harbour light", "Whoever stands beside her loses a tenth less health.");
        // The panel is 430 wide in a paper of 500, which leaves 70 beside it.
        Put(page, 28, 1196, ui.Surface(Surfaces.Paper(), 500, 270, ability));

        Put(page, 552, 1140, ui.Heading("A word for a moment", 500));
        var rankUp = ui.Button("Rank up", ButtonLook.Primary, 420, 108);
        // SceneRoot.Instance is read at the click, not while the sheet is built.
        rankUp.onClick += () => SceneRoot.Instance.Over<RankupCutin>();
        Put(page, 592, 1277, rankUp);
    }
}
