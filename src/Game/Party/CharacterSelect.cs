using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Game.Fighters;
using Vortan.Game.Home;
using Vortan.Game.Tutorial;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Party;

/// <summary>Edits a party and its equipment: three fight, three help. Nothing changes before it is saved.</summary>
public sealed partial class CharacterSelect(PageFrame frame) : MenuPage(frame)
{
    private const int FightersTab = 0;

    private PartyDraft draft = new([]);
    private EquipDraft worn = null!;
    private int partyIndex;

    /// <summary>A new name that is not saved yet.</summary>
    private string nameInputValue = "";
    private story_master.Data? stage;

    public required PartyNameBar nameBar { get; init; }
    public required PartyBase party { get; init; }

    /// <summary>While a cup runs, its terms can be looked at.</summary>
    public required CheckBoxExpansion checkBox { get; init; }
    public required TabButtonGroup tabs { get; init; }
    public required CharacterSelectList fighters { get; init; }
    public required Wardrobe wardrobe { get; init; }
    public required ButtonExpansion presetButton { get; init; }
    public required ButtonExpansion autoButton { get; init; }
    public required ButtonExpansion decideButton { get; init; }

    private bool IsEdit => draft.IsChanged || nameInputValue != "";

    private string ShownName => nameInputValue == "" ? Player.party.partyInfo[partyIndex].NameIn(World) : nameInputValue;

    private static bool IsCup => OriginalMasterCharacter.IsCupDifferent;
    private bool IsDressing => tabs.currentIndex != FightersTab;

    protected override BackSceneInfo Behind => BackSceneInfo.To<CharacterTop>();

    [Screen("CharacterSelect")]
    private static SceneObject View(UiKit ui)
    {
        CharacterSelect screen = null!;
        var name = ui.PartyName(step => screen.Run(screen.Turn(step)), () => screen.Run(screen.Rename()));
        var party = ui.PartyRow(place => screen.TapPlace(place), explain: () => screen.OpenSummary(), dress: place => screen.Dress(place));
        var cup = ui.Check(Texts.Cha.CupStrength);
        cup.CheckBoxChanged += isOn => screen.OnChangeTournamentBox(isOn);
        var tabs = ui.TabGroup(1024, 84, Texts.Cha.Members, ui.Of(Kind.CHA, 4800));
        var fighters = ui.Fighters(
            new()
            {
                Press = unit => screen.Touch(() => screen.draft.TapFighter(unit.Id)),
                Mark = (unit, icon) => screen.Mark(unit, icon),
                Group = unit => screen.GroupOf(unit),
                IsTournament = () => screen.party.IsTournament,
            }
        );
        var wardrobe = ui.Wardrobe(isChange => screen.ShowParty(isChange));
        var (presets, auto) = (
            ui.Button(Texts.Cha.Presets, ButtonLook.Light, 300, 104),
            ui.Button(Texts.Cha.AutoTeam, ButtonLook.Light, 330, 104)
        );
        var decide = ui.Button(Texts.Cha.Save, width: 350, height: 104, icon: "check");
        presets.onClick += () => screen.Run(screen.OpenPresets());
        auto.onClick += () => screen.BuildTeam();
        auto.AddOnLongPressEvent(() => screen.Run(screen.BuildSimply()));
        decide.onClick += () => screen.Run(screen.Decide());
        return ui.Page(
            PageKind.Actions,
            Texts.Cha.Party,
            frame =>
                screen = new CharacterSelect(frame)
                {
                    nameBar = name,
                    party = party,
                    checkBox = cup,
                    tabs = tabs,
                    fighters = fighters,
                    wardrobe = wardrobe,
                    presetButton = presets,
                    autoButton = auto,
                    decideButton = decide,
                    bgmState = (int)MenuSounds.BgmState.CharacterSelect,
                },
            name,
            party,
            cup,
            tabs,
            wardrobe.Row,
            fighters,
            wardrobe.List,
            ui.Row(22, presets, auto, decide)
        );
    }

    /// <summary>The party is meant for a certain stage, whose conditions automatic teams obey.</summary>
    public void Setting(story_master.Data? stage) => this.stage = stage;

    protected override void OnCreate()
    {
        base.OnCreate();
        tabs.SetOnTabChangeEvent(_ => Run(ChangeTab()));
        party.Dropped += (from, to) => Touch(() => draft.Swap(from, to));
    }

