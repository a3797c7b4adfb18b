/*
 * Runs the real client against servers started in the same process and checks what callers and
 * player learn of answers, refusals and broken connections. Each test gets its own servers,
 * folder, world and freshly created user. A request only moves on while its world is stepped,
 * which Finish does until the command is done. The class itself is the client's host: it plays the
 * player, chooses to retry wherever possible and collects what was shown in errors and questions.
 * Through onCommand a test can watch or refuse commands on the server's side.
 */
using System.Collections;
using Glyphset.Runtime;
using Glyphset.Runtime.IO;
using Vortan.Api;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Backend.Rules;
using Vortan.Content;
using Vortan.Core;
using Vortan.Data.Device;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Net;
using Vortan.Rules.Master;

namespace Vortan.Tests;

/// <summary>The client's road to real servers, with a player who always tries again.</summary>
public sealed class RequestTests : IRequestHost, IDisposable
{
    private const int Harbour = 1;

    /// <summary>
    /// Shared by all tests of the class, and used by servers and clients alike, so both sides speak
    /// of the same content.
    /// </summary>
    private static readonly ContentPack pack = new();

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("net");
    private readonly Servers servers;
    private readonly World world = new();
    /// <summary>
    /// What the player ends up with: codes of errors that cannot be retried, the status of an
    /// opened maintenance page, or "versions".
    /// </summary>
    private readonly List<string> errors = [];
    private readonly ClientRequest client;
    /// <summary>
    /// Every error shown, including those answered with a retry, which do not appear in the list of
    /// errors.
    /// </summary>
    private readonly List<RequestError> questions = [];
    private Action<Request>? onCommand;
    /// <summary>
    /// Goes up when the connecting sign is shown and down when it is hidden, so 0 means that each
    /// showing was matched.
    /// </summary>
    private int shown;

    public RequestTests()
    {
        servers = Servers
            .Start(
                new ServerOptions
                {
                    Content = Orivane.Create(pack),
                    Folder = folder.FullName,
                    Start = StartProfile.Ready,
                    OnCommand = request => onCommand?.Invoke(request),
                }
            )
            .GetAwaiter()
            .GetResult();
        // The world has to be entered before the client is built, because UserDataRoot.Instance is
        // used while building it.
        world.Enter();
        client = Machine(world, "save");
        Finish(client.CreateUser());
    }

    /// <summary>
    /// Sets up a complete client in the given world, which must be the entered one. A different
    /// save name makes it a second device, and a login port of its own can lead it to where no
    /// server listens.
    /// </summary>
    private ClientRequest Machine(World world, string save, int? loginPort = null)
    {
        world.AddService(new LocalSave(Path.Combine(folder.FullName, save), world));
        world.AddService(new CredentialStore(Path.Combine(folder.FullName, "keys")));
        var player = new SceneObject("player");
        player.Add(new DataBaseRoot(new MasterFiles(folder.FullName, new string('k', 16)), null!, pack.Master));
        player.Add(new UserDataRoot());
        // A random identity for each machine, so two of them are different players unless a test
        // gives them the same one.
        UserDataRoot.Instance.localSaveData.userData.UpdateGuidAndKey(Guid.NewGuid().ToString(), Guid.NewGuid().ToString());
        return player.Add(
            new ClientRequest(
                new NetworkConfig
                {
                    ApiServer = servers.Addresses.Host,
                    ApiPort = loginPort ?? servers.Addresses.LoginPort,
                    CertStore = new CertStore { Mark = servers.Addresses.Mark },
                    DataServer = servers.Addresses.DataServer,
                    MaintenanceServer = servers.Addresses.Maintenance,
                    InfomationAddress = servers.Addresses.Information,
                },
                this
            )
        );
    }

