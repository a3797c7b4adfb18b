/*
 * Runs the screen on which the player meets the heron, in the camera's picture or on a built quay,
 * moves and photographs it, and makes a wish. Build lays out the elements for both page classes at
 * the end and passes them on as SummonParts. Load settles the camera and makes the heron under
 * full white; DoneStart then runs Arrive, which a page can override, fades the white away and
 * starts the waiting calls. Touches travel from SummonHand to Grip and Follow, which change spot
 * and turn, and Place writes these to the heron. MakeWish and TakePhoto run as routines of their
 * own beside the waiting one.
 */
using Vortan.Api;
using Vortan.Assets;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Devices;
using Vortan.Game.Items;
using Vortan.Game.Tutorial;

namespace Vortan.Game.Wishes;

/// <summary>The elements of a summon screen.</summary>
public sealed record SummonParts(
    FigureView View,
    WebCamTextureExtension Camera,
    CameraPermissionRequester Permission,
    SummonHand Hand,
    Text Hint,
    SceneObject Menu,
    Slider Zoom,
    ButtonExpansion Wish,
    ButtonExpansion Move,
    ButtonExpansion Turn,
    AnimationContller WhiteOut,
    ButtonExpansion Hide,
    Text HideWords,
    ButtonExpansion Shutter
);

/// <summary>Touches of the screen's free part.</summary>
public sealed class SummonHand : Component, IDragHandler, IPressHandler
{
    public event Action<PointerEvent>? Touched,
        Dragged;
    public event Action? Tapped;

    public void OnTouch(PointerEvent pointer) => Touched?.Invoke(pointer);

    public void OnDrag(PointerEvent pointer) => Dragged?.Invoke(pointer);

    /// <summary>
    /// The end of a drag can also arrive as a click; without this check, moving the heron would
    /// count as a tap.
    /// </summary>
    public void OnPointerClick(PointerEvent pointer)
    {
        if (!pointer.IsDragging)
            Tapped?.Invoke();
    }
}

/// <summary>
/// The Long Heron: in the camera's picture, or on the quay without a camera. The player can move, turn and photograph it, and makes
/// one wish. Afterwards the heron can be called again for photos.
/// </summary>
public abstract class SummonPage : OverPage
{
    /// <summary>
    /// The camera stands at height Eye, Distance in front of the origin, and looks level along
    /// negative z. Grip, Follow, FacePlayer and MetresAt calculate with these same values, so they
    /// hold only while Load passes them to Look.
    /// </summary>
    private const float FieldOfView = 40,
        Distance = 6.6f,
        Eye = 1.55f,
        Far = 200,
        ClearAir = .0018f,
        Height = 1920,
        MostHeight = 100,
        DegreesPerPixel = -.1f;

    /// <summary>Where a finger can take hold of the heron, at its usual size.</summary>
    private static readonly Vector2 body = new(.8f, 3);
    /// <summary>
    /// Seconds between two calls of the waiting heron, and the length of a white fade; the routines
    /// wait WhiteTime for the fade to end.
    /// </summary>
    private const float WaitTime = 20,
        WhiteTime = 1.5f;

    /// <summary>System voices of the heron: on its arrival, while it waits, and about the wish.</summary>
    private const int Arrives = 600,
        Waits = 601,
        LastWaiting = 613,
        Unsure = 614,
        Grants = 615,
        Leaves = 616,
        Rejects = 618;
    private const string Quay = "Stage/Data/Stage_OldQuay";

    private readonly SummonParts parts;
    private SceneObject? place;
    /// <summary>
    /// The heron's feet in metres, relative to the stage. With turn, in degrees, and the zoom
    /// slider it makes up the whole pose, so call Place after changing any of them.
    /// </summary>
    private Vector3 spot;
    /// <summary>
    /// Seconds since the last call. It is a field so that MakeWish can set it back while the
    /// waiting routine counts.
    /// </summary>
    private float turn = 25,
        sinceVoice;
    private bool isTurning,
        isHidden,
        hasArrived;

    /// <summary>The heron's arrival, and its calls while it waits.</summary>
    private Routine? waiting;

    /// <summary>The heron turns to the player.</summary>
    private Routine? facing;

