using System.Numerics;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Content.Battle;
using Vortan.Content.Pictures;
using Vortan.Content.Scenario;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;
using static Vortan.Content.Stages.StageDesign;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Content.World;

/// <summary>Main and event stories: chapters of episodes, each with a place, an opponent and one stage per difficulty.</summary>
internal static class Stories
{
    public const int Regatta = 101,
        QuietestDuel = 102,
        NightBoat = 103,
        TwoOnOneKite = 104,
        ForkedRoad = 105,
        LaundryDay = 106,
        GreetingsFromAbove = 107,
        HighStrings = 108,
        ParadePostman = 109,
        ParadeCook = 110,
        ParadeCaptain = 111,
        LostAndFound = 112,
        QuayGuests = 113,
        AgainstTheWind = 114,
        GiantEpisode = 3;
    private const string NoTune = "";

    /// <summary>Its events have a name of their own and play like others.</summary>
    private const EventStoryModeType Guest = (EventStoryModeType)27;
    private const int None = -1,
        Difficulties = 4,
        StageIds = 10_000_000,
        Friends = 1,
        NeedsOne = 4,
        HeatShare = 10,
        HeatGrowth = 300,
        HoldOutSeconds = 60;

    /// <summary>The notice that explains the event, and its stall.</summary>
    internal const int RegattaNotice = 1006;

    /// <summary>By place, so that two fights in a row seldom begin with the same tune.</summary>
    internal static string MusicOf(int place) =>
        place switch
        {
            2 or 8 => "bgm_btl_npc_mill",
            5 or 6 or MillMeadowAtDawn => "bgm_btl_npc_lantern",
            7 or OldQuayInTheAfternoon or GaleGateAtDusk => "bgm_btl_npc_gale",
            _ => "bgm_btl_npc_norm",
        };

    private static readonly (int Group, EventCategory Tab, EventStoryModeType Mode, int Pin)[] events =
    [
        (Regatta, EventCategory.Bonus, EventStoryModeType.Bonus, Items.BunPin),
        (QuietestDuel, EventCategory.Original, EventStoryModeType.SubEvent, Items.BellPin),
        // The Tower has landings instead of episodes.
        (NightBoat, EventCategory.Challenge, EventStoryModeType.TotalBattle, Items.BellPin),
        (TwoOnOneKite, EventCategory.Special, EventStoryModeType.Dop, Items.TandemPin),
        (HighStrings, EventCategory.Special, EventStoryModeType.Dop, Items.TandemPin),
        (LostAndFound, EventCategory.Original, EventStoryModeType.Scout, Items.BellPin),
        (QuayGuests, EventCategory.Challenge, EventStoryModeType.Rising, Items.BellPin),
    ];

    private const int FirstExtraRace = 4;

    /// <summary>When the later races of the Regatta begin, by episode. The first ones were always there.</summary>
    private static readonly Dictionary<int, string> raceBegins = new()
    {
        [5] = "2027/03/01 00:00:00",
        [6] = "2027/06/01 00:00:00",
        [7] = "2027/09/01 00:00:00",
        [8] = "2027/12/01 00:00:00",
    };

    /// <summary>An episode on a map.</summary>
    /// <param name="Route">The way on which it lies, 0 for all.</param>
    /// <param name="Before">The episodes from which lines lead there: straight or aslant, over any distance.</param>
    /// <param name="X">To the right.</param>
    /// <param name="Y">Downwards.</param>
    /// <param name="Pin">What it brings beside the pins of its event.</param>
    private sealed record Way(short Route, int[] Before, int X, int Y, int? Pin = null);

    /// <summary>After the first episode the player chooses a way, which has pins of its own; both meet at the last one.</summary>
    private static readonly Way[] forkedWays =
    [
        new(0, [], 0, 0, Items.TandemPin),
        new(1, [1], 0, 1, Items.BunPin),
        new(2, [1], 1, 0, Items.RibbonPin),
        new(1, [2], 1, 2, Items.BunPin),
        new(2, [3], 2, 1, Items.RibbonPin),
        new(0, [4, 5], 2, 2, Items.TandemPin),
        new(0, [6], 3, 1),
    ];

    /// <summary>The wind ran off with the giants of the summer parade. Two people have seen one; it waits at the end of their way.</summary>
    public static readonly int[] Parades = [ParadePostman, ParadeCook, ParadeCaptain];

    /// <summary>Over the hedges, around the mill, and up from the nets.</summary>
    private static readonly Way[][] paradeWays =
    [
        [new(0, [], 0, 1), new(0, [1], 1, 0), new(0, [2], 2, 0)],
        [new(0, [], 1, 0), new(0, [1], 2, 1), new(0, [2], 1, 1)],
        [new(0, [], 1, 2), new(0, [1], 1, 1), new(0, [2], 0, 0)],
    ];

    /// <summary>Where the panels of all maps lie.</summary>
    public static IEnumerable<SelectionStoryLayoutData> Layouts => [Layout(ForkedRoad, forkedWays), .. Parades.Zip(paradeWays, Layout)];

    /// <summary>What a stage asks for beside strength, in the words of its tables.</summary>
    /// <param name="Playable">Closes the stage until it is met.</param>
    /// <param name="Sortie">Says who may come along: up to three conditions. Of one kind they are alternatives.</param>
    /// <param name="SyncLevel">Fighters above this level can be lowered to it there.</param>
    /// <param name="SyncClass">Only so many of their boards can be left to them there.</param>
    /// <param name="Goal">The clear condition, when it isn't to beat all opponents.</param>
    /// <param name="PerDay">How often it can be won in a day.</param>
    /// <param name="IsTold">The stage has only a scene, and no fight.</param>
    /// <param name="HasFriends">Two friends fight along, as the player has no party yet.</param>
    /// <param name="IsGiant">Players fight against it in twos.</param>
    /// <param name="Guests">Fight in place of the player's own fighters.</param>
    /// <param name="Partner">Fights beside the player against a single strong opponent, played by the computer.</param>
    private sealed record Terms(
        (PlayCondition Kind, int First, int Second)? Playable = null,
        (SortieCondition Kind, int First, int Second)[]? Sortie = null,
        int PartySize = 6,
        int SyncLevel = None,
        int SyncClass = None,
        (StageGoal Kind, int First, int Second)? Goal = null,
        int PerDay = None,
        bool IsTold = false,
        bool HasFriends = false,
        bool IsGiant = false,
        string[]? Guests = null,
        string? Partner = null,
        bool BringsMoreAtMonthsEnd = false
    );

