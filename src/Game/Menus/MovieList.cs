/*
 * Lists the films that this player may see now, narrows them to new ones or to one kind, and plays
 * the chosen one. A film is a row of movie_content_master: a row whose url names a fighter's
 * introduction goes to HomeDirectionFlow, and the others go to MoviePlayerDialog. The page, the
 * dialog of kinds and the cells lean on the same static tests of what is shown and what can be
 * played, so a change to those tests reaches beyond the list. Advertised films take the same way
 * to the player, but in a routine of their own that needs no list and records in Saved.cmBanner
 * what has been shown.
 */
using System.Globalization;
using Vortan.Game.Home;

namespace Vortan.Game.Menus;

/// <summary>Films to look at again. Each plays over the list.</summary>
public sealed class MovieList(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// Shares movieType with the movie_type_id values of the tables, so a kind with the id -1 could
    /// not be chosen.
    /// </summary>
    private const int NewFilms = -1;
    /// <summary>
    /// A film with this display_type goes on the ignore list after its first showing, with or
    /// without a tick.
    /// </summary>
    private const int Once = 1;

    /// <summary>The kind of film that home shows once a day, until the player turns it off.</summary>
    internal const int UntilTicked = 2;

    /// <summary>
    /// Either NewFilms or a movie_type_id. SetupList stores each choice here and Show reads it
    /// back, so the page keeps its kind when it is shown again.
    /// </summary>
    private int movieType = NewFilms;

    /// <summary>The list opens where the player left it.</summary>
    private movie_content_master.Data? seen;

    public required ThingList<movie_content_master.Data> movies { get; init; }
    public required SceneObject choice { get; init; }

    [Screen("MovieList")]
    private static SceneObject View(UiKit ui)
    {
        // The lambdas below capture these two variables while they are still null. They must not
        // run before the page has been made and both are set.
        MovieList page = null!;
        ThingList<movie_content_master.Data> movies = null!;
        movies = ui.Things<movie_content_master.Data>(
            () => MovieThumbnailItem.Make(ui, i => movies[i], i => page.Play(movies[i])),
            columns: 2
        );
        var (news, kinds) = (
            ui.Button(Texts.Com.New, ButtonLook.Light, 220, 92),
            ui.Button(Texts.Com.MovieKinds, ButtonLook.Light, 260, 92)
        );
        news.onClick += () => page.SetupList(NewFilms);
        // SetupList itself takes the dialog's answer: it gets the chosen movie_type_id and refills
        // this page without opening another.
        kinds.onClick += () => page.Root.Open<MovieListDialog>(dialog => dialog.Setting(page.SetupList));
        var choice = ui.Row(16, news, kinds);
        return ui.Page(Texts.Com.Movies, frame => page = new MovieList(frame) { movies = movies, choice = choice }, choice, movies);
    }

    /// <summary>Opens the list where the player chose this film.</summary>
    private void Setting(int movieType, movie_content_master.Data seen) => (this.movieType, this.seen) = (movieType, seen);

    protected override void Show()
    {
        // Must come before SetupList, which reads choice.Active to word an empty list. If no film
        // at all can be shown, both buttons go, since neither would lead to one.
        choice.Active = Master.movie_content_master.data.Exists(IsShown);
        Arrange();
        SetupList(movieType);
        // Scrolling has to follow SetupList, which puts in the rows among which the film is found.
        if (seen != null)
            movies.ScrollTo(seen);
        // Serves one opening, so that a later Show does not jump back to this film.
        seen = null;
    }

    private void SetupList(int movieType)
    {
        this.movieType = movieType;
        Title = movieType == NewFilms ? Words.Of(World, Texts.Com.NewMovies) : Words.Of(World, Kind.MOVIE_TYPE_NAME, movieType);
        // The latest begin_date comes first. The dates are compared as text, which gives the order
        // of time only while the tables write them year first and with a fixed width. Films of the
        // same date go by rising movie_id. An empty list speaks of new films only if there are
        // others to choose instead.
        movies.Show(
            (movieType == NewFilms ? New : Master.movie_content_master.data.Where(row => IsShown(row) && row.movie_type_id == movieType))
                .OrderByDescending(static row => row.begin_date, StringComparer.Ordinal)
                .ThenBy(static row => row.movie_id),
            movieType == NewFilms && choice.Active ? Texts.Com.NoNewMovies : Texts.Com.NoMoviesNow
        );
        // While the page opens, its title waits until it can be seen.
        if (sceneState == SceneState.Wait)
            PlayTitle();
    }

    private void Play(movie_content_master.Data movie)
    {
        // The callback below runs later, when movieType may have changed, so it keeps the kind
        // from which this film was chosen.
        var type = movieType;
        // Films that are fights need the whole screen.
        if (IntroductionIn(movie.movie_id) is { } introduction)
            Root.Open<HomeDirectionFlow>(page =>
                page.Setting(
                    introduction.battleprevieworder_master_id,
                    () => Root.Open<MovieList>(list => list.Setting(type, movie)),
                    isFilm: true
                )
            );
        else
            Run(Play(Root, movie.movie_id));
    }

    /// <summary>Plays a film over the present screen.</summary>
    /// <param name="advertised">Home shows it by itself, and hears whether the player has seen enough of it.</param>
    private static IEnumerator Play(SceneRoot root, int movieId, Action<bool>? advertised = null)
    {
        var isError = false;
        // The first callback sets the player up, and the second reads its answers into locals,
        // because the notice of a failure has to wait until Ask is over. Whether a listener was
        // given also tells InitPlayer if home advertises the film; without one, no check box
        // appears.
        yield return root.Ask<MoviePlayerDialog>(
            player => player.InitPlayer(movieId, isTopMenu: advertised != null),
            player =>
            {
                isError = player.isError;
                advertised?.Invoke(player.isEnableCheckBox);
            }
        );
        if (isError)
            yield return root.Notice(Texts.Com.MovieFailed);
    }

    /// <summary>The fighter that this film introduces, if it is of that kind.</summary>
    internal static battleprevieworder_master.Data? IntroductionIn(int movieId) =>
        Master.movie_content_master.GetData(movieId)?.movie_url.Split('_') is [nameof(HomeDirectionFlow), var number]
        && short.TryParse(number, NumberStyles.Integer, CultureInfo.InvariantCulture, out var id)
            ? Master.battleprevieworder_master.GetData(id)
            : null;

    /// <summary>
    /// A movie_url of "HomeDirectionFlow_12" stands for row 12 of battleprevieworder_master and
    /// needs no film. If that row is missing, or the number doesn't fit a short, IntroductionIn
    /// gives null and the url has to exist as a film.
    /// </summary>
    internal static bool IsPlayable(movie_content_master.Data movie) =>
        IntroductionIn(movie.movie_id) != null || Film.Exists(movie.movie_url);

    /// <summary>Films that have come within the last days.</summary>
    public static IEnumerable<movie_content_master.Data> New
    {
        get
        {
            var span = Master.common_setting.Number("movie_span");
            // Days drops the part of a day: with a movie_span of 7, a film that began 7 days and
            // 23 hours ago is still new, and one that began 8 days ago is not. IsShown also keeps
            // out films yet to begin, whose negative age would pass this test.
            return Master.movie_content_master.data.Where(row =>
                IsShown(row) && (TimeFunction.NowDateTime - TimeFunction.GetUnixDateDateTime(row.begin_date, true)).Days <= span
            );
        }
    }

    /// <summary>
    /// Plays all films that are advertised now and that the player has not seen since the last login bonus. Home shows introductions of
    /// fighters in another way.
    /// </summary>
    public static IEnumerator OpenMoviePlayerProc(SceneRoot root)
    {
        if (!Saved.cmBanner.IsCheck)
            yield break;
        // Comes before the query, which asks the same store for the ids to leave out.
        Saved.cmBanner.UpdateIgnoreBannerIds();
        // The films are chosen and put in order, highest display_order first, before the first one
        // plays. The ids that the loop adds to the store therefore don't disturb the run.
        foreach (
            var movie in Master
                .movie_content_master.data.Where(static row =>
                    row.rectangle_flag != 0
                    && !Saved.cmBanner.isContainBannerId(row.movie_id)
                    && !Saved.cmBanner.ReadCMBannerIds.Contains(row.movie_id)
                    && TimeFunction.IsNow(row.cm_begin_date, row.cm_end_date)
                    && Audience.IsThisPlayer(row)
                    && IntroductionIn(row.movie_id) == null
                )
                .OrderByDescending(static row => row.display_order)
                .ToArray()
        )
        {
            // Stays false if the player closes without a tick, or if the film's display_type
            // offers no check box.
            var isTicked = false;
            yield return Play(root, movie.movie_id, isOn => isTicked = isOn);
            // The && binds first: type 1 is ignored after one showing, type 2 only if ticked, and
            // other types are not ignored here at all. The end of the advertising period is stored
            // with the id.
            if (movie.display_type == Once || movie.display_type == UntilTicked && isTicked)
                Saved.cmBanner.AddIgnoreBannerId(
                    movie.movie_id,
                    TimeFunction.ToUnixTime(TimeFunction.GetUnixDateDateTime(movie.cm_end_date, isJSTString: true))
                );
            // Saved after each film and not once at the end, so that a run that is cut short keeps
            // a record of the films already shown.
            Saved.cmBanner.AddReadBannerId(movie.movie_id);
            yield return Saved.cmBanner.SaveProc();
        }
        // Reached when all chosen films have had their turn, and also when there was none to show.
        Saved.cmBanner.FinishCheck();
        yield return Saved.cmBanner.SaveProc();
    }

    /// <summary>
    /// The list, the new films and the dialog of kinds all ask this one test, so that the kinds on
    /// offer match the films behind them.
    /// </summary>
    internal static bool IsShown(movie_content_master.Data row) =>
        TimeFunction.IsNow(row.begin_date, row.end_date) && Audience.IsThisPlayer(row);
}

