using Vortan.Battle.Setting;
using static Vortan.Battle.Setting.BattlePreviewOrderData.Action;
using Action = Vortan.Battle.Setting.BattlePreviewOrderData.Action;

namespace Vortan.Content.Battle;

/// <summary>Short fights that introduce somebody: a few blows, a step aside, and the great moment.</summary>
internal static class ShowFights
{
    public static IReadOnlyDictionary<string, BattlePreviewOrderData> All { get; } =
        new Dictionary<string, BattlePreviewOrderData>
        {
            ["preview_special"] = Sheet(
                (None, 2),
                (PlayerArts_Shot, 5),
                (Opponent_FrontStep, 2),
                (Player_LeftStep, 3),
                (PlayerArts_Strike, 6),
                (PlayerArts_Special, 60),
                (End, 0)
            ),
            ["preview_rush"] = Sheet(
                (None, 2),
                (OpponentArts_Shot, 1),
                (Player_RightStep, 4),
                (PlayerArts_Strike, 5),
                (PlayerArts_Strike, 6),
                (PlayerArts_Special, 60),
                (End, 0)
            ),
        };

    /// <summary>Each order with the phases until the next one; there are four in a second.</summary>
    private static BattlePreviewOrderData Sheet(params (Action Action, int Phases)[] orders) =>
        new()
        {
            waitFrameTheLastHitAfter = 40,
            orderSheet =
            [
                .. orders.Select(static order => new BattlePreviewOrderData.Element
                {
                    action = order.Action,
                    waitForPhaseCount = order.Phases,
                }),
            ],
        };
}
