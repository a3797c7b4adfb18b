using Vortan.Api;
using Vortan.Game.Menus;
using Vortan.Game.Stories;
using Vortan.Game.Tutorial;

namespace Vortan.Game.Home;

/// <summary>Announcements that open by themselves, and what is new in the shop.</summary>
public static class HomeBanners
{
    /// <param name="isListed">The caller has named the banners, so that no offer in the shop has to belong to them.</param>
    private static bool IsDue(rectangle_banner_master.Data row, bool isListed)
    {
        const int InShop = 1,
            Elsewhere = 2;
        if (Saved.rectangleBanner.isContainBannerId(row.banner_id) || Saved.rectangleBanner.ReadRentangleBannerIds.Contains(row.banner_id))
            return false;
        if (
            row.mode_id == Elsewhere
            || !isListed
                && row.mode_id == InShop
                && !Player.Notification.NotificationStatus.LimitedShopItemEndTime.Exists(item =>
                    item.RectangleBannerId == row.banner_id && item.EndTime >= TimeFunction.NowUnixTime
                )
        )
            return false;
        return IsForNow(row);
    }

    /// <summary>Whether period, language and stages let the player see it.</summary>
    internal static bool IsForNow(rectangle_banner_master.Data row)
    {
        return Audience.IsThisPlayer(row)
            && TimeFunction.IsNow(row.begin_date, row.end_date)
            && (row.show_story_id < 0 || IsClear(row.show_story_id))
            && (row.hidden_story_id < 0 || !IsClear(row.hidden_story_id));

        static bool IsClear(int story) => Player.Story.GetStatusData(story) is { IsClear: true };
    }

    extension(SceneRoot root)
    {
        /// <summary>Marks the way to what a victory has put into the shop, and announces it on the next page of stories.</summary>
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
            // Home announces by itself what is due.
            SceneBase page;
            do
            {
                yield return Wait.Until(() => root.activeScene is (StoryList or SelectionStory or StoryDetail) and { isSceneEnable: true });
                page = root.activeScene!;
                // A scene or a lesson that the victory has opened comes first: lessons wait a little less.
                yield return Lessons.Quiet(page, .4f);
            } while (Lessons.HasLeft(page));
            yield return root.OpenRectangleBannerProc([.. offers.Select(static offer => offer.RectangleBannerId)]);
        }

        /// <summary>
        /// Opens announcements that are due, the most important first, and ends when the player follows one to another screen. They are due
        /// once a day, when the login bonus comes.
        /// </summary>
        /// <param name="bannerIds">All of these. Without them, home opens one after each start, and only if nothing else has opened by itself.</param>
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
                if (bannerIds == null && !root.TakeAnnouncement())
                    yield break;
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
