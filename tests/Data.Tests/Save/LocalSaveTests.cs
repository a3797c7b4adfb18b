/*
 * Checks how a player's local save sections are written, loaded, set aside when damaged, and
 * deleted. A test builds a PlayerWorld on a folder, changes sections, and then either looks at the
 * files in that folder or opens a further PlayerWorld on it, which plays the part of a restarted
 * program. A section is written only while it is dirty, and its Hash is its file name, so tests
 * reach files through it. Fill and Value give sections contents that differ from a new object's,
 * by reflection.
 */
using System.Collections;
using System.Reflection;
using Glyphset.Runtime;
using Vortan.Core;
using Vortan.Data.Files;
using Vortan.Data.Master;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Tests.Player;

namespace Vortan.Tests.Save;

public class LocalSaveTests
{
    [Fact]
    public void EverySectionComesBackAfterARestart()
    {
        using var first = new PlayerWorld();
        var saved = first.Root.localSaveData;
        // The hash is the file name, so two sections with the same one would overwrite each other.
        Assert.Equal(saved.saveTargetList.Count, saved.saveTargetList.Select(section => section.Hash).Distinct().Count());
        var number = 1;
        foreach (var section in saved.saveTargetList)
        {
            Fill(section, ref number);
            // Fill sets fields by reflection, past the Update methods, so without this mark Save
            // would skip the section.
            section.SetDirty();
        }
        first.Run(saved.Save());

        using var second = new PlayerWorld(first.Folder);
        var loaded = second.Root.localSaveData;
        second.Run(loaded.Load());
        Assert.All(
            saved.saveTargetList.Zip(loaded.saveTargetList),
            pair =>
            {
                // Guards the test itself: had Fill left a section at its defaults, the next
                // comparison would pass even if nothing had been loaded.
                Assert.NotEqual(StoredFields.ToJson(Activator.CreateInstance(pair.First.GetType())!), StoredFields.ToJson(pair.First));
                Assert.Equal(StoredFields.ToJson(pair.First), StoredFields.ToJson(pair.Second));
                // Loading must not count as a change, or every start would write all sections
                // again.
                Assert.False(pair.Second.isDirty);
            }
        );
    }

    /// <summary>Saves are inverted, downloaded tables also deflated.</summary>
    [Fact]
    public void DevelopersReadFilesWithoutTheKey()
    {
        using var world = new PlayerWorld();
        var (path, stored) = (LocalSave.Current.PathOf("file"), FileCodec.FromText("""{"key_": "secret", "uid_": 7}"""));
        Assert.Equal("", LocalSave.DebugMasterLoad(path));
        // The same path is overwritten with each form in turn, so the reader has to tell from the
        // bytes whether they were deflated. The value of key_ comes out masked, that of uid_ as it
        // was stored.
        foreach (var bytes in new[] { stored, FileCodec.Deflate(stored) })
        {
            File.WriteAllBytes(path, bytes);
            Assert.Equal("""{"key_": "***", "uid_": 7}""", LocalSave.DebugMasterLoad(path));
        }
    }

    [Fact]
    public void EverySectionIsSaved()
    {
        using var world = new PlayerWorld();
        // A new nested section class that is missing from saveTargetList fails here. UserData is
        // left out on purpose and so must not be in the list. Both sides are sorted because
        // reflection promises no order.
        var sections = typeof(LocalSaveData)
            .GetNestedTypes()
            .Where(static type => !type.IsAbstract && type.IsSubclassOf(typeof(LocalSaveBase)) && type != typeof(LocalSaveData.UserData));
        Assert.Equal(
            sections.Select(static type => type.Name).Order(),
            world.Root.localSaveData.saveTargetList.Select(static section => section.GetType().Name).Order()
        );
    }

    [Fact]
    public void AChoiceOutlivesAWindowThatIsClosedAtOnce()
    {
        using var kept = new PlayerWorld();
        // Nothing calls Save here: once this world is disposed, both changes must be on disk for
        // the next world to find.
        using (var closed = new PlayerWorld(kept.Folder))
        {
            closed.Root.localSaveData.common.UpdateBgmVolume(3);
            closed.Root.localSaveData.common.UpdateLastAddNewPlentyChara(TimeFunction.UNIX_EPOCH.AddSeconds(5));
        }
        using var next = new PlayerWorld(kept.Folder);
        next.Run(next.Root.localSaveData.Load());
        Assert.Equal(3, next.Root.localSaveData.common.sound.bgmVolume_);
        // The time is stored as milliseconds since the epoch, so 5 seconds read as 5000.
        Assert.Equal(5000, next.Root.localSaveData.common.other.lastAddNewPlentyChara);
    }

