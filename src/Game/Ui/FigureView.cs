using Vortan.Assets;
using Vortan.Assets.Bundles;
using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;
using Vortan.Battle.Models;
using Vortan.Data.Save;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;
using Vortan.Engine.Sound;

namespace Vortan.Game.Ui;

/// <summary>What a fighter calls out.</summary>
public enum FigureCall
{
    Dash = 4,
    Cheer = 8,
    Breath = 9,
}

/// <summary>A little 3D stage of its own inside the interface, with one fighter who breathes, looks and moves.</summary>
public sealed class FigureView : Component
{
    // Figures of views stand apart from each other and below every ring, so that cameras and lights never meet. But not
    // far: a thousand metres away, numbers are too coarse to tell a sleeve from the arm in it.
    private const float Apart = 40,
        ComesIn = .2f,
        ArmsReach = 1.5f;
    private static readonly Vector3 Corner = new(0, -300, 0);

    /// <summary>As many stand together for a picture.</summary>
    public const int Most = 3;

    /// <summary>What several views show at once is in memory once, as long as one of them holds it.</summary>
    private readonly List<object> shared = [];

    /// <summary>The figures here, and the parts that replace their own.</summary>
    private readonly List<(SceneObject Body, FigureModel Model, MotionSet Motions)> people = [];

    /// <summary>A movement played once, and the loop that follows.</summary>
    private readonly Dictionary<Animator, (string State, string ThenLoop)> acts = [];

    /// <summary>Places the camera again for a new figure.</summary>
    private Action? frame;
    private SceneObject stage = null!;
    private int generation;
    private Vector2 lastSize;
    private Image? ground;
    private float groundWidth;

    /// <summary>The camera has been placed: before that it would show the ground from below.</summary>
    private bool isAimed,
        hasCome;
    private int coming;
    private float seen = 1;

    /// <summary>Figures appear at once, because the scene has an entrance of its own.</summary>
    public bool ComesAtOnce { get; set; }

    /// <summary>A figure is loading. Until it comes, the previous one stands here.</summary>
    public bool IsAwaited => coming > 0;

    public required TargetImage Picture { get; init; }
    public Camera Camera { get; private set; } = null!;

    /// <summary>Of the fighter who came last.</summary>
    public Animator? Animator { get; private set; }

    /// <summary>Another body in the same place, which isn't drawn.</summary>
    public Animator? Spare { get; private set; }

    /// <summary>The fighter speaks, or plays a movement once.</summary>
    public bool IsActing => acts.Count > 0 || speaking is { IsPlaying: true };

    /// <summary>What the hero tries on; null for what she wears.</summary>
    public int? Outfit { get; set; }
    public int? Accessory { get; set; }
    public int? Form { get; set; }

    /// <summary>The hero as another player has dressed her; null for what she wears here.</summary>
    public void Dress(AvatarChoice? look) => (Form, Outfit, Accessory) = (look?.FormId, look?.Clothes.Costume, look?.Clothes.Accessory);

    /// <summary>The wind winds around the next figure.</summary>
    public bool IsCarried { get; set; }

    /// <summary>Metres from the ground to the highest hair of all who are here.</summary>
    public float Top => shared.OfType<FigureModel>().Select(static model => model.Top).DefaultIfEmpty().Max();

    /// <summary>Metres from the ground to the neck of the last figure, in its current pose.</summary>
    public float Neck => Animator is { } body && body.Exists() ? HeadOf(body).Y : 0;

    /// <summary>Metres from the neck to the top of hair or hat of the first figure.</summary>
    public float Crown =>
        shared.OfType<FigureModel>().FirstOrDefault() is { Skeleton: var bones } model
            ? model.Top - bones.Bind[bones.IndexOf("b_C_Head")].Translation.Y
            : 0;

    /// <summary>How far a single figure now reaches to both sides, in metres; null until it is loaded.</summary>
    public (float Left, float Right)? Reach =>
        Animator is { } body && body.Exists() ? shared.OfType<FigureModel>().First().Reach(body.Owner) : null;

    /// <summary>A film that fills the screen would cost as much as a battle twice over: the window's own pixels do.</summary>
    public bool FillsScreen { get; set; }

    /// <summary>The figures stand in a real place. Other pictures have no scenery, which would fill the whole view.</summary>
    public bool HasPlace
    {
        get;
        set
        {
            field = value;
            Camera.Mask = value ? uint.MaxValue : uint.MaxValue & ~(1u << StageModel.Layer);
        }
    }

