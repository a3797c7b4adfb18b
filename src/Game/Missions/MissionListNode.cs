/*
 * Draws one row of a list that mixes two kinds of data: missions in progress and mission plans to
 * choose from. Make builds the parts for both kinds once and wires the three buttons. UpdateItem
 * then ties the node to an index, fetches the row through RowAt and switches on the parts that
 * suit its type. The buttons look the row up again when clicked, so they act on the index last
 * passed to UpdateItem.
 */
using Vortan.Game.Items;

namespace Vortan.Game.Missions;

/// <summary>A line of the list: what to do, how far it is done, what it brings, and the one thing that can be done about it now.</summary>
public sealed class MissionListNode : IconBase
{
    public const int Width = 1024, Height = 186;

    private int index;

    /// <summary>
    /// Must return a MissionInfoData or a missionplan_master.Data. UpdateItem picks the layout by
    /// testing for the first, and the click handlers cast to the type their button stands for.
    /// </summary>
    public required Func<int, object> RowAt { get; init; }
    public required Image field { get; init; }
    public required FrameIcon itemIcon { get; init; }
    public required Image voyageSign { get; init; }
    public required Text titleText { get; init; }
    public required Text detailText { get; init; }
    public required CommonGage progressGage { get; init; }
    public required Text progressText { get; init; }
    public required ButtonExpansion receiveButton { get; init; }
    public required ButtonExpansion jumpButton { get; init; }
    public required ButtonExpansion chooseButton { get; init; }

    public static MissionListNode Make(UiKit ui, Func<int, object> rowAt, Action<MissionInfoData> onReceive, Action<MissionInfoData> onJump, Action<missionplan_master.Data> onChoose)
    {
        const int Left = 196, ButtonWidth = 220;
        var (icon, sign) = (ui.FrameIcon(148), ui.Icon("map", 104, 0x7A4FD0, Tint.LimeLip));
        // The row has its own buttons, so the icon's touch area is turned off.
        icon.button!.raycastField!.IsTouchTarget = false;
        var (title, detail) = (ui.Label("", new TextStyle(34, 900), Tint.Text, 560, height: 84), ui.Label("", new TextStyle(27, 600), Tint.Soft, 560, height: 76));
        (title.Overflow, detail.Overflow) = (Overflow.Fit, Overflow.Wrap);
        var (gauge, count) = (ui.GaugeBar(400, 26, (Tint.LimeHigh, Tint.LimeLip)), ui.Label("", new TextStyle(28, 800), Tint.Text, 150));
        var (receive, jump, choose) = (ui.Button(Texts.Com.Collect, ButtonLook.Primary, ButtonWidth, 80), ui.Button(Texts.Hom.Go, ButtonLook.Night, ButtonWidth, 80), ui.Button(Texts.Hom.Choose, ButtonLook.Night, ButtonWidth, 80));
        // Parts of the two layouts share space: icon and sign are both centred on (96, 93), and
        // the detail text spans 98 to 174 down, over the gauge at 126. UpdateItem must therefore
        // never show both sets at once.
        var field = ui.Surface(Surfaces.ListCell(Surfaces.Cell.Normal), Width, Height, UiKit.TopLeft(icon, 22, 19), UiKit.TopLeft(sign, 44, 41), UiKit.TopLeft(title, Left, 20), UiKit.TopLeft(detail, Left, 98),
            UiKit.TopLeft(gauge, Left, 126), UiKit.TopLeft(count, Left + 416, 120));
        // All three buttons sit on the same spot, 1024 - 220 - 26 = 778 from the left, so just one
        // may be active at a time.
        foreach (var button in new[] { receive, jump, choose }) UiKit.TopLeft(button, Width - ButtonWidth - 26, 50).SetParent(field.Owner, keepWorld: false);
        var node = field.Owner.Add(new MissionListNode
        {
            RowAt = rowAt, field = field, itemIcon = icon, voyageSign = sign, titleText = title, detailText = detail, progressGage = gauge, progressText = count, receiveButton = receive, jumpButton = jump, chooseButton = choose,
        });
        // The handlers capture the node, not an index, and can only be attached once it exists.
        // The casts hold because UpdateItem shows each button only for its own kind of row.
        receive.onClick += () => onReceive((MissionInfoData)rowAt(node.index));
        jump.onClick += () => onJump((MissionInfoData)rowAt(node.index));
        choose.onClick += () => onChoose((missionplan_master.Data)rowAt(node.index));
        return node;
    }

    public override void UpdateItem(int count)
    {
        index = count;
        var row = RowAt(count);
        var mission = row as MissionInfoData;
        foreach (var part in new[] { itemIcon.Owner, progressGage.Owner, progressText.Owner }) part.Active = mission != null;
        voyageSign.Enabled = detailText.Enabled = mission == null;
        // A property pattern doesn't match null, so a plan turns both of these buttons off and
        // leaves the choose button.
        receiveButton.Owner.Active = mission is { is_complete: true };
        jumpButton.Owner.Active = mission is { is_complete: false };
        chooseButton.Owner.Active = mission == null;
        field.Sprite = Surfaces.ListCell(mission is { is_complete: true } ? Surfaces.Cell.Selected : Surfaces.Cell.Normal);
        if (mission != null)
        {
            titleText.Content = Words.Of(World, Kind.MISSION_DETAIL, mission.Mission.mission_detail_id);
            // Progress can run past the goal, so it is capped: 7 of 5 reads "5/5" and fills the
            // gauge. Need is at least 1, which keeps the division below from meeting zero; the
            // float cast keeps 2 of 5 at 0.4 instead of 0.
            var done = Math.Min(mission.Current, mission.Need);
            progressGage.Setup((float)done / mission.Need);
            progressText.Content = $"{done}/{mission.Need}";
            if (mission.Rewards.Count > 0) itemIcon.ShowItem(mission.Rewards[0]);
        }
        else if (row is missionplan_master.Data plan)
        {
            titleText.Content = Words.Of(World, Kind.MISSION_SET_NAME, plan.missionplan_name);
            detailText.Content = Words.Of(World, Texts.Hom.LastsDays, plan.missionplan_limittime);
        }
    }
}
