/*
 * Plays many seeded battles between random parties led by the computer, lists the seeds that do
 * not end properly, then times ticks and counts the bytes of an idle battle. Run prepares rules,
 * fighter data, plans and sheets once for its local functions. Ends runs on several threads, so
 * these shared values must stay unchanged while battles run. Begin draws a battle's teams from its
 * seed alone, so a printed seed leads back to the same parties.
 */
using System.Diagnostics;
using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Setting;
using Vortan.Content;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.World;
using Vortan.Data.Characters;
using Vortan.Tests.Player;
using BoostInfo = Vortan.Data.Player.UserData.UserUnit.UnitInfo.BoostInfo;

namespace Vortan.Bench;

/// <summary>
/// Whole battles as players meet them: random parties of all fighters with their real talents, played by the computer. Each of them has
/// to end with a result, and none may take more of a frame than the yardstick says.
/// </summary>
public static class EndingsBench
{
    private const int MostSeconds = 1200;
    private const double AllowedMilliseconds = .02;

    public static void Run(bool quick)
    {
        var (battles, clock, content) = (quick ? 400 : 40_000, Stopwatch.StartNew(), new ContentPack());
        using var world = new PlayerWorld(master: content.Master);
        var rules = MasterContent.Create(content.Master, FighterSequences.Tuning, AbilityBook.AllAssets) with { plans = Plans.All };
        var bodies = Cast.All.ToDictionary(static member => member.Id, static member => Roster.Get(member.Name).ToBattle());
        // Sorted, because a seed picks a plan by index and a dictionary's keys have no promised
        // order. The partner plan stays out of the draw.
        var plans = Plans.All.plans.Keys.Where(static plan => plan != AiData.Partner).Order().ToArray();
        // Three sheets for each playable fighter, at levels 1, 400 and 1000, made before the
        // parallel battles start.
        var sheets = Cast
            .Playable.SelectMany(static member =>
                new[] { 1, 400, 1000 }.Select(level =>
                    new CharacterMasterProxy(member.Id, level, 0, 0, [new BoostInfo(1, member.Id, 0, 0)]).ToSheet()
                )
            )
            .ToArray();

        // The threads deliver seeds in no fixed order, so they are sorted before the first twenty
        // are printed.
        var frozen = Enumerable.Range(1, battles).AsParallel().Where(seed => !Ends(seed)).Order().ToArray();
        Console.WriteLine($"endings.frozen {frozen.Length} of-{battles}");
        Console.WriteLine($"endings.time {clock.Elapsed.TotalSeconds:0.0} s");
        if (frozen.Length > 0)
            Console.WriteLine($"Seeds: {string.Join(", ", frozen.Take(20))}");

        Tick(quick ? 20 : 200);

        bool Ends(int seed)
        {
            var session = Begin(seed);
            // Gives up after 1200 steps of one second. A battle still running then counts as
            // frozen, and so does an aborted one.
            for (var second = 0; !session.HasEnded && second < MostSeconds; second++)
                session.Step(1);
            return session is { HasEnded: true, Manager.isAborted: false };
        }

        void Tick(int fights)
        {
            var (watch, ticks) = (Stopwatch.StartNew(), 0L);
            for (var seed = 1; seed <= fights; seed++)
            {
                var session = Begin(seed);
                // Only HasEnded leaves this loop. The seeds are the first of those that Ends has
                // just tried.
                while (!session.HasEnded)
                    session.Step(1);
                ticks += session.Ticks;
            }
            var each = watch.Elapsed.TotalMilliseconds / ticks;
            Measure.Line("endings.tick", each, "ms", AllowedMilliseconds);

            // Both sides stand there.
            const int begin = 60,
                phases = 100;
            // Begin gives the player's side a computer player, so both input sources are cleared
            // before the first step.
            var idle = Begin(1);
            (idle.Manager.playerTeam.inputSource, idle.Manager.enemyTeam.inputSource) = (null, null);
            while (idle.PhaseCounter < begin)
                idle.Step(BattleManager.TickTime);
            // Counting starts at phase 60, when the opening is over, and goes on to phase 160.
            var before = GC.GetAllocatedBytesForCurrentThread();
            while (idle.PhaseCounter < begin + phases)
                idle.Step(BattleManager.TickTime);
            Console.WriteLine(
                $"endings.steady-phase.garbage {(GC.GetAllocatedBytesForCurrentThread() - before) / (double)phases:0.0} bytes"
            );
        }

        BattleSession Begin(int seed)
        {
            // The order of the draws is part of what a seed means: the player's team comes first,
            // then the enemy's, and one more draw would change all later ones. Twelve sheets are
            // drawn with repeats and the first three different fighters stay. A party is smaller
            // if the twelve hold only one or two.
            var random = new Random(seed);
            TeamInfo Team() =>
                new()
                {
                    randomSeed = random.Next(),
                    aiDataAssetName = plans[random.Next(plans.Length)],
                    battleCharacters = [.. random.GetItems(sheets, 12).DistinctBy(static sheet => sheet.character_id).Take(3)],
                };
            var session = BattleSession.Create(
                new BattleSetting
                {
                    playerTeam = Team(),
                    enemyTeam = Team(),
                    mode = Mode.Ranker,
                    playerInitiative = seed % 2 == 0,
                    winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.SentDamage),
                },
                rules,
                new BattleField(sheet => bodies[sheet.character_id])
            );
            // Hands the player's side to that team's own computer player.
            session.Manager.playerTeam.inputSource = session.Manager.playerTeam.aiController;
            return session;
        }
    }
}