    private static readonly Terms usual = new();
    private static readonly Dictionary<int, Terms> terms = CreateTerms();

    /// <summary>By stage. Events try out everything; the harder way of an episode has terms of its own.</summary>
    private static Dictionary<int, Terms> CreateTerms()
    {
        const int tenth = 1000;
        var autumn = new Terms(Guests: ["Cob", "Brill", "Dax"]);
        var spring = new Terms(
            Sortie:
            [
                (SortieCondition.AllWithTags, (int)Home.Harbour, None),
                (SortieCondition.AllWithTags, (int)Home.Lantern, None),
                (SortieCondition.OneWithTags, FighterTables.CallingTag + (int)Calling.Courier, None),
            ]
        );
        return new()
        {
            [Stage(1, 1)] = new(HasFriends: true),
            [Stage(1, 2)] = new(HasFriends: true),
            [Stage(1, 3)] = new(HasFriends: true),
            [EventStage(Regatta, 2)] = new(Goal: (StageGoal.Weaken, EventStage(Regatta, 2) * 10 + 1, tenth)),
            [EventStage(Regatta, 4)] = new(PerDay: 3, BringsMoreAtMonthsEnd: true),
            [EventStage(Regatta, 1, 1)] = new(Sortie: [(SortieCondition.LevelOrMore, 60, None)]),
            [EventStage(Regatta, 5, 1)] = spring,
            [EventStage(Regatta, 5, 2)] = spring,
            [EventStage(Regatta, 5, 3)] = spring,
            [EventStage(Regatta, 7)] = autumn,
            [EventStage(Regatta, 7, 1)] = autumn,
            [EventStage(Regatta, 7, 2)] = autumn,
            [EventStage(Regatta, 7, 3)] = autumn,
            // Levels never fall, so nothing may wait behind stages with a highest one.
            [EventStage(Regatta, 2, 3)] = new(Sortie: [(SortieCondition.LevelBetween, 80, 900)]),
            [EventStage(Regatta, 3, 3)] = new(Sortie: [(SortieCondition.LevelOrLess, 1000, None)]),
            [EventStage(Regatta, 4, 1)] = new(Playable: (PlayCondition.StageCleared, Stage(2, 1), None), PerDay: 3),
            [EventStage(Regatta, 4, 2)] = new(PerDay: 3),
            [EventStage(Regatta, 4, 3)] = new(PerDay: 3),
            [EventStage(QuietestDuel, 2)] = new(Goal: (StageGoal.HoldOut, HoldOutSeconds, None)),
            [EventStage(QuietestDuel, 3)] = new(SyncLevel: 100),
            [EventStage(QuietestDuel, 4)] = new(Playable: (PlayCondition.GroupLevel, Cast.Get("Wren").Id, 50)),
            [EventStage(QuietestDuel, 5)] = new(Sortie: [(SortieCondition.NotCharacters, Cast.Get("Kesh").Id, None)]),
            [EventStage(QuietestDuel, 1, 1)] = new(Sortie: [(SortieCondition.CharacterGroups, Cast.Get("Wren").Id, None)]),
            [EventStage(QuietestDuel, 2, 1)] = new(Sortie: [(SortieCondition.Characters, Cast.Get("Wren").Id, None)]),
            [EventStage(QuietestDuel, 3, 1)] = new(Sortie: [(SortieCondition.OnlyWithTags, (int)Home.Quarry, None)], SyncClass: 1),
            [EventStage(QuietestDuel, 4, 1)] = new(Sortie: [(SortieCondition.OnlyWithoutTags, (int)Home.Harbour, None)]),
            [EventStage(QuietestDuel, 5, 1)] = new(Sortie: [(SortieCondition.NoneWithTags, (int)Home.Gate, None)]),
            [EventStage(QuietestDuel, 2, 2)] = new(Goal: (StageGoal.OnlyHoldOut, HoldOutSeconds, None)),
            [EventStage(QuietestDuel, 3, 2)] = new(SyncLevel: 600, SyncClass: 5),
            // Choosing one way closes the other, and both lead to the end.
            [EventStage(ForkedRoad, 2)] = new(Playable: (PlayCondition.NeitherCleared, EventStage(ForkedRoad, 3), None)),
            [EventStage(ForkedRoad, 3)] = new(Playable: (PlayCondition.NeitherCleared, EventStage(ForkedRoad, 2), None)),
            [EventStage(ForkedRoad, 6)] = new(Playable: (PlayCondition.OneCleared, EventStage(ForkedRoad, 4), EventStage(ForkedRoad, 5))),
            [EventStage(ForkedRoad, 7)] = new(IsTold: true),
            [EventStage(ForkedRoad, 2, 1)] = new(Playable: (PlayCondition.NeitherCleared, EventStage(ForkedRoad, 3, 1), None)),
            [EventStage(ForkedRoad, 3, 1)] = new(Playable: (PlayCondition.NeitherCleared, EventStage(ForkedRoad, 2, 1), None)),
            [EventStage(ForkedRoad, 6, 1)] = new(
                Playable: (PlayCondition.OneCleared, EventStage(ForkedRoad, 4, 1), EventStage(ForkedRoad, 5, 1))
            ),
            // Lost fights pay, too.
            [EventStage(LaundryDay, 1)] = new(Goal: (StageGoal.FightToTheEnd, 0, None), PerDay: 3),
            [EventStage(LaundryDay, 2)] = new(Goal: (StageGoal.Weaken, EventStage(LaundryDay, 2) * 10 + 1, tenth)),
            [EventStage(LaundryDay, 3)] = new(PartySize: 3),
            [EventStage(LaundryDay, 1, 1)] = new(Sortie: [(SortieCondition.OnlyWithoutCharacters, Cast.Get("Wren").Id, None)]),
            [EventStage(GreetingsFromAbove, 2)] = new(Sortie: [(SortieCondition.OneWithTags, (int)Home.Harbour, None)]),
            [EventStage(GreetingsFromAbove, 3)] = new(Playable: (PlayCondition.TasksDone, EventStage(GreetingsFromAbove, 1), None)),
            [EventStage(GreetingsFromAbove, 4)] = new(IsTold: true),
            [EventStage(GreetingsFromAbove, 2, 1)] = new(Sortie: [(SortieCondition.AllWithTags, (int)Home.Harbour, None)]),
            [EventStage(ParadePostman, GiantEpisode - 1)] = new(Partner: "Joss"),
            [EventStage(ParadeCook, GiantEpisode - 1)] = new(Partner: "Joss"),
            [EventStage(ParadeCaptain, GiantEpisode - 1)] = new(Partner: "Joss"),
            [EventStage(ParadePostman, GiantEpisode)] = new(IsGiant: true),
            [EventStage(ParadeCook, GiantEpisode)] = new(IsGiant: true),
            [EventStage(ParadeCaptain, GiantEpisode)] = new(IsGiant: true),
        };
    }

