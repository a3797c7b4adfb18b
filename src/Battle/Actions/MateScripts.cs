using Vortan.Battle.Actors;

namespace Vortan.Battle.Actions;

// Others of the same side take part in an action. They are there as long as the key, and only for the picture.

/// <summary>Somebody who waits comes and plays an action of his own in step with the fighter's.</summary>
public sealed class PlayTeammateAction : KelvoScriptBase
{
    public enum SearchCriteria
    {
        CHARACTER_INDEX,
        CHARACTER_ELEMENT,
        CHANGE_BEFOR_CHARACTER,
    }

    /// <summary>Frames by which the two may differ.</summary>
    private const float MostDrift = 1.5f;

    public SearchCriteria criteria;

    /// <summary>The place in the order of changes, or an element, as the criteria say.</summary>
    public int intValue;
    public string actionName = "";

    public override void OnInvoke(
        KelvoEngine engine,
        float frame,
        int keyStartFrame,
        int keyEndFrame,
        KeyHandlingFlag handlingFlag,
        ref int temporaryValue
    )
    {
        if (engine.chara is not { } chara)
            return;
        // Whoever came goes again, whatever has become of the order of changes.
        if (IsEnter(handlingFlag))
            temporaryValue = chara.isActiveChara ? FindSlot(chara) : -1;
        if (temporaryValue < 0 || chara.teamManager.GetCharacter(temporaryValue) is not CharacterBase mate || mate == chara)
            return;
        if (IsEnter(handlingFlag))
        {
            mate.TakePlaceOf(chara);
            mate.active = mate.visible = true;
            mate.DisableRotate(true);
        }
        if (IsEnd(handlingFlag))
            Leave(mate);
        else if (!mate.kelvoEngine.IsAction(actionName) || MathF.Abs(mate.kelvoEngine.currentFrame - frame) > MostDrift)
        {
            mate.kelvoEngine.SetAction(actionName, frame);
            mate.kelvoEngine.Play();
        }
    }

    private static void Leave(CharacterBase mate)
    {
        mate.DisableRotate(false);
        if (mate.isActiveChara)
            return;
        mate.visible = false;
        mate.PlayAction(0, 0, isForce: true);
        mate.active = false;
    }

    /// <summary>Whoever has fallen cannot come.</summary>
    private int FindSlot(CharacterBase chara)
    {
        var team = chara.teamManager;
        var slot = -1;
        switch (criteria)
        {
            case SearchCriteria.CHARACTER_INDEX when intValue >= 0 && intValue < team.teamFormIndexQueue.Length:
                slot = team.GetCharaIndexByFormIndex(team.teamFormIndexQueue[intValue]);
                break;
            case SearchCriteria.CHARACTER_ELEMENT:
                for (var i = team.charaCount - 1; i >= 0; i--)
                    if (team.GetCharacter(i)!.charaMaster.elementIds.Contains(intValue))
                        slot = i;
                break;
            case SearchCriteria.CHANGE_BEFOR_CHARACTER:
                slot = team.beforCharacterIndex;
                break;
        }
        return slot >= 0 && !team.status.varCharaStatus[slot].isDead ? slot : -1;
    }
}

/// <summary>Keeps the fighter at a place beside the one who is in the ring for his team.</summary>
public sealed class LockTeammate : KelvoScriptBase
{
    /// <summary>Metres to the left, up and to the front, and degrees.</summary>
    public Vector3 offsetPos,
        offsetRot;
    public CharacterNode.Id baseNodeId,
        targetNodeId;

    public override void OnInvoke(
        KelvoEngine engine,
        float frame,
        int keyStartFrame,
        int keyEndFrame,
        KeyHandlingFlag handlingFlag,
        ref int temporaryValue
    )
    {
        if (engine.chara is not { isActiveChara: false } chara || chara.teamManager.activeChara is not CharacterBase leader)
            return;
        var place = leader.GetNodePosition(baseNodeId) + Vector3.Transform(offsetPos, leader.rotation);
        chara.position = place - (chara.GetNodePosition(targetNodeId) - chara.position);
        chara.rotation = leader.rotation * Engine.Turn.Degrees(offsetRot.X, offsetRot.Y, offsetRot.Z);
    }
}