/// <summary>Kinds of films of which there is one to see.</summary>
public sealed class MovieListDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Null until Setting is called; a tap then only closes the dialog.
    /// </summary>
    private Action<int>? onChosen;

    public required ThingList<movie_list_master.Data> kinds { get; init; }

    [Screen("MovieListDialog")]
    private static SceneObject View(UiKit ui)
    {
        MovieListDialog dialog = null!;
        // The chosen id is passed on in a callback given to Close, not directly in the tap, so the
        // dialog controls when the page below is refilled.
        var kinds = ui.Rows<movie_list_master.Data>(
            static (kind, row) => row.Show(Words.Of(row.World, Kind.MOVIE_TYPE_NAME, kind.movie_type_name)),
            kind => dialog.Close(() => dialog.onChosen?.Invoke(kind.movie_type_id)),
            height: 130,
            width: BoxDialogs.Inner - 56
        );
        kinds.Least = 0;
        var close = ui.CancelButton(Texts.Com.Close);
        return ui.Box(Texts.Com.Movies, frame => dialog = new MovieListDialog(frame) { kinds = kinds, buttons = [close] }, kinds, close);
    }

    public void Setting(Action<int> onChosen) => this.onChosen = onChosen;

    protected override void Show()
    {
        // If the films shown now have the kinds 3, 3 and 5, the set is {3, 5}, and a row for kind
        // 4 is left out. The rows keep the order of movie_list_master.
        var shown = Master.movie_content_master.data.Where(MovieList.IsShown).Select(static film => film.movie_type_id).ToHashSet();
        kinds.Show(
            [.. Master.movie_list_master.data.Where(kind => shown.Contains(kind.movie_type_id))],
            Words.Of(World, Texts.Com.NoMoviesNow)
        );
    }
}