    /// <summary>The stage of a main episode; all tables and commands know stages by this number.</summary>
    public static int Stage(int chapter, int episode, int difficulty = 0) => StageIds * (difficulty + 1) + 10_000 + chapter * 100 + episode;

    public static int EventStage(int group, int episode, int difficulty = 0) => StageIds * (difficulty + 5) + group * 100 + episode;

    public static void AddTo(OriginalMasterData master)
    {
        // They fight beside the hero in the first stages, whose opponents are weak to their wind.
        master.story_character_master.data.Add(Opponents.Create(master, 11, Cast.Get("Wherry"), 10, 100, 0));
        master.story_character_master.data.Add(Opponents.Create(master, 12, Cast.Get("Sela"), 10, 100, 0));
        master.story_party.data.Add(
            new story_party.Data
            {
                story_party_id = Friends,
                heat_gauge_max = 10_000,
                story_party_ai_asset_name = AiData.AutoMode,
                story_party_artscard_id1 = None,
                story_party_artscard_id2 = None,
            }.Fill("story_party_story_character#_id", [11, 12])
        );

        // What the archive tells of the middle of a fight.
        foreach (var (index, (stage, scene)) in new[] { (Stage(2, 1), 401), (Stage(2, 1), 402), (Stage(3, 1), 501) }.Index())
            master.story_battle_demo.data.Add(
                new()
                {
                    id = index + 1,
                    story_master_id = stage,
                    demo_number = (short)(index + 1),
                    story_battle_demo_id = scene,
                }
            );

        // Shown until a stage that is still to be built has been cleared.
        foreach (var (index, scene) in SceneBook.Ahead.Index())
            master.story_next_preview.data.Add(
                new()
                {
                    id = index + 1,
                    condition_story_id = None,
                    preview_story_demo_id = scene,
                }
            );

        // The first way home in a new season passes a scene from the islands.
        var winter = new DateTime(2026, 12, 1);
        foreach (var (season, scene) in SceneBook.Seasons.Index())
            master.story_demo.data.Add(
                new()
                {
                    sort_no = (short)season,
                    demo_id = scene,
                    demo_version = 1,
                    begin_date = Date(winter.AddMonths(3 * season)),
                    end_date = Date(winter.AddMonths(3 * season + 3)),
                }
            );

        var before = None;
        for (var chapter = 1; StageTable.EpisodesOf(chapter) > 0; chapter++)
        for (var episode = 1; episode <= StageTable.EpisodesOf(chapter); episode++)
        {
            for (var difficulty = 0; difficulty < Difficulties; difficulty++)
                // Each difficulty needs a victory on the one before.
                Battle(
                    master,
                    chapter,
                    episode,
                    difficulty,
                    difficulty == 0 ? (before, None) : (None, Stage(chapter, episode, difficulty - 1))
                );
            before = Stage(chapter, episode);
            master.story_main.data.Add(
                new()
                {
                    id = chapter * 100 + episode,
                    story_part_id = (short)chapter,
                    story_chapter_id = (short)chapter,
                    story_episode_id = (short)episode,
                    story_episode_name_id = chapter * 100 + episode,
                    story_episode_detail_id = chapter * 100 + episode,
                    creative_image_id = 10 + chapter,
                    begin_date = Dates.Start,
                    hard_begin_date = Dates.Start,
                    vortan_begin_date = Dates.Start,
                    despair_begin_date = Dates.Start,
                    end_date = Dates.End,
                    story_master_normal_id = Stage(chapter, episode),
                    story_master_hard_id = Stage(chapter, episode, 1),
                    story_master_vortan_id = Stage(chapter, episode, 2),
                    story_master_despair_id = Stage(chapter, episode, 3),
                }
            );
        }
        foreach (var (group, tab, mode, pin) in events)
            Event(master, group, tab, mode, pin, [(Dates.Start, Dates.End)]);
        Event(master, ForkedRoad, EventCategory.Original, EventStoryModeType.MytharaRoad, Items.BellPin, Weeks(0), forkedWays);
        Event(master, LaundryDay, EventCategory.Original, EventStoryModeType.Original, Items.BellPin, Weeks(1));
        Event(master, AgainstTheWind, EventCategory.Special, EventStoryModeType.Dop, Items.TandemPin, Weeks(0, 4));
        foreach (var (turn, parade) in Parades.Index())
            Event(master, parade, EventCategory.Special, Guest, Items.TandemPin, Weeks(turn, Parades.Length), paradeWays[turn]);
        Event(
            master,
            GreetingsFromAbove,
            EventCategory.Original,
            EventStoryModeType.Original,
            Items.BellPin,
            [(Dates.Start, Dates.End)],
            isPostcard: true
        );
        master.story_event_open_trigger.data.AddRange([
            // Dax washes only among friends.
            new()
            {
                story_event_id = LaundryDay,
                condition_id = (short)EventOpening.Fighter,
                condition_param1 = Cast.Get("Dax").Id,
                condition_param2 = Growth.RibbonsToJoin(Cast.Get("Dax")),
                condition_param3 = None,
                lock_show_flag = 1,
            },
            new()
            {
                story_event_id = LostAndFound,
                condition_id = (short)EventOpening.Item,
                condition_param1 = (int)Category.CONTENTS_TRIGGER_KEY,
                condition_param2 = Items.GateKey,
                condition_param3 = 1,
                lock_show_flag = 1,
            },
            new()
            {
                story_event_id = QuayGuests,
                condition_id = (short)EventOpening.Story,
                condition_param1 = EventStage(Regatta, 4),
                condition_param2 = None,
                condition_param3 = None,
                lock_show_flag = 1,
            },
        ]);
    }