    private string voice = "",
        words = "";
    private IVoice? speaking;

    /// <summary>Places of one, two or three figures in a picture: the first in front, the others at its sides.</summary>
    /// <param name="apart">Metres from the first to each of the others.</param>
    public static IReadOnlyList<(Vector3 Place, float Turn)> Places(int count, float apart = .84f) =>
        count switch
        {
            <= 1 => [(default, 0)],
            2 => [(new(-apart * .6f, 0, 0), 8), (new(apart * .6f, 0, 0), -8)],
            _ => [(new(0, 0, .3f), 0), (new(-apart, 0, -.28f), 14), (new(apart, 0, -.28f), -14)],
        };

    /// <summary>Poses of a beaten party, in turn.</summary>
    public static readonly IReadOnlyList<string> Beaten = ["TalkSad", "TalkHurt"];

    /// <summary>Brings a team in, who stand as they do for a picture. It ends when all have come.</summary>
    /// <param name="states">How they stand, in turn.</param>
    /// <param name="come">Hears of each who has come, and of the place in the team.</param>
    /// <param name="partner">How the second fighter's player has dressed the hero, if that is another player.</param>
    /// <param name="isTorn">Whether the clothes of the fighter in this place are torn.</param>
    public System.Collections.IEnumerator Gather(
        IReadOnlyList<int> fighters,
        IReadOnlyList<string> states,
        float apart = .84f,
        Action<int, Animator>? come = null,
        AvatarChoice? partner = null,
        Func<int, bool>? isTorn = null
    )
    {
        var places = Places(fighters.Count, apart);
        foreach (var (i, (fighter, (place, turn))) in fighters.Zip(places).Index())
        {
            Dress(i == 1 ? partner : null);
            yield return Add(fighter, place, turn, states[i % states.Count], isAlone: place == places[0].Place, isTorn?.Invoke(i) == true);
            if (Animator is not { } body)
                continue;
            // Long hair would fly into a neighbour's face. In the middle it flies backwards: straight back, a tail would be a lump, and far
            // aside it would reach the next hand.
            if (places.Count > 1 && body.Owner.Get<ClothMotion>() is { } hair)
                hair.Lee = place.X == 0 ? new(.6f, 0, -.8f) : new(MathF.Sign(place.X), 0, -.5f);
            come?.Invoke(i, body);
        }
    }

    /// <summary>Where the neck ends and the head begins, in the current pose.</summary>
    public Vector3 HeadOf(Animator body) => body.Owner.FindDeep("b_C_Head")!.Transform.Position - stage.Transform.Position;

    /// <summary>The direction of the face.</summary>
    public static Vector3 FacingOf(Animator body) => Vector3.Transform(Vector3.UnitZ, body.Owner.FindDeep("b_C_Head")!.Transform.Rotation);

    /// <summary>Where a place is seen from the picture's middle, in its own units.</summary>
    public Vector2 Seen(Vector3 place)
    {
        var size = new Vector2(Owner.Rect.Width, Owner.Rect.Height);
        Camera.Aspect = size.X / size.Y;
        var seen = Camera.WorldToViewport(stage.Transform.Position + place);
        return (new Vector2(seen.X, seen.Y) - new Vector2(.5f)) * size;
    }

    /// <summary>Shows this fighter alone. The previous one stays until it is loaded.</summary>
    public Routine Show(int characterId, string state = "Idle", float turn = 0) => Add(characterId, default, turn, state, isAlone: true);

    /// <summary>The spare body takes the place of the other one, which is kept.</summary>
    public void ChangeBody()
    {
        (Animator, Spare) = (Spare, Animator);
        Animator!.Owner.Active = true;
        Spare!.Owner.Active = false;
    }

