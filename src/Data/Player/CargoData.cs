using Vortan.Core;
using Vortan.Rules.Master;

namespace Vortan.Data.Player;

public sealed partial class UserData
{
    /// <summary>The player's guild, as its screens last saw it.</summary>
    public sealed class CargoData
    {
        public HomeData Home { get; } = new();
        public CargoHomeData CargoHome { get; } = new();

        /// <summary>What crews tell of themselves, by season and crew: the player's own, and those that it races.</summary>
        public AnswerCash<(int Season, long Guild), Api.GetGuildInfoResponse> CargoInfoList { get; } = new(CargoInfoIsOld, CrewsKept);
        public AnswerCash<(int Season, long Guild), Api.GetGuildInfoResponse> RivalInfoList { get; } = new(CargoInfoIsOld, CrewsKept);
        public AnswerCash<int, Api.GetGuildSeasonMissionRewardListResponse> CargoMissionRewardList { get; } =
            new(static time => IsOlder(time, CACHE_MISSION_REWARD_TIME));

        private const int CrewsKept = 15,
            CACHE_HOME_INFO_TIME = 15,
            CACHE_CARGO_INFO_TIME = 30,
            CACHE_MISSION_REWARD_TIME = 60;

        /// <summary>The player has changed something about the crew.</summary>
        public void Forget()
        {
            CargoHome.serverTime = 0;
            CargoInfoList.Clear();
            RivalInfoList.Clear();
            CargoMissionRewardList.Clear();
        }

        private static bool CargoInfoIsOld(long time) => IsOlder(time, CACHE_CARGO_INFO_TIME);

        /// <summary>Crews change with the day, too.</summary>
        private static bool IsOlder(long time, int minutes)
        {
            var now = TimeFunction.NowUnixTime;
            return now - time >= minutes * 60_000L || GameDay.Of(now) != GameDay.Of(time);
        }

        /// <summary>What the home screen's answer says about the guild.</summary>
        public sealed class HomeData
        {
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
                    var level = Here.Master.guild_common_setting.Number("need_z_level", missing: -1);
                    return cargoUnlocked || (level != -1 && NoMissions.Current.ZLevel >= level);
                }
            }

            public void UpdateHomeData(Api.GetHomeInfoResponse response)
            {
                cargoUnlocked = response.GuildUnlocked != 0;
                UpdateNews(response.GuildMissionRewardUnReceived != 0, response.GuildEntryRequest != 0);
            }

            /// <summary>The guild's own page knows sooner what still waits.</summary>
            public void UpdateNews(bool hasReward, bool hasRequest) =>
                (cargoMissionRewardUnReceived, cargoEntryRequest) = (hasReward, hasRequest);
        }

        public sealed class CargoHomeData
        {
            public Api.GetGuildHomeInfoResponse? response { get; private set; }

            internal long serverTime;

            public bool isUpdateRequestTime() => IsOlder(serverTime, CACHE_HOME_INFO_TIME);

            public JOIN_STATUS Status => (JOIN_STATUS)(response?.GuildEntryStatus ?? 0);

            /// <summary>States that lead to the guild's own screen.</summary>
            public bool isJoined =>
                Status is JOIN_STATUS.ENTRY_APPLY or JOIN_STATUS.JOINED or JOIN_STATUS.MASTER_SET or JOIN_STATUS.MASTER_REMOVED;
            public bool isEntryWait => Status == JOIN_STATUS.ENTRY_WAIT;
            public bool isSeasonAggregateStatus => response?.SeasonAggregateStatus == 1;
            public bool isCargoMaster => response?.MemberAttribute == 1;

            public void UpdateHomeInfo(Api.GetGuildHomeInfoResponse response) =>
                (this.response, serverTime) = (response, response.Common.ServerTime);

            /// <summary>Forgets guild and season. What remains of the answer belongs to the player.</summary>
            public void Clear()
            {
                serverTime = 0;
                if (response != null)
                    response = new Api.GetGuildHomeInfoResponse
                    {
                        Common = response.Common,
                        GuildMatchStartFlag = response.GuildMatchStartFlag,
                        SupportCount = response.SupportCount,
                        SubtankCurrent = response.SubtankCurrent,
                        EnergyPresentFlg = response.EnergyPresentFlg,
                    };
            }
        }
    }
}
