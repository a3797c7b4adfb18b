/*
 * Builds the bar of five keys at the lower edge, together with its marks and the movements that
 * Footer plays by name. Place makes the four plain keys and Draw the raised one in the middle;
 * both return a Key that joins a scene tag to the surface that is pressed. Put hangs every piece
 * on the inner bar node, which slides, while the outer root stays pinned and carries the
 * CanvasGroup. The marks are handed over as objects, which Footer switches on and off.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Shell;

public sealed partial class Footer
{
    private const float KeyWidth = 1080 / 5f,
        Height = 162;

    public static Footer Build(UiKit ui)
    {
        var back = ui.Surface(Tiles.FooterBar, 1080, Height + 30);
        // Catches touches that miss a key, so that they don't reach the page behind the bar.
        back.IsTouchTarget = true;
        var bar = ui.Node("bar", 1080, Height);
        void Put(float x, float y, Element element)
        {
            UiKit.TopLeft(element, x, y);
            element.Object.SetParent(bar);
        }
        Put(0, 0, back);

        // Made before the keys, because Draw places it while the array is being filled.
        var newDraw = ui.Tag(Texts.Com.New, (0xFFF3B0, Tint.Gold), height: 44);
        // The tags are what FooterActive compares and what a press opens; Footer treats
        // "FooterSubView" apart and asks for it as a dialog.
        Key[] keys =
        [
            Place(0, "Home", "home", Texts.Com.HomeName),
            Place(1, "CharacterTop", "fighter", Texts.Com.Fighters),
            Draw(),
            Place(3, "Shop", "bag", Texts.Com.Shop),
            Place(4, "FooterSubView", "menu", Texts.Com.Menu),
        ];
        var badge = ui.Badge("0", 42);
        Put(1004, 10, badge);
        var shop = ui.Surface(Surfaces.Badge(26), 28, 26);
        // 216 * 3.5 + 30 = 786, which is 30 to the right of the shop key's middle.
        Put(KeyWidth * 3.5f + 30, 18, shop);
        var bonus = ui.Surface(Surfaces.Slat("bonus mark", 40, (Tint.GoldHigh, Tint.Gold)), 50, 40, ui.Icon("up", 26, Tint.Ink, 0xA85A06));
        var invitation = ui.Surface(
            Surfaces.Slat("invitation mark", 40, (Tint.LimeHigh, Tint.Lime)),
            50,
            40,
            ui.Icon("duel", 28, Tint.Ink, Tint.Night700)
        );
        Put(892, 14, bonus);
        // Starts 4 below the bonus mark, which ends at 14 + 40 = 54, so both can show at once.
        Put(892, 58, invitation);

        var root = ui.Node("footer", 1080, Height, bar);
        root.Rect.Pin(new(.5f, 0), default, new(1080, Height));
        root.Add(new LastFocus());
        // At home the bar stands there already, so it only nods.
        var nod = Move.Slide(default, new(0, -18), .08f, Eases.OutCubic).Then(Move.Slide(new(0, -18), default, .12f, Eases.OutCubic));
        // The names of the movements must match those that Footer plays. A slide of 230 takes the
        // whole bar out of sight: its highest piece, the "new" tag, begins 52 above a bar of 162,
        // which makes 214.
        return root.Add(
            new Footer
            {
                keys = keys,
                newDrawMark = newDraw.Owner,
                shopMark = shop.Owner,
                menuBadge = badge.Owner,
                menuBadgeText = badge.Owner.GetInChildren<Text>()!,
                eventBadge = bonus.Owner,
                FriendBadge = invitation.Owner,
                canvasGroup = root.Add(new CanvasGroup()),
                animator = ui.States(
                    bar,
                    ("in", Move.Slide(new(0, -230), default, .28f, Eases.OutCubic)),
                    ("home_in", nod),
                    ("toHome", nod),
                    ("fromHome", nod),
                    ("out", Move.Slide(default, new(0, -230), .2f, Eases.InCubic))
                ),
            }
        );

        Key Place(int index, string sceneTag, string icon, TextId words)
        {
            // Index 3 gives 216 * 3.5 = 756; light, sign, label and touch surface are all centred
            // on it.
            var middle = KeyWidth * (index + .5f);
            var light = ui.Surface(Surfaces.Slat("footer light", 14, Tint.Lime), 104, 11);
            var touch = ui.Surface(Surfaces.Slat("unseen", 60, Tint.White, 0), KeyWidth, Height);
            var sign = ui.Icon(icon, 64);
            var label = ui.Label(words, new TextStyle(28, 800), 0xE7DFF5, KeyWidth, Align.Center);
            Put(middle - 52, -5, light);
            Put(middle - 32, 24, sign);
            Put(middle - KeyWidth / 2, 96, label);
            // Put last, over sign and label, and as large as the whole key, so that a press counts
            // anywhere on it.
            Put(middle - KeyWidth / 2, 0, touch);
            return new Key(sceneTag, ui.Pressable(touch), sign, label, light.Owner);
        }

        // Has no light, so its Mark is null and FooterActive leaves the colour of its label alone.
        // The face itself is pressed, also where it rises 34 above the bar.
        Key Draw()
        {
            var face = ui.Surface(Tiles.DrawKey, 208, 260);
            var sign = ui.Icon("kite", 84, Tint.White, Tint.Gold);
            var label = ui.Label(Texts.Com.Draws, new TextStyle(30, 800), width: 200, align: Align.Center);
            Put(540 - 104, -34, face);
            Put(540 - 42, -6, sign);
            Put(540 - 108, 92, label);
            Put(540 + 14, -52, newDraw);
            return new Key("GachaTop", ui.Pressable(face), sign, label, null);
        }
    }
}
