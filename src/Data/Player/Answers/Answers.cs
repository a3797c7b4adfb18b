using Glyphset.Runtime;
using Vortan.Data.Save;

namespace Vortan.Data.Player;

/// <summary>
/// What each answer of the server changes in the player's data. Commands not listed here change nothing. Lists come page by page; the
/// first page replaces the list.
/// </summary>
public static partial class Answers
{
    private static readonly Dictionary<Type, Action<Request, Response>> all = [];

    static Answers()
    {
        AddPossessions();
        AddDaily();
        AddShops();
        AddGrowth();
        AddStories();
        AddOnlineBattles();
        AddGuilds();
        AddMissions();
    }

    private static UserData Data => Here.Player;
    private static ItemParameter Items => Here.Things;
    private static LocalSaveData Saved => Here.Saved;

    /// <summary>Takes an answer in: first its time and versions, then its content. A refusal changes nothing.</summary>
    public static void Take(Request request, Response response)
    {
        if (response.ResultStatus != 0)
            return;
        Data.Stamp(response);
        if (all.TryGetValue(response.GetType(), out var take))
            take(request, response);
    }

    /// <summary>An answer of this kind changes the player's data.</summary>
    public static bool Knows(Type response) => all.ContainsKey(response);

    private static void On<TResponse>(Action<TResponse> take)
        where TResponse : Response => all.Add(typeof(TResponse), (_, response) => take((TResponse)response));

    /// <summary>For answers that only confirm what was asked for.</summary>
    private static void On<TRequest, TResponse>(Action<TRequest, TResponse> take)
        where TRequest : Request
        where TResponse : Response => all.Add(typeof(TResponse), (request, response) => take((TRequest)request, (TResponse)response));

    /// <summary>Stores what may be new to the player, or is only loaded again.</summary>
    private static void Gain(bool isNew, Action store)
    {
        if (isNew)
            store();
        else
            PlayerEvents.Current.AsReload(store);
    }

    /// <summary>The player may have completed a mission.</summary>
    private static void CheckMissions() => PlayerEvents.Current.Raise(new MissionCheckDue());
}
