namespace Vortan.Game.Shell;

/// <summary>The full screens that the player has left, each with what sets it up again.</summary>
internal sealed class WayBack
{
    /// <summary>Longer ways are forgotten at their beginning; home is always there.</summary>
    private const int LongestWay = 16;

    /// <param name="Reopen">Lays the page over it again from which the player left.</param>
    public sealed record Place(string SceneTag, Action? OnLoad, Action? Reopen);

    private readonly List<Place> places = [];
    private bool isNew;

    /// <summary>Sets the present screen up as it is now.</summary>
    public Action? Setup { get; set; }

    public Place? Last => places is [.., var place] ? place : null;

    /// <summary>The place that is being returned to.</summary>
    public Place? Returning { get; set; }

    public void Begin() => isNew = true;

    /// <summary>Battles, their results and loading screens are no places to return to.</summary>
    public void Leave(SceneBase screen, Action? reopen)
    {
        if (
            screen is not IToldOnce
            && screen.sceneType is SceneType.Menu or SceneType.Info or SceneType.Header or SceneType.MenuOnly or SceneType.BackButtonOnly
        )
            places.Add(new(screen.sceneTag, Setup, reopen));
        if (places.Count > LongestWay)
            places.RemoveAt(0);
    }

    /// <summary>A place that is reached again ends the round trip, so that the way back never leads in circles.</summary>
    public void Arrive(SceneBase screen, Action? onLoad, Func<string, string> nameOf)
    {
        Setup = onLoad;
        if (screen.sceneType == SceneType.Home || isNew)
            places.Clear();
        isNew = false;
        var known = places.FindLastIndex(place => nameOf(place.SceneTag) == nameOf(screen.sceneTag));
        if (known >= 0)
            places.RemoveRange(known, places.Count - known);
    }
}
