using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;
using Vortan.Engine.Animation;

namespace Vortan.Game.Shell;

/// <summary>
/// Lets the animation of its object play cues of one sheet: with an event of the name "PlaySoundEvent" and the cue's number.
/// </summary>
public sealed class SoundEvent : Component
{
    public required string CueSheetName { get; init; }
    public bool isVoice { get; init; }

    protected override void OnCreate()
    {
        if (Owner.Get<Animator>() is { } animator)
            animator.Event += played =>
            {
                if (played is { Name: nameof(PlaySoundEvent), Argument: int cue })
                    PlaySoundEvent(cue);
            };
    }

    public void PlaySoundEvent(int id)
    {
        CueSheetWrapper.RegisterCueSheet(CueSheetName, AssetHolderRoot.Instance.GetDownloadingStreamingPath(CueSheetName));
        GeneralRoot.Instance.Sounds.SysSoundPlayer.PlaySound(CueSheetName, id, isVoice);
    }

    protected override void OnDestroy() => CueSheetWrapper.UnregisterCueSheet(CueSheetName);
}
