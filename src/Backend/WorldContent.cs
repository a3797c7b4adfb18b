using Vortan.Data.Master;

namespace Vortan.Backend;

/// <summary>What the servers offer: the tables by which they judge, and the files that players download.</summary>
public sealed class WorldContent
{
    /// <summary>The oldest program that may play: major version and 1024 times the minor one.</summary>
    public const int ProgramVersion = 1;

    public OriginalMasterData Master { get; init; } = new();
    public int MasterVersion { get; init; } = 1;
    public int AssetVersion { get; init; } = 1;

    /// <summary>A bundle by its hashed file name, or null.</summary>
    public Func<string, byte[]?> Bundle { get; init; } = _ => null;

    /// <summary>A notice, its pictures or its style by path ("en/information_en.json"), or null.</summary>
    public Func<string, byte[]?> Information { get; init; } = _ => null;
}
