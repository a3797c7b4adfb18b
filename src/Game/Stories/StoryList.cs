using System.Globalization;
using Vortan.Api;
using Vortan.Data.Items;
using Vortan.Data.Save;
using Vortan.Game.Menus;
using Vortan.Game.Scenario;
using Vortan.Game.Tutorial;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;
using Lesson = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Stories;

/// <summary>The episodes of the main story or of the events: what is done, what is next, and what is still locked.</summary>
public sealed class StoryList : SceneBase, IBannerTarget
{
    /// <summary>Title and difficulties of one of the lists.</summary>
    public sealed record Head(SceneObject Root, Action<int> Choose);

    /// <param name="Group">The event to which the episode belongs.</param>
    /// <param name="Mode">Keeps the event closed until the player has earned it.</param>
    private sealed record Entry(StoryInfo Episode, story_master.Data Stage, string Name, string Group = "", Unlock? Mode = null);

    /// <summary>Each kind of events is explained when it has opened.</summary>
    private static readonly (Unlock Mode, Step Step, Lesson Lesson)[] lessons =
    [
        (Unlock.EVENT_STORY_BONUS, Step.EVENT_STORY_BONUS, Lesson.EventStoryBonus), (Unlock.EVENT_STORY_CHALLENGE, Step.EVENT_STORY_CHALLENGE, Lesson.EventStoryChallenge),
        (Unlock.EVENT_STORY_ORIGINAL, Step.EVENT_STORY_ORIGINAL, Lesson.EventStoryOriginal), (Unlock.EVENT_STORY_SPECIAL, Step.EVENT_STORY_SPECIAL, Lesson.EventStorySpecial),
    ];

    private Entry[] entries = [];
    private int difficulty;
    private StoryType storyType;
    private StoryFunction stories = null!;
    private story_master.Data? wanted;
    private EventCategory? category;
    private IWait? report;
    private bool hasChosen;

    /// <summary>The last battle brought something that the player has not seen yet.</summary>
    private static bool HasGained => UserDataRoot.Instance.ItemParameter.GetItemInsAdd(ItemParameter.TAG_STORY_REWARD) != null;

    public required IconScrollList list { get; init; }
    public required Text progress { get; init; }
    public required Head mainHead { get; init; }
    public required Head eventHead { get; init; }

    private static UserData UserData => UserDataRoot.Instance.UserData;
    private static OriginalMasterData Master => DataBaseRoot.Original;

    [Screen("StoryList")]
    private static SceneObject View(UiKit ui)
    {
        StoryList screen = null!;
        var back = ui.IconButton("back", size: 96);
        back.seType = ButtonExpansion.SeType.Back;
        var progress = ui.Label("", Style.Caption, Tint.Mist, 600);
        var mainHead = Top(ui.Of(Texts.Com.MainStory), ui.Of(Texts.Str.Normal), ui.Of(Texts.Str.Hard), ui.Of(Texts.Str.Extreme), ui.Of(Texts.Str.Tempest));
        var eventHead = Top(ui.Of(Texts.GameModeName.Events), ui.Of(Texts.Str.Normal), ui.Of(Texts.Str.Hard));
        var (view, list) = ui.List(1080, 1370, () =>
        {
            var cell = ui.ListCell(1024, 156, (i, cell) => screen.Fill(i, cell));
            cell.SetOnButtonPressEvent(i => screen.Play(i));
            return cell;
        });
        var scenes = ui.Check(Texts.Com.ReplayScenes, StoryScenes.Of(ui.World).IsToldAgain, 52);
        scenes.CheckBoxChanged += isOn => StoryScenes.Of(ui.World).IsToldAgain = isOn;
        var page = ui.Node("page", 1080, 1920, UiKit.TopLeft(scenes, 1052 - scenes.Owner.Rect.Width, 214), UiKit.TopLeft(back, 28, 172), UiKit.TopLeft(mainHead.Root, 0, 0), UiKit.TopLeft(eventHead.Root, 0, 0),
            UiKit.TopLeft(progress, 150, 232), UiKit.TopLeft(view, 0, 388));
        back.onClick += () => screen.Root.ChangeScene("Home");
        return ui.Screen(animation => screen = new StoryList { sceneType = SceneType.Menu, animationContller = animation, list = list, progress = progress, mainHead = mainHead, eventHead = eventHead },
            ui.Backdrop(Surfaces.Paint("indoors", 1080, 1920, default, 0, (p, _) => p.Indoors())), page);

        Head Top(Phrase title, params Phrase[] words)
        {
            var (tabs, difficulties, choose) = ui.Tabs(1024, 84, words);
            foreach (var (i, tab) in difficulties.Index()) tab.onClick += () => screen.Show(i);
            return new(ui.Node("head", 1080, 380, UiKit.TopLeft(ui.Label(title, Style.Screen, width: 600), 150, 166), UiKit.TopLeft(tabs, 28, 292)), choose);
        }
    }

