/*
 * Plays the film that follows a draw, then brings in the drawn fighters one by one, each waiting
 * for a tap, and opens the results. The draw has to be given through Setting before BeforeLoad,
 * which reads it to load the film and the first fighter. DoneStart starts the film, and its end
 * comes back as onEndProduction, from where OnEndProduction starts Playing. While one fighter is
 * shown the next is loading, and both the last tap and a skip past the fighters leave through
 * ChangeNextScene.
 */
using Vortan.Assets;
using Vortan.Assets.Bundles;
using Vortan.Assets.Holders;
using Vortan.Engine.Drawing;
using Vortan.Game.Draws.Production;
using Vortan.Game.Items;
using Vortan.Rules.Draws.Production;

namespace Vortan.Game.Draws;

/// <summary>
/// The moment between a draw and its result: a letter goes out into the night, the sky answers, and the fighters arrive one after the other.
/// </summary>
public sealed class GachaProduction : SceneBase, IGreat
{
    /// <summary>Models stay in memory as long as the task that loaded them: those of the fighter who is here, and of the next one.</summary>
    private Task? here,
        next;
    /// <summary>
    /// Null until Setting is called. Without it no film is loaded, no fighter comes, and
    /// GachaResult is opened without a draw.
    /// </summary>
    private DrawResult? resultParam;
    /// <summary>
    /// Lets only the first call of ChangeNextScene through, so a skip while the page is already
    /// changing opens no second result. BeforeLoad resets it.
    /// </summary>
    private bool isLeaving;
    /// <summary>
    /// Kept so that ChangeNextScene can stop just these two. The tap runs beside the fighters as a
    /// routine of its own, so it is stopped separately.
    /// </summary>
    private Routine? playing,
        tap;

    public required NightPier pier { get; init; }
    public required GachaProductionManager manager { get; init; }
    public required FighterEntrance entrance { get; init; }
    public required Image flash { get; init; }
    public required Text tapText { get; init; }
    public required ButtonExpansion skipButton { get; init; }

    public void Setting(DrawResult param) => resultParam = param;

    protected override BackSceneInfo Behind => BackSceneInfo.To<GachaTop>();

    [Screen("GachaProduction")]
    private static SceneObject View(UiKit ui)
    {
        // Filled only when ui.Screen calls the function below. The skip handler captures the
        // variable, not its value, so it finds the finished screen when clicked.
        GachaProduction screen = null!;
        var (manager, picture, words) = GachaProductionManager.Make(ui);
        var pier = manager.pier;
        var entrance = FighterEntrance.Make(ui, pier);
        var skip = ui.Button(Texts.Gas.SkipProduction, ButtonLook.Night, 230, 84);
        skip.onClick += () => screen.OnSkip();
        skip.seType = ButtonExpansion.SeType.Back;
        skip.Owner.Add(new LastFocus());
        var tap = ui.Label(Texts.Com.TapToGoOn, Style.TapOn, Tint.White, 1000, Align.Center);
        var flash = ui.Node("flash").Add(new Image { Color = Color.White.WithAlpha(0) });
        flash.Owner.Rect.Stretch();
        var page = ui.Node("page", 1080, 1920, words, entrance, UiKit.TopLeft(tap, 40, 1832), UiKit.TopLeft(skip, 812, 52));
        return ui.Screen(
            animation =>
                screen = new GachaProduction
                {
                    sceneType = SceneType.Etc,
                    bgmState = (int)MenuSounds.BgmState.GachaProduction,
                    animationContller = animation,
                    pier = pier,
                    manager = manager,
                    entrance = entrance,
                    flash = flash,
                    tapText = tap,
                    skipButton = skip,
                },
            ui.Backdrop(Grounds.Night),
            picture,
            page,
            flash
        );
    }

