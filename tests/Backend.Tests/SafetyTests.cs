/*
 * Tests that drive the backend with hostile, repeated or badly timed input and check that players
 * lose nothing by it. Most of them open a Harbour, create clients on it, send requests with Ask
 * and judge the result status or what a later request reports. Where time matters, they move a
 * stopped clock by hand instead of waiting. A few build one component directly, such as the
 * Matchmaker, the Accounts or a GameConversation, so that limits and callbacks can be observed
 * without a network. The tests share one piece of state, the nonce counter; the folders, servers
 * and clients belong to the test that opened them.
 */
using System.Collections.Concurrent;
using System.IO.Pipelines;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Glyphset.Runtime.IO;
using Microsoft.AspNetCore.Connections;
using Vortan.Api;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Backend.Rules;
using Vortan.Backend.Web;
using Vortan.Backend.Wire;
using Vortan.Engine;

namespace Vortan.Tests;

/// <summary>Strangers, repeated orders and wrong clocks try to take something from a player, and nothing happens.</summary>
public sealed class SafetyTests
{
    /// <summary>
    /// Static because xunit makes a new instance of the class for each test case, while the numbers
    /// must go on rising across them. The first one handed out is 3,000,001.
    /// </summary>
    private static long nonce = 3_000_000;

    /// <summary>
    /// Interlocked keeps the numbers distinct even when two threads draw one at the same time.
    /// </summary>
    private static long Nonce() => Interlocked.Increment(ref nonce);

    /// <summary>
    /// The visits start at 0, at days plus 2 minutes, at 4 minutes and at days plus 6 minutes,
    /// because each one moves the clock on by 2. The second is the visit with the wrong clock; the
    /// last comes honestly to nearly the same moment. With 4 days no season is paid, with 40
    /// exactly one is paid over all four visits.
    /// </summary>
    [Theory, InlineData(4), InlineData(40)]
    public async Task OneVisitWithAClockThatIsAheadCostsNothing(int days)
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        client.Ask(new SetupGuildRequest(0, "Clocks", 1, 1, 0, "", 1, Nonce()));
        var seasons = Visit();

        harbour.Clock.Now += TimeSpan.FromDays(days);
        seasons += Visit();
        harbour.Clock.Now -= TimeSpan.FromDays(days);
        seasons += Visit();
        harbour.Clock.Now += TimeSpan.FromDays(1);
        // After the clock went back, the next real day must still count as new, although the
        // server has already seen a much later date.
        Assert.Equal(1, client.Ask(new CheckNewDayRequest(0, Nonce())).NewDay);
        harbour.Clock.Now += TimeSpan.FromDays(days - 1);
        seasons += Visit();
        Assert.Equal(days < 16 ? 0 : 1, seasons);

