using Vortan.Battle.Actors;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Actions;

// Others of the same side take part in an action: teammates, other forms, a co-op partner, or the partners that belong to
// one fighter.

/// <summary>Shows an inactive teammate, who plays in step with the fighter while the key lasts.</summary>
public abstract class PlayInStep : KelvoScriptBase
{
    /// <summary>Frames by which the two may differ.</summary>
    private const float MostDrift = 1.5f;

    public sealed override void OnInvoke(in ScriptCall call)
    {
        if (call.chara is not { } chara || (!call.IsEnter && call.temporaryValue == TimelineKeyHandler.NoTemporaryValue))
            return;
        // Hide the teammate again, also if the active fighter has changed meanwhile.
        if (call.IsEnter)
            call.temporaryValue = chara.isActiveChara ? Find(chara) : -1;
        if (call.temporaryValue < 0 || chara.teamManager.charaList[call.temporaryValue] is not CharacterBase guest || guest == chara)
            return;
        if (call.IsEnter)
        {
            guest.active = guest.visible = true;
            guest.DisableRotate(true);
            Join(chara, guest);
        }
        if (call.IsEnd)
        {
            guest.DisableRotate(false);
            Leave(chara, guest);
            if (guest.isActiveChara)
                return;
            guest.visible = false;
            guest.PlayAction(0, 0, isForce: true);
            guest.active = false;
            return;
        }
        Follow(chara, guest);
        var engine = guest.kelvoEngine;
        if (ActionOf(chara, guest) is { } action)
        {
            if (engine.currentAction != action || MathF.Abs(engine.currentFrame - call.frame) > MostDrift)
                engine.SetAction(action, call.frame);
            if (call.engine.isPlaying)
                engine.Play();
            else
                engine.Stop();
        }
    }

    /// <returns>The form's index in the team, or -1.</returns>
    protected abstract int Find(CharacterBase chara);
    protected abstract Action? ActionOf(CharacterBase chara, CharacterBase guest);

    protected virtual void Join(CharacterBase chara, CharacterBase guest) { }

    protected virtual void Follow(CharacterBase chara, CharacterBase guest) { }

    protected virtual void Leave(CharacterBase chara, CharacterBase guest) { }
}

/// <summary>An inactive teammate plays an action.</summary>
public sealed class PlayTeammateAction : PlayInStep
{
    public enum SearchCriteria
    {
        CHARACTER_INDEX,
        CHARACTER_ELEMENT,
        CHANGE_BEFOR_CHARACTER,
    }

    public SearchCriteria criteria;

    /// <summary>The place in the order of changes, or an element, as the criteria say.</summary>
    public int intValue;
    public string actionName = "";

    protected override void Join(CharacterBase chara, CharacterBase guest) => guest.TakePlaceOf(chara);

    protected override Action? ActionOf(CharacterBase chara, CharacterBase guest) => guest.kelvoEngine.FindAction(actionName);

    protected override int Find(CharacterBase chara)
    {
        var team = chara.teamManager;
        var slot = criteria switch
        {
            SearchCriteria.CHARACTER_INDEX when intValue >= 0 && intValue < team.teamFormIndexQueue.Length => team.GetCharaIndexByFormIndex(
                team.teamFormIndexQueue[intValue]
            ),
            SearchCriteria.CHARACTER_ELEMENT => FirstWith(team, intValue),
            SearchCriteria.CHANGE_BEFOR_CHARACTER => team.beforCharacterIndex,
            _ => -1,
        };
        return slot >= 0 ? team.GetCharacterFormIndex(slot) : -1;
    }

    private static int FirstWith(TeamManager team, int elementId)
    {
        for (var i = 0; i < team.charaCount; i++)
            if (team.GetCharacter(i)!.charaMaster.elementIds.Contains(elementId))
                return i;
        return -1;
    }
}

/// <summary>Another form of the fighter plays the action.</summary>
public sealed class PlayAnotherFormAction : PlayInStep
{
    public int formIndex,
        offsetActionId;

    protected override int Find(CharacterBase chara)
    {
        var forms = chara.teamManager.charaFormInfo[chara.charaIndex].charaFormIndexes;
        return formIndex >= 0 && formIndex < forms.Length ? forms[formIndex] : -1;
    }

    protected override Action? ActionOf(CharacterBase chara, CharacterBase guest) =>
        chara.kelvoEngine.currentAction is { } action ? guest.kelvoEngine.FindAction(action.id + offsetActionId) : null;

