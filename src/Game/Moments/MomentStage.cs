using Vortan.Assets;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Moments;

/// <summary>A real place around the figures of a view. It lies in dim light until something great happens.</summary>
public sealed class MomentStage : Component
{
    private const float Far = 200,
        ClearAir = .0018f,
        Away = 400,
        Brightens = .15f;

    /// <summary>An audience that has seen something great.</summary>
    /// <summary>Metres of the painted ground for one fighter.</summary>
    public const float GroundOfOne = 2.1f;

    private SceneObject? place;
    private Color dim;

    public required FigureView Figures { get; init; }

    /// <summary>What stands for a place where there is none.</summary>
    public required Element[] Painted { get; init; }

    /// <param name="asset">The place, turned so that its best side lies behind the figures.</param>
    /// <param name="dim">Its light until <see cref="Brighten"/>.</param>
    /// <param name="turn">In degrees, to have another side behind them.</param>
    public IEnumerator Enter(string? asset, uint dim, float? turn = null)
    {
        Leave();
        var loading = asset == null ? null : AssetLoader.Take<StageModel>(asset);
        yield return loading;
        foreach (var part in Painted)
            part.Object.Active = loading?.Result == null;
        if (loading?.Result is not { } model)
            yield break;
        var stage = Figures.Camera.Owner.Parent!;
        // Places are made to stand at height 0; below it they sink into the haze. What other pages have there is not seen from here.
        stage.Transform.Position = new(Away, 0, 0);
        place = model.Build(stage);
        place.Transform.LocalRotation = Turn.Degrees(0, turn ?? -model.Sights.FirstOrDefault(), 0);
        (Figures.HasPlace, Figures.Camera.Far) = (true, Far);
        Figures.Camera.Filters.Clear();
        Figures.Camera.Filters.Add(new Material("Bloom").Set("_threshold", model.Glow.X).Set("_gain", model.Glow.Y));
        this.dim = Color.Hex(dim);
        (Lighting.Of(World).Haze, Lighting.Of(World).StageColor) = (ClearAir, this.dim);
    }

    /// <summary>The place becomes bright, and the audience cheers.</summary>
    public void Brighten()
    {
        if (place == null)
            return;
        if (place.Get<Spectators>() is { } watching)
        {
            watching.Cheer(1);
            World.Play(SystemCue.sys_crowd_cheer);
        }
        Tween.Between(this, 0, 1, Brightens, share => Lighting.Of(World).StageColor = Color.Lerp(dim, Color.White, share));
    }

    public void Leave()
    {
        if (place == null)
            return;
        StopAll();
        place.Destroy();
        place = null;
        Lighting.Of(World).StageColor = Color.White;
    }

    protected override void OnDestroy() => Leave();

    /// <summary>The festival's ring, on which fighters stand where there is no place.</summary>
    public static Sprite Ground() =>
        Surfaces.Paint(
            "moment ground",
            1080,
            330,
            default,
            0,
            static (p, box) =>
            {
                void Disc(float y, float width, float height, uint color, float alpha = 1)
                {
                    using var disc = Shapes.Build(path => path.AddOval(Shapes.Area(box.MidX - width / 2, y - height / 2, width, height)));
                    p.Fill(disc, color, alpha);
                }
                Disc(190, 1060, 270, 0x3A1F66);
                Disc(150, 1060, 270, 0x6249A0);
                Disc(150, 1000, 246, Tint.Lime);
                Disc(150, 968, 234, 0x7E62C4);
                Disc(150, 560, 124, Tint.White, .12f);
            }
        );
}
