using Vortan.Core;
using Vortan.Data.Master;

namespace Vortan.Data.Player;

public enum CargoInfoType
{
    Other,
    Player,
    Rival,
}

public sealed partial class UserData
{
    /// <summary>The player's guild, as its screens last saw it.</summary>
    public sealed class CargoData
    {
        public HomeData Home { get; } = new();
        public CargoHomeData CargoHome { get; } = new();
        public CargoMemberList CargoMember { get; } = new();
        public CargoInfoListData CargoInfoList { get; } = new();
        public CargoMissionRewardData CargoMissionRewardList { get; } = new();

        private static bool IsDue(long serverTime, int minutes) =>
            serverTime == 0
            || UserDataRoot.Instance.UserData.Login.IsCheckDue
            || TimeFunction.NowDateTime - TimeFunction.FromUnixTime(serverTime) >= TimeSpan.FromMinutes(minutes);

        /// <summary>What the home screen's answer says about the guild.</summary>
        public sealed class HomeData
        {
            public bool cargoMaintenance { get; private set; }
            public bool cargoUnlocked { get; private set; }
            public bool cargoMissionRewardUnReceived { get; private set; }
            public bool cargoEntryRequest { get; private set; }

            /// <summary>Something in the guild waits for the player.</summary>
            public bool HasNews => cargoMissionRewardUnReceived || cargoEntryRequest;

            /// <summary>Guilds are open to the player, by the server's word or by the player's level.</summary>
            public bool isCargoUnlocked
            {
                get
                {
                    var level = DataBaseRoot.Original.guild_common_setting.Number("ZLEVEL", missing: -1);
                    return cargoUnlocked || (level != -1 && NoMissions.Current.ZLevel >= level);
                }
            }

            public void UpdateHomeData(Api.GetHomeInfoResponse response)
            {
                (cargoMaintenance, cargoUnlocked) = (response.GuildMaintenance != 0, response.GuildUnlocked != 0);
                (cargoMissionRewardUnReceived, cargoEntryRequest) = (
                    response.GuildMissionRewardUnReceived != 0,
                    response.GuildEntryRequest != 0
                );
            }
        }

        public sealed class CargoHomeData
        {
            private const int CACHE_HOME_INFO_TIME = 15,
                Waiting = 2;

            /// <summary>States of an entry that lead to the guild's own screen.</summary>
            private static readonly byte[] TOP_CHANGE_LIST = [3, 5, 9, 10];

            public Api.GetGuildHomeInfoResponse? response { get; private set; }
            public long serverTime { get; private set; }
            public bool seasonEnd { get; set; }

            public bool isUpdateRequestTime() => IsDue(serverTime, CACHE_HOME_INFO_TIME);

            public bool isJoined => response != null && TOP_CHANGE_LIST.Contains(response.GuildEntryStatus);
            public bool isEntryWait => response?.GuildEntryStatus == Waiting;
            public bool isSeasonAggregateStatus => response?.SeasonAggregateStatus == 1;
            public bool isSeasonStartFlag => response?.SeasonStartFlag == 1;
            public bool isCargoMaster => response?.MemberAttribute == 1;

            public void UpdateHomeInfo(Api.GetGuildHomeInfoResponse response) =>
                (this.response, serverTime) = (response, response.Common.ServerTime);

            /// <summary>Forgets guild and season. What remains of the answer belongs to the player.</summary>
            public void Clear()
            {
                if (response != null)
                    response = new Api.GetGuildHomeInfoResponse
                    {
                        Common = response.Common,
                        GuildMatchStartFlag = response.GuildMatchStartFlag,
                        SupportCount = response.SupportCount,
                        SubtankCurrent = response.SubtankCurrent,
                        EnergyPresentFlg = response.EnergyPresentFlg,
                    };
                (serverTime, seasonEnd) = (0, false);
            }
        }

        public sealed class CargoMemberList
        {
            public List<Api.GuildMember> memberList { get; } = [];

            public void Update(IEnumerable<Api.GuildMember> list)
            {
                memberList.Clear();
                memberList.AddRange(list);
            }

            public void Clear() => memberList.Clear();
        }

        /// <summary>A guild in one season.</summary>
        public sealed record CargoInfoCache(int seasonId, Api.GetGuildInfoResponse response);

        public sealed class CargoInfoListData
        {
            private const int CACHE_CARGO_INFO_BUFF_SIZE = 15,
                CACHE_CARGO_INFO_TIME = 30;

            public List<CargoInfoCache> userList { get; } = [];
            public List<CargoInfoCache> rivalList { get; } = [];

            /// <summary>Keeps the guilds that were seen last.</summary>
            public void UpdateResponse(CargoInfoType type, CargoInfoCache data)
            {
                if (type is not (CargoInfoType.Player or CargoInfoType.Rival))
                    return;
                var list = type == CargoInfoType.Player ? userList : rivalList;
                list.RemoveAll(known =>
                    known.seasonId == data.seasonId && known.response.GuildBasicInfo.GuildId == data.response.GuildBasicInfo.GuildId
                );
                if (list.Count >= CACHE_CARGO_INFO_BUFF_SIZE)
                    list.RemoveAt(0);
                list.Add(data);
            }

            public bool isUpdateRequestTime(CargoInfoCache? data) => IsDue(data?.response.Common.ServerTime ?? 0, CACHE_CARGO_INFO_TIME);

            public void Clear()
            {
                userList.Clear();
                rivalList.Clear();
            }
        }

        public sealed class CargoMissionRewardData
        {
            private const int CACHE_MISSION_REWARD_TIME = 60;

            public List<Api.GetGuildSeasonMissionRewardListResponse> responseList { get; } = [];
            public long serverTime { get; private set; }

            public bool isUpdateRequestTime() => IsDue(serverTime, CACHE_MISSION_REWARD_TIME);

            /// <summary>Pages count from 1. The list is complete with the last one.</summary>
            public void UpdateSeasonMissionRewardList(int page, int lastPage, Api.GetGuildSeasonMissionRewardListResponse response)
            {
                if (responseList.Count < page)
                    responseList.Add(response);
                else
                    responseList[page - 1] = response;
                if (page != lastPage)
                    return;
                serverTime = responseList[0].Common.ServerTime;
                Remove(responseList.Count - page);
            }

            public void Remove(int count)
            {
                if (count > 0)
                    responseList.RemoveRange(responseList.Count - count, count);
            }

            public void Clear()
            {
                responseList.Clear();
                serverTime = 0;
            }
        }
    }
}
