/*
 * Checks that a player's account survives restarts, damaged files and a change that was cut short,
 * and that its key stays out of the ordinary save files. The account lies in three files: its save
 * file, and a secret with a copy in a folder of their own. The tests write them through one
 * PlayerWorld or by hand, alter them on the disk and load them again. The last two tests check
 * link flags and region digits in memory alone.
 */
using Vortan.Data.Files;
using Vortan.Data.Save;
using Vortan.Tests.Player;

namespace Vortan.Tests.Save;

public class AccountTests
{
    [Fact]
    public void TheLoginKeySurvivesARestartButIsInNoSaveFile()
    {
        using var first = new PlayerWorld();
        var account = first.Root.localSaveData.userData;
        account.UpdateGuidAndKey("guid-1", "top secret");
        account.UpdateUid(7);
        first.Run(account.SaveProc());

        // GetFiles does not enter subfolders, so the folder of secrets, where the key belongs, is
        // left out.
        foreach (var file in Directory.GetFiles(first.Folder))
            Assert.DoesNotContain("top secret", FileCodec.ToText(File.ReadAllBytes(file)));
        using var second = new PlayerWorld(first.Folder);
        var loaded = second.Root.localSaveData.userData;
        second.Run(loaded.LoadProc());
        Assert.Equal(("guid-1", "top secret", 7L, true), (loaded.guid, loaded.key, loaded.uid, loaded.isCreateUser));
        // Windows has no such mode bits. Elsewhere the folder must be open to its owner alone.
        if (!OperatingSystem.IsWindows())
            Assert.Equal(
                UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute,
                File.GetUnixFileMode(Path.Combine(first.Folder, "secrets"))
            );
    }

    /// <summary>The device changes to another account: its key twice, its file, and the end of two files about the player before.</summary>
    [Theory]
    [InlineData(0, "old", "old key", 1)]
    [InlineData(1, "old", "old key", 1)]
    [InlineData(2, "old", "old key", 1)]
    [InlineData(3, "new", "new key", 0)]
    [InlineData(4, "new", "new key", 0)]
    [InlineData(5, "new", "new key", 0)]
    public void AKillBetweenAnyTwoFilesLeavesOneWholeAccount(int done, string guid, string key, int stories)
    {
        using var first = new PlayerWorld();
        var account = first.Root.localSaveData.userData;
        // The order matters: it stands for the order in which the change reaches the disk, and
        // done says how many of these files it has reached.
        string[] files =
        [
            Secret(account.LogicalName),
            Secret(account.LogicalName + " copy"),
            account.Hash,
            first.Data.Story.Hash,
            first.Data.LocalUser.Hash,
        ];
        // A missing file is read as null, which is how a deletion shows in the later snapshot.
        byte[]?[] Read() =>
            [.. files.Select(file => Path.Combine(first.Folder, file)).Select(file => File.Exists(file) ? File.ReadAllBytes(file) : null)];

        account.UpdateGuidAndKey("old", "old key");
        account.UpdateUid(7);
        first.Data.Story.UpdateStatus(new Api.StoryModeStatus { StoryMasterId = 1 });
        foreach (var file in new SaveBase[] { account, first.Data.Story })
            first.Run(file.SaveProc());
        // SetUp has not been called in this test, so the copy is saved by force to have a file
        // that can be deleted.
        first.Run(first.Data.LocalUser.ForceSaveProc());
        var before = Read();
        // All five files must exist at first, or a wrong name would turn one step of the change
        // into nothing.
        Assert.DoesNotContain(null, before);
        account.UpdateGuidAndKey("new", "new key");
        account.UpdateUid(8);
        first.Run(account.SaveProc());
        first.Data.DeleteLocalSave();
        var after = Read();

        // Mixes the snapshots as a kill would leave them: the first files are new and the rest
        // old. At 2 both secrets are new while the save file still names the old account, whose
        // key must still be found. At 3 the old stories are still on the disk and must not reach
        // the new player.
        for (var i = 0; i < files.Length; i++)
        {
            var path = Path.Combine(first.Folder, files[i]);
            if ((i < done ? after : before)[i] is { } bytes)
                File.WriteAllBytes(path, bytes);
            else
                File.Delete(path);
        }
        using var second = new PlayerWorld(first.Folder);
        var loaded = second.Root.localSaveData.userData;
        // The account comes first, so that the stories are loaded for the player it names.
        second.Run(loaded.LoadProc());
        second.Run(second.Data.Story.LoadProc());
        Assert.Equal((guid, key, stories), (loaded.guid, loaded.key, second.Data.Story.Status.Count));
    }

