using System.Globalization;
using Vortan.Api;
using Vortan.Data.Save;
using Vortan.Game.Scenario;
using Vortan.Game.Tutorial;
using Vortan.Net;
using Number = Vortan.Rules.Stories.StoryFunction.Number;

namespace Vortan.Game.Stories;

/// <summary>The main story's scenes, to be watched again as far as the player has come.</summary>
public sealed class ArchiveList(PageFrame frame) : MenuPage(frame)
{
    private const int AllParts = -1,
        Prologue = 0,
        PrologueCover = 999,
        Ascending = 0,
        Descending = 1;

    /// <summary>An episode of the archive and its scenes in the order of the story.</summary>
    private sealed record Episode(Number Number, string Name, string Title, int[] Scenes);

    private readonly StoryArchiveBookMark bookMark = new();
    private StoryFunction stories = null!;
    private int selectPartId = AllParts;

    public required PartHeader header { get; init; }
    public required ThingList<StoryListPart> storyPartScrollList { get; init; }
    public required ThingList<object> storyEpisodeScrollList { get; init; }
    public required ToggleGroup sortToggle { get; init; }
    public required UIStoryArchiveCirrowisp cirrowisp { get; init; }

    private static LocalSaveData.StoryArchiveData Memory => UserDataRoot.Instance.localSaveData.storyArchiveSaveData;
    private static bool IsNewestFirst => Memory.SortingType != Ascending;

    [Screen("ArchiveList")]
    private static SceneObject View(UiKit ui)
    {
        ArchiveList screen = null!;
        var header = PartHeader.Build(ui);
        var parts = ui.Things<StoryListPart>(
            () => StoryPartCell.Build(ui, i => screen.storyPartScrollList[i]),
            part => screen.Run(screen.Choose(part))
        );
        var episodes = ui.Rows<object>((thing, row) => screen.Fill((Episode)thing, row), thing => screen.Play((Episode)thing), height: 130);
        var order = ui.Toggle(1024, 80, Texts.Str.OldestFirst, Texts.Str.NewestFirst, isOn: true);
        var clouds = UIStoryArchiveCirrowisp.Build(ui);
        var page = ui.Page(
            Texts.Str.Archive,
            frame =>
                screen = new ArchiveList(frame)
                {
                    header = header,
                    storyPartScrollList = parts,
                    storyEpisodeScrollList = episodes,
                    sortToggle = order,
                    cirrowisp = clouds,
                },
            header,
            order,
            parts,
            episodes
        );
        clouds.Owner.SetParent(screen.backButton.Owner.Parent!, keepWorld: false);
        return page;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        sortToggle.buttonEvent += isOn =>
        {
            Memory.SetSorting(isOn ? Descending : Ascending);
            Show();
        };
    }

    /// <summary>Opens the episodes of a part, 0 for the prologue.</summary>
    public void Setting(int partId) => selectPartId = partId;

    protected override IEnumerator Load()
    {
        cirrowisp.SetVisible(false);
        yield return bookMark.Load();
        yield return Root.DownloadStoryInfoList(StoryType.Main);
    }

    protected override void Show()
    {
        stories = StoryFunction.Mine;
        storyPartScrollList.Owner.Active = selectPartId == AllParts;
        storyEpisodeScrollList.Owner.Active = selectPartId != AllParts;
        Count = bookMark.Place is [var part, var chapter, var episode] ? Words.Of(World, Texts.Str.BookmarkAt, part, chapter, episode) : "";
        header.Owner.Active = selectPartId != AllParts;
        sortToggle.Owner.Active = selectPartId > Prologue;
        sortToggle.SetupChange(IsNewestFirst);
        Arrange();
        if (selectPartId == AllParts)
        {
            storyPartScrollList.Show(Parts());
            return;
        }
        if (Parts().FirstOrDefault(part => part.number.partId == selectPartId) is { } chosen)
            header.Setting(chosen.titleName, chosen.creativeId);
        var episodes = EpisodesOf(selectPartId);
        if (IsNewestFirst)
            episodes.Reverse();
        storyEpisodeScrollList.Show(episodes, Words.Of(World, Texts.Str.NothingOpenYet));
        if (episodes.Find(episode => bookMark.IsBookMark(episode.Number)) is { } marked)
            storyEpisodeScrollList.ScrollTo(marked);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (selectPartId == AllParts)
            cirrowisp.FadeIn();
    }

