/*
 * Copies a stage's own rules from the master tables into a battle setting: time limit, arena,
 * goal, scenes, music and the opponents' plan and entrance. StoryBattle.SettingOf calls it once
 * teams and mode are set, which it needs, because it writes into enemyTeam and reads mode.
 * StoryBattle.Resume may take the scenes out again afterwards.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;

namespace Vortan.Game.Stories;

/// <summary>What a stage itself decides about its battle. Who fights stands in <see cref="StoryBattle"/>.</summary>
public static class StoryBattleSetting
{
    extension(StoryFunction)
    {
        public static void ApplyStoryBattleSetting(int storyId, BattleSetting battleSetting)
        {
            // Written before the check, so a setting carries its stage even when battle_type is 0
            // and nothing else is applied.
            battleSetting.spec.storyId = storyId;
            if (Master.story_master.GetData(storyId) is not { battle_type: not 0 } stage)
                return;
            battleSetting.spec.timeLimit = stage.battle_limit_time;
            battleSetting.stage = new StageSetting(stage.battle_stage_id, isReverse: false);
            battleSetting.hasIntroAction = true;
            battleSetting.winLossCondition = ConditionOf(stage);
            (battleSetting.spec.introDemoId, battleSetting.spec.outroDemoId) = (
                stage.story_battle_start_demo_id,
                stage.story_battle_end_demo_id
            );
            // Some abilities count in a single event.
            if (StoryFunction.Mine.GetNumber(storyId) is { storyType: StoryType.Event } number)
                battleSetting.spec.storyEventGroupId = number.partId;
            // Without an opponents' party, the time limit, arena, goal and scenes set above still
            // hold; plan, music and entrance stay as they were.
            if (Master.story_party.GetData(stage.enemy_story_party_id) is not { } party)
                return;
            battleSetting.enemyTeam.aiDataAssetName = party.story_party_ai_asset_name;
            battleSetting.bgmCueSheetName = party.battle_bgm_asset_name;
            // Beside a partner every opponent has an entrance.
            if (battleSetting.mode == Mode.DopStory && party.boss_intro_asset_name is "" or "null")
                battleSetting.SetBossIntro(1, BossIntros.OfTandem, party.boss_intro_voice_cuesheet);
            else
                battleSetting.SetBossIntro(party.use_boss_intro, party.boss_intro_asset_name, party.boss_intro_voice_cuesheet);
        }
    }

    /// <summary>
    /// Weaken names its opponent by a story_character_master id, which is turned into the base
    /// character, or -1 when there is no such row. Goals not listed fall to the last arm,
    /// FightToTheEnd among them, whose outcome StoryBattle.Decide later counts as a win.
    /// </summary>
    private static SWinLossCondition ConditionOf(story_master.Data stage) =>
        (StageGoal)stage.story_clear1_id switch
        {
            StageGoal.HoldOut => new(SWinLossCondition.Conditions.Survival, stage.story_clear1_param1),
            StageGoal.OnlyHoldOut => new(SWinLossCondition.Conditions.SurvivalOpponentImmortal, stage.story_clear1_param1),
            StageGoal.Weaken => new(
                SWinLossCondition.Conditions.Sharpen,
                Master.story_character_master.GetData(stage.story_clear1_param1)?.base_character_id ?? -1,
                stage.story_clear1_param2
            ),
            // All opponents must be beaten, so time-up isn't a win.
            _ => SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.ForceLose),
        };
}
