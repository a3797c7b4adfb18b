/*
 * Shows the active party's icons above a list of all the fighters the player has. SetUpScene reads
 * the fighters from the user data, fills the list and calls ShowParty, so both parts are current
 * whenever the screen is set up. A tap on a fighter opens CharacterDetailed; the edit button or an
 * empty party place opens CharacterSelect. Both ways hand this screen's tutorial flag on to the
 * next scene.
 */
using Vortan.Game.Tutorial;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;

namespace Vortan.Game.Fighters;

/// <summary>All fighters of the player, the strongest first.</summary>
public sealed class CharacterTop : SceneBase
{
    private const int PartyPlaces = 6;

    /// <summary>
    /// List positions are indexes into this array, for drawing as well as for taps.
    /// </summary>
    private UserData.UserUnit.UnitInfo[] units = [];

    public required IconScrollList list { get; init; }
    public required Text count { get; init; }
    public required FrameIcon[] partyIcons { get; init; }
    public required ButtonExpansion editButton { get; init; }

    [Screen("CharacterTop", Pool = true, CharacterList = true)]
    private static SceneObject View(UiKit ui)
    {
        // Null until the factory below has run; the handlers look it up only when they are called.
        CharacterTop screen = null!;
        var (title, count) = (ui.Label(Texts.Com.Fighters, Style.Screen, width: 600), ui.Label("", Style.Caption, Tint.Mist, 500, Align.Right));
        var icons = Enumerable.Range(0, PartyPlaces).Select(_ => ui.FrameIcon(106)).ToArray();
        var edit = ui.Button(Texts.Cha.Edit, width: 250, height: 96);
        var party = ui.Surface(Surfaces.Glass(), 1024, 176, UiKit.At(ui.Row(8, [.. icons.Select(icon => (Element)icon)]), 0, .5f, 28 + 338), UiKit.At(edit, 1, .5f, -152));
        edit.onClick += () => screen.OpenEdit();
        var (view, list) = ui.List(1080, 1280, () =>
        {
            var card = ui.FighterCard((i, card) => screen.Fill(i, card));
            card.SetOnButtonPressEvent(i => screen.OpenDetail(screen.units[i].id));
            return card;
        }, columns: 3);
        var page = ui.Node("page", 1080, 1920, UiKit.TopLeft(title, 40, 172), UiKit.TopLeft(count, 540, 196), UiKit.TopLeft(party, 28, 276), UiKit.TopLeft(view, 0, 466));
        return ui.Screen(animation => screen = new CharacterTop { sceneType = SceneType.Menu, bgmState = (int)MenuSounds.BgmState.CharacterSelect, animationContller = animation, list = list, count = count, partyIcons = icons, editButton = edit },
            ui.Backdrop(Surfaces.Paint("indoors", 1080, 1920, default, 0, (p, _) => p.Indoors())), page);
    }

    public override void SetUpScene()
    {
        base.SetUpScene();
        units = [.. UserDataRoot.Instance.UserData.unit.unitInfo.OrderByDescending(static unit => unit.level).ThenBy(static unit => unit.id)];
        count.Content = Words.Of(World, Texts.Com.WithYou, units.Length);
        list.Fill(units.Length);
        ShowParty();
    }

    /// <summary>Leads to the first party, and then to somebody's page.</summary>
    protected override IEnumerator TutorialProc()
    {
        // In the party stage the edit button is pointed out until CharacterSelect is the next
        // scene. Otherwise it is the second party icon, which leads to CharacterDetailed only when
        // its place is filled.
        if (FirstTutorial.Stage == Group.PARTY)
        {
            yield return TutorialFunction.PlayNaviAndMask(5601, () => editButton.Owner.Rect, PositionType.Center, () => Root.nextSceneTag == "CharacterSelect");
            yield break;
        }
        yield return TutorialFunction.PlayNaviAndMask(7900, () => partyIcons[1].Owner.Rect, PositionType.Center, () => Root.nextSceneTag == "CharacterDetailed");
    }

    private void ShowParty()
    {
        var party = UserDataRoot.Instance.UserData.party;
        // An active index outside the list gives null, and every place then shows as empty.
        var members = party.partyInfo.ElementAtOrDefault(party.activePartyIndex)?.characters;
        var parameter = UserDataRoot.Instance.characterParameter;
        foreach (var (i, icon) in partyIcons.Index())
        {
            var id = members?[i].characterId ?? CharacterID.Invalid;
            // These icons pass 0 where the cards of the list pass the rank.
            if (id == CharacterID.Invalid) icon.ShowEmpty(); else icon.ShowFighter(id, parameter.GetLevel(id), 0);
            // The handler is bound to whoever stands here now. Clearing drops the one from an
            // earlier setup, which would otherwise still open the former fighter.
            icon.button!.AddOnClickEvent(() => { if (id == CharacterID.Invalid) OpenEdit(); else OpenDetail(id); }, clear: true);
        }
    }

    private void OpenEdit()
    {
        // Taken from this screen before the change, because the callback acts on the scene that is
        // active by then.
        var isTutorial = tutorial.tutorialFlag;
        Root.ChangeScene("CharacterSelect", () => Root.activeScene!.SetTutorial(isTutorial, isTutorial));
    }

    private void Fill(int index, FighterCard card)
    {
        var unit = units[index];
        card.ShowFighter(unit.id, unit.level, UserDataRoot.Instance.characterParameter.GetRank(unit.id));
    }

    private void OpenDetail(int id)
    {
        var isTutorial = tutorial.tutorialFlag;
        // The callback casts the active scene, so the name has to lead to a CharacterDetailed. It
        // gets its fighter first and the tutorial flag after.
        Root.ChangeScene("CharacterDetailed", () =>
        {
            ((CharacterDetailed)Root.activeScene!).Setting(id);
            Root.activeScene!.SetTutorial(isTutorial, isTutorial);
        });
    }
}
