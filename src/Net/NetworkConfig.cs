using System.Buffers.Binary;
using System.Globalization;
using Glyphset.Runtime.IO;
using Vortan.Data;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Rules;

namespace Vortan.Net;

/// <summary>Where the servers are and how they are reached. The program fills it in before the start-up begins.</summary>
public sealed record NetworkConfig
{
    public required string ApiServer { get; init; }
    public int ApiPort { get; init; } = 34210;

    /// <summary>Follows the game server's address, written with dashes, on the newer kind of network.</summary>
    public string V6ApiDomain { get; init; } = "";
    public bool useSSL { get; init; } = true;

    /// <summary>In seconds; after that the player is asked whether to try again.</summary>
    public float Timeout { get; init; } = ClientRequest.kNetworkTimeout;

    /// <summary>Where players find a newer version of the game.</summary>
    public string StoreURL { get; init; } = "";

    /// <summary>Where players can write a review.</summary>
    public string ReviewURL { get; init; } = "";

    /// <summary>Base address of the sign-in services; ends with a slash.</summary>
    public string SignInServer { get; init; } = "";
    public SignInSettings SignIn { get; init; } = new();

    /// <summary>The authorities that may vouch for the servers.</summary>
    public CertStore CertStore { get; init; } = new();

    /// <summary>Addresses of the data server end with a slash.</summary>
    public required string DataServer { get; init; }
    public required string MaintenanceServer { get; init; }
    public required string InfomationAddress { get; init; }

    /// <summary>{0} is the platform's user id, {1} the language.</summary>
    public string CapyURL { get; init; } = "";

    /// <summary>
    /// Where a server is that another one has named. Zeros mean the machine that named it: it need not know under which address it is
    /// reached.
    /// </summary>
    public string HostOf(Api.EndPoint server, bool useV6) =>
        !server.Address.Any(static part => part != 0) ? ApiServer
        : useV6 ? string.Join('-', server.Address) + V6ApiDomain
        : string.Join('.', server.Address);

    public string AssetBundleURL(int version) => $"{DataServer}{MasterFiles.DirectoryName(version, "asset")}/a/";

    public string InfomationServer(string languageCode) => $"{InfomationAddress}/{languageCode}/information_{languageCode}.json";
}

/// <summary>What the servers demand of a client. The data server's index and the game server tell the same.</summary>
public readonly record struct RequiredVersions(int AssetBundle, int MasterData, int RomMajor, int RomMinor)
{
    private const int Digits = 24;

    public void WriteTo(UserData.VersionData version)
    {
        version.UpdateAssetBundleRequireVersion(AssetBundle);
        version.UpdateMasterDataRequireVersion(MasterData);
        version.UpdateRomRequireVersion(RomMajor, RomMinor);
    }

    /// <summary>Three little-endian numbers as hexadecimal digits. Null when the text is something else.</summary>
    public static RequiredVersions? FromIndex(string index)
    {
        if (index.Length < Digits)
            return null;
        var numbers = new int[3];
        for (var i = 0; i < numbers.Length; i++)
        {
            if (!uint.TryParse(index.AsSpan(i * 8, 8), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var number))
                return null;
            numbers[i] = BinaryPrimitives.ReverseEndianness((int)number);
        }
        var (major, minor) = AppVersion.Read(numbers[2]);
        return new RequiredVersions(numbers[0], numbers[1], major, minor);
    }
}
