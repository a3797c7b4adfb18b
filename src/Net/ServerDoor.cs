namespace Vortan.Net;

/// <summary>The servers. A global using brings this name into all files, like those of <see cref="Data.Here"/>.</summary>
public static class ServerDoor
{
    public static ClientRequest Server => ClientRequest.Instance;
}
