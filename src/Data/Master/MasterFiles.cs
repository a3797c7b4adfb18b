using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Vortan.Core;
using Vortan.Data.Files;
using Vortan.Rules.Master;

namespace Vortan.Data.Master;

/// <summary>Names, forms and places of the master files. Everything here may run on any thread.</summary>
/// <param name="folder">Where this player's files lie.</param>
/// <param name="key">The 16 characters with which the data server encrypts the tables.</param>
public sealed class MasterFiles(string folder, string key)
{
    /// <summary>More than any version file needs, and small enough to be harmless.</summary>
    private const int MostVersionBytes = 1 << 20;

    public static string RowFile(int boostParamId) => $"boost_param_master_table_{boostParamId}";

    /// <summary>Where the data server keeps the files of one master version. The root ends with a slash.</summary>
    public static string Address(string dataServer, int masterVersion) => $"{dataServer}{DirectoryName(masterVersion, "master")}/m/";

    /// <summary>Each version of a kind of data has a directory of its own, named by the SHA-1 of both.</summary>
    public static string DirectoryName(int version, string kind)
    {
        var named = new byte[4 + Encoding.UTF8.GetByteCount(kind)];
        BinaryPrimitives.WriteInt32LittleEndian(named, version);
        Encoding.UTF8.GetBytes(kind, named.AsSpan(4));
        return Convert.ToHexStringLower(SHA1.HashData(named));
    }

    public string PathOf(string name) => Path.Combine(folder, FileCodec.GetHash(name));

    public void Store(string name, byte[] bytes) => FileCodec.WriteWhole(PathOf(name), bytes);

    /// <summary>Unpacks and checks a downloaded version file before it replaces the one before.</summary>
    /// <exception cref="InvalidDataException"/>
    public void StoreVersions(byte[] download)
    {
        var stored = FileCodec.Inflate(download, MostVersionBytes);
        try
        {
            StoredFields.FromJson<OriginalMasterVersion>(FileCodec.ToText(stored));
        }
        catch (JsonException error)
        {
            throw new InvalidDataException("Not a version file.", error);
        }
        Store(nameof(OriginalMasterVersion), stored);
    }

    public static byte[] ToDownload(OriginalMasterVersion versions) => FileCodec.Deflate(FileCodec.FromText(StoredFields.ToJson(versions)));

    /// <summary>A record with version 0 everywhere when there is no readable file.</summary>
    public T ReadVersions<T>()
        where T : OriginalMasterVersion, new() =>
        Read(typeof(T).Name, bytes => StoredFields.FromJson<T>(FileCodec.ToText(bytes))) ?? new T();

    public MasterTables? ReadGroup(MasterGroupBase group)
    {
        var tables = Read(group.Name, bytes => group.Read(Decrypt(bytes)));
        if (tables is BoostGroup.Data boost)
            foreach (var row in boost.boost_param_master.data)
                ReadLater(row);
        return tables;
    }

    /// <summary>Each fighter's boards have a file of their own, which is read on first use.</summary>
    public void ReadLater(boost_param_master.Data row) =>
        row.ReadLater(() =>
            Read(
                RowFile(row.ID),
                bytes =>
                {
                    var stored = new boost_param_master.Data();
                    MasterGraph.ReadRow(Decrypt(bytes), stored);
                    return stored.table;
                }
            )
        );

    public void Delete(string name)
    {
        try
        {
            File.Delete(PathOf(name));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Engine.Log.Error($"delete failed:{name}", error);
        }
    }

    private byte[] Decrypt(byte[] bytes) => FileCodec.Decrypt(bytes, key);

    /// <summary>Nothing when the file is missing, or so damaged that it was set aside.</summary>
    private T? Read<T>(string name, Func<byte[], T> read)
        where T : class
    {
        var path = PathOf(name);
        if (!File.Exists(path))
            return null;
        try
        {
            return read(File.ReadAllBytes(path));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Engine.Log.Error($"load failed:{name}", error);
            return null;
        }
        catch (Exception error) when (error is InvalidDataException or CryptographicException or JsonException)
        {
            Engine.Log.Warning($"load failed:{name}");
            FileCodec.SetAside(path, error);
            return null;
        }
    }
}