    /// <summary>Adds a fighter. The routine ends when it is shown.</summary>
    /// <param name="isSpare">Another body of the same fighter, for <see cref="ChangeBody"/>.</param>
    public Routine Add(
        int characterId,
        Vector3 place,
        float turn = 0,
        string state = "Idle",
        bool isAlone = false,
        bool isTorn = false,
        bool isSpare = false
    )
    {
        if (isAlone)
            generation++;
        coming++;
        return Run(Arrival(Steps(generation)));

        System.Collections.IEnumerator Arrival(System.Collections.IEnumerator steps)
        {
            try
            {
                yield return steps;
            }
            finally
            {
                coming--;
            }
        }

        System.Collections.IEnumerator Steps(int wanted)
        {
            var (isOwn, bundle) = (characterId == CharacterID.Ondri_01_9000, FighterBundles.Shown(characterId, Form, Outfit));
            var (body, movements) = (AssetLoader.Take<FigureModel>(bundle), AssetLoader.Take<MotionSet>(bundle));
            yield return body;
            yield return movements;
            var look = HeroLook.Of(characterId);
            var worn = FighterBundles.Accessory(isOwn ? Accessory ?? look.Accessory : look.Accessory);
            var accessory = worn == "" ? null : AssetLoader.Take<FigureModel>(worn);
            yield return accessory;
            // Another fighter may have been requested since.
            if (wanted != generation)
                yield break;
            // Without a body the place stays empty.
            if (isAlone)
                Clear();
            if (body.Result is not { } model || movements.Result is not { } motions)
                yield break;
            shared.AddRange([model, motions]);
            var figure = model.Build(stage, Outfit is { } tried && isOwn ? HeroLook.PaletteOf(tried) : look.Palette, isTorn);
            people.Add((figure, model, motions));
            if (accessory?.Result is { } other)
            {
                Wear(figure, other);
                people.Add((figure, other, motions));
            }
            (figure.Transform.LocalPosition, figure.Transform.LocalRotation) = (place, Turn.Degrees(0, turn, 0));
            if (IsCarried)
                new SceneObject("wind", figure).Add(
                    new WindRibbons { Color = WindOf(characterId), Head = figure.FindDeep("b_C_Head")?.Transform }
                );
            if (!HasPlace)
                figure.Get<Figure>()?.SoftenShadows();
            var animator = figure.Add(new Animator());
            foreach (var clip in motions.Clips)
                animator.AddState(clip.Name, clip);
            // People don't breathe in step, but an entrance begins at its beginning.
            animator.Play(state, normalizedTime: animator.Find(state)?.Loops == true ? World.Random.NextSingle() : 0);
            if (figure.Get<Figure>() is { } face && figure.FindDeep("b_C_Head") is { } head)
                figure.Add(
                    new FigureLife
                    {
                        Figure = face,
                        Head = head.Transform,
                        Viewer = Camera.Transform,
                        Words = words,
                    }
                );
            if (isSpare)
            {
                Spare = animator;
                figure.Active = false;
                frame?.Invoke();
                yield break;
            }
            Animator = animator;
            voice = "";
            // An earlier fighter's calls may load after those of the current one.
            FighterSounds.Load(
                characterId,
                name =>
                {
                    if (Animator == animator)
                        voice = name;
                }
            );
            hasCome = true;
            frame?.Invoke();
            ShowPicture();
        }
    }

    /// <summary>Figures fade in on an open page.</summary>
    private void ShowPicture()
    {
        if (Picture.Enabled || !hasCome || !isAimed)
            return;
        Picture.Enabled = true;
        if (!ComesAtOnce)
            Picture.Alpha = seen = 0;
    }

    public static Color WindOf(int characterId) => Winds.Of(characterId) is { } wind ? Color.Hex(Emblem.Attributes[wind].Top) : Color.White;

    /// <summary>Replaces the figure's own part.</summary>
    private void Wear(SceneObject figure, FigureModel accessory)
    {
        shared.Add(accessory);
        figure.Children.FirstOrDefault(part => part.Name == accessory.Place.ToString())?.Destroy();
        if (accessory.BuildPart(accessory.Place, figure, accessory.Palettes[0]) is { } part)
            WheelClip.PutOn(accessory, part, figure);
    }

    /// <summary>Plays a movement once.</summary>
    /// <param name="who">The last figure by default.</param>
    public void Play(string state, string thenLoop, Animator? who = null)
    {
        if ((who ?? Animator) is not { } animator || !animator.Exists())
            return;
        animator.CrossFade(state, .15f);
        acts[animator] = (state, thenLoop);
    }

    /// <summary>Not a routine: it would end with a covered page, and leave the figure in the movement.</summary>
    private void EndActs()
    {
        foreach (var (animator, (state, thenLoop)) in acts)
        {
            var isOn = animator.Exists() && animator.StateName() == state;
            if (isOn && !animator.IsOver())
                continue;
            if (isOn)
                animator.CrossFade(thenLoop, .25f);
            acts.Remove(animator);
        }
    }

