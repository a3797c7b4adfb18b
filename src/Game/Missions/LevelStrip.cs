using Vortan.Engine.Animation;
using Vortan.Game.Items;

namespace Vortan.Game.Missions;

/// <summary>How far the player is on the way to the next level, and the next great reward on it. A press shows what all levels bring.</summary>
public sealed class LevelStrip : Component
{
    private const float FillTime = .4f;

    private RewardTrack? shown;

    public required Text level { get; init; }
    public required Text note { get; init; }
    public required Text rest { get; init; }
    public required CommonGage gauge { get; init; }
    public required FrameIcon reward { get; init; }
    public required ButtonExpansion button { get; init; }

    public static LevelStrip Make(UiKit ui, float width)
    {
        const int Height = 108;
        var level = ui.Label("", new TextStyle(38, 900), width: 300);
        var note = ui.Label("", new TextStyle(26, 700), Tint.Mist, 200);
        var rest = ui.Label("", new TextStyle(26, 700), Tint.Mist, 300, Align.Right);
        var reward = ui.FrameIcon(92);
        var gauge = ui.GaugeBar(width - 240, 22, (Tint.LimeHigh, Tint.Lime));
        level.Overflow = Overflow.Fit;
        var field = ui.Surface(
            Surfaces.Glass(),
            width,
            Height,
            UiKit.TopLeft(level, 30, 12),
            UiKit.TopLeft(note, 345, 22),
            UiKit.TopLeft(rest, width - 510, 22),
            UiKit.TopLeft(gauge, 30, 70),
            UiKit.At(reward, 1, .5f, -136),
            UiKit.At(ui.Icon("next", 44), 1, .5f, -52)
        );
        return field.Owner.Add(
            new LevelStrip
            {
                level = level,
                note = note,
                rest = rest,
                gauge = gauge,
                reward = reward,
                button = ui.Pressable(field),
            }
        );
    }

    /// <summary>Fills up to what the player has by now. A new level begins with an empty bar.</summary>
    public IEnumerator Rise(RewardTrack track)
    {
        var from = gauge.GageValue;
        if (Owner.ActiveInHierarchy && track.Reached > shown?.Reached)
        {
            yield return gauge.UpdateGage(1, FillTime);
            from = 0;
        }
        Show(track);
        if (!Owner.ActiveInHierarchy)
            yield break;
        gauge.Setup(from);
        yield return gauge.UpdateGage(track.Share, FillTime, ease: Eases.OutCubic);
    }

    public void Show(RewardTrack track)
    {
        // What fills at this moment goes on.
        if ((shown?.Name, shown?.Points) != (track.Name, track.Points))
            gauge.Setup(track.Share);
        shown = track;
        level.Content = track.Name;
        note.Content = track.Note;
        rest.Content = track.Next is { } next ? Words.Of(World, track.WayToGo, next.Need - track.Points) : "";
        reward.Owner.Active = track.Next != null;
        if (track.Next is { } step)
            // How many would be too small to read there.
            reward.ShowItem(step.Reward.ItemType, step.Reward.ItemId);
    }
}
