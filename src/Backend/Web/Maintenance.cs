using System.Text.Json;

namespace Vortan.Backend.Web;

/// <summary>The notice that every client reads first.</summary>
public sealed class Maintenance
{
    public bool IsOn { get; set; }

    /// <summary>It wasn't planned, which the client says in other words.</summary>
    public bool IsSudden { get; set; } = true;

    /// <summary>The number of the notice about it; 0 for none.</summary>
    public int Notice { get; set; }

    /// <summary>In Unix milliseconds; 0 while unknown.</summary>
    public long BeginDate { get; set; }
    public long EndDate { get; set; }

    internal byte[] ToJson() =>
        JsonSerializer.SerializeToUtf8Bytes(
            new
            {
                maintenanceFlag = IsOn,
                andJp = IsOn,
                andWw = IsOn,
                iosJp = IsOn,
                iosWw = IsOn,
                maintenanceMode = IsSudden ? 1 : 0,
                beginDate = BeginDate,
                endDate = EndDate,
                infomationPath = $"{Notice}",
            }
        );
}
