using Vortan.Assets.Holders;
using Vortan.Engine.Animation;

namespace Vortan.Game.Home;

/// <summary>
/// Advises players when it helps them: after a defeat how to grow, after a victory what has become possible. Each advice is given
/// once the player is somewhere quiet, says why, leads there if he wishes, and stays away when he does not.
/// </summary>
public sealed partial class RecommendPopRoot : Component
{
    private enum DisplayType
    {
        Once,
        EveryTime,
        OnceDay,
    }

    private readonly List<recommend_notification.Data> viewParams = [];
    private Routine? showing;

    /// <summary>Something may be shown here though it is no menu.</summary>
    private SceneBase? openScene;

    private static Data.Save.LocalSaveData.RecommendPopCache Cache => UserDataRoot.Instance.localSaveData.recommendPopCache;

    protected override void OnCreate()
    {
        base.OnCreate();
        ListenForOccasions();
        PlayerEvents.Current.On(
            (NewDayBegan _) =>
                Cache.fulfilledShownNotificationIds.RemoveAll(static id =>
                    DataBaseRoot.Original.recommend_notification.GetData(id) is { display_type: (short)DisplayType.OnceDay }
                )
        );
    }

    protected override void OnUpdate()
    {
        if ((untilLook -= World.Clock.UnscaledDelta) <= 0)
            LookAtClock();
        if (viewParams.Count == 0 || showing is { IsDone: false } || !GeneralRoot.IsExist)
            return;
        if (SceneRoot.Instance is not { isChange: false, piledScene: null, activeScene: { isSceneEnable: true } scene })
            return;
        if (GeneralRoot.Instance.promotingPurchases is not { isPurchasesEnable: true, isTutorial: false } gate)
            return;
        if (!gate.isPurchasesActiveScene && scene != openScene)
            return;
        var next = viewParams.MaxBy(static row => row.display_order)!;
        viewParams.Remove(next);
        if (TimeFunction.IsNow(next.begin_date, next.end_date))
            showing = Run(Show(next));
    }

    private IEnumerator Show(recommend_notification.Data row)
    {
        var root = SceneRoot.Instance;
        var viewer = RecommendPopViewer.Open(root.Ui, root.activeScene!, row);
        if ((DisplayType)row.display_type is DisplayType.Once or DisplayType.OnceDay)
        {
            Cache.fulfilledShownNotificationIds.Add(row.recommend_notification_id);
            yield return Cache.SaveProc();
        }
        yield return Wait.Until(() => !viewer.Exists() || viewer.IsOver);
        if (!viewer.Exists())
            yield break;
        var isSelected = viewer.IsSelected;
        viewer.Owner.Destroy();
        if (isSelected)
            yield return root.EventActionProc((SceneRoot.ActionType)row.action_type, row.action_info);
    }
}

/// <summary>A small panel at the upper edge of a screen. It goes by itself.</summary>
public sealed class RecommendPopViewer : Component
{
    private const float Width = 1000,
        Height = 250,
        WaitTime = 8;
    private const int ButtonWidth = 300,
        ButtonHeight = 96;

    private float closeWaitTime;

    public bool IsSelected { get; private set; }
    public bool IsOver => closeWaitTime >= WaitTime;

    public static RecommendPopViewer Open(UiKit ui, SceneBase screen, recommend_notification.Data row)
    {
        var plate = ui.Art(RecommendPopHolder.GetSprite(RecommendPopHolder.AssetTags.Pop, row), Width, Height);
        var field = ui.Art(RecommendPopHolder.GetSprite(RecommendPopHolder.AssetTags.Button, row), ButtonWidth, ButtonHeight);
        var title = ui.Label(
            Words.Of(ui.World, Kind.RECMND_NAME, row.notification_title_id),
            new TextStyle(42, 900) { Lean = .12f },
            Tint.White,
            Width - 180
        );
        var text = ui.Paragraph(
            Words.Of(ui.World, Kind.RECMND_DETAIL, row.notification_text_id),
            Width - ButtonWidth - 130,
            new TextStyle(30, 700),
            Tint.Mist
        );
        var words = ui.Label(Words.Of(ui.World, Texts.Rem.HaveALook), new TextStyle(32, 900), Tint.Ink, ButtonWidth - 40, Align.Center);
        words.Overflow = Overflow.Fit;
        var go = ui.Pressable(
            ui.Node("have a look", ButtonWidth, ButtonHeight, field, words).Add(new Image { Color = Engine.Drawing.Color.Clear })
        );
        var close = ui.IconButton("close", size: 72);
        close.seType = ButtonExpansion.SeType.Cancel;
        var panel = ui.Node(
            "recommendation",
            Width,
            Height,
            plate,
            UiKit.TopLeft(title, 50, 28),
            UiKit.TopLeft(text, 50, 96),
            UiKit.At(go, 1, 0, -ButtonWidth / 2 - 40, 76),
            UiKit.At(close, 1, 1, -56, -52)
        );
        panel.SetParent(screen.animationContller!.Owner, keepWorld: false);
        UiKit.At(panel, .5f, 1, 0, -410);
        ui.States(panel, ("in", Move.Slide(new(0, 560), default, .35f, Eases.OutBack))).Play("in");
        var viewer = panel.Add(new RecommendPopViewer());
        close.onClick += viewer.OnClose;
        go.onClick += viewer.OnClick;
        return viewer;
    }

    private void OnClose() => closeWaitTime = WaitTime;

    private void OnClick() => (IsSelected, closeWaitTime) = (true, WaitTime);

    protected override void OnUpdate() => closeWaitTime += World.Clock.Delta;

    protected override void OnDisable() => OnClose();
}
