using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;
using Vortan.Battle.Tuning;
using Vortan.Content.Fighters;
using Vortan.Content.World;
using static Vortan.Battle.Actors.Distance.StateFlag;
using AttackType = Vortan.Battle.Sequence.AttackInfo.Type;
using Category = Vortan.Battle.Sequence.AttackInfo.Category;
using Cost = Vortan.Battle.Sequence.PlayCondition.EnergyCostType;
using On = Vortan.Battle.Sequence.BranchCondition.Type;
using Reaction = Vortan.Battle.Sequence.DamageReaction;
using Side = Vortan.Battle.Actors.Side;

namespace Vortan.Content.Battle;

/// <summary>What every input starts, phase by phase: how far it carries, when it hits, and what may follow.</summary>
public static class FighterSequences
{
    // Sequences that others refer to.
    private const int BackStep = 6,
        Faint = 21,
        TakesForm = 26,
        ChargeOn = 90,
        NextStrike = 111,
        NextShot = 112,
        NextSpecial = 113,
        SecondTap = 101,
        ThirdTap = 102,
        Relay = 103,
        TapFromBehind = 104,
        OneMoreShot = 114,
        SpecialAgain = 115;
    internal const int CoverAndStrike = 401;

    /// <summary>A teammate is carried out of the blow.</summary>
    internal const int CarryOff = 402;

    /// <summary>Degrees around an opponent at middle distance.</summary>
    private const int AroundByStep = 15;

    /// <summary>
    /// Phases for which an opening attack shows the alert mark: a person needs more than half a second to see it and to step aside. Special arts
    /// can't be evaded, so they leave the time for a blow that stops them. What follows a hit comes at once.
    /// </summary>
    private const int Announced = 3,
        AnnouncedSpecial = 4,
        AnnouncedWave = 2;

    public static BattleSystemParam Tuning { get; } =
        new()
        {
            defaultBattleTime = 180,
            ailmentBaseTimeCount =
            {
                // What holds a fighter lasts as long as the sequence that all of them use.
                [(int)CharacterAilment.Faint] = [3, 3, 3],
                [(int)CharacterAilment.Bind] = [3, 3, 3],
                [(int)CharacterAilment.Flash] = [3, 3, 3],
                [(int)CharacterAilment.BlowFaint] = [3, 3, 3],
            },
            charaDistance = [1.45f, 3.8f, 6.2f],
            dokabakiDamageReactionStrike = new(3, 1),
            dokabakiDamageReactionShot = new(3, 1),
            risingRushFaildReaction = new(4, 1),
            // Blows grow as fast as the health that they meet, so that battles last equally long at all levels.
            baseDamageCoef_Lv1Health = 5_000,
            baseDamageCoef_HealthAddendPerLevel = 115,
            // Without a base, the recovery on the fighter's page applies as it is.
            energyRecovery_Base = 0,
            energyRecovery_Addend = 4.5f,
            chargingEnergyGainInPhase = 9,
            vanishRecovery_Base = 0,
            vanishRecovery_Addend = 5,
            dopChainBonusEnergyRecoveryRisePermyriad = [.. Enumerable.Range(1, 10).Select(static chain => chain * 450)],
            // No cards come during taps, so the next one must come soon afterwards.
            drawIntervalMap = [7, 6, 5, 4, 3],
            // Taps are what a new player does most: they must be felt.
            normalAttack1Power = 26,
            normalAttack2Power = 30,
            // A bonus for a complete row.
            normalAttack3Power = 55,
            normalAttackShotPower = 20,
            normalAttackTacklePower = 26,
            // Among equals the first one takes more than half of a fighter's health, and a fifth when its card is guessed: one wrong
            // guess hurts, but does not decide, and a right one pays. Fighters with little health left hit harder.
            risingRushLaunchAttackPower = 190,
            risingRushFinishDmgRateAddendPerSubChara = -.25f,
            risingRushBonusDmgRateMax = 1.5f,
            // The blow that ends a partner's hold of a giant.
            kizunaImpactDamageUpPercent = 150,
            // AUTO stops the bar as well as an average hand.
            playerAutoModeDokabakiScoreRateMin = .46f,
            playerAutoModeDokabakiScoreRateMax = .72f,
            // Over their whole time these take about a fifteenth of a fighter's health.
            poisonSlipDamageRate = [.018f, .036f, .072f],
            bleedingSlipDamageRate = [.015f, .03f, .06f],
            // Shares of a level's standard health, which is far below that of bosses: of theirs, it is about .1, .5 and 1 percent.
            penaltySlipDamageRate = [.0033f, .0165f, .033f],
            regenerationHealthRatePer = [.02f, .04f, .06f],
            // A miss adds no hate, because the end of a stray shot isn't known. Behind its heat shield, the common opponent attacks the
            // player with the most hate. A taunt always works, because it clears the other player's hate.
            hateData = new()
            {
                playerAction = new()
                {
                    normalAttack = new(0, 2, 0),
                    artsStrike = new(1, 6, 0),
                    artsShot = new(1, 5, 0),
                    artsSpecial = new(2, 12, 0),
                    artsExtra = new(1, 3, 0),
                    artsUltimate = new(3, 16, 0),
                    risingRush = new(20, 0, 0),
                    mainAbility = 4,
                    sideStep = 1,
                },
                // A player who was struck gets a moment's rest, and the partner must watch out.
                enemyAction = new()
                {
                    normalAttack = new(0, -2, 0),
                    artsStrike = new(0, -6, 0),
                    artsShot = new(0, -5, 0),
                    artsSpecial = new(0, -12, 0),
                    artsExtra = new(0, -3, 0),
                    sideStep = 1,
                },
                ownProvocation = 60,
                buddyProvocation = -9999,
                ownCover = 40,
                receiveCover = -40,
                enemyIsAttacking = 1.5f,
            },
        };

