using System.Collections;
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Backend.Rules;
using Vortan.Content;
using Vortan.Core;
using Vortan.Data.Player;
using Vortan.Rules.Master;
using Vortan.Tests.Player;

namespace Vortan.Tests;

/// <summary>
/// What one client knows of its player, and the servers behind it: without sockets, pages and real time. Notes every refusal, and whatever
/// isn't as the player was told.
/// </summary>
internal sealed class OwnPlayer : IAsker, IDisposable
{
    private const short ByStory = (short)UserData.TutorialData.UNLOCK_CONDITION.STORY;

    private static readonly ProtocolDecoder decoder = new();

    private readonly OwnWorld servers;
    private readonly Random random;
    private readonly long uid;
    private PlayerWorld client;
    private long nonce;

    /// <param name="isNew">The player has heard the lessons, and nothing more.</param>
    public OwnPlayer(int seed, Random random, bool isNew)
    {
        (servers, this.random) = (new OwnWorld(seed), random);
        uid = servers.Create(isNew ? StartProfile.New : StartProfile.Ready);
        if (isNew)
        {
            var modes = servers.Game.Content.Master.game_mode_introduction;
            var open = Enumerable.Range(0, Progress.Flags).Select(mode => modes.GetData(mode)?.unlock_condition == ByStory ? '0' : '1');
            Send(new SetValueRequest(0, Progress.StageKey, $"{Progress.Finished}"));
            Send(new SetValueRequest(0, Progress.LessonsKey, new string('1', Progress.Flags)));
            Send(new SetValueRequest(0, Progress.ModesKey, string.Concat(open)));
        }
        else
            using (var chest = new Chest(servers.Folder, new ContentPack(), servers.Clock, seed))
                chest.Fill(uid);
        client = Open();
        Load();
    }

    /// <summary>What went wrong, and where it did for the first time.</summary>
    public Dictionary<string, string> Faults { get; } = [];

    /// <summary>Commands that the servers carried out.</summary>
    public int Done { get; private set; }

    /// <summary>Names the step for <see cref="Faults"/>.</summary>
    public string Step { get; set; } = "";

    public DateTimeOffset Now
    {
        get => servers.Clock.Now;
        set => servers.Clock.Now = value;
    }

    public int Today => GameDay.Of(Now.ToUnixTimeMilliseconds());

    private static UserData Data => Vortan.Data.Here.Player;

    public void Dispose()
    {
        client.Dispose();
        servers.Dispose();
    }

    public void Expect(bool isRight, string otherwise, object? detail = null)
    {
        if (!isRight)
            Faults.TryAdd($"{Step}: {otherwise}", $"{Now:yyyy-MM-dd HH:mm} {detail}");
    }

    /// <summary>A page sends a command that it offers, so only the allowed refusals may come back.</summary>
    /// <returns>Null after a refusal.</returns>
    public T? Ask<T>(IRequest<T> request, params Status[] allowed)
        where T : Response
    {
        if (request.GetType().GetProperty("Nonce") is { CanWrite: true } mark)
            mark.SetValue(request, ++nonce);
        var isCommand = RuleBook.NonceOf((Request)request) != 0;
        // A page that has been open for a while may offer what is over.
        var isLate = isCommand && random.Next(12) == 0;
        if (isLate)
            Now += TimeSpan.FromMinutes(random.Next(random.Next(4) == 0 ? 900 : 60));
        // An answer gets lost, and the client sends the same command again.
        if (isCommand && random.Next(12) == 0)
            Send(request);
        var answer = Send(request);
        var status = (Status)answer.ResultStatus;
        Expect(status == 0 || isLate || allowed.Contains(status), $"{request.GetType().Name} refused", status);
        if (status != 0)
            return null;
        Answers.Take((Request)request, answer);
        if (isCommand || !request.GetType().Name.StartsWith("Get", StringComparison.Ordinal))
            Done++;
        // The calendar also names what comes later.
        if (request is not CheckNewDayRequest)
            foreach (var gain in GainsIn(answer).Where(static one => one.ResultCode == ThingResult.Received))
                Expect(
                    gain.ItemInsList.Sum(static one => one.ItemVar) >= gain.Item.ItemCount,
                    "less comes than is told",
                    gain.Item.CategoryId
                );
        return answer;
    }

    T IAsker.Ask<T>(IRequest<T> request) => Ask(request)!;

    /// <summary>The same, where the page names a price.</summary>
    public void Buy<T>(IRequest<T> request, IEnumerable<ItemParamData> price, params Status[] allowed)
        where T : Response
    {
        static long Held(ItemParamData cost) => Vortan.Data.Here.Things.GetItemNum(cost.ItemType, cost.ItemId);
        var before = price.Where(static cost => cost.Count != 0).Select(static cost => (Cost: cost, Held: Held(cost))).ToArray();
        if (Ask(request, allowed) != null)
            foreach (var (cost, held) in before)
                Expect(held - Held(cost) == cost.Count, $"another price in {cost.ItemType}", $"{cost.Count}, paid {held - Held(cost)}");
    }

    /// <summary>All pages of a list.</summary>
    public List<TItem> All<T, TItem>(Func<byte, IRequest<T>> page, Func<T, (List<TItem> Items, int Last)> read)
        where T : Response
    {
        List<TItem> all = [];
        for (int number = 1, last = 1; number <= last; number++)
        {
            (var items, last) = read(Ask(page((byte)number))!);
            all.AddRange(items);
        }
        return all;
    }

    /// <summary>Pays in the store, and gives the receipt with its signature.</summary>
    public (string Json, string Signature) Pay(string order, string product) => servers.Game.Store.Sell(new(order, product, uid));

