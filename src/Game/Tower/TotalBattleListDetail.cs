/*
 * Shows the stairs of one tower as tabs, with the points, badge and landings of the chosen stair
 * and a button to climb it or start it anew. Setting names the tower, Load downloads what the
 * server knows and picks a tab, and Show redraws the page from the tables and those answers on
 * each change of tab. The tabs and their marks and signs share their index with stairs. DoneStart
 * then runs the celebration, the lessons and the news of an opened stair in turn. TowerMarks holds
 * the id of a climbed stair, which Load and Show read before Celebrate clears it.
 */
using Vortan.Engine.Animation;
using Vortan.Game.Stories;
using Vortan.Game.Tutorial;

namespace Vortan.Game.Tower;

/// <summary>The stairs of a tower: what waits on the chosen one, what it brings, and the way up.</summary>
public sealed partial class TotalBattleListDetail(PageFrame frame) : MenuPage(frame)
{
    private const int StairVoice = 200;

    private const int RankSize = 72,
        SmallRank = 40;

    /// <summary>
    /// For both, -1 means not given: Load then takes the first tower of TowerGroups, and lookedAt
    /// has no say in which tab opens.
    /// </summary>
    private int tower = -1,
        lookedAt = -1;
    private List<total_battle_level.Data> stairs = [];

    public required EventHeader header { get; init; }
    public required TabButtonGroup stairTabs { get; init; }

    /// <summary>On the tabs of stairs that the player has never begun, and of those where a strong landing waits.</summary>
    public required Image[] newObjects { get; init; }
    public required Image[] diffucultyObjects { get; init; }

    /// <summary>On the tabs: the bell of a stair's best points, or a lock.</summary>
    public required Image[] stairSigns { get; init; }
    public required Image rankIcon { get; init; }
    public required Text stateText { get; init; }

    /// <summary>Says that all landings of the stair are won in this climb.</summary>
    public required AnimationContller clearStamp { get; init; }
    public required StairBook book { get; init; }
    public required ButtonExpansion decideButton { get; init; }

    /// <summary>Stands in the place of the way up on a stair that is climbed.</summary>
    public required ButtonExpansion resetButton { get; init; }

    /// <summary>
    /// The id of the stair on the current tab, or -1 if the index lies outside the list, as it does
    /// while stairs is still empty.
    /// </summary>
    private int Stair => stairs.ElementAtOrDefault(stairTabs.currentIndex)?.total_battle_level_id ?? -1;

    /// <summary>Without it, the page shows the tower that opened first.</summary>
    /// <param name="stair">The one that the player comes back from.</param>
    public void Setting(int tower, int stair = -1) => (this.tower, lookedAt) = (tower, stair);

    protected override BackSceneInfo Behind => BackSceneInfo.To<StoryList>(list => list.SettingEventsAt(tower));

    /// <summary>Not right after the lesson about the Tower, which has pictures of its own.</summary>
    public override string TutorialImageName =>
        Player.Tutorial.isStepClear(UserData.TutorialData.TUTORIAL_STEP_TYPE.TOTAL_RUSH_VIEW) ? base.TutorialImageName : "";