    public static SequenceInfo Of(FighterDesign design)
    {
        // The heavy ones hit harder and recover later.
        var isHeavy = design.Temper.Weight > 1;
        var late = isHeavy ? 1 : 0;
        var sequences = new SequenceInfo();
        void Starts(CandidateType input, int sequence, Cost cost = Cost.None, Distance.StateFlag from = All) =>
            sequences
                .candidateTable[(int)input]
                .Add(
                    new()
                    {
                        sequenceId = sequence,
                        playCondition = new() { energyCost = cost, distanceFlag = from },
                    }
                );
        // Started by the input of its type. All others follow from branches and situations.
        Sequence Started(Sequence sequence, Cost cost = Cost.None, Distance.StateFlag from = All)
        {
            Starts(sequence.sequenceType, sequence.id, cost, from);
            return sequence;
        }
        // One phase's walk turns further around a near opponent than around a far one.
        IEnumerable<Sequence> Around(int id, CandidateType way, Side.State side) =>
            new (Distance.StateFlag From, int Degrees)[] { (Close, 65), (Middle, 34), (Far, 21) }.Select(
                (walk, i) => Started(Plain(id + i * 30, way, Turned(new() { side = side }, walk.Degrees)), from: walk.From)
            );

        sequences.sequenceList.AddRange([
            Started(Plain(0, CandidateType.Idle, new PhaseAction())),
            Started(Plain(1, CandidateType.FrontMove, new PhaseAction { moveDelta = -1 })),
            Started(Plain(2, CandidateType.BackMove, new PhaseAction { moveDelta = 1 })),
            .. Around(3, CandidateType.LeftMove, Side.State.Left),
            .. Around(4, CandidateType.RightMove, Side.State.Right),
            Started(Plain(5, CandidateType.FrontStep, new PhaseAction { actionName = "FrontStep", moveDelta = -1 })),
            Started(Plain(BackStep, CandidateType.BackStep, new PhaseAction { actionName = "BackStep", moveDelta = 1 })),
            Started(StepAside(7, CandidateType.LeftStep, Side.State.Left, design)),
            Started(StepAside(8, CandidateType.RightStep, Side.State.Right, design)),
            Started(Plain(9, CandidateType.Charge, new PhaseAction { actionName = "Charge", charge = true }, StopCharging)),
            Plain(ChargeOn, CandidateType.Charge, new PhaseAction { charge = true }, StopCharging),
            Started(
                Tap(
                    10,
                    1,
                    new() { normalAttackStrike1 = true },
                    new PhaseAction { actionName = "Attack1", moveDelta = -1 },
                    Hit("", AttackType.TapStrike, Category.TapAction, 1, Close, new(2), 2 + late),
                    Follow(SecondTap)
                ),
                from: Close
            ),
            Tap(
                SecondTap,
                2,
                new() { normalAttackStrike2 = true },
                Hit("Attack2", AttackType.TapStrike, Category.TapAction, 2, Close, new(2), 2 + late),
                Follow(ThirdTap)
            ),
            Tap(
                ThirdTap,
                3,
                new() { normalAttackStrike3 = true },
                Hit("Attack3", AttackType.TapStrike, Category.TapAction, 3, Close, new(3, 1), 2 + late),
                Follow(-1),
                PhaseAction.Blank,
                PhaseAction.Blank
            ),
            Tap(
                Relay,
                2,
                new() { normalAttackStrike2 = true },
                new PhaseAction
                {
                    actionName = "RelayIn",
                    actionType = PhaseAction.ActionType.Change,
                    changeInfo = new(),
                },
                Hit("", AttackType.TapStrike, Category.TapAction, 2, Close, new(2), 2 + late, -2),
                Follow(ThirdTap)
            ) with
            {
                sequenceType = CandidateType.CancelChange,
                // The teammate's blow isn't the card that opened the way.
                reducedConditionFlag = new()
                {
                    artsStartUp = true,
                    artsStrike = true,
                    artsShot = true,
                },
            },
            Started(
                Tap(
                    16,
                    1,
                    new() { normalAttackShot = true },
                    new PhaseAction { actionName = "AttackShot" },
                    Hit("", AttackType.Projectile, Category.TapAction, 1, All, new(1), 0),
                    PhaseAction.Blank
                ),
                Cost.SingleShot,
                Far
            ),
            // Without energy for a shot, a fighter runs in from afar, too.
            Started(
                Tap(
                    19,
                    1,
                    new() { normalAttackTackle = true },
                    new PhaseAction { actionName = "Tackle", moveDelta = -1 },
                    Hit("", AttackType.TapTackle, Category.TapTackle, 1, Close, new(2), 2 + late, -1),
                    Follow(SecondTap)
                ),
                from: Middle | Far
            ),
            Started(StrikeArts(11, design, Announced), Cost.StrikeArts),
            StrikeArts(NextStrike, design, 1),
            Started(ShotArts(12, design, Announced), Cost.ShotArts),
            ShotArts(NextShot, design, 2),
            Started(SpecialArts(13, design, AnnouncedSpecial), Cost.SpecialArts),
            SpecialArts(NextSpecial, design, 2),
            Started(Plain(14, CandidateType.ExtraArts, ExtraArts(design.Name)), Cost.ExtraArts),
            Started(
                Plain(
                    15,
                    CandidateType.Change,
                    new PhaseAction { actionType = PhaseAction.ActionType.Change, changeInfo = new() },
                    // Blows aimed at another fighter don't hit.
                    Untouched
                )
            ),
            Started(
                Plain(
                    17,
                    CandidateType.RisingRush,
                    [
                        .. Begin("RisingRush", Announced, -1),
                        Hit("", AttackType.Strike, Category.RisingRush, 4, All, new(6, 2), 4, -2),
                        PhaseAction.Blank,
                    ]
                )
            ),
            Started(
                Production(
                    18,
                    CandidateType.Ultimate,
                    [
                        .. Begin("UltimateArts", AnnouncedSpecial),
                        Hit("", AttackType.Area, Category.UltimateArts, 5, All, new(6, 2), 5),
                        PhaseAction.Blank,
                        PhaseAction.Blank,
                    ]
                ),
                Cost.UltimateArts
            ),
            Started(Plain(20, CandidateType.Paralyze, new PhaseAction { actionName = "Paralyze" }, PhaseAction.Blank)),
            Started(
                Plain(
                    Faint,
                    CandidateType.Faint,
                    [new PhaseAction { actionName = "DmgStatusFaint" }, .. Enumerable.Repeat(PhaseAction.Blank, 11)]
                )
            ),
            // The first phase has no action, as the cut-in plays then; the gesture follows.
            Started(
                Plain(
                    22,
                    CandidateType.MainAbility,
                    new PhaseAction(),
                    new PhaseAction { actionName = "MainAbility" },
                    new PhaseAction { branchInfo = [Branch(On.StatusCounter0, 0, TakesForm, Cost.None, All)] }
                )
            ),
            // No hits while the camera shows the fighter alone.
            Plain(
                TakesForm,
                CandidateType.Invalid,
                [Turns(ChangeInfo.ChangeType.FormChange, FighterTables.OtherForm), .. Enumerable.Repeat(Untouched, 6)]
            ),
            Started(Plain(27, CandidateType.FormReturn, Turns(ChangeInfo.ChangeType.FormReturn, 0), Untouched)),
            Plain(
                SequenceInfo.kCoverChangeSequenceId,
                CandidateType.Invalid,
                new PhaseAction
                {
                    actionType = PhaseAction.ActionType.Defense,
                    defenseInfo = Against(DefenseInfo.Type.Guard, AttackInfo.CategoryFlag.All),
                }
            ),
            // The blow finds nobody.
            Plain(
                CarryOff,
                CandidateType.Invalid,
                new PhaseAction
                {
                    actionType = PhaseAction.ActionType.Defense,
                    defenseInfo = Against(DefenseInfo.Type.Through, AttackInfo.CategoryFlag.All),
                }
            ),
            // Some step in and strike back.
            Plain(
                CoverAndStrike,
                CandidateType.Invalid,
                new PhaseAction
                {
                    actionType = PhaseAction.ActionType.Defense,
                    defenseInfo = Against(DefenseInfo.Type.Guard, AttackInfo.CategoryFlag.All),
                },
                Hit("Attack3", AttackType.TapStrike, Category.TapAction, 3, Close | Middle, new(3, 1), 2)
            ),
            Started(
                Plain(25, CandidateType.Provocation, new PhaseAction { actionName = "Provocation" }, PhaseAction.Blank, PhaseAction.Blank)
            ),
            .. Together(),
            .. Own(design.Name),
        ]);
        // Dizzy after a blow, a fighter does the same.
        Starts(CandidateType.BlowFaint, Faint);
        return sequences;
    }

