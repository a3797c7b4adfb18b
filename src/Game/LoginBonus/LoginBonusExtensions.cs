using Vortan.Game.Home;

namespace Vortan.Game.LoginBonus;

/// <summary>What lies between the title and home on the first visit of a day.</summary>
public static class LoginBonusExtensions
{
    extension(SceneRoot root)
    {
        /// <summary>Leads to the next thing that is due: the morning post, news of events, or home.</summary>
        public SceneRequest ChangeNewDayScene(bool isCheckLoginBonus) =>
            isCheckLoginBonus && Player.Login.IsNewDay
                ? root.Open<LoginBonusFlow>(page => page.Setting(isAllreadyCheck: true, isResetting: false))
                : root.ChangeToHomeOrNews();
    }
}