    /// <summary>Puts something into the fighter's hands, in place of what was there.</summary>
    /// <param name="thing">Without a name the hands only make a gesture.</param>
    /// <param name="way">How it is held; without a name the hands are free.</param>
    /// <param name="isLeft">The hand for what needs only one.</param>
    /// <param name="who">The last one who came, if none is named.</param>
    public void Hold(string thing, string way, bool isLeft = false, Animator? who = null)
    {
        if ((who ?? Animator) is not { } body || !body.Exists())
            return;
        var (hands, wanted) = (body.Owner.Get<BusyHands>(), (thing, way, isLeft));
        if (way == "")
            hands?.LetGo();
        else if (hands?.Holds != wanted)
        {
            (hands ??= body.Owner.Add(new BusyHands())).Holds = wanted;
            Run(Steps(hands));
        }

        System.Collections.IEnumerator Steps(BusyHands hands)
        {
            var loading = thing == "" ? null : AssetLoader.Take<FigureModel>(FighterBundles.Thing(thing));
            yield return loading;
            if (!body.Exists() || hands.Holds != wanted)
                yield break;
            var hand = isLeft ? "L" : "R";
            if (body.Find($"Hold{way}") is MotionClip both)
                hands.Take(loading?.Result, both, "");
            else if (body.Find($"Hold{way}{hand}") is MotionClip one)
                hands.Take(loading?.Result, one, hand);
        }
    }

    /// <summary>Holds a pose from a moment of a movement until the figure may relax.</summary>
    public void Strike(string movement, float seconds)
    {
        if (
            Animator is not { } animator
            || !animator.Exists()
            || shared.OfType<MotionSet>().LastOrDefault()?.Clips.FirstOrDefault(clip => clip.Name == movement) is not { } clip
        )
            return;
        animator.Owner.Get<PoseController>()?.Destroy();
        animator.Owner.Add(
            new PoseController
            {
                chara = animator.Owner,
                clip = clip,
                animTime = seconds / clip.Duration,
            }
        );
    }

    public void Relax(string state = "HomeIdle")
    {
        if (Animator is not { } animator || !animator.Exists() || animator.Owner.Get<PoseController>() is not { } pose)
            return;
        pose.Destroy();
        animator.CrossFade(state, .3f);
    }

    /// <summary>The lips of the last figure, or of the next one, say this once.</summary>
    public void Speak(string words)
    {
        this.words = words;
        if (Animator is { } body && body.Exists())
            body.Get<FigureLife>()?.Words = words;
    }

    /// <summary>Plays a call, unless the fighter is still speaking.</summary>
    public void Say(FigureCall call)
    {
        if (speaking is { IsPlaying: true } || CueSheetWrapper.Get(voice) is not { } calls || !calls.IsReady((int)call))
            return;
        speaking = World.FindService<ISoundMixer>()?.Play(calls.Render((int)call), "M_VOICE");
    }

    /// <summary>Places the camera like <see cref="Look"/>, and far enough back for all who are here or come later.</summary>
    /// <param name="isWhole">The feet are in the picture. Otherwise the lower edge of the picture stays where it is.</param>
    /// <param name="movements">All movements that are played there.</param>
    public void Frame(Vector3 from, Vector3 at, float fieldOfView, bool isWhole, params string[] movements)
    {
        frame = Aim;
        Aim();

        void Aim()
        {
            var aim = Fit(new(from, at, fieldOfView), isWhole, movements);
            Look(aim.From, aim.At, aim.FieldOfView);
        }
    }

    /// <summary>
    /// As near as the movement allows: the highest point at the upper edge, and the legs below the lower one. A hand held out becomes
    /// larger than one on the hip.
    /// </summary>
    /// <param name="hidden">Metres of the legs.</param>
    public void FrameNear(float hidden, string movement)
    {
        // An elbow may end at the edge.
        const float Distance = 3,
            Air = .04f,
            Aside = -.03f,
            Shoes = .1f;
        var eye = Neck * .75f;
        // The place as seen on the plane of the figure. What leaves the picture with the legs can be of any width.
        Vector2[] places =
        [
            .. Extent([movement], above: hidden)
                .Select(place => new Vector2(place.X, place.Y - eye) * (Distance / (Distance - place.Z)) + new Vector2(0, eye)),
        ];
        if (places.Length == 0)
            return;
        var (top, left, right) = (places.Max(static p => p.Y), places.Min(static p => p.X), places.Max(static p => p.X));
        var tall = MathF.Max(top - hidden, (right - left + 2 * Aside) * Owner.Rect.Height / Owner.Rect.Width) * (1 + 2 * Air);
        // With arms stretched out, the figure is shown down to the ankles. Without ground below them, shoes would float.
        var middle = new Vector3((left + right) / 2, MathF.Max(top + Air * tall, Shoes * Neck + tall) - tall / 2, 0);
        Look(new(middle.X, eye, Distance), middle, float.RadiansToDegrees(2 * MathF.Atan(tall / 2 / Distance)));
    }

