using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Contests;
using Vortan.Battle.Coop;
using Vortan.Battle.Opponents;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Engine.Input;
using Vortan.Game.Battle;
using Gesture = Vortan.Game.Tutorial.UIMenuMask.Gesture;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;

namespace Vortan.Game.Tutorial;

/// <summary>
/// Teaches in a real fight, one thing at a time, as a table of lessons says. First the fight rests and the guide shows what it is
/// about; then the player does it, and nobody of his can go down meanwhile. Whatever he has found out by himself is passed over.
/// A fight of the story never waits for him: it says each thing once, and at most three things.
/// </summary>
public sealed class BattleCoach : Component
{
    private const float Rest = .5f,
        Patience = 12,
        FarewellSeconds = 3;

    /// <summary>Nothing that he has used up meanwhile keeps him from a lesson for longer.</summary>
    private const float Lack = 1.5f;
    private const int PraiseSound = 801,
        Clash = 702,
        Farewell = 800,
        DoneForHim = 802;

    /// <summary>What the whole first fight waits for may take a player longer.</summary>
    private const float LongTrySeconds = 30;

    /// <summary>For so long pennants have to come with his cards. Then the guide gives him the rest.</summary>
    private const float GatherSeconds = 20;

    /// <summary>So long he may find out by himself what needs no words.</summary>
    private const float Discovery = 2;

    /// <summary>More than that nobody takes in while he fights.</summary>
    private const int MostLessons = 3;

    /// <summary>So long a hint has to be seen before it counts as given.</summary>
    private const float ReadSeconds = 2;

    private const int LastSeconds = 30;

    /// <summary>So much is left when somebody learns how to get more.</summary>
    private const float LittleEnergy = 20;

    /// <summary>Between two lessons of a story's fight the opponent strikes back.</summary>
    private const float Breath = 3;

    /// <summary>From a lesson's first words to the other ones.</summary>
    private const int OtherWords = 10_000;

    /// <summary>Metres from the hips up to the head. Whoever has less lies there, or flies.</summary>
    private const float Upright = .12f;

    /// <summary>How much of each blow an opponent feels during lessons.</summary>
    private const float Felt = .5f;

    /// <summary>What he keeps for their end, and how much of that he feels then. In a school he waits for the Finisher.</summary>
    /// <remarks>The greatest card hurts more than any other, however little is left.</remarks>
    private static readonly (float Left, float Felt, float OfGold) usualEnd = (.2f, .25f, .8f),
        schoolEnd = (.4f, .05f, .12f);

    /// <param name="Words">What he shall do.</param>
    /// <param name="IsDoing">He does it now.</param>
    /// <param name="Seconds">For so long it has to be seen.</param>
    public sealed record Lesson(int Words, Func<TeamManager, bool> IsDoing, float Seconds)
    {
        /// <summary>Something that the battle counts, so many times, in place of something that can be seen.</summary>
        public Lesson(int words, int times, params Counter[] counters)
            : this(words, static _ => false, 0)
        {
            Times = times;
            Counters = counters;
        }

        public int Times { get; }
        public IReadOnlyList<Counter> Counters { get; } = [];

        /// <summary>What is said before, while the fight rests.</summary>
        public (int Words, HudPart About)[] Pages { get; init; } = [];

        /// <summary>What it takes; the hand points there.</summary>
        public HudPart? Part { get; init; }

        /// <summary>What the hand shows where nothing is to be pressed.</summary>
        public Gesture Gesture { get; init; }

        /// <summary>The very card, where not any one will do.</summary>
        public ArtsType? Card { get; init; }

        /// <summary>The opponent fights meanwhile. When a step aside pays, everything waits for it.</summary>
        public bool IsAttacked { get; init; }

        /// <summary>Plays the opponent and the partner in a way that lets him try.</summary>
        public Func<TeamManager, IPhaseInputSource>? Sparring { get; init; }

        /// <summary>Everything waits until he has pressed this, and then it comes by itself.</summary>
        public DopAction? Awaited { get; init; }

        /// <summary>The same, for what is possible only while both stand.</summary>
        public bool IsFromStand { get; init; }

        /// <summary>Everything rests until he tries.</summary>
        public bool IsWaitedFor => Awaited != null || IsFromStand;

        /// <summary>What has to happen first; his hands rest until then.</summary>
        public Func<BattleManager, bool>? Opening { get; init; }

        /// <summary>Makes sure that it can be tried, as often as that takes.</summary>
        public Action<TeamManager>? Prepare { get; init; }

