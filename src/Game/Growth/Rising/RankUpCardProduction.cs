/*
 * Plays the card scene that follows a rise in rank, an awakening, or both. Setting must come
 * before BeforeLoad, which reads charaId and news to prepare the texts, the pictures and the two
 * states of the fighter that are compared later. DoneStart then runs ProductionProc as one chain
 * of coroutines: RankUpProc first, PlentyRankUpProc second, and at the end the scene closes
 * itself. Both parts share the head, the rays, the power window and the tap text, so the second
 * has to take over what the first left on screen.
 */
using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Sound;
using Vortan.Game.Items;

namespace Vortan.Game.Growth;

/// <summary>
/// A fighter's card after a rise by ribbons: the stars light up one by one, the power runs up, and everything that the fighter has
/// learnt is told in turn. The first awakening gives a new picture.
/// </summary>
public sealed class RankUpCardProduction : SceneBase, IPiled, IGreat
{
    /// <summary>
    /// Seven places serve all ranks: rank 8 uses the first place again. LongestCall is in seconds,
    /// measured by the world's clock.
    /// </summary>
    private const int StarPlaces = 7,
        LongestCall = 6,
        CardWidth = 600,
        CardHeight = 840,
        Corner = 60;
    private const float ComesIn = .7f;

    private int charaId = FighterNews.SomebodyWhoAwakens;
    private FighterNews news = new(false, 6, 7, 0, 2);
    /// <summary>
    /// The same fighter at the old and at the new rank. Both stay null when the player has no such
    /// unit.
    /// </summary>
    private CharacterMasterProxy? before,
        after;
    private string voice = "";
    /// <summary>
    /// Null until the details button is touched; RankUpProc watches it to know whether the dialog
    /// is still open.
    /// </summary>
    private SceneRequest? details;

    public required ArtView card { get; init; }
    public required ArtView plentyCard { get; init; }
    public required Image edge { get; init; }
    public required SunFlash rays { get; init; }
    public required Confetti confetti { get; init; }
    public required PlentyAnimations plentyAnimations { get; init; }
    public required Text head { get; init; }
    public required Text nameText { get; init; }
    public required Image[] stars { get; init; }
    public required AnimationContller[] starStates { get; init; }
    public required CombatUpWindow combatUpWindow { get; init; }
    public required ButtonExpansion statusButton { get; init; }
    public required CanvasGroup panel { get; init; }
    public required Text abilityTitle { get; init; }
    public required Text abilityName { get; init; }
    public required Text abilityText { get; init; }
    public required Text tapText { get; init; }

