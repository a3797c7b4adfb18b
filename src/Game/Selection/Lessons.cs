/*
 * Defines the lesson for BATTLE_MEMBER on this page: it holds only for stage STORY_ID_1_1_4, and
 * without a battle the comparison with null is false.
 */
using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Selection;

public sealed partial class Select6_3
{
    [Lessons]
    private static class Guide
    {
        private static readonly Lesson members = new Lesson<Select6_3>(Step.BATTLE_MEMBER)
            .When(static page => page.battle?.Stage.story_master_id == StoryFunction.STORY_ID_1_1_4)
            .Read(Category.BattleMember);
    }
}
