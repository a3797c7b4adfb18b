using Vortan.Battle.Btl;
using Vortan.Battle.Facts;
using Vortan.Content.World;
using static Vortan.Battle.Facts.FactWords;
using static Vortan.Battle.Opponents.PlanWords;
using AiData = Vortan.Battle.Opponents.AiData;
using AiPlans = Vortan.Battle.Opponents.AiPlans;
using Node = Vortan.Battle.Opponents.Node;

namespace Vortan.Content.Battle;

/// <summary>
/// How the game's own fighters play. Each has a character of his own and plays it four times: from somebody who lets a beginner
/// win to somebody who forgives little. All of them give notice of what can be evaded.
/// </summary>
public static class Plans
{
    private const string Evade = nameof(Evade), Guard = nameof(Guard), Punish = nameof(Punish), Rage = nameof(Rage);
    private const float Hurt = .45f;

    /// <param name="Sees">How many of a hundred attacks he notices in time, from the easiest to the hardest stage.</param>
    /// <param name="Punishes">How readily he uses a moment in which the other one cannot defend himself.</param>
    /// <param name="Breath">Phases between two attacks.</param>
    private sealed record Temper(int[] Sees, int[] Punishes, int[] Breath, Node Fight, Node? Rage = null, Node? Answer = null);

    private static Node Combo => InTurn(Tap, Tap, FirstOf(Strike, Shot, Tap));
    private static Node AnyCard => FirstOf(OneOf((3, Strike), (3, Shot), (1, Special)), Strike, Shot, Special);

    private static readonly Dictionary<string, Temper> tempers = new()
    {
        // Looks more than it fights.
        ["Novice"] = new([50, 55, 60, 65], [40, 45, 50, 55], [7, 6, 5, 4], OneOf((4, Combo), (2, AnyCard), (1, Circle(2, 4)))),
        // Wants to be near, and hits hard there.
        ["Brawler"] = new([65, 70, 75, 80], [70, 75, 80, 85], [4, 4, 3, 3], InTurn(Try(Approach), OneOf((4, Combo), (3, Strike), (1, Special))),
            Rage: OneOf((3, Combo), (3, Strike), (2, Special))),
        // Lets others come, and leaves when they are there.
        ["Marksman"] = new([70, 75, 80, 85], [60, 65, 70, 75], [4, 4, 3, 3], InTurn(Try(InTurn(If(DistanceState < 1), Chance(50), Retreat)), OneOf((5, Shot), (2, Tap), (1, Special))),
            Rage: OneOf((3, Shot), (2, Special), (2, Strike))),
        // Waits for a mistake.
        ["Duellist"] = new([80, 85, 88, 92], [85, 90, 95, 98], [5, 5, 4, 4], OneOf((3, Combo), (3, AnyCard), (1, Circle(2, 4)))),
        // Never stands where he stood.
        ["Trickster"] = new([75, 78, 82, 86], [65, 70, 75, 80], [3, 3, 2, 2], OneOf((3, InTurn(Circle(1, 2), Combo)), (3, AnyCard), (1, Rest)), Answer: AnyCard),
        // Holds out, gathers strength, and lets others run into his guard.
        ["Guardian"] = new([70, 75, 80, 85], [70, 75, 80, 85], [5, 4, 4, 3], OneOf((3, Combo), (2, Special), (1, Charge(3)), (3, Strike)),
            Rage: OneOf((3, Special), (3, Strike))),
    };

    /// <summary>Who plays like what. Everybody else is a duellist.</summary>
    private static readonly Dictionary<string, string[]> people = new()
    {
        ["Novice"] = ["StrawSam", "Pim", "Cob"],
        ["Brawler"] = ["Dax", "Gorse", "Okka", "Bram", "Kesh"],
        ["Marksman"] = ["Neri", "Sumac", "Ione", "Vane"],
        ["Trickster"] = ["Joss", "Tovi", "Brill", "Tansy"],
        ["Guardian"] = ["Alder", "Hester", "Lull", "Toll"],
    };

    public static AiPlans All { get; } = new()
    {
        plans = tempers.SelectMany(static temper => Enumerable.Range(0, 4).Select(difficulty => (Name: temper.Key + difficulty, Data: Play(temper.Value, difficulty))))
            .Append((Name: AiData.AutoMode, Data: Auto))
            .ToDictionary(static plan => plan.Name, static plan => plan.Data),
    };

    /// <summary>The plan of somebody on a stage of the story, from its normal to its hardest way.</summary>
    public static string Of(string person, int difficulty) =>
        (people.FirstOrDefault(temper => temper.Value.Contains(person)).Key ?? "Duellist") + Math.Clamp(difficulty, 0, 3);

    private static AiData Play(Temper temper, int difficulty)
    {
        var breath = Wait(temper.Breath[difficulty] / 2, temper.Breath[difficulty]);
        Node Fighting(Node what) => InTurn(Try(FirstOf(Finisher, InTurn(Chance(25), Ability), what)), breath);
        return new AiData
        {
            decisionTree = FirstOf(
                InTurn(Sees(temper.Sees[difficulty]), Do(Evade)),
                InTurn(SeesToParry(temper.Sees[difficulty]), Do(Guard)),
                InTurn(Opening, Chance(temper.Punishes[difficulty]), Do(Punish)),
                InTurn(If(HealthRate < Hurt), Now(temper.Rage == null ? AiData.InitialAction : Rage)),
                Now(AiData.InitialAction)),
            behaviorTreeMap = new()
            {
                [AiData.InitialAction] = Fighting(temper.Fight),
                [Evade] = InTurn(SideStep, temper.Answer ?? OneOf((2, Strike), (2, Combo), (1, Shot))),
                [Guard] = InTurn(Parry, Try(Chase)),
                [Punish] = FirstOf(AnyCard, Combo),
                [Rage] = Fighting(temper.Rage ?? temper.Fight),
            },
            dokabakiScoreRate = .42f + difficulty * .1f,
            dokabakiScoreVariabilityRate = .12f,
        };
    }

    private static AiData Auto => new()
    {
        decisionTree = FirstOf(
            InTurn(Sees(70), Do(Evade)),
            InTurn(Opening, Do(Punish)),
            Now(AiData.InitialAction)),
        behaviorTreeMap = new()
        {
            [AiData.InitialAction] = InTurn(Try(FirstOf(Finisher, Ability, InTurn(If(HealthRate < .25f), Rest), AnyCard, InTurn(If(EnergyRate < .3f), Charge(3)), Combo)), Wait(2, 5)),
            [Evade] = InTurn(SideStep, FirstOf(AnyCard, Combo)),
            [Punish] = FirstOf(AnyCard, Combo),
        },
        enablePrioritizingBallAndAbility = true,
        // His opponents know when they are attacked without being told.
        noticePhases = 0,
    };
}
