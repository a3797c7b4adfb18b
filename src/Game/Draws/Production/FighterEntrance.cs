using Vortan.Assets;
using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;

namespace Vortan.Game.Draws.Production;

/// <summary>Somebody has read the letter and comes in person: light, a landing on the pier, a name and a voice.</summary>
public sealed class FighterEntrance : Component
{
    private const int Best = 2;

    /// <summary>Seconds of the movement with which his greatest art begins.</summary>
    private const float Gathers = 1.1f,
        Landing = .55f,
        GreetsAfter = 3.2f,
        HatHeight = .42f,
        Fitting = 1.74f;
    private const int FirstCardSound = 140,
        FirstGreeting = 7000;

    /// <summary>The places from which fighters come, by the number of their home.</summary>
    private static readonly int[] stages = [3, 1, 4, 2, 5, 6, 7];

    private NightLook arrived;
    private Routine? hasty;
    private string spoken = "";
    private float lived,
        greets,
        tall = 1;

    /// <summary>Against somebody who just fits into the picture, with his hat.</summary>
    private float TallNow =>
        pier.figure.Animator is { } animator && animator.Exists() && animator.Owner.FindDeep("b_C_Head") is { } head
            ? Math.Clamp((head.Transform.Position.Y + HatHeight) / Fitting, 1, 1.6f)
            : 1;

    public required NightPier pier { get; init; }
    public required CanvasGroup words { get; init; }
    public required AnimationContller animation { get; init; }
    public required Text nickNameText { get; init; }
    public required Text nameText { get; init; }

    /// <summary>What he says first, in his own way.</summary>
    public required Text greeting { get; init; }
    public required Image sign { get; init; }
    public required Image ticks { get; init; }

    /// <summary>What the ticks mean.</summary>
    public required Text rarityText { get; init; }
    public required ArtView portrait { get; init; }
    public required Image portraitFrame { get; init; }
    public required SceneObject newTag { get; init; }
    public required Confetti confetti { get; init; }

    /// <summary>Whitens the whole picture for a moment.</summary>
    public event Action? lightBreaksOut;

