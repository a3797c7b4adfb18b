namespace Vortan.Game.Accounts;

/// <summary>What a sign-in service hands over for the servers. It can fetch the account: never log or store it.</summary>
public sealed record SNSAccessToken(string token, string tokenSecret = "")
{
    public override string ToString() => nameof(SNSAccessToken);
}

/// <summary>Signs the player in, with whatever the device has for it.</summary>
public interface ISignIn
{
    /// <param name="onFinished">Called once. There is a token only on success.</param>
    IEnumerator GetAccessToken(TakeoverManager.SocialPlatform platform, Action<TakeoverManager.Result, SNSAccessToken?> onFinished);
}
