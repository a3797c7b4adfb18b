using Vortan.Battle;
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
/// about; then the player does it, and nobody of his can go down meanwhile. What he misses comes back once, in other words, and never
/// a third time.
/// </summary>
public sealed class BattleCoach : Component
{
    private const float Rest = .5f,
        Patience = 12,
        FarewellSeconds = 3;
    private const int Farewell = 800,
        PracticeOver = 801;

    /// <summary>Nobody is kept for longer by something that he does not do, or does not see. The first fight is the shortest.</summary>
    private const float FirstSeconds = 9,
        LessonSeconds = 16,
        PennantSeconds = 1.5f;

    /// <summary>For two attacks, and the time between them.</summary>
    private const float Tries = 2.5f;

    /// <summary>So long a hint has to be seen before it counts as given.</summary>
    private const float ReadSeconds = 2;

    /// <summary>Between two lessons of a story's fight the opponent strikes back.</summary>
    private const float Breath = 3;

    /// <summary>From a lesson's words to those of its second chance.</summary>
    private const int OnceMore = 10_000;

    /// <summary>What the first opponent has left for the Finisher, and how much of each blow he feels before.</summary>
    private const float LeftForFinisher = .4f,
        Felt = .5f,
        LeastFelt = .05f;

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

        /// <summary>What comes of his try and has to be explained before he can go on, and since when it can be seen.</summary>
        public (Func<BattleManager, bool> IsSeen, (int Words, HudPart About)[] Pages)? Turn { get; init; }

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

        /// <summary>What has to happen first; his hands rest until then.</summary>
        public Func<BattleManager, bool>? Opening { get; init; }

        /// <summary>Makes sure that it can be tried, as often as that takes.</summary>
        public Action<TeamManager>? Prepare { get; init; }

        /// <summary>Keeps from happening by itself what he shall do.</summary>
        public Action<TeamManager>? Meanwhile { get; init; }

        /// <summary>He has no use for it any more, as he has found out by himself.</summary>
        public Func<TeamManager, bool>? IsKnown { get; init; }

        public bool IsRepeated => Words >= OnceMore;

        /// <summary>The second chance: the same in other words, without the pages that he has read already.</summary>
        public Lesson Repeated => IsRepeated ? this : this with { Words = Words + OnceMore, Pages = [] };

