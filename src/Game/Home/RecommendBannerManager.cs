/*
 * Chooses which banners home shows and slides between them. Setting picks the mission and the best
 * recommended content, fills the two strips and decides whether they alternate. OnUpdate then
 * counts the time and swaps the strips, using the state that Setting left behind. A completed
 * mission triggers Setting again, so a strip never has to be updated piece by piece.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Items;
using Vortan.Game.Missions;

namespace Vortan.Game.Home;

/// <summary>
/// One place at home for three banners. While beginners' missions are open, the next of them stands there alone. After that, what is worth
/// playing and the next daily mission take turns.
/// </summary>
public sealed class RecommendBannerManager : Component
{
    public const float Width = 1032,
        Height = 104;
    private const float changeBannerSec = 5;

    private sealed record Strip(SceneObject Root, FrameIcon Icon, Text Title, Text Words, ButtonExpansion Button, AnimationContller Moves);

    private readonly RecommendContents recommendContents = new();
    private MissionInfoData? mission;
    /// <summary>
    /// isChangeBanners is true only when both strips have something to show. isDailyShown names the
    /// strip that is in view, and so also the lit dot.
    /// </summary>
    private bool isChangeBanners,
        isDailyShown;
    /// <summary>
    /// Seconds since the last swap, since the last Setting, or since the player last had a pointer
    /// on the banners.
    /// </summary>
    private float changeTime;

    private Strip recommendContentsBanner = null!,
        missionBanner = null!;
    public required DotPagenation dotPagenation { get; init; }

    /// <summary>The guide points at it.</summary>
    public SceneObject MissionBannerObj => missionBanner.Root;

    /// <summary>A beginners' mission is still open.</summary>
    public bool IsBeginner => mission is { mission_type: MissionType.Beginner };

    public static RecommendBannerManager Make(UiKit ui)
    {
        const float Shadow = 20;
        var dots = ui.Dots();
        var (recommended, missions) = (MakeStrip(ui), MakeStrip(ui));
        // Beside the page, a wide window shows the sky. No banner may fly or rest there.
        var window = ui.Node(
            "window",
            Width + 2 * Shadow,
            Height + 2 * Shadow,
            UiKit.TopLeft(recommended.Root, Shadow, Shadow),
            UiKit.TopLeft(missions.Root, Shadow, Shadow)
        );
        // Clips the strips as they slide. The window is 20 larger than a strip on each side, so
        // the mask spares the shadow, and its offset of -Shadow puts the strips back in line with
        // the area.
        window.Add(new RectMask());
        var area = ui.Node("recommended", Width, Height + 30, UiKit.TopLeft(window, -Shadow, -Shadow), UiKit.At(dots, .5f, 0, 0, 14));
        var manager = area.Add(
            new RecommendBannerManager
            {
                dotPagenation = dots,
                recommendContentsBanner = recommended,
                missionBanner = missions,
            }
        );
        recommended.Button.onClick += manager.OpenRecommendDialog;
        // The mission is looked up at the touch, so the button leads to the one that Setting chose
        // last.
        missions.Button.onClick += () => manager.Run(SceneRoot.Instance.MissionJump(manager.mission!.Mission));
        return manager;
    }

    private static Sprite Plate(bool isDaily) =>
        isDaily
            ? Surfaces.Slat("daily mission", (int)Height, (Tint.LimeHigh, Tint.Lime), shadow: .3f)
            : Surfaces.Slat("recommended", (int)Height, (0xFFF3B0, Tint.Gold), shadow: .3f);

    private static Strip MakeStrip(UiKit ui)
    {
        var (icon, title, words) = (
            ui.FrameIcon(88),
            ui.Label("", new TextStyle(26, 800), Tint.Soft, Width - 210),
            ui.Label("", new TextStyle(32, 800), Tint.Ink, Width - 210)
        );
        title.Overflow = words.Overflow = Overflow.Fit;
        var strip = ui.Surface(
            Plate(isDaily: false),
            Width,
            Height,
            UiKit.TopLeft(icon, 34, 8),
            UiKit.TopLeft(title, 140, 10),
            UiKit.TopLeft(words, 140, 46),
            UiKit.At(ui.Icon("next", 34, Tint.Ink, Tint.Ink), 1, .5f, -56)
        );
        // The whole strip is the button.
        icon.surface?.IsTouchTarget = false;
        icon.button!.raycastField!.IsTouchTarget = false;
        // The distance of 1080 clears the window, which is 1072 wide. A strip rests at 20, so it
        // comes in from 1100, and on leaving its right edge goes from 1052 to -28, beyond the mask
        // even with 20 of shadow.
        var moves = ui.States(
            strip.Owner,
            ("in", Move.Slide(new(1080, 0), default, .35f, Eases.OutCubic)),
            ("out", Move.Slide(default, new(-1080, 0), .35f, Eases.OutCubic))
        );
        return new(strip.Owner, icon, title, words, ui.Pressable(strip), moves);
    }

    public void Setting()
    {
        recommendContents.Setting();
        // A daily mission is considered only when no beginners' mission is open.
        mission = FindMission(MissionType.Beginner) ?? FindMission(MissionType.Daily);
        // With a beginners' mission best stays null, which also turns the alternation off and
        // makes the mission strip the one shown.
        var best = IsBeginner ? null : recommendContents.Best;
        (changeTime, isDailyShown, isChangeBanners) = (0, best == null, best != null && mission != null);
        // Pictures load only while they are switched on.
        recommendContentsBanner.Root.Active = missionBanner.Root.Active = true;
        if (best != null)
            Fill(
                recommendContentsBanner,
                Words.Of(World, Texts.Hom.WorthPlaying),
                best.GetHomeTitle(World),
                best.DisplayItem is { } item ? [item] : []
            );
        if (mission != null)
        {
            Fill(
                missionBanner,
                Words.Of(World, Kind.MISSION_SET_NAME, mission.Mission.mission_set_id),
                MissionFunction.GetMissionDetail(World, mission.Mission),
                mission.Rewards
            );
            // The strip is shared by both mission types, so its plate is chosen anew each time.
            missionBanner.Root.Get<Image>()!.Sprite = Plate(mission.mission_type == MissionType.Daily);
        }
        (recommendContentsBanner.Root.Active, missionBanner.Root.Active) = (best != null, mission != null && best == null);
        // Home is kept in memory, so the banner may have slid out on the last visit.
        (best != null ? recommendContentsBanner : missionBanner).Moves.Play("in");
        dotPagenation.Owner.Active = isChangeBanners;
        if (isChangeBanners)
            dotPagenation.Setup(0, 2);
    }

    /// <summary>Lists what is worth playing, if that is what the banners are about now.</summary>
    public void OpenRecommendDialog()
    {
        if (!IsBeginner && recommendContents.Best != null)
            Run(recommendContents.OnSelected(SceneRoot.Instance));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        PlayerEvents.Current.On(
            this,
            (MissionCompleted done) =>
            {
                // Only the mission on display matters here, and only while the banner is visible.
                if (mission?.MissionId == done.MissionId && Owner.ActiveInHierarchy)
                    Setting();
            }
        );
    }

    protected override void OnUpdate()
    {
        // A pointer on the banners holds the present strip and restarts the full five seconds, so
        // nothing slides away under the finger.
        changeTime = World.FindService<PointerInput>()?.IsChoosingIn(Owner) == true ? 0 : changeTime + World.Clock.Delta;
        if (!isChangeBanners || changeTime <= changeBannerSec)
            return;
        changeTime = 0;
        isDailyShown = !isDailyShown;
        // After the first five seconds isDailyShown turns from false to true: the recommended
        // strip leaves, the mission strip comes and dot 1 lights up. The next swap reverses this.
        var (leaving, coming) = isDailyShown ? (recommendContentsBanner, missionBanner) : (missionBanner, recommendContentsBanner);
        // The coming strip may still be switched off by Setting. The leaving one stays active,
        // because it has to play its way out and then rests outside the mask.
        coming.Root.Active = true;
        leaving.Moves.Play("out");
        coming.Moves.Play("in");
        dotPagenation.Setup(isDailyShown ? 1 : 0, 2);
    }

    /// <summary>
    /// The open mission with the lowest sort id, or null when none is open, since MinBy gives null
    /// for an empty sequence of objects.
    /// </summary>
    private static MissionInfoData? FindMission(MissionType type) =>
        MissionManager
            .Instance.MissionInfoList.Where(mission => !mission.is_complete && mission.mission_type == type)
            .MinBy(static mission => mission.Mission.mission_sort_id);

    private static void Fill(Strip strip, string title, string words, IReadOnlyList<ItemParamData> rewards)
    {
        (strip.Title.Content, strip.Words.Content) = (title, words);
        // A strip has room for one reward, so only the first is shown. Without rewards the icon is
        // hidden.
        strip.Icon.Owner.Active = rewards.Count > 0;
        if (rewards is [var first, ..])
            strip.Icon.ShowItem(first.ItemType, first.ItemId);
    }
}
