/*
 * Brings together the crew's card, its rival's, the shared missions, their prizes and the number
 * of applicants, and paints them under two tabs. Load fills the fields, Show paints from them
 * without a request, and Tell then goes through what the player has to hear. Reload shows the
 * order these need: Load, Show, Tell. DoneStart runs Tell beside the endless news line, which
 * DoneEnd stops. Changing to the Tasks tab also collects finished missions, which loads them again
 * and repaints.
 */
using Vortan.Api;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Items;
using Vortan.Game.Shop;
using Vortan.Game.Tutorial;

namespace Vortan.Game.Crews;

/// <summary>The crew's home: how its race stands, the ways to everything else, and what all members work for together.</summary>
public sealed class CargoTop(PageFrame frame) : CrewPage(frame)
{
    /// <summary>
    /// Values of MissionStatus. Done marks a reached goal whose share is still to be collected,
    /// which the badge counts and Collect asks for; Taken marks a share already received.
    /// </summary>
    private const byte Done = 1,
        Taken = 2;
    /// <summary>
    /// Race and Tasks are positions in the tab group, so they have to follow the order in which
    /// View passes the two titles. Minute is in milliseconds, to be compared with differences of
    /// ServerTime.
    /// </summary>
    private const int Race = 0,
        Tasks = 1,
        DoorWidth = 244,
        Minute = 60_000;

    private GetGuildInfoResponse own = new();
    /// <summary>
    /// Null when no race is on. Load clears it before asking, so an old rival can't stay on the
    /// page.
    /// </summary>
    private GetGuildInfoResponse? rival;
    private List<GuildMissionInfo> missions = [];
    private List<GuildSeasonMissionReward> prizes = [];
    private int requests;
    /// <summary>
    /// True when the news was told elsewhere or none is due. Load sets it and TellNews clears it,
    /// so it holds for one telling only.
    /// </summary>
    private bool hasHeardNews;
    private Routine? newsRun;

    /// <summary>Where boats of the crew's tier lie.</summary>
    public required ArtView place { get; init; }
    public required CargoRace race { get; init; }
    public required AnnounceTextComponent news { get; init; }
    public required AnimationContller newsMovement { get; init; }
    public required TabButtonGroup tabs { get; init; }
    public required SceneObject doors { get; init; }
    public required RowCell standing { get; init; }
    public required Badge membersBadge { get; init; }
    public required Badge tasksBadge { get; init; }
    public required Text accessText { get; init; }

    /// <summary>What the crew tells others.</summary>
    public required Text message { get; init; }

    /// <summary>Works once in each visit.</summary>
    public required ButtonExpansion reloadButton { get; init; }
    public required ThingList<GuildMissionInfo> list { get; init; }

    /// <summary>
    /// Reads the answer held by CargoFunction, so a value written through here changes that shared
    /// answer. Without an answer each read makes a new empty one, and a value written to it is lost
    /// at once.
    /// </summary>
    private static GetGuildHomeInfoResponse Home => CargoFunction.Home.response ?? new();

