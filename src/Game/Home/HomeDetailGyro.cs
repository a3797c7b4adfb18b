using Vortan.Engine.Animation;

namespace Vortan.Game.Home;

/// <summary>
/// The pointer stands for the tilt of a phone: it shifts the leader a little, and turns the golden light behind an awakened fighter.
/// </summary>
public sealed class HomeDetailGyro : Component
{
    private const float Width = 1080,
        Height = 1640,
        MostTurn = 16;

    /// <summary>How far the figure and the light move, in units of the page.</summary>
    private static readonly Vector2 near = new(12, 5),
        far = new(26, 12);

    private Tilt tilt;

    /// <summary>The places of figure and light without tilt.</summary>
    private (Vector2 Character, Vector2 Light)? home;

    /// <summary>Shown only behind an awakened fighter.</summary>
    public required Image glow { get; init; }
    public required Image rays { get; init; }
    public required SceneObject sparks { get; init; }
    public required RectTransform character { get; init; }

    /// <summary>How far the figure has left its place, for a way out of the page.</summary>
    public Vector2 Away { get; set; }

    public static HomeDetailGyro Make(UiKit ui, RectTransform character)
    {
        // Light is soft: half as many pixels show the same.
        var rays = ui.Picture(
            Surfaces.Paint("awakened rays", 540, 540, default, 0, static (p, _) => p.Rays(270, 270, 270, 18, .8f, Tint.Gold, soft: 3)),
            1300,
            1300
        );
        var glow = ui.Picture(
            Surfaces.Paint(
                "awakened glow",
                300,
                300,
                default,
                0,
                static (p, _) =>
                {
                    for (var ring = 10; ring > 0; ring--)
                        p.Disc(150, 150, ring * 14, Tint.GoldHigh, .07f);
                }
            ),
            1100,
            1100
        );
        var sparks = ui.Sparks(Width, Height, 14);
        var light = ui.Node("PlateGold", Width, Height, UiKit.At(rays, .5f, .62f), UiKit.At(glow, .5f, .62f), sparks);
        return light.Add(
            new HomeDetailGyro
            {
                glow = glow,
                rays = rays,
                sparks = sparks,
                character = character,
            }
        );
    }

    public void Setup(bool isPlenty)
    {
        rays.Enabled = glow.Enabled = sparks.Active = isPlenty;
        if (isPlenty)
            sparks.Get<Animator>()!.Play("Loop00");
    }

    protected override void OnUpdate()
    {
        var inputRotate = tilt.Update(World);
        var (figure, light) = home ??= (character.AnchoredPosition, Owner.Rect.AnchoredPosition);
        character.AnchoredPosition = figure - near * inputRotate + Away;
        Owner.Rect.AnchoredPosition = light - far * inputRotate;
        rays.Transform.LocalRotation = Turn.Degrees(0, 0, MostTurn * inputRotate.X);
    }
}