        public int CountOf(TeamManager team) => Counters.Sum(counter => team.statsMgr.GetCount(counter));
    }

    /// <summary>The first fight: the hands alone.</summary>
    public static readonly Lesson[] Hands =
    [
        new(0, static team => team.requestMove != default, .4f) { Gesture = Gesture.Drag },
        new(1, static team => team.status.currentConditionFlag.Has(Condition.NormalAttack), .1f) { Gesture = Gesture.Tap },
        new(501, static team => team.status.isCharging, .7f) { Gesture = Gesture.Hold, Meanwhile = StayEmpty },
        new(100, static team => team.status.currentConditionFlag.Has(Condition.Arts), .1f)
        {
            Part = HudPart.Cards,
            Card = ArtsType.Strike,
            Prepare = static team => Hold(team, ArtsType.Strike),
        },
        new(600, 1, Counter.DodgeSucceeded)
        {
            Gesture = Gesture.Swipe,
            IsAttacked = true,
            // Under a hail of taps he would never come to strike.
            Sparring = static team => new Sparring(team, isMet: false),
            Opening = static battle => Threat.CanBeEvaded(battle.playerTeam),
        },
    ];

    private static readonly Lesson finisher = new(1204, 1, Counter.RisingRushStart)
    {
        Part = HudPart.Finisher,
        Prepare = static team => team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls,
    };

    /// <summary>Cards in a row, and friends who take over.</summary>
    public static readonly Lesson[] Cards =
    [
        new(103, 3, Counter.StrikeArtsStart, Counter.ShotArtsStart, Counter.SpecialArtsStart, Counter.ExtraArtsStart)
        {
            Pages = [(1700, HudPart.Energy)],
            Part = HudPart.Cards,
            Prepare = Fill,
        },
        new(1401, 1, Counter.ExtraArtsStart)
        {
            Pages = [(1400, HudPart.Cards)],
            Part = HudPart.Cards,
            Card = ArtsType.Extra,
            Prepare = static team => Hold(team, ArtsType.Extra),
        },
        new(702, 1, Counter.DokabakiWin)
        {
            Part = HudPart.Cards,
            Prepare = Strikes,
            Sparring = static team => new Sparring(team, isMet: true),
            Turn = (static battle => battle.dokabakiManager.isChallenge, [(700, HudPart.Clash), (701, HudPart.Clash)]),
        },
        new(902, 1, Counter.CharaChange, Counter.CoverChange)
        {
            Pages = [(900, HudPart.Fighters), (1900, HudPart.Fighters)],
            Part = HudPart.Friends,
        },
    ];

    /// <summary>What a fighter can do only now and then.</summary>
    public static readonly Lesson[] Tricks =
    [
        new(1004, 1, Counter.MainAbility)
        {
            Pages = [(602, HudPart.Evade)],
            Part = HudPart.Ability,
            Prepare = static team => team.status.ProgressMainAbilityGauge(team.activeCharaIndex, float.MaxValue),
            IsKnown = static team => !team.hasMainAbility || !team.status.CanUseMainAbility(),
        },
        // The first fight has ended with it; how to choose is new.
        finisher.Repeated with
        {
            Pages = [(1600, HudPart.Finisher)],
        },
    ];

    /// <summary>Two against a giant: who is who, how he is cooled, and what happens when his heat is back.</summary>
    public static readonly Lesson[] Heat =
    [
        new(9212, static team => !GiantIs(team, DopEnemyHeatState.Heated), .3f)
        {
            Pages = [(9210, HudPart.Partner), (9211, HudPart.Heat)],
            Part = HudPart.Cards,
            Prepare = static team =>
            {
                Fill(team);
                // His partner may have been faster.
                if (!GiantIs(team, DopEnemyHeatState.Heated))
                    team.battle.enemyTeam.status.ResetDopEnemyHeat();
            },
        },
        new(9221, static team => GiantIs(team, DopEnemyHeatState.Heated), .5f)
        {
            Pages = [(9220, HudPart.Heat)],
            Prepare = static team =>
            {
                team.battle.enemyTeam.status.SubDopEnemyHeat(float.MinValue);
                team.battle.enemyTeam.status.SetDopEnemyHeatState(DopEnemyHeatState.Inflamed);
            },
        },
    ];

    /// <summary>Whom the giant goes for, and how one draws him away from the other.</summary>
    public static readonly Lesson[] Targets =
    [
        new(9214, 1, Counter.DopProvocation)
        {
            Pages = [(9213, HudPart.Partner)],
            Part = HudPart.Taunt,
            Prepare = static team => team.status.SetDopCoolTime(DopAction.Provocation, 0),
        },
        new(9216, 1, Counter.DopCover)
        {
            Part = HudPart.Partner,
            Sparring = static team => new Sparring(team.SubTeam!, isMet: false),
            Prepare = static team => team.status.SetDopCoolTime(DopAction.Cover, 0),
        },
    ];

    /// <summary>What only two can do: hold him for each other, and rush at him together.</summary>
    public static readonly Lesson[] Holds =
    [
        new(9218, 1, Counter.DopDokabakiFinish)
        {
            Pages = [(9217, HudPart.Heat)],
            Part = HudPart.Cards,
            Prepare = Strikes,
            Sparring = static team => new Sparring(team, isMet: true),
        },
        new(9219, 1, Counter.DopDokabakiFinish)
        {
            Part = HudPart.Cards,
            Sparring = static team => new Sparring(team.SubTeam!, isMet: true),
            Prepare = Strikes,
            Opening = static battle => battle.sequenceManager.currentDopDokabakiInfo != null,
        },
        finisher with
        {
            Pages = [(9215, HudPart.Partner)],
        },
    ];

    private readonly BattleScene scene;
    private readonly IReadOnlyList<Lesson> lessons;
    private readonly Action? onTaught;
    private readonly bool isFirst;
    private readonly List<Lesson> missed = [];
    private IPhaseInputSource? opponent,
        partner;
    private bool isSaid,
        isBegun;

    private BattleCoach(BattleScene scene, IReadOnlyList<Lesson> lessons, Action? onTaught, bool isFirst) =>
        (this.scene, this.lessons, this.onTaught, this.isFirst) = (scene, lessons, onTaught, isFirst);

    private BattleManager Battle => scene.Ring!.Battle;
    private bool IsFighting => Battle.currentFlowRole == FlowRole.Round;

    /// <summary>Nothing has the picture for itself: no great attack, and nobody who has just been felled.</summary>
    private bool IsFree => scene.Hud.IsHandShown && !Battle.enemyTeam.IsActiveCharaOut;

    /// <summary>Made for its lessons: it waits for each of them, and begins anew with all of them.</summary>
    private bool IsSchool => onTaught != null;

    /// <summary>Somebody has fallen, and nobody comes in for him.</summary>
    private bool IsOver =>
        !IsFighting && Battle is not { currentFlowRole: > FlowRole.Round and < FlowRole.Finish, battleResult: Result.Undecided };

    /// <summary>
    /// The very first fight, for <see cref="BattleOrder.OnBegin"/>. Nobody loses it, nobody is kept in it, and the Finisher ends it.
    /// </summary>
    public static void Join(BattleScene scene) => scene.content.Add(new BattleCoach(scene, Hands, onTaught: null, isFirst: true));

    /// <param name="onTaught">Called after the last lesson, in place of a fight to the end.</param>
    public static void Join(BattleScene scene, IReadOnlyList<Lesson> lessons, Action? onTaught = null) =>
        scene.content.Add(new BattleCoach(scene, lessons, onTaught, isFirst: false));

    protected override void OnStart() => Run(Teach());

    /// <summary>The lessons of a story's fight, after those that the one before was too short for, or has taught in vain.</summary>
    public static IReadOnlyList<Lesson> With(IReadOnlyList<Lesson> lessons)
    {
        var left = UserDataRoot.Instance.localSaveData.lessonsLeft.Ids;
        return
        [
            .. new[] { Hands, Cards, Tricks }
                .SelectMany(static all => all)
                .SelectMany(static lesson => new[] { lesson, lesson.Repeated })
                .DistinctBy(static lesson => lesson.Words)
                .Where(old => left.Contains(old.Words) && lessons.All(lesson => lesson.Repeated.Words != old.Repeated.Words)),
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

    /// <summary>He knows it all already.</summary>
    public void Pass()
    {
        Dismiss();
        onTaught?.Invoke();
    }

    /// <summary>Whoever had to watch may act again. After a fight the screen itself decides that.</summary>
    private void FreeHands()
    {
        if (IsFighting)
            scene.Hud.Hands.IsOff = false;
    }

    private void Free()
    {
        FreeHands();
        HideGuide();
        Battle.SetPause(false, PauseFlag.All, PauseOwner.Guide);
        LimitTo(Trigger.Flag.All);
        Protect(false);
        Battle.enemyTeam.status.onChangeStatus -= Harden;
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
        if (isFirst)
        {
            LetFeel(Felt);
            enemy.status.onChangeStatus += Harden;
        }
        yield return Wait.Until(() => IsFighting);
        Leave([]);
        foreach (var (i, lesson) in lessons.Index())
        {
            yield return Wait.Seconds(i > 0 && !isFirst && !IsSchool ? Breath : Rest);
            // Great attacks have the picture for themselves.
            yield return Wait.Until(() => IsOver || (IsFighting && IsFree));
            isBegun = false;
            if (!IsOver)
                yield return Teach(lesson, player);
            if (!IsOver)
                continue;
            missed.AddRange(lessons.Skip(isBegun ? i + 1 : i));
            break;
        }
        Leave(missed);
        if (isFirst)
            yield return Decide(player);
        Free();
        if (!IsFighting || !IsSchool)
            yield break;
        // The last words fall while they fight already.
        Say(PracticeOver);
        yield return Wait.Seconds(FarewellSeconds);
        HideGuide();
        onTaught!();
    }

    private IEnumerator Teach(Lesson lesson, TeamManager player)
    {
        lesson.Prepare?.Invoke(player);
        if (lesson.IsKnown?.Invoke(player) == true)
            yield break;
        Play(null, partner);
        yield return Explain(lesson.Pages);
        if (lesson.Sparring?.Invoke(player) is { } sparring)
            Play(sparring, sparring);
        else
            Play(lesson.IsAttacked ? opponent : null, partner);
        if (lesson.Opening is { } opening)
            yield return Watch(opening);
        yield return Learn(lesson, player);
        if (!isFirst && !IsSchool)
            Play(opponent, partner);
    }

    /// <summary>
    /// The end of the first fight. For a while both fight as they like, and a pennant comes with every breath. Then the Finisher is
    /// the player's; whoever does not take it sees it all the same.
    /// </summary>
    private IEnumerator Decide(TeamManager player)
    {
        Play(opponent, partner);
        Say(Farewell);
        yield return Wait.Seconds(FarewellSeconds);
        HideGuide();
        while (!IsOver && player.status.GainRisingRushBallAtRandom(1))
            yield return Wait.Seconds(PennantSeconds);
        Battle.enemyTeam.status.isImmortal = false;
        Battle.enemyTeam.status.onChangeStatus -= Harden;
        LetFeel(1);
        while (!IsOver)
        {
            yield return Wait.Until(() => IsOver || (IsFighting && scene.Hud.IsHandShown));
            Play(null, partner);
            (Battle.comboModeManager.isResultControl, Battle.comboModeManager.successPercentage) = (true, [100, 100, 100, 100]);
            yield return Teach(finisher, player);
            player.OnStartRisingRush();
            yield return Wait.Seconds(FarewellSeconds);
        }
    }

    /// <summary>The first opponent feels every blow, and the less the nearer he is to his end: only the Finisher brings him down.</summary>
    private void Harden(SChangeStatusEvent change)
    {
        if (change.type == SChangeStatusEvent.Type.Health && change.after < change.before)
            LetFeel(
                Felt
                    * Math.Max(
                        LeastFelt,
                        (Battle.enemyTeam.status.activeCharaVarStatusRef.healthRate - LeftForFinisher) / (1 - LeftForFinisher)
                    )
            );
    }

    /// <param name="share">Of what a blow would do. The figures over the fight say the same as his health.</param>
    private void LetFeel(float share)
    {
        var enemy = Battle.enemyTeam;
        enemy.status.BaseOf(enemy.activeCharaIndex).status.receivingDamageAdjustmentCoef = new SPermyriad(share);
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
            yield return TutorialFunction.PlayNaviAndMask(words, PositionType.Center, () => PlaceOf(about));
        // What has turned the last page is neither a blow nor a try: the finger leaves first.
        var input = InputQueue.Of(World);
        yield return Wait.Until(() => input.Touches.Count == 0);
        yield return null;
        Battle.SetPause(false, PauseFlag.All, PauseOwner.Guide);
    }

    /// <summary>Nothing that he has begun before comes in between.</summary>
    private IEnumerator Watch(Func<BattleManager, bool> isOpen)
    {
        Battle.playerTeam.arts.CancelReservation();
        scene.Hud.Hands.IsOff = true;
        for (var left = Patience; IsFighting && !isOpen(Battle) && left > 0; left -= World.Clock.Delta)
            yield return null;
        FreeHands();
    }

    private IEnumerator Learn(Lesson lesson, TeamManager player)
    {
        var (before, done, waited, spent, read, turn) = (lesson.CountOf(player), 0f, 0f, 0f, 0f, lesson.Turn);
        // Each attack is a try to get out of its way. The second one is announced in other words.
        var (isAnswered, tries, tried) = (false, 0, 0f);
        player.onReceiveTriggerRequest += Answer;
        while (!IsOver && !IsLearnt())
        {
            var isComing = !lesson.IsAttacked || Threat.CanBeEvaded(player);
            isAnswered &= isComing;
            if (tries > 0 && isComing && !isAnswered)
            {
                if (lesson.IsRepeated && !IsSchool)
                    break;
                (lesson, tries) = (lesson.Repeated, 0);
            }
            var isShown = isComing && !isAnswered && IsFree;
            // A calm drag to the side means the same.
            if (lesson.IsAttacked && isComing && !isAnswered && MathF.Abs(player.requestMove.X) > MathF.Abs(player.requestMove.Y))
                scene.Hud.Hands.Controller.OnFlick(player.requestMove);
            if (lesson.IsAttacked)
                WaitForStep(isShown);
            // The hint comes and goes with what it speaks about.
            if (isSaid != isShown)
            {
                if (isSaid)
                    HideGuide();
                else
                    Say(lesson.Words, lesson.Part == null ? null : () => PlaceOf(lesson), lesson.Gesture);
            }
            yield return null;
            lesson.Meanwhile?.Invoke(player);
            if (turn is { } next && next.IsSeen(Battle))
            {
                turn = null;
                HideGuide();
                yield return Explain(next.Pages);
            }
            var seconds = World.Clock.Delta;
            if (lesson.IsDoing(player))
                done += seconds;
            waited += seconds;
            read += isSaid ? seconds : 0;
            // What cannot be seen yet, as nobody attacks, may take longer.
            spent += isSaid ? seconds : seconds / 2;
            tried = isSaid ? tried + seconds : 0;
            if (lesson.IsAttacked && tried > Longest && !IsSchool)
                EndTry();
            else if (spent > (lesson.IsAttacked ? Tries : 1) * Longest && !IsSchool)
                break;
            if (waited < Patience)
                continue;
            // Nothing that he has used up meanwhile may keep him from it.
            waited = 0;
            lesson.Prepare?.Invoke(player);
        }
        player.onReceiveTriggerRequest -= Answer;
        WaitForStep(false);
        HideGuide();
        isBegun = read >= ReadSeconds || IsLearnt();
        if (isBegun && !IsLearnt() && !lesson.IsRepeated)
            missed.Add(lesson.Repeated);
        else if (!isBegun && !IsOver)
            missed.Add(lesson);

        bool IsLearnt() => lesson.Times > 0 ? lesson.CountOf(player) - before >= lesson.Times : done >= lesson.Seconds;

        // Other touches would be done first, and he would be hit.
        void WaitForStep(bool isWaiting)
        {
            Battle.SetPause(isWaiting, PauseFlag.Battle, PauseOwner.Guide);
            LimitTo(isWaiting ? Trigger.Flag.LeftStep | Trigger.Flag.RightStep : Trigger.Flag.All);
        }

        void Answer(Trigger.Type trigger)
        {
            if (lesson.IsAttacked && trigger is Trigger.Type.LeftStep or Trigger.Type.RightStep)
                EndTry();
        }

        // Whatever comes of it: the blow falls now. What he has tried before would come first.
        void EndTry()
        {
            (isAnswered, tried) = (true, 0);
            tries++;
            player.arts.CancelReservation();
        }
    }

    private float Longest => isFirst ? FirstSeconds : LessonSeconds;

    /// <summary>What the player's hands can do now. Where not everything goes, abilities rest too.</summary>
    private void LimitTo(Trigger.Flag triggers) =>
        (Battle.playerTeam.status.varTeamStatus.triggerMaskFlag, Battle.playerTeam.canReserveMainAbility) = (
            triggers,
            triggers == Trigger.Flag.All
        );

    private void Protect(bool isOn)
    {
        foreach (var team in Battle.Players())
            team.status.isImmortal = isOn || isFirst;
        // Whoever is beaten falls, and the lesson goes on with the next one. The first opponent waits for the Finisher.
        Battle.enemyTeam.status.isImmortal = isOn && (isFirst || IsSchool);
        Battle.isTimeStop = isOn && IsSchool;
        Battle.dokabakiManager.forceResult = isOn ? DokabakiManager.ForceResult.WIN : DokabakiManager.ForceResult.OFF;
    }

    private void Say(int words, Func<RectTransform?>? place = null, Gesture gesture = Gesture.Point)
    {
        var mask = GeneralRoot.Instance.uiTutorial;
        mask.Show();
        mask.navi.Show(PositionType.Hint);
        mask.navi.UpdateTextMessage(words);
        mask.Point(place, gesture);
        (isSaid, scene.Hud.Hint) = (true, mask.navi.group.Owner);
    }

    private RectTransform? PlaceOf(Lesson lesson) => lesson.Card is { } kind ? scene.Hud.PlaceOf(kind)?.Rect : PlaceOf(lesson.Part);

    /// <summary>Nowhere while he holds the giant himself, as the display steps aside then.</summary>
    private RectTransform? PlaceOf(HudPart? part) =>
        part is { } wanted && Battle.sequenceManager.currentDopDokabakiInfo?.holder.team != Battle.playerTeam
            ? scene.Hud.Parts[wanted].Rect
            : null;

    private void HideGuide()
    {
        isSaid = false;
        if (scene.Hud is { } hud)
            hud.Hint = null;
        if (GeneralRoot.IsExist)
            GeneralRoot.Instance.uiTutorial.Hide();
    }

    private static bool GiantIs(TeamManager team, DopEnemyHeatState state) =>
        team.battle.enemyTeam.status.varDopTeamStatus is { heatState: var now } && now == state;

    private static void Fill(TeamManager team) => team.status.AddEnergy(float.MaxValue);

    /// <summary>A gauge that fills by itself would not show what holding does.</summary>
    private static void StayEmpty(TeamManager team)
    {
        const float most = 20;
        if (!team.status.isCharging && team.status.varTeamStatus.energy > most)
            team.status.AddEnergy(most - team.status.varTeamStatus.energy);
    }

    /// <summary>A card of this kind in his hand, and the energy for it.</summary>
    private static void Hold(TeamManager team, ArtsType type)
    {
        Fill(team);
        if (HandOf(team) is [var (slot, _), ..] hand && hand.All(card => card.Type != type))
            team.status.DisguiseArtsCardHand(slot, type);
    }

    /// <summary>Nothing but strikes in his hand, and the energy for them.</summary>
    private static void Strikes(TeamManager team)
    {
        Fill(team);
        foreach (var (slot, type) in HandOf(team))
            if (type != ArtsType.Strike)
                team.status.DisguiseArtsCardHand(slot, ArtsType.Strike);
    }

    private static (int Slot, ArtsType Type)[] HandOf(TeamManager team) =>
        [
            .. Enumerable
                .Range(0, team.status.varTeamStatus.artsCardHandIndexes.Length)
                .Select(slot => (slot, team.status.GetArtsCardHand(slot).type))
                .Where(static card => card.type != ArtsType._Invalid),
        ];
}
