using Vortan.Engine.Input;

namespace Vortan.Engine.UI;

/// <summary>Keeps touches off while the program works, seen or unseen: what is touched below it answers as soon as it can.</summary>
public sealed class PassingCover : Component
{
    /// <summary>What the player sees of what lies below; all of it unless told.</summary>
    public Func<SceneObject, bool> Shows { get; init; } = static _ => true;
}

// What is seen and touched counts, also while the program works and lies over it.
public partial class PointerInput
{
    /// <summary>Seconds after which nobody waits any more for what he touched.</summary>
    private const float LongestWait = 5;

    /// <param name="Words">What stood there: in a list something else may lie in the same place by now.</param>
    internal sealed record EarlyTouch(SceneObject Answers, string Words, Vector2 Place, double Until);

    private readonly List<SceneObject> below = [];
    private EarlyTouch? early;

    /// <summary>Whoever was pressed last is being answered. A second touch asks for nothing more, unless something else stands there by now.</summary>
    private SceneObject? answered;
    private string answeredWords = "";
    private Vector2 answeredAt;

    /// <summary>The player has touched something that answers as soon as it can, or as he lets go.</summary>
    public bool IsAnswerDue =>
        early != null
        || pointers.Values.Any(static pointer => !pointer.IsCanceled && (pointer.Early != null || pointer.Pressed.Exists()))
        || heldBack.Exists(held => held.Touch.Phase == TouchPhase.Began && SeenAt(held.Touch.Position) != null);

    private SceneObject? SeenAt(Vector2 screen)
    {
        HitAll(screen, below);
        var seen = HandlerOf<IPressHandler>(below.Find(static at => at.Get<PassingCover>() == null));
        below.Clear();
        return seen;
    }

    /// <summary>What a player means who touches a cover.</summary>
    /// <param name="pressed">What he had touched before the cover came.</param>
    private EarlyTouch? FindBelow(SceneObject top, Vector2 screen, SceneObject? pressed = null)
    {
        if (top.Get<PassingCover>() == null)
            return null;
        HitAll(screen, below);
        var seen = HandlerOf<IPressHandler>(below.Find(static at => at.Get<PassingCover>() == null));
        var isSeen = seen != null && below.TrueForAll(at => at.Get<PassingCover>()?.Shows(seen) ?? true);
        below.Clear();
        if (seen == null || !isSeen)
            return null;
        var isMeant = pressed == null ? seen != answered || WordsAt(seen) != answeredWords : seen == pressed;
        return isMeant && seen.Get<IPressHandler>()!.AnswersLate
            ? new(seen, WordsAt(seen), screen, World.Clock.UnscaledTime + LongestWait)
            : null;
    }

    private void AnswerEarly()
    {
        if (early is not { } touch)
            return;
        var top = Hit(touch.Place)?.Target;
        var isInTime = World.Clock.UnscaledTime < touch.Until;
        if (isInTime && top?.Get<PassingCover>() != null)
            return;
        early = null;
        // Whatever else has come there meanwhile is the answer.
        if (!isInTime || HandlerOf<IPressHandler>(top) != touch.Answers || WordsAt(touch.Answers) != touch.Words)
            return;
        foreach (var phase in new[] { TouchPhase.Began, TouchPhase.Ended })
            Handle(new(EarlyFinger, phase, touch.Place, default));
    }

    /// <summary>A row says which one it is, whichever of its buttons is touched. Its numbers may have changed.</summary>
    private static string WordsAt(SceneObject seen)
    {
        var whole = seen;
        for (var at = seen.Parent; at != null; at = at.Parent)
            if (at.Get<IPressHandler>() != null)
                whole = at;
        return string.Concat(
            whole.AllInChildren<Text.Text>().SelectMany(static text => text.Content).Where(static letter => !char.IsDigit(letter))
        );
    }
}
