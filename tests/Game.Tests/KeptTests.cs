/*
 * Changes something on a new account, starts the game again and checks that the player's data
 * reads the same as before. The state is taken as text three times: before the deed, after it and
 * after the restart. The first two must differ, or the last comparison would prove nothing.
 * Another test refuses one request during loading and follows the player through the error back to
 * the title and home.
 */
using System.Collections;
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Characters;
using Vortan.Data.Player;
using Vortan.Game.Avatar;
using Vortan.Game.Party;
using Vortan.Game.Presents;
using Vortan.Game.Shell;
using Vortan.Game.StartUp;
using Vortan.Tests.Player;

namespace Vortan.Tests;

/// <summary>The copy of the player's data on the device holds all that the servers know, or counts for nothing.</summary>
public sealed class KeptTests() : GameTests(isNew: true)
{
    private static UserData Player => UserDataRoot.Instance.UserData;

    [Theory]
    [InlineData("party")]
    [InlineData("equipment")]
    [InlineData("clothes")]
    [InlineData("gifts")]
    public void WhatThePlayerDidLastStandsAtTheNextStart(string deed)
    {
        game.Enter();
        var before = State();
        // Gifts are taken through their page, the other deeds by calling the saving code directly.
        if (deed == "gifts")
        {
            SceneRoot.Instance.ChangeScene("PresentBoxScene");
            game.Reach("PresentBoxScene");
            game.Press<PresentBoxScene>(static page => page.receiveAllButton);
            // The page that piles up with the gifts shows that the answer has arrived, so the
            // state can be read.
            game.Wait(static () => SceneRoot.Instance.piledScene != null, "what he got");
        }
        else
        {
            var done = SceneRoot.Instance.Run(Do(deed));
            game.Wait(() => done.IsDone, deed);
        }
        var after = State();
        Assert.NotEqual(before, after);

        Restart();
        game.Press<Title>(static title => title.screenButton);
        game.ArriveHome();
        Assert.Equal(after, State());
    }

    private static IEnumerator Do(string deed)
    {
        // The deeds start from the present members, so each save holds fighters that the player
        // owns.
        var team = Player.party.partyInfo[0].ToDraft().Members;
        // Each deed must differ from a new account's state: the members are reversed and the party
        // named, the equipment is left off, or another costume and accessory are worn.
        return deed switch
        {
            "party" => PartySave.Save(SceneRoot.Instance, 1, [.. Enumerable.Reverse(team)], "Gale", static () => { }),
            "equipment" => PartySave.SaveEquipment(0, [.. team.Select(static member => new PartyMember(member.Fighter))], static () => { }),
            _ => (HeroLook.Now with { Costume = 3, Accessory = 2 }).Save(static () => { }),
        };
    }

    /// <summary>A list that is refused while the game loads is asked for again, or the fighters would be missing.</summary>
    [Fact]
    public void NoBattleBeginsWithoutFighters()
    {
        // The count falls only for this kind of request: the first finds 1 and is refused, the
        // next finds 0 and passes.
        var refusals = 1;
        Trouble = request =>
        {
            if (request is GetUserCharacterRequest && refusals-- > 0)
                throw new InvalidOperationException("The servers have a bad moment.");
        };
        game.CreateAccount();
        game.Reach("CommonErrorDialog");
        // The dialog may have one button or two. The right one is pressed if it is set up,
        // otherwise the one in the center.
        game.Press<CommonErrorDialog>(static dialog => (dialog.Right.IsSetUp ? dialog.Right : dialog.Center).Button);
        game.Reach("Title");
        game.Press<Title>(static title => title.screenButton);
        game.ArriveHome();
        Assert.NotEmpty(Player.unit.unitInfo);
    }

    /// <summary>
    /// Texts are compared by their content, so objects that were built anew after a restart can
    /// still be equal.
    /// </summary>
    private static string[] State() =>
        [StoredFields.ToJson(Player.party), StoredFields.ToJson(Player.unit.avatarInfo), .. Belongings.Describe(Player)];
}
