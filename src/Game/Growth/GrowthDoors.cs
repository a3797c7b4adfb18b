/*
 * Builds a row of buttons that lead to the scenes where fighters grow. Make lays out the page's
 * own buttons and four fixed doors, and Show then sets each fixed door to open or shut. Show has
 * to be called again whenever a door may have opened, as nothing here watches for it.
 */
using Vortan.Game.Home;

namespace Vortan.Game.Growth;

/// <summary>The ways to whatever makes fighters stronger, side by side. One that is still shut wears a lock, and a touch tells what opens it.</summary>
public sealed class GrowthDoors : Component
{
    private const int Width = 1024,
        Size = 96,
        HeightWithNames = 150;

    private sealed record Door(ButtonExpansion Button, Image Lock, string SceneTag);

    /// <summary>
    /// Only the fixed doors. The page's own buttons are laid out with them, but Show leaves their
    /// state alone.
    /// </summary>
    private Door[] doors = [];

    /// <param name="others">Ways of the page's own. They stand first.</param>
    public static GrowthDoors Make(UiKit ui, params ButtonExpansion[] others)
    {
        Door[] doors =
        [
            Make("map", Texts.Slb.SeeBoards, "SoulBoostCharacterSelect"),
            Make("star", Texts.Imz.RibbonsGained, "MultiZPowerUseSelect"),
            Make("fist", Texts.GameModeName.Yard, "TrainingFieldSelect"),
            Make("book", Texts.Com.AllFighters, "CharacterListScene"),
        ];
        ButtonExpansion[] all = [.. others, .. doors.Select(static door => door.Button)];
        // Each button gets an equal share of the width and stands in its middle. Four buttons get
        // 256 each and start at 80, 336, 592 and 848.
        var place = Width / (float)all.Length;
        return ui.Node(
                "doors",
                Width,
                HeightWithNames,
                [.. all.Select((button, i) => (Element)UiKit.TopLeft(button, i * place + (place - Size) / 2, 0))]
            )
            .Add(new GrowthDoors { doors = doors });

        Door Make(string icon, Phrase words, string sceneTag)
        {
            var button = Button(ui, icon, words);
            button.onClick += () => button.Run(SceneRoot.Instance.EventActionProc(SceneRoot.ActionType.ChangeScene, sceneTag));
            var sign = ui.Icon("lock", 40, Tint.White, Tint.Night800);
            UiKit.At(sign, 1, 1, -14, -14).Owner.SetParent(button.Owner, keepWorld: false);
            return new(button, sign, sceneTag);
        }
    }

    public static ButtonExpansion Button(UiKit ui, string icon, Phrase words) => ui.IconButton(icon, words, size: Size);

    public void Show()
    {
        foreach (var door in doors)
        {
            var isShut = SceneRoot.Instance.IsShut(door.SceneTag);
            door.Lock.Enabled = isShut;
            // The button looks disabled but still takes touches, so that a shut door can answer.
            if (isShut)
                door.Button.Disable(isForce: true, isRayActive: true, isLock: true);
            else
                door.Button.Active(isForce: true);
        }
    }
}
