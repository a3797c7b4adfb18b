/*
 * Declares one lesson, which ties the PLAYER_INFO step to the PlayerInfo page and two tutorial
 * categories to read.
 */
using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Profile;

[Lessons]
internal static class ProfileLessons
{
    private static readonly Lesson profile = new Lesson<PlayerInfo>(Step.PLAYER_INFO).Read(Category.PlayerStatus, Category.PlayerTitle);
}
