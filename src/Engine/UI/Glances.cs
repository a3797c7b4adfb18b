namespace Vortan.Engine.UI;

// A finger is on its way for a moment, and means what its owner saw when it set out.
public partial class PointerInput
{
    /// <summary>Seconds that a finger is on its way.</summary>
    private const float Reach = .4f;

    /// <summary>Seconds from one look to the next.</summary>
    private const float Glance = .1f;

    /// <summary>How far apart two touches of one place are, as a share of the window's width.</summary>
    private const float SamePlace = .1f;

    /// <param name="Answers">Who would have heard of a press. Null for what only keeps touches off.</param>
    /// <param name="Cover">Through it the player sees what lies below.</param>
    private readonly record struct Seen(SceneObject? Answers, Box Area, PassingCover? Cover = null);

    /// <summary>What could be touched in the last moments, topmost first. The first look is as old as a finger's way.</summary>
    private readonly List<(double Time, List<Seen> Things)> glances = [];
    private double lookedAt = double.NegativeInfinity,
        tookAnythingAt = double.NegativeInfinity;

    /// <summary>A touch anywhere leads on from here. To be said in every frame.</summary>
    public void TakeAnything() => tookAnythingAt = World.Clock.HandTime;

    /// <summary>An element has come up where something else answered a moment ago. Whoever touches there has not seen it yet.</summary>
    /// <param name="screen">The middle of the element unless told.</param>
    public bool IsUnseen(SceneObject element, Vector2? screen = null)
    {
        var since = World.Clock.HandTime - Reach;
        if (glances.Count == 0 || glances[0].Time > since)
            return false;
        var before = glances[0].Things;
        var other = TopAt(screen ?? MiddleOf(element, element.GetInParents<Canvas>()!)).Answers;
        return !IsInside(other, element) && (other != null || tookAnythingAt > since || IsAgain()) && !before.Exists(IsInReach);

        // He touches twice, and between the two a page has gone and another one has come.
        bool IsAgain() =>
            screen is { } place && answered?.Name != element.Name && (place - answeredAt).Length() < SamePlace * Input.ScreenSize.X;

        Seen TopAt(Vector2 place) => before.Find(thing => thing.Area.Contains(place) && thing.Cover?.Shows(element) != true);
        // It may have moved, as in a list.
        bool IsInReach(Seen thing) => thing.Answers == element && IsInside(TopAt(thing.Area.Center).Answers, element);
    }

    /// <summary>What answered at a place when the finger that comes down there now set out.</summary>
    private SceneObject? MeantAt(Vector2 place) =>
        glances.Count > 0 && glances[0].Time <= World.Clock.HandTime - Reach
            ? glances[0].Things.Find(thing => thing.Area.Contains(place)).Answers
            : null;

    private void Look()
    {
        var now = World.Clock.HandTime;
        if (now < lookedAt + Glance)
            return;
        lookedAt = now;
        List<Seen>? things = null;
        while (glances.Count > 1 && glances[1].Time <= now - Reach)
        {
            things = glances[0].Things;
            glances.RemoveAt(0);
        }
        things?.Clear();
        things ??= [];
        var canvases = CanvasList.Of(World).InOrder;
        for (var i = canvases.Count - 1; i >= 0; i--)
            Look(canvases[i].Owner, canvases[i], Box.Between(Vector2.Zero, Input.ScreenSize), things);
        glances.Add((now, things));
    }

    private void Look(SceneObject at, Canvas canvas, Box window, List<Seen> things)
    {
        if (!at.ActiveInHierarchy || (at != canvas.Owner && at.Canvas != null))
            return;
        var isTarget = false;
        // By number, as below: an enumerator would need memory each time.
        for (var i = 0; i < at.Components.Count; i++)
            if (at.Components[i] is CanvasGroup { BlocksTouches: false } or CanvasGroup { Alpha: <= 0 })
                return;
            else if (at.Components[i] is RectMask { IsActiveAndEnabled: true })
                window = window.Intersect(AreaOf(at, canvas));
            else
                isTarget |= at.Components[i] is Graphic { IsTouchTarget: true, IsActiveAndEnabled: true, HitFilter: null };
        for (var i = at.Children.Count - 1; i >= 0; i--)
            Look(at.Children[i], canvas, window, things);
        if (isTarget)
            things.Add(new(HandlerOf<IPressHandler>(at), window.Intersect(AreaOf(at, canvas)), at.Get<PassingCover>()));
    }

    private Box AreaOf(SceneObject at, Canvas canvas)
    {
        var area = at.Rect.Area;
        return Box.Between(canvas.ToScreen(area.Min, Input.ScreenSize), canvas.ToScreen(area.Max, Input.ScreenSize));
    }
}
