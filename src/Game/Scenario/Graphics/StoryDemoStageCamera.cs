using Vortan.Engine.Drawing;

namespace Vortan.Game.Scenario;

/// <summary>Films the place of a scene. It never stands quite still, as nothing does on an island.</summary>
public sealed class StoryDemoStageCamera : Component
{
    private const float Distance = 5.5f,
        EyeHeight = 2.4f,
        FieldOfView = 58,
        Sway = .22f,
        SwaySeconds = 11;

    private SceneObject? stage;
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

    /// <summary>Scripts have switched the camera off. It is on until its new picture has been drawn once.</summary>
    private bool isBriefly;

    /// <summary>Degrees from where the script has put it, while a fighter in front of the place is filmed.</summary>
    public float Around { get; set; }

    public void Init(AdvGraphicObjectRenderImage image) => camera.Target = (screen = image).SourceTexture;

    /// <summary>Replaces the place, or takes it away.</summary>
    /// <param name="pieces">Things that were built to be seen from the camera's angle.</param>
    /// <param name="without">Parts whose names begin so are left out.</param>
    public void SetStage(StageModel? model, IEnumerable<StageModel>? pieces = null, string without = "")
    {
        if (stage.Exists())
            stage.Destroy();
        stage = model?.Build();
        if (stage is { } place)
        {
            if (without != "")
                foreach (var part in place.Children.Where(part => part.Name.StartsWith(without, StringComparison.Ordinal)).ToArray())
                    part.Destroy();
            foreach (var piece in pieces ?? [])
                piece.BuildPiece(place).Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn);
        }
        Owner.Active = camera.Enabled = model != null;
        isBriefly = false;
        camera.Filters.Clear();
        if (model != null)
            camera.Filters.Add(new Material("Bloom").Set("_threshold", model.Glow.X).Set("_gain", model.Glow.Y));
    }

    /// <param name="angle">x upwards, y around the ring; in degrees.</param>
    public void SetAngle(Vector3 angle)
    {
        (pitch, turn) = (angle.X, float.DegreesToRadians(angle.Y));
        Place(0);
    }

    protected override void OnLateUpdate()
    {
        camera.Target = screen?.SourceTexture ?? camera.Target;
        // Another width of the window brings a new picture, which would stay black behind people who talk in a still place.
        var isMissing = camera.Target is { IsDrawn: false };
        if (isMissing && !camera.Enabled)
            isBriefly = camera.Enabled = true;
        else if (isBriefly && !isMissing)
            isBriefly = camera.Enabled = false;
        Place((float)World.Clock.Time);
    }

    protected override void OnDestroy()
    {
        if (stage.Exists())
            stage.Destroy();
    }

    private void Place(float time)
    {
        var (sin, cos) = MathF.SinCos(turn + float.DegreesToRadians(Around));
        var eye = new Vector3(sin * -Distance, EyeHeight, cos * -Distance);
        var swing = MathF.Sin(time / SwaySeconds * MathF.Tau);
        Transform.Position = eye + Sway * new Vector3(cos * swing, .25f * MathF.Sin(time / SwaySeconds * 2.6f), -sin * swing);
        Transform.LookAt(eye + new Vector3(sin, MathF.Tan(float.DegreesToRadians(pitch)), cos) * 12);
    }
}