    /// <summary>Chooses the list for this visit; without a word it is the main story.</summary>
    public void Setting(StoryType storyType) => this.storyType = storyType;

    /// <summary>Opens the events at the first one of a kind.</summary>
    public void SettingEventCategory(EventCategory category) => (storyType, this.category) = (StoryType.Event, category);

    /// <summary>Opens the list at a stage.</summary>
    /// <param name="report">The player comes from a battle there, whose result has to be told first.</param>
    public void Setting(story_master.Data stage, IWait? report = null)
    {
        (wanted, difficulty, this.report) = (stage, stage.difficulty_type, report);
        storyType = StoryFunction.IsEvent(stage) ? StoryType.Event : StoryType.Main;
    }

    /// <param name="place">1 is the main story, 2 the events, 10 and 20 a stage of either; then the stage, or the number of a kind of events.</param>
    public void Setting(string[] place)
    {
        var hasNumber = int.TryParse(place.ElementAtOrDefault(1), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number);
        switch (place)
        {
            case ["10" or "20", _, ..] when hasNumber && Master.story_master.GetData(number) is { } stage: Setting(stage); break;
            case ["2", _, ..] when hasNumber: SettingEventCategory((EventCategory)(number - 1)); break;
            case ["2" or "20", ..]: Setting(StoryType.Event); break;
        }
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            if (report != null) yield return report;
            report = null;
            yield return Root.DownloadStoryInfoList(storyType);
            (mainHead.Root.Active, eventHead.Root.Active) = (storyType == StoryType.Main, storyType == StoryType.Event);
            Show(storyType == StoryType.Event ? Math.Min(difficulty, 1) : difficulty);
            base.BeforeLoad(loadEvent);
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (!tutorial.tutorialFlag) Run(Steps());

        IEnumerator Steps()
        {
            if (HasGained) yield return Rewards();
            if (UserData.Tutorial.isEndFirstTutorial) yield return Lessons();
        }

        IEnumerator Rewards()
        {
            yield return ShowGained();
            if (GameModeLockFlow.IsDue) yield return GameModeLockFlow.SettingFlow(null, isHome: false);
            // Whoever has come so far knows what he thinks of it.
            if (entries.FirstOrDefault(static entry => !IsCleared(entry.Stage.story_master_id))?.Episode is { StoryChapterId: 4, StoryEpisodeId: 1 }) yield return ReviewDialog.OpenReview(Root);
        }
    }

    /// <summary>What there is to know about the list that is open, the first time that the player sees it.</summary>
    private IEnumerator Lessons()
    {
        if (storyType == StoryType.Event)
        {
            foreach (var (mode, step, category) in lessons)
                if (UserData.Tutorial.isGameModeUnlockClear(mode)) yield return TutorialFunction.OpenTutorialDialogOnce(step, category);
            yield return TutorialFunction.OpenTutorialDialogOnce(Step.EVENT_STORY_HOWTOPLAY, Lesson.EventStoryHowToPlay);
        }
        else if (!UserData.Tutorial.isStepClear(Step.MAIN_STORY_HARD_MODE) && Master.story_main.data.Exists(row => Master.story_master.GetData(row.story_master_hard_id) is { } stage && IsOpen(stage)))
        {
            yield return TutorialFunction.PlayNavi(8900, PositionType.Center);
            yield return TutorialFunction.OpenTutorialDialogOnce(Step.MAIN_STORY_HARD_MODE, Lesson.StoryDifficulty);
        }
    }

