/*
 * Plays the opening film as a picture of a given time. Build lays out the view, the words and the
 * logo, and Prepare can fetch the assets beforehand. The first call of Show starts Load and the
 * calls return false until it has ended; after that each one finds the shot, lets Play set stage,
 * people and camera, and lets Tell set the words. What is remembered from the last frame serves
 * what must happen once, such as sounds, the blow and new text, while the rest is worked out anew
 * from the time.
 */
using Vortan.Assets;
using Vortan.Assets.Holders;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;
using Vortan.Game.Menus;

namespace Vortan.Game.StartUp;

/// <summary>How it all began, played by the game's own people in its own places. Each moment follows from the time alone.</summary>
public sealed partial class OpeningFilm : Film
{
    private const string OwnMusic = "bgm_opening";
    /// <summary>
    /// The sentences take the ids from 3100 to 3106 in their order, so a new sentence needs a text
    /// at its own position and an entry in musicParts.
    /// </summary>
    private const int FirstLine = 3100;
    /// <summary>
    /// WordsFade, LogoSeconds, WindFades and Begins are seconds. Reach is a height, added to the
    /// position of the person who flies.
    /// </summary>
    private const float ClearAir = .0028f,
        WordsFade = .5f,
        LogoSeconds = 2.8f,
        // From the feet to the hands of a hanging person.
        Reach = 2.045f,
        WindFades = 3,
        // After rewinding into the middle of a shot, only the music plays.
        Begins = .2f;

    /// <summary>The music's parts for each sentence: it grows, falls silent with the wind, and comes back whole.</summary>
    private static readonly int[] musicParts = [1, 2, 4, 0, 4, 2, 4];

    /// <summary>
    /// Holds only the places whose model was loaded; a shot in another place shows no stage.
    /// </summary>
    private readonly Dictionary<string, Place> places = [];
    /// <summary>
    /// One animator for each id, so a pose, a face or a held thing stays on the figure until Pose
    /// changes it.
    /// </summary>
    private readonly Dictionary<int, Animator> people = [];
    private PaperFlight? papers;

    /// <summary>Kept in memory until used.</summary>
    private Task<FigureModel?>[] things = [];
    private SceneObject? letter,
        kite,
        blow;
    /// <summary>
    /// isLoading is never taken back, so Load runs once. isReady means that loading has ended, not
    /// that everything was found.
    /// </summary>
    private bool isLoading,
        isReady;
    /// <summary>
    /// -1 stands for no sentence yet, so that the first call of Tell also writes the text of
    /// sentence 0.
    /// </summary>
    private int told = -1;
    /// <summary>
    /// Shot is a record and compared by value, but arrays compare by reference, so two shots with
    /// their own people still count as different.
    /// </summary>
    private Shot? shown;
    private float shownAge;

    /// <summary>
    /// Fans is null where the stage has no spectators.
    /// </summary>
    private sealed record Place(StageModel Model, SceneObject Root, Spectators? Fans);

    public required CanvasGroup words { get; init; }
    public required CanvasGroup logo { get; init; }
    public required Text line { get; init; }

    /// <summary>
    /// The last start is the end of the film: 22.75 bars, or 42.65625 seconds.
    /// </summary>
    public override float Duration => starts[^1];

    protected override string Music => OwnMusic;
    /// <summary>
    /// Follows told, so the part changes after Tell has reached the next sentence. Before the first
    /// sentence it is that of sentence 0.
    /// </summary>
    protected override int MusicPart => musicParts[Math.Max(0, told)];

