/*
 * Plays message voices through the shared system sound player and remembers a single playback
 * index. Play stops the former voice first, even when the new message has none.
 */
namespace Vortan.Game.Versus;

/// <summary>Speaks praise messages, one at a time.</summary>
internal sealed class PraiseVoice
{
    private const int None = -1,
        HasVoice = 1;

    private int playback = None;

    private static MenuSounds Sounds => GeneralRoot.Instance.Sounds;

    public bool IsPlaying => playback != None && Sounds.SysSoundPlayer.IsPlaying(playback);

    public static bool Has(int message) => Master.message_content.GetData(message) is { message_content_voice_id: HasVoice };

    public void Play(int message)
    {
        Stop();
        if (Has(message))
            playback = Sounds.PlaySystemVoice(Master.message_content.GetData(message)!.message_content_voice_asset_id);
    }

    public void Stop()
    {
        // A voice may have ended by itself while its index is still kept, so the player is asked
        // first.
        if (IsPlaying)
            Sounds.SysSoundPlayer.StopSoundByPlaybackIndex(playback);
        playback = None;
    }
}
