/*
 * Carries out what a touched banner or notice asks for: a change of screens, a web page, or a
 * notice. EventActionProc is a coroutine that branches on the action type and waits for any screen
 * change or notice it starts. Screen changes first pass GetLockNum, which finds the guarding mode
 * in a fixed table or, for event banners, through GetEventUnlockType. While that mode is locked, a
 * dialog about it opens and the visit is dropped.
 */
using System.Collections;
using System.Globalization;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Game.Ui;
using Vortan.Game.Stories;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Shell;

/// <summary>What the touch of a banner or a notice does.</summary>
public sealed partial class SceneRoot
{
    public enum ActionType { None, ChangeScene, ChangeWeb, OpenInfomationDetail }

    /// <summary>
    /// As a notice's number, -1 opens the whole list instead of a single notice.
    /// </summary>
    private const int WholeList = -1;

    /// <summary>
    /// Keys must match the banner's whole text, including case. Event banners are absent because
    /// their mode depends on the numbers behind the tag.
    /// </summary>
    private static readonly Dictionary<string, Unlock> locks = new()
    {
        ["FriendListScene"] = Unlock.FRIEND_LIST, ["OnlineBattleTop"] = Unlock.PVP_BATTLE, ["DispatchTop"] = Unlock.DISPATCH, ["TrainingFieldSelect"] = Unlock.TRAINING_NORMAL,
        ["SoulBoostCharacterSelect"] = Unlock.SOUL_BOOST, ["EquipChange"] = Unlock.EQUIP_CHANGE, ["EquipPowerup"] = Unlock.EQUIP_POWER_UP, ["EquipListAndSale"] = Unlock.EQUIP_LIST,
        ["AvatorCustomize"] = Unlock.AVATOR_CUSTOMIZE,
    };

    /// <param name="actionInfo">A screen's tag with its parameters behind underscores, an address, or the number of a notice.</param>
    /// <param name="sceneJumpCallback">The player is about to leave the present screen.</param>
    public IEnumerator EventActionProc(ActionType actionType, string actionInfo, Action? sceneJumpCallback = null)
    {
        switch (actionType)
        {
            case ActionType.ChangeScene:
                yield return ChangeSceneAction(actionInfo, sceneJumpCallback);
                break;
            case ActionType.ChangeWeb:
                Links.OpenOutside(World, actionInfo);
                break;
            // Text that is no whole number matches no case, so nothing opens and the callback
            // stays silent.
            case ActionType.OpenInfomationDetail when int.TryParse(actionInfo, NumberStyles.Integer, CultureInfo.InvariantCulture, out var id):
                var isJump = false;
                yield return id == WholeList ? OpenInfomationList(onFinish: jumped => isJump = jumped) : OpenInformationDetail(id, jumped => isJump = jumped);
                // Known only once the notice has ended, so here the callback runs afterwards, not
                // before as with a screen change.
                if (isJump) sceneJumpCallback?.Invoke();
                break;
        }
    }

    private IEnumerator ChangeSceneAction(string actionInfo, Action? onJump)
    {
        if (GetLockNum(actionInfo) is { } mode)
        {
            yield return OpenUnlockDialog(mode, mode == StoryFunction.GetEventFastestUnlockTab() ? 10 : 0);
            yield break;
        }
        // What follows the tag is for the screen itself.
        var parts = actionInfo.Split('_');
        // An unknown tag still goes to Visit, but without telling the caller that the player
        // leaves.
        if (Screens.Contains(parts[0])) onJump?.Invoke();
        yield return Visit(parts[0]);
    }

    /// <summary>The mode that still keeps a banner's target closed.</summary>
    public Unlock? GetLockNum(string bannerSceneTag)
    {
        // The first test also matches "StoryList_20", so both kinds of story list reach
        // GetEventUnlockType.
        Unlock? mode = locks.TryGetValue(bannerSceneTag, out var known) ? known
            : bannerSceneTag.Contains("StoryList_2", StringComparison.Ordinal) || bannerSceneTag.Contains("SelectionStory", StringComparison.Ordinal) ? GetEventUnlockType(bannerSceneTag) : null;
        // Null means open: either no mode guards the target, or its mode is already cleared.
        return mode is { } locked && !UserDataRoot.Instance.UserData.Tutorial.isGameModeUnlockClear(locked) ? locked : null;
    }

    /// <summary>The mode that guards an event: by its tab, its stage or its group, as the banner has it.</summary>
    public Unlock GetEventUnlockType(string bannerSceneTag)
    {
        var first = StoryFunction.GetEventFastestUnlockTab();
        // Until this first mode is cleared it answers for every event, whatever the banner names.
        if (!UserDataRoot.Instance.UserData.Tutorial.isGameModeUnlockClear(first)) return first;
        int Number(string text) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : -1;
        // "StoryList_2_3" asks for tab index 2, as banners count tabs from 1. "StoryList_20_15"
        // looks up the group of stage 15, or -1 if no row has it. Where no mode is found for a
        // group, the first one stands in.
        return bannerSceneTag.Split('_') switch
        {
            ["StoryList", "2", var tab, ..] => StoryFunction.GetEventTabUnlockType(Number(tab) - 1),
            ["StoryList", "20", var stage, ..] => StoryFunction.GetEventUnlockType(DataBaseRoot.Original.story_event_group.data.Find(row => row.story_event_story_master_normal_id == Number(stage))?.story_event_group_id ?? -1) ?? first,
            ["SelectionStory", var group, ..] => StoryFunction.GetEventUnlockType(Number(group)) ?? first,
            _ => first,
        };
    }
}