    /// <summary>What goes on in a week: one of two events, and one of the parades.</summary>
    /// <param name="EventTurn">The row of the event for this week.</param>
    internal readonly record struct Week(int Number, int Event, int EventTurn, int Parade)
    {
        private static readonly DateTime first = new(2026, 1, 5);

        /// <param name="days">After its first midnight.</param>
        public string Day(int days) => Date(first.AddDays(Number * 7 + days));
    }

    /// <summary>For many years.</summary>
    internal static IEnumerable<Week> AllWeeks { get; } =
    [
        .. Enumerable
            .Range(0, 600)
            .Select(static week =>
            {
                var group = week % 2 == 0 ? ForkedRoad : LaundryDay;
                return new Week(week, group, TurnOf(group, week / 2), Parades[week % Parades.Length]);
            }),
    ];

    /// <summary>Every other week, or less often.</summary>
    private static IEnumerable<(string Begin, string End)> Weeks(int first, int step = 2) =>
        AllWeeks.Where(week => week.Number % step == first).Select(static week => (week.Day(0), week.Day(7)));

    /// <summary>An event that comes again has a row for each time.</summary>
    private static int TurnOf(int group, int turn) => turn == 0 ? group : group * 10_000 + turn;

    private static string Date(DateTime day) => day.ToString("yyyy/MM/dd HH:mm:ss", System.Globalization.CultureInfo.InvariantCulture);

    /// <param name="isPostcard">Only who has its postcard finds the event.</param>
    /// <param name="ways">Of an event whose episodes lie on a map.</param>
    /// <param name="turns">When the event takes place; its stages keep what the player has done there.</param>
    private static void Event(
        OriginalMasterData master,
        int group,
        EventCategory tab,
        EventStoryModeType mode,
        int pin,
        IEnumerable<(string Begin, string End)> turns,
        Way[]? ways = null,
        bool isPostcard = false
    )
    {
        var isMap = ways != null;
        // Opponents who were beaten there are gone.
        var isOnce = mode == EventStoryModeType.Rising;
        int MapOf(int difficulty) => isMap && StageTable.Has(group, 1, difficulty) ? group * 10 + difficulty : None;
        // A map's harder way opens on the event's Wednesday, and those of Tandem's rare event one after the other.
        string BeginOf(string begin, int difficulty) =>
            isMap && MapOf(difficulty) == None ? Dates.End
            : isMap ? After(begin, days: 2)
            : group == AgainstTheWind ? After(begin, days: Math.Max(0, difficulty - 1) * 2)
            : begin;
        static string After(string begin, int days) =>
            Date(DateTime.Parse(begin, System.Globalization.CultureInfo.InvariantCulture).AddDays(days));
        foreach (var (turn, (begin, end)) in turns.Index())
            master.story_event.data.Add(
                new()
                {
                    story_event_id = TurnOf(group, turn),
                    story_event_tab_group_id = (short)tab,
                    story_event_mode_id = (short)mode,
                    // A stall takes the pins of every event.
                    story_event_exchange_id = 1,
                    story_event_group_id = group,
                    story_event_group_name_id = 3000 + group,
                    story_event_info_id = group == Regatta ? RegattaNotice : None,
                    // Most players can't open them yet, so they stand below those that all can play.
                    display_priority = (short)(group is LostAndFound or QuayGuests ? 0 : group - 100),
                    creative_image_id = group,
                    story_part_effect = (short)(
                        tab == EventCategory.Special ? StoryPartGlint.Shine
                        : isPostcard || isMap ? StoryPartGlint.Sparkle
                        : StoryPartGlint.None
                    ),
                    event_display_begin_date = begin,
                    hard_begin_date = BeginOf(begin, 1),
                    vortan_begin_date = BeginOf(begin, 2),
                    despair_begin_date = BeginOf(begin, 3),
                    pre_event_end_date = isPostcard ? end : Dates.None,
                    event_display_end_date = end,
                    story_event_notice_demo_id = SceneBook.Notice(group),
                    pre_clear_count_max_day = isPostcard ? 3 : None,
                    pre_clear_count_max_total = None,
                    clear_count_max_day = None,
                    // Each victory there is possible only once, so this counts down to the end and stops nobody.
                    clear_count_max_total = isOnce ? Difficulties * StageTable.EpisodesOf(group) : None,
                    map_id = MapOf(0),
                    hard_map_id = MapOf(1),
                    vortan_map_id = MapOf(2),
                    despair_map_id = MapOf(3),
                    map_bgm_asset_name =
                        !isMap ? NoTune
                        : Parades.Contains(group) ? "bgm_story_wonder"
                        : "bgm_story_merry",
                }
            );
        for (var episode = 1; episode <= StageTable.EpisodesOf(group); episode++)
        {
            int[] before =
                ways != null ? ways[episode - 1].Before
                : episode == 1 || isOnce ? []
                : [episode - 1];
            for (var difficulty = 0; StageTable.Has(group, episode, difficulty); difficulty++)
            {
                int[] needed =
                [
                    .. difficulty == 0 || (isMap && before.Length > 0) ? before.Select(number => EventStage(group, number, difficulty))
                    // A harder map begins after the end of the one before.
                    : isMap ? [EventStage(group, StageTable.EpisodesOf(group, difficulty), difficulty - 1)]
                    : [EventStage(group, episode, difficulty - 1)],
                    None,
                    None,
                ];
                Battle(master, group, episode, difficulty, (needed[0], needed[1]), pin, needed.Length > 3, ways?[episode - 1].Pin);
            }
            var begins = group == Regatta ? raceBegins.GetValueOrDefault(episode, Dates.Start) : Dates.Start;
            int StageOn(int difficulty) => StageTable.Has(group, episode, difficulty) ? EventStage(group, episode, difficulty) : None;
            master.story_event_group.data.Add(
                new()
                {
                    id = group * 100 + episode,
                    story_event_group_id = group,
                    story_event_type = (short)(
                        isOnce ? StoryFunction.EpisodeType.ByLevel
                        : group == Regatta && episode >= FirstExtraRace ? StoryFunction.EpisodeType.Extra
                        : (group, episode) == (GreetingsFromAbove, 4) ? StoryFunction.EpisodeType.Special
                        : StoryFunction.EpisodeType.Plain
                    ),
                    story_event_episode_id = (short)episode,
                    clear_show_flag = (short)(isOnce ? 1 : 0),
                    // Tandem has titles of its own, and guests are known by their level.
                    story_event_episode_name_id = isOnce || mode == EventStoryModeType.Dop ? None : group * 100 + episode,
                    story_event_episode_detail_id = group * 100 + episode,
                    story_event_episode_difficult = (short)(!isMap && StageTable.Get(group, episode, 0).IsBoss ? 1 : 0),
                    // In place of a boss. "1" marks the stage for practice.
                    story_event_episode_creative =
                        (group, episode) == (GreetingsFromAbove, 4) ? PictureBook.Postcard
                        : (group, episode) == (TwoOnOneKite, 1) ? "1"
                        : "-1",
                    story_event_story_master_normal_id = EventStage(group, episode),
                    story_event_story_master_hard_id = StageOn(1),
                    story_event_story_master_vortan_id = StageOn(2),
                    story_event_story_master_despair_id = StageOn(3),
                    map_bgm_asset_name = terms.GetValueOrDefault(EventStage(group, episode), usual).IsGiant ? "bgm_story_dark" : NoTune,
                    // An episode that was added to a running event marks the event as new.
                    create_date = begins,
                    begin_date = begins,
                    end_date = Dates.End,
                }
            );
        }
        if (ways != null)
            Map(master, group, ways, Enumerable.Range(0, Difficulties).Select(MapOf));
    }