    [Screen("TotalBattleListDetail")]
    private static SceneObject View(UiKit ui)
    {
        TotalBattleListDetail page = null!;
        // As many as the tower with the most stairs needs.
        var most = DataBaseRoot.IsExist
            ? Master.total_battle_level.data.GroupBy(static stair => stair.total_battle_id).Max(static stairs => stairs.Count())
            : 1;
        // Tabs are built once, before the tower is known, and Load activates as many as it has
        // stairs. If the largest tower has six and this one four, places 0 to 3 are used. The
        // three arrays below get one picture for each tab, used or not.
        var tabs = ui.TabGroup(1024, 88, [.. Enumerable.Repeat((Phrase)"", most)]);
        Image[] news = [.. tabs.tabButtons.Select(tab => Mark(tab, Texts.Str.New, (Tint.Coral, Tint.CoralDeep), Tint.White, 0))];
        Image[] hard = [.. tabs.tabButtons.Select(tab => Mark(tab, Texts.Str.Tough, (Tint.GoldHigh, Tint.Gold), Tint.Ink, 1))];
        // "New" and "Tough" lie on the upper edge.
        Image[] signs = [.. tabs.tabButtons.Select(tab => Sign(tab))];
        var (header, book) = (EventHeader.Build(ui), StairBook.Make(ui));
        // Badge 1 only gives the picture its size at first; Show puts in the real one or hides it.
        var rank = ui.Picture(TowerBell.Badge(1, RankSize));
        var state = ui.Label("", Style.Cell with { Outline = 4 }, Tint.White, 620);
        state.Overflow = Overflow.Fit;
        var stamp = ui.Tag(Texts.Total.Climbed, (Tint.GoldHigh, Tint.Gold), height: 64);
        var about = ui.Button(Texts.Total.AboutTitle, ButtonLook.Light, 420, 112, "info");
        about.onClick += () =>
            page.Root.Open<CommonTextScrollDialog>(static dialog => dialog.Setting(Texts.Total.AboutTitle, Texts.Total.About));
        var climb = ui.Button(Texts.Total.Climb, width: 580, height: 112, icon: "up");
        var anew = ui.Button(Texts.Total.Anew, ButtonLook.Light, 580, 112);
        climb.onClick += () => page.OpenStair();
        // The stair is read at the click, so it is the one on the tab shown then. OpenStair is
        // handed over for ResetStair to call.
        anew.onClick += () => page.Run(page.Root.ResetStair(page.Stair, page.OpenStair));
        return ui.Page(
            PageKind.Actions,
            ui.Of(Texts.Total.Tower),
            frame =>
                page = new TotalBattleListDetail(frame)
                {
                    header = header,
                    stairTabs = tabs,
                    newObjects = news,
                    diffucultyObjects = hard,
                    stairSigns = signs,
                    rankIcon = rank,
                    stateText = state,
                    clearStamp = ui.States(stamp.Owner, ("clear", Move.Scale(2.8f, 1, .3f, Eases.OutBack).With(Move.Fade(0, 1, .1f)))),
                    book = book,
                    decideButton = climb,
                    resetButton = anew,
                    isForceCommonCheck = true,
                },
            [
                header,
                tabs,
                ui.Node(
                    "state",
                    1000,
                    RankSize,
                    UiKit.At(state, 0, .5f, state.Owner.Rect.Width / 2),
                    UiKit.At(rank, 1, .5f, -300),
                    UiKit.At(stamp, 1, .5f, -stamp.Owner.Rect.Width / 2)
                ),
                .. book.Parts,
                ui.Row(24, about, climb, anew),
            ]
        );

        Image Sign(TabButtonExpansion tab)
        {
            var sign = ui.Picture(TowerBell.Badge(1, SmallRank));
            UiKit.At(sign, .5f, 0).Owner.SetParent(tab.Owner);
            return sign;
        }

        // Side 0 is the left end of the tab and 1 the right. The mark is shifted inwards by half
        // its width: one 80 wide moves 40 to the right on side 0 and 40 to the left on side 1.
        Image Mark(TabButtonExpansion tab, TextId words, Blend2 color, uint wordColor, int side)
        {
            var mark = ui.Tag(words, color, wordColor, height: 34);
            UiKit.At(mark, side, 1, (side == 0 ? .5f : -.5f) * mark.Owner.Rect.Width, 6).Owner.SetParent(tab.Owner);
            return mark;
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        stairTabs.SetOnTabChangeEvent(_ => Show());
        book.tabs.SetOnTabChangeEvent(_ => Show());
    }

    protected override IEnumerator Load()
    {
        if (tower < 0)
            tower = StoryFunction.TowerGroups.FirstOrDefault(-1);
        stairs = TotalBattleFunction.GetAllRushInfo(tower);
        // The place of a stair whose climb has not been celebrated yet, or -1. If there is one,
        // all three downloads below are forced, so that the points and states shown include that
        // climb.
        var climbed = stairs.FindIndex(stair => stair.total_battle_level_id == TowerMarks.GetClearId(tower));
        yield return Root.DownloadTotalBattleLevelList(tower, isForce: climbed >= 0);
        yield return Root.DownloadTotalBattleLevelInfoGroupAll(tower, isForce: climbed >= 0);
        foreach (var stair in stairs)
            yield return Root.DownloadTotalBattleLayerInfo(tower, stair.total_battle_level_id, isForce: climbed >= 0);
        stairTabs.SetupActiveTabButton([.. Enumerable.Range(0, stairs.Count)]);
        var before = stairs.FindIndex(stair => stair.total_battle_level_id == lookedAt);
        // A stair just climbed comes first, then the one the player comes back from, then the next
        // to climb. NextStair gives -1 when no open stair is left unfinished, which Math.Max turns
        // into the first tab.
        stairTabs.Setup(
            climbed >= 0 ? climbed
            : before >= 0 ? before
            : Math.Max(0, TotalBattleFunction.NextStair(tower))
        );
    }

    protected override void Show()
    {
        header.Setting(StoryFunction.Mine, tower, StoryFunction.Mine.UsageOf(tower), []);
        foreach (var (i, stair) in stairs.Index())
        {
            var (tab, sign) = (stairTabs.tabButtons[i], stairSigns[i]);
            // A stair of which the server has told nothing matches this pattern too and counts as
            // locked.
            var isLocked = TotalBattleFunction.LevelOf(stair.total_battle_level_id) is not { IsReleased: not 0 };
            var best = TotalBattleFunction.RankOf(stair.total_battle_level_id, TotalBattleFunction.BestOf(stair.total_battle_level_id));
            tab.words.Content = TotalBattleFunction.GetRushName(World, stair);
            // A locked stair can still be looked at.
            tab.words.Alpha = isLocked && i != stairTabs.currentIndex ? .5f : 1;
            // The lock goes before the bell. An open stair whose best points have earned no badge
            // shows neither.
            sign.Owner.Active = isLocked || best > 0;
            sign.Sprite = isLocked ? Surfaces.Icon("lock", SmallRank, Tint.Mist, Tint.Night800) : TowerBell.Badge(best, SmallRank);
            newObjects[i].Owner.Active = TowerMarks.IsNew(stair.total_battle_level_id);
            // NextLanding is null on a locked or fully climbed stair, so the mark vanishes there.
            diffucultyObjects[i].Owner.Active =
                TotalBattleFunction.NextLanding(stair.total_battle_level_id) is { total_battle_boss_type: 1 };
        }
        var level = TotalBattleFunction.LevelOf(Stair);
        // With no level known both are false: the page then tells what opens the stair, and the
        // climb button is visible but disabled.
        var (isOpen, isClimbed) = (level is { IsReleased: not 0 }, level is { IsAllLayerCleared: not 0 });
        stateText.Content = isOpen ? TotalBattleFunction.GetPointName(World, Stair) : TotalBattleFunction.GetRushReleaseName(World, Stair);
        // The badge follows the best climb, not the present one, so starting anew does not take it
        // away.
        var rank = TotalBattleFunction.RankOf(Stair, TotalBattleFunction.BestOf(Stair));
        rankIcon.Owner.Active = rank > 0;
        rankIcon.Sprite = TowerBell.Badge(rank, RankSize);
        // While this stair still waits for its celebration the stamp stays hidden, so that
        // Celebrate can let it fall.
        clearStamp.Owner.Active = isClimbed && TowerMarks.GetClearId(tower) != Stair;
        // Exactly one of the two buttons is shown. Celebrate also reads this one's state to learn
        // whether the stair is climbed.
        resetButton.Owner.Active = isClimbed;
        decideButton.Owner.Active = !isClimbed;
        decideButton.Enable(isOpen);
        book.Show(World, Stair);
        Arrange();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            // Each step waits for the one before, so lessons and dialogs do not cover the falling
            // stamp.
            yield return Celebrate();
            yield return Lessons.Teach(this);
            if (TowerMarks.TakeNewStair(tower))
            {
                yield return Root.Ask<CommonRewardDialog>(dialog =>
                    dialog.Setting(
                        Words.Of(World, Texts.Total.NewStaircase),
                        Words.Of(World, Texts.Total.NextIsOpen),
                        SystemCue.sys_Complete_Mission_Beginner,
                        StairVoice
                    )
                );
                // The tab was picked in Load, perhaps for the stair just finished; now the page
                // moves on to the next one to climb.
                stairTabs.Setup(Math.Max(0, TotalBattleFunction.NextStair(tower)));
                Show();
            }
        }
    }

