using Vortan.Assets.Holders;
using Vortan.Engine.Animation;

namespace Vortan.Game.Home;

/// <summary>
/// Shows pop-ups with advice, one after the other, while the player is on a quiet screen that allows them: after a defeat how to grow, after a
/// victory what has become possible. A touch leads to the screen that the advice is about.
/// </summary>
public sealed partial class RecommendPopRoot : Component
{
    private enum DisplayType
    {
        Once,
        EveryTime,
        OnceDay,
    }

    /// <summary>Advice that waits for a quiet moment, and whether the date alone has called for it.</summary>
    private sealed record ViewParam(recommend_notification.Data Row, bool IsByDate);

    private readonly List<ViewParam> viewParams = [];
    private Routine? showing;

    /// <summary>The page to which the last advice has led. Other advice waits until the player leaves it, or has closed a dialog there.</summary>
    private SceneBase? followed;

    protected override void OnCreate()
    {
        base.OnCreate();
        ListenForOccasions();
        PlayerEvents.Current.On(
            this,
            (NewDayBegan _) =>
            {
                Saved.recommendPopCache.fulfilledShownNotificationIds.RemoveAll(static id =>
                    Master.recommend_notification.GetData(id) is { display_type: (short)DisplayType.OnceDay }
                );
                Saved.recommendPopCache.SetDirty();
            }
        );
    }

    protected override void OnUpdate()
    {
        if ((untilLook -= World.Clock.Delta) <= 0)
            LookAtClock();
        // Also while there is no other advice: a page that is kept may be visited again.
        if (followed != null && (SceneRoot.Instance.activeScene != followed || SceneRoot.Instance.piledScene != null))
            followed = null;
        if (viewParams.Count == 0 || showing is { IsDone: false } || !GeneralRoot.IsExist || GeneralRoot.Instance.IsBusy)
            return;
        if (SceneRoot.Instance is not { isChange: false, piledScene: null, activeScene: { isSceneEnable: true, isRecommedPopCheck: true } })
            return;
        if (GeneralRoot.Instance.promotingPurchases is not { isPurchasesEnable: true, isTutorial: false, isPurchasesActiveScene: true })
            return;
        if (followed != null)
            return;
        // The player has found the way alone.
        viewParams.RemoveAll(static param => SceneRoot.GetScreen(param.Row.action_info) == SceneRoot.Instance.activeScene.sceneTag);
        var next = viewParams
            .Where(static param => TimeFunction.IsNow(param.Row.begin_date, param.Row.end_date) && IsStillTrue(param.Row))
            .OrderByDescending(static param => param.Row.display_order)
            .ThenBy(static param => param.Row.recommend_notification_id)
            .FirstOrDefault();
        if (next == null)
            return;
        viewParams.Remove(next);
        showing = Run(Show(next));
    }

    /// <summary>The battle that took the last stamina may have brought some, or prisms for it.</summary>
    private static bool IsStillTrue(recommend_notification.Data row) =>
        Master.contents_unlock.GetData(row.condition_param)?.condition_id != (short)ConditionId.StaminaZero || IsOutOfBreath;

    private bool IsQueued(recommend_notification.Data row) => viewParams.Exists(param => param.Row == row);

    private IEnumerator Show(ViewParam next)
    {
        var row = next.Row;
        var root = SceneRoot.Instance;
        var viewer = RecommendPopViewer.Open(root.Ui, root.activeScene!, row);
        yield return Wait.Until(() => !viewer.Exists() || viewer.IsOpen || !viewer.Owner.ActiveInHierarchy);
        if (!viewer.Exists())
            yield break;
        if (!viewer.IsOpen)
        {
            // The player left the page before the panel had come: it is shown later.
            viewer.Owner.Destroy();
            viewParams.Add(next);
            yield break;
        }
        // Advice that was shown for its condition needn't come again for its date.
        if (next.IsByDate || IsDueByDate(row))
            Saved.recommendPopCache.beginDateShownNotificationIds.Add(row.recommend_notification_id);
        if (!next.IsByDate && (DisplayType)row.display_type is DisplayType.Once or DisplayType.OnceDay)
            Saved.recommendPopCache.fulfilledShownNotificationIds.Add(row.recommend_notification_id);
        yield return Saved.recommendPopCache.SaveProc();
        yield return Wait.Until(() => !viewer.Exists() || viewer.IsOver);
        if (!viewer.Exists())
            yield break;
        yield return viewer.Close();
        if (!viewer.Exists())
            yield break;
        viewer.Owner.Destroy();
        if (!viewer.IsSelected)
            yield break;
        var isAway = false;
        yield return root.EventActionProc((SceneRoot.ActionType)row.action_type, row.action_info, () => isAway = true);
        if (isAway)
            followed = root.activeScene;
    }
}

/// <summary>A small panel over the lower part of a screen. It goes by itself.</summary>
public sealed class RecommendPopViewer : Component
{
    private const float Width = 1000,
        Height = 250,
        WaitTime = 8,
        ComeTime = .35f;
    private const int ButtonWidth = 300,
        ButtonHeight = 96,
        BannerHeight = 200,
        Head = 10,
        AboveBanners = 700,
        Foot = 600;
    private const string NoBanner = "-1";

    private float closeWaitTime;
    private AnimationContller movements = null!;

    public bool IsOpen { get; private set; }
    public bool IsSelected { get; private set; }
    public bool IsOver => closeWaitTime >= WaitTime;

