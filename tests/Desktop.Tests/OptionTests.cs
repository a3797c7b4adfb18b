using Vortan.Backend.Players;
using Vortan.Desktop;

namespace Vortan.Tests;

public sealed class OptionTests
{
    /// <summary>Two players can meet at once: the second one doesn't have to begin as the first one's servers would have it.</summary>
    [Fact]
    public void APlayerInAnotherOnesWorldBeginsAsTheOwnCommandLineSays()
    {
        var profile = $"test-start-{Environment.ProcessId}";
        var folder = Options.ServersOf(profile);
        Directory.CreateDirectory(folder);
        try
        {
            foreach (var (device, start) in new[] { ("one", "ready"), ("two", "ready"), ("two", "new") })
                ServerPlace.Begin(profile, device, start);
            Assert.Equal(
                [StartProfile.Ready, StartProfile.New, null],
                new[] { "one", "two", "three" }.Select(device => ServerPlace.StartOn(folder, device))
            );
        }
        finally
        {
            Directory.Delete(Path.GetDirectoryName(folder)!, recursive: true);
        }
    }
}
