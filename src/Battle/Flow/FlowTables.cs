/*
 * Builds the table of states that FlowManager leads a battle through. Of picks a table by mode
 * and, for tutorials and demos, by modeParam; the tutorial classes supply their own. The
 * BattleFlow given to a state's constructor names its successor, so the course is read by
 * following these links, starting at Preload. The order of entries matters as well:
 * FlowManager.TransitionByRole takes the first entry with the wanted role. A link to a state that
 * its table lacks ends the battle without an error.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Tutorial;
using Flows = System.Collections.Generic.OrderedDictionary<Vortan.Battle.Flow.BattleFlow, Vortan.Battle.Flow.FlowBase>;

namespace Vortan.Battle.Flow;

/// <summary>The course of each mode. Modes differ in their tables and data, not in code.</summary>
internal static class FlowTables
{
    /// <summary>
    /// Makes new state objects on each call, which matters because states such as Flow_Demo0_Base
    /// keep data between their start and end. In Tutorial, a modeParam outside 0 to 2 leads to
    /// Tutorial3: 3 is the first attempt, 4 and above count as another one. In Demo, 0 stages the
    /// change of fighters, 1 plays a fixed film, and other values play the intro scene of the spec.
    /// A mode without a course throws here, before a FlowManager can be given a table.
    /// </summary>
    public static IReadOnlyDictionary<BattleFlow, FlowBase> Of(BattleManager battle, BattleSetting setting) =>
        setting.mode switch
        {
            Mode.Story or Mode.Online or Mode.Ranker or Mode.Boss or Mode.TotalBattle or Mode.Dop or Mode.DopStory or Mode.BattlePreview =>
                Normal(setting.spec),
            Mode.Trial => Trial(),
            Mode.Tutorial => setting.spec.modeParam switch
            {
                0 => new Tutorial0(battle).Flows,
                1 => new Tutorial1(battle).Flows,
                2 => new Tutorial2(battle).Flows,
                var attempt => new Tutorial3(battle, isAgain: attempt > 3).Flows,
            },
            Mode.DopTutorial => setting.spec.modeParam switch
            {
                0 => new DopTutorial0(battle).Flows,
                1 => new DopTutorial1(battle).Flows,
                _ => new DopTutorial2(battle).Flows,
            },
            Mode.ArtsPreview => ArtsPreview(),
            Mode.Demo => setting.spec.modeParam switch
            {
                0 => ChangeAndFormChange(setting.spec),
                1 => InOtherForm(setting.spec, film: 501),
                _ => InOtherForm(setting.spec, setting.spec.introDemoId),
            },
            _ => throw new NotSupportedException($"There is no course for battles of mode {setting.mode} yet."),
        };

    /// <summary>
    /// The beginning built here is the one that passes through Restore; the demos, the preview and
    /// the trial link Start past it. The boss flag swaps only the object under IntroAction. Both
    /// variants lead to IntroDemo, so the rest of the course doesn't depend on the choice.
    /// </summary>
    private static Flows Normal(Spec spec) =>
        WithFight(
            spec,
            new()
            {
                [BattleFlow.Preload] = new Flow_Preload(BattleFlow.Init),
                [BattleFlow.Init] = new Flow_Init(BattleFlow.Start),
                [BattleFlow.Start] = new Flow_Mark(FlowRole.Start, BattleFlow.Restore),
                [BattleFlow.Restore] = new Flow_Restore(BattleFlow.Fadein),
                [BattleFlow.Fadein] = new Flow_Fadein(BattleFlow.IntroAction),
                [BattleFlow.IntroAction] = spec.directionFlag.HasFlag(DirectionFlag.Play_BossIntroAction)
                    ? new Flow_BossIntroAction(BattleFlow.IntroDemo)
                    : new Flow_IntroAction(BattleFlow.IntroDemo),
                [BattleFlow.IntroDemo] = new Flow_StoryDemo(spec.introDemoId, BattleFlow.Ready),
                [BattleFlow.Ready] = new Flow_Ready(BattleFlow.Fight),
            }
        );

    /// <summary>The hero replaces another fighter, or takes another form. A story scene follows each.</summary>
    private static Flows ChangeAndFormChange(Spec spec) =>
        WithFight(
            spec,
            new()
            {
                [BattleFlow.Preload] = new Flow_Demo0_Preload(BattleFlow.Init),
                [BattleFlow.Init] = new Flow_Init(BattleFlow.Start),
                [BattleFlow.Start] = new Flow_Mark(FlowRole.Start, BattleFlow.Fadein),
                [BattleFlow.Fadein] = new Flow_Fadein(BattleFlow.IntroAction),
                [BattleFlow.IntroAction] = new Flow_IntroAction(BattleFlow.DemoStep1),
                [BattleFlow.DemoStep1] = new Flow_Demo0_Change(BattleFlow.DemoStep2),
                [BattleFlow.DemoStep2] = new Flow_StoryDemo(401, BattleFlow.DemoStep3, isAmidFight: true),
                [BattleFlow.DemoStep3] = new Flow_Demo0_FormChange(BattleFlow.IntroDemo),
                [BattleFlow.IntroDemo] = new Flow_StoryDemo(402, BattleFlow.Ready, isAmidFight: true),
                [BattleFlow.Ready] = new Flow_Ready(BattleFlow.Fight),
            }
        );

    /// <summary>
    /// DemoStep1 stands between Start and Fadein so that the form has already changed when the
    /// picture appears. The other demo steps aren't needed, and the film takes the place of the
    /// intro scene. The caller chooses the film, as only some demos take it from the spec.
    /// </summary>
    private static Flows InOtherForm(Spec spec, int film) =>
        WithFight(
            spec,
            new()
            {
                [BattleFlow.Preload] = new Flow_Demo0_Preload(BattleFlow.Init),
                [BattleFlow.Init] = new Flow_Init(BattleFlow.Start),
                [BattleFlow.Start] = new Flow_Mark(FlowRole.Start, BattleFlow.DemoStep1),
                [BattleFlow.DemoStep1] = new Flow_Demo1_PreFormChange(BattleFlow.Fadein),
                [BattleFlow.Fadein] = new Flow_Fadein(BattleFlow.IntroAction),
                [BattleFlow.IntroAction] = new Flow_IntroAction(BattleFlow.IntroDemo),
                [BattleFlow.IntroDemo] = new Flow_StoryDemo(film, BattleFlow.Ready),
                [BattleFlow.Ready] = new Flow_Ready(BattleFlow.Fight),
            }
        );

    /// <summary>However it begins, it is fought and ends like all others.</summary>
    private static Flows WithFight(Spec spec, Flows beginning)
    {
        // Add throws on a key that is already there, so a beginning must stop at Ready and leave
        // Fight and all later states to this method. Its last state has to name Fight as
        // successor, or the shared part is never entered by itself.
        beginning.Add(BattleFlow.Fight, new Flow_Mark(FlowRole.Fight, BattleFlow.Round));
        // The three round states are given no successor by the table, unlike those around them.
        // Where a round leads is up to the states themselves or to an explicit transition.
        beginning.Add(BattleFlow.Round, new Flow_Round());
        beginning.Add(BattleFlow.RoundFinish, new Flow_RoundFinish());
        beginning.Add(BattleFlow.RoundReset, new Flow_RoundReset());
        // From here the course is fixed again: Finish, OutroDemo, Result, Terminate. The outro
        // scene is the only part of this tail that depends on the spec.
        beginning.Add(BattleFlow.Finish, new Flow_Finish(BattleFlow.OutroDemo));
        beginning.Add(BattleFlow.OutroDemo, new Flow_StoryDemo(spec.outroDemoId, BattleFlow.Result));
        beginning.Add(BattleFlow.Result, new Flow_Result(BattleFlow.Terminate));
        beginning.Add(BattleFlow.Terminate, new Flow_Terminate());
        // No link in this method leads to Reset. The entry is still needed for a direct transition
        // to it, which would otherwise set HasEnded instead of entering the state.
        beginning.Add(BattleFlow.Reset, new Flow_Reset());
        return beginning;
    }

    /// <summary>
    /// Goes from Fadein straight to Round, where a state of its own runs in place of Flow_Round,
    /// and from Finish straight to Terminate. As Ready, Fight and Result are left out, code shared
    /// with other modes must not send this battle there: that would end it.
    /// </summary>
    private static Flows ArtsPreview() =>
        new()
        {
            [BattleFlow.Preload] = new Flow_Preload(BattleFlow.Init),
            [BattleFlow.Init] = new Flow_Init(BattleFlow.Start),
            [BattleFlow.Start] = new Flow_Mark(FlowRole.Start, BattleFlow.Fadein),
            [BattleFlow.Fadein] = new Flow_Fadein(BattleFlow.Round),
            [BattleFlow.Round] = new Flow_ArtsPreview(),
            [BattleFlow.RoundFinish] = new Flow_RoundFinish(),
            [BattleFlow.RoundReset] = new Flow_RoundReset(),
            [BattleFlow.Finish] = new Flow_Finish(BattleFlow.Terminate),
            [BattleFlow.Terminate] = new Flow_Terminate(),
        };

    /// <summary>
    /// Written out in full instead of using WithFight, because Finish leads to Result without an
    /// outro scene and there is no Reset. Init has a variant for this mode, and Fadein leads to
    /// Ready without any intro.
    /// </summary>
    private static Flows Trial() =>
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
