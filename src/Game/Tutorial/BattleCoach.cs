/*
 * Leads the player through a list of lessons inside a running battle and then waits for the
 * Finisher. Join adds the component to the scene, OnStart runs Teach, and Teach plays each Lesson
 * until it is done or its time is up. Meanwhile it changes the battle itself: immortality, the
 * clock, the opponent's input, the pause and the triggers allowed. Free and HideGuide undo the
 * part that belongs to a single lesson, and Dismiss undoes the rest as well when OnUpdate finds
 * that the player's team has got an input source of its own.
 */
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Opponents;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Game.Battle;
using Gesture = Vortan.Game.Tutorial.UIMenuMask.Gesture;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;

namespace Vortan.Game.Tutorial;

/// <summary>
/// Teaches one thing after the other in the first fights. The opponent stands still meanwhile, nobody can fall, and the Finisher ends it.
/// AUTO ends the lessons.
/// </summary>
public sealed class BattleCoach : Component
{
    private const int PraiseSound = 801;

    /// <summary>Seconds after which a lesson that nobody follows is over.</summary>
    private const float Longest = 40;

    /// <param name="Words">What to do.</param>
    /// <param name="Ways">The battle counts when it was done.</param>
    public sealed record Lesson(int Words, params Counter[] Ways)
    {
        /// <summary>The hand points there.</summary>
        public HudPart? Part { get; init; }
        public Gesture Gesture { get; init; }

        /// <summary>Something else than what the battle counts.</summary>
        public Func<TeamManager, bool>? IsDone { get; init; }

        /// <summary>The opponent attacks, and everything waits for a step aside.</summary>
        public bool IsDodge { get; init; }

        /// <summary>Gives the player what it takes.</summary>
        public Action<TeamManager>? Prepare { get; init; }

        /// <summary>
        /// Several ways add up, so any one of them raises the count. Without ways the sum stays 0,
        /// and such a lesson needs IsDone to end before its time is up.
        /// </summary>
        public int CountOf(TeamManager team) => Ways.Sum(way => team.statsMgr.GetCount(way));
    }

    /// <summary>The first fight.</summary>
    public static readonly Lesson[] Hands =
    [
        new(100, Counter.StrikeArtsStart, Counter.ShotArtsStart, Counter.SpecialArtsStart, Counter.ExtraArtsStart)
        {
            // Prepare runs again in each frame in which the lesson is shown, so energy that is
            // spent comes back until the lesson ends.
            Part = HudPart.Cards,
            Prepare = static team => team.status.AddEnergy(float.MaxValue),
        },
        new(600, Counter.DodgeSucceeded) { Gesture = Gesture.Swipe, IsDodge = true },
        new(700, Counter.NormalAttackStart),
    ];

    private static readonly Lesson finisher = new(1204, Counter.RisingRushStart)
    {
        Part = HudPart.Finisher,
        Prepare = static team => team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls,
    };

    /// <summary>Two against a giant.</summary>
    public static readonly Lesson[] Pair =
    [
        new(9212)
        {
            // No counter is listed here, so IsDone alone decides.
            Part = HudPart.Cards,
            IsDone = static team => !team.battle.enemyTeam.status.IsDopEnemyHeatState(DopEnemyHeatState.Heated),
            Prepare = static team => team.status.AddEnergy(float.MaxValue),
        },
        new(9214, Counter.DopProvocation, Counter.DopCover)
        {
            Part = HudPart.Taunt,
            Prepare = static team => team.status.SetDopCoolTime(DopAction.Provocation, 0),
        },
    ];

    private readonly BattleScene scene;
    private readonly IReadOnlyList<Lesson> lessons;
    /// <summary>
    /// The input that the enemy had before the lessons. It is null until Teach has found the
    /// session.
    /// </summary>
    private IPhaseInputSource? opponent;
    /// <summary>
    /// Keeps OnUpdate from dismissing again in every later frame.
    /// </summary>
    private bool isEnded;

