/*
 * Carries a clash between one player and the common opponent from phase to phase. HoldTogether
 * starts it from the referee's result and keeps it in CurrentHold; while it lasts, the partner can
 * end it through EndBy, CheckStep judges the holder's inputs, and a new step is asked for.
 * StepAsAsked adds the wanted step to an input, which must happen before that input is judged.
 * Each turn of the clash forces sequences on the sides and then has the result made again.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Sequence;

// In Tandem, an attack that meets the opponent's attack holds it. While the holding player makes the requested steps, the partner can end the
// clash with a card.
internal sealed partial class CoopPhase
{
    private static readonly Trigger.Type[] askedSteps =
    [
        Trigger.Type.FrontStep,
        Trigger.Type.LeftStep,
        Trigger.Type.RightStep,
        Trigger.Type.BackStep,
    ];

    /// <summary>Null while no player holds the opponent.</summary>
    public DopDokabakiInfo? CurrentHold { get; private set; }

    private void HoldTogether()
    {
        if (referee.Result.dokabakiPlayerInitiativeIndex >= 0)
        {
            var holder = battle.playerTeam.control;
            // The index is a place as the referee counts them. If it isn't the first player's, the
            // partner is the holder, so a sub team must exist.
            if (referee.PlaceOf(holder) != referee.Result.dokabakiPlayerInitiativeIndex)
                holder = battle.playerSubTeam!.control;
            // Used up whatever the type of the clash, so that it can't start a hold a second time.
            referee.Result.dokabakiPlayerInitiativeIndex = -1;
            if (referee.Result.dokabakiType == DokabakiType.Strike && CurrentHold == null)
            {
                chooser.Force(enemyInfo, SequenceInfo.DopDokabakiStartSequenceIdB);
                chooser.Force(holder, SequenceInfo.DopDokabakiStartSequenceIdA);
                MakeResult();
                CurrentHold = new DopDokabakiInfo(holder);
            }
        }
        if (CurrentHold is not { } clash)
            return;
        var partner = clash.holder.team.SubTeam!.control;
        // The partner's hit is tested first and so wins over the holder's step in the same phase.
        // A hold begun just above passes through these tests too: it lasts only if the holder's
        // action is already of a kind from DopDokabaki upwards, which makes the order of that enum
        // matter.
        if (ResultOf(partner).isSucceed && partner.action is { actionType: PhaseAction.ActionType.Attack })
            EndBy(partner, clash.holder);
        // Another action has ended the clash.
        else if (clash.holder.action is not { actionType: >= PhaseAction.ActionType.DopDokabaki })
            CurrentHold = null;
        else if (clash.holder.action.actionType == PhaseAction.ActionType.DopDokabakiInputCheck)
            CheckStep(clash);
        // CurrentHold is read again because the branches above may have ended the clash.
        if (CurrentHold is { holder.action.actionType: PhaseAction.ActionType.DopDokabakiInputStart })
            clash.Ask(AnyStep(clash.holder.team, clash.askedStep));
    }

    /// <summary>A great strike or shot of the partner decides it; anything else only separates them.</summary>
    private void EndBy(ControlInfo partner, ControlInfo holder)
    {
        CurrentHold = null;
        if (!partner.Has(Condition.ArtsStrike) && !partner.Has(Condition.ArtsShot))
        {
            chooser.Force(holder, SequenceInfo.DopDokabakiEndSequenceId);
            MakeResult();
            return;
        }
        // The partner takes over the holder's angle and both players are set far off before the
        // three winning sequences are forced, so the result is made from these places.
        partner.team.directionAngle = holder.team.directionAngle;
        foreach (var team in battle.Players())
        {
            team.distanceState = Distance.State.Far;
            team.statsMgr.AddPhaseLog(Counter.DopDokabakiFinish, 1);
        }
        chooser.Force(holder, SequenceInfo.DopDokabakiWinSequenceIdA);
        chooser.Force(enemyInfo, SequenceInfo.DopDokabakiWinSequenceIdB);
        chooser.Force(partner, SequenceInfo.DopDokabakiWinSequenceIdC);
        MakeResult();
    }

    private void CheckStep(DopDokabakiInfo clash)
    {
        var inputs = clash.holder.SequenceInput;
        var isRight = clash.forceSuccessForTutorial && battle.battleSetting.mode == Mode.DopTutorial;
        // Only the last four inputs count: of 10, those at 6 to 9; of 2, both. With none, the
        // answer is wrong unless the tutorial has forced it.
        for (var i = Math.Max(0, inputs.Count - 4); i < inputs.Count; i++)
            isRight |= inputs[i].Has(clash.askedStep);
        clash.forceSuccessForTutorial = false;
        clash.Answer(isRight);
        // The count rises only on a right answer. Counted from 0 with a limit of 3, three right
        // steps go on and the fourth ends the clash, with the same closing sequence for both
        // sides. A wrong step gives the opponent a sequence of its own.
        var goesOn = isRight && ++clash.continueCount <= battle.param.dopDokabakiContinuableCount;
        if (!goesOn)
            CurrentHold = null;
        chooser.Force(clash.holder, goesOn ? SequenceInfo.DopDokabakiLoopSequenceIdA : SequenceInfo.DopDokabakiEndSequenceId);
        chooser.Force(
            enemyInfo,
            goesOn ? SequenceInfo.DopDokabakiLoopSequenceIdB
                : isRight ? SequenceInfo.DopDokabakiEndSequenceId
                : SequenceInfo.DopDokabakiLoseSequenceIdB
        );
        MakeResult();
    }

    /// <summary>Computer players always make the right step.</summary>
    public void StepAsAsked(ControlInfo info, ref PhaseInput input)
    {
        // The flag is added to the input, so triggers that are already in it stay.
        if (CurrentHold is { isAsked: true } clash && clash.holder == info)
            input.triggers |= Trigger.TypeToFlag(clash.askedStep);
    }

    /// <summary>Never the same twice.</summary>
    private static Trigger.Type AnyStep(TeamManager team, Trigger.Type before)
    {
        // Draws 0, 1 or 2 and moves one entry on if that step was asked before: after RightStep a
        // draw of 2 gives BackStep. The draw stops short of the last entry so that there is always
        // a next one.
        var drawn = team.battleRandomObj.Next(0, 3);
        return askedSteps[askedSteps[drawn] == before ? drawn + 1 : drawn];
    }
}
