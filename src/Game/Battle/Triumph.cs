using Vortan.Engine.Animation;

namespace Vortan.Game.Battle;

/// <summary>A victory that the player will remember: the ring is his for three seconds, before anything is counted. A tap goes on.</summary>
internal static class Triumph
{
    private const float Lasts = 3,
        SecondBurst = .9f;

    public static IEnumerator Play(BattleScene scene, UiKit ui, SceneObject parent, BattleRing ring, TextId words)
    {
        var root = ui.Node("triumph", 0, 0);
        root.SetParent(parent, keepWorld: false);
        root.Rect.Stretch();
        var (rays, confetti, word) = (ui.SunFlash(1300), ui.Confetti(160), ui.BigWord(words, UiKit.WordLook.Gold, 1040, 190));
        // The rays shine from behind the word, below the winner's face.
        var banner = ui.Node("banner", 1080, 240, UiKit.At(word, .5f, .5f));
        banner.Add(new Animator()).AddState("in", Move.Fade(0, 1, .08f).With(Move.Scale(2.6f, 1, .3f, Eases.OutBack))).Play("in");
        foreach (var part in (SceneObject[])[rays.Owner, banner, confetti.Owner])
            part.SetParent(root, keepWorld: false);
        UiKit.At(rays.Owner, .5f, .26f);
        UiKit.At(banner, .5f, .26f);
        UiKit.At(confetti.Owner, .5f, .3f);
        rays.PlayStart();
        confetti.Burst(strength: 3);
        ring.Cheer();

        var tap = scene.Run(scene.WaitForTap(cueId: (int)ButtonExpansion.SeType.Tap));
        for (var (time, bursts) = (0f, 1); time < Lasts && !tap.IsDone; time += scene.World.Clock.Delta)
        {
            if (time > SecondBurst * bursts)
            {
                bursts++;
                confetti.Burst(new(bursts % 2 == 0 ? -300 : 300, 0), 3);
                ring.Cheer();
            }
            yield return null;
        }
        scene.Stop(tap);
        root.Destroy();
    }
}
