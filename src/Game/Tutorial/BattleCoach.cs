using Vortan.Battle.Btl;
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
    private sealed record Lesson(int Words, Func<TeamManager, bool> IsDoing, float Seconds);

    private static readonly Lesson[] lessons =
    [
        new(0, static team => team.requestMove != default, 1),
        new(1, static team => team.status.currentConditionFlag.Has(Condition.NormalAttack), .1f),
        new(501, static team => team.status.isCharging, .7f),
        new(100, static team => team.status.currentConditionFlag.Has(Condition.Arts), .1f),
        new(600, static team => team.status.currentConditionFlag.Has(Condition.Step), .05f),
    ];

    private readonly BattleScene scene;
    private readonly UIMenuMask.Navi navi;

    private BattleCoach(BattleScene scene, UIMenuMask.Navi navi) => (this.scene, this.navi) = (scene, navi);

    /// <summary>For <see cref="BattleOrder.OnBegin"/>.</summary>
    public static void Join(BattleScene scene)
    {
        var bubble = UIMenuMask.Bubble(SceneRoot.Instance.Ui, out var navi);
        bubble.SetParent(scene.content, keepWorld: false);
        bubble.Add(new BattleCoach(scene, navi));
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
            Say(lesson.Words);
            // Who would rather do something else has seen it at least.
            for (float done = 0, time = 0; done < lesson.Seconds && time < Patience && IsFighting; time += World.Clock.Delta)
            {
                if (lesson.IsDoing(player)) done += World.Clock.Delta;
                yield return null;
            }
            navi.Hide();
            if (!IsFighting) yield break;
        }
        Say(Farewell);
        player.status.isImmortal = enemy.status.isImmortal = false;
        enemy.inputSource = opponent;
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
