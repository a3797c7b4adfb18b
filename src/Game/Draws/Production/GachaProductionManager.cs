using Vortan.Assets;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Rules.Draws.Production;

namespace Vortan.Game.Draws.Production;

/// <summary>
/// Plays a production: draws its values, finds its phases, and lets the night follow them and the player's hand. It ends also when half of
/// its files are missing.
/// </summary>
public sealed class GachaProductionManager : Component
{
    private const float HoldTime = .8f,
        Strained = .9f,
        // Where the sky's words stand.
        ReadingLeft = 40,
        HudLeft = 140,
        BelowLetter = 1290,
        InSky = 830;

    private readonly List<GachaGimicParam> gimicParams = [];
    private ProductionHand hand = null!;
    private GachaProductionData? productionData;
    private IReadOnlyList<Color> kites = [];

    public required NightPier pier { get; init; }
    public required InputHud hud { get; init; }

    /// <summary>What can be read from the sky.</summary>
    public required Text reading { get; init; }

    /// <summary>The guide's first draw has the shortest way.</summary>
    public bool isTutorial { get; set; }
    public bool isPlaying { get; private set; }
    public event Action? onEndProduction;

    /// <summary>The rarity that the production shows. A better one is a surprise at its card.</summary>
    public int ShownRarity => GachaProductionFunction.ValueOf(gimicParams, "GradeUp");

    /// <summary>The whole picture, and what lies over it: the manager stands in the picture.</summary>
    public static (GachaProductionManager Manager, SceneObject Picture, SceneObject Words) Make(UiKit ui)
    {
        var figure = ui.Figure(1080, 1920);
        figure.Owner.Rect.Stretch();
        var (hud, reading) = (InputHud.Make(ui), ui.Label("", Style.Cell with { Size = 44, Outline = 4 }, Tint.White, 1000, Align.Center));
        var pier = figure.Owner.Add(new NightPier { figure = figure });
        return (
            figure.Owner.Add(
                new GachaProductionManager
                {
                    pier = pier,
                    hud = hud,
                    reading = reading,
                }
            ),
            figure.Owner,
            ui.Node("production words", 1080, 1920, reading, hud)
        );
    }

    public IEnumerator Load(int production, int maxRarity, ProductionSwitchFlag flags)
    {
        var loading = AssetLoader.Take<GachaProductionData>($"gacha/production_{production:00}", nameof(GachaProductionData));
        yield return loading;
        productionData = loading.Result;
        if (productionData == null)
            yield break;
        DecideGimicParams(maxRarity, flags);
        pier.figure.Camera.Soften();
        if (productionData.StageOf(gimicParams) is not { } stage)
            yield break;
        // Her usual look is back for the fighter who comes after the letter.
        if (IsThirdForm)
            pier.figure.Form = productionData.forms.FirstOrDefault(static form => form != HeroLook.Now.Form);
        yield return pier.Load(stage, productionData.courier);
        pier.figure.Form = null;
        // The picture is already there when the film begins.
        if (productionData.PhasesOf(gimicParams).FirstOrDefault() is { } first)
            pier.Show(NightLook.Of(first) with { Eye = first.eye * 1.35f, Wind = 0 });
    }

    public void DecideGimicParams(int maxRarity, ProductionSwitchFlag flags)
    {
        if (isTutorial)
        {
            gimicParams.Clear();
            gimicParams.AddRange([new("GradeUp", maxRarity), new("Torvik", 1)]);
        }
        else
            productionData?.gimicParamGenerator.Generate(gimicParams, maxRarity, flags, World.Random);
    }

    /// <param name="rarities">Of everything that comes, in its order.</param>
    public void PlayProduction(IEnumerable<int> rarities)
    {
        kites = [.. rarities.Select(rarity => ColorOf(Math.Min(rarity, ShownRarity)))];
        isPlaying = true;
        pier.Invite(productionData?.guests.Where(guest => guest.Joins(gimicParams)) ?? []);
        if (GeneralRoot.IsExist)
            GeneralRoot.Instance.Sounds.PlayBgm(Music);
        Run(Playing());
    }

    private bool IsThirdForm => GachaProductionFunction.ValueOf(gimicParams, "Form") == 3;

    /// <summary>Great nights have music of their own.</summary>
    private MenuSounds.BgmState Music =>
        GachaProductionFunction.GetProdResult(gimicParams) switch
        {
            ProductionResult.Dorvell => MenuSounds.BgmState.GachaProductionT,
            ProductionResult.Selvane => MenuSounds.BgmState.GachaProductionW,
            ProductionResult.Hallendor => MenuSounds.BgmState.GachaProductionBV,
            ProductionResult.Reversal => MenuSounds.BgmState.GachaProductionVW,
            _ when IsThirdForm => MenuSounds.BgmState.GachaProductionGB,
            _ => MenuSounds.BgmState.GachaProduction,
        };

    public static Color ColorOf(int rarity) =>
        Style.Color(
            rarity switch
            {
                0 => 0xC9D8FF,
                1 => Tint.Gold,
                _ => 0xFF9AD8,
            }
        );

