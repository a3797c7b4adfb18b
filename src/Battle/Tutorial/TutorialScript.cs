using System.Collections;
using Vortan.Battle.Btl;
using Vortan.Battle.Flow;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Core;

namespace Vortan.Battle.Tutorial;

/// <summary>
/// A tutorial battle: its flow table is a list of lessons in place of the rounds. A lesson opens only the input that it teaches, shows the
/// guide and waits until the player has done it. The constructor of each script lists its steps in their order.
/// </summary>
internal abstract class TutorialScript(BattleManager battle) : IEventListener
{
    private const float PageSeconds = .8f;

    protected const HighlightFlag Dimmed = HighlightFlag.Background;
    protected const InformationPosition Highest = InformationPosition.Highest,
        Higher = InformationPosition.Higher,
        Center = InformationPosition.Center;

    protected enum InformationPosition
    {
        Highest,
        Higher,
        Center,
    }

    protected static readonly ulong AttackSucceeded = Manager.MakeFlag((int)Situation.AttackSucceeded);

    /// <param name="Words">Number of the text.</param>
    protected readonly record struct GuidePage(int Words, InformationPosition Position, HighlightFlag Highlight, GuideFlag Guides)
    {
        public static implicit operator GuidePage((int, InformationPosition, HighlightFlag, GuideFlag) page) =>
            new(page.Item1, page.Item2, page.Item3, page.Item4);
    }

    private readonly List<Action> endings = [];
    private int nextId = 100;

    protected readonly BattleManager battle = battle;
    protected readonly TeamManager player = battle.playerTeam,
        enemy = battle.enemyTeam;

    public OrderedDictionary<BattleFlow, FlowBase> Flows { get; } = [];

    /// <summary>Null without a window: lessons then wait for the same actions, but show nothing.</summary>
    protected ITutorialDisplay? Display => battle.presentation.TutorialDisplay;

    /// <summary>A fighter has fallen in this step.</summary>
    protected Action? OnCharacterDied { get; set; }

    // The table

    protected void Add(Func<BattleFlow, FlowBase> create) => Add((BattleFlow)nextId, create((BattleFlow)(nextId + 1)));

    protected void Add(BattleFlow id, FlowBase flow)
    {
        Flows.Add(id, flow);
        nextId = (int)id + 1;
    }

    /// <summary>What every script begins with.</summary>
    protected void AddBeginning(Action init, bool hasIntroAction)
    {
        Add(static next => new Flow_Preload(next));
        Add(next => new Flow_Tutorial(this, FlowRole.Init, next, () => PlayIntro(hasIntroAction)) { OnBegin = init });
        Add(static next => new Flow_Fadein(next));
    }

    /// <summary>A step in which the player, the partner or the opponent acts.</summary>
    protected void AddLesson(Func<IEnumerator> steps) => Add(next => new Flow_Tutorial(this, FlowRole.Round, next, steps));

    /// <summary>A step between two lessons, mostly pages to read.</summary>
    protected void AddDialog(Func<IEnumerator> steps) => Add(next => new Flow_Tutorial(this, FlowRole.RoundFinish, next, steps));

    protected void AddInterval(float seconds) => AddDialog(() => Pass(seconds));

    protected void AddGood() =>
        AddDialog(() =>
        {
            Display?.SetTutorialDisplayFlag(0, GuideFlag.Announce_Good);
            return Pass(1);
        });

    protected void AddStoryDemo(int id) => Add(next => new Flow_StoryDemo(id, next, isAmidFight: true));

    protected void AddStart(Action? prepare = null) =>
        Add(next => new Flow_Tutorial(this, FlowRole.Start, next, () => WaitForIntro(prepare)));

    /// <summary>The battle counts as won.</summary>
    protected void AddClear()
    {
        Add(next => new Flow_Tutorial(this, FlowRole.Result, next, Clear));
        AddTerminate();
    }

