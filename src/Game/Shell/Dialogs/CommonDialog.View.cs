/*
 * Builds the widgets of the message dialog and hands them to the dialog object as one Parts
 * record. Both screens go through Build and differ only in the class that their factory creates,
 * so a change to the layout reaches both. Texts start empty and all four buttons exist; the Setup
 * methods and Initialize fill and choose among them before the dialog is seen.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Shell;

public partial class CommonDialog
{
    [Screen("CommonDialog")]
    private static SceneObject View(UiKit ui) => Build(ui, static parts => new CommonDialog(parts));

    protected sealed record Parts(
        AnimationContller Animation,
        Engine.Text.Text Title,
        Engine.Text.Text Message,
        SceneObject Warning,
        Choice Left,
        Choice Center,
        Choice Right,
        Choice Loss
    )
    {
        public ButtonExpansion[] Buttons => [Left.Button, Center.Button, Loss.Button, Right.Button];
    }

    protected static SceneObject Build(UiKit ui, Func<Parts, CommonDialog> create)
    {
        var message = ui.Label("", Style.Body, Tint.Text, 800, Engine.Text.Align.Center);
        message.Overflow = Engine.Text.Overflow.Wrap;
        var warning = ui.Icon("warn", 96, Tint.Coral).Owner;

        Choice Choice(ButtonLook look, ButtonExpansion.SeType sound)
        {
            var button = ui.Button("", out var label, look, 400, 112);
            button.seType = sound;
            return new Choice(button, label);
        }
        var (no, ok, yes, loss) = (
            Choice(ButtonLook.Night, ButtonExpansion.SeType.Cancel),
            Choice(ButtonLook.Primary, ButtonExpansion.SeType.Deside),
            Choice(ButtonLook.Primary, ButtonExpansion.SeType.Deside),
            Choice(ButtonLook.Danger, ButtonExpansion.SeType.Deside)
        );
        loss.Button.SetPaying();
        var choices = UiKit.At(ui.Row(36, no.Button, ok.Button, yes.Button, loss.Button), .5f, 0, 0, 112);

        var (box, title) = ui.DialogBox(940, 600, message, UiKit.At(warning, .5f, 1, 0, -200), choices);
        // Only a starting value: Initialize stretches the message again and puts 40 in place of
        // 160 when there is neither title nor warning.
        message.Owner.Rect.Stretch(60, 60, 160, 200);
        // Initialize plays these states by name, so a new name must change there too. A warning
        // adds 140 to the height, as from 1100 to 1240. "plain" has no warning form because
        // Initialize then takes "sizeS_Warning".
        var animation = ui.DialogStates(
            box,
            ("plain", Move.Height(500)),
            ("sizeS", Move.Height(600)),
            ("sizeL", Move.Height(1100)),
            ("sizeS_Warning", Move.Height(740)),
            ("sizeL_Warning", Move.Height(1240))
        );
        return ui.Dialog(box, create(new Parts(animation, title, message, warning, no, ok, yes, loss)));
    }
}

public partial class CommonErrorDialog
{
    private CommonErrorDialog(Parts parts)
        : base(parts) { }

    [Screen("CommonErrorDialog")]
    private static SceneObject View(UiKit ui) => Build(ui, static parts => new CommonErrorDialog(parts));
}
