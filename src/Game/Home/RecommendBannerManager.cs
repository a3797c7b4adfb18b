using Vortan.Game.Menus;
using Vortan.Game.Missions;
using Plan = Vortan.Data.Player.UserData.MissionPlanData.ePlanStatus;

namespace Vortan.Game.Home;

/// <summary>
/// What waits for the player without being in his way, on one strip at home. What helps him at once stands there until it is done. Else each
/// visit brings the next thing: what is announced, a voyage to choose, the next mission, what is worth playing. Whoever is new in the harbour
/// is there on every other visit until the player has met him. Its words never change under a finger.
/// </summary>
public sealed class RecommendBannerManager : Component
{
    public const float Width = 1032,
        Height = 62;

    private sealed record Banner(string Icon, string Words, Func<IEnumerator> Open);

    private readonly RecommendContents recommendContentsBanner = new();
    private Banner? shown;

    /// <summary>The last of those that take turns.</summary>
    private string said = "";

    public required Text words { get; init; }
    public required Image sign { get; init; }
    public required ButtonExpansion button { get; init; }

    public static RecommendBannerManager Make(UiKit ui)
    {
        var (words, sign) = (ui.Label("", new TextStyle(29, 800), Tint.Ink, Width - 210), ui.Icon("star", 42, Tint.Ink, Tint.Ink));
        words.Overflow = Overflow.Fit;
        var strip = ui.Surface(
            Surfaces.Slat("recommended", (int)Height, (0xFFF3B0, Tint.Gold), shadow: .3f),
            Width,
            Height,
            UiKit.At(sign, 0, .5f, 52),
            UiKit.At(words, .5f, .5f, -16),
            UiKit.At(ui.Icon("next", 34, Tint.Ink, Tint.Ink), 1, .5f, -56)
        );
        return strip.Owner.Add(
            new RecommendBannerManager
            {
                words = words,
                sign = sign,
                button = ui.Pressable(strip),
            }
        );
    }

    /// <summary>Finds out anew what waits, and goes on behind what was shown before.</summary>
    public void Setting(SceneRoot root)
    {
        recommendContentsBanner.Setting();
        if (FindGuest(root) is { } guest && shown?.Words != guest.Words)
            shown = guest;
        else
        {
            List<Banner> waiting = NextStep.Find(root) is { } step ? [new(step.Icon, step.Line, Once(step.Open))] : [.. Find(root)];
            shown = waiting.Count == 0 ? null : waiting[(waiting.FindIndex(banner => banner.Words == said) + 1) % waiting.Count];
            said = shown?.Words ?? "";
        }
        Owner.Active = shown != null;
        if (shown != null)
            (words.Content, sign.Sprite) = (shown.Words, Surfaces.Icon(shown.Icon, 42, Tint.Ink, Tint.Ink));
    }

    public IEnumerator OnSelected() => shown!.Open();

    private Banner? FindGuest(SceneRoot root) =>
        SceneRoot.NextIntroduction is { } guest
            ? new(
                "film",
                Words.Of(World, Texts.Hom.Meet, Words.Of(World, Kind.CHARACTER_NAME, guest.preview1_player_chara_id)),
                Once(() => root.ChangeToIntroductions())
            )
            : null;

    private IEnumerable<Banner> Find(SceneRoot root)
    {
        // What the pictures below announce is said once.
        var pictured = UserDataRoot
            .Instance.UserData.Notification.EventBannerList.Select(static banner => banner.ActionInfo.ToString())
            .ToHashSet();
        if (Voyage.IsChoiceDue && !pictured.Contains(Voyage.Place))
            yield return new(
                "kite",
                Words.Of(World, Texts.Mis.NewVoyage),
                () => root.Ask<MissionPlanSelectDialog>(static dialog => dialog.Setting(null))
            );
        if (RewardTrack.Voyage(World) is { Next: { } step } voyage && UserDataRoot.Instance.UserData.MissionPlan.planStatus >= Plan.SELECT)
            yield return new(
                "kite",
                $"{voyage.Name}  {Words.Of(World, Texts.Mis.MilesToGo, step.Need - voyage.Points)}",
                Once(() => root.Open<MissionList>(static list => list.Setting(MissionType.MissionPlan)))
            );
        if (MissionManager.Instance.NextMissions.FirstOrDefault() is { } mission)
            yield return new("mission", MissionFunction.GetMissionDetail(World, mission.Mission), () => root.MissionJump(mission.Mission));
        // The next announcement follows when this one has been read.
        if (SceneRoot.DueBanners.FirstOrDefault(row => !pictured.Contains(row.action_info)) is { } row)
            yield return new("info", Words.Of(World, Kind.BANNER_DETAIL, row.banner_detail_id), () => root.OpenRectangleBannerProc(row));
        if (Home.IsToldOfMovies && MovieList.Advertised.FirstOrDefault() is { } movie)
            yield return new("play", Words.Of(World, Texts.Hom.FilmToSee), () => MovieList.PlayAdvertised(root, movie));
        if (recommendContentsBanner.Best is { } best && !pictured.Contains(best.Place))
            yield return new("star", best.GetTitle(World), () => recommendContentsBanner.OnSelected(root));
    }

    private static Func<IEnumerator> Once(Action change)
    {
        return Steps;
        IEnumerator Steps()
        {
            change();
            yield break;
        }
    }
}