    protected void AddTerminate() => Add(static _ => new Flow_Terminate());

    // The life of a step

    internal void Begin(FlowRole role)
    {
        if (role != FlowRole.Round)
            return;
        Allow(canMove: true, Trigger.Flag.All, ability: true, change: true, ReservationMaskFlag.All);
    }

    internal void End()
    {
        OnCharacterDied = null;
        foreach (var end in endings)
            end();
        endings.Clear();
        ClearDisplay();
    }

    /// <summary>Done when the step ends, however it does.</summary>
    protected void AtEnd(Action end) => endings.Add(end);

    public void OnReceiveEvent(in EventParam param) => OnCharacterDied?.Invoke();

    protected IEnumerator PlayIntro(bool hasIntroAction)
    {
        battle.RegisterEventListener(this, EventTypeFlag.CharacterDied, EventPriority.Highest);
        yield return null;
        if (!hasIntroAction)
            yield break;
        player.activeChara.PlayAction("DemoStart", "", isForce: true);
        battle.presentation.PlayIntro();
    }

    protected IEnumerator WaitForIntro(Action? prepare)
    {
        prepare?.Invoke();
        yield return null;
        yield return WaitForAction(player);
    }

    private IEnumerator Pass(float seconds)
    {
        for (var elapsed = 0f; elapsed <= seconds; elapsed += BattleDelta)
        {
            // Distances are kept in lessons only. A partner would jump.
            if (!battle.IsDopMode)
                battle.field.UpdatePosition(isForcePosition: false);
            yield return null;
        }
    }

    protected IEnumerator Clear()
    {
        yield return null;
        Display?.SetHudVisibility(true);
        battle.presentation.PlayAnnounce(BattleAnnounce.Type.Clear);
        yield return 2f;
        Display?.SetHudVisibility(false);
        battle.battleResult = Result.Win;
    }

    // What lessons do

    /// <summary>0 while the fight rests.</summary>
    protected float BattleDelta => battle.IsPaused(PauseFlag.Battle) ? 0 : BattleManager.TickTime;

    /// <summary>The input that the player has in this lesson. Resets the statistics.</summary>
    protected void Allow(
        bool canMove = false,
        Trigger.Flag triggers = 0,
        bool ability = false,
        bool change = false,
        ReservationMaskFlag cards = 0
    )
    {
        player.statsMgr.ClearLog();
        enemy.statsMgr.ClearLog();
        player.canMove = canMove;
        player.status.varTeamStatus.triggerMaskFlag = triggers;
        (player.canReserveMainAbility, player.canReserveCharaChange, player.canReserveRisingRush) = (ability, change, false);
        player.arts.reservationMaskFlag = cards;
        foreach (var team in (ReadOnlySpan<TeamManager>)[player, enemy])
        foreach (var pack in team.status.baseCharaStatus)
            (pack.status.strikeGuardProb, pack.status.shotGuardProb, pack.status.criProbRise) = (default, default, new SPermyriad(-10000));
    }

    protected void SetArtsCardDeck(int initialHand, params ArtsType[] cards)
    {
        player.status.SetArtsCardDeck(cards);
        var status = player.status.varTeamStatus;
        status.nextArtsCardSelectingMethod = VarTeamStatus.NextArtsCardSelectingMethod.Sequentially;
        status.disableAutoDraw = true;
        status.forceRisingRushBallDraw = VarTeamStatus.ForceRisingRushBallDraw.ForceUndraw;
        player.status.baseTeamStatus.initialArtsCardHandCount = initialHand;
    }

    protected void SetImmortal(bool isPlayer, bool isEnemy) =>
        (player.status.health.isImmortal, enemy.status.health.isImmortal) = (isPlayer, isEnemy);

    protected void SetEnergyRecovery(float recovery) =>
        player.status.ChangeAll((ref CharaStatusPack.SStatus status) => status.energyRecovery = recovery);

