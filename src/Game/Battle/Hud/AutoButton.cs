/*
 * Switches the player's team between its own input and its AI controller. The team's inputSource
 * is the only record of this: IsOn reads and writes it, Press flips it and saves the choice, and
 * OnUpdate redraws the face when it differs from what was drawn last. So a change made elsewhere
 * shows up, too.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>Lets the computer play the player's team. A battle begins as the player left it in the last one.</summary>
public sealed class AutoButton : Component
{
    private readonly TeamManager team;
    private readonly Func<bool> isKeyPressed;
    private readonly ButtonExpansion touch;
    private readonly Image face;
    private readonly Text word;
    /// <summary>
    /// Null until the first update, which therefore differs from both states and draws the face.
    /// </summary>
    private bool? isShining;

    private AutoButton(TeamManager team, Func<bool> isKeyPressed, ButtonExpansion touch, Image face, Text word) =>
        (this.team, this.isKeyPressed, this.touch, this.face, this.word) = (team, isKeyPressed, touch, face, word);

    /// <param name="isKeyPressed">The key does the same while the button is seen.</param>
    public static AutoButton Build(UiKit ui, TeamManager team, Func<bool> isKeyPressed)
    {
        var face = ui.Surface(BattleLooks.Auto(isOn: false), 190, 80);
        var word = ui.Label(Texts.Btl.Auto, new TextStyle(34, 900) { Lean = .12f }, Tint.Mist, 120, Align.Center);
        UiKit.At(word, .5f, .5f, 20, 0).Owner.SetParent(face.Owner);
        UiKit.At(KeyCap.Build(ui, BattleHands.Auto), 1, 0).SetParent(face.Owner);
        var button = new AutoButton(team, isKeyPressed, ui.Pressable(face), face, word);
        button.touch.onClick += button.Press;
        // Without a controller there is nothing to switch to. In this case, and in the modes named
        // here, the saved choice isn't applied either, and inputSource stays as it was.
        if (team.aiController == null || team.battle.battleSetting is { IsOnline: true } or { mode: Mode.Trial or Mode.Dop })
            face.Owner.Active = false;
        else
            button.IsOn = Saved.common.other.isStoryBattleAuto;
        return face.Owner.Add(button);
    }

    private bool IsOn
    {
        // Whatever source is set counts as on, not only aiController.
        get => team.inputSource != null;
        set => team.inputSource = value ? team.aiController : null;
    }

    private void Press()
    {
        IsOn = !IsOn;
        // The fighter doesn't walk on the computer's way.
        team.MoveChara(Vector2.Zero);
        Saved.common.UpdateStoryBattleAuto(IsOn);
    }

    protected override void OnUpdate()
    {
        // The key takes the way of a touch, through the button's click, instead of calling Press
        // itself.
        if (isKeyPressed())
            touch.Click();
        if (isShining == IsOn)
            return;
        isShining = IsOn;
        face.Sprite = BattleLooks.Auto(IsOn);
        word.Color = Color.Hex(IsOn ? Tint.Ink : Tint.Mist);
    }
}
