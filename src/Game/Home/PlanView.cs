/*
 * Builds a card for the home page and fills it from the voyage's reward track. Make creates the
 * widgets once and wires the touch, while Setup reads the player's present state and has to run
 * again whenever that state changes. Below the status SELECT the whole card is hidden and nothing
 * else is updated.
 */
using Vortan.Game.Items;
using Vortan.Game.Missions;
using Plan = Vortan.Data.Player.UserData.MissionPlanData.ePlanStatus;

namespace Vortan.Game.Home;

/// <summary>The chosen mission plan at home: its level, how far the next one is, and what that brings. A touch opens the plan.</summary>
public sealed class PlanView : Component
{
    public const float Width = 364,
        Height = 200;

    public required Text level { get; init; }
    public required Image gauge { get; init; }
    public required Text restPoint { get; init; }
    public required FrameIcon reward { get; init; }

    public static PlanView Make(UiKit ui)
    {
        var (level, rest, icon) = (
            ui.Label("", new TextStyle(28, 800), Tint.Text, Width - 48),
            ui.Label("", new TextStyle(26, 700), Tint.Soft, Width - 172),
            ui.FrameIcon(104)
        );
        level.Overflow = rest.Overflow = Overflow.Fit;
        var (bar, fill, lost) = ui.Gauge(Width - 172, 22, (Tint.LimeHigh, Tint.Lime));
        lost.Enabled = false;
        var card = ui.Surface(
            Surfaces.Paper(34),
            Width,
            Height,
            UiKit.TopLeft(level, 24, 16),
            UiKit.TopLeft(icon, 20, 72),
            UiKit.TopLeft(bar, 144, 92),
            UiKit.TopLeft(rest, 144, 126)
        );
        // Neither the icon's surface nor its button takes touches, so a touch on the reward
        // reaches the card and opens the list.
        icon.surface?.IsTouchTarget = false;
        icon.button!.raycastField!.IsTouchTarget = false;
        ui.Pressable(card).onClick += static () =>
            SceneRoot.Instance.Open<MissionList>(static list => list.Setting(MissionType.MissionPlan));
        return card.Owner.Add(
            new PlanView
            {
                level = level,
                gauge = fill,
                restPoint = rest,
                reward = icon,
            }
        );
    }

    public void Setup()
    {
        Owner.Active = Player.MissionPlan.planStatus >= Plan.SELECT;
        if (!Owner.Active)
            return;
        var track = RewardTrack.Voyage(World);
        (level.Content, gauge.FillAmount) = (track.Name, track.Share);
        restPoint.Content = track.RestIn(World);
        // First class sees the better reward, or the plain one where no better one exists. An
        // unknown class (null) counts as not first class.
        var item = track.IsFirstClass == true ? track.Shown?.Better ?? track.Shown?.Reward : track.Shown?.Reward;
        reward.Owner.Active = item != null;
        if (item == null)
            return;
        reward.ShowItem(item);
        // Without a next step the reward turns pale and is labelled as reached. Otherwise the
        // label is emptied, which removes the text of an earlier Setup.
        reward.Pale(track.Next == null).Label(track.Next == null ? Words.Of(World, Texts.Mis.Reached) : "");
    }
}
