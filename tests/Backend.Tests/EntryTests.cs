using Vortan.Api;
using Vortan.Backend.Players;

namespace Vortan.Tests;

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
        client.Ask(new SetValueRequest(0, "tutorial_first", "3"));

        using var again = harbour.Enter(client.Guid);
        var read = again.Ask(new GetValueRequest(0, ["tutorial_first", "never written"]));
        Assert.Equal((before + 1, before + 1), (written, read.Common.UserDataVersion));
        Assert.Equal("3", Assert.Single(read.EntryList).Value.Str);
        Assert.Equal((client.Uid, code.PlayerId.Str), (again.Uid, again.Ask(new GetUserCodeRequest()).PlayerId.Str));
    }
}
