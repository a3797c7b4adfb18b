/*
 * Shows the battle's timer and makes its digits beat during the last ten seconds. OnUpdate
 * compares the timer with the number shown last; a new number is written, coloured, and starts a
 * beat that fades over the next frames.
 */
using Vortan.Battle;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>The seconds that are left. The last ones press.</summary>
public sealed class BattleClock : Component
{
    private const int Hurry = 10;

    private readonly BattleManager battle;
    private readonly Text time;
    private readonly NumberSprite digits;
    /// <summary>
    /// No remaining time is -1, so the first update writes the digits.
    /// </summary>
    private int shown = -1;
    private float beat;

    private BattleClock(BattleManager battle, NumberSprite digits) =>
        (this.battle, this.digits, time) = (battle, digits, digits.Get<Text>()!);

    public static BattleClock Build(UiKit ui, BattleManager battle)
    {
        var plate = ui.Picture(BattleLooks.Clock, 144, 112);
        var time = ui.Digits(0, new TextStyle(56, 900) { Lean = .16f, Spacing = -.01f }, width: 140);
        UiKit
            .At(ui.Label(Texts.Btl.Clock, new TextStyle(22, 800) { Spacing = .1f }, Tint.Lime, 120, Align.Center), .5f, .5f, 5, 32)
            .Owner.SetParent(plate.Owner);
        UiKit.At(time, .5f, .5f, -2, -12).Owner.SetParent(plate.Owner);
        return plate.Owner.Add(new BattleClock(battle, time));
    }

    protected override void OnUpdate()
    {
        var isPressing = battle.battleTimer <= Hurry;
        if (shown != battle.battleTimer)
        {
            digits.value = shown = battle.battleTimer;
            time.Color = Color.Hex(isPressing ? Tint.Coral : Tint.White);
            beat = 1;
        }
        // Falls from 1 to 0 within a third of a second, before the next second begins. While
        // pressing, the digits thus jump to about 1.35 and shrink back: .1 s after a change beat
        // is .7 and the scale 1.245.
        beat = Math.Max(0, beat - World.Clock.Delta * 3);
        time.Transform.LocalScale = new(new Vector2(isPressing ? 1 + .35f * beat : 1), 1);
    }
}
