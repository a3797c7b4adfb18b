/*
 * Shows help in three steps: a list of subjects, the questions of the touched subject, and the
 * answer as a web page in a popup. Both lists are read from the master tables each time their
 * page's Show runs. The subject's help_type_id links the steps: HelpListFirst passes it through
 * Setting while opening HelpListSecond, which filters the questions by it.
 */
using Subject = Vortan.Rules.Master.help_list_master.Data;
using Topic = Vortan.Rules.Master.help_content_master.Data;

namespace Vortan.Game.Menus;

/// <summary>The subjects on which there is help.</summary>
public sealed class HelpListFirst(PageFrame frame) : OverPage(frame)
{
    public required ThingList<Subject> subjects { get; init; }

    [Screen("HelpListFirst")]
    private static SceneObject View(UiKit ui)
    {
        HelpListFirst page = null!;
        var list = ui.Rows<Subject>(
            static (subject, row) => row.Show(Words.Of(row.World, Kind.HELP_TYPE_NAME, subject.help_type_name)),
            subject => page.Root.Open<HelpListSecond>(topics => topics.Setting(subject.help_type_id)),
            height: 140
        );
        return ui.Page(PageKind.Over, Texts.Com.Help, frame => page = new HelpListFirst(frame) { subjects = list }, list);
    }

    protected override void Show() => subjects.Show(Master.help_list_master.data);
}

/// <summary>The questions of one subject. Each opens its answer.</summary>
public sealed class HelpListSecond(PageFrame frame) : OverPage(frame)
{
    private int helpTypeId;

    public required ThingList<Topic> topics { get; init; }

    [Screen("HelpListSecond")]
    private static SceneObject View(UiKit ui)
    {
        HelpListSecond page = null!;
        var list = ui.Rows<Topic>(
            static (topic, row) => row.Show(Words.Of(row.World, Kind.HELP_NAME, topic.help_name)),
            topic => page.Answer(topic),
            height: 140
        );
        return ui.Page(PageKind.Over, Texts.Com.Help, frame => page = new HelpListSecond(frame) { topics = list }, list);
    }

    /// <summary>
    /// Only stores the id; the title and the questions follow in Show, so this has to be called
    /// before it.
    /// </summary>
    public void Setting(int helpTypeId) => this.helpTypeId = helpTypeId;

    protected override void Show()
    {
        // When no subject has this id, the title stays as the page was built with, and the
        // questions are still filtered by the id.
        if (Master.help_list_master.data.Find(subject => subject.help_type_id == helpTypeId) is { } subject)
            Title = Words.Of(World, Kind.HELP_TYPE_NAME, subject.help_type_name);
        topics.Show(Master.help_content_master.data.Where(topic => topic.help_type_id == helpTypeId));
    }

    /// <summary>
    /// The answer texts hold {root} where the address belongs, and it is filled in just before the
    /// page is loaded.
    /// </summary>
    private void Answer(Topic topic) =>
        Root.Open<WebViewPopup>(dialog =>
            dialog.LoadHTML(
                Words
                    .Of(World, Kind.HELP_DETAIL, topic.help_detail)
                    .Replace("{root}", InformationFunction.Address, StringComparison.Ordinal),
                Words.Of(World, Kind.HELP_NAME, topic.help_name)
            )
        );
}
