using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Game.Fighters;
using Vortan.Game.Party;

namespace Vortan.Game.Tandem;

/// <summary>Edits the party for Tandem: the fighter with equipment, and the helpers at home. Nothing changes before it is saved.</summary>
public sealed class DopCharacterSelect(PageFrame frame) : DopMatchingSceneBase(frame)
{
    private const int FightersTab = 0,
        Places = DopFunction.SUPPORT_MEMBER_COUNT + 1;

    private PartyDraft draft = new([], Places);
    private EquipDraft worn = null!;
    private int dopId = -1,
        firstPlace = PartyDraft.NoPlace;
    private DopType type;
    private IReadOnlyList<StageFavour> favours = [];

    public required TandemTeamView party { get; init; }
    public required DeckRow deck { get; init; }
    public required TabButtonGroup tabs { get; init; }
    public required CharacterSelectList fighters { get; init; }
    public required Wardrobe wardrobe { get; init; }

    private bool IsDressing => tabs.currentIndex != FightersTab;

    protected override BackSceneInfo Behind => BackSceneInfo.To<DopBattleDetail>();

    [Screen("DopCharacterSelect")]
    private static SceneObject View(UiKit ui)
    {
        DopCharacterSelect page = null!;
        var party = TandemTeamView.Make(ui, "tandem own", (0x6C3FD8, 0x24124A), place => page.TapPlace(place));
        var deck = DeckRow.Make(ui);
        var tabs = ui.TabGroup(1024, 84, Texts.Cha.Members, ui.Of(Kind.CHA, 4800));
        var fighters = ui.Fighters(
            new() { Press = unit => page.Touch(() => page.draft.TapFighter(unit.Id)), Mark = (unit, icon) => page.Mark(unit, icon) }
        );
        var wardrobe = ui.Wardrobe(_ => page.ShowParty());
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
                    tabs = tabs,
                    fighters = fighters,
                    wardrobe = wardrobe,
                    bgmState = (int)MenuSounds.BgmState.CharacterSelect,
                },
            party,
            deck,
            tabs,
            wardrobe.Row,
            fighters,
            wardrobe.List,
            ui.Row(22, summary, auto, decide)
        );
    }

    /// <param name="place">A place that is chosen from the start; 0 is the fighter's.</param>
    public void Setting(int dopId, int place = PartyDraft.NoPlace) => (this.dopId, firstPlace) = (dopId, place);

    protected override void OnCreate()
    {
        base.OnCreate();
        tabs.SetOnTabChangeEvent(_ => Show());
    }

    protected override IEnumerator Load()
    {
        type = dopId < 0 ? DopType.Normal : DopUserData.Rounds.GetDopTypeByDopId(dopId);
        yield return DopUserData.UpdateOwnPlayerInfo(type);
        favours = StageFavour.OfTandem(dopId);
        draft = new PartyDraft(DopUserData.GetDopPlayerInfo(type).Members, Places) { NeedsFirst = true };
        worn = new EquipDraft(draft, PartyFighters.Facts);
        worn.Show(0);
        wardrobe.Open(worn, Words.Of(World, Texts.Dop.Party));
        if (firstPlace != PartyDraft.NoPlace)
            draft.TapPlace(firstPlace);
    }

    protected override void Show()
    {
        if (worn == null)
            return;
        fighters.Owner.Active = deck.Owner.Active = !IsDressing;
        wardrobe.Row.Owner.Active = wardrobe.List.Owner.Active = IsDressing;
        Arrange();
        if (IsDressing)
            wardrobe.List.Refresh();
        else
            fighters.Refresh();
        ShowParty();
    }

    /// <summary>Asks before changes are lost.</summary>
    public override IEnumerator ChangeSceneCheckProc()
    {
        yield return base.ChangeSceneCheckProc();
        if (!isChangeSceneEnable || !IsEdited)
            yield break;
        var question = Root.Confirm(Words.Of(World, Kind.CHA, 9007));
        yield return question;
        isChangeSceneEnable = question.IsYes;
    }

    private bool IsEdited =>
        !draft.Members.Zip(DopUserData.GetDopPlayerInfo(type).Members).All(static pair => pair.First.IsSameAs(pair.Second));

    private void ShowParty()
    {
        Count = IsDressing ? wardrobe.List.Held : Words.Of(World, Texts.Dop.InShort);
        var info = new DopPlayerInfo(draft.Members);
        party.Show(info, dopId);
        deck.Show(info.FighterAt(dopId)?.ToSheet().artsCards.Select(static card => card.type) ?? []);
        foreach (var (place, icon) in party.support.Prepend(party.main).Index())
            icon.look = place == draft.Chosen ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
        if (IsDressing)
            wardrobe.ShowRow();
    }

    private void Mark(CharacterSelectList.UnitInfo unit, FrameIcon icon)
    {
        var place = draft.PlaceOf(unit.Id);
        if (place == PartyDraft.NoPlace)
            icon.Label(favours.Help(unit.Id) ? Words.Of(World, Texts.Dop.StrongHere) : "", Tint.Gold);
        else
            icon.Label(Words.Of(World, place == 0 ? Texts.Dop.GoesUp : Texts.Dop.HelpsFromHome), place == 0 ? Tint.Lime : Tint.Aqua);
        icon.look =
            unit.Id == draft.Waiting || draft.Chosen != PartyDraft.NoPlace && unit.Id == draft.Members[draft.Chosen].Fighter
                ? Surfaces.Cell.Selected
                : Surfaces.Cell.Normal;
    }

    private void TapPlace(int place) => Touch(() => PartySounds.TapPlace(World, draft, place));

    private void Touch(Func<PartyChange> touch)
    {
        var (before, change) = (draft.Count, touch());
        if (change == PartyChange.Refused)
            Run(Root.Notice(Words.Of(World, Texts.Dop.NeedsOne)));
        else if (change == PartyChange.Changed)
            PartySounds.Play(World, draft, before);
        worn.Show(0);
        ShowParty();
        fighters.Things.Refresh();
    }

    private void BuildTeam() =>
        Root.Open<CommonAutoTeamingDialog>(dialog => dialog.Setting(TandemTeams.Of(dopId, type, draft.Members), Replace));

    /// <summary>Only the fighter wears equipment. Helpers go if the new team has none.</summary>
    private void Replace(IReadOnlyList<PartyMember> team)
    {
        draft.Replace([team[0], .. team.Skip(1).Select(static helper => new PartyMember(helper.Fighter))]);
        Touch(static () => PartyChange.Changed);
    }

    private IEnumerator Save()
    {
        var isSaved = !IsEdited;
        // Only the fighter wears equipment.
        if (!isSaved)
            yield return DopUserData.SavePlayerInfo(
                type,
                new([draft.Members[0], .. draft.Members.Skip(1).Select(static member => new PartyMember(member.Fighter))]),
                () => isSaved = true
            );
        if (!isSaved)
            yield break;
        Match?.UpdateTeam();
        Root.Back();
    }
}
