/*
 * Tests the limits counted per home network: new devices, new names, remembered newcomers, open
 * lines, wrong passwords and questions per second. One more test counts the rows that a repeated
 * sign-in writes. The test class is created anew for each case, so each has an empty database in
 * its own folder and a timer at its start. Limits that end with time are tested by setting that
 * timer forward, without waiting.
 */
using System.Diagnostics;
using System.IO.Pipelines;
using System.Net;
using System.Text;
using Glyphset.Runtime;
using Microsoft.AspNetCore.Connections;
using Vortan.Api;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Backend.Wire;

namespace Vortan.Tests;

/// <summary>What one home can take from all others.</summary>
public sealed class HomeTests : IDisposable
{
    /// <summary>
    /// The loopback address plays the home that the daily limits and the limit on lines let
    /// through; the other two come from ranges reserved for documentation.
    /// </summary>
    private static readonly HomeNetwork here = Of("127.0.0.1"),
        home = Of("203.0.113.7"),
        other = Of("2001:db8:0:1::7");

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("backend");
    private readonly Database database;
    private readonly HandSetTimer timer = new();

    public HomeTests() => database = new Database(Path.Combine(folder.FullName, "players.db"));

    public void Dispose()
    {
        // The database closes first, so its file is no longer open when the folder is deleted.
        database.Dispose();
        folder.Delete(recursive: true);
    }

    private static HomeNetwork Of(string address) => HomeNetwork.Of(IPAddress.Parse(address));

    /// <summary>
    /// An IPv4 address counts whole, also when written as IPv6. Of an IPv6 address the first 48
    /// bits count: the third case differs only in the fourth group and is the same home, the fourth
    /// case differs in the third group and is not.
    /// </summary>
    [Theory]
    [InlineData("203.0.113.7", "::ffff:203.0.113.7", true)]
    [InlineData("203.0.113.7", "203.0.113.8", false)]
    [InlineData("2001:db8:0:1::7", "2001:db8:0:ffff::8", true)]
    [InlineData("2001:db8:0:1::7", "2001:db8:1:1::7", false)]
    public void AHomeIsKnownByItsNetwork(string one, string another, bool isSame) => Assert.Equal(isSame, Of(one) == Of(another));

    [Fact]
    public void AHomeBringsSomeNewDevicesADay()
    {
        var accounts = new Accounts(database, timer);
        // Without a guid each call is a new device. The room is checked first, so a device that is
        // turned away never reaches Enter and leaves no account.
        bool Enter(HomeNetwork from, byte[]? guid = null)
        {
            guid ??= Guid.NewGuid().ToByteArray();
            return accounts.HasRoomFor(guid, from) && accounts.Enter(guid, new byte[16]) != null;
        }
        var known = Guid.NewGuid().ToByteArray();
        Assert.True(Enter(home, known));
        // The known device has already used one of the day's places, so Most - 1 of the 30 new
        // ones get in. Afterwards it may still enter itself, and another home has a count of its
        // own.
        var entered = Enumerable.Range(0, 30).Count(_ => Enter(home));
        Assert.Equal((DailyLimit.Most - 1, true, true), (entered, Enter(home, known), Enter(other)));
        Assert.All(Enumerable.Range(0, 30), _ => Assert.True(Enter(here)));
        timer.Time = TimeSpan.FromDays(1);
        Assert.True(Enter(home));
    }

    /// <summary>All players wait while the disk writes.</summary>
    [Fact]
    public void SigningInAgainWritesNothing()
    {
        var (accounts, guid) = (new Accounts(database, new StoppedClock()), new byte[16]);
        // SQLite's total_changes() counts the rows changed on a connection since it was opened, so
        // the difference is what this one sign-in wrote.
        long ChangesOfSignIn(string language)
        {
            var before = database.Find<long>("SELECT total_changes()");
            accounts.SetLocale(accounts.Enter(guid, guid)!.Value, "JP", language);
            return database.Find<long>("SELECT total_changes()") - before;
        }
        // The first sign-in creates the account and is left out of the comparison. After it the
        // same language writes 0 rows and a new one writes 1.
        ChangesOfSignIn("ja");
        Assert.Equal((0, 1), (ChangesOfSignIn("ja"), ChangesOfSignIn("en")));
    }

    [Fact]
    public void WrongPasswordsLockANameForOneHomeOnly()
    {
        // This Hash ignores its second argument and returns the password's bytes, so passwords
        // match exactly when their text does.
        var people = new SignIns(database, timer) { Hash = static (password, _) => Encoding.UTF8.GetBytes(password) };
        string? Enter(HomeNetwork from, string password = "the right one") => people.Enter(1, "ada", password, from);
        // Nobody has registered ada before, so this first entry also creates the name with its
        // password.
        Assert.Equal("ada", Enter(home));
        // After five wrong tries even the right password fails from that home, while the first
        // home still gets in. Ten minutes later the lock is gone.
        for (var tries = 0; tries < 5; tries++)
            Assert.Null(Enter(other, "a wrong one"));
        Assert.Equal((null, "ada"), (Enter(other), Enter(home)));
        timer.Time = TimeSpan.FromMinutes(10);
        Assert.Equal("ada", Enter(other));
    }

