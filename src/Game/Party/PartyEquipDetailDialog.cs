using Vortan.Api;
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Rules;
using Vortan.Game.Equipment;

namespace Vortan.Game.Party;

/// <summary>A party member by member: what he wears, and all abilities of the party that reach him.</summary>
public sealed class PartyEquipDetailDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>One line of the summary.</summary>
    /// <param name="Text">What it does.</param>
    /// <param name="Kind">Of somebody else's piece no more than this is known.</param>
    /// <param name="IsClosed">It lies in a slot that is closed here.</param>
    public sealed record Line(
        string Title,
        string Text,
        UserData.OwnItemInfo.EquipItem? Piece = null,
        int Owner = PartyMember.Nobody,
        item_equipment.Data? Kind = null,
        bool IsClosed = false
    );

    private IReadOnlyList<PartyMember> members = [];
    private IReadOnlyList<BattleCharacterInfo> others = [];
    private int shown,
        limitedBy = -1,
        partyIndex;
    private bool canChange,
        isAlone;
    private CharacterMasterProxy? limited;

    /// <summary>Who is looked at as he is after his change in the middle of a battle.</summary>
    private readonly HashSet<int> inForm = [];

    public required PartyBase party { get; init; }

    /// <summary>In place of the party when it is another player's.</summary>
    public required PartyBase team { get; init; }
    public required ButtonExpansion changeButton { get; init; }

    /// <summary>Only while a cup is on that makes fighters alike.</summary>
    public required CheckBoxExpansion checkBox { get; init; }

    /// <summary>Only for those who change in the middle of a battle.</summary>
    public required ToggleGroup formChangeTab { get; init; }
    public required Text memberName { get; init; }
    public required ThingList<Line> list { get; init; }

    [Screen("PartyEquipDetailDialog")]
    private static SceneObject View(UiKit ui)
    {
        PartyEquipDetailDialog dialog = null!;
        var party = ui.PartyRow(place => dialog.Choose(place), width: BoxDialogs.Inner);
        var team = ui.TeamRow(place => dialog.ChooseOther(place), BoxDialogs.Inner);
        var name = ui.Label("", Style.Cell, Tint.Text, BoxDialogs.Inner);
        var cup = ui.CheckLine(Texts.Cha.CupStrength);
        cup.CheckBoxChanged += isOn =>
        {
            party.IsTournament = isOn;
            dialog.Show();
        };
        var form = ui.Toggle(BoxDialogs.Inner, 80, ui.Of(Kind.CHA, 303), ui.Of(Kind.CHA, 304));
        form.buttonEvent += isChanged => dialog.ChangeForm(isChanged);
        var list = ui.Rows<Line>(static (line, row) => Fill(line, row), height: 204, width: BoxDialogs.Inner - 56);
        var (close, change) = (ui.CancelButton(Texts.Com.Close), ui.Button(Texts.Cha.ChangeEquipment, width: 400, height: 112));
        change.onClick += () => dialog.Close(() => dialog.Root.Run(dialog.Root.VisitWornEquipment(dialog.partyIndex)));
        return ui.Box(
            Texts.Cha.Summary,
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
                    list = list,
                },
            party,
            team,
            cup,
            name,
            form,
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
    /// <param name="partyIndex">Which of the player's parties it is, if he can change what it wears.</param>
    /// <param name="limited">The first one as the stage lets him be.</param>
    public void Setting(
        IReadOnlyList<PartyMember> members,
        bool isTournament = false,
        bool canChange = true,
        int limitedBy = -1,
        bool isAlone = false,
        CharacterMasterProxy? limited = null,
        int partyIndex = 0
    )
    {
        this.partyIndex = partyIndex;
        (this.canChange, this.limitedBy, this.isAlone, this.limited) = (canChange, limitedBy, isAlone, limited);
        party.IsTournament = isTournament;
        this.members = members;
        others = [];
        shown = Math.Max(0, members.ToList().FindIndex(static member => !member.IsEmpty));
    }

    protected override void Show()
    {
        var isOwn = others.Count == 0;
        party.Owner.Active = isOwn && !isAlone;
        checkBox.Owner.Active = isOwn && limitedBy < 0 && !isAlone && OriginalMasterCharacter.IsCupDifferent;
        checkBox.SetupCheckBox(party.IsTournament);
        changeButton.Owner.Active = isOwn && canChange;
        team.Owner.Active = !isOwn;
        if (!isOwn)
        {
            formChangeTab.Owner.Active = false;
            team.Show(others);
            team.icons[shown].IconSelect(true);
            memberName.Content = Words.Of(World, Kind.CHARACTER_NAME, others[shown].CharacterId);
            list.Show(
                others[shown]
                    .EquipmentIds.Select(static id => DataBaseRoot.Original.item_equipment.GetData(id))
                    .OfType<item_equipment.Data>()
                    .Select(kind => new Line(EquipWords.Name(World, kind.item_id), "", Kind: kind)),
                Texts.Cha.WearsNothing
            );
            return;
        }
        party.Show(members, shown);
        if (members.ElementAtOrDefault(shown) is not { IsEmpty: false } member)
            return;
        var fighter = limited ?? PartyFighters.Own(member.Fighter, []);
        if (party.IsTournament)
            fighter.ApplyLimitedBattle(OriginalMasterCharacter.SynchronizationType.Tournament);
        var form = fighter.InForm();
        var isChanged = form != null && inForm.Contains(member.Fighter);
        formChangeTab.Owner.Active = form != null;
        formChangeTab.SetupChange(isChanged);
        if (isChanged)
            fighter = form!;
        memberName.Content = Words.Of(World, Kind.CHARACTER_NAME, fighter.character_standard_name_id);
        list.Show([.. Worn(member), .. Abilities(member), .. Own(fighter)], Texts.Cha.NothingActs);
        Fit();
    }

    private void ChangeForm(bool isChanged)
    {
        var fighter = members[shown].Fighter;
        if (isChanged)
            inForm.Add(fighter);
        else
            inForm.Remove(fighter);
        Show();
    }

    private void ChooseOther(int place)
    {
        shown = place;
        Show();
    }

    private void Choose(int place)
    {
        if (members.ElementAtOrDefault(place) is not { IsEmpty: false })
            return;
        shown = place;
        Show();
    }

    private static void Fill(Line line, RowCell row)
    {
        row.Show(line.Title, line.Text);
        if (line.Kind is { } kind)
            row.Picture(icon => icon.ShowKind(kind));
        else if (line.Piece is { } piece)
            row.Picture(icon => icon.ShowPiece(piece).Pale(line.IsClosed));
        else if (line.Owner != PartyMember.Nobody)
            row.Picture(icon => icon.ShowFace(line.Owner));
    }

    private IEnumerable<Line> Worn(PartyMember member)
    {
        var open =
            limited != null ? limited.equipment_count
            : limitedBy < 0 ? PartyMember.Slots
            : PartyFighters.SlotsAt(member.Fighter, limitedBy);
        foreach (var (slot, id) in member.Pieces.Index())
            if (PartyFighters.PieceOf(id) is { } piece)
                yield return new Line(
                    EquipWords.Name(World, piece.equipId),
                    slot < open ? EffectsOf(piece) : Words.Of(World, Texts.Cha.ClosedByLimit),
                    piece,
                    IsClosed: slot >= open
                );
    }

    private static string EffectsOf(UserData.OwnItemInfo.EquipItem piece) =>
        string.Join(
            '\n',
            piece
                .ability.Where(static ability => ability.ability_id != -1)
                .Select(static ability =>
                    EquipFunction.GetAbilityEffectListText(ability.ability_id, ability.ability_effect_param, enableColoring: true)
                )
        );

    /// <summary>What he alone can do, as far as he has risen.</summary>
    private IEnumerable<Line> Own(CharacterMasterProxy fighter) =>
        FighterAbilities
            .Of(fighter)
            .Where(static ability => ability is { Type: AbilityType.Uniqe, IsOpen: true })
            .Select(static ability => ability.Id)
            .Distinct()
            .Select(id => Explain(DataBaseRoot.Original.ability_master.GetData(id)!, fighter.character_id));

    private Line Explain(ability_master.Data row, int owner) =>
        new(
            Words.Of(World, Kind.ABILITY_NAME, row.ability_name_id),
            Words.Of(World, Kind.ABILITY_DETAIL, row.ability_detail_id),
            Owner: owner
        );

    private IEnumerable<Line> Abilities(PartyMember member) =>
        PartyPower
            .Reaches([.. members.Where(static other => !other.IsEmpty).Select(static other => other.Fighter)], party.IsTournament)
            .Where(reach => reach.TargetId == member.Fighter)
            .Select(reach => Explain(DataBaseRoot.Original.ability_master.GetData(reach.AbilityId)!, reach.OwnerId));
}
