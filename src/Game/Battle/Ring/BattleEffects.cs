/*
 * Plays named effects by building a template for each name and colour once and letting a pool make
 * instances of it. Play looks the template up in known, or has Make build it, and the pool starts
 * each instance through a callback that sets its clock first. Trails go round the pool: Follow
 * keeps one on each limb and switches it on again. Stop, SetVisible and Hide work on what is
 * already in the air, where pooled effects are found by their owner and shots by the team of their
 * fighter.
 */
using Vortan.Assets.Holders;
using Vortan.Battle.Actors;
using Vortan.Battle.Models;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;

namespace Vortan.Game.Battle;

/// <summary>The effects that actions name, each drawn in its fighter's colour and used again and again.</summary>
public sealed partial class BattleEffects
{
    /// <summary>
    /// These two do not depend on the fighter: dust is for puffs and wind, guard for blocked blows
    /// and armour.
    /// </summary>
    private static readonly Color dust = Color.Hex(0xF4ECFF, .55f),
        guard = Color.Hex(0x8CF0FF);

    /// <summary>Seconds by which an effect may be late without being seen to be.</summary>
    public const float Noticeable = .03f;

    /// <summary>
    /// Root carries the pool and the shots; templates holds the patterns that instances are made
    /// from.
    /// </summary>
    private readonly SceneObject root,
        templates;
    /// <summary>
    /// It must live as long as root, being a component of it.
    /// </summary>
    private readonly TemplateInstanceGenerator<Effect> pool;
    /// <summary>
    /// Starts effects on the fight's time. Shared by those without an owner, and by all when no
    /// team time was given.
    /// </summary>
    private readonly TemplateInstanceGenerator<Effect>.Change begin;
    /// <summary>
    /// One start callback for each team, made at its first effect and kept, so that playing does
    /// not build a new one every time.
    /// </summary>
    private readonly Dictionary<TeamManager, TemplateInstanceGenerator<Effect>.Change> beginnings = [];
    private readonly Func<TeamManager, float>? timeOf;
    /// <summary>
    /// A null value is an answer too: the name was looked for and not found, so Make does not
    /// search and warn again for the same pair.
    /// </summary>
    private readonly Dictionary<(string, Color), SceneObject?> known = [];
    /// <summary>
    /// Explosions run on ownTime, trails and unowned effects on clock.
    /// </summary>
    private readonly DeltaTime clock,
        ownTime;

    /// <param name="delta">The fight's time, which is slow now and then.</param>
    /// <param name="ownDelta">For blasts: they open even while a fighter is paused in the air.</param>
    /// <param name="timeOf">A team's time: its effects rest and slow down with it.</param>
    public BattleEffects(SceneObject parent, Func<float> delta, Func<float>? ownDelta = null, Func<TeamManager, float>? timeOf = null)
    {
        // Without a time of their own, explosions fall back on the fight's time. Both clocks must
        // be set before BeginIn below, which takes clock by its value at that moment.
        this.timeOf = timeOf;
        (clock, ownTime) = (delta.Invoke, (ownDelta ?? delta).Invoke);
        root = new SceneObject("effects", parent);
        // Inactive, so that a template under it neither runs nor is seen itself.
        templates = new SceneObject("templates", parent) { Active = false };
        pool = root.Add(new TemplateInstanceGenerator<Effect>());
        begin = BeginIn(clock);
    }

    /// <summary>
    /// Makes a callback that starts all effects of an instance afresh on the given time.
    /// </summary>
    private TemplateInstanceGenerator<Effect>.Change BeginIn(DeltaTime time) =>
        (_, effects) =>
        {
            foreach (var effect in effects)
            {
                // An explosion keeps to ownTime even if it belongs to a team whose time rests.
                effect.Clock = effect is Explosion ? ownTime : time;
                // An instance may have played before. What is left of that has to go before it
                // plays again, or old particles would show at the new place.
                effect.Stop(clear: true);
                effect.Play();
            }
        };

    private TemplateInstanceGenerator<Effect>.Change BeginFor(TeamManager? owner)
    {
        // Either one missing means that there is no team time to follow.
        if (owner == null || timeOf == null)
            return begin;
        // The callback asks timeOf each time the clock is read and not just once, so effects
        // already in play slow down with their team. The local known hides the field of the same
        // name here.
        if (!beginnings.TryGetValue(owner, out var known))
            beginnings[owner] = known = BeginIn(() => timeOf(owner));
        return known;
    }

