/*
 * Lets the player rearrange the active party of six and save it. SetUpScene copies the party's ids
 * into members; TapPlace and TapFighter alter only that copy and the chosen place, then call Show,
 * which redraws cards, list marks and save button from them. Decide sends the copy to the server
 * and writes it into the user data once an answer has come. TutorialProc watches members to see
 * how far the player has got.
 */
using Vortan.Api;
using Vortan.Game.Tutorial;
using Vortan.Net;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;

namespace Vortan.Game.Fighters;

/// <summary>Who goes into battle: three in the ring and three in reserve, out of everybody the player has. Nothing changes before it is saved.</summary>
public sealed class CharacterSelect : SceneBase
{
    private const int Places = 6, InRing = 3, Columns = 5, TutorialMembers = 3;

    /// <summary>
    /// Character ids by place: 0 to 2 in the ring, 3 to 5 in reserve, CharacterID.Invalid where
    /// empty. TapFighter keeps an id from being put in twice.
    /// </summary>
    private readonly int[] members = new int[Places];
    private UserData.UserUnit.UnitInfo[] units = [];
    /// <summary>
    /// The place picked by a first tap. CharacterID.Invalid stands for none here too, so it must
    /// not be a number from 0 to 5.
    /// </summary>
    private int targetPlace = CharacterID.Invalid;

    public required FighterCard[] cards { get; init; }
    public required IconScrollList list { get; init; }
    public required ButtonExpansion decideButton { get; init; }

    private static UserDataRoot User => UserDataRoot.Instance;
    private static UserData.Party.PartyInfo Party => User.UserData.party.partyInfo[User.UserData.party.activePartyIndex];

    [Screen("CharacterSelect")]
    private static SceneObject View(UiKit ui)
    {
        const float Scale = .9f, Width = 336, Height = 386;
        CharacterSelect screen = null!;
        var back = ui.IconButton("back", size: 96);
        back.seType = ButtonExpansion.SeType.Back;
        var help = ui.IconButton("info", size: 96);
        help.Owner.Add(new TutorialImagePopupOpener { btnObject = help });
        var page = ui.Node("page", 1080, 1920, UiKit.TopLeft(back, 28, 172), UiKit.TopLeft(help, 956, 172), UiKit.TopLeft(ui.Label(Texts.Cha.Party, Style.Screen, width: 600), 150, 166),
            UiKit.TopLeft(ui.Label(Texts.Cha.ChooseHint, Style.Caption, Tint.Mist, 800), 150, 232));
        var cards = new FighterCard[Places];
        for (var i = 0; i < Places; i++)
        {
            cards[i] = ui.FighterCard();
            cards[i].UpdateItem(i);
            cards[i].SetOnButtonPressEvent(place => screen.TapPlace(place));
            // The card itself grows and shrinks under a finger.
            var small = ui.Node("small", Width, Height, cards[i]);
            small.Transform.LocalScale = new(Scale);
            // Place 4, for example, is column 1 of row 1 and lands at 372, 676.
            UiKit.TopLeft(ui.Node("place", Width, Height, small), 36 + i % InRing * Width, 290 + i / InRing * Height).SetParent(page, keepWorld: false);
        }
        var (view, list) = ui.List(1080, 630, () =>
        {
            var icon = ui.FrameIcon(180, (i, icon) => screen.Fill(i, icon));
            icon.SetOnButtonPressEvent(i => screen.TapFighter(screen.units[i].id));
            return icon;
        }, Columns, gap: 26);
        var decide = ui.Button(Texts.Cha.Save, width: 640, height: 112, icon: "check");
        foreach (var part in new[] { UiKit.TopLeft(view, 0, 1066), UiKit.TopLeft(decide, 220, 1740) }) part.SetParent(page, keepWorld: false);
        back.onClick += () => screen.Root.ChangeScene("CharacterTop");
        decide.onClick += () => screen.Run(screen.Decide());
        return ui.Screen(animation => screen = new CharacterSelect { sceneType = SceneType.Header, animationContller = animation, cards = cards, list = list, decideButton = decide },
            ui.Backdrop(Surfaces.Paint("indoors", 1080, 1920, default, 0, (p, _) => p.Indoors())), page);
    }

    public override void SetUpScene()
    {
        base.SetUpScene();
        // Equal levels are ordered by id. Fill and the tap handler index this array by list
        // position, so it has to be set before the list is filled.
        units = [.. User.UserData.unit.unitInfo.OrderByDescending(static unit => unit.level).ThenBy(static unit => unit.id)];
        for (var i = 0; i < Places; i++) members[i] = Party.characters[i].characterId;
        targetPlace = CharacterID.Invalid;
        list.Fill(units.Length);
        Show();
    }

