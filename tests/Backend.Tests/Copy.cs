using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Tests.Player;

namespace Vortan.Tests;

/// <summary>A client's data without its screens.</summary>
internal sealed class Copy(Client client) : IDisposable
{
    private readonly PlayerWorld world = new(master: Tables());

    public TResponse Ask<TResponse>(IRequest<TResponse> request)
        where TResponse : Response
    {
        var answer = client.Ask(request);
        Take((Request)request, answer);
        return answer;
    }

    public void Take(Request request, Response answer)
    {
        Assert.True(answer.ResultStatus == 0, $"{answer.GetType().Name}: {answer.ResultStatus}");
        Answers.Take(request, answer);
    }

    public void Download()
    {
        Pages(page => Ask(new GetUserEquipmentRequest(0, page)).LastPage);
        Pages(page => Ask(new GetUserCharacterRequest(0, page)).LastPage);
        Pages(page => Ask(new GetStoryModeStatusRequest(0, page)).LastPage);
        Pages(page => Ask(new GetUserShardRequest(0, page)).LastPage);
        Pages(page => Ask(new GetUserAwakenShardRequest(0, page)).LastPage);
        Pages(page => Ask(new GetUserGeneralItemRequest(0, page)).LastPage);
        Pages(page => Ask(new GetUserTitleRequest(0, page)).LastPage);
        Pages(page => Ask(new GetUserAvatarRequest(0, page)).LastPage);
        Ask(new GetPartyRequest());
        Ask(new GetUserGashaTicketRequest());
        Ask(new GetUserSoulRequest());
        Ask(new GetUserTrainingItemRequest());
        Ask(new GetUserPieceRequest());
        Ask(new GetUserStaminaRecoverItemRequest());
        Ask(new GetUserItemAndPointRequest());
        Ask(new GetHomeInfoRequest());
        world.Data.UpdateNeedMasterUserData(isLocalUserLatest: false);
    }

    /// <summary>The device's clock, which otherwise stands still.</summary>
    public void SetGoing()
    {
        using var _ = world.World.Enter();
        ServerClock.Current.DeviceNow = static () => DateTime.UtcNow;
    }

    public string[] Describe() => Belongings.Describe(world.Data);

    public void Dispose() => world.Dispose();

    private static OriginalMasterData Tables()
    {
        var master = SmallWorld.Build().Master;
        master.friendship_point_master.data.Add(
            new friendship_point_master.Data(1) { table = [new() { friendship_laps_num = 1, friendship_level = 1 }] }
        );
        return master;
    }

    private static void Pages(Func<byte, byte> ask)
    {
        for (byte page = 1, last = 1; page <= last; page++)
            last = ask(page);
    }
}
