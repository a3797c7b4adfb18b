using Vortan.Assets.Sounds;
using Vortan.Engine;
using Vortan.Engine.Sound;
using Vortan.Sound;

namespace Vortan.Game.Battle;

/// <summary>Everything that is heard of a fight. A sound that is not ready yet is left out rather than late.</summary>
public sealed class BattleSounds(World world)
{
    private const int MostEqual = 3;
    private const double EqualWithin = .05;
    // Shared by all battles of the program: making the sounds takes a second or two.
    private static readonly CueSheet common = CueSheets.BattleCommon(), effects = CueSheets.FighterEffects("btl_chr");

    private readonly ISoundMixer? mixer = world.FindService<ISoundMixer>();
    private readonly List<(SoundClip Clip, double Time)> recent = [];
    private IVoice? music;

    public void Prepare()
    {
        common.PrepareAsync();
        effects.PrepareAsync();
    }

    /// <summary>A blow's sound may be of either sheet; their numbers do not meet.</summary>
    public void Effect(int cue, float pan = 0) => Play(common.CueIds.Contains(cue) && cue > 1 ? common : effects, cue, "M_SE", pan);
    public void Voice(BattleCast cast, int call, float pan = 0) { if (CueSheetWrapper.Get(cast.Data.uniqueVoiceCueSheetName) is { } sheet) Play(sheet, call, "M_VOICE", pan); }

    public void StartMusic(string name)
    {
        StopMusic();
        if (mixer == null) return;
        Task.Run(() => CueSheets.OfMusic(name).Render(0)).ContinueWith(made => { if (made.IsCompletedSuccessfully) world.MainThread.Post(() => { if (!isOver) music = mixer.Play(made.Result, "M_BGM"); }); });
    }

    public void StopMusic() => music?.Stop(.6f);

    private bool isOver;
    public void End() { isOver = true; StopMusic(); }

    private void Play(CueSheet sheet, int cue, string category, float pan)
    {
        var take = world.Random.Next(sheet.Takes(cue));
        if (mixer == null) return;
        if (!sheet.IsReady(cue, take: take))
        {
            if (!sheet.IsReady(cue)) return;
            Task.Run(() => sheet.Render(cue, take: take));
            take = 0;
        }
        var clip = sheet.Render(cue, take: take);
        var now = world.Clock.UnscaledTime;
        recent.RemoveAll(r => now - r.Time > EqualWithin);
        if (recent.Count(r => r.Clip == clip) >= MostEqual) return;
        recent.Add((clip, now));
        var voice = mixer.Play(clip, category);
        (voice.Pan, voice.Pitch) = (pan, 1 + (world.Random.NextSingle() - .5f) * .08f);
    }
}
