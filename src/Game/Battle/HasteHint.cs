/*
 * Shows a line of help when a great attack can be hurried, and fades it out when that chance
 * passes. OnUpdate compares the ring's flag with the one it last saw, so it acts only on a change,
 * and the Animator does the fading that Build has set up.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Battle;

/// <summary>Tells whoever meets a great attack again that a tap hurries it on. After two times he knows.</summary>
public sealed class HasteHint : Component
{
    private const int Times = 2;

    private readonly BattleRing ring;
    private readonly Animator showing;
    private bool wasPossible,
        isShown;

    private HasteHint(BattleRing ring, Animator showing) => (this.ring, this.showing) = (ring, showing);

    public static SceneObject Build(UiKit ui, BattleRing ring)
    {
        var words = ui.Label(Texts.Btl.TapHurries, new TextStyle(44, 900) { Outline = 7 }, Tint.White, 900, Align.Center);
        var root = ui.Node("haste hint", 900, 70, words);
        root.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
        var showing = root.Add(new Animator());
        showing.AddState("in", Move.Fade(0, 1, .2f));
        showing.AddState("out", Move.Fade(1, 0, .15f));
        return root.Add(new HasteHint(ring, showing)).Owner;
    }

    protected override void OnUpdate()
    {
        if (ring.CanBeWavedOn == wasPossible)
            return;
        wasPossible = ring.CanBeWavedOn;
        // The saved count is asked last, so only at the moment when the chance begins and not on
        // each frame while it lasts.
        if (wasPossible && UserDataRoot.Instance.localSaveData.toldTips.Count(Texts.Btl.TapHurries.Id, Times))
        {
            showing.Play("in");
            isShown = true;
        }
        else if (!wasPossible && isShown)
        {
            showing.Play("out");
            isShown = false;
        }
    }
}