        /// <summary>Until it is over, energy comes from his finger alone: a gauge that fills by itself would not show what holding does.</summary>
        public bool IsAboutEnergy { get; init; }

        /// <summary>The fight waits for it. In the end the guide does it for him, and says so.</summary>
        public Action<TeamManager>? Help { get; init; }

        /// <summary>So long he has to read words and follow them. Then others say the same, for as long again.</summary>
        public float TrySeconds { get; init; } = 12;

        /// <summary>Nothing has to happen for it, and nobody has been told how. Sooner or later he does it anyway.</summary>
        public bool CanBeFound => !IsAttacked && !IsWaitedFor && !IsAboutEnergy && Pages.Length == 0;

        /// <summary>He cannot try it.</summary>
        public Func<TeamManager, bool>? IsPointless { get; init; }

        public bool IsInOtherWords => Words >= OtherWords;

        /// <summary>Without the pages that he has read already.</summary>
        public Lesson InOtherWords => IsInOtherWords ? this : this with { Words = Words + OtherWords, Pages = [] };

        public int CountOf(TeamManager team) => Counters.Sum(counter => team.statsMgr.GetCount(counter));

        /// <summary>It happens at this moment, and counts as soon as the phase is over.</summary>
        public bool IsUnderWay(TeamManager team) => Counters.Any(counter => team.statsMgr.GetCurrentPhaseLogCount(counter) > 0);
    }

    private static readonly Counter[] cards =
    [
        Counter.StrikeArtsStart,
        Counter.ShotArtsStart,
        Counter.SpecialArtsStart,
        Counter.ExtraArtsStart,
    ];

    private static readonly Lesson dodge = new(600, 1, Counter.DodgeSucceeded)
    {
        Gesture = Gesture.Swipe,
        IsAttacked = true,
        Sparring = static team => new Sparring(team, isMet: false),
        Opening = static battle => Threat.CanBeEvaded(battle.playerTeam),
        Help = static team => team.RequestActionTrigger(Trigger.Type.RightStep),
        TrySeconds = LongTrySeconds,
    };

    /// <summary>The first fight: the hands alone.</summary>
    public static readonly Lesson[] Hands =
    [
        new(100, 1, cards)
        {
            Part = HudPart.Cards,
            Card = ArtsType.Strike,
            Prepare = static team => Hold(team, ArtsType.Strike),
        },
        new(501, static team => team.status.isCharging, .3f)
        {
            Gesture = Gesture.Hold,
            IsAboutEnergy = true,
            Prepare = static team => team.status.AddEnergy(Math.Min(0, LittleEnergy - team.status.varTeamStatus.energy)),
        },
        dodge,
    ];

    /// <summary>The Finisher would throw it away. While it waits for a free place, nobody could touch it.</summary>
    private static readonly Lesson gold = new(1206, 1, Counter.UltimateArtsStart)
    {
        Part = HudPart.Cards,
        Card = ArtsType._Ultimate,
        Prepare = static team =>
        {
            if (team.status.HasUltimate)
                Deal(team, ArtsType._Ultimate);
        },
        IsPointless = static team => !team.status.HasUltimate,
    };

    /// <summary>The end of the first fight.</summary>
    private static readonly Lesson finisher = new(1204, 1, Counter.RisingRushStart)
    {
        Part = HudPart.Finisher,
        Prepare = static team => team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls,
        Help = static team => team.OnStartRisingRush(),
        TrySeconds = LongTrySeconds,
    };

    /// <summary>The story's first fight: what costs nothing, cards in a row, and friends who take over.</summary>
    public static readonly Lesson[] Rows =
    [
        new(1, 2, Counter.NormalAttack) { Gesture = Gesture.Tap },
        new(103, 3, cards) { Part = HudPart.Cards, Prepare = Fill },
        new(902, 1, Counter.CharaChange, Counter.CoverChange) { Part = HudPart.Friends },
    ];

    /// <summary>The second one: his greatest card, and what helps without a blow.</summary>
    public static readonly Lesson[] Helps =
    [
        new(302, 1, Counter.SpecialArtsAttack)
        {
            Part = HudPart.Cards,
            Card = ArtsType.Special,
            Prepare = static team => Hold(team, ArtsType.Special),
        },
        new(1401, 1, Counter.ExtraArtsStart)
        {
            Part = HudPart.Cards,
            Card = ArtsType.Extra,
            Prepare = static team => Hold(team, ArtsType.Extra),
        },
        new(1004, 1, Counter.MainAbility)
        {
            Part = HudPart.Ability,
            Prepare = static team => team.status.ProgressMainAbilityGauge(team.activeCharaIndex, float.MaxValue),
            IsPointless = static team => !team.hasMainAbility || !team.status.CanUseMainAbility(),
        },
    ];

