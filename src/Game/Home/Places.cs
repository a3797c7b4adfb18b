using System.Globalization;
using Vortan.Game.Crews;
using Vortan.Game.Menus;
using Vortan.Game.Missions;
using Vortan.Game.Stories;
using PlayableType = Vortan.Rules.Stories.StoryFunction.PlayableType;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Home;

/// <summary>The ways to all places: what keeps each one closed, and where banners, notices and missions lead.</summary>
public static class Places
{
    private const int WholeList = -1;

    /// <summary>Which mode opens which page. Events have locks of their own.</summary>
    private static readonly Dictionary<string, Unlock> locks = new()
    {
        ["FriendListScene"] = Unlock.FRIEND_LIST,
        ["FriendBattleTop"] = Unlock.FRIEND_LIST,
        ["OnlineBattleTop"] = Unlock.PVP_BATTLE,
        ["DispatchTop"] = Unlock.DISPATCH,
        ["TrainingFieldSelect"] = Unlock.TRAINING_NORMAL,
        ["TrainingCategoryList"] = Unlock.TRAINING_NORMAL,
        ["SoulBoostCharacterSelect"] = Unlock.SOUL_BOOST,
        ["SoulBoostBoardScene"] = Unlock.SOUL_BOOST,
        ["EquipChange"] = Unlock.EQUIP_CHANGE,
        ["EquipChangeSelect"] = Unlock.EQUIP_CHANGE,
        ["SyntheticEquipmentSelect"] = Unlock.EQUIP_SYNTHETIC,
        ["EquipPowerup"] = Unlock.EQUIP_POWER_UP,
        ["EquipListAndSale"] = Unlock.EQUIP_LIST,
        ["EquipArchive"] = Unlock.EQUIP_ARCHIVE,
        ["AvatorCustomize"] = Unlock.AVATOR_CUSTOMIZE,
        ["AvatorCustomizeTop"] = Unlock.AVATOR_CUSTOMIZE,
        ["DopHub"] = Unlock.DOP,
        ["ArchiveList"] = Unlock.STORY_ARCHIVE,
        ["TotalBattleListDetail"] = Unlock.TOTAL_BATTLE,
        ["Guild"] = Unlock.CARGO,
        [Voyage.Place] = Unlock.MISSION_PLAN,
    };

    /// <summary>The event to which a banner leads, when it names one of its stages or the event itself.</summary>
    private static int? GetEventGroup(string bannerSceneTag)
    {
        int? Number(string text) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : null;
        return bannerSceneTag.Split('_') switch
        {
            ["StoryList", "20", var stage, ..] => Master
                .story_event_group.data.Find(row =>
                    Number(stage) is { } id
                    && (
                        row.story_event_story_master_normal_id == id
                        || row.story_event_story_master_hard_id == id
                        || row.story_event_story_master_vortan_id == id
                        || row.story_event_story_master_despair_id == id
                    )
                )
                ?.story_event_group_id,
            ["SelectionStory" or "QRCodeStoryList", var group, ..] => Number(group),
            _ => null,
        };
    }

    /// <summary>Crews open with the player's level, whether or not their introduction was shown.</summary>
    private static bool IsOpen(Unlock mode) =>
        mode == Unlock.CARGO ? Player.Cargo.Home.isCargoUnlocked : Player.Tutorial.isGameModeUnlockClear(mode);

    private static string NameOf(World world, Unlock mode) =>
        Words.Of(
            world,
            Kind.GAME_MODE_NAME,
            // The first kind of event opens all events.
            mode == StoryFunction.GetEventFastestUnlockTab()
                ? (int)Unlock.LEGACY_EVENT_STORY
                : Master.game_mode_introduction.GetData((int)mode)?.game_mode_name_id ?? (int)mode
        );

    private static IEnumerator Begin<T>(SceneRoot root, Action<T>? setup)
        where T : SceneBase
    {
        yield return root.Open(setup);
    }

    extension(UiKit ui)
    {
        /// <summary>A button to a page that is still locked looks shut.</summary>
        public void ShutUntilOpen<T>(ButtonExpansion button)
            where T : SceneBase => ui.ShutWhile(button, static () => SceneRoot.Instance.IsShut<T>());
    }

    extension(SceneRoot)
    {
        /// <summary>The screen to which a banner leads. Without a crew, that is the search for one.</summary>
        public static string GetScreen(string bannerSceneTag) =>
            !bannerSceneTag.Contains("Guild", StringComparison.Ordinal) ? bannerSceneTag.Split('_')[0]
            : Player.Cargo.CargoHome.isJoined ? "CargoTop"
            : "CargoSearch";
    }

    extension(SceneRoot root)
    {
        /// <param name="actionInfo">A screen's tag with its parameters behind underscores, an address, or the number of a notice.</param>
        /// <param name="sceneJumpCallback">The player is about to leave the present screen.</param>
        public IEnumerator EventActionProc(SceneRoot.ActionType actionType, string actionInfo, Action? sceneJumpCallback = null)
        {
            switch (actionType)
            {
                case SceneRoot.ActionType.ChangeScene:
                    yield return root.ChangeSceneAction(actionInfo, sceneJumpCallback);
                    break;
                case SceneRoot.ActionType.ChangeWeb:
                    Links.Visit(root, actionInfo);
                    break;
                case SceneRoot.ActionType.OpenInfomationDetail
                    when int.TryParse(actionInfo, NumberStyles.Integer, CultureInfo.InvariantCulture, out var id):
                    var isJump = false;
                    yield return id == WholeList
                        ? root.OpenInfomationList(onFinish: jumped => isJump = jumped)
                        : root.OpenInformationDetail(id, jumped => isJump = jumped);
                    if (isJump)
                        sceneJumpCallback?.Invoke();
                    break;
            }
        }

