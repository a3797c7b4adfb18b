using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>A few words over the fight.</summary>
/// <param name="Sign">Stands before them.</param>
public sealed record Notice(string Text, Notice.Kind Weight, uint Color = Tint.White, Sprite? Sign = null)
{
    /// <summary>It is no longer true, or somebody else stands there now.</summary>
    public Func<bool> IsOver { get; init; } = static () => false;

    public enum Kind
    {
        /// <summary>Somebody has done something that is easily overlooked.</summary>
        Event,

        /// <summary>Of use also in a few seconds: how a goal stands, what would help, what a contest has brought.</summary>
        Advice,

        /// <summary>Something that the player has asked for does not come as he expects.</summary>
        Answer,
    }

    /// <summary>Long enough to be read.</summary>
    public float Seconds => .9f + .035f * Text.Length + Longer;

    /// <summary>So many seconds more for something new, which is to be read to its end.</summary>
    public float Longer { get; init; }

    internal double IsNewsFor => Weight == Kind.Advice ? 5 : 1.2;
}

/// <summary>
/// Who may speak over a fight. One sentence stands there at a time: what weighs more takes its place, the rest waits as long as it is
/// news. Nothing is said twice within a few seconds.
/// </summary>
public sealed class Notices
{
    private const double RestsFor = 4;

    private readonly List<(Notice What, double Until)> waiting = [];
    private readonly Dictionary<string, double> said = [];
    private Notice? standing;
    private double standsUntil;

    public void Add(Notice notice, double now)
    {
        if (now - said.GetValueOrDefault(notice.Text, double.MinValue) > RestsFor && !waiting.Exists(w => w.What.Text == notice.Text))
            waiting.Add((notice, now + notice.IsNewsFor));
    }

    /// <param name="isTaken">Something greater is being said or shown. What matters waits for its end.</param>
    public Notice? Next(double now, bool isTaken)
    {
        for (var i = waiting.Count - 1; i >= 0; i--)
            if (waiting[i].Until < now || waiting[i].What.IsOver())
                waiting.RemoveAt(i);
            else if (isTaken)
                waiting[i] = waiting[i] with { Until = now + waiting[i].What.IsNewsFor };
        // What is new to him he reads after whatever has come between, unless most of its time was over.
        if (isTaken && now < standsUntil && standing is { Longer: > 0 } lesson)
        {
            if (now < standsUntil - lesson.Seconds / 2)
                waiting.Add((lesson, now + lesson.IsNewsFor));
            standsUntil = now;
        }
        if (isTaken || waiting.Count == 0)
            return null;
        var next = waiting.MaxBy(static w => w.What.Weight);
        if (now < standsUntil && next.What.Weight <= standing!.Weight)
            return null;
        waiting.Remove(next);
        (standing, standsUntil) = (next.What, now + next.What.Seconds);
        said[standing.Text] = now;
        return standing;
    }
}
