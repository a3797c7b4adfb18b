using Vortan.Engine.Animation;
using Vortan.Engine.Input;

namespace Vortan.Game.Tutorial;

/// <summary>
/// Dims the screen around some elements, points at them and says what to do. Elements stay where they are; the dimming leaves a hole
/// around them.
/// </summary>
public sealed partial class UIMenuMask : Component
{
    /// <summary>Seconds before a touch turns a page.</summary>
    public const float TAP_WAIT = .8f;
    private const float Margin = 10,
        HandHeight = 130,
        // For the hand's movement, and the tag below the bubble's paper.
        HandRoom = 50,
        Lean = 32,
        LargeHand = 1.3f,
        SwipeWay = 230,
        // From a card's middle. The key that plays it is shown at its foot.
        BesideKey = 96;

    private const float Faint = .02f,
        DarkensIn = .18f;

    /// <summary>Seconds after which everything can be touched, if the element that is pointed at does not appear.</summary>
    private const float Patience = 5;

    /// <summary>Where gestures are shown, from the middle of the picture.</summary>
    private static readonly Vector2 free = new(0, -330),
        // The prompt for a step stands above its hand.
        belowPrompt = new(0, -560);

    /// <summary>From the tip of its finger to the middle of the hand.</summary>
    private static readonly Vector2 toGlove = new(16, 62);

    /// <summary>What the hand shows: an element, or how to touch the free picture.</summary>
    public enum Gesture
    {
        Point,
        Tap,
        Hold,
        Drag,
        Flick,
        Up,
        Down,
        Left,
        Right,
    }

    /// <summary>The guide's speech bubble.</summary>
    public sealed record Navi(
        CanvasGroup group,
        SceneObject speaker,
        ArtView portrait,
        Image frame,
        Text messageText,
        SceneObject tapObj,
        Animator beat
    )
    {
        public const float OFFSET = 400;
        private const int SpeakerSize = 204;
        private const float SpeakerAt = 126,
            Inset = 30;

        /// <summary>Of its paper.</summary>
        internal static readonly Vector2 Size = new(980, 248),
            SmallSize = new(980, 150);

        private const int Guide = 12;
        private const float LongestForFace = .8f;
        private bool isWanted;

        /// <summary>Between the paper and what it speaks of, with the tag at its foot; and to the edge of the picture.</summary>
        private const float Gap = 34,
            Edge = 24;

        /// <summary>Where it stands unless it would cover something.</summary>
        private float wished;

        /// <summary>Where it stands now, without the room that longer words take.</summary>
        private (Vector2 Size, float Place) taken = (Size, 0);

        public enum PositionType
        {
            Up,
            Center,
            Down,
        }

        public void Show(PositionType position) =>
            Show(
                position switch
                {
                    PositionType.Up => OFFSET,
                    PositionType.Down => -OFFSET,
                    _ => 0,
                }
            );

        /// <param name="height">Above the middle of the picture.</param>
        public void Show(float height)
        {
            Take(Size, wished = height);
            (isWanted, tapObj.Active) = (true, false);
            // The pictures may have been unloaded since the guide spoke last.
            var face = portrait.Show(PictureBundles.Face(Guide));
            if (portrait.Image.Sprite != null)
                group.Alpha = 1;
            else
                group.Run(Come());

            // The first time, the guide's face must be loaded before the frame shows.
            IEnumerator Come()
            {
                for (var waited = 0f; !face.IsDone && waited < LongestForFace; waited += group.World.Clock.Delta)
                    yield return null;
                group.Alpha = isWanted ? 1 : 0;
            }
        }

        /// <summary>Steps beside what it speaks of, and makes itself small where there is little room.</summary>
        /// <param name="shown">What has to stay free.</param>
        /// <param name="hand">Better free, too.</param>
        internal void MakeRoom(Box screen, IReadOnlyList<Box> shown, Box? hand)
        {
            if (shown.Count == 0)
                return;
            Box[] all = hand is { } pointing ? [.. shown, pointing] : [.. shown];
            foreach (var kept in new[] { all, shown })
            foreach (var size in new[] { Size, SmallSize })
                if (FreePlace(wished, Grown(size), screen, kept) is { } free)
                {
                    Take(size, free);
                    return;
                }
            // It fills the page: the foot of a page says the least.
            Take(SmallSize, screen.Min.Y + Edge + SmallSize.Y / 2);
        }

        /// <summary>The nearest place above, below or between them; null when there is none.</summary>
        internal static float? FreePlace(float wished, Vector2 size, Box screen, IReadOnlyList<Box> taken)
        {
            var reach = size.Y / 2 + Gap;
            return taken
                .SelectMany(box => new[] { box.Max.Y + reach, box.Min.Y - reach })
                .Append(wished)
                .Where(place => place + size.Y / 2 + Edge <= screen.Max.Y && place - size.Y / 2 - Edge >= screen.Min.Y)
                .Where(place => taken.All(box => !Covers(place, size, box)))
                .OrderBy(place => MathF.Abs(place - wished))
                .Select(static place => (float?)place)
                .FirstOrDefault();
        }

        internal static bool Covers(float place, Vector2 size, Box box) =>
            MathF.Abs(box.Center.X) < (size.X + box.Size.X) / 2 && MathF.Abs(box.Center.Y - place) < (size.Y + box.Size.Y) / 2;

        private void Take(Vector2 size, float place)
        {
            taken = (size, place);
            var (rect, scale, grown) = (group.Owner.Rect, size.Y / Size.Y, Grown(size));
            rect.SizeDelta = grown;
            rect.AnchoredPosition = rect.AnchoredPosition with { Y = place };
            // Not by its scale: a picture knows only its size, and would be read with gaps where it is shown smaller.
            speaker.Rect.SizeDelta = new(SpeakerSize * scale);
            frame.Sprite = Surfaces.RarityFrame(1, (int)(SpeakerSize * scale));
            speaker.Rect.AnchoredPosition = new(SpeakerAt * scale, 0);
            messageText.Owner.Rect.SizeDelta = new(RoomForWords(size), grown.Y - 2 * Inset);
            messageText.Owner.Rect.AnchoredPosition = new(SpeakerAt * scale, 0);
        }

        /// <summary>The words take the room that the speaker leaves.</summary>
        private static float RoomForWords(Vector2 size) => size.X - 2 * SpeakerAt * size.Y / Size.Y - 2 * Inset;

        /// <summary>As high as the words need it, with air above and below.</summary>
        private Vector2 Grown(Vector2 size) =>
            size with
            {
                Y = MathF.Max(size.Y, messageText.PreferredHeight(RoomForWords(size)) + 2 * Inset),
            };

        public void Hide() => (group.Alpha, isWanted) = (0, false);

        public void UpdateTextMessage(TextId text) => UpdateTextMessage(Words.Of(messageText.World, text));

        public void UpdateTextMessage(string words)
        {
            // The same page is also shown again, with the tag for a tap.
            if (messageText.Content != words)
                beat.Play("new words");
            messageText.Content = words;
            Take(taken.Size, taken.Place);
        }
    }

