using static Vortan.Sound.Cues.Level;

namespace Vortan.Sound.Cues;

/// <summary>
/// Sheet "sys". Only the notes D, E, A and B occur: they are what the pentatonic scales on D
/// and G share, and all music is in those two keys; so every cue fits every piece.
/// Rising = yes, falling = back or no, dull = refused; D E B A is the game's own call.
/// </summary>
internal static class SystemCues
{
    private static Cue Of(SystemCue cue, Level level, string score) => new((int)cue, cue.ToString(), level, score);

    public static readonly Cue[] All =
    [
        Of(
            SystemCue.sys_decide_title,
            Fanfare,
            "gust 350>1500 ~800 *.4 + harp D4 A4 D5 E5 B5 A5 @60 /70 + bell A5 D6 @480 /110 *.5 + drum @480 *.5"
        ),
        Of(SystemCue.sys_tap_s, Touch, "wood A5 ~70 + knock 294 ~50 *.45 + click 1760 ~30 *.4"),
        Of(SystemCue.sys_tap_l, Touch, "wood D5 A5 /45 ~90 + knock 294 ~50 *.45 + click 1760 @45 ~30 *.35 + cloth 1500 ~70 *.25"),
        Of(SystemCue.sys_tap_tab, Touch, "wood E5 ~65 + cloth 2000 ~65 *.45"),
        Of(SystemCue.sys_tap_xl, Answer, "wood D5 A5 /60 ~220 + bell D6 @75 ~600 *.4 + swish 900>1700 ~170 *.4"),
        Of(SystemCue.sys_tap_xs, Touch, "wood D6 ~50 + knock 440 ~40 *.4 + click 1480 ~40 *.45"),
        Of(SystemCue.sys_check, Touch, "wood A5 D6 /40 ~70"),
        Of(SystemCue.sys_shutter, Touch, "click 2400 ~25 + knock 880 ~45 *.5 + click 1500 @80 ~30 *.7"),
        Of(SystemCue.sys_x, Touch, "wood D5 B4 /50 ~80"),
        Of(SystemCue.sys_return, Touch, "wood D5 B4 /60 ~90 + swish 1700>800 ~150 *.4"),
        Of(SystemCue.sys_no, Touch, "wood A4 E4 /55 ~100"),
        Of(SystemCue.sys_refused, Answer, "knock 190 165 /95"),
        Of(SystemCue.sys_card_throw, Touch, "cloth 1500>2500 ~150 + swish 1300>2200 ~120 *.5"),
        Of(SystemCue.sys_scroll_side_arrow, Touch, "wood B5 ~60 + swish 1300>2400 ~80 *.5"),
        Of(SystemCue.sys_scroll_side, Touch, "cloth 1700>2300 ~75 + click 1100 ~40 *.3"),
        Of(SystemCue.sys_text_fold, Touch, "cloth 1200>1900 ~130 + click 900 ~40 *.25"),
        Of(SystemCue.sys_card_open, Answer, "wood D5 A5 /45 ~90 + cloth 1400>2000 ~160 *.5"),
        Of(SystemCue.sys_chara_icon_choose, Answer, "lute A4 ~110 + bell E6 @30 ~350 *.35"),
        Of(SystemCue.sys_chara_icon_unchoose, Touch, "lute E4 ~90 + cloth 1100 ~80 *.4"),
        Of(SystemCue.sys_chara_pannel_touch, Touch, "lute D5 ~85 + cloth 1500 ~75 *.4"),
        Of(
            SystemCue.sys_matching_met,
            Fanfare,
            "swish 500>2200 ~300 *.5 + drum 80 110 @180 /140 + clang 880 @320 ~700 *.3 + lute D4 A4 D5 @320 /0 + flute A4 D5 @320 /120 ~300"
        ),
        Of(SystemCue.sys_gasha_card_hero, Notice, "swish 800>1900 ~260 *.6 + harp D5 A5 @110 /60 + bell A5 @170 *.5"),
        Of(
            SystemCue.sys_gasha_card_extreme,
            Fanfare,
            "swish 600>2200 ~320 *.6 + harp D5 E5 A5 B5 @120 /55 + bell D6 A6 @340 /80 *.6 + thump @120 *.6 | swish 600>2200 ~320 *.6 + harp A4 E5 B5 A5 @120 /55 + bell E6 B6 @340 /80 *.6 + thump @120 *.6 | swish 600>2200 ~320 *.6 + harp E5 D5 A5 D6 @120 /55 + bell A6 E6 @340 /80 *.6 + thump @120 *.6"
        ),
        Of(
            SystemCue.sys_gasha_card_flarion,
            Fanfare,
            "gust 220>2600 ~1100 @220 *.8 + thump 66 @1150 ~600 + harp D4 A4 D5 E5 A5 B5 D6 @1150 /48 + chime D5 A5 E6 @1480 /0 + bell D6 E6 B6 A6 @1560 /95 *.5"
        ),
        Of(SystemCue.sys_gasha_letter_fold, Answer, "cloth 1800>2600 ~180 *.6 + cloth 1500>2300 @240 ~160 *.5 + bell A5 @420 *.35"),
        Of(SystemCue.sys_gasha_kite_pull, Answer, "gather D3>A3 ~900 *.5 + cloth 500>900 ~500 *.4"),
        Of(SystemCue.sys_gasha_kite_go, Fanfare, "snap @0 *.4 + gust 300>2600 ~1500 *.8 + harp D4 A4 D5 A5 D6 @80 /70"),
        Of(SystemCue.sys_gasha_wind_turns, Notice, "gust 900>400 ~900 *.5 + chime E5 B5 @200 /180 *.6"),
        Of(SystemCue.sys_gasha_lights, Notice, "bell D6 A5 E6 @0 /160 *.6 + pad D3 A3 /0 ~1200 *.4"),
        Of(SystemCue.sys_gasha_kites_home, Fanfare, "gust 500>2200 ~1800 *.7 + harp D4 E4 A4 B4 D5 E5 A5 @300 /90 + chime D6 A5 @1300 /0"),
        Of(
            SystemCue.sys_gasha_great_name,
            Fanfare,
            "thump 58 ~700 + drum 60 120 /0 + clang 660 ~900 *.3 + horn D4 A4 D5 @40 /0 ~1100 *.6 + bell D6 A6 E6 @120 /90 *.5"
        ),
        // The cards of ten climb, so that each promises more than the one before.
        .. new[] { "D4", "E4", "A4", "B4", "D5", "E5", "A5", "B5", "D6", "E6", "A6", "B6" }.Select(
            static (note, card) =>
                new Cue(
                    170 + card,
                    $"sys_gasha_card_{card + 1}",
                    Answer,
                    $"cloth 1700>2500 ~110 *.4 + wood {note} @15 ~220 + harp {note} @15 ~450 *.5"
                )
        ),
        // A waltz, and each plank falls with a note of its own.
        Of(
            SystemCue.sys_story_planks,
            Notice,
            "wood D5 A5 B5 B4 A5 B5 A4 E5 A5 E4 B4 E5 D5 A5 B5 B4 E5 A5 A4 D5 E5 D4 A4 /180 ~260 + snap @0 *.35 + gust 700>260 ~2600 @2200 *.25"
        ),
        Of(SystemCue.sys_story_ship_bell, Notice, "bell D5 D5 @0 /340 ~1600 + gust 500>260 ~1800 *.2"),
        Of(
            SystemCue.sys_story_boats,
            Notice,
            "horn D4 A4 @0 /420 ~900 *.6 + cloth 400>900 ~700 *.5 + cloth 400>900 @800 ~700 *.5 + bell A5 @900 *.4"
        ),
        Of(
            SystemCue.sys_story_gate,
            Notice,
            "click 700 760 700 780 720 800 740 820 760 840 /190 ~70 + knock 90 @2000 + gust 300>900 ~2000 *.25"
        ),
        Of(SystemCue.sys_story_creak, Notice, "wood D3 A3 D3 @0 /900 ~1400 *.8 + gust 180>90 ~3000 *.5 + knock 60 @1900"),
        Of(SystemCue.sys_story_knock, Notice, "knock 165 *.5 + knock 180 180 180 @1300 /190 + click 900 900 900 @1300 /190 ~40 *.3"),
        Of(SystemCue.sys_story_tear, Notice, "cloth 2200>4200 ~260 + snap @0 *.3 + click 2600 3000 3400 /60 ~40 *.4"),
        // The opening film.
        Of(SystemCue.sys_film_wind, Notice, "gust 260>900 ~2800 + gust 500>1500 @900 ~2400 *.4 + chime E6 B5 @700 /600 *.25"),
        Of(SystemCue.sys_film_letter, Notice, "cloth 1500>2600 ~700 *.7 + swish 600>2000 ~900 *.7 + cloth 2300>1700 @800 ~600 *.4"),
        Of(SystemCue.sys_film_steps, Notice, "knock 150 140 155 145 150 140 /170 ~90 + cloth 700>1200 ~1000 *.4 + swish 400>1500 ~800 *.4"),
        Of(SystemCue.sys_film_blow, Fanfare, "thump 57 ~1100 + crack 1200 ~500 *.8 + clang 294 ~900 *.3 + gust 1500>200 ~1300 *.5"),
        Of(SystemCue.sys_film_still, Notice, "gust 1500>90 ~2400 + chime A5 @900 *.2"),
        Of(SystemCue.sys_film_rope, Notice, "swish 500>2400 ~1500 + gust 700>1500 ~1700 *.5 + clang 1760 ~900 *.08"),
        Of(SystemCue.sys_film_kite, Notice, "gust 300>1700 ~2200 + cloth 500>1100 ~1800 *.6"),
        Of(SystemCue.sys_fadeout, Answer, "gust 1100>280 ~650"),
        Of(SystemCue.sys_crowd_cheer, Notice, "crowd") with
        {
            Varies = true,
        },
        Of(SystemCue.sys_window_in_cmn, Answer, "cloth 700>1200 ~260 + wood D5 @30 ~110 *.45"),
        Of(SystemCue.sys_window_in_gasha, Answer, "cloth 600>1300 ~330 + bell D6 A5 @90 /70 ~700 *.4"),
        Of(SystemCue.sys_63_button_ready, Notice, "gather D4 ~380 *.5 + bell A5 D6 E6 @300 /60"),
        Of(
            SystemCue.sys_result_pvp_win,
            Fanfare,
            "lute D4 A4 D5 /0 + lute A4 E5 B5 @330 /0 + lute D4 A4 D5 A5 @660 /12 + flute D5 E5 B5 A5 D6 /165 ~200 + horn D4 A4 D5 @660 /0 ~900 *.6 + bell A5 D6 @660 /90 *.6 + drum 90 90 90 /330 *.8"
        ),
        Of(SystemCue.sys_result_pvp_lose, Notice, "flute A4 E4 D4 /330 ~360 + pad D3 A3 @660 /0 ~900 *.6 + drum 80 @660 *.5"),
        Of(SystemCue.sys_result_pvp_draw, Notice, "flute A4 B4 A4 /250 ~280 + pad E3 B3 @500 /0 ~800 *.6 + wood A4 E5 @500 /0"),
        Of(SystemCue.sys_result_pvp_rp, Answer, "wood D5 E5 A5 B5 D6 /55 ~90"),
        Of(
            SystemCue.sys_result_pvp_rankup,
            Fanfare,
            "harp D4 A4 D5 E5 A5 B5 /50 + flute D5 A5 @300 /150 ~300 + bell D6 A6 E7 @450 /80 *.5 + drum @300 + drum @450"
        ),
        Of(SystemCue.sys_result_pvp_rankdown, Notice, "lute D5 B4 A4 E4 /130 + pad A3 E3 @390 /0 ~700 *.5"),
        Of(SystemCue.sys_result_pvp_rankup_reward, Notice, "cloth 800>1400 ~250 *.5 + bell D6 E6 B6 A6 @120 /85"),
        Of(SystemCue.sys_rankup_card, Notice, "cloth 700>1500 ~300 *.5 + harp D4 A4 D5 @120 /60"),
        Of(SystemCue.sys_rankup_star, Answer, "bell D6 A6 /30 ~300 + chime E6 @30 *.5"),
        Of(
            SystemCue.sys_result_pve_clear,
            Fanfare,
            "flute D5 E5 B5 A5 D6 /130 ~160 + lute D4 A4 D5 /0 + lute D4 A4 D5 A5 @520 /15 + horn D4 A4 D5 @520 /0 ~800 *.6 + drum 95 95 /520 + bell D6 @520 *.6"
        ),
        Of(SystemCue.sys_result_pve_failed, Notice, "flute D5 B4 A4 /240 ~270 + knock 150 @720 *.6 + pad D3 A3 @480 /0 ~800 *.5"),
        // Numbers that count up stop it.
        Of(
            SystemCue.sys_result_pve_exp,
            Touch,
            "wood A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 A5 /60 ~55 + shaker *.3"
        ),
        Of(
            SystemCue.sys_result_pve_levelup,
            Notice,
            "harp D5 E5 A5 D6 /65 + bell A6 @260 *.5 | harp E5 A5 B5 E6 /65 + bell B6 @260 *.5 | harp A4 D5 E5 A5 /65 + bell E6 @260 *.5"
        ),
        Of(
            SystemCue.sys_result_pve_get,
            Answer,
            "wood A5 ~120 + bell D6 A6 @45 /60 ~600 *.6 | wood B5 ~120 + bell E6 B6 @45 /60 ~600 *.6 | wood D6 ~120 + bell A6 D6 @45 /60 ~600 *.6"
        ),
        Of(SystemCue.sys_training_levelup, Notice, "drum 110 *.6 + harp D4 A4 D5 E5 @40 /60 + bell B5 A5 @300 /90 *.6"),
        Of(SystemCue.sys_soulboost_paneltouch, Touch, "bell A5 ~85 + click 1300 ~40 *.5"),
        Of(SystemCue.sys_soulboost_boosting, Answer, "gather A3>A4 ~700 + shaker 6000 6600 7200 7800 /160 *.4"),
        Of(SystemCue.sys_soulboost_soulboostbutton, Notice, "wood D5 A5 /60 ~200 + gather D4>D5 @60 ~500 *.5"),
        Of(SystemCue.sys_soulboost_complete, Fanfare, "harp D5 A5 E5 B5 /70 + chime D5 A5 @280 /0 + bell D6 @350 *.5"),
        Of(
            SystemCue.sys_soulboost_class_up,
            Fanfare,
            "gust 400>1800 ~500 *.5 + harp D4 A4 D5 A5 D6 @250 /60 + chime D5 E5 A5 @550 /0 + drum @550"
        ),
        Of(SystemCue.sys_tutorial_announce_good, Notice, "wood D5 E5 A5 /70 ~250 + snap @140 *.3 + bell D6 @210 *.5"),
        Of(
            SystemCue.sys_Other_LevelUp_Z,
            Fanfare,
            "gather D3>D4 ~500 *.5 + harp D4 E4 A4 B4 D5 @380 /50 + chime D5 A5 @630 /0 + thump @630 *.6"
        ),
        Of(
            SystemCue.sys_Other_RatingMuch_SeasonStart,
            Fanfare,
            "drum 80 80 100 /180 + flute D5 A5 B5 @360 /180 ~240 + lute D4 A4 D5 @360 /0"
        ),
        Of(SystemCue.sys_Complete_Challenge, Fanfare, "lute D4 A4 D5 /0 + flute D5 E5 B5 A5 /110 ~150 + bell A5 D6 @440 /80 *.6"),
        Of(SystemCue.sys_Complete_Mission_Beginner, Notice, "wood D5 E5 B5 A5 /80 ~260 + bell D6 @320 *.5"),
        Of(
            SystemCue.sys_Complete_Adventure,
            Fanfare,
            "gust 500>1300 ~600 *.4 + flute A4 D5 E5 B5 A5 /120 ~150 + lute D4 A4 @480 /0 + drum @480 *.7"
        ),
        Of(SystemCue.sys_Complete_Fragment, Notice, "chime B5 /0 *.6 + click 2100 2500 /70 ~60 *.6 + bell A5 E6 @160 /80"),
        Of(SystemCue.sys_Reward_MissionGet, Notice, "wood A5 ~150 + bell D6 E6 @70 /70"),
        Of(SystemCue.sys_Reward_Ranking_No1000, Notice, "lute D4 A4 E5 /60 + bell B5 A5 @200 /100"),
        Of(
            SystemCue.sys_Reward_Ranking_Special,
            Fanfare,
            "drum 90 90 /120 + harp D4 A4 D5 E5 B5 A5 @120 /70 + chime D5 A5 @540 /0 + bell D6 E6 A6 @600 /80 *.5"
        ),
        Of(SystemCue.sys_GashaResult_Exp, Answer, "wood D5 A5 D6 /50 ~100 + shaker @100 *.3"),
        Of(SystemCue.sys_GashaResult_Effect, Notice, "swish 1000>2600 ~350 *.5 + bell E6 B6 A6 @120 /70"),
        Of(SystemCue.sys_ability_effect, Notice, "gather A3>A4 ~350 *.6 + bell A5 E6 @300 /0"),
        Of(SystemCue.sys_ability_bonus, Notice, "harp A4 B4 E5 A5 /55 + bell D6 @240 *.5"),
        Of(
            SystemCue.sys_transform_ss1,
            Fanfare,
            "gather D3>D5 ~780 *.7 + thump 62 @880 ~600 + crack @880 *.4 + chime D5 A5 E6 @890 /0 + gust 2200>500 @880 ~900 *.5"
        ),
        Of(
            SystemCue.sys_Qualifying_Tournament_Beging,
            Fanfare,
            "drum 80 80 80 100 /150 + lute D4 A4 D5 @450 /0 + flute A4 D5 E5 @450 /150 ~260"
        ),
        Of(SystemCue.sys_Rush_Clear, Fanfare, "drum 95 @0 + lute D4 A4 D5 /0 + flute D5 E5 A5 B5 D6 /85 ~120 + bell D6 A6 @425 /70 *.6"),
        Of(
            SystemCue.sys_Rush_Boss,
            Fanfare,
            "drum 60 60 60 /260 + pad D3 A3 E4 /0 ~900 *.6 + gust 180>600 ~1000 *.6 + clang 440 @520 *.35"
        ),
        Of(SystemCue.sys_Synthesis_Complete, Fanfare, "gather A3>D5 ~450 *.5 + harp D5 A5 E6 @420 /50 + chime D5 A5 @570 /0 *.8"),
        Of(SystemCue.sys_Orbseeker_blink, Answer, "swish 1900>800 ~330 *.4 + bell E6 A6 @310 /60"),
        Of(SystemCue.sys_preset_call, Answer, "swish 900>1500 ~160 *.6 + wood D5 E5 A5 @50 /40 ~100"),
        Of(SystemCue.sys_corp_preparation_bg_boss, Notice, "drum 55 55 /420 + gust 160>420 ~1400 + pad D3 A3 /0 ~1100 *.5"),
        Of(SystemCue.sys_guild_PointMatch_start, Fanfare, "drum 80 100 80 100 /120 + lute D4 A4 D5 @480 /0 + flute E5 A5 @480 /120 ~320"),
        Of(
            SystemCue.sys_Other_RatingMuch_SeasonStart_2,
            Fanfare,
            "drum 80 80 100 /180 + flute E5 B5 A5 @360 /180 ~240 + lute A3 E4 A4 @360 /0"
        ),
        Of(
            SystemCue.sys_Rush_Boss_2,
            Fanfare,
            "drum 60 60 50 /260 + pad E3 B3 E4 /0 ~900 *.6 + gust 150>500 ~1000 *.6 + clang 330 @520 *.35"
        ),
        Of(SystemCue.sys_Reward_MissionGet_2, Notice, "wood E5 ~150 + bell A5 D6 @70 /70"),
        Of(
            SystemCue.sys_guild_Ranking_SeasonStart,
            Fanfare,
            "drum 70 100 100 /160 + lute A3 E4 A4 @320 /0 + flute D5 E5 A5 @320 /130 ~220 + bell A5 @600 *.5"
        ),
        Of(SystemCue.sys_Complete_Fragment_2, Notice, "chime E5 *.6 + click 1900 2300 /70 ~60 *.6 + bell D6 A6 @160 /80"),
        Of(
            SystemCue.sys_result_pvp_win_2,
            Fanfare,
            "lute A3 E4 A4 /0 + lute D4 A4 D5 A5 @480 /12 + flute A4 B4 E5 D5 /160 ~200 + bell D6 A6 @480 /90 *.6 + drum 90 90 /480 *.8"
        ),
        Of(SystemCue.sys_result_pvp_lose_2, Notice, "flute B4 A4 D4 /330 ~360 + pad D3 A3 @660 /0 ~900 *.6"),
        Of(SystemCue.sys_result_pvp_draw_2, Notice, "flute D5 E5 D5 /250 ~280 + pad A3 E4 @500 /0 ~800 *.6"),
        Of(SystemCue.sys_awaken_gain, Answer, "swish 900>1900 ~220 *.4 + harp A5 D6 @60 /50"),
        Of(SystemCue.sys_QR_searching, Answer, "bell A5 E6 /180 ~300 + swish 1500>2100 ~300 *.3"),
    ];

    /// <summary>Stands in for an id no sheet lists, so that a missing cue is heard but does not disturb.</summary>
    public static readonly Cue Unknown = new(-1, "unknown", Touch, "wood A4 ~70");
}
