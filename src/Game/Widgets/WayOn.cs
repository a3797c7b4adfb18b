using Vortan.Engine.Drawing;

namespace Vortan.Game.Widgets;

/// <summary>
/// A row below those of a list that has few of them yet: where more come from, or what comes next.
/// <code>list.Show([.. friends, new WayOn(title, why, Go) { Sign = "duel" }]);</code>
/// </summary>
/// <param name="Go">Leads there, or to what keeps it shut.</param>
public sealed record WayOn(string Title, string Detail, Action Go)
{
    /// <summary>A list with fewer rows of its own has room for these.</summary>
    public const int Few = 4;

    public string Sign { get; init; } = "star";

    /// <summary>What the player would get, instead of the sign.</summary>
    public Action<FrameIcon>? Thing { get; init; }

    /// <summary>A touch tells then what opens it.</summary>
    public bool IsShut { get; init; }

    public void Fill(RowCell row) =>
        row.Show(Title, Detail, IsShut ? Surfaces.Cell.Locked : Surfaces.Cell.Normal)
            .Picture(Thing ?? (icon => icon.ShowPainted(Ground(Sign, icon.size))));

    private static Sprite Ground(string sign, int size) =>
        Surfaces.Paint(
            $"way on {sign} {size}",
            size,
            size,
            default,
            2,
            (p, box) =>
            {
                using var shape = Shapes.Kite(box, size * .2f, size * .06f);
                p.Fill(shape, Tint.Night600);
                p.Icon(sign, box.MidX, box.MidY, size * .62f, Tint.White, Tint.Lime);
            }
        );
}
