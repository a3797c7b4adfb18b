/*
 * Checks how the command line names servers and how a device's chosen start is kept.
 * ServerPlace.Begin stores a start for a device in the profile's server folder, and StartOn reads
 * it back. Options.Parse turns a "--connect" line into addresses and a data folder, or throws a
 * FormatException.
 */
using Glyphset.Runtime.IO;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Desktop;

namespace Vortan.Tests;

public sealed class OptionTests
{
    /// <summary>Two players can meet at once: the second one doesn't have to begin as the first one's servers would have it.</summary>
    [Fact]
    public void APlayerInAnotherOnesWorldBeginsAsTheOwnCommandLineSays()
    {
        // The process id keeps test runs that overlap out of each other's folders.
        var profile = $"test-start-{Environment.ProcessId}";
        var folder = Options.ServersOf(profile);
        Directory.CreateDirectory(folder);
        try
        {
            // Device "two" begins twice, and its later choice, "new", must win without touching
            // "one". Device "three" never began and reads as null.
            foreach (var (device, start) in new[] { ("one", "ready"), ("two", "ready"), ("two", "new") })
                ServerPlace.Begin(profile, device, start);
            Assert.Equal(
                [StartProfile.Ready, StartProfile.New, null],
                new[] { "one", "two", "three" }.Select(device => ServerPlace.StartOn(folder, device))
            );
        }
        finally
        {
            // Removes the folder above as well, not just the servers' own.
            Directory.Delete(Path.GetDirectoryName(folder)!, recursive: true);
        }
    }

    /// <summary>Servers that move to another address keep their players.</summary>
    [Fact]
    public void TheLineOfServersLeadsToThemAndTheirPlayer()
    {
        var mark = new string('A', CertStore.MarkDigits);
        var folders = new List<string>();
        // Without a port 34210 is taken; the others follow from it, so 5000 gives 5001 and 5002
        // for the web. An IPv6 address loses its brackets as a host but keeps them in the web
        // address.
        foreach (
            var (line, host, port, web) in new[]
            {
                ($"play.example.org#{mark}", "play.example.org", 34210, "https://play.example.org:34212/"),
                ($"192.0.2.7:5000#{mark.ToLowerInvariant()}", "192.0.2.7", 5000, "https://192.0.2.7:5002/"),
                ($"[2001:db8::7]:5000#{mark}", "2001:db8::7", 5000, "https://[2001:db8::7]:5002/"),
            }
        )
        {
            var options = Options.Parse(["--connect", line]);
            folders.Add(options.DataFolder);
            Assert.Equal(new ServerAddresses(host, port, port + 1, new Uri(web), mark), options.Connect);
            // A mark in small letters is kept in capitals, so the line may come back in another
            // case.
            Assert.Equal(line, options.Connect!.Line, ignoreCase: true);
        }
        // The three lines share only the mark, so the data folder must depend on it and not on
        // host or port.
        Assert.Single(folders.Distinct());
    }

    [Fact]
    public void OnlyAWholeLineNamesServers()
    {
        // Each line breaks one thing: mark missing, mark too short, no host, a slash in the host,
        // a port too high, a mark with a letter too many, a space in the host.
        var mark = new string('A', CertStore.MarkDigits);
        foreach (
            var line in new[]
            {
                "play.example.org",
                "play.example.org#3F9A",
                $"#{mark}",
                $"a/b#{mark}",
                $"a:65500#{mark}",
                $"a#{mark}G",
                $"a b#{mark}",
            }
        )
            Assert.Throws<FormatException>(() => Options.Parse(["--connect", line]));
    }
}
