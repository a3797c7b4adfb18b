/*
 * Pairs a test client with a PlayerWorld, so that each answer also changes local data. Ask sends
 * the request and passes both to Take, and Describe turns the data into lines by which two copies
 * can be compared.
 */
using Glyphset.Runtime;
using Vortan.Core;
using Vortan.Data.Player;
using Vortan.Rules.Master;
using Vortan.Tests.Player;

namespace Vortan.Tests;

/// <summary>A client's data without its screens.</summary>
internal sealed class Copy(Client client) : IAsker, IDisposable
{
    private readonly PlayerWorld world = new(master: Tables());

    public TResponse Ask<TResponse>(IRequest<TResponse> request)
        where TResponse : Response
    {
        var answer = client.Ask(request);
        Take((Request)request, answer);
        return answer;
    }

    /// <summary>
    /// A refused answer fails the test here, before it can touch the data.
    /// </summary>
    public void Take(Request request, Response answer)
    {
        Assert.True(answer.ResultStatus == 0, $"{answer.GetType().Name}: {answer.ResultStatus}");
        Answers.Take(request, answer);
    }

    /// <summary>The device's clock, which otherwise stands still.</summary>
    public void SetGoing()
    {
        // ServerClock.Current is looked up inside this copy's world.
        using var _ = world.World.Enter();
        ServerClock.Current.DeviceNow = static () => DateTime.UtcNow;
    }

    public string[] Describe() => Belongings.Describe(world.Data);

    /// <summary>
    /// Ends only the world; the client belongs to the caller.
    /// </summary>
    public void Dispose() => world.Dispose();

    private static OriginalMasterData Tables()
    {
        var master = SmallWorld.Build().Master;
        master.friendship_point_master.data.Add(
            new friendship_point_master.Data(1) { table = [new() { friendship_laps_num = 1, friendship_level = 1 }] }
        );
        return master;
    }
}
