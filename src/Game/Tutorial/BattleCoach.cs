using Vortan.Battle.Btl;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Game.Battle;

namespace Vortan.Game.Tutorial;

/// <summary>
/// Teaches a first player his hands in a real fight, one thing at a time. Until he has tried everything, the opponent only
/// stands there, and nobody can go down.
/// </summary>
public sealed class BattleCoach : Component
{
    private const float Height = 536, Size = .72f, Rest = .5f, Patience = 15, FarewellSeconds = 3;
    private const int Farewell = 800;

    /// <param name="IsDoing">He does it now.</param>
    /// <param name="Seconds">For so long it has to be seen.</param>
    public sealed record Lesson(int Words, Func<TeamManager, bool> IsDoing, float Seconds)
    {
        /// <summary>Something that the battle counts, so many times, in place of something that can be seen.</summary>
        public Lesson(int words, int times, params Counter[] counters) : this(words, static _ => false, 0)
        {
            Times = times;
            Counters = counters;
        }

        public int Times { get; }
        public IReadOnlyList<Counter> Counters { get; } = [];
        /// <summary>The opponent fights meanwhile.</summary>
        public bool IsAttacked { get; init; }
        /// <summary>Makes sure that it can be tried.</summary>
        public Action<TeamManager>? Prepare { get; init; }
        /// <summary>Has to be waited for.</summary>
        public Func<TeamManager, bool>? IsPossible { get; init; }

        public int CountOf(TeamManager team) => Counters.Sum(counter => team.statsMgr.GetCount(counter));
    }

    /// <summary>Cards in a row, the helping card, and friends who take over.</summary>
    public static readonly Lesson[] Cards =
    [
        new(103, 3, Counter.StrikeArtsStart, Counter.ShotArtsStart, Counter.SpecialArtsStart, Counter.ExtraArtsStart),
        new(902, 1, Counter.CharaChange, Counter.CoverChange),
    ];

    /// <summary>How to get away, and what a fighter can do only now and then.</summary>
    public static readonly Lesson[] Tricks =
    [
        new(600, 1, Counter.SideStep, Counter.DodgeSucceeded) { IsAttacked = true },
        new(1004, 1, Counter.MainAbility) { IsPossible = static team => team.hasMainAbility && team.status.CanUseMainAbility() },
        new(1204, 1, Counter.RisingRushStart) { Prepare = static team => team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls },
    ];

    private static readonly Lesson[] hands =
    [
        new(0, static team => team.requestMove != default, 1),
        new(1, static team => team.status.currentConditionFlag.Has(Condition.NormalAttack), .1f),
        new(501, static team => team.status.isCharging, .7f),
        new(100, static team => team.status.currentConditionFlag.Has(Condition.Arts), .1f),
        new(600, static team => team.status.currentConditionFlag.Has(Condition.Step), .05f),
    ];

    private readonly BattleScene scene;
    private readonly UIMenuMask.Navi navi;
    private readonly IReadOnlyList<Lesson> lessons;

    private BattleCoach(BattleScene scene, UIMenuMask.Navi navi, IReadOnlyList<Lesson> lessons) => (this.scene, this.navi, this.lessons) = (scene, navi, lessons);

    /// <summary>For <see cref="BattleOrder.OnBegin"/>.</summary>
    public static void Join(BattleScene scene) => Join(scene, hands);

    public static void Join(BattleScene scene, IReadOnlyList<Lesson> lessons)
    {
        var bubble = UIMenuMask.Bubble(SceneRoot.Instance.Ui, out var navi);
        bubble.SetParent(scene.content, keepWorld: false);
        bubble.Add(new BattleCoach(scene, navi, lessons));
    }

    protected override void OnStart()
    {
        navi.group.BlocksTouches = false;
        Owner.Transform.LocalScale = new(Size);
        Run(Teach());
    }

    private IEnumerator Teach()
    {
        yield return Wait.Until(() => scene.Ring is { Session: not null });
        var battle = scene.Ring!.Battle;
        var (player, enemy, opponent) = (battle.playerTeam, battle.enemyTeam, battle.enemyTeam.inputSource);
        enemy.inputSource = null;
        player.status.isImmortal = enemy.status.isImmortal = true;
        yield return Wait.Until(() => IsFighting);
        foreach (var lesson in lessons)
        {
            yield return Wait.Seconds(Rest);
            lesson.Prepare?.Invoke(player);
            for (var time = 0f; lesson.IsPossible?.Invoke(player) == false && time < Patience && IsFighting; time += World.Clock.Delta) yield return null;
            if (lesson.IsPossible?.Invoke(player) == false) continue;
            enemy.inputSource = lesson.IsAttacked ? opponent : null;
            Say(lesson.Words);
            var before = lesson.CountOf(player);
            bool IsLearnt(float done) => lesson.Times > 0 ? lesson.CountOf(player) - before >= lesson.Times : done >= lesson.Seconds;
            // Who would rather do something else has seen it at least.
            for (float done = 0, time = 0; !IsLearnt(done) && time < Patience && IsFighting; time += World.Clock.Delta)
            {
                if (lesson.IsDoing(player)) done += World.Clock.Delta;
                yield return null;
            }
            navi.Hide();
            if (!IsFighting) break;
        }
        player.status.isImmortal = enemy.status.isImmortal = false;
        enemy.inputSource = opponent;
        if (!IsFighting) yield break;
        Say(Farewell);
        yield return Wait.Seconds(FarewellSeconds);
        navi.Hide();
    }

    private bool IsFighting => scene.Ring!.Battle.currentFlowRole == FlowRole.Round;

    private void Say(int words)
    {
        navi.Show(UIMenuMask.Navi.PositionType.Up);
        Owner.Rect.AnchoredPosition = new(0, Height);
        navi.UpdateTextMessage(words);
    }
}
