/*
 * Gives battle tests a small but complete set of game data and several input sources to play it
 * with. A candidate type leads through the candidate table to a sequence id, the sequence to its
 * phases, and a phase's action name and label to an entry in the action table, so the ids and
 * names in these tables must agree with each other. Teams are built from a seed, so the same seed
 * gives the same fighters again. The input sources answer each request with a freshly made input
 * for one phase; those that draw numbers hold a seeded generator of their own, so their answers
 * depend on the order of calls.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Formulas;
using Vortan.Battle.Sequence;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Battle.Tuning;
using Cost = Vortan.Battle.Sequence.PlayCondition.EnergyCostType;

namespace Vortan.Battle.Tests.Plain;

/// <summary>Fighters that can do a little of everything.</summary>
public static class PlainFighters
{
    /// <summary>
    /// Id of the follow-up tap that a chained arts hit branches to. The candidate table does not
    /// list it, so only the branch in Hit leads there.
    /// </summary>
    private const int AfterHit = 100;

    /// <summary>
    /// Keyed by action name and label, both compared exactly. The phases made by Begin set a name
    /// but no "Hit" label, so their lookup misses here and ends at the fallback of ActionOf.
    /// </summary>
    private static readonly Dictionary<(string, string), PlainAction> actions = new()
    {
        [("Tap", "Hit")] = new(0.3f, Hits: 1),
        [("StrikeArts", "Hit")] = new(0.5f, Hits: 3),
        [("ShotArts", "Hit")] = new(0.5f, Hits: 4),
        [("SpecialArts", "Hit")] = new(1.2f, Hits: 8),
        [("RisingRush", "Hit")] = new(0.5f, Hits: 2),
        [("SkillAttack", "")] = new(0.5f, Hits: 2),
        [("ChangeIn", "")] = new(0.4f),
        [("ChangeOut", "")] = new(0.4f),
        [("DokabakiAttackWin", "")] = new(0.6f, Hits: 1),
        [("DokabakiShotWin", "")] = new(0.8f, Hits: 5),
        [("DemoWin", "")] = new(0.5f),
        [("ComboModeOffenseStrike", "")] = new(0.4f, Hits: 2),
        [("ComboModeOffenseShot", "")] = new(0.4f, Hits: 3),
        [("ComboModeOffenseSpecial", "")] = new(0.6f, Hits: 4),
        [("ComboModeOffenseExtra", "")] = new(0.4f, Hits: 1),
        [("ComboModeOffenseGather", "")] = new(0.8f, Hits: 5),
        [("ComboModeOffenseBlow", "")] = new(0.8f, Hits: 2),
        [("ComboModeDefenseEscape", "")] = new(0.6f, Hits: 1),
    };

    /// <summary>
    /// One instance serves all callers. The correlations name only attributes 1 and 2, while Team
    /// also draws 3, so random teams also bring pairings without an entry.
    /// </summary>
    public static BattleContent Content { get; } =
        new(new BattleSystemParam { defaultBattleTime = 180 }, [new AttributeCorrelation(1, 2, 150), new AttributeCorrelation(2, 1, 80)]);

    /// <summary>
    /// The number beside each candidate type must be the id of a sequence in the list below;
    /// SpecialArts and Ultimate share 13. The clash and cover sequences take their ids from
    /// SequenceInfo and have type Invalid, since no candidate here points to them. The instance is
    /// built once and shared, so a test that changes it changes it for the others too.
    /// </summary>
    public static SequenceInfo Sequences { get; } =
        new()
        {
            candidateTable = Tables(
                (CandidateType.Idle, 0, Cost.None),
                (CandidateType.FrontMove, 1, Cost.None),
                (CandidateType.BackMove, 2, Cost.None),
                (CandidateType.LeftMove, 3, Cost.None),
                (CandidateType.RightMove, 4, Cost.None),
                (CandidateType.FrontStep, 5, Cost.None),
                (CandidateType.BackStep, 6, Cost.None),
                (CandidateType.LeftStep, 7, Cost.None),
                (CandidateType.RightStep, 8, Cost.None),
                (CandidateType.Charge, 9, Cost.None),
                (CandidateType.Attack, 10, Cost.None),
                (CandidateType.StrikeArts, 11, Cost.StrikeArts),
                (CandidateType.ShotArts, 12, Cost.ShotArts),
                (CandidateType.SpecialArts, 13, Cost.SpecialArts),
                (CandidateType.Ultimate, 13, Cost.SpecialArts),
                (CandidateType.ExtraArts, 14, Cost.ExtraArts),
                (CandidateType.Change, 15, Cost.None),
                (CandidateType.RisingRush, 17, Cost.None),
                (CandidateType.Paralyze, 20, Cost.None),
                (CandidateType.Faint, 21, Cost.None),
                (CandidateType.MainAbility, 22, Cost.None)
            ),
            sequenceList =
            [
                Plain(0, CandidateType.Idle, new PhaseAction()),
                Plain(1, CandidateType.FrontMove, new PhaseAction { moveDelta = -1 }),
                Plain(2, CandidateType.BackMove, new PhaseAction { moveDelta = 1 }),
                Plain(3, CandidateType.LeftMove, new PhaseAction { side = Side.State.Left }),
                Plain(4, CandidateType.RightMove, new PhaseAction { side = Side.State.Right }),
                Plain(5, CandidateType.FrontStep, new PhaseAction { actionName = "FrontStep", moveDelta = -1 }),
                Plain(6, CandidateType.BackStep, new PhaseAction { actionName = "BackStep", moveDelta = 1 }),
                Plain(7, CandidateType.LeftStep, Dodge(Side.State.Left), Dodge(Side.State.Left)),
                Plain(8, CandidateType.RightStep, Dodge(Side.State.Right), Dodge(Side.State.Right)),
                Plain(9, CandidateType.Charge, new PhaseAction { actionName = "Charge", charge = true }),
                new()
                {
                    id = 10,
                    sequenceType = CandidateType.Attack,
                    additionalConditionFlag = new() { normalAttackStrike1 = true },
                    phaseAction = [Begin("Tap", -1), Hit("Tap", AttackInfo.Type.TapStrike, AttackInfo.Category.TapAction, 2)],
                },
                Plain(
                    11,
                    CandidateType.StrikeArts,
                    Begin("StrikeArts", -1),
                    Begin("", -1),
                    Hit("StrikeArts", AttackInfo.Type.Strike, AttackInfo.Category.NormalArts, 3, chain: true)
                ),
                Plain(
                    12,
                    CandidateType.ShotArts,
                    Begin("ShotArts", 0),
                    Hit("ShotArts", AttackInfo.Type.Projectile, AttackInfo.Category.NormalArts, 3, chain: true)
                ),
                Plain(
                    13,
                    CandidateType.SpecialArts,
                    Begin("SpecialArts", 0),
                    Begin("", 0),
                    Hit("SpecialArts", AttackInfo.Type.Area, AttackInfo.Category.SpecialArts, 4)
                ),
                Plain(
                    14,
                    CandidateType.ExtraArts,
                    new PhaseAction
                    {
                        actionName = "Guard",
                        actionType = PhaseAction.ActionType.Defense,
                        defenseInfo = Against(DefenseInfo.Type.Guard),
                    }
                ),
                Plain(15, CandidateType.Change, new PhaseAction { actionType = PhaseAction.ActionType.Change, changeInfo = new() }),
                Plain(
                    17,
                    CandidateType.RisingRush,
                    Begin("RisingRush", -1),
                    Hit("RisingRush", AttackInfo.Type.Strike, AttackInfo.Category.RisingRush, 4)
                ),
                Plain(20, CandidateType.Paralyze, new PhaseAction(), new PhaseAction()),
                Plain(21, CandidateType.Faint, new PhaseAction(), new PhaseAction(), new PhaseAction()),
                Plain(22, CandidateType.MainAbility, new PhaseAction()),
                new()
                {
                    id = AfterHit,
                    additionalConditionFlag = new() { normalAttackStrike2 = true },
                    phaseAction = [Hit("Tap", AttackInfo.Type.TapStrike, AttackInfo.Category.TapAction, 2)],
                },
                // Two players hold their opponent's attack, and one ends it.
                Plain(
                    SequenceInfo.DopDokabakiStartSequenceIdA,
                    CandidateType.Invalid,
                    Holds(PhaseAction.ActionType.DopDokabaki),
                    Holds(PhaseAction.ActionType.DopDokabakiInputStart),
                    Holds(PhaseAction.ActionType.DopDokabaki),
                    Holds(PhaseAction.ActionType.DopDokabakiInputCheck)
                ),
                Plain(
                    SequenceInfo.DopDokabakiStartSequenceIdB,
                    CandidateType.Invalid,
                    [.. Enumerable.Repeat(Holds(PhaseAction.ActionType.DopDokabaki), 4)]
                ),
                Plain(
                    SequenceInfo.DopDokabakiLoopSequenceIdA,
                    CandidateType.Invalid,
                    Holds(PhaseAction.ActionType.DopDokabakiInputStart),
                    Holds(PhaseAction.ActionType.DopDokabaki),
                    Holds(PhaseAction.ActionType.DopDokabakiInputCheck)
                ),
                Plain(
                    SequenceInfo.DopDokabakiLoopSequenceIdB,
                    CandidateType.Invalid,
                    [.. Enumerable.Repeat(Holds(PhaseAction.ActionType.DopDokabaki), 3)]
                ),
                Plain(SequenceInfo.DopDokabakiEndSequenceId, CandidateType.Invalid, new PhaseAction { moveDelta = 1 }),
                Plain(
                    SequenceInfo.DopDokabakiLoseSequenceIdB,
                    CandidateType.Invalid,
                    Hit("StrikeArts", AttackInfo.Type.Strike, AttackInfo.Category.NormalArts, 3)
                ),
                Plain(SequenceInfo.DopDokabakiWinSequenceIdA, CandidateType.Invalid, new PhaseAction()),
                Plain(SequenceInfo.DopDokabakiWinSequenceIdB, CandidateType.Invalid, new PhaseAction()),
                Plain(
                    SequenceInfo.DopDokabakiWinSequenceIdC,
                    CandidateType.Invalid,
                    Hit("StrikeArts", AttackInfo.Type.Strike, AttackInfo.Category.NormalArts, 3)
                ),
                Plain(
                    SequenceInfo.kCoverChangeSequenceId,
                    CandidateType.Invalid,
                    new PhaseAction { actionType = PhaseAction.ActionType.Defense, defenseInfo = Against(DefenseInfo.Type.Guard) }
                ),
            ],
        };

    /// <summary>
    /// An unknown pair is no error but yields a plain action of 0.2, so a misspelt name goes
    /// unnoticed. "Guard" and the step names rely on this, as they have no entry.
    /// </summary>
    public static PlainAction ActionOf(string name, string label) => actions.GetValueOrDefault((name, label), new PlainAction(0.2f));

    /// <summary>
    /// Derives the main values from the id, so that fighters differ yet the same id gives the same
    /// values. Id 10 has level 110, health 210000, strike attack 20370 and shot attack 20890:
    /// strike rises with the id while shot falls. Costs and arts are the same for all ids.
    /// </summary>
    public static FighterSheet Sheet(int id, int attribute = 1) =>
        new()
        {
            character_id = id,
            level = 100 + id,
            character_attribute_id = attribute,
            health_nonboost = 200000 + id * 1000,
            health_boostonly = 20000,
            strike_atk_nonboost = 20000 + id * 37,
            strike_atk_boostonly = 1500,
            strike_def_nonboost = 15000,
            shot_atk_nonboost = 21000 - id * 11,
            shot_def_nonboost = 14500,
            cri_nonboost = 1000 + id,
            energy_gauge_recovery_nonboost = 5000,
            vanish_gauge_recovery = 1000,
            change_cool_time = 5,
            guard_strike_prob = 1500,
            guard_shot_prob = 1000,
            main_ability_id = 1,
            main_ability_gauge_max = 50,
            strikeArts = new()
            {
                power = 300,
                critical = 10,
                cost = 30,
                attackParamType = AttackParameterType.Strike,
                attackAttribute = AttackAttribute.Shock,
            },
            shotArts = new()
            {
                power = 280,
                critical = 12,
                cost = 30,
                attackParamType = AttackParameterType.Shot,
                attackAttribute = AttackAttribute.Stab,
            },
            specialArts = new()
            {
                power = 700,
                critical = 20,
                cost = 50,
                attackParamType = AttackParameterType.Complex,
                attackAttribute = AttackAttribute.Explosion,
            },
            extraArts = new() { cost = 20 },
        };

    /// <summary>
    /// The seed decides the fighters and also whether the first one has a second form. Seed 10
    /// gives the blown-away kind (not divisible by 3, even), seed 11 the story kind (odd), while 12
    /// and all seeds from -9 to 9 give none. The size must be at least 1 when the seed calls for a
    /// second form, because that replaces the fighter at index 0.
    /// </summary>
    public static TeamInfo Team(int seed, int size = 3)
    {
        // Each fighter takes two draws, first an id from 1 to 49, then an attribute from 1 to 3.
        // Another draw in between would change the teams behind all seeds that tests use. Ids may
        // repeat within a team.
        var random = new Random(seed);
        var team = new TeamInfo
        {
            randomSeed = seed,
            battleCharacters = [.. Enumerable.Range(0, size).Select(_ => Sheet(random.Next(1, 50), random.Next(1, 4)))],
        };
        // Many teams have a fighter who gets up again, blown away or with a gauge for each form.
        if (Math.Abs(seed) > 9 && seed % 3 != 0)
            team.battleCharacters[0] = WithSecondForm(
                team.battleCharacters[0],
                seed % 2 == 0 ? FormChangeCondition.Dead_BlowAwayAction : FormChangeCondition.Dead_Story
            );
        return team;
    }

    /// <summary>
    /// Works on copies and leaves the given sheet as it is, so the caller must store the result.
    /// The further form is copied from the given sheet too, not from the result, and therefore
    /// keeps that sheet's own initialHealthRate and furtherForms. A fighter with id 10 goes from
    /// strike attack 20370 to 23370 in the second form.
    /// </summary>
    public static FighterSheet WithSecondForm(FighterSheet first, FormChangeCondition condition) =>
        first with
        {
            initialHealthRate = condition == FormChangeCondition.Dead_Story ? 20000 : 10000,
            furtherForms =
            [
                first with
                {
                    form_id = 1,
                    isInitialForm = false,
                    form_change_condition = condition,
                    form_change_effect_param = 40,
                    strike_atk_nonboost = first.strike_atk_nonboost + 3000,
                },
            ],
        };

    /// <summary>
    /// Mode and network flag are both set from isNetwork, so they agree. When two machines play one
    /// battle, each passes its own team as player, and only one of them may pass playerInitiative
    /// as true.
    /// </summary>
    public static BattleSetting Versus(TeamInfo player, TeamInfo enemy, bool isNetwork = false, bool playerInitiative = true) =>
        new()
        {
            playerTeam = player,
            enemyTeam = enemy,
            playerInitiative = playerInitiative,
            winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.SentDamage),
            mode = isNetwork ? Mode.Online : Mode.Ranker,
            isNetwork = isNetwork,
        };

    /// <summary>
    /// Turns the flat list into an array indexed by the number of the candidate type.
    /// </summary>
    private static List<Candidate>[] Tables(params ReadOnlySpan<(CandidateType Type, int Sequence, Cost Cost)> candidates)
    {
        // A fresh SequenceInfo supplies an array of the right length with its lists in place, so
        // types that are not named here keep what it starts with.
        var tables = new SequenceInfo().candidateTable;
        // Candidates of the same type would land in one list, in the order given.
        foreach (var (type, sequence, cost) in candidates)
            tables[(int)type]
                .Add(
                    new Candidate
                    {
                        sequenceId = sequence,
                        playCondition = new() { energyCost = cost },
                    }
                );
        return tables;
    }

    /// <summary>
    /// For sequences without conditions of their own. The phases play in the order of the arguments
    /// and are gathered into a new collection for this sequence.
    /// </summary>
    private static Sequence.Sequence Plain(int id, CandidateType type, params PhaseAction[] phases) =>
        new()
        {
            id = id,
            sequenceType = type,
            phaseAction = [.. phases],
        };

    /// <summary>
    /// The lead-in of an attack, before the phase that hits. An empty name is used for a second
    /// lead-in phase, so that the action is named only once. A move of -1 goes forward, as in
    /// FrontMove, and 0 stays in place.
    /// </summary>
    private static PhaseAction Begin(string name, int move) =>
        new()
        {
            actionName = name,
            moveDelta = move,
            branchInfo =
            [
                new()
                {
                    // Leads to the same sequence 20 that the candidate table gives for Paralyze,
                    // so that id must stay in the list.
                    condition = new() { branchType = BranchCondition.Type.Paralyze },
                    candidateTable = [new() { sequenceId = 20 }],
                },
            ],
        };

    /// <summary>
    /// A phase of a clash that carries nothing but its action type. The two start sequences have
    /// four phases each and the two loop sequences three, so a phase added to one side needs a
    /// partner on the other.
    /// </summary>
    private static PhaseAction Holds(PhaseAction.ActionType type) => new() { actionType = type };

    /// <summary>
    /// The action name is made from the enum member, so Left becomes "LeftStep", and renaming the
    /// member would change the name. The step sequences hold this phase twice, which keeps the
    /// defense up for two phases.
    /// </summary>
    private static PhaseAction Dodge(Side.State side) =>
        new()
        {
            actionName = $"{side}Step",
            side = side,
            actionType = PhaseAction.ActionType.Defense,
            defenseInfo = Against(DefenseInfo.Type.Dodge),
        };

    /// <summary>
    /// Sets all target flags, so type, attribute and category of the attack rule nothing out and
    /// only the kind of defense differs between callers.
    /// </summary>
    private static DefenseInfo Against(DefenseInfo.Type type) =>
        new()
        {
            type = type,
            targetType = AttackInfo.TypeFlag.All,
            targetAttribute = AttackInfo.AttributeFlag.All,
            targetCategory = AttackInfo.CategoryFlag.All,
        };

    /// <summary>
    /// The name together with the label "Hit" must have an entry in the action table, or the attack
    /// falls back to an action without its number of hits. Projectiles are given all distances,
    /// other types only close and middle. Only the normal arts sequences 11 and 12 ask for a chain;
    /// the clash sequences reuse the "StrikeArts" action without one.
    /// </summary>
    private static PhaseAction Hit(string name, AttackInfo.Type type, AttackInfo.Category category, int recovery, bool chain = false) =>
        new()
        {
            actionName = name,
            labelName = "Hit",
            actionType = PhaseAction.ActionType.Attack,
            attackInfo = new()
            {
                type = type,
                category = category,
                intensity = 1,
                hitDistanceFlag =
                    type == AttackInfo.Type.Projectile ? Distance.StateFlag.All : Distance.StateFlag.Close | Distance.StateFlag.Middle,
                width = Side.StateFlag.All,
                reaction = new DamageReaction(recovery, 1),
                recoveryInfo = new RecoveryInfo(1, 1, 2),
                isBreakDodge = category == AttackInfo.Category.SpecialArts,
            },
            // A combo: the next arts may follow at once, a tap follows up a hit.
            branchInfo = chain
                ?
                [
                    new()
                    {
                        // Only strike arts continue a chain, also after shot arts. As sequence 11
                        // is itself built with a chain, strikes can follow one another again and
                        // again.
                        condition = new() { branchType = BranchCondition.Type.Arts, branchParam = (int)ArtsType.Strike },
                        candidateTable =
                        [
                            new()
                            {
                                // This candidate stands apart from the candidate table, so it has
                                // to name its energy cost again; without it the chained strike
                                // would carry no cost condition.
                                sequenceId = 11,
                                chainCancel = true,
                                playCondition = new() { energyCost = Cost.StrikeArts },
                            },
                        ],
                    },
                    new()
                    {
                        condition = new() { branchType = BranchCondition.Type.OwnHitResult, branchParam = (int)HitResult.Type.Hit },
                        candidateTable = [new() { sequenceId = AfterHit }],
                    },
                ]
                : [],
        };
}

/// <summary>Presses buttons at random, but only such as make sense.</summary>
public sealed class PlainBot(int seed) : IPhaseInputSource
{
    /// <summary>
    /// How many numbers a call takes depends on the state of the battle, so the same seed repeats
    /// the same presses only while the battle runs the same way.
    /// </summary>
    private readonly Random random = new(seed);

    /// <summary>
    /// Presses at most one thing per phase, since the branches exclude each other, and a rising
    /// rush goes before all else. The phase number has no influence.
    /// </summary>
    public bool TryGet(TeamManager team, int phase, out PhaseInput input)
    {
        input = PhaseInput.CreateEmpty();
        var status = team.status;
        // Drawn before any check, so each call takes at least this number. Without rising rush or
        // ability, 0 to 44 tries a card, 45 to 51 attacks, 52 to 63 sends a trigger of type 1 to
        // 5, 64 to 79 swipes, 80 to 82 tries a change, and 83 to 99 presses nothing.
        var choice = random.Next(100);
        if (team.CanUseRisingRush())
            input.risingRush = true;
        else if (status.gauges.CanUseMainAbility() && choice < 30)
            input.ability = true;
        else if (choice < 45)
        {
            // Picks one of four slots blindly. If its card cannot be reserved, the phase passes
            // without a press instead of trying another slot.
            var slot = random.Next(4);
            var card = status.hand.GetArtsCardHand(slot);
            if (status.hand.CanReserveArtsCard(slot))
                (input.reserves.reserve0, input.reserves.count) = (new ReservedInfo(card.indexInDeck, slot, card.cardAbilityUid, 0), 1);
        }
        else if (choice < 52)
            input.triggers |= Trigger.TypeToFlag(Trigger.Type.Attack);
        else if (choice < 64)
            input.triggers |= Trigger.TypeToFlag((Trigger.Type)random.Next(1, 6));
        else if (choice < 80)
            input.triggers |= SwipeDir.TypeToFlag((SwipeDir.Type)random.Next(8, 12));
        else if (
            choice < 83
            && random.Next(team.charaCount) is var other
            && other != team.activeCharaIndex
            && !status.varCharaStatus[other].isDead
            && team.CanCharaChange(other)
        )
            input.changeIndex = other;
        // An empty input counts as an answer too, for instance when the change drew the active or
        // a beaten fighter.
        return true;
    }
}

/// <summary>Plays one type of card, and only in every 24th phase, so that two attacks meet.</summary>
/// <param name="stopsAt">Where the gauge of a clash is stopped; -1 leaves it to luck.</param>
public sealed class PlainDuelist(ArtsType type = ArtsType.Special, float stopsAt = -1) : IPhaseInputSource
{
    /// <summary>
    /// Two duelists count the same phase numbers and so reserve in the same phases: 0, 24, 48 and
    /// so on.
    /// </summary>
    public const int Beat = 24;

    public float StopGaugeAt(TeamManager team) => stopsAt;

    /// <summary>
    /// Outside the beat, or without a fitting card, the input stays empty, so a duelist does
    /// nothing but play its one type of card.
    /// </summary>
    public bool TryGet(TeamManager team, int phase, out PhaseInput input)
    {
        input = PhaseInput.CreateEmpty();
        for (var slot = 0; slot < 4; slot++)
        {
            var card = team.status.hand.GetArtsCardHand(slot);
            // The loop does not stop at a match, and a later slot overwrites an earlier one: with
            // fitting cards in slots 1 and 3, slot 3 is reserved and the count stays 1.
            if (phase % Beat != 0 || card.type != type || !team.status.hand.CanReserveArtsCard(slot))
                continue;
            (input.reserves.reserve0, input.reserves.count) = (new ReservedInfo(card.indexInDeck, slot, card.cardAbilityUid, 0), 1);
        }
        return true;
    }
}

/// <summary>A peer who sends whatever fits into a message.</summary>
public sealed class PlainLiar(int seed) : IPhaseInputSource
{
    private readonly Random random = new(seed);

    /// <summary>
    /// Looks at neither team nor phase, so the values follow from the seed and the number of calls
    /// alone.
    /// </summary>
    public bool TryGet(TeamManager team, int phase, out PhaseInput input)
    {
        // The mask keeps the triggers within twelve bits: 8 sets a single one, -1 sets all twelve.
        // The change index goes out as drawn, however large or negative.
        input = new PhaseInput
        {
            changeIndex = Any(),
            triggers = (uint)Any() & 0xFFF,
            ability = random.Next(4) == 0,
            risingRush = random.Next(4) == 0,
        };
        // Happens in about one call of twenty. The count runs from 0 to 4 although only the first
        // reserve is filled, so it may promise more than is there, and deck index and slot run
        // from -128 to 127.
        if (random.Next(20) == 0)
            input.reserves = new()
            {
                count = random.Next(5),
                reserve0 = new ReservedInfo(random.Next(-128, 128), random.Next(-128, 128), -1, 0),
            };
        return true;
    }

    /// <summary>
    /// One draw in three spans nearly the whole int range; the others lie between -2 and 8, close
    /// to real indices, so that both wild and almost fitting values turn up.
    /// </summary>
    private int Any() => random.Next(3) == 0 ? random.Next(int.MinValue, int.MaxValue) : random.Next(-2, 9);
}
