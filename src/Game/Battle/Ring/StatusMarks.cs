/*
 * Keeps the marks on a fighter in step with its conditions. Show works out which marks are wanted,
 * and Keep compares each with what is shown and starts or stops an effect only when the two
 * differ, so Show can be called again and again.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Game.Battle;

/// <summary>Marks of effects on a fighter's body.</summary>
internal sealed class StatusMarks(BattleRing ring, FighterView view)
{
    private const string Up = "Status_Up",
        Down = "Status_Down";

    /// <summary>
    /// One place for each entry of AilmentLook.All, then one for Up and one for Down.
    /// </summary>
    private readonly SceneObject?[] shown = new SceneObject?[AilmentLook.All.Length + 2];

    public void Show(bool isSeen)
    {
        var status = view.Chara.teamStatus;
        var slot = view.Chara.charaIndex;
        var isBetter = false;
        var isWorse = false;
        foreach (var icon in status.varCharaStatus[slot].statusIcons)
        {
            // Ailments have marks of their own below and do not count as good or bad here.
            if (icon.kind == StatusIconKind.Ailment || icon.isInactive)
                continue;
            isBetter |= icon.isGood;
            isWorse |= !icon.isGood;
        }
        // The index is also cast to CharacterAilment, so the table has to keep the order of that
        // enum.
        for (var i = 0; i < AilmentLook.All.Length; i++)
            if (AilmentLook.All[i] is { Mark: { } mark } look)
                Keep(ref shown[i], mark, look.Height, isSeen, status.condVariationMgr.HasAilment((CharacterAilment)i, slot));
        Keep(ref shown[^2], Up, -.7f, isSeen, isBetter);
        Keep(ref shown[^1], Down, .1f, isSeen, isWorse);
    }

    private void Keep(ref SceneObject? mark, string effect, float aboveChest, bool isSeen, bool isWanted)
    {
        isWanted &= isSeen;
        if (isWanted == (mark != null))
            return;
        if (mark != null)
            ring.Effects.Stop(mark, isImmediate: !isSeen);
        // The body may still stand where it was last seen; whatever hangs on it comes along.
        var place = view.Body.Transform.Position + view.Chara.chest - view.Chara.position + new Vector3(0, aboveChest, 0);
        // If Play gives null, the place stays empty and the next call tries again.
        mark = isWanted ? ring.Effects.Play(effect, Engine.Drawing.Color.White, place, view.Chara.rotation, view.Body) : null;
    }
}