    /// <summary>A pointing hand, and the ring around the place that it touches.</summary>
    private sealed record Hand(SceneObject Root, SceneObject Glove, Animator Moves, Animator Touches);

    private readonly List<Func<RectTransform?>> targets = [],
        pointed = [];
    private readonly List<Box> holes = [];
    private readonly List<Image> shades = [],
        frames = [];
    private readonly List<Hand> hands = [];
    private bool isDimmed,
        wasBright;
    private float missed;
    private Gesture gesture;
    private Vector2 gesturePlace;
    private float fromBelow;
    private (bool IsOpen, Gesture Gesture, Box Screen, int Hands, Vector2 Pointed) shown;

    public required SceneObject rootObj { get; init; }
    public required SceneObject shade { get; init; }
    private CanvasGroup dusk { get; init; } = null!;
    public required Image ray { get; init; }
    private Func<Hand> CreateHand { get; init; } = null!;
    public required Navi navi { get; init; }

    /// <summary>One card of each kind.</summary>
    public required SceneObject cardKinds { get; init; }

    /// <summary>Which wind beats which.</summary>
    public required ArtView winds { get; init; }

    public bool isShow { get; private set; }

    /// <summary>A hand points at something that the player is to touch.</summary>
    public bool IsPointing => isShow && !ray.IsTouchTarget && hands.Exists(static hand => hand.Root.Active);

    /// <summary>Everything can be touched, also when the awaited step doesn't come.</summary>
    private bool IsOpen => !isDimmed || missed > Patience;

    /// <summary>The guide's words lie over what they are about.</summary>
    public bool IsInTheWay
    {
        get
        {
            var paper = navi.group.Owner.Rect;
            return isShow && isDimmed && holes.Any(hole => Navi.Covers(paper.AnchoredPosition.Y, paper.SizeDelta, hole));
        }
    }

