using Vortan.Engine;
using Vortan.Engine.Drawing;

namespace Vortan.Battle.Models;

/// <summary>Leaves fading copies of one part of a fighter in the air behind him, each in the pose of its moment.</summary>
public sealed class AfterImageGenerator : Component
{
    private const float FramesPerSecond = 60;

    /// <summary>One copy. Its mesh and object are used again for a later one.</summary>
    private sealed class AfterImage(MeshRenderer renderer)
    {
        public readonly MeshRenderer renderer = renderer;
        public float elapsedTime, lifeTime;
    }

    private readonly List<AfterImage> afterImages = [];
    private SkinnedMeshRenderer baseSmr = null!;
    private int currentIndex, freqencyFrameCache = 4, limitCountCache = 4;
    private bool enableGenerating;
    private float timer;

    public Func<float>? DeltaTime { get; set; }
    /// <summary>Of a fresh copy; it fades by its alpha.</summary>
    public Color Color { get; set; } = Color.White;

    public void StartGenerating(int limitCount, int frequencyFrame)
    {
        DestroyMeshAll();
        (limitCountCache, freqencyFrameCache, timer) = (limitCount, frequencyFrame, 0);
        enableGenerating = Enabled = true;
    }

    public void EndGenerating(bool destroyImmediately)
    {
        enableGenerating = false;
        if (destroyImmediately) DestroyMeshAll();
    }

    public void DestroyMeshAll()
    {
        foreach (var image in afterImages) image.renderer.Enabled = false;
        currentIndex = 0;
    }

    protected override void OnCreate()
    {
        baseSmr = Owner.Get<SkinnedMeshRenderer>()!;
        Enabled = false;
    }

    protected override void OnLateUpdate()
    {
        var deltaTime = DeltaTime?.Invoke() ?? World.Clock.Delta;
        var isAnyLeft = false;
        foreach (var image in afterImages)
        {
            if (!image.renderer.Enabled) continue;
            image.elapsedTime += deltaTime;
            if (image.elapsedTime > image.lifeTime) image.renderer.Enabled = false;
            else Show(image);
            isAnyLeft = true;
        }
        // Nothing to do until the next start.
        Enabled = enableGenerating || isAnyLeft;
        if (!enableGenerating || !baseSmr.Enabled || (timer += deltaTime) < freqencyFrameCache / FramesPerSecond) return;
        timer = 0;
        TakeImage();
    }

    protected override void OnDisable() => DestroyMeshAll();

    protected override void OnDestroy()
    {
        foreach (var image in afterImages) image.renderer.Owner.Destroy();
    }

    private void TakeImage()
    {
        if (currentIndex == afterImages.Count)
            afterImages.Add(new AfterImage(new SceneObject($"{Owner.Name} after image") { Layer = Owner.Layer }.Add(new MeshRenderer { Mesh = new Mesh(), CastsShadow = false, Materials = [new Material("AfterImage")] })));
        var image = afterImages[currentIndex];
        baseSmr.BakeMesh(image.renderer.Mesh!);
        (image.elapsedTime, image.lifeTime, image.renderer.Enabled) = (0, freqencyFrameCache * limitCountCache / FramesPerSecond, true);
        Show(image);
        currentIndex = (currentIndex + 1) % limitCountCache;
    }

    private void Show(AfterImage image) => image.renderer.Materials[0].Set(Toon.StatusColor, Color with { A = Color.A * (1 - image.elapsedTime / image.lifeTime) });
}
