using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Teams;
using Vortan.Content.Fighters;
using Vortan.Content.World;
using static Vortan.Battle.Opponents.PlanWords;

namespace Vortan.Content.Battle;

/// <summary>
/// How the game's own fighters play: seven tempers, each on four difficulties. Stages name a plan, as in "Brawler2".
/// </summary>
public static class Plans
{
    private const string Evade = nameof(Evade),
        Answer = nameof(Answer),
        Stunned = nameof(Stunned),
        Rage = nameof(Rage),
        Unready = nameof(Unready),
        Help = nameof(Help),
        Taunt = nameof(Taunt),
        Release = nameof(Release);

    private const int Difficulties = 4;

    /// <summary>What a fighter does in its turn, and what it does when it is nearly beaten.</summary>
    private sealed record Temper(Node Fight, Node Rage)
    {
        /// <summary>On seeing an attack.</summary>
        public Node Evade { get; init; } = InTurn(SideStep, Try(Taps));
    }

    private static Node GreatCard { get; } = FirstOf(Paid(ArtsType._Ultimate), Paid(ArtsType._Arousal));

    /// <summary>
    /// Plays the ultimate card, which the ability brings. Giants in Tandem never play it, because two players attack them at once.
    /// </summary>
    private static Node Ultimate { get; } = InTurn(Not(new Dop_IsDopMode()), WhileSafe(GreatCard));

    /// <summary>The extra arts of few fighters absorb shots. The battle knows these fighters by their tags.</summary>
    private static Node AbsorbShot { get; } =
        InTurn(
            new CheckPlayerCondition(ConditionFlag.Bit(Condition.ArtsShot)),
            FirstOf([.. Cast.All.Where(static member => FighterSequences.TakesShotsIn(member.Name)).Select(Is)]),
            Parry
        );

    /// <summary>Fighters whose extra art is an attack use it in a quarter of their turns.</summary>
    private static Node Wave { get; } =
        InTurn(
            FirstOf([.. Cast.All.Where(static member => FighterSequences.SendsWave(member.Name)).Select(Is)]),
            OneOf((1, Parry), (3, Not(new Success())))
        );

    /// <summary>If the opponent's wind beats the fighter's, changes to a fresh teammate that it doesn't beat.</summary>
    private static Node ChangeWind { get; } =
        InTurn(
            new CheckOwnActiveCharaEffectiveness(-1, Method.LessEqual),
            new UseFilteredCharacterChange(
                useHealthRateFilter: true,
                healthRateFilterValue: .5f,
                useEffectivenessFilter: true,
                effectivenessFilterValue: 100
            )
        );

    /// <summary>
    /// Straw Sam's extra art also defeats Straw Sam, so computers play it only below a quarter of the health. Plans for the first stages
    /// leave it out.
    /// </summary>
    private static Node GoOff { get; } = InTurn(Is(Cast.Get("StrawSam")), HealthBelow(.25f), Parry);

    private static Node AnyCard { get; } = OneOf((1, Strike), (1, Shot));

    /// <summary>Another card while a special art isn't safe: without it, the fighter would only walk until its next turn.</summary>
    private static Node Special { get; } = FirstOf(InTurn(Not(IsSafe), AnyCard), WhileSafe(new UseArtsAttack(ArtsType.Special)));

    /// <summary>The special card, or one of the others that can be paid for.</summary>
    private static Node BestCard { get; } =
        FirstOf(
            Paid(ArtsType.Special),
            OneOf((1, Paid(ArtsType.Strike)), (1, Paid(ArtsType.Shot))),
            Paid(ArtsType.Strike),
            Paid(ArtsType.Shot)
        );

    /// <summary>
    /// A strike, and if it hits, a step after the opponent and more blows. With a side step in between, the opponent recovers first.
    /// </summary>
    private static Node Chase { get; } = InTurn(Strike, Try(new UseChaseStep(UseChaseStep.Method.FrontStep)), Try(Taps));