    /// <summary>The middle of what the player is to press.</summary>
    public Vector2 Pointed { get; private set; }

    /// <summary>What the hand does there, or on the free picture.</summary>
    public Gesture Shown => gesture;

    /// <summary>The guide stands above the page or dialog that the words are about.</summary>
    public void Show()
    {
        var isHigh = SceneRoot.Instance.currentScene?.defalutCanvas?.Owner.Layer >= GeneralRoot.AdditiveLayer;
        Owner.GetInParents<Canvas>()?.Owner.SetLayer(isHigh ? GeneralRoot.PanelLayer : GeneralRoot.FrontLayer);
        // Between two sentences the page stays dark.
        dusk.Alpha = MathF.Max(dusk.Alpha, Faint);
        rootObj.Active = isShow = dusk.BlocksTouches = true;
        EndMask();
        navi.Hide();
    }

    /// <summary>The page comes to light softly: another one may be about to cover it.</summary>
    public void Hide()
    {
        isShow = cardKinds.Active = winds.Owner.Active = ray.IsTouchTarget = dusk.BlocksTouches = false;
        navi.Hide();
        targets.Clear();
        pointed.Clear();
        foreach (var hand in hands)
            hand.Root.Active = false;
    }

    /// <summary>Leaves these elements bright. They may move, and may appear only later.</summary>
    /// <param name="isTouchable">The player must press the first one; otherwise it is only pointed at.</param>
    public void UpdateMask(bool isTouchable, params ReadOnlySpan<Func<RectTransform?>> elements) =>
        Mark(elements, isTouchable ? elements[..1] : [], isDimmed: true, isTouchable);

    /// <param name="bright">Without dimming a frame marks them.</param>
    /// <param name="pointed">Hands point there; without any, one hand shows the gesture on the free picture.</param>
    /// <param name="place">Where it does so, from the picture's middle.</param>
    /// <param name="fromBelow">Hands come from below and reach so far into the elements; what lies above them stays free.</param>
    public void Mark(
        ReadOnlySpan<Func<RectTransform?>> bright,
        ReadOnlySpan<Func<RectTransform?>> pointed,
        bool isDimmed,
        bool isTouchable,
        Gesture gesture = Gesture.Point,
        Vector2? place = null,
        float fromBelow = 0
    )
    {
        targets.Clear();
        targets.AddRange(bright);
        this.pointed.Clear();
        this.pointed.AddRange(pointed);
        (this.isDimmed, ray.IsTouchTarget, navi.group.BlocksTouches, this.gesture) = (isDimmed, !isTouchable, !isTouchable, gesture);
        (this.fromBelow, gesturePlace) = (fromBelow, place ?? (gesture >= Gesture.Up ? belowPrompt : free));
        if (isTouchable && isDimmed && World.FindService<PointerInput>() is { } input)
            input.Focus = null;
        Cut(isNew: true);
    }

    public void EndMask()
    {
        cardKinds.Active = winds.Owner.Active = false;
        Mark([], [], isDimmed: true, isTouchable: false);
    }

    /// <summary>Waits for a touch anywhere. One in the first moment still belongs to what came before.</summary>
    public IEnumerator TapWaitProc()
    {
        navi.tapObj.Active = false;
        yield return Wait.Seconds(TAP_WAIT);
        navi.tapObj.Active = true;
        var input = InputQueue.Of(World);
        yield return Wait.Until(() =>
            input.WasPressed(Key.Enter) || input.WasPressed(Key.Back) || input.Touches.Any(static touch => touch.Phase == TouchPhase.Began)
        );
        // What the guide covers must not be pressed, or left, by the same key or finger. The guide still covers it in this frame.
        input.Consume(Key.Enter);
        input.Consume(Key.Back);
        World.Play(SystemCue.sys_tap_xs);
        navi.tapObj.Active = false;
        yield return null;
    }