    [Fact]
    public void AHomeRegistersSomeNewNamesADay()
    {
        var people = new SignIns(database, timer) { Hash = static (password, _) => Encoding.UTF8.GetBytes(password) };
        // The address is part of the name, so the two homes never ask for the same one, and each
        // of the 30 calls registers a new name.
        int Register(HomeNetwork from) =>
            Enumerable.Range(0, 30).Count(i => people.Enter(1, $"{from.Address}-{i}", "a password", from) != null);
        Assert.Equal((DailyLimit.Most, 30), (Register(home), Register(here)));
        Assert.Equal((true, false), (people.NewNames.IsReached(home), people.NewNames.IsReached(here)));
        timer.Time = TimeSpan.FromDays(1);
        Assert.NotNull(people.Enter(1, "ada", "a password", home));
    }

    /// <summary>The page that asks for no account stores the names it is given: see <see cref="Accounts.IsNewcomer"/>.</summary>
    [Fact]
    public void AHomeHasSomeNewcomersRememberedADay()
    {
        var accounts = new Accounts(database, timer);
        // IsNewcomer says true to all 30 names of a home, also beyond its limit; only the storing
        // stops. Two homes therefore leave 2 * Most rows, not 60.
        void Visit(HomeNetwork from) =>
            Assert.All(Enumerable.Range(0, 30), i => Assert.True(accounts.IsNewcomer($"{from.Address}-{i}".PadLeft(28), from)));
        Visit(home);
        Visit(other);
        Assert.Equal(2 * DailyLimit.Most, database.Find<long>("SELECT COUNT(*) FROM newcomer"));
    }

    private static DefaultConnectionContext Line(string address, IDuplexPipe? transport = null) =>
        new(Guid.NewGuid().ToString()) { RemoteEndPoint = new IPEndPoint(IPAddress.Parse(address), 1), Transport = transport! };

    [Fact]
    public async Task AHomeOpensSomeLinesToAPort()
    {
        // Watched lines stay open until end is completed, which closes them all together.
        var (strangers, end, watches) = (new Strangers(), new TaskCompletionSource(), new List<Task>());
        // A line that is turned away has a finished watch at once, while an accepted one still
        // waits for end.
        bool IsOpen(string address)
        {
            var line = Line(address);
            var watch = strangers.Watch(line, _ => end.Task);
            // A player enters: the line is no stranger's any more, and still counts.
            strangers.Remove(line);
            watches.Add(watch);
            return !watch.IsCompleted;
        }
        Assert.Equal(Strangers.MostOfHome, Enumerable.Range(0, 130).Count(_ => IsOpen("203.0.113.7")));
        Assert.Equal(130, Enumerable.Range(0, 130).Count(_ => IsOpen("127.0.0.1")));
        Assert.True(IsOpen("203.0.113.8"));
        end.SetResult();
        await Task.WhenAll(watches);
        // The lambda in IsOpen reads this variable when it runs. With the old, completed source a
        // new line would finish at once and look as if it had been turned away.
        end = new();
        Assert.True(IsOpen("203.0.113.7"));
    }

    private sealed record Pipes(PipeReader Input, PipeWriter Output) : IDuplexPipe;

    /// <summary>The timer stands still: all questions come within one second.</summary>
    [Fact]
    public async Task AHomeThatAsksTooMuchHasToWait()
    {
        // Nobody reads the answers. A threshold of 0 switches off the pause for a full pipe, which
        // could otherwise block the conversation for good.
        var (questions, answers) = (new Pipe(), new Pipe(new PipeOptions(pauseWriterThreshold: 0)));
        var line = Line("203.0.113.7", new Pipes(questions.Reader, answers.Writer));
        for (var i = 0; i < 24; i++)
            await questions.Writer.WriteAsync(Packet.Frame(new CheckAliveRequest(0)).ToArray());
        // Completing the writer ends the input, so Run can return after the 24 questions.
        await questions.Writer.CompleteAsync();
        var start = Stopwatch.GetTimestamp();
        await new GameConversation(line, null!, null!, null!).Run(new Tally<HomeNetwork>(timer, TimeSpan.FromSeconds(1)));
        // The tally's second never passes on the standing timer, so the delay is measured in real
        // time.
        Assert.True(Stopwatch.GetElapsedTime(start) > TimeSpan.FromSeconds(0.4));
    }
}
