using Vortan.Data.Characters;

namespace Vortan.Game.Growth;

/// <summary>What somebody has learnt: his gauge fills, his level rises, and his power with it.</summary>
public sealed class TrainingResult(BoxFrame frame) : BoxDialog(frame)
{
    private const int Sound = 600;

    private CharacterMasterProxy? before, after;
    private long from, to;

    public required FrameIcon icon { get; init; }
    public required Text gainText { get; init; }
    public required Text levelText { get; init; }
    public required CharacterExpGageController gauge { get; init; }
    public required CombatUpWindow combat { get; init; }
    public required ButtonExpansion statusButton { get; init; }

    [Screen("TrainingResult")]
    private static SceneObject View(UiKit ui)
    {
        TrainingResult dialog = null!;
        var (icon, gauge, power) = (ui.FrameIcon(300), ui.ExpGauge(BoxDialogs.Inner, Tint.Text), ui.PowerUp(BoxDialogs.Inner));
        var (gain, level) = (ui.Label("", Style.Cell, Tint.Text, BoxDialogs.Inner, Align.Center),
            ui.Label("", Style.Number, Tint.LimeText, BoxDialogs.Inner, Align.Center));
        var (status, close) = (ui.Button(Texts.Slb.WhatChanged, ButtonLook.Night, 400, 112),
            ui.Button(Texts.Com.Close, width: 400, height: 112));
        status.onClick += () => dialog.Root.Open<RankUpStatusUpDetailDialog>(page => page.Setting(dialog.before!, dialog.after!));
        return ui.Box(Texts.Tra.LessonOver, frame => dialog = new TrainingResult(frame) { icon = icon, gainText = gain, levelText = level,
            gauge = gauge, combat = power, statusButton = status, buttons = [close] },
            icon, gain, level, gauge, power, ui.Row(36, status, close));
    }

    public void Setting(CharacterMasterProxy before, CharacterMasterProxy after, long from, long to) =>
        (this.before, this.after, this.from, this.to) = (before, after, from, to);

    protected override void Show()
    {
        if (before == null || after == null) return;
        icon.ShowFace(after.character_id);
        gainText.Content = Words.Of(World, Texts.Tra.LessonGain, $"+{Numbers.Grouped(to - from)}");
        ShowLevel(before.level);
        gauge.SetupExpGage(after.character_rarity, from);
        var isStronger = after.combat_power > before.combat_power;
        combat.Owner.Active = statusButton.Owner.Active = isStronger;
        if (isStronger) combat.Setup(before.combat_power, after.combat_power);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (after == null) return;
        World.FindService<ISystemSound>()?.Play(Sound);
        gauge.SetupExpGage(after.character_rarity, from, to, null, ShowLevel);
        if (combat.Owner.Active) Run(combat.CountupCombatProc());
    }

    private void ShowLevel(int level) => levelText.Content = Words.Of(World, Texts.Com.Lv, level);
}
