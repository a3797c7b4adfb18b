using Vortan.Api;
using Vortan.Battle;
using Vortan.Battle.Teams;

namespace Vortan.Game.Missions;

/// <summary>A mission and how far the player is with it.</summary>
public sealed record MissionInfoData(
    mission_master.Data Mission,
    MissionType mission_type,
    bool is_complete,
    int Current,
    long mission_end_time,
    long reward_end_date,
    StoneConsumeStatus stoneConsumeStatus = StoneConsumeStatus.None,
    TypeInfoUnlockStatus unlockStatus = TypeInfoUnlockStatus.None
)
{
    public int MissionId => Mission.mission_id;

    /// <summary>Its set has or had a price, or something else opens it.</summary>
    public bool IsSpecial => stoneConsumeStatus != StoneConsumeStatus.None || unlockStatus != TypeInfoUnlockStatus.None;

    /// <summary>Its set still has to be paid for.</summary>
    public bool IsUnpaid => stoneConsumeStatus == StoneConsumeStatus.Unused;

    /// <summary>Its set still has to be paid for, or its condition isn't met.</summary>
    public bool IsLocked => IsUnpaid || unlockStatus is TypeInfoUnlockStatus.Hidden or TypeInfoUnlockStatus.Locked;
    public int Need => Math.Max(1, Mission.param1_value);

    /// <summary>What has to happen before its set can be opened.</summary>
    public mission_open_trigger.Data? Trigger => Master.mission_open_trigger.data.Find(row => row.banner_id == Mission.banner_id);

    /// <summary>What its set costs, and until when; null for a set without a price.</summary>
    public mission_set_unlock_master.Data? Sale =>
        Master.mission_set_unlock_master.data.Find(row => row.mission_set_id == Mission.mission_set_id);
    public IReadOnlyList<ItemParamData> Rewards { get; } =
    [
        .. ItemSlots
            .Of(Mission.reward_items_category_id, Mission.reward_items_id, Mission.reward_items_count)
            .Select(static item => new ItemParamData((ItemCategory.Type)item.CategoryId, item.ItemId, item.ItemCount)),
    ];

    /// <summary>The points for the player's own level; where there are none, those for the plan.</summary>
    public string PointWords(World world) =>
        Mission.reward_flarion_point > 0 ? Words.Of(world, Texts.Mis.PointsToo, Numbers.Grouped(Mission.reward_flarion_point))
        : Mission.reward_mission_point > 0 ? Words.Of(world, Texts.Mis.MilesToo, Numbers.Grouped(Mission.reward_mission_point))
        : "";
}

/// <summary>Knows the player's missions. The servers count them; screens ask here.</summary>
public sealed class MissionManager : SingletonBehaviour<MissionManager>, IMissionProgress
{
    private const float Quiet = 1.5f;
    private const int Unused = -1,
        MISSIONPLAN_NOT_ACTIVE = (short)Status.PlanNotActive,
        Ended = (short)Status.NotFound,
        MAX_REQUEST_MISSIONPROGRESS_LIMIT_ = 30,
        PageError = (short)Status.PageRefused;

    private Dictionary<int, MissionTypeInfo> mMissionTypeInfoMap = [];
    private List<MissionInfoData> mMissionInfoList = [];

    private bool isInitialize,
        isCheckDue,
        isChecking;
    private float quietSeconds;
    private MissionNotice? completeNotice;

    private MissionNotice CompleteNotice
    {
        get
        {
            if (completeNotice != null)
                return completeNotice;
            completeNotice = MissionNotice.Make(SceneRoot.Instance.Ui);
            completeNotice.Owner.SetParent(GeneralRoot.Instance.Reminder.Owner.Parent!);
            return completeNotice;
        }
    }

    public IReadOnlyList<MissionInfoData> MissionInfoList => mMissionInfoList;

    /// <summary>An event still has missions for the player.</summary>
    public bool HasGroup(int banner) => mMissionInfoList.Exists(mission => mission.Mission.banner_id == banner);

    public int ZLevel { get; private set; }
    public long TotalSpPoint { get; private set; }

    /// <summary>Points at which the present level began, and those for the next. Null at the last level.</summary>
    public (long From, long To)? LevelRange
    {
        get
        {
            var steps = Master.flarion_point_master.data;
            return ZLevel < 1 || ZLevel > steps.Count
                ? null
                : (ZLevel == 1 ? 0 : steps[ZLevel - 2].need_flarion_point, steps[ZLevel - 1].need_flarion_point);
        }
    }

    /// <summary>How much of the present level is done, 0 to 1.</summary>
    public float LevelShare => LevelRange is var (from, to) ? Math.Clamp((float)(TotalSpPoint - from) / Math.Max(1, to - from), 0, 1) : 1;