    /// <summary>Panels stand so far apart that the names below them don't touch.</summary>
    private static SelectionStoryLayoutData Layout(int group, Way[] ways)
    {
        const float Width = 320,
            Height = 240;
        var spacing = new Vector2(30, 110);
        var layout = new SelectionStoryLayoutData();
        layout.Setting(
            group,
            new(Width, Height),
            spacing,
            ways.Select(way =>
            {
                var panel = new SelectionStoryLayoutData.Data
                {
                    position = new(way.X * (Width + spacing.X), -way.Y * (Height + spacing.Y), 0),
                };
                panel.Parents.AddRange(
                    way.Before.Select(before => new SelectionStoryLayoutData.Parent
                    {
                        id = before - 1,
                        set_type = (int)Direction(ways[before - 1], way),
                    })
                );
                return panel;
            })
        );
        return layout;
    }

    private static MapDirection Direction(Way from, Way to) =>
        (Math.Sign(to.X - from.X), Math.Sign(to.Y - from.Y)) switch
        {
            (0, < 0) => MapDirection.Up,
            (> 0, < 0) => MapDirection.RightUp,
            (> 0, 0) => MapDirection.Right,
            (> 0, > 0) => MapDirection.RightDown,
            (0, _) => MapDirection.Down,
            (_, > 0) => MapDirection.LeftDown,
            (_, 0) => MapDirection.Left,
            _ => MapDirection.LeftUp,
        };

    /// <param name="maps">The number of the map for each difficulty. All have the same layout.</param>
    private static void Map(OriginalMasterData master, int group, Way[] ways, IEnumerable<int> maps)
    {
        foreach (var (difficulty, map) in maps.Index().Where(static map => map.Item != None))
            master.story_event_map.data.Add(
                new(map)
                {
                    table =
                    [
                        .. Enumerable
                            .Range(1, ways.Length)
                            .Where(episode => StageTable.Has(group, episode, difficulty))
                            .Select(episode => new story_event_map.Table(group)
                            {
                                layout_id = group,
                                panel_id = episode - 1,
                                story_master_id = EventStage(group, episode, difficulty),
                                panel_number_name_id = group * 100 + episode,
                                display_order = episode,
                                character_icon_id = Cast.Get(StageTable.Get(group, episode, 0).Episode.Opponent).Id,
                                panel_type = (short)(LookOf(group, episode, ways) - 1),
                                panel_effect = (short)(
                                    LookOf(group, episode, ways) is StoryMapLook.BossTop or StoryMapLook.DopRaid ? 1 : 0
                                ),
                            }),
                    ],
                }
            );
        master.story_event_map_layout.data.Add(
            new(group)
            {
                table =
                [
                    .. ways.Select(
                        (way, i) =>
                            new story_event_map_layout.Table(group) { panel_id = i, route_id = way.Route }.Fill(
                                "line_base_id_#",
                                [.. way.Before.Select(static before => before - 1)]
                            )
                    ),
                ],
            }
        );
    }

