using Vortan.Content;

namespace Vortan.Backend;

/// <summary>The game's own world, as the servers need it.</summary>
public static class Orivane
{
    public static WorldContent Create(ContentPack pack) => new() { Master = pack.Master };
}
