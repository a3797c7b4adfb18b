using Vortan.Battle.Actors;
using Vortan.Battle.Facts;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Opponents;

/// <summary>The words in which content writes plans, after <c>using static</c>.</summary>
public static class PlanWords
{
    public static Node FirstOf(params Node[] nodes) => new FirstOf(nodes);

    public static Node InTurn(params Node[] nodes) => new InTurn(nodes);

    public static Node OneOf(params (int Weight, Node Node)[] nodes) =>
        new WeightedRandomBranch([.. nodes.Select(static node => node.Weight)], [.. nodes.Select(static node => node.Node)]);

    /// <summary>Goes on, whatever comes of it.</summary>
    public static Node Try(Node node) => new FirstOf([node, new Success()]);

    public static Node If(Fact fact) => new CheckFact(fact);

    public static Node Chance(int percent) => new CheckChance(percent);

    /// <summary>An attack comes that he can evade, and he is awake.</summary>
    public static Node Sees(int percent) => new CheckThreat(percent);

    /// <summary>The same, but he trusts his guard.</summary>
    public static Node SeesToParry(int percent) => new CheckThreat(percent, Remedy.Parry);

    /// <summary>Something comes that only a quicker blow stops.</summary>
    public static Node SeesToStrikeFirst(int percent) => new CheckThreat(percent, Remedy.StrikeFirst);

    public static Node Remember(string what, int seconds) => new AddCustomFlag(what, seconds);

    public static Node Remembers(string what) => new CheckCustomFlag(what);

    /// <summary>The other one cannot defend himself for a moment.</summary>
    public static Node Opening => new CheckOpening();

    /// <summary>Nobody steps out of the way of a Finisher that begins now.</summary>
    public static Node FinisherLands => new CheckOpening(isForFinisher: true);

    /// <summary>Thinks anew in every phase, so that he can change his mind.</summary>
    public static Node Now(string state) => new DecisionState(state, 1);

    /// <summary>Carries out what he has begun.</summary>
    public static Node Do(string state) => new DecisionState(state);

    /// <summary>What he has just met was struck without a card.</summary>
    public static Node IsPlainBlow => new CheckPlainBlow();

    public static Node Leads => new CheckLeader();

    public static Node Wait(int from, int to) => new WaitForPhase(from, to);

    public static Node Circle(int from, int to) => new MoveToSide(from, to);

    public static Node Approach => new StepToDistance(Distance.State.Close);
    public static Node Chase => new UseChaseStep();
    public static Node Retreat => new StepToDistance(Distance.State.Far);

    public static Node Charge(int phases) => new UseCharge(phases);

    public static Node SideStep => new UseSideStep();

    /// <summary>Answers an attack: the other one is struck as soon as possible, whatever he does.</summary>
    public static Node AtOnce(Node attack) => ((Attack)attack) with { isAnswer = true };

    public static Node Tap => new UseNormalAttack();
    public static Node Strike => new UseArtsAttack(ArtsType.Strike);
    public static Node Shot => new UseArtsAttack(ArtsType.Shot);
    public static Node Special => new UseArtsAttack(ArtsType.Special);
    public static Node Parry => new UseArtsAttack(ArtsType.Extra);
    public static Node Ultimate => new UseArtsAttack(ArtsType._Ultimate);

    public static Node HoldsUltimate => new HasArtsCardHand(ArtsType._Ultimate);

    /// <summary>How it stands with the partner, where two fight side by side.</summary>
    public static Node Mate(Company company) => new CheckCompany(company);

    public static Node Cover => new UseHelp(isProvocation: false);
    public static Node Taunt => new UseHelp(isProvocation: true);
    public static Node Finisher => new UseRisingRush();
    public static Node Ability => new UseMainAbility();
    public static Node Rest => new UseFilteredCharacterChange(healthRate: .3f, isHealthier: true);

    /// <summary>The same, but nobody comes against whom the winds are.</summary>
    public static Node RestInGoodWind => new UseFilteredCharacterChange(healthRate: .3f, effectiveness: 100, isHealthier: true);

    /// <summary>The winds are against him, but not against somebody else who is fresh.</summary>
    public static Node TurnWithWind =>
        InTurn(If(FactWords.Effectiveness < 0), new UseFilteredCharacterChange(healthRate: .5f, effectiveness: 100));
}
