/*
 * Lets the player rearrange a draft of the Tandem team and stores it only on Save. Setting names
 * the stage and must come before Load, which fetches the stored team for that stage's type and
 * opens the editor with a draft of it. Taps go through the editor, which calls back to Show for
 * the whole page or to ShowParty for the team alone. IsEdited compares the draft with the stored
 * team; Save uses it to skip a needless request and ChangeSceneCheckProc to warn before changes
 * are lost.
 */
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Game.Party;

namespace Vortan.Game.Tandem;

/// <summary>Edits the party for Tandem: the fighter with equipment, and the helpers at home. Nothing changes before it is saved.</summary>
public sealed class DopCharacterSelect(PageFrame frame) : DopMatchingSceneBase(frame)
{
    /// <summary>
    /// The helpers plus the fighter, who has place 0; helpers follow from place 1.
    /// </summary>
    private const int Places = DopFunction.SUPPORT_MEMBER_COUNT + 1;

    /// <summary>
    /// A negative stage id means that no stage is chosen, and Load then uses the normal type.
    /// </summary>
    private int dopId = -1,
        firstPlace = PartyDraft.NoPlace;
    /// <summary>
    /// Remembered when the page is set up, because Behind must still know it after the match is
    /// gone.
    /// </summary>
    private bool wasGuest;
    private DopType type;
    private IReadOnlyList<StageFavour> favours = [];

    public required TandemTeamView party { get; init; }
    public required DeckRow deck { get; init; }
    public required PartyEditor editor { get; init; }

    /// <summary>
    /// Belongs to the editor, and Load gives it a new one, so read it through here instead of
    /// keeping a reference.
    /// </summary>
    private PartyDraft draft => editor.Draft;

    /// <summary>The stage belongs to the host. A guest whose host is gone returns to the list of stages.</summary>
    protected override BackSceneInfo Behind =>
        wasGuest && Match == null ? TandemExtensions.TandemTop(dopId) : BackSceneInfo.To<DopBattleDetail>();

    [Screen("DopCharacterSelect")]
    private static SceneObject View(UiKit ui)
    {
        DopCharacterSelect page = null!;
        var party = TandemTeamView.Make(ui, "tandem own", (0x6C3FD8, 0x24124A), place => page.editor.TapPlace(place));
        var deck = DeckRow.Make(ui);
        // The two callbacks differ in reach: the first redraws the page with its tabs, the second
        // only the team and what depends on it.
        var editor = ui.PartyEditor(
            Texts.Dop.NeedsOne,
            () => page.Show(),
            isChange => page.ShowParty(isChange),
            new() { Labels = unit => page.LabelsOf(unit.Id) }
        );
        var (summary, auto) = (
            ui.Button(Texts.Cha.Summary, ButtonLook.Light, 300, 108),
            ui.Button(Texts.Cha.AutoTeam, ButtonLook.Light, 300, 108)
        );
        var decide = ui.Button(Texts.Cha.Save, width: 380, height: 108, icon: "check");
        summary.onClick += () => page.Root.ShowTandemParty(page.draft.Members, page.dopId);
        auto.onClick += () => page.BuildTeam();
        decide.onClick += () => page.Run(page.Save());
        return ui.Page(
            PageKind.Actions,
            Texts.Dop.Party,
            frame =>
                page = new DopCharacterSelect(frame)
                {
                    party = party,
                    deck = deck,
                    editor = editor,
                    bgmState = (int)MenuSounds.BgmState.CharacterSelect,
                },
            party,
            deck,
            editor.Tabs,
            editor.Wardrobe.Row,
            editor.Fighters,
            editor.Wardrobe.List,
            ui.Row(22, summary, auto, decide)
        );
    }

    /// <param name="place">A place that is chosen from the start; 0 is the fighter's.</param>
    public void Setting(int dopId, int place = PartyDraft.NoPlace) => (this.dopId, firstPlace, wasGuest) = (dopId, place, IsGuest);