    private void OpenStair()
    {
        // Read before the page opens, so the function below keeps this id even if it runs after
        // the tab has changed.
        var stair = Stair;
        Root.Open<TotalBattleTop>(top => top.Setting(stair));
    }

    /// <summary>The stamp falls on the stair whose last landing was just won. It only lies there when the climb was not the best one.</summary>
    private IEnumerator Celebrate()
    {
        // A negative id means that no climb waits to be celebrated. Past this check, climbed holds
        // the stair's id.
        if (TowerMarks.GetClearId(tower) is not (>= 0 and var climbed))
            yield break;
        // Cleared before the checks below can end the method, so a climb is dealt with once even
        // if the stamp does not fall. From then on, Show decides about the stamp by isClimbed
        // alone.
        TowerMarks.SetClearId(tower, -1);
        // The rest of the page stays as it is. The stair may have been restarted on another machine.
        clearStamp.Owner.Active = resetButton.Owner.Active;
        // Badges are compared, not points. If 100 points earn badge 1 and 300 earn badge 2, a
        // climb of 320 against a best of 350 still lets the stamp fall, while 150 against 350 does
        // not.
        if (
            climbed != Stair
            || TotalBattleFunction.RankOf(climbed, TotalBattleFunction.PointsOf(climbed))
                != TotalBattleFunction.RankOf(climbed, TotalBattleFunction.BestOf(climbed))
        )
            yield break;
        // Keeps touches away, and the guide silent.
        using var held = General.UIRay.ActiveScope();
        clearStamp.Play("clear");
        var sounds = General.Sounds.SysSoundPlayer;
        var sound = sounds.PlaySystemSound((int)SystemCue.sys_Rush_Clear);
        // Waits for both the movement and the sound. The scope held above ends with this method,
        // so touches stay blocked until the longer of the two is over.
        while (clearStamp.animatorIsPlaying || sounds.IsPlaying(sound))
            yield return null;
    }
}
