/*
 * Checks how a player's state in memory follows the servers' answers: when a request is due again,
 * how stamina grows, how parties, flags and stories are kept, and when modes and limits open. All
 * tests but the one on flags build a PlayerWorld, feed it through the update methods and read the
 * values derived from them. Where time matters they set Now or choose dates around Noon, so
 * nothing waits. The story test starts a second world on the same folder to see what was saved.
 */
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Player;
using Vortan.Rules.Master;
using static Vortan.Data.Player.UserData.TutorialData;

namespace Vortan.Tests.Player;

public class PlayerStateTests
{
    private static long At(DateTime time) => TimeFunction.ToUnixTime(time);

    /// <summary>
    /// What counts is the hour on the clock, not the time passed: one second after 10:59:59 the
    /// answer is stale, while 59 minutes and 59 seconds within one hour do no harm. The third row
    /// is 11:10 on the next day, so the same hour of another day does not serve.
    /// </summary>
    [Theory]
    [InlineData("10:59:59", "11:00:00", true)]
    [InlineData("11:00:00", "11:59:59", false)]
    [InlineData("11:30:00", "1.11:10:00", true)]
    public void AnAnswerServesUntilTheHourChanges(string stamped, string now, bool isDue)
    {
        using var world = new PlayerWorld();
        var day = PlayerWorld.Noon.Date;
        world.Now = day + TimeSpan.Parse(now);
        world.Data.UpdateApiRequest(7, At(day + TimeSpan.Parse(stamped)));
        Assert.Equal(isDue, world.Data.isUpdateRequestTime(7));
        // Without its stamp the request is due at once, even within the hour in which it was
        // answered.
        world.Data.RemoveApiRequest(7);
        Assert.True(world.Data.isUpdateRequestTime(7));
    }

    [Fact]
    public void ARefusedAnswerStampsNothing()
    {
        using var world = new PlayerWorld();
        var common = new CommonResponse(At(PlayerWorld.Noon.AddHours(3)), 9);
        // The second argument is 5 here and 0 below, and only the answer with 0 is taken over. The
        // refused one must leave the clock alone too, although it carries a time three hours
        // ahead.
        world.Data.Stamp(new GetVersionResponse(1, 5, common, 0, 0, 0, 0));
        Assert.Equal((true, PlayerWorld.Noon), (world.Data.isUpdateRequestTime(0x1001), TimeFunction.NowDateTime));
        world.Data.Stamp(new GetVersionResponse(1, 0, common, 0, 0, 0, 0));
        Assert.Equal((false, PlayerWorld.Noon.AddHours(3)), (world.Data.isUpdateRequestTime(0x1001), TimeFunction.NowDateTime));
    }

    /// <summary>
    /// One point comes at the server's next time and another every 300 seconds after it: 1500
    /// seconds later that is 1 + 1500 / 300 = 6, so 4 becomes 10. Exactly at a step the span is 0,
    /// not 300. A count of 12 is held to 10, and to 9 while the next point is still to come.
    /// </summary>
    [Theory]
    [InlineData(4, -10, 4, 10)]
    [InlineData(4, 0, 5, 0)]
    [InlineData(4, 1, 5, 299)]
    [InlineData(4, 1500, 10, 0)]
    [InlineData(12, -60, 9, 60)]
    [InlineData(12, 1, 10, 0)]
    public void StaminaFollowsTheServersCount(short current, int secondsAfterNext, int shown, int secondsToNext)
    {
        using var world = new PlayerWorld();
        // The tables start empty, so the test has to bring the interval itself.
        world.Master.common_setting.data.Add(new common_setting.Data("st_recovery_second") { value = "300" });
        var stamina = world.Data.common.stamina;
        stamina.UpdateStamina(new StaminaInfo { CurrentStamina = current, NextHealingTime = At(PlayerWorld.Noon) });
        world.Now = PlayerWorld.Noon.AddSeconds(secondsAfterNext);
        Assert.Equal((shown, TimeSpan.FromSeconds(secondsToNext)), (stamina.GetCurrentStaminaValue(), stamina.GetNextStaminaSpan()));
    }

