/*
 * Lists the stages of the story master that have a battle and opens the page of the one pressed.
 * Each change of the search text runs Show again, which filters the whole table anew. TextOf and
 * TitleOf supply both the words of a row and the text that is searched, so a stage can be found by
 * what its row shows.
 */
using Vortan.Game.Stories;
using Vortan.Game.Tandem;

namespace Vortan.Game.Debug;

/// <summary>Every stage of stories and Tandem. A press opens its page, also of a stage that is still closed.</summary>
public sealed class DebugSelect(PageFrame frame) : MenuPage(frame)
{
    /// <summary>A part of the stages' words.</summary>
    public required Engine.UI.InputField search { get; init; }
    /// <summary>
    /// Ids of rows in story_master, which is why the lookup on a press can count on finding one.
    /// </summary>
    public required ThingList<int> stages { get; init; }

    [Screen("DebugSelect")]
    private static SceneObject View(UiKit ui)
    {
        DebugSelect page = null!;
        var search = ui.Field("Number or title", 1024, icon: "search");
        search.Changed += _ => page.Show();
        // A stage without a text gets the row's present title passed back, which leaves it as it
        // was.
        var stages = ui.Rows<int>(
            (stage, row) => row.Show(TextOf(stage) ?? row.title.Content, page.TitleOf(stage)),
            stage => page.Root.OpenStage(Master.story_master.GetData(stage)!),
            height: 120
        );
        var close = ui.Button("Close", ButtonLook.Light, 500, 104);
        close.onClick += () => page.GoBack();
        return ui.Page(
            PageKind.Over,
            "Stages",
            frame => page = new DebugSelect(frame) { search = search, stages = stages },
            search,
            stages,
            close
        );
    }

    protected override void Show()
    {
        // Matches any part of the words, ignoring case: "12" finds stage 112 as well. An empty
        // search keeps all stages with a battle.
        if (DataBaseRoot.IsExist)
            stages.Show(
                Master
                    .story_master.data.Where(static stage => stage.battle_type != 0)
                    .Select(static stage => stage.story_master_id)
                    .Where(stage => $"{TextOf(stage)} {TitleOf(stage)}".Contains(search.Text, StringComparison.OrdinalIgnoreCase))
            );
    }

    /// <summary>Null for an unknown story.</summary>
    private static string? TextOf(int stage)
    {
        // The order matters: negative ids are answered before any lookup, and a Tandem level is
        // tried before a story number. Null remains for an id that neither knows.
        var stories = StoryFunction.Mine;
        return stage < 0 ? "None"
            : DopUserData.Rounds.LevelOf(stage) != null ? $"DopLevel ID=[{stage}])"
            : stories.GetNumber(stage) is { } number
                ? $"[{stage}] {stories.GetEpisodeNumberName(number)} {stories.GetEpisodeTitleName(number)} ({stories.GetDifficultyName(number.difficulty)})"
            : null;
    }

    /// <summary>What Tandem's stages are called, whose text has only a number.</summary>
    private string TitleOf(int stage) => DopUserData.Rounds.LevelOf(stage) is { } level ? DopUserData.TitleOf(World, level) : "";
}
