using Vortan.Battle.Setting;
using static Vortan.Battle.Setting.BattlePreviewOrderData.Action;
using Action = Vortan.Battle.Setting.BattlePreviewOrderData.Action;

namespace Vortan.Content.Battle;

/// <summary>Short fights that introduce somebody, with his greatest moment at the end, and those in which the guide explains something.</summary>
internal static class ShowFights
{
    public static IReadOnlyDictionary<string, BattlePreviewOrderData> All { get; } =
        new Dictionary<string, BattlePreviewOrderData>
        {
            ["preview_special"] = Sheet((None, 1), (PlayerArts_Shot, 5), (PlayerArts_Strike, 6), (PlayerArts_Ultimate, 60), (End, 0)),
            ["preview_rush"] = Sheet((None, 1), (PlayerArts_Strike, 5), (PlayerArts_Strike, 6), (PlayerArts_Ultimate, 60), (End, 0)),
            ["lesson_dodge"] = Lesson(
                (None, 10, 20000),
                (OpponentArts_Shot, 1, Silence),
                (Player_LeftStep, 2, 20001),
                (PlayerArts_Strike, 14, 20002),
                (End, 0, Silence)
            ),
            ["lesson_row"] = Lesson(
                (None, 10, 20010),
                (PlayerArts_Strike, 2, Silence),
                (PlayerArts_Strike, 2, 20011),
                (PlayerArts_Shot, 14, Silence),
                (End, 0, Silence)
            ),
            ["lesson_special"] = Lesson(
                (None, 10, 20020),
                (OpponentArts_Special, 1, Silence),
                (PlayerArts_Strike, 10, 20021),
                (OpponentArts_Shot, 1, 20022),
                (Player_LeftStep, 3, Silence),
                (PlayerArts_Special, 60, Silence),
                (End, 0, Silence)
            ),
        };

    private const int Silence = -1;

    /// <summary>Each order with the phases until the next one; there are four in a second.</summary>
    private static BattlePreviewOrderData Sheet(params (Action Action, int Phases)[] orders) =>
        Lesson([.. orders.Select(static order => (order.Action, order.Phases, Silence))]);

    /// <summary>The same, with the number of what the guide says meanwhile.</summary>
    private static BattlePreviewOrderData Lesson(params (Action Action, int Phases, int Words)[] orders) =>
        new()
        {
            waitFrameTheLastHitAfter = 40,
            orderSheet =
            [
                .. orders.Select(static order => new BattlePreviewOrderData.Element
                {
                    action = order.Action,
                    waitForPhaseCount = order.Phases,
                    words = order.Words,
                }),
            ],
        };
}