    private BattleCoach(BattleScene scene, IReadOnlyList<Lesson> lessons) => (this.scene, this.lessons) = (scene, lessons);

    /// <summary>
    /// Only to be used once the scene has its ring. OnUpdate checks for it, and Teach waits for it.
    /// </summary>
    private BattleManager Battle => scene.Ring!.Battle;
    private bool IsOver => Battle.currentFlowRole > FlowRole.Round;

    /// <summary>For <see cref="BattleOrder.OnBegin"/>.</summary>
    public static void Join(BattleScene scene) => Join(scene, Hands);

    public static void JoinPair(BattleScene scene) => Join(scene, Pair);

    public static void Join(BattleScene scene, IReadOnlyList<Lesson> lessons) => scene.content.Add(new BattleCoach(scene, lessons));

    protected override void OnStart() => Run(Teach());

    protected override void OnUpdate()
    {
        // During the lessons the player's team has no input source, since the player acts by hand.
        // One that appears means that something else now plays for him.
        if (
            !isEnded
            && scene.Ring is { Session: not null }
            && Battle is { currentFlowRole: FlowRole.Round, playerTeam.inputSource: not null }
        )
            Dismiss();
    }

    protected override void OnDestroy() => HideGuide();

    /// <summary>From here on it is a fight like any other, except that the player cannot lose it.</summary>
    public void Dismiss()
    {
        // The coroutine has to stop first, or it could pause the fight or swap the opponent's
        // input again after the lines below have undone that.
        StopAll();
        isEnded = true;
        HideGuide();
        Free();
        Battle.isTimeStop = Battle.enemyTeam.status.isImmortal = false;
        // If Teach hasn't stored the opponent's input yet, the enemy keeps what it has.
        Battle.enemyTeam.inputSource = opponent ?? Battle.enemyTeam.inputSource;
    }

    private IEnumerator Teach()
    {
        yield return Wait.Until(() => scene.Ring is { Session: not null });
        var (player, enemy, rush) = (Battle.playerTeam, Battle.enemyTeam, Battle.comboModeManager);
        opponent = enemy.inputSource;
        // Both sides are immortal here. The enemy loses this when the Finisher starts or on
        // Dismiss; the player's team keeps it.
        foreach (var team in Battle.Sides())
            team.status.isImmortal = true;
        yield return Wait.Until(() => Battle.currentFlowRole == FlowRole.Round);
        Battle.isTimeStop = true;
        foreach (var lesson in lessons)
        {
            // A giant goes on, or there would be nothing to cool.
            enemy.inputSource = Battle.IsDopMode ? opponent : null;
            yield return Teach(lesson, player);
        }
        enemy.inputSource = opponent;
        (rush.isResultControl, rush.successPercentage) = (true, [100, 100, 100, 100]);
        // Until this is called the enemy can't fall, so no other blow ends the fight early. Health
        // is only ever lowered: 5000 becomes 2, while 1 stays 1.
        rush.onActivateComboMode += _ =>
        {
            enemy.status.isImmortal = false;
            enemy.status.activeCharaVarStatusRef.health = Math.Min(enemy.status.activeCharaVarStatusRef.health, 2);
        };
        // If the Finisher was started and the fight still goes on, the lesson begins again with a
        // fresh count.
        while (!IsOver)
            yield return Teach(finisher, player);
    }

