namespace Vortan.Game.Menus;

/// <summary>Films to look at again. Each plays over the list.</summary>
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
        var (view, list) = ui.List(1080, 1400, () => MovieThumbnailItem.Make(ui, i => screen.movies[i], i => screen.Run(screen.Play(screen.movies[i].movie_id))));
        var empty = ui.Label(Texts.Com.NoMoviesNow, Style.Body, Tint.Mist, 900, Align.Center);
        var page = ui.Node("page", 1080, 1920, UiKit.TopLeft(back, 28, 172), UiKit.TopLeft(ui.Label(Texts.Com.Movies, Style.Screen, width: 600), 150, 186), UiKit.TopLeft(view, 0, 300), UiKit.TopLeft(empty, 90, 700));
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

    private IEnumerator Play(int movieId)
    {
        var isError = false;
        yield return Root.Ask<MoviePlayerDialog>(player => player.InitPlayer(movieId), player => isError = player.isError);
        if (isError) yield return Root.Notice(Words.Of(World, Texts.Com.MovieFailed));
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

/// <summary>A poster with the film's name below it.</summary>
public sealed class MovieThumbnailItem : IconSelectableBase
{
    public required ArtView thumbImage { get; init; }
    public required Text movieTitle { get; init; }
    public required Text movieType { get; init; }
    public required Func<int, movie_content_master.Data> MovieAt { get; init; }

    public static MovieThumbnailItem Make(UiKit ui, Func<int, movie_content_master.Data> movieAt, Action<int> onPlay)
    {
        const int Width = 1024, PosterHeight = 420;
        var poster = ui.Art(Width - 8, PosterHeight);
        poster.Image.Owner.Add(new ImageMask { MaskTexture = Surfaces.Paint("poster mask", Width - 8, PosterHeight, default, 0, static (p, box) =>
        {
            // Only the upper corners are those of the cell.
            using var shape = Shapes.Kite(Shapes.Area(box.Left, box.Top, box.Width, box.Height + 60), 30);
            p.Fill(shape, Tint.White);
        }).Texture });
        var (title, type) = (ui.Label("", new TextStyle(42, 900), Tint.Text, Width - 420), ui.Label("", new TextStyle(30, 700), Tint.Soft, 300, Align.Right));
        foreach (var line in new[] { title, type }) line.Overflow = Overflow.Fit;
        var cell = ui.Cell(new MovieThumbnailItem { thumbImage = poster, movieTitle = title, movieType = type, MovieAt = movieAt }, Width, PosterHeight + 108,
            UiKit.At(poster, .5f, 1, 0, -4 - PosterHeight / 2f), UiKit.At(ui.Surface(Surfaces.IconButton(132), 132, 132, ui.Icon("play", 76)), .5f, 1, 0, -PosterHeight / 2f), UiKit.At(title, 0, 0, 40 + (Width - 420) / 2f, 54), UiKit.At(type, 1, 0, -190, 54));
        cell.SetOnButtonPressEvent(onPlay);
        return cell;
    }

    public override void UpdateItem(int count)
    {
        base.UpdateItem(count);
        var movie = MovieAt(count);
        (movieTitle.Content, movieType.Content) = (Words.Of(World, Texts.Com.HowItBegan), Words.Of(World, Kind.MOVIE_TYPE_NAME, movie.movie_type_id));
        thumbImage.Owner.Active = movie.banner_resource != "-1";
        if (thumbImage.Owner.Active) thumbImage.Show(PictureBundles.Large(movie.banner_resource));
    }
}
