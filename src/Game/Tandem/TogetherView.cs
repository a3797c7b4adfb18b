namespace Vortan.Game.Tandem;

/// <summary>The two who went up side by side, and how much of the damage each of them did.</summary>
public sealed class TogetherView : Component
{
    private const int Width = 1024,
        Height = 226,
        LowHeight = 118,
        Face = 176,
        Edge = 24;

    /// <summary>Their faces; none where the two themselves stand above.</summary>
    public required IReadOnlyList<FrameIcon> faces { get; init; }
    public required Text ownWords { get; init; }
    public required Text partnerWords { get; init; }
    public required Text ownDamage { get; init; }
    public required Text partnerDamage { get; init; }
    public required CommonGage share { get; init; }

    /// <summary>No battle can take more from a giant.</summary>
    public required SceneObject maxDamage { get; init; }

    /// <param name="hasFaces">Otherwise the two are seen elsewhere, and it is only half as high.</param>
    public static TogetherView Make(UiKit ui, bool hasFaces)
    {
        var faces = hasFaces ? new[] { ui.FrameIcon(Face), ui.FrameIcon(Face) } : [];
        var room = hasFaces ? 290 : 232;
        foreach (var icon in faces)
            icon.button!.raycastField!.IsTouchTarget = false;
        var (name, number) = (new TextStyle(36, 900) { Lean = .14f }, new TextStyle(40, 900) { Lean = .16f });
        var (left, right) = (ui.Label("", name, Tint.White, room), ui.Label("", name, Tint.White, room, Align.Right));
        var (done, helped) = (ui.Label("", number, Tint.LimeHigh, room), ui.Label("", number, Tint.GoldHigh, room, Align.Right));
        foreach (var text in new[] { left, right, done, helped })
            text.Overflow = Overflow.Fit;
        var (side, top) = hasFaces ? (Edge + Face + 14, 32) : (36, 8);
        // The number below the name, or beside it.
        var (aside, below) = hasFaces ? (0, 44) : (room, 0);
        var gauge = ui.GaugeBar(Width - 2 * side, 30, (Tint.LimeHigh, Tint.Lime));
        var most = ui.Tag(Texts.Dop.MostDamage, (Tint.GoldHigh, Tint.Gold)).Owner;
        var view = ui.Surface(
            Surfaces.Glass(),
            Width,
            hasFaces ? Height : LowHeight,
            [
                .. faces.Select(static (icon, i) => (Element)UiKit.TopLeft(icon, i == 0 ? Edge : Width - Face - Edge, 25)),
                UiKit.TopLeft(left, side, top),
                UiKit.TopLeft(right, Width - side - room, top),
                UiKit.TopLeft(done, side + aside, top + below),
                UiKit.TopLeft(helped, Width - side - room - aside, top + below),
                UiKit.TopLeft(gauge, side, top + below + 64),
                UiKit.At(most, .5f, 0, 0, 18),
            ]
        );
        return view.Owner.Add(
            new TogetherView
            {
                faces = faces,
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
        foreach (var (icon, team) in faces.Zip([result.OwnTeam, result.PartnerTeam]))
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
