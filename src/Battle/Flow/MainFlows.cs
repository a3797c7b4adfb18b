using System.Collections;
using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Flow;

/// <summary>Bodies and their action documents must be there before anything begins.</summary>
internal class Flow_Preload(BattleFlow next) : FlowBase(next)
{
    public override FlowRole flowRole => FlowRole.Preload;

    public override void OnStart(BattleManager battle)
    {
        if (battle.replayMode != ReplayMode.Record)
            return;
        battle.recorder?.Clear();
        battle.recorder?.RecordSetting(battle.battleSetting);
    }

    public override IEnumerator OnUpdate(BattleManager battle)
    {
        yield return While(
            () => !battle.field.IsLoaded || !battle.presentation.IsFlowFinished(BattleFlow.Preload),
            "models and actions to load",
            mostSeconds: 60
        );
        if (!battle.field.IsLoaded)
            battle.TerminateByAbort();
    }
}

internal sealed class Flow_Init(BattleFlow next) : FlowBase(next)
{
    /// <summary>Seconds to wait for a peer whose line still answers but who doesn't start the battle.</summary>
    private const float LongestArrival = 30;

    public override FlowRole flowRole => FlowRole.Init;

    public override void OnInit(BattleManager battle)
    {
        if (battle.battleSetting.winLossCondition.conditions == SWinLossCondition.Conditions.SurvivalOpponentImmortal)
            battle.enemyTeam.status.health.isImmortal = true;
    }

    public override IEnumerator OnUpdate(BattleManager battle)
    {
        yield return While(() => IsPeerAwaited(battle), "the other player", LongestArrival);
        if (IsPeerAwaited(battle))
            battle.link?.ForceDisconnect(isLocalCause: false);
        // Whose fault it was is found out first.
        while (IsPeerAwaited(battle))
            yield return null;
    }

    private static bool IsPeerAwaited(BattleManager battle) =>
        battle is { isNetwork: true, isNetworkReady: false, isOpponentDisconnected: false };
}

/// <summary>Practice: the opponent recovers from everything, and the clock ends it in the player's favour.</summary>
internal sealed class Flow_InitTrial(BattleFlow next) : FlowBase(next)
{
    public override FlowRole flowRole => FlowRole.Init;

    public override void OnInit(BattleManager battle)
    {
        battle.battleSetting.winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.ForceWin);
        battle.enemyTeam.status.health.isImmortal = battle.enemyTeam.status.health.isInfiniteHealth = true;
        // Practice shows the whole Finisher.
        battle.comboModeManager.isResultControl = true;
        battle.comboModeManager.successPercentage = [100, 100, 100, 100];
    }
}

/// <summary>A state without work of its own: others act when it is entered.</summary>
internal sealed class Flow_Mark(FlowRole role, BattleFlow next) : FlowBase(next)
{
    public override FlowRole flowRole => role;
}

/// <summary>The player's fighter comes in.</summary>
internal sealed class Flow_IntroAction(BattleFlow next) : FlowBase(next)
{
    private const float Seconds = 2.3333333f;

    public override IEnumerator OnUpdate(BattleManager battle)
    {
        yield return null;
        if (!battle.battleSetting.hasIntroAction)
            yield break;
        battle.playerTeam.activeChara.PlayAction("DemoStart", "", isForce: true);
        battle.presentation.PlayIntro();
        yield return Seconds;
    }
}

/// <summary>
/// The opponents come in instead: the boss, who is the last of the team, and two others behind. A touch ends it, except in Tandem, where
/// both partners watch all of it.
/// </summary>
internal sealed class Flow_BossIntroAction(BattleFlow next) : FlowBase(next)
{
    private enum Position
    {
        Center,
        Left,
        Right,
        _Num,
    }

    private const float Breath = .5f,
        PartnerAside = 1.5f,
        LongestEntrance = 6;

    /// <summary>Each with the way from the boss's place.</summary>
    private readonly List<(IBattleCharacter Character, Vector3 Offset)> opponents = [];
    private bool arePartnersAside;

