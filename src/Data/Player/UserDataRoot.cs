using Vortan.Core;
using Vortan.Data.Save;
using Vortan.Engine;

namespace Vortan.Data.Player;

/// <summary>The way to the player's data from everywhere: <c>Here.Player.Item.Stones</c>.</summary>
public sealed class UserDataRoot : SingletonBehaviour<UserDataRoot>
{
    /// <summary>What the server knows of the player.</summary>
    public UserData UserData { get; private set; } = null!;

    /// <summary>What only this device knows of the player.</summary>
    public LocalSaveData localSaveData { get; private set; } = null!;
    public CharacterParameter characterParameter { get; private set; } = null!;
    public UserParameter userParameter { get; private set; } = null!;
    public ItemParameter ItemParameter { get; private set; } = null!;

    /// <summary>The battle that the server has started for the player. The result names it.</summary>
    public Api.SessionInfo sessionInfo { get; set; } = new();

    protected override void OnCreate()
    {
        localSaveData = Owner.Add(new LocalSaveData());
        AddPlayer(new UserData());
        base.OnCreate();
    }

    /// <summary>Another account plays on this device from now on: nothing in memory is about its player.</summary>
    public void ForgetPlayer()
    {
        foreach (var part in new Component[] { characterParameter, userParameter, ItemParameter, UserData })
            part.Destroy();
        AddPlayer(new UserData { Version = UserData.Version, Maintenance = UserData.Maintenance });
    }

    private void AddPlayer(UserData player)
    {
        characterParameter = Owner.Add(new CharacterParameter());
        userParameter = Owner.Add(new UserParameter());
        ItemParameter = Owner.Add(new ItemParameter());
        UserData = Owner.Add(player);
    }
}