    /// <summary>The third one: where both sides decide at the same moment.</summary>
    public static readonly Lesson[] Duels =
    [
        new(Clash, 1, Counter.DokabakiWin)
        {
            Part = HudPart.Cards,
            Card = ArtsType.Strike,
            Prepare = static team => Hold(team, ArtsType.Strike),
            Sparring = static team => new Sparring(team, isMet: true),
            // Who wobbles from a blow cannot strike as well.
            IsFromStand = true,
        },
        // The first fight has ended with it; how to choose is new.
        finisher with
        {
            Words = 1205,
        },
    ];

    /// <summary>When he knows the rest: he need not stand still.</summary>
    public static readonly Lesson[] Ways = [new(2, static team => team.requestMove != Vector2.Zero, .5f) { Gesture = Gesture.Drag }];

    /// <summary>Two against a giant: who is who, how he is cooled, and how one helps the other.</summary>
    public static readonly Lesson[] Pair =
    [
        new(9212, static team => !team.battle.enemyTeam.status.IsDopEnemyHeatState(DopEnemyHeatState.Heated), .3f)
        {
            Pages = [(9210, HudPart.Partner), (9211, HudPart.Heat), (9215, HudPart.Heat)],
            Part = HudPart.Cards,
            Prepare = Fill,
            Help = static team => team.battle.enemyTeam.status.SubDopEnemyHeat(float.MaxValue),
        },
        new(9214, 1, Counter.DopProvocation, Counter.DopCover)
        {
            Pages = [(9216, HudPart.Heat), (9213, HudPart.Partner)],
            Part = HudPart.Taunt,
            Awaited = DopAction.Provocation,
            Prepare = static team => team.status.SetDopCoolTime(DopAction.Provocation, 0),
            Help = static team => team.ReserveDop(DopAction.Provocation),
        },
    ];

    private readonly BattleScene scene;
    private readonly IReadOnlyList<Lesson> lessons;

    /// <summary>Ends a fight that is made for its lessons.</summary>
    private readonly Lesson? ending;
    private readonly List<Lesson> missed = [];
    private IPhaseInputSource? opponent,
        partner;

    /// <summary>For how many seconds he has done what lessons ask for, by their words.</summary>
    private readonly Dictionary<int, float> practice = [];

    /// <summary>How much each opponent feels of a blow after the lessons.</summary>
    private float[] usual = [];

    /// <summary>What he had done of the present lesson when it began to count.</summary>
    private float before;
    private int at,
        said = -1;
    private bool isExplained,
        isBegun,
        isHard,
        holdsBlows,
        isTelling;

    private BattleCoach(BattleScene scene, IReadOnlyList<Lesson> lessons, Lesson? ending = null) =>
        (this.scene, this.lessons, this.ending) = (scene, lessons, ending);

    private BattleManager Battle => scene.Ring!.Battle;
    private bool IsFighting => Battle.currentFlowRole == FlowRole.Round;

    /// <summary>He can see and use what words speak about: there is no great attack, and nobody is thrown, felled or coming in.</summary>
    private bool IsFree =>
        IsFighting
        && scene.Hud.IsHandShown
        && !Battle.enemyTeam.IsActiveCharaOut
        && !scene.Ring!.Seen.Any(IsThrown)
        && scene.content.GetInChildren<CutIn>() == null;

    /// <summary>What he has chosen last has been carried out, and no blow is on its way to him.</summary>
    private bool IsCalm =>
        IsFree
        && Battle.playerTeam is var player
        && !player.arts.HasReservedArts()
        && !player.status.currentConditionFlag.HasAny(Condition.Arts, Condition.Damage)
        && !Threat.IsAnnounced(player);

    /// <summary>Words about something else than what he is doing right now come too early, or too late.</summary>
    private bool IsTimeFor(Lesson lesson) =>
        lesson is { IsAttacked: true } or { Part: HudPart.Cards, Card: null } || Done(lesson) > before || IsCalm;

    /// <summary>Made for its lessons: nobody loses it, nobody is kept in it, and the Finisher ends it.</summary>
    private bool IsSchool => ending != null;

