namespace Vortan.Rules.Master;

/// <summary>The version and size of every group file, and of the whole set under <see cref="Whole"/>.</summary>
public class OriginalMasterVersion
{
    public const string Whole = "masterversion_";

    public static readonly IReadOnlyList<string> VersionTextList =
    [
        Whole,
        "abilitygroup_",
        "artsgroup_",
        "avatargroup_",
        "boostgroup_",
        "charactergroup_",
        "commongroup_",
        "gashagroup_",
        "itemgroup_",
        "loginbonusgroup_",
        "missiongroup_",
        "storygroup_",
        "traininggroup_",
        "ratinggroup_",
        "dispatchgroup_",
        "eventgroup_",
        "shopgroup_",
        "tutorialgroup_",
        "helpgroup_",
        "settinggroup_",
        "cargogroup_",
    ];

    public sealed class Version
    {
        public int version_;
        public long size_;
    }

    private Dictionary<string, Version> data_ = VersionTextList.ToDictionary(tag => tag, _ => new Version());

    public Version this[string tag]
    {
        get
        {
            // A stored record may lack entries; they count as version 0.
            if (!data_.TryGetValue(tag, out var version))
                data_.Add(tag, version = new Version());
            return version;
        }
    }

    public Version this[MasterGroupBase group] => this[TagOf(group.Name)];

    public static string TagOf(string group) => group.ToLowerInvariant() + "_";

    public void Clear()
    {
        foreach (var version in data_.Values)
            version.version_ = 0;
    }
}

/// <summary>What lies on this device.</summary>
public sealed class OriginalLocalVersion : OriginalMasterVersion;
