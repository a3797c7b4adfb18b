using System.Globalization;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>Counts the blows that a team takes in a row, and says what they came to when it has got away.</summary>
public sealed class HitCount : Component
{
    private const int Most = 99;
    private const float Stays = 2,
        Leaves = 4;

    private readonly CanvasGroup group;
    private readonly TeamManager target;
    private readonly Image wind;
    private readonly Text count,
        total;
    private readonly SceneObject sum;
    private readonly Animator pop;
    private float age = 99;

    /// <summary>The blows that have just ended were several.</summary>
    private bool isRow;

    private HitCount(TeamManager target, CanvasGroup group, Text count, Text total, Image wind, SceneObject sum, Animator pop) =>
        (this.target, this.group, this.count, this.total, this.wind, this.sum, this.pop) = (target, group, count, total, wind, sum, pop);

    public static HitCount Build(UiKit ui, TeamManager target)
    {
        // What the player deals is what he looks for.
        var (bright, size) = target.isLocalTeam ? (Tint.Coral, .68f) : (Tint.Lime, 1);
        var align = target.isLocalTeam ? Align.Right : Align.Left;
        var root = ui.Node("hits", 320, 310);
        var count = ui.Label(
            "",
            new TextStyle(130, 900)
            {
                Lean = .2f,
                Spacing = -.03f,
                Outline = 9,
            },
            target.isLocalTeam ? 0xFFD8CCu : 0xF2FFC0,
            320,
            align
        );
        var total = ui.Label("", new TextStyle(54, 900) { Lean = .2f, Outline = 7 }, Tint.White, 320, align);
        var caption = ui.Label(Texts.Btl.TotalDamage, new TextStyle(26, 900) { Lean = .2f, Outline = 5 }, bright, 320, align);
        var sum = ui.Node("total", 320, 100, UiKit.TopLeft(caption, 0, 0), UiKit.TopLeft(total, 0, 30));
        var wind = ui.Picture(BattleLooks.Wind(1), 46, 46);
        UiKit.TopLeft(wind, target.isLocalTeam ? 90 : 184, -8).SetParent(sum, keepWorld: false);
        void Put(Element element, float y) => UiKit.TopLeft(element.Object, 0, y).SetParent(root, keepWorld: false);
        Put(count, 0);
        Put(ui.Label(Texts.Btl.Hit, new TextStyle(44, 900) { Lean = .2f, Outline = 6 }, bright, 312, align), 142);
        Put(sum, 204);
        root.Transform.LocalScale = new(new Vector2(size), 1);
        var pop = count.Owner.Add(new Animator());
        pop.AddState("hit", Move.Scale(1.28f, 1, .14f, Eases.OutCubic));
        var shown = root.Add(new HitCount(target, root.Add(new CanvasGroup { Alpha = 0 }), count, total, wind, sum, pop));
        target.status.onChangeStatus += change =>
        {
            if (target.battle.isRestoring)
                return;
            if (change is { type: SChangeStatusEvent.Type.ComboCount, after: > 1 })
                shown.Count((int)change.after);
            if (change is { type: SChangeStatusEvent.Type.ComboCount, after: 0 })
                shown.isRow = change.before > 1;
            if (change is { type: SChangeStatusEvent.Type.ComboDamage, before: > 0, after: < 0 } && shown.isRow)
                shown.AddUp((int)change.before);
        };
        return shown;
    }

    private void Count(int hits)
    {
        sum.Active = false;
        age = 0;
        count.Content = Counts.Of(Math.Min(hits, Most));
        pop.Play("hit");
    }

    /// <summary>A single blow has told its damage already.</summary>
    private void AddUp(int damage)
    {
        if (age >= Stays)
            return;
        sum.Active = true;
        // Whose wind was the stronger one explains a good part of it.
        var rise = target.OpponentTeam.status.activeCharaVarStatusRef.effectivenessRisePer;
        if (wind.Enabled = rise != 0)
            wind.Sprite = BattleLooks.Wind(rise);
        age = 0;
        total.Content = damage.ToString("N0", CultureInfo.InvariantCulture);
    }

    protected override void OnUpdate()
    {
        age += World.Clock.Delta;
        group.Alpha = Math.Clamp((Stays - age) * Leaves, 0, 1);
    }
}