    public override void Dispose()
    {
        (storyType, wanted, category) = (StoryType.Main, null, null);
        base.Dispose();
    }

    /// <summary>Leads from one battle to the next, and then to the first draw.</summary>
    protected override IEnumerator TutorialProc()
    {
        if (HasGained) yield return ShowGained();
        var guide = new FirstTutorial(Root);
        yield return guide.SkipDone();
        switch (FirstTutorial.Stage)
        {
            case Group.STORY1:
                yield return TutorialFunction.PlayNavi(5000, PositionType.Down);
                yield return TutorialFunction.PlayNavi(5001, PositionType.Down);
                yield return ChooseStage(5002);
                yield return guide.Finish(Group.STORY1);
                break;
            case Group.STORY2:
                yield return ChooseStage(5100);
                yield return guide.Finish(Group.STORY2);
                break;
            case Group.GASHA:
                yield return TutorialFunction.PlayNaviAndMask(5300, () => General.UIFooter.keys.First(static key => key.SceneTag == "GachaTop").Button.Owner.Rect, PositionType.Center, () => Root.nextSceneTag == "GachaTop");
                break;
            // A lost battle is fought again.
            default:
                yield return TutorialFunction.PlayNavi(6100, PositionType.Center);
                yield return guide.Resume();
                break;
        }
    }

    private IEnumerator ChooseStage(int words)
    {
        hasChosen = false;
        return TutorialFunction.PlayNaviAndMask(words, () => list.CellOf(Next).Owner.Rect, PositionType.Down, () => hasChosen);
    }

    private int Next => Array.FindIndex(entries, static entry => !IsCleared(entry.Stage.story_master_id));

    private void Show(int chosen)
    {
        difficulty = chosen;
        (storyType == StoryType.Event ? eventHead : mainHead).Choose(chosen);
        stories = StoryFunction.Mine;
        entries = [.. UserData.Story.GetStoryInfoList(storyType).Where(IsListed).Select(Describe).OfType<Entry>()];
        list.Fill(entries.Length);
        var done = entries.Count(entry => IsCleared(entry.Stage.story_master_id));
        progress.Content = Words.Of(World, Texts.Com.Cleared, done, entries.Length);
        // The next thing to do comes into sight by itself.
        list.PageSetting(Math.Max(0, First() - 1), isAuto: false);

        int First()
        {
            if (category is { } kind) return Array.FindIndex(entries, entry => entry.Mode == StoryFunction.GetEventTabUnlockType((int)kind)) + 1;
            var place = wanted == null ? -1 : Array.FindIndex(entries, entry => entry.Stage == wanted);
            return place < 0 ? Next : IsCleared(wanted!.story_master_id) ? place + 1 : place;
        }
    }

    /// <summary>An episode as the list shows it; nothing when it has no stage of this difficulty.</summary>
    private Entry? Describe(StoryInfo episode)
    {
        if (Master.story_master.GetData(StagesOf(episode)[difficulty]) is not { } stage) return null;
        if (storyType != StoryType.Event)
            return new(episode, stage, $"{episode.StoryChapterId}-{episode.StoryEpisodeId}  {NameOf(Master.story_main.data.Find(row => row.story_master_normal_id == episode.StoryMasterNormalId)?.story_episode_name_id)}");
        var tale = Master.story_event.data.Find(row => row.story_event_group_id == episode.StoryGroupId);
        var part = Master.story_event_group.data.Find(row => row.story_event_story_master_normal_id == episode.StoryMasterNormalId);
        return new(episode, stage, $"{episode.StoryEpisodeId}  {NameOf(part?.story_event_episode_name_id)}", Words.Of(World, Kind.STORY_GROUP_NAME, tale?.story_event_group_name_id ?? 0), StoryFunction.GetEventUnlockType(episode.StoryGroupId));

        string NameOf(int? id) => Words.Of(World, Kind.STORY_EPISODE_NAME, id ?? 0);
    }