    public override IEnumerator OnUpdate(BattleManager battle)
    {
        yield return null;
        if (!battle.battleSetting.hasIntroAction)
            yield break;
        MovePartners(battle, isAside: true);
        LineUp(battle);
        var (watcher, boss) = (battle.playerTeam.activeChara, opponents[(int)Position.Center].Character);
        watcher.PlayAction("BossIntroCamera", "", isForce: true);
        boss.PlayAction("BossIntroAction", "", isForce: true);
        yield return Breath;
        battle.presentation.PlayAnnounce(BattleAnnounce.Type.UltimateShowdown);
        yield return Breath;
        var elapsedTime = 0f;
        yield return While(IsShown, "a boss to come in", LongestEntrance);
        battle.presentation.StopAnnounce();
        if (watcher.kelvoEngine.currentLabel != null)
            watcher.PlayAction("", "Out", isForce: true);
        if (!battle.IsDopMode)
            battle.presentation.Silence(boss);

        bool IsShown()
        {
            if (!battle.IsDopMode && battle.presentation.IsFlowFinished(BattleFlow.IntroAction))
                return false;
            return watcher.kelvoEngine.currentLabel switch
            {
                null => watcher.isActionInProgress,
                { name: "Out" } => false,
                { method: not TimelineLabel.Method.Stop } => true,
                _ when battle.IsDopMode => (elapsedTime += BattleManager.TickTime) <= battle.param.waitTimeForDopBossIntro,
                _ => !watcher.kelvoEngine.isHeldByLabel || battle.presentation.IsSpeaking(boss),
            };
        }
    }

    public override void OnEnd(BattleManager battle)
    {
        foreach (var (character, offset) in opponents)
        {
            character.PlayAction(0, 0, isForce: true);
            if (character == battle.enemyTeam.activeChara)
                character.TakePlaceOf(character, -offset);
        }
        opponents.Clear();
        MovePartners(battle, isAside: false);
    }

    private void LineUp(BattleManager battle)
    {
        var (team, offset) = (battle.enemyTeam, battle.param.bossIntroSubCharaOffsetLeft);
        for (var i = team.charaCount - 1; i >= 0 && opponents.Count < (int)Position._Num; i--)
        {
            // The fighter who begins is always among them.
            var character = opponents.Count == (int)Position.Right ? team.activeChara : team.GetCharacter(i)!;
            character.TakePlaceOf(team.activeChara);
            character.active = character.visible = true;
            opponents.Add(
                (
                    character,
                    (Position)opponents.Count switch
                    {
                        Position.Left => offset,
                        Position.Right => offset with { X = -offset.X },
                        _ => default,
                    }
                )
            );
        }
        foreach (var (character, aside) in opponents)
            character.TakePlaceOf(character, aside);
    }

    /// <summary>In Tandem the partners stand side by side meanwhile, on the same sides on both machines.</summary>
    private void MovePartners(BattleManager battle, bool isAside)
    {
        if (battle.playerSubTeam is not { activeChara: var partner } || arePartnersAside == isAside)
            return;
        arePartnersAside = isAside;
        var own = battle.playerTeam.activeChara;
        var way = new Vector3(battle.playerInitiative == isAside ? -PartnerAside : PartnerAside, 0, 0);
        if (isAside)
            partner.TakePlaceOf(own, -way);
        own.TakePlaceOf(own, way);
        if (!isAside)
            battle.field.UpdatePosition(isForcePosition: false);
    }
}

/// <summary>A story scene in the ring. It is skipped after a defeat.</summary>
/// <param name="storyDemoId">Negative where nothing is told.</param>
/// <param name="isAmidFight">Phases have begun, and what lasts for a while must not run out meanwhile.</param>
internal sealed class Flow_StoryDemo(int storyDemoId, BattleFlow next, bool isAmidFight = false) : FlowBase(next)
{
    /// <summary>-1 for none.</summary>
    public int StoryDemoId => storyDemoId;

