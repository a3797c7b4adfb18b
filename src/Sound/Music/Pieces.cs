namespace Vortan.Sound.Music;

/// <summary>
/// The game's music. Related scenes share a theme number and so a melody; key, metre, speed
/// and instruments keep them apart. Keys are D and G only, see <see cref="Cues.SystemCues"/>;
/// the chord a piece circles around (1, 2, 4, 5 or 6) gives it its mode.
/// </summary>
internal static class Pieces
{
    private static Dictionary<char, string> Over(string a, string b = "4 5 6 5", string c = "2 4 1 5", string d = "6 2 4 5") =>
        new()
        {
            ['A'] = a,
            ['B'] = b,
            ['C'] = c,
            ['D'] = d,
        };

    /// <summary>Fights bring enough to hear. Their music stays a little behind that of the pages around them.</summary>
    private const double BehindBlows = -23;

    public static readonly Piece[] All =
    [
        new("bgm_title", 21, 88, Meter.Four, "D")
        {
            Form = "AABACABDAC",
            Chords = Over("1 5 6 4", "4 1 2 5", d: "6 4 2 5"),
            Layers = "lfb lfbpd lfbpc lfbpcd lfp lfbpcd lfbpcd lfbp lfbpcd lfbpc",
            Motion = .42,
        },
        new("bgm_menu_matching", 34, 112, Meter.Four, "G")
        {
            Form = "AABACABA",
            Chords = Over("6 4 1 5", "2 6 4 5"),
            Layers = "fbd lfbd lfbcd lfbcpd lfp lfbcd lfbcpd lfbcpd",
            Lead = "lute",
            Counter = "flute",
            Figure = "wood",
            Bass = "walk",
            Kit = "stroll",
            Motion = .6,
            Height = 74,
        },
        new("bgm_charasele", 47, 104, Meter.Seven, "G")
        {
            Form = "ABACABCA",
            Chords = Over("1 4 1 5", "6 4 2 5", "4 5 1 5"),
            Layers = "lfbd lfbpd lfbcd lfp lfbd lfbcpd lfbpd lfbcpd",
            Lead = "wood",
            Counter = "bell",
            Kit = "uneven",
            Bass = "walk",
            Motion = .55,
            Height = 74,
        },
        // People talk over these four: few notes, and nothing that drives.
        new("bgm_story_calm", 21, 72, Meter.Three, "G")
        {
            Form = "ABACABDACB",
            Chords = Over("1 4 6 5", "4 1 2 5", "6 4 2 5", "4 5 6 2"),
            Layers = "lfb lfbp lfbpc lfp lfbpc lfbp lfbp lfbpc lfbp lfbpc",
            Figure = "harp",
            Motion = .15,
            Height = 74,
            Loudness = -24,
        },
        new("bgm_story_dark", 85, 66, Meter.Four, "G")
        {
            Form = "ABACAB",
            Chords = Over("6 6 4 5", "2 4 6 6", "4 5 6 6"),
            Layers = "fbp lfbp lfbpd lfp lfbpd lfbpcd",
            Lead = "fiddles",
            Counter = "flute",
            Figure = "harp",
            Pad = "fiddles",
            Motion = .1,
            Height = 67,
            Loudness = -24,
        },
        new("bgm_story_merry", 20, 96, Meter.Four, "D")
        {
            Form = "AABACABDAB",
            Chords = Over("1 4 1 5", "4 1 2 5", "6 4 2 5", "2 5 1 4"),
            Layers = "lfb lfbd lfbc lfbd lfp lfbcd lfbd lfbp lfbcd lfbcd",
            Lead = "lute",
            Counter = "flute",
            Figure = "wood",
            Bass = "walk",
            Kit = "stroll",
            Motion = .3,
            Height = 74,
            Beat = .6,
            Loudness = -24,
        },
        new("bgm_story_wonder", 20, 58, Meter.Four, "G")
        {
            Form = "ABACAB",
            Chords = Over("4 1 6 5", "2 4 1 5", "6 4 2 5"),
            Layers = "lfp lfbp lfbpc lfp lfbpc lfbpc",
            Lead = "bell",
            Counter = "flute",
            Figure = "harp",
            Motion = .2,
            Height = 76,
            Loudness = -24,
        },
        new("bgm_gasha_main", 58, 69, Meter.Six, "D")
        {
            Form = "AABACABCA",
            Chords = Over("4 1 5 6", "2 4 1 5"),
            Layers = "lfbp lfbp lfbpd lfbpcd lfp lfbpd lfbpcd lfbp lfbpcd",
            Lead = "bell",
            Counter = "flute",
            Figure = "harp",
            Kit = "lilt",
            Motion = .5,
            Height = 79,
        },
        new("bgm_gacha_movie", 63, 76, Meter.Four, "D")
        {
            Form = "AB",
            Chords = Over("2 4 2 5", "4 5 6 5"),
            Layers = "fp lfbpd",
            Lead = "chime",
            Figure = "harp",
            Motion = .3,
            Loudness = -23,
        },
        new("bgm_gacha_movie_t", 63, 92, Meter.Six, "G")
        {
            Form = "ABAB",
            Chords = Over("6 4 2 5", "4 5 1 5"),
            Layers = "fbp lfbp lfbpd lfbpcd",
            Lead = "flute",
            Figure = "harp",
            Kit = "lilt",
            Motion = .5,
            Loudness = -23,
        },
        new("bgm_gacha_movie_w", 63, 66, Meter.Three, "G")
        {
            Form = "AAB",
            Chords = Over("1 4 2 5", "4 1 2 5"),
            Layers = "fp lfpb lfbpc",
            Lead = "bell",
            Counter = "flute",
            Figure = "lute",
            Kit = "waltz",
            Motion = .35,
            Loudness = -23,
        },
        new("bgm_gacha_movie_b_v", 63, 120, Meter.Four, "G")
        {
            Form = "AB",
            Chords = Over("6 6 4 5", "6 4 5 5"),
            Layers = "fbd lfbcd",
            Lead = "lute",
            Counter = "chime",
            Figure = "harp",
            Bass = "pulse",
            Kit = "drive",
            Motion = .6,
        },
        new("bgm_gacha_movie_g_b", 63, 100, Meter.Five, "D")
        {
            Form = "AB",
            Chords = Over("6 2 4 5", "4 5 6 5"),
            Layers = "fbp lfbpd",
            Lead = "wood",
            Figure = "lute",
            Kit = "five",
            Motion = .5,
        },
        new("bgm_gacha_movie_vw", 63, 132, Meter.Four, "G")
        {
            Form = "AAB",
            Chords = Over("4 5 6 1", "2 4 5 5"),
            Layers = "fbpd lfbpd lfbpcd",
            Lead = "flute",
            Counter = "bell",
            Figure = "harp",
            Bass = "gallop",
            Kit = "rush",
            Motion = .55,
        },
        // Four bars are one sentence of the film that it accompanies.
        new("bgm_opening", 21, 128, Meter.Four, "D")
        {
            Form = "AB",
            Chords = Over("1 5 6 4", "4 1 2 5"),
            Layers = "fbpd lfbpcd",
            Lead = "flute",
            Counter = "bell",
            Figure = "harp",
            Bass = "walk",
            Kit = "drive",
            Motion = .5,
            Height = 79,
        },
        new("bgm_gasha_card", 58, 96, Meter.Four, "G")
        {
            Form = "AABACA",
            Chords = Over("1 6 4 5", "4 1 2 5"),
            Layers = "lfb lfbd lfbcd lfbpcd lfp lfbpcd",
            LayersAtRest = "lfb lfbp lfbp lfbpc lfp lfbp",
            Lead = "bell",
            Counter = "lute",
            Figure = "wood",
            Bass = "walk",
            Kit = "stroll",
            Height = 81,
        },
        new("bgm_result_win", 21, 116, Meter.Four, "D")
        {
            Form = "AABACA",
            Chords = Over("1 4 5 1", "6 4 2 5"),
            Layers = "lfbd lfbcd lfbpd lfbcpd lfp lfbcpd",
            Lead = "horn",
            Counter = "flute",
            Figure = "wood",
            Bass = "walk",
            Kit = "stroll",
            Motion = .5,
            Height = 79,
        },
        new("bgm_result_lose", 21, 63, Meter.Three, "G")
        {
            Form = "ABAC",
            Chords = Over("6 2 4 6", "4 1 2 6"),
            Layers = "lfp lfbp lfbp lfp",
            Lead = "flute",
            Figure = "harp",
            Motion = .15,
            Height = 72,
            Loudness = -23,
        },
        new("bgm_result_draw", 21, 80, Meter.Three, "D")
        {
            Form = "ABACAB",
            Chords = Over("2 5 2 5", "4 5 6 5"),
            Layers = "lfb lfbpd lfbpd lfp lfbpd lfbpcd",
            Lead = "wood",
            Figure = "harp",
            Kit = "waltz",
            Motion = .4,
            Height = 76,
        },
        new("bgm_btl_npc_norm", 72, 138, Meter.Four, "D")
        {
            Form = "AABACABDACBA",
            Chords = Over("6 4 1 5", "2 4 6 5", "4 5 6 6", "6 6 4 5"),
            Layers = "fbd lfbd lfbpd lfbcpd lfp lfbcd lfbcpd fbpd lfbd lfbcpd lfbpd lfbcpd",
            Lead = "horn",
            Counter = "flute",
            Figure = "wood",
            Bass = "gallop",
            Kit = "drive",
            Motion = .6,
            Height = 74,
            Beat = 1.3,
            Loudness = BehindBlows,
            Pad = "fiddles",
        },
        // The player hears these for an hour: each kind of place has its own piece, beat and band.
        new("bgm_btl_npc_mill", 34, 108, Meter.Six, "G")
        {
            Form = "AABACABCDABDACBA",
            Chords = Over("1 5 4 5", "6 4 2 5", "4 1 2 5", "2 4 1 5"),
            Layers = "fbd lfbd lfbpd lfbcd lfp lfbcpd lfbcd lfbpd fbpd lfbcpd lfbpd lfbcd lfbpd lfbcpd lfbcd lfbcpd",
            Lead = "fiddles",
            Counter = "flute",
            Figure = "lute",
            Bass = "walk",
            Kit = "reel",
            Motion = .6,
            Height = 74,
            Beat = 1.3,
            Loudness = BehindBlows,
            Pad = "fiddles",
        },
        new("bgm_btl_npc_lantern", 47, 118, Meter.Four, "G")
        {
            Form = "ABACABDCAB",
            Chords = Over("6 2 4 5", "4 5 6 6", "2 4 6 5", "4 4 6 5"),
            Layers = "fbd lfbd lfbpd lfbcd lfp lfbcpd fbpd lfbpd lfbcpd lfbcpd",
            Lead = "lute",
            Counter = "fiddles",
            Figure = "harp",
            Bass = "pulse",
            Kit = "duel",
            Motion = .5,
            Height = 69,
            Beat = 1.3,
            Loudness = BehindBlows,
            Pad = "fiddles",
        },
        new("bgm_btl_npc_gale", 58, 156, Meter.Three, "D")
        {
            Form = "ABACABCDABACDABA",
            Chords = Over("4 1 2 5", "6 4 2 5", "2 4 5 1", "6 6 4 5"),
            Layers = "fbd lfbd lfbpd lfbcd lfp lfbcpd lfbcd fbpd lfbpd lfbcpd lfbpd lfbcd lfbcpd lfbpd lfbcd lfbcpd",
            Lead = "flute",
            Counter = "horn",
            Figure = "wood",
            Bass = "walk",
            Kit = "whirl",
            Motion = .55,
            Height = 76,
            Beat = 1.3,
            Loudness = BehindBlows,
            Pad = "fiddles",
        },
        new("bgm_btl_npc_boss_a", 85, 126, Meter.Seven, "G")
        {
            Form = "ABACABCAB",
            Chords = Over("6 6 4 5", "2 6 2 5", "4 5 6 6"),
            Layers = "fbpd lfbpd lfbcd lfbcpd lfp lfbpd lfbcpd lfbcpd lfbcpd",
            Lead = "horn",
            Counter = "fiddles",
            Figure = "wood",
            Bass = "pulse",
            Kit = "storm",
            Motion = .55,
            Height = 69,
            Beat = 1.05,
            Loudness = BehindBlows,
            Pad = "fiddles",
        },
        new("bgm_btl_pvp", 96, 150, Meter.Four, "D")
        {
            Form = "ABACABCAB",
            Chords = Over("6 5 4 5", "4 5 6 1", "2 4 5 6"),
            Layers = "fbd lfbd lfbpd lfbcd lfp lfbcpd lfbcpd lfbpd lfbcpd",
            Lead = "fiddles",
            Counter = "horn",
            Figure = "lute",
            Bass = "pulse",
            Kit = "duel",
            Motion = .55,
            Height = 74,
            Beat = 1.3,
            Loudness = BehindBlows,
            Pad = "fiddles",
        },
        new("bgm_btl_rising_rush", 72, 160, Meter.Four, "D")
        {
            Form = "AB",
            Chords = Over("4 5 6 6", "4 5 6 1"),
            Layers = "fbpd lfbpcd",
            Lead = "horn",
            Counter = "bell",
            Figure = "harp",
            Bass = "gallop",
            Kit = "rush",
            Motion = .5,
            Height = 74,
            Beat = 1.1,
            Loudness = BehindBlows + 1,
            Pad = "fiddles",
        },
        new("bgm_btl_rising_rush_finish", 72, 168, Meter.Four, "D")
        {
            Form = "AB",
            Chords = Over("1 4 5 6", "4 5 1 1"),
            Layers = "lfbpcd lfbpcd",
            Lead = "horn",
            Counter = "bell",
            Figure = "harp",
            Bass = "gallop",
            Kit = "rush",
            Motion = .5,
            Height = 76,
            Beat = 1.1,
            Loudness = BehindBlows + 1,
            Pad = "fiddles",
        },
    ];

    /// <summary>
    /// Music that follows a scene in blocks: four bars each, all of one length and one theme, so
    /// that the player may change at any bar line. Block 0 is the beginning; then four blocks at a time add a part each, and every
    /// four have chords and instruments of their own, for scenes that end in another way.
    /// </summary>
    public static Piece Block(Piece piece, int number)
    {
        // Some scenes play this one in place of the fourth.
        const int Full = 5;
        string[] layers = ["fp", "fpb", "fpbd", "lfpbd", "lfpbcd"];
        var (step, ending) = number == 0 ? (0, 0) : ((number - 1) % 4 + 1, (number - 1) / 4);
        var block = piece with { Form = number % 2 == 0 ? "A" : "B", Layers = layers[number == Full ? 4 : step] };
        return ending switch
        {
            0 => block,
            1 => block with { Chords = Over("4 1 2 5", "6 4 1 5"), Lead = "horn", Counter = "chime", Figure = "lute" },
            2 => block with { Chords = Over("6 5 4 5", "4 5 6 1"), Lead = "fiddles", Counter = "bell", Figure = "harp" },
            _ => block with { Chords = Over("2 5 1 6", "4 6 5 1"), Lead = "wood", Counter = "flute", Figure = "harp" },
        };
    }
}