    private static readonly Dictionary<string, Temper> tempers = new()
    {
        // Looks more than it fights.
        ["Novice"] = new(OneOf((2, Taps), (4, AnyCard), (2, Circle(1))), OneOf((1, Taps), (4, AnyCard))),
        // Wants to be near, and hits hard there.
        ["Brawler"] = new(InTurn(Try(Approach), OneOf((1, Taps), (4, Strike))), OneOf((3, InTurn(Try(Strike), Try(Strike))), (1, Special))),
        // Stays away.
        ["Marksman"] = new(
            InTurn(OneOf((1, Try(Retreat)), (1, new Success())), OneOf((5, Shot), (1, Tap))),
            OneOf((3, InTurn(Try(Shot), Try(Shot))), (1, Special))
        ),
        // Has no weakness and no habit.
        ["Duellist"] = new(
            OneOf((1, Taps), (5, AnyCard), (1, Special)),
            FirstOf(GoOff, OneOf((3, InTurn(Try(Strike), Try(Shot))), (1, Special)))
        ),
        // Never stands where it stood.
        ["Trickster"] = new(
            InTurn(OneOf((1, Circle(.5f)), (1, SideStep)), OneOf((1, Taps), (5, AnyCard), (1, Rest))),
            InTurn(Try(SideStep), OneOf((4, AnyCard), (1, Special)))
        ),
        // Lets others run into its parry.
        ["Guardian"] = new(OneOf((1, Taps), (2, Parry), (4, Strike), (1, Charge(1))), OneOf((1, Parry), (3, Strike), (1, Special))),
        // Stands in for another player, and looks at everything that a player looks at.
        ["Rival"] = new(
            FirstOf(
                // The opponent is charging.
                InTurn(
                    PlayerBegins(AIController.PlayerActionType.Charge),
                    Try(new MoveToDistance(Distance.State.Close, timeoutSeconds: 1)),
                    Chase
                ),
                // The opponent has just dodged, and is about to strike back.
                InTurn(new CheckPlayerVanishSuccess(), new SetSideMovement(movement: .35f, randomDirection: true)),
                // The leader is fresher than the active fighter.
                InTurn(
                    Not(new CheckOwnActiveCharaIndex(0)),
                    new CheckOwnAliveCharaCount(3, Method.GreaterEqual),
                    HealthBelow(.5f),
                    new UseCharacterChange(0)
                ),
                InTurn(new HasAnyArtsCardHand(0, Method.LessEqual), Charge(1)),
                InTurn(
                    new HasArtsCardHand(ArtsType.Extra),
                    new CheckAbilityScoreExtra(50, Method.GreaterEqual),
                    OneOf((1, Parry), (1, Chase))
                ),
                // Duellists are dangerous from near.
                InTurn(
                    new CheckPlayerActiveCharaElement(FighterTables.CallingTag + (int)Calling.Duellist),
                    new CheckDistance(Distance.StateFlag.Close),
                    Try(Retreat),
                    Shot
                ),
                InTurn(new CheckOwnActiveCharaElement(FighterTables.CallingTag + (int)Calling.Warden), OneOf((1, Parry), (5, Chase))),
                // The opponent can't dodge, or the battle is coming to its end.
                InTurn(
                    FirstOf(
                        new CheckPlayerVanish(.5f, Method.LessEqual),
                        new CheckPlayerAliveCharaCount(1, Method.LessEqual),
                        new CheckElapsedBattleTime(120, Method.GreaterEqual)
                    ),
                    OneOf((1, Taps), (4, AnyCard), (2, Special))
                ),
                OneOf((1, Taps), (2, Chase), (3, AnyCard))
            ),
            FirstOf(
                // Teammates strengthen special arts of this wind.
                InTurn(
                    new CheckOwnArtsGroup(CheckOwnArtsGroup.ArtsType.Special, FighterTables.ArtsGroup(Cards.Special, Wind.Swirl)),
                    OneOf((2, Special), (1, Chase))
                ),
                OneOf((3, InTurn(Try(Strike), Try(Shot))), (1, Special))
            )
        )
        {
            Evade = InTurn(SideStep, Try(FirstOf(InTurn(new CheckOwnVanishSuccess(), Strike), Taps))),
        },
    };

    /// <param name="Breath">Phases between two attacks, at least and at most.</param>
    /// <param name="Evades">How many of a hundred attacks the fighter steps out of the way of.</param>
    /// <param name="Answers">How often of a hundred times the fighter strikes back at once after being struck.</param>
    /// <param name="Attack">The chance, in percent, that the player's Finisher succeeds.</param>
    /// <param name="Defence">The player's chance to get away from one. Percent.</param>
    /// <param name="Clash">Where the fighter stops the gauge of a clash. Percent.</param>
    private readonly record struct Row(
        string Temper,
        int Difficulty,
        (int Least, int Most) Breath,
        int Evades,
        int Answers,
        int Attack,
        int Defence,
        int Clash
    );

