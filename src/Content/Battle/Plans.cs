using Vortan.Battle.Btl;
using Vortan.Battle.Contests;
using Vortan.Battle.Facts;
using Vortan.Battle.Teams;
using Vortan.Content.World;
using static Vortan.Battle.Facts.FactWords;
using static Vortan.Battle.Opponents.PlanWords;
using AIControllerBase = Vortan.Battle.Opponents.AIControllerBase;
using AiData = Vortan.Battle.Opponents.AiData;
using AiPlans = Vortan.Battle.Opponents.AiPlans;
using Company = Vortan.Battle.Opponents.Company;
using Node = Vortan.Battle.Opponents.Node;

namespace Vortan.Content.Battle;

/// <summary>
/// How the game's own fighters play. Each has a character of his own and plays it four times: from somebody who lets a beginner
/// win to somebody who forgives little. All of them give notice of what can be evaded.
/// </summary>
public static class Plans
{
    private const string Evade = nameof(Evade),
        Interrupt = nameof(Interrupt),
        Guard = nameof(Guard),
        Punish = nameof(Punish),
        Finish = nameof(Finish),
        Warned = nameof(Warned),
        Rage = nameof(Rage),
        StandBack = nameof(StandBack);

    /// <summary>Stands in for another player in the first ranks, and spares those who learn.</summary>
    private const string FirstRival = nameof(FirstRival);

    /// <summary>The same in all others, from one room of ranks to the next.</summary>
    private const string Rival = nameof(Rival);

    /// <summary>
    /// The easiest ways to play, for those who are still learning: whoever has got up may act first. The calmest comes last. With the kind ones,
    /// in whose fights everybody wins who tries, whoever runs into a guard is only kicked. The calmest waits for somebody who thinks, the next
    /// one hardly, and then nobody does: whoever is always waited for is never in danger, and is bored.
    /// </summary>
    private static readonly (string Name, bool IsKind, int Wait)[] sparing =
    [
        ("S", false, 0),
        ("L", true, 3 * Constants.PhaseCountPerSecond),
        ("K", true, LongestWait),
    ];

    /// <summary>As they fight whom nobody waits for, but he wants to win: he is sooner ready for the next attack. Most players lose to him once.</summary>
    private const string Eager = "E";

    /// <summary>On the way from there to all others: announces more than they do, but no longer waits for anybody. The calmer comes first.</summary>
    private static readonly string[] patient = ["P", "Q"];

    /// <summary>Harder ways on which everybody shows his guard.</summary>
    private static readonly string[] open = ["X", "Y", "Z"];

    /// <summary>
    /// Phases from the first sign of an attack: a second in which one sees the moment for a step come nearer, and one in which it is there.
    /// </summary>
    private const int EarlyNotice = 8;

    /// <summary>So many cards somebody who thinks for long plays, too, before he is attacked again.</summary>
    private const int Turns = 2;

    /// <summary>Phases in which they have to come. Whoever only stands there is attacked then.</summary>
    private const int LongestWait = 15 * Constants.PhaseCountPerSecond;

    /// <summary>Phases without any action, after which he no longer waits at all.</summary>
    private const int LongestIdle = 17 * Constants.PhaseCountPerSecond;

    /// <summary>Of his health, by an ultimate art of somebody who still learns.</summary>
    private const float GreatestLoss = .62f;

    /// <summary>Of the player's. Nobody is to lose a whole fighter to something that he has never seen, but whoever does not look feels it.</summary>
    private const float GreatestHarm = .42f;

    /// <summary>The same by a whole row of blows, however often somebody has run into a shield.</summary>
    private const float GreatestRow = .5f;

    /// <summary>The same by a whole Finisher. A wrong guess hurts, and does not lose the fight.</summary>
    private const float GreatestFinisher = .66f;

    /// <summary>The same by one card into a shield: in the first chapter, and in the second. Then everybody knows what it means.</summary>
    private const float FirstAnswer = 1 / 4f,
        LaterAnswer = 1 / 3f;

    /// <summary>So much of that it takes from any party, and so many times as much if somebody does it again at once.</summary>
    private const float Surely = .85f,
        Repeating = 1.5f;

    /// <summary>So many times as hard whoever ends a chapter answers somebody who does not learn.</summary>
    private const float HarderAnswer = 1.4f;

