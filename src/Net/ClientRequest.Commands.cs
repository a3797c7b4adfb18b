using System.Collections;
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Player;

namespace Vortan.Net;

/// <summary>Commands that are more than a question and its answer. All others are generated from the messages.</summary>
public sealed partial class ClientRequest
{
    /// <summary>After these the servers' data is compared with ours, because the player stands between two things.</summary>
    private static readonly HashSet<Type> rescanning =
    [
        typeof(GetHomeInfoResponse),
        typeof(GetStoryInfoResponse),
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

    /// <summary>Whoever asks these sees to it himself that a part of the game is closed.</summary>
    private static readonly HashSet<Type> leadingOutThemselves =
    [
        typeof(GetShopItemListResponse),
        typeof(CheckBeforePurchaseResponse),
        typeof(GetStoryInfoResponse),
        typeof(GetTotalBattleLevelListResponse),
        typeof(GetTotalBattleLevelInfoResponse),
        typeof(GetTotalBattleLayerInfoResponse),
        typeof(GetUserGuildPointResponse),
    ];

    public ICommand CreateUser() =>
        Request(
            new CreateUserRequest(0, kRomType, kPlatformCode, Device.UserId, Device.Country, Device.Currency, ""),
            _ => UserDataRoot.Instance.localSaveData.userData.UpdateUid(userId)
        );

    /// <summary>
    /// The present cup. Nobody hears of a failure. The first look of a day brings tickets, so a repeated request must be known as the same.
    /// </summary>
    public ICommand GetTournamentTopInfo() =>
        Request(new GetTournamentTopInfoRequest(0, TimeFunction.NowUnixTime), onFailure: static _ => false);

    /// <summary>An answer that is still fresh is not asked for again: then there is nothing to wait for.</summary>
    public ICommand? IfStale<TResponse>(
        IRequest<TResponse> request,
        Action<TResponse>? onSucceeded = null,
        Func<TResponse, bool>? onFailure = null
    )
        where TResponse : Response =>
        UserDataRoot.Instance.UserData.isUpdateRequestTime(((Request)request).CmdId) ? Request(request, onSucceeded, onFailure) : null;

    // Lists that come in pages: each of these is one whole list for its caller.

    public IEnumerator GetUserAvatar() => Pages(page => new GetUserAvatarRequest(0, page), static a => a.LastPage);

    public IEnumerator GetUserCharacter() => Pages(page => new GetUserCharacterRequest(0, page), static a => a.LastPage);

    public IEnumerator GetUserEquipment() => Pages(page => new GetUserEquipmentRequest(0, page), static a => a.LastPage);

    public IEnumerator GetUserShard() => Pages(page => new GetUserShardRequest(0, page), static a => a.LastPage);

    public IEnumerator GetUserGeneralItem() => Pages(page => new GetUserGeneralItemRequest(0, page), static a => a.LastPage);

    public IEnumerator GetUserAwakenShard() => Pages(page => new GetUserAwakenShardRequest(0, page), static a => a.LastPage);

    public IEnumerator GetUserTitle() => Pages(page => new GetUserTitleRequest(0, page), static a => a.LastPage);

    public IEnumerator GetUserUnlockItem() => Pages(page => new GetUserUnlockItemRequest(0, page), static a => a.LastPage);

    public IEnumerator GetStoryModeStatus() => Pages(page => new GetStoryModeStatusRequest(0, page), static a => a.LastPage);

    public IEnumerator GetStoryClearCountDay() => Pages(page => new GetStoryClearCountDayRequest(0, page), static a => a.LastPage);

    public IEnumerator GetTrainingSpot(short trainingType = 0) =>
        Pages(page => new GetTrainingSpotRequest(0, trainingType, page), static a => a.LastPage);

    /// <summary>Asked again only when the offers may have changed.</summary>
    public IEnumerator GetMedalShopItemList() =>
        UserData.isUpdateRequestTime(new GetMedalShopItemListRequest(0, 1).CmdId)
            ? Pages(page => new GetMedalShopItemListRequest(0, page), static a => a.LastPage)
            : Enumerable.Empty<object>().GetEnumerator();

    public IEnumerator GetShopItemList(Action<GetShopItemListResponse> onPage) =>
        Pages(static page => new GetShopItemListRequest(0, page, 0, 0), static a => a.TotalPage, onPage);

    public IEnumerator GetMissionType(Action<GetMissionTypeResponse> onPage) =>
        Pages(page => new GetMissionTypeRequest(0, page), static a => a.LastPage, onPage);

    public IEnumerator GetMissionInfo(List<int> missionSetIds, Action<GetMissionInfoResponse> onPage) =>
        Pages(page => new GetMissionInfoRequest(0, missionSetIds, page), static a => a.LastPage, onPage);

    public IEnumerator GetStoryInfo(
        byte storyType,
        Action<GetStoryInfoResponse> onPage,
        Func<GetStoryInfoResponse, bool>? onFailure = null
    ) => Pages(page => new GetStoryInfoRequest(0, storyType, page), static a => a.LastPage, onPage, onFailure);

    public IEnumerator GetGashaInfo(Action<GetGashaInfoResponse> onPage) =>
        Pages(page => new GetGashaInfoRequest(0, page), static a => a.LastPage, onPage);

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
            UserData.RemoveApiRequest(((Request)request(1)).CmdId);
    }
}
