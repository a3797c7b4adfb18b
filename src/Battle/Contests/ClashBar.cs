namespace Vortan.Battle.Contests;

/// <summary>How the gauge of a clash runs: it belongs to whoever one meets. Behind the gold it is worth less again.</summary>
/// <param name="Gold">Where the gold begins, from 0 to 1.</param>
/// <param name="Width">How much of the bar is gold.</param>
/// <param name="Speed">Beside the usual one.</param>
public readonly record struct ClashBar(float Gold, float Width, float Speed)
{
    public const float Perfect = .9f;
    private const float Passed = .5f;

    public static readonly ClashBar Usual = new(.72f, .28f, 1);

    private float End => Gold + Width;

    /// <summary>It hurries up to the gold, and stays there for a while: slow hands are to hit it, too.</summary>
    public float ValueAt(float way) =>
        way < Gold ? Perfect * way * way / (Gold * Gold)
        : way <= End ? float.Lerp(Perfect, 1, (way - Gold) / Width)
        : float.Lerp(Perfect, Passed, (way - End) / (1 - End));
}
