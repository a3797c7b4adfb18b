using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.UI;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Scenario.Graphics;

/// <summary>
/// One picture of a scene. The engine creates it for the first row that shows it, draws it with that row and every later one, and
/// tells it the command that did so. It fades and is tinted as a whole.
/// </summary>
public abstract class GraphicObject : Component
{
    private const float MoveTime = .35f;

    private CanvasGroup fade = null!;
    private Routine? tinting,
        moving;
    private Vector2 home;

    public ScenarioEngine Engine { get; private set; } = null!;
    public GraphicLayer Layer => Owner.Parent!.Get<GraphicLayer>()!;

    /// <summary>The row by which it is drawn now; none before the first.</summary>
    public ScenarioRow? Graphic { get; private set; }

    /// <summary>It fades out and counts as gone.</summary>
    public bool IsLeaving { get; private set; }

    /// <summary>Multiplied into the whole picture.</summary>
    public Color CustomColor
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            OnEffectColorsChange(value);
        }
    } = Color.White;

    /// <summary>Once, before the first draw.</summary>
    protected virtual void AddGraphicComponentOnInit() { }

    protected abstract void ChangeResourceOnDraw(ScenarioRow graphic, float fadeTime);

    protected virtual void SetCommandArg(ScenarioRow command) { }

    protected virtual void OnEffectColorsChange(Color color) { }

    internal void Begin(ScenarioEngine engine)
    {
        Engine = engine;
        fade = Owner.Add(new CanvasGroup());
        AddGraphicComponentOnInit();
    }

    internal void Draw(ScenarioRow graphic, ScenarioRow command, float fadeTime)
    {
        var isFirst = Graphic == null;
        ChangeResourceOnDraw(graphic, fadeTime);
        Graphic = graphic;
        SetCommandArg(command);
        if (isFirst)
            FadeIn(fadeTime);
    }

    /// <summary>Goes over to another place on the screen, and grows or shrinks to the size of what stands there.</summary>
    internal void MoveTo(GraphicLayer layer)
    {
        var place = Owner.Rect;
        // It may still be on its way to the last layer.
        if (moving is null or { IsDone: true })
            home = place.AnchoredPosition;
        Stop(moving);
        Owner.SetParent(layer.Owner, keepWorld: true);
        var (from, size) = (place.AnchoredPosition, place.LocalScale);
        moving = Tween.Run(
            this,
            MoveTime,
            share => (place.AnchoredPosition, place.LocalScale) = (Vector2.Lerp(from, home, share), Vector3.Lerp(size, Vector3.One, share)),
            Eases.InOutSine
        );
    }

    /// <summary>How it comes and goes.</summary>
    protected virtual Ease FadeEase => Eases.Linear;

    public void FadeIn(float seconds, Action? done = null)
    {
        fade.Alpha = 0;
        Tween.Between(this, 0, 1, seconds, value => fade.Alpha = value, FadeEase, done: done);
    }

    /// <summary>Takes the picture off the screen; without time at once.</summary>
    public void FadeOut(float seconds)
    {
        if (IsLeaving)
            return;
        IsLeaving = true;
        if (seconds <= 0 || !IsActiveAndEnabled)
            Owner.Destroy();
        else
            Tween.Between(this, fade.Alpha, 0, seconds, value => fade.Alpha = value, FadeEase, done: Owner.Destroy);
    }

    public void FadeColor(Color color, float seconds)
    {
        Stop(tinting);
        if (seconds <= 0)
            CustomColor = color;
        else if (CustomColor != color)
            tinting = Tween.Between(this, CustomColor, color, seconds, value => CustomColor = value, Eases.Linear);
    }
}