    /// <summary>Sequences that only branches of this fighter start.</summary>
    private static Sequence[] Own(string fighter) =>
        fighter switch
        {
            "Sabeth" =>
            [
                Tap(
                    TapFromBehind,
                    2,
                    new() { normalAttackStrike2 = true },
                    new PhaseAction
                    {
                        actionName = "AttackFromBehind",
                        moveDelta = -2,
                        deltaAngle = 180,
                    },
                    Hit("", AttackType.TapStrike, Category.TapAction, 2, Close, new(2), 2),
                    Follow(ThirdTap)
                ),
            ],
            "Vane" =>
            [
                Plain(
                    OneMoreShot,
                    CandidateType.Invalid,
                    Hit("AttackShot", AttackType.Projectile, Category.TapAction, 1, All, new(3), 0),
                    FollowCard,
                    PhaseAction.Blank
                ) with
                {
                    additionalConditionFlag = new() { normalAttackShot = true },
                    reducedConditionFlag = new() { artsShot = true },
                },
            ],
            "Sela" =>
            [
                // As strong as a shot card: two full blows would take half of an equal's health.
                Production(
                    SpecialAgain,
                    CandidateType.Invalid,
                    Hit("SpecialAgain", AttackType.Area, Category.SpecialArts, 4, All, new(6, 2), 5),
                    PhaseAction.Blank,
                    PhaseAction.Blank,
                    PhaseAction.Blank,
                    PhaseAction.Blank
                ) with
                {
                    additionalConditionFlag = new() { lockProduction = true, artsShot = true },
                    reducedConditionFlag = new() { artsSpecial = true },
                },
            ],
            _ => [],
        };

