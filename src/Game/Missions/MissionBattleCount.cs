/*
 * Turns the statistics of a battle into progress records, each with a mission condition, a count
 * and up to two parameters. GetProgress sends one Sums through three passes: NomalCount for the
 * player's side as a whole, PlayerCount for each of its fighters, and EnemyCount for each fighter
 * of the other side. The passes only add, and Sums merges what has the same condition and
 * parameters. Empty records are dropped at the end, except for the conditions in
 * MissionAbsolutelySendID. The story id and the rating flag bring in further conditions.
 */
using Vortan.Api;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Data.Characters;

namespace Vortan.Game.Missions;

/// <summary>What a battle was worth for missions. It only counts; the servers decide which missions go on.</summary>
public static class MissionBattleCount
{
    /// <summary>
    /// Unused stands in a parameter that a condition doesn't need, and equally in the story id of a
    /// battle without a story. Ultimate is the code of the ultimate arts, which doesn't continue
    /// the run from 0 to 3.
    /// </summary>
    private const int Unused = -1,
        Ultimate = 100;

    /// <summary>These are told even when nothing was done.</summary>
    public static readonly IReadOnlyList<int> MissionAbsolutelySendID = [172, 223];

    /// <summary>The arts by the numbers that missions have for them.</summary>
    private static readonly (int Code, Counter Start, Counter Attack, Func<character_spec_master.Data, int> Arts)[] kinds =
    [
        (0, Counter.StrikeArtsStart, Counter.StrikeArtsAttack, static row => row.strike_arts_spec_id),
        (1, Counter.ShotArtsStart, Counter.ShotArtsAttack, static row => row.shot_arts_spec_id),
        (2, Counter.SpecialArtsStart, Counter.SpecialArtsAttack, static row => row.special_arts_spec_id),
        (3, Counter.ExtraArtsStart, Counter.ExtraArtsAttack, static row => row.extra_arts_spec_id),
        (Ultimate, Counter.UltimateArtsStart, Counter.UltimateArtsAttack, static row => row.ultimate_arts_spec_id),
    ];

    /// <param name="totalHealthRate">What is left of the side's health at the end, 1 for all.</param>
    public readonly record struct Team(Manager statsManager, IReadOnlyList<FighterSheet> battleCharaForms, float totalHealthRate)
    {
        public int Count(Counter counter, params ReadOnlySpan<Situation> situations) => statsManager.GetCount(counter, Flags(situations));

        public int Count(ReadOnlySpan<Counter> counters, params ReadOnlySpan<Situation> situations)
        {
            var sum = 0;
            foreach (var counter in counters)
                sum += Count(counter, situations);
            return sum;
        }

        private static ulong Flags(ReadOnlySpan<Situation> situations)
        {
            // The situations are joined with OR into one mask, so their order doesn't matter and
            // naming one twice changes nothing. No situations give 0.
            var flags = 0UL;
            foreach (var situation in situations)
                flags |= Manager.MakeFlag((int)situation);
            return flags;
        }
    }

    /// <param name="storyId">-1 when the battle belongs to no story.</param>
    public static List<MissionProgressBulk> GetProgress(Team player, Team enemy, Result result, int storyId, bool isRating)
    {
        // One instance for all three passes, so that equal keys from different passes end in the
        // same record.
        var sums = new Sums();
        NomalCount(sums, player, result, storyId, isRating);
        PlayerCount(sums, player);
        EnemyCount(sums, enemy, storyId, isRating);
        // A condition that is exempt from the filter still needs an Add to be in the list: 172
        // gets one in each battle, 223 only in a story battle.
        return [.. sums.All.Where(static done => done.ActionCount > 0 || MissionAbsolutelySendID.Contains(done.MissionConditionId))];
    }

