namespace Vortan.Game.Growth;

/// <summary>The ways to whatever makes fighters stronger, side by side. One that is still shut wears a lock, and a touch tells what opens it.</summary>
public sealed class GrowthDoors : Component
{
    private const int Width = 244,
        Height = 80;

    private sealed record Door(ButtonExpansion Button, Image Lock, string SceneTag);

    private Door[] doors = [];

    public static GrowthDoors Make(UiKit ui)
    {
        Door[] doors =
        [
            Make(ui.Of(Kind.SLB, 1033), "SoulBoostCharacterSelect"),
            Make(Texts.Imz.RibbonsGained, "MultiZPowerUseSelect"),
            Make(Texts.Tra.OrdinaryLessons, "TrainingFieldSelect"),
            Make(Texts.Com.AllFighters, "CharacterListScene"),
        ];
        return ui.Row(16, [.. doors.Select(static door => (Element)door.Button)]).Add(new GrowthDoors { doors = doors });

        Door Make(Phrase words, string sceneTag)
        {
            var button = ui.Button(words, ButtonLook.Night, Width, Height);
            button.onClick += () => button.Run(SceneRoot.Instance.EventActionProc(SceneRoot.ActionType.ChangeScene, sceneTag));
            var sign = ui.Icon("lock", 40, Tint.White, Tint.Night800);
            UiKit.At(sign, 0, .5f, 40).Owner.SetParent(button.Owner, keepWorld: false);
            return new(button, sign, sceneTag);
        }
    }

    public void Show()
    {
        foreach (var door in doors)
        {
            var isShut = SceneRoot.Instance.IsShut(door.SceneTag);
            door.Lock.Enabled = isShut;
            if (isShut)
                door.Button.Disable(isForce: true, isRayActive: true, isLock: true);
            else
                door.Button.Active(isForce: true);
        }
    }
}