    /// <summary>Somebody has fallen, and nobody comes in for him.</summary>
    private bool IsOver =>
        !IsFighting && Battle is not { currentFlowRole: > FlowRole.Round and < FlowRole.Finish, battleResult: Result.Undecided };

    /// <summary>The very first fight, for <see cref="BattleOrder.OnBegin"/>.</summary>
    public static void Join(BattleScene scene) => scene.content.Add(new BattleCoach(scene, Hands, finisher));

    /// <summary>The first one beside a partner.</summary>
    public static void JoinPair(BattleScene scene) => scene.content.Add(new BattleCoach(scene, Pair, finisher with { TrySeconds = 8 }));

    public static void Join(BattleScene scene, IReadOnlyList<Lesson> lessons) => scene.content.Add(new BattleCoach(scene, lessons));

    protected override void OnStart()
    {
        Run(Teach());
        Run(TellOfClash());
    }

    protected override void OnUpdate()
    {
        if (scene.Ring is not { Session: not null } || !IsFighting)
            return;
        if (isHard)
            Harden();
        // Nobody loses a lesson on the time, or a task while he reads and his opponent rests. Where he learns alone, it does not count at all.
        Battle.isTimeStop =
            scene.Hud.IsLesson
            && (Battle.battleTimer <= LastSeconds || Battle.playerSubTeam == null && (IsSchool || Battle.enemyTeam.inputSource == null));
        // The Finisher is the player's: his partner never gets the last pennant.
        if (IsSchool && Battle.playerSubTeam is { } friend)
            friend.status.varTeamStatus.risingRushBallFlag &= VarTeamStatus.AllRisingRushBalls >> 1;
        foreach (var lesson in lessons)
            if (lesson.IsDoing(Battle.playerTeam))
                practice[lesson.Words] = practice.GetValueOrDefault(lesson.Words) + World.Clock.Delta;
    }

    /// <summary>The lessons of a story's fight, after those that the one before was too short for. What is too much for one comes no more.</summary>
    public static IReadOnlyList<Lesson> With(IReadOnlyList<Lesson> lessons)
    {
        var left = UserDataRoot.Instance.localSaveData.lessonsLeft.Ids;
        return
        [
            .. new[] { Rows, Helps, Duels, Ways }
                .SelectMany(static all => all)
                .SelectMany(static lesson => new[] { lesson, lesson.InOtherWords })
                .Where(old => left.Contains(old.Words) && lessons.All(lesson => lesson.InOtherWords.Words != old.InOtherWords.Words))
                .Take(MostLessons - lessons.Count),
            .. lessons,
        ];
    }

    protected override void OnDestroy() => HideGuide();

    /// <summary>From here on it is a fight like any other.</summary>
    public void Dismiss()
    {
        StopAll();
        Free();
    }

    /// <summary>Whoever had to watch may act again. After a fight the screen itself decides that.</summary>
    private void FreeHands()
    {
        if (IsFighting)
            scene.Hud.Wishes.IsOff = false;
    }

    private void Free()
    {
        FreeHands();
        HideGuide();
        Battle.SetPause(false, PauseFlag.All, PauseOwner.Guide);
        Battle.playerTeam.LimitTo(Trigger.Flag.All);
        Protect(false);
        Soften();
        Battle.playerTeam.status.onReservePhaseProgress_EnergyRecovery -= KeepEnergy;
        Battle.sequenceManager.onBeginPhase -= HoldBlow;
        Battle.comboModeManager.onActivateComboMode -= Yield;
        Battle.comboModeManager.patience = 0;
        Play(opponent, partner);
        scene.Hud.IsLesson = false;
    }

    private IEnumerator Teach()
    {
        yield return Wait.Until(() => scene.Ring is { Session: not null });
        var (player, enemy) = (Battle.playerTeam, Battle.enemyTeam);
        (opponent, partner) = (enemy.inputSource, Battle.playerSubTeam?.inputSource);
        Play(null, partner);
        scene.Hud.IsLesson = true;
        Protect(true);
        usual = [.. Enumerable.Range(0, enemy.charaCount).Select(i => enemy.status.BaseOf(i).status.receivingDamageAdjustmentCoef.rate)];
        isHard = true;
        Battle.comboModeManager.onActivateComboMode += Yield;
        player.status.onReservePhaseProgress_EnergyRecovery += KeepEnergy;
        Battle.sequenceManager.onBeginPhase += HoldBlow;
        // Before he sees his hand, it holds what the lessons take.
        while (!IsFighting)
        {
            if (!scene.Hud.IsShown)
                foreach (var lesson in lessons)
                    if (lesson is { Card: { } card, Prepare: not null })
                        Deal(player, card);
            yield return null;
        }
        Leave([]);
        for (; at < lessons.Count && !IsOver; at++)
        {
            yield return Calm(player, at > 0 && !IsSchool ? Breath : Rest);
            isBegun = isExplained = false;
            if (!IsOver)
                yield return Teach(lessons[at], player);
            if (!isBegun)
                missed.Add(isExplained ? lessons[at].InOtherWords : lessons[at]);
        }
        missed.AddRange(lessons.Skip(at));
        Leave(missed);
        if (ending != null)
            yield return Decide(player, ending);
        Free();
    }

