/*
 * Saves a player with large collections into a temporary folder, then times loading those files
 * through fresh clients. Client sets up a world with the local save, the master data and the user
 * data root, and drives the save and load routines by stepping that world until each is done. Fill
 * must have run, and its client must be disposed, before a load is timed. Load checks the number
 * of characters, so a load that brings back too few ends the run instead of looking fast.
 */
using Vortan.Api;
using Vortan.Data.Device;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Bench;

/// <summary>Loads what a player who has everything keeps on the device, beside plain reading of the same files.</summary>
public static class PlayerBench
{
    /// <summary>
    /// Characters is also the count that Load expects back. The ids are cast to short in Fill, so
    /// it must not go beyond 32,767.
    /// </summary>
    private const int Characters = 200,
        Equipment = 500,
        Items = 1000,
        Stories = 3000;

    public static void Run(bool quick)
    {
        var folder = Directory.CreateTempSubdirectory("player-bench");
        try
        {
            // This client is gone before the first timing, so the loads below begin with new
            // objects and have only the folder in common with it.
            using (var client = new Client(folder.FullName))
                client.Fill();
            // Only files directly in the folder count, here and in the plain reading below;
            // subfolders are not searched.
            Console.WriteLine($"player.size {folder.EnumerateFiles().Sum(f => f.Length) / 1e6:0.0} MB");
            Console.WriteLine($"player.load.first {Load(folder.FullName):0} ms");
            if (quick)
                return;
            // The least of five loads, each with a client of its own.
            Console.WriteLine($"player.load.again {Enumerable.Range(0, 5).Min(_ => Load(folder.FullName)):0} ms");
            Console.WriteLine(
                $"player.read-files {Measure.Milliseconds(() => { foreach (var file in folder.EnumerateFiles()) File.ReadAllBytes(file.FullName); }):0} ms"
            );
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    /// <summary>
    /// Creating and disposing the client stay outside the measured time.
    /// </summary>
    private static double Load(string folder)
    {
        using var client = new Client(folder);
        return Measure.Milliseconds(client.Load);
    }

    internal sealed class Client : IDisposable
    {
        private readonly World world = new();
        private readonly World.Scope scope;
        private readonly UserDataRoot root;

        public Client(string folder, OriginalMasterData? tables = null)
        {
            // The scene objects below are created without naming a world, so this one has to be
            // entered first. It stays entered until Dispose.
            scope = world.Enter();
            world.AddService(new LocalSave(folder, world));
            world.AddService(new CredentialStore(Path.Combine(folder, "secrets")));
            // Without tables from the caller the client works on an empty master set.
            var master = tables ?? new OriginalMasterData();
            new SceneObject("DataBaseRoot").Add(new DataBaseRoot(new MasterFiles(folder, "a key for tests."), host: null!, master));
            root = new SceneObject("UserDataRoot").Add(new UserDataRoot());
        }

        public UserData Data => root.UserData;

        public void Fill()
        {
            var data = root.UserData;
            // Each character gets boards 1 to 7, and -1 sets all bits of both flags.
            data.unit.AddUnits(
                Enumerable
                    .Range(1, Characters)
                    .Select(id => new CharacterInfo
                    {
                        CharacterId = (short)id,
                        CharaLevel = 5000,
                        BoostList = [.. Enumerable.Range(1, 7).Select(board => new CharacterBoostInfo((byte)board, -1, -1))],
                    })
            );
            data.Item.UserEquipmentResponseList.Add(
                new GetUserEquipmentResponse
                {
                    Items =
                    [
                        .. Enumerable
                            .Range(1, Equipment)
                            .Select(id => new EquipmentInfo
                            {
                                EquipmentInsId = id,
                                EquipmentId = id,
                                Slot1AbilityId = 1,
                                Slot2AbilityId = 2,
                                Slot3AbilityId = 3,
                            }),
                    ],
                }
            );
            data.UpdateNeedMasterUserData(isLocalUserLatest: false);
            for (var id = 1; id <= Characters; id++)
                data.Item.UpdateCharacterShard(id, 9999);
            // Spreads the items evenly over the category values 4 to 8: id 1 goes to 5, id 4 to 8
            // and id 5 to 4.
            for (var id = 1; id <= Items; id++)
                data.Item.UpdateOtherItem((Category)(4 + id % 5), id, id);
            for (var id = 1; id <= Stories; id++)
                data.Story.UpdateStatus(new StoryModeStatus { StoryMasterId = id, CurrentStoryProgressStatus = 2 });
            // Marks the sections as changed before the save, whether or not the steps above
            // touched them.
            foreach (var section in root.localSaveData.saveTargetList)
                section.SetDirty();
            // Each Wait returns only when its routine has ended, so the three saves run one after
            // another.
            Wait(data.LocalUser.ForceSaveProc());
            Wait(data.Story.SaveProc());
            Wait(root.localSaveData.Save());
        }

        public void Load()
        {
            // The local save comes first, then the user and the stories, and the derived data is
            // updated only after all three are in.
            Wait(root.localSaveData.Load());
            Wait(root.UserData.LocalUser.LoadProc());
            Wait(root.UserData.Story.LoadProc());
            root.UserData.UpdateNeedMasterUserData(isLocalUserLatest: true);
            if (root.UserData.unit.unitInfo.Count != Characters)
                throw new InvalidOperationException("Not all characters came back.");
        }

        /// <summary>
        /// The world is disposed while it is still entered, and only then is its scope left.
        /// </summary>
        public void Dispose()
        {
            world.Dispose();
            scope.Dispose();
        }

        /// <summary>
        /// Runs a routine to its end without a real frame clock: each step tells the world that a
        /// sixtieth of a second has passed, and the next follows at once. The yield lets other
        /// threads run in between. A routine that is done straight away takes no step, and one that
        /// never ends keeps this loop going for good.
        /// </summary>
        private void Wait(System.Collections.IEnumerator steps)
        {
            for (var routine = root.Run(steps); !routine.IsDone; Thread.Yield())
                world.Step(1 / 60f);
        }
    }
}
