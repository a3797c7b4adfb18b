/*
 * Binds switches and sliders to the saved settings and lets the player choose language, picture
 * quality and home form through dialogs. BeforeLoad calls ShowSaved, which puts the saved values
 * into the controls and hooks each one up through a Bind overload. From then on a change is
 * stored, applied by General.SetupOption and, for some controls, followed by a sample sound or a
 * renewed notice. The buttons run routines that ask first and store afterwards; a change of
 * quality or language also writes the save and goes back to the title. IsPictureOnly must be set
 * before BeforeLoad, because ShowSaved reads it there.
 */
using Vortan.Api;
using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;
using Vortan.Data.Save;
using Vortan.Game.Downloads;
using Vortan.Game.Items;
using QualityKind = Vortan.Assets.Bundles.AssetBundleManagerVortan.QualityKind;
using SelectFormOnHomeType = Vortan.Data.Save.LocalSaveData.Common.Other.SelectFormOnHomeType;

namespace Vortan.Game.Menus;

/// <summary>Sound, picture and everything else that the player may set. All of it works at once.</summary>
public sealed partial class OptionScene(PageFrame frame) : OverPage(frame)
{
    public required TabButtonGroup categoryButton { get; init; }
    public required CanvasGroup[] panels { get; init; }
    public required CheckBoxExpansion soundToggle { get; init; }
    public required Slider bgmSlider { get; init; }
    public required Slider seSlider { get; init; }
    public required Slider voiceSlider { get; init; }
    public required Slider environmentalSoundSlider { get; init; }
    public required CheckBoxExpansion pvpMessageToggle { get; init; }
    public required Slider drawQualitySlider { get; init; }
    public required CheckBoxExpansion powerSaveToggle { get; init; }
    public required CheckBoxExpansion tapEffectToggle { get; init; }
    public required ButtonExpansion charaIllustQualityButton { get; init; }
    public required Text charaIllustQualityText { get; init; }
    public required ButtonExpansion bulkDownloadButton { get; init; }
    public required ButtonExpansion languageButton { get; init; }
    public required Text viewLanguageText { get; init; }
    /// <summary>
    /// May be null, in which case Show leaves out the voice language.
    /// </summary>
    public required Text? voiceLanguageText { get; init; }
    public required CheckBoxExpansion pushNoticeEventToggle { get; init; }
    public required CheckBoxExpansion pushNoticeStaminaToggle { get; init; }
    public required CheckBoxExpansion pushNoticeTrainingToggle { get; init; }
    public required CheckBoxExpansion pushNoticeDispatchToggle { get; init; }
    public required CheckBoxExpansion pushNoticeRoboRewardToggle { get; init; }
    public required ButtonExpansion formSettingButton { get; init; }
    public required Text formSettingText { get; init; }
    public required CheckBoxExpansion noticePvpMessageToggle { get; init; }
    public required CheckBoxExpansion superFlagmentWarningToggle { get; init; }

    /// <summary>Visitors of an event have no business with the rest.</summary>
    public bool IsPictureOnly { get; set; }

    /// <summary>
    /// VoiceCue is the system voice that the voice slider plays as its sample. Picture is an index
    /// into panels, so it must follow if the panels change their order.
    /// </summary>
    private const int VoiceCue = 100,
        Picture = 1;
    private const string Wind = "amb_isle_day";
    /// <summary>
    /// Counted from the start of the sound or, if it is already playing, from the last move of the
    /// slider.
    /// </summary>
    private const float WindSeconds = 4;

    /// <summary>
    /// The running sample of the wind. It is kept so that the next move of the slider can stop its
    /// countdown and begin another.
    /// </summary>
    private Routine? blowing;
    /// <summary>
    /// The handle that PlaySound returned last, or -1 before the first sample. It outlives the
    /// routine, so a new routine can tell that the old sound still plays.
    /// </summary>
    private int wind = -1;

    private SoundPlayer Samples => GetOrAdd<SoundPlayer>();

    public override void BeforeLoad(Action loadEvent)
    {
        ShowSaved();
        base.BeforeLoad(loadEvent);
    }