    /// <summary>Before the temper of somebody who ends a chapter.</summary>
    private const string Last = "Last";
    private const float Hurt = .45f,
        Weary = .3f,
        Spent = .2f,
        Scratched = .75f,
        Full = .99f;

    /// <param name="Sees">How many of a hundred attacks he notices in time, from the easiest to the hardest stage.</param>
    /// <param name="Punishes">How readily he uses a moment in which the other one cannot defend himself.</param>
    /// <param name="Breath">Phases between two attacks.</param>
    /// <param name="Likes">The card with which he ends his Finisher most often.</param>
    /// <param name="Clash">What it takes to stand against him when two blows meet.</param>
    private sealed record Temper(
        int[] Sees,
        int[] Punishes,
        int[] Breath,
        Node Fight,
        Node? Rage = null,
        Node? Answer = null,
        ArtsType Likes = ArtsType.Strike,
        ClashBar? Clash = null
    );

    private static Node Combo => InTurn(Tap, Tap, FirstOf(Strike, Shot, Tap));
    private static Node Counter => InTurn(AtOnce(Tap), Tap, FirstOf(Strike, Shot, Tap));
    private static Node AnyCard => FirstOf(OneOf((1, Strike), (1, Shot)), Strike, Shot);

    /// <summary>Great arts cannot be evaded, so they are kept for those who have missed, and for the end.</summary>
    private static Node GreatCard => FirstOf(OneOf((2, Special), (1, Strike), (1, Shot)), Strike, Shot);

    private static readonly Dictionary<string, Temper> tempers = new()
    {
        // Looks more than it fights.
        ["Novice"] = new(
            [32, 38, 44, 50],
            [30, 36, 42, 48],
            [8, 7, 6, 5],
            OneOf((4, Combo), (2, AnyCard), (1, Circle(2, 4))),
            Clash: new(.62f, .38f, .85f)
        ),
        // Wants to be near, and hits hard there.
        ["Brawler"] = new(
            [55, 62, 70, 80],
            [55, 65, 75, 85],
            [5, 5, 4, 3],
            InTurn(Try(Approach), OneOf((4, Combo), (3, Strike))),
            Rage: OneOf((3, Combo), (3, Strike), (2, Special))
        ),
        // Lets others come, and leaves when they are there.
        ["Marksman"] = new(
            [55, 63, 72, 82],
            [50, 60, 70, 80],
            [5, 5, 4, 3],
            InTurn(Try(InTurn(If(DistanceState < 1), Chance(50), Retreat)), OneOf((5, Shot), (2, Tap))),
            Rage: OneOf((3, Shot), (2, Special), (2, Strike)),
            Likes: ArtsType.Shot,
            Clash: new(.5f, .2f, .95f)
        ),
        // Waits for a mistake.
        ["Duellist"] = new(
            [65, 74, 83, 92],
            [70, 80, 90, 98],
            [6, 5, 5, 4],
            OneOf((3, Combo), (3, AnyCard), (1, Circle(2, 4))),
            Likes: ArtsType.Special,
            Clash: new(.66f, .17f, 1)
        ),
        // Never stands where he stood.
        ["Trickster"] = new(
            [60, 68, 77, 86],
            [52, 62, 72, 82],
            [4, 4, 3, 2],
            OneOf((3, InTurn(Circle(1, 2), Combo)), (3, AnyCard), (1, Rest)),
            Answer: OneOf((1, AtOnce(Strike)), (1, AtOnce(Shot))),
            Likes: ArtsType.Shot,
            Clash: new(.36f, .22f, 1.15f)
        ),
        // Holds out, gathers strength, and lets others run into his guard.
        ["Guardian"] = new(
            [50, 57, 64, 72],
            [50, 60, 70, 80],
            [7, 7, 5, 4],
            OneOf((3, Combo), (1, Charge(3)), (3, Strike)),
            Rage: OneOf((2, Special), (3, Strike)),
            Likes: ArtsType.Extra,
            Clash: new(.8f, .2f, .75f)
        ),
    };

    /// <summary>
    /// Lets somebody who looks for his cards get up, find one and play it. What follows a fall comes out of this time.
    /// </summary>
    private static readonly Temper gentle = new([25], [0], [12], OneOf((3, Combo), (2, AnyCard)));

