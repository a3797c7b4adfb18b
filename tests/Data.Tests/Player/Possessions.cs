/*
 * Sends the requests that fill a player's data from nothing, first those answered in pages and
 * then the single ones. Download drops the answers apart from the number of the last page, so an
 * IAsker has to take them over inside Ask.
 */
using Glyphset.Runtime;
using Vortan.Api;

namespace Vortan.Tests;

/// <summary>Asks the servers, and takes over what they answer.</summary>
internal interface IAsker
{
    /// <summary>
    /// The request names the type of its answer, so LastPage can be read without a cast.
    /// </summary>
    T Ask<T>(IRequest<T> request)
        where T : Response;
}

internal static class Possessions
{
    /// <summary>Everything that a client loads when it starts.</summary>
    public static void Download(this IAsker player)
    {
        Pages(page => player.Ask(new GetUserEquipmentRequest(0, page)).LastPage);
        Pages(page => player.Ask(new GetUserCharacterRequest(0, page)).LastPage);
        Pages(page => player.Ask(new GetStoryModeStatusRequest(0, page)).LastPage);
        Pages(page => player.Ask(new GetUserShardRequest(0, page)).LastPage);
        Pages(page => player.Ask(new GetUserAwakenShardRequest(0, page)).LastPage);
        Pages(page => player.Ask(new GetUserGeneralItemRequest(0, page)).LastPage);
        Pages(page => player.Ask(new GetUserTitleRequest(0, page)).LastPage);
        Pages(page => player.Ask(new GetUserAvatarRequest(0, page)).LastPage);
        player.Ask(new GetAvatarRequest());
        player.Ask(new GetPartyRequest());
        player.Ask(new GetUserGashaTicketRequest());
        player.Ask(new GetUserSoulRequest());
        player.Ask(new GetUserTrainingItemRequest());
        player.Ask(new GetUserPieceRequest());
        player.Ask(new GetUserStaminaRecoverItemRequest());
        player.Ask(new GetUserEquipmentBlueprintRequest());
        player.Ask(new GetUserMultiShardRequest());
        player.Ask(new GetUserWishorbRequest());
        player.Ask(new GetUserBattleMessageRequest());
        player.Ask(new GetUserItemAndPointRequest());
        player.Ask(new GetHomeInfoRequest());
        // This comes last and says false, because everything was fetched just now and no local
        // copy was used.
        Vortan.Data.Here.Player.UpdateNeedMasterUserData(isLocalUserLatest: false);
    }

    private static void Pages(Func<byte, byte> ask)
    {
        // Pages count from 1, and last starts at 1 so that the first is asked for. Each answer
        // sets the end anew: a LastPage of 3 makes three requests, and 0 makes one.
        for (byte page = 1, last = 1; page <= last; page++)
            last = ask(page);
    }
}
