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
    public int WordsId =>
        (Friendly > 0, Tandem > 0, Giant > 0) switch
        {
            (false, false, false) => 7001,
            (true, false, false) => 6058,
            (false, true, false) => 6059,
            (false, false, true) => 6060,
            _ => 6061,
        };

    public bool Exist => Friendly + Tandem + Giant > 0;
}
