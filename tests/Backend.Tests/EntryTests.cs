/*
 * Runs real servers through a harbour, or directly through Servers, and checks what a client meets
 * from its first contact to the home screen. Most tests create a player, ask typed requests and
 * compare the answers; some enter again with the same guid to see what was stored. Others fetch
 * web pages and bundles over plain HTTP, since these don't pass through the client. Each test
 * starts its own servers, so no player is carried from one test to another.
 */
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Data.Device;
using Vortan.Data.Master;

namespace Vortan.Tests;

/// <summary>Getting in, and from there to the home screen.</summary>
public sealed class EntryTests
{
    [Fact]
    public async Task EveryStoredChangeIsCountedAndSurvives()
    {
        await using var harbour = await Harbour.Open(StartProfile.New);
        using var client = harbour.Create();
        var code = client.Ask(new GetUserCodeRequest());
        var before = client.Ask(new GetVersionRequest()).Common.UserDataVersion;
        var written = client.Ask(new SetValueRequest(0, "tutorial_first", "3")).Common.UserDataVersion;
        // The same value again must not raise the version: if it is 10 before, the first write
        // makes it 11, and it is still 11 when the second client reads it.
        client.Ask(new SetValueRequest(0, "tutorial_first", "3"));

        using var again = harbour.Enter(client.Guid);
        // A key that was never written is left out of the answer instead of coming back empty,
        // which is why a single entry is expected for two keys.
        var read = again.Ask(new GetValueRequest(0, ["tutorial_first", "never written"]));
        Assert.Equal((before + 1, before + 1), (written, read.Common.UserDataVersion));
        Assert.Equal("3", Assert.Single(read.EntryList).Value.Str);
        Assert.Equal((client.Uid, code.PlayerId.Str), (again.Uid, again.Ask(new GetUserCodeRequest()).PlayerId.Str));
        // The first client is told that another one took its place.
        Assert.Equal((short)Status.PlaysElsewhere, client.Ask(new GetBalanceRequest()).ResultStatus);
    }

