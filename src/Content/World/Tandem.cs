using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Content.World;

/// <summary>
/// Tandem: battles of two players against one strong opponent, and the wicker giants of the parade, whose health all players share.
/// Each stage is an episode of its event as well.
/// </summary>
internal static class Tandem
{
    private const int None = -1,
        FirstRoom = 100,
        RoundTime = 240,
        BothPlayers = 6,
        BattlesPerGiant = 6,
        PartnerReward = 1,
        HostReward = 2,
        GiantReward = 3,
        SomebodyFromThere = 4,
        HighStringsNotice = 1015,
        ParadesNotice = 1016,
        AgainstTheWindNotice = 1017;

    /// <summary>Percent of the stats at the level, by difficulty. Levels end, but players' fighters also have boards and ranks.</summary>
    private static readonly int[] might = [100, 100, 100, 150];

    /// <summary>
    /// Percent of the full damage, by difficulty. Tandem fighters can't be switched out to recover, so opponents hit less hard, and
    /// still less where they make few mistakes.
    /// </summary>
    private static readonly int[] gentleness = [70, 65, 58, 55];

    /// <summary>Both players break the giant's heat a few times in a battle. It grows again by this many ten-thousandths in each phase.</summary>
    private const int HeatShare = 10,
        HeatGrowth = 300;

    /// <summary>The stage on which Joss teaches. It belongs to no event and gives nothing.</summary>
    private const int LessonStage = 1;

    /// <summary>The level of the opponent, by event and episode; the harder ways add to it.</summary>
    private static readonly Dictionary<int, int[]> levels = new()
    {
        [Stories.TwoOnOneKite] = [20, 45, 75],
        [Stories.HighStrings] = [110, 150, 200],
        [Stories.AgainstTheWind] = [90, 170],
    };
    private static readonly int[] harderBy = [0, 160, 640, 900];
    private const int GiantLevel = 60;

    /// <summary>The middle stage up there is for friends who have not come equally far: both go up at the same level.</summary>
    private const int EqualEpisode = 2,
        EqualLevel = 150;

    public static void AddTo(OriginalMasterData master)
    {
        foreach (var (group, steps) in levels)
        foreach (var episode in master.story_event_group.data.Where(row => row.story_event_group_id == group).ToList())
        {
            int[] ways =
            [
                episode.story_event_story_master_normal_id,
                episode.story_event_story_master_hard_id,
                episode.story_event_story_master_vortan_id,
                episode.story_event_story_master_despair_id,
            ];
            foreach (var (difficulty, stage) in ways.Index())
                Round(master, episode, stage, steps[episode.story_event_episode_id - 1] + harderBy[difficulty], difficulty);
        }
        foreach (var group in Stories.Parades)
            Giant(master, master.story_event_group.data.FindLast(row => row.story_event_group_id == group)!);
        var easiest = master.coop_level.data[0];
        master.coop_level.data.Add(
            new coop_level.Data
            {
                id = LessonStage,
                coop_level_id = None,
                coop_room_id = None,
                coop_stage_id = None,
                coop_info_id = None,
                coop_stage_name_id = LessonStage,
                coop_beginner_type = 1,
                display_difficulty_type = easiest.display_difficulty_type,
                battle_stage_id = easiest.battle_stage_id,
                battle_entry_person_limit = 1,
                coop_link_boost_id = easiest.coop_link_boost_id,
                element_boost_table_id = None,
                enemy_coop_party_id = easiest.enemy_coop_party_id,
                battle_limit_time = RoundTime,
                challenge_master_id = None,
                sync_level = None,
                sync_class = None,
                sync_rank = None,
                coop_reward_table_id = None,
                coop_reward_bonus_table_id = None,
                coop_raid_reward_bonus_table_id = None,
                coop_first_drop_table_id = None,
                coop_item_drop_table_win_id = None,
                coop_item_drop_table_lose_id = None,
            }
                .Fill("coop_sorty#_id", [])
                .Fill("coop_sorty1_param#", [])
        );

        // What a defeat leaves: a small jar of the opponent's wind, which also numbers its table.
        foreach (
            var jar in master.coop_level.data.Select(static row => row.coop_item_drop_table_lose_id).Where(static id => id > 0).Distinct()
        )
            master.story_item_drop.data.Add(
                new story_item_drop.Data { story_item_drop_id = jar }.FillGoods(
                    "story_drop_item#_item_category",
                    "story_drop_item#_id",
                    null,
                    [new(Category.SOUL, jar)]
                )
            );
        master.coop_reward.data.Add(Pins(PartnerReward, 20));
        master.coop_reward.data.Add(Pins(HostReward, 5));
        // For all that one battle can take from a giant; less damage brings less.
        master.coop_reward.data.Add(Pins(GiantReward, 30));
        // The stronger the friends who stay at home, the more they help.
        master.coop_link_boost.data.Add(
            new()
            {
                link_boost_table_id = 1,
                table =
                [
                    .. Enumerable
                        .Range(0, 10)
                        .Select(static step => new coop_link_boost.Table
                        {
                            link_boost_id = step + 1,
                            battle_point_floor_num = step * step * 7000,
                            health_param = (step + 1) * 200,
                            strike_atk_param = (step + 1) * 200,
                            shot_atk_param = (step + 1) * 200,
                            strike_def_param = (step + 1) * 200,
                            shot_def_param = (step + 1) * 200,
                            // A reason to fill all ten places.
                            luck_param = Math.Max(0, step - 4) * 100,
                            energy_gauge_recovery_param = Math.Max(0, step - 4) * 100,
                            vanish_gauge_recovery_param = Math.Max(0, step - 4) * 100,
                        }),
                ],
            }
        );
    }

