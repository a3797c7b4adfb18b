/*
 * Decides which game modes are open, which of them still need an introduction or a tutorial, and
 * which flags can be rebuilt from progress. isRequireTutorial takes a mode's master row, compares
 * its condition with ConditionOf, asks IsOpen whether the player meets it, and then looks at the
 * introduction and, for a forced mode change, at IsTutorialComplete. Restoring uses IsOpen too,
 * but with a parameter of its own for stories. It yields a string in which position 3 belongs to
 * game mode 3 and position 0 is '0'.
 */
using Vortan.Data.Rules;
using Vortan.Rules.Master;

namespace Vortan.Data.Player;

public sealed partial class UserData
{
    // Which game modes are open to the player and still have to be introduced.
    public sealed partial class TutorialData
    {
        /// <summary>
        /// The limit is inclusive: with 9 released panels on the first board nothing is explained,
        /// with 10 it is.
        /// </summary>
        private const int PanelsForSoulBoost = 10;

        /// <summary>
        /// The values run from 1 to 18 by position, so a member put in between renumbers those
        /// after it.
        /// </summary>
        public enum FIRST_TUTORIAL_GROUP_TYPE
        {
            FIRST_BATTLE = 1,
            OPENING_MOVIE,
            DEMO1_1S,
            BATTLE1_1,
            DEMO_1_1E,
            STORY1,
            DEMO1_2S,
            BATTLE1_2,
            DEMO1_2E,
            STORY2,
            DEMO1_3S,
            BATTLE1_3,
            DEMO1_3E,
            GASHA,
            PARTY,
            CHARACTER_DETAIL,
            NAME,
            TUTORUAL_END,
        }

        public enum TUTORIAL_STEP_TYPE
        {
            RATING1 = 1,
            RATING2,
            SKIP_TICKET,
            TOP_RANKING,
            FRIEND_BATTLE,
            BATTLE_RESULT_CHALLENGE,
            SOUL_BOOST_TOP,
            /// <summary>
            /// The boost boards ask for SOUL_BOOST_PANEL and SOUL_BOOST_CLASS_UP further down, not
            /// for this step and the next.
            /// </summary>
            SOUL_BOOST_PANEL_OLD,
            SOUL_BOOST_CLASS_UP_OLD,
            TRAINING_TOP,
            TRAINING_CHARASELECT,
            ADVENTURE_TOP,
            ADVENTURE_RESULT,
            BEGGINER_MISSON,
            FLARION_POINT,
            MISSON_COMPLETE,
            EQUIP_CHANGE,
            EQUIP_LIST,
            AVATOR_CUSTOMIZE,
            SHOP,
            ENERGY_TANK,
            PVP_REWARD,
            /// <summary>
            /// The numbers jump from 22 to 25 here; 23 and 24 have no name. The members below count
            /// on from 25, which makes SOUL_BOOST_PANEL 31.
            /// </summary>
            SPECIAL_ARTS = 25,
            TOTAL_RUSH_VIEW,
            TOTAL_RUSH_RESET,
            TOTAL_RUSH_CLEAR,
            EX_SOUL_BOOST,
            COMPOSE_EQUIPMENT,
            SOUL_BOOST_PANEL,
            SOUL_BOOST_CLASS_UP,
            PARTY_TEAMING_PRESET,
            MULTI_SHARD,
            PLENTY,
            PLENTY_AFTER,
            CARGO_SEARCH,
            CARGO_TOP,
            DOP_PART1,
            DOP_PART2,
            DOP_PART3_BEFORE,
            DOP_PART3_AFTER,
            PLAYER_INFO,
            EVENT_STORY_BONUS,
            EVENT_STORY_CHALLENGE,
            QRCODE_SCAN,
            ADVENTURE_SLOT,
            MAIN_STORY_HARD_MODE,
            PVP_BATTLE,
            MULTI_SHARD_USE,
            PVP_RAREMEDAL,
            MISSION_PLAN_BEFORE,
            MISSION_PLAN_AFTER,
            BATTLE_MEMBER,
            LEVEL_SYNC,
            EVENT_STORY_ORIGINAL,
            EVENT_STORY_HOWTOPLAY,
            EVENT_STORY_SPECIAL,
            LEVEL_SYNC_PLAY,
            TUTORIAL_STEP_TYPE_END,
        }