    /// <summary>What only happens where two fight side by side.</summary>
    private static IEnumerable<Sequence> Together()
    {
        var holds = new PhaseAction { actionType = PhaseAction.ActionType.DopDokabaki };
        PhaseAction asks = new() { actionType = PhaseAction.ActionType.DopDokabakiInputStart },
            looks = new() { actionType = PhaseAction.ActionType.DopDokabakiInputCheck };
        PhaseAction Holds(string name) => new() { actionName = name, actionType = PhaseAction.ActionType.DopDokabaki };
        // A second to step as one is told.
        PhaseAction[] round = [asks, holds, holds, holds, looks];
        var guard = new PhaseAction
        {
            actionType = PhaseAction.ActionType.Defense,
            defenseInfo = Against(DefenseInfo.Type.Guard, AttackInfo.CategoryFlag.All),
        };
        var strikes = new ConditionStruct { artsStrike = true };

        yield return Plain(SequenceInfo.DefaultDopCoverSequenceId, CandidateType.Invalid, guard, guard);
        yield return Plain(
            SequenceInfo.DopCoverOutSequenceId,
            CandidateType.Invalid,
            new PhaseAction { actionName = "DopCoverOut" },
            PhaseAction.Blank
        );
        yield return Plain(
            SequenceInfo.InflameBurstSequenceId,
            CandidateType.Invalid,
            new PhaseAction { actionName = "InflameBurst" },
            PhaseAction.Blank,
            PhaseAction.Blank,
            PhaseAction.Blank
        );
        yield return Plain(
            SequenceInfo.InflameBurstDamageSequenceId,
            CandidateType.Invalid,
            new PhaseAction { actionName = "DamageBlowFar", moveDelta = 2 },
            PhaseAction.Blank,
            PhaseAction.Blank,
            PhaseAction.Blank
        );
        yield return Plain(
            SequenceInfo.DoubleRisingRushLaunchAttackSequenceId,
            CandidateType.Invalid,
            new PhaseAction { actionName = "ComboModeStart" },
            PhaseAction.Blank
        );

        yield return Plain(
            SequenceInfo.DopDokabakiStartSequenceIdA,
            CandidateType.Invalid,
            [Holds("DokabakiStartA"), holds, holds, .. round]
        );
        yield return Plain(
            SequenceInfo.DopDokabakiStartSequenceIdB,
            CandidateType.Invalid,
            [Holds("DokabakiStartB"), .. Enumerable.Repeat(holds, 2 + round.Length)]
        );
        yield return Plain(SequenceInfo.DopDokabakiLoopSequenceIdA, CandidateType.Invalid, round);
        yield return Plain(SequenceInfo.DopDokabakiLoopSequenceIdB, CandidateType.Invalid, [.. Enumerable.Repeat(holds, round.Length)]);
        yield return Plain(
            SequenceInfo.DopDokabakiEndSequenceId,
            CandidateType.Invalid,
            new PhaseAction { actionName = "BackStep", moveDelta = 1 },
            PhaseAction.Blank
        );
        yield return new()
        {
            id = SequenceInfo.DopDokabakiLoseSequenceIdB,
            additionalConditionFlag = strikes,
            phaseAction = [Breaks(), PhaseAction.Blank],
        };
        yield return Plain(
            SequenceInfo.DopDokabakiWinSequenceIdA,
            CandidateType.Invalid,
            new PhaseAction { actionName = "BackStep" },
            PhaseAction.Blank
        );
        yield return Plain(SequenceInfo.DopDokabakiWinSequenceIdB, CandidateType.Invalid, PhaseAction.Blank, PhaseAction.Blank);
        yield return new()
        {
            id = SequenceInfo.DopDokabakiWinSequenceIdC,
            additionalConditionFlag = strikes with { kizunaImpact = true },
            phaseAction = [Breaks(), PhaseAction.Blank],
        };

        static PhaseAction Breaks() =>
            new()
            {
                actionName = "DokabakiAttackWin",
                actionType = PhaseAction.ActionType.Attack,
                attackInfo = new()
                {
                    type = AttackType.Strike,
                    category = Category.NormalArts,
                    intensity = 9,
                    hitDistanceFlag = All,
                    width = Side.StateFlag.All,
                    reaction = new(5, 2),
                    recoveryInfo = new(0, 1, 2),
                },
            };
    }

