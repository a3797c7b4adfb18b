/*
 * Lets the player pick one option from a list and hands it back when the dialog closes. ChooseTag
 * passes the present option and the kind of list to Setting, and reads Result at the end. In
 * between, Show sets the title and fills the list from Options, and a touched row goes to
 * SetToggle, which replaces Result. ElementOf turns an option into an element id, from which
 * NameOf gets the words for a row.
 */
using Vortan.Data.Characters;
using Vortan.Data.Save;

namespace Vortan.Game.Fighters;

/// <summary>
/// Chooses one tag, or none. A touch chooses at once, and the choice counts when the dialog closes:
/// <c>yield return Root.ChooseTag(option, chosen => option = chosen);</c>
/// </summary>
public sealed class TagSelectDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>What the dialog lists. None: winds and all tags.</summary>
    public enum SelectType
    {
        /// <summary>
        /// SettingOption.selectType holds these values as numbers, and ElementOf reads a missing
        /// option as 0, so None has to stay first.
        /// </summary>
        None,
        Attribute,
        Tag,
        Story,
    }

    private static readonly int[] attributes = [0, 1, 2, 3, 4];

    private SelectType only;

    public required ThingList<SettingOption> list { get; init; }
    /// <summary>
    /// Starts as the option given to Setting, so closing without a touch hands back the same
    /// choice.
    /// </summary>
    public SettingOption Result { get; private set; } = new();

    [Screen("TagSelectDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The row callbacks capture this variable before the box exists. They work because the
        // frame callback below assigns it before a row is filled.
        TagSelectDialog dialog = null!;
        var list = ui.Rows<SettingOption>(
            (option, row) => dialog.Fill(option, row),
            option => dialog.SetToggle(option),
            height: 100,
            width: BoxDialogs.Inner - 56
        );
        var close = ui.CancelButton(Texts.Com.Close);
        return ui.Box("", frame => dialog = new(frame) { list = list, buttons = [close] }, list, close);
    }

    /// <summary>
    /// Has to run before Show, which picks title and rows by the kind. A null option becomes an
    /// empty one, so Result is not null.
    /// </summary>
    public void Setting(SettingOption? option, SelectType only) => (Result, this.only) = (option ?? new(), only);

    public static SettingOption OfTag(int element) => element < 0 ? new() : new() { selectType = (int)SelectType.Tag, elementId = element };

    /// <summary>The element that a fighter or a piece needs; -1 for any.</summary>
    public static int ElementOf(SettingOption? option) =>
        (SelectType)(option?.selectType ?? 0) switch
        {
            SelectType.Attribute => CharacterInfo.FirstWind + option!.attribute,
            SelectType.Tag => option!.elementId,
            _ => -1,
        };

    public static string NameOf(World world, SettingOption? option) =>
        ElementOf(option) is >= 0 and var element ? Words.Of(world, Kind.ELEMENT_NAME, element) : Words.Of(world, Texts.Cha.Any);

    protected override void Show()
    {
        Title = Words.Of(
            World,
            only switch
            {
                SelectType.Tag => Texts.Cha.ChooseTag,
                SelectType.Story => Texts.Cha.ChooseStory,
                _ => Texts.Cha.ChooseWind,
            }
        );
        list.Show(Options());
    }

    /// <summary>The dialog has its height now.</summary>
    public override void FadeinStart()
    {
        base.FadeinStart();
        list.ScrollTo(Result);
    }

    /// <summary>
    /// The first row is the empty option, named Any. Winds come only with None; tags come with
    /// None, Attribute and Tag.
    /// </summary>
    private IEnumerable<SettingOption> Options()
    {
        yield return new();
        if (only == SelectType.None)
            foreach (var attribute in attributes)
                yield return new() { selectType = (int)SelectType.Attribute, attribute = attribute };
        // Homes are stored as tags too: the tribe id is moved up by FirstHome, so ElementOf needs
        // no case for them.
        if (only == SelectType.Story)
            foreach (var story in Master.character_tribe_master.data)
                yield return OfTag(CharacterInfo.FirstHome + story.tribe_id);
        else
            foreach (var tag in Master.character_element_master.data.Where(static row => row.show_flag == 1))
                yield return OfTag(tag.element_id);
    }

    private void Fill(SettingOption option, RowCell row)
    {
        // Options makes new objects, while Result may come from the caller, so the mark at opening
        // needs options that compare by content.
        row.Show(NameOf(World, option), "", option == Result ? Surfaces.Cell.Selected : Surfaces.Cell.Normal);
        if (option.selectType != (int)SelectType.Attribute)
            return;
        var wind = Emblem.Attribute(option.attribute).Name!;
        row.Picture(icon => icon.ShowPainted(FrameIcon.Ground(icon.size, Emblem.Attributes[wind], wind)));
    }

    private void SetToggle(SettingOption option)
    {
        Result = option;
        list.Refresh();
    }
}

public static class TagQuestions
{
    /// <param name="decide">Gets the choice when the dialog has closed.</param>
    public static IEnumerator ChooseTag(
        this SceneRoot root,
        SettingOption? option,
        Action<SettingOption> decide,
        TagSelectDialog.SelectType only = TagSelectDialog.SelectType.None
    ) => root.Ask<TagSelectDialog>(dialog => dialog.Setting(option, only), dialog => decide(dialog.Result));
}