    public override void Dispose()
    {
        selectPartId = AllParts;
        base.Dispose();
    }

    protected override void GoBack()
    {
        if (selectPartId == AllParts)
        {
            cirrowisp.FadeOut(isBack: true);
            base.GoBack();
            return;
        }
        selectPartId = AllParts;
        Show();
        cirrowisp.FadeIn();
    }

    /// <summary>Newest first, and the prologue at the end.</summary>
    private IEnumerable<StoryListPart> Parts()
    {
        foreach (var part in Numbers().GroupBy(static number => number.partId).OrderByDescending(static part => part.Key))
        {
            var first = part.First();
            yield return new StoryListPart
            {
                number = first,
                titleName = $"{stories.GetPartNumberName(first)}　{stories.GetPartTitleName(first)}",
                creativeId = stories.GetCreativeId(first),
                isLock = !part.Any(number => stories.IsCleared(stories.GetStoryMasterId(number))),
                playableCondition = Words.Of(World, Texts.Com.ClearStageBefore),
                note = bookMark.Place?[0] == part.Key ? Words.Of(World, Texts.Str.Bookmark) : "",
            };
        }
        yield return new StoryListPart
        {
            number = Number.CreateMain(Prologue, 0, 0, DifficultyType.NORMAL),
            titleName = Words.Of(World, Texts.Str.Prologue),
            creativeId = PrologueCover,
        };
    }

    private List<Number> Numbers() =>
        stories.GetMainNumbers(
            UserDataRoot.Instance.UserData.Story.GetStoryInfoList(StoryType.Main),
            isCheckUnlock: false,
            isCheckClear: false
        );

    /// <summary>The cleared episodes that have scenes, each once.</summary>
    private List<Episode> EpisodesOf(int part)
    {
        if (part == Prologue)
            return
            [
                new Episode(
                    Number.CreateMain(Prologue, 0, 0, DifficultyType.NORMAL),
                    Words.Of(World, Texts.Str.PrologueTitle),
                    "",
                    [FirstTutorial.PrologueScene]
                ),
            ];
        return
        [
            .. Numbers()
                .Where(number => number.partId == part && stories.IsCleared(stories.GetStoryMasterId(number)))
                .OrderBy(static number => number.difficulty)
                .Select(number => new Episode(
                    number,
                    stories.GetEpisodeNumberName(number),
                    stories.GetEpisodeTitleName(number),
                    ScenesOf(stories.NumberToMasterData(number)!)
                ))
                .Where(static episode => episode.Scenes.Length > 0)
                .DistinctBy(static episode => (episode.Number.chapterId, episode.Number.episodeId))
                .OrderBy(static episode => episode.Number.chapterId)
                .ThenBy(static episode => episode.Number.episodeId),
        ];
    }

    private static int[] ScenesOf(story_master.Data stage)
    {
        var during = DataBaseRoot
            .Original.story_battle_demo.Rows(static row => row.story_master_id, stage.story_master_id)
            .OrderBy(static row => row.demo_number);
        int[] all =
        [
            stage.before_story_demo_id,
            stage.story_battle_start_demo_id,
            .. during.Select(static row => row.story_battle_demo_id),
            stage.story_battle_end_demo_id,
            stage.after_story_demo_id,
        ];
        return [.. all.Where(static scene => scene > 0)];
    }

    private IEnumerator Choose(StoryListPart part)
    {
        if (part.isLock)
        {
            yield return Root.Notice(part.playableCondition);
            yield break;
        }
        selectPartId = part.number.partId;
        cirrowisp.FadeOut(isBack: false);
        Show();
    }

