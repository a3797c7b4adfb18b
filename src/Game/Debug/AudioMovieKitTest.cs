/*
 * Plays one film, chosen by name, picture by picture against the world's clock. Setting has to
 * give the name before Load, which creates the film and waits for its first picture and its music.
 * DoneStart then starts the playing, and FadeoutStart stops it and calls the action that PlayMusic
 * returned.
 */
using Vortan.Game.Menus;

namespace Vortan.Game.Debug;

/// <summary>Plays a film that no table names yet: <c>AudioMovieKitTest OpeningMovieScene</c>. Opens when the film is ready.</summary>
public sealed class AudioMovieKitTest(PageFrame frame) : MenuPage(frame)
{
    private const float Patience = 60;

    private string name = "";
    private Film? film;
    private Action? playBefore;

    public required UiKit ui { get; init; }
    public required SceneObject stage { get; init; }
    public required Text note { get; init; }

    [Screen("AudioMovieKitTest")]
    private static SceneObject View(UiKit ui)
    {
        var (stage, note) = (ui.Node("film", 1080, 620), ui.Label("", Style.Cell, width: 1000, align: Align.Center));
        return ui.Page(
            PageKind.Over,
            "Film",
            frame => new AudioMovieKitTest(frame)
            {
                ui = ui,
                stage = stage,
                note = note,
                bgmState = (int)MenuSounds.BgmState.None,
            },
            stage,
            note
        );
    }

    /// <param name="name">As a table would give it.</param>
    public void Setting(string name) => this.name = name;

    protected override IEnumerator Load()
    {
        // A repeated load removes the earlier film first. An unknown name leaves the field null,
        // so that only the note appears and DoneStart plays nothing.
        film?.Owner.Destroy();
        film = Film.Create(ui, name);
        note.Content = film == null ? $"There is no film \"{name}\"." : name;
        if (film == null)
            yield break;
        film.Owner.SetParent(stage);
        film.SetLayout(isFull: false);
        yield return Wait.ForOthers(() => film.Show(0), Patience);
        yield return film.LoadMusic();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (film != null)
            Run(Play(film));
    }

    private IEnumerator Play(Film film)
    {
        playBefore = film.PlayMusic();
        // Time is the sum of the frame deltas from 0, so slow frames skip pictures instead of
        // stretching the film.
        for (var time = 0f; time < film.Duration; time += World.Clock.Delta)
        {
            film.Play(time);
            yield return null;
        }
    }

    public override void FadeoutStart()
    {
        base.FadeoutStart();
        StopAll();
        // Null if no film was started; cleared after the call so that another fade-out can't
        // repeat it.
        playBefore?.Invoke();
        playBefore = null;
    }
}
