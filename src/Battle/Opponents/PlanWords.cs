using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using PlayerAction = Vortan.Battle.Opponents.AIController.PlayerActionType;

namespace Vortan.Battle.Opponents;

/// <summary>The words in which content writes plans, after <c>using static</c>.</summary>
public static class PlanWords
{
    public static Node InTurn(params Node[] nodes) => new InTurn(nodes);

    public static Node FirstOf(params Node[] nodes) => new FirstOf(nodes);

    public static Node Foremost(params Node[] nodes) => new Foremost(nodes);

    public static Node Not(Node node) => new Inverter(node);

    /// <summary>Goes on, whatever comes of it.</summary>
    public static Node Try(Node node) => new FirstOf([node, new Success()]);

    public static Node OneOf(params (int Weight, Node Node)[] nodes) =>
        new WeightedRandomBranch([.. nodes.Select(static node => node.Weight)], [.. nodes.Select(static node => node.Node)]);

    public static Node Do(string state) => new DecisionState(state);

    public static Node Remember(string what, int seconds) => new AddCustomFlag(what, seconds);

    public static Node Remembers(string what) => new CheckCustomFlag(what);

    public static Node HealthBelow(float rate) => new CheckOwnActiveCharaHealthRate(rate, Method.LessEqual);

    /// <summary>One of these, in this phase.</summary>
    public static Node PlayerBegins(params ReadOnlySpan<PlayerAction> actions)
    {
        var bits = 0u;
        foreach (var action in actions)
            bits |= 1u << (int)action;
        return new CheckPlayerAction(bits);
    }

    /// <summary>The other side shows the sign of an attack that can be evaded, and nothing keeps the fighter from it.</summary>
    public static Node SeesAttack { get; } =
        InTurn(
            new CheckPlayerCondition(ConditionFlag.Bit(Condition.AttackWarning), ConditionFlag.Bit(Condition.ArtsAreaAttack)),
            new CheckOwnCondition(
                0,
                ConditionFlag.Bit(Condition.Damage) | ConditionFlag.Bit(Condition.Arts) | ConditionFlag.Bit(Condition.NormalAttack)
            ),
            new CanUseVanish()
        );

    /// <summary>
    /// No blow of the player is on its way. After a blow that has missed there is time, too: it is the only moment for great arts against a
    /// player who attacks without pause.
    /// </summary>
    public static Node IsSafe { get; } =
        InTurn(
            Not(
                PlayerBegins(
                    PlayerAction.NormalAttack,
                    PlayerAction.StrikeArts,
                    PlayerAction.ShotArts,
                    PlayerAction.SpecialArts,
                    PlayerAction.Ultimate,
                    PlayerAction.RisingRush
                )
            ),
            FirstOf(
                new CheckPlayerCondition(ConditionFlag.Bit(Condition.AttackFaild)),
                new CheckPlayerCondition(
                    0,
                    ConditionFlag.Bit(Condition.Arts)
                        | ConditionFlag.Bit(Condition.NormalAttack)
                        | ConditionFlag.Bit(Condition.RisingRushLaunchAttack)
                )
            )
        );

    /// <summary>
    /// For great arts: they begin slowly, and a hit stops them. Asks again until the art has begun, because the pose of an ability may still
    /// delay it.
    /// </summary>
    public static Node WhileSafe(Node art) => InTurn(IsSafe, Foremost(Not(IsSafe), art));

    public static Node IsStruck { get; } = new CheckOwnCondition(ConditionFlag.Bit(Condition.Damage));

    public static Node Wait(int from, int to) => new WaitForPhase(random: true, randomPhaseMin: from, randomPhaseMax: to);

    /// <summary>Walks around the other one, slowly enough for the camera.</summary>
    public static Node Circle(float seconds) => new MoveToSide(seconds, movement: .35f, randomDirection: true);

    public static Node Approach { get; } = new StepToDistance(Distance.State.Close, timeoutSeconds: 1);
    public static Node Retreat { get; } = new StepToDistance(Distance.State.Far, timeoutSeconds: 1);
    public static Node SideStep { get; } = new UseSideStep();

    public static Node Charge(float seconds) => new UseCharge(seconds);

    public static Node Tap { get; } = new UseNormalAttack();

    /// <summary>A row of blows. The second request goes on with it, whether the last blow has hit or not.</summary>
    public static Node Taps { get; } = InTurn(Try(Tap), Try(Tap));
    public static Node Strike { get; } = new UseArtsAttack(ArtsType.Strike);
    public static Node Shot { get; } = new UseArtsAttack(ArtsType.Shot);
    public static Node Parry { get; } = new UseArtsAttack(ArtsType.Extra);

    /// <summary>The same, if the card is in the hand and there is energy for it.</summary>
    public static Node Paid(ArtsType type) => InTurn(new CanUseArts(type), new UseArtsAttack(type));

    public static Node Finisher { get; } = InTurn(new CanUseRisingRush(), new UseRisingRush());

    /// <summary>It can be used once, so it waits until it is of use.</summary>
    public static Node Ability { get; } = InTurn(new CheckAbilityScoreMain(50, Method.GreaterEqual), new UseMainAbility());

    /// <summary>Changes to a fighter with more health.</summary>
    public static Node Rest { get; } =
        new UseFilteredCharacterChange(useHealthRateFilter: true, healthRateFilterValue: .3f, useActiveCharaHealthRateFilter: true);
}