    private void ShowSaved()
    {
        var (sound, screen, other) = (Saved.common.sound, Saved.common.screen, Saved.common.other);
        categoryButton.SetOnTabChangeEvent(SetupView);
        // Without the tabs nobody can leave the one panel chosen in the next line.
        categoryButton.Owner.Active = !IsPictureOnly;
        SetupView(IsPictureOnly ? Picture : 0);
        // Hides what surrounds the button too, so the button must have a parent here.
        bulkDownloadButton.Owner.Parent!.Active = !IsPictureOnly;
        Arrange();

        // The save keeps silence while the switch shows sound, so the value is turned round both
        // ways: isSilence_ true shows as off, and switching on stores false.
        Bind(soundToggle, !sound.isSilence_, isOn => Saved.common.UpdateIsSilence(!isOn));
        Bind(bgmSlider, sound.bgmVolume_, Saved.common.UpdateBgmVolume);
        // The sample comes after the new volume has been stored and applied, so the player hears
        // the level just chosen.
        Bind(seSlider, sound.seVolume_, Saved.common.UpdateSeVolume, () => General.Sounds.Play(SystemCue.sys_tap_s));
        Bind(voiceSlider, sound.voiceVolume_, Saved.common.UpdateVoiceVolume, () => General.Sounds.PlaySystemVoice(VoiceCue));
        Bind(
            environmentalSoundSlider,
            sound.environmentalSoundVolume_,
            Saved.common.UpdateEnvironmentalSoundVolume,
            () =>
            {
                // Ends the earlier countdown, which would otherwise fade the wind while the slider
                // still moves.
                Stop(blowing);
                blowing = Run(LetWindBlow());
            }
        );
        Bind(pvpMessageToggle, sound.playPvpMessageVoice_, Saved.common.UpdatePlayPvpMessageVoice);

        // The slider runs against the enum: position 0 is Low, and position 2 is the value two
        // below Low. Subtracting from Low again on the way back gives the same quality, so both
        // lines must change together.
        Bind(
            drawQualitySlider,
            (int)ScreenQuarity.Low - (int)screen.drawQuarity_,
            position => Saved.common.UpdateDrawQuality(ScreenQuarity.Low - position)
        );
        // Anything but Low shows as off, and High is written only once the player moves the
        // switch.
        Bind(
            powerSaveToggle,
            screen.powerSaving_ == PowerSaving.Low,
            isOn => Saved.common.UpdatePowerSaving(isOn ? PowerSaving.Low : PowerSaving.High)
        );
        Bind(tapEffectToggle, screen.isTapEffectView_, Saved.common.UpdateIsTapEffectView);

        Bind(pushNoticeEventToggle, other.isEventNotice_, Saved.common.UpdateIsEventNotice);
        // The last argument runs after the new value is stored, so the notices are worked out from
        // the new setting.
        Bind(pushNoticeStaminaToggle, other.isStaminaNotice_, Saved.common.UpdateIsStaminaNotice, StaminaNotice.NotifyStaminaIfNeeded);
        Bind(pushNoticeTrainingToggle, other.isTrainingNotice_, Saved.common.UpdateIsTrainingNotice, DayNotices.Renew);
        Bind(pushNoticeDispatchToggle, other.isDispatchNotice_, Saved.common.UpdateIsDispatchNotice, DayNotices.Renew);
        Bind(pushNoticeRoboRewardToggle, other.isRoboRewardNotice_, Saved.common.UpdateIsRoboRewardNotice, DayNotices.Renew);
        Bind(noticePvpMessageToggle, other.isPvpMessageNotice_, Saved.common.UpdateIsPvpMessageNotice);
        Bind(superFlagmentWarningToggle, other.isSuperFlagmentWarning, Saved.common.UpdateSuperFlagment);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        languageButton.onClick += () => Run(ChangeLanguage());
        charaIllustQualityButton.onClick += () => Run(ChangeQuality());
        formSettingButton.onClick += () => Run(ChooseForm());
        bulkDownloadButton.onClick += () => Run(Root.DownloadAll());
    }

    private void SetupView(int index)
    {
        // Hidden panels stay active, so that their switches keep moving into place.
        for (var i = 0; i < panels.Length; i++)
            (panels[i].Alpha, panels[i].BlocksTouches) = (i == index ? 1 : 0, i == index);
    }

    private void Bind(CheckBoxExpansion toggle, bool isOn, Action<bool> store, Action? then = null)
    {
        // Set before the handler below is added, so that showing the saved value doesn't store it
        // again through that handler.
        toggle.SetupCheckBox(isOn);
        toggle.CheckBoxChanged += now =>
        {
            store(now);
            General.SetupOption();
            then?.Invoke();
        };
    }

    /// <summary>
    /// The parameter level lives on in the handler as the last step stored. With 5 saved, a report
    /// of 5 is dropped, 6 is stored, and 6 or 6.7 after that is dropped again, since the cast cuts
    /// off the fraction.
    /// </summary>
    private void Bind(Slider slider, int level, Action<int> store, Action? sample = null)
    {
        slider.Value = level;
        slider.Changed += value =>
        {
            // A finger that rests on a step reports it in every frame.
            if ((int)value == level)
                return;
            // Remembers the step and stores it at once, so the next report is compared with this
            // one.
            store(level = (int)value);
            General.SetupOption();
            sample?.Invoke();
        };
    }

