using Vortan.Core;
using Vortan.Rules.Master;

namespace Vortan.Data.Master;

/// <summary>The master data of this client: the tables and the loader that fills them.</summary>
public sealed class MasterDataManager(OriginalMasterData original, MasterDataLoader loader)
{
    private readonly List<character_property_master.Data> releaseCharacterProperyList = [];

    public OriginalMasterData original { get; } = original;
    public MasterDataLoader loader { get; } = loader;

    /// <summary>New tables may bring new fighters.</summary>
    public void Initialize() => releaseCharacterProperyList.Clear();

    /// <summary>Fighters that players may get.</summary>
    public IReadOnlyList<character_property_master.Data> ReleaseCharacterProperyList
    {
        get
        {
            if (releaseCharacterProperyList.Count == 0)
                releaseCharacterProperyList.AddRange(
                    original.character_property_master.data.Where(static row =>
                        row.character_asset_name != "" && row.character_release_flag == 1
                    )
                );
            return releaseCharacterProperyList;
        }
    }

    /// <summary>Fighters that have a body, also those of the computer.</summary>
    public IEnumerable<character_property_master.Data> DebugCharacterProperyList =>
        original.character_property_master.data.Where(static row => row.character_asset_name != "");
}

/// <summary>The way to the master data from everywhere: <c>Here.Master.item_equipment.GetData(id)</c>.</summary>
public sealed class DataBaseRoot(MasterFiles files, IMasterHost host, OriginalMasterData? original = null)
    : SingletonBehaviour<DataBaseRoot>
{
    public MasterDataManager MasterData { get; private set; } = null!;

    public static OriginalMasterData Original => Instance.MasterData.original;

    protected override void OnCreate()
    {
        original ??= new OriginalMasterData();
        MasterData = new MasterDataManager(original, Owner.Add(new MasterDataLoader(original, files, host)));
        base.OnCreate();
    }
}
