using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Scenario;

/// <summary>Films the place of a scene. It never stands quite still, as nothing does on an island.</summary>
public sealed class StoryDemoStageCamera : Component
{
    private const int HangingOneIn = 7;
    private const float Distance = 5.5f,
        EyeHeight = 2.4f,
        FieldOfView = 58,
        Sway = .22f,
        SwaySeconds = 11;

    /// <summary>When we go near to somebody, the place behind him comes a little nearer, too.</summary>
    public Company? Company { get; set; }

    private SceneObject? stage;
    private Vector3 eye;
    private float turn,
        pitch;

    private Camera camera =>
        field ??= Owner.Add(
            new Camera
            {
                Depth = -20,
                FieldOfView = FieldOfView,
                Mask = 1u << StageModel.Layer,
            }
        );

    private AdvGraphicObjectRenderImage? screen;

    public void Init(AdvGraphicObjectRenderImage image) => camera.Target = (screen = image).SourceTexture;

    /// <summary>Replaces the place, or takes it away.</summary>
    public void SetStage(StageModel? model)
    {
        if (stage.Exists())
            stage.Destroy();
        stage = model?.Build();
        Owner.Active = camera.Enabled = model != null;
        camera.Filters.Clear();
        if (model != null)
            camera.Filters.Add(new Material("Bloom").Set("_threshold", model.Glow.X).Set("_gain", model.Glow.Y));
    }

    /// <param name="angle">x upwards, y around the ring; in degrees.</param>
    public void SetAngle(Vector3 angle)
    {
        (pitch, turn) = (angle.X, float.DegreesToRadians(angle.Y));
        eye = new(MathF.Sin(turn) * -Distance, EyeHeight, MathF.Cos(turn) * -Distance);
        Place(0);
    }

    /// <summary>Something joins the place, as it was built to be seen from here.</summary>
    /// <param name="from">Where it comes from: to the right, up and away from us, in metres.</param>
    public void Bring(StageModel? piece, Vector3 from, float seconds)
    {
        if (stage.Exists() && piece != null)
            Glide(piece.BuildPiece(stage), from, default, seconds);
    }

    /// <param name="to">How far it goes: to the right, up and away from us, in metres.</param>
    public void Send(string piece, Vector3 to, float seconds)
    {
        if (stage.Exists() && stage.Children.FirstOrDefault(part => part.Name == piece) is { } part)
            Glide(part, default, to, seconds);
    }

    private void Glide(SceneObject piece, Vector3 from, Vector3 to, float seconds)
    {
        var facing = Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn);
        piece.Transform.LocalRotation = facing;
        void Put(Vector3 place) => piece.Transform.LocalPosition = Vector3.Transform(place with { X = -place.X }, facing);
        Put(from);
        if (from != to)
            Tween.Between(this, 0f, 1, seconds, share => Put(Vector3.Lerp(from, to, share)), Eases.OutCubic);
    }

    /// <summary>Parts whose names begin so come loose, one after the other. A few hang on by one end, on either side.</summary>
    public void LetFall(string parts, float secondsBetween)
    {
        if (!stage.Exists())
            return;
        foreach (var (number, part) in stage.Children.Where(part => part.Name.StartsWith(parts, StringComparison.Ordinal)).Index())
        {
            var side = number / HangingOneIn % 2 == 0 ? 1 : -1;
            part.Add(
                new FallingPart
                {
                    Delay = number * secondsBetween,
                    Axis = Transform.Forward * side,
                    TiedAt = number % HangingOneIn == HangingOneIn / 2 ? Transform.Side * side : null,
                }
            );
        }
    }

    protected override void OnLateUpdate()
    {
        camera.FieldOfView = FieldOfView / MathF.Sqrt(Company?.Closeness ?? 1);
        camera.Target = screen?.SourceTexture ?? camera.Target;
        Place((float)World.Clock.Time);
    }

    protected override void OnDestroy()
    {
        if (stage.Exists())
            stage.Destroy();
    }

    private void Place(float time)
    {
        var (sin, cos) = MathF.SinCos(turn);
        var swing = MathF.Sin(time / SwaySeconds * MathF.Tau);
        Transform.Position = eye + Sway * new Vector3(cos * swing, .25f * MathF.Sin(time / SwaySeconds * 2.6f), -sin * swing);
        Transform.LookAt(eye + new Vector3(sin, MathF.Tan(float.DegreesToRadians(pitch)), cos) * 12);
    }
}