    /// <summary>A negative share fills the gauge.</summary>
    protected void SpendEnergyRate(float rate) => player.status.gauges.AddEnergy(-rate * player.status.revisedTeamStatus.energyMax);

    protected bool IsEnergyFull => player.status.varTeamStatus.energy == player.status.revisedTeamStatus.energyMax;

    protected void SetMainAbilityUsed()
    {
        foreach (var form in player.status.varCharaFormStatus)
            form.mainAbilityButtonStatus.isUsed = true;
    }

    protected void DrawArtsCard(int count, bool isSilent = false) =>
        player.status.hand.DrawArtsCardCount(
            count,
            isSilent ? ArtsCardDrawSituationFlag.OnTutorialSilent : ArtsCardDrawSituationFlag.OnTutorial
        );

    protected void Pause(PauseFlag flag = PauseFlag.Battle) => battle.SetPause(true, flag, PauseOwner.Battle);

    protected void GoOn() => battle.SetPause(false, PauseFlag.All, PauseOwner.Battle);

    /// <summary>What a team sends in this step, in place of what its attack is worth.</summary>
    protected void SetDamage(TeamManager team, Func<float> damage)
    {
        void Set() => team.status.revisedTeamStatus.reservedSendingDamageInPhase = (int)damage();
        team.status.blows.onReserveDamage += Set;
        AtEnd(() => team.status.blows.onReserveDamage -= Set);
    }

    /// <summary>Called with the hand slot of each card that the player chooses in this step.</summary>
    protected void OnReserveArts(Action<int> act)
    {
        void Reserved(int card, int slot) => act(slot);
        player.arts.onReserveArts += Reserved;
        AtEnd(() => player.arts.onReserveArts -= Reserved);
    }

    protected static int Count(TeamManager team, Counter counter, ulong situation = 0) => team.statsMgr.GetCount(counter, situation);

    protected static IEnumerator WaitForAction(TeamManager team) => Until(() => !team.activeChara.isActionInProgress);

    protected static IEnumerator Until(Func<bool> condition)
    {
        while (!condition())
            yield return null;
    }

    /// <summary>The fight slows down and stands still after a second, or when something has happened.</summary>
    protected IEnumerator SlowDown(Func<bool>? until = null)
    {
        // A fight that stands still would never come to what is awaited.
        const float Slowest = .1f;
        for (var time = BattleDelta; until?.Invoke() != true && (until != null || time < 1); time += BattleDelta)
        {
            var speed = time < 1 ? 1 - time * time * (3 - 2 * time) : 0;
            battle.SetSpeed(until == null ? speed : MathF.Max(speed, Slowest));
            yield return null;
        }
        battle.SetSpeed(1);
    }

    /// <summary>The opponent repeats an attack until the step ends.</summary>
    protected IEnumerator AttackUntil(ArtsType type, Func<bool> condition)
    {
        const float Pause = 2;
        AtEnd(enemy.arts.CancelReservation);
        for (var left = 0f; !condition(); left -= BattleManager.TickTime)
        {
            if (left <= 0)
            {
                enemy.arts.ReserveArtsType(type);
                left = Pause;
            }
            yield return null;
        }
    }

    /// <summary>The script makes a step for a team.</summary>
    protected static void StepFor(TeamManager team, Trigger.Type step)
    {
        var cards = team.status.varTeamStatus;
        cards.triggerMaskFlag = (Trigger.Flag)Trigger.TypeToFlag(step);
        team.RequestActionTrigger(step);
        cards.triggerMaskFlag = 0;
    }

    /// <summary>The balls arrive one after the other, in three seconds.</summary>
    /// <param name="onCard">This one lies on a card already.</param>
    protected IEnumerator GainBalls(int onCard = -1)
    {
        const float Interval = 3f / VarTeamStatus.RisingRushBallNum;
        yield return Interval;
        for (var ball = 0; ball < VarTeamStatus.RisingRushBallNum; ball++)
        {
            if (ball == onCard)
                continue;
            player.status.hand.GainRisingRushBall(ball, -1);
            yield return Interval;
        }
    }

