using Vortan.Data.Rules;
using Vortan.Game.Stories;
using Vortan.Game.Tutorial;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Tower;

/// <summary>The Tower from below: its stairs with all that waits on them, and the way up the one that the player chooses.</summary>
public sealed class TotalBattleListDetail(PageFrame frame) : MenuPage(frame)
{
    private const int RankSize = 72;

    private List<total_battle_level.Data> stairs = [];

    public required EventHeader header { get; init; }
    public required TabButtonGroup stairTabs { get; init; }
    public required Image rankIcon { get; init; }
    public required Text stateText { get; init; }
    public required StairBook book { get; init; }
    public required ButtonExpansion decideButton { get; init; }

    private static UserData.TotalData Answers => UserDataRoot.Instance.UserData.Total;
    private static int Tower => TotalBattleFunction.OpenTower;

    private int Stair => stairs.ElementAtOrDefault(stairTabs.currentIndex)?.total_battle_level_id ?? -1;

    [Screen("TotalBattleListDetail")]
    private static SceneObject View(UiKit ui)
    {
        TotalBattleListDetail page = null!;
        var (header, tabs, book) = (EventHeader.Build(ui), TotalBattleFunction.StairTabs(ui), StairBook.Make(ui));
        var rank = ui.Picture(TowerBell.Badge(1, RankSize));
        var state = ui.Label("", Style.Cell with { Outline = 4 }, Tint.White, 1000 - RankSize - 20);
        state.Overflow = Overflow.Fit;
        var about = ui.Button(ui.Of(Kind.TOTAL, 36), ButtonLook.Light, 420, 112, "info");
        about.onClick += () => page.Root.Open<CommonTextScrollDialog>(static dialog => dialog.Setting(Kind.TOTAL, 36, Kind.TOTAL, 37));
        var climb = ui.Button(Texts.Total.Climb, width: 580, height: 112, icon: "up");
        climb.onClick += () => page.Root.Open<TotalBattleTop>(top => top.Setting(page.Stair));
        return ui.Page(
            PageKind.Actions,
            ui.Of(Kind.TOTAL, 0),
            frame =>
                page = new TotalBattleListDetail(frame)
                {
                    header = header,
                    stairTabs = tabs,
                    rankIcon = rank,
                    stateText = state,
                    book = book,
                    decideButton = climb,
                },
            [header, tabs, ui.Row(20, rank, state), .. book.Parts, ui.Row(24, about, climb)]
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        stairTabs.SetOnTabChangeEvent(_ => Show());
        book.tabs.SetOnTabChangeEvent(_ => Show());
    }

    protected override IEnumerator Load()
    {
        stairs = TotalBattleFunction.GetAllRushInfo(Tower);
        var climbed = TowerMarks.GetClearId(Tower);
        yield return Root.DownloadTotalBattleLevelList(Tower, isForce: climbed >= 0);
        yield return Root.DownloadTotalBattleLevelInfoGroupAll(Tower, isForce: climbed >= 0);
        if (climbed >= 0)
            yield return Root.DownloadTotalBattleLayerInfo(Tower, climbed, isForce: true);
        if (TotalBattleFunction.NextStair(Tower) is > 0 and var next)
            stairTabs.Setup(next);
    }

    protected override void Show()
    {
        header.Setting(StoryFunction.Mine, Tower);
        foreach (var (stair, tab) in stairs.Zip(stairTabs.tabButtons))
            tab.words.Content = TotalBattleFunction.GetRushName(World, Tower, stair);
        var isOpen = Answers.GetLevelListInfo(Tower, Stair) is { IsReleased: not 0 };
        stateText.Content = isOpen
            ? TotalBattleFunction.GetPointName(World, Tower, Stair)
            : TotalBattleFunction.GetRushReleaseName(World, Tower, Stair);
        var rank = TotalBattleFunction.RankOf(Stair, TotalBattleFunction.BestOf(Tower, Stair));
        rankIcon.Owner.Active = rank > 0;
        rankIcon.Sprite = TowerBell.Badge(rank, RankSize);
        if (isOpen)
            decideButton.Active(isForce: true);
        else
            decideButton.Disable(isForce: true);
        Arrange();
        book.Show(World, Tower, Stair);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            yield return Celebrate();
            yield return Lessons();
        }
    }

    /// <summary>The player has just won the last landing of a stair.</summary>
    private IEnumerator Celebrate()
    {
        if (
            TowerMarks.GetClearId(Tower) is not (>= 0 and var climbed)
            || stairs.Find(stair => stair.total_battle_level_id == climbed) is not { } done
        )
            yield break;
        TowerMarks.SetClearId(Tower, -1);
        yield return Root.Open<StairClimbed>(show =>
            show.Setting(
                Words.Of(World, Texts.Total.Stair, done.total_battle_level),
                TotalBattleFunction.GetPointName(World, Tower, climbed),
                // The last fighters were on the highest landing.
                [.. (Answers.GetLayerInfoResponse(Tower, climbed)?.UsedCharacterIdList ?? []).TakeLast(PartyDraft.InRing)]
            )
        );
    }

    private IEnumerator Lessons()
    {
        var learnt = UserDataRoot.Instance.UserData.Tutorial;
        if (learnt.isStepClear(Step.TOTAL_RUSH_VIEW))
        {
            var climbed = stairs.Find(stair =>
                Answers.GetLevelListInfo(Tower, stair.total_battle_level_id) is { IsAllLayerCleared: not 0 }
            );
            if (climbed == null || learnt.isStepClear(Step.TOTAL_RUSH_CLEAR))
                yield break;
            // The stair itself tells the rest.
            yield return TutorialFunction.PlayNavi(8104, PositionType.Center);
            Root.Open<TotalBattleTop>(top => top.Setting(climbed.total_battle_level_id));
            yield break;
        }
        yield return TutorialFunction.PlayNavi(8100, PositionType.Center);
        yield return TutorialFunction.OpenTutorialDialog(TutorialFunction.eTutorialCategory.TotalBattle);
        yield return TutorialFunction.PlayNavi(8101, PositionType.Center);
        yield return SceneRoot.Instance.UpdateTutorialStepProc(Step.TOTAL_RUSH_VIEW);
    }
}
