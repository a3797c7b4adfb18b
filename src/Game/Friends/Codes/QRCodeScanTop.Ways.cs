/*
 * Turns the text of a code into the next step for the player: a story, a battle room, a friend
 * request, a swap or an invitation. Accept calls Follow with the text, which parses it, checks the
 * locks of modes and events, and then picks one routine by the code's content type. A story goes
 * through OpenStory, where WarningOf decides between the episode itself and a list. Refusals are
 * told on this page, and the routine then ends.
 */
using Vortan.Api;
using Vortan.Game.Home;
using Vortan.Game.Stories;
using Vortan.Game.Tandem;
using Vortan.Game.Versus;
using Vortan.Game.Wishes;
using Code = Vortan.Rules.QRCodeAnalyzer;
using Season = Vortan.Rules.Stories.QRCodeStoryFunction.SeasonState;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Friends;

// What codes lead to. Each way ends on another screen, or has told the player why not.
public sealed partial class QRCodeScanTop
{
    /// <summary>
    /// Not an iterator itself: parsing and checks run at the call, and the caller waits for the one
    /// routine that comes back.
    /// </summary>
    private IEnumerator Follow(string text)
    {
        if (Code.Parse(text) is not { } code)
            return Unreadable();
        var type = (Code.ContentTypeID)code.contentType;
        // The mode's lock comes before the payload is parsed, so a locked player hears about the
        // lock even if the rest of the code is broken.
        if (LockOf(type) is { } mode && !Player.Tutorial.isGameModeUnlockClear(mode))
            return Root.OpenUnlockDialog(mode);
        // Null skips the event check below. A story or raid code that leads to no known group
        // gives -1 and still goes through the check.
        int? group = type switch
        {
            Code.ContentTypeID.QRCodeStory => Code.ParseQRStory(Master, code)?.groupId ?? -1,
            Code.ContentTypeID.DopRaidBattle => StoryFunction.Mine.GetNumber(Code.ParseDopBattle(code)?.dopId ?? -1)?.partId ?? -1,
            _ => null,
        };
        if (group is { } events && ClosedModeOf(events) is { } closed)
            return Root.OpenUnlockDialog(closed);
        // A guard that fails to parse its payload falls through to the last arm, so a known type
        // with a bad payload gets the same notice as an unknown type. Normal or raid is taken from
        // the parsed room, not from the content type.
        return type switch
        {
            Code.ContentTypeID.QRCodeStory when Code.ParseQRStory(Master, code) is { } story => OpenStory(story),
            Code.ContentTypeID.FriendBattle when Code.ParseToken(code) is { } token => Root.EnterFriendRoom(token),
            Code.ContentTypeID.DopBattle or Code.ContentTypeID.DopRaidBattle when Code.ParseDopBattle(code) is { } room => Root.JoinRoom(
                room.token,
                room.isRaid ? DopType.Raid : DopType.Normal,
                room.dopId
            ),
            Code.ContentTypeID.AlignSearch when Code.ParseAlignSearch(code) is { } friend => Swap(friend),
            Code.ContentTypeID.Invite when Code.ParseToken(code) is { } host => Root.AcceptInvitation(host),
            Code.ContentTypeID.FriendRequest when Code.ParseToken(code) is { } friend => AskToBeFriends(friend),
            _ => Unreadable(),
        };
    }

    /// <summary>
    /// Null means that no mode has to be unlocked. Stories and raids are checked by their event
    /// group in Follow instead.
    /// </summary>
    private static Unlock? LockOf(Code.ContentTypeID type) =>
        type switch
        {
            Code.ContentTypeID.FriendBattle => Unlock.PVP_BATTLE,
            Code.ContentTypeID.DopBattle => Unlock.DOP,
            Code.ContentTypeID.FriendRequest => Unlock.FRIEND_LIST,
            _ => null,
        };

    /// <summary>What has to open before events of this kind can be played. One that doesn't run now counts as a usual event.</summary>
    private static Unlock? ClosedModeOf(int eventGroup) =>
        (Unlock?)StoryFunction.Mine.GetClosedEventMode(StoryFunction.Mine.GetEventStoryData(eventGroup)?.story_event_tab_group_id ?? -1);

