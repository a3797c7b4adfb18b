/*
 * Works out invented players on demand from their negative number, the master tables and the time,
 * and stores nothing about them. The number gives the rank, and the rank sets strength, points and
 * equipment. A Random seeded with the number repeats the same draws at every call, which is why
 * DressedTeamOf, IsTeamOf and CardOf can call TeamOf again and get the same fighters. Adding,
 * removing or reordering draws therefore changes residents whom players have already met.
 */
using Vortan.Api;
using Vortan.Rules;

namespace Vortan.Backend.Rules;

/// <summary>
/// Made-up players: some for every rank, always the same ones, with teams, points and habits. They fill the rankings and replace
/// missing opponents and partners. Their numbers are negative.
/// </summary>
internal static class Residents
{
    private const int FirstLevel = 8,
        MembersPerTeam = 6,
        MembersPerBattle = 3,
        RanksPerStar = 8,
        Day = 86_400_000;

    private static readonly string[] firstParts =
    [
        "Tam",
        "Isk",
        "Bel",
        "Mar",
        "Oru",
        "Pel",
        "Sio",
        "Ves",
        "Jun",
        "Kel",
        "Dor",
        "Fen",
        "Hal",
        "Lin",
        "Nor",
        "Quin",
        "Ras",
        "Ty",
        "Ulm",
        "Wil",
        "Yar",
        "Zan",
        "Cor",
        "Em",
        "Gar",
        "Ob",
    ];
    private static readonly string[] lastParts = ["a", "ko", "wick", "ren", "dy", "o", "lin", "mar", "by", "ett", "is", "ton"];

    /// <summary>
    /// An empty rank table counts as one rank, because Max would throw on it.
    /// </summary>
    private static int HighestRank(Turn turn) =>
        turn.Master.rating_battle_rank.data.Count == 0 ? 1 : turn.Master.rating_battle_rank.data.Max(row => row.battle_rank);

    public static IEnumerable<long> All(Turn turn)
    {
        // Numbers fall as ranks rise, so the loop counts down from the first resident of rank 1 to
        // the last of the highest rank, both included.
        for (var id = ResidentNumbers.First(1); id >= ResidentNumbers.Last(HighestRank(turn)); id--)
            yield return id;
    }

    public static bool Exists(Turn turn, long id) => id <= ResidentNumbers.First(1) && id >= ResidentNumbers.Last(HighestRank(turn));

    public static short RankOf(long id) => ResidentNumbers.RankOf(id);

    /// <summary>
    /// NextInt64 leaves out its upper bound, so 1 is added to let the first resident of rank 1 be
    /// drawn too. Ranks outside the table are clamped: rank 0 draws from rank 1.
    /// </summary>
    public static long AnyUpTo(Turn turn, int rank) =>
        turn.Random.NextInt64(ResidentNumbers.Last(Math.Clamp(rank, 1, HighestRank(turn))), ResidentNumbers.First(1) + 1);

    public static string NameOf(long id)
    {
        // Neighbours in the ranking have nothing in common.
        var place = (int)(-id * 97 % (firstParts.Length * lastParts.Length));
        // 97 shares no factor with the 26 * 12 = 312 names, so 312 consecutive numbers get
        // different names before they repeat. Number -1 gives place 97, that is 19 and 3: "Wil"
        // and "ren".
        return firstParts[place % firstParts.Length] + lastParts[place / firstParts.Length];
    }

    /// <summary>They win and lose a little every day, until the season ends.</summary>
    private static int PointsOf(Turn turn, long id, int season, long time)
    {
        // Time stops at the last millisecond of the season, so later calls get its final points.
        if (turn.Master.rating_battle_season.GetData(season) is { } dates)
            time = Math.Min(time, Dates.End(dates.end_date) - 1);
        var rank = RankOf(id);
        var (from, to) = (Seasons.PointsFor(turn, rank), Seasons.PointsFor(turn, rank + 1));
        // Number, season and day make the seed, so points hold still within a day and are drawn
        // anew for the next. The share lies between 10 and 94.
        var share = new Random(unchecked((int)(id * 7919 + season * 31 + time / Day))).Next(10, 95);
        // From 1000 to 1200 with share 50 gives 1100. At the highest rank PointsFor returns the
        // same border for the rank above, so the step counts as 100 wide and the result lies 10 to
        // 94 points over the border.
        return from + (int)((long)(Math.Max(to, from + 100) - from) * share / 100);
    }