    /// <summary>
    /// The base call, and with it loadEvent, waits until the manager has loaded. Without a draw or
    /// a series row it follows at once.
    /// </summary>
    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            (isLeaving, playing) = (false, null);
            tapText.Enabled = false;
            // Must be set before Load, which reads it to choose between the guide's fixed values
            // and the generated ones.
            manager.isTutorial = isTaught;
            if (resultParam is { } drawn && Master.gasha_series.GetData(drawn.Pack.GashaSeriesId) is { } series)
            {
                // Started but not awaited here: the first fighter goes on loading during the film,
                // and Playing waits for what is left.
                next = Fetch(drawn.Fighters.FirstOrDefault());
                yield return manager.Load(series.gasha_demo_type, drawn.BestRarity, FlagsOf(drawn));
            }
            base.BeforeLoad(loadEvent);
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        // Subscribed before PlayProduction, because a film without data has nothing to wait for
        // and may end straight away.
        manager.onEndProduction += OnEndProduction;
        entrance.lightBreaksOut += BreakOut;
        // Takes all things of the draw, not only the fighters. The manager caps each at
        // ShownRarity: 0, 2, 1 with a shown rarity of 1 gives the colours of 0, 1, 1.
        manager.PlayProduction(resultParam?.Things.Select(static thing => thing.Rarity) ?? []);
    }

    public override void Dispose()
    {
        manager.onEndProduction -= OnEndProduction;
        entrance.lightBreaksOut -= BreakOut;
        entrance.Leave();
        // After a skip, the next fighter's voice is loaded already.
        foreach (var drawn in resultParam?.Fighters ?? [])
            CardVoice.Release(drawn.Fighter);
        pier.Clear();
        here = next = null;
        base.Dispose();
    }

    /// <summary>Loads a fighter's body, movements, home and voice.</summary>
    private Task Fetch(Drawn? drawn)
    {
        // Happens after the last fighter or with an empty draw; the finished task lets a waiting
        // routine go straight on.
        if (drawn == null)
            return Task.CompletedTask;
        // Runs apart from the returned task, so waiting for that task does not wait for the voice.
        Run(CardVoice.Load(drawn.Fighter));
        var bundle = FighterBundles.Body(drawn.Fighter);
        // All three loads are asked for before the first is awaited. The task's result holds the
        // models together, so one field is enough to keep them; a fighter without a place gets a
        // null stage.
        return Whole(
            AssetLoader.Take<FigureModel>(bundle),
            AssetLoader.Take<MotionSet>(bundle),
            FighterEntrance.PlaceOf(drawn) is { } home ? AssetLoader.Take<StageModel>(home) : Task.FromResult<StageModel?>(null)
        );

        static async Task<(FigureModel?, MotionSet?, StageModel?)> Whole(
            Task<FigureModel?> body,
            Task<MotionSet?> movements,
            Task<StageModel?> home
        ) => (await body, await movements, await home);
    }

    /// <summary>What is special about the fighters of a draw.</summary>
    public static ProductionSwitchFlag FlagsOf(DrawResult drawn)
    {
        const int Best = 2;
        var (flags, best) = ((ProductionSwitchFlag)0, 0);
        // Only the pack's first table counts. The array keeps the checks below from reading the
        // rows again for each fighter.
        var items = Master
            .gasha_table.Rows(static row => row.gasha_pack_id, drawn.Pack.GashaPackId)
            .Take(1)
            .SelectMany(table => Master.gasha_table_item.Rows(table.gasha_table_id))
            .ToArray();
        foreach (var thing in drawn.Fighters)
        {
            var isFeatured = items.Any(item => item.item_id == thing.Fighter && item.featured_flag == 1);
            if (isFeatured)
                flags |= ProductionSwitchFlag.FeaturedFlag;
            if (thing.Rarity != Best)
                continue;
            // True from the second best fighter on: rarities 2, 1, 2 set MultiFlarion at the
            // third.
            if (++best > 1)
                flags |= ProductionSwitchFlag.MultiFlarion;
            if (isFeatured)
                flags |= ProductionSwitchFlag.FeaturedFlarion;
            if (items.Any(item => item.item_id == thing.Fighter && item.new_flag == 1))
                flags |= ProductionSwitchFlag.NewFlarion;
            if (Master.character_property_master.GetData(thing.Fighter) is { mythara_limited_flag: 1 })
                flags |= ProductionSwitchFlag.MytharaLimited;
        }
        return flags;
    }

    /// <summary>Past the letter to the fighters, and from them to the results.</summary>
    public void OnSkip()
    {
        // Ending the film raises onEndProduction, so the first skip still leads to the fighters
        // and only another one to the results.
        if (manager.isPlaying)
            manager.RequestGachaEnd(soundStop: true);
        else
            ChangeNextScene();
    }

    private void OnEndProduction()
    {
        General.Sounds.PlayBgm(MenuSounds.BgmState.GachaResult);
        // Skip was chosen for the film, not for the fighters.
        World.FindService<PointerInput>()?.Focus = null;
        // Without the pier there is no place for them to stand.
        if (pier.IsReady)
            playing = Run(Playing());
        else
            ChangeNextScene();
    }

    private IEnumerator Playing()
    {
        Drawn[] fighters = [.. resultParam?.Fighters ?? []];
        foreach (var (i, drawn) in fighters.Index())
        {
            yield return next;
            // Takes over the task before next is overwritten below, so the shown fighter's models
            // stay held. The previous fighter has left by now.
            here = next;
            // The light has the colour that the sky promised. More comes out of it only when the fighter does.
            Run(Flash(.6f, GachaProductionManager.ColorOf(Math.Min(drawn.Rarity, manager.ShownRarity))));
            yield return entrance.Enter(drawn);
            // Begins only once the entrance is over, so the loading falls into the time in which
            // the player looks at this fighter.
            next = Fetch(fighters.ElementAtOrDefault(i + 1));
            var isSeen = false;
            tapText.Enabled = true;
            tap = Run(this.WaitForTap(() => isSeen = true));
            // The tap routine only sets isSeen; this loop keeps the fighter moving each frame
            // until then.
            while (!isSeen)
            {
                entrance.Live(World.Clock.Delta);
                yield return null;
            }
            tapText.Enabled = false;
            // The last one stays while the page changes.
            if (i < fighters.Length - 1)
                entrance.Leave();
        }
        ChangeNextScene();
    }

    private void BreakOut() => Run(Flash(.8f, Color.White));

    private IEnumerator Flash(float strength, Color color)
    {
        // Fades with the square of the time left: a strength of .6 is down to .15 after a quarter
        // of a second.
        for (var time = 0f; time < .5f; time += World.Clock.Delta)
        {
            flash.Color = color.WithAlpha(strength * MathF.Pow(1 - time / .5f, 2));
            yield return null;
        }
        // The last frame of the loop still has some alpha, so it is cleared here.
        flash.Color = color.WithAlpha(0);
    }

    private void ChangeNextScene()
    {
        if (isLeaving)
            return;
        isLeaving = true;
        // Only the fighters: the screen's own start may not be over yet.
        Stop(playing);
        Stop(tap);
        Root.Open<GachaResult>(result =>
        {
            if (resultParam is { } drawn)
                result.Setting(drawn);
        });
    }
}
