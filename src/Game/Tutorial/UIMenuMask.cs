using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;

namespace Vortan.Game.Tutorial;

/// <summary>
/// Leads the player by the hand: everything is dimmed but the element in question, a hand points at it, and the guide
/// says what to do. Elements stay where they are; the dimming leaves a hole around them.
/// </summary>
public sealed partial class UIMenuMask : Component
{
    public const float TAP_WAIT = .4f;
    private const float Margin = 10,
        HandHeight = 130,
        // Beside a small face the finger would lie on it.
        FingerTip = 44,
        Lean = 32,
        LargeHand = 1.3f,
        SwipeWay = 230,
        LeapTime = .4f,
        Leap = .5f;

    private const float Breath = .15f,
        Faint = .02f,
        DarkensIn = .18f;

    /// <summary>Seconds for which everything waits for what he wants to point at.</summary>
    private const float Patience = 5;

    /// <summary>Between those who fight and what lies below them, from the middle of the picture.</summary>
    private static readonly Vector2 free = new(0, -330);

    /// <summary>From the tip of its finger to the middle of the hand.</summary>
    private static readonly Vector2 toGlove = new(16, 62);

    /// <summary>What the hand shows: what to touch, or how, where the picture is free.</summary>
    public enum Gesture
    {
        Point,
        Swipe,
    }

    /// <summary>The guide's speech bubble.</summary>
    public sealed record Navi(CanvasGroup group, SceneObject speaker, ArtView portrait, Image frame, Text messageText, SceneObject tapObj)
    {
        public const float OFFSET = 400,
            HEADING = 730;
        private const int SpeakerSize = 204;
        private const float SpeakerAt = 126,
            Inset = 30;

        /// <summary>Of its paper.</summary>
        internal static readonly Vector2 Size = new(980, 248),
            HintSize = new(980, 150);

        /// <summary>Below the bars of a fight, from the upper edge of the picture.</summary>
        private const float HintTop = 352;
        private const int Guide = 12;
        private const float LongestForFace = .8f;
        private bool isWanted,
            isBeside;

        /// <summary>Between the paper and what it speaks of, with the tag at its foot; and to the edge of the picture.</summary>
        private const float Gap = 34,
            Edge = 24;

        /// <summary>Where it stands unless it would cover something; null for a hint, which has a place of its own.</summary>
        private float? wished;

        /// <summary>How large it may be, the largest first.</summary>
        private Vector2[] sizes = [Size, HintSize];

        /// <summary>Where it stands now, without the room that longer words take.</summary>
        private (Vector2 Size, float Anchor, float Place) taken = (Size, .5f, 0);

        public enum PositionType
        {
            /// <summary>Over the heading of a page: above everybody who stands there.</summary>
            Top,
            Up,
            Center,
            Down,

            /// <summary>Small, and as near as can be to what it speaks of: it leaves the page to the player.</summary>
            Beside,

            /// <summary>Small, and above the heads of those who fight on meanwhile.</summary>
            Hint,
        }

        public void Show(PositionType position)
        {
            isBeside = position == PositionType.Beside;
            sizes = isBeside ? [HintSize] : [Size, HintSize];
            wished = position switch
            {
                PositionType.Top => HEADING,
                PositionType.Up => OFFSET,
                PositionType.Down => -OFFSET,
                PositionType.Hint => null,
                _ => 0,
            };
            if (wished is { } place)
                Take(sizes[0], .5f, place);
            else
                Take(HintSize, 1, -HintTop - HintSize.Y / 2);
            (isWanted, tapObj.Active) = (true, false);
            // New pictures may have come since he spoke last, and the old ones have gone.
            var face = portrait.Show(PictureBundles.Face(Guide));
            if (portrait.Image.Sprite != null)
                group.Alpha = 1;
            else
                group.Run(Come());

            // The first time his face has to be fetched: an empty frame would speak.
            IEnumerator Come()
            {
                for (var waited = 0f; !face.IsDone && waited < LongestForFace; waited += group.World.Clock.UnscaledDelta)
                    yield return null;
                group.Alpha = isWanted ? 1 : 0;
            }
        }

