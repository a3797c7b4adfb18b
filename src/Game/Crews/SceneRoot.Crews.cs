using Vortan.Game.Crews;

namespace Vortan.Game.Shell;

public sealed partial class SceneRoot
{
    private bool hasHeardCrew;

    /// <summary>Leads to the player's crew, or to those that he could join. Who has to wait hears how long, and stays.</summary>
    public IEnumerator EnterCrew()
    {
        const int Interval = 1,
            Removed = 8;
        yield return Over<CargoStartFlow>();
        if (CargoFunction.Home.response is not { GuildEntryStatus: not (Interval or Removed) })
            yield break;
        hasHeardCrew = true;
        ChangeInstantScene(CargoFunction.Home.isJoined ? "CargoTop" : "CargoSearch");
    }

    /// <summary>Whether the crew's first screen was entered with fresh news. It is asked once for each way in.</summary>
    internal bool TakeCrewNews()
    {
        var isFresh = hasHeardCrew;
        hasHeardCrew = false;
        return isFresh;
    }
}