    /// <summary>The second way of a fork has a look of its own, and so has the end of each way.</summary>
    private static StoryMapLook LookOf(int group, int episode, Way[] ways) =>
        terms.GetValueOrDefault(EventStage(group, episode), usual).IsGiant ? StoryMapLook.DopRaid
        : terms.GetValueOrDefault(EventStage(group, episode), usual).Partner != null ? StoryMapLook.DopAI
        : StageTable.Get(group, episode, 0).IsBoss ? StoryMapLook.BossTop
        : ways[episode - 1].Route > 0 && Array.Exists(ways, next => next.Route == 0 && next.Before.Contains(episode))
            ? StoryMapLook.BossMiddle
        : ways[episode - 1].Route == 2 ? StoryMapLook.Normal2
        : StoryMapLook.Normal;

    /// <param name="group">A chapter or an event.</param>
    /// <param name="needed">Stages that must be won before it.</param>
    /// <param name="pin">The medal that an event's stages bring.</param>
    /// <param name="second">Another medal that only some of them bring.</param>
    private static void Battle(
        OriginalMasterData master,
        int group,
        int episode,
        int difficulty,
        (int First, int Second) needed,
        int? pin = null,
        bool isOneEnough = false,
        int? second = null
    )
    {
        var stage = pin == null ? Stage(group, episode, difficulty) : EventStage(group, episode, difficulty);
        var row = StageTable.Get(group, episode, difficulty);
        var (place, opponent, company, gifts) = row.Episode;
        var asked = terms.GetValueOrDefault(stage, usual);
        var sorties = asked.Sortie ?? [];
        var alone = asked.Partner is { } partner ? AddPartner(master, stage, Cast.Get(opponent), Cast.Get(partner), row.Level) : null;
        var party = new story_party.Data
        {
            story_party_id = stage,
            heat_gauge_max = alone == null ? 10_000 : (int)alone.health / HeatShare,
            heat_gauge_recovery_rate = alone == null ? 0 : HeatGrowth,
            story_party_ai_asset_name = row.Plan,
            story_party_artscard_id1 = None,
            story_party_artscard_id2 = None,
            use_boss_intro = (short)(row.IsBoss ? 1 : 0),
            boss_intro_asset_name = (group, episode) switch
            {
                (2, 8) => BossEntrances.Strings,
                (3, 8) => BossEntrances.Greets,
                _ => "",
            },
            boss_intro_voice_cuesheet = Voices.Line(opponent, "intro"),
            battle_bgm_asset_name = row.IsBoss ? "bgm_btl_npc_boss_a" : MusicOf(place),
        };
        if (asked.Guests is { } guests)
            AddGuests(master, stage, guests, row, difficulty);
        string[] team = alone == null ? [opponent, .. company] : [opponent];
        if (alone == null)
            master.story_character_master.data.AddRange(
                Opponents.Team(
                    master,
                    stage * 10 + 1,
                    team,
                    row.Level,
                    row.Strength,
                    difficulty,
                    row.IsBoss ? FormChangeCondition.Dead_BlowAwayAction : FormChangeCondition.None,
                    new(row.Health, row.Hits, row.Experience),
                    row.Ghost,
                    // The first chapter on Normal has to be won without knowing it.
                    row.IsBoss
                    && pin == null
                    && (group > 1 || difficulty > 0)
                        ? Abilities.LastStand
                        : None
                )
            );
        master.story_party.data.Add(
            party.Fill("story_party_story_character#_id", Opponents.InOrder([.. team.Select((_, i) => stage * 10 + i + 1)], row.IsBoss))
        );

        var jars = new Goods(Category.SOUL, Items.Jar(Cast.Get(opponent).Wind, Math.Min(1 + difficulty, 3)), 10);
        master.story_first_drop.data.Add(
            new story_first_drop.Data { story_first_drop_id = stage }.FillGoods(
                "story_first_drop_item#_item_category",
                "story_first_drop_item#_id",
                "story_first_drop_item#_item_num",
                [
                    Goods.Prisms((30 + difficulty * 5) * (row.IsBoss ? 3 : 1)),
                    Goods.Coins(1000 * row.Worth),
                    .. difficulty == 0 && gifts != null ? gifts : [jars],
                    .. pin is { } first ? [new(Category.EXCHANGE, first, 10)] : Array.Empty<Goods>(),
                ]
            )
        );
        Goods[] pins = [.. new[] { pin, second }.OfType<int>().Select(static id => new Goods(Category.EXCHANGE, id))];
        Goods[] drops =
        [
            jars,
            new(Category.SOUL, Items.Jar(Cast.Get(company[0]).Wind, 1)),
            new(Category.PIECE, Math.Min(1 + difficulty, 3)),
            new(Category.TRAINING, Items.Whistle),
            new(Category.EQUIPMENT, Equipment.DropOf(row.Worth - 1, difficulty)),
            Goods.Coins(1),
            .. pins,
        ];
        if (!asked.IsTold)
            master.story_item_drop.data.Add(
                new story_item_drop.Data { story_item_drop_id = stage }.FillGoods(
                    "story_drop_item#_item_category",
                    "story_drop_item#_id",
                    null,
                    drops
                )
            );
        if (asked.BringsMoreAtMonthsEnd)
            GiveMoreAtMonthsEnd(master, stage);
        if (pins.Length > 0 && !asked.IsTold)
            master.story_event_featured_reward.data.Add(
                new story_event_featured_reward.Data { story_event_featured_reward_id = stage }.FillGoods(
                    "reward#_item_type",
                    "reward#_item_id",
                    null,
                    [.. pins, drops[0]]
                )
            );
        Challenges(
            master,
            stage,
            difficulty,
            row.IsBoss ? Cast.Get(opponent) : null,
            // Guests come as they are.
            pin == null
            || asked.Guests != null
                ? null
                : TeamTasks.Bring(Cast.Get(opponent).Wind)
        );

        master.story_master.data.Add(
            new story_master.Data
            {
                story_master_id = stage,
                battle_type = (short)(asked.IsTold ? 0 : 1),
                coop_level_id = asked.IsGiant ? stage : None,
                special_battle_type = (short)(
                    asked.IsGiant ? StoryFunction.SpecialBattleType.DopRaid
                    : asked.Partner != null ? StoryFunction.SpecialBattleType.DopAI
                    : StoryFunction.SpecialBattleType.Normal
                ),
                difficulty_type = (short)difficulty,
                // Friends are lent for two of the three places.
                display_difficulty_type =
                    asked.IsTold ? 0
                    : asked.HasFriends ? row.Asks / 3
                    : row.Asks,
                consumption_stamina = (short)(asked.IsTold ? 0 : 1 + difficulty),
                battle_stage_id = (short)place,
                party_entry_person_limit = (short)asked.PartySize,
                // The partner takes one of the places.
                battle_entry_person_limit = (short)(
                    asked.Guests != null ? 0
                    : asked.Partner != null ? 2
                    : 3
                ),
                ally_story_party_id =
                    asked.HasFriends ? Friends
                    : asked.Partner != null || asked.Guests != null ? PartnerOf(stage)
                    : None,
                enemy_story_party_id = asked.IsTold ? None : stage,
                enemy_support_story_party_id = None,
                battle_limit_time = asked.Goal?.Kind switch
                {
                    StageGoal.HoldOut => HoldOutSeconds,
                    // Running out of time is a defeat there.
                    StageGoal.OnlyHoldOut => HoldOutSeconds + 1,
                    _ => 180,
                },
                story_clear1_id = (short)(asked.Goal?.Kind ?? StageGoal.BeatEveryOpponent),
                story_clear1_param1 = asked.Goal?.First ?? 0,
                story_clear1_param2 = asked.Goal?.Second ?? 0,
                story_clear2_id = None,
                story_clear3_id = None,
                story_challenge_master_id = asked.IsTold ? None : stage,
                before_story_demo_id = Scene(SceneBook.Before),
                after_story_demo_id = Scene(SceneBook.After),
                story_battle_start_demo_id = Scene(SceneBook.BeforeFirstBlow),
                story_battle_end_demo_id = Scene(SceneBook.AfterLastBlow),
                story_unlock_id = (short)(isOneEnough ? NeedsOne : 0),
                story_unlock_param1 = needed.First,
                story_unlock_param2 = needed.Second,
                story_playable1_id = (short)(asked.Playable?.Kind ?? PlayCondition.None),
                story_playable1_param1 = asked.Playable?.First ?? None,
                story_playable1_param2 = asked.Playable?.Second ?? None,
                story_playable2_id = (short)PlayCondition.None,
                story_first_drop_table_id = stage,
                story_item_drop_table_win_id = asked.IsTold ? None : stage,
                story_item_drop_table_lose_id = None,
                story_item_drop_table_draw_id = None,
                story_event_featured_reward_id = pin == null || asked.IsTold ? None : stage,
                pre_clear_count_max_day = None,
                pre_clear_count_max_total = None,
                clear_count_max_day = (short)asked.PerDay,
                clear_count_max_total = None,
                risingbattle_boost_table_id = pin == null ? None : Favours.Of(stage % StageIds / 100),
                skip_ticket_use_enable = (short)(asked.IsTold || group == QuayGuests ? 0 : 1),
                sync_level = asked.SyncLevel,
                sync_class = (short)asked.SyncClass,
            }
                .Fill("story_sorty#_id", [.. sorties.Select(static one => (int)one.Kind)])
                .Fill("story_sorty#_param1", [.. sorties.Select(static one => one.First)])
                .Fill("story_sorty#_param2", [.. sorties.Select(static one => one.Second)])
                .Fill("story_sorty#_param3", [])
        );

        int Scene(Func<int, int, int> which) => difficulty == 0 ? which(group, episode) : None;
    }

