/*
 * Lists the player's fighters under tabs, with sorting and a filter button, and opens a dialog
 * about the one that is pressed. The static View methods only build and wire controls; their
 * lambdas capture a local that is null until the frame callback creates the page or dialog, so
 * they must not run earlier. A tab change calls Show, which hands the list a new selection, while
 * the filter button changes a predicate on the list's model. The dialog needs Setting to have run
 * before its Show can fill in a title and text.
 */
using Vortan.Game.Fighters;
using Fighter = Vortan.Game.Fighters.CharacterSelectList.UnitInfo;

namespace Vortan.Game.Debug;

/// <summary>An example to copy: a list with tabs, sorting, a filter, and a dialog about each entry.</summary>
public sealed class ExampleList(PageFrame frame) : MenuPage(frame)
{
    private bool isFiltered;

    public required TabButtonGroup tabs { get; init; }
    public required ThingList<Fighter> list { get; init; }
    public required Badge filterSign { get; init; }

    // Builders run without a player and without tables. Only the functions inside may use them.
    [Screen("ExampleList", "ComponetSample")]
    private static SceneObject View(UiKit ui)
    {
        ExampleList page = null!;
        var tabs = ui.TabGroup(1024, 88, Texts.Com.All, Texts.Com.Ember, Texts.Com.Tide);
        var list = ui.Rows<Fighter>(
            (fighter, row) => page.Fill(fighter, row),
            press: fighter => page.Root.Open<ExampleDialog>(dialog => dialog.Setting(fighter))
        );
        // A fighter without an Owned record sorts with a creation time of 0 instead of failing on
        // null.
        ListOrder<Fighter>[] orders =
        [
            new(Texts.Com.SortLevel, fighter => fighter.Level),
            new(Texts.Com.SortNewest, fighter => fighter.Owned?.createTime ?? 0),
        ];
        var (sieve, sign) = ui.FilterButton();
        sieve.onClick += () => page.Filter();
        return ui.Page(
            Texts.Com.Fighters,
            frame =>
                page = new ExampleList(frame)
                {
                    tabs = tabs,
                    list = list,
                    filterSign = sign,
                },
            tabs,
            ui.Row(16, ui.ListTools(list, orders, width: 924), sieve),
            list
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        tabs.SetOnTabChangeEvent(_ => Show());
    }

    protected override void Show()
    {
        // Maps the tab position to the last digit of character_attribute_id, so it must keep the
        // order and number of the tab labels in View. On tab 2 the digit is 4: an id of 14 passes,
        // as 14 % 10 is 4, and 11 doesn't. The -1 of the first tab switches the test off.
        int[] winds = [-1, 0, 4];
        // A negative index counts as the first tab, as it would otherwise fall outside the array.
        var wind = winds[Math.Max(0, tabs.currentIndex)];
        var fighters = Fighters.CharacterSelectList.All(withMissing: false);
        list.Show(fighters.Where(fighter => wind < 0 || fighter.Row.character_attribute_id % 10 == wind), Texts.Com.NobodyFits);
    }

    /// <summary>Only fighters who haven't awakened yet. With more wishes than one the button opens a dialog.</summary>
    private void Filter()
    {
        // The flag, the number on the sign and the predicate change together here, so the sign
        // tells what the list accepts.
        isFiltered = !isFiltered;
        filterSign.SetNumber(isFiltered ? 1 : 0);
        list.Model.Accept(isFiltered ? static fighter => fighter.AwakeningRank == 0 : null);
    }

    private void Fill(Fighter fighter, RowCell row) =>
        row.Show(Words.Of(World, Kind.CHARACTER_NAME, fighter.Id)).Picture(icon => icon.ShowFace(fighter.Id)).Count($"{fighter.Level}");
}

/// <summary>Details of one entry.</summary>
public sealed class ExampleDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Stays null when the dialog is opened without Setting.
    /// </summary>
    private Fighter? fighter;

    public required Text words { get; init; }

    public void Setting(Fighter fighter) => this.fighter = fighter;

    [Screen("ExampleDialog", "DialogSample", "DialogOK", "CharaInfoTest")]
    private static SceneObject View(UiKit ui)
    {
        ExampleDialog dialog = null!;
        var words = ui.Paragraph("", BoxDialogs.Inner);
        var close = ui.CancelButton(Texts.Com.Close);
        var more = ui.Button(Texts.Com.Details, width: 400, height: 112);
        // The scene is opened from the callback handed to Close, not beside it. The fighter is
        // read at the press, since none is known while View runs.
        more.onClick += () => dialog.Close(() => dialog.Root.OpenDetailedScene(dialog.fighter!.Id));
        return ui.Box(
            Texts.Com.Details,
            frame => dialog = new ExampleDialog(frame) { words = words, buttons = [close] },
            words,
            ui.Answers(close, more)
        );
    }

    protected override void Show()
    {
        // Tests open every screen without setting it up.
        if (fighter == null)
            return;
        Title = Words.Of(World, Kind.CHARACTER_NAME, fighter.Id);
        words.Content = $"{Words.Of(World, Texts.Com.SortLevel)} {fighter.Level}";
    }
}
