namespace Vortan.Rules;

/// <summary>Crews race from Monday to Monday, always at six in the morning of Japan. The weeks are numbered.</summary>
public static class CrewWeek
{
    public const long Length = 7 * 86_400_000L;
    private static readonly long first = new DateTimeOffset(1970, 1, 5, 6, 0, 0, TimeSpan.FromHours(9)).ToUnixTimeMilliseconds();

    public static int Of(long time) => (int)((time - first) / Length);

    public static long Begin(int week) => first + week * Length;

    public static long End(int week) => Begin(week + 1);
}