    /// <summary>Leaves nobody in peace, but lets him get up after two blows.</summary>
    private static readonly Temper insistent = new([65], [100], [1], InTurn(Strike, Try(Strike)));

    /// <summary>Who plays like what. Everybody else is a duellist.</summary>
    private static readonly Dictionary<string, string[]> people = new()
    {
        ["Novice"] = ["StrawSam", "Pim", "Cob", "WickerPostman", "WickerCook", "WickerCaptain"],
        ["Brawler"] = ["Dax", "Gorse", "Okka", "Brill", "Kesh"],
        ["Marksman"] = ["Neri", "Lull", "Ione", "Vane", "Skep", "Dulcie"],
        ["Trickster"] = ["Joss", "Tovi", "Tansy", "Gloam", "Nettle"],
        ["Guardian"] = ["Alder", "Hester", "Bram", "Rook", "Toll", "Wherry", "Starch"],
    };

    /// <summary>
    /// Each takes a little from those who think for long, and then from those who look: first the patience, then Finishers that always land,
    /// then the shield, and the time to see an attack come.
    /// </summary>
    private static readonly AiData[] rivals =
    [
        Linger(tempers["Duellist"], 0) with
        {
            letsFinish = true,
            turnsBetween = Turns,
            longestWait = LongestWait,
        },
        Show(tempers["Duellist"], 1) with
        {
            letsFinish = true,
            guardPhases = 6,
            noticePhases = EarlyNotice,
        },
        Play(tempers["Duellist"], 0) with
        {
            letsFinish = true,
        },
        Play(tempers["Duellist"], 0),
        Play(tempers["Duellist"], 0) with
        {
            noticePhases = 2,
        },
        Play(tempers["Duellist"], 0) with
        {
            noticePhases = 2,
            sparingPhases = 1,
            letsAgain = false,
        },
        Play(tempers["Duellist"], 1),
        Play(tempers["Duellist"], 2),
        Play(tempers["Duellist"], 3),
    ];

    public static AiPlans All { get; } =
        new()
        {
            plans = tempers
                .SelectMany(static temper =>
                    Enumerable.Range(0, 4).Select(difficulty => (Name: temper.Key + difficulty, Data: Play(temper.Value, difficulty)))
                )
                .Concat(
                    tempers.SelectMany(static temper =>
                        sparing.Select(way => (Name: temper.Key + way.Name, Data: Spare(temper.Value, way.IsKind, way.Wait)))
                    )
                )
                .Concat(
                    tempers.Select(static temper => (Name: temper.Key + Eager, Data: Hurry(Spare(temper.Value, isKind: false, wait: 0))))
                )
                .Concat(
                    tempers.SelectMany(static temper =>
                        patient.Select((name, step) => (Name: temper.Key + name, Data: Bear(temper.Value, step)))
                    )
                )
                .Concat(
                    tempers.SelectMany(static temper =>
                        open.Select((name, step) => (Name: temper.Key + name, Data: Show(temper.Value, step + 1)))
                    )
                )
                .SelectMany(static plan => new[] { plan, (Name: Last + plan.Name, Data: ToTheLast(plan.Data)) })
                .Append(
                    (
                        Name: AiData.Gentle,
                        Data: Play(gentle, 0) with
                        {
                            isGentle = true,
                            letsFinish = true,
                            mostStopped = 1,
                            clashPercent = 0,
                            greatestLoss = GreatestLoss,
                            greatestHarm = GreatestHarm,
                            greatestFinisher = GreatestFinisher,
                            noticePhases = EarlyNotice,
                            sparingPhases = 5,
                            choicePatience = 20,
                        }
                    )
                )
                .Append(
                    (
                        Name: FirstRival,
                        Data: Pressing(Teach(tempers["Trickster"], AtOnce(Strike), isKind: false, LongestWait), patience: 7, spares: 5)
                    )
                )
                .Concat(rivals.Select(static (plan, step) => (Name: Rival + step, Data: Pressing(plan))))
                .Append((Name: AiData.AutoMode, Data: Auto))
                .Append((Name: AiData.Partner, Data: BesideAnother))
                .ToDictionary(static plan => plan.Name, static plan => plan.Data),
            habits = Endings.Habits,
        };

