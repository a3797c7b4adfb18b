/*
 * Remembers which banners, movies, series, scenes, messages and explaining pictures the player has
 * met, in separate nested sections of LocalSaveData. Entries that expire derive from Shown, which
 * lets the shared helpers find, add and remove them by Id and endDate. The typical path is to
 * remove ended entries, ask whether an id is known, and add it once shown. Banners and movies also
 * run in rounds: a start method raises a flag and empties the list of ids read, and an end method
 * lowers the flag. Times are compared with TimeFunction.NowUnixTime.
 */
using Vortan.Core;

namespace Vortan.Data.Save;

// What the player has been shown already, so that it appears once and not again.
public sealed partial class LocalSaveData
{
    /// <summary>Something that was shown, and until when it counts.</summary>
    public abstract class Shown
    {
        /// <summary>
        /// Must be in the same unit as TimeFunction.NowUnixTime, with which it is compared
        /// directly.
        /// </summary>
        public long endDate;

        public long EndDate => endDate;
        /// <summary>
        /// Each kind keeps its number in a field of its own; this gives the shared helpers one key
        /// to compare.
        /// </summary>
        public abstract int Id { get; }
    }

    public sealed class BannerData : Shown
    {
        public int bannerId;

        public int BannerId => bannerId;
        public override int Id => bannerId;
    }

    /// <summary>
    /// Looks at the id alone, so an ended entry still counts until RemoveEnded has taken it out.
    /// </summary>
    private static bool Contains<T>(List<T> list, int id)
        where T : Shown => list.Exists(shown => shown.Id == id);

    /// <returns>It was not there yet.</returns>
    private static bool AddOnce<T>(List<T> list, T shown)
        where T : Shown
    {
        // The first entry wins. If id 7 is stored with end 100 and comes again with end 200, the
        // result is false and the end stays 100.
        if (Contains(list, shown.Id))
            return false;
        list.Add(shown);
        return true;
    }

    private static bool AddOnce(List<int> list, int id)
    {
        if (list.Contains(id))
            return false;
        list.Add(id);
        return true;
    }

    /// <returns>How many have ended.</returns>
    private static int RemoveEnded<T>(List<T> list)
        where T : Shown
    {
        // Read once, so that all entries are judged against the same moment. The comparison is
        // strict: at 1000 an entry ending at 999 goes, and one ending at 1000 stays.
        var now = TimeFunction.NowUnixTime;
        return list.RemoveAll(shown => shown.endDate < now);
    }

    /// <summary>Banners that open by themselves, and the mark of a sale.</summary>
    public sealed class RectangleBanner : LocalSaveBase
    {
        private List<BannerData> bannerIds = [];
        private bool isCheck;
        private List<int> readRentangleBannerIds = [];
        private List<BannerData> saleBanners = [];
        /// <summary>
        /// Holds what was last set; readers get IsSaleChecked, which also takes the running sales
        /// into account.
        /// </summary>
        private bool isSaleChecked;

        /// <summary>Banners are due.</summary>
        public bool IsCheck => isCheck;

        /// <summary>Those that have opened since.</summary>
        public IReadOnlyList<int> ReadRentangleBannerIds => readRentangleBannerIds;
        public IReadOnlyList<BannerData> SaleBanners => saleBanners;

        /// <summary>The player has looked at what is on sale, or nothing is any more.</summary>
        public bool IsSaleChecked => isSaleChecked || !saleBanners.Exists(static sale => sale.endDate > TimeFunction.NowUnixTime);

        public bool isContainBannerId(int id) => Contains(bannerIds, id);

        public void AddBannerId(int id, long endDate) => AddOnce(bannerIds, new BannerData { bannerId = id, endDate = endDate });

        /// <summary>
        /// Leaves isSaleChecked alone. If that flag is already true, the new sale counts as looked
        /// at until SetIsSaleChecked(false) is called.
        /// </summary>
        public void AddSaleBanner(int id, long endDate) => AddOnce(saleBanners, new BannerData { bannerId = id, endDate = endDate });

