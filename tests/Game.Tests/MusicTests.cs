/*
 * Listens to which music, surroundings and voices sound while the game changes between menus,
 * fights and options. EnterListening puts a SoundRecorder around the usual mixer, and the tests
 * call its Listen within their waits, once a pass, before asking IsHeard. The counts of loops and
 * silent frames that the recorder gathers then tell whether music went on or began anew.
 */
using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;
using Vortan.Data.Player;
using Vortan.Engine.Sound;
using Vortan.Game.Battle.Sounds;
using Vortan.Game.Menus;
using Vortan.Game.Shell;
using Vortan.Game.Ui;

namespace Vortan.Tests;

public sealed class MusicTests() : GameTests(isNew: true)
{
    private const string Menu = "bgm_title/0",
        Fighters = "bgm_charasele/0",
        Fight = "bgm_btl_npc_mill";

    /// <summary>
    /// The game enters with the plain mixer, and the recorder is registered afterwards around the
    /// same one. What began during the entry was therefore not begun through the recorder.
    /// </summary>
    private SoundRecorder EnterListening()
    {
        var usual = new Mixer();
        game.World.AddService<ISoundMixer>(usual);
        game.Enter();
        var recorder = new SoundRecorder(usual);
        game.World.AddService<ISoundMixer>(recorder);
        return recorder;
    }

    /// <summary>Also when another fight starts at once.</summary>
    [Fact]
    public void TheMusicOfAFightBeginsOnceAndEndsWithIt()
    {
        var recorder = EnterListening();
        var music = GeneralRoot.Instance.Sounds;
        for (var fights = 1; fights <= 2; fights++)
        {
            music.PlayFight(Fight);
            Listen(() => recorder.IsHeard($"{Fight}/0"));
            music.EndFight();
            Listen(() => !recorder.IsHeard($"{Fight}/0"));
            // The count grows by one with each fight, 1 and then 2, so a fight that began its
            // music twice would be noticed.
            Assert.Equal(fights, recorder.LoopsOf($"{Fight}/0").Length);
        }

        void Listen(Func<bool> isOver) =>
            game.Wait(
                () =>
                {
                    recorder.Listen();
                    return isOver();
                },
                "the music of a fight"
            );
    }

    /// <summary>A forced way home stops all downloads.</summary>
    [Fact]
    public void MusicWhoseDownloadWasStoppedIsHeardOnTheNextPage()
    {
        var recorder = EnterListening();
        var music = GeneralRoot.Instance.Sounds;
        music.PlayBgm(MenuSounds.BgmState.Gacha);
        game.Step();
        // One frame after the request the change is under way, and its download is cut off here.
        // The same request is made again below, and must not be taken for music that already
        // plays.
        AssetHolderRoot.Instance.StopLoadRoutine();
        game.Wait(() => !music.IsChanging, "the end of the change");
        music.PlayBgm(MenuSounds.BgmState.Gacha);
        game.Wait(
            () =>
            {
                recorder.Listen();
                return recorder.IsHeard("bgm_gasha_main/0");
            },
            "the music"
        );
    }

    /// <summary>Menus have none.</summary>
    [Fact]
    public void SurroundingsAreHeardWhileTheirVolumeIsSet()
    {
        const string Wind = "amb_isle_day/0";
        var recorder = EnterListening();
        OptionScene? options = null;
        SceneRoot.Instance.Open<OptionScene>(page => options = page);
        game.Wait(() => options is { isSceneEnable: true }, "the options");
        // Moving the slider by one step is what lets the wind be heard. The loop then waits for
        // its sound and after that for its silence, with no further touch.
        options!.environmentalSoundSlider.Value--;
        foreach (var isHeard in new[] { true, false })
            game.Wait(
                () =>
                {
                    recorder.Listen();
                    return recorder.IsHeard(Wind) == isHeard;
                },
                "the wind"
            );
    }

    /// <summary>A fight lets go of its voices, and the fighter at home has one of them.</summary>
    [Fact]
    public void FightersOfTheMenusKeepTheirVoicesAfterAFight()
    {
        game.Enter();
        var voice = "";
        FighterSounds.Load(CharacterID.Ondri_01_9000, name => voice = name);
        game.Wait(() => voice != "", "a voice");
        // The block ends before the wait below, so the manager has already been disposed when the
        // voice is looked for.
        using (var fight = new BattleCueSheetManager())
        {
            fight.Register(voice);
            fight.RegisterCueSheets();
        }
        game.Wait(() => CueSheetWrapper.Get(voice) != null, "the voice after the fight");
    }

    /// <summary>There is always music, and the menu's goes on where it was.</summary>
    [Fact]
    public void TheMusicOfTheMenuGoesOnAfterOthers()
    {
        var recorder = EnterListening();
        // What has begun in the other mixer has to end there first.
        GeneralRoot.Instance.Sounds.PlayBgm(MenuSounds.BgmState.None);
        game.Wait(static () => !GeneralRoot.Instance.Sounds.IsChanging, "silence");
        GoTo("Home", Menu);
        // The way passes two pages with the fighters' music, and goes back to the menu's music
        // after each.
        foreach (var page in new[] { "CharacterTop", "EquipPowerup", "CharacterTop", "Home" })
            GoTo(page, page == "CharacterTop" ? Fighters : Menu);
        Assert.InRange(recorder.SilentFrames, 0, 15);
        // The menu's music is heard at three times but in one loop, because it goes on. The
        // fighters' music begins anew on both visits and makes two.
        Assert.Equal([1, 2], new[] { Menu, Fighters }.Select(name => recorder.LoopsOf(name).Length));

        void GoTo(string page, string music)
        {
            SceneRoot.Instance.ChangeScene(page);
            game.Wait(
                () =>
                {
                    recorder.Listen();
                    return recorder.IsHeard(music)
                        && SceneRoot.Instance.activeScene is { isSceneEnable: true } scene
                        && scene.sceneTag == page;
                },
                music
            );
            // Another sixty frames are heard on each page, so that a gap or a second start shortly
            // after the arrival also enters the recorder's counts.
            for (var frame = 0; frame < 60; frame++)
            {
                game.Step();
                recorder.Listen();
            }
        }
    }
}
