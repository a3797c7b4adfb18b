/*
 * Copies what a hit does out of the key of a blow or a shot, so that HitboxManager can treat both
 * alike. A blow keeps one reaction for all its hits, while a shot may get another from OfLast for
 * its final one.
 */
namespace Vortan.Battle.Actors;

/// <summary>What one hit does to the body that it meets.</summary>
/// <param name="action">The target's action.</param>
public readonly record struct HitReaction(float damageCoef, string action, string effect, int seCueId, int voiceCueId)
{
    public bool isImmortal { get; init; }
    public bool ignoreDeadBranch { get; init; }
    public bool ignoreComboCount { get; init; }

    /// <summary>
    /// Missing names become empty strings, so action and effect are not null here.
    /// </summary>
    public static HitReaction Of(Actions.Keys.Hitbox key) =>
        new(key.damageCoef, key.damageStateName ?? "", key.damageEffect.reference ?? "", key.damageSeCueId, key.damageVoiceCueId)
        {
            isImmortal = key.isImmortal,
            ignoreDeadBranch = key.ignoreDeadBranch,
            ignoreComboCount = key.ignoreComboCount,
        };

    /// <summary>
    /// Leaves ignoreDeadBranch false for shots.
    /// </summary>
    public static HitReaction Of(Actions.Keys.Projectile key) =>
        new(key.damageCoef, key.damageStateName ?? "", key.damageEffect.reference ?? "", key.damageSeCueId, key.damageVoiceCueId)
        {
            isImmortal = key.isImmortal,
            ignoreComboCount = key.ignoreComboCount,
        };

    /// <summary>
    /// With the override, five values are replaced; isImmortal and ignoreComboCount stay as Of has
    /// read them.
    /// </summary>
    public static HitReaction OfLast(Actions.Keys.Projectile key) =>
        !key.overrideLastDamage
            ? Of(key)
            : Of(key) with
            {
                damageCoef = key.lastDamageCoef,
                action = key.lastDamageStateName ?? "",
                effect = key.lastDamageEffect.reference ?? "",
                seCueId = key.lastDamageSeCueId,
                voiceCueId = key.lastDamageVoiceCueId,
            };
}
