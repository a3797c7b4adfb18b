/*
 * Sends one player through battles, draws, training and dispatches, and applies each answer to a
 * Copy. Then it downloads a second Copy for the same player and compares the descriptions. A
 * difference means that some answer told the client too little or was applied wrongly.
 */
using Vortan.Api;
using Vortan.Backend.Players;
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
        // The starting state, to which the answers are then applied.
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
        // Takes the training past its end and also brings a new day for the check after it.
        harbour.Clock.Now += TimeSpan.FromDays(1);
        player.Ask(new GetResultTrainingRequest { TrainingSpotId = Spot, Nonce = Nonce() });
        player.Ask(new CheckNewDayRequest(0, Nonce()));
        // The list may be empty; then the dispatch steps are left out.
        if (player.Ask(new GetDispatchInfoRequest()).DiList is [var slip, ..])
        {
            player.Ask(new StartDispatchRequest(0, [new StartDispatchInfo(1, slip.DiInsId, [1], 0)], Nonce()));
            harbour.Clock.Now += TimeSpan.FromHours(2);
            player.Ask(new CompleteDispatchRequest(0, [1], Nonce()));
        }
        player.Ask(new GetHomeInfoRequest());
        player.Ask(new GetStoryClearCountDayRequest(0, 1));

        // Taken before the second download, so it shows only what the answers have made of the
        // data.
        var kept = player.Describe();
        using var fresh = new Copy(client);
        fresh.Download();
        Assert.Equal(fresh.Describe(), kept);
    }
}