    /// <summary>The first one may come at any time, and would be over before he had understood it.</summary>
    private IEnumerator TellOfClash()
    {
        const int TapWhenFull = 701;
        if (Told.IsTold(Clash + OtherWords))
            yield break;
        yield return Wait.Until(() =>
            scene.Ring is { Session: not null } && Battle.dokabakiManager.isChallenge && Battle.playerTeam.inputSource == null
        );
        isTelling = true;
        HideGuide();
        yield return Explain([(TapWhenFull, HudPart.Clash)]);
        // He has met one now, whoever brought it about.
        Told.Add(Clash + OtherWords);
        isTelling = false;
    }

    /// <summary>Whoever plays card after card would never hear what comes next: in a school his cards rest meanwhile.</summary>
    private IEnumerator Calm(TeamManager player, float seconds)
    {
        player.canReserveArts = !IsSchool;
        yield return Wait.Seconds(seconds);
        yield return Wait.Until(() => IsOver || IsCalm);
        player.canReserveArts = true;
    }

    /// <summary>By the numbers of their other words. Fights that are made for their lessons always hold them.</summary>
    private static Data.Save.LocalSaveData.ToldTips Told => UserDataRoot.Instance.localSaveData.toldTips;

    private IEnumerator Teach(Lesson lesson, TeamManager player)
    {
        if (isBegun = !IsSchool && Told.IsTold(lesson.InOtherWords.Words))
            yield break;
        lesson.Prepare?.Invoke(player);
        if (isBegun = IsLearnt(lesson) || lesson.IsPointless?.Invoke(player) == true)
            yield break;
        Play(null, partner);
        yield return Explain(lesson.Pages);
        isExplained = true;
        if (lesson.Sparring?.Invoke(player) is { } sparring)
            Play(sparring, sparring);
        else
            Play(lesson.IsAttacked ? opponent : null, partner);
        holdsBlows = lesson.IsAttacked;
        // Anything else would be done first, and he would be hit; or the other one would be, and never come to strike.
        if (lesson.IsAttacked)
            Battle.playerTeam.LimitTo(Trigger.Flag.LeftStep | Trigger.Flag.RightStep);
        Battle.comboModeManager.patience = 2 * lesson.TrySeconds;
        if (lesson.Opening is { } opening)
            yield return Watch(opening);
        yield return Learn(lesson, player);
        if (!IsSchool && isBegun)
            Told.Add(lesson.InOtherWords.Words);
        if (!IsSchool)
            Play(opponent, partner);
    }

    /// <summary>For a while both fight as they like. Then the opponent rests, and the Finisher is the player's.</summary>
    private IEnumerator Decide(TeamManager player, Lesson ending)
    {
        Play(opponent, partner);
        var words = Run(SayFarewell());
        yield return Gather(player);
        yield return words;
        while (!IsOver)
        {
            yield return Calm(player, 0);
            before = Done(gold);
            yield return Teach(gold, player);
            yield return Calm(player, 0);
            (Battle.comboModeManager.isResultControl, Battle.comboModeManager.successPercentage) = (true, [100, 100, 100, 100]);
            before = Done(ending);
            yield return Teach(ending, player);
            yield return null;
        }
    }

    /// <summary>The fight goes on meanwhile.</summary>
    private IEnumerator SayFarewell()
    {
        Say(Farewell);
        yield return Wait.Seconds(FarewellSeconds);
        HideGuide();
    }

    /// <summary>Nothing is said about pennants: he sees them come with his cards, only quicker than in other fights.</summary>
    private IEnumerator Gather(TeamManager player)
    {
        const int forEachCard = 2;
        var played = Played();
        for (var left = GatherSeconds; !IsOver && !player.CanUseRisingRush() && left > 0; left -= World.Clock.Delta)
        {
            var now = Played();
            player.status.GainRisingRushBallAtRandom(forEachCard * (now - played));
            played = now;
            yield return null;
        }

        int Played() => cards.Sum(card => player.statsMgr.GetCount(card));
    }

