/*
 * Registers the lesson on blank ribbons for the page that uses them.
 */
using Vortan.Game.Tutorial;

namespace Vortan.Game.Growth;

[Lessons]
internal static class RibbonLessons
{
    private static readonly Lesson blank = new Lesson<MultiZPowerUseSelect>(UserData.TutorialData.TUTORIAL_STEP_TYPE.MULTI_SHARD).Read(
        TutorialFunction.eTutorialCategory.MultiZPower
    );
}
