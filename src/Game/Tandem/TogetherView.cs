namespace Vortan.Game.Tandem;

/// <summary>The two who went up side by side, and how much of the damage each of them did.</summary>
public sealed class TogetherView : Component
{
    private const int Width = 1024,
        Height = 226,
        Face = 176,
        Middle = 596;

    public required FrameIcon own { get; init; }
    public required FrameIcon partner { get; init; }
    public required Text ownWords { get; init; }
    public required Text partnerWords { get; init; }
    public required Text ownDamage { get; init; }
    public required Text partnerDamage { get; init; }
    public required CommonGage share { get; init; }

    /// <summary>No battle can take more from a giant.</summary>
    public required SceneObject maxDamage { get; init; }

    public static TogetherView Make(UiKit ui)
    {
        var (own, partner) = (ui.FrameIcon(Face), ui.FrameIcon(Face));
        foreach (var icon in new[] { own, partner })
            icon.button!.raycastField!.IsTouchTarget = false;
        var (name, number) = (new TextStyle(36, 900) { Lean = .14f }, new TextStyle(40, 900) { Lean = .16f });
        var (left, right) = (ui.Label("", name, Tint.White, 290), ui.Label("", name, Tint.White, 290, Align.Right));
        var (done, helped) = (ui.Label("", number, Tint.LimeHigh, 290), ui.Label("", number, Tint.GoldHigh, 290, Align.Right));
        foreach (var text in new[] { left, right, done, helped })
            text.Overflow = Overflow.Fit;
        var gauge = ui.GaugeBar(Middle, 30, (Tint.LimeHigh, Tint.Lime));
        var most = ui.Tag(Texts.Dop.MostDamage, (Tint.GoldHigh, Tint.Gold)).Owner;
        return ui.Surface(
                Surfaces.Glass(),
                Width,
                Height,
                UiKit.TopLeft(own, 24, 25),
                UiKit.TopLeft(partner, Width - Face - 24, 25),
                UiKit.TopLeft(left, 214, 32),
                UiKit.TopLeft(right, 520, 32),
                UiKit.TopLeft(done, 214, 82),
                UiKit.TopLeft(helped, 520, 82),
                UiKit.TopLeft(gauge, 214, 152),
                UiKit.At(most, .5f, 0, 0, 18)
            )
            .Owner.Add(
                new TogetherView
                {
                    own = own,
                    partner = partner,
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
        foreach (var (icon, team) in new[] { (own, result.OwnTeam), (partner, result.PartnerTeam) })
            icon.ShowFighter(team.Members[0].character_id, team.Members[0].level, team.Members[0].rank);
        ownWords.Content = Words.Of(World, Texts.Dop.You);
        partnerWords.Content = result.PartnerTeam.Name;
        ownDamage.Content = Numbers.Grouped(result.Battle.Own);
        partnerDamage.Content = Numbers.Grouped(result.Battle.Damage - result.Battle.Own);
        share.Setup(result.Battle.Share);
        var health = DataBaseRoot
            .Original.raid_health.data.Find(row => row.event_type == 0 && row.event_id == result.Level.id)
            ?.raid_boss_battle_health;
        maxDamage.Active = result.Giant != null && long.TryParse(health, out var most) && result.Battle.Damage >= most;
    }
}
