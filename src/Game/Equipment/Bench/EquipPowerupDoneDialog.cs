using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Growth;
using EquipItem = Vortan.Data.Player.UserData.OwnItemInfo.EquipItem;

namespace Vortan.Game.Equipment;

/// <summary>One piece after a power-up.</summary>
/// <param name="Slot">The slot that was opened, counted from 0.</param>
public sealed record PowerupDoneEquipData(EquipItem Piece, int Slot, int RankBefore)
{
    public bool IsRise => Piece.rank > RankBefore;

    public string AbilityWords =>
        EquipFunction.GetAbilityEffectListText(
            Piece.ability[Slot].ability_id,
            Piece.ability[Slot].ability_effect_param,
            enableColoring: true
        );
}

/// <summary>A new ability, and how much better the piece is with it. Whoever hoped for another one can take it out again.</summary>
public sealed class EquipPowerupDoneDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int Sound = 1103;

    private PowerupDoneEquipData? done;
    private Rise[] changes = [];

    public required PieceLight light { get; init; }

    /// <summary>Who wears it in the party, and what he gains.</summary>
    public required Text wearerText { get; init; }
    public required StatRise rises { get; init; }
    public required ButtonExpansion removeBtn { get; init; }

    /// <summary>The player wants to be rid of the ability.</summary>
    public bool IsRemoveWanted { get; private set; }

    [Screen("EquipPowerupDoneDialog")]
    private static SceneObject View(UiKit ui)
    {
        EquipPowerupDoneDialog dialog = null!;
        var light = ui.PieceLight();
        var (wearer, rises) = (ui.Label("", Style.Cell, Tint.Text, BoxDialogs.Inner), StatRise.Make(ui, BoxDialogs.Inner, 3));
        var (remove, close) = (
            ui.Button(Texts.Cha.TakeOut, ButtonLook.Night, 400, 112),
            ui.Button(Texts.Com.Close, width: 400, height: 112)
        );
        remove.onClick += () => dialog.IsRemoveWanted = true;
        return ui.Box(
            Texts.Cha.PoweredUp,
            frame =>
                dialog = new EquipPowerupDoneDialog(frame)
                {
                    buttons = [remove, close],
                    light = light,
                    wearerText = wearer,
                    rises = rises,
                    removeBtn = remove,
                },
            light,
            wearer,
            rises,
            ui.Answers(remove, close)
        );
    }

    public void Setting(PowerupDoneEquipData done) => this.done = done;

    protected override void Show()
    {
        IsRemoveWanted = false;
        if (done == null)
            return;
        var kind = DataBaseRoot.Original.item_equipment.GetData(done.Piece.equipId);
        light.Show(
            done.Piece,
            done.RankBefore,
            $"{EquipWords.Slot(World, done.Slot, done.Piece.ability[done.Slot].ability_high_quality)}\n{done.AbilityWords}"
        );
        ShowWearer(done);
        removeBtn.Enable(kind != null && EquipmentCosts.CheckSlotRemove(kind, done.Slot));
        World.FindService<ISystemSound>()?.Play(Sound);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        light.Play();
        rises.Play(changes);
    }

    private void ShowWearer(PowerupDoneEquipData done)
    {
        var party = UserDataRoot.Instance.UserData.party;
        var wearer = party.partyInfo[party.activePartyIndex].characters.FirstOrDefault(member => member.equips.Contains(done.Piece.id));
        wearerText.Owner.Active = rises.Owner.Active = wearer != null;
        changes = [];
        if (wearer == null)
            return;
        wearerText.Content = Words.Of(World, Kind.CHARACTER_NAME, wearer.characterId);
        var fighter = PartyFighters.Own(wearer.characterId, wearer.equips);
        var others = PartyFighters.Own(wearer.characterId, wearer.equips.Where(piece => piece != done.Piece.id)).equipments;
        changes = Rise.Between(
            WornStats.Of(fighter, [.. others, done.Piece.ToBattle().Without(done.Slot)]),
            WornStats.Of(fighter, fighter.equipments)
        );
        rises.Show(changes);
    }
}
