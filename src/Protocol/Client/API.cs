using Glyphset.Runtime.ServerCommon;

namespace Vortan.Api
{
    /// <summary>The client's end of the connection to the game server: one send method per command.</summary>
    public sealed partial class API() : ServerLink(() => new ProtocolDecoder(), checksHostName: false);
}

namespace Vortan.Login.Api
{
    /// <summary>The client's end of the connection to the login server.</summary>
    public sealed partial class LoginAPI() : ServerLink(() => new LoginProtocolDecoder(), checksHostName: true);
}