    protected override void OnUpdate()
    {
        // What was bright for a gesture darkens as softly as a page.
        if (isShow && isDimmed && wasBright)
            dusk.Alpha = Faint;
        if (isShow)
            wasBright = !isDimmed;
        dusk.Alpha = Math.Clamp(dusk.Alpha + (isShow ? 1 : -1) * World.Clock.Delta / DarkensIn, 0, 1);
        rootObj.Active = isShow || dusk.Alpha > 0;
        missed = isShow && isDimmed && pointed.Count > 0 && shown.Hands == 0 ? missed + World.Clock.Delta : 0;
        Arrange();
        if (IsPointing && isDimmed)
            KeepInSight();
        if (isShow && isDimmed && shown.Hands > 0 && World.FindService<PointerInput>() is { } input && !input.Focus.Exists())
            input.Aim(PlaceOnScreen(Pointed));
    }

    /// <summary>
    /// The wheel or a finger may scroll away from everything that the player is to press. At once, as a list soon shows something else in the
    /// same cell.
    /// </summary>
    private void KeepInSight()
    {
        if (
            PointedNow().FirstOrDefault()?.Invoke() is not { } next
            || next.Owner.GetInParents<ScrollView>() is not { } list
            || targets.Exists(element => element() is { } rect && list.Shows(rect))
        )
            return;
        list.Reveal(next);
        if (list.IsGliding)
            World.FindService<PointerInput>()?.LetGo();
    }

    private Vector2 PlaceOnScreen(Vector2 place)
    {
        var at = shade.Rect.TransformPoint(new(place, 0));
        return Owner.GetInParents<Canvas>()!.ToScreen(new(at.X, at.Y), InputQueue.Of(World).ScreenSize);
    }

    /// <summary>There is something to point at: a text without words, or what has faded away, is none.</summary>
    public static bool IsSeen(RectTransform? element)
    {
        if (element == null || !element.Owner.Exists() || !element.Owner.ActiveInHierarchy || element.Owner.Get<Text>() is { Content: "" })
            return false;
        for (var at = element.Owner; at != null; at = at.Parent)
            if (at.Get<CanvasGroup>() is { Alpha: <= 0 })
                return false;
        return true;
    }

    /// <summary>Follows elements that move, and a window that changes.</summary>
    public void Arrange()
    {
        if (isShow)
            Cut(isNew: false);
    }

    /// <summary>Where the player may press several elements, the hand goes to the one that keys have chosen.</summary>
    private List<Func<RectTransform?>> PointedNow() =>
        isDimmed
        && !ray.IsTouchTarget
        && World.FindService<PointerInput>() is { } keys
        && targets.Find(element => element() is { } rect && keys.IsChoosingIn(rect.Owner)) is { } chosen
            ? [chosen]
            : pointed;

    private static List<Box> AreasOf(List<Func<RectTransform?>> elements) =>
        [.. elements.Select(static element => element()).Where(IsSeen).Select(static rect => AreaOf(rect!))];

    /// <summary>Covers everything around the elements with dark bands, from top to bottom.</summary>
    private void Cut(bool isNew)
    {
        var (now, places, screen) = (AreasOf(targets), AreasOf(PointedNow()), shade.Rect.Box);
        Pointed = places.Count > 0 ? places[0].Center : default;
        // Wider than any window: if bands ended where it does, its new parts would flash up while it is enlarged.
        var wide = screen.Widen(100);
        var state = (IsOpen, gesture, screen, places.Count, Pointed);
        if (!isNew && state == shown && now.SequenceEqual(holes))
            return;
        shown = state;
        holes.Clear();
        holes.AddRange(now);
        float[] rows =
        [
            .. holes
                .SelectMany(static hole => new[] { hole.Min.Y, hole.Max.Y })
                .Append(screen.Min.Y)
                .Append(screen.Max.Y)
                .Distinct()
                .Order(),
        ];
        var used = 0;
        for (var row = 0; !IsOpen && row + 1 < rows.Length; row++)
        {
            var (low, high, left) = (rows[row], rows[row + 1], wide.Min.X);
            foreach (var hole in holes.Where(hole => hole.Min.Y <= low && hole.Max.Y >= high).OrderBy(static hole => hole.X))
            {
                // Neighbours stand so close that their holes may overlap.
                if (hole.X > left)
                    Place(ShadeAt(used++), Box.Between(new(left, low), new(hole.X, high)));
                left = MathF.Max(left, hole.Max.X);
            }
            Place(ShadeAt(used++), Box.Between(new(left, low), new(wide.Max.X, high)));
        }
        for (var i = used; i < shades.Count; i++)
            shades[i].Owner.Active = false;
        for (var i = 0; i < Math.Max(holes.Count, frames.Count); i++)
        {
            if (i == frames.Count)
                frames.Add(Frame());
            frames[i].Owner.Active = i < holes.Count;
            (frames[i].IsTouchTarget, frames[i].Sprite) = (isDimmed, isDimmed ? hole : rim);
            if (i < holes.Count)
                Place(frames[i], holes[i]);
        }
        var isGesture = gesture != Gesture.Point;
        var count = isGesture ? 1 : places.Count;
        for (var i = 0; i < Math.Max(count, hands.Count); i++)
        {
            if (i == hands.Count)
                hands.Add(CreateHand());
            hands[i].Root.Active = i < count;
            if (i < count && isGesture)
                ShowGesture(hands[i]);
            else if (i < count)
                PointAt(hands[i], places[i], screen);
        }
        if (places.Count == 0)
        {
            navi.MakeRoom(screen, holes, hand: null);
            return;
        }
        if (fromBelow > 0)
        {
            navi.MakeRoom(screen, holes.Count > 0 ? holes : places, hand: null);
            return;
        }
        Vector2 reach = new(0, IsFromBelow(places[0], screen) ? -HandHeight - HandRoom : HandHeight + HandRoom);
        navi.MakeRoom(screen, holes.Count > 0 ? holes : places, Box.Between(places[0].Min + reach, places[0].Max + reach));
    }

