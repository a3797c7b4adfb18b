/*
 * Edits the active party through the draft in PartyEditor and a pending name, and hands both to
 * PartySave only on request. Load fills the draft from the active party, Show redraws everything,
 * and View connects the buttons to the coroutines that ask, save or replace members. Turning,
 * leaving and deciding all consult IsEdit. Save clears the pending changes only in the callback it
 * passes on, so code that runs after it checks that state to learn whether the save went through.
 * Setting and SetTournament have to be called before Load, which reads what they leave behind.
 */
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Game.Tutorial;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;

namespace Vortan.Game.Party;

/// <summary>Edits a party and its equipment: three fight, three help. Nothing changes before it is saved.</summary>
public sealed partial class CharacterSelect(PageFrame frame) : MenuPage(frame)
{
    /// <summary>A new name that is not saved yet.</summary>
    private string nameInputValue = "";
    /// <summary>
    /// Null when the player does not come from a stage; the party row and the automatic team both
    /// receive it as it is.
    /// </summary>
    private story_master.Data? stage;

    public required PartyNameBar nameBar { get; init; }
    public required PartyBase party { get; init; }

    /// <summary>While a cup runs, its terms can be looked at.</summary>
    public required CheckBoxExpansion checkBox { get; init; }
    public required PartyEditor editor { get; init; }
    public required ButtonExpansion presetButton { get; init; }
    public required ButtonExpansion autoButton { get; init; }
    public required ButtonExpansion decideButton { get; init; }

    /// <summary>
    /// Read from the editor on each use, so the page follows whatever draft editor.Open has put
    /// there.
    /// </summary>
    private PartyDraft draft => editor.Draft;
    /// <summary>
    /// An empty name stands for no new name, so a rename alone counts as an edit just as a changed
    /// member does.
    /// </summary>
    private bool IsEdit => draft.IsChanged || nameInputValue != "";

    private string ShownName => nameInputValue == "" ? Player.party.Active.NameIn(World) : nameInputValue;

    private static bool IsCup => OriginalMasterCharacter.IsCupDifferent;

    protected override BackSceneInfo Behind => BackSceneInfo.To<CharacterTop>();

