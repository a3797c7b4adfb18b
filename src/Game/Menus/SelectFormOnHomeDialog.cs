/*
 * Lets the player choose a form for home and shows each choice on a figure before it is stored.
 * Show starts from the saved choice, a tap on a tab goes through OnSelect to change the preview,
 * and only OnDecide writes to the save. The caller reads IsChanged when the dialog closes.
 */
using Vortan.Game.Home;
using Choice = Vortan.Data.Save.LocalSaveData.Common.Other.SelectFormOnHomeType;

namespace Vortan.Game.Menus;

/// <summary>The form in which Wren appears at home, with a preview.</summary>
public sealed class SelectFormOnHomeDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int FirstName = 9000,
        Hero = CharacterID.Ondri_01_9000;

    /// <summary>
    /// The choice saved when the dialog was shown, and the one now previewed. Cancelling needs no
    /// undoing, since the second isn't saved before OK.
    /// </summary>
    private Choice originalType,
        currentType;

    public required TabButtonGroup tabButtons { get; init; }
    public required FigureView figure { get; init; }
    public required CharDetailsAlphaAnimation form { get; init; }
    /// <summary>
    /// The preview now being brought in, kept so that a quick second tap can stop it.
    /// </summary>
    private Routine? coming;

    /// <summary>Home looks different now.</summary>
    public bool IsChanged { get; private set; }

    [Screen("SelectFormOnHomeDialog")]
    private static SceneObject View(UiKit ui)
    {
        SelectFormOnHomeDialog dialog = null!;
        // OnSelect turns a tab's index straight into a Choice, so the values must run from 0
        // without gaps.
        var tabs = ui.TabGroup(
            BoxDialogs.Inner,
            88,
            [.. Enum.GetValues<Choice>().Select(choice => ui.Of(Kind.OPT, FirstName + (int)choice))]
        );
        var figure = ui.Figure(BoxDialogs.Inner, 760);
        var (cancel, decide) = (ui.CancelButton(), ui.Button(Texts.Com.Ok, width: 400, height: 112));
        decide.onClick += () => dialog.Run(dialog.OnDecide());
        return ui.Box(
            Texts.Opt.WhoStandsAtHome,
            frame =>
                dialog = new SelectFormOnHomeDialog(frame)
                {
                    tabButtons = tabs,
                    figure = figure,
                    form = figure.Owner.Add(new CharDetailsAlphaAnimation { figure = figure }),
                    buttons = [cancel],
                },
            tabs,
            figure,
            ui.Answers(cancel, decide)
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        tabButtons.SetOnTabChangeEvent(index => OnSelect((Choice)index));
    }

    protected override void Show()
    {
        originalType = Saved.common.other.selectFormOnHome;
        figure.Frame(new(0, 1.2f, 5), new(0, .95f, 0), 24, isWhole: true, "HomeIdle");
        tabButtons.Setup((int)originalType);
        // Sets currentType and the preview for the saved form, so OK without a tap stores the same
        // choice again.
        OnSelect(originalType);
    }

    private void OnSelect(Choice choice)
    {
        currentType = choice;
        // Form 0 is shown for BEFORE_FORM_CHANGED, and the hero's present form for the other
        // choices.
        var isForm = choice != Choice.BEFORE_FORM_CHANGED;
        coming?.Stop();
        coming = Run(form.Bring(Hero, isForm ? HeroLook.Now.Form : 0, choice == Choice.BOTH_FORM, isForm));
    }

    private IEnumerator OnDecide()
    {
        Saved.common.UpdateSelectFormOnHome(currentType);
        yield return Saved.common.SaveProc();
        // Set before Close, because the caller reads it on closing. Trying other tabs and coming
        // back to the first choice counts as no change.
        IsChanged = currentType != originalType;
        Close();
    }
}