    private static readonly Row[] rows =
    [
        new("Novice", 0, (6, 10), 1, 22, 90, 60, 30),
        new("Novice", 1, (5, 9), 16, 32, 80, 50, 40),
        new("Novice", 2, (4, 6), 31, 40, 70, 40, 50),
        new("Novice", 3, (3, 5), 46, 45, 60, 30, 60),
        new("Brawler", 0, (4, 8), 5, 22, 90, 60, 35),
        new("Brawler", 1, (3, 7), 20, 32, 80, 45, 45),
        new("Brawler", 2, (2, 4), 35, 40, 70, 35, 55),
        new("Brawler", 3, (1, 3), 50, 45, 60, 25, 65),
        new("Marksman", 0, (4, 8), 9, 22, 90, 60, 35),
        new("Marksman", 1, (3, 7), 24, 32, 80, 45, 45),
        new("Marksman", 2, (2, 4), 39, 40, 70, 35, 55),
        new("Marksman", 3, (1, 3), 54, 45, 60, 25, 65),
        new("Duellist", 0, (4, 8), 11, 22, 90, 60, 40),
        new("Duellist", 1, (3, 7), 26, 32, 80, 45, 50),
        new("Duellist", 2, (2, 4), 41, 40, 70, 35, 60),
        new("Duellist", 3, (1, 3), 56, 45, 60, 25, 70),
        new("Trickster", 0, (4, 8), 15, 22, 90, 60, 35),
        new("Trickster", 1, (3, 7), 30, 32, 80, 45, 45),
        new("Trickster", 2, (2, 4), 45, 40, 70, 35, 55),
        new("Trickster", 3, (1, 3), 60, 45, 60, 25, 65),
        new("Guardian", 0, (5, 9), 3, 22, 90, 60, 40),
        new("Guardian", 1, (4, 8), 18, 32, 80, 45, 50),
        new("Guardian", 2, (3, 5), 33, 40, 70, 35, 60),
        new("Guardian", 3, (2, 4), 48, 45, 60, 25, 70),
        new("Rival", 0, (6, 11), 5, 50, 90, 60, 40),
        new("Rival", 1, (4, 7), 22, 70, 80, 45, 50),
        new("Rival", 2, (2, 4), 41, 70, 70, 35, 60),
    ];

    public static AiPlans All { get; } =
        new()
        {
            plans = new(rows.ToDictionary(static row => $"{row.Temper}{row.Difficulty}", Play))
            {
                [AiData.AutoMode] = Auto,
                [AiData.Partner] = BesideAnother,
            },
        };

    /// <summary>The plan of a fighter, from the easiest way to play to the hardest.</summary>
    /// <param name="difficulty">0 to 3.</param>
    public static string Of(string person, int difficulty) => $"{Person.Get(person).Plan}{Math.Clamp(difficulty, 0, Difficulties - 1)}";

    /// <summary>The plan of a team that stands in for another player.</summary>
    /// <param name="rank">From 0 to below 1, the highest.</param>
    public static string OfRival(float rank)
    {
        // One way less than stages have: residents get the player's own level, which makes them hard enough.
        const int ways = 3;
        return $"Rival{(int)(rank * ways)}";
    }

    private static Node Is(CastMember member) =>
        InTurn([.. FighterTables.TagsOf(member).Select(static tag => new CheckOwnActiveCharaElement(tag))]);

    /// <summary>Reacts to some of these moments. After one that the fighter lets pass, it reacts to none for two seconds.</summary>
    /// <param name="acts">The weight of reacting, beside that of letting the moment pass.</param>
    /// <param name="missed">The name under which the fighter remembers that it let one pass.</param>
    private static Node React(Node moment, string state, int acts, int passes, string missed) =>
        InTurn(moment, Not(Remembers(missed)), OneOf((acts, Do(state)), (passes, Not(Remember(missed, 2)))));

