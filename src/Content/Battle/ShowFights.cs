using Vortan.Battle.Setting;
using Vortan.Content.World;
using static Vortan.Battle.Setting.BattlePreviewOrderData.Action;
using Action = Vortan.Battle.Setting.BattlePreviewOrderData.Action;

namespace Vortan.Content.Battle;

/// <summary>Short fights that introduce a fighter, with the ultimate art at the end, and those in which the guide explains something.</summary>
internal static class ShowFights
{
    public static IReadOnlyDictionary<string, BattlePreviewOrderData> All { get; } =
        new Dictionary<string, BattlePreviewOrderData>(
            Cast.Playable.Where(static member => member.IsDrawn).Select(static member => KeyValuePair.Create(Meeting(member), Meet(member)))
        )
        {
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

    /// <summary>Name of the sheet that introduces a fighter.</summary>
    public static string Meeting(CastMember member) => $"meet_{member.Name.ToLowerInvariant()}";

    /// <summary>The fighter speaks, dodges a blow, answers it, and shows the ultimate art.</summary>
    private static BattlePreviewOrderData Meet(CastMember member)
    {
        const int Words = 22000,
            Each = 10;
        var words = Words + member.Id * Each;
        // It ends with the fighter's face.
        return Sheet(
            framesAfter: 84,
            (None, 5, words),
            (OpponentArts_Strike, 1, words + 1),
            (Player_LeftStep, 3, Silence),
            (member.Style is Style.Guard or Style.Strike ? PlayerArts_Strike : PlayerArts_Shot, 11, Silence),
            (PlayerArts_Ultimate, 60, words + 2),
            (End, 0, Silence)
        );
    }

    /// <summary>Each order with the phases until the next one, of which there are four in a second, and the number of what is said meanwhile.</summary>
    private static BattlePreviewOrderData Lesson(params (Action Action, int Phases, int Words)[] orders) => Sheet(130, orders);

    private static BattlePreviewOrderData Sheet(int framesAfter, params (Action Action, int Phases, int Words)[] orders) =>
        new()
        {
            waitFrameTheLastHitAfter = framesAfter,
            useCheat = true,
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
