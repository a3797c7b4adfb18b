using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Contests;

/// <summary>
/// The rising rush: a duel of cards that starts when its launch attack has hit. The attacker's cards become a chain of
/// attacks, and the last one decides. If the defender guesses that card's type, the attack fails. The phase waits meanwhile.
/// </summary>
public sealed partial class ComboModeManager(BattleManager battle) : IEventListener
{
    public enum ResultType
    {
        Launch,
        Strike,
        Shot,
        Special,
        Extra,
        Chase,
        Charge,
        FinishSucceeded,
        FinishFailed,
        BlowGround,
        BlowSky,
    }

    public enum BonusResult
    {
        Failure,
        Success,
        SuperSuccess,
    }

    private enum Step
    {
        None,
        PreLaunch,
        PartnerLaunch,
        Launch,
        Input,
        Sync,
        WaitEnd,
    }

    /// <summary>Animation speed at the start of the card choice. It falls to 0.</summary>
    private const float slowInitRate = .5f,
        slowRate = 1;
    public const float inputTime = 5;

    /// <summary>How often choices are sent after the rush: if it has ended the battle, a lost message would not be replaced.</summary>
    private const int Farewells = 20;

    /// <summary>Seconds until AUTO chooses.</summary>
    private const float AutoDelay = 1;

    /// <summary>Most seconds for one part, in case its action never ends.</summary>
    private const float LongestResult = 10;

    /// <summary>Seconds until the display comes back after a failed finish.</summary>
    private const float revertHudTime = 1;

    private Step step;
    private float animSpeedRate,
        resultTimer,
        revertHudTimer;

    public int comboMaxCount => 4;
    public bool isActive => step != Step.None;

    /// <summary>The attacking team.</summary>
    public TeamManager? launchTeam { get; private set; }
    public IBattleCharacter? defenseChara { get; private set; }
    public BonusResult bonusResult { get; private set; }

    /// <summary>Seconds left to choose.</summary>
    public float inputTimer { get; private set; }

    public int phaseCount { get; private set; }

    /// <summary>Cards reserved in this phase are removed before they are played.</summary>
    public int thrownHandPhase { get; private set; }
    private int farewells;
    public bool isPlayerOffenseGroup => launchTeam is { side: not TeamSide.Enemy };

    /// <summary>The attack has begun, and the cards are not decided.</summary>
    public bool isChoosing => step is Step.Input or Step.Sync;
    public bool isInput => step is Step.PartnerLaunch or Step.Launch or Step.Input;

    /// <summary>The outcome follows <see cref="successPercentage"/> instead of the computer's guess.</summary>
    public bool isResultControl { get; set; }

    /// <summary>How often the attack succeeds, by the card that the player chooses. Percent.</summary>
    public int[] successPercentage { get; set; } = [75, 75, 75, 75];

    /// <summary>The attacking team. Handlers may still change how the outcome is decided.</summary>
    public event Action<TeamManager>? onActivateComboMode;
    public event Action? onStartInputTimer;

    /// <summary>Both sides have chosen.</summary>
    public event Action? onSelectCard;

    /// <summary>The outcome, the local player's card and the opponent's card.</summary>
    public event Action<BonusResult, ArtsType, ArtsType>? onBonusResult;

    /// <summary>The last part before the deciding cards are shown.</summary>
    public event Action? onStartChaseAction;

    /// <summary>The finish has succeeded, and its extra parts begin.</summary>
    public event Action? onStartBonusAction;
    public event Action? onStartRisingKO;

    /// <summary>The display may come back.</summary>
    public event Action? onRevertHud;

    /// <summary>The attacking team, and whether its finish has succeeded.</summary>
    public event Action<TeamManager, bool>? onDeactivateComboMode;

    /// <summary>Both players have begun the rush together.</summary>
    public bool isDoubleMode { get; private set; }

