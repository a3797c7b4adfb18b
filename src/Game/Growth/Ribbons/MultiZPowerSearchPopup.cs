/*
 * Lets the player filter the blank ribbons by ownership, element and name. Show copies the wish
 * passed to Setting, the controls edit that copy, and Decide compares it with the first one and
 * calls back only if they differ. The caller then takes EditableParam as its new wish. Leaving
 * without OK therefore changes nothing for the caller.
 */
using Vortan.Game.Fighters;

namespace Vortan.Game.Growth;

/// <summary>Which blank ribbons should be shown? Only OK changes the list.</summary>
public sealed class MultiZPowerSearchPopup(BoxFrame frame) : BoxDialog(frame)
{
    public const int UnselectedElementId = -1;

    /// <summary>What the player looks for; kept for the next visit.</summary>
    public sealed record MultiZPowerSearchPopupParam
    {
        /// <summary>
        /// Being a record, two wishes with equal fields are equal; Decide relies on that, so a new
        /// field takes part in the comparison by itself.
        /// </summary>
        public bool isPossessed = true,
            isUnpossessed = true;
        public int elementId = UnselectedElementId;
        public string searchText = "";

        /// <summary>
        /// All three tests must pass. The count picks which of the two boxes applies, so with both
        /// off nothing is accepted. A negative element accepts every ribbon, and the name is
        /// compared with regard to case.
        /// </summary>
        public bool Accepts(World world, item_multi_shard.Data ribbon, long count) =>
            (count > 0 ? isPossessed : isUnpossessed)
            && (elementId < 0 || ribbon.target_element_ids.Contains(elementId))
            && Words.Of(world, Kind.ITEM_MULTI_ZPOWER_NAME, ribbon.name_id).Contains(searchText, StringComparison.Ordinal);
    }

    /// <summary>
    /// The wish as it was when the popup was set up. It must stay unedited, or Decide would find no
    /// difference.
    /// </summary>
    private MultiZPowerSearchPopupParam comparisonParam = new();
    private Action decide = static () => { };

    public MultiZPowerSearchPopupParam EditableParam { get; private set; } = new();
    public bool ShouldFiltering { get; private set; }

    public required CheckBoxExpansion possessedCheckButton { get; init; }
    public required CheckBoxExpansion unpossessedCheckButton { get; init; }
    public required Text selectedTagText { get; init; }
    public required InputField inputTextField { get; init; }

    [Screen("MultiZPowerSearchPopup")]
    private static SceneObject View(UiKit ui)
    {
        MultiZPowerSearchPopup popup = null!;
        const float Width = BoxDialogs.Inner;
        var (have, lack) = (
            ui.Chip(Texts.Imz.ThoseIHave, true, Width / 2 - 12, 84),
            ui.Chip(Texts.Imz.ThoseILack, true, Width / 2 - 12, 84)
        );
        var tag = ui.Button("", out var tagWords, ButtonLook.Light, Width, 96);
        var field = ui.Field(Texts.Imz.NameOfRibbon, Width, 100, "search");
        var (reset, yes) = (ui.Button(Texts.Com.ShowAll, ButtonLook.Night, 400, 112), ui.Button(Texts.Com.Ok, width: 400, height: 112));
        // The boxes write straight into the copy, while the name is read from its field only in
        // Decide.
        have.CheckBoxChanged += isOn => popup.EditableParam.isPossessed = isOn;
        lack.CheckBoxChanged += isOn => popup.EditableParam.isUnpossessed = isOn;
        tag.onClick += () => popup.Run(popup.OpenTagSelectDialog());
        // Puts the defaults into the controls and the copy only; the caller's list waits for OK.
        reset.onClick += () => popup.Edit(new());
        yes.onClick += () => popup.Decide();
        return ui.Box(
            Texts.Com.Filter,
            frame =>
                popup = new(frame)
                {
                    possessedCheckButton = have,
                    unpossessedCheckButton = lack,
                    selectedTagText = tagWords,
                    inputTextField = field,
                    buttons = [yes],
                },
            ui.Row(24, have, lack),
            ui.Heading(Texts.Imz.ForWhom, Width, Tint.Text, Tint.LimeText),
            tag,
            field,
            ui.Answers(reset, yes)
        );
    }

    /// <param name="decide">Hears that <see cref="EditableParam"/> is another wish than before.</param>
    public void Setting(MultiZPowerSearchPopupParam param, Action decide) => (comparisonParam, this.decide) = (param, decide);

    protected override void Show()
    {
        ShouldFiltering = false;
        // The empty with-expression makes a copy, so that ticking a box does not change the
        // caller's object.
        Edit(comparisonParam with { });
    }

    /// <summary>
    /// Swaps the edited object and brings every control in line with it, for both opening and
    /// reset.
    /// </summary>
    private void Edit(MultiZPowerSearchPopupParam param)
    {
        EditableParam = param;
        possessedCheckButton.SetupCheckBox(param.isPossessed);
        unpossessedCheckButton.SetupCheckBox(param.isUnpossessed);
        inputTextField.Text = param.searchText;
        ShowTag();
    }

    private void ShowTag() =>
        selectedTagText.Content =
            EditableParam.elementId < 0 ? Words.Of(World, Texts.Cha.Any) : Words.Of(World, Kind.ELEMENT_NAME, EditableParam.elementId);

    private IEnumerator OpenTagSelectDialog()
    {
        // The chooser speaks of tags and the wish of element ids, so the value is converted on the
        // way in and back.
        yield return Root.ChooseTag(
            TagSelectDialog.OfTag(EditableParam.elementId),
            chosen => EditableParam.elementId = TagSelectDialog.ElementOf(chosen),
            TagSelectDialog.SelectType.Tag
        );
        ShowTag();
    }

    private void Decide()
    {
        // The text must be stored before the comparison. Trimming keeps spaces around the name
        // from counting as another wish.
        EditableParam.searchText = inputTextField.Text.Trim();
        ShouldFiltering = EditableParam != comparisonParam;
        if (ShouldFiltering)
            decide();
    }
}
