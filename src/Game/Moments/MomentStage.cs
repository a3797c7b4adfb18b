using Vortan.Assets;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Moments;

/// <summary>A real place around those whom a view shows. It lies in dim light until something great happens.</summary>
public sealed class MomentStage : Component
{
    private const float Far = 200,
        ClearAir = .0018f,
        Away = 400,
        Brightens = .15f;

    /// <summary>An audience that has seen something great.</summary>
    internal const int Crowd = 201;

    private SceneObject? place;
    private Color dim;

    public required FigureView Figures { get; init; }

    /// <summary>What stands for a place where there is none.</summary>
    public required Element[] Painted { get; init; }

    /// <param name="asset">The place, with the best of it behind whoever stands there.</param>
    /// <param name="dim">Its light until <see cref="Brighten"/>.</param>
    /// <param name="turn">In degrees, where something else shall lie behind him.</param>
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

    /// <summary>The light breaks out, and whoever watches cheers.</summary>
    public void Brighten()
    {
        if (place == null)
            return;
        if (place.Get<Spectators>() is { } watching)
        {
            watching.Cheer(1);
            World.FindService<ISystemSound>()?.Play(Crowd);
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
}