    /// <summary>
    /// The team is smaller than six when Drawn has fewer fighters. At rank 10 a level is 8 + 10 *
    /// (6 + 2) = 88, less 0 to 5.
    /// </summary>
    public static List<BattleCharacterInfo> TeamOf(Turn turn, long id)
    {
        var random = new Random((int)id);
        var fighters = turn.Drawn().Select(row => (short)row.character_id).ToArray();
        random.Shuffle(fighters);
        var rank = RankOf(id);
        return
        [
            .. fighters
                .Take(MembersPerTeam)
                .Select(
                    (fighter, place) =>
                        new BattleCharacterInfo(
                            fighter,
                            0,
                            // The higher the rank, the longer its residents have played.
                            FirstLevel + rank * (6 + rank / 4) - random.Next(6),
                            (byte)(rank / RanksPerStar),
                            0,
                            (byte)place,
                            []
                        )
                ),
        ];
    }

    /// <summary>The team with what it wears, for players who look at it. Rankings and battles do without.</summary>
    public static List<BattleCharacterInfo> DressedTeamOf(Turn turn, long id)
    {
        const int places = 3,
            finest = 3;
        // The added 1 keeps the share below 1. With 50 ranks, rank 50 has 50 / 51, which allows
        // rarity up to 3, while rank 12 allows only 0.
        var (team, random, share) = (TeamOf(turn, id), new Random((int)id), RankOf(id) / (HighestRank(turn) + 1f));
        foreach (var member in team)
        {
            var wearer = new Wearer(
                places,
                member.CharaLevel,
                member.CharaRank,
                TrainingFunction.ElementsOf(turn.Master, member.CharacterId)
            );
            var pieces = turn
                .Master.item_equipment.data.Where(kind =>
                    kind.super_equipment == 0 && kind.rarity <= (int)(share * (finest + 1)) && WearCondition.Allows(kind, wearer)
                )
                .Select(static kind => (kind.item_id, kind.rarity))
                .ToArray();
            // The sort below is stable, so pieces of equal rarity keep this shuffled order and
            // residents of one rank can wear different things.
            random.Shuffle(pieces);
            // The higher the rank, the more pieces, and the finer they are.
            var count = 1 + (int)((share + random.NextSingle()) / 2 * places);
            member.EquipmentIds =
            [
                .. pieces.OrderByDescending(static piece => piece.rarity).Take(count).Select(static piece => piece.item_id),
            ];
        }
        return team;
    }

    /// <summary>As many of the resident's own fighters as a battle has.</summary>
    public static bool IsTeamOf(Turn turn, long id, List<CharacterInfoMinimum> fighters)
    {
        var own = TeamOf(turn, id).Select(static member => member.CharacterId).ToHashSet();
        // Remove fails the second time, so a fighter named twice is refused.
        return fighters.Count == Math.Min(MembersPerBattle, own.Count) && fighters.TrueForAll(fighter => own.Remove(fighter.CharacterId));
    }

    public static UserInfo CardOf(Turn turn, long id, int season, long time)
    {
        var leader = TeamOf(turn, id).FirstOrDefault() ?? new BattleCharacterInfo();
        // The seed is fixed, so a resident is always the same 1 to 599 minutes behind the given
        // time, unless the time in Friends.Met is later.
        var random = new Random((int)id);
        return new UserInfo(
            id,
            NameOf(id),
            RankOf(id),
            ResidentNumbers.TitleOf(turn.Master, id),
            PointsOf(turn, id, season, time),
            leader.CharacterId,
            leader.CharaLevel,
            leader.CharaRank,
            leader.CharaAwakenRank,
            Math.Max(time - random.Next(1, 600) * 60_000L, turn.Player.Friends.Met.GetValueOrDefault(id)),
            ResidentNumbers.PraiseOf(turn.Master, id)
        );
    }

    /// <summary>A third of them says something after a battle.</summary>
    public static BattleMessage? WordsOf(Turn turn, long id, long battle)
    {
        var words = turn.Master.message_content.data.Where(row => row.message_type == 0).ToList();
        // The number is negative, so subtracting it adds: battle 10 and resident -5 make 15, which
        // 3 divides, and the resident speaks.
        if (words.Count == 0 || (battle - id) % 3 != 0)
            return null;
        var praise = turn.Master.message_category.data;
        return new BattleMessage(
            NameOf(id),
            words[(int)(-id % words.Count)].message_content_id,
            praise.Count == 0 ? -1 : praise[(int)(battle % praise.Count)].message_category_id
        );
    }
}
