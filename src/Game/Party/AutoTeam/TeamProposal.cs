using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Growth;

namespace Vortan.Game.Party;

/// <summary>What the present ring and another one are worth against those who wait on a stage.</summary>
public sealed record StageWorth(int Now, int Then);

/// <summary>A team that the game has built: who is in it, and what it is worth beside the party as it stands.</summary>
public sealed class TeamProposal(BoxFrame frame) : BoxDialog(frame)
{
    private IReadOnlyList<PartyMember> team = [];
    private PartyPower? now;
    private IReadOnlyList<int> opponents = [];
    private StageWorth? worth;

    public required PartyBase party { get; init; }
    public required StatRise rises { get; init; }

    /// <summary>Why it is not the strongest, or else where its bonus comes from.</summary>
    public required Text reason { get; init; }
    public bool IsWanted { get; private set; }

    [Screen("TeamProposal")]
    private static SceneObject View(UiKit ui)
    {
        TeamProposal dialog = null!;
        var party = ui.PartyRow(width: BoxDialogs.Inner, hasPower: false);
        var (rises, reason) = (StatRise.Make(ui, BoxDialogs.Inner, 3), ui.Paragraph("", BoxDialogs.Inner));
        var (no, yes) = (ui.CancelButton(Texts.Cha.OtherWishes), ui.Button(Texts.Com.UseIt, width: 400, height: 112));
        // It leads on to a question.
        no.seType = ButtonExpansion.SeType.Deside;
        yes.onClick += () => dialog.IsWanted = true;
        return ui.Box(
            Texts.Cha.UseThisTeam,
            frame =>
                dialog = new TeamProposal(frame)
                {
                    party = party,
                    rises = rises,
                    reason = reason,
                    buttons = [no, yes],
                },
            party,
            rises,
            reason,
            ui.Answers(no, yes)
        );
    }

    /// <param name="now">The party as it stands.</param>
    /// <param name="why">Why it is not stronger, if it is not.</param>
    /// <param name="opponents">The winds that wait where they go.</param>
    public void Setting(
        IReadOnlyList<PartyMember> team,
        PartyPower now,
        string why,
        IReadOnlyList<int> opponents,
        bool isTournament,
        StageWorth? worth = null
    )
    {
        (this.team, this.now, this.opponents, this.worth, IsWanted) = (team, now, opponents, worth, false);
        reason.Content = why;
        party.IsTournament = isTournament;
    }

    protected override void Show()
    {
        party.Show(team);
        foreach (var icon in party.icons.Where(static icon => icon.characterId != PartyMember.Nobody))
            icon.unitIcon.Label(
                Words.Of(World, TeamMaker.WhyIn(icon.characterId, icon.index < PartyDraft.InRing, opponents)),
                icon.index < PartyDraft.InRing ? Tint.Lime : Tint.Mist
            );
        if (now != null && party.Power is { } then)
            rises.Show([
                new(Texts.Cha.PartyPower, now.Power, then.Power),
                .. worth == null ? [] : new[] { new Rise(Texts.Btl.AgainstThem, worth.Now, worth.Then) },
                new(Texts.Cha.HelpForEach, (int)MathF.Round(now.Each), (int)MathF.Round(then.Each)),
            ]);
        if (reason.Content == "" && party.Power is { Each: > 0 })
            reason.Content = Words.Of(World, Texts.Cha.WhoHelps);
        reason.Owner.Active = reason.Content != "";
        Fit();
    }
}
