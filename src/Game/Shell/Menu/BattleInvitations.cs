using Vortan.Peer.Link;

namespace Vortan.Game.Shell;

/// <summary>Battles to which other players invite this one now. Raised again whenever an invitation comes or ends.</summary>
public readonly record struct BattleInvitations(int Friendly, int Tandem, int Giant)
{
    public static BattleInvitations Of(IReadOnlyList<FriendMatchInvite> open) =>
        new(
            open.Count(static one => one.mode == MatchingMode.PvP),
            open.Count(static one => one.mode == MatchingMode.Dop),
            open.Count(static one => one.mode == MatchingMode.DopRaid)
        );

    /// <summary>What the menu says about them.</summary>
    public TextId Sentence =>
        (Friendly > 0, Tandem > 0, Giant > 0) switch
        {
            (false, false, false) => Texts.Com.NoInvitationsNow,
            (true, false, false) => Texts.Com.FriendlyInvitation,
            (false, true, false) => Texts.Com.TandemInvitation,
            (false, false, true) => Texts.Com.GiantSighted,
            _ => Texts.Com.SomeInvitations,
        };

    public bool Exist => Friendly + Tandem + Giant > 0;
}