    [Fact]
    public void RankingsOfPastSeasonsAreKeptUntilAnotherOneEnds()
    {
        var ranking = new LocalSaveData.OnlineBattleRanking();
        ranking.UpdateSeasonSave(7);
        ranking.prevRankingDataList.Add([new()], page: 1, isNextPage: true);
        ranking.prevRankingDataList.Add([new()], page: 2, isNextPage: false);
        ranking.UpdateOldRankingSave([new()]);
        // Naming the season that is already stored keeps everything: two entries from the two Add
        // calls and one old ranking. isConnect stays true although the last page had no next one.
        // Season 8 then empties all three.
        ranking.UpdateSeasonSave(7);
        Assert.Equal((2, true, 1), Known());
        ranking.UpdateSeasonSave(8);
        Assert.Equal((0, false, 0), Known());

        (int, bool, int) Known() =>
            (ranking.prevRankingDataList.list.Count, ranking.prevRankingDataList.isConnect, ranking.oldRankingDataList.Count);
    }

    [Fact]
    public void OnlyChangedSectionsAreWritten()
    {
        using var world = new PlayerWorld();
        var save = world.Root.localSaveData;
        var isDone = false;
        // With nothing dirty, the callback must come before Save returns, as no frame is run in
        // between.
        save.Save(() => isDone = true);
        Assert.True(isDone);
        save.common.UpdateBgmVolume(4);
        // This change must leave no file: the folder may hold that of common alone.
        save.userData.UpdateUid(5);
        world.Run(save.Save());
        Assert.Equal([save.common.Hash], Directory.GetFiles(world.Folder).Select(Path.GetFileName));
    }

    [Fact]
    public void AChangeDuringAWriteIsWrittenNext()
    {
        using var world = new PlayerWorld();
        var common = world.Root.localSaveData.common;
        common.UpdateBgmVolume(1);
        // Deliberately not waited for, so that the next change can come while this write is under
        // way.
        var write = common.Write();
        common.UpdateBgmVolume(3);
        Patience.Until(() => write.IsCompleted, static () => "Nothing is written.");
        // The end of a write may clear the mark only if nothing changed since it began. Otherwise
        // volume 3 would stay in memory and be lost at the next start.
        Assert.True(common.isDirty);
        world.Run(world.Root.localSaveData.Save());
        Assert.Contains("\"bgmVolume_\":3", FileCodec.ToText(File.ReadAllBytes(Path.Combine(world.Folder, common.Hash))));
    }

    [Fact]
    public void AFailedWriteStaysDueAndEnds()
    {
        using var world = new PlayerWorld();
        var common = world.Root.localSaveData.common;
        // A folder with the file's name makes the write fail. Save must still come to an end, and
        // the section must stay dirty so that a later save tries again.
        Directory.CreateDirectory(Path.Combine(world.Folder, common.Hash));
        common.UpdateBgmVolume(1);
        world.Run(world.Root.localSaveData.Save());
        Assert.True(common.isDirty);
        Directory.Delete(Path.Combine(world.Folder, common.Hash));
    }

