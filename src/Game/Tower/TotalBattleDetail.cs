/*
 * Shows one stair on a page laid over another, using the same StairBook as TotalBattleListDetail.
 * Setting stores the stair's id first; Show reads it on opening and again whenever a tab of the
 * book changes.
 */
namespace Vortan.Game.Tower;

/// <summary>A whole stair, looked up while a team is being chosen for one of its landings.</summary>
public sealed class TotalBattleDetail(PageFrame frame) : OverPage(frame)
{
    private int stair;

    public required StairBook book { get; init; }

    public void Setting(int stair) => this.stair = stair;

    [Screen("TotalBattleDetail")]
    private static SceneObject View(UiKit ui)
    {
        var book = StairBook.Make(ui);
        return ui.Page(
            PageKind.Over,
            ui.Of(Texts.Total.Tower),
            frame => new TotalBattleDetail(frame) { book = book, isForceCommonCheck = true },
            book.Parts
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        book.tabs.SetOnTabChangeEvent(_ => Show());
    }

    protected override void Show()
    {
        // A stair that has no row in the table is titled with number 0.
        Title = Words.Of(World, Texts.Total.StaircaseNumber, TotalBattleFunction.GetRushInfo(stair)?.total_battle_level ?? 0);
        book.Show(World, stair);
        Arrange();
    }
}
