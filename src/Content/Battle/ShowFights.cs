using Vortan.Battle.Setting;
using Vortan.Content.World;
using static Vortan.Battle.Setting.BattlePreviewOrderData.Action;
using Action = Vortan.Battle.Setting.BattlePreviewOrderData.Action;

namespace Vortan.Content.Battle;

/// <summary>Short fights that introduce a fighter, with the ultimate art at the end.</summary>
internal static class ShowFights
{
    public static IReadOnlyDictionary<string, BattlePreviewOrderData> All { get; } =
        new Dictionary<string, BattlePreviewOrderData>(
            Cast.Playable.Where(static member => member.IsDrawn).Select(static member => KeyValuePair.Create(Meeting(member), Meet(member)))
        );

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