    /// <summary>Equipment opens with the story.</summary>
    private IEnumerator ChangeTab()
    {
        if (IsDressing && !Player.Tutorial.isGameModeUnlockClear(Unlock.EQUIP_CHANGE))
        {
            tabs.Setup(FightersTab);
            yield return Root.OpenUnlockDialog(Unlock.EQUIP_CHANGE);
        }
        Show();
    }

    protected override IEnumerator Load()
    {
        partyIndex = Player.party.activePartyIndex;
        party.SetPlace(stage);
        party.IsTournament = IsCup && (party.IsTournament || Root.beforeSceneTag == "OnlineTournamentTop");
        Reset();
        yield break;
    }

    protected override void Show()
    {
        nameBar.Show(partyIndex, Player.party.partyInfo.Count, ShownName);
        checkBox.Owner.Active = IsCup;
        checkBox.SetupCheckBox(party.IsTournament);
        fighters.Owner.Active = !IsDressing;
        wardrobe.Row.Owner.Active = wardrobe.List.Owner.Active = IsDressing;
        Arrange();
        if (IsDressing)
            wardrobe.List.Refresh();
        else
            fighters.Refresh();
        ShowParty(isChange: false);
    }

    /// <summary>Asks before changes are lost.</summary>
    public override IEnumerator ChangeSceneCheckProc()
    {
        var isDressing = Root.nextSceneTag is "EquipPowerup" or "EquipChange";
        if (IsEdit && !tutorial.tutorialFlag)
        {
            // The equipment pages need the party as it is now, so Yes saves it.
            var question = Root.Confirm(Words.Of(World, Kind.CHA, isDressing ? 9013 : 9007));
            yield return question;
            if (question.IsYes && isDressing)
                yield return Save(null);
            isChangeSceneEnable = question.IsYes && !(isDressing && IsEdit);
        }
        if (isChangeSceneEnable)
            yield return PartySave.Choose(partyIndex);
    }

    private void Reset()
    {
        draft = Player.party.partyInfo[partyIndex].ToDraft();
        worn = new EquipDraft(draft, PartyFighters.Facts);
        worn.Show(Math.Max(0, draft.Members.ToList().FindIndex(static member => !member.IsEmpty)));
        wardrobe.Open(worn, Player.party.partyInfo[partyIndex].NameIn(World));
        nameInputValue = "";
    }

    private void ShowParty(bool isChange)
    {
        Count = IsDressing ? wardrobe.List.Held : Words.Of(World, Texts.Cha.ChooseHint);
        party.Show(draft.Members, IsDressing ? worn.Member : draft.Chosen, isChange);
        if (IsDressing)
            wardrobe.ShowRow();
    }

    /// <summary>The party stands first.</summary>
    private int GroupOf(CharacterSelectList.UnitInfo unit) => draft.PlaceOf(unit.Id) != PartyDraft.NoPlace ? 0 : 1;

    private void Mark(CharacterSelectList.UnitInfo unit, FrameIcon icon)
    {
        var isIn = draft.PlaceOf(unit.Id) != PartyDraft.NoPlace;
        if (isIn)
            icon.Label(Words.Of(World, Texts.Cha.InParty));
        else if (party.Favours.Help(unit.Id))
            icon.Label(Words.Of(World, Kind.STR, 5015), Tint.Gold);
        icon.look =
            unit.Id == draft.Waiting || draft.Chosen != PartyDraft.NoPlace && unit.Id == draft.Members[draft.Chosen].Fighter
                ? Surfaces.Cell.Selected
                : Surfaces.Cell.Normal;
    }

    private void OnChangeTournamentBox(bool isOn)
    {
        party.IsTournament = isOn;
        Show();
    }

    private void OpenSummary() =>
        Root.Open<PartyEquipDetailDialog>(dialog =>
            dialog.Setting([.. draft.Members.Select(static member => member.Copy())], party.IsTournament, partyIndex: partyIndex)
        );

    private void Dress(int place)
    {
        if (!IsDressing)
            tabs.Choose(FightersTab + 1);
        if (IsDressing)
            TapPlace(place);
    }

