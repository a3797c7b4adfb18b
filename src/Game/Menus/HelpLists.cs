namespace Vortan.Game.Menus;

/// <summary>A page with a long list of titles, each of which leads on.</summary>
public abstract class HelpList : PiledPage
{
    private const float Width = 1080,
        Top = 184;

    public required IconScrollList IconList { get; init; }

    protected abstract Kind Titles { get; }
    protected abstract int Count { get; }
    protected abstract int TitleAt(int index);
    protected abstract void ItemSelectEvent(int index);

    protected static SceneObject Build(UiKit ui, Func<AnimationContller, ButtonExpansion, IconScrollList, HelpList> create)
    {
        HelpList help = null!;
        var (view, list) = ui.List(
            Width,
            1920 - Top,
            () =>
            {
                var cell = ui.ListCell(
                    1024,
                    140,
                    (i, cell) => cell.Show(Words.Of(ui.World, help.Titles, help.TitleAt(i)), ""),
                    hasPicture: false
                );
                cell.SetOnButtonPressEvent(i => help.ItemSelectEvent(i));
                return cell;
            }
        );
        return ui.Page(6015, (animation, back) => help = create(animation, back, list), UiKit.TopLeft(view, 0, Top));
    }

    public override void BeforeLoad(Action loadEvent)
    {
        IconList.Fill(Count);
        base.BeforeLoad(loadEvent);
    }
}

/// <summary>The subjects on which there is help.</summary>
public sealed class HelpListFirst : HelpList
{
    private static List<help_list_master.Data> Rows => DataBaseRoot.Original.help_list_master.data;

    protected override Kind Titles => Kind.HELP_TYPE_NAME;
    protected override int Count => Rows.Count;

    [Screen("HelpListFirst", WithoutHeader = true)]
    private static SceneObject View(UiKit ui) =>
        Build(
            ui,
            static (animation, back, list) =>
                new HelpListFirst
                {
                    animationContller = animation,
                    backButton = back,
                    IconList = list,
                }
        );

    protected override int TitleAt(int index) => Rows[index].help_type_name;

    protected override void ItemSelectEvent(int index) => Root.Open<HelpListSecond>(page => page.Setting(Rows[index].help_type_id));
}

/// <summary>The questions of one subject. Each opens a page with the answer.</summary>
public sealed class HelpListSecond : HelpList
{
    private List<help_content_master.Data> mHelpContentDataList = [];

    protected override Kind Titles => Kind.HELP_NAME;
    protected override int Count => mHelpContentDataList.Count;

    [Screen("HelpListSecond", WithoutHeader = true)]
    private static SceneObject View(UiKit ui) =>
        Build(
            ui,
            static (animation, back, list) =>
                new HelpListSecond
                {
                    animationContller = animation,
                    backButton = back,
                    IconList = list,
                }
        );

    public void Setting(int helpTypeId) =>
        mHelpContentDataList = DataBaseRoot.Original.help_content_master.data.FindAll(row => row.help_type_id == helpTypeId);

    protected override int TitleAt(int index) => mHelpContentDataList[index].help_name;

    protected override void ItemSelectEvent(int index)
    {
        var row = mHelpContentDataList[index];
        Root.Open<WebViewPopup>(dialog =>
            dialog.LoadHTML(Words.Of(World, Kind.HELP_DETAIL, row.help_detail), Words.Of(World, Kind.HELP_NAME, row.help_name))
        );
    }
}