    public override void OnStart(BattleManager battle) => battle.SetPause(isAmidFight, PauseFlag.Logic, PauseOwner.Battle);

    public override void OnEnd(BattleManager battle) => battle.SetPause(false, PauseFlag.Logic, PauseOwner.Battle);

    public override IEnumerator OnUpdate(BattleManager battle)
    {
        if (storyDemoId < 0 || battle.battleResult is not (Result.Undecided or Result.Win))
            yield break;
        while (!battle.presentation.Tell(storyDemoId))
            yield return null;
    }
}

/// <summary>
/// Takes up an interrupted battle: its rounds run again with the recorded inputs, through the same states as before, and so come to
/// exactly the state in which it was saved. Then this state is entered once more, and from here the battle goes on like any other.
/// </summary>
internal sealed class Flow_Restore(BattleFlow next) : FlowBase(BattleFlow.Round)
{
    public override FlowRole flowRole => FlowRole.Restore;

    public override void OnStart(BattleManager battle)
    {
        if (battle.isRestoring)
            battle.sequenceManager.onRestoreComplete += () => GoOn(battle);
        else
            nextFlow = next;
    }

    public override IEnumerator OnUpdate(BattleManager battle)
    {
        while (!battle.presentation.IsFlowFinished(BattleFlow.Restore))
            yield return null;
    }

    private static void GoOn(BattleManager battle)
    {
        // Between two rounds, finish a change of fighters at once. During a round, actions go on.
        if (!battle.sequenceManager.isRestoredInPhase)
            battle.StandReady();
        battle.isRestoring = false;
        battle.flowMgr.Transition(BattleFlow.Restore);
    }
}

internal sealed class Flow_Fadein(BattleFlow next) : FlowBase(next)
{
    public override FlowRole flowRole => FlowRole.Fadein;

    /// <summary>A battle that is taken up again has had its introduction.</summary>
    public override void OnStart(BattleManager battle)
    {
        if (battle.replayMode == ReplayMode.Restore)
            nextFlow = BattleFlow.Ready;
    }
}

internal sealed class Flow_Ready(BattleFlow next) : FlowBase(next)
{
    public override FlowRole flowRole => FlowRole.Ready;

    /// <summary>The boss's companions leave the ring, at once if a dialog follows: the fight stands still behind it.</summary>
    public override void OnStart(BattleManager battle)
    {
        if (!battle.presentation.IsFlowFinished(BattleFlow.Ready))
        {
            PutAway(Companions(battle));
            return;
        }
        foreach (var character in Companions(battle))
            character.PlayAction("ChangeOut", "", isForce: true);
    }

    /// <summary>Their leap ends with their being hidden. When it is over, they would stand in the ring again.</summary>
    public override void OnTick(BattleManager battle) => PutAway(Companions(battle).Where(static character => !character.visible));

    public override void OnEnd(BattleManager battle) => PutAway(Companions(battle));

    private static void PutAway(IEnumerable<IBattleCharacter> companions)
    {
        foreach (var character in companions)
        {
            character.PlayAction(0, 0, isForce: true);
            character.visible = character.active = false;
        }
    }

    private static IEnumerable<IBattleCharacter> Companions(BattleManager battle) =>
        battle.enemyTeam.charaList.Where(character => character.active && character != battle.enemyTeam.activeChara).ToArray();

    public override IEnumerator OnUpdate(BattleManager battle)
    {
        while (!battle.presentation.IsFlowFinished(BattleFlow.Ready))
            yield return null;
        yield return null;
        yield return 1f;
    }
}

/// <summary>The fight itself. It lasts until a fighter falls or the battle is decided at the end of a phase.</summary>
internal sealed class Flow_Round() : FlowBase(BattleFlow.RoundFinish), IEventListener
{
    private BattleManager? battle;

    public override FlowRole flowRole => FlowRole.Round;

    public override void OnStart(BattleManager battle)
    {
        this.battle = battle;
        battle.sequenceManager.onEndPhase += OnEndPhase;
        battle.RegisterEventListener(this, EventTypeFlag.CharacterDied | EventTypeFlag.RescueChange, EventPriority.Highest);
    }

