using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>A few words over the fight.</summary>
/// <param name="Of">Beside whom they stand.</param>
/// <param name="Sign">Stands before them.</param>
public sealed record Notice(string Text, Notice.Kind Weight, FighterView? Of = null, uint Color = 0, Sprite? Sign = null)
{
    public enum Kind
    {
        /// <summary>Icons tell it, too.</summary>
        Aside,
        Event,

        /// <summary>Something that the player has asked for does not come as he expects.</summary>
        Answer,
    }

    /// <summary>Long enough to be read.</summary>
    public float Seconds => .8f + .03f * Text.Length;
}

/// <summary>
/// Who may speak over a fight. One sentence stands there at a time: what weighs more takes its place, the rest waits as long as it is
/// news. Nothing is said twice within a few seconds.
/// </summary>
public sealed class Notices
{
    private const double IsNewsFor = 1.2,
        RestsFor = 4;

    private readonly List<(Notice What, double Until)> waiting = [];
    private readonly Dictionary<string, double> said = [];
    private Notice? standing;
    private double standsUntil;

    public void Add(Notice notice, double now)
    {
        if (now - said.GetValueOrDefault(notice.Text, double.MinValue) > RestsFor && !waiting.Exists(w => w.What.Text == notice.Text))
            waiting.Add((notice, now + IsNewsFor));
    }

    /// <param name="isTaken">Something greater is being said or shown. What matters waits for its end.</param>
    public Notice? Next(double now, bool isTaken)
    {
        for (var i = waiting.Count - 1; i >= 0; i--)
            if (waiting[i].Until < now)
                waiting.RemoveAt(i);
            else if (isTaken && waiting[i].What.Weight > Notice.Kind.Aside)
                waiting[i] = waiting[i] with { Until = now + IsNewsFor };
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