    /// <summary>A first party: friends for the hero, and the way to keep it.</summary>
    protected override IEnumerator TutorialProc()
    {
        if (FirstTutorial.Stage != Group.PARTY) yield break;
        // A player with fewer than three fighters is asked only for those there are; otherwise the
        // search below would find nobody to point at.
        while (members.Count(static id => id != CharacterID.Invalid) < Math.Min(TutorialMembers, units.Length))
        {
            var before = members.Count(static id => id != CharacterID.Invalid);
            var next = Array.FindIndex(units, unit => !members.Contains(unit.id));
            // Any change in the count meets the condition, a removal too, and the loop then picks
            // the next fighter anew.
            yield return TutorialFunction.PlayNaviAndMask(5700, () => list.CellOf(next).Owner.Rect, PositionType.Down, () => members.Count(static id => id != CharacterID.Invalid) != before);
        }
        yield return TutorialFunction.PlayNaviAndMask(5703, () => decideButton.Owner.Rect, PositionType.Center, () => FirstTutorial.Stage != Group.PARTY);
    }

    private void Fill(int index, FrameIcon icon)
    {
        var unit = units[index];
        icon.ShowFighter(unit.id, unit.level, User.characterParameter.GetRank(unit.id));
        icon.look = members.Contains(unit.id) ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
    }

    /// <summary>The second tap on a place empties it; a tap on another one changes the two.</summary>
    private void TapPlace(int place)
    {
        // With place 1 chosen, a tap on 4 swaps the two and a tap on 1 empties it. Either way the
        // choice is then cleared.
        if (targetPlace == CharacterID.Invalid) targetPlace = place;
        else
        {
            if (targetPlace == place) members[place] = CharacterID.Invalid;
            else (members[place], members[targetPlace]) = (members[targetPlace], members[place]);
            targetPlace = CharacterID.Invalid;
        }
        Show();
    }

    private void TapFighter(int id)
    {
        // A fighter already in the party acts as a tap on that place, so a tap can choose, swap or
        // remove but not double anybody.
        var place = Array.IndexOf(members, id);
        if (place >= 0) { TapPlace(place); return; }
        // A newcomer takes the chosen place, replacing whoever is there, or else the first empty
        // one. A full party with no place chosen ignores the tap.
        place = targetPlace != CharacterID.Invalid ? targetPlace : Array.IndexOf(members, CharacterID.Invalid);
        if (place < 0) return;
        (members[place], targetPlace) = (id, CharacterID.Invalid);
        Show();
    }

    private void Show()
    {
        for (var i = 0; i < Places; i++)
        {
            var part = Words.Of(World, Kind.CHA, i == 0 ? 6100 : i < InRing ? 6101 : 6102);
            if (members[i] == CharacterID.Invalid) cards[i].ShowEmpty(part);
            else cards[i].ShowFighter(members[i], User.characterParameter.GetLevel(members[i]), User.characterParameter.GetRank(members[i]), part, isMain: i == 0);
            cards[i].look = i == targetPlace ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
        }
        // Fill marks the icons by membership, so the list is set up again after each change.
        list.ItemSetup(false);
        if (members.Any(static id => id != CharacterID.Invalid)) decideButton.Active(); else decideButton.Disable();
    }

    private IEnumerator Decide()
    {
        // Kept in a local, so the result goes to the party that was sent even if the active index
        // moves meanwhile.
        var party = Party;
        // Whoever stays keeps his equipment, also in another place.
        List<long> EquipsOf(int id) => party.characters.Find(member => member.characterId == id && id != CharacterID.Invalid)?.equips ?? [-1, -1, -1];
        // Worked out by character id before the write-back below overwrites the old places.
        // Newcomers and empty places get -1 three times.
        var equips = members.Select(EquipsOf).ToArray();
        var isSaved = false;
        // Places count from 1 in the request, from 0 here.
        yield return ClientRequest.Instance.UpdatePartyInfo(new UpdatePartyInfoRequest(0, new PartyInfo((byte)party.id, new String10(party.partyName),
            [.. members.Select((id, i) => new PartyCharacterEquipmentInfo((short)id, (byte)(i + 1), equips[i]))])), _ => isSaved = true);
        // Without an answer the user data stays untouched, and the screen remains with the
        // player's choice.
        if (!isSaved) yield break;
        for (var i = 0; i < Places; i++)
        {
            party.characters[i].UpdateCharacterId(members[i]);
            party.characters[i].UpdateEquip(equips[i]);
        }
        if (tutorial.tutorialFlag) Root.Run(new FirstTutorial(Root).Finish(Group.PARTY)); else Root.ChangeScene("CharacterTop");
    }
}
