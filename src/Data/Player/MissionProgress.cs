using Vortan.Engine;

namespace Vortan.Data.Player;

/// <summary>What the player's data asks of the missions, which are counted elsewhere. Add the answer as a service of the world.</summary>
public interface IMissionProgress
{
    int ZLevel { get; }
    bool HasBeginnerMissions { get; }
    bool HasMissionSet(int setId);
}

internal sealed class NoMissions : IMissionProgress
{
    private static readonly NoMissions none = new();

    public static IMissionProgress Current => World.Current.FindService<IMissionProgress>() ?? none;

    public int ZLevel => 0;

    // Nothing counts as cleared before the missions are known.
    public bool HasBeginnerMissions => true;

    public bool HasMissionSet(int setId) => true;
}
