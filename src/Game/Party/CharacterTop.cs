using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Equipment;
using Vortan.Game.Fighters;
using Vortan.Game.Growth;
using Vortan.Game.Tutorial;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;

namespace Vortan.Game.Party;

/// <summary>The player's parties, everything that makes them stronger, and all his fighters.</summary>
public sealed class CharacterTop(PageFrame frame) : MenuPage(frame)
{
    private int partyIndex;

    public required PartyNameBar nameBar { get; init; }
    public required PartyBase party { get; init; }
    public required CharacterSelectList fighters { get; init; }
    public required GrowthDoors growth { get; init; }
    public required ButtonExpansion editButton { get; init; }

    /// <summary>Equipment lies in the chest, and nobody wears any.</summary>
    public required Badge idleEquipment { get; init; }

    private static UserData.Party Parties => UserDataRoot.Instance.UserData.party;

    [Screen("CharacterTop", Pool = true)]
    private static SceneObject View(UiKit ui)
    {
        CharacterTop screen = null!;
        var name = ui.PartyName(step => screen.Turn(step), () => screen.Run(screen.Rename()));
        var party = ui.PartyRow(
            place => screen.TapPlace(place),
            explain: () =>
                screen.Root.Open<PartyEquipDetailDialog>(dialog =>
                    dialog.Setting([.. Parties.partyInfo[screen.partyIndex].ToDraft().Members], partyIndex: screen.partyIndex)
                ),
            dress: place => screen.Run(screen.Root.DressParty(screen.partyIndex, screen.party.icons[place].characterId))
        );
        var (edit, equipment) = (GrowthDoors.Button(ui, "party", Texts.Cha.Edit), GrowthDoors.Button(ui, "ring", ui.Of(Kind.CHA, 4800)));
        edit.onClick += () => screen.OpenEdit();
        equipment.onClick += () => screen.Run(screen.Root.DressParty(screen.partyIndex));
        var growth = GrowthDoors.Make(ui, edit, equipment);
        var fighters = ui.Fighters(new() { WithParty = true, Press = unit => screen.OpenDetail(unit.Id) });
        return ui.Page(
            Texts.Com.Fighters,
            frame =>
                screen = new CharacterTop(frame)
                {
                    bgmState = (int)MenuSounds.BgmState.CharacterSelect,
                    nameBar = name,
                    party = party,
                    growth = growth,
                    editButton = edit,
                    fighters = fighters,
                    idleEquipment = ui.CountBadge(equipment.Owner),
                },
            name,
            party,
            growth,
            fighters
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        fighters.Model.Changed += () => Count = fighters.Found;
    }

    protected override IEnumerator Load()
    {
        SetTutorial(!UserDataRoot.Instance.UserData.Tutorial.isEndFirstTutorial, true);
        partyIndex = Parties.activePartyIndex;
        yield break;
    }

    /// <summary>The first tutorial leads from here to the first party, and then to a new friend.</summary>
    protected override IEnumerator TutorialProc()
    {
        const int ToParty = 5601,
            ToFriend = 7900,
            Friend = 1;
        if (FirstTutorial.Stage == Group.PARTY)
            yield return TutorialFunction.PlayNaviAndMask(ToParty, () => editButton.Owner.Rect, PositionType.Up, HasLeft);
        else if (FirstTutorial.Stage == Group.CHARACTER_DETAIL)
            yield return TutorialFunction.PlayNaviAndMask(ToFriend, () => party.icons[Friend].Owner.Rect, PositionType.Center, HasLeft);

        bool HasLeft() => Root.nextSceneTag != sceneTag;
    }

    protected override void Show()
    {
        Arrange();
        growth.Show();
        fighters.Refresh();
        idleEquipment.SetNumber(EquipListWindow.IdlePieces);
        ShowParty();
    }

    private void ShowParty()
    {
        nameBar.Show(partyIndex, Parties.partyInfo.Count, Parties.partyInfo[partyIndex].NameIn(World));
        party.Show(Parties.partyInfo[partyIndex]);
    }

    private void Turn(int step)
    {
        if (tutorial.tutorialFlag)
            return;
        // The party that is shown is the one that fights. Leaving the page tells the servers.
        partyIndex = (partyIndex + step + Parties.partyInfo.Count) % Parties.partyInfo.Count;
        Parties.UpdateActivePartyIndex(partyIndex);
        Show();
    }

    private IEnumerator Rename()
    {
        var (party, wanted) = (Parties.partyInfo[partyIndex], "");
        yield return PartyNameBar.AskForName(Root, "", name => wanted = name);
        if (wanted != "")
            yield return PartySave.Save(Root, partyIndex, party.ToDraft().Members, wanted, ShowParty);
    }

    private void TapPlace(int place)
    {
        if (party.icons[place].characterId is var id and not PartyMember.Nobody)
            OpenDetail(id);
        else
            OpenEdit();
    }

    private void OpenEdit()
    {
        var isTaught = tutorial.tutorialFlag;
        Root.ChangeScene("CharacterSelect", () => Root.activeScene!.SetTutorial(isTaught, isTaught));
    }

    private void OpenDetail(int id)
    {
        var isTaught = tutorial.tutorialFlag;
        Root.ChangeScene(
            "CharacterDetailed",
            () =>
            {
                ((CharacterDetailed)Root.activeScene!).Setting(id, [.. fighters.Model.Shown.Select(static unit => unit.Id)]);
                Root.activeScene!.SetTutorial(isTaught, isTaught);
            }
        );
    }
}