    /// <summary>The plan of somebody on a stage of the story, from its normal to its hardest way.</summary>
    /// <param name="lessons">How much the player still has to learn, whatever the difficulty: 5 for beginners, 0 for all others.</param>
    /// <param name="isLast">Ends a chapter.</param>
    /// <param name="isOpen">Shows his guard also to those who have learnt everything.</param>
    /// <param name="isEager">Wants to win more than others there.</param>
    public static string Of(
        string person,
        int difficulty,
        int lessons = 0,
        bool isLast = false,
        bool isOpen = false,
        bool isEager = false
    ) =>
        (isLast ? Last : "")
        + (people.FirstOrDefault(temper => temper.Value.Contains(person)).Key ?? "Duellist")
        + lessons switch
        {
            _ when isEager => Eager,
            > 2 => sparing[lessons - 3].Name,
            > 0 => patient[2 - lessons],
            _ when isOpen && difficulty > 0 => open[Math.Min(difficulty, open.Length) - 1],
            _ => $"{Math.Clamp(difficulty, 0, 3)}",
        };

    /// <summary>The plan of whoever stands in for another player.</summary>
    /// <param name="rank">From 0 to below 1, the highest.</param>
    public static string OfRival(float rank)
    {
        var step = (int)(rank * (rivals.Length + 1)) - 1;
        return step < 0 ? FirstRival : Rival + step;
    }

    /// <summary>Another player wants to win, and does not wait for long for somebody who only stands there. What he does can still be evaded.</summary>
    /// <param name="patience">Seconds.</param>
    /// <param name="spares">Phases for whoever has got up or come in.</param>
    private static AiData Pressing(AiData plan, int patience = 4, int spares = 1) =>
        plan with
        {
            patience = patience * Constants.PhaseCountPerSecond,
            pressing = Play(insistent, 0) with { sparingPhases = spares, greatestFinisher = plan.greatestFinisher },
        };

    /// <summary>Whoever still learns gets the time to act.</summary>
    private static AiData Spare(Temper temper, bool isKind, int wait) =>
        Paced(temper, isKind, (own, isQuick) => Teach(own, isKind ? Kick : Strict(isQuick), isKind, wait));

    /// <summary>He strikes more often, and the worst of his blows takes no more than a third of a fighter.</summary>
    private static AiData Hurry(AiData plan) =>
        plan with
        {
            guardPhases = plan.guardPhases / 2,
            restPhases = plan.restPhases - 1,
            greatestHarm = .33f,
            brisk = plan.brisk! with { greatestHarm = .33f },
        };

    /// <summary>He goes along with the other one: presses whoever plays quickly, waits for whoever thinks, and strikes at whoever does nothing.</summary>
    private static AiData Paced(Temper temper, bool isKind, Func<Temper, bool, AiData> play) =>
        play(temper, false) with
        {
            brisk = play(Row(temper, Try(Strike), Try(Shot)), true) with
            {
                guardPhases = isKind ? 6 : 5,
                turnsBetween = 0,
                sparingPhases = 2,
            },
            patience = LongestIdle,
            pressing = play(Row(temper with { Fight = Strike, Rage = null }, Try(Shot), Try(Strike), Try(Shot)), false) with
            {
                restPhases = 1,
                guardPhases = 1,
                turnsBetween = 0,
                sparingPhases = 3,
            },
        };

    /// <summary>Goes on after a blow that has hit.</summary>
    private static Temper Row(Temper temper, params Node[] more) =>
        temper with
        {
            Breath = [1, 1, 1, 1],
            Fight = InTurn([temper.Fight, .. more]),
            Rage = InTurn([temper.Rage ?? temper.Fight, .. more]),
        };

