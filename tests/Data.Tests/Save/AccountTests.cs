using Vortan.Data.Files;
using Vortan.Data.Save;
using Vortan.Engine;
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

        foreach (var file in Directory.GetFiles(first.Folder)) Assert.DoesNotContain("top secret", FileCodec.ToText(File.ReadAllBytes(file)));
        using var second = new PlayerWorld(first.Folder);
        var loaded = second.Root.localSaveData.userData;
        second.Run(loaded.LoadProc());
        Assert.Equal(("guid-1", "top secret", 7L, true), (loaded.guid, loaded.key, loaded.uid, loaded.isCreateUser));
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute, File.GetUnixFileMode(Path.Combine(first.Folder, "secrets")));
    }

    [Fact]
    public void AKillBetweenKeyAndFileLeavesTheOldAccountUsable()
    {
        using var first = new PlayerWorld();
        var account = first.Root.localSaveData.userData;
        account.UpdateGuidAndKey("old", "old key");
        first.Run(account.SaveProc());
        var file = Path.Combine(first.Folder, account.Hash);
        var before = File.ReadAllBytes(file);
        account.UpdateGuidAndKey("new", "new key");
        first.Run(account.SaveProc());
        File.WriteAllBytes(file, before);

        using var second = new PlayerWorld(first.Folder);
        second.Run(second.Root.localSaveData.userData.LoadProc());
        Assert.Equal("old key", second.Root.localSaveData.userData.key);
    }

    [Fact]
    public void AReadableKeyMovesOutOfItsFile()
    {
        using var world = new PlayerWorld();
        var account = world.Root.localSaveData.userData;
        var file = Path.Combine(world.Folder, account.Hash);
        File.WriteAllBytes(file, FileCodec.FromText("""{"guid_":"g","key_":"k"}"""));
        world.Run(account.LoadProc());
        LocalSave.Current.Dispose();
        Assert.Equal("k", account.key);
        Assert.Contains("\"key_\":\"\"", FileCodec.ToText(File.ReadAllBytes(file)));
    }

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