    [Screen("RankUpCardProduction")]
    private static SceneObject View(UiKit ui)
    {
        var (card, plenty) = (ui.Art(CardWidth, CardHeight, Corner), ui.Art(CardWidth, CardHeight, Corner));
        // The awakened picture lies over the plain one from the start, unseen until the awakening
        // swaps them.
        plenty.Owner.Add(new CanvasGroup { Alpha = 0 });
        var edge = ui.Picture(Edge(isGold: false));
        var (rays, confetti) = (ui.SunFlash(1600), ui.Confetti(80));
        var head = ui.BigWord("", UiKit.WordLook.Gold, 1000, 120);
        var name = ui.Label("", Style.Name with { Outline = 5 }, width: 1000, align: Align.Center);
        name.Overflow = Overflow.Fit;
        var stars = Enumerable.Range(0, StarPlaces).Select(_ => ui.Picture(Star(0))).ToArray();
        // The state names are used by StarProduction: "get" and "last" bring a star in once, and
        // the "_loop" states keep it pulsing. The "last" pair is stronger, for the star that fills
        // the seventh place.
        var states = stars
            .Select(star =>
                ui.States(
                    star.Owner,
                    ("get", Move.Scale(2.6f, 1, .22f, Eases.OutCubic)),
                    ("last", Move.Scale(4, 1, .32f, Eases.OutBack)),
                    ("get_loop", Move.Scale(1, 1.08f, .5f, Eases.InOutSine).Then(Move.Scale(1.08f, 1, .5f, Eases.InOutSine)).Repeat()),
                    ("last_loop", Move.Scale(1, 1.2f, .4f, Eases.InOutSine).Then(Move.Scale(1.2f, 1, .4f, Eases.InOutSine)).Repeat())
                )
            )
            .ToArray();
        var power = ui.PowerUp(880);
        power.Owner.Add(new CanvasGroup { Alpha = 0 });
        var status = ui.IconButton("info", size: 96);
        // Stays hidden until RankUpProc has a difference in power to explain.
        status.Owner.Active = false;
        status.Owner.Add(new LastFocus());

        var (title, ability) = (ui.Label("", Style.Caption, 0x7A4FD0, 900), ui.Label("", Style.Cell, Tint.Text, 900));
        var text = ui.Label("", Style.Body, Tint.Text, 900, height: 130);
        (ability.Overflow, text.Overflow) = (Overflow.Fit, Overflow.Wrap);
        var panel = ui.Surface(
            Surfaces.Paper(),
            1000,
            276,
            UiKit.TopLeft(title, 50, 26),
            UiKit.TopLeft(ability, 50, 66),
            UiKit.TopLeft(text, 50, 122)
        );
        var group = panel.Owner.Add(new CanvasGroup { Alpha = 0 });
        var tap = ui.Label(Texts.Com.TapToGoOn, Style.TapOn, Tint.White, 1000, Align.Center);
        tap.Enabled = false;
        var awakening = PlentyAnimations.Make(ui, CardWidth, CardHeight);

        var picture = ui.Node("card", CardWidth, CardHeight, card, plenty, edge, awakening);
        var page = ui.Node(
            "page",
            1080,
            1920,
            UiKit.At(rays, .5f, 1, 0, -650),
            UiKit.TopLeft(picture, (1080 - CardWidth) / 2, 236),
            UiKit.TopLeft(head, 40, 66),
            UiKit.TopLeft(name, 40, 978),
            UiKit.At(ui.Row(12, [.. stars.Select(static star => (Element)star)]), .5f, 1, 0, -1136),
            UiKit.TopLeft(power, 40, 1226),
            UiKit.TopLeft(status, 940, 1244),
            UiKit.TopLeft(panel, 40, 1398),
            UiKit.TopLeft(tap, 40, 1760),
            UiKit.At(confetti, .5f, .5f)
        );
        // Assigned by the factory below; the click handler reads the variable only when it is
        // touched.
        RankUpCardProduction screen = null!;
        status.onClick += () => screen.OpenStatusUpDetail();
        return ui.Screen(
            animation =>
                screen = new RankUpCardProduction
                {
                    sceneType = SceneType.Etc,
                    animationContller = animation,
                    card = card,
                    plentyCard = plenty,
                    edge = edge,
                    rays = rays,
                    confetti = confetti,
                    plentyAnimations = awakening,
                    head = head,
                    nameText = name,
                    stars = stars,
                    starStates = states,
                    combatUpWindow = power,
                    statusButton = status,
                    panel = group,
                    abilityTitle = title,
                    abilityName = ability,
                    abilityText = text,
                    tapText = tap,
                },
            ui.Backdrop(Grounds.Day),
            page
        );
    }

    public void Setting(int id, FighterNews news) => (charaId, this.news) = (id, news);

    /// <summary>It closes by itself when everything was told.</summary>
    protected override bool CanClose => false;

    /// <summary>
    /// False when the news brings an awakening alone. The head, the first stars and the start of
    /// the rays depend on it.
    /// </summary>
    private bool IsRankUp => news.NewRank > news.OldRank;

