/*
 * Keeps the player's record of each stage and the lists of unlocked stories. Records are held
 * twice, in status, which is saved, and in byStory, which finds them by id; Add and ClearStatus
 * change both together, and Setting rebuilds both from a stored copy. The version tells which
 * state of the server the saved records match. Lists of unlocked stories aren't saved:
 * isStoryInfoRequest tells when one is due, ClearStoryInfo empties it, and AddStoryInfo appends
 * what arrives and stamps it.
 */
using Vortan.Rules.Master;

namespace Vortan.Data.Player;

public sealed partial class UserData
{
    /// <summary>How far the player is in each story. The records stay on the device until the server's version changes.</summary>
    public sealed class StoryData : PlayerSave
    {
        private const int NoCopy = -1;

        private int version;
        private List<StatusData> status = [];

        [NonSerialized]
        private readonly Dictionary<StoryType, StoryInfoData> storyInfoResponse = [];

        /// <summary>
        /// Holds the same objects as status, so a change to a record is seen through both.
        /// </summary>
        [NonSerialized]
        private readonly Dictionary<int, StatusData> byStory = [];

        /// <summary>Unlocked stories of one type, and when they were fetched.</summary>
        private sealed class StoryInfoData
        {
            public readonly List<Api.StoryInfo> list = [];
            /// <summary>
            /// A new entry has 0, the value that RemoveStoryInfo also sets to have the list fetched
            /// again.
            /// </summary>
            public long timeStamp;
        }

        public override string LogicalName => "data.UserData+StoryData";

        public int Version => version;
        public IReadOnlyList<StatusData> Status => status;

        public StatusData? GetStatusData(int storyId) => byStory.GetValueOrDefault(storyId);

        /// <summary>
        /// Doesn't write the file, unlike the UpdateStatus that takes a version.
        /// </summary>
        public void UpdateVersion(int version) => this.version = version;

        /// <summary>What a battle changed, with the server's version after it. After a missed one, the next start fetches everything.</summary>
        public void UpdateStatus(Api.StoryModeStatus record, int version)
        {
            UpdateStatus(record);
            // The record is already taken in memory. If version 7 is held, 8 is stored and saved;
            // 9 means that 8 was missed, so version and file stay at 7 and the gap can still be
            // noticed.
            if (version != this.version + 1)
                return;
            // Set before saving, so that the file holds the records together with their own
            // version.
            this.version = version;
            Save();
        }

        public override void Delete()
        {
            base.Delete();
            // Records in memory stay. A later battle with version 8 doesn't follow -1, so it won't
            // write a new file from them.
            version = NoCopy;
        }

        public void UpdateStatus(Api.GetStoryModeStatusResponse response)
        {
            // Adds and updates, but removes nothing: for a full reload, ClearStatus has to come
            // first.
            foreach (var record in response.StoryModeStatusList)
                UpdateStatus(record);
        }

        public void UpdateStatus(Api.StoryModeStatus record)
        {
            // A known record is changed in place, so it keeps its position in the list, and those
            // who hold it see the new values.
            if (byStory.TryGetValue(record.StoryMasterId, out var known))
                known.Update(record);
            else
                Add(new StatusData(record));
        }

        /// <summary>Stories that no page names were not cleared today.</summary>
        public void UpdateClearCountDay(IEnumerable<Api.StoryClearCountDay> list, bool isFirstPage = true)
        {
            // Later pages must pass false. Otherwise a count of 2 set by the first page would go
            // back to 0 with the second.
            if (isFirstPage)
                foreach (var data in status)
                    data.UpdateClearCountToday(0);
            // Stories without a record are skipped; no record is made for them.
            foreach (var entry in list)
                GetStatusData(entry.StoryMasterId)?.UpdateClearCountToday(entry.ClearCountDay);
        }

        /// <summary>Forgets all records before the server sends them again.</summary>
        public void ClearStatus()
        {
            status.Clear();
            byStory.Clear();
        }

        /// <summary>How far the player has come; null until the server has told it.</summary>
        public Api.GetStoryTopInfoResponse? StoryTopInfoResponse { get; private set; }

        public void UpdateStoryTopInfoResponse(Api.GetStoryTopInfoResponse? response) => StoryTopInfoResponse = response;

