using Glyphset.Runtime;
using Vortan.Core;
using Vortan.Engine;
using Vortan.Rules.Master;

namespace Vortan.Data.Player;

/// <summary>
/// The client's one copy of what the server knows of the player, by feature. Only answers of the server change it: each
/// section has a method for every record that it takes in.
/// </summary>
public sealed partial class UserData : Component
{
    public static readonly IReadOnlyList<string> languageISO639Codes = ["en", "ja", "en", "fr", "ko", "zh", "de"];
    public static readonly IReadOnlyList<string> languageISO3166Codes = ["en", "ja", "en", "fr", "kr", "zh", "de"];

    /// <summary>Milliseconds.</summary>
    private const long Hour = 3_600_000;

    private readonly Dictionary<int, long> apiRequestList = [];

    public LocalUserData LocalUser { get; } = new();
    public OwnItemInfo Item => LocalUser.item;
    public UserUnit unit => LocalUser.unit;
    public Party party => LocalUser.party;
    public TutorialData Tutorial => LocalUser.tutorial;

    public StoryData Story { get; } = new();
    public NotificationData Notification { get; } = new();
    public FamousCharacterData FamousCharacter { get; } = new();
    public LoginData Login { get; } = new();
    public RatingData Rating { get; } = new();
    public AlignData Align { get; } = new();
    public VipData Vip { get; } = new();
    public DopData Dop { get; } = new();
    public VersionData Version { get; init; } = new();
    public MaintenanceData Maintenance { get; init; } = new();
    public TrainingData Training { get; } = new();
    public DispatchData Dispatch { get; } = new();
    public ExchangeData Exchange { get; } = new();
    public TotalData Total { get; } = new();
    public CargoData Cargo { get; } = new();
    public InviteData Invite { get; } = new();
    public Common common { get; } = new();
    public Friend friend { get; } = new();
    public MissionPlanData MissionPlan { get; } = new();

    /// <summary>When each command was last answered, by command id, in server time.</summary>
    public IReadOnlyDictionary<int, long> ApiRequestList => apiRequestList;

    /// <summary>An answer serves until the next full hour begins, so that what changes on the hour is seen in time.</summary>
    public static bool IsStale(long timeStamp) => timeStamp / Hour != TimeFunction.NowUnixTime / Hour;

    /// <summary>The command must be sent again.</summary>
    public bool isUpdateRequestTime(int cmdId) => !apiRequestList.TryGetValue(cmdId, out var timeStamp) || IsStale(timeStamp);

    public bool isUpdateRequestTime<TRequest>()
        where TRequest : Request, new() => isUpdateRequestTime(new TRequest().CmdId);

    /// <summary>The servers have newer tables, and a notice leads to the title. Until then, pages don't ask for more.</summary>
    public bool IsDataDue => Version.IsDataUpdateRequired && Tutorial.isEndFirstTutorial;

    public void UpdateApiRequest(int cmdId, long timeStamp) => apiRequestList[cmdId] = timeStamp;

    public void RemoveApiRequest(int cmdId) => apiRequestList.Remove(cmdId);

    /// <summary>Discards the command's last answer after a change, so that the next request isn't served from it.</summary>
    public void RemoveApiRequest<TRequest>()
        where TRequest : Request, new() => RemoveApiRequest(new TRequest().CmdId);

    public void ClearAllApiRequest() => apiRequestList.Clear();

    /// <summary>Logs the answers that still serve: command and time.</summary>
    public string PrintAllApiRequest()
    {
        var lines = apiRequestList.Where(static pair => !IsStale(pair.Value)).Select(static pair => $"{pair.Key} {pair.Value}\n");
        var list = $"PrintApiRequestList\n{string.Concat(lines)}";
        Log.Info(list);
        return list;
    }

    /// <summary>Takes time and versions from an answer. Call it before the answer's own content is taken in.</summary>
    public void Stamp(Response response)
    {
        if (response.ResultStatus != 0)
            return;
        if (response.CommonBlock is not { } common)
        {
            LocalUser.MissVersion();
            return;
        }
        Login.UpdateLastResponseReceiveTime(common.ServerTime);
        UpdateApiRequest(response.CmdId, common.ServerTime);
        LocalUser.UpdateCashVersion(common.UserDataVersion);
    }

    /// <summary>Forgets the copies on this device, so that the next start fetches everything. What is in memory stays.</summary>
    public void DeleteLocalSave()
    {
        Story.Delete();
        LocalUser.Delete();
    }

    /// <summary>
    /// Brings what depends on master data up to date, or makes characters and equipment of the records that were downloaded
    /// when the copy on this device was not the latest.
    /// </summary>
    public void UpdateNeedMasterUserData(bool isLocalUserLatest)
    {
        if (isLocalUserLatest)
        {
            unit.UpdateBoost();
            Item.UpdateEquipmentScoreAndRank();
        }
        else
        {
            unit.UpdateUnits();
            Item.UpdateUserEquipment();
        }
        Item.Clear(ItemCategory.Type.DISPATCH);
        UserDataRoot.Instance.characterParameter.ClearCashParams();
    }
}
