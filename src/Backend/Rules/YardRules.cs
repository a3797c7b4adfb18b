/*
 * Lets fighters train at spots for a set time and pays out experience at the end. A spot's state
 * is a Lesson in the player's Yard.Spots: starting fills it in and raises TrainingFlag on the
 * whole group, progress only reads it, and the result pays out, lowers the flags and frees the
 * spot. The Lesson outlives the training, because it also carries the play counts for the limits.
 * LessonAt supplies an empty Lesson for an unused spot, and a Fighter of 0 or less means that
 * nobody trains there.
 */
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Rules;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>The yard: fighters train for a while, faster with partners who teach well.</summary>
internal static class YardRules
{
    /// <summary>
    /// Free, Busy and Done are the states in the list of spots; the progress answer has its own, 0
    /// for running and 1 for finished. Nobody fills empty fighter ids, and ArtsExperience is
    /// reported for spots that give no fighter experience.
    /// </summary>
    private const int Free = 1,
        Busy = 2,
        Done = 3,
        Nobody = -1,
        ArtsExperience = 20;

    private static void Answer(GetTrainingTypeRequest request, GetTrainingTypeResponse answer, Turn turn)
    {
        // A type with no spot that is open or in use is left out. The count is of finished
        // trainings not yet collected; it must ask for a fighter, as a freed spot's End of 0 also
        // lies in the past.
        foreach (var spots in turn.Master.training_master.data.Where(turn.IsThere).GroupBy(spot => spot.training_type))
            answer.TrainingTypeInfoList.Add(
                new TrainingTypeInfo(
                    spots.Key,
                    1,
                    spots.Count(spot => turn.LessonAt(spot) is { Fighter: > 0 } lesson && lesson.End <= turn.Now)
                )
            );
    }

    private static void Answer(GetTrainingSpotRequest request, GetTrainingSpotResponse answer, Turn turn)
    {
        // A TrainingType of 0 asks for the spots of all types.
        foreach (
            var spot in turn.Master.training_master.data.Where(spot =>
                turn.IsThere(spot) && (request.TrainingType == 0 || request.TrainingType == spot.training_type)
            )
        )
        {
            var lesson = turn.LessonAt(spot);
            // A training whose End equals turn.Now is already Done, in line with the check on
            // collecting.
            answer.TrainingSpotInfoList.Add(
                new TrainingSpotInfo
                {
                    TrainingSpotId = spot.training_spot_id,
                    TrainingStatus = (short)(
                        lesson.Fighter <= 0 ? Free
                        : lesson.End > turn.Now ? Busy
                        : Done
                    ),
                    CharacterId = lesson.Fighter > 0 ? lesson.Fighter : Nobody,
                    TrainingEndDate = lesson.End,
                    RequiredItemHoldCount = new Item((short)Category.TRAINING, spot.training_cost_item_id, spot.training_cost),
                    RemainingPlayCountDaily = Left(spot.training_play_limit_daily, turn.PlaysToday(lesson)),
                    RemainingPlayCountTotal = Left(spot.training_play_limit_total, lesson.Plays),
                }
            );
        }
    }

