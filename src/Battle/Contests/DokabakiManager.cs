using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Record;
using Vortan.Battle.Teams;
using Vortan.Peer.Messages;

namespace Vortan.Battle.Contests;

/// <summary>
/// A clash of two equal attacks: each player stops a gauge that fills repeatedly. The higher value wins, then the shorter
/// time. The phase waits meanwhile.
/// </summary>
public sealed class DokabakiManager(BattleManager battle) : IEventListener
{
    /// <summary>Seconds of each step.</summary>
    public readonly record struct TimeSettings(
        float cutinTime,
        float readyTime,
        float gaugeInTime,
        float challengeTime,
        float dokabakiTime,
        float resultTime,
        float revertHudTime
    );

    public enum ForceResult
    {
        OFF,
        WIN,
        LOSE,
    }

    private enum Step
    {
        None,
        Cutin,
        Ready,
        GaugeIn,
        Challenge,
        Sync,
        Result,
        ResultAction,
        WaitEnd,
    }

    private const int tapScoreMax = 9999;
    private const float baseSpeedRate = .5f,
        speedRandomRateMin = .8f,
        speedRandomRateMax = 1.2f;

    private const float cpuTime = 1,
        cpuTimeVariability = .25f;

    /// <summary>Seconds between the player's value and the computer's value.</summary>
    private const float cpuDelay = 1;

    /// <summary>From this value on a stop is perfect. The gauge is there after this share of its way.</summary>
    public const float Perfect = .9f,
        PerfectFrom = .72f;

    /// <summary>Most seconds for the last attack, in case its action never ends.</summary>
    private const float LongestAction = 10;

    /// <summary>The lesson explains the gauge two seconds after the clash has begun: it is seen by then, but doesn't fill yet.</summary>
    private static readonly TimeSettings strikeTimeSettings = new(.4f, 1.35f, .35f, 5, .55f, 1.6f, .25f),
        shotTimeSettings = strikeTimeSettings with { cutinTime = .55f };

    private Step step;
    private float timer,
        currentGaugeTimer,
        speedRandomRate,
        autoRate;
    private BattleRecordData.DokabakiDeclare.Declare playerDeclare,
        enemyDeclare;

    /// <summary>Only declared values are sent, so both machines may draw different numbers. A repeated battle draws the same.</summary>
    private Random luck = null!;

    /// <summary>Separate random numbers, so that the computer's value doesn't depend on the player's time.</summary>
    private Random opponentsLuck = null!;
    private Repeats repeats;

    /// <summary>The other machine has the player's value.</summary>
    private bool isTold;

    /// <summary>The computer's average value, and its largest deviation.</summary>
    public float cpuScoreRate { get; set; } = .5f;
    public float cpuScoreVariabilityRate { get; set; } = .05f;

    /// <summary>Changes the computer's value, never the player's.</summary>
    public ForceResult forceResult { get; set; }

    public bool isActive => step != Step.None;
    public bool isChallenge => step == Step.Challenge;

    /// <summary>The regular display is hidden until the result has been shown.</summary>
    public bool isHudHidden => step is > Step.None and < Step.ResultAction;
    public bool isGaugeShown => step is Step.GaugeIn or Step.Challenge or Step.Sync;
    public DokabakiType dokabakiType { get; private set; }
    public int phaseCount { get; private set; }

    /// <summary>The value of a tap now, 0 to 1.</summary>
    public float currentGauge { get; private set; }

    /// <summary>The filled part of the gauge, 0 to 1.</summary>
    public float way => Math.Min(1, currentGaugeTimer);

    public bool isPlayerWin { get; private set; }
    public TimeSettings timeSettings => dokabakiType == DokabakiType.Shot ? shotTimeSettings : strikeTimeSettings;

    private TeamManager Winner => isPlayerWin ? battle.playerTeam : battle.enemyTeam;

    public event Action<DokabakiType>? onBeginDokabaki;
    public event Action? onShowCutIn;
    public event Action? onGaugeIn;

    /// <summary>Value, seconds, whether it is the local player's, and whether it is perfect.</summary>
    public event Action<int, float, bool, bool>? onDeclareScore;

    /// <summary>The player's value and seconds, the opponent's value and seconds, and whether the player has won.</summary>
    public event Action<int, float, int, float, bool>? onDisplayResult;

    /// <summary>The winner is null if the end of the battle has interrupted the clash.</summary>
    public event Action<DokabakiType, TeamManager?>? onEndDokabaki;

    public void Activate(DokabakiType type)
    {
        if (isActive)
            return;
        (phaseCount, dokabakiType) = (battle.sequenceManager.phaseCounter, type);
        (playerDeclare, enemyDeclare, repeats, isTold) = (default, default, default, false);
        currentGauge = currentGaugeTimer = 0;
        luck = new Random(unchecked(battle.playerTeam.teamInfo.randomSeed * 31 + phaseCount));
        opponentsLuck = new Random(~unchecked(battle.playerTeam.teamInfo.randomSeed * 31 + phaseCount));
        onBeginDokabaki?.Invoke(type);
        if (!battle.isRestoring)
        {
            Go(Step.Cutin);
            return;
        }
        ApplyRecordedDeclares();
        PlayResultAction();
    }

