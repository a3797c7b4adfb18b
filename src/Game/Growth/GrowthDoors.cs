namespace Vortan.Game.Growth;

public static class GrowthDoors
{
    /// <summary>The ways to whatever makes fighters stronger, side by side.</summary>
    public static SceneObject Growth(this UiKit ui)
    {
        return ui.Row(
            16,
            Door(ui.Of(Kind.SLB, 1033), "SoulBoostCharacterSelect"),
            Door(Texts.Imz.RibbonsGained, "MultiZPowerUseSelect"),
            Door(Texts.Tra.OrdinaryLessons, "TrainingFieldSelect"),
            Door(Texts.Com.AllFighters, "CharacterListScene")
        );

        ButtonExpansion Door(Phrase words, string sceneTag)
        {
            var door = ui.Button(words, ButtonLook.Night, 244, 80);
            door.onClick += () => door.Run(SceneRoot.Instance.EventActionProc(SceneRoot.ActionType.ChangeScene, sceneTag));
            return door;
        }
    }
}
