using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>The fight rests: go on, or give up.</summary>
public sealed class BattleMenu : Component
{
    public static BattleMenu Build(UiKit ui, SceneObject parent, Action onResume, Action onGiveUp)
    {
        var veil = ui.Node("pause", 0, 0);
        veil.SetParent(parent, keepWorld: false);
        veil.Rect.Stretch();
        veil.Add(new Image { Color = Color.Hex(0x24174A, .72f), IsTouchTarget = true });
        var (resume, giveUp) = (ui.Button(ui.Of(Kind.BTL, 9116), ButtonLook.Primary, 520, icon: "play"), ui.Button(ui.Of(Kind.BTL, 117), ButtonLook.Night, 300));
        resume.AddOnClickEvent(onResume);
        giveUp.AddOnClickEvent(onGiveUp);
        var text = ui.Paragraph(ui.Of(Kind.BTL, 9117), 800, align: Engine.Text.Align.Center);
        var (box, title) = ui.DialogBox(940, 620, UiKit.At(text, .5f, .5f, 0, 20), UiKit.At(giveUp, .5f, 0, -270, 110), UiKit.At(resume, .5f, 0, 170, 110));
        title.Content = ui.Of(Kind.BTL, 9115);
        box.SetParent(veil, keepWorld: false);
        UiKit.At(box, .5f, .5f);
        ui.DialogStates(box).Play("in");
        return veil.Add(new BattleMenu());
    }
}
