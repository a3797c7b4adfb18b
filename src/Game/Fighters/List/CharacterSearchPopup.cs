/*
 * Lets the player edit a copy of a stored search on two tabs, one with choices and one with words,
 * tag and home. Setup has to come before Show, which clones the stored search and has Edit fill
 * the controls. Chips and typed text stay in their controls until OK, when IsEdited writes them
 * into the copy; a chosen tag or home goes there at once. Decide then hands over the copy if it
 * differs from the stored search.
 */
using Vortan.Data.Save;

namespace Vortan.Game.Fighters;

/// <summary>
/// Built before the dialog, whose constructor takes it. TagText and StoryText are the labels of the
/// buttons Tag and Story, and ShowTab rewrites them.
/// </summary>
public sealed record SearchParts(
    TabButtonGroup Tabs,
    ChipSections Wishes,
    InputField Field,
    Text Hint,
    ButtonExpansion Tag,
    Text TagText,
    ButtonExpansion Story,
    Text StoryText,
    ButtonExpansion Yes
);

/// <summary>Filters a list of fighters by choices that can be turned off, by words, by a tag and by a home. Only OK changes the list.</summary>
public class CharacterSearchPopup(BoxFrame frame, SearchParts parts) : BoxDialog(frame)
{
    /// <summary>The second page of the dialog.</summary>
    private const int WordsPage = 1;

    /// <summary>
    /// The stored search is only read here; edited takes the changes. Both must be of the same
    /// type, because Sections follows param while its flags are also read from edited, with casts
    /// that throw for the other type.
    /// </summary>
    private FighterSearch param = new CharacterSearchParam(),
        edited = new CharacterSearchParam();
    private bool withMissing;
    private Action<FighterSearch> decide = static _ => { };

    private SearchSection[] Sections => CharacterSearch.SectionsOf(param, withMissing);

    /// <summary>The servers can switch the search by words off.</summary>
    internal static bool HasWords => !DataBaseRoot.IsExist || Master.common_setting.Text("serch_enable_flag", "") == "1";

    [Screen("CharacterSearchPopup")]
    private static SceneObject View(UiKit ui) => Make(ui, static (frame, parts) => new(frame, parts) { buttons = [parts.Yes] });

    protected static SceneObject Make(UiKit ui, Func<BoxFrame, SearchParts, CharacterSearchPopup> create)
    {
        // Set only when ui.Box calls the factory below. The click handlers capture the variable,
        // not its value, so they find the dialog although they are attached earlier.
        CharacterSearchPopup dialog = null!;
        var parts = new SearchParts(
            ui.TabGroup(BoxDialogs.Inner, 84, Texts.Com.Filter, Texts.Cha.SearchNow),
            ui.ChipSections(),
            ui.Field(Texts.Cha.SearchHint, BoxDialogs.Inner, 112, "search"),
            ui.Paragraph(Texts.Cha.SearchHelp, BoxDialogs.Inner, Style.Caption, Tint.Soft),
            ui.Button("", out var tagText, ButtonLook.Light, BoxDialogs.Inner, 92),
            tagText,
            ui.Button("", out var storyText, ButtonLook.Light, BoxDialogs.Inner, 92),
            storyText,
            ui.Button(Texts.Com.Ok, width: 400, height: 112)
        );
        parts.Tag.onClick += () => dialog.Run(dialog.OpenTagSelectDialog());
        parts.Story.onClick += () => dialog.Run(dialog.OpenTagStoryDialog());
        var reset = ui.Button(Texts.Com.ShowAll, ButtonLook.Night, 400, 112);
        reset.onClick += () => dialog.ResetFilter();
        parts.Yes.onClick += () => dialog.Decide();
        return ui.Box(
            Texts.Cha.WhichTag,
            frame => dialog = create(frame, parts),
            parts.Tabs,
            parts.Wishes,
            parts.Field,
            parts.Hint,
            parts.Tag,
            parts.Story,
            ui.Answers(reset, parts.Yes)
        );
    }

    /// <param name="param">The stored search, which stays as it is.</param>
    /// <param name="withMissing">Whether the list also shows fighters that the player doesn't have.</param>
    /// <param name="decide">Hears of another search.</param>
    public void Setup(FighterSearch param, bool withMissing, Action<FighterSearch> decide) =>
        (this.param, this.withMissing, this.decide) = (param, withMissing, decide);

    protected override void OnCreate()
    {
        base.OnCreate();
        parts.Tabs.SetOnTabChangeEvent(_ => ShowTab());
    }

