/*
 * Lets the player watch the main story's scenes again, on one page with two views: the list of
 * parts, and the episodes of the part in selectPartId. Load fetches the bookmark and the story
 * progress that Show then draws from, and Change swaps the views without leaving the page. A
 * chosen episode goes to Play, and when its scenes end, GoOn asks EndOf what follows and either
 * plays that, too, or opens an archive or story list. StoryArchiveBookMark keeps one place on the
 * server, which the lists mark and GoOn can move.
 */
using System.Globalization;
using Vortan.Api;
using Vortan.Game.Scenario;
using Vortan.Net;
using Number = Vortan.Rules.Stories.StoryFunction.Number;

namespace Vortan.Game.Stories;

/// <summary>The main story's scenes, to be watched again as far as the player has come.</summary>
public sealed class ArchiveList(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// AllParts must stay below Prologue and the real parts above it: Show and the scroll target
    /// tell the three cases apart by comparing with Prologue.
    /// </summary>
    private const int AllParts = -1,
        Prologue = 0,
        PrologueCover = 999,
        Ascending = 0,
        Descending = 1;

    /// <summary>The scenes of the first tutorial battle.</summary>
    private static readonly int[] prologueScenes = [101, 102, 103];

    private enum PlayEnd
    {
        NextEpisode,
        NextPart,
        /// <summary>
        /// More of the story exists, but the player has not cleared it, so the same episode stays
        /// the place to return to.
        /// </summary>
        Locked,
        Completed,
    }

    /// <summary>An episode of the archive and its scenes in the order of the story.</summary>
    private sealed record Episode(Number Number, string Name, string Title, int[] Scenes);

    private readonly StoryArchiveBookMark bookMark = new();
    private StoryFunction stories = null!;
    /// <summary>
    /// selectPartId decides which view shows. shownPart remembers the part opened last, so that the
    /// list of parts can scroll back to it.
    /// </summary>
    private int selectPartId = AllParts,
        shownPart = AllParts;
    private Number? wanted;
    /// <summary>
    /// Tells the clouds in FadeoutStart whether the page is left backwards or for another page.
    /// </summary>
    private bool isGoingBack;

    public required PartHeader header { get; init; }
    public required ThingList<StoryListPart> storyPartScrollList { get; init; }
    /// <summary>
    /// The element type is object because Episode is private and can't appear in a public property.
    /// The callbacks in View cast it back.
    /// </summary>
    public required ThingList<object> storyEpisodeScrollList { get; init; }
    public required ToggleGroup sortToggle { get; init; }
    public required UIStoryArchiveCirrowisp cirrowisp { get; init; }

    /// <summary>
    /// Any saved value other than Ascending counts as newest first.
    /// </summary>
    private static bool IsNewestFirst => Saved.storyArchiveSaveData.SortingType != Ascending;

    [Screen("ArchiveList")]
    private static SceneObject View(UiKit ui)
    {
        // Assigned only when ui.Page runs the factory below. The callbacks of both lists capture
        // the variable, not its value, so they work as long as none is called before that.
        ArchiveList screen = null!;
        var header = PartHeader.Build(ui);
        var parts = ui.Things<StoryListPart>(
            () => StoryPartCell.Build(ui, i => screen.storyPartScrollList[i]),
            part => screen.Run(screen.Choose(part))
        );
        var episodes = ui.Rows<object>(
            (thing, row) => screen.Fill((Episode)thing, row),
            thing => screen.Run(screen.Choose((Episode)thing)),
            height: 130
        );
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
        // The clouds become a sibling of the back button instead of a row of the page, so they can
        // lie behind the other things there.
        clouds.Owner.SetParent(screen.backButton.Owner.Parent!);
        // They sail behind the words.
        clouds.Owner.SiblingIndex = 0;
        return page;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The choice is saved before Show, which reads the order from the save data. Forgetting
        // the wanted episode keeps the newly sorted list from scrolling to it.
        sortToggle.buttonEvent += isOn =>
        {
            Saved.storyArchiveSaveData.SetSorting(isOn ? Descending : Ascending);
            wanted = null;
            Show();
        };
    }

    /// <summary>Opens the episodes of a part, 0 for the prologue.</summary>
    /// <param name="wanted">The episode to show first.</param>
    public void Setting(int partId, Number? wanted = null) => (selectPartId, this.wanted) = (partId, wanted);

    protected override IEnumerator Load()
    {
        cirrowisp.SetVisible(false);
        yield return bookMark.Load();
        yield return Root.DownloadStoryInfoList(StoryType.Main);
    }

    protected override void Show()
    {
        // Taken anew each time, as the other methods judge by this field what is cleared. It is
        // null until the first Show.
        stories = StoryFunction.Mine;
        storyPartScrollList.Owner.Active = selectPartId == AllParts;
        storyEpisodeScrollList.Owner.Active = selectPartId != AllParts;
        Count = bookMark.Place is [var part, var chapter, var episode] ? Words.Of(World, Texts.Str.BookmarkAt, part, chapter, episode) : "";
        header.Owner.Active = selectPartId != AllParts;
        // One comparison hides the toggle in two cases: the list of parts (-1) and the prologue
        // (0), which has a single episode and nothing to sort.
        sortToggle.Owner.Active = selectPartId > Prologue;
        sortToggle.SetupChange(IsNewestFirst);
        Arrange();
        if (selectPartId == AllParts)
        {
            storyPartScrollList.Show(Parts());
            var all = storyPartScrollList.Model.Shown;
            // Scrolls to the part opened last, or else the newest unlocked one, or else the last
            // row. With parts 3, 2, 1 and the prologue, and part 3 locked, a first visit lands on
            // part 2.
            if (
                (
                    all.FirstOrDefault(part => part.number.partId == shownPart)
                    ?? all.FirstOrDefault(static part => part is { isLock: false, number.partId: > Prologue })
                    ?? all.LastOrDefault()
                ) is
                { } open
            )
                storyPartScrollList.ScrollTo(open);
            return;
        }
        shownPart = selectPartId;
        if (Parts().FirstOrDefault(part => part.number.partId == selectPartId) is { } chosen)
            header.Setting(chosen.titleName, chosen.creativeId);
        var episodes = EpisodesOf(selectPartId);
        // EpisodesOf returns a new list in story order on each call, so it can be reversed in
        // place.
        if (IsNewestFirst)
            episodes.Reverse();
        storyEpisodeScrollList.Show(episodes, Words.Of(World, Texts.Str.NothingOpenYet));
        // A wanted episode that is not in the list, for example because it isn't cleared, leaves
        // the list where it is.
        if (episodes.Find(episode => wanted is { } number && Number.Equal(episode.Number, number)) is { } first)
            storyEpisodeScrollList.ScrollTo(first);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        isGoingBack = false;
        if (selectPartId == AllParts)
            cirrowisp.FadeIn();
    }

    /// <summary>
    /// From the episodes, the way back leads to the list of parts inside this page. Null means that
    /// there is no earlier view here.
    /// </summary>
    protected override Action? ViewBefore => selectPartId == AllParts ? null : () => Run(Change(AllParts, isBack: true));

    protected override void GoBack()
    {
        // Set before the base call, so that a fade-out started by it already finds the right
        // direction.
        isGoingBack = selectPartId == AllParts;
        base.GoBack();
    }

    public override void FadeoutStart()
    {
        base.FadeoutStart();
        if (selectPartId == AllParts)
            cirrowisp.FadeOut(isGoingBack);
    }

    /// <summary>
    /// Moves between the two views. The clouds belong to the list of parts alone, so they leave
    /// before the episodes come and return only after the list is back.
    /// </summary>
    private IEnumerator Change(int part, bool isBack)
    {
        if (part != AllParts)
            cirrowisp.FadeOut(isBack);
        yield return ListChange.Play(
            this,
            () => Contents,
            () =>
            {
                (selectPartId, wanted) = (part, null);
                Show();
            },
            isBack
        );
        if (part == AllParts)
            cirrowisp.FadeIn();
    }

    /// <summary>Newest first, and the prologue at the end.</summary>
    private IEnumerable<StoryListPart> Parts()
    {
        var rows = new StoryListPartDataHelper(stories);
        // Numbers also holds episodes not cleared yet, so locked parts get a row, too. A part
        // unlocks with its first cleared episode, whichever that is, while the condition shown
        // names the first number of the group.
        foreach (var part in Numbers().GroupBy(static number => number.partId).OrderByDescending(static part => part.Key))
        {
            var first = part.First();
            yield return rows.CreateMainPartData(first) with
            {
                isLock = !part.Any(number => stories.IsCleared(stories.GetStoryMasterId(number))),
                playableCondition = Words.Of(
                    World,
                    Texts.Str.PartIsLocked,
                    stories.GetPartNumberName(first),
                    first.partId,
                    first.chapterId,
                    first.episodeId
                ),
                note = NoteOf(part.Key),
            };
        }
        yield return new StoryListPart
        {
            number = Number.CreateMain(Prologue, 0, 0, DifficultyType.NORMAL),
            titleName = Words.Of(World, Texts.Str.Prologue),
            creativeId = PrologueCover,
            note = NoteOf(Prologue),
        };

        // Without a bookmark, the comparison of null with a part is false and the note stays
        // empty.
        string NoteOf(int part) => bookMark.Place?[0] == part ? Words.Of(World, Texts.Str.Bookmark) : "";
    }

    /// <summary>
    /// Both checks are off, so callers that want only cleared episodes must filter for themselves.
    /// </summary>
    private List<Number> Numbers() =>
        stories.GetMainNumbers(Player.Story.GetStoryInfoList(StoryType.Main), isCheckUnlock: false, isCheckClear: false);

    /// <summary>The episodes of a part, each once, at its lowest difficulty.</summary>
    /// <param name="isAll">Also those that the player has not cleared.</param>
    private List<Episode> EpisodesOf(int part, bool isAll = false)
    {
        // The prologue's only episode is made up here with chapter and episode 0, and its scenes
        // come from the fixed list instead of the tables.
        if (part == Prologue)
            return
            [
                new Episode(
                    Number.CreateMain(Prologue, 0, 0, DifficultyType.NORMAL),
                    Words.Of(World, Texts.Str.PrologueTitle),
                    "",
                    prologueScenes
                ),
            ];
        // Sorting by difficulty has to come before DistinctBy, which keeps the first of equals.
        // Since uncleared numbers are dropped earlier, an episode cleared only at a higher
        // difficulty still appears, at that one. The last two sorts restore the order of the
        // story.
        return
        [
            .. Numbers()
                .Where(number => number.partId == part && (isAll || IsCleared(number)))
                .OrderBy(static number => number.difficulty)
                .Select(number => new Episode(
                    number,
                    stories.GetEpisodeNumberName(number),
                    stories.GetEpisodeTitleName(number),
                    ScenesOf(stories.NumberToMasterData(number)!)
                ))
                .DistinctBy(static episode => (episode.Number.chapterId, episode.Number.episodeId))
                .OrderBy(static episode => episode.Number.chapterId)
                .ThenBy(static episode => episode.Number.episodeId),
        ];
    }

    private bool IsCleared(Number number) => stories.IsCleared(stories.GetStoryMasterId(number));

    private static int[] ScenesOf(story_master.Data stage)
    {
        var during = Master
            .story_battle_demo.Rows(static row => row.story_master_id, stage.story_master_id)
            .OrderBy(static row => row.demo_number);
        // The order of this list is the order of playing: before the battle, at its start, during
        // it by demo_number, at its end, and after it. Ids of 0 or less mean no scene, so 10, 0,
        // 12, 13, 0, 15 becomes 10, 12, 13, 15.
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
        yield return Change(part.number.partId, isBack: false);
    }

    private void Fill(Episode episode, RowCell row)
    {
        row.Show($"{episode.Name}  {episode.Title}", Words.Of(World, Texts.Str.SceneCount, episode.Scenes.Length));
        if (bookMark.IsBookMark(episode.Number))
            row.Tag(Words.Of(World, Texts.Str.Bookmark));
    }

    /// <summary>
    /// An episode may have no scenes at all. It is still listed, and a touch then only brings a
    /// notice.
    /// </summary>
    private IEnumerator Choose(Episode episode)
    {
        if (episode.Scenes.Length > 0)
            Play(episode);
        else
            yield return Root.Notice(PlaceOf(Texts.Str.NoScenes, episode));
    }

    /// <summary>Where the way back leads. The page forgets it when a second scene follows the first.</summary>
    private BackSceneInfo? opener;

    private void Play(Episode episode)
    {
        // Keeps the earlier value when backSceneInfo is null, as when GoOn calls this again for
        // the next episode. GoOn hands it to the archive list that it opens in the end.
        opener = backSceneInfo ?? opener;
        // This page may be gone when the scenes end. The root stays.
        var root = Root;
        root.Open<MainDemoPlay>(player => player.Setting(episode.Scenes, () => root.Run(GoOn(root, episode)), isArchiveMode: true));
    }

    /// <summary>Offers what comes next. A player who stops can leave a bookmark there.</summary>
    private IEnumerator GoOn(SceneRoot root, Episode told)
    {
        var (end, next) = EndOf(told);
        // The dialog's buttons only set these flags, and the steps after it act on them. If none
        // is set, the archive opens again without a question about the bookmark.
        var (goesOn, wantsMark, toStory) = (false, false, false);
        yield return root.Over<CommonDialog>(dialog =>
        {
            var message = MessageOf(end, told, next);
            switch (end)
            {
                case PlayEnd.NextEpisode or PlayEnd.NextPart:
                    dialog.SetupYesNo(message, () => goesOn = true, () => wantsMark = true);
                    break;
                // Both buttons lead to the question about the bookmark. The right one also goes on
                // to the story list instead of the archive.
                case PlayEnd.Locked:
                    dialog.Setting("", message);
                    dialog.Left.Setup(Words.Of(root.World, Texts.Com.Close), () => wantsMark = true);
                    dialog.Right.Setup(Words.Of(root.World, Texts.Str.StoryListName), () => wantsMark = toStory = true);
                    break;
                default:
                    dialog.SetupNotice(message, () => wantsMark = true);
                    break;
            }
        });
        if (goesOn)
        {
            // The end of that episode starts GoOn again, so the player can watch on from episode
            // to episode.
            Play(next);
            yield break;
        }
        if (wantsMark)
        {
            var mark = root.Confirm(Texts.Str.LeaveBookmark);
            yield return mark;
            // For a next episode or part, the mark is put on what was offered; in the other cases
            // next is the episode just watched.
            if (mark.IsYes)
                yield return bookMark.Set(next.Number);
        }
        if (!toStory)
            root.Open<ArchiveList>(list =>
            {
                list.Setting(next.Number.partId, next.Number);
                list.backSceneInfo = opener;
            });
        else if (next.Number.partId == Prologue)
            root.Open<StoryList>(static list => list.SettingMainStoryLatest());
        else
            root.Open<StoryList>(list => list.SettingAfter(next.Number, isFirst: false));
    }

    /// <summary>How the story goes on after an episode, and with which one. Where nothing can follow yet, it is the same episode.</summary>
    private (PlayEnd End, Episode Next) EndOf(Episode told)
    {
        var (place, hasNextPart) = (told.Number, Parts().FirstOrDefault(part => part.number.partId == told.Number.partId + 1));
        // Only cleared episodes after this one in the same part, and those without scenes are
        // passed over. If this one is the last cleared, nothing is left here and the search goes
        // on below.
        var later = EpisodesOf(place.partId).SkipWhile(episode => !Number.Equal(episode.Number, place)).Skip(1);
        if (later.FirstOrDefault(static episode => episode.Scenes.Length > 0) is { } next)
            return (PlayEnd.NextEpisode, next);
        // Uncleared episodes are included, to find where the next part really begins. Say part 1
        // is told to its end: if part 2 begins with an uncleared episode, the answer is Locked
        // with the episode of part 1, even when a later one of part 2 is cleared.
        if (hasNextPart != null && EpisodesOf(place.partId + 1, isAll: true).Find(static episode => episode.Scenes.Length > 0) is { } first)
            return !hasNextPart.isLock && IsCleared(first.Number) ? (PlayEnd.NextPart, first) : (PlayEnd.Locked, told);
        var stage = stories.GetStoryMasterId(place);
        // With no next part to watch, a stage of the same difficulty that names this one as its
        // unlock parameter still proves that the story goes on. Without one, all is read.
        var isFollowed = Master.story_master.data.Exists(row =>
            row.story_unlock_param1 == stage && row.difficulty_type == (int)place.difficulty
        );
        return (isFollowed ? PlayEnd.Locked : PlayEnd.Completed, told);
    }

    private string MessageOf(PlayEnd end, Episode told, Episode next)
    {
        // The page may be closed by now, so the words come from the current world, not from the
        // page's own.
        var world = World.Current;
        var (isPrologue, prologue) = (told.Number.partId == Prologue, Words.Of(world, Texts.Str.Prologue));
        string PartOf(Episode episode) => Words.Of(world, Texts.Str.PartN, episode.Number.partId);
        var place = isPrologue ? Words.Of(world, Texts.Str.PrologueTold, prologue) : PlaceOf(Texts.Str.StoryPlace, told);
        var more = end switch
        {
            PlayEnd.NextEpisode => Words.Of(world, Texts.Str.NextEpisode),
            PlayEnd.NextPart when isPrologue => Words.Of(
                world,
                Texts.Str.PrologueToPart,
                prologue,
                PartOf(next),
                stories.GetPartTitleName(next.Number)
            ),
            PlayEnd.NextPart => Words.Of(
                world,
                Texts.Str.NextPart,
                PartOf(told),
                stories.GetPartTitleName(told.Number),
                PartOf(next),
                stories.GetPartTitleName(next.Number)
            ),
            PlayEnd.Locked => Words.Of(world, Texts.Str.ToStoryList),
            _ => Words.Of(world, Texts.Str.AllRead),
        };
        return $"{place}\n\n{more}";
    }

    private static string PlaceOf(TextId words, Episode episode) =>
        Words.Of(World.Current, words, episode.Number.partId, episode.Number.chapterId, episode.Number.episodeId, episode.Title);
}