    private void Fill(int index, ListCell cell)
    {
        var (entry, stage) = (entries[index], entries[index].Stage);
        var look = LockOf(entry) != null || !IsOpen(stage) ? Surfaces.Cell.Locked : IsCleared(stage.story_master_id) ? Surfaces.Cell.Normal : Surfaces.Cell.Selected;
        var detail = look switch
        {
            Surfaces.Cell.Locked when LockOf(entry) != null => Words.Of(World, Texts.Hom.NotOpenYet),
            Surfaces.Cell.Locked => Words.Of(World, Texts.Com.ClearToOpen, KeyTo(stage)),
            Surfaces.Cell.Selected => Words.Of(World, Texts.Com.StaminaAndStrength, stage.consumption_stamina, Numbers.Grouped(stage.display_difficulty_type)),
            _ => Words.Of(World, Texts.Com.ClearedAndStamina, stage.consumption_stamina),
        };
        cell.Show(entry.Name, entry.Group == "" ? detail : $"{entry.Group}   {detail}", Leader(stage) is { } leader ? this.Picture(PictureBundles.Face(leader), () => list.ItemSetup(false)) : null, look);
    }

    /// <summary>The Tower and rounds of several players have places of their own.</summary>
    private bool IsListed(StoryInfo episode) => storyType != StoryType.Event
        || (EventStoryModeType?)stories.GetEventStoryData(episode.StoryGroupId)?.story_event_mode_id is not (null or EventStoryModeType.Dop or EventStoryModeType.TotalBattle);

    /// <summary>The stage that has to be cleared first, as the player finds it in the list.</summary>
    private string KeyTo(story_master.Data stage)
    {
        var needed = IsCleared(stage.story_unlock_param1) ? stage.story_unlock_param2 : stage.story_unlock_param1;
        var episode = UserData.Story.GetStoryInfoList(storyType).FirstOrDefault(episode => StagesOf(episode).Contains(needed));
        var number = episode == null ? "" : storyType == StoryType.Event ? $"{episode.StoryEpisodeId}" : $"{episode.StoryChapterId}-{episode.StoryEpisodeId}";
        return Master.story_master.GetData(needed) is { } key && key.difficulty_type != difficulty ? $"{number} {Words.Of(World, Kind.STR, 501 + key.difficulty_type)}" : number;
    }

    private void Play(int index)
    {
        var stage = entries[index].Stage;
        hasChosen = true;
        if (tutorial.tutorialFlag) return;
        stories = StoryFunction.Mine;
        if (LockOf(entries[index]) is { } mode) Run(Root.OpenUnlockDialog(mode));
        else if (IsOpen(stage)) Root.BeginStory(stage);
        else Run(Root.Notice(Words.Of(World, Texts.Com.ClearStageBefore)));
    }

    private IEnumerator ShowGained() => Root.ItemGetProc(ItemParameter.TAG_STORY_REWARD);

    /// <summary>The episode at each difficulty.</summary>
    private static int[] StagesOf(StoryInfo episode) => [episode.StoryMasterNormalId, episode.StoryMasterHardId, episode.StoryMasterVortanId, episode.StoryMasterDespairId];
    private static int? Leader(story_master.Data stage) => StoryBattle.OpponentsOf(stage).FirstOrDefault()?.base_character_id;
    private static Unlock? LockOf(Entry entry) => entry.Mode is { } mode && !UserData.Tutorial.isGameModeUnlockClear(mode) ? mode : null;
    private static bool IsCleared(int stage) => stage <= 0 || UserData.Story.GetStatusData(stage) is { IsClear: true };
    private bool IsOpen(story_master.Data stage) => stories.GetStartType(stage.story_master_id) == StoryFunction.StartType.Open;
}
