/*
 * Lists the tags of the game's screens and opens the one pressed. The search text does two jobs:
 * its first word filters the list, and the words after it are handed to the opened screen.
 * SetUpScene collects the tags and calls Find, which sets found before it fills the list, because
 * the cells look up their tags there by index. The first visit also adds the key handler and two
 * displays to Root.Owner, outside this scene, so they work on other screens.
 */
using Vortan.Engine.Input;
using Vortan.Game.Battle;

namespace Vortan.Game.Debug;

/// <summary>
/// Opens any screen of the game by its tag. Words after the tag set it up: <c>TitlePlateDetail 3</c>. After the first visit, F1 returns
/// here from any screen, F2 shows <see cref="FrameFigures"/>, and F3 <see cref="DebugAR"/>. F4 restarts a fight of
/// <see cref="DebugCharacterSelectViewer"/>.
/// </summary>
public sealed class DebugMenu : SceneBase
{
    private string[] all = [],
        found = [];

    public required IconScrollList list { get; init; }
    public required Engine.UI.InputField search { get; init; }

    /// <summary>
    /// Kept from View because SetUpScene needs it to build the displays.
    /// </summary>
    public required UiKit ui { get; init; }

    [Screen("DebugMenu", "DebugMain")]
    private static SceneObject View(UiKit ui)
    {
        DebugMenu menu = null!;
        var back = ui.Backdrop(Grounds.Indoors);
        var title = ui.Label("All screens", Style.Screen, width: 500);
        var search = ui.Field("Name, then its set-up", 470, icon: "search");
        var (view, list) = ui.List(
            1052,
            1740,
            () =>
            {
                var cell = ui.RowCell(496, 104, (i, row) => row.Show(menu.found[i], menu.KindOf(menu.found[i])));
                cell.onPress = true;
                cell.SetOnButtonPressEvent(i => menu.Open(menu.found[i]));
                return cell;
            },
            columns: 2
        );
        var page = ui.Node("page", 1080, 1920, UiKit.TopLeft(title, 40, 40), UiKit.TopLeft(search, 582, 30), UiKit.TopLeft(view, 14, 140));
        search.Changed += _ => menu.Find();
        return ui.Screen(
            animation =>
                menu = new DebugMenu
                {
                    ui = ui,
                    sceneType = SceneType.Etc,
                    animationContller = animation,
                    list = list,
                    search = search,
                },
            back,
            page
        );
    }

    public override void SetUpScene()
    {
        base.SetUpScene();
        // Leaves out this screen's own tag, so the menu doesn't offer itself.
        all = [.. Root.Screens.Names.Where(t => t != sceneTag).Order()];
        Find();
        // ReturnKey also marks that the helpers are in place. Without this check, each return to
        // the menu would add another set, and one press of F1 would be handled several times.
        if (Root.Get<ReturnKey>() != null)
            return;
        Root.Owner.Add(new ReturnKey());
        Root.Owner.Add(FrameFigures.Build(ui, Root.Owner));
        Root.Owner.Add(DebugAR.Build(ui, Root.Owner));
    }

    private sealed class ReturnKey : Component
    {
        protected override void OnUpdate()
        {
            if (InputQueue.Of(World).WasPressed(Key.F1))
                SceneRoot.Instance.Open<DebugMenu>();
            // Matches only a battle that has a Ring and leads back to DebugCharacterSelectViewer,
            // so F4 does nothing in other fights.
            if (
                InputQueue.Of(World).WasPressed(Key.F4)
                && SceneRoot.Instance.activeScene is BattleScene { Next.sceneTag: nameof(DebugCharacterSelectViewer), Ring: { } ring }
            )
                ring.Battle.ResetBattle();
        }
    }

    private string KindOf(string tag) => Root.Screens.Marks(tag) is { Pool: true } ? "Stays loaded" : "";

    /// <summary>
    /// Split anew from the text at each use: "TitlePlateDetail 3" gives two words, and a blank text
    /// none.
    /// </summary>
    private string[] Words => search.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    private void Find()
    {
        // Only the first word filters, so typing set-up words doesn't empty the list. With no
        // word, the empty string matches every tag.
        found = [.. all.Where(t => t.Contains(Words.FirstOrDefault(""), StringComparison.OrdinalIgnoreCase))];
        list.Fill(found.Length);
    }

    private void Open(string tag)
    {
        // Dialogs and pages open over this screen, so closing them returns here.
        string[] setup = [.. Words.Skip(1)];
        // A screen that lies over this one is found in piledScene, while another kind replaces
        // activeScene. Both are looked up inside the callback, because before the opening they
        // don't refer to the new screen.
        if (Root.LiesOver(tag))
            Root.OpenScene(tag, () => ScreenParameters.Give(Root.piledScene!, setup));
        else
            Root.ChangeScene(tag, () => ScreenParameters.Give(Root.activeScene!, setup));
    }
}
