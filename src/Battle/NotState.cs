namespace Vortan.Battle;

/// <summary>A field that may differ between two machines: it only concerns this one, or what is shown. Tests compare all others.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class NotStateAttribute(string reason) : Attribute
{
    public string Reason { get; } = reason;
}