    private static int PartnerOf(int stage) => stage * 10 + 9;

    /// <summary>Together they are as strong as a party that the stage would ask for.</summary>
    private static void AddGuests(OriginalMasterData master, int stage, string[] guests, StageRow row, int difficulty)
    {
        int[] ids = [.. guests.Select((_, i) => PartnerOf(stage) - i)];
        var strength = 100 * row.Asks / Opponents.PartyOf(master, row.Level);
        master.story_character_master.data.AddRange(
            ids.Zip(guests, (id, name) => Opponents.Create(master, id, Cast.Get(name), row.Level, strength, difficulty))
        );
        master.story_party.data.Add(
            new story_party.Data
            {
                story_party_id = PartnerOf(stage),
                heat_gauge_max = 10_000,
                story_party_ai_asset_name = AiData.AutoMode,
                story_party_artscard_id1 = None,
                story_party_artscard_id2 = None,
            }.Fill("story_party_story_character#_id", ids)
        );
    }

    /// <summary>The partner, and one opponent who is strong enough for two.</summary>
    /// <returns>The opponent.</returns>
    private static story_character_master.Data AddPartner(
        OriginalMasterData master,
        int stage,
        CastMember opponent,
        CastMember partner,
        int level
    )
    {
        const int strength = 90,
            whole = 100,
            bothPlayers = 6;
        var one = Opponents.Create(master, stage * 10 + 1, opponent, level, strength, 0, health: bothPlayers);
        master.story_character_master.data.AddRange([one, Opponents.Create(master, PartnerOf(stage), partner, level, whole, 0)]);
        master.story_party.data.Add(
            new story_party.Data
            {
                story_party_id = PartnerOf(stage),
                story_party_ai_asset_name = AiData.Partner,
                story_party_artscard_id1 = None,
                story_party_artscard_id2 = None,
            }.Fill("story_party_story_character#_id", [PartnerOf(stage)])
        );
        return one;
    }

