/*
 * Times two jobs for a made-up player with 200 fighters and 1000 pieces: filtering and sorting the
 * equipment list, and choosing a team automatically. Run has to fill and update the client's data
 * first, because the jobs are not handed the pieces but find them through static calls. Report
 * then runs each job and prints its average.
 */
using System.Diagnostics;
using Vortan.Api;
using Vortan.Content;
using Vortan.Core;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Game.Equipment;
using Vortan.Game.Party;
using Vortan.Game.Ui;

namespace Vortan.Bench;

/// <summary>What a player with a full chest waits for: a filtered list in less than a frame, a team in less than 50 ms.</summary>
public static class EquipmentBench
{
    private const int Fighters = 200,
        Pieces = 1000;

    public static void Run(bool quick)
    {
        var folder = Directory.CreateTempSubdirectory("equipment-bench");
        try
        {
            var master = new ContentPack().Master;
            // Declared inside the try, so it is disposed before the finally block deletes the
            // folder it was given.
            using var client = new PlayerBench.Client(folder.FullName, master);
            World.Current.AddService(ContentPack.Texts(LanguageKind.English));
            int[] cast =
            [
                .. master
                    .character_property_master.data.Where(static row => row.character_release_flag == 1)
                    .Select(static row => row.character_id),
            ];
            int[] kinds = [.. master.item_equipment.data.Select(static row => row.item_id)];
            // Goes round the released fighters until there are 200: with 60 of them, unit 60 is
            // the first fighter again. Needs at least one.
            client.Data.unit.AddUnits(
                Enumerable
                    .Range(0, Fighters)
                    .Select(i => new CharacterInfo
                    {
                        CharacterId = (short)cast[i % cast.Length],
                        CharaLevel = 300,
                        BoostList = [new CharacterBoostInfo(1, -1, -1)],
                    })
            );
            var ability = master.equipment_ability_table.data[0].table[0].equipment_ability_id;
            // Pieces have the ids 1 to 1000 and go round the kinds. The effect is the id's
            // remainder by 100, so each value from 0 to 99 occurs ten times. Only the first slot
            // holds an ability.
            client.Data.Item.UserEquipmentResponseList.Add(
                new GetUserEquipmentResponse
                {
                    Items =
                    [
                        .. Enumerable
                            .Range(1, Pieces)
                            .Select(id => new EquipmentInfo
                            {
                                EquipmentInsId = id,
                                EquipmentId = kinds[id % kinds.Length],
                                Slot1AbilityId = ability,
                                Slot1Effect1Param = (short)(id % 100),
                                Slot2AbilityId = -1,
                                Slot3AbilityId = -1,
                            }),
                    ],
                }
            );
            // Comes after both additions, so that the update finds them.
            client.Data.UpdateNeedMasterUserData(isLocalUserLatest: false);

            var rounds = quick ? 5 : 50;
            var filter = new LocalSaveData.Equip.FilterParam
            {
                rarity = 1,
                rank = 1,
                powerup = 2,
                mode = 1,
                regular = "ring or a",
            };
            Report(
                "equipment.filter-and-sort",
                rounds,
                () =>
                {
                    // List, order and filter are new in each round, so making the filter from its
                    // settings counts too. Order and filter are set before Show hands over the
                    // pieces.
                    var list = new ListModel<EquipPiece>();
                    list.Sort(new("", static piece => piece.Item.score));
                    list.Accept(EquipFilter.Of(World.Current, filter));
                    list.Show(EquipPiece.All);
                }
            );
            Report("equipment.automatic-team", rounds, static () => TeamMaker.Make(new TeamWish { Opponents = [0, 3, 4] }));
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    /// <summary>
    /// Runs the work once uncounted, then takes the average, in which a single slow round shows: 49
    /// rounds of 4 ms and one of 54 ms give 5.00 ms.
    /// </summary>
    private static void Report(string name, int rounds, Action work)
    {
        work();
        var clock = Stopwatch.StartNew();
        for (var i = 0; i < rounds; i++)
            work();
        Console.WriteLine($"{name} {clock.Elapsed.TotalMilliseconds / rounds:0.00} ms");
    }
}