        /// <summary>Steps beside what it speaks of, and makes itself small where there is little room.</summary>
        /// <param name="shown">What has to stay free.</param>
        /// <param name="hand">Better free, too.</param>
        internal void MakeRoom(Box screen, IReadOnlyList<Box> shown, Box? hand)
        {
            if (wished is not { } place || shown.Count == 0)
                return;
            if (isBeside)
                place = shown[0].Center.Y;
            Box[] all = hand is { } pointing ? [.. shown, pointing] : [.. shown];
            foreach (var kept in new[] { all, shown })
            foreach (var size in sizes)
                if (FreePlace(place, Grown(size), screen, kept) is { } free)
                {
                    Take(size, .5f, free);
                    return;
                }
            // It fills the page: the foot of a page says the least.
            Take(HintSize, .5f, screen.Min.Y + Edge + HintSize.Y / 2);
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

        private void Take(Vector2 size, float anchor, float place)
        {
            taken = (size, anchor, place);
            var (rect, scale, grown) = (group.Owner.Rect, size.Y / Size.Y, Grown(size));
            rect.AnchorMin = rect.AnchorMax = new(.5f, anchor);
            rect.SizeDelta = grown;
            // What hangs from the upper edge grows downwards.
            rect.AnchoredPosition = rect.AnchoredPosition with
            {
                Y = place - (anchor == 1 ? (grown.Y - size.Y) / 2 : 0),
            };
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

        public void UpdateTextMessage(int id)
        {
            messageText.Content = Words.Of(messageText.World, Kind.TRL, id);
            Take(taken.Size, taken.Anchor, taken.Place);
        }
    }

    private readonly List<Func<RectTransform?>> targets = [];
    private readonly List<Box> holes = [];
    private readonly List<Image> shades = [],
        frames = [];
    private bool isQuiet,
        isPointing,
        isLight,
        wasOpen,
        isInRing;
    private float missed;
    private double hiddenAt = double.MinValue;
    private Gesture gesture,
        shownGesture;
    private Box shownScreen;

    public required SceneObject rootObj { get; init; }
    public required SceneObject shade { get; init; }
    private CanvasGroup dusk { get; init; } = null!;
    public required Image ray { get; init; }
    public required SceneObject arrowObj { get; init; }
    private SceneObject glove { get; init; } = null!;
    public required Animator moves { get; init; }
    public required Animator touches { get; init; }
    public required Navi navi { get; init; }

    /// <summary>Where a lesson may wait, the guide offers that.</summary>
    public required ButtonExpansion laterButton { get; init; }

    public bool isShow { get; private set; }

    /// <summary>Everything can be touched, also because what he waits for does not come.</summary>
    private bool IsOpen => isLight || missed > Patience;

    /// <summary>He has put a lesson off in this session, so no page begins another one.</summary>
    public bool IsQuiet => isQuiet && MayWait;

    /// <summary>The way into the game has a beginning and an end.</summary>
    private static bool MayWait => UserDataRoot.IsExist && UserDataRoot.Instance.UserData.Tutorial.isEndFirstTutorial;

    /// <summary>What the player is to do may wait, except in the ring. Words alone end with a touch.</summary>
    public bool CanBePutOff =>
        isShow
        && isPointing
        && !isLight
        && MayWait
        && SceneRoot.Instance.activeScene is { sceneType: not SceneType.Battle, sceneTag: not "Home" };

    /// <summary>The guide's words lie over what they are about.</summary>
    public bool IsInTheWay
    {
        get
        {
            var paper = navi.group.Owner.Rect;
            return isShow && !isLight && holes.Any(hole => Navi.Covers(paper.AnchoredPosition.Y, paper.SizeDelta, hole));
        }
    }

    /// <summary>The middle of what the player is to press.</summary>
    public Vector2 Pointed => holes.Count > 0 ? holes[0].Center : default;

    /// <summary>What the hand does there, or on the free picture.</summary>
    public Gesture Shown => gesture;

    /// <summary>The guide stands over the screen that he speaks about, be it a page or a dialog.</summary>
    public void Show()
    {
        var isHigh = SceneRoot.Instance.currentScene?.defalutCanvas?.Owner.Layer >= GeneralRoot.AdditiveLayer;
        Owner.GetInParents<Canvas>()?.Owner.SetLayer(isHigh ? GeneralRoot.PanelLayer : GeneralRoot.FrontLayer);
        // Between two sentences the page stays dark.
        if (!isShow && World.Clock.Time - hiddenAt > Breath)
            dusk.Alpha = Faint;
        rootObj.Active = isShow = true;
        EndMask();
        navi.Hide();
        laterButton.Owner.Active = false;
    }

    /// <summary>The screen is free, and the lesson begins again when the player comes back another day. What cannot be left so ends at home.</summary>
    public void PutOff()
    {
        isQuiet = true;
        if (SceneRoot.Instance.activeScene?.LeaveLesson() != true)
            SceneRoot.Instance.ForceHomeBack();
    }

    public void Hide()
    {
        EndMask();
        if (isShow)
            hiddenAt = World.Clock.Time;
        rootObj.Active = isShow = false;
    }

    /// <summary>Leaves these elements bright. They may move, and may appear only later.</summary>
    /// <param name="isTouchable">The player is to press them; otherwise he only looks.</param>
    public void UpdateMask(bool isTouchable, params ReadOnlySpan<Func<RectTransform?>> elements)
    {
        targets.Clear();
        targets.AddRange(elements);
        (isPointing, isLight, ray.IsTouchTarget, gesture) = (isTouchable, false, !isTouchable, Gesture.Point);
        laterButton.Owner.Active = CanBePutOff;
        Cut();
    }

    /// <summary>A hand over one element, or one that shows a gesture on the free picture. Everything stays bright and can be touched.</summary>
    public void Point(Func<RectTransform?>? element, Gesture gesture = Gesture.Point)
    {
        this.gesture = gesture;
        targets.Clear();
        if (element != null)
            targets.Add(element);
        (isPointing, isLight, ray.IsTouchTarget, navi.group.BlocksTouches) = (true, true, false, false);
        Cut();
    }

    public void EndMask()
    {
        targets.Clear();
        (isPointing, isLight, ray.IsTouchTarget, navi.group.BlocksTouches, gesture) = (false, false, true, true, Gesture.Point);
        Cut();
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
        // What the guide covers must not be pressed by the same key or finger, which finds him still there in this frame.
        input.Consume(Key.Enter);
        World.FindService<Widgets.ISystemSound>()?.Play((int)Widgets.ButtonExpansion.SeType.Tap);
        navi.tapObj.Active = false;
        yield return null;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        laterButton.onClick += PutOff;
    }

    protected override void OnUpdate()
    {
        if (isShow && dusk.Alpha < 1)
            dusk.Alpha = MathF.Min(1, dusk.Alpha + World.Clock.UnscaledDelta / DarkensIn);
        missed = isShow && isPointing && holes.Count == 0 ? missed + World.Clock.UnscaledDelta : 0;
        Arrange();
        if (isShow && isPointing && !isLight && holes.Count > 0 && World.FindService<PointerInput>() is { } input && !input.Focus.Exists())
            input.Aim(PlaceOnScreen(Pointed));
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
            Cut();
    }

    /// <summary>
    /// Covers everything around the elements with dark bands, from top to bottom. In a fight these only stop touches: whoever fights
    /// stays bright, and a shadow around the element leads the eye there.
    /// </summary>
    private void Cut()
    {
        var now = targets.Select(static target => target()).Where(IsSeen).Select(static rect => AreaOf(rect!)).ToList();
        var screen = shade.Rect.Box;
        if (shades.Count > 0 && IsOpen == wasOpen && gesture == shownGesture && screen == shownScreen && now.SequenceEqual(holes))
            return;
        (wasOpen, shownGesture, shownScreen) = (IsOpen, gesture, screen);
        isInRing = SceneRoot.Instance.activeScene is { sceneType: SceneType.Battle };
        holes.Clear();
        holes.AddRange(now);
        if (isPointing && !isLight && World.FindService<PointerInput>() is { } input)
            input.Focus = null;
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
            var (low, high, left) = (rows[row], rows[row + 1], screen.Min.X);
            foreach (var hole in holes.Where(hole => hole.Min.Y <= low && hole.Max.Y >= high).OrderBy(static hole => hole.X))
            {
                // Neighbours stand so close that their holes may overlap.
                if (hole.X > left)
                    Place(ShadeAt(used++), Box.Between(new(left, low), new(hole.X, high)));
                left = MathF.Max(left, hole.Max.X);
            }
            if (screen.Max.X > left)
                Place(ShadeAt(used++), Box.Between(new(left, low), new(screen.Max.X, high)));
        }
        for (var i = used; i < shades.Count; i++)
            shades[i].Owner.Active = false;
        for (var i = 0; i < Math.Max(holes.Count, frames.Count); i++)
        {
            if (i == frames.Count)
                frames.Add(Frame());
            frames[i].Owner.Active = i < holes.Count;
            frames[i].IsTouchTarget = !isLight;
            frames[i].Sprite =
                isLight ? rim
                : isInRing ? halo
                : hole;
            if (i < holes.Count)
                Place(frames[i], holes[i]);
        }
        arrowObj.Active = isPointing && (holes.Count > 0 || gesture != Gesture.Point);
        if (!arrowObj.Active)
        {
            navi.MakeRoom(screen, holes, hand: null);
            return;
        }
        moves.Play(gesture.ToString());
        touches.Play(gesture.ToString());
        // Whoever shows how to touch the free picture does it as the player will: with his right hand, from below.
        var isFree = holes.Count == 0;
        var lean = isFree ? Turn.Degrees(0, 0, Lean) : Quaternion.Identity;
        var mirror = new Vector2(1, isFree ? -1 : 1);
        glove.Rect.AnchoredPosition = Vector2.Transform(toGlove * mirror, lean);
        (glove.Transform.LocalRotation, glove.Transform.LocalScale) = (lean, new(mirror, 1));
        if (isFree)
        {
            // What goes to the side would end on a button.
            (arrowObj.Rect.AnchoredPosition, arrowObj.Transform.LocalRotation) = (
                free - new Vector2(LargeHand * SwipeWay, 0),
                Quaternion.Identity
            );
            arrowObj.Transform.LocalScale = new(LargeHand);
            return;
        }
        arrowObj.Transform.LocalScale = Vector3.One;
        // At the upper edge there is no room for a hand, so it comes from below, or from the right where a hint stands below. From there it
        // also covers nothing, where the page is free.
        var (place, isHigh) = (holes[0], holes[0].Max.Y + HandHeight > screen.Max.Y);
        var isAside = isLight && (isHigh || !isInRing && place.Max.X + FingerTip + HandHeight < screen.Max.X);
        (arrowObj.Rect.AnchoredPosition, var turn) =
            // Above his cards is what they cost: the hand lies on the card itself.
            isInRing && isLight && place.Size.Y > 2 * HandHeight
                ? (new Vector2(place.Center.X, place.Center.Y - FingerTip), 0)
            : isAside ? (new(place.Max.X + FingerTip, place.Center.Y), -90)
            : !isHigh ? (new Vector2(place.Center.X, place.Max.Y), 0)
            : (new(place.Center.X, place.Min.Y), 180);
        arrowObj.Transform.LocalRotation = Turn.Degrees(0, 0, turn);
        Vector2 reach = new(0, isHigh ? -HandHeight : HandHeight);
        navi.MakeRoom(screen, holes, Box.Between(place.Min + reach, place.Max + reach));
    }

