/*
 * Keeps a row of at most six status icons for the fighter that is active in a team. Build makes
 * every cell once, inactive and at a fixed place, so that a fight only switches cells on and off.
 * OnUpdate walks the team's icons in the order given, hands each one that passes to Show with the
 * next free place, and switches off the cells that the last update used and this one does not.
 * Show compares the icon with the one remembered for that place to decide whether the picture must
 * change and pop in.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>What lies on the fighter in the ring, good and bad, each with the seconds that it lasts.</summary>
public sealed class StatusIcons : Component
{
    /// <summary>The newest stand first; more than these would only confuse.</summary>
    private const int Most = 6;
    private const float Size = 56,
        Step = 66,
        LastSeconds = 3;

    private readonly TeamManager team;
    private readonly (SceneObject Root, Image Sign, Text Time, Animator Pop)[] cells = new (SceneObject, Image, Text, Animator)[Most];
    /// <summary>
    /// The icon last drawn in each cell. It stays behind when a cell is switched off, so Show looks
    /// at the cell's Active before it compares.
    /// </summary>
    private readonly SStatusIcon[] shown = new SStatusIcon[Most];
    /// <summary>
    /// Cells filled by the latest update; the next one reads it to know which are left over.
    /// </summary>
    private int count;

    private StatusIcons(TeamManager team) => this.team = team;

    /// <param name="isRight">The row begins on the right.</param>
    public static SceneObject Build(UiKit ui, TeamManager team, float width, bool isRight)
    {
        var root = ui.Node("status icons", width, Size + 16);
        var all = root.Add(new StatusIcons(team));
        for (var i = 0; i < Most; i++)
        {
            var sign = ui.Picture(BattleLooks.Status(default), Size, Size);
            var time = ui.Label("", new TextStyle(26, 900) { Outline = 5 }, width: Size + 10, align: Align.Center);
            var cell = ui.Node("status icon", Size, Size, UiKit.At(sign, .5f, .5f), UiKit.At(time, .5f, 0, 0, 2));
            // From the right the places are mirrored: with a width of 400, the first cell starts
            // at 344 and the second at 278.
            UiKit.TopLeft(cell, isRight ? width - Size - i * Step : i * Step, 0).SetParent(root, keepWorld: false);
            cell.Active = false;
            var pop = cell.Add(new Animator());
            pop.AddState("in", Move.Scale(0, 1, .24f, Eases.OutBack));
            all.cells[i] = (cell, sign, time, pop);
        }
        return root;
    }

    protected override void OnUpdate()
    {
        var chara = team.activeCharaIndex;
        var icons = team.status.activeCharaVarStatusRef.statusIcons;
        var before = count;
        count = 0;
        foreach (var icon in icons)
        {
            if (count == Most)
                break;
            // A variation without a type is passed over before the place is counted up, so it
            // leaves no gap in the row.
            if (icon is not { kind: StatusIconKind.Variation, type: (int)StatusIconType.None })
                Show(count++, icon, chara);
        }
        for (var i = count; i < before; i++)
            cells[i].Root.Active = false;
    }

    private void Show(int place, in SStatusIcon icon, int chara)
    {
        var cell = cells[place];
        // The same icon in the same place only has its time refreshed. One that moves to another
        // place pops in again there.
        var isOther =
            !cell.Root.Active
            || (icon.kind, icon.type, icon.rank, icon.uid) != (shown[place].kind, shown[place].type, shown[place].rank, shown[place].uid);
        if (isOther)
        {
            cell.Sign.Sprite = BattleLooks.Status(icon);
            cell.Root.Active = true;
            cell.Pop.Play("in");
        }
        shown[place] = icon;
        // A count takes precedence over the time, and a negative time leaves the label empty.
        // Seconds are rounded up: 2.1 left gives 3.
        var left = team.status.TimeLeftOf(chara, icon);
        var time =
            icon.count > 0 ? Counts.Of(icon.count)
            : left >= 0 ? Counts.Of((int)MathF.Ceiling(left))
            : "";
        if (cell.Time.Content != time)
            cell.Time.Content = time;
        // What does not count at the moment is pale; what is about to end breathes.
        var isEnding = left is >= 0 and < LastSeconds;
        // An inactive icon stays pale even in its last seconds. Otherwise the alpha swings between
        // .4 and 1, about once in .8 seconds; the remainder is taken before the cast so that a
        // large clock value keeps its precision.
        cell.Sign.Alpha =
            icon.isInactive ? .45f
            : isEnding ? .7f + .3f * MathF.Cos((float)(World.Clock.Time * 8 % MathF.Tau))
            : 1;
    }
}