    private static coop_reward.Data Pins(int table, int count) =>
        new()
        {
            reward_table_id = table,
            table =
            [
                new()
                {
                    reward_id = 1,
                    item_type = (int)Category.EXCHANGE,
                    item_id = Items.TandemPin,
                    item_num = count,
                },
            ],
        };

    /// <returns>The health of the one who waits there.</returns>
    private static long Round(
        OriginalMasterData master,
        story_event_group.Data episode,
        int stageId,
        int level,
        int difficulty,
        int forDamage = None
    )
    {
        var stage = master.story_master.GetData(stageId)!;
        var party = master.story_party.GetData(stage.enemy_story_party_id)!;
        var leader = master.story_character_master.GetData(stageId * 10 + 1)!;
        var member = Cast.All.First(member => member.Id == leader.base_character_id);
        story_character_master.Data Opponent(int percent = 100, int health = 1) =>
            Opponents.Create(
                master,
                leader.story_character_id,
                member,
                level,
                might[difficulty] * percent / 100,
                difficulty,
                health: health
            );
        // Taps don't stop this opponent, so more of its blows land.
        var one = Opponent(gentleness[difficulty] - (Person.Get(member.Name).Design.HoldsAgainstTaps ? 7 : 0), BothPlayers);
        var favour = Favours.Table(episode.story_event_episode_id + difficulty * 3);
        if (episode.story_event_group_id == Stories.AgainstTheWind && difficulty == (int)DifficultyType.DESPAIR)
            favour = Favours.WithAwakened(favour);
        // The last way needs both players.
        var isLast =
            difficulty > 0
            && episode.story_event_group_id == Stories.HighStrings
            && episode.story_event_episode_id == levels[Stories.HighStrings].Length;
        var isEqual = difficulty == 0 && episode is { story_event_group_id: Stories.HighStrings, story_event_episode_id: EqualEpisode };
        // Practice should last long enough to try things, also with a much stronger partner.
        var isPractice = difficulty == 0 && episode is { story_event_group_id: Stories.TwoOnOneKite, story_event_episode_id: 1 };
        master.coop_character.data.Add(
            new coop_character.Data
            {
                coop_character_id = one.story_character_id,
                coop_character_name_id = one.story_character_name_id,
                coop_character_level = level,
                coop_character_star = one.story_character_star,
            }.TakeFrom(one)
        );
        master.coop_party.data.Add(
            new coop_party.Data
            {
                coop_party_id = stageId,
                heat_gauge_max = (int)one.health / HeatShare,
                heat_gauge_recovery_rate = HeatGrowth,
                coop_party_character1_id = one.story_character_id,
                coop_party_character2_id = None,
                coop_party_character3_id = None,
                coop_party_character4_id = None,
                coop_party_character5_id = None,
                coop_party_character6_id = None,
                coop_party_ai_asset_name = party.story_party_ai_asset_name,
                coop_party_artscard_id1 = None,
                coop_party_artscard_id2 = None,
                use_boss_intro = 1,
                boss_intro_asset_name = BossEntrances.Rise,
                boss_intro_voice_cuesheet = party.boss_intro_voice_cuesheet,
                battle_bgm_asset_name = party.battle_bgm_asset_name,
            }
        );
        master.coop_level.data.Add(
            new coop_level.Data
            {
                id = stageId,
                coop_level_id = episode.story_event_group_id,
                coop_room_id = FirstRoom + master.coop_level.data.Count,
                coop_stage_id = episode.story_event_episode_id + difficulty * 10,
                coop_info_id =
                    episode.story_event_group_id == Stories.HighStrings ? HighStringsNotice
                    : episode.story_event_group_id == Stories.AgainstTheWind ? AgainstTheWindNotice
                    : Stories.Parades.Contains(episode.story_event_group_id) ? ParadesNotice
                    : None,
                coop_stage_name_id = episode.id,
                coop_beginner_type = (short)(isPractice ? 1 : 0),
                difficulty_type = (short)difficulty,
                display_difficulty_type = Opponents.Power(Opponent()) / 500 * 500,
                battle_stage_id = stage.battle_stage_id,
                battle_entry_person_limit = 1,
                coop_link_boost_id = 1,
                element_boost_table_id = favour,
                enemy_coop_party_id = stageId,
                battle_limit_time = RoundTime,
                challenge_master_id = stage.story_challenge_master_id,
                sync_level =
                    isEqual ? EqualLevel
                    : isPractice ? level
                    : None,
                sync_class = isEqual || isPractice ? 1 : None,
                sync_rank = isEqual || isPractice ? 0 : None,
                coop_guild_point = 20 + difficulty * 10,
                coop_reward_table_id = PartnerReward,
                coop_reward_bonus_table_id = HostReward,
                coop_raid_reward_bonus_table_id = forDamage,
                coop_first_drop_table_id = stage.story_first_drop_table_id,
                coop_item_drop_table_win_id = stage.story_item_drop_table_win_id,
                // Giants pay for the damage.
                coop_item_drop_table_lose_id = forDamage == None ? Items.Jar(member.Wind, 1) : None,
            }
                .Fill("coop_sorty#_id", isLast ? [SomebodyFromThere] : [])
                .Fill("coop_sorty1_param#", isLast ? [Favours.HomeOf(favour)] : [])
        );
        return one.health;
    }

    /// <summary>The last stage of its event: as often as players come, it goes on from where they left it.</summary>
    private static void Giant(OriginalMasterData master, story_event_group.Data episode)
    {
        var stage = master.story_master.GetData(episode.story_event_story_master_normal_id)!;
        var health = Round(master, episode, stage.story_master_id, GiantLevel, difficulty: 0, forDamage: GiantReward);
        master.raid_health.data.Add(
            new()
            {
                raid_boss_id = episode.story_event_group_id,
                event_type = 0,
                event_id = stage.story_master_id,
                raid_boss_battle_health = $"{health}",
                raid_boss_health = $"{health * BattlesPerGiant}",
            }
        );
    }
}