    private static AiData Teach(Temper temper, Node answer, bool isKind, int wait) =>
        // He looks for a card while he sees the next attack come. Whoever plays one after another without looking is evaded and struck.
        Watchful(temper, 2, answer) with
        {
            restPhases = 3,
            restAfterAnswer = isKind ? 4 : 0,
            takesEnergy = !isKind,
            guardPhases = 8,
            turnsBetween = wait > 0 ? Turns : 0,
            longestWait = wait,
            dokabakiScoreRate = .42f,
            noticePhases = EarlyNotice,
            gatheringPhases = 3,
            greatArtsPause = 15,
            isGentle = true,
            letsFinish = true,
            unsparing = Watch(temper) with
            {
                noticePhases = EarlyNotice - 1,
                mostStopped = 2,
                letsFinish = true,
                greatestLoss = GreatestLoss,
            },
            greatestLoss = GreatestLoss,
            greatestHarm = GreatestHarm,
            greatestRow = GreatestRow,
            greatestFinisher = GreatestFinisher,
            greatestAnswer = FirstAnswer,
            leastAnswer = isKind ? 0 : FirstAnswer * Surely,
            repeatedAnswer = isKind ? 1 : Repeating,
            sparingPhases = 4,
            choicePatience = 10,
            clashPercent = isKind ? 0 : 45,
            clashBar = Wider(temper.Clash ?? ClashBar.Usual, 1.4f),
            playerOffenseRRWinPercentage = [.. Enumerable.Repeat(isKind ? 95 : 88, 4)],
            playerDefenseRRWinPercentage = Ending(temper.Likes, 70),
        };

    private static AiData Bear(Temper temper, int step) => Paced(temper, false, (own, isQuick) => Linger(own, step, isQuick));

    private static AiData Linger(Temper temper, int step, bool isQuick = false) =>
        Watchful(temper, 0, step == 0 ? Strict(isQuick) : InTurn(AtOnce(Strike), Try(Strike))) with
        {
            restPhases = 4 - step,
            takesEnergy = step == 0,
            guardPhases = 8 - step,
            noticePhases = EarlyNotice - step,
            unsparing = Watch(temper),
            sparingPhases = 4 - step,
            greatestHarm = GreatestHarm + .14f * (step + 1),
            greatestAnswer = step == 0 ? LaterAnswer : 1,
            leastAnswer = step == 0 ? LaterAnswer * Surely : 0,
            repeatedAnswer = Repeating,
            clashBar = Wider(temper.Clash ?? ClashBar.Usual, 1.25f - .1f * step),
        };

    /// <summary>Against whoever comes back to a stage on a harder way: he knows what the shield means, finds it there, too, and is answered harder.</summary>
    private static AiData Show(Temper temper, int difficulty) =>
        Watchful(temper, difficulty, InTurn(AtOnce(Strike), Try(Strike), Try(Shot), difficulty > 2 ? Try(Strike) : Try(Tap))) with
        {
            restPhases = 1,
            guardPhases = 2,
            // His sign was long since the shield came with it, so it stays one that a hand can follow.
            noticePhases = 9 - 2 * difficulty,
            unsparing = Play(temper, difficulty),
        };

    /// <summary>
    /// Against AUTO. It has nothing to learn, so he plays as everybody does later: there, too, whoever has the greater strength wins.
    /// </summary>
    private static AiData Watch(Temper temper) => Play(temper, 1) with { sparingPhases = 2 };

    /// <summary>
    /// Shows which cards he is ready for, so that it pays to look: those are evaded, parried or stopped, and all others hit him.
    /// </summary>
    /// <param name="answer">How he strikes back.</param>
    private static AiData Watchful(Temper temper, int difficulty, Node answer)
    {
        // Only what runs into his guard is punished, or nobody would know for what.
        var plan = Play(temper with { Punishes = [0, 0, 0, 0] }, difficulty);
        return plan with
        {
            letsAgain = false,
            behaviorTreeMap = new(plan.behaviorTreeMap)
            {
                [Interrupt] = FirstOf(InTurn(If(DistanceState < 2), answer), AtOnce(Strike)),
                [Evade] = InTurn(SideStep, answer),
                [Guard] = Parry,
            },
        };
    }

    /// <summary>Without the third blow, which is as good as a card.</summary>
    private static Node Kick => InTurn(AtOnce(Tap), Tap);

    /// <summary>Anybody may overlook his shield now and then. Whoever does so again before he has had the time to look feels it twice.</summary>
    private static Node Strict(bool isQuick)
    {
        const int seconds = 15,
            Row = 4;
        Node[] more = isQuick ? [Try(Strike), Try(Strike)] : [Try(Strike)];
        return FirstOf(
            // A blow costs nothing, and whoever has no card that gets through has nothing else.
            InTurn(IsPlainBlow, AtOnce(Tap)),
            InTurn([Remembers(Warned), Remember(Warned, seconds), Remember(AIControllerBase.Repeated, Row), AtOnce(Strike), .. more]),
            // He knows it only from the moment when he has felt it.
            InTurn(AtOnce(Strike), Remember(Warned, seconds))
        );
    }

