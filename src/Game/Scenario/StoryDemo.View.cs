/*
 * Builds the object tree of the cut-scene screen and connects it with the scenario engine. The
 * parts are made first, then the engine, which gets them by name in Guis; StoryDemo later fetches
 * several of them with Engine.Production under the same names. The components that need the engine
 * follow, and at last ui.Screen takes a StoryDemo holding the parts that it drives, together with
 * the children in their order of depth.
 */
using Vortan.Assets.Sounds;

namespace Vortan.Game.Scenario;

public sealed partial class StoryDemo
{
    /// <summary>
    /// Space between the foot of the screen and the message window, whose centre is therefore set
    /// half its height above this. The row of keys is centred 62 above the top of the window; being
    /// 72 high, it leaves a gap of 26.
    /// </summary>
    private const float WindowFoot = 92;

    [Screen("StoryDemo")]
    private static SceneObject View(UiKit ui)
    {
        var graphics = Fill(ui.Node("graphics"));
        var shade = UiKit.At(ui.Surface(Tiles.ShadeFromBelow, 2400, 760), .5f, 0, 0, 380);
        var cloth = ui.Night();
        var page = Fill(ui.Node("page")).Add(new TouchArea());

        var (caption, end, hole) = (StoryDemoScreenText.Make(ui), StoryDemoToBeContinued.Make(ui), CircleMaskOver(ui));
        var (window, title, notice) = (MessageWindow.Make(ui, "Default"), StoryDemoTitle.Make(ui), StoryDemoEventNotice.Make(ui));
        var (viewer, detail, banner, logo) = (
            StoryDemoModelViewer.Make(ui),
            StoryDemoCharacterDetail.Make(ui),
            StoryDemoEventNoticeParts.Banner(ui),
            StoryDemoEventNoticeParts.Logo(ui)
        );
        var windows = ui.Node("windows", MessageWindow.Width, MessageWindow.Height, window);
        var place = ui.Node("window", MessageWindow.Width, MessageWindow.Height, windows);
        // The order matters twice: the StoryDemo below takes Log, Auto and Skip by index, and
        // StoryButtonKeys steps through the row by sibling index.
        var keys = new[]
        {
            ui.Button(Texts.Com.Log, ButtonLook.Night, 168, 72, "book"),
            ui.Button(Texts.Com.AutoOff, out var autoText, ButtonLook.Night, 240, 72, "play"),
            ui.Button(Texts.Tit.Skip, ButtonLook.Night, 206, 72, "fast"),
        };
        var uiObject = ui.Row(12, [.. keys.Select(static key => (Element)key)]);
        // StoryDemo.OnUpdate fades this group and sets its BlocksTouches. StoryButtonKeys reads it
        // from the parent of the key, so the keys have to stay direct children of the row.
        uiObject.Add(new CanvasGroup());
        foreach (var key in keys)
            key.Owner.Add(new StoryButtonKeys());

        // It gets no parent here, so it doesn't go away with the tree of the screen;
        // StoryDemo.OnDestroy destroys it. The model viewer shares it, to turn the place along
        // with the people.
        var stageCamera = new SceneObject("stage camera").Add(new StoryDemoStageCamera());
        viewer.Place = stageCamera;
        var engine = StoryDemoManager.CreateEngine(graphics, graphics.Add(new SoundPlayer()));
        // These names are keys for lookups elsewhere, so a name changed here has to change there
        // too. StoryDemo asks for "Curtain" as a SceneCurtain, the component that is added to the
        // cloth below.
        engine.Guis["Curtain"] = cloth.Owner;
        engine.Guis["MessageWindow"] = place;
        engine.Guis["Title"] = title.Owner;
        engine.Guis["EventNotice"] = notice.Owner;
        engine.Guis["EventNoticeBanner"] = banner.Owner;
        engine.Guis["EventNoticeLogo"] = logo.Owner;
        engine.Guis["ModelViewer"] = viewer.Owner;
        engine.Guis["CharacterDetail"] = detail.Owner;
        engine.Guis["Place"] = caption.Owner;
        engine.Guis["ToBeContinued"] = end.Owner;
        engine.Guis["サークルマスク"] = hole.Owner;
        engine.Guis["StageCamera"] = stageCamera.Owner;
        cloth.Owner.Add(new SceneCurtain { Cloth = cloth });
        var starter = graphics.Add(new AdvEngineStarterOrigin { Engine = engine, messageWindows = { window } });
        var pageController = graphics.Add(
            new AdvExtraPageController
            {
                EngineStarter = starter,
                StoryDemoMessageWindowController = windows.Add(new StoryDemoMessageWindowController()),
            }
        );
        page.Owner.Add(new PageTouch { Engine = engine });

        // Children go from back to front. The page lies over the pictures and the cloth, but under
        // the band, the window and the keys, so that these get their touches before it does. The
        // title comes after the cloth, so a closed curtain doesn't cover it.
        return ui.Screen(
            animation => new StoryDemo
            {
                sceneType = SceneType.Loading,
                bgmState = (int)MenuSounds.BgmState.Skip,
                animationContller = animation,
                ScenarioEngineStarter = starter,
                PageController = pageController,
                uiObject = uiObject.Get<CanvasGroup>()!,
                backLogButton = keys[0],
                autoButton = keys[1],
                skipButton = keys[2],
                autoText = autoText,
                messageWindow = place.Add(new CanvasGroup()),
                shade = shade,
                stageCamera = stageCamera,
            },
            graphics,
            UiKit.At(viewer, .5f, .5f, 0, 120),
            shade,
            hole,
            UiKit.At(detail, .5f, .5f, 0, 160),
            UiKit.At(banner, .5f, .5f, 0, -250),
            UiKit.At(logo, .5f, .5f, 0, -37),
            UiKit.At(caption, .5f, .5f),
            cloth,
            page,
            UiKit.At(end, .5f, .5f, 0, -100),
            title,
            UiKit.At(notice, .5f, .5f, 0, -190),
            UiKit.At(place, .5f, 0, 0, WindowFoot + MessageWindow.Height / 2),
            UiKit.At(uiObject, .5f, 0, (MessageWindow.Width - uiObject.Rect.Width) / 2, WindowFoot + MessageWindow.Height + 62)
        );

        static CircleMask CircleMaskOver(UiKit ui)
        {
            var cloth = Fill(ui.Node("circle mask"));
            cloth.Add(new Image());
            var mask = cloth.Add(new CircleMask());
            // Starts the mask in the same state to which ClearStage returns it around each scene.
            mask.Reset();
            return mask;
        }

        static SceneObject Fill(SceneObject node)
        {
            node.Rect.Stretch();
            return node;
        }
    }
}
