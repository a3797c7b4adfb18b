/*
 * Answers the requests of the home page: its summary, the notification counts, the next letter,
 * and the fighters that strong players favour. The summary and the plain notification request both
 * take their counts from Notifications and both end with ResidentDoors.Invite. Letters go out one
 * per request: the same call first records the letter just read in the player's profile and then
 * picks the next one from what is left. The favourites come from Ladder, narrowed to an event's
 * winds when the request is about event stories.
 */
using Vortan.Api;

namespace Vortan.Backend.Rules;

internal static class HomeRules
{
    /// <summary>
    /// The game mode in which the request's branch is read as a story event group; in other modes
    /// the branch is ignored.
    /// </summary>
    private const int EventStories = 2;

    /// <summary>
    /// Goes out as the id when there is no crew or no letter. It also stands for "not read on any
    /// day" in the look-up of daily letters.
    /// </summary>
    private const int None = -1;

    private const byte Tournament = 1;

    private static void Answer(GetHomeInfoRequest request, GetHomeInfoResponse answer, Turn turn)
    {
        var (profile, missions) = (turn.Player.Profile, turn.Player.Missions);
        answer.UserStatus = new UserStatus(
            turn.Game.Accounts.Find(turn.Player.Uid)!.PlayerCode,
            profile.Name,
            profile.SkyPoints,
            turn.SkyLevel()
        );
        (answer.StaminaInfo, answer.NotificationStatus) = (turn.StaminaInfo(), Notifications(turn));
        answer.StoneStatus = new StoneStatus(turn.Player.Holdings.PaidStones, turn.Player.Holdings.FreeStones);
        answer.HoldingEventIdList =
        [
            .. turn
                .Master.event_recommend.data.Where(row => turn.IsNow(row.begin_date, row.end_date))
                .Select(row => new EventBanner(row.event_recommend_id, (byte)row.action_type, row.action_info, row.banner_resource)),
        ];
        answer.TitleItemId = profile.Title;
        (answer.TournamentSetId, answer.TournamentStartTime, answer.TournamentEndTime) = CupRules.Current(turn);
        answer.InSessionCooperateEventFlg = turn.WishEvent() == null ? 0 : 1;
        // A captain who plays keeps the lead, also without opening the crew's pages.
        turn.LookAfterCrew();
        // The player's data holds 0 for no crew, while the answer needs -1; crew 42 goes out as
        // 42.
        answer.GuildId = turn.Player.CrewLife.Crew is not 0 and var crew ? crew : None;
        answer.GuildUnlocked = (byte)(turn.MayHaveCrew() ? 1 : 0);
        (answer.GuildMissionRewardUnReceived, answer.GuildEntryRequest) = (
            (byte)(turn.HasMissionsToCollect() ? 1 : 0),
            (byte)(turn.HasCrewRequests() ? 1 : 0)
        );
        (answer.MissionPlanId, answer.MissionPlanPoint, answer.MissionPlanEndDate) = (
            missions.PlanId,
            missions.PlanPoints,
            missions.PlanEnd
        );
        ResidentDoors.Invite(turn);
    }

    private static void Answer(GetNotificationStatusRequest request, GetNotificationStatusResponse answer, Turn turn)
    {
        answer.NotificationStatus = Notifications(turn);
        ResidentDoors.Invite(turn);
    }

    /// <summary>Asking for the next letter says that the one before was read.</summary>
    private static void Answer(GetPersonalMessageRequest request, GetPersonalMessageResponse answer, Turn turn)
    {
        var (letters, profile) = (turn.Game.Content.Letters, turn.Player.Profile);
        var cup = CupRules.Letter(turn);
        // The cup's letter may be null, which OfType drops. It is appended last, so the other
        // waiting letters come before it.
        var all = letters.Append(cup).OfType<Letter>().ToList();
        if (all.Find(letter => letter.Id == request.CheckMessageId) is { } read)
        {
            // A daily letter is silenced for today only, unless the player asks not to see it
            // again; then, like an ordinary letter, it is put away for good.
            if (read.IsDaily && request.DoNotShowAgain == 0)
                profile.DailyLetters[read.Id] = turn.Day;
            else
                profile.ReadLetters.Add(read.Id);
            // Set for whichever letter was read, and used below to hold back later letters until
            // another day.
            profile.LetterDay = turn.Day;
        }
        // A login total of 0 counts as 1, so that letters from day 1 reach a player whose logins
        // are not counted yet.
        var waiting = all.FindAll(letter =>
            !profile.ReadLetters.Contains(letter.Id)
            && profile.DailyLetters.GetValueOrDefault(letter.Id, None) != turn.Day
            && letter.FromDay <= Math.Max(1, turn.Player.Logins.Total)
        );
        // Letters from day 2 on wait until those of day 1 are read, and come only on a day on
        // which no letter was read yet. With letters from days 2 and 3 unread at login 5, one is
        // shown today; once it is confirmed, the other waits for another day.
        if (waiting.Exists(static letter => letter.FromDay == 1) || profile.LetterDay == turn.Day)
            waiting.RemoveAll(static letter => letter.FromDay > 1);
        var next = waiting.FirstOrDefault();
        answer.OtherMessageCount = (short)Math.Max(0, waiting.Count - 1);
        answer.MessageId = next?.Id ?? None;
        if (next == null)
            return;
        var isJapanese = turn.IsJapanese;
        answer.MessageText = new(isJapanese ? next.Japanese : next.English);
        (answer.MustCheckFlag, answer.DoNotShowAgainFlag, answer.ReceiveDate) = (
            (byte)(next.MustConfirm ? 1 : 0),
            (byte)(next.IsDaily ? 1 : 0),
            turn.Now
        );
        // A missing cup cannot match, since next is not null here. Only this letter has a second
        // page and an end date, which is that of the current cup.
        if (next == cup)
            (answer.MessageType, answer.AdditionalMessageText, answer.NotifyEndDate) = (
                Tournament,
                new(isJapanese ? next.Page.Japanese : next.Page.English),
                CupRules.Current(turn).End
            );
    }

    /// <summary>
    /// Null means no filter by wind. An event group without stages gives an empty list, which
    /// Ladder treats the same way.
    /// </summary>
    private static void Answer(GetFamousCharacterRequest request, GetFamousCharacterResponse answer, Turn turn) =>
        answer.CharacterIdList = Ladder.Favourites(turn, request.GameMode == EventStories ? WindsFor(turn, request.GameModeBranch) : null);

    /// <summary>Winds that are strong in the stages of an event.</summary>
    private static int[] WindsFor(Turn turn, int eventGroup)
    {
        var stories = turn.Stories();
        return
        [
            .. turn
                .Master.story_event_group.data.Where(stage => stage.story_event_group_id == eventGroup)
                .SelectMany(stage => stories.GetFavoriteAttributes(stage.story_event_story_master_normal_id))
                .Distinct(),
        ];
    }

    /// <summary>
    /// Expired gifts can still lie among the waiting ones; WaitingGifts leaves them out, so this
    /// count agrees with the present box list.
    /// </summary>
    private static NotificationStatus Notifications(Turn turn) =>
        new(
            (short)turn.WaitingGifts(),
            (short)turn.CollectableMissions(),
            (short)turn.Player.Friends.Asking.Count,
            turn.OffersForBeginners()
        );
}
