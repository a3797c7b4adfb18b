using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;
using Vortan.Game.StartUp;

namespace Vortan.Game.Menus;

/// <summary>Moving pictures of our own. Any moment of their course can be shown, so that players may turn them back.</summary>
public abstract class Film : Component
{
    private const float StripWidth = 1080,
        StripHeight = StripWidth * 9 / 16;

    private int heard = -1;
    private bool isFull,
        wasWide;

    public required FigureView view { get; init; }

    /// <summary>Whether the window is wider than high. The film then always fills it.</summary>
    public bool IsWide => Owner.GetInParents<Canvas>() is { Spread: > 16 / 9f };

    /// <summary>A strip across the screen, or the whole of it. The words keep their place.</summary>
    public void SetLayout(bool isFull)
    {
        (this.isFull, wasWide) = (isFull, IsWide);
        if (isFull || wasWide)
            view.Owner.Rect.Stretch();
        else
            view.Owner.Rect.Pin(new(.5f), default, new(StripWidth, StripHeight));
    }

    protected override void OnUpdate()
    {
        if (wasWide != IsWide)
            SetLayout(isFull);
    }

    /// <summary>The strip becomes as high as the screen, and then wider than it.</summary>
    public IEnumerator Grow(float seconds)
    {
        var highest = Owner.Rect.Box.Height / StripHeight;
        for (var time = 0f; time < seconds; time += World.Clock.Delta)
        {
            var scale = float.Lerp(1, highest, time / seconds);
            view.Owner.Rect.Pin(new(.5f), default, new(StripWidth * scale, StripHeight * scale));
            yield return null;
        }
    }

    /// <summary>In seconds.</summary>
    public abstract float Duration { get; }

    protected abstract string Music { get; }

    /// <summary>The part of the music that belongs to the moment shown.</summary>
    protected abstract int MusicPart { get; }

    /// <summary>Shows this moment. False while it is still being painted.</summary>
    public abstract bool Show(float time);

    /// <summary>Film and music begin together.</summary>
    public IEnumerator LoadMusic() => LoadMusic(Music);

    protected static IEnumerator LoadMusic(string music)
    {
        yield return AssetHolderRoot.Instance.LoadCueSheet(music);
        for (var making = CueSheetWrapper.MakeAsync(music); !making.IsCompleted; )
            yield return null;
    }

    /// <summary>What this gives back brings back the music of before.</summary>
    public System.Action PlayMusic()
    {
        heard = -1;
        return GeneralRoot.Instance.Sounds.PlayBetween(Music);
    }

    /// <summary>Shows this moment, and its music follows.</summary>
    public bool Play(float time)
    {
        if (!Show(time))
            return false;
        if (heard != MusicPart)
            GeneralRoot.Instance.Sounds.SetNextBlock(heard = MusicPart);
        return true;
    }

    private const string Opening = "OpeningMovieScene";

    public static bool Exists(string name) => name == Opening;

    /// <summary>A film by the name that the tables give it; null when there is none.</summary>
    public static Film? Create(UiKit ui, string name) => name == Opening ? OpeningFilm.Build(ui) : null;
}