    public static OpeningFilm Build(UiKit ui)
    {
        var view = ui.Figure(1080, 1920);
        var line = ui.Label("", new TextStyle(44, 800) { Outline = 6 }, width: 980, align: Align.Center, height: 260);
        line.Overflow = Overflow.Wrap;
        var words = ui.Node(
            "words",
            0,
            0,
            UiKit.At(ui.Surface(Tiles.ShadeFromBelow, 2400, 700), .5f, 0, 0, 350),
            UiKit.At(line, .5f, 0, 0, 330)
        );
        var logo = ui.Node(
            "logo",
            0,
            0,
            UiKit.At(ui.Picture(Surfaces.Paint("logo", 1080, 330, default, 0, static (p, _) => p.GameName(540, 180, 186))), .5f, 1, 0, -400)
        );
        var film = ui.Node("film", 0, 0, view, words, logo);
        // The nodes are made with no size; stretched, they give the words an edge to stand on and
        // the logo one to hang from.
        foreach (var part in new[] { view.Owner, words, logo, film })
            part.Rect.Stretch();
        view.FillsScreen = true;
        return film.Add(
            new OpeningFilm
            {
                view = view,
                words = words.Add(new CanvasGroup()),
                logo = logo.Add(new CanvasGroup { Alpha = 0 }),
                line = line,
            }
        );
    }

    /// <summary>Brings all places, people and the music before the film begins, which then lets them go.</summary>
    public static IEnumerator Prepare(World world)
    {
        // Everything is requested first and waited for at the end. The lists are the same ones
        // that Load goes through, so a new place, person or thing in a shot is fetched here too.
        var reserve = AssetReserve.Begin(world);
        foreach (var name in PlaceNames)
            reserve.Bring<StageModel>(BundleOf(name));
        foreach (var id in Cast)
            reserve.BringFighter(id);
        foreach (var thing in Things)
            reserve.Bring<FigureModel>(FighterBundles.Thing(thing));
        yield return LoadMusic(OwnMusic);
        yield return reserve.Complete();
    }

    private static IEnumerable<string> PlaceNames => shots.Select(static shot => shot.Place).Distinct();

    private static IEnumerable<int> Cast => shots.SelectMany(static shot => shot.People).Select(static actor => actor.Id).Distinct();

    private static IEnumerable<string> Things =>
        shots.SelectMany(static shot => shot.People).Select(static actor => actor.Reads).Where(static name => name != "").Distinct();

    private static string BundleOf(string place) => $"Stage/Data/Stage_{place}";

    public override bool Show(float time)
    {
        if (!isLoading)
            Run(Load());
        isLoading = true;
        // The caller has to ask again until this is true; BeforeLoad does so on each frame.
        if (!isReady)
            return false;
        var (shot, age) = ShotAt(time);
        Play(shot, age);
        // Full until the wind stops at 19.21875 seconds, half 1.5 seconds later, and zero from
        // 22.21875 on. An earlier time brings it back.
        Weather.Of(World).Wind = Math.Clamp(1 - (time - windStops) / WindFades, 0, 1);
        Tell(time);
        return true;
    }

    /// <summary>
    /// The last start not after the time. The end of the film would give one line too many and a
    /// negative time -1, so both are clamped to a real sentence.
    /// </summary>
    private static int LineAt(float time) => Math.Clamp(Array.FindLastIndex(starts, start => start <= time), 0, sentences.Length - 1);

