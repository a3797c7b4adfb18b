/*
 * Shows two rank badges with an arrow between them and animates the one that stands for the
 * present rank. Show stores the comparison, paints both badges and starts the beat of their
 * letters. Play, Enter and Skip then work through Entrance, which picks the animation by whether
 * the second badge is visible, so they depend on the latest Show. Each badge has two controllers
 * on different nodes, the letters for the beat and the badge for the drop, so the two scales don't
 * overwrite each other.
 */
using Vortan.Data.Rules;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Equipment;

/// <summary>
/// The quality of a piece before and after, as badges with an arrow between them:
/// <c>change.Show(before, after); yield return change.Play();</c>
/// </summary>
public sealed class RankChange : Component
{
    public required Image beforeRankIcon { get; init; }
    public required Text beforeText { get; init; }
    public required Image arrowObj { get; init; }
    public required Image afterRankIcon { get; init; }
    public required Text afterText { get; init; }
    public required AnimationContller beforeRankAnimation { get; init; }
    public required AnimationContller afterRankAnimation { get; init; }
    public required AnimationContller inBeforeRankAnimation { get; init; }
    public required AnimationContller inAfterRankAnimation { get; init; }
    /// <summary>
    /// Show paints the badges anew with this, so it has to equal the size they were built with.
    /// </summary>
    public required int size { get; init; }

    /// <summary>
    /// True only for a strictly higher rank. Callers also read it to decide whether to celebrate.
    /// </summary>
    public bool IsRise { get; private set; }
    public bool IsPlaying => Entrance.animatorIsPlaying;

    /// <summary>Of the badge that the piece has now. Without a change there is only one.</summary>
    private AnimationContller Entrance => afterRankIcon.Owner.Active ? inAfterRankAnimation : inBeforeRankAnimation;
    /// <summary>
    /// The later rank of the last Show; Enter chooses the drop by it.
    /// </summary>
    private int now;

    public void Show(int before, int after)
    {
        (IsRise, now) = (after > before, after);
        (beforeRankIcon.Sprite, beforeText.Content) = (Badge(before, size), EquipWords.Rank(World, before));
        (afterRankIcon.Sprite, afterText.Content) = (Badge(after, size), EquipWords.Rank(World, after));
        // Equal ranks leave only the first badge. A lower rank still shows both with the arrow,
        // though Play stays silent then.
        arrowObj.Owner.Active = afterRankIcon.Owner.Active = after != before;
        Shine(beforeRankAnimation, before);
        Shine(afterRankAnimation, after);
    }

    /// <summary>
    /// The names returned here must match the states that the builder of the same name registers
    /// for the letters.
    /// </summary>
    private static void Shine(AnimationContller badge, int rank) =>
        badge.Play(
            (EquipRank)rank switch
            {
                >= EquipRank.RANK_Zplus => "rank_z+",
                EquipRank.RANK_Z => "rank_z",
                _ => "other",
            },
            isLoop: true
        );

    /// <summary>Shows a better badge as it comes.</summary>
    public IEnumerator Play()
    {
        // Without a rise there is neither sound nor drop. A caller that wants the drop regardless
        // of a rise uses Enter.
        if (!IsRise)
            yield break;
        World.Play(SystemCue.sys_result_pve_levelup);
        yield return Enter();
    }

    /// <summary>The badge drops into its place.</summary>
    public IEnumerator Enter() => Entrance.PlayToEnd(now >= (int)EquipRank.RANK_Zplus ? "rankup_in_z+" : "rankup_in");

    public void Skip() => Entrance.Skip();

