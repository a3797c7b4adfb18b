/*
 * Lists the members of the active party with the equipment they wear, and lets the player flick
 * from party to party. View builds a fixed set of rows once, and each redraw fills the same rows
 * from a new draft of the active party. Turn and Setting change the active party itself, so the
 * other pages see the change as well. Nothing is edited here: taps open details, and the button
 * leads to the party editor.
 */
using System.Globalization;
using Vortan.Data.Characters;
using Vortan.Game.Equipment;
using Vortan.Game.Fighters;

namespace Vortan.Game.Party;

/// <summary>What the members of each party wear, one party after the other. The party that is shown becomes the active one.</summary>
public sealed class EquipChange(PageFrame frame) : MenuPage(frame)
{
    private const int IconSize = 150,
        RowHeight = 176;

    /// <summary>
    /// The widgets of one row. A position in Slots is also the position of the piece in the
    /// member's Pieces.
    /// </summary>
    private sealed record MemberNode(FrameIcon Icon, Text Name, FrameIcon[] Slots);

    /// <summary>
    /// One node for each place, in the order in which the draft lists its members.
    /// </summary>
    private MemberNode[] memberList = [];

    public required PartyNameBar partyName { get; init; }
    public required Text abilityBonus { get; init; }
    public required PageTurn turn { get; init; }

    /// <param name="index">The party at which the page opens.</param>
    public void Setting(int index) => Player.party.UpdateActivePartyIndex(index);

    protected override BackSceneInfo Behind => BackSceneInfo.To<CharacterSelect>();

    [Screen("EquipChange")]
    private static SceneObject View(UiKit ui)
    {
        EquipChange screen = null!;
        var name = ui.PartyName(step => screen.Turn(step));
        var bonus = ui.Label("", Style.Cell, Tint.LimeHigh, 1000, Align.Center);
        MemberNode[] members =
        [
            .. Enumerable
                .Range(0, PartyDraft.Places)
                .Select(_ =>
                {
                    var title = ui.Label("", Style.Cell, Tint.Text, 300);
                    title.Overflow = Overflow.Fit;
                    return new MemberNode(
                        ui.FrameIcon(IconSize),
                        title,
                        [.. Enumerable.Range(0, PartyMember.Slots).Select(_ => ui.FrameIcon(IconSize))]
                    );
                }),
        ];
        // The icons have touch fields of their own, so each gets its own FlickTurn besides the one
        // on the whole column.
        foreach (var icon in members.SelectMany(static member => member.Slots.Prepend(member.Icon)))
            icon.button!.raycastField!.Owner.Add(new FlickTurn(step => screen.Turn(step)));
        SceneObject[] rows =
        [
            .. members.Select(member =>
                ui.Surface(
                    Surfaces.Paper(),
                    1024,
                    RowHeight,
                    UiKit.TopLeft(member.Icon, 20, 13),
                    UiKit.TopLeft(member.Name, 190, 60),
                    UiKit.TopLeft(ui.Row(10, [.. member.Slots.Select(static slot => (Element)slot)]), 526, 13)
                ).Owner
            ),
        ];
        var party = ui.Column(10, [.. rows.Select(static row => (Element)row)]);
        // Free places have no slots that could be flicked.
        party.Add(new TouchArea());
        party.Add(new FlickTurn(step => screen.Turn(step)));
        var edit = ui.Button(Texts.Cha.Edit, width: 560, height: 104, icon: "party");
        edit.onClick += () => screen.EditParty();
        return ui.Page(
            PageKind.Actions,
            Texts.Cha.ChangeEquipment,
            frame =>
                screen = new EquipChange(frame)
                {
                    memberList = members,
                    partyName = name,
                    abilityBonus = bonus,
                    turn = party.Add(new PageTurn([.. rows.SelectMany(static row => row.Children)])),
                },
            name,
            bonus,
            party,
            edit
        );
    }

