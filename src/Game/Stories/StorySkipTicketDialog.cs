/*
 * Asks the player to confirm a stage, in one of two modes. Setting prepares the choice of how many
 * shortcuts to use, and SettingStamina prepares a plain battle. Both store the cost and stamina,
 * reset IsYes and choose the question, and Show turns these fields into texts and visible
 * controls. In shortcut mode each move of the slider runs Show again. Confirm may ask once more
 * about high stamina, then sets IsYes and closes, after which the answer can be read from IsYes
 * and CostTicket.
 */
using Vortan.Game.Tutorial;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;

namespace Vortan.Game.Stories;

/// <summary>The last question before a stage: the stamina of a battle, or how many shortcuts take its place.</summary>
public sealed class StorySkipTicketDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>More stamina than a full gauge holds needs another confirmation.</summary>
    private const int FullGauge = 10;

    private const float EndWidth = 160;

    /// <summary>
    /// The mode, set by Setting or SettingStamina. It decides which controls are visible and
    /// whether the slider counts at all.
    /// </summary>
    private bool isTicket;
    /// <summary>
    /// The cost is per shortcut in shortcut mode and for the whole battle otherwise, so only the
    /// former is multiplied by CostTicket.
    /// </summary>
    private int cost,
        stamina;
    private string question = "";

    public required Text questionText { get; init; }
    public required SceneObject ticketView { get; init; }
    public required Slider ticketSlider { get; init; }
    public required ButtonExpansion lessButton { get; init; }
    public required ButtonExpansion moreButton { get; init; }

    /// <summary>The slider with the smallest and the largest number. One shortcut needs none.</summary>
    public required SceneObject sliderView { get; init; }
    public required Text maxText { get; init; }
    public required Text countText { get; init; }
    public required Text costText { get; init; }
    public required CheckBoxExpansion overflowItemCheckBox { get; init; }
    public required UILevelLimitView levelLimitView { get; init; }
    public required ButtonExpansion yesButton { get; init; }

    /// <summary>
    /// Becomes true only at the end of Confirm. Closing the dialog any other way leaves it false,
    /// as both setup methods reset it.
    /// </summary>
    public bool IsYes { get; private set; }
    /// <summary>
    /// The slider holds a float, so it is rounded to a whole number. In battle mode this is 0
    /// whatever the slider still holds, which also keeps cost * CostTicket at 0.
    /// </summary>
    public int CostTicket => isTicket ? (int)MathF.Round(ticketSlider.Value) : 0;

    [Screen("StorySkipTicketDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The click handler below captures this variable before the dialog exists. The frame
        // callback assigns it, and the handler reads it only when pressed.
        StorySkipTicketDialog dialog = null!;
        var question = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        var (count, slider) = (
            ui.Label("", Style.Number, Tint.Text, BoxDialogs.Inner, Align.Center),
            ui.Slider(BoxDialogs.Inner, 1, 2, wholeNumbers: true)
        );
        var (least, most) = (ui.Label("1", Style.Cell, Tint.Soft, EndWidth), ui.Label("", Style.Cell, Tint.Soft, EndWidth, Align.Right));
        var choice = ui.Column(
            4,
            slider.Root,
            ui.Node("ends", BoxDialogs.Inner, 44, UiKit.TopLeft(least, 0, 0), UiKit.TopLeft(most, BoxDialogs.Inner - EndWidth, 0))
        );
        var tickets = ui.Column(12, count, choice);
        var cost = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        var overflow = ui.Check(Texts.Str.GoOnWhenFull, color: Tint.Text);
        var limit = UILevelLimitView.Make(ui);
        var (no, yes) = (ui.CancelButton(), ui.Button(Texts.Com.Ok, width: 400, height: 112));
        yes.restsFirst = true;
        yes.SetStarting();
        // Confirm may have to wait for a second dialog, so it is run as a coroutine and not called
        // directly.
        yes.onClick += () => dialog.Run(dialog.Confirm());
        return ui.Box(
            "",
            frame =>
                dialog = new StorySkipTicketDialog(frame)
                {
                    buttons = [no],
                    questionText = question,
                    ticketView = tickets,
                    ticketSlider = slider.Slider,
                    lessButton = slider.Less,
                    moreButton = slider.More,
                    sliderView = choice,
                    maxText = most,
                    countText = count,
                    costText = cost,
                    overflowItemCheckBox = overflow,
                    levelLimitView = limit,
                    yesButton = yes,
                },
            question,
            tickets,
            cost,
            limit,
            overflow,
            ui.Answers(no, yes)
        );
    }

    /// <param name="cost">The stamina that each shortcut takes.</param>
    /// <param name="stamina">What the player has, with the tank.</param>
    public void Setting(int cost, int most, int stamina)
    {
        (isTicket, this.cost, this.stamina, IsYes) = (true, cost, stamina, false);
        question = Words.Of(World, Texts.Str.HowManyShortcuts);
        // Keeps the range from collapsing to 1..1. With most = 1 the slider is 1..2, stays at 1
        // and is hidden, so CostTicket is 1. With most = 5 it is 1..5 and visible.
        ticketSlider.Max = Math.Max(2, most);
        ticketSlider.Value = 1;
        sliderView.Active = most > 1;
        maxText.Content = Numbers.Grouped(most);
        // Starts unticked each time, so a choice made for an earlier stage isn't carried over.
        overflowItemCheckBox.SetupCheckBox(false);
        levelLimitView.Owner.Active = false;
    }

    /// <param name="cost">The stamina of the battle.</param>
    /// <param name="canChangeLimit">The player can switch the stage's level limit off or on.</param>
    public void SettingStamina(story_master.Data stage, int cost, int stamina, bool canChangeLimit, bool isLevelLimit)
    {
        (isTicket, this.cost, this.stamina, IsYes) = (false, cost, stamina, false);
        // A main stage costs nothing only while a campaign pays for first victories.
        var isFree = cost == 0 && StoryFunction.Mine.GetNumber(stage.story_master_id) is { storyType: StoryType.Main };
        // The free wording needs both a cost of 0 and a main stage. An event stage with cost 0
        // still gets the ordinary stamina question, with 0 in it.
        question = isFree ? Words.Of(World, Texts.Str.FreeNow, StoryFunction.Mine.FreeParts) : Words.Of(World, Texts.Str.UsesStamina, cost);
        levelLimitView.Setting(stage, canChangeLimit, isLevelLimit);
    }

    public bool GetChecked() => levelLimitView.GetChecked();

    /// <summary>Things that don't fit shall not stop the other shortcuts.</summary>
    public bool GetSkipOverflowItemChecked() => isTicket && overflowItemCheckBox.Checked;

    protected override void OnCreate()
    {
        base.OnCreate();
        // The count, its colour, the two step buttons and the remainders all depend on the slider,
        // so a change simply refreshes everything.
        ticketSlider.Changed += _ => Show();
    }

    /// <summary>
    /// Derives the whole display from the fields, so it can be run repeatedly and needs a setup
    /// method to have run first.
    /// </summary>
    protected override void Show()
    {
        questionText.Content = question;
        ticketView.Active = overflowItemCheckBox.Owner.Active = isTicket;
        countText.Content = $"×{CostTicket}";
        // Warns in colour under the same condition that makes Confirm ask again. At 3 stamina
        // each, three shortcuts take 9 and stay normal, while four take 12 and turn coral.
        countText.Color = Style.Color(cost * CostTicket > FullGauge ? Tint.Coral : Tint.Text);
        lessButton.Enable(CostTicket > ticketSlider.Min);
        moreButton.Enable(CostTicket < ticketSlider.Max);
        if (isTicket)
        {
            var tickets = (int)Things.GetItemNum(ItemCategory.Type.SKIP_TICKET, 0);
            // Shows stamina and shortcuts before and after. With 20 stamina, a cost of 3 and four
            // shortcuts, 20 becomes 8. Remainders stop at 0 and are never shown as negative.
            costText.Content = Words.Of(
                World,
                Texts.Str.ShortcutsLeave,
                Numbers.Grouped(stamina),
                Numbers.Grouped(Math.Max(0, stamina - cost * CostTicket)),
                Numbers.Grouped(tickets),
                Numbers.Grouped(Math.Max(0, tickets - CostTicket))
            );
        }
        else
            costText.Content = Words.Of(World, Texts.Str.StaminaLeft, Numbers.Grouped(stamina), Numbers.Grouped(stamina - cost));
    }

    /// <summary>In the first tutorial the battle can only be begun.</summary>
    protected override IEnumerator TutorialProc() =>
        TutorialFunction.PlayNaviAndMask(null, () => yesButton.Owner.Rect, PositionType.Center, () => IsYes);

    private IEnumerator Confirm()
    {
        // Exactly 10 passes without a second question; 12 asks. Battle mode skips this whatever
        // its cost.
        if (isTicket && cost * CostTicket > FullGauge)
        {
            var question = Root.Confirm(Texts.Str.MuchStamina, cost * CostTicket);
            yield return question;
            // Declining ends only this routine. The dialog stays open with IsYes still false, so
            // the player can choose a smaller number.
            if (!question.IsYes)
                yield break;
        }
        // Set before closing, so that code waiting for the dialog to close already finds the
        // answer.
        IsYes = true;
        Close();
    }
}