    /// <summary>The view that shows the whole figure.</summary>
    public FigureAim Fit(FigureAim wanted, bool isWhole, params string[] movements) =>
        wanted.ToShow([.. Extent(movements)], Owner.Rect.Width / Owner.Rect.Height, isWhole);

    /// <summary>Where all who are here come with any part of themselves, seen from the middle of the stage.</summary>
    private IEnumerable<Vector3> Extent(string[] movements, float above = float.NegativeInfinity) =>
        from one in people
        where one.Body.Exists()
        from movement in one.Motions.Clips
        where movements.Contains(movement.Name)
        from place in one.Model.Extent(one.Body, movement, above)
        select Vector3.Transform(place, one.Body.Transform.LocalRotation) + one.Body.Transform.LocalPosition;

    /// <summary>Places the camera as seen from the fighter's feet.</summary>
    public FigureView Look(Vector3 from, Vector3 at, float fieldOfView)
    {
        Camera.Transform.LocalPosition = from;
        Camera.Transform.LookAt(stage.Transform.Position + at);
        Camera.FieldOfView = fieldOfView;
        if (!isAimed)
        {
            isAimed = true;
            ShowPicture();
        }
        if (ground is { } place)
        {
            place.Owner.Rect.AnchoredPosition = Seen(default);
            place.Transform.LocalScale = new((Seen(new(groundWidth, 0, 0)) - Seen(default)).X / place.Owner.Rect.Width);
        }
        return this;
    }

    /// <summary>A picture behind this one is the ground under the figures: it moves with the camera.</summary>
    /// <param name="width">In metres.</param>
    public void StandOn(Image picture, float width) => (ground, groundWidth) = (picture, width);

    protected override void OnCreate()
    {
        // Views come and go, so that the next free place is not always the last.
        var taken = World
            .Scenes.All.SelectMany(static s => s.Roots)
            .Where(static r => r.Name == "figure stage")
            .Select(static r => (int)MathF.Round((r.Transform.Position.X - Corner.X) / Apart))
            .ToHashSet();
        var number = 0;
        while (taken.Contains(number))
            number++;
        stage = new SceneObject("figure stage");
        stage.Transform.Position = Corner + new Vector3(number * Apart, 0, 0);
        Camera = new SceneObject("camera", stage).Add(
            new Camera
            {
                Target = Picture.Source,
                Background = Color.Clear,
                Depth = -10,
                Far = Apart / 2,
            }
        );
        HasPlace = false;
        Picture.Enabled = false;
    }

    /// <summary>The picture has as many pixels as the window needs: neither blurred nor larger than necessary.</summary>
    protected override void OnLateUpdate()
    {
        if (Owner.GetInParents<Canvas>() is not { } canvas)
            return;
        var view = SceneView.Of(World);
        // In a small window thin lines and the steps of light need more pixels than it has.
        var finer = view.IsSlow ? 1.2f : 2;
        var scale =
            (FillsScreen ? canvas.Scale : Math.Max(canvas.Scale, Math.Min(1, canvas.Scale * finer)))
            * view.ScaleFor(canvas.Scale * canvas.Size.Y);
        // In a wide window the place continues outside the page, and so does an outstretched arm.
        Picture.Spread =
            Owner.Rect.Width < canvas.Size.X ? 1
            : HasPlace ? canvas.Spread
            : Math.Min(canvas.Spread, ArmsReach);
        var size = new Vector2(MathF.Round(Owner.Rect.Width * Picture.Spread * scale), MathF.Round(Owner.Rect.Height * scale));
        // While the window is being resized, the old picture is stretched.
        var rests = size == lastSize;
        lastSize = size;
        if (
            !rests
            || size.X < 1
            || size.Y < 1
            || (Picture.Source is { } target && target.Width == (int)size.X && target.Height == (int)size.Y)
        )
            return;
        Camera.Target = Picture.Source = new RenderTarget("figure", (int)size.X, (int)size.Y) { Samples = 4, IsCalm = !FillsScreen };
    }

