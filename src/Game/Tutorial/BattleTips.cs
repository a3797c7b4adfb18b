using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Data.Save;
using Vortan.Game.Battle;

namespace Vortan.Game.Tutorial;

/// <summary>
/// Tells in one line what would help at this very moment, while the fight goes on: one thing in a fight, each of them once, and nothing
/// that the player has found out by himself.
/// </summary>
public sealed class BattleTips : Component
{
    /// <summary>Seconds in which he looks at whom he meets.</summary>
    private const float Settles = 6;
    private const float Hurt = .5f,
        Fresh = .8f;

    /// <param name="Words">The guide's, though he is not to be seen.</param>
    /// <param name="Ways">Whoever has done it needs no words.</param>
    private sealed record Tip(int Words, Func<TeamManager, bool> IsTime, params Counter[] Ways);

    private static readonly Tip[] all =
    [
        new(902, HasFresherFriend, Counter.CharaChange, Counter.CoverChange),
        new(1004, static team => team.hasMainAbility && team.status.CanUseMainAbility(), Counter.MainAbility),
        new(302, static team => Holds(team, ArtsType.Special), Counter.SpecialArtsStart),
        new(1401, static team => Holds(team, ArtsType.Extra), Counter.ExtraArtsStart),
    ];

    /// <summary>What hands can do besides touching cards. It is short, and one thing in a fight may follow.</summary>
    private sealed record Gesture(TextId Words, TextId WithKeys, Func<TeamManager, bool> IsTime, params Counter[] Ways);

    private static readonly Gesture[] gestures =
    [
        new(Texts.Btl.TapStrikes, Texts.Btl.TapStrikesKeys, static team => !HasCard(team), Counter.NormalAttackStart),
        new(Texts.Btl.DragWalks, Texts.Btl.DragWalksKeys, Threat.MeetsGuard, Counter.SideMove, Counter.FrontMove, Counter.BackMove),
    ];

    private const float GestureSettles = 2,
        BetweenGestures = 20;

    private readonly BattleScene scene;
    private float seen,
        gestureFrom = GestureSettles;
    private bool hasTold;

    private BattleTips(BattleScene scene) => this.scene = scene;

    /// <summary>For <see cref="BattleOrder.OnBegin"/>.</summary>
    public static void Join(BattleScene scene) => scene.content.Add(new BattleTips(scene));

    protected override void OnUpdate()
    {
        if (scene.Ring is not { Session: not null } ring || ring.Battle is not { currentFlowRole: FlowRole.Round, playerTeam: var player })
            return;
        var told = UserDataRoot.Instance.localSaveData.toldTips;
        foreach (var tip in all)
            if (!told.IsTold(tip.Words) && tip.Ways.Any(way => player.statsMgr.GetCount(way) > 0))
                told.Add(tip.Words);
        foreach (var gesture in gestures)
            if (!told.IsTold(gesture.Words.Id) && gesture.Ways.Any(way => player.statsMgr.GetCount(way) > 0))
                told.Add(gesture.Words.Id);
        // Nobody learns from watching.
        if (player.inputSource != null || !scene.Hud.IsHandShown)
            return;
        seen += World.Clock.Delta;
        TellOfGesture(player, told);
        if (hasTold || seen < Settles)
            return;
        if (all.FirstOrDefault(tip => !told.IsTold(tip.Words) && tip.IsTime(player)) is not { } now)
            return;
        told.Add(now.Words);
        scene.Hud.Happenings.Advise(Words.Of(World, Kind.TRL, now.Words));
        hasTold = true;
    }

    private void TellOfGesture(TeamManager player, LocalSaveData.ToldTips told)
    {
        if (seen < gestureFrom || gestures.FirstOrDefault(tip => !told.IsTold(tip.Words.Id) && tip.IsTime(player)) is not { } now)
            return;
        told.Add(now.Words.Id);
        gestureFrom = seen + BetweenGestures;
        scene.Hud.Happenings.Advise(Words.Of(World, KeyCap.HasKeys(World) ? now.WithKeys : now.Words));
    }

    private static bool HasCard(TeamManager team) =>
        team.arts.HasReservedArts()
        || Enumerable.Range(0, team.status.varTeamStatus.artsCardHandIndexes.Length).Any(slot => team.arts.CanReserveSlot(slot));

    private static bool HasFresherFriend(TeamManager team) =>
        team.status.activeCharaVarStatusRef.healthRate < Hurt
        && Enumerable.Range(0, team.charaCount).Any(i => team.CanCharaChange(i) && team.status.varCharaStatus[i].healthRate > Fresh);

    private static bool Holds(TeamManager team, ArtsType type) =>
        team.status.CanReserveEnergy(team.status.GetArtsCost(type))
        && Enumerable
            .Range(0, team.status.varTeamStatus.artsCardHandIndexes.Length)
            .Any(slot => team.status.GetArtsCardHand(slot).type == type);
}