    private IEnumerator Unreadable() => Root.Notice(Texts.Frl.NoCodeInIt);

    private IEnumerator OpenStory(Code.QRStoryInfo story)
    {
        // The download comes first because the season, the number and the limits are all looked up
        // afterwards.
        yield return Root.DownloadStoryInfoList(StoryType.Event);
        var stories = StoryFunction.Mine;
        var codes = new QRCodeStoryFunction(stories);
        var season = codes.GetSeasonState(story.groupId);
        // An event that is over has its own text. One that is unknown, disabled or set for a map
        // is treated like an unreadable code.
        if (season == Season.OutOfDate)
            yield return Root.Alert(codes.GetOutofDateText(story.groupId));
        else if (season == Season.NotFound || !codes.IsEnableModeSetting(story.groupId) || codes.IsMapSetting(story.groupId))
            yield return Unreadable();
        else
        {
            // A story without a known number skips the episode and goes straight to the list,
            // without a warning.
            if (stories.GetNumber(story.storyId) is { } number)
            {
                var episode = new StoryListEpisodeDataHelper(stories).CreateEpisodeItemData(number, []);
                if (WarningOf(stories, episode, number) is not { } warning)
                {
                    yield return Root.OpenEpisode(episode, repeatsScenes: true);
                    // Leaves before the list below would be opened on top of the episode.
                    yield break;
                }
                // The player reads why the episode is closed, and then still gets the list of its
                // group.
                yield return Root.Alert(Words.Of(World, warning));
            }
            if (season == Season.Event)
                Root.Open<StoryList>(list => list.SettingEvent(story.groupId));
            else
                Root.Open<QRCodeStoryList>(list => list.Setting(story.groupId));
        }
    }

    /// <summary>Why the episode can't be played now; null if it can.</summary>
    private static TextId? WarningOf(StoryFunction stories, StoryListEpisode episode, StoryFunction.Number number)
    {
        // Scenes that the player has seen open whatever their limits and times are.
        if (episode is { isDemoStory: true, isClear: true })
            return null;
        var start = stories.GetStartType(episode.storyMasterId);
        if (start == StoryFunction.StartType.NotListed)
            return Texts.Str.ClosedNow;
        if (start is StoryFunction.StartType.Locked or StoryFunction.StartType.TooEarly or StoryFunction.StartType.OtherBranch)
            return Texts.Com.NotOpenYet;
        if (new QRCodeStoryFunction(stories).IsClearRisingBattle(number))
            return Texts.Com.PlayedAsOftenAsPossible;
        if (episode.isLock)
            return Texts.Com.NotOpenYet;
        // The stage's own limits come before those of its event.
        var (own, all) = (stories.StageUsageOf(number), stories.UsageOf(number.partId));
        // The first match wins. If the event's limits for today and in total are both reached, but
        // the stage's total isn't, the player reads the text for today. With no limit reached,
        // only the start type Open gives null.
        return own.IsLimitedTotal ? Texts.Com.PlayedAsOftenAsPossible
            : own.IsLimitedToday || all.IsLimitedToday ? Texts.Com.PlayedEnoughToday
            : all.IsLimitedTotal ? Texts.Com.PlayedAsOftenAsPossible
            : start == StoryFunction.StartType.Open ? null
            : Texts.Com.NotOpenYet;
    }

    private IEnumerator AskToBeFriends(string friendCode)
    {
        // Stays null for the player's own code or one that nobody has; FindPlayer deals with
        // those, and nothing more opens.
        UserInfo? found = null;
        yield return Root.FindPlayer(friendCode, player => found = player);
        if (found != null)
            yield return Root.AskToBeFriends(found);
    }

    /// <summary>Swaps codes: the player who scans gets a stamp.</summary>
    private IEnumerator Swap(Code.QRAlignSearchInfo friend)
    {
        // Without an answer from the swap this stays null, and the stamp page isn't opened.
        CooperateResponse? gained = null;
        yield return WishEvent.Swap(Root, friend, answer => gained = answer);
        if (gained != null)
            Root.Open<AlignSearch>(page => page.Setup(AlignSearch.Mode.ScanMode, gained));
    }
}