    private void Fill(Episode episode, RowCell row)
    {
        row.Show($"{episode.Name}  {episode.Title}", Words.Of(World, Texts.Str.SceneCount, episode.Scenes.Length));
        if (bookMark.IsBookMark(episode.Number))
            row.Tag(Words.Of(World, Texts.Str.Bookmark));
    }

    private void Play(Episode episode)
    {
        // The screens of the story come and go meanwhile; the root stays.
        var root = Root;
        root.ChangeInstantScene(
            "MainDemoPlay",
            () => ((MainDemoPlay)root.activeScene!).Setting(episode.Scenes, () => root.Run(GoOn(root, episode)), isArchiveMode: true)
        );
    }

    /// <summary>Offers what comes next. Whoever stops there can leave a bookmark.</summary>
    private IEnumerator GoOn(SceneRoot root, Episode told)
    {
        var world = root.World;
        var (next, isStory) = (NextOf(told), false);
        var place =
            told.Number.partId == Prologue
                ? Words.Of(world, Texts.Str.Prologue)
                : Words.Of(world, Texts.Str.StoryPlace, told.Number.partId, told.Number.chapterId, told.Number.episodeId, told.Title);
        if (next != null)
        {
            var question = root.Confirm($"{place}\n\n{Words.Of(world, Texts.Str.NextEpisode)}");
            yield return question;
            if (question.IsYes)
            {
                Play(next);
                yield break;
            }
        }
        else if (stories.LatestMainStory == null)
            yield return root.Notice($"{place}\n\n{Words.Of(world, Texts.Str.AllRead)}");
        else
        {
            var question = root.Confirm($"{place}\n\n{Words.Of(world, Texts.Str.ToStoryList)}");
            yield return question;
            isStory = question.IsYes;
        }

        var stop = root.Confirm(Words.Of(world, Texts.Str.LeaveBookmark));
        yield return stop;
        if (stop.IsYes)
            yield return bookMark.Set((next ?? told).Number);
        if (isStory)
            root.Open<StoryList>();
        else
            root.Open<ArchiveList>(list => list.Setting((next ?? told).Number.partId));
    }

    private Episode? NextOf(Episode told)
    {
        var part = told.Number.partId;
        var later = EpisodesOf(part).SkipWhile(episode => !Number.Equal(episode.Number, told.Number)).Skip(1).FirstOrDefault();
        return later ?? EpisodesOf(part + 1).FirstOrDefault();
    }
}

/// <summary>Where the player stopped watching. The server keeps it, so that it survives a change of device.</summary>
public sealed class StoryArchiveBookMark
{
    private const string KVS_KEY_NAME = "story_archive_last_id";

    /// <summary>Part, chapter and episode; nothing without a bookmark.</summary>
    public int[]? Place { get; private set; }

    public bool IsBookMark(Number number) =>
        Place is [var part, var chapter, var episode]
        && part == number.partId
        && chapter == number.chapterId
        && episode == number.episodeId;

    public ICommand Load() =>
        ClientRequest.Instance.GetValue(
            new GetValueRequest(0, [new String30(KVS_KEY_NAME)]),
            answer =>
            {
                // Stored as part, episode and chapter.
                var stored = answer.EntryList is [var entry] ? entry.Value.ToString().Split('_') : [];
                int[] ids =
                [
                    .. stored.Select(static id =>
                        int.TryParse(id, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : -1
                    ),
                ];
                Place = ids is [>= 0 and var part, >= 0 and var episode, >= 0 and var chapter] ? [part, chapter, episode] : null;
            },
            static _ => false
        );

    public ICommand Set(Number number)
    {
        Place = [number.partId, number.chapterId, number.episodeId];
        return ClientRequest.Instance.SetValue(
            new SetValueRequest(
                0,
                KVS_KEY_NAME,
                string.Create(CultureInfo.InvariantCulture, $"{number.partId}_{number.episodeId}_{number.chapterId}")
            )
        );
    }
}