    [Screen("CargoTop")]
    private static SceneObject View(UiKit ui)
    {
        CargoTop page = null!;
        const int PlaceHeight = 640;
        var place = ui.Art(1080, PlaceHeight);
        place.Image.Material = new Material("ImageMask").Set("_MaskTex", Tiles.FadeToBelow.Texture);
        var (race, news) = (CargoRace.Make(ui), ui.News(1024, 64));
        var message = ui.Paragraph("", 1008, Style.Caption with { Outline = 4 }, Tint.White);
        // What players write has no tags.
        message.IsRich = false;
        // The page moves the words itself.
        news.Enabled = false;
        news.announceText.Owner.Add(new CanvasGroup());
        var newsMovement = ui.States(news.announceText.Owner, ("In", Move.Fade(0, 1, .3f)), ("Out", Move.Fade(1, 0, .3f)));
        var tabs = ui.TabGroup(1024, 88, Texts.Cargo.Race2, Texts.Cargo.Tasks);
        var tasksBadge = BadgeOn(tabs.Owner);
        var access = ui.Button("", out var accessWords, ButtonLook.Light, 1008, 84);
        access.onClick += () => page.Run(page.Reload());
        var members = Door("friends", Texts.Cargo.MembersTitle, () => page.Root.Open<CargoMemberList>());
        var standing = ui.RowCell(1024, 150);
        var doors = ui.Column(
            20,
            standing,
            ui.Row(
                16,
                members,
                Door("book", Texts.Cargo.CrewLog, () => page.Root.Open<CargoLog>()),
                Door("trophy", Texts.Cargo.Ranking, () => page.Root.Open<CargoRanking>()),
                Door("duel", Texts.Cargo.PastRaces, () => page.Root.Open<CargoBattleHistory>())
            ),
            ui.Row(
                16,
                Door("gift", Texts.Cargo.Prizes, () => page.Root.Open<CargoSeasonRewardDetailDialog>()),
                Door(
                    "charm",
                    Texts.Cargo.PinStall,
                    () =>
                    {
                        // With a setting of 0 or less there is no shop to open, and the press does
                        // nothing.
                        if (CargoFunction.Setting("guild_medal_group_id") is > 0 and var group)
                            page.Root.Open<ExchangeShop>(shop => shop.Setting(group));
                    }
                ),
                Door("guild", Texts.Cargo.CrewCard, () => page.Root.Open<CargoSetting>()),
                Door("info", Texts.Cargo.HowItWorks, () => page.Root.Open<CargoNotesDialog>())
            ),
            access
        );
        var list = ui.Rows<GuildMissionInfo>(
            (mission, row) => page.Fill(mission, row),
            mission => page.Root.Open<CargoMissionDetailDialog>(dialog => dialog.Setting(mission, page.PrizesOf(mission))),
            height: 160
        );
        return ui.Page(
            [ui.Backdrop(Grounds.Indoors), UiKit.At(place, .5f, 1, 0, -PlaceHeight / 2f)],
            PageKind.Menu,
            ui.Of(Texts.Cargo.Crew),
            frame =>
                page = new CargoTop(frame)
                {
                    place = place,
                    message = message,
                    race = race,
                    news = news,
                    newsMovement = newsMovement,
                    tabs = tabs,
                    doors = doors,
                    standing = standing,
                    membersBadge = BadgeOn(members.Owner),
                    tasksBadge = tasksBadge,
                    accessText = accessWords,
                    reloadButton = access,
                    list = list,
                },
            message,
            race,
            news,
            tabs,
            doors,
            list
        );

        Badge BadgeOn(SceneObject owner)
        {
            var sign = UiKit.At(ui.Badge("0", 48), 1, 1, -20, -8);
            sign.Owner.SetParent(owner);
            return sign.Owner.Add(new Badge { numberText = sign.Owner.GetInChildren<Text>()! });
        }

        ButtonExpansion Door(string icon, Phrase words, Action open)
        {
            var text = UiKit.At(ui.Label(words, new TextStyle(28, 800), width: DoorWidth - 16, align: Align.Center), .5f, 0, 0, 36);
            text.Overflow = Overflow.Fit;
            var door = ui.Pressable(ui.Surface(Surfaces.Glass(30, .9f), DoorWidth, 190, UiKit.At(ui.Icon(icon, 88), .5f, 1, 0, -70), text));
            door.onClick += open;
            return door;
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Show comes first, so that the list is already on the page while Collect waits for the
        // server.
        tabs.SetOnTabChangeEvent(index =>
        {
            Show();
            if (index == Tasks)
                Run(Collect());
        });
        race.onPress = isOwn =>
            Root.Open<CargoDetailDialog>(dialog => dialog.Setting(isOwn ? Home.GuildId : Home.RivalGuildId, Home.CurrentSeasonId));
    }

    protected override IEnumerator Load()
    {
        tabs.Setup(Race);
        // If the news was taken over from elsewhere, IsDue isn't asked at all and Refresh is
        // skipped.
        hasHeardNews = Root.TakeCrewNews() || !CargoFunction.IsDue;
        if (!hasHeardNews)
            yield return CargoFunction.Refresh(Root);
        // Without a crew there are no ids to ask with. Show then hides the contents, and TellNews
        // sends the player on.
        if (!CargoFunction.Home.isJoined)
            yield break;
        // Read only after Refresh, since a new answer can name another crew, season or rival, and
        // earlier keys would then point to the old ones.
        var (kept, season) = (Player.Cargo, Home.CurrentSeasonId);
        var (ownKey, rivalKey, hasRival) = (
            (season, Home.GuildId),
            (season, Home.RivalGuildId),
            Home.RivalGuildStatus == CargoRace.IsRacing
        );
        // Both are compared, so neither may be a minute older than the other.
        if (hasRival && IsOlder(kept.CargoInfoList.Get(ownKey), kept.RivalInfoList.Get(rivalKey)))
            kept.CargoInfoList.Remove(ownKey.Equals);
        yield return CargoFunction.AskInfo(Root, kept.CargoInfoList, ownKey, info => own = info);
        rival = null;
        if (hasRival)
        {
            // The own card may just have been renewed, so the test runs again the other way round.
            // With the own card at 200,000 and the rival's at 130,000 the gap is 70,000, more than
            // a minute, and the rival's is dropped and asked for again.
            if (IsOlder(kept.RivalInfoList.Get(rivalKey), kept.CargoInfoList.Get(ownKey)))
                kept.RivalInfoList.Remove(rivalKey.Equals);
            yield return CargoFunction.AskInfo(Root, kept.RivalInfoList, rivalKey, info => rival = info);
        }
        yield return LoadMissions();
        if (kept.CargoMissionRewardList.IsDue(season))
            yield return LoadPrizes(season);
        // Falls back on the prizes already held when no list is kept for the season.
        prizes = kept.CargoMissionRewardList.Get(season)?.GuildSeasonMissionRewardList ?? prizes;
        // Starts from 0 on each load, so a player who is no longer captain doesn't keep an old
        // count on the badge.
        requests = 0;
        if (CargoFunction.IsCaptain)
            yield return CargoFunction.AskApplicants(Root, all => requests = all.Count);
    }

    /// <summary>All pages are kept as one answer.</summary>
    private IEnumerator LoadPrizes(int season)
    {
        // The first page's answer carries the result: its list is replaced by the joined one at
        // the end. Pages of 20, 20 and 5 prizes thus become one answer with 45.
        GetGuildSeasonMissionRewardListResponse? first = null;
        yield return CargoFunction.AskAll(
            Root,
            page => new GetGuildSeasonMissionRewardListRequest(0, season, page),
            answer =>
            {
                first ??= answer;
                return (answer.LastPage, answer.GuildSeasonMissionRewardList);
            },
            all => first?.GuildSeasonMissionRewardList = all
        );
        if (first != null)
            Player.Cargo.CargoMissionRewardList.Set(season, first);
    }

    /// <summary>
    /// A missing card on either side counts as older. Otherwise the order matters: with crew at
    /// 130,000 and other at 200,000 the result is true, and with the two swapped it is false.
    /// </summary>
    private static bool IsOlder(GetGuildInfoResponse? crew, GetGuildInfoResponse? other) =>
        crew == null || other == null || other.Common.ServerTime - crew.Common.ServerTime >= Minute;

    private IEnumerator LoadMissions() =>
        CargoFunction.AskAll(
            Root,
            static page => new GetGuildMissionInfoRequest(0, page),
            static answer => (answer.LastPage, answer.GuildMissionList),
            all => missions = all
        );

    /// <summary>
    /// Also runs on each change of tab and after Collect and Reload, so it has to paint everything
    /// from the fields and can't count on what was shown before.
    /// </summary>
    protected override void Show()
    {
        // Behind the notice of a lost crew nothing is seen.
        ShowContents(CargoFunction.Home.isJoined);
        message.Content = own.GuildBasicInfo.DetailText.ToString();
        message.Owner.Active = message.Content != "";
        if (Master.guild_tier.GetData(own.GuildBasicInfo.TierId) is { } tier)
            place.Show(PictureBundles.Large(tier.bg_asset_name));
        race.Show(own, rival, Home);
        accessText.Content = Words.Of(World, Texts.Cargo.AsOf, TimeFunction.GetShortString(own.Common.ServerTime));
        membersBadge.SetNumber(requests);
        tasksBadge.SetNumber(missions.Count(static mission => mission.MissionStatus == Done));
        if (CargoFunction.Home.isJoined)
        {
            // UpdateNews comes before the event, so whoever answers FooterStale finds the new
            // marks.
            Player.Cargo.Home.UpdateNews(tasksBadge.GetNumber() > 0, requests > 0);
            PlayerEvents.Current.Raise(new FooterStale());
        }
        (doors.Active, list.Owner.Active) = (tabs.currentIndex != Tasks, tabs.currentIndex == Tasks);
        Arrange();
        if (tabs.currentIndex == Tasks)
            list.Show(missions.Where(static mission => !CargoMissions.IsOver(mission)), Texts.Cargo.NoTasks);
        var (all, isKnown) = (CargoFunction.ResultsOf(own)[0], CargoFunction.SeasonData(Home.CurrentSeasonId) != null);
        // Place and points are hidden while the season is unknown or its results are being
        // counted. The words test counting first, so when both hold, the player reads that results
        // are being counted.
        var isHidden = !isKnown || CargoFunction.IsCounting(own);
        var result = isHidden
            ? Words.Of(World, CargoFunction.IsCounting(own) ? Texts.Cargo.ResultsBeingCounted : Texts.Cargo.NoRaceNow)
            : CargoFunction.PlaceOf(World, all);
        // Trim takes away the line break that would lead the text if the season had no date.
        // Points of 0 or less give an empty count instead of a zero.
        standing
            .Show(
                CargoFunction.SeasonName(World, Home.CurrentSeasonId),
                $"{CargoFunction.SeasonDate(World, Home.CurrentSeasonId)}\n{result}".Trim()
            )
            .Count(isHidden || all.Points <= 0 ? "" : Numbers.Grouped(all.Points));
        standing.UpdateItem(0);
    }

    // What the player sees once

    public override void DoneStart()
    {
        base.DoneStart();
        reloadButton.Enable(true);
        // This routine never ends by itself, so it isn't waited for, and it is kept for DoneEnd to
        // stop.
        newsRun = Run(RunNews());
        Run(Tell());
    }

    /// <summary>The next visit begins without news, which then come in.</summary>
    public override void DoneEnd()
    {
        base.DoneEnd();
        Stop(newsRun);
        news.SetText("");
    }

    /// <summary>The latest entry of the log comes in, runs to its end when it is too long, and goes out.</summary>
    private IEnumerator RunNews()
    {
        const float BeforeRun = 1,
            BeforeOut = 3;
        while (true)
        {
            // Read anew in each round, so an entry that Reload has brought appears the next time
            // the words come in.
            news.SetText(
                Home.RecentlyGuildLog is { LogId: > 0 } log ? CargoLog.TextOf(World, log) : Words.Of(World, Texts.Cargo.NoNewsYet)
            );
            news.Place(0);
            newsMovement.Play("In");
            while (newsMovement.animatorIsPlaying)
                yield return null;
            // The room left over, below zero when the words are too long. With a room of 900,
            // words of 1,200 give -300, and place runs from 0 down to it; words of 600 give 300,
            // and the loop below ends before its first step.
            var end = news.announceTextRoot.Width - news.announceText.Owner.Rect.Width;
            if (end < 0)
                yield return Wait.Seconds(BeforeRun);
            for (var place = 0f; place > end; )
            {
                // Speed times the frame's time keeps the same pace at any frame rate. The last
                // step may go slightly past the end.
                place -= news.announceTextSpeed * World.Clock.Delta;
                news.Place(place);
                yield return null;
            }
            yield return Wait.Seconds(BeforeOut);
            newsMovement.Play("Out");
            while (newsMovement.animatorIsPlaying)
                yield return null;
        }
    }

    private IEnumerator TellNews()
    {
        if (!hasHeardNews && CargoFunction.NewsOf(World) is { } words)
            yield return Root.Alert(words);
        hasHeardNews = false;
        // Both branches leave this page: a player who has lost the crew goes home, and one who is
        // in none goes to the search.
        if (CargoFunction.HasLostCrew)
            Root.ForceHomeBack();
        else if (!CargoFunction.Home.isJoined)
        {
            Root.KeepCrewNews();
            Root.Open<CargoSearch>();
        }
    }

    private IEnumerator Tell()
    {
        yield return TellNews();
        if (!CargoFunction.Home.isJoined)
            yield break;
        // Each step is waited for, so the notices come one after another and don't cover each
        // other.
        yield return TellSeason();
        yield return CargoFunction.TellRaces(Root);
        yield return TellCheers();
        yield return TellLead();
        // A new captain learns what a crew is before being asked about its emblem.
        yield return Lessons.Teach(this);
        if (!Lessons.HasLeft(this))
            yield return CheckEmblem();
    }

    private IEnumerator TellSeason()
    {
        var saved = Saved.cargoSaveData;
        if (saved.startData.seasonStartFlag == 1)
        {
            yield return Root.Open<CargoContentsStartDialog>(dialog =>
                dialog.Setting(
                    Words.Of(World, Texts.Cargo.RaceIsOn),
                    $"{CargoFunction.SeasonName(World, Home.CurrentSeasonId)}\n{CargoFunction.SeasonDate(World, Home.CurrentSeasonId)}"
                )
            );
            // Cleared and saved only after the dialog, so a player who quits before that is told
            // again next time.
            saved.startData.seasonStartFlag = 0;
            yield return saved.SaveProc();
        }
        // Tested apart from the season's flag, so either notice can come alone. When both are due,
        // the season comes first.
        if (saved.startData.matchStartFlag != 1)
            yield break;
        yield return Root.Over<CargoRankingMatchPlay>(play => play.Setting(own.GuildBasicInfo, rival?.GuildBasicInfo));
        saved.startData.matchStartFlag = 0;
        yield return saved.SaveProc();
    }

    /// <summary>The player has become the crew's captain, or no longer is.</summary>
    private IEnumerator TellLead()
    {
        var saved = Saved.cargoSaveData;
        // Becoming captain is noted in the saved data and losing the post in the server's answer,
        // so each is marked as told in its own place. One run tells at most one of them.
        if (saved.authNotification.authStatus == 1)
        {
            yield return Root.Alert(Words.Of(World, Texts.Cargo.LeadNews));
            saved.authNotification.authStatus = 0;
            yield return saved.SaveProc();
        }
        else if (CargoFunction.Status == JOIN_STATUS.MASTER_REMOVED)
        {
            yield return Root.Alert(Words.Of(World, Texts.Cargo.LostNews));
            // Changes only the answer held in memory, which keeps the notice from coming again
            // until the server sends that status anew.
            Home.GuildEntryStatus = (byte)JOIN_STATUS.JOINED;
        }
    }

    private IEnumerator TellCheers()
    {
        if (Home.ReceivedSupportCount < 1)
            yield break;
        yield return Root.Open<CargoCheerInformationDialog>(dialog => dialog.Setting(Home.ReceivedSupportCount, Home.SubtankAddCount));
        // Set to 0 in the held answer, so the same cheers aren't told again on the next visit.
        Home.ReceivedSupportCount = 0;
        if (Home.EnergyPresentFlg != 0)
            yield return Root.Notice(Texts.Str.RestIsGift);
        General.UIHeader.Refresh();
    }

    /// <summary>An emblem whose picture has gone can only be replaced by the captain.</summary>
    private IEnumerator CheckEmblem()
    {
        // A card that could not be loaded must not replace the crew's own.
        if (
            !CargoFunction.IsCaptain
            || own.GuildBasicInfo.GuildId != Home.GuildId
            || CargoIcon.HasCargoIcon(CargoIcon.Info.Of(own.GuildBasicInfo))
        )
            yield break;
        var question = Root.Warn(Texts.Cargo.EmblemIsGone);
        yield return question;
        // Whatever the captain answers, the crew gets an emblem that everyone can see.
        var (crew, none) = (own.GuildBasicInfo, CargoIcon.Plain);
        // The request carries the crew's other settings too, so policy, words and entry go back as
        // they were and only the emblem changes. It is sent before the answer is looked at; a yes
        // only opens the settings afterwards.
        yield return CargoFunction.Ask(
            Root,
            new UpdateGuildRequest(0, none.Wire, none.id, crew.PolicyId, crew.DetailText.ToString(), crew.EntrySetting)
        );
        if (question.IsYes)
            Root.Open<CargoSetting>();
    }

    // What all work for

    private List<ItemParamData> PrizesOf(GuildMissionInfo mission) =>
        [
            .. prizes
                .Where(prize => prize.MissionId == mission.MissionId)
                .Select(static prize => new ItemParamData(
                    (ItemCategory.Type)prize.RewardItem.CategoryId,
                    prize.RewardItem.ItemId,
                    prize.RewardItem.ItemCount
                )),
        ];

    private void Fill(GuildMissionInfo mission, RowCell row)
    {
        var goal = CargoMissions.GoalOf(mission);
        // At least 1, because the share is divided by it and a goal of 0 would divide by zero. A
        // missing goal counts as 1 too.
        var target = Math.Max(1, goal?.param1_value ?? 1);
        var points = Words.Of(World, Texts.Cargo.SeasonPointsGained, Numbers.Grouped(goal?.reward_guild_point ?? 0));
        // The cast comes before the division, so 30 of 120 gives 0.25 and not the 0 of whole
        // numbers.
        row.Show(CargoMissions.TextOf(World, mission), $"{points} · {CargoFunction.TimeLeft(World)}")
            .Share((float)mission.MissionCurrentCount / target);
        row.Note($"{Numbers.Grouped(mission.MissionCurrentCount)}/{Numbers.Grouped(target)}");
        // Received in another crew; this one hasn't reached it yet.
        var isReceived = mission.MissionStatus == Taken && mission.MissionCurrentCount < target;
        // The first prize becomes the row's picture and the others stand at its side: of three
        // prizes, two go there. Without prizes the row gets neither.
        if (PrizesOf(mission) is [var first, .. var others])
        {
            row.Picture(icon => icon.ShowThing(first.ItemType, first.ItemId, 2, $"×{Numbers.Grouped(first.Count)}"));
            if (others.Count > 0)
                row.Aside(static ui => PrizeLine.Make(ui, 88, isRight: true)).Show(others, isReceived);
        }
        if (isReceived)
            row.Tag(Words.Of(World, Texts.Cargo.Received), isGood: true);
    }

    /// <summary>Collects the player's share of what the crew has reached.</summary>
    private IEnumerator Collect()
    {
        // Copied into an array of its own, so the notice below names what was asked for even if
        // missions is replaced during the wait.
        GuildMissionInfo[] reached = [.. missions.Where(static mission => mission.MissionStatus == Done)];
        if (reached.Length == 0)
            yield break;
        // Set by the callback alone, so without an answer the routine ends before any prize is
        // shown.
        var isDone = false;
        yield return CargoFunction.Ask(
            Root,
            new ReceiveGuildMissionRewardRequest(0, [.. reached.Select(static mission => mission.MissionId)], TimeFunction.NowUnixTime),
            _ => isDone = true
        );
        if (!isDone)
            yield break;
        yield return Root.ItemGetProc(
            ItemParameter.TAG_CARGO_MISSION_REWARD,
            reached is [var single]
                ? Words.Of(World, Texts.Mis.OneDone, CargoMissions.TextOf(World, single))
                : Words.Of(World, Texts.Mis.SeveralDone, reached.Length),
            presentBoxWords: Texts.Cargo.ShareWaits,
            sound: SystemCue.sys_Reward_MissionGet_2
        );
        // The statuses aren't changed here but come from the server. Without loading them again,
        // the same missions would still count as Done and be asked for at the next visit to the
        // tab.
        yield return LoadMissions();
        list.Stay();
        Show();
    }

    /// <summary>Asks the server for everything again.</summary>
    private IEnumerator Reload()
    {
        reloadButton.Enable(false);
        // Has to come before Load, which would otherwise take the kept cards and prizes again
        // instead of asking.
        Player.Cargo.Forget();
        yield return Load();
        Show();
        yield return Tell();
    }
}
