using System.Collections;
using Vortan.Data.Items;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Text;
using Vortan.Game.Menus;
using Vortan.Game.Shell;
using Vortan.Game.Tutorial;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Look;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;
using Kind = Vortan.Data.Master.LanguageMasterData.Kind;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;

namespace Vortan.Game.Stories;

/// <summary>The episodes of the main story: what is done, what is next, and what is still locked.</summary>
public sealed class StoryList : SceneBase
{
    private (story_main.Data Episode, story_master.Data Stage)[] entries = [];
    private int difficulty;
    private IEnumerator? report;
    private bool hasChosen;

    /// <summary>What the last battle brought, until the player has seen it.</summary>
    public ItemInsAdd? Gained { get; set; }

    public required IconScrollList list { get; init; }
    public required Text progress { get; init; }

    private static UserData UserData => UserDataRoot.Instance.UserData;
    private static OriginalMasterData Master => DataBaseRoot.Original;

    [Screen("StoryList")]
    private static SceneObject View(UiKit ui)
    {
        StoryList screen = null!;
        var back = ui.IconButton("back", size: 96);
        back.seType = ButtonExpansion.SeType.Back;
        var (title, progress) = (ui.Label(Kind.COM, 20030, Style.Screen, width: 600), ui.Label("", Style.Caption, Tint.Mist, 600));
        var (tabs, difficulties, choose) = ui.Tabs(1024, 84, ui.Of(Kind.STR, 501), ui.Of(Kind.STR, 502), ui.Of(Kind.STR, 503));
        var (view, list) = ui.List(1080, 1370, () =>
        {
            var cell = ui.ListCell(1024, 156, (i, cell) => screen.Fill(i, cell));
            cell.SetOnButtonPressEvent(i => screen.Play(i));
            return cell;
        });
        var page = ui.Node("page", 1080, 1920, UiKit.TopLeft(back, 28, 172), UiKit.TopLeft(title, 150, 166), UiKit.TopLeft(progress, 150, 232),
            UiKit.TopLeft(tabs, 28, 292), UiKit.TopLeft(view, 0, 388));
        back.onClick += () => screen.Root.ChangeScene("Home");
        for (var i = 0; i < difficulties.Length; i++)
        {
            var chosen = i;
            difficulties[i].onClick += () => { choose(chosen); screen.Show(chosen); };
        }
        return ui.Screen(animation => screen = new StoryList { sceneType = SceneType.Menu, animationContller = animation, list = list, progress = progress },
            ui.Backdrop(Surfaces.Paint("indoors", 1080, 1920, default, 0, (p, _) => p.Indoors())), page);
    }

    /// <summary>The player comes from a battle whose result has to be told first.</summary>
    public void Setting(IEnumerator report) => this.report = report;

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            if (report != null) yield return report;
            report = null;
            Show(difficulty);
            base.BeforeLoad(loadEvent);
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (Gained != null && !tutorial.tutorialFlag) Run(Rewards());

        IEnumerator Rewards()
        {
            yield return ShowGained();
            if (GameModeLockFlow.IsDue) yield return GameModeLockFlow.SettingFlow(null, isHome: false);
            // Whoever has come so far knows what he thinks of it.
            if (entries.FirstOrDefault(static entry => !IsCleared(entry.Stage.story_master_id)).Episode is { story_chapter_id: 4, story_episode_id: 1 }) yield return ReviewDialog.OpenReview(Root);
        }
    }

    /// <summary>Leads from one battle to the next, and then to the first draw.</summary>
    protected override IEnumerator TutorialProc()
    {
        if (Gained != null) yield return ShowGained();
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
        entries = [.. Master.story_main.data.Select(episode => (episode, Master.story_master.GetData(StageOf(episode))!)).Where(static entry => entry.Item2 != null)];
        list.Fill(entries.Length);
        var done = entries.Count(entry => IsCleared(entry.Stage.story_master_id));
        progress.Content = Words.Of(World, Kind.COM, 20031, done, entries.Length);
        // The next thing to do comes into sight by itself.
        list.PageSetting(Math.Max(0, Next - 1), isAuto: false);
    }

    private int StageOf(story_main.Data episode) => difficulty switch
    {
        0 => episode.story_master_normal_id,
        1 => episode.story_master_hard_id,
        _ => episode.story_master_vortan_id,
    };

    private void Fill(int index, ListCell cell)
    {
        var (episode, stage) = entries[index];
        var name = $"{episode.story_chapter_id}-{episode.story_episode_id}  {Words.Of(World, Kind.STORY_EPISODE_NAME, episode.story_episode_name_id)}";
        var look = !IsOpen(stage) ? Surfaces.Cell.Locked : IsCleared(stage.story_master_id) ? Surfaces.Cell.Normal : Surfaces.Cell.Selected;
        var detail = look switch
        {
            Surfaces.Cell.Locked => Words.Of(World, Kind.COM, 20032),
            Surfaces.Cell.Selected => Words.Of(World, Kind.COM, 20033, stage.consumption_stamina, Numbers.Grouped(stage.display_difficulty_type)),
            _ => Words.Of(World, Kind.COM, 20034, stage.consumption_stamina),
        };
        cell.Show(name, detail, Leader(stage) is { } leader ? this.FighterIcon(leader, () => list.ItemSetup(false)) : null, look);
    }

    private void Play(int index)
    {
        var stage = entries[index].Stage;
        hasChosen = true;
        if (tutorial.tutorialFlag) return;
        if (IsOpen(stage)) Run(new StoryBattle(Root, stage).Start());
        else Run(Root.Notice(Words.Of(World, Kind.COM, 20035)));
    }

    private IEnumerator ShowGained()
    {
        Gained = null;
        return Root.ItemGetProc(ItemParameter.TAG_STORY_REWARD);
    }

    private static int? Leader(story_master.Data stage) => StoryBattle.OpponentsOf(stage).FirstOrDefault()?.base_character_id;
    private static bool IsCleared(int stage) => stage <= 0 || UserData.Story.GetStatusData(stage) is { IsClear: true };
    private static bool IsOpen(story_master.Data stage) => IsCleared(stage.story_unlock_param1) && IsCleared(stage.story_unlock_param2);
}