    private static PhaseAction Untouched { get; } =
        new()
        {
            actionType = PhaseAction.ActionType.Defense,
            defenseInfo = Against(DefenseInfo.Type.Invincible, AttackInfo.CategoryFlag.All),
        };

    private static PhaseAction Turns(ChangeInfo.ChangeType type, int form) =>
        new()
        {
            actionType = PhaseAction.ActionType.Change,
            changeInfo = new() { changeType = type, changeParam = form },
        };

    /// <summary>
    /// The fighter's own way around the opponent. Without it, a partner in Tandem would be dragged along, as places are counted from the
    /// player's.
    /// </summary>
    private static PhaseAction Turned(PhaseAction walk, int degrees) =>
        walk with
        {
            deltaAngle = walk.side == Side.State.Left ? degrees : -degrees,
        };

    private static PhaseAction StopCharging { get; } =
        new()
        {
            actionName = "Charge",
            labelName = "End",
            branchInfo = [Branch(On.Trigger, (int)Vortan.Battle.Teams.Trigger.Type.StyleAction, ChargeOn, Cost.None, All)],
        };

    private static Sequence Plain(int id, CandidateType type, params PhaseAction[] phases) =>
        new()
        {
            id = id,
            sequenceType = type,
            phaseAction = [.. phases],
        };

