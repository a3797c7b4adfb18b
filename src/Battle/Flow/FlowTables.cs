using Vortan.Battle.Btl;
using Vortan.Battle.Setting;

namespace Vortan.Battle.Flow;

/// <summary>The course of each mode. Modes differ in their tables and data, not in code.</summary>
internal static class FlowTables
{
    public static IReadOnlyDictionary<BattleFlow, FlowBase> Of(BattleSetting setting) =>
        setting.mode switch
        {
            Mode.Story or Mode.Online or Mode.Ranker or Mode.Boss or Mode.TotalBattle or Mode.Dop or Mode.DopStory or Mode.BattlePreview =>
                Normal(),
            Mode.Trial => Trial(),
            Mode.ArtsPreview => ArtsPreview(),
            _ => throw new NotSupportedException($"There is no course for battles of mode {setting.mode} yet."),
        };

    private static OrderedDictionary<BattleFlow, FlowBase> Normal() =>
        new()
        {
            [BattleFlow.Preload] = new Flow_Preload(BattleFlow.Init),
            [BattleFlow.Init] = new Flow_Init(BattleFlow.Start),
            [BattleFlow.Start] = new Flow_Mark(FlowRole.Start, BattleFlow.Restore),
            [BattleFlow.Restore] = new Flow_Restore(BattleFlow.Fadein),
            [BattleFlow.Fadein] = new Flow_Fadein(BattleFlow.IntroAction),
            [BattleFlow.IntroAction] = new Flow_Show(BattleFlow.IntroAction, BattleFlow.IntroDemo),
            [BattleFlow.IntroDemo] = new Flow_Show(BattleFlow.IntroDemo, BattleFlow.Ready),
            [BattleFlow.Ready] = new Flow_Ready(BattleFlow.Fight),
            [BattleFlow.Fight] = new Flow_Mark(FlowRole.Fight, BattleFlow.Round),
            [BattleFlow.Round] = new Flow_Round(),
            [BattleFlow.RoundFinish] = new Flow_RoundFinish(),
            [BattleFlow.RoundReset] = new Flow_RoundReset(),
            [BattleFlow.Finish] = new Flow_Finish(BattleFlow.OutroDemo),
            [BattleFlow.OutroDemo] = new Flow_Show(BattleFlow.OutroDemo, BattleFlow.Result),
            [BattleFlow.Result] = new Flow_Result(BattleFlow.Terminate),
            [BattleFlow.Terminate] = new Flow_Terminate(),
            [BattleFlow.Reset] = new Flow_Reset(BattleFlow.Fight),
        };

    private static OrderedDictionary<BattleFlow, FlowBase> ArtsPreview() =>
        new()
        {
            [BattleFlow.Preload] = new Flow_Preload(BattleFlow.Init),
            [BattleFlow.Init] = new Flow_Init(BattleFlow.Start),
            [BattleFlow.Start] = new Flow_Mark(FlowRole.Start, BattleFlow.Fadein),
            [BattleFlow.Fadein] = new Flow_Fadein(BattleFlow.Round),
            [BattleFlow.Round] = new Flow_ArtsPreview(),
            [BattleFlow.Terminate] = new Flow_Terminate(),
        };

    private static OrderedDictionary<BattleFlow, FlowBase> Trial() =>
        new()
        {
            [BattleFlow.Preload] = new Flow_Preload(BattleFlow.Init),
            [BattleFlow.Init] = new Flow_InitTrial(BattleFlow.Start),
            [BattleFlow.Start] = new Flow_Mark(FlowRole.Start, BattleFlow.Fadein),
            [BattleFlow.Fadein] = new Flow_Fadein(BattleFlow.Ready),
            [BattleFlow.Ready] = new Flow_Ready(BattleFlow.Fight),
            [BattleFlow.Fight] = new Flow_Mark(FlowRole.Fight, BattleFlow.Round),
            [BattleFlow.Round] = new Flow_Round(),
            [BattleFlow.RoundFinish] = new Flow_RoundFinish(),
            [BattleFlow.RoundReset] = new Flow_RoundReset(),
            [BattleFlow.Finish] = new Flow_Finish(BattleFlow.Result),
            [BattleFlow.Result] = new Flow_Result(BattleFlow.Terminate),
            [BattleFlow.Terminate] = new Flow_Terminate(),
        };
}