    private static void Answer(StartTrainingRequest request, StartTrainingResponse answer, Turn turn)
    {
        var spot = turn.Master.training_master.GetData(request.TrainingSpotId) ?? throw new Refusal(Status.NotFound);
        var lesson = turn.LessonAt(spot);
        // Stricter than the lists, which use IsThere: a spot whose dates are over can still be
        // collected from, but not started again.
        Refusal.Unless(turn.IsOpen(spot), Status.StoryClosed);
        Refusal.Unless(
            lesson.Fighter <= 0
                && Left(spot.training_play_limit_daily, turn.PlaysToday(lesson)) > 0
                && Left(spot.training_play_limit_total, lesson.Plays) > 0
        );
        // Ids of 0 or less are empty partner places and are dropped, so they don't count against
        // the maximum below.
        var partners = request.TrainingPartnerCharactersId.Where(id => id > 0).Select(id => (short)id).ToList();
        // The trainee goes through the same check as the partners, so nobody can be their own
        // partner.
        var group = turn.FindFree(partners.Prepend((short)request.TrainingCharacterId));
        Refusal.Unless(
            partners.Count <= spot.training_max_partner_num
                && group.All(fighter => TrainingFunction.GetEnableTraining(turn.Master, spot, fighter.CharacterId, fighter.CharaLevel)),
            Status.InvalidParameter
        );
        // Paid only after the checks above, and skipped for spots that cost nothing.
        if (spot.training_cost > 0)
            turn.Pay(Category.TRAINING, spot.training_cost_item_id, spot.training_cost);

        // The raised flags keep the group out of other trainings until the result lowers them. The
        // counts that follow are worked out before any is stored, so PlaysToday still sees the old
        // day: 3 plays yesterday and 8 in all become 1 and 9.
        foreach (var fighter in group)
            fighter.TrainingFlag = 1;
        (lesson.PlaysToday, lesson.Day, lesson.Plays) = (turn.PlaysToday(lesson) + 1, turn.Day, lesson.Plays + 1);
        (lesson.Fighter, lesson.Partners, lesson.Arts) = ((short)request.TrainingCharacterId, partners, request.ArtsId);
        (lesson.Start, lesson.End) = (turn.Now, turn.Now + TrainingFunction.GetSeconds(turn.Master, spot, turn.IsNow) * 1000L);
        // Fixed at the start, so a bonus that begins or ends during the training doesn't change
        // what it brings.
        lesson.Rate = TrainingFunction.GetExpRate(turn.Master, turn.IsNow);
        // Needed for a spot's first training, when LessonAt made a Lesson that isn't in the
        // dictionary yet.
        turn.Player.Yard.Spots[spot.training_spot_id] = lesson;
        answer.AfterTrainingItem = new Item(
            (short)Category.TRAINING,
            spot.training_cost_item_id,
            (int)turn.Held(Category.TRAINING, spot.training_cost_item_id)
        );
    }

    private static void Answer(GetTrainingProgressInfoRequest request, GetTrainingProgressInfoResponse answer, Turn turn)
    {
        var (spot, lesson) = turn.FindLesson(request.TrainingSpotId);
        var fighter = turn.Player.Fighters.Find(lesson.Fighter)!;
        // A preview of the gain so far. Nothing is paid out, so the level and experience shown are
        // the fighter's present ones.
        answer.CurrentGainExpList = [Gain(turn, spot, lesson, fighter, turn.GainOf(spot, lesson), fighter.CharaExp)];
        (answer.TrainingStatus, answer.TrainingStartDate, answer.TrainingEndDate, answer.TrainingCharacterId) = (
            (short)(lesson.End > turn.Now ? 0 : 1),
            lesson.Start,
            lesson.End,
            lesson.Fighter
        );
        answer.TrainingPartnerCharactersId = [.. Partners(lesson)];
    }

    private static void Answer(GetResultTrainingRequest request, GetResultTrainingResponse answer, Turn turn)
    {
        const int brokenOff = 1;
        var (spot, lesson) = turn.FindLesson(request.TrainingSpotId);
        // Before its end a training can be closed only by breaking it off; GainOf then works with
        // the part of the time that has passed.
        Refusal.Unless(lesson.End <= turn.Now || request.TrainingResultKbn == brokenOff);
        var (fighter, gain) = (turn.Player.Fighters.Find(lesson.Fighter)!, turn.GainOf(spot, lesson));
        // Train adds the experience and returns what was really gained, which replaces the
        // computed value. It must run before the report below, which reads CharaExp as the new
        // total.
        if (spot.training_chara_exp > 0)
            gain = turn.Train(fighter, gain).ExperienceReal;
        answer.ConclusiveGainExpList = [Gain(turn, spot, lesson, fighter, gain, fighter.CharaExp)];
        (answer.TrainingCharacterId, answer.TrainingPartnerCharacterIdList) = (lesson.Fighter, Partners(lesson));
        // Takes the ids from the lesson, so it must come before the lesson is emptied. A fighter
        // the player no longer has is skipped.
        foreach (var id in lesson.Partners.Prepend(lesson.Fighter))
            if (turn.Player.Fighters.Find(id) is { } back)
                back.TrainingFlag = 0;
        // Trainings broken off early don't count for missions. This has to be asked before End is
        // set to 0; Plays, PlaysToday and Day are kept, so the limits go on counting.
        if (lesson.End <= turn.Now)
            turn.Count(MissionCondition.TrainingDone);
        (lesson.Fighter, lesson.Partners, lesson.End) = (0, [], 0);
    }