    /// <summary>The last days of a month give prisms, a whistle and more pins too, for many years.</summary>
    private static void GiveMoreAtMonthsEnd(OriginalMasterData master, int stage)
    {
        const int Months = 120,
            First = 21;
        for (var month = 0; month < Months; month++)
        {
            var begin = new DateTime(2026, 1, First).AddMonths(month);
            master.story_item_drop_ex.data.Add(
                new story_item_drop_ex.Data
                {
                    story_item_drop_ex_id = month + 1,
                    story_item_drop_id = stage,
                    begin_date = Date(begin),
                    end_date = Date(begin.AddDays(1 - First).AddMonths(1)),
                }.FillGoods(
                    "story_drop_item#_item_category",
                    "story_drop_item#_id",
                    null,
                    Goods.Prisms(1),
                    new(Category.EXCHANGE, Items.BunPin),
                    new(Category.TRAINING, Items.Whistle)
                )
            );
        }
    }

    /// <summary>
    /// What stages ask a player to try. The first three are what the lessons of these stages teach. No more of a rare colour than a short
    /// fight brings.
    /// </summary>
    internal static readonly ((TaskKind Task, int Times) First, (TaskKind Task, int Times) Second)[] deeds =
    [
        ((TaskKind.HitWithStrikes, 3), (TaskKind.Switch, 1)),
        ((TaskKind.HitWithSpecials, 2), (TaskKind.Dodge, 1)),
        ((TaskKind.HitWithSpecials, 1), (TaskKind.LandFinishers, 1)),
        ((TaskKind.HitWithShots, 2), (TaskKind.UseAbilities, 1)),
        ((TaskKind.HitWithStrikes, 2), (TaskKind.Dodge, 2)),
    ];

    /// <summary>
    /// On harder ways one of both deeds makes room for something else, in the order of <see cref="deeds"/>. Shortcuts need all tasks, so
    /// none may be harder than the deed it replaces.
    /// </summary>
    private static readonly TaskKind[] others =
    [
        TaskKind.BringPerson,
        TaskKind.HitWithSpecialsOf,
        TaskKind.UseNoFinisher,
        TaskKind.UseAbilityOf,
        TaskKind.LimitDamage,
    ];

    /// <summary>Opponents there seldom bring ailments; elsewhere it would be luck to suffer none.</summary>
    private static readonly int[] withoutAilments = [Stage(2, 1), Stage(3, 8)];

    /// <param name="boss">Named by a task, where one waits and can be beaten.</param>
    /// <param name="team">A task about the party, not the battle.</param>
    private static void Challenges(OriginalMasterData master, int stage, int difficulty, CastMember? boss, TaskKind? team)
    {
        var asked = terms.GetValueOrDefault(stage, usual);
        var endsEarly = asked.Goal is { Kind: not StageGoal.FightToTheEnd };
        var isTandem =
            stage % StageIds / 100 is var group && (group is TwoOnOneKite or HighStrings or AgainstTheWind || Parades.Contains(group));
        var turn = ((stage / 100 - 1) * 3 + stage % 100 - 1) % deeds.Length;
        var (first, second) = deeds[turn];
        (TaskKind Kind, int Count, int About)[] tasks =
        [
            (endsEarly ? TaskKind.HitFirst : TaskKind.BeatEveryOpponent, 1, None),
            (TaskKind.LoseNobody, 1, None),
            (TaskKind.WinInTime, 120, None),
            (first.Task, first.Times + Grown(first), None),
            // In Tandem each player has one fighter in the ring. Of those who meet several conditions, some players have only the hero.
            team is { } bring
                ? (bring, isTandem || asked.Sortie is { Length: > 1 } ? 1 : Math.Min(1 + difficulty, 2), None)
                : (second.Task, second.Times + Grown(second), None),
        ];
        if (difficulty > 0 && !isTandem)
        {
            if (team != null && stage % 2 == 0)
                tasks[4] = (team.Value + (TaskKind.HitWithEmber - TaskKind.BringEmber), 1 + difficulty, None);
            tasks[team == null && turn >= 2 ? 4 : 3] = others[turn] switch
            {
                _ when withoutAilments.Contains(stage - StageIds * difficulty) => (TaskKind.SufferNoAilment, 1, None),
                TaskKind.UseNoFinisher => (TaskKind.UseNoFinisher, 1, None),
                // All others are about the hero, who can't come to every stage.
                var kind and not TaskKind.LimitDamage when asked is { Sortie: null, Guests: null } => (kind, 1, Cast.Get("Wren").Id),
                _ => (TaskKind.LimitDamage, DamageLimit(master, stage), None),
            };
        }
        // They come about as seldom.
        if (isTandem && difficulty > 0 && first.Task == TaskKind.HitWithSpecials)
            tasks[3] = (TaskKind.WinClashesTogether, 1, None);
        else if (boss != null && !endsEarly && !asked.IsGiant)
            tasks[3] = (TaskKind.BeatPerson, 1, boss.Id);
        master.story_challenge_master.data.Add(
            new story_challenge_master.Data
            {
                challenge_master_id = stage,
                challenge_complete_item_category_id = (short)Category.STONE,
                challenge_complete_item_num = 10 + difficulty * 5,
            }
                .Fill("challenge#_id", [.. tasks.Select(static task => (int)task.Kind)])
                .Fill("challenge#_param1", [.. tasks.Select(static task => task.Count)], 0)
                .Fill("challenge#_param2", [.. tasks.Select(static task => task.About)])
                .FillGoods(
                    "challenge#_item_category_id",
                    "challenge#_item_id",
                    "challenge#_item_num",
                    [.. tasks.Select((_, i) => i % 2 == 0 ? Goods.Coins(1000) : Goods.Prisms(2))]
                )
        );

        // A second Finisher would take a very long fight.
        int Grown((TaskKind Task, int Times) deed) => deed.Task == TaskKind.LandFinishers ? 0 : Math.Min(difficulty, 2);
    }

    /// <summary>Five of six victories at the recommended strength cost less than twice the opponents' health.</summary>
    private static int DamageLimit(OriginalMasterData master, int stage)
    {
        const int Step = 10_000;
        var health = master
            .story_party.GetData(stage)!
            .story_party_story_characters_id.Where(static id => id >= 0)
            .Sum(id => (long)master.story_character_master.GetData(id)!.health);
        return (int)(2 * health / Step + 1) * Step;
    }
}
