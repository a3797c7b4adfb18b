/*
 * Times a list of 1000 fighters in three ways: sorting by level and by combat value, searching,
 * and scrolling. Run sets up a world with saves, master data and a player. One ListModel serves
 * the sorting and then the search, which therefore has to come second. Scroll builds a list view
 * on a canvas instead and measures time and memory per frame.
 */
using Vortan.Api;
using Vortan.Content;
using Vortan.Core;
using Vortan.Data.Device;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Engine.UI;
using Vortan.Game.Fighters;
using Vortan.Game.Ui;
using UnitInfo = Vortan.Game.Fighters.CharacterSelectList.UnitInfo;

namespace Vortan.Bench;

/// <summary>Long lists must answer to a touch within a frame, which is 16.7 ms.</summary>
public static class ListsBench
{
    private const int Fighters = 1000;

    public static void Run(bool quick)
    {
        var folder = Directory.CreateTempSubdirectory("lists-bench");
        using var world = new World();
        using var scope = world.Enter();
        try
        {
            world.AddService(new LocalSave(folder.FullName, world));
            world.AddService(new CredentialStore(Path.Combine(folder.FullName, "secrets")));
            var master = new ContentPack().Master;
            new SceneObject("DataBaseRoot").Add(
                new DataBaseRoot(new MasterFiles(folder.FullName, "a key for tests."), host: null!, master)
            );
            var player = new SceneObject("UserDataRoot").Add(new UserDataRoot());
            var rows = master.character_property_master.data.FindAll(static row => row.show_flag != 0);
            // Adding the id gives the fighters different levels, so that sorting has something to
            // order: id 12 gets level 5012. From id 0 up they also meet the level part of the
            // search below, which leaves the decision to its other conditions.
            player.UserData.unit.AddUnits(
                rows.Select(static row => new CharacterInfo { CharacterId = (short)row.character_id, CharaLevel = 5000 + row.character_id })
            );

            // The same few fighters many times: sorting reads their values as often as those of others.
            UnitInfo[] units = [.. Enumerable.Range(0, Fighters).Select(i => new UnitInfo(rows[i % rows.Count]))];
            var model = new ListModel<UnitInfo>();
            foreach (
                var key in CharacterSorting.Menu.Where(static key =>
                    key.Condition is CharacterSorting.SortingCondition.Level or CharacterSorting.SortingCondition.Combat
                )
            )
            {
                var order = new ListOrder<UnitInfo>(key.Words, key.Value);
                // Takes the shortest of the runs, which leaves out the first ones, slowed by
                // compiling, and those that something disturbed.
                Console.WriteLine(
                    $"lists.fighters.{key.Condition} {Enumerable.Range(0, quick ? 2 : 10).Min(_ => Measure.Milliseconds(() => Show(model, order, units))):0.00} ms"
                );
            }
            var seeks = new CharacterSearchParam
            {
                rarity = new() { exclusionHero = true },
                regularText = new() { text = "level>=5000 & harbour" },
            };
            var isWanted = CharacterSearch.Accepts(world, seeks, withMissing: false);
            // Filters the units that the last Show left in the model. Making the condition from
            // the search words is not part of the time.
            Console.WriteLine(
                $"lists.fighters.search {Enumerable.Range(0, quick ? 2 : 10).Min(_ => Measure.Milliseconds(() => model.Accept(isWanted))):0.00} ms"
            );
            Scroll(world, units, quick ? 60 : 600);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    /// <summary>A finger that never rests: each frame shows another part of the list, and a new row now and then.</summary>
    private static void Scroll(World world, UnitInfo[] units, int frames)
    {
        const float PerFrame = 24;
        world.AddService(ContentPack.Texts(LanguageKind.English));
        var canvas = new SceneObject("canvas", null, new RectTransform()).Add(new Canvas());
        var list = new UiKit(world).Fighters(new());
        list.Owner.SetParent(canvas.Owner);
        list.SetHeight(1400);
        list.Things.Show(units);
        void Frame()
        {
            // Moves 24 down and starts again near the top when the end is passed: in a room of
            // 1000, 984 goes on to 8. The room must not be 0, as the remainder would be no number.
            var view = list.Things.View;
            view.Offset = new(0, (view.Offset.Y + PerFrame) % view.Room.Y);
            world.Step(1 / 60f);
            canvas.Prepare(new(1080, 1920));
        }
        // Scrolls 120 times 24, which is 2880, uncounted, so that building the first rows stays
        // out of the figures.
        for (var i = 0; i < 120; i++)
            Frame();
        // Read after the uncounted frames, and for this thread alone.
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        var time = Measure.Milliseconds(() =>
        {
            for (var i = 0; i < frames; i++)
                Frame();
        });
        Console.WriteLine($"lists.fighters.scroll {time / frames:0.00} ms");
        Console.WriteLine($"lists.fighters.scroll.allocated {(GC.GetAllocatedBytesForCurrentThread() - bytes) / frames} bytes");
    }

    /// <summary>
    /// The time covers both calls: setting the order while the model still holds the units of the
    /// round before, and showing the units again without those whose rarity is 0 or less.
    /// </summary>
    private static void Show(ListModel<UnitInfo> model, ListOrder<UnitInfo> order, UnitInfo[] units)
    {
        model.Sort(order, isTurnedRound: false);
        model.Show(units.Where(static unit => unit.Row.character_rarity > 0));
    }
}