        /// <summary>
        /// Hands out the list itself, so later calls of AddStoryInfo and ClearStoryInfo show in it.
        /// An unknown type gets an empty list, which still counts as not fetched.
        /// </summary>
        public List<Api.StoryInfo> GetStoryInfoList(StoryType type) => InfoOf(type).list;

        public bool isStoryInfoRequest(StoryType type) => !storyInfoResponse.TryGetValue(type, out var info) || IsStale(info.timeStamp);

        public void AddStoryInfo(StoryType type, IEnumerable<Api.StoryInfo> list)
        {
            var info = InfoOf(type);
            // Appends, so that an answer in several pages adds up. Without ClearStoryInfo before a
            // new fetch, stories would be listed twice.
            info.list.AddRange(list);
            info.timeStamp = Here.Player.Login.LastResponseReceiveTime;
        }

        public void ClearStoryInfo(StoryType type)
        {
            if (storyInfoResponse.TryGetValue(type, out var info))
                info.list.Clear();
        }

        /// <summary>Stories may have been unlocked: the list is fetched again. What is known stays playable until then.</summary>
        public void RemoveStoryInfo(StoryType type) => InfoOf(type).timeStamp = 0;

        /// <summary>A victory may open an event.</summary>
        public void FetchEventsOpenedBy(int stage)
        {
            // Sends no request itself. If a trigger names this stage, the list of events loses its
            // time stamp, and the next check of isStoryInfoRequest asks for it.
            var triggers = Here.Master.story_event_open_trigger.data;
            if (triggers.Exists(row => row.condition_id == (int)EventOpening.Story && row.condition_param1 == stage))
                RemoveStoryInfo(StoryType.Event);
        }

        /// <summary>
        /// The stored object must be another one than this: the own list is emptied before the
        /// stored one is read. Its records are taken over, not copied.
        /// </summary>
        public override void Setting(object stored)
        {
            ClearStatus();
            version = ((StoryData)stored).version;
            foreach (var data in ((StoryData)stored).status)
                Add(data);
        }

        private void Add(StatusData data)
        {
            // The first record of a story wins. A duplicate goes into neither collection, so they
            // keep the same members.
            if (byStory.TryAdd(data.StoryId, data))
                status.Add(data);
        }

        private StoryInfoData InfoOf(StoryType type)
        {
            if (!storyInfoResponse.TryGetValue(type, out var info))
                storyInfoResponse.Add(type, info = new StoryInfoData());
            return info;
        }

        /// <summary>How far the player is in one story.</summary>
        public sealed class StatusData
        {
            /// <summary>
            /// The one progress value that counts as cleared; any other leaves isClear false.
            /// </summary>
            private const int Cleared = 2;

            private int storyType,
                partId,
                chapterId,
                groupId,
                episodeId,
                difficulty,
                storyId;
            private string challengeClearList = "";
            private bool isClear;
            private int clearCountToday,
                clearCountTotal;

            public StatusData() { }

            public StatusData(Api.StoryModeStatus record) => Update(record);

            public int StoryType => storyType;
            public int PartId => partId;
            public int ChapterId => chapterId;
            public int GroupId => groupId;
            public int EpisodeId => episodeId;
            public int Difficulty => difficulty;
            public int StoryId => storyId;
            public string ChallengeClearList => challengeClearList;
            public bool IsClear => isClear;
            public int ClearCountToday => clearCountToday;
            public int ClearCountTotal => clearCountTotal;

            /// <summary>
            /// Overwrites the story id too. The record must be of the same story, or byStory would
            /// hold it under the wrong key; UpdateStatus sees to that by looking it up first.
            /// </summary>
            public void Update(Api.StoryModeStatus record)
            {
                (storyType, partId, chapterId, groupId) = (record.StoryType, record.PartId, record.ChapterId, record.GroupId);
                (episodeId, difficulty, storyId) = (record.EpisodeId, record.DifficultyType, record.StoryMasterId);
                challengeClearList = record.CurrentChallengeDetailIdList.ToString();
                isClear = record.CurrentStoryProgressStatus == Cleared;
                (clearCountToday, clearCountTotal) = (record.ClearCountDay, record.ClearCountTotal);
            }

            public void UpdateClearCountToday(int count) => clearCountToday = count;
        }
    }
}