    // Before the missions are known nothing counts as done.
    bool IMissionProgress.HasBeginnerMissions =>
        !isInitialize || mMissionInfoList.Exists(static mission => mission.mission_type == MissionType.Beginner);

    bool IMissionProgress.HasMissionSet(int setId) =>
        !isInitialize || mMissionInfoList.Exists(mission => mission.Mission.mission_set_id == setId);

    protected override void OnCreate()
    {
        base.OnCreate();
        World.AddService<IMissionProgress>(this);
        PlayerEvents.Current.On(this, (MissionCheckDue _) => isCheckDue = true);
        PlayerEvents.Current.On(this, (FlarionPointsChanged player) => (TotalSpPoint, ZLevel) = (player.Points, player.ZLevel));
    }

    /// <summary>Asks for completed missions between battles.</summary>
    protected override void OnUpdate()
    {
        // What completes a mission often leads on, for example to a draw, which a notice would disturb.
        quietSeconds = MissionNotice.IsWelcome ? quietSeconds + World.Clock.Delta : 0;
        if (!isCheckDue || isChecking || !Server.isServerConnected || quietSeconds < Quiet)
            return;
        isCheckDue = false;
        isChecking = true;
        Run(Tell());
    }

    private IEnumerator Tell()
    {
        IReadOnlyList<int> done = [];
        yield return Server.Request(
            new GetCompletedMissionRequest(0, TimeFunction.NowUnixTime),
            answer => done = answer.CompletedMissionIdList,
            static _ => false,
            isSilent: true
        );
        mMissionInfoList =
        [
            .. mMissionInfoList.Select(mission => done.Contains(mission.MissionId) ? mission with { is_complete = true } : mission),
        ];
        // The menu counts what can be collected now.
        if (done.Count > 0)
            yield return Server.Request(new GetNotificationStatusRequest(), null, static _ => false, isSilent: true);
        var missions = done.Select(static id => Master.mission_master.GetData(id)).OfType<mission_master.Data>().ToList();
        foreach (var mission in missions)
            PlayerEvents.Current.Raise(new MissionCompleted(mission.mission_id));
        CompleteNotice.PoolItem(missions);
        isChecking = false;
    }

    protected override void OnDestroy()
    {
        if (completeNotice.Exists())
            completeNotice!.Owner.Destroy();
        base.OnDestroy();
    }

    /// <summary>Asks for all sets and their missions.</summary>
    public IEnumerator UpdateMissionData(Action<bool>? finish = null)
    {
        var (isWhole, sets, found) = (false, new Dictionary<int, MissionTypeInfo>(), new List<MissionInfoData>());
        yield return Server.GetMissionType(answer =>
        {
            isWhole = answer.Page >= answer.LastPage;
            foreach (var set in answer.MissionTypeInfoList)
                sets[set.MissionSetId] = set;
        });
        var isSucceeded = false;
        if (isWhole)
            yield return Server.GetMissionInfo(
                [.. sets.Keys],
                answer =>
                {
                    isSucceeded = answer.Page >= answer.LastPage;
                    foreach (var info in answer.MissionInfoList)
                        if (
                            Master.mission_master.GetData(info.MissionId) is { } mission
                            && sets.TryGetValue(info.MissionSetId, out var set)
                            && set.UnlockStatus != (byte)TypeInfoUnlockStatus.Hidden
                        )
                            found.Add(
                                new MissionInfoData(
                                    mission,
                                    (MissionType)set.MissionType,
                                    info.MissionStatus != 0,
                                    info.MissionClearCurrent,
                                    set.MissionEndDate,
                                    set.RewardReceiveEndDate,
                                    (StoneConsumeStatus)set.StoneConsumeStatus,
                                    (TypeInfoUnlockStatus)set.UnlockStatus
                                )
                            );
                }
            );
        // Without a whole answer the known missions stay: an empty list would mean that all of them are done.
        if (isSucceeded)
            (mMissionTypeInfoMap, mMissionInfoList, isInitialize) = (sets, [.. InOrder(found)], true);
        finish?.Invoke(isSucceeded);
    }

    /// <summary>Complete missions come first. Among equals the one that is nearly done leads.</summary>
    private static IEnumerable<MissionInfoData> InOrder(IEnumerable<MissionInfoData> missions) =>
        missions
            .OrderByDescending(static mission => mission.is_complete)
            .ThenBy(static mission => mission.is_complete ? -mission.Mission.mission_sort_id : mission.Mission.mission_sort_id)
            .ThenBy(static mission => mission.Current > 0 ? mission.Need - mission.Current : int.MaxValue)
            .ThenBy(static mission => mission.MissionId);