    [Screen("CharacterSelect")]
    private static SceneObject View(UiKit ui)
    {
        // Stays null until the factory given to ui.Page runs. The handlers capture the variable,
        // not its value, so they may be wired up earlier but must not be called before then.
        CharacterSelect screen = null!;
        var name = ui.PartyName(step => screen.Run(screen.Turn(step)), () => screen.Run(screen.Rename()));
        var party = ui.PartyRow(
            place => screen.editor.TapPlace(place),
            place => screen.editor.Look(place),
            explain: () => screen.OpenSummary(),
            dress: place => screen.editor.Dress(place),
            sound: ButtonExpansion.SeType.None
        );
        var cup = ui.Check(Texts.Cha.CupStrength);
        cup.CheckBoxChanged += isOn => screen.OnChangeTournamentBox(isOn);
        // The first callback redraws the whole page, the second only the party row. Group gives
        // members 0 and the others 1, which puts the party in front.
        var editor = ui.PartyEditor(
            Texts.Cha.PartyNeedsOne,
            () => screen.Show(),
            isChange => screen.ShowParty(isChange),
            new()
            {
                Labels = unit => screen.LabelsOf(unit.Id),
                // The party stands first.
                Group = unit => screen.draft.PlaceOf(unit.Id) != PartyDraft.NoPlace ? 0 : 1,
                IsTournament = () => screen.party.IsTournament,
            }
        );
        party.Number = editor.Fighters.Number;
        // Keys begin there, where it does no harm to press Enter too often.
        editor.Tabs.Owner.Add(new FirstFocus());
        var (presets, auto) = (
            ui.Button(Texts.Cha.Presets, ButtonLook.Light, 300, 104),
            ui.Button(Texts.Cha.AutoTeam, ButtonLook.Light, 330, 104)
        );
        var decide = ui.Button(Texts.Cha.Save, width: 350, height: 104, icon: "check");
        presets.onClick += () => screen.Run(screen.OpenPresets());
        // A tap opens the dialog that takes the stage into account; a long press opens the shorter
        // popup, whose team is made without it.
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
                    editor = editor,
                    presetButton = presets,
                    autoButton = auto,
                    decideButton = decide,
                    bgmState = (int)MenuSounds.BgmState.CharacterSelect,
                },
            name,
            party,
            cup,
            editor.Tabs,
            editor.Wardrobe.Row,
            editor.Fighters,
            editor.Wardrobe.List,
            ui.Row(22, presets, auto, decide)
        );
    }

    /// <summary>The party is meant for a certain stage, whose conditions automatic teams obey.</summary>
    public void Setting(story_master.Data? stage) => this.stage = stage;

    /// <summary>Shows the fighters as strong as the cup makes them.</summary>
    public void SetTournament() => party.IsTournament = true;

    protected override void OnCreate()
    {
        base.OnCreate();
        // The swap reaches only the draft, so dropping one member on another place can still be
        // discarded.
        party.Dropped += (from, to) => editor.Touch(() => draft.Swap(from, to));
    }

    protected override IEnumerator Load()
    {
        party.SetPlace(stage);
        // The flag survives only while a cup runs. A call of SetTournament or an arrival from the
        // cup page turns it on, but without a cup it ends up false either way.
        party.IsTournament = IsCup && (party.IsTournament || Root.beforeSceneTag == "OnlineTournamentTop");
        // Each load starts from the active party again, which drops edits that were not saved.
        Reset();
        yield break;
    }

    protected override void Show()
    {
        ShowEditor();
        ShowParty(isChange: false);
    }

    /// <summary>Everything but the party's members.</summary>
    private void ShowEditor()
    {
        nameBar.Show(ShownName);
        checkBox.Owner.Active = IsCup;
        checkBox.SetupCheckBox(party.IsTournament);
        editor.ShowTab();
        Arrange();
        editor.Refresh();
    }

    /// <summary>Asks before changes are lost.</summary>
    public override IEnumerator ChangeSceneCheckProc()
    {
        // These pages work on the party as it is stored, so they are handled differently from
        // other ways out.
        var isDressing = Root.nextSceneTag is "EquipPowerup" or "EquipChange" or "EquipChangeSelect";
        if (IsEdit && !isTaught)
        {
            // The equipment pages need the party as it is now, so Yes saves it.
            var question = isDressing ? Root.Warn(Texts.Cha.SavePartyAndGoOn) : Root.WarnLoss(Texts.Cha.LeavePartyUnsaved);
            yield return question;
            if (question.IsYes && isDressing)
                yield return Save(null);
            // For the equipment pages Yes is not enough: if the save fails, IsEdit is still true
            // and the player stays here. For other pages Yes alone lets the player go, and the
            // edits are lost. No keeps the player here in both cases.
            isChangeSceneEnable = question.IsYes && !(isDressing && IsEdit);
        }
    }

    /// <summary>
    /// Has to follow a change of the active party, because the draft and the shown name would
    /// otherwise still belong to the party before.
    /// </summary>
    private void Reset()
    {
        editor.Open(Player.party.Active.ToDraft(), Player.party.Active.NameIn(World));
        nameInputValue = "";
    }

    private void ShowParty(bool isChange)
    {
        // While equipment is being changed, this line shows what the editor holds instead of the
        // hint for choosing fighters.
        Count = editor.IsDressing ? editor.Held : Words.Of(World, Texts.Cha.ChooseHint);
        party.Show(draft.Members, editor.Marked, isChange);
        if (editor.IsDressing)
            editor.Wardrobe.ShowRow();
    }

    /// <summary>
    /// A fighter can get no label, one or both; the party label comes first.
    /// </summary>
    private IEnumerable<(string, uint)> LabelsOf(int fighter)
    {
        if (draft.PlaceOf(fighter) != PartyDraft.NoPlace)
            yield return (Words.Of(World, Texts.Cha.InParty), Tint.Lime);
        if (party.Favours.Help(fighter))
            yield return (Words.Of(World, Texts.Str.StrongerHere), Tint.Gold);
    }

    private void OnChangeTournamentBox(bool isOn)
    {
        party.IsTournament = isOn;
        Show();
    }

    /// <summary>
    /// The members are copied, so the dialog does not work on the draft's own member objects.
    /// </summary>
    private void OpenSummary() =>
        Root.Open<PartyEquipDetailDialog>(dialog =>
            dialog.Setting(
                [.. draft.Members.Select(static member => member.Copy())],
                party.IsTournament,
                partyIndex: Player.party.activePartyIndex
            )
        );

    private IEnumerator Turn(int step)
    {
        if (isTaught)
            yield break;
        // Saving has to come before the turn, because Save writes to the active party index. After
        // the turn the draft would land in the neighbouring party.
        if (IsEdit)
        {
            var question = Root.Warn(Texts.Cha.ConfirmSaveParty);
            yield return question;
            if (!question.IsYes)
                yield break;
            yield return Save(null);
            // Still edited means that the callback of Save did not run, so the page stays on this
            // party and keeps the changes.
            if (IsEdit)
                yield break;
        }
        Player.party.Turn(step);
        // The name and the list change at once, while the members are redrawn by the callback
        // handed to the page turn.
        Reset();
        ShowEditor();
        party.turn.Play(step, () => ShowParty(isChange: false));
    }

    private IEnumerator Rename()
    {
        var wanted = "";
        yield return PartyNameBar.AskForName(Root, name => wanted = name);
        // An empty answer leaves the pending name alone. Going back to the stored name clears it:
        // with "A" stored and "B" pending, entering "A" gives "", and the name no longer counts as
        // an edit.
        if (wanted != "")
            nameInputValue = wanted == Player.party.Active.NameIn(World) ? "" : wanted;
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
                    // A preset becomes an unsaved edit of name and members. A name equal to the
                    // stored one is kept as "", as in Rename.
                    nameInputValue = name == Player.party.Active.NameIn(World) ? "" : name;
                    editor.Replace(preset.Members);
                    nameBar.Show(ShownName);
                }
            )
        );
    }

    /// <summary>For the stage, if the player comes from one.</summary>
    private void BuildTeam() =>
        Root.Open<CommonAutoTeamingDialog>(dialog => dialog.Setting(AutoTeaming.ForStory(stage, draft.Members), editor.Replace));

    private IEnumerator BuildSimply()
    {
        // Stays false unless the popup reports a decision, so closing it leaves the draft
        // untouched.
        var isUnderstood = false;
        TeamingPopup.Result result = default;
        yield return Root.Ask<TeamingPopup>(static _ => { }, dialog => (isUnderstood, result) = (dialog.IsDecided, dialog.Wanted));
        if (!isUnderstood)
            yield break;
        var team = TeamingPopup.Make(result, draft.Members);
        // Only targets that involve equipment are checked for a team without a single piece. If
        // equipment alone was wanted, there is nothing to apply and the draft stays; otherwise the
        // notice is shown and the fighters are still taken over.
        if (
            result.TargetType != TeamingPopup.TeamingTargetType.Character
            && !team.Any(static member => member.Pieces.Any(static piece => piece != PartyMember.Nothing))
        )
        {
            yield return Root.Notice(Texts.Cha.NoEquipmentMatches);
            if (result.TargetType == TeamingPopup.TeamingTargetType.Equip)
                yield break;
        }
        // Runs only once the team is certain to be applied. Empty places are skipped, as they have
        // no fighter to remove.
        foreach (var member in team.Where(static member => !member.IsEmpty))
            Player.Item.newParam.RemoveUnitId(member.Fighter);
        editor.Replace(team);
    }

    private IEnumerator Decide()
    {
        // An unchanged party counts as saved and just leads back. In the first tutorial it is
        // saved even when unchanged, because the stage is finished only after a save.
        var isSaved = !IsEdit && !isTaught;
        if (!isSaved)
            yield return Save(() => isSaved = true);
        // A failed save keeps the page open with its edits.
        if (!isSaved)
            yield break;
        if (isTaught)
            Root.Run(new FirstTutorial(Root).Finish(Group.PARTY));
        else
            Root.Back();
    }

    /// <summary>
    /// Only the callback marks the draft as saved and clears the name, so both survive a failure.
    /// The argument may be null when the caller checks IsEdit instead.
    /// </summary>
    private IEnumerator Save(Action? onSaved)
    {
        yield return PartySave.Save(
            Root,
            Player.party.activePartyIndex,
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