    /// <summary>At the upper edge there is no room for a hand, and above the buttons of a dialog stands what it says.</summary>
    private bool IsFromBelow(Box place, Box screen) =>
        fromBelow > 0
        || place.Max.Y + HandHeight > screen.Max.Y
        || SceneRoot.Instance.currentScene is { isDialog: true } && place.Min.Y - HandHeight - HandRoom > screen.Min.Y;

    private void PointAt(Hand hand, Box place, Box screen)
    {
        Play(hand, Vector2.One, Quaternion.Identity);
        var isFromBelow = IsFromBelow(place, screen);
        hand.Root.Rect.AnchoredPosition = new(
            place.Center.X + (fromBelow > 0 ? BesideKey : 0),
            isFromBelow ? place.Min.Y + fromBelow : place.Max.Y
        );
        hand.Root.Transform.LocalRotation = Turn.Degrees(0, 0, isFromBelow ? 180 : 0);
        hand.Root.Transform.LocalScale = Vector3.One;
    }

    /// <summary>With a right hand, from below, as the player will do it.</summary>
    private void ShowGesture(Hand hand)
    {
        Play(hand, new(1, -1), Turn.Degrees(0, 0, Lean));
        hand.Root.Rect.AnchoredPosition = gesturePlace - LargeHand / 2 * WayOf(gesture);
        hand.Root.Transform.LocalRotation = Quaternion.Identity;
        hand.Root.Transform.LocalScale = new(LargeHand);
    }

    /// <summary>Where the finger moves.</summary>
    private static Vector2 WayOf(Gesture gesture) =>
        gesture switch
        {
            Gesture.Drag or Gesture.Flick or Gesture.Right => new(SwipeWay, 0),
            Gesture.Left => new(-SwipeWay, 0),
            Gesture.Up => new(0, SwipeWay),
            Gesture.Down => new(0, -SwipeWay),
            _ => default,
        };

    private void Play(Hand hand, Vector2 mirror, Quaternion lean)
    {
        hand.Moves.Play(gesture.ToString());
        hand.Touches.Play(gesture.ToString());
        hand.Glove.Rect.AnchoredPosition = Vector2.Transform(toGlove * mirror, lean);
        (hand.Glove.Transform.LocalRotation, hand.Glove.Transform.LocalScale) = (lean, new(mirror, 1));
    }

    private Image ShadeAt(int index)
    {
        if (index == shades.Count)
            shades.Add(Band());
        shades[index].Owner.Active = true;
        return shades[index];
    }

    private static Box AreaOf(RectTransform rect)
    {
        var area = rect.Area;
        // Words may reach out of their rectangle.
        var excess = (rect.Owner.Get<Text>()?.Lines ?? [])
            .Select(line => Math.Max(line.Max.Y - rect.Box.Max.Y, rect.Box.Min.Y - line.Min.Y))
            .Append(0)
            .Max();
        var margin = new Vector2(Margin, Margin + excess);
        return Box.Between(area.Min - margin, area.Max + margin);
    }

    private static void Place(Image image, Box area) =>
        (image.Owner.Rect.AnchoredPosition, image.Owner.Rect.SizeDelta) = (area.Center, area.Size);
}
