/*
 * Shows a landing's opponents as a row of icons with health gauges and small tokens for further
 * bars. Make builds a fixed number of views once, and Show only fills them again and turns the
 * spare ones off, so it can be called for one landing after another. The numbers for gauge and
 * tokens come from HealthBars.Of, which splits one health value into the bar being lost and the
 * bars still whole behind it.
 */
using Vortan.Data.Characters;
using Vortan.Engine.Drawing;
using Vortan.Game.Fighters;

namespace Vortan.Game.Tower;

/// <summary>The opponents on a landing with the health they begin with. Defeated ones stand last.</summary>
public sealed class LandingFoes : Component
{
    /// <summary>
    /// Six views are built, and opponents beyond the sixth get none. Six icons of 150 with five
    /// gaps of 16 take 980 of the surface's 1024, so a larger size or number needs a wider surface.
    /// </summary>
    private const int Most = 6,
        MostTokens = 4,
        GaugeHeight = 18,
        TokenSize = 14;

    private sealed record Foe(SceneObject Root, FrameIcon Icon, Image Fill, Image[] Tokens);

    private readonly Foe[] foes;

    private LandingFoes(Foe[] foes) => this.foes = foes;

    public static LandingFoes Make(UiKit ui, int size = 150)
    {
        Foe[] foes = [.. Enumerable.Range(0, Most).Select(_ => MakeFoe(ui, size))];
        return ui.Surface(
                Surfaces.Glass(),
                1024,
                foes[0].Root.Rect.Height + 36,
                ui.Row(16, [.. foes.Select(static foe => (Element)foe.Root)])
            )
            .Owner.Add(new LandingFoes(foes));
    }

    private static Foe MakeFoe(UiKit ui, int size)
    {
        var icon = ui.FrameIcon(size);
        // Painted white because Show gives the fill its colour according to the health.
        var (gauge, fill, lost) = ui.Gauge(size, GaugeHeight, (Tint.White, Tint.White));
        lost.Enabled = false;
        Image[] tokens = [.. Enumerable.Range(0, MostTokens).Select(_ => ui.Node("further bar", TokenSize, TokenSize).Add(new Image()))];
        var row = ui.Row(6, [.. tokens.Select(static token => (Element)token)]);
        row.Rect.Width = size;
        // The height must hold all three parts. With a size of 150 the gauge starts at 156, the
        // tokens start at 180 and end at 194, which is 150 + 18 + 14 + 12.
        var root = ui.Node(
            "foe",
            size,
            size + GaugeHeight + TokenSize + 12,
            UiKit.TopLeft(icon, 0, 0),
            UiKit.TopLeft(gauge, 0, size + 6),
            UiKit.TopLeft(row, 0, size + GaugeHeight + 12)
        );
        return new Foe(root, icon, fill, tokens);
    }

    public void Show(total_battle_layer.Data? landing)
    {
        // No landing gives two empty lists, so every view is turned off below.
        var (ids, health) = landing == null ? ([], []) : (TotalBattleFunction.EnemiesOf(landing), TotalBattleFunction.HealthOf(landing));
        // Places are sorted instead of ids, so that id and health stay paired. The sort is stable
        // and false comes before true: health of 0, 500, 300 gives the places 1, 2, 0.
        var shown = Enumerable
            .Range(0, ids.Length)
            .Where(place => TotalBattleFunction.FoeOf(ids[place]) != null)
            .OrderBy(place => health[place] == 0)
            .ToArray();
        foreach (var (i, foe) in foes.Index())
        {
            foe.Root.Active = i < shown.Length;
            if (i < shown.Length)
                Show(foe, ids[shown[i]], health[shown[i]]);
        }
    }

    private static void Show(Foe view, int id, int health)
    {
        // Cannot be null here, since the caller has already dropped the ids that have no opponent.
        var foe = TotalBattleFunction.FoeOf(id)!;
        view.Icon.ShowFighter(foe.base_character_id, foe.total_battle_character_level, foe.total_battle_character_star, foe.attribute_id)
            .Explains(NpcTable.TotalBattle, id, foe.form_id)
            .Pale(health == 0);
        var gauge = HealthBars.Of(health, TowerHealth.FurtherBarsOf(Master, id));
        (view.Fill.FillAmount, view.Fill.Color) = (gauge.Share, gauge.Color);
        foreach (var (i, token) in view.Tokens.Index())
        {
            // Further decides how many tokens are seen, Left how many of those are coloured. With
            // 3 further and 1 left, one token is coloured, two are grey and the fourth is hidden.
            token.Owner.Active = i < gauge.Further;
            token.Color = i < gauge.Left ? HealthBars.First : HealthBars.Empty;
        }
    }
}

/// <summary>Health that can span several bars: the bar that is being lost, and one token for each further one.</summary>
/// <param name="Share">Of the bar that is shown.</param>
/// <param name="Further">Bars beyond the first.</param>
/// <param name="Left">Those of them that are not lost.</param>
public readonly record struct HealthBars(float Share, Color Color, int Further, int Left)
{
    public static readonly Color First = new(.78039f, 0, 1),
        Second = new(0, 1, 0),
        Medium = new(1, 1, 0),
        Low = new(1, .628f, 0),
        Empty = new(.5f, .5f, .5f);

    /// <param name="health">In ten-thousandths of one bar.</param>
    public static HealthBars Of(int health, int further)
    {
        // Health of two and a half bars leaves ceil(1.5) = 2 whole bars and a share of .5. Exactly
        // two bars leave 1 and a share of 1, so a full bar is shown rather than an empty one. Zero
        // health would give -1 left, which Max lifts to 0.
        var bars = health / (float)TowerHealth.Bar;
        var left = Math.Max(0, (int)MathF.Ceiling(bars - 1));
        var share = bars - left;
        // First is used while more than the last bar is there, the same colour as the tokens. On
        // the last bar the share decides, and a share of exactly .5 or .25 still gets the better
        // colour.
        return new(
            share,
            bars > 1 ? First
                : share >= .5f ? Second
                : share >= .25f ? Medium
                : Low,
            further,
            left
        );
    }
}
