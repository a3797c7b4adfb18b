using Vortan.Data.Characters;
using Vortan.Game.Equipment;
using Vortan.Game.Home;

namespace Vortan.Game.Party;

/// <summary>Lets the members of one party change what they wear. Nothing changes before it is saved.</summary>
public sealed class EquipChangeSelect(PageFrame frame) : MenuPage(frame)
{
    /// <summary>The active party, for tables that open this page by its name.</summary>
    private const int ByName = -1;

    private int partyIndex = ByName,
        firstWearer = PartyMember.Nobody;
    private PartyDraft draft = new([]);

    public required PartyBase party { get; init; }
    public required Wardrobe wardrobe { get; init; }
    public required PageTurn turn { get; init; }

    protected override BackSceneInfo Behind => BackSceneInfo.To<EquipChange>();

    [Screen("EquipChangeSelect", "EquipSelect")]
    private static SceneObject View(UiKit ui)
    {
        EquipChangeSelect screen = null!;
        var party = ui.PartyRow(place => screen.ChangeCaracter(place));
        var wardrobe = ui.Wardrobe(isChange => screen.ShowParty(isChange), choosesOnPage: false);
        wardrobe.Row.wearer.button!.raycastField!.Owner.Add(new FlickTurn(step => screen.Turn(step)));
        wardrobe.List.Things.Owner.Add(new FirstFocus());
        var archive = ui.IconButton("book", size: 104);
        var save = ui.Button(Texts.Cha.Save, width: 560, height: 104, icon: "check");
        ui.ShutUntilOpen<EquipArchive>(archive);
        archive.onClick += () => screen.Run(screen.Root.Enter<EquipArchive>(static archive => archive.ReturnToOpener()));
        save.onClick += () => screen.Run(screen.OnChange());
        return ui.Page(
            PageKind.Actions,
            Texts.Cha.ChangeEquipment,
            frame =>
                screen = new EquipChangeSelect(frame)
                {
                    party = party,
                    wardrobe = wardrobe,
                    turn = wardrobe.Row.Owner.Add(new PageTurn(wardrobe.Row.Owner)),
                },
            party,
            wardrobe.Row,
            wardrobe.List,
            ui.Row(20, archive, save)
        );
    }

    /// <param name="fighter">The fighter shown first, if in the party.</param>
    public void Setting(int partyIndex, int fighter = PartyMember.Nobody) => (this.partyIndex, firstWearer) = (partyIndex, fighter);

    /// <summary>From the stored party each time: a piece may have been sold in between.</summary>
    protected override IEnumerator Load()
    {
        if (partyIndex == ByName)
            Setting(Player.party.activePartyIndex);
        // Back from the catalogue, the same slot of the same fighter is open.
        var (fighter, slot) =
            Root.IsReturning && wardrobe.Draft is { Shown: { } shown } left ? (shown.Fighter, left.Slot) : (firstWearer, 0);
        draft = Player.party.partyInfo[partyIndex].ToDraft();
        var worn = new EquipDraft(draft, PartyFighters.Facts);
        worn.Show(draft.PlaceOf(fighter) is var place and not PartyDraft.NoPlace ? place : draft.First);
        if (slot > 0)
            worn.TapSlot(slot);
        wardrobe.Open(worn, Player.party.partyInfo[partyIndex].NameIn(World));
        yield break;
    }

    protected override void Show()
    {
        wardrobe.List.Refresh();
        Count = wardrobe.List.Held;
        wardrobe.Refresh();
        ShowParty(isChange: false);
    }

    public override IEnumerator ChangeSceneCheckProc()
    {
        if (!draft.IsChanged)
            yield break;
        var question = Root.WarnLoss(Texts.Cha.LeaveEquipmentUnsaved);
        yield return question;
        isChangeSceneEnable = question.IsYes;
    }

    private void ShowParty(bool isChange) => party.Show(draft.Members, wardrobe.Draft?.Member ?? PartyDraft.NoPlace, isChange);

    private void ChangeCaracter(int place)
    {
        if (draft.Members[place].IsEmpty)
        {
            Root.FillParty(partyIndex);
            return;
        }
        var step = place.CompareTo(wardrobe.Draft!.Member);
        firstWearer = draft.Members[place].Fighter;
        wardrobe.Draft.Show(place);
        // What fits this member comes first.
        wardrobe.List.Refresh();
        ShowParty(isChange: false);
        if (step != 0)
            turn.Play(step, wardrobe.ShowRow);
    }

    /// <summary>To the next member or the one before. At the ends nothing happens.</summary>
    private void Turn(int step)
    {
        var place = wardrobe.Draft!.Member + step;
        while (place >= 0 && place < draft.Members.Count && draft.Members[place].IsEmpty)
            place += step;
        if (place >= 0 && place < draft.Members.Count)
            ChangeCaracter(place);
    }

    /// <summary>After a failure the changes stay on the page.</summary>
    private IEnumerator OnChange()
    {
        if (draft.IsChanged)
            yield return PartySave.SaveEquipment(partyIndex, draft.Members, draft.SetSaved);
        if (draft.IsChanged)
            yield break;
        Root.Back();
    }
}
