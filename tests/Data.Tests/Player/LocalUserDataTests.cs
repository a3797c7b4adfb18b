/*
 * Saves a player's data in one client and loads it in another that shares its folder, to check
 * when the copy on the device may replace a download. The version decides: a loaded copy counts as
 * the latest only once UpdateCashVersion names the version it was saved with. After Delete,
 * SaveProc writes nothing until SetUp is called again. Each PlayerWorld plays one start of the
 * program, and its Run method carries SaveProc and LoadProc to their end.
 */
using Vortan.Api;
using Vortan.Data.Files;
using Vortan.Rules.Master;

namespace Vortan.Tests.Player;

public class LocalUserDataTests
{
    [Fact]
    public void TheCopyIsUsedAfterARestartUntilTheServerMovesOn()
    {
        using var first = new PlayerWorld();
        first.Data.Item.UpdateStoneStatus(new StoneStatus(30, 70));
        first.Data.Item.UpdateOtherItem(ItemCategory.Type.SOUL, 5, 12);
        first.Data.unit.AddUnits([
            new CharacterInfo
            {
                // long.MinValue has only bit 63 set, and the 1 after it only bit 0 of the next
                // number, so flags 63 and 64 are released and the count is 2. This covers the sign
                // bit and the step from one number to the next.
                CharacterId = 11,
                CharaLevel = 40,
                BoostList = [new CharacterBoostInfo(1, long.MinValue, 1)],
            },
        ]);
        first.Data.unit.UpdateUnits();
        first.Data.party.UpdateParty([new PartyInfo(3, "First", [new PartyCharacterEquipmentInfo(11, 1, [99])])]);
        first.Data.Tutorial.UpdateStepId(31);
        // The answer carries version 500. The copy has to know it before it is saved, or the
        // second client could not match it.
        first.Data.Stamp(new GetVersionResponse { Common = new CommonResponse(1, 500) });
        first.Data.LocalUser.SetUp();
        first.Run(first.Data.LocalUser.SaveProc());

        using var second = new PlayerWorld(first.Folder);
        var data = second.Data;
        second.Run(data.LocalUser.LoadProc());
        Assert.False(data.LocalUser.isLateset);
        data.LocalUser.UpdateCashVersion(500);
        Assert.True(data.LocalUser.isLateset);
        // The 30 and 70 that were saved add up to 100 stones, of which 30 are paid.
        Assert.Equal(
            (100, 30, 12),
            (data.Item.Stones, data.Item.stoneStatus.PaidStone, data.Item.GetOtherItemNum(ItemCategory.Type.SOUL, 5))
        );
        var unit = data.unit.GetUnit(11)!;
        Assert.Equal(
            (40, true, true, 2),
            (unit.level, unit.boost[0].IsReleased(63), unit.boost[0].IsReleased(64), unit.totalBoostReleaseCount)
        );
        // The party got one member with one item. The sixth slot exists all the same and holds -1
        // for nobody.
        Assert.Equal(
            ("First", 11, 99L, -1),
            (
                data.party.partyInfo[0].partyName,
                data.party.partyInfo[0].characters[0].characterId,
                data.party.partyInfo[0].characters[0].equips[0],
                data.party.partyInfo[0].characters[5].characterId
            )
        );
        Assert.True(data.Tutorial.isStepClear((Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE)31));

        data.LocalUser.UpdateCashVersion(501);
        Assert.False(data.LocalUser.isLateset);

        // Another account on the same device, which happens to be as old.
        using var third = new PlayerWorld(first.Folder);
        // The uid has to change before LoadProc. Version 500 would match, yet nothing is taken
        // from the other player's file.
        third.Root.localSaveData.userData.UpdateUid(8);
        third.Run(third.Data.LocalUser.LoadProc());
        third.Data.LocalUser.UpdateCashVersion(500);
        Assert.Equal((false, 0), (third.Data.LocalUser.isLateset, third.Data.unit.unitInfo.Count));
    }

    /// <summary>Neither doubtful data nor half a download may look like the latest copy at the next start.</summary>
    [Fact]
    public void AForgottenCopyComesBackOnlyWithAWholeDownload()
    {
        using var world = new PlayerWorld();
        var copy = world.Data.LocalUser;
        // Names a version, saves, and looks for the file itself, because that is what the next
        // start will find.
        bool IsKept(long version)
        {
            copy.UpdateCashVersion(version);
            world.Run(copy.SaveProc());
            return File.Exists(Path.Combine(world.Folder, copy.Hash));
        }
        copy.SetUp();
        Assert.True(IsKept(500));
        copy.Delete();
        // 501 follows 500 directly, so the file is missing because of Delete and not because a
        // version was skipped.
        Assert.False(IsKept(501));
        Assert.False(copy.isLateset);
        copy.SetUp();
        Assert.True(IsKept(501));
    }

    /// <summary>Another program has changed the player's data: what it won is fetched at the next start.</summary>
    /// <param name="silent">Answers of the Tower, which name no version.</param>
    [Theory, InlineData(501, 0, true), InlineData(502, 0, false), InlineData(502, 1, true)]
    public void ACopyThatMissedAChangeIsNotTheLatest(long version, int silent, bool isLatest)
    {
        using var first = new PlayerWorld();
        var copy = first.Data.LocalUser;
        copy.UpdateCashVersion(500);
        copy.SetUp();
        first.Run(copy.SaveProc());
        // An answer without a version still counts as one step: 500 and one silent answer make
        // 501, so 502 is the next in line. Without the silent answer 502 leaves a gap, and the
        // copy is not the latest at the next start.
        for (var i = 0; i < silent; i++)
            first.Data.Stamp(new ResetTotalBattleResponse());
        copy.UpdateCashVersion(version);
        first.Run(copy.SaveProc());
        using var next = new PlayerWorld(first.Folder);
        next.Run(next.Data.LocalUser.LoadProc());
        next.Data.LocalUser.UpdateCashVersion(version);
        Assert.Equal(isLatest, next.Data.LocalUser.isLateset);
    }

    /// <summary>What the servers know comes from them again, and the next copy is whole.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("""{"item":{"stones_":5""")]
    [InlineData("""{"item":{"stones_":"many"},"version":500}""")]
    [InlineData("[1]")]
    public void ADamagedCopyCountsAsNone(string text)
    {
        using var world = new PlayerWorld();
        var copy = world.Data.LocalUser;
        var path = Path.Combine(world.Folder, copy.Hash);
        // The text is encoded like a real save, so only the JSON inside is wrong: empty, cut off,
        // of a wrong type, or a list instead of an object.
        File.WriteAllBytes(path, FileCodec.FromText(text));
        world.Run(copy.LoadProc());
        copy.UpdateCashVersion(500);
        // The bad file is set aside under another name, and no part of it is used: the stones stay
        // 0 even where a 5 could be read before the text breaks off.
        Assert.Equal((false, 0, true), (copy.isLateset, world.Data.Item.Stones, File.Exists(path + ".damaged")));

        copy.SetUp();
        world.Run(copy.SaveProc());
        using var next = new PlayerWorld(world.Folder);
        next.Run(next.Data.LocalUser.LoadProc());
        next.Data.LocalUser.UpdateCashVersion(500);
        Assert.True(next.Data.LocalUser.isLateset);
    }
}