    protected override IEnumerator Load()
    {
        // The lookup by id is skipped when there is no stage.
        type = dopId < 0 ? DopType.Normal : DopUserData.Rounds.GetDopTypeByDopId(dopId);
        // Must finish before the draft is made, since the draft starts from the members that this
        // updates.
        yield return DopUserData.UpdateOwnPlayerInfo(type);
        favours = StageFavour.OfTandem(dopId);
        editor.Open(
            new PartyDraft(DopUserData.GetDopPlayerInfo(type).Members, Places) { NeedsFirst = true },
            Words.Of(World, Texts.Dop.Party)
        );
        // Only possible after editor.Open, because the tap has to reach the new draft. It selects
        // the place just as a tap by the player would.
        if (firstPlace != PartyDraft.NoPlace)
            draft.TapPlace(firstPlace);
    }

    protected override void Show()
    {
        editor.ShowTab();
        // Set before Arrange, so that the layout already knows whether the deck takes up room.
        deck.Owner.Active = !editor.IsDressing;
        Arrange();
        editor.Refresh();
        ShowParty(isChange: false);
    }

    /// <summary>Asks before changes are lost.</summary>
    public override IEnumerator ChangeSceneCheckProc()
    {
        yield return base.ChangeSceneCheckProc();
        // No question if the base check has already refused or nothing was edited.
        if (!isChangeSceneEnable || !IsEdited)
            yield break;
        var question = Root.WarnLoss(Texts.Cha.LeavePartyUnsaved);
        // Waits for the dialog to close; IsYes holds the answer only after that. Any answer but
        // yes keeps the player on the page.
        yield return question;
        isChangeSceneEnable = question.IsYes;
    }

    /// <summary>
    /// Pairs the members by place, and one pair that differs makes it an edit. Zip ends with the
    /// shorter list, so places beyond it aren't compared.
    /// </summary>
    private bool IsEdited =>
        !draft.Members.Zip(DopUserData.GetDopPlayerInfo(type).Members).All(static pair => pair.First.IsSameAs(pair.Second));

    private void ShowParty(bool isChange)
    {
        Count = editor.IsDressing ? editor.Held : Words.Of(World, Texts.Dop.InShort);
        // Built from the draft, so team and deck preview what isn't saved yet.
        var info = new DopPlayerInfo(draft.Members);
        party.Show(info, dopId, isChange);
        // Without a fighter the deck gets an empty list, which clears the cards of the one before.
        deck.Show(info.FighterAt(dopId)?.ToSheet().artsCards.Select(static card => card.type) ?? []);
        // Prepending the main icon makes the index match the draft's places: 0 is the fighter and
        // 2 is the second support icon.
        foreach (var (place, icon) in party.support.Prepend(party.main).Index())
            icon.look = place == draft.Chosen ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
        if (editor.IsDressing)
            editor.Wardrobe.ShowRow();
    }

    private IEnumerable<(string, uint)> LabelsOf(int fighter)
    {
        // Fighters outside the team get no label here. One in the team who also suits the stage
        // gets two, the place first.
        if (draft.PlaceOf(fighter) is var place and not PartyDraft.NoPlace)
            yield return (Words.Of(World, place == 0 ? Texts.Dop.GoesUp : Texts.Dop.HelpsFromHome), place == 0 ? Tint.Lime : Tint.Aqua);
        if (favours.Help(fighter))
            yield return (Words.Of(World, Texts.Dop.StrongHere), Tint.Gold);
    }

    /// <summary>
    /// The dialog gets Replace as its callback, so a proposed team only changes the draft and still
    /// has to be saved.
    /// </summary>
    private void BuildTeam() =>
        Root.Open<CommonAutoTeamingDialog>(dialog => dialog.Setting(TandemTeams.Of(dopId, type, draft.Members), Replace));

    /// <summary>Only the fighter wears equipment. Helpers go if the new team has none.</summary>
    private void Replace(IReadOnlyList<PartyMember> team) =>
        editor.Replace([team[0], .. team.Skip(1).Select(static helper => new PartyMember(helper.Fighter))]);

    private IEnumerator Save()
    {
        // An unchanged team counts as saved, so no request is sent and the page simply closes.
        var isSaved = !IsEdited;
        // Only the fighter wears equipment.
        if (!isSaved)
            yield return DopUserData.SavePlayerInfo(
                type,
                new([draft.Members[0], .. draft.Members.Skip(1).Select(static member => new PartyMember(member.Fighter))]),
                () => isSaved = true
            );
        // The success callback didn't run, so the page stays open and the draft is kept.
        if (!isSaved)
            yield break;
        // Comes after the save so that a match, if there is one, takes up the stored team before
        // the page closes.
        Match?.UpdateTeam();
        Root.Back();
    }
}
