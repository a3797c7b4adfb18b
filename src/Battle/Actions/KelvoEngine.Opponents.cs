/*
 * Applies Opponent and Lock keys to the bodies of both sides and undoes them when the key ends.
 * HandleOpponent carries out SetAction and Speed itself, while Pause, Hide and DisableRotate go
 * through Hold in the body of the key and Release at its end, with SetHeld switching both ways.
 * HandleLock ties two fighters together, places one at the other in each body frame and separates
 * them at the end. Third finds the additional fighter of a battle with a second team, who is
 * paused or hidden along with them. The call with OnTerminate is what gives everything back.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Method = Vortan.Battle.Actions.Keys.Opponent.Method;

namespace Vortan.Battle.Actions;

// An action can lead, freeze, hide, slow or hold the opponent. The engine remembers which body it has changed, because the opponent may have
// been replaced when the key ends.
public sealed partial class KelvoEngine
{
    /// <summary>
    /// One entry for each pair of method and body, so a body can be hidden and paused at once and
    /// each is undone separately.
    /// </summary>
    private readonly List<(Method Method, CharacterBase Target)> changedOpponents = [];
    /// <summary>
    /// Partners is what PartnerVisible returned on hiding, and it is handed back to show the same
    /// ones again.
    /// </summary>
    private readonly List<(CharacterBase Third, int[] Partners)> hiddenByLock = [];
    private bool isPlacing;

    /// <summary>This action hides the opponent.</summary>
    public bool Hides(CharacterBase other) => changedOpponents.Contains((Method.Hide, other));

    private void HandleOpponent(Keys.Opponent opponent, KeyHandlingFlag flags)
    {
        if (team is not { } own || own.OpponentTeam?.activeChara is not CharacterBase target)
            return;
        bool isStart = (flags & (KeyHandlingFlag.OnEnter | KeyHandlingFlag.OnSkip)) != 0,
            isEnd = (flags & KeyHandlingFlag.OnTerminate) != 0;
        switch (opponent.method)
        {
            case Method.SetAction:
                if (!isStart)
                    break;
                target.kelvoEngine.SetAction(opponent.stringValue ?? "", opponent.intValue);
                target.kelvoEngine.Play();
                // An opponent whose action was set this way continues with the next tick.
                target.kelvoEngine.oneFrameUpdateSkip = true;
                break;
            case Method.Speed:
                // One value slows both the battle's logic and the opponent's team. At the end both
                // go to 1, whatever they were before the key.
                if (isEnd || (flags & KeyHandlingFlag.OnBody) != 0)
                    own.battle.logicDeltaTimeMultiplier = own.OpponentTeam.deltaTimeMultiplier = isEnd ? 1 : opponent.floatValue;
                break;
            // Pause, Hide and DisableRotate arrive here. The end is tested before the body, so a
            // call with both flags releases and does not hold again.
            case var _ when isEnd:
                Release(opponent, own);
                break;
            case var _ when (flags & KeyHandlingFlag.OnBody) != 0:
                Hold(opponent, own, target);
                break;
        }
    }

    private void Hold(Keys.Opponent opponent, TeamManager own, CharacterBase target)
    {
        // This key must not show a fighter again who has left at the start of a new round.
        if (
            opponent.method == Method.Hide
            && !target.visible
            && chara?.IsFakeDead() == true
            && own.battle.currentFlowRole == FlowRole.RoundReset
        )
            return;
        if (opponent.method == Method.Pause)
        {
            // Hold runs in each body frame; a pause that this side has already set is not set a
            // second time.
            if (own.battle.IsPaused(own.PauseFlagOfOwn))
                return;
            own.SetPauseOpponent(true, PauseFlag.Logic);
            if (Third(own) is { } third)
                Change(third);
        }
        Change(target);

        void Change(CharacterBase held)
        {
            // Each body is changed once per method. If the opponent is replaced during the key,
            // the new body gets its own entry and the old one stays listed for Release.
            if (changedOpponents.Contains((opponent.method, held)))
                return;
            changedOpponents.Add((opponent.method, held));
            SetHeld(opponent, held, true);
        }
    }

    private void Release(Keys.Opponent opponent, TeamManager own)
    {
        // Runs backwards because RemoveAt moves the later entries down. It goes by the list and
        // not by the present opponent, so bodies that have been replaced are released too.
        for (var i = changedOpponents.Count - 1; i >= 0; i--)
        {
            if (changedOpponents[i].Method != opponent.method)
                continue;
            SetHeld(opponent, changedOpponents[i].Target, false);
            changedOpponents.RemoveAt(i);
        }
        if (opponent.method == Method.Pause)
            own.SetPauseOpponent(false, PauseFlag.Logic);
    }

    private static void SetHeld(Keys.Opponent opponent, CharacterBase held, bool isHeld)
    {
        switch (opponent.method)
        {
            case Method.Pause:
                held.kelvoEngine.SetEnabled(!isHeld);
                break;
            case Method.Hide:
                held.visible = !isHeld;
                held.driver.SetEffectsVisible(!isHeld);
                break;
            case Method.DisableRotate:
                held.DisableRotate(isHeld);
                // The same key is used for holding and releasing, so booleanValue stops and
                // restarts targetComp in pairs.
                if (opponent.booleanValue)
                    held.targetComp.SetEnableUpdate(!isHeld);
                break;
        }
    }

    /// <summary>One of the two is kept at a place of the other.</summary>
    private void HandleLock(Keys.Lock lck, KeyHandlingFlag flags, ref int lockedIndex)
    {
        if (chara == null || team is not { } own)
            return;
        var isStart = (flags & (KeyHandlingFlag.OnEnter | KeyHandlingFlag.OnSkip)) != 0;
        // Two players have hit the opponent: the first of them holds it.
        if (
            isStart
            && own.battle.IsDopMode
            && !lck.forOpponent
            && !own.status.currentConditionFlag.Has(Condition.RisingRushMode)
            && own.control.firstDamageSender is { team: var sender }
        )
            own.OpponentTeam = sender;
        // The lock is set up once. Later calls find the held fighter by lockedIndex, so they still
        // mean the same one after the opponent has changed its active fighter.
        if (isStart && chara.GetTargetChara() is { } target)
        {
            chara.field.distances.PauseAdjustDistance(true);
            lockedIndex = target.charaIndex;
            foreach (var held in (ReadOnlySpan<CharacterBase>)[chara, target])
            {
                held.SetLock(true, own);
                held.visible = true;
            }
            // The third fighter disappears only if the team of the one who serves as the base has
            // LockProduction.
            if (IsProduction(lck.forOpponent ? chara : target) && Third(own) is { } third && !third.IsDead())
            {
                third.visible = false;
                third.driver.SetEffectsVisible(false);
                third.driver.ResetCameraFilter();
                hiddenByLock.Add((third, third.PartnerVisible(false)));
            }
        }
        var isEnd = (flags & KeyHandlingFlag.OnTerminate) != 0;
        // Gives up the claim to place before the return below can leave the method.
        isPlacing &= !isEnd;
        if (own.OpponentTeam.GetCharacter(lockedIndex) is not CharacterBase locked)
            return;
        // With forOpponent, the opponent is brought to this fighter; otherwise this fighter is
        // brought to the opponent.
        var (baseChara, moved) = lck.forOpponent ? (chara, locked) : (locked, chara);
        var isPlaced = lck is not { baseNodeId: CharacterNode.Id.None, targetNodeId: CharacterNode.Id.None };
        // Two who place each other at once would drive each other out of the ring: who came first decides.
        var decides = isPlaced && !locked.kelvoEngine.isPlacing;
        // The claim lasts from call to call, and the other engine reads it as
        // locked.kelvoEngine.isPlacing. At the end it is dropped, while decides still allows the
        // release placement below.
        isPlacing = decides && !isEnd;
        if ((flags & KeyHandlingFlag.OnBody) != 0 && decides)
            moved.AdjustPosition(lck.targetNodeId, baseChara, lck.baseNodeId, lck.offsetPos, lck.offsetRot);
        if (!isEnd)
            return;
        chara.field.distances.PauseAdjustDistance(false);
        if (decides)
            moved.AdjustPosition(CharacterNode.Id.Null, baseChara, CharacterNode.Id.Null, lck.releasePos, lck.releaseRot);
        baseChara.SetLock(false, own);
        moved.SetLock(false, own);
        // The move that ends the battle keeps the picture.
        if (own.battle is { mytharicFinishSection.isEnable: true, battleResult: not Result.Undecided })
            return;
        // Whoever died in the meantime stays hidden, and the list is emptied all the same.
        foreach (var (third, partners) in hiddenByLock)
            if (!third.IsDead())
            {
                third.visible = true;
                third.driver.SetEffectsVisible(true);
                third.PartnerVisible(true, partners);
            }
        hiddenByLock.Clear();

        static bool IsProduction(CharacterBase held) => held.teamStatus.currentConditionFlag.Has(Condition.LockProduction);
    }

    /// <summary>The partner of one of the two, where two players fight side by side.</summary>
    private static CharacterBase? Third(TeamManager own) => (own.SubTeam ?? own.OpponentTeam.SubTeam)?.activeChara as CharacterBase;
}
