/*
 * Sends news about fighters to the place where it can be seen. Say handles texts and SayHealth
 * numbers; both look up the team in sides and compare the fighter with the active one at the
 * moment of the call. The active fighter gets a pop-up, a waiting one at most a mark on its plate.
 */
using Vortan.Battle;
using Vortan.Battle.Teams;
using Vortan.Game.Battle.Together;

namespace Vortan.Game.Battle;

/// <summary>Names what abilities and ailments do: over the active fighter, or as a mark on the face of a waiting fighter or the partner.</summary>
public sealed class Happenings
{
    private const uint Good = Tint.LimeHigh,
        Bad = 0xFFB0A0,
        Plain = Tint.White;

    /// <summary>Seconds between two pop-ups.</summary>
    private const float EffectPause = .75f,
        HealthPause = .225f;

    private readonly BattleRing ring;
    /// <summary>
    /// Holds the two teams of the ring's battle. Say takes a team that is missing here for the
    /// partner's.
    /// </summary>
    private readonly Dictionary<TeamManager, Side> sides;
    private readonly PartnerPlate? partner;

    private sealed record Side(FighterPlate Plate, PopUps Effects, PopUps Health);

    /// <param name="partner">In Tandem only.</param>
    public Happenings(UiKit ui, SceneObject parent, BattleRing ring, FighterPlate own, FighterPlate opponents, PartnerPlate? partner)
    {
        (this.ring, this.partner) = (ring, partner);
        var (player, enemy) = (ring.Battle.playerTeam, ring.Battle.enemyTeam);
        sides = new() { [player] = Of(player, own, new(-230, 40)), [enemy] = Of(enemy, opponents, null) };

        Side Of(TeamManager team, FighterPlate plate, Vector2? place)
        {
            // Texts and numbers have a PopUps each, so the quick numbers keep their own, shorter
            // pause.
            var side = new Side(
                plate,
                PopUps.Build(ui, ring, team, EffectPause, hasPlate: true, place),
                PopUps.Build(ui, ring, team, HealthPause, hasPlate: false)
            );
            foreach (var part in new[] { side.Effects, side.Health })
                part.Owner.SetParent(parent);
            return side;
        }
    }

    /// <param name="icon">None for a text without an own icon.</param>
    /// <param name="isGood">For the fighter; null for what is neither.</param>
    public void Say(TeamManager team, int charaIndex, string text, SStatusIcon? icon, bool? isGood)
    {
        // Restoring a battle brings up effects that are no news to the player.
        if (ring.Battle.isRestoring)
            return;
        if (!sides.TryGetValue(team, out var side))
        {
            // A mark can only tell good from bad, so a text that is neither is dropped here, as it
            // is for a waiting fighter below.
            if (isGood is { } helps)
                partner?.Mark(helps ? WaitingMark.Kind.Buff : WaitingMark.Kind.UnBuff);
            return;
        }
        if (charaIndex == team.activeCharaIndex)
        {
            // Without a sign the text stays Plain, even if isGood is set.
            var sign = icon is { } known ? BattleLooks.Status(known) : null;
            side.Effects.Add(
                new(
                    text,
                    sign == null ? Plain
                        : isGood == true ? Good
                        : Bad,
                    sign
                )
            );
        }
        else if (isGood is { } isBetter)
            side.Plate.Mark(charaIndex, isBetter ? WaitingMark.Kind.Buff : WaitingMark.Kind.UnBuff);
    }

    public void SayHealth(TeamManager team, int charaIndex, HealthPopUp kind, int value)
    {
        // Numbers for waiting fighters and for the partner's team are dropped, without a mark in
        // their place.
        if (!ring.Battle.isRestoring && charaIndex == team.activeCharaIndex && sides.TryGetValue(team, out var side))
            side.Health.Add(new(Numbers.Grouped(value), kind == HealthPopUp.Recovery ? 0x96FF78 : Plain));
    }
}