    public static RecommendPopViewer Open(UiKit ui, SceneBase screen, recommend_notification.Data row)
    {
        var isPictured = row.notification_banner_id != NoBanner;
        // A picture stands above the words.
        var (lift, height) = isPictured ? (BannerHeight, Height + BannerHeight) : (0, Height);
        var plate = ui.Art(RecommendPopHolder.GetSprite(RecommendPopHolder.AssetTags.Pop, row), Width, height);
        var field = ui.Art(RecommendPopHolder.GetSprite(RecommendPopHolder.AssetTags.Button, row), ButtonWidth, ButtonHeight);
        var banner = isPictured ? MakeBanner(ui, row) : null;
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
        var limit = ui.Label(GetLimieText(ui.World, row), new TextStyle(28, 800), Tint.Gold, ButtonWidth, Align.Center);
        var close = ui.IconButton("close", size: 96);
        (close.seType, go.seType) = (ButtonExpansion.SeType.Close, ButtonExpansion.SeType.DesideL);
        var panel = ui.Node(
            "recommendation",
            Width,
            height,
            [
                plate,
                .. banner != null ? (Element[])[UiKit.TopLeft(banner, 20, 20)] : [],
                UiKit.TopLeft(title, 50, 28 + lift),
                UiKit.TopLeft(text, 50, 96 + lift),
                UiKit.At(limit, 1, 0, -ButtonWidth / 2 - 40, 146),
                UiKit.At(go, 1, 0, -ButtonWidth / 2 - 40, 76),
                UiKit.At(close, 1, 1, -64, -60),
            ]
        );
        // What is touched beside its buttons is not the list below.
        panel.Add(new TouchArea());
        panel.SetParent(screen.animationContller!.Owner);
        // Otherwise above the next things to do.
        if (screen.isRecommendPopAtTop)
            UiKit.At(panel, .5f, 1, 0, -Head - height / 2);
        else
            UiKit.At(panel, .5f, 0, 0, (screen.sceneType == SceneType.Home ? AboveBanners : Foot) + height / 2);
        var movements = ui.States(
            panel,
            ("in", Move.Slide(new(-1080, 0), default, ComeTime, Eases.OutCubic)),
            ("out", Move.Slide(default, new(1080, 0), ComeTime, Eases.InCubic)),
            ("close", Move.Scale(1, 1.06f, .08f, Eases.OutCubic).Then(Move.Scale(1.06f, 0, .18f, Eases.InCubic)))
        );
        var veil = panel.Add(new CanvasGroup { Alpha = 0 });
        var viewer = panel.Add(new RecommendPopViewer { movements = movements });
        viewer.Run(Come());
        close.onClick += viewer.OnClose;
        go.onClick += viewer.OnClick;
        return viewer;

        // The words wait for their pictures. If there are none, they appear without them.
        IEnumerator Come()
        {
            yield return Wait.Until(() => !plate.IsAwaited && !field.IsAwaited && banner?.IsAwaited != true);
            veil.Alpha = 1;
            movements.Play("in");
            yield return Wait.Seconds(ComeTime);
            viewer.IsOpen = true;
        }
    }

    private static ArtView MakeBanner(UiKit ui, recommend_notification.Data row)
    {
        var banner = ui.Art(Width - 40, BannerHeight - 10, 34);
        banner.Show(RecommendPopHolder.GetSprite(RecommendPopHolder.AssetTags.Banner, row));
        return banner;
    }

    /// <summary>How long that lasts to which the advice leads; nothing where the tables name no row.</summary>
    private static string GetLimieText(World world, recommend_notification.Data row)
    {
        var (master, id, place) = (Master, row.label_type_id, row.action_info);
        bool Leads(string tag) => place.Contains(tag, StringComparison.Ordinal);
        var end =
            id < 0 ? null
            : place == "GachaTop" ? master.gasha_series.GetData(id)?.end_date
            : Leads("StoryList_1") ? master.story_main.GetData(id)?.end_date
            : Leads("StoryList_2") ? master.story_event.GetData(id)?.event_display_end_date
            : Leads("SelectionStory_") ? master.story_event_group.GetData(id)?.end_date
            : null;
        if (end == null)
            return "";
        var rest = TimeFunction.GetUnixDateDateTime(end, true) - TimeFunction.NowDateTime;
        return GeneralFunction.MakeTimeSpanText(world, rest > TimeSpan.Zero ? rest : default, GeneralFunction.TimeSpanTextOption.Limit);
    }

    /// <summary>It flies on, or shrinks under the touch that follows it. A late press on it doesn't reach what lies below.</summary>
    internal IEnumerator Close()
    {
        using var rest = GeneralRoot.Instance.UIRay.ActiveScope();
        movements.Play(IsSelected ? "close" : "out");
        yield return Wait.Until(() => !movements.Exists() || !movements.animatorIsPlaying);
    }

    private void OnClose() => closeWaitTime = WaitTime;

    private void OnClick() => (IsSelected, closeWaitTime) = (true, WaitTime);

    /// <summary>The time stands still under a dialog, and while keys have chosen something here. Where nothing may be offered, the panel closes.</summary>
    protected override void OnUpdate()
    {
        if (!IsOpen || SceneRoot.Instance is { piledScene: not null } or { isOpenSceneNow: true })
            return;
        if (GeneralRoot.Instance.promotingPurchases is not { isPurchasesActiveScene: true, isTutorial: false })
            OnClose();
        else if (World.FindService<PointerInput>()?.IsChoosingIn(Owner) != true)
            closeWaitTime += World.Clock.Delta;
    }

    protected override void OnDisable() => OnClose();
}
