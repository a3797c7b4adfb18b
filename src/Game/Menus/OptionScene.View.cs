/*
 * Builds the options page: three tabs and, below them, one panel each for sound, picture and
 * everything else. The controls are made first, then set into rows and panels by the local
 * functions at the end, and finally handed to the scene through its properties. No setting is read
 * and no handler attached here; the scene gets bare controls and empty labels. A new option
 * therefore needs a control, a row in a panel and a property in the scene.
 */
namespace Vortan.Game.Menus;

public sealed partial class OptionScene
{
    /// <summary>
    /// A panel is 1024 wide and its rows 928, which leaves 48 on each side when they are centred.
    /// </summary>
    private const float Width = 1024,
        Inner = 928;

    [Screen("OptionScene")]
    internal static SceneObject View(UiKit ui)
    {
        // The labels stand in the same order as the panels below, and the two orders have to
        // change together.
        var tabs = ui.TabGroup(Width, 88, Texts.Opt.Sound, Texts.Opt.Picture, Texts.Opt.Other);
        // The switch called message is the one for reading praise aloud and becomes
        // pvpMessageToggle. The notice about messages is pvp, further down, which becomes
        // noticePvpMessageToggle.
        var (sound, message, power, tap) = (ui.Switch(), ui.Switch(), ui.Switch(), ui.Switch());
        // The number is the highest step, counted from 0: four sliders have five positions, and
        // the one for quality has four.
        var (bgm, se, voice, surroundings, quality) = (Level(4), Level(4, hasSample: true), Level(4), Level(4), Level(3));
        var (events, stamina, training, dispatch, pvp, warning) = (
            ui.Switch(),
            ui.Switch(),
            ui.Switch(),
            ui.Switch(),
            ui.Switch(),
            ui.Switch()
        );
        // Made without words. The label comes out separately, so that the scene can write the
        // present choice on the button.
        var language = ui.Button("", out var languageText, ButtonLook.Night, 380, 88);
        var (form, passes) = (ui.Button("", out var formText, ButtonLook.Night, 380, 88), ui.Switch());
        var illustrations = ui.Button("", out var qualityText, ButtonLook.Night, 380, 88);
        // Null where there is no choice of voices. Its row is then left out of the third panel,
        // and the scene gets null for voiceLanguageText.
        var voiceLanguage = LanguageSelect.HasVoiceChoice ? ui.Label("", Style.Cell, Tint.Text, 380, Align.Center) : null;
        var download = ui.Button(Texts.Tit.Download, ButtonLook.Night, 380, 88);

        CanvasGroup[] panels =
        [
            Panel(
                Line(Texts.Opt.SoundIsOn, sound),
                Gauge(Texts.Opt.Music, bgm),
                Gauge(Texts.Opt.Effects, se),
                Gauge(Texts.Opt.Voices, voice),
                Gauge(Texts.Opt.Surroundings, surroundings),
                Line(Texts.Opt.ReadPraiseAloud, message)
            ),
            Panel(
                Gauge(Texts.Opt.GraphicsQuality, quality),
                Line(Texts.Opt.ArtworkQuality, illustrations),
                Line(Texts.Opt.SaveBattery, power),
                Line(Texts.Opt.ShowTouches, tap),
                Line(Texts.Opt.DownloadEverything, download)
            ),
            Panel([
                Line(Texts.Opt.Language, language),
                .. voiceLanguage == null ? (Element[])[] : [Line(Texts.Opt.Voices, voiceLanguage)],
                Line(Texts.Opt.TellAboutEvents, events),
                Line(Texts.Opt.TellWhenStaminaIsFull, stamina),
                Line(Texts.Opt.TellWhenLessonEnds, training),
                Line(Texts.Opt.TellWhenDeliveryArrives, dispatch),
                Line(Texts.Opt.TellWhenPassHasGift, passes),
                Line(Texts.Opt.TellAboutMessages, pvp),
                Line(Texts.Opt.WarnAboutEquipment, warning),
                Line(Texts.Opt.WhoStandsAtHome, form),
            ]),
        ];
        return ui.Page(
            PageKind.Over,
            Texts.Com.Options,
            frame => new OptionScene(frame)
            {
                categoryButton = tabs,
                panels = panels,
                soundToggle = sound,
                bgmSlider = bgm.Slider,
                seSlider = se.Slider,
                voiceSlider = voice.Slider,
                environmentalSoundSlider = surroundings.Slider,
                pvpMessageToggle = message,
                drawQualitySlider = quality.Slider,
                charaIllustQualityButton = illustrations,
                charaIllustQualityText = qualityText,
                bulkDownloadButton = download,
                powerSaveToggle = power,
                tapEffectToggle = tap,
                languageButton = language,
                viewLanguageText = languageText,
                voiceLanguageText = voiceLanguage,
                pushNoticeEventToggle = events,
                pushNoticeStaminaToggle = stamina,
                pushNoticeTrainingToggle = training,
                pushNoticeDispatchToggle = dispatch,
                pushNoticeRoboRewardToggle = passes,
                formSettingButton = form,
                formSettingText = formText,
                noticePvpMessageToggle = pvp,
                superFlagmentWarningToggle = warning,
            },
            tabs,
            // One is seen at a time.
            ui.Node("panels", Width, panels.Max(static panel => panel.Owner.Rect.Height), [.. panels.Select(Place)])
        );

        // All panels share one corner and so lie on top of each other. The node around them is as
        // high as the tallest, so its size doesn't depend on the tab that is open.
        static Element Place(CanvasGroup panel) => UiKit.TopLeft(panel.Owner, 0, 0);

        // A new level of the effects plays a tap by itself.
        (SceneObject Root, Slider Slider) Level(int most, bool hasSample = false)
        {
            var (root, slider, less, more) = ui.Slider(Inner, 0, most, wholeNumbers: true);
            // Silences the taps of the two step buttons, which would otherwise sound together with
            // the sample.
            if (hasSample)
                less.seType = more.seType = ButtonExpansion.SeType.None;
            return (root, slider);
        }

        SceneObject Line(TextId name, Component control)
        {
            // The name gets what the control leaves, less a gap of 32. Beside a button 380 wide
            // that is 928 - 380 - 32 = 516, and a longer name is made to fit instead of running
            // under the button.
            var room = Inner - control.Owner.Rect.Width - 32;
            var words = ui.Label(name, Style.Cell, Tint.Text, room);
            words.Overflow = Overflow.Fit;
            return ui.Node("line", Inner, 112, UiKit.At(words, 0, .5f, room / 2), UiKit.At(control, 1, .5f, -control.Owner.Rect.Width / 2));
        }

        // Unlike a line, this puts the name above its control, because the slider takes the whole
        // inner width.
        SceneObject Gauge(TextId name, (SceneObject Root, Slider Slider) level) =>
            ui.Node(
                "level",
                Inner,
                164,
                UiKit.At(ui.Label(name, Style.Cell, Tint.Text, Inner), .5f, 1, 0, -34),
                UiKit.At(level.Root, .5f, 0, 0, 54)
            );

        // The height follows from the rows, so an added row needs no other number changed. Five
        // rows, one gauge of 164 and four lines of 112, make 612; with four gaps of 12 and the
        // margin of 72 the panel is 732 high. Each panel has its own CanvasGroup, through which
        // the scene can handle it as a whole.
        CanvasGroup Panel(params ReadOnlySpan<Element> lines)
        {
            var column = ui.Column(12, lines);
            return ui.Surface(Surfaces.Paper(), Width, column.Rect.Height + 72, column).Owner.Add(new CanvasGroup());
        }
    }
}