    [Fact]
    public void PartiesHaveASlotForEachMember()
    {
        using var world = new PlayerWorld();
        world.Data.party.Update(
            new GetPartyResponse
            {
                MainPartyId = 0,
                PartyInfos = [new PartyInfo(4, "A", [new(11, 1, [7]), new(12, 2, [1, 2, 3, 4]), new(13, 3, [])])],
            }
        );
        var party = world.Data.party.partyInfo[0];
        // Three members go in and six slots come out. The positions given count from 1 and the
        // numbers from 0, and a free slot holds -1.
        Assert.Equal(
            [(11, 0), (12, 1), (13, 2), (-1, 3), (-1, 4), (-1, 5)],
            party.characters.Select(member => (member.characterId, member.number))
        );
        // A member has three places for equipment: a single item is filled up with -1, and the
        // fourth of [1, 2, 3, 4] is dropped.
        Assert.Equal(
            [
                [7, -1, -1],
                [1, 2, 3],
                [-1, -1, -1],
            ],
            party.characters.Take(3).Select(member => member.equips)
        );
        Assert.True(world.Data.party.isPartyUnit(12));
    }

    [Fact]
    public void FlagsAreSetOneByOneAndOnlyWhenTheServerConfirmed()
    {
        var tutorial = new UserData.TutorialData();
        // This only builds a text of 100 characters with a single 1 at index 31. It changes no
        // flag, as the check of the step shows.
        var value = tutorial.GetUpdateStepId(31);
        Assert.Equal((100, 31, 31), (value.Length, value.IndexOf('1'), value.LastIndexOf('1')));
        Assert.False(tutorial.isStepClear(TUTORIAL_STEP_TYPE.SOUL_BOOST_PANEL));
        tutorial.UpdateStepId(31);
        Assert.True(tutorial.isStepClear(TUTORIAL_STEP_TYPE.SOUL_BOOST_PANEL));

        tutorial.UpdateGroupId(17);
        Assert.False(tutorial.isEndFirstTutorial);
        // With 99 digits the value is one short of 100 and does not count as flags: step 31 is off
        // afterwards, although its digit is 1 and although it was set before.
        tutorial.UpdateTutorialAndGameModeUnlockKVSList([new KvsEntry(TUTORIAL_END_KEY, new string('1', 99))]);
        Assert.False(tutorial.isStepClear(TUTORIAL_STEP_TYPE.SOUL_BOOST_PANEL));
        // The first tutorial is over at group 18, and not yet at 17.
        tutorial.UpdateGroupId(18);
        Assert.True(tutorial.isEndFirstTutorial);
    }

