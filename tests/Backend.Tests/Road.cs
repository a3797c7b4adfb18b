/*
 * Walks a client through the requests that lead to its home and throws at the first answer that is
 * refused, too long or without a proper end. Home sends them one after another in a fixed order;
 * Pass checks a single answer, and Pages does the same for lists that come in pages. Nothing is
 * returned, so a caller learns only that the whole road could be walked.
 */
using Glyphset.Runtime;
using Vortan.Api;

namespace Vortan.Tests;

/// <summary>What a client sends between login and home, in its order.</summary>
internal static class Road
{
    public static void Home(Client client)
    {
        Pass(client.Ask(new LoginUserRequest()));
        Pass(client.Ask(new GetVersionRequest()));
        Pass(client.Ask(new GetValueRequest(0, ["capy_status"])));
        Pass(client.Ask(new GetStoryModeStatusVersionRequest()));
        // Pages sees answers only as Response, so each lambda hands LastPage over beside the
        // answer.
        Pages(page =>
        {
            var answer = client.Ask(new GetUserEquipmentRequest(0, page));
            return (answer, answer.LastPage);
        });
        Pages(page =>
        {
            var answer = client.Ask(new GetUserCharacterRequest(0, page));
            return (answer, answer.LastPage);
        });
        Pages(page =>
        {
            var answer = client.Ask(new GetStoryModeStatusRequest(0, page));
            return (answer, answer.LastPage);
        });
        Pass(client.Ask(new GetPartyRequest()));
        Pages(page =>
        {
            var answer = client.Ask(new GetUserShardRequest(0, page));
            return (answer, answer.LastPage);
        });
        Pages(page =>
        {
            var answer = client.Ask(new GetUserAvatarRequest(0, page));
            return (answer, answer.LastPage);
        });
        Pass(client.Ask(new GetUserGashaTicketRequest()));
        Pass(client.Ask(new GetUserSoulRequest()));
        Pass(client.Ask(new GetUserTrainingItemRequest()));
        Pass(client.Ask(new GetUserPieceRequest()));
        Pages(page =>
        {
            var answer = client.Ask(new GetUserGeneralItemRequest(0, page));
            return (answer, answer.LastPage);
        });
        Pass(client.Ask(new GetAvatarRequest()));
        Pass(client.Ask(new GetUserStaminaRecoverItemRequest()));
        Pass(client.Ask(new GetUserEquipmentBlueprintRequest()));
        Pass(client.Ask(new GetUserWishorbRequest()));
        Pass(client.Ask(new GetUserMultiShardRequest()));
        Pages(page =>
        {
            var answer = client.Ask(new GetUserAwakenShardRequest(0, page));
            return (answer, answer.LastPage);
        });
        Pages(page =>
        {
            var answer = client.Ask(new GetUserTitleRequest(0, page));
            return (answer, answer.LastPage);
        });
        Pass(client.Ask(new GetValueRequest(0, ["tutorial_first", "introduction_end_flag", "tutorial_end_flag"])));
        Pass(client.Ask(new GetAvailableVipIdListRequest()));
        Pass(client.Ask(new GetUserItemAndPointRequest()));
        Pages(page =>
        {
            var answer = client.Ask(new GetTrainingSpotRequest(0, 0, page));
            return (answer, answer.LastPage);
        });
        Pass(client.Ask(new GetDispatchInfoRequest()));
        Pass(client.Ask(new GetUserBattleMessageRequest()));
        Pages(page =>
        {
            var answer = client.Ask(new GetUserUnlockItemRequest(0, page));
            return (answer, answer.LastPage);
        });
        Pass(client.Ask(new CheckNewDayRequest(0, Random.Shared.NextInt64())));
        Pass(client.Ask(new GetCooperatePartyInfoRequest()));
        Pass(client.Ask(new GetCoopRaidPartyInfoRequest()));
        Pages(page =>
        {
            var answer = client.Ask(new GetMissionTypeRequest(0, page));
            return (answer, answer.LastPage);
        });
        Pages(page =>
        {
            var answer = client.Ask(new GetMissionInfoRequest(0, [1], page));
            return (answer, answer.LastPage);
        });
        Pass(client.Ask(new GetNotificationStatusRequest()));
        var home = client.Ask(new GetHomeInfoRequest());
        Pass(home);
        // An accepted answer could still carry a status that was never filled, so the value is
        // checked apart from Pass.
        if (home.UserStatus.Zlv < 1)
            throw new InvalidOperationException("No level");
        Pass(client.Ask(new GetCompletedMissionRequest(0, Random.Shared.NextInt64())));
        // Each answer names the next message to ask for; -1 opens the chain and also ends it.
        var letter = client.Ask(new GetPersonalMessageRequest(0, -1, 0)).MessageId;
        // Reads up to 20 more messages after the first. If the last of them still names another,
        // as when the ids run in a circle, the walk throws instead of going on.
        for (var read = 0; letter != -1; read++)
            letter =
                read < 20
                    ? client.Ask(new GetPersonalMessageRequest(0, letter, 0)).MessageId
                    : throw new InvalidOperationException("Messages without end");
    }

    private static void Pages(Func<byte, (Response Answer, byte Last)> ask)
    {
        // Page 1 is asked for in any case, and its answer sets the real end: a last page of 3
        // leads on to 2 and 3.
        for (byte page = 1, last = 1; page <= last; page++)
        {
            (var answer, last) = ask(page);
            // Comes before the look at last, so that a refused answer is reported by its status
            // and not as a missing page.
            Pass(answer);
            // Even an empty list has to name 1 as its last page. With 0 the loop would just stop
            // after the first answer, and nobody would notice.
            if (last == 0)
                throw new InvalidOperationException($"{answer.GetType().Name} has no last page");
        }
    }

    /// <summary>
    /// The type's name goes into each message, because it tells at which step the road broke.
    /// </summary>
    private static void Pass(Response answer)
    {
        if (answer.ResultStatus != 0)
            throw new InvalidOperationException($"{answer.GetType().Name}: {answer.ResultStatus}");
        // Measures the serialized answer: 4996 bytes still pass, 4997 don't.
        if (answer.ToByteString().Length > 4996)
            throw new InvalidOperationException($"{answer.GetType().Name} is too long");
    }
}