        public void AddReadBannerId(int id) => AddOnce(readRentangleBannerIds, id);

        public void SetIsSaleChecked(bool isChecked) => isSaleChecked = isChecked;

        /// <summary>
        /// Opens a new round. Ids read in the last one are dropped, so the same banners can be
        /// recorded again; bannerIds is not touched.
        /// </summary>
        public void SetCheck()
        {
            isCheck = true;
            readRentangleBannerIds.Clear();
        }

        /// <summary>
        /// Keeps the ids read, which stay available until the next SetCheck.
        /// </summary>
        public void ClearCheck() => isCheck = false;

        /// <summary>
        /// Cleans both lists, whereas UpdateSaleBanners can be called alone to leave bannerIds as
        /// it is.
        /// </summary>
        public void UpdateBannerIds()
        {
            RemoveEnded(bannerIds);
            UpdateSaleBanners();
        }

        public void UpdateSaleBanners()
        {
            RemoveEnded(saleBanners);
            // With no sale left there is nothing to look at, so the flag itself is set and stays
            // true when sales are added later.
            if (saleBanners.Count == 0)
                isSaleChecked = true;
        }
    }

    /// <summary>Movies that open by themselves.</summary>
    public sealed class CMBanner : LocalSaveBase
    {
        private List<BannerData> ignoreBannerIds = [];
        private bool isCheck;
        private List<int> readCMBannerIds = [];

        public bool IsCheck => isCheck;
        public IReadOnlyList<int> ReadCMBannerIds => readCMBannerIds;

        /// <summary>
        /// Tests the id without its end date, so UpdateIgnoreBannerIds has to run first if ended
        /// entries should not count.
        /// </summary>
        public bool isContainBannerId(int id) => Contains(ignoreBannerIds, id);

        public void AddIgnoreBannerId(int id, long endDate) =>
            AddOnce(ignoreBannerIds, new BannerData { bannerId = id, endDate = endDate });

        public void UpdateIgnoreBannerIds() => RemoveEnded(ignoreBannerIds);

        public void AddReadBannerId(int id) => AddOnce(readCMBannerIds, id);

        /// <summary>
        /// Starts a round with an empty list of read movies, while the ignored ones carry over.
        /// </summary>
        public void InitCheck()
        {
            isCheck = true;
            readCMBannerIds.Clear();
        }

        public void FinishCheck() => isCheck = false;
    }

    public sealed class Gasha : LocalSaveBase
    {
        private List<GashaData> gashaDataList = [];

        public sealed class GashaData : Shown
        {
            public int sereisId;

            public override int Id => sereisId;
        }

        public IReadOnlyList<GashaData> GashaDataList => gashaDataList;

        /// <summary>A series that comes back is new again.</summary>
        public bool isContainSeriesId(int id) =>
            gashaDataList.Exists(series => series.Id == id && series.endDate >= TimeFunction.NowUnixTime);

        /// <returns>The series is new to the player.</returns>
        public bool AddSeriesId(int id, long endDate) => AddOnce(gashaDataList, new GashaData { sereisId = id, endDate = endDate });

        public void UpdateSeriesIds()
        {
            // Marks the section only if an entry was really removed, so a call that finds nothing
            // ended causes no change.
            if (RemoveEnded(gashaDataList) > 0)
                SetDirty();
        }
    }

    /// <summary>Scenes and previews that the home screen has announced.</summary>
    public sealed class EventNotice : LocalSaveBase
    {
        // Each scene with the version that was played, at the same place.
        private List<int> readStoryDemoIds = [],
            readStoryDemoVer = [],
            battleprevieworderIds = [];

        public IReadOnlyList<int> ReadStoryDemoIds => readStoryDemoIds;
        public IReadOnlyList<int> ReadStoryDemoVer => readStoryDemoVer;
        public IReadOnlyList<int> BattleprevieworderIds => battleprevieworderIds;

