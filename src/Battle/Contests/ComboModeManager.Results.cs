/*
 * Turns the declared cards into a queue of parts and performs them one after another. MakeResult
 * judges the deciding cards and fills the queue; PlayResultAction then takes one part at a time,
 * brings its fighter in, sets the condition flags of both sides and starts the actions.
 * IsResultOver tells when the next part may begin, so the two are used in alternation until the
 * queue is empty. Running actions answer back through the public request methods and ask about the
 * current part through Answer, which stays attached to the fighters until StopAnswering.
 */
using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Contests;

// The outcome as a list of parts, each performed by one fighter with its own damage.
public sealed partial class ComboModeManager
{
    private readonly record struct ResultInfo(ResultType type, IBattleCharacter actionChara);

    private static readonly ResultActions strikeAction = new("ComboModeOffenseStrike"),
        shotAction = new("ComboModeOffenseShot"),
        specialAction = new("ComboModeOffenseSpecial"),
        extraAction = new("ComboModeOffenseExtra"),
        chaseAction = new("ComboModeOffenseChase", "ComboModeDefenseChase"),
        chargeAction = new("ComboModeOffenseCharge"),
        finishAction = new("ComboModeOffenseGather"),
        escapeAction = new("ComboModeOffenseEscape", "ComboModeDefenseEscape"),
        blowGroundAction = new("ComboModeOffenseBlow"),
        blowGroundMultiAction = new("ComboModeOffenseBlowMulti"),
        blowSkyAction = new("ComboModeOffenseBlowSky"),
        blowSkyMultiAction = new("ComboModeOffenseBlowSkyMulti");

    /// <summary>Common throws, those for large fighters, and those for women.</summary>
    private static readonly string[] throws =
    [
        "GiantSwing",
        "BodySlam",
        "Ipponzeoi",
        "Kubinage",
        "LegThrow",
        "PowerBomb",
        "Screwdriver",
        "Frankensteiner",
    ];
    /// <summary>
    /// Both limits cut the list from its front: five throws for everybody, seven from LargeSize on.
    /// The eighth lies beyond both and is reached only through throws[^1], so the order of the list
    /// matters.
    /// </summary>
    private const int ForAll = 5,
        ForLarge = 7,
        LargeSize = 2,
        Female = 1;

    /// <summary>Where the last strike sent the defender, and where the next one must hit.</summary>
    private enum BlowDir
    {
        /// <summary>
        /// The names of these values become part of the action names in ComposeStrike, so renaming
        /// one changes which action is looked for.
        /// </summary>
        Side,
        Up,
        Down,
    }

    /// <summary>Metres between the fighter in the middle and the first teammate. The other one stands on the opposite side.</summary>
    private static readonly Vector3 teammateOffsetPos = new(.74f, 0, 0);

    private readonly Queue<ResultInfo> results = new();
    /// <summary>
    /// Once MakeResult is through, this holds either nobody or at least two fighters. The last one
    /// leads the common strike, the others charge and stand around that fighter.
    /// </summary>
    private readonly List<IBattleCharacter> finishCharacters = [],
        attackSupportChara = [];
    private readonly List<CharacterBase> answering = [];
    /// <summary>
    /// Keeps the finished part until PlayResultAction takes the next one.
    /// </summary>
    private ResultInfo currentResult;
    private BlowDir blowDir;
    /// <summary>
    /// After each composed strike this is one or two above the stem just used, and is brought back
    /// to 0 to 2 only when the next one is composed.
    /// </summary>
    private int strikeSeed,
        comboCount;
    /// <summary>
    /// Set once the chase is over and the guess was wrong; from then on each attacking part carries
    /// the flag RisingRushSucceeded.
    /// </summary>
    private bool isBonus,
        isRequestPlayNext;

    /// <summary>The fighter who performs the current part.</summary>
    public IBattleCharacter? actionChara { get; private set; }

    /// <summary>Called by actions: the next part may begin before this one ends.</summary>
    public void RequestPlayNext() => isRequestPlayNext = isActive;

    /// <summary>Called by actions: show the deciding cards.</summary>
    public void RequestViewBonusResult()
    {
        // Without complete declarations CardOf could index the launcher's cards while they are
        // still null.
        if (!isActive || !IsDeclareComplete)
            return;
        onBonusResult?.Invoke(bonusResult, CardOf(battle.playerTeam), CardOf(battle.enemyTeam));
    }