    public override void BeforeLoad(Action loadEvent)
    {
        // The loading goes on as a coroutine after this method has returned. The base method is
        // called as its last step, so the load event is passed on only when the pictures are
        // there.
        Run(Steps());

        IEnumerator Steps()
        {
            var unit = Player.unit.GetUnit(charaId);
            // Both states keep the old awakening, so the power and the skills compared later
            // differ by the rank alone.
            if (unit != null)
                (before, after) = (
                    Rise.Fighter(unit, rank: news.OldRank, awakening: news.OldAwakening),
                    Rise.Fighter(unit, rank: news.NewRank, awakening: news.OldAwakening)
                );
            nameText.Content = Words.Of(World, Kind.CHARACTER_NAME, charaId);
            head.Content = Words.Of(World, IsRankUp ? Texts.Com.RankUp : Texts.Com.Awakened);
            // A rise starts from the old stars, and StarProduction adds the rest: from 6 to 7, six
            // are lit and one place is free. Without a rise no star will fall, so the present rank
            // is shown at once.
            ShowStars(IsRankUp ? news.OldRank : news.NewRank);
            edge.Sprite = Edge(news.OldAwakening > 0);
            // A fighter who had awakened before starts with the awakened picture and the gold
            // edge.
            yield return card.Show(CharacterDetailedHolder.GetCard(charaId, news.OldAwakening > 0));
            if (news.IsAwakened)
            {
                yield return plentyCard.Show(CharacterDetailedHolder.GetCard(charaId, isAwakened: true));
                new UiKit(World).Enliven(plentyCard, charaId, isAwakened: true, Corner);
                // The name of the voice sheet arrives through the callback, and loading doesn't
                // wait for it here. Call therefore checks whether the sheet is ready.
                FighterSounds.Load(charaId, name => voice = name);
            }
            base.BeforeLoad(loadEvent);
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        World.Play(SystemCue.sys_rankup_card);
        Run(ProductionProc());
    }

    /// <summary>
    /// Needs both states. The button that leads here is made active only after RankUpProc has found
    /// them not null.
    /// </summary>
    public void OpenStatusUpDetail() =>
        details = Root.Over<RankUpStatusUpDetailDialog>(
            dialog => dialog.Setting(before!, after!),
            // The next Enter goes on, and doesn't open them again.
            onFinish: () => World.FindService<PointerInput>()?.Focus = null
        );

    private IEnumerator ProductionProc()
    {
        // The order matters: PlentyRankUpProc hides the power window and replaces the head that
        // the rise has used.
        if (IsRankUp)
            yield return RankUpProc();
        if (news.IsAwakened)
            yield return PlentyRankUpProc();
        Root.CloseScene(SceneRoot.SceneChangeProductionType.Dissolve, closeTargetScene: this);
    }

    private IEnumerator RankUpProc()
    {
        yield return StarProduction();
        // Without a unit there is nothing to compare, so the stars and one tap are all that is
        // shown.
        if (before == null || after == null)
        {
            yield return TapWaitProc();
            yield break;
        }
        // The window stays transparent when the power is the same.
        if (before.combat_power != after.combat_power)
        {
            combatUpWindow.Setup(before.combat_power, after.combat_power);
            combatUpWindow.Get<CanvasGroup>()!.Alpha = 1;
            yield return combatUpWindow.CountupCombatProc();
        }
        var learnt = SkillWords.Between(World, before, after);
        // Adds a hint that awakening is now possible. It comes only on the rise that crosses the
        // needed rank, for a fighter who can awaken and hasn't yet, so later rises don't repeat
        // it.
        if (
            PlentyFunction.IsPlentySettingChara(charaId)
            && !PlentyFunction.IsAvailablePlentyRank(news.OldRank)
            && PlentyFunction.IsAvailablePlentyRank(news.NewRank)
            && news.NewAwakening <= 0
        )
            learnt.Add(
                new(
                    Words.Of(World, Texts.Cha.AwakeningNear),
                    Words.Of(World, Texts.Cha.RibbonsToAwaken, PlentyFunction.GetRequiredPlentyShard(charaId, 1)),
                    Words.Of(World, Texts.Cha.GoldRibbonsAwaken)
                )
            );
        foreach (var skill in learnt)
            yield return Tell(skill);
        // No further tap is needed when all pages were read.
        if (learnt.Count > 0 && before.combat_power == after.combat_power)
            yield break;
        // Reached when nothing was learnt or the power has changed. Only in the second case is
        // there something for the button to show.
        statusButton.Owner.Active = before.combat_power != after.combat_power;
        // A touch on the button asks for the details, and not to go on.
        do
        {
            // While details is null this waits a single frame. On a later round it waits until the
            // dialog has closed.
            yield return details;
            yield return TapWaitProc();
            // A touch on the button may also end the tap wait. One more frame lets its click set
            // details before the condition is checked; an open dialog then leads to another round,
            // and a touch elsewhere ends the loop.
            yield return null;
        } while (details is { IsDone: false });
        statusButton.Owner.Active = false;
    }

    /// <summary>Each new star falls into its place. From the eighth on they start again, in another colour.</summary>
    private IEnumerator StarProduction()
    {
        // Runs once for each rank gained, and not at all when the rank is unchanged. Going from 6
        // to 8, rank 7 lands in place 6 with "last", and rank 8 in place 0 with "get".
        for (var rank = news.OldRank + 1; rank <= news.NewRank; rank++)
        {
            ShowStars(rank);
            World.Play(SystemCue.sys_rankup_star);
            starStates[(rank - 1) % StarPlaces].Play(rank % StarPlaces == 0 ? "last" : "get");
            // The wait after a seventh star outlasts its .32 second move. The others wait less
            // than their .22 seconds, so the next star starts while the last one is still landing.
            yield return Wait.Seconds(rank % StarPlaces == 0 ? .34f : .15f);
        }
        // Each place shows its latest star.
        for (var rank = Math.Max(news.OldRank, news.NewRank - StarPlaces) + 1; rank <= news.NewRank; rank++)
            starStates[(rank - 1) % StarPlaces].Play(rank % StarPlaces == 0 ? "last_loop" : "get_loop", isLoop: true);
        rays.PlayStart();
        confetti.Burst();
        yield return Wait.Seconds(.3f);
    }

    private void ShowStars(int rank)
    {
        // Two rounds share the places. For rank 9, places 0 and 1 get grade 2 and the other five
        // grade 1; for rank 3, three are gold and four are free. From rank 14 on, all are grade 2.
        for (var i = 0; i < StarPlaces; i++)
            stars[i].Sprite = Star(
                rank > StarPlaces + i ? 2
                : rank > i ? 1
                : 0
            );
    }

    private IEnumerator Tell(SkillWords skill)
    {
        (abilityTitle.Content, abilityName.Content, abilityText.Content) = (skill.Title, skill.Name, skill.Detail);
        // The texts were changed while the panel was transparent. It fades out again after the
        // tap, so the next skill can do the same.
        yield return Tween.Between(this, 0, 1, .2f, alpha => panel.Alpha = alpha);
        yield return TapWaitProc();
        yield return Tween.Between(this, 1, 0, .14f, alpha => panel.Alpha = alpha);
    }

    private IEnumerator TapWaitProc()
    {
        // The hint is visible only while a tap is awaited, so it tells the player when a touch
        // counts.
        tapText.Enabled = true;
        yield return this.WaitForTap(cue: SystemCue.sys_tap_xs);
        tapText.Enabled = false;
    }

    private IEnumerator PlentyRankUpProc()
    {
        // The power counted up by the rise would otherwise stay on screen during the awakening.
        combatUpWindow.Get<CanvasGroup>()!.Alpha = 0;
        head.Content = Words.Of(World, Texts.Com.Awakened);
        World.Play(SystemCue.sys_soulboost_class_up);
        // After a rise StarProduction has already started the rays.
        if (!IsRankUp)
            rays.PlayStart();
        // The callback makes the swap: the plain picture goes off, the awakened one becomes opaque
        // and the edge turns gold. PlentyAnimations decides when that happens.
        yield return plentyAnimations.Play(
            news.OldAwakening,
            () =>
            {
                (card.Image.Enabled, plentyCard.Get<CanvasGroup>()!.Alpha, edge.Sprite) = (false, 1, Edge(isGold: true));
                // Not waited for, so the picture and its edge shrink together from 1.25 to full
                // size while the animation goes on.
                Tween.Between(
                    this,
                    1.25f,
                    1,
                    ComesIn,
                    size => plentyCard.Transform.LocalScale = edge.Transform.LocalScale = new(size, size, 1),
                    Eases.OutCubic
                );
            }
        );
        confetti.Burst(strength: 1.5f);
        yield return Call();
        // Looks at every awakening step gained: from 0 to 2, steps 1 and 2 are checked, and one
        // that has rewards to show is enough to open the dialog. Range throws on a negative count,
        // so the new awakening must not be below the old one.
        if (
            Enumerable
                .Range(news.OldAwakening + 1, news.NewAwakening - news.OldAwakening)
                .Any(PlentyFunction.RankupMasterUtil.IsShowablePlentyRewardDialog)
        )
            yield return Root.Open<PlentyRewardDialog>(dialog => dialog.Setting(charaId, news.OldAwakening, news.NewAwakening));
        // Keeps the new picture in view until the player goes on; after this ProductionProc closes
        // the scene.
        yield return TapWaitProc();
    }

    /// <summary>What follows waits until the fighter has spoken.</summary>
    private IEnumerator Call()
    {
        // The fighter speaks only on the first awakening, and only if the voice sheet has arrived
        // and holds the cheer. Otherwise the scene goes on at once.
        if (news.OldAwakening > 0 || CueSheetWrapper.Get(voice) is not { } calls || !calls.IsReady((int)FigureCall.Cheer))
            yield break;
        var call = World.FindService<ISoundMixer>()?.Play(calls.Render((int)FigureCall.Cheer), "M_VOICE");
        // Ends with the call or after six seconds, whichever is first, so a sound that never stops
        // can't hold up the scene. Without a mixer, call is null and there is no wait.
        for (var time = 0f; time < LongestCall && call is { IsPlaying: true }; time += World.Clock.Delta)
            yield return null;
    }

    /// <param name="grade">0 for a free place, 1 for the first seven, 2 for those beyond.</param>
    private static Sprite Star(int grade) =>
        Surfaces.Paint(
            $"rank star {grade}",
            104,
            104,
            default,
            14,
            (p, box) =>
            {
                // A free place gets no glow, which sets it apart from the lit stars.
                if (grade > 0)
                    p.Orb(box.MidX, box.MidY, 60, grade == 1 ? Tint.Gold : 0xB161FFu, .6f);
                p.Icon(
                    "star",
                    box.MidX,
                    box.MidY,
                    96,
                    grade switch
                    {
                        0 => 0x5A4A8Cu,
                        1 => Tint.Gold,
                        _ => 0xD9A6FFu,
                    },
                    grade == 0 ? 0x5A4A8Cu : Tint.White,
                    grade == 0 ? .55f : 1
                );
            }
        );

    /// <summary>
    /// Drawn at the size of the card, so it fits over both pictures. The gold form is broader, 18
    /// against 10, and marks an awakened fighter.
    /// </summary>
    private static Sprite Edge(bool isGold) =>
        Surfaces.Paint(
            $"rise card edge {isGold}",
            CardWidth,
            CardHeight,
            default,
            30,
            (p, box) =>
            {
                // Uses the same Corner as the two art views, so the line follows their cut
                // corners; change them together. The shape is disposed once the edge is drawn.
                using var shape = Shapes.Kite(box, Corner, 16);
                if (isGold)
                    p.Edge(shape, 18, (Tint.GoldHigh, Tint.GoldLow));
                else
                    p.Edge(shape, 10, Tint.White, .95f, .7f);
            }
        );
}
