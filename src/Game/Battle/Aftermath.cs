/*
 * Picks at most one icon for a Special or Extra card of the active fighter. Ailments that the card
 * can attach come first, and only without one are the effects of the card's own ability searched.
 */
using Vortan.Battle.Abilities.Effects;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Game.Battle;

/// <summary>What the cards of whoever is in the ring leave on a fighter, by the sign that stands there afterwards.</summary>
internal static class Aftermath
{
    public static SStatusIcon? Of(TeamManager team, ArtsType card)
    {
        if (card is not (ArtsType.Special or ArtsType.Extra))
            return null;
        var arts = team.status.activeCharaStatusRef.GetArtsStatus(card);
        // The enum's order decides: the first ailment with a chance above 0 wins, however likely a
        // later one is.
        for (var ailment = CharacterAilment.Paralyze; ailment < CharacterAilment._Num; ailment++)
            if (arts.GetAttachingAilmentProbPermyriad(ailment, 0) > 0)
                return new(StatusIconKind.Ailment, (int)ailment);
        var fighter = team.activeChara;
        var id = (card == ArtsType.Special ? fighter.charaMaster.specialArts : fighter.charaMaster.extraArts).abilityId;
        // The owner is checked too, so the same ability on another fighter's effects does not
        // count.
        foreach (var ability in team.abilityManager.abilities)
        foreach (var part in ability.effectHolders)
            if (
                ability.abilityId == id
                && part.owner == fighter
                && part.effect is AbilityEffect_StatusVariation { icon: not StatusIconType.None and var icon }
            )
                return new(StatusIconKind.Variation, (int)icon);
        return null;
    }
}
