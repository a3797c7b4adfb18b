using Vortan.Data.Items;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;

namespace Vortan.Net;

/// <summary>What nearly every page asks. A global using brings these names into all files.</summary>
public static class Here
{
    /// <summary>What the server knows of the player.</summary>
    public static UserData Player => UserDataRoot.Instance.UserData;

    /// <summary>What only this device knows of the player.</summary>
    public static LocalSaveData Saved => UserDataRoot.Instance.localSaveData;

    /// <summary>Names, pictures and numbers of all things that the player can have.</summary>
    public static ItemParameter Things => UserDataRoot.Instance.ItemParameter;

    /// <summary>The tables.</summary>
    public static OriginalMasterData Master => DataBaseRoot.Original;

    public static ClientRequest Server => ClientRequest.Instance;
}