        /// <summary>
        /// Keeps ids and versions at equal length and in step. With ids 5, 8 and versions 1, 1, a
        /// call with 8 and 2 gives versions 1, 2; a new id is appended to both lists. Changing one
        /// list alone would assign versions to the wrong scenes.
        /// </summary>
        public void AddEventNotice(int id, int version)
        {
            if (AddOnce(readStoryDemoIds, id))
                readStoryDemoVer.Add(version);
            else
                readStoryDemoVer[readStoryDemoIds.IndexOf(id)] = version;
        }

        public void AddBattlePreviewOrderIds(int id)
        {
            AddOnce(battleprevieworderIds, id);
            SetDirty();
        }
    }

    /// <summary>Texts of presents.</summary>
    public sealed class Message : LocalSaveBase
    {
        private List<Data> dataList_ = [];

        public sealed class Data
        {
            public int id;
            public string text = "";

            public void UpdateText(string text) => this.text = text;
        }

        public IReadOnlyList<Data> dataList => dataList_;

        public bool isContain(int id) => dataList_.Exists(data => data.id == id);

        /// <summary>
        /// An unknown id and a stored empty text both give an empty string; isContain tells them
        /// apart.
        /// </summary>
        public string GetText(int id) => dataList_.Find(data => data.id == id)?.text ?? "";

        /// <summary>
        /// Overwrites the text of a known id instead of adding a second entry, so each id added
        /// here occurs once.
        /// </summary>
        public void UpdateData(int id, string text)
        {
            if (dataList_.Find(data => data.id == id) is { } known)
                known.UpdateText(text);
            else
                dataList_.Add(new Data { id = id, text = text });
            // Editing an entry leaves the list reference unchanged, so the change is marked
            // explicitly in both cases.
            SetDirty();
        }
    }

    /// <summary>Recommendations that were shown, by what brought them up and by what brings them back. Their owner changes the lists.</summary>
    public sealed class RecommendPopCache : LocalSaveBase
    {
        private List<int> _fulfilledShownNotificationIds = [],
            _beginDateShownNotificationIds = [],
            _resetDateNotificationIds = [],
            _resetLimitiTimeNotificationIds = [];

        /// <summary>
        /// This and the three properties below hand out the lists themselves, not copies, so what
        /// the owner adds or removes alters the section's state at once.
        /// </summary>
        public List<int> fulfilledShownNotificationIds => _fulfilledShownNotificationIds;
        public List<int> beginDateShownNotificationIds => _beginDateShownNotificationIds;
        public List<int> resetDateNotificationIds => _resetDateNotificationIds;
        public List<int> resetlimitiTimeNotificationIds => _resetLimitiTimeNotificationIds;
    }

    /// <summary>Pictures that explain a screen, by the version that was shown.</summary>
    public sealed class TutorialImage : LocalSaveBase
    {
        private List<ImageData> _imageDataList = [];

        public sealed class ImageData
        {
            public string sceneName = "";
            public int version;
        }

        /// <summary>There are no versions below 1.</summary>
        public bool IsShowVersion(string sceneName, int version) => version >= 1 && Find(sceneName)?.version != version;

        /// <returns>The version was not shown before.</returns>
        public bool UpdateVersion(string sceneName, int version)
        {
            // A repeated or invalid version ends here with nothing stored or marked, so calling
            // twice with the same version returns true once.
            if (!IsShowVersion(sceneName, version))
                return false;
            if (Find(sceneName) is { } known)
                known.version = version;
            else
                _imageDataList.Add(new ImageData { sceneName = sceneName, version = version });
            SetDirty();
            return true;
        }

        /// <summary>
        /// The name must match exactly, including case. Null means that no version has been
        /// recorded for the scene.
        /// </summary>
        private ImageData? Find(string sceneName) => _imageDataList.Find(image => image.sceneName == sceneName);
    }
}
