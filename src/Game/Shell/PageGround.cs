using Vortan.Assets.Holders;

namespace Vortan.Game.Shell;

/// <summary>A place of the world lies behind a page that has no picture of its own. All pages of a feature share one.</summary>
public sealed class PageGround : Component
{
    private const string Usual = "LanternPier";

    /// <summary>By the folders of screens, so that each part of the game has its own background.</summary>
    private static readonly Dictionary<string, string> places = new()
    {
        ["Couriers"] = "MillMeadow",
        ["Crews"] = "OldQuay",
        ["Equipment"] = "SunkenMill",
        ["Friends"] = "FestivalRing",
        ["Growth"] = "SingingQuarry",
        ["Missions"] = "OldQuay",
        ["Presents"] = "MillMeadow",
        ["Profile"] = "OldQuay",
        ["Tandem"] = "GaleGate",
        ["Tower"] = "FrostStairs",
        ["Versus"] = "FestivalRing",
    };

    /// <summary>How far the picture moves with the tilt, in units of the page.</summary>
    private static readonly Vector2 room = new(24, 16);

    private Tilt tilt;

    public required ArtView picture { get; init; }

    /// <summary>What is seen until the place has come.</summary>
    public required Image sky { get; init; }
    public required string place { get; init; }

    /// <param name="place">As stages are called.</param>
    public static Element[] Make(UiKit ui, string place = Usual)
    {
        var (picture, sky) = (ui.Art(1080, 1920), ui.Backdrop(Grounds.Indoors));
        picture.Owner.Rect.Stretch(-room.X, -room.X, -room.Y, -room.Y);
        picture.Owner.Add(
            new PageGround
            {
                picture = picture,
                sky = sky,
                place = place,
            }
        );
        return [sky, picture];
    }

    /// <summary>Behind a whole picture it would cost as much as that.</summary>
    protected override void OnUpdate()
    {
        sky.Enabled = picture.Image is not { Sprite: not null, Enabled: true, Alpha: 1 };
        picture.Owner.Rect.AnchoredPosition = -room * tilt.Update(World);
    }

    protected override void OnEnable()
    {
        if (picture.Image.Sprite == null)
            ShowUsual();
    }

    /// <param name="create">The function in which a page is made lies in the page's folder.</param>
    internal static string PlaceOf(Delegate create) =>
        create.Method.DeclaringType?.Namespace is { } folder
            ? places.GetValueOrDefault(folder[(folder.LastIndexOf('.') + 1)..], Usual)
            : Usual;

    public void Show(PictureKey ground) => picture.Show(ground);

    public void ShowUsual() => Show(PageHolder.GetGround(place));
}