    public void Dispose()
    {
        // The client goes first, then the servers, and the folder last, because both keep files in
        // it.
        world.Dispose();
        servers.DisposeAsync().AsTask().Wait();
        folder.Delete(recursive: true);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void ARefusalReachesTheCallerAndThenThePlayerIfTheCallerWants(bool wantsDialog)
    {
        short status = 0;
        Finish(
            client.ExecuteGasha(
                new ExecuteGashaRequest(0, 999_999, 0, 1),
                _ => Assert.Fail("It was refused."),
                answer =>
                {
                    status = answer.ResultStatus;
                    // The caller's answer decides: true passes the refusal on to the player, false
                    // keeps it silent.
                    return wantsDialog;
                }
            )
        );
        Assert.NotEqual(0, status);
        // The status is filled up to six digits, so 30004 would read CR030004.
        Assert.Equal(wantsDialog ? [$"CR{status:000000}-4688"] : [], errors);
        Assert.Equal(0, shown);
    }

    /// <summary>These commands are answered with one class and refused with another.</summary>
    [Fact]
    public void CommandsBetweenPlayersHearTheirAnswerOrTheirRefusal()
    {
        var heard = new List<string>();
        Finish(client.RequestTurn(answer => heard.Add($"relay {answer.TurnServer.TurnEndpoint.Port > 0}")));
        // No page asks for these two, and the servers refuse them.
        Finish(
            client.GetCurrentFriendMatchToken(
                _ => Assert.Fail("It was refused."),
                refusal => heard.Add($"token {refusal.ResultStatus != 0}"),
                static _ => false
            )
        );
        Finish(
            client.RequestDirectFriendMatch(
                new RequestDirectFriendMatchRequest(0, 1, 0),
                _ => Assert.Fail("It was refused."),
                refusal => heard.Add($"match {refusal.ResultStatus != 0}"),
                static _ => false
            )
        );
        Assert.Equal(["relay True", "token True", "match True"], heard);
    }

    /// <summary>Where a part of the game is closed, only its own commands lead the player out of it.</summary>
    [Fact]
    public void AClosedPartIsToldByItsOwnCommands()
    {
        (int Status, Func<Func<Response, bool>, ICommand> Ask, bool IsHandled, string Told)[] cases =
        [
            (ErrorCodes.ERROR_MAINTENANCE_GASHA, refuse => client.ExecuteGasha(new(0, 1, 0, 1), null, refuse), true, "30004"),
            (ErrorCodes.ERROR_MAINTENANCE_GASHA, refuse => client.GetParty(null, refuse), false, "CR030004-4112"),
            (ErrorCodes.ERROR_MAINTENANCE_GASHA, refuse => client.GetParty(null, refuse), true, ""),
            (ErrorCodes.ERROR_MAINTENANCE_SHOP, refuse => client.CheckBeforePurchase(new(), null, refuse), false, "30002"),
            (ErrorCodes.ERROR_MAINTENANCE_SHOP, refuse => client.CheckBeforePurchase(new(), null, refuse), true, ""),
            (ErrorCodes.ERROR_MAINTENANCE_GUILD, refuse => client.GetUserGuildPoint(null, refuse), false, "30008"),
            (ErrorCodes.ERROR_MAINTENANCE_GUILD, refuse => client.GetUserGuildPoint(null, refuse), true, ""),
            (ErrorCodes.ERROR_MAINTENANCE_TOURNAMENT_BATTLE, _ => client.GetTournamentTopInfo()!, false, ""),
            (ErrorCodes.ERROR_MAINTENANCE_TOURNAMENT_BATTLE, _ => client.GetTournamentTopInfo(isForCup: true)!, false, "30007"),
        ];
        foreach (var (status, ask, isHandled, told) in cases)
        {
            // The cases share one client and one list, so the words of the previous case have to
            // go first.
            errors.Clear();
            // Refuses everything but the version check, so that the client gets as far as the
            // command in question.
            onCommand = request => Refusal.Unless(request is GetVersionRequest, (Status)status);
            // A handled refusal returns false and asks for no dialog. The first case still expects
            // the maintenance page, as a draw belongs to the closed part itself.
            Finish(ask(_ => !isHandled));
            Assert.Equal(told, string.Concat(errors));
        }
    }

    [Fact]
    public void TheLogTellsOfMessagesWithoutTheirSecrets()
    {
        List<string> traces = [];
        // The servers run in the same process and may write to the same log from other threads.
        // Only the lines of the client's own thread are wanted.
        var thread = Environment.CurrentManagedThreadId;
        void Listen(Engine.LogLevel level, string text)
        {
            if (level == Engine.LogLevel.Trace && Environment.CurrentManagedThreadId == thread)
                traces.Add(text);
        }
        Log.Written += Listen;
        try
        {
            Finish(client.RequestFriendMatch(new(0, new("swordfish"), 3), onFailure: static _ => false));
            Finish(client.Request(new GetUserCharacterRequest(0, 1)));
        }
        finally
        {
            // The log is shared by the whole process, so a listener left behind would go on
            // collecting in other tests.
            Log.Written -= Listen;
        }
        // Exactly four lines in this order, a request and its response twice. The word sent in the
        // first request has to appear as ***, and the long last response has to be cut to a little
        // over 2000 characters.
        Assert.Collection(
            traces,
            static text => Assert.Matches(@"^\[Request\] cmd: -?\d+ \{.*""token"":""\*\*\*"",""flag"":3\}$", text),
            static text => Assert.Matches(@"^\[Response\] cmd: -?\d+ ResponseTime: \d+ms \{.*""resultStatus"":1003\}$", text),
            static text => Assert.StartsWith("[Request]", text),
            static text => Assert.InRange(text.Length, 2000, 2100)
        );
    }

    [Fact]
    public void ACallbackForAnyAnswerGetsThisOne()
    {
        Response? answer = null;
        // A callback for the base class fits any answer, but it must still receive the concrete
        // one.
        Action<Response> take = given => answer = given;
        Finish(client.Request(new GetUserItemAndPointRequest(0), take));
        Assert.IsType<GetUserItemAndPointResponse>(answer);
    }

    /// <summary>Otherwise each request would have to log in again, which nobody would notice but by its time.</summary>
    [Fact]
    public void AConnectionInTheSameNetworkIsKept()
    {
        Finish(client.GetVersion());
        Assert.True(client.isServerConnected);
        Assert.False(client.API.IsLeftBehind);
    }

    /// <summary>Wherever the line breaks, the draw is paid once and its answer arrives.</summary>
    [Theory, InlineData(0), InlineData(1), InlineData(2), InlineData(4), InlineData(8)]
    public void ABrokenLineCostsNothingTwice(int frames)
    {
        // Fetches the current stones first, as the comparison below needs a fresh starting value.
        Finish(client.GetUserItemAndPoint());
        var before = UserDataRoot.Instance.UserData.Item.Stones;
        var single = pack.Master.gasha_pack.data.Where(row => row.gasha_series_id == Harbour).MinBy(row => row.consume_item_num)!;

        var answers = 0;
        var draw = client.ExecuteGasha(new ExecuteGashaRequest(0, single.gasha_pack_id, 0, 77), _ => answers++);
        // The number of steps moves the break: with 0 the line is cut before the request has had a
        // single step, with 8 it may be well under way.
        for (var i = 0; i < frames; i++)
            world.Step(1 / 60f);
        client.API.Disconnect();
        Finish(draw);

        // Asks the servers again, so the price is compared with their account and not only with
        // the client's own sum.
        Finish(client.GetUserItemAndPoint());
        Assert.Equal((1, before - single.consume_item_num), (answers, UserDataRoot.Instance.UserData.Item.Stones));
    }

    /// <summary>The server has given it, but the answer was lost.</summary>
    [Theory, InlineData(0), InlineData(1), InlineData(2), InlineData(4), InlineData(8)]
    public void AGiftArrivesAsSoonAsTheLineIsBack(int frames)
    {
        PresentBox gift = new();
        Finish(
            client.GetPresentBox(
                new GetPresentBoxRequest(0, 1),
                answer => gift = answer.PresentBoxList.First(static gift => gift.ItemType == (short)ItemCategory.Type.STONE)
            )
        );
        Finish(client.GetUserItemAndPoint());
        var before = UserDataRoot.Instance.UserData.Item.Stones;

        var taken = client.ReceivePresentBox(new ReceivePresentBoxRequest(0, [gift.PresentBoxId]));
        for (var i = 0; i < frames; i++)
            world.Step(1 / 60f);
        client.API.Disconnect();
        Finish(taken);
        // Here the stones are not fetched again: the repeated command itself has to bring the
        // client's own account up to date.
        Assert.Equal(before + gift.ItemNum, UserDataRoot.Instance.UserData.Item.Stones);
    }

    [Fact]
    public void RequestsGoOneAfterAnotherAndMayBeGivenUp()
    {
        var order = new List<int>();
        // All three are waiting before the world makes a step, so the second can be given up
        // before it is sent.
        var (first, second, third) = (
            client.GetVersion(_ => order.Add(1)),
            client.GetNotificationStatus(_ => order.Add(2)),
            client.GetParty(_ => order.Add(3))
        );
        Assert.True(client.AbortRequest<GetNotificationStatusResponse>());
        Finish(first);
        // A request that was given up also counts as done, otherwise whoever waits for it would
        // wait forever.
        Finish(second);
        Finish(third);
        Assert.Equal([1, 3], order);
        // Nothing of this kind is waiting any more, and the return value says so.
        Assert.False(client.AbortRequest<GetNotificationStatusResponse>());
    }

    [Fact]
    public void AStoppedSearchEndsAtOnce()
    {
        var canceled = 0;
        // This room is empty, so no opponent ever comes.
        var search = client.RequestMatching(new RequestMatchingRequest(0, 1), _ => Assert.Fail("Nobody was there."));
        for (var i = 0; i < 20; i++)
            world.Step(1 / 60f);
        Assert.False(search.isDone);
        client.CancelMatching(_ => canceled++);
        Finish(search);
        // Another request goes through afterwards, so the stopped search does not block the queue.
        Finish(client.GetVersion());
        Assert.Equal((1, 0), (canceled, shown));
    }

    [Fact]
    public void ARefusedVersionCheckIsRepeatedIfThePlayerWants()
    {
        var refusals = 2;
        onCommand = request =>
        {
            // The counter goes down only for version checks, since the right side is skipped for
            // other commands. The first two checks fail and the third passes.
            if (request is GetVersionRequest && refusals-- > 0)
                throw new InvalidOperationException("No versions today.");
        };
        // Gives the client a version unlike that of the servers, so the check that finally
        // succeeds has a change to report.
        UserDataRoot.Instance.UserData.Version.AssetBundleVersion = static () => int.MaxValue;
        Finish(client.GetPresentBox(new GetPresentBoxRequest(0, 1)));
        // Both refusals were shown as retryable with the same code, and the player's retry led on
        // each time.
        Assert.Equal(Enumerable.Repeat(new RequestError("CR001001-4097", null, IsRetryable: true), 2), questions);
        Assert.Equal(["versions"], errors);
    }

    /// <summary>A refusal may be the first sign that the servers have other data now.</summary>
    [Fact]
    public void VersionsAreCheckedAfterARefusalToo()
    {
        var checks = 0;
        onCommand = request => checks += request is GetVersionRequest ? 1 : 0;
        var result = new GetResultStoryBattleRequest(0, 1, 0, new(), 0, 1);
        Finish(client.GetResultStoryBattle(result, _ => Assert.Fail("There was no battle."), static _ => false));
        Assert.Equal(1, checks);
    }

    [Fact]
    public void OnlyTheThirdFailedLoginIsReported()
    {
        using var elsewhere = new World();
        // Left again before the world is disposed, because using declarations end in reverse
        // order.
        using var _ = elsewhere.Enter();
        var reports = new Reports();
        elsewhere.AddService<ICrashReports>(reports);
        // Nothing listens there.
        Finish(Machine(elsewhere, "other", loginPort: 1).GetVersion(), elsewhere);
        // The player is asked after each failed attempt, yet only a single report is sent for all
        // of them.
        Assert.Equal(ClientRequest.kRetryLimit + 1, questions.Count);
        Assert.Equal(["[ClientRequest.Connect] LoginErrorCode.GatewayTimeout (990504)"], reports.Sent);
    }

    private sealed class Reports : ICrashReports
    {
        public List<string> Sent { get; } = [];

        public void AddExtraData(string key, string value) { }

        public void Send(string message) => Sent.Add(message);
    }

    /// <summary>The account is in use elsewhere: requests that usually fail silently report it, too.</summary>
    [Fact]
    public void AnAccountThatHasMovedIsToldByAnyRequest()
    {
        const string Moved = "CR032758";
        // Read before the other world is entered, where Instance leads to the other machine's
        // data.
        var account = UserDataRoot.Instance.localSaveData.userData;
        using var elsewhere = new World();
        using (elsewhere.Enter())
        {
            var other = Machine(elsewhere, "other");
            // Gives the second machine the same identity, so the servers see one account coming in
            // from two devices.
            UserDataRoot.Instance.localSaveData.userData.UpdateGuidAndKey(account.guid, account.key);
            var entering = other.GetNotificationStatus();
            Patience.Until(
                () => entering.isDone,
                static () => "The other machine never came in.",
                () => elsewhere.Step(1 / 60f, othersSeconds: 0)
            );
        }
        // The callback asks for no dialog, and still the player must be told.
        Finish(client.GetNotificationStatus(null, static _ => false));
        Assert.StartsWith(Moved, Assert.Single(errors));
    }

    /// <summary>Busy servers are not gone: they have all the time they need.</summary>
    private void Finish(ICommand command, World? elsewhere = null) =>
        Patience.Until(
            () => command.isDone,
            static () => "The request never ended.",
            () => (elsewhere ?? world).Step(1 / 60f, othersSeconds: 0)
        );

    /// <summary>
    /// Counts instead of keeping a flag, so a sign that is shown twice and hidden once is noticed.
    /// </summary>
    void IRequestHost.ShowConnecting(bool isShown) => shown += isShown ? 1 : -1;

    void IRequestHost.OpenMaintenance(int status) => errors.Add($"{status}");

    void IRequestHost.VersionsChanged() => errors.Add("versions");

    IEnumerator IRequestHost.ShowError(RequestError error, Action<ErrorChoice> onChosen)
    {
        questions.Add(error);
        if (!error.IsRetryable)
            errors.Add(error.Code);
        // Retries without limit, so a test with a lasting error relies on the client to give up by
        // itself.
        onChosen(error.IsRetryable ? ErrorChoice.Retry : ErrorChoice.Close);
        // Makes the method an iterator: nothing above runs until the client steps through it.
        yield break;
    }
}
