/*
 * Sets up a normal battle in which only the intro and the page before the fight are scripted. The
 * steps have named ids in place of counted ones, as the round steps are given no next id and the
 * others must name theirs. Allow is never called, so input is not narrowed as in a lesson.
 */
using System.Collections;
using Vortan.Battle.Btl;
using Vortan.Battle.Flow;

namespace Vortan.Battle.Tutorial;

/// <summary>A whole battle by the usual rules, with a page before it. After a defeat it is fought again, with another page.</summary>
internal sealed class Tutorial3 : TutorialScript
{
    public Tutorial3(BattleManager battle, bool isAgain)
        : base(battle)
    {
        Add(BattleFlow.Preload, new Flow_Preload(BattleFlow.Init));
        Add(BattleFlow.Init, new Flow_Tutorial(this, FlowRole.Init, BattleFlow.Fadein, () => PlayIntro(hasIntroAction: true)));
        Add(BattleFlow.Fadein, new Flow_Fadein(BattleFlow.Start));
        Add(BattleFlow.Start, new Flow_Tutorial(this, FlowRole.Start, BattleFlow.Ready, () => WaitForIntro(prepare: null)));
        Add(BattleFlow.Ready, new Flow_Tutorial(this, FlowRole.Ready, BattleFlow.Fight, () => Ready(isAgain)));
        Add(BattleFlow.Fight, new Flow_Mark(FlowRole.Fight, BattleFlow.Round));
        Add(BattleFlow.Round, new Flow_Round());
        Add(BattleFlow.RoundFinish, new Flow_RoundFinish());
        Add(BattleFlow.RoundReset, new Flow_RoundReset());
        Add(BattleFlow.Finish, new Flow_Finish(BattleFlow.Result));
        Add(BattleFlow.Result, new Flow_Result(BattleFlow.Terminate));
        Add(BattleFlow.Terminate, new Flow_Terminate());
    }

    /// <summary>
    /// Shows page 1500 the first time, or 1501 after an extra second when the battle is fought
    /// again. The HUD appears only once the page is turned; without a display the page ends at once
    /// and only the waits remain.
    /// </summary>
    private IEnumerator Ready(bool isAgain)
    {
        yield return null;
        if (isAgain)
            yield return 1f;
        yield return Page(isAgain ? 1501 : 1500, Center);
        ClearDisplay();
        Display?.SetHudVisibility(true);
        yield return null;
        yield return 1f;
    }
}