    public void Activate(TeamManager launchTeam, bool isDoubleMode = false)
    {
        if (isActive)
            return;
        this.isDoubleMode = isDoubleMode;
        phaseCount = battle.sequenceManager.phaseCounter;
        (this.launchTeam, defenseChara, actionChara) = (launchTeam, launchTeam.OpponentTeam.activeChara, launchTeam.activeChara);
        (bonusResult, isBonus, isRequestPlayNext) = (BonusResult.Failure, false, false);
        (comboCount, blowDir, strikeSeed) = (1, BlowDir.Side, launchTeam.battleRandomObj.Next(0, 3));
        (inputTimer, animSpeedRate, resultTimer, revertHudTimer) = (inputTime, slowInitRate, 0, 0);
        currentResult = new(ResultType.Launch, launchTeam.activeChara);
        launchTeam.activeChara.isProcessedLastHit = false;
        results.Clear();
        ForgetDeclares();
        step = Step.PreLaunch;
        launchTeam.status.hand.DisposeUltimate();
        LeaveRoom();
        onActivateComboMode?.Invoke(launchTeam);
    }

    public void Deactivate()
    {
        if (launchTeam is not { } launcher)
            return;
        ComeBack();
        (step, launchTeam, farewells, isDoubleMode) = (Step.None, null, Farewells, false);
        foreach (var member in finishCharacters)
            member.SetEcho(0);
        finishCharacters.Clear();
        results.Clear();
        StopAnswering();
        battle.SetSpeed(1);
        launcher.ShowOnlyActiveChara();
        if (bonusResult != BonusResult.Failure)
            onRevertHud?.Invoke();
        onDeactivateComboMode?.Invoke(launcher, bonusResult != BonusResult.Failure);
    }

    public void OnReceiveEvent(in EventParam param)
    {
        if (param.flow >= FlowRole.Finish)
            Deactivate();
    }

    internal void Update()
    {
        if (launchTeam is not { } launcher)
        {
            if (farewells-- > 0)
                TellAgain();
            return;
        }
        SendDeclares();
        var delta = battle.IsPaused(PauseFlag.Logic) ? 0 : BattleManager.TickTime;
        switch (step)
        {
            case Step.PreLaunch when delta > 0 && !IsBeginningTogether():
                launcher.status.hand.DrawArtsCardCount(comboMaxCount, ArtsCardDrawSituationFlag.OnInitialDraw);
                step = Step.Launch;
                onStartInputTimer?.Invoke();
                if (isDoubleMode)
                {
                    LaunchInTurn(launcher.SubTeam!, launcher);
                    step = Step.PartnerLaunch;
                }
                break;
            case Step.PartnerLaunch:
                if (launcher.SubTeam!.activeChara.isActionInProgress && !IsOverdue(delta))
                    break;
                LaunchInTurn(launcher, launcher.SubTeam);
                resultTimer = 0;
                step = Step.Launch;
                break;
            case Step.Launch:
                ChooseInTime(delta);
                if (!launcher.activeChara.isProcessedLastHit && !IsOverdue(delta))
                    break;
                battle.SetSpeed(animSpeedRate);
                step = battle.isRestoring || battle.replayMode == ReplayMode.Play ? Step.Sync : Step.Input;
                if (step == Step.Sync)
                    ApplyRecordedDeclares();
                break;
            case Step.Input:
                ChooseInTime(delta);
                SlowDown(delta);
                if (inputDeclares.Count < DeclaresOf(battle.playerTeam))
                    break;
                ApplyDeclare([.. inputDeclares], battle.playerTeam);
                step = Step.Sync;
                break;
            case Step.Sync:
                SlowDown(delta);
                DeclareForComputer();
                if (!IsDeclareComplete)
                    break;
                RecordDeclares();
                onSelectCard?.Invoke();
                battle.SetSpeed(1);
                MakeResult(launcher);
                launcher.status.hand.ResetArtsCardHand();
                launcher.arts.CancelReservation();
                thrownHandPhase = battle.sequenceManager.phaseCounter;
                resultTimer = 0;
                // Begin the first part at once.
                isRequestPlayNext = true;
                step = Step.WaitEnd;
                goto case Step.WaitEnd;
            case Step.WaitEnd:
                if (revertHudTimer > 0 && (revertHudTimer -= battle.logicDeltaTime) <= 0)
                    onRevertHud?.Invoke();
                if (!IsResultOver() && !IsOverdue(battle.logicDeltaTime))
                    break;
                resultTimer = 0;
                if (results.Count > 0)
                    PlayResultAction(launcher);
                else
                    Deactivate();
                break;
        }
    }

    private bool IsOverdue(float delta) => (resultTimer += delta) > LongestResult;

    private void SlowDown(float delta)
    {
        animSpeedRate = Math.Max(0, animSpeedRate - slowRate * delta);
        battle.SetSpeed(animSpeedRate);
    }
}
