using System.Buffers.Binary;
using System.Security.Cryptography;
using Vortan.Data.Files;
using Vortan.Rules.Master;

namespace Vortan.Data.Master;

/// <summary>
/// All files that the data server offers for one set of tables. Equal tables give equal bytes and versions, so that players
/// download only groups that changed.
/// </summary>
public static class MasterPack
{
    /// <returns>File names below the directory of <see cref="MasterFiles.Address"/>, and their bytes.</returns>
    public static Dictionary<string, byte[]> Build(OriginalMasterData master, int masterVersion, string key)
    {
        var files = new Dictionary<string, byte[]>();
        var versions = new OriginalMasterVersion();
        versions[OriginalMasterVersion.Whole].version_ = masterVersion;
        foreach (var group in master.saveTargetList)
        {
            using var content = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
            var size = 0L;
            void Add(string name, byte[] graph)
            {
                var file = FileCodec.Encrypt(graph, key);
                files.Add(FileCodec.GetHash(name), file);
                content.AppendData(graph);
                size += file.Length;
            }

            Add(group.Name, MasterGraphWriter.Group(group.Name, group is BoostGroup boosts ? WithoutEntries(boosts.data) : group.Tables));
            if (group is BoostGroup boost)
                foreach (var row in boost.data.boost_param_master.data)
                    Add(MasterFiles.RowFile(row.ID), MasterGraphWriter.Row(row));

            // Never 0, which means "no file".
            versions[group].version_ = BinaryPrimitives.ReadInt32LittleEndian(content.GetHashAndReset()) & int.MaxValue | 1;
            versions[group].size_ = size;
        }
        files.Add(FileCodec.GetHash(nameof(OriginalMasterVersion)), MasterFiles.ToDownload(versions));
        return files;
    }

    private static BoostGroup.Data WithoutEntries(BoostGroup.Data from)
    {
        var tables = new BoostGroup.Data();
        tables.boost_class_up_master.data.AddRange(from.boost_class_up_master.data);
        tables.boost_panel_master.data.AddRange(from.boost_panel_master.data);
        tables.boost_param_master.data.AddRange(from.boost_param_master.data.Select(row => new boost_param_master.Data(row.ID)));
        tables.boost_ability_correlation_master.data.AddRange(from.boost_ability_correlation_master.data);
        return tables;
    }
}