    /// <summary>
    /// A mode is due when its condition is met and it has not been introduced. DISPATCH with action
    /// 2 stays due after that until its tutorial step is cleared, while PVP with the same action
    /// does not. CARGO does not open through a story, even a cleared one.
    /// </summary>
    [Theory]
    // mode, condition, parameter, action, introduced, tutorial done: due?
    [InlineData(UNLOCK_TYPE.PVP, UNLOCK_CONDITION.STORY, 100, 0, false, false, true)]
    [InlineData(UNLOCK_TYPE.PVP, UNLOCK_CONDITION.STORY, 101, 0, false, false, false)]
    [InlineData(UNLOCK_TYPE.PVP, UNLOCK_CONDITION.STORY, 100, 2, true, false, false)]
    [InlineData(UNLOCK_TYPE.DISPATCH, UNLOCK_CONDITION.STORY, 100, 2, true, false, true)]
    [InlineData(UNLOCK_TYPE.DISPATCH, UNLOCK_CONDITION.STORY, 100, 1, true, false, false)]
    [InlineData(UNLOCK_TYPE.DISPATCH, UNLOCK_CONDITION.STORY, 100, 2, true, true, false)]
    [InlineData(UNLOCK_TYPE.CARGO, UNLOCK_CONDITION.ZLEVEL, 30, 0, false, false, true)]
    [InlineData(UNLOCK_TYPE.CARGO, UNLOCK_CONDITION.ZLEVEL, 31, 0, false, false, false)]
    [InlineData(UNLOCK_TYPE.CARGO, UNLOCK_CONDITION.STORY, 100, 0, false, false, false)]
    [InlineData(UNLOCK_TYPE.MISSION_PLAN, UNLOCK_CONDITION.MISSION, 5, 0, false, false, true)]
    [InlineData(UNLOCK_TYPE.MISSION_PLAN, UNLOCK_CONDITION.MISSION, 6, 0, false, false, false)]
    public void GameModesAreIntroducedWhenTheyOpen(
        UNLOCK_TYPE mode,
        UNLOCK_CONDITION condition,
        int param,
        short action,
        bool isIntroduced,
        bool isTutorialDone,
        bool isDue
    )
    {
        using var world = new PlayerWorld();
        world.World.AddService<IMissionProgress>(new Missions());
        world.Master.game_mode_introduction.data.Add(
            new game_mode_introduction.Data((int)mode)
            {
                unlock_condition = (short)condition,
                mode_unlock_param = param,
                unlock_type = action,
            }
        );
        // Progress 2 counts as cleared and 1 does not, so a condition on story 100 is met and one
        // on story 101 is not.
        world.Data.Story.UpdateStatus(new StoryModeStatus { StoryMasterId = 100, CurrentStoryProgressStatus = 2 });
        world.Data.Story.UpdateStatus(new StoryModeStatus { StoryMasterId = 101, CurrentStoryProgressStatus = 1 });
        if (isIntroduced)
            world.Data.Tutorial.UpdateCompleteIntroduction((int)mode);
        if (isTutorialDone)
            world.Data.Tutorial.UpdateStepId((int)TUTORIAL_STEP_TYPE.ADVENTURE_TOP);
        Assert.Equal(isDue, world.Data.Tutorial.isRequireTutorial((int)mode));
    }

    private sealed class Missions : IMissionProgress
    {
        /// <summary>
        /// The CARGO rows stand on both sides of this level: 30 is enough for a parameter of 30,
        /// but not for 31.
        /// </summary>
        public int ZLevel => 30;
        public int PlanLevel => 0;
        public bool HasBeginnerMissions => false;

        /// <summary>
        /// Set 6 is still there and set 5 is not. A MISSION condition is met when its set is gone,
        /// so the row with 5 is due and the row with 6 is not.
        /// </summary>
        public bool HasMissionSet(int setId) => setId == 6;
    }

    [Fact]
    public void StoriesStayOnTheDeviceAndListsDoNot()
    {
        using var first = new PlayerWorld();
        var story = first.Data.Story;
        story.UpdateStatus(
            new GetStoryModeStatusResponse
            {
                StoryModeStatusList =
                [
                    new()
                    {
                        StoryMasterId = 1,
                        CurrentStoryProgressStatus = 2,
                        ClearCountDay = 3,
                    },
                    new() { StoryMasterId = 2, ClearCountDay = 1 },
                ],
            }
        );
        // From 7, version 8 is the next and is taken. 10 skips 9, so the version stays at 8, and
        // that is what the second client reads.
        story.UpdateVersion(7);
        // After the second battle something is missing, and everything must be fetched again.
        foreach (var version in new[] { 8, 10 })
            story.UpdateStatus(
                new StoryModeStatus
                {
                    StoryMasterId = 2,
                    CurrentStoryProgressStatus = 1,
                    ClearCountDay = 4,
                },
                version
            );
        // The list names story 2 alone, whose count goes from 4 to 5. Story 1 had a 3 and reads 0
        // afterwards.
        story.UpdateClearCountDay([new StoryClearCountDay { StoryMasterId = 2, ClearCountDay = 5 }]);
        first.Run(story.SaveProc());

        using var second = new PlayerWorld(first.Folder);
        story = second.Data.Story;
        second.Run(story.LoadProc());
        Assert.Equal((8, 2), (story.Version, story.Status.Count));
        Assert.Equal([(true, 0), (false, 5)], story.Status.Select(status => (status.IsClear, status.ClearCountToday)));

        Assert.True(story.isStoryInfoRequest(StoryType.Event));
        second.Data.Login.UpdateLastResponseReceiveTime(At(PlayerWorld.Noon));
        story.AddStoryInfo(StoryType.Event, [new StoryInfo()]);
        // A cleared list still counts as fetched, so no request is due. Removing it makes the
        // client ask again.
        story.ClearStoryInfo(StoryType.Event);
        Assert.False(story.isStoryInfoRequest(StoryType.Event));
        story.RemoveStoryInfo(StoryType.Event);
        Assert.True(story.isStoryInfoRequest(StoryType.Event));
    }

