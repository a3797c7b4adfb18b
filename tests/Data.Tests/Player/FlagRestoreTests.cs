/*
 * Checks what is restored or fetched for a player around saving, how rating ranks are chosen, and
 * when reminders come. The download tests register Server as the IPlayerDownloads service; its
 * coroutines wait one step and then change the same UserData that the tested routine reads, so
 * world.Run has to drive them to the end. The reminder tests register a WindowNotifications with a
 * Clock that moves only by hand. They book through the static QUILLocalPushController and then
 * drain the device until it returns null.
 */
using System.Collections;
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Device;
using Vortan.Data.Player;
using Vortan.Rules.Master;
using static Vortan.Data.Player.UserData.TutorialData;

namespace Vortan.Tests.Player;

public class FlagRestoreTests
{
    [Fact]
    public void ProgressOnTheServerBringsBackIntroductions()
    {
        using var world = new PlayerWorld();
        var server = new Server(world.Data);
        world.World.AddService<IPlayerDownloads>(server);
        // Story 100 is cleared on the server and 101 isn't. Mode 1 therefore comes back through
        // its story and mode 2 doesn't, while mode 3 returns only because the server's own flags
        // have it.
        world.Master.game_mode_introduction.data.AddRange([
            new(1) { unlock_condition = (short)UNLOCK_CONDITION.STORY, restore_param = 100 },
            new(2) { unlock_condition = (short)UNLOCK_CONDITION.STORY, restore_param = 101 },
            new(3) { unlock_condition = (short)UNLOCK_CONDITION.STORY, restore_param = 101 },
        ]);
        var isDone = false;
        // Before a uid is set nothing is sent, yet the callback still runs, so a caller that waits
        // for it isn't left hanging.
        world.Run(world.Data.RestoreGamemodeFlags(() => isDone = true));
        Assert.Equal((true, ""), (isDone, server.Sent));

        world.Root.localSaveData.userData.UpdateUid(7);
        // A fighter that only the local copy knows. It must be gone afterwards, because the
        // server's list replaces the local one instead of being added to it.
        world.Data.unit.AddUnits([new CharacterInfo { CharacterId = 99 }]);
        world.Run(world.Data.RestoreGamemodeFlags(null));
        // The position in the text is the mode's id: 0101 sets modes 1 and 3, and position 0 stays
        // unused. The key and its equals sign take 22 characters and the flags 100, which makes
        // 122.
        Assert.Equal("introduction_end_flag=0101".PadRight(122, '0'), server.Sent);
        Assert.Equal([11], world.Data.unit.unitInfo.Select(unit => unit.id));
    }

    [Fact]
    public void NewEquipmentIsLookedAtBeforeTheCopyIsSaved()
    {
        using var world = new PlayerWorld();
        var server = new Server(world.Data);
        world.World.AddService<IPlayerDownloads>(server);
        // Sixty ids of which only the number is known. Saving first asks for their details in lots
        // of at most 25, hence 25, 25 and 10.
        world.Data.Item.unknownEquipItemIds.AddRange(Enumerable.Range(1, 60).Select(id => (long)id));
        world.Data.LocalUser.UpdateCashVersion(3);
        world.Data.LocalUser.SetUp();
        world.Run(world.Data.LocalUser.SaveProc());
        Assert.Equal(
            (60, 60, 0, 3),
            (
                world.Data.Item.equipItems.Count,
                world.Data.Item.newEquipoItemIds.Count,
                world.Data.Item.unknownEquipItemIds.Count,
                world.Data.LocalUser.Version
            )
        );
        // The fake server calls SaveProc again inside each look. Three entries show that this
        // nested save doesn't ask for the same pieces twice.
        Assert.Equal([25, 25, 10], server.Looks);
    }

    /// <summary>A server whose player has a fighter, has cleared story 100 and has seen the introduction of mode 3.</summary>
    private sealed class Server(UserData data) : IPlayerDownloads
    {
        /// <summary>
        /// Holds just the last value sent, and stays empty as long as nothing was.
        /// </summary>
        public string Sent { get; private set; } = "";

        /// <summary>How many pieces each look at equipment was about.</summary>
        public List<int> Looks { get; } = [];

        public IEnumerator GetUserCharacter() => Do(() => data.unit.AddUnits([new CharacterInfo { CharacterId = 11 }]));

