using Vortan.Engine.Drawing;

namespace Vortan.Engine.Animation;

/// <param name="Near">Metres from which on the lens sees.</param>
public readonly record struct CameraFrame(Vector3 Position, Quaternion Rotation, float FieldOfView, float Near = .1f, float Far = 200);

/// <summary>
/// A movement of a camera, in the space of the figure that it films. The lens travels in the rig's local scale
/// (near, far, field of view), so that rigs without a camera of their own can hand it on.
/// </summary>
public sealed class CameraClip(string name, CameraFrame[] frames, float rate = 60) : Clip
{
    private const uint Mark = 0x4D_41_43_4F; // "OCAM"
    private const int Version = 2;

    public string Name { get; } = name;
    public IReadOnlyList<CameraFrame> Frames => frames;
    public override float Duration => Math.Max(1, frames.Length - 1) / rate;

    public override IBoundClip Bind(SceneObject root) => new Bound(this, root.Transform, root.Get<Camera>());

    public CameraClip Named(string name) => new(name, frames, Rate);

    public static byte[] Write(IReadOnlyList<CameraClip> clips)
    {
        using var file = new PackedWriter(Mark, Version);
        file.Number(clips.Count);
        foreach (var clip in clips)
        {
            file.Text(clip.Name);
            file.Float(clip.Rate);
            file.Vectors<CameraFrame>([.. clip.Frames]);
        }
        return file.ToArray();
    }

    public static IReadOnlyList<CameraClip> Read(ReadOnlySpan<byte> data)
    {
        var file = new PackedReader(data, Mark, Version, oldest: 1);
        var clips = new CameraClip[file.Count()];
        for (var i = 0; i < clips.Length; i++)
        {
            var (name, rate, frames) = (file.Text(), file.Float(), FramesOf(file));
            PackedReader.Check(rate > 0 && frames.Length > 0);
            clips[i] = new CameraClip(name, frames, rate);
        }
        return clips;
    }

    private float Rate => rate;

    /// <summary>Frames of version 1 don't say from where to where the lens sees.</summary>
    private static CameraFrame[] FramesOf(PackedReader file) =>
        file.Version > 1
            ? file.Vectors<CameraFrame>()
            : [.. file.Vectors<View>().Select(static view => new CameraFrame(view.Position, view.Rotation, view.FieldOfView))];

    private readonly record struct View(Vector3 Position, Quaternion Rotation, float FieldOfView);

    private sealed class Bound(CameraClip clip, Transform rig, Camera? camera) : IBoundClip
    {
        public void Apply(float time, float weight)
        {
            var at = Math.Clamp(time * clip.Rate, 0, clip.Frames.Count - 1);
            var (a, b, part) = (clip.Frames[(int)at], clip.Frames[Math.Min((int)at + 1, clip.Frames.Count - 1)], at - (int)at);
            weight = Math.Min(1, weight);
            var lens = Vector3.Lerp(new(a.Near, a.Far, a.FieldOfView), new(b.Near, b.Far, b.FieldOfView), part);
            rig.LocalPosition = Vector3.Lerp(rig.LocalPosition, Vector3.Lerp(a.Position, b.Position, part), weight);
            rig.LocalRotation = Quaternion.Slerp(rig.LocalRotation, Quaternion.Slerp(a.Rotation, b.Rotation, part), weight);
            // Another clip may have left no lens yet: a scale of 1 is none.
            rig.LocalScale = rig.LocalScale.Z > 1 ? Vector3.Lerp(rig.LocalScale, lens, weight) : lens;
            if (camera != null)
                (camera.Near, camera.Far, camera.FieldOfView) = (rig.LocalScale.X, rig.LocalScale.Y, rig.LocalScale.Z);
        }
    }
}