/// <summary>A poster with the film's name below it.</summary>
public sealed class MovieThumbnailItem : IconSelectableBase
{
    public required ArtView thumbImage { get; init; }
    public required Text movieTitle { get; init; }
    public required Text who { get; init; }
    public required Image liveIcon { get; init; }
    public required SceneObject playSign { get; init; }

    /// <summary>Stands in place of the poster of a film that can't be played.</summary>
    public required Text errorMsgText { get; init; }
    /// <summary>
    /// The cell keeps no film of its own. It looks its index up on each update and each press, and
    /// so follows whatever rows the list holds then.
    /// </summary>
    public required Func<int, movie_content_master.Data> MovieAt { get; init; }

    public static MovieThumbnailItem Make(UiKit ui, Func<int, movie_content_master.Data> movieAt, Action<int> onPlay)
    {
        // MostOfName is the room on the left that the second label leaves to the first. That label
        // is 503 - 48 - 175 = 280 wide and is moved right by 87.5, so its right edge lies 227.5
        // from the middle, just where the 455 wide title ends.
        const int Width = 503,
            PosterHeight = 250,
            Foot = 76,
            Side = 24,
            MostOfName = 175;
        var poster = ui.Art(Width - 8, PosterHeight);
        poster.Image.Owner.Add(
            new ImageMask
            {
                MaskTexture = Surfaces
                    .Paint(
                        "poster mask",
                        Width - 8,
                        PosterHeight,
                        default,
                        0,
                        static (p, box) =>
                        {
                            // Only the upper corners are those of the cell.
                            using var shape = Shapes.Kite(Shapes.Area(box.Left, box.Top, box.Width, box.Height + 60), 30);
                            // The shape is 60 taller than the mask, so its lower corners fall
                            // outside and the poster meets the foot in a straight edge.
                            p.Fill(shape, Tint.White);
                        }
                    )
                    .Texture,
            }
        );
        var (title, who) = (
            ui.Label("", new TextStyle(36, 900), Tint.Text, Width - 2 * Side),
            ui.Label("", new TextStyle(24, 700), Tint.Soft, Width - 2 * Side - MostOfName, Align.Right)
        );
        foreach (var line in new[] { title, who })
            line.Overflow = Overflow.Fit;
        var live = ui.Tag(Texts.Com.Live, (Tint.Coral, Tint.CoralDeep), Tint.White, height: 44);
        var error = ui.Label(Texts.Com.NoFilmHere, new TextStyle(30, 700), Tint.Mist, Width - 60, Align.Center, 100);
        error.Overflow = Overflow.Wrap;
        var play = ui.Surface(Surfaces.IconButton(84), 84, 84, ui.Icon("play", 48));
        var cell = ui.Cell(
            new MovieThumbnailItem
            {
                thumbImage = poster,
                movieTitle = title,
                who = who,
                liveIcon = live,
                errorMsgText = error,
                playSign = play.Owner,
                MovieAt = movieAt,
            },
            Width,
            PosterHeight + Foot,
            UiKit.At(poster, .5f, 1, 0, -4 - PosterHeight / 2f),
            UiKit.At(error, .5f, 1, 0, -PosterHeight / 2f),
            UiKit.At(play, 0, 1, 70, -PosterHeight / 2f),
            UiKit.At(live, 1, 1, -live.Owner.Rect.Width / 2 - 16, -38),
            UiKit.At(title, .5f, 0, 0, Foot / 2f),
            UiKit.At(who, .5f, 0, MostOfName / 2f, Foot / 2f)
        );
        cell.SetOnButtonPressEvent(i =>
        {
            // UpdateItem only gives such a cell a locked look, so the press has to be stopped
            // here.
            if (MovieList.IsPlayable(movieAt(i)))
                onPlay(i);
        });
        return cell;
    }