        public IEnumerator GetStoryModeStatus() =>
            Do(() => data.Story.UpdateStatus(new StoryModeStatus { StoryMasterId = 100, CurrentStoryProgressStatus = 2 }));

        /// <summary>
        /// Position 3 of the text is set, which is the introduction of mode 3.
        /// </summary>
        public IEnumerator GetTitleKvs() =>
            Do(() =>
                data.Tutorial.UpdateTutorialAndGameModeUnlockKVSList([
                    new KvsEntry(GAMEMODE_INTRODUCTION_END_KEY, "0001".PadRight(100, '0')),
                ])
            );

        public IEnumerator SetValue(string keyname, string value) => Do(() => Sent = $"{keyname}={value}");

        public IEnumerator GetUserEquipment() => Do(() => { });

        /// <summary>
        /// The details go through Answers.Take like a real answer, which moves the pieces from the
        /// unknown ids to the equipment.
        /// </summary>
        public IEnumerator GetUserEquipmentById(List<long> equipmentInsIds)
        {
            Looks.Add(equipmentInsIds.Count);
            yield return Do(() =>
                Answers.Take(
                    new GetUserEquipmentByIdRequest { EquipmentInsIds = equipmentInsIds },
                    new GetUserEquipmentByIdResponse
                    {
                        Common = new CommonResponse(1, 3),
                        Items = [.. equipmentInsIds.Select(id => new EquipmentInfo { EquipmentInsId = id })],
                    }
                )
            );
            // As after each answer.
            yield return data.LocalUser.SaveProc();
        }

        public IEnumerator GetUserShard() => Do(() => { });

        public IEnumerator GetUserGeneralItem() => Do(() => { });

        public IEnumerator GetUserAwakenShard() => Do(() => { });

        public IEnumerator GetHomeInfo() => Do(() => { });

        public IEnumerator UpdateMissionData() => Do(() => { });

        /// <summary>
        /// The answer takes effect only after one step. Code that starts a download without waiting
        /// for it still sees the old data, and the tests would show that.
        /// </summary>
        private static IEnumerator Do(Action answer)
        {
            yield return null;
            answer();
        }
    }

    /// <summary>
    /// Ranks 0 to 3 are reached at -100, 0, 100 and 200 points and kept down to -100, -10, 80 and
    /// 170. So 99 points give rank 1 on the way up but rank 2 on the way down. With isNext the
    /// following rank is returned; at 900 points there is none, and the top rank 3 is given.
    /// </summary>
    [Theory]
    [InlineData(99, false, true, 1)]
    [InlineData(100, false, true, 2)]
    [InlineData(99, false, false, 2)]
    [InlineData(100, true, true, 3)]
    [InlineData(900, true, true, 3)]
    public void RanksAreEasierToKeepThanToReach(int points, bool isNext, bool isUp, int rank)
    {
        using var world = new PlayerWorld();
        for (var i = 0; i < 4; i++)
            world.Master.rating_battle_rank.data.Add(
                new rating_battle_rank.Data(i) { rank_up_point = i * 100 - 100, rank_down_point = i * 90 - 100 }
            );
        Assert.Equal(rank, world.Root.userParameter.GetRatingBattleRankData(points, isNext, isUp)!.battle_rank);
    }

    [Fact]
    public void RemindersComeOnceAndInOrder()
    {
        using var world = new PlayerWorld();
        var clock = new Clock();
        var device = new WindowNotifications(clock);
        world.World.AddService<INotifications>(device);
        var shown = new List<int>();
        // The same id is booked twice and must come once. The order follows the due time and not
        // the booking: 2001 is due after 3 seconds and precedes 1. A delay of zero books nothing,
        // and 3002 is withdrawn before it is due.
        QUILLocalPushController.Registration(1, "", "", TimeSpan.FromSeconds(9), NotificationKind.ENERGY_RECOVERY);
        QUILLocalPushController.Registration(1, "", "", TimeSpan.FromSeconds(5), NotificationKind.ENERGY_RECOVERY);
        QUILLocalPushController.Registration(2001, "", "", TimeSpan.FromSeconds(3), NotificationKind.TRAINING_COMPLETE);
        QUILLocalPushController.Registration(3001, "", "", TimeSpan.Zero, NotificationKind.ADVENTURE_COMPLETE);
        QUILLocalPushController.Registration(3002, "", "", TimeSpan.FromSeconds(1), NotificationKind.ADVENTURE_COMPLETE);
        QUILLocalPushController.UnRegistration(3002);
        foreach (var seconds in new[] { 2, 10, 20 })
        {
            clock.Seconds = seconds;
            while (device.TakeDue() is { } reminder)
                shown.Add(reminder.Id);
        }
        Assert.Equal([2001, 1], shown);
    }