    /// <param name="owner">The team that the effect belongs to; null for effects that no action hides.</param>
    public SceneObject? Play(
        string name,
        Color color,
        Vector3 place,
        Quaternion turn,
        SceneObject? parent = null,
        TeamManager? owner = null
    )
    {
        // The colour is part of the key because it is built into the parts. One name in two
        // colours makes two templates.
        if (!known.TryGetValue((name, color), out var template))
            known[(name, color)] = template = Make(name, color);
        if (template == null)
            return null;
        // Trails stay out of the pool, so place, turn and owner have no say in them, and without a
        // parent there is none.
        if (name is "Trail" or "TrailLong")
            return Follow(template, parent);
        // IsPlaying, End and HasEnded are handed over for the later life of the instance; BeginFor
        // picks the clock it starts on.
        return pool.GenerateTemplateInstance(
            template,
            owner,
            place,
            turn,
            parent,
            BeginFor(owner),
            onUpdate: IsPlaying,
            onDeactivate: End,
            onWaitTerminate: HasEnded
        );
    }

    /// <summary>
    /// Takes what Play returned. An instance that is gone already is passed over.
    /// </summary>
    public void Stop(SceneObject instance, bool isImmediate = false)
    {
        if (!instance.Exists())
            return;
        // A trail is not the pool's, so it must leave before the call below. It just stops growing
        // and stays on its limb for the next swing, even when isImmediate is set.
        if (instance.Get<Trail>() is { } trail)
        {
            trail.IsEmitting = false;
            return;
        }
        // Clears what is in the air at once. Otherwise End stops the effects without clearing
        // them.
        if (isImmediate)
            foreach (var effect in instance.AllInChildren<Effect>())
                effect.Stop(clear: true);
        // The pool is told in both cases, or it would go on counting the instance as in use.
        pool.TerminateByInstanceId(pool.GetInstanceId(instance));
    }

    /// <summary>
    /// The shot must hang under root, since ShotsOf searches there.
    /// </summary>
    public void Fly(ShotView shot) => new SceneObject("shot", root).Add(shot);

    /// <summary>Everything that a team has in the air now. Later effects are seen.</summary>
    public void SetVisible(TeamManager team, bool isVisible)
    {
        // The team's time may stand still while it is hidden. A burst would go on where the next opponent comes in.
        if (!isVisible)
            foreach (var effect in pool.FindByOwner(team).SelectMany(static instance => instance.AllInChildren<Effect>()))
                if (!effect.Loops)
                    effect.Stop(clear: true);
        // Effects that loop were not stopped above, so they can be seen again when the team comes
        // back.
        pool.SetVisibilityByOwner(team, isVisible);
        // Shots are not in the pool and have to be hidden one by one.
        foreach (var shot in ShotsOf(team))
            shot.IsHidden = !isVisible;
    }

    /// <summary>Hides what can be seen of a team's effects now.</summary>
    /// <returns>Shows the same ones again.</returns>
    public System.Action Hide(TeamManager team)
    {
        // Gathered into an array right away. A query run later would look for enabled renderers
        // after they were switched off, and find none to show again.
        Renderer[] effects =
        [
            .. pool.FindByOwner(team)
                .SelectMany(static instance => instance.AllInChildren<Renderer>())
                .Where(static renderer => renderer.Enabled),
        ];
        // Shots that are hidden already are left out, so the returned action does not bring them
        // back.
        ShotView[] shots = [.. ShotsOf(team).Where(static shot => !shot.IsHidden)];
        Set(isVisible: false);
        // The action holds the two arrays and not the team. Effects begun in the meantime are not
        // touched by it.
        return () => Set(isVisible: true);

        void Set(bool isVisible)
        {
            foreach (var effect in effects)
                effect.Enabled = isVisible;
            foreach (var shot in shots)
                shot.IsHidden = !isVisible;
        }
    }

    /// <summary>
    /// Searches everything under root on each call and goes by the team of the fighter who shot.
    /// </summary>
    private IEnumerable<ShotView> ShotsOf(TeamManager team) =>
        root.AllInChildren<ShotView>().Where(shot => shot.By.Chara.teamManager == team);

    /// <summary>Shows an effect as it is some time after its beginning.</summary>
    public static void Skip(SceneObject instance, float seconds)
    {
        foreach (var effect in instance.AllInChildren<Effect>())
            effect.Simulate(seconds);
    }