    /// <summary>Finds the player's own fighters, none of them away or twice.</summary>
    public static List<CharacterInfo> FindFree(this Turn turn, IEnumerable<short> ids)
    {
        // An id the player doesn't own is refused as not found. The method only checks: raising
        // the flags is up to the caller.
        var group = ids.Select(id => turn.Player.Fighters.Find(id) ?? throw new Refusal(Status.NotFound)).ToList();
        Refusal.Unless(
            group.Distinct().Count() == group.Count && group.TrueForAll(fighter => fighter.TrainingFlag == 0 && fighter.DispatchFlag == 0)
        );
        return group;
    }

    /// <summary>
    /// The level is worked out from the total in after, so the caller decides whether it shows the
    /// state before or after a payout.
    /// </summary>
    private static TrainingExperienceInfo Gain(
        Turn turn,
        training_master.Data spot,
        Lesson lesson,
        CharacterInfo fighter,
        long gain,
        long after
    ) =>
        new(
            fighter.CharacterId,
            (short)(spot.training_chara_exp > 0 ? 0 : ArtsExperience),
            lesson.Arts,
            gain,
            turn.LevelAt(fighter.CharacterId, after),
            after,
            0
        );

    /// <summary>
    /// The last argument is the share of the time that has passed: 15 minutes of an hour give 0.25.
    /// Math.Max prevents a division by zero and, being a double, keeps the fraction. The cast cuts
    /// the product down, so 49.5 becomes 49.
    /// </summary>
    private static long GainOf(this Turn turn, training_master.Data spot, Lesson lesson) =>
        (long)(
            lesson.Rate
            * TrainingFunction.GetTrainingValue(
                turn.Master,
                spot,
                lesson.Fighter,
                lesson.Partners.Select(static id => (int)id),
                (turn.Now - lesson.Start) / Math.Max(1.0, lesson.End - lesson.Start)
            )
        );

    /// <summary>
    /// Refuses unknown spots and spots where nobody trains. It doesn't look at the spot's dates, so
    /// a training can be collected after its event.
    /// </summary>
    private static (training_master.Data, Lesson) FindLesson(this Turn turn, int id)
    {
        var spot = turn.Master.training_master.GetData(id) ?? throw new Refusal(Status.NotFound);
        var lesson = turn.LessonAt(spot);
        Refusal.Unless(lesson.Fighter > 0, Status.NotFound);
        return (spot, lesson);
    }

    /// <summary>
    /// The empty Lesson isn't stored here, so looking at a spot leaves the player's data as it was.
    /// </summary>
    private static Lesson LessonAt(this Turn turn, training_master.Data spot) =>
        turn.Player.Yard.Spots.GetValueOrDefault(spot.training_spot_id) ?? new Lesson();

    /// <summary>
    /// The stored count holds only for the stored day; on another day it reads as 0 without having
    /// to be reset.
    /// </summary>
    private static int PlaysToday(this Turn turn, Lesson lesson) => lesson.Day == turn.Day ? lesson.PlaysToday : 0;

    /// <summary>
    /// A negative limit means no limit and shows as 32767. Otherwise 3 allowed and 1 played leave
    /// 2, and the result doesn't fall below 0.
    /// </summary>
    private static short Left(int limit, int plays) => (short)(limit < 0 ? short.MaxValue : Math.Max(0, limit - plays));

    /// <summary>
    /// The list has five places, filled up with -1: partners 7 and 9 give 7, 9, -1, -1, -1.
    /// </summary>
    private static List<int> Partners(Lesson lesson) =>
        [.. lesson.Partners.Select(id => (int)id).Concat(Enumerable.Repeat(Nobody, 5)).Take(5)];

    /// <summary>A fighter who trains when an event ends can still be collected.</summary>
    private static bool IsThere(this Turn turn, training_master.Data spot) => turn.IsOpen(spot) || turn.LessonAt(spot).Fighter > 0;

    private static bool IsOpen(this Turn turn, training_master.Data spot) => turn.IsNow(spot.training_begin_date, spot.training_end_date);
}
