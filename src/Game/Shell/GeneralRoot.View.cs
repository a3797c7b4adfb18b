/*
 * Builds the node tree behind GeneralRoot. Build makes the full-screen covers and the other parts,
 * hands them to a new GeneralRoot, and then spreads them over canvases whose layer and sorting
 * order decide what lies over what. Loading puts together the waiting view with its three
 * headings, which UILoading receives as separate objects. GeneralRoot itself joins the root node
 * last, when its parts already hang on their canvases.
 */
using Vortan.Engine.Drawing;
using Vortan.Game.Accounts;
using Vortan.Game.Tutorial;

namespace Vortan.Game.Shell;

public sealed partial class GeneralRoot
{
    public static GeneralRoot Build(UiKit ui)
    {
        var root = ui.Node("general");
        // Clear but a touch target, so it holds touches back without being seen; the black cover
        // below is the reverse.
        var ray = Cover("ray", Color.Clear, isTouchTarget: true);
        var subCast = Cover("sub cast", Color.Clear, isTouchTarget: true);
        var fade = Cover("fade", UIFade.colorBlack);
        // All covers start switched off, or the black one would hide the screen and the clear ones
        // would take its touches from the start.
        foreach (var cover in new[] { ray, subCast, fade })
            cover.Owner.Active = false;
        // Sits on the node of the image that it fades, and is made before the waiting kite, which
        // asks it whether the screen is covered.
        var panel = fade.Owner.Add(new UIFade { image = fade });
        // Beside the figure in the middle.
        var waiting = UiKit.At(ui.WaitingKite(() => panel.IsCovered), 1, 1, -170, -260);

        var general = new GeneralRoot
        {
            UIRay = ray.Owner.Add(new UIRay()),
            SubCast = subCast.Owner.Add(new UIRay()),
            UIFade = panel,
            finalCamera = FinalCamera.Build(ui, root),
            UILoading = Loading(ui),
            Reminder = UIReminder.Build(ui),
            UIHeader = Header.Build(ui),
            UIFooter = Footer.Build(ui),
            UITapEffect = UITapEffect.Build(ui),
            itemNamePopup = ItemNamePopup.Build(ui),
            uiTutorial = UIMenuMask.Build(ui),
            takeover = root.Add(new TakeoverManager(new PageSignIn())),
            promotingPurchases = root.Add(new GeneralPromotingPurchases()),
        };
        OnLayer("bars", FrontLayer, 0, general.UIHeader, general.UIFooter);
        OnLayer("tutorial", FrontLayer, 1, general.uiTutorial);
        // SetAdditiveLayer puts dialogs on this same layer. The negative order keeps the cover
        // beneath those of a higher order, so that they still get touches.
        OnLayer("sub cast", AdditiveLayer, -2, subCast);
        OnLayer("fade", PanelLayer, 0, fade, waiting);
        OnLayer("loading", PanelLayer, 1, general.UILoading);
        // Five canvases share PanelLayer and differ only by their order, 0 to 4: this one covers
        // the loading view at 1, but not the reminder at 3 or the tap effects at 4.
        OnLayer("ray", PanelLayer, 2, ray);
        OnLayer("reminder", PanelLayer, 3, general.Reminder, general.itemNamePopup);
        OnLayer("touches", PanelLayer, 4, general.UITapEffect);
        root.Add(new AndroidBackButton());
        return root.Add(general);

        Image Cover(string name, Color color, bool isTouchTarget = false)
        {
            var image = ui.Node(name).Add(new Image { Color = color, IsTouchTarget = isTouchTarget });
            image.Owner.Rect.Stretch();
            return image;
        }

        // Gives the elements a canvas of their own below the root. A new part of the interface
        // needs such a call, unless its own Build attaches it to the root.
        void OnLayer(string name, int layer, int order, params ReadOnlySpan<Element> elements)
        {
            var canvas = ui.Node(name + " canvas", 0, 0, elements).Add(new Canvas { SortingOrder = order });
            canvas.Owner.SetParent(root);
            canvas.Owner.SetLayer(layer);
        }
    }

    private static UILoading Loading(UiKit ui)
    {
        var (gauge, fill, _) = ui.Gauge(520, 30, (Tint.LimeHigh, Tint.Lime), 0);
        var progress = ui.Label("100.0%", Style.Cell, width: 160, align: Align.Right);
        // Returns the node instead of the label, since the headings are handed on as objects.
        // Within this method the name hides the Words class.
        SceneObject Words(TextId text) => ui.Label(text, Style.Kicker, Tint.White, width: 520, align: Align.Center).Owner;
        var load = Words(Texts.Com.Loading);
        var connect = Words(Texts.Com.Connecting);
        var download = ui.Column(18, Words(Texts.Com.Downloading), gauge, progress);
        // The three headings overlap around the middle, so only one of them can be shown at a
        // time.
        var view = ui.Node(
            "view",
            0,
            0,
            // Its string ends above the words.
            UiKit.At(ui.FlyingKite(), .5f, .5f, 0, 130),
            UiKit.At(load, .5f, .5f, 0, -60),
            UiKit.At(connect, .5f, .5f, 0, -60),
            UiKit.At(download, .5f, .5f, 0, -110)
        );
        view.Rect.Stretch();
        view.Add(new Image { Color = Style.Color(Tint.Ink, .45f) });
        var touches = ui.Node("touches").Add(new Image { Color = Color.Clear });
        touches.Owner.Rect.Stretch();
        // The touch surface lies beside the view, not in it, so the view's CanvasGroup, which
        // starts at alpha 0, has no say over it.
        var root = ui.Node("loading", 0, 0, touches, view);
        root.Rect.Stretch();
        return root.Add(
            new UILoading
            {
                panelObject = touches.Owner,
                touches = touches,
                group = view.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false }),
                loadTop = load,
                connectTop = connect,
                downloadTop = download,
                gage = fill,
                progressText = progress,
            }
        );
    }
}
