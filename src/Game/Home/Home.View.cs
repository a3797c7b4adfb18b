using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Look;

namespace Vortan.Game.Home;

public sealed partial class Home
{
    [Screen("Home", Pool = true)]
    private static SceneObject View(UiKit ui)
    {
        var page = ui.Node("page", 1080, 1920);
        void Put(float x, float y, Element element) { UiKit.TopLeft(element, x, y); element.Object.SetParent(page, keepWorld: false); }

        var figure = ui.Figure(1080, 1640);
        var touch = ui.Node("touch", 620, 900).Add(new Image { Color = Color.Clear });
        Put(0, 76, figure);
        Put(0, 1080, ui.Surface(Tiles.ShadeFromBelow, 1080, 840));
        Put(230, 300, touch);

        Corner Side(float x, int row, string icon, string words, string sceneTag, uint color = Tint.White, uint accent = Tint.Lime)
        {
            var button = ui.IconButton(icon, words, accent, 108, color);
            var badge = ui.Badge("0", 42);
            Put(x, 208 + row * 176, button);
            Put(x + 74, 192 + row * 176, badge);
            return new Corner(button, badge.Owner.Add(new Badge { numberText = badge.Owner.GetInChildren<Text>()! }), sceneTag);
        }
        var missions = Side(30, 0, "mission", "Missions", "MissionList");
        var presents = Side(30, 1, "gift", "Gifts", "PresentBoxScene", accent: Tint.Coral);
        var news = Side(30, 2, "info", "News", "InformationList");
        var vip = Side(942, 0, "crown", "VIP", "VipRewardReceive", Tint.Gold, Tint.White);
        var movies = Side(942, 1, "film", "Movies", "MovieList");
        var friends = Side(942, 2, "friends", "Friends", "FriendListScene");

        ButtonExpansion Mode(float x, float width, Tiles.ModeLook look, string icon, string words, string below)
        {
            var isLarge = look == Tiles.ModeLook.Story;
            var tile = ui.Surface(Tiles.Mode(look, icon, (int)width, 206), width, 206);
            var title = ui.Label(words, new TextStyle(isLarge ? 58 : 48, 900) { Lean = .12f, Spacing = -.01f }, Tiles.Words(look), width - 60);
            var detail = ui.Label(below, new TextStyle(28, 700), Tiles.Words(look), width - 70);
            foreach (var (text, place) in new[] { (title, new Vector2(50, isLarge ? 96 : 102)), (detail, new Vector2(42, 160)) })
            {
                UiKit.TopLeft(text, place.X, place.Y);
                text.Owner.SetParent(tile.Owner, keepWorld: false);
            }
            var button = ui.Pressable(tile);
            button.seType = ButtonExpansion.SeType.DesideL;
            Put(x, 1500, tile);
            return button;
        }
        var events = Mode(20, 330, Tiles.ModeLook.Event, "calendar", "Event", "Guest stories");
        var versus = Mode(322, 330, Tiles.ModeLook.Versus, "duel", "Versus", "Ranked and friends");
        var story = Mode(624, 438, Tiles.ModeLook.Story, "book", "Story", "The nine winds");

        var name = ui.Label("", new TextStyle(34, 800) { Lean = .12f, Shadow = new(0, 4) }, width: 500);
        Put(36, 1180, name);
        var banners = EventBanner.Make(ui);
        Put(24, 1240, banners);

        return ui.Screen(animation => new Home
        {
            sceneType = SceneType.Home, animationContller = animation, figure = figure, voiceRay = ui.Pressable(touch), storyButton = story, eventButton = events, onlineButton = versus,
            missions = missions, presents = presents, vip = vip, banners = banners, others = [news, movies, friends], nameText = name,
        }, ui.Backdrop(Surfaces.Paint("day", 1080, 1920, default, 0, (p, _) => p.Day())), page);
    }
}
