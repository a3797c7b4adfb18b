using Vortan.Data.Save;

namespace Vortan.Game.Fighters;

/// <summary>Asks for one wind, home or calling: <c>yield return Root.ChooseTag(option, chosen => option = chosen);</c></summary>
public sealed class TagSelectDialog(BoxFrame frame) : BoxDialog(frame)
{
    public enum SelectType
    {
        None,
        Attribute,
        Tag,
        Story,
    }

    private const int FirstAttributeName = 15000;

    public static readonly int[] Attributes = [0, 1, 2, 3, 4, 70, 72];

    private readonly List<SceneObject> made = [];
    private SettingOption current = new();
    private SelectType only;
    private Action<SettingOption> decide = static _ => { };

    public required ScrollView scroll { get; init; }
    public required UiKit ui { get; init; }

    [Screen("TagSelectDialog")]
    private static SceneObject View(UiKit ui)
    {
        TagSelectDialog dialog = null!;
        var scroll = ui.Scroll(BoxDialogs.Inner + 40, 900, 16);
        var (close, all) = (ui.CancelButton(), ui.Button(Texts.Cha.Any, width: 400, height: 112));
        all.onClick += () => dialog.decide(new());
        return ui.Box(
            Texts.Cha.WhichTag,
            frame =>
                dialog = new(frame)
                {
                    scroll = scroll,
                    ui = ui,
                    buttons = [close, all],
                },
            scroll,
            ui.Answers(close, all)
        );
    }

    /// <param name="only">Callings or homes alone; without it winds and everything that somebody can be.</param>
    public void Setting(SettingOption option, Action<SettingOption> decide, SelectType only = SelectType.None) =>
        (current, this.decide, this.only) = (option, decide, only);

    public static SettingOption OfAttribute(int attribute) => new() { selectType = (int)SelectType.Attribute, attribute = attribute };

    public static SettingOption OfTag(int element) => new() { selectType = (int)SelectType.Tag, elementId = element };

    /// <summary>The tag that a fighter or a piece needs; -1 for anybody.</summary>
    public static int ElementOf(SettingOption? option) =>
        (SelectType)(option?.selectType ?? 0) switch
        {
            SelectType.Attribute => FirstAttributeName + option!.attribute,
            SelectType.Tag => option!.elementId,
            _ => -1,
        };

    public static string NameOf(World world, SettingOption? option) =>
        ElementOf(option) is >= 0 and var element ? Words.Of(world, Kind.ELEMENT_NAME, element) : Words.Of(world, Texts.Cha.Any);

    protected override void Show()
    {
        foreach (var part in made)
            part.Destroy();
        made.Clear();
        var master = DataBaseRoot.Original;
        int[] homes = [.. master.character_tribe_master.data.Select(static row => (int)row.tribe_id)];
        var tags = master
            .character_element_master.data.Where(static row => row.show_flag == 1)
            .OrderBy(static row => row.sort_param)
            .Select(static row => row.element_id);
        switch (only)
        {
            case SelectType.Story:
                Add(Texts.Cha.HomePlace, homes.Select(static home => OfTag(CharacterSearch.FirstStory + home)));
                break;
            case SelectType.Tag:
                Add(Texts.Cha.Calling, tags.Where(tag => !homes.Contains(tag)).Select(OfTag));
                break;
            default:
                Add(Texts.Com.SortWind, Attributes.Select(OfAttribute));
                Add(Texts.Cha.HomeOrCalling, tags.Select(OfTag));
                break;
        }
        scroll.Owner.Rect.Height = Math.Min(1200, made.Sum(static part => part.Rect.Height + 16));
        scroll.NormalizedPosition = default;
    }

    private void Add(Phrase title, IEnumerable<SettingOption> options)
    {
        SettingOption[] all = [.. options];
        var field = ui.ChoiceField(
            [.. all.Select(option => NameOf(World, option))],
            Array.IndexOf(all, current),
            index =>
            {
                decide(all[index]);
                Close();
            }
        );
        foreach (var part in new[] { ui.Heading(title, BoxDialogs.Inner, Tint.Text, Tint.LimeText), field })
        {
            part.SetParent(scroll.Content.Owner, keepWorld: false);
            made.Add(part);
        }
    }
}

public static class TagQuestions
{
    /// <summary>Ends when the player has chosen, or has left everything as it was.</summary>
    public static IEnumerator ChooseTag(
        this SceneRoot root,
        SettingOption? option,
        Action<SettingOption> decide,
        TagSelectDialog.SelectType only = TagSelectDialog.SelectType.None
    ) => root.Ask<TagSelectDialog>(dialog => dialog.Setting(option ?? new(), decide, only));
}
