/*
 * Lays out samples of the interface's parts on one page of 1080 by 1920, each at fixed coordinates
 * through the local Put. The blocks follow one another downwards, from colours and buttons through
 * fields, gauges, panels and attributes to icons and type. Loops fill many of them by multiplying
 * an index by a step, so a longer list or a wider step can run into the next block or over the
 * page's edge. The buttons get no click actions here.
 */
namespace Vortan.Game.Debug;

/// <summary>Shows all parts of the interface side by side, to check changes to one of them.</summary>
public sealed class ComponentSheet : SceneBase
{
    [Screen("ComponentSheet")]
    private static SceneObject View(UiKit ui) =>
        ui.Screen(animation => new ComponentSheet { sceneType = SceneType.Etc, animationContller = animation }, Page(ui));

    private static SceneObject Page(UiKit ui)
    {
        var page = ui.Node("ComponentSheet", 1080, 1920);
        // Coordinates count from the page's top left corner. The element is placed before it gets
        // its parent, and keepWorld: false keeps that placement relative to the page.
        void Put(float x, float y, Element element)
        {
            UiKit.TopLeft(element, x, y);
            element.Object.SetParent(page, keepWorld: false);
        }

        // Added before the other parts, so it comes first among the page's children, and stretched
        // to fill the page.
        var back = ui.Picture(Grounds.Indoors, 1080, 1920);
        back.Owner.SetParent(page, keepWorld: false);
        back.Owner.Rect.Stretch();

        Put(40, 18, ui.Label("Components", new TextStyle(54, 900) { Lean = .16f, Spacing = -.01f }));
        Put(546, 40, ui.Label("Actions lean. Things have kite corners.", new TextStyle(26, 600), Tint.Mist, 500, Align.Right));
        (string Name, uint Color)[] colors =
        [
            ("Ink", Tint.Ink),
            ("Night 900", Tint.Night900),
            ("Night 700", Tint.Night700),
            ("Night 500", Tint.Night500),
            ("Mist", Tint.Mist),
            ("Paper", Tint.Paper),
            ("Lime", Tint.Lime),
            ("Coral", Tint.Coral),
            ("Gold", Tint.Gold),
            ("Aqua", Tint.Aqua),
        ];
        // Ten swatches in steps of 102 start at 34; the last begins at 952 and ends at 1056. An
        // eleventh would leave the page.
        for (var i = 0; i < colors.Length; i++)
        {
            Put(34 + i * 102, 100, ui.Surface(Surfaces.Slat($"swatch {i}", 62, colors[i].Color, edge: .25f), 104, 62));
            Put(34 + i * 102, 170, ui.Label(colors[i].Name, new TextStyle(18, 600), Tint.Mist, 100, Align.Center));
        }

        Put(34, 206, ui.Heading("Buttons", 1012));
        // One row for each look, 88 apart: the buttons start at 258, 346 and 434, and the last row
        // ends at 502, above the one for the other looks at 522.
        foreach (var (look, row) in new[] { (ButtonLook.Primary, 0), (ButtonLook.Light, 1), (ButtonLook.Night, 2) })
        {
            Put(34, 274 + row * 88, ui.Label(look.ToString(), new TextStyle(21, 600), Tint.Mist));
            // The columns are states: 0 is untouched, 1 plays its "in" animation, 2 is disabled,
            // and 3 is disabled as locked and carries the lock icon.
            for (var state = 0; state < 4; state++)
            {
                var button = ui.Button(look.ToString(), look, 218, 68, state == 3 ? "lock" : null);
                Put(134 + state * 230, 258 + row * 88, button);
                if (state == 1)
                    button.animator!.Play("in");
                if (state >= 2)
                    button.Disable(isForce: true, isLock: state == 3);
            }
        }
        Put(34, 540, ui.Label("Others", new TextStyle(21, 600), Tint.Mist));
        Put(134, 522, ui.Button("Gold", ButtonLook.Gold, 218, 68));
        Put(364, 522, ui.Button("Danger", ButtonLook.Danger, 218, 68));
        Put(600, 520, ui.IconButton("gift", accent: Tint.Coral, size: 72));
        // Overlaps the upper right corner of the gift button, which lies at 672, 520, to show a
        // badge as it sits on a button.
        Put(654, 504, ui.Badge("3", 40));
        Put(700, 520, ui.IconButton("back", size: 72));
        Put(800, 536, ui.Icon("close", 40));
        Put(856, 530, ui.Switch(isOn: true, 48));
        Put(956, 530, ui.Switch(height: 48));

        Put(34, 610, ui.Heading("Tabs, fields, gauges", 1012));
        var (tabs, _, choose) = ui.Tabs(500, 66, "All", "Owned", "New");
        // Picks a tab, so that the chosen and the unchosen look can be seen together.
        choose(1);
        Put(34, 654, tabs);
        Put(552, 654, ui.Field("Search name", 300, 66, "search"));
        Put(868, 660, ui.Check("", isOn: true, size: 54));
        Put(930, 660, ui.Check("", size: 54));
        Put(992, 660, ui.IconButton("filter", size: 54));
        var health = ui.GaugeBar(316, 36, (0xA8FF9A, 0x18B860), .84f);
        // The gauge is made with .84 and then only its filled image drops to .74. The difference
        // of .10 is the loss that the caption speaks of.
        health.filledImage.FillAmount = .74f;
        Put(38, 738, health);
        Put(378, 738, ui.GaugeBar(316, 36, (0xFFF3A0, 0xFFB414), .6f, parts: 10));
        Put(714, 744, ui.GaugeBar(176, 24, (0x8CF0FF, 0x1F9FE6), .45f));
        Put(906, 740, ui.Pips(6, 32, 23).Root);
        // Here x is the middle of a gauge: the first starts at 38 and is 316 wide, so 38 + 158 =
        // 196. The caption is 200 wide and centred, hence the 100 to the left.
        foreach (var (x, words) in new[] { (196, "Health + loss"), (536, "Energy, 10 parts"), (802, "Experience"), (976, "Stamina") })
            Put(x - 100, 780, ui.Label(words, new TextStyle(20, 600), Tint.Mist, 200, Align.Center));

        Put(34, 816, ui.Heading("Panels and cells", 1012));
        Put(44, 868, ui.Surface(Surfaces.Paper(), 300, 150, ui.Label("Paper", new TextStyle(30, 800), Tint.Text, align: Align.Center)));
        Put(384, 868, ui.Surface(Surfaces.Glass(), 300, 150, ui.Label("Glass", new TextStyle(30, 800), align: Align.Center)));
        Put(724, 868, ui.Surface(Surfaces.Facts(), 300, 150, ui.Label("Facts", new TextStyle(30, 800), Tint.Text, align: Align.Center)));
        // Both arrays are indexed by the number of a Surfaces.Cell value. A new value there needs
        // an entry in each, or the loop reads past their ends.
        var (kinds, winds) = (new[] { "Tap to open", "Lime edge", "Clear 7-4" }, new[] { "YEL", "GRN", "DRK" });
        foreach (var kind in Enum.GetValues<Surfaces.Cell>())
        {
            var cell = ui.ListCell(328, 112);
            cell.Show(kind.ToString(), kinds[(int)kind], Surfaces.AttributeSign(winds[(int)kind], 84), kind);
            Put(34 + (int)kind * 342, 1058, cell);
        }
        Put(
            34,
            1200,
            ui.Row(
                14,
                ui.Tag("NEW", Tint.CoralDeep, Tint.White),
                ui.Tag("LIMITED", Tint.Gold),
                ui.Tag("LEADER", Tint.Lime),
                ui.Tag("Clear", 0xDCEFC0, Tint.LimeText),
                ui.Tag("Drop ×2", Tint.Ink, Tint.Lime),
                ui.Badge("1"),
                ui.Badge("12"),
                ui.Badge("99+")
            )
        );

        Put(34, 1264, ui.Heading("Rarity and attributes", 1012));
        // The index varies the samples: the second argument goes 50, 70, 90, the third 3, 4, 5,
        // and the rarity 0, 1, 2.
        foreach (var (i, (fighter, wind)) in new[] { (9, 0), (7, 3), (6, 70) }.Index())
        {
            var icon = ui.FrameIcon(150);
            icon.ShowFighter(fighter, 50 + i * 20, 3 + i, wind, rarity: i);
            Put(34 + i * 168, 1316, icon);
        }
        var at = 0;
        foreach (var attribute in Emblem.Attributes.Keys)
            Put(550 + at++ * 70, 1316, ui.Picture(Surfaces.AttributeSign(attribute, 60)));
        // Four fit beside the fighters: the last starts at 916 and ends at 1032, while a fifth
        // would end at 1154.
        foreach (var (i, (art, color)) in Emblem.Arts.Take(4).Index())
            Put(550 + i * 122, 1408, ui.Surface(Surfaces.Slat($"art {art}", 50, color, edge: .5f, shadow: .3f), 116, 50, ui.Icon(art, 34)));

        Put(34, 1490, ui.Heading("Signs", 1012));
        // The counter was used for the attributes above and must start at 0 again for the grid.
        at = 0;
        // Fills rows of 22. The column is read before at++ raises the counter, and the
        // whole-number division gives the row: icon 22, counted from 0, lands at 34, 1594. Three
        // rows, or 66 icons, fit above the next heading; a fourth would start at 1702 and run into
        // it.
        foreach (var icon in Icons.Names)
            Put(34 + at % 22 * 46.2f, 1540 + at++ / 22 * 54, ui.Icon(icon, 40));

        Put(34, 1716, ui.Heading("Type", 1012));
        Put(34, 1760, ui.Label("Display 900", new TextStyle(64, 900) { Lean = .2f, Spacing = -.01f }));
        Put(452, 1766, ui.Label("Title 900", new TextStyle(48, 900) { Lean = .14f }));
        Put(690, 1772, ui.Label("Label 800", Style.Cell));
        Put(890, 1776, ui.Label("Body 500", new TextStyle(30, 500)));
        Put(34, 1834, ui.Label("1,284,609", new TextStyle(56, 900) { Lean = .2f, Spacing = -.01f }, Tint.LimeHigh));
        Put(352, 1850, ui.Label("Numbers lean and count up", new TextStyle(28, 600), Tint.Mist));
        // Japanese words in the same style as the "Label 800" sample, so the two scripts can be
        // compared.
        Put(780, 1846, ui.Label("戦闘開始  物語", Style.Cell));
        return page;
    }
}