    /// <summary>Any one of its files may be damaged or gone.</summary>
    [Theory]
    [InlineData(0, "{\"guid_\":\"gu")]
    [InlineData(0, "another game's file")]
    [InlineData(0, """{"guid_":"somebody else's"}""")]
    [InlineData(0, null)]
    [InlineData(1, "another game's file")]
    [InlineData(1, null)]
    [InlineData(2, "")]
    public void ADamagedFileLosesNoAccount(int which, string? damaged)
    {
        using var first = new PlayerWorld();
        var account = first.Root.localSaveData.userData;
        account.UpdateGuidAndKey("guid-1", "top secret");
        account.UpdateUid(7);
        account.UpdateUserCode("123", "friend");
        first.Run(account.SaveProc());
        var file = Path.Combine(
            first.Folder,
            which switch
            {
                0 => account.Hash,
                1 => Secret(account.LogicalName),
                _ => Secret(account.LogicalName + " copy"),
            }
        );
        // Null stands for a file that is gone. Other texts are encoded like a real save, so the
        // damage lies in what they say.
        if (damaged == null)
            File.Delete(file);
        else
            File.WriteAllBytes(file, FileCodec.FromText(damaged));

        // It is whole again for the start after the next.
        for (var start = 0; start < 2; start++)
        {
            using var next = new PlayerWorld(first.Folder);
            var loaded = next.Root.localSaveData.userData;
            next.Run(loaded.LoadProc());
            // The save service is closed first, so that the repaired file is on the disk before it
            // is read below.
            LocalSave.Current.Dispose();
            // The save file may be the one that was lost, so guid, uid and user code have to come
            // back as well as the key. The first 1 of "1123" is the digit of the region, and 123
            // is the code.
            Assert.Equal(("guid-1", "top secret", 7L, "1123"), (loaded.guid, loaded.key, loaded.uid, loaded.GetAddedRegionCodePlayerId()));
            Assert.DoesNotContain("top secret", FileCodec.ToText(File.ReadAllBytes(Path.Combine(first.Folder, account.Hash))));
        }
    }

    /// <summary>
    /// PlayerWorld keeps its credentials in this folder, under the hash of their name. The two have
    /// to agree, or the tests would damage files that nobody reads.
    /// </summary>
    private static string Secret(string name) => Path.Combine("secrets", FileCodec.GetHash(name));

    [Fact]
    public void AReadableKeyMovesOutOfItsFile()
    {
        using var world = new PlayerWorld();
        var account = world.Root.localSaveData.userData;
        var file = Path.Combine(world.Folder, account.Hash);
        // Here the key stands readable in the save file. Loading has to take it over and also
        // write the file again with an empty one.
        File.WriteAllBytes(file, FileCodec.FromText("""{"guid_":"g","key_":"k"}"""));
        world.Run(account.LoadProc());
        LocalSave.Current.Dispose();
        Assert.Equal("k", account.key);
        Assert.Contains("\"key_\":\"\"", FileCodec.ToText(File.ReadAllBytes(file)));
    }

    [Fact]
    public void ALinkIsKeptUntilItIsRemoved()
    {
        using var world = new PlayerWorld();
        var links = world.Root.localSaveData.snsCach;
        links.AddFlg(LocalSaveData.SNSCach.TYPE.HLID, isRecapture: false);
        links.AddFlg(LocalSaveData.SNSCach.TYPE.Twitter, isRecapture: true);
        links.RemoveFlg(LocalSaveData.SNSCach.TYPE.HLID);
        // With isRecapture the Recapture bit is set beside the link's own. Removing HLID clears
        // its bit and leaves the other two.
        Assert.Equal((byte)(LocalSaveData.SNSCach.TYPE.Twitter | LocalSaveData.SNSCach.TYPE.Recapture), links.sms_flg);
        links.Delete();
        Assert.Equal(0, links.sms_flg);
    }

    /// <summary>
    /// The region becomes a digit in front of the id: 0 for US, 2 for EU, and 1 when none is set.
    /// An empty id stays empty, so that no digit is shown alone.
    /// </summary>
    [Theory]
    [InlineData("US", "123", "0123")]
    [InlineData("EU", "123", "2123")]
    [InlineData("", "123", "1123")]
    [InlineData("US", "", "")]
    public void PlayerIdsCarryTheirRegion(string region, string id, string shown)
    {
        var account = new LocalSaveData.UserData { region = region };
        account.UpdateUserCode(id, "");
        Assert.Equal(shown, account.GetAddedRegionCodePlayerId());
    }
}
