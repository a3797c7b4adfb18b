using System.Text.Json;
using Vortan.Core;
using Vortan.Data.Files;
using Vortan.Engine;
using Vortan.Rules.Master;

namespace Vortan.Data.Device;

/// <summary>Reminders that the device shows after a time.</summary>
public interface INotifications
{
    /// <summary>A later reminder with the same id replaces the one before.</summary>
    void Set(int id, TimeSpan delay, string title, string message, string channel);
    void Clear(int id);

    /// <summary>Like Clear, but also drops a reminder that is due: the player has seen to it.</summary>
    void Forget(int id) => Clear(id);
    void ClearAll();
}

public enum NotificationKind
{
    ENERGY_RECOVERY,
    TRAINING_COMPLETE,
    ADVENTURE_COMPLETE,
    ROBO_DAYLY_COMPLETE,
}

/// <summary>What features call to remind the player: stamina is full, a training or a job is done, a daily reward waits.</summary>
public static class QUILLocalPushController
{
    /// <summary>Ids of daily rewards begin here. Stamina has 1, trainings begin at 2000, jobs at 3000.</summary>
    public const int robo_notification_id_offset = 30000;

    private const long Minute = 60_000;

    private static INotifications Device => World.Current.Service<INotifications>();

    /// <summary>What is due already needs no reminder.</summary>
    public static void Registration(int id, string title, string message, TimeSpan time, NotificationKind kind)
    {
        if (time > TimeSpan.Zero)
            Device.Set(id, time, title, message, ChannelOf(kind));
    }

    /// <summary>Of things that end together only the first has a reminder.</summary>
    /// <param name="apart">Milliseconds from the latest end of a group that begin a new group.</param>
    public static IEnumerable<(int Id, long End)> FirstOfEachGroup(IEnumerable<(int Id, long End)> things, long apart)
    {
        List<(long Latest, (int Id, long End) First)> groups = [];
        foreach (var thing in things)
        {
            var i = groups.FindIndex(group => Math.Abs(group.Latest - thing.End) < apart);
            if (i < 0)
                groups.Add((thing.End, thing));
            else
                groups[i] = (Math.Max(groups[i].Latest, thing.End), thing.End <= groups[i].First.End ? thing : groups[i].First);
        }
        return groups.Select(static group => group.First);
    }

    /// <summary>
    /// Books all reminders again, one for things that end within a minute. Things without an end were collected: they lose theirs even if it
    /// is due.
    /// </summary>
    /// <param name="isWanted">
    /// The option counts when reminders are booked. Without it, those that are booked stay, and no more are.
    /// </param>
    public static void RegisterAll(
        bool isWanted,
        IReadOnlyCollection<(int Id, long End)> things,
        string title,
        string message,
        NotificationKind kind
    )
    {
        if (!isWanted)
            return;
        foreach (var (id, end) in things)
            if (end > 0)
                Device.Clear(id);
            else
                Device.Forget(id);
        foreach (var (id, end) in FirstOfEachGroup(things.Where(static thing => thing.End > 0), Minute))
            Registration(id, title, message, TimeSpan.FromMilliseconds(end - TimeFunction.NowUnixTime), kind);
    }

    public static void Registration_Robo(int id, TimeSpan time)
    {
        var texts = World.Current.Service<LanguageMasterData>();
        Registration(
            id + robo_notification_id_offset,
            texts.Text(Texts.Com.PassNoticeTitle),
            texts.Text(Texts.Com.PassNotice),
            time,
            NotificationKind.ROBO_DAYLY_COMPLETE
        );
    }

    public static void UnRegistration(int id) => Device.Clear(id);

    public static void UnRegistration_Robo(int id) => UnRegistration(id + robo_notification_id_offset);

    private static string ChannelOf(NotificationKind kind) =>
        kind switch
        {
            NotificationKind.TRAINING_COMPLETE => "QUILChannel_Training",
            NotificationKind.ADVENTURE_COMPLETE => "QUILChannel_Adventure",
            NotificationKind.ROBO_DAYLY_COMPLETE => "QUILChannel_RoboReward",
            _ => "QUILChannel_Energy",
        };
}

/// <summary>
/// Reminders on a desktop: the running game raises them, and its window shows them. What comes due while the game is closed is
/// shown when it opens again.
/// </summary>
/// <param name="file">Where they outlive the program. Without one they do not.</param>
public sealed class WindowNotifications(TimeProvider time, string? file = null) : INotifications
{
    public readonly record struct Reminder(int Id, string Title, string Message, string Channel, DateTimeOffset At);

    private readonly Dictionary<int, Reminder> pending = Read(file);
    private readonly HashSet<int> called = [];

    public void Set(int id, TimeSpan delay, string title, string message, string channel)
    {
        called.Remove(id);
        pending[id] = new Reminder(id, title, message, channel, time.GetUtcNow() + delay);
        Save();
    }

    /// <summary>A reminder that came due while the game was closed still reaches the player.</summary>
    public void Clear(int id)
    {
        if (pending.TryGetValue(id, out var reminder) && reminder.At > time.GetUtcNow())
            Remove(id);
    }

    public void Forget(int id) => Remove(id);

    public void ClearAll()
    {
        pending.Clear();
        Save();
    }

    /// <summary>Gives each reminder once when its time has come, the earliest first.</summary>
    public Reminder? TakeDue()
    {
        Reminder? first = null;
        foreach (var reminder in pending.Values)
            if (reminder.At <= time.GetUtcNow() && !(first?.At <= reminder.At))
                first = reminder;
        if (first is { } due)
            Remove(due.Id);
        return first;
    }

    /// <summary>Gives each due reminder once, for a player who is away. TakeDue still has it afterwards.</summary>
    public Reminder? CallDue()
    {
        foreach (var reminder in pending.Values)
            if (reminder.At <= time.GetUtcNow() && called.Add(reminder.Id))
                return reminder;
        return null;
    }

    private void Remove(int id)
    {
        if (pending.Remove(id))
            Save();
    }

    private void Save()
    {
        if (file == null)
            return;
        try
        {
            FileCodec.WriteWhole(file, JsonSerializer.SerializeToUtf8Bytes(pending.Values));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Reminders end with the game: {error.Message}");
        }
    }

    private static Dictionary<int, Reminder> Read(string? file)
    {
        try
        {
            if (file != null && File.Exists(file))
                return (JsonSerializer.Deserialize<Reminder[]>(File.ReadAllBytes(file)) ?? [])
                    .DistinctBy(static reminder => reminder.Id)
                    .ToDictionary(static reminder => reminder.Id);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Warning($"Old reminders are lost: {error.Message}");
        }
        return [];
    }
}
