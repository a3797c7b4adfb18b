namespace Vortan.Backend.Players;

public sealed class Friends
{
    public List<long> All { get; set; } = [];

    /// <summary>Players who want to become friends.</summary>
    public List<long> Asking { get; set; } = [];
}