        /// <summary>Opens a page, or tells what opens it for the player.</summary>
        public IEnumerator Enter<T>(Action<T>? setup = null)
            where T : SceneBase => root.WhyShut<T>() ?? Begin(root, setup);

        /// <summary>The page is still locked.</summary>
        public bool IsShut<T>()
            where T : SceneBase => root.IsShut(root.Screens.TagOf<T>());

        /// <summary>Tells what opens the place, if it is still closed.</summary>
        public IEnumerator? WhyShut<T>()
            where T : SceneBase => root.WhyShut(root.Screens.TagOf<T>());

        public IEnumerator? WhyShut(string actionInfo) => root.GetLockNum(actionInfo) is { } mode ? root.OpenUnlockDialog(mode) : null;

        /// <summary>What opens the place, if it is still closed.</summary>
        public string? WhatOpensPlace(string actionInfo) => root.GetLockNum(actionInfo) is { } mode ? root.WhatOpens(mode) : null;

        /// <summary>Explains what opens a part of the game.</summary>
        public IEnumerator OpenUnlockDialog(Unlock type) => root.Notice(root.WhatOpens(type), NameOf(root.World, type));

        /// <summary>What opens a part of the game that is still locked: a stage, the player's own level, or the first missions.</summary>
        public string WhatOpens(Unlock type)
        {
            var (row, name) = (Master.game_mode_introduction.GetData((int)type), NameOf(root.World, type));
            if (row?.unlock_condition == (short)UserData.TutorialData.UNLOCK_CONDITION.ZLEVEL)
                return Words.Of(root.World, Texts.Com.ReachSkyLevelFirst, name, row.mode_unlock_param);
            if (row?.unlock_condition == (short)UserData.TutorialData.UNLOCK_CONDITION.MISSION)
                return Words.Of(root.World, Texts.Mis.VoyageLater);
            return Master.story_main.data.Find(episode => episode.story_master_normal_id == row?.mode_unlock_param) is { } stage
                ? Words.Of(root.World, Texts.Com.ClearStoryFirst, name, stage.story_part_id, stage.story_chapter_id, stage.story_episode_id)
                : Words.Of(root.World, Texts.Com.NotOpenYet);
        }

        private IEnumerator ChangeSceneAction(string actionInfo, Action? onJump)
        {
            if (root.WhyShut(actionInfo) is { } shut)
            {
                yield return shut;
                yield break;
            }
            if (actionInfo.Contains("Guild", StringComparison.Ordinal))
            {
                yield return root.EnterCrew(onJump);
                yield break;
            }
            if (GetEventGroup(actionInfo) is { } group)
            {
                yield return root.DownloadStoryInfoList(StoryType.Event, isMaintenanceSkip: true);
                var refusal = StoryFunction.Mine.GetPlayableType(group) switch
                {
                    PlayableType.OverTodayGroup => root.Notice(Texts.Com.PlayedEnoughToday),
                    PlayableType.OverTotalGroup => root.Notice(Texts.Com.PlayedAsOftenAsPossible),
                    PlayableType.NotArchivedSpecialCondition => root.Ask<StorySpecialConditionsNotAchieved>(dialog => dialog.Setup(group)),
                    _ => null,
                };
                if (refusal != null)
                {
                    yield return refusal;
                    yield break;
                }
            }
            var screen = GetScreen(actionInfo);
            if (root.Screens.Contains(screen))
                onJump?.Invoke();
            yield return root.Visit(screen, () => (root.activeScene as IBannerTarget)?.Setting(actionInfo.Split('_')[1..]));
        }

        /// <summary>The target is still locked.</summary>
        public bool IsShut(string bannerSceneTag) => root.GetLockNum(bannerSceneTag) != null;

        /// <summary>The mode that still keeps a banner's target closed.</summary>
        public Unlock? GetLockNum(string bannerSceneTag)
        {
            Unlock? mode =
                locks.TryGetValue(root.Screens.Tag(bannerSceneTag), out var known) ? known
                : bannerSceneTag.Contains("StoryList_2", StringComparison.Ordinal)
                || bannerSceneTag.Contains("SelectionStory", StringComparison.Ordinal)
                || bannerSceneTag.Contains("QRCodeStoryList", StringComparison.Ordinal)
                    ? root.GetEventUnlockType(bannerSceneTag)
                : null;
            return mode is { } locked && !IsOpen(locked) ? locked : null;
        }

        /// <summary>The mode that guards an event: by its tab, its stage or its group, as the banner has it.</summary>
        public Unlock GetEventUnlockType(string bannerSceneTag)
        {
            var first = StoryFunction.GetEventFastestUnlockTab();
            if (!Player.Tutorial.isGameModeUnlockClear(first))
                return first;
            return bannerSceneTag.Split('_') is ["StoryList", "2", var tab, ..]
                && int.TryParse(tab, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number)
                    ? StoryFunction.GetEventTabUnlockType(number - 1)
                : GetEventGroup(bannerSceneTag) is { } group ? StoryFunction.GetEventUnlockType(group) ?? first
                : first;
        }
    }
}