    public override void UpdateItem(int count)
    {
        base.UpdateItem(count);
        var movie = MovieAt(count);
        // Null for an ordinary film, which gets one common title and no second label. For an
        // introduction the fighters' names are the title, and their stat names join them only if
        // preview2_player_chara_id is not above zero.
        var introduction = MovieList.IntroductionIn(movie.movie_id);
        (movieTitle.Content, who.Content) =
            introduction == null
                ? (Words.Of(World, Texts.Com.HowItBegan), "")
                : (Names(Kind.CHARACTER_NAME), introduction.preview2_player_chara_id > 0 ? "" : Names(Kind.CHARACTER_STATNAME));
        var isPlayable = MovieList.IsPlayable(movie);
        look = isPlayable ? Surfaces.Cell.Normal : Surfaces.Cell.Locked;
        (playSign.Active, errorMsgText.Owner.Active) = (isPlayable, !isPlayable);
        liveIcon.Owner.Active = isPlayable && movie.live_flag == 1;
        // A banner_resource of "-1" means that there is no poster. The picture is replaced only
        // while the poster is active, so no bundle is asked for under that name, nor for a film
        // that can't be played.
        thumbImage.Owner.Active = isPlayable && movie.banner_resource != "-1";
        if (thumbImage.Owner.Active)
            thumbImage.Replace(PictureBundles.Large(movie.banner_resource));

        // Called only where introduction is not null. Ids of zero or less are empty places: 5, 0,
        // 9 gives two names joined by " & ", and a single fighter gives a name without the sign.
        string Names(Kind kind) =>
            string.Join(
                " & ",
                introduction.previews_player_chara_id.Where(static fighter => fighter > 0).Select(fighter => Words.Of(World, kind, fighter))
            );
    }
}
