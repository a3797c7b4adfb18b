namespace Vortan.Game.Accounts;

/// <summary>What a sign-in service hands over for the servers. It can fetch the account: never log or store it.</summary>
public sealed record SNSAccessToken(string token, string tokenSecret = "")
{
    public override string ToString() => nameof(SNSAccessToken);
}
