using Vortan.Game.Fighters;
using Vortan.Game.LoginBonus;
using Vortan.Game.Menus;
using Vortan.Game.Shop;
using Vortan.Game.Stories;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Home;

// What the buttons show, and where they lead.
public sealed partial class Home
{
    /// <summary>Wren says something else each time.</summary>
    private static readonly (string Motion, FigureCall Call)[] answers =
    [
        ("HomeGreet", FigureCall.Cheer),
        ("HomeTalk", FigureCall.Breath),
        ("HomeCheer", FigureCall.Cheer),
        ("HomeGreet", FigureCall.Dash),
    ];

    private const float MessageTime = 7;

    /// <summary>One for each part of the day, from the morning on.</summary>
    private const int FirstGreeting = 120;

    private int answered;
    private string[] headlines = [];

    /// <summary>The log-in after which the headlines were read: another day has others.</summary>
    private long newsOf;

    private Routine? messages,
        going;

    private static OriginalMasterData Master => DataBaseRoot.Original;

    protected override void OnCreate()
    {
        base.OnCreate();
        storyButton.Button.onClick += () => Go("StoryList");
        eventButton.Button.onClick += () => Go(() => Root.EventActionProc(SceneRoot.ActionType.ChangeScene, "StoryList_2"));
        onlineButton.Button.onClick += ChangeToMultiPlay;
        foreach (var corner in (Corner[])[missions, presents, passes, movies, friends])
            corner.Button.onClick += () => Go(corner.SceneTag);
        news.Button.onClick += OpenInfo;
        messageButton.onClick += OpenInfo;
        alignButton.button.onClick += () => Run(ChangeToAnniversaryEvent());
        tournamentMessageButton.onClick += () => Run(OpenTournamentMessageDialog());
        post.button.onClick += OpenPost;
        post.onArrived = () => Run(MeetNewDay());
        recommendBannerManager.button.onClick += () => Run(OpenWaiting());
        banners.onGo = banner => Run(Root.EventActionProc((SceneRoot.ActionType)banner.ActionType, banner.ActionInfo.ToString()));
        voiceRay.onClick += PlayVoice;
        voiceRay.onLongPress += () => Root.OpenDetailedScene(characterId);
    }

    /// <summary>Lets the player choose what tomorrow's post shall bring.</summary>
    internal static void OpenPost()
    {
        var root = SceneRoot.Instance;
        if (UserData.Login.IsCheckDue)
            root.ComeHome();
        else
            root.Run(
                root.Visit("LoginBonusFlow", () => ((LoginBonusFlow)root.activeScene!).Setting(isAllreadyCheck: true, isResetting: true))
            );
    }

    /// <summary>Any answer of the server tells its time, and with it that another day has begun.</summary>
    private IEnumerator MeetNewDay()
    {
        yield return Server.GetNotificationStatus();
        post.Setup();
    }

    /// <summary>What has been seen or chosen then waits no more.</summary>
    private IEnumerator OpenWaiting()
    {
        yield return recommendBannerManager.OnSelected();
        if (Root.activeScene == this)
            recommendBannerManager.Setting(Root);
    }

    private void Go(string sceneTag) => Go(() => Root.Visit(sceneTag));

    /// <summary>Something may still be opening or asked for: the way begins as soon as the player is free.</summary>
    private void Go(Func<IEnumerator> way)
    {
        Stop(going);
        going = Run(Root.LeadOn(way));
    }

    private void ChangeToMultiPlay()
    {
        if (IsOpen(Unlock.PVP_BATTLE))
            Go("OnlineBattleTop");
        else
            Run(Root.OpenUnlockDialog(Unlock.PVP_BATTLE));
    }

    private IEnumerator ChangeToAnniversaryEvent()
    {
        if (TimeFunction.NowUnixTime < UserData.Align.GetCooperateEvent?.EndDate)
        {
            yield return Root.Visit("AlignMenuDialog");
            yield break;
        }
        isAlignOpen = false;
        ShowCorners();
        yield return Root.Notice(Words.Of(World, Texts.Hom.IsOver));
    }

    private void OpenInfo()
    {
        isReadInfo = true;
        news.Badge.SetNumber(0);
        Run(Root.OpenInfomationList(isMission: true));
    }

    private void PlayVoice()
    {
        var (motion, call) = answers[answered++ % answers.Length];
        figure.Play(motion, thenLoop: "HomeIdle");
        figure.Say(call);
    }

