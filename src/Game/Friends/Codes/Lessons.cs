/*
 * Ties the tutorial step QRCODE_SCAN for QRCodeScanTop to the reading category QRCodeScan, in a
 * class marked with Lessons.
 */
using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Friends;

[Lessons]
internal static class CodeLessons
{
    private static readonly Lesson scan = new Lesson<QRCodeScanTop>(Step.QRCODE_SCAN).Read(Category.QRCodeScan);
}