    /// <summary>Ends the production; listeners hear of it once.</summary>
    /// <param name="soundStop">Otherwise its last sounds ring out.</param>
    public void RequestGachaEnd(bool soundStop = false)
    {
        if (!isPlaying)
            return;
        isPlaying = false;
        StopAll();
        hud.Show(HudType.None);
        reading.Content = "";
        if (soundStop)
            foreach (var phase in productionData?.PhasesOf(gimicParams) ?? [])
                World.FindService<ISystemSound>()?.Stop((SystemCue)phase.sound);
        onEndProduction?.Invoke();
    }

    protected override void OnCreate() => hand = new ProductionHand(World);

    private IEnumerator Playing()
    {
        if (productionData != null && pier.Sky is { } sky)
        {
            (sky.ShineColor, sky.Home, sky.IsAurora, sky.IsLetGo, sky.Coming, sky.Folded) = (
                ColorOf(ShownRarity),
                kites,
                false,
                false,
                0,
                0
            );
            foreach (var phase in productionData.PhasesOf(gimicParams))
            {
                if (GeneralRoot.IsExist)
                    GeneralRoot.Instance.Sounds.SetNextBlock(GachaProductionFunction.BlockOf(phase.block, gimicParams));
                yield return Play(phase, sky);
            }
        }
        RequestGachaEnd();
    }

    private IEnumerator Play(ProductionPhase phase, NightSky sky)
    {
        var (from, to, time) = (pier.Look, NightLook.Of(phase), 0f);
        sky.IsAurora |= phase.isAurora;
        if (phase.isAurora)
            sky.ShineColor = ColorOf(2);
        if (phase.sound > 0)
            World.Play((SystemCue)phase.sound);
        if (phase.motion != "")
            pier.Act(phase.motion);
        reading.Content = phase.words > 0 ? Words.Of(World, Kind.GAS, phase.words) : "";
        // Beside the fighter: first below the letter, then in the free sky.
        UiKit.TopLeft(reading, ReadingLeft, phase.kite > 0 ? InSky : BelowLetter);
        // High enough that a whole pull that begins on the sign ends far above the picture's lower edge.
        UiKit.TopLeft(hud, HudLeft, phase.prompt == HudType.Swipe ? 1180 : 1380);
        var coming = sky.Coming;
        if (phase.prompt == HudType.Swipe)
        {
            yield return PullLine(from, to, sky, phase.SignOf(gimicParams));
            yield break;
        }
        if (phase.prompt == HudType.Hold)
            hand.Begin();
        for (var held = 0f; time < phase.seconds || (phase.prompt == HudType.Hold && held < HoldTime); time += World.Clock.Delta)
        {
            pier.Show(NightLook.Lerp(from, to, Eases.InOutSine(Math.Min(1, time / phase.seconds))));
            if (phase.comeHome)
                sky.Coming = Math.Max(coming, Math.Min(1, time / phase.seconds));
            if (phase.prompt == HudType.Hold)
            {
                hand.Update();
                if (hand.isTouch)
                    held += World.Clock.Delta;
                sky.Folded = Math.Min(1, held / HoldTime);
                pier.Pose("FoldLetter", sky.Folded);
                hud.Show(held < HoldTime ? HudType.Hold : HudType.None, phase.SignOf(gimicParams));
            }
            yield return null;
        }
        hud.Show(HudType.None);
        pier.Show(to);
    }

    /// <summary>The kite strains at its line, the picture with it, until the player lets go.</summary>
    /// <param name="release">The sign that asks to let go.</param>
    private IEnumerator PullLine(NightLook from, NightLook to, NightSky sky, ProductionSign? release)
    {
        hand.Begin();
        var (shown, seen) = (0f, 0f);
        while (!hand.isPulled || shown < Strained || hand.isTouch)
        {
            hand.Update();
            var wanted = hand.isPulled ? 1 : hand.pullRate;
            shown += (wanted - shown) * (1 - MathF.Exp(-9 * World.Clock.Delta));
            // The camera makes room for the kite at once, and the kite rises a little by itself, so that there is something to pull at.
            seen += (.8f + .2f * shown - seen) * (1 - MathF.Exp(-6 * World.Clock.Delta));
            var risen = Math.Min(to.Kite * .6f, pier.Look.Kite + 2.2f * World.Clock.Delta);
            pier.Show(NightLook.Lerp(from, to, seen) with { Kite = Math.Max(to.Kite * shown, risen) });
            (sky.Pull, sky.Folded) = (shown, 1);
            pier.Pose("PullLine", shown);
            hud.Show(
                !hand.isPulled ? HudType.Swipe
                    : hand.isTouch ? HudType.Release
                    : HudType.None,
                hand.isPulled ? release : null
            );
            yield return null;
        }
        hud.Show(HudType.None);
        (sky.IsLetGo, sky.Pull) = (true, 0);
        pier.Act("LetLineGo");
        pier.LetGuestsCome();
    }
}
