/*
 * Connects the home buttons to their screens and refreshes what they show. OnCreate attaches the
 * handlers, which lead to other screens or dialogs or let the fighter answer. SetUpHomeButton,
 * UpdateBadge and UpdateNewCMMovie read the present state anew and can be called repeatedly, as
 * UnlockCheck does with the first of them after new modes are announced. A mode's scene tag serves
 * both for the way there and for the question whether it is locked.
 */
using Vortan.Game.Fighters;
using Vortan.Game.Menus;
using Vortan.Game.Shop;
using Vortan.Game.Wishes;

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

    /// <summary>
    /// Counts the touches; PlayVoice takes it modulo the four answers, so the fifth touch gives the
    /// first answer again.
    /// </summary>
    private int answered;

    protected override void OnCreate()
    {
        base.OnCreate();
        AddWaysOut();
        storyButton.Button.onClick += () =>
        {
            // The way out is chosen before the visit starts, because MakeWay needs the entered
            // tile to know to which side each of the others leaves.
            LeaveThrough(storyButton, OutStory);
            Go(storyButton.SceneTag);
        };
        // LeaveThrough is handed over as a callback here, so it is left to EventActionProc whether
        // and when the tile counts as entered.
        foreach (var (mode, movement) in new[] { (eventButton, OutStory), (onlineButton, OutOnline) })
            mode.Button.onClick += () =>
                Go(() => Root.EventActionProc(SceneRoot.ActionType.ChangeScene, mode.SceneTag, () => LeaveThrough(mode, movement)));
        foreach (var corner in (Corner[])[missions, presents, passes, movies])
            corner.Button.onClick += () => Go(corner.SceneTag);
        news.Button.onClick += OpenInfo;
        alignButton.button.onClick += () => Run(ChangeToAnniversaryEvent());
        tournamentMessageButton.onClick += () => Run(OpenTournamentMessageDialog());
        banners.onGo = banner => Run(Root.EventActionProc((SceneRoot.ActionType)banner.ActionType, banner.ActionInfo.ToString()));
        voiceRay.onClick += PlayVoice;
        voiceRay.onLongPress += () => Root.OpenDetailedScene(characterId);
    }

    private void Go(string sceneTag) => Go(() => Root.Visit(sceneTag));

    private void Go(Func<IEnumerator> way) => Run(way());

    private IEnumerator ChangeToAnniversaryEvent()
    {
        // Without an event the end date is null, and a comparison with null is false, so the event
        // counts as over.
        if (TimeFunction.NowUnixTime < Player.Align.GetCooperateEvent?.EndDate)
        {
            yield return Root.Go(BackSceneInfo.To<AlignMenuDialog>(), SceneRoot.SceneChangeProductionType.None);
            yield break;
        }
        yield return Root.Notice(Texts.Hom.IsOver);
        Root.ForceTitleBack();
    }

    private void OpenInfo()
    {
        Run(Root.OpenInfomationList(isMission: true));
    }

    private void PlayVoice()
    {
        var (motion, call) = answers[answered++ % answers.Length];
        figure.Play(motion, thenLoop: "HomeIdle");
        figure.Say(call);
    }

    /// <summary>Which of the three tiles are still locked, and what goes on elsewhere.</summary>
    private void SetUpHomeButton()
    {
        Show(storyButton, BuffFunction.GameMode.MainStory);
        Show(eventButton, BuffFunction.GameMode.EventStory);
        Show(onlineButton, BuffFunction.GameMode.RatingBattle);
        eventButton.Button.seType = IsSettled ? ButtonExpansion.SeType.DesideXL : ButtonExpansion.SeType.None;
        alignButton.Setup(isAlignOpen);
        banners.Setup([.. Player.Notification.EventBannerList]);
    }

    /// <summary>With events begins what is for players who come back, such as news.</summary>
    private bool IsSettled => !Root.IsShut(eventButton.SceneTag);

    private void Show(Mode mode, BuffFunction.GameMode bonuses)
    {
        // Null means that nothing bars the way; any other text is the condition to show on the
        // tile.
        var lockedWords = Root.WhatOpensPlace(mode.SceneTag);
        var isOpen = lockedWords == null;
        // A locked tile answers too, to say what opens it.
        if (isOpen)
            mode.Button.Active(isForce: true);
        else
            mode.Button.Disable(isRayActive: true, isLock: true);
        mode.Button.raycastField!.Color = Style.Color(isOpen ? Tint.White : 0x9A8CC4);
        mode.Lock.Content = lockedWords ?? "";
        // A locked tile gets an empty list, so it promises no bonus that the player cannot use
        // yet.
        mode.Bonus.Setup(isOpen ? BuffFunction.GetBuffNameList(World, bonuses) : []);
    }

    private void UpdateBadge()
    {
        presents.Badge.SetNumber(Player.Notification.PresentBadge);
        missions.Badge.SetNumber(Player.Notification.NotificationStatus.MissionCount);
        passes.Badge.SetNumber(VipRewardData.CountReceivable());
    }

    private void UpdateNewCMMovie()
    {
        var films = MovieList.New.ToArray();
        // A live film takes precedence: one live film among three new ones shows only the live
        // mark, and no films at all hide both.
        var isLive = Array.Exists(films, static film => film.live_flag == 1);
        (newStreamingButton.Active, newLiveStreamingButton.Active) = (films.Length > 0 && !isLive, isLive);
        foreach (var mark in new[] { newStreamingButton, newLiveStreamingButton })
            if (mark.Active)
                mark.Get<AnimationContller>()!.Play("loop", isLoop: true);
    }

    public override void LanguageChanged()
    {
        base.LanguageChanged();
        // Without player data or a chosen fighter there is nothing to fill in again, so only the
        // base class handles the change.
        if (UserDataRoot.IsExist && characterId != NoCharacter)
            Initialize();
    }
}
