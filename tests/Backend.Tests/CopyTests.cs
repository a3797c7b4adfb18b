using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Tests.Player;
using static Vortan.Tests.SmallWorld;

namespace Vortan.Tests;

/// <summary>The client keeps a copy of its player's data and changes it with each answer. It must never drift from what the server has.</summary>
public sealed class CopyTests
{
    private static long s_nonce = 1 << 20;

    private static long Nonce() => Interlocked.Increment(ref s_nonce);

    [Fact]
    public async Task AnswersKeepTheCopyEqualToAFreshDownload()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        using var player = new Copy(client);
        player.Download();

        player.Ask(new CheckNewDayRequest(0, Nonce()));
        player.Ask(new ExecuteGashaRequest(0, Pack, 0, Nonce()));
        for (var i = 0; i < 3; i++)
        {
            var battle = player.Ask(new PlayStoryBattleRequest(0, Stage, 0, -1, -1, -1, -1, -1, -1, 0, 0, Nonce()));
            player.Ask(new GetResultStoryBattleRequest(0, 1, 0, battle.SessionInfo, 0, Nonce()));
        }
        player.Ask(new RecoverStaminaRequest { IsUseStone = 1, Nonce = Nonce() });
        player.Ask(new GetMissionRewardRequest(0, [1], Nonce()));
        player.Ask(new StartTrainingRequest(0, Spot, 1, 2, -1, -1, -1, -1, 0, Nonce()));
        harbour.Clock.Now += TimeSpan.FromDays(1);
        player.Ask(new GetResultTrainingRequest { TrainingSpotId = Spot, Nonce = Nonce() });
        player.Ask(new CheckNewDayRequest(0, Nonce()));
        if (player.Ask(new GetDispatchInfoRequest()).DiList is [var slip, ..])
        {
            player.Ask(new StartDispatchRequest(0, [new StartDispatchInfo(1, slip.DiInsId, [1], 0)], Nonce()));
            harbour.Clock.Now += TimeSpan.FromHours(2);
            player.Ask(new CompleteDispatchRequest(0, [1], Nonce()));
        }
        player.Ask(new GetHomeInfoRequest());
        player.Ask(new GetStoryClearCountDayRequest(0, 1));

        var kept = player.Describe();
        using var fresh = new Copy(client);
        fresh.Download();
        Assert.Equal(fresh.Describe(), kept);
    }

    /// <summary>A client's data without its screens.</summary>
    private sealed class Copy(Client client) : IDisposable
    {
        private readonly PlayerWorld world = new(master: Tables());

        public TResponse Ask<TResponse>(IRequest<TResponse> request)
            where TResponse : Response
        {
            var answer = client.Ask(request);
            Assert.True(answer.ResultStatus == 0, $"{answer.GetType().Name}: {answer.ResultStatus}");
            Answers.Take((Request)request, answer);
            return answer;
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

        /// <summary>Everything that the player has, in an order of its own.</summary>
        public string[] Describe()
        {
            var (data, item) = (world.Data, world.Data.Item);
            return
            [
                $"quib {item.quib}, stones {item.Stones}, stamina full {data.common.stamina.recoveryTime}, tank {data.common.stamina.tankValue}",
                .. data.unit.unitInfo.OrderBy(unit => unit.id).Select(StoredJson),
                .. item.equipItems.OrderBy(piece => piece.id).Select(StoredJson),
                .. item.characterShards.Where(shard => shard.count > 0).OrderBy(shard => shard.characterType).Select(StoredJson),
                // Slips are counted in the answer about deliveries; what a grant says of them here is read by nobody.
                .. item
                    .otherItem.Where(group => group.type != ItemCategory.Type.DISPATCH)
                    .SelectMany(group =>
                        group.paramList.Where(entry => entry.num > 0).Select(entry => $"{group.type} {entry.id}: {entry.num}")
                    )
                    .Order(),
                .. data.Story.Status.OrderBy(status => status.StoryId).Select(StoredJson),
            ];
        }

        public void Dispose() => world.Dispose();

        private static OriginalMasterData Tables()
        {
            var master = Build().Master;
            master.friendship_point_master.data.Add(
                new friendship_point_master.Data(1) { table = [new() { friendship_laps_num = 1, friendship_level = 1 }] }
            );
            return master;
        }

        private static string StoredJson(object value) => $"{value.GetType().Name} {StoredFields.ToJson(value)}";

        private static void Pages(Func<byte, byte> ask)
        {
            for (byte page = 1, last = 1; page <= last; page++)
                last = ask(page);
        }
    }
}