    /// <summary>What goes on behind the three tiles, which are still locked, and what goes on elsewhere.</summary>
    private void SetUpHomeButton()
    {
        Show(storyButton, null, BuffFunction.GameMode.MainStory, StoryWords.NextEpisode(World) ?? Words.Of(World, Texts.Hom.AllRead));
        Show(
            eventButton,
            StoryFunction.GetEventFastestUnlockTab(),
            BuffFunction.GameMode.EventStory,
            IsSettled ? StoryFunction.EventWords(World) : ""
        );
        Show(onlineButton, Unlock.PVP_BATTLE, BuffFunction.GameMode.RatingBattle, Words.Of(World, Texts.Hom.RingOpen));
        ShowCorners();
        banners.Setup([.. UserData.Notification.EventBannerList.Where(banner => !Root.IsShut(banner.ActionInfo.ToString()))]);
    }

    /// <summary>With events begins what is for players who come back, such as news.</summary>
    private static bool IsSettled => IsOpen(StoryFunction.GetEventFastestUnlockTab());

    /// <summary>With the first guest comes the place where he can be seen again.</summary>
    private static bool HasMovies => IsToldOfMovies || SceneRoot.HasHadGuest;

    internal static bool IsToldOfMovies => IsAfter("movies_after_story");

    /// <param name="setting">Names the stage that opens it.</param>
    private static bool IsAfter(string setting) => StoryFunction.Mine.IsCleared(Master.common_setting.Number(setting));

    private void ShowCorners()
    {
        passes.Button.Owner.Active = IsAfter("passes_after_story") || VipRewardData.CountReceivable() > 0;
        movies.Button.Owner.Active = HasMovies;
        alignButton.Setup(isAlignOpen && IsAfter("stamps_after_story"));
    }

    /// <param name="part">What the tile leads to. Null is open from the beginning.</param>
    private void Show(Mode mode, Unlock? part, BuffFunction.GameMode bonuses, string detail)
    {
        var isOpen = part is not { } locked || IsOpen(locked);
        // A locked tile answers too, to say what opens it.
        if (isOpen)
            mode.Button.ResetAnimation();
        else
            mode.Button.Disable(isRayActive: true, isLock: true);
        mode.Button.raycastField!.Color = Style.Color(isOpen ? Tint.White : 0x9A8CC4);
        mode.Detail.Content = isOpen ? detail : Root.WhatOpens(part!.Value);
        mode.Bonus.Setup(isOpen ? BuffFunction.GetBuffNameList(World, bonuses) : []);
    }

    private void UpdateBadge()
    {
        presents.Badge.SetNumber(UserData.Notification.PresentBadge);
        missions.Badge.SetNumber(UserData.Notification.NotificationStatus.MissionCount);
        passes.Badge.SetNumber(VipRewardData.CountReceivable());
    }

    private void UpdateNewCMMovie()
    {
        var films = MovieList.New.ToArray();
        var isLive = Array.Exists(films, static film => film.live_flag == 1);
        var isShown = movies.Button.Owner.Active;
        var isNew = films.Length > 0 || SceneRoot.NextIntroduction != null;
        (newStreamingButton.Active, newLiveStreamingButton.Active) = (isShown && isNew && !isLive, isShown && isLive);
    }

    public override void LanguageChanged()
    {
        base.LanguageChanged();
        if (messages == null)
            return;
        Initialize();
        Stop(messages);
        headlines = [];
        messages = Run(ShowMessages());
    }

    /// <summary>A word for the hour of the day, and then what is pinned up, in turn.</summary>
    private IEnumerator ShowMessages()
    {
        var greeted = DayTimes.Now;
        void Greet() => messageLine.SetText(Words.Of(World, Kind.HOM, FirstGreeting + (int)greeted, UserData.common.name));
        Greet();
        if (newsOf != UserData.Login.LastLoginCheckTime)
            (newsOf, headlines, isReadInfo) = (UserData.Login.LastLoginCheckTime, [], false);
        if (headlines.Length == 0)
            yield return InformationFunction.GetJson(
                World,
                found => ShowNews([.. (found ?? []).Where(static notice => notice.isVisibleOnList)])
            );
        for (var i = 0; ; i++)
        {
            yield return Wait.Seconds(MessageTime);
            if (headlines.Length > 0)
                messageLine.SetText(headlines[i % headlines.Length]);
            // The sky changes while somebody stays here, and so does what is said of it.
            else if (greeted != DayTimes.Now)
            {
                greeted = DayTimes.Now;
                Greet();
            }
        }
    }

    /// <summary>On the first visit of a day the news wait to be read. Of a place that is still shut nobody is told here.</summary>
    private void ShowNews(List<InfomationData> notices)
    {
        headlines = IsSettled
            ? [.. notices.Where(notice => !Root.IsShut(notice.Place)).Take(5).Select(static notice => notice.simpleTitle)]
            : [];
        if (!isReadInfo && UserData.Login.IsNewDay && IsSettled)
            news.Badge.SetNumber(notices.Count(static notice => notice.isNew));
    }

    private static bool IsOpen(Unlock mode) => UserData.Tutorial.isGameModeUnlockClear(mode);
}
