namespace Vortan.Game.Accounts;

/// <summary>What a sign-in service hands over for the servers. It can fetch the account: never log or store it.</summary>
/// <param name="name">Who has signed in. Not stored, either.</param>
public sealed record SNSAccessToken(string token, string tokenSecret = "", string name = "", string userId = "")
{
    public override string ToString() => nameof(SNSAccessToken);
}
