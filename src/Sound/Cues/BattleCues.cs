using static Vortan.Sound.Cues.Level;

namespace Vortan.Sound.Cues;

/// <summary>
/// Two sheets. Common carries the fixed ids of the battle and its displays, and what bodies sound like when they are
/// struck; Fighter is what they do themselves. Its ids are chosen by the action data.
/// A blow = weight (thump) + surface (crack, snap) + air (swish) + at most one tone.
/// </summary>
internal static class BattleCues
{
    public static readonly Cue[] Fighter =
    [
        new(1, "strike_light", Hit, "swish 1100>2300 ~150"),
        new(2, "strike_heavy", Hit, "swish 500>1500 ~280 + cloth 900 ~200 *.5"),
        new(3, "shot", Hit, "ray 1500>420 ~260 + snap 2400 *.4"),
        new(4, "shot_big", Blow, "thump 70 ~350 *.7 + ray 900>160 ~600 + gust 1400>400 ~700 *.5"),
        new(5, "beam", Hit, "gather 147>165 ~1400 *.7 + gust 700>1300 ~1500 *.7 + thump 66 ~500 *.6"),
        new(7, "dash", Hit, "swish 400>1900 ~260 + cloth 1300 ~160 *.4"),
        new(8, "dash_back", Hit, "swish 1700>450 ~240 + cloth 1100 ~150 *.4"),
        // Rises while a fighter gathers strength.
        new(6, "charge", Swell, "pad A3 E4 /0 ~1500 *.6 + gust 420 ~1500 *.8") { FollowsEnergy = true, Round = 900 },
        // Half a second before a shot, and a whole one before what is great: they end when it breaks loose.
        new(9, "gather", Swell, "gather A2>A3 ~480 + gust 400>1700 ~480 *.6"),
        new(10, "gather_long", Swell, "gather A2>A3 ~1150 + gust 300>1500 ~1150 *.6"),
        new(16, "vanish_step", Hit, "swish 700>3200 ~130 + bell B6 @90 ~260 *.25 + swish 3000>900 @170 ~140 *.6"),
        new(18, "jump", Answer, "cloth 900>1500 ~180 + swish 700>1500 ~200 *.6"),
        new(20, "clash", Blow, "clang 880 ~700 *.5 + crack 2600 ~160 + thump 70 ~300 *.8"),
        new(21, "finisher", Blow, "thump 57 ~900 + crack 1300 ~400 + drum 60 + ray 1200>90 ~1100 *.5 + chime D4 A4 E5 @60 /0 *.5"),
        new(24, "clothes_break", Hit, "crack 1700 ~200 + cloth 2200>700 ~340 + clang 520 @30 ~220 *.35 + crack 800 @140 ~160 *.5"),
        new(22, "heal", Notice, "harp D5 E5 A5 B5 /70 + gust 1200>2000 ~600 *.3"),
    ];

    /// <summary>A quick step, a landing and a footfall: they also tell who comes from outside the picture.</summary>
    public static Cue[] Soles(Tread tread)
    {
        var (step, land, foot) = tread switch
        {
            Tread.Iron => (
                "clang 310 ~120 *.3 + knock 95 ~130 + thump 70 ~120 *.7",
                "thump 62 ~260 + clang 240 ~260 *.35 + crack 900 ~90 *.3",
                "knock 105 ~90 + clang 420 ~70 *.22 + thump 75 ~80 *.6"
            ),
            Tread.Wood => (
                "knock 230 ~90 + wood A3 ~80 *.5 + cloth 1200 ~70 *.3",
                "knock 190 ~130 + thump 85 ~160 *.8",
                "knock 260 ~60 + wood D4 ~50 *.35"
            ),
            Tread.Soft => ("cloth 700 ~110 + thump 90 ~90 *.5", "thump 88 ~170 + cloth 600 ~170 *.7", "cloth 520 ~80 + thump 95 ~60 *.45"),
            _ => (
                "knock 170 ~110 *.8 + cloth 1200 ~70 *.7",
                "thump 85 ~180 *.8 + knock 180 ~120 *.5 + cloth 800 ~140 *.8",
                "knock 210 ~70 + cloth 1100 ~60 *.7"
            ),
        };
        return
        [
            new(17, "step", Answer, step) { Varies = true },
            new(19, "land", Answer, land) { Varies = true },
            new(23, "foot", Body, foot) { Varies = true },
        ];
    }

