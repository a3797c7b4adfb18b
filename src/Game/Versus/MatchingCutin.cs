/*
 * Leads the player from the search for an opponent to the start of the battle. One of the Setting
 * methods chooses where the match comes from, Load creates it, and SceneUpdate then polls its
 * state each frame and calls Show when something visible has changed. Press and Choose edit and
 * hand in the player's picks, which live in one list shared by the whole page. Every way out sets
 * isLeaving first and then runs one closing routine: Fight, TellEnd, TellFailure or the steps in
 * GoBack. Crews are fetched on the side and drawn when their answers arrive.
 */
using System.Globalization;
using Vortan.Api;
using Vortan.Battle.Btl;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Data.Save;
using Vortan.Engine.Animation;
using Vortan.Game.Battle;
using Vortan.Game.Crews;
using Vortan.Game.Fighters;
using Vortan.Game.Party;
using Vortan.Game.Profile;
using Vortan.Game.Selection;
using Vortan.Game.Stories;
using Vortan.Matches;
using Vortan.Peer.Link;
using State = Vortan.Matches.OnlineMatch.MatchState;

namespace Vortan.Game.Versus;

/// <summary>From the search for an opponent to the battle: the opponent, both teams, and the choice of three.</summary>
public sealed class MatchingCutin(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// InRing is the most fighters a side may pick. Unknown takes the place of the first number in
    /// a ghost's piece pairs, where no real value exists.
    /// </summary>
    private const int InRing = 3,
        CancelSeconds = 3,
        CrewSize = 84,
        PraiseSize = 40,
        Unknown = int.MaxValue,
        PlateHeight = 372;

    /// <summary>Seconds before the page speaks of the connection. A ghost is there in a few frames, and the words would flash.</summary>
    private const float LongMeeting = .5f;

    private const string Nameless = "NoName";

    /// <summary>Free places in the ring. Only a party that could fill it is asked about them.</summary>
    private int Free => match?.Own?.Members.Count >= InRing ? InRing - chosen.Count : 0;

    /// <summary>
    /// Holds places, that is indexes into Own.Members, in the order of choice, and the first one
    /// starts. [4, 1] means that the fifth member begins and the second follows. It is changed in
    /// place and never replaced.
    /// </summary>
    private readonly List<int> chosen = [];
    /// <summary>
    /// Keyed by crew id and not cleared by Load, so a crew that was fetched once is not asked for
    /// again.
    /// </summary>
    private readonly Dictionary<long, GuildBasicInfo> crews = [];
    /// <summary>
    /// Only prepares the match; Load calls it. Without any Setting the page looks for a casual
    /// opponent.
    /// </summary>
    private Func<OnlineMatch> begin = static () => OnlineMatch.Find(OnlineBattleType.Casual);
    private OnlineMatch? match;
    /// <summary>
    /// Null until a ghost is first shown. The marks are random, so they are kept: drawn anew, they
    /// would change with each Show.
    /// </summary>
    private (int, int)[][]? ghostPieces;
    /// <summary>
    /// isLeaving stops the polling once a way out has begun. hasChosen locks the player's picks, by
    /// button or by timeout. hasMet lets the entrance play just once for a match.
    /// </summary>
    private bool isLeaving,
        hasChosen,
        hasMet;
    /// <summary>
    /// What the page last drew. SceneUpdate compares it with Now to decide whether to draw again.
    /// </summary>
    private (State State, bool HasOpponentChosen, bool IsLongMeeting) shown;
    private float meeting;

    public required Text stateText { get; init; }
    public required NumberSprite timeText { get; init; }

    public required SceneObject waiting { get; init; }
    public required SceneObject opponentPlate { get; init; }
    public required SceneObject between { get; init; }
    public required Duellists duellists { get; init; }
    public required Text opponentName { get; init; }
    public required Text opponentRank { get; init; }
    public required Text opponentPraise { get; init; }
    public required ArtView opponentPraiseIcon { get; init; }
    public required Text opponentPower { get; init; }
    public required OnlineMatchingStatus opponentStatus { get; init; }
    public required Cmn_TitlePlate opponentTitle { get; init; }
    public required FrameIcon opponentCrew { get; init; }
    public required PartyBase opponentTeam { get; init; }
    public required SceneObject ownPlate { get; init; }
    public required Text ownName { get; init; }
    public required Text ownRank { get; init; }
    public required Text ownPraise { get; init; }
    public required ArtView ownPraiseIcon { get; init; }
    public required Text ownPower { get; init; }
    public required OnlineMatchingStatus ownStatus { get; init; }
    public required Cmn_TitlePlate ownTitle { get; init; }
    public required FrameIcon ownCrew { get; init; }
    public required PartyBase ownTeam { get; init; }

    /// <summary>The cards of the chosen fighters.</summary>
    public required DeckRow deck { get; init; }
    public required ButtonExpansion equipmentButton { get; init; }
    public required ButtonExpansion fightButton { get; init; }

    /// <summary>Both sides rush in, and their signs clash.</summary>
    public required AnimationContller[] animationController { get; init; }

    /// <summary>
    /// Before Load has run there is no match, and the way back then leads to OnlineBattleTop.
    /// </summary>
    protected override BackSceneInfo Behind =>
        match?.Type == OnlineBattleType.Tournament ? BackSceneInfo.To<OnlineTournamentTop>() : BackSceneInfo.To<OnlineBattleTop>();

    [Screen("MatchingCutin")]
    private static SceneObject View(UiKit ui)
    {
        // The handlers below capture this variable while it is still null. It gets its value when
        // ui.Page calls the factory at the end, so none of them may run before that.
        MatchingCutin page = null!;
        var (state, time) = (ui.Label("", Style.Name, Tint.White, 1000, Align.Center), ui.Digits(0, Style.Number, Tint.Lime, 1000));
        state.Overflow = Overflow.Fit;
        var waiting = ui.Node("waiting", 1024, 330, UiKit.At(ui.FlyingKite(), .5f, .5f)).Add(new OpenSky()).Owner;
        ui.AnswerFlicks(waiting);
        var (opponentName, ownName) = (ui.Label("", Style.Name, Tint.White, 320), ui.Label("", Style.Name, Tint.White, 320));
        var (opponentRank, ownRank) = (
            ui.Label("", Style.Cell, Tint.Gold, 320, Align.Right),
            ui.Label("", Style.Cell, Tint.Gold, 320, Align.Right)
        );
        opponentName.Overflow = ownName.Overflow = opponentRank.Overflow = ownRank.Overflow = Overflow.Fit;
        var (theirPraise, ourPraise) = (
            ui.Label("", Style.Caption, Tint.White, 320, Align.Right),
            ui.Label("", Style.Caption, Tint.White, 320, Align.Right)
        );
        // These two get no position here, because their place depends on the width of the words.
        // ShowPraise sets it.
        var (theirPraiseIcon, ourPraiseIcon) = (ui.Art(PraiseSize, PraiseSize), ui.Art(PraiseSize, PraiseSize));
        var (theirPower, ourPower) = (ui.Label("", Style.Caption, Tint.White, 480), ui.Label("", Style.Caption, Tint.White, 480));
        var (theirStatus, ourStatus) = (OnlineMatchingStatus.Make(ui), OnlineMatchingStatus.Make(ui));
        theirPower.Overflow = ourPower.Overflow = Overflow.Fit;
        var (theirTitle, ourTitle) = (Cmn_TitlePlate.Make(ui, 230), Cmn_TitlePlate.Make(ui, 230));
        // Only the player's own row answers to pressing and holding. The opponent's row is there
        // to look at.
        var (theirs, ours) = (ui.TeamRow(), ui.TeamRow(place => page.Press(place), hold: place => page.Hold(place)));
        // Choosing has a sound of its own.
        foreach (var icon in ours.icons)
            icon.unitIcon.button!.seType = ButtonExpansion.SeType.None;
        var (theirCrew, ourCrew) = (ui.FrameIcon(CrewSize), ui.FrameIcon(CrewSize));
        var opponent = ui.Surface(
            Surfaces.Side("red", (0xD92E5C, 0x5A1238)),
            1060,
            PlateHeight,
            UiKit.TopLeft(opponentName, 34, 6),
            UiKit.TopLeft(theirTitle, 364, 18),
            UiKit.TopLeft(theirCrew, 604, 10),
            UiKit.TopLeft(opponentRank, 700, 24),
            UiKit.TopLeft(theirPraise, 700, 84),
            theirPraiseIcon,
            UiKit.TopLeft(theirStatus, 34, 98),
            UiKit.TopLeft(theirPower, 34 + OnlineMatchingStatus.Width + 16, 98),
            UiKit.TopLeft(theirs, 20, 150)
        );
        var versus = ui.BigWord(Texts.Onl.Against, UiKit.WordLook.Gold, 600, 200);
        // Keys begin at the player's own fighters.
        opponent.Owner.Add(new LastFocus());
        var own = ui.Surface(
            Surfaces.Side("blue", (0x6C3FD8, 0x24124A)),
            1060,
            PlateHeight,
            UiKit.TopLeft(ownName, 34, 6),
            UiKit.TopLeft(ourTitle, 364, 18),
            UiKit.TopLeft(ourCrew, 604, 10),
            UiKit.TopLeft(ownRank, 700, 24),
            UiKit.TopLeft(ourPraise, 700, 84),
            ourPraiseIcon,
            UiKit.TopLeft(ourStatus, 34, 98),
            UiKit.TopLeft(ourPower, 34 + OnlineMatchingStatus.Width + 16, 98),
            UiKit.TopLeft(ours, 20, 150)
        );
        // Slides from the given offset to the resting place. An offset of 1080 is more than the
        // plate's width of 1060, so a plate starts fully beside its place.
        static Move Rush(float x, float y) => Move.Slide(new(x, y), default, .35f, Eases.OutCubic);
        var clash = Move.Scale(3, 1, .3f, Eases.OutCubic);
        // Meet plays these states by name, so "Online" and "Tournament" must stay the same in both
        // places. Online, the sides come from right and left; in a tournament, from above and
        // below.
        AnimationContller[] rush =
        [
            ui.States(opponent.Owner, ("Online", Rush(1080, 0)), ("Tournament", Rush(0, 1100))),
            ui.States(own.Owner, ("Online", Rush(-1080, 0)), ("Tournament", Rush(0, -1100))),
            ui.States(versus.Owner, ("Online", clash), ("Tournament", clash)),
        ];
        // Each plate sits in a holder of the same size. The holder takes part in the page's layout
        // and is shown or hidden, while the rush moves only the plate inside it.
        var (theirPlace, ourPlace) = (ui.Node("place", 1060, PlateHeight, opponent), ui.Node("place", 1060, PlateHeight, own));
        var deck = DeckRow.Make(ui);
        // Both sides face each other across the whole sky.
        var duellists = Duellists.Make(ui);
        var between = ui.Node("between", 1024, 330, UiKit.At(duellists, .5f, 0, 0, 300), UiKit.At(versus, .5f, .5f, 0, -60))
            .Add(new OpenSky())
            .Owner;
        var (equipment, fight) = (
            ui.Button(Texts.Cha.Summary, ButtonLook.Night, 400, 112, "gear"),
            ui.Button(Texts.Onl.Fight, width: 600, height: 112, icon: "duel")
        );
        // Everything is read at the click and not when the page is built, since match is still
        // null then and the row has no mode yet.
        equipment.onClick += () =>
            page.Root.Open<PartyEquipDetailDialog>(dialog =>
                dialog.Setting(
                    [.. VersusExtensions.ActiveParty.characters.Select(PartyFighters.ToMember)],
                    isTournament: page.IsForCup,
                    canChange: false,
                    limited: page.match?.Own?.Members,
                    mode: page.ownTeam.Mode
                )
            );
        fight.onClick += () => page.Run(page.Choose());
        return ui.Page(
            PageKind.Over,
            Texts.Onl.Versus,
            frame =>
                page = new MatchingCutin(frame)
                {
                    stateText = state,
                    timeText = time,
                    waiting = waiting,
                    opponentPlate = theirPlace,
                    between = between,
                    duellists = duellists,
                    opponentName = opponentName,
                    opponentRank = opponentRank,
                    opponentPraise = theirPraise,
                    opponentPraiseIcon = theirPraiseIcon,
                    opponentPower = theirPower,
                    opponentStatus = theirStatus,
                    opponentTitle = theirTitle,
                    opponentCrew = theirCrew,
                    opponentTeam = theirs,
                    ownPlate = ourPlace,
                    ownName = ownName,
                    ownRank = ownRank,
                    ownPraise = ourPraise,
                    ownPraiseIcon = ourPraiseIcon,
                    ownPower = ourPower,
                    ownStatus = ourStatus,
                    ownTitle = ourTitle,
                    ownCrew = ourCrew,
                    ownTeam = ours,
                    deck = deck,
                    equipmentButton = equipment,
                    fightButton = fight,
                    animationController = rush,
                    bgmState = (int)MenuSounds.BgmState.Skip,
                },
            state,
            time,
            waiting,
            theirPlace,
            between,
            ourPlace,
            deck,
            ui.Row(24, equipment, fight)
        );
    }

    /// <summary>
    /// Must come before Load, which calls begin and reads the check flag. A lesson skips the forced
    /// check, every other search asks for it.
    /// </summary>
    public void Setting(OnlineBattleType type, bool isLesson) =>
        (begin, isForceCommonCheck) = (() => OnlineMatch.Find(type, isLesson), !isLesson);

    /// <summary>Goes on with a friend who is connected already.</summary>
    public void Setting(OnlineMatch match) => begin = () => match;

    /// <summary>
    /// Prepares the page for one match. All that belongs to an earlier match is reset here, and the
    /// new one is made only after the check has passed, so a player who is stopped there has no
    /// search running.
    /// </summary>
    protected override IEnumerator Load()
    {
        // A new day or a new version stops the player here, and no longer once the search has begun: an opponent could be lost by it.
        yield return Root.Host.BeforeShow(this);
        isForceCommonCheck = false;
        isLeaving = hasChosen = hasMet = timeText.Get<Text>()!.Enabled = false;
        chosen.Clear();
        meeting = 0;
        stateText.Content = "";
        ghostPieces = null;
        match = begin();
        // The list has just been emptied, so the match starts without picks. Press fills this same
        // list later.
        match.Picked = chosen;
        // Friends have met already: the music of their room goes on.
        if (match.Type != OnlineBattleType.Friend)
            General.Sounds.PlayBgm(MenuSounds.BgmState.Matching);
        ownTeam.Mode = opponentTeam.Mode = EquipFunction.GetBattleType(match.Type, storyId: -1);
    }

    /// <summary>
    /// Draws the whole page from the match and the page's own flags, so it can be called at any
    /// time after a change. Before Load has made a match it does nothing.
    /// </summary>
    protected override void Show()
    {
        if (match == null)
            return;
        // Taken first, so that the text below can use IsLongMeeting, and SceneUpdate sees no
        // difference until the next real change.
        shown = Now;
        backButton.Owner.Active = CanLeave;
        var isFound = match.Opponent != null;
        waiting.Active = !isFound;
        ownPlate.Active = deck.Owner.Active = opponentPlate.Active = between.Active = isFound;
        equipmentButton.Owner.Active = fightButton.Owner.Active = match.State == State.Choosing && !hasChosen;
        // Counts what the party can still fill. With five members and one pick, 3 - 1 = 2 are
        // left; with two members and one pick, 2 - 1 = 1. A missing team counts as no members.
        var left = Math.Min(InRing, match.Own?.Members.Count ?? 0) - chosen.Count;
        // The order of the cases matters. A short meeting keeps the old words, and the cases for
        // choosing go from places left, to a full choice, to waiting. The condition about the
        // opponent covers both Choosing and Waiting, so once both have chosen the last case
        // applies.
        stateText.Content = match.State switch
        {
            State.Searching => Words.Of(World, Texts.Onl.Searching),
            State.Meeting when !shown.IsLongMeeting => stateText.Content,
            State.Meeting => Words.Of(World, Texts.Onl.Meeting),
            State.Choosing when !hasChosen && left > 0 => RingChoice.PlacesWords(World, left),
            State.Choosing when !hasChosen => Words.Of(World, Texts.Btl.FirstStarts),
            State.Choosing or State.Waiting when !match.HasOpponentChosen => Words.Of(World, Texts.Onl.WaitingForOther),
            State.Failed => Words.Of(World, Texts.Onl.NobodyCame),
            _ => Words.Of(World, Texts.Onl.GoingIn),
        };
        if (match.Own is { } own)
        {
            ownName.Content = NameOf(own);
            ownRank.Content = PlaceOf(own);
            ShowPraise(own, ownPraise, ownPraiseIcon);
            ownPower.Content = AboutOf(own);
            ownTitle.Setup(own.TitleItemId);
            ShowCrew(ownCrew, own);
            // WornBy looks for each member in the active party and throws if one is missing, so
            // the match's own team must consist of fighters from that party.
            ownTeam.Show(own.Members, chosen, WornBy(own.Members));
            // Follows the order of choice, not the order in the party: [4, 1] shows member 4
            // first.
            deck.Show(chosen.Select(place => own.Members[place]));
        }
        if (match.Opponent is { } other)
        {
            opponentName.Content = NameOf(other);
            opponentRank.Content = PlaceOf(other);
            ShowPraise(other, opponentPraise, opponentPraiseIcon);
            opponentPower.Content = AboutOf(other);
            opponentStatus.Show(match.HasOpponentChosen);
            ownStatus.Show(hasChosen);
            opponentTitle.Setup(other.TitleItemId);
            ShowCrew(opponentCrew, other);
            // Draws once for a ghost and then keeps the result. For a real opponent it stays null.
            ghostPieces ??= match.IsGhost ? DrawPieces(other.Members) : null;
            opponentTeam.Show(other.Members, pieces: ghostPieces, hero: other.Avatar);
        }
        // One fighter is enough to go in. Choose asks about the places that are still free.
        fightButton.Enable(chosen.Count > 0);
        Arrange();
        // Comes after the plates were switched on and filled, so the entrance shows both teams and
        // not empty plates.
        if (isFound && !hasMet)
            Meet();
        // Without a pick, FirstOrDefault gives 0 and the first member stands in. The patterns make
        // sure that both teams have someone, since an empty team would break the index.
        if (match is { Own.Members: { Count: > 0 } ours, Opponent: { Members: [var first, ..], Avatar: var look } })
            duellists.Show(ours[chosen.FirstOrDefault()].character_id, first.character_id, look);
    }

    /// <summary>
    /// Holds only what changes the drawing. The time enters as a yes or no, so a meeting causes one
    /// more Show when it passes half a second and not one in each frame. It needs a match.
    /// </summary>
    private (State, bool, bool) Now => (match!.State, match.HasOpponentChosen, meeting > LongMeeting);

    /// <summary>
    /// The rules of the match are not enough: the player must also be playing in a tournament at
    /// present.
    /// </summary>
    private bool IsForCup => match is ({ Type: OnlineBattleType.Tournament } or { IsByCupRules: true }) && Player.Rating.isTounamentPlaying;

    /// <summary>Opens the page of an own fighter. Before a cup's battle it can also show the usual values.</summary>
    private void Hold(int place)
    {
        // A place without a member gives null and the hold is ignored, as it is while isTaught is
        // set.
        if (!isTaught && match?.Own?.Members.ElementAtOrDefault(place) is { } member)
            Root.OpenFighter(
                IsForCup ? PartyFighters.Own(member.character_id) : member,
                member.character_id == CharacterID.Ondri_01_9000 ? Player.unit.avatarInfo.FormId : 0,
                own: Player.unit.GetUnit(member.character_id),
                cup: IsForCup ? true : null
            );
    }

    /// <summary>The members themselves go without pieces that do nothing in this battle. Here these are shown, too.</summary>
    private static (int, int)[][] WornBy(IEnumerable<CharacterMasterProxy> members) =>
        [
            .. members.Select(static member =>
                PieceMarks.WornIn(
                    VersusExtensions
                        .ActiveParty.characters.First(own => own.characterId == member.character_id)
                        .equips.Take(PartyFighters.WearerOf(member.character_id).Slots)
                )
            ),
        ];

    /// <summary>The servers know no equipment of a ghost. Its marks are only drawn here.</summary>
    private static (int, int)[][] DrawPieces(IEnumerable<CharacterMasterProxy> members)
    {
        // Each member gets as many marks as its equipment_count, none for 0. A count of 2 could
        // give (Unknown, A) and (Unknown, S).
        return
        [
            .. members.Select(static member => Enumerable.Range(0, member.equipment_count).Select(static _ => (Unknown, Draw())).ToArray()),
        ];

        // The limits add up, so the chances are 3 percent for Z, 10 for S, 80 for A and 7 for B. A
        // roll of 12 gives S, 13 gives A and 93 gives B.
        static int Draw() =>
            (int)(
                Random.Shared.Next(100) switch
                {
                    < 3 => EquipRank.RANK_Z,
                    < 13 => EquipRank.RANK_S,
                    < 93 => EquipRank.RANK_A,
                    _ => EquipRank.RANK_B,
                }
            );
    }

    /// <summary>
    /// Only an empty name is replaced; one made of spaces stays as it is.
    /// </summary>
    private static string NameOf(PeerTeam team) => team.Name == "" ? Nameless : team.Name;

    /// <summary>The cup has points, but no ranks.</summary>
    private string PlaceOf(PeerTeam team) =>
        StoryWords.Line(
            match!.Type == OnlineBattleType.Tournament ? "" : Words.Of(World, Texts.Onl.RankN, team.RatingRank),
            Words.Of(World, Texts.Onl.PointsN, Numbers.Grouped(team.RatingPoint))
        );

    private string AboutOf(PeerTeam team)
    {
        var power = PartyPower.Of(team.Members);
        // The crew's part stays empty until AskForCrews has its answer, and the Show that follows
        // fills it in. The bonus has two decimals and a point in every language: 12.5 becomes
        // 12.50.
        return StoryWords.Line(
            crews.TryGetValue(team.CrewId, out var crew) ? crew.GuildName.ToString() : "",
            Words.Of(World, Texts.Btl.PowerInRing, Numbers.Grouped(power.Power)),
            Words.Of(World, Texts.Cha.TotalBonus, power.Bonus.ToString("F2", CultureInfo.InvariantCulture))
        );
    }

    /// <summary>The praise that a player gets most, with its sign before the words.</summary>
    private void ShowPraise(PeerTeam team, Text words, ArtView icon)
    {
        // These repeat the label's place in View, where it starts at 700 and is 320 wide, so its
        // right edge is 1020. Move both together.
        const int End = 1020,
            Top = 84;
        words.Content = PvPMessageFunction.TextOf(World, team.Praise);
        // Words and sign go together. Without words the method returns before it reads the
        // praise's category, which needs a praise to be there.
        icon.Owner.Active = words.Content != "";
        if (!icon.Owner.Active)
            return;
        icon.Show(
            new PictureKey(PictureBundles.Cheers, Master.message_category.GetData(team.Praise!.PraiseCategoryId)!.message_category_icon)
        );
        // The words are aligned right, so the sign moves with their width. Words of 200 give 1020
        // - 200 - 40 - 10 = 770, which leaves a gap of 10 before them.
        UiKit.TopLeft(icon, End - words.PreferredSize.X - PraiseSize - 10, Top + (words.Owner.Rect.Height - PraiseSize) / 2);
    }

    /// <summary>
    /// Hidden until the crew is known. It relies on a later Show to appear.
    /// </summary>
    private void ShowCrew(FrameIcon icon, PeerTeam team)
    {
        icon.Owner.Active = crews.TryGetValue(team.CrewId, out var crew);
        if (crew != null)
            icon.ShowEmblem(CargoIcon.Info.Of(crew));
    }

    /// <summary>The page does not wait for the crews of both players.</summary>
    private IEnumerator AskForCrews()
    {
        // Asks one after the other. If both players are in the same crew, the second finds it in
        // the dictionary and no second request is sent.
        foreach (var team in new[] { match?.Own, match?.Opponent })
            // The computer's crews have numbers below 0.
            if (team is { CrewId: not (0 or CargoFunction.OwnCrew) and var id } && !crews.ContainsKey(id))
                yield return Server.Request(
                    new GetGuildInfoRequest(0, id, "", CargoFunction.CurrentSeason),
                    answer => crews[id] = answer.GuildBasicInfo,
                    static _ => false,
                    isSilent: true
                );
        // The player may have started to leave while the answers were on their way, and then
        // nothing is drawn any more.
        if (!isLeaving)
            Show();
    }

    /// <summary>
    /// Runs once, when Show first sees an opponent: music, sound, the rush of both sides and the
    /// request for the crews. Both teams must be there.
    /// </summary>
    private void Meet()
    {
        // Set before the rest, because AskForCrews calls Show again, which would otherwise start
        // the entrance a second time.
        hasMet = true;
        // Names the fighters of both whole teams, not only the picks, since any own member may
        // still be chosen and step forward.
        duellists.Expect([.. match!.Own!.Members.Concat(match.Opponent!.Members).Select(static member => (int)member.character_id)]);
        General.Sounds.PlayBgm(MenuSounds.BgmState.CharacterSelect);
        General.Sounds.Play(SystemCue.sys_matching_met);
        foreach (var side in animationController)
            // A ticket is at stake.
            side.Play(match.Type == OnlineBattleType.Tournament ? "Tournament" : "Online");
        Run(AskForCrews());
        World.BeginPage();
    }

    /// <summary>
    /// Turns the match's state into what happens on the page. It first draws changes, then runs the
    /// clock, and at last looks for one of the three ends. After isLeaving is set it does no more
    /// than the base.
    /// </summary>
    public override void SceneUpdate()
    {
        base.SceneUpdate();
        if (match == null || isLeaving)
            return;
        // Counts only during a meeting and falls back to 0 in any other state, so a second meeting
        // gets its full half second again.
        meeting = match.State == State.Meeting ? meeting + World.Clock.Delta : 0;
        if (Now != shown)
        {
            // Must come before Show, which overwrites shown; afterwards the change could not be
            // seen, and the sound would be lost.
            if (match.HasOpponentChosen && !shown.HasOpponentChosen)
                PartySounds.Ready(World);
            // The time is up.
            if (match.State == State.Waiting && !hasChosen)
                Decide();
            // Decide has already set hasChosen here, so this one drawing shows the locked choice
            // as well.
            Show();
        }
        // It runs until both have chosen.
        var isCounting = match.State is State.Choosing or State.Waiting && !(hasChosen && match.HasOpponentChosen);
        timeText.Get<Text>()!.Enabled = isCounting;
        // The cast cuts off the fraction: 7.9 seconds are shown as 7.
        if (isCounting)
            timeText.value = (int)match.ChoosingTime;
        if (match.State == State.Ready)
        {
            // Set before the routine starts. It takes several frames, and without this each of
            // them would start another one.
            isLeaving = true;
            Run(Fight(match));
        }
        // The opponent has not chosen, or one of the lines broke: the battle is decided without a fight.
        else if (match is { Setting: null, Ending: not null })
        {
            isLeaving = true;
            Run(TellEnd(match));
        }
        else if (match.State == State.Failed)
        {
            isLeaving = true;
            Run(TellFailure());
        }
    }

    /// <summary>
    /// The page closes first, then the pause runs, and only then does the battle start. The order
    /// also carries the result page for this type of match, to which the player goes afterwards.
    /// </summary>
    private IEnumerator Fight(OnlineMatch match)
    {
        yield return Root.CloseOver(this);
        yield return BattleStart.Pause();
        BattleStart.Run(OnlineBattle.Order(match) with { Next = new(OnlineBattle.ResultTag(match.Type)) });
    }

    /// <summary>
    /// Skips the battle but still ends on the result page. The notice is yielded, so the scene
    /// changes only after it.
    /// </summary>
    private IEnumerator TellEnd(OnlineMatch match)
    {
        yield return Root.CloseOver(this);
        yield return Root.Notice(OnlineBattle.LossOf(isDop: false, match.Ending == Result.Unjust));
        Root.ChangeScene(OnlineBattle.ResultTag(match.Type));
    }

    /// <summary>There's no way back once an opponent is found.</summary>
    private bool CanLeave => match is null or { State: State.Searching, Type: not OnlineBattleType.Friend };

    protected override void GoBack()
    {
        // Asks CanLeave again, because the back button's state dates from the last Show and an
        // opponent may have been found since.
        if (!isLeaving && CanLeave)
            Run(Steps());

        IEnumerator Steps()
        {
            // From here on SceneUpdate ignores the match, so the cancelled search is not reported
            // as a failure, and Dispose does not cancel it again.
            isLeaving = true;
            match?.Cancel();
            // The servers may have found an opponent at the same moment.
            using (General.UIRay.ActiveScope())
                yield return Wait.Seconds(CancelSeconds);
            // Before the return, so that the page behind finds no earlier answer to rely on.
            ForgetTopInfo();
            Root.Back();
        }
    }

    /// <summary>The page to which the player returns asks the server again.</summary>
    internal static void ForgetTopInfo()
    {
        Player.RemoveApiRequest<RatingTopInfoRequest>();
        Player.RemoveApiRequest<GetTournamentTopInfoRequest>();
    }

    /// <summary>Leaving the page ends the search, so that no opponent waits.</summary>
    public override void Dispose()
    {
        // Catches exits that did not go through the page's own routines. The comparison relies on
        // the order of MatchState: only states declared before Fighting are cancelled. A match
        // that Fight has taken over is spared by isLeaving.
        if (!isLeaving && match is { State: < State.Fighting })
            match.Cancel();
        // Also set when nothing was cancelled: a request for crews that ends later then does not
        // draw on a closed page.
        isLeaving = true;
        base.Dispose();
    }

    /// <summary>
    /// Chooses a member or takes the choice back, but only while choosing is open and the player
    /// has not confirmed.
    /// </summary>
    private void Press(int place)
    {
        if (match?.State != State.Choosing || hasChosen)
            return;
        // Later picks move up: from [4, 1, 2] without 4 comes [1, 2], and member 1 now starts. A
        // fourth pick changes nothing and makes no sound.
        if (chosen.Remove(place))
            PartySounds.Unchoose(World);
        else if (chosen.Count < InRing)
        {
            chosen.Add(place);
            PartySounds.Choose(World);
        }
        Show();
    }

    /// <summary>
    /// Confirms the picks. The fight button is enabled only with at least one, so the list is not
    /// empty when this begins.
    /// </summary>
    private IEnumerator Choose()
    {
        PartySounds.Ready(World);
        // A party of five with one pick has two free places and is asked. A party of two is never
        // asked, because it could not fill the ring.
        if (Free > 0)
        {
            var question = Root.Warn(Words.Of(World, Texts.Btl.PlacesAreFree, Free));
            yield return question;
            // The time may have run out during the question.
            if (!question.IsYes || hasChosen)
                yield break;
            PartySounds.Ready(World);
        }
        // Set before Show, which hides the buttons by it, and before SceneUpdate can take the
        // player for one who let the time run out.
        hasChosen = true;
        match?.Choose(chosen);
        Show();
    }

    /// <summary>
    /// Locks the choice when the match has moved on to Waiting by itself. It does not call Choose
    /// on the match, and it leaves the drawing to SceneUpdate, which calls Show right after it.
    /// </summary>
    private void Decide()
    {
        hasChosen = true;
        PartySounds.Ready(World);
    }

    /// <summary>
    /// Tells why no battle came about and picks the page to go to. The cases run from a lost line
    /// in a friend's room, through a friend who is simply gone, to all other failures.
    /// </summary>
    private IEnumerator TellFailure()
    {
        var isRefused = false;
        yield return Root.CloseOver(this);
        // LostBySelf has three values: true for the player's own line, false for the friend's
        // side, null for no loss. It is cleared once read, so the same loss is not told twice.
        if (match!.Type == OnlineBattleType.Friend && FriendRoom.Current is { LostBySelf: { } isOwnLine } room)
        {
            room.LostBySelf = null;
            yield return Root.Notice(isOwnLine ? Texts.Onl.OwnLineLost : Texts.Onl.FriendLeft);
        }
        // The room has not noticed yet that the friend left. It says so when the player is back there.
        else if (match is not { Type: OnlineBattleType.Friend, Failure: PeerNetworkManager.NobodyThere or PeerNetworkManager.NotSearching })
        {
            // Among friends, only a failure other than the two excluded above gets here. It
            // decides below that the room is left.
            isRefused = match.Type == OnlineBattleType.Friend;
            // Two tournament cases have words of their own: no own team, which is a refusal with
            // its reason, and no opponent. Whatever yields null gets the general message.
            yield return Root.Notice(
                (
                    match switch
                    {
                        { Type: OnlineBattleType.Tournament, Own: null } => Words.OfRefusal(World, match.Failure),
                        { Type: OnlineBattleType.Tournament, Opponent: null, IsGhost: false } => Words.Of(World, Texts.Onl.NoOpponent),
                        _ => null,
                    }
                ) ?? Words.Of(World, Texts.Onl.MatchFailed)
            );
        }
        // Done for both ways out, since either may lead to a page that shows these answers.
        ForgetTopInfo();
        // The servers would refuse every further fight in this room.
        if (isRefused)
            FriendRoom.Current?.Leave();
        // A refused friend match and nearly every failed tournament match open OnlineBattleTop.
        // The exception is a cup that ended before the player had a team: it goes back, as do
        // casual and rated matches and a friend's room that still stands.
        if (isRefused || match is { Type: OnlineBattleType.Tournament } and not { Own: null, Failure: (short)Status.CupEnded })
            Root.Open<OnlineBattleTop>();
        else
            Root.Back();
    }
}
