namespace Vortan.Backend.Players;

public enum StartProfile
{
    /// <summary>A first run: no name, tutorial ahead.</summary>
    New,

    /// <summary>Tutorial finished, with a collection that opens every screen.</summary>
    Ready,
}
