/*
 * Draws random collections for two players and sends each of their parties through all that a real
 * team passes. For each seed a new Chest fills both players, the machines load, and every party
 * goes through the duels and both ways through each kind of Tandem. Duel and GoOut write the team
 * as bytes, let both machines make fighters of it by Make, and ask the servers to open the battle.
 * Compare and Expect only note what goes wrong, so one run shows many faults; the test fails at
 * the end.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Backend.Rules;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Peer.Link;
using Vortan.Peer.Messages;
using Vortan.Rules;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;

namespace Vortan.Tests;

/// <summary>
/// Teams drawn from everything that players can own: neither the opponent's program nor the servers refuse one, and both programs make the
/// same fighters of it. TEAMS=2000 checks 2000 teams for each kind of duel, and FIRST=100 begins with seed 100.
/// </summary>
public sealed class HonestTeamTests : MatchWorld
{
    /// <summary>
    /// Seed goes to the servers and into the making of fighters on both machines, so that chance
    /// cannot make them differ. It has nothing to do with the seeds that draw the teams.
    /// </summary>
    private const int Parties = 10,
        MostTold = 50,
        Seed = 5;

    private static readonly (OnlineBattleType Type, bool IsByCupRules)[] duels =
    [
        (OnlineBattleType.Rating, false),
        (OnlineBattleType.Casual, false),
        (OnlineBattleType.Tournament, false),
        (OnlineBattleType.Friend, false),
        (OnlineBattleType.Friend, true),
    ];

    /// <summary>
    /// Fighters are compared as text. Without fields, differences in them would go unseen; cycles
    /// and numbers such as NaN would otherwise make the serializer throw.
    /// </summary>
    private static readonly JsonSerializerOptions withFields = new()
    {
        IncludeFields = true,
        ReferenceHandler = ReferenceHandler.IgnoreCycles,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
    };

    /// <summary>Teams by kind of duel.</summary>
    private readonly Dictionary<string, int> looked = [];
    /// <summary>
    /// Each fault is told with the place, which must be set before a party's first check.
    /// </summary>
    private readonly List<string> faults = [];
    private string place = "";

    [Fact]
    public void NoHonestTeamIsRefused()
    {
        // A variable that is missing or no number gives the usual value.
        static int Number(string name, int usual) =>
            int.TryParse(Environment.GetEnvironmentVariable(name), out var number) ? number : usual;
        // Seasons, cups and stages depend on the date: this season has limits, and every second week has a cup.
        clock.Ahead += new DateTime(2026, 2, 17, 12, 0, 0, DateTimeKind.Utc) - clock.GetUtcNow();
        PlayerMachine[] pair = [Enter(), Enter()];
        var (first, teams) = (Number("FIRST", 1), Number("TEAMS", 40));
        // A seed yields 2 players × 10 parties = 20 teams, and a seed once begun is finished: 40
        // teams take two seeds, 50 take three. The date follows from the position in the run and
        // not from the seed, so a later FIRST plays its seed on the first date.
        for (var seed = first; (seed - first) * pair.Length * Parties < teams; seed++)
        {
            // All draws for this seed come from this one generator in a fixed order. One more draw
            // anywhere changes every team after it.
            var random = new Random(seed);
            using var chest = new Chest(folder.FullName, pack, clock, seed);
            foreach (var machine in pair)
            {
                chest.Fill(machine.Uid, isFull: random.Next(5) == 0);
                chest.Change(
                    machine.Uid,
                    turn =>
                    {
                        turn.Player.Versus.Rank = (short)random.Next(1, 51);
                        // The points are derived from the rank, which must be set first.
                        turn.Player.Versus.Points = Seasons.PointsFor(turn, turn.Player.Versus.Rank);
                        // Each party enters at most one cup duel, so there is a ticket for each.
                        turn.Player.Holdings[ItemCategory.Type.TOURNAMENT_TICKET, 1] = Parties;
                    }
                );
                // Only now, since the machines are to see what was just put into the chest.
                machine.Load();
            }
            for (var party = 0; party < Parties; party++)
            {
                place = $"seed {seed}, party {party}";
                foreach (var machine in pair)
                    machine.In(() =>
                    {
                        // OfPlayer is not told which party to send, so the active one has to be
                        // switched on both machines beforehand.
                        UserDataRoot.Instance.UserData.party.UpdateActivePartyIndex(party);
                        return party;
                    });
                // A cup duel needs both players. If either is kept out, this party skips it, and a
                // later one must make up for it in the final count.
                foreach (var (type, isByCupRules) in duels)
                    if (type != OnlineBattleType.Tournament || Array.TrueForAll(pair, static machine => machine.In(IsLetIntoCup)))
                        Duel(chest, pair, type, isByCupRules);
                foreach (var type in Enum.GetValues<DopType>())
                {
                    GoOut(chest, pair[0], pair[1], type, random);
                    GoOut(chest, pair[1], pair[0], type, random);
                }
            }
            // The second time, all fighters have the same level.
            clock.Ahead += TimeSpan.FromDays(seed == first ? 70 : 14);
        }
        Console.WriteLine(string.Join(", ", looked.Select(static kind => $"{kind.Key}: {kind.Value} teams")));
        // All faults count, but only the first 50 are printed.
        Assert.True(faults.Count == 0, string.Join("\n", faults.Take(MostTold)));
        // All duels, Tandem and giants: a calendar that moves by a week would leave out the cups.
        Assert.Equal(duels.Length + 2, looked.Count);
    }

    /// <summary>A cup is on, and nobody in the party has to stay at home.</summary>
    private static bool IsLetIntoCup() =>
        UserDataRoot.Instance.UserData is { Rating: { TournametSetId: >= 0, TournamentTopInfo: { } cup } } player
        && !player.party.Fighters.Any(cup.UnusableCharacterIdList.Contains);

    /// <summary>
    /// Goes through both directions: each player's team is read and made by its owner and by the
    /// opponent. The servers are asked to open the battle only after the loop, because each request
    /// carries both teams.
    /// </summary>
    private void Duel(Chest chest, PlayerMachine[] pair, OnlineBattleType type, bool isByCupRules)
    {
        var kind = isByCupRules ? $"{type} by cup rules" : $"{type}";
        var teams = new List<CharacterInfoMinimum>[2];
        chest.Introduce(pair[0].Uid, pair[1].Uid);
        foreach (var (i, own) in pair.Index())
        {
            var other = pair[1 - i];
            var sent = own.In(() => PeerSerializer.ToByteArray(PeerTeam.OfPlayer(type, isByCupRules)));
            // Reads the bytes anew at each call, so that every machine works on a team of its own
            // and none is shared.
            PeerTeam? Read() => PeerSerializer.FromByteArray<TeamInfoMessage>(sent, out var message) ? PeerTeam.Read(message) : null;
            // The owner makes the team as it was sent, the opponent passes it through At first.
            // For an honest team both ways must end in the same fighters.
            Compare(
                kind,
                own.In(() => Make(Read(), type, isByCupRules)),
                other.In(() => Make(Read()?.At(type, isByCupRules), type, isByCupRules))
            );
            // An unreadable team becomes an empty list here; Compare has noted it already.
            var members = other.In(() => Read()?.Members) ?? [];
            teams[i] =
            [
                .. members.Select(static one => new CharacterInfoMinimum(
                    (short)one.character_id,
                    0,
                    one.level,
                    (byte)one.rank,
                    (byte)one.plentyRank
                )),
            ];
            if (type != OnlineBattleType.Rating)
                continue;
            List<CharacterInfoCheck> shown =
            [
                .. teams[i]
                    .Select(static one => new CharacterInfoCheck(one.CharacterId, one.CharaLevel, one.CharaRank, one.CharaAwakenRank)),
            ];
            // The opponent asks about the owner's fighters as they arrived. The answer must be
            // free of errors and the check itself must pass.
            var answer = chest.Ask(other.Uid, new CheckCharacterInfoRequest(0, own.Uid, 0, shown, 0));
            if ((answer.ResultStatus, answer.CheckResult) != (0, 0))
                Note(kind, "the servers know other fighters");
        }
        for (var i = 0; i < 2; i++)
            Expect(kind, Open(chest, pair[i], pair[1 - i].Uid, type, teams[i], teams[1 - i]));
    }

    private static Response Open(
        Chest chest,
        PlayerMachine own,
        long opponent,
        OnlineBattleType type,
        List<CharacterInfoMinimum> team,
        List<CharacterInfoMinimum> others
    )
    {
        // Friends send their own team as mere ids, the other kinds in full. The opponent's team
        // goes along in full each time.
        switch (type)
        {
            case OnlineBattleType.Friend:
                return chest.Ask(
                    own.Uid,
                    new PlayFriendBattleRequest(0, opponent, Seed, 0, [.. team.Select(static one => one.CharacterId)], others, 0)
                );
            case OnlineBattleType.Tournament:
                var cup = own.In(static () => UserDataRoot.Instance.UserData.Rating.TournametSetId);
                return chest.Ask(own.Uid, new PlayTournamentBattleRequest(0, cup, opponent, "", Seed, 0, team, others, 0));
            default:
                // Rating and casual duels need a session from the servers first. If that is
                // refused, its answer is returned in place of the battle's, so that the fault
                // names the request that failed.
                var info = chest.Ask(own.Uid, new GetRatingBattleInfoRequest(0, 0, (short)type, 0));
                return info.ResultStatus != 0
                    ? info
                    : chest.Ask(own.Uid, new PlayRatingBattleRequest(0, info.SessionInfo, opponent, "", 1, Seed, 0, team, others, 0));
        }
    }

    /// <summary>One of the party goes to a Tandem stage that lets them in, with help from others at home.</summary>
    private void GoOut(Chest chest, PlayerMachine own, PlayerMachine other, DopType type, Random random)
    {
        var (party, stage) = own.In(() =>
        {
            var (player, rounds) = (UserDataRoot.Instance.UserData, new DopFunction(StoryFunction.Mine));
            // Places with a negative id are empty. At least one place of the active party must be
            // filled.
            var main = Any(player.party.Active.characters.Where(static member => member.characterId >= 0))!;
            var helpers = player
                .unit.unitInfo.Select(static unit => unit.id)
                .Where(id => id != main.characterId)
                .OrderBy(_ => random.Next());
            // The main fighter brings the party's equipment, helpers come without. Their number
            // runs from none to SUPPORT_MEMBER_COUNT, and the main fighter was left out above so
            // as not to come twice.
            var party = new DopPlayerInfo([
                new PartyMember(main.characterId, main.equips),
                .. helpers.Take(random.Next(DopFunction.SUPPORT_MEMBER_COUNT + 1)).Select(static id => new PartyMember(id)),
            ]);
            StoryFighter[] members =
            [
                .. party
                    .Members.Select(member => player.unit.GetUnit(member.Fighter))
                    .OfType<UserData.UserUnit.UnitInfo>()
                    .Select(OwnStories.Describe),
            ];
            // A stage without any sortie data passes too; only one whose terms are expressly not
            // met is left out.
            var stage = Any(
                DataBaseRoot.Original.coop_level.data.Where(row =>
                    row.coop_room_id >= 0
                    && rounds.GetDopTypeByDopId(row.id) == type
                    && rounds.IsInSession(row.id)
                    && StoryFunction.Mine.GetDopSortieData(row.id, members) is not { IsClear: false }
                )
            );
            return (party, stage);
        });
        // Nothing is counted here, so a kind that never finds a stage is missing from the final
        // count.
        if (stage == null)
            return;
        var kind = type == DopType.Raid ? "Giant" : "Tandem";
        var sent = own.In(() => PeerSerializer.ToByteArray(PeerTeam.OfPlayer(party, stage.id)));
        PeerTeam? Read() => PeerSerializer.FromByteArray<DopTeamInfoMessage>(sent, out var message) ? PeerTeam.Read(message) : null;
        Compare(
            kind,
            own.In(() => Make(Read(), OnlineBattleType.Dop, stage: stage.id)),
            other.In(() => Make(Read(), OnlineBattleType.Dop, stage: stage.id))
        );
        // Both ways register the party first and then ask for the battle. A giant is named by its
        // story id, another stage by its level and stage ids.
        if (type == DopType.Raid)
        {
            var giant = own.In(() => new DopFunction(StoryFunction.Mine).RaidStageOf(stage.id)!.story_master_id);
            Expect(kind, chest.Ask(own.Uid, own.In(party.ToRaidRequest)));
            Expect(kind, chest.Ask(own.Uid, new PlayCoopRaidBattleRequest(0, giant, new CooperateInfo(other.Uid, Seed, 1), 0)));
        }
        else
        {
            Expect(kind, chest.Ask(own.Uid, own.In(party.ToRequest)));
            Expect(
                kind,
                chest.Ask(own.Uid, new PlayCooperateBattleRequest(0, stage.coop_level_id, stage.coop_stage_id, other.Uid, Seed, 1, 0))
            );
        }

        // Puts everything into random order and takes the first; null if there is nothing. It
        // draws one number per element, so the length of a list also moves the later draws.
        T? Any<T>(IEnumerable<T> all) => all.OrderBy(_ => random.Next()).FirstOrDefault();
    }

    /// <summary>The fighters that this machine makes of a team, or why it refuses them.</summary>
    private static string Make(PeerTeam? team, OnlineBattleType type, bool isByCupRules = false, int stage = -1)
    {
        // A refusal comes back as plain text and a made team as JSON, which begins with a brace.
        // Compare tells them apart by that.
        if ((team == null ? "unreadable" : team.FindFault(type, isByCupRules)) is { } fault)
            return fault;
        // In Tandem one fighter of the team enters the ring, in a duel the first BattleMembers, or
        // all if there are fewer.
        var ring = Enumerable.Range(0, type == OnlineBattleType.Dop ? 1 : Math.Min(PeerTeam.BattleMembers, team!.Members.Count));
        // A negative stage means a duel, which has no stage favours.
        var made = TeamBuilder.Of(
            team!.At(stage).Members,
            new TeamTerms(Seed, Favours: stage < 0 ? null : StageFavour.OfTandem(stage)),
            ring,
            team.Name,
            team.Avatar,
            sleeve: team.ArtsCardSleeveID
        );
        return JsonSerializer.Serialize(made, withFields);
    }

    private void Compare(string kind, string own, string other)
    {
        looked[kind] = looked.GetValueOrDefault(kind) + 1;
        // Length of the common beginning, which is where the two texts part.
        var at = own.Zip(other).TakeWhile(static pair => pair.First == pair.Second).Count();
        // A refusal by the opponent is told as it is. If only the owner refuses, the texts differ
        // and the second branch notes it.
        if (!other.StartsWith('{'))
            Note(kind, other);
        else if (own != other)
            Note(kind, $"the programs differ: {Near(own)} | {Near(other)}");

        // Shows 60 characters before the difference and 30 from it on: for 100, those from 40 to
        // 130. Near either end of the text the piece is shorter.
        string Near(string text) => text[Math.Clamp(at - 60, 0, text.Length)..Math.Min(text.Length, at + 30)];
    }

    private void Expect(string kind, Response answer)
    {
        // Zero is success. Any other status is noted by name and the run goes on.
        if (answer.ResultStatus != 0)
            Note(kind, $"the servers refuse {answer.GetType().Name}: {(Status)answer.ResultStatus}");
    }

    private void Note(string kind, string fault) => faults.Add($"{place}, {kind}: {fault}");
}