    private static void NomalCount(Sums sums, Team team, Result result, int storyId, bool isRating)
    {
        ReadOnlySpan<Counter> attacks =
        [
            Counter.NormalAttack,
            Counter.StrikeArtsAttack,
            Counter.ShotArtsAttack,
            Counter.SpecialArtsAttack,
            Counter.ExtraArtsAttack,
            Counter.UltimateArtsAttack,
        ];
        // In a rating battle the second condition is added as well, not instead. Four hits with
        // code 0 then give 4 under 180 and 4 under 220.
        void Both(int always, int rating, int count, int param = Unused)
        {
            sums.Add(always, count, param);
            if (isRating)
                sums.Add(rating, count, param);
        }

        sums.Add(132, team.Count(attacks, Situation.FirstAttack) + team.Count(Counter.DokabakiWin, Situation.FirstAttack));
        foreach (var (code, start, attack, _) in kinds)
        {
            // Extra arts help rather than hit, so they count without a hit.
            var hits =
                code == 3
                    ? team.Count(attack, Situation.InNormalMode)
                    : team.Count(attack, Situation.InNormalMode, Situation.AttackSucceeded);
            // The last arm takes each code not named above it, which is only 3 with the present
            // kinds. A new kind needs an arm of its own, or it would count as extra arts.
            var condition = code switch
            {
                0 => BattleFeat.StrikeArts,
                1 => BattleFeat.ShotArts,
                2 => BattleFeat.SpecialArts,
                Ultimate => 137,
                _ => BattleFeat.ExtraArts,
            };
            // Extra arts are counted here by their starts, but under 180 by their attacks, so the
            // two numbers can differ.
            sums.Add(condition, code == 3 ? team.Count(start, Situation.InNormalMode) : hits);
            Both(180, 220, hits, code);
            Both(181, 219, team.Count(start, Situation.InNormalMode), code);
            sums.Add(182, team.Count(attack, Situation.InNormalMode, Situation.OpponentDown), code);
            sums.Add(183, team.Count(attack, Situation.InNormalMode, Situation.OpponentDownAndFinish), code);
        }
        sums.Add(136, team.Count(Counter.ChangeSpecial, Situation.InNormalMode));
        sums.Add(139, team.Count(Counter.MainAbility));
        Both(BattleFeat.Finishers, 221, team.Count(Counter.RisingRushFinish));
        sums.Add(BattleFeat.Switches, team.Count(Counter.CharaChange));
        sums.Add(BattleFeat.Clashes, team.Count(Counter.DokabakiWin));
        sums.Add(BattleFeat.Dodges, team.Count(Counter.DodgeSucceeded));
        // Turns a count into yes or no: damage received even once gives 0.
        sums.Add(BattleFeat.Unhurt, team.Count(Counter.ReceivedDamage) < 1 ? 1 : 0);
        // The parameter is the health left in whole percent, cut off and not rounded: a rate of
        // 0.756 gives 75.
        sums.Add(BattleFeat.Wins, result == Result.Win ? 1 : 0, (int)(team.totalHealthRate * 100));
        sums.Add(147, team.Count(Counter.ChangeSpecial, Situation.OpponentDown));
        // The place in this array is also the index into the statistics and the parameter of 184,
        // so the order matters. Index 2 goes to 154 and to 184 with parameter 2; 153 is left out.
        int[] ailments = [151, 152, 154, 155];
        for (var i = 0; i < ailments.Length; i++)
        {
            sums.Add(ailments[i], team.statsManager.attachedAilmentCount[i]);
            sums.Add(184, team.statsManager.attachedAilmentCount[i], i);
        }
        // These conditions follow each other without a gap: indexes 0 to 2 go to 157, 158 and 159,
        // and to 185 with the index as parameter.
        for (var i = 0; i < 3; i++)
        {
            sums.Add(157 + i, team.statsManager.attachedTeamAilmentCount[i]);
            sums.Add(185, team.statsManager.attachedTeamAilmentCount[i], i);
        }
        // This is an amount of damage, not a number of events. It may be added only once for each
        // key, because Sums would add a second value to it and not keep the larger one.
        sums.Add(172, team.statsManager.risingRushSentDamageMax);
        if (storyId != Unused)
            sums.Add(223, team.statsManager.risingRushSentDamageMax, storyId);
        Both(224, 222, team.Count(attacks, Situation.OpponentDown));
        // The story goes first: 236 for any battle with a story, 237 for a rating battle without
        // one, and nothing for the rest.
        if (storyId != Unused || isRating)
            sums.Add(storyId != Unused ? 236 : 237, team.Count(Counter.RisingRushFinishDefense, Situation.InRisingRush));
    }