    protected override void Follow(CharacterBase chara, CharacterBase guest)
    {
        guest.TakePlaceOf(chara);
        chara.visible = false;
        guest.visible = true;
    }

    protected override void Leave(CharacterBase chara, CharacterBase guest) => chara.visible = true;
}

/// <summary>The co-op partner's fighter does something, too.</summary>
public sealed class PlaySubTeamAction : KelvoScriptBase
{
    public string actionName = "";
    public int startFrame;

    protected override void OnStart(KelvoEngine engine)
    {
        if (engine.team?.SubTeam?.activeChara is not CharacterBase partner || partner == engine.chara || actionName == "")
            return;
        partner.kelvoEngine.SetAction(actionName, startFrame);
        partner.kelvoEngine.Play();
    }
}

/// <summary>Shows one of the fighter's partners for one action, which begins at the fighter's frame.</summary>
public sealed class PlayPartnerAction : HeldScript
{
    public int partnerIndex = -1;
    public string actionName = "";

    protected override void Set(KelvoEngine engine, bool isOn)
    {
        if (engine.chara?.partnerKelvoList is not { } partners || partnerIndex < 0 || partnerIndex >= partners.Length)
            return;
        var partner = partners[partnerIndex];
        partner.body!.visible = isOn;
        if (isOn)
        {
            partner.SetAction(actionName, engine.currentFrame);
            partner.Play();
        }
        else
            partner.Stop();
    }
}

/// <summary>Keeps the body that plays the action at a place of another one.</summary>
public abstract class LockScript : KelvoScriptBase
{
    public sealed override void OnInvoke(in ScriptCall call)
    {
        if (call.IsBody || call.IsEnd)
            Place(call.engine);
    }

    protected abstract void Place(KelvoEngine engine);
}

/// <summary>Keeps the fighter at a place beside the team's active fighter.</summary>
public sealed class LockTeammate : LockScript
{
    /// <summary>Metres to the left, up and to the front, and degrees.</summary>
    public Vector3 offsetPos,
        offsetRot;
    public CharacterNode.Id baseNodeId,
        targetNodeId;

    protected override void Place(KelvoEngine engine)
    {
        if (engine.chara is { isActiveChara: false } chara)
            chara.AdjustPosition(targetNodeId, (CharacterBase)chara.teamManager.activeChara, baseNodeId, offsetPos, offsetRot);
    }
}

/// <summary>Attaches a partner to a node of the fighter or of the opponent.</summary>
public sealed class LockPartner : LockScript
{
    public enum TeamSide
    {
        PLAYER,
        OPPONENT,
    }

    public TeamSide lockTarget;
    public Vector3 offsetPosition,
        offsetRotation;
    public CharacterNode.Id baseNode,
        targetNode;

    protected override void Place(KelvoEngine engine)
    {
        var side = lockTarget == TeamSide.PLAYER ? engine.team : engine.team?.OpponentTeam;
        if (side?.activeChara is CharacterBase target)
            engine.body?.AdjustPosition(targetNode, target, baseNode, offsetPosition, offsetRotation);
    }
}

/// <summary>Binds the fighters of two co-op partners to each other.</summary>
public sealed class LockSubTeamChara : KelvoScriptBase
{
    public Vector3 offsetPos,
        offsetRot;
    public CharacterNode.Id baseNodeId,
        targetNodeId;

    /// <summary>The own fighter is moved instead of the partner's.</summary>
    public bool reverse;

    public override void OnInvoke(in ScriptCall call)
    {
        if (
            !(call.IsBody || call.IsEnd)
            || call is not { chara: not null, team: { SubTeam: { } subTeam } team }
            || (team.activeChara, subTeam.activeChara) is not (CharacterBase own, CharacterBase sub)
        )
            return;
        if (reverse)
            own.AdjustPosition(baseNodeId, sub, targetNodeId, offsetPos, offsetRot);
        else
            sub.AdjustPosition(targetNodeId, own, baseNodeId, offsetPos, offsetRot);
        if (!call.IsEnter && !call.IsEnd)
            return;
        own.SetLock(call.IsEnter, team);
        sub.SetLock(call.IsEnter, team);
    }
}

/// <summary>Puts the co-op partner into place at once, without walking.</summary>
public sealed class UpdateSubTeamPositionImmediately : KelvoScriptBase
{
    protected override void OnStart(KelvoEngine engine)
    {
        if (engine.team?.battle is { playerSubTeam: not null } battle)
            battle.field.UpdatePosition(isForcePosition: false);
    }
}
