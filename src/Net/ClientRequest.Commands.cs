using System.Collections;
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Core;

namespace Vortan.Net;

/// <summary>Commands that are more than a question and its answer. All others are generated from the messages.</summary>
public sealed partial class ClientRequest
{
    /// <summary>After these the servers' data is compared with ours: the player enters a mode, or has just finished something.</summary>
    private static readonly HashSet<Type> rescanning =
    [
        typeof(GetHomeInfoResponse),
        typeof(GetStoryInfoResponse),
        typeof(GetShopItemListResponse),
        typeof(GetMedalShopItemListResponse),
        typeof(GetTrainingTypeResponse),
        typeof(GetTrainingSpotResponse),
        typeof(GetDispatchInfoResponse),
        typeof(GetTotalBattleLevelListResponse),
        typeof(RatingTopInfoResponse),
        typeof(GetTournamentTopInfoResponse),
        typeof(GetGashaInfoResponse),
        typeof(GetPresentBoxResponse),
        typeof(GetInviteTopInfoResponse),
        typeof(GetRatingBattleInfoResponse),
        typeof(GetTournamentBattleInfoResponse),
        typeof(CompleteDispatchResponse),
        typeof(ResetTotalBattleResponse),
        typeof(GetResultStoryBattleResponse),
        typeof(GetResultRatingBattleResponse),
        typeof(GetResultFriendBattleResponse),
        typeof(GetResultTotalBattleResponse),
        typeof(GetResultTrainingResponse),
    ];

    /// <summary>They tell how a battle ended that the servers have opened and taken the price for.</summary>
    private static readonly HashSet<Type> results =
    [
        typeof(UploadMissionProgressBulkResponse),
        typeof(GetResultStoryBattleResponse),
        typeof(GetResultTotalBattleResponse),
        typeof(GetResultRatingBattleResponse),
        typeof(GetResultFriendBattleResponse),
        typeof(GetResultCooperateBattleResponse),
        typeof(GetResultCoopRaidBattleResponse),
        typeof(GetTournamentBattleResultResponse),
    ];

    private static readonly HashSet<Type> cup =
    [
        typeof(GetTournamentTopInfoResponse),
        typeof(GetTournamentBattleInfoResponse),
        typeof(PlayTournamentBattleResponse),
        typeof(GetTournamentBattleResultResponse),
    ];
    private static readonly HashSet<Type> stories =
    [
        typeof(PlayStoryBattleResponse),
        typeof(GetResultStoryBattleResponse),
        typeof(ResetTotalBattleResponse),
        typeof(GetResultTotalBattleResponse),
    ];

    /// <summary>Commands that lead the player out when the servers have closed their part of the game, by the servers' status for it.</summary>
    private static readonly Dictionary<int, HashSet<Type>> closable = new()
    {
        [ErrorCodes.ERROR_MAINTENANCE_SHOP] = [typeof(GetShopItemListResponse), typeof(CheckBeforePurchaseResponse)],
        [ErrorCodes.ERROR_MAINTENANCE_RATINGBATTLE] =
        [
            typeof(RatingTopInfoResponse),
            typeof(GetRatingBattleInfoResponse),
            typeof(PlayRatingBattleResponse),
            typeof(GetResultRatingBattleResponse),
            typeof(GetTopRankingResponse),
            typeof(GetPlayerRankingResponse),
            typeof(GetPrevTopRankingResponse),
            typeof(GetPrevPlayerRankingResponse),
            typeof(GetOldRankingResponse),
            typeof(GetFriendBattleInfoResponse),
            typeof(GetPrevSeasonRewardResponse),
            .. cup,
        ],
        [ErrorCodes.ERROR_MAINTENANCE_TOURNAMENT_BATTLE] = cup,
        [ErrorCodes.ERROR_MAINTENANCE_GASHA] = [typeof(GetGashaInfoResponse), typeof(ExecuteGashaResponse)],
        [ErrorCodes.ERROR_MAINTENANCE_MAINSTORY] = stories,
        [ErrorCodes.ERROR_MAINTENANCE_EVENTSTORY] = stories,
    };

    /// <summary>Crews have no list: only their own commands are refused because they are closed.</summary>
    private static bool LeadsOut(Type answer, int status) =>
        status == ErrorCodes.ERROR_MAINTENANCE_GUILD || closable.TryGetValue(status, out var commands) && commands.Contains(answer);

