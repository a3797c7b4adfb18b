/*
 * Builds and drives a strip that shows a reward track: its level, note and rest in words, a gauge,
 * and up to two reward frames. Make lays the parts out, Show writes a track into them at once, and
 * Rise moves the gauge first and then ends in Show. They share the field shown, the track
 * displayed last, against which Rise measures the gain. So a first Show has to come before Rise
 * can animate anything.
 */
using Vortan.Engine.Input;
using Vortan.Game.Items;

namespace Vortan.Game.Missions;

/// <summary>The progress to the next level with its reward. A press lists the rewards of the levels.</summary>
public sealed class LevelStrip : Component
{
    private const float FillTime = 1;
    private const int RewardSize = 92,
        RewardPlace = -136,
        Side = 30,
        IconSize = 80;

    /// <summary>
    /// Null until the first Show. Rise takes its starting level and points from here.
    /// </summary>
    private RewardTrack? shown;

    /// <summary>The picture of a plan. The words move aside for it.</summary>
    public required ArtView icon { get; init; }
    public required Text level { get; init; }
    public required Text note { get; init; }
    public required Text rest { get; init; }
    public required CommonGage gauge { get; init; }
    public required FrameIcon reward { get; init; }

    /// <summary>The reward of the premium course.</summary>
    public required FrameIcon premium { get; init; }
    public required ButtonExpansion button { get; init; }

    public static LevelStrip Make(UiKit ui, float width)
    {
        const int Height = 138,
            SecondLine = 58;
        var icon = ui.Art(IconSize, IconSize);
        var level = ui.Label("", new TextStyle(38, 900), width: width - 450);
        var note = ui.Label("", new TextStyle(26, 700), Tint.Mist, 230);
        var rest = ui.Label("", new TextStyle(26, 700), Tint.Mist, 260, Align.Right);
        var (reward, premium) = (ui.FrameIcon(RewardSize), ui.FrameIcon(RewardSize));
        // The frames bring buttons of their own. With their touch fields off, a press on a reward
        // is left to the button of the whole strip.
        foreach (var picture in new[] { reward, premium })
            picture.button!.raycastField!.IsTouchTarget = false;
        var gauge = ui.GaugeBar(width - 340, 22, (Tint.LimeHigh, Tint.Lime));
        level.Overflow = note.Overflow = rest.Overflow = Overflow.Fit;
        var field = ui.Surface(
            Surfaces.Glass(),
            width,
            Height,
            UiKit.TopLeft(icon, Side, 12),
            UiKit.TopLeft(level, Side, 10),
            UiKit.TopLeft(note, Side + IconSize + 12, SecondLine),
            UiKit.TopLeft(rest, width - 570, SecondLine),
            UiKit.TopLeft(gauge, 30, 102),
            UiKit.At(reward, 1, .5f, RewardPlace),
            UiKit.At(premium, 1, .5f, RewardPlace),
            UiKit.At(ui.Icon("next", 44), 1, .5f, -52)
        );
        return field.Owner.Add(
            new LevelStrip
            {
                icon = icon,
                level = level,
                note = note,
                rest = rest,
                gauge = gauge,
                reward = reward,
                premium = premium,
                button = ui.Pressable(field),
            }
        );
    }

    /// <summary>Fills the gauge up to the present progress, or once for each new level. A touch skips it.</summary>
    public IEnumerator Rise(RewardTrack track)
    {
        // An inactive owner, no earlier track, or points that are equal or lower leave nothing to
        // animate, so the new state is written directly.
        if (!Owner.ActiveInHierarchy || shown is not { } before || before.Points >= track.Points)
        {
            Show(track);
            yield break;
        }
        var (filling, input) = (Run(Fill()), InputQueue.Of(World));
        using (GeneralRoot.Instance.UIRay.ActiveScope())
            while (!filling.IsDone && !input.Touches.Any(static touch => touch.Phase == TouchPhase.Ended))
                yield return null;
        // When a touch ended the wait, the fill is still running and would go on moving the gauge
        // over the final state.
        Stop(filling);
        Show(track);
        // Show leaves the gauge alone if this same track was already shown while the fill ran, so
        // the end value is set here in either case.
        gauge.Setup(track.Share);

        IEnumerator Fill()
        {
            // The next level comes from Steps, not from adding one. From level 3 to 6 with steps
            // at 4 and 6, the gauge fills twice and the name changes to 4, then 6. First throws if
            // no step lies above the level reached so far.
            for (var reached = before.Reached; reached < track.Reached; )
            {
                yield return gauge.UpdateGage(1, FillTime);
                reached = track.Steps.First(step => step.Level > reached).Level;
                level.Content = track.NameAt(reached);
                gauge.Setup(0);
            }
            // Without a new level the gauge runs straight to its share. After a new level it rests
            // at 0 until Rise sets the share.
            if (before.Reached >= track.Reached)
                yield return gauge.UpdateGage(track.Share, FillTime);
        }
    }

    public void Show(RewardTrack track)
    {
        // Nothing restarts a gauge that is moving.
        if ((shown?.Name, shown?.Points) != (track.Name, track.Points))
            gauge.Setup(track.Share);
        // Stored only after the comparison above, which needs the earlier track.
        shown = track;
        icon.Owner.Active = track.Icon != null;
        if (track.Icon is { } picture)
            icon.Show(picture);
        // With a picture the level starts at 30 + 80 + 12 = 122, otherwise at 30.
        UiKit.TopLeft(level, track.Icon == null ? Side : Side + IconSize + 12, 10);
        level.Content = track.Name;
        note.Content = track.Note;
        rest.Content = track.RestIn(World);
        var step = track.Shown;
        Show(reward, step?.Reward, isOwn: true);
        Show(premium, step?.Better, track.IsFirstClass == true);
        premium.look = track.IsFirstClass == true ? Surfaces.Cell.Normal : Surfaces.Cell.Locked;
        // Both frames are built on the same spot. A visible premium frame pushes the reward left
        // by 92 + 8, from -136 to -236, so this must follow the call that switches the premium
        // frame on or off.
        reward.Owner.Rect.AnchoredPosition = new(RewardPlace - (premium.Owner.Active ? RewardSize + 8 : 0), 0);

        // Counts would be too small to read here.
        void Show(FrameIcon icon, ItemParamData? item, bool isOwn)
        {
            icon.Owner.Active = item != null;
            if (item == null)
                return;
            icon.ShowItem(item.ItemType, item.ItemId);
            // Only the own reward gets words: the reached text when no next step is left, or the
            // level when the step shown lies beyond the next one. The step can't be null here,
            // because the item came from it.
            icon.Pale(track.Next == null)
                .Label(
                    !isOwn ? ""
                    : track.Next == null ? Words.Of(World, Texts.Mis.Reached)
                    : step!.Level > track.Next.Level ? Words.Of(World, Texts.Com.Lv, step.Level)
                    : ""
                );
        }
    }
}