    /// <summary>From here on the opponent can be beaten, and no heat shields him.</summary>
    private void Yield(TeamManager attacker)
    {
        var enemy = Battle.enemyTeam.status;
        enemy.isImmortal = false;
        enemy.SubDopEnemyHeat(float.MaxValue);
        enemy.SetDopEnemyHeatState(DopEnemyHeatState.Cooleddown);
        Soften();
    }

    private void Soften()
    {
        isHard = false;
        LetFeel(1);
    }

    /// <summary>
    /// Nobody falls before something could be learnt from him: he feels every blow, and the less the nearer he is to his end.
    /// The figures over the fight say the same as his health.
    /// </summary>
    private void Harden()
    {
        var (left, least, ofGold) = IsSchool ? schoolEnd : usualEnd;
        LetFeel(
            Battle.playerTeam.status.currentConditionFlag.Has(Condition.ArtsUltimate)
                ? ofGold
                : Felt * Math.Max(least, (Battle.enemyTeam.status.activeCharaVarStatusRef.healthRate - left) / (1 - left))
        );
    }

    /// <param name="share">Of what a blow would do.</param>
    private void LetFeel(float share)
    {
        var enemy = Battle.enemyTeam;
        for (var i = 0; i < usual.Length; i++)
            enemy.status.BaseOf(i).status.receivingDamageAdjustmentCoef = new SPermyriad(share * usual[i]);
    }

    /// <summary>Fights that are made for their lessons begin anew with all of them.</summary>
    private void Leave(IReadOnlyList<Lesson> rest)
    {
        if (!IsSchool)
            UserDataRoot.Instance.localSaveData.lessonsLeft.Update(rest.Select(static lesson => lesson.Words));
    }

    /// <summary>Decides who plays the others from now on. Nobody leaves them standing.</summary>
    private void Play(IPhaseInputSource? enemy, IPhaseInputSource? friend)
    {
        Battle.enemyTeam.inputSource = enemy;
        if (Battle.playerSubTeam is { } team)
            team.inputSource = friend;
    }

    /// <summary>The fight rests while the guide shows parts of the display.</summary>
    private IEnumerator Explain((int Words, HudPart About)[] pages)
    {
        if (pages.Length == 0)
            yield break;
        Battle.SetPause(true, PauseFlag.All, PauseOwner.Guide);
        foreach (var (words, about) in pages)
        {
            scene.Hud.Hint = GeneralRoot.Instance.uiTutorial.navi.group.Owner;
            yield return TutorialFunction.PlayNaviAndMask(words, PositionType.Hint, () => PlaceOf(about));
        }
        scene.Hud.Hint = null;
        // What has turned the last page is neither a blow nor a try: the finger leaves first.
        var input = InputQueue.Of(World);
        yield return Wait.Until(() => input.Touches.Count == 0);
        yield return null;
        Battle.SetPause(false, PauseFlag.All, PauseOwner.Guide);
    }

    /// <summary>Nothing that he begins now may come in between.</summary>
    private IEnumerator Watch(Func<BattleManager, bool> isOpen)
    {
        scene.Hud.Wishes.IsOff = true;
        for (var left = Patience; IsFighting && !isOpen(Battle) && left > 0; left -= World.Clock.Delta)
            yield return null;
        FreeHands();
    }

