using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Text;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Look;

namespace Vortan.Game.Fighters;

/// <summary>All fighters of the player, the strongest first.</summary>
public sealed class CharacterTop : SceneBase
{
    private UserData.UserUnit.UnitInfo[] units = [];

    public required IconScrollList list { get; init; }
    public required Text count { get; init; }

    [Screen("CharacterTop", Pool = true, CharacterList = true)]
    private static SceneObject View(UiKit ui)
    {
        CharacterTop screen = null!;
        var (title, count) = (ui.Label("Fighters", Style.Screen, width: 600), ui.Label("", Style.Caption, Tint.Mist, 500, Align.Right));
        var (view, list) = ui.List(1080, 1480, () =>
        {
            var cell = ui.ListCell(502, 172, (i, cell) => screen.Fill(i, cell));
            cell.SetOnButtonPressEvent(i => screen.Open(i));
            return cell;
        }, columns: 2);
        var page = ui.Node("page", 1080, 1920, UiKit.TopLeft(title, 40, 172), UiKit.TopLeft(count, 540, 196), UiKit.TopLeft(view, 0, 266));
        return ui.Screen(animation => screen = new CharacterTop { sceneType = SceneType.Menu, bgmState = (int)MenuSounds.BgmState.CharacterSelect, animationContller = animation, list = list, count = count },
            ui.Backdrop(Surfaces.Paint("indoors", 1080, 1920, default, 0, (p, _) => p.Indoors())), page);
    }

    public override void SetUpScene()
    {
        base.SetUpScene();
        units = [.. UserDataRoot.Instance.UserData.unit.unitInfo.OrderByDescending(static unit => unit.level).ThenBy(static unit => unit.id)];
        count.Content = $"{units.Length} with you";
        list.Fill(units.Length);
    }

    private void Fill(int index, ListCell cell)
    {
        var unit = units[index];
        var row = DataBaseRoot.Original.character_property_master.GetData(unit.id);
        var name = Words.Of(World, LanguageMasterData.Kind.CHARACTER_NAME, row?.character_standard_name_id ?? -1);
        cell.Show(name, $"Lv {unit.level}", this.FighterIcon(unit.id, () => list.ItemSetup(false)));
    }

    private void Open(int index)
    {
        var id = units[index].id;
        Root.ChangeScene("CharacterDetailed", () => ((CharacterDetailed)Root.activeScene!).Setting(id));
    }
}