    private static AiData Play(Row row)
    {
        var temper = tempers[row.Temper];
        // Stand-ins for players of higher ranks. The easiest ones don't look at winds.
        Node[] first = row is { Temper: "Rival", Difficulty: > 0 } ? [Finisher, ChangeWind] : [Finisher];
        Node Turn(Node fight) =>
            InTurn(Try(FirstOf([.. first, Ability, Ultimate, Wave, fight])), Circle(.5f), Wait(row.Breath.Least, row.Breath.Most));
        return new AiData
        {
            decisionTree = Foremost(
                React(SeesAttack, Evade, row.Evades, 100 - row.Evades, Unready),
                React(IsStruck, Answer, row.Answers, 100 - row.Answers, Stunned),
                InTurn(HealthBelow(.4f), new CheckOwnLifeStockLeft(0, CheckOwnLifeStockLeft.Sign.EQ), Do(Rage)),
                // A giant does the same while its heat is broken.
                InTurn(new Dop_IsDopMode(), new CheckOwnDopEnemyShieldState(isShieldEnable: false), Do(Rage)),
                Do(AiData.InitialAction)
            ),
            defaultBehaviorTree = Turn(temper.Fight),
            behaviorTreeMap = new()
            {
                [Evade] = FirstOf(AbsorbShot, temper.Evade),
                // No card can be played before the last blow is over. The step waits for that.
                [Answer] = InTurn(
                    new RemoveCustomFlag(Unready),
                    new UseSideStepForAfterDamage(),
                    Try(OneOf((1, Taps), (5, AnyCard))),
                    Circle(.5f)
                ),
                [Rage] = Turn(temper.Rage),
            },
            disableFrameTreeUpdate = true,
            useArtsAttackVersion = UseArtsAttack.Version.Ver2,
            useRisingRushResultControl = true,
            playerOffenseRRWinPercentage = [.. Enumerable.Repeat(row.Attack, Constants.ArtsTypeCount)],
            playerDefenseRRWinPercentage = [.. Enumerable.Repeat(row.Defence, Constants.ArtsTypeCount)],
            dokabakiScoreRate = row.Clash / 100f,
            dokabakiScoreVariabilityRate = .12f,
        };
    }

    /// <summary>AUTO: plays sensibly, but doesn't read the opponent.</summary>
    private static AiData Auto =>
        new()
        {
            decisionTree = Foremost(
                React(SeesAttack, Evade, 1, 9, Unready),
                React(IsStruck, Answer, 1, 9, Stunned),
                Do(AiData.InitialAction)
            ),
            defaultBehaviorTree = FirstOf(
                Finisher,
                InTurn(HealthBelow(.3f), Rest),
                Ability,
                InTurn(HealthBelow(.6f), new UseMainAbility()),
                GreatCard,
                BestCard,
                InTurn(new HasEnergy(.9f, Method.GreaterEqual), Paid(ArtsType.Extra)),
                // No card can be played while the fighter is struck, so it would only tap.
                InTurn(Not(IsStruck), Tap)
            ),
            behaviorTreeMap = new() { [Evade] = SideStep, [Answer] = InTurn(new UseSideStepForAfterDamage(), FirstOf(BestCard, Tap)) },
            enablePrioritizingBallAndAbility = true,
            disableFrameTreeUpdate = true,
            useArtsAttackVersion = UseArtsAttack.Version.Ver2,
        };

    /// <summary>The same, with an eye on the partner.</summary>
    private static AiData BesideAnother =>
        Auto with
        {
            decisionTree = Foremost(
                // The partner holds the opponent, until a card strikes.
                InTurn(new Dop_IsOwnBuddyDopDokabaki(), Do(Release)),
                InTurn(new Dop_CheckOwnBuddyCondition(ConditionFlag.Bit(Condition.Damage)), OneOf((1, Do(Help)), (9, Not(new Success())))),
                InTurn(
                    new Dop_IsOppnentTargetBuddy(),
                    FirstOf(
                        new Dop_CheckOwnBuddyCharaHealthRate(.3f, Method.LessEqual),
                        new Dop_CompareOwnBuddyCharaHealthRateTo(.4f, Method.LessEqual)
                    ),
                    Do(Taunt)
                ),
                Auto.decisionTree
            ),
            // Cards break the opponent's heat. The great arts are for the time after it.
            defaultBehaviorTree = FirstOf(
                InTurn(new Dop_IsOpponentSieldEnable(), OneOf((1, Paid(ArtsType.Strike)), (1, Paid(ArtsType.Shot)))),
                Auto.defaultBehaviorTree
            ),
            behaviorTreeMap = new(Auto.behaviorTreeMap)
            {
                [Help] = new Dop_UseAssistAction(),
                [Taunt] = new Dop_UseProvocation(),
                [Release] = FirstOf(Paid(ArtsType.Strike), Paid(ArtsType.Shot), Tap),
            },
        };
}
