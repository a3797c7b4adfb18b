/*
 * Builds the options page and ties each control to a saved option by a pair of functions, one to
 * read and one to write. A change is written first and then applied by SetupOption, which takes no
 * value and so depends on that order. The other way round, BeforeLoad runs the collected refresh
 * actions, so that the controls show what is saved whenever the screen loads.
 */
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Look;

namespace Vortan.Game.Shell;

/// <summary>What the player likes: volumes, frames, effects. Every change is heard and seen at once.</summary>
public sealed class OptionScene : SceneBase
{
    private const int MostVolume = 4;
    private const float RowHeight = 96;

    private readonly List<Action> refresh = [];

    /// <summary>
    /// Looked up anew at each use, so the controls' functions hold on to no old save data.
    /// </summary>
    private static LocalSaveData.Common Options => UserDataRoot.Instance.localSaveData.common;

    [Screen("OptionScene")]
    private static SceneObject View(UiKit ui)
    {
        // The handlers below capture this variable, not its value; it is set when ui.Screen calls
        // the function that creates the scene.
        OptionScene screen = null!;
        var back = ui.IconButton("back", size: 96);
        back.seType = ButtonExpansion.SeType.Back;
        var page = ui.Node("page", 1080, 1920, UiKit.TopLeft(back, 28, 172), UiKit.TopLeft(ui.Label("Options", Style.Screen, width: 700), 150, 186));
        var refresh = new List<Action>();
        var y = 330f;

        // Controls end at 1020 whatever their width, and are centred in a row of 96: one 60 high
        // begins at y + 18. Rows follow every 140.
        void Put(string words, Element control)
        {
            UiKit.TopLeft(ui.Label(words, Style.Cell, width: 400), 60, y + 22).SetParent(page, keepWorld: false);
            UiKit.TopLeft(control, 1020 - control.Object.Rect.Width, y + (RowHeight - control.Object.Rect.Height) / 2).SetParent(page, keepWorld: false);
            y += 140;
        }
        void Volume(string words, Func<int> read, Action<int> write)
        {
            var (row, slider, _, _) = ui.Slider(600, 0, MostVolume, wholeNumbers: true);
            refresh.Add(() => slider.Value = read());
            slider.Changed += value =>
            {
                // If refresh raises Changed by setting the slider, the value equals the saved one,
                // and nothing is written or applied.
                if ((int)value == read()) return;
                write((int)value);
                screen.General.SetupOption();
            };
            Put(words, row);
        }
        void Switch(string words, Func<bool> read, Action<bool> write)
        {
            var box = ui.Switch();
            refresh.Add(() => box.Checked = read());
            box.CheckBoxChanged += isOn => { write(isOn); screen.General.SetupOption(); };
            Put(words, box);
        }

        // The save holds silence, the switch shows sound, so both directions negate.
        Switch("Sound", () => !Options.sound.isSilence_, isOn => Options.UpdateIsSilence(!isOn));
        Volume("Music", () => Options.sound.bgmVolume_, volume => Options.UpdateBgmVolume(volume));
        Volume("Effects", () => Options.sound.seVolume_, volume => Options.UpdateSeVolume(volume));
        Volume("Voices", () => Options.sound.voiceVolume_, volume => Options.UpdateVoiceVolume(volume));
        Volume("Wind and water", () => Options.sound.environmentalSoundVolume_, volume => Options.UpdateEnvironmentalSoundVolume(volume));
        Switch("Save power (30 frames)", () => Options.screen.powerSaving_ == PowerSaving.Low, isOn => Options.UpdatePowerSaving(isOn ? PowerSaving.Low : PowerSaving.High));

        back.onClick += () => screen.Root.ChangeScene(screen.Root.beforeSceneTag);
        var root = ui.Screen(animation => screen = new OptionScene { sceneType = SceneType.Info, animationContller = animation },
            ui.Backdrop(Surfaces.Paint("indoors", 1080, 1920, default, 0, (p, _) => p.Indoors())), page);
        // The actions were gathered before the scene existed, and can be handed over only after
        // ui.Screen has created it.
        screen.refresh.AddRange(refresh);
        return root;
    }

    public override void BeforeLoad(Action loadEvent)
    {
        foreach (var show in refresh) show();
        base.BeforeLoad(loadEvent);
    }
}