    private IEnumerator Learn(Lesson lesson, TeamManager player)
    {
        var (waited, spent, read) = (0f, 0f, 0f);
        // Each attack is a try to get out of its way.
        var (isAnswered, isLate) = (false, false);
        var isSaidOnce = lesson.CanBeFound && !IsSchool;
        var (longest, alone) = (isSaidOnce ? lesson.TrySeconds : 2 * lesson.TrySeconds, lesson.CanBeFound ? Discovery : 0);
        player.onReceiveTriggerRequest += Answer;
        while (!IsOver && !IsLearnt(lesson))
        {
            // Nobody learns while he reads the menu.
            var isAway = Battle.IsPausedBy(PauseOwner.Menu);
            if (isAway && said >= 0)
                HideGuide();
            if (isTelling || isAway)
            {
                yield return null;
                continue;
            }
            var isComing = !lesson.IsAttacked || Threat.CanBeEvaded(player);
            isLate |= isAnswered && !isComing;
            isAnswered &= isComing;
            isAnswered |= lesson.Awaited is { } help && player.IsDopReserved(help);
            holdsBlows = lesson.IsAttacked && !isAnswered;
            // Whoever is to meet his card has to stand. Until then it waits in the hand, so that the first one is met.
            var isStanding = !lesson.IsFromStand || IsStanding(player) && IsStanding(Battle.enemyTeam);
            if (lesson.IsFromStand)
                player.canReserveArts = isStanding;
            var isInHand = lesson.Card is not { } kind || scene.Hud.PlaceOf(kind) != null;
            var isPossible =
                isComing
                && isInHand
                && isStanding
                && !isAnswered
                && IsFree
                && IsTimeFor(lesson)
                && !IsCutInDue(player)
                && !lesson.IsUnderWay(player);
            var isShown = isPossible && alone <= 0;
            // A calm drag to the side means the same.
            if (lesson.IsAttacked && isShown && MathF.Abs(player.requestMove.X) > MathF.Abs(player.requestMove.Y))
                scene.Hud.Hands.Controller.OnFlick(player.requestMove);
            if (lesson.IsAttacked)
                Battle.SetPause(isShown && !isAnswered, PauseFlag.Battle, PauseOwner.Guide);
            else if (lesson.IsWaitedFor)
            {
                // Whatever he has done in between: it can be tried now.
                var isDue = IsCalm && isStanding && !isAnswered;
                if (isDue && !Battle.IsPaused(PauseFlag.Battle))
                    lesson.Prepare?.Invoke(player);
                Battle.SetPause(isDue, PauseFlag.Battle, PauseOwner.Guide);
            }
            // The hint comes and goes with what it speaks about.
            if (isShown && said != WordsNow())
                Say(WordsNow(), lesson.Part == null ? null : () => PlaceOf(lesson), lesson.Gesture);
            else if (!isShown && said >= 0)
            {
                HideGuide();
                if (isSaidOnce && read >= ReadSeconds)
                    break;
            }
            yield return null;
            var seconds = World.Clock.Delta;
            alone -= isPossible ? seconds : 0;
            waited += seconds;
            read += isShown ? seconds : 0;
            // What cannot be seen yet, as nobody attacks, may take longer.
            spent +=
                isShown ? seconds
                : Battle.IsContestActive ? 0
                : seconds / 2;
            if (spent > longest)
            {
                if (lesson.Help == null)
                    break;
                if (spent > longest + FarewellSeconds)
                {
                    lesson.Help(player);
                    spent = longest;
                }
            }
            if (waited < Lack)
                continue;
            waited = 0;
            if (!lesson.IsUnderWay(player))
                lesson.Prepare?.Invoke(player);
        }
        player.onReceiveTriggerRequest -= Answer;
        holdsBlows = false;
        Battle.SetPause(false, PauseFlag.Battle, PauseOwner.Guide);
        Battle.playerTeam.LimitTo(Trigger.Flag.All);
        HideGuide();
        isBegun = read >= ReadSeconds || IsLearnt(lesson);
        // Great moments have the picture for themselves.
        if (read > 0 && IsLearnt(lesson) && scene.Hud.IsHandShown)
        {
            scene.Hud.Announce(Words.Of(World, Texts.Trl.WellDone));
            World.FindService<ISystemSound>()?.Play(PraiseSound);
        }

        int WordsNow() =>
            spent >= longest ? DoneForHim
            : !isSaidOnce && (isLate || spent > longest / 2) ? lesson.InOtherWords.Words
            : lesson.Words;

        // Whatever comes of it: the blow falls now.
        void Answer(Trigger.Type trigger)
        {
            if (!lesson.IsAttacked || trigger is not (Trigger.Type.LeftStep or Trigger.Type.RightStep))
                return;
            (isAnswered, holdsBlows) = (true, false);
        }
    }

    /// <summary>Between two pictures of a slow machine it would be too late to step aside.</summary>
    private void HoldBlow(int phase)
    {
        if (holdsBlows && Threat.CanBeEvaded(Battle.playerTeam))
            Battle.SetPause(true, PauseFlag.Battle, PauseOwner.Guide);
    }

    private void KeepEnergy(float gain)
    {
        var status = Battle.playerTeam.status;
        if (!status.isCharging && lessons.Skip(at).Any(static lesson => lesson.IsAboutEnergy))
            status.revisedTeamStatus.energyRecoveryInPhase = 0;
    }