    private void EditParty()
    {
        // The editor behind this page knows the stage for which the party is made.
        if (PlaceBehind.sceneTag == Behind.sceneTag)
        {
            Root.Back();
            return;
        }
        // Both are read before the editor is opened, so the callback works with the navigation as
        // it stood on this page.
        var (behind, isFromCup) = (PlaceBehind, Root.beforeSceneTag == "OnlineTournamentTop");
        Root.Open<CharacterSelect>(party =>
        {
            // Leaving the new editor then leads to the page behind this one, not back here.
            party.backSceneInfo = behind;
            // The cup has to be passed on explicitly; the editor keeps the flag in Load only while
            // a cup runs.
            if (isFromCup)
                party.SetTournament();
        });
    }

    private void Turn(int step)
    {
        // Has to come first, since the name, the bonus and the rows are all read from the active
        // party. Name and bonus change at once, the rows through the callback of the page turn.
        Player.party.Turn(step);
        ShowName();
        turn.Play(step, ShowMembers);
    }

    protected override void Show()
    {
        ShowName();
        ShowMembers();
    }

    private void ShowName()
    {
        partyName.Show();
        // The bonus gets two decimals and a point whatever the language: 12.5 is shown as 12.50.
        abilityBonus.Content = Words.Of(
            World,
            Texts.Cha.TotalBonus,
            PartyPower.Of(Player.party.Active.ToDraft().Members).Bonus.ToString("F2", CultureInfo.InvariantCulture)
        );
    }

    private void ShowMembers()
    {
        foreach (var (node, member) in memberList.Zip(Player.party.Active.ToDraft().Members))
            Show(node, member);
    }

    /// <summary>Empty places neither click nor move, but take flicks.</summary>
    private static void Enable(ButtonExpansion button, bool hasPage)
    {
        // The same buttons serve each party in turn, so both cases set the sound and the state
        // again rather than rely on what the last party left.
        button.seType = hasPage ? ButtonExpansion.SeType.Deside : ButtonExpansion.SeType.None;
        if (hasPage)
            button.Active(isForce: true);
        else
            button.Disable(isForce: true, isRayActive: true);
    }

    /// <summary>
    /// Fills one row for one member. As rows are reused, each branch also undoes what the other may
    /// have left, and the handlers are set anew so that they refer to the member and pieces of this
    /// call.
    /// </summary>
    private void Show(MemberNode node, PartyMember member)
    {
        node.Name.Content = member.IsEmpty ? Words.Of(World, Texts.Cha.FreePlace) : Words.OfFighter(World, member.Fighter);
        if (member.IsEmpty)
            node.Icon.ShowEmpty();
        else
            node.Icon.ShowOwn(member.Fighter);
        Enable(node.Icon.button!, !member.IsEmpty);
        // Show is passed along to redraw the page, as the fighter may have changed on the detail
        // page.
        node.Icon.SetOnButtonPressEvent(_ =>
        {
            if (!member.IsEmpty)
                Root.OpenDetailedScene(member.Fighter, Show);
        });
        // For a free place this is 0, so neither the wearer nor a piece is looked up without a
        // fighter.
        var open = member.IsEmpty ? 0 : PartyFighters.WearerOf(member.Fighter).Slots;
        foreach (var (i, slot) in node.Slots.Index())
        {
            slot.Owner.Active = !member.IsEmpty;
            // With 2 open slots, slots 0 and 1 look up their piece and the later ones get null. An
            // open slot without a piece looks empty but normal; one beyond the limit looks locked.
            var piece = i < open ? PartyFighters.PieceOf(member.Pieces[i]) : null;
            if (piece == null)
                slot.ShowEmpty();
            else
                slot.ShowPiece(piece);
            slot.look = i < open ? Surfaces.Cell.Normal : Surfaces.Cell.Locked;
            Enable(slot.button!, piece != null);
            slot.SetOnButtonPressEvent(_ =>
            {
                if (piece != null)
                    Run(Look(piece));
            });
            // A long press opens the same dialog as a tap, but with isWorn set.
            slot.SetOnLongPressEvent(_ =>
            {
                if (piece != null)
                    Run(Look(piece, canImprove: true));
            });
        }
    }

    /// <summary>
    /// Waits for the dialog to close and then redraws the whole page, because a changed piece can
    /// alter the bonus as well as its own icon.
    /// </summary>
    private IEnumerator Look(UserData.OwnItemInfo.EquipItem piece, bool canImprove = false)
    {
        yield return Root.Open<EquipDetailDialog>(dialog => dialog.Setting(piece, isWorn: canImprove));
        Show();
    }
}
