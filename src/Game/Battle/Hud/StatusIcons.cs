/*
 * Keeps a row of up to six icons in step with the status list of the team's active fighter. Build
 * creates the cells once, switched off. OnUpdate compares the list with a copy of what it last
 * drew and, if they differ, fills the cells from the front and switches off those left over.
 */
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>The effects on the fighter in the ring, the newest first. Those that last for a number of uses show how many are left.</summary>
public sealed class StatusIcons : Component
{
    private const int Most = 6;
    private const float Size = 56,
        Step = 66;

    private readonly TeamManager team;
    private readonly (SceneObject Root, Image Sign, Text Count, Animator Pop)[] cells = new (SceneObject, Image, Text, Animator)[Most];
    /// <summary>
    /// A copy of the entries, not the fighter's own list, so that changes made within that list are
    /// noticed.
    /// </summary>
    private readonly List<SStatusIcon> shown = [];

    private StatusIcons(TeamManager team) => this.team = team;

    /// <param name="isRight">The row begins on the right.</param>
    public static SceneObject Build(UiKit ui, TeamManager team, float width, bool isRight)
    {
        var root = ui.Node("status icons", width, Size + 16);
        var all = root.Add(new StatusIcons(team));
        for (var i = 0; i < Most; i++)
        {
            var sign = ui.Picture(BattleLooks.Status(default)!, Size, Size);
            var count = ui.Label("", new TextStyle(26, 900) { Outline = 5 }, width: Size + 10, align: Align.Center);
            var cell = ui.Node("status icon", Size, Size, UiKit.At(sign, .5f, .5f), UiKit.At(count, .5f, 0, 0, 2));
            // Counted from the right, a row 400 wide has its first cells at 344 and 278; from the
            // left they are at 0 and 66.
            UiKit.TopLeft(cell, isRight ? width - Size - i * Step : i * Step, 0).SetParent(root);
            cell.Active = false;
            var pop = cell.Add(new Animator());
            pop.AddState("in", Move.Scale(0, 1, .24f, Eases.OutBack));
            all.cells[i] = (cell, sign, count, pop);
        }
        return root;
    }

    protected override void OnUpdate()
    {
        var icons = team.status.activeCharaVarStatusRef.statusIcons;
        if (!HasChanged(icons))
            return;
        shown.Clear();
        shown.AddRange(icons);
        var place = 0;
        // An icon without a picture takes no cell, so the row has no gaps. Once six cells are
        // filled, the remaining icons are passed over.
        foreach (var icon in icons)
            if (place < Most && BattleLooks.Status(icon) is { } sign)
                Show(cells[place++], icon, sign);
        for (; place < Most; place++)
            cells[place].Root.Active = false;
    }

    private bool HasChanged(List<SStatusIcon> icons)
    {
        if (icons.Count != shown.Count)
            return true;
        // Entries are compared by position, so a new order counts as a change. The uid is set to 0
        // on both sides, since a difference in it alone changes nothing that is drawn.
        for (var i = 0; i < icons.Count; i++)
            if (icons[i] with { uid = 0 } != shown[i] with { uid = 0 })
                return true;
        return false;
    }

    private static void Show((SceneObject Root, Image Sign, Text Count, Animator Pop) cell, in SStatusIcon icon, Sprite sign)
    {
        cell.Root.Active = true;
        cell.Sign.Sprite = sign;
        cell.Sign.Alpha = icon.isInactive ? .5f : 1;
        cell.Count.Content = icon.count == 0 ? "" : Counts.Of(icon.count);
        cell.Count.Color = Color.Hex(icon.isGood ? Tint.LimeHigh : 0xFFB0A0);
        // The pop isn't restarted every frame, because Show runs only after a change in the list.
        if (icon.isNew)
            cell.Pop.Play("in");
    }
}