    /// <summary>An effect that is part of the body: the wind around a ghost or a changed form.</summary>
    public ModelListData? GetModel(string name, Color color) =>
        Make(name, color) is { } aura
            ? new(new ModelPart(new ObjectTemplate(aura), CharacterNode.Id.b_C_Pelvis, CharacterModelManager.Tag.Burner))
            : null;

    /// <summary>A solid thing has no end of its own.</summary>
    private static bool IsPlaying(SceneObject instance, Effect[] effects) =>
        effects.Length == 0 || Array.Exists(effects, static effect => effect.IsPlaying);

    /// <summary>
    /// Not the mere opposite of IsPlaying: with no effects both are true. A solid thing thus stays
    /// until it is told to end, and then has nothing to wait for.
    /// </summary>
    private static bool HasEnded(SceneObject instance, Effect[] effects) => !Array.Exists(effects, static effect => effect.IsPlaying);

    /// <summary>
    /// Stops without clearing, and HasEnded is true once nothing plays any more.
    /// </summary>
    private static void End(SceneObject instance, Effect[] effects)
    {
        foreach (var effect in effects)
            effect.Stop();
    }

    // Trails are few: one for each limb that ever swings.
    private readonly Dictionary<(SceneObject Template, SceneObject Parent), SceneObject> trails = [];

    /// <summary>
    /// Gives the limb its trail, making it at the first swing. The key holds the template, so a
    /// limb that swings in two colours has two trails.
    /// </summary>
    private SceneObject? Follow(SceneObject template, SceneObject? parent)
    {
        if (parent == null)
            return null;
        // A trail goes when its limb is destroyed, while the entry stays behind. Exists finds that
        // out, and the new one takes the old one's place.
        if (!trails.TryGetValue((template, parent), out var trail) || !trail.Exists())
        {
            trails[(template, parent)] = trail = template.Clone(parent);
            // The ribbon starts at the limb's own origin.
            trail.Transform.LocalPosition = default;
            trail.Active = true;
        }
        // Templates named "Trail" or "TrailLong" must carry a Trail on their top object.
        var ribbon = trail.Get<Trail>()!;
        // Without this a ribbon could join the end of the last swing to the start of this one.
        ribbon.Clear();
        ribbon.Clock = clock;
        // Comes last, after clearing and setting the clock. The template of "Trail" has it off.
        ribbon.IsEmitting = true;
        return trail;
    }