    /// <summary>What cannot be had is left out: the words tell the story too.</summary>
    private IEnumerator Load()
    {
        // The finally block ends the reserve and reports ready even if loading breaks off.
        // Otherwise Show would stay false and BeforeLoad would wait forever.
        try
        {
            var stage = view.Camera.Owner.Parent!;
            // Places are made to stand at height 0.
            stage.Transform.Position = default;
            foreach (var name in PlaceNames)
            {
                var loading = AssetLoader.Take<StageModel>(BundleOf(name));
                yield return loading;
                if (loading.Result is not { } model)
                    continue;
                var root = model.Build(stage);
                // The sun sets behind a person who faces the camera.
                if (name == Ring)
                    root.Transform.LocalRotation = Turn.Degrees(0, 180, 0);
                // Hidden until Play picks the place of the shot, or the stages would stand inside
                // each other.
                root.Active = false;
                places[name] = new(model, root, root.Get<Spectators>());
            }
            foreach (var id in Cast)
            {
                // Without a single stage nobody is added either, and the film goes on with what is
                // left.
                if (places.Count == 0)
                    break;
                yield return view.Add(id, default);
                // An animator already kept under another id is not taken again: Play would then
                // pose and hide the same figure for two people.
                if (view.Animator is { } animator && !people.ContainsValue(animator))
                    people[id] = animator;
            }
            things = [.. Things.Select(static thing => AssetLoader.Take<FigureModel>(FighterBundles.Thing(thing)))];
            yield return Task.WhenAll(things);
            papers = new SceneObject("papers", stage).Add(new PaperFlight());
            var (post, carrier) = (new PaperMesh(), new PaperMesh());
            // Built at the origin and without a turn, since ShowThings moves and tilts the whole
            // object.
            post.Letter(default, Quaternion.Identity);
            carrier.Kite();
            (letter, kite) = (post.ToObject("letter", stage), carrier.ToObject("kite", stage));
            // Confetti right before the camera would fill the picture for a moment.
            (view.HasPlace, view.Camera.Near, view.Camera.Far) = (true, 1, 200);
            view.Camera.Filters.Add(new Material("Bloom").Set("_threshold", .88f).Set("_gain", .3f));
        }
        finally
        {
            AssetReserve.Release(World);
            isReady = true;
        }
    }

    private void Play(Shot shot, float age)
    {
        foreach (var (name, place) in places)
            place.Root.Active = name == shot.Place;
        if (places.GetValueOrDefault(shot.Place) is { } here)
        {
            var light = Lighting.Of(World);
            light.Haze = ClearAir;
            // A shot that Darkens goes from white to its tint within one second, so at .5 seconds
            // it is halfway; other tints apply at once.
            light.StageColor = shot.Light is { } color
                ? Color.Lerp(Color.White, Color.Hex(color), shot.Darkens ? Math.Min(age, 1) : 1)
                : Color.White;
            here.Fans?.Cheer(shot.Cheer);
        }
        var share = age / shot.Seconds;
        foreach (var (id, animator) in people)
        {
            var actor = shot.People.FirstOrDefault(actor => actor.Id == id);
            // Figures missing from the shot are hidden, not removed, so they are at hand for a
            // later one.
            animator.Owner.Active = actor != null;
            if (actor == null)
                continue;
            // Comes before the clothes are reset, so that they settle from the new pose and not
            // from that of the shot before.
            Pose(animator, actor, age, share);
            // Clothes would fly from the turn that a cut makes.
            if (shown != shot)
                animator.Owner.Get<ClothMotion>()?.Reset();
        }
        // A camera on a crane: it starts and stops softly.
        var eased = shot.IsSteady ? share : share * share * (3 - 2 * share);
        // The eased share leaves 0, .5 and 1 as they are, but turns .25 into .15625. All three
        // values use it, so the aim doesn't run ahead of the camera.
        view.Look(
            Vector3.Lerp(shot.From.Eye, shot.To.Eye, eased),
            Vector3.Lerp(shot.From.At, shot.To.At, eased),
            float.Lerp(shot.From.Lens, shot.To.Lens, eased)
        );
        ShowThings(shot, share);
        papers?.Show(shot.Papers, age + shot.PaperStart, shot.PaperPlace);
        // A blow belongs to its shot and must not be seen after a cut.
        if (shown != shot)
            blow?.Active = false;
        if (shown != shot && age < Begins && shot.Sound is { } cue)
            World.Play(cue);
        // Strikes only when the moment lies between two frames of the same shot: ages .60 and then
        // .63 pass .62, the next frame doesn't again. A jump to .7 from another shot stays silent,
        // so shown and shownAge may change only after this.
        if (shot.Strike is { } moment && age >= moment && shown == shot && shownAge < moment)
            Strike();
        (shown, shownAge) = (shot, age);
    }

