namespace Vortan.Content.World;

internal static partial class Missions
{
    public const int FirstFlight = 1, Daily = 2, Weekly = 3, Regatta = 4, Voyage = 5;
}
