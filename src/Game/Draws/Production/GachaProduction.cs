using Vortan.Assets;
using Vortan.Assets.Bundles;
using Vortan.Assets.Holders;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Draws.Production;
using Vortan.Rules.Draws.Production;

namespace Vortan.Game.Draws;

/// <summary>
/// The moment between a draw and its result: a letter goes out into the night, the sky answers, new friends arrive in person,
/// and the others on their cards.
/// </summary>
public sealed class GachaProduction : SceneBase, IGreat
{
    private const int AuroraRarity = 2,
        RareCardSound = 141;
    private const float CardTime = .75f,
        TurnTime = .14f,
        CardScale = 1.75f,
        AuroraStays = 1.4f,
        NameStays = .6f,
        GreetingStays = 1.6f,
        // A finger that has just skipped and comes down twice means the same.
        TouchesAgain = .5f;

    /// <summary>What a task has brought stays in memory as long as the task: of ten fighters and their homes only who is here, and who is next.</summary>
    private Task? cards,
        here,
        next;
    private DrawResult? resultParam;
    private bool isLeaving;
    private Routine? playing,
        tap;

    /// <summary>The place of the first whom the player has not met yet.</summary>
    private int ahead;

    /// <summary>The player has skipped. Only newcomers come now, each for as long as his greeting takes.</summary>
    private bool isHurried;
    private double hurriedAt;

    public required NightPier pier { get; init; }
    public required GachaProductionManager manager { get; init; }
    public required FighterEntrance entrance { get; init; }
    public required DrawCard card { get; init; }
    public required Image cardBack { get; init; }

    /// <summary>Flies out from behind whatever is better than silver.</summary>
    public required Confetti cardConfetti { get; init; }
    public required CanvasGroup cardTop { get; init; }
    public required Image flash { get; init; }
    public required Text tapText { get; init; }
    public required ButtonExpansion skipButton { get; init; }

    public void Setting(DrawResult param) => resultParam = param;

