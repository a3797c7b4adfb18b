using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Text;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Look;
using Kind = Vortan.Data.Master.LanguageMasterData.Kind;

namespace Vortan.Game.Menus;

/// <summary>Films to look at again. Each is a scene of our own that plays over the list.</summary>
public sealed class MovieList : SceneBase
{
    private List<movie_content_master.Data> movies = [];

    public required IconScrollList iconScrollList { get; init; }
    public required Text emptyText { get; init; }

    [Screen("MovieList")]
    private static SceneObject View(UiKit ui)
    {
        MovieList screen = null!;
        var back = ui.IconButton("back", size: 96);
        back.seType = ButtonExpansion.SeType.Back;
        back.onClick += () => screen.Root.ChangeScene("Home");
        var (view, list) = ui.List(1080, 1400, () =>
        {
            var cell = ui.ListCell(1024, 156, (i, cell) => cell.Show(Words.Of(cell.World, Kind.COM, 20079), Words.Of(cell.World, Kind.MOVIE_TYPE_NAME, screen.movies[i].movie_type_id), Surfaces.Icon("film", 132, 0x5B4394, 0x86B80C)));
            cell.SetOnButtonPressEvent(i => screen.Root.OpenScene(screen.movies[i].movie_url));
            return cell;
        });
        var empty = ui.Label(Kind.COM, 5440, Style.Body, Tint.Mist, 900, Align.Center);
        var page = ui.Node("page", 1080, 1920, UiKit.TopLeft(back, 28, 172), UiKit.TopLeft(ui.Label(Kind.COM, 20080, Style.Screen, width: 600), 150, 186), UiKit.TopLeft(view, 0, 300), UiKit.TopLeft(empty, 90, 700));
        return ui.Screen(animation => screen = new MovieList { sceneType = SceneType.Menu, animationContller = animation, iconScrollList = list, emptyText = empty },
            ui.Backdrop(Surfaces.Paint("indoors", 1080, 1920, default, 0, (p, _) => p.Indoors())), page);
    }

    public override void BeforeLoad(Action loadEvent)
    {
        movies = [.. DataBaseRoot.Original.movie_content_master.data.Where(IsShown).OrderByDescending(static row => row.begin_date, StringComparer.Ordinal).ThenBy(static row => row.movie_id)];
        emptyText.Owner.Active = movies.Count == 0;
        iconScrollList.Fill(movies.Count);
        base.BeforeLoad(loadEvent);
    }

    private static bool IsShown(movie_content_master.Data row)
    {
        const int OtherSystem = 2;
        return row.show_flag_os != OtherSystem && TimeFunction.IsNow(row.begin_date, row.end_date) && UserDataRoot.Instance.localSaveData.common.other.viewLanguage_ switch
        {
            LanguageKind.Japanese => row.show_flag_jp, LanguageKind.English => row.show_flag_en, LanguageKind.French => row.show_flag_fr,
            LanguageKind.Korean => row.show_flag_ko, LanguageKind.Chinese => row.show_flag_zh, LanguageKind.Deutschland => row.show_flag_de, _ => 1,
        } != 0;
    }
}