    /// <summary>A virus scanner may hold a file for a moment, or for long.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void AFileHeldByAnotherProgramIsNotLost(bool isHeldForLong)
    {
        using var first = new PlayerWorld();
        var common = first.Root.localSaveData.common;
        common.UpdateBgmVolume(4);
        first.Run(common.SaveProc());
        var path = Path.Combine(first.Folder, common.Hash);
        var file = File.ReadAllBytes(path);

        using var second = new PlayerWorld(first.Folder);
        // FileShare.None keeps the second world from opening the file while this stream is open.
        using (var held = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.None))
        {
            var tries = 0;
            void Release(Engine.LogLevel level, string text)
            {
                // The log tells when a load is tried. The third line that names this path frees
                // the file, so a brief hold means at least three tries and then volume 4. The path
                // is compared because other loads may log too.
                if (!isHeldForLong && text.StartsWith("Start load", StringComparison.Ordinal) && text.Contains(path) && ++tries == 3)
                    held.Dispose();
            }
            Log.Written += Release;
            common = second.Root.localSaveData.common;
            second.Run(common.LoadProc());
            Log.Written -= Release;
        }
        // 4 differs from the volume of a new section, so it can only come from the file.
        Assert.Equal(!isHeldForLong, common.sound.bgmVolume_ == 4);
        common.UpdateBgmVolume(1);
        second.Run(common.SaveProc());
        // After a long hold, the save of volume 1 would replace a file that was never read, so its
        // old bytes must be found under ".damaged". After a short hold the file was loaded, and no
        // such copy may appear.
        Assert.Equal(isHeldForLong, File.Exists(path + ".damaged") && File.ReadAllBytes(path + ".damaged").SequenceEqual(file));
    }

    [Fact]
    public void DamagedFilesAreSetAsideAndTheOthersLoaded()
    {
        using var first = new PlayerWorld();
        var saved = first.Root.localSaveData;
        saved.common.UpdateBgmVolume(4);
        saved.titlePlateCash.SetSelectedCategoryId(6);
        saved.assetVer.UpdateAseetVer();
        first.Run(saved.Save());
        string PathOf(SaveBase section) => Path.Combine(first.Folder, section.Hash);
        // The first 20 bytes stand for a file that was cut off; the next line makes one that was
        // never in the save format.
        File.WriteAllBytes(PathOf(saved.common), File.ReadAllBytes(PathOf(saved.common))[..20]);
        File.WriteAllText(PathOf(saved.assetVer), "no save file");
        // A write that was killed halfway.
        File.WriteAllText(PathOf(saved.titlePlateCash) + ".1.new", "{");

        using var second = new PlayerWorld(first.Folder);
        second.Run(second.Root.localSaveData.Load());
        // The two damaged sections fall back to their defaults, 2 and 0, while 6 is read from the
        // intact file beside the leftover one. Loading also has to clear that leftover away.
        Assert.Equal(
            (2, 0, 6),
            (
                second.Root.localSaveData.common.sound.bgmVolume_,
                second.Root.localSaveData.assetVer.assetVer,
                second.Root.localSaveData.titlePlateCash.SelectedCategoryId
            )
        );
        Assert.Equal(2, Directory.GetFiles(first.Folder, "*.damaged").Length);
        Assert.Empty(Directory.GetFiles(first.Folder, "*.new"));
    }

    [Fact]
    public void WhatIsDeletedRightAfterASaveStaysDeleted()
    {
        using var world = new PlayerWorld();
        var save = world.Root.localSaveData;
        foreach (var section in save.saveTargetList)
            section.SetDirty();
        save.storyArchiveSaveData.SetSorting(7);
        // Nothing waits for this save, so its writes may still be due when ForgetPlayer deletes. A
        // late write must not bring a deleted file back.
        save.Save(null);
        save.ForgetPlayer();
        // Ends outstanding writes before the folder is looked at. The file of common must exist by
        // then, which also shows that ForgetPlayer leaves that section alone.
        LocalSave.Current.Dispose();
        Assert.NotEqual(7, save.storyArchiveSaveData.SortingType);
        Assert.False(File.Exists(Path.Combine(world.Folder, save.storyArchiveSaveData.Hash)));
        Assert.True(File.Exists(Path.Combine(world.Folder, save.common.Hash)));
    }

    /// <summary>Another program may hold it. A folder in its place can't be deleted either.</summary>
    [Fact]
    public void AFileThatCantBeDeletedStopsNothing()
    {
        using var world = new PlayerWorld();
        var common = world.Root.localSaveData.common;
        var groups = world.Master.saveTargetList;
        // The first group can't be deleted but the second can, so the loader has to go on after a
        // failure.
        foreach (var name in new[] { common.Hash, FileCodec.GetHash(groups[0].Name) })
            Directory.CreateDirectory(Path.Combine(world.Folder, name));
        File.WriteAllText(Path.Combine(world.Folder, FileCodec.GetHash(groups[1].Name)), "");
        common.UpdateBgmVolume(4);
        common.Delete();
        DataBaseRoot.Instance.MasterData.loader.Delete();
        LocalSave.Current.Dispose();
        // The values in memory are reset even though the file's place could not be cleared.
        Assert.NotEqual(4, common.sound.bgmVolume_);
        // GetFiles does not list folders, so the two obstacles don't count. The second group's
        // file must be gone, and the change to common must not have been written after its
        // deletion.
        Assert.Empty(Directory.GetFiles(world.Folder));
    }

    /// <summary>Gives every stored field a value that a new object does not have.</summary>
    private static void Fill(object target, ref int number)
    {
        // Objects in fields are replaced by newly made ones, not changed in place. The old value
        // is handed on because a bool is made by turning it round.
        foreach (var field in StoredFields.Of(target.GetType()))
            field.SetValue(target, Value(field.FieldType, field.GetValue(target), ref number));
    }

    /// <summary>
    /// Makes a value for one field or list entry and calls Fill for objects of other classes, so
    /// nested data is filled to its full depth. The number runs on through all calls, which makes
    /// swapped fields show up as differences.
    /// </summary>
    private static object? Value(Type type, object? old, ref int number)
    {
        // Stays within 1 to 100: it fits even the smallest number types and is never 0, the usual
        // default. A start of 1 gives 2 first, and 100 is followed by 1.
        number = number % 100 + 1;
        if (type == typeof(bool))
            return !(bool)old!;
        // Quotes and a letter beyond ASCII put the escaping and the encoding to the test.
        if (type == typeof(string))
            return $"text \"ü\" {number}";
        if (type.IsEnum)
            return Enum.ToObject(type, number);
        if (type.IsPrimitive)
            return Convert.ChangeType(number, type);
        if (type.IsAssignableTo(typeof(StringN)))
            return Activator.CreateInstance(type, $"text {number}");
        if (type == typeof(OpenRecord))
        {
            // Filled through its own Set, with a banner that carries the number, instead of field
            // by field.
            var record = new OpenRecord();
            record.Set(new LocalSaveData.BannerData { bannerId = number });
            return record;
        }
        // Constructors that are not public are accepted too, but one without parameters must
        // exist.
        var made = Activator.CreateInstance(type, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, null, [], null)!;
        // A list gets one entry, since an empty one would look like a new object's. Entries have
        // no old value, so a bool is given false and becomes true.
        if (made is IList list)
            list.Add(Value(type.GetGenericArguments()[0], type.GetGenericArguments()[0] == typeof(bool) ? false : null, ref number));
        else
            Fill(made, ref number);
        return made;
    }
}