    [Screen("GachaProduction")]
    private static SceneObject View(UiKit ui)
    {
        GachaProduction screen = null!;
        var (manager, picture, words) = GachaProductionManager.Make(ui);
        var pier = manager.pier;
        var entrance = FighterEntrance.Make(ui, pier);
        var (card, back) = (DrawCard.Make(ui, 0), ui.Picture(Back(0)));
        card.button.raycastField!.IsTouchTarget = false;
        card.Transform.LocalScale = back.Transform.LocalScale = new(CardScale);
        var confetti = ui.Confetti(90);
        var cards = ui.Node("cards", 1080, 1920, UiKit.At(confetti, .5f, .5f), card, back);
        var skip = ui.Button(Texts.Gas.SkipProduction, ButtonLook.Night, 230, 84);
        skip.onClick += () => screen.OnSkip();
        // The back key skips too: whoever has paid sees what came.
        skip.seType = ButtonExpansion.SeType.Back;
        var tap = ui.Label(Texts.Com.TapToGoOn, Style.TapOn, Tint.White, 1000, Align.Center);
        var flash = ui.Node("flash").Add(new Image { Color = Color.White.WithAlpha(0) });
        flash.Owner.Rect.Stretch();
        var page = ui.Node("page", 1080, 1920, words, entrance, cards, UiKit.TopLeft(tap, 40, 1832), UiKit.TopLeft(skip, 812, 52));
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
                    card = card,
                    cardBack = back,
                    cardConfetti = confetti,
                    cardTop = cards.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false }),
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

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            (isLeaving, isHurried, ahead, playing) = (false, false, 0, null);
            tapText.Enabled = false;
            manager.isTutorial = tutorial.tutorialFlag;
            if (resultParam is { } drawn && DataBaseRoot.Original.gasha_series.GetData(drawn.Pack.GashaSeriesId) is { } series)
            {
                cards = Task.WhenAll(
                    drawn
                        .Things.Where(static thing => thing.Fighter != 0)
                        .Select(static thing => AssetLoader.Take<Sprite>(CharacterDetailedHolder.GetCard(thing.Fighter)))
                );
                next = Fetch(drawn.Things.FirstOrDefault(IsMet));
                yield return manager.Load(series.gasha_demo_type, drawn.BestRarity, FlagsOf(drawn));
            }
            base.BeforeLoad(loadEvent);
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        manager.onEndProduction += OnEndProduction;
        entrance.lightBreaksOut += BreakOut;
        manager.PlayProduction(resultParam?.Things.Select(static thing => thing.Rarity) ?? []);
    }

    public override void Dispose()
    {
        manager.onEndProduction -= OnEndProduction;
        entrance.lightBreaksOut -= BreakOut;
        pier.Clear();
        cards = here = next = null;
        base.Dispose();
    }

    /// <summary>Somebody's body, movements and home are here before he comes.</summary>
    private static Task Fetch(Drawn? drawn)
    {
        if (drawn == null)
            return Task.CompletedTask;
        var bundle = FighterBundles.Body(drawn.Fighter);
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

    /// <summary>Who is new, or among the best, comes in person.</summary>
    private static bool IsMet(Drawn drawn) => drawn.Fighter != 0 && !drawn.IsGold && (drawn.IsNew || drawn.Rarity == AuroraRarity);

    /// <summary>What is special about the best fighters of a draw.</summary>
    public static ProductionSwitchFlag FlagsOf(DrawResult drawn)
    {
        var master = DataBaseRoot.Original;
        var (flags, best) = ((ProductionSwitchFlag)0, 0);
        if (!drawn.HasFighters)
            return flags;
        var items = master
            .gasha_table.Rows(static row => row.gasha_pack_id, drawn.Pack.GashaPackId)
            .Take(1)
            .SelectMany(table => master.gasha_table_item.Rows(table.gasha_table_id))
            .ToArray();
        foreach (var thing in drawn.Things.Where(static thing => thing.Fighter != 0))
        {
            var isFeatured = items.Any(item => item.item_id == thing.Fighter && item.featured_flag == 1);
            if (isFeatured)
                flags |= ProductionSwitchFlag.FeaturedFlag;
            if (thing.Rarity != AuroraRarity)
                continue;
            if (++best > 1)
                flags |= ProductionSwitchFlag.MultiFlarion;
            if (isFeatured)
                flags |= ProductionSwitchFlag.FeaturedFlarion;
            if (items.Any(item => item.item_id == thing.Fighter && item.new_flag == 1))
                flags |= ProductionSwitchFlag.NewFlarion;
            if (master.character_property_master.GetData(thing.Fighter) is { mythara_limited_flag: 1 })
                flags |= ProductionSwitchFlag.MytharaLimited;
        }
        return flags;
    }

    /// <summary>Past the letter, the cards and everybody known, to the greetings of who is new, and from those to the results.</summary>
    public void OnSkip()
    {
        if (isHurried)
        {
            if (World.Clock.UnscaledTime - hurriedAt >= TouchesAgain)
                ChangeNextScene();
            return;
        }
        (isHurried, hurriedAt) = (true, World.Clock.UnscaledTime);
        if (manager.isPlaying)
            manager.RequestGachaEnd();
        else
            GoOn();
    }

    private void OnEndProduction()
    {
        General.Sounds.PlayBgm(MenuSounds.BgmState.GachaResult);
        GoOn();
    }

    /// <summary>To those who have come, if there is a pier on which they can stand.</summary>
    private void GoOn()
    {
        if (resultParam is { HasFighters: true } && pier.IsReady)
            Play(isHurried ? Greetings() : Cards());
        else
            ChangeNextScene();
    }

    private void Play(IEnumerator steps)
    {
        Stop(playing);
        Stop(tap);
        tapText.Enabled = false;
        playing = Run(steps);
    }

    private IEnumerator Cards()
    {
        // They have come while the letter was on its way.
        yield return cards;
        foreach (var (place, drawn) in resultParam!.Things.Index())
        {
            yield return TurnCard(drawn, place);
            if (IsMet(drawn))
            {
                // On a slow machine his card waits with the player.
                yield return next;
                ahead = place + 1;
                yield return Meet(drawn, resultParam.Things.Skip(ahead).FirstOrDefault(IsMet));
                entrance.Leave();
            }
            ahead = place + 1;
        }
        ChangeNextScene();
    }

    /// <summary>A greeting is the best of a draw: nobody who is new is passed by, and hardly ever one has to touch anything to go on.</summary>
    private IEnumerator Greetings()
    {
        Drawn[] newcomers = [.. resultParam!.Things.Skip(ahead).Where(static thing => thing.IsNew && IsMet(thing))];
        next = Fetch(newcomers.FirstOrDefault());
        yield return next;
        foreach (var (i, drawn) in newcomers.Index())
        {
            entrance.Leave();
            yield return Meet(drawn, newcomers.ElementAtOrDefault(i + 1));
        }
        ChangeNextScene();
    }

    private IEnumerator Meet(Drawn drawn, Drawn? following)
    {
        here = next;
        cardTop.Alpha = 0;
        Run(Flash(.5f));
        yield return entrance.Enter(drawn, isHurried);
        next = Fetch(following);
        // Whoever taps through them still reads each name, and meets the best.
        var stays =
            isHurried ? 0
            : drawn.Rarity == AuroraRarity ? AuroraStays
            : NameStays;
        for (var time = 0f; time < stays; time += World.Clock.Delta)
        {
            entrance.Live(World.Clock.Delta);
            yield return null;
        }
        // In a hurry one makes room for the other as soon as that one can come. The rarest are looked at for as long as one likes.
        var passes = isHurried && drawn.Rarity != AuroraRarity;
        tapText.Enabled = !passes;
        var isSeen = false;
        tap = Run(this.WaitForTap(() => isSeen = true));
        for (var time = 0f; passes ? !next.IsCompleted || (!isSeen && time < GreetingStays) : !isSeen; time += World.Clock.Delta)
        {
            entrance.Live(World.Clock.Delta);
            yield return null;
        }
        Stop(tap);
        tapText.Enabled = false;
    }

    /// <summary>A card arrives with its back in the colour that the sky promised, and shows who it is. A tap turns the next one.</summary>
    private IEnumerator TurnCard(Drawn drawn, int place)
    {
        var promised = Math.Min(drawn.Rarity, manager.ShownRarity);
        var isTapped = false;
        pier.Show(
            pier.Look with
            {
                Eye = new(0, 2.4f, 6),
                At = new(0, 8.5f, -9),
                Lens = 50,
                Shine = .8f,
                Wind = .45f,
                Stars = drawn.Rarity == AuroraRarity ? .5f : .1f,
            }
        );
        pier.Sky!.Coming = 0;
        card.Show(drawn);
        cardBack.Sprite = Back(promised);
        tap = Run(this.WaitForTap(() => isTapped = true));
        // What is switched off cannot load its picture, so the card's face waits as a hair's breadth.
        card.Transform.LocalScale = new(.001f, CardScale, 1);
        (cardBack.Owner.Active, cardTop.Alpha) = (true, 1);
        yield return Widen(cardBack.Transform, 0, 1);
        if (promised < drawn.Rarity)
        {
            // There is more in it than anybody could read from the sky.
            for (var time = 0f; time < .5f; time += World.Clock.Delta)
            {
                cardBack.Transform.LocalRotation = Turn.Degrees(0, 0, 5 * MathF.Sin(time * 50));
                yield return null;
            }
            cardBack.Transform.LocalRotation = Quaternion.Identity;
            cardBack.Sprite = Back(drawn.Rarity);
            Run(Flash(.45f));
        }
        yield return Widen(cardBack.Transform, 1, 0);
        cardBack.Owner.Active = false;
        card.animation.Play("turned");
        var sounds = World.FindService<ISystemSound>();
        sounds?.Play(SystemSound.CardAt(place));
        // Whoever comes himself is greeted when he does.
        if (drawn.Rarity > 0 && !IsMet(drawn))
            sounds?.Play(RareCardSound);
        if (drawn.Rarity > 0)
            cardConfetti.Burst(strength: .8f + .5f * drawn.Rarity);
        yield return Widen(card.Transform, 0, 1);
        for (var time = 0f; time < CardTime && !isTapped; time += World.Clock.Delta)
            yield return null;
        Stop(tap);
    }

    private IEnumerator Widen(Transform turned, float from, float to)
    {
        for (var time = 0f; time < TurnTime; time += World.Clock.Delta)
        {
            turned.LocalScale = new(CardScale * Math.Max(.02f, from + (to - from) * Eases.InOutSine(time / TurnTime)), CardScale, 1);
            yield return null;
        }
        turned.LocalScale = new(CardScale * Math.Max(.02f, to), CardScale, 1);
    }

    private void BreakOut() => Run(Flash(.8f));

    private IEnumerator Flash(float strength)
    {
        for (var time = 0f; time < .5f; time += World.Clock.Delta)
        {
            flash.Color = Color.White.WithAlpha(strength * MathF.Pow(1 - time / .5f, 2));
            yield return null;
        }
        flash.Color = Color.White.WithAlpha(0);
    }

    private void ChangeNextScene()
    {
        if (isLeaving)
            return;
        isLeaving = true;
        // Only the cards: the screen's own start may not be over yet.
        Stop(playing);
        Stop(tap);
        var isTutorial = tutorial.tutorialFlag;
        Root.ChangeScene(
            "GachaResult",
            () =>
            {
                if (resultParam is { } drawn)
                    ((GachaResult)Root.activeScene!).Setting(drawn);
                Root.activeScene!.SetTutorial(isTutorial, isTutorial);
            }
        );
    }

    private static Sprite Back(int rarity) =>
        Surfaces.Paint(
            $"draw back {rarity}",
            (int)DrawCard.Width,
            (int)DrawCard.Height,
            default,
            44,
            (p, box) =>
            {
                using var shape = Shapes.Kite(box, 44, 12);
                if (rarity > 0)
                    p.Glow(shape, 20, rarity == AuroraRarity ? Tint.Violet : Tint.Gold);
                p.Fill(shape, (Tint.Night500, Tint.Night900));
                p.Inside(
                    shape,
                    () =>
                        p.Kite(
                            box.MidX,
                            box.MidY - 40,
                            92,
                            rarity == 0 ? 0xC9D8FF
                                : rarity == 1 ? Tint.Gold
                                : Tint.Lime,
                            rarity == 0 ? 0x64779F
                                : rarity == 1 ? 0xC9780Eu
                                : Tint.Coral
                        )
                );
                p.EdgeAcross(shape, 10, Emblem.Rarities[rarity]);
            }
        );
}
