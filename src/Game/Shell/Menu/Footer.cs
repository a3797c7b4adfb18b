using Vortan.Game.Draws;

namespace Vortan.Game.Shell;

/// <summary>Five places that the player goes to all the time, below every menu.</summary>
public sealed partial class Footer : Component
{
    /// <summary>One key of the bar.</summary>
    public sealed record Key(string SceneTag, ButtonExpansion Button, Image Icon, Text Label, SceneObject? Mark);

    public required Key[] keys { get; init; }
    public required SceneObject newDrawMark { get; init; }

    /// <summary>The shop has something that the player has not looked at.</summary>
    public required SceneObject shopMark { get; init; }
    public required SceneObject menuBadge { get; init; }
    public required Text menuBadgeText { get; init; }

    /// <summary>A bonus runs somewhere.</summary>
    public required SceneObject eventBadge { get; init; }

    /// <summary>Another player invites this one to a battle.</summary>
    public required SceneObject FriendBadge { get; init; }
    public required CanvasGroup canvasGroup { get; init; }
    public required AnimationContller animator { get; init; }

    public bool IsShown { get; private set; }

    public BattleInvitations invitations { get; private set; }

    private static bool isBuff =>
        Enum.GetValues<BuffFunction.GameMode>()
            .Any(static mode => mode != BuffFunction.GameMode.FriendBattle && BuffFunction.GetBuffIds(mode).Count > 0);

    public void FooterActive(string sceneTag)
    {
        foreach (var key in keys)
        {
            var isHere = key.SceneTag == sceneTag;
            if (key.Mark != null)
                key.Mark.Active = isHere;
            if (key.Mark != null)
                key.Label.Color = isHere ? Ui.Style.Color(Look.Tint.Lime) : Ui.Style.Color(0xE7DFF5);
        }
        CheckMenuBadge();
        if (IsShown)
            return;
        IsShown = true;
        canvasGroup.Alpha = 1;
        canvasGroup.BlocksTouches = true;
        animator.Play("in");
    }

    public void Hide()
    {
        if (!IsShown)
            return;
        IsShown = false;
        canvasGroup.BlocksTouches = false;
        animator.Play("out");
        // Goes with the page that is covered, and doesn't slide away over the next one.
        if (GeneralRoot.Instance.UIFade.IsCovered)
            canvasGroup.Alpha = 0;
    }

    /// <param name="isArrival">The player comes from the title or a battle, not from another menu.</param>
    public void ToHome(bool isArrival)
    {
        if (IsShown)
            animator.Play(isArrival ? "home_in" : "toHome");
    }

    public void FromHome()
    {
        if (IsShown)
            animator.Play("fromHome");
    }

    /// <summary>Counts what waits for the player somewhere in the menu.</summary>
    public void CheckMenuBadge()
    {
        if (!UserDataRoot.IsExist)
            return;
        var notification = Player.Notification;
        var count =
            notification.PresentBadge
            + notification.NotificationStatus.MissionCount
            + notification.NotificationStatus.FriendCount
            + Player.Dispatch.doneSlotCount
            + Player.Training.DoneCount
            + (Player.Cargo.Home.HasNews ? 1 : 0);
        menuBadge.Active = count > 0;
        newDrawMark.Active = NewDraws.Exist;
        shopMark.Active = !Saved.rectangleBanner.IsSaleChecked;
        (FriendBadge.Active, eventBadge.Active) = (invitations.Exist, isBuff);
        menuBadgeText.Content = count > 99 ? "99+" : $"{count}";
    }

    private static IEnumerator Go(string sceneTag)
    {
        var root = SceneRoot.Instance;
        if (root.Screens.Tag(root.CurrentSceneTag) == sceneTag)
            yield break;
        yield return sceneTag == "FooterSubView" ? root.Ask<FooterSubView>() : root.Visit(sceneTag);
    }

    protected override void OnCreate()
    {
        canvasGroup.Alpha = 0;
        canvasGroup.BlocksTouches = false;
        menuBadge.Active = shopMark.Active = eventBadge.Active = FriendBadge.Active = false;
        foreach (var key in keys)
            key.Button.onClick += () => Run(Go(key.SceneTag));
        PlayerEvents.Current.On((FooterStale _) => CheckMenuBadge());
        PlayerEvents.Current.On(
            (BattleInvitations now) =>
            {
                invitations = now;
                CheckMenuBadge();
            }
        );
    }
}