    protected override void Show()
    {
        // The copy is deep because the flags lie in nested parts such as rarity. A part shared
        // with param would change the stored search without OK, and IsEdited would then see no
        // difference.
        Edit(CloneHelper.CloneDeep(param));
        parts.Tabs.Choose(0);
    }

    /// <summary>
    /// Fills the controls from a search. The masks hold what is shown, the reverse of the flags:
    /// five winds with only the second hidden give binary 11101, which is 29.
    /// </summary>
    private void Edit(FighterSearch shown)
    {
        edited = shown;
        parts.Wishes.Show(
            [
                .. Sections.Select(section =>
                    (Words.Of(World, section.Title), section.Choices.Select(choice => Words.Of(World, choice.Words)).ToArray())
                ),
            ],
            Sections.Select(section =>
                section
                    .Choices.Index()
                    .Where(choice => !choice.Item.Hides(shown))
                    .Aggregate(0ul, static (on, choice) => on | 1ul << choice.Index)
            )
        );
        parts.Field.Text = shown.regularText.text;
        ShowTab();
    }

    /// <summary>
    /// Touches neither chips nor text, so switching tabs loses nothing. A field that is hidden
    /// because the search by words is off keeps its text, which IsEdited still reads.
    /// </summary>
    private void ShowTab()
    {
        var isSearch = parts.Tabs.currentIndex == WordsPage;
        parts.Wishes.Owner.Active = !isSearch;
        parts.Field.Owner.Active = parts.Hint.Owner.Active = isSearch && HasWords;
        parts.Tag.Owner.Active = isSearch;
        parts.Story.Owner.Active = isSearch && param is CharacterSearchParam;
        parts.TagText.Content = Words.Named(World, Texts.Cha.Calling, NameOf(edited.regularText.elementId));
        parts.StoryText.Content = Words.Named(World, Texts.Cha.HomePlace, NameOf(edited.regularText.storyId));
        Fit();
    }

    /// <summary>
    /// An id without a row reads as "any", which fits CharacterSearch.Accepts, where it doesn't
    /// narrow the list.
    /// </summary>
    private string NameOf(int element) =>
        DataBaseRoot.IsExist && Master.character_element_master.GetData(element) is { } tag
            ? Words.Of(World, Kind.ELEMENT_NAME, tag.element_name_id)
            : Words.Of(World, Texts.Cha.Any);

    private IEnumerator OpenTagSelectDialog()
    {
        yield return Root.ChooseTag(
            TagSelectDialog.OfTag(edited.regularText.elementId),
            chosen => edited.regularText.elementId = TagSelectDialog.ElementOf(chosen),
            TagSelectDialog.SelectType.Tag
        );
        // Only the labels need renewing. Edit would set chips and field back to what the copy
        // holds and lose changes not yet written there.
        ShowTab();
    }

    private IEnumerator OpenTagStoryDialog()
    {
        yield return Root.ChooseTag(
            TagSelectDialog.OfTag(edited.regularText.storyId),
            chosen => edited.regularText.storyId = TagSelectDialog.ElementOf(chosen),
            TagSelectDialog.SelectType.Story
        );
        ShowTab();
    }

    /// <summary>
    /// Empties words, tag and home as well. The stored search stays until OK, so closing the dialog
    /// undoes this.
    /// </summary>
    private void ResetFilter() => Edit(param is CharacterArtsSearchParam ? new CharacterArtsSearchParam() : new CharacterSearchParam());

    /// <summary>
    /// Not a mere question: it first writes chips and text into the copy, so it must run before the
    /// copy is handed over. Zip relies on Sections having the order that Edit showed; a cleared bit
    /// sets the flag that hides.
    /// </summary>
    private bool IsEdited()
    {
        foreach (var (section, on) in Sections.Zip(parts.Wishes.Chosen))
        foreach (var (i, choice) in section.Choices.Index())
            choice.Hides(edited) = (on >> i & 1) == 0;
        edited.regularText.text = parts.Field.Text.Trim();
        return edited != param;
    }

    private void Decide()
    {
        if (IsEdited())
            decide(edited);
    }
}

/// <summary>The same for those whose great art the hero can borrow.</summary>
public sealed class CharacterArtsSearchPopup(BoxFrame frame, SearchParts parts) : CharacterSearchPopup(frame, parts)
{
    /// <summary>
    /// Only the class differs. Sections, the home button and the reset follow the type of the
    /// search given to Setup.
    /// </summary>
    [Screen("CharacterArtsSearchPopup")]
    private static SceneObject View(UiKit ui) =>
        Make(ui, static (frame, parts) => new CharacterArtsSearchPopup(frame, parts) { buttons = [parts.Yes] });
}
