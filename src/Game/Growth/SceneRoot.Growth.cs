using Vortan.Game.Growth;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Shell;

/// <summary>The ways to whatever makes a fighter stronger.</summary>
public sealed partial class SceneRoot
{
    /// <summary>Goes to a fighter's boards, or says what opens them.</summary>
    /// <param name="boardClass">The newest board when 0.</param>
    public IEnumerator VisitBoards(int fighter, int boardClass = 0)
    {
        if (Player.Tutorial.isGameModeUnlockClear(Unlock.SOUL_BOOST)) yield return Open<SoulBoostBoardScene>(screen => screen.Setting(fighter, boardClass));
        else yield return OpenUnlockDialog(Unlock.SOUL_BOOST);
    }
}
