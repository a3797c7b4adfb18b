using System.Collections;
using Vortan.Data.Device;
using Vortan.Engine;

namespace Vortan.Data.Save;

/// <summary>
/// What the client keeps about the player on this device and the server does not: the account, the options, and what single
/// screens remember. Each section has a file of its own.
/// </summary>
public sealed partial class LocalSaveData : Component
{
    /// <summary>The account. Loaded and saved on its own, and never touched by what handles all sections.</summary>
    public UserData userData { get; } = new();

    public Common common { get; } = new();
    public Party party { get; } = new();
    public Equip equip { get; } = new();
    public BluePrint blueprint { get; } = new();
    public NewParam newParam { get; } = new();
    public Dispatch dispatch { get; } = new();
    public EventNotice eventNotice { get; } = new();
    public StoryBattleCash storyBattleCash { get; } = new();
    public OnlineBattleCash onlineBattleCash { get; } = new();
    public ReviewCash reviewCash { get; } = new();
    public VersionCash versionCash { get; } = new();
    public Message message { get; } = new();
    public OnlineBattleResults onlineBattleResults { get; } = new();
    public OnlineBattleRanking onlineBattleRanking { get; } = new();
    public TitleCharacter titleCharacter { get; } = new();
    public SNSCach snsCach { get; } = new();
    public RectangleBanner rectangleBanner { get; } = new();
    public CMBanner cmBanner { get; } = new();
    public StoryCash storyCash { get; } = new();
    public TournamentMessageCash tournamentMessageCash { get; } = new();
    public PvPMessageCash pvpMessageCash { get; } = new();
    public PvPModeSelectCash pvpModeSelectCash { get; } = new();
    public MultiZPower multiZPower { get; } = new();
    public EliminationCash eliminationCash { get; } = new();
    public RatingRestriction ratingRestriction { get; } = new();
    public TitlePlateCash titlePlateCash { get; } = new();
    public TotalBattleAutoTeamSetting totalBattleAutoTeamSetting { get; } = new();
    public Gasha gasha { get; } = new();
    public PlentyCash plentyCash { get; } = new();
    public OtherCash otherCash { get; } = new();
    public AssetVer assetVer { get; } = new();
    public CargoSaveData cargoSaveData { get; } = new();
    public CargoRankingData cargoRankingData { get; } = new();
    public StoryArchiveData storyArchiveSaveData { get; } = new();
    public DemoAutoSetting demoAutoSetting { get; } = new();
    public CommonAutoTeamSetting dopBattleAutoTeamingSetting { get; } = new DopAutoTeamSettings();
    public TutorialImage tutorialImage { get; } = new();
    public CommonAutoTeamSetting totalBattleAutoTeamingSetting { get; } = new TotalBattleAutoTeamSettings();
    public CommonAutoTeamSetting storyBattleAutoTeamingSetting { get; } = new StoryAutoTeamSettings();
    public RecommendPopCache recommendPopCache { get; } = new();

    /// <summary>Paths of this run only.</summary>
    public StreamingPath streamingPath { get; } = new();

    /// <summary>All sections with files but the account. Each property above that holds a section belongs to them.</summary>
    public IReadOnlyList<LocalSaveBase> saveTargetList =>
        field ??= [
            .. typeof(LocalSaveData)
                .GetProperties()
                .Where(static property => property.PropertyType.IsSubclassOf(typeof(LocalSaveBase)) && property.Name != nameof(userData))
                .Select(property => (LocalSaveBase)property.GetValue(this)!),
        ];

    /// <summary>Saves what has changed.</summary>
    public void Save(Action? onFinished) => LocalSave.Current.Then(WriteAll(), onFinished);

    public IEnumerator Save()
    {
        var writes = WriteAll();
        if (!writes.IsCompleted)
            yield return writes;
    }

    public IEnumerator Load()
    {
        var reads = saveTargetList.Select(static section => LocalSave.Current.Read(section)).ToArray();
        yield return Task.WhenAll(reads);
        foreach (var (section, read) in saveTargetList.Zip(reads))
            section.Take(read.Result);
    }

    /// <summary>A new player begins on this device: forget what the last one has heard, read and won. Settings of the device stay.</summary>
    public void ForgetPlayer()
    {
        foreach (var section in saveTargetList.Except([common, versionCash, titleCharacter, otherCash, assetVer]))
            section.Delete();
        World.Current.FindService<INotifications>()?.ClearAll();
    }

    /// <summary>Screens save when they change. This also saves when the window is closed before.</summary>
    protected override void OnDestroy() => WriteAll();

    private Task WriteAll() => Task.WhenAll(saveTargetList.Select(static section => section.Write()));
}