    /// <summary>The player's tap. Ignored under AUTO, which stops the gauge by itself, and while the battle is paused.</summary>
    public void StopGauge()
    {
        if (battle.playerTeam.inputSource == null && !battle.IsPaused(PauseFlag.Logic))
            StopGaugeLocal(currentGauge);
    }

    public void Deactivate()
    {
        if (!isActive)
            return;
        var winner = step >= Step.Result ? Winner : null;
        (step, currentGauge) = (Step.None, 0);
        onEndDokabaki?.Invoke(dokabakiType, winner);
    }

    public void OnReceiveEvent(in EventParam param)
    {
        if (param.flow >= FlowRole.Finish)
            Deactivate();
    }

    internal void Update()
    {
        // Sent again after the end, too: if the value got lost, both machines would wait.
        Send();
        if (!isActive)
            return;
        timer += battle.logicDeltaTime;
        var times = timeSettings;
        switch (step)
        {
            case Step.Cutin when timer >= times.cutinTime:
                onShowCutIn?.Invoke();
                Go(Step.Ready);
                break;
            case Step.Ready when timer >= times.readyTime:
                onGaugeIn?.Invoke();
                Go(Step.GaugeIn);
                break;
            case Step.GaugeIn when timer >= times.gaugeInTime:
                (currentGaugeTimer, speedRandomRate) = (0, AnySpeed());
                autoRate = battle.playerTeam.inputSource?.StopGaugeAt(battle.playerTeam) is >= 0 and var wanted
                    ? wanted
                    : Between(battle.param.playerAutoModeDokabakiScoreRateMin, battle.param.playerAutoModeDokabakiScoreRateMax);
                Go(Step.Challenge);
                if (battle.replayMode == ReplayMode.Play)
                    ApplyRecordedDeclares();
                break;
            case Step.Challenge:
                if (!playerDeclare.enable)
                    Sweep();
                if (!playerDeclare.enable)
                    break;
                if (dokabakiType == DokabakiType.Strike)
                {
                    battle.playerTeam.activeChara.PlayAction("DokabakiA", "", isForce: true);
                    battle.enemyTeam.activeChara.PlayAction("DokabakiB", "", isForce: true);
                }
                Go(Step.Sync);
                break;
            case Step.Sync:
                if (!enemyDeclare.enable && timer >= cpuDelay && (!battle.isNetwork || battle.isNetworkDisconnected))
                    DeclareEnemy();
                if (!enemyDeclare.enable || timer < times.dokabakiTime)
                    break;
                Record();
                DecideResult();
                onDisplayResult?.Invoke(playerDeclare.score, playerDeclare.time, enemyDeclare.score, enemyDeclare.time, isPlayerWin);
                Go(Step.Result);
                break;
            case Step.Result when timer >= times.resultTime:
                Go(Step.ResultAction);
                break;
            case Step.ResultAction when timer >= times.revertHudTime:
                PlayResultAction();
                break;
            case Step.WaitEnd
                when !Winner.activeChara.isActionInProgress || battle.currentFlowRole > FlowRole.Round || timer > LongestAction:
                Deactivate();
                break;
        }
    }

    private void Go(Step next) => (step, timer) = (next, 0);

    private float Between(float least, float most, Random? luck = null) => least + (luck ?? this.luck).NextSingle() * (most - least);

    private float AnySpeed() => Between(speedRandomRateMin, speedRandomRateMax);

    /// <summary>Each round fills at another speed, so that players can't count along.</summary>
    private void Sweep()
    {
        if (currentGaugeTimer >= 1)
            (currentGaugeTimer, speedRandomRate) = (0, AnySpeed());
        currentGaugeTimer += battle.logicDeltaTime * baseSpeedRate * speedRandomRate;
        currentGauge = GaugeAt(way);
        if (timer >= timeSettings.challengeTime)
            StopGaugeLocal(currentGauge);
        else if (battle.playerTeam.inputSource != null && currentGauge >= autoRate)
            StopGaugeLocal(autoRate);
    }

    /// <summary>The gauge fills fast up to the perfect part and stays there for a while.</summary>
    private static float GaugeAt(float way) =>
        way < PerfectFrom
            ? Perfect * way * way / (PerfectFrom * PerfectFrom)
            : float.Lerp(Perfect, 1, (way - PerfectFrom) / (1 - PerfectFrom));

    private void StopGaugeLocal(float gauge)
    {
        if (!isChallenge || playerDeclare.enable)
            return;
        currentGauge = Math.Clamp(gauge, 0, 1);
        DeclareScore(
            (int)(tapScoreMax * currentGauge),
            Math.Clamp(timer, .01f, timeSettings.challengeTime),
            isPlayer: true,
            isPerfect: currentGauge >= Perfect
        );
    }