    /// <summary>Under another page, or a veil that keeps its picture, a fighter would cost as much as all the rest.</summary>
    protected override void OnUpdate()
    {
        var (isSeen, veil) = (true, SceneView.Of(World).Veil is { IsFrozen: true } frozen ? frozen : null);
        for (var at = Owner; at != null && isSeen; at = at.Parent)
            isSeen =
                at.Get<CanvasGroup>() is not { Alpha: <= 0 }
                && (veil == null || at.Get<Canvas>() is not { } canvas || !veil.IsOver(canvas));
        if (seen < 1)
            Picture.Alpha = seen = MathF.Min(1, seen + World.Clock.Delta / ComesIn);
        Camera.Enabled = isSeen;
        EndActs();
    }

    /// <summary>A figure may load while a dialog covers the page, and must stay when the dialog closes.</summary>
    protected override void OnStart() => Owner.Scene?.Add(stage);

    protected override void OnEnable() => Rest(false);

    protected override void OnDisable() => Rest(true);

    private void Rest(bool isResting)
    {
        if (stage.Exists())
            stage.Active = !isResting;
        if (Picture.Source is { } target)
            target.IsResting = isResting;
    }

    protected override void OnDestroy()
    {
        if (stage.Exists())
            stage.Destroy();
    }

    /// <summary>Removes all figures. The next one fades in.</summary>
    public void Empty()
    {
        Clear();
        hasCome = Picture.Enabled = false;
    }

    public void Clear()
    {
        foreach (var child in stage.Children.ToArray())
            if (child != Camera.Owner)
                child.Destroy();
        shared.Clear();
        people.Clear();
        Spare = null;
    }
}

/// <summary>Where a view's camera stands, as seen from the fighter's feet, and what it sees.</summary>
public readonly record struct FigureAim(Vector3 From, Vector3 At, float FieldOfView)
{
    /// <summary>As wide as these places need: no hat, tool or foot is cut off.</summary>
    /// <param name="shape">Width of the picture for its height.</param>
    /// <param name="isWhole">Otherwise the lower edge stays where it is, and hides what is below.</param>
    public FigureAim ToShow(IReadOnlyList<Vector3> places, float shape, bool isWhole)
    {
        const float Margin = .03f;
        var (from, distance, half) = (From, Vector3.Distance(From, At), MathF.Tan(float.DegreesToRadians(FieldOfView / 2)));
        var forwards = (At - From) / distance;
        var right = Vector3.Normalize(Vector3.Cross(forwards, Vector3.UnitY));
        var up = Vector3.Cross(right, forwards);
        var seen = places
            .Select(place => place - from)
            .Select(way => (Depth: Vector3.Dot(way, forwards), Aside: MathF.Abs(Vector3.Dot(way, right)), Height: Vector3.Dot(way, up)))
            .ToArray();
        // The lower edge, at the figure's distance, relative to the middle of the wanted picture.
        var lowest = -half * distance;
        if (isWhole)
            lowest = seen.Select(place => place.Height * distance / place.Depth - Margin).Append(lowest).Min();
        foreach (var (depth, aside, height) in seen)
            half = MathF.Max(half, MathF.Max((height + Margin - lowest) / (depth + distance), (aside + Margin) / depth / shape));
        var lift = up * (lowest + half * distance);
        return new(From + lift, At + lift, float.RadiansToDegrees(2 * MathF.Atan(half)));
    }
}

public static class FigureViews
{
    /// <summary>A soft veil of light over the picture, for high graphics quality.</summary>
    public static void Soften(this Camera camera)
    {
        var isWanted = UserDataRoot.IsExist && Saved.common.screen.drawQuarity_ == ScreenQuarity.MaxHight;
        if (camera.Owner.Get<DiffusionFilter>() is { } veil)
            veil.Enabled = isWanted;
        else if (isWanted)
            camera.Owner.Add(
                new DiffusionFilter
                {
                    _dispersion = 40,
                    _quality = DiffusionFilter.Quality.HALF,
                    _blendRate = .5f,
                }
            );
    }

    /// <summary>A view of this size in the canvas.</summary>
    /// <param name="fadesBelow">Units over which the legs fade out, where nothing else hides the picture's end.</param>
    public static FigureView Figure(this UiKit ui, float width, float height, float fadesBelow = 0)
    {
        var target = new RenderTarget("figure", (int)width, (int)height) { Samples = 4 };
        var picture = ui.Node("figure", width, height).Add(new TargetImage { Source = target, FadesBelow = fadesBelow });
        return picture.Owner.Add(new FigureView { Picture = picture });
    }
}
