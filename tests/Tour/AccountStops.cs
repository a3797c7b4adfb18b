/*
 * Walks the tour through linking an account, then takes a photo of the home scene. The sign-in
 * stops form one chain and must run in order, for each starts on the screen the one before has
 * left: the registry dialog, its second tab, the sign-in page, the message after signing in, and
 * the dialog opened again in two ways. The photo stop opens Home itself and needs none of them.
 * Dialog and Fields look up the topmost scene anew at each use.
 */
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game.Accounts;
using Vortan.Game.Devices;
using Vortan.Game.Menus;
using Vortan.Game.Shell;
using Vortan.Game.Widgets;

namespace Vortan.Tour;

/// <summary>How an account gets to another device. And what devices do besides.</summary>
internal static class AccountStops
{
    public static readonly Stop[] All =
    [
        new(
            "signin-places",
            v =>
            {
                v.Open("Home");
                SceneRoot.Instance.Open<OtherMenuScene>();
                v.Reach("OtherMenuScene");
                // The dialog is started here and not awaited; Reach lets the tour go on until it
                // is there.
                SceneRoot.Instance.Run(AccountCooperationDialog.RegistryOpen());
                v.Reach("AccountCooperationDialog");
            }
        ),
        new(
            "signin-how",
            v =>
            {
                v.Press(Dialog<AccountCooperationDialog>().TabButtonGroup.tabButtons[1]);
                v.Frames(30);
            }
        ),
        new(
            "signin-page",
            v =>
            {
                // The stop before has left the second tab open, so the first is chosen again
                // before its button is pressed.
                v.Press(Dialog<AccountCooperationDialog>().TabButtonGroup.tabButtons[0]);
                v.Press(Dialog<AccountCooperationDialog>().buttons[1]);
                v.Reach("SignInDialog");
                // The dialog is there before its page is. Both input fields must exist, since the
                // next stop fills them by index.
                v.Until(static () => Fields.Count == 2, "the service's page");
            }
        ),
        new(
            "signin-done",
            v =>
            {
                (Fields[0].Text, Fields[1].Text) = ("pim", "nine winds");
                v.Press(Dialog<SignInDialog>().web.Owner.AllInChildren<ButtonExpansion>()[0]);
                v.Reach("CommonDialog");
            }
        ),
        new(
            "signin-linked",
            v =>
            {
                // Back closes the message; the menu must be in front again before the dialog is
                // opened anew.
                v.Press(Key.Back);
                v.Reach("OtherMenuScene");
                SceneRoot.Instance.Run(AccountCooperationDialog.RegistryOpen());
                v.Reach("AccountCooperationDialog");
            }
        ),
        new(
            "signin-use",
            v =>
            {
                v.Press(Key.Back);
                v.Reach("OtherMenuScene");
                SceneRoot.Instance.Run(AccountCooperationDialog.RecaptureOpen(static _ => { }));
                v.Reach("AccountCooperationDialog");
            }
        ),
        new(
            "photo",
            v =>
            {
                v.Open("Home");
                // The scope lasts to the end of the stop, so the capture, the new node and the two
                // frames all happen inside this world.
                using var _ = v.Host.World.Enter();
                var camera = SceneView.Of(v.Host.World).Cameras[0];
                var photo = camera.Owner.Add(new ScreenShot()).CaptureScreen(camera, 540, 960);
                var picture = SceneRoot.Instance.Ui.Node("photo", 540, 960);
                picture.Add(new LiveImage { Source = photo });
                // The picture hangs under the scene's first canvas, placed relative to it. First
                // throws if the scene has none.
                picture.SetParent(SceneRoot.Instance.activeScene!.Owner.AllInChildren<Canvas>().First().Owner, keepWorld: false);
                v.Frames(2);
            }
        ),
    ];

    private static List<InputField> Fields => Dialog<SignInDialog>().web.Owner.AllInChildren<InputField>();

    /// <summary>
    /// Valid only once Reach has seen the dialog: another scene on top fails in the cast, and an
    /// empty place gives null, which fails at the first member used.
    /// </summary>
    private static T Dialog<T>()
        where T : SceneBase => (T)SceneRoot.Instance.piledScene!;
}
