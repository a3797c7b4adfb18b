/*
 * Keeps the player's options for sound, screen and the rest as one section of the local save. The
 * values are public fields of three small objects, Sound, Screen and Other, which Common creates
 * with their defaults and hands out through properties that can't be assigned. Each Update method
 * passes a reference to one field, with the new value, to Set from LocalSaveBase. Code that
 * assigns a field directly goes past Set, so changes belong in the Update methods.
 */
using Vortan.Core;

namespace Vortan.Data.Save;

/// <summary>
/// Numbered by position, so MaxHight is 0 and Low is 3. A new member in the middle would renumber
/// those after it and change the meaning of a value kept as a number.
/// </summary>
public enum ScreenQuarity
{
    MaxHight,
    High,
    Middle,
    Low,
}

/// <summary>
/// Low is 0, which is also what powerSaving_ starts with, as that field has no initial value of its
/// own.
/// </summary>
public enum PowerSaving
{
    Low,
    High,
}

public sealed partial class LocalSaveData
{
    /// <summary>What the player chose in the options.</summary>
    public sealed class Common : LocalSaveBase
    {
        public sealed class Sound
        {
            public bool isSilence_;
            public int bgmVolume_ = 2,
                seVolume_ = 2,
                voiceVolume_ = 2,
                environmentalSoundVolume_ = 2;
            public bool playPvpMessageVoice_ = true;
        }

        public sealed class Screen
        {
            /// <summary>
            /// Needs its initial value: without it the field would start at 0, which is MaxHight.
            /// </summary>
            public ScreenQuarity drawQuarity_ = ScreenQuarity.Middle;
            public int charaIllustQuarity_;
            public PowerSaving powerSaving_;
            public bool isTapEffectView_ = true;
        }

        public sealed class Other
        {
            public enum SelectFormOnHomeType
            {
                BEFORE_FORM_CHANGED,
                AFTER_FORM_CHANGED,
                BOTH_FORM,
            }

            /// <summary>
            /// Text and voices have a language each, and changing one leaves the other as it is.
            /// </summary>
            public LanguageKind viewLanguage_ = LanguageKind.Japanese,
                voiceLanguage_ = LanguageKind.Japanese;
            public bool isEventNotice_ = true,
                isStaminaNotice_ = true,
                isTrainingNotice_ = true,
                isDispatchNotice_ = true,
                isRoboRewardNotice_ = true,
                isPvpMessageNotice_ = true;
            public bool enabledTitleBonus_ = true;
            public bool isStoryBattleAuto;
            public bool isSuperFlagmentWarning = true;
            /// <summary>
            /// Set explicitly, because the enum's zero is BEFORE_FORM_CHANGED.
            /// </summary>
            public SelectFormOnHomeType selectFormOnHome = SelectFormOnHomeType.BOTH_FORM;

            /// <summary>When the player last looked who can grow; Unix time in milliseconds.</summary>
            public long lastAddNewPlentyChara;
        }

        private Sound sound_ = new();
        private Screen screen_ = new();
        private Other other_ = new();

        /// <summary>
        /// Sound, Screen and Other are classes, so a caller gets the live object and sees later
        /// updates through it. As structs they would be handed out as copies.
        /// </summary>
        public Sound sound => sound_;
        public Screen screen => screen_;
        public Other other => other_;

        public void UpdateIsSilence(bool isSilence) => Set(ref sound_.isSilence_, isSilence);

        public void UpdateBgmVolume(int volume) => Set(ref sound_.bgmVolume_, volume);

        public void UpdateSeVolume(int volume) => Set(ref sound_.seVolume_, volume);

        public void UpdateVoiceVolume(int volume) => Set(ref sound_.voiceVolume_, volume);

        public void UpdateEnvironmentalSoundVolume(int volume) => Set(ref sound_.environmentalSoundVolume_, volume);

        public void UpdatePlayPvpMessageVoice(bool isOn) => Set(ref sound_.playPvpMessageVoice_, isOn);

        public void UpdateDrawQuality(ScreenQuarity quality) => Set(ref screen_.drawQuarity_, quality);

        public void UpdateCharaIllustQuality(int quality) => Set(ref screen_.charaIllustQuarity_, quality);

        public void UpdatePowerSaving(PowerSaving saving) => Set(ref screen_.powerSaving_, saving);

        public void UpdateIsTapEffectView(bool isView) => Set(ref screen_.isTapEffectView_, isView);

        public void UpdateViewLanguage(LanguageKind language) => Set(ref other_.viewLanguage_, language);

        public void UpdateVoiceLanguage(LanguageKind language) => Set(ref other_.voiceLanguage_, language);

        public void UpdateIsEventNotice(bool isOn) => Set(ref other_.isEventNotice_, isOn);

        public void UpdateIsStaminaNotice(bool isOn) => Set(ref other_.isStaminaNotice_, isOn);

        public void UpdateIsTrainingNotice(bool isOn) => Set(ref other_.isTrainingNotice_, isOn);

        public void UpdateIsDispatchNotice(bool isOn) => Set(ref other_.isDispatchNotice_, isOn);

        public void UpdateIsRoboRewardNotice(bool isOn) => Set(ref other_.isRoboRewardNotice_, isOn);

        public void UpdateIsPvpMessageNotice(bool isOn) => Set(ref other_.isPvpMessageNotice_, isOn);

        public void UpdateEnabledTitleBonus(bool isEnabled) => Set(ref other_.enabledTitleBonus_, isEnabled);

        public void UpdateStoryBattleAuto(bool isAuto) => Set(ref other_.isStoryBattleAuto, isAuto);

        public void UpdateSuperFlagment(bool isWarning) => Set(ref other_.isSuperFlagmentWarning, isWarning);

        public void UpdateSelectFormOnHome(Other.SelectFormOnHomeType type) => Set(ref other_.selectFormOnHome, type);

        /// <summary>
        /// Takes a date but stores a number, unlike the other Update methods: one minute after the
        /// Unix epoch becomes 60000.
        /// </summary>
        public void UpdateLastAddNewPlentyChara(DateTime date) => Set(ref other_.lastAddNewPlentyChara, TimeFunction.ToUnixTime(date));
    }
}
