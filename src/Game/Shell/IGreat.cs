namespace Vortan.Game.Shell;

/// <summary>A screen that celebrates, or a film: meanwhile no waiting mark lies over it. Touches wait all the same.</summary>
public interface IGreat
{
    bool IsGreatNow => true;
}
