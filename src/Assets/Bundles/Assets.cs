using System.Text;
using Vortan.Engine.Animation;

namespace Vortan.Assets.Bundles;

/// <summary>An asset as it came out of a bundle. Screens look assets up by this name, letter by letter.</summary>
public sealed record LoadedAsset(string Name, object Value);

public sealed record TextAsset(string Name, byte[] Bytes)
{
    public string Text => Encoding.UTF8.GetString(Bytes);
}

/// <summary>The movements of one body.</summary>
public sealed record MotionSet(string Name, IReadOnlyList<MotionClip> Clips);

/// <summary>Ways in which a battle films one body.</summary>
public sealed record CameraSet(string Name, IReadOnlyList<CameraClip> Clips);