    /// <summary>Called by actions: show the whole team for a common strike.</summary>
    public void PlayFinishAction()
    {
        // Nobody is listed when the leader strikes alone or the finish has failed, and then there
        // is no common strike to show.
        if (!isActive || finishCharacters.Count == 0)
            return;
        var anchor = finishCharacters[^1];
        for (var i = 0; i < finishCharacters.Count; i++)
        {
            var member = finishCharacters[i];
            if (member != anchor)
            {
                member.TakePlaceOf(anchor, i == 0 ? teammateOffsetPos : -teammateOffsetPos);
                // The leader's part includes the team's bonus. A partner has a separate one.
                Prepare(member, member.teamManager == anchor.teamManager ? HitResult.Type.None : HitResult.Type.Hit);
            }
            member.active = member.visible = true;
            member.SetEcho(1);
            member.PlayAction("ComboModeOffenseFinish", "", isForce: true);
        }
        // The defender reacts once to the whole group, so this stands outside the loop.
        defenseChara!.PlayAction("ComboModeDefenseSpecial", "", isForce: true);
    }

    /// <summary>
    /// In these three parts the performer lands no hit, so IsResultOver must not wait for that
    /// fighter's last hit.
    /// </summary>
    private static bool IsAttackResult(ResultType type) => type is not (ResultType.Chase or ResultType.Charge or ResultType.FinishFailed);

    /// <summary>
    /// With four cards, no partner and two living teammates who join in, a success gives three
    /// strikes, Chase, Charge, Charge, FinishSucceeded and a blow. A failure gives the three
    /// strikes, Chase and FinishFailed.
    /// </summary>
    private void MakeResult(TeamManager launcher)
    {
        var leader = launcher.activeChara;
        // Partners attack in turns.
        var mate = launcher.SubTeam is { IsActiveCharaOut: false } partner ? partner.activeChara : null;
        foreach (var fighter in (IBattleCharacter?[])[leader, mate, defenseChara])
            AnswerFor(fighter);
        // The last card only decides and gets no strike of its own. With a partner, cards 0 and 2
        // go to the partner and card 1 to the leader. A card outside the four types adds no part.
        // The sum needs ResultType to list the kinds in the order of ArtsType.
        for (var i = 0; i < comboMaxCount - 1; i++)
            if (offenseDeclares1![i] is >= ArtsType.Strike and <= ArtsType.Extra and var type)
                results.Enqueue(new(ResultType.Strike + (int)type, mate != null && i % 2 == 0 ? mate : leader));
        results.Enqueue(new(ResultType.Chase, leader));
        bonusResult =
            battle.IsDopMode ? JudgeTogether()
            : FinishingCard != defenseDeclare1 ? BonusResult.Success
            : BonusResult.Failure;
        battle.chainPoints.AddDopChainPointRisingRush(bonusResult);
        if (bonusResult == BonusResult.Failure)
        {
            // Returning here leaves finishCharacters unfilled and queues no blow, so the escape is
            // the last part.
            results.Enqueue(new(ResultType.FinishFailed, isDoubleMode ? battle.FirstPlayer.activeChara : leader));
            return;
        }
        // The order here is the order of performance: teammates by index, then the partner, then
        // the leader.
        for (var i = 0; i < launcher.charaCount; i++)
            if (i != launcher.activeCharaIndex && !launcher.status.varCharaStatus[i].isDead)
                AddFinisher(launcher.GetCharacter(i)!);
        if (mate != null)
            AddFinisher(mate);
        if (finishCharacters.Count > 0 && !leader.comboModeFinishAlone)
            finishCharacters.Add(leader);
        else
        {
            // A common strike needs two. A single teammate beside a leader who finishes alone gets
            // an ordinary special instead, and the list is emptied so that the blow is not chosen
            // for a group. Two or more stay a group, which strikes after the leader's special.
            if (finishCharacters is [var only])
            {
                results.Enqueue(new(ResultType.Special, only));
                finishCharacters.Clear();
            }
            results.Enqueue(new(ResultType.Special, leader));
        }
        // Three members give Charge, Charge, FinishSucceeded; an empty list adds nothing.
        for (var i = 0; i < finishCharacters.Count; i++)
            results.Enqueue(new(i < finishCharacters.Count - 1 ? ResultType.Charge : ResultType.FinishSucceeded, finishCharacters[i]));
        results.Enqueue(
            new(battle.risingKoParam.actionType == RisingKoParam.ActionType.Sky ? ResultType.BlowSky : ResultType.BlowGround, leader)
        );
    }