    /// <summary>What he has pressed blows a sail across the picture, where hints stand.</summary>
    private static bool IsCutInDue(TeamManager player) =>
        player.status.isActiveCharaMainAbilityReserved || player.status.varTeamStatus.isRisingRushReserved;

    private static bool IsStanding(TeamManager team) =>
        !team.activeChara.isActionInProgress && !team.battle.sequenceManager.HasReservedAction(team);

    private static bool IsThrown(FighterView fighter) =>
        fighter.Chara.GetNodePosition(CharacterNode.Id.b_C_Head).Y - fighter.Chara.GetNodePosition(CharacterNode.Id.b_C_Pelvis).Y < Upright;

    private bool IsLearnt(Lesson lesson) => Done(lesson) - before >= (lesson.Times > 0 ? lesson.Times : lesson.Seconds);

    private float Done(Lesson lesson) => lesson.Times > 0 ? lesson.CountOf(Battle.playerTeam) : practice.GetValueOrDefault(lesson.Words);

    private void Protect(bool isOn)
    {
        foreach (var team in Battle.Players())
            team.status.isImmortal = isOn || IsSchool;
        // Whoever is beaten falls, and the lesson goes on with the next one. In a school he waits for the Finisher.
        Battle.enemyTeam.status.isImmortal = isOn && IsSchool;
        Battle.dokabakiManager.forceResult = isOn ? DokabakiManager.ForceResult.WIN : DokabakiManager.ForceResult.OFF;
    }

    private void Say(int words, Func<RectTransform?>? place = null, Gesture gesture = Gesture.Point)
    {
        var mask = GeneralRoot.Instance.uiTutorial;
        mask.Show();
        mask.navi.Show(PositionType.Hint);
        mask.navi.UpdateTextMessage(words);
        mask.Point(place, gesture);
        (said, scene.Hud.Hint) = (words, mask.navi.group.Owner);
    }

    private RectTransform? PlaceOf(Lesson lesson) => lesson.Card is { } kind ? scene.Hud.PlaceOf(kind)?.Rect : PlaceOf(lesson.Part);

    /// <summary>Nowhere while he holds the giant himself, as the display steps aside then.</summary>
    private RectTransform? PlaceOf(HudPart? part) =>
        part is { } wanted && Battle.sequenceManager.currentDopDokabakiInfo?.holder.team != Battle.playerTeam
            ? scene.Hud.Parts[wanted].Rect
            : null;

    private void HideGuide()
    {
        said = -1;
        if (scene.Hud is { } hud)
            hud.Hint = null;
        if (GeneralRoot.IsExist)
            GeneralRoot.Instance.uiTutorial.Hide();
    }

    private static void Fill(TeamManager team) => team.status.AddEnergy(float.MaxValue);

    /// <summary>A card of this kind in his hand, and the energy for it.</summary>
    private static void Hold(TeamManager team, ArtsType type)
    {
        if (!team.status.CanReserveEnergy(team.status.GetArtsCost(type)))
            Fill(team);
        Deal(team, type);
    }

    /// <summary>The card comes like any other one. In a full hand it first takes the place of one that he has twice, or could spare.</summary>
    private static void Deal(TeamManager team, ArtsType type)
    {
        var (status, hand) = (team.status, HandOf(team));
        if (hand.Length == 0 || hand.Any(card => card.Type == type))
            return;
        // A golden one may be on its way.
        if (status.varTeamStatus.nextArtsCardFakeType == ArtsType._Invalid)
            status.varTeamStatus.nextArtsCardFakeType = type;
        if (hand.Length < status.varTeamStatus.artsCardHandIndexes.Length)
        {
            status.DrawArtsCard(ArtsCardDrawSituationFlag.OnTutorial);
            return;
        }
        // His great cards are what he looks forward to, and a stage may ask for the rare ones.
        status.DisposeArtsCardHand(
            hand.OrderByDescending(card => hand.Count(other => other.Type == card.Type))
                .ThenBy(static card => card.Type is ArtsType.Strike or ArtsType.Shot ? 0 : 1)
                .First()
                .Slot
        );
    }

    private static (int Slot, ArtsType Type)[] HandOf(TeamManager team) =>
        [
            .. Enumerable
                .Range(0, team.status.varTeamStatus.artsCardHandIndexes.Length)
                .Select(slot => (slot, team.status.GetArtsCardHand(slot).type))
                .Where(static card => card.type != ArtsType._Invalid),
        ];
}
