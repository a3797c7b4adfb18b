using Vortan.Game.Moments;

namespace Vortan.Game.Stories;

/// <summary>Below a short list of stages or events stands whoever waits there: the less is listed, the more is seen of him.</summary>
public sealed class NextOpponent : Component
{
    private const int Width = 900;

    /// <summary>From the lower edge; the bar hides the rest of him.</summary>
    private const float Bottom = 150;

    /// <summary>Feet stand clear of the bar's highest key.</summary>
    private const float Lift = 56;

    /// <summary>Heights of the picture: his bust, and from where on he stands on the ground.</summary>
    private const float Bust = 440,
        Whole = 560,
        Tallest = 980;

    private (int Fighter, float Height) standing;

    public required FigureView figure { get; init; }
    public required Image ring { get; init; }

    public static NextOpponent Make(UiKit ui)
    {
        var (ring, figure) = (ui.Picture(GreatMoment.Ground()), ui.Figure(Width, Bust));
        figure.StandOn(ring, GreatMoment.GroundOfOne);
        var place = UiKit.At(ui.Node("next opponent", Width, Bust, UiKit.At(ring, .5f, .5f), UiKit.At(figure, .5f, .5f)), .5f, 0);
        place.Active = false;
        return place.Add(new NextOpponent { figure = figure, ring = ring });
    }

    /// <param name="room">What the list leaves free.</param>
    public void Show(int fighter, float room)
    {
        var isSeen = fighter >= 0 && room >= Bust;
        Owner.Active = isSeen;
        var isWhole = room >= Whole;
        var height = isWhole ? Math.Min(room - Lift, Tallest) : Bust;
        if (!isSeen || standing == (fighter, height))
            return;
        standing = (fighter, height);
        Owner.Rect.Height = figure.Owner.Rect.Height = height;
        UiKit.At(Owner, .5f, 0, isWhole ? 90 : 190, Bottom + (isWhole ? Lift : 0) + height / 2);
        ring.Owner.Active = isWhole;
        Run(Come());

        IEnumerator Come()
        {
            const float Distance = 5,
                Near = .9f,
                AboveNeck = .42f,
                Air = .3f,
                Above = .5f;
            yield return null;
            yield return figure.Show(fighter, "HomeIdle", -10);
            var seen = isWhole ? figure.Top + Air : Near;
            var middle = isWhole ? figure.Top / 2 : figure.Neck + AboveNeck - Near / 2;
            figure.Frame(
                new(-.3f, middle + (isWhole ? Above : .04f), Distance),
                new(0, middle, 0),
                2 * MathF.Atan(seen / 2 / Distance) * 180 / MathF.PI,
                isWhole,
                "HomeIdle"
            );
        }
    }
}
