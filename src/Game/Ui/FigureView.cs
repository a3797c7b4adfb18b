using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.UI;

namespace Vortan.Game.Ui;

/// <summary>The fighters' bodies and movements. The program provides them.</summary>
public interface IFigures
{
    /// <summary>Made on another thread; the result is shared and must not be changed.</summary>
    Task<FigureKit> Get(int characterId);
}

public sealed record FigureKit(FigureModel Model, IReadOnlyList<MotionClip> Clips);

/// <summary>A little 3D stage of its own inside the interface, with one fighter who breathes, looks and moves.</summary>
public sealed class FigureView : Component
{
    // Figures of views stand far from each other and from every ring, so that cameras and lights never meet.
    private const float Apart = 40;
    private static readonly Vector3 Corner = new(4000, 0, 4000);

    private SceneObject stage = null!;
    private int generation;

    public required TargetImage Picture { get; init; }
    public Camera Camera { get; private set; } = null!;
    /// <summary>Of the fighter who came last.</summary>
    public Animator? Animator { get; private set; }

    /// <summary>Shows this fighter alone. Until he is ready, the one before stays.</summary>
    public Routine Show(int characterId, string state = "Idle", float turn = 0) => Add(characterId, default, turn, state, isAlone: true);

    /// <summary>Puts one more fighter beside the others. The result ends when he stands there.</summary>
    public Routine Add(int characterId, Vector3 place, float turn = 0, string state = "Idle", bool isAlone = false)
    {
        if (isAlone) generation++;
        return Run(Steps(generation));

        System.Collections.IEnumerator Steps(int wanted)
        {
            var loading = World.Service<IFigures>().Get(characterId);
            yield return loading;
            // Meanwhile somebody may have asked for another fighter.
            if (wanted != generation || !loading.IsCompletedSuccessfully) yield break;
            if (isAlone) Clear();
            var figure = loading.Result.Model.Build(stage);
            (figure.Transform.LocalPosition, figure.Transform.LocalRotation) = (place, Turn.Degrees(0, turn, 0));
            var animator = figure.Add(new Animator());
            foreach (var clip in loading.Result.Clips) animator.AddState(clip.Name, clip);
            animator.Play(state, normalizedTime: World.Random.NextSingle());
            Animator = animator;
            Picture.Enabled = true;
        }
    }

    /// <summary>Lets the fighter do something once.</summary>
    public void Play(string state, string thenLoop)
    {
        if (Animator is not { } animator || !animator.Exists()) return;
        animator.CrossFade(state, .15f);
        Run(Steps());

        System.Collections.IEnumerator Steps()
        {
            yield return null;
            while (animator.Exists() && animator.StateName() == state && !animator.IsOver()) yield return null;
            if (animator.Exists() && animator.StateName() == state) animator.CrossFade(thenLoop, .25f);
        }
    }

    /// <summary>Places the camera as seen from the fighter's feet.</summary>
    public FigureView Look(Vector3 from, Vector3 at, float fieldOfView)
    {
        Camera.Transform.LocalPosition = from;
        Camera.Transform.LookAt(stage.Transform.Position + at);
        Camera.FieldOfView = fieldOfView;
        return this;
    }

    protected override void OnCreate()
    {
        var number = World.Scenes.All.Sum(s => s.Roots.Count(r => r.Name == "figure stage"));
        stage = new SceneObject("figure stage");
        stage.Transform.Position = Corner + new Vector3(number * Apart, 0, 0);
        Camera = new SceneObject("camera", stage).Add(new Camera { Target = Picture.Source, Background = Color.Clear, Depth = -10, Far = Apart / 2 });
        Picture.Enabled = false;
    }

    protected override void OnEnable() { if (stage.Exists()) stage.Active = true; }
    protected override void OnDisable() { if (stage.Exists()) stage.Active = false; }
    protected override void OnDestroy() { if (stage.Exists()) stage.Destroy(); }

    public void Clear()
    {
        foreach (var child in stage.Children.ToArray())
            if (child != Camera.Owner) child.Destroy();
    }
}

public static class FigureViews
{
    /// <summary>A view of this size in the canvas; its picture is sharper than that on large windows.</summary>
    public static FigureView Figure(this UiKit ui, float width, float height, float sharpness = 1)
    {
        var target = new RenderTarget("figure", (int)(width * sharpness), (int)(height * sharpness)) { Samples = 4 };
        var picture = ui.Node("figure", width, height).Add(new TargetImage { Source = target });
        return picture.Owner.Add(new FigureView { Picture = picture });
    }
}
