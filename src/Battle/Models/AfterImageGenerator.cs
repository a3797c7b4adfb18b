/*
 * Leaves a trail of copies behind a skinned part, using a ring of reusable objects.
 * StartGenerating sets the pace and the ring's size and enables the component; its late update
 * then hands the next slot to Take at each interval. Every copy ages and switches itself off, so
 * EndGenerating can stop new ones while the old fade out.
 */
using Vortan.Engine;
using Vortan.Engine.Drawing;

namespace Vortan.Battle.Models;

/// <summary>Leaves fading copies of one part of a fighter behind, each in the pose and the colours of its moment.</summary>
public sealed class AfterImageGenerator : Component
{
    private const float FramesPerSecond = 60,
        rgbAttenuationMultiplier = .7f,
        initialAlpha = .5f;

    /// <summary>One copy, which fades by itself. It is hidden while the fighter's part is. Mesh and object are reused.</summary>
    private sealed class AfterImage(AfterImageGenerator from) : Component
    {
        /// <summary>
        /// The mesh is chosen when the copy is built, and copies are reused, so alternativePrefab
        /// must be settled before the first one is made.
        /// </summary>
        private readonly MeshRenderer renderer = new()
        {
            Mesh = from.alternativePrefab?.Parts[0] ?? new Mesh(),
            CastsShadow = false,
            Materials = [new Material("AfterImage")],
        };
        private float elapsedTime,
            lifeTime;

        public void Take(float seconds)
        {
            if (from.alternativePrefab == null)
            {
                // Baking freezes the pose, and the palette and status colour are copied, so later
                // changes of the body don't reach this copy.
                var body = from.baseSmr.Materials[0];
                from.baseSmr.BakeMesh(renderer.Mesh!);
                renderer.Materials[0].Set(Toon.Palette, body.Texture(Toon.Palette)!).Set(Toon.StatusColor, body.Vector(Toon.StatusColor));
            }
            else
                (Transform.Position, Transform.Rotation) = (from.Transform.Position, from.Transform.Rotation);
            (elapsedTime, lifeTime, Owner.Active) = (0, seconds, true);
            // Without this a reused copy would keep the faded colour of its last use until its
            // next update.
            Show();
        }

        protected override void OnCreate()
        {
            Owner.Add(renderer);
            if (from.alternativePrefab is { } thing)
                renderer.Materials[0].Set(Toon.Palette, thing.Palettes[0]);
        }

        protected override void OnLateUpdate()
        {
            // Ages by the generator's time, so a DeltaTime that slows the trail slows the fading
            // too.
            elapsedTime += from.Seconds;
            renderer.Enabled = from.baseSmr.Enabled && from.Owner.ActiveInHierarchy;
            if (elapsedTime > lifeTime)
                Owner.Active = false;
            else
                Show();
        }

        private void Show()
        {
            // A thing is really there for a moment.
            var (rgb, alpha) = from.alternativePrefab == null ? (rgbAttenuationMultiplier, initialAlpha) : (1, 1);
            // Alpha falls in a straight line: a body copy starts at 0.5 and has 0.25 at half its
            // life.
            renderer.Materials[0].Set("_Color", new Color(rgb, rgb, rgb, alpha * (1 - elapsedTime / lifeTime)));
        }
    }

    private readonly List<AfterImage> afterImages = [];
    private SkinnedMeshRenderer baseSmr = null!;
    private int currentIndex,
        freqencyFrameCache = 4,
        limitCountCache = 4;
    private float timer;

    /// <summary>
    /// Replaces the world clock when set. The generator and its copies each call it in a frame, so
    /// reading must not use the time up.
    /// </summary>
    public Func<float>? DeltaTime { get; set; }

    /// <summary>A thing that is left behind in place of the body, standing where the fighter stood.</summary>
    public FigureModel? alternativePrefab { get; set; }
    private float Seconds => DeltaTime?.Invoke() ?? World.Clock.Delta;

    public void StartGenerating(int limitCount, int frequencyFrame)
    {
        DestroyMeshAll();
        (limitCountCache, freqencyFrameCache, timer) = (limitCount, frequencyFrame, 0);
        Enabled = true;
    }

    public void EndGenerating(bool destroyImmediately)
    {
        Enabled = false;
        if (destroyImmediately)
            DestroyMeshAll();
    }

    /// <summary>
    /// Switches the copies off but keeps them for the next start, which begins again at slot 0.
    /// </summary>
    public void DestroyMeshAll()
    {
        foreach (var image in afterImages)
            image.Owner.Active = false;
        currentIndex = 0;
    }

    protected override void OnCreate()
    {
        baseSmr = Owner.Get<SkinnedMeshRenderer>()!;
        Enabled = false;
    }

    protected override void OnLateUpdate()
    {
        // A hidden part doesn't advance the timer, since the first test ends the condition.
        if (!baseSmr.Enabled || (timer += Seconds) < freqencyFrameCache / FramesPerSecond)
            return;
        timer = 0;
        // The index climbs by one from 0, so it can't pass the end of the list; a new object is
        // needed just when it reaches it.
        if (currentIndex == afterImages.Count)
            afterImages.Add(new SceneObject($"{Owner.Name} after image") { Layer = Owner.Layer }.Add(new AfterImage(this)));
        // A copy lives for one round of the ring: 4 frames times 4 copies is 16/60 of a second.
        // The limit must be at least 1, as the next line divides by it.
        afterImages[currentIndex].Take(freqencyFrameCache * limitCountCache / FramesPerSecond);
        currentIndex = (currentIndex + 1) % limitCountCache;
    }

    protected override void OnDestroy()
    {
        // The copies are scene objects created without a parent, so they are destroyed here by
        // hand.
        foreach (var image in afterImages)
            image.Owner.Destroy();
    }
}
