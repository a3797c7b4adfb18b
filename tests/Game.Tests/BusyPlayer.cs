using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Net;
using Vortan.Tests.Player;

namespace Vortan.Tests;

/// <summary>
/// A whole program, game and servers, whose player draws, grows, wins and rests until the test kills it. It writes down what it begins,
/// and all that the player was told to have.
/// </summary>
internal static class BusyPlayer
{
    public const string Play = "--play",
        Has = "has ",
        Begins = "begins ",
        End = " and no more";
    private const int MostWork = 100;

    public static void Run(string folder, TimeSpan ahead)
    {
        var files = Path.Combine(folder, "player");
        var servers = RunningGame.Open(folder, clock: new TurnedClock { Ahead = ahead });
        var game = new RunningGame(servers, files);
        game.Enter();

        Tell();
        // The test that should kill it may be gone.
        for (var work = 0; work < MostWork; work++)
        {
            Console.WriteLine($"{Begins}{work}");
            var asked = Next(work);
            game.Wait(() => asked.IsDone, "the servers");
            Tell();
            // Time to read, so that half of all kills come when nothing is under way.
            Thread.Sleep(40);
        }
    }

    private static void Tell() => Console.WriteLine($"{Has}{string.Join('|', Belongings.Describe(UserDataRoot.Instance.UserData))}{End}");

    private static IWait Next(int work)
    {
        var (server, tables, player, nonce) = (
            ClientRequest.Instance,
            DataBaseRoot.Original,
            UserDataRoot.Instance.UserData,
            TimeFunction.NowUnixTime
        );
        switch (work % 5)
        {
            case 0:
                var draw = tables.gasha_pack.data.First(static row => row is { gasha_series_id: 1, consume_item_num: > 0 });
                return server.ExecuteGasha(new ExecuteGashaRequest(0, draw.gasha_pack_id, 0, nonce));
            case 1:
                var (fighter, panel) = player
                    .unit.unitInfo.SelectMany(unit =>
                        BoardPlan
                            .Of(tables, unit.id, 1, unit.boost[0].Released, isAwakened: false)!
                            .Route(static price => price.Coins < 10_000)
                            .Select(panel => (unit.id, panel))
                    )
                    .First();
                return server.UnlockBoostPanel(new UnlockBoostPanelRequest(0, fighter, 1, [panel], 0, nonce));
            case 2:
                var (stage, own) = (tables.story_main.data[0].story_master_normal_id, player.unit.unitInfo[0].id);
                return server.PlayStoryBattle(new PlayStoryBattleRequest(0, stage, 0, own, -1, -1, -1, -1, -1, 0, 0, nonce));
            case 3:
                return server.GetResultStoryBattle(new GetResultStoryBattleRequest(0, 1, 0, UserDataRoot.Instance.sessionInfo, 0, nonce));
            default:
                return server.RecoverStamina(new RecoverStaminaRequest { IsUseStone = 1, Nonce = nonce });
        }
    }
}
