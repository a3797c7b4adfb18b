/*
 * Lets players filter crews and change a crew's words, its emblem or its existence through small
 * dialogs. Each View builds the controls first and makes the dialog inside ui.Box, so the handlers
 * reach it through a captured variable that is filled before a press can come. Where there is a
 * Setting method, it belongs before Show, which paints from the value it stores. The outcome is
 * read from Filter with IsChanged, from Decided or from IsSure; no request is sent here.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Crews;

/// <summary>Filters crews by how they play and who can join.</summary>
public sealed class CargoPolicySelectDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>Leaves out crews that ask their captain.</summary>
    internal const int OpenOnly = 2;

    /// <summary>0 for any policy. Of the entries, 1 leaves out open crews and 2 those that ask their captain.</summary>
    public (int Policy, int Join) Filter { get; private set; } = (0, OpenOnly);
    /// <summary>
    /// Set by Ok alone, even when the filter is the same as before. Reset changes Filter but leaves
    /// this as it is.
    /// </summary>
    public bool IsChanged { get; private set; }

    /// <summary>
    /// Position 0 stands for any policy and position n for FirstPolicy + n - 1. The position itself
    /// is what Filter.Policy holds.
    /// </summary>
    public required LevelSyncButton[] policies { get; init; }
    /// <summary>
    /// Position n owns bit n of Filter.Join. A ticked box means a clear bit, because the bits name
    /// what is left out.
    /// </summary>
    public required CheckBoxExpansion[] entries { get; init; }

    public void Setting((int, int) filter) => Filter = filter;

    [Screen("CargoPolicySelectDialog")]
    private static SceneObject View(UiKit ui)
    {
        CargoPolicySelectDialog dialog = null!;
        LevelSyncButton[] policies =
        [
            ui.Choice(Texts.Cargo.Any, BoxDialogs.Inner, 88),
            .. Enumerable
                .Range(0, CargoFunction.Policies)
                .Select(policy => ui.Choice(ui.Of(Kind.CARGO, CargoFunction.FirstPolicy + policy), BoxDialogs.Inner, 88)),
        ];
        foreach (var (index, choice) in policies.Index())
            choice.button.onClick += () =>
            {
                dialog.Filter = (index, dialog.Filter.Join);
                dialog.ShowChosen(isAnimation: true);
            };
        CheckBoxExpansion[] entries = [ui.Check(Texts.Cargo.Everyone, color: Tint.Text), ui.Check(Texts.Cargo.OnRequest, color: Tint.Text)];
        // Ticking clears the box's bit and unticking sets it; the shift binds tighter than & and
        // |. From Join 2, ticking the second box gives 2 & ~2 = 0, and then unticking the first
        // gives 0 | 1 = 1.
        foreach (var (index, box) in entries.Index())
            box.CheckBoxChanged += isOn =>
                dialog.Filter = (dialog.Filter.Policy, isOn ? dialog.Filter.Join & ~(1 << index) : dialog.Filter.Join | 1 << index);
        var (reset, done) = (ui.Button(Texts.Cargo.Reset, ButtonLook.Light, 400, 112), ui.Button(Texts.Com.Ok, width: 400, height: 112));
        reset.onClick += () =>
        {
            // Show has to follow, because the buttons and boxes don't watch Filter and would keep
            // their old marks.
            dialog.Filter = (0, OpenOnly);
            dialog.Show();
        };
        done.onClick += () => dialog.IsChanged = true;
        return ui.Box(
            Texts.Cargo.FilterTitle,
            frame =>
                dialog = new CargoPolicySelectDialog(frame)
                {
                    policies = policies,
                    entries = entries,
                    buttons = [done],
                },
            ui.Label(Texts.Cargo.FilterPolicy, Style.Cell, Tint.Text, BoxDialogs.Inner),
            ui.Column(12, [.. policies.Select(static choice => (Element)choice)]),
            ui.Label(Texts.Cargo.FilterEntry, Style.Cell, Tint.Text, BoxDialogs.Inner),
            ui.Row(70, entries[0], entries[1]),
            ui.Answers(reset, done)
        );
    }

    protected override void Show()
    {
        foreach (var (index, box) in entries.Index())
            box.SetupCheckBox((Filter.Join & 1 << index) == 0);
        ShowChosen(isAnimation: false);
    }

    private void ShowChosen(bool isAnimation)
    {
        foreach (var (index, choice) in policies.Index())
            choice.UpdateItem(index == Filter.Policy, isAnimation);
    }
}

/// <summary>A few words about the crew, in one line.</summary>
public sealed class CargoDetailSettingDialog(BoxFrame frame) : BoxDialog(frame)
{
    private string before = "";

    /// <summary>Null when the player changed nothing.</summary>
    public string? Decided { get; private set; }

    public required InputField field { get; init; }
    public required ButtonExpansion decideButton { get; init; }

    public void Setting(string text) => before = text;

    [Screen("CargoDetailSettingDialog")]
    private static SceneObject View(UiKit ui)
    {
        CargoDetailSettingDialog dialog = null!;
        var field = ui.Field(Texts.Cargo.ComeAboard, BoxDialogs.Inner, 100, mostCharacters: Names.MostWords);
        // Judges the words as the handler in OnCreate will leave them, so line breaks play no part
        // in whether they fit.
        field.Owner.Add(new InputSupport { check = static text => Names.IsFit(InOneLine(text)) });
        // The field shows long words too small.
        var whole = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        field.Changed += text => whole.Content = text;
        var (cancel, decide) = (ui.CancelButton(), ui.Button(Texts.Com.Ok, width: 400, height: 112));
        // Blank words can be decided too: three spaces are trimmed to nothing, and the ComeAboard
        // text in the world's language takes their place.
        decide.onClick += () =>
            dialog.Decided = dialog.field.Text.Trim() is { Length: > 0 } text ? text : Words.Of(dialog.World, Texts.Cargo.ComeAboard);
        return ui.Box(
            Texts.Cargo.WordsTitle,
            frame =>
                dialog = new CargoDetailSettingDialog(frame)
                {
                    field = field,
                    decideButton = decide,
                    buttons = [cancel, decide],
                },
            field,
            whole,
            ui.Paragraph(Texts.Cargo.WordsRule, BoxDialogs.Inner, Style.Body, Tint.Soft, Align.Center),
            ui.Answers(cancel, decide)
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The text is written back only when a line break was taken out; without that test, a
        // write that raises Changed again would never end. CheckText comes last so that it
        // compares the cleaned words.
        field.Changed += _ =>
        {
            if (InOneLine(field.Text) is var line && line != field.Text)
                field.Text = line;
            CheckText();
        };
    }

    /// <summary>
    /// Both characters are dropped and no space takes their place, so "a\r\nb" becomes "ab".
    /// </summary>
    private static string InOneLine(string text) => text.Replace("\r", "").Replace("\n", "");

    /// <summary>
    /// CheckText is called here as well, so the button's first state doesn't depend on whether
    /// setting the text raises Changed.
    /// </summary>
    protected override void Show()
    {
        field.Text = before;
        CheckText();
    }

    /// <summary>
    /// Compares the exact text: adding a letter enables Ok, and deleting it again disables it.
    /// </summary>
    private void CheckText()
    {
        if (field.Text != before)
            decideButton.Active();
        else
            decideButton.Disable();
    }
}

/// <summary>Ending a crew needs a second confirmation.</summary>
public sealed class CargoDissolutionReconfirmDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Set by the EndIt button alone, which is enabled only when the box gets ticked. Cancelling
    /// leaves it false.
    /// </summary>
    public bool IsSure { get; private set; }

    public required ButtonExpansion OkButton { get; init; }

    [Screen("CargoDissolutionReconfirmDialog")]
    private static SceneObject View(UiKit ui)
    {
        CargoDissolutionReconfirmDialog dialog = null!;
        var check = ui.Check(Texts.Cargo.IKnow, color: Tint.Text);
        var (no, yes) = (ui.CancelButton(), ui.Button(Texts.Cargo.EndIt, ButtonLook.Danger, 400, 112));
        yes.onClick += () => dialog.IsSure = true;
        check.CheckBoxChanged += isOn => dialog.ShowOk(isOn);
        return ui.Box(
            Texts.Cargo.EndCrew,
            frame => dialog = new CargoDissolutionReconfirmDialog(frame) { OkButton = yes, buttons = [no, yes] },
            ui.Paragraph(Texts.Cargo.SureToEnd, BoxDialogs.Inner),
            check,
            ui.Answers(no, yes)
        );
    }

    protected override void Show() => ShowOk(false);

    private void ShowOk(bool isSure)
    {
        if (isSure)
            OkButton.Active();
        else
            OkButton.Disable();
    }
}

/// <summary>The emblems from which a crew can choose, kind by kind.</summary>
public sealed class CargoIconSettingDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Both start as the same emblem. Select changes only selected, so Leave can tell a new choice
    /// by comparing the two.
    /// </summary>
    private CargoIcon.Info? before,
        selected;

    /// <summary>Null unless the player has decided.</summary>
    public CargoIcon.Info? Decided { get; private set; }

    public required TabButtonGroup categories { get; init; }
    public required ThingList<CargoIcon.Info> list { get; init; }

    /// <summary>
    /// Without a database the list is empty, and View can still build. View and Show both rely on
    /// this order, so that a tab's index finds its category; sorting differently in one of them
    /// would show the wrong emblems.
    /// </summary>
    private static IEnumerable<guild_icon_category.Data> GetIconCategoryList() =>
        DataBaseRoot.IsExist ? Master.guild_icon_category.data.OrderBy(static row => row.icon_category_sort_id) : [];

    /// <summary>
    /// The with expression makes a copy, so the caller's emblem keeps its own tier.
    /// </summary>
    public void Setting(CargoIcon.Info emblem) => before = selected = emblem with { tier = 0 };

    [Screen("CargoIconSettingDialog")]
    private static SceneObject View(UiKit ui)
    {
        CargoIconSettingDialog dialog = null!;
        var tabs = ui.TabGroup(
            BoxDialogs.Inner,
            84,
            [.. GetIconCategoryList().Select(row => ui.Of(Kind.CARGO_ICON_CATEGORY, row.icon_category_name_id))]
        );
        var list = ui.Icons<CargoIcon.Info>(
            static (emblem, icon) => icon.ShowEmblem(emblem),
            emblem => dialog.Select(emblem),
            columns: 4,
            size: 176,
            width: BoxDialogs.Inner
        );
        list.Model.MostChosen = 1;
        var (cancel, decide) = (ui.CancelButton(), ui.Button(Texts.Com.Ok, width: 400, height: 112));
        cancel.onClick += () => dialog.Run(dialog.Leave());
        decide.onClick += () =>
        {
            dialog.Decided = dialog.selected;
            dialog.Close();
        };
        return ui.Box(
            Texts.Cargo.EmblemTitle,
            frame => dialog = new CargoIconSettingDialog(frame) { categories = tabs, list = list },
            tabs,
            list,
            ui.Answers(cancel, decide)
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        categories.SetOnTabChangeEvent(_ => Show());
    }

    protected override void Show()
    {
        // An index below zero counts as the first tab. Without categories the result is null,
        // which matches no group, and the list stays empty.
        var category = GetIconCategoryList().ElementAtOrDefault(Math.Max(0, categories.currentIndex));
        list.Show(
            Master
                .guild_icon.data.Where(row => row.icon_group_id == category?.icon_group_id)
                .OrderBy(static row => row.icon_sort_id)
                .SelectMany(static row => CargoIcon.Choices(row.icon_category_id, row.icon_target_id))
        );
        // Marks the choice again after each change of tab. When the chosen emblem lies under
        // another tab nothing is marked, but selected still holds it and Ok still takes it.
        list.Model.Choose(list.Model.All.Where(emblem => emblem.IsSame(selected)));
    }

    private void Select(CargoIcon.Info emblem)
    {
        selected = emblem;
        list.Model.Choose([emblem]);
        // The chosen one springs. Its own size belongs to the press.
        var frame = ((FrameIcon)list.CellOf(emblem)).art;
        Tween.Between(frame, .8f, 1, .3f, scale => frame.Transform.LocalScale = new(scale, scale, 1), Eases.OutBack);
    }

    /// <summary>
    /// Hands Leave to the base as the action, so closing this way asks the same question as the
    /// cancel button.
    /// </summary>
    public override void SceneCloseAction(
        SceneRoot.SceneChangeProductionType type = SceneRoot.SceneChangeProductionType.None,
        Action? customAction = null
    ) => base.SceneCloseAction(type, () => Run(Leave()));

    /// <summary>Another emblem was touched and not taken: perhaps by mistake.</summary>
    private IEnumerator Leave()
    {
        // No question comes when the choice equals the emblem from the start. Answering no ends
        // the routine before Close, so the dialog stays open and the choice is kept.
        if (selected != null && !selected.IsSame(before))
        {
            var question = Root.Confirm(CargoFunction.Home.isJoined ? Texts.Cargo.KeepOldEmblem : Texts.Cargo.LeaveEmblemUnsaved);
            yield return question;
            if (!question.IsYes)
                yield break;
        }
        Close();
    }
}