    private void AddFinisher(IBattleCharacter fighter)
    {
        // Soloists are queued at once, and so strike before the group, whose parts are added only
        // when all members are known.
        AnswerFor(fighter);
        if (fighter.comboModeFinishAlone)
            results.Enqueue(new(ResultType.Special, fighter));
        else
            finishCharacters.Add(fighter);
    }

    /// <summary>Lets the fighter's actions ask how the sequence goes on.</summary>
    private void AnswerFor(IBattleCharacter? fighter)
    {
        // The partner comes here twice, from MakeResult and from AddFinisher. Attaching Answer a
        // second time would leave one handler behind, because StopAnswering detaches it once for
        // each listed body.
        if (fighter is not CharacterBase body || answering.Contains(body))
            return;
        body.kelvoEngine.OnEvalueteDelegateEvaluator += Answer;
        answering.Add(body);
    }

    /// <summary>Read by actions while they play a part.</summary>
    private bool Answer(KelvoEngine engine, Actions.Keys.Evaluator question) =>
        question.stringValue switch
        {
            "ResultSpecial" => currentResult.type == ResultType.Special,
            "ResultCharge" => currentResult.type == ResultType.Charge,
            "ResultFinish" => currentResult.type == ResultType.FinishSucceeded,
            "CharaNum" => question.intValue == finishCharacters.Count && engine.team == launchTeam,
            "IsSuperSuccess" => bonusResult == BonusResult.SuperSuccess,
            "IsNotSuperSuccess" => bonusResult != BonusResult.SuperSuccess,
            _ => false,
        };

    private void StopAnswering()
    {
        // A handler left attached would go on answering from this manager after the sequence.
        foreach (var body in answering)
            body.kelvoEngine.OnEvalueteDelegateEvaluator -= Answer;
        answering.Clear();
    }

    private static bool IsBlow(ResultType type) => type is ResultType.BlowGround or ResultType.BlowSky;

    private bool IsResultOver()
    {
        // Projectiles and hits still under way belong to this part, and hold back even a requested
        // change.
        if (battle.field.IsProjectileInProgress || battle.field.IsHitInProgress)
            return false;
        var isInAction = actionChara!.isActionInProgress && !isRequestPlayNext;
        if (!IsAttackResult(currentResult.type))
            return !isInAction;
        // The last part stays visible until the defender has got up or stays down.
        if (IsBlow(currentResult.type))
            return actionChara.isProcessedLastHit && !defenseChara!.isActionInProgress;
        // A request to go on replaces only the end of the action, not the last hit. Before a blow
        // the hit alone is enough, so the blow follows while the fighter is still in motion.
        return actionChara.isProcessedLastHit && (results.TryPeek(out var next) && IsBlow(next.type) || !isInAction);
    }

