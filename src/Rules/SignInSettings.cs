namespace Vortan.Rules;

/// <summary>How the game is registered at the sign-in services. Clients and services need the same.</summary>
public sealed record SignInSettings
{
    /// <summary>Plain, or enciphered like the bundles.</summary>
    public string ClientId { get; init; } = "orivane";
    public string ConsumerKey { get; init; } = "orivane";
    public string ConsumerSecret { get; init; } = "nine lanterns at the harbour";
}