    /// <summary>Each quality has its own metal.</summary>
    internal static Sprite Badge(int rank, int size)
    {
        // The arms are tried from the top, so a range takes only what those above have left:
        // RANK_S has its own colours although it is also above RANK_B. Rank 0 and whatever else
        // lies below RANK_D ends in the last arm.
        Blend2 color = rank switch
        {
            >= (int)EquipRank.RANK_Zplus => (0xFF9A7A, 0xD8265E),
            (int)EquipRank.RANK_Z => (0xFF8AD8, 0x7A5CFF),
            (int)EquipRank.RANK_S => (0xFFE27A, 0xF2A21B),
            >= (int)EquipRank.RANK_B => (0xD8E4F5, 0x8FA3C4),
            >= (int)EquipRank.RANK_D => (0xE5A877, 0xA8683D),
            _ => (0x9A8FB5, 0x6B5E87),
        };
        // The name holds the size and the top colour, so ranks with the same colours ask for the
        // same picture. A new pair of colours needs a top colour of its own to be told apart.
        return Surfaces.Paint(
            $"rank badge {size} {color.Top:X6}",
            size,
            size,
            default,
            4,
            (p, box) =>
            {
                using var shape = Shapes.Kite(box, size * .24f, size * .08f);
                p.Fill(shape, color);
                p.Edge(shape, 3, Tint.White, .8f, .3f);
            }
        );
    }
}

public static class RankChanges
{
    /// <param name="arrow">Lime can't be seen on paper.</param>
    public static RankChange RankChange(this UiKit ui, int size, uint arrow = Tint.Lime)
    {
        var words = new TextStyle(size * .5f, 900) { Lean = .12f };
        var (beforeText, afterText) = (
            ui.Label("", words, Tint.White, size, Align.Center),
            ui.Label("", words, Tint.White, size, Align.Center)
        );
        beforeText.Overflow = afterText.Overflow = Overflow.Fit;
        // Rank 0 only fills the place until Show sets the real sprites. The longer name is needed
        // because RankChange alone means the extension method here.
        var (before, after) = (
            ui.Surface(Equipment.RankChange.Badge(0, size), size, size, beforeText),
            ui.Surface(Equipment.RankChange.Badge(0, size), size, size, afterText)
        );
        var next = ui.Icon("next", (int)(size * .5f), arrow, arrow);
        var row = ui.Row(size * .12f, before, next, after);
        return row.Add(
            new RankChange
            {
                beforeRankIcon = before,
                beforeText = beforeText,
                arrowObj = next,
                afterRankIcon = after,
                afterText = afterText,
                beforeRankAnimation = Shine(ui, beforeText),
                afterRankAnimation = Shine(ui, afterText),
                inBeforeRankAnimation = Drop(ui, before),
                inAfterRankAnimation = Drop(ui, after),
                size = size,
            }
        );
    }

    /// <summary>The letters of the two best ranks beat.</summary>
    private static AnimationContller Shine(UiKit ui, Text rank)
    {
        // Beat(1, 1) goes from 1 to 1, so the letters of other ranks stand still, yet Shine has a
        // state to play for them too.
        return ui.States(rank.Owner, ("rank_z+", Beat(1.24f, .9f)), ("rank_z", Beat(1.14f, 1.6f)), ("other", Beat(1, 1)));

        // Half of the time goes up and half down: Beat(1.24f, .9f) grows for .45 seconds and
        // shrinks for .45, and ends where the repeat begins.
        static Move Beat(float scale, float seconds) => Move.Scale(1, scale, seconds / 2).Then(Move.Scale(scale, 1, seconds / 2)).Repeat();
    }

    private static AnimationContller Drop(UiKit ui, Image badge)
    {
        // Each part starts at the scale where the one before ended, .92, then 1, then 1.5, so
        // nothing leaps between them. The plain drop takes .28 + .16 seconds, and the second jump
        // adds .16 + .26.
        var drop = Move.Fade(0, 1, .12f).With(Move.Scale(2.4f, .92f, .28f, Eases.InCubic)).Then(Move.Scale(.92f, 1, .16f, Eases.OutBack));
        // The best rank lands with a second jump.
        var best = drop.Then(Move.Scale(1, 1.5f, .16f, Eases.OutCubic)).Then(Move.Scale(1.5f, 1, .26f, Eases.OutBack));
        return ui.States(badge.Owner, ("rankup_in", drop), ("rankup_in_z+", best));
    }
}