    /// <summary>The other fighters wait while it hits.</summary>
    private static Sequence Production(int id, CandidateType type, params PhaseAction[] phases) =>
        new()
        {
            id = id,
            sequenceType = type,
            additionalConditionFlag = new() { lockProduction = true },
            phaseAction = [.. phases],
        };

    private static Sequence Tap(int id, int number, ConditionStruct conditions, params PhaseAction[] phases) =>
        new()
        {
            id = id,
            sequenceType = number == 1 ? CandidateType.Attack : CandidateType.Invalid,
            additionalConditionFlag = conditions,
            // A row goes on in the same action, and each blow has its own strength.
            reducedConditionFlag = new()
            {
                normalAttackTackle = number > 1,
                normalAttackStrike1 = number > 1,
                normalAttackStrike2 = number > 2,
            },
            phaseAction = [.. phases],
        };

    private static Sequence StrikeArts(int id, FighterDesign design, int announced)
    {
        var isHeavy = design.Temper.Weight > 1;
        return Plain(
            id,
            CandidateType.StrikeArts,
            [
                .. Begin("StrikeArts", announced, -1).Select(phase => phase with { armor = design.HoldsAgainstTaps, armorInfo = taps }),
                Hit(
                    "",
                    AttackType.Strike,
                    Category.NormalArts,
                    isHeavy ? 3 : 2,
                    Close | Middle,
                    // Alder's crook pulls the opponent close. All others throw the opponent away.
                    design.Name == "Alder"
                        ? new(4, 0, Distance.State.Close)
                        : new(4, isHeavy ? 2 : 1),
                    isHeavy ? 4 : 3,
                    -1
                ),
                FollowCard,
                PhaseAction.Blank,
                PhaseAction.Blank,
            ]
        ) with
        {
            // Frees a partner: the giant is thrown back and turns around.
            additionalConditionFlag = new() { ignoreDopEnemyHeatShield = design.Name == "Hark" },
        };
    }

    private static Sequence ShotArts(int id, FighterDesign design, int announced) =>
        Plain(
            id,
            CandidateType.ShotArts,
            [
                .. Begin("ShotArts", announced),
                Hit("", AttackType.Projectile, Category.NormalArts, 2, All, new(4, 1), 3, pushes: true) with
                {
                    branchInfo = design.Name == "Vane" ? [Branch(On.OwnHitResult, CriticalHit, OneMoreShot, Cost.None, All)] : [],
                },
                FollowCard,
                PhaseAction.Blank,
                PhaseAction.Blank,
            ]
        );

    private static Sequence SpecialArts(int id, FighterDesign design, int announced) =>
        Production(
            id,
            CandidateType.SpecialArts,
            [
                .. Begin("SpecialArts", announced),
                Hit("", AttackType.Area, Category.SpecialArts, 4, All, new(6, 2), 5),
                design.Name == "Sela" ? AfterThreeBeats : PhaseAction.Blank,
                PhaseAction.Blank,
                PhaseAction.Blank,
                PhaseAction.Blank,
            ]
        );

    private static readonly ArmorInfo taps = new()
    {
        targetType = AttackInfo.TypeFlag.All,
        targetAttribute = AttackInfo.AttributeFlag.All,
        targetCategory = AttackInfo.CategoryFlag.TapAction | AttackInfo.CategoryFlag.TapTackle,
    };

    /// <summary>Sela strikes again if her talent has counted three strikes that hit.</summary>
    private static PhaseAction AfterThreeBeats =>
        new()
        {
            branchInfo =
            [
                new()
                {
                    condition = new()
                    {
                        branchType = On.StatusCounter1,
                        branchParam = (int)BranchCondition.ParamOperation.GreaterThan << 16 | 2,
                        isOnlySucceeded = true,
                    },
                    candidateTable = [new() { sequenceId = SpecialAgain }],
                },
            ],
        };

