/*
 * Lays out the home screen on a page of 1080 by 1920 and hands its parts to a new Home. Three
 * local functions do the repeated work: Put places an element from the top left, Side makes a
 * corner button with its badge, and Tile makes the tile of a mode. The order of the Put calls
 * matters, because later elements lie in front of earlier ones. Texts and numbers that depend on
 * the player are only provisional here; other methods of Home fill them in.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Shop;

namespace Vortan.Game.Home;

public sealed partial class Home
{
    /// <summary>
    /// Placed at y 76, the figure ends at 1196, just above the banners at 1232.
    /// </summary>
    private const float FigureHeight = 1120;

    [Screen("Home", Pool = true)]
    private static SceneObject View(UiKit ui)
    {
        var page = ui.Node("page", 1080, 1920);
        void Put(float x, float y, Element element)
        {
            UiKit.TopLeft(element, x, y);
            element.Object.SetParent(page);
        }

        // The figure fades out above the banners, so that no legs show between them and the buttons.
        var figure = ui.Figure(1080, FigureHeight, fadesBelow: 130);
        // The clear image draws nothing but gives the touch an area. It spans x 230 to 850 and so
        // stays clear of the side buttons, which start at 30 and 942.
        var touch = ui.Pressable(ui.Node("touch", 620, 900).Add(new Image { Color = Color.Clear }));
        // The fighter answers.
        touch.seType = ButtonExpansion.SeType.None;
        Put(0, 0, HomeSky.Make(ui));
        var gyro = HomeDetailGyro.Make(ui, figure.Owner.Rect);
        Put(0, 76, gyro);
        // Behind the figure, so that nothing crosses its face.
        var form = CharDetailsAlphaAnimation.Make(ui, figure, 1080, 1640);
        Put(0, 76, form);
        Put(0, 76, figure);
        // The gust is a node apart from the form's own, since one lies before the figure and the
        // other behind it; form drives the alpha of both.
        Put(0, 76, form.gust!.Owner);
        Put(0, 1080, ui.ShadeBelow());
        Put(230, 300, touch);

        Corner Side(float x, int row, string icon, TextId words, string sceneTag, uint color = Tint.White, uint accent = Tint.Lime)
        {
            var button = ui.IconButton(icon, words, accent, 108, color);
            var badge = ui.Badge("0", 42);
            // Rows are 176 apart, so row 2 lies at 208 + 352 = 560. The badge starts 74 further
            // right and 16 higher than its button.
            Put(x, 208 + row * 176, button);
            Put(x + 74, 192 + row * 176, badge);
            return new Corner(button, badge.Owner.Add(new Badge { numberText = badge.Owner.GetInChildren<Text>()! }), sceneTag);
        }
        var missions = Side(30, 0, "mission", Texts.Hom.Missions, "MissionList");
        var presents = Side(30, 1, "gift", Texts.Hom.Gifts, "PresentBoxScene", accent: Tint.Coral);
        var news = Side(30, 2, "info", Texts.Hom.News, "InformationList");
        var movies = Side(942, 0, "film", Texts.Hom.FilmsOnHome, "MovieList");
        var (newFilm, live) = (
            ui.Tag(Texts.Com.NewMark, (Tint.LimeHigh, Tint.Lime)),
            ui.Tag(Texts.Hom.Live, (Tint.Coral, Tint.CoralDeep), Tint.White)
        );
        // Both marks take the same place, as UpdateNewCMMovie shows at most one of them. It plays
        // the state by the name "loop", so the two names must agree.
        foreach (var mark in new[] { newFilm, live })
        {
            Put(940, 190, mark);
            ui.States(
                mark.Owner,
                ("loop", Move.Scale(1, 1.1f, .5f, Eases.InOutSine).Then(Move.Scale(1.1f, 1, .5f, Eases.InOutSine)).Repeat())
            );
        }
        var passes = Side(942, 1, "crown", Texts.Hom.PassesOnHome, "VipRewardReceive", Tint.Gold, Tint.White);
        var (cup, stamps) = (ui.IconButton("trophy", Texts.Com.Cup, Tint.Gold), AlignButton.Make(ui));
        // These two continue the columns of Side by hand: 736 is row 3 on the left, and 560 is row
        // 2 on the right.
        Put(30, 736, cup);
        Put(942, 560, stamps);

        Mode Tile(float x, float width, Tiles.ModeLook look, string icon, TextId words, string sceneTag)
        {
            var isLarge = look == Tiles.ModeLook.Story;
            var tile = ui.Surface(Tiles.Mode(look, icon, (int)width, 206), width, 206);
            var title = ui.Label(
                words,
                new TextStyle(isLarge ? 58 : 48, 900) { Lean = .12f, Spacing = -.01f },
                Tiles.Words(look),
                isLarge ? width - 200 : width - 60
            );
            title.Overflow = Overflow.Fit;
            // Empty until Show writes what opens the mode; on an open tile it stays empty.
            var opening = ui.Label("", new TextStyle(28, 700), Tiles.Words(look), width - 100);
            opening.Overflow = Overflow.Fit;
            var bonus = ui.Ticker(280, 58, size: 23);
            foreach (
                var (part, place) in new (Element, Vector2)[]
                {
                    (title, new(50, isLarge ? 82 : 94)),
                    (opening, new(42, 160)),
                    (bonus, new(18, -16)),
                }
            )
            {
                UiKit.TopLeft(part, place.X, place.Y);
                part.Object.SetParent(tile.Owner);
            }
            var button = ui.Pressable(tile);
            // MakeWay reaches the holder as the parent of the button's owner, so a node put
            // between the two would be moved in its place.
            button.seType = ButtonExpansion.SeType.DesideXL;
            // The press moves the tile itself, and the way out its holder.
            Put(x, 1500, ui.Node("holder", width, 206, tile));
            return new Mode(button, opening, bonus, sceneTag);
        }
        // Neighbouring tiles overlap by 28: the first ends at 20 + 330 = 350, and the second
        // begins at 322. The tag of the event tile also decides IsSettled.
        var events = Tile(20, 330, Tiles.ModeLook.Event, "calendar", Texts.Hom.EventsOnHome, "StoryList_2");
        var versus = Tile(322, 330, Tiles.ModeLook.Versus, "duel", Texts.Hom.VersusOnHome, "OnlineBattleTop");
        var story = Tile(624, 438, Tiles.ModeLook.Story, "book", Texts.Hom.StoryOnHome, "StoryList");
        story.Button.Owner.Add(new FirstFocus());

        var banners = EventBanner.Make(ui);
        var (plan, beginners) = (PlanView.Make(ui), ShopBeginnerProductNotice.Make(ui));
        var recommended = RecommendBannerManager.Make(ui);
        Put(24, 1086, recommended);
        Put(24, 1232, banners);
        Put(692, 1236, plan);
        Put(928, 784, beginners);

        return ui.Screen(
            animation => new Home
            {
                sceneType = SceneType.Home,
                animationContller = animation,
                figure = figure,
                form = form,
                gyro = gyro,
                newStreamingButton = newFilm.Owner,
                newLiveStreamingButton = live.Owner,
                voiceRay = touch,
                storyButton = story,
                eventButton = events,
                onlineButton = versus,
                missions = missions,
                presents = presents,
                news = news,
                banners = banners,
                missionPlanProgress = plan,
                shopBeginnerProduct = beginners,
                recommendBannerManager = recommended,
                passes = passes,
                movies = movies,
                tournamentMessageButton = cup,
                alignButton = stamps,
            },
            page
        );
    }
}
