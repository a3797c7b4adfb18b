/*
 * Shows battle modes as a row of large buttons and keeps track of the selected one. Make builds
 * the nodes, and Setup then supplies the types to show; Arrange works out an order and index that
 * fit it. Arrows and flicks both end in Turn, which changes the selection at once and lets a
 * routine slide the row there through Place. Judge keeps the arrows in step with the selection,
 * and OnUpdate lets the middle button breathe while nothing is going on.
 */
using Vortan.Data.Save;
using Vortan.Engine.Animation;

namespace Vortan.Game.Versus;

/// <summary>Large buttons side by side, turned by arrows and flicks. Only the middle one can be pressed.</summary>
public sealed class ModeCarousel : Component
{
    private const float Interval = 680,
        SideScale = .9f,
        MoveTime = .5f;
    private const int Height = 190;

    private IReadOnlyList<OnlineBattleType> types = [];
    private int selected;
    private bool isFixed;
    private Routine? moving;
    private AnimationContller? breathing;

    /// <summary>
    /// Place looks types up here without a check, so a type given to Setup must be among those
    /// given to Make.
    /// </summary>
    public required IReadOnlyDictionary<OnlineBattleType, (SceneObject Place, ButtonExpansion Button)> modes { get; init; }
    public required ButtonExpansion pageBack { get; init; }
    public required ButtonExpansion pageNext { get; init; }

    /// <summary>
    /// An empty list has no valid index, so Casual is the answer then. OnUpdate tests the count
    /// before it looks the mode up.
    /// </summary>
    public OnlineBattleType Selected => types.Count == 0 ? OnlineBattleType.Casual : types[selected];
    public bool IsMoving => moving is { IsDone: false };

    /// <summary>The mode was pressed, and its checks are under way.</summary>
    public bool IsDecided { get; set; }

    public event Action? Changed;

    /// <param name="modes">The place of each mode with its button, as wide as a place of the carousel.</param>
    public static ModeCarousel Make(UiKit ui, params (OnlineBattleType Type, SceneObject Place, ButtonExpansion Button)[] modes)
    {
        ButtonExpansion Arrow(string icon, float side, float x)
        {
            var arrow = ui.IconButton(icon, size: 84);
            // Turn plays the cue itself, for arrows and flicks alike.
            arrow.seType = ButtonExpansion.SeType.None;
            return UiKit.At(arrow, side, .5f, x);
        }
        var (back, next) = (Arrow("back", 0, 34), Arrow("next", 1, -34));
        // Signs reach beyond the buttons.
        var window = ui.Node("window", 1080, Height + 80, [.. modes.Select(static mode => (Element)UiKit.At(mode.Place, .5f, .5f))]);
        window.Add(new RectMask { KeepsWidth = true });
        var root = ui.Node("modes", 1024, Height, UiKit.At(window, .5f, .5f), back, next);
        var carousel = root.Add(
            new ModeCarousel
            {
                modes = modes.ToDictionary(static mode => mode.Type, static mode => (mode.Place, mode.Button)),
                pageBack = back,
                pageNext = next,
            }
        );
        foreach (var (_, place, button) in modes)
        {
            // Place sets the fade and the touches through this group and expects it to be there.
            place.Add(new CanvasGroup());
            ui.States(
                place,
                ("idle", Move.Scale(1, 1.02f, 1.2f, Eases.InOutSine).Then(Move.Scale(1.02f, 1, 1.2f, Eases.InOutSine)).Repeat()),
                ("none", Move.Scale(1, 1, 0))
            );
            button.Owner.GetOrAdd<FirstFocus>();
            button.SetStarting();
            button.raycastField!.Owner.Add(new FlickTurn(step => carousel.Turn(step > 0)));
        }
        back.onClick += () => carousel.Turn(isNext: false);
        next.onClick += () => carousel.Turn(isNext: true);
        return carousel;
    }

