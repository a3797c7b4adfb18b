using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Opponents;

/// <summary>
/// A computer opponent with a temperament instead of a plan: it keeps the pressure up, evades what it sees coming, and
/// leaves a breath after each attack in which it can be struck.
/// </summary>
/// <param name="skill">0 stands and watches, 1 hardly misses a chance.</param>
public sealed class SimpleOpponent(int seed, float skill = .5f) : IPhaseInputSource
{
    /// <summary>How well it plays on a stage of the story, from normal to the hardest way.</summary>
    public static float SkillAt(int difficulty) => .3f + difficulty * .15f;

    private readonly Random random = new(seed);
    private int restUntil;

    public bool TryGet(TeamManager team, int phase, out PhaseInput input)
    {
        input = PhaseInput.CreateEmpty();
        var (own, other) = (team.status, team.OpponentTeam.status);
        if (own.activeCharaVarStatusRef.isDead) return false;
        var theirs = other.currentConditionFlag;
        var isHit = own.currentConditionFlag.Has(Condition.Damage);

        // An attack is announced a phase or two ahead: time enough for whoever looks.
        if (theirs.Has(Condition.AttackWarning) && !isHit && own.CanSpendVanish() && Chance(.18f + .5f * skill))
        {
            Want(ref input, Chance(.5f) ? Trigger.Type.LeftStep : Trigger.Type.RightStep);
            return true;
        }
        if (isHit)
        {
            // Somebody else may take the blows.
            if (phase % 4 == 0 && Chance(.06f + .12f * skill)) Change(team, ref input);
            restUntil = phase + 2;
            return !input.IsEmpty();
        }
        // A combo goes on with the next tap.
        if (own.currentConditionFlag.Has(Condition.AttackHit))
        {
            if (Chance(.3f + .5f * skill)) Want(ref input, Trigger.Type.Attack);
            else if (Chance(.4f)) PlayCard(team, ref input);
            restUntil = phase + Pause();
            return !input.IsEmpty();
        }
        if (phase < restUntil) return Wander(ref input);

        restUntil = phase + Pause();
        if (team.CanUseRisingRush() && Chance(.4f)) input.risingRush = true;
        else if (team.hasMainAbility && own.CanUseMainAbility() && Chance(.1f + .2f * skill)) input.ability = true;
        else if (own.activeCharaVarStatusRef.healthRate < .3f && Chance(.3f) && Change(team, ref input)) { }
        else if (Chance(.42f + .25f * skill) && PlayCard(team, ref input)) { }
        else if (team.distanceState == Distance.State.Far) Want(ref input, Chance(.5f) ? Trigger.Type.Attack : Trigger.Type.FrontStep);
        else if (Chance(.62f)) Want(ref input, Trigger.Type.Attack);
        else Want(ref input, Chance(.5f) ? Trigger.Type.BackStep : Trigger.Type.StyleAction);
        return true;
    }

    public int ChooseCard(TeamManager team) => random.Next(4);

    private int Pause() => random.Next(3, 4 + (int)(9 * (1 - skill)));
    private bool Chance(float share) => random.NextSingle() < share;

    /// <summary>Between attacks it circles, so that it never looks switched off.</summary>
    private bool Wander(ref PhaseInput input)
    {
        if (!Chance(.3f)) return false;
        input.triggers |= SwipeDir.TypeToFlag(Chance(.5f) ? SwipeDir.Type.Left : SwipeDir.Type.Right);
        return true;
    }

    private static void Want(ref PhaseInput input, Trigger.Type trigger) => input.triggers |= Trigger.TypeToFlag(trigger);

    private bool PlayCard(TeamManager team, ref PhaseInput input)
    {
        var start = random.Next(4);
        for (var i = 0; i < 4; i++)
        {
            var slot = (start + i) % 4;
            if (!team.arts.CanReserveSlot(slot)) continue;
            var card = team.status.GetArtsCardHand(slot);
            (input.reserves.reserve0, input.reserves.count) = (new ReservedInfo(card.indexInDeck, slot, card.cardAbilityUid, 0), 1);
            return true;
        }
        return false;
    }

    private bool Change(TeamManager team, ref PhaseInput input)
    {
        for (var slot = 0; slot < team.charaCount; slot++)
        {
            if (slot == team.activeCharaIndex || team.status.varCharaStatus[slot].isDead || !team.CanCharaChange(slot)) continue;
            input.changeIndex = slot;
            return true;
        }
        return false;
    }
}
