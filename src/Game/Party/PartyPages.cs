using Vortan.Data.Characters;

namespace Vortan.Game.Party;

/// <summary>
/// The player's parties, one at a time, before a battle against another player. The shown one fights.
/// <code>
/// var parties = ui.PartyPages();
/// parties.Show(BattleMode.Friend);
/// </code>
/// </summary>
public sealed class PartyPages : Component
{
    public required PartyNameBar nameBar { get; init; }
    public required PartyBase party { get; init; }

    /// <param name="mode">Where they are going. Pieces that do nothing there lie in a red slot.</param>
    /// <param name="isTournament">Shows levels and stars as the cup sets them.</param>
    public void Show(BattleMode mode, bool isTournament = false)
    {
        (party.Mode, party.IsTournament) = (mode, isTournament);
        ShowParty();
        ShowName();
    }

    private void ShowParty() => party.Show(Player.party.Active);

    private void ShowName()
    {
        // Without a band of its own their strength stands beside their name.
        var strength = party.powerBand.Active
            ? ""
            : $" · {Words.Of(World, Texts.Com.Power)} {Numbers.Grouped(PartyPower.Of(Player.party.Active.ToDraft().Members, party.IsTournament).Power)}";
        nameBar.Show(Player.party.Active.NameIn(World) + strength);
    }

    internal void Turn(int step)
    {
        Player.party.Turn(step);
        ShowName();
        party.turn.Play(step, ShowParty);
    }
}

public static class PartyPagesViews
{
    private const int Gap = 14;

    /// <param name="press">A tap on a member. Without it parties can't be edited here, and there is no way to their equipment either.</param>
    public static PartyPages PartyPages(this UiKit ui, Action<int>? press = null, bool hasPower = true)
    {
        PartyPages pages = null!;
        var bar = ui.PartyName(
            step => pages.Turn(step),
            dress: press == null
                ? null
                : static () => SceneRoot.Instance.Run(SceneRoot.Instance.VisitWornEquipment(Player.party.activePartyIndex))
        );
        var party = ui.PartyRow(
            press ?? (static _ => { }),
            press == null ? static _ => { } : null,
            hasPower: hasPower,
            turn: step => pages.Turn(step),
            sound: press == null ? ButtonExpansion.SeType.None : ButtonExpansion.SeType.Deside
        );
        return pages = ui.Column(Gap, bar, party).Add(new PartyPages { nameBar = bar, party = party });
    }
}
