/*
 * Shows which fighters suit a delivery in one row, wind signs first and the favoured homes in the
 * space they leave. Make builds it empty and Show fills it for a job.
 */
namespace Vortan.Game.Couriers;

/// <summary>Who does a delivery well: winds as signs, and the homes whose people know the place.</summary>
public sealed class SuitedFighters : Component
{
    private const int Size = 44;

    public required WindSigns winds { get; init; }
    public required Text homes { get; init; }

    public static SuitedFighters Make(UiKit ui, float width, uint color)
    {
        var winds = WindSigns.Make(ui, Size, Texts.Adv.Likes, color, isAgainst: false);
        var homes = ui.Label("", Style.Caption, color);
        homes.Overflow = Overflow.Fit;
        return ui.Node("suited", width, Size, UiKit.TopLeft(winds, 0, 0), homes).Add(new SuitedFighters { winds = winds, homes = homes });
    }

    public void Show(int job)
    {
        winds.Show(DeliveryTerms.Winds(Master, job));
        homes.Content = Words.Listed(World, DispatchFunction.GetFavoriteRaceStrings(World, job));
        // Needs the winds shown first, as their end sets the place: in a row 400 wide with End at
        // 120, the homes get 280. A label 30 high then sits 7 from the top.
        homes.Owner.Rect.Width = Owner.Rect.Width - winds.End;
        UiKit.TopLeft(homes, winds.End, (Size - homes.Owner.Rect.Height) / 2);
    }
}
