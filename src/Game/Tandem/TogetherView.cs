/*
 * Compares the damage of the two players after a battle, with both names, both figures and a bar
 * for the player's part. Make builds the panel with empty texts, and Show fills it from a
 * TandemResult, whose Battle must be decided by then. The partner's figure is not reported
 * separately but is what remains of the total.
 */
namespace Vortan.Game.Tandem;

/// <summary>How much of the damage each of the two players did.</summary>
public sealed class TogetherView : Component
{
    /// <summary>
    /// The four texts share one line: 36 to 268, 268 to 500, 524 to 756 and 756 to 988. A wider
    /// Room would make the two figures in the middle overlap.
    /// </summary>
    private const int Width = 1024,
        Height = 118,
        Room = 232,
        Edge = 36;

    public required Text ownWords { get; init; }
    public required Text partnerWords { get; init; }
    public required Text ownDamage { get; init; }
    public required Text partnerDamage { get; init; }
    public required CommonGage share { get; init; }

    /// <summary>No battle can take more from a giant.</summary>
    public required SceneObject maxDamage { get; init; }

    public static TogetherView Make(UiKit ui)
    {
        var (name, number) = (new TextStyle(36, 900) { Lean = .14f }, new TextStyle(40, 900) { Lean = .16f });
        var (left, right) = (ui.Label("", name, Tint.White, Room), ui.Label("", name, Tint.White, Room, Align.Right));
        var (done, helped) = (ui.Label("", number, Tint.LimeHigh, Room), ui.Label("", number, Tint.GoldHigh, Room, Align.Right));
        // Long names and large figures have to stay within Room, as the texts stand side by side.
        foreach (var text in new[] { left, right, done, helped })
            text.Overflow = Overflow.Fit;
        var gauge = ui.GaugeBar(Width - 2 * Edge, 30, (Tint.LimeHigh, Tint.Lime));
        var most = ui.Tag(Texts.Dop.MostDamage, (Tint.GoldHigh, Tint.Gold)).Owner;
        return ui.Surface(
                Surfaces.Glass(),
                Width,
                Height,
                UiKit.TopLeft(left, Edge, 8),
                UiKit.TopLeft(right, Width - Edge - Room, 8),
                UiKit.TopLeft(done, Edge + Room, 8),
                UiKit.TopLeft(helped, Width - Edge - 2 * Room, 8),
                UiKit.TopLeft(gauge, Edge, 72),
                UiKit.At(most, .5f, 0, 0, 18)
            )
            .Owner.Add(
                new TogetherView
                {
                    ownWords = left,
                    partnerWords = right,
                    ownDamage = done,
                    partnerDamage = helped,
                    share = gauge,
                    maxDamage = most,
                }
            );
    }

    public void Show(TandemResult result)
    {
        ownWords.Content = Words.Of(World, Texts.Dop.You);
        partnerWords.Content = result.PartnerTeam.Name;
        ownDamage.Content = Numbers.Grouped(result.Battle.Own);
        // A total of 1000 with 600 of the player's own leaves 400 here, so the two figures always
        // add up to the total.
        partnerDamage.Content = Numbers.Grouped(result.Battle.Damage - result.Battle.Own);
        share.Setup(result.Battle.Share);
        // Null when the table has no such row for this stage; the parse below then fails and the
        // tag stays hidden.
        var health = DataBaseRoot
            .Original.raid_health.data.Find(row => row.event_type == 0 && row.event_id == result.Level.id)
            ?.raid_boss_battle_health;
        // The health is stored as text and must be parsed before it is compared. The damage of
        // both players together counts, and reaching the health exactly is enough. Ordinary stages
        // never show the tag.
        maxDamage.Active = result.Giant != null && long.TryParse(health, out var most) && result.Battle.Damage >= most;
    }
}
