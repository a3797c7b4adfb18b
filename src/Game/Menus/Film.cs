using Vortan.Game.StartUp;

namespace Vortan.Game.Menus;

/// <summary>Moving pictures of our own. Any moment of their course can be shown, so that players may turn them back.</summary>
public abstract class Film : Component
{
    /// <summary>In seconds.</summary>
    public abstract float Duration { get; }

    /// <summary>Shows this moment. False while it is still being painted.</summary>
    public abstract bool Show(float time);

    /// <summary>A film by the name that the tables give it; null when there is none.</summary>
    public static Film? Create(UiKit ui, string name) => name == "OpeningMovieScene" ? OpeningFilm.Build(ui) : null;
}
