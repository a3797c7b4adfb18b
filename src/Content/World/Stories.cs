using Vortan.Battle.Opponents;
using Vortan.Content.Battle;
using Vortan.Content.Scenario;
using Vortan.Data.Master;
using Vortan.Rules.Stories;
using static Vortan.Content.Stages.StageDesign;
using Category = Vortan.Data.Master.ItemCategory.Type;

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
        ParadeCaptain = 111;
    private const string NoTune = "";
    private const int None = -1,
        Difficulties = 4,
        StageIds = 10_000_000,
        Friends = 1,
        NeedsOne = 4,
        HoldOutSeconds = 60;

    /// <summary>The notice that explains the event, and its stall.</summary>
    internal const int RegattaNotice = 1006;

    /// <summary>A place by its number, and who waits there; whoever brings nobody in particular comes with people from his home.</summary>
    private readonly record struct Episode(int Place, string Opponent, params string[] Company);

    /// <summary>
    /// Nobody comes twice within three stages, and those who stand together have something in common: they charge, they keep away, or
    /// they hold out.
    /// </summary>
    private static readonly Episode[][] chapters =
    [
        [
            new(1, "Pim", "StrawSam"),
            new(2, "Tovi", "Alder"),
            new(1, "Dax", "Gorse"),
            new(OldQuayInTheAfternoon, "Neri", "Vane", "Lull"),
            new(2, "Joss", "Sela", "Brill"),
            new(5, "Okka", "Tansy", "Toll"),
            new(7, "Rook", "Sumac", "Cob"),
            new(GaleGateAtDusk, "Kesh", "Sabeth"),
        ],
        [
            new(7, "Sela", "Tovi", "Okka"),
            new(2, "Alder", "Cob", "Pim"),
            new(MillMeadowAtDawn, "Lull", "Sabeth", "Neri"),
            new(4, "Gorse", "Dax", "Rook"),
            new(6, "Vane", "Ione", "Joss"),
            new(7, "Sumac", "Toll", "Tansy"),
            new(SingingQuarryAtNight, "Bram", "Gorse", "Brill"),
            new(4, "Kesh", "Sabeth", "Okka"),
        ],
        [
            new(OldQuayInTheAfternoon, "Brill", "Cob", "Neri"),
            new(1, "Tovi", "Pim", "Joss"),
            new(7, "Sela", "Lull", "Vane"),
            new(8, "Kesh", "Toll", "Rook"),
            new(5, "Tansy", "Okka", "Dax"),
            new(8, "Ione", "Neri", "Brill"),
            new(8, "Hester", "Alder", "Gorse"),
            new(3, "Maro", "Sabeth", "Bram"),
        ],
    ];

    /// <summary>Whoever ends a chapter is to hurt. Parties of the later ones have less in hand.</summary>
    private static readonly Vigour[] endings =
    [
        new(478, 100) { Sting = 577 },
        new(175, 130) { Sting = 260 },
        new(170, 125) { Sting = 260, Endurance = 105 },
    ];

    /// <summary>
    /// Two couriers race, and one is second. Whoever has won without looking so far loses here once, and wins with what he is told then: above
    /// all by stepping aside.
    /// </summary>
    private static readonly (int Chapter, int Episode) firstDefeat = (1, 5);

    /// <summary>
    /// How much steeper than the others the hardest ways are: levels for each step, and percent for its square. They shall still resist a
    /// party that has everything, and boards, ranks and awakening make that twice as strong as its levels.
    /// </summary>
    private static readonly (int Levels, float Percent)[] steep = [(0, 0), (0, 0), (4, .05f), (10, .16f)];

    /// <summary>Events are short, so their hardest ways begin further on.</summary>
    private static readonly int[] ahead = [0, 0, 5, 8];

    /// <summary>
    /// The first fights last until one has tried what they teach; then the episodes of later chapters take a little longer up to their middle.
    /// Nobody falls from a single row of cards: it takes some of his own attacks until the fight is won, and they hurt the less for it.
    /// </summary>
    /// <remarks>
    /// It is the same on the harder ways: whoever chooses one meets more of everything. Only the sting wears off, as they strike hard enough there.
    /// </remarks>
    private static Vigour VigourOf(int chapter, int episode, bool isLesson, bool isLast, int difficulty)
    {
        var vigour =
            isLast ? endings[chapter - 1]
            : (chapter, episode) == firstDefeat ? new(240, 145) { Sting = 380, Endurance = 130 }
            // In the third fight a blow is felt for the first time.
            : isLesson ? new(230, 135) { Sting = episode == 3 ? 240 : 100 }
            : new(chapter == 1 ? 200 : Math.Min(120 + episode * 5, 150), chapter == 1 ? 145 : 115)
            {
                // Beginners are struck seldom. Without this, nobody would have to look in his first hour.
                Sting =
                    chapter > 2 ? 100
                    : chapter == 2 ? 120
                    : 230,
                // The fight that many lose is to be a step, and no wall.
                Endurance = chapter == 1 ? 110 : 100,
            };
        // Between the last two ways of a lesson there is no strength that would make up for it.
        var left = stinging[isLesson ? Math.Min(difficulty, 2) : difficulty];
        return vigour with { Sting = Math.Max(100, vigour.Sting * left / 100) };
    }

    /// <summary>Percent.</summary>
    private static readonly int[] stinging = [100, 100, 70, 55];

    private static int ChapterOf(int stage) => stage % StageIds / 100 % 100;

    /// <summary>Opponents forgive less from one part of the story to the next, and no step is a high one. Events are as far on as they ask for.</summary>
    private static int LessonsAt(int step, int difficulty) =>
        difficulty > 0 ? 0
        : step < 2 ? 5
        : step < 3 ? 4
        : step < 10 ? 3
        : step < 16 ? 2
        : step < 24 ? 1
        : 0;

    /// <summary>Two fights in a row shall not begin with the same tune.</summary>
    private static string MusicOf(int place) =>
        place switch
        {
            2 or 8 => "bgm_btl_npc_mill",
            5 or 6 or MillMeadowAtDawn => "bgm_btl_npc_lantern",
            7 or OldQuayInTheAfternoon or GaleGateAtDusk => "bgm_btl_npc_gale",
            _ => "bgm_btl_npc_norm",
        };

    private enum Tab
    {
        Trials,
        Tales,
        Harvest,
        Specials,
    }

    /// <summary>How an event plays, as its screens know it.</summary>
    private enum Mode
    {
        Tale = 20,
        Harvest = 22,
        Tower = 25,
        Tandem = 50,
    }

    private static readonly (int Group, Tab Tab, Mode Mode, int Pin, Episode[] Episodes)[] events =
    [
        (Regatta, Tab.Harvest, Mode.Harvest, Items.BunPin, [new(1, "Cob"), new(1, "Brill"), new(7, "Sumac"), new(5, "Dax")]),
        (
            QuietestDuel,
            Tab.Tales,
            Mode.Tale,
            Items.BellPin,
            [new(2, "Lull"), new(2, "Sela"), new(2, "Alder"), new(7, "Rook"), new(6, "Sabeth")]
        ),
        // The Tower has landings instead of episodes.
        (NightBoat, Tab.Trials, Mode.Tower, Items.BellPin, []),
        (TwoOnOneKite, Tab.Specials, Mode.Tandem, Items.TandemPin, [new(3, "Rook"), new(4, "Gorse"), new(7, "Toll")]),
        (HighStrings, Tab.Specials, Mode.Tandem, Items.TandemPin, [new(8, "Hester"), new(5, "Kesh"), new(6, "Maro")]),
    ];

    /// <summary>At the second and the fifth episode the postman has to choose his way; both ways meet at the last one.</summary>
    private static readonly Episode[] forkedRoad =
    [
        new(1, "Pim"),
        new(7, "Alder"),
        new(2, "Okka"),
        new(7, "Sela"),
        new(5, "Rook"),
        new(8, "Joss"),
    ];
    private static readonly Episode[] laundryDay = [new(1, "Rook"), new(3, "Gorse"), new(5, "Toll")];

    private static readonly Episode[] greetings = [new(3, "Rook"), new(4, "Gorse"), new(7, "Toll"), new(7, "Toll")];

    /// <summary>The way of each episode on the map, 0 for both, and the episodes before it.</summary>
    private static readonly (short Route, int[] Before)[] forkedWays = [(0, []), (1, [1]), (2, [1]), (1, [2]), (2, [3]), (0, [4, 5])];

    /// <summary>The wind ran off with the giants of the summer parade. Two people have seen one; it waits at the end of their way.</summary>
    public static readonly int[] Parades = [ParadePostman, ParadeCook, ParadeCaptain];
    private static readonly Episode[][] parades =
    [
        [new(2, "Alder"), new(1, "Brill"), new(4, "WickerPostman")],
        [new(1, "Cob"), new(5, "Tansy"), new(2, "WickerCook")],
        [new(8, "Hester"), new(6, "Vane"), new(1, "WickerCaptain")],
    ];
    private static readonly (short Route, int[] Before)[] paradeWays = [(0, []), (0, [1]), (0, [2])];

    /// <summary>Who may come along, as the tables number it. What is asked of fighters is a level, a name, or a tag such as a home.</summary>
    private enum Sortie
    {
        LevelOrMore,
        LevelOrLess,
        LevelBetween,
        AllWith,
        OneWith,
        These,
        OneOfGroup,
        OnlyWith,
        NotThese,
        NobodyWith,
        OthersThanThese,
        OnlyWithout,
    }

    /// <summary>What opens a stage beside those before it.</summary>
    private enum Playable
    {
        Cleared,
        GroupLevel,
        TasksDone,
        NeitherCleared,
        OneCleared,
        Always,
    }

    /// <summary>What a stage asks for beside strength, in the words of its tables.</summary>
    /// <param name="Playable">Closes the stage until it is met.</param>
    /// <param name="Sortie">Says who may come along.</param>
    /// <param name="SyncLevel">Whoever wishes may fight there with everybody at this level.</param>
    /// <param name="Goal">What wins there, when it is not to beat everybody.</param>
    /// <param name="PerDay">How often it can be won in a day.</param>
    /// <param name="IsTold">Nobody fights there; its scene alone is the stage.</param>
    private sealed record Terms(
        (Playable Kind, int First, int Second)? Playable = null,
        (Sortie Kind, int First, int Second)? Sortie = null,
        int PartySize = 6,
        int SyncLevel = None,
        (int Kind, int First, int Second)? Goal = null,
        int PerDay = None,
        bool IsTold = false
    );

    private static readonly Terms usual = new();
    private static readonly Dictionary<int, Terms> terms = CreateTerms();

    /// <summary>Events try out everything; the harder way of an episode has terms of its own.</summary>
    private static Dictionary<int, Terms> CreateTerms()
    {
        const int holdOut = 2,
            weaken = 3,
            half = 5000;
        return new()
        {
            [EventStage(Regatta, 2)] = new(Goal: (weaken, EventStage(Regatta, 2) * 10 + 1, half)),
            [EventStage(Regatta, 4)] = new(PerDay: 3),
            [EventStage(Regatta, 1, 1)] = new(Sortie: (Sortie.LevelOrMore, 100, None)),
            [EventStage(Regatta, 2, 1)] = new(Sortie: (Sortie.LevelBetween, 100, 900)),
            [EventStage(Regatta, 3, 1)] = new(Sortie: (Sortie.LevelOrLess, 800, None)),
            [EventStage(Regatta, 4, 1)] = new(Playable: (Playable.Cleared, Stage(2, 1), None), PerDay: 3),
            [EventStage(Regatta, 4, 2)] = new(PerDay: 3),
            [EventStage(Regatta, 4, 3)] = new(PerDay: 3),
            [EventStage(QuietestDuel, 2)] = new(Goal: (holdOut, HoldOutSeconds, None)),
            [EventStage(QuietestDuel, 3)] = new(SyncLevel: 100),
            [EventStage(QuietestDuel, 4)] = new(Playable: (Playable.GroupLevel, Cast.Get("Wren").Id, 50)),
            [EventStage(QuietestDuel, 5)] = new(Sortie: (Sortie.NotThese, Cast.Get("Kesh").Id, None)),
            [EventStage(QuietestDuel, 1, 1)] = new(Sortie: (Sortie.OneOfGroup, Cast.Get("Wren").Id, None)),
            [EventStage(QuietestDuel, 2, 1)] = new(Sortie: (Sortie.These, Cast.Get("Wren").Id, None)),
            [EventStage(QuietestDuel, 3, 1)] = new(Sortie: (Sortie.OnlyWith, (int)Home.Harbour, None)),
            [EventStage(QuietestDuel, 4, 1)] = new(Sortie: (Sortie.OnlyWithout, (int)Home.Harbour, None)),
            [EventStage(QuietestDuel, 5, 1)] = new(Sortie: (Sortie.NobodyWith, (int)Home.Gate, None)),
            // Whoever goes one way has closed the other, and either leads to the end.
            [EventStage(ForkedRoad, 2)] = new(Playable: (Playable.NeitherCleared, EventStage(ForkedRoad, 3), None)),
            [EventStage(ForkedRoad, 3)] = new(Playable: (Playable.NeitherCleared, EventStage(ForkedRoad, 2), None)),
            [EventStage(ForkedRoad, 6)] = new(Playable: (Playable.OneCleared, EventStage(ForkedRoad, 4), EventStage(ForkedRoad, 5))),
            [EventStage(LaundryDay, 2)] = new(Goal: (weaken, EventStage(LaundryDay, 2) * 10 + 1, half)),
            [EventStage(LaundryDay, 3)] = new(PartySize: 3),
            [EventStage(LaundryDay, 1, 1)] = new(Sortie: (Sortie.OthersThanThese, Cast.Get("Wren").Id, None)),
            [EventStage(GreetingsFromAbove, 2)] = new(Sortie: (Sortie.OneWith, (int)Home.Harbour, None)),
            [EventStage(GreetingsFromAbove, 3)] = new(Playable: (Playable.TasksDone, EventStage(GreetingsFromAbove, 1), None)),
            [EventStage(GreetingsFromAbove, 4)] = new(IsTold: true),
            [EventStage(GreetingsFromAbove, 2, 1)] = new(Sortie: (Sortie.AllWith, (int)Home.Harbour, None)),
        };
    }

    private static bool IsTold(int stage) => terms.GetValueOrDefault(stage, usual).IsTold;

    /// <summary>Whoever waits there is stronger than all before him.</summary>
    private static bool IsLastFight(int stage, int episode, Episode[] chapter) =>
        !IsTold(stage) && (episode == chapter.Length || IsTold(stage + 1));

    /// <summary>The stage of a main episode; all tables and commands know stages by this number.</summary>
    public static int Stage(int chapter, int episode, int difficulty = 0) => StageIds * (difficulty + 1) + 10_000 + chapter * 100 + episode;

    public static int EventStage(int group, int episode, int difficulty = 0) => StageIds * (difficulty + 5) + group * 100 + episode;

    public static void AddTo(OriginalMasterData master)
    {
        // Cob and Brill stand by whoever has no party yet.
        master.story_character_master.data.Add(Opponents.Create(master, 11, Cast.Get("Cob"), 10, 100, 0));
        master.story_character_master.data.Add(Opponents.Create(master, 12, Cast.Get("Brill"), 10, 100, 0));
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

        // Shown until somebody has cleared a stage that is still to be built.
        foreach (var (index, scene) in SceneBook.Ahead.Index())
            master.story_next_preview.data.Add(
                new()
                {
                    id = index + 1,
                    condition_story_id = None,
                    preview_story_demo_id = scene,
                }
            );

        var step = 0;
        for (var chapter = 1; chapter <= chapters.Length; chapter++)
        for (var episode = 1; episode <= chapters[chapter - 1].Length; episode++)
        {
            var stages = new int[Difficulties];
            for (var difficulty = 0; difficulty < Difficulties; difficulty++)
            {
                stages[difficulty] = Stage(chapter, episode, difficulty);
                // Whoever has beaten a stage may try its harder ways at once: nobody has to begin where he is much too strong.
                var before =
                    step == 0 || difficulty > 0 ? None
                    : episode > 1 ? Stage(chapter, episode - 1, difficulty)
                    : Stage(chapter - 1, chapters[chapter - 2].Length, difficulty);
                var easier = difficulty == 0 ? None : Stage(chapter, episode, difficulty - 1);
                Battle(
                    master,
                    stages[difficulty],
                    chapters[chapter - 1],
                    episode,
                    difficulty,
                    step,
                    before,
                    easier,
                    pin: null,
                    scenes: difficulty == 0 ? chapter : None
                );
            }
            master.story_main.data.Add(
                new()
                {
                    id = chapter * 100 + episode,
                    story_part_id = 1,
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
                    story_master_normal_id = stages[0],
                    story_master_hard_id = stages[1],
                    story_master_vortan_id = stages[2],
                    story_master_despair_id = stages[3],
                }
            );
            step++;
        }
        foreach (var (group, tab, mode, pin, episodes) in events)
            Event(master, group, tab, mode, pin, episodes, [(Dates.Start, Dates.End)]);
        Event(master, ForkedRoad, Tab.Tales, Mode.Tale, Items.BellPin, forkedRoad, Weeks(0), forkedWays);
        Event(master, LaundryDay, Tab.Tales, Mode.Tale, Items.BellPin, laundryDay, Weeks(1));
        foreach (var (turn, parade) in Parades.Index())
            Event(master, parade, Tab.Specials, Mode.Tale, Items.TandemPin, parades[turn], Weeks(turn, Parades.Length), paradeWays);
        Event(master, GreetingsFromAbove, Tab.Tales, Mode.Tale, Items.BellPin, greetings, [(Dates.Start, Dates.End)], isPostcard: true);
        // Dax washes only among friends.
        master.story_event_open_trigger.data.Add(
            new()
            {
                story_event_id = LaundryDay,
                condition_id = 0,
                condition_param1 = Cast.Get("Dax").Id,
                condition_param2 = 1,
                condition_param3 = None,
                lock_show_flag = 1,
            }
        );
    }

    /// <summary>Every other week, or still more seldom, for longer than anybody plays.</summary>
    private static IEnumerable<(string Begin, string End)> Weeks(int first, int step = 2)
    {
        const int Turns = 600;
        var monday = new DateTime(2026, 1, 5);
        for (var week = first; week < Turns; week += step)
            yield return (Date(monday.AddDays(week * 7)), Date(monday.AddDays(week * 7 + 7)));
    }

    private static string Date(DateTime day) => day.ToString("yyyy/MM/dd HH:mm:ss", System.Globalization.CultureInfo.InvariantCulture);

    /// <param name="isPostcard">Only who has its postcard finds the event.</param>
    /// <param name="ways">Of an event whose episodes lie on a map.</param>
    /// <param name="turns">When the event takes place; its stages keep what the player has done there.</param>
    private static void Event(
        OriginalMasterData master,
        int group,
        Tab tab,
        Mode mode,
        int pin,
        Episode[] episodes,
        IEnumerable<(string Begin, string End)> turns,
        (short Route, int[] Before)[]? ways = null,
        bool isPostcard = false
    )
    {
        var isMap = ways != null;
        foreach (var (turn, (begin, end)) in turns.Index())
            master.story_event.data.Add(
                new()
                {
                    story_event_id = turn == 0 ? group : group * 10_000 + turn,
                    story_event_tab_group_id = (short)tab,
                    story_event_mode_id = (short)mode,
                    story_event_exchange_id = (short)(pin == Items.BellPin ? 0 : 1),
                    story_event_group_id = group,
                    story_event_group_name_id = 3000 + group,
                    story_event_info_id = group == Regatta ? RegattaNotice : None,
                    display_priority = (short)(group - 100),
                    creative_image_id = group,
                    story_part_effect = (short)(
                        tab == Tab.Specials ? StoryPartGlint.Shine
                        : isPostcard || isMap ? StoryPartGlint.Sparkle
                        : StoryPartGlint.None
                    ),
                    event_display_begin_date = begin,
                    hard_begin_date = isMap ? Dates.End : begin,
                    vortan_begin_date = isMap ? Dates.End : begin,
                    despair_begin_date = isMap ? Dates.End : begin,
                    pre_event_end_date = isPostcard ? end : Dates.None,
                    event_display_end_date = end,
                    story_event_notice_demo_id = SceneBook.Notice(group),
                    pre_clear_count_max_day = isPostcard ? 3 : None,
                    pre_clear_count_max_total = None,
                    clear_count_max_day = None,
                    clear_count_max_total = None,
                    map_id = isMap ? group : None,
                    hard_map_id = None,
                    vortan_map_id = None,
                    despair_map_id = None,
                    map_bgm_asset_name = isMap ? "bgm_charasele" : NoTune,
                }
            );
        for (var episode = 1; episode <= episodes.Length; episode++)
        {
            var hasHarder = !isMap && !IsTold(EventStage(group, episode));
            int[] before =
                ways != null ? ways[episode - 1].Before
                : episode == 1 ? []
                : [episode - 1];
            for (var difficulty = 0; difficulty < (hasHarder ? Difficulties : 1); difficulty++)
            {
                int[] needed =
                [
                    .. difficulty == 0 ? before.Select(number => EventStage(group, number)) : [EventStage(group, episode, difficulty - 1)],
                    None,
                    None,
                ];
                Battle(
                    master,
                    EventStage(group, episode, difficulty),
                    episodes,
                    episode,
                    difficulty,
                    3 + episode * 2 + ahead[difficulty],
                    needed[0],
                    needed[1],
                    pin,
                    scenes: difficulty == 0 ? group : None,
                    isOneEnough: difficulty == 0 && before.Length > 1
                );
            }
            master.story_event_group.data.Add(
                new()
                {
                    id = group * 100 + episode,
                    story_event_group_id = group,
                    story_event_episode_id = (short)episode,
                    story_event_episode_name_id = group * 100 + episode,
                    story_event_episode_detail_id = group * 100 + episode,
                    story_event_episode_difficult = (short)(!isMap && IsLastFight(EventStage(group, episode), episode, episodes) ? 1 : 0),
                    story_event_episode_creative = "-1",
                    story_event_story_master_normal_id = EventStage(group, episode),
                    story_event_story_master_hard_id = hasHarder ? EventStage(group, episode, 1) : None,
                    story_event_story_master_vortan_id = hasHarder ? EventStage(group, episode, 2) : None,
                    story_event_story_master_despair_id = hasHarder ? EventStage(group, episode, 3) : None,
                    map_bgm_asset_name = NoTune,
                    create_date = Dates.Start,
                    begin_date = Dates.Start,
                    end_date = Dates.End,
                }
            );
        }
        if (ways != null)
            Map(master, group, ways);
    }

    private static void Map(OriginalMasterData master, int group, (short Route, int[] Before)[] ways)
    {
        master.story_event_map.data.Add(
            new(group)
            {
                table =
                [
                    .. ways.Select(
                        (_, i) =>
                            new story_event_map.Table(group)
                            {
                                layout_id = group,
                                panel_id = i + 1,
                                story_master_id = EventStage(group, i + 1),
                                panel_number_name_id = None,
                                display_order = i + 1,
                                character_icon_id = None,
                            }
                    ),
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
                            new story_event_map_layout.Table(group)
                            {
                                panel_id = i + 1,
                                route_id = way.Route,
                                line_base_id_1 = way.Before.Append(None).First(),
                                line_base_id_2 = way.Before.Skip(1).Append(None).First(),
                                line_base_id_3 = None,
                                line_base_id_4 = None,
                                line_base_id_5 = None,
                            }
                    ),
                ],
            }
        );
    }

    /// <summary>Who helps there: neither anybody whom the player meets alone, nor those of the two episodes before.</summary>
    private static string[] CompanyOf(Episode[] chapter, int episode)
    {
        const int Lately = 2,
            Helpers = 2;
        var (_, opponent, company) = chapter[episode - 1];
        if (company.Length > 0)
            return company;
        var known = Enumerable
            .Range(Math.Max(1, episode - Lately), Math.Min(Lately, episode - 1))
            .SelectMany(before => CompanyOf(chapter, before))
            .Concat(chapter.Select(static other => other.Opponent))
            .ToHashSet();
        var home = Cast.Get(opponent).Home;
        return
        [
            .. Cast
                .Playable.Where(member => !member.IsAvatar && !known.Contains(member.Name))
                .OrderByDescending(member => member.Home == home)
                .Take(Helpers)
                .Select(static member => member.Name),
        ];
    }

    /// <param name="scenes">The chapter or event whose written scenes belong to the stage.</param>
    private static void Battle(
        OriginalMasterData master,
        int stage,
        Episode[] chapter,
        int episode,
        int difficulty,
        int step,
        int before,
        int easier,
        int? pin,
        int scenes = None,
        bool isOneEnough = false
    )
    {
        var (place, opponent, _) = chapter[episode - 1];
        var helpers = CompanyOf(chapter, episode);
        var (asked, isLast) = (terms.GetValueOrDefault(stage, usual), IsLastFight(stage, episode, chapter));
        var isMain = pin == null;
        var isFirstWay = difficulty == 0 && isMain;
        var isLesson = isFirstWay && step < 3;
        // Whoever comes there has practised hands.
        var isSide = difficulty == 0 && !isFirstWay;
        // As far as a party comes on its way there.
        var level = 1 + step * 5 + difficulty * (30 + step * 12) + step * steep[difficulty].Levels;
        // Nobody has a whole party at the first ones. Soon draws, boards and equipment make it stronger than its levels.
        var percent =
            difficulty > 0 ? 56 + step * 3 / 2 + (int)(step * step * steep[difficulty].Percent)
            : step < 3 ? 45 + step * 6
            : Math.Min(Math.Max(59 + step * 3, 37 + step * 6), 92);
        var strength = Opponents.PartyOf(master, level) * percent / 100 / 100 * 100;

        var vigour =
            isMain ? VigourOf(ChapterOf(stage), episode, isLesson: step < 3, isLast, difficulty)
            : isSide ? Vigour.Usual with { Sting = 160, Endurance = 110 }
            : Vigour.Usual;
        // What the player reads is what it takes.
        var needed = (int)(strength * (isFirstWay ? vigour.Weight : 1) * vigour.Patience) / 100 * 100;
        if (isMain && !isFirstWay)
            strength = (int)(strength / vigour.Weight);
        // One fight on Hard is not to carry a new party over the rest of its chapter.
        if (isMain && difficulty == 1)
            vigour = vigour with { Teaches = Math.Min(100, 30 + step * 4) };

        var party = new story_party.Data
        {
            story_party_id = stage,
            heat_gauge_max = 10_000,
            story_party_ai_asset_name = Plans.Of(
                opponent,
                difficulty,
                LessonsAt(step, difficulty),
                isLast: isFirstWay && isLast,
                isOpen: true,
                isEager: stage == Stage(firstDefeat.Chapter, firstDefeat.Episode)
            ),
            story_party_artscard_id1 = None,
            story_party_artscard_id2 = None,
            use_boss_intro = (short)(isLast ? 1 : 0),
            boss_intro_asset_name = "",
            boss_intro_voice_cuesheet = Voices.Line(opponent, "intro"),
            battle_bgm_asset_name = isLast ? "bgm_btl_npc_boss_a" : MusicOf(place),
        };
        string[] team = [opponent, .. helpers];
        // Whoever ends a chapter does not stay down at once.
        master.story_character_master.data.AddRange(
            Opponents.Team(
                master,
                stage * 10 + 1,
                team,
                level,
                strength * (isSide ? 104 : 100) / 100,
                difficulty,
                risesAgain: isLast,
                vigour
            )
        );
        master.story_party.data.Add(party.Fill("story_party_story_character#_id", [.. team.Select((_, i) => stage * 10 + i + 1)]));

        var wind = Cast.Get(opponent).Wind;
        master.story_first_drop.data.Add(
            new story_first_drop.Data { story_first_drop_id = stage }.FillGoods(
                "story_first_drop_item#_item_category",
                "story_first_drop_item#_id",
                "story_first_drop_item#_item_num",
                [
                    // Whoever ends a chapter is worth more.
                    Goods.Prisms((30 + difficulty * 5) * (isLast ? 3 : 1)),
                    Goods.Coins(1000 * (step + 1)),
                    // Boards open with the third victory, and the hero's is the first to want jars.
                    .. stage == Stage(1, 1) || stage == Stage(1, 2) ? Array.Empty<Goods>()
                    : stage == Stage(1, 3) ? [new(Category.SOUL, Items.Jar(Cast.Get("Wren").Wind, 1), 30)]
                    : [new(Category.SOUL, Items.Jar(wind, Math.Min(1 + difficulty, 3)), 10)],
                    .. pin is { } first ? [new(Category.EXCHANGE, first, 10)] : Array.Empty<Goods>(),
                    // With it the page of equipment opens, and half of all newcomers would find none.
                    .. stage == Stage(1, 3) ? [new(Category.EQUIPMENT, Equipment.BreadKnife, 1)] : Array.Empty<Goods>(),
                    // With it the hero's wardrobe opens, and it shall not be empty.
                    .. stage == Stage(1, 2) ? [new(Category.AVATAR_COSTUME, Items.RainCoat, 1)] : Array.Empty<Goods>(),
                    // The workshop opens, and nobody has found anything for it before.
                    .. stage == Stage(3, 1) ? [new(Category.PIECE, 1, 15)] : Array.Empty<Goods>(),
                ]
            )
        );
        Goods[] drops =
        [
            new(Category.SOUL, Items.Jar(wind, Math.Min(1 + difficulty, 3))),
            new(Category.SOUL, Items.Jar(Cast.Get(helpers[0]).Wind, 1)),
            new(Category.PIECE, Math.Min(1 + difficulty, 3)),
            new(Category.TRAINING, Items.Whistle),
            new(Category.EQUIPMENT, Equipment.DropOf(step, difficulty)),
            Goods.Coins(1),
            .. pin is { } medal ? [new(Category.EXCHANGE, medal)] : Array.Empty<Goods>(),
        ];
        master.story_item_drop.data.Add(
            new story_item_drop.Data { story_item_drop_id = stage }.FillGoods(
                "story_drop_item#_item_category",
                "story_drop_item#_id",
                null,
                drops
            )
        );
        if (stage == EventStage(Regatta, 4))
            GiveMoreAtMonthsEnd(master, stage);
        if (pin is { } featured)
            master.story_event_featured_reward.data.Add(
                new story_event_featured_reward.Data { story_event_featured_reward_id = stage }.FillGoods(
                    "reward#_item_type",
                    "reward#_item_id",
                    null,
                    [new(Category.EXCHANGE, featured), drops[0]]
                )
            );
        Challenges(master, stage, difficulty, pin == null ? null : TeamTasks.Bring(wind), endsEarly: asked.Goal != null);

        var isGiant = Parades.Any(parade => stage == EventStage(parade, paradeWays.Length));
        master.story_master.data.Add(
            new story_master.Data
            {
                story_master_id = stage,
                battle_type = (short)(asked.IsTold ? 0 : 1),
                coop_level_id = isGiant ? stage : None,
                special_battle_type = (short)(isGiant ? StoryFunction.SpecialBattleType.DopRaid : StoryFunction.SpecialBattleType.Normal),
                difficulty_type = (short)difficulty,
                display_difficulty_type = asked.IsTold ? 0 : needed,
                consumption_stamina = (short)(asked.IsTold ? 0 : 1 + difficulty),
                battle_stage_id = (short)place,
                party_entry_person_limit = (short)asked.PartySize,
                battle_entry_person_limit = 3,
                ally_story_party_id = isLesson ? Friends : None,
                enemy_story_party_id = asked.IsTold ? None : stage,
                enemy_support_story_party_id = None,
                battle_limit_time = (short)(asked.Goal?.First == HoldOutSeconds ? HoldOutSeconds : 180),
                story_clear1_id = (short)(asked.Goal?.Kind ?? 1),
                story_clear1_param1 = asked.Goal?.First ?? 0,
                story_clear1_param2 = asked.Goal?.Second ?? 0,
                story_clear2_id = None,
                story_clear3_id = None,
                story_challenge_master_id = asked.IsTold ? None : stage,
                story_sorty1_id = (short)(asked.Sortie is { } sortie ? (int)sortie.Kind : None),
                story_sorty1_param1 = asked.Sortie?.First ?? None,
                story_sorty1_param2 = asked.Sortie?.Second ?? None,
                story_sorty1_param3 = None,
                story_sorty2_id = None,
                story_sorty3_id = None,
                before_story_demo_id = SceneBook.Before(scenes, episode),
                after_story_demo_id = SceneBook.After(scenes, episode),
                story_battle_start_demo_id = SceneBook.BeforeFirstBlow(scenes, episode),
                story_battle_end_demo_id = SceneBook.AfterLastBlow(scenes, episode),
                story_unlock_id = (short)(isOneEnough ? NeedsOne : 0),
                story_unlock_param1 = before,
                story_unlock_param2 = easier,
                story_playable1_id = (short)(asked.Playable?.Kind ?? Playable.Always),
                story_playable1_param1 = asked.Playable?.First ?? None,
                story_playable1_param2 = asked.Playable?.Second ?? None,
                story_playable2_id = (short)Playable.Always,
                story_first_drop_table_id = stage,
                story_item_drop_table_win_id = asked.IsTold ? None : stage,
                story_item_drop_table_lose_id = None,
                story_item_drop_table_draw_id = None,
                story_event_featured_reward_id = pin == null ? None : stage,
                pre_clear_count_max_day = None,
                pre_clear_count_max_total = None,
                clear_count_max_day = (short)asked.PerDay,
                clear_count_max_total = None,
                risingbattle_boost_table_id = pin == null ? None : Favours.Of(stage % StageIds / 100),
                skip_ticket_use_enable = (short)(asked.IsTold ? 0 : 1),
                sync_level = asked.SyncLevel,
                sync_class = None,
            }
        );
    }

    /// <summary>The last days of a month bring prisms too, for longer than anybody plays.</summary>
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
                }.FillGoods("story_drop_item#_item_category", "story_drop_item#_id", null, Goods.Prisms(1))
            );
        }
    }

    /// <summary>
    /// What stages ask a player to try, by the numbers of the tasks: orange cards and a switch, purple ones and a dodge, green ones and a
    /// Finisher, blue ones and an ability, orange ones and dodges. The first three are what the lessons of these stages teach. No more of
    /// a rare colour than a short fight brings.
    /// </summary>
    internal static readonly ((int Task, int Times) First, (int Task, int Times) Second)[] deeds =
    [
        ((3, 3), (10, 1)),
        ((5, 2), (11, 1)),
        ((6, 1), (9, 1)),
        ((4, 2), (8, 1)),
        ((3, 2), (11, 2)),
    ];

    /// <param name="team">A task that the party fulfils, not the battle.</param>
    /// <param name="endsEarly">Nobody can be beaten before the battle is over.</param>
    private static void Challenges(OriginalMasterData master, int stage, int difficulty, int? team, bool endsEarly)
    {
        const int Finisher = 9;
        var (first, second) = deeds[((stage / 100 - 1) * 3 + stage % 100 - 1) % deeds.Length];
        // Beat everybody, or hit first; with nobody down; in time.
        int[] tasks = [endsEarly ? 2 : 0, 1, 32, first.Task, team ?? second.Task];
        master.story_challenge_master.data.Add(
            new story_challenge_master.Data
            {
                challenge_master_id = stage,
                challenge_complete_item_category_id = (short)Category.STONE,
                challenge_complete_item_num = 10 + difficulty * 5,
            }
                .Fill("challenge#_id", tasks)
                .Fill(
                    "challenge#_param1",
                    [1, 1, 120, first.Times + Grown(first), team == null ? second.Times + Grown(second) : Math.Min(1 + difficulty, 2)],
                    0
                )
                .Fill("challenge#_param2", [])
                .FillGoods(
                    "challenge#_item_category_id",
                    "challenge#_item_id",
                    "challenge#_item_num",
                    [.. tasks.Select((_, i) => i % 2 == 0 ? Goods.Coins(1000) : Goods.Prisms(2))]
                )
        );

        // A second Finisher would take a very long fight.
        int Grown((int Task, int Times) deed) => deed.Task == Finisher ? 0 : Math.Min(difficulty, 2);
    }
}
