using Vortan.Battle.Actions;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Actors;

/// <summary>Shows bodies, shots and blows. It does nothing without a window.</summary>
public interface IActorPresentation
{
    IKelvoDriver CreateDriver(CharacterBase chara) => new NoDriver();
    IKelvoDriver CreateDriver(PartnerCharacter partner) => NoDriver.Instance;

    /// <summary>A blow has landed: sparks, numbers, a shaking picture.</summary>
    void OnHit(CharacterBase attacker, CharacterBase target, DamageReactionType type, in HitReaction reaction, bool isLastHitInAction) { }
    void OnArmorBroken(CharacterBase chara) { }
    void OnGuarded(CharacterBase attacker, CharacterBase target) { }

    /// <summary>A fighter starts or stops walking.</summary>
    void OnMove(CharacterBase chara, bool isMoving, bool isStopHeard) { }
    void OnFired(Projectile projectile) { }

    /// <summary>Another shot has stopped it.</summary>
    void OnCounterbalanced(Projectile projectile) { }
    void PlayCommonSound(CharacterBase chara, int cueId) { }
    void PlayVoice(CharacterBase chara, int cueId) { }

    /// <summary>A call that doesn't end the fighter's other calls.</summary>
    /// <returns>Stops it.</returns>
    System.Action PlayAside(CharacterBase chara, int cueId) => static () => { };

    /// <summary>A line that belongs to the battle, not to the fighter.</summary>
    void PlayLine(CharacterBase chara, string cueSheetName, int cueId) { }
}

public sealed class NoActorPresentation : IActorPresentation
{
    internal static readonly NoActorPresentation Instance = new();
}
