/*
 * Shows the active party as a row of faces with a member's card below, and opens the pages for
 * editing, equipment and growth. It keeps no draft: turning changes the active party at once, and
 * a new name is saved right after it is entered. Show redraws the name and then the party;
 * ShowParty fills the row first and builds the card from the fighter ids the row then holds.
 * During the first tutorial, TutorialProc picks its step from the stage and from HasMetFriend.
 */
using Vortan.Data.Characters;
using Vortan.Game.Equipment;
using Vortan.Game.Fighters;
using Vortan.Game.Growth;
using Vortan.Game.Home;
using Vortan.Game.Tutorial;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;

namespace Vortan.Game.Party;

/// <summary>The player's parties, and the ways to everything that makes fighters stronger.</summary>
public sealed class CharacterTop(PageFrame frame) : MenuPage(frame)
{
    private const int DoorWidth = 500,
        DoorHeight = 120;

    public required PartyNameBar nameBar { get; init; }
    public required PartyBase party { get; init; }
    public required ButtonExpansion editButton { get; init; }

    /// <summary>One member at a time.</summary>
    public required CardTop card { get; init; }

    /// <summary>Whose card was shown last.</summary>
    private int shownFighter;

    [Screen("CharacterTop", Pool = true)]
    private static SceneObject View(UiKit ui)
    {
        CharacterTop screen = null!;
        var name = ui.PartyName(step => screen.Turn(step), () => screen.Run(screen.Rename()));
        // The first two actions are the same here, as there is no draft in which a place could be
        // selected or dressed.
        var party = ui.PartyRow(
            place => screen.TapPlace(place),
            place => screen.TapPlace(place),
            turn: step => screen.Turn(step),
            sound: ButtonExpansion.SeType.None,
            explain: () =>
                screen.Root.Open<PartyEquipDetailDialog>(dialog =>
                    dialog.Setting([.. Player.party.Active.ToDraft().Members], partyIndex: Player.party.activePartyIndex)
                )
        );
        var edit = ui.Button(Texts.Cha.Edit, ButtonLook.Light, DoorWidth, DoorHeight, "party");
        edit.onClick += () => screen.OpenEdit();
        var (boards, equipment) = (
            Door<SoulBoostCharacterSelect>("map", Texts.Slb.SeeBoards),
            Door<EquipPowerup>("ring", Texts.Cha.Workbench)
        );
        var card = ui.CardTop(470, 660);
        // The faces above lead to the same pages.
        card.Owner.Add(new NoFocus());
        // The card takes part in the row's page turn, because ShowParty replaces the contents of
        // both.
        party.turn.Parts.Add(card.Owner);
        return ui.Page(
            Texts.Com.Fighters,
            frame =>
                screen = new CharacterTop(frame)
                {
                    bgmState = (int)MenuSounds.BgmState.CharacterSelect,
                    nameBar = name,
                    party = party,
                    editButton = edit,
                    card = card,
                },
            name,
            party,
            ui.Row(24, edit, equipment),
            ui.Row(24, boards, Door<CharacterListScene>("book", Texts.Com.AllFighters)),
            card
        );

        // A locked one says what opens it.
        ButtonExpansion Door<T>(string icon, Phrase words)
            where T : SceneBase
        {
            // The type parameter names the page for both the click and the lock, so a door cannot
            // be locked for one page and lead to another.
            var button = ui.Button(words, ButtonLook.Night, DoorWidth, DoorHeight, icon);
            button.onClick += () => screen.Run(screen.Root.Enter<T>());
            ui.ShutUntilOpen<T>(button);
            return button;
        }
    }

    /// <summary>The player of the first tutorial comes back from the friend's page.</summary>
    public bool HasMetFriend { get; set; }

    /// <summary>The first tutorial leads from here to the first party, and then to a new friend.</summary>
    protected override IEnumerator TutorialProc()
    {
        // An index into the icons of the row, so the mask lies on the second place.
        const int Friend = 1;
        // The case with HasMetFriend has to stand before the plain one for the same stage.
        // Otherwise a player who has just come back would be sent to the friend again and the
        // stage would not be finished here.
        if (FirstTutorial.Stage == Group.PARTY)
            yield return TutorialFunction.PlayNaviAndMask(Texts.Trl.LetThemJoin, () => editButton.Owner.Rect, PositionType.Up, HasLeft);
        else if (FirstTutorial.Stage == Group.CHARACTER_DETAIL && HasMetFriend)
        {
            yield return TutorialFunction.PlayNavi(Texts.Trl.FriendIsMet, PositionType.Up);
            yield return new FirstTutorial(Root).Finish(Group.CHARACTER_DETAIL);
        }
        else if (FirstTutorial.Stage == Group.CHARACTER_DETAIL)
            yield return TutorialFunction.PlayNaviAndMask(
                Texts.Trl.MeetYourFriend,
                () => party.icons[Friend].Owner.Rect,
                PositionType.Center,
                HasLeft
            );

        // Ends a masked step as soon as the scene to come is a different one from this page.
        bool HasLeft() => Root.nextSceneTag != sceneTag;
    }

    protected override void Show()
    {
        nameBar.Show();
        ShowParty();
    }

    private void ShowParty()
    {
        party.Show(Player.party.Active);
        // Free places are left out, so an index here is not a place in the party: with A, a free
        // place and C the list is A, C, and C has index 1.
        int[] members = [.. party.icons.Select(static icon => icon.characterId).Where(static id => id != PartyMember.Nobody)];
        // An empty party has no card to show, and during the first tutorial the card stays hidden
        // even when there are members.
        card.Owner.Active = members.Length > 0 && Player.Tutorial.isEndFirstTutorial;
        if (!card.Owner.Active)
            return;
        // Stays with the fighter shown last if this party has them too. Otherwise IndexOf gives
        // -1, which becomes 0, the first member.
        card.Set(Math.Max(0, Array.IndexOf(members, shownFighter)));
        // The callback remembers the fighter rather than the index, so the choice still holds
        // after a turn or an edit moves that fighter to another place.
        card.Setup(
            [.. members.Select(static id => new CardTop.CardData(id, UserDataRoot.Instance.characterParameter.GetPlentyRank(id) > 0))],
            id => shownFighter = id
        );
    }

    private void Turn(int step)
    {
        // Ignored while the page is being taught, so the tutorial keeps pointing at the party it
        // started with.
        if (isTaught)
            return;
        Player.party.Turn(step);
        nameBar.Show();
        party.turn.Play(step, ShowParty);
    }

    private IEnumerator Rename()
    {
        var wanted = "";
        yield return PartyNameBar.AskForName(Root, name => wanted = name);
        // Saves the stored members unchanged together with the new name, and passes Show as the
        // callback for redrawing. An empty answer saves nothing.
        if (wanted != "")
            yield return PartySave.Save(Root, Player.party.activePartyIndex, Player.party.Active.ToDraft().Members, wanted, Show);
    }

    private void TapPlace(int place)
    {
        // The row is built without a sound of its own, so the cue is played here for members and
        // free places alike.
        World.Play(SystemCue.sys_card_open);
        // A member leads to their details; a free place leads to the editor, where it can be
        // filled.
        if (party.icons[place].characterId is var id and not PartyMember.Nobody)
            OpenDetail(id);
        else
            OpenEdit();
    }

    private void OpenEdit() => Root.Open<CharacterSelect>();

    private void OpenDetail(int id) => Root.Open<CharacterDetailed>(page => page.Setting(id));
}
