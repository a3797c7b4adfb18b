namespace Vortan.Game.Stories;

/// <summary>How many shortcuts shall settle a stage, and what they cost.</summary>
public sealed class StorySkipTicketDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>Whoever spends more than a full gauge at once is asked again.</summary>
    private const int FullGauge = 10;

    private int cost,
        stamina;

    public required Slider ticketSlider { get; init; }
    public required Text countText { get; init; }
    public required Text costText { get; init; }
    public required CheckBoxExpansion overflowItemCheckBox { get; init; }
    public required ButtonExpansion yesButton { get; init; }

    public bool IsYes { get; private set; }
    public int CostTicket => (int)MathF.Round(ticketSlider.Value);

    [Screen("StorySkipTicketDialog")]
    private static SceneObject View(UiKit ui)
    {
        StorySkipTicketDialog dialog = null!;
        var count = ui.Label("", Style.Number, Tint.Text, BoxDialogs.Inner, Align.Center);
        var slider = ui.Slider(BoxDialogs.Inner, 1, 2, wholeNumbers: true);
        var cost = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        var overflow = ui.Check(Texts.Str.GoOnWhenFull, color: Tint.Text);
        var no = ui.CancelButton(ui.Of(Texts.Com.Close));
        var yes = ui.Button(Texts.Str.TakeShortcuts, width: 400, height: 112);
        yes.isPaying = true;
        yes.onClick += () => dialog.Run(dialog.Confirm());
        return ui.Box(
            Texts.Str.UseShortcuts,
            frame =>
                dialog = new StorySkipTicketDialog(frame)
                {
                    buttons = [no],
                    ticketSlider = slider.Slider,
                    countText = count,
                    costText = cost,
                    overflowItemCheckBox = overflow,
                    yesButton = yes,
                },
            count,
            slider.Root,
            cost,
            overflow,
            ui.Answers(no, yes)
        );
    }

    /// <param name="cost">The stamina that each shortcut takes.</param>
    /// <param name="stamina">What the player has, with his tank.</param>
    public void Setting(int cost, int most, int stamina)
    {
        (this.cost, this.stamina, IsYes) = (cost, stamina, false);
        ticketSlider.Max = Math.Max(2, most);
        ticketSlider.Value = 1;
        ticketSlider.Owner.Parent!.Active = most > 1;
        overflowItemCheckBox.SetupCheckBox(false);
    }

    /// <summary>What does not fit shall not stop the other shortcuts.</summary>
    public bool GetSkipOverflowItemChecked() => overflowItemCheckBox.Checked;

    protected override void OnCreate()
    {
        base.OnCreate();
        ticketSlider.Changed += _ => Show();
    }

    protected override void Show()
    {
        countText.Content = $"×{CostTicket}";
        var tickets = (int)UserDataRoot.Instance.ItemParameter.GetItemNum(ItemCategory.Type.SKIP_TICKET, 0);
        costText.Content = Words.Of(
            World,
            Texts.Str.ShortcutsLeave,
            stamina,
            Math.Max(0, stamina - cost * CostTicket),
            tickets,
            Math.Max(0, tickets - CostTicket)
        );
    }

    private IEnumerator Confirm()
    {
        if (cost * CostTicket > FullGauge)
        {
            var question = Root.Confirm(Texts.Str.MuchStamina, cost * CostTicket);
            yield return question;
            if (!question.IsYes)
                yield break;
        }
        IsYes = true;
        Close();
    }
}
