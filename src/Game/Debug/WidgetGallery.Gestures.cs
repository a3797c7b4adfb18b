/*
 * Builds the page of things to touch: titles that open, cards and a field to flick, a round
 * button, praise, a changing sky and a player search. It stands first in the pages table, so
 * SetUpScene opens it at the start. Widgets are made, set up and placed one after another, and the
 * handlers reach them later through captured locals.
 */
using Vortan.Game.Versus;

namespace Vortan.Game.Debug;

public sealed partial class WidgetGallery
{
    private static void Gestures(UiKit ui, SceneObject page)
    {
        Put(page, 28, 118, ui.Heading("Titles that open", 1024));
        var (first, second) = (ui.Pulldown(1000), ui.Pulldown(1000, ui.Badge("3")));
        first.Setting("Harbour light", "Whoever stands beside her loses a tenth less health.", isOpen: true);
        second.Setting(
            "Nine winds",
            TextAbbreviation.AbbreviateText("Each wind has a home, a colour and a song, and no two of them agree on the weather.")
        );
        Put(page, 40, 170, ui.Column(16, first, second));

        Put(page, 28, 560, ui.Heading("Cards to flick away", 500));
        var cards = ui.CardTop(420, 590);
        cards.Setup([new(3), new(4), new(9000)]);
        Put(page, 68, 620, cards);

        Put(page, 552, 560, ui.Heading("A series of flicks", 500));
        var field = ui.Surface(Surfaces.Glass(), 500, 590);
        field.IsTouchTarget = true;
        // The component sits on the field and uses it as parent too. The effect is a function, so
        // that each call makes a new star picture.
        field.Owner.Add(
            new FlickEffect { parent = field.Owner, effect = () => ui.Picture(Surfaces.Icon("star", 110, Tint.GoldHigh, Tint.Gold)) }
        );
        Put(page, 552, 620, field);

        Put(page, 28, 1250, ui.Heading("Round to the finger", 500));
        var round = ui.Picture(Surfaces.Icon("trophy", 220, Tint.LimeHigh, Tint.Lime));
        round.IsTouchTarget = true;
        // The picture serves as the button's own raycast field, and is therefore made a touch
        // target above.
        round.Owner.Add(new CircleButton { raycastField = round });
        Put(page, 168, 1310, round);

        Put(page, 552, 1250, ui.Heading("Praise from a player", 500));
        var praise = ui.Button("Praise", width: 400);
        praise.onClick += () =>
        {
            // Looked up at the click rather than during the build. The message is added before
            // Notice is called, so that there is one to show.
            var notice = PvpMessageNotice.Of(ui.World);
            notice.Test_AddMessage();
            notice.Notice();
        };
        Put(page, 602, 1370, praise);

        Put(page, 28, 1600, ui.Heading("Another sky in twenty years", 1024));
        // Both labels are children of the node that carries the changer, which receives their
        // owners as its two backgrounds.
        var (now, later) = (ui.Label("Today's sky", Style.Name, width: 1000), ui.Label("The sky of later", Style.Name, Tint.Gold, 1000));
        var sky = ui.Node("sky", 1000, 90, now, later);
        sky.Add(
            new DateBGChanger
            {
                BG_A = now.Owner,
                BG_B = later.Owner,
                BaseDate = new(2026, 1, 1),
            }
        );
        Put(page, 40, 1660, sky);

        string[] people = ["Wren 風", "Tarn", "Oda", "Mirel", "Kes", "灯台守", "Juno", "Sela"];
        var (search, found) = (ui.Search("Search a player", 500), ui.Label("", Style.Cell, width: 480));
        // Finds names that contain the text in any place and in either case: "re" gives "Wren 風,
        // Mirel". An empty text matches every name, and one without a match empties the label.
        search.onSearch += text =>
            found.Content = string.Join(", ", people.Where(name => name.Contains(text, StringComparison.OrdinalIgnoreCase)));
        Put(page, 28, 1780, search);
        Put(page, 28, 1870, found);
        var health = ui.GaugeBar(500, 44, (0xA8FF9A, 0x18B860));
        Put(page, 552, 1800, health);
        // The gauge is set to 1 before the loss, which needs a level to start from.
        health.Setup(1);
        health.Lose(.62f);
    }
}