    [Fact]
    public async Task AnotherKeyOpensNothing()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        // The guid belongs to a player but the key doesn't match it. The constructor itself
        // throws, so there is no client to dispose.
        Assert.Contains(
            "503",
            Assert.Throws<InvalidOperationException>(() => new Client(harbour.Addresses, client.Guid, new byte[16])).Message
        );
        // A guid without a player still gets a connection: logging in is answered with NotFound,
        // while the version can be asked without a player.
        using var stranger = harbour.Enter();
        Assert.Equal((short)Status.NotFound, stranger.Ask(new LoginUserRequest()).ResultStatus);
        Assert.Equal((short)0, stranger.Ask(new GetVersionRequest()).ResultStatus);
    }

    [Fact]
    public async Task NoCheckForRobotsInTheFirstWeek()
    {
        await using var harbour = await Harbour.Open(StartProfile.New);
        using var pages = new HttpClient();
        var address = string.Format(null, harbour.Addresses.Verification, Convert.ToBase64String(new byte[20]), "en");
        // Loads the page anew at each call, so the result follows the clock of the harbour.
        async Task<bool> IsAsked() => (await pages.GetStringAsync(address)).Contains("are you a person?");

        Assert.False(await IsAsked());
        // Moving the clock replaces waiting. The checks fall on day 0, day 6 and day 8, so the
        // question has to begin somewhere between the last two.
        harbour.Clock.Now += TimeSpan.FromDays(6);
        Assert.False(await IsAsked());
        harbour.Clock.Now += TimeSpan.FromDays(2);
        Assert.True(await IsAsked());
    }

    /// <summary>After an update, pictures are made while the game is already running.</summary>
    [Fact]
    public async Task BundlesOfOthersBlockNoRequest()
    {
        const int Version = 7;
        // Holds back every bundle until it is set, as if the pictures were still being made.
        using var painted = new ManualResetEventSlim();
        var folder = Directory.CreateTempSubdirectory("backend");
        var content = new WorldContent
        {
            AssetVersion = Version,
            Bundle = _ =>
            {
                painted.Wait();
                return new MemoryStream([1]);
            },
        };
        await using var servers = await Servers.Start(new ServerOptions { Content = content, Folder = folder.FullName });
        using var pages = new HttpClient();
        var bundle = $"{servers.Addresses.DataServer}{MasterFiles.DirectoryName(Version, "asset")}/a/kite";
        // Far more than there are threads to share.
        ThreadPool.GetMinThreads(out var threads, out _);
        // ToArray sends the requests now; without it, none would leave before the index is asked.
        // With 8 threads there are 24 requests, enough to use up the pool if each one kept a
        // thread.
        var wanted = Enumerable.Range(0, threads * 3).Select(_ => pages.GetByteArrayAsync(bundle)).ToArray();

        // If the waiting bundles did block the servers, the index would never come. The time limit
        // turns that into a failure instead of a test that hangs.
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(Patience.MostSeconds));
        Assert.NotEmpty(await pages.GetStringAsync($"{servers.Addresses.DataServer}index", patience.Token));
        // Only opened once the index has arrived, so the index was surely answered while the
        // bundles were still waiting.
        painted.Set();
        Assert.All(await Task.WhenAll(wanted), static bytes => Assert.Equal([1], bytes));
    }

    /// <summary>Or slow downloads of large bundles would fill the memory.</summary>
    [Fact]
    public async Task BundlesAreReadNoFasterThanTheClientDoes()
    {
        const int Version = 7;
        var folder = Directory.CreateTempSubdirectory("backend");
        await using var large = new FileStream(Path.Combine(folder.FullName, "large"), FileMode.Create);
        // Gives the file a length of 256 MiB without writing any content.
        large.SetLength(256 << 20);
        // The servers read from the very stream the test holds, so its position tells how far they
        // have got.
        var content = new WorldContent { AssetVersion = Version, Bundle = _ => large };
        await using var servers = await Servers.Start(new ServerOptions { Content = content, Folder = folder.FullName });
        using var pages = new HttpClient();
        // Returns once the headers are here and leaves the body unread. By default HttpClient
        // would take in the whole body first, and the position would say nothing.
        using var answer = await pages.GetAsync(
            $"{servers.Addresses.DataServer}{MasterFiles.DirectoryName(Version, "asset")}/a/kite",
            HttpCompletionOption.ResponseHeadersRead
        );
        // Half the file, 128 MiB, leaves ample room for buffers on the way, yet is passed if the
        // servers read on without a reader.
        Assert.InRange(large.Position, 0, large.Length / 2);
    }

    /// <summary>The game is opened twice, and each window starts its own servers.</summary>
    [Fact]
    public async Task TwoProgramsShareTheirPlayers()
    {
        await using var first = await Harbour.Open();
        using var one = first.Create();
        // Opened on the same folder while the first harbour is still running.
        await using var second = await Harbour.Open(folder: first.Folder);
        using var two = second.Enter(one.Guid);
        // The writes take turns, so each program has to build on what the other has just stored.
        // The last round writes 2 under both keys, and the first client must also see the one it
        // didn't write.
        for (var i = 0; i < 3; i++)
        {
            one.Ask(new SetValueRequest(0, "one", $"{i}"));
            two.Ask(new SetValueRequest(0, "two", $"{i}"));
        }
        Assert.Equal(["2", "2"], one.Ask(new GetValueRequest(0, ["one", "two"])).EntryList.Select(entry => entry.Value.Str));
    }

    [Theory, InlineData(StartProfile.New), InlineData(StartProfile.Ready)]
    public async Task APlayerGetsHome(StartProfile start)
    {
        await using var harbour = await Harbour.Open(start);
        using var client = harbour.Create();
        Road.Home(client);
        Assert.NotEmpty(client.Ask(new GetUserCharacterRequest(0, 1)).Items);
        Assert.True(client.Ask(new GetPartyRequest()).PartyInfos.Count >= 3);
        // A ready player begins with 18 stored under this key; a new one has no entry at all.
        Assert.Equal(
            start == StartProfile.Ready ? ["18"] : [],
            client.Ask(new GetValueRequest(0, ["tutorial_first"])).EntryList.Select(entry => entry.Value.Str)
        );
    }

    /// <summary>Whatever a client asks, it gets an answer, and nothing it sends makes a rule fail.</summary>
    [Fact]
    public async Task EveryCommandIsAnswered()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        // The type of the answer is only known at run time, so the generic method is closed by
        // reflection with the type argument of the request's IRequest interface.
        var ask = typeof(Client).GetMethod(nameof(Client.Ask))!;
        var commands = typeof(GetVersionRequest)
            .Assembly.GetTypes()
            .Where(type => type.Namespace == "Vortan.Api" && type.IsSubclassOf(typeof(Request)) && type != typeof(HelloRequest));
        var answered = 0;
        foreach (var command in commands)
        {
            var kind = command
                .GetInterfaces()
                .FirstOrDefault(face => face.IsGenericType && face.GetGenericTypeDefinition() == typeof(IRequest<>));
            // A command that is refused with a class of its own never reaches the waiting one.
            if (
                kind == null
                || command.GetInterfaces().Any(face => face.IsGenericType && face.GetGenericTypeDefinition() == typeof(IRequest<,>))
            )
                continue;
            // Made without arguments, so the fields hold their defaults: the servers have to cope
            // with nulls and zeros. One client asks all commands, and what one changes is there
            // for the next.
            var answer = (Response)ask.MakeGenericMethod(kind.GetGenericArguments()).Invoke(client, [Activator.CreateInstance(command)])!;
            // A refusal is a fine answer; only an internal error counts as a failed rule.
            Assert.True(answer.ResultStatus != (short)Status.InternalServerError, command.Name);
            answered++;
        }
        // Without this, a filter that finds no commands would let the test pass with nothing
        // asked.
        Assert.True(answered > 200);
    }

    /// <summary>The game sends the player's ID with the address, enciphered. Made-up addresses give the plain page.</summary>
    [Fact]
    public async Task TheHelpDeskKnowsWhoAsks()
    {
        const string Key = "HarbourOfTheKites",
            Salt = "NineWindsOneSkySalt0";
        // The servers get the same key and salt through their master data that Read uses to
        // encipher.
        await using var harbour = await Harbour.Open(extend: static master =>
        {
            master.common_setting.data.Add(new("support_common_key") { value = Key });
            master.common_setting.data.Add(new("support_salt") { value = Salt });
        });
        using var client = harbour.Create();
        using var pages = new HttpClient();
        // The ID that is sent has a 1 in front: player 42 is sent as 142.
        var id = $"1{client.Ask(new GetHomeInfoRequest()).UserStatus.PlayerId}";
        Assert.Contains($"<b>{id}</b>", await Read(id));
        // This one is enciphered correctly but names no player of these servers. The next one
        // names the right player, but its text has two digits too many.
        Assert.DoesNotContain("<b>", await Read("1000000000"));
        Assert.DoesNotContain("<b>", await Read(id, damage: "00"));

        Task<string> Read(string player, string damage = "")
        {
            var values = HolentFAQEncryptHelper.encrypt(player, Key, Salt);
            return pages.GetStringAsync(
                new Uri(
                    harbour.Addresses.Web,
                    $"/pages/support?user_id={values["uid"]}{damage}&dt={values["dt"]}&tm={values["tm"]}&rid={values["rid"]}"
                )
            );
        }
    }
}