    private static void PlayerCount(Sums sums, Team team)
    {
        for (var i = 0; i < team.battleCharaForms.Count; i++)
        {
            var (fighter, form) = (team.battleCharaForms[i], Form(i));
            var own = OriginalMasterCharacter.Get_character_spec_master(fighter.character_id);
            // Without a lender this is the fighter's own row, so the choice below needs no further
            // case.
            var borrowed = fighter.artsLender > 0 ? OriginalMasterCharacter.Get_character_spec_master(fighter.artsLender) : own;
            foreach (var (code, start, attack, arts) in kinds)
            {
                var (begun, done) = (team.Count(start, form, Situation.InNormalMode), team.Count(attack, form, Situation.InNormalMode));
                var (hits, downs, ends) = (
                    team.Count(attack, form, Situation.InNormalMode, Situation.AttackSucceeded),
                    team.Count(attack, form, Situation.InNormalMode, Situation.OpponentDown),
                    team.Count(attack, form, Situation.InNormalMode, Situation.OpponentDownAndFinish)
                );
                // Only the special arts are looked up in the lender's row. The other four kinds
                // come from the fighter's own.
                var spec = start == Counter.SpecialArtsStart ? borrowed : own;
                // A missing row skips only the conditions about the arts group. The rows below
                // need just the fighter's id and elements.
                if (spec != null && Master.character_arts_spec_master.GetData(arts(spec)) is { arts_group_id: var group })
                {
                    sums.Add(160, begun, group);
                    sums.Add(161, done, group);
                    sums.Add(162, ends, group);
                }
                // Fills 228 with the starts, 229 with the hits, 230 with the downs and 231 with
                // the finishes. A fifth value would run into 232.
                sums.AddRow(228, [begun, hits, downs, ends], fighter.character_id, code);
                // Fills 232 to 235 in the same way, but with all attacks in second place instead
                // of the hits. A fighter with two elements counts in full for each.
                foreach (var element in fighter.elementIds)
                    sums.AddRow(232, [begun, done, downs, ends], element, code);
            }
        }
    }

    private static void EnemyCount(Sums sums, Team team, int storyId, bool isRating)
    {
        for (var i = 0; i < team.battleCharaForms.Count; i++)
        {
            var fighter = team.battleCharaForms[i];
            // An enemy without a property row adds nothing at all, not even to the conditions that
            // need only its id.
            if (OriginalMasterCharacter.Get_property_master(fighter.character_id) is not { } who)
                continue;
            var (ends, downs) = (team.Count(Counter.Down, Form(i), Situation.Finish), team.Count(Counter.Down, Form(i)));
            // Story and rating exclude each other here, and the story goes first. The conditions
            // after this choice count in each kind of battle.
            if (storyId != Unused)
            {
                sums.Add(92, ends, fighter.character_id);
                sums.Add(93, ends, storyId, fighter.character_id);
                sums.Add(175, ends, who.character_group_id);
            }
            else if (isRating)
                sums.Add(109, ends, fighter.character_id);
            sums.Add(165, ends, fighter.character_attribute_id);
            sums.Add(167, ends, who.character_rarity);
            sums.Add(169, ends, who.character_tribe1_id);
            sums.Add(169, ends, who.character_tribe2_id);
            sums.Add(171, ends, fighter.character_id);
            sums.Add(225, downs, fighter.character_attribute_id);
            sums.Add(226, downs, who.character_group_id);
            foreach (var element in fighter.elementIds)
            {
                sums.Add(199, ends, element);
                sums.Add(227, downs, element);
            }
        }
    }

    /// <summary>Statistics know ten forms of a side.</summary>
    private static Situation Form(int index) => Situation.OwnTeamCharaForm0 + Math.Min(index, 9);

    /// <summary>One record for each condition and what it is about.</summary>
    private sealed class Sums
    {
        /// <summary>
        /// The parameters are part of the key, so one condition about two characters stays two
        /// records. Records come out in the order in which their keys were first added.
        /// </summary>
        private readonly OrderedDictionary<(int Condition, int First, int Second), int> counts = [];

        /// <summary>
        /// The last parameter of a record is always Unused, since a key holds only two.
        /// </summary>
        public IEnumerable<MissionProgressBulk> All =>
            counts.Select(static sum => new MissionProgressBulk(sum.Key.Condition, sum.Value, sum.Key.First, sum.Key.Second, Unused));

        /// <summary>
        /// Adding 0 still creates the record, which lets the exempt conditions be sent with a count
        /// of 0.
        /// </summary>
        public void Add(int condition, int count, int first = Unused, int second = Unused) =>
            counts[(condition, first, second)] = counts.GetValueOrDefault((condition, first, second)) + count;

        /// <summary>Conditions that follow each other and are about the same.</summary>
        public void AddRow(int condition, ReadOnlySpan<int> row, int first, int second)
        {
            // The condition goes up by one with each value, so the order of the row decides what
            // is counted where: 228 with [5, 3, 1, 0] adds 5 to 228, 3 to 229, 1 to 230 and 0 to
            // 231.
            foreach (var count in row)
                Add(condition++, count, first, second);
        }
    }
}
