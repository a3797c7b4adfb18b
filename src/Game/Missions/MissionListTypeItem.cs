/*
 * Shows a group of missions as a wide picture that can be pressed, with texts, a badge and up to
 * two prizes on it. Build creates the parts, hands them to the cell and binds the cell to its
 * pressable surface. UpdateItem passes the index to the base class, asks GroupAt for the group and
 * refills the parts from it. A group needs at least one mission, since the picture comes from the
 * first.
 */
using Vortan.Assets.Holders;
using Vortan.Game.Items;
using Vortan.Game.Stories;

namespace Vortan.Game.Missions;

/// <summary>An event with missions, as a wide picture: how long it lasts, how many rewards can be collected, and its best items.</summary>
public sealed class MissionListTypeItem : IconSelectableBase
{
    private const float Width = 1024,
        Height = 210;
    private const int PrizeSize = 112;

    /// <summary>
    /// Pairs an icon with the check mark laid over its centre, so that UpdateItem can set both in
    /// one step.
    /// </summary>
    private sealed record Prize(FrameIcon Icon, Image Taken);

    public required ArtView creativeImage { get; init; }
    public required Text missionTitleText { get; init; }
    public required Text restDayView { get; init; }
    public required Badge clearBadge { get; init; }
    public required Image lockSign { get; init; }

    /// <summary>Has or had a price.</summary>
    public required Image limitedLabelObject { get; init; }
    /// <summary>
    /// Build fills this with two entries, and that length limits how many prizes a cell can show.
    /// </summary>
    private Prize[] Prizes { get; init; } = [];
    /// <summary>
    /// C# doesn't allow a required member to be less visible than its type, so the compiler won't
    /// insist on this one: whoever creates a cell must set it, as Build does.
    /// </summary>
    private Func<int, MissionGroup> GroupAt { get; init; } = null!;

    public static MissionListTypeItem Build(UiKit ui, Func<int, MissionGroup> groupAt)
    {
        var picture = ui.Art(Width, Height, 40);
        var shade = ui.Picture(Tiles.PictureShade((int)Width, (int)Height));
        var (title, rest) = (
            ui.Label("", new TextStyle(44, 900) { Lean = .14f, Outline = 3 }, Tint.White, 430),
            ui.Label("", new TextStyle(28, 800) { Outline = 2 }, Tint.Gold, 430)
        );
        title.Overflow = Overflow.Fit;
        var prizes = Enumerable
            .Range(0, 2)
            .Select(_ =>
            {
                var icon = ui.FrameIcon(PrizeSize);
                // The whole cell is pressable, so the icon gives up its own touch area.
                icon.button!.raycastField!.IsTouchTarget = false;
                var taken = UiKit.At(ui.Icon("check", 64, Tint.Lime, Tint.Ink), .5f, .5f);
                taken.Owner.SetParent(icon.Owner);
                return new Prize(icon, taken);
            })
            .ToArray();
        var sign = ui.Icon("lock", 72, Tint.Mist, Tint.Night800);
        var special = ui.Tag(Texts.Mis.SpecialSet, (Tint.GoldHigh, Tint.Gold), height: 44);
        // Prizes are placed from the middle of the right edge and run leftwards by icon size plus
        // a gap of 14: the first at -400, the second at -526.
        var field = ui.Surface(
            Surfaces.ListCell(Surfaces.Cell.Normal),
            Width,
            Height,
            [
                picture,
                shade,
                UiKit.TopLeft(title, 36, 92),
                UiKit.TopLeft(rest, 36, 150),
                UiKit.TopLeft(sign, 36, 16),
                UiKit.TopLeft(special, 120, 30),
                .. prizes.Select(static (prize, i) => (Element)UiKit.At(prize.Icon, 1, .5f, -400 - i * (PrizeSize + 14), -34)),
            ]
        );
        var cell = field.Owner.Add(
            new MissionListTypeItem
            {
                creativeImage = picture,
                missionTitleText = title,
                restDayView = rest,
                clearBadge = ui.CountBadge(field.Owner),
                lockSign = sign,
                limitedLabelObject = special,
                Prizes = prizes,
                GroupAt = groupAt,
            }
        );
        // Comes last because Bind is called on the finished cell, which exists only after Add.
        cell.Bind(ui.Pressable(field));
        return cell;
    }

    public override void UpdateItem(int count)
    {
        base.UpdateItem(count);
        var group = GroupAt(count);
        creativeImage.Show(MissionHolder.GetListData(group.Missions[0].Mission));
        missionTitleText.Content = group.GetName(World);
        restDayView.Content = StoryWords.RestOf(World, group.End);
        clearBadge.SetNumber(group.Complete);
        lockSign.Enabled = group.IsLocked;
        // One mission with a price or an unlock condition is enough to mark the whole group.
        limitedLabelObject.Owner.Active = group.Missions.Any(static mission => mission.IsSpecial);
        // Walks the cell's icons, not the group's prizes. With one prize, the second icon is
        // hidden and skipped before group.Prizes[1] would be out of range; a third prize is never
        // shown.
        foreach (var (i, (icon, taken)) in Prizes.Index())
        {
            icon.Owner.Active = i < group.Prizes.Count;
            if (i >= group.Prizes.Count)
                continue;
            icon.ShowItem(group.Prizes[i].Item);
            // Set in both directions on each update, so a cell that showed a taken prize loses the
            // pale look and the mark when its next group's prize is still open.
            icon.Pale(group.Prizes[i].IsTaken);
            taken.Enabled = group.Prizes[i].IsTaken;
        }
    }
}