    public override IEnumerator OnUpdate(BattleManager battle)
    {
        while (true)
            yield return null;
    }

    /// <summary>A second death while a round ends starts the end of the round again. Later ones change nothing.</summary>
    public void OnReceiveEvent(in EventParam param)
    {
        if (battle!.currentFlowRole is FlowRole.Round or FlowRole.RoundFinish)
            battle.flowMgr.Transition(BattleFlow.RoundFinish);
    }

    public override void OnEnd(BattleManager battle) => battle.sequenceManager.onEndPhase -= OnEndPhase;

    private void OnEndPhase()
    {
        if (battle!.CheckBattleContinuity())
            battle.flowMgr.Transition(BattleFlow.RoundFinish);
    }
}

internal sealed class Flow_Finish(BattleFlow next) : FlowBase(next)
{
    public override FlowRole flowRole => FlowRole.Finish;

    public override void OnStart(BattleManager battle)
    {
        foreach (var team in battle.Sides())
        {
            team.arts.CancelReservation();
            team.statsMgr.ConfirmPhaseLog();
        }
    }

    public override IEnumerator OnUpdate(BattleManager battle)
    {
        battle.isTimeStop = true;
        if (Winner(battle) is not { } winner)
            yield break;
        // If the winner fell together with the opponent, the next fighter celebrates.
        var status = winner.status.activeCharaVarStatusRef;
        if (!status.isDead && !status.isForceChanged)
            yield break;
        winner.DeadCharaChange(entryAction: true);
        status.isForceChanged = false;
        yield return While(() => winner.activeChara.isActionInProgress, "the winner's entry");
    }

    internal static TeamManager? Winner(BattleManager battle) =>
        battle.battleResult switch
        {
            Result.Win => battle.playerTeam is { IsActiveCharaOut: true, SubTeam: { } partner } ? partner : battle.playerTeam,
            Result.Lose => battle.enemyTeam,
            _ => null,
        };
}

internal sealed class Flow_Result(BattleFlow next) : FlowBase(next)
{
    public override FlowRole flowRole => FlowRole.Result;

    public override IEnumerator OnUpdate(BattleManager battle)
    {
        while (!battle.presentation.IsFlowFinished(BattleFlow.Finish))
            yield return null;
        // Without a winner, as after a surrender, the opponent celebrates.
        if (battle.battleResult != Result.Draw)
        {
            var winner = Flow_Finish.Winner(battle) ?? battle.enemyTeam;
            // A surrender can come before a fallen fighter has been replaced.
            if (winner.status.activeCharaVarStatusRef.isDead && winner.status.health.GetAliveCharacterNum() > 0)
            {
                winner.activeChara.PlayAction(0, 0, isForce: true);
                winner.activeChara.visible = false;
                winner.DeadCharaChange(entryAction: false);
            }
            if (!winner.status.activeCharaVarStatusRef.isDead && !battle.mytharicFinishSection.skipWinnerDemo)
            {
                winner.activeChara.PlayAction("DemoWin", "", isForce: true);
                winner.activeChara.visible = true;
            }
            // Last, because the winner's action before may have hidden the opponent, who is shown again when it ends.
            foreach (var team in battle.Sides())
            {
                if (team == winner)
                    continue;
                team.activeChara.PlayAction(0, 0, isForce: true);
                team.activeChara.visible = false;
            }
        }
        yield return null;
        yield return 1f;
        while (!battle.presentation.IsFlowFinished(BattleFlow.Result))
            yield return null;
    }
}

internal sealed class Flow_Terminate() : FlowBase(BattleFlow.Invalid)
{
    public override FlowRole flowRole => FlowRole.Terminate;

    public override void OnStart(BattleManager battle)
    {
        if (battle.replayMode == ReplayMode.Record)
            battle.recorder?.SetBattleResult(battle.battleResult);
    }
}