    /// <summary>The sender hears of the closed part first, and may have an answer of its own.</summary>
    private static bool IsSendersChoice(Type answer, int status) =>
        status is ErrorCodes.ERROR_MAINTENANCE_GUILD or ErrorCodes.ERROR_MAINTENANCE_SHOP || answer == typeof(GetTournamentTopInfoResponse);

    public ICommand CreateUser() =>
        Request(
            new CreateUserRequest(0, kRomType, kPlatformCode, Device.UserId, Device.Country, Device.Currency, ""),
            _ => Saved.userData.UpdateUid(userId)
        );

    // These answers serve until the next full hour: they lie in the player's data. Without a command there is nothing to wait for.
    // Whatever changes one of them removes its time (Answers), so that the next look asks the server.

    public ICommand? GetHomeInfo(bool isForce = false) => IfStale(new GetHomeInfoRequest(0), isForce: isForce);

    public ICommand? GetStoryTopInfo(bool isForce = false, Func<GetStoryTopInfoResponse, bool>? onFailure = null) =>
        IfStale(new GetStoryTopInfoRequest(0), onFailure, isForce);

    public ICommand? GetTrainingType(bool isForce = false) =>
        IfStale(new GetTrainingTypeRequest(0), isForce: isForce || Player.Training.DoneCount > 0);

    /// <param name="isRecommendable">The player has just got a slip.</param>
    public ICommand? GetDispatchInfo(bool isForce = false, bool isRecommendable = false) =>
        IfStale(
            new GetDispatchInfoRequest(0) { isRecommendable = isRecommendable },
            isForce: isForce || Player.Dispatch is { doneSlotCount: > 0 } or { doneLineCount: > 0 }
        );

    public ICommand? GetCooperateEvent(Func<GetCooperateEventResponse, bool>? onFailure = null) =>
        IfStale(new GetCooperateEventRequest(0), onFailure);

    public ICommand? RatingTopInfo() => IfStale(new RatingTopInfoRequest(0));

    public ICommand? GetOnlineBattleHistory() => IfStale(new GetOnlineBattleHistoryRequest(0));

    public ICommand? GetUserBattleMessage() => IfStale(new GetUserBattleMessageRequest(0));

    /// <summary>
    /// The current cup. The first request of a day gives tickets, so a repeated request must be recognisable as the same.
    /// </summary>
    /// <param name="onRefused">Gets the server's status, unless the player is led out, and says whether the usual dialog tells of it.</param>
    /// <param name="isForCup">The page is of no use without the cup. Others go on without it.</param>
    public ICommand? GetTournamentTopInfo(Func<short, bool>? onRefused = null, bool isForCup = false) =>
        IfStale(
            new GetTournamentTopInfoRequest(0, TimeFunction.NowUnixTime),
            answer =>
            {
                var isCupClosed = answer.ResultStatus == ErrorCodes.ERROR_MAINTENANCE_TOURNAMENT_BATTLE;
                return answer.ResultStatus == ErrorCodes.ERROR_MAINTENANCE_RATINGBATTLE
                    || isCupClosed && isForCup
                    || onRefused?.Invoke(answer.ResultStatus) != false && !isCupClosed;
            }
        );

    /// <summary>Loaded once: after that, gains and wishes keep the count.</summary>
    public ICommand? GetUserWishorb() =>
        new GetUserWishorbRequest(0) is var request && Player.ApiRequestList.ContainsKey(request.CmdId) ? null : Request(request);

    private ICommand? IfStale<TResponse>(IRequest<TResponse> request, Func<TResponse, bool>? onFailure = null, bool isForce = false)
        where TResponse : Response =>
        isForce || Player.isUpdateRequestTime(((Request)request).CmdId) ? Request(request, onFailure: onFailure) : null;

    // Lists that come in pages: each of these is one whole list for its caller.

    public IEnumerator GetUserAvatar() => Pages(page => new GetUserAvatarRequest(0, page), static a => a.LastPage);

    // Long lists tell how much of them has come, from 0 to 1.

    public IEnumerator GetUserCharacter(Action<float>? onProgress = null) =>
        Pages(page => new GetUserCharacterRequest(0, page), static a => a.LastPage, a => onProgress?.Invoke((float)a.Page / a.LastPage));