/// <summary>Where the player stopped watching. The server keeps it, so that it survives a change of device.</summary>
public sealed class StoryArchiveBookMark
{
    private const string KVS_KEY_NAME = "story_archive_last_id";

    /// <summary>Part, chapter and episode; nothing without a bookmark.</summary>
    public int[]? Place { get; private set; }

    /// <summary>
    /// The difficulty is not compared, so a bookmark fits an episode at whichever difficulty it is
    /// listed.
    /// </summary>
    public bool IsBookMark(Number number) =>
        Place is [var part, var chapter, var episode]
        && part == number.partId
        && chapter == number.chapterId
        && episode == number.episodeId;

    public ICommand Load() =>
        Server.GetValue(
            new GetValueRequest(0, [new String30(KVS_KEY_NAME)]),
            answer =>
            {
                // Stored as part, episode and chapter.
                var stored = answer.EntryList is [var entry] ? entry.Value.ToString().Split('_') : [];
                // What isn't a number becomes -1, which the pattern below refuses together with
                // any other negative value. A damaged entry thus counts as no bookmark.
                int[] ids =
                [
                    .. stored.Select(static id =>
                        int.TryParse(id, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : -1
                    ),
                ];
                // "1_5_3" is read as part 1, episode 5, chapter 3. If the table has that episode
                // in part 2, Place becomes 2, 3, 5. Without a row in the table, the stored part
                // stays. Zeros must pass, as the prologue is stored as 0_0_0.
                Place = ids is [>= 0 and var part, >= 0 and var episode, >= 0 and var chapter]
                    ? [PartOf(chapter, episode) ?? part, chapter, episode]
                    : null;
            }
        );

    /// <summary>Old bookmarks name part 1 for all chapters, as it had them all.</summary>
    private static int? PartOf(int chapter, int episode) =>
        Master.story_main.data.Find(row => row.story_chapter_id == chapter && row.story_episode_id == episode)?.story_part_id;

    public ICommand Set(Number number)
    {
        // Place changes at once, before the server has answered.
        Place = [number.partId, number.chapterId, number.episodeId];
        return Server.SetValue(
            new SetValueRequest(
                0,
                KVS_KEY_NAME,
                string.Create(CultureInfo.InvariantCulture, $"{number.partId}_{number.episodeId}_{number.chapterId}")
            )
        );
    }
}