    /// <summary>Which missions of the open events have been collected, also those that are off the list.</summary>
    public IWait GetMissionGainInfoRequest(Action<List<MissionGainInfo>> finish) =>
        Server.Request(
            new GetMissionGainInfoRequest(
                0,
                [
                    .. mMissionTypeInfoMap
                        .Values.Where(static set => set.MissionType == (short)MissionType.Event)
                        .Select(static set => set.MissionSetId),
                ]
            ),
            answer => finish(answer.MissionGainInfoList)
        );

    /// <summary>
    /// Collects the rewards of complete missions, which are recorded under the tags of missions and of levels. When all of them have ended since
    /// the list was asked for, nothing is given, and <paramref name="onFinish"/> is not called.
    /// </summary>
    public IEnumerator MissionRewardRequest(IReadOnlyList<MissionInfoData> missions, Action<GetMissionRewardResponse> onFinish)
    {
        var (given, status) = ((GetMissionRewardResponse?)null, 0);
        yield return Server.GetMissionReward(
            new GetMissionRewardRequest(0, [.. missions.Select(static mission => mission.MissionId)], TimeFunction.NowUnixTime),
            answer => given = answer,
            answer => (status = answer.ResultStatus) is not (MISSIONPLAN_NOT_ACTIVE or Ended)
        );
        if (given != null)
        {
            mMissionInfoList.RemoveAll(missions.Contains);
            PlayerEvents.Current.Raise(new FlarionPointsChanged(given.CurrentSp, given.CurrentZlv));
            onFinish(given);
        }
        else if (status is MISSIONPLAN_NOT_ACTIVE or Ended)
            yield return SceneRoot.Instance.Notice(Texts.Com.MissionsEnded);
        if (status == MISSIONPLAN_NOT_ACTIVE)
            SceneRoot.Instance.ForceTitleBack();
    }

    /// <summary>The player reads the news, which some missions ask for.</summary>
    public IEnumerator RequestInfomation() => Report(condition: 174);

    /// <summary>The player has linked the account to a sign-in service.</summary>
    public IEnumerator RequestSNS() => Report(condition: 1);

    /// <summary>Tells the server what was done in a battle, ahead of the battle's result.</summary>
    /// <param name="finish">
    /// False when the server has refused a page: then all is sent again. Otherwise true and the number of accepted pages, which the result
    /// names. After another failure these are the pages before it, and they count.
    /// </param>
    public IEnumerator BattleRequest(BattleManager battle, int storyId, Action<bool, int>? finish, bool isRating = false) =>
        Upload(ProgressOf(battle, storyId, isRating), storyId, finish);

    /// <summary>Sends this progress page by page.</summary>
    public static IEnumerator Upload(IEnumerable<MissionProgressBulk> progress, int storyId, Action<bool, int>? finish)
    {
        var pages = progress.Chunk(MAX_REQUEST_MISSIONPROGRESS_LIMIT_).ToArray();
        var (accepted, isRefused) = (0, false);
        while (accepted < pages.Length)
        {
            var before = accepted;
            yield return Server.UploadMissionProgressBulk(
                new UploadMissionProgressBulkRequest(0, (byte)(accepted + 1), storyId, [.. pages[accepted]]),
                _ => accepted++,
                answer => !(isRefused = answer.ResultStatus == PageError)
            );
            if (accepted == before)
                break;
        }
        finish?.Invoke(!isRefused, isRefused ? 0 : accepted);
    }

    private static List<MissionProgressBulk> ProgressOf(BattleManager battle, int storyId, bool isRating = false)
    {
        static MissionBattleCount.Team Side(TeamManager team) =>
            new(team.statsMgr, team.teamInfo.battleCharaForms, team.status.varTeamStatus.storedTotalHealthRate);
        return MissionBattleCount.GetProgress(Side(battle.playerTeam), Side(battle.enemyTeam), battle.battleResult, storyId, isRating);
    }

    private static IEnumerator Report(int condition)
    {
        yield return Server.UpdateMissionProgress(
            new UpdateMissionProgressRequest(
                0,
                [new(condition, 1, Unused, Unused, Unused, startDateTime: 0)],
                Unused,
                TimeFunction.NowUnixTime
            )
        );
        PlayerEvents.Current.Raise(new MissionCheckDue());
    }

    /// <summary>Pays for a set of missions. They are open on the list afterwards.</summary>
    public IEnumerator UnlockMissionSet(int unlockId, Action onFinish)
    {
        yield return Server.UnlockMissionSet(new UnlockMissionSetRequest(0, unlockId, TimeFunction.NowUnixTime), _ => onFinish());
        yield return UpdateMissionData();
    }

    /// <summary>Chooses a plan; its missions are on the list afterwards.</summary>
    public IEnumerator SetMissionPlan(int id)
    {
        yield return Server.SetMissionPlan(new SetMissionPlanRequest(0, id, TimeFunction.NowUnixTime));
        yield return Server.GetMissionPlanStatus();
        yield return UpdateMissionData();
    }
}