    /// <summary>The body holds its breath from the end of its first movement until it strikes.</summary>
    private static IEnumerable<PhaseAction> Begin(string name, int phases, int move = 0) =>
        [new() { actionName = name, moveDelta = move }, .. Enumerable.Range(1, phases - 1).Select(static _ => new PhaseAction())];

    private static PhaseAction Hit(
        string name,
        AttackType type,
        Category category,
        float intensity,
        Distance.StateFlag reach,
        Reaction reaction,
        int afterMiss,
        int move = 0,
        bool pushes = false
    ) =>
        new()
        {
            actionName = name,
            labelName = "Hit",
            actionType = PhaseAction.ActionType.Attack,
            moveDelta = move,
            shotJostling = pushes,
            attackInfo = new()
            {
                type = type,
                category = category,
                intensity = intensity,
                hitDistanceFlag = reach,
                reaction = reaction,
                isBreakDodge = type is AttackType.Area or AttackType.AreaExtra,
                isBreakArmor = type == AttackType.TapTackle,
                // A lucky guard against a card holds the fighter in place for as long as the attacker stands there. Nobody guards great attacks by luck.
                useAutoGuardReaction = category == Category.NormalArts,
                autoGuardReaction = new(3),
                unableAutoGuard = category > Category.NormalArts,
                recoveryInfo = new(0, 1, afterMiss),
                // In Tandem, blows don't throw a fighter out of the partner's reach, and nobody pulls a giant.
                dopOverride = reaction.blowDistance > 1 || reaction.fixedDistance != null,
                overrideReaction = new(reaction.recoveryCount, 1),
                overrideRecoveryInfo = new(0, 1, afterMiss),
                attribute = type is AttackType.Projectile or AttackType.Area or AttackType.AreaExtra
                    ? AttackInfo.Attribute.Energy
                    : AttackInfo.Attribute.Physical,
                width = type is AttackType.TapStrike or AttackType.TapTackle ? Side.StateFlag.Center : Side.StateFlag.All,
            },
        };

    /// <summary>The moment after a hit: the next tap, or a card, goes on with the combo.</summary>
    private static PhaseAction Follow(int nextTap) =>
        new()
        {
            branchInfo =
            [
                Branch(On.Arts, 0, NextStrike, Cost.StrikeArts, All, chain: true),
                Branch(On.Arts, 1, NextShot, Cost.ShotArts, All, chain: true),
                Branch(On.Arts, 2, NextSpecial, Cost.SpecialArts, All, chain: true),
                .. nextTap < 0
                    ? []
                    : new[] { Branch(On.Trigger, (int)Vortan.Battle.Teams.Trigger.Type.Attack, nextTap, Cost.None, Close, chain: true) },
            ],
        };

    /// <summary>
    /// After a card, a teammate may come in and go on. A step back ends the attack at once, but slows down what the fighter recovers while the row
    /// lasts.
    /// </summary>
    private static PhaseAction FollowCard { get; } =
        new()
        {
            branchInfo =
            [
                .. Follow(-1).branchInfo,
                Branch(On.Change, 0, Relay, Cost.CancelChange, All, chain: true),
                new()
                {
                    condition = new()
                    {
                        branchType = On.Trigger,
                        branchParam = (int)Vortan.Battle.Teams.Trigger.Type.BackStep,
                        branchDuration = 1,
                        isOnlySucceeded = true,
                    },
                    candidateTable = [new() { sequenceId = BackStep, negativeCancel = true }],
                },
            ],
        };

    private static BranchInfo Branch(On type, int param, int sequence, Cost cost, Distance.StateFlag distance, bool chain = false) =>
        new()
        {
            condition = new()
            {
                branchType = type,
                branchParam = param,
                branchDuration = chain && type == On.Trigger ? 1 : 0,
                isOnlySucceeded = chain,
            },
            candidateTable =
            [
                new()
                {
                    sequenceId = sequence,
                    chainCancel = chain,
                    playCondition = new() { energyCost = cost, distanceFlag = distance },
                },
            ],
        };

    private static Sequence StepAside(int id, CandidateType type, Side.State side, FighterDesign design)
    {
        // Sabeth answers an attack that she has dodged.
        List<BranchInfo> answers =
            design.Name == "Sabeth"
                ? [Branch(side == Side.State.Left ? On.LeftVanish : On.RightVanish, 0, TapFromBehind, Cost.None, All)]
                : [];
        return Plain(
            id,
            type,
            Turned(Dodge($"{type}", side), AroundByStep) with
            {
                branchInfo = answers,
            },
            Dodge("", side) with
            {
                branchInfo = answers,
            }
        );
    }