    /// <summary>Only fights and scenes have ambient sound: play some here, so that its volume can be heard.</summary>
    private IEnumerator LetWindBlow()
    {
        // A sound that still plays is kept, and only its time begins anew. If the slider moves at
        // 0 and again at 3 seconds, the wind fades at about 7 and not at 4.
        if (!Samples.IsPlaying(wind))
        {
            yield return AssetHolderRoot.Instance.LoadCueSheet(Wind);
            // The seconds begin when it can be heard.
            var making = CueSheetWrapper.MakeFirstAsync(Wind);
            // Looks again until the sheet is ready, without holding up the game.
            yield return Wait.Until(() => making.IsCompleted);
            wind = Samples.PlaySound(Wind, 0);
        }
        yield return Wait.Seconds(WindSeconds);
        Samples.LetDieAway(wind);
    }

    /// <summary>What the buttons say that lead to a choice.</summary>
    protected override void Show()
    {
        var (view, voice) = (Saved.common.other.viewLanguage_, Saved.common.other.voiceLanguage_);
        viewLanguageText.Content = LanguageSelect.NameOf(World, view);
        // Both languages are passed: the voice is named in the language of the texts.
        if (voiceLanguageText != null)
            voiceLanguageText.Content = LanguageSelect.VoiceNameOf(World, view, voice);
        charaIllustQualityText.Content = NameOf((QualityKind)Saved.common.screen.charaIllustQuarity_);
        formSettingText.Content = NameOf(Saved.common.other.selectFormOnHome);
    }

    /// <summary>
    /// The number of the text is 9000 plus the number of the form. SelectFormOnHomeDialog names its
    /// tabs by the same sum, so the two must stay in step.
    /// </summary>
    private string NameOf(SelectFormOnHomeType form) => Words.Of(World, Kind.OPT, 9000 + (int)form);

    /// <summary>
    /// Whatever isn't Compact reads as High, which matches the switch in ChangeQuality.
    /// </summary>
    private string NameOf(QualityKind quality) => Words.Of(World, quality == QualityKind.Compact ? Texts.Opt.Low : Texts.Opt.High);

    /// <summary>The pictures are loaded again on the way to the title.</summary>
    private IEnumerator ChangeQuality()
    {
        // There are two states to switch between: Compact becomes Quality, and anything else
        // becomes Compact.
        var quality =
            (QualityKind)Saved.common.screen.charaIllustQuarity_ == QualityKind.Compact ? QualityKind.Quality : QualityKind.Compact;
        // The question names the quality that is to come, not the present one.
        var question = Root.Confirm(Texts.Opt.ConfirmQuality, NameOf(quality));
        yield return question;
        if (!question.IsYes)
            yield break;
        Saved.common.UpdateCharaIllustQuality((int)quality);
        // Waits until the choice is written before the title is called.
        yield return Saved.common.SaveProc();
        Root.ForceTitleBack(isCacheClear: true);
    }

    private IEnumerator ChooseForm()
    {
        // Stays false unless the dialog reports a change on closing, so home isn't reloaded for
        // nothing.
        var isChanged = false;
        yield return Root.Ask<SelectFormOnHomeDialog>(onClose: dialog => isChanged = dialog.IsChanged);
        Show();
        // Unlike ForceHomeBack, this asks before an unsaved outfit is lost. Home may be seen already, and would turn black for a moment.
        if (isChanged)
            Root.GoHome(SceneRoot.SceneChangeProductionType.None);
    }

    private IEnumerator ChangeLanguage()
    {
        // isOk begins as false, so without an answer from the dialog nothing is changed.
        var (other, view, voice, isOk) = (Saved.common.other, LanguageKind.None, LanguageKind.None, false);
        yield return Root.Ask<LanguageSelect>(onClose: dialog =>
            (view, voice, isOk) = (dialog.SelectViewLanguage, dialog.SelectVoiceLanguage, dialog.isOk)
        );
        // Goes on if either language differs: the same texts with another voice still count as a
        // change. With both the same, there is no question and no way to the title.
        if (!isOk || view == other.viewLanguage_ && voice == other.voiceLanguage_)
            yield break;
        var isSure = false;
        // The question is text 7000 plus the id of the new language.
        yield return LanguageSelect.Confirm(
            Root,
            Kind.OPT,
            7000 + LanguageSelect.GetLanguageId(view),
            view,
            voice,
            isYes => isSure = isYes
        );
        if (!isSure)
            yield break;
        Saved.common.UpdateViewLanguage(view);
        Saved.common.UpdateVoiceLanguage(voice);
        // Upper case is made without regard to the device's culture, since some cultures change
        // letters such as i differently. The number of view is the index into the codes, so the
        // table must keep the order of the enum.
        Saved.userData.UpdateLoginLanguage(UserData.languageISO639Codes[(int)view].ToUpperInvariant());
        // The server hears only of the text language, and only once there is an account to keep
        // it.
        if (Saved.userData.isCreateUser)
            yield return Server.SetOptions(new SetOptionsRequest(0, new UserSetting(LanguageSelect.GetLanguageId(view))));
        // The languages lie in common and the login language in userData, so both are written
        // before the title is called.
        yield return Saved.common.SaveProc();
        yield return Saved.userData.SaveProc();
        Root.ForceTitleBack(isCacheClear: true);
    }
}