        /// <summary>Game modes.</summary>
        public enum UNLOCK_TYPE
        {
            /// <summary>
            /// The game_mode_id of a master row is cast to this type, so the numbers must keep
            /// matching those rows. A new mode goes right before UNLOCK_TYPE_END, where the range
            /// in ConditionOf takes it in as opened by a story.
            /// </summary>
            DISPATCH = 1,
            TRAINING_NORMAL,
            PVP,
            FRIEND_LIST,
            ARCHIVE,
            OBSOLETE_SOUL_BOOST,
            EQUIP_CHANGE,
            EQUIP_POWER_UP,
            EQUIP_LIST,
            LEGACY_EVENT_STORY,
            TRAINING_EVENT,
            AVATOR_CUSTOMIZE,
            AVATOR_FORMSELECT,
            EQUIP_SYNTHETIC,
            TOTAL_BATTLE,
            PLENTY,
            EQUIP_ARCHIVE,
            SOUL_BOOST,
            DOP,
            CARGO,
            STORY_ARCHIVE,
            EVENT_STORY_BONUS,
            EVENT_STORY_CHALLENGE,
            PVP_BATTLE,
            PVP_RATING_MATCH,
            MISSION_PLAN,
            EVENT_STORY_ORIGINAL,
            EVENT_STORY_SPECIAL,
            UNLOCK_TYPE_END,
        }

        /// <summary>What opens a game mode.</summary>
        public enum UNLOCK_CONDITION
        {
            /// <summary>
            /// Starts at 1, so the 0 that ConditionOf gives for an unknown mode is not a defined
            /// condition.
            /// </summary>
            STORY = 1,
            ZLEVEL,
            CHARA_AWAKEN,
            MISSION,
        }

        /// <summary>What happens when it opens.</summary>
        public enum UNLOCK_ACTION
        {
            /// <summary>
            /// Counts from 0, so a master row asks for a forced mode change with 2.
            /// </summary>
            POPUP_NONE,
            MODECHANGE_NONE,
            MODECHANGE_FORCE,
        }

        /// <summary>
        /// An empty table counts as complete, because no row can fail.
        /// </summary>
        public bool isAllCompleteIntroduction() =>
            Here.Master.game_mode_introduction.data.TrueForAll(row => isCompleteIntroduction(row.game_mode_id));

        /// <summary>
        /// Rows with another action pass unchecked. A forced one passes when its tutorial is done
        /// or when IsTutorialComplete has none for it.
        /// </summary>
        public bool isAllCompleteTutorialInForceChangeGameMode() =>
            Here.Master.game_mode_introduction.data.TrueForAll(row =>
                row.unlock_type != (int)UNLOCK_ACTION.MODECHANGE_FORCE || IsTutorialComplete(row.game_mode_id)
            );

        /// <summary>
        /// The end key is looked up first. While it is missing, the master table is not walked at
        /// all.
        /// </summary>
        public bool isEndGameModeUnlock =>
            Find(GAMEMODE_INTRODUCTION_END_KEY) != null && isAllCompleteIntroduction() && isAllCompleteTutorialInForceChangeGameMode();

        /// <summary>The mode is open, and its introduction or the tutorial that belongs to it has not been shown.</summary>
        public bool isRequireTutorial(int gameModeId)
        {
            if (Here.Master.game_mode_introduction.GetData(gameModeId) is not { } row)
                return false;
            var condition = (UNLOCK_CONDITION)row.unlock_condition;
            // The row and the code must agree on what opens the mode. If the row of CARGO said
            // STORY where ConditionOf says ZLEVEL, the mode would be logged and passed over. A
            // mode that gets another condition in master data therefore needs its own arm in
            // ConditionOf.
            if (condition != ConditionOf((UNLOCK_TYPE)gameModeId))
            {
                Engine.Log.Info(
                    $"UNLOCK_CONDITION({row.unlock_condition})_UNLOCK_TYPE({gameModeId}) predicate was nothing. So returned False"
                );
                return false;
            }
            // Comes before the flags, so a mode that is still closed asks for nothing, whatever
            // has been shown.
            if (!IsOpen(row, row.mode_unlock_param))
                return false;
            if (!isCompleteIntroduction(gameModeId))
                return true;
            // The "or" belongs to the pattern and not to the &&, so the forced change is required
            // for STORY and CHARA_AWAKEN alike. With ZLEVEL or MISSION, a completed introduction
            // is enough.
            var isForced =
                row.unlock_type == (int)UNLOCK_ACTION.MODECHANGE_FORCE
                && condition is UNLOCK_CONDITION.STORY or UNLOCK_CONDITION.CHARA_AWAKEN;
            return isForced && !IsTutorialComplete(gameModeId);
        }

        /// <summary>For rebuilt flags: what the player has reached counts as introduced.</summary>
        public bool isCompleteIntroductionForRestore(int gameModeId) =>
            Here.Master.game_mode_introduction.GetData(gameModeId) is { } row
            && Enum.IsDefined((UNLOCK_CONDITION)row.unlock_condition)
            && (
                isCompleteIntroduction(gameModeId)
                || IsOpen(row, row.unlock_condition == (int)UNLOCK_CONDITION.STORY ? row.restore_param : row.mode_unlock_param)
            );

