using System.Globalization;
using Vortan.Battle.Opponents;
using Vortan.Content.Battle;
using Vortan.Rules.Master;
using Vortan.Sound;

namespace Vortan.Content.World;

/// <summary>Battles against other players: ranks, seasons, rooms, the cup, and praise.</summary>
internal static class Versus
{
    public const int Ranks = 50;
    private const int Rating = 0,
        Casual = 1,
        Tutorial = 2,
        Tournament = 4,
        Cups = 3,
        RanksPerRoom = 5,
        Seasons = 130,
        SeasonDays = 28,
        HeldPoints = 100,
        RankNames = 16;
    private const int UnrankedRoom = 11,
        CasualRoom = 20,
        BeginnersRoom = 21,
        TutorialRoom = 30,
        FirstCupRoom = 40;
    private const int RulesOfCups = 1014;

    /// <summary>How much stronger fighters are at the cup of their home, in ten-thousandths.</summary>
    private const int HomeCrowd = 500;

    /// <summary>Where each cup is at home, and its ring. Two of them are held in the evening.</summary>
    private static readonly (Home Home, int Stage)[] cups = [(Home.Lantern, 5), (Home.Quarry, 12), (Home.Gate, 10)];

    /// <summary>Who speaks each phrase of praise.</summary>
    public static readonly string[] Speakers = ["Kesh", "Rook", "Tovi", "Sela", "Cob", "Joss", "Pim", "Wherry"];

    private static readonly string[] praise = ["Brave", "Quick", "Kind"];

    private static readonly (string Name, string Value)[] settings =
    [
        // The first two fights are against patient opponents. After that, waiting players are found first.
        ("beginner_matching_cnt", "2"),
        ("beginner_matching_limit_rank", "5"),
        ("ghost_lose_count", "3"),
        ("ignore_ghost_after_battle_rank", "-1"),
        ("rating_elimination_ghost_after_battle_rank", "-1"),
        ("matching_room_count_down", "5"),
        ("elimination_ghost", "1"),
        ("connection_type", "0"),
        ("ping_border", "1000"),
        // Programs whose versions differ only in the last part may play with each other.
        ("ignore_matching_miner", "1"),
        ("hight_latency_border_time", "0.5"),
        ("63_chara_select_time", "30"),
    ];

    public static void AddTo(OriginalMasterData master)
    {
        foreach (var (name, value) in settings)
            master.matching_setting.data.Add(new(name) { value = value });
        for (int rank = 0, points = 0; rank <= Ranks; rank++)
        {
            master.rating_battle_rank.data.Add(
                new(rank)
                {
                    battle_rank_name_id = 1 + Math.Max(0, rank - 1) * (RankNames - 1) / (Ranks - 1),
                    rank_up_point = points,
                    rank_down_point = Math.Max(0, points - HeldPoints),
                    first_rank_up_reward_table_id = -1,
                }
            );
            points += rank switch
            {
                0 => 0,
                < 10 => 200,
                < 30 => 300,
                _ => 500,
            };
        }
        for (var season = 1; season <= Seasons; season++)
            master.rating_battle_season.data.Add(
                new(season)
                {
                    // A name for each month, to match the time of the year.
                    season_name_id = Begin(season - 1).AddDays(SeasonDays / 2).Month,
                    begin_date = Date(season - 1),
                    end_date = Date(season),
                }
            );

        for (var rank = 0; rank < Ranks; rank += RanksPerRoom)
            Room(master, rank / RanksPerRoom + 1, Rating, Math.Max(1, rank), Math.Max(1, rank), rank + RanksPerRoom);
        // Limits of a season begin at rank 1, and only the servers know whether the player has it already.
        Room(master, UnrankedRoom, Rating, 0, 1, RanksPerRoom);
        // Beginners meet recorded players first: those of their own strength.
        Room(master, BeginnersRoom, Casual, 0, 1, 2);
        Room(master, CasualRoom, Casual, RanksPerRoom, 1, Ranks / 2);
        Room(master, TutorialRoom, Tutorial, 0, 1, 1);
        for (var room = 0; room < 4; room++)
            Room(master, FirstCupRoom + room, Tournament, 0, 1 + room * 12, 12 + room * 12, wins: room * 3);

        foreach (var (i, (home, stage)) in cups.Index())
        {
            var cup = i + 1;
            master.tournament_set_master.data.Add(
                new(cup)
                {
                    name_id = cup,
                    detail_id = cup,
                    info_id = RulesOfCups,
                    // The same terms as in free battles.
                    sync_level = 1000,
                    sync_class = 7,
                    sync_rank = 7,
                }
            );
            master.matching_setting.data.Add(new($"force_tournament_stage_id_{cup}") { value = $"{stage}" });
            foreach (var fighter in Cast.All.Where(member => home == member.Home || home == member.SecondHome))
                master.pvp_status_bonus.data.Add(
                    new(Cups)
                    {
                        mode_param = cup,
                        chara_id = fighter.Id,
                        status_param = HomeCrowd,
                    }
                );
        }
        foreach (var (i, kind) in praise.Index())
            master.message_category.data.Add(new(i + 1) { message_category_name_id = i + 1, message_category_icon = $"cheer_{kind}" });
        // The last one is what mates answer to a great draw. It can't be chosen or won.
        const int rare = Items.Signals + 1;
        for (var signal = 1; signal <= rare; signal++)
            master.message_content.data.Add(
                new(signal)
                {
                    message_content_name_id = signal,
                    message_type = (short)(
                        signal == rare ? 2
                        : signal > Items.FreeSignals ? 1
                        : 0
                    ),
                    message_illust = $"signal_{signal}",
                    message_content_voice_id = 1,
                    message_content_voice_asset_id = CueSheets.FirstPraise + (signal - 1) % Speakers.Length,
                    sort_param = signal,
                }
            );
    }

    /// <param name="weakest">The ghost when no other opponent is found.</param>
    private static void Room(OriginalMasterData master, int room, short type, int rank, int weakest, int strongest, int wins = 0)
    {
        // The table wants the smaller number first.
        var from = ResidentNumbers.Last(strongest).ToString(CultureInfo.InvariantCulture);
        var to = ResidentNumbers.First(weakest).ToString(CultureInfo.InvariantCulture);
        master.rating_matching_table.data.Add(
            new(room)
            {
                matching_type = type,
                rank_min = (short)rank,
                win_count_min = wins,
                ghost_id_min_1 = from,
                ghost_id_max_1 = to,
                ghost_id_min_2 = from,
                ghost_id_max_2 = to,
                // Ghosts play as well as the players of the room.
                ghost_id_min_3 = from,
                ghost_id_max_3 = to,
                // The first ranks are for beginners.
                ai_asset_name = type == Tutorial ? AiData.Gentle : Plans.OfRival(weakest / (float)Ranks),
            }
        );
    }

    private static DateTime Begin(int season) => new DateTime(2024, 1, 1, 15, 0, 0).AddDays(season * SeasonDays);

    private static string Date(int season) => Begin(season).ToString("yyyy/MM/dd HH:mm:ss", CultureInfo.InvariantCulture);
}
