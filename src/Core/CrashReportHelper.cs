using Vortan.Engine;

namespace Vortan.Core;

/// <summary>Receives named facts that help to understand a later crash.</summary>
public interface ICrashReports
{
    void AddExtraData(string key, string value);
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
        APIServer,
        Region,
        UseUnlock,
        CrashReport,
        Test,
    }

    public static void AddExtraData(Tag tag, string value)
    {
        if (tag <= Tag.ENABLE_IN_PROFILE)
            World.Current.FindService<ICrashReports>()?.AddExtraData(tag.ToString(), value);
    }
}
