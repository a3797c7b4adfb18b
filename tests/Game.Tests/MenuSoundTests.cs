/*
 * Plays the level-up cue at even distances over 48 steps of a sixtieth of a second and counts on a
 * recording mixer how many of the calls begin a sound.
 */
using Vortan.Assets.Sounds;
using Vortan.Engine;
using Vortan.Engine.Sound;
using Vortan.Game.Shell;
using Vortan.Sound;

namespace Vortan.Tests;

public sealed class MenuSoundTests
{
    /// <summary>Fifteen in a second, one upon the other, would be louder than any blow of the fight.</summary>
    [Theory, InlineData(1, 1), InlineData(2, 2), InlineData(3, 3), InlineData(11, 4)]
    public void AFewLevelsAreHeardEachAndManyDontPileUp(int levels, int heard)
    {
        const int Frames = 48;
        using var world = new World();
        using var _ = world.Enter();
        var recorder = new SoundRecorder(new Mixer());
        world.AddService<ISoundMixer>(recorder);
        var sheet = CueSheets.System();
        sheet.Render((int)SystemCue.sys_result_pve_levelup);
        CueSheetWrapper.RegisterCueSheet(sheet);
        var sounds = MenuSounds.Create();
        for (var (frame, level) = (0, 0); frame < Frames; frame++)
        {
            // Whole-number division spreads the calls and keeps frame 0 free: with 3 levels they
            // come at frames 12, 24 and 36, with 11 at each fourth frame from 4 to 44.
            if (frame * (levels + 1) / Frames > level)
            {
                level++;
                sounds.Play(SystemCue.sys_result_pve_levelup);
            }
            world.Step(1 / 60f);
        }
        Assert.Equal(heard, recorder.Begun);
    }
}