    /// <summary>Changes the player on the servers.</summary>
    public void Change(Action<Turn> what)
    {
        what(new Turn(servers.Game.Find(uid), servers.Game, servers.Game.Now));
        Send(new GetPartyRequest(0));
        Done++;
        Restart();
    }

    /// <summary>The game starts again. It knows its stages, and only asks for today's victories.</summary>
    public void Restart()
    {
        client.Dispose();
        client = Open();
        Load();
        All(static page => new GetStoryClearCountDayRequest(0, page), static answer => (answer.StoryClearCountDayList, answer.LastPage));
    }

    /// <summary>The client knows what it would if the game started now, and the servers what they have stored.</summary>
    public void CompareWithNewStart()
    {
        servers.Game.Leave(uid);
        string[] fresh;
        var mine = Describe();
        using (Open())
        {
            Load();
            fresh = Describe();
        }
        static string Cut(string line) => line[..Math.Min(line.Length, 300)];
        var different = mine.Except(fresh)
            .Select(static line => $"has {Cut(line)}")
            .Concat(fresh.Except(mine).Select(static line => $"lacks {Cut(line)}"));
        if (!different.Any())
            return;
        Expect(false, "the client's data differ", string.Join("; ", different.Take(4)));
        Restart();
    }

    private PlayerWorld Open()
    {
        var world = new PlayerWorld(master: servers.Game.Content.Master);
        ServerClock.Current.DeviceNow = () => Now.UtcDateTime;
        return world;
    }

    private T Send<T>(IRequest<T> request)
        where T : Response
    {
        // Through the wire's form, so that both sides share no objects.
        var sent = decoder.DecodeRequest(new ByteStringReader(((Request)request).ToByteString()))!;
        return (T)decoder.DecodeResponse(new ByteStringReader(servers.Game.Answer(uid, sent)!.ToByteString()))!;
    }

    private void Load()
    {
        this.Download();
        var values = Ask(new GetValueRequest(0, [Progress.StageKey, Progress.LessonsKey, Progress.ModesKey]))!;
        Data.Tutorial.UpdateTutorialAndGameModeUnlockKVSList(values.EntryList);
        Data.common.Initialize();
        Refresh();
    }

    /// <summary>What pages ask for when they open, and when new pieces have come.</summary>
    public void Refresh()
    {
        // Modes are introduced as soon as a victory has opened them.
        foreach (var row in Vortan.Data.Here.Master.game_mode_introduction.data.Where(static row => row.unlock_condition == ByStory))
        {
            var (mode, isOpen) = (row.game_mode_id, Data.Story.GetStatusData(row.mode_unlock_param) is { IsClear: true });
            if (!isOpen || Data.Tutorial.isCompleteIntroduction(mode))
                continue;
            Ask(new SetValueRequest(0, Progress.ModesKey, Data.Tutorial.GetUpdateCompleteIntroductionValue(mode)));
            Data.Tutorial.UpdateCompleteIntroduction(mode);
        }
        foreach (var pieces in Data.Item.unknownEquipItemIds.ToArray().Chunk(25))
            Ask(new GetUserEquipmentByIdRequest(0, [.. pieces]));
        Ask(new GetHomeInfoRequest());
        Ask(new GetMissionPlanStatusRequest());
        Ask(new GetDispatchInfoRequest());
        All(static page => new GetTrainingSpotRequest(0, 0, page), static answer => (answer.TrainingSpotInfoList, answer.LastPage));
        All(static page => new GetUserUnlockItemRequest(0, page), static answer => (answer.Items, answer.LastPage));
        Ask(new GetAvailableVipIdListRequest());
        foreach (var id in Data.Vip.Available)
            Ask(new GetVipRewardInfoRequest(0, id));
        foreach (var type in new[] { StoryType.Main, StoryType.Event }.Where(Data.Story.isStoryInfoRequest))
        {
            var all = All(page => new GetStoryInfoRequest(0, (byte)type, page), static answer => (answer.StoryInfoList, answer.LastPage));
            Data.Story.ClearStoryInfo(type);
            Data.Story.AddStoryInfo(type, all);
        }
        if (Data.Story.StoryTopInfoResponse == null || Data.isUpdateRequestTime<GetStoryTopInfoRequest>())
            Ask(new GetStoryTopInfoRequest());
    }

    private static string[] Describe() =>
        [
            // What a tank holds counts with the stamina.
            .. Belongings.Describe(Data).Where(static line => !line.StartsWith("ENERGY_TANK", StringComparison.Ordinal)),
            .. Data.party.partyInfo.Select(static party =>
                $"party {party.id}: {string.Join(", ", party.characters.Select(static one => $"{one.characterId} {string.Join('/', one.equips)}"))}"
            ),
            $"voyage {Data.MissionPlan.planStatus} {Data.MissionPlan.currentMissionPlanPoint}",
            $"title {Data.common.titleItemId}, {Data.common.stamina.recoveryCountToday} recoveries",
            .. Data.Item.UnlockItems.Select(static key => $"key {key.ItemId}: {key.ItemNum} until {key.EndDate}"),
        ];

    /// <summary>Wherever they stand in an answer.</summary>
    private static IEnumerable<RewardResult> GainsIn(object? part) =>
        part switch
        {
            RewardResult gain => [gain],
            IEnumerable list and not string => list.Cast<object>().SelectMany(GainsIn),
            not null when part.GetType().Namespace == typeof(RewardResult).Namespace => part.GetType()
                .GetProperties()
                .Where(static property => !property.PropertyType.IsPrimitive && property.GetIndexParameters().Length == 0)
                .SelectMany(property => GainsIn(property.GetValue(part))),
            _ => [],
        };
}