    /// <summary>Where the heron and the finger were when the drag began; null while no drag moves the heron.</summary>
    private (Vector3 Spot, float Turn, Vector2 Finger, float Pixel)? drag;

    protected SummonPage(PageFrame frame, SummonParts parts)
        : base(frame) => this.parts = parts;

    /// <summary>
    /// Null until Load has made the heron, and it stays null when there is no user data or the
    /// camera was refused.
    /// </summary>
    public Heron? Yulmora { get; private set; }
    protected string Hint
    {
        set => parts.Hint.Content = value;
    }
    protected AnimationContller WhiteOut => parts.WhiteOut;
    protected event Action? Tapped
    {
        add => parts.Hand.Tapped += value;
        remove => parts.Hand.Tapped -= value;
    }

    private static bool IsPhotoMode => WishEvent.Data.IsGranted;

    /// <summary>The heron stays until it has granted a wish. Without the event there is none to make.</summary>
    protected override bool CanClose => IsPhotoMode || WishEvent.Data.GetCooperateEvent == null;

    /// <summary>
    /// Both pages share this layout and differ only in the class that create returns.
    /// </summary>
    protected static SceneObject Build(UiKit ui, Func<PageFrame, SummonParts, SummonPage> create)
    {
        const float Width = 1080;
        var camera = ui.Node("camera", Width, Height).Add(new LiveImage());
        var figure = ui.Figure(Width, Height);
        foreach (var layer in new[] { camera.Owner, figure.Owner })
            layer.Rect.Stretch();
        var free = ui.Node("hand", Width, 1180);
        free.Add(new TouchArea());
        var hint = ui.Label("", Style.Name with { Outline = 5 }, Tint.White, 960, Align.Center);
        hint.Overflow = Overflow.Wrap;
        UiKit.At(hint, .5f, 0, 0, 110).Owner.SetParent(free);
        var help = ui.IconButton("info", size: 96);
        help.onClick += static () =>
            SceneRoot.Instance.Run(TutorialFunction.OpenTutorialDialog(TutorialFunction.eTutorialCategory.AlignSearchFake));
        UiKit.At(help, 1, 1, -84, -60).Owner.SetParent(free);
        var (zoom, slider, _, _) = ui.Slider(960, .5f, 2);
        var (wish, shutter) = (
            ui.Button(Texts.Hom.SpeakWish, ButtonLook.Primary, 500, 124, "star"),
            ui.Button(Texts.Hom.TakePhoto, ButtonLook.Light, 500, 124, "film")
        );
        var (move, hide) = (
            ui.Button(Texts.Hom.DragMoves, ButtonLook.Night, 325, 104),
            ui.Button("", out var hideWords, ButtonLook.Night, 325, 104)
        );
        var turn = ui.Button(Texts.Hom.DragTurns, ButtonLook.Night, 325, 104);
        var menu = ui.Column(24, zoom, ui.Row(24, wish, shutter));
        var white = ui.Node("white out", Width, Height).Add(new Image { Color = Engine.Drawing.Color.White });
        white.Owner.Rect.Stretch();
        // The states are named for the scene, not for the white: "in" takes the white from 1 to 0
        // and uncovers the scene, "out" covers it again.
        var whiteOut = ui.States(
            white.Owner,
            ("off", Move.Fade(0, 0, 0)),
            ("full", Move.Fade(1, 1, 0)),
            ("in", Move.Fade(1, 0, WhiteTime)),
            ("out", Move.Fade(0, 1, WhiteTime))
        );
        return ui.Page(
            [camera, figure, white],
            PageKind.Over,
            Texts.Hom.LongHeron,
            frame =>
                create(
                    frame,
                    new SummonParts(
                        figure,
                        camera.Owner.Add(new WebCamTextureExtension { DisplayRawImage = camera }),
                        camera.Owner.Add(new CameraPermissionRequester()),
                        free.Add(new SummonHand()),
                        hint,
                        menu,
                        slider,
                        wish,
                        move,
                        turn,
                        whiteOut,
                        hide,
                        hideWords,
                        shutter
                    )
                ),
            free,
            menu,
            ui.Row(24, move, turn, hide)
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        parts.Hand.Touched += Grip;
        parts.Hand.Dragged += Follow;
        parts.Hand.Tapped += () =>
        {
            // Grip has already run for this touch, so a drag that isn't null means the finger came
            // down on the heron. A turn that is still running isn't started twice, and taps during
            // the arrival don't turn the heron.
            if (hasArrived && drag != null && facing is not { IsDone: false })
                facing = Run(FacePlayer());
        };
        parts.Zoom.Changed += _ =>
        {
            // The grip was measured at the old size, so the finger must take hold again.
            drag = null;
            Place();
        };
        parts.Zoom.Value = 1;
        foreach (var button in new[] { parts.Move, parts.Turn })
            button.onClick += () =>
            {
                (isTurning, drag) = (button == parts.Turn, null);
                ShowButtons();
            };
        parts.Hide.onClick += () =>
        {
            isHidden = !isHidden;
            ShowButtons();
        };
        parts.Wish.onClick += () => Run(MakeWish());
        parts.Shutter.onClick += () => Run(TakePhoto());
    }

    private bool isRefused;

    /// <summary>
    /// Three outcomes: camera allowed, picture behind the heron; no camera device, quay behind it;
    /// camera refused, neither heron nor scenery, and isRefused tells DoneStart to leave.
    /// </summary>
    protected override IEnumerator Load()
    {
        if (!UserDataRoot.IsExist)
            yield break;
        General.Sounds.PauseBgm();
        parts.WhiteOut.Play("off");
        var isSeeing = false;
        if (parts.Camera.DeviceExists)
        {
            // Only the granting callback does anything; isSeeing simply stays false after a
            // refusal.
            yield return parts.Permission.RequestPermission(() => isSeeing = true, static () => { }, isShowPermissionConfirm: false);
            // The player doesn't allow the camera: the page leads home at once.
            if (isRefused = !isSeeing)
                yield break;
        }
        if (isSeeing)
            yield return parts.Camera.PlayCamera();
        parts.Camera.Owner.Active = isSeeing;

        var stage = parts.View.Camera.Owner.Parent!;
        // Look takes its points in the world while the heron's place is relative to the stage.
        // With the stage at the origin the two agree.
        stage.Transform.Position = default;
        if (!isSeeing)
            yield return BuildQuay(stage);
        // A heron from an earlier run is kept, so loading again doesn't put a second one on the
        // stage.
        Yulmora ??= Heron.Make(stage);
        parts.View.Picture.Enabled = true;
        (parts.View.HasPlace, parts.View.Camera.Far) = (true, Far);
        parts.View.Look(new(0, Eye, Distance), new(0, Eye, 0), FieldOfView);
        Place();
        // The heron appears out of the light, and must not be seen before.
        parts.WhiteOut.Play("full");
    }

    private IEnumerator BuildQuay(SceneObject stage)
    {
        var loading = AssetLoader.Take<StageModel>(Quay);
        yield return loading;
        // If the model can't be had, the page goes on without a quay; if one stands already, it
        // isn't built again.
        if (loading.Result is not { } model || place != null)
            yield break;
        place = model.Build(stage);
        Lighting.Of(World).Haze = ClearAir;
    }

    protected override void Show()
    {
        if (!UserDataRoot.IsExist)
            return;
        parts.Wish.Owner.Active = !IsPhotoMode;
        backButton.Owner.Active = CanClose;
        ShowButtons();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        // Load can't lead home itself, so its refusal is acted on here. Without user data there is
        // neither refusal nor heron, and nothing starts.
        if (isRefused)
            Root.GoHome();
        else if (Yulmora != null)
            waiting = Run(Begin());

        IEnumerator Begin()
        {
            // The buttons stay hidden during Arrive, so neither a wish nor a photo can begin
            // before the heron is there.
            isHidden = true;
            ShowButtons();
            yield return Arrive();
            isHidden = false;
            ShowButtons();
            Hint = IsPhotoMode ? "" : Words.Of(World, Texts.Hom.HeronListens);
            Yulmora.Rejoice();
            General.Sounds.Play(SystemCue.sys_Rush_Boss);
            parts.WhiteOut.Play("in");
            yield return Wait.Seconds(WhiteTime);
            // From here on a tap on the heron turns it to the player.
            hasArrived = true;
            General.Sounds.PlaySystemVoice(Arrives);
            // This never ends by itself; MakeWish stops it before the farewell. After 20 seconds
            // the greeting 600 comes once more, then 601 to 613, and from there back to 601.
            for (var voice = Arrives; ; voice = voice == LastWaiting ? Waits : voice + 1)
            {
                // Dialogs stop the time.
                for (sinceVoice = 0; sinceVoice < WaitTime; sinceVoice += Root.currentScene == this ? World.Clock.Delta : 0)
                    yield return null;
                General.Sounds.PlaySystemVoice(voice);
                Yulmora.Rejoice();
            }
        }
    }

    /// <summary>Runs before the heron appears.</summary>
    protected virtual IEnumerator Arrive()
    {
        yield break;
    }

    public override void Dispose()
    {
        // Undoes what Load began: the camera's picture and the pause of the music.
        parts.Camera.StopCamera(isDestroy: true);
        General.Sounds.ResumeBgm();
        base.Dispose();
    }

    private void ShowButtons()
    {
        // The hide button isn't in this list, as it is the only way to bring the others back.
        parts.Menu.Active = parts.Move.Owner.Active = parts.Turn.Owner.Active = !isHidden;
        parts.HideWords.Content = Words.Of(World, isHidden ? Texts.Hom.ShowButtons : Texts.Hom.HideButtons);
        // The button of the current mode is switched off, so the one that can be pressed is the
        // other mode.
        parts.Move.Enable(isTurning);
        parts.Turn.Enable(!isTurning);
    }

    /// <summary>A drag moves the heron only when it begins on it.</summary>
    private void Grip(PointerEvent pointer)
    {
        // One canvas unit at the heron's depth; at z = 0 that is 2 * tan 20° * 6.6 / 1920, about
        // .0025 metres.
        var pixel = MetresAt(spot);
        // The finger's place in metres from the heron's feet. The canvas centre lies at height Eye
        // because the camera looks level: with the heron at the origin, a touch at the centre
        // gives (0, 1.55), which is within the body's height of 3.
        var touched = new Vector2(pointer.Position.X, pointer.Position.Y) * pixel + new Vector2(0, Eye) - new Vector2(spot.X, spot.Y);
        // The body reaches this far to each side but only upwards from the feet; at zoom .5 that
        // is .4 and 1.5 metres.
        var size = body * parts.Zoom.Value;
        drag =
            MathF.Abs(touched.X) <= size.X && touched.Y >= 0 && touched.Y <= size.Y
                ? (spot, turn, isTurning ? pointer.Screen : pointer.Position, pixel)
                : null;
    }

    /// <summary>The heron follows the finger and keeps its distance from the camera, or turns.</summary>
    private void Follow(PointerEvent pointer)
    {
        if (drag is not { } start)
            return;
        // The finger interrupts a turn towards the player. The drag goes on from the angle reached
        // so far; with the one stored by Grip the heron would spring back.
        if (facing is { IsDone: false })
        {
            Stop(facing);
            drag = start = start with { Turn = turn };
        }
        // Moving and turning measure the finger in different coordinates. Grip stored the matching
        // one, and a change of mode clears the drag, so the two are never mixed. A move of 100 to
        // the right turns the heron by -10 degrees.
        if (isTurning)
            turn = start.Turn + (pointer.Screen.X - start.Finger.X) * DegreesPerPixel;
        else
        {
            var (camera, way) = (new Vector3(0, Eye, Distance), (pointer.Position - start.Finger) * start.Pixel);
            // The place under the finger, seen from the camera, is scaled until its level distance
            // equals that at the start. Dragging 400 units right from the origin, about 1 metre,
            // gives x = .99 and z = .07 instead of x = 1 and z = 0, so the heron circles the
            // player and doesn't drift away.
            var target = start.Spot + new Vector3(way, 0) - camera;
            static float Across(Vector3 from) => new Vector2(from.X, from.Z).Length();
            spot = camera + target * (Across(start.Spot - camera) / Across(target));
            spot.Y = Math.Clamp(spot.Y, -MostHeight, MostHeight);
        }
        Place();
    }

    /// <summary>The shorter way round. A heron that almost looks at the player stays.</summary>
    private IEnumerator FacePlayer()
    {
        const float Time = .5f,
            Least = 5;
        var from = turn;
        // The angle from the heron to the camera, less the present turn, brought into -180 to 180.
        // At the origin with turn 25 the way is -25; with turn 350 it is 10, not -350.
        var way = MathF.IEEERemainder(MathF.Atan2(-spot.X, Distance - spot.Z) * 180 / MathF.PI - from, 360);
        if (MathF.Abs(way) < Least)
            yield break;
        for (var time = 0f; time < Time; )
        {
            yield return null;
            time += World.Clock.Delta;
            // The share is capped at 1, so the last frame lands exactly on the wanted angle even
            // when it overshoots the time.
            turn = from + way * Eases.InOutSine(Math.Min(1, time / Time));
            Place();
        }
    }

    /// <summary>How many metres one unit of the canvas covers at the depth of a place.</summary>
    private static float MetresAt(Vector3 place) => 2 * MathF.Tan(FieldOfView / 2 * MathF.PI / 180) * (Distance - place.Z) / Height;

    private void Place()
    {
        // The zoom slider can call this before Load has made the heron; the pose is applied once
        // Load calls it again.
        if (Yulmora == null)
            return;
        var heron = Yulmora.Owner.Transform;
        (heron.LocalPosition, heron.LocalRotation, heron.LocalScale) = (spot, Turn.Degrees(0, turn, 0), new(parts.Zoom.Value));
    }

    private IEnumerator MakeWish()
    {
        if (WishEvent.Data.GetCooperateEvent is not { } running)
            yield break;
        anniversary_wish_master.Data? wish = null;
        // Goes back to the list until the player confirms a wish. Closing the list without a
        // choice leaves the method and sends nothing.
        for (var isOk = false; !isOk; )
        {
            var isRejected = false;
            yield return Root.Ask<AlignRequestListDialog>(
                list => list.Init(running.WishGroupId),
                list => (wish, isRejected) = (list.selectedData, list.isReject)
            );
            if (isRejected)
            {
                General.Sounds.PlaySystemVoice(Rejects);
                // Gives the rejection a full 20 seconds before the next waiting call.
                sinceVoice = 0;
            }
            if (wish == null)
                yield break;
            yield return Root.Ask<AlignRequestConfirmationDialog>(dialog => dialog.Init(wish), dialog => isOk = dialog.isOk);
            if (!isOk)
                General.Sounds.PlaySystemVoice(Unsure);
        }

        // Success sets isGranted, and a refusal that WishEvent can put into words sets reason.
        // With neither, the method ends quietly below and the button can be used again.
        var (isGranted, reason) = (false, default(TextId?));
        yield return Server.GrantWish(
            new GrantWishRequest(0, running.EventId, wish!.wish_reward_id, TimeFunction.NowUnixTime),
            _ => isGranted = true,
            answer => (reason = WishEvent.ReasonAgainstWish(answer.ResultStatus)) == null
        );
        if (reason is { } words)
        {
            yield return Root.Notice(words);
            Root.ForceTitleBack();
        }
        if (!isGranted)
            yield break;
        General.Sounds.PlaySystemVoice(Grants);
        Yulmora?.Rejoice();
        yield return Root.Ask<AlignRequestDoneDialog>(dialog => dialog.Init(wish));
        yield return Root.ItemGetProc(ItemParameter.TAG_COOPERATE_WISHORB, isShown: true);
        // The wish is spent, so the button goes before the farewell starts.
        parts.Wish.Owner.Active = false;
        // A call would cut the farewell off.
        Stop(waiting);
        using (General.UIRay.ActiveScope())
        {
            // The voice must end before the white closes, and the white before GoBack, or the page
            // would vanish in the middle of either.
            var goodbye = General.Sounds.PlaySystemVoice(Leaves);
            yield return Wait.Until(() => !General.Sounds.SysSoundPlayer.IsPlaying(goodbye));
            parts.WhiteOut.Play("out");
            yield return Wait.Seconds(WhiteTime);
        }
        GoBack();
    }

    /// <summary>The heron and what is behind it, without the buttons.</summary>
    private IEnumerator TakePhoto()
    {
        if (World.FindService<IPhotographer>() == null)
            yield break;
        // Checked before the shutter sounds and again after the capture, since the dialog saves
        // the photo only when it is shown.
        if (!ScreenShot.IsAvailableStorageToSavePhoto())
        {
            yield return Root.Notice(Texts.Com.NoRoomForPhoto);
            yield break;
        }
        General.Sounds.Play(SystemCue.sys_shutter);
        var photo = parts.View.Camera.GetOrAdd<ScreenShot>().CaptureScreen();
        // The view's camera sees the heron but not the device's picture, which is laid behind it
        // here. Without a device camera the quay is already in the photo.
        if (parts.Camera.WebCamTexture is { } seen)
            photo = ScreenShot.Synthesis(Cover(seen, photo.Width, photo.Height), photo);
        yield return ScreenShot.IsAvailableStorageToSavePhoto()
            ? Root.Ask<AlignShareImageDialog>(dialog => dialog.Setup(photo))
            : Root.Notice(Texts.Com.NoRoomForPhoto);
    }

    /// <summary>The middle of a picture, as large as the photo.</summary>
    private static Texture Cover(Texture picture, int width, int height)
    {
        var covered = new Texture("photo ground", width, height);
        // Source pixels per photo pixel. The smaller ratio fills the photo and cuts off the rest:
        // 1280 by 720 for a photo of 1080 by 1920 gives .375, so a strip 405 wide is used,
        // starting at 437.5.
        var scale = Math.Min((float)picture.Width / width, (float)picture.Height / height);
        var (left, top) = ((picture.Width - width * scale) / 2, (picture.Height - height * scale) / 2);
        for (var at = 0; at < width * height; at++)
        {
            // The index counts row by row, so the remainder is the column and the quotient the
            // row. Each photo pixel takes the nearest source pixel towards the top left, four
            // bytes, without blending.
            var (x, y) = ((int)(left + at % width * scale), (int)(top + at / width * scale));
            picture.Pixels.AsSpan((y * picture.Width + x) * 4, 4).CopyTo(covered.Pixels.AsSpan(at * 4));
        }
        return covered;
    }
}

/// <summary>The summon screen that the event's menu opens.</summary>
public sealed class AlignFakeAR(PageFrame frame, SummonParts parts) : SummonPage(frame, parts)
{
    /// <summary>
    /// Arrive isn't overridden here, so the heron appears as soon as the page has started.
    /// </summary>
    [Screen("AlignFakeAR")]
    private static SceneObject View(UiKit ui) => Build(ui, static (frame, parts) => new AlignFakeAR(frame, parts));
}

/// <summary>
/// The summon screen for devices that know their place in a room: the player finds a spot, lays the letter down and taps its
/// stamps. A computer can't do that, so the quay stands in for the room.
/// </summary>
public sealed class AlignYulmoraAR(PageFrame frame, SummonParts parts) : SummonPage(frame, parts)
{
    [Screen("AlignYulmoraAR")]
    private static SceneObject View(UiKit ui) => Build(ui, static (frame, parts) => new AlignYulmoraAR(frame, parts));

    /// <summary>
    /// Replaces the empty step before the arrival. Load has left the screen white with the heron
    /// standing there, so the heron is hidden first and then the white is removed, to show the room
    /// while the player taps. The heron must be active again at the end, because Begin only fades
    /// the white.
    /// </summary>
    protected override IEnumerator Arrive()
    {
        if (Yulmora == null)
            yield break;
        Yulmora.Owner.Active = false;
        WhiteOut.Play("off");
        yield return Tap(Texts.Hom.FindSpotForLetter);
        yield return Tap(Texts.Hom.LayLetterDown);
        // One tap for each stamp, wherever it falls on the free part of the screen.
        for (var stamp = 0; stamp < WishEvent.Stamps; stamp++)
            yield return Tap(Texts.Hom.TapStamps);
        Yulmora.Owner.Active = true;

        IEnumerator Tap(TextId words)
        {
            var isTapped = false;
            void Hear() => isTapped = true;
            Hint = Words.Of(World, words);
            // Listens only while this step waits. Taking Hear off again keeps finished steps from
            // piling up on the event.
            Tapped += Hear;
            while (!isTapped)
                yield return null;
            Tapped -= Hear;
        }
    }
}
