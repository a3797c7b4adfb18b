/*
 * Plays a voice line and, given a timeCount of 0 or more, puts an element that changes no numbers
 * on the owner to measure its time. When that element ends, it stops the line and reports through
 * Lasting.OnExpired.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Conditions;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Abilities.Effects;

/// <summary>The owner says a line. Other effects of the ability may wait for its end.</summary>
public sealed class AbilityEffect_PlayUniqueVoice : CharacterTargetableAbilityEffect
{
    public int cueId;

    /// <summary>Opponents are not heard, but the effect takes the same time on both machines.</summary>
    public bool onlyPlayerSide = true;

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        if (call.ownerChara is not CharacterBase owner)
            return EffectResult.Success_NoPopup;
        // The || is evaluated before the ?:, so a line open to both sides plays for either team.
        // If it isn't played, stop is null, but the element below is added all the same.
        var stop = !onlyPlayerSide || call.ownerTeam.isLocalTeam ? owner.field.presentation.PlayAside(owner, cueId) : null;
        // With a negative time the line plays with no element, so nothing here stops it or reports
        // an end.
        if (timeCount >= 0)
            call.ownerTeam.status.variationMgr.AddElement(
                new VariationElement
                {
                    status = default(CharaStatusPack.SStatus),
                    groupFlag = AbilityEffectGroups.Type2Flag(UnremovableBuff),
                    timeCount = (int)timeCount,
                    abilityId = call.abilityId,
                    abilityOwnerTeam = call.ownerTeam,
                    abilityOwnerChara = call.ownerChara,
                    onExpired = (element, expiredSender) =>
                    {
                        stop?.Invoke();
                        Lasting.OnExpired(element, expiredSender);
                    },
                },
                owner.charaIndex,
                combinableCount: -1
            );
        return EffectResult.Success_NoPopup;
    }

    private const int UnremovableBuff = 100;
}