        /// <summary>The rebuilt flags of all introductions. Game modes are numbered from 1.</summary>
        public string GetRestoredIntroductionValue() =>
            string.Concat(
                Enumerable.Range(0, KVS_ALLOW_LENGTH).Select(mode => mode >= 1 && isCompleteIntroductionForRestore(mode) ? '1' : '0')
            );

        /// <summary>What the boost boards have to explain now, in order.</summary>
        public void RequireTutorialPredicateSoulBoost(
            out List<UNLOCK_TYPE> reserveUnlockList,
            out List<TUTORIAL_STEP_TYPE> reserveTutorialList
        )
        {
            (reserveUnlockList, reserveTutorialList) = ([], []);
            // If the player lacks this character or it has no board, both lists stay empty.
            if (Here.Player.unit.GetUnit(CharacterID.Ondri_01_9000)?.boost is not { Count: > 0 } boards)
                return;
            boards[0].GetReleaseFlagCount(out var released);
            if (released < PanelsForSoulBoost)
                return;
            // The mode and the class-up step need a second board. With 10 released panels and one
            // board, only the panel step can be listed; with two boards, all three entries can.
            var hasNextBoard = boards.Count >= 2;
            if (hasNextBoard && !isGameModeUnlockClear(UNLOCK_TYPE.SOUL_BOOST))
                reserveUnlockList.Add(UNLOCK_TYPE.SOUL_BOOST);
            if (!isStepClear(TUTORIAL_STEP_TYPE.SOUL_BOOST_PANEL))
                reserveTutorialList.Add(TUTORIAL_STEP_TYPE.SOUL_BOOST_PANEL);
            if (hasNextBoard && !isStepClear(TUTORIAL_STEP_TYPE.SOUL_BOOST_CLASS_UP))
                reserveTutorialList.Add(TUTORIAL_STEP_TYPE.SOUL_BOOST_CLASS_UP);
        }

        /// <summary>
        /// Modes with a condition of their own stand before the range that covers the rest. Numbers
        /// outside the range, such as 0 or 29, give 0.
        /// </summary>
        private static UNLOCK_CONDITION ConditionOf(UNLOCK_TYPE gameMode) =>
            gameMode switch
            {
                UNLOCK_TYPE.PLENTY => UNLOCK_CONDITION.CHARA_AWAKEN,
                UNLOCK_TYPE.CARGO => UNLOCK_CONDITION.ZLEVEL,
                UNLOCK_TYPE.MISSION_PLAN => UNLOCK_CONDITION.MISSION,
                >= UNLOCK_TYPE.DISPATCH and < UNLOCK_TYPE.UNLOCK_TYPE_END => UNLOCK_CONDITION.STORY,
                _ => 0,
            };

        /// <summary>
        /// The meaning of param depends on the condition: the story that must be cleared, the
        /// lowest ZLevel that suffices, or the mission set that must be gone along with the
        /// beginner missions. CHARA_AWAKEN ignores it and needs one fitting unit. A story without a
        /// status keeps the mode closed, as does an unknown condition.
        /// </summary>
        private static bool IsOpen(game_mode_introduction.Data row, int param) =>
            (UNLOCK_CONDITION)row.unlock_condition switch
            {
                UNLOCK_CONDITION.STORY => Here.Player.Story.GetStatusData(param) is { IsClear: true },
                UNLOCK_CONDITION.ZLEVEL => NoMissions.Current.ZLevel >= param,
                UNLOCK_CONDITION.CHARA_AWAKEN => Here.Player.unit.unitInfo.Any(static unit =>
                    PlentyFunction.IsPlentySettingChara(unit.id) && PlentyFunction.IsAvailablePlentyRank(unit)
                ),
                UNLOCK_CONDITION.MISSION => !NoMissions.Current.HasBeginnerMissions && !NoMissions.Current.HasMissionSet(param),
                _ => false,
            };

        /// <summary>
        /// Modes without an arm have no tutorial to wait for and count as complete, so for them
        /// isRequireTutorial ends with the introduction. An arm added here also holds back
        /// isEndGameModeUnlock if the mode's row forces the change.
        /// </summary>
        private bool IsTutorialComplete(int gameModeId) =>
            (UNLOCK_TYPE)gameModeId switch
            {
                UNLOCK_TYPE.DISPATCH => isStepClear(TUTORIAL_STEP_TYPE.ADVENTURE_TOP),
                UNLOCK_TYPE.TRAINING_NORMAL => isStepClear(TUTORIAL_STEP_TYPE.TRAINING_TOP),
                UNLOCK_TYPE.PLENTY => isStepClear(TUTORIAL_STEP_TYPE.PLENTY),
                UNLOCK_TYPE.SOUL_BOOST => isStepClear(TUTORIAL_STEP_TYPE.SOUL_BOOST_CLASS_UP),
                _ => true,
            };
    }
}