    public IEnumerator GetUserEquipment(Action<float>? onProgress = null) =>
        Pages(page => new GetUserEquipmentRequest(0, page), static a => a.LastPage, a => onProgress?.Invoke((float)a.Page / a.LastPage));

    public IEnumerator GetUserShard() => Pages(page => new GetUserShardRequest(0, page), static a => a.LastPage);

    public IEnumerator GetUserGeneralItem() => Pages(page => new GetUserGeneralItemRequest(0, page), static a => a.LastPage);

    public IEnumerator GetUserAwakenShard() => Pages(page => new GetUserAwakenShardRequest(0, page), static a => a.LastPage);

    public IEnumerator GetUserTitle() => Pages(page => new GetUserTitleRequest(0, page), static a => a.LastPage);

    /// <param name="isRecommendable">The player has just got a key.</param>
    public IEnumerator GetUserUnlockItem(bool isRecommendable = false) =>
        Pages(page => new GetUserUnlockItemRequest(0, page) { isRecommendable = isRecommendable }, static a => a.LastPage);

    public IEnumerator GetStoryModeStatus(Action<float>? onProgress = null) =>
        Pages(page => new GetStoryModeStatusRequest(0, page), static a => a.LastPage, a => onProgress?.Invoke((float)a.Page / a.LastPage));

    public IEnumerator GetStoryClearCountDay() => Pages(page => new GetStoryClearCountDayRequest(0, page), static a => a.LastPage);

    public IEnumerator GetTrainingSpot(short trainingType = 0) =>
        Pages(page => new GetTrainingSpotRequest(0, trainingType, page), static a => a.LastPage);

    /// <summary>Asked again only when the offers may have changed.</summary>
    public IEnumerator GetMedalShopItemList() =>
        Player.isUpdateRequestTime(new GetMedalShopItemListRequest(0, 1).CmdId)
            ? Pages(page => new GetMedalShopItemListRequest(0, page), static a => a.LastPage)
            : Enumerable.Empty<object>().GetEnumerator();

    public IEnumerator GetShopItemList(Action<GetShopItemListResponse> onPage, Func<GetShopItemListResponse, bool>? onFailure = null) =>
        Pages(static page => new GetShopItemListRequest(0, page, kPlatformCode, kRomType), static a => a.TotalPage, onPage, onFailure);

    public IEnumerator GetMissionType(Action<GetMissionTypeResponse> onPage) =>
        Pages(page => new GetMissionTypeRequest(0, page), static a => a.LastPage, onPage);

    public IEnumerator GetMissionInfo(List<int> missionSetIds, Action<GetMissionInfoResponse> onPage) =>
        Pages(page => new GetMissionInfoRequest(0, missionSetIds, page), static a => a.LastPage, onPage);

    public IEnumerator GetStoryInfo(
        byte storyType,
        Action<GetStoryInfoResponse> onPage,
        Func<GetStoryInfoResponse, bool>? onFailure = null
    ) => Pages(page => new GetStoryInfoRequest(0, storyType, page), static a => a.LastPage, onPage, onFailure);

    public IEnumerator GetBattleMessage(Action<GetBattleMessageResponse> onPage) =>
        Pages(page => new GetBattleMessageRequest(0, page), static a => a.LastPage, onPage);

    public IEnumerator GetGashaInfo(Action<GetGashaInfoResponse> onPage, Func<GetGashaInfoResponse, bool>? onFailure = null) =>
        Pages(page => new GetGashaInfoRequest(0, page), static a => a.LastPage, onPage, onFailure);

    /// <summary>Asks for one page after another. A page that never came ends the list; its failure has been shown.</summary>
    private IEnumerator Pages<TResponse>(
        Func<byte, IRequest<TResponse>> request,
        Func<TResponse, int> lastPage,
        Action<TResponse>? onPage = null,
        Func<TResponse, bool>? onFailure = null
    )
        where TResponse : Response
    {
        var last = 1;
        for (var page = 1; page <= last; page++)
        {
            last = 0;
            yield return Request(
                request((byte)page),
                answer =>
                {
                    last = lastPage(answer);
                    onPage?.Invoke(answer);
                },
                onFailure
            );
        }
        // Its first pages made the list count as fresh.
        if (last == 0)
            Player.RemoveApiRequest(((Request)request(1)).CmdId);
    }
}
