/*
 * Lists the crew's past races, one row each, with the rival, the points and the outcome. Load asks
 * the server and keeps the answer in races, Show hands that to the list, and the list calls back
 * into Fill for its rows. Choosing a row opens the rival's details for the season of that race.
 */
using Vortan.Api;

namespace Vortan.Game.Crews;

/// <summary>The rivals of past weeks, and how each race ended.</summary>
public sealed class CargoBattleHistory(PageFrame frame) : CrewPage(frame)
{
    /// <summary>
    /// Cast straight from the number in race.Status, so the order counts: 0 is Lose, 3 is
    /// DefaultWin. A name inserted between them would shift the later ones.
    /// </summary>
    private enum BattleResultStatus
    {
        Lose,
        Win,
        Draw,
        DefaultWin,
    }

    private List<GuildBattleHistoryInfo> races = [];

    public required ThingList<GuildBattleHistoryInfo> list { get; init; }

    protected override BackSceneInfo Behind => BackSceneInfo.To<CargoTop>();

    [Screen("CargoBattleHistory")]
    private static SceneObject View(UiKit ui)
    {
        // Set only when the page is built. The row callback captures the variable, not its value,
        // so it must not run earlier.
        CargoBattleHistory page = null!;
        var list = ui.Rows<GuildBattleHistoryInfo>(
            (race, row) => page.Fill(race, row),
            race => page.Root.Open<CargoDetailDialog>(dialog => dialog.Setting(race.RivalGuildId, race.SeasonId)),
            height: 176
        );
        return ui.Page(Texts.Cargo.PastRaces, frame => page = new CargoBattleHistory(frame) { list = list }, list);
    }

    protected override IEnumerator Load() =>
        CargoFunction.Ask(Root, new GetGuildBattleHistoryRequest(0), answer => races = answer.GuildBattleHistoryList);

    protected override void Show() => list.Show(races, Texts.Cargo.NoHistory);

    private void Fill(GuildBattleHistoryInfo race, RowCell row)
    {
        var result = (BattleResultStatus)race.Status;
        var points =
            result == BattleResultStatus.DefaultWin
                ? Words.Of(World, Texts.Cargo.WonWithoutRival)
                : Words.Of(World, Texts.Cargo.Race, Numbers.Grouped(race.OwnPointOverall), Numbers.Grouped(race.RivalPointOverall));
        // Status 1 and 3 both count as won; a number without a name here is tagged as lost.
        var isWon = result is BattleResultStatus.Win or BattleResultStatus.DefaultWin;
        row.Show(race.RivalGuildName.ToString(), $"{points}\n{CargoFunction.SeasonName(World, race.SeasonId)}")
            .Picture(icon => icon.ShowEmblem(CargoIcon.Info.Of(race.RivalIconCategory, race.RivalIconId, race.RivalTierId)))
            .Tag(
                Words.Of(
                    World,
                    isWon ? Texts.Cargo.Won
                        : result == BattleResultStatus.Draw ? Texts.Cargo.Draw
                        : Texts.Cargo.Lost
                ),
                isGood: isWon
            );
        // A win by default had no rival, so there is no crew to open.
        row.button!.Enable(result != BattleResultStatus.DefaultWin);
    }
}
