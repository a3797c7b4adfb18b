/*
 * Timeline scripts that play a sound from OnStart if the engine has a fighter and a check passes.
 * PlayBossIntroVoice and PlayVoiceFromOpponent go through the field's presentation. ServiceVoice
 * seals OnStart, asks its subclass through IsDue whether the line fits, and then sends the cue to
 * the fighter's own driver.
 */
using Vortan.Battle.Actors;
using CueSheetType = Vortan.Battle.Actions.Keys.Sound.CueSheetType;

namespace Vortan.Battle.Actions;

/// <summary>The boss says a line of the entrance.</summary>
public sealed class PlayBossIntroVoice : KelvoScriptBase
{
    public int cueId;

    protected override void OnStart(KelvoEngine engine)
    {
        // A null or empty sheet name leaves the boss silent.
        if (engine.chara is { } chara && chara.field.battle.battleSetting.spec.bossIntroVoiceCueSheetName is { Length: > 0 } sheet)
            chara.field.presentation.PlayLine(chara, sheet, cueId);
    }
}

/// <summary>The opponent speaks.</summary>
public sealed class PlayVoiceFromOpponent : KelvoScriptBase
{
    public int cueId;

    protected override void OnStart(KelvoEngine engine)
    {
        if (engine.chara?.GetTargetChara() is { } opponent)
            opponent.field.presentation.PlayVoice(opponent, cueId);
    }
}

/// <summary>A line that a fighter says only when certain people are there.</summary>
public abstract class ServiceVoice : KelvoScriptBase
{
    public int serviceVoiceId;
    public CueSheetType cueSheetType = CueSheetType.UniqueVoice;

    protected sealed override void OnStart(KelvoEngine engine)
    {
        // Other sheet types play nothing, and IsDue isn't asked for them. IsDue stands last
        // because it needs a fighter.
        if (
            cueSheetType is CueSheetType.UniqueVoice or CueSheetType.SpecialVoice or CueSheetType.ExtraVoice or CueSheetType.UltimateVoice
            && engine.chara is { } chara
            && IsDue(chara)
        )
            chara.driver.PlaySound(cueSheetType, serviceVoiceId, Keys.Sound.StopTrigger.None, Keys.Sound.Filter.None);
    }

    protected abstract bool IsDue(CharacterBase chara);
}

/// <summary>Said to one opponent.</summary>
public sealed class PlayBKService : ServiceVoice
{
    public int kGroupId;

    /// <summary>
    /// Without an opponent the left side is null, which equals no group id.
    /// </summary>
    protected override bool IsDue(CharacterBase chara) => chara.GetTargetChara()?.charaMaster.character_group_id == kGroupId;
}

/// <summary>A line for a teammate who hasn't been knocked out. Only the own player hears it.</summary>
public sealed class PlayCTService : ServiceVoice
{
    public int tGroupId;

    protected override bool IsDue(CharacterBase chara)
    {
        var team = chara.teamManager;
        if (!team.isLocalTeam)
            return false;
        // The search starts at the last index and the first match decides alone: with matches at 2
        // and 0, only the one at 2 is checked for isDead.
        for (var i = team.charaCount - 1; i >= 0; i--)
            if (team.GetCharacter(i)!.charaMaster.character_group_id == tGroupId)
                return !team.status.varCharaStatus[i].isDead;
        return false;
    }
}
