using Vortan.Engine;
using Vortan.Rules.Master;

namespace Vortan.Data.Player;

/// <summary>
/// Changes of the player's data and news from the servers, for screens that show them. Listeners are called during the change, so
/// that they can still compare with the old value: <c>PlayerEvents.Current.On(this, (StonesChanged e) => header.Show(e.Count))</c>.
/// </summary>
public sealed class PlayerEvents
{
    private sealed record Listener(Component? Owner, Delegate Own, Action<object> Call)
    {
        public bool IsGone => Owner is { IsAlive: false };
    }

    private readonly Dictionary<Type, List<Listener>> listeners = [];

    public static PlayerEvents Current
    {
        get
        {
            if (World.Current.FindService<PlayerEvents>() is { } events)
                return events;
            World.Current.AddService(events = new PlayerEvents());
            return events;
        }
    }

    /// <summary>Counts are being reloaded: changes now aren't gains.</summary>
    public bool IsReload { get; private set; }

    public void AsReload(Action change)
    {
        var before = IsReload;
        IsReload = true;
        try
        {
            change();
        }
        finally
        {
            IsReload = before;
        }
    }

    /// <summary>Listens for as long as the game runs.</summary>
    public void On<T>(Action<T> listener)
        where T : notnull => Add(null, listener);

    /// <summary>Listens until the owner is destroyed. Messages of the server are heard in the same way, by their class.</summary>
    public void On<T>(Component owner, Action<T> listener)
        where T : notnull => Add(owner, listener);

    /// <summary>Tells which counts have changed between two lists. What is missing in one of them counts as 0.</summary>
    public void RaiseCounts(ItemCategory.Type type, IReadOnlyDictionary<int, int> before, IReadOnlyDictionary<int, int> after)
    {
        foreach (var id in before.Keys.Union(after.Keys))
            if (before.GetValueOrDefault(id) != after.GetValueOrDefault(id))
                Raise(new ItemCountUpdated(type, id, before.GetValueOrDefault(id), after.GetValueOrDefault(id)));
    }

    /// <summary>A listener that fails must not keep an answer from being stored.</summary>
    public void Raise(object what)
    {
        if (!listeners.TryGetValue(what.GetType(), out var all))
            return;
        foreach (var listener in all.ToArray())
        {
            // One listener may have ended another.
            if (listener.IsGone)
                continue;
            try
            {
                listener.Call(what);
            }
            catch (Exception error)
            {
                Log.Error($"A listener failed: {what}", error);
            }
        }
    }

    private void Add<T>(Component? owner, Action<T> listener)
        where T : notnull
    {
        if (!listeners.TryGetValue(typeof(T), out var all))
            listeners[typeof(T)] = all = [];
        all.RemoveAll(static other => other.IsGone);
        all.Add(new Listener(owner, listener, what => listener((T)what)));
    }
}

/// <summary>An item that the player did not have before.</summary>
public readonly record struct ItemGot(ItemCategory.Type Type, int Id, int Count);

/// <summary>Raised before the new count is stored.</summary>
public readonly record struct ItemCountUpdated(ItemCategory.Type Type, int Id, int Before, int After);

public readonly record struct CharacterGot(int CharacterId);

public readonly record struct CharacterRankUpped(int CharacterId, int Rank);

public readonly record struct StonesChanged(int Count);

public readonly record struct EnergyTankChanged(int Value);

/// <summary>Stamina was used or refilled.</summary>
public readonly record struct StaminaChanged;

/// <summary>The servers told how much stamina there is, and nothing was used.</summary>
public readonly record struct StaminaFetched;

/// <summary>A badge of the footer counts something that changed.</summary>
public readonly record struct FooterStale;

/// <summary>The player may have completed a mission.</summary>
public readonly record struct MissionCheckDue;

/// <summary>Points for missions, and the level that they reach.</summary>
public readonly record struct FlarionPointsChanged(long Points, int ZLevel);

public readonly record struct StoryCleared(int StoryId);

/// <summary>The player fought for a stage. A draw, or a fight that was given up, isn't lost.</summary>
public readonly record struct StoryFought(int StoryId, bool IsLost);

/// <summary>The player is at home, and has been told all that was due.</summary>
public readonly record struct HomeReached;

/// <summary>The player has just done all that a mission asks for.</summary>
public readonly record struct MissionCompleted(int MissionId);

/// <summary>A ranked or Tandem battle has ended.</summary>
/// <param name="LevelId">Of the Tandem stage.</param>
public readonly record struct OnlineBattleEnded(bool IsTandem, bool IsWon, int LevelId, bool IsDraw = false);

/// <summary>A battle on a landing of the Tower is over.</summary>
public readonly record struct TowerBattleEnded(int LevelId, int LayerId, bool IsWon);

/// <summary>The player looks at a stage.</summary>
public readonly record struct StageSeen(int StoryId);

/// <summary>All panels of a fighter are open, and the fighter has the highest level.</summary>
public readonly record struct CharacterGrown(int CharacterId);

/// <summary>The player has seen all that a draw brought.</summary>
public readonly record struct DrawMade(int PackId);

/// <summary>Details of equipment that the player just got.</summary>
public readonly record struct EquipItemsGot(IReadOnlyList<UserData.OwnItemInfo.EquipItem> Items);

/// <summary>A new game day began: what is shown once a day may be shown again.</summary>
public readonly record struct NewDayBegan;