    /// <summary>The modes in their order, and the one that is selected.</summary>
    /// <param name="isFirstRanked">The player is led to the first ranked battle.</param>
    /// <param name="saved">The mode that was selected last.</param>
    public static (OnlineBattleType[] Types, int Selected) Arrange(bool isFirstRanked, bool isCup, int saved)
    {
        OnlineBattleType[] cup = isCup ? [OnlineBattleType.Tournament] : [];
        OnlineBattleType[] types = isFirstRanked
            ? [OnlineBattleType.Rating, .. cup, OnlineBattleType.Casual]
            : [.. cup, OnlineBattleType.Rating, OnlineBattleType.Casual];
        // A saved number that the enum doesn't define falls back to Casual.
        var wanted =
            isFirstRanked ? OnlineBattleType.Rating
            : Enum.IsDefined((OnlineBattleType)saved) ? (OnlineBattleType)saved
            : OnlineBattleType.Casual;
        // A saved mode may be absent: Tournament without a cup gives -1, which becomes 0 and
        // selects Rating.
        return (types, Math.Max(0, Array.IndexOf(types, wanted)));
    }

    /// <param name="isFixed">The selection can't be changed.</param>
    public void Setup(IReadOnlyList<OnlineBattleType> types, int selected, bool isFixed)
    {
        // A slide still under way would go on placing the new types by its old start and target.
        moving?.Stop();
        IsDecided = false;
        (this.types, this.selected, this.isFixed) = (types, selected, isFixed);
        foreach (var (type, (place, _)) in modes)
            place.Active = types.Contains(type);
        Place(selected);
        Judge();
    }

    /// <summary>Two modes don't wrap around, three do.</summary>
    public void Turn(bool isNext)
    {
        // The target may lie one step outside the list, at -1 or Count. With two modes or fewer
        // that ends the turn, which also keeps an empty list from the division below.
        var target = selected + (isNext ? 1 : -1);
        if (isFixed || IsMoving || types.Count <= 2 && (target < 0 || target >= types.Count))
            return;
        World.Play(SystemCue.sys_scroll_side);
        Breathe(null);
        var from = selected;
        // The selection wraps while target doesn't: from 2 of three, next gives target 3 and
        // selected 0. The slide runs from 2 to 3, one step onward, not back across the row.
        selected = (target + types.Count) % types.Count;
        Judge();
        moving = Run(Steps());
        Changed?.Invoke();

        IEnumerator Steps()
        {
            for (var time = 0f; time < MoveTime; time += World.Clock.Delta)
            {
                Place(float.Lerp(from, target, time / MoveTime));
                yield return null;
            }
            // The loop ends before it reaches the target exactly. This puts the row on a whole
            // index, which Place needs to let the middle button take touches.
            Place(selected);
        }
    }

    protected override void OnUpdate()
    {
        // Checked anew on each update, so breathing resumes by itself after a slide or a press.
        var isCalm =
            !IsMoving
            && !IsDecided
            && types.Count > 0
            && modes[Selected].Button is { IsPressed: false, isLock: false, raycastField.IsTouchTarget: true };
        Breathe(isCalm ? modes[Selected].Place.Get<AnimationContller>() : null);
    }

    /// <summary>The button in the middle grows and shrinks a little while nothing happens to it.</summary>
    private void Breathe(AnimationContller? place)
    {
        // OnUpdate asks again and again; without this the idle loop would restart each time.
        if (breathing == place)
            return;
        breathing?.Play("none");
        breathing = place;
        breathing?.Play("idle", isLoop: true);
    }

    private void Judge()
    {
        // Three or more modes wrap, so both arrows work. With two, the first has only next and the
        // last only back; with one or none, both are off.
        pageBack.Enable(!isFixed && (types.Count > 2 || selected > 0));
        pageNext.Enable(!isFixed && (types.Count > 2 || selected < types.Count - 1));
    }

    /// <param name="middle">What stands in the middle; between two modes while they move.</param>
    private void Place(float middle)
    {
        foreach (var (index, type) in types.Index())
        {
            // Above two modes, the shorter way round counts. With three and middle 2.5, index 0 is
            // -2.5 away, and adding 3 puts it at .5, coming in from the right.
            var away = index - middle;
            if (types.Count > 2)
                away -= types.Count * MathF.Round(away / types.Count);
            var (place, distance) = (modes[type].Place, MathF.Abs(away));
            place.Rect.AnchoredPosition = new(away * Interval, 0);
            place.Transform.LocalScale = new(float.Lerp(1, SideScale, Math.Min(1, distance)));
            var group = place.Get<CanvasGroup>()!;
            // Full up to distance 1, half at 1.25 and gone at 1.5. With three modes a button
            // changes sides at 1.5, so the jump isn't seen.
            group.Alpha = 1 - Math.Clamp((distance - 1) * 2, 0, 1);
            // Exact equality is meant: a button between two places takes no touches.
            group.BlocksTouches = distance == 0;
        }
    }
}
