using Vortan.Game.Equipment;
using Vortan.Game.Growth;
using Vortan.Game.Home;

namespace Vortan.Game.Stories;

/// <summary>The party may go, but should it? Either the other side is stronger, or some equipment does nothing there.</summary>
public sealed class StoryInsufficiencyDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int NoPower = -1,
        Stronger = 9007,
        MuchStronger = 9008,
        IdleEquipment = 9011;

    private int partyTotalPower = NoPower,
        recommendTotalPower = NoPower;
    private IReadOnlyList<int>? fighters;
    private IReadOnlyList<(int Fighter, int Kind)> idle = [];
    private NextStep? change;
    private story_master.Data? stage;

    public required SceneObject strengths { get; init; }
    public required Text partyTotalPowerText { get; init; }
    public required Text ownTitle { get; init; }
    public required Text recommendTotalPowerText { get; init; }
    public required ButtonExpansion okButton { get; init; }

    /// <summary>Whoever is too weak can do something about it first.</summary>
    public required StepBar next { get; init; }

    public bool IsOk { get; private set; }

    [Screen("StoryInsufficiencyDialog")]
    private static SceneObject View(UiKit ui)
    {
        StoryInsufficiencyDialog dialog = null!;
        var (own, other) = (
            ui.Label("", Style.Number, Tint.Text, 400, Align.Right),
            ui.Label("", Style.Number, Tint.Text, 400, Align.Right)
        );
        foreach (var number in new[] { own, other })
            number.Overflow = Overflow.Fit;
        var title = ui.Label(Texts.Cha.PartyPower, Style.Cell, Tint.Text, 420);
        var strengths = ui.Node(
            "strengths",
            BoxDialogs.Inner,
            160,
            UiKit.TopLeft(title, 0, 16),
            UiKit.TopLeft(own, 440, 4),
            UiKit.TopLeft(ui.Label(Texts.Str.StrengthThere, Style.Cell, Tint.Text, 420), 0, 96),
            UiKit.TopLeft(other, 440, 84)
        );
        var words = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        var (no, yes) = (ui.CancelButton(), ui.Button(Texts.Str.GoAnyway, width: 400, height: 112));
        yes.onClick += () =>
        {
            dialog.IsOk = true;
            dialog.Close();
        };
        var next = StepBar.Make(ui, BoxDialogs.Inner, ButtonLook.Night, step => dialog.Close(step.Open));
        return ui.Box(
            Texts.Str.AreYouSure,
            frame =>
                dialog = new StoryInsufficiencyDialog(frame)
                {
                    buttons = [no],
                    dialogText = words,
                    strengths = strengths,
                    partyTotalPowerText = own,
                    ownTitle = title,
                    recommendTotalPowerText = other,
                    okButton = yes,
                    next = next,
                },
            strengths,
            words,
            next,
            ui.Answers(no, yes)
        );
    }

    /// <param name="fighters">Those who go there; the chosen party without them.</param>
    /// <param name="stage">There the party's strength is counted with its winds.</param>
    public void Setting(int partyTotalPower, int recommendTotalPower, IReadOnlyList<int>? fighters = null, story_master.Data? stage = null)
    {
        (this.partyTotalPower, this.recommendTotalPower) = (partyTotalPower, recommendTotalPower);
        (this.fighters, this.stage, IsOk) = (fighters, stage, false);
    }

    /// <summary>In place of both strengths: pieces that do nothing there.</summary>
    /// <param name="change">The way to put on others.</param>
    public void SettingEquipment(IReadOnlyList<(int Fighter, int Kind)> idle, NextStep? change)
    {
        Setting(NoPower, NoPower);
        (this.idle, this.change) = (idle, change);
    }

    protected override void Show()
    {
        var isAboutStrength = partyTotalPower >= 1;
        strengths.Active = isAboutStrength;
        ownTitle.Content = Words.Of(World, stage == null ? Texts.Cha.PartyPower : Texts.Btl.AgainstThem);
        partyTotalPowerText.Content = Numbers.Grouped(partyTotalPower);
        recommendTotalPowerText.Content = Numbers.Grouped(recommendTotalPower);
        var question = Words.Of(
            World,
            Kind.STR,
            !isAboutStrength ? IdleEquipment
                : partyTotalPower < recommendTotalPower * .75f ? MuchStronger
                : Stronger
        );
        dialogText!.Content = isAboutStrength ? question : string.Join('\n', idle.Select(Name).Append(question));
        next.Show(isAboutStrength ? NextStep.FindStrength(Root, fighters, stage) : change);

        string Name((int Fighter, int Kind) piece) => $"{Words.OfFighter(World, piece.Fighter)}: {EquipWords.Name(World, piece.Kind)}";
    }
}