    private static AiData Play(Temper temper, int difficulty)
    {
        var (least, most) = (temper.Breath[difficulty] / 2, temper.Breath[difficulty]);
        // He never looks switched off: whoever takes a breath walks around the other one meanwhile.
        var breath = InTurn(Circle(least / 2, most / 2), Wait(least / 2, most / 2));
        // Whoever has struck lets go again: nobody is to lie there until he is beaten.
        Node Once(Node what) => InTurn(Try(what), breath);
        Node Fighting(Node what) => Once(FirstOf(Finisher, InTurn(Chance(25), Ability), what));
        return new AiData
        {
            decisionTree = FirstOf(
                InTurn(SeesToStrikeFirst(temper.Sees[difficulty]), Do(Interrupt)),
                InTurn(Sees(temper.Sees[difficulty]), Do(Evade)),
                InTurn(SeesToParry(temper.Sees[difficulty]), Do(Guard)),
                InTurn(Opening, Chance(temper.Punishes[difficulty]), Do(Punish)),
                InTurn(If(HealthRate < Hurt), Now(Rage)),
                Now(AiData.InitialAction)
            ),
            behaviorTreeMap = new()
            {
                [AiData.InitialAction] = Fighting(temper.Fight),
                [Interrupt] = Once(AtOnce(Strike)),
                [Evade] = Once(InTurn(SideStep, temper.Answer ?? OneOf((3, AtOnce(Strike)), (2, Counter), (1, AtOnce(Shot))))),
                [Guard] = Once(InTurn(Parry, AtOnce(Strike))),
                [Punish] = Once(FirstOf(GreatCard, Combo)),
                [Rage] = Fighting(temper.Rage ?? temper.Fight),
            },
            useRisingRushResultControl = true,
            // Half a second more for those who still learn to look.
            noticePhases = difficulty < 2 ? 3 : 1,
            sparingPhases = Math.Max(0, 2 - difficulty),
            letsAgain = difficulty == 0,
            choicePatience = difficulty == 0 ? 5 : 0,
            // What the player reads above his cards decides, not luck: whoever ends with the same card again is found out.
            playerOffenseRRWinPercentage = [.. Enumerable.Repeat(94 - 4 * difficulty, 4)],
            insight = 40,
            playerDefenseRRWinPercentage = Ending(temper.Likes, 66 - 3 * difficulty),
            gatheringPhases = 3 - difficulty,
            greatArtsPause = 12 - 3 * difficulty,
            dokabakiScoreRate = .42f + difficulty * .1f,
            dokabakiScoreVariabilityRate = .12f,
            clashBar = Wider(temper.Clash ?? ClashBar.Usual, 1.1f - difficulty * .1f),
        };
    }

    /// <summary>The middle of the gold stays where it was, as far as there is room.</summary>
    private static ClashBar Wider(ClashBar bar, float times)
    {
        var width = bar.Width * times;
        return bar with { Width = width, Gold = Math.Min(bar.Gold - (width - bar.Width) / 2, 1 - width) };
    }

    /// <summary>Everybody has a favourite and another card that he likes: enough to know, and yet a guess.</summary>
    private static int[] Ending(ArtsType likes, int percent)
    {
        const int Surprise = 3;
        var percents = Enumerable.Repeat(Surprise, 4).ToArray();
        percents[(int)likes] = percent;
        percents[((int)likes + 1) % 4] = 100 - percent - 2 * Surprise;
        return percents;
    }

    /// <summary>
    /// The leader tries his opponent, leaves him to the helpers, and comes back when they are down. Then he no longer saves his great art.
    /// </summary>
    private static AiData ToTheLast(AiData plan) =>
        plan with
        {
            repeatedAnswer = plan.repeatedAnswer * HarderAnswer,
            decisionTree = FirstOf(InTurn(Leads, If(AliveCharaCount > 1), If(HealthRate < Scratched), Now(StandBack)), plan.decisionTree),
            behaviorTreeMap = new(plan.behaviorTreeMap)
            {
                [StandBack] = FirstOf(Rest, plan.behaviorTreeMap[AiData.InitialAction]),
                [Rage] = FirstOf(InTurn(Leads, Chance(50), Special), plan.behaviorTreeMap[Rage]),
            },
            unsparing = plan.unsparing is { } strict ? ToTheLast(strict) : null,
            pressing = plan.pressing is { } hard ? ToTheLast(hard) : null,
            brisk = plan.brisk is { } quick ? ToTheLast(quick) : null,
        };

