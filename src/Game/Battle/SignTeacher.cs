using Vortan.Battle.Btl;
using Vortan.Data.Save;

namespace Vortan.Game.Battle;

/// <summary>
/// Tells what a sign means while the player sees it: one in each fight, each of them once, and none that he has understood by himself.
/// Remembers which he has met, for the page that explains them.
/// </summary>
public sealed class SignTeacher : Component
{
    /// <summary>Seconds in which he looks at whom he meets, and at his cards.</summary>
    private const float Settles = 2;

    private readonly BattleScene scene;
    private float seen;
    private bool hasTold;

    private SignTeacher(BattleScene scene) => this.scene = scene;

    /// <summary>For <see cref="BattleOrder.OnBegin"/>.</summary>
    public static void Join(BattleScene scene) => scene.content.Add(new SignTeacher(scene));

    private static LocalSaveData.ToldTips Told => UserDataRoot.Instance.localSaveData.toldTips;

    /// <summary>Those that he has met, for whoever has forgotten what they mean.</summary>
    public static IEnumerable<FightSign> Met => FightSign.All.Where(static sign => Told.IsTold(sign.Name.Id));

    protected override void OnUpdate()
    {
        if (scene.Ring is not { Session: not null } ring || ring.Battle is not { currentFlowRole: FlowRole.Round, playerTeam: var player })
            return;
        // A clash explains itself, and is enough for one fight.
        hasTold |= ring.Battle.dokabakiManager.isActive;
        // Nobody learns from watching, nor reads two things at a time.
        if (player.inputSource != null || !scene.Hud.IsHandShown || ring.Camera.HasGoals)
            return;
        foreach (var sign in FightSign.All)
        {
            if (!Told.IsTold(sign.Name.Id) && sign.IsSeen(player))
                Told.Add(sign.Name.Id);
            if (!Told.IsTold(sign.Words.Id) && sign.Ways.Any(way => player.statsMgr.GetCount(way) > 0))
                Told.Add(sign.Words.Id);
        }
        seen += World.Clock.Delta;
        if (hasTold || seen < Settles)
            return;
        var next = FightSign.All.FirstOrDefault(sign => !Told.IsTold(sign.Words.Id) && (sign.IsAhead(player) || sign.IsSeen(player)));
        if (next?.IsSeen(player) != true)
            return;
        hasTold = true;
        Told.Add(next.Words.Id);
        scene.Hud.Happenings.Teach(Words.Of(World, next.Words), next.Look());
    }
}