    public static readonly Cue[] Common =
    [
        // Clothes that beat the air in the rhythm of quick steps.
        new(0, "move_start", Body, "swish 380>700 ~230 + swish 420>640 @230 ~230 *.8 + cloth 900 ~150 *.6 + cloth 1050 @230 ~150 *.5")
        {
            Round = 460,
        },
        new(1, "move_end", Answer, "cloth 900 ~160 + swish 1300>500 ~160 *.5"),
        new(6, "guard", Hit, "knock 240 *.7 + snap 1400 *.7 + clang 1320 ~250 *.45"),
        new(10, "hit_light", Hit, "snap 1500 + crack 2800 ~90 *.7 + thump 125 ~120 *.35"),
        new(11, "hit_medium", Blow, "crack 1900 ~150 + thump 95 ~220 *.8 + knock 260 ~120 *.6"),
        new(12, "hit_heavy", Blow, "crack 1500 ~240 + thump 66 ~420 *.8 + knock 190 ~180 *.7 + snap 1200 *.6 + gust 900>250 @40 ~500 *.3"),
        new(13, "hit_energy", Blow, "crack 2800 ~160 *.8 + thump 80 ~260 *.7 + knock 240 ~120 *.5 + ray 1900>300 ~280 *.6"),
        new(14, "knock_down", Blow, "thump 66 ~450 + crack 700 ~300 *.7 + cloth 600 @60 ~300 *.5"),
        new(15, "wall_break", Blow, "thump 61 ~600 + crack 900 ~400 + crack 1600 @90 ~350 *.6 + gust 500>180 ~900 *.4"),
        // What great arts bring into the ring.
        new(30, "art_bell", Blow, "clang 196 ~1500 + clang 294 ~1100 *.5 + bell D4 ~1400 *.6 + thump 60 ~500 *.7"),
        new(31, "art_splash", Blow, "gust 2600>300 ~900 + crack 900 ~500 *.5 + thump 52 ~800"),
        new(32, "art_cloth", Blow, "cloth 700>250 ~500 + thump 62 ~420 + gust 900>200 ~450 *.6"),
        new(33, "art_rope", Hit, "knock 300 260 220 /60 *.5 + cloth 1500>600 ~260"),
        new(34, "art_wind", Hit, "gust 260>1900 ~1300 + swish 500>1800 ~700 *.5"),
        new(35, "art_stamp", Blow, "thump 58 ~420 + knock 120 ~200 + crack 1100 ~160 *.6"),
        new(36, "art_pen", Hit, "cloth 2600>1800 ~180 + cloth 1900>2700 @200 ~220"),
        new(37, "art_drop", Blow, "thump 55 ~600 + gust 700>150 ~400 *.5 + flute A4>D4 ~180 *.3"),
        new(38, "art_wool", Answer, "cloth 900 ~140 + wood E5 ~80 *.4") { Varies = true },
        new(39, "art_lever", Hit, "knock 210 ~160 + clang 420 ~260 *.4 + crack 700 ~160 *.5"),
        new(40, "art_stone", Blow, "thump 48 ~1400 + crack 320 ~1300 *.6 + gust 200>420 ~1300 *.6"),
        new(41, "art_rocket", Hit, "swish 500>3600 ~620 + gust 900>3000 ~620 *.4"),
        new(42, "art_firework", Hit, "thump 82 ~240 + crack 2400 ~240 *.6 + crack 3400 @160 ~300 *.3") { Varies = true },
        new(43, "art_switch", Hit, "click 1500 ~60 + gust 900>120 ~500 *.4"),
        new(44, "art_whistle", Hit, "flute A5>E6 ~180 + flute E6>A5 @200 ~260"),
        new(45, "art_pop", Hit, "knock 330 ~70 + swish 700>1900 ~120 *.6") { Varies = true },
        new(46, "art_grow", Hit, "gather D3>D4 ~500 *.6 + cloth 700>1700 ~500 + swish 400>1600 ~420 *.5"),
        new(47, "art_ding", Hit, "bell E6 ~900 *.8 + wood E6 ~60 *.5"),
        new(48, "art_knock", Hit, "knock 150 ~130 + thump 92 ~110 *.7") { Varies = true },
        // All that leads up to it has filled the ear already: the last blow stands before everything else, or it is the quietest one.
        new(
            49,
            "art_last",
            Blow,
            "thump 66 ~420 *.5 + crack 1000 ~700 *.4 + clang 294 ~900 *.8 + cloth 1800>500 ~600 + swish 2400>500 ~500 *.6"
        )
        {
            LeadsAll = true,
        },
        new(2001, "chain_rank_1", Notice, "bell D5 A5 /60"),
        new(2002, "chain_rank_2", Notice, "bell E5 B5 /60"),
        new(2003, "chain_rank_3", Notice, "bell A5 E6 /60 + drum *.6"),
        new(2004, "chain_start", Notice, "gather A3>A4 ~400 + wood D5 A5 @300 /50"),
        new(2005, "clash_start", Fanfare, "clang 660 *.4 + drum 70 70 /140 + gust 400>1600 ~600 *.5"),
        new(2007, "clash_failed", Notice, "knock 170 140 /110 + gust 900>250 ~500 *.4"),
        new(2008, "clash_success", Fanfare, "thump + harp D5 A5 D6 /50 + bell E6 @180 *.5"),
        new(2009, "heat_break", Hit, "crack 1500 ~260 + gust 1500>400 ~600 *.5"),
        new(2010, "cover_tap", Answer, "wood D5 A5 /40 ~110 + snap *.4"),
        new(2011, "rush_perfect", Fanfare, "thump *.6 + bell D6 E6 B6 A6 /60 + chime A5 @240"),
        new(2013, "change_target", Answer, "swish 1000>1700 ~130 *.6 + wood E5 @40 ~90"),
        new(10033, "charge_full", Notice, "gather D4 ~250 *.4 + bell D6 A6 @150 /50"),
        new(10200, "contest_start", Fanfare, "drum 70 90 /120 + gather D3>A3 ~900 *.6"),
        new(10201, "contest_stop", Notice, "knock 260 + wood A4 ~300"),
        new(10202, "contest_stop_perfect", Fanfare, "knock 260 *.6 + bell A5 E6 B6 /45 + chime D5 *.6"),
        new(10203, "contest_rival_in", Notice, "swish 400>1200 ~300 + drum 70 @150"),
        new(10204, "contest_win", Fanfare, "thump + lute D4 A4 D5 /0 + flute D5 A5 /110 ~260"),
        new(10205, "contest_lose", Notice, "lute D5 B4 A4 /110 + thump 60 *.6"),
        new(10305, "critical_extra", Hit, "crack 3200 ~120 *.8 + bell B5 ~400 *.4"),
        new(10350, "card_reserve", Answer, "wood A5 ~80"),
        new(10351, "card_ready", Answer, "bell D6 ~250 *.7 + cloth 1800 ~80 *.4"),
        new(10352, "card_draw", Answer, "cloth 1500>2300 ~110 + click 1500 @60 ~50 *.5"),
        new(10356, "shots_cancel", Hit, "ray 700>1600 ~200 + crack 2600 @60 ~120"),
        new(10358, "guard_hit", Hit, "knock 230 + snap 1100 *.6"),
        new(10362, "rush_piece_got", Notice, "bell A5 D6 E6 /45 + swish 1200>2200 ~200 *.4"),
        new(10500, "ability_in", Notice, "swish 600>1800 ~250 + harp A4 E5 A5 @90 /45"),
        new(10520, "armor", Hit, "clang 520 ~400 *.6 + thump 80 ~200"),
        new(10521, "armor_break", Blow, "clang 700 ~600 *.7 + crack 1800 ~350 + thump 60 ~400"),
        new(10600, "rush_button", Fanfare, "gather D4>D5 ~500 *.6 + bell D6 A6 @400 /60 + drum @400"),
        new(10601, "rush_cut_in", Fanfare, "gust 300>2400 ~120 + thump 62 @100 ~500 + lute D3 A3 D4 A4 @100 /10"),
        new(10602, "rush_cards", Notice, "cloth 1200>2100 ~300 + wood D5 E5 A5 @60 /70 ~150"),
        new(10603, "rush_card_chosen", Notice, "wood A5 ~150 + drum 110 *.7"),
        new(10605, "rush_success", Fanfare, "thump 62 ~500 + harp D4 A4 D5 E5 A5 /45 + clang 880 *.2"),
        new(10606, "rush_failed", Notice, "knock 160 130 /130 + flute A4 E4 /160 ~220"),
        new(10607, "rush_finish", Blow, "thump 57 ~900 + crack 1300 ~400 *.8 + drum 55 + chime D4 A4 E5 @60 /0 *.6"),
        new(10610, "count_3", Notice, "wood D5 ~250 + drum 90 *.7"),
        new(10611, "count_2", Notice, "wood D5 ~250 + drum 90 *.7"),
        new(10612, "count_1", Notice, "wood E5 ~250 + drum 90 *.7"),
        new(10613, "count_0", Fanfare, "wood A5 D6 /0 ~400 + drum 70 + clang 880 *.2"),
        new(11000, "fight", Fanfare, "gust 400>1800 ~120 *.6 + drum 65 @100 + lute D3 A3 D4 A4 @100 /8 + clang 660 @100 *.25"),
        new(11001, "extra_own", Warning, "gather D4>A4 ~300 *.6 + bell A5 E6 @240 /50"),
        // It must be heard through blows and music: its tones lie where neither of them has much.
        new(11004, "extra_rival", Warning, "wood E6 A5 E6 A5 /90 ~160 + clang 1320 1320 /180 ~200 *.3"),
        new(11005, "intro_action", Notice, "cloth 700>1400 ~400 + gust 400>900 ~700 *.6"),
        new(11009, "draw", Notice, "drum 80 + lute E4 A4 B4 /0"),
        new(
            11010,
            "win",
            Fanfare,
            "drum 80 + lute D4 A4 D5 A5 /12 + flute D5 E5 B5 A5 D6 /130 ~170 + horn D4 A4 D5 @520 /0 ~700 *.6 + drum 80 @520"
        ),
        new(11011, "lose", Notice, "drum 70 + flute A4 E4 D4 /260 ~300"),
        new(11012, "finish", Fanfare, "thump 61 ~700 + drum 60 + lute D3 A3 D4 /10 + clang 440 *.3"),
        new(11013, "contest_cut_in", Fanfare, "gust 400>2200 ~120 + clang 660 @100 *.4 + thump @100"),
        new(11020, "change_own", Notice, "swish 500>2000 ~260 + wood D5 A5 @90 /50 ~160"),
        new(11021, "change_rival", Notice, "swish 1800>500 ~260 + wood E4 @90 ~160"),
        new(11024, "main_ability_full", Fanfare, "gather D4>A4 ~350 *.5 + chime D5 A5 @300 /0 + bell E6 @380 *.5"),
        new(11025, "last_showdown", Fanfare, "drum 55 55 /200 + gust 250>1500 ~800 *.6 + lute D3 A3 D4 @400 /10"),
        new(11027, "great_finish", Blow, "thump 56 ~1000 + gust 1800>200 ~1300 *.5 + drum 50 + chime D4 A4 E5 B5 @100 /0 *.7"),
        new(11030, "form_change", Fanfare, "gather D3>D5 ~880 *.7 + thump 62 @960 + harp D4 A4 E5 A5 @970 /40"),
        new(11031, "break", Blow, "crack 1400 ~350 + thump 64 ~500 + clang 520 *.3"),
        new(11032, "form_recovery", Notice, "harp D5 E5 A5 B5 /70 + gust 1200>2000 ~600 *.3"),
    ];
}
