using Vortan.Api;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Items;
using Vortan.Net;
using EquipItem = Vortan.Data.Player.UserData.OwnItemInfo.EquipItem;

namespace Vortan.Game.Equipment;

/// <summary>All there is to know of a piece: its abilities, who can wear it, who wears it, and the lock that keeps it from being sold.</summary>
public sealed class EquipDetailDialog(BoxFrame frame) : BoxDialog(frame)
{
    private EquipItem piece = new();

    public required FrameIcon icon { get; init; }
    public required Text kindText { get; init; }
    public required Text scoreText { get; init; }
    public required Text wearText { get; init; }
    public required Text[] slotTexts { get; init; }
    public required CheckBoxExpansion lockBox { get; init; }
    public required PlaceList places { get; init; }

    [Screen("EquipDetailDialog")]
    private static SceneObject View(UiKit ui)
    {
        EquipDetailDialog dialog = null!;
        var icon = ui.FrameIcon(190);
        var (kind, score) = (ui.Label("", Style.Body, Tint.Soft, 610), ui.Label("", Style.Cell, Tint.Text, 610));
        var lockBox = ui.Check(Texts.Cha.LockedPieces, color: Tint.Text);
        var facts = ui.Node("facts", 610, 190, UiKit.TopLeft(score, 0, 6), UiKit.TopLeft(kind, 0, 62), UiKit.TopLeft(lockBox, 0, 124));
        Text[] slots = [.. Enumerable.Range(0, PartyMember.Slots).Select(_ => (Text)ui.Paragraph("", BoxDialogs.Inner))];
        var wear = ui.Paragraph("", BoxDialogs.Inner, Style.Caption, Tint.Soft);
        var places = PlaceList.Make(ui);
        var (close, powerUp) = (ui.CancelButton(Texts.Com.Close), ui.Button(Texts.Cha.PowerUp, width: 400, height: 112));
        powerUp.onClick += () => dialog.Close(() => dialog.Root.Run(dialog.Root.VisitEquipment(dialog.piece.id)));
        lockBox.CheckBoxChanged += isOn => dialog.Run(dialog.Lock(isOn));
        return ui.Box("", frame => dialog = new EquipDetailDialog(frame)
        {
            buttons = [close], icon = icon, kindText = kind, scoreText = score, wearText = wear, slotTexts = slots, lockBox = lockBox, places = places,
        }, ui.Row(40, icon, facts), slots[0], slots[1], slots[2], wear, places, ui.Answers(close, powerUp));
    }

    public void Setting(EquipItem piece) => this.piece = piece;

    protected override IEnumerator Load() => ItemPlace.Load(Root);

    protected override void Show()
    {
        var kind = DataBaseRoot.Original.item_equipment.GetData(piece.equipId);
        Title = EquipWords.Name(World, piece.equipId);
        icon.ShowPiece(piece, kind);
        kindText.Content = EquipWords.Rarity(World, kind?.rarity ?? 0);
        scoreText.Content = Words.Of(World, Texts.Cha.QualityOf, EquipWords.Rank(World, piece.rank), piece.score.ToString("F1", System.Globalization.CultureInfo.InvariantCulture));
        lockBox.SetupCheckBox(piece.favorite);
        for (var slot = 0; slot < slotTexts.Length; slot++) slotTexts[slot].Content = SlotWords(kind, slot);
        foreach (var text in slotTexts) text.Owner.Active = text.Content != "";
        places.Show(ItemCategory.Type.EQUIPMENT, piece.equipId);
        wearText.Content = string.Join('\n', EquipFacts().Where(static line => line != ""));
    }

    private string SlotWords(item_equipment.Data? kind, int slot)
    {
        var ability = piece.ability[slot];
        var title = $"<color=#7D6FA0>{Words.Of(World, Kind.CHA, 4815, slot + 1)}</color>";
        if (ability.ability_id != -1) return $"{title}\n{EquipFunction.GetAbilityEffectListText(ability.ability_id, ability.ability_effect_param, enableColoring: true)}";
        return kind == null || EquipFunction.SlotStates(kind)[slot] == -1 ? "" : $"{title}\n{Words.Of(World, Texts.Cha.SlotStillClosed)}";
    }

    private IEnumerable<string> EquipFacts()
    {
        var kind = DataBaseRoot.Original.item_equipment.GetData(piece.equipId);
        if (kind != null) yield return EquipConditions.Of(World, kind);
        yield return EquipConditions.ModesOf(World, piece.equipId);
        foreach (var party in UserDataRoot.Instance.UserData.party.partyInfo)
            foreach (var member in party.characters.Where(member => member.characterId != CharacterID.Invalid && member.equips.Contains(piece.id)))
                yield return Words.Of(World, Texts.Cha.WornBy, Words.Of(World, Kind.CHARACTER_NAME, member.characterId), party.partyName);
    }

    private IEnumerator Lock(bool isOn)
    {
        if (isOn == piece.favorite) yield break;
        yield return ClientRequest.Instance.SetEquipmentLockFlag(new SetEquipmentLockFlagRequest(0, piece.id, (byte)(isOn ? 1 : 0)), _ => piece.favorite = isOn);
        Show();
    }
}
