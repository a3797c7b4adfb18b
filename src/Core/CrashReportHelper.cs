using Vortan.Engine;

namespace Vortan.Core;

/// <summary>Receives named facts that help to understand a later crash.</summary>
public interface ICrashReports
{
    /// <param name="value">Empty forgets the fact.</param>
    void AddExtraData(string key, string value);

    /// <summary>Reports a failure after which the program goes on.</summary>
    void Send(string message);
}

public static class CrashReportHelper
{
    /// <summary>Names of the facts; those after <see cref="ENABLE_IN_PROFILE"/> are not reported.</summary>
    public enum Tag
    {
        FirstTutorial,
        Btl_Ch,
        BeforeScene,
        ActiveScene,
        PiledScene,
        LatestRequestAPI,
        IsIPv6,
        RatMtcProc,
        PrStun,
        PrSendCand,
        PrCallBack,
        PrCandT,
        PrRltCandT,
        IAPProductId,
        IAPProcessState,
        IAPHasReceipt,
        ABExceptionTypeName,
        ABExceptionMessage,
        ABExceptionSource,
        ABExceptionStackTrace,
        ENABLE_IN_PROFILE,
        StartProc,
        StoryStart,
        APIServer,
        Region,
        UseUnlock,
        CrashReport,
        Test,
    }

    /// <summary>Reports a failure with facts that belong to it alone.</summary>
    public static void Report(string message, params ReadOnlySpan<(Tag Tag, string Value)> facts)
    {
        foreach (var (tag, value) in facts)
            AddExtraData(tag, value);
        World.Current.FindService<ICrashReports>()?.Send(message);
        foreach (var (tag, _) in facts)
            AddExtraData(tag, "");
    }

    public static void AddExtraData(Tag tag, string value)
    {
        if (tag <= Tag.ENABLE_IN_PROFILE)
            World.Current.FindService<ICrashReports>()?.AddExtraData(tag.ToString(), value);
    }
}