    private void TapPlace(int place)
    {
        if (!IsDressing)
            Touch(() => PartySounds.TapPlace(World, draft, place));
        else if (!draft.Members[place].IsEmpty)
        {
            wardrobe.Show(place);
            ShowParty(isChange: false);
        }
    }

    private void Touch(Func<PartyChange> touch)
    {
        var (before, change) = (draft.Count, touch());
        if (change == PartyChange.Refused)
            Run(Root.Notice(Words.Of(World, Kind.CHA, 9006)));
        else if (change == PartyChange.Changed)
            PartySounds.Play(World, draft, before);
        if (worn.Shown is not { IsEmpty: false })
            worn.Show(draft.Members.ToList().FindIndex(static member => !member.IsEmpty));
        ShowParty(isChange: change == PartyChange.Changed);
        fighters.Things.Refresh();
    }

    private IEnumerator Turn(int step)
    {
        if (tutorial.tutorialFlag)
            yield break;
        if (IsEdit)
        {
            var question = Root.Confirm(Words.Of(World, Kind.CHA, 9008));
            yield return question;
            if (!question.IsYes)
                yield break;
            yield return Save(null);
            if (IsEdit)
                yield break;
        }
        partyIndex = (partyIndex + step + Player.party.partyInfo.Count) % Player.party.partyInfo.Count;
        Reset();
        Show();
    }

    private IEnumerator Rename()
    {
        var wanted = "";
        yield return PartyNameBar.AskForName(Root, name => wanted = name);
        if (wanted != "")
            nameInputValue = wanted == Player.party.partyInfo[partyIndex].NameIn(World) ? "" : wanted;
        Show();
    }

    private IEnumerator OpenPresets()
    {
        yield return Root.Open<CharacterPresetListDialog>(dialog =>
            dialog.Setting(
                draft.Members,
                ShownName,
                (preset, name) =>
                {
                    nameInputValue = name == Player.party.partyInfo[partyIndex].NameIn(World) ? "" : name;
                    Replace(preset.Members);
                    nameBar.Show(partyIndex, Player.party.partyInfo.Count, ShownName);
                }
            )
        );
    }

    /// <summary>For the stage, if the player comes from one.</summary>
    private void BuildTeam() =>
        Root.Open<CommonAutoTeamingDialog>(dialog => dialog.Setting(AutoTeaming.ForStory(stage, draft.Members), Replace));

    private IEnumerator BuildSimply()
    {
        var isUnderstood = false;
        TeamingPopup.Result result = default;
        yield return Root.Ask<TeamingPopup>(static _ => { }, dialog => (isUnderstood, result) = (dialog.IsDecided, dialog.Wanted));
        if (!isUnderstood)
            yield break;
        var team = TeamingPopup.Make(result, draft.Members);
        if (
            result.TargetType != TeamingPopup.TeamingTargetType.Character
            && !team.Any(static member => member.Pieces.Any(static piece => piece != PartyMember.Nothing))
        )
        {
            yield return Root.Notice(Words.Of(World, Kind.CHA, 6026));
            if (result.TargetType == TeamingPopup.TeamingTargetType.Equip)
                yield break;
        }
        foreach (var member in team.Where(static member => !member.IsEmpty))
            Player.Item.newParam.RemoveUnitId(member.Fighter);
        Replace(team);
    }

    /// <summary>Another team stands in the party until it is saved.</summary>
    private void Replace(IReadOnlyList<PartyMember> members)
    {
        draft.Replace(members);
        worn.Show(draft.Members.ToList().FindIndex(static member => !member.IsEmpty));
        ShowParty(isChange: true);
        fighters.Things.Refresh();
        wardrobe.List.Things.Refresh();
    }

    private IEnumerator Decide()
    {
        var isSaved = !IsEdit && !tutorial.tutorialFlag;
        if (!isSaved)
            yield return Save(() => isSaved = true);
        if (!isSaved)
            yield break;
        if (tutorial.tutorialFlag)
            Root.Run(new FirstTutorial(Root).Finish(Group.PARTY));
        else
            Root.Back();
    }

    private IEnumerator Save(Action? onSaved)
    {
        yield return PartySave.Save(
            Root,
            partyIndex,
            draft.Members,
            nameInputValue,
            () =>
            {
                draft.SetSaved();
                nameInputValue = "";
                onSaved?.Invoke();
            }
        );
    }
}
