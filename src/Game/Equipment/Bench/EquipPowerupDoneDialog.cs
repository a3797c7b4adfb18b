using Vortan.Data.Rules;
using Vortan.Engine.Animation;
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
            enableColoring: false
        );
}

/// <summary>The new ability of a piece and its rank before and after. A touch goes on, or the player takes the ability out again.</summary>
public sealed class EquipPowerupDoneDialog(BoxFrame frame) : BoxDialog(frame)
{
    private PowerupDoneEquipData? done;

    public required PieceLight light { get; init; }
    public required ButtonExpansion removeBtn { get; init; }
    public required AnimationContller removeBtnAnimation { get; init; }
    public required TapHint tap { get; init; }

    /// <summary>The player wants to be rid of the ability.</summary>
    public bool IsRemoveWanted { get; private set; }

    [Screen("EquipPowerupDoneDialog")]
    private static SceneObject View(UiKit ui)
    {
        EquipPowerupDoneDialog dialog = null!;
        var (light, remove) = (ui.PieceLight(), ui.Button(Texts.Cha.TakeOut, ButtonLook.Night, 400, 112));
        remove.onClick += () => dialog.IsRemoveWanted = true;
        // Enter goes on. Arrows lead to the button.
        remove.Owner.Add(new LastFocus());
        var foot = ui.Node("foot", 400, 112, UiKit.At(remove, .5f, .5f));
        var states = ui.States(foot, ("in", Move.Fade(0, 1, .2f)), ("out", Move.Fade(1, 0, .15f)));
        return ui.Box(
            Texts.Cha.PoweredUp,
            frame =>
                dialog = new EquipPowerupDoneDialog(frame)
                {
                    buttons = [remove],
                    light = light,
                    removeBtn = remove,
                    removeBtnAnimation = states,
                    tap = frame.TapHint(ui, Texts.Com.TapToGoOn),
                },
            light,
            foot
        );
    }

    public void Setting(PowerupDoneEquipData done) => this.done = done;

    protected override void Show()
    {
        IsRemoveWanted = false;
        removeBtn.Owner.Active = false;
        if (done == null)
            return;
        var kind = Master.item_equipment.GetData(done.Piece.equipId);
        light.Show(
            done.Piece,
            done.RankBefore,
            $"{EquipWords.Slot(World, done.Slot, done.Piece.ability[done.Slot].ability_high_quality)}\n{done.AbilityWords}"
        );
        removeBtn.Enable(kind != null && EquipmentCosts.CheckSlotRemove(kind, done.Slot));
        World.Play(SystemCue.sys_Complete_Fragment);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(ProductionProc());
    }

    public override void FadeoutStart()
    {
        tap.Leave();
        removeBtnAnimation.Play("out");
        base.FadeoutStart();
    }

    /// <summary>The back key is a touch like any other, which <see cref="ProductionProc"/> waits for.</summary>
    protected override bool CanClose => false;

    private IEnumerator ProductionProc()
    {
        yield return light.Play();
        removeBtn.Owner.Active = true;
        removeBtnAnimation.Play("in");
        tap.Come();
        yield return this.WaitForTap(() => Close(), SystemCue.sys_tap_xs, except: removeBtn.Owner);
    }
}
