namespace Vortan.Game.Stories;

/// <summary>Below a short list of stages stands whoever waits in the next one, in his own place.</summary>
public sealed class NextOpponent : Component
{
    private const int Width = 800,
        Height = 440;

    /// <summary>From the lower edge; the bar hides the rest of him.</summary>
    private const float Bottom = 150;

    /// <summary>With more stages there is no room for him.</summary>
    private const int MostStages = 4;

    private int standing;

    public required FigureView figure { get; init; }

    public static NextOpponent Make(UiKit ui)
    {
        var figure = ui.Figure(Width, Height);
        UiKit.At(figure, .5f, 0, 190, Bottom + Height / 2);
        figure.Owner.Active = false;
        return figure.Owner.Add(new NextOpponent { figure = figure });
    }

    public void Show(int fighter, int stages)
    {
        var isSeen = fighter >= 0 && stages <= MostStages;
        Owner.Active = isSeen;
        if (!isSeen || fighter == standing)
            return;
        standing = fighter;
        Run(Come());

        IEnumerator Come()
        {
            const float Distance = 5,
                Seen = .9f,
                AboveNeck = .42f;
            yield return null;
            yield return figure.Show(fighter, "HomeIdle", -10);
            var middle = figure.Neck + AboveNeck - Seen / 2;
            figure.Frame(
                new(-.3f, middle + .04f, Distance),
                new(0, middle, 0),
                2 * MathF.Atan(Seen / 2 / Distance) * 180 / MathF.PI,
                isWhole: false,
                "HomeIdle"
            );
        }
    }
}
