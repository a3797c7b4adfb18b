using Vortan.Backend;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Data.Player;
using Vortan.Data.Rules;
using Vortan.Game.Party;
using Vortan.Game.Shell;

namespace Vortan.Tests;

public sealed class PartyTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("party");
    private readonly Servers servers;
    private readonly RunningGame game;

    public PartyTests()
    {
        servers = RunningGame.Open(folder.FullName);
        game = new RunningGame(servers, folder.FullName);
        game.Enter();
    }

    /// <summary>A team that the game has built is saved, and everything in it goes into the next battle.</summary>
    [Fact]
    public void ABuiltTeamIsKeptAndFightsWithItsEquipment()
    {
        var (outcome, team) = TeamMaker.Make(new TeamWish());
        Assert.Equal((TeamOutcome.Done, 6), (outcome, team.Count));
        Assert.Contains(team, static member => member.Pieces.Any(static piece => piece != PartyMember.Nothing));

        var saving = SceneRoot.Instance.Run(PartySave.Save(SceneRoot.Instance, 1, team, "Gale", static () => { }));
        game.Wait(() => saving.IsDone, "the saved party");
        var party = UserDataRoot.Instance.UserData.party.partyInfo[1];
        Assert.Equal("Gale", party.partyName);

        var fighting = TeamBuilder.Own(party.ToDraft().Members, new TeamTerms(1));
        Assert.Equal((3, 3), (fighting.battleCharacters.Count, fighting.backupCharacters.Count));
        Assert.Equal(team.Take(3).Select(static member => member.Pieces.Count(static piece => piece != PartyMember.Nothing)), fighting.battleCharacters.Select(static fighter => fighter.equipments.Length));
    }

    [Fact]
    public void NobodyFitsWhenTheWishesAreTooHigh() => Assert.Equal(TeamOutcome.NobodyFits, TeamMaker.Make(new TeamWish { MinLevel = 9999 }).Outcome);

    public void Dispose()
    {
        game.Dispose();
        servers.DisposeAsync().AsTask().Wait();
        folder.Delete(recursive: true);
    }
}