    /// <summary>
    /// Both ends of a range of ranks belong to it: 10 is in the first and 11 in the second. Rank 21
    /// is in neither, which gives index -1 and turns the limits off.
    /// </summary>
    [Theory]
    [InlineData(10, 0)]
    [InlineData(11, 1)]
    [InlineData(21, -1)]
    public void LimitsOfRatingBattlesFollowTheRank(int rank, int index)
    {
        using var world = new PlayerWorld();
        var (begin, end) = (At(PlayerWorld.Noon), At(PlayerWorld.Noon.AddDays(1)));
        var limits = new UserData.SyncParamInfo(
            [
                new()
                {
                    Battle_rank_lower = 1,
                    Battle_rank_upper = 10,
                    Begin_date = begin,
                    End_date = end,
                },
                new()
                {
                    Battle_rank_lower = 11,
                    Battle_rank_upper = 20,
                    Begin_date = begin,
                    End_date = end,
                },
            ],
            rank
        );
        Assert.Equal((index, index >= 0), (limits.index, limits.enable));
        // The dates include their beginning, where the clock has stood until now, but not their
        // end.
        world.Now = PlayerWorld.Noon.AddDays(1);
        Assert.False(limits.enable);
    }

    [Fact]
    public void FinishedTrainingsKeepTheirBadgeUntilCollected()
    {
        using var world = new PlayerWorld();
        var yard = world.Data.Training;
        TrainingSpotInfo Spot(int id, int fighter, DateTime end) =>
            new()
            {
                TrainingSpotId = id,
                CharacterId = fighter,
                TrainingEndDate = At(end),
            };
        // The first training ends at this very moment and counts as done, the second ends one
        // second later, and the third has ended but has no fighter. That leaves a count of 1.
        yard.UpdateSpotInfoList([
            Spot(1, 1, PlayerWorld.Noon),
            Spot(2, 2, PlayerWorld.Noon.AddSeconds(1)),
            Spot(3, CharacterID.Invalid, PlayerWorld.Noon),
        ]);
        Assert.Equal(1, yard.DoneCount);
        yard.Leave(1);
        Assert.Equal(0, yard.DoneCount);
    }

    [Fact]
    public void TheGameDayEndsAtSix()
    {
        using var world = new PlayerWorld();
        // 5.9 hours are 5:54 and 5.95 are 5:57, both before the border, while 6:00 itself belongs
        // to the new day. The world's clock stays at noon, so the result comes from the two
        // recorded times.
        world.Data.Login.UpdateLastLoginCheckTime(At(PlayerWorld.Noon.Date.AddHours(5.9)));
        world.Data.Login.UpdateLastResponseReceiveTime(At(PlayerWorld.Noon.Date.AddHours(5.95)));
        Assert.False(world.Data.Login.IsCheckDue);
        world.Data.Login.UpdateLastResponseReceiveTime(At(PlayerWorld.Noon.Date.AddHours(6)));
        Assert.True(world.Data.Login.IsCheckDue);
    }
}
