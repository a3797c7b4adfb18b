using Vortan.Assets;
using Vortan.Assets.Bundles;
using Vortan.Assets.Holders;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Rules.Draws.Production;

namespace Vortan.Game.Draws.Production;

/// <summary>How the night looks at a moment.</summary>
public readonly record struct NightLook(Vector3 Eye, Vector3 At, float Lens, float Kite, float Wind, float Stars, float Shine, Color Sky)
{
    public static NightLook Of(ProductionPhase phase) =>
        new(phase.eye, phase.look, phase.lens, phase.kite, phase.wind, phase.stars, phase.shine, Color.Hex(phase.sky));

    public static NightLook Lerp(in NightLook a, in NightLook b, float t) =>
        new(
            Vector3.Lerp(a.Eye, b.Eye, t),
            Vector3.Lerp(a.At, b.At, t),
            Mix(a.Lens, b.Lens, t),
            Mix(a.Kite, b.Kite, t),
            Mix(a.Wind, b.Wind, t),
            Mix(a.Stars, b.Stars, t),
            Mix(a.Shine, b.Shine, t),
            Color.Lerp(a.Sky, b.Sky, t)
        );

    private static float Mix(float a, float b, float t) => a + (b - a) * t;
}

/// <summary>The stage of a production: a real place at night with the game's own people on it, seen by one camera.</summary>
public sealed class NightPier : Component
{
    private const float Far = 200,
        ClearAir = .0018f,
        LetterLeaves = .3f,
        TowardsKite = 36;

    private SceneObject? place,
        ground;
    private StageModel? night;
    private float side;

    /// <summary>The letter's sender. Others may stand beside her.</summary>
    private Animator? sender;

    /// <summary>Who comes as soon as the letter has left, and their bodies, which load until then.</summary>
    private (ProductionCharacter Who, Task Body)[] guests = [];
    private SceneObject? courier,
        kite;
    private Color nightLight;

    public required FigureView figure { get; init; }
    public NightSky? Sky { get; private set; }
    public bool IsReady => place != null;
    public NightLook Look { get; private set; }

    /// <summary>Without the place there is nothing to see, and the production is over before it begins.</summary>
    public IEnumerator Load(StageSetting stage, int courier)
    {
        var name = Master.stage_master.data.Find(row => row.battle_stage_id == stage.id)?.battle_stage_asset_name;
        if (name == null)
            yield break;
        var loading = AssetLoader.Take<StageModel>($"Stage/Data/{name}");
        yield return loading;
        if (loading.Result is not { } model)
            yield break;
        yield return figure.Show(courier, "HomeIdle");
        (place, night, side) = (new SceneObject("night pier"), model, stage.isReverse ? 270 : 90);
        // Places are made to stand at height 0; below it they sink into the haze. The open water lies behind the fighter.
        figure.Camera.Owner.Parent!.Transform.Position = default;
        Stand(model, side);
        Sky = new SceneObject("night sky", place).Add(new NightSky());
        (figure.HasPlace, figure.Camera.Far) = (true, Far);
        figure.Camera.Filters.Add(new Material("Bloom").Set("_threshold", .88f).Set("_gain", .3f));
        TakeHand();
    }

    /// <summary>Shows another place by day, with its best view behind the fighter.</summary>
    public void Visit(StageModel home)
    {
        nightLight = Look.Sky;
        Stand(home, -home.Sights.FirstOrDefault());
        Look = Look with { Sky = Color.White };
    }

    /// <summary>Back to where the letter was sent from.</summary>
    public void Return()
    {
        if (night == null || ground?.Name == night.Name)
            return;
        Stand(night, side);
        Look = Look with { Sky = nightLight };
    }

    private void Stand(StageModel model, float turn)
    {
        ground?.Destroy();
        ground = model.Build(place);
        ground.Transform.LocalRotation = Turn.Degrees(0, turn, 0);
        Lighting.Of(World).Haze = ClearAir;
    }

    /// <summary>They load while the letter is folded, so that a longer wait before the film betrays nothing.</summary>
    public void Invite(IEnumerable<ProductionCharacter> who) =>
        guests = [
            .. who.Select(static guest =>
                (
                    guest,
                    Task.WhenAll(
                        AssetLoader.Take<FigureModel>(FighterBundles.Body(guest.id)),
                        AssetLoader.Take<MotionSet>(FighterBundles.Body(guest.id))
                    )
                )
            ),
        ];

    /// <summary>Nobody waits for a guest who is late.</summary>
    public void LetGuestsCome()
    {
        foreach (var (guest, body) in guests)
            if (body.IsCompletedSuccessfully)
                Run(Come(guest));
        guests = [];

        IEnumerator Come(ProductionCharacter guest)
        {
            yield return figure.Add(guest.id, guest.place, guest.turn, guest.motion);
            figure.Play(guest.motion, "HomeIdle");
        }
    }

    private Animator? Actor => sender.Exists() ? sender : figure.Animator;

    /// <summary>The letter lies in the present fighter's hands, and the line runs from them.</summary>
    private void TakeHand()
    {
        if (Sky == null || figure.Animator is not { } animator)
            return;
        sender = animator;
        (courier, kite) = (animator.Owner, new SceneObject("kite", place));
        (Sky.Hand, Sky.OtherHand) = (courier.FindDeep("h_L_Middle1")?.Transform, courier.FindDeep("h_R_Middle1")?.Transform);
        // From the first picture on.
        Pose("FoldLetter", 0);
    }

    public void Show(in NightLook look)
    {
        Look = look;
        if (Sky == null)
            return;
        figure.Look(look.Eye, look.At, look.Lens);
        (Sky.Kite, Sky.Wind, Sky.Falling, Sky.Shine) = (look.Kite, look.Wind, look.Stars, look.Shine);
        if (courier.Exists())
            FollowKite(Math.Clamp(look.Kite / LetterLeaves, 0, 1));
        Lighting.Of(World).StageColor = look.Sky;
    }

    /// <summary>The sender looks at the letter, then at the kite that has taken it, and at the camera when fighters come.</summary>
    private void FollowKite(float share)
    {
        var isAnswered = Sky!.Coming > 0;
        courier!.Transform.LocalRotation = Turn.Degrees(0, TowardsKite * share * (1 - Math.Min(1, 5 * Sky.Coming)), 0);
        kite!.Transform.LocalPosition = Sky.KitePlace;
        if (courier.Get<FigureLife>() is { } life)
            life.Viewer =
                isAnswered ? figure.Camera.Transform
                : share > 0 ? kite.Transform
                : Sky.Hand!;
    }

    /// <summary>A pose of a movement, for as long as the hand holds it there.</summary>
    public void Pose(string movement, float share)
    {
        if (Actor is not { } animator || !animator.Exists() || !animator.Has(movement))
            return;
        animator.Speed = 0;
        animator.Play(movement, normalizedTime: share);
    }

    public void Act(string movement, float startSeconds = 0, float changeOver = .2f)
    {
        if (Actor is not { } animator || !animator.Exists() || !animator.Has(movement))
            return;
        animator.Speed = 1;
        animator.CrossFade(movement, changeOver, startSeconds: startSeconds);
    }

    protected override void OnDestroy() => Clear();

    public void Clear()
    {
        if (place == null)
            return;
        place.Destroy();
        (place, ground, night, Sky) = (null, null, null, null);
        (sender, guests) = (null, []);
        Lighting.Of(World).StageColor = Color.White;
    }
}
