/*
 * Looks up a job's dispatch_category and shows the mark for two of its values only. Make builds
 * the mark inactive, so it appears only once Show has found one of them. The edge changes by its
 * colour, the ground by its sprite.
 */
using Vortan.Engine.Drawing;

namespace Vortan.Game.Couriers;

/// <summary>Tells special deliveries and those for an event from everyday post, by a coloured edge and a word.</summary>
public sealed class DeliveryMark : Component
{
    private const int WordsHeight = 40,
        EdgeWidth = 12;
    /// <summary>
    /// Compared with dispatch_category in the master data; any other value hides the mark.
    /// </summary>
    private const short Special = 1,
        OfEvent = 3;

    public required Image edge { get; init; }
    public required Image ground { get; init; }
    public required Text words { get; init; }

    /// <param name="height">Of the edge, which stands at the right of the words.</param>
    /// <param name="place">Of the words, from the edge's upper end.</param>
    public static DeliveryMark Make(UiKit ui, float width, float height, float place)
    {
        // Painted white so that one sprite can take either colour from edge.Color.
        var edge = ui.Picture(
            Surfaces.Paint("delivery edge", 8, 8, default, 0, static (p, r) => p.Box(r.Left, r.Top, r.Width, r.Height, Tint.White)),
            EdgeWidth,
            height
        );
        var words = ui.Label("", new TextStyle(24, 900), Tint.Ink, width - 28, Align.Center);
        words.Overflow = Overflow.Fit;
        var ground = ui.Surface(Ground(isOfEvent: false), width, WordsHeight, UiKit.At(words, .5f, .5f));
        // The edge starts where the words end: with a width of 152 it covers 152 to 164, so the
        // node is 12 wider than asked.
        var mark = ui.Node("mark", width + EdgeWidth, height, UiKit.TopLeft(edge, width, 0), UiKit.TopLeft(ground, 0, place));
        mark.Active = false;
        return mark.Add(
            new DeliveryMark
            {
                edge = edge,
                ground = ground,
                words = words,
            }
        );
    }

    public void Show(int job)
    {
        // Null for a job without data. Null matches neither category, so the mark is hidden and
        // kind has a value after the return.
        var kind = Master.dispatch_master.GetData(job)?.dispatch_category;
        Owner.Active = kind is Special or OfEvent;
        if (!Owner.Active)
            return;
        var isOfEvent = kind == OfEvent;
        edge.Color = Style.Color(isOfEvent ? Tint.Coral : Tint.Gold);
        // Chosen anew each time, as the same mark can go from one kind of job to the other.
        ground.Sprite = Ground(isOfEvent);
        (words.Content, words.Color) = (
            Words.Of(World, Kind.ADV_CATEGORY_NAME, kind!.Value),
            Style.Color(isOfEvent ? Tint.White : Tint.Ink)
        );
    }

    private static Sprite Ground(bool isOfEvent) =>
        isOfEvent
            ? Surfaces.Slat("event delivery", WordsHeight, (Tint.Coral, Tint.CoralDeep))
            : Surfaces.Slat("special delivery", WordsHeight, (Tint.GoldHigh, Tint.Gold));
}
