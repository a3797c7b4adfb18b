using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game.Accounts;
using Vortan.Game.Devices;
using Vortan.Game.Menus;
using Vortan.Game.Shell;
using Vortan.Game.Widgets;

namespace Vortan.Tour;

/// <summary>Spare keys: how an account gets to another device. And what devices do besides.</summary>
internal static class AccountStops
{
    public static readonly Stop[] All =
    [
        new(
            "keys-places",
            v =>
            {
                v.Open("Home");
                SceneRoot.Instance.Open<OtherMenuScene>();
                v.Reach("OtherMenuScene");
                SceneRoot.Instance.Run(AccountCooperationDialog.RegistryOpen());
                v.Reach("AccountCooperationDialog");
            }
        ),
        new(
            "keys-how",
            v =>
            {
                v.Press(Dialog<AccountCooperationDialog>().TabButtonGroup.tabButtons[1]);
                v.Frames(30);
            }
        ),
        new(
            "keys-code",
            v =>
            {
                v.Press(Dialog<AccountCooperationDialog>().TabButtonGroup.tabButtons[0]);
                v.Press(Dialog<AccountCooperationDialog>().buttons[1]);
                v.Reach("ShowCodeDialog");
            }
        ),
        new(
            "keys-left",
            v =>
            {
                v.Press(Dialog<ShowCodeDialog>().okButton);
                v.Reach("CommonDialog");
            }
        ),
        new(
            "keys-linked",
            v =>
            {
                v.Press(Key.Back);
                v.Reach("OtherMenuScene");
                SceneRoot.Instance.Run(AccountCooperationDialog.RegistryOpen());
                v.Reach("AccountCooperationDialog");
            }
        ),
        new(
            "keys-use",
            v =>
            {
                v.Press(Key.Back);
                v.Reach("OtherMenuScene");
                SceneRoot.Instance.Run(AccountCooperationDialog.RecaptureOpen(static _ => { }));
                v.Reach("AccountCooperationDialog");
            }
        ),
        new(
            "keys-enter",
            v =>
            {
                v.Press(Dialog<AccountCooperationDialog>().buttons[1]);
                v.Reach("InputFieldDialog");
            }
        ),
        new(
            "photo",
            v =>
            {
                v.Open("Home");
                using var _ = v.Host.World.Enter();
                var camera = SceneView.Of(v.Host.World).Cameras[0];
                var photo = camera.Owner.Add(new ScreenShot()).CaptureScreen(camera, 540, 960);
                var picture = SceneRoot.Instance.Ui.Node("photo", 540, 960);
                picture.Add(new LiveImage { Source = photo });
                picture.SetParent(SceneRoot.Instance.activeScene!.Owner.AllInChildren<Canvas>().First().Owner, keepWorld: false);
                v.Frames(2);
            }
        ),
    ];

    private static T Dialog<T>()
        where T : SceneBase => (T)SceneRoot.Instance.piledScene!;
}