    private void DeclareScore(int score, float time, bool isPlayer, bool isPerfect)
    {
        if (!isActive || (isPlayer ? playerDeclare : enemyDeclare).enable)
            return;
        if (isPlayer)
            playerDeclare = new(true, score, time);
        else
            enemyDeclare = new(true, score, time);
        onDeclareScore?.Invoke(score, time, isPlayer, isPerfect);
    }

    private void DeclareEnemy()
    {
        var rate = cpuScoreRate + Between(-cpuScoreVariabilityRate, cpuScoreVariabilityRate, opponentsLuck);
        var score = (int)(tapScoreMax * Math.Clamp(rate, 0, 1));
        var time = cpuTime + Between(-cpuTimeVariability, cpuTimeVariability, opponentsLuck);
        // At both ends of the scale the time decides.
        if (forceResult == ForceResult.WIN && score >= playerDeclare.score)
        {
            score = (int)(playerDeclare.score * Between(.4f, .8f, opponentsLuck));
            time = score == playerDeclare.score ? playerDeclare.time + .1f : time;
        }
        else if (forceResult == ForceResult.LOSE && score <= playerDeclare.score)
        {
            score = Math.Min(tapScoreMax, playerDeclare.score + opponentsLuck.Next(1, 30));
            time = score == playerDeclare.score ? playerDeclare.time - .1f : time;
        }
        DeclareScore(score, time, isPlayer: false, isPerfect: false);
    }

    private void DecideResult()
    {
        if (playerDeclare.score != enemyDeclare.score)
        {
            isPlayerWin = playerDeclare.score > enemyDeclare.score;
            return;
        }
        // Within a hundredth of a second the initiative decides, which both machines know.
        static int Hundredths(float time) => (int)MathF.Ceiling(time * 100);
        if (Hundredths(playerDeclare.time) == Hundredths(enemyDeclare.time))
            if (BattleManager.CheckInitiative(battle.playerInitiative, phaseCount))
                playerDeclare = playerDeclare with { time = enemyDeclare.time - .01f };
            else
                enemyDeclare = enemyDeclare with { time = playerDeclare.time - .01f };
        isPlayerWin = playerDeclare.time < enemyDeclare.time;
    }

    private void PlayResultAction()
    {
        Go(Step.WaitEnd);
        var (winner, loser) = (Winner, Winner.OpponentTeam);
        var finish =
            ConditionFlag.Bit(dokabakiType == DokabakiType.Shot ? Condition.BeamDokabakiFinishAttack : Condition.DokabakiFinishAttack)
            | ConditionFlag.Bit(Condition.UnableAutoGuard);
        TeamStatus.MakeUp((winner.status, finish | ConditionFlag.Bit(Condition.AttackHit)), (loser.status, finish));
        winner.status.blows.OnReserveDamage();
        loser.status.blows.OnReserveDamage();
        winner.activeChara.hitResult = HitResult.Type.Hit;
        var (wins, loses) =
            dokabakiType == DokabakiType.Shot ? ("DokabakiShotWin", "DokabakiShotLose") : ("DokabakiAttackWin", "DmgSkillDokabakiAttack");
        winner.activeChara.PlayAction(wins, "", isForce: true);
        loser.activeChara.PlayAction(loses, "", isForce: true);
        battle.abilityMediator.EmitActivateTrigger(AbilityTrigger.WinImpactGaugeBattle, -1, winner, winner.activeChara);
    }

    // Recording, and two machines

    private void Record()
    {
        if (battle.replayMode is not (ReplayMode.Record or ReplayMode.Restore))
            return;
        battle.recorder?.AddDokabakiDeclare(phaseCount, playerDeclare, isPlayer: true);
        battle.recorder?.AddDokabakiDeclare(phaseCount, enemyDeclare, isPlayer: false);
    }

    private void ApplyRecordedDeclares()
    {
        (playerDeclare, enemyDeclare) = (
            battle.recorder?.GetDokabakiDeclare(phaseCount, isPlayer: true) ?? default,
            battle.recorder?.GetDokabakiDeclare(phaseCount, isPlayer: false) ?? default
        );
        (playerDeclare, enemyDeclare) = (playerDeclare with { enable = true }, enemyDeclare with { enable = true });
        DecideResult();
    }

    private void Send()
    {
        if (playerDeclare.enable && !isTold && battle.isNetwork && battle.link is { IsConnected: true } link && repeats.IsDue())
            link.SendDokabaki(
                new DokabakiMessage
                {
                    value = playerDeclare.score,
                    time = playerDeclare.time,
                    phaseCount = phaseCount,
                }
            );
    }

    internal bool Receive(in DokabakiMessage message)
    {
        if (message.phaseCount != phaseCount)
            return false;
        if (message.value is >= 0 and <= tapScoreMax && float.IsFinite(message.time))
            DeclareScore(message.value, message.time, isPlayer: false, isPerfect: false);
        return true;
    }

    internal void ReceiveResponse(int phaseCount) => isTold |= phaseCount == this.phaseCount;
}