    private static PhaseAction Dodge(string name, Side.State side) =>
        new()
        {
            actionName = name,
            side = side,
            actionType = PhaseAction.ActionType.Defense,
            defenseInfo = Against(DefenseInfo.Type.Dodge, AttackInfo.CategoryFlag.All),
        };

    /// <summary>The extra art absorbs shots, but doesn't stop strikes.</summary>
    public static bool TakesShotsIn(string fighter) => fighter == "Ione";

    /// <summary>The extra art is an attack that reaches every distance.</summary>
    public static bool SendsWave(string fighter) => fighter is "Tansy" or "Brill";

    /// <summary>A blast that costs all health, also when the opponent has stepped aside.</summary>
    private static PhaseAction GoesOff
    {
        get
        {
            var blast = Hit("", AttackType.Area, Category.NormalArts, 1, All, new(6, 2), 0);
            return blast with
            {
                attackInfo = blast.attackInfo! with
                {
                    isBreakDodge = false,
                    width = Side.StateFlag.Center,
                    suicideType = AttackInfo.SuisideType.MissToDie,
                },
            };
        }
    }

    private static readonly PhaseAction[] parries = [Parry(""), Parry(""), Parry(""), PhaseAction.Blank];

    /// <summary>Parameter of a branch: the own attack has hit, and the hit is critical (the highest bit).</summary>
    private const int CriticalHit = int.MinValue | (int)HitResult.Type.Hit;

    /// <summary>Most fighters parry with their extra arts.</summary>
    private static PhaseAction[] ExtraArts(string fighter) =>
        TakesShotsIn(fighter) ? [TakesIn("ExtraArts"), TakesIn(""), TakesIn(""), TakesIn(""), PhaseAction.Blank]
        : SendsWave(fighter)
            ?
            [
                .. Begin("ExtraArts", AnnouncedWave),
                Hit("", AttackType.AreaExtra, Category.NormalArts, 1, All, new(4, 1), 3),
                PhaseAction.Blank,
                PhaseAction.Blank,
            ]
        : fighter switch
        {
            "Rook" => [Meets("ExtraArts", DefenseInfo.Type.Flip, AttackInfo.TypeFlag.Projectile), .. parries],
            "Gloam" => [Meets("ExtraArts", DefenseInfo.Type.Through, AttackInfo.TypeFlag.All), .. parries],
            "StrawSam" => [.. Begin("ExtraArts", AnnouncedSpecial), GoesOff, PhaseAction.Blank, PhaseAction.Blank],
            _ => [Parry("ExtraArts"), .. parries[1..]],
        };

    private static PhaseAction TakesIn(string name) => Meets(name, DefenseInfo.Type.Drain, AttackInfo.TypeFlag.Projectile, "ExtraAbsorb");

    private static PhaseAction Meets(string name, DefenseInfo.Type how, AttackInfo.TypeFlag attacks, string instead = "") =>
        new()
        {
            actionName = name,
            actionType = PhaseAction.ActionType.Defense,
            defenseInfo = new()
            {
                type = how,
                targetType = attacks,
                targetAttribute = AttackInfo.AttributeFlag.All,
                targetCategory = AttackInfo.CategoryFlag.All,
                overrideActionName = instead,
            },
        };

    private static PhaseAction Parry(string name) =>
        new()
        {
            actionName = name,
            actionType = PhaseAction.ActionType.Parry,
            defenseInfo = Against(
                DefenseInfo.Type.Guard,
                AttackInfo.CategoryFlag.TapAction | AttackInfo.CategoryFlag.TapTackle | AttackInfo.CategoryFlag.NormalArts,
                "ExtraCounter"
            ),
            attackInfo = new()
            {
                reaction = new(6, 2),
                width = Side.StateFlag.All,
                hitDistanceFlag = All,
                unableAutoGuard = true,
            },
        };

    private static DefenseInfo Against(DefenseInfo.Type type, AttackInfo.CategoryFlag categories, string instead = "") =>
        new()
        {
            type = type,
            targetType = AttackInfo.TypeFlag.All,
            targetAttribute = AttackInfo.AttributeFlag.All,
            targetCategory = categories,
            overrideActionName = instead,
        };
}