    /// <summary>
    /// Builds a new template on every call; Play is what remembers them. A name is looked for in
    /// the switch, then in GreatParts, then among the holder's things, and the first that has it
    /// wins.
    /// </summary>
    private SceneObject? Make(string name, Color color)
    {
        // Halfway to white, for sparks and embers. Burst and LeftBy get the plain colour, since
        // WindOf would not know this one.
        var light = Color.Lerp(color, Color.White, .5f);
        // White throughout with just the alpha falling, so the tint is left to StartColor.
        var fades = new Gradient(Color.White, Color.White, Color.White.WithAlpha(0));
        // From half to one and a half times, so a puff grows threefold: one of .4 goes from .2 to
        // .6.
        var swells = new Curve(new CurveKey(0, .5f, 2, 2), new CurveKey(1, 1.5f));
        var shrinks = Curve.Linear(0, 1, 1, 0);
        // Just the arm that matches is run, so no parts are made for other names.
        Component[]? parts = name switch
        {
            "Hit_Light" =>
            [
                // The target stays visible beside it.
                Burst(color, .34f, .3f),
                Sparks(14, 5, .05f, Color.Hex(0xFFD27A)),
                LeftBy(color, 9, 3),
            ],
            "Hit_Heavy" => [Burst(color, .72f, .42f), Sparks(30, 8, .07f, Color.Hex(0xFFD27A)), LeftBy(color, 18, 5), Dust(8, 2.4f, .5f)],
            "Hit_Energy" => [Burst(color, .58f, .36f), Sparks(22, 6, .07f, light)],
            "Guard_Hit" =>
            [
                new HitBurst
                {
                    // No shape is chosen and the colour is guard, so a blocked blow looks the same
                    // whoever struck it.
                    Size = .26f,
                    Color = guard,
                    Duration = .26f,
                },
                Sparks(10, 4, .04f, guard),
            ],
            "Clash" =>
            [
                new HitBurst
                {
                    // Neither fighter's colour is used here.
                    Size = .9f,
                    Color = Color.Hex(0xFFE27A),
                    Duration = .5f,
                },
                Sparks(40, 9, .07f, Color.Hex(0xFFF2B0)),
            ],
            "Sparks" =>
            [
                new ParticleSystem
                {
                    // It loops until it is stopped. At 60 a second and .35 seconds of life at
                    // most, about 21 are alive at once, well below the limit of 48.
                    Rate = 60,
                    MostParticles = 48,
                    Duration = 2,
                    Loops = true,
                    Life = new(.15f, .35f),
                    StartSpeed = new(2, 6),
                    StartSize = .04f,
                    Stretch = .04f,
                    StartColor = light,
                    ColorOverLife = fades,
                },
            ],
            "Dust" => [Dust(9, 1.8f, .35f)],
            "DustBig" => [Dust(22, 4, .7f), new HitBurst { Size = .01f, Duration = .1f }],
            "Vanish" => [Sparks(18, 3.2f, .06f, light), Burst(color, .3f, .2f)],
            "Gather" =>
            [
                new ParticleSystem
                {
                    // Speeds from -.6 to 0 lead inwards from a radius of .75. In .4 seconds that
                    // covers .24 at most, so the negative radial force of the field does the rest.
                    // Local space keeps the particles with a fighter who moves.
                    Rate = 70,
                    MostParticles = 64,
                    Duration = 3,
                    Loops = true,
                    Life = new(.2f, .4f),
                    StartSpeed = new(-.6f, 0),
                    Radius = .75f,
                    StartSize = new(.04f, .1f),
                    StartColor = light,
                    SizeOverLife = shrinks,
                    Space = Space.Local,
                },
                new ParticleField
                {
                    radial_enable = true,
                    radial_magnitude = -1.6f,
                    radial_attenuation = .5f,
                },
            ],
            // Around a fighter who gathers energy; the others stay as long as their reason.
            "Aura" => [new Wisps { Color = color, Mist = .4f }, Embers(30, light, 9), new Aura(), FromAfar()],
            // The camera is near: nothing flies before a face.
            "GreatAura" => [new Wisps { Color = color, Mist = .3f }, new Aura()],
            "FormAura" =>
            [
                new Wisps
                {
                    // Weaker than "Aura" and without mist: it may last long, and 16 embers come
                    // where that one has 30.
                    Color = color,
                    Power = .5f,
                    PerSource = 2,
                    Mist = 0,
                },
                Embers(16, light, 6),
                new Aura(),
                FromAfar(),
            ],
            "GhostAura" =>
            [
                new Wisps
                {
                    // The colour is fixed, so the caller's has no effect on the look, though Play
                    // still keeps a template for each one.
                    Color = Color.Hex(0x8FA8F0),
                    Power = .55f,
                    PerSource = 2,
                    Mist = .5f,
                },
                Mist(Color.Hex(0xDCE6FF, .5f)),
                new Aura(),
                FromAfar(),
            ],
            "GhostAura2" =>
            [
                new Wisps
                {
                    // Fixed again, and darker and stronger than the first; the lightning is what
                    // sets it apart.
                    Color = Color.Hex(0x4A2E9C),
                    Power = .8f,
                    PerSource = 2,
                    Mist = .6f,
                },
                Mist(Color.Hex(0x6A4AC8, .5f)),
                new Lightning
                {
                    Color = Color.Hex(0xB8A0FF),
                    Radius = .8f,
                    Bolts = 2,
                },
                new Aura(),
                FromAfar(),
            ],
            "GhostAura3" =>
            [
                new Wisps
                {
                    // Here the fighter's colour counts again, in the wisps as in mist and embers.
                    Color = color,
                    Power = .6f,
                    PerSource = 2,
                    Mist = .25f,
                },
                Mist(light.WithAlpha(.4f)),
                Embers(16, light, 6),
                new Aura(),
                FromAfar(),
            ],
            "Move_Wind" =>
            [
                new ParticleSystem
                {
                    // Up to 13 at once, from 26 a second living half a second at most. Drag brakes
                    // them soon while they swell and drift upwards.
                    Rate = 26,
                    MostParticles = 24,
                    Duration = 2,
                    Loops = true,
                    Life = new(.25f, .5f),
                    StartSpeed = new(.6f, 2.2f),
                    Spread = .3f,
                    Radius = .22f,
                    StartSize = new(.08f, .2f),
                    Drag = 3,
                    Gravity = new(0, 1, 0),
                    Light = 0,
                    StartColor = dust,
                    ColorOverLife = fades,
                    SizeOverLife = swells,
                },
            ],
            // Plates around the body. They are there for less than a second, so they come at once.
            "Armor" =>
            [
                new ParticleSystem
                {
                    // A high rate fills the shell quickly: 70 a second with .45 seconds at most
                    // gives about 31, under the limit of 40. In local space the plates move with
                    // the body.
                    Rate = 70,
                    MostParticles = 40,
                    Duration = 3,
                    Loops = true,
                    Life = new(.25f, .45f),
                    StartSpeed = new(.1f, .4f),
                    Radius = .7f,
                    StartSize = new(.09f, .17f),
                    StartRotation = new(0, 3),
                    Light = 0,
                    Edge = Edge.Hard,
                    StartColor = guard.WithAlpha(.85f),
                    ColorOverLife = fades,
                    SizeOverLife = shrinks,
                    Space = Space.Local,
                },
            ],
            "Armor_Hit" =>
            [
                new HitBurst
                {
                    Size = .5f,
                    Color = guard,
                    Duration = .3f,
                },
                Sparks(18, 5, .05f, guard),
            ],
            "Armor_Break" =>
            [
                new HitBurst
                {
                    // Nearly twice the flash of "Armor_Hit", with 44 sparks for 18, so that
                    // breaking is told from holding.
                    Size = .9f,
                    Color = guard,
                    Duration = .45f,
                },
                Sparks(44, 8, .08f, Color.White),
                Confetti(14, 5),
            ],
            // The blow that tears them has a flash of its own.
            "Body_Break" => [Confetti(34, 6), Sparks(16, 6, .06f, Color.Hex(0xE8E0F4))],
            // Effects of ailments and changed values.
            "Status_Paralyze" => [Around(26, Color.Hex(0xFFE25A), .08f, up: 0, radius: .6f, stretch: .13f, speed: 2.4f)],
            "Status_Faint" => [Around(12, Color.Hex(0xFFE88A), .22f, up: .1f, radius: .32f, spin: 5)],
            "Dizzy" => [new DizzyStars()],
            "WhiteFlag" => [new WhiteFlag()],
            "Status_Poison" => [Around(26, Color.Hex(0x8EE03A, .8f), .24f, up: 1.3f, radius: .45f)],
            "Status_Bleeding" => [Around(22, Color.Hex(0xFF6A3A), .17f, up: 2, radius: .45f)],
            "Status_Bind" => [new Vines()],
            // Nothing but light before the eyes.
            "Status_Flash" =>
            [
                Around(16, Color.Hex(0xFFF6C8, .9f), .4f, up: 0, radius: .2f, speed: .05f),
                Around(14, Color.Hex(0xFFE9A0), .06f, up: 0, radius: .2f, stretch: .16f, speed: 3),
            ],
            "Status_Up" =>
            [
                Around(30, Color.Hex(0x7CF5C8), .08f, up: 4, radius: .6f, stretch: .2f),
                new Wisps
                {
                    Color = Color.Hex(0x3FD6A0),
                    Power = .22f,
                    PerSource = 2,
                    Mist = 0,
                },
            ],
            // In red it would look like blood.
            "Status_Down" => [Around(30, Color.Hex(0x9A8CFF), .08f, up: -4, radius: .6f, stretch: .2f)],
            "Muzzle" => [Burst(color, .24f, .16f)],
            "MuzzleBig" => [Burst(color, .55f, .26f), Sparks(40, 7, .07f, light)],
            "Trail" =>
            [
                new Trail
                {
                    // Off until Follow switches it on, so a fresh clone draws nothing before it is
                    // cleared and has its clock.
                    Time = .16f,
                    Width = .16f,
                    Colors = new Gradient(Color.White.WithAlpha(.85f), light.WithAlpha(.5f), color.WithAlpha(0)),
                    IsEmitting = false,
                },
            ],
            _ => GreatParts(name, color, light),
        };
        // Reached when the code has no parts for the name. A thing without parts counts as not
        // found. One that is built here goes back as it is, without AddBeside.
        if (parts == null && AssetHolderRoot.Instance.characterModelHolder.GetThing(name) is { Parts.Length: > 0 } thing)
            return thing.Build(templates);
        // The null goes into known by way of Play, so the warning comes once for each name and
        // colour played.
        if (parts == null)
        {
            Log.Warning($"There is no effect '{name}'.");
            return null;
        }
        var template = new SceneObject(name, templates);
        foreach (var part in parts)
            template.Add(part);
        // Has to come before the template is handed out, so that the first instance already has
        // the objects beside it.
        AddBeside(template, name, color);
        return template;

        // Speed and size are upper ends. Sparks(30, 8, .07f, ...) gives speeds of 3.2 to 8 and
        // sizes of .042 to .07. The limit equals the burst, so all of them fit.
        ParticleSystem Sparks(int count, float speed, float size, Color tint) =>
            new()
            {
                Burst = count,
                MostParticles = count,
                Duration = .05f,
                Life = new(.16f, .42f),
                StartSpeed = new(speed * .4f, speed),
                StartSize = new(size * .6f, size),
                Stretch = .035f,
                Drag = 3,
                Gravity = new(0, -6, 0),
                StartColor = tint,
                ColorOverLife = fades,
            };
        // Scraps of the ring's own colour, which sail on after the flash is gone.
        ParticleSystem Confetti(int count, float speed) =>
            new()
            {
                Burst = count,
                MostParticles = count,
                Duration = .05f,
                Life = new(.45f, .9f),
                StartSpeed = new(speed * .4f, speed),
                StartSize = new(.025f, .05f),
                StartRotation = new(0, 3),
                Spin = new(-9, 9),
                Drag = 2.5f,
                Gravity = new(0, -2.5f, 0),
                Light = 0,
                Edge = Edge.Hard,
                StartColor = Color.Hex(0xC8F02A),
                ColorOverLife = fades,
            };
        // For ailments, which last until they are stopped. The sign of up decides between rising
        // and sinking: 4 for "Status_Up", -4 for "Status_Down". The limit of 32 suits rates up to
        // about 35, as .9 seconds is the longest life: 30 a second makes 27.
        ParticleSystem Around(
            float rate,
            Color tint,
            float size,
            float up,
            float radius,
            float stretch = 0,
            float speed = .25f,
            float spin = 0
        ) =>
            new()
            {
                Rate = rate,
                MostParticles = 32,
                Duration = 3,
                Loops = true,
                Life = new(.5f, .9f),
                StartSpeed = new(speed * .3f, speed),
                Radius = radius,
                StartSize = new(size * .6f, size),
                Gravity = new(0, up, 0),
                Stretch = stretch,
                Spin = new(-spin, spin),
                Light = 0,
                StartColor = tint,
                ColorOverLife = fades,
                SizeOverLife = shrinks,
            };
        // Bounds the growth of an aura by distance, between 3.5 and 10, with 1.4 as the largest
        // scale. "GreatAura" goes without it.
        ScaleChangerByDistance FromAfar() =>
            new()
            {
                distanceMin = 3.5f,
                distanceMax = 10,
                maxScale = new(1.4f),
            };
        // The limit grows with the rate and leaves room: 30 a second living .8 seconds at most
        // makes 24, and 40 are allowed.
        ParticleSystem Embers(int rate, Color tint, float lift) =>
            new()
            {
                Rate = rate,
                MostParticles = rate + 10,
                Duration = 3,
                Loops = true,
                Life = new(.3f, .8f),
                StartSpeed = new(.3f, 1.2f),
                Radius = .7f,
                StartSize = .032f,
                Gravity = new(0, lift, 0),
                Stretch = .055f,
                StartColor = tint,
            };
        // It runs down and drifts away over the ground.
        ParticleSystem Mist(Color tint) =>
            new()
            {
                Rate = 12,
                MostParticles = 20,
                Duration = 3,
                Loops = true,
                Life = new(.9f, 1.5f),
                StartSpeed = new(.1f, .5f),
                Radius = .45f,
                StartSize = new(.22f, .42f),
                Gravity = new(.3f, -.9f, 0),
                Light = 0,
                StartColor = tint,
                ColorOverLife = fades,
                SizeOverLife = swells,
                Spin = new(-1, 1),
            };
        // Size is that of the largest puff at its start, before swells acts on it. "DustBig"
        // passes .7, so puffs start from .35 to .7 and the largest ends at 1.05. The strong drag
        // stops them near the place where they rose.
        ParticleSystem Dust(int count, float speed, float size) =>
            new()
            {
                Burst = count,
                MostParticles = count,
                Duration = .05f,
                Life = new(.3f, .7f),
                StartSpeed = new(speed * .3f, speed),
                StartSize = new(size * .5f, size),
                // White puffs in front of a close-up would look like a blurred spot.
                Clear = 3.6f,
                Drag = 5,
                Gravity = new(0, .8f, 0),
                Radius = .25f,
                Light = 0,
                StartColor = dust,
                ColorOverLife = fades,
                SizeOverLife = swells,
                Spin = new(-1, 1),
            };
    }
}