    /// <summary>Fights like somebody who is watched, but has an eye on his partner.</summary>
    private static AiData BesideAnother
    {
        get
        {
            const string help = nameof(help);
            var alone = Watched(
                sees: 35,
                // He gathers energy for the card that he could lose.
                InTurn(If(HealthRate < Weary), FirstOf(RestInGoodWind, Rest)),
                TurnWithWind,
                Ultimate,
                InTurn(HoldsUltimate, Charge(2)),
                // Two who strike together need not wait for a mistake.
                InTurn(Mate(Company.IsThere), Finisher),
                Ability,
                // Full energy is often worth two cards.
                InTurn(If(EnergyRate > Full), AffordableCard, Try(InTurn(Chance(50), AnyCard)), Circle(3, 5))
            );
            return alone with
            {
                decisionTree = FirstOf(
                    InTurn(Mate(Company.IsInDamage), Chance(35), Do(help)),
                    InTurn(Mate(Company.IsAttacked), Mate(Company.IsWeak), Do(help)),
                    alone.decisionTree
                ),
                behaviorTreeMap = new(alone.behaviorTreeMap) { [help] = FirstOf(InTurn(Mate(Company.IsInDamage), Cover), Taunt) },
            };
        }
    }

    /// <summary>
    /// Wins what a party is clearly strong enough for, and no more: he does nothing foolish, but heeds no shield, evades hardly anything, and
    /// hardly uses an ability. Whoever plays himself is done sooner, keeps more health, and turns fights that he would lose.
    /// </summary>
    private static AiData Auto =>
        Watched(
            sees: 5,
            // Nobody falls before the eyes of a fresh friend.
            InTurn(If(HealthRate < Spent), Rest),
            Ultimate,
            InTurn(HoldsUltimate, Charge(2)),
            // It serves once, and the player may want to choose its moment.
            InTurn(If(HealthRate < Hurt), Ability),
            // A single card every few seconds: the strongest, or as often one that helps as one that hits.
            InTurn(If(EnergyRate > Full), Circle(1, 1), FirstOf(Special, OneOf((2, Parry), (1, AnyCard)), AffordableCard), Circle(3, 5))
        );

    /// <param name="sees">How many of a hundred attacks he steps out of the way of.</param>
    /// <param name="fight">What he does otherwise, the first thing first.</param>
    private static AiData Watched(int sees, params Node[] fight) =>
        new()
        {
            decisionTree = FirstOf(
                // Who watches wants to see his Finisher soon, and nobody is to be knocked out with one in his hand.
                InTurn(
                    If(RisingRushBallCount >= VarTeamStatus.RisingRushBallNum),
                    FirstOf(FinisherLands, If(HealthRate < Weary), Chance(8)),
                    Do(Finish)
                ),
                InTurn(SeesToStrikeFirst(10), Do(Interrupt)),
                InTurn(Sees(sees), Do(Evade)),
                InTurn(Opening, Chance(5), Do(Punish)),
                Now(AiData.InitialAction)
            ),
            behaviorTreeMap = new()
            {
                // He walks on until there is energy again, and looks after each step whether there is.
                [AiData.InitialAction] = FirstOf([.. fight, Circle(1, 1)]),
                [Finish] = Finisher,
                [Interrupt] = FirstOf(AtOnce(Strike), AtOnce(Tap)),
                [Evade] = InTurn(SideStep, FirstOf(InTurn(Opening, Finisher), AtOnce(Ultimate), AtOnce(Tap))),
                [Punish] = FirstOf(Ultimate, Special, AnyCard, Combo),
            },
            enablePrioritizingBallAndAbility = true,
            // His opponents know when they are attacked without being told.
            noticePhases = 0,
        };

    /// <summary>Whatever he can pay, not the best one: green cards, too, so that they do not fill his hand.</summary>
    private static Node AffordableCard => FirstOf(OneOf((2, Parry), (1, Special), (5, AnyCard)), AnyCard, Special, Parry);
}