    /// <summary>The letter of the story, and the kite above a flying person.</summary>
    private void ShowThings(Shot shot, float share)
    {
        // Both are null if loading broke off before they were made.
        if (letter == null || kite == null)
            return;
        letter.Active = shot.Letter != null;
        if (shot.Letter is { } post)
            (letter.Transform.LocalPosition, letter.Transform.LocalRotation) = (
                post.At(share),
                Turn.Degrees(-20 + 30 * MathF.Sin(share * 7), 25 * MathF.Sin(share * 5), 20 * MathF.Sin(share * 9))
            );
        var pilot = shot.People.FirstOrDefault(static actor => actor.Flies);
        kite.Active = pilot != null;
        // The same blend as in Pose keeps the kite over the pilot: with Wren at a height of 8, it
        // is at 10.045.
        if (pilot != null)
            (kite.Transform.LocalPosition, kite.Transform.LocalRotation) = (
                Vector3.Lerp(pilot.From, pilot.To ?? pilot.From, share) + new Vector3(0, Reach, .12f),
                Turn.Degrees(0, pilot.Turn, 4 * MathF.Sin(share * 6))
            );
    }

    /// <summary>In slow motion, as the two themselves.</summary>
    private void Strike()
    {
        World.Play(SystemCue.sys_film_blow);
        // After a rewind the blow can land again, and the old burst would otherwise be left on the
        // stage.
        blow?.Destroy();
        blow = new SceneObject("blow", view.Camera.Owner.Parent!);
        blow.Transform.LocalPosition = new(0, 1.25f, .1f);
        blow.Add(
            new HitBurst
            {
                Size = .42f,
                Speed = .22f,
                Direction = Vector3.UnitX,
                Seed = 4,
                Color = Color.Hex(0xFF9A2E),
            }
        );
    }

    private void Pose(Animator animator, Actor actor, float age, float share)
    {
        // The animator must not run by itself, as the motion is set to the exact second on each
        // frame. That lets the film pause and jump.
        animator.Speed = 0;
        // Held for a breath where a blow lands.
        var seconds = actor.Start + (actor.StopAt is { } stop ? Math.Min(age, stop) : age) * actor.Pace;
        // With a Pace of .36 and a StopAt of .62, an age of 1 still gives .2232 seconds. Without
        // the motion the person is placed all the same.
        if (animator.Has(actor.Motion))
            animator.CrossFade(actor.Motion, 0, startSeconds: seconds);
        (animator.Transform.LocalPosition, animator.Transform.LocalRotation) = (
            Vector3.Lerp(actor.From, actor.To ?? actor.From, share),
            Turn.Degrees(0, actor.Turn, 0)
        );
        if (actor.Face is { } face && animator.Owner.Get<Figure>() is { } figure)
            figure.Expression = face;
        if (animator.Owner.Get<FigureLife>() is { } life)
            life.Enabled = actor.SeesUs;
        view.Hold(actor.Reads, actor.Reads == "" ? "" : "Read", who: animator);
    }

    private void Tell(float time)
    {
        var number = LineAt(time);
        if (told != number)
            line.Content = Words.Of(World, Kind.TIT, FirstLine + number);
        told = number;
        // The nearer end of the sentence decides: the words appear in its first half second and
        // vanish in its last. starts has one entry more than there are sentences, so the last one
        // has an end too.
        words.Alpha = Math.Clamp(Math.Min(time - starts[number], starts[number + 1] - time) / WordsFade, 0, 1);
        // Zero until 2.8 seconds before the end, and full half a second later.
        logo.Alpha = Math.Clamp((time - Duration + LogoSeconds) / WordsFade, 0, 1);
    }

    /// <summary>
    /// The light belongs to the world, not to the film, so a tint would remain after leaving in the
    /// middle of a dark shot.
    /// </summary>
    protected override void OnDestroy() => Lighting.Of(World).StageColor = Color.White;
}