    /// <summary>Who touches something else sees where the hand points, and hears when the way opens that he wanted to go.</summary>
    private void TellWayOf(PointerEvent pointer)
    {
        if (!isPointing)
            return;
        Tween.Stop(Owner, "leap");
        Tween.Between(
            this,
            0,
            1,
            LeapTime,
            time => arrowObj.Transform.LocalScale = new(1 + Leap * MathF.Sin(MathF.PI * time)),
            name: "leap"
        );
        if (!MayWait && GeneralRoot.Instance.UIFooter.KeyAt(pointer.Position) is { } key && !FirstTutorial.HasOpened(key.SceneTag))
            GeneralRoot.Instance.Reminder.SayShut(key.Label.Content, FirstTutorial.OpensWhen(SceneRoot.Instance, key.Label.Content));
    }

    private sealed class Beside(Action<PointerEvent> touched) : Component, IPressHandler
    {
        public void OnPointerDown(PointerEvent pointer) => touched(pointer);
    }

    private Image ShadeAt(int index)
    {
        if (index == shades.Count)
            shades.Add(Band());
        shades[index].Owner.Active = true;
        shades[index].Color = isInRing ? Color.Clear : Style.Color(Tint.Night900, Darkness);
        return shades[index];
    }

    private static Box AreaOf(RectTransform rect)
    {
        var area = rect.Area;
        return Box.Between(area.Min - new Vector2(Margin), area.Max + new Vector2(Margin));
    }

    private static void Place(Image image, Box area) =>
        (image.Owner.Rect.AnchoredPosition, image.Owner.Rect.SizeDelta) = (area.Center, area.Size);
}