    /// <summary>
    /// The queue must not be empty, and actionChara must already be set, because Enter does nothing
    /// without a fighter to replace.
    /// </summary>
    private void PlayResultAction(TeamManager launcher)
    {
        // This has to be read before the next part is dequeued: it asks whether the part just
        // finished was the chase.
        if (currentResult.type == ResultType.Chase && bonusResult != BonusResult.Failure)
        {
            isBonus = true;
            onStartBonusAction?.Invoke();
        }
        currentResult = results.Dequeue();
        foreach (var team in battle.Sides())
            team.arts.CancelReservation();
        var type = currentResult.type;
        // Chosen before comboCount is raised below, so ComposeStrike sees only the attacks that
        // came earlier.
        var actions = GetResultAction(launcher);
        Enter(currentResult.actionChara);

        // Read after Enter, since the performer may now belong to the partner's team.
        var (actor, defender) = (actionChara!.teamManager, launcher.OpponentTeam);
        ulong mode = ConditionFlag.Bit(Condition.RisingRushMode),
            attack = mode | (isBonus ? ConditionFlag.Bit(Condition.RisingRushSucceeded) : 0),
            defense = mode;
        attackSupportChara.Clear();
        switch (type)
        {
            case ResultType.Chase:
                onStartChaseAction?.Invoke();
                break;
            case ResultType.Charge:
                break;
            case ResultType.FinishFailed:
                revertHudTimer = revertHudTime;
                attack |= ConditionFlag.Bit(Condition.RisingRushFinishAttackFailed);
                // The roles are reversed here: the defender carries the hit flags and is prepared
                // to hit, while the performer is not.
                defense |= Hits | ConditionFlag.Bit(Condition.NormalAttack);
                Prepare(actionChara!, HitResult.Type.None);
                Prepare(defenseChara!, HitResult.Type.Hit);
                defender.statsMgr.AddPhaseLog(Counter.RisingRushFinishDefense, 1);
                break;
            default:
                attack |= Hits | KindOf(type);
                comboCount++;
                // Marks the last attack before the blow, be it a common strike or a special. The
                // blow itself finds the queue empty and goes without this flag.
                if (results.TryPeek(out var next) && IsBlow(next.type))
                    attack |= ConditionFlag.Bit(Condition.RisingRushFinishAttack);
                if (type == ResultType.FinishSucceeded)
                    attackSupportChara.AddRange(finishCharacters.Where(member => member != actionChara));
                Prepare(actionChara!, HitResult.Type.Hit);
                break;
        }
        if (!IsBlow(type))
            HideCharaEffects();
        else
        {
            onStartRisingKO?.Invoke();
            launcher.statsMgr.AddPhaseLog(Counter.RisingRushFinish, 1);
            if (isDoubleMode)
                launcher.SubTeam?.statsMgr.AddPhaseLog(Counter.RisingRushFinish, 1);
            // PlayFinishAction has made the whole group visible; only the performer of the blow
            // stays.
            foreach (var member in finishCharacters)
                member.visible = member == actionChara;
        }
        actor.SubTeam?.status.SetConditionFlag(mode);
        // Both sides get the flags of this part before any damage is reserved and before the
        // actions start.
        TeamStatus.MakeUp((actor.status, attack), (defender.status, defense));
        actor.status.blows.OnReserveDamage(attackSupportChara);
        defender.status.blows.OnReserveDamage();
        // Teammates of the performer are covered by that team's reservation. A member of the other
        // team needs its own, with the same attack flags.
        foreach (var member in attackSupportChara)
            if (member.teamManager is var partner && partner != actor)
            {
                TeamStatus.MakeUp((partner.status, attack));
                partner.status.blows.OnReserveDamage();
            }

        // Without a name for the defender, that fighter is not given a new action here.
        if (actions.defenseAction != "")
            defenseChara!.PlayAction(actions.defenseAction, actions.label, isForce: true);
        // The request is cleared only after this, or one left from the previous part would cut
        // this one short.
        actionChara!.PlayAction(actions.offenseAction, actions.label, isForce: true);
        isRequestPlayNext = false;
    }

    /// <summary>Removes effects that the previous part has left.</summary>
    private void HideCharaEffects()
    {
        foreach (var team in battle.Sides())
            (team.activeChara as CharacterBase)?.driver.SetEffectsVisible(false);
    }

    private static ulong Hits =>
        ConditionFlag.Bit(Condition.AttackHit)
        | ConditionFlag.Bit(Condition.RisingRushMainAttack)
        | ConditionFlag.Bit(Condition.UnableAutoGuard);

    /// <summary>
    /// Special and FinishSucceeded both fall to the last case and count as specials; a blow does
    /// too, with the bonus flag added.
    /// </summary>
    private static ulong KindOf(ResultType type) =>
        type switch
        {
            ResultType.Strike => ConditionFlag.Bit(Condition.ArtsStrike),
            ResultType.Shot => ConditionFlag.Bit(Condition.ArtsShot),
            ResultType.Extra => ConditionFlag.Bit(Condition.ArtsExtra),
            ResultType.BlowGround or ResultType.BlowSky => ConditionFlag.Bit(Condition.ArtsSpecial)
                | ConditionFlag.Bit(Condition.RisingRushFinishBonusAttack),
            _ => ConditionFlag.Bit(Condition.ArtsSpecial),
        };

    /// <summary>Puts another fighter of the same side in the place of the current one.</summary>
    private void Enter(IBattleCharacter next)
    {
        if (actionChara is not { } before || before == next)
            return;
        // The place is taken over before the old fighter is reset and hidden.
        next.TakePlaceOf(before);
        before.PlayAction(0, 0, isForce: true);
        before.visible = false;
        actionChara = next;
        next.teamManager.SetActiveChara(next.charaIndex);
        // The defender must face the team that now attacks, which changes when the partners
        // alternate.
        defenseChara!.teamManager.OpponentTeam = next.teamManager;
        next.visible = true;
    }