    /// <summary>The player begins a rising rush. The battle pauses for the first pages, the choice of a card and the other pages.</summary>
    protected IEnumerator ChooseInRush(GuidePage[] before, GuidePage[] after)
    {
        var rush = battle.comboModeManager;
        yield return Until(() => player.status.currentConditionFlag.Has(Condition.RisingRushLaunchAttack));
        ClearDisplay();
        yield return Until(() => player.status.currentConditionFlag.Has(Condition.RisingRushMode));
        rush.canSelectCard = false;
        AtEnd(() => rush.canSelectCard = true);
        yield return Until(() => player.deltaTimeMultiplier != 1);
        Pause();
        yield return Pages(before);
        Show(0);
        rush.canSelectCard = true;
        yield return Until(() => rush.selectCardNumber >= 0);
        yield return 2f;
        foreach (var (i, page) in after.Index())
        {
            if (i > 0)
                yield return .5f;
            yield return Pages(page);
        }
        Show(0);
        GoOn();
    }

    /// <summary>Ends when holding has filled the gauge. The gesture goes while the player does it.</summary>
    protected IEnumerator Charge(int words)
    {
        const float GUIDE_HIDE_TIME = 1;
        yield return null;
        for (var charged = 0f; !IsEnergyFull; charged = player.status.isCharging ? charged + battle.logicDeltaTime : 0)
        {
            Show(GuideFlag.Info_Highest | (charged < GUIDE_HIDE_TIME ? GuideFlag.Operation_Hold : 0), words);
            yield return null;
        }
    }

    // The guide

    protected IEnumerator ShowHud()
    {
        Display?.SetHudVisibility(true);
        yield break;
    }

    protected IEnumerator HideHud()
    {
        Display?.SetHudVisibility(false);
        yield break;
    }

    protected void ClearDisplay() => Display?.SetTutorialDisplayFlag(0, 0, -1);

    protected void Show(GuideFlag guides, int localizeId = -1) => Display?.SetTutorialDisplayFlag(0, guides, localizeId);

    protected IEnumerator Pages(params GuidePage[] pages)
    {
        yield return null;
        foreach (var (words, position, highlight, guides) in pages)
            yield return Page(words, position, highlight, guides);
    }

    /// <summary>A page of the guide. A touch turns it.</summary>
    protected IEnumerator Page(int localizeId, InformationPosition position, HighlightFlag highlight = Dimmed, GuideFlag guides = 0)
    {
        if (Display is not { } display)
            yield break;
        var all =
            guides
            | position switch
            {
                InformationPosition.Highest => GuideFlag.Info_Highest,
                InformationPosition.Higher => GuideFlag.Info_Higher,
                _ => GuideFlag.Info_Center,
            };
        display.SetTutorialDisplayFlag(highlight, all, localizeId);
        yield return PageSeconds;
        display.SetTutorialDisplayFlag(highlight, all | GuideFlag.Info_Tap, localizeId);
        yield return display.WaitForTap();
        display.SetTutorialDisplayFlag(highlight, guides, localizeId);
    }
}

/// <summary>One step of a script.</summary>
internal sealed class Flow_Tutorial(TutorialScript script, FlowRole role, BattleFlow next, Func<IEnumerator> steps) : FlowBase(next)
{
    public override FlowRole flowRole => role;

    /// <summary>Before the battle hears of the step.</summary>
    public Action? OnBegin { get; init; }

    public override void OnInit(BattleManager battle) => OnBegin?.Invoke();

    public override void OnStart(BattleManager battle) => script.Begin(role);

    public override IEnumerator OnUpdate(BattleManager battle) => steps();

    public override void OnEnd(BattleManager battle) => script.End();
}