    /// <summary>What is due is called once for a player who is away, and shown later, unless the thing was collected meanwhile.</summary>
    [Theory]
    [InlineData(false, 2)]
    [InlineData(true, 1)]
    public void WhatIsCollectedNeedsNoReminder(bool isCollected, int left)
    {
        using var world = new PlayerWorld();
        var clock = new Clock();
        var device = new WindowNotifications(clock);
        world.World.AddService<INotifications>(device);
        // Ends are in milliseconds, so these jobs are due after 100 and 200 seconds, well before
        // the clock's 1000.
        var now = TimeFunction.NowUnixTime;
        (int, long)[] jobs = [(3001, now + 100_000), (3002, now + 200_000)];
        QUILLocalPushController.RegisterAll(true, jobs, "", "", NotificationKind.ADVENTURE_COMPLETE);
        clock.Seconds = 1000;
        // CallDue hands out each reminder once but doesn't use it up; TakeDue can still show it
        // later.
        Assert.Equal((3001, 3002, null), (device.CallDue()?.Id, device.CallDue()?.Id, device.CallDue()?.Id));
        // Nothing is booked again for ends that have passed.
        QUILLocalPushController.RegisterAll(true, [(3001, isCollected ? 0 : 1), (3002, 1)], "", "", NotificationKind.ADVENTURE_COMPLETE);
        // An end of 0 says that job 3001 was collected and drops its reminder. An end of 1 is
        // merely long past and leaves the called reminder in place.
        var shown = 0;
        while (device.TakeDue() != null)
            shown++;
        Assert.Equal(left, shown);
    }

    [Theory]
    [InlineData(true, 2)]
    [InlineData(false, 1)]
    public void WithoutTheOptionOnlyOldRemindersCome(bool isWanted, int left)
    {
        using var world = new PlayerWorld();
        var clock = new Clock();
        var device = new WindowNotifications(clock);
        world.World.AddService<INotifications>(device);
        (int, long)[] trainings = [(2001, TimeFunction.NowUnixTime + 100_000), (2002, TimeFunction.NowUnixTime + 200_000)];
        // Books 2001 alone while the option is on. The second call, with the option off, adds no
        // 2002 but doesn't take 2001 back either.
        QUILLocalPushController.RegisterAll(true, trainings[..1], "", "", NotificationKind.TRAINING_COMPLETE);
        QUILLocalPushController.RegisterAll(isWanted, trainings, "", "", NotificationKind.TRAINING_COMPLETE);
        clock.Seconds = 1000;
        var shown = 0;
        while (device.TakeDue() != null)
            shown++;
        Assert.Equal(left, shown);
    }

    /// <summary>
    /// Less than 60 seconds apart is one group, exactly 60 begins a new one. The reminder goes to
    /// the thing that ends first, so ends of 30 and 1 give id 2. The order of the input matters: in
    /// the last case 101 opens a group before 51 is seen, whereas sorted ends would have made a
    /// single chain.
    /// </summary>
    [Theory]
    [InlineData(new long[] { 30, 1 }, new[] { 2 })]
    [InlineData(new long[] { 1, 61 }, new[] { 1, 2 })]
    // The second moves the end of the group, so the third still belongs to it.
    [InlineData(new long[] { 1, 51, 101 }, new[] { 1 })]
    [InlineData(new long[] { 1, 101, 51 }, new[] { 1, 2 })]
    public void ThingsThatEndTogetherHaveOneReminder(long[] seconds, int[] ids) =>
        Assert.Equal(
            ids,
            QUILLocalPushController
                .FirstOfEachGroup(seconds.Select(static (end, i) => (i + 1, end * 1000)), 60_000)
                .Select(static thing => thing.Id)
        );

    /// <summary>
    /// Stands still at the Unix epoch plus Seconds until a test sets another value, so no test has
    /// to wait.
    /// </summary>
    private sealed class Clock : TimeProvider
    {
        public int Seconds { get; set; }

        public override DateTimeOffset GetUtcNow() => DateTimeOffset.UnixEpoch.AddSeconds(Seconds);
    }
}