    /// <summary>
    /// Clearing isProcessedLastHit makes IsResultOver wait for the hit of the new part instead of
    /// accepting the previous one.
    /// </summary>
    private static void Prepare(IBattleCharacter character, HitResult.Type result) =>
        (character.isSucceedAction, character.hitResult, character.isProcessedLastHit) = (result == HitResult.Type.Hit, result, false);

    private ResultActions GetResultAction(TeamManager launcher)
    {
        // The performer comes from currentResult because Enter has not yet run. Draws come from
        // the launcher's generator even when the partner performs, so changing their number or
        // order shifts all later ones.
        var (performer, random) = (currentResult.actionChara, launcher.battleRandomObj);
        var own = performer.comboModeActionOverride;
        if (currentResult.type == ResultType.Strike && own.strikeActions.Count == 0)
            return ComposeStrike(random);
        // Any part but a composed strike forgets the direction: after a launch and then a shot,
        // the next composed strike starts from Side again.
        blowDir = BlowDir.Side;
        return currentResult.type switch
        {
            ResultType.Strike => OneOf(own.strikeActions),
            ResultType.Shot => own.shotActions.Count > 0 ? OneOf(own.shotActions) : shotAction,
            ResultType.Extra => own.extraActions.Count > 0 ? OneOf(own.extraActions) : extraAction.AttachActionName(ChooseThrow()),
            ResultType.Special => specialAction,
            ResultType.Chase => chaseAction,
            ResultType.Charge => chargeAction,
            ResultType.FinishSucceeded => finishAction,
            ResultType.FinishFailed => escapeAction,
            ResultType.BlowSky => Last(blowSkyAction, blowSkyMultiAction),
            _ => Last(blowGroundAction, blowGroundMultiAction),
        };

        // The list must not be empty; the cases above check the count first, and a strike without
        // own actions has already returned.
        ResultActions OneOf(List<ResultActions> actions) => actions[random.Next(0, actions.Count)];
        // A group uses its own blow only if the performer's engine has that action, otherwise the
        // common one.
        ResultActions Last(ResultActions blow, ResultActions ofTeam) =>
            finishCharacters.Count > 1 ? (performer.kelvoEngine.HasAction(ofTeam.offenseAction) ? ofTeam : blow)
            : performer.comboModeFinishSkip ? blow with { label = "Blow" }
            : blow;
        string ChooseThrow()
        {
            var sheet = performer.charaMaster;
            // A woman of common size draws from 0 to 5: 0 to 4 pick one of the five candidates, 5
            // picks the last throw of the list. Either way there is exactly one draw.
            var candidates = throws[..(sheet.character_size >= LargeSize ? ForLarge : ForAll)];
            return sheet.character_gender == Female && random.Next(0, candidates.Length + 1) is var drawn
                ? drawn == candidates.Length
                    ? throws[^1]
                    : candidates[drawn]
                : candidates[random.Next(0, candidates.Length)];
        }
    }

    /// <summary>A strike that sends the defender up, down or away, depending on where the previous strike sent that fighter.</summary>
    private ResultActions ComposeStrike(Formulas.BattleRandom random)
    {
        strikeSeed = comboCount == comboMaxCount - 1 ? 2 : strikeSeed % 3;
        var (stem, next) = strikeSeed switch
        {
            2 => ("Blow", BlowDir.Side),
            1 => ("Fall", BlowDir.Down),
            _ => ("Launch", BlowDir.Up),
        };
        // Adding 1 or 2 makes the next remainder of 3 differ from this one: after 0 (Launch) comes
        // 1 (Fall) or 2 (Blow).
        strikeSeed += random.Next(1, 3);
        // Blow has the variants A to D, Launch and Fall only A and B.
        var variant = (char)('A' + random.Next(0, next == BlowDir.Side ? 4 : 2));
        // The direction in the name is still that of the previous strike. A launch from Side gives
        // LaunchSideA or LaunchSideB and leaves Up, so a fall after it is FallUpA or FallUpB.
        var name = $"{stem}{blowDir}{variant}";
        blowDir = next;
        return strikeAction.AttachActionName(name);
    }
}
