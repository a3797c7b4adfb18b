/*
 * Draws the running race as a panel with the own crew on the left, the rival on the right, and a
 * bar between them split by their points. Make builds the parts once, and Show fills them from the
 * two crews and the home answer, as often as needed. The rival's status decides the layout: while
 * the race runs, the bar and the time left are visible, otherwise a sentence stands in the bar's
 * place. A press on an emblem is passed on through onPress.
 */
using Vortan.Api;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Crews;

/// <summary>The week's race at a glance: both crews, their points, and who is ahead.</summary>
public sealed class CargoRace : Component
{
    /// <summary>
    /// Show multiplies the gauge's share by BarWidth to place the mark, so the bar must be built
    /// with this same width.
    /// </summary>
    private const int Width = 1024,
        Height = 332,
        BarWidth = 960,
        BarHeight = 34,
        MarkWidth = 40;

    /// <summary>States of the rival crew, as the server numbers them.</summary>
    internal const byte IsRacing = 1;
    /// <summary>
    /// Show treats both endings alike. Any other status means that no rival has been set.
    /// </summary>
    private const byte Ended = 0,
        EndedByForce = 2;

    public required Side own { get; init; }
    public required Side rival { get; init; }
    public required CommonGage gauge { get; init; }

    /// <summary>Where both shares meet. Its colour says who is ahead.</summary>
    public required Image mark { get; init; }
    public required Text status { get; init; }
    public required Text time { get; init; }

    /// <summary>Hears whether the own crew was pressed, or the other one.</summary>
    public Action<bool>? onPress { get; set; }

    /// <summary>
    /// The parts that show one crew. Both crews use the same set, and Fill writes to either.
    /// </summary>
    public sealed record Side(FrameIcon Emblem, Text Name, Text Points);

    public static CargoRace Make(UiKit ui)
    {
        // Assigned at the very end of Make. The press handlers capture the variable, not its
        // value, so they find the finished race.
        CargoRace race = null!;
        var gauge = UiKit.At(ui.GaugeBar(BarWidth, BarHeight, (Tint.LimeHigh, Tint.Lime)), .5f, 0, 0, 92);
        var mark = ui.Picture(Mark((Tint.LimeHigh, Tint.Lime)));
        // As a child of the gauge, the mark can be placed by its distance along the bar.
        mark.Owner.SetParent(gauge.Owner);
        var against = UiKit.At(ui.Label(Texts.Cargo.Against, Style.Name, Tint.Gold, 160, Align.Center), .5f, 1, 0, -92);
        var status = UiKit.At(ui.Label("", Style.Cell, Tint.LimeHigh, 300, Align.Center), .5f, 1, 0, -176);
        status.Overflow = Overflow.Fit;
        var time = UiKit.At(ui.Label("", Style.Caption, Tint.Mist, 960, Align.Center), .5f, 0, 0, 40);
        var surface = ui.Surface(Surfaces.Glass(), Width, Height, gauge, against, status, time);
        // The local Make hangs its parts on the surface, so the surface has to exist before both
        // sides are built.
        return race = surface.Owner.Add(
            new CargoRace
            {
                own = Make(0),
                rival = Make(1),
                gauge = gauge,
                mark = mark,
                status = status,
                time = time,
            }
        );

        Side Make(int side)
        {
            // Mirrors the layout: side 0 is anchored at the left edge and moves right by 106 or
            // 290, side 1 is anchored at the right edge and moves left by as much.
            var sign = side == 0 ? 1 : -1;
            var emblem = UiKit.At(ui.FrameIcon(150), side, 1, sign * 106, -96);
            var (name, points) = (
                ui.Label("", Style.Caption, Tint.White, 200, Align.Center),
                ui.Label("", Style.Number, Tint.White, 200, Align.Center)
            );
            name.Overflow = points.Overflow = Overflow.Fit;
            UiKit.At(name, side, 1, sign * 290, -66);
            UiKit.At(points, side, 1, sign * 290, -124);
            foreach (var part in new Element[] { emblem, name, points })
                part.Object.SetParent(surface.Owner);
            // Each call of Make has its own side, so the handler reports true for the own crew and
            // false for the rival. Without a listener the press does nothing.
            emblem.button!.onClick += () => race.onPress?.Invoke(side == 0);
            return new(emblem, name, points);
        }
    }

