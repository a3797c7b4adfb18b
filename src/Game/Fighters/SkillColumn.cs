/*
 * Lays out descriptions of skills as rows of different heights. SkillColumn.Show makes the rows it
 * lacks, lets UniqueAbilityInfo.Setup fill each one, and places it below the one before. Setup has
 * to come before the placing, because it measures the text and sets the height from which the next
 * position follows. Rows stay for later calls, so Setup must overwrite whatever an earlier skill
 * left in them.
 */
using Vortan.Game.Battle;
using Vortan.Game.Growth;

namespace Vortan.Game.Fighters;

/// <summary>An ability or an art: its name, its kind, and what it does.</summary>
public sealed class UniqueAbilityInfo : Component
{
    /// <summary>
    /// Indent is where the texts begin beside a sign: its width of 78 and 18 of space. DetailTop
    /// and ReachTop count from the top of the row.
    /// </summary>
    private const int SignWidth = 78,
        SignHeight = 68,
        ExtraSize = 44,
        Indent = 96,
        Margin = 10,
        Between = 24,
        DetailTop = 46,
        ReachTop = 56;

    public required Text AbilityTitle { get; init; }
    public required Text AbilityName { get; init; }
    public required Text AbilityDetail { get; init; }
    public required Image Sign { get; init; }

    /// <summary>What a card does besides its blow, on the corner of its sign.</summary>
    public required Image Extra { get; init; }
    public required Image Reach { get; init; }

    public static UniqueAbilityInfo Make(UiKit ui, float width)
    {
        var (title, name, detail) = (
            ui.Label("", Style.Caption, 0x0E7A78, width, Align.Right),
            ui.Label("", new TextStyle(34, 800), Tint.Text, width),
            ui.Label("", new TextStyle(26, 600), Tint.Soft, width)
        );
        title.Overflow = name.Overflow = Overflow.Fit;
        // The description may take several lines; Setup measures how many fit the width and makes
        // the row high enough.
        detail.Overflow = Overflow.Wrap;
        var extra = ui.Node("extra", ExtraSize, ExtraSize).Add(new Image());
        var (sign, reach) = (
            ui.Node("sign", SignWidth, SignHeight, UiKit.At(extra, 1, 0, -12, 12)).Add(new Image()),
            ui.Node("reach", SkillList.ReachWidth, SkillList.ReachHeight).Add(new Image())
        );
        // The height of 1 only holds the place until Setup sets the real one.
        return ui.Node("skill", width, 1, sign, title, name, detail, reach)
            .Add(
                new UniqueAbilityInfo
                {
                    AbilityTitle = title,
                    AbilityName = name,
                    AbilityDetail = detail,
                    Sign = sign,
                    Extra = extra,
                    Reach = reach,
                }
            );
    }

    /// <summary>The row becomes as high as what it shows.</summary>
    /// <param name="isDublicateCategory">The kind is written once for several abilities of the same kind.</param>
    public void Setup(in SkillWords skill, bool isDublicateCategory = false)
    {
        (AbilityTitle.Content, AbilityName.Content, AbilityDetail.Content) = (
            isDublicateCategory ? "" : skill.Title,
            skill.Name,
            skill.Detail
        );
        AbilityName.Color = Style.Color(skill.IsLocked ? Tint.Soft : Tint.Text);
        (Sign.Enabled, Reach.Enabled) = (skill.Sign != null, skill.Reach != null);
        if (skill.Sign is var (icon, color))
            Sign.Sprite = Surfaces.Paint(
                $"skill {icon} {color.Top:X6}",
                SignWidth,
                SignHeight,
                default,
                4,
                (p, box) =>
                {
                    using var slat = Shapes.Slat(box, 8);
                    p.Fill(slat, color);
                    p.Icon(icon, box.MidX, box.MidY, 46, Tint.White, Tint.White);
                }
            );
        // Called for every skill, also one without an extra, since a reused row may still show the
        // mark of an earlier card.
        Extra.ShowAbility(skill.Extra);
        if (skill.Reach is { } reach)
            Reach.Sprite = SkillList.ReachOf(reach);

        var (row, detail, left) = (Owner.Rect, AbilityDetail.Owner.Rect, Sign.Enabled ? Indent : 0);
        // Name and kind share what the sign and the margins leave: in a row of 800 with a sign,
        // 800 - 96 - 10 - 24 = 670. This comes before the title is placed, which needs its width.
        UiKit.ShareLine(AbilityName, AbilityTitle, row.Width - left - Margin - Between);
        // The column for the reach stays free beside every skill with a sign, even if it has no
        // reach. A row of 800 leaves 800 - 96 - 108 = 596 for the text.
        detail.Width = row.Width - left - (Sign.Enabled ? SkillList.ReachWidth + Margin : 0);
        // The width has to be set first, because the height of wrapped text depends on it.
        detail.Height = AbilityDetail.PreferredHeight(detail.Width) + Margin;
        // The lower end of text or reach decides. A detail height of 40 ends at 86, but a reach
        // ends at 56 + 60 = 116, so the row is 116 high with one and 86 without.
        row.Height = Math.Max(DetailTop + detail.Height, Reach.Enabled ? ReachTop + SkillList.ReachHeight : 0);
        UiKit.TopLeft(Sign, 0, 4);
        UiKit.TopLeft(AbilityName, left, 0);
        UiKit.TopLeft(AbilityTitle, row.Width - Margin - AbilityTitle.Owner.Rect.Width, 6);
        UiKit.TopLeft(AbilityDetail, left, DetailTop);
        UiKit.TopLeft(Reach, row.Width - SkillList.ReachWidth - Margin, ReachTop);
    }
}

/// <summary>Abilities and arts below each other. It is as high as what it shows.</summary>
public sealed class SkillColumn : Component
{
    private const float Gap = 26;

    /// <summary>
    /// Grows to the longest list shown so far; surplus rows are hidden and not removed.
    /// </summary>
    private readonly List<UniqueAbilityInfo> rows = [];

    /// <summary>
    /// Makes one more row when a list is longer than those before. It keeps the width given to
    /// Make.
    /// </summary>
    public required Func<UniqueAbilityInfo> make { get; init; }
    public bool HasAny { get; private set; }

    public static SkillColumn Make(UiKit ui, float width) =>
        ui.Node("skills", width, 1).Add(new SkillColumn { make = () => UniqueAbilityInfo.Make(ui, width) });

    /// <param name="writesKindOnce">Of several with the same title, only the first one shows it.</param>
    public void Show(IReadOnlyList<SkillWords> skills, bool writesKindOnce = true)
    {
        while (rows.Count < skills.Count)
        {
            rows.Add(make());
            rows[^1].Owner.SetParent(Owner);
        }
        var y = 0f;
        foreach (var (i, row) in rows.Index())
        {
            row.Owner.Active = i < skills.Count;
            if (i >= skills.Count)
                continue;
            // Only the skill directly before is compared, so equal titles must be neighbours: with
            // A, A, B, A only the second row stays without its title.
            row.Setup(skills[i], isDublicateCategory: writesKindOnce && i > 0 && skills[i - 1].Title == skills[i].Title);
            UiKit.TopLeft(row, 0, y);
            y += row.Owner.Rect.Height + Gap;
        }
        // Each row adds at least its gap, so y is 0 only for an empty list, and then the column
        // hides itself.
        Owner.Active = HasAny = y > 0;
        // Takes off the gap after the last row: heights of 100 and 60 give y = 212 and a column of
        // 186. The lower limit of 1 keeps an empty column from a negative height.
        Owner.Rect.Height = Math.Max(1, y - Gap);
    }
}
