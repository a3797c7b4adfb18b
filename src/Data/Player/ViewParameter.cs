/*
 * Carries a character's state of growth as a value, which need not match any character that the
 * player has, and gets its stats from CharacterParameter.
 */
using BoostInfo = Vortan.Data.Player.UserData.UserUnit.UnitInfo.BoostInfo;

namespace Vortan.Data.Player;

public sealed partial class UserData
{
    public sealed partial class UserUnit
    {
        /// <summary>Any character at any state of growth, as screens hand it on. It shares its boards with whoever made it.</summary>
        public record struct ViewParameter(
            int id,
            int level,
            int rank,
            int plentyRank,
            List<BoostInfo>? boostSkills,
            int attribute_id,
            int rarity,
            int formId,
            bool isTournament
        )
        {
            /// <summary>
            /// Form, attribute, rarity and the tournament flag have no part in the result.
            /// </summary>
            public static CharacterParameter.Param GetCharacterParameter(ViewParameter view) =>
                UserDataRoot.Instance.characterParameter.GetUnitParameter(
                    view.id,
                    view.level,
                    view.rank,
                    view.plentyRank,
                    view.boostSkills
                );

            /// <summary>
            /// Gives the copy a list of its own, so adding or removing boards there leaves the
            /// source alone; null stays null.
            /// </summary>
            public static ViewParameter DeepCopy(ViewParameter org) =>
                org with
                {
                    boostSkills = org.boostSkills == null ? null : [.. org.boostSkills],
                };

            /// <summary>
            /// Changes the struct it is called on: called on a copy, such as a list element, the
            /// change is lost.
            /// </summary>
            public void UpdateFormId(int formId) => this.formId = formId;
        }
    }
}