        // Seasons that were paid.
        int Visit()
        {
            // The rewards are read after the new-day check and the home screen. The answer must be
            // kept before the clock moves, since the second question below may report the same
            // season again, and that must not be counted twice.
            client.Ask(new CheckNewDayRequest(0, Nonce()));
            var home = client.Ask(new GetGuildHomeInfoRequest(0, Nonce()));
            Assert.Equal((0, 5), (home.ResultStatus, home.GuildEntryStatus));
            var isPaid = client.Ask(new RatingTopInfoRequest()).PrevSeasonReward.Count > 0;
            // Told again for a while.
            harbour.Clock.Now += TimeSpan.FromMinutes(2);
            client.Ask(new RatingTopInfoRequest());
            return isPaid ? 1 : 0;
        }
    }

    [Fact]
    public async Task QuestionsOfOthersChangeNothing()
    {
        await using var harbour = await Harbour.Open();
        using var founder = harbour.Create();
        using var other = harbour.Create();
        founder.Ask(new SetupGuildRequest(0, "Asked", 1, 1, 0, "", 1, Nonce()));
        // The version serves as a fingerprint of the founder's stored data. It is read through a
        // balance request, so the comparison also relies on that request leaving the version
        // alone.
        long Version() => founder.Ask(new GetBalanceRequest()).CommonBlock!.UserDataVersion;
        var before = Version();
        for (var season = 0; season < 20; season++)
            other.Ask(new GetGuildCategoryRankingRequest(0, 1, 1, season, 1));
        Assert.Equal(before, Version());
    }

    [Fact]
    public async Task StrangersDoNotFillAFriendList()
    {
        // The limit is lowered to 2 so that three strangers are already more than the list may
        // hold. The friend who asks after them must still get through and be listed, and the
        // player must still be able to ask in return.
        await using var harbour = await Harbour.Open(extend: static master =>
            master.common_setting.data.Add(new() { keyname = "max_friend_and_recv_num", value = "2" })
        );
        using var player = harbour.Create();
        using var friend = harbour.Create();
        for (var i = 0; i < 3; i++)
            using (var stranger = harbour.Create())
                stranger.Ask(new SendFriendRequestRequest(0, player.Uid));
        Assert.Equal(0, friend.Ask(new SendFriendRequestRequest(0, player.Uid)).ResultStatus);
        Assert.Contains(player.Ask(new GetRequestListRequest()).RequestList, asking => asking.UserId == friend.Uid);
        Assert.Equal(0, player.Ask(new SendFriendRequestRequest(0, friend.Uid)).ResultStatus);
    }

    /// <summary>The host's program has work with each knock.</summary>
    [Fact]
    public void AHostHearsFewKnocks()
    {
        const int Guest = 1,
            Host = 2;
        // Knocks counts the requests that reach the host, refusals the ones handed back to the
        // guest. The asserts compare both, so a knock that vanished without either would show.
        var (clock, knocks, refusals) = (new StoppedClock(), 0, new List<Status>());
        var matches = new Matchmaker(
            (_, message) => knocks += message is FriendMatchRequestResponse ? 1 : 0,
            static _ => true,
            static () => TimeSpan.Zero,
            clock
        );
        void Knock(int guest = Guest) => matches.Knock(guest, Host, 0, static () => { }, refusals.Add);
        for (var knock = 0; knock < 3; knock++)
            Knock();
        // Of three knocks in a row the first reaches the host, and the two repeats are refused
        // while it is unanswered.
        Assert.Equal((1, 2), (knocks, refusals.Count));
        Assert.True(matches.Accept(Host, Guest));
        // Once the host has accepted and a second has passed, the same guest may knock again:
        // knocks goes from 1 to 2 and refusals stays at 2.
        clock.Now += TimeSpan.FromSeconds(1);
        Knock();
        Assert.Equal((2, 2), (knocks, refusals.Count));

        // Strangers who know the code wait for the host's answers.
        for (var stranger = 10; stranger < 14; stranger++)
            Knock(stranger);
        // Guest 1 is still waiting from the last knock. Of the four strangers two more get through
        // and two are refused, so three knocks are now unanswered.
        Assert.Equal((4, 4), (knocks, refusals.Count));
        // An answer frees a place: with stranger 10 declined, the newcomer 20 is heard and knocks
        // rises to 5.
        matches.Decline(Host, 10);
        Knock(20);
        Assert.Equal(5, knocks);
    }

    [Fact]
    public async Task WhatIsSoldOnceIsCreditedOnce()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        var store = new PracticeStore(harbour.Folder.FullName);
        // Sells the same item under the given order number and hands the signed receipt to the
        // server. The nonce is new each time, so a repeat is recognised by its order and not by
        // the request number.
        short Buy(string order)
        {
            var (receipt, signature) = store.Sell(new(order, "first", client.Uid));
            return client.Ask(new PurchaseShopItemRequest(0, receipt, signature, [], "", "XTS", "", 0, 0, Nonce())).ResultStatus;
        }
        // The elements are evaluated from left to right, which the expected values depend on:
        // order 1 is credited, order 1 again is known already, and order 2 is a different purchase
        // of an item that can be had once.
        Assert.Equal([0, (short)Status.AlreadyCredited, (short)Status.SoldOut], [Buy("1"), Buy("1"), Buy("2")]);
    }

    /// <summary>A sign-in needs no account: one program can send any number of names.</summary>
    [Fact]
    public void NamesWithoutAPlayerAreKeptUpToALimit()
    {
        var folder = Directory.CreateTempSubdirectory("backend");
        // The block closes the database before the folder is deleted, since Windows does not
        // delete a file that is still open.
        using (var database = new Database(Path.Combine(folder.FullName, "players.db")))
        {
            var clock = new StoppedClock();
            var accounts = new Accounts(database, clock);
            long Enter() => accounts.Enter(Guid.NewGuid().ToByteArray(), new byte[16])!.Value;
            var (player, stranger) = (Enter(), Enter());
            // A version above zero marks this account as one that is played. The stranger's
            // account stays as Enter left it.
            database.Run("UPDATE account SET version = 1 WHERE uid = $0", player);
            database.Whole(() =>
            {
                // Together with the stranger these make one unused account more than the limit.
                // The oldest unused one has to go, while the player, who is just as old, stays.
                for (var i = 0; i < Accounts.MostUnused; i++)
                    Enter();
            });
            Assert.Equal((true, false), (accounts.Find(player) != null, accounts.Find(stranger) != null));

            // Fills the table exactly to its limit with the numbers 1 to $0; with a limit of 3 the
            // rows would be 1, 2 and 3.
            database.Run(
                "WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < $0) INSERT INTO newcomer SELECT i, 0 FROM n",
                Accounts.MostNewcomers
            );
            // A name that is not in the full table is still recognised as new, and the count
            // afterwards shows that the table has not grown past its limit.
            Assert.True(accounts.IsNewcomer(new string('a', 28), HomeNetwork.Of(IPAddress.Loopback)));
            Assert.Equal(Accounts.MostNewcomers, database.Find<long>("SELECT COUNT(*) FROM newcomer"));
        }
        folder.Delete(recursive: true);
    }

    [Fact]
    public async Task OtherUsersOfTheMachineStayOut()
    {
        await using var harbour = await Harbour.Open();
        // Unix file modes do not exist on Windows, where the call would throw, so nothing is
        // compared there. Elsewhere the owner has all rights and group and others have none.
        if (!OperatingSystem.IsWindows())
            Assert.Equal(
                UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute,
                File.GetUnixFileMode(harbour.Folder.FullName)
            );
    }

    /// <summary>Players know servers by their certificate: a new one would shut them all out.</summary>
    [Fact]
    public void TheCertificateStaysUnlessItIsDamaged()
    {
        var folder = Directory.CreateTempSubdirectory("backend");
        // Opens the certificate anew from the folder at every call, so equal marks prove that it
        // was stored and not merely held in memory.
        string Mark() => CertStore.MarkOf(Certificates.Open(folder.FullName));
        var first = Mark();
        Assert.Equal(first, Mark());
        // A file that cannot be read must lead to a new certificate, not to an exception that
        // keeps the server from starting.
        File.WriteAllText(Path.Combine(folder.FullName, "server.p12"), "damaged");
        Assert.NotEqual(first, Mark());
        folder.Delete(recursive: true);
    }

    [Fact]
    public async Task AnOpponentWithTooManyAddressesCutsNoLine()
    {
        await using var harbour = await Harbour.Open();
        using var one = harbour.Create();
        using var other = harbour.Create();
        // Ask blocks until its answer is there, so both run at once. One after the other, the
        // first could wait for an opponent who has not asked yet.
        await Task.WhenAll(new[] { one, other }.Select(static client => Task.Run(() => client.Ask(new RequestRankMatchRequest(0, 3)))));
        var address = new Vortan.Api.EndPoint(new byte[4], 1);
        var many = Enumerable.Repeat(new Candidate(1, 1, address, 0, address), 250).ToList();
        var addresses = new SendPeerInfoRequest(0, other.Uid, new PeerInfo(new byte[4], new byte[22], many, 0));
        Assert.Equal(0, one.Ask(addresses).ResultStatus);
        // One message with 250 addresses is accepted, but within twenty repeats the sender must be
        // refused. What counts is the last assert: the opponent's line still answers.
        Assert.Contains(Enumerable.Range(0, 20), _ => one.Ask(addresses).ResultStatus != 0);
        Assert.Equal(0, other.Ask(new GetBalanceRequest()).ResultStatus);
    }

    [Fact]
    public async Task AClientThatNeverReadsIsDisconnected()
    {
        // With a threshold of 1, a single unread byte already makes a flush on the output pipe
        // wait. Nobody reads from that pipe, which makes it a client that has stopped listening.
        var (input, output) = (new Pipe(), new Pipe(new PipeOptions(pauseWriterThreshold: 1, resumeWriterThreshold: 1)));
        // Not disposed: each message closes the line again, some of them after the test.
        var line = new DefaultConnectionContext("", new Line(input.Reader, output.Writer), new Line(output.Reader, input.Writer));
        var client = new GameConversation(line, null!, null!, null!);
        // The tasks are dropped on purpose: awaiting a message that cannot be flushed could hang
        // the test. The messages pile up until the conversation gives up the line.
        for (var message = 0; message < 200; message++)
            _ = client.Tell(new FriendMatchCanceledResponse(0, 0, 1));
        Patience.Until(() => line.ConnectionClosed.IsCancellationRequested, static () => "Still connected");
    }

    /// <summary>
    /// Joins one pipe's reader to another's writer. Two of these, crossed, form both ends of a
    /// connection: what the conversation writes arrives at the reader of the other end.
    /// </summary>
    private sealed record Line(PipeReader Input, PipeWriter Output) : IDuplexPipe;

    /// <summary>Each trace in the log takes place on the disk.</summary>
    [Theory]
    [InlineData("application/x-www-form-urlencoded", 29_900_000, "413")]
    [InlineData("multipart/form-data", 1, "400")]
    public async Task FormsThatAreTooLongOrDamagedAreRefusedWithoutATrace(string type, int length, string status)
    {
        var traces = new ConcurrentQueue<string>();
        // The log calls this from the server's threads while the test runs on its own, hence the
        // concurrent queue. The filter drops messages that do not mention the sign-in pages.
        void Hear(LogLevel level, string text)
        {
            if (text.Contains(nameof(SignInPages)))
                traces.Enqueue(text);
        }
        await using var harbour = await Harbour.Open();
        using var line = new TcpClient("localhost", harbour.Addresses.Web.Port);
        using var reader = new StreamReader(line.GetStream());
        Log.Written += Hear;
        // The longest one is refused before it arrives.
        var form =
            $"POST /account/hlid/login.html HTTP/1.1\r\nHost: localhost\r\nContent-Type: {type}\r\nContent-Length: {length}\r\n\r\n-";
        // One byte of body follows the headers. For the first case nearly 30 million are still
        // missing, so the 413 must come from the announced length; in the second the body is
        // complete, but the multipart type names no boundary.
        await line.GetStream().WriteAsync(Encoding.ASCII.GetBytes(form));
        var answer = await reader.ReadLineAsync();
        Log.Written -= Hear;
        Assert.Contains(status, answer);
        Assert.Empty(traces);
    }

    [Fact]
    public async Task SilentLinesMakeRoomForNewOnesAndPlayersStay()
    {
        await using var harbour = await Harbour.Open();
        using var player = harbour.Create();
        foreach (var port in new[] { harbour.Addresses.LoginPort, harbour.Addresses.GamePort, harbour.Addresses.Web.Port })
        {
            // One connection more than the limit, none of which says a word. Each read asks for
            // one byte and ends with 0 when the server closes the line, or with an error when it
            // is reset.
            var lines = Enumerable.Range(0, Strangers.Most + 1).Select(_ => new TcpClient("localhost", port)).ToArray();
            var ends = lines.Select(static line => line.GetStream().ReadAtLeastAsync(new byte[1], 1, false).AsTask()).ToArray();
            var ended = await Task.WhenAny(ends);
            Assert.True(ended.IsFaulted || ended.Result == 0);
            Assert.Equal(0, player.Ask(new GetBalanceRequest()).ResultStatus);
            // The time limit for silent lines would end the others within a moment.
            await Task.Delay(1000);
            // Making room may cost a few lines, not a whole crowd: at least one has ended, but no
            // more than half of the limit.
            Assert.InRange(ends.Count(static end => end.IsCompleted), 1, Strangers.Most / 2);
            Array.ForEach(lines, static line => line.Dispose());
        }
    }

    [Fact]
    public async Task SilentLinesCutNoDownload()
    {
        await using var harbour = await Harbour.Open();
        using var player = new TcpClient("localhost", harbour.Addresses.Web.Port);
        var (text, part) = ("", new byte[4096]);
        // Answers is the total since the connection was opened, because text is kept between
        // calls. Split gives one part more than there are status lines: with none yet the length
        // is 1, so Load(1) goes on reading until it is 2. A read of 0 bytes would mean that the
        // server had cut the line.
        async Task Load(int answers)
        {
            await player.GetStream().WriteAsync("GET /maintenance.json HTTP/1.1\r\nHost: localhost\r\n\r\n"u8.ToArray());
            while (text.Split("HTTP/1.1 200").Length <= answers)
            {
                var length = await player.GetStream().ReadAsync(part);
                Assert.NotEqual(0, length);
                text += Encoding.ASCII.GetString(part, 0, length);
            }
        }
        await Load(1);
        var lines = Enumerable.Range(0, Strangers.Most + 1).Select(_ => new TcpClient("localhost", harbour.Addresses.Web.Port)).ToArray();
        await Task.WhenAny(lines.Select(static line => line.GetStream().ReadAtLeastAsync(new byte[1], 1, false).AsTask()));
        // The same connection, idle while the silent ones crowded in, must still answer a second
        // request.
        await Load(2);
        Array.ForEach(lines, static line => line.Dispose());
    }

    /// <summary>The line before the last one is closed. The last one stays, and the one before hears that the account is used elsewhere.</summary>
    [Fact]
    public async Task AnAccountKeepsTwoLines()
    {
        await using var harbour = await Harbour.Open();
        using var first = harbour.Create();
        using var second = harbour.Enter(first.Guid);
        Assert.Equal((short)Status.PlaysElsewhere, first.Ask(new GetBalanceRequest()).ResultStatus);
        using var third = harbour.Enter(first.Guid);
        // Asking again and again is harmless here, since an open line answers and a closed one
        // throws.
        Patience.Until(() => IsClosed(first), static () => "The first line is still open");
        Assert.Equal((short)Status.PlaysElsewhere, second.Ask(new GetBalanceRequest()).ResultStatus);
        // One that ends makes no room for a third.
        third.Dispose();
        using var fourth = harbour.Enter(first.Guid);
        // The second line has outlived the third, which ended by itself. The fourth and fifth now
        // push it out, so the two newest lines remain and the last one is served normally.
        using var fifth = harbour.Enter(first.Guid);
        Patience.Until(() => IsClosed(second), static () => "The second line is still open");
        Assert.Equal(0, fifth.Ask(new GetBalanceRequest()).ResultStatus);

        static bool IsClosed(Client client)
        {
            try
            {
                client.Ask(new GetBalanceRequest());
                return false;
            }
            catch (IOException)
            {
                return true;
            }
        }
    }

    [Fact]
    public async Task AConnectionBelongsToOnePlayer()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        // Greeting again on a line that has already signed in is refused, and the line goes on
        // serving the player it had.
        Assert.NotEqual(0, client.Greet(new byte[16]));
        Assert.Equal(0, client.Ask(new GetBalanceRequest()).ResultStatus);
    }
}
