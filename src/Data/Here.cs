using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Rules.Master;

namespace Vortan.Data;

/// <summary>
/// What nearly every page asks. A global using brings these names into the files of pages, matches and the network; the files of this
/// project write <c>Here.Player</c>, because two of the names are also folders here.
/// </summary>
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
}