    public static FighterEntrance Make(UiKit ui, NightPier pier)
    {
        const int PortraitWidth = 250,
            PortraitHeight = 348,
            Corner = 34;
        var (second, name) = (
            ui.Label("", Style.Kicker with { Size = 34, Outline = 4 }, Tint.LimeHigh, 700),
            ui.Label("", Style.Name with { Size = 128, Outline = 7 }, width: 720)
        );
        name.Overflow = Overflow.Fit;
        var greeting = ui.Label("", Style.Cell with { Outline = 4 }, Tint.White, 720, height: 110);
        greeting.Overflow = Overflow.Wrap;
        var (sign, ticks) = (ui.Picture(Surfaces.AttributeSign("GRN", 96)), ui.Picture(UiKit.RarityTicks(0)));
        var rarity = ui.Label("", Style.Cell with { Outline = 4 }, Tint.GoldHigh, 420);
        var (portrait, frame) = (
            ui.Art(PortraitWidth, PortraitHeight, Corner),
            ui.Picture(Frame(0, PortraitWidth, PortraitHeight, Corner))
        );
        var isNew = ui.Tag(Texts.Hom.New, (Tint.Coral, Tint.CoralDeep), Tint.White, 60);
        var card = ui.Node("portrait", PortraitWidth, PortraitHeight, portrait, frame, UiKit.At(isNew, 1, 1, -50, -2));
        var title = ui.Node(
            "title",
            740,
            420,
            UiKit.TopLeft(sign, 0, 0),
            UiKit.TopLeft(ui.Surface(Surfaces.Slat("rarity field", 64, Tint.Ink, .9f), 150, 64, ticks), 116, 16),
            UiKit.TopLeft(rarity, 286, 26),
            UiKit.TopLeft(second, 4, 112),
            UiKit.TopLeft(name, 0, 146),
            UiKit.TopLeft(greeting, 4, 306)
        );
        var confetti = ui.Confetti(60);
        var body = ui.Node(
            "entrance",
            1080,
            1920,
            UiKit.TopLeft(ui.Surface(Tiles.ShadeFromBelow, 1080, 720), 0, 1200),
            UiKit.TopLeft(card, 40, 1380),
            UiKit.TopLeft(title, 318, 1370),
            UiKit.At(confetti, .5f, .55f)
        );
        // With the wind: the name after the card.
        var come = Move.Fade(0, 0, 0)
            .On("title")
            .With(Move.Fade(0, 0, 0).On("portrait"))
            .Then(
                Move.Fade(0, 1, .16f)
                    .On("portrait")
                    .With(Move.Slide(new(-260, 0), default, .32f, Eases.OutBack).On("portrait"))
                    .With(Move.Fade(0, 1, .16f).On("title").After(.14f))
                    .With(Move.Slide(new(-160, 0), default, .34f, Eases.OutCubic).On("title").After(.14f))
            );
        return body.Add(
            new FighterEntrance
            {
                pier = pier,
                words = body.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false }),
                animation = ui.States(body, ("come", come)),
                nickNameText = second,
                nameText = name,
                greeting = greeting,
                sign = sign,
                ticks = ticks,
                rarityText = rarity,
                portrait = portrait,
                portraitFrame = frame,
                newTag = isNew.Owner,
                confetti = confetti,
            }
        );
    }

    /// <summary>Where he is at home; null for somebody of whom the tables know nothing.</summary>
    public static string? HomeOf(int fighter)
    {
        var master = DataBaseRoot.Original;
        var home = master.character_property_master.GetData(fighter)?.character_tribe1_id ?? 0;
        var stage = home >= 0 && home < stages.Length ? stages[home] : stages[0];
        return master.stage_master.data.Find(row => row.battle_stage_id == stage) is { } row
            ? $"Stage/Data/{row.battle_stage_asset_name}"
            : null;
    }

    /// <summary>Ends when the player has seen enough to go on.</summary>
    public IEnumerator Enter(Drawn drawn)
    {
        var row = DataBaseRoot.Original.character_property_master.GetData(drawn.Fighter);
        var (wind, isPlus) = Emblem.Attribute(row?.character_attribute_id ?? 0);
        words.Alpha = 0;
        sign.Sprite = Surfaces.AttributeSign(wind ?? "GRN", 96, isPlus);
        (ticks.Sprite, portraitFrame.Sprite) = (UiKit.RarityTicks(drawn.Rarity), Frame(drawn.Rarity, 250, 348, 34));
        (rarityText.Content, rarityText.Color) = (
            Fighters.FighterWords.Rarity(World, drawn.Rarity),
            GachaProductionManager.ColorOf(drawn.Rarity)
        );
        nickNameText.Content = Words.Of(World, Kind.CHARACTER_STATNAME, drawn.Fighter).ToUpperInvariant();
        nameText.Content = Words.Of(World, Kind.CHARACTER_NAME, drawn.Fighter);
        greeting.Content = Words.Of(World, Kind.GAS, FirstGreeting + drawn.Fighter);
        newTag.Active = drawn.IsNew;
        portrait.Show(CharacterDetailedHolder.GetCard(drawn.Fighter));
        var color = drawn.Rarity == Best ? WindOf(wind) : GachaProductionManager.ColorOf(drawn.Rarity);

        if (HomeOf(drawn.Fighter) is { } home)
        {
            var loading = AssetLoader.Take<StageModel>(home);
            yield return loading;
            if (loading.Result is { } place)
                pier.Visit(place);
        }
        if (pier.Sky is { } sky)
            (sky.Hand, sky.ShineColor) = (null, color);
        if (drawn.Rarity == Best)
            yield return Gather(drawn.Fighter, color);
        pier.Show(
            pier.Look with
            {
                Eye = new(.2f, .55f, 3.1f),
                At = new(0, 2.6f, -1),
                Lens = 46,
                Wind = drawn.Rarity == 2 ? .7f : .25f,
                // By day a little light is enough.
                Shine = .08f + .06f * drawn.Rarity,
                Stars = drawn.Rarity == 2 ? .6f : 0,
            }
        );
        if (drawn.Rarity != Best)
        {
            pier.figure.Clear();
            World.FindService<ISystemSound>()?.Play(FirstCardSound + drawn.Rarity);
            yield return pier.figure.Show(drawn.Fighter, "DemoStart");
        }
        // He comes down in the light, not after it.
        Burst(color, drawn.Rarity);
        pier.Act("DemoStart", changeOver: 0);
        if (row?.character_asset_name.Split('_') is [_, var voice, ..])
            Run(Speak(spoken = $"gacha_card_vc_{voice.ToLowerInvariant()}"));
        // His name comes with him: a quick finger leads him on as soon as he stands.
        words.Alpha = 1;
        animation.Play("come");
        var landing = pier.Look;
        var to = landing with { Eye = new(-.35f, 1.15f, 4.3f), At = new(0, .78f, 0), Lens = 33 };
        for (var time = 0f; time < Landing; time += World.Clock.Delta)
        {
            pier.Show(NightLook.Lerp(landing, to, Eases.OutCubic(time / Landing)));
            yield return null;
        }
        pier.Show(to);
        (arrived, lived, greets, tall) = (to, 0, GreetsAfter, 1);
        if (drawn.Rarity > 0)
            confetti.Salute();
    }

    /// <summary>
    /// Whoever is worth the waiting gathers his own wind first, as before his greatest art. All grows dark but for his face; then the
    /// light breaks out. A tap brings it at once.
    /// </summary>
    private IEnumerator Gather(int fighter, Color color)
    {
        const float Dim = .55f;
        pier.figure.Clear();
        pier.figure.IsCarried = true;
        yield return pier.figure.Show(fighter, "UltimateOpening");
        pier.figure.IsCarried = false;
        pier.Act("UltimateOpening", changeOver: 0);
        // Silence and a gust; its light comes after as long as he gathers.
        World.FindService<ISystemSound>()?.Play(FirstCardSound + Best);
        var (day, dark) = (pier.Look, Color.Lerp(color, Color.Hex(Tint.Night500), Dim));
        var isTapped = false;
        hasty = Run(SceneRoot.Instance.activeScene!.WaitForTap(() => isTapped = true));
        for (var time = 0f; time < Gathers && !isTapped; time += World.Clock.Delta)
        {
            var (share, eyes) = (time / Gathers, pier.figure.HeadOf(pier.figure.Animator!) + new Vector3(0, .08f, 0));
            pier.Show(
                day with
                {
                    Eye = eyes + new Vector3(.55f - .35f * share, -.12f, 2.1f - .55f * share),
                    At = eyes - new Vector3(0, .06f, 0),
                    Lens = 34,
                    Wind = .7f,
                    Stars = .6f,
                    Shine = .2f + .5f * share,
                    Sky = Color.Lerp(day.Sky, dark, Math.Min(1, share * 4)),
                }
            );
            yield return null;
        }
        Stop(hasty);
        pier.Show(day);
        lightBreaksOut?.Invoke();
    }

    private static Color WindOf(string? wind) => Color.Hex(Emblem.Attributes[wind ?? "GRN"].Top);

    public void Leave()
    {
        if (hasty != null)
            Stop(hasty);
        words.Alpha = 0;
        // Nobody stands in the next one's light.
        pier.figure.Clear();
        pier.Return();
        // Each says his own words only once.
        CueSheetWrapper.UnregisterCueSheet(spoken);
    }

    /// <summary>The picture goes on moving while the player looks.</summary>
    public void Live(float seconds)
    {
        lived += seconds;
        // Nobody only stands there and breathes.
        if (lived > greets && pier.figure.Animator is { } body && body.Exists() && body.StateName() == "Arrived")
        {
            greets = lived + 2 * GreetsAfter;
            pier.figure.Play("HomeGreet", "Arrived");
        }
        // He lands crouched; the taller he stands then, the further back the picture goes.
        tall += Math.Max(0, TallNow - tall) * (1 - MathF.Exp(-5 * seconds));
        var sway = new Vector3(.45f * MathF.Sin(lived * .35f), .06f * MathF.Sin(lived * .5f), 0);
        pier.Show(arrived with { Eye = arrived.Eye * tall + sway, At = arrived.At * tall });
        // He stays as he came, until somebody leads him on.
        if (
            pier.figure.Animator is { } animator
            && animator.Exists()
            && animator.StateName() == "DemoStart"
            && animator.NormalizedTime() > .72f
        )
            pier.Act("Arrived");
    }

    private void Burst(Color color, int rarity)
    {
        if (pier.Sky is not { } sky)
            return;
        var light = new SceneObject("arrival", sky.Owner);
        light.Add(
            new Pillar
            {
                Color = color,
                Height = 7,
                HalfWidth = .16f + .07f * rarity,
                Duration = Landing,
            }
        );
        light.Add(
            new ParticleSystem
            {
                Burst = 30 + 25 * rarity,
                MostParticles = 90,
                Duration = .1f,
                Radius = .5f,
                StartSpeed = new(1.5f, 5.5f),
                StartSize = new(.05f, .14f),
                StartColor = Color.Lerp(color, Color.White, .3f),
                Life = new(.6f, 1.6f),
                Gravity = new(0, -3, 0),
                Drag = .8f,
            }
        );
        Run(Fade());

        IEnumerator Fade()
        {
            yield return Wait.Seconds(2.5f);
            if (light.Exists())
                light.Destroy();
        }
    }

    private static IEnumerator Speak(string sheet)
    {
        if (!AssetHolderRoot.IsExist || !GeneralRoot.IsExist)
            yield break;
        yield return AssetHolderRoot.Instance.LoadCueSheet(sheet);
        GeneralRoot.Instance.Sounds.SysSoundPlayer.PlaySound(sheet, 0, isVoice: true);
    }

    private static Sprite Frame(int rarity, int width, int height, int corner) =>
        Surfaces.Paint(
            $"portrait frame {rarity} {width}",
            width,
            height,
            default,
            4,
            (p, box) =>
            {
                using var shape = Shapes.Kite(box, corner, 10);
                p.EdgeAcross(shape, 9, Emblem.Rarities[rarity]);
            }
        );
}
