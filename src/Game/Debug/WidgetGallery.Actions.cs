/*
 * Fills a gallery page with working samples: chips, a toggle, a search over a list of players,
 * text fields, and a choice that unlocks a button. Put places each at fixed coordinates. The
 * samples' state lives in locals that the handlers capture: the search replaces the array of
 * indices from which the rows are drawn, and the choice buttons update one another and the final
 * button.
 */
using Vortan.Game.StartUp;

namespace Vortan.Game.Debug;

public sealed partial class WidgetGallery
{
    /// <summary>
    /// The rows work out their figures from the index here. The tenth name still gets 100 - 63 = 37
    /// and 120 - 81 = 39; a fifteenth would get 120 - 126 = -6.
    /// </summary>
    private static readonly string[] people = ["Wren 風", "Tarn", "Oda", "Mirel", "Kes", "灯台守", "Juno", "Sela", "Brakk", "Ilo"];

    private static void Actions(UiKit ui, SceneObject page)
    {
        Put(page, 28, 118, ui.Heading("Wishes of a filter", 500));
        var chips = ui.Row(16, ui.Chip("Red", isOn: true, 156), ui.Chip("Green", width: 156), ui.Chip("Blue", isOn: true, 156));
        Put(page, 28, 172, chips);
        Put(page, 552, 118, ui.Heading("On or off in words", 500));
        Put(page, 552, 172, ui.Toggle(500, 66, "Off", "On", isOn: true));

        Put(page, 28, 278, ui.Heading("Search, copy, names only", 1024));
        const int Shown = 5;
        // Holds indices into people, at first the leading five. A search goes through all ten
        // names, so an empty text would match every one.
        var shown = Enumerable.Range(0, Shown).ToArray();
        var (view, players) = ui.List(
            1052,
            424,
            () =>
                ui.MemberCell(
                    1000,
                    140,
                    (i, row) =>
                    {
                        // The row's place i changes with the search, but who doesn't, so each
                        // player keeps the same figures. The time lies who³ / 4 hours back: 16
                        // hours for index 4.
                        var who = shown[i];
                        row.Show(
                            new(2 + who, 100 - who * 7, 7 - who % 6),
                            new(
                                people[who],
                                120 - who * 9,
                                TimeFunction.ToUnixTime(TimeFunction.NowDateTime.AddHours(-who * who * who / 4f))
                            )
                        );
                    }
                )
        );
        var search = ui.Search("Search a player", 500);
        search.onSearch += text =>
        {
            // Replaced before the list is filled, because the cells read this captured variable
            // when they are drawn.
            shown = [.. Enumerable.Range(0, people.Length).Where(i => people[i].Contains(text, StringComparison.OrdinalIgnoreCase))];
            players.Fill(shown.Length);
        };
        Put(page, 28, 330, search);
        Put(page, 552, 330, ui.CopyText("7K2P-94QX-MW3D", 500));
        var name = ui.Field("A name without signs such as < or &", 1024);
        name.Owner.Add(new InputSupport { check = NameInputDialog.InputRegexCheck });
        Put(page, 28, 432, name);

        Put(page, 28, 546, ui.Heading("Players", 1024));
        Put(page, 14, 590, view);
        players.Fill(shown.Length);

        Put(page, 28, 1430, ui.Heading("One of three, then on", 1024));
        var decide = ui.DecideButton("Set off", 500, 96);
        var ways = new[] { "By boat", "By kite", "On foot" }.Select(way => ui.Choice(way, 500, 84)).ToArray();
        foreach (var (i, way) in ways.Index())
        {
            Put(page, 290, 1484 + i * 96, way);
            way.button.onClick += () =>
            {
                // Every choice is updated, not just the pressed one; the comparison holds for one
                // of them, which clears the others.
                foreach (var other in ways)
                    other.UpdateItem(other == way, isAnimation: true);
                decide.Active();
            };
        }
        Put(page, 290, 1790, decide);
        decide.button.onClick += () =>
        {
            // Clears the choice and locks the button again, so the sample can be played through
            // once more.
            foreach (var way in ways)
                way.UpdateItem(false, isAnimation: false);
            decide.Disable();
        };
        // Locked from the start, until one of the three ways is chosen.
        decide.Disable();
    }
}
