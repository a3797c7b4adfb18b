using System.Globalization;
using Vortan.Api;
using Vortan.Game.Crews;
using Vortan.Game.Menus;
using Vortan.Game.Missions;
using Vortan.Game.Stories;
using PlayableType = Vortan.Rules.Stories.StoryFunction.PlayableType;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Home;

/// <summary>What the touch of a banner or a notice does.</summary>
public static class HomeBanners
{
    private const int WholeList = -1,
        UsedUpToday = 9107,
        UsedUp = 9108;

    private static readonly Dictionary<string, Unlock> locks = new()
    {
        ["FriendListScene"] = Unlock.FRIEND_LIST,
        ["OnlineBattleTop"] = Unlock.PVP_BATTLE,
        ["DispatchTop"] = Unlock.DISPATCH,
        ["TrainingFieldSelect"] = Unlock.TRAINING_NORMAL,
        ["TrainingCategoryList"] = Unlock.TRAINING_NORMAL,
        ["SoulBoostCharacterSelect"] = Unlock.SOUL_BOOST,
        ["EquipChange"] = Unlock.EQUIP_CHANGE,
        ["EquipSelect"] = Unlock.EQUIP_CHANGE,
        ["SyntheticEquipmentSelect"] = Unlock.EQUIP_SYNTHETIC,
        ["EquipPowerup"] = Unlock.EQUIP_POWER_UP,
        ["EquipListAndSale"] = Unlock.EQUIP_LIST,
        ["AvatorCustomize"] = Unlock.AVATOR_CUSTOMIZE,
        ["AvatorCustomizeTop"] = Unlock.AVATOR_CUSTOMIZE,
        ["DopHub"] = Unlock.DOP,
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

    /// <param name="isListed">The caller has named the banners, so that no offer in the shop has to belong to them.</param>
    private static bool IsDue(rectangle_banner_master.Data row, bool isListed)
    {
        const int NotHere = 2,
            InShop = 1,
            Elsewhere = 2;
        var (player, saved) = (Player, Saved);
        if (saved.rectangleBanner.isContainBannerId(row.banner_id) || saved.rectangleBanner.ReadRentangleBannerIds.Contains(row.banner_id))
            return false;
        if (
            row.mode_id == Elsewhere
            || !isListed
                && row.mode_id == InShop
                && !player.Notification.NotificationStatus.LimitedShopItemEndTime.Exists(item =>
                    item.RectangleBannerId == row.banner_id && item.EndTime >= TimeFunction.NowUnixTime
                )
        )
            return false;
        var isForLanguage = saved.common.other.viewLanguage_ switch
        {
            LanguageKind.Japanese => row.show_flag_jp,
            LanguageKind.English => row.show_flag_en,
            LanguageKind.French => row.show_flag_fr,
            LanguageKind.Korean => row.show_flag_ko,
            LanguageKind.Chinese => row.show_flag_zh,
            LanguageKind.Deutschland => row.show_flag_de,
            _ => 1,
        };
        bool IsClear(int story) => player.Story.GetStatusData(story) is { IsClear: true };
        return row.show_flag_os != NotHere
            && isForLanguage != 0
            && TimeFunction.IsNow(row.begin_date, row.end_date)
            && (row.show_story_id < 0 || IsClear(row.show_story_id))
            && (row.hidden_story_id < 0 || !IsClear(row.hidden_story_id));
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

        /// <summary>Tells what opens the place, if it is still closed.</summary>
        public IEnumerator? WhyShut(string actionInfo) => root.GetLockNum(actionInfo) is { } mode ? root.OpenUnlockDialog(mode) : null;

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
                    PlayableType.OverTodayGroup => root.Notice(Words.Of(root.World, Kind.COM, UsedUpToday)),
                    PlayableType.OverTotalGroup => root.Notice(Words.Of(root.World, Kind.COM, UsedUp)),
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
                locks.TryGetValue(bannerSceneTag, out var known) ? known
                : bannerSceneTag.Contains("StoryList_2", StringComparison.Ordinal)
                || bannerSceneTag.Contains("SelectionStory", StringComparison.Ordinal)
                || bannerSceneTag.Contains("QRCodeStoryList", StringComparison.Ordinal)
                    ? root.GetEventUnlockType(bannerSceneTag)
                : null;
            return mode is { } locked && !Player.Tutorial.isGameModeUnlockClear(locked) ? locked : null;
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

        /// <summary>Marks the way to what a victory has put into the shop, and announces it on the next menu page.</summary>
        public IEnumerator TellOffers(IEnumerable<LimitedShopItem> opened)
        {
            var offers = opened.Where(static offer => offer.EndTime > TimeFunction.NowUnixTime).ToList();
            if (offers.Count == 0)
                yield break;
            var record = Saved.rectangleBanner;
            foreach (var offer in offers)
                record.AddSaleBanner(offer.RectangleBannerId, offer.EndTime);
            record.SetIsSaleChecked(false);
            record.SetCheck();
            yield return record.SaveProc();
            var result = root.activeScene;
            yield return Wait.Until(() =>
                root.activeScene is MenuPage { isSceneEnable: true } page && page != result && root.currentScene == page
            );
            yield return root.OpenRectangleBannerProc([.. offers.Select(static offer => offer.RectangleBannerId)]);
        }

        /// <summary>
        /// Opens all announcements that are due, the most important first, and ends when the player follows one to another screen. They are due
        /// once a day, when the login bonus comes.
        /// </summary>
        /// <param name="bannerIds">Only these; all of them without.</param>
        /// <param name="jumpAction">The player leaves the present screen.</param>
        public IEnumerator OpenRectangleBannerProc(IReadOnlyList<int>? bannerIds = null, Action? jumpAction = null)
        {
            var record = Saved.rectangleBanner;
            if (!record.IsCheck)
                yield break;
            record.UpdateBannerIds();
            foreach (
                var row in Master
                    .rectangle_banner_master.data.OrderByDescending(static row => row.display_order)
                    .Where(row => bannerIds?.Contains(row.banner_id) ?? true)
            )
            {
                if (!IsDue(row, isListed: bannerIds != null))
                    continue;
                var isJump = false;
                yield return root.OpenBanner(row, () => isJump = true);
                if (!isJump)
                    continue;
                jumpAction?.Invoke();
                yield break;
            }
            record.ClearCheck();
            yield return record.SaveProc();
        }

        private IEnumerator OpenBanner(rectangle_banner_master.Data row, Action onJump)
        {
            var (record, isCheck, isGo) = (Saved.rectangleBanner, false, false);
            yield return root.Ask<RectangleBannerDialog>(
                dialog => dialog.Setting(row.banner_id),
                dialog => (isCheck, isGo) = (dialog.isCheck, dialog.isGo)
            );
            var end = TimeFunction.ToUnixTime(TimeFunction.GetUnixDateDateTime(row.end_date, isJSTString: true));
            if (
                (RectangleBannerDialog.DisplayType)row.display_type is RectangleBannerDialog.DisplayType.Ones
                || (RectangleBannerDialog.DisplayType)row.display_type is RectangleBannerDialog.DisplayType.Check && isCheck
            )
                record.AddBannerId(row.banner_id, end);
            record.AddReadBannerId(row.banner_id);
            if (row.sale_flag == 1 && !record.SaleBanners.Any(sale => sale.BannerId == row.banner_id))
            {
                record.AddSaleBanner(row.banner_id, end);
                record.SetIsSaleChecked(false);
            }
            yield return record.SaveProc();
            if (isGo)
                yield return root.EventActionProc((SceneRoot.ActionType)row.action_type, row.action_info, onJump);
        }
    }
}
