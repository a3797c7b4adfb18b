/*
 * Shows one fighter of a party at a time: the equipment slots, and the texts of the pieces and
 * abilities that work for that fighter. Call Setting for the player's own party or SetParty for
 * someone else's before the box is shown; each empties the other's list, and Show decides by that
 * which of the two it draws. Taps on a place, the form toggle and the cup check box each change
 * one piece of state and then call Show, which draws the box anew from the fields.
 */
using Vortan.Api;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Equipment;
using Vortan.Game.Fighters;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Party;

/// <summary>A party member by member: equipment, and all abilities of the party that reach the member.</summary>
public sealed class PartyEquipDetailDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// At most one of this list and the one below is filled. Show takes an empty list of others to
    /// mean the player's own party.
    /// </summary>
    private IReadOnlyList<PartyMember> members = [];
    private IReadOnlyList<BattleCharacterInfo> others = [];
    /// <summary>
    /// An index into whichever of the two lists is filled, not a fighter's id.
    /// </summary>
    private int shown,
        limitedBy = -1,
        eventGroup = -1,
        partyIndex;
    /// <summary>
    /// How the box was opened stays in isForCup, while party.IsTournament follows the check box.
    /// Limited compares the two.
    /// </summary>
    private bool canChange,
        isForCup,
        isAlone;
    private IReadOnlyList<CharacterMasterProxy>? limited;

    /// <summary>Null when the box shows the members as they are elsewhere.</summary>
    private IReadOnlyList<CharacterMasterProxy>? Limited => party.IsTournament == isForCup ? limited : null;

    /// <summary>Members shown in the form that they take in the middle of a battle.</summary>
    private readonly HashSet<int> inForm = [];

    /// <summary>
    /// Its Mode and IsTournament are also state of this box: Setting writes them, the check box
    /// changes the second, and Show and ShowPieces read them back.
    /// </summary>
    public required PartyBase party { get; init; }

    /// <summary>In place of the party when it is another player's.</summary>
    public required PartyBase team { get; init; }
    public required ButtonExpansion changeButton { get; init; }

    /// <summary>Only while a cup is on that makes fighters alike.</summary>
    public required CheckBoxExpansion checkBox { get; init; }

    /// <summary>Only for those who change in the middle of a battle.</summary>
    public required ToggleGroup formChangeTab { get; init; }
    public required Text memberName { get; init; }
    /// <summary>
    /// One frame for each slot a member can have, made once and drawn again by ShowPieces.
    /// </summary>
    public required FrameIcon[] pieces { get; init; }

    /// <summary>What equipment and abilities do for the member.</summary>
    public required FoldList list { get; init; }

    [Screen("PartyEquipDetailDialog")]
    private static SceneObject View(UiKit ui)
    {
        // Null until the lambda given to the box runs. The handlers below capture the variable,
        // not its value, so they find the dialog when they are called.
        PartyEquipDetailDialog dialog = null!;
        var party = ui.PartyRow(place => dialog.Choose(place), width: BoxDialogs.Inner);
        var team = ui.TeamRow(place => dialog.ChooseOther(place), BoxDialogs.Inner);
        var name = ui.Label("", Style.Cell, Tint.Text, BoxDialogs.Inner);
        var cup = ui.CheckLine(Texts.Cha.CupStrength);
        cup.CheckBoxChanged += isOn =>
        {
            // Must come before Show. When the box no longer stands as it was opened, Limited turns
            // null and the members' own values are used instead.
            party.IsTournament = isOn;
            dialog.Show();
        };
        var form = ui.Toggle(BoxDialogs.Inner, 80, Texts.Cha.BeforeTransforming, Texts.Cha.AfterTransforming);
        form.buttonEvent += isChanged => dialog.ChangeForm(isChanged);
        FrameIcon[] pieces = [.. Enumerable.Range(0, PartyMember.Slots).Select(_ => ui.FrameIcon(132))];
        var list = ui.Folds(BoxDialogs.Inner);
        var (close, change) = (ui.CancelButton(Texts.Com.Close), ui.Button(Texts.Cha.ChangeEquipment, width: 400, height: 112));
        // The party index is read when the button is pressed, so it is the one from the latest
        // Setting.
        change.onClick += () => dialog.Close(() => dialog.Root.Run(dialog.Root.VisitWornEquipment(dialog.partyIndex)));
        return ui.Box(
            "",
            frame =>
                dialog = new PartyEquipDetailDialog(frame)
                {
                    buttons = [close],
                    party = party,
                    team = team,
                    changeButton = change,
                    checkBox = cup,
                    formChangeTab = form,
                    memberName = name,
                    pieces = pieces,
                    list = list,
                },
            party,
            team,
            cup,
            name,
            form,
            ui.Row(20, [.. pieces.Select(static piece => (Element)piece)]),
            list,
            ui.Answers(close, change)
        );
    }

    /// <param name="place">Who of them is looked at first.</param>
    public void SetParty(IReadOnlyList<BattleCharacterInfo> others, int place) => (this.others, members, shown) = (others, [], place);

    /// <param name="isTournament">As strong as the cup makes them.</param>
    /// <param name="canChange">Leads to what the party wears.</param>
    /// <param name="limitedBy">The stage that limits them, or -1.</param>
    /// <param name="isAlone">The others only help the first one from home.</param>
    /// <param name="partyIndex">The player's party whose equipment the button leads to.</param>
    /// <param name="limited">The members as the limits of a battle make them.</param>
    /// <param name="stage">Where they are going in the story, or -1.</param>
    /// <param name="reached">How many members abilities count for.</param>
    /// <param name="mode">The kind of battle, if the stage doesn't say it.</param>
    public void Setting(
        IReadOnlyList<PartyMember> members,
        bool isTournament = false,
        bool canChange = true,
        int limitedBy = -1,
        bool isAlone = false,
        IReadOnlyList<CharacterMasterProxy>? limited = null,
        int partyIndex = 0,
        int stage = -1,
        int reached = PartyDraft.Places,
        BattleMode? mode = null
    )
    {
        // Own uses this to look up the abilities that belong to the event of the stage.
        eventGroup = EventOf(stage);
        // A given mode wins. Otherwise the stage decides, where -1 means no stage.
        party.Mode = mode ?? EquipFunction.GetBattleType(against: null, stage);
        this.partyIndex = partyIndex;
        (this.canChange, this.limitedBy, this.isAlone, this.limited) = (canChange, limitedBy, isAlone, limited);
        (isForCup, party.IsTournament, party.Reached) = (isTournament, isTournament, reached);
        this.members = members;
        others = [];
        // The first place with a fighter: with places 0 and 1 empty and 2 taken, this is 2.
        // FindIndex gives -1 for a party without fighters, which Max turns into 0, so Show then
        // draws a free place.
        shown = Math.Max(0, members.ToList().FindIndex(static member => !member.IsEmpty));
    }

    protected override void Show()
    {
        var isOwn = others.Count == 0;
        list.Moves = !isAlone;
        Title = Words.Of(World, isOwn ? Texts.Onl.OwnParty : Texts.Cha.Equipment);
        party.Owner.Active = isOwn && !isAlone;
        // Needs a party of the player's own and a cup that changes its fighters. A box that may
        // not lead to the equipment still offers the choice if it was opened for the cup.
        checkBox.Owner.Active = isOwn && (canChange || isForCup) && OriginalMasterCharacter.IsCupDifferent;
        checkBox.SetupCheckBox(party.IsTournament);
        changeButton.Owner.Active = isOwn && canChange;
        team.Owner.Active = !isOwn;
        if (!isOwn)
        {
            formChangeTab.Owner.Active = false;
            team.Show(others);
            team.icons[shown].IconSelect(true);
            memberName.Content = Words.Of(World, Kind.CHARACTER_NAME, others[shown].CharacterId);
            // Only the kinds of another player's pieces are passed, without the pieces themselves,
            // so ShowPieces pales none of them. Both counts are the same, so no slot is labelled
            // as closed by a stage: with two pieces, slots 0 and 1 look normal and the rest
            // locked.
            ShowPieces(
                [.. others[shown].EquipmentIds.Select(static id => (id, (UserData.OwnItemInfo.EquipItem?)null))],
                others[shown].EquipmentIds.Count,
                others[shown].EquipmentIds.Count
            );
            // Kinds without a master row are left out. The others give a name with an empty text.
            list.Show(
                others[shown]
                    .EquipmentIds.Where(static id => Master.item_equipment.GetData(id) != null)
                    .Select(id => (EquipWords.Name(World, id), ""))
            );
            return;
        }
        party.Show(members, shown, limited: Limited);
        // Covers both a place beyond the list and one that is there but empty.
        if (members.ElementAtOrDefault(shown) is not { IsEmpty: false } member)
        {
            formChangeTab.Owner.Active = false;
            memberName.Content = Words.Of(World, Texts.Cha.FreePlace);
            ShowPieces([], 0, 0);
            return;
        }
        // The limited form of the fighter comes first. If there is none, the player's own fighter
        // is taken, and the cup's rules are applied here because nothing has applied them yet.
        var fighter = Limited?.FirstOrDefault(other => other.character_id == member.Fighter);
        if (fighter == null)
        {
            fighter = PartyFighters.Own(member.Fighter, []);
            if (party.IsTournament)
                fighter.ApplyLimitedBattle(OriginalMasterCharacter.SynchronizationType.Tournament);
        }
        // Null for a fighter who has no other form; the toggle is then hidden. From here on,
        // fighter may be the changed form, so the name, the slots counted for a lone fighter and
        // the own abilities follow the toggle.
        var form = fighter.InForm();
        var isChanged = form != null && inForm.Contains(member.Fighter);
        formChangeTab.Owner.Active = form != null;
        formChangeTab.SetupChange(isChanged);
        if (isChanged)
            fighter = form!;
        memberName.Content = FighterWords.Names(World, fighter).Name;
        var worn = member.Pieces.Select(PartyFighters.PieceOf).ToArray();
        // The first case that fits decides how many slots count. Before equipment is unlocked
        // there are none, whatever the fighter or stage would allow.
        var open =
            !Player.Tutorial.isGameModeUnlockClear(Unlock.EQUIP_CHANGE) ? 0
            : isAlone ? fighter.equipment_count
            : limitedBy < 0 ? PartyFighters.WearerOf(member.Fighter).Slots
            : PartyFighters.SlotsAt(member.Fighter, limitedBy);
        // Kind -1 marks a slot without a piece. The last argument exceeds the open count only
        // under a stage's limit: with 2 slots open there and 3 of the wearer's own, slot 2 is pale
        // and labelled but not locked. With none open it is 0 too, so all slots look locked.
        ShowPieces(
            [.. worn.Select(static piece => (piece?.equipId ?? -1, piece))],
            open,
            open > 0 && limitedBy >= 0 ? PartyFighters.WearerOf(member.Fighter).Slots : open
        );
        // Take must come before OfType, which drops empty slots. With an empty slot 0, pieces in 1
        // and 2 and two slots open, only the piece in 1 is explained; the other way round, the one
        // in 2 would be as well.
        list.Show([
            .. worn.Take(open).OfType<UserData.OwnItemInfo.EquipItem>().SelectMany(Explain),
            .. Abilities(member, isChanged ? fighter.form_id : 0),
            .. Own(fighter),
        ]);
        Fit();
    }

    /// <summary>
    /// The choice is kept by fighter id, so it is still there after looking at another member and
    /// coming back.
    /// </summary>
    private void ChangeForm(bool isChanged)
    {
        var fighter = members[shown].Fighter;
        if (isChanged)
            inForm.Add(fighter);
        else
            inForm.Remove(fighter);
        Show();
    }

    /// <summary>
    /// The place must be an index into the other player's list, as Show reads that entry directly.
    /// </summary>
    private void ChooseOther(int place)
    {
        shown = place;
        Show();
    }

    /// <summary>
    /// A tap on an empty place changes nothing, and the member shown before stays.
    /// </summary>
    private void Choose(int place)
    {
        if (members.ElementAtOrDefault(place) is not { IsEmpty: false })
            return;
        shown = place;
        Show();
    }

    /// <summary>What lies in a slot that is closed here, or does nothing in the coming battle, is pale.</summary>
    /// <param name="own">The slots that the wearer has without the limit of the stage.</param>
    private void ShowPieces(IReadOnlyList<(int Kind, UserData.OwnItemInfo.EquipItem? Piece)> worn, int open, int own)
    {
        // Goes through the frames rather than the pieces, so frames beyond a shorter list are
        // drawn again too and keep nothing of the member shown before.
        foreach (var (slot, icon) in pieces.Index())
        {
            var (kind, piece) = worn.ElementAtOrDefault(slot);
            if (piece != null)
                icon.ShowPiece(piece).Pale(slot >= open || EquipmentModes.CheckNoEffectEquip(Master, kind, party.Mode));
            else if (Master.item_equipment.GetData(kind) is { } row)
                icon.ShowKind(row);
            else
                icon.ShowEmpty();
            // The look tells whether the wearer has the slot at all; the label below is for slots
            // the wearer has but the stage closes.
            icon.look = slot < own ? Surfaces.Cell.Normal : Surfaces.Cell.Locked;
            if (slot >= open && slot < own)
                icon.Pale(true).Label(Words.Of(World, Texts.Str.SameLevel), Tint.Aqua);
        }
    }

    /// <summary>One entry for each ability slot that the piece has.</summary>
    private IEnumerable<(string, string)> Explain(UserData.OwnItemInfo.EquipItem piece)
    {
        // An ability id of -1 means that nothing works in the slot. The kind then tells why: state
        // -1 means it has no such slot, which gives no entry, and any other state gives the text
        // for a closed one. A piece with one ability, one closed slot and one missing slot gives
        // two entries.
        var name = EquipWords.Name(World, piece.equipId);
        foreach (var (slot, ability) in piece.ability.Index())
            if (ability.ability_id != -1)
                yield return (
                    $"{name}  {EquipWords.Slot(World, slot, ability.ability_high_quality)}",
                    EquipFunction.GetAbilityEffectListText(ability.ability_id, ability.ability_effect_param, enableColoring: true)
                );
            else if (Master.item_equipment.GetData(piece.equipId) is { } kind && EquipFunction.SlotStates(kind)[slot] != -1)
                yield return ($"{name}  {EquipWords.Slot(World, slot)}", Words.Of(World, Texts.Cha.SlotStillClosed));
    }

    /// <summary>What the member alone can do.</summary>
    private IEnumerable<(string, string)> Own(CharacterMasterProxy fighter) =>
        FighterAbilities
            .Of(fighter, [eventGroup])
            .Where(static ability => ability is { Type: AbilityType.Uniqe, IsOpen: true })
            .Select(static ability => Master.ability_master.GetData(ability.Id)!)
            .Select(row => (Words.Of(World, Kind.ABILITY_NAME, row.ability_name_id), Detail(row)));

    /// <summary>The abilities of all members that reach this one in the shown form, under their owners' names.</summary>
    private IEnumerable<(string, string)> Abilities(PartyMember member, int form)
    {
        // Only the member shown can be in the changed form here. The rest count with form 0, even
        // if their own toggle is on.
        int FormOf(int id) => id == member.Fighter ? form : 0;
        // Limited fighters are passed whole, so that the limits count. Otherwise ids are enough,
        // with the cup flag beside them, and empty places must be left out first.
        var reaches = Limited is { } fighters
            ? PartyPower.Reaches(fighters, FormOf)
            : PartyPower.Reaches(
                [.. members.Where(static other => !other.IsEmpty).Select(static other => other.Fighter)],
                party.IsTournament,
                FormOf
            );
        // The list covers every target in the party, so it is narrowed to this member before the
        // names are looked up.
        return reaches
            .Where(reach => reach.TargetId == member.Fighter)
            .Select(reach => (reach.OwnerId, Ability: Master.ability_master.GetData(reach.AbilityId)!))
            .Select(reach =>
                (
                    Words.Named(
                        World,
                        Words.OfFighter(World, reach.OwnerId),
                        Words.Of(World, Kind.ABILITY_NAME, reach.Ability.ability_name_id)
                    ),
                    Detail(reach.Ability)
                )
            );
    }

    private string Detail(ability_master.Data row) =>
        SceneRoot.GetCustomeMessage(Words.Of(World, Kind.ABILITY_DETAIL, row.ability_detail_id));

    /// <summary>
    /// A stage belongs to an event if any of the four difficulty columns of a row names it, and the
    /// first such row wins. No stage and no matching row both give -1.
    /// </summary>
    private static int EventOf(int stage) =>
        stage < 0
            ? -1
            : Master
                .story_event_group.data.Find(row =>
                    row.story_event_story_master_normal_id == stage
                    || row.story_event_story_master_hard_id == stage
                    || row.story_event_story_master_vortan_id == stage
                    || row.story_event_story_master_despair_id == stage
                )
                ?.story_event_group_id
                ?? -1;
}
