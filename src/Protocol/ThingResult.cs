namespace Vortan.Api;

/// <summary>What became of a thing that a command gave: the <c>ResultCode</c> of its reward.</summary>
public static class ThingResult
{
    public const short Received = 0,
        TooMany = 11001,
        SentAsGift = 11006,
        CoinsAtLimit = 11007,
        ReplaceItem = 11008,
        ReplacementSentAsGift = 11009,
        NothingReceived = 11014,
        RanOut = 14006;
}
