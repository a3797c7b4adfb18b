using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Unit = Vortan.Data.Player.UserData.UserUnit.UnitInfo;

namespace Vortan.Game.Fighters;

/// <summary>The ways to a fighter from everywhere.</summary>
public static class FightersExtensions
{
    extension(SceneRoot root)
    {
        /// <summary>Shows a fighter over the present screen.</summary>
        /// <param name="face">The tab that opens first.</param>
        /// <param name="isTournament">At first as strong as the cup makes the fighter.</param>
        public SceneRequest OpenDetailedScene(int characterId, Action? closeFinish = null, int face = 0, bool isTournament = false) =>
            root.Over<CharacterDetailed>(page => page.Setting(characterId, face, isTournament: isTournament), onFinish: closeFinish);

        /// <summary>Shows a fighter of any team: <c>Root.OpenFighter(new CharacterMasterProxy(id, level, rank, plentyRank, boards));</c></summary>
        /// <param name="heroForm">The hero's form.</param>
        /// <param name="isEstimate">The boards are estimated from the level.</param>
        /// <param name="own">The player's own fighter, whose growth is shown as well.</param>
        /// <param name="isFormFirst">Opens on the form's values.</param>
        /// <param name="cup">Offers the strength that the fighter has at the cup; true shows it first.</param>
        /// <param name="hero">How another player has dressed the hero.</param>
        public SceneRequest OpenFighter(
            CharacterMasterProxy fighter,
            int heroForm = 0,
            bool isEstimate = false,
            Unit? own = null,
            bool isFormFirst = false,
            bool? cup = null,
            AvatarChoice? hero = null
        ) => root.Open<CharacterDetailPopup>(dialog => dialog.Setting(fighter, heroForm, isEstimate, own, isFormFirst, cup, hero));

        /// <summary>Asks before the highest values are shown, because these aren't a real fighter's numbers.</summary>
        internal Question AskForGrown(int fighter) =>
            root.Confirm(PlentyFunction.IsPlentySettingChara(fighter) ? Texts.Cha.HighestWithAwakening : Texts.Cha.HighestValues);
    }
}

public static class ExplainedFighters
{
    /// <summary>A touch on the icon tells about this fighter of the computer.</summary>
    public static FrameIcon Explains(this FrameIcon icon, NpcTable table, int npc, int form = 0)
    {
        icon.Explain = () => SceneRoot.Instance.OpenFighter(new CharacterMasterProxy(table, npc, form));
        return icon;
    }
}