    /// <summary>
    /// A null rival is allowed: its side is emptied and it counts as 0 points.
    /// </summary>
    public void Show(GetGuildInfoResponse crew, GetGuildInfoResponse? other, GetGuildHomeInfoResponse home)
    {
        Fill(own, crew);
        Fill(rival, other);
        var (mine, theirs) = (crew.PointOverall, other?.PointOverall ?? 0);
        // The lines below read this flag for width, place and time, so it has to be set first.
        gauge.Owner.Active = home.RivalGuildStatus == IsRacing;
        // Without a gauge the words have its place, and room for a sentence.
        status.Owner.Rect.Width = gauge.Owner.Active ? 300 : BarWidth;
        UiKit.At(status, .5f, gauge.Owner.Active ? 1 : 0, 0, gauge.Owner.Active ? -176 : 92);
        // Equal points, 0 to 0 included, give one half without a division. Otherwise it is the own
        // share: 300 against 100 gives .75, and the mark stands at 720 of 960. The mark's place is
        // read back from the gauge, so this comes first. Shares of 0 and 1 are held at 20 and 940,
        // half a mark from the ends.
        gauge.Setup(mine == theirs ? .5f : (float)mine / (mine + theirs));
        mark.Sprite = Mark(
            mine > theirs ? (Tint.LimeHigh, Tint.Lime)
            : mine < theirs ? (Tint.Coral, Tint.CoralDeep)
            : (0xFFF6C8, Tint.Gold)
        );
        // It stays whole at both ends.
        UiKit.At(mark, 0, .5f, Math.Clamp(gauge.GageValue * BarWidth, MarkWidth / 2, BarWidth - MarkWidth / 2));
        // During a race the points choose the words. After an ending, it matters whether the own
        // crew made any points. In the remaining cases, a finished matching in a valid season
        // means there is no rival this time, and anything else that the next one is not known yet.
        status.Content = home.RivalGuildStatus switch
        {
            IsRacing => Words.Of(
                World,
                mine > theirs ? Texts.Cargo.Leading
                    : mine < theirs ? Texts.Cargo.Behind
                    : Texts.Cargo.Even
            ),
            // A crew that took part has won against one that no longer exists.
            Ended or EndedByForce => Words.Of(World, mine != 0 ? Texts.Cargo.RivalEndedWon : Texts.Cargo.RivalEndedDraw),
            _ => Words.Of(
                World,
                home is { RivalMatchingCompleteFlag: 1, CurrentSeasonId: >= 0 } ? Texts.Cargo.NoRivalThisTime : Texts.Cargo.NextRivalUnknown
            ),
        };
        // The colour follows the points whatever the status is, so a crew with points and no rival
        // gets the leading colour.
        status.Color = Style.Color(
            mine > theirs ? Tint.LimeHigh
            : mine < theirs ? 0xFFB0A0
            : Tint.Gold
        );
        // Emptied when no race runs, so that an earlier countdown does not stay on the panel.
        time.Content = gauge.Owner.Active ? Words.Of(World, Texts.Cargo.RaceEnds, CargoFunction.TimeLeft(World)) : "";
    }

    /// <summary>
    /// Paints the slat in the given colours, 26 taller than the bar so that it stands out from it.
    /// The shadow goes first and the edge last, so the fill covers neither the wrong way round. The
    /// sprite's name holds the top colour alone, so two blends with the same top colour would share
    /// a name.
    /// </summary>
    private static Sprite Mark(Blend2 color) =>
        Surfaces.Paint(
            $"race mark {color.Top:X6}",
            MarkWidth,
            BarHeight + 26,
            default,
            6,
            (p, box) =>
            {
                using var slat = Shapes.Slat(box, 4);
                p.Shadow(slat, 2, 4, .5f);
                p.Fill(slat, color);
                p.Edge(slat, 4, Tint.White);
            }
        );

    /// <summary>
    /// A missing crew hides the emblem and clears both texts, so that nothing of an earlier rival
    /// remains.
    /// </summary>
    private static void Fill(Side side, GetGuildInfoResponse? crew)
    {
        side.Emblem.Owner.Active = crew != null;
        side.Name.Content = crew?.GuildBasicInfo.GuildName.ToString() ?? "";
        side.Points.Content = crew == null ? "" : Numbers.Grouped(crew.PointOverall);
        if (crew != null)
            side.Emblem.ShowEmblem(CargoIcon.Info.Of(crew.GuildBasicInfo));
    }
}
