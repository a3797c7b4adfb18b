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

    /// <summary>One line, above the heads of both.</summary>
    public const int Width = 400,
        Height = 84;
    private const float Gap = 12;

    private static readonly TextStyle plain = new(54, 900) { Lean = .2f, Outline = 7 },
        critical = plain with { Size = 72, Outline = 9, OutlineColor = Color.Hex(0x8A1C3A) };

    private readonly CanvasGroup group;
    private readonly TeamManager target;
    private readonly Text count,
        word,
        total;
    private readonly Image wind;
    private readonly Animator pop;
    private float age = 99;

    private HitCount(TeamManager target, CanvasGroup group, Text count, Text word, Image wind, Text total, Animator pop) =>
        (this.target, this.group, this.count, this.word, this.wind, this.total, this.pop) = (target, group, count, word, wind, total, pop);

    public static HitCount Build(UiKit ui, TeamManager target)
    {
        // What the player deals is what he looks for.
        var (bright, size) = target.isLocalTeam ? (Tint.Coral, .8f) : (Tint.Lime, 1);
        var figure = new TextStyle(84, 900)
        {
            Lean = .2f,
            Spacing = -.03f,
            Outline = 8,
        };
        var root = ui.Node("hits", Width, Height);
        T Put<T>(T element)
            where T : Graphic
        {
            element.Owner.SetParent(root, keepWorld: false);
            return UiKit.At(element, 0, .5f);
        }

        var count = Put(ui.Label("", figure, target.isLocalTeam ? 0xFFD8CCu : 0xF2FFC0, Width, Align.Center));
        var word = Put(ui.Label(Texts.Btl.Hit, new TextStyle(40, 900) { Lean = .2f, Outline = 6 }, bright, Width, Align.Center));
        var wind = Put(ui.Picture(BattleLooks.Wind(1), 46, 46));
        var total = Put(ui.Label("", plain, Tint.White, Width, Align.Center));
        root.Transform.LocalScale = new(new Vector2(size), 1);
        var pop = count.Owner.Add(new Animator());
        pop.AddState("hit", Move.Scale(1.28f, 1, .14f, Eases.OutCubic));
        var shown = root.Add(new HitCount(target, root.Add(new CanvasGroup { Alpha = 0 }), count, word, wind, total, pop));
        target.status.onChangeStatus += change =>
        {
            if (target.battle.isRestoring)
                return;
            if (change is { type: SChangeStatusEvent.Type.ComboCount, after: > 0 })
                shown.Count((int)change.after);
            if (change is { type: SChangeStatusEvent.Type.ComboDamage, before: > 0, after: < 0 })
                shown.AddUp((int)change.before);
        };
        return shown;
    }

    private void Count(int hits)
    {
        (wind.Enabled, total.Content, age) = (false, "", 0);
        word.Content = Words.Of(World, Texts.Btl.Hit);
        count.Content = Counts.Of(Math.Min(hits, Most));
        Arrange();
        pop.Play("hit");
    }

    private void AddUp(int damage)
    {
        // Whose wind was the stronger one explains a good part of it.
        var rise = target.OpponentTeam.status.activeCharaVarStatusRef.effectivenessRisePer;
        if (wind.Enabled = rise != 0)
            wind.Sprite = BattleLooks.Wind(rise);
        age = 0;
        total.Content = damage.ToString("N0", CultureInfo.InvariantCulture);
        var isCritical = target.status.comboCritical;
        (total.Style, total.Color) = isCritical ? (critical, Color.Hex(Tint.Gold)) : (plain, Color.White);
        word.Content = Words.Of(World, isCritical ? Texts.Btl.Critical : Texts.Btl.Hit);
        Arrange();
    }

    /// <summary>Side by side, from the edge of the picture on which it stands.</summary>
    private void Arrange()
    {
        float WidthOf(Graphic part) =>
            part is Text text ? text.PreferredSize.X
            : part.Enabled ? part.Owner.Rect.SizeDelta.X
            : 0;
        var shown = new Graphic[] { count, word, wind, total }
            .Where(part => WidthOf(part) > 0)
            .ToArray();
        var at = target.isLocalTeam ? Width - shown.Sum(WidthOf) - Gap * (shown.Length - 1) : 0;
        foreach (var part in shown)
        {
            part.Owner.Rect.AnchoredPosition = new(at + WidthOf(part) / 2, 0);
            at += WidthOf(part) + Gap;
        }
    }

    protected override void OnUpdate()
    {
        age += World.Clock.Delta;
        group.Alpha = Math.Clamp((Stays - age) * Leaves, 0, 1);
    }
}