    private IEnumerator Teach(Lesson lesson, TeamManager player)
    {
        // What was done before the lesson doesn't count: with 2 at the start, it takes a third
        // time.
        var (before, spent, isDone) = (lesson.CountOf(player), 0f, false);
        // The Finisher's lesson has no time limit, as nothing else is left to end the fight.
        while (!IsOver && !isDone && (spent < Longest || lesson == finisher))
        {
            var isTime = scene.Hud.IsHandShown && !Battle.IsContestActive;
            // The operator &= always evaluates its right side, so HoldBlow runs in every frame of
            // this lesson, even while the hand is hidden, and keeps the pause up to date.
            if (lesson.IsDodge)
                isTime &= HoldBlow(player);
            else if (isTime)
                lesson.Prepare?.Invoke(player);
            // The hint is put up once and then left alone. It goes when the moment has passed and
            // returns with the next one.
            if (isTime && !scene.Hud.HasHint)
                Say(lesson);
            else if (!isTime)
                HideGuide();
            yield return null;
            spent += World.Clock.Delta;
            // IsDone, when given, replaces the counters; the comparison belongs to the part after
            // ?? only.
            isDone = lesson.IsDone?.Invoke(player) ?? lesson.CountOf(player) > before;
        }
        // Needed after a lesson that ran out of time too, because the pause and the limit on
        // triggers would otherwise stay on.
        HideGuide();
        Free();
        if (!isDone || lesson == finisher)
            yield break;
        scene.Hud.Announce(Words.Of(World, Texts.Trl.WellDone));
        World.FindService<ISystemSound>()?.Play(PraiseSound);
        yield return Wait.Seconds(1);
    }

    /// <summary>The opponent attacks, and the fight rests until the player steps aside.</summary>
    /// <returns>It rests now.</returns>
    private bool HoldBlow(TeamManager player)
    {
        player.LimitTo(Trigger.Flag.LeftStep | Trigger.Flag.RightStep);
        // Outside the fight against a giant, Teach has taken the opponent's input away, and
        // without one there would be no attack to avoid. The loop over the lessons sets the input
        // anew afterwards.
        Battle.enemyTeam.inputSource ??= new Sparring(player, isMet: false);
        var isHeld =
            Battle.enemyTeam.status.currentConditionFlag.Has(Condition.AttackWarning) && player.status.CanSpendVanish() && !hasStepped;
        // Spending a negative amount gives it back, so that the step is affordable when the blow
        // comes.
        if (!isHeld)
            player.status.SpendVanish(-100);
        // Stays set as long as the same warning lasts, so the fight isn't stopped twice for one
        // blow. When the warning ends it is cleared, and the next attack can be held again.
        hasStepped &= Battle.enemyTeam.status.currentConditionFlag.Has(Condition.AttackWarning);
        // Must come before SetPause: only in the first frame of a hold is the guide's pause not
        // yet on, and so OnStep is added once and not in every frame.
        if (isHeld && !Battle.IsPausedBy(PauseOwner.Guide))
            player.onReceiveTriggerRequest += OnStep;
        Battle.SetPause(isHeld, PauseFlag.Battle, PauseOwner.Guide);
        return isHeld;
    }

    private bool hasStepped;

    private void OnStep(Trigger.Type trigger)
    {
        // The pause isn't lifted here but by the next HoldBlow, which sees the flag.
        hasStepped = true;
        Battle.playerTeam.onReceiveTriggerRequest -= OnStep;
    }

    private void Free()
    {
        // Also called when no blow is held; removing a handler that isn't there does nothing.
        Battle.playerTeam.onReceiveTriggerRequest -= OnStep;
        Battle.SetPause(false, PauseFlag.All, PauseOwner.Guide);
        Battle.playerTeam.LimitTo(Trigger.Flag.All);
    }

    private void Say(Lesson lesson)
    {
        var mask = GeneralRoot.Instance.uiTutorial;
        mask.Show();
        mask.navi.Show(PositionType.Hint);
        mask.navi.UpdateTextMessage(lesson.Words);
        // The position is passed as a function, so it can be read again if the part moves. Lessons
        // without a part pass null and rely on the gesture.
        mask.Point(lesson.Part is { } part ? () => scene.Hud.Parts[part].Rect : null, lesson.Gesture);
        scene.Hud.HasHint = true;
    }

    private void HideGuide()
    {
        // Leaves the guide alone unless a hint is up, which makes repeated calls harmless.
        // OnDestroy comes through here as well, when the general root may already be gone, hence
        // the check below.
        if (scene.Hud is not { HasHint: true } hud)
            return;
        hud.HasHint = false;
        if (GeneralRoot.IsExist)
            GeneralRoot.Instance.uiTutorial.Hide();
    }
}
