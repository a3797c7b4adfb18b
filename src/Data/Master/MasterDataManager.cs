using Vortan.Core;
using Vortan.Engine;

namespace Vortan.Data.Master;

/// <summary>The master data of this client: the tables and the loader that fills them.</summary>
public sealed class MasterDataManager(OriginalMasterData original, MasterDataLoader loader)
{
    private readonly List<character_property_master.Data> releaseCharacterProperyList = [];

    public OriginalMasterData original { get; } = original;
    public MasterDataLoader loader { get; } = loader;

    public void Initialize() => releaseCharacterProperyList.Clear();

    public void Delete() => loader.Delete();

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
}

/// <summary>The way to the master data from everywhere: <c>DataBaseRoot.Original.item_equipment.GetData(id)</c>.</summary>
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
