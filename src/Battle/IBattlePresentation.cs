using Vortan.Battle.Actors;
using Vortan.Battle.Flow;
using Vortan.Battle.Teams;
using Vortan.Battle.Tutorial;

namespace Vortan.Battle;

/// <summary>
/// What the rules tell the player. Every call is optional, and none may change the battle. The display
/// overrides the calls it needs; a battle without a window uses <see cref="NoPresentation"/>.
/// </summary>
public interface IBattlePresentation
{
    void OnFlow(BattleFlow flow) { }

    /// <summary>The guide of a tutorial battle.</summary>
    ITutorialDisplay? TutorialDisplay => null;

    /// <summary>False while the announcement, demo or voice of a state is still playing: the battle waits for it.</summary>
    bool IsFlowFinished(BattleFlow flow) => true;

    /// <summary>The player's fighter comes in.</summary>
    void PlayIntro() { }

    /// <summary>Plays a cut-scene in the ring. The battle calls this again and again; true when the scene is over.</summary>
    bool Tell(int storyDemoId) => true;

    /// <param name="seconds">How long it stays; 0 for the usual time.</param>
    void PlayAnnounce(Btl.BattleAnnounce.Type type, float seconds = 0) { }

    /// <summary>The announcement goes before its time.</summary>
    void StopAnnounce() { }

    bool IsSpeaking(IBattleCharacter character) => false;

    /// <summary>Ends all sounds of this fighter.</summary>
    void Silence(IBattleCharacter character) { }
    void OnTimeUp(int playerSentDamage, int enemySentDamage, Btl.Result result) { }

    /// <summary>Must call <paramref name="onFinish"/> in every case, also when the cut-in cannot play.</summary>
    void PlayMainAbilityCutin(IBattleCharacter character, Action? onFinish) => onFinish?.Invoke();

    /// <summary>A Finisher begins: shows the cut-in of the fighter who launched it.</summary>
    void PlayRisingRushCutIn(TeamManager by, bool isTogether) { }

    /// <summary>A rising rush has struck for the last time.</summary>
    void ShowRisingRushDamage(int total) { }

    /// <summary>Another fighter takes over in the usual way. Changes of form are none.</summary>
    void OnChangeCharacter(TeamManager team, IBattleCharacter before, IBattleCharacter after, Btl.ChangeType type) { }

    /// <summary>A fighter covers the partner against the opponent.</summary>
    void OnCoverPartner(TeamManager by, TeamManager partner, Btl.ChangeType type) { }

    /// <param name="isGood">What it would have been for the fighter; null for news that are neither.</param>
    void PlayAbilityPopUp(TeamManager team, int charaIndex, Btl.Localization.Id text, bool? isGood = null, SStatusIcon? icon = null) { }

    /// <summary>An ability has changed something about a fighter.</summary>
    /// <param name="name">Number of the effect's name.</param>
    void PlayEffectPopUp(TeamManager team, int charaIndex, int name, SStatusIcon? icon, bool? isGood) { }
    void PlayAilmentPopUp(TeamManager team, int charaIndex, Btl.CharacterAilment ailment, int rank) { }
    void PlayHealthPopUp(TeamManager team, int charaIndex, HealthPopUp kind, int value) { }
}

public enum HealthPopUp
{
    Poison,
    Recovery,
}

public sealed class NoPresentation : IBattlePresentation
{
    internal static readonly NoPresentation Instance = new();
}
