namespace Vortan.Game.Shell;

/// <summary>A screen that celebrates, or a film: meanwhile no waiting mark lies over it. Touches still wait.</summary>
public interface IGreat
{
    bool IsGreatNow => true;
}
